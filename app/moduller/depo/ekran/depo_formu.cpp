#include "depo_formu.h"

#include "moduller/depo/depo_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/degisen_alanlar.h"

Gorev<std::optional<QString>> depoFormuAc(QWidget *kimden, Kap &kap, Satir depo)
{
    const bool yeni = depo.bos();
    const bool olur = yeni ? yetkiIste(kimden, kap, "depo.olustur", "Depo ekleme yetkiniz yok.")
                           : yetkiIste(kimden, kap, "depo.duzenle", "Depo düzenleme yetkiniz yok.");
    if (!olur)
        co_return std::nullopt;

    const auto metin = [&](const char *etiket, const char *sutun, int uzunluk, bool zorunlu = false) {
        return new MetinAlani(etiket, {.deger = depo.metin(sutun), .zorunlu = zorunlu, .uzunluk = uzunluk});
    };
    auto *ad = metin("Depo Adı", "ad", 30, true);
    auto *yetkili = metin("Yetkili", "yetkili", 60);
    auto *telefon = metin("Telefon", "telefon", 20);
    auto *sube = metin("Şube", "sube", 20);
    auto *adres = metin("Adres", "adres", 255);
    auto *aktif = new OnayKutusu("Aktif", yeni || depo.bayrak("aktif"));
    auto *sabitAd = new BilgiSatiri("Depo Adı", depo.metin("ad") + " (hareketi olduğu için değiştirilemez)");
    auto *govde = new AlanIzgarasi(2, {ad, genisAlan(sabitAd), yetkili, telefon, sube, genisAlan(adres), aktif});
    (depo.sayi("hareket_sayisi") ? static_cast<QWidget *>(ad) : sabitAd)->hide();
    if (depo.bayrak("varsayilan"))
        aktif->hide();

    const auto oku = [=] {
        return Alanlar{{"ad", ad->deger().trimmed()},           {"yetkili", yetkili->deger().trimmed()},
                       {"telefon", telefon->deger().trimmed()}, {"sube", sube->deger().trimmed()},
                       {"adres", adres->deger().trimmed()},     {"aktif", int(aktif->deger())}};
    };
    co_return co_await formAc(
        kimden, {.baslik = yeni ? "Yeni Depo" : "Depo — " + depo.metin("ad"), .ikon = "depo", .renk = R::turuncu},
        govde, [=, &kap, acilista = oku()] {
            return yaz(
                ad,
                [&servis = depoServisiSaglayici(kap), depo, alanlar = yeni ? oku() : degisenAlanlar(acilista, oku())] {
                    return servis.kaydet(alanlar, depo);
                },
                "Depo kaydedildi.");
        });
}
