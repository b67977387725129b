#include "stok_formu.h"

#include "barkod_alani.h"
#include "fiyat_alani.h"
#include "kart_alanlari.h"
#include "moduller/depo/depolar.h"
#include "moduller/depo/ekran/depo_secimi.h"
#include "moduller/stok/ekran/gorsel/stok_gorsel_alani.h"
#include "moduller/stok/ekran/gorsel/stok_gorselleri.h"
#include "moduller/tanimlar/ekran/grup_secimi.h"
#include "ortak/bilesenler/barkod_okuyucu.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/degisen_alanlar.h"
#include "ortak/sirket.h"
#include "ortak/yetki.h"
#include "temel/bicim.h"

namespace {

class StokFormu : public FormPenceresi<QString> {
public:
    StokFormu(Kap &kap, const Satir &stok, const QString &aranan);

private:
    void gizle(); // fields that only count with the choice of another
    Gorev<> fiyatlariOku();
    void gorseliGoster();

    Alanlar degerler() const;
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    const Satir stok; // as it was opened, empty for a new one
    StokGorselAlani *gorsel;
    MetinAlani *kod;
    MetinAlani *ad;
    BarkodAlani *barkodlar;
    GrupSecimi grup;
    KdvAlani *kdvOrani;
    BirimAlani *birim;
    BirimAlani *birim2;
    TutarAlani *birim2Carpan;
    SecimAlani<> *depo;
    TutarAlani *kritikSeviye;
    OnayKutusu *aktif;
    OnayKutusu *webdeGorunsun;
    OnayKutusu *dovizKullan;
    SecimAlani<> *dovizKod;
    QList<FiyatAlani *> fiyatlar;
    Alanlar acilista;
};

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
    , grup(kap, "stok", stok)
{
    const bool yeni = stok.bos();
    const bool barkod = barkodMu(aranan);
    AracDugmesi *digerResimler = nullptr;
    if (yetkiVar(kap, "eticaret.goruntule")) {
        digerResimler = new AracDugmesi("Ürüne Ait Diğer Resimler", "gorsel");
        digerResimler->setEnabled(false); // they come with the web shop
    }
    gorsel = new StokGorselAlani(digerResimler);
    kod = new MetinAlani(
        "Stok Kodu",
        {.deger = stok.metin("kod"), .ipucu = yeni ? "Boşsa otomatik (ST00001)" : "", .uzunluk = 30, .buyuk = true});
    ad = new MetinAlani("Ürün Adı",
                        {.deger = yeni && !barkod ? aranan : stok.metin("ad"), .zorunlu = true, .uzunluk = 250});
    barkodlar = new BarkodAlani(yeni && barkod ? aranan : stok.metin("barkodlar"));
    kdvOrani = new KdvAlani("KDV Oranı", KdvAlani::oku(stok["kdv_orani"]));
    birim = new BirimAlani(kap, "Ana Birim", {.deger = yeni ? "Adet" : stok.metin("birim"), .zorunlu = true});
    birim2 = new BirimAlani(kap, "2. Birim", {.deger = stok.metin("birim2")}, {secimsiz});
    birim2Carpan = new TutarAlani("2. Birim Çarpanı",
                                  {.deger = Bicim::ondalikCoz(stok["birim2_carpan"]), .ondalik = 4, .zorunlu = true});
    depo = new SecimAlani<>("Varsayılan Depo", {secimsiz}, {.deger = stok.metin("varsayilan_depo_id")});
    kritikSeviye = new TutarAlani("Kritik Stok Seviyesi", {.deger = Bicim::ondalikCoz(stok["kritik_seviye"])});
    aktif = new OnayKutusu("Aktif", yeni || stok.bayrak("aktif"));
    webdeGorunsun = new OnayKutusu("Webde görünsün", stok.bayrak("webde_gorunsun"));
    dovizKullan = new OnayKutusu("Döviz kullan", stok.bayrak("doviz_kullan"));
    const QString doviz = stok.metin("doviz_kod").isEmpty() ? "USD" : stok.metin("doviz_kod");
    const auto dovizler = adSecenekleri({"USD", "EUR", "GBP"}, doviz == "TRY" ? "" : doviz); // lira is no choice
    dovizKod = new SecimAlani<>("Döviz Birimi", dovizler, {.deger = doviz});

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
    gizle();
    depolarSaglayici(kap).izle(this, [this](const Satirlar &depolar) {
        depo->setSecenekler(Secenekler<QString>{secimsiz} + depoSecenekleri(depolar, depo->deger()));
    });
    acilista = degerler();
    (void)fiyatlariOku();
    if (!yeni)
        gorseliGoster();
}

void StokFormu::gorseliGoster()
{
    auto &gorseller = stokGorselleriSaglayici(kap);
    const auto goster = [this, &gorseller, id = stok.metin("id")](const QString &degisen) {
        if (degisen == id)
            gorsel->kayitliVer(gorseller.gorsel(id));
    };
    connect(&gorseller, &StokGorselleri::degisti, this, goster);
    goster(stok.metin("id"));
}

void StokFormu::gizle()
{
    birim2Carpan->setVisible(!birim2->deger().isEmpty());
    dovizKod->setVisible(dovizKullan->deger());
    for (FiyatAlani *alan : std::as_const(fiyatlar))
        alan->setVisible(alan->dovizKod() == "TRY" || (dovizKullan->deger() && alan->dovizKod() == dovizKod->deger()));
}

Gorev<> StokFormu::fiyatlariOku()
{
    Satirlar kayitli;
    if (!stok.bos())
        kayitli = co_await sorguSaglayici(kap).oku("SELECT tur, fiyat_no, doviz_kod, fiyat, kdv_dahil"
                                                   " FROM stok_fiyatlari WHERE stok_id = ? AND silindi = 0"
                                                   " ORDER BY id",
                                                   {stok["id"]});
    for (FiyatAlani *alan : std::as_const(fiyatlar))
        alan->kayitliVer(kayitli);
}

// ---------------------------------------------------------------- saving
Alanlar StokFormu::degerler() const
{
    const auto sayi = [](const std::optional<Ondalik> &deger, int basamak) {
        return deger ? QVariant(deger->m(basamak)) : QVariant();
    };
    Alanlar a{{"kod", kod->deger().trimmed()},
              {"ad", ad->deger().trimmed()},
              {"birim", birim->deger()},
              {"birim2", secilen(birim2)},
              {"birim2_carpan", birim2->deger().isEmpty() ? QVariant() : sayi(birim2Carpan->deger(), 6)},
              {"kdv_orani", QString::number(kdvOrani->deger()) + ".00"},
              {"doviz_kullan", int(dovizKullan->deger())},
              {"doviz_kod", dovizKullan->deger() ? secilen(dovizKod) : QVariant()},
              {"varsayilan_depo_id", secilen(depo)},
              {"kritik_seviye", sayi(kritikSeviye->deger(), 4)},
              {"webde_gorunsun", int(webdeGorunsun->deger())},
              {"aktif", int(aktif->deger())}};
    a += grup.degerler();
    return a;
}

Gorev<std::optional<QString>> StokFormu::kaydet()
{
    StokKarti kart{.alanlar = stok.bos() ? degerler() : degisenAlanlar(acilista, degerler()),
                   .barkodlar = barkodlar->deger(),
                   .gorsel = gorsel->degisen()};
    for (FiyatAlani *alan : std::as_const(fiyatlar))
        if (const auto fiyat = alan->degisen(); fiyat && !alan->isHidden())
            kart.fiyatlar.append(*fiyat);
    co_return co_await yaz(
        this, [&servis = stokServisiSaglayici(kap), kart, stok = stok] { return servis.kartKaydet(kart, stok); },
        "Stok kaydedildi.");
}

Gorev<std::optional<QString>> stokFormuAc(QWidget *kimden, Kap &kap, Satir stok, QString aranan)
{
    if (!yetkiIste(kimden, kap, stok.bos() ? "stok.olustur" : "stok.duzenle"))
        co_return std::nullopt;
    co_return co_await formAc(kimden, new StokFormu(kap, stok, aranan));
}
