/*
 * Tests what becomes of an instalment when two devices collect, correct or delete on it while cut
 * off from each other. yeniTaksit makes a plan on a and syncs both devices; yap then runs a
 * command, written as text, on one of them. A dead address holds b back so that a syncs first, and
 * defter reads the outcome at the service. What was refused to b is given up at the end, after
 * which both devices must agree with the service.
 */
#include "moduller/iki_cihazli.h"

#include "moduller/cari/cari_servisi.h"
#include "moduller/taksit/taksit_servisi.h"

using namespace Qt::StringLiterals;

namespace {

// Two tills that work on the same instalment of 1000 without knowing of each other.
class IkiKasa : public IkiCihazli {
protected:
    IkiKasa()
    {
        // Done while the service can still be reached, since b is cut off later and has to number
        // its collections then.
        bekle(numaraSaglayici(b.kap()).hazirla("cari_evrak"));
        kasaId = ilk(a, "SELECT id FROM kasalar WHERE silindi = 0 AND doviz_kod = 'TRY'").metin("id");
    }

    static Satir ilk(Cihaz &c, const char *sql, const QVariantList &degerler = {})
    {
        return bekle(c.vt().oku(sql, degerler)).first();
    }
    // The amounts in odenmis are collected on a before the final sync, so both devices start out
    // knowing them.
    void yeniTaksit(const QStringList &odenmis)
    {
        const QString cariId = ilk(a, "SELECT id FROM cariler WHERE silindi = 0").metin("id");
        planId = bekle(taksitServisiSaglayici(a.kap()).planOlustur(
            {.cariId = cariId, .tarih = gun, .toplam = 1000, .taksitSayisi = 1, .ilkVade = gun}));
        for (const QString &tutar : odenmis)
            yap(a, "tahsil " + tutar);
        ASSERT_TRUE(a.esitle() && b.esitle());
    }
    // "tahsil 500", "sil 0" and "duzelt 0 600" by the number of the collection, or "plan".
    void yap(Cihaz &c, const QString &is)
    {
        const QStringList k = is.split(u' ');
        if (k[0] == "plan")
            return bekle(taksitServisiSaglayici(c.kap()).planSil(*bekle(c.vt().satirOku("taksit_planlari", planId))));
        // Read from the device's own database, so each one acts on the instalment as it knows it.
        const Satir taksit = ilk(c, "SELECT * FROM taksitler WHERE plan_id = ?", {planId});
        if (k[0] == "tahsil")
            return bekle(taksitServisiSaglayici(c.kap()).tahsilEt(
                taksit, {.yer = {"nakit", kasaId}, .tarih = gun, .tutar = ond(k[1])}));
        // Sorted by evrak_no, so that a number means the same collection on both devices.
        const Satir h = bekle(c.vt().oku("SELECT * FROM cari_hareketleri WHERE kaynak_id = ? ORDER BY evrak_no",
                                         {taksit["id"]}))[k[1].toInt()];
        if (k[0] == "sil")
            return bekle(cariServisiSaglayici(c.kap()).islemSil(h));
        CariIslem i = islemOku(h);
        i.tutar = ond(k[2]);
        bekle(cariServisiSaglayici(c.kap()).islemKaydet(i, h.metin("bag_id"), h));
    }
    // At the service: what the instalment says, and what its collections come to.
    QString defter()
    {
        // The tests make one plan after another, and sorting by id downwards picks the newest
        // instalment. odenen is stored text and the total a sum, hence "300.00 300" when both
        // agree. For a deleted instalment the word "silindi" stands in place of odenen.
        const Satir s =
            servis
                .oku("SELECT t.odenen, t.silindi, (SELECT COALESCE(SUM(h.alacak), 0) FROM cari_hareketleri h"
                     " WHERE h.kaynak_id = t.id AND h.silindi = 0) AS toplam FROM taksitler t ORDER BY t.id DESC")
                .first();
        return s.bayrak("silindi") ? u"silindi "_s + s.metin("toplam") : s.metin("odenen") + u' ' + s.metin("toplam");
    }

    const QDate gun = QDate::currentDate();
    const QString kopuk = "http://127.0.0.1:1"; // keeps a device from being the first, however slow the other one is
    QString kasaId;
    QString planId;
};

} // namespace

TEST_F(IkiKasa, theMoneyStandsOnceAndWhoeverComesSecondIsTold)
{
    // The device a does ilk, which may hold several commands, and b does ikinci. With 400 and 400
    // paid, a lowers the first to 300 and b the second: 300 + 400 = 700 stands, and b's change is
    // refused. With 200 paid, a deletes it and collects 200 anew: the instalment reads 200 as
    // before, yet b's deletion is refused all the same.
    const struct {
        QStringList odenmis;
        const char *ilk;
        const char *ikinci;
        QString defter;
        bool ayni = false; // both have done the same thing, and nobody needs to be told
    } durumlar[] = {
        {{}, "tahsil 1000", "tahsil 1000", "1000.00 1000"},
        {{}, "tahsil 300", "tahsil 200", "300.00 300"},
        {{"400"}, "tahsil 100", "duzelt 0 500", "500.00 500"}, // the instalment says the same on both devices
        {{"400"}, "duzelt 0 500", "tahsil 100", "500.00 500"},
        {{"400", "400"}, "sil 0", "sil 1", "400.00 400"},
        {{"400", "400"}, "duzelt 0 300", "duzelt 1 300", "700.00 700"},
        {{"400"}, "sil 0", "sil 0", "0.00 0", true},
        {{"400", "100"}, "sil 0", "sil 0", "100.00 100", true},
        {{"400"}, "duzelt 0 300", "duzelt 0 300", "300.00 300", true},
        {{"200"}, "sil 0, tahsil 200", "sil 0", "200.00 200"}, // paid as much again since then
        {{"200", "100"}, "duzelt 0 300, sil 1", "duzelt 0 300", "300.00 300"},
        {{}, "tahsil 1000", "plan", "1000.00 1000"},
        {{}, "plan", "tahsil 1000", "silindi 0"},
        {{}, "plan", "plan", "silindi 0", true},
    };
    for (const auto &[odenmis, ilk, ikinci, beklenen, ayni] : durumlar) {
        SCOPED_TRACE(std::string(ilk) + ", " + ikinci);
        yeniTaksit(odenmis);
        b.api().adres = kopuk;
        for (const QString &is : QString::fromLatin1(ilk).split(u", "_s))
            yap(a, is);
        yap(b, ikinci);
        ASSERT_TRUE(a.esitle());
        b.api().adres = servis.adres();
        ASSERT_TRUE(b.esitle());
        EXPECT_EQ(defter(), beklenen);

        const Satirlar reddedilen = bekle(b.vt().oku("SELECT sira FROM giden_kutusu WHERE durum = 'hata'"));
        // A refusal counts once, however many rows the command has changed.
        EXPECT_EQ(reddedilen.size(), ayni ? 0 : 1);
        for (const Satir &s : reddedilen)
            bekle(b.motor().vazgec(s.sayi("sira")));
        // The next case goes on with the same devices, so both have to end up level with the
        // service first.
        for (Cihaz *c : {&a, &b}) {
            EXPECT_TRUE(c->esitle());
            EXPECT_EQ(farklar(c->vt(), servis), QStringList());
        }
    }
}

TEST_F(IkiKasa, aCollectionIsNotTakenBackBeforeItsInstalmentIsHere)
{
    // The new id in kaynak_id belongs to no instalment on the device. Deleting the collection has
    // to fail, since there is no instalment whose paid amount could be lowered with it.
    const QString id = servis.ekle("cari_hareketleri", {{"cari_id", ilk(a, "SELECT id FROM cariler").metin("id")},
                                                        {"tarih", "2026-05-30"},
                                                        {"vade", "2026-05-30"},
                                                        {"islem_turu", "nakit"},
                                                        {"alacak", "600.00"},
                                                        {"kaynak_tur", "tahsilat"},
                                                        {"kaynak_id", YerelYazici::yeniId()}});
    ASSERT_TRUE(a.esitle());
    const Satir h = *bekle(a.vt().satirOku("cari_hareketleri", id));
    EXPECT_THROW(bekle(cariServisiSaglayici(a.kap()).islemSil(h)), KuralHatasi);
}

TEST_F(IkiKasa, aCollectionStaysAsItIsWhileTheDeletionOfItsPlanWaits)
{
    yeniTaksit({});
    b.api().adres = kopuk;
    yap(a, "tahsil 400");
    yap(b, "plan");
    ASSERT_TRUE(a.esitle());
    b.api().adres = servis.adres();
    ASSERT_TRUE(b.esitle());
    const Satir h = ilk(b, "SELECT * FROM cari_hareketleri WHERE kaynak_id IN (SELECT id FROM taksitler)");
    CariIslem i = islemOku(h);
    i.tutar = 300;
    // The device b has a's collection by now, while its own deletion of the plan was refused and
    // still waits. Until that is settled the collection can be neither corrected nor deleted.
    EXPECT_THROW(bekle(cariServisiSaglayici(b.kap()).islemKaydet(i, h.metin("bag_id"), h)), KuralHatasi);
    EXPECT_THROW(bekle(cariServisiSaglayici(b.kap()).islemSil(h)), KuralHatasi);

    // Giving up the deletion brings the plan back, and the same correction to 300 now goes
    // through.
    bekle(b.motor().vazgec(ilk(b, "SELECT sira FROM giden_kutusu").sayi("sira")));
    yap(b, "duzelt 0 300");
    ASSERT_TRUE(b.esitle());
    EXPECT_EQ(defter(), "300.00 300");
}
