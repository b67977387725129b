#include "ag_yazicisi.h"

#include "cekirdek/bekleme.h"

#include <QNetworkProxy>
#include <QSocketNotifier>
#include <QTcpSocket>

#include <sys/ioctl.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace std::chrono_literals;

// Waits for whatever happens next, or for the end of the time.
static Gorev<> olayBekle(QTcpSocket &soket, QDeadlineTimer son)
{
    return olayaKadar(son, [&soket](const QObject *baglam, const std::function<void()> &oldu) {
        QObject::connect(&soket, &QAbstractSocket::stateChanged, baglam, oldu);
        QObject::connect(&soket, &QIODevice::bytesWritten, baglam, oldu);
    });
}

static bool bagli(const QTcpSocket &soket) { return soket.state() == QAbstractSocket::ConnectedState; }

static Gorev<> baglan(QTcpSocket &soket, QString adres, int port)
{
    const QString yazici = adres + ':' + QString::number(port);
    if (port < 1 || port > 65535)
        throw MesajliHata("Yazıcının portu geçersiz (" + yazici + ").");
    const QDeadlineTimer son(yaziciSabri.baglanma);
    for (bool mesgul = false;;) {
        soket.connectToHost(adres, quint16(port));
        while (!bagli(soket) && soket.state() != QAbstractSocket::UnconnectedState && !son.hasExpired())
            co_await olayBekle(soket, son);
        // One that is busy with another device refuses us, or lets us in and hangs up at once.
        for (const QDeadlineTimer kabul(100ms); bagli(soket) && !kabul.hasExpired();)
            co_await olayBekle(soket, kabul);
        if (bagli(soket))
            co_return;
        mesgul |= soket.error() == QAbstractSocket::ConnectionRefusedError ||
                  soket.error() == QAbstractSocket::RemoteHostClosedError;
        soket.abort();
        if (!mesgul)
            throw YaziciyaUlasilamadi("Yazıcıya ulaşılamıyor (" + yazici + "). Açık ve ağa bağlı mı?");
        if (son.hasExpired())
            throw MesajliHata("Yazıcı bağlantıyı kabul etmiyor (" + yazici + "). Başka bir cihazla meşgul olabilir.");
        co_await olayBekle(soket, std::min(son, QDeadlineTimer(200ms)));
    }
}

static bool hepsiUlasti(int baglanti) // at the printer, whether or not it has read it
{
    int kalan = 0;
#ifdef Q_OS_MACOS
    socklen_t boy = sizeof kalan;
    return ::getsockopt(baglanti, SOL_SOCKET, SO_NWRITE, &kalan, &boy) == 0 && kalan == 0;
#else
    return ::ioctl(baglanti, TIOCOUTQ, &kalan) == 0 && kalan <= 1; // that we have hung up counts as one
#endif
}

namespace {
// The same connection once more. Qt can't close one end alone, and takes a broken connection for one that has ended.
class Kopya {
public:
    explicit Kopya(const QTcpSocket &soket) : no(::dup(int(soket.socketDescriptor()))) {}
    Kopya(const Kopya &) = delete;
    ~Kopya() { ::close(no); }

    // Hangs up, and waits until the printer does, in whatever way: then it has read everything. Some never do.
    Gorev<bool> bitir()
    {
        sockaddr_storage karsi;
        socklen_t boy = sizeof karsi;
        if (::getpeername(no, reinterpret_cast<sockaddr *>(&karsi), &boy) != 0) // broken by now
            co_return false;
        ::shutdown(no, SHUT_WR);
        for (const QDeadlineTimer son(yaziciSabri.kapanma); !son.hasExpired();) {
            char atilan[256];
            const auto okunan = ::recv(no, atilan, sizeof atilan, MSG_DONTWAIT);
            if (okunan == 0)
                co_return true;
            if (okunan < 0 && errno != EAGAIN && errno != EINTR)
                break;
            QSocketNotifier gelen(no, QSocketNotifier::Read);
            co_await olayaKadar(son, [&gelen](const QObject *baglam, const std::function<void()> &oldu) {
                QObject::connect(&gelen, &QSocketNotifier::activated, baglam, [&gelen, oldu] {
                    gelen.setEnabled(false);
                    oldu();
                });
            });
        }
        co_return hepsiUlasti(no);
    }

private:
    const int no;
};
} // namespace

Gorev<> soketeYaz(QString adres, int port, QByteArray veri)
{
    QTcpSocket soket;
    soket.setProxy(QNetworkProxy::NoProxy);
    qint64 yazilan = 0;
    QObject::connect(&soket, &QIODevice::bytesWritten, &soket, [&](qint64 bayt) { yazilan += bayt; });
    co_await baglan(soket, adres, port);
    Kopya kopya(soket);

    soket.write(veri);
    for (const QDeadlineTimer son(yaziciSabri.yazma); yazilan < veri.size() && bagli(soket) && !son.hasExpired();)
        co_await olayBekle(soket, son);
    soket.abort();
    if (!yazilan)
        throw MesajliHata("Yazıcı fişi almadı.");
    if (yazilan < veri.size())
        throw MesajliHata("Yazıcı yarıda kaldı; fişin bir bölümü çıkmış olabilir, kâğıda bakın.");
    if (!co_await kopya.bitir())
        throw YaziciKesildi("Yazıcı bağlantıyı kesti; fiş çıkmış olabilir, kâğıda bakın.");
}
