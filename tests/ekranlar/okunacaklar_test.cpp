/*
 * Follows messages that must stay until somebody has read them. They are stored in the device's
 * books, shown as a notice and opened in a dialog, and the program is ended and started again in
 * between to see which survive. Some come from two devices doing the same work offline, others are
 * put straight into the database. The warning about a wrong clock is different: it comes and goes
 * with the server's answers.
 */
#include "cekirdek/okunacaklar.h"
#include "ortak/bilesenler/katman.h"
#include "program.h"

#include <QTcpServer>
#include <QTcpSocket>

namespace {
// The program with its window, which ends and starts again on the same books.
class Okunacaklar : public testing::Test {
protected:
    Okunacaklar()
    {
        cihaz.girisYap();
        baslat();
    }
    void baslat()
    {
        // The old window leaves the pointer and is destroyed at the end of this condition, before
        // the device restarts under it. On the first call there is none and nothing restarts.
        if (std::exchange(pencere, nullptr))
            cihaz.yenidenBaslat();
        ekranKaydiSaglayici(cihaz.kap()).ekran<DefterEkrani>("/defter");
        pencere = std::make_unique<Denenen<ZelmoraUygulamasi>>(cihaz.kap());
        pencere->ac({420, 800});
        // A failed ASSERT leaves only this method, not the test that called it.
        ASSERT_TRUE(olunca([&] { return pencere->bul<Kabuk>(); }));
        rotaAc(pencere.get(), "/defter", "Defter");
    }
    bool yaziyor(const QString &metin)
    {
        return olunca([&] { return pencere->yaziyor(metin); });
    }

    // The order matters: the service needs the folder and the device needs the service's address.
    // Destruction runs backwards, so the window goes first.
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path()};
    Cihaz cihaz{servis.adres()};
    std::unique_ptr<Denenen<ZelmoraUygulamasi>> pencere;
};
} // namespace

TEST_F(Okunacaklar, whatHasGivenWayToAnotherDeviceIsToldUntilSomebodyHasReadIt)
{
    Cihaz baska(servis.adres());
    baska.girisYap();
    const QString kasa = servis.ekle("kasalar", {{"ad", "Merkez"}});
    ASSERT_TRUE(cihaz.esitle() && baska.esitle());
    for (Cihaz *c : {&baska, &cihaz}) {
        // Nothing answers there, so both devices do the work offline without knowing of each
        // other.
        c->api().adres = "http://127.0.0.1:1";
        for (const QString &ad : {"Raf işlendi", "Depo işlendi"})
            bekle(c->yazici().islem(ad, [=](IslemKurucu &k) -> Gorev<> {
                const Satir satir = co_await k.canli("kasalar", kasa, "yok");
                co_await k.ekle("kasa_hareketleri",
                                {{"kasa_id", kasa}, {"tarih", "2026-05-01"}, {"islem_turu", "gelir"}, {"giris", "100"}},
                                co_await k.turevId("kasa_hareketleri", satir, ad));
            }));
    }
    yazdir("3 ad");
    // The other device sends first, so it is this one whose work gives way.
    for (Cihaz *c : {&baska, &cihaz}) {
        c->api().adres = servis.adres();
        ASSERT_TRUE(c->esitle());
    }

    const QString raf = "Başka bir cihazda da yapılmış, oradaki kayıtlar geçerli: Raf işlendi";
    const QString depo = "Başka bir cihazda da yapılmış, oradaki kayıtlar geçerli: Depo işlendi";
    EXPECT_TRUE(yaziyor(raf + " · " + depo));
    // Goes on typing while the notice is up: "3 ad" and "et" must meet in the field, and Return
    // mustn't press the notice's button.
    yazdir("et");
    tusla(Qt::Key_Return);
    EXPECT_EQ(DefterEkrani::sonuncu->yazi.text(), "3 adet") << "it takes no keys from whoever is at work";

    baslat();
    EXPECT_TRUE(yaziyor(raf + " · " + depo));
    pencere->bas("Oku");
    EXPECT_TRUE(yaziyor(raf + "\n\n" + depo));
    pencere->bas("Sonra");
    // "Sonra" puts it off only: after a restart both are told again.
    baslat();
    EXPECT_TRUE(yaziyor(raf + " · " + depo));
    pencere->bas("Oku");
    EXPECT_TRUE(yaziyor(raf + "\n\n" + depo));
    // Stored while the dialog shows the other two. Return confirms just what was on show, so this
    // one has to remain.
    bekle(cihaz.vt().isle([](VtDosyasi &d) { okunacaklar::ekle(d, "Yeni"); }));
    tusla(Qt::Key_Return);
    EXPECT_TRUE(yaziyor("Yeni")) << "it came while the others were read";
    EXPECT_TRUE(DefterEkrani::sonuncu->yazi.hasFocus());
}

TEST_F(Okunacaklar, manyOfThemFitOnASmallScreen)
{
    bekle(cihaz.vt().isle([](VtDosyasi &d) {
        for (int i = 0; i < 60; ++i)
            okunacaklar::ekle(d, QString("Başka bir cihazda da yapılmış: %1").arg(i));
    }));
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Oku"); }));
    pencere->bas("Oku");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Anladım"); }));
    // The text scrolls by itself, with the button outside it. Sixty entries must overflow the
    // area, and its lower edge must stay above the button's top, or nobody could confirm them.
    const auto *metin = Katman::iceren(pencere->dugme("Anladım"))->findChild<QScrollArea *>();
    EXPECT_GT(metin->verticalScrollBar()->maximum(), 0);
    EXPECT_LT(metin->mapTo(pencere.get(), QPoint(0, metin->height())).y(),
              pencere->dugme("Anladım")->mapTo(pencere.get(), QPoint()).y());
    pencere->bas("Anladım");
    EXPECT_TRUE(olunca([&] { return !pencere->dugme("Oku"); }));
}

TEST_F(Okunacaklar, aClockThatDatesRecordsWronglyIsTold)
{
    const QString yanlis = "Bilgisayarın tarihi, saati veya saat dilimi yanlış: yeni kayıtlar yanlış güne yazılır.";
    EXPECT_FALSE(pencere->yaziyor(yanlis));
    // A small server whose clock is a day ahead. It answers with an error, so the sync fails, but
    // the Date header alone must be enough for the warning.
    QTcpServer yarin;
    yarin.listen(QHostAddress::LocalHost);
    QObject::connect(&yarin, &QTcpServer::newConnection, &yarin, [&] {
        QTcpSocket *s = yarin.nextPendingConnection();
        QObject::connect(s, &QTcpSocket::readyRead, s, [s] {
            s->readAll();
            // The C locale below keeps the names of day and month English, as HTTP wants them,
            // whatever the machine's language.
            const QDateTime an = QDateTime::currentDateTimeUtc().addDays(1);
            s->write(
                "HTTP/1.1 500 X\r\nDate: " + QLocale::c().toString(an, "ddd, dd MMM yyyy hh:mm:ss 'GMT'").toLatin1() +
                "\r\nContent-Length: 0\r\n\r\n");
        });
    });
    // listen() was given no port, so the system chose a free one.
    cihaz.api().adres = QString("http://127.0.0.1:%1").arg(yarin.serverPort());
    cihaz.esitle();
    EXPECT_TRUE(yaziyor(yanlis));
    // An answer with the right time takes the warning away without anybody confirming it.
    cihaz.api().adres = servis.adres();
    cihaz.esitle();
    EXPECT_TRUE(olunca([&] { return !pencere->yaziyor(yanlis); }));
}

TEST_F(Okunacaklar, theProgramEndsWithTheAnswer)
{
    bekle(cihaz.vt().isle([](VtDosyasi &d) { okunacaklar::ekle(d, "Yeni"); }));
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Oku"); }));
    pencere->bas("Oku");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Anladım"); }));
    pencere->bas("Anladım");
    // Nothing is waited for after the press, so the program ends while the answer is still being
    // dealt with. The message must then be told once more and not be lost.
    baslat();
    EXPECT_TRUE(yaziyor("Yeni"));
}
