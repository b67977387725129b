#include "ikinci_hareket.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/sorgu.h"
#include "temel/bicim.h"

Gorev<bool> bankadaYokYaDaOnaylandi(QWidget *form, Kap &kap, ParaYeri yer, QDate tarih, Ondalik tutar, QString cariId)
{
    if (yer.tur != "dekont")
        co_return true;
    constexpr int gun = 3;
    const auto hareket = co_await veritabaniSaglayici(kap).okumaIsi([=](VtDosyasi &d) {
        return d.tek("SELECT tarih, aciklama, cari_id FROM banka_hareketleri WHERE hesap_id = ? AND tarih >= ? AND"
                     " tarih < ? AND silindi = 0 AND (kaynak_tur = 'manuel' OR (bag_id = id AND cari_id = ?)) AND " +
                         Sorgu::kurus("borc") + " - " + Sorgu::kurus("alacak") + " = " + Sorgu::kurus("?") +
                         " ORDER BY ABS(JULIANDAY(tarih) - JULIANDAY(?)) LIMIT 1",
                     {yer.id, Bicim::sunucuTarih(tarih.addDays(-gun)), Bicim::sunucuTarih(tarih.addDays(gun + 1)),
                      cariId, tutar.m(2), Bicim::sunucuTarih(tarih)});
    });
    if (!hareket)
        co_return true;
    const QString ayniysa =
        hareket->metin("cari_id").isEmpty()
            ? "Aynı ödemeyse önce onu \"Banka Hareketleri\" ekranından silin, yoksa para iki kez sayılır."
            : "Aynı ödemeyse vazgeçin, yoksa para iki kez sayılır.";
    co_return co_await onayIste(form, "Bu ödeme bankada zaten var", "Yine de kaydet",
                                QString("Seçilen banka hesabında %1 tarihli, aynı tutarda bir hareket var: %2.\n\n%3 "
                                        "Yine de kaydedilsin mi?")
                                    .arg(Bicim::tarih((*hareket)["tarih"]), hareket->metin("aciklama"), ayniysa),
                                true);
}

Gorev<bool> transferOnaylandi(QWidget *form, Kap &kap, ParaYeri kaynak, ParaYeri hedef, QDate tarih, Ondalik tutar)
{
    const auto onceki = co_await veritabaniSaglayici(kap).okumaIsi([=](VtDosyasi &d) {
        const QByteArray kosul = " WHERE tarih = ?1 AND silindi = 0 AND kaynak_tur = ";
        const QByteArray hareketler =
            "(SELECT kasa_id AS yer, bag_id, evrak_no, cikis FROM kasa_hareketleri" + kosul +
            "'transfer' UNION ALL SELECT hesap_id, bag_id, evrak_no, alacak FROM banka_hareketleri" + kosul +
            "'transfer' UNION ALL SELECT cari_id, bag_id, evrak_no, borc FROM cari_hareketleri" + kosul + "'virman')";
        return d.tek("SELECT k.evrak_no FROM " + hareketler + " k JOIN " + hareketler +
                         " h ON h.bag_id = k.bag_id WHERE k.yer = ?2 AND h.yer = ?3 AND " + Sorgu::kurus("k.cikis") +
                         " = " + Sorgu::kurus("?4") + " LIMIT 1",
                     {Bicim::sunucuTarih(tarih), kaynak.id, hedef.id, tutar.m(2)});
    });
    if (onceki)
        co_return co_await onayIste(
            form, "Bu transfer girilmiş olabilir", "Yine de kaydet",
            QString("Aynı yerler arasında %1 tarihli, aynı tutarda bir transfer var: %2.\n\nAynı para "
                    "ikinci kez girilirse iki kez sayılır. Yine de kaydedilsin mi?")
                .arg(Bicim::tarih(tarih), onceki->metin("evrak_no")),
            true);
    co_return co_await bankadaYokYaDaOnaylandi(form, kap, kaynak, tarih, -tutar) &&
        co_await bankadaYokYaDaOnaylandi(form, kap, hedef, tarih, tutar);
}
