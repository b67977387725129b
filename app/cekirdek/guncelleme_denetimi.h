// Whether a newer version exists, and whether this one may still be used.
#pragma once

#include "api/api_istemci.h"
#include "deger.h"

#include <QTimer>

struct GuncellemeDurumu {
    bool zorunlu = false;
    bool guncellemeVar = false;
    QString sonSurum;
    QString indir; // address of the new version, null when the server gives none
    QString mesaj;
    bool kapatildi = false; // the user has put the notice away

    bool operator==(const GuncellemeDurumu &) const = default;
};

class GuncellemeDenetimi : public Deger<GuncellemeDurumu> {
public:
    explicit GuncellemeDenetimi(ApiIstemci &api);
    ~GuncellemeDenetimi() override;

    void baslat(); // checks now and every six hours; a second call changes nothing
    Gorev<> kontrol();
    void kapat();

private:
    ApiIstemci &api;
    QTimer sayac;
};
