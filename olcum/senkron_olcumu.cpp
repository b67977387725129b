// The core on large books: downloading them, saving a document, and a pass that finds nothing to do.
#include "buyuk_defter.h"
#include "cihaz.h"
#include "defter.h"
#include "deneme.h"
#include "http_sunucu.h"
#include "olcum.h"

using namespace Qt::StringLiterals;
using namespace olcum;

namespace {
// One deleter serves both handles, the overload being chosen by the pointer type. SQLite refuses
// to close a connection that still has statements, so each Ifade must go before its Db.
struct SqliteKapat {
    void operator()(sqlite3 *db) const { sqlite3_close(db); }
    void operator()(sqlite3_stmt *i) const { sqlite3_finalize(i); }
};
using Db = std::unique_ptr<sqlite3, SqliteKapat>;
using Ifade = std::unique_ptr<sqlite3_stmt, SqliteKapat>;

// Answers a pull with a page that is ready, from the second download on.
class HazirSayfalar : public QObject {
public:
    // The server runs in a thread of its own, so that answering does not hold the thread being
    // measured. The thread is started first because the blocking call needs an event loop at the
    // other end; once it returns the server is listening and adres() can read the port.
    explicit HazirSayfalar(servis::Defter &defter)
        : defter(defter)
        , sunucu(u"/"_s, [this](const servis::Istek &i) { return yanitla(i); })
    {
        iplik.start();
        sunucu.moveToThread(&iplik);
        QMetaObject::invokeMethod(&sunucu, [this] { sunucu.ac(0); }, Qt::BlockingQueuedConnection);
    }
    // The server is closed in its own thread, which is also the only one that may hand it to
    // another. It is given back to the thread of this object, and the worker is then stopped and
    // waited for, since a QThread must not be destroyed while it runs.
    ~HazirSayfalar() override
    {
        QMetaObject::invokeMethod(
            &sunucu,
            [this] {
                sunucu.kapat();
                sunucu.moveToThread(thread());
            },
            Qt::BlockingQueuedConnection);
        iplik.quit();
        iplik.wait();
    }
    QString adres() const { return u"http://127.0.0.1:%1"_s.arg(sunucu.serverPort()); }

private:
    servis::Yanit yanitla(const servis::Istek &i)
    {
        // A request without a cursor reads as 0 and so gets the page for the beginning.
        const qint64 imlec = i.sorgu.queryItemValue(u"imlec"_s).toLongLong();
        // Looking the cursor up creates an empty entry, which is filled once and then served as it
        // is. The pages stay right only while the books behind them do not change.
        QByteArray &sayfa = sayfalar[imlec];
        if (sayfa.isEmpty())
            sayfa = defter.degisiklikler(imlec, 1000);
        return {.govde = sayfa};
    }

    // Held by reference, so the books must outlive this object; tam_indirme declares them first.
    servis::Defter &defter;
    QHash<qint64, QByteArray> sayfalar; // by the cursor that asks for them
    QThread iplik;
    servis::HttpSunucu sunucu;
};
} // namespace

static Db dbAc(const QString &dosya)
{
    sqlite3 *db = nullptr;
    sqlite3_open(dosya.toUtf8(), &db);
    return Db(db);
}

// A statement that cannot be prepared ends the run with the message of SQLite, so callers need not
// check for null.
static Ifade ifade(const Db &db, const QByteArray &sql)
{
    sqlite3_stmt *i = nullptr;
    if (sqlite3_prepare_v2(db.get(), sql, -1, &i, nullptr) != SQLITE_OK)
        qFatal("%s", sqlite3_errmsg(db.get()));
    return Ifade(i);
}

// A single step is enough for statements without result rows, such as BEGIN and COMMIT. The
// statement is finalized at the end of the line.
static void komut(const Db &db, const QByteArray &sql) { sqlite3_step(ifade(db, sql).get()); }

// The same rows by nothing but prepared statements, a thousand to a transaction.
static void yalinKopyala(const Db &kaynak, const Db &hedef)
{
    // Counted across all tables, so a transaction may span several of them. With 2500 rows there
    // are commits after 1000 and 2000, and the last one takes the other 500.
    int satir = 0;
    komut(hedef, "BEGIN");
    for (const TabloTanimi *t : YerelVeritabani::senkronTablolari()) {
        const int sutun = int(t->sutunlar.size());
        const Ifade oku = ifade(kaynak, "SELECT * FROM " + t->ad.toUtf8());
        // Three columns give VALUES (?,?,?). The values are bound by position, so both files must
        // have their columns in the same order.
        const Ifade yaz =
            ifade(hedef, "INSERT INTO " + t->ad.toUtf8() + " VALUES (?" + QByteArray(",?").repeated(sutun - 1) + ")");
        while (sqlite3_step(oku.get()) == SQLITE_ROW) {
            // SQLite counts result columns from 0 but parameters from 1.
            for (int i = 0; i < sutun; ++i)
                sqlite3_bind_value(yaz.get(), i + 1, sqlite3_column_value(oku.get(), i));
            sqlite3_step(yaz.get());
            // A statement has to be reset before it can run again. The old values stay bound, but
            // the next row overwrites each of them.
            sqlite3_reset(yaz.get());
            if (++satir % 1000 == 0) {
                komut(hedef, "COMMIT");
                komut(hedef, "BEGIN");
            }
        }
    }
    komut(hedef, "COMMIT");
}

// Fresh books in the state in which a first download finds them.
static std::unique_ptr<YerelVeritabani> bosDefter(const QTemporaryDir &klasor)
{
    auto vt = std::make_unique<YerelVeritabani>(klasor.filePath(u"zelmora.sqlite"_s));
    bekle(vt->isle(&SenkronMotoru::defteriBosalt));
    return vt;
}

// On a tenth of the large company, since all pages are held in memory.
OLCUM(tam_indirme)
{
    const QTemporaryDir klasor;
    const QString kaynak = klasor.filePath(u"kaynak.sqlite"_s);
    QFile::copy(ornekDosya(10), kaynak);
    servis::Defter defter(kaynak);
    const HazirSayfalar sayfalar(defter);

    const auto yalin = [&] {
        const QTemporaryDir cihaz;
        // The books are made and closed again at once, so that the copy below opens the file with
        // nobody else on it.
        bosDefter(cihaz).reset();
        yalinKopyala(dbAc(kaynak), dbAc(cihaz.filePath(u"zelmora.sqlite"_s)));
    };
    // Each run downloads into a new folder, since a device that already has the books would have
    // nothing to fetch.
    const auto indir = [&] {
        const QTemporaryDir cihaz;
        const auto vt = bosDefter(cihaz);
        ApiIstemci api;
        api.adres = sayfalar.adres();
        api.token = u"-"_s;
        SenkronMotoru motor(*vt, api);
        bekle(motor.indir());
    };
    // The limit moves with the machine: if the bare copy takes 800 ms, the download may take 3200.
    yaz("tam_indirme_ms", enIyi(indir, 3), 4 * enIyi(yalin, 3));
}

// A document of about twenty lines with its movements, saved again as a new one: what the write path adds to its bare
// statements.
OLCUM(belge_kaydi)
{
    const QTemporaryDir klasor;
    const QString dosya = klasor.filePath(u"zelmora.sqlite"_s);
    QFile::copy(buyukSirket(), dosya);
    YerelVeritabani vt(dosya);
    YerelYazici yazici(vt, [] { return YaziciBaglami{u"sirket"_s, u"cihaz"_s, u"kullanici"_s, {}}; }, [] {});

    // Picks the document whose number of lines is closest to 20: between 18 and 23 lines, the one
    // with 18 wins.
    const QVariantList belge{bekle(vt.oku("SELECT belge_id FROM belge_satirlari GROUP BY belge_id"
                                          " ORDER BY ABS(COUNT(*) - 20) LIMIT 1"))
                                 .first()[0]};
    QList<std::pair<QString, Alanlar>> kayitlar;
    // The document is found by its own id, its lines and movements by the column that points to
    // it. It comes first in the list, and both ways of saving keep that order.
    for (const auto &[tablo, sutun] :
         {std::pair(u"belgeler"_s, "id"), std::pair(u"belge_satirlari"_s, "belge_id"),
          std::pair(u"stok_hareketleri"_s, "kaynak_id"), std::pair(u"cari_hareketleri"_s, "kaynak_id")}) {
        for (const Satir &s : bekle(vt.oku("SELECT * FROM " + tablo.toUtf8() + " WHERE " + sutun + " = ?", belge))) {
            Alanlar alanlar;
            for (const QString &ad : s.sutunlar())
                alanlar.append({ad, s[ad]});
            kayitlar.append({tablo, alanlar});
        }
    }

    const auto kaydet = [&] {
        bekle(yazici.islem(u"Fatura"_s, [kayitlar](IslemKurucu &k) -> Gorev<> {
            for (const auto &[tablo, alanlar] : kayitlar)
                co_await k.ekle(tablo, alanlar);
        }));
    };
    const auto yalin = [&] {
        bekle(vt.isle([kayitlar](VtDosyasi &d) {
            // Each entry is copied, so that the new id changes only the copy. A new id for every
            // run keeps repeated inserts from meeting the rows of the run before.
            for (auto [tablo, alanlar] : kayitlar) {
                alanlar.koy(u"id"_s, YerelYazici::yeniId());
                d.satirYaz(tablo, alanlar);
            }
        }));
    };
    const double yalinMs = enIyi(yalin);
    // With 9 ms for the full path and 4 ms for the bare one, 5 are reported. Noise can make the
    // difference negative, which counts as zero.
    yaz("belge_kaydi_ek_ms", std::max(0., enIyi(kaydet) - yalinMs), 15);
}

// A pass that finds nothing to do, with the books of the file on both sides.
static double bosTurMs(const QString &dosya)
{
    const QTemporaryDir klasor;
    const QTemporaryDir cihazKlasoru;
    DenemeServisi::Ayar ayar;
    ayar.veri = dosya;
    DenemeServisi servis(klasor.path(), ayar);

    indirilmisKoy(cihazKlasoru.path(), dosya, servis);
    Cihaz cihaz(servis.adres(), cihazKlasoru.path());
    cihaz.girisYap();
    // One pass goes ahead untimed and takes whatever is still open after signing in, so the timed
    // ones have nothing left to do.
    cihaz.esitle();
    return enIyi([&] { cihaz.esitle(); });
}

// The limit comes from the same pass on a smaller file: if that takes 20 ms, the large company may
// take 30. So the figure shows whether an idle pass grows with the size of the books.
OLCUM(bos_tur) { yaz("bos_tur_ms", bosTurMs(buyukSirket()), 1.5 * bosTurMs(ornekDosya(1))); }
