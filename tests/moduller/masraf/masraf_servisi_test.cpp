/*
 * Checks the rules of expenses directly on the calculation, on the question of which month is due
 * and on the service that writes vouchers. The service tests share one fixture with named cash
 * boxes, a bank account, a card and a supplier, and compare whole ledgers as lines of text after
 * each step. A voucher and its payment must change together: a correction moves the payment, a
 * deletion removes it and a refusal leaves both alone. A correction is given the row as it was
 * when opened, so that it can be told from what others have changed since. Monthly templates end
 * in the same vouchers, which must come once a month however often they are asked for.
 */
#include "moduller/masraf/masraf_servisi.h"

#include "moduller/masraf/masraflar.h"
#include "sirket.h"

using namespace Qt::StringLiterals;

// In each case base and VAT add up to the total exactly, although both are rounded.
TEST(Masraf, isSplitIntoBaseAndVatToTheKurus)
{
    // The amount as typed, the rate in percent, whether VAT is included in it, and the expected
    // base, VAT and total. 100 with 20 % included gives 100 / 1.20 = 83.33, and the VAT is what is
    // left, 16.67. 10.005 becomes 10.01 before 20 % is added, thus 2.00 and 12.01. Of 0.01 the
    // base takes the whole kuruş and nothing is left for VAT.
    const struct {
        const char *tutar;
        int oran;
        bool dahil;
        const char *beklenen;
    } durumlar[] = {
        {"100", 20, true, "83.33 16.67 100.00"},   {"100", 20, false, "100.00 20.00 120.00"},
        {"10", 1, true, "9.90 0.10 10.00"},        {"10", 0, true, "10.00 0.00 10.00"},
        {"10.005", 20, false, "10.01 2.00 12.01"}, {"0.01", 20, true, "0.01 0.00 0.01"},
    };
    for (const auto &d : durumlar) {
        const MasrafTutari t = masrafHesap(ond(QString(d.tutar)), d.oran, d.dahil);
        EXPECT_EQ(QStringList({t.matrah.m(2), t.kdv.m(2), t.toplam.m(2)}).join(' '), d.beklenen) << d.tutar;
    }
}

// The result is a single period, as yyyy-MM, or empty when nothing is due.
TEST(Masraf, isDueOnceAMonthFromItsDayOn)
{
    // The day of the month, the period last issued, today, and the period expected. On 2 March a
    // template for the 28th still owes February. On 30 May it owes April first, although May's day
    // has passed too; February and March are not made up for. An issued period that lies in the
    // future, 2026-02 seen from 2025, holds nothing up.
    const struct {
        int gun;
        const char *sonDonem;
        const char *bugun;
        const char *bekleyen;
    } durumlar[] = {
        {28, "2025-01", "2025-02-27", ""},
        {28, "2025-01", "2025-02-28", "2025-02"},
        {28, "2025-02", "2025-02-28", ""},
        {15, "", "2025-01-20", "2025-01"}, // made after its day
        {1, "2025-12", "2025-12-31", ""},
        {1, "2025-12", "2026-01-01", "2026-01"},
        {28, "2025-01", "2025-03-02", "2025-02"}, // nobody was there at the end of the month
        {28, "2025-01", "2025-05-30", "2025-04"}, // nor in those before
        {15, "", "2025-02-02", ""},
        {15, "2026-02", "2025-02-20", "2025-02"}, // the clock was ahead
    };
    // An inactive template owes nothing, whatever its dates say.
    for (const auto &d : durumlar)
        for (const int aktif : {1, 0}) {
            // Made on 18 January in all cases. A template for the 15th therefore owes January when
            // asked within January, but on 2 February that month is no longer made up for, since
            // its day was before the template existed.
            const Satir sablon{
                {"aktif", aktif}, {"gun", d.gun}, {"son_donem", d.sonDonem}, {"olusturma", "2025-01-18T10:00:00"}};
            const QDate bugun = QDate::fromString(d.bugun, Qt::ISODate);
            EXPECT_EQ(bekleyenDonem(sablon, bugun), aktif ? d.bekleyen : "") << d.bugun;
        }
}

namespace {
// Records have readable ids, mostly equal to their names, so that a ledger line tells where the
// money went without looking anything up.
class MasrafServisiDeneme : public Sirket {
protected:
    MasrafServisiDeneme()
    {
        for (const char *kasa : {"Merkez", "Şube"})
            ekle("kasalar", {{"id", kasa}, {"ad", kasa}, {"aktif", 1}});
        // Here to be refused: vouchers are in lira and must not be written into a box of another
        // currency.
        ekle("kasalar", {{"id", "Dolar"}, {"ad", "Dolar"}, {"doviz_kod", "USD"}});
        ekle("banka_hesaplari", {{"id", "Ziraat"}, {"banka_adi", "Ziraat"}, {"tanim", "Vadesiz"}});
        ekle("kredi_kartlari", {{"id", "Kart"}, {"banka_adi", "Ziraat"}, {"tanim", "Kart"}});
        ekle("cariler", {{"id", "Ali"}, {"kod", "A"}, {"unvan", "Ali"}});
        ekle("masraf_turleri", {{"id", "yakit"}, {"ad", "Yakıt"}});
        // Vouchers take their numbers from this block, the first one being MSF001. Without it the
        // expected numbers below would have nothing to come from.
        numaraBlogu("masraf_fisi", "MSF");
    }
    // 120 at the rate and with the VAT setting that a voucher has by default, which the tests
    // below see split into 100.00 and 20.00.
    MasrafFisi fis(const OdemeYeri &yer) const
    {
        return {.turId = "yakit", .tarih = gun, .tutar = 120, .odeme = yer, .aciklama = "Depo"};
    }
    Satir kayitli(const QString &id) { return satir("masraf_fisleri", id); }
    // A template that can be issued as it stands: 1200 from the box Merkez on the first of the
    // month. The entries of digerleri are set last and so win over these, and an empty value
    // clears a column, as for a template that is paid by card and needs no box. The name serves as
    // id and is returned.
    QString sablon(const QString &ad, const char *tutar = "1200.00", const Alanlar &digerleri = {})
    {
        Alanlar a{{"id", ad},
                  {"ad", ad},
                  {"masraf_turu_id", "yakit"},
                  {"tutar", tutar},
                  {"kdv_orani", "20.00"},
                  {"odeme_turu", "kasa"},
                  {"kasa_id", "Merkez"},
                  {"gun", 1}};
        for (const auto &[sutun, deger] : digerleri)
            a.koy(sutun, deger);
        ekle("masraf_sablonlari", a);
        return ad;
    }
    // In the order of their creation, on which the tests rely when they take the first one or
    // expect a certain template to fail first.
    Satirlar sablonlar() { return bekle(v.oku("SELECT * FROM masraf_sablonlari WHERE silindi = 0 ORDER BY rowid")); }

    // Everything that vouchers have in the ledgers.
    QStringList odemeler()
    {
        // The live rows of the three ledgers in one list. A voucher that is paid once gives
        // exactly one line, wherever it was paid from, and a payment left behind in another ledger
        // would be a second one. A dash stands for an empty column.
        return defter("kasa_hareketleri", "kasa_id, islem_turu, tarih, giris, cikis, evrak_no") +
               defter("banka_hareketleri", "hesap_id, kredi_karti_id, islem_turu, valor, borc, alacak, evrak_no") +
               defter("cari_hareketleri", "cari_id, islem_turu, vade, borc, alacak, evrak_no");
    }

    MasrafServisi &servis = masrafServisiSaglayici(kap);
    // Fixed, so that the expected lines and the locked period don't depend on the day of the run.
    const QDate gun{2025, 3, 5};
};
} // namespace

// The payment is taken through the ledgers and back to where it began. After each step just one
// line may be left.
TEST_F(MasrafServisiDeneme, aVoucherIsPaidOnceHoweverOftenItIsCorrected)
{
    const struct {
        OdemeYeri yer;
        const char *odeme;
    } adimlar[] = {
        {{"kasa", "Merkez"}, "Merkez masraf_odeme 2025-03-05 0.00 120.00 MSF001"},
        {{"kasa", "Şube"}, "Şube masraf_odeme 2025-03-05 0.00 120.00 MSF001"},
        {{"banka", "Ziraat"}, "Ziraat - masraf 2025-03-05 0.00 120.00 MSF001"},
        {{"kredi_karti", "Kart"}, "- Kart kredi_karti 2025-03-05 0.00 120.00 MSF001"},
        {{"cari", "Ali"}, "Ali tahakkuk 2025-03-05 0.00 120.00 MSF001"},
        {{"kasa", "Merkez"}, "Merkez masraf_odeme 2025-03-05 0.00 120.00 MSF001"},
    };
    QString id;
    // The first turn has no row yet and makes the voucher; the later ones hand over the row as it
    // is now and correct it. The number MSF001 must survive this, and so must bag_id, which ties
    // the voucher to its payment.
    for (const auto &[yer, odeme] : adimlar) {
        const Satir acilan = id.isEmpty() ? Satir() : kayitli(id);
        id = bekle(servis.fisKaydet(fis(yer), acilan));
        EXPECT_EQ(odemeler(), QStringList(odeme));
        EXPECT_EQ(odemeYeriOku(kayitli(id)), yer);
        if (!acilan.bos())
            EXPECT_EQ(kayitli(id)["bag_id"], acilan["bag_id"]);
    }
    // The columns of the places used in between are empty again, so nobody reading the row can
    // take a former place for the present one.
    EXPECT_EQ(defter("masraf_fisleri", "fis_no, matrah, kdv_tutar, tutar, kasa_id, banka_hesap_id, cari_id"),
              QStringList("MSF001 100.00 20.00 120.00 Merkez - -"));
    const Satir odeme = bekle(v.oku("SELECT * FROM kasa_hareketleri WHERE silindi = 0")).first();
    EXPECT_EQ(odeme.metin("aciklama"), "Masraf: Yakıt — Depo");
    EXPECT_EQ(odeme["kaynak_id"], id);
    EXPECT_EQ(odeme["bag_id"], kayitli(id)["bag_id"]);

    // While the place stays the same the payment is updated, not replaced: its row, read above,
    // now holds 240.00.
    MasrafFisi pahali = fis({"kasa", "Merkez"});
    pahali.tutar = 240;
    bekle(servis.fisKaydet(pahali, kayitli(id)));
    EXPECT_EQ(satir("kasa_hareketleri", odeme.metin("id")).metin("cikis"), "240.00"); // in the same row
    bekle(servis.fisSil(kayitli(id)));
    EXPECT_EQ(odemeler() + defter("masraf_fisleri", "id"), QStringList());
    // The form may still be open when somebody else deletes the voucher. Saving it then must not
    // bring the voucher or its payment back.
    EXPECT_EQ(red(servis.fisKaydet(pahali, kayitli(id))), "Masraf fişi bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(odemeler(), QStringList());
}

// Two people correct the same voucher. What is written is the difference between the row as opened
// and the values entered, laid over what is stored by then.
TEST_F(MasrafServisiDeneme, aCorrectionChangesOnlyWhatTheUserHasChanged)
{
    const QString id = bekle(servis.fisKaydet(fis({"kasa", "Merkez"})));
    const Satir acilan = kayitli(id);
    // The other user moves the payment to the bank and halves the amount while the first form is
    // still open with cash and 120.
    MasrafFisi baskasi = fis({"banka", "Ziraat"});
    baskasi.tutar = 60;
    bekle(servis.fisKaydet(baskasi, acilan)); // meanwhile
    // Rounded in another way elsewhere, and paid from what has gone since.
    bekle(v.satirGuncelle("masraf_fisleri", id, {{"matrah", "50.01"}, {"kdv_tutar", "9.99"}}));
    // The bank account is deleted as well. Since the first user doesn't touch the place of
    // payment, this must not stop the correction.
    bekle(v.satirGuncelle("banka_hesaplari", "Ziraat", {{"silindi", 1}}));

    // Differs from the opened row in description and date alone. So bank and 60.00 stay, and the
    // split 50.01 and 9.99 is not computed anew, which would give 50.00 and 10.00. The payment
    // follows to the new date.
    MasrafFisi girilen = fis({"kasa", "Merkez"});
    girilen.aciklama = "Depo dolu";
    girilen.tarih = gun.addDays(1);
    bekle(servis.fisKaydet(girilen, acilan));
    EXPECT_EQ(defter("masraf_fisleri", "tarih, odeme_turu, matrah, kdv_tutar, tutar, aciklama"),
              QStringList("2025-03-06 banka 50.01 9.99 60.00 Depo dolu"));
    EXPECT_EQ(odemeler(), QStringList("Ziraat - masraf 2025-03-06 0.00 60.00 MSF001"));
}

TEST_F(MasrafServisiDeneme, whatCannotBePaidIsRefused)
{
    // The amount is 1 unless given, so that a case about the place fails for the place and not for
    // the amount.
    const auto kaydet = [&](const OdemeYeri &yer, const Ondalik &tutar = 1) {
        MasrafFisi f = fis(yer);
        f.tutar = tutar;
        return red(servis.fisKaydet(f));
    };
    // Both the amount and the box are wrong here; the amount is named first.
    EXPECT_EQ(kaydet({"kasa", ""}, 0), "Tutar sıfırdan büyük olmalıdır.");
    // Greater than zero as typed, but 0.00 once rounded to kuruş.
    EXPECT_EQ(kaydet({"kasa", "Merkez"}, ond(u"0.004"_s)), "Tutar sıfırdan büyük olmalıdır.");
    EXPECT_EQ(kaydet({"kasa", ""}), "Kasa seçilmelidir.");
    EXPECT_EQ(kaydet({"banka", ""}), "Banka seçilmelidir.");
    EXPECT_EQ(kaydet({"kasa", "Dolar"}), "TL işlem döviz kasasına yazılamaz.");
    EXPECT_EQ(kaydet({"cari", "yok"}), "Cari bulunamadı; bu arada silinmiş olabilir.");
    // No refusal has left a voucher or a payment behind.
    EXPECT_EQ(odemeler() + defter("masraf_fisleri", "id"), QStringList());
}

// Voucher and payment are written as one: either both are there afterwards or neither.
TEST_F(MasrafServisiDeneme, aFailureLeavesNoHalfVoucher)
{
    // The state covers the ledgers and the vouchers together, so half of a change would be seen
    // from either side. It is passed as a function because it has to be read anew, and the last
    // comparison makes sure that the work itself was done in the end.
    const auto bozarak = [&](const std::function<void()> &yap, const QStringList &sonra) {
        const auto hal = [&] { return odemeler() + defter("masraf_fisleri", "odeme_turu, tutar"); };
        herAdimdaBozarak(yap, hal);
        ASSERT_EQ(hal(), sonra);
    };
    const QString kasadan = "Merkez masraf_odeme 2025-03-05 0.00 120.00 MSF001";
    const QString borca = "Ali tahakkuk 2025-03-05 0.00 120.00 MSF001";
    bozarak([&] { bekle(servis.fisKaydet(fis({"kasa", "Merkez"}))); }, {kasadan, "kasa 120.00"});
    const Satir acilan = bekle(v.oku("SELECT * FROM masraf_fisleri")).first();
    // A correction that changes ledgers has the most to lose: the row in the cash box must go and
    // one at the supplier must come.
    bozarak([&] { bekle(servis.fisKaydet(fis({"cari", "Ali"}), acilan)); }, {borca, "cari 120.00"});
    // The row was read before the payment moved. The deletion still has to find the payment where
    // it is now, at the supplier.
    bozarak([&] { bekle(servis.fisSil(acilan)); }, {});
}

TEST_F(MasrafServisiDeneme, aClosedPeriodKeepsItsVouchers)
{
    const Satir acilan = kayitli(bekle(servis.fisKaydet(fis({"kasa", "Merkez"}))));
    // The locked date itself belongs to the closed period: 5 March is closed and 6 March is open.
    ekle("ayarlar", {{"anahtar", "donem_kilit_tarihi"}, {"deger", "2025-03-05"}});
    const QStringList once = odemeler();
    // Expects a refusal with the verb that fits the operation, and ledgers that are the same as
    // before it.
    const auto kilitli = [&](auto is, const char *fiil) {
        EXPECT_TRUE(red(std::move(is)).contains(u"bu tarihli kayıt "_s + fiil)) << fiil;
        EXPECT_EQ(odemeler(), once) << fiil;
    };
    MasrafFisi yarin = fis({"kasa", "Merkez"});
    yarin.tarih = gun.addDays(1);
    kilitli(servis.fisKaydet(fis({"banka", "Ziraat"}), acilan), "değiştirilemez");
    // Moving a voucher out of the closed period is refused too. The old date counts as well as the
    // new one, or a closed month could lose its payments.
    kilitli(servis.fisKaydet(yarin, acilan), "değiştirilemez");
    kilitli(servis.fisKaydet(fis({"kasa", "Merkez"})), "eklenemez");
    kilitli(servis.fisSil(acilan), "silinemez");
    sablon("Kira");
    kilitli(servis.sablonlardanKes(sablonlar(), gun), "eklenemez");
    // Asked for on the first open day the same template gives its voucher.
    EXPECT_EQ(bekle(servis.sablonlardanKes(sablonlar(), yarin.tarih)), 1);
}

// ---------------------------------------------------------------- what comes every month
TEST_F(MasrafServisiDeneme, everyMonthIsPaidOnceWhateverIsPressed)
{
    sablon("Kira");
    sablon("İnternet", "899.00", {{"odeme_turu", "kredi_karti"}, {"kasa_id", {}}, {"kredi_karti_id", "Kart"}});
    const Satirlar ekranda = sablonlar();
    // Started but not awaited, so it runs into the call below. Which of the two issues a template
    // is left open; together they must make 2 and not 4.
    auto ayniAnda = servis.sablonlardanKes(ekranda, gun); // from another tab
    const int kesilen = bekle(servis.sablonlardanKes(ekranda, gun));
    EXPECT_EQ(kesilen + bekle(std::move(ayniAnda)), 2);
    EXPECT_EQ(bekle(servis.sablonlardanKes(ekranda, gun)), 0);
    // 899.00 with 20 % included has a base of 749.17, rounded from 749.1667. The description
    // carries the period, which need not be the month of the date.
    EXPECT_EQ(defter("masraf_fisleri", "fis_no, tarih, aciklama, matrah, tutar, sablon_id"),
              (QStringList{"MSF001 2025-03-05 Kira (2025-03) 1000.00 1200.00 Kira",
                           "MSF002 2025-03-05 İnternet (2025-03) 749.17 899.00 İnternet"}));
    EXPECT_EQ(odemeler(), (QStringList{"Merkez masraf_odeme 2025-03-05 0.00 1200.00 MSF001",
                                       "- Kart kredi_karti 2025-03-05 0.00 899.00 MSF002"}));

    // The mark is missing but the voucher of the month exists. The service must recognise the
    // voucher, issue nothing and put the mark back, which the next two lines check.
    bekle(v.satirGuncelle("masraf_sablonlari", "Kira", {{"son_donem", {}}})); // the voucher came before its mark
    EXPECT_EQ(bekle(servis.sablonlardanKes(ekranda, gun)), 0);
    EXPECT_EQ(defter("masraf_sablonlari", "son_donem"), (QStringList{"2025-03", "2025-03"}));
    EXPECT_EQ(bekle(servis.sablonlardanKes(ekranda, gun.addMonths(1))), 2);

    // The last period is April by now, from the call one month on. With the 28th as its day, May
    // is owed on 2 June. The voucher is dated that day, for it is paid then, and names May as its
    // period.
    bekle(v.satirGuncelle("masraf_sablonlari", "Kira", {{"gun", 28}, {"olusturma", "2025-01-01T10:00:00"}}));
    const QDate haziran(2025, 6, 2);
    EXPECT_EQ(bekle(servis.sablonlardanKes(sablonlar().first(1), haziran)), 1);
    EXPECT_EQ(bekle(servis.sablonlardanKes(sablonlar().first(1), haziran)), 0);
    EXPECT_EQ(defter("masraf_fisleri", "tarih, aciklama").last(), "2025-06-02 Kira (2025-05)");
    const Satir duran = satir("masraf_sablonlari", "Kira");
    // Switched off and on again. On the first of the current month the 28th is still to come, so
    // nothing but the month before could be owed, and the pause has settled that one. The real
    // date is used because the service is given none here.
    bekle(servis.sablonKaydet({{"aktif", 0}}, duran));
    bekle(servis.sablonKaydet({{"aktif", 1}}, satir("masraf_sablonlari", "Kira")));
    const QDate bugun = QDate::currentDate();
    EXPECT_EQ(bekleyenDonem(satir("masraf_sablonlari", "Kira"), {bugun.year(), bugun.month(), 1}), "")
        << "what it has rested in is not made up for";
}

// Templates are issued together or not at all, and the message names the one in the way, as the
// user sees a single button for them all.
TEST_F(MasrafServisiDeneme, aTemplateThatHoldsUpTheOthersIsNamed)
{
    // The order matters: the first is fine, the second has no amount and the third no box. The
    // second is reported first, and the third only after the second has been corrected.
    sablon("Kira");
    sablon("İnternet", "0.00");
    sablon("Aidat", "100.00", {{"kasa_id", {}}});
    EXPECT_EQ(red(servis.sablonlardanKes(sablonlar(), gun)),
              "\"İnternet\" kesilemedi: Tutar sıfırdan büyük olmalıdır.");
    bekle(servis.sablonKaydet({{"tutar", "899.00"}}, satir("masraf_sablonlari", "İnternet")));
    EXPECT_EQ(red(servis.sablonlardanKes(sablonlar(), gun)), "\"Aidat\" kesilemedi: Kasa seçilmelidir.");
    // Kira was in order and came first, yet it has no voucher either and no template is marked as
    // issued. Otherwise a second try would not know what was done.
    EXPECT_EQ(odemeler() + defter("masraf_fisleri", "id"), QStringList());
    EXPECT_EQ(defter("masraf_sablonlari", "son_donem"), (QStringList{"-", "-", "-"}));
    bekle(servis.sablonSil(satir("masraf_sablonlari", "Aidat")));
    EXPECT_EQ(bekle(servis.sablonlardanKes(sablonlar(), gun)), 2);
}

TEST_F(MasrafServisiDeneme, typesAndTemplatesKeepTheirRules)
{
    // Gives the message of the refusal, or an empty text when the kind was saved.
    const auto turKaydet = [&](const Alanlar &a, const Satir &acilan = {}) { return red(servis.turKaydet(a, acilan)); };
    EXPECT_EQ(turKaydet({{"ad", "  "}}), "Masraf türü adı zorunludur.");
    EXPECT_EQ(turKaydet({{"ad", " Yakıt "}}), "Bu adda bir masraf türü zaten var.");
    // The same name is no duplicate when it is the record's own. Spaces around it are cut off
    // before comparing and storing, as the list below shows.
    EXPECT_EQ(turKaydet({{"ad", "Yakıt "}}, satir("masraf_turleri", "yakit")), "");
    EXPECT_EQ(turKaydet({{"ad", "Kira"}}), "");
    EXPECT_EQ(defter("masraf_turleri", "ad, kdv_orani, odeme_turu, aktif"),
              (QStringList{"Yakıt 20.00 kasa 1", "Kira 20.00 kasa 1"}));

    sablon("Depo"); // doesn't count as a use
    const QString id = bekle(servis.fisKaydet(fis({"kasa", "Merkez"})));
    // A kind with a live voucher can't be deleted; once that voucher is deleted it can, although
    // the template still names it.
    EXPECT_EQ(red(servis.turSil(satir("masraf_turleri", "yakit"))),
              "Fişi olan masraf türü silinemez; pasife alabilirsiniz.");
    bekle(servis.fisSil(kayitli(id)));
    EXPECT_EQ(red(servis.turSil(satir("masraf_turleri", "yakit"))), "");

    // 28 is the last day that February has in every year. The day is checked before the missing
    // kind and amount are complained about.
    for (const int ayinGunu : {0, 29})
        EXPECT_EQ(red(servis.sablonKaydet({{"ad", "Kira"}, {"gun", ayinGunu}})), "Ayın günü 1–28 arasında olmalıdır.");
    Alanlar a{{"ad", "Kira"}, {"masraf_turu_id", "yakit"}, {"tutar", "1.00"}, {"gun", 28}};
    // Adds the columns for a payment from the bank without naming an account, which is as
    // incomplete for a template as for a voucher.
    a += OdemeYeri{"banka", ""}.alanlar();
    EXPECT_EQ(red(servis.sablonKaydet(a)), "Banka seçilmelidir.");
    a.koy("banka_hesap_id", "Ziraat");
    EXPECT_EQ(red(servis.sablonKaydet(a)), "");
    EXPECT_EQ(bekle(masrafSablonlariSaglayici(kap).ilk()).last().metin("ad"), "Kira");
}
