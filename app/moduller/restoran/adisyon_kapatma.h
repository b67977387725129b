// A bill that was taken closes its table on the service. The sale stands on this device first, and the network may be
// gone by then: so what is to be closed is written together with the sale, and stays until the service has answered.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"

#include <QJsonArray>
#include <QJsonObject>
#include <QSet>

struct AdisyonKapama {
    QString adisyonId;
    std::optional<QJsonArray> kalemler = {}; // of a split bill: the lines that were paid
};

class AdisyonKapatma : public Deger<QSet<QString>> { // the tickets that are paid and still open there
public:
    explicit AdisyonKapatma(Kap &kap);

    Gorev<> kayda(AdisyonKapama kapama, QString belgeId); // inside the sale's own write

    enum class Sonuc { kapandi, bekliyor, reddedildi };
    struct Yanit {
        Sonuc sonuc = Sonuc::kapandi;
        QString mesaj = {}; // why it was refused
    };
    Gorev<Yanit> kapat(QString belgeId); // right after the sale; what fails is tried again by itself
    Gorev<> gonder();                    // all that wait; a pass that runs already is joined

private:
    Kap &kap;
};
AdisyonKapatma &adisyonKapatmaSaglayici(Kap &kap);
