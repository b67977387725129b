// A small HTTP server on the loopback address. It answers each request by one function, and it can fail in the ways in
// which real connections fail, down to closing one without a word.
#pragma once

#include <QByteArray>
#include <QHash>
#include <QHostAddress>
#include <QPointer>
#include <QTcpServer>
#include <QUrlQuery>

#include <chrono>
#include <functional>

class QTcpSocket;

namespace servis {

struct Istek {
    QByteArray yontem;
    QString kok; // the base address as the caller knows it
    QString yol; // below that, without the query
    QUrlQuery sorgu;
    QHash<QByteArray, QByteArray> basliklar; // names in small letters
    QByteArray govde;

    QString baslik(const char *ad) const { return QString::fromUtf8(basliklar.value(ad)); }
};

struct Yanit {
    enum Bitis {
        tam,
        yarim,    // the connection ends in the middle of the body
        bitmeyen, // half of the body, then nothing more
        yanitsiz, // the connection ends without a word
    };

    int durum = 200;
    QByteArray govde = {};
    QByteArray tur = "application/json; charset=utf-8";
    std::chrono::milliseconds gecikme{0};
    bool bekletilir = false; // until `birak`
    Bitis bitis = tam;
};

class HttpSunucu : public QTcpServer {
public:
    HttpSunucu(const QString &taban, std::function<Yanit(const Istek &)> yanitla);

    void ac(quint16 port); // 0 for a free one
    void kapat();          // and every open connection
    void birak();          // writes the answers that are held back

    std::vector<std::pair<QPointer<QTcpSocket>, Yanit>> bekletilenler;

private:
    void baglandi();
    void okunur(QTcpSocket *soket);
    void yaz(QTcpSocket *soket, const Yanit &yanit);

    const QString taban;
    const std::function<Yanit(const Istek &)> yanitla;
};

} // namespace servis
