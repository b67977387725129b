/*
 * Times a list of 100,000 made-up rows as a user would feel it: first painting, scrolling, arrow
 * key, search and, on the desktop, sorting. Both measurements at the end run the same steps, once
 * as a desktop table and once as a mobile list, on rows that are built once and shared. Each step
 * performs its action and then renders the widget into one pixmap, so a figure covers both. The
 * steps build on each other: the rows must be listed before anything scrolls, and the search is
 * cleared before the sorting.
 */
#include "buyuk_defter.h"
#include "olcum.h"

#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/sorgu.h"
#include "ortak/tema/tema.h"

using namespace olcum;

static constexpr int satirSayisi = 100'000;

static const Satirlar &satirlar()
{
    static const Satirlar hepsi = [] {
        // One list of column names is shared by all rows through the pointer, instead of a copy
        // for each of the 100,000.
        const auto adlar = std::make_shared<const QStringList>(
            QStringList{"id", "kod", "unvan", "yetkili", "il", "tarih", "borc_k", "alacak_k"});
        Satirlar s;
        s.reserve(satirSayisi);
        // The counter has 64 bits because 99,999 * 224,737 is about 22 billion. 7919 shares no
        // factor with 100,000, so each firm number comes up once but out of order: row 1 gets
        // 7919, row 13 gets 2947.
        for (qint64 i = 0; i < satirSayisi; ++i)
            s << Satir(adlar, {QString::number(i), QString("CR-%1").arg(i, 6, 10, QChar('0')),
                               QString("Örnek Ticaret ve Sanayi %1 Ltd. Şti.").arg(i * 7919 % satirSayisi),
                               QString("Yetkili %1").arg(i % 977), QString("İl %1").arg(i % 81),
                               QDate(2026, 1, 1).addDays(-i % 3000).toString(Qt::ISODate), i * 104'729 % 100'000'000,
                               i * 224'737 % 100'000'000});
        return s;
    }();
    return hepsi;
}

static QList<Sutun<Satir>> sutunlar()
{
    // The inner lambda keeps only the pointer, so the name passed in must live as long as the
    // columns do; literals do.
    const auto kurus = [](const char *ad) { return [ad](const Satir &s) { return Sorgu::tl(s[ad]); }; };
    const auto bakiye = [](const Satir &s) { return Sorgu::tl(s["borc_k"]) - Sorgu::tl(s["alacak_k"]); };
    return {
        metinSutunu("Kod", "kod", {.genislik = 110, .sayisal = true}),
        metinSutunu("Unvan", "unvan", {.esneklik = 3}),
        metinSutunu("Yetkili", "yetkili"),
        metinSutunu("İl", "il", {.genislik = 100}),
        tarihSutunu("Tarih", "tarih"),
        tutarSutunu("Borç", kurus("borc_k"), {.toplamli = true}),
        tutarSutunu("Alacak", kurus("alacak_k"), {.toplamli = true}),
        tutarSutunu("Bakiye", bakiye, {.toplamli = true, .yazi = bakiyeMetni}),
    };
}

// Each figure holds the frame that the user sees after it.
static void olc(KabukTuru kabuk, const char *ad)
{
    zelmoraTema(*qApp);
    const bool masaustu = kabuk == KabukTuru::Masaustu;
    VeriTablosu<Satir> tablo(kabuk, sutunlar(), 1100);
    tablo.aramaMetniVer(
        [](const Satir &s) { return s.metin("kod") + ' ' + s.metin("unvan") + ' ' + s.metin("yetkili"); });
    tablo.resize(masaustu ? QSize(1164, 700) : QSize(420, 700));
    QPixmap tuval(tablo.size() * 2); // new memory for every frame would cost more than the painting
    tuval.setDevicePixelRatio(2);
    tuval.fill();
    const auto sonuc = [&](const char *is, double sinir, const std::function<void()> &yap, int kac = 1) {
        const double ms = enIyi(
            [&] {
                yap();
                tablo.render(&tuval);
            },
            kac);
        yaz(qPrintable(QString("%1_%2_ms").arg(ad, is)), ms, sinir);
        QCoreApplication::processEvents();
    };
    // Connected before the action, since the signal may come while the action still runs.
    // Disconnected at the end because the slot writes to a local variable.
    const auto listele = [&](const std::function<void()> &yap) { // ends when the list has followed
        bool geldi = false;
        const auto baglanti = QObject::connect(&tablo, &TabloGorunumu::listelendi, [&] { geldi = true; });
        yap();
        olunca([&] { return geldi; });
        QObject::disconnect(baglanti);
    };
    const auto tusla = [&](int tus) {
        QKeyEvent e(QEvent::KeyPress, tus, Qt::NoModifier);
        QCoreApplication::sendEvent(&tablo, &e);
    };

    // Builds the rows now, so that their making is not counted in the first painting.
    satirlar();
    tablo.show();
    sonuc("ilk_cizim", 150, [&] { listele([&] { tablo.satirlariVer(satirlar()); }); });
    sonuc("kaydirma", 16, [&] { tablo.kaydir(12); }, 5);
    sonuc("sayfa_kaydirma", 16, [&] { tablo.kaydir(560); }, 5);
    sonuc("ok_tusu", 16, [&] { tusla(Qt::Key_Down); }, 5);
    QEventLoop dusunme; // nobody types in the very moment in which the list appears
    QTimer::singleShot(500, &dusunme, &QEventLoop::quit);
    dusunme.exec();
    // The text lives on between runs: "san", "sana", "sanay" and so on. The literal is indexed by
    // length minus 3, so more runs need a longer literal.
    sonuc(
        "arama_harfi", 16,
        [&, aranan = QString("san")]() mutable {
            listele([&] { tablo.ara(aranan); });
            aranan += "ayi 1"[aranan.size() - 3];
        },
        5);
    listele([&] { tablo.ara({}); });
    if (!masaustu)
        return;
    // The first column is 110 wide, so x = 150 falls into "Unvan"; 90 from the right edge falls
    // into "Bakiye". A second click there turns the order round, so the last two steps must stay
    // together.
    const auto basliga = [&](int x) {
        QMouseEvent e(QEvent::MouseButtonPress, QPointF(x, 10), tablo.mapToGlobal(QPointF(x, 10)), Qt::LeftButton,
                      Qt::LeftButton, Qt::NoModifier);
        listele([&] { QCoreApplication::sendEvent(&tablo, &e); });
    };
    sonuc("metne_gore_siralama", 300, [&] { basliga(150); });
    sonuc("tutara_gore_siralama", 300, [&] { basliga(tablo.width() - 90); });
    sonuc("tersine_siralama", 300, [&] { basliga(tablo.width() - 90); });
}

OLCUM(tablo) { olc(KabukTuru::Masaustu, "tablo"); }
OLCUM(kart_listesi) { olc(KabukTuru::Mobil, "kart_listesi"); }
