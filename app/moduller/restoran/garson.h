// The waiter who works on this device. Waiters are no users of the program: the device is signed in once, and each of
// them takes it over with a PIN. Nothing of it is stored.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"

#include <QDateTime>

class ApiIstemci;

struct GarsonOturumu {
    QString ad;
    QString anahtar;      // the service knows the waiter by it
    bool yetkili = false; // a head waiter: may give away, cancel and clear
    QDateTime sonKullanim;

    bool operator==(const GarsonOturumu &) const = default;
};

class GarsonDurumu : public Deger<std::optional<GarsonOturumu>> {
public:
    explicit GarsonDurumu(ApiIstemci &api) : Deger(std::optional<GarsonOturumu>()), api(api) {}

    // Signs nobody in when `vazgecildi` says so by the time the answer is there.
    Gorev<> giris(QString pin, std::function<bool()> vazgecildi = {});
    std::optional<GarsonOturumu> gecerli(); // ends a session that nobody has used for five minutes
    void dokun();                           // it is being used
    void cikis();

private:
    ApiIstemci &api;
};

GarsonDurumu &garsonSaglayici(Kap &kap);
