/*
 * Tests the local database on real files in a temporary folder. Many tests leave a file behind in
 * an inner block, some damage it or make it look old, and then open it again to see what opening
 * makes of it. The queries run asynchronously; bekle runs the event loop until each has ended and
 * throws its failure, so the steps take effect in the order in which they stand. The fixture gives
 * each test a folder of its own, so no file passes from one test to another.
 */
#include "cekirdek/veritabani/yerel_veritabani.h"
#include "deneme.h"

#include "cekirdek/hatalar.h"
#include "cekirdek/okunacaklar.h"

#include <QProcess>
#include <QTemporaryDir>

namespace {
// The databases are locals of the test bodies, so they are closed before the fixture takes the
// folder away.
class YerelVeritabaniDeneme : public testing::Test {
protected:
    QString yol() const { return klasor.filePath("d.sqlite"); }
    // First column of the first row. The query must give at least one row, since first() may not
    // be called on an empty list.
    int sayi(YerelVeritabani &vt, const QByteArray &sql) { return bekle(vt.oku(sql)).first()[0].toInt(); }

    QTemporaryDir klasor;
};
} // namespace

TEST_F(YerelVeritabaniDeneme, aNewFileHasTheSchema)
{
    YerelVeritabani vt(yol());
    // GLOB takes the underscore literally, while LIKE treats it as any one character; the pattern
    // for SQLite's own tables therefore does without one.
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM sqlite_master WHERE type = 'table' AND name NOT GLOB 'yx_*' AND name NOT "
                       "LIKE 'sqlite%'"),
              56);
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM sqlite_master WHERE name GLOB 'ix_*_sirket'"), 43);
    EXPECT_EQ(sayi(vt, "PRAGMA user_version"), sema::surum);
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM yerel_ayarlar"), 0);
    EXPECT_EQ(YerelVeritabani::senkronTablolari().size(), 52);
    // SQLite keeps the text of a CREATE TABLE as it was given, so a changed space or order of
    // columns fails here too.
    EXPECT_EQ(
        bekle(vt.oku("SELECT sql FROM sqlite_master WHERE name = 'ayarlar'")).first().metin("sql"),
        "CREATE TABLE ayarlar (sirket_id TEXT NOT NULL, anahtar TEXT NOT NULL, deger TEXT NOT NULL, surum INTEGER "
        "NOT NULL DEFAULT 1, senkron_sira INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(sirket_id, anahtar))");
}

TEST_F(YerelVeritabaniDeneme, anOldFileIsUpgradedAndKeepsItsData)
{
    {
        // Raw access without the schema code: a file of version 9 whose kasalar has neither
        // sirket_id nor the indexes. The block closes it before the database opens it.
        VtDosyasi eski(yol(), false);
        eski.komut("CREATE TABLE yerel_ayarlar (anahtar TEXT NOT NULL PRIMARY KEY, deger TEXT NOT NULL);"
                   "INSERT INTO yerel_ayarlar VALUES('imlec', '500');"
                   "CREATE TABLE kasalar (id TEXT NOT NULL PRIMARY KEY, eski_sutun TEXT);"
                   "INSERT INTO kasalar VALUES('k1', 'x'); PRAGMA user_version = 9");
    }
    YerelVeritabani vt(yol());
    const auto kasa = bekle(vt.satirOku("kasalar", "k1"));
    // A column that came with the old file stays, and so does its value.
    EXPECT_EQ(kasa->metin("eski_sutun"), "x");
    EXPECT_EQ((*kasa)["sirket_id"], QVariant("")); // declared NOT NULL without a default
    // The stored 500 has become 0: an upgrade keeps the rows but sets imlec back.
    EXPECT_EQ(bekle(vt.ayarOku("imlec")), "0");
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM sqlite_master WHERE name GLOB 'ix_*_sirket'"), 43);
    EXPECT_EQ(sayi(vt, "PRAGMA user_version"), sema::surum);
}

// Also in a file from before it did so.
TEST_F(YerelVeritabaniDeneme, keepsWhatEachBoxAccountAndCardHolds)
{
    const auto kasa = [](const char *id, const char *yer, const char *giris, const char *cikis) {
        return Alanlar{{"id", id},         {"sirket_id", "s"}, {"kasa_id", yer}, {"tarih", ""},
                       {"islem_turu", ""}, {"giris", giris},   {"cikis", cikis}};
    };
    // Account and card are QVariants so that {} can stand for null. The other side, alacak, is
    // left to the schema.
    const auto banka = [](const char *id, const QVariant &hesap, const QVariant &kart, const char *borc) {
        return Alanlar{{"id", id},    {"sirket_id", "s"}, {"hesap_id", hesap}, {"kredi_karti_id", kart},
                       {"tarih", ""}, {"valor", ""},      {"islem_turu", ""},  {"borc", borc}};
    };
    {
        YerelVeritabani vt(yol());
        bekle(vt.satirYaz("kasa_hareketleri", kasa("1", "k1", "0.29", "0.00")));
        bekle(vt.satirYaz("banka_hareketleri", banka("1", "h", "c", "5.00")));
        // Makes the file look like one from before the balances were kept. The user_version stays
        // as it is, so the next opening must notice the missing table and triggers by other means.
        bekle(vt.isle([](VtDosyasi &d) {
            d.komut("DROP TABLE yx_bakiyeler");
            for (const Satir &s : d.oku("SELECT name FROM sqlite_master WHERE type = 'trigger'"))
                d.komut("DROP TRIGGER " + s[0].toByteArray());
        }));
    }
    YerelVeritabani vt(yol());
    // Compares the kept balances with a sum made afresh from the movements, and gives the number
    // of holders that have any. A holder whose last movement has gone may keep its row, with
    // hareket at 0.
    const auto denetle = [&](const char *ne) {
        const auto tutulan = bekle(vt.oku("SELECT yer, bakiye_k, hareket FROM yx_bakiyeler WHERE hareket <> 0"
                                          " ORDER BY yer"));
        // Each amount is rounded to hundredths before it is summed. As a floating-point number
        // 0.29 * 100 is 28.999999999999996, which the cast alone would cut to 28. A movement with
        // both account and card counts for the account only.
        const auto toplanan = bekle(
            vt.oku("SELECT yer, CAST(SUM(ROUND(k * 100)) AS INTEGER) AS bakiye_k, COUNT(*) AS hareket FROM ("
                   "SELECT kasa_id AS yer, giris - cikis AS k FROM kasa_hareketleri WHERE silindi = 0 UNION ALL"
                   " SELECT COALESCE(hesap_id, kredi_karti_id), borc - alacak FROM banka_hareketleri WHERE silindi = 0)"
                   " WHERE yer <> '' GROUP BY yer ORDER BY yer"));
        EXPECT_EQ(tutulan, toplanan) << ne;
        return tutulan.size();
    };
    // k1 with 29 and h with 500; c has nothing, as that movement belongs to h.
    EXPECT_EQ(denetle("as it was"), 2);
    bekle(vt.satirYaz("kasa_hareketleri", kasa("2", "k2", "0.00", "1234567.89")));
    bekle(vt.satirYaz("banka_hareketleri", banka("2", {}, "c", "0.01")));
    bekle(vt.satirYaz("banka_hareketleri", banka("3", {}, {}, "7.00"))); // of nobody
    // k1 and h as before, k2 with -123456789 and c with 1. The movement of nobody has a null yer,
    // which the condition yer <> '' does not let through.
    EXPECT_EQ(denetle("new ones"), 4);
    // The same id again, so this replaces movement 1: its 0.29 must leave k1, and 3.10 must come
    // to k2, which then stands at -123456479.
    bekle(vt.satirYaz("kasa_hareketleri", kasa("1", "k2", "3.10", "0.00")));
    denetle("another amount in another box");
    // Both ways of deleting must count: a row that is only marked with silindi, and one that is
    // really removed. What remains is 310 in k2 and 1 on c.
    bekle(vt.satirGuncelle("kasa_hareketleri", "2", {{"silindi", 1}}));
    bekle(vt.satirSil("banka_hareketleri", "1"));
    EXPECT_EQ(denetle("deleted"), 2);
    // In hundredths this is 9e32, while a 64-bit integer ends near 9.2e18. After the deletion k2
    // must be back at exactly 310, so a balance that merely adds and subtracts a clamped or
    // rounded number will not do.
    bekle(vt.satirYaz("kasa_hareketleri", kasa("3", "k2", "9e30", "0.00"))); // nobody has as much
    bekle(vt.satirSil("kasa_hareketleri", "3"));
    denetle("an absurd amount, taken back");
    bekle(vt.senkronVerisiniSil());
    EXPECT_EQ(denetle("emptied"), 0);
    // Shows that the wipe has emptied the balances without ending the keeping of them.
    bekle(vt.satirYaz("kasa_hareketleri", kasa("4", "k1", "5.00", "0.00")));
    EXPECT_EQ(denetle("begun anew"), 1);
}

TEST_F(YerelVeritabaniDeneme, aRepairThatWasCutShortLosesNothingUnsent)
{
    {
        YerelVeritabani vt(yol());
        bekle(vt.satirYaz("giden_kutusu", {{"paket_id", "p"}, {"islemler", "[]"}, {"olusturma", ""}}));
    }
    ASSERT_TRUE(QFile::rename(yol(), yol() + ".onarilan")); // what the repair begins with
    // There is no file under the usual name now, only the one set aside. Opening must fetch the
    // unsent row from it and then remove it, instead of beginning with an empty database.
    YerelVeritabani vt(yol());
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM giden_kutusu"), 1);
    EXPECT_FALSE(QFile::exists(yol() + ".onarilan"));
}

TEST_F(YerelVeritabaniDeneme, aRepairKeepsWhatTheDamageHasSpared)
{
    {
        YerelVeritabani vt(yol());
        bekle(vt.satirYaz("giden_kutusu", {{"paket_id", "p"}, {"islemler", "[]"}, {"olusturma", ""}}));
        bekle(vt.satirYaz("yerel_numara_bloklari", {{"id", "b"},
                                                    {"sirket_id", "s"},
                                                    {"belge_tur", "kasa"},
                                                    {"anahtar", "KS"},
                                                    {"onek", "KS"},
                                                    {"hane", 3},
                                                    {"baslangic", 1},
                                                    {"bitis", 9}}));
    }
    ASSERT_TRUE(QFile::resize(yol(), QFileInfo(yol()).size() / 2)); // with a part of the schema
    YerelVeritabani vt(yol());
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM giden_kutusu"), 1);
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM yerel_numara_bloklari"), 1);
    // The test has never written this setting. The only "s" is in the row of
    // yerel_numara_bloklari, so the repair has to take it from there.
    EXPECT_EQ(bekle(vt.ayarOku("sirket_id")), "s"); // or nobody could open its books again
}

TEST_F(YerelVeritabaniDeneme, refusesToOpenTheFileTwice)
{
    YerelVeritabani vt(yol());
    // Waits for an answer, so that the first database surely has the file before the second one
    // asks for it.
    bekle(vt.ayarOku("x"));
    YerelVeritabani ikinci(yol());
    // The refusal comes with the first operation that is waited for, not from the constructor.
    EXPECT_THROW(bekle(ikinci.ayarOku("x")), KuralHatasi);
}

// A backup holds the lock file too, with whatever stood in it.
TEST_F(YerelVeritabaniDeneme, aLockFileThatNobodyHoldsIsNoLock)
{
    QFile kilit(yol() + ".kilit");
    ASSERT_TRUE(kilit.open(QIODevice::WriteOnly));
    kilit.write("4711\nzelmora\nbaska-bilgisayar\n");
    kilit.close();
    YerelVeritabani vt(yol());
    // A key that was never written gives a null text and no failure.
    EXPECT_TRUE(bekle(vt.ayarOku("x")).isNull());
}

TEST_F(YerelVeritabaniDeneme, saysWhatElseKeepsItFromOpening)
{
    // Gives the text of the failure, or a null text if the database opens after all.
    const auto hatasi = [](const QString &yol) {
        YerelVeritabani vt(yol);
        try {
            bekle(vt.ayarOku("x"));
        } catch (const std::exception &h) {
            return QString::fromUtf8(h.what());
        }
        return QString();
    };
    // A folder under the name of the lock file, so that no such file can be opened there.
    QDir(klasor.path()).mkdir("a.sqlite.kilit");
    EXPECT_TRUE(hatasi(klasor.filePath("a.sqlite")).startsWith("Zelmora'nın veri klasörü kullanılamıyor: "));
    EXPECT_TRUE(hatasi(klasor.filePath("yok/b.sqlite")).startsWith("Veritabanı dosyasına yazılamıyor."));
}

TEST_F(YerelVeritabaniDeneme, aDamagedFileOpensEmptyAndIsKeptUntilAWipe)
{
    QFile bozuk(yol());
    ASSERT_TRUE(bozuk.open(QIODevice::WriteOnly));
    bozuk.write(QByteArray(5000, 'x'));
    bozuk.close();
    YerelVeritabani vt(yol());
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM kasalar"), 0);
    // The user is told once, and the message ends with ": " and the path of the copy, which the
    // next line cuts out.
    const QStringList soylenen = bekle(vt.okumaIsi(&okunacaklar::oku));
    ASSERT_EQ(soylenen.size(), 1);
    QFile kopya(soylenen[0].section(": ", -1));
    ASSERT_TRUE(kopya.open(QIODevice::ReadOnly));
    EXPECT_EQ(kopya.readAll(), QByteArray(5000, 'x'));
    bekle(vt.silinenleriYokEt());
    EXPECT_FALSE(kopya.exists());
}

// With a part of them missing nobody could sign in, and so nothing come from the server.
TEST_F(YerelVeritabaniDeneme, damagedSettingsKeepNobodyOutAndWhatWasNotSentStays)
{
    qint64 yer = 0;
    {
        YerelVeritabani vt(yol());
        bekle(vt.satirYaz("giden_kutusu", {{"paket_id", "p"}, {"islemler", "[]"}, {"olusturma", ""}}));
        // SQLite counts pages from 1, so page 5 begins at 4 * 4096 = 16384 when pages have 4096
        // bytes. The place is asked for while the file is still sound.
        yer = (sayi(vt, "SELECT rootpage FROM sqlite_master WHERE name = 'yerel_ayarlar'") - 1) *
              sayi(vt, "PRAGMA page_size");
    }
    QFile dosya(yol());
    ASSERT_TRUE(dosya.open(QIODevice::ReadWrite) && dosya.seek(yer));
    // Overwrites the root page of the settings and leaves the pages of the other tables as they
    // were.
    dosya.write(QByteArray(4096, 'x'));
    dosya.close();
    YerelVeritabani vt(yol());
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM giden_kutusu"), 1);
    EXPECT_EQ(bekle(vt.okumaIsi(&okunacaklar::oku)).size(), 1);
}

// A backup program, say. Whoever closes a file that nobody else holds takes its journal away.
TEST_F(YerelVeritabaniDeneme, anotherProgramThatReadsTheFileTakesNothingAway)
{
    qint64 ayarlar = 0;
    for (const bool bozuk : {false, true}) {
        // The first pass has a sound file. The second damages the settings at the place that the
        // first has found, and closes the file before the database opens it.
        if (QFile dosya(yol()); bozuk) {
            ASSERT_TRUE(dosya.open(QIODevice::ReadWrite) && dosya.seek(ayarlar));
            dosya.write(QByteArray(4096, 'x'));
        }
        YerelVeritabani vt(yol());
        bekle(vt.ayarYaz("x", "önce"));
        // Has to be a process of its own, as on Unix SQLite's file locks belong to the process.
        // Had it taken the journal away, the next write would go to a file that no new connection
        // can find.
        EXPECT_EQ(QProcess::execute(QCoreApplication::applicationDirPath() + "/oldurulen", {yol()}), 0);
        bekle(vt.ayarYaz("x", "sonra"));
        EXPECT_EQ(bekle(vt.ayarOku("x")), "sonra") << bozuk; // by a connection that is new
        ayarlar = 4096 * (sayi(vt, "SELECT rootpage FROM sqlite_master WHERE name = 'yerel_ayarlar'") - 1);
    }
}

TEST_F(YerelVeritabaniDeneme, theFilesAreTheirOwnersAlone)
{
    YerelVeritabani vt(yol());
    bekle(vt.ayarYaz("x", "y"));
    const QFile::Permissions baskalari = QFile::ReadGroup | QFile::WriteGroup | QFile::ReadOther | QFile::WriteOther;
    // The two companions exist only while the database is open in WAL mode, so they are looked at
    // after a write and before vt is closed.
    for (const QString ek : {"", "-wal", "-shm"}) {
        EXPECT_TRUE(QFile::exists(yol() + ek)) << ek.toStdString();
        EXPECT_FALSE(QFile::permissions(yol() + ek) & baskalari) << ek.toStdString();
    }
}

TEST_F(YerelVeritabaniDeneme, writingARowReplacesWhatIsGiven)
{
    YerelVeritabani vt(yol());
    // kasalar has no column "yok", and there is no table "bilinmeyen" two lines on; both are
    // passed over without a failure.
    bekle(vt.satirYaz("kasalar", {{"id", "k1"}, {"sirket_id", "s"}, {"ad", "Merkez"}, {"yok", 5}}));
    bekle(vt.satirYaz("kasalar", {{"id", "k1"}, {"sirket_id", "s"}, {"ad", "Şube"}}));
    bekle(vt.satirYaz("bilinmeyen", {{"id", "k1"}}));
    EXPECT_EQ(bekle(vt.satirOku("kasalar", "k1"))->metin("ad"), "Şube");

    // Values take the type of their column: 2.5 becomes the text "2.5" and true the number 1.
    bekle(vt.satirYaz("ayarlar", {{"sirket_id", "s"}, {"anahtar", "a"}, {"deger", 2.5}, {"surum", true}}));
    const Satir ayar = bekle(vt.oku("SELECT * FROM ayarlar")).first();
    EXPECT_EQ(ayar["deger"], QVariant("2.5"));
    EXPECT_EQ(ayar["surum"], QVariant(1));
}

TEST_F(YerelVeritabaniDeneme, aWipeThatWasCutShortIsDoneAtTheNextStart)
{
    // Looks for the name in the raw bytes of the file, where deleted rows can outlast their
    // deletion.
    const auto gorunuyor = [this] {
        QFile dosya(yol());
        return dosya.open(QIODevice::ReadOnly) && dosya.readAll().contains("Gizli Ticaret");
    };
    {
        YerelVeritabani vt(yol());
        for (int i = 0; i < 200; ++i)
            bekle(vt.satirYaz("kasalar", {{"id", i}, {"sirket_id", "s"}, {"ad", "Gizli Ticaret"}}));
        bekle(vt.tumVeriyiSil());
    }
    // The rows are deleted, but their bytes are still there after closing; only the next opening
    // gets rid of them.
    EXPECT_TRUE(gorunuyor());
    YerelVeritabani vt(yol());
    // Also waits for the opening, without which the bytes could still be there in the next line.
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM yerel_ayarlar"), 0);
    EXPECT_FALSE(gorunuyor());
}

TEST_F(YerelVeritabaniDeneme, eachWipeLeavesWhatItShould)
{
    YerelVeritabani vt(yol());
    const auto doldur = [&] {
        bekle(vt.satirYaz("birimler", {{"id", "b"}, {"sirket_id", "s"}, {"ad", "Adet"}}));
        bekle(vt.satirYaz("giden_kutusu", {{"paket_id", "p"}, {"islemler", "[]"}, {"olusturma", "t"}, {"sira", 1}}));
        bekle(vt.ayarYaz("imlec", "9"));
        bekle(vt.ayarYaz("cihaz_id", "c"));
    };
    Degisenler duyurulan;
    // Keeps the latest announcement only, so it has to be looked at before the next change.
    QObject::connect(&vt, &Baglanti::degisti, &vt, [&](const Degisenler &d) { duyurulan = d; });

    doldur();
    bekle(vt.senkronVerisiniSil());
    EXPECT_TRUE(duyurulan.toplu && duyurulan.tablolar.contains("birimler"));
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM birimler"), 0);
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM giden_kutusu"), 1);
    // Both settings in one text: imlec is back at "0", while cihaz_id still has its "c".
    EXPECT_EQ(bekle(vt.ayarOku("imlec")) + bekle(vt.ayarOku("cihaz_id")), "0c");

    // Needs no second filling, since the outbox row and cihaz_id have outlasted the first wipe.
    bekle(vt.tumVeriyiSil());
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM giden_kutusu"), 0);
    EXPECT_TRUE(bekle(vt.ayarOku("cihaz_id")).isNull());
}
