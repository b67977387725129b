#include "http_sunucu.h"

#include <QTcpSocket>
#include <QTimer>
#include <QUrl>

#include <stdexcept>

using namespace Qt::StringLiterals;
using namespace servis;

static constexpr qsizetype enBuyukBaslik = 64 * 1024;
static constexpr qint64 enBuyukGovde = 128 * 1024 * 1024;

// Takes one whole request from the socket; nothing while its end is missing.
static std::optional<Istek> istekAl(QTcpSocket &soket, const QString &taban)
{
    const QByteArray bas = soket.peek(enBuyukBaslik);
    const qsizetype son = bas.indexOf("\r\n\r\n");
    if (son < 0 && bas.size() == enBuyukBaslik)
        throw std::runtime_error("the request head is too long");
    if (son < 0)
        return {};

    Istek istek;
    const QList<QByteArray> satirlar = bas.left(son).split('\n');
    const QList<QByteArray> ilk = satirlar.first().trimmed().split(' ');
    if (ilk.size() != 3)
        throw std::runtime_error("not a request");
    for (const QByteArray &satir : satirlar.mid(1)) {
        const qsizetype ikiNokta = satir.indexOf(':');
        istek.basliklar.insert(satir.left(ikiNokta).trimmed().toLower(), satir.mid(ikiNokta + 1).trimmed());
    }
    const qint64 boyut = istek.basliklar.value("content-length", "0").toLongLong();
    if (boyut < 0 || boyut > enBuyukGovde || istek.basliklar.contains("transfer-encoding"))
        throw std::runtime_error("a body without a sound length");
    if (soket.bytesAvailable() < son + 4 + boyut)
        return {};

    const QUrl adres = QUrl::fromEncoded(ilk[1]);
    const QString yol = adres.path(QUrl::FullyEncoded);
    istek.yontem = ilk[0];
    istek.kok = "http://"_L1 + istek.baslik("host") + taban;
    istek.yol = yol.startsWith(taban) ? yol.mid(taban.size()) : QString();
    istek.sorgu = QUrlQuery(adres);
    soket.skip(son + 4);
    istek.govde = soket.read(boyut);
    return istek;
}

HttpSunucu::HttpSunucu(const QString &taban, std::function<Yanit(const Istek &)> yanitla)
    : taban(taban)
    , yanitla(std::move(yanitla))
{
    connect(this, &QTcpServer::newConnection, this, &HttpSunucu::baglandi);
}

void HttpSunucu::ac(quint16 port)
{
    if (!listen(QHostAddress::LocalHost, port))
        throw std::runtime_error(errorString().toStdString());
}

void HttpSunucu::kapat()
{
    close();
    for (QTcpSocket *soket : findChildren<QTcpSocket *>()) {
        soket->abort();
        soket->deleteLater();
    }
}

void HttpSunucu::birak()
{
    for (const auto &[soket, yanit] : std::exchange(bekletilenler, {})) {
        if (!soket) // nobody waits for it any more
            continue;
        yaz(soket, yanit);
        soket->flush();
    }
}

void HttpSunucu::baglandi()
{
    while (QTcpSocket *soket = nextPendingConnection()) {
        connect(soket, &QTcpSocket::readyRead, this, [this, soket] { okunur(soket); });
        connect(soket, &QTcpSocket::disconnected, soket, &QObject::deleteLater);
    }
}

void HttpSunucu::okunur(QTcpSocket *soket)
{
    try {
        while (soket->isOpen()) {
            const auto istek = istekAl(*soket, taban);
            if (!istek)
                return;
            const Yanit yanit = yanitla(*istek);
            if (yanit.bekletilir)
                bekletilenler.emplace_back(soket, yanit);
            else if (yanit.gecikme.count())
                QTimer::singleShot(yanit.gecikme, soket, [this, soket, yanit] { yaz(soket, yanit); });
            else
                yaz(soket, yanit);
        }
    } catch (const std::exception &) {
        soket->abort();
    }
}

void HttpSunucu::yaz(QTcpSocket *soket, const Yanit &yanit)
{
    if (yanit.bitis == Yanit::yanitsiz) {
        soket->abort();
        return;
    }
    soket->write("HTTP/1.1 " + QByteArray::number(yanit.durum) + (yanit.durum < 400 ? " OK" : " Error") + "\r\nDate: " +
                 QLocale::c().toString(QDateTime::currentDateTimeUtc(), u"ddd, dd MMM yyyy hh:mm:ss 'GMT'").toLatin1() +
                 "\r\nContent-Type: " + yanit.tur + "\r\nContent-Length: " + QByteArray::number(yanit.govde.size()) +
                 "\r\n\r\n");
    soket->write(yanit.bitis == Yanit::tam ? yanit.govde : yanit.govde.left(yanit.govde.size() / 2));
    if (yanit.bitis == Yanit::yarim)
        soket->disconnectFromHost();
}
