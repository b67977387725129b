/*
 * Checks how a device's outbox is sent, how changes are pulled, and what happens to packages that
 * the service refuses. Most tests follow one path: write on the device, change something on the
 * service or plant a fault, run a pass with esitle, then compare both sides with farklar. A
 * refused package stays in the outbox until it is tried again or given up, and a test has to
 * settle it before the two sides can be equal. The SenkronYanitlari tests use a bare HTTP server
 * instead, to give answers of their own making.
 */
#include "cihaz.h"
#include "deneme.h"
#include "http_sunucu.h"

#include <QJsonArray>
#include <QJsonDocument>

using namespace Qt::StringLiterals;

namespace {
class SenkronDeneme : public testing::Test {
protected:
    SenkronDeneme() { c.girisYap(); }

    // One call is one write and so one package in the outbox.
    QString kasaEkle(const QString &ad)
    {
        return bekle(c.yazici().islem(u"Yeni kasa: "_s + ad, [=](IslemKurucu &k) -> Gorev<QString> {
            co_return co_await k.ekle(u"kasalar"_s, {{u"ad"_s, ad}});
        }));
    }
    // All the records are changed in a single write, so they share one package and are refused or
    // given up together.
    void kasaDegistir(const QStringList &idler, const Alanlar &alanlar)
    {
        bekle(c.yazici().islem(u"Kasa değişti"_s, [=](IslemKurucu &k) -> Gorev<> {
            for (const QString &id : idler)
                co_await k.guncelle(u"kasalar"_s, id, alanlar);
        }));
    }
    // A missing record gives an empty row.
    Satir kasa(const QString &id) { return bekle(c.vt().satirOku(u"kasalar"_s, id)).value_or(Satir()); }
    // In the order of sira, so first() is the oldest package.
    Satirlar kutu() { return bekle(c.vt().oku("SELECT * FROM giden_kutusu ORDER BY sira")); }
    int bekleyenKayit() { return int(bekle(c.vt().oku("SELECT * FROM bekleyen_kayitlar")).size()); }

    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path()};
    Cihaz c{servis.adres()};
};
} // namespace

TEST_F(SenkronDeneme, sends120PackagesInThreeRequests)
{
    c.motor().durdur(); // nothing is sent before all of it is there
    const int onceki = servis.istekSayisi(u"senkron/gonder"_s);
    for (int i = 0; i < 120; ++i)
        kasaEkle(u"Kasa %1"_s.arg(i));
    EXPECT_TRUE(c.esitle());
    // A request that takes 40 to 59 packages needs three for 120. One request per package would
    // make 120.
    EXPECT_EQ(servis.istekSayisi(u"senkron/gonder"_s) - onceki, 3);
    EXPECT_EQ(kutu().size(), 0);
    EXPECT_EQ(bekleyenKayit(), 0);
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}

TEST_F(SenkronDeneme, heavyPackagesGoInRequestsOfTheirOwn)
{
    c.motor().durdur();
    const int onceki = servis.istekSayisi(u"senkron/gonder"_s);
    // Sent in order, this makes 700'000 alone, then 300'000, then 300'000 with the ten letters.
    // Two of 300'000 are too much for one request, yet the heavier package still goes, by itself.
    for (const int boy : {700'000, 300'000, 300'000, 10})
        kasaEkle(QString(boy, u'x'));
    EXPECT_TRUE(c.esitle());
    EXPECT_EQ(servis.istekSayisi(u"senkron/gonder"_s) - onceki, 3);
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}

TEST_F(SenkronDeneme, whatCannotBeSentKeepsNothingFromComingIn)
{
    const QString onlarin = servis.ekle(u"kasalar"_s, {{"ad", "başka cihazdan"}});
    kasaEkle(u"Merkez"_s);
    servis.kusurVer(u"senkron/gonder"_s, Kusur::sunucuHatasi);
    // The pass is reported as failed because of the push, but its pull must still have run: the
    // record from the other device is there, and the own package waits.
    EXPECT_FALSE(c.esitle());
    EXPECT_EQ(c.motor().durum.deger().sonHata, u"Sunucuda bir hata oluştu."_s);
    EXPECT_EQ(kutu().size(), 1);
    EXPECT_EQ(kasa(onlarin).metin("ad"), u"başka cihazdan"_s);
}

TEST_F(SenkronDeneme, aDamagedPackageHoldsUpNoOther)
{
    c.motor().durdur();
    for (const QString &ad : {u"Merkez"_s, u"Şube"_s, u"Depo"_s, u"Araç"_s})
        kasaEkle(ad);
    bekle(c.vt().isle([](VtDosyasi &d) {
        // Two kinds of damage: Depo loses its closing quote, so the JSON can't be parsed, and Şube
        // keeps only the first byte of its first letter, which is no valid UTF-8. Merkez and Araç
        // must still arrive.
        d.komut("UPDATE giden_kutusu SET islemler = REPLACE(islemler, '\"Depo\"', '\"Depo');"
                "UPDATE giden_kutusu SET islemler = REPLACE(islemler, 'Ş', CAST(X'C5' AS TEXT))"); // half a letter
    }));
    EXPECT_TRUE(c.esitle());
    const Satirlar kalan = kutu();
    ASSERT_EQ(kalan.size(), 2);
    EXPECT_EQ(c.motor().durum.deger().hatali, 2);
    for (const Satir &paket : kalan) {
        EXPECT_TRUE(paket.metin("hata").contains(u"bozulmuş"_s));
        // Giving up also takes back the local record, which the service never got. Without that
        // the comparison below would find Depo and Şube on the device only.
        bekle(c.motor().vazgec(paket.sayi("sira")));
    }
    EXPECT_EQ(servis.oku("SELECT 1 FROM kasalar WHERE ad IN ('Merkez', 'Araç')").size(), 2);
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}

TEST_F(SenkronDeneme, eachPackageGetsItsOwnResult)
{
    const QString ortak = kasaEkle(u"Merkez"_s);
    ASSERT_TRUE(c.esitle());

    // The service applies the package and closes the connection without an answer. To the device
    // that looks like a lost connection, so the package stays in the box and will be sent a second
    // time.
    servis.kusurVer(u"senkron/gonder"_s, Kusur::yanitsizKapat);
    const QString zaten = kasaEkle(u"Şube"_s); // applied, but the device does not hear of it
    EXPECT_FALSE(c.esitle());
    EXPECT_FALSE(c.motor().durum.deger().cevrimici);
    EXPECT_EQ(c.motor().durum.deger().bekleyen, 1);

    servis.guncelle(u"kasalar"_s, ortak, {{"aciklama", "onların"}});
    kasaDegistir({ortak}, {{u"aciklama"_s, u"bizim"_s}});
    const QString yeni = kasaEkle(u"Depo"_s);
    // Three packages go out: Şube again, which the service has already, the change to a record
    // that was changed there too, and Depo. Only the change may be refused, and it must not hold
    // back the other two.
    EXPECT_TRUE(c.esitle());

    const Satirlar kalan = kutu();
    ASSERT_EQ(kalan.size(), 1);
    EXPECT_EQ(kalan.first().metin("durum"), u"hata"_s);
    EXPECT_EQ(kalan.first().sayi("deneme"), 1);
    EXPECT_EQ(QJsonDocument::fromJson(kalan.first().metin("hata").toUtf8())["kod"].toString(), u"CAKISMA"_s);
    EXPECT_EQ(c.motor().durum.deger().hatali, 1);
    // A record gets a senkron_sira above zero once the service has it, so both packages were
    // confirmed, the repeated one as well.
    EXPECT_GT(kasa(zaten).sayi("senkron_sira"), 0);
    EXPECT_GT(kasa(yeni).sayi("senkron_sira"), 0);
    EXPECT_EQ(kasa(ortak).metin("aciklama"), u"bizim"_s) << "a pull leaves unsent changes alone";

    const qint64 sira = kalan.first().sayi("sira");
    // The retry puts the package back among those to be sent, and from then on vazgec leaves it
    // alone.
    bekle(c.motor().tekrarDene(sira));
    bekle(c.motor().vazgec(sira));
    EXPECT_EQ(kutu().size(), 1) << "it may be on its way, and would be posted although given up";
    EXPECT_TRUE(c.esitle());
    EXPECT_EQ(kutu().value(0).sayi("deneme"), 2);

    // The second try has been refused as well, so the package is at rest again and can be given
    // up. The record then takes the service's value.
    bekle(c.motor().vazgec(sira));
    EXPECT_EQ(kasa(ortak).metin("aciklama"), u"onların"_s);
    EXPECT_EQ(c.motor().durum.deger().hatali, 0);
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}

TEST_F(SenkronDeneme, oneTryIsEnoughForAllThatWereRefusedForTheSameReason)
{
    c.motor().durdur(); // the lock comes before any of them is sent
    const QString cari = servis.oku("SELECT id FROM cariler LIMIT 1").first().metin("id");
    const QString tablo = u"cari_hareketleri"_s;
    // Ends up with the id of the last of the three, which the correction below changes.
    QString id;
    for (int i = 0; i < 3; ++i)
        id = bekle(c.yazici().islem(u"Tahsilat"_s, [=](IslemKurucu &k) -> Gorev<QString> {
            co_return co_await k.ekle(tablo, {{u"cari_id"_s, cari},
                                              {u"tarih"_s, u"2024-03-31"_s},
                                              {u"vade"_s, u"2024-03-31"_s},
                                              {u"islem_turu"_s, u"nakit"_s}});
        }));
    bekle(c.yazici().islem(u"Düzeltme"_s, [=](IslemKurucu &k) -> Gorev<> {
        co_await k.guncelle(tablo, id, {{u"aciklama"_s, u"Makbuz 7"_s}}); // the service doesn't have it yet
    }));
    const QString kilit = u"donem_kilit_tarihi"_s;
    // The lock date is the very date of the three entries, and that day counts as locked. They are
    // refused for the lock, and the correction because its record never arrived: four in all.
    servis.ayarla(kilit, u"2024-03-31"_s);
    c.esitle();
    ASSERT_EQ(c.motor().durum.deger().hatali, 4);
    servis.ayarla(kilit, u""_s);
    // Only the first package is named, but the others must go out with it, or the box would not be
    // empty after the pass.
    bekle(c.motor().tekrarDene(kutu().first().sayi("sira")));
    EXPECT_TRUE(c.esitle());
    EXPECT_EQ(kutu().size(), 0);
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}

TEST_F(SenkronDeneme, givingAPackageUpLeavesTheRecordsOfOthersAlone)
{
    const QString bir = kasaEkle(u"Bir"_s);
    const QString iki = kasaEkle(u"İki"_s);
    ASSERT_TRUE(c.esitle());
    for (const QString &id : {bir, iki})
        servis.guncelle(u"kasalar"_s, id, {{"aciklama", "onların"}, {"yetkili", "onların"}});
    // The first package touches both records, the second only bir. The service has changed the
    // same fields, so both are refused.
    kasaDegistir({bir, iki}, {{u"aciklama"_s, u"bizim"_s}});
    kasaDegistir({bir}, {{u"yetkili"_s, u"bizim"_s}});
    c.esitle();
    ASSERT_EQ(kutu().size(), 2);

    // bir still has the second package waiting, so the local record is kept as it is. Nothing else
    // waits for iki, and it goes back to the service's state at once.
    bekle(c.motor().vazgec(kutu().first().sayi("sira")));
    EXPECT_EQ(kasa(bir).metin("yetkili"), u"bizim"_s);
    EXPECT_EQ(kasa(iki).metin("aciklama"), u"onların"_s);

    bekle(c.motor().vazgec(kutu().first().sayi("sira")));
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}

// Whoever deletes a document of which he has only a part leaves the rest of it alive.
TEST_F(SenkronDeneme, aDocumentComesWhole)
{
    c.motor().durdur(); // passes run when the test says so
    bekle(c.vt().isle([](VtDosyasi &d) { d.ayarYaz(YerelVeritabani::ilkIndirme, u"1"_s); })); // written as it comes
    servis.kusurVer(u"senkron/al"_s, Kusur::sunucuHatasi, 8);
    for (int i = 0; i < 8; ++i)
        EXPECT_FALSE(c.esitle()); // pages are short after that
    // Eight kasalar, the document and its first movement make ten records, which fill the first
    // short page. The other two movements are left for the next one.
    for (int i = 0; i < 8; ++i)
        servis.ekle(u"kasalar"_s, {{"ad", "Kasa"}});
    const QString belge =
        servis.ekle(u"belgeler"_s, {{"tur", "satis_faturasi"}, {"belge_no", "SF1"}, {"tarih", "2026-05-30"}});
    const auto hareketEkle = [&] {
        servis.ekle(u"cari_hareketleri"_s, {{"cari_id", "ali"},
                                            {"tarih", "2026-05-30"},
                                            {"vade", "2026-05-30"},
                                            {"islem_turu", "nakit"},
                                            {"kaynak_tur", "belge"},
                                            {"kaynak_id", belge}});
    };
    const auto hareketler = [&] {
        return bekle(c.vt().oku("SELECT 1 FROM cari_hareketleri WHERE kaynak_id = ?", {belge})).size();
    };
    for (int i = 0; i < 3; ++i)
        hareketEkle();

    // The first page ends behind the first movement. Then the network is gone.
    servis.kusurVer(u"senkron/al"_s, Kusur::yavas, 2);
    auto tur = c.motor().tamTur();
    ASSERT_TRUE(olunca([&] { return c.motor().durum.deger().indirilen > 0; }));
    servis.dur();
    EXPECT_FALSE(bekle(std::move(tur)));
    // The kasalar of the page may be written as they come. The document is held back, because the
    // device can't know yet whether all its movements are there.
    EXPECT_EQ(bekle(c.vt().oku("SELECT 1 FROM kasalar WHERE ad = 'Kasa'")).size(), 8);
    EXPECT_FALSE(bekle(c.vt().satirOku(u"belgeler"_s, belge)));
    servis.basla();
    ASSERT_TRUE(c.esitle());
    EXPECT_EQ(hareketler(), 3);
    ASSERT_TRUE(olunca([&] { return c.durum().asama == OturumAsamasi::hazir; })); // with whole books again

    // A change is given up when another device has just corrected the document.
    bekle(c.yazici().islem(u"Belge değişti"_s, [=](IslemKurucu &k) -> Gorev<> {
        co_await k.guncelle(u"belgeler"_s, belge, {{u"aciklama"_s, u"burada"_s}});
    }));
    c.motor().durdur();
    servis.guncelle(u"belgeler"_s, belge, {{"aciklama", "orada"}});
    // The pass counts as a success although the service refuses the change: a refusal is an
    // answer, and the package stays in the box.
    EXPECT_TRUE(c.esitle());
    servis.guncelle(u"belgeler"_s, belge, {{"matrah", "20.00"}});
    hareketEkle();
    // No pass runs between this and the checks, so giving up must itself bring the corrected
    // document together with the new movement. The document without its fourth movement would be
    // only a part.
    bekle(c.motor().vazgec(kutu().first().sayi("sira")));
    EXPECT_EQ(bekle(c.vt().satirOku(u"belgeler"_s, belge))->metin("matrah"), u"20.00"_s);
    EXPECT_EQ(hareketler(), 4);

    // It is deleted here while another device adds a payment to it.
    bekle(c.yazici().islem(u"Belge silindi"_s, [=](IslemKurucu &k) -> Gorev<> {
        // The movements are looked up inside the write, so the deletion covers just those that the
        // device has at this moment.
        for (const Satir &h : co_await k.veritabani.oku("SELECT id FROM cari_hareketleri WHERE kaynak_id = ?", {belge}))
            co_await k.sil(u"cari_hareketleri"_s, h.metin("id"));
        co_await k.sil(u"belgeler"_s, belge);
    }));
    c.motor().durdur();
    hareketEkle();
    // One pass isn't enough: the late movement has to come in and then be deleted on the service
    // too. Each further pass runs only if the one before succeeded.
    EXPECT_TRUE(c.esitle() && c.esitle() && c.esitle());
    // The query doesn't look at silindi, so deleted rows count as well: three from the start, one
    // from the correction and the late one. On the service none of them may be alive.
    EXPECT_EQ(hareketler(), 5);
    EXPECT_EQ(servis.oku("SELECT 1 FROM cari_hareketleri WHERE kaynak_id = ? AND silindi = 0", {belge}).size(), 0);
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}

// A cutting, a transfer or a plan is longer than a page. Whoever has a part of it could delete that.
TEST_F(SenkronDeneme, whatOthersDidWhileTheDeviceWasAwayComesAtOnce)
{
    c.motor().durdur();
    servis.kusurVer(u"senkron/al"_s, Kusur::sunucuHatasi, 8);
    for (int i = 0; i < 8; ++i)
        EXPECT_FALSE(c.esitle()); // pages are short after that
    for (int i = 0; i < 100; ++i)
        servis.ekle(u"kasalar"_s, {{"ad", "Kasa"}});
    const auto gelen = [&] { return bekle(c.vt().oku("SELECT 1 FROM kasalar WHERE ad = 'Kasa'")).size(); };
    const auto istek = [&] { return servis.istekSayisi(u"senkron/al"_s); };
    for (int i = 0; i < 2; ++i) { // two pages of 10 and 20, then one of 10 and none
        // The faults are used up in the order they were planted. The slow ones let pages through,
        // two in the first round and one in the second, and then the service is out of reach.
        servis.kusurVer(u"senkron/al"_s, Kusur::yavas, 2 - i);
        servis.kusurVer(u"senkron/al"_s, Kusur::ulasmaz, 100);
        EXPECT_FALSE(c.esitle());
        // Pages have arrived, but the program must not see a part of them while the rest is
        // missing.
        EXPECT_EQ(gelen(), 0);
        servis.kusurlariSil();
    }
    const int once = istek();
    EXPECT_TRUE(c.esitle());
    EXPECT_EQ(gelen(), 100);
    // 10 + 20 + 10 records are on the device already, so 60 are left. Pages of 10, 20 and 40 bring
    // those in three requests.
    EXPECT_LE(istek() - once, 4) << "it goes on where the line broke";
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}

// Two devices post what follows from the same record, without knowing of each other.
TEST_F(SenkronDeneme, aPackageGivesWayToTheSamePostingOfAnotherDevice)
{
    struct Kayit {
        QString tablo;
        Alanlar alanlar;
    };
    const auto kasaya = [](const char *giren, const char *kasa = "k") {
        return Kayit{u"kasa_hareketleri"_s,
                     {{u"kasa_id"_s, QLatin1String(kasa)},
                      {u"tarih"_s, u"2026-05-01"_s},
                      {u"islem_turu"_s, u"tahsilat"_s},
                      {u"giris"_s, QLatin1String(giren)}}};
    };
    const auto stoga = [](const char *miktar, const char *islemTuru = "sayim") {
        return Kayit{u"stok_hareketleri"_s,
                     {{u"stok_id"_s, u"s"_s},
                      {u"depo_id"_s, u"d"_s},
                      {u"tarih"_s, u"2026-05-01"_s},
                      {u"yon"_s, 1},
                      {u"islem_turu"_s, QLatin1String(islemTuru)},
                      {u"miktar"_s, QLatin1String(miktar)}}};
    };
    // orada is posted and sent by the other device first, burada by this one after it. cekilir
    // says whether the later package is withdrawn quietly. Money must agree in amount and cash
    // box, compared as numbers, so 100.0 equals 100.00. The quantity of a count may differ, that
    // of an opening stock may not. A package with a row that the other device did not post is
    // never withdrawn in these cases.
    const struct {
        const char *ad;
        QList<Kayit> orada;
        QList<Kayit> burada;
        bool cekilir;
    } durumlar[] = {
        {"another quantity", {stoga("3")}, {stoga("5")}, true},
        {"the same money, another quantity", {kasaya("100.00"), stoga("3")}, {kasaya("100.0"), stoga("5")}, true},
        {"another amount", {kasaya("100.00"), stoga("3")}, {kasaya("150.00"), stoga("3")}, false},
        {"another cash box", {kasaya("100.00")}, {kasaya("100.00", "b")}, false},
        {"money that the other one did not post", {stoga("3")}, {stoga("3"), kasaya("100.00")}, false},
        {"the same opening stock", {stoga("3", "devir")}, {stoga("3", "devir")}, true},
        {"another opening stock", {stoga("3", "devir")}, {stoga("5", "devir")}, false},
        {"opening stock of more", {stoga("3", "devir")}, {stoga("3", "devir"), stoga("4", "devir")}, false},
    };
    Cihaz baska(servis.adres());
    baska.girisYap();
    for (const auto &durum : durumlar) {
        SCOPED_TRACE(durum.ad);
        // A new source for each case keeps the derived ids of the cases apart. Both devices must
        // have it before they post.
        const QString kaynak = kasaEkle(u"Kaynak"_s);
        ASSERT_TRUE(c.esitle() && baska.esitle());
        const auto isle = [&](Cihaz &cihaz, const QList<Kayit> &kayitlar) {
            bekle(cihaz.yazici().islem(u"Kaynak işlendi"_s, [=](IslemKurucu &k) -> Gorev<> {
                const Satir satir = co_await k.canli(u"kasalar"_s, kaynak, u"yok"_s);
                // The id comes from the table, the source record and the place in the list. Both
                // devices thus reach the same id for the same row without talking to each other.
                for (qsizetype i = 0; i < kayitlar.size(); ++i)
                    co_await k.ekle(kayitlar[i].tablo, kayitlar[i].alanlar,
                                    co_await k.turevId(kayitlar[i].tablo, satir, QString::number(i)));
            }));
        };
        isle(baska, durum.orada);
        isle(c, durum.burada);
        // The order decides who gives way: the posting of baska has to be on the service before
        // this device sends its own.
        ASSERT_TRUE(baska.esitle() && c.esitle());

        EXPECT_EQ(kutu().size(), durum.cekilir ? 0 : 1);
        // A withdrawn package leaves the box and the user is told once. A refused one stays in the
        // box, and there is no such message.
        EXPECT_EQ(c.okunanlar().size(), durum.cekilir ? 1 : 0);
        for (const Satir &paket : kutu())
            bekle(c.motor().vazgec(paket.sayi("sira")));
        EXPECT_EQ(farklar(c.vt(), servis), QStringList());
    }
}

// The user goes on working while the books change hands; whatever moment the pass meets, it mixes nothing.
TEST_F(SenkronDeneme, aPassThatMeetsAChangeOfCompanyMixesNoBooks)
{
    servis.ekle(u"kasalar"_s, {{"ad", "birinci şirketin"}}, 0);
    servis.ekle(u"kasalar"_s, {{"ad", "ikinci şirketin"}}, 1);
    // The number of event loop rounds between the start of the change and the start of the pass,
    // so that the pass meets the change at different stages.
    for (const int adim : {0, 1, 2, 4, 8}) {
        SCOPED_TRACE(adim);
        ASSERT_TRUE(c.esitle());
        // The other company than the open one, so each round is a real change.
        const int hedef = c.durum().sirketId == servis.sirketId(0) ? 1 : 0;
        auto secim = c.oturum().sirketSec(servis.sirketId(hedef));
        for (int i = 0; i < adim; ++i)
            QCoreApplication::processEvents();
        // Starts while secim is still unfinished. Both are awaited only afterwards, so they run
        // into each other.
        auto tur = c.motor().calistir();
        bekle(std::move(secim));
        bekle(std::move(tur));
        ASSERT_TRUE(c.asamada(OturumAsamasi::hazir));
        ASSERT_TRUE(c.esitle());
        ASSERT_EQ(farklar(c.vt(), servis, hedef), QStringList());
    }
}

TEST_F(SenkronDeneme, aChangeDuringThePushKeepsItsVersion)
{
    const QString id = kasaEkle(u"Merkez"_s);
    servis.kusurVer(u"senkron/gonder"_s, Kusur::yavas);
    auto tur = c.motor().calistir();
    // Waits until the service has the request. An earlier change could still go out with the same
    // push and would prove nothing.
    ASSERT_TRUE(olunca([&] { return servis.istekSayisi(u"senkron/gonder"_s) > 0; }));
    kasaDegistir({id}, {{u"aciklama"_s, u"yeni"_s}});
    bekle(std::move(tur));
    // Adding made version 1 and the change version 2. The answer to the push speaks of version 1
    // and must not be written over the newer record.
    EXPECT_EQ(kasa(id).sayi("surum"), 2);
    EXPECT_TRUE(c.esitle());
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}

TEST_F(SenkronDeneme, requestsDuringAPassBecomeOneMorePass)
{
    // Leaves nothing to send or fetch, so each later pass makes just one pull request and the
    // requests count the passes.
    c.esitle();
    const int onceki = servis.istekSayisi(u"senkron/al"_s);
    std::vector<Gorev<>> turlar;
    for (int i = 0; i < 6; ++i)
        turlar.push_back(c.motor().calistir());
    for (auto &tur : turlar)
        bekle(std::move(tur));
    EXPECT_TRUE(olunca([&] { return !c.motor().durum.deger().calisiyor; }));
    // The first call starts a pass. The other five come while it runs and share a single one after
    // it, which makes two and not six.
    EXPECT_EQ(servis.istekSayisi(u"senkron/al"_s) - onceki, 2);
}

TEST_F(SenkronDeneme, unsentPackagesAreSavedWhenTheServersDataIsAnother)
{
    const QString ortak = kasaEkle(u"Merkez"_s);
    ASSERT_TRUE(c.esitle());
    servis.guncelle(u"kasalar"_s, ortak, {{"aciklama", "onların"}});
    kasaDegistir({ortak}, {{u"aciklama"_s, u"bizim"_s}});
    // The conflict is refused and stays in the box, so there is one unsent package when the
    // service's data becomes another.
    ASSERT_TRUE(c.esitle());

    servis.veriKimligiDegistir();
    EXPECT_TRUE(c.esitle());
    const QStringList soylenen = c.okunanlar();
    ASSERT_EQ(soylenen.size(), 2);
    // The path stands behind the first ": " of the message.
    EXPECT_TRUE(QFile::exists(soylenen[0].section(u": "_s, 1))) << "the books";
    EXPECT_TRUE(soylenen[1].startsWith(u"Gönderilemeyen 1 işlem paketi saklandı: "_s));
    QFile dosya(soylenen[1].section(u": "_s, 1));
    // The file holds business records, so group and others must not be able to read it.
    EXPECT_FALSE(dosya.permissions() & (QFile::ReadGroup | QFile::ReadOther));
    ASSERT_TRUE(dosya.open(QIODevice::ReadOnly));
    const QJsonArray paketler = QJsonDocument::fromJson(dosya.readAll())["paketler"].toArray();
    // What the user wrote must be in the file itself, because the outbox is emptied and the books
    // are filled again from the service.
    EXPECT_EQ(paketler.at(0)["islemler"][0]["alanlar"]["aciklama"].toString(), u"bizim"_s);
    EXPECT_EQ(QFileInfo(dosya).dir().entryList({u"Zelmora_Yedek_*.zip"_s}).size(), 1);
    EXPECT_EQ(kutu().size(), 0);
    EXPECT_EQ(bekleyenKayit(), 0);
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}

TEST_F(SenkronDeneme, aDamagedFileIsFilledAnewAndKeepsWhatWasNotSent)
{
    for (int i = 0; i < 300; ++i)
        servis.ekle(u"kasalar"_s, {{"ad", u"Kasa %1"_s.arg(i)}});
    const QString yol = c.klasor() + u"/zelmora.sqlite"_s;
    // Where the table's root page begins in the file. SQLite counts pages from 1, so with pages of
    // 4096 bytes, page 5 begins at 16384.
    const auto sayfaYeri = [&](const char *tablo) {
        const auto kok = bekle(c.vt().oku("SELECT (rootpage - 1) * (SELECT page_size FROM pragma_page_size)"
                                          " FROM sqlite_master WHERE name = ?",
                                          {tablo}));
        return kok.first()[0].toLongLong();
    };
    for (const char *tablo : {"kasalar", "belgeler", "sqlite_schema"}) { // met by lists, by a pull, and by the start
        ASSERT_TRUE(c.esitle());
        // The schema's root is page 1 at offset 0, which also holds the file header. With it gone,
        // the file can't be opened as a database at all, while damage to another table leaves the
        // rest readable.
        const qint64 yer = tablo == "sqlite_schema"_L1 ? 0 : sayfaYeri(tablo);
        // Nothing answers there, so the next record exists only in this device's file when the
        // damage is done.
        c.api().adres = u"http://127.0.0.1:1"_s;
        const QString id = kasaEkle(QLatin1String(tablo));
        c.kapat();
        {
            QFile dosya(yol);
            ASSERT_TRUE(dosya.open(QIODevice::ReadWrite) && dosya.seek(yer));
            dosya.write(QByteArray(4096, 'x'));
        }
        c.yenidenBaslat();
        // The sign-in was kept in the file too, so it has to be done again when nothing could be
        // saved from it.
        if (c.durum().asama == OturumAsamasi::giris)
            c.girisYap();
        EXPECT_TRUE(c.asamada(OturumAsamasi::hazir));
        // Reads the whole damaged table, so that the device meets the damage. Whether this read
        // throws doesn't matter here, only that the device recovers afterwards.
        try {
            bekle(c.vt().oku("SELECT * FROM "_ba + (yer ? tablo : "kasalar")));
        } catch (const VeritabaniHatasi &) {
        }
        EXPECT_TRUE(c.esitle()) << tablo;
        EXPECT_TRUE(c.asamada(OturumAsamasi::hazir));
        EXPECT_EQ(farklar(c.vt(), servis), QStringList()) << tablo;
        // With one table damaged, the unsent record must be saved and reach the service. With the
        // first page gone it is lost, and the user must be told so.
        EXPECT_EQ(servis.oku("SELECT 1 FROM kasalar WHERE id = ?", {id}).size(), yer ? 1 : 0) << tablo;
        EXPECT_EQ(c.okunanlar().size(), yer ? 0 : 1) << tablo;
    }
}

TEST_F(SenkronDeneme, namesTheRecordThatCannotBeWritten)
{
    const QString id = servis.ekle(u"kasalar"_s, {{"ad", "Merkez"}});
    bekle(c.vt().isle([](VtDosyasi &d) {
        // Makes every insert into kasalar fail, so the pull can't store the new record. The
        // message has to name the table and the id, or nobody could find the cause.
        d.komut("CREATE TRIGGER engel BEFORE INSERT ON kasalar BEGIN SELECT RAISE(ABORT, 'no room'); END");
    }));
    EXPECT_FALSE(c.esitle());
    EXPECT_TRUE(c.motor().durum.deger().sonHata.contains("kasalar/"_L1 + id));
    bekle(c.vt().isle([](VtDosyasi &d) { d.komut("DROP TRIGGER engel"); }));
    // The failed pull must not have moved on past the record, or it would be missing now.
    EXPECT_TRUE(c.esitle());
    EXPECT_EQ(farklar(c.vt(), servis), QStringList());
}

// ---------------------------------------------------------------- answers that no honest service gives
TEST(SenkronYanitlari, aBrokenAnswerChangesNothingAndIsReported)
{
    QByteArray yanit;
    // The handler reads yanit on each request, so setting the variable is enough to change the
    // next answer.
    servis::HttpSunucu sunucu(u"/"_s, [&](const servis::Istek &) { return servis::Yanit{.govde = yanit}; });
    sunucu.ac(0);
    const QTemporaryDir klasor;
    YerelVeritabani vt(klasor.filePath(u"zelmora.sqlite"_s));
    ApiIstemci api;
    api.adres = u"http://127.0.0.1:%1"_s.arg(sunucu.serverPort());
    api.token = u"-"_s;
    SenkronMotoru motor(vt, api);

    const QByteArray kasa = R"({"tablo":"kasalar","kayit":{"id":"k1","sirket_id":"s","ad":"Merkez"}})";
    // An empty object, a page without imlec, a page that promises more but stands still at 0 and
    // would be asked for forever, and a page whose second record can't be written.
    const std::pair<QByteArray, QString> yanitlar[] = {
        {"{}", u"geçersiz"_s},
        {R"({"degisiklikler":[)" + kasa + R"(],"sunucu_imlec":5})", u"geçersiz"_s},
        {R"({"degisiklikler":[)" + kasa + R"(],"imlec":0,"sunucu_imlec":5,"devam":true})", u"geçersiz"_s},
        {R"({"degisiklikler":[)" + kasa +
             R"(,{"tablo":"kasalar","kayit":{"id":"k2","ad":null}}],"imlec":5,"sunucu_imlec":5})",
         u"kasalar/k2"_s},
    };
    for (const auto &[bozuk, hata] : yanitlar) {
        yanit = bozuk;
        EXPECT_ANY_THROW(bekle(motor.indir()));
        EXPECT_TRUE(motor.durum.deger().sonHata.contains(hata)) << bozuk.data();
        // In the last case k1 is fine by itself but must be rolled back with k2. imlec stays unset
        // as well, so the same page is asked for again.
        EXPECT_FALSE(bekle(vt.satirOku(u"kasalar"_s, u"k1"_s)));
        EXPECT_EQ(bekle(vt.ayarOku(u"imlec"_s)), QString());
    }

    // A table of the device's own and an unknown one stand before a good record. Both are passed
    // over without an error, and k1 must still be written.
    yanit = R"({"degisiklikler":[{"tablo":"yerel_ayarlar","kayit":{"anahtar":"sunucu_adresi","deger":"http://x"}},)"
            R"({"tablo":"yok","kayit":{"id":"1"}},)" +
            kasa + R"(],"imlec":5,"sunucu_imlec":5,"devam":false})";
    bekle(motor.indir());
    EXPECT_EQ(bekle(vt.ayarOku(u"sunucu_adresi"_s)), QString())
        << "what belongs to the device never comes from outside";
    EXPECT_TRUE(bekle(vt.satirOku(u"kasalar"_s, u"k1"_s)));
    EXPECT_EQ(motor.durum.deger().sonHata, QString());
}

TEST(SenkronYanitlari, afterAHeavyPageSmallerOnesAreAskedFor)
{
    QStringList sinirlar;
    servis::HttpSunucu sunucu(u"/"_s, [&](const servis::Istek &istek) {
        sinirlar << istek.sorgu.queryItemValue(u"limit"_s);
        // The number of requests so far serves as imlec too, so every page moves forward. The
        // second one weighs two million bytes, and the fifth is the last.
        const int sira = int(sinirlar.size());
        const QByteArray resim(sira == 2 ? 2'000'000 : 10, 'x');
        return servis::Yanit{.govde = R"({"degisiklikler":[{"tablo":"stok_gorselleri","kayit":{"id":"1","stok_id":"1",)"
                                      R"("sirket_id":"s","veri":")" +
                                      resim + R"("}}],"sunucu_imlec":9,"imlec":)" + QByteArray::number(sira) +
                                      R"(,"devam":)" + (sira < 5 ? "true}" : "false}")};
    });
    sunucu.ac(0);
    const QTemporaryDir klasor;
    YerelVeritabani vt(klasor.filePath(u"zelmora.sqlite"_s));
    ApiIstemci api;
    api.adres = u"http://127.0.0.1:%1"_s.arg(sunucu.serverPort());
    api.token = u"-"_s;
    SenkronMotoru motor(vt, api);
    bekle(motor.indir());
    // The heavy page was the answer to the second request, so the third falls to 10. After that
    // the limit doubles with each light page.
    EXPECT_EQ(sinirlar, QStringList({u"1000"_s, u"1000"_s, u"10"_s, u"20"_s, u"40"_s}));
}

// ---------------------------------------------------------------- whatever goes wrong
TEST_F(SenkronDeneme, bothSidesAreEqualAfterEveryFault)
{
    static constexpr Kusur kusurlar[] = {Kusur::yavas, Kusur::sunucuHatasi, Kusur::eskiYanit,
                                         Kusur::cop,   Kusur::yarimGovde,   Kusur::yanitsizKapat};
    const QString ortak = kasaEkle(u"Merkez"_s);
    // Counts the rounds over both paths and also gives the expected version: adding ortak made
    // version 1 and each round changes it once, so after round 3 it is 4.
    int sira = 0;
    for (const QString &yol : {u"senkron/gonder"_s, u"senkron/al"_s}) {
        for (const Kusur kusur : kusurlar) {
            SCOPED_TRACE(yol.toStdString() + " fault " + std::to_string(int(kusur)));
            const QString ad = u"Kasa %1"_s.arg(++sira);
            kasaEkle(ad);
            kasaDegistir({ortak}, {{u"aciklama"_s, ad}});
            servis.ekle(u"kasalar"_s, {{"ad", "başka cihazdan"}});
            servis.kusurVer(yol, kusur);
            // The result is left open, since a slow answer needn't make a pass fail. What counts
            // is the pass after the faults are gone.
            c.esitle();
            servis.kusurlariSil();

            EXPECT_TRUE(c.esitle()) << c.motor().durum.deger().sonHata.toStdString();
            EXPECT_EQ(farklar(c.vt(), servis), QStringList());
            // The name belongs to this round alone. Two rows would mean that the package was
            // applied again after its answer was lost.
            EXPECT_EQ(servis.oku("SELECT * FROM kasalar WHERE ad = ?", {ad}).size(), 1);
            EXPECT_EQ(kasa(ortak).sayi("surum"), sira + 1) << "applied once";
        }
    }
}

TEST_F(SenkronDeneme, theDatabaseMayFailAnywhere)
{
    const QString ortak = kasaEkle(u"Merkez"_s);
    ASSERT_TRUE(c.esitle());
    // Counts down to the database job that shall fail. Below zero after a round, it tells that the
    // failure did happen.
    std::atomic<int> &kalan = c.vt().bozulacakIs;

    bool bozuldu = true;
    // Each round lets one more job through before the failure, starting with none. The loop ends
    // with the first n that a save and a pass don't use up, so every job of the two has had its
    // turn.
    for (int n = 0; bozuldu; ++n) {
        SCOPED_TRACE(n);
        const QString ad = u"Kasa %1"_s.arg(n);
        servis.ekle(u"kasalar"_s, {{"ad", "başka cihazdan"}});
        bool kaydedildi = true;
        kalan = n;
        try {
            kasaEkle(ad);
        } catch (const VeritabaniHatasi &) {
            kaydedildi = false;
        }
        c.esitle();
        // Must be read before the next line switches the failure off with -1, which would look the
        // same as a failure that happened.
        bozuldu = kalan < 0;
        kalan = -1;

        EXPECT_TRUE(c.esitle());
        // The save has to be honest either way: after an exception nothing may be left of the
        // record, and without one it must be there exactly once.
        EXPECT_EQ(bekle(c.vt().oku("SELECT * FROM kasalar WHERE ad = ?", {ad})).size(), kaydedildi ? 1 : 0);
        EXPECT_EQ(kutu().size(), 0);
        EXPECT_EQ(bekleyenKayit(), 0);
        ASSERT_EQ(farklar(c.vt(), servis), QStringList());
    }
    bekle(c.vt().bosalt());
    c.kapat();
}
