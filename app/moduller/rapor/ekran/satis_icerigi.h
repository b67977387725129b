// The part of a report that is worked out from sales. They are read once for a period: another grouping is put together
// from what is there, and so are the names and costs of cards and accounts when these change.
#pragma once

#include "moduller/rapor/satislar.h"
#include "ortak/bilesenler/rapor_doldur.h"
#include "ortak/bilesenler/rapor_sayfasi.h"

class SatisIcerigi : public RaporIcerigi {
public:
    using Donemler = std::function<QList<Donem>()>;

    // `hesap` is called whenever it asks and gives what works in the background, Sonuc(const SatisVerisi &).
    template <class Hesap, class SonucGoster>
    SatisIcerigi(Kap &kap, Donemler donemler, Hesap hesap, SonucGoster goster, QWidget *icerik)
        : RaporIcerigi(
              kap, [=, this] { return okuyan(donemler(), hesap()); },
              [=, this](auto sonuc) {
                  veri = sonuc.veri;
                  okunanlar = sonuc.donemler;
                  okunacaklar = {};
                  goster(std::move(sonuc.sonuc));
              },
              icerik)
    {
        izle();
    }

    void yenile() override // sales that were made meanwhile come in, too
    {
        okunanlar.clear();
        RaporIcerigi::yenile();
    }

private:
    struct Kartlar { // whose names or costs have changed
        bool hepsi = false;
        QSet<QString> idler = {};
        bool var() const { return hepsi || !idler.isEmpty(); }
    };
    template <class Sonuc> struct Okunan {
        std::shared_ptr<const SatisVerisi> veri;
        QList<Donem> donemler;
        Sonuc sonuc;
    };

    template <class Is> auto okuyan(const QList<Donem> &donemler, Is is)
    {
        okunacaklar.hepsi |= std::exchange(degisenler.hepsi, false); // and those of an answer that nobody waited for
        okunacaklar.idler += std::exchange(degisenler.idler, {});
        return [donemler, is, eski = okunanlar == donemler ? veri : nullptr,
                kartlar = okunacaklar](VtDosyasi &d, const QString &sirketId) {
            auto yeni = eski;
            if (!eski) {
                yeni = std::make_shared<const SatisVerisi>(satisKayitlari(d, sirketId, donemler));
            } else if (kartlar.var()) {
                SatisVerisi kopya = *eski;
                kopya.kartlariOku(d, sirketId, kartlar.hepsi ? std::nullopt : std::optional(kartlar.idler));
                yeni = std::make_shared<const SatisVerisi>(std::move(kopya));
            }
            return Okunan<decltype(is(*yeni))>{yeni, donemler, is(*yeni)};
        };
    }

    void izle();
    void kartlarDegisti();

    std::shared_ptr<const SatisVerisi> veri;
    QList<Donem> okunanlar; // what it was read for
    Kartlar degisenler;   // since it was last read
    Kartlar okunacaklar;  // by the present reading
    QTimer bekleme;
};

// A percentage that not every row has: `yok` says so, sorted as if it were `yeri`, and files leave the cell empty.
template <class T>
Sutun<T> oranSutunu(const QString &baslik, std::optional<Ondalik> (T::*oran)() const, const SutunBicimi &b,
                    const QString &yok = "—", int yeri = 0)
{
    auto s = miktarSutunu(baslik, [=](const T &satir) { return (satir.*oran)().value_or(yeri); }, b);
    s.metin = [=](const T &satir) { return (satir.*oran)() ? yuzdeMetni((satir.*oran)()) : yok; };
    s.sayi = oran;
    return s;
}
