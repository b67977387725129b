// Sends documents to the tax authority, through the service that files them. Nothing goes out twice, and nothing that
// the user hasn't seen: both sides are brought in step first. A request without a readable answer may have been carried
// out, and is neither called sent nor unsent before the service's own lists have said so.
#pragma once

#include "cekirdek/saglayicilar.h"
#include "gonderim_kilidi.h"

// A document as the user sees it while deciding. One at a time: whoever holds it is the only one who can send it.
struct GorulenBelge {
    Satir belge;
    Satir cari = {};
    int satirSayisi = 0;
    QString icerik = {}; // all that goes out
    std::shared_ptr<bool> yolda = {};
};

struct Gonderim {
    enum Sonuc {
        gonderildi,
        degisti,  // not sent: the document is another one than the user has seen
        belirsiz, // nobody knows yet
        izYok,    // the answer got lost, and the service shows nothing new
    };
    Sonuc sonuc;
    QString tur = {}; // of the e-document; null when only its number is known
    QString belgeNo = {};
};

class EbelgeServisi : public QObject {
public:
    EbelgeServisi(YerelVeritabani &veritabani, ApiIstemci &api, SenkronMotoru &motor, OturumYoneticisi &oturum);

    // Nothing while somebody else decides on it; fails while it is on its way.
    Gorev<std::optional<GorulenBelge>> gor(QString belgeId);
    Gorev<GorulenBelge> yenidenGor(GorulenBelge gorulen); // as it is now

    // Fails with the reason when it was not sent.
    Gorev<Gonderim> gonder(GorulenBelge gorulen, QString yol, std::optional<QJsonObject> govde = {});
    Gorev<Gonderim> sonucuSor(QString belgeId); // of a sending whose outcome is not known

    // A receipt that no document stands behind. The service can't tell a second request for it from the first, so after
    // a lost answer the customer gets no other one before the service's list has been read.
    Gorev<Gonderim> makbuzKes(QJsonObject makbuz);
    Gorev<Gonderim> makbuzuAra(QString cariId); // that nobody knows of

private:
    struct Yanit;
    struct MakbuzIzi {
        QJsonObject makbuz = {};
        QSet<QString> oncekiler = {}; // the customer's receipts of that day, before this one was asked for
        ApiIstemci::Sorgular sorgu = {};
    };

    Gorev<> esitle(int oturumNo);
    Gorev<Yanit> iste(QString yol, std::optional<QJsonObject> govde);
    Gorev<> kesinlestir(GonderimKilidi kilit, bool gitti);
    Gorev<> kalanlariKesinlestir();
    Gorev<std::optional<QJsonArray>> makbuzlar(ApiIstemci::Sorgular sorgu);

    YerelVeritabani &veritabani;
    ApiIstemci &api;
    SenkronMotoru &motor;
    OturumYoneticisi &oturum;
    QHash<QString, std::weak_ptr<bool>> gorulenler; // by document
    QHash<QString, MakbuzIzi> belirsizMakbuzlar;    // by customer
    QSet<QString> verilenNolar;                     // that e-documents have had before
};

EbelgeServisi &ebelgeServisiSaglayici(Kap &kap);
