#include "yerel_veritabani.h"

#include "../hatalar.h"
#include "../okunacaklar.h"
#include "../senkron/numara_izi.h"
#include "onarim.h"

#include <QDir>
#include <QStandardPaths>

#include <cerrno>
#include <mutex>

#include <sys/file.h>

using namespace Qt::StringLiterals;

static void tabloKur(VtDosyasi &d, const TabloTanimi &t)
{
    d.komut(t.kur());
    if (const QByteArray dizin = t.dizin(); !dizin.isEmpty())
        d.komut(dizin);
}

// Adds what an older or newer file lacks and takes nothing away. Every record is pulled again afterwards, which fills
// the added columns.
static void yukselt(VtDosyasi &d)
{
    for (const TabloTanimi &t : sema::tablolar()) {
        if (d.tek("SELECT 1 FROM sqlite_master WHERE type='table' AND name=?", {t.ad})) {
            QSet<QString> olanlar;
            for (const Satir &s : d.oku("PRAGMA table_info(" + t.ad.toUtf8() + ")"))
                olanlar.insert(s.metin(u"name"));
            for (int i = 0; i < int(t.sutunlar.size()); ++i)
                if (!olanlar.contains(t.sutunlar[i].ad))
                    d.komut(t.sutunEkle(i));
        }
        tabloKur(d, t);
    }
    d.ayarYaz("imlec", "0");
}

static void geciciKlasoruVer()
{
    static std::once_flag birKez;
    std::call_once(birKez, [] {
        sqlite3_temp_directory = sqlite3_mprintf("%s", QDir::toNativeSeparators(QDir::tempPath()).toUtf8().constData());
    });
}

// The system holds the lock for as long as the process lives; what the file says, or that it exists, means nothing.
static void kilitle(QFile &kilit)
{
    if (kilit.isOpen())
        return;
    QString neden;
    if (!kilit.open(QIODevice::ReadWrite)) {
        neden = kilit.errorString();
    } else if (flock(kilit.handle(), LOCK_EX | LOCK_NB) != 0) {
        const int hata = errno;
        kilit.close();
        if (hata == EWOULDBLOCK)
            throw KuralHatasi("Zelmora bu bilgisayarda zaten açık.");
        neden = qt_error_string(hata);
    }
    if (!neden.isEmpty())
        throw KuralHatasi(u"Zelmora'nın veri klasörü kullanılamıyor: %1 (%2)"_s.arg(kilit.fileName(), neden));
}

// The books are their owner's alone. Files that SQLite makes beside the database take its permissions over.
static void baskalarinaKapat(const QString &yol)
{
    for (const char *ek : {"", "-wal", "-shm"})
        QFile::setPermissions(yol + ek, QFile::ReadOwner | QFile::WriteOwner);
}

// A device setting that stands until what a wipe has deleted is gone from the file too.
static const QString silinenVar = "silinen_var";

static QString dosyasi(VtDosyasi &d) { return d.tek("PRAGMA database_list")->metin("file"); }
static QString bozukKopyasi(VtDosyasi &d) { return dosyasi(d) + ".bozuk"; }
static QString onarilan(VtDosyasi &d) { return dosyasi(d) + ".onarilan"; } // as it was, while the repair is under way

static void kopyayiSil(const QString &kopya)
{
    for (const char *ek : {"", "-wal", "-shm"})
        QFile::remove(kopya + ek);
}

static void yokEt(VtDosyasi &d)
{
    kopyayiSil(bozukKopyasi(d));
    d.komut("VACUUM");
    if ((*d.tek("PRAGMA wal_checkpoint(TRUNCATE)"))[0].toInt()) // somebody else reads the file
        throw VeritabaniHatasi("Silinen veriler dosyada kaldı: dosya başka bir program tarafından kullanılıyor.");
    d.ayarYaz(silinenVar, {});
}

static void kur(VtDosyasi &d)
{
    geciciKlasoruVer();

    // Without `fullfsync` a Mac says that data is on the disk while the disk still holds it in its memory.
    d.komut("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA fullfsync = ON;"
            "PRAGMA secure_delete = FAST; PRAGMA foreign_keys = OFF");
    const int surum = (*d.tek("PRAGMA user_version"))[0].toInt();
    if (surum != sema::surum) {
        d.yazimda([&] {
            if (surum == 0) {
                for (const TabloTanimi &t : sema::tablolar())
                    tabloKur(d, t);
            } else {
                yukselt(d);
            }
            d.komut("PRAGMA user_version = " + QByteArray::number(sema::surum));
        });
    }
    try {
        if (!d.tek("SELECT 1 FROM sqlite_master WHERE name = 'yx_bakiyeler'"))
            d.yazimda([&] { d.komut(sema::bakiyeler()); });
        if (d.ayarOku(YerelVeritabani::ilkIndirme).isNull())
            for (const QByteArray &dizin : sema::hizDizinleri())
                d.komut(dizin);
    } catch (const VeritabaniHatasi &) {
        if (!onarim::gerekli(d))
            throw; // a damaged row keeps nobody from the others until the server can be reached
    }
    const QStringList gecerliler = sema::hizDiziniAdlari();
    for (const Satir &s : d.oku("SELECT name FROM sqlite_master WHERE type = 'index' AND name GLOB 'yx_*'"))
        if (const QString ad = s[0].toString(); !gecerliler.contains(ad)) // an earlier version's
            d.komut("DROP INDEX " + ad.toUtf8());
    if (!d.ayarOku(silinenVar).isNull()) { // the program ended before it was done
        try {
            yokEt(d);
        } catch (const VeritabaniHatasi &hata) { // a full disk, say: the next start tries again
            qWarning("%s", hata.what());
        }
    }
}

// ---------------------------------------------------------------- a damaged file
static QMutex bozuklarKilidi;
static QSet<QString> bozuklar;

void onarim::bozuk(const QString &dosya)
{
    const QMutexLocker kilit(&bozuklarKilidi);
    bozuklar.insert(dosya);
}

bool onarim::gerekli(VtDosyasi &d)
{
    const QString dosya = dosyasi(d);
    const QMutexLocker kilit(&bozuklarKilidi);
    return bozuklar.contains(dosya);
}

// SQLite does this to a file in any state. Other connections go on with it, since it stays in their journal mode once
// the schema has been looked at.
static void sifirla(const QString &dosya)
{
    sqlite3 *db = nullptr;
    const auto kapat = qScopeGuard([&db] { sqlite3_close(db); });
    const bool acik = sqlite3_open(dosya.toUtf8().constData(), &db) == SQLITE_OK;
    sqlite3_table_column_metadata(db, nullptr, "yerel_ayarlar", nullptr, nullptr, nullptr, nullptr, nullptr, nullptr);
    if (!acik || sqlite3_db_config(db, SQLITE_DBCONFIG_RESET_DATABASE, 1, nullptr) != SQLITE_OK ||
        sqlite3_exec(db, "VACUUM", nullptr, nullptr, nullptr) != SQLITE_OK)
        throw VeritabaniHatasi(std::string("Bozulan veritabanı dosyası yenilenemedi: ") + sqlite3_errmsg(db));
}

// Read through SQLite: the system drops all locks of a process on a file as soon as it closes any handle to it, and
// whoever opens the file next would take the journal away from under the other connections.
static bool kopyala(const QString &dosya, const QString &hedef)
{
    sqlite3 *db = nullptr;
    const auto kapat = qScopeGuard([&db] { sqlite3_close(db); });
    sqlite3_file *kaynak = nullptr;
    sqlite3_int64 boy = 0;
    QFile kopya(hedef);
    if (sqlite3_open(dosya.toUtf8().constData(), &db) != SQLITE_OK ||
        sqlite3_file_control(db, nullptr, SQLITE_FCNTL_FILE_POINTER, &kaynak) != SQLITE_OK ||
        kaynak->pMethods->xFileSize(kaynak, &boy) != SQLITE_OK ||
        !kopya.open(QIODevice::WriteOnly, QFile::ReadOwner | QFile::WriteOwner))
        return false;
    for (sqlite3_int64 yer = 0; yer < boy;) {
        QByteArray parca(qsizetype(std::min<sqlite3_int64>(boy - yer, 1024 * 1024)), Qt::Uninitialized);
        if (kaynak->pMethods->xRead(kaynak, parca.data(), int(parca.size()), yer) != SQLITE_OK ||
            kopya.write(parca) != parca.size())
            return false;
        yer += parca.size();
    }
    return kopya.flush();
}

// The file as it was lies beside it until all is done, also when the program ends meanwhile.
static void kopyala(VtDosyasi &d)
{
    const QString kopya = onarilan(d);
    if (QFile::exists(kopya)) // by a repair that was cut short
        return;
    kopyayiSil(kopya);
    const QString dosya = dosyasi(d);
    const bool gunlukTamam = !QFileInfo(dosya + "-wal").size() || QFile::copy(dosya + "-wal", kopya + "-wal");
    if (!gunlukTamam || !kopyala(dosya, kopya + ".yarim") || !QFile::rename(kopya + ".yarim", kopya)) {
        QFile::remove(kopya + ".yarim");
        throw VeritabaniHatasi("Bozulan veritabanı dosyası saklanamadı. Diskte yer açıp yeniden deneyin.");
    }
}

// From both ends up to the damage; false when some of the table lies behind it.
static bool kurtar(VtDosyasi &eski, const char *tablo, QList<YazilacakSatir> &satirlar)
{
    for (const char *sira : {"", " ORDER BY rowid DESC"}) {
        try {
            eski.gez(QByteArray("SELECT * FROM ") + tablo + sira, {}, [&](const Satir &satir) {
                Alanlar alanlar;
                for (int i = 0; i < satir.hepsi().size(); ++i)
                    alanlar.append({satir.sutunlar()[i], satir[i]});
                satirlar.append({tablo, alanlar});
            });
            return true;
        } catch (const VeritabaniHatasi &) {
        }
    }
    return false;
}

// Which records wait to be sent is left out: they come back as the server has them.
void onarim::bosalt(VtDosyasi &d)
{
    kopyala(d);
    const QString kopya = onarilan(d);
    QList<YazilacakSatir> kalanlar;
    QByteArray kopyaNo = "0"; // or the number blocks would pass for another computer's, see NumaraIzi
    bool eksik = false;
    {
        VtDosyasi eski(kopya, false);
        eski.komut("PRAGMA writable_schema = ON"); // reads on with what is left of the schema, or of the file
        try {
            kopyaNo = (*eski.tek("PRAGMA application_id"))[0].toByteArray();
        } catch (const VeritabaniHatasi &) {
        }
        for (const char *tablo : {"yerel_ayarlar", "yerel_numara_bloklari", "giden_kutusu"})
            eksik |= !kurtar(eski, tablo, kalanlar);
    }
    const QString saklanan = bozukKopyasi(d);
    sifirla(dosyasi(d));
    kur(d);
    d.yazimda([&] {
        d.komut("PRAGMA application_id = " + kopyaNo);
        for (const YazilacakSatir &satir : std::as_const(kalanlar))
            d.satirYaz(satir);
        if (d.ayarOku("sirket_id").isNull()) // what waits is that company's, and goes to no other
            for (const YazilacakSatir &satir : std::as_const(kalanlar))
                if (const QString sirketId = satir.metin("sirket_id"); !sirketId.isEmpty()) // a number block's
                    d.ayarYaz("sirket_id", sirketId);
        d.ayarYaz("imlec", "0");
        if (eksik) // somebody may still get out of it what was not sent
            okunacaklar::ekle(d, "Bu bilgisayardaki veritabanı dosyası bozulmuştu; veriler sunucudan yenileniyor. Son "
                                 "girdiklerinizi denetleyin, eksikleri yeniden girin. Bozuk dosya: " +
                                     saklanan);
        for (const TabloTanimi &t : sema::tablolar())
            d.degisti(t.ad);
        d.degisenler.toplu = true;
    });
    if (eksik) {
        kopyayiSil(saklanan);
        for (const char *ek : {"-wal", ""})
            QFile::rename(kopya + ek, saklanan + ek);
    }
    kopyayiSil(kopya);
    const QMutexLocker kilit(&bozuklarKilidi);
    bozuklar.remove(dosyasi(d));
    bozuklar.remove(kopya);
}

static std::function<void(VtDosyasi &)> kurucu(const QString &yol)
{
    return [yol, kilit = std::make_shared<QFile>(yol + ".kilit")](VtDosyasi &d) {
        kilitle(*kilit);
        baskalarinaKapat(yol);
        const auto hazirla = [&] {
            kur(d);
            d.oku("SELECT * FROM yerel_ayarlar"); // with a part of them nobody could sign in
            NumaraIzi(yol).denetle(d);
        };
        try {
            if (QFile::exists(yol + ".onarilan"))
                onarim::bosalt(d);
            hazirla();
        } catch (const VeritabaniHatasi &) {
            if (!onarim::gerekli(d))
                throw;
            onarim::bosalt(d);
            hazirla();
        }
        d.degisenler = {}; // nobody watches yet
    };
}

static std::function<void(VtDosyasi &, const Degisenler &)> izleyici(const QString &yol)
{
    return [iz = NumaraIzi(yol)](VtDosyasi &d, const Degisenler &degisenler) {
        if (degisenler.tablolar.contains("yerel_numara_bloklari"))
            iz.yaz(d);
    };
}

YerelVeritabani::YerelVeritabani(const QString &yol) : Baglanti(yol, kurucu(yol), izleyici(yol)) {}

QList<const TabloTanimi *> YerelVeritabani::senkronTablolari()
{
    QList<const TabloTanimi *> sonuc;
    for (const TabloTanimi &t : allTables())
        if (!t.yerel)
            sonuc << &t;
    return sonuc;
}

QFuture<std::optional<Satir>> YerelVeritabani::satirOku(const QString &tablo, const QString &id)
{
    return kisaOkuma([=](VtDosyasi &d) { return d.satirOku(tablo, id); });
}

QFuture<void> YerelVeritabani::satirYaz(const QString &tablo, const Alanlar &alanlar)
{
    return isle([=](VtDosyasi &d) { d.satirYaz(tablo, alanlar); });
}

QFuture<void> YerelVeritabani::satirGuncelle(const QString &tablo, const QString &id, const Alanlar &alanlar)
{
    return isle([=](VtDosyasi &d) { d.satirGuncelle(tablo, id, alanlar); });
}

QFuture<void> YerelVeritabani::satirSil(const QString &tablo, const QString &id)
{
    return isle([=](VtDosyasi &d) { d.satirSil(tablo, id); });
}

QFuture<QString> YerelVeritabani::ayarOku(const QString &anahtar)
{
    return kisaOkuma([=](VtDosyasi &d) { return d.ayarOku(anahtar); });
}

QFuture<void> YerelVeritabani::ayarYaz(const QString &anahtar, const QString &deger)
{
    return isle([=](VtDosyasi &d) { d.ayarYaz(anahtar, deger); });
}

QFuture<void> YerelVeritabani::tumVeriyiSil()
{
    return isle([](VtDosyasi &d) { tumVeriyiSil(d); });
}

QFuture<void> YerelVeritabani::senkronVerisiniSil()
{
    return isle([](VtDosyasi &d) { senkronVerisiniSil(d); });
}

QFuture<void> YerelVeritabani::silinenleriYokEt() { return yalniz(&yokEt); }

void YerelVeritabani::tumVeriyiSil(VtDosyasi &d)
{
    senkronVerisiniSil(d);
    for (const TabloTanimi &t : allTables())
        if (t.yerel)
            d.yaz("DELETE FROM " + t.ad.toUtf8(), {}, t.ad);
    d.ayarYaz(silinenVar, "1");
}

// Without its triggers a table of millions is emptied at once, else row by row.
void YerelVeritabani::senkronVerisiniSil(VtDosyasi &d)
{
    d.degisenler.toplu = true;
    for (const Satir &s : d.oku("SELECT name FROM sqlite_master WHERE type = 'trigger' AND name GLOB 'yx_*'"))
        d.komut("DROP TRIGGER " + s[0].toByteArray());
    d.komut("DROP TABLE IF EXISTS yx_bakiyeler");
    for (const TabloTanimi *t : senkronTablolari())
        d.yaz("DELETE FROM " + t->ad.toUtf8(), {}, t->ad);
    d.komut(sema::bakiyeler());
    d.ayarYaz("imlec", "0");
}

std::unique_ptr<YerelVeritabani> yerelVeritabaniAc()
{
    const QString klasor = QStandardPaths::writableLocation(QStandardPaths::AppDataLocation);
    QDir().mkpath(klasor);
    QFile::setPermissions(klasor, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    return std::make_unique<YerelVeritabani>(klasor + "/zelmora.sqlite");
}
