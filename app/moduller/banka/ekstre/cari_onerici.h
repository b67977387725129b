// Finds the account that a line of a bank statement is about, by what the bank writes: a tax or identity number, an
// IBAN, or the first words of a name.
#pragma once

#include "cekirdek/veritabani/satir.h"

#include <QHash>
#include <QSet>

namespace banka {

QStringList adKelimeleri(QStringList ad); // of a plain name, without those that many have

class CariOnerici {
public:
    // Rows with id, unvan, ad, soyad, vergi_no, tc_kimlik_no and iban. They are prepared once: a statement has a
    // thousand lines, and a company twenty thousand accounts.
    explicit CariOnerici(const Satirlar &cariler);

    QString cariOner(const QString &aciklama) const; // the id; null when none or several would do

private:
    struct Ad {
        QStringList digerleri; // words that have to be there as well; empty when the name has one
        QString sayili;        // the word that has a number beside it, if there is one
        QString sayi;
        QString id;
    };
    QMultiHash<QString, QString> numaralar;
    QMultiHash<QString, QString> ibanlar;
    QSet<qsizetype> ibanBoylari;
    QMultiHash<QString, Ad> adlar; // by their first word
};

} // namespace banka
