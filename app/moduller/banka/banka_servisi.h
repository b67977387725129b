// The rules of what the company has at its banks: accounts, POS devices, credit cards, and the movements that are
// entered by hand. Other modules write their own movements.
//
// Of an existing record the card forms hand over only the fields that the user changed since it was opened, so that
// what another device has changed meanwhile stays. A record that was used is never deleted, only made passive.
#pragma once

#include "cekirdek/servis.h"
#include "moduller/kasa/para_yeri.h"
#include "temel/ondalik.h"

#include <QDate>

struct BankaHareketi { // money in or out, entered by hand
    QString hesapId = {};
    bool giris = true;
    QString tur = QStringLiteral("diger");
    QDate tarih = {};
    QDate valor = {};                // null: the date itself
    Ondalik tutar = {};              // in the account's currency
    std::optional<Ondalik> kur = {}; // to lira; without meaning for an account in lira
    QString evrakNo = {};            // empty: the next number
    QString aciklama = {};
    QString id = {}; // of a new one: given by whoever may post the same twice
};
BankaHareketi bankaHareketiOku(const Satir &hareket); // as it was entered

class BankaServisi : public Servis {
public:
    using Servis::Servis;

    Gorev<QString> hesapKaydet(Alanlar degerler, Satir acilan = {});
    Gorev<> hesapSil(Satir hesap);
    Gorev<QString> posKaydet(Alanlar degerler, Satir acilan = {});
    Gorev<> posSil(Satir pos);
    Gorev<QString> kartKaydet(Alanlar degerler, Satir acilan = {});
    Gorev<> kartSil(Satir kart);

    // Of an existing movement only what differs from `acilan`, the row that the form was opened with. Gives the id.
    Gorev<QString> hareket(BankaHareketi hareket, Satir acilan = {});
    // Between accounts and cash boxes in lira. Gives the `bag_id` of both rows.
    Gorev<QString> transfer(QString aciklama, ParaYeri hedef, ParaYeri kaynak, QDate tarih, Ondalik tutar);
    Gorev<> hareketSil(Satir hareket);
};

inline BankaServisi &bankaServisiSaglayici(Kap &kap) { return servis<BankaServisi>(kap); }

QString hesapAdi(const Satir &hesap); // bank, title and a foreign currency
