/*
 * Tests the bank service against a database: which cards, movements and transfers it refuses and
 * in what words, and how the accepted ones stand in the bank and cash ledgers. The fixture lays
 * down a lira account, a dollar account, a cash box and a block of document numbers, and prints
 * ledger rows as lines of text to compare. A call goes through bekle when it should succeed and
 * through red when the text of its refusal is wanted. Corrections hand over the row as it was
 * opened beside the new values, and several tests turn on which row that is.
 */
#include "moduller/banka/banka_servisi.h"

#include "moduller/banka/banka_hesaplari.h"
#include "sirket.h"

using namespace Qt::StringLiterals;

namespace {
class BankaServisiDeneme : public Sirket {
protected:
    BankaServisiDeneme()
    {
        // Written straight into the tables with ids of their own choosing, so that tests can name
        // an account without looking it up. The number block makes BH001 the first document
        // number.
        ekle("banka_hesaplari", {{"id", "tl"}, {"banka_adi", "Mavi"}, {"tanim", "TL"}});
        ekle("banka_hesaplari", {{"id", "usd"}, {"banka_adi", "Mavi"}, {"tanim", "USD"}, {"doviz_kod", "USD"}});
        ekle("kasalar", {{"id", "kasa"}, {"ad", "Merkez"}});
        numaraBlogu("banka", "BH");
    }

    // The expected strings depend on this order of columns. They are parted by spaces and a
    // missing value is printed as "-", as for the rate of a lira account.
    QStringList banka()
    {
        return defter("banka_hareketleri", "hesap_id, islem_turu, tarih, valor, evrak_no, borc, alacak, doviz_kuru");
    }
    QStringList kasa() { return defter("kasa_hareketleri", "kasa_id, islem_turu, evrak_no, giris, cikis"); }
    Satir hareket(const QString &id) { return satir("banka_hareketleri", id); }

    BankaServisi &servis = bankaServisiSaglayici(kap);
    // Money going out, with no value date given; the service then takes the day of the movement
    // for it.
    const BankaHareketi masraf{
        .hesapId = u"tl"_s, .giris = false, .tur = u"masraf"_s, .tarih = {2026, 5, 30}, .tutar = 10};
};
} // namespace

TEST_F(BankaServisiDeneme, cardsAreRefusedWithTheRuleThatTheyBreak)
{
    const Alanlar hesap{{"banka_adi", "Mavi"},
                        {"tanim", " Vadesiz "},
                        {"hesap_no", "12"},
                        {"iban", "tr00 0000 0000 0000 0000 0000 01"}};
    const QString id = bekle(servis.hesapKaydet(hesap));
    const Satir kayit = satir("banka_hesaplari", id);
    // The spaces are gone and the letters are capitals. The check for a duplicate further down
    // meets the same account again and refuses it.
    EXPECT_EQ(kayit.metin("iban"), "TR000000000000000000000001");
    EXPECT_EQ(kayit.metin("tanim"), "Vadesiz");
    const QString yabanci = bekle(servis.hesapKaydet(
        {{"banka_adi", "Kuzey"}, {"tanim", "EUR"}, {"iban", u"Fİ21 1234 5600 0007 85"_s}})); // as a form writes "fi"
    // This one has 18 characters and is accepted: the length of 24 digits is demanded only after
    // TR.
    EXPECT_EQ(satir("banka_hesaplari", yabanci).metin("iban"), "FI2112345600000785");
    EXPECT_EQ(red(servis.hesapKaydet(hesap)), "Bu hesap numarası başka bir hesapta kayıtlı.");
    // A change carries just the fields that differ, with the stored row beside it; what is not
    // named is taken to be unchanged.
    EXPECT_EQ(red(servis.hesapKaydet({{"banka_adi", "Sarı"}}, kayit)), "Banka adı kayıttan sonra değiştirilemez.");
    EXPECT_EQ(red(servis.hesapKaydet({{"iban", "TR12"}}, kayit)), "IBAN geçersiz (TR + 24 rakam).");
    EXPECT_EQ(red(servis.hesapKaydet({{"tanim", " "}}, kayit)), "Banka adı ve hesap tanımı zorunludur.");

    // Each number sits on the edge of what is allowed: a rate of 100, 0 days, 1 instalment. The
    // refusals below go one step past an edge, such as 100.001 with three decimals or 1000 days.
    const Alanlar pos{{"tanim", "Ön"}, {"hesap_id", id}, {"komisyon_orani", "100"}, {"vade_gun", 0}, {"taksit", 1}};
    const Satir kayitliPos = satir("banka_poslari", bekle(servis.posKaydet(pos)));
    EXPECT_EQ(kayitliPos.metin("komisyon_orani"), "100.000");
    EXPECT_EQ(red(servis.posKaydet(pos)), "Aynı adla ikinci POS açılamaz.");
    const std::pair<Alanlar, QString> posHatalari[] = {
        {{{"komisyon_orani", "100.001"}}, "Komisyon oranı 0–100 arasında olmalıdır."},
        {{{"vade_gun", 1000}}, "Valör günü 0–999 arasında olmalıdır."},
        {{{"taksit", 0}}, "Taksit sayısı 1–99 arasında olmalıdır."}};
    for (const auto &[alanlar, hata] : posHatalari)
        EXPECT_EQ(red(servis.posKaydet(alanlar, kayitliPos)), hata);
    // A POS hangs on its account, so the order of deleting matters: first the POS, then the
    // account.
    EXPECT_EQ(red(servis.hesapSil(kayit)), "Bu hesaba bağlı POS tanımı var; önce POS'u silin.");
    bekle(servis.posSil(kayitliPos));
    bekle(servis.hesapSil(kayit));

    // The closing day 0 and the payment day 31 are both still valid, while 32 is not. The digits
    // are text, as 0012 would lose its zeros as a number.
    const Alanlar kart{{"banka_adi", "Mavi"},
                       {"tanim", "Şirket"},
                       {"kart_no_son4", "0012"},
                       {"hesap_kesim_gunu", 0},
                       {"son_odeme_gunu", 31}};
    const Satir kayitliKart = satir("kredi_kartlari", bekle(servis.kartKaydet(kart)));
    // Four characters, but one of them is a space.
    EXPECT_EQ(red(servis.kartKaydet({{"kart_no_son4", "4 12"}}, kayitliKart)),
              "Kart numarasının yalnız son 4 hanesi saklanır (4 rakam).");
    EXPECT_EQ(red(servis.kartKaydet({{"son_odeme_gunu", 32}}, kayitliKart)),
              "Kesim / son ödeme günü 0–31 arasında olmalıdır.");
}

TEST_F(BankaServisiDeneme, whatWasUsedIsKept)
{
    // No movement stands on this account. A template that pays from it is enough to keep it from
    // being deleted.
    ekle("masraf_sablonlari",
         {{"id", "kira"}, {"ad", "Kira"}, {"masraf_turu_id", "t"}, {"tutar", "1"}, {"odeme_turu", "banka"}, {"banka_hesap_id", "tl"}});
    EXPECT_EQ(red(servis.hesapSil(satir("banka_hesaplari", "tl"))),
              "Hareketi olan banka hesabı silinemez. Pasife alabilirsiniz.");
    const Satir usd = satir("banka_hesaplari", "usd");
    // Without movements the currency may still change. The dollar account becomes one in EUR here,
    // and the single movement below then fixes it.
    bekle(servis.hesapKaydet({{"doviz_kod", "EUR"}}, usd));
    BankaHareketi h = masraf;
    h.hesapId = u"usd"_s;
    h.kur = 40;
    bekle(servis.hareket(h));
    EXPECT_EQ(red(servis.hesapKaydet({{"doviz_kod", "GBP"}}, usd)),
              "Hareketi olan hesabın para birimi değiştirilemez.");
}

TEST_F(BankaServisiDeneme, aForeignAmountIsKeptInLira)
{
    BankaHareketi h{.hesapId = u"usd"_s, .tarih = {2026, 5, 30}, .tutar = 100};
    EXPECT_EQ(red(servis.hareket(h)), "Dövizli hesapta kur girilmelidir.");
    // 100 × 0.00004 = 0.004, which is 0.00 when rounded to two decimals.
    h.kur = ond(u"0.00004"_s);
    EXPECT_EQ(red(servis.hareket(h)), "Tutarın TL karşılığı sıfır; kuru kontrol edin.");
    // 100 × 32.123456 = 3212.3456, kept as 3212.35 lira next to the rate.
    h.kur = ond(u"32.123456"_s);
    const QString id = bekle(servis.hareket(h));
    EXPECT_EQ(banka(), QStringList{"usd diger 2026-05-30 2026-05-30 BH001 3212.35 0.00 32.123456"});
    BankaHareketi acilan = bankaHareketiOku(hareket(id));
    // Reading it back gives the amount in the account's currency, not the lira that the ledger
    // shows.
    EXPECT_EQ(acilan.tutar, Ondalik(100));
    acilan.aciklama = u"Havale"_s; // the lira stay as they are
    bekle(servis.hareket(acilan, hareket(id)));
    EXPECT_EQ(banka().first().section(' ', 5, 5), "3212.35");
    EXPECT_EQ(hareket(id).metin("aciklama"), "Havale");
}

TEST_F(BankaServisiDeneme, aCorrectionKeepsWhatAnotherDeviceHasCorrected)
{
    const QString id = bekle(servis.hareket(masraf));
    const Satir acilan = hareket(id);
    BankaHareketi ilk = bankaHareketiOku(acilan);
    ilk.tutar = 12;
    bekle(servis.hareket(ilk, acilan));
    // Starts from the same old row as the first correction, so it still carries the amount 10. As
    // that equals the amount in acilan it is no change, and the 12 entered meanwhile stays; only
    // the dates are taken over.
    BankaHareketi ikinci = bankaHareketiOku(acilan);
    ikinci.tarih = ikinci.valor = {2026, 6, 1};
    // An emptied document number does not wipe out the one that was given: BH001 remains.
    ikinci.evrakNo.clear();
    bekle(servis.hareket(ikinci, acilan));
    EXPECT_EQ(banka(), QStringList{"tl masraf 2026-06-01 2026-06-01 BH001 0.00 12.00 -"});
    // One day before the movement's own date of 1 June.
    ikinci.valor = {2026, 5, 31};
    EXPECT_EQ(red(servis.hareket(ikinci, acilan)), "Valör tarihi işlem tarihinden önce olamaz.");
    // The row that was opened first still serves to delete the movement, though it has been
    // corrected twice since. After that a correction finds nothing to change.
    bekle(servis.hareketSil(acilan));
    EXPECT_TRUE(red(servis.hareket(ikinci, acilan)).startsWith("Hareket bulunamadı"));
    EXPECT_TRUE(banka().isEmpty());
}

TEST_F(BankaServisiDeneme, aTransferStandsOnBothSidesAndGoesWithEither)
{
    const ParaYeri tl{"dekont", u"tl"_s};
    const ParaYeri merkez{"nakit", u"kasa"_s};
    const QDate gun(2026, 5, 30);
    EXPECT_EQ(red(servis.transfer({}, tl, tl, gun, 5)), "Kaynak ve hedef farklı olmalıdır.");
    EXPECT_EQ(red(servis.transfer({}, {"dekont", u"usd"_s}, merkez, gun, 5)),
              "Transfer yalnız TL hesaplar ve kasalar arasında yapılır.");
    EXPECT_EQ(red(servis.transfer({}, tl, merkez, gun, ond(u"5.005"_s))),
              "Tutar sıfırdan büyük olmalı ve en çok 2 ondalık içermelidir.");
    // The place named first receives the money: the cash box has 600.00 going out and the account
    // 600.00 coming in.
    bekle(servis.transfer({}, tl, merkez, gun, 600));
    EXPECT_EQ(kasa(), QStringList{"kasa transfer BH001 0.00 600.00"}); // no refusal has used up a number
    EXPECT_EQ(banka(), QStringList{"tl transfer 2026-05-30 2026-05-30 BH001 600.00 0.00 -"});
    // The balance is counted in hundredths: 600.00 is 60000.
    EXPECT_EQ(bekle(bankaHesaplariTumSaglayici(kap).ilk())[0].sayi("bakiye_k"), 60000);
    // Deletes only the bank's side by name. The cash side must go with it, or the money would be
    // missing from one ledger alone.
    bekle(servis.hareketSil(bekle(v.oku("SELECT * FROM banka_hareketleri"))[0]));
    EXPECT_TRUE(kasa().isEmpty() && banka().isEmpty());
}
