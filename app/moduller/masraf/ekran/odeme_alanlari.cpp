/*
 * Asks for the kind of payment place and shows just the one field that fits it: cash box, bank
 * account, credit card or supplier account. All four fields exist from the start, and a change of
 * kind clears them and switches which is visible. deger() reads the kind first and then only the
 * field of that kind.
 */
#include "odeme_alanlari.h"

#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/ekran/tl_yeri_alanlari.h"
#include "moduller/cari/ekran/cari_sec.h"

static SecimAlani<> *kartAlani(Kap &kap, const QString &ilk)
{
    auto *alan = new SecimAlani<>("Kredi kartı", {}, {.deger = ilk, .zorunlu = true});
    kartlarTumSaglayici(kap).izle(alan, [=](const Satirlar &kartlar) {
        alan->setSecenekler(aktifSecenekler(kartlar, ilk, [](const Satir &k) { return k.metin("tanim"); }));
    });
    return alan;
}

MasrafOdemeAlanlari::MasrafOdemeAlanlari(Kap &kap, const Satir &kayit)
    : tur(new SecimAlani<>("Ödeme yeri", odemeYeriEtiketleri,
                           {.deger = kayit.bos() ? "kasa" : kayit.metin("odeme_turu"), .zorunlu = true}))
    , yerler{{"kasa", tlKasaAlani(kap, kayit.metin("kasa_id"))},
             {"banka", tlHesapAlani(kap, kayit.metin("banka_hesap_id"))},
             {"kredi_karti", kartAlani(kap, kayit.metin("kredi_karti_id"))}}
    , cari(new CariAlani("Cari (tedarikçi)", kap, cariKarti(kayit)))
{
    setLayout(pay(new AlanIzgarasi(2, {tur, yerler["kasa"], yerler["banka"], yerler["kredi_karti"], cari}), 0));
    connect(tur, &AlanCercevesi::degisti, this, &MasrafOdemeAlanlari::turDegisti);
    // Set by hand and not through turDegisti, which would clear the places just filled from the
    // record.
    for (auto [odemeTuru, alan] : yerler.asKeyValueRange())
        alan->setVisible(odemeTuru == tur->deger());
    cari->setVisible(tur->deger() == "cari");
}

void MasrafOdemeAlanlari::turDegisti()
{
    // Hidden fields are cleared too, so coming back to a kind starts with nothing chosen.
    for (auto [odemeTuru, alan] : yerler.asKeyValueRange()) {
        alan->setDeger({});
        alan->setVisible(odemeTuru == tur->deger());
    }
    cari->setDeger({});
    cari->setVisible(tur->deger() == "cari");
}

void MasrafOdemeAlanlari::turVer(const QString &odemeTuru)
{
    // The same kind again leaves the chosen place alone.
    if (tur->deger() == odemeTuru)
        return;
    tur->setDeger(odemeTuru);
    turDegisti();
}

OdemeYeri MasrafOdemeAlanlari::deger() const
{
    const QString odemeTuru = tur->deger();
    const SecimAlani<> *yer = yerler.value(odemeTuru); // null for an account, and for what a newer version has stored
    return {odemeTuru, odemeTuru == "cari" ? cari->id() : yer ? yer->deger() : QString()};
}
