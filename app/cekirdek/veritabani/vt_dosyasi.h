// The database file as a database thread sees it: plain statements, one after the other, each prepared once.
#pragma once

#include "satir.h"
#include "sema.h"

#include <QHash>
#include <QJsonObject>
#include <QScopeGuard>
#include <QSet>

#include <array>
#include <atomic>
#include <functional>
#include <optional>
#include <stdexcept>

#include <sqlite3.h>

class VeritabaniHatasi : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

// What a write has touched, told to everyone after its commit.
struct Degisenler {
    QSet<QString> tablolar;
    // The accounts and stock cards whose own row, movements, prices, barcodes or picture were touched, for what keeps
    // them in memory. `toplu` stands for more than are worth naming.
    QSet<QString> cariler;
    QSet<QString> stoklar;
    QHash<QString, QSet<qint64>> satirlar; // the row numbers by table, for long lists
    bool toplu = false;

    bool bos() const { return tablolar.isEmpty(); }
};

// Values for some columns of a table in the form in which they are written. It can be made on any thread.
class YazilacakSatir {
public:
    YazilacakSatir(const QString &tablo, const Alanlar &alanlar);
    YazilacakSatir(const QString &tablo, const QJsonObject &kayit); // a record of the server

    QString metin(const QString &sutun) const; // empty when the row does not name it

    const TabloTanimi *tablo; // none for a name that the schema lacks
    quint64 sutunlar = 0;     // which ones have a value, by their places in the table
    QVariantList degerler;    // theirs, in that order

private:
    void ekle(int sira, QVariant deger);
};

class VtDosyasi {
public:
    VtDosyasi(const QString &yol, bool saltOkunur);
    ~VtDosyasi();
    VtDosyasi(const VtDosyasi &) = delete;

    Satirlar oku(const QByteArray &sql, const QVariantList &degerler = {});
    std::optional<Satir> tek(const QByteArray &sql, const QVariantList &degerler = {});
    // One row after the other, for results that may be longer than the memory. `f` leaves the file alone.
    void gez(const QByteArray &sql, const QVariantList &degerler, const std::function<void(const Satir &)> &f);
    // The same for a million rows of one or two whole numbers.
    std::vector<std::array<qint64, 2>> sayilar(const QByteArray &sql, const QVariantList &degerler = {});
    int yaz(const QByteArray &sql, const QVariantList &degerler = {}, const QString &tablo = {}); // rows changed
    void komut(const char *sql); // one or more statements without values
    void kes() { sqlite3_interrupt(db); } // from any thread: the statement that runs fails

    // Row access by table name. Keys that the table lacks are ignored.
    std::optional<Satir> satirOku(const QString &tablo, const QString &id);
    void satirYaz(const YazilacakSatir &satir); // inserts, or updates the row of the same key
    void satirYaz(const QString &tablo, const Alanlar &alanlar) { satirYaz(YazilacakSatir(tablo, alanlar)); }
    void satirGuncelle(const QString &tablo, const QString &id, const Alanlar &alanlar);
    void satirSil(const QString &tablo, const QString &id);
    QString ayarOku(const QString &anahtar);                    // null when it is not set
    void ayarYaz(const QString &anahtar, const QString &deger); // a null text removes it

    // Runs f, whose statements fail as soon as the flag is set: nobody waits for their answer any more.
    template <class F> auto vazgecilebilir(const std::atomic_bool &vazgecildi, F f)
    {
        const auto bitis = qScopeGuard([this] { sqlite3_progress_handler(db, 0, nullptr, nullptr); });
        sqlite3_progress_handler(
            db, 10'000, [](void *bayrak) { return int(static_cast<const std::atomic_bool *>(bayrak)->load()); },
            const_cast<std::atomic_bool *>(&vazgecildi));
        return f();
    }

    // Runs f as one write: committed when it returns, rolled back when it throws.
    template <class F> void yazimda(F f)
    {
        komut("BEGIN IMMEDIATE");
        try {
            acikYazimda([&] {
                f();
                komut("COMMIT");
            });
        } catch (...) {
            degisenler = {};
            geriAl();
            throw;
        }
    }
    // Runs f inside the open write. A full disk rolls that back by itself, and whatever f would still write, having
    // caught the failure, would then be kept row by row: it is refused.
    template <class F> void acikYazimda(F f)
    {
        yalnizYazimda = true;
        const auto bitis = qScopeGuard([this] { yalnizYazimda = false; });
        f();
    }
    void geriAl(); // what is open, if anything; never fails

    bool yazimAcik() const { return !sqlite3_get_autocommit(db); }
    void degisti(const QString &tablo) { degisenler.tablolar.insert(tablo); }

    Degisenler degisenler; // by the open write

private:
    using Ifade = sqlite3_stmt *;
    class Kullanim; // a prepared statement while it runs

    Ifade hazirla(const QByteArray &sql);
    Ifade yazmaIfadesi(const TabloTanimi &t, quint64 sutunlar);
    void sahibiIsaretle(const TabloTanimi &t, const QString &id, const QString &yeniSahip);
    void yazimiDenetle() const;
    [[noreturn]] void hata() const;

    sqlite3 *db = nullptr;
    bool yalnizYazimda = false;
    QHash<QByteArray, Ifade> ifadeler;
    QHash<std::pair<const TabloTanimi *, quint64>, Ifade> yazmaIfadeleri;
};
