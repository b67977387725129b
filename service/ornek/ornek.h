// What the areas of the sample company share: the writer of its rows, chance that repeats itself, and the cards that
// later records refer to.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "ornek_sirket.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include <list>
#include <random>

namespace servis {

struct OrnekCari {
    QString id;
    QString unvan;
    QString vergiDairesi;
    QString vergiNo;
    QString adres;
    QString il;
    QString ilce;
    QString doviz; // null for lira
    int vadeGun;
    qint64 bakiye = 0; // kuruş that it owes
    qint64 dovizBakiye = 0;
};

struct OrnekStok {
    QString id;
    QString kod;
    QString ad;
    QString birim;
    int kdv;
    qint64 alis; // kuruş without VAT
    qint64 satis;
    bool kilolu;       // sold by weight
    qint64 miktar = 0; // in the main warehouse, in thousandths
};

struct OrnekKimligi {
    QString kod;
    QString ad;
    QString unvan;
    QString il;
    QString ilce;
};

struct OrnekHizmet {
    QString id;
    QString kod;
    QString ad;
    qint64 fiyat; // kuruş
};

inline constexpr qint64 kurFarki = 350;       // between selling and buying, in ten-thousandths of a lira
inline constexpr int posVadesi = 1;           // days until the bank pays out
inline constexpr int posKomisyonOrani = 1890; // in thousandths of a per cent

class Ornek {
public:
    Ornek(const QString &dosya, const OrnekKimligi &kimlik, const OrnekAyari &ayar, int yuzde);

    // Writes one row with the columns that every table has; gives its id.
    QString ekle(const QString &tablo, Alanlar alanlar);
    QString yeniId();
    QStringList gruplar(const QString &modul, const QStringList &adlar); // of cards, each below the one before
    QString numara(const char *belgeTur);                                // the next of its series, in the year of `an`
    void guncelle(const QString &tablo, const QString &id, Alanlar alanlar); // as a later change of the record
    void bitir();                                                            // makes the indexes, and ends the write

    // The year runs day by day. Whatever belongs to one area asks to be called on its days.
    using Olay = std::function<void()>;
    void herGun(Olay olay) { gunlukler << std::move(olay); } // but Sundays
    void herAy(int gun, Olay olay) { ayliklar.insert(gun, std::move(olay)); }
    void sonra(int gun, Olay olay) { olaylar.insert(an.date().addDays(gun), std::move(olay)); }
    void yiliYaz();

    // Chance. Only these, so that a seed gives the same company everywhere.
    int sec(int n) { return int(uretec() % quint64(n)); } // 0 to n - 1
    int arasi(int enAz, int enCok) { return enAz + sec(enCok - enAz + 1); }
    bool olur(int yuzde) { return sec(100) < yuzde; }
    template <class Liste> auto &biri(Liste &liste) { return liste[size_t(sec(int(std::size(liste))))]; }
    int adet(int temel) const { return std::max(1, temel * yuzde / 100); } // so many at the size of the company
    int gunluk(int yilda); // of so many in a year those of one working day, by chance
    int kartSayisi(int temel) const { return std::max(temel * yuzde, temel * 10) / 100; } // never without any

    // Columns as they are stored.
    static QString tl(qint64 kurus);
    static QString miktar(qint64 binde);                   // four places
    static QString kg(qint64 binde);                       // three places
    static QString fiyat(qint64 kurus);                    // six places
    static QString birimFiyat(qint64 kurus, qint64 binde); // six places, of an amount over a quantity
    static QString kurMetni(qint64 onBinde);               // an exchange rate, six places
    static QString oran(int yuzde) { return QString::number(yuzde) + QLatin1String(".00"); }
    static QString gunMetni(QDate gun) { return gun.toString(Qt::ISODate); }
    QString gun() const { return gunMetni(an.date()); }
    static QString json(const auto &deger)
    {
        return QString::fromUtf8(QJsonDocument(deger).toJson(QJsonDocument::Compact));
    }

    VtDosyasi vt;
    const OrnekKimligi kimlik;
    const OrnekAyari ayar;
    const int yuzde; // of the size of a small business
    const QString sirketId;
    QDateTime an; // at which the next rows are written; kept as UTC, so that no time zone has a say

    OrnekCari &musteri(); // any, the first ones more often
    OrnekCari &tedarikci() { return biri(tedarikciler); }
    OrnekCari &enAlacakli(); // the supplier who waits for most liras
    OrnekCari &isletme(const QString &unvan); // one that deals in no food; made when it is first asked for

    QList<OrnekCari> musteriler; // the first one stands for retail customers
    QList<OrnekCari> tedarikciler;
    QList<OrnekStok> stoklar;
    QStringList depolar; // the first one is the main one
    QString kasa;
    QString magazaKasa;
    QString euroKasa;
    QHash<QString, qint64> kasaBakiyeleri; // kuruş
    QString banka;
    QString euroBanka;
    QString pos;
    QString krediKarti;
    qint64 kartBorcu = 0; // kuruş
    QList<OrnekHizmet> hizmetler;
    qint64 kur(QStringView doviz) const; // of the day, in ten-thousandths of a lira

private:
    std::list<OrnekCari> isletmeler;
    QList<Olay> gunlukler;
    QMultiMap<int, Olay> ayliklar;
    QMultiMap<QDate, Olay> olaylar;
    std::mt19937_64 uretec;
    QHash<QString, int> sayaclar;
    qint64 sira = 0;
};

// The areas. These write what is defined once, in this order:
void tanimlariYaz(Ornek &o);
void carileriYaz(Ornek &o);
void stoklariYaz(Ornek &o);
// and these prepare what happens over the year.
void ticaretiBaslat(Ornek &o);
void cekleriBaslat(Ornek &o);
void taksitleriBaslat(Ornek &o);
void masraflariBaslat(Ornek &o);
void personeliBaslat(Ornek &o);
void depolariBaslat(Ornek &o);
void kesimhaneyiBaslat(Ornek &o);
// And these at the end, so that the rest of the company is the same with and without them.
void aracBakimlariYaz(Ornek &o);
void guncelGorevleriYaz(Ornek &o);

} // namespace servis
