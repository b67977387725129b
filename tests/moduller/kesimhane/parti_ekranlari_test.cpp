/*
 * Works the batch, sales method and weighing pages as a butcher would, mostly by keyboard, and
 * checks both what the window says and what the database holds. Cards, stock and templates are
 * prepared through the services of one device, while documents are put in at the service and reach
 * the device by syncing. Pages fill and save in their own time, so a test waits for a text or a
 * row before it takes the next step; without that, keys would go to a page that isn't ready.
 */
#include "moduller/isyeri.h"

#include "moduller/depo/depo_servisi.h"
#include "moduller/depo/depolar.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "moduller/kesimhane/sablon.h"
#include "moduller/stok/stok_hareket_servisi.h"
#include "moduller/stok/stok_servisi.h"
#include "moduller/stok/stoklar.h"

namespace {

// A butcher's morning at the program, with the keyboard.
class KasapDukkani : public Isyeri {
protected:
    // The members below are initialised before this body runs, so kap can already be used here.
    // The first warehouse of the list becomes the one that the tests buy into and weigh.
    KasapDukkani() { depo = bekle(depolarSaglayici(kap).ilk()).first().metin("id"); }

    // Uses the name as the code as well, so names have to differ within a test.
    QString kart(const QString &ad, const QString &birim = "Kg")
    {
        return bekle(stokServisiSaglayici(kap).kartKaydet({.alanlar = {{"ad", ad}, {"kod", ad}, {"birim", birim}}}));
    }
    void giris(const QString &stok, const QString &depoId, int kg, int fiyat)
    {
        bekle(stokHareketServisiSaglayici(kap).kaydet({.stokId = stok,
                                                       .depoId = depoId,
                                                       .tarih = QDate::currentDate(),
                                                       .giris = true,
                                                       .miktar = Ondalik(kg),
                                                       .birimFiyat = Ondalik(fiyat)}));
    }
    void etSay(const QStringList &idler) // names them in a template
    {
        // Cards that no operation has used yet get onto the weighing page this way; even cards
        // without any stock are listed there once a template names them.
        QList<SablonSatiri> satirlar;
        for (const QString &id : idler)
            satirlar << SablonSatiri{.stokId = id};
        bekle(servisi.sablonKaydet({{"ad", "Deneme"}, {"satirlar", sablonJson(satirlar)}}));
    }
    Ondalik miktar(const QString &stok, const QString &depoId)
    {
        // The quantity is that of one warehouse only. The company id is read before the job is
        // handed over, and the job works on its own copies.
        return stokMiktar(bekle(cihaz.vt().okumaIsi([=, sirket = cihaz.durum().sirketId](VtDosyasi &d) {
                              return stokSorgusu(d, sirket, {.depoId = depoId, .idler = QStringList{stok}});
                          })).first());
    }
    // Returns -1 after noting a failure when the name isn't there. ASSERT can't be used in a
    // function that returns a value, so callers compare the result before they rely on it.
    int satirBul(const QString &ad)
    {
        const QStringList adlar = satirlar({"Stok"});
        EXPECT_TRUE(adlar.contains(ad)) << ad.toStdString();
        return int(adlar.indexOf(ad));
    }

    // The order of these two matters: servisi is made from kap, and members are initialised in the
    // order they are declared.
    Kap &kap = cihaz.kap();
    KesimhaneServisi &servisi = kesimhaneServisiSaglayici(kap);
    QString depo;
};

} // namespace

TEST_F(KasapDukkani, weighsWhatIsLeft)
{
    const QString reyon = bekle(depoServisiSaglayici(kap).kaydet({{"ad", "Reyon"}, {"aktif", 1}}));
    // The digits in front put these cards at the top in a known order, so the first three rows can
    // be compared by position.
    const QString but = kart("0 But");
    const QString kol = kart("1 Kol");
    const QString kiyma = kart("2 Kıyma");
    etSay({but, kol, kiyma});
    giris(but, depo, 50, 200);
    giris(but, reyon, 30, 100);
    giris(kol, reyon, 40, 150);
    // The leg's cost here is its own; the shoulder came by transfer and has none here.
    const Satir kolKarti{{"id", kol}, {"ad", "1 Kol"}};
    // The warehouse that receives comes first: the shoulder was bought only into reyon, and
    // afterwards the page shows 10 kg of it in depo.
    bekle(depoServisiSaglayici(kap).transfer({}, depo, reyon, {{kolKarti, Ondalik(10)}}, QDate::currentDate()));

    ac("/kesimhane/tartim");
    EXPECT_TRUE(olunca([&] { return satirlar({"Stok", "Sistemdeki kg"}).contains("0 But|50,000"); }));
    // With no weight typed there is nothing to post.
    EXPECT_FALSE(pencere->dugme("Farkları İşle")->isEnabled());
    ASSERT_EQ(satirBul("0 But"), 0);
    EXPECT_EQ(QApplication::focusWidget()->accessibleName(), "Tartılan kg"); // and nothing was clicked
    // Return goes on to the next row, so the three weights land in the three cards one after the
    // other without a click.
    for (const char *kilo : {"45,5", "8", "2"}) {
        yazdir(kilo);
        tusla(Qt::Key_Return);
    }
    const QStringList sutunlar{"Stok", "Sistemdeki kg", "Tartılan kg", "Fark", "Fire TL (ort. maliyetle)"};
    // The leg lacks 4.5 kg at 200, its price in this warehouse, which makes 900; the average over
    // both warehouses would be 162.50. The shoulder has no purchase here and falls back on 150, so
    // 2 kg make 300. A surplus shows no loss.
    const QStringList beklenen{"0 But|50,000|45,500|-4,500|900,00", "1 Kol|10,000|8,000|-2,000|300,00",
                               "2 Kıyma|0,000|2,000|2,000|"};
    // The page writes a true minus sign, not a hyphen. Only one that follows a column bar is
    // replaced.
    EXPECT_EQ(satirlar(sutunlar).mid(0, 3), QStringList(beklenen).replaceInStrings("|-", "|−"));

    pencere->bas("Farkları İşle");
    ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    pencere->bas("İşle");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("3 stokta fark işlendi; kalan stok devreder."); }));
    EXPECT_EQ(miktar(but, depo), *Ondalik::coz(u"45.5"));
    EXPECT_EQ(miktar(but, reyon), Ondalik(30));
    EXPECT_EQ(miktar(kol, depo), Ondalik(8));
    // After posting, the weight counts as the new stock and the typed fields are empty again, so
    // pressing the button twice can't post the same difference twice.
    EXPECT_TRUE(olunca([&] { return satirlar(sutunlar).first() == "0 But|45,500|||"; }));
    QStringList tutarlar;
    // Only the two shortages have direction -1; the mince that was found is a movement the other
    // way. The amounts in the ledger have to be those that the page had announced.
    for (const Satir &h : bekle(cihaz.vt().oku("SELECT tutar FROM stok_hareketleri WHERE kaynak_tur = 'sayim'"
                                               " AND silindi = 0 AND yon = -1 ORDER BY tutar DESC")))
        tutarlar << h.metin("tutar");
    EXPECT_EQ(tutarlar, QStringList({"900.00", "300.00"}));
    EXPECT_TRUE(cihaz.esitle());
    // Compares the device with the service after the sync; an empty list means that both hold the
    // same.
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}

TEST_F(KasapDukkani, buysABatchWithItsReceipt)
{
    const Satir cari = servis.oku("SELECT * FROM cariler WHERE silindi = 0 AND aktif = 1 ORDER BY kod LIMIT 1")[0];
    // Puts a receipt in at the service, so the device knows it only after the sync. Two are made,
    // alike except that the second is cancelled.
    const auto belge = [&](const char *no, int iptal) {
        return servis.ekle("belgeler", {{"tur", "mustahsil_makbuzu"},
                                        {"belge_no", no},
                                        {"tarih", "2026-05-04"},
                                        {"cari_id", cari.metin("id")},
                                        {"matrah", "100000.00"},
                                        {"miktar_toplam", "500.0000"},
                                        {"iptal", iptal}});
    };
    const QString makbuz = belge("MM1", 0);
    belge("MM2", 1);
    ASSERT_TRUE(cihaz.esitle());
    rotaAc(kabukta(), "/kesimhane/partiler", "Partiler");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Yeni Parti"); }));
    tusla(Qt::Key_F2);
    sectir("Tedarikçi (çiftçi / toptancı)", cari.metin("kod"));
    sec("Alış belgesi (müstahsil makbuzu / alış faturası)", "MM1 · 04.05.2026 · 100.000,00 TL · 500 kg");
    // One entry is the receipt MM1 and the other is the empty choice; the cancelled MM2 must not
    // be offered.
    EXPECT_EQ(static_cast<QComboBox *>(alan("Alış belgesi (müstahsil makbuzu / alış faturası)"))->count(), 2);
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Alış tutarı (KDV hariç)"))->text(), "100.000,00");
    doldur("Ek maliyet (nakliye vb.)", "2000");
    doldur("Küpe numaraları", "TR34-ışık-7");
    kaydet("Parti kaydedildi.");
    const Satir parti = bekle(cihaz.vt().oku("SELECT * FROM kesim_partileri ORDER BY olusturma DESC LIMIT 1")).first();
    EXPECT_EQ(parti.metin("alis_belge_id"), makbuz);
    // Nobody typed the weight or the purchase amount: both were taken from the chosen receipt, and
    // only the extra cost was entered.
    EXPECT_EQ(parti.metin("kg") + ' ' + parti.metin("alis_tutar") + ' ' + parti.metin("ek_maliyet"),
              "500.000 100000.00 2000.00");

    // What another device changes while the form is open stays.
    ara("IŞIK");
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
    satirda(0, Qt::Key_Return);
    // Closes the batch behind the open form. The form still holds the old state, and if it wrote
    // all its fields on saving, the batch would be open again.
    bekle(servisi.partiKaydet({{"durum", "kapali"}}, parti.metin("id")));
    // A refused save leaves the form open with what was typed, so the cost can be put right and
    // saved from the same place.
    doldur("Ek maliyet (nakliye vb.)", "-1");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kilo ve tutarlar negatif olamaz."); }));
    doldur("Ek maliyet (nakliye vb.)", "2500");
    kaydet("Parti kaydedildi.");
    const Satir sonra = *bekle(cihaz.vt().satirOku("kesim_partileri", parti.metin("id")));
    EXPECT_EQ(sonra.metin("durum") + ' ' + sonra.metin("ek_maliyet"), "kapali 2500.00");
    EXPECT_EQ(sonra.metin("alis_belge_id"), makbuz);

    pencere->bas("Kesim Gir");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yeni Kesim") || pencere->yaziyor("Kesim"); }));
    ASSERT_TRUE(olunca([&] { return pencere->bul<TutarAlani>(); }));
    const auto girdiKilosu = [&] { return static_cast<QLineEdit *>(alan("Girdi kilosu"))->text(); };
    EXPECT_TRUE(olunca([&] { return girdiKilosu() == "500,000"; }));
    rotaAc(kabukta(), "/kesimhane/partiler", "Partiler");
    // The slaughter page has been opened once with 500 kg. Opened again from the batch, it has to
    // take the new weight and not the one it showed before.
    bekle(servisi.partiKaydet({{"kg", "480"}}, parti.metin("id"))); // it was seen there that the weight is wrong
    pencere->bas("Kesim Gir");
    EXPECT_TRUE(olunca([&] { return girdiKilosu() == "480,000"; }));
    rotaAc(kabukta(), "/kesimhane/partiler", "Partiler");

    // The slaughter was only opened and not saved, so the batch has no operation that would forbid
    // deleting it.
    satirda(0, Qt::Key_Delete);
    pencere->bas("Sil"); // yes
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Parti silindi."); }));
}

TEST_F(KasapDukkani, sellsPartsFromOneCard)
{
    const QString eti = kart("Kuzu Eti");
    const QString but = kart("Kuzu But");
    kart("Kuzu Kelle", "Adet");
    giris(but, depo, 3, 100);
    // The purchase is the last thing written, so once its quantity shows in the list, the cards
    // made before it are there too.
    ASSERT_TRUE(olunca([&] { // the list that cards are picked from has them all
        const auto &stoklar = stoklarSaglayici(kap);
        return stoklar.yuklendi() && std::ranges::any_of(stoklar.deger(), [&](const Satir &s) {
                   return s.metin("id") == but && !stokMiktar(s).sifir();
               });
    }));
    rotaAc(kabukta(), "/kesimhane/partiler", "Partiler");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Satış Yöntemi"); }));
    // Sets the focus and presses Space, so it fails as well when a button can't be worked from the
    // keyboard.
    const auto tuslaBas = [&](const QString &dugme) {
        pencere->dugme(dugme)->setFocus();
        tusla(Qt::Key_Space);
    };
    tuslaBas("Satış Yöntemi");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Et Entegre — Satış Yöntemi"); }));
    auto *yontem = pencere->bul<DilimliSecim>();
    // The arrow moves the choice on to selling from one card. That method needs at least one part,
    // so saving at once is refused.
    yontem->setFocus();
    tusla(Qt::Key_Right);
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Tek et stoğu için en az bir parça ekleyin."); }));
    tuslaBas("Parça Ekle");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Önce ana et kartını seçin."); }));
    auto *anaKart = static_cast<QAbstractButton *>(alan("Ana et kartı (stok buradan düşer)"));
    anaKart->setFocus();
    tusla(Qt::Key_Space);
    yazdir("Kuzu Eti");
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return anaKart->text() == "Kuzu Eti"; }));

    // Picks a card by name and waits for the given text, which is either the reason of a refusal
    // or the new line in the list.
    const auto ekle = [&](const QString &ad, const QString &sonuc) {
        tuslaBas("Parça Ekle");
        yazdir(ad);
        tusla(Qt::Key_Return);
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor(sonuc); })) << sonuc.toStdString();
    };
    // A part is taken from the stock of the main card kilo for kilo, so one counted by the piece
    // can't be tied to it. The main card itself can't be its own part either.
    ekle("Kuzu Kelle", "\"Kuzu Kelle\" ile \"Kuzu Eti\" kartının birimi aynı olmalıdır (ör. ikisi de kg).");
    ekle("Kuzu Eti", "\"Kuzu Eti\" ana et kartı; parça olarak eklenemez.");
    ekle("Kuzu But", "Kuzu But  →  Kuzu Eti");
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Vazgeç") && pencere->yaziyor("Satış yöntemini kaydet"); }));
    pencere->bas("Kaydet");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satış yöntemi kaydedildi."); }));
    EXPECT_TRUE(olunca([&] { return bekle(servisi.etAyari()).tek; })); // sync brings it, sometimes only the next pass
    const EtAyari ayar = bekle(servisi.etAyari());
    EXPECT_EQ(ayar.kart(but), eti);
    // A second device that has just signed in gets the same setting, so the choice holds for the
    // company and not for one machine.
    Cihaz digeri(servis.adres());
    digeri.girisYap();
    EXPECT_EQ(bekle(kesimhaneServisiSaglayici(digeri.kap()).etAyari()), ayar);
}

TEST_F(KasapDukkani, fillsALongListByEnterAlone)
{
    // The numbers start at 10 so that they all have two digits and sort as text just as they do as
    // numbers. Each card is then given its own number as weight, which would show a row that was
    // skipped.
    QStringList idler;
    for (int i = 10; i < 50; ++i)
        idler << kart(QString("0 Parça %1").arg(i));
    etSay(idler);
    ac("/kesimhane/tartim");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("40 stok · 0 tartım girildi"); }));
    for (int i = 10; i < 50; ++i) {
        yazdir(QString::number(i));
        tusla(Qt::Key_Return);
    }
    EXPECT_TRUE(pencere->yaziyor("40 stok · 40 tartım girildi"));
    tablo()->kaydir(-5000); // the last row is out of view, and what is typed brings it back
    // Backspace has to empty the field as a whole: if it took only the 9 away, typing 7,25 would
    // make 47,25.
    tusla(Qt::Key_Backspace);
    yazdir("7,25");
    // Moving up must take over what was typed and keep the focus on a row that can be seen. The
    // row above keeps its 48.
    tusla(Qt::Key_Up);
    EXPECT_TRUE(QApplication::focusWidget()->isVisible());
    const QStringList kilolar = satirlar({"Stok", "Tartılan kg"});
    EXPECT_EQ(kilolar.first(), "0 Parça 10|10,000");
    EXPECT_EQ(kilolar.mid(38), QStringList({"0 Parça 48|48,000", "0 Parça 49|7,250"}));
}
