// What the waiter is asked before something on a ticket changes. The questions write nothing: whoever asks sends the
// request. Nothing is answered when the user leaves.
#pragma once

#include "hesap_al.h"

enum class KalemIslemi { ikram, ikramGeriAl, iptal, tasi };
// `yetkili`: may give away and cancel.
Gorev<std::optional<KalemIslemi>> kalemIslemiSec(QWidget *kimden, QJsonObject kalem, bool yetkili, bool tasinir);

struct MiktarSebep {
    std::optional<Ondalik> miktar; // none for the whole line
    QString sebep;
};
Gorev<std::optional<MiktarSebep>> miktarSebepSor(QWidget *kimden, QString baslik, QStringList sebepler,
                                                 QJsonObject kalem, bool sebepZorunlu = true);

// Gives the table as the service describes it, with its `adisyon` when it is taken.
Gorev<std::optional<QJsonObject>> masaSec(QWidget *kimden, Kap &kap, QString baslik, QString haricId);

Gorev<std::optional<HesapSecimi>> hesapBol(QWidget *kimden, QList<QJsonObject> kalemler);
Gorev<> kisiBasi(QWidget *kimden, Ondalik toplam);

struct Bosaltma {
    QString tur; // "iptal": the orders are cancelled; "odendi": the bill was taken in another way
    QString sebep;
};
Gorev<std::optional<Bosaltma>> bosaltSor(QWidget *kimden, bool paket);

struct YeniKalemDegisimi {
    bool cikar = false;
    Ondalik miktar = {};
    QString not_ = {};
};
Gorev<std::optional<YeniKalemDegisimi>> yeniKalemSor(QWidget *kimden, QString ad, QString birim, Ondalik miktar,
                                                     QString not_);
