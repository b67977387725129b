// A value read from the database that follows it: read again when one of its tables or one of the values that it
// depends on has changed.
//
// However many changes arrive, one run is under way and at most one more is waiting; bursts are joined, and an outdated
// result is dropped. While nobody can see it, `duraklat` lets the changes wait.
#pragma once

#include "../deger.h"
#include "baglanti.h"

#include <QTimer>

template <class T> class Izlenen : public Deger<T> {
public:
    using Okuma = std::function<T(VtDosyasi &)>;

    // `hazirla` is called here before every run and gives what is then run where reads run, with all its arguments.
    Izlenen(Baglanti &baglanti, QSet<QString> tablolar, std::function<Okuma()> hazirla)
        : baglanti(baglanti)
        , hazirla(std::move(hazirla))
    {
        bekleme.setSingleShot(true);
        bekleme.setInterval(aralik);
        QObject::connect(&bekleme, &QTimer::timeout, this, [this] { yurut(); });
        QObject::connect(&baglanti, &Baglanti::degisti, this, [this, tablolar](const Degisenler &d) {
            if (d.tablolar.intersects(tablolar))
                yenile();
        });
        yenile();
    }

    // Read again whenever this value changes; what was read for the old one never counts for the new one.
    template <class D> Izlenen &bagliOl(Deger<D> &kaynak)
    {
        QObject::connect(&kaynak, &DegerTemeli::degisti, this, [this] { bastan(); });
        return *this;
    }
    void bastan() // for arguments that live elsewhere
    {
        ++surum;
        bekleme.stop();
        bekliyor = true;
        yurut();
    }

    void yenile()
    {
        bekliyor = true;
        if (!bekleme.isActive())
            yurut();
    }

    bool guncel() const { return !bekliyor && !calisiyor; } // no change is on its way into it

    void duraklat(bool d)
    {
        durakli = d;
        yurut();
    }

private:
    static constexpr int aralik = 200; // ms between the starts of two runs

    void yurut()
    {
        if (bekliyor && !calisiyor && !durakli)
            (void)calistir();
    }

    Gorev<> calistir()
    {
        calisiyor = true;
        bekliyor = false;
        bekleme.start();
        const int baslangic = surum;
        std::optional<T> yeni;
        std::exception_ptr hata;
        try {
            auto onceki = this->yuklendi() ? std::optional<T>(this->deger()) : std::nullopt;
            yeni = co_await baglanti.okumaIsi(
                [oku = hazirla(), onceki = std::move(onceki)](VtDosyasi &d) -> std::optional<T> {
                    T sonuc = oku(d);
                    if (onceki && *onceki == sonuc) // compared here, since it may be long
                        return std::nullopt;
                    return sonuc;
                });
        } catch (const std::exception &) {
            hata = std::current_exception();
        }
        calisiyor = false; // before anybody is told, who may ask whether more is to come
        if (surum == baslangic && hata)
            this->hataKoy(hata);
        else if (surum == baslangic && yeni)
            this->degistir(std::move(*yeni));
        if (!bekleme.isActive())
            yurut();
    }

    Baglanti &baglanti;
    const std::function<Okuma()> hazirla;
    QTimer bekleme;
    int surum = 0; // of the values that it depends on
    bool calisiyor = false;
    bool bekliyor = false;
    bool durakli = false;
};

using IzlenenSorgu = Izlenen<Satirlar>;

extern template class Izlenen<Satirlar>; // compiled once, in izlenen.cpp
