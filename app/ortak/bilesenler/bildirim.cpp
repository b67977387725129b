#include "bildirim.h"

#include "cekirdek/hatalar.h"
#include "dokunmatik.h"
#include "form.h"
#include "kabuk_turu.h"
#include "katman.h"

#include <QPromise>

namespace {

bool parmaklik(const QWidget *w) // see parmakBoyuVer
{
    while (w && !w->property("parmak").toBool())
        w = w->parentWidget();
    return w;
}

// The widget is larger than the coloured box by the reach of its shadow.
class Bildirim : public QWidget {
public:
    Bildirim(QWidget *pencere, const QString &mesaj, RozetTuru tur)
        : QWidget(pencere)
    {
        const bool sorun = tur == RozetTuru::uyari || tur == RozetTuru::hata;
        zemin = tur == RozetTuru::uyari ? R::c(0xEA580C) : sorun ? R::hata : R::c(0x14532D);
        auto *simge = new VIkon(sorun ? "uyari" : "tamam", Qt::white, 16);
        auto *yazi = (new Yazi(mesaj, yaziTipi(13, QFont::Medium), Qt::white))->sarili();
        setLayout(pay(satir({hizali(simge, Qt::AlignVCenter), bosluk(10), esnek(yazi)}), 16 + tasma, 14 + tasma,
                      16 + tasma, 14 + tasma));
        setAttribute(Qt::WA_TransparentForMouseEvents);
        setAccessibleName(mesaj);
        pencere->installEventFilter(this);
        dugmeleriBul();
        yerlestir();
        show();
        raise();
        QTimer::singleShot(tur == RozetTuru::hata ? 6000 : 3000, this, &QObject::deleteLater);
        QAccessibleEvent duyuru(this, QAccessible::Alert);
        QAccessible::updateAccessibility(&duyuru);
    }

protected:
    bool eventFilter(QObject *o, QEvent *e) override
    {
        if (o == dugmeler && e->type() == QEvent::Hide)
            dugmeleriBul();
        if (e->type() == QEvent::Resize || e->type() == QEvent::Hide)
            yerlestir();
        return false;
    }
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        const QRectF kutu = QRectF(rect()).adjusted(tasma, tasma, -tasma, -tasma);
        golge(p, kutu, 8, 22, 6, QColor(8, 18, 36, 110));
        yuvarlak(p, kutu, 8, zemin);
    }

private:
    // A form that closes with the message leaves the one below it open.
    void dugmeleriBul()
    {
        dugmeler = FormTemeli::dugmeSatiri(parentWidget());
        if (dugmeler)
            dugmeler->installEventFilter(this);
    }

    // Above the bar at the window's foot, and above the buttons of the open form, which are needed next. The pages for
    // fingers have their keys and the way to pay there, so it stands at the top of them.
    void yerlestir()
    {
        const QSize pencere = parentWidget()->size();
        const int genislik = std::min(460, pencere.width() - 24) + 2 * tasma;
        setFixedSize(genislik, layout()->totalHeightForWidth(genislik));
        int alt = pencere.height() - (telefonDuzeni(pencere) ? 90 : 46);
        if (dugmeler && dugmeler->isVisible()) {
            const int ust = dugmeler->mapTo(parentWidget(), QPoint()).y();
            const int boy = height() - 2 * tasma;
            if (alt > ust && alt - boy < ust + dugmeler->height())
                alt = ust - 8;
        }
        if (parmaklik(parentWidget()->childAt(pencere.width() / 2, alt - height() / 2 + tasma)))
            alt = 8 + height() - 2 * tasma;
        move((pencere.width() - genislik) / 2, alt - height() + tasma);
    }

    static constexpr int tasma = 28;
    QPointer<QWidget> dugmeler; // of the form on top
    QColor zemin;
};

} // namespace

void bildir(const QWidget *baglam, const QString &mesaj, RozetTuru tur)
{
    static QPointer<Bildirim> acik;
    delete acik;
    if (!mesaj.isNull()) // that only takes the old one away
        acik = new Bildirim(baglam->window(), mesaj, tur);
}

void hataGoster(const QWidget *baglam, const std::exception_ptr &hata)
{
    QString metin = hataMetni(hata);
    if (const qsizetype yer = metin.indexOf("Exception: "); yer >= 0)
        metin.remove(yer, 11);
    bildir(baglam, metin, RozetTuru::hata);
}

YazarkenAcik::YazarkenAcik(QWidget *pencere) : pencere(pencere)
{
    pencere->installEventFilter(this);
    QWidget *yer = pencere->focusWidget() ? pencere->focusWidget() : pencere; // in the page that is saved
    const auto say = [yer](int fark) {
        yer->setProperty("yazilan", yer->property("yazilan").toInt() + fark); // see islerBirakilir
    };
    say(1);
    connect(this, &QObject::destroyed, yer, [say] { say(-1); });
}
void YazarkenAcik::bitti()
{
    if (kapatildi && pencere)
        QTimer::singleShot(0, pencere, &QWidget::close); // when the form has gone that was saved
}
bool YazarkenAcik::eventFilter(QObject *, QEvent *e)
{
    if (e->type() != QEvent::Close)
        return false;
    kapatildi = true;
    e->ignore();
    bildir(pencere, "Kayıt sürüyor; pencere bitince kapanır.", RozetTuru::uyari);
    return true;
}

static QFuture<bool> sor(QWidget *baglam, const QString &baslik, const QString &onayMetni, const QString &soru,
                         bool tehlikeli, const QString &geriMetni)
{
    auto *vazgec = new AracDugmesi(geriMetni);
    auto *onay = new AracDugmesi(onayMetni, {}, tehlikeli ? DugmeTuru::yikici : DugmeTuru::birincil);
    auto *panel = new Cizim({}, [](QPainter &p, const QRectF &r) { yuvarlak(p, r, 10, R::yuzey); });
    auto *govde = sutun({
        (new Yazi(baslik, yaziTipi(16, QFont::Bold)))->sarili(),
        bosluk(10),
        esnek(new Kaydirma(sutun({(new Yazi(soru, yaziTipi(13), R::ikincil))->sarili()}))),
        bosluk(22),
        satir({esnek(), vazgec, onay}, 8),
    });
    panel->setLayout(pay(govde, 24, 22, 24, 20));
    panel->setAccessibleName(baslik + '\n' + soru);
    if (parmaklik(baglam))
        parmakBoyuVer(panel);
    auto *katman = new Katman(baglam, panel, {.enCokGenislik = 420, .yaricap = 10});
    (tehlikeli ? vazgec : onay)->setFocus(Qt::TabFocusReason); // Enter alone destroys nothing

    // Only the layer holds the promise: when the window goes, whoever waits is let go.
    const auto soz = std::make_shared<QPromise<bool>>();
    soz->start();
    const auto cevap = [katman, soz](bool c) {
        return [=] {
            if (katman->isHidden())
                return;
            soz->addResult(c);
            soz->finish();
            katman->kapat();
        };
    };
    QObject::connect(onay, &QAbstractButton::clicked, katman, cevap(true));
    QObject::connect(vazgec, &QAbstractButton::clicked, katman, cevap(false));
    QObject::connect(katman, &Katman::escBasildi, katman, cevap(false));
    QObject::connect(katman, &Katman::disariTiklandi, katman, cevap(false));
    return soz->future();
}

Gorev<bool> onayIste(QWidget *baglam, QString baslik, QString onayMetni, QString soru, bool tehlikeli,
                     QString geriMetni)
{
    co_return co_await sor(baglam, baslik, onayMetni, soru, tehlikeli, geriMetni);
}
