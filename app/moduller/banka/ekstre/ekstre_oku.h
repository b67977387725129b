// Reads the statements that people download from their banks: workbooks, CSV texts, and web pages that call themselves
// workbooks. Each bank has its own columns, with titles above them and totals below.
#pragma once

#include "ortak/tablo_okuyucu.h"

#include <QDate>

namespace banka { // an account of a customer has a statement too

struct BankaEkstresiSatiri {
    int no = 0; // of its row in the file
    QDate tarih = {};
    QString aciklama = {};
    QString referans = {}; // the bank's own number
    Ondalik tutar = {};    // into the account when it is positive; never zero
    int tekrar = 0;        // how many equal lines stand before it
    QString cariId = {};   // the account that it names, once somebody has looked

    bool giris() const { return tutar.pozitif(); }
    QString kayitAciklama() const { return aciklama.left(100); }
    QString anahtar() const; // what makes two lines equal
};

struct EkstreSonucu {
    QString iban = {}; // that stands above the lines; empty when there is none
    QList<BankaEkstresiSatiri> satirlar = {};
    int okunmayan = 0;            // rows that hold something but are no movement, such as totals
    QStringList tutarsizlar = {}; // of these the movements whose day or amount can't be read, as they read in the file
};

// Both fail with a message for the user.
Tablo ekstreDosyasiOku(const QByteArray &veri, const QString &dosyaAdi);
EkstreSonucu ekstreCoz(const Tablo &tablo);

// Lower case without Turkish letters, words parted by single blanks: banks write names in their own ways.
QString sadeMetin(const QString &metin);
QString ekstreAnahtari(const QString &gun, const Ondalik &tutar, const QString &aciklama);

} // namespace banka
