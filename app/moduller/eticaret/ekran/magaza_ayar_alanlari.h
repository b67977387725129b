// The fields of the shop's settings, each bound to the key that the server knows it by.
//
//     new AlanIzgarasi(2, {alanlar.metin("telefon", "Telefon", {.uzunluk = 30}), ...})
//     alanlar.ver(yanit["ayar"].toObject());
#pragma once

#include "ortak/bilesenler/alanlar.h"

#include <QJsonObject>

class MagazaAyarAlanlari {
public:
    using Ver = std::function<void(const QJsonValue &)>; // undefined where the server has nothing stored
    using Al = std::function<QJsonValue()>;

    MetinAlani *metin(const char *anahtar, const QString &etiket, MetinBicimi bicim = {});
    TutarAlani *tutar(const char *anahtar, const QString &etiket);            // nothing stands for zero
    OnayKutusu *onay(const char *anahtar, const QString &etiket, bool yoksa); // `yoksa`: what nothing stored stands for
    void bagla(const char *anahtar, Ver ver, Al al) { hepsi << Bag{QLatin1String(anahtar), ver, al}; }

    void ver(const QJsonObject &ayar) const;
    QJsonObject al() const; // everything, also what is hidden at the moment

private:
    struct Bag {
        QLatin1String anahtar;
        Ver ver;
        Al al;
    };
    QList<Bag> hepsi;
};
