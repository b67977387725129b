#include "ikinci_hareket.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/sorgu.h"
#include "temel/bicim.h"

Gorev<bool> bankadaYokYaDaOnaylandi(QWidget *form, Kap &kap, ParaYeri yer, QDate tarih, Ondalik tutar)
{
    if (yer.tur != "dekont")
        co_return true;
    constexpr int gun = 3;
    const auto hareket = co_await veritabaniSaglayici(kap).okumaIsi([=](VtDosyasi &d) {
        return d.tek("SELECT tarih, aciklama FROM banka_hareketleri WHERE hesap_id = ? AND tarih >= ? AND tarih < ?"
                     " AND silindi = 0 AND kaynak_tur = 'manuel' AND " +
                         Sorgu::kurus("borc") + " - " + Sorgu::kurus("alacak") + " = " + Sorgu::kurus("?") +
                         " ORDER BY ABS(JULIANDAY(tarih) - JULIANDAY(?)) LIMIT 1",
                     {yer.id, Bicim::sunucuTarih(tarih.addDays(-gun)), Bicim::sunucuTarih(tarih.addDays(gun + 1)),
                      tutar.m(2), Bicim::sunucuTarih(tarih)});
    });
    co_return !hareket ||
        co_await onayIste(form, "Bu ödeme bankada zaten var", "Yine de kaydet",
                          QString("Seçilen banka hesabında %1 tarihli, aynı tutarda bir hareket var: %2.\n\nAynı "
                                  "ödemeyse önce onu \"Banka Hareketleri\" ekranından silin, yoksa para iki kez "
                                  "sayılır. Yine de kaydedilsin mi?")
                              .arg(Bicim::tarih((*hareket)["tarih"]), hareket->metin("aciklama")),
                          true);
}
