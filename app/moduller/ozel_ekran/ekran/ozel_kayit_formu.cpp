/*
 * Builds inputs for the visible fields of a description and turns what the user changes into
 * values for the record service. denetim makes a control, and bagla files it in girdiler with a
 * reader and its first value; formulas go to hesaplananlar and are worked out again when an input
 * changes. Saving first compares the description with the current one: when the fields differ, the
 * inputs are rebuilt around what was entered and nothing is saved that time.
 */
#include "ozel_kayit_formu.h"

#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/cari/ekran/cari_sec.h"
#include "moduller/ozel_ekran/ozel_kayit_servisi.h"
#include "moduller/stok/ekran/stok_sec.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/sabit_deger.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/formul.h"

// The colour may come with or without its sign: "12AB34" and "#12AB34" both end up as "#12AB34".
QColor ozelRenk(const OzelEkranTanim &tanim) { return R::hex('#' + QString(tanim.renk).remove('#'), R::c(0x0EA5E9)); }

OzelKayitFormu::OzelKayitFormu(Kap &kap, const OzelEkranTanim &tanim, const QString &id, const QJsonObject &kayit)
    : FormPenceresi({.baslik = tanim.ad + (id.isEmpty() ? " — Yeni kayıt" : " — Düzenle"),
                     .ikon = tanim.ikon,
                     .renk = ozelRenk(tanim),
                     .genislik = 720})
    , kap(kap)
    , tanim(tanim)
    , id(id)
    , kayit(kayit)
    , yer(sutun({}))
{
    yer->addWidget(alanlariKur());
    govdeVer(yer);
}

// ---------------------------------------------------------------- fields
QJsonValue OzelKayitFormu::ilkDeger(const OzelAlan &a) const
{
    // A stored null counts as a value here, because only a missing key reads as undefined. So a
    // field that was emptied on purpose doesn't get its default back.
    if (const QJsonValue deger = kayit.value(a.ad); !deger.isUndefined())
        return deger;
    if (!a.varsayilan.isUndefined() && !a.varsayilan.isNull())
        return a.varsayilan;
    // Only a new record starts with today; in an old one a missing date stays empty.
    if (a.tur == OzelTur::tarih && id.isEmpty())
        return Bicim::sunucuTarih(QDate::currentDate());
    return a.tur == OzelTur::evetHayir ? QJsonValue(false) : QJsonValue();
}

QWidget *OzelKayitFormu::alanlariKur(const QJsonObject &girilenler)
{
    // The entries hold pointers to the controls of the previous build, so both lists have to be
    // emptied before new ones are made.
    girdiler.clear();
    hesaplananlar.clear();
    auto *izgara = new AlanIzgarasi(3, {});
    for (const OzelAlan &a : tanim.gorunur()) {
        const bool girildi = girilenler.contains(a.ad);
        const qsizetype onceki = girdiler.size();
        QWidget *alan = denetim(a, girildi ? girilenler.value(a.ad) : ilkDeger(a));
        if (!alan)
            continue;
        // Only bagla adds to girdiler. A formula returns a widget without an entry, and without
        // this check last() would be the entry of an earlier field.
        if (girdiler.size() > onceki)
            girdiler.last().degismisti = girildi;
        izgara->ekle(a.tur == OzelTur::uzunMetin ? genisAlan(alan) : alan);
    }
    hesapla();
    auto *govde = new QWidget;
    govde->setLayout(izgara);
    return govde;
}

template <class Alan> Alan *OzelKayitFormu::bagla(const OzelAlan &a, Alan *alan, QJsonValue (*oku)(const Alan *))
{
    // The first value is read back from the control, not taken from the record, so what the
    // control itself tidies is no change: " a " is read as "a" both now and later.
    girdiler << Girdi{a.ad, a.etiket, [=] { return oku(alan); }, oku(alan), false};
    connect(alan, &AlanCercevesi::degisti, this, &OzelKayitFormu::hesapla);
    return alan;
}

static QJsonValue metinDegeri(const QString &metin) { return metin.isEmpty() ? QJsonValue() : QJsonValue(metin); }

// An account or a card by its id alone; what it is called comes from the list.
template <class Sec>
static SeciciAlan *kayitAlani(const OzelAlan &a, const QString &id, KayitListesi &liste, QString (*ad)(const Satir &),
                              Sec sec)
{
    // Runs whenever the text is needed and holds the list by reference, so the list must outlive
    // the control. The id is expected in the first column of its rows.
    const auto metin = [&liste, ad](const Satir &secilen) -> QString {
        if (!liste.yuklendi())
            return "…";
        const Satirlar &hepsi = liste.deger();
        const auto s =
            std::find_if(hepsi.begin(), hepsi.end(), [id = secilen["id"]](const Satir &s) { return s[0] == id; });
        return s == hepsi.end() ? "—" : ad(*s);
    };
    auto *alan = new SeciciAlan(a.etiket, {.sec = sec,
                                           .metin = metin,
                                           .deger = id.isEmpty() ? Satir() : Satir{{"id", id}},
                                           .zorunlu = a.zorunlu,
                                           .temizlenir = true});
    // Gives the same row again when the list arrives, so that the text can be made from it. A
    // choice the user has changed meanwhile is left alone.
    liste.izle(alan, [alan](const Satirlar &) {
        if (!alan->degismis() && !alan->deger().bos())
            alan->setDeger(alan->deger());
    });
    return alan;
}

QWidget *OzelKayitFormu::denetim(const OzelAlan &a, const QJsonValue &deger)
{
    const QString metin = ozelMetin(deger);
    switch (a.tur) {
    case OzelTur::metin:
    case OzelTur::uzunMetin:
        return bagla<MetinAlani>(
            a, new MetinAlani(a.etiket, {.deger = metin, .zorunlu = a.zorunlu, .uzunluk = a.uzunluk.value_or(0)}),
            [](const MetinAlani *alan) { return metinDegeri(alan->deger().trimmed()); });
    case OzelTur::sayi:
        // The number travels as text, not as a JSON double, so its decimals aren't rounded on the
        // way.
        return bagla<TutarAlani>(
            a, new TutarAlani(a.etiket, {.deger = Ondalik::coz(metin), .ondalik = a.ondalik, .zorunlu = a.zorunlu}),
            [](const TutarAlani *alan) { return alan->deger() ? QJsonValue(alan->deger()->metin()) : QJsonValue(); });
    case OzelTur::tarih:
        return bagla<TarihAlani>(
            a, new TarihAlani(a.etiket, {.deger = Bicim::tarihCoz(metin).date(), .zorunlu = a.zorunlu}),
            [](const TarihAlani *alan) { return metinDegeri(Bicim::sunucuTarih(alan->deger())); });
    case OzelTur::secim: {
        Secenekler<QString> secenekler = adSecenekleri(a.secenekler);
        if (!a.zorunlu)
            secenekler.prepend(secimsiz);
        return bagla<SecimAlani<>>(a, new SecimAlani<>(a.etiket, secenekler, {.deger = metin, .zorunlu = a.zorunlu}),
                                   [](const SecimAlani<> *alan) { return metinDegeri(alan->deger()); });
    }
    case OzelTur::cari:
        return bagla<SeciciAlan>(
            a, kayitAlani(a, metin, carilerSaglayici(kap), cariAdi, [this] { return cariSec(this, kap); }),
            [](const SeciciAlan *alan) { return metinDegeri(alan->id()); });
    case OzelTur::stok:
        return bagla<SeciciAlan>(a,
                                 kayitAlani(
                                     a, metin, stoklarSaglayici(kap), [](const Satir &s) { return s.metin("ad"); },
                                     [this] { return stokSec(this, kap); }),
                                 [](const SeciciAlan *alan) { return metinDegeri(alan->id()); });
    case OzelTur::evetHayir:
        return bagla<OnayKutusu>(a, new OnayKutusu(a.etiket, deger.toBool()),
                                 [](const OnayKutusu *alan) { return QJsonValue(alan->deger()); });
    // Has no entry in girdiler, so a result is never reported as something the user changed.
    case OzelTur::formul: {
        auto *sonuc = new SabitDeger({}, true);
        hesaplananlar.append({a, sonuc});
        return new AlanCercevesi(a.etiket + " (hesaplanır)", sonuc);
    }
    case OzelTur::diger:
        break;
    }
    return nullptr;
}

void OzelKayitFormu::hesapla()
{
    if (hesaplananlar.isEmpty())
        return;
    // Formulas may use fields that have no input, so the record and the defaults come first. The
    // inputs go on top, and one that was emptied puts null over the stored value.
    QJsonObject degerler = kayit;
    for (const OzelAlan &a : std::as_const(tanim.alanlar))
        if (!degerler.contains(a.ad))
            degerler.insert(a.ad, ilkDeger(a));
    for (const Girdi &g : std::as_const(girdiler))
        degerler.insert(g.ad, g.oku());
    try {
        degerler = tanim.hesapla(degerler);
    } catch (const FormulHatasi &) { // saving tells
    }
    for (const auto &[a, sonuc] : std::as_const(hesaplananlar))
        sonuc->ver(Bicim::tutar(ond(ozelMetin(degerler.value(a.ad))), a.ondalik));
}

// ---------------------------------------------------------------- saving
QJsonObject OzelKayitFormu::degisenler() const
{
    QJsonObject sonuc;
    // Comparing with the first value isn't enough after a rebuild. If "5" was stored and the user
    // typed "7", the rebuilt input begins with "7" and looks untouched; degismisti keeps it among
    // the changes.
    for (const Girdi &g : girdiler)
        if (const QJsonValue simdi = g.oku(); g.degismisti || simdi != g.ilk)
            sonuc.insert(g.ad, simdi);
    return sonuc;
}

// What the form began with, also in fields that nobody sees.
QJsonObject OzelKayitFormu::eksikler() const
{
    QJsonObject sonuc;
    // Formulas are left out because they are calculated from the rest. A yes/no field without a
    // value does get in, since its first value is false and not null.
    for (const OzelAlan &a : tanim.alanlar)
        if (const QJsonValue deger = ilkDeger(a); a.tur != OzelTur::formul && !kayit.contains(a.ad) && !deger.isNull())
            sonuc.insert(a.ad, deger);
    return sonuc;
}

// Rebuilt inputs start from the user's own entries, so the changes found by degisenler are asked
// for as well.
bool OzelKayitFormu::kaydedilmemis() const { return FormTemeli::kaydedilmemis() || !degisenler().isEmpty(); }

bool OzelKayitFormu::tanimDegisti()
{
    const auto &simdiki = ozelEkranSaglayici(kap, tanim.kod).deger();
    if (!simdiki) {
        bildir(this, ozelEkranKalkti, RozetTuru::uyari);
        return true;
    }
    // With the same fields the inputs still fit, so only the description is replaced and saving
    // goes on.
    if (simdiki->ayniAlanlar(tanim)) {
        tanim = *simdiki;
        return false;
    }
    // Both must be taken before alanlariKur, which clears girdiler. The readers in the copy belong
    // to the old controls, so after the swap only the names and labels are used.
    const QJsonObject girilenler = degisenler();
    const QList<Girdi> eskiler = girdiler;
    tanim = *simdiki;
    yerineKoy(yer, alanlariKur(girilenler));
    QStringList gidenler;
    for (const Girdi &eski : eskiler)
        if (girilenler.contains(eski.ad) && std::ranges::none_of(girdiler, [&](auto &g) { return g.ad == eski.ad; }))
            gidenler << eski.etiket;
    QString mesaj = "Bu ekranın alanları bu arada değişti. Bilgileri gözden geçirip yeniden kaydedin.";
    if (!gidenler.isEmpty())
        mesaj += " Artık sorulmayan: " + gidenler.join(", ") + '.';
    bildir(this, mesaj, RozetTuru::uyari);
    return true;
}

Gorev<std::optional<QString>> OzelKayitFormu::kaydet()
{
    if (tanimDegisti())
        co_return std::nullopt;
    QJsonObject yeniler = degisenler();
    QJsonObject bastan = eksikler();
    // A new record has nothing stored to compare with, so defaults and entries become one set and
    // the entries win, even a null over a default. For an existing record the two stay apart,
    // because the service uses the defaults only for keys that the stored record lacks.
    if (id.isEmpty()) {
        for (auto y = yeniler.begin(); y != yeniler.end(); ++y)
            bastan.insert(y.key(), y.value());
        yeniler = std::exchange(bastan, {});
    }
    co_return co_await yaz(
        this, [=, this, &servis = ozelKayitServisiSaglayici(kap)] { return servis.kaydet(tanim, yeniler, id, bastan); },
        "Kaydedildi.");
}

Gorev<std::optional<QString>> ozelKayitFormuAc(QWidget *kimden, Kap &kap, OzelEkranTanim tanim, QString id,
                                               QJsonObject kayit)
{
    if (!yetkiIste(kimden, kap, "ozel_ekran.duzenle"))
        co_return std::nullopt;
    co_return co_await formAc(kimden, new OzelKayitFormu(kap, tanim, id, kayit));
}
