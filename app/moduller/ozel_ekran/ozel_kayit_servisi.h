// The rules of the records of custom screens. Nothing else writes them.
#pragma once

#include "cekirdek/servis.h"
#include "ozel_tanim.h"

class OzelKayitServisi : public Servis {
public:
    explicit OzelKayitServisi(Kap &kap);

    // A new record, or the changes of an existing one: of that only the fields that the user has changed, null where a
    // value was taken away, so that what another device has changed meanwhile stays. `eksikler` go into fields that the
    // record has no value for. Gives the id.
    Gorev<QString> kaydet(OzelEkranTanim tanim, QJsonObject degisenler, QString id = {}, QJsonObject eksikler = {});
    Gorev<> sil(OzelEkranTanim tanim, QString id);

    // New records from a file, a hundred in one write. `eklendi` is told after each how many are in by now; these stay
    // when a later write fails.
    Gorev<int> topluEkle(OzelEkranTanim tanim, QList<QJsonObject> kayitlar, std::function<void(int)> eklendi = {});
};

inline OzelKayitServisi &ozelKayitServisiSaglayici(Kap &kap) { return servis<OzelKayitServisi>(kap); }
