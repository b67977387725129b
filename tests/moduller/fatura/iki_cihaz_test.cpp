/*
 * Plays out conflicts between two desks, a and b, that share one server, and checks what remains
 * once both have synchronised. A case usually creates a document on a and synchronises both desks,
 * stops the server, lets them work on their own copies, and then compares the number from
 * siraylaEsitle with the expected one. The fixtures wrap the invoice and subscription services so
 * that a step takes the desk it happens on. Loops reuse one fixture, so rows of earlier passes
 * remain, and later passes rely on siraylaEsitle leaving the server running.
 */
#include "moduller/iki_cihazli.h"

#include "moduller/fatura/fatura_servisi.h"
#include "moduller/taksit/abonelik_servisi.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

namespace {

// Two desks of one company. What one of them changes, the other continues as it knows it.
class IkiFaturaci : public IkiCihazli {
protected:
    // The tests index these lists directly, so the database of a must already hold at least two
    // matching customers and two stock items. The customers are plain ones without foreign
    // currency, and cariler[1] serves as the other customer.
    IkiFaturaci()
    {
        cariler = bekle(a.vt().oku("SELECT * FROM cariler WHERE silindi = 0 AND doviz_kullan = 0 AND aktif = 1"));
        stoklar = bekle(a.vt().oku("SELECT * FROM stoklar WHERE silindi = 0 LIMIT 2"));
    }

    static FaturaServisi &fatura(Cihaz &c) { return faturaServisiSaglayici(c.kap()); }
    // The index picks from stoklar, so only 0 and 1 are valid. The quantity is fixed at 26, which
    // the cases then change to 100 or 3 to make a difference.
    FaturaSatiri satir(int stok, const Ondalik &fiyat)
    {
        FaturaSatiri s(u"stok"_s, stoklar[stok].metin("ad"));
        s.stokId = stoklar[stok].metin("id");
        s.miktar = 26;
        s.fiyat = fiyat;
        return s;
    }
    // The order of the two esitle calls matters: a has to send the new document before b can fetch
    // it. The server must therefore be running here, and callers stop it only afterwards.
    QString yeniBelge(const QString &tur)
    {
        FaturaTaslagi t(tur);
        t.cari = cariler[0];
        t.tarih = gun;
        t.satirlar = {satir(0, 182)};
        const QString id = bekle(fatura(a).kaydet(t));
        EXPECT_TRUE(a.esitle() && b.esitle());
        return id;
    }
    // An empty function means deletion, so passing {} deletes the document. Otherwise it is loaded
    // from the desk's own copy, changed and saved there. Nothing is synchronised, which lets a
    // test stack up several steps on one desk before the other learns of them.
    void degistir(Cihaz &c, const QString &id, const std::function<void(FaturaTaslagi &)> &degisiklik)
    {
        if (!degisiklik)
            return bekle(fatura(c).sil(id));
        FaturaTaslagi t = bekle(fatura(c).yukle(id));
        degisiklik(t);
        bekle(fatura(c).kaydet(t));
    }
    // Builds the draft from what this desk knows of the source, which may be out of date, and
    // returns the id of the new document, not that of the source. The source has to be open on
    // this desk.
    QString cevir(Cihaz &c, const QString &id, const char *hedef)
    {
        FaturaTaslagi t = bekle(fatura(c).donusumTaslagi(id, hedef));
        t.tarih = gun;
        return bekle(fatura(c).kaydet(t));
    }

    // Taken once per test, so documents, billing and the lock date agree even if the test runs
    // past midnight.
    const QDate gun = QDate::currentDate();
    Satirlar cariler;
    Satirlar stoklar;
};

} // namespace

TEST_F(IkiFaturaci, whoContinuesADocumentThatHasChangedIsTold)
{
    // std::function lets lambdas of different types share one column and can also be empty. Some
    // of the lambdas read cariler and stoklar through the fixture, so the table is only usable
    // inside the test body.
    const struct {
        const char *ad;
        const char *tur;
        const char *hedef;
        std::function<void(FaturaTaslagi &)> degisiklik; // none: it is deleted
    } durumlar[] = {
        {"more is ordered", "alinan_siparis", "satis_faturasi", [](auto &t) { t.satirlar[0].miktar = 100; }},
        {"another one ordered it", "alinan_siparis", "satis_irsaliyesi", [&](auto &t) { t.cari = cariler[1]; }},
        {"the order is deleted", "alinan_siparis", "satis_faturasi", {}},
        {"another price is offered", "verilen_teklif", "alinan_siparis", [](auto &t) { t.satirlar[0].fiyat = 150; }},
        {"other goods have left", "satis_irsaliyesi", "satis_faturasi",
         [&](auto &t) { t.satirlar[0].stokId = stoklar[1].metin("id"); }},
        {"more goods have left", "satis_irsaliyesi", "satis_faturasi", [&](auto &t) { t.satirlar << satir(1, 0); }},
        {"the goods have stayed", "satis_irsaliyesi", "satis_faturasi", {}},
        {"the repair costs more", "servis_fisi", "satis_faturasi", [](auto &t) { t.satirlar[0].fiyat = 200; }},
    };
    for (const auto &[ad, tur, hedef, degisiklik] : durumlar) {
        // The desks swap roles: with true a changes the document and b continues it, with false b
        // changes it and a continues it. Eight cases in both orders make 16 documents, and the
        // expected result is 1 for all of them.
        for (const bool onceDegisen : {true, false}) {
            SCOPED_TRACE(std::string(ad) + (onceDegisen ? "" : ", but it was continued first"));
            const QString id = yeniBelge(tur);
            servis.dur();
            degistir(onceDegisen ? a : b, id, degisiklik);
            cevir(onceDegisen ? b : a, id, hedef);
            EXPECT_EQ(siraylaEsitle(), 1);
        }
    }
}

// Both delete what was made of it by mistake, and one of them makes the right document at once.
TEST_F(IkiFaturaci, aLateDeletionOpensNothingThatWasContinuedAnew)
{
    // The first entry is spelled out as std::tuple because the type of the list is deduced from
    // it; the bare braces after it cannot be deduced and are converted to that type.
    for (const auto &[tur, yanlis, dogru] : {std::tuple("alinan_siparis", "satis_irsaliyesi", "satis_faturasi"),
                                             {"verilen_teklif", "alinan_siparis", "alinan_siparis"},
                                             {"servis_fisi", "satis_faturasi", "satis_faturasi"}}) {
        for (const bool devamEder : {true, false}) {
            SCOPED_TRACE(std::string(tur) + (devamEder ? "" : ", only deleted"));
            const QString id = yeniBelge(tur);
            const QString devam = cevir(a, id, yanlis);
            ASSERT_TRUE(a.esitle() && b.esitle());
            servis.dur();
            // Both desks delete the same wrong document, so the second deletion reaches the server
            // when the first has already opened the source and a may have closed it again with a
            // new document.
            for (Cihaz *c : {&a, &b})
                degistir(*c, devam, {});
            if (devamEder)
                cevir(a, id, dogru);
            // The bool is compared as a number: 1 if a has continued the source, otherwise 0. The
            // next check reads the same flag as the state on b, where the source must be closed
            // only if the new document exists.
            EXPECT_EQ(siraylaEsitle(), devamEder);
            EXPECT_EQ(bekle(fatura(b).kapali(id)), devamEder);
        }
    }
}

// He sees an invoice with the quantity that he has corrected, and deletes it before he decides on his refused
// correction.
TEST_F(IkiFaturaci, whatWasContinuedOpensAgainOrItsInvoiceStays)
{
    for (const char *tur : {"satis_irsaliyesi", "alinan_siparis"}) {
        SCOPED_TRACE(tur);
        const QString id = yeniBelge(tur);
        servis.dur();
        degistir(b, id, [](auto &t) { t.satirlar[0].miktar = 3; });
        const QString devam = cevir(a, id, "satis_faturasi");
        // An address without the server keeps b out while a synchronises, so the invoice over 26
        // is on the server before the correction to 3 arrives. The real address is restored only
        // after that.
        b.api().adres = "http://127.0.0.1:1";
        servis.basla();
        EXPECT_TRUE(a.esitle());
        b.api().adres = servis.adres();
        EXPECT_TRUE(b.esitle());
        // While the correction is undecided, b may not delete the invoice. The same call must
        // succeed further down, after siraylaEsitle.
        EXPECT_THROW(degistir(b, devam, {}), KuralHatasi);
        servis.dur();
        EXPECT_EQ(siraylaEsitle(), 1);
        servis.dur();
        degistir(b, devam, {});
        EXPECT_EQ(siraylaEsitle(), 0);
        // Has no expectation of its own: if the source were still closed on a, the exception would
        // fail the test.
        cevir(a, id, "satis_faturasi");
    }
}

// The customer has paid and left with it.
TEST_F(IkiFaturaci, whatContinuesADocumentStandsThoughThatHasChanged)
{
    const auto parcaEkle = [&](FaturaTaslagi &t) { t.satirlar << satir(1, 40); };
    const auto notDus = [](FaturaTaslagi &t) { t.aciklama = "Kapıya bırakıldı"; };
    const struct {
        const char *tur;
        const char *hedef;
        std::function<void(FaturaTaslagi &)> degisiklik;
        // Compared as a number with the size of b.okunanlar(): 1 only where a added a part that
        // the invoice from b lacks.
        bool eksikKalir;
        // Here a continues the document as well, after its own change and before b does. Two
        // follow-up documents then compete for one source, and the expected result is 1 instead of
        // 0.
        bool oradaDaFaturalanir;
    } durumlar[] = {{"servis_fisi", "satis_faturasi", parcaEkle, true, false},
                    {"servis_fisi", "satis_faturasi", notDus, false, false},
                    {"satis_irsaliyesi", "satis_faturasi", notDus, false, false},
                    {"alinan_siparis", "satis_irsaliyesi", notDus, false, false},
                    {"verilen_teklif", "alinan_siparis", notDus, false, false},
                    {"servis_fisi", "satis_faturasi", parcaEkle, false, true}};
    for (const auto &[tur, hedef, degisiklik, eksikKalir, oradaDaFaturalanir] : durumlar) {
        SCOPED_TRACE(tur);
        const QString id = yeniBelge(tur);
        servis.dur();
        degistir(a, id, degisiklik);
        if (oradaDaFaturalanir)
            cevir(a, id, hedef);
        cevir(b, id, hedef);
        EXPECT_EQ(siraylaEsitle(), int(oradaDaFaturalanir));
        EXPECT_EQ(b.okunanlar().size(), int(eksikKalir));
        // Finds the documents whose live lines come from lines of the source. DISTINCT counts an
        // invoice with several lines once, so 1 means that a single follow-up document stands on
        // a, even where both desks made one.
        EXPECT_EQ(bekle(a.vt().oku("SELECT DISTINCT belge_id FROM belge_satirlari WHERE silindi = 0 AND kaynak_satir_id"
                                   " IN (SELECT id FROM belge_satirlari WHERE belge_id = ?)",
                                   {id}))
                      .size(),
                  1);
    }
}

// One takes one size off it, the other one another size, and then deletes it: that he gives up his first change brings
// a line back.
TEST_F(IkiFaturaci, nothingStaysOfADeletedInvoice)
{
    const QString id = yeniBelge("satis_faturasi");
    degistir(a, id, [&](FaturaTaslagi &t) { t.satirlar << satir(1, 182); });
    ASSERT_TRUE(a.esitle() && b.esitle());
    servis.dur();
    // From the same two lines a removes the first and b the second, so the desks disagree on both
    // lines before b deletes the whole invoice.
    degistir(a, id, [](FaturaTaslagi &t) { t.satirlar.removeAt(0); });
    degistir(b, id, [](FaturaTaslagi &t) { t.satirlar.removeAt(1); });
    degistir(b, id, {});
    b.api().adres = "http://127.0.0.1:1";
    servis.basla();
    EXPECT_TRUE(a.esitle());
    b.api().adres = servis.adres();
    EXPECT_TRUE(b.esitle());
    bekle(b.motor().vazgec(
        bekle(b.vt().oku("SELECT sira FROM giden_kutusu WHERE durum = 'hata'")).value(0).sayi("sira")));
    EXPECT_TRUE(b.esitle() && b.esitle());
    // Asks the server, not a desk, since a line brought back there would leave a live stock
    // movement for an invoice that is gone.
    EXPECT_TRUE(servis.oku("SELECT 1 FROM stok_hareketleri WHERE kaynak_id = ? AND silindi = 0", {id}).isEmpty());
}

// Its e-document goes on at the tax system, and its period may be closed.
TEST_F(IkiFaturaci, whatGoesOnByItselfIsInNobodysWay)
{
    const QString onarim = yeniBelge("servis_fisi");
    servis.dur();
    // The status changes on a while b adds a line to the same document. Both must survive, so b
    // has to end up with status 2 and no conflict.
    bekle(fatura(a).durumDegistir(onarim, 2));
    degistir(b, onarim, [&](FaturaTaslagi &t) { t.satirlar << satir(1, 50); });
    EXPECT_EQ(siraylaEsitle(), 0);
    EXPECT_EQ(bekle(b.vt().satirOku("belgeler", onarim))->sayi("durum_kod"), 2);

    const QString irsaliye = yeniBelge("satis_irsaliyesi");
    servis.guncelle("belgeler", irsaliye, {{"ebelge_durum", "gonderildi"}});
    ASSERT_TRUE(a.esitle() && b.esitle());
    // No esitle follows before b continues the delivery note, so b works from the earlier state.
    servis.guncelle("belgeler", irsaliye, {{"ebelge_durum", "kabul"}});
    servis.dur();
    cevir(b, irsaliye, "satis_faturasi");
    EXPECT_EQ(siraylaEsitle(), 0);

    const QString siparis = yeniBelge("alinan_siparis");
    servis.ayarla("donem_kilit_tarihi", Bicim::sunucuTarih(gun));
    ASSERT_TRUE(a.esitle() && b.esitle());
    servis.dur();
    FaturaTaslagi t = bekle(fatura(b).donusumTaslagi(siparis, "satis_faturasi"));
    // The order is dated gun and so falls into the locked period. The invoice is dated one day
    // later to lie outside it, which is why cevir, with its fixed date, is not used.
    t.tarih = gun.addDays(1);
    bekle(fatura(b).kaydet(t));
    EXPECT_EQ(siraylaEsitle(), 0);
}

// Adds subscriptions to the invoice fixture, because the invoices they produce are then edited and
// deleted through degistir like other documents.
class IkiAboneci : public IkiFaturaci {
protected:
    QString yeniAbonelik()
    {
        const QString id = bekle(abonelikServisiSaglayici(a.kap()).abonelikKaydet({{"cari_id", cariler[0]["id"]},
                                                                                   {"ad", "Bakım"},
                                                                                   {"tutar", "100.00"},
                                                                                   {"baslangic", "2026-01-01"},
                                                                                   {"gun", 1},
                                                                                   {"periyot", "aylik"},
                                                                                   {"aktif", 1}}));
        EXPECT_TRUE(a.esitle() && b.esitle());
        return id;
    }
    // Reads the row as this desk knows it, so b still gets the old amount after a has changed it.
    // The customer's name is renamed in the result because the subscription has a column ad of its
    // own. The id must exist on that desk, as first() needs a row.
    static Satir abonelik(Cihaz &c, const QString &id)
    {
        return bekle(c.vt().oku("SELECT a.*, c.kod AS cari_kod, c.unvan, c.ad AS cari_ad_, c.soyad FROM abonelikler a"
                                " JOIN cariler c ON c.id = a.cari_id WHERE a.id = ?",
                                {id}))
            .first();
    }
    void kes(Cihaz &c, const QString &id)
    {
        EXPECT_EQ(bekle(abonelikServisiSaglayici(c.kap()).faturalariKes({abonelik(c, id)}, gun)), 1);
    }
};

TEST_F(IkiAboneci, aSubscriptionIsBilledAsItStands)
{
    AbonelikServisi &degistiren = abonelikServisiSaglayici(a.kap());
    for (const bool silinir : {false, true}) {
        const QString id = yeniAbonelik();
        servis.dur();
        if (silinir)
            bekle(degistiren.abonelikSil(abonelik(a, id)));
        else
            bekle(degistiren.abonelikKaydet({{"tutar", "150.00"}}, abonelik(a, id)));
        kes(b, id);
        EXPECT_EQ(siraylaEsitle(), 1) << silinir;
    }
}

TEST_F(IkiAboneci, whatIsBilledAgainCountsOnlyWithoutTheFormerInvoice)
{
    for (const bool degisir : {false, true}) {
        const QString id = yeniAbonelik();
        kes(a, id);
        ASSERT_TRUE(a.esitle() && b.esitle());
        // The second pass still finds the invoice of the first on the server, so the newest one is
        // picked by its synchronisation order.
        const QString fatura = servis.oku("SELECT id FROM belgeler ORDER BY senkron_sira DESC LIMIT 1")[0].metin("id");
        servis.dur();
        if (degisir)
            degistir(a, fatura, [](auto &t) { t.aciklama = "Elden verildi"; });
        degistir(b, fatura, {});
        kes(b, id);
        EXPECT_EQ(siraylaEsitle(), degisir ? 2 : 0);
        // The counts depend on false running first. That pass leaves one invoice, the new one from
        // b. In the second, the invoice corrected by a stays and is added to it, which makes 2; a
        // month billed twice would give 3.
        EXPECT_EQ(servis.oku("SELECT 1 FROM belgeler WHERE silindi = 0").size(), degisir ? 2 : 1);
    }
}

// One deletes the invoice, the other corrects it and looks what is due before he decides on his refused correction.
TEST_F(IkiAboneci, aMonthWhoseInvoiceHasGoneIsBilledAgain)
{
    const QString id = yeniAbonelik();
    kes(a, id);
    ASSERT_TRUE(a.esitle() && b.esitle());
    const QString fatura = servis.oku("SELECT id FROM belgeler WHERE silindi = 0")[0].metin("id");
    servis.dur();
    degistir(a, fatura, {});
    degistir(b, fatura, [](auto &t) { t.aciklama = "Elden verildi"; });
    b.api().adres = "http://127.0.0.1:1";
    servis.basla();
    ASSERT_TRUE(a.esitle());
    b.api().adres = servis.adres();
    ASSERT_TRUE(b.esitle());
    // Calls the service directly because kes expects one invoice. Here none may be made while the
    // correction on b is undecided, and the last line then expects the month to be billed after
    // all.
    EXPECT_EQ(bekle(abonelikServisiSaglayici(b.kap()).faturalariKes({abonelik(b, id)}, gun)), 0);
    servis.dur();
    EXPECT_EQ(siraylaEsitle(), 2);
    kes(b, id);
}
