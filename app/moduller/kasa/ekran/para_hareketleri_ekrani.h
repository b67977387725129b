// The movements of the cash boxes, or of the bank accounts: those that were entered by hand, the transfers, or, as a
// report, everything that one of them holds. For a single one also its balance after each movement.
#pragma once

#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/uzun_tablo.h"

enum class HareketListesi { elle, transfer, rapor };

// What the two ledgers differ in.
struct ParaDefteri {
    QString ad; // "Kasa"
    QString ikon;
    QColor renk;
    QString elleBaslik; // of the list of what was entered by hand

    QByteArray tablo;
    QByteArray baglar = {}; // the owner as `y`, the account as `c`, and whatever else a row shows
    QByteArray alanlar;
    QByteArray aranan;
    QSet<QString> izlenen;
    QByteArray giren; // the columns of its amounts
    QByteArray cikan;
    bool valorlu = false; // movements have a value date too, which a report can go by

    QByteArray yer;          // the column that names the owner: a box or an account
    Deger<Satirlar> &yerler; // all of them
    std::function<QString(const Satir &)> yerAdi;
    QString butunYerler; // "Tüm kasalar"
    int yerGenisligi;
    Sutun<Satir> yerSutunu;
    Sutun<Satir> kimSutunu;        // whom or what it was for
    bool kimYalnizRaporda = false; // what is entered by hand doesn't say
    Secenekler<QString> turler;

    QString girisAdi; // of the button that brings money in
    QString cikisAdi;
    QString yetki = {}; // for what is entered by hand; empty: everybody may
    std::function<Gorev<std::optional<QString>>(QWidget *kimden, bool giris, const QString &yer, const Satir &hareket)>
        hareketAc;
    std::function<void(QWidget *kimden)> transferAc;
    std::function<Gorev<>(const Satir &)> sil;
    QList<Eylem<Satir>> digerEylemler = {}; // beside what is entered by hand
};

class ParaHareketleriEkrani : public Ekran {
protected:
    ParaHareketleriEkrani(const EkranBaglami &baglam, HareketListesi liste, const ParaDefteri &defter);

private:
    QList<Eylem<Satir>> eylemler();
    void suz();
    void bakiyeGoster();

    const HareketListesi liste;
    const ParaDefteri defter;
    FiltreSecimi<> *yer;
    TarihAlani *ilk;
    TarihAlani *son;
    FiltreSecimi<> *gun; // the column of the day that counts
    Rozet *bakiye;
    UzunTablo *tablo;
};
