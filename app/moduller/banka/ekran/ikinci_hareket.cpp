/*
 * Looks for a payment already in the books before a form saves it again, and turns a match into a
 * yes/no question. One query covers bank movements near the date, another covers transfers between
 * the same two sides. Both run as read jobs on the database, and the coroutines resume afterwards
 * to ask the user. A transfer passes through its own check first, then the bank check for each
 * side.
 */
#include "ikinci_hareket.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/sorgu.h"
#include "temel/bicim.h"

QString bankadakiSorusu(VtDosyasi &d, const ParaYeri &yer, QDate tarih, const Ondalik &tutar, const QString &cariId)
{
    if (yer.tur != "dekont")
        return {};
    // With 3, a payment on the 10th is compared with movements from the 7th up to, but not
    // including, the 14th.
    constexpr int gun = 3;
    QStringList olanlar; // many are paid the same
    bool cariye = false;
    // Rows that have a cari_id sort first, so the limit of 12 cannot cut them off and leave cariye
    // false.
    d.gez("SELECT tarih, COALESCE(NULLIF(aciklama, ''), evrak_no) AS metin, cari_id FROM banka_hareketleri"
          " WHERE hesap_id = ? AND tarih >= ? AND tarih < ? AND silindi = 0"
          " AND (kaynak_tur = 'manuel' OR (bag_id = id AND cari_id = ?)) AND " +
              Sorgu::kurus("borc") + " - " + Sorgu::kurus("alacak") + " = " + Sorgu::kurus("?") +
              " ORDER BY cari_id IS NULL, ABS(JULIANDAY(tarih) - JULIANDAY(?)) LIMIT 12",
          {yer.id, Bicim::sunucuTarih(tarih.addDays(-gun)), Bicim::sunucuTarih(tarih.addDays(gun + 1)), cariId,
           tutar.m(2), Bicim::sunucuTarih(tarih)},
          [&](const Satir &h) {
              cariye |= !h.metin("cari_id").isEmpty();
              olanlar << Bicim::tarih(h["tarih"]) + " · " + h.metin("metin");
          });
    if (olanlar.isEmpty())
        return {};
    return "Seçilen banka hesabında aynı tutarda hareket var:\n•  " + olanlar.join("\n•  ") + "\n\nAynı ödemeyse " +
           (cariye ? "vazgeçin" : "önce onu \"Banka Hareketleri\" ekranından silin") +
           ", yoksa para iki kez sayılır. Yine de kaydedilsin mi?";
}

Gorev<bool> bankadaYokYaDaOnaylandi(QWidget *form, Kap &kap, ParaYeri yer, QDate tarih, Ondalik tutar, QString cariId)
{
    if (yer.tur != "dekont")
        co_return true;
    // The form can be destroyed while the read is suspended; the QPointer then turns null and the
    // answer is false.
    const QPointer<QWidget> duruyor = form;
    const QString soru = co_await veritabaniSaglayici(kap).okumaIsi(
        [=](VtDosyasi &d) { return bankadakiSorusu(d, yer, tarih, tutar, cariId); });
    if (!duruyor)
        co_return false;
    co_return soru.isEmpty() || co_await onayIste(form, bankadakiBasligi, "Yine de kaydet", soru, true);
}

Gorev<bool> transferOnaylandi(QWidget *form, Kap &kap, ParaYeri kaynak, ParaYeri hedef, QDate tarih, Ondalik tutar)
{
    const QPointer<QWidget> duruyor = form;
    const auto onceki = co_await veritabaniSaglayici(kap).okumaIsi([=](VtDosyasi &d) {
        const QByteArray kosul = " WHERE tarih = ?1 AND silindi = 0 AND kaynak_tur = ";
        // The three tables are brought to one shape, with the amount that leaves each place as
        // cikis: alacak for a bank, borc for a cari.
        const QByteArray hareketler =
            "(SELECT kasa_id AS yer, bag_id, evrak_no, cikis FROM kasa_hareketleri" + kosul +
            "'transfer' UNION ALL SELECT hesap_id, bag_id, evrak_no, alacak FROM banka_hareketleri" + kosul +
            "'transfer' UNION ALL SELECT cari_id, bag_id, evrak_no, borc FROM cari_hareketleri" + kosul + "'virman')";
        // k is the giving side and h the receiving one, paired by bag_id. No match forms no group,
        // so nothing is returned then either.
        return d.tek("SELECT k.evrak_no FROM " + hareketler + " k JOIN " + hareketler +
                         " h ON h.bag_id = k.bag_id WHERE k.yer = ?2 AND h.yer = ?3 AND " + Sorgu::kurus("k.cikis") +
                         " = " + Sorgu::kurus("?4") +
                         " GROUP BY k.yer HAVING COUNT(*) = 1", // where there are two, somebody has meant it
                     {Bicim::sunucuTarih(tarih), kaynak.id, hedef.id, tutar.m(2)});
    });
    if (!duruyor)
        co_return false;
    if (onceki)
        co_return co_await onayIste(
            form, "Bu transfer girilmiş olabilir", "Yine de kaydet",
            QString("Aynı taraflar arasında %1 tarihli, aynı tutarda bir transfer var: %2.\n\nAynı para "
                    "ikinci kez girilirse iki kez sayılır. Yine de kaydedilsin mi?")
                .arg(Bicim::tarih(tarih), onceki->metin("evrak_no")),
            true);
    // For 500 lira the source is searched for -500 and the target for 500. A refusal on the first
    // side skips the second question.
    co_return co_await bankadaYokYaDaOnaylandi(form, kap, kaynak, tarih, -tutar) &&
        co_await bankadaYokYaDaOnaylandi(form, kap, hedef, tarih, tutar);
}
