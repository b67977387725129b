/*
 * Runs ApiIstemci against small TCP servers on the loopback address that send hand-written bytes,
 * so broken, silent, endless and redirecting answers can be produced exactly. Many tests go
 * through hatasi, which turns the outcome of one call into a string to compare; the others wait on
 * the task themselves with bekle. The servers live in the test's own thread and answer only while
 * its events are processed, so code between two waits runs before any answer. A server's address
 * can be read only once it listens, and it goes into the client before the first call.
 */
#include "cekirdek/api/api_istemci.h"
#include "deneme.h"

#include <QTcpServer>
#include <QTcpSocket>

namespace {
// Answers every request with the same bytes and closes, whatever HTTP would want.
class HamSunucu : public QTcpServer {
public:
    // With kapat false the connection stays open after the answer; together with empty bytes this
    // makes a server that takes a request and stays silent.
    explicit HamSunucu(const QByteArray &yanit, bool kapat = true)
    {
        // No port is given, so the system picks a free one and adres() asks for it.
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::newConnection, this, [=, this] {
            QTcpSocket *s = nextPendingConnection();
            connect(s, &QTcpSocket::readyRead, this, [=, this] {
                // A request may arrive in pieces. peek leaves the bytes in the socket, so each
                // readyRead looks at the request from its start again.
                const QByteArray istek = s->peek(s->bytesAvailable());
                const auto bas = istek.indexOf("\r\n\r\n");
                // Searched in a lower-case copy because header names may come in any case. The 16
                // skips the header's name, colon and space: "content-length: 7" gives 7, and a
                // request without the header counts as having no body.
                const auto boy = istek.toLower().indexOf("content-length: ");
                const int govde = boy < 0 ? 0 : istek.mid(boy + 16).split('\r').first().toInt();
                // The 4 is the blank line's "\r\n\r\n". With bas at 120 and a body of 7 bytes,
                // nothing is answered before 131 bytes are there.
                if (bas < 0 || istek.size() < bas + 4 + govde)
                    return;
                // Recorded before the answer goes out, so a test that has its answer also finds
                // the request here.
                istekler << s->readAll();
                s->write(yanit);
                if (kapat)
                    s->disconnectFromHost();
            });
        });
    }
    QString adres() const { return QString("http://127.0.0.1:%1/api/v1").arg(serverPort()); }

    QList<QByteArray> istekler;
};

// The length is counted in bytes of the encoded body, so Turkish letters in a message do not cut
// it short.
QByteArray yanit(int durum, const QByteArray &govde)
{
    return "HTTP/1.1 " + QByteArray::number(durum) + " X\r\nContent-Length: " + QByteArray::number(govde.size()) +
           "\r\nConnection: close\r\n\r\n" + govde;
}

// Status, code and message of the failure; empty when the call went well.
QString hatasi(ApiIstemci &api, bool yaz = false)
{
    try {
        // Only ApiHatasi is turned into text; another exception leaves the function and fails the
        // test.
        bekle(yaz ? api.post("belge", QJsonObject{{"a", 1}}) : api.get("belge"));
        return {};
    } catch (const ApiHatasi &h) {
        // Code and message go in with one arg call, so a percent sign in the first is not taken
        // for a place to fill in.
        return QString("%1 %2 %3").arg(h.durumKodu).arg(h.kod, h.mesaj);
    }
}
} // namespace

// With status 200 a JSON array or null passes, but text that is no single JSON value is an invalid
// answer. An error status takes code and message from the body if it has them, otherwise they are
// made from the number. An answer that breaks off counts as no connection with status 0, even
// though its 200 had arrived.
TEST(ApiIstemci, tellsTheKindsOfAnswersApart)
{
    const struct {
        QByteArray yanit;
        QString beklenen;
    } durumlar[] = {
        {yanit(204, ""), ""},
        {yanit(200, "[]"), ""},
        {yanit(200, "null"), ""},
        {yanit(200, "{},{}"), "200 GECERSIZ_YANIT Sunucudan geçersiz yanıt geldi."},
        {yanit(200, "<html>"), "200 GECERSIZ_YANIT Sunucudan geçersiz yanıt geldi."},
        {yanit(502, "<html>"), "502 HTTP_502 Sunucu hatası (502)."},
        {yanit(422, R"({"hata":{"kod":"X","mesaj":"Olmaz."}})"), "422 X Olmaz."},
        {"", "0 BAGLANTI_YOK Sunucuya ulaşılamıyor. İnternet bağlantınızı kontrol edin."},
        {"HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n{\"yarim\":",
         "0 BAGLANTI_YOK Sunucuya ulaşılamıyor. İnternet bağlantınızı kontrol edin."},
    };
    for (const auto &d : durumlar) {
        HamSunucu sunucu(d.yanit);
        ApiIstemci api;
        api.adres = sunucu.adres();
        EXPECT_EQ(hatasi(api), d.beklenen);
    }
}

// With the date of another year no certificate is valid.
TEST(ApiIstemci, aConnectionThatCannotBeSecuredIsNoMissingNetwork)
{
    QTcpServer sunucu;
    sunucu.listen(QHostAddress::LocalHost);
    // Plain text where the client expects a TLS handshake makes the securing fail while the
    // network itself works.
    QObject::connect(&sunucu, &QTcpServer::newConnection, &sunucu,
                     [&] { sunucu.nextPendingConnection()->write("this is no handshake\r\n"); });
    ApiIstemci api;
    api.adres = QString("https://127.0.0.1:%1").arg(sunucu.serverPort());
    EXPECT_EQ(hatasi(api),
              "0 BAGLANTI_YOK Sunucuya güvenli bağlanılamıyor. Bilgisayarınızın tarih ve saatini kontrol edin.");
}

TEST(ApiIstemci, anAnswerWithoutEndIsGivenUp)
{
    QTcpServer sunucu;
    sunucu.listen(QHostAddress::LocalHost);
    QObject::connect(&sunucu, &QTcpServer::newConnection, &sunucu, [&] {
        QTcpSocket *s = sunucu.nextPendingConnection();
        const auto doldur = [s] { s->write(QByteArray(4'000'000, ' ')); };
        // Connected before the first write, because it is the sending of the header that sets off
        // the stream of spaces.
        QObject::connect(s, &QTcpSocket::bytesWritten, s, [=] {
            // Refills only below 4,000,000 unsent bytes, so fewer than 8,000,000 wait in the
            // socket however long the client reads.
            if (s->bytesToWrite() < 4'000'000)
                doldur();
        });
        // Without a Content-Length the body ends only when the connection closes, which this
        // server never does by itself.
        s->write("HTTP/1.1 200 X\r\n\r\n");
    });
    ApiIstemci api;
    api.adres = QString("http://127.0.0.1:%1").arg(sunucu.serverPort());
    EXPECT_EQ(hatasi(api), "200 GECERSIZ_YANIT Sunucudan geçersiz yanıt geldi.");
}

// The limit is for silence, not for the size of what is sent over a slow line.
TEST(ApiIstemci, aSlowUploadIsAlive)
{
    QTcpServer sunucu;
    sunucu.listen(QHostAddress::LocalHost);
    QTimer hat;
    qint64 okunan = 0;
    const qint64 boy = 100'000'000; // twice what goes through within the limit
    QObject::connect(&sunucu, &QTcpServer::newConnection, &hat, [&] {
        QTcpSocket *s = sunucu.nextPendingConnection();
        // One buffer of 1,000,000 bytes each 20 ms makes about 50,000,000 bytes in the 1000 ms
        // limit, so the upload needs at least two seconds.
        s->setReadBufferSize(1'000'000);
        QObject::connect(&hat, &QTimer::timeout, s, [&, s] {
            okunan += s->readAll().size();
            // The request is larger than boy because headers and part borders are added to the
            // file. Setting okunan back to 0 keeps later ticks from answering again.
            if (okunan > boy && std::exchange(okunan, 0))
                s->write(yanit(200, "{}"));
        });
        hat.start(20);
    });
    ApiIstemci api;
    api.adres = QString("http://127.0.0.1:%1").arg(sunucu.serverPort());
    // There is nothing to compare: a timeout would throw and fail the test.
    bekle(api.yukle("dosya", "dosya", QByteArray(boy, 'x'), "a", std::chrono::milliseconds(1000)));
}

TEST(ApiIstemci, neverRepeatsARequestWhenTheConnectionCloses)
{
    HamSunucu sunucu("");
    ApiIstemci api;
    api.adres = sunucu.adres();
    // A POST is used because sending it twice could store a record twice.
    EXPECT_TRUE(hatasi(api, true).startsWith("0 BAGLANTI_YOK"));
    EXPECT_EQ(sunucu.istekler.size(), 1);
}

TEST(ApiIstemci, theTokenGoesToNoOtherServer)
{
    HamSunucu yabanci(yanit(200, "{}"));
    // The redirect leads to another port, which is another server; the client has to report a
    // failure and not follow it.
    HamSunucu sunucu("HTTP/1.1 302 X\r\nLocation: " + yabanci.adres().toUtf8() +
                     "\r\nContent-Length: 0\r\nConnection: close\r\n\r\n");
    ApiIstemci api;
    api.adres = sunucu.adres();
    api.token = "gizli";
    api.sirketId = "s1";
    EXPECT_NE(hatasi(api), "");
    EXPECT_TRUE(yabanci.istekler.isEmpty());
    const QByteArray bas = sunucu.istekler.first().toLower(); // how names are written is up to Qt
    EXPECT_TRUE(bas.contains("authorization: bearer gizli\r\n"));
    EXPECT_TRUE(bas.contains("x-sirket-id: s1\r\n"));
}

TEST(ApiIstemci, doesNotWaitForASilentServer)
{
    HamSunucu sunucu("", false);
    ApiIstemci api;
    api.adres = sunucu.adres();
    try {
        bekle(api.post("belge", {}, std::chrono::milliseconds(50)));
        FAIL();
    } catch (const ApiHatasi &h) {
        EXPECT_EQ(h.mesaj, "Sunucu yanıt vermedi.");
    }
}

TEST(ApiIstemci, announcesTheEndOfThisSessionAndOfNoFormerOne)
{
    HamSunucu sunucu(yanit(401, R"({"hata":{"kod":"OTURUM_YOK","mesaj":"Giriş yapın."}})"));
    ApiIstemci api;
    api.adres = sunucu.adres();
    int duyuru = 0;
    api.oturumHatasiDinleyici = [&](const ApiHatasi &) { ++duyuru; };
    EXPECT_EQ(hatasi(api), "401 OTURUM_YOK Giriş yapın.");
    EXPECT_EQ(duyuru, 1);

    auto gec = api.get("belge");
    // The session number moves on while the request is under way. Its 401 still reaches the
    // caller, but the listener is not called a second time.
    ++api.oturumNo;
    EXPECT_THROW(bekle(std::move(gec)), ApiHatasi);
    EXPECT_EQ(duyuru, 1);
}

TEST(ApiIstemci, sendsAFileAsOnePart)
{
    HamSunucu sunucu(yanit(200, "{}"));
    ApiIstemci api;
    api.adres = sunucu.adres();
    bekle(api.yukle("belge", "dosya", QByteArray("PDF"), "fatura \"1\".pdf"));
    // A bare quote would end the file name early, so it is written as %22.
    EXPECT_TRUE(sunucu.istekler.first().contains("name=\"dosya\"; filename=\"fatura %221%22.pdf\"\r\n"));
    EXPECT_TRUE(sunucu.istekler.first().contains("\r\n\r\nPDF\r\n--"));
}

TEST(ApiIstemci, keepsNoCookieAndTakesAnAddressWithASlash)
{
    HamSunucu sunucu("HTTP/1.1 200 X\r\nSet-Cookie: kim=selin; Path=/\r\nContent-Length: 2\r\n"
                     "Connection: close\r\n\r\n{}");
    ApiIstemci api;
    api.adres = sunucu.adres() + "/";
    // Joined, the two results are empty only if both calls went well. The second call is the one
    // that could send the cookie back.
    EXPECT_EQ(hatasi(api) + hatasi(api), "");
    EXPECT_TRUE(sunucu.istekler.last().startsWith("GET /api/v1/belge HTTP"));
    EXPECT_FALSE(sunucu.istekler.last().toLower().contains("cookie"));
}

TEST(ApiIstemci, aWaitForAConnectionDoesNotCount)
{
    HamSunucu sunucu("", false);
    ApiIstemci api;
    api.adres = sunucu.adres();
    std::vector<Gorev<QJsonObject>> istekler;
    // Qt opens at most six HTTP/1.1 connections to one host, so these six hold them all and the
    // seventh has to queue.
    for (int i = 0; i < 6; ++i)
        istekler.push_back(api.post("uzun", {}, std::chrono::milliseconds(300)));
    istekler.push_back(api.post("yedinci", {}, std::chrono::milliseconds(50)));
    ASSERT_TRUE(olunca([&] { return sunucu.istekler.size() == 6; }));

    auto yoklama = api.yokla("yoklama"); // has a connection at once
    EXPECT_TRUE(olunca([&] { return sunucu.istekler.last().contains("yoklama"); }));
    // The seventh has a limit of 50 ms but gets a connection only when one of the six gives up
    // after 300 ms. It arrives only if its time starts with the sending.
    EXPECT_TRUE(olunca([&] { return sunucu.istekler.last().contains("yedinci"); })) << "it ended before it was sent";
    for (auto &g : istekler)
        EXPECT_THROW(bekle(std::move(g)), ApiHatasi);
}
