/*
 * Takes the marketplace screens for stores, products and orders through their work against a test
 * service. The fixture puts two priced cards with barcodes and opening stock there; stores are
 * made either in the window or by another device, and then mapped to products, which orders need.
 * Prices and quantities in the lists can be worked out from those cards and the store's rule.
 * Several tests hold back, lose or refuse an answer, or change data behind the window, to see that
 * the screen neither repeats work nor shows what belongs to another store.
 */
#include "moduller/isyeri.h"
#include "ortak/json_listesi.h"

#include <QMenu>

using namespace std::chrono_literals;

namespace {
class Pazaryeri : public Isyeri {
protected:
    Pazaryeri()
    {
        servis.ebelgeSeyri(1h);
        // The default warehouse comes first. It has to be known before the cards are made, because
        // their opening stock is booked into it.
        depo = servis.oku("SELECT id FROM depolar ORDER BY varsayilan DESC")[0][0].toString();
        kart("Zeytinyağı 1 L", "8690000000011", "120", 10);
        kart("Çiçek Balı", "8690000000012", "85", 4);
    }

    // A card with its price for the counter, VAT and all.
    QString kart(const QString &ad, const QString &barkod, const QString &fiyat, int miktar)
    {
        // The card comes first, since price, barcode and stock refer to its id. Its code ends in
        // the last two digits of the barcode, such as PZ11, so barcodes must differ there.
        const QString id = servis.ekle(
            "stoklar", {{"kod", "PZ" + barkod.right(2)}, {"ad", ad}, {"birim", "Adet"}, {"kdv_orani", "20.00"}});
        servis.ekle(
            "stok_fiyatlari",
            {{"stok_id", id}, {"tur", "satis"}, {"fiyat_no", 1}, {"fiyat", fiyat + ".000000"}, {"kdv_dahil", 1}});
        servis.ekle("stok_barkodlari", {{"stok_id", id}, {"barkod", barkod}});
        // Stock is the sum of movements, so the opening quantity is an incoming one. Sales are
        // told from it later by the direction -1.
        servis.ekle("stok_hareketleri", {{"stok_id", id},
                                         {"depo_id", depo},
                                         {"tarih", "2026-01-01 09:00:00"},
                                         {"yon", 1},
                                         {"islem_turu", "devir"},
                                         {"miktar", QString::number(miktar) + ".0000"}});
        return id;
    }
    QString magaza(const QString &ad, const QString &saglayici = "sanal", const QJsonObject &ek = {})
    {
        // Unless told otherwise a store adds 10 percent, holds no stock back and is open; what the
        // caller gives replaces these by key.
        QJsonObject veri{{"saglayici", saglayici}, {"ad", ad},      {"fiyat_tipi", "yuzde"}, {"fiyat_deger", "10"},
                         {"guvenlik_stoku", "0"},  {"aktif", true}, {"api_anahtar", "a"},    {"api_sifre", "s"}};
        for (auto e = ek.begin(); e != ek.end(); ++e)
            veri[e.key()] = e.value();
        return servis.baskaCihaz("POST", "pazaryeri/hesaplar", veri)["id"].toString();
    }
    QList<QJsonObject> magazalar() { return nesneler(servis.baskaCihaz("GET", "pazaryeri/hesaplar")["hesaplar"]); }
    void ekranda(const QString &rota, const QString &metin) // opens it and waits for that text
    {
        rotaAc(kabukta(), rota, rota);
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor(metin); })) << metin.toStdString();
    }
    void basinca(const QString &dugme, const QString &bildirim)
    {
        // A button may be missing or disabled while an earlier request is under way, so it is
        // awaited before it is pressed.
        ASSERT_TRUE(olunca([&] { return pencere->dugme(dugme) && pencere->dugme(dugme)->isEnabled(); }))
            << dugme.toStdString();
        pencere->bas(dugme);
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor(bildirim); })) << bildirim.toStdString();
    }
    // Sooner or later; there is no list while that of another store is awaited.
    void listede(const QStringList &sutunlar, const QStringList &beklenen)
    {
        ASSERT_TRUE(olunca([&] { return tablo(); }));
        // The outcome of the waiting isn't checked here; the comparison after it fails instead and
        // prints both lists.
        olunca([&] { return tablo() && satirlar(sutunlar) == beklenen; });
        EXPECT_EQ(satirlar(sutunlar), beklenen);
    }
    // False for a button that isn't there as well as for one that is disabled, so it doesn't tell
    // the two apart.
    bool acik(const QString &dugme) const { return pencere->dugme(dugme) && pencere->dugme(dugme)->isEnabled(); }
    void magazaSec(const QString &ad) // above the products
    {
        for (auto *kutu : pencere->findChildren<QComboBox *>())
            if (kutu->isVisible() && kutu->accessibleName() == "Mağaza")
                return secenegeGit(kutu, kutu->findText(ad, Qt::MatchStartsWith));
        ADD_FAILURE() << ad.toStdString();
    }
    void satirSec(const QString &metin) // the row that has it
    {
        ASSERT_TRUE(olunca([&] { return tablo() && satirlar().join('\n').contains(metin); })) << metin.toStdString();
        // The first matching row is chosen, so the text must be found in one row only if the order
        // isn't known.
        for (int i = 0; i < tablo()->satirSayisi(); ++i)
            if (satirlar()[i].contains(metin))
                return tablo()->satirSec(i);
    }

    QString depo;
};
} // namespace

// ---------------------------------------------------------------- a seller's day
TEST_F(Pazaryeri, aSellersDay)
{
    ekranda("/pazaryeri/magazalar", "Mağaza yok");
    pencere->bas("Yeni Mağaza");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yeni Mağaza"); }));
    sec("Pazaryeri", "Deneme Mağazası");
    doldur("Mağaza adı", "Deneme Mağazam");
    sec("Pazaryeri fiyatı", "Kart fiyatı + yüzde");
    doldur("Artış (%)", "10");
    kaydet("Mağaza kaydedildi.");
    listede({"Mağaza", "Fiyat", "Durum"}, {"Deneme Mağazam|Kart fiyatı + %10|Açık"});
    // Made and mapped at the service, because the button in the window maps only the store that is
    // chosen there. Its rule is a fixed 5 on top of the card's price.
    const QString ikinci = magaza("İkinci", "trendyol", {{"fiyat_tipi", "sabit"}, {"fiyat_deger", "5"}});
    servis.baskaCihaz("POST", "pazaryeri/hesaplar/" + ikinci + "/otomatik-esle");

    const QStringList sutunlar{"Ürün", "Gönderilecek stok", "Fiyat (KDV dahil)"};
    ac("/pazaryeri/urunler");
    // Other cards may have barcodes too, so the number in the messages is counted, each card once
    // however many barcodes it has.
    const int barkodlu =
        servis.oku("SELECT COUNT(DISTINCT stok_id) FROM stok_barkodlari WHERE barkod <> '' AND silindi = 0")[0][0]
            .toInt();
    basinca("Barkodla Otomatik Eşle", QString::number(barkodlu) + " ürün eşlendi.");
    // The part both test barcodes have in common, which leaves just those two cards.
    ara("86900000000");
    // The store's 10 percent on top: 120 gives 132,00 and 85 gives 93,50.
    listede(sutunlar, {"Zeytinyağı 1 L|10|132,00", "Çiçek Balı|4|93,50"});
    satirda(1, Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Mağaza kuralıyla hesaplanan: 93,50 TL"); }));
    // A price of its own for this store and product takes the place of the rule.
    doldur("Bu mağazaya özel fiyat (KDV dahil, boş = mağaza kuralı)", "90");
    tusla(Qt::Key_F9);
    listede(sutunlar, {"Zeytinyağı 1 L|10|132,00", "Çiçek Balı|4|90,00"});
    satirda(1, Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Pazaryerindeki barkod"); }));
    EXPECT_FALSE(pencere->yaziyor("Mağaza kuralıyla hesaplanan")); // 90,00 isn't what the rule gives
    tusla(Qt::Key_Escape);
    basinca("Stok ve Fiyatı Şimdi Gönder", QString::number(barkodlu) + " ürünün stok ve fiyatı gönderildi.");

    ekranda("/pazaryeri/siparisler", "Sipariş yok");
    basinca("Deneme Siparişi", "Deneme siparişi düştü; alınan sipariş açıldı.");
    // One oil and two honeys: 132 + 2 * 90 = 312,00.
    listede({"Mağaza", "Tutar", "Durum", "Fatura"}, {"Deneme Mağazam|312,00|Yeni|Kesilmedi"});
    rotaAc(kabukta(), "/pazaryeri/urunler"); // the same screen, which has heard of it
    // The order reserves what it holds, though nothing is invoiced yet: 10 - 1 = 9 and 4 - 2 = 2.
    listede(sutunlar, {"Zeytinyağı 1 L|9|132,00", "Çiçek Balı|2|90,00"});
    magazaSec("İkinci");
    // The reservation counts for all stores, the special price only for the first. Here the rule
    // gives 120 + 5 = 125,00 and 85 + 5 = 90,00, which only happens to equal that special price.
    listede(sutunlar, {"Zeytinyağı 1 L|9|125,00", "Çiçek Balı|2|90,00"});

    rotaAc(kabukta(), "/pazaryeri/siparisler");
    satirSec("312,00");
    basinca("Hazırlanıyor Bildir", "Deneme Mağazam mağazasına \"hazırlanıyor\" bildirildi. Kargoya verilince durum "
                                   "pazaryerinden kendiliğinden güncellenir.");
    ASSERT_TRUE(olunca([&] { return acik("Faturala"); }));
    pencere->bas("Faturala");
    // The question has a button of the same name as the screen, so it must be open before the
    // second press.
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Siparişi faturala"); }));
    pencere->bas("Faturala"); // in the question
    EXPECT_TRUE(olunca([&] { return satirlar({"Fatura"}).first().endsWith(" · gönderildi"); }));
    // The number is given by the service, so it is read there before the message can be compared.
    const Satir fatura = servis.oku("SELECT * FROM belgeler WHERE tur = 'satis_faturasi'").first();
    EXPECT_TRUE(
        pencere->yaziyor("e-Arşiv " + fatura.metin("ebelge_no") + " kesildi ve Deneme Mağazam mağazasına iletildi."));
    EXPECT_EQ(fatura.metin("genel_toplam"), "312.00");
    // An order with an invoice can't be invoiced again; only its link can be sent once more.
    EXPECT_FALSE(acik("Faturala"));
    EXPECT_TRUE(acik("Fatura Linkini Gönder"));

    basinca("Deneme Siparişi", "Deneme siparişi düştü; alınan sipariş açıldı.");
    // The new order stands on top, so from here on row 0 is the one without an invoice and row 1
    // the invoiced one.
    listede({"Tutar", "Durum"}, {"312,00|Yeni", "312,00|Hazırlanıyor"});
    tablo()->satirSec(0);
    basinca("Deneme Siparişini İptal Et", "Deneme siparişi iptal edildi.");
    listede({"Tutar", "Durum"}, {"312,00|İptal", "312,00|Hazırlanıyor"});
    // A cancelled order offers no further step, not even another cancellation.
    for (const char *dugme : {"Faturala", "Hazırlanıyor Bildir", "Deneme Siparişini İptal Et"})
        EXPECT_FALSE(acik(dugme)) << dugme;
    tablo()->satirSec(1);
    basinca("Deneme Siparişini İptal Et", "Deneme siparişi iptal edildi.");
    // Cancelling the order doesn't take back its invoice, which is marked as still standing.
    EXPECT_TRUE(olunca([&] { return satirlar({"Fatura"}).last().endsWith(" · duruyor"); }));

    ASSERT_TRUE(cihaz.esitle());
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
    const auto toplam = [&](const QByteArray &sql) { return servis.oku(sql).first()[0].toString(); };
    // The customer owes for the one invoice only, and only its goods have left: 1 and 2. The order
    // cancelled before invoicing has left no trace in either.
    EXPECT_EQ(toplam("SELECT printf('%.2f', SUM(borc - alacak)) FROM cari_hareketleri WHERE silindi = 0"), "312.00");
    EXPECT_EQ(toplam("SELECT group_concat(CAST(miktar AS INTEGER), ' ') FROM stok_hareketleri WHERE yon = -1 AND"
                     " silindi = 0"),
              "1 2");
    rotaAc(kabukta(), "/pazaryeri/urunler");
    listede(sutunlar, {"Zeytinyağı 1 L|9|125,00", "Çiçek Balı|2|90,00"}); // sold once, and nothing is reserved any more
}

// ---------------------------------------------------------------- stores
TEST_F(Pazaryeri, aStoreWhoseAnswerGotLostIsNotMadeTwice)
{
    ekranda("/pazaryeri/magazalar", "Mağaza yok");
    pencere->bas("Yeni Mağaza");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Yeni Mağaza"); }));
    // Without a name nothing is sent; the form itself asks for it.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Mağaza adı yazın."); }));
    doldur("Mağaza adı", "Trendyol Mağazam");
    doldur("API anahtarı (key)", "anahtar");
    doldur("API şifresi (secret)", " gizli ");
    // The service carries out the request but closes the connection without an answer, so the
    // window can't know whether the store exists.
    servis.kusurVer("pazaryeri/hesaplar", Kusur::yanitsizKapat);
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] {
        return pencere->yaziyor("Sunucudan yanıt gelmedi. İşlemin yapılıp yapılmadığı bilinmiyor; "
                                "yeniden denediğinizde önce buna bakılır.");
    }));
    doldur("Mağaza adı", "Trendyol Bir"); // corrected meanwhile
    kaydet("Mağaza kaydedildi.");
    listede({"Mağaza", "Pazaryeri"}, {"Trendyol Bir|Trendyol"});
    // The second save found the store of the first and gave it the corrected name instead of
    // adding another.
    EXPECT_EQ(magazalar().size(), 1);
    // The secret can't be read back, so its digest at the service shows whether it has changed.
    const auto ozet = [&] { return servis.oku("SELECT sifre_ozeti FROM pzr_magazalar")[0][0].toString(); };
    const QString ilk = ozet();
    EXPECT_EQ(ilk.size(), 64);

    satirda(0, Qt::Key_Return); // the secret is neither shown nor lost
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Kayıtlı. Değiştirmek için yenisini yazın."); }));
    EXPECT_EQ(static_cast<QLineEdit *>(alan("API şifresi (secret)"))->text(), QString());
    // The marketplace of an existing store is fixed.
    EXPECT_FALSE(alan("Pazaryeri")->isEnabled());
    kaydet("Mağaza kaydedildi.");
    // Saved with the secret left blank, which means keeping the old one and not emptying it.
    EXPECT_EQ(ozet(), ilk);
}

TEST_F(Pazaryeri, aStoreGetsFreeOfAWarehouseThatWasGivenUp)
{
    const QString ikinciDepo = servis.ekle("depolar", {{"ad", "Geçici Depo"}});
    magaza("Bir", "sanal", {{"depo_id", ikinciDepo}});
    // All other warehouses are closed, the one the store uses among them, and the sync lets the
    // device know before the form is opened.
    for (const Satir &d : servis.oku("SELECT id FROM depolar WHERE silindi = 0 AND id <> ?", {depo}))
        servis.guncelle("depolar", d.metin("id"), {{"aktif", 0}});
    ASSERT_TRUE(cihaz.esitle());
    ac("/pazaryeri/magazalar");
    satirda(0, Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Mağaza: Bir"); }));
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Stok deposu"); }));
    // A closed warehouse must still be shown where it is in use. Otherwise the form would seem to
    // say something else than what is stored.
    EXPECT_EQ(static_cast<QComboBox *>(alan("Stok deposu"))->currentText(), "Geçici Depo");
    sec("Stok deposu", "Tüm depolar");
    kaydet("Mağaza kaydedildi.");
    // All warehouses are stored as null, so the tie to the closed one is really gone.
    EXPECT_TRUE(magazalar()[0]["depo_id"].isNull());
}

// The lists were read before a colleague changed them.
TEST_F(Pazaryeri, pricesThatOthersChangedDoNotComeBack)
{
    const QString id = magaza("Bir");
    const QString yol = "pazaryeri/hesaplar/" + id;
    const QString urun =
        yol + "/urunler/" + servis.oku("SELECT id FROM stoklar WHERE ad = 'Çiçek Balı'")[0].metin("id");
    ac("/pazaryeri/magazalar");
    listede({"Mağaza", "Fiyat"}, {"Bir|Kart fiyatı + %10"});
    // The whole store is sent back with another rule, as a colleague's form would do. The list in
    // the window still says 10 percent when the form is opened from it.
    QJsonObject degisen = magazalar()[0];
    degisen["fiyat_deger"] = "25";
    degisen["aktif"] = true;
    servis.baskaCihaz("PUT", yol, degisen);
    satirda(0, Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Mağaza: Bir"); }));
    doldur("Mağaza adı", "Birinci");
    kaydet("Mağaza kaydedildi.");
    // Only the name was touched, so the 25 percent must stay; writing back the old list's 10 would
    // undo the colleague's change.
    listede({"Mağaza", "Fiyat"}, {"Birinci|Kart fiyatı + %25"});

    ac("/pazaryeri/urunler");
    ara("8690000000012");
    // 85 and 25 percent make 106,25.
    listede({"Fiyat (KDV dahil)"}, {"106,25"});
    servis.baskaCihaz("PUT", urun, {{"barkod", "8690000000012"}, {"ozel_fiyat", "120"}, {"aktif", true}});
    satirda(0, Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Pazaryerindeki barkod"); }));
    // The row was read before the special price of 120 was set. Changing the barcode alone must
    // leave that price in place.
    doldur("Pazaryerindeki barkod", "8690000000099");
    tusla(Qt::Key_F9);
    listede({"Pazaryeri barkodu", "Fiyat (KDV dahil)"}, {"8690000000099|120,00"});
}

// ---------------------------------------------------------------- products
TEST_F(Pazaryeri, whatStandsBelowAStoreBelongsToIt)
{
    const QString bir = magaza("Bir");
    // The two stores can be told apart by their figures: 120 becomes 132,00 in one and 180,00 in
    // the other, and only the second is mapped.
    const QString iki = magaza("İki", "sanal", {{"fiyat_deger", "50"}});
    servis.baskaCihaz("POST", "pazaryeri/hesaplar/" + iki + "/otomatik-esle");
    ac("/pazaryeri/urunler");
    ara("8690000000011");
    const QStringList sutunlar{"Pazaryeri barkodu", "Fiyat (KDV dahil)"};
    listede(sutunlar, {"Eşlenmedi|132,00"});

    servis.kusurVer("pazaryeri/hesaplar/" + iki + "/urunler", Kusur::bekletir); // its answer comes last
    magazaSec("İki");
    // Only when the request is held at the service is it certain that the answer for this store
    // will come after the switch back.
    ASSERT_TRUE(olunca([&] { return servis.bekletilen(); }));
    EXPECT_FALSE(tablo() && tablo()->satirSayisi()); // nothing of the other store is left
    EXPECT_FALSE(acik("Eşle / Fiyat"));
    magazaSec("Bir");
    listede(sutunlar, {"Eşlenmedi|132,00"});
    // The late answer is let through now. It belongs to a store that is no longer chosen and must
    // not replace the rows on the screen.
    cihaz.yanitlariAl(servis);
    EXPECT_EQ(satirlar(sutunlar), QStringList("Eşlenmedi|132,00"));

    servis.kusurVer("pazaryeri/hesaplar/" + iki + "/urunler", Kusur::ulasmaz, 1000);
    magazaSec("İki");
    // A store whose products can't be fetched shows a message and a way to try again, not the rows
    // of the previous one.
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("İnternet bağlantısı gerekli"); }));
    servis.kusurlariSil();
    pencere->bas("Tekrar dene");
    listede(sutunlar, {"8690000000011|180,00"});
    satirda(0, Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Eşlemeyi kaldır"); }));
    pencere->bas("Eşlemeyi kaldır");
    listede(sutunlar, {"Eşlenmedi|180,00"});
    // Looked up for the first store: taking away a mapping in the second must not have made one
    // here.
    EXPECT_EQ(servis.oku("SELECT 1 FROM pzr_eslemeler WHERE magaza_id = ?", {bir}).size(), 0);

    servis.baskaCihaz("DELETE", "pazaryeri/hesaplar/" + iki); // by somebody else
    servis.kusurVer("pazaryeri/hesaplar/" + bir + "/urunler", Kusur::ulasmaz, 1000);
    // The chosen store no longer exists, so the screen has to turn to the one that is left, whose
    // products can't be reached.
    pencere->bas("Barkodla Otomatik Eşle");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("İnternet bağlantısı gerekli"); }));
    EXPECT_FALSE(tablo() && tablo()->satirSayisi()); // there was a store's product, and this is another one
}

TEST_F(Pazaryeri, aMappingWhoseAnswerGotLostStandsInTheListAlthoughItsFormWasGivenUp)
{
    magaza("Bir");
    ac("/pazaryeri/urunler");
    ara("8690000000011");
    listede({"Pazaryeri barkodu"}, {"Eşlenmedi"});
    satirda(0, Qt::Key_Return);
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Mağaza kuralıyla hesaplanan: 132,00 TL"); }));
    // Whichever store and product it is, the mapping is made but its answer is lost.
    servis.kusurVer("pazaryeri/hesaplar/*/urunler/*", Kusur::yanitsizKapat);
    tusla(Qt::Key_F9);
    // Two things are awaited: no text says "Eşlenmedi" any more, and the form is free to be closed
    // again. It is then given up without a second save.
    ASSERT_TRUE(olunca([&] { return !pencere->yaziyor("Eşlenmedi") && pencere->dugme("Vazgeç")->isEnabled(); }));
    pencere->bas("Vazgeç");
    listede({"Pazaryeri barkodu"}, {"8690000000011"});
}

TEST_F(Pazaryeri, withoutAStoreItLeadsToThem)
{
    ekranda("/pazaryeri/urunler", "Önce mağaza ekleyin");
    EXPECT_FALSE(acik("Barkodla Otomatik Eşle"));
    pencere->bas("Mağazalar");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Mağaza yok"); }));
}

// ---------------------------------------------------------------- orders
TEST_F(Pazaryeri, allOpenStoresAreAskedAndTheirFailuresTold)
{
    const QString bir = magaza("Bir", "trendyol");
    const QString iki = magaza("İki", "n11");
    // The closed store is mapped and given an order as well, so that its silence below comes from
    // being closed and not from having nothing.
    const QString kapali = magaza("Kapalı", "n11", {{"aktif", false}});
    for (const QString &m : {bir, iki, kapali}) {
        servis.baskaCihaz("POST", "pazaryeri/hesaplar/" + m + "/otomatik-esle");
        // These orders wait at the marketplace and are not in the list until they are fetched.
        servis.baskaCihaz("POST", "pazaryeri/hesaplar/" + m + "/deneme-siparis", {{"bekleyen", 1}});
    }
    ekranda("/pazaryeri/siparisler", "Sipariş yok");
    EXPECT_FALSE(pencere->dugme("Deneme Siparişi")); // there is no test store
    servis.kusurVer("pazaryeri/hesaplar/" + bir + "/siparis-cek", Kusur::reddeder);
    // The failure is told with the name of its store and doesn't stop the others: the order of the
    // second one still comes in.
    basinca("Siparişleri Şimdi Al", "Bir: Entegratör isteği kabul etmedi.");
    listede({"Mağaza"}, {"İki"});
    // The list holds only the second store's order at this point, so the first number is the right
    // one to cancel.
    servis.baskaCihaz("POST", "pazaryeri/hesaplar/" + iki + "/deneme-siparis",
                      {{"bekleyen_iptal", satirlar({"Sipariş No"}).first()}});
    // The refusal was for one request. Now the first store's order arrives, together with the
    // cancellation in the second.
    basinca("Siparişleri Şimdi Al", "1 yeni sipariş, 1 iptal.");
    listede({"Mağaza", "Durum"}, {"Bir|Yeni", "İki|İptal"});
    // Both open stores are empty now. The order of the closed one is still waiting and isn't
    // counted.
    basinca("Siparişleri Şimdi Al", "Yeni sipariş yok.");

    // The bar ends the column, so the text fits the name of the store and nothing that merely
    // begins with it.
    satirSec("Bir|");
    tablo()->setFocus();
    tusla(Qt::Key_Return); // its document comes to this device first
    EXPECT_TRUE(olunca([&] { return pencere->dugme("Kaydet") && pencere->dugme("Durum"); }));
}

TEST_F(Izleyen, looksAtMarketplacesAndChangesNothing)
{
    const QString magaza = servis
                               .baskaCihaz("POST", "pazaryeri/hesaplar",
                                           {{"saglayici", "sanal"},
                                            {"ad", "Bir"},
                                            {"fiyat_tipi", "kart"},
                                            {"fiyat_deger", "0"},
                                            {"guvenlik_stoku", "0"},
                                            {"aktif", true}})["id"]
                               .toString();
    servis.baskaCihaz("POST", "pazaryeri/hesaplar/" + magaza + "/otomatik-esle");
    // With a store, mapped products and an order, each of the three screens has a row to choose.
    servis.baskaCihaz("POST", "pazaryeri/hesaplar/" + magaza + "/deneme-siparis");
    const std::pair<const char *, QStringList> ekranlar[] = {
        {"/pazaryeri/magazalar", {"Yeni Mağaza", "Düzenle", "Bağlantıyı Test Et", "Sil"}},
        {"/pazaryeri/urunler", {"Barkodla Otomatik Eşle", "Eşle / Fiyat", "Stok ve Fiyatı Şimdi Gönder"}},
        {"/pazaryeri/siparisler", {"Siparişleri Şimdi Al", "Hazırlanıyor Bildir", "Faturala", "Deneme Siparişi"}}};
    for (const auto &[rota, dugmeler] : ekranlar) {
        ac(rota);
        // A row is chosen first, so that a button is disabled for lack of permission and not for
        // lack of a selection.
        tablo()->satirSec(0);
        for (const QString &dugme : dugmeler)
            EXPECT_FALSE(pencere->dugme(dugme)->isEnabled()) << dugme.toStdString();
        // In the orders this key opens the order's document, which may be looked at. On the other
        // two screens it would open a form for editing, and that must not appear.
        if (qstrcmp(rota, "/pazaryeri/siparisler") == 0)
            continue;
        satirda(0, Qt::Key_Return);
        EXPECT_FALSE(Katman::acikMi(kabukta()));
    }
}
