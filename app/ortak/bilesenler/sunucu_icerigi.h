// What lives on the server, in the part of a screen that loads it (see yuklenen_icerik.h).
//
//     masalar = new SunucuIcerigi(kap,
//                                 {.yol = "restoran/durum",
//                                  .goster = [=](const QJsonObject &yanit) { izgara->ver(yanit["masalar"]); }},
//                                 izgara);
//     connect(yenile, &QAbstractButton::clicked, masalar, [this] { (void)masalar->yukle(); });
//     masalar->yokla(4s); // what others change is seen by itself
#pragma once
#include "cekirdek/api/api_istemci.h"
#include "cekirdek/kap.h"
#include "yuklenen_icerik.h"

struct SunucuSorusu {
    QString yol;
    std::function<ApiIstemci::Sorgular()> sorgu = {}; // the filters as they stand when it is asked
    std::function<Gorev<>()> once = {};               // brings to the server what it has to know for its answer
    // Reads what is shown with the answer, after it. Ends with `soran`, when a newer question makes it needless.
    std::function<Gorev<>(QObject *soran)> sonra = {};
    std::function<void(const QJsonObject &)> goster;
    QString hataBasligi = {}; // these four as in IcerikBicimi
    QString baglantiMetni = {};
    QString eskiMetni = {};
    bool hatadaKalir = true;
};

class SunucuIcerigi : public YuklenenIcerik {
public:
    SunucuIcerigi(Kap &kap, const SunucuSorusu &soru, QWidget *icerik);

    // Changes something there, one thing at a time, and asks again however it went. `is` gives what the user is told of
    // its success; a failure is told too.
    Gorev<> degistir(std::function<Gorev<QString>()> is);
    // The same where the server answers a change with the whole new content: that takes its place at once. After a
    // failure, or when other filters stand there by now, it asks.
    Gorev<> degistirVeAl(std::function<Gorev<QJsonObject>()> is, QString basari = {});
    void al(const QJsonObject &yanit); // such an answer, from a form
    // Before a form that saves all of a record, also what others may have changed since it was read: asks again. False
    // when no form is to open.
    Gorev<bool> formdanOnce();
    bool degistiriliyor() const { return degisiyor; }

private:
    Gorev<Goster> getir(Isteyen isteyen);

    ApiIstemci &api;
    const SunucuSorusu soru;
    std::unique_ptr<QObject> soran; // of the newest request
    bool degisiyor = false;
};
