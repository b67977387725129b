// The one client of the service. Every request and every answer of the program goes through it.
//
// It never repeats a request: whether something that may have happened on the server is tried again is its caller's
// decision. No answer is told apart from a refusal by ApiHatasi::yanitsiz.
#pragma once

#include "../gorev.h"
#include "../hatalar.h"

#include <QByteArrayList>
#include <QJsonObject>
#include <QMap>
#include <QNetworkAccessManager>
#include <QPromise>

#include <chrono>
#include <deque>

class ApiHatasi : public MesajliHata {
public:
    ApiHatasi(int durumKodu, const QString &kod, const QString &mesaj, const QJsonObject &ayrinti = {})
        : MesajliHata(mesaj)
        , durumKodu(durumKodu)
        , kod(kod)
        , ayrinti(ayrinti)
    {
    }
    bool yanitsiz() const { return durumKodu == 0; }
    // By the service itself, which says why. After anything else the request may have been carried out.
    bool reddedildi() const
    {
        return durumKodu >= 400 && durumKodu < 500 && !kod.startsWith(QLatin1String("HTTP_"));
    }
    // And would be again: neither the moment nor the state of the session or the program was the reason.
    bool kesinRed() const
    {
        return reddedildi() && durumKodu != 401 && durumKodu != 408 && durumKodu != 429 && !oturumDegisti() &&
               !cihazKapali() && !guncellemeGerekli();
    }
    bool guncellemeGerekli() const { return kod == QLatin1String("GUNCELLEME_GEREKLI"); }
    bool cihazKapali() const { return kod == QLatin1String("CIHAZ_KAPALI"); }
    bool oturumDegisti() const { return kod == QLatin1String("OTURUM_DEGISTI"); }

    const int durumKodu; // of HTTP, 0 when no answer came
    const QString kod;
    const QJsonObject ayrinti; // what else the server said about it
};

class ApiIstemci : public QObject {
public:
    using Sorgular = QList<std::pair<QString, QString>>;
    static constexpr std::chrono::seconds olaganSure{40};

    ApiIstemci();

    // Paths are relative to the address; `parca` encodes an id that goes into one.
    Gorev<QJsonObject> get(QString yol, Sorgular sorgu = {}, std::chrono::milliseconds sure = olaganSure);
    // Ends when `soran` goes: nobody waits for the answer any more.
    Gorev<QJsonObject> vazgecilirGet(QObject *soran, QString yol, Sorgular sorgu = {});
    // For what is asked again and again; ends with `soran`, where there is one.
    Gorev<QJsonObject> yokla(QString yol, Sorgular sorgu = {}, QObject *soran = nullptr);
    Gorev<QByteArray> getHam(QString yol, Sorgular sorgu = {}); // not decoded, for long answers that are read elsewhere
    Gorev<QJsonObject> post(QString yol, std::optional<QJsonObject> veri = {},
                            std::chrono::milliseconds sure = olaganSure);
    Gorev<QJsonObject> postHam(QString yol, QByteArray json); // for a body that is JSON text already
    Gorev<QJsonObject> put(QString yol, QJsonObject veri);
    Gorev<QJsonObject> sil(QString yol);
    Gorev<QJsonObject> yukle(QString yol, QString alan, std::optional<QByteArray> dosya, QString dosyaAdi,
                             std::chrono::milliseconds sure = olaganSure);

    static QString parca(const QString &id);
    static QJsonObject coz(const QByteArray &yanit); // fails for anything but JSON

    static const QString varsayilanAdres;
    QString adres = varsayilanAdres;
    QString token;
    QString sirketId;
    QMap<QString, QString> ekBasliklar;

    // Rises with every sign-in, sign-out and change of company. The answer to a request that began under another number
    // reaches nobody: its caller gets "no answer", and no listener is called.
    int oturumNo = 0;
    void ayniOturum(int no) const; // throws that "no answer" when the number is another one by now

    std::function<void(const ApiHatasi &)> oturumHatasiDinleyici; // the session was ended by the server
    std::function<void(const ApiHatasi &)> guncellemeDinleyici;   // this version may no longer be used

private:
    struct Istek {
        QByteArray yontem;
        QString yol;
        Sorgular sorgu = {};
        QByteArrayList govde = {}; // parts, sent one after the other: a long file is not copied
        QByteArray govdeTuru = "application/json; charset=utf-8";
        std::chrono::milliseconds sure = olaganSure;
        bool yoklama = false;
        std::optional<QPointer<QObject>> soran = {};
    };
    Gorev<QByteArray> calistir(Istek istek);
    Gorev<QJsonObject> cozulen(Istek istek);
    QNetworkRequest agIstegi(const Istek &istek) const;
    [[noreturn]] void reddet(int durum, const QByteArray &yanit);

    // Qt has six connections to one host, and would let a seventh request wait while its time limit runs. So it waits
    // here before it is sent. Polls and long waits have other connections than what a save or a scan waits for.
    struct Serit {
        QNetworkAccessManager ag;
        int bosYer = 6;
        std::deque<QPromise<void>> bekleyenler;
    };
    QFuture<void> yerAl(Serit &serit);
    void yerBirak(Serit &serit);

    Serit olagan;
    Serit uzun;
};
