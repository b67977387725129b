// Sees to it that no document number is given twice after an older copy of the database has come back: from a backup,
// from another machine, or because its latest part was lost. Such a copy knows nothing of the numbers given since.
//
// So the places that the number blocks have reached are written down outside the data folder too, after each commit. At
// the opening a block stays only when that note doesn't have it further on; a machine without the note drops them all.
// What the note can't know, the server's records tell: a number that this device has yet to give ends its block.
#pragma once

#include "../veritabani/vt_dosyasi.h"

class NumaraIzi {
public:
    explicit NumaraIzi(const QString &veritabaniYolu, const QByteArray &makine = QSysInfo::machineUniqueId());

    void denetle(VtDosyasi &d) const;
    void yaz(VtDosyasi &d) const;

private:
    const QString yol;
};

// Looks through the records of a pull.
class GorulenNumaralar {
public:
    explicit GorulenNumaralar(VtDosyasi &d);
    void bak(const YazilacakSatir &kayit);

private:
    VtDosyasi &d;
    Satirlar bloklar;
};
