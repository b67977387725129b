/*
 * Tests the invoice service against a real test database, from drafts through conversion,
 * correction and deletion to the rows it leaves in the ledgers. A draft comes from taslak(),
 * yukle() or cevir(), goes through kaydet(), and the movements of account, stock, till and bank
 * are then read back as lines of text and compared whole, so a surplus row is noticed like a
 * missing one. Many tests undo their steps and expect the earlier ledgers again. Others let
 * something change between draft and save, make the disk fail, or count the outgoing packages to
 * see that nothing needless is sent.
 */
#include "moduller/fatura/fatura_servisi.h"

#include "cekirdek/veritabani/sema.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/ekstre.h"
#include "moduller/fatura/fatura_turleri.h"
#include "moduller/kasa/para_yeri.h"
#include "sirket.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

namespace {
class FaturaServisiDeneme : public Sirket {
protected:
    FaturaServisiDeneme()
    {
        ekle("cariler", {{"id", "ali"}, {"kod", "ALI"}, {"unvan", "Ali Ticaret"}, {"aktif", 1}});
        ekle("stoklar", {{"id", "bal"}, {"kod", "BAL"}, {"ad", "Çam Balı"}, {"birim", "Adet"}, {"aktif", 1}});
        ekle("depolar", {{"id", "ana"}, {"ad", "Ana Depo"}, {"aktif", 1}, {"varsayilan", 1}});
        ekle("depolar", {{"id", "sube"}, {"ad", "Şube"}, {"aktif", 1}});
        ekle("kasalar", {{"id", "kasa"}, {"ad", "Merkez"}, {"aktif", 1}});
        ekle("banka_hesaplari", {{"id", "tl"}, {"banka_adi", "Ziraat"}, {"tanim", "TL"}});
        ekle("banka_hesaplari", {{"id", "eur"}, {"banka_adi", "Ziraat"}, {"tanim", "EUR"}, {"doviz_kod", "EUR"}});
        ekle("banka_poslari", {{"id", "pos"}, {"hesap_id", "tl"}, {"tanim", "Kasa önü"}, {"vade_gun", 2}});
        // Each kind counts in a block of its own, but the prefix is just its first three letters.
        // A dispatch note and an invoice can therefore both be SAT001.
        for (const char *tur : {"satis_faturasi", "alis_faturasi", "satis_irsaliyesi", "alinan_siparis",
                                "verilen_teklif", "servis_fisi", "mustahsil_makbuzu"})
            numaraBlogu(tur, QString(tur).left(3).toUpper());
    }

    // Unless told otherwise 10 × 125 = 1250.00, and 1500.00 with 20 % VAT. The stock ledger shows
    // the first figure, the account the second.
    FaturaTaslagi taslak(const QString &tur, Ondalik miktar = 10, Ondalik fiyat = 125)
    {
        FaturaTaslagi t(tur);
        t.cari = satir("cariler", "ali");
        t.tarih = {2026, 5, 30};
        FaturaSatiri s("stok", "Çam Balı");
        s.stokId = "bal";
        s.miktar = miktar;
        s.fiyat = fiyat;
        t.satirlar << s;
        return t;
    }
    QString kaydet(const FaturaTaslagi &t) { return bekle(servis.kaydet(t)); }
    FaturaTaslagi yukle(const QString &id) { return bekle(servis.yukle(id)); }
    QString cevir(const QString &id, const QString &hedef, const std::function<void(FaturaTaslagi &)> &duzelt = {})
    {
        FaturaTaslagi t = bekle(servis.donusumTaslagi(id, hedef));
        // A fixed day makes the expected dates hold whenever the test runs. It is set before the
        // hook, which may choose another one.
        t.tarih = {2026, 5, 30};
        if (duzelt)
            duzelt(t);
        return kaydet(t);
    }

    QStringList cari() { return defter("cari_hareketleri", "islem_turu, evrak_no, borc, alacak"); }
    QStringList stok() { return defter("stok_hareketleri", "depo_id, yon, miktar, tutar"); }
    QStringList kasa() { return defter("kasa_hareketleri", "islem_turu, giris, cikis"); }
    QStringList banka() { return defter("banka_hareketleri", "hesap_id, islem_turu, valor, borc, alacak"); }
    // The order of the four ledgers is part of the expected lists.
    QStringList hepsi() { return cari() + stok() + kasa() + banka(); }
    // The status code and whether it is invoiced. Dispatch notes have no status here, so theirs
    // begins with a space: " 1".
    QString durum(const QString &id)
    {
        const Satir b = satir("belgeler", id);
        return b.metin("durum_kod") + ' ' + b.metin("faturalandi");
    }
    // Each row of the outbox is a package for the server, so an unchanged count means that a save
    // had nothing to send.
    int paketler() { return int(bekle(v.oku("SELECT 1 FROM giden_kutusu")).size()); }

    FaturaServisi &servis = faturaServisiSaglayici(kap);
};
} // namespace

// ---------------------------------------------------------------- one sale from beginning to end
TEST_F(FaturaServisiDeneme, aSaleGoesFromQuotationToPaidInvoiceAndBack)
{
    FaturaTaslagi t = taslak("verilen_teklif");
    t.satirlar[0].iskonto = 10;
    const QString teklif = kaydet(t);
    const QString siparis = cevir(teklif, "alinan_siparis");
    EXPECT_EQ(durum(teklif), "3 0");
    // 8 of the 10 are delivered: 1000 less 10 % is 900.00, with VAT 1080.00. Below, the three
    // quantities belong to the lines of quotation, order and note; the order's line alone counts
    // what was delivered.
    const QString irsaliye = cevir(siparis, "satis_irsaliyesi", [](auto &i) { i.satirlar[0].miktar = 8; });
    EXPECT_EQ(defter("belge_satirlari", "teslim_miktar"), QStringList({"0.0000", "8.0000", "0.0000"}));
    EXPECT_EQ(cari(), QStringList{"irsaliye SAT001 1080.00 0.00"});
    EXPECT_EQ(stok(), QStringList{"ana -1 8.0000 900.00"});

    const QString fatura = cevir(irsaliye, "satis_faturasi", [](FaturaTaslagi &f) {
        f.odemeler = {{.yer = {"nakit", "kasa"}, .tutar = 500}, {.yer = {"pos", "pos"}, .tutar = 580}};
    });
    // The debt of the note has given way to that of the invoice, so the account owes for the goods
    // once.
    EXPECT_EQ(cari(),
              QStringList({"fatura SAT001 1080.00 0.00", "nakit SAT001 0.00 500.00", "pos SAT001 0.00 580.00"}));
    EXPECT_EQ(stok(), QStringList{"ana -1 8.0000 900.00"}); // moved with the dispatch note
    EXPECT_EQ(kasa(), QStringList{"tahsilat 500.00 0.00"});
    // The card terminal pays out after two days, so money taken on 30 May has the value date 1
    // June.
    EXPECT_EQ(banka(), QStringList{"tl pos 2026-06-01 580.00 0.00"});
    EXPECT_EQ(durum(irsaliye), " 1");
    EXPECT_EQ(red(servis.donusumTaslagi(irsaliye, "satis_faturasi")), "Bu irsaliye zaten faturalanmış.");
    EXPECT_EQ(red(servis.sil(irsaliye)), "Faturalanmış irsaliye silinemez; önce faturayı silin.");
    EXPECT_EQ(red(servis.sil(siparis)), "Kapatılmış veya teslim işlenmiş belge silinemez.");

    // Deleting goes backwards through the chain. Each step restores what its conversion had
    // changed: the note owes again, then the order is open with nothing delivered, then the
    // quotation is open.
    bekle(servis.sil(fatura));
    EXPECT_EQ(cari(), QStringList{"irsaliye SAT001 1080.00 0.00"});
    EXPECT_EQ(kasa() + banka(), QStringList());
    bekle(servis.sil(irsaliye));
    EXPECT_EQ(hepsi(), QStringList());
    EXPECT_EQ(durum(siparis), "2 0");
    EXPECT_EQ(defter("belge_satirlari", "teslim_miktar"), QStringList({"0.0000", "0.0000"}));
    bekle(servis.sil(siparis));
    EXPECT_EQ(durum(teklif), "2 0");
}

TEST_F(FaturaServisiDeneme, anOrderThatWasCalledOffStaysSoWhenItsInvoiceIsDeleted)
{
    const QString siparis = kaydet(taslak("alinan_siparis"));
    const QString fatura = cevir(siparis, "satis_faturasi");
    // Deleting the invoice would normally set the order back to 2. The state chosen by hand in the
    // meantime has to win.
    bekle(servis.durumDegistir(siparis, 5));
    bekle(servis.sil(fatura));
    EXPECT_EQ(durum(siparis), "5 0");
}

TEST_F(FaturaServisiDeneme, aSuppliersInvoiceIsRecognisedOnHisOtherAccount)
{
    // Two accounts with the same identity number stand for one supplier, so the number of his
    // invoice must be found on either.
    for (const char *id : {"satici", "alici"})
        ekle("cariler", {{"id", id}, {"kod", id}, {"unvan", "Veli"}, {"tc_kimlik_no", "10000000146"}, {"aktif", 1}});
    FaturaTaslagi t = taslak("alis_faturasi");
    t.ebelgeNo = "VEL2026000000001";
    t.cari = satir("cariler", "satici");
    kaydet(t);
    t.cari = satir("cariler", "alici");
    EXPECT_FALSE(bekle(servis.mukerrerBul(t)).bos());
}

TEST_F(FaturaServisiDeneme, anInvoiceWhoseReceiptIsAnExpenseVoucherIsRecognised)
{
    FaturaTaslagi t = taslak("masraf_faturasi");
    t.ebelgeNo = "PET2026000000001";
    ekle("masraf_fisleri", {{"id", "fis"},
                            {"fis_no", "MSF1"},
                            {"tarih", Bicim::sunucuTarih(t.tarih)},
                            {"masraf_turu_id", "yakit"},
                            {"belge_no", "pet2026000000001"},
                            {"matrah", "100.00"},
                            {"tutar", "120.00"},
                            {"odeme_turu", "kasa"},
                            {"bag_id", "bag"}});
    EXPECT_EQ(bekle(servis.mukerrerBul(t)).metin("belge_no"), "MSF1");
    t.tarih = t.tarih.addDays(1); // short numbers come again, at another petrol station
    EXPECT_TRUE(bekle(servis.mukerrerBul(t)).bos());
}

// The balances of a locked period stay, whatever becomes of its dispatch notes.
TEST_F(FaturaServisiDeneme, aDispatchNoteOfALockedPeriodIsInvoicedAndBack)
{
    // An empty date lifts the lock again.
    const auto kilitle = [&](const char *gun) { ekle("ayarlar", {{"anahtar", "donem_kilit_tarihi"}, {"deger", gun}}); };
    const auto haziranda = [](int gun) { return [gun](FaturaTaslagi &t) { t.tarih = {2026, 6, gun}; }; };
    const auto hareketler = [&] { return defter("cari_hareketleri", "islem_turu, tarih, borc, alacak, doviz_borc"); };
    // The closing balance of May in kuruş; the lock must keep this figure as it is.
    const auto mayis = [&] {
        return bekle(v.okumaIsi([](VtDosyasi &d) {
                   return ekstreOku(d, {.cariId = u"ali"_s, .ilk = {2026, 5, 1}, .son = {2026, 5, 31}});
               }))
            .sonBakiye();
    };
    // An older open invoice of 60.00. It shows whether the counter entry made below is mistaken
    // for a payment that settles old debts.
    FaturaTaslagi eski = taslak("satis_faturasi", 1, 50);
    eski.tarih = {2026, 5, 1};
    eski.vade = {2026, 5, 1};
    const QString eskiFatura = kaydet(eski);
    for (const char *doviz : {"TRY", "EUR"}) {
        // The lock is open while the note of 30 May is written and closed before it is invoiced in
        // June.
        kilitle("");
        FaturaTaslagi t = taslak("satis_irsaliyesi");
        t.dovizKod = doviz;
        t.dovizSatis = 40;
        const QString irsaliye = kaydet(t);
        const QStringList once = hareketler();
        const qint64 bakiye = mayis();
        kilitle("2026-05-31");

        const QString fatura = cevir(irsaliye, "satis_faturasi", haziranda(2));
        // The debt of the note can't be taken out of the locked May. The invoice therefore adds
        // two rows, its own debt and a credit that cancels the note's, both in June.
        EXPECT_EQ(hareketler().size(), once.size() + 2);
        EXPECT_EQ(hareketler().first(once.size()), once);
        EXPECT_EQ(mayis(), bakiye);
        EXPECT_EQ(durum(irsaliye), " 1");
        if (t.dovizKod == "TRY"_L1) {
            // The credit of 1500.00 carries the invoice's day. It must settle the note and nothing
            // else, so the new invoice still has 1500 open and the old one 60.
            EXPECT_EQ(hareketler().last(), "irsaliye 2026-06-02 0.00 1500.00 0.00");
            EXPECT_EQ(bekle(cariServisiSaglayici(kap).faturaKalan(fatura)), Ondalik(1500));
            EXPECT_EQ(bekle(cariServisiSaglayici(kap).faturaKalan(eskiFatura)), Ondalik(60));
            const Ekstre e = bekle(v.okumaIsi([](VtDosyasi &d) {
                return ekstreOku(
                    d, {.cariId = u"ali"_s, .ilk = {2026, 6, 1}, .son = {2026, 6, 30}, .belgeSatirlari = true});
            }));
            // 1500.00 + 60.00 in kuruş.
            EXPECT_EQ(e.sonBakiye(), 156000);
            EXPECT_EQ(e.satirlar.size(), 3) << "the goods stand there once";
        } else {
            // 1500 euro at 40 are 60000 lira, and the credit has to cancel both amounts.
            EXPECT_EQ(defter("cari_hareketleri", "alacak, doviz_alacak, doviz_kod").last(), "60000.00 1500.00 EUR");
        }
        FaturaTaslagi f = yukle(fatura);
        f.tarih = {2026, 6, 5};
        kaydet(f);
        // When the invoice moves to another day, the credit goes with it.
        EXPECT_TRUE(hareketler().last().startsWith("irsaliye 2026-06-05 0.00 "));
        bekle(servis.sil(fatura));
        EXPECT_EQ(hareketler(), once);
        EXPECT_EQ(durum(irsaliye), " 0");

        // Once the period is open again, the invoice owes alone; locked then, the note owes from the invoice's day on.
        const QString ikinci = cevir(irsaliye, "satis_faturasi", haziranda(3));
        kilitle("");
        // The description is changed because saving an unchanged document writes nothing. With the
        // period open, this save removes the note's debt and the credit, and the invoice's own row
        // is left.
        kaydet([&] {
            FaturaTaslagi t = yukle(ikinci);
            t.aciklama = "Haziran";
            return t;
        }());
        EXPECT_EQ(hareketler().size(), once.size());
        EXPECT_TRUE(hareketler().last().startsWith("fatura 2026-06-03 "));
        kilitle("2026-05-31");
        bekle(servis.sil(ikinci));
        // The note has to owe again, but May is locked. Its debt comes back on the day of the
        // deleted invoice, 3 June.
        EXPECT_EQ(hareketler().last(), QString(once.last()).replace("2026-05-30", "2026-06-03"));
        const QString ucuncu = cevir(irsaliye, "satis_faturasi", haziranda(4));
        // This time the debt of the note lies in the open June, so the invoice simply takes its
        // place and no credit is needed.
        EXPECT_EQ(hareketler().size(), once.size());
        bekle(servis.sil(ucuncu));
        kilitle("");
        // Leaves nothing but the old invoice, so that the round in euro begins like the one in
        // lira.
        bekle(servis.sil(irsaliye));
    }
}

// What it lacks can come back at any time, at the price that the note had.
TEST_F(FaturaServisiDeneme, anInvoiceKnowsTheWholeOfItsDispatchNoteInItsOwnCurrency)
{
    FaturaTaslagi t = taslak("satis_irsaliyesi");
    t.satirlar << taslak("satis_irsaliyesi", 3, 80).satirlar;
    // The invoice drops the second line and changes to euro. irsaliyedekiler still has both lines
    // of the note, with the price of the second one converted: 80 / 40 = 2.
    const QString fatura = cevir(kaydet(t), "satis_faturasi", [](FaturaTaslagi &f) {
        f.satirlar.removeLast();
        f.dovizKod = "EUR";
        f.dovizSatis = 40;
    });
    const QList<FaturaSatiri> satirlar = yukle(fatura).irsaliyedekiler;
    ASSERT_EQ(satirlar.size(), 2);
    EXPECT_EQ(satirlar[1].miktar, 3);
    EXPECT_EQ(satirlar[1].fiyat, 2);
}

// An older debt stays open, the invoice that was paid at once doesn't.
TEST_F(FaturaServisiDeneme, whatIsPaidWithAnInvoiceCoversThatInvoice)
{
    FaturaTaslagi eski = taslak("satis_faturasi", 1, 100);
    eski.tarih = {2026, 1, 1};
    const QString eskiId = kaydet(eski);
    FaturaTaslagi t = taslak("satis_faturasi", 1, 50);
    // 50 plus VAT is 60, paid at once. If payments went to the oldest debt first, the new invoice
    // would stay open and the old one drop to 60.
    t.odemeler = {{.yer = {"nakit", "kasa"}, .tutar = 60}};
    const QString yeniId = kaydet(t);
    CariServisi &cariler = cariServisiSaglayici(kap);
    EXPECT_EQ(bekle(cariler.faturaKalan(yeniId)), Ondalik(0));
    EXPECT_EQ(bekle(cariler.faturaKalan(eskiId)), Ondalik(120));
}

// However dues and payments lie, the open amounts of all invoices are together what the account owes.
TEST_F(FaturaServisiDeneme, openAmountsAddUpToTheBalance)
{
    QStringList idler;
    for (int i = 0; i < 12; ++i) {
        FaturaTaslagi t = taslak("satis_faturasi", 1, 100 + 10 * (i % 3)); // 120, 132 or 144
        t.tarih = QDate(2026, 5, 1 + i % 4);
        // Every second invoice has a due date, some of them on the day of the invoice itself; the
        // others have none.
        t.vade = i % 2 ? t.tarih.addDays(i % 5) : QDate();
        // Of the four invoices over 132, the odd ones are paid in full and the even ones with 50.
        if (i % 3 == 1)
            t.odemeler = {{.yer = {"nakit", "kasa"}, .tutar = i % 2 ? 132 : 50}};
        idler << kaydet(t);
    }
    CariServisi &cariler = cariServisiSaglayici(kap);
    // Starts at 1584 − 364 = 1220. The payments come one after another and leave 1090, 757 and
    // 202.
    Ondalik bakiye = 4 * (120 + 132 + 144) - 2 * (132 + 50);
    for (const int tahsilat : {0, 130, 333, 555, 1000}) {
        if (tahsilat)
            bekle(cariler.islemKaydet(
                {.cariId = "ali", .yer = {"nakit", "kasa"}, .tarih = {2026, 5, 9}, .evrakNo = "T", .tutar = tahsilat}));
        // The last payment is larger than what is left. Open amounts stop at zero, and what was
        // paid too much isn't held against them.
        bakiye = std::max(Ondalik(), bakiye - tahsilat);
        Ondalik acik;
        for (const QString &id : std::as_const(idler))
            acik += *bekle(cariler.faturaKalan(id));
        EXPECT_EQ(acik, bakiye) << tahsilat;
    }
}

// ---------------------------------------------------------------- corrections
TEST_F(FaturaServisiDeneme, aCorrectionKeepsItsRowsAndAnUnchangedDocumentWritesNothing)
{
    FaturaTaslagi t = taslak("satis_faturasi");
    t.odemeler = {{.yer = {"nakit", "kasa"}, .tutar = 100}};
    const QString id = kaydet(t);
    // The ids, and the day of the stock movement, are compared again after the correction: rows
    // must be changed in place and not deleted and written anew.
    const QStringList kimlikler =
        defter("belge_satirlari", "id") + defter("cari_hareketleri", "id") + defter("stok_hareketleri", "id, tarih");
    const int once = paketler();
    kaydet(yukle(id));
    EXPECT_EQ(paketler(), once);

    t = yukle(id);
    t.satirlar[0].miktar = 4;
    t.odemeler[0].tutar = 600;
    kaydet(t);
    // 4 × 125 is 500.00 for the stock and 600.00 with VAT, which the new payment covers.
    EXPECT_EQ(hepsi(), QStringList({"fatura SAT001 600.00 0.00", "nakit SAT001 0.00 600.00", "ana -1 4.0000 500.00",
                                    "tahsilat 600.00 0.00"}));
    EXPECT_EQ(defter("belge_satirlari", "id") + defter("cari_hareketleri", "id") +
                  defter("stok_hareketleri", "id, tarih"),
              kimlikler);

    // Another payment, another warehouse, one line more and one less.
    t = yukle(id);
    t.odemeler = {{.yer = {"dekont", "tl"}, .tutar = 60}};
    t.satirlar << taslak("satis_faturasi", 1, 50).satirlar;
    t.depoSec("sube");
    t.satirlar.removeFirst();
    kaydet(t);
    // The old rows are gone from every ledger, and the money has moved from the till to the bank.
    EXPECT_EQ(hepsi(), QStringList({"fatura SAT001 60.00 0.00", "dekont SAT001 0.00 60.00", "sube -1 1.0000 50.00",
                                    "tl dekont 2026-05-30 60.00 0.00"}));
}

TEST_F(FaturaServisiDeneme, aCorrectionMovesNoMoneyToThePresentAccountOfThePos)
{
    FaturaTaslagi t = taslak("satis_faturasi");
    t.odemeler = {{.yer = {"pos", "pos"}, .tutar = 100}};
    const QString id = kaydet(t);
    ekle("banka_hesaplari", {{"id", "yeni"}, {"banka_adi", "Başka"}, {"tanim", "TL"}});
    // The terminal now pays into another account after 30 days. The money already posted went by
    // the old terms.
    bekle(v.satirGuncelle("banka_poslari", "pos", {{"hesap_id", "yeni"}, {"vade_gun", 30}}));
    t = yukle(id);
    t.odemeler[0].tutar = 200;
    kaydet(t);
    // A new amount alone changes neither account nor value date.
    EXPECT_EQ(banka(), QStringList{"tl pos 2026-06-01 200.00 0.00"});
    t = yukle(id);
    t.tarih = {2026, 6, 1};
    kaydet(t);
    // A new day needs a new value date, and that uses the present 30 days. The account stays the
    // one that was posted to.
    EXPECT_EQ(banka(), QStringList{"tl pos 2026-07-01 200.00 0.00"});
}

TEST_F(FaturaServisiDeneme, whoComesSecondIsTold)
{
    const QString id = kaydet(taslak("satis_faturasi"));
    FaturaTaslagi ilk = yukle(id);
    FaturaTaslagi ikinci = yukle(id);
    ilk.satirlar[0].miktar = 2;
    kaydet(ilk);
    bekle(servis.arsivle(id)); // says nothing about the content
    ikinci.satirlar[0].miktar = 3;
    // The archiving in between must not hide that the content was changed since this draft was
    // loaded.
    EXPECT_TRUE(red(servis.kaydet(ikinci)).startsWith("Bu belge siz düzenlerken değiştirildi."));
    ikinci = yukle(id);
    bekle(servis.sil(id));
    EXPECT_EQ(red(servis.kaydet(ikinci)), "Belge bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(hepsi(), QStringList());
}

TEST_F(FaturaServisiDeneme, aCorrectedQuantityIsDeliveredOnce)
{
    const QString siparis = kaydet(taslak("alinan_siparis"));
    // Two more than ordered are invoiced. What counts as delivered stops at the ordered 10, though
    // the correction to 6 is followed down.
    const QString fatura = cevir(siparis, "satis_faturasi", [](auto &f) { f.satirlar[0].miktar = 12; });
    const auto teslim = [&] { return defter("belge_satirlari", "teslim_miktar").first(); };
    EXPECT_EQ(teslim(), "10.0000"); // no more than was ordered
    FaturaTaslagi t = yukle(fatura);
    t.satirlar[0].miktar = 6;
    kaydet(t);
    EXPECT_EQ(teslim(), "6.0000");
    t = yukle(fatura);
    // The new line is typed by hand and has no tie to the order, so the order gets its whole
    // quantity back and is open again.
    t.satirlar = taslak("satis_faturasi").satirlar; // nothing of the order is left
    kaydet(t);
    EXPECT_EQ(teslim() + ' ' + durum(siparis), "0.0000 2 0");
    cevir(siparis, "satis_faturasi");
    EXPECT_EQ(teslim() + ' ' + durum(siparis), "10.0000 3 0");
}

TEST_F(FaturaServisiDeneme, whatIsInvoicedInOneSumIsInvoiced)
{
    // One line without any tie to the lines of the source, so quantities can't tell whether the
    // source is done; being converted has to be enough.
    const auto tekTutar = [](FaturaTaslagi &f) {
        FaturaSatiri s("manuel", "Tamir bedeli");
        s.fiyat = 1200;
        f.satirlar = {s};
    };
    // Source kind, then the state of the source before and after it is invoiced.
    for (const auto &[tur, once, sonra] : {std::tuple("servis_fisi", "1 0", "1 1"), {"satis_irsaliyesi", " 0", " 1"}}) {
        const QString kaynak = kaydet(taslak(tur));
        const QStringList acik = cari();
        const QString fatura = cevir(kaynak, "satis_faturasi", tekTutar);
        EXPECT_EQ(durum(kaynak), sonra);
        // The second save replaces the line by another untied one. The source must stay invoiced,
        // and the account must not owe twice.
        FaturaTaslagi t = yukle(fatura);
        tekTutar(t); // typed anew
        kaydet(t);
        EXPECT_EQ(durum(kaynak), sonra);
        EXPECT_EQ(cari().size(), 1);
        bekle(servis.sil(fatura));
        EXPECT_EQ(durum(kaynak), once);
        // Whatever the source itself had posted is back once the invoice is gone.
        EXPECT_EQ(cari(), acik);
    }
    const QString teklif = kaydet(taslak("verilen_teklif"));
    cevir(teklif, "alinan_siparis", tekTutar);
    EXPECT_EQ(durum(teklif), "3 0");
}

// What counts as a change of the source is what the invoice is made of. A remark added between
// draft and save is none, unlike the quantity in aSourceThatChangedMeanwhileIsNotConverted.
TEST_F(FaturaServisiDeneme, aWordAddedToTheSourceHoldsNothingUp)
{
    const QString servisFisi = kaydet(taslak("servis_fisi"));
    const FaturaTaslagi fatura = bekle(servis.donusumTaslagi(servisFisi, "satis_faturasi"));
    FaturaTaslagi t = yukle(servisFisi);
    t.ekBilgi["yapilan"] = "Rulman değişti";
    kaydet(t);
    kaydet(fatura);
    EXPECT_EQ(durum(servisFisi), "1 1");
}

// ---------------------------------------------------------------- callers without a screen
TEST_F(FaturaServisiDeneme, theSameIdIsPostedOnce)
{
    FaturaTaslagi t = taslak("satis_faturasi");
    // The caller chooses the id so that it may repeat a call whose outcome it doesn't know. The
    // repetition returns the id and posts nothing, even if the draft differs, as with 99 here, or
    // the invoice has been deleted since.
    t.id = YerelYazici::yeniId();
    EXPECT_EQ(kaydet(t), t.id);
    t.satirlar[0].miktar = 99;
    EXPECT_EQ(kaydet(t), t.id);
    EXPECT_EQ(stok(), QStringList{"ana -1 10.0000 1250.00"});
    bekle(servis.sil(t.id));
    EXPECT_EQ(kaydet(t), t.id);
    EXPECT_EQ(hepsi(), QStringList());
}

TEST_F(FaturaServisiDeneme, twoTabsConvertOneOrderOnce)
{
    const QString siparis = kaydet(taslak("alinan_siparis"));
    const FaturaTaslagi ilk = bekle(servis.donusumTaslagi(siparis, "satis_irsaliyesi"));
    const FaturaTaslagi ikinci = bekle(servis.donusumTaslagi(siparis, "satis_faturasi"));
    kaydet(ilk);
    // Both drafts were made while the order was open. The check has to come again at the save,
    // since the first one has closed the order by then.
    EXPECT_EQ(red(servis.kaydet(ikinci)), "Bu belge kapatılmış veya teslim edilmiş; tekrar dönüştürülemez.");
    EXPECT_EQ(stok().size(), 1);
}

// Else the account would owe for goods that never left.
TEST_F(FaturaServisiDeneme, aSourceThatChangedMeanwhileIsNotConverted)
{
    const QString irsaliye = kaydet(taslak("satis_irsaliyesi"));
    const FaturaTaslagi fatura = bekle(servis.donusumTaslagi(irsaliye, "satis_faturasi"));
    FaturaTaslagi t = yukle(irsaliye);
    t.satirlar[0].miktar = 4;
    kaydet(t);
    EXPECT_EQ(red(servis.kaydet(fatura)),
              "Kaynak belge bu arada değiştirildi. Bu sayfayı kapatıp belgeyi yeniden dönüştürün.");
    bekle(servis.sil(irsaliye));
    // A deleted source is reported in other words than a changed one, and neither leaves a
    // movement behind.
    EXPECT_EQ(red(servis.kaydet(fatura)), "Belge bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(hepsi(), QStringList());
}

TEST_F(FaturaServisiDeneme, aSaveJoinsTheWriteOfItsCaller)
{
    const auto ikisi = [&](bool olur) {
        // olur is copied because the coroutine runs on after ikisi() has returned and its
        // parameter is gone.
        return yaziciSaglayici(kap).islem("Abonelik", [&, olur](IslemKurucu &k) -> Gorev<> {
            co_await servis.kaydet(taslak("satis_faturasi"));
            co_await k.guncelle("cariler", "ali", {{"il", "İzmir"}});
            // Thrown after the invoice was saved: that save has to be undone along with the
            // caller's own change.
            if (!olur)
                throw KuralHatasi("Olmadı.");
        });
    };
    EXPECT_EQ(red(ikisi(false)), "Olmadı.");
    EXPECT_EQ(hepsi(), QStringList());
    bekle(ikisi(true));
    EXPECT_EQ(cari(), QStringList{"fatura SAT001 1500.00 0.00"}); // the number came back
    // One package under the name of the caller, with the invoice in it.
    EXPECT_EQ(bekle(v.oku("SELECT ozet FROM giden_kutusu"))[0].metin("ozet"), "Abonelik");
}

// The caller goes on after a refusal: nothing of the refused document is left, not even its number.
TEST_F(FaturaServisiDeneme, oneOfManyMayBeRefused)
{
    FaturaTaslagi kotu = taslak("satis_faturasi");
    // There is no such till, so the save is refused in the middle of a write that goes on.
    kotu.odemeler = {{.yer = {"nakit", "yok"}, .tutar = 1}};
    QString neden;
    bekle(yaziciSaglayici(kap).islem("Toplu", [&](IslemKurucu &) -> Gorev<> {
        co_await servis.kaydet(taslak("satis_faturasi", 1));
        // The refusal is caught inside the write. The invoices before and after it are kept and
        // numbered SAT001 and SAT002 without a gap.
        try {
            co_await servis.kaydet(kotu);
        } catch (const KuralHatasi &hata) {
            neden = hata.mesaj;
        }
        co_await servis.kaydet(taslak("satis_faturasi", 2));
    }));
    EXPECT_EQ(neden, "Ödemede seçilen kasa bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(cari(), QStringList({"fatura SAT001 150.00 0.00", "fatura SAT002 300.00 0.00"}));
    // Both accepted documents travel in one package, and the refused one isn't in it.
    EXPECT_EQ(bekle(v.oku("SELECT islemler FROM giden_kutusu"))[0].metin("islemler").count("\"belgeler\""), 2);
}

// The window lives on while all of them are written, and a second run changes nothing.
TEST_F(FaturaServisiDeneme, fiveHundredSubscriptionsAreInvoicedInARow)
{
    constexpr int adet = 500;
    ekle("cariler", {{"id", "pasif"}, {"kod", "P"}, {"unvan", "Kapanan"}, {"aktif", 0}});
    QList<std::pair<QString, QString>> abonelikler; // with the id of this month's invoice
    for (int i = 0; i < adet; ++i) {
        // Each invoice has its id before the first run, which is what lets a second run recognise
        // it.
        abonelikler.append({QString("abone%1").arg(i, 3, 10, QChar('0')), YerelYazici::yeniId()});
        ekle("abonelikler", {{"id", abonelikler.last().first},
                             {"cari_id", i == 250 ? "pasif" : "ali"},
                             {"ad", "Bakım"},
                             {"tutar", "100.00"},
                             {"baslangic", "2026-01-01"}});
    }
    // A timer of 0 ms fires whenever the event loop gets its turn. More ticks than invoices mean
    // that the window could have drawn and answered in between.
    int nefes = 0;
    QTimer pencere;
    QObject::connect(&pencere, &QTimer::timeout, [&] { ++nefes; });
    pencere.start(0);

    const auto faturala = [&]() -> Gorev<int> {
        int reddedilen = 0;
        // Fetches enough numbers for the whole run beforehand.
        co_await numaraSaglayici(kap).hazirla("satis_faturasi", adet);
        for (const auto &[abonelik, faturaId] : std::as_const(abonelikler)) {
            const Satir kayit = *co_await v.satirOku("abonelikler", abonelik);
            FaturaTaslagi t("satis_faturasi");
            t.id = faturaId;
            t.cari = *co_await v.satirOku("cariler", kayit.metin("cari_id"));
            t.satirlar << FaturaSatiri("manuel", kayit.metin("ad"));
            t.satirlar[0].fiyat = ond(kayit["tutar"]);
            try {
                // The subscription's month and its invoice are one write. If the invoice is
                // refused for the inactive account, the month isn't marked either, hence 499
                // marked out of 500. What the coroutine needs is captured by value.
                co_await yaziciSaglayici(kap).islem("Abonelik", [this, t, abonelik](IslemKurucu &k) -> Gorev<> {
                    co_await k.guncelle("abonelikler", abonelik, {{"son_donem", "2026-05"}});
                    co_await servis.kaydet(t);
                });
            } catch (const KuralHatasi &) {
                ++reddedilen;
            }
        }
        co_return reddedilen;
    };
    EXPECT_EQ(bekle(faturala()), 1);
    EXPECT_GT(nefes, adet);
    // The first round checks the first run and then runs again; the second round finds the same
    // rows, numbers and packages. The refused account is refused each time, so every run returns
    // 1.
    for (int tur = 0; tur < 2; ++tur) {
        EXPECT_EQ(cari().size(), adet - 1);
        EXPECT_EQ(cari().last(), "fatura SAT499 120.00 0.00");
        EXPECT_EQ(defter("abonelikler", "COUNT(*), SUM(son_donem = '2026-05')"), QStringList{"500 499"});
        EXPECT_EQ(paketler(), adet - 1);
        EXPECT_EQ(bekle(faturala()), 1);
    }
    const FaturaTaslagi basilacak = yukle(abonelikler.last().second);
    EXPECT_EQ(basilacak.belgeNo, "SAT499");
    EXPECT_EQ(basilacak.satirlar[0].ad, "Bakım");
    EXPECT_EQ(basilacak.toplam().odenecek, Ondalik(120));
}

// ---------------------------------------------------------------- what was deleted or changed meanwhile
TEST_F(FaturaServisiDeneme, aConversionOfWhatHasChangedMeanwhileIsRefused)
{
    const QString irsaliye = kaydet(taslak("satis_irsaliyesi"));
    const FaturaTaslagi fatura = bekle(servis.donusumTaslagi(irsaliye, "satis_faturasi"));
    FaturaTaslagi t = yukle(irsaliye);
    t.satirlar[0].miktar = 4; // no more than these have moved
    kaydet(t);
    // The draft still says 10, but 4 have moved. Saving it would make the account owe for 6 pieces
    // that no stock movement covers.
    EXPECT_EQ(red(servis.kaydet(fatura)),
              "Kaynak belge bu arada değiştirildi. Bu sayfayı kapatıp belgeyi yeniden dönüştürün.");
    EXPECT_EQ(hepsi(), QStringList({"irsaliye SAT001 600.00 0.00", "ana -1 4.0000 500.00"}));
    // A draft made anew from the corrected note goes through, with 4 × 125 plus VAT.
    cevir(irsaliye, "satis_faturasi");
    EXPECT_EQ(cari(), QStringList{"fatura SAT001 600.00 0.00"});
}

TEST_F(FaturaServisiDeneme, moneyGoesToNoPlaceThatIsGone)
{
    FaturaTaslagi t = taslak("satis_faturasi");
    t.odemeler = {{.yer = {"nakit", "kasa"}, .tutar = 100}, {.yer = {"pos", "pos"}, .tutar = 50}};
    const QString id = kaydet(t);
    const QStringList once = hepsi();
    const auto sil = [&](const char *tablo, const char *id) { bekle(v.satirGuncelle(tablo, id, {{"silindi", 1}})); };
    sil("kasalar", "kasa");
    // The draft has no id, so this is a further invoice and not a correction. The till comes
    // first; the cash payment is then taken out so that the terminal is checked.
    EXPECT_EQ(red(servis.kaydet(t)), "Ödemede seçilen kasa bulunamadı; bu arada silinmiş olabilir.");
    t.odemeler.removeFirst();
    sil("banka_poslari", "pos");
    EXPECT_EQ(red(servis.kaydet(t)), "Ödemede seçilen POS bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(hepsi(), once);

    // The first invoice already has its money in the deleted till. Its correction must stay
    // possible, or it could no longer be changed at all.
    t = yukle(id); // what it was paid with before stays
    t.odemeler[0].tutar = 110;
    kaydet(t);
    EXPECT_EQ(kasa(), QStringList{"tahsilat 110.00 0.00"});
}

// Another device has corrected the order before it heard of the invoice.
TEST_F(FaturaServisiDeneme, anOrderOpensAgainThoughItsLineIsGone)
{
    const QString siparis = kaydet(taslak("alinan_siparis"));
    const QString fatura = cevir(siparis, "satis_faturasi");
    // Marks the line as deleted in the table without going through the service, so the order's
    // status stays as the invoice left it. Deleting the invoice then finds no line to take the
    // quantity back from and must reopen the order anyway.
    bekle(v.satirGuncelle("belge_satirlari", yukle(siparis).satirlar[0].anahtar, {{"silindi", 1}}));
    bekle(servis.sil(fatura));
    EXPECT_EQ(durum(siparis), "2 0");
}

// ---------------------------------------------------------------- other kinds
TEST_F(FaturaServisiDeneme, eachKindPostsItsSide)
{
    FaturaTaslagi t = taslak("alis_faturasi", 2, 10);
    t.dovizKod = "EUR";
    t.dovizSatis = 40;
    t.satirlar[0].tevkifatOrani = 50;
    kaydet(t);
    // 20 euro plus 4 VAT, of which half is withheld, leaves 22.00 owed to the supplier, times 40
    // is 880.00. The stock takes the price without VAT in both currencies, and the purchase counts
    // towards the cost.
    EXPECT_EQ(defter("cari_hareketleri", "alacak, doviz_kod, doviz_alacak"), QStringList{"880.00 EUR 22.00"});
    EXPECT_EQ(defter("stok_hareketleri", "yon, maliyete_ekle, birim_fiyat, doviz_fiyat"),
              QStringList{"1 1 400.000000 10.000000"});

    t = taslak("mustahsil_makbuzu", 10, 100);
    t.kesintiler = {2, 1};
    const QString makbuz = kaydet(t);
    // 1000 less 2 % and 1 %. The receipt has no VAT, although the draft doesn't set the rate to 0.
    EXPECT_EQ(cari().last(), "fatura MUS001 0.00 970.00");
    EXPECT_EQ(satir("belgeler", makbuz).metin("kdv_toplam"), "0.00");

    t = taslak("servis_fisi");
    t.ekBilgi = {{"seri_no", "A1"}};
    const QString fis = kaydet(t);
    t = yukle(fis);
    // Emptying a field must reach the database; an empty value must not be taken for one that
    // wasn't touched.
    t.ekBilgi["seri_no"].clear();
    kaydet(t);
    EXPECT_EQ(yukle(fis).ekBilgi.value("seri_no"), "");
    // Another module keeps its data in the same column. A save by this service must leave what it
    // doesn't know exactly as it was.
    bekle(v.satirGuncelle("belgeler", fis, {{"ek_bilgi", R"({"magaza":{"no":5}})"}})); // not of this module
    kaydet(yukle(fis));
    EXPECT_EQ(satir("belgeler", fis).metin("ek_bilgi"), R"({"magaza":{"no":5}})");
    const QString fatura = cevir(fis, "satis_faturasi");
    EXPECT_EQ(durum(fis), "1 1");
    bekle(servis.sil(fatura));
    EXPECT_EQ(durum(fis), "1 0");
}

// Whatever has more places than are stored, such as a price that a marketplace divided, adds up to what is read back.
TEST_F(FaturaServisiDeneme, totalsAreThoseOfTheStoredPrices)
{
    // 1.23456789, used as price, discount, rate and deduction. The quantity of 123456 enlarges
    // what is lost in rounding until it shows in the total.
    const Ondalik uzun = Ondalik::basamakli(123456789, 8);
    FaturaTaslagi satis = taslak("satis_faturasi", 123456, uzun);
    satis.satirlar[0].iskonto = uzun;
    satis.dovizKod = "EUR";
    satis.dovizSatis = uzun;
    FaturaTaslagi makbuz = taslak("mustahsil_makbuzu", 123456, uzun);
    makbuz.kesintiler = {uzun, uzun};
    for (const FaturaTaslagi &t : {satis, makbuz}) {
        const QString id = kaydet(t);
        // The total has to be calculated from the values as they are stored. Otherwise loading
        // gives another sum, and saving an untouched document would write a change.
        EXPECT_EQ(satir("belgeler", id).metin("odenecek"), yukle(id).toplam().odenecek.m(2));
        const int once = paketler();
        kaydet(yukle(id));
        EXPECT_EQ(paketler(), once);
    }
}

// ---------------------------------------------------------------- refusals
TEST_F(FaturaServisiDeneme, refusesWhatIsWrongAndWritesNothing)
{
    const auto odeme = [](FaturaOdemesi o) { return [o](FaturaTaslagi &t) { t.odemeler = {o}; }; };
    // Each entry spoils one thing in a valid draft, mostly just beyond the limit: 101 lines, five
    // decimals, 100.01 %, or 1501 paid on 1500.00. The messages are compared word for word, since
    // the user reads them.
    const std::pair<std::function<void(FaturaTaslagi &)>, const char *> durumlar[] = {
        {[](auto &t) { t.cari = {}; }, "Faturada cari seçilmelidir."},
        {[](auto &t) { t.satirlar.clear(); }, "Faturada en az bir satır olmalıdır."},
        {[](auto &t) { t.satirlar.resize(101, FaturaSatiri(t.satirlar[0])); }, "Faturada en çok 100 satır olabilir."},
        {[](auto &t) { t.satirlar[0].miktar = Ondalik::basamakli(123456, 5); },
         "1. satır: miktar sıfırdan büyük olmalı ve en çok 4 ondalık içermelidir."},
        {[](auto &t) { t.satirlar[0].iskonto = Ondalik::basamakli(10001, 2); },
         "1. satır: iskonto oranı 0–100 arasında olmalıdır."},
        {[](auto &t) { t.satirlar[0].fiyat = 0; },
         "Satış Faturası tutarı sıfırdan büyük olmalıdır (satır fiyatlarını kontrol edin)."},
        {[](auto &t) { t.satirlar[0].stokId = "yok"; }, "1. satır: stok kartı bulunamadı; bu arada silinmiş olabilir."},
        {[](auto &t) { t.dovizKod = "EUR"; }, "Dövizli faturada döviz kuru girilmelidir."},
        {odeme({.yer = {"nakit"}, .tutar = 1}), "Nakit ödemede kasa seçilmelidir."},
        {odeme({.yer = {"nakit", "kasa"}, .tutar = 1501}), "Ödeme toplamı fatura genel toplamını aşamaz."},
        {odeme({.yer = {"kredi_karti", "k"}, .tutar = 1}), "Geçersiz ödeme türü."},
        {odeme({.yer = {"dekont", "eur"}, .tutar = 1}), "TL işlem döviz hesabına yazılamaz."},
    };
    for (const auto &[boz, mesaj] : durumlar) {
        FaturaTaslagi t = taslak("satis_faturasi");
        boz(t);
        EXPECT_EQ(red(servis.kaydet(t)), mesaj);
    }
    FaturaTaslagi t = taslak("mustahsil_makbuzu");
    t.kesintiler.stopaj = -1;
    EXPECT_EQ(red(servis.kaydet(t)), "Kesinti oranları negatif olamaz.");
    t = taslak("satis_faturasi");
    // The draft holds the account as it was while active. The save has to ask the database and not
    // this copy.
    bekle(v.satirGuncelle("cariler", "ali", {{"aktif", 0}})); // on another device
    EXPECT_EQ(red(servis.kaydet(t)), "Pasif cariye belge kesilemez. Önce cariyi aktife alın.");
    // None of the refusals above left a document or a movement.
    EXPECT_EQ(defter("belgeler", "id") + hepsi(), QStringList());
}

TEST_F(FaturaServisiDeneme, theDiskMayFailAnywhere)
{
    FaturaTaslagi t = taslak("satis_faturasi");
    t.odemeler = {{.yer = {"nakit", "kasa"}, .tutar = 100}};
    // The nth piece of database work fails, for n = 0, 1, 2 and so on, until a save gets through
    // before its turn comes. So each point of the save fails once.
    for (int n = 0;; ++n) {
        t.id = YerelYazici::yeniId();
        v.bozulacakIs = n;
        bool oldu = true;
        try {
            kaydet(t);
        } catch (const VeritabaniHatasi &) {
            oldu = false;
        }
        // Switched off before the ledgers are read, so that the fault can't strike the check
        // itself.
        v.bozulacakIs = -1;
        // Complete means four rows: debt and payment on the account, one stock and one till
        // movement, together with one package. Anything between 0 and 4 would be half an invoice.
        ASSERT_EQ(hepsi().size(), oldu ? 4 : 0) << n;
        ASSERT_EQ(paketler(), int(oldu)) << n;
        if (oldu)
            break;
    }
}

TEST_F(FaturaServisiDeneme, eachChangeIsWholeOrAbsentWhereverTheDiskFails)
{
    const QString siparis = kaydet(taslak("alinan_siparis"));
    QString fatura;
    // Each change builds on the one before: convert, correct, delete. They load their draft
    // themselves, so that a repeated attempt starts from what is stored. fatura is assigned when
    // the first one has succeeded.
    const std::function<Gorev<>()> degisiklikler[] = {
        [&]() -> Gorev<> {
            FaturaTaslagi t = co_await servis.donusumTaslagi(siparis, "satis_faturasi");
            t.odemeler = {{.yer = {"nakit", "kasa"}, .tutar = 100}};
            fatura = co_await servis.kaydet(t);
        },
        [&]() -> Gorev<> {
            FaturaTaslagi t = co_await servis.yukle(fatura);
            t.satirlar[0].miktar = 3;
            t.satirlar << taslak("satis_faturasi", 1, 7).satirlar;
            t.odemeler = {{.yer = {"dekont", "tl"}, .tutar = 5}};
            co_await servis.kaydet(t);
        },
        [&] { return servis.sil(fatura); },
    };
    const auto defterler = [&] {
        // The used numbers and the packages belong to the comparison, as a failed change must not
        // use up a number either. TOTAL gives 0 for an empty table where SUM gives null, which
        // would make the whole text null.
        const Satir sayac = bekle(v.oku("SELECT (SELECT TOTAL(son_kullanilan) FROM yerel_numara_bloklari) || ' ' ||"
                                        " (SELECT COUNT(*) FROM giden_kutusu)"))[0];
        return hepsi() + defter("belgeler", "*") + defter("belge_satirlari", "*") + QStringList{sayac[0].toString()};
    };
    for (const auto &degistir : degisiklikler) {
        const QStringList once = defterler();
        herAdimdaBozarak([&] { bekle(degistir()); }, defterler);
        // Makes sure that the change did take place in the end; otherwise the comparison would
        // also hold for one that does nothing.
        EXPECT_NE(defterler(), once);
    }
    EXPECT_EQ(hepsi(), QStringList());
    EXPECT_EQ(durum(siparis), "2 0");
}

// Whoever adds a kind of invoice or a way to pay is told here: SQLite uses these indexes only for queries that name the
// same kinds, and without them the home page adds up every document and movement.
TEST(BelgeTurleri, areThoseOfTheIndexesThatTheyAreFoundBy)
{
    for (const QByteArray &turler : std::initializer_list<QByteArray>{"tur IN " + turListesi(ciroTuru),
                                                                      "tur IN " + turListesi(satisTuru),
                                                                      "islem_turu IN " + paraTurleri()}) {
        const QByteArray kosul = " WHERE " + turler;
        // Compares the text at the end of the index definitions, so the kinds must stand there in
        // the same order and spelling as in the queries.
        EXPECT_TRUE(std::ranges::any_of(sema::hizDizinleri(), [&](const auto &d) { return d.endsWith(kosul); }))
            << kosul.toStdString();
    }
}
