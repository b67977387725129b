#include "cekirdek/veritabani/yerel_veritabani.h"
#include "deneme.h"

#include "cekirdek/hatalar.h"

#include <QTemporaryDir>

namespace {
class YerelVeritabaniDeneme : public testing::Test {
protected:
    QString yol() const { return klasor.filePath("d.sqlite"); }
    int sayi(YerelVeritabani &vt, const QByteArray &sql) { return bekle(vt.oku(sql)).first()[0].toInt(); }

    QTemporaryDir klasor;
};
} // namespace

TEST_F(YerelVeritabaniDeneme, aNewFileHasTheSchema)
{
    YerelVeritabani vt(yol());
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite%'"), 56);
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM sqlite_master WHERE name GLOB 'ix_*_sirket'"), 43);
    EXPECT_EQ(sayi(vt, "PRAGMA user_version"), sema::surum);
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM yerel_ayarlar"), 0);
    EXPECT_EQ(YerelVeritabani::senkronTablolari().size(), 52);
    EXPECT_EQ(
        bekle(vt.oku("SELECT sql FROM sqlite_master WHERE name = 'ayarlar'")).first().metin("sql"),
        "CREATE TABLE ayarlar (sirket_id TEXT NOT NULL, anahtar TEXT NOT NULL, deger TEXT NOT NULL, surum INTEGER "
        "NOT NULL DEFAULT 1, senkron_sira INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(sirket_id, anahtar))");
}

TEST_F(YerelVeritabaniDeneme, anOldFileIsUpgradedAndKeepsItsData)
{
    {
        VtDosyasi eski(yol(), false);
        eski.komut("CREATE TABLE yerel_ayarlar (anahtar TEXT NOT NULL PRIMARY KEY, deger TEXT NOT NULL);"
                   "INSERT INTO yerel_ayarlar VALUES('imlec', '500');"
                   "CREATE TABLE kasalar (id TEXT NOT NULL PRIMARY KEY, eski_sutun TEXT);"
                   "INSERT INTO kasalar VALUES('k1', 'x'); PRAGMA user_version = 9");
    }
    YerelVeritabani vt(yol());
    const auto kasa = bekle(vt.satirOku("kasalar", "k1"));
    EXPECT_EQ(kasa->metin("eski_sutun"), "x");
    EXPECT_EQ((*kasa)["sirket_id"], QVariant("")); // declared NOT NULL without a default
    EXPECT_EQ(bekle(vt.ayarOku("imlec")), "0");
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM sqlite_master WHERE name GLOB 'ix_*_sirket'"), 43);
    EXPECT_EQ(sayi(vt, "PRAGMA user_version"), sema::surum);
}

TEST_F(YerelVeritabaniDeneme, refusesToOpenTheFileTwice)
{
    YerelVeritabani vt(yol());
    bekle(vt.ayarOku("x"));
    YerelVeritabani ikinci(yol());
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
    EXPECT_TRUE(bekle(vt.ayarOku("x")).isNull());
}

TEST_F(YerelVeritabaniDeneme, saysWhatElseKeepsItFromOpening)
{
    const auto hatasi = [](const QString &yol) {
        YerelVeritabani vt(yol);
        try {
            bekle(vt.ayarOku("x"));
        } catch (const std::exception &h) {
            return QString::fromUtf8(h.what());
        }
        return QString();
    };
    QDir(klasor.path()).mkdir("a.sqlite.kilit");
    EXPECT_TRUE(hatasi(klasor.filePath("a.sqlite")).startsWith("Zelmora'nın veri klasörü kullanılamıyor: "));
    EXPECT_TRUE(hatasi(klasor.filePath("yok/b.sqlite")).startsWith("Veritabanı dosyasına yazılamıyor."));
    QFile bozuk(yol());
    ASSERT_TRUE(bozuk.open(QIODevice::WriteOnly));
    bozuk.write(QByteArray(5000, 'x'));
    bozuk.close();
    EXPECT_EQ(hatasi(yol()), "Veritabanı dosyası bozulmuş.");
}

TEST_F(YerelVeritabaniDeneme, theFilesAreTheirOwnersAlone)
{
    YerelVeritabani vt(yol());
    bekle(vt.ayarYaz("x", "y"));
    const QFile::Permissions baskalari = QFile::ReadGroup | QFile::WriteGroup | QFile::ReadOther | QFile::WriteOther;
    for (const QString ek : {"", "-wal", "-shm"}) {
        EXPECT_TRUE(QFile::exists(yol() + ek)) << ek.toStdString();
        EXPECT_FALSE(QFile::permissions(yol() + ek) & baskalari) << ek.toStdString();
    }
}

TEST_F(YerelVeritabaniDeneme, writingARowReplacesWhatIsGiven)
{
    YerelVeritabani vt(yol());
    bekle(vt.satirYaz("kasalar", {{"id", "k1"}, {"sirket_id", "s"}, {"ad", "Merkez"}, {"yok", 5}}));
    bekle(vt.satirYaz("kasalar", {{"id", "k1"}, {"sirket_id", "s"}, {"ad", "Şube"}}));
    bekle(vt.satirYaz("bilinmeyen", {{"id", "k1"}}));
    EXPECT_EQ(bekle(vt.satirOku("kasalar", "k1"))->metin("ad"), "Şube");

    bekle(vt.satirYaz("ayarlar", {{"sirket_id", "s"}, {"anahtar", "a"}, {"deger", 2.5}, {"surum", true}}));
    const Satir ayar = bekle(vt.oku("SELECT * FROM ayarlar")).first();
    EXPECT_EQ(ayar["deger"], QVariant("2.5"));
    EXPECT_EQ(ayar["surum"], QVariant(1));
}

TEST_F(YerelVeritabaniDeneme, aWipeThatWasCutShortIsDoneAtTheNextStart)
{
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
    EXPECT_TRUE(gorunuyor());
    YerelVeritabani vt(yol());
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
    QObject::connect(&vt, &Baglanti::degisti, &vt, [&](const Degisenler &d) { duyurulan = d; });

    doldur();
    bekle(vt.senkronVerisiniSil());
    EXPECT_TRUE(duyurulan.toplu && duyurulan.tablolar.contains("birimler"));
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM birimler"), 0);
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM giden_kutusu"), 1);
    EXPECT_EQ(bekle(vt.ayarOku("imlec")) + bekle(vt.ayarOku("cihaz_id")), "0c");

    bekle(vt.tumVeriyiSil());
    EXPECT_EQ(sayi(vt, "SELECT COUNT(*) FROM giden_kutusu"), 0);
    EXPECT_TRUE(bekle(vt.ayarOku("cihaz_id")).isNull());
}
