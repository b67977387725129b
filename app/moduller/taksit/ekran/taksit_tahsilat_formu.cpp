#include "taksit_tahsilat_formu.h"

#include "moduller/banka/ekran/tl_yeri_alanlari.h"
#include "moduller/taksit/taksit_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "taksit_gorunumu.h"

Gorev<bool> tahsilatFormuAc(QWidget *kimden, Kap &kap, Satir taksit)
{
    if (!yetkiIste(kimden, kap, "cari.tahsilat.olustur"))
        co_return false;
    auto *tutar = new TutarAlani("Tutar (TL)", {.deger = kalan(taksit), .zorunlu = true});
    auto *tarih = new TarihAlani("Tarih", {.deger = QDate::currentDate(), .zorunlu = true, .islemGunu = true});
    auto *yer = new SecimAlani<>("Tahsil yeri", {{"kasa", "Kasa"}, {"banka", "Banka (dekont)"}}, {.deger = "kasa"});
    auto *kasa = tlKasaAlani(kap);
    auto *banka = tlHesapAlani(kap);
    auto *govde = new AlanIzgarasi(2, {tutar, tarih, yer, kasa, banka});
    banka->hide();
    QObject::connect(yer, &AlanCercevesi::degisti, yer, [=] {
        const bool nakit = yer->deger() == "kasa";
        kasa->setVisible(nakit);
        banka->setVisible(!nakit);
    });

    co_return co_await formAc(
        kimden,
        {.baslik = "Taksit Tahsilatı — " + taksit.metin("sira") + ". taksit",
         .ikon = "kasa",
         .renk = taksitRengi,
         .genislik = 480},
        govde, [=, &kap] {
            return yaz(
                tutar,
                [=, &servis = taksitServisiSaglayici(kap),
                 tahsilat = TaksitTahsilati{.yer = yer->deger() == "kasa" ? ParaYeri{"nakit", kasa->deger()}
                                                                          : ParaYeri{"dekont", banka->deger()},
                                            .tarih = tarih->deger(),
                                            .tutar = *tutar->deger()}] { return servis.tahsilEt(taksit, tahsilat); },
                "Taksit tahsil edildi.");
        });
}
