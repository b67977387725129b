/*
 * Shows the card of a new or existing product and saves what was changed in it. Most fields are
 * bound to a column in alanlar, which later gives the changed values; barcodes, picture and prices
 * are kept apart and join them in a StokKarti in kaydet(). The prices of an existing card are read
 * after the window is built. gizle() shows the fields that a second unit or a currency calls for,
 * and kaydet() leaves out hidden prices, so visibility decides what is saved.
 */
#include "stok_formu.h"

#include "barkod_alani.h"
#include "cekirdek/saglayicilar.h"
#include "fiyat_alani.h"
#include "kart_alanlari.h"
#include "moduller/depo/depolar.h"
#include "moduller/depo/ekran/depo_secimi.h"
#include "moduller/eticaret/ekran/urun_gorselleri.h"
#include "moduller/stok/ekran/gorsel/stok_gorsel_alani.h"
#include "moduller/stok/ekran/gorsel/stok_gorselleri.h"
#include "moduller/tanimlar/ekran/grup_secimi.h"
#include "ortak/bilesenler/barkod_okuyucu.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/sirket.h"
#include "ortak/yetki.h"
#include "temel/bicim.h"

namespace {

// Members that are pointers here are the fields which another method or a later callback needs;
// the rest are known only to alanlar and the layout.
class StokFormu : public FormPenceresi<QString> {
public:
    StokFormu(Kap &kap, const Satir &stok, const QString &aranan);

private:
    void gizle(); // fields that only count with the choice of another
    Gorev<> fiyatlariOku();
    void gorseliGoster();
    Gorev<> digerResimleriAc(AracDugmesi *dugme);

    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    const Satir stok; // as it was opened, empty for a new one
    KayitAlanlari alanlar;
    GrupSecimi grup;
    StokGorselAlani *gorsel;
    BarkodAlani *barkodlar;
    BirimAlani *birim2;
    TutarAlani *birim2Carpan;
    SecimAlani<> *depo;
    OnayKutusu *dovizKullan;
    SecimAlani<> *dovizKod;
    QList<FiyatAlani *> fiyatlar;
};

// Gives the lira prices first, then a selling and a buying price for each currency: with USD, EUR
// and GBP that makes 4 + 6 = 10 fields.
QList<FiyatAlani *> fiyatAlanlari(const Secenekler<QString> &dovizler)
{
    QList<FiyatAlani *> alanlar{
        new FiyatAlani("Satış Fiyatı 1 (TL)", {.tur = "satis"}),
        new FiyatAlani("Alış Fiyatı 1 (TL)", {.tur = "alis"}),
        new FiyatAlani("Satış Fiyatı 2 (TL)", {.tur = "satis", .fiyatNo = 2}),
        new FiyatAlani("Satış Fiyatı 3 (TL)", {.tur = "satis", .fiyatNo = 3}),
    };
    for (const auto &[kod, etiket] : dovizler)
        alanlar << new FiyatAlani("Satış Fiyatı (" + kod + ')', {.tur = "satis", .dovizKod = kod})
                << new FiyatAlani("Alış Fiyatı (" + kod + ')', {.tur = "alis", .dovizKod = kod});
    return alanlar;
}

bool barkodMu(const QString &aranan)
{
    // Six digits or more and nothing else: "123456" is taken for a barcode, "12345" and "AB123456"
    // for names.
    static const QRegularExpression rakamlar("^[0-9]{6,}$");
    return rakamlar.match(aranan).hasMatch();
}

} // namespace

StokFormu::StokFormu(Kap &kap, const Satir &stok, const QString &aranan)
    : FormPenceresi({.baslik = stok.bos() ? "Yeni Stok Kartı" : "Stok Kartı — " + stok.metin("ad"),
                     .ikon = "stok",
                     .renk = R::turuncu,
                     .genislik = 900})
    , kap(kap)
    , stok(stok)
    , alanlar(stok)
    , grup(kap, "stok", stok)
{
    const bool yeni = stok.bos();
    // What was searched for lands in one field only: a barcode goes to the barcodes and leaves the
    // name blank, other text becomes the name.
    const bool barkod = barkodMu(aranan);
    AracDugmesi *digerResimler = nullptr;
    // Without the permission the button is not made, and the picture field gets a null pointer in
    // its place.
    if (yetkiVar(kap, "eticaret.goruntule")) {
        digerResimler = new AracDugmesi("Ürüne Ait Diğer Resimler", "gorsel");
        connect(digerResimler, &QAbstractButton::clicked, this, [=, this] { (void)digerResimleriAc(digerResimler); });
    }
    gorsel = new StokGorselAlani(digerResimler);
    auto *kod = alanlar.metin("kod", "Stok Kodu",
                              {.ipucu = yeni ? "Boşsa otomatik (ST00001)" : "", .uzunluk = 30, .buyuk = true});
    auto *ad = alanlar.metin("ad", "Ürün Adı", {.deger = barkod ? QString() : aranan, .zorunlu = true, .uzunluk = 250});
    barkodlar = new BarkodAlani(yeni && barkod ? aranan : stok.metin("barkodlar"));
    alanlar.bagla("grup_id", grup.ust, secilen);
    alanlar.bagla("ara_grup_id", grup.ara, secilen);
    alanlar.bagla("alt_grup_id", grup.alt, secilen);
    auto *kdvOrani =
        alanlar.bagla("kdv_orani", new KdvAlani("KDV Oranı", KdvAlani::oku(stok["kdv_orani"])), &KdvAlani::saklanan);
    auto *birim = alanlar.bagla(
        "birim", new BirimAlani(kap, "Ana Birim", {.deger = yeni ? "Adet" : stok.metin("birim"), .zorunlu = true}));
    birim2 =
        alanlar.bagla("birim2", new BirimAlani(kap, "2. Birim", {.deger = stok.metin("birim2")}, {secimsiz}), secilen);
    birim2Carpan = new TutarAlani("2. Birim Çarpanı",
                                  {.deger = Bicim::ondalikCoz(stok["birim2_carpan"]), .ondalik = 4, .zorunlu = true});
    // A factor means nothing without a second unit, so null is saved then, even if a number still
    // stands in the hidden field.
    alanlar.bagla("birim2_carpan", birim2Carpan, [this](const TutarAlani *a) {
        return birim2->deger().isEmpty() || !a->deger() ? QVariant() : a->deger()->m(6);
    });
    depo = alanlar.bagla("varsayilan_depo_id",
                         new SecimAlani<>("Varsayılan Depo", {secimsiz}, {.deger = stok.metin("varsayilan_depo_id")}),
                         secilen);
    auto *kritikSeviye = alanlar.tutar("kritik_seviye", "Kritik Stok Seviyesi", {}, 4);
    auto *aktif = alanlar.onay("aktif", "Aktif", true);
    auto *webdeGorunsun = alanlar.onay("webde_gorunsun", "Webde görünsün");
    dovizKullan = alanlar.onay("doviz_kullan", "Döviz kullan");
    // A card without a currency starts at USD, so that ticking the box already has a choice to
    // show.
    const QString doviz = stok.metin("doviz_kod").isEmpty() ? "USD" : stok.metin("doviz_kod");
    const auto dovizler = adSecenekleri({"USD", "EUR", "GBP"}, doviz == "TRY" ? "" : doviz); // lira is no choice
    // The box is read when the value is asked for, not now. Unticked, the currency is saved as
    // null, and the card opens with USD the next time.
    dovizKod = alanlar.bagla("doviz_kod", new SecimAlani<>("Döviz Birimi", dovizler, {.deger = doviz}),
                             [this](const SecimAlani<> *a) { return dovizKullan->deger() ? secilen(a) : QVariant(); });

    // Built from the same list as the currency choice, so that each choice has its two price
    // fields for gizle() to show.
    fiyatlar = fiyatAlanlari(dovizler);
    auto *fiyatIzgarasi = new AlanIzgarasi(2, {});
    for (FiyatAlani *alan : std::as_const(fiyatlar))
        fiyatIzgarasi->ekle(alan);

    auto *kartIzgarasi =
        new AlanIzgarasi(4, {kod, genisAlan(ad), genisAlan(barkodlar), grup.ust, grup.ara, grup.alt, kdvOrani, birim,
                             birim2, birim2Carpan, depo, kritikSeviye, aktif, webdeGorunsun, dovizKullan, dovizKod});
    govdeVer(sutun({gorsel, bosluk(16), kartIzgarasi, bosluk(20), new Yazi("Fiyatlar", yaziTipi(14, QFont::Bold)),
                    bosluk(12), fiyatIzgarasi}));
    ilkOdakVer(ad);

    connect(new BarkodOkuyucu(this), &BarkodOkuyucu::okundu, barkodlar, &BarkodAlani::okut);
    connect(birim2, &AlanCercevesi::degisti, this, &StokFormu::gizle);
    connect(dovizKullan, &AlanCercevesi::degisti, this, &StokFormu::gizle);
    connect(dovizKod, &AlanCercevesi::degisti, this, &StokFormu::gizle);
    // The signals above only report later changes, so the first state is set by hand. It needs the
    // price fields to exist already.
    gizle();
    // The new list replaces the old one whole, so the entry for no warehouse has to be put in
    // front each time. The chosen warehouse is passed along when the choices are built.
    depolarSaglayici(kap).izle(this, [this](const Satirlar &depolar) {
        depo->setSecenekler(Secenekler<QString>{secimsiz} + depoSecenekleri(depolar, depo->deger()));
    });
    (void)fiyatlariOku();
    if (!yeni)
        gorseliGoster();
}

void StokFormu::gorseliGoster()
{
    auto &gorseller = stokGorselleriSaglayici(kap);
    // The signal names the card whose picture has changed; those of other cards are ignored. The
    // id is copied, the provider is held by reference.
    const auto goster = [this, &gorseller, id = stok.metin("id")](const QString &degisen) {
        if (degisen == id)
            gorsel->kayitliVer(gorseller.gorsel(id));
    };
    // Connected before the first call, so that a picture that arrives later is still shown. With
    // this as context the connection ends with the form.
    connect(&gorseller, &StokGorselleri::degisti, this, goster);
    goster(stok.metin("id"));
}

Gorev<> StokFormu::digerResimleriAc(AracDugmesi *dugme)
{
    dugme->setMesgul(true);
    co_await urunResimleriAc(this, kap, stok.metin("id"));
    dugme->setMesgul(false);
}

void StokFormu::gizle()
{
    // Hidden fields keep their text, so switching back brings it up again; the binding of the
    // factor and the loop in kaydet() keep it from being saved.
    birim2Carpan->setVisible(!birim2->deger().isEmpty());
    dovizKod->setVisible(dovizKullan->deger());
    for (FiyatAlani *alan : std::as_const(fiyatlar))
        alan->setVisible(alan->dovizKod() == "TRY" || (dovizKullan->deger() && alan->dovizKod() == dovizKod->deger()));
}

Gorev<> StokFormu::fiyatlariOku()
{
    Satirlar kayitli;
    // A new card has no id to ask for. The empty list is still handed to the fields below, so they
    // are all told that nothing is saved.
    if (!stok.bos())
        kayitli = co_await sorguSaglayici(kap).oku("SELECT tur, fiyat_no, doviz_kod, fiyat, kdv_dahil"
                                                   " FROM stok_fiyatlari WHERE stok_id = ? AND silindi = 0"
                                                   " ORDER BY id",
                                                   {stok["id"]});
    for (FiyatAlani *alan : std::as_const(fiyatlar))
        alan->kayitliVer(kayitli);
}

// ---------------------------------------------------------------- saving
Gorev<std::optional<QString>> StokFormu::kaydet()
{
    // Only a new card is checked for a namesake; renaming an existing one asks nothing.
    if (stok.bos()) {
        // The plus before sirket_id keeps SQLite from using an index on that column. An active
        // card comes before a passive one, and one is enough for the question.
        const Satirlar ayniAdli = co_await veritabaniSaglayici(kap).oku(
            "SELECT kod || ' · ' || ad || IIF(aktif, '', ' (pasif)') AS kart FROM stoklar WHERE silindi = 0"
            " AND +sirket_id = ? AND ad = ? COLLATE TURKCE ORDER BY aktif DESC LIMIT 1", // no list offers a passive one
            {sirketSaglayici(kap).deger(), alanlar.metinAlani("ad")->deger().trimmed()});
        // value(0) gives an empty row when no card has this name, so the question is then handed
        // an empty text. A refusal returns to the form with nothing written.
        if (!co_await ikinciKartOnaylandi(this, ayniAdli.value(0).metin("kart")))
            co_return std::nullopt;
    }
    StokKarti kart{.alanlar = alanlar.degisenler(), .barkodlar = barkodlar->deger(), .gorsel = gorsel->degisen()};
    // A price typed for USD is not saved if the choice was then changed to EUR. isHidden() asks
    // for the field's own flag, whereas isVisible() would also be false whenever a parent is not
    // shown.
    for (FiyatAlani *alan : std::as_const(fiyatlar))
        if (const auto fiyat = alan->degisen(); fiyat && !alan->isHidden())
            kart.fiyatlar.append(*fiyat);
    // Card and opened row go into the lambda by value, so later typing cannot change what is being
    // written.
    co_return co_await yaz(
        this, [&servis = stokServisiSaglayici(kap), kart, stok = stok] { return servis.kartKaydet(kart, stok); },
        "Stok kaydedildi.");
}

Gorev<std::optional<QString>> stokFormuAc(QWidget *kimden, Kap &kap, Satir stok, QString aranan)
{
    // Creating and editing have separate permissions. A refusal gives the same empty result as a
    // form that saved nothing.
    if (!yetkiIste(kimden, kap, stok.bos() ? "stok.olustur" : "stok.duzenle"))
        co_return std::nullopt;
    co_return co_await formAc(kimden, new StokFormu(kap, stok, aranan));
}
