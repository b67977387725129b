/*
 * Shows a panel while a sale is at the register and gives its result to a waiting coroutine.
 * yazarKasadaBekle creates the panel, ac puts it on a layer and starts takip, and each change that
 * takip signals leads to goster, which sets the whole panel anew from that state. kapat is where
 * it ends, after the printed receipt or by the close button: it takes the layer away and fulfils
 * the promise.
 */
#include "yazar_kasada_bekle.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/ilerleme_cubugu.h"
#include "ortak/bilesenler/katman.h"
#include "temel/bicim.h"

#include <QPromise>

namespace {

// Closes by its own button or by the printed receipt, and by nothing else.
class BeklemePaneli : public QWidget {
public:
    BeklemePaneli(ApiIstemci &api, const QJsonObject &istek, const QJsonObject &cihaz);
    QFuture<YazarKasaSonucu> ac(QWidget *baglam);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    // The look of one state. It is made afresh whenever needed and never stored, so it cannot fall
    // behind takip.
    struct Gorunum {
        QString ikon;
        QColor renk;
        QString baslik;
        QString aciklama;
    };
    Gorunum gorunum() const;
    QWidget *denemeTuslari();
    void goster();
    void kapat();

    // Holds the state of the sale; the panel keeps no copy and asks it each time.
    YazarKasaTakibi takip;
    const bool denemeCihazi;
    // Null before ac and again after kapat, which makes it the mark of an open panel.
    QPointer<Katman> katman;
    // Fulfilled once, in kapat, with the result that takip has by then.
    QPromise<YazarKasaSonucu> soz;

    QWidget *ust;
    QWidget *alt;
    Cizim *simge;
    Yazi *baslik = new Yazi({}, yaziTipi(17, QFont::Bold));
    Yazi *aciklama = new Yazi({}, yaziTipi(13), R::ikincil);
    QWidget *ilerleme;
    QWidget *tuslar;
    AracDugmesi *odendi = new AracDugmesi("Ödeme Alındı", "tamam", DugmeTuru::olumlu);
    AracDugmesi *cihazdaVazgec = new AracDugmesi("Cihazda Vazgeç");
    AracDugmesi *vazgec = new AracDugmesi("Satıştan Vazgeç", {}, DugmeTuru::tehlikeli);
    AracDugmesi *kapatDugmesi = new AracDugmesi("Kapat");
};

} // namespace

BeklemePaneli::BeklemePaneli(ApiIstemci &api, const QJsonObject &istek, const QJsonObject &cihaz)
    : takip(api, istek)
    , denemeCihazi(cihaz["saglayici"].toString() == "sanal")
{
    const QString ad = cihaz["ad"].toString() + " · " + Bicim::tutar(ond(istek["tutar"].toVariant())) + " TL";
    setAccessibleName(ad);
    // The promise has to be started before it takes a result, and ac hands out its future.
    soz.start();

    ust = new QWidget;
    ust->setLayout(pay(satir({new IkonKare("hizli_satis", R::turuncu, 30, 15), bosluk(12),
                              esnek(new Yazi(ad, yaziTipi(15, QFont::Bold), R::metin, true))}),
                       16, 11, 16, 12));
    // The look is asked for on every paint, so goster needs no more than update() to change icon
    // and colour.
    simge = new Cizim({60, 60}, [this](QPainter &p, const QRectF &r) {
        const Gorunum g = gorunum();
        // A radius of half the width makes a circle: 30 for the width of 60. The icon of 28 is
        // centred by stepping back 14 both ways.
        yuvarlak(p, r, r.width() / 2, R::saydam(g.renk, .12));
        ikonCiz(p, g.ikon, r.center() - QPointF(14, 14), 28, g.renk);
    });
    for (Yazi *yazi : {baslik, aciklama}) {
        yazi->sarili();
        yazi->setAlignment(Qt::AlignCenter);
    }
    tuslar = denemeTuslari();
    // The gap of 18 above the bar belongs to this wrapper, so it disappears together with the bar.
    ilerleme = new QWidget;
    ilerleme->setLayout(pay(sutun({new IlerlemeCubugu}), 0, 18, 0, 0));
    auto *govde = sutun({hizali(simge, Qt::AlignHCenter), bosluk(14), baslik, bosluk(6), aciklama, ilerleme, tuslar});
    alt = new QWidget;
    // They come and go with each answer, so neither may stand where the other was just aimed at.
    alt->setLayout(pay(satir({vazgec, esnek(), kapatDugmesi}), 16, 13, 16, 12));
    setLayout(sutun({ust, pay(govde, 24, 24, 24, 22), alt}));

    // A change redraws the panel, whereas a refusal only brings up a message and leaves the panel
    // as it is.
    connect(&takip, &YazarKasaTakibi::degisti, this, &BeklemePaneli::goster);
    connect(&takip, &YazarKasaTakibi::reddedildi, this,
            [this](const QString &mesaj) { bildir(this, mesaj, RozetTuru::uyari); });
    // On a trial device these two buttons stand in for the device's own keys: true is a payment
    // taken, false is giving up at the device.
    connect(odendi, &QAbstractButton::clicked, &takip, [this] { takip.denemeSonucu(true); });
    connect(cihazdaVazgec, &QAbstractButton::clicked, &takip, [this] { takip.denemeSonucu(false); });
    connect(vazgec, &QAbstractButton::clicked, &takip, &YazarKasaTakibi::vazgec);
    connect(kapatDugmesi, &QAbstractButton::clicked, this, &BeklemePaneli::kapat);
}

QWidget *BeklemePaneli::denemeTuslari()
{
    auto *kutu = new Cizim({}, [](QPainter &p, const QRectF &r) { yuvarlak(p, r, 8, R::acikPanel, R::ayirac); });
    auto *yazi =
        (new Yazi("Deneme cihazı gerçek fiş kesmez. Cihazdaki tuşların yerine:", yaziTipi(12), R::ikincil))->sarili();
    yazi->setAlignment(Qt::AlignCenter);
    kutu->setLayout(
        pay(sutun({yazi, bosluk(10), satir({esnek(), cihazdaVazgec, odendi, esnek()}, 8)}), 14, 12, 14, 14));
    // The wrapper carries the gap above the box, so hiding it leaves no empty space behind.
    auto *yer = new QWidget;
    yer->setLayout(pay(sutun({kutu}), 0, 18, 0, 0));
    return yer;
}

QFuture<YazarKasaSonucu> BeklemePaneli::ac(QWidget *baglam)
{
    // Fills the panel before it is shown, so the first thing seen already fits the state.
    goster();
    katman = new Katman(baglam, this, {.enCokGenislik = 468, .yaricap = 12});
    // Tracking starts last, because kapat does nothing while there is no layer, and a receipt
    // reported before that would not close the panel.
    takip.basla();
    return soz.future();
}

// ---------------------------------------------------------------- what the cashier sees
BeklemePaneli::Gorunum BeklemePaneli::gorunum() const
{
    const QString kendiliginden = "Fiş kesilince satış kendiliğinden kaydedilir.";
    switch (takip.hal()) {
    case YazarKasaTakibi::Hal::olmadi:
        // A cancelled sale and a failed receipt share this state; only the status tells them
        // apart, and the reason comes from takip.
        return {"kapat", R::hata, takip.durum() == "iptal" ? "Satıştan vazgeçildi" : "Fiş kesilemedi", takip.neden()};
    case YazarKasaTakibi::Hal::cevapsiz:
        // Nobody knows here whether a receipt was printed, so the text warns against sending the
        // sale again and points to the list where it can be settled.
        return {"uyari", R::c(0xB45309), "Cihazdan cevap alınamadı",
                "Yazar kasanın ekranına bakın. Satışı YENİDEN GÖNDERMEYİN; fiş çıktıysa Hızlı Satış › Yazar Kasa "
                "Fişleri ekranından kaydedin."};
    case YazarKasaTakibi::Hal::gonderiliyor:
        return {"hizli_satis", R::marka, "Yazar kasaya gönderiliyor…", kendiliginden};
    default:
        return {"hizli_satis", R::marka, "Ödemeyi yazar kasadan alın", kendiliginden};
    }
}

void BeklemePaneli::goster()
{
    const YazarKasaTakibi::Hal hal = takip.hal();
    // A printed receipt needs no last picture; the panel closes at once and the caller goes on.
    if (hal == YazarKasaTakibi::Hal::kesildi)
        return kapat();
    // Remembered before anything is hidden or disabled, since Qt moves the focus away from a
    // widget when that happens.
    const QPointer<QWidget> odakta = QApplication::focusWidget();
    const Gorunum g = gorunum();
    const bool olmadi = hal == YazarKasaTakibi::Hal::olmadi;
    // The panel may be closed by hand only in these two states. Without an answer the progress bar
    // stays next to the close button, as only olmadi hides it.
    const bool kapanir = olmadi || hal == YazarKasaTakibi::Hal::cevapsiz;
    baslik->setText(g.baslik);
    aciklama->setText(g.aciklama);
    aciklama->setVisible(!g.aciklama.isEmpty());
    simge->update();
    ilerleme->setVisible(!olmadi);
    // The trial keys make sense only once the sale has reached a trial device and no end or lost
    // answer has been reported.
    tuslar->setVisible(denemeCihazi && takip.durum() == "gonderildi" && !kapanir);
    vazgec->setVisible(takip.vazgecilebilir());
    kapatDugmesi->setVisible(kapanir);
    // With neither button to show, the whole strip goes, its padding included.
    alt->setVisible(kapanir || takip.vazgecilebilir());
    for (AracDugmesi *dugme : {odendi, cihazdaVazgec, vazgec})
        dugme->setEnabled(!takip.mesgul());
    // The keys that were meant for a button that has gone must not press its neighbour.
    if (odakta && isAncestorOf(odakta) && !(odakta->isVisible() && odakta->isEnabled()))
        baslik->setFocus();
    update(); // the line above the buttons goes with them
}

void BeklemePaneli::kapat()
{
    // A second call, or one before ac, ends here, so the promise is never fulfilled twice.
    if (!katman)
        return;
    // The member is emptied before the layer closes, so a call that comes back here meanwhile
    // stops at the check above. The panel must outlive this line, for takip and soz are still used
    // after it.
    std::exchange(katman, nullptr)->kapat();
    soz.addResult(takip.sonuc());
    soz.finish();
}

void BeklemePaneli::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    yuvarlak(p, rect(), 12, R::yuzey);
    // The same rounded shape is painted again in the header's colour but clipped to the header,
    // which keeps the upper corners round and the lower edge straight.
    p.setClipRect(ust->geometry());
    yuvarlak(p, rect(), 12, R::acikPanel);
    p.setClipping(false);
    p.fillRect(0, ust->geometry().bottom(), width(), 1, R::ayirac);
    if (!alt->isHidden())
        p.fillRect(0, alt->y(), width(), 1, R::ayirac);
}

Gorev<YazarKasaSonucu> yazarKasadaBekle(QWidget *baglam, Kap &kap, QJsonObject istek, QJsonObject cihaz)
{
    auto *panel = new BeklemePaneli(apiSaglayici(kap), istek, cihaz);
    // From here on only the future is used and the panel is not touched again, as it may be gone
    // by the time the result arrives.
    QFuture<YazarKasaSonucu> sonuc = panel->ac(baglam);
    co_return co_await std::move(sonuc);
}
