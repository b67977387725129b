// The stock cards of the large company in the list, the picker and the inventory, and a save while they are open.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/ortak/veri.h"
#include "moduller/stok/stok_sec.h"
#include "moduller/stok/stok_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/secim.h"
#include "ortak/bilesenler/tablo_gorunumu.h"

#include <QLineEdit>
#include <QMouseEvent>

using namespace olcum;

static double bellekMb()
{
    QFile durum("/proc/self/status");
    if (!durum.open(QIODevice::ReadOnly))
        return 0;
    for (const QByteArray &satir : durum.readAll().split('\n'))
        if (satir.startsWith("VmRSS:"))
            return satir.mid(6).trimmed().split(' ').first().toDouble() / 1024;
    return 0;
}

// What the user feels of an action: the longest time for which the window is held, from the action itself until all is
// quiet again.
static double tutma(const std::function<void()> &eylem)
{
    const double ilk = sureMs(eylem);
    QElapsedTimer t;
    t.start();
    return std::max(ilk, olunca([&] { return t.elapsed() > 1500; }).enUzunTutma);
}

static void kullan(Ekran &ekran, const char *ad)
{
    const auto olc = [&](const QString &ne, const std::function<void()> &eylem) {
        yaz(qPrintable(QString("%1_%2_tutma_ms").arg(ad, ne)), tutma(eylem), 50);
    };
    if (auto *ara = ekran.findChild<AramaKutusu *>())
        for (const char *aranan : {"k", "ka", "kah", "ka", ""})
            olc("arama", [&] { ara->setText(aranan); });
    for (auto *suzgec : ekran.findChildren<SecimTemeli *>())
        for (int i : {suzgec->count() - 1, 0}) {
            suzgec->setCurrentIndex(i);
            olc("suzgec", [&] { emit suzgec->activated(i); });
        }
    auto *tablo = ekran.findChild<TabloGorunumu *>();
    for (const int x : {50, 300, tablo->width() - 300, tablo->width() - 120})
        olc("siralama", [&] {
            QMouseEvent e(QEvent::MouseButtonPress, QPointF(x, 10), tablo->mapToGlobal(QPointF(x, 10)), Qt::LeftButton,
                          Qt::LeftButton, Qt::NoModifier);
            QCoreApplication::sendEvent(tablo, &e);
        });
}

OLCUM(stok)
{
    BuyukDefter d;
    const auto &stoklar = stoklarSaglayici(d.kap);
    const double bosBellek = bellekMb();
    const Sure ilk = olunca([&] { return stoklar.yuklendi(); });
    yaz("stok_okuma_ms", ilk.toplam, 1200);
    yaz("stok_okuma_tutma_ms", ilk.enUzunTutma, 50);
    yaz("stok_bellek_mb", bellekMb() - bosBellek, 300);

    std::vector<std::unique_ptr<Ekran>> ekranlar;
    for (const auto &[ad, rota] :
         {std::pair("stok_listesi", "/stok"), {"stok_envanter", "/stok/rapor"}, {"stok_hareketler", "/stok/hareket"}}) {
        const auto ac = [&] {
            auto ekran = d.ekranAc(rota);
            const auto *tablo = ekran->findChild<TabloGorunumu *>();
            if (tablo)
                olunca([&] { return tablo->satirSayisi() > 0; });
            return ekran;
        };
        std::unique_ptr<Ekran> ekran;
        yaz(qPrintable(QString("%1_acilis_ms").arg(ad)), sureMs([&] { ekran = ac(); }), 300);
        if (!ekran->findChild<TabloGorunumu *>())
            continue;
        kullan(*ekran, ad);
        yaz(qPrintable(QString("%1_kapanis_tutma_ms").arg(ad)), tutma([&] { ekran.reset(); }), 50);
        ekranlar.push_back(ac());
    }
    yaz("stok_ekranlar_bellek_mb", bellekMb() - bosBellek, 600);

    const auto once = stoklar.deger();
    olunca([&] { return depolarSaglayici(d.kap).yuklendi(); });
    const StokHareketi hareket{.stokId = once[777].metin("id"),
                               .depoId = depolarSaglayici(d.kap).deger()[0].metin("id"),
                               .tarih = QDate::currentDate(),
                               .miktar = 5,
                               .birimFiyat = 10,
                               .evrakNo = "1"};
    const auto g = stokServisiSaglayici(d.kap).hareketKaydet(hareket);
    const Sure kayit = olunca([&] { return g.bitti(); });
    const Sure liste = olunca([&] { return stoklar.deger()[777].sayi("giris_m") != once[777].sayi("giris_m"); });
    yaz("stok_kayit_ms", kayit.toplam, 200);
    yaz("stok_liste_yenileme_ms", liste.toplam, 300);
    yaz("stok_kayit_tutma_ms", std::max({kayit.enUzunTutma, liste.enUzunTutma, tutma([] {})}), 50);
}
