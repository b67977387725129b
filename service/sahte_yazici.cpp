/*
 * Listens on the local machine as a network printer would, one connection at a time. What arrives
 * gathers in `gelen`; when the sender closes, bitti files it in `kagitlar` as one ticket and emits
 * basildi. kapat breaks this off and leaves the unfinished part in `yarim`, and ac opens again.
 */
#include "sahte_yazici.h"

#include <QTcpSocket>
#include <QTimer>

#include <stdexcept>

#include <sys/socket.h>

SahteYazici::SahteYazici()
{
    connect(&sunucu, &QTcpServer::newConnection, this, &SahteYazici::baglandi);
    ac();
}

void SahteYazici::ac()
{
    if (!sunucu.isListening() && !sunucu.listen(QHostAddress::LocalHost, kapi))
        throw std::runtime_error(sunucu.errorString().toStdString());
    // Kept so that ac after kapat listens on the same port again.
    kapi = sunucu.serverPort();
    const int bellek = 4096; // the rest of a long ticket waits at whoever sends it
    ::setsockopt(int(sunucu.socketDescriptor()), SOL_SOCKET, SO_RCVBUF, &bellek, sizeof bellek);
}

void SahteYazici::kapat()
{
    sunucu.close();
    yarim = std::exchange(gelen, {});
    if (QTcpSocket *s = std::exchange(soket, nullptr)) {
        // abort emits disconnected, which would otherwise start the timer set up in baglandi.
        s->disconnect(this);
        s->abort();
        s->deleteLater();
    }
}

void SahteYazici::baglandi()
{
    while (QTcpSocket *yeni = sunucu.nextPendingConnection()) {
        // `soket` stays set until bitti, so a caller is turned away during the delay of `sure`
        // too.
        if (soket) {
            ++reddedilen;
            yeni->abort();
            yeni->deleteLater();
            continue;
        }
        soket = yeni;
        // Lingering for zero seconds makes closing send a reset instead of an orderly end.
        const linger bekletmez{1, 0};
        if (sert)
            ::setsockopt(int(soket->socketDescriptor()), SOL_SOCKET, SO_LINGER, &bekletmez, sizeof bekletmez);
        if (omur > 0)
            soket->setReadBufferSize(omur); // with more on its way, the connection breaks off
        connect(soket, &QTcpSocket::readyRead, this, &SahteYazici::okunur);
        // By the time the timer fires another connection may be in place, hence the comparison.
        connect(soket, &QTcpSocket::disconnected, this,
                [this, yeni] { QTimer::singleShot(sure, yeni, [this, yeni] { yeni == soket ? bitti() : void(); }); });
    }
}

void SahteYazici::okunur()
{
    gelen += soket->readAll();
    // Works once: with `omur` 10 and 14 bytes received, 10 are kept, the limit is switched off and
    // kapat moves them to `yarim`.
    if (omur >= 0 && gelen.size() >= omur) {
        gelen.truncate(omur);
        omur = -1;
        kapat();
    }
}

void SahteYazici::bitti()
{
    gelen += soket->readAll();
    std::exchange(soket, nullptr)->deleteLater();
    // A connection that sent nothing leaves no ticket, but basildi is emitted all the same.
    if (!gelen.isEmpty())
        kagitlar << std::exchange(gelen, {});
    emit basildi();
}
