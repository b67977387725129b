// The buttons of a screen, each described once: how it looks, its key, the right that it needs, and what it does.
//
//     setLayout(listeSayfasi(this, {.baslik = "Depolar", .altBaslik = "Stok › Depolar", .ikon = "depo"}, {ara}, tablo,
//                            {yeniEylemi("Yeni Depo", [this] { (void)depoFormuAc(this, kap); }),
//                             {.ad = "Varsayılan Yap",
//                              .ikon = "yildiz",
//                              .yetki = solduran("depo.duzenle", "Depo düzenleme yetkiniz yok."),
//                              .kayitla = [this](const Satir &depo) { ... }}}));
//
// An action with `kayitla` works on the selected row as it is at that moment, and waits for one to be selected.
#pragma once
#include "bildirim.h"
#include "dugme.h"
#include "sayfa.h"

struct EylemYetkisi {
    enum Yoksa {
        reddet, // the button stays, and says why
        soldur,
        gizle,
    };
    QString ad = {}; // empty: everybody may
    Yoksa yoksa = reddet;
    QString mesaj = "Bu işlem için yetkiniz yok.";
};
inline EylemYetkisi gizleyen(const QString &yetki, const QString &mesaj) { return {yetki, EylemYetkisi::gizle, mesaj}; }
inline EylemYetkisi solduran(const QString &yetki, const QString &mesaj)
{
    return {yetki, EylemYetkisi::soldur, mesaj};
}

template <class T> struct Eylem {
    QString ad;
    QString ikon = {};
    DugmeTuru tur = DugmeTuru::cerceveli;
    const char *tus = nullptr;
    EylemYetkisi yetki = {};
    std::function<void()> yap = {};              // without a row,
    std::function<void(const T &)> kayitla = {}; // or with the selected one; with neither it is still to come, and grey
    std::function<QString(const T &)> engel =
        {}; // why not with this row: a text for the disabled button; null when it can
    std::function<QString(const T &)> adla = {}; // another label for this row
    bool yok = false;                            // not on this screen
    std::function<bool()> gorunur = {};          // for a button that comes and goes with the selection or the session
    std::function<QString()> simdiDegil = {};    // as `engel`, but whatever row it is
};

namespace eylemler {
// The same without the type of the rows.
struct Tanim {
    QString ad;
    QString ikon;
    DugmeTuru tur;
    const char *tus;
    EylemYetkisi yetki;
    std::function<void()> yap;
    std::function<bool()> kayitVar; // empty where none is needed
    std::function<QString()> engel;
    std::function<QString()> adla;
    std::function<bool()> gorunur;
};
QList<Oge> dugmeler(Ekran *ekran, TabloGorunumu *tablo, const QList<Tanim> &tanimlar);
} // namespace eylemler

// Makes the buttons, binds their keys, and keeps them in step with the selection and the user's rights. The one with
// the key "Enter" also opens a row. A key says why nothing happens, where a button can only be grey or missing.
template <class T, class Tablo> QList<Oge> eylemDugmeleri(Ekran *ekran, Tablo *tablo, const QList<Eylem<T>> &eylemler)
{
    QList<eylemler::Tanim> tanimlar;
    for (const Eylem<T> &e : eylemler) {
        if (e.yok)
            continue;
        eylemler::Tanim t{e.ad, e.ikon, e.tur, e.tus, e.yetki, e.yap, {}, {}, {}, e.gorunur};
        if (e.kayitla) {
            t.yap = [tablo, kayitla = e.kayitla] {
                if (const auto kayit = tablo->secili())
                    kayitla(*kayit);
            };
            t.kayitVar = [tablo] { return tablo->secili().has_value(); };
        }
        const auto kayittan = [tablo](const std::function<QString(const T &)> &metin) -> std::function<QString()> {
            if (!metin)
                return {};
            return [tablo, metin] {
                const auto kayit = tablo->secili();
                return kayit ? metin(*kayit) : QString();
            };
        };
        t.engel = kayittan(e.engel);
        if (e.simdiDegil)
            t.engel = [simdiDegil = e.simdiDegil, engel = t.engel] {
                const QString neden = simdiDegil();
                return neden.isNull() && engel ? engel() : neden;
            };
        t.adla = kayittan(e.adla);
        tanimlar << t;
    }
    return eylemler::dugmeler(ekran, tablo, tanimlar);
}

// What `kayitla` can be put together from: an action that writes and tells how it went, and one that asks first.
//
//     .kayitla = sorarak<Satir>(this, {"Depoyu sil", "Sil", [](const Satir &d) { return d.metin("ad") + " silinsin
//     mi?"; }},
//                               yazarak<Satir>(this, [&](const Satir &d) { return servis.sil(d); }, "Depo silindi."))
template <class T> using KayitIslevi = std::function<void(const T &)>;

template <class T, class Yaz>
KayitIslevi<T> yazarak(QWidget *ekran, Yaz islem, std::function<QString(const T &)> basari)
{
    return [=](const T &kayit) { (void)yaz(ekran, [=] { return islem(kayit); }, basari(kayit)); };
}
template <class T, class Yaz> KayitIslevi<T> yazarak(QWidget *ekran, Yaz islem, const QString &basari)
{
    return yazarak<T>(ekran, islem, [basari](const T &) { return basari; });
}

template <class T> struct Soru {
    QString baslik;
    QString onay; // the label of the button that agrees
    std::function<QString(const T &)> metin;
    bool tehlikeli = true;
    QString geri = "Vazgeç"; // the label of the other one
};
namespace eylemler {
// Belongs to the screen: nothing is done when that has gone before the answer.
template <class T> Gorev<> sor(QWidget &ekran, Soru<T> soru, KayitIslevi<T> yap, T kayit)
{
    if (co_await onayIste(&ekran, soru.baslik, soru.onay, soru.metin(kayit), soru.tehlikeli, soru.geri))
        yap(kayit);
}
} // namespace eylemler
template <class T> KayitIslevi<T> sorarak(QWidget *ekran, Soru<T> soru, KayitIslevi<T> yap)
{
    return [=](const T &kayit) { (void)eylemler::sor(*ekran, soru, yap, kayit); };
}

// ---------------------------------------------------------------- what most lists have
template <class T = Satir>
Eylem<T> yeniEylemi(const QString &ad, std::function<void()> yap, const EylemYetkisi &yetki = {})
{
    return {.ad = ad, .ikon = "arti", .tur = DugmeTuru::birincil, .tus = "F2", .yetki = yetki, .yap = std::move(yap)};
}
template <class T = Satir>
Eylem<T> duzenleEylemi(std::type_identity_t<KayitIslevi<T>> yap, const EylemYetkisi &yetki = {})
{
    return {.ad = "Düzenle", .ikon = "duzenle", .tus = "Enter", .yetki = yetki, .kayitla = std::move(yap)};
}
template <class T = Satir>
Eylem<T> silEylemi(std::type_identity_t<KayitIslevi<T>> sil, const EylemYetkisi &yetki = {})
{
    return {.ad = "Sil",
            .ikon = "sil",
            .tur = DugmeTuru::tehlikeli,
            .tus = "Del",
            .yetki = yetki,
            .kayitla = std::move(sil)};
}

// The usual screen of one list, from top to bottom: header with the buttons, search box and filters, the table or what
// that stands in, such as a SunucuIcerigi.
template <class T, class Tablo>
QLayout *listeSayfasi(Ekran *ekran, const BaslikBicimi &baslik, Ogeler araclar, Tablo *tablo,
                      const QList<Eylem<T>> &eylemler, QWidget *govde = nullptr)
{
    auto *sayfa = sutun({new SayfaBasligi(*ekran, baslik, eylemDugmeleri(ekran, tablo, eylemler))});
    if (araclar.size())
        sayfa->addWidget(new AracSatiri(ekran->kabuk, araclar));
    sayfa->addWidget(new ListeGovdesi(ekran->kabuk, govde ? govde : tablo), 1);
    return sayfa;
}

// In the place of an empty list: what it is for, and the button that begins it.
inline BosDurum *bosDurum(const BosBicimi &bicim, const QString &dugme, std::function<void()> yap)
{
    auto *yeni = new AracDugmesi(dugme, "arti", DugmeTuru::birincil);
    QObject::connect(yeni, &QAbstractButton::clicked, yeni, std::move(yap));
    return new BosDurum(bicim, yeni);
}
