/*
 * Gives the measurements their company to work on and their way of waiting. A BuyukDefter binds a
 * database file to a container of providers and puts a ready session over it, after which screens
 * can be opened and rows read. Work that finishes later is awaited through olunca, which turns the
 * event loop and times it, so that waiting for a result and measuring it are one call. The free
 * functions prepare input: invoice drafts, the routes of the menu, and a device folder with books
 * already in it.
 */
#include "buyuk_defter.h"

#include "menu.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "ortak/tema/tema.h"

#include <QEventLoop>
#include <QFile>
#include <QJsonArray>
#include <QJsonObject>
#include <QTimer>

using namespace olcum;

// The condition is asked before each pass of the event loop, so one that already holds gives about
// 0 ms and a hold of 0. Passes of 3, 40 and 5 ms give a hold of 40. The limit of 1 ms can't
// interrupt a handler that is running, which is why a long one shows up here. There is no time
// limit: a condition that doesn't come true keeps the caller here.
Sure olcum::olunca(const std::function<bool()> &kosul)
{
    QElapsedTimer toplam;
    toplam.start();
    double enUzun = 0;
    while (!kosul())
        enUzun = std::max(enUzun, sureMs([] { QCoreApplication::processEvents(QEventLoop::AllEvents, 1); }));
    return {double(toplam.nsecsElapsed()) / 1e6, enUzun};
}

void olcum::bekle(int ms)
{
    QEventLoop dongu;
    QTimer::singleShot(ms, &dongu, &QEventLoop::quit);
    dongu.exec();
}

BuyukDefter::BuyukDefter(const QString &dosya, bool kopyala)
{
    zelmoraTema(*qApp);
    // Without a copy the given file itself is opened, and what is written stays in it for the next
    // one that opens it.
    const QString defter = kopyala ? klasor.filePath("zelmora.sqlite") : dosya;
    if (kopyala)
        QFile::copy(dosya, defter);
    veritabaniBagla(kap, std::make_unique<YerelVeritabani>(defter));
    apiSaglayici(kap).adres = "http://127.0.0.1:1";
    auto &oturum = oturumSaglayici(kap);
    // The ready session is put once the provider has left its loading phase, so the two don't
    // overlap.
    olunca([&] { return oturum.deger().asama != OturumAsamasi::yukleniyor; });
    const Satir sirket = oku("SELECT sirket_id FROM cariler LIMIT 1").first();
    const OturumBilgisi bilgi(
        QJsonObject{{"kullanici", QJsonObject{{"id", "k"}, {"ana_kullanici", true}}},
                    {"sirketler", QJsonArray{QJsonObject{{"id", sirket[0].toString()}, {"ad", "Büyük"}}}}});
    oturum.koy({.asama = OturumAsamasi::hazir, .bilgi = bilgi, .sirketId = sirket[0].toString(), .cihazId = "c"});
}

// The screen works on this object's container, so it has to be destroyed before the BuyukDefter;
// callers declare it later for that reason. The grab paints at once, without waiting for a turn of
// the event loop.
std::unique_ptr<Ekran> BuyukDefter::ekranAc(const QString &rota)
{
    auto ekran = std::unique_ptr<Ekran>(ekranKaydiSaglayici(kap).olustur({kap, KabukTuru::Masaustu, rota}));
    ekran->resize(1440, 900);
    ekran->show();
    ekran->grab();
    return ekran;
}

Satirlar BuyukDefter::oku(const QByteArray &sql)
{
    const auto satirlar = veritabaniSaglayici(kap).oku(sql);
    olunca([&] { return satirlar.isFinished(); });
    return satirlar.result();
}

// Cards are taken in turn and start over at the end: with 3 cards, 4 lines from 2 on take cards 2,
// 0, 1, 2. The list of cards must not be empty, since its size is the divisor.
FaturaTaslagi olcum::faturaYap(const Satir &cari, const Satirlar &stoklar, int satir, int ilk)
{
    FaturaTaslagi t;
    t.cari = cari;
    for (int i = ilk; i < ilk + satir; ++i) {
        const Satir &stok = stoklar[i % stoklar.size()];
        FaturaSatiri s("stok", stok.metin("ad"));
        s.stokId = stok.metin("id");
        s.fiyat = 10;
        t.satirlar << s;
    }
    return t;
}

QStringList olcum::menuEkranlari(Kap &kap)
{
    QStringList rotalar;
    for (const QJsonValue &grup : servis::menu({}))
        for (const QJsonValue &oge : grup["ogeler"].toArray())
            if (const QString rota = oge["rota"].toString(); !ekranKaydiSaglayici(kap).eylem(rota))
                rotalar << rota;
    return rotalar;
}

void olcum::indirilmisKoy(const QString &klasor, const QString &dosya, const DenemeServisi &servis)
{
    const QString defter = klasor + "/zelmora.sqlite";
    QFile::copy(dosya, defter);
    YerelVeritabani vt(defter);
    const auto is = vt.isle([sirketId = servis.sirketId()](VtDosyasi &d) {
        qint64 imlec = 0;
        // The highest number over the tables is kept: 40, 75 and an empty table, whose MAX is null
        // and counts as 0, give 75.
        for (const TabloTanimi *t : YerelVeritabani::senkronTablolari())
            imlec = std::max(imlec, (*d.tek("SELECT MAX(senkron_sira) FROM " + t->ad.toUtf8()))[0].toLongLong());
        d.ayarYaz("imlec", QString::number(imlec));
        d.ayarYaz("sirket_id", sirketId);
    });
    // The database object is local, so the job has to be through before the function returns.
    olunca([&] { return is.isFinished(); });
}
