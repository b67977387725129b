// What the screens of the reports are put together from.
#pragma once

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/disa_aktar.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/bilesenler/yuklenen_icerik.h"
#include "ortak/bugun.h"
#include "ortak/rapor_ortak.h"
#include "ortak/sirket.h"

namespace Renk {
inline const QColor rapor = R::c(0x0EA5E9);
inline const QColor gelismisRapor = R::c(0x0D9488);
inline const QColor iyi = R::c(0x166534); // of a figure in a table
inline const QColor mavi = R::c(0x2563EB);
inline const QColor turuncu = R::c(0xF97316);
inline const QColor kazanc = R::c(0x0D9488);
inline const QColor kayip = R::c(0xE11D48);
inline const QColor sari = R::c(0xEAB308);
inline const QColor mor = R::c(0x6366F1);
} // namespace Renk

// The part of a report that is read from the database. `sor` is called whenever it asks and gives what reads,
// Sonuc(VtDosyasi &, const QString &sirketId); `goster` gets its result. So the result should hold the question too: what
// stands on the screen and in the file then always belongs together.
//
// Whoever comes back to its tab after something has changed finds it read anew.
class RaporIcerigi : public YuklenenIcerik {
public:
    template <class Sor, class SonucGoster>
    RaporIcerigi(Kap &kap, Sor sor, SonucGoster goster, QWidget *icerik)
        : YuklenenIcerik([=, this](Isteyen) { return oku(sor(), goster); }, {.hataBasligi = "Rapor okunamadı"}, icerik)
        , kap(kap)
    {
        connect(&veritabaniSaglayici(kap), &Baglanti::degisti, this, [this] { eskidi = true; });
        connect(&bugunSaglayici(kap), &DegerTemeli::degisti, this, [this] { eskidi = true; });
    }
    ~RaporIcerigi() override { *vazgecildi = true; }

    virtual void yenile() // as a whole, and of the present day
    {
        if (bugunuAl)
            bugunuAl();
        (void)yukle();
    }

    // The days that the report is of. The program stays open overnight: they go on with the present day, unless
    // somebody has chosen others.
    void donemVer(DonemSecici *donem)
    {
        bugunuAl = [donem] { donem->bugunuAl(); };
    }
    void gunVer(TarihAlani *alan, QDate &sorulan)
    {
        const auto sor = [=, this, &sorulan](QDate yeni) {
            if (yeni.isValid() && yeni != sorulan) {
                sorulan = yeni;
                baskasiniYukle();
            }
        };
        gunGirilince(alan, this, [=] { sor(alan->deger()); });
        gecerliGunKalir(alan, [&sorulan] { return sorulan; });
        bugunuAl = [=, this, &sorulan, once = sorulan]() mutable {
            const QDate bugun = bugunSaglayici(kap).deger();
            if (sorulan == std::exchange(once, bugun) && bugun != sorulan) {
                alan->setDeger(bugun);
                sor(bugun);
            }
        };
    }

protected:
    void showEvent(QShowEvent *e) override
    {
        const bool ilk = !soruNo();
        YuklenenIcerik::showEvent(e);
        if (std::exchange(eskidi, false) && !ilk)
            yenile();
    }

    Kap &kap;

private:
    template <class Is, class SonucGoster> Gorev<Goster> oku(Is is, SonucGoster goster)
    {
        using Sonuc = std::invoke_result_t<Is, VtDosyasi &, const QString &>;
        *vazgecildi = true; // nobody waits for the former answer any more
        vazgecildi = std::make_shared<std::atomic_bool>(false);
        const auto sonuc = std::make_shared<Sonuc>(co_await veritabaniSaglayici(kap).okumaIsi(
            [is, sirket = sirketSaglayici(kap).deger(), birakildi = vazgecildi](VtDosyasi &d) {
                const auto bitis = qScopeGuard([&d] { d.geriAl(); });
                d.komut("BEGIN"); // all figures are of one moment, whatever is saved meanwhile
                return d.vazgecilebilir(*birakildi, [&] { return is(d, sirket); });
            }));
        co_return Goster([=] { goster(std::move(*sonuc)); });
    }

    std::function<void()> bugunuAl;
    bool eskidi = false; // something has changed since somebody came to it
    std::shared_ptr<std::atomic_bool> vazgecildi = std::make_shared<std::atomic_bool>(false);
};

inline AracDugmesi *yenileDugmesi(std::function<void()> yenile)
{
    auto *d = new AracDugmesi("Yenile", "yenile");
    QObject::connect(d, &QAbstractButton::clicked, d, std::move(yenile));
    return d;
}

// Summary cards side by side, a little narrower where that saves a second row, and two of them on the phone.
class OzetDizisi : public Akis {
public:
    explicit OzetDizisi(int genislik = 250) : Akis({}, 14, 14), enCok(genislik) {}

protected:
    int genislik(const QLayoutItem *, int toplam) const override
    {
        int sayi = 0;
        for (int i = 0; i < count(); ++i)
            sayi += !itemAt(i)->isEmpty();
        const int pay = (toplam + 14) / std::max(2, sayi) - 14;
        return std::min(enCok, pay >= enCok * 4 / 5 ? pay : (toplam - 14) / 2);
    }

private:
    const int enCok;
};

// Room around what stands on the page, as ListeGovdesi has it around a table.
template <class L> L *sayfaPayi(KabukTuru kabuk, L *duzen, int alt = 14)
{
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    return pay(duzen, kenar, 2, kenar, alt);
}

// Amounts that are good above zero and bad below.
template <class Alan>
Sutun<sutunYapimi::Tur<Alan>> renkliTutarSutunu(const QString &baslik, Alan alan, const SutunBicimi &b)
{
    using T = sutunYapimi::Tur<Alan>;
    auto s = tutarSutunu(baslik, alan, b);
    s.hucre = [alan](const T &satir) {
        const Ondalik deger = std::invoke(alan, satir);
        return Hucre{Bicim::tutar(deger), QFont::Bold, deger.negatif() ? R::hata : Renk::iyi};
    };
    return s;
}

// The column of names, under which the row of totals is named.
template <class Alan>
Sutun<sutunYapimi::Tur<Alan>> toplamliAdSutunu(const QString &baslik, Alan alan, const SutunBicimi &b)
{
    using T = sutunYapimi::Tur<Alan>;
    auto s = metinSutunu(baslik, alan, b);
    s.toplam = [](const QList<const T *> &) { return QString("Toplam"); };
    return s;
}

// Columns of a list of records: the name stands out, after a code or alone. On the phone it heads the card, and figures
// keep their headings there.
template <class T> QList<Sutun<T>> kayitSutunlari(KabukTuru kabuk, QList<Sutun<T>> sutunlar)
{
    Sutun<T> &ad = sutunlar[sutunlar[0].baslik == "Kod" ? 1 : 0];
    if (kabuk == KabukTuru::Mobil) {
        std::swap(sutunlar[0], ad);
        for (Sutun<T> &s : sutunlar)
            s.hucre = {};
    } else {
        ad.hucre = [metin = ad.metin](const T &satir) {
            return Hucre{.metin = metin(satir), .agirlik = QFont::DemiBold};
        };
    }
    return sutunlar;
}

// Of the rows that a table shows: what the cards above it and its export add up.
template <class T, class Alan> Ondalik topla(const SuzulenListe<T> &satirlar, Alan alan)
{
    Ondalik toplam;
    for (int i = 0; i < satirlar.sayi(); ++i)
        toplam += std::invoke(alan, satirlar[i]);
    return toplam;
}

// The rows of a report. `bos` says why there are none; a search that finds none of them says only that.
template <class T>
void satirlariVer(VeriTablosu<T> *tablo, const QList<T> &satirlar, const BosBicimi &bos, const QString &ne = "kayıt")
{
    tablo->bosVer(
        new BosDurum(satirlar.isEmpty() ? bos : BosBicimi{.baslik = "Aramaya uyan " + ne + " yok", .ikon = bos.ikon}));
    tablo->satirlariVer(satirlar);
}

// A short table on a page that scrolls: as high as its rows, with heading and totals, and a grid on the phone too.
template <class T> class SayfaTablosu : public VeriTablosu<T> {
public:
    using Kimlik = typename VeriTablosu<T>::Metin;
    SayfaTablosu(const QList<Sutun<T>> &sutunlar, int enAzGenislik, Kimlik kimlik)
        : VeriTablosu<T>(KabukTuru::Masaustu, sutunlar, enAzGenislik, std::move(kimlik))
        , enAzGenislik(enAzGenislik)
    {
        this->connect(this, &TabloGorunumu::listelendi, this, [this] { boyVer(); });
    }

protected:
    void resizeEvent(QResizeEvent *e) override
    {
        boyVer(); // first, or what is placed while the page is hidden stays where it was
        VeriTablosu<T>::resizeEvent(e);
    }

private:
    void boyVer()
    {
        constexpr int satirBoyu = 38;
        constexpr int bosYeri = 4; // room for what stands in the place of none
        const int satirlar = this->satirSayisi() ? this->satirSayisi() : bosYeri;
        const int cubuk = this->width() < enAzGenislik ? 13 : 0;
        this->setFixedHeight((satirlar + 2) * satirBoyu - 2 + cubuk);
    }

    const int enAzGenislik;
};

inline RaporHucresi hucre(const std::optional<Ondalik> &deger)
{
    return deger ? RaporHucresi(*deger) : RaporHucresi();
}
