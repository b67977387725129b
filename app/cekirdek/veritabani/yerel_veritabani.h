// The company's books on this device: the schema, and row access by table name.
//
// Apart from the wipes, only YerelYazici and the sync engine write synced tables.
#pragma once

#include "baglanti.h"

class YerelVeritabani : public Baglanti {
public:
    explicit YerelVeritabani(const QString &yol);

    static const QList<TabloTanimi> &allTables() { return sema::tablolar(); }
    static QList<const TabloTanimi *> senkronTablolari(); // whose rows travel to and from the server

    QFuture<std::optional<Satir>> satirOku(const QString &tablo, const QString &id);
    QFuture<void> satirYaz(const QString &tablo, const Alanlar &alanlar);
    QFuture<void> satirGuncelle(const QString &tablo, const QString &id, const Alanlar &alanlar);
    QFuture<void> satirSil(const QString &tablo, const QString &id);
    QFuture<QString> ayarOku(const QString &anahtar);                         // null when it is not set
    QFuture<void> ayarYaz(const QString &anahtar, const QString &deger = {}); // a null text removes it

    QFuture<void> tumVeriyiSil();
    QFuture<void> senkronVerisiniSil(); // the books alone: what waits in the outbox, settings and numbers stay

    QFuture<void> silinenleriYokEt(); // for good: until then their text still stands in the file

    // The same inside a job, to be joined with more.
    static void tumVeriyiSil(VtDosyasi &d);
    static void senkronVerisiniSil(VtDosyasi &d);

    // A device setting that stands until the first download has reached its end. It brings the indexes for speed then,
    // since it is four times as fast without them.
    inline static const QString ilkIndirme = QStringLiteral("ilk_indirme");
};

// Over zelmora.sqlite in the user's application-support directory; the file is opened at the first statement.
std::unique_ptr<YerelVeritabani> yerelVeritabaniAc();
