// The one list of the program: sorted by a click on a column, searched and filtered, with a selected row, check marks,
// totals and export.
//
// A row that the search or a filter hides is not selected, for Enter, Delete and every button. One that stays is
// brought into view.
//
// A long list is sorted, filtered and searched in the background and shown when that is done. So the functions that are
// given for it read nothing but their row.
//
//     auto *tablo = new VeriTablosu<Satir>(kabuk, {metinSutunu("Kod", "kod"), ...}, 1000);
//     connect(tablo, &TabloGorunumu::acildi, this, &CariListesi::duzenle);
//     carilerSaglayici(kap).izle(this, [=](const Satirlar &cariler) { tablo->satirlariVer(cariler); });
#pragma once
#include "bildirim.h"
#include "cekirdek/arka_plan.h"
#include "ortak/kayit_listesi.h"
#include "secim.h"
#include "suzulen_liste.h"
#include "tablo_aktarimi.h"
#include "tablo_gorunumu.h"

template <class T> class VeriTablosu : public TabloGorunumu {
public:
    using Metin = typename SuzulenListe<T>::Metin;
    using Suzgec = typename SuzulenListe<T>::Suzgec;

    // `kimlik` tells rows apart and finds a row again among new ones.
    VeriTablosu(KabukTuru kabuk, QList<Sutun<T>> sutunlar_, int enAzGenislik = 760, Metin kimlik = &satirId)
        : TabloGorunumu(kabuk, enAzGenislik)
        , tanimlar(std::move(sutunlar_))
        , kimlik(std::move(kimlik))
    {
        for (const auto &t : tanimlar)
            sutunlar << Bicim{t.baslik, t.genislik, t.esneklik, t.saga, t.sayisal, t.gizlenebilir, bool(t.toplam)};
        toplamGecikmesi.setSingleShot(true);
        connect(&toplamGecikmesi, &QTimer::timeout, this, [this] {
            toplamlar.clear();
            update();
        });
    }
    ~VeriTablosu() override { listeyiBirak(); }

    void satirlariVer(QList<T> yeni)
    {
        const bool isaretKalkti = gidenlerinIsaretiniKaldir(yeni);
        istenen.satirlariVer(std::move(yeni));
        listele();
        if (isaretKalkti)
            emit isaretDegisti();
    }

    // The first rows of a list that is still being read. Filters and searches go through them; count, totals, export
    // and any other order wait for all rows.
    void ilkSatirlariVer(QList<T> ilkler)
    {
        istenen.satirlariVer(siraSutunu < 0 ? std::move(ilkler) : QList<T>(), false);
        listele();
    }

    // Shows only the rows for which it is true, until another filter is given.
    void suz(Suzgec yeni)
    {
        secimGosterilir = true;
        istenen.suz(std::move(yeni));
        listele();
    }

    // `metin` gives the text of a row that the search looks in.
    void aramaMetniVer(Metin metin) { istenen.aramaMetniVer(std::move(metin)); }
    void ara(const QString &metin)
    {
        secimGosterilir = true;
        istenen.ara(metin);
        listele();
    }
    // Searches as someone types in the box, whose arrow keys and Enter go on to the rows.
    void aramaKutusuVer(AramaKutusu *kutu)
    {
        kutu->listeVer(this);
        connect(kutu, &QLineEdit::textChanged, this, [this](const QString &metin) { ara(metin); });
        connect(kutu, &QLineEdit::returnPressed, this, [this] {
            if (guncel() && seciliSatir >= 0)
                emit acildi();
        });
        ara(kutu->text());
    }

    std::optional<T> secili() const { return seciliSatir < 0 ? std::nullopt : std::optional<T>(satir(seciliSatir)); }
    void sec(const QString &id) { satirSec(satirBul(id)); }

    const T &satir(int i) const { return liste[i]; } // of those shown, in their order
    const SuzulenListe<T> &gorunenler() const { return liste; } // a copy goes on holding them as they are now
    int satirSayisi() const override { return liste.sayi(); }

    // Adds a column of check boxes. The mark of a row goes with the row, not when a filter hides it.
    void isaretlenir(const QSet<QString> &ilk = {})
    {
        isaretSutunu = true;
        isaretliIdler = ilk;
    }
    const QSet<QString> &isaretliler() const { return isaretliIdler; }

    // The rows and columns that are shown, as they are sorted.
    Gorev<RaporVerisi> aktarimVerisi(bool excel) override
    {
        while (!liste.tam())
            co_await QtFuture::connect(this, &TabloGorunumu::listelendi);
        const auto aktarilan = aktarilanSutunlar(tanimlar, gorunenSutunlar(), excel);
        const SuzulenListe<T> kaynak = liste; // which can go on changing
        RaporVerisi veri;
        veri.sutunlar = aktarimBasliklari(aktarilan);
        veri.satirlar = co_await arkaPlanda([=] {
            QList<QList<RaporHucresi>> satirlar;
            for (int i = 0; i < kaynak.sayi(); ++i)
                satirlar << aktarimSatiri(
                    aktarilan, [&](const auto &sutun) { return sutun.metin(kaynak[i]); }, &kaynak[i]);
            return satirlar;
        });
        if (std::any_of(aktarilan.begin(), aktarilan.end(), [](const auto &sutun) { return bool(sutun.toplam); }))
            veri.toplam = aktarimSatiri(aktarilan, [hepsi = kaynak.hepsi()](const auto &sutun) {
                return sutun.toplam ? sutun.toplam(hepsi) : QString();
            });
        co_return veri;
    }

protected:
    void kaydedildi(const QString &id) override
    {
        kaydedilen = id;
        kaydedileneBak();
    }
    QString metin(int i, int s) const override { return tanimlar[s].metin(satir(i)); }
    std::optional<Hucre> hucre(int i, int s) const override
    {
        return tanimlar[s].hucre ? std::optional(tanimlar[s].hucre(satir(i))) : std::nullopt;
    }
    QString sayiMetni() const override
    {
        const QString sayi = TabloGorunumu::sayiMetni();
        return liste.tam() ? sayi : satirSayisi() ? sayi + '+' : "…";
    }
    QString toplam(int s) const override
    {
        if (toplamlar.isEmpty())
            toplamlar.resize(tanimlar.size());
        if (toplamlar[s].isNull() && tanimlar[s].toplam)
            toplamlar[s] = liste.tam() ? tanimlar[s].toplam(liste.hepsi()) : "";
        return toplamlar[s];
    }
    bool bilinir() const override { return liste.tam() && (!liste.bos() || istenen.bos()); }
    void showEvent(QShowEvent *) override
    {
        if (!guncel())
            listele();
    }

    bool isaretli(int i) const override { return isaretliIdler.contains(kimlik(satir(i))); }
    int isaretliSayisi() const override
    {
        if (isaretliIdler.isEmpty()) // asked for in every frame, so the usual case must be free
            return 0;
        int sayi = 0;
        for (int i = 0; i < satirSayisi(); ++i)
            sayi += isaretli(i);
        return sayi;
    }
    void isaretle(int i) override
    {
        const QString id = kimlik(satir(i));
        if (!isaretliIdler.remove(id))
            isaretliIdler.insert(id);
    }
    void hepsiniIsaretle() override
    {
        const bool hepsiIsaretli = isaretliSayisi() == satirSayisi();
        isaretliIdler.clear();
        if (hepsiIsaretli)
            return;
        for (int i = 0; i < satirSayisi(); ++i)
            isaretliIdler.insert(kimlik(satir(i)));
    }

    void siralaYeniden() override
    {
        secimGosterilir = true;
        istenen.sirala(siraSutunu < 0 ? nullptr : &tanimlar[siraSutunu], artan);
        if (!istenen.tam())
            istenen.satirlariVer({}, false);
        listele();
    }

private:
    static QString satirId(const T &satir)
    {
        if constexpr (std::is_same_v<T, Satir>)
            return satir.metin("id");
        else
            return satir.id;
    }

    bool gidenlerinIsaretiniKaldir(const QList<T> &kalanlar)
    {
        if (isaretliIdler.isEmpty())
            return false;
        QSet<QString> kalan;
        for (const T &s : kalanlar)
            if (const QString id = kimlik(s); isaretliIdler.contains(id))
                kalan << id;
        return std::exchange(isaretliIdler, kalan).size() != kalan.size();
    }

    // After every change of what is asked for. A long list that nobody sees waits until it is shown.
    void listele()
    {
        ++istek;
        if (istenen.toplamSayi() <= cokSatir) {
            istenen.hazirla();
            return goster(istenen);
        }
        if (!bilinir())
            yenile(seciliSatir);
        if (isVisible() && !listeleniyor)
            (void)arkadaListele();
    }

    Gorev<> arkadaListele()
    {
        listeleniyor = true;
        while (!guncel() || !istenen.aramayaHazir()) {
            const int baslangic = istek;
            const bool gosterilecek = !guncel();
            auto yeni = co_await arkaPlanda([gosterilecek, yeni = istenen]() mutable {
                gosterilecek ? yeni.hazirla() : yeni.aramayaHazirla();
                return yeni;
            });
            if (!gosterilecek)
                istenen.aramaMetinleriniAl(yeni);
            else if (istek == baslangic)
                goster(yeni);
        }
        listeleniyor = false;
    }

    void goster(const SuzulenListe<T> &yeni)
    {
        const QString secilen = seciliSatir < 0 ? QString() : kimlik(satir(seciliSatir));
        listeyiBirak();
        istenen = liste = yeni;
        gosterilenIstek = istek;
        if (satirSayisi() > cokSatir)
            toplamGecikmesi.start(50); // the rows come first, their sums when nobody types
        else
            toplamlar.clear();
        yenile(satirBul(secilen), secimGosterilir);
        if (std::exchange(secimGosterilir, false))
            seciliyiGoster();
        kaydedileneBak();
        emit listelendi();
    }
    void kaydedileneBak()
    {
        if (kaydedilen.isEmpty())
            return;
        const auto &tumu = liste.tumu();
        if (const int i = satirBul(kaydedilen); i >= 0)
            satirSec(i);
        else if (std::any_of(tumu.begin(), tumu.end(), [this](const T &s) { return kimlik(s) == kaydedilen; }))
            gizlendiginiBildir();
        else
            return; // the list hasn't taken it up yet
        kaydedilen.clear();
    }
    void listeyiBirak() // this may be the last to hold it, and a long one takes long to free
    {
        if (liste.toplamSayi() > cokSatir)
            arkaPlandaBirak(std::exchange(liste, {}));
    }
    bool guncel() const { return gosterilenIstek == istek; }

    int satirBul(const QString &id) const
    {
        for (int i = 0; i < satirSayisi() && !id.isEmpty(); ++i)
            if (kimlik(satir(i)) == id)
                return i;
        return -1;
    }

    static constexpr int cokSatir = 5000;

    const QList<Sutun<T>> tanimlar;
    const Metin kimlik;
    SuzulenListe<T> liste;   // what is shown
    SuzulenListe<T> istenen; // what takes its place when it is ready
    int istek = 0;           // rises with every change of it
    int gosterilenIstek = 0;
    bool secimGosterilir = false; // with the next rows
    QString kaydedilen;
    bool listeleniyor = false;
    QTimer toplamGecikmesi;
    mutable QStringList toplamlar;
    QSet<QString> isaretliIdler;
};

// Shows the first rows of a list that nobody has opened yet, as they stand, until all of them are there. `cevir` makes
// of its records what the table shows. It ends with `baglam`, which goes at the latest with the table and the list.
template <class T, class F>
Gorev<> ilkleriGoster(QObject & /*baglam*/, VeriTablosu<T> &tablo, KayitListesi &liste, F cevir)
{
    while (!liste.yuklendi() && !liste.hata()) {
        const auto degisim = QtFuture::connect(static_cast<DegerTemeli *>(&liste), &DegerTemeli::degisti);
        if (!tablo.satirSayisi())
            tablo.ilkSatirlariVer({}); // no count and no totals either
        try {
            const Satirlar ilkler = co_await liste.ilkSatirlar();
            if (!liste.yuklendi())
                tablo.ilkSatirlariVer(cevir(ilkler));
        } catch (const std::exception &) { // the whole list will tell
        }
        co_await degisim;
    }
    if (!liste.yuklendi())
        tablo.satirlariVer({}); // why is told in their place
}
inline Gorev<> ilkleriGoster(VeriTablosu<Satir> &tablo, KayitListesi &liste)
{
    return ilkleriGoster(tablo, tablo, liste, std::identity());
}

// The filters of the tool row decide what is listed, now and after every choice. `suzgecYap` reads them and gives the
// test for a row.
template <class T, class F>
void suzgecleriBagla(VeriTablosu<T> *tablo, const QList<SecimTemeli *> &suzgecler, F suzgecYap)
{
    const auto suz = [=] { tablo->suz(suzgecYap()); };
    for (const SecimTemeli *suzgec : suzgecler)
        QObject::connect(suzgec, &SecimTemeli::degisti, tablo, suz);
    suz();
}

// The table of records is compiled once, in veri_tablosu.cpp.
extern template class SuzulenListe<Satir>;
extern template class VeriTablosu<Satir>;
