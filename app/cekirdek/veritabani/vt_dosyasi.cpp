/*
 * Runs SQL on one SQLite connection and keeps a record in degisenler of what was changed. Prepared
 * statements come from two caches, one keyed by SQL text and one by table and column set, and are
 * bound, stepped and reset through a short-lived Kullanim. Row writes note the owning account or
 * card before they touch the row, since the old owner can be read only until then. A failing
 * SQLite call ends in hata, which turns the connection's last error into a VeritabaniHatasi.
 */
#include "vt_dosyasi.h"

#include "onarim.h"
#include "temel/metin.h"

#include <QLocale>

#include <bit>
#include <cerrno>

using namespace Qt::StringLiterals;

// Counts only the statements that hazirla keeps; those of yazmaIfadesi are held apart and have no
// limit.
static constexpr qsizetype enCokIfade = 300;
static constexpr qsizetype enCokSahip = 2000;

// ---------------------------------------------------------------- a row to write
YazilacakSatir::YazilacakSatir(const QString &tablo, const Alanlar &alanlar) : tablo(sema::tablo(tablo))
{
    // Walks the table's columns, not the given fields, so that the values land in column order, as
    // ekle needs. A field without a column is dropped, and an unknown table leaves the row empty.
    for (int i = 0; this->tablo && i < int(this->tablo->sutunlar.size()); ++i)
        if (const QVariant *deger = alanlar.bul(this->tablo->sutunlar[i].ad))
            ekle(i, *deger);
}

YazilacakSatir::YazilacakSatir(const QString &tablo, const QJsonObject &kayit) : tablo(sema::tablo(tablo))
{
    for (int i = 0; this->tablo && i < int(this->tablo->sutunlar.size()); ++i) {
        // A key that is missing leaves its column out of the statement, so an existing row keeps
        // its value; a key that holds a JSON null writes NULL. Strings are turned into UTF-8 here,
        // so bagla can pass them on without another conversion.
        const auto deger = kayit.constFind(this->tablo->sutunlar[i].ad);
        if (deger != kayit.constEnd())
            ekle(i, deger->isString() ? QVariant(deger->toString().toUtf8()) : deger->toVariant());
    }
}

// Must be called with rising sira below 64, because a value's place in degerler is told only by
// the bits beneath its own. Columns 0, 2 and 5 give the mask 37 and the values 0, 1 and 2.
void YazilacakSatir::ekle(int sira, QVariant deger)
{
    sutunlar |= quint64(1) << sira;
    degerler << std::move(deger);
}

QString YazilacakSatir::metin(const QString &sutun) const
{
    // Needs a known table; satirYaz makes sure of it by leaving early when no column is set.
    const int sira = tablo->sira(sutun);
    if (sira < 0 || !(sutunlar >> sira & 1))
        return {};
    // The number of set bits below sira is the index of its value. With the mask 37 and sira 5, 37
    // & 31 is 5, which has two bits set, so the value is degerler[2].
    return degerler[std::popcount(sutunlar & ((quint64(1) << sira) - 1))].toString();
}

// ---------------------------------------------------------------- the file
// Resets the statement at the end of its use, also after a failure, so that it never keeps a lock.
class VtDosyasi::Kullanim {
public:
    // If the check throws, the destructor does not run, which does no harm: nothing has been bound
    // or stepped yet.
    Kullanim(VtDosyasi &d, Ifade ifade) : d(d), ifade(ifade) { d.yazimiDenetle(); }
    ~Kullanim()
    {
        // A reset keeps the bindings, and some of them point into the caller's values. They are
        // cleared too, so the cached statement holds no pointer to memory that is gone by its next
        // use.
        sqlite3_reset(ifade);
        sqlite3_clear_bindings(ifade);
    }

    // Parameters count from 1. Types without a case of their own are bound as their text.
    void bagla(int sira, const QVariant &deger)
    {
        if (deger.isNull()) {
            sqlite3_bind_null(ifade, sira);
            return;
        }
        switch (deger.typeId()) {
        case QMetaType::Bool:
        case QMetaType::Int:
        case QMetaType::UInt:
        case QMetaType::LongLong:
        case QMetaType::ULongLong:
            sqlite3_bind_int64(ifade, sira, deger.toLongLong());
            return;
        case QMetaType::QByteArray: { // text in UTF-8; it stays where it is while the statement runs
            const auto *utf8 = static_cast<const QByteArray *>(deger.constData());
            // SQLite gets no copy, so the list of values must outlive this Kullanim.
            sqlite3_bind_text(ifade, sira, utf8->constData(), int(utf8->size()), SQLITE_STATIC);
            return;
        }
        case QMetaType::Double: { // money and quantities are texts; a real never reaches the file as one
            // The shortest text that reads back as the same number: 12.5 stays "12.5", while 3
            // becomes "3.0" and so still looks like a real. The test for 'n' leaves "inf" and
            // "nan" as they are.
            QString metin = QString::number(deger.toDouble(), 'g', QLocale::FloatingPointShortest);
            if (!metin.contains(u'.') && !metin.contains(u'e') && !metin.contains(u'n'))
                metin += ".0"_L1;
            metinBagla(sira, metin);
            return;
        }
        default:
            metinBagla(sira, deger.toString());
        }
    }
    void bagla(const QVariantList &degerler)
    {
        for (qsizetype i = 0; i < degerler.size(); ++i)
            bagla(int(i) + 1, degerler[i]);
    }
    void metinBagla(int sira, const QString &metin)
    {
        const QByteArray utf8 = metin.toUtf8();
        // The bytes die with this method, so SQLite has to take its own copy.
        sqlite3_bind_text(ifade, sira, utf8.constData(), int(utf8.size()), SQLITE_TRANSIENT);
    }

    bool adim() // to the next row
    {
        // False means that the result has ended. Any other outcome throws at once, while the
        // connection still holds this step's error.
        const int durum = sqlite3_step(ifade);
        if (durum != SQLITE_ROW && durum != SQLITE_DONE)
            d.hata();
        return durum == SQLITE_ROW;
    }

    Satir::Adlar adlar() const
    {
        QStringList sonuc;
        const int sayi = sqlite3_column_count(ifade);
        for (int i = 0; i < sayi; ++i)
            sonuc << QString::fromUtf8(sqlite3_column_name(ifade, i));
        return std::make_shared<const QStringList>(std::move(sonuc));
    }
    // A text that is the same in the row before is stored once, which halves what the texts of a long list take.
    Satir satir(const Satir::Adlar &adlar, const Satir &onceki = {}) const
    {
        QVariantList degerler;
        degerler.reserve(adlar->size());
        for (int i = 0; i < int(adlar->size()); ++i) {
            degerler << hucre(i);
            // Equality alone saves nothing; taking over the older value makes both rows share one
            // buffer through Qt's implicit sharing. The first row has no predecessor and is kept
            // as read.
            if (!onceki.bos() && degerler[i].typeId() == QMetaType::QString && degerler[i] == onceki[i])
                degerler[i] = onceki[i];
        }
        return {adlar, std::move(degerler)};
    }

    std::array<qint64, 2> sayilar() const // a column that the result lacks is 0
    {
        return {sqlite3_column_int64(ifade, 0), sqlite3_column_int64(ifade, 1)};
    }

private:
    QVariant hucre(int i) const
    {
        switch (sqlite3_column_type(ifade, i)) {
        case SQLITE_NULL:
            return {};
        case SQLITE_INTEGER:
            return qlonglong(sqlite3_column_int64(ifade, i));
        case SQLITE_FLOAT:
            return sqlite3_column_double(ifade, i);
        case SQLITE_BLOB:
            return QByteArray(static_cast<const char *>(sqlite3_column_blob(ifade, i)), sqlite3_column_bytes(ifade, i));
        default: {
            // The text is fetched before its length, because fetching may convert it and the
            // length must be that of the UTF-8 form.
            const auto *metin = reinterpret_cast<const char *>(sqlite3_column_text(ifade, i));
            return QString::fromUtf8(metin, sqlite3_column_bytes(ifade, i));
        }
        }
    }

    VtDosyasi &d;
    const Ifade ifade;
};

// In SQL, eslesir(aranan, metin, ...) says whether the texts, joined by blanks, hold the searched one.
static void eslesirIslevi(sqlite3_context *c, int sayi, sqlite3_value **degerler)
{
    const auto metin = [&](int i) { // stays where it is until the function ends
        const auto *utf8 = reinterpret_cast<const char *>(sqlite3_value_text(degerler[i]));
        return QByteArrayView(utf8, sqlite3_value_bytes(degerler[i]));
    };
    QString aranan;
    if (const auto *hazir = static_cast<QString *>(sqlite3_get_auxdata(c, 0))) { // kept from row to row
        aranan = *hazir;
    } else {
        aranan = aramaBicimi(QString::fromUtf8(metin(0)));
        // SQLite owns this copy from here on and may delete it at any time, even during the call,
        // so the function goes on with its own aranan.
        sqlite3_set_auxdata(c, 0, new QString(aranan), [](void *eski) { delete static_cast<QString *>(eski); });
    }
    QByteArray hepsi;
    hepsi.reserve(200);
    // The blank keeps neighbouring texts from running into one word: "Ali" and "Veli" are searched
    // as "Ali Veli". A NULL adds no text. Joining first means that aramaBicimi runs once a row,
    // not once a column.
    for (int i = 1; i < sayi; ++i)
        hepsi.append(i > 1 ? " " : "").append(metin(i));
    sqlite3_result_int(c, aramaBicimi(QString::fromUtf8(hepsi)).contains(aranan));
}

// The static inside runs for the first object only and stands before the open, since SQLite takes
// this setting only before it is initialized.
VtDosyasi::VtDosyasi(const QString &yol, bool saltOkunur)
{
    // Nobody asks SQLite how much memory it uses, and counting it takes a lock at every allocation.
    [[maybe_unused]] static const int sayimsiz = sqlite3_config(SQLITE_CONFIG_MEMSTATUS, 0);
    // Without SQLite's own mutex, two threads must not use this connection at the same time.
    const int tur = saltOkunur ? SQLITE_OPEN_READONLY : SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE;
    if (sqlite3_open_v2(yol.toUtf8().constData(), &db, tur | SQLITE_OPEN_NOMUTEX, nullptr) != SQLITE_OK) {
        // A failed open can still leave a handle, which hata needs for the message. The destructor
        // does not run when a constructor throws, so the guard closes it afterwards.
        const auto kapat = qScopeGuard([this] { sqlite3_close(db); });
        hata();
    }
    sqlite3_extended_result_codes(db, 1);
    // A lock held by another connection is waited for up to ten seconds before a step fails as
    // busy.
    sqlite3_busy_timeout(db, 10'000);
    // Collations and functions belong to one connection, so SQL that names TURKCE or eslesir works
    // only where they are registered. An index that uses TURKCE relies on the order staying the
    // same.
    sqlite3_create_collation_v2(
        db, "TURKCE", SQLITE_UTF8, nullptr,
        [](void *, int aBoyu, const void *a, int bBoyu, const void *b) {
            return turkceKarsilastir({static_cast<const char *>(a), size_t(aBoyu)},
                                     {static_cast<const char *>(b), size_t(bBoyu)});
        },
        nullptr);
    sqlite3_create_function_v2(db, "eslesir", -1, SQLITE_UTF8 | SQLITE_DETERMINISTIC, nullptr, eslesirIslevi, nullptr,
                               nullptr, nullptr);
    // Inserts, updates and deletes are noted alike, by table and rowid. The hook keeps the address
    // of this object, so it must not move while the connection is open.
    sqlite3_update_hook(
        db,
        [](void *dosya, int, const char *, const char *tablo, sqlite3_int64 no) {
            Degisenler &d = static_cast<VtDosyasi *>(dosya)->degisenler;
            if (!d.toplu)
                d.satirlar[QString::fromUtf8(tablo)].insert(no);
        },
        this);
}

VtDosyasi::~VtDosyasi()
{
    // Statements go before the connection, because sqlite3_close refuses to close while one is
    // left. A null left by a failed preparation is ignored by sqlite3_finalize.
    for (Ifade i : std::as_const(ifadeler))
        sqlite3_finalize(i);
    for (Ifade i : std::as_const(yazmaIfadeleri))
        sqlite3_finalize(i);
    sqlite3_close(db);
}

// What the user can do something about is said in his words; the rest is for whoever he shows it to.
static std::string hataMesaji(int kod, int sistemHatasi, const char *ayrinti)
{
    // The low byte is the primary code: 778, a failed write, gives 10, which is SQLITE_IOERR. A
    // full disk reported by the system comes first, so it is not told as a general disk error.
    switch (sistemHatasi == ENOSPC ? SQLITE_FULL : kod & 0xff) {
    case SQLITE_FULL:
        return "Diskte yer kalmadı. Yer açıp yeniden deneyin.";
    case SQLITE_IOERR:
        return "Veritabanı dosyası okunamadı veya yazılamadı. Diski denetleyin.";
    case SQLITE_CANTOPEN:
    case SQLITE_PERM:
    case SQLITE_READONLY:
        return "Veritabanı dosyasına yazılamıyor. Dosyanın ve klasörünün izinlerini denetleyin.";
    case SQLITE_CORRUPT:
    case SQLITE_NOTADB:
        return "Veritabanı dosyası bozulmuş. İnternet varken veriler kendiliğinden yeniden indirilir.";
    case SQLITE_BUSY:
    case SQLITE_LOCKED:
        return "Veritabanı dosyası başka bir program tarafından kullanılıyor.";
    case SQLITE_NOMEM:
        return "Bellek yetmedi.";
    default:
        return std::string("Veritabanı hatası: ") + ayrinti;
    }
}

// Never returns. Call it right after the failing call, before another one on db replaces the
// error.
void VtDosyasi::hata() const
{
    const int kod = sqlite3_extended_errcode(db);
    // The system's error number is asked for only with these two codes; with others it could be
    // left over from an earlier failure.
    const bool diskHatasi = (kod & 0xff) == SQLITE_IOERR || (kod & 0xff) == SQLITE_CANTOPEN;
    if ((kod & 0xff) == SQLITE_CORRUPT || (kod & 0xff) == SQLITE_NOTADB)
        onarim::bozuk(QString::fromUtf8(sqlite3_db_filename(db, "main")));
    throw VeritabaniHatasi(hataMesaji(kod, diskHatasi ? sqlite3_system_errno(db) : 0, sqlite3_errmsg(db)));
}

void VtDosyasi::yazimiDenetle() const
{
    // SQLite can roll back a transaction by itself, for instance when the disk is full. Without
    // this check the statements that follow would each be committed alone, leaving half of the
    // work in the file.
    if (yalnizYazimda && !yazimAcik())
        throw VeritabaniHatasi("İşlem yarıda kaldı ve geri alındı; hiçbir şey kaydedilmedi.");
}

void VtDosyasi::geriAl()
{
    // The transaction may already be gone. A failure here is not reported, so this does not throw
    // as komut would.
    if (yazimAcik())
        sqlite3_exec(db, "ROLLBACK", nullptr, nullptr, nullptr);
}

VtDosyasi::Ifade VtDosyasi::hazirla(const QByteArray &sql)
{
    // The key is the exact SQL text, so values should be bound, not written into it, or each value
    // would take a place in the cache.
    if (const Ifade bilinen = ifadeler.value(sql))
        return bilinen;
    Ifade yeni = nullptr;
    if (sqlite3_prepare_v3(db, sql.constData(), int(sql.size()), SQLITE_PREPARE_PERSISTENT, &yeni, nullptr) !=
        SQLITE_OK)
        hata();
    // SQLite reports success for a text that holds only blanks or comments, but gives no
    // statement.
    if (!yeni)
        throw VeritabaniHatasi("an empty statement");
    // The whole cache is dropped at once. The new statement is not in it yet and so survives, but
    // handles given out earlier are dead after this.
    if (ifadeler.size() >= enCokIfade) {
        for (Ifade i : std::as_const(ifadeler))
            sqlite3_finalize(i);
        ifadeler.clear();
    }
    ifadeler.insert(sql, yeni);
    return yeni;
}

Satirlar VtDosyasi::oku(const QByteArray &sql, const QVariantList &degerler)
{
    Satirlar sonuc;
    gez(sql, degerler, [&](const Satir &satir) { sonuc << satir; });
    return sonuc;
}

// Hands over rows one at a time without collecting them. f must not run the same SQL, since it
// would get the very statement that is being stepped here.
void VtDosyasi::gez(const QByteArray &sql, const QVariantList &degerler, const std::function<void(const Satir &)> &f)
{
    Kullanim k(*this, hazirla(sql));
    k.bagla(degerler);
    Satir::Adlar adlar; // asked for after the first step, which may compile the statement again
    Satir satir;
    while (k.adim()) {
        if (!adlar)
            adlar = k.adlar();
        // The row before is still in satir while the new one is built, which is what lets equal
        // texts be shared.
        satir = k.satir(adlar, satir);
        f(satir);
    }
}

std::optional<Satir> VtDosyasi::tek(const QByteArray &sql, const QVariantList &degerler)
{
    Kullanim k(*this, hazirla(sql));
    k.bagla(degerler);
    // Rows after the first are not read. An empty result means no row, which differs from a row
    // whose cell is NULL.
    if (!k.adim())
        return {};
    return k.satir(k.adlar());
}

std::vector<std::array<qint64, 2>> VtDosyasi::sayilar(const QByteArray &sql, const QVariantList &degerler)
{
    std::vector<std::array<qint64, 2>> sonuc;
    Kullanim k(*this, hazirla(sql));
    k.bagla(degerler);
    while (k.adim())
        sonuc.push_back(k.sayilar());
    return sonuc;
}

int VtDosyasi::yaz(const QByteArray &sql, const QVariantList &degerler, const QString &tablo)
{
    Kullanim k(*this, hazirla(sql));
    k.bagla(degerler);
    // Stepping to the end finishes the statement even if it returns rows.
    while (k.adim()) {
    }
    if (!tablo.isEmpty())
        degisti(tablo);
    return sqlite3_changes(db);
}

void VtDosyasi::komut(const char *sql)
{
    // Checked once for the whole text, which may hold several statements.
    yazimiDenetle();
    if (sqlite3_exec(db, sql, nullptr, nullptr, nullptr) != SQLITE_OK)
        hata();
}

std::optional<Satir> VtDosyasi::satirOku(const QString &tablo, const QString &id)
{
    return tek("SELECT * FROM " + tablo.toUtf8() + " WHERE id = ?", {id});
}

VtDosyasi::Ifade VtDosyasi::yazmaIfadesi(const TabloTanimi &t, quint64 sutunlar)
{
    // The key holds the table's address, so its definition must stay in place. The reference lets
    // SQLite fill the cache directly; after a failure the entry is null and the next call tries
    // again.
    Ifade &ifade = yazmaIfadeleri[{&t, sutunlar}];
    if (ifade)
        return ifade;

    QStringList adlar;
    QStringList isaretler;
    QStringList yeniler;
    // Rising bit order puts the placeholders in the same order as YazilacakSatir::degerler.
    for (int i = 0; i < int(t.sutunlar.size()); ++i) {
        if (!(sutunlar >> i & 1))
            continue;
        const QString &ad = t.sutunlar[i].ad;
        adlar << ad;
        isaretler << "?";
        if (!t.anahtar.contains(i))
            yeniler << ad + " = excluded." + ad;
    }
    QStringList anahtar;
    for (int i : t.anahtar)
        anahtar << t.sutunlar[i].ad;

    // For columns id, ad and tutar with the key id, a conflict sets ad and tutar and leaves
    // columns outside the mask alone. With id as the only column there is nothing to set, so it
    // becomes DO NOTHING.
    const QByteArray sql = u"INSERT INTO %1 (%2) VALUES (%3) ON CONFLICT (%4) DO %5"_s
                               .arg(t.ad, adlar.join(", "), isaretler.join(", "), anahtar.join(", "),
                                    yeniler.isEmpty() ? "NOTHING" : "UPDATE SET " + yeniler.join(", "))
                               .toUtf8();
    if (sqlite3_prepare_v3(db, sql.constData(), int(sql.size()), SQLITE_PREPARE_PERSISTENT, &ifade, nullptr) !=
        SQLITE_OK)
        hata();
    return ifade;
}

void VtDosyasi::satirYaz(const YazilacakSatir &satir)
{
    const TabloTanimi *t = satir.tablo;
    if (!satir.sutunlar)
        return;
    // Comes before the write, which would overwrite the old owner. The test is the one inside
    // sahibiIsaretle, made here to spare the two conversions to text.
    if (t->sahip != TabloTanimi::SahipYok && !degisenler.toplu)
        sahibiIsaretle(*t, satir.metin("id"), satir.metin(t->sahipSutunu));
    Kullanim k(*this, yazmaIfadesi(*t, satir.sutunlar));
    k.bagla(satir.degerler);
    k.adim();
    degisti(t->ad);
}

void VtDosyasi::satirGuncelle(const QString &tablo, const QString &id, const Alanlar &alanlar)
{
    if (alanlar.isEmpty())
        return;
    const TabloTanimi *t = sema::tablo(tablo);
    if (!t)
        throw VeritabaniHatasi("no such table: " + tablo.toStdString());

    QStringList atamalar;
    QVariantList degerler;
    for (const auto &[ad, deger] : alanlar) {
        // Only names known to the schema get into the SQL; if none is left, nothing is written.
        if (t->sira(ad) < 0)
            continue;
        atamalar << ad + " = ?";
        degerler << deger;
    }
    if (atamalar.isEmpty())
        return;
    // If the owner is not among the fields, the new owner is empty and only the present one is
    // noted.
    sahibiIsaretle(*t, id, alanlar.deger(t->sahipSutunu).toString());
    // The id goes last because its placeholder follows those of the assignments: with two fields
    // it is the third.
    degerler << id;
    yaz(u"UPDATE %1 SET %2 WHERE id = ?"_s.arg(tablo, atamalar.join(", ")).toUtf8(), degerler, tablo);
}

void VtDosyasi::satirSil(const QString &tablo, const QString &id)
{
    const TabloTanimi *t = sema::tablo(tablo);
    if (!t)
        throw VeritabaniHatasi("no such table: " + tablo.toStdString());
    // The row must still be there for its owner to be read; a deletion brings no new one.
    sahibiIsaretle(*t, id, {});
    yaz("DELETE FROM " + tablo.toUtf8() + " WHERE id = ?", {id}, tablo);
}

// Notes the account or card that a row belongs to, before and after its change.
void VtDosyasi::sahibiIsaretle(const TabloTanimi &t, const QString &id, const QString &yeniSahip)
{
    if (t.sahip == TabloTanimi::SahipYok || degisenler.toplu)
        return;
    QSet<QString> &sahipler = t.sahip == TabloTanimi::SahipCari ? degisenler.cariler : degisenler.stoklar;
    // Here the row is itself the account or card, so its id is the owner and nothing has to be
    // read.
    if (t.sahipSutunu == "id") {
        sahipler.insert(id);
    } else {
        // A row that moves from one owner to another affects both, so both are noted. A row that
        // is not in the file yet has no old owner.
        if (const auto eski =
                tek("SELECT " + t.sahipSutunu.toUtf8() + " FROM " + t.ad.toUtf8() + " WHERE id = ?", {id}))
            sahipler.insert((*eski)[0].toString());
        if (!yeniSahip.isEmpty())
            sahipler.insert(yeniSahip);
    }
    // The 2001st owner turns this on, which also stops the update hook. It cannot be turned off
    // here, because the method returns early once it is set.
    degisenler.toplu = sahipler.size() > enCokSahip;
}

QString VtDosyasi::ayarOku(const QString &anahtar)
{
    const auto satir = tek("SELECT deger FROM yerel_ayarlar WHERE anahtar = ?", {anahtar});
    // A missing setting gives a null string, the same value that makes ayarYaz delete one.
    return satir ? (*satir)[0].toString() : QString();
}

void VtDosyasi::ayarYaz(const QString &anahtar, const QString &deger)
{
    // Null and empty differ: a null string removes the setting, an empty one is stored.
    if (deger.isNull())
        yaz("DELETE FROM yerel_ayarlar WHERE anahtar = ?", {anahtar}, "yerel_ayarlar");
    else
        yaz("INSERT INTO yerel_ayarlar (anahtar, deger) VALUES (?, ?) "
            "ON CONFLICT (anahtar) DO UPDATE SET deger = excluded.deger",
            {anahtar, deger}, "yerel_ayarlar");
}
