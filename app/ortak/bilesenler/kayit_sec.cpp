#include "kayit_sec.h"

#include "cekirdek/deger.h"
#include "sayfa.h"

#include <array>

namespace {

constexpr int enCok = 250;             // rows shown; the search finds the others
constexpr int yeniKaydiBekleme = 4000; // ms; a record that the list does not take up never comes

class SeciciPencere : public FormPenceresi<Satir> {
public:
    SeciciPencere(KabukTuru kabuk, const KayitSecimi &s)
        : FormPenceresi({.baslik = s.baslik, .ikon = s.ikon, .genislik = 820, .kaydetMetni = "Seç"})
        , secim(s)
        , ara(new AramaKutusu("Ara… (kod, ad, barkod, vergi no, telefon)"))
        , tablo(new VeriTablosu<Satir>(kabuk, s.sutunlar, 600))
    {
        tablo->birimVer("kayıt");
        tablo->kartKenariVer(2);
        bulunamadi = new QWidget;
        bulunamadi->hide();
        for (QWidget *yer : {static_cast<QWidget *>(tablo), bulunamadi})
            yer->setMinimumHeight(380);
        auto *govde = sutun({ara, bosluk(10), esnek(tablo), esnek(bulunamadi)});
        if (secim.yeniEkle && secim.yeniYetkisi) {
            auto *yeni = new AracDugmesi(secim.yeniMetni, "arti");
            auto *yeniOrtada = new AracDugmesi(secim.yeniMetni, "arti", DugmeTuru::birincil);
            for (auto *dugme : {yeni, yeniOrtada})
                connect(dugme, &QAbstractButton::clicked, this, [this] { (void)yeniKayit(); });
            bulunamadiYazisi = new Yazi({}, yaziTipi(13), R::ikincil, true);
            bulunamadi->setLayout(sutun({esnek(), hizali(bulunamadiYazisi, Qt::AlignHCenter), bosluk(12),
                                         hizali(yeniOrtada, Qt::AlignHCenter), esnek()}));
            govdeVer(govde, {yeni});
        } else {
            govdeVer(govde);
        }
        ara->listeVer(tablo);
        ilkOdakVer(ara);

        connect(&okumaSuruyor, &QTimer::timeout, this, &SeciciPencere::devamOku);
        connect(ara, &QLineEdit::textChanged, this, [this] {
            okununcaAl = false;
            listele();
            ilkiniSec();
        });
        connect(ara, &QLineEdit::returnPressed, this, [this] {
            if (tablo->secili())
                kapat(tablo->secili());
            else
                okununcaAl = gelecek() && !ara->text().isEmpty();
        });
        connect(tablo, &TabloGorunumu::acildi, this, [this] { kapat(tablo->secili()); });
        listeyiBekle(tablo, secim.satirlar);
        secim.satirlar.izle(this, [this](const Satirlar &yeni) { yeniListe(yeni); });
    }

private:
    bool gelecek() const { return !secim.satirlar.yuklendi() || !secim.guncel(); } // a list, or a newer one

    void yeniListe(const Satirlar &yeni)
    {
        const auto yeniKayit = std::find_if(yeni.begin(), yeni.end(), [this](const Satir &s) {
            return !beklenen.isEmpty() && s.metin("id") == beklenen;
        });
        if (yeniKayit != yeni.end()) {
            if (!secim.suzgec || secim.suzgec(*yeniKayit))
                return kapat(*yeniKayit);
            beklenen.clear();
            bildir(this, "Yeni kayıt burada seçilemez; pasif olabilir.", RozetTuru::uyari);
        }
        hepsi = yeni;
        okunan = 0;
        arkaPlandaBirak(std::exchange(sunulan, {}));
        okumaSuruyor.start(0);
        listele();
        if (std::exchange(okununcaAl, okununcaAl && gelecek()) && tablo->secili())
            kapat(tablo->secili());
    }

    // Takes up the next records. Idle time does it, so that as a rule all are there when someone types.
    void devamOku()
    {
        for (const qsizetype son = std::min(hepsi.size(), okunan + 2000); okunan < son; ++okunan) {
            const Satir &s = hepsi.at(okunan);
            if (secim.suzgec && !secim.suzgec(s))
                continue;
            QString adlari('\n');
            for (int i = 0; i < std::min(2, int(secim.sutunlar.size())); ++i)
                adlari += secim.sutunlar[i].metin(s) + '\n';
            sunulan.append({s, aramaBicimi(secim.aramaMetni(s)), aramaBicimi(adlari)});
        }
        if (okunan == hepsi.size())
            okumaSuruyor.stop();
    }

    // Enter takes the first one. 5 is the card with that code, not 50; whose name begins so comes before who is called
    // so as well, and at last who lives there or works with them.
    void listele()
    {
        const Aranan aranan(ara->text());
        const QString yazilan = aramaBicimi(ara->text());
        const QString bas = '\n' + yazilan;
        const QString tam = bas + '\n';
        const QString kelime = ' ' + yazilan;
        std::array<Satirlar, 4> bulunan; // the closest first
        for (qsizetype i = 0; !aranan.bos() || bulunan[1].size() < enCok; ++i) {
            while (i == sunulan.size() && okunan < hepsi.size())
                devamOku();
            if (i == sunulan.size())
                break;
            const Sunulan &s = sunulan.at(i);
            const size_t uzaklik = s.adlari.startsWith(tam)    ? 0
                                   : s.adlari.contains(bas)    ? 1
                                   : s.adlari.contains(kelime) ? 2
                                                               : 3;
            if (bulunan[uzaklik].size() < enCok && (uzaklik < 3 || aranan.icinde(s.aramaMetni)))
                bulunan[uzaklik] << s.satir;
        }
        Satirlar uyanlar;
        for (const Satirlar &bunlar : bulunan)
            uyanlar += bunlar.first(std::min(bunlar.size(), enCok - uyanlar.size()));
        const bool yok = secim.satirlar.yuklendi() && uyanlar.isEmpty() && !aranan.bos() && bulunamadi->layout();
        if (yok)
            bulunamadiYazisi->setText('"' + ara->text() + "\" bulunamadı.");
        tablo->setVisible(!yok);
        bulunamadi->setVisible(yok);
        tablo->satirlariVer(uyanlar);
        if (!tablo->secili())
            ilkiniSec();
    }
    void ilkiniSec() // what Enter takes is marked
    {
        if (tablo->satirSayisi())
            tablo->satirSec(0);
    }

    Gorev<std::optional<Satir>> kaydet() override { co_return tablo->secili(); }
    bool kaydedilmemis() const override { return false; }

    Gorev<> yeniKayit()
    {
        std::optional<QString> id;
        try {
            id = co_await secim.yeniEkle(this, ara->text().trimmed());
        } catch (const std::exception &) {
            hataGoster(this);
        }
        if (!id)
            co_return;
        beklenen = *id;
        if (secim.satirlar.yuklendi())
            yeniListe(secim.satirlar.deger());
        QTimer::singleShot(yeniKaydiBekleme, this, [this, id] {
            if (beklenen == *id)
                kapat({});
        });
    }

    struct Sunulan {
        Satir satir;
        QString aramaMetni;
        QString adlari; // its code and its name, which are the first columns, each in a line
    };

    const KayitSecimi secim;
    Satirlar hepsi;
    qsizetype okunan = 0; // so many of them have been looked at
    QTimer okumaSuruyor;
    QList<Sunulan> sunulan; // of those, the ones on offer
    AramaKutusu *const ara;
    VeriTablosu<Satir> *const tablo;
    QWidget *bulunamadi;
    Yazi *bulunamadiYazisi = nullptr;
    QString beklenen;        // id of a new record that the list does not hold yet
    bool okununcaAl = false; // Enter came before the list, or before the change that brings the record
};

} // namespace

Gorev<std::optional<Satir>> kayitSec(QWidget *baglam, KayitSecimi secim)
{
    return formAc(baglam, new SeciciPencere(kabukTuru(baglam), secim));
}
