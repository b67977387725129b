/*
 * Lets two devices of one company change the same records, often while the service is stopped, and
 * checks what is left once both have synchronised. A test brings both to the same state, makes the
 * competing changes, synchronises, and then counts what was refused and reads what the service
 * holds. The fixture keeps one payment as a template which the tests adjust and save again, so its
 * fields carry over from one step to the next.
 */
#include "moduller/aktarim/aktarim_denemesi.h"
#include "moduller/iki_cihazli.h"

#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/fatura/fatura_servisi.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

namespace {

// Two tills of one company that correct or delete the same collection without knowing of each other.
class IkiKasiyer : public IkiCihazli {
protected:
    // The template points at an account and a cash box that the first device already holds. A
    // lookup that finds no row would break on first().
    IkiKasiyer()
    {
        const auto ilkId = [this](const char *sql) { return bekle(a.vt().oku(sql)).first().metin("id"); };
        islem = {.cariId = ilkId("SELECT id FROM cariler WHERE silindi = 0"),
                 .yer = {"nakit", ilkId("SELECT id FROM kasalar WHERE silindi = 0")},
                 .tarih = QDate::currentDate(),
                 .tutar = 100};
        hesap = ilkId("SELECT id FROM banka_hesaplari WHERE silindi = 0 AND doviz_kod = 'TRY'");
    }

    static CariServisi &cari(Cihaz &c) { return cariServisiSaglayici(c.kap()); }
    // Looks in the device's own database by evrakNo, so the movement must have reached that device
    // before this is called.
    Satir hareket(Cihaz &c) // the newest one
    {
        return bekle(c.vt().oku("SELECT * FROM cari_hareketleri WHERE evrak_no = ?", {evrakNo})).first();
    }
    void yeniTahsilat()
    {
        // A fresh number for each payment keeps the rows of earlier cases out of hareket and
        // defter, which both search by it.
        islem.evrakNo = evrakNo = u"T-%1"_s.arg(++sayac);
        bekle(cari(a).islemKaydet(islem));
        ASSERT_TRUE(a.esitle() && b.esitle());
    }
    void yap(Cihaz &c, const QString &ne)
    {
        const Satir h = hareket(c);
        // Starts from the template and not from the stored row, like a form filled in before the
        // other's change arrived. After "tutar" has set 150, a "dekont" therefore brings the
        // amount back to 100.
        CariIslem yeni = islem;
        if (ne == "sil")
            return bekle(cari(c).islemSil(h));
        if (ne == "tutar")
            yeni.tutar = 150;
        else
            yeni.yer = {ne, hesap};
        // Passing the bag_id of the stored movement makes this a correction of it rather than a
        // second payment.
        bekle(cari(c).islemKaydet(yeni, h.metin("bag_id")));
    }
    // What the account, the cash boxes and the banks say of it at the service.
    QStringList defter()
    {
        QStringList sonuc;
        for (const char *sql : {"SELECT alacak FROM cari_hareketleri", "SELECT giris FROM kasa_hareketleri",
                                "SELECT borc FROM banka_hareketleri"}) {
            QStringList tutarlar;
            for (const Satir &s : servis.oku(QByteArray(sql) + " WHERE evrak_no = ? AND silindi = 0", {evrakNo}))
                tutarlar << s[0].toString();
            // Joined with '+', a payment booked twice would read "100.00+100.00", and one that is
            // gone gives an empty text.
            sonuc << tutarlar.join('+');
        }
        return sonuc;
    }

    CariIslem islem;
    QString hesap;
    QString evrakNo;
    int sayac = 0;
};

} // namespace

TEST_F(IkiKasiyer, whoeverComesSecondIsToldAndNothingIsMixed)
{
    // The expected books are those of the first change alone. With "tutar" then "dekont", cash
    // shows 150.00 and the bank stays empty; a mixture would show the new amount in the bank.
    const struct {
        const char *ilk;
        const char *ikinci;
        QStringList defter; // account, cash, bank
    } durumlar[] = {
        {"tutar", "dekont", {"150.00", "150.00", ""}},
        {"dekont", "tutar", {"100.00", "", "100.00"}},
        {"dekont", "dekont", {"100.00", "", "100.00"}},
        {"dekont", "sil", {"100.00", "", "100.00"}},
        {"sil", "dekont", {"", "", ""}},
    };
    for (const auto &[ilk, ikinci, beklenen] : durumlar) {
        SCOPED_TRACE(std::string(ilk) + ", " + ikinci);
        yeniTahsilat();
        yap(a, ilk);
        yap(b, ikinci);
        // The order matters: the left side runs first, so the first device's change reaches the
        // service before the second one's.
        ASSERT_TRUE(a.esitle() && b.esitle());
        EXPECT_EQ(defter(), beklenen);

        const Satirlar reddedilen = bekle(b.vt().oku("SELECT sira FROM giden_kutusu WHERE durum = 'hata'"));
        // The refused change stays in the outbox until it is given up. Only after that can the
        // device be compared with the service.
        for (const Satir &s : reddedilen)
            bekle(b.motor().vazgec(s.sayi("sira")));
        // Two equal changes may pass without a refusal, because their outcome is the same.
        EXPECT_TRUE(reddedilen.size() == 1 || ilk == std::string(ikinci));
        for (Cihaz *c : {&a, &b}) {
            EXPECT_TRUE(c->esitle());
            EXPECT_EQ(farklar(c->vt(), servis), QStringList());
        }
    }

    islem.evrakNo = evrakNo = {}; // entered without a network, and corrected before it has a number
    servis.dur();
    bekle(cari(a).islemKaydet(islem));
    // The number is read back from the newest local row, since yap finds the movement by evrakNo.
    evrakNo =
        bekle(a.vt().oku("SELECT evrak_no FROM cari_hareketleri ORDER BY rowid DESC LIMIT 1"))[0].metin("evrak_no");
    // Both corrections wait behind the entry they correct and must go through in that order
    // without an error.
    yap(a, "tutar");
    yap(a, "dekont");
    servis.basla();
    EXPECT_TRUE(a.esitle() && b.esitle());
    EXPECT_EQ(a.motor().durum.deger().hatali, 0);
    EXPECT_EQ(farklar(a.vt(), servis), QStringList());

    yeniTahsilat(); // two deletions are one
    yap(a, "sil");
    yap(b, "sil");
    EXPECT_TRUE(a.esitle() && b.esitle());
    EXPECT_EQ(defter(), (QStringList{"", "", ""}));
    EXPECT_EQ(b.motor().durum.deger().hatali, 0);
}

// Both give a new customer the same code, and take money from him.
TEST_F(IkiKasiyer, aNewAccountArrivesWithItsMoneyThoughItsCodeIsTaken)
{
    // With the service stopped, neither device can learn that the other has taken the code.
    servis.dur();
    QStringList idler;
    for (Cihaz *c : {&a, &b}) {
        idler << bekle(cari(*c).kartKaydet({{"kod", "KASAP"}, {"unvan", c == &a ? "Ali" : "Veli"}, {"aktif", 1}}));
        islem.cariId = idler.last();
        bekle(cari(*c).islemKaydet(islem));
    }
    EXPECT_EQ(siraylaEsitle(), 0);
    EXPECT_EQ(b.okunanlar().size(), 1);
    // The first to arrive keeps the code. The second account keeps its id and name and gets a code
    // beginning with "CR", so the payment that refers to its id still fits.
    EXPECT_EQ(bekle(a.vt().satirOku("cariler", idler[0]))->metin("kod"), "KASAP");
    const Satir veli = *bekle(a.vt().satirOku("cariler", idler[1]));
    EXPECT_EQ(veli.metin("unvan"), "Veli");
    EXPECT_TRUE(veli.metin("kod").startsWith("CR")) << veli.metin("kod").toStdString();

    // Here that code is an older customer's, whose card both have changed.
    const auto eskiyiDegistir = [&](Cihaz &c, const Alanlar &alanlar) {
        // The card is read from the device's own database, so each change builds on what that
        // device knows.
        bekle(cari(c).kartKaydet(alanlar, *bekle(c.vt().satirOku("cariler", idler[0]))));
    };
    servis.dur();
    eskiyiDegistir(a, {{"kod", "MANAV"}, {"unvan", "Ali Manav"}});
    // Both devices rename the same card, which leaves one change for the user to decide. The new
    // account saved next wants the code that the first device has just given to the old one, and
    // must arrive all the same.
    eskiyiDegistir(b, {{"unvan", "Ali Kasap"}});
    const QString yeni = bekle(cari(b).kartKaydet({{"kod", "MANAV"}, {"unvan", "Can"}, {"aktif", 1}}));
    EXPECT_EQ(siraylaEsitle(), 1);
    EXPECT_TRUE(bekle(a.vt().satirOku("cariler", yeni)));
}

TEST_F(IkiKasiyer, anAccountThatBothBringInFromAFileOwesOnce)
{
    servis.dur();
    for (Cihaz *c : {&a, &b}) {
        AktarimServisi &aktarim = aktarimServisiSaglayici(c->kap());
        const Tablo dosya = aktarimTablosu({"Kod|Ünvan|Bakiye", "KASAP|Ali Kasap|100"});
        // The summary is prepared and carried out on the same device, before it knows of the
        // other's import.
        const auto ozet = std::make_shared<AktarimOzeti>(bekle(aktarim.cariHazirla(dosya)));
        EXPECT_EQ(bekle(aktarim.cariAktar(ozet, QDate::currentDate())), 1);
    }
    // The second import is refused once, so the opening balance of 100 is booked one time and not
    // doubled.
    EXPECT_EQ(siraylaEsitle(), 1);
    EXPECT_EQ(servis.oku("SELECT 1 FROM cari_hareketleri WHERE islem_turu = 'acilis' AND borc = '100.00'").size(), 1);
}

// Both have the form open on one invoice of 500.
TEST_F(IkiKasiyer, whatIsPaidForAnInvoiceIsEnteredOnce)
{
    FaturaTaslagi t;
    t.satirlar = {FaturaSatiri(u"manuel"_s, u"Nakliye"_s)};
    t.satirlar[0].fiyat = 500;
    // A second payment is accepted when both together stay within 500: 200 + 300 fits exactly and
    // 200 + 200 leaves 100, while 200 + 500 and 500 + 500 do not fit.
    const struct {
        int ilk;
        int ikinci;
        bool agli; // the second one hears of the first before he saves
        int kabul; // of his
    } durumlar[] = {
        {500, 500, true, 0}, {200, 500, true, 0},  {200, 300, true, 1},
        {200, 200, true, 1}, {500, 500, false, 0}, {200, 300, false, 1},
    };
    for (const auto &[ilk, ikinci, agli, kabul] : durumlar) {
        SCOPED_TRACE(std::to_string(ilk) + ", " + std::to_string(ikinci) + (agli ? "" : " without a network"));
        // A new account for each case, so that the count at the end sees the payments of this case
        // only.
        islem.cariId = bekle(cari(a).kartKaydet({{u"unvan"_s, u"Deniz Manav"_s}, {u"aktif"_s, 1}}));
        t.cari = *bekle(a.vt().satirOku(u"cariler"_s, islem.cariId));
        islem.faturaId = bekle(faturaServisiSaglayici(a.kap()).kaydet(t));
        // Stays at 500 for both payments, as on a form opened before either was made.
        islem.faturaKalani = 500;
        ASSERT_TRUE(a.esitle() && b.esitle());
        const auto ode = [&](Cihaz &c, int tutar) {
            islem.tutar = tutar;
            bekle(cari(c).islemKaydet(islem));
        };
        // Stopped only now, because both devices need the invoice before they pay for it.
        if (!agli)
            servis.dur();
        ode(a, ilk);
        if (agli) {
            ASSERT_TRUE(a.esitle() && b.esitle());
            if (kabul)
                ode(b, ikinci);
            else
                EXPECT_THROW(ode(b, ikinci), KuralHatasi);
            ASSERT_TRUE(b.esitle());
        } else {
            // Here the device cannot know better and saves the payment; the refusal comes when it
            // is sent.
            ode(b, ikinci);
            EXPECT_EQ(siraylaEsitle(), 1 - kabul);
        }
        // The invoice stands on the debit side, so the condition on alacak leaves just the
        // payments: the first, plus the second if it was accepted.
        EXPECT_EQ(servis
                      .oku("SELECT id FROM cari_hareketleri WHERE cari_id = ? AND alacak <> '0.00' AND silindi = 0",
                           {islem.cariId})
                      .size(),
                  1 + kabul);
    }
}

TEST_F(IkiKasiyer, whatADeletedAccountOwesStaysInView)
{
    islem.cariId = bekle(cari(a).kartKaydet({{u"unvan"_s, u"Deniz Manav"_s}, {u"aktif"_s, 1}}));
    ASSERT_TRUE(a.esitle() && b.esitle());
    bekle(cari(a).sil(*bekle(a.vt().satirOku(u"cariler"_s, islem.cariId))));
    // The second device has not heard of the deletion yet, so it still takes the payment.
    bekle(cari(b).islemKaydet(islem));
    // The first device synchronises twice: once to send the deletion, and again to fetch the
    // payment that the second one sent after it.
    ASSERT_TRUE(a.esitle() && b.esitle() && a.esitle());

    // Gives an empty text when the account is not in the list, otherwise its name, its active flag
    // and its balance.
    const auto gorunen = [this](Cihaz &c) {
        const Satir kart = cariBul(c.kap(), islem.cariId);
        return kart.bos() ? QString() : cariAdi(kart) + u' ' + kart.metin("aktif") + u' ' + cariBakiye(kart).m(2);
    };
    for (Cihaz *c : {&a, &b})
        EXPECT_TRUE(olunca([&] { return gorunen(*c) == "Deniz Manav (silindi) 0 -100.00"; }));
    // Turns the template round into a payment to the customer: -100 + 100 = 0, and a deleted
    // account that is even leaves the list.
    islem.tahsilat = false;
    const QString iade = bekle(cari(a).islemKaydet(islem)); // he gets it back
    EXPECT_TRUE(olunca([&] { return gorunen(a).isEmpty(); }));
    bekle(cari(a).islemSil(*bekle(a.vt().satirOku(u"cari_hareketleri"_s, iade))));
    bekle(cari(a).islemSil(
        bekle(a.vt().oku("SELECT * FROM cari_hareketleri WHERE cari_id = ?", {islem.cariId})).first()));
    EXPECT_TRUE(olunca([&] { return gorunen(a).isEmpty(); }));
}

TEST_F(IkiKasiyer, aQuotationBecomesOneOrder)
{
    const auto fatura = [](Cihaz &c) -> FaturaServisi & { return faturaServisiSaglayici(c.kap()); };
    FaturaTaslagi t(u"verilen_teklif"_s);
    t.cari = *bekle(a.vt().satirOku(u"cariler"_s, islem.cariId));
    t.satirlar = {FaturaSatiri(u"manuel"_s, u"Nakliye"_s)};
    t.satirlar[0].fiyat = 100;
    const QString teklif = bekle(fatura(a).kaydet(t));
    ASSERT_TRUE(a.esitle() && b.esitle());
    const auto siparisYap = [&](Cihaz &c) {
        bekle(fatura(c).kaydet(bekle(fatura(c).donusumTaslagi(teklif, u"alinan_siparis"_s))));
    };
    // Stopped so that nothing is exchanged between the steps except where the test asks for it.
    for (Cihaz *c : {&a, &b})
        c->motor().durdur();
    siparisYap(a);
    ASSERT_TRUE(a.esitle());
    // The order comes in, but not what has become of the quotation: a change of that waits here.
    servis.kusurVer("senkron/gonder", Kusur::ulasmaz, 100);
    bekle(fatura(b).arsivle(teklif, true));
    // Sending fails, so the archiving stays in the outbox and the quotation on this device still
    // looks unconverted. Without that, the second order below could not be made from it.
    EXPECT_FALSE(b.esitle());
    b.motor().durdur();
    siparisYap(b);
    servis.kusurlariSil();
    servis.dur();
    // The second order is refused, and the service is left with one.
    EXPECT_EQ(siraylaEsitle(), 1);
    EXPECT_EQ(servis.oku("SELECT id FROM belgeler WHERE tur = 'alinan_siparis' AND silindi = 0").size(), 1);
}

// Both invoice one order. The second invoice gives way by itself only when it moves the same money and goods.
TEST_F(IkiKasiyer, anInvoiceGivesWayToTheSameOneOnly)
{
    const auto fatura = [](Cihaz &c) -> FaturaServisi & { return faturaServisiSaglayici(c.kap()); };
    // Two rows of each kind are needed, because the cases below switch to the second one.
    const Satirlar cariler = bekle(a.vt().oku("SELECT * FROM cariler WHERE silindi = 0 AND doviz_kullan = 0 LIMIT 2"));
    const Satirlar stoklar = bekle(a.vt().oku("SELECT * FROM stoklar WHERE silindi = 0 LIMIT 2"));
    const Satirlar depolar = bekle(a.vt().oku("SELECT * FROM depolar WHERE silindi = 0 LIMIT 2"));
    FaturaTaslagi siparis(u"alinan_siparis"_s);
    siparis.cari = cariler[0];
    siparis.tarih = QDate::currentDate();
    siparis.satirlar = {FaturaSatiri(u"stok"_s, stoklar[0].metin("ad"))};
    siparis.satirlar[0].stokId = stoklar[0].metin("id");
    siparis.satirlar[0].miktar = 1;
    siparis.satirlar[0].fiyat = 100;
    const struct {
        const char *ad;
        std::function<void(FaturaTaslagi &)> ikinci;
        int reddedilen; // that the user has to decide on
    } durumlar[] = {
        {"the same", [](FaturaTaslagi &) {}, 0},
        {"to another customer", [&](FaturaTaslagi &f) { f.cari = cariler[1]; }, 1},
        {"of other goods", [&](FaturaTaslagi &f) { f.satirlar[0].stokId = stoklar[1].metin("id"); }, 1},
        {"from another warehouse", [&](FaturaTaslagi &f) { f.depoSec(depolar[1].metin("id")); }, 1},
    };
    for (const auto &[ad, ikinci, reddedilen] : durumlar) {
        SCOPED_TRACE(ad);
        // Saved anew for each case, so that an order invoiced in one case does not affect the
        // next.
        const QString kaynak = bekle(fatura(a).kaydet(siparis));
        ASSERT_TRUE(a.esitle() && b.esitle());
        servis.dur();
        for (Cihaz *c : {&a, &b}) {
            FaturaTaslagi f = bekle(fatura(*c).donusumTaslagi(kaynak, u"satis_faturasi"_s));
            // Date and warehouse are set alike on both devices, so the drafts differ in nothing
            // but what ikinci changes.
            f.tarih = siparis.tarih;
            f.depoSec(depolar[0].metin("id"));
            if (c == &b)
                ikinci(f);
            bekle(fatura(*c).kaydet(f));
        }
        EXPECT_EQ(siraylaEsitle(), reddedilen);
    }
}

TEST_F(IkiKasiyer, aDispatchNoteOfALockedPeriodIsOwedOnceWhoeverInvoicesIt)
{
    const auto fatura = [](Cihaz &c) -> FaturaServisi & { return faturaServisiSaglayici(c.kap()); };
    const QDate bugun = QDate::currentDate();
    FaturaTaslagi t(u"satis_irsaliyesi"_s);
    t.cari = *bekle(a.vt().satirOku(u"cariler"_s, islem.cariId));
    t.tarih = bugun.addDays(-10);
    t.satirlar = {FaturaSatiri(u"manuel"_s, u"Nakliye"_s)};
    t.satirlar[0].miktar = 1;
    t.satirlar[0].fiyat = 100;
    t.satirlar[0].kdv = 20;
    const QString irsaliye = bekle(fatura(a).kaydet(t));
    // The note has to reach the service before the lock is set, as its date, ten days back, then
    // lies in the locked period. The invoices, dated today and yesterday, lie outside it.
    ASSERT_TRUE(a.esitle());
    servis.ayarla("donem_kilit_tarihi", Bicim::sunucuTarih(bugun.addDays(-5)));
    ASSERT_TRUE(a.esitle() && b.esitle());
    // Follows the note's fatura_id to its invoice and nets debit against credit over both, so a
    // debt booked on each would read 240.00. TOTAL gives 0.0 and not null when no row matches.
    const auto borc = [&] { // of the note and its invoices
        return servis
            .oku("SELECT printf('%.2f', TOTAL(borc) - TOTAL(alacak)) FROM cari_hareketleri WHERE silindi = 0 AND"
                 " kaynak_id IN (SELECT id FROM belgeler WHERE id = ?1 OR id = (SELECT fatura_id FROM belgeler"
                 " WHERE id = ?1))",
                 {irsaliye})
            .first()[0]
            .toString();
    };
    servis.dur();
    QString id;
    for (Cihaz *c : {&a, &b}) {
        FaturaTaslagi f = bekle(fatura(*c).donusumTaslagi(irsaliye, u"satis_faturasi"_s));
        // The dates differ on purpose: the two invoices must still count as the same one.
        f.tarih = c == &a ? bugun : bugun.addDays(-1);
        // Overwritten by the second device, yet used below to delete on both, which works because
        // both invoices have the same id.
        id = bekle(fatura(*c).kaydet(f));
    }
    EXPECT_EQ(siraylaEsitle(), 0); // both have made the same one
    EXPECT_EQ(borc(), "120.00");
    servis.dur();
    for (Cihaz *c : {&a, &b})
        bekle(fatura(*c).sil(id));
    EXPECT_EQ(siraylaEsitle(), 0);
    // Without its invoice the note is owed again: 100 plus 20 percent tax, once, although both
    // devices deleted.
    EXPECT_EQ(borc(), "120.00");
}
