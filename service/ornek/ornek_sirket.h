// The sample company: an invented food wholesaler with a butchery, and a year of its trade in every table.
#pragma once

#include <QDate>
#include <QStringList>

class DenemeServisi;

namespace servis {

struct OrnekAyari {
    int olcek = 1;     // 1 has about 200 accounts and 500 stock cards, 100 a hundred times as many; 0 has no trade yet
    quint32 tohum = 1; // the same seed and day give the same company
    QDate gun = QDate::currentDate(); // the last day of its trade
};

void ornekSirketYaz(const QString &dosya, const OrnekAyari &ayar);  // into a new file
void ikinciSirketYaz(const QString &dosya, const OrnekAyari &ayar); // a smaller one of the same owner

// The companies that are served from a folder, made when it is empty: the samples, or a copy of `veri`.
QStringList ornekDosyalar(const QString &klasor, const QString &veri, const OrnekAyari &ayar);

void ornekRestoranKur(DenemeServisi &servis); // unless it has one
void ornekPazaryeriKur(DenemeServisi &servis);
// What goes on there today, where the company trades. `klasor` is the folder that the service works on.
void ornekGunuYaz(DenemeServisi &servis, const QString &klasor);

} // namespace servis
