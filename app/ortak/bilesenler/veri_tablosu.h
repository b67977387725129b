// The one list of the program: sorted by a click on a column, searched and filtered, with a selected row, check marks,
// totals and export.
//
// A row that the search or a filter hides is not selected, for Enter, Delete and every button.
//
//     auto *tablo = new VeriTablosu<Satir>(kabuk, {metinSutunu("Kod", "kod"), ...}, 1000);
//     connect(tablo, &TabloGorunumu::acildi, this, &CariListesi::duzenle);
//     carilerSaglayici(kap).izle(this, [=](const Satirlar &cariler) { tablo->satirlariVer(cariler); });
#pragma once
#include "cekirdek/arka_plan.h"
#include "ortak/metin.h"
#include "secim.h"
#include "sutun.h"
#include "tablo_aktarimi.h"
#include "tablo_gorunumu.h"

template <class T> class VeriTablosu : public TabloGorunumu {
public:
    using Metin = std::function<QString(const T &)>;
    using Suzgec = std::function<bool(const T &)>;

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
        connect(&aramaHazirligi, &QTimer::timeout, this, [this] { aramayaHazirla(2000); });
    }

    void satirlariVer(QList<T> yeni)
    {
        const QString secilen = seciliKimlik();
        satirlar = std::move(yeni);
        aramaMetinleri.clear();
        aramaHazirligi.start(0);
        sira.resize(satirlar.size());
        std::iota(sira.begin(), sira.end(), 0);
        sirala();
        goster(secilen);
    }

    // Shows only the rows for which it is true, until another filter is given.
    void suz(Suzgec yeni)
    {
        const QString secilen = seciliKimlik();
        suzgec = std::move(yeni);
        goster(secilen);
    }

    // `metin` gives the text of a row that the search looks in.
    void aramaMetniVer(Metin metin) { aramaMetni = std::move(metin); }
    void ara(const QString &metin)
    {
        const QString secilen = seciliKimlik();
        aranan = aramaBicimi(metin);
        goster(secilen);
    }
    // Searches as someone types in the box, whose arrow keys and Enter go on to the rows.
    void aramaKutusuVer(AramaKutusu *kutu)
    {
        kutu->listeVer(this);
        connect(kutu, &QLineEdit::textChanged, this, [this](const QString &metin) { ara(metin); });
        connect(kutu, &QLineEdit::returnPressed, this, [this] {
            if (seciliSatir >= 0)
                emit acildi();
        });
        ara(kutu->text());
    }

    std::optional<T> secili() const { return seciliSatir < 0 ? std::nullopt : std::optional<T>(satir(seciliSatir)); }
    void sec(const QString &id) { satirSec(satirBul(id)); }
    const T &satir(int i) const { return satirlar.at(gosterilen[i]); } // of those shown, in their order
    int satirSayisi() const override { return int(gosterilen.size()); }

    // Adds a column of check boxes.
    void isaretlenir(const QSet<QString> &ilk = {})
    {
        isaretSutunu = true;
        isaretliIdler = ilk;
    }
    const QSet<QString> &isaretliler() const { return isaretliIdler; }

    // The rows and columns that are shown, as they are sorted.
    Gorev<RaporVerisi> aktarimVerisi(bool excel) override
    {
        return aktar(aktarilanSutunlar(tanimlar, gorunenSutunlar(), excel), satirlar, gosterilen);
    }

protected:
    QString metin(int i, int s) const override { return tanimlar[s].metin(satir(i)); }
    std::optional<Hucre> hucre(int i, int s) const override
    {
        return tanimlar[s].hucre ? std::optional(tanimlar[s].hucre(satir(i))) : std::nullopt;
    }
    QString toplam(int s) const override
    {
        if (toplamlar.isEmpty())
            toplamlar.resize(tanimlar.size());
        if (toplamlar[s].isNull() && tanimlar[s].toplam) {
            QList<const T *> hepsi;
            hepsi.reserve(satirSayisi());
            for (int i : gosterilen)
                hepsi << &satirlar.at(i);
            toplamlar[s] = tanimlar[s].toplam(hepsi);
        }
        return toplamlar[s];
    }

    bool isaretli(int i) const override { return isaretliIdler.contains(kimlik(satir(i))); }
    int isaretliSayisi() const override
    {
        if (isaretliIdler.isEmpty()) // asked for in every frame, so the usual case must be free
            return 0;
        return int(std::count_if(gosterilen.begin(), gosterilen.end(),
                                 [&](int i) { return isaretliIdler.contains(kimlik(satirlar.at(i))); }));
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
        for (int i : gosterilen)
            isaretliIdler.insert(kimlik(satirlar.at(i)));
    }

    void siralaYeniden() override
    {
        const QString secilen = seciliKimlik();
        sirala();
        goster(secilen);
    }

private:
    static QString satirId(const T &satir)
    {
        if constexpr (std::is_same_v<T, Satir>)
            return satir.metin("id");
        else
            return satir.id;
    }

    // Works on its own copy, so that the list can go on changing.
    static Gorev<RaporVerisi> aktar(QList<Sutun<T>> sutunlar, QList<T> satirlar, std::vector<int> gosterilen)
    {
        RaporVerisi veri;
        veri.sutunlar = aktarimBasliklari(sutunlar);
        QList<const T *> hepsi;
        for (int i : gosterilen) {
            hepsi << &satirlar.at(i);
            veri.satirlar << aktarimSatiri(sutunlar, [&](const Sutun<T> &s) { return s.metin(*hepsi.last()); });
            if (hepsi.size() % 2000 == 0)
                co_await arkaPlanda([] {}); // lets the window breathe
        }
        if (std::any_of(sutunlar.begin(), sutunlar.end(), [](const Sutun<T> &s) { return bool(s.toplam); }))
            veri.toplam =
                aktarimSatiri(sutunlar, [&](const Sutun<T> &s) { return s.toplam ? s.toplam(hepsi) : QString(); });
        co_return veri;
    }

    // One key for each row, made once, which moves along with it: looking it up would take twice as long.
    void sirala()
    {
        if (siraSutunu < 0)
            return;
        const auto &t = tanimlar[siraSutunu];
        std::vector<std::pair<SiraAnahtari, int>> anahtarlar;
        anahtarlar.reserve(sira.size());
        for (int i : sira) {
            const T &s = satirlar.at(i);
            anahtarlar.emplace_back(t.siralama ? t.siralama(s) : SiraAnahtari(siraBicimi(t.metin(s))), i);
        }
        std::stable_sort(anahtarlar.begin(), anahtarlar.end(), [this](const auto &a, const auto &b) {
            return artan ? a.first < b.first : b.first < a.first;
        });
        std::transform(anahtarlar.begin(), anahtarlar.end(), sira.begin(), [](const auto &a) { return a.second; });
    }

    bool uyar(int i)
    {
        if (suzgec && !suzgec(satirlar.at(i)))
            return false;
        return aranan.isEmpty() || !aramaMetni || aramaMetinleri[i].contains(aranan);
    }

    void goster(const QString &secilen)
    {
        if (!aranan.isEmpty())
            aramayaHazirla(satirlar.size());
        gosterilen.clear();
        std::copy_if(sira.begin(), sira.end(), std::back_inserter(gosterilen), [this](int i) { return uyar(i); });
        if (satirSayisi() > cokSatir)
            toplamGecikmesi.start(0); // the rows come first, their sums in the next frame
        else
            toplamlar.clear();
        yenile(satirBul(secilen));
    }

    // Texts of the next rows. As a rule they are ready when the first letter is typed, since idle time prepares them.
    void aramayaHazirla(qsizetype adet)
    {
        const qsizetype son = aramaMetni ? std::min(satirlar.size(), aramaMetinleri.size() + adet) : 0;
        while (aramaMetinleri.size() < son)
            aramaMetinleri << aramaBicimi(aramaMetni(satirlar.at(aramaMetinleri.size())));
        if (!aramaMetni || son == satirlar.size())
            aramaHazirligi.stop();
    }

    QString seciliKimlik() const { return seciliSatir < 0 ? QString() : kimlik(satir(seciliSatir)); }
    int satirBul(const QString &id) const
    {
        if (id.isEmpty())
            return -1;
        const auto yer =
            std::find_if(gosterilen.begin(), gosterilen.end(), [&](int i) { return kimlik(satirlar.at(i)) == id; });
        return yer == gosterilen.end() ? -1 : int(yer - gosterilen.begin());
    }

    static constexpr int cokSatir = 20'000;

    const QList<Sutun<T>> tanimlar;
    const Metin kimlik;
    QList<T> satirlar;           // shared with whoever gave them, so never written to
    std::vector<int> sira;       // of all rows
    std::vector<int> gosterilen; // those that pass, in that order
    Suzgec suzgec;
    Metin aramaMetni;
    QString aranan;
    QStringList aramaMetinleri; // of the first rows, as far as they are prepared
    QTimer aramaHazirligi;
    QTimer toplamGecikmesi;
    mutable QStringList toplamlar;
    QSet<QString> isaretliIdler;
};
