// The columns of a data table. The makers give a column its text, its place and the key that it is sorted by:
//
//     tutarSutunu("Borç", &Cari::borc, {.genislik = 120, .toplamli = true})
//     tarihSutunu("Tarih", "tarih")                 // a column of the database, for rows that come from there
//     metinSutunu("Cari", [](const Satir &s) { return cariAdi(s); }, {.esneklik = 3})
#pragma once
#include "cekirdek/veritabani/satir.h"
#include "hucre.h"
#include "temel/bicim.h"

#include <QJsonObject>

#include <variant>

// Of one kind for all rows of a column; a row without a value comes first.
using SiraAnahtari = std::variant<std::monostate, qint64, double, QString>;

template <class T> struct Sutun {
    QString baslik;
    std::function<QString(const T &)> metin; // also what is exported
    int genislik = 0;                        // 0: takes a share of what the others leave
    int esneklik = 1;
    bool saga = false;
    bool sayisal = false; // in digits of equal width
    bool gizlenebilir = true;
    std::function<SiraAnahtari(const T &)> siralama = {}; // without it, sorted by text
    std::function<Hucre(const T &)> hucre = {};           // for more than plain text
    std::function<QString(const QList<const T *> &)> toplam = {};
    QList<Sutun> aktarSutunlari = {}; // stand in for this one in the Excel file
    QByteArray sqlSira = {};          // what UzunTablo sorts by, such as "c.unvan COLLATE TURKCE"
    std::function<std::optional<Ondalik>(const T &)> sayi = {}; // what the text says, for the Excel file
    bool miktar = false;                                        // which is a quantity
};

struct SutunBicimi {
    int genislik = 0; // 0: the usual one of its kind
    int esneklik = 1;
    bool gizlenebilir = true;
    bool sayisal = false;                       // texts in digits of equal width, such as codes
    bool toplamli = false;                      // amounts and quantities are added up below the rows
    int ondalik = 2;                            // places of an amount
    QString (*yazi)(const Ondalik &) = nullptr; // another way to write an amount, such as bakiyeMetni
    QByteArray sqlSira = {};                    // as in Sutun
};

namespace sutunYapimi {

// The row that a field belongs to: the name of a column, a member, or a function of the row.
template <class Alan> struct SatirTuru : SatirTuru<decltype(&Alan::operator())> {};
template <class D, class T> struct SatirTuru<D T::*> {
    using Tur = T;
};
template <class D, class L, class T> struct SatirTuru<D (L::*)(const T &) const> {
    using Tur = T;
};
template <class D, class T> struct SatirTuru<D (T::*)() const> {
    using Tur = T;
};
template <class D, class T> struct SatirTuru<D (*)(const T &)> {
    using Tur = T;
};
template <> struct SatirTuru<const char *> {
    using Tur = Satir;
};
template <class Alan> using Tur = typename SatirTuru<Alan>::Tur;

// What is summed may come later than the rows themselves; its cells are blank until then.
template <class T, class Alan> decltype(auto) oku(const T &satir, const Alan &alan)
{
    if constexpr (std::is_same_v<Alan, const char *>)
        return satir.var(alan) ? satir[alan] : QVariant();
    else
        return std::invoke(alan, satir);
}

template <class D> std::optional<Ondalik> sayi(const D &deger)
{
    if constexpr (std::is_same_v<D, QVariant>)
        return Bicim::ondalikCoz(deger);
    else
        return deger;
}

template <class Alan> Sutun<Tur<Alan>> sayiSutunu(const QString &baslik, Alan alan, const SutunBicimi &b, auto yazi)
{
    using T = Tur<Alan>;
    Sutun<T> s{
        .baslik = baslik,
        .metin =
            [=](const T &satir) {
                const auto deger = sayi(oku(satir, alan));
                return deger ? yazi(*deger) : QString();
            },
        .genislik = b.genislik ? b.genislik : 120,
        .saga = true,
        .sayisal = true,
        .gizlenebilir = b.gizlenebilir,
        .siralama = [=](const T &satir) -> SiraAnahtari {
            const auto deger = sayi(oku(satir, alan));
            return deger ? SiraAnahtari(deger->yaklasik()) : SiraAnahtari();
        },
        .sqlSira = b.sqlSira,
        .sayi = [=](const T &satir) -> std::optional<Ondalik> { return sayi(oku(satir, alan)); },
    };
    if (b.toplamli)
        s.toplam = [=](const QList<const T *> &satirlar) {
            Ondalik toplam;
            for (const T *satir : satirlar)
                toplam += sayi(oku(*satir, alan)).value_or(Ondalik());
            return yazi(toplam);
        };
    return s;
}

} // namespace sutunYapimi

// A member of a row that stands as the server has sent it: metinSutunu("Model", uye("model"))
inline auto uye(const char *ad)
{
    return [ad = QLatin1String(ad)](const QJsonObject &satir) { return satir[ad].toVariant(); };
}

template <class Alan>
Sutun<sutunYapimi::Tur<Alan>> metinSutunu(const QString &baslik, Alan alan, const SutunBicimi &b = {})
{
    using T = sutunYapimi::Tur<Alan>;
    return {
        .baslik = baslik,
        .metin = [=](const T &satir) { return QVariant(sutunYapimi::oku(satir, alan)).toString(); },
        .genislik = b.genislik,
        .esneklik = b.esneklik,
        .sayisal = b.sayisal,
        .gizlenebilir = b.gizlenebilir,
        .sqlSira = b.sqlSira,
    };
}

template <class Alan>
Sutun<sutunYapimi::Tur<Alan>> tutarSutunu(const QString &baslik, Alan alan, const SutunBicimi &b = {})
{
    return sutunYapimi::sayiSutunu(baslik, alan, b, [yazi = b.yazi, ondalik = b.ondalik](const Ondalik &deger) {
        return yazi ? yazi(deger) : Bicim::tutar(deger, ondalik);
    });
}

template <class Alan>
Sutun<sutunYapimi::Tur<Alan>> miktarSutunu(const QString &baslik, Alan alan, const SutunBicimi &b = {})
{
    auto s = sutunYapimi::sayiSutunu(baslik, alan, b, [](const Ondalik &deger) { return Bicim::miktar(deger); });
    s.miktar = true;
    return s;
}

template <class Alan>
Sutun<sutunYapimi::Tur<Alan>> tarihSutunu(const QString &baslik, Alan alan, const SutunBicimi &b = {})
{
    using T = sutunYapimi::Tur<Alan>;
    return {
        .baslik = baslik,
        .metin = [=](const T &satir) { return Bicim::tarih(sutunYapimi::oku(satir, alan)); },
        .genislik = b.genislik ? b.genislik : 110,
        .sayisal = true,
        .gizlenebilir = b.gizlenebilir,
        .siralama = [=](const T &satir) -> SiraAnahtari {
            const QDateTime an = Bicim::tarihCoz(sutunYapimi::oku(satir, alan));
            return an.isValid() ? SiraAnahtari(an.toMSecsSinceEpoch()) : SiraAnahtari();
        },
        .sqlSira = b.sqlSira,
    };
}

// `alan` gives the badge's text and its kind; an empty text shows none.
template <class Alan>
Sutun<sutunYapimi::Tur<Alan>> rozetSutunu(const QString &baslik, Alan alan, const SutunBicimi &b = {})
{
    using T = sutunYapimi::Tur<Alan>;
    return {
        .baslik = baslik,
        .metin = [=](const T &satir) { return sutunYapimi::oku(satir, alan).first; },
        .genislik = b.genislik ? b.genislik : 130,
        .gizlenebilir = b.gizlenebilir,
        .hucre =
            [=](const T &satir) {
                Hucre h;
                if (const std::pair<QString, RozetTuru> rozet = sutunYapimi::oku(satir, alan); !rozet.first.isEmpty())
                    h.rozetler << rozet;
                return h;
            },
        .sqlSira = b.sqlSira,
    };
}

// The same, but long texts go on in a second line.
template <class T> Sutun<T> sarili(Sutun<T> s)
{
    s.hucre = [metin = s.metin](const T &satir) { return Hucre{.metin = metin(satir), .sarili = true}; };
    return s;
}

// The name of a record, which says so when that is no longer in use.
inline Sutun<Satir> kayitAdiSutunu(const QString &baslik, const char *alan, const SutunBicimi &b = {})
{
    Sutun<Satir> s = metinSutunu(baslik, alan, b);
    s.hucre = [alan](const Satir &kayit) {
        Hucre h{.metin = kayit.metin(alan), .agirlik = QFont::DemiBold};
        if (!kayit.bayrak("aktif"))
            h.rozetler.append({"Pasif", RozetTuru::uyari});
        return h;
    };
    return s;
}
