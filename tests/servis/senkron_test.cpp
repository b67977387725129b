/*
 * Checks how devices exchange changes with the service: sending packages, fetching pages of
 * changed records and reserving blocks of numbers. A package has an id and a list of operations on
 * tables; the service applies it once and answers a repetition from what it did the first time.
 * Two counters carry the rest: surum counts the changes of one record and reveals conflicts, while
 * senkron_sira orders the changes of all records and serves as the cursor for fetching. The tests
 * send through a client and then read the service's database directly.
 */
#include "istemci.h"

#include "cekirdek/veritabani/sema.h"

using namespace Qt::StringLiterals;

struct ServisSenkron : testing::Test {
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path()};
    Istemci istemci{servis};

    // The record's place in the order of changes. The record has to exist, as first() may not be
    // called on an empty result.
    qint64 sira(const QString &kasa)
    {
        return servis.oku("SELECT senkron_sira FROM kasalar WHERE id = ?", {kasa}).first()[0].toLongLong();
    }
};

TEST_F(ServisSenkron, aPackageIsAppliedOnce)
{
    const QJsonObject islem{
        {"tablo", "kasalar"}, {"tur", "ekle"}, {"id", "k1"}, {"alanlar", QJsonObject{{"ad", "Yeni"}}}};
    const QJsonObject ilk = istemci.gonder("p1", islem);
    const QJsonObject ikinci = istemci.gonder("p1", islem);
    EXPECT_EQ(ilk["durum"], "uygulandi");
    EXPECT_EQ(ikinci["durum"], "zaten");
    // The repetition brings the same records as the first answer, so a device that missed that one
    // loses nothing.
    EXPECT_EQ(ikinci["kayitlar"], ilk["kayitlar"]);
    EXPECT_EQ(servis.oku("SELECT 1 FROM kasalar WHERE ad = 'Yeni'").size(), 1);
}

TEST_F(ServisSenkron, changesOfDifferentFieldsAreMergedAndTheSameFieldIsAConflict)
{
    const QString kasa = servis.ekle(u"kasalar"_s, {{"ad", "Yeni"}});
    // This takes the record from version 1 to 2, so the packages below, based on version 1, are
    // all behind.
    servis.guncelle(u"kasalar"_s, kasa, {{"yetkili", "Ece"}}); // another device was first

    // onceki is the value the device saw before its change. Comparing it with the present one
    // shows whether somebody else has touched the same field.
    const auto degistir = [&](const QString &paket, const QString &alan, const QString &onceki, const QString &yeni) {
        return istemci.gonder(paket, {{"tablo", "kasalar"},
                                      {"tur", "guncelle"},
                                      {"id", kasa},
                                      {"taban_surum", 1},
                                      {"onceki", QJsonObject{{alan, onceki}}},
                                      {"alanlar", QJsonObject{{alan, yeni}}}});
    };
    // The branch is still empty, as the device believes, so its change is merged: version 3.
    EXPECT_EQ(degistir(u"p1"_s, u"sube"_s, u""_s, u"Urla"_s)["durum"], "uygulandi");
    // The device believes this field is empty, but it already holds another value. The package is
    // refused and the version stays at 3.
    EXPECT_EQ(Istemci::hataKodu(degistir(u"p2"_s, u"yetkili"_s, u""_s, u"Can"_s)), "CAKISMA");
    const qint64 once = sira(kasa);
    EXPECT_EQ(degistir(u"p3"_s, u"sube"_s, u"Urla"_s, u"Urla"_s)["durum"], "uygulandi");
    EXPECT_GT(sira(kasa), once); // a change without a new value is told to everyone as well

    const Satir kayit = servis.oku("SELECT yetkili, sube, surum FROM kasalar WHERE id = ?", {kasa}).first();
    // Insert 1, the other device 2, the merge 3 and the change without a new value 4.
    EXPECT_EQ(kayit, Satir({{u"yetkili"_s, u"Ece"_s}, {u"sube"_s, u"Urla"_s}, {u"surum"_s, 4}}));
}

TEST_F(ServisSenkron, anAnswerCanGetLostAfterTheWorkWasDone)
{
    servis.kusurVer(u"senkron/gonder"_s, Kusur::yanitsizKapat);
    const QJsonObject islem{
        {"tablo", "kasalar"}, {"tur", "ekle"}, {"id", "k1"}, {"alanlar", QJsonObject{{"ad", "Yeni"}}}};
    istemci.gonder("p1", islem);
    // The first sending was carried out although its answer was lost, so the second is recognised
    // by its package id.
    EXPECT_EQ(istemci.gonder("p1", islem)["durum"], "zaten");
    servis.dur();
    istemci.iste("ben");
    // 0 stands for no HTTP answer at all.
    EXPECT_EQ(istemci.durum, 0);
    servis.basla();
    // The same client goes on after the restart, so neither its address nor its token may have
    // changed.
    istemci.iste("ben");
    EXPECT_EQ(istemci.durum, 200);
}

TEST_F(ServisSenkron, pagesGiveEveryRecordOnce)
{
    // An update moves a record to the end of the order. The last page must therefore end with this
    // one, although it was among the first to be written.
    servis.guncelle(u"sirketler"_s, istemci.sirket, {{"telefon", "0500 000 00 00"}}); // now the newest of all
    QSet<QString> gelenler;
    int sayi = 0;
    qint64 imlec = 0;
    QJsonObject sayfa;
    do {
        sayfa = istemci.iste(u"senkron/al?imlec=%1&limit=700"_s.arg(imlec));
        for (const QJsonValue &d : sayfa["degisiklikler"].toArray()) {
            const qint64 sira = d["kayit"]["senkron_sira"].toInteger();
            // Strictly rising, across page borders too: a record that came twice or out of order
            // would fail here.
            EXPECT_GT(sira, imlec);
            imlec = sira;
            gelenler.insert(d["tablo"].toString() + u' ' + QString::number(sira));
            ++sayi;
        }
        // The cursor is the number of the last record received, so the next page starts right
        // after it.
        EXPECT_EQ(sayfa["imlec"].toInteger(), imlec);
    } while (sayfa["devam"].toBool());

    qint64 beklenen = 0;
    // Local tables never leave the service. Deleted records do count, as the other devices must
    // hear of deletions.
    for (const TabloTanimi &t : sema::tablolar())
        if (!t.yerel)
            beklenen += servis.oku("SELECT COUNT(*) FROM " + t.ad.toUtf8()).first()[0].toLongLong();
    EXPECT_EQ(sayi, beklenen);
    // Equal to the plain count above, so no record came twice; together with the total, none is
    // missing either.
    EXPECT_EQ(gelenler.size(), beklenen);
    EXPECT_EQ(sayfa["sunucu_imlec"].toInteger(), imlec);
    EXPECT_EQ(sayfa["degisiklikler"].toArray().last()["tablo"], "sirketler");
}

TEST_F(ServisSenkron, numberBlocksNeverOverlap)
{
    const auto blok = [&](const QString &tur) { return istemci.iste("senkron/numara-blogu", {{"belge_tur", tur}}); };
    const QJsonObject ilk = blok(u"satis_faturasi"_s);
    const QJsonObject ikinci = blok(u"satis_faturasi"_s);
    // The end belongs to the block, so the next one starts one higher.
    EXPECT_EQ(ikinci["baslangic"].toInteger(), ilk["bitis"].toInteger() + 1);
    EXPECT_EQ(ilk["anahtar"], "SF" + QString::number(QDate::currentDate().year()));

    const qint64 cari = servis.oku("SELECT COUNT(*) FROM cariler").first()[0].toLongLong();
    const QJsonObject kodlar = blok(u"cari_kod"_s); // goes on after the codes that are in use
    // The sample's codes run without gaps, so their number is also the last one used. Unlike
    // invoices, the key has no year.
    EXPECT_EQ(kodlar["baslangic"].toInteger(), cari + 1);
    EXPECT_EQ(kodlar["anahtar"], "CR");
}

TEST_F(ServisSenkron, draftNumbersBecomeRealOnesEverywhere)
{
    const QString cari = servis.oku("SELECT id FROM cariler LIMIT 1").first().metin("id");
    const QJsonObject belge{
        {"tur", "satis_faturasi"}, {"belge_no", "TASLAK-AB12-1"}, {"tarih", "2024-01-02"}, {"cari_id", cari}};
    const QJsonObject hareket{{"cari_id", cari},        {"tarih", "2024-01-02"},       {"vade", "2024-01-02"},
                              {"islem_turu", "fatura"}, {"evrak_no", "TASLAK-AB12-1"}, {"borc", "10.00"}};
    // The movement comes before the document it belongs to. The number given to the document must
    // still reach it, whatever the order in the package.
    const QJsonArray islemler{
        QJsonObject{{"tablo", "cari_hareketleri"}, {"tur", "ekle"}, {"id", "h1"}, {"alanlar", hareket}},
        QJsonObject{{"tablo", "belgeler"}, {"tur", "ekle"}, {"id", "b1"}, {"alanlar", belge}}};
    istemci.iste("senkron/gonder", {{"paketler", QJsonArray{QJsonObject{{"id", "p1"}, {"islemler", islemler}}}}});
    const QString no = servis.oku("SELECT belge_no FROM belgeler WHERE id = 'b1'").first().metin("belge_no");
    EXPECT_TRUE(no.startsWith("SF"_L1)) << no.toStdString();
    EXPECT_EQ(servis.oku("SELECT evrak_no FROM cari_hareketleri WHERE id = 'h1'").first().metin("evrak_no"), no);
}

TEST_F(ServisSenkron, whatMustNotBeIsRefused)
{
    // The package id serves as the record's id too, so each case needs one of its own.
    const auto ekle = [&](const QString &paket, const QString &tablo, const QJsonObject &alanlar) {
        return Istemci::hataKodu(
            istemci.gonder(paket, {{"tablo", tablo}, {"tur", "ekle"}, {"id", paket}, {"alanlar", alanlar}}));
    };
    const QString kod = servis.oku("SELECT kod FROM cariler LIMIT 1").first().metin("kod");
    // The last argument picks the second company's database; this account is unknown to the first.
    const QString yabanci = servis.oku("SELECT id FROM cariler LIMIT 1", {}, 1).first().metin("id");
    servis.ayarla(u"donem_kilit_tarihi"_s, u"2024-03-31"_s);
    const QJsonObject hareket{
        {"tarih", "2024-03-31"}, {"vade", "2024-03-31"}, {"islem_turu", "nakit"}, {"cari_id", "c"}};
    QJsonObject baskasinin = hareket;
    baskasinin["cari_id"] = yabanci;

    EXPECT_EQ(ekle(u"p1"_s, u"yerel_ayarlar"_s, {{"anahtar", "x"}}), "TABLO_YOK");
    EXPECT_EQ(ekle(u"p2"_s, u"cariler"_s, {{"kod", kod}}), "NUMARA_KULLANILDI");
    EXPECT_EQ(ekle(u"p3"_s, u"cariler"_s, {{"unvan", "Kodsuz"}}), "GECERSIZ_KAYIT");
    // The lock date itself is locked: the movement bears exactly that day.
    EXPECT_EQ(ekle(u"p4"_s, u"cari_hareketleri"_s, hareket), "DONEM_KILITLI");
    // The date is locked here too, but the foreign account is what gets reported.
    EXPECT_EQ(ekle(u"p5"_s, u"cari_hareketleri"_s, baskasinin), "SIRKET_UYUSMUYOR");

    // From here on the client is spoilt for further requests, first by its company and then by its
    // missing token, so these checks come last.
    istemci.sirket = u"baska"_s;
    EXPECT_EQ(Istemci::hataKodu(istemci.iste("senkron/al?imlec=0")), "SIRKET_YETKISI_YOK");
    istemci.token.clear();
    istemci.iste("ben");
    EXPECT_EQ(istemci.durum, 401);
    Istemci izleyen(servis, DenemeServisi::izleyen);
    // The list is empty, so the refusal comes from the user's rights and not from anything in a
    // package.
    EXPECT_EQ(Istemci::hataKodu(izleyen.iste("senkron/gonder", {{"paketler", QJsonArray{}}})), "YETKI_YOK");
}
