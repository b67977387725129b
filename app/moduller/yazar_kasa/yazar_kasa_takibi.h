// Follows one sale at the fiscal cash register, from the request to its end.
//
// The service knows a sale by the id of the request, however often that is sent. So nothing is ever taken for refused
// that may have been printed: after a lost answer the same request goes on with the same ids, until the service says
// what has become of it.
#pragma once

#include "cekirdek/api/api_istemci.h"

#include <QTimer>

bool ykAcik(const QString &durum);           // the sale may still get its receipt
QString satisYolu(const QJsonObject &satis); // where the service has it

// How a sale left the register, for whoever has its basket.
struct YazarKasaSonucu {
    enum Son {
        kesildi, // there is a receipt: the sale has to be saved
        olmadi,  // there is none, and there will be none: it can be tried anew
        acik,    // nobody knows yet: it is settled in the list of receipts, and must not be sold again
    };
    Son son = acik;
    QJsonObject satis = {}; // as the service had it last
};

class YazarKasaTakibi : public QObject {
    Q_OBJECT
public:
    YazarKasaTakibi(ApiIstemci &api, const QJsonObject &istek);

    enum class Hal { gonderiliyor, odemeBekliyor, cevapsiz, olmadi, kesildi };
    Hal hal() const;
    QString durum() const { return satis["durum"].toString(); } // of the service; empty before its first answer
    QString neden() const;                                      // why there is no receipt
    bool mesgul() const { return suruyor; }
    bool vazgecilebilir() const; // the register can be asked to give up
    YazarKasaSonucu sonuc() const;

    void basla() { (void)gonder(); }
    void vazgec();
    void denemeSonucu(bool odendi); // on a test device, in the place of its keys

    // How long after an answer, and after none. Tests have less time.
    inline static std::chrono::milliseconds yoklamaArasi{2000};
    inline static std::chrono::milliseconds cevapsizAra{5000};

signals:
    void degisti();
    void reddedildi(const QString &mesaj); // what the user has asked for last; the sale goes on

private:
    Gorev<> gonder();
    Gorev<> yokla();
    Gorev<> iste(QString islem, QJsonObject veri = {});
    Gorev<QJsonObject> satisiBaslat();
    bool bitti() const { return !red.isNull() || (!satis.isEmpty() && !surer()); }
    bool surer() const;
    void al(const QJsonObject &yanit);
    void sonrakiniKur();

    ApiIstemci &api;
    const QJsonObject istek;
    const QString yol;
    QJsonObject satis;
    QString red; // null unless the service has refused the request
    bool cevapGelmedi = false;
    bool suruyor = false; // a request that the polls keep out of the way of
    QTimer saat;
};
