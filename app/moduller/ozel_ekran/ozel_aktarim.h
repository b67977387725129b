// Makes records of a custom screen from the rows of a spreadsheet. It can be read on any thread.
#pragma once

#include "ortak/tablo_okuyucu.h"
#include "ozel_tanim.h"

#include "cekirdek/veritabani/satir.h"

// Finds accounts or cards by what people write into a cell: the exact code, else the code without its signs, else the
// name. Two texts without letters and digits are never the same.
class OzelKayitBulucu {
public:
    OzelKayitBulucu(const Satirlar &kayitlar, QString (*ad)(const Satir &));
    QString bul(const TabloHucresi &hucre) const; // the id, null when there is none

private:
    QHash<QString, QString> kodlar;
    QHash<QString, QString> yalinKodlar;
    QHash<QString, QString> adlar;
};

class OzelAktarim {
public:
    static constexpr int bos = -1; // in place of a column

    OzelAktarim(const OzelEkranTanim &tanim, const Tablo &tablo, const Satirlar &cariler, const Satirlar &stoklar);

    int satirSayisi() const { return int(tablo.size()) - baslik - 1; } // below the titles
    int satirNo(int satir) const { return baslik + satir + 2; }        // for people
    QStringList basliklar() const;
    int sutunBul(const OzelAlan &alan) const; // by its title

    struct Kayit {
        QJsonObject degerler;
        QString hata; // why there is none
    };
    Kayit cevir(int satir, const QList<int> &sutunlar) const;                         // a column for each of `alanlar`
    QByteArray alinan(const QJsonObject &degerler, const QList<int> &sutunlar) const; // what those columns say of it

    const OzelEkranTanim tanim;
    const QList<OzelAlan> alanlar; // that can come from a file
    const Tablo tablo;

private:
    QJsonValue oku(const OzelAlan &alan, const TabloHucresi &hucre) const; // undefined when the cell can't be read

    const int baslik; // the row of the titles
    const OzelKayitBulucu cariler;
    const OzelKayitBulucu stoklar;
};
