// Expenses on two devices that know nothing of each other.
#include "moduller/iki_cihazli.h"

#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/banka_servisi.h"
#include "moduller/masraf/masraf_servisi.h"

using namespace Qt::StringLiterals;

namespace {
// Two devices, a and b, that share one service. The tests sync both, stop the service, let each do
// its work alone and then bring the results together, where the work of a goes first.
class IkiMasrafci : public IkiCihazli {
protected:
    IkiMasrafci()
    {
        // b writes vouchers while the service is stopped, so numbers are made ready for it while
        // the service can still be reached.
        bekle(numaraSaglayici(b.kap()).hazirla("masraf_fisi", 10));
        const auto ilk = [&](const char *sql) { return bekle(a.vt().oku(sql)).first().metin("id"); };
        // The keys are the payment kinds as the vouchers spell them, so yap can look up the place
        // from the first word of a job.
        yerler = {{"kasa", ilk("SELECT id FROM kasalar WHERE silindi = 0 AND doviz_kod = 'TRY'")},
                  {"banka", ilk("SELECT id FROM banka_hesaplari WHERE silindi = 0 AND doviz_kod = 'TRY'")},
                  {"kredi_karti", ilk("SELECT id FROM kredi_kartlari WHERE silindi = 0")},
                  {"cari", ilk("SELECT id FROM cariler WHERE silindi = 0")}};
        // An expense kind of its own keeps other vouchers out of what odemeler reads.
        turId = servis.ekle("masraf_turleri", {{"ad", "Deneme"}});
    }

    // "banka 120" corrects the voucher, "sil" deletes it; a comma stands between several.
    void yap(Cihaz &c, const QString &fisId, const QString &isler)
    {
        MasrafServisi &m = masrafServisiSaglayici(c.kap());
        for (const QString &is : isler.split(", ")) {
            // Read again for each job: the second correction has to start from what the first one
            // wrote, or it would be refused on its own device as out of date.
            const Satir acilan = *bekle(c.vt().satirOku("masraf_fisleri", fisId));
            if (is == "sil")
                return bekle(m.fisSil(acilan));
            MasrafFisi fis = masrafFisiOku(acilan);
            // "banka 120" is split at the space: the word before it gives the kind and the place,
            // the rest the amount.
            fis.odeme = {is.section(' ', 0, 0), yerler[is.section(' ', 0, 0)]};
            fis.tutar = ond(is.section(' ', 1));
            bekle(m.fisKaydet(fis, acilan));
        }
    }
    QStringList odemeler() // at the service, of the vouchers of this kind: where and how much
    {
        QStringList sonuc;
        // Each ledger has its own column for money going out. Payments by credit card aren't
        // looked up, so one that slipped through would show as a missing line.
        for (const auto &[defter, tutar] : std::initializer_list<std::pair<const char *, const char *>>{
                 {"kasa", "cikis"}, {"banka", "alacak"}, {"cari", "alacak"}})
            for (const Satir &s : servis.oku(QByteArray("SELECT h.") + tutar + " FROM " + defter +
                                                 "_hareketleri h JOIN masraf_fisleri f ON f.id = h.kaynak_id"
                                                 " WHERE h.silindi = 0 AND f.masraf_turu_id = ? ORDER BY 1",
                                             {turId}))
                sonuc << QString(defter) + ' ' + s[0].toString();
        return sonuc;
    }

    void sablonEkle(const char *ad)
    {
        // With day 1 the template is due on whatever day of the month the test runs.
        servis.ekle("masraf_sablonlari", {{"ad", ad},
                                          {"masraf_turu_id", turId},
                                          {"tutar", "100.00"},
                                          {"odeme_turu", "kasa"},
                                          {"kasa_id", yerler["kasa"]},
                                          {"gun", 1}});
    }
    Satirlar sablonlar(Cihaz &c)
    {
        return bekle(c.vt().oku("SELECT * FROM masraf_sablonlari WHERE masraf_turu_id = ? AND silindi = 0", {turId}));
    }
    // Pays the templates as this device knows them, changed or deleted elsewhere or not, and
    // returns how many vouchers it wrote.
    int kes(Cihaz &c)
    {
        return bekle(masrafServisiSaglayici(c.kap()).sablonlardanKes(sablonlar(c), QDate::currentDate()));
    }

    QHash<QString, QString> yerler;
    QString turId;
};
} // namespace

TEST_F(IkiMasrafci, aVoucherIsPaidOnceAndWhoeverComesSecondIsTold)
{
    // What a does, what b does, the payments that must remain at the service and how many changes
    // are refused. The first change stands, and a second that wants the same result isn't counted
    // as a conflict.
    const struct {
        const char *ilk;
        const char *ikinci;
        QStringList odeme;
        int reddedilen;
    } durumlar[] = {
        {"kasa 200", "kasa 300", {"kasa 200.00"}, 1},
        {"banka 120", "kasa 300", {"banka 120.00"}, 1},
        {"banka 200", "kredi_karti 300", {"banka 200.00"}, 1},
        {"kasa 200", "cari 120", {"kasa 200.00"}, 1},
        {"cari 120", "cari 120", {"cari 120.00"}, 0}, // the same
        {"sil", "kasa 200", {}, 1},
        {"sil", "banka 120", {}, 1},
        {"banka 200", "sil", {"banka 200.00"}, 1},
        {"sil", "sil", {}, 0},
        // The first one thinks better of it: its voucher reads as before, but is paid by another movement.
        {"banka 120, kasa 120", "cari 120", {"kasa 120.00"}, 1},
        {"banka 120, kasa 120", "sil", {"kasa 120.00"}, 1},
    };
    for (const auto &d : durumlar) {
        SCOPED_TRACE(std::string(d.ilk) + " / " + d.ikinci);
        // Each case starts with a new voucher of 120 in cash that both devices have, so both
        // corrections begin from the same state.
        const QString id = bekle(masrafServisiSaglayici(a.kap()).fisKaydet(
            {.turId = turId, .tarih = QDate::currentDate(), .tutar = 120, .odeme = {"kasa", yerler["kasa"]}}));
        ASSERT_TRUE(a.esitle() && b.esitle());
        servis.dur();
        yap(a, id, d.ilk);
        yap(b, id, d.ikinci);
        EXPECT_EQ(siraylaEsitle(), d.reddedilen);
        EXPECT_EQ(odemeler(), d.odeme);
        // Clears the case away, so that the next one finds no payment of this kind. Where none was
        // expected, the voucher is already deleted.
        if (!d.odeme.isEmpty())
            yap(a, id, "sil");
        ASSERT_TRUE(a.esitle() && b.esitle());
    }
}

TEST_F(IkiMasrafci, theRentIsPaidOnceByBothOfThem)
{
    for (const char *ad : {"Kira", "Aidat"})
        sablonEkle(ad);
    ASSERT_TRUE(a.esitle() && b.esitle());
    servis.dur();
    EXPECT_EQ(kes(a), 2);
    // b can't know that a has paid, and writes two vouchers as well. After syncing they have to
    // count as the same two: nothing is refused, only two payments are left, and neither device
    // finds a rent still to pay.
    EXPECT_EQ(kes(b), 2);
    EXPECT_EQ(siraylaEsitle(), 0);
    EXPECT_EQ(kes(a) + kes(b), 0);
    EXPECT_EQ(odemeler(), (QStringList{"kasa 100.00", "kasa 100.00"}));
}

TEST_F(IkiMasrafci, whoPaysARentThatHasChangedIsTold)
{
    // First the rent is raised, then in the second round a new one is deleted. The raised rent is
    // paid by then, so b again writes just one voucher.
    for (const bool silinir : {false, true}) {
        sablonEkle("Kira");
        ASSERT_TRUE(a.esitle() && b.esitle());
        servis.dur();
        MasrafServisi &m = masrafServisiSaglayici(a.kap());
        const Satir kira = sablonlar(a).last();
        if (silinir)
            bekle(m.sablonSil(kira));
        else
            bekle(m.sablonKaydet({{"tutar", "150.00"}}, kira));
        EXPECT_EQ(kes(b), 1);
        // b paid 100.00 by the old template, and that is refused. a can then pay 150.00 in the
        // first round and nothing in the second, so one payment remains in the end.
        EXPECT_EQ(siraylaEsitle(), 1) << silinir;
        EXPECT_EQ(kes(a), silinir ? 0 : 1);
        ASSERT_TRUE(a.esitle());
    }
    EXPECT_EQ(odemeler(), QStringList("kasa 150.00"));
}

TEST_F(IkiMasrafci, whatADeletedCardOwesStaysInView)
{
    const QString kart = servis.ekle("kredi_kartlari", {{"banka_adi", "Mavi Yelken"}, {"tanim", "Saha"}});
    ASSERT_TRUE(a.esitle() && b.esitle());
    servis.dur();
    bekle(bankaServisiSaglayici(a.kap()).kartSil(*bekle(a.vt().satirOku("kredi_kartlari", kart))));
    // b still has the card and pays with it after a has deleted it. Neither is refused: the
    // expense did happen, so the debt must remain visible somewhere.
    const QString id = bekle(masrafServisiSaglayici(b.kap()).fisKaydet(
        {.turId = turId, .tarih = QDate::currentDate(), .tutar = 120, .odeme = {"kredi_karti", kart}}));
    EXPECT_EQ(siraylaEsitle(), 0);
    const auto borclar = [&](Cihaz &c) {
        QStringList sonuc;
        for (const Satir &k : bekle(kartlarTumSaglayici(c.kap()).ilk()))
            if (k.metin("id") == kart)
                sonuc << k.metin("tanim") + ' ' + k.metin("aktif") + ' ' + k.metin("borc_k");
        return sonuc;
    };
    for (Cihaz *c : {&a, &b})
        EXPECT_TRUE(olunca([&] { return borclar(*c) == QStringList("Saha (silindi) 0 12000"); }));
    yap(a, id, "kasa 120"); // it was paid in cash after all
    // With the voucher moved to cash the card owes nothing, and only now does it leave the list.
    EXPECT_TRUE(olunca([&] { return borclar(a).isEmpty(); }));
}
