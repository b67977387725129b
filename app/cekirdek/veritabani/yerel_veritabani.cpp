#include "yerel_veritabani.h"

#include "../hatalar.h"

#include <QDir>
#include <QLockFile>
#include <QStandardPaths>

#include <mutex>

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
    d.ayarYaz(u"imlec"_s, u"0"_s);
}

static void geciciKlasoruVer()
{
    static std::once_flag birKez;
    std::call_once(birKez, [] {
        sqlite3_temp_directory = sqlite3_mprintf("%s", QDir::toNativeSeparators(QDir::tempPath()).toUtf8().constData());
    });
}

static void kur(VtDosyasi &d, QLockFile &kilit)
{
    if (!kilit.isLocked() && !kilit.tryLock())
        throw KuralHatasi(u"Zelmora bu bilgisayarda zaten açık."_s);
    geciciKlasoruVer();

    d.komut("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA secure_delete = FAST;"
            "PRAGMA foreign_keys = OFF");
    const int surum = (*d.tek("PRAGMA user_version"))[0].toInt();
    if (surum != sema::surum) {
        d.komut("BEGIN IMMEDIATE");
        try {
            if (surum == 0) {
                for (const TabloTanimi &t : sema::tablolar())
                    tabloKur(d, t);
            } else {
                yukselt(d);
            }
            d.komut("PRAGMA user_version = " + QByteArray::number(sema::surum));
            d.komut("COMMIT");
        } catch (...) {
            if (d.yazimAcik())
                d.komut("ROLLBACK");
            throw;
        }
    }
    if (d.ayarOku(YerelVeritabani::ilkIndirme).isNull())
        for (const QByteArray &dizin : sema::hizDizinleri())
            d.komut(dizin);
    d.degisenler = {}; // nobody watches yet
}

static std::function<void(VtDosyasi &)> kurucu(const QString &yol)
{
    auto kilit = std::make_shared<QLockFile>(yol + ".kilit"_L1);
    kilit->setStaleLockTime(0); // it ends with its process alone
    return [kilit](VtDosyasi &d) { kur(d, *kilit); };
}

YerelVeritabani::YerelVeritabani(const QString &yol) : Baglanti(yol, kurucu(yol)) {}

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
    return okumaIsi([=](VtDosyasi &d) { return d.satirOku(tablo, id); });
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
    return okumaIsi([=](VtDosyasi &d) { return d.ayarOku(anahtar); });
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

void YerelVeritabani::tumVeriyiSil(VtDosyasi &d)
{
    d.degisenler.toplu = true;
    for (const TabloTanimi &t : allTables())
        d.yaz("DELETE FROM " + t.ad.toUtf8(), {}, t.ad);
}

void YerelVeritabani::senkronVerisiniSil(VtDosyasi &d)
{
    d.degisenler.toplu = true;
    for (const TabloTanimi *t : senkronTablolari())
        d.yaz("DELETE FROM " + t->ad.toUtf8(), {}, t->ad);
    d.ayarYaz(u"imlec"_s, u"0"_s);
}

std::unique_ptr<YerelVeritabani> yerelVeritabaniAc()
{
    const QString klasor = QStandardPaths::writableLocation(QStandardPaths::AppDataLocation);
    QDir().mkpath(klasor);
    return std::make_unique<YerelVeritabani>(klasor + "/zelmora.sqlite"_L1);
}
