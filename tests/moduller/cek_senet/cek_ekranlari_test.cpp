// Cheques and notes as people keep them.
#include "moduller/isyeri.h"

#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/cek_senet/cek_servisi.h"
#include "moduller/cek_senet/ekran/cek_formlari.h"
#include "ortak/bugun.h"

namespace {

// The forms are driven by their visible labels, while the ledgers are read straight from the
// device's database, so a test compares what a person sees with what was booked.
class CekEkranlari : public Isyeri {
protected:
    CekEkranlari() { bekle(carilerSaglayici(cihaz.kap()).ilk()); }
    void gec(const QString &rota) // to a list, which may be empty
    {
        rotaAc(kabukta(), rota, rota);
        EXPECT_TRUE(olunca([&] { return tablo(); })) << rota.toStdString();
    }
    // The button's own text chooses the labels: "Senet Tediye" neither ends with "Tahsilat" nor
    // starts with "Çek", so it fills "Evrakı verdiğimiz cari" and "Senet No". A page with that
    // button must be open.
    void gir(const QString &dugme, const QString &kim, const QString &no, const QString &tutar)
    {
        pencere->bas(dugme);
        const bool musteri = dugme.endsWith("Tahsilat");
        sectir(musteri ? "Evrakı veren cari" : "Evrakı verdiğimiz cari", kim);
        doldur(dugme.startsWith("Çek") ? "Çek No" : "Senet No", no);
        doldur("Tutar (TL)", tutar);
        doldur("Vade", Bicim::tarih(QDate::currentDate().addDays(10)));
        kaydet(dugme + " kaydedildi.");
    }
    void evrakta(const QString &no) // opens what becomes of it
    {
        int yer = -1;
        // The row found is kept in yer for the key press below; indexOf gives -1 until the paper
        // shows in the list.
        EXPECT_TRUE(olunca([&] { return (yer = int(satirlar({"Evrak No"}).indexOf(no))) >= 0; })) << no.toStdString();
        satirda(yer, Qt::Key_Return);
        EXPECT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    }
    // What they owe us, and what we have, in whole liras.
    QStringList defter()
    {
        // Callers pass a fragment that begins inside SUM( and ends in an open WHERE, to which the
        // condition on deleted rows is joined; hence the "WHERE 1" below. COALESCE makes an empty
        // ledger 0, and CAST cuts the kuruş off: -2500.50 reads as -2500.
        const auto oku = [&](const QByteArray &sql) {
            return bekle(cihaz.vt().oku("SELECT CAST(COALESCE(SUM(" + sql + " AND h.silindi = 0"))[0][0].toString();
        };
        const auto cari = [&](const QByteArray &unvan) {
            return oku("h.borc - h.alacak), 0) AS INTEGER) FROM cari_hareketleri h JOIN cariler c ON c.id = h.cari_id"
                       " WHERE c.unvan = '" +
                       unvan + "'");
        };
        return {cari("Yakamoz Lokantası"), cari("Martı Otel"),
                oku("h.borc - h.alacak), 0) AS INTEGER) FROM banka_hareketleri h WHERE 1"),
                oku("h.giris - h.cikis), 0) AS INTEGER) FROM kasa_hareketleri h WHERE 1")};
    }
};

} // namespace

TEST_F(CekEkranlari, aPaperGoesFromHandToHand)
{
    using L = QStringList; // customer, supplier, bank, cash
    gec("/cek-senet");
    gir("Çek Tahsilat", "Yakamoz Lokantası", "501", "10.000");
    EXPECT_EQ(defter(), (L{"-10000", "0", "0", "0"}));
    listede({"Evrak No", "Tür", "Durum", "Tutar"}, {"501|Müşteri Çeki|Portföyde|10.000,00"});

    evrakta("501");
    // Without a bank the form refuses and stays open, and the next two lines complete that same
    // form. Takasta is not chosen here: the form itself proposes it for a paper in the portfolio.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Banka hesabı seçilmelidir."); }));
    sec("Banka hesabı", "Mavi Yelken Bankası · Ticari Hesap");
    kaydet("Durum güncellendi: Takasta");
    EXPECT_EQ(defter(), (L{"-10000", "0", "0", "0"}));

    evrakta("501"); // the bank is known, and F9 is held down
    EXPECT_TRUE(olunca([&] {
        return static_cast<QComboBox *>(alan("Banka hesabı"))->currentText() == "Mavi Yelken Bankası · Ticari Hesap";
    }));
    // Three presses must book once: 10000 in the bank, not 30000. The wait above has to come
    // first, or F9 could meet a form without its bank.
    for (int i = 0; i < 3; ++i)
        tusla(Qt::Key_F9);
    kaydet("Durum güncellendi: Tahsil Edildi");
    EXPECT_EQ(defter(), (L{"-10000", "0", "10000", "0"}));

    evrakta("501");
    sec("Yeni durum", "Ödenmedi");
    kaydet("Durum güncellendi: Ödenmedi (Karşılıksız)");
    // The bounce takes the 10000 out of the bank again and debits the customer, whose -10000
    // becomes 0.
    EXPECT_EQ(defter(), (L{"0", "0", "0", "0"}));
    const Satir cek = bekle(cihaz.vt().oku("SELECT cari_id FROM cek_senetler WHERE evrak_no = '501'"))[0];
    // The same 10000 is booked as a separate receipt, so collecting the bounced cheque would count
    // the money twice and the form asks first. The bordro list further down has no later row for
    // 501: the collection is not carried out.
    const CariIslem nakden{
        .cariId = cek.metin("cari_id"), .yer = {"evrak"}, .tarih = QDate::currentDate(), .tutar = 10000};
    bekle(cariServisiSaglayici(cihaz.kap()).islemKaydet(nakden));
    evrakta("501");
    sec("Yeni durum", "Tahsil");
    sec("Kasa", "Merkez Kasa");
    sorulur("Bu evrakın parası girilmiş olabilir");
    const Satirlar hareket = bekle(cihaz.vt().oku("SELECT * FROM cari_hareketleri WHERE islem_turu = 'evrak'"));
    bekle(cariServisiSaglayici(cihaz.kap()).islemSil(hareket[0]));

    servis.dur(); // the rest without a network
    gir("Çek Tahsilat", "Yakamoz Lokantası", "502", "2.500,50");
    evrakta("502");
    sec("Yeni durum", "Ciro");
    sectir("Ciro edilen cari", "Martı Otel");
    kaydet("Durum güncellendi: Ciro Edildi");
    evrakta("502");
    sec("Yeni durum", "Tahsil"); // by whom it was endorsed to
    sec("Kasa", "Merkez Kasa");
    sorulur("Bu evrak ciro edilmişti");
    // The 2500.50 stays credited to the customer and is now debited to the supplier. Cash is still
    // 0, because the collection ended at the question.
    EXPECT_EQ(defter(), (L{"-2500", "2500", "0", "0"}));

    gir("Senet Tediye", "Martı Otel", "77", "1.000");
    evrakta("77");
    sec("Yeni durum", "Kasadan");
    sec("Kasa", "Merkez Kasa");
    kaydet("Durum güncellendi: Kasadan Ödendi");
    // Giving the note debited the supplier, 2500.50 + 1000 = 3500.50, shown as 3500; paying it
    // then touches only the cash.
    EXPECT_EQ(defter(), (L{"-2500", "3500", "0", "-1000"}));

    gec("/cek-senet/bordro");
    // The newest change comes first, and the entry of a paper is a row of its own, starting from
    // "Giriş".
    listede({"Evrak", "İşlem", "Hedef / Kasa / Banka"},
            {"Firma Senedi 77|Cariye Verildi → Kasadan Ödendi|Merkez Kasa", "Firma Senedi 77|Giriş → Cariye Verildi|",
             "Müşteri Çeki 502|Portföyde → Ciro Edildi|Martı Otel", "Müşteri Çeki 502|Giriş → Portföyde|",
             "Müşteri Çeki 501|Tahsil Edildi → Ödenmedi (Karşılıksız)|",
             "Müşteri Çeki 501|Takasta → Tahsil Edildi|Ticari Hesap",
             "Müşteri Çeki 501|Portföyde → Takasta|Ticari Hesap", "Müşteri Çeki 501|Giriş → Portföyde|"});
    // The search looks at the paper's customer as well as the target: both rows of 77 are found
    // though neither has Martı Otel as its target, but of 502 only the endorsement.
    ara("martı");
    listede({"Evrak"}, {"Firma Senedi 77", "Firma Senedi 77", "Müşteri Çeki 502"});

    servis.basla();
    // What was entered since servis.dur() has yet to reach the server; after this the two must
    // hold the same rows.
    EXPECT_TRUE(olunca([&] { return cihaz.esitle(); }));
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}

TEST_F(CekEkranlari, theListShowsWhatIsDueFirst)
{
    const Satir cari = bekle(cihaz.vt().oku("SELECT id FROM cariler WHERE unvan = 'Martı Otel'"))[0];
    // The row is written past the service, which allows dues in the past and a chosen state
    // without postings. At 100.10 apiece a total tells how many papers it holds.
    const auto ekle = [&](const char *tur, const QString &no, int gun, const char *durum) {
        const QString vade = Bicim::sunucuTarih(QDate::currentDate().addDays(gun));
        bekle(cihaz.vt().satirYaz("cek_senetler", {{"id", no},
                                                   {"sirket_id", cihaz.durum().sirketId},
                                                   {"tur", tur},
                                                   {"durum", durum},
                                                   {"evrak_no", no},
                                                   {"islem_kodu", "CS" + no},
                                                   {"cari_id", cari["id"]},
                                                   {"tarih", vade},
                                                   {"vade", vade},
                                                   {"tutar", "100.10"},
                                                   {"borclu", "Hasan Işık"}}));
    };
    const auto rozetler = [&](const QStringList &beklenen) {
        QStringList yazan;
        // The texts are gathered afresh on each try, and the last try stays in yazan for the
        // failure message.
        olunca([&] {
            yazan.clear();
            for (auto *r : hepsi<Rozet>(*pencere))
                if (r->isVisible() && r->accessibleName().endsWith("₺"))
                    yazan << r->accessibleName().section(": ", 1);
            return yazan == beklenen;
        });
        EXPECT_EQ(yazan, beklenen);
    };
    // Entered from 5 down to 1, so the order expected below cannot simply be that of insertion.
    ekle("musteri_cek", "5", 31, "takasta");
    ekle("musteri_senet", "4", 30, "portfoy");
    ekle("firma_cek", "3", -1, "cariye_verildi");
    ekle("musteri_cek", "2", -1, "portfoy");
    ekle("musteri_cek", "1", -1, "tahsil_edildi");

    gec("/cek-senet/rapor");
    listede({"Evrak No"}, {"1", "2", "3", "4", "5"});
    // Open customer papers 2, 4 and 5 make 300,30 and our own cheque 3 makes 100,10. The last
    // badge holds what is due within 30 days, overdue papers included: 2, 3 and 4. Number 1 is
    // collected and counts in none.
    rozetler({"300,30 ₺", "100,10 ₺", "300,30 ₺"});
    // Midnight passes, as if the dues came a day nearer.
    for (const auto &[gun, yaklasan] : {std::pair("-1", "400,40 ₺"), std::pair("+1", "300,30 ₺")}) {
        // "-1" brings number 5 from 31 days to 30, so the last badge grows to 400,40; "+1" puts
        // the dues back for the filters below.
        bekle(cihaz.vt().yalniz([gun = gun](VtDosyasi &d) {
            d.komut("UPDATE cek_senetler SET vade = DATE(vade, '" + QByteArray(gun) + " day')");
        }));
        emit bugunSaglayici(cihaz.kap()).degisti();
        rozetler({"300,30 ₺", "100,10 ₺", yaklasan});
    }
    ara("hasan ış");
    listede({"Evrak No"}, {"1", "2", "3", "4", "5"});
    // From today on drops the three that fell due yesterday; the upper end includes its own day,
    // so number 4, due in exactly 30 days, stays.
    doldur("Vade başl.", Bicim::tarih(QDate::currentDate()));
    listede({"Evrak No"}, {"4", "5"});
    doldur("Vade bitiş", Bicim::tarih(QDate::currentDate().addDays(30)));
    listede({"Evrak No"}, {"4"});
    rozetler({"100,10 ₺", "0,00 ₺", "100,10 ₺"});
    for (const Qt::Key tus : {Qt::Key_Return, Qt::Key_Delete}) {
        satirda(0, tus);
        EXPECT_FALSE(Katman::acikMi(kabukta())) << "a report changes nothing";
    }
    EXPECT_FALSE(pencere->dugme("Çek Tahsilat"));
}

TEST_F(CekEkranlari, whoeverComesSecondSeesHowThingsStand)
{
    gec("/cek-senet");
    gir("Senet Tahsilat", "Martı Otel", "9", "100");
    listede({"Evrak No"}, {"9"});
    tablo()->satirSec(0);
    for (int i = 0; i < 2; ++i) // before the first form is there
        pencere->bas("Durum Değiştir");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    // Gives a second form time to appear, if the second press opened one; a single Escape must
    // then leave no layer.
    QTest::qWait(50);
    tusla(Qt::Key_Escape);
    EXPECT_FALSE(Katman::acikMi(kabukta()));
    evrakta("9");
    // This local name hides the fixture's servis, the server that the first test stops and starts.
    CekServisi &servis = cekServisiSaglayici(cihaz.kap());
    const Satir evrak = bekle(cihaz.vt().oku("SELECT * FROM cek_senetler"))[0];
    bekle(servis.durumDegistir(evrak, {.durum = "odenmedi", .tarih = QDate::currentDate()})); // in another tab
    // The form was opened while the note was in the portfolio and still goes by that state. The
    // refusal must book no cash: -100 from the entry and +100 from the bounce leave 0.
    sec("Yeni durum", "Tahsil");
    sec("Kasa", "Merkez Kasa");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Bu evrakın durumu bu arada değişti: Ödenmedi (Karşılıksız). Listeden yeniden açın.");
    }));
    EXPECT_TRUE(Katman::acikMi(kabukta()));
    EXPECT_EQ(defter(), (QStringList{"0", "0", "0", "0"}));
}

TEST_F(CekEkranlari, aPaperWithoutAHistoryIsDeletedWithItsPosting)
{
    gec("/cek-senet");
    gir("Çek Tediye", "Martı Otel", "9", "100");
    EXPECT_EQ(defter()[1], "100");
    listede({"Evrak No"}, {"9"});
    satirda(0, Qt::Key_Delete);
    EXPECT_TRUE(pencere->yaziyor("9 silinsin mi? Cari hareketi de silinir."));
    pencere->bas("Sil");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Evrak silindi."); }));
    listede({"Evrak No"}, {});
    EXPECT_EQ(defter()[1], "0");
}

// The menu, the palette and the quick actions open the forms too.
TEST_F(Izleyen, entersAndChangesNoPapers)
{
    for (const char *rota : {"/cek-senet/musteri_cek/yeni", "/cek-senet/firma_cek/yeni"}) {
        rotaAc(kabukta(), rota);
        reddedilir("Bu işlem için yetkiniz yok.");
    }
    (void)cekDurumFormuAc(kabukta(), cihaz.kap(), "cek");
    reddedilir("Bu işlem için yetkiniz yok.");
    rotaAc(kabukta(), "/cek-senet", "Çek / Senet");
    // Waiting for the other button first makes sure the page is built; only then does a missing
    // entry button mean something.
    EXPECT_TRUE(olunca([&] { return tablo() && pencere->dugme("Durum Değiştir"); }));
    EXPECT_FALSE(pencere->dugme("Çek Tahsilat"));
}
