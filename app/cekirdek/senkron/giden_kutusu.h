// How a change of a synced record gets into the outbox, from where it goes to the service. For the database thread
// alone; everybody else writes through `YerelYazici`.
#pragma once

#include "yerel_yazici.h"

namespace gidenKutusu {

inline const QString defterYarim = QStringLiteral("Verileriniz hazırlanıyor. Bitince yeniden deneyin.");

// `icerik` is what the service reads of the change besides, by name.
void ekle(Paket &paket, const QString &tablo, const QString &tur, const QString &id, qint64 tabanSurum,
          const QList<std::pair<QByteArray, Alanlar>> &icerik);
void sil(VtDosyasi &d, Paket &paket, const QString &tablo, const Satir &kayit); // in the books as well
// With the marks that keep a pull from overwriting its records. Fails while the books hold only a part of the
// company's.
void yaz(VtDosyasi &d, const Paket &paket);

} // namespace gidenKutusu
