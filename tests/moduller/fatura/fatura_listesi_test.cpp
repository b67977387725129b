/*
 * Drives the document lists and reports through the window, as a user would, while a test server
 * plays the other side. A test saves documents on the device with belge(), changes rows directly
 * on the server where something has to come from outside, and synchronises so that the device
 * learns of it. It then opens a page, sets filters or presses buttons, and compares the visible
 * rows, the dialogs and the balance in the device's database. Lists are expected with the newest
 * date first, which is why many documents get a date a day apart.
 */
#include "moduller/isyeri.h"

#include "moduller/cari/cariler.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/fatura/fatura_turleri.h"
#include "moduller/kasa/kasalar.h"

using namespace std::chrono_literals;

namespace {
class FaturaListesi : public Isyeri {
protected:
    FaturaListesi() { cari = bekle(carilerSaglayici(cihaz.kap()).ilk())[0]; }

    // A document of one line without VAT.
    QString belge(const QString &tur, int tutar, const std::function<void(FaturaTaslagi &)> &duzelt = {})
    {
        // Quantity 1 without VAT makes the amount the total of the document. The hook runs after
        // everything else is set, so it can replace any of it, such as the date or the currency.
        FaturaTaslagi t(tur);
        t.cari = cari;
        t.tarih = gun;
        FaturaSatiri s("manuel", "Kalem");
        s.miktar = 1;
        s.fiyat = tutar;
        s.kdv = 0;
        t.satirlar << s;
        if (duzelt)
            duzelt(t);
        return bekle(faturaServisiSaglayici(cihaz.kap()).kaydet(t));
    }
    // Written on the server, so the device has it after the next synchronisation. Its source kind
    // is "tahsilat" and not "belge": it points to the document but wasn't entered with it, and so
    // it outlives it.
    void sonradanOde(const QString &belgeId, const char *tutar)
    {
        servis.ekle("cari_hareketleri", {{"cari_id", cari.metin("id")},
                                         {"tarih", Bicim::sunucuTarih(gun)},
                                         {"vade", Bicim::sunucuTarih(gun)},
                                         {"islem_turu", "nakit"},
                                         {"alacak", tutar},
                                         {"kaynak_tur", "tahsilat"},
                                         {"kaynak_id", belgeId}});
    }
    // Counts the visible boxes, so the meaning of an index depends on the page: on the invoice
    // report 1 is the currency, on the sales list it is the state of the document.
    void suz(int sira, const QString &secenek) // the filters from left to right
    {
        QList<SecimTemeli *> gorunen;
        for (auto *kutu : pencere->findChildren<SecimTemeli *>())
            if (kutu->isVisible())
                gorunen << kutu;
        ASSERT_GT(gorunen.size(), sira);
        secenegeGit(gorunen[sira], gorunen[sira]->findText(secenek));
    }
    // Selecting all first makes the typed text replace the old date. An empty text would type
    // nothing, so the field is cleared with Delete.
    void tarihYaz(const QString &ad, const QString &metin)
    {
        for (auto *kutu : pencere->findChildren<QLineEdit *>())
            if (kutu->isVisible() && kutu->accessibleName() == ad) {
                kutu->setFocus();
                kutu->selectAll();
                metin.isEmpty() ? tusla(Qt::Key_Delete) : yazdir(metin);
            }
    }
    void toplamda(const QStringList &beklenen) // each an amount with two places
    {
        listede({"Genel Toplam"}, beklenen);
    }
    // Waits, because the button may appear or become enabled some time after the row was chosen.
    bool basilabilir(const QString &dugme)
    {
        return olunca([&] { return pencere->dugme(dugme) && pencere->dugme(dugme)->isEnabled(); });
    }
    // Adds up what the documents themselves posted, including payments entered with them; payments
    // from sonradanOde() have another source and don't count. Without any movement the result is 0
    // and not null.
    QString bakiye()
    {
        return bekle(cihaz.vt().oku("SELECT COALESCE(SUM(borc - alacak), 0) FROM cari_hareketleri WHERE silindi = 0"
                                    " AND cari_id = ? AND kaynak_tur = 'belge'",
                                    {cari["id"]}))[0][0]
            .toString();
    }

    Satir cari;
    const QDate gun{2026, 5, 20};
};
} // namespace

TEST_F(FaturaListesi, theReportOfAGroupAddsUpWhatItsFiltersShow)
{
    belge("satis_faturasi", 100, [&](auto &t) { t.tarih = gun.addDays(1); });
    belge("alis_faturasi", 30, [](auto &t) { t.aciklama = "İçecek alımı"; });
    // 50 euro at a rate of 2 are 100,00 lira, the same total as the first sale; the currency
    // filter has to tell the two apart.
    belge("satis_faturasi", 50, [&](FaturaTaslagi &t) {
        t.tarih = gun.addDays(-1);
        t.dovizKod = "EUR";
        t.dovizAlis = t.dovizSatis = 2;
    });
    ac("/fatura/rapor");
    toplamda({"100,00", "30,00", "100,00"});

    suz(0, "Satış Faturası");
    toplamda({"100,00", "100,00"});
    suz(1, "Sadece dövizli");
    listede({"Genel Toplam", "Döviz"}, {"100,00|50,00 EUR"});
    suz(1, "Sadece TL");
    toplamda({"100,00"});
    suz(0, "Tüm türler");
    toplamda({"100,00", "30,00"});
    suz(1, "TL + döviz");
    tarihYaz("Başlangıç", "20.05.2026"); // both days are in it
    tarihYaz("Bitiş", "21.05.2026");
    toplamda({"100,00", "30,00"});
    // With both dates on the 20th, the sale of the 21st and the euro sale of the 19th drop out.
    tarihYaz("Bitiş", "20.05.2026");
    listede({"Tür", "Genel Toplam"}, {"Alış Faturası|30,00"});
    tarihYaz("Başlangıç", "");
    tarihYaz("Bitiş", "");
    // The description was typed as "İçecek", so the search has to fold case in the Turkish way,
    // with the dotted İ.
    ara("İÇECEK");
    toplamda({"30,00"});
}

TEST_F(FaturaListesi, anOrderOfAReportBecomesTheInvoiceOfItsOwnDirection)
{
    // The report shows orders of both directions, so the kind of the invoice must come from the
    // order: one given to a supplier becomes a purchase.
    belge("verilen_siparis", 40);
    ac("/siparis/rapor");
    satirda(0, Qt::Key_Home);
    ASSERT_TRUE(basilabilir("Faturaya Dönüştür"));
    pencere->bas("Faturaya Dönüştür");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Yeni Alış Faturası"); }));
}

TEST_F(FaturaListesi, whatWasSentIsCancelledOrArchivedButNeverDeleted)
{
    servis.ebelgeSeyri(1ms);
    // With a tax number but not registered for e-invoices, the customer gets e-Arşiv invoices, and
    // those have the cancel button used below.
    servis.guncelle("cariler", cari.metin("id"), {{"vergi_no", "1234567890"}, {"efatura_mukellefi", 0}});
    const QString kasa = bekle(kasalarSaglayici(cihaz.kap()).ilk())[0].metin("id");
    const QString giden =
        belge("satis_faturasi", 100, [&](auto &t) { t.odemeler = {{.yer = {"nakit", kasa}, .tutar = 40}}; });
    const QString arsivlenen = belge("satis_faturasi", 70, [&](auto &t) { t.tarih = gun.addDays(-1); });
    // The plan hangs on the invoice that is cancelled later, so that the dialog has to mention it
    // beside the two payments.
    const QString plan = servis.ekle("taksit_planlari", {{"cari_id", cari.metin("id")},
                                                         {"belge_id", giden},
                                                         {"tarih", Bicim::sunucuTarih(gun)},
                                                         {"toplam", "100.00"},
                                                         {"taksit_sayisi", 1}});
    servis.ekle("taksitler", {{"plan_id", plan}, {"sira", 1}, {"vade", Bicim::sunucuTarih(gun)}, {"tutar", "100.00"}});
    sonradanOde(giden, "25.00");
    ASSERT_TRUE(cihaz.esitle());
    ac("/fatura/satis");
    listede({"Genel Toplam", "E-Belge"}, {"100,00|—", "70,00|—"});
    for (const int satir : {0, 1}) {
        satirda(satir, Qt::Key_Home);
        tablo()->satirSec(satir);
        ASSERT_TRUE(basilabilir("E-Belge Gönder"));
        pencere->bas("E-Belge Gönder");
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor("E-belge gönder"); }));
        pencere->bas("Gönder");
        // Waits until the first document shows a state before the second one is sent.
        ASSERT_TRUE(olunca([&] { return satirlar({"E-Belge"})[satir] != "—"; }));
    }
    bekle(cihaz.api().get("ebelge/bekleyen")); // time passes
    ASSERT_TRUE(cihaz.esitle());
    listede({"Genel Toplam", "E-Belge"}, {"100,00|Başarılı", "70,00|Başarılı"});

    // The answer gets lost: nobody claims anything, and the list tells soon.
    satirda(0, Qt::Key_Home);
    ASSERT_TRUE(basilabilir("e-Arşiv İptal"));
    pencere->bas("e-Arşiv İptal");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("e-Arşiv faturası iptali"); }));
    const auto yazilar = pencere->findChildren<QLabel *>();
    for (const char *sonuc :
         {"Belgeyle girilen 40,00 TL ödeme", "Sonradan girilen 25,00 TL ödeme kalacak", "Taksit planı kalacak"})
        EXPECT_TRUE(std::ranges::any_of(yazilar, [=](const QLabel *y) { return y->text().contains(sonuc); })) << sonuc;
    // The fault is set for one address, and that contains the server's id of the e-document, not
    // that of the invoice.
    const QString kayit = bekle(cihaz.api().get("ebelge/belgeler", {{"belge_id", giden}}))["data"][0]["id"].toString();
    // The server does cancel but closes the connection without an answer. The window therefore
    // claims neither success nor failure, and the list shows the truth afterwards.
    servis.kusurVer("ebelge/belgeler/" + kayit + "/iptal", Kusur::yanitsizKapat);
    pencere->bas("İptal et");
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Sunucudan yanıt gelmedi. İptalin yapılıp yapılmadığı bilinmiyor; yeniden denemeden "
                                "önce listeye bakın.");
    }));
    toplamda({"70,00"});
    // The cancelled invoice took its 100 and the 40 paid with it out of the balance; the other 70
    // are left. Archiving below hides a document but leaves this figure alone.
    EXPECT_EQ(bakiye(), "70");

    satirda(0, Qt::Key_Delete);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Kayıt silinemiyor, arşivlemek ister misiniz?"); }));
    pencere->bas("Arşivle");
    toplamda({});
    EXPECT_EQ(bakiye(), "70");
    suz(1, "İptal edilenler");
    toplamda({"100,00"});
    suz(1, "Arşivlenenler");
    toplamda({"70,00"});
    // No row is chosen yet, so the button isn't there.
    EXPECT_FALSE(pencere->dugme("Arşivden Çıkar"));
    satirda(0, Qt::Key_Home);
    ASSERT_TRUE(basilabilir("Arşivden Çıkar"));
    pencere->bas("Arşivden Çıkar");
    toplamda({});
    suz(1, "Aktif belgeler");
    toplamda({"70,00"});
}

TEST_F(FaturaListesi, whoDeletesADocumentReadsWhichPaymentStays)
{
    sonradanOde(belge("satis_faturasi", 100), "25.00");
    ASSERT_TRUE(cihaz.esitle());
    ac("/fatura/satis");
    satirda(0, Qt::Key_Delete);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Satış Faturası sil"); }));
    EXPECT_TRUE(std::ranges::any_of(pencere->findChildren<QLabel *>(), [](const QLabel *yazi) {
        return yazi->text().endsWith(" Sonradan girilen 25,00 TL ödeme kalır; gerekmiyorsa onu da silin.");
    }));
}

TEST_F(FaturaListesi, anInvoicedDispatchNoteIsArchivedOnceItWasSent)
{
    const QString id = belge("satis_irsaliyesi", 40);
    ASSERT_TRUE(cihaz.esitle());
    servis.guncelle("belgeler", id, {{"faturalandi", 1}});
    ASSERT_TRUE(cihaz.esitle());
    ac("/irsaliye/satis");
    listede({"Durum"}, {"Faturalandı"});
    satirda(0, Qt::Key_Delete);
    reddedilir("Faturalanmış belge silinemez; önce faturayı silin.");

    // The note is still invoiced, but now it has also been sent, and that decides: archiving is
    // offered where deletion was refused before.
    servis.guncelle("belgeler", id, {{"ebelge_durum", "basarili"}});
    ASSERT_TRUE(cihaz.esitle());
    ASSERT_TRUE(basilabilir("Sil"));
    pencere->bas("Sil");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Kayıt silinemiyor, arşivlemek ister misiniz?"); }));
    pencere->bas("Arşivle");
    toplamda({});
}
