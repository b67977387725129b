/*
 * Holds the two watched queries behind the instalment screens and the test for an overdue
 * instalment. Both queries keep to one company, skip deleted rows and name the tables that they
 * read.
 */
#include "taksitler.h"

#include "moduller/cari/cari_servisi.h"
#include "ortak/sirket.h"
#include "temel/bicim.h"

std::unique_ptr<IzlenenSorgu> taksitPlanlariSaglayici(Kap &kap)
{
    // The instalments are summed per plan before the join, so each plan stays one row, and one
    // without instalments gets zeros. geciken adds up a comparison that is 1 or 0, which counts
    // the unpaid ones due before today in local time.
    return sirketSorgusu(
        kap,
        "SELECT p.id, p.tarih, p.toplam, p.pesinat, p.taksit_sayisi, p.aciklama, c.kod AS cari_kod, c.unvan, c.ad,"
        " c.soyad, b.belge_no, COALESCE(t.odenen_k, 0) AS odenen_k, COALESCE(t.geciken, 0) AS geciken"
        " FROM taksit_planlari p JOIN cariler c ON c.id = p.cari_id LEFT JOIN belgeler b ON b.id = p.belge_id"
        " LEFT JOIN (SELECT plan_id, " +
            Sorgu::toplam(Sorgu::kurus("odenen")) + " AS odenen_k, SUM(vade < DATE('now', 'localtime') AND " +
            Sorgu::kurus("odenen") + " < " + Sorgu::kurus("tutar") +
            ") AS geciken FROM taksitler WHERE silindi = 0 GROUP BY plan_id) t ON t.plan_id = p.id"
            " WHERE p.silindi = 0 AND p.sirket_id = ? ORDER BY p.tarih DESC, p.id DESC",
        {"taksit_planlari", "taksitler", "cariler", "belgeler"});
}

std::unique_ptr<IzlenenSorgu> taksitlerSaglayici(Kap &kap, const QString &planId)
{
    const QByteArray acik = Sorgu::kurus("t.odenen") + " < " + Sorgu::kurus("t.tutar");
    // Without a plan id only open instalments come; with one, all of that plan, paid ones
    // included. The company's question mark stands before the plan's, and only the plan id is
    // passed here, so that order must stay.
    return sirketSorgusu(kap,
                         "SELECT t.id, t.plan_id, t.sira, t.vade, t.tutar, t.odenen, p.cari_id, p.taksit_sayisi,"
                         " c.kod AS cari_kod, c.unvan, c.ad, c.soyad, c.cep, c.tel1 FROM taksitler t"
                         " JOIN taksit_planlari p ON p.id = t.plan_id JOIN cariler c ON c.id = p.cari_id"
                         " WHERE t.silindi = 0 AND p.silindi = 0 AND t.sirket_id = ? AND " +
                             (planId.isEmpty() ? acik : "t.plan_id = ?") + " ORDER BY t.vade, t.sira, t.id",
                         {"taksitler", "taksit_planlari", "cariler"},
                         planId.isEmpty() ? QVariantList() : QVariantList{planId});
}

bool taksitGecikti(const Satir &taksit)
{
    // Due today is not yet overdue, and a fully paid instalment never is, the same rule as geciken
    // in the query of the plans.
    return kalan(taksit).pozitif() && taksit.metin("vade") < Bicim::sunucuTarih(QDate::currentDate());
}
