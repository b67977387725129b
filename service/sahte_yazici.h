// Stands in for a receipt printer in the network. It keeps what it gets, and like most of them it talks to one device
// at a time: others are sent away until that one has hung up.
#pragma once

#include <QTcpServer>

#include <chrono>

class SahteYazici : public QObject {
    Q_OBJECT

public:
    SahteYazici(); // on a free port of this machine

    quint16 port() const { return kapi; }
    void ac();
    void kapat(); // switched off, in the middle of a ticket too

    std::chrono::milliseconds sure{0}; // that it takes for a ticket
    int omur = -1;                     // bytes until it is unplugged; -1 for never
    bool sert = false;                 // hangs up with a reset, as some do

    QByteArrayList kagitlar; // what came out, one for each device that hung up
    QByteArray yarim;        // what had come out when it was switched off
    int reddedilen = 0;      // devices that were sent away

signals:
    void basildi(); // another ticket

private:
    void baglandi();
    void okunur();
    void bitti();

    QTcpServer sunucu;
    QTcpSocket *soket = nullptr; // of the device that it talks to
    QByteArray gelen;
    quint16 kapi = 0;
};
