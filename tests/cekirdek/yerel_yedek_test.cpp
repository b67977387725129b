/*
 * Makes a backup of a small database and compares the archive with what is expected, nearly byte
 * for byte. A test fills vt, calls yedekle, which writes the file and opens it as a zip, and then
 * reads single entries with oku. The archive holds each table with rows as CSV, all of them
 * together as JSON, and a text for the reader. The last test makes reading fail halfway, to see
 * that this ends in an exception.
 */
#include "cekirdek/yerel_yedek.h"
#include "cekirdek/zip.h"
#include "deneme.h"

#include <QJsonDocument>
#include <QTemporaryDir>

#include <fcntl.h>
#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {
class YedekDeneme : public testing::Test {
protected:
    // Needs yedekle before it. An entry that does not exist gives "yok", so a test can also ask
    // for its absence.
    QByteArray oku(const QString &ad)
    {
        const auto dosya = arsiv->ac(ad);
        return dosya ? dosya->readAll() : QByteArray("yok");
    }
    void yedekle()
    {
        // The %1 in the name must come out unchanged; it would not if the name were put into a
        // text on which arg() is called again. The quotes need escaping in JSON but not in the
        // plain text.
        sayilar = bekle(YerelYedek(vt).olustur(yol, u"12345"_s, u"Yıldız %1 \"Ticaret\""_s));
        QFile dosya(yol);
        EXPECT_TRUE(dosya.open(QIODevice::ReadOnly));
        EXPECT_FALSE(dosya.permissions() & (QFile::ReadGroup | QFile::ReadOther));
        arsiv.emplace(dosya.readAll());
    }

    // The order matters: the path and the database are initialised from the folder, and in the
    // reverse order the database is closed before the folder is removed.
    QTemporaryDir klasor;
    const QString yol = klasor.filePath("yedek.zip");
    YerelVeritabani vt{klasor.filePath("deneme.sqlite")};
    std::optional<ZipOkuyucu> arsiv;
    QList<std::pair<QString, qint64>> sayilar;
};
} // namespace

TEST_F(YedekDeneme, holdsEveryRecordAsCsvAndJson)
{
    // Separator, quotes and line break in one field, which CSV must put in quotes, doubling the
    // inner ones.
    bekle(vt.satirYaz(u"birimler"_s, {{u"id"_s, u"b1"_s}, {u"sirket_id"_s, u"s"_s}, {u"ad"_s, u"Kilo;\"gram\"\nİ"_s}}));
    bekle(vt.satirYaz(u"birimler"_s,
                      {{u"id"_s, u"b2"_s}, {u"sirket_id"_s, u"s"_s}, {u"ad"_s, u"=1+1"_s}, {u"silindi"_s, 1}}));
    // Texts that a spreadsheet could take for formulas get an apostrophe in front in the CSV, even
    // after a leading tab. "+90 216" begins like one too, yet stays as it is. The JSON has them
    // all unchanged.
    bekle(vt.satirYaz(
        u"konumlar"_s,
        {{u"id"_s, u"\t=1"_s}, {u"tur"_s, u"+90 216"_s}, {u"ust_id"_s, u"-2*A1"_s}, {u"ad"_s, u"@SUM(A1);"_s}}));
    bekle(vt.ayarYaz(u"gizli"_s, u"x"_s)); // stays on the device
    yedekle();

    EXPECT_EQ(oku(u"tablolar/birimler.csv"_s), "\xEF\xBB\xBF"
                                               "id;sirket_id;ad;unece_kod;surum;senkron_sira;cihaz_id;olusturma;"
                                               "guncelleme;silindi\n"
                                               "b1;s;\"Kilo;\"\"gram\"\"\nİ\";C62;1;0;;;;0\n"
                                               "b2;s;'=1+1;C62;1;0;;;;1\n");
    EXPECT_EQ(oku(u"tablolar/konumlar.csv"_s), "\xEF\xBB\xBF"
                                               "id;tur;ust_id;ad;surum;senkron_sira;silindi\n"
                                               "'\t=1;+90 216;'-2*A1;\"'@SUM(A1);\";1;0;0\n");
    EXPECT_EQ(oku(u"tablolar/yerel_ayarlar.csv"_s), "yok");

    const QByteArray json = oku(u"veriler.json"_s);
    // The time of the backup is not known beforehand, so it is taken from the file; the rest can
    // then be compared as a whole.
    const QByteArray an = QJsonDocument::fromJson(json)["olusturma"].toString().toUtf8();
    EXPECT_EQ(json, R"({"bicim":1,"musteri_no":"12345","unvan":"Yıldız %1 \"Ticaret\"","olusturma":")" + an +
                        R"(","tablolar":{"birimler":[)"
                        R"({"id":"b1","sirket_id":"s","ad":"Kilo;\"gram\"\nİ","unece_kod":"C62","surum":1,)"
                        R"("senkron_sira":0,"cihaz_id":null,"olusturma":null,"guncelleme":null,"silindi":0},)"
                        R"({"id":"b2","sirket_id":"s","ad":"=1+1","unece_kod":"C62","surum":1,)"
                        R"("senkron_sira":0,"cihaz_id":null,"olusturma":null,"guncelleme":null,"silindi":1}],)"
                        R"("konumlar":[{"id":"\t=1","tur":"+90 216","ust_id":"-2*A1","ad":"@SUM(A1);","surum":1,)"
                        R"("senkron_sira":0,"silindi":0}]}})");

    const QByteArray benioku = oku(u"OKU_BENI.txt"_s);
    EXPECT_TRUE(
        benioku.startsWith("Zelmora — bilgisayardaki verilerin yedeği\r\nFirma: Yıldız %1 \"Ticaret\" (12345)\r\n"
                           "Tarih: " +
                           QByteArray(an).replace('T', ' ') + "\r\n\r\n\"tablolar\" klasöründeki "));
    EXPECT_TRUE(benioku.endsWith("\r\n\r\nTablo ve kayıt sayıları:\r\n  birimler: 2\r\n  konumlar: 1\r\n"));
    EXPECT_EQ(sayilar, (QList<std::pair<QString, qint64>>{{u"birimler"_s, 2}, {u"konumlar"_s, 1}}));
}

TEST_F(YedekDeneme, worksOnAnEmptyDatabase)
{
    yedekle();
    // Tables without rows are left out altogether, as in the counts below.
    EXPECT_TRUE(oku(u"veriler.json"_s).endsWith(R"(,"tablolar":{}})"));
    EXPECT_TRUE(oku(u"OKU_BENI.txt"_s).endsWith("Tablo ve kayıt sayıları:\r\n\r\n"));
    EXPECT_TRUE(sayilar.isEmpty());
    EXPECT_EQ(YerelYedek::dosyaAdi(u"12345"_s, QDateTime(QDate(2025, 1, 5), QTime(9, 7))),
              u"Zelmora_Yedek_12345_20250105_0907.zip");
}

TEST_F(YedekDeneme, itsFileGetsAFreeAndHarmlessName)
{
    // Each of the six characters of "../../" becomes an underscore, and so does the space; the
    // seventh underscore in the row is the usual separator.
    EXPECT_EQ(YerelYedek::dosyaAdi(u"../../a b"_s, QDateTime(QDate(2025, 1, 5), QTime(9, 7))),
              u"Zelmora_Yedek_______a_b_20250105_0907.zip");
    const QString baglanti = klasor.filePath("baglanti"); // as a sandbox has one to the downloads
    ASSERT_TRUE(QFile::link(klasor.path(), baglanti));
    // Each pass creates the file it was given, so the next finds that name taken. The path comes
    // back with the link resolved.
    for (const QString &beklenen : {u"y.zip"_s, u"y_2.zip"_s, u"y_3.zip"_s}) {
        const QString yol = YerelYedek::bosYol(baglanti, u"y.zip"_s);
        EXPECT_EQ(yol, QFileInfo(klasor.path()).canonicalFilePath() + u'/' + beklenen);
        EXPECT_TRUE(QFile(yol).open(QIODevice::WriteOnly));
    }
}

#ifdef __linux__
// Every open descriptor of the database is turned into one that can't be read.
TEST_F(YedekDeneme, aDiskThatCannotBeReadIsAFailureAndNoMore)
{
    bekle(vt.satirYaz(u"birimler"_s, {{u"id"_s, u"b1"_s}, {u"sirket_id"_s, u"s"_s}, {u"ad"_s, QString(9000, u'x')}}));
    // Moves the journal into the main file and empties it, so that the rows can only be read from
    // the descriptors replaced below.
    bekle(vt.yalniz([](VtDosyasi &d) { d.tek("PRAGMA wal_checkpoint(TRUNCATE)"); }));
    // Lets the reading side open its connection now; one opened later would get a sound
    // descriptor.
    bekle(vt.okumaIsi([](VtDosyasi &d) { d.tek("SELECT 1 FROM birimler"); }));
    // A folder can be opened for reading, but read() on it fails. dup2 puts it under the number
    // that SQLite goes on using.
    const int okunmaz = open("/", O_RDONLY);
    for (const QFileInfo &fd : QDir(u"/proc/self/fd"_s).entryInfoList(QDir::Files | QDir::System))
        if (fd.symLinkTarget() == klasor.filePath("deneme.sqlite"))
            dup2(okunmaz, fd.fileName().toInt());
    close(okunmaz);
    try {
        yedekle();
        ADD_FAILURE();
    } catch (const VeritabaniHatasi &h) {
        EXPECT_STREQ(h.what(), "Veritabanı dosyası okunamadı veya yazılamadı. Diski denetleyin.");
    }
}
#endif
