/*
 * Keeps a currency, its rate and the lira worth of an amount in step. A change of currency, date,
 * amount or rate, or of the known rates, leads to `goster`, which fills an empty rate from the
 * day's and redraws the label and the lira figure. `gun` holds the last valid date, for which
 * `gununki` looks the rate up. `kurOnaylandi` stands apart and asks about a rate far from the
 * known one.
 */
#include "doviz_alanlari.h"

#include "moduller/doviz/kurlar.h"
#include "ortak/bilesenler/bildirim.h"
#include "temel/bicim.h"

// Lira has to stay first, as the rate form offers this list from its second entry on.
const Secenekler<QString> paraBirimleri{{"TRY", "TL"}, {"USD", "USD"}, {"EUR", "EUR"}, {"GBP", "GBP"}};

SecimAlani<> *paraBirimiAlani(const Satir &kayit)
{
    return new SecimAlani<>("Para Birimi", paraBirimleri, {.deger = kayit.bos() ? "TRY" : kayit.metin("doviz_kod")});
}

Gorev<bool> kurOnaylandi(QWidget *form, Kap &kap, QString kod, QDate gun, std::optional<Ondalik> kur)
{
    const auto bilinen = gununKuru(kap, kod, gun);
    // With 40 known, a rate strictly between 20 and 80 passes; 20, 80 and 4125 are asked about.
    // With no rate entered or none known there is nothing to compare, so it passes.
    if (!kur || !bilinen || (*kur < bilinen->satis * 2 && *kur * 2 > bilinen->satis))
        co_return true;
    co_return co_await onayIste(
        form, "Kur yanlış yazılmış olabilir", "Yine de kaydet",
        QString("1 %1 için %2 TL yazıldı; %3 kuru %4 TL. Böyle kaydedilsin mi?")
            .arg(kod, Bicim::tutar(*kur, 4), Bicim::tarih(bilinen->tarih), Bicim::tutar(bilinen->satis, 4)),
        true);
}

DovizAlanlari::DovizAlanlari(QWidget *form, Kap &kap, TarihAlani *tarih, TutarAlani *tutar, const QString &tutarAdi,
                             const QString &kurAdi)
    : QObject(form)
    , secim(new SecimAlani<>("Döviz", paraBirimleri))
    , kur(new TutarAlani(kurAdi, {.ondalik = 4, .zorunlu = true}))
    , kap(kap)
    , gun(tarih->deger())
    , tutar(tutar)
    , tutarAdi(tutarAdi)
{
    connect(secim, &AlanCercevesi::degisti, this, [this] {
        kur->setDeger({}); // of another currency
        goster();
        emit kodDegisti();
    });
    connect(tarih, &AlanCercevesi::degisti, this, [=, this] {
        if (!tarih->deger().isValid())
            return;
        // `gununki` still reads the old `gun` here, so a rate equal to the old day's is cleared
        // and `goster` can fill in the new day's. Setting `gun` first would compare with the wrong
        // day.
        if (kur->deger() == gununki()) // nobody has given another one
            kur->setDeger({});
        gun = tarih->deger();
        goster();
    });
    for (AlanCercevesi *alan : {kur, tutar})
        connect(alan, &AlanCercevesi::degisti, this, &DovizAlanlari::goster);
    for (const DegerTemeli *kurlar :
         std::initializer_list<DegerTemeli *>{&sonKurSaglayici(kap), &dovizKurGecmisiSaglayici(kap)})
        connect(kurlar, &DegerTemeli::degisti, this, &DovizAlanlari::goster);
}

AlanCercevesi *DovizAlanlari::tlKarsiligi()
{
    tlYazisi = new Yazi({}, rakamTipi(15, QFont::Bold));
    tlYazisi->setMinimumHeight(36);
    tlAlani = new AlanCercevesi("TL Karşılığı", tlYazisi);
    return tlAlani;
}

void DovizAlanlari::ver(const QString &yeniKod, const std::optional<Ondalik> &yeniKur)
{
    secim->setDeger(yeniKod);
    // `dovizli` reads the choice made just above, so the order matters; for lira a given rate is
    // dropped.
    kur->setDeger(dovizli() ? yeniKur : std::nullopt);
    goster();
}

std::optional<Ondalik> DovizAlanlari::gununki() const
{
    const auto bulunan = gununKuru(kap, kod(), gun);
    return bulunan ? std::optional(bulunan->satis) : std::nullopt;
}

void DovizAlanlari::goster()
{
    if (dovizli() && !kur->deger() && !kur->degismis() && gununki())
        kur->setDeger(gununki());
    tutar->etiketVer(QString("%1 (%2)").arg(tutarAdi, dovizli() ? kod() : "TL"));
    kur->setVisible(dovizli());
    // Null until a form has asked for `tlKarsiligi`.
    if (!tlAlani)
        return;
    tlAlani->setVisible(dovizli());
    const auto tl = kur->deger() && tutar->deger() ? std::optional(*tutar->deger() * *kur->deger()) : std::nullopt;
    tlYazisi->setText(tl ? Bicim::tutar(tl->y(2)) + " ₺" : "—"); // keeps its place while someone types
}
