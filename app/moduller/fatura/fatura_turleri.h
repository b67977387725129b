// The kinds of trade documents, and everything that differs between them. Whoever asks one of these questions asks it
// here instead of comparing codes, which is left to rules about one kind alone.
#pragma once

#include <QStringList>

QStringList belgeTurleri(); // all of them, as users see them listed

class BelgeGrubu {
public:
    enum Grup { fatura, irsaliye, siparis, teklif, servis };

    constexpr BelgeGrubu(Grup grup) : grup(grup) {}
    static BelgeGrubu turden(const QString &tur); // an invoice, when the code is unknown

    QString baslik() const;
    QStringList turler() const;
    constexpr operator Grup() const { return grup; }

private:
    Grup grup;
};

QString faturaTurAdi(const QString &tur); // an unknown code stands for itself

bool satisYonu(const QString &tur);     // goods go out and the account owes; else they come in and the company owes
bool hareketsizTur(const QString &tur); // orders, quotations and service slips move neither goods nor money
bool irsaliyeTuru(const QString &tur);
bool ciroTuru(const QString &tur);         // counts in what the company sells, buys and spends
bool satisTuru(const QString &tur);        // sells with an invoice or a slip, and takes payments with it
bool fisTuru(const QString &tur);          // handed over at the till, without an e-document
bool senaryoluTur(const QString &tur);     // may be exempt from VAT, or leave a part of it to the buyer to pay
bool masrafTuru(const QString &tur);       // for expenses: without goods, and it says itself how it was paid
bool mustahsilTuru(const QString &tur);    // for what a farmer sells: without VAT, and with deductions
bool kdvliTur(const QString &tur);         // its VAT is declared
bool tedarikciNoluTur(const QString &tur); // bears the number that its supplier has given it

// Those for which `soru` holds, as SQL compares them: "tur IN " + turListesi(satisTuru).
QByteArray turListesi(bool (*soru)(const QString &tur));

QString durumAlani(const QString &tur);           // where its states are defined; null when it has none
QStringList donusumHedefleri(const QString &tur); // what it can become

struct FaturaYetkileri {
    QString goruntule;
    QString olustur;
    QString duzenle;
    QString sil;
};
FaturaYetkileri faturaYetkileri(const QString &tur);
