/*
 * Runs the current-account service against a small company database and checks what ends up in the
 * ledgers. A test puts rows straight into tables with ekle, calls the service, and reads the
 * ledgers back as lines of text; bekle takes the value of a call that must succeed, red the
 * message of one that must be refused. Cards come first, then collections and payments with their
 * corrections, then transfers, and last the open amount of an invoice. That amount is worked out
 * from the movements, so those tests change rows directly and expect the next answer to follow.
 */
#include "moduller/cari/cari_servisi.h"

#include "sirket.h"

using namespace Qt::StringLiterals;

namespace {
// GoogleTest makes a new fixture object for each test, so the constructor's rows are written again
// every time. The expected texts depend on this: document numbers are expected to begin at CH001.
class CariServisiDeneme : public Sirket {
protected:
    CariServisiDeneme()
    {
        ekle("cariler", {{"id", "ali"}, {"kod", "ALI"}, {"unvan", "Ali Ticaret"}});
        // veli starts inactive and has a first name and surname but no trade name. The card tests
        // rely on the missing trade name, and a later test sets aktif to 1 before it books a
        // payment to him.
        ekle("cariler", {{"id", "veli"}, {"kod", "VELI"}, {"ad", "Veli"}, {"soyad", "Can"}, {"aktif", 0}});
        ekle("banka_hesaplari", {{"id", "tl"}, {"banka_adi", "Ziraat"}, {"tanim", "TL"}});
        ekle("banka_hesaplari", {{"id", "eur"}, {"banka_adi", "Ziraat"}, {"tanim", "EUR"}, {"doviz_kod", "EUR"}});
        // The two days of vade_gun turn a POS collection of 30 May into a value date of 1 June,
        // which the ledger test expects.
        ekle("banka_poslari", {{"id", "pos"}, {"hesap_id", "tl"}, {"tanim", "Kasa önü"}, {"vade_gun", 2}});
        numaraBlogu("cari_kod", "CR");
        numaraBlogu("cari_evrak", "CH");
    }

    // A row comes back as its columns joined by spaces, with "-" for one that has no value, and
    // deleted rows are left out. The expected strings therefore depend on the order of the columns
    // named here.
    QStringList cari() { return defter("cari_hareketleri", "cari_id, islem_turu, evrak_no, borc, alacak"); }
    QStringList kasa() { return defter("kasa_hareketleri", "kasa_id, islem_turu, evrak_no, giris, cikis"); }
    QStringList banka() { return defter("banka_hareketleri", "hesap_id, islem_turu, evrak_no, borc, alacak"); }

    // Needs at least one movement that is not deleted, because it takes element 0 without a check.
    // After a correction it yields the row that is live now, so tests call it again to get the
    // current link.
    Satir ilkHareket() { return bekle(v.oku("SELECT * FROM cari_hareketleri WHERE silindi = 0 ORDER BY rowid"))[0]; }

    // A valid operation on ali, to be altered by the caller. With tahsilat true he pays us and is
    // credited; with false he is paid and debited. The date of 30 May 2024 matters to the period
    // lock and value date tests.
    static CariIslem islem(const QString &tur, int tutar, bool tahsilat = true)
    {
        // Types that are not listed, such as tahakkuk, evrak or the invalid takas, get an empty
        // place from value(), which is what a type without cash desk, account or card needs.
        static const QHash<QString, QString> yerler{
            {"nakit", "kasa"}, {"dekont", "tl"}, {"pos", "pos"}, {"kredi_karti", "kart"}};
        return {.tahsilat = tahsilat,
                .cariId = u"ali"_s,
                .yer = {tur, yerler.value(tur)},
                .tarih = {2024, 5, 30},
                .tutar = tutar};
    }

    // Writes the document and its debit movement past the service, both under the same id, so a
    // test can address either by one name. Both are dated 1 January, which leaves the due date as
    // the difference between invoices. Extra fields go to the document alone; a test that needs
    // them on the movement has to update that row itself.
    void fatura(const QString &id, const QString &vade, const QString &tutar, const Alanlar &diger = {})
    {
        Alanlar belge{
            {"id", id}, {"tur", "satis_faturasi"}, {"belge_no", id}, {"tarih", "2024-01-01"}, {"cari_id", "ali"}};
        belge << diger;
        ekle("belgeler", belge);
        ekle("cari_hareketleri", {{"id", id},
                                  {"cari_id", "ali"},
                                  {"tarih", "2024-01-01"},
                                  {"vade", vade},
                                  {"islem_turu", "fatura"},
                                  {"kaynak_tur", "belge"},
                                  {"kaynak_id", id},
                                  {"borc", tutar}});
    }

    // Initialised after the base class and before the constructor's body, so kap has to be usable
    // once Sirket is built.
    CariServisi &servis = cariServisiSaglayici(kap);
};
} // namespace

// ---------------------------------------------------------------- cards
TEST_F(CariServisiDeneme, aNewCardTakesAFreeCode)
{
    ekle("cariler", {{"id", "eski"}, {"kod", "CR001"}, {"unvan", "Aktarılan"}});
    ekle("cariler", {{"id", "silinen"}, {"kod", "CR002"}, {"unvan", "Silinen"}, {"silindi", 1}});
    // A code of blanks counts as no code, so the next number is drawn. CR001 is held by a live
    // card and passed over, while the deleted card no longer holds CR002. A typed code is trimmed
    // and put in capitals, as " c-i " shows, and the comparison for duplicates works on that form.
    EXPECT_EQ(satir("cariler", bekle(servis.kartKaydet({{"unvan", "Yeni"}, {"kod", " "}}))).metin("kod"), "CR002");
    EXPECT_EQ(satir("cariler", bekle(servis.kartKaydet({{"ad", "Can"}, {"kod", " c-i "}}))).metin("kod"), "C-I");
    EXPECT_EQ(red(servis.kartKaydet({{"ad", "Cem"}, {"kod", "c-i"}})), "Bu cari kodu başka bir caride kullanılıyor.");
}

TEST_F(CariServisiDeneme, refusesAnInvalidCard)
{
    // The two numbers have the right length, 11 and 10 digits, so a check of the length alone
    // would let them through; it is their check digits that don't fit. The lira is refused as
    // currency of a foreign account even though a currency was given.
    const std::pair<Alanlar, QString> durumlar[] = {
        {{{"soyad", "Can"}, {"unvan", "  "}}, "Ticari unvan veya yetkili adından biri girilmelidir."},
        {{{"ad", "Can"}, {"tc_kimlik_no", "12345678901"}}, "TC kimlik numarası geçersiz."},
        {{{"ad", "Can"}, {"vergi_no", "1234567891"}}, "Vergi numarası geçersiz (10 hane)."},
        {{{"ad", "Can"}, {"eposta", "can@firma"}}, "E-posta adresi geçersiz."},
        {{{"ad", "Can"}, {"doviz_kullan", 1}, {"doviz_kod", "TRY"}},
         "Döviz kullanan caride döviz birimi seçilmelidir."},
    };
    for (const auto &[alanlar, mesaj] : durumlar)
        EXPECT_EQ(red(servis.kartKaydet(alanlar)), mesaj);
    // Still just the two cards of the fixture: a refused card leaves no row behind.
    EXPECT_EQ(defter("cariler", "id").size(), 2);
}

TEST_F(CariServisiDeneme, keepsAFieldThatAnotherDeviceChanged)
{
    // This row is the state in which the form was opened. It is read before the other device
    // writes, so saving with it must not put the old cep back.
    const Satir ali = satir("cariler", "ali");
    bekle(v.satirGuncelle("cariler", "ali", {{"cep", "0532"}}));
    bekle(servis.kartKaydet({{"il", "Ankara"}}, ali));
    EXPECT_EQ(satir("cariler", "ali").metin("cep"), "0532");
    EXPECT_EQ(satir("cariler", "ali").metin("il"), "Ankara");

    // Each change alone leaves the card with a name, both together don't.
    const Satir veli = satir("cariler", "veli");
    bekle(v.satirGuncelle("cariler", "veli", {{"unvan", "Veli A.Ş."}, {"ad", ""}}));
    EXPECT_EQ(red(servis.kartKaydet({{"unvan", ""}}, satir("cariler", "veli"))),
              "Ticari unvan veya yetkili adından biri girilmelidir.");
    // The row passed here is out of date and still has the first name "Veli", so a check against
    // it alone would pass. The refusal shows that the stored row counts: its first name is empty
    // by now, and a surname is not enough.
    EXPECT_EQ(red(servis.kartKaydet({{"unvan", ""}}, veli)), "Ticari unvan veya yetkili adından biri girilmelidir.");
}

TEST_F(CariServisiDeneme, anAccountWithForeignMovementsKeepsItsCurrency)
{
    const QString id = bekle(servis.kartKaydet({{"ad", "Jan"}, {"doviz_kullan", 1}, {"doviz_kod", "USD"}}));
    // Without movements the currency may still change from USD to EUR. The 5 euros booked below at
    // a rate of 35 are what locks it.
    bekle(servis.kartKaydet({{"doviz_kod", "EUR"}}, satir("cariler", id)));
    CariIslem i = islem("nakit", 5);
    i.cariId = id;
    i.dovizKod = u"EUR"_s;
    i.kur = 35;
    bekle(servis.islemKaydet(i));
    const QString mesaj = "Dövizli hareketi olan carinin döviz hesabı kapatılamaz veya değiştirilemez.";
    EXPECT_EQ(red(servis.kartKaydet({{"doviz_kod", "USD"}}, satir("cariler", id))), mesaj);
    EXPECT_EQ(red(servis.kartKaydet({{"doviz_kullan", 0}}, satir("cariler", id))), mesaj);
    // Once the movement is deleted, nothing in foreign money is left and the foreign account may
    // be closed.
    bekle(servis.islemSil(ilkHareket()));
    bekle(servis.kartKaydet({{"doviz_kullan", 0}, {"doviz_kod", {}}}, satir("cariler", id)));
}

TEST_F(CariServisiDeneme, anAccountThatRecordsReferToIsNotDeleted)
{
    // One row for each kind of record that refers to a card, with just the fields its table needs.
    // The invoice is cancelled on purpose: even then it keeps the card from being deleted.
    const std::pair<const char *, Alanlar> baglilar[] = {
        {"belgeler", {{"tur", "satis_faturasi"}, {"belge_no", "1"}, {"tarih", "2024-01-01"}, {"iptal", 1}}},
        {"abonelikler", {{"ad", "Bakım"}, {"tutar", "100.00"}, {"baslangic", "2024-01-01"}}},
        {"taksit_planlari", {{"tarih", "2024-01-01"}, {"toplam", "1"}, {"taksit_sayisi", 1}}},
        {"cek_senetler",
         {{"tur", "musteri_cek"},
          {"durum", "portfoy"},
          {"evrak_no", "1"},
          {"islem_kodu", "1"},
          {"tarih", "2024-01-01"},
          {"vade", "2024-01-01"},
          {"tutar", "1"}}},
        {"masraf_sablonlari", {{"ad", "Müşavir"}, {"masraf_turu_id", "m"}, {"tutar", "1"}, {"odeme_turu", "cari"}}},
    };
    // Taken by value, because the array is const and the fields get an id and the account
    // appended.
    for (auto [tablo, alanlar] : baglilar) {
        alanlar << Alanlar{{"id", "bagli"}, {"cari_id", "ali"}};
        ekle(tablo, alanlar);
        EXPECT_EQ(red(servis.sil(satir("cariler", "ali"))),
                  "Hareketi olan cari silinemez. Cariyi pasife alabilirsiniz.")
            << tablo;
        // The row has to be out of the way before the next round, otherwise it would cause the
        // next refusal and the table under test would prove nothing.
        bekle(v.satirGuncelle(tablo, "bagli", {{"silindi", 1}}));
    }
    // No record refers to ali any more, so this refusal comes from the setting alone. As soon as
    // the setting names veli instead, the deletion goes through.
    ekle("ayarlar", {{"anahtar", "perakende_cari_id"}, {"deger", "ali"}});
    EXPECT_EQ(red(servis.sil(satir("cariler", "ali"))),
              "Adı verilmeyen müşterilerin satışları bu cariye yazılıyor; silinemez.");
    ekle("ayarlar", {{"anahtar", "perakende_cari_id"}, {"deger", "veli"}});
    bekle(servis.sil(satir("cariler", "ali")));
    EXPECT_EQ(defter("cariler", "id"), QStringList{"veli"});
    EXPECT_EQ(red(servis.durumDegistir(satir("cariler", "ali"), false)),
              "Cari bulunamadı; bu arada silinmiş olabilir.");
}

// ---------------------------------------------------------------- collections and payments
TEST_F(CariServisiDeneme, eachTypeIsPostedToItsOwnLedger)
{
    // The order of these calls fixes the numbers CH001 to CH006 in the lists below. Money received
    // is a credit for the customer and an entry on the cash or bank side; money paid out is the
    // reverse. tahakkuk changes the balance alone, so CH006 appears in neither of the other
    // ledgers.
    bekle(servis.islemKaydet(islem("nakit", 1500)));
    bekle(servis.islemKaydet(islem("nakit", 100, false)));
    bekle(servis.islemKaydet(islem("dekont", 200)));
    bekle(servis.islemKaydet(islem("pos", 300)));
    bekle(servis.islemKaydet(islem("kredi_karti", 400, false)));
    bekle(servis.islemKaydet(islem("tahakkuk", 500, false)));
    EXPECT_EQ(cari(), (QStringList{"ali nakit CH001 0.00 1500.00", "ali nakit CH002 100.00 0.00",
                                   "ali dekont CH003 0.00 200.00", "ali pos CH004 0.00 300.00",
                                   "ali kredi_karti CH005 400.00 0.00", "ali tahakkuk CH006 500.00 0.00"}));
    EXPECT_EQ(kasa(), (QStringList{"kasa tahsilat CH001 1500.00 0.00", "kasa tediye CH002 0.00 100.00"}));
    // A payment by credit card has a bank movement without a bank account, hence the "-" in place
    // of hesap_id.
    EXPECT_EQ(banka(), (QStringList{"tl dekont CH003 200.00 0.00", "tl pos CH004 300.00 0.00",
                                    "- kredi_karti CH005 0.00 400.00"}));

    // Choices that belong to another type leave no trace, and only the money of a POS has a value date of its own.
    EXPECT_EQ(defter("cari_hareketleri", "kasa_id, banka_hesap_id, pos_id, kredi_karti_id, valor"),
              (QStringList{"kasa - - - -", "kasa - - - -", "- tl - - -", "- tl pos - 2024-06-01", "- - - kart -",
                           "- - - - -"}));
    EXPECT_EQ(defter("banka_hareketleri", "pos_id, kredi_karti_id, valor"),
              (QStringList{"- - 2024-05-30", "pos - 2024-06-01", "- kart 2024-05-30"}));
    // The first entry of the outbox must be the first operation, so the rows that the fixture
    // writes with ekle may not stand before it.
    EXPECT_EQ(bekle(v.oku("SELECT ozet FROM giden_kutusu ORDER BY sira"))[0].metin("ozet"),
              "Tahsilat Nakit: 1500.00 TL");
}

TEST_F(CariServisiDeneme, aForeignAmountIsPostedInBothCurrencies)
{
    CariIslem i = islem("dekont", 100);
    i.dovizKod = u"EUR"_s;
    // 100 euros at 32.123456 are 3212.3456 lira, posted as 3212.35, while the rate keeps its six
    // decimals. The lira value is rounded to two places because the ledgers are kept in lira, the
    // one of the euro account included.
    i.kur = *Ondalik::coz(u"32.123456");
    EXPECT_EQ(red(servis.islemKaydet(i)), "Banka hesabının para birimi seçilen dövizle aynı olmalıdır.");
    i.yer.id = u"eur"_s;
    bekle(servis.islemKaydet(i));
    EXPECT_EQ(defter("cari_hareketleri", "alacak, doviz_alacak, doviz_borc, doviz_kuru, doviz_kod"),
              QStringList{"3212.35 100.00 0.00 32.123456 EUR"});
    EXPECT_EQ(banka(), QStringList{"eur dekont CH001 3212.35 0.00"});
    // The rate is still set but has no effect on a lira operation: 100 is posted as 100.00. The
    // refusals before it used up no number, so the cash entry is CH002.
    i.dovizKod = u"TRY"_s;
    EXPECT_EQ(red(servis.islemKaydet(i)), "TL işlem döviz hesabına yazılamaz.");
    i.yer = {"nakit", "kasa"};
    bekle(servis.islemKaydet(i));
    EXPECT_EQ(cari().last(), "ali nakit CH002 0.00 100.00");
}

TEST_F(CariServisiDeneme, anOperationAgainstTheRulesWritesNothing)
{
    // Starts from an operation that would be accepted and spoils one field, so a refusal can have
    // just that one cause.
    const auto degisik = [](auto degistir) {
        CariIslem i = islem("nakit", 10);
        degistir(i);
        return i;
    };
    const std::pair<CariIslem, QString> durumlar[] = {
        {islem("takas", 10), "İşlem türü seçilmelidir."},
        {islem("nakit", 0), "Tutar sıfırdan büyük olmalıdır."},
        {degisik([](auto &i) { i.tutar = *Ondalik::coz(u"100.005"); }), "Tutar en çok 2 ondalık içerebilir."},
        {islem("kredi_karti", 1), "Kredi kartı türü tahsilatta kullanılamaz (POS seçin)."},
        {degisik([](auto &i) { i.yer.id.clear(); }), "Nakit işlemde aktif bir kasa seçilmelidir."},
        {degisik([](auto &i) { i.dovizKod = u"USD"_s; }), "Dövizli işlemde kur girilmelidir."},
        {degisik([](auto &i) { i.cariId = u"yok"_s; }), "Cari bulunamadı."},
    };
    for (const auto &[i, mesaj] : durumlar)
        EXPECT_EQ(red(servis.islemKaydet(i)), mesaj);

    // The lock date is the date of the operation itself, which shows that the locked period
    // includes its last day. 1 June is the first day that can be booked.
    bekle(v.satirYaz("ayarlar", {{"sirket_id", "s1"}, {"anahtar", "donem_kilit_tarihi"}, {"deger", "2024-05-30"}}));
    EXPECT_TRUE(red(servis.islemKaydet(islem("nakit", 10))).startsWith("30.05.2024 ve öncesi kilitli"));
    EXPECT_TRUE(cari().isEmpty() && kasa().isEmpty() && banka().isEmpty());

    CariIslem i = islem("nakit", 10);
    i.tarih = {2024, 6, 1};
    bekle(servis.islemKaydet(i));
    EXPECT_EQ(cari(), QStringList{"ali nakit CH001 0.00 10.00"}); // none of them has used up a number

    // The lock now reaches the day of the movement just written. Deleting it must fail as a whole:
    // one row remains in the customer's ledger and one in the cash ledger, two together.
    bekle(v.satirYaz("ayarlar", {{"sirket_id", "s1"}, {"anahtar", "donem_kilit_tarihi"}, {"deger", "2024-06-01"}}));
    EXPECT_TRUE(red(servis.islemSil(ilkHareket())).contains("bu tarihli kayıt silinemez"));
    EXPECT_EQ(cari().size() + kasa().size(), 2);
}

TEST_F(CariServisiDeneme, aCorrectionMovesTheLinkedRecordToo)
{
    bekle(servis.islemKaydet(islem("nakit", 10)));
    // Reads the link anew on each call, since a correction gives the movement a different one.
    // ilkBag below keeps the first link and thereby becomes out of date.
    const auto bag = [&] { return ilkHareket().metin("bag_id"); };
    const QString ilkBag = bag();
    // Passing the link makes this a correction: the cash entry disappears, a bank entry takes its
    // place, and the number CH001 stays. The direction changes as well, from a receipt to a
    // payment.
    bekle(servis.islemKaydet(islem("dekont", 25, false), ilkBag));
    EXPECT_EQ(cari(), QStringList{"ali dekont CH001 25.00 0.00"});
    EXPECT_TRUE(kasa().isEmpty());
    EXPECT_EQ(banka(), QStringList{"tl dekont CH001 0.00 25.00"});

    CariIslem i = islem("dekont", 30);
    i.evrakNo = u" M-7 "_s;
    const QString eskidi = "Bu hareket bu arada değiştirilmiş veya silinmiş; listeden yeniden açın.";
    EXPECT_EQ(red(servis.islemKaydet(i, ilkBag)), eskidi); // another form has corrected it
    bekle(servis.islemKaydet(i, bag()));
    EXPECT_EQ(cari(), QStringList{"ali dekont M-7 0.00 30.00"});
    EXPECT_EQ(banka(), QStringList{"tl dekont M-7 30.00 0.00"});

    const QString sonBag = bag();
    bekle(servis.islemSil(ilkHareket()));
    EXPECT_TRUE(cari().isEmpty() && banka().isEmpty());
    // A deleted movement is refused like one that was corrected elsewhere, so saving an old form
    // can't bring it back.
    EXPECT_EQ(red(servis.islemKaydet(i, sonBag)), eskidi);
    EXPECT_EQ(red(servis.islemKaydet(i, u""_s)), "Bu hareket düzenlenemez; silip yeniden girin.");
    EXPECT_TRUE(cari().isEmpty());
}

TEST_F(CariServisiDeneme, aCorrectionMovesNoMoneyToThePresentAccountOfThePos)
{
    CariIslem i = islem("pos", 10);
    bekle(servis.islemKaydet(i));
    ekle("banka_hesaplari", {{"id", "yeni"}, {"banka_adi", "Başka"}, {"tanim", "TL"}});
    // From here on the POS belongs to another account. The correction from 10 to 12 must still
    // land in tl, where the money went when it was first booked.
    bekle(v.satirGuncelle("banka_poslari", "pos", {{"hesap_id", "yeni"}}));
    i.tutar = 12;
    bekle(servis.islemKaydet(i, ilkHareket().metin("bag_id")));
    EXPECT_EQ(banka(), QStringList{"tl pos CH001 12.00 0.00"});
}

TEST_F(CariServisiDeneme, aCorrectionKeepsWhatAnotherDeviceHasCorrected)
{
    bekle(servis.islemKaydet(islem("nakit", 10)));
    const Satir acilan = ilkHareket();
    const QString bag = acilan.metin("bag_id");
    // Stands for the other device: cash 10 becomes a bank transfer of 25, and the link that the
    // open form holds is out of date.
    bekle(servis.islemKaydet(islem("dekont", 25), bag));

    CariIslem i = islem("nakit", 10); // as the form was opened
    i.aciklama = u"Elden"_s;
    // With the opened row as third argument, the old link is accepted and the form's fields are
    // compared with that row. Type and amount equal what was opened, so they count as untouched
    // and the transfer of 25 stays; the description alone is new and is written.
    bekle(servis.islemKaydet(i, bag, acilan));
    EXPECT_EQ(cari(), QStringList{"ali dekont CH001 0.00 25.00"});
    EXPECT_EQ(banka(), QStringList{"tl dekont CH001 25.00 0.00"});
    EXPECT_EQ(ilkHareket().metin("aciklama"), "Elden");

    // Now the amount differs from the 10 that was opened, so it wins over the 25. The type was not
    // touched in the form, and the entry remains a bank transfer.
    i.tutar = 12;
    bekle(servis.islemKaydet(i, bag, acilan));
    EXPECT_EQ(banka(), QStringList{"tl dekont CH001 12.00 0.00"});
    EXPECT_TRUE(kasa().isEmpty());
}

TEST_F(CariServisiDeneme, doesNotDeleteMovementsOfOtherRecords)
{
    const std::pair<Alanlar, QString> durumlar[] = {
        {{{"kaynak_tur", "belge"}, {"islem_turu", "fatura"}}, "Faturaya bağlı hareket faturadan düzenlenir."},
        {{{"kaynak_tur", "virman"}, {"islem_turu", "virman"}},
         "Virman hareketi bu ekrandan düzenlenemez; virmanı silip yeniden girin."},
        {{{"kaynak_tur", "cek_senet"}, {"islem_turu", "cek"}}, "Bu hareket kendi ekranından düzenlenir."},
    };
    for (auto [alanlar, mesaj] : durumlar) {
        alanlar << Alanlar{{"id", "h"}, {"cari_id", "ali"}, {"tarih", "2024-01-01"}, {"vade", "2024-01-01"}};
        ekle("cari_hareketleri", alanlar);
        EXPECT_EQ(red(servis.islemSil(ilkHareket())), mesaj);
        // The next round calls ilkHareket again, which would return this row if it were still
        // live.
        bekle(v.satirSil("cari_hareketleri", "h"));
    }
}

TEST_F(CariServisiDeneme, foreignMoneyInABankIsDeletedAndNotCorrected)
{
    CariIslem euro = islem("dekont", 100);
    euro.yer.id = "eur";
    euro.dovizKod = "EUR";
    euro.kur = 40;
    bekle(servis.islemKaydet(euro));
    const Satir h = ilkHareket();
    // A correction is refused for a foreign bank movement, but deleting it is allowed and clears
    // both ledgers.
    EXPECT_EQ(red(servis.islemKaydet(euro, h.metin("bag_id"))), "Dövizli banka/POS hareketi bu ekrandan düzenlenemez.");
    bekle(servis.islemSil(h));
    EXPECT_EQ(cari() + banka(), QStringList());
}

TEST_F(CariServisiDeneme, theDueDateFollowsTheDateThatItEquals)
{
    CariIslem i = islem("evrak", 100);
    bekle(servis.islemKaydet(i));
    const Satir acilan = ilkHareket();
    // Fills the form from the stored movement, whose due date equals its date. Moving the date by
    // a year without touching the due date must carry the due date along, to 30 May 2025.
    i = islemOku(acilan);
    i.tarih = i.tarih.addYears(1);
    bekle(servis.islemKaydet(i, acilan.metin("bag_id"), acilan));
    EXPECT_EQ(defter("cari_hareketleri", "tarih, vade"), QStringList{"2025-05-30 2025-05-30"});
}

// ---------------------------------------------------------------- transfers
TEST_F(CariServisiDeneme, aTransferIsWrittenAndDeletedOnBothAccounts)
{
    const QDate gun(2024, 5, 30);
    EXPECT_EQ(red(servis.virman({.borcluId = "ali", .alacakliId = "ali", .tarih = gun, .tutar = 1})),
              "Virmanda iki farklı cari seçilmelidir.");
    EXPECT_EQ(
        red(servis.virman({.borcluId = "veli", .alacakliId = "ali", .tarih = gun, .tutar = *Ondalik::coz(u"1.234")})),
        "Tutar sıfırdan büyük olmalı ve en çok 2 ondalık içermelidir.");
    EXPECT_EQ(red(servis.virman({.borcluId = "yok", .alacakliId = "ali", .tarih = gun, .tutar = 1})),
              "Cari bulunamadı.");
    // The debtor is booked first, so veli's row comes first in the list. Both rows share one
    // number and one link, and virmanSil removes the pair by that link. veli is inactive here, and
    // the transfer is accepted all the same.
    bekle(servis.virman({.borcluId = "veli", .alacakliId = "ali", .tarih = gun, .tutar = 250, .aciklama = "Mahsup"}));
    EXPECT_EQ(cari(), (QStringList{"veli virman CH001 250.00 0.00", "ali virman CH001 0.00 250.00"}));
    const QString bag = ilkHareket().metin("bag_id");
    bekle(servis.virmanSil(bag));
    EXPECT_TRUE(cari().isEmpty());
    EXPECT_EQ(red(servis.virmanSil(bag)), "Hareket bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(red(servis.virmanSil({})), "Bu virmanın karşı hareketi bilinmiyor; buradan silinemez.");
}

// ---------------------------------------------------------------- open amount of an invoice
TEST_F(CariServisiDeneme, paymentsCoverTheOldestDuesFirst)
{
    // The later due date is entered first, so the order of entry can't give the right result by
    // chance. Of the 800, 500 cover the February invoice and 300 go to the March one, which leaves
    // 700.
    fatura("yeni", "2024-03-01", "1000.00");
    fatura("eski", "2024-02-01", "500.00");
    bekle(servis.islemKaydet(islem("nakit", 800)));
    EXPECT_EQ(bekle(servis.faturaKalan("yeni")), Ondalik(700));
    EXPECT_EQ(bekle(servis.faturaKalan("eski")), Ondalik(0));
    fatura("vadesiz", "", "100.00");
    bekle(v.satirGuncelle("cari_hareketleri", "vadesiz", {{"tarih", "2024-06-01"}})); // and due on that day
    EXPECT_EQ(bekle(servis.faturaKalan("vadesiz")), Ondalik(100));
    EXPECT_EQ(bekle(servis.faturaKalan("yeni")), Ondalik(700));

    CariIslem kendi = islem("nakit", 100); // entered for the newest one
    // An operation that names an invoice pays that one, although "yeni" is due earlier and still
    // has 700 open.
    kendi.faturaId = "vadesiz";
    const Satir odeme = satir("cari_hareketleri", bekle(servis.islemKaydet(kendi)));
    EXPECT_EQ(bekle(servis.faturaKalan("vadesiz")), Ondalik(0));
    EXPECT_EQ(bekle(servis.faturaKalan("yeni")), Ondalik(700));
    bekle(v.satirGuncelle("cariler", "veli", {{"aktif", 1}}));
    kendi = islem("nakit", 100);
    kendi.cariId = "veli"; // who has paid, as it turns out, and doesn't owe it
    // The correction moves the payment to another account. The invoice named in it belongs to ali,
    // so its 100 must be open again.
    bekle(servis.islemKaydet(kendi, odeme.metin("bag_id"), odeme));
    EXPECT_EQ(bekle(servis.faturaKalan("vadesiz")), Ondalik(100));

    fatura("iptal", "2024-04-01", "10.00", {{"iptal", 1}});
    fatura("dovizli", "2024-04-01", "10.00", {{"doviz_kod", "EUR"}});
    // For a cancelled, a foreign or an unknown document the call succeeds without a value, so
    // callers have to tell "no answer" from an open amount of 0.
    for (const char *id : {"iptal", "dovizli", "yok"})
        EXPECT_EQ(bekle(servis.faturaKalan(id)), std::nullopt) << id;
}

// A deposit that is given back, and what a farmer gets for his milk while he owes for feed.
TEST_F(CariServisiDeneme, moneyThatIsPaidOutPaysNoInvoice)
{
    bekle(servis.islemKaydet(islem("nakit", 300)));
    fatura("yem", "2024-03-01", "1000.00");
    EXPECT_EQ(bekle(servis.faturaKalan("yem")), Ondalik(700));
    CariIslem odenen = islem("nakit", 300);
    odenen.tahsilat = false;
    // Paying the 300 back takes them away from the invoice again, so 700 becomes 1000. The refund
    // must not become a debt of its own that takes a share of other money, nor reduce the invoice
    // that is due later.
    bekle(servis.islemKaydet(odenen));
    EXPECT_EQ(bekle(servis.faturaKalan("yem")), Ondalik(1000));
    fatura("gubre", "2024-07-01", "50.00");
    EXPECT_EQ(bekle(servis.faturaKalan("yem")), Ondalik(1000));
    EXPECT_EQ(bekle(servis.faturaKalan("gubre")), Ondalik(50));
}

// The payment finds its invoice through the instalment's plan and the plan's belge_id. 140 of 420
// leaves 280, and the older invoice of 780 gets nothing although it is due first.
TEST_F(CariServisiDeneme, instalmentsPayTheInvoiceThatTheyAreOf)
{
    fatura("eski", "2024-02-01", "780.00");
    fatura("taksitli", "2024-03-01", "420.00");
    ekle("taksit_planlari", {{"id", "plan"},
                             {"cari_id", "ali"},
                             {"belge_id", "taksitli"},
                             {"tarih", "2024-03-01"},
                             {"toplam", "420.00"},
                             {"taksit_sayisi", 3}});
    ekle("taksitler",
         {{"id", "taksit"}, {"plan_id", "plan"}, {"sira", 1}, {"vade", "2024-04-01"}, {"tutar", "140.00"}});
    CariIslem odeme = islem("nakit", 140);
    odeme.taksitId = "taksit";
    bekle(servis.islemKaydet(odeme));
    EXPECT_EQ(bekle(servis.faturaKalan("taksitli")), Ondalik(280));
    EXPECT_EQ(bekle(servis.faturaKalan("eski")), Ondalik(780));
}

TEST_F(CariServisiDeneme, whatASupplierPaysForGoodsPaysNoPurchase)
{
    fatura("kumas", "2024-03-01", "0.00");
    // fatura writes a sale, so the document's type and the movement's side are changed afterwards:
    // the debit is 0 and the 1000 stand on the credit side, as something we owe.
    bekle(v.satirGuncelle("belgeler", "kumas", {{"tur", "alis_faturasi"}}));
    bekle(v.satirGuncelle("cari_hareketleri", "kumas", {{"alacak", "1000.00"}}));
    const auto kalan = [&] { return *bekle(servis.faturaKalan("kumas")); };
    bekle(servis.islemKaydet(islem("dekont", 300, false))); // in advance, for what was never delivered
    EXPECT_EQ(kalan(), 700);
    bekle(servis.islemKaydet(islem("dekont", 300)));
    EXPECT_EQ(kalan(), 1000);
    // Here both sides are set off against each other: his unpaid 120 reduce what we owe to 880.
    // When he pays them in cash, the set-off ends and the purchase is back at 1000.
    fatura("dikis", "2024-04-01", "120.00"); // what he has bought
    EXPECT_EQ(kalan(), 880);
    bekle(servis.islemKaydet(islem("nakit", 120)));
    EXPECT_EQ(kalan(), 1000);
    fatura("dugme", "2024-07-01", "50.00");
    fatura("iplik", "2024-07-02", "30.00");
    bekle(servis.islemKaydet(islem("nakit", 80))); // for both at once
    EXPECT_EQ(kalan(), 1000);
    bekle(servis.islemKaydet(islem("dekont", 1000, false)));
    EXPECT_EQ(kalan(), 0);
}

// It was entered in the wrong account.
TEST_F(CariServisiDeneme, aPaymentThatWasTransferredAwayPaysNothingHere)
{
    fatura("mobilya", "2024-03-01", "1000.00");
    bekle(servis.islemKaydet(islem("nakit", 300)));
    // The transfer debits ali with the same 300 that the payment credited, so the payment no
    // longer covers anything in this account.
    bekle(servis.virman({.borcluId = "ali", .alacakliId = "veli", .tarih = {2024, 5, 31}, .tutar = 300}));
    EXPECT_EQ(bekle(servis.faturaKalan("mobilya")), Ondalik(1000));
}

TEST_F(CariServisiDeneme, eurosPayTheDebtInEurosFirst)
{
    fatura("lira", "2024-03-01", "1000.00");
    // 100 euros stand in the books at 4500 lira, a rate of 45. Paid at 48 they are worth 4800, but
    // they settle the euro debt euro for euro, and the difference of 300 must not reduce the lira
    // invoice. The next 10 euros find no euro debt and count as 480 lira: 1000 less 480 is 520.
    fatura("avro", "2024-04-01", "4500.00", {{"doviz_kod", "EUR"}});
    bekle(v.satirGuncelle("cari_hareketleri", "avro", {{"doviz_kod", "EUR"}, {"doviz_borc", "100.00"}}));
    CariIslem avro = islem("nakit", 100);
    avro.dovizKod = "EUR";
    avro.kur = 48; // it has risen since
    bekle(servis.islemKaydet(avro));
    EXPECT_EQ(bekle(servis.faturaKalan("lira")), Ondalik(1000));
    avro.tutar = 10; // more than he owes in euros
    bekle(servis.islemKaydet(avro));
    EXPECT_EQ(bekle(servis.faturaKalan("lira")), Ondalik(520));
    bekle(servis.islemKaydet(islem("nakit", 520)));
    EXPECT_EQ(bekle(servis.faturaKalan("lira")), Ondalik(0));
}

// One day after another; what a bookkeeper calls open of the documents that have a capital letter.
TEST_F(CariServisiDeneme, whatIsOpenIsWhatABookkeeperSays)
{
    // An event is a word, for documents a letter, and an amount; "avro" events are in euros at 50
    // lira. In the first row 1200 cover A's 1000 and 200 of B's 500, so 300 stay open. With a euro
    // debt, the amount can decide: beside E (5000 lira) and A 1000, a receipt of 5000 settles E
    // and leaves A open, while one of 1000 settles A. From 5100, E takes 5000 and A 4500 falls to
    // 4400.
    const std::pair<QString, QString> durumlar[] = {
        {"satis A 1000, satis B 500, tahsilat 1200", "A 0, B 300"},
        {"tahsilat 300, satis A 1000", "A 700"},
        {"acilis 500, satis A 1000, tahsilat 500", "A 1000"},
        {"satis A 1000, faiz 100, tahsilat 1000", "A 0"},
        {"satis A 1000, indirim 50, tahsilat 950", "A 0"},
        {"satis A 1000, tahsilat 1200, tediye 200, satis B 300", "A 0, B 300"},
        {"tahsilat 300, satis A 1000, tediye 300", "A 1000"},
        {"satis A 1000, cek 1000, satis B 500", "A 0, B 500"},
        {"satis A 1000, cek 1000, karsiliksiz 1000, satis B 500", "A 1000, B 500"},
        {"irsaliye I 400, satis B 100, tahsilat 400", "B 100"},
        {"alis P 1000, alis Q 500, tediye 700, tediye 300", "P 0, Q 500"},
        {"tediye 500, alis P 1000", "P 500"},
        {"alis P 1000, tediye 1000, satis A 400, tahsilat 400, satis B 300", "P 0, A 0, B 300"},
        {"alis P 1000, satis A 400", "P 600, A 0"},
        {"avroluk E 100, satis A 1000, tahsilat 5000", "A 1000"},
        {"avroluk E 100, satis A 1000, tahsilat 1000", "A 0"},
        {"avroluk E 100, satis A 1000, avro 100", "A 1000"},
        {"avroluk E 100, tahsilat 5000, satis A 1000, avroluk F 100, tahsilat 1000", "A 0"},
        {"avroluk E 100, tahsilat 5000, satis A 4500, satis B 2000", "A 4500, B 2000"},
        {"avroluk E 100, tahsilat 5000, satis A 400, tahsilat 400, satis B 9000", "A 0, B 9000"},
        {"avroluk E 100, satis A 999, tahsilat 1000, satis B 700, tahsilat 700", "A 0, B 0"},
        {"avroluk E 100, satis A 4500, tahsilat 5100, satis B 300", "A 4400, B 300"},
        {"avroluk E 100, tahsilat 2500, tahsilat 2500, satis A 1000", "A 1000"},
        {"satis A 1000, tahsilat 1000, avroluk E 100, cek 5000, karsiliksiz 5000", "A 0"},
        {"tahsilat 5000, avroluk E 100, satis A 1200", "A 1200"},
        {"tahsilat 1000, avroluk E 100, satis A 1000", "A 0"},
        {"avro 100, avroluk E 100, satis A 1000", "A 1000"},
        {"satis A 1000, avro 20, satis B 700", "A 0, B 700"},
        {"dovizli, avroluk E 100, satis A 1000, avro 100", "A 1000"},
        {"dovizli, avroluk E 100, satis A 1000, tahsilat 5000", "A 1000"},
        {"dovizli, avroluk E 100, tahsilat 2900, satis A 2900, avro 100", "A 0"},
        {"dovizli, tahsilat 3300, avroluk E 50, satis A 3300, avro 50", "A 0"},
        {"avroluk E 30, satis A 1800, tahsilat 1500", "A 1800"},
        {"avroluk E 100, tahsilat 5000, ucuzluk F 100, ucuz 100, satis A 3000", "A 3000"}, // a euro is 40 lira by then
    };
    int sira = 0;
    for (const auto &[olanlar, beklenen] : durumlar) {
        // An account of its own for each row of the table, so that no row sees the money of
        // another.
        const QString cari = "c" + QString::number(++sira);
        ekle("cariler", {{"id", cari}, {"kod", cari}, {"unvan", cari}});
        QDate gun(2024, 1, 1);
        for (const QString &olan : olanlar.split(", ")) {
            const QString ne = olan.section(' ', 0, 0);
            const QString tutar = olan.section(' ', -1) + ".00";
            const int kur = ne.startsWith("ucuz") ? 40 : 50;
            // Moves on before the event is looked at, so even "dovizli", which books nothing,
            // takes up a day.
            gun = gun.addDays(1);
            if (ne == "dovizli") {
                bekle(v.satirGuncelle("cariler", cari, {{"doviz_kullan", 1}, {"doviz_kod", "EUR"}}));
                continue;
            }
            const QString tarih = gun.toString(Qt::ISODate);
            // The date is part of the id. It is unique because an account has at most one event a
            // day, and the due date equals the date, so the order in the text is also the order of
            // the dues.
            Alanlar h{{"id", cari + tarih}, {"cari_id", cari}, {"tarih", tarih}, {"vade", tarih}};
            // Two blanks mean that the event has a letter and therefore needs a document. Its id
            // is account plus letter, such as "c1A", which the check at the end puts together
            // again; letters must stay single characters.
            if (olan.count(' ') == 2) {
                const QString id = cari + olan.section(' ', 1, 1);
                const bool avro = ne == "avroluk" || ne == "ucuzluk";
                ekle("belgeler", {{"id", id},
                                  {"tur", ne == "alis" ? "alis_faturasi" : "satis_faturasi"},
                                  {"belge_no", id},
                                  {"tarih", "2024-01-01"},
                                  {"cari_id", cari},
                                  {"doviz_kod", avro ? "EUR" : "TRY"}});
                // A euro invoice carries both values: for E 100 at 50, borc is 5000 and doviz_borc
                // 100. Purchases go to the credit side.
                h +=
                    Alanlar{{"islem_turu", ne == "irsaliye" ? "irsaliye" : "fatura"},
                            {"kaynak_tur", "belge"},
                            {"kaynak_id", id},
                            {ne == "alis" ? "alacak" : "borc", avro ? QString::number(kur * tutar.toDouble()) : tutar}};
                if (avro)
                    h += Alanlar{{"doviz_kod", "EUR"}, {"doviz_borc", tutar}};
            } else if (ne == "acilis") {
                h += Alanlar{{"islem_turu", ne}, {"kaynak_tur", "manuel"}, {"borc", tutar}};
            } else if (ne == "cek" || ne == "karsiliksiz") {
                // The cheque and its return share one kaynak_id, which ties the debit of the
                // returned cheque to the credit it undoes.
                h += Alanlar{{"islem_turu", "cek"},
                             {"kaynak_tur", "cek_senet"},
                             {"kaynak_id", cari + "cek"},
                             {ne == "cek" ? "alacak" : "borc", tutar}};
            } else {
                // Interest and discount are both tahakkuk and differ in direction: faiz debits the
                // customer, indirim credits him. Of the cash events, tediye alone is a payment
                // out.
                CariIslem i = islem(ne == "faiz" || ne == "indirim" ? "tahakkuk" : "nakit",
                                    olan.section(' ', -1).toInt(), ne != "faiz" && ne != "tediye");
                i.cariId = cari;
                i.tarih = gun;
                if (ne == "avro" || ne == "ucuz") {
                    i.dovizKod = "EUR";
                    i.kur = kur;
                }
                bekle(servis.islemKaydet(i));
                // The service has written the movement itself; going on to the ekle below would
                // book the event a second time.
                continue;
            }
            ekle("cari_hareketleri", h);
        }
        QStringList kalanlar;
        // The letter alone picks the document. If there is no answer, -1 takes its place, so the
        // comparison fails with readable text instead of reading an empty optional.
        for (const QString &biri : beklenen.split(", "))
            kalanlar << biri[0] + u' ' + bekle(servis.faturaKalan(cari + biri[0])).value_or(-1).m(0);
        EXPECT_EQ(kalanlar.join(", "), beklenen) << olanlar.toStdString();
    }
}

TEST_F(CariServisiDeneme, dollarsPayALiraInvoiceAtTheirRate)
{
    fatura("ev", "2024-02-01", "1000.00");
    fatura("kira", "2024-03-01", "450.00");
    CariIslem dolar = islem("nakit", 20);
    dolar.dovizKod = "USD";
    dolar.kur = 45;
    // 20 dollars at 45 are 900 lira. They go to the invoice due first and leave 100 of its 1000,
    // while the other one stays untouched.
    bekle(servis.islemKaydet(dolar)); // a deposit, before there was an invoice
    EXPECT_EQ(bekle(servis.faturaKalan("ev")), Ondalik(100));
    EXPECT_EQ(bekle(servis.faturaKalan("kira")), Ondalik(450));

    // Who keeps a balance in dollars pays that one with them, unless they were entered for an invoice.
    bekle(v.satirGuncelle("cariler", "ali", {{"doviz_kullan", 1}, {"doviz_kod", "USD"}}));
    EXPECT_EQ(bekle(servis.faturaKalan("ev")), Ondalik(1000));
    dolar.tutar = 10;
    dolar.faturaId = "kira";
    bekle(servis.islemKaydet(dolar));
    EXPECT_EQ(bekle(servis.faturaKalan("kira")), Ondalik(0));
    EXPECT_EQ(bekle(servis.faturaKalan("ev")), Ondalik(1000));
    bekle(servis.islemKaydet(islem("nakit", 1000)));
    EXPECT_EQ(bekle(servis.faturaKalan("ev")), Ondalik(0));
}
