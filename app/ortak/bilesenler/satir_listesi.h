// A card with one record below the other: who or what it is, an amount, badges, and what can be done with it. Only the
// rows in view exist, so thousands stand as quickly as ten.
//
//     liste = new SatirListesi(kabuk,
//                              {.baslik = "Üyeler",
//                               .ozetle = [](const QJsonObject &u) { return SatirOzeti{.baslik = alanMetni(u, "ad")};
//                               }, .ac = [this](const QJsonObject &u) { (void)ac(u); }});
//     liste->bosVer(new BosDurum({.baslik = "Üye yok", .ikon = "cari"}));
//     liste->ver(nesneler(yanit["uyeler"]));
//
// Records are known by their `id`.
#pragma once

#include "dugme.h"
#include "kabuk_turu.h"

#include <QJsonObject>

struct SatirOzeti {
    QString baslik;
    QString altMetin = {}; // what doesn't fit is cut, and shown on hovering
    QString dipnot = {};   // a line of its own; see SatirListesiBicimi::dipnotlu
    QString tutar = {};
    QString tutarAlti = {};
    QColor tutarRengi = R::metin;
    QList<std::pair<QString, RozetTuru>> rozetler = {};
};

struct SatirEylemi {
    using Islev = std::function<void(const QJsonObject &)>;
    QString ikon;
    QString ad;
    QColor renk = R::ikincil;
    Islev yap;
    std::function<bool(const QJsonObject &)> gorunur = {}; // without it always
};

class AramaKutusu;
class Kart;

enum class TutarYeri { yok, basta, sonda };

struct SatirListesiBicimi {
    QString baslik; // followed by the number of records
    QColor renk = R::marka;
    std::function<SatirOzeti(const QJsonObject &)> ozetle;
    SatirEylemi::Islev ac = {}; // by a click on the row, or Enter
    QList<SatirEylemi> eylemler = {};
    TutarYeri tutar = TutarYeri::yok;
    int rozetEni = 120;                                     // of their column
    std::function<bool(const QJsonObject &)> dipnotlu = {}; // asked of all records, so it looks at little
};

class SatirListesi : public QWidget {
public:
    SatirListesi(KabukTuru kabuk, const SatirListesiBicimi &bicim);
    void bosVer(QWidget *yeni); // stands in the place of the card while there are none
    void ver(const QList<QJsonObject> &kayitlar);
    void aramaKutusuVer(AramaKutusu *kutu); // whose arrow keys go on to the rows
    void basaDon(); // the next records answer another question
    void tazele();  // the rows show the same records, but what can be done with them has changed

private:
    class Kayit;
    class Alan;

    const QString baslik;
    Kart *kart;
    Alan *alan;
    QWidget *const bosYeri;
    QSpacerItem *const asistanYeri; // under the last row, where the assistant's round button floats
};
