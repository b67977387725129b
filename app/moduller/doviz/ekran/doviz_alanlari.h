// Currency, its rate and what an amount in it is worth in lira: fields that a form places among its own. They follow
// each other and the date, and the amount's label names the currency.
//
//     doviz = new DovizAlanlari(this, kap, tarih, tutar, "Tutar");
//     govdeVer(new AlanIzgarasi(2, {doviz->secim, doviz->kur, tutar, doviz->tlKarsiligi()}));
//     doviz->ver("TRY"); // once they have their places
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/alanlar.h"

extern const Secenekler<QString> paraBirimleri;
SecimAlani<> *paraBirimiAlani(const Satir &kayit); // that a box, an account or a card is in; lira for a new one

// Asks before a rate is used that is far from that day's, as one without its comma is. False when nobody has meant it.
Gorev<bool> kurOnaylandi(QWidget *form, Kap &kap, QString kod, QDate gun, std::optional<Ondalik> kur);

class DovizAlanlari : public QObject {
    Q_OBJECT
public:
    DovizAlanlari(QWidget *form, Kap &kap, TarihAlani *tarih, TutarAlani *tutar, const QString &tutarAdi,
                  const QString &kurAdi = "Kur");

    QString kod() const { return secim->deger(); }
    bool dovizli() const { return kod() != "TRY"; }
    void ver(const QString &kod, const std::optional<Ondalik> &yeniKur = {}); // without a rate, that of the day

    AlanCercevesi *tlKarsiligi(); // made for the form that shows it
    void goster();                // after the form has given the amount

    SecimAlani<> *const secim;
    TutarAlani *const kur; // shown for a foreign currency

signals:
    void kodDegisti(); // by the user

private:
    std::optional<Ondalik> gununki() const;

    Kap &kap;
    QDate gun;
    TutarAlani *const tutar;
    const QString tutarAdi;
    AlanCercevesi *tlAlani = nullptr;
    Yazi *tlYazisi = nullptr;
};
