/*
 * Asks for a screen's data, shows the content once it has come, and puts a message in its place or
 * above it when that fails. Questions come from the user, the screen or the timer; each takes a
 * number in sor, and an answer is shown only while its number is the newest. soruBitti ends the
 * wait, settles what is seen and starts the timer for the next round. With a table, the veil can
 * stay until its rows are listed too.
 */
#include "yuklenen_icerik.h"

#include "bildirim.h"
#include "cekirdek/api/api_istemci.h"
#include "sayfa.h"
#include "tablo_gorunumu.h"
#include "uyari_seridi.h"

namespace {
// A line along the upper edge that moves while an answer is awaited.
class Ilerleme : public QWidget {
public:
    Ilerleme()
    {
        setFixedHeight(2);
        auto yer = sizePolicy();
        yer.setRetainSizeWhenHidden(true); // so that nothing below it jumps
        setSizePolicy(yer);
        // The bar is .3 of the width, so at 1000 pixels it runs from -300, just out of sight, to
        // 1000, just gone.
        gidis.setStartValue(-.3);
        gidis.setEndValue(1.);
        gidis.setDuration(1100);
        gidis.setLoopCount(-1);
        connect(&gidis, &QVariantAnimation::valueChanged, this, qOverload<>(&QWidget::update));
        hide();
    }

protected:
    void showEvent(QShowEvent *) override { gidis.start(); }
    void hideEvent(QHideEvent *) override { gidis.stop(); }
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        p.fillRect(QRectF(gidis.currentValue().toDouble() * width(), 0, .3 * width(), height()), R::marka);
    }

private:
    QVariantAnimation gidis;
};
} // namespace

YuklenenIcerik::YuklenenIcerik(Oku oku, IcerikBicimi bicim, QWidget *icerik)
    : oku(std::move(oku))
    , bicim(std::move(bicim))
    , icerik(icerik)
    , ilerleme(new Ilerleme)
    , perde(new Cizim({}, [](QPainter &p, const QRectF &r) { p.fillRect(r, R::saydam(R::zemin, .65)); }))
{
    icerik->hide();
    setLayout(sutun({ilerleme, esnek(icerik)}));
    perde->setParent(this);
    perde->hide();
    saat.setSingleShot(true);
    connect(&saat, &QTimer::timeout, this, &YuklenenIcerik::yoklamaZamani);
    solma.setSingleShot(true);
    solma.setInterval(150); // a quick answer changes the figures without a flicker
    connect(&solma, &QTimer::timeout, this, [this] {
        perde->setGeometry(this->icerik->geometry());
        perde->raise();
        perde->setVisible(geldi);
    });
}

Gorev<> YuklenenIcerik::yukle() { return sor(Isteyen::kullanici); }

void YuklenenIcerik::baskasiniYukle()
{
    // What is shown answers an earlier question, so a failure from now on takes it away, see
    // hataSoyle. A veil already under way keeps its time; started again at each call, it would not
    // come while calls follow quickly.
    baskaSoru = true;
    if (!solma.isActive() && !perde->isVisible())
        solma.start();
    (void)yukle();
}

void YuklenenIcerik::tazele()
{
    // The first question is left to showEvent, and one under way brings its own answer.
    if (sonNo && !suruyor)
        (void)sor(Isteyen::ekran);
}

void YuklenenIcerik::birak()
{
    geldi = false;
    icerik->hide();
}

void YuklenenIcerik::calisiyor(bool c)
{
    calisilan = c;
    ilerlemeyiGoster();
}

Gorev<> YuklenenIcerik::sor(Isteyen isteyen)
{
    // Whatever has a lower number is overtaken from here on, even if its answer comes later.
    const int no = ++sonNo;
    suruyor = true;
    saat.stop();
    if (isteyen == Isteyen::kullanici) {
        bekleniyor = true;
        ilerlemeyiGoster();
        if (!geldi) {
            auto *yazi = (new Yazi("Yükleniyor…", yaziTipi(13), R::ikincil))->sarili();
            yazi->setAlignment(Qt::AlignCenter);
            soyle(yazi->text(), yazi);
        }
        emit durumDegisti();
    }
    std::exception_ptr hata;
    try {
        const Goster goster = co_await oku(isteyen);
        if (no == sonNo) {
            // Set before `goster`, as a short list emits listelendi while that is still running.
            // This clears the flag, and soruBitti then lifts the veil; a long list leaves it set
            // until its rows are there.
            listeleniyor = tablo;
            goster();
        }
    } catch (const std::exception &) {
        hata = std::current_exception();
    }
    if (no != sonNo) {
        // An overtaken question ends no sooner than the newest one, so whoever awaits yukle
        // doesn't go on too early. Its own error is dropped.
        while (suruyor)
            co_await QtFuture::connect(this, &YuklenenIcerik::durumDegisti);
        co_return;
    }
    soruBitti(isteyen, hata);
}

void YuklenenIcerik::ver(const Goster &goster)
{
    // A question under way loses its turn, and its answer won't replace what is given here.
    ++sonNo;
    saat.stop();
    listeleniyor = tablo;
    goster();
    soruBitti(Isteyen::kullanici, {});
}

void YuklenenIcerik::soruBitti(Isteyen isteyen, const std::exception_ptr &hata)
{
    suruyor = bekleniyor = false;
    listeleniyor = listeleniyor && !hata;
    if (!listeleniyor)
        solmaBitti();
    ilerlemeyiGoster();
    if (hata) {
        // A refresh by the screen fails silently while there is something to see; one by the timer
        // or the user does not.
        if (!geldi || isteyen != Isteyen::ekran)
            hataSoyle(hata);
    } else {
        geldi = true;
        baskaSoru = false;
        soyle({}, nullptr);
        icerik->show();
        // A page that got the keyboard before there was a list to give it to.
        auto *liste = qobject_cast<TabloGorunumu *>(icerik);
        if (!liste)
            liste = icerik->findChild<TabloGorunumu *>();
        if (QWidget *odak = QApplication::focusWidget(); liste && odak && odak->isAncestorOf(liste))
            liste->setFocus();
    }
    // The interval is 0 until yokla sets one, and then nothing is polled.
    if (saat.interval())
        saat.start();
    emit durumDegisti();
}

void YuklenenIcerik::tabloVer(TabloGorunumu *yeni)
{
    tablo = yeni;
    listeleniyor = suruyor;
    connect(yeni, &TabloGorunumu::listelendi, this, [this, yeni] {
        // Passes over a table that has been replaced, and listings that no answer caused, such as
        // a sort. While a question runs, the veil is left to soruBitti.
        if (tablo != yeni || !std::exchange(listeleniyor, false) || suruyor)
            return;
        solmaBitti();
        emit durumDegisti();
    });
}

void YuklenenIcerik::solmaBitti()
{
    solma.stop();
    perde->hide();
}

void YuklenenIcerik::yokla(std::chrono::milliseconds ara, std::function<bool()> yeniBosta)
{
    bosta = std::move(yeniBosta);
    saat.setInterval(ara);
    if (sonNo && !suruyor)
        saat.start();
}
void YuklenenIcerik::yoklamaZamani()
{
    // The timer isn't started again here, so showEvent finds it idle and calls this once more.
    if (!isVisible())
        return; // it goes on when it is shown
    // Not the moment to ask, so one more interval goes by.
    if (bosta && !bosta())
        saat.start();
    else
        (void)sor(Isteyen::saat);
}
void YuklenenIcerik::showEvent(QShowEvent *)
{
    if (!sonNo)
        (void)yukle();
    else if (saat.interval() && !saat.isActive() && !suruyor)
        yoklamaZamani();
}
// The veil is in no layout and has to be moved along with the content.
void YuklenenIcerik::resizeEvent(QResizeEvent *) { perde->setGeometry(icerik->geometry()); }

// ---------------------------------------------------------------- what is said
static bool kenardaMi(const QWidget *icerik) // it fills the screen's width and has margins of its own
{
    const QWidget *ekran = icerik;
    while (ekran && !dynamic_cast<const Ekran *>(ekran))
        ekran = ekran->parentWidget();
    return ekran && !icerik->mapTo(ekran, QPoint()).x();
}

void YuklenenIcerik::hataSoyle(const std::exception_ptr &hata)
{
    QString neden = hataMetni(hata);
    bool yanitsiz = false;
    try {
        std::rethrow_exception(hata);
    } catch (const ApiHatasi &h) {
        yanitsiz = h.yanitsiz();
    } catch (...) {
    }
    if (yanitsiz && !bicim.baglantiMetni.isEmpty())
        neden = bicim.baglantiMetni;
    // Kept because birak clears `geldi`: the same text is left alone only if it also stays in the
    // same form, as a strip or in place of the content.
    const bool vardi = geldi;
    if (baskaSoru || !bicim.hatadaKalir)
        birak();
    if (soylenen && soylenenMetin == neden && geldi == vardi)
        return; // the user may just be about to press its button
    auto *tekrar = new AracDugmesi("Tekrar dene", "yenile");
    connect(tekrar, &QAbstractButton::clicked, this, [this] { (void)yukle(); });
    if (geldi) {
        const bool genel = bicim.eskiMetni.isEmpty();
        const QString yanitYok =
            genel && !bicim.baglantiMetni.isEmpty() ? bicim.baglantiMetni : "İnternet bağlantısı yok:";
        const QString eski = genel ? "Gösterilenler güncel olmayabilir." : bicim.eskiMetni;
        const UyariBicimi guncelDegil{.ikon = "bulut_yok",
                                      .vurgu = yanitsiz ? yanitYok : "Güncellenemedi:",
                                      .aciklama = yanitsiz ? eski : neden};
        const int kenar = kabukTuru(this) == KabukTuru::Mobil ? 14 : kenardaMi(this) ? 18 : 0;
        auto *yer = new QWidget;
        yer->setLayout(pay(satir({new UyariSeridi(guncelDegil, tekrar)}), kenar, 0, kenar, 10));
        return soyle(neden, yer);
    }
    const QString baslik = yanitsiz ? "İnternet bağlantısı gerekli" : "Yüklenemedi";
    soyle(neden, new BosDurum({bicim.hataBasligi.isEmpty() ? baslik : bicim.hataBasligi, neden,
                               yanitsiz ? "bulut_yok" : "uyari"},
                              tekrar));
}

void YuklenenIcerik::soyle(const QString &metin, QWidget *yeni)
{
    if (soylenen) {
        soylenen->hide();
        soylenen->deleteLater(); // its own button may have brought us here
    }
    soylenen = yeni;
    soylenenMetin = metin;
    // Place 1 is between the progress line and the content. Without content the message may take
    // the free height, above it only its own.
    if (yeni)
        static_cast<QBoxLayout *>(layout())->insertWidget(1, yeni, geldi ? 0 : 1);
}
