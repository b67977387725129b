// The kinds of trade documents, and everything that differs between them. Whoever asks one of these questions asks it
// here and never compares codes.
#pragma once

#include <QStringList>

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

bool satisTuru(const QString &tur);     // sells with an invoice or a slip, and takes payments with it
bool satisYonu(const QString &tur);     // goods go out and the account owes; else they come in and the company owes
bool hareketsizTur(const QString &tur); // orders, quotations and service slips move neither goods nor money
bool irsaliyeTuru(const QString &tur);
QString durumAlani(const QString &tur);           // where its states are defined; null when it has none
QStringList donusumHedefleri(const QString &tur); // what it can become

struct FaturaYetkileri {
    QString goruntule;
    QString olustur;
    QString duzenle;
    QString sil;
};
FaturaYetkileri faturaYetkileri(const QString &tur);
