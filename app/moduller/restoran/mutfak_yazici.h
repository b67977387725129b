// Brings the kitchen its paper. The service makes the tickets and says which of them this device shall print; nobody
// waits for it, and it needs no screen.
//
// A ticket is claimed first, since only the answer names its printer, and then waits in the queue of that printer: one
// that is off holds up no other. Whatever becomes of a ticket is reported under the company that it was claimed for.
#pragma once

#include "cekirdek/servis.h"
#include "ortak/baski.h"

#include <QDeadlineTimer>
#include <QJsonValue>

class MutfakYazici : public QObject {
public:
    explicit MutfakYazici(Kap &kap);

    struct Sonuc {
        bool basildi = false;
        bool baskasinda = false; // another device has claimed it
        QString neden = {};      // why it didn't come out here
    };
    // Claims, prints and reports one ticket. It never fails. One that is in hand already isn't printed twice.
    Gorev<Sonuc> bas(QString id);
    Gorev<bool> fisBas(QString id);
    // For one that has not come out. These two fail when the service can't be told.
    Gorev<Sonuc> yenidenBas(QString id);
    Gorev<> vazgec(QString id);

    // Sends to a printer of this computer, by its name; false when that doesn't take it. The window sets it.
    std::function<Gorev<bool>(QString yazici, BaskiBelgesi belge)> sistemYazicisi;

private:
    struct Basim {
        QPromise<void> bitti;
        Sonuc sonuc;
    };
    struct Fis {
        QString id;
        QString sirketId;
        QDeadlineTimer sahiplik; // until then nobody else is offered it
    };
    Gorev<QJsonObject> al(QString id);
    Gorev<Sonuc> alVeBas(QString id);
    Gorev<> fisiYazdir(Fis fis, QJsonObject alinan);
    Gorev<> sirayla(Fis fis, QString yazici, std::function<Gorev<>()> yaz);
    Gorev<> basildiDe(Fis fis);

    ApiIstemci &api;
    QHash<QString, std::shared_ptr<Basim>> eldekiler; // until they are reported
    QFuture<void> sonAlinan = QtFuture::makeReadyFuture();
    std::map<QString, std::deque<QPromise<void>>> siralar; // who waits, for each printer that is at work
    QList<Fis> bildirilecekler;
    QTimer saat;
    std::chrono::milliseconds ara;
};
inline MutfakYazici &mutfakYaziciSaglayici(Kap &kap) { return servis<MutfakYazici>(kap); }

void mutfakFisleriniBas(Kap &kap, const QJsonValue &idler); // in the background: nobody waits for paper
