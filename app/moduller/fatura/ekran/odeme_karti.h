// How a document is settled when it is saved: not yet, or with which means. An expense invoice has a list of payments.
#pragma once

#include "moduller/banka/ekran/yer_listeleri.h"
#include "moduller/fatura/fatura_taslagi.h"
#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/kabuk_turu.h"

class OdemeKarti : public QWidget {
    Q_OBJECT
public:
    OdemeKarti(Kap &kap, KabukTuru kabuk, FaturaTaslagi &taslak);

    static bool turuOlur(const QString &tur); // false for kinds of documents that are never paid on saving
    static bool olur(const FaturaTaslagi &t); // nor is a sale or purchase in a foreign currency

    // A single payment that nobody has changed follows the total. What was paid after saving isn't among the payments.
    void toplamVer(const Ondalik &odenecek, const Ondalik &sonradanOdenen);
    void yenile();                           // the payments have been changed elsewhere

signals:
    void degisti();

private:
    const YerListesi *yeri(const QString &tur) const;
    QStringList tanimsizlar() const;
    Secenekler<QString> turler(const ParaYeri &secilen) const;
    bool yerOner(FaturaOdemesi &odeme) const;
    void odemeEkle(const Ondalik &tutar);
    Ondalik kalan() const;
    void kalanGoster();

    QWidget *durumSecimi();
    QWidget *odemeSatiri(int i);
    QWidget *yerAlani(int i);

    Kap &kap;
    const bool mobil;
    FaturaTaslagi &t;
    const bool satis;
    const bool masraf;
    const QList<YerListesi> yerler;
    QList<QHash<QString, QString>> birakilanlar; // for each payment, the places chosen before it became another kind
    Ondalik odenecek;
    Ondalik sonradanOdenen;
    bool izler = false; // the only payment follows the total
    QTimer listelerDegisti;
    QStringList gosterilenTanimsizlar;
    QWidget *kart = nullptr;
    Yazi *kalanYazisi = nullptr;
    Yazi *gunNotu = nullptr;        // on which day the payments are entered, when that isn't this one
    TutarAlani *sonTutar = nullptr; // of the last payment
};
