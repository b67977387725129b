// The rows that a list shows: those that pass its filter and its search, in the order that the user chose. It knows no
// widget, so that a long list can be worked out in the background.
#pragma once
#include "ortak/aranan.h"
#include "sutun.h"
#include "temel/metin.h"

#include <numeric>

template <class T> class SuzulenListe {
public:
    using Metin = std::function<QString(const T &)>;
    using Suzgec = std::function<bool(const T &)>;

    void satirlariVer(QList<T> yeni, bool hepsi = true) // otherwise the first ones, until all are there
    {
        satirlar = std::move(yeni);
        tamam = hepsi;
        sira.clear();
        aramaMetinleri.clear();
    }
    void sirala(const Sutun<T> *sutun, bool artan_) // without a column, in the order in which they were given
    {
        anahtar = {};
        if (sutun)
            anahtar = sutun->siralama ? sutun->siralama : [metin = sutun->metin](const T &satir) {
                return SiraAnahtari(siraBicimi(metin(satir)));
            };
        artan = artan_;
        sira.clear();
    }
    void suz(Suzgec yeni) { suzgec = std::move(yeni); }
    void aramaMetniVer(Metin metin) { aramaMetni = std::move(metin); }
    void ara(const Aranan &yeni) { aranan = yeni; }

    // Has to follow whatever changes the list. The order and the texts that are searched are kept for the next time.
    void hazirla()
    {
        if (sira.size() != satirlar.size())
            sirala();
        const bool aranir = aramaMetni && !aranan.bos();
        if (aranir)
            aramayaHazirla();
        gosterilen.clear();
        for (int i : std::as_const(sira))
            if ((!suzgec || suzgec(satirlar.at(i))) && (!aranir || aranan.icinde(aramaMetinleri.at(i))))
                gosterilen << i;
    }

    // Done ahead for a long list, the first letter finds its rows as quickly as the others.
    bool aramayaHazir() const { return !aramaMetni || aramaMetinleri.size() == satirlar.size(); }
    void aramayaHazirla()
    {
        if (!aramayaHazir())
            for (const T &s : std::as_const(satirlar))
                aramaMetinleri << aramaBicimi(aramaMetni(s));
    }
    void aramaMetinleriniAl(const SuzulenListe &hazir) // which was a copy of this one
    {
        if (satirlar.constData() == hazir.satirlar.constData())
            aramaMetinleri = hazir.aramaMetinleri;
    }

    bool tam() const { return tamam; }
    bool bos() const { return satirlar.isEmpty(); }
    int toplamSayi() const { return int(satirlar.size()); }
    const QList<T> &tumu() const { return satirlar; }   // also what is not shown
    int sayi() const { return int(gosterilen.size()); } // of those that are shown, as all that follows
    const T &operator[](int i) const { return satirlar.at(gosterilen.at(i)); }
    QList<const T *> hepsi() const
    {
        QList<const T *> sonuc;
        sonuc.reserve(sayi());
        for (int i : gosterilen)
            sonuc << &satirlar.at(i);
        return sonuc;
    }

private:
    // One key for each row, made once, which moves along with it: looking it up would take twice as long.
    void sirala()
    {
        sira.resize(satirlar.size());
        std::iota(sira.begin(), sira.end(), 0);
        if (!anahtar)
            return;
        std::vector<std::pair<SiraAnahtari, int>> anahtarlar;
        anahtarlar.reserve(satirlar.size());
        for (int i : std::as_const(sira))
            anahtarlar.emplace_back(anahtar(satirlar.at(i)), i);
        std::stable_sort(anahtarlar.begin(), anahtarlar.end(), [this](const auto &a, const auto &b) {
            return artan ? a.first < b.first : b.first < a.first;
        });
        std::transform(anahtarlar.begin(), anahtarlar.end(), sira.begin(), [](const auto &a) { return a.second; });
    }

    QList<T> satirlar; // shared with whoever gave them, so never written to
    bool tamam = true;
    Suzgec suzgec;
    Metin aramaMetni;
    Aranan aranan;
    std::function<SiraAnahtari(const T &)> anahtar;
    bool artan = true;

    QList<int> sira;            // of all rows
    QStringList aramaMetinleri; // of all rows, once something has been searched
    QList<int> gosterilen;      // those that pass, in that order
};
