// The records of a custom screen, as its views show them.
#pragma once

#include "cekirdek/veritabani/izlenen.h"
#include "ozel_tanim.h"

class OzelKayitOkuyucu;

// All live records in the order that the screen asks for. A row holds the record's id, the values at the places that
// the fields name, the names of accounts and cards, and at its end the text that searches look in.
//
// A record is decoded once: when the table changes, only those that are new or different are. So many of them are held
// in memory that the list lives only as long as its reader.
class OzelKayitListesi : public Izlenen<Satirlar> {
public:
    OzelKayitListesi(Kap &kap, const OzelEkranTanim &tanim);
    ~OzelKayitListesi() override;

    // Enough to fill a screen. They are there long before the whole list is.
    QFuture<Satirlar> ilkSatirlar() const;

private:
    OzelKayitListesi(Kap &kap, std::shared_ptr<OzelKayitOkuyucu> okuyucu);

    std::shared_ptr<OzelKayitOkuyucu> okuyucu;
};
std::unique_ptr<OzelKayitListesi> ozelKayitlarSaglayici(Kap &kap, const OzelEkranTanim &tanim);

QString ozelDegerMetni(const OzelAlan &alan, const Satir &kayit);          // as people read it
std::optional<Ondalik> ozelSayi(const OzelAlan &alan, const Satir &kayit); // of a numeric field
QJsonObject ozelDegerler(const OzelEkranTanim &tanim, const Satir &kayit); // the values as they are stored
inline const QVariant &ozelAramaMetni(const Satir &kayit) { return kayit.hepsi().last(); }

// Adds up a numeric field over any number of rows.
class OzelToplam {
public:
    explicit OzelToplam(const OzelAlan &alan) : yer(alan.yer), ondalik(alan.ondalik) {}
    void ekle(const Satir &kayit);
    Ondalik deger() const { return Ondalik::basamakli(tam, ondalik) + digerleri; }

private:
    int yer;
    int ondalik;
    qint64 tam = 0; // in units of the last place
    Ondalik digerleri;
};

// What the user has chosen above the list.
struct OzelSuzgec {
    int tarihYeri = 0; // 0 without a period
    QDate ilk = {};
    QDate son = {};
    QList<std::pair<int, QVariant>> secilenler = {}; // place and value

    bool operator()(const Satir &kayit) const;
};

// The rows of a report.
struct OzelGrup {
    QString id; // what its records have in common
    QString ad;
    int sayi = 0;
    QList<Ondalik> toplamlar = {}; // of the fields that the report adds up
};
QList<OzelAlan> toplananAlanlar(const OzelEkranTanim &tanim, const OzelRapor &rapor);
QList<OzelGrup> ozelGrupla(const OzelEkranTanim &tanim, const OzelRapor &rapor, const Satirlar &kayitlar,
                           const OzelSuzgec &suzgec, const QString &aranan);
