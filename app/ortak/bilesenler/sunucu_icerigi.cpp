#include "sunucu_icerigi.h"

#include "bildirim.h"
#include "cekirdek/saglayicilar.h"
#include "sayfa.h"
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

SunucuIcerigi::SunucuIcerigi(Kap &kap, SunucuSorusu soru, QWidget *icerik)
    : api(apiSaglayici(kap))
    , soru(std::move(soru))
    , icerik(icerik)
    , ilerleme(new Ilerleme)
{
    icerik->hide();
    setLayout(sutun({ilerleme, esnek(icerik)}));
    saat.setSingleShot(true);
    connect(&saat, &QTimer::timeout, this, &SunucuIcerigi::yoklamaZamani);
}

Gorev<> SunucuIcerigi::yukle() { return sor(Isteyen::kullanici); }

void SunucuIcerigi::tazele()
{
    if (sonNo && !suruyor)
        (void)sor(Isteyen::ekran);
}

void SunucuIcerigi::birak()
{
    geldi = false;
    icerik->hide();
}

void SunucuIcerigi::calisiyor(bool c)
{
    calisilan = c;
    ilerlemeyiGoster();
}

Gorev<> SunucuIcerigi::sor(Isteyen isteyen)
{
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
        if (soru.once)
            co_await soru.once();
        if (no == sonNo) {
            const auto sorgu = soru.sorgu ? soru.sorgu() : ApiIstemci::Sorgular();
            const QJsonObject yanit =
                co_await (isteyen == Isteyen::saat ? api.yokla(soru.yol, sorgu) : api.get(soru.yol, sorgu));
            if (no == sonNo)
                soru.goster(yanit);
        }
    } catch (const std::exception &) {
        hata = std::current_exception();
    }
    if (no != sonNo) {
        while (suruyor)
            co_await QtFuture::connect(this, &SunucuIcerigi::durumDegisti);
        co_return;
    }
    suruyor = bekleniyor = false;
    ilerlemeyiGoster();
    if (hata) {
        if (!geldi || isteyen != Isteyen::ekran)
            hataSoyle(hata);
    } else {
        geldi = true;
        soyle({}, nullptr);
        icerik->show();
    }
    if (saat.interval())
        saat.start();
    emit durumDegisti();
}

Gorev<> SunucuIcerigi::degistir(std::function<Gorev<QString>()> is)
{
    if (std::exchange(degisiyor, true))
        co_return;
    emit durumDegisti();
    if (const auto basari = co_await yaz(this, is); basari && !basari->isEmpty())
        bildir(this, *basari);
    degisiyor = false;
    co_await yukle();
}

void SunucuIcerigi::yokla(std::chrono::milliseconds ara, std::function<bool()> yeniBosta)
{
    bosta = std::move(yeniBosta);
    saat.setInterval(ara);
    if (sonNo && !suruyor)
        saat.start();
}
void SunucuIcerigi::yoklamaZamani()
{
    if (!isVisible())
        return; // it goes on when it is shown
    if (bosta && !bosta())
        saat.start();
    else
        (void)sor(Isteyen::saat);
}
void SunucuIcerigi::showEvent(QShowEvent *)
{
    if (!sonNo)
        (void)yukle();
    else if (saat.interval() && !saat.isActive() && !suruyor)
        yoklamaZamani();
}

// ---------------------------------------------------------------- what is said
void SunucuIcerigi::hataSoyle(const std::exception_ptr &hata)
{
    QString neden = hataMetni(hata);
    bool yanitsiz = false;
    try {
        std::rethrow_exception(hata);
    } catch (const ApiHatasi &h) {
        yanitsiz = h.yanitsiz();
    } catch (...) {
    }
    if (yanitsiz && !soru.baglantiMetni.isEmpty())
        neden = soru.baglantiMetni;
    if (!soru.hatadaKalir)
        birak();
    if (soylenen && soylenenMetin == neden)
        return; // the user may just be about to press its button
    auto *tekrar = new AracDugmesi("Tekrar dene", "yenile");
    connect(tekrar, &QAbstractButton::clicked, this, [this] { (void)yukle(); });
    if (geldi) {
        const UyariBicimi guncelDegil{.ikon = "bulut_yok",
                                      .vurgu = yanitsiz ? "İnternet bağlantısı yok:" : "Güncellenemedi:",
                                      .aciklama = yanitsiz ? "Gösterilenler güncel olmayabilir." : neden};
        const int kenar = kabukTuru(this) == KabukTuru::Mobil ? 14 : 0;
        auto *yer = new QWidget;
        yer->setLayout(pay(satir({new UyariSeridi(guncelDegil, tekrar)}), kenar, 0, kenar, 10));
        return soyle(neden, yer);
    }
    const QString baslik = yanitsiz ? "İnternet bağlantısı gerekli" : "Yüklenemedi";
    soyle(neden, new BosDurum({soru.hataBasligi.isEmpty() ? baslik : soru.hataBasligi, neden, "bulut_yok"}, tekrar));
}

void SunucuIcerigi::soyle(const QString &metin, QWidget *yeni)
{
    if (soylenen) {
        soylenen->hide();
        soylenen->deleteLater(); // its own button may have brought us here
    }
    soylenen = yeni;
    soylenenMetin = metin;
    if (yeni)
        static_cast<QBoxLayout *>(layout())->insertWidget(1, yeni, geldi ? 0 : 1);
}
