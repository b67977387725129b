// The places that money can go to, as forms offer them: a list for each way to pay that has such places. Those that are
// no longer in use stand there too, for what went to them.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"
#include "moduller/kasa/para_yeri.h"

#include <QWidget>

struct YerListesi {
    QString tur;    // a key of odemeTurleri
    QString etiket; // of the field
    Deger<Satirlar> &liste;
    QString (*ad)(const Satir &);
    QString (*uzunAd)(const Satir &);
    QString yokMetni = {};     // said in the place of the field while there is nothing to choose
    QString tanimlaMetni = {}; // of the button beside it
    Gorev<std::optional<QString>> (*tanimla)(QWidget *, Kap &) = nullptr;
    QString sahibi = {}; // what has to be there before one can be defined

    bool bos() const; // there is nothing to choose
};
QList<YerListesi> yerListeleri(Kap &kap);

// What has to be defined before money can go there; null when it can, or has gone there already.
const YerListesi *tanimlanacak(const QList<YerListesi> &yerler, const ParaYeri &secilen);

// Said where "Evrak" is chosen: a cheque closes the debt by itself, and only there somebody hears of its due.
inline const QString evrakNotu =
    "Çek ve senetleri burada değil, \"Çek / Senet\" ekranında girin: hesaba oradan işlenir, "
    "vadeleri orada izlenir. İkisine de girilen ödeme iki kez sayılır.";
