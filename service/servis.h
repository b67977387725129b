// The service behind its connections: it lets a request in, and hands it to the endpoint that answers it.
#pragma once

#include "defter.h"
#include "ebelgeler.h"
#include "http_sunucu.h"
#include "kullanicilar.h"

#include <memory>

namespace servis {

class Servis;

// A request that was let in.
struct Cagri {
    const Istek &istek;
    QJsonObject veri;             // its JSON body
    QString parca;                // what stands for the star of the path
    QString altParca;             // and for its second one
    std::optional<Kullanici> kim; // none at endpoints for everybody
    QString cihazId;
    Defter *defter; // none where no company is needed
};
void yetkiIste(const Cagri &c, const QString &yetki = {}); // without one, only that the user may change anything

// What an endpoint answers: an object, JSON text that is ready, or a page for a browser.
struct Cevap {
    Cevap(const QJsonObject &nesne) : json(QJsonDocument(nesne).toJson(QJsonDocument::Compact)) {}
    Cevap(QByteArray json, const QByteArray &tur = Yanit().tur) : json(std::move(json)), tur(tur) {}
    QByteArray json;
    QByteArray tur = Yanit().tur;
    std::chrono::milliseconds gecikme{0}; // what takes its time
};

// What stands for the stars of a path, still encoded; nothing when the path is another one.
std::optional<QStringList> yildizlarYerine(const QString &kalip, const QString &yol);

struct Uc {
    enum Kime { herkese, oturuma, sirkete }; // everybody, who is signed in, who has opened a company besides

    QByteArray yontem;
    QString yol; // a star stands for one part
    Kime kime;
    Cevap (*islev)(Servis &, const Cagri &);
};

// The endpoints by area; each module adds those that it calls.
QList<Uc> oturumUclari();
QList<Uc> senkronUclari();
QList<Uc> cariUclari();
QList<Uc> asistanUclari();
QList<Uc> ebelgeUclari();
QList<Uc> paylasimUclari();
QList<Uc> raporUclari();
QList<Uc> yazarKasaUclari();
QList<Uc> dovizUclari();
QList<Uc> ayarUclari();
QList<Uc> hesapUclari();
QList<Uc> restoranUclari();
QList<Uc> magazaUclari();
QList<Uc> kesimhaneUclari();
void hesapBaslat(Servis &servis);

class Servis {
public:
    explicit Servis(const QStringList &dosyalar); // one company each

    Yanit yanitla(const Istek &istek);

    QJsonArray sirketler(const Kullanici &kullanici);
    Defter &anaDefter() { return *defterler.front(); }
    Kullanicilar &kullanicilar() { return *kisiler; }
    QString oturumAc(const Kullanici &kullanici, const QString &cihazId); // the token
    void oturumKapat(const Istek &istek);
    void cihazGoruldu(const QString &id, const Istek &istek); // refuses one that was shut out

    std::vector<std::unique_ptr<Defter>> defterler;
    QString sonSurum; // newer than the program's, when there is an update
    bool guncellemeZorunlu = false;
    EbelgeSeyri ebelgeSeyri;
    std::chrono::milliseconds yazarKasaAdimi{1500}; // what the cash register takes to answer, and to print
    bool yazarKasaSessiz = false;
    std::chrono::milliseconds destekSuresi{3000}; // until support answers
    std::chrono::milliseconds yedekSuresi{1500};  // what a backup takes
    QDateTime yedekBitisi;                        // of the newest one
    bool tcmbSessiz = false;                      // the central bank doesn't answer
    QDate tcmbGunu;                               // the day that it has; today when it is none

    std::chrono::milliseconds fisSuresi{8000};     // after which a kitchen ticket should be on paper
    std::chrono::milliseconds kilitSuresi{120000}; // of a restaurant's bill, once its device is silent
    struct PinDenemesi {
        int kac = 0;
        qint64 son = 0;
    };
    QHash<QString, PinDenemesi> pinDenemeleri; // wrong ones in a row, by device

private:
    Cevap cevapla(const Istek &istek);
    void surumDenetle(const Istek &istek) const;

    QList<Uc> uclar;
    std::unique_ptr<Kullanicilar> kisiler;
};

} // namespace servis
