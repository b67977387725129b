// All records of this device in one ZIP archive that the user keeps: a CSV file for each table, for spreadsheet
// programs, and one JSON file with everything. The program never reads it back.
#pragma once

#include "veritabani/yerel_veritabani.h"

class YerelYedek {
public:
    using KayitSayilari = QList<std::pair<QString, qint64>>; // of the tables that have rows

    explicit YerelYedek(YerelVeritabani &veritabani) : veritabani(veritabani) {}

    // The file gets its name when it is complete: a failure leaves what stood there before.
    QFuture<KayitSayilari> olustur(const QString &yol, const QString &musteriNo, const QString &unvan);
    static QString dosyaAdi(const QString &musteriNo, const QDateTime &an = QDateTime::currentDateTime());
    // In a folder that is made where it is missing; with a number when the name is taken.
    static QString bosYol(const QString &klasor, const QString &dosyaAdi);

private:
    YerelVeritabani &veritabani;
};
