/*
 * Runs the instalment service against a database seeded with two accounts, two cash boxes, a bank
 * account and a number block, and reads the outcome back as rows of text. A test may alter the
 * shared plan before buzdolabi() writes it, and taksit() then fetches the instalments by their
 * number. Refusals are compared by message, where an empty string means that the call went
 * through. Collections are made through the instalment service but corrected and deleted through
 * the account service, so several tests check that both keep the paid amount in step.
 */
#include "moduller/taksit/taksit_servisi.h"

#include "moduller/cari/cari_servisi.h"
#include "moduller/taksit/taksitler.h"
#include "sirket.h"

using namespace Qt::StringLiterals;

namespace {
class TaksitServisiDeneme : public Sirket {
protected:
    TaksitServisiDeneme()
    {
        ekle("cariler", {{"id", "ali"}, {"kod", "ALI"}, {"unvan", "Ali Ticaret"}});
        ekle("cariler", {{"id", "veli"}, {"kod", "VELI"}, {"ad", "Veli"}});
        ekle("kasalar", {{"id", "tl"}, {"ad", "Merkez"}});
        // The only box with a currency code, there so that a collection in lira can be refused for
        // it.
        ekle("kasalar", {{"id", "usd"}, {"ad", "Dolar"}, {"doviz_kod", "USD"}});
        ekle("banka_hesaplari", {{"id", "banka"}, {"banka_adi", "Ziraat"}, {"tanim", "TL"}});
        // Document numbers are drawn from this block, which is why the first collection expects
        // CH001.
        numaraBlogu("cari_evrak", "CH");
    }

    // A fridge for 12.000,00 with 2.000,00 down, in three instalments.
    QString buzdolabi() { return bekle(servis.planOlustur(plan)); }
    // Reads the row anew on each call, so odenen is the present one. It needs a live plan, since
    // first() may not be called on an empty list, and only one, or the number would be ambiguous.
    Satir taksit(int sira)
    {
        return bekle(v.oku("SELECT * FROM taksitler WHERE sira = ? AND silindi = 0", {sira})).first();
    }
    // Returns the refusal, or an empty string on success. The parsed amount is dereferenced
    // unchecked, so tutar must be a readable number with a decimal point.
    QString tahsilEt(int sira, const char *tutar)
    {
        return red(
            servis.tahsilEt(taksit(sira), {.yer = {"nakit", "tl"}, .tarih = gun, .tutar = *Ondalik::coz(u16(tutar))}));
    }
    static QString u16(const char *metin) { return QString::fromLatin1(metin); }
    QStringList odenenler() { return defter("taksitler", "sira, odenen, odeme_tarihi"); }
    QStringList tahsilatlar() { return defter("cari_hareketleri", "aciklama, alacak, kaynak_tur"); }
    Satir hareket() // the newest one
    {
        // Ordered by rowid and not by date, because collections of one test often share the same
        // day.
        return bekle(v.oku("SELECT * FROM cari_hareketleri WHERE silindi = 0 ORDER BY rowid DESC")).first();
    }
    // Turns the posted row back into an entry, lets the caller change it, and saves it under the
    // same bag_id together with the row as it was opened. The return value is the refusal, empty
    // if the correction was saved.
    QString duzelt(const Satir &h, const std::function<void(CariIslem &)> &degistir)
    {
        CariIslem i = islemOku(h);
        degistir(i);
        return red(cariServisiSaglayici(kap).islemKaydet(i, h.metin("bag_id"), h));
    }

    const QDate gun{2025, 3, 10};
    // The number of instalments and the months between them are left at their defaults, which the
    // tests below see as three and one.
    TaksitPlani plan{.cariId = "ali",
                     .tarih = {2025, 1, 5},
                     .toplam = 12000,
                     .pesinat = 2000,
                     .ilkVade = {2025, 2, 5},
                     .aciklama = "Buzdolabı"};
    TaksitServisi &servis = taksitServisiSaglayici(kap);
};
} // namespace

// ---------------------------------------------------------------- plans
TEST_F(TaksitServisiDeneme, thePartsAddUpToWhatIsLeftOfTheSale)
{
    // Parts are rounded to the kuruş and the last one takes what is left, so it can be larger or
    // smaller than the others: 100 / 3 gives 33.33 twice and then 33.34, while 0.05 / 2 rounds up
    // to 0.03 and leaves 0.02.
    const struct {
        const char *tutar;
        int n;
        QStringList parcalar; // first and last
    } durumlar[] = {{"100", 3, {"33.33", "33.34"}},
                    {"10", 4, {"2.50", "2.50"}},
                    {"0.05", 2, {"0.03", "0.02"}},
                    {"99.99", 1, {"99.99", "99.99"}}};
    for (const auto &[tutar, n, parcalar] : durumlar) {
        const QList<Ondalik> sonuc = TaksitServisi::bol(*Ondalik::coz(u16(tutar)), n);
        EXPECT_EQ(sonuc.size(), n);
        EXPECT_EQ((QStringList{sonuc.first().m(2), sonuc.last().m(2)}), parcalar);
    }

    buzdolabi();
    EXPECT_EQ(defter("taksit_planlari", "cari_id, belge_id, tarih, toplam, pesinat, taksit_sayisi, aciklama"),
              QStringList{"ali - 2025-01-05 12000.00 2000.00 3 Buzdolabı"});
    // 12000 less 2000 down leaves 10000, and 2 × 3333.33 + 3333.34 is exactly that.
    EXPECT_EQ(defter("taksitler", "sira, vade, tutar, odenen"),
              (QStringList{"1 2025-02-05 3333.33 0.00", "2 2025-03-05 3333.33 0.00", "3 2025-04-05 3333.34 0.00"}));
    // Writing a plan posts nothing to the account, not even the down payment.
    EXPECT_TRUE(tahsilatlar().isEmpty());
    EXPECT_EQ(bekle(v.oku("SELECT ozet FROM giden_kutusu"))[0].metin("ozet"), "Taksit planı: 3 taksit · 12000.00 TL");
}

TEST_F(TaksitServisiDeneme, duesKeepTheDayOfTheFirstOne)
{
    // Each due date is counted from the first one, not from the one before. From 31 January the
    // second falls on 28 February, yet the third is 31 March again; going step by step would have
    // stuck at the 28th.
    const struct {
        QDate ilk;
        int aralik;
        QStringList vadeler;
    } durumlar[] = {{{2025, 1, 31}, 1, {"2025-01-31", "2025-02-28", "2025-03-31"}},
                    {{2024, 1, 30}, 1, {"2024-01-30", "2024-02-29", "2024-03-30"}},
                    {{2025, 11, 15}, 3, {"2025-11-15", "2026-02-15", "2026-05-15"}}};
    for (const auto &[ilk, aralik, vadeler] : durumlar) {
        plan.ilkVade = ilk;
        plan.ayAraligi = aralik;
        const QString id = buzdolabi();
        EXPECT_EQ(defter("taksitler", "vade"), vadeler);
        // The next round reads all live instalments, so this plan has to go first. That works
        // because nothing has been collected on it.
        bekle(servis.planSil(satir("taksit_planlari", id)));
    }
}

TEST_F(TaksitServisiDeneme, aPlanAgainstTheRulesIsNotWritten)
{
    // Changes a copy, so each case departs from the valid plan only in what its lambda sets.
    const auto degisik = [this](auto degistir) {
        TaksitPlani p = plan;
        degistir(p);
        return p;
    };
    const std::pair<TaksitPlani, QString> durumlar[] = {
        {degisik([](auto &p) { p.toplam = 0; }), "Toplam sıfırdan büyük olmalıdır."},
        {degisik([](auto &p) { p.pesinat = 12000; }), "Peşinat toplamdan küçük olmalıdır."},
        {degisik([](auto &p) { p.pesinat = -1; }), "Peşinat toplamdan küçük olmalıdır."},
        {degisik([](auto &p) { p.taksitSayisi = 0; }), "Taksit sayısı 1–60 arasında olmalıdır."},
        {degisik([](auto &p) { p.taksitSayisi = 61; }), "Taksit sayısı 1–60 arasında olmalıdır."},
        {degisik([](auto &p) {
             // One lira over 36 parts rounds to 0.03 each, and 35 × 0.03 = 1.05 would leave -0.05
             // for the last.
             p.pesinat = 11999; // 35 times 0,03 are more than a lira
             p.taksitSayisi = 36;
         }),
         "Bu tutar bu kadar taksite bölünemez."},
        {degisik([](auto &p) { p.cariId = "yok"; }), "Cari bulunamadı; bu arada silinmiş olabilir."},
        {degisik([](auto &p) { p.belgeId = "yok"; }), "Satış faturası bulunamadı; bu arada silinmiş olabilir."},
        {degisik([](auto &p) { p.belgeId = "iptal"; }), "Seçilen satış faturası bu arada iptal edilmiş."},
    };
    // The table above holds only the id, so the cancelled invoice may be added after it, as long
    // as that happens before the loop.
    ekle("belgeler",
         {{"id", "iptal"}, {"tur", "satis_faturasi"}, {"belge_no", "F1"}, {"tarih", "2025-01-01"}, {"iptal", 1}});
    for (const auto &[p, mesaj] : durumlar)
        EXPECT_EQ(red(servis.planOlustur(p)), mesaj);
    EXPECT_TRUE(defter("taksit_planlari", "id").isEmpty() && defter("taksitler", "id").isEmpty());
    // The upper bound itself is allowed: 10000 / 60 rounds to 166.67, and the last part is 166.47.
    EXPECT_EQ(red(servis.planOlustur(degisik([](auto &p) { p.taksitSayisi = 60; }))), "");
}

TEST_F(TaksitServisiDeneme, onlyAPlanWithoutCollectionsIsDeleted)
{
    const Satir p = satir("taksit_planlari", buzdolabi());
    // A single kuruş on any instalment is enough to block the deletion.
    EXPECT_EQ(tahsilEt(2, "0.01"), "");
    EXPECT_EQ(red(servis.planSil(p)), "Tahsilatı yapılmış taksiti olan plan silinemez.");
    EXPECT_EQ(odenenler().size(), 3);
    // Deleting the collection in the account takes the payment off the instalment, which frees the
    // plan again.
    bekle(cariServisiSaglayici(kap).islemSil(hareket()));
    EXPECT_EQ(red(servis.planSil(p)), "");
    EXPECT_TRUE(defter("taksit_planlari", "id").isEmpty() && defter("taksitler", "id").isEmpty());
    // Deleting a plan that is already gone succeeds quietly, but must not put a second message
    // into the outbox.
    const auto sayi = bekle(v.oku("SELECT 1 FROM giden_kutusu")).size();
    EXPECT_EQ(red(servis.planSil(p)), ""); // a second press
    EXPECT_EQ(bekle(v.oku("SELECT 1 FROM giden_kutusu")).size(), sayi);
}

// ---------------------------------------------------------------- collecting
TEST_F(TaksitServisiDeneme, aCollectionIsPostedAndPaysTheInstalment)
{
    buzdolabi();
    const QString fazla = "Tutar sıfırdan büyük ve kalan taksit tutarından küçük olmalıdır.";
    // The limits on either side: zero and one kuruş above the remainder are refused, the exact
    // remainder of 3333.33 is accepted.
    EXPECT_EQ(tahsilEt(1, "0"), fazla);
    EXPECT_EQ(tahsilEt(1, "3333.34"), fazla);
    EXPECT_EQ(tahsilEt(1, "3333.33"), "");
    bekle(servis.tahsilEt(taksit(2), {.yer = {"dekont", "banka"}, .tarih = gun, .tutar = 1000}));
    EXPECT_EQ(odenenler(), (QStringList{"1 3333.33 2025-03-10", "2 1000.00 2025-03-10", "3 0.00 -"}));
    // The numbers start at CH001 although two attempts were refused before, so a refusal uses up
    // no number. The due date of the entry is the day of collection, not that of the instalment.
    EXPECT_EQ(defter("cari_hareketleri", "cari_id, islem_turu, evrak_no, vade, aciklama, alacak, kaynak_tur"),
              (QStringList{"ali nakit CH001 2025-03-10 Taksit 1/3 tahsilatı 3333.33 tahsilat",
                           "ali dekont CH002 2025-03-10 Taksit 2/3 tahsilatı 1000.00 tahsilat"}));
    // Only the account entry points to the instalment; the cash and bank rows below have no source
    // id.
    EXPECT_EQ(hareket()["kaynak_id"], taksit(2)["id"]);
    EXPECT_EQ(defter("kasa_hareketleri", "kasa_id, giris, kaynak_id"), QStringList{"tl 3333.33 -"});
    EXPECT_EQ(defter("banka_hareketleri", "hesap_id, borc, kaynak_id"), QStringList{"banka 1000.00 -"});
    EXPECT_EQ(bekle(v.oku("SELECT ozet FROM giden_kutusu ORDER BY sira DESC"))[0].metin("ozet"),
              "Taksit 2 ödendi: 1000.00 TL");

    const auto sayi = bekle(v.oku("SELECT 1 FROM giden_kutusu")).size();
    const std::pair<TaksitTahsilati, QString> durumlar[] = {
        {{.yer = {"nakit", "usd"}}, "TL işlem döviz kasasına yazılamaz."},
        {{.yer = {"nakit", "yok"}}, "Kasa bulunamadı; bu arada silinmiş olabilir."},
        {{.yer = {"dekont", "yok"}}, "Banka hesabı bulunamadı; bu arada silinmiş olabilir."},
        {{.yer = {"dekont"}}, "Dekont işleminde banka hesabı seçilmelidir."},
    };
    // Taken by value because date and amount are filled in here, which leaves the place of payment
    // as the only thing wrong.
    for (auto [t, mesaj] : durumlar) {
        t.tarih = gun;
        t.tutar = 1;
        EXPECT_EQ(red(servis.tahsilEt(taksit(3), t)), mesaj);
    }
    EXPECT_EQ(bekle(v.oku("SELECT 1 FROM giden_kutusu")).size(), sayi);
}

TEST_F(TaksitServisiDeneme, whatWasDecidedOnAnOldListIsRefused)
{
    buzdolabi();
    // Both calls get this same row, in which nothing is paid yet.
    const Satir listedeki = taksit(1);
    const TaksitTahsilati t{.yer = {"nakit", "tl"}, .tarih = gun, .tutar = 1000};
    Gorev<> ilk = servis.tahsilEt(listedeki, t); // a second press, before the first one has ended
    // The service compares the row it was given with the present state: 3333.33 less the 1000 of
    // the first call leaves 2333.33, so the second is refused instead of collecting twice.
    EXPECT_EQ(red(servis.tahsilEt(listedeki, t)),
              "Bu taksitin tahsilatı bu arada değişti (kalan 2.333,33 TL); listeden yeniden açın.");
    bekle(std::move(ilk));
    EXPECT_EQ(odenenler().first(), "1 1000.00 2025-03-10");
    EXPECT_EQ(tahsilatlar().size(), 1);
}

// Wherever the database fails, the money has moved wholly or not at all.
TEST_F(TaksitServisiDeneme, aFailureLeavesNeitherACollectionNorAPayment)
{
    buzdolabi();
    // A collection writes to these four tables, and each round makes another of them fail.
    // Instalments exist already and are only updated, hence the other kind of trigger.
    for (const char *tablo : {"cari_hareketleri", "kasa_hareketleri", "taksitler", "giden_kutusu"}) {
        // As a QByteArray the name is compared by its content and can be joined with +; two plain
        // char pointers would be compared by address.
        const QByteArray ad = tablo;
        const QByteArray ne = ad == "taksitler" ? "UPDATE" : "INSERT";
        bekle(v.yalniz([=](VtDosyasi &d) {
            d.komut("CREATE TRIGGER dur BEFORE " + ne + " ON " + ad + " BEGIN SELECT RAISE(ABORT, 'dolu'); END");
        }));
        EXPECT_ANY_THROW(bekle(servis.tahsilEt(taksit(1), {.yer = {"nakit", "tl"}, .tarih = gun, .tutar = 1000})))
            << tablo;
        // Dropped within the round, since the next one creates a trigger of the same name.
        bekle(v.yalniz([](VtDosyasi &d) { d.komut("DROP TRIGGER dur"); }));
        EXPECT_EQ(odenenler().first(), "1 0.00 -") << tablo;
        EXPECT_TRUE(tahsilatlar().isEmpty() && defter("kasa_hareketleri", "id").isEmpty()) << tablo;
    }
    // After four failures the same collection goes through, so none of them left anything in its
    // way.
    EXPECT_EQ(tahsilEt(1, "1000"), "");
}

// ---------------------------------------------------------------- corrections among the account's collections
TEST_F(TaksitServisiDeneme, correctingOrDeletingACollectionMovesTheInstalment)
{
    buzdolabi();
    EXPECT_EQ(tahsilEt(1, "3000"), "");
    // Together the two collections settle the instalment: 3000 + 333.33 = 3333.33. The corrections
    // below work on the second.
    EXPECT_EQ(tahsilEt(1, "333.33"), "");

    const Satir h = hareket();
    // The entry's own old amount does not count against it, so there is room for 3333.33 - 3000 =
    // 333.33, and this is one kuruş more.
    EXPECT_EQ(duzelt(h, [](auto &i) { i.tutar = *Ondalik::coz(u"333.34"); }),
              "Tahsilat, ödediği taksitin kalanından büyük olamaz.");
    const QString sabit = "Taksit tahsilatının carisi ve yönü değiştirilemez; silip yeniden girin.";
    EXPECT_EQ(duzelt(h, [](auto &i) { i.cariId = "veli"; }), sabit);
    CariIslem tediye = islemOku(h);
    tediye.tahsilat = false;
    // Saved without the opened row, so the rule must hold for a caller that does not pass it as
    // well.
    EXPECT_EQ(red(cariServisiSaglayici(kap).islemKaydet(tediye, h.metin("bag_id"))), sabit);
    EXPECT_EQ(odenenler().first(), "1 3333.33 2025-03-10");

    EXPECT_EQ(duzelt(h,
                     [](auto &i) {
                         i.tutar = 100;
                         i.tarih = {2025, 3, 12};
                         i.yer = {"dekont", "banka"};
                     }),
              "");
    // 3000 from the first collection plus the corrected 100, with the date of the later of the
    // two.
    EXPECT_EQ(odenenler().first(), "1 3100.00 2025-03-12");
    EXPECT_EQ(hareket()["kaynak_id"], taksit(1)["id"]);
    // Moving the date back must move the instalment's date back too; it is worked out from the
    // remaining collections and does not merely grow.
    EXPECT_EQ(duzelt(hareket(), [](auto &i) { i.tarih = {2025, 3, 11}; }), "");
    EXPECT_EQ(odenenler().first(), "1 3100.00 2025-03-11");

    bekle(cariServisiSaglayici(kap).islemSil(hareket()));
    // With the second collection gone, amount and date fall back to those of the first.
    EXPECT_EQ(odenenler().first(), "1 3000.00 2025-03-10");
    bekle(cariServisiSaglayici(kap).islemSil(hareket()));
    EXPECT_EQ(odenenler().first(), "1 0.00 -");
    EXPECT_EQ(tahsilEt(1, "3333.33"), ""); // under an id that neither of them had
}

TEST_F(TaksitServisiDeneme, aCollectionThatNamesNoInstalmentStaysAsItIs)
{
    buzdolabi();
    // Sets a paid amount that no account entry stands behind.
    bekle(v.satirGuncelle("taksitler", taksit(1).metin("id"), {{"odenen", "500.00"}}));
    const CariIslem i{.cariId = "ali", .yer = {"nakit", "tl"}, .tarih = gun, .tutar = 500};
    bekle(cariServisiSaglayici(kap).islemKaydet(i));
    // Without a link to an instalment the account may be changed, which is refused for an
    // instalment's collection.
    EXPECT_EQ(duzelt(hareket(), [](auto &i) { i.cariId = "veli"; }), "");
    bekle(cariServisiSaglayici(kap).islemSil(hareket()));
    // The deleted entry was also for 500, but an equal amount alone must not take anything off the
    // instalment.
    EXPECT_EQ(odenenler().first(), "1 500.00 -");
}

// ---------------------------------------------------------------- lists
TEST_F(TaksitServisiDeneme, theListsShowWhatIsOpenAndWhatIsLate)
{
    const QDate bugun = QDate::currentDate();
    plan.ilkVade = bugun.addMonths(-1);
    plan.taksitSayisi = 4;
    const QString id = buzdolabi();
    // Set outright, because going back a month and forward again can miss today: 31 March becomes
    // 28 February and then 28 March.
    bekle(v.satirGuncelle("taksitler", taksit(2).metin("id"), {{"vade", bugun.toString(Qt::ISODate)}}));
    // 10000 in four parts is 2500 each, so this settles the third in full.
    EXPECT_EQ(tahsilEt(3, "2500"), "");

    const auto planlar = taksitPlanlariSaglayici(kap);
    // Without a plan id the list holds only instalments that are still open; with one it holds the
    // whole plan.
    const auto acik = taksitlerSaglayici(kap);
    const auto hepsi = taksitlerSaglayici(kap, id);
    const Satir p = bekle(planlar->ilk()).first();
    EXPECT_EQ(cariMetni(p), "ALI · Ali Ticaret");
    // Counted in kuruş: 2500.00 is 250000.
    EXPECT_EQ(p.sayi("odenen_k"), 250000);
    // Only the first is late. One that is due today is not late yet.
    EXPECT_EQ(p.sayi("geciken"), 1);
    const auto siralar = [](const Satirlar &taksitler) {
        QStringList sonuc;
        for (const Satir &t : taksitler)
            sonuc << t.metin("sira") + (taksitGecikti(t) ? "!" : "");
        return sonuc;
    };
    EXPECT_EQ(siralar(bekle(acik->ilk())), (QStringList{"1!", "2", "4"}));
    EXPECT_EQ(siralar(bekle(hepsi->ilk())), (QStringList{"1!", "2", "3", "4"}));
}
