/*
 * Builds the bar once and then keeps it current by watching the sync state, the session, the date
 * and the exchange rates, each of which refreshes its own cells. The sync cell is painted from the
 * member senkron, which senkronMetni derives anew from every state it is given; the other cells
 * are ordinary texts. Resizing decides which parts are shown.
 */
#include "durum_cubugu.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/doviz/kurlar.h"
#include "ortak/bugun.h"
#include "sekme_yoneticisi.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

static Yazi *hucreYazisi()
{
    auto *y = new Yazi({}, yaziTipi(11.5), R::lacivertYazi, true);
    y->setMaximumWidth(200);
    return y;
}

// A cell with the line that parts it from the one before.
static QWidget *hucre(Yazi *yazi)
{
    auto *w = new QWidget;
    auto *ayirac = new Cizim({1, 14}, [](QPainter &p, const QRectF &r) { p.fillRect(r, R::c(0x33486A)); });
    w->setLayout(satir({ayirac, bosluk(14), yazi, bosluk(14)}));
    return w;
}

// The first case that fits wins, so the order of the tests is their priority. With 2 failed and 5
// waiting records only the 2 are mentioned, even while a pass is running or the connection is
// down.
DurumCubugu::Senkron DurumCubugu::senkronMetni(const SenkronDurumu &d)
{
    const QColor mavi = R::c(0x60A5FA);
    const QColor sari = R::c(0xFBBF24);
    if (d.hatali)
        return {R::c(0xF87171), u"%1 kayıt gönderilemedi · Ayrıntı"_s.arg(d.hatali)};
    if (d.calisiyor)
        return {mavi, "Senkronize ediliyor…"};
    // As soon as there has been an error or a finished sync, being without a connection counts as
    // offline instead.
    if (!d.cevrimici && !d.sonSenkron.isValid() && d.sonHata.isNull()) // the first pass has not ended yet
        return {R::c(0x94A3B8), "Bağlanıyor…"};
    // Empty at zero, so it can be appended as it is: "Çevrimdışı · 3 kayıt bekliyor" or just
    // "Çevrimdışı".
    const QString bekler = d.bekleyen ? u" · %1 kayıt bekliyor"_s.arg(d.bekleyen) : QString();
    if (!d.cevrimici)
        return {sari, "Çevrimdışı" + bekler};
    if (!d.sonHata.isNull()) // the server was there, and yet the pass failed
        return {sari, "Senkron tamamlanamadı" + bekler};
    if (d.bekleyen)
        return {mavi, u"%1 kayıt gönderiliyor"_s.arg(d.bekleyen)};
    // Keeps what follows the first blank of the formatted value, and so relies on the date
    // standing before the time.
    const QString saat = d.sonSenkron.isValid() ? u' ' + Bicim::tarihSaat(d.sonSenkron).section(u' ', 1) : QString();
    return {R::c(0x4ADE80), "Çevrimiçi · Senkron tamam" + saat};
}

DurumCubugu::DurumCubugu(Kap &kap) : Serit(R::lacivert)
{
    // The width of 0 leaves it open here; the sync observer below fits it to each new text.
    senkronDugmesi = new BoyaliDugme("Senkron durumu", {0, 26}, [this](QPainter &p, const QRectF &r, bool uzerinde) {
        if (uzerinde)
            p.fillRect(r, R::lacivertAcik);
        // The dot is centred in the height of 26: 9.5 + 3.5 = 13.
        yuvarlak(p, {14, 9.5, 7, 7}, 3.5, senkron.nokta);
        yaz(p, {28, 0}, 26, senkron.metin, yaziTipi(11.5), R::lacivertYazi);
    });
    auto *sirket = hucreYazisi();
    auto *donem = hucreYazisi();
    auto *kullanici = hucreYazisi();
    auto *kurlar = new Yazi({}, rakamTipi(11), R::lacivertYazi);
    auto *kurHucresi = hucre(kurlar);
    tuslar = new Yazi("Ctrl K Komutlar · Esc Sekmeyi kapat", yaziTipi(11.5), R::lacivertSonuk);
    ortadakiler = new QWidget;
    ortadakiler->setLayout(satir({hucre(sirket), hucre(donem), hucre(kullanici)}));
    setLayout(pay(satir({senkronDugmesi, ortadakiler, kurHucresi, esnek(), tuslar}), 0, 0, 14, 0));
    setFixedHeight(26);

    connect(senkronDugmesi, &QAbstractButton::clicked, this,
            [&kap] { sekmeSaglayici(kap).ac("/ayarlar/senkron", "Senkron Durumu"); });

    senkronDurumSaglayici(kap).izle(this, [this](const SenkronDurumu &d) {
        senkron = senkronMetni(d);
        senkronDugmesi->setAccessibleDescription(senkron.metin);
        ipucuVer(senkronDugmesi, d.sonHata);
        // Has to agree with the painting above: the text starts at 28, uses the same font and has
        // 14 behind it. A text of 100.2 gives 28 + 101 + 14 = 143.
        senkronDugmesi->setFixedWidth(28 + qCeil(QFontMetricsF(yaziTipi(11.5)).horizontalAdvance(senkron.metin)) + 14);
        // Two texts can be equally wide, and then setting the width alone would not repaint the
        // button.
        senkronDugmesi->update();
    });
    oturumSaglayici(kap).izle(this, [=](const OturumDurumu &d) {
        const auto secili = d.sirket();
        sirket->setText(secili ? secili->ad() : QString());
        kullanici->setText("Kullanıcı: " + (d.bilgi ? d.bilgi->adSoyad() : QString()));
    });
    bugunSaglayici(kap).izle(this, [=](QDate bugun) { donem->setText(u"Dönem %1"_s.arg(bugun.year())); });
    sonKurSaglayici(kap).izle(this, [=](const QMap<QString, DovizKuru> &k) {
        QStringList parcalar;
        // This list fixes the order on the bar, and a currency without a rate is passed over. If
        // neither has one, the whole cell disappears along with its dividing line.
        for (const QString &kod : {"USD", "EUR"})
            if (k.contains(kod))
                parcalar << kod + u' ' + Bicim::tutar(k[kod].satis, 4);
        kurlar->setText(parcalar.join(" · "));
        kurHucresi->setVisible(!parcalar.isEmpty());
    });
}

void DurumCubugu::resizeEvent(QResizeEvent *)
{
    ortadakiler->setVisible(!kompaktMi(this));
    // Goes by the width of the window, not of the bar: hidden at 1399, shown from 1400.
    tuslar->setVisible(window()->width() >= 1400);
}
