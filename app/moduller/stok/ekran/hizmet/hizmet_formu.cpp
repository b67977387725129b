#include "hizmet_formu.h"

#include "moduller/stok/ekran/kart_alanlari.h"
#include "moduller/stok/hizmet_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/degisen_alanlar.h"
#include "temel/bicim.h"

const Secenekler<QString> hizmetTurleri{{"satis", "Satış"}, {"alis", "Alış"}, {"masraf", "Masraf (gider kalemi)"}};

namespace {

class HizmetFormu : public FormPenceresi<QString> {
public:
    HizmetFormu(Kap &kap, const Satir &hizmet);

private:
    Alanlar degerler() const;
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    const Satir hizmet; // as it was opened, empty for a new one
    MetinAlani *kod;
    SecimAlani<> *tur;
    MetinAlani *ad;
    BirimAlani *birim;
    KdvAlani *kdv;
    TutarAlani *fiyat;
    OnayKutusu *aktif;
    Alanlar acilista;
};

} // namespace

HizmetFormu::HizmetFormu(Kap &kap, const Satir &hizmet)
    : FormPenceresi({.baslik = hizmet.bos() ? "Yeni Hizmet" : "Hizmet — " + hizmet.metin("ad"), .renk = R::turuncu})
    , kap(kap)
    , hizmet(hizmet)
{
    const bool yeni = hizmet.bos();
    kod = new MetinAlani("Hizmet Kodu", {.deger = hizmet.metin("kod"), .uzunluk = 30, .buyuk = true});
    tur = new SecimAlani<>("Tür", hizmetTurleri, {.deger = yeni ? "satis" : hizmet.metin("tur")});
    ad = new MetinAlani("Hizmet Adı", {.deger = hizmet.metin("ad"), .zorunlu = true, .uzunluk = 250});
    birim = new BirimAlani(kap, "Birim", {.deger = yeni ? "Adet" : hizmet.metin("birim")});
    kdv = new KdvAlani("KDV Oranı", KdvAlani::oku(hizmet["kdv_orani"]));
    fiyat =
        new TutarAlani("Fiyat (KDV hariç)", {.deger = Bicim::ondalikCoz(hizmet["fiyat"]), .ondalik = 4, .fiyat = true});
    aktif = new OnayKutusu("Aktif", yeni || hizmet.bayrak("aktif"));

    govdeVer(new AlanIzgarasi(2, {kod, tur, genisAlan(ad), birim, kdv, fiyat, aktif}));
    ilkOdakVer(ad);
    acilista = degerler();
}

Alanlar HizmetFormu::degerler() const
{
    return {{"kod", kod->deger().trimmed()},
            {"ad", ad->deger().trimmed()},
            {"birim", birim->deger()},
            {"tur", tur->deger()},
            {"fiyat", fiyat->deger().value_or(Ondalik()).m(6)},
            {"kdv_orani", QString::number(kdv->deger()) + ".00"},
            {"aktif", int(aktif->deger())}};
}

Gorev<std::optional<QString>> HizmetFormu::kaydet()
{
    const Alanlar simdi = degerler();
    return yaz(
        this,
        [&servis = hizmetServisiSaglayici(kap), hizmet = hizmet,
         alanlar = hizmet.bos() ? simdi : degisenAlanlar(acilista, simdi)] { return servis.kaydet(alanlar, hizmet); },
        "Hizmet kaydedildi.");
}

Gorev<std::optional<QString>> hizmetFormuAc(QWidget *kimden, Kap &kap, Satir hizmet)
{
    if (!yetkiIste(kimden, kap, hizmet.bos() ? "hizmet.olustur" : "hizmet.duzenle"))
        co_return std::nullopt;
    co_return co_await formAc(kimden, new HizmetFormu(kap, hizmet));
}
