// The ledgers: what one movement of money or goods writes, in every table that it touches.
#pragma once

#include "ornek.h"

namespace servis {

// The operation that a row belongs to.
struct Sahip {
    QString tur; // kaynak_tur
    QString id;
    QString evrakNo;
    QString aciklama;
    QString bag = {};
};

enum Yon { giren = 1, cikan = -1 }; // to the company, or away from it

// An amount in lira, with its part in a currency when it has one.
struct Tutar {
    qint64 kurus;
    QString doviz = {};
    qint64 kur = 0;
    qint64 dovizTutar = 0;
};

// What an account owes rises by a positive amount and falls by a negative one.
void cariHareketi(Ornek &o, OrnekCari &cari, const Tutar &tutar, const QString &islemTuru, const Sahip &sahip,
                  const Alanlar &ek = {});
void kasaHareketi(Ornek &o, const QString &kasa, Yon yon, const Tutar &tutar, const QString &islemTuru,
                  const Sahip &sahip, const Alanlar &ek = {});
void bankaHareketi(Ornek &o, const QString &hesap, Yon yon, const Tutar &tutar, const QString &islemTuru,
                   const Sahip &sahip, const Alanlar &ek = {});
void stokHareketi(Ornek &o, OrnekStok &stok, const QString &depo, Yon yon, qint64 miktar, qint64 tutar,
                  const QString &islemTuru, const Sahip &sahip, const Alanlar &ek = {});

// A collection (giren) or a payment with its cash or bank row. `sekil` is nakit, dekont, pos or kredi_karti.
void odeme(Ornek &o, OrnekCari &cari, Yon yon, const Tutar &tutar, const QString &sekil, const QString &kasa,
           Sahip sahip);

void posKomisyonu(Ornek &o, qint64 kurus); // what the bank keeps of a card payment

// Money from one place of the company to another; each is a cash box or a bank account.
void aktar(Ornek &o, const QString &kaynakKasa, const QString &hedefKasa, const QString &hedefHesap, qint64 kurus);

} // namespace servis
