#include "abonelik_formu.h"

#include "moduller/cari/ekran/cari_sec.h"
#include "moduller/stok/ekran/kart_alanlari.h"
#include "moduller/taksit/abonelik_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "taksit_gorunumu.h"

const Secenekler<QString> abonelikPeriyotlari{{"aylik", "Aylık"}, {"yillik", "Yıllık"}};

Gorev<std::optional<QString>> abonelikFormuAc(QWidget *kimden, Kap &kap, Satir abonelik)
{
    if (!yetkiIste(kimden, kap, "taksit.abonelik"))
        co_return std::nullopt;

    const bool yeni = abonelik.bos();
    Secenekler<int> gunler;
    for (int gun = 1; gun <= 28; ++gun)
        gunler.append({gun, QString::number(gun)});

    KayitAlanlari alanlar(abonelik);
    auto *cari = alanlar.bagla("cari_id", new CariAlani("Cari", kap, cariKarti(abonelik)), &CariAlani::id);
    auto *ad = alanlar.metin("ad", "Abonelik / hizmet adı",
                             {.zorunlu = true, .yerTutucu = "Aylık bakım, yazılım kirası…", .uzunluk = 100});
    auto *tutar = alanlar.tutar("tutar", "Tutar (KDV hariç)", {.zorunlu = true});
    auto *kdv = alanlar.bagla("kdv_orani",
                              new SecimAlani<int>("KDV", {{0, "%0"}, {1, "%1"}, {10, "%10"}, {20, "%20"}},
                                                  {.deger = KdvAlani::oku(abonelik["kdv_orani"])}),
                              [](const SecimAlani<int> *a) { return QString::number(a->deger()) + ".00"; });
    auto *periyot = alanlar.bagla("periyot", new SecimAlani<>("Periyot", abonelikPeriyotlari,
                                                              {.deger = yeni ? "aylik" : abonelik.metin("periyot")}));
    auto *gun = alanlar.bagla(
        "gun", new SecimAlani<int>("Fatura günü", gunler, {.deger = yeni ? 1 : int(abonelik.sayi("gun"))}));
    auto *baslangic = alanlar.tarih("baslangic", "Başlangıç", {.deger = QDate::currentDate(), .zorunlu = true});
    auto *bitis = alanlar.tarih("bitis", "Bitiş (boşsa süresiz)");
    auto *aktif = alanlar.onay("aktif", "Aktif", true);

    co_return co_await formAc(
        kimden,
        {.baslik = yeni ? "Yeni Abonelik" : "Abonelik", .ikon = "taksit", .renk = taksitRengi, .genislik = 580},
        new AlanIzgarasi(2, {genisAlan(cari), genisAlan(ad), tutar, kdv, periyot, gun, baslangic, bitis, aktif}),
        [=, &servis = abonelikServisiSaglayici(kap)] {
            return yaz(
                ad, [=, &servis] { return servis.abonelikKaydet(alanlar.degisenler(), abonelik); },
                "Abonelik kaydedildi.");
        });
}
