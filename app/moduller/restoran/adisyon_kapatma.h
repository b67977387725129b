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
    QJsonValue surum = {};                   // of the ticket that the bill was made of
};

class VtDosyasi;

// The tickets of the open company that were paid, or a part of them, while the service doesn't know it yet.
class AdisyonKapatma : public Deger<QSet<QString>> {
public:
    explicit AdisyonKapatma(Kap &kap);

    Gorev<> kayda(AdisyonKapama kapama, QString belgeId); // inside the sale's own write

    enum class Sonuc { kapandi, bekliyor, reddedildi };
    Gorev<Sonuc> kapat(QString belgeId);     // right after the sale; what gets no answer waits for `gonder`
    Gorev<> gonder();                        // all that wait; a pass that runs already is joined
    Gorev<bool> bekliyor(QString adisyonId); // sends it first: only what remains can't be paid again

    // All of it, while the rest of a split bill is still owed.
    bool odendi(const QString &adisyonId) const
    {
        return deger().contains(adisyonId) && !bolunmusler.contains(adisyonId);
    }

    // How long the cashier waits for an answer. It is sent again, so nothing is lost with it.
    inline static std::chrono::milliseconds sabir{8000};

private:
    Gorev<QList<QJsonObject>> sirada(); // those of the open company
    Gorev<Sonuc> gonder(QJsonObject kayit, bool yeniden);

    Kap &kap;
    QSet<QString> bolunmusler;
    QFuture<void> suren;
};
AdisyonKapatma &adisyonKapatmaSaglayici(Kap &kap);
