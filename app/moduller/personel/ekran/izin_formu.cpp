/*
 * Opens the form of a leave, once the user's right to enter one is confirmed, and passes the
 * changed fields together with the original row to the staff service. The two dates propose the
 * number of days, which stays open to typing.
 */
#include "izin_formu.h"

#include "moduller/personel/personel_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "personel_gorunumu.h"
#include "personel_secimi.h"

Gorev<std::optional<QString>> izinFormuAc(QWidget *kimden, Kap &kap, IzinBicimi bicim)
{
    if (!yetkiIste(kimden, kap, "personel.izin"))
        co_return std::nullopt;

    // An empty row means a new leave: only then do bicim.personelId and the yearly kind count as
    // presets.
    const Satir izin = bicim.izin;
    const bool yeni = izin.bos();
    const TarihBicimi gunBicimi{.deger = QDate::currentDate(), .zorunlu = true};
    KayitAlanlari alanlar(izin);
    auto *personel =
        alanlar.bagla("personel_id", personelAlani(kap, yeni ? bicim.personelId : izin.metin("personel_id")));
    auto *tur = alanlar.bagla(
        "tur", new SecimAlani<>("İzin türü", izinTuruEtiketleri, {.deger = yeni ? "yillik" : izin.metin("tur")}));
    auto *gun = alanlar.tutar("gun", "Gün", {.deger = Ondalik(1), .ondalik = 1, .zorunlu = true}, 1);
    auto *ilk = alanlar.tarih("baslangic", "Başlangıç", gunBicimi);
    auto *son = alanlar.tarih("bitis", "Bitiş", gunBicimi);
    auto *aciklama = alanlar.metin("aciklama", "Açıklama", {.uzunluk = 100});
    for (TarihAlani *alan : {ilk, son})
        QObject::connect(alan, &AlanCercevesi::degisti, gun, [=] {
            // While the end lies before the start the old count stays. Any later change of either
            // date to a valid range replaces a count that was typed by hand.
            if (ilk->deger().isValid() && son->deger() >= ilk->deger())
                gun->setDeger(isGunleri(ilk->deger(), son->deger()));
        });

    co_return co_await formAc(
        kimden, {.baslik = yeni ? "Yeni İzin" : "İzin", .ikon = "takvim", .renk = personelRengi, .genislik = 540},
        new AlanIzgarasi(2, {genisAlan(personel), tur, gun, ilk, son, genisAlan(aciklama)}),
        [=, &servis = personelServisiSaglayici(kap)] {
            return yaz(
                gun, [=, &servis] { return servis.izinKaydet(alanlar.degisenler(), izin); }, "İzin kaydedildi.");
        });
}
