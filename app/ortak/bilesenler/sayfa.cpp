/*
 * Supplies the parts a screen is put together from: title bar, tool row, body, empty state, lines
 * of label and value, and keyboard shortcuts. The widgets do their work in their constructors,
 * which nest layouts and choose margins by KabukTuru where it matters. KisayolKapsami ties
 * shortcuts to one screen; as they fire only while the focus is inside it, it also brings the
 * focus there when the screen is shown.
 */
#include "sayfa.h"

#include "katman.h"
#include "tablo_gorunumu.h"
#include "yardim_video.h"

SayfaBasligi::SayfaBasligi(const Ekran &ekran, const BaslikBicimi &bicim, const QList<Oge> &eylemler)
{
    for (const Oge &o : eylemler)
        if (auto *dugme = qobject_cast<QAbstractButton *>(o.widget))
            connect(dugme, &QAbstractButton::pressed, &ekran, [&ekran] {
                for (auto *tablo : ekran.findChildren<TabloGorunumu *>())
                    tablo->seciliyiGoster();
            });
    auto *video = new YardimVideoDugmesi(ekran);
    // This branch shows no title and leaves altBaslik unset, hence the test in altBaslikVer.
    if (ekran.kabuk == KabukTuru::Mobil) {
        auto *l = new Akis({}, 6, 8, Qt::AlignTop);
        for (const Oge &o : eylemler)
            l->ekle(o);
        l->ekle(video);
        setLayout(pay(l, 14, 12, 14, 6));
        setMinimumHeight(8);
        return;
    }
    auto *baslik = new Yazi(bicim.baslik, yaziTipi(18, QFont::Bold));
    altBaslik = new Yazi(bicim.altBaslik, yaziTipi(12), R::ikincil);
    if (bicim.altBaslik.isEmpty())
        altBaslik->hide();
    auto *l = new Akis({satir({new IkonKare(bicim.ikon, bicim.renk, 36, 18), bosluk(12),
                               sutun({esnek(), baslik, altBaslik, esnek()}, 1), bosluk(14)})},
                       6, 8);
    l->setProperty("ilkininYaninda", true); // the buttons beside the title
    for (const Oge &o : eylemler)
        l->ekle(o);
    l->ekle(video);
    setLayout(pay(l, 18, 14, 18, 10));
}
void SayfaBasligi::altBaslikVer(const QString &metin)
{
    if (!altBaslik)
        return;
    // Measured before setText, so a shorter text keeps the width of the one it replaces.
    altBaslik->setMinimumWidth(altBaslik->sizeHint().width()); // the buttons after it stay where they are
    altBaslik->setText(metin);
}

AracSatiri::AracSatiri(KabukTuru kabuk, Ogeler ogeler)
{
    setLayout(pay(new Akis(ogeler, 8, 8), kabuk == KabukTuru::Mobil ? 14 : 18, 0, 18, 10));
}

ListeGovdesi::ListeGovdesi(KabukTuru kabuk, QWidget *govde)
{
    const int kenar = kabuk == KabukTuru::Mobil ? 0 : 18; // cards bring their own space
    setLayout(pay(satir({esnek(govde)}), kenar, 0, kenar, kenar));
}

BosDurum::BosDurum(const BosBicimi &bicim, QWidget *eylem)
{
    auto *kare = new Cizim({56, 56}, [ikon = bicim.ikon](QPainter &p, const QRectF &r) {
        yuvarlak(p, r, 14, R::acikPanel, R::menuKenar);
        ikonCiz(p, ikon, r.center() - QPointF(13, 13), 26, R::ikincil);
    });
    auto *baslik = (new Yazi(bicim.baslik, yaziTipi(15, QFont::Bold)))->sarili();
    baslik->setAlignment(Qt::AlignCenter);
    auto *l = sutun({esnek(), hizali(kare, Qt::AlignHCenter), bosluk(14), baslik});
    if (!bicim.aciklama.isEmpty()) {
        auto *aciklama = (new Yazi(bicim.aciklama, yaziTipi(13), R::ikincil))->sarili();
        aciklama->setAlignment(Qt::AlignCenter);
        aciklama->setMaximumWidth(420);
        l->addSpacing(6);
        // The large factor gives the text nearly all the width until it reaches its 420; beyond
        // that the two sides share the rest.
        l->addLayout(satir({esnek(), esnek(aciklama, 1000), esnek()}));
    }
    if (eylem) {
        l->addSpacing(16);
        l->addWidget(eylem, 0, Qt::AlignHCenter);
    }
    l->addStretch(1);
    setLayout(pay(l, 32));
}

BilgiSatiri::BilgiSatiri(const QString &etiket, const QString &metin, const BilgiBicimi &b)
{
    const double boy = b.kalin ? 14.5 : 13;
    const QFont::Weight agirlik = b.kalin ? QFont::Bold : QFont::DemiBold;
    auto *deger = new Yazi(metin, b.sayisal ? rakamTipi(boy, agirlik) : yaziTipi(boy, agirlik), b.renk);
    deger->secilebilir()->sarili();
    deger->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    deger->setMinimumWidth(80); // however long its words are
    auto *ad = new Yazi(etiket, yaziTipi(13, b.kalin ? QFont::Bold : QFont::Normal), R::etiket, true);
    setLayout(pay(satir({ad, esnek(deger)}, 12), 0, 4, 0, 4));
}

// ---------------------------------------------------------------- keys
KisayolKapsami::Eylem::Eylem(QAbstractButton *dugme)
    : islev([dugme = QPointer(dugme)] {
        // The QPointer is null once the button has been destroyed. click does nothing on a
        // disabled button, so the shortcut is off whenever the button is.
        if (dugme)
            dugme->click();
    })
{
}

static bool yaziliyor()
{
    QWidget *odak = QApplication::focusWidget();
    // With no focus widget the casts give null, which counts as not typing.
    return qobject_cast<QLineEdit *>(odak) || qobject_cast<QPlainTextEdit *>(odak) || qobject_cast<QTextEdit *>(odak);
}

KisayolKapsami::KisayolKapsami(QWidget *ekran, const Kisayollar &kisayollar)
    : QObject(ekran)
    , ekran(ekran)
    , odak(new OdakYeri(ekran))
{
    for (const auto &[tus, eylem] : kisayollar) {
        const QKeySequence sira(tus);
        const bool silme = sira == QKeySequence(Qt::Key_Delete);
        auto *kisayol = new QShortcut(sira, ekran);
        if (silme && QOperatingSystemVersion::currentType() == QOperatingSystemVersion::MacOS)
            kisayol->setKeys({sira, Qt::Key_Backspace}); // so the key "delete" reports itself there
        // Fires only while the focus is on the screen or in one of its children, so screens can
        // use the same keys side by side.
        kisayol->setContext(Qt::WidgetWithChildrenShortcut);
        kisayol->setAutoRepeat(false);
        connect(kisayol, &QShortcut::activated, this, [this, islev = eylem.islev, silme] {
            const bool secilmekte = QApplication::activePopupWidget(); // what is marked in a list isn't chosen yet
            // Nothing runs while a popup or a Katman is open. Deleting also waits while someone
            // types, as the key then erases letters; the other shortcuts work even from a text
            // field.
            if (!secilmekte && !Katman::acikMi(this->ekran) && !(silme && yaziliyor()))
                islev();
        });
    }
    // Lets a click on an empty place bring the focus, and with it the shortcuts, back to the
    // screen; a policy set elsewhere is kept.
    if (ekran->focusPolicy() == Qt::NoFocus)
        ekran->setFocusPolicy(Qt::ClickFocus);
    ekran->installEventFilter(this);
}
bool KisayolKapsami::eventFilter(QObject *, QEvent *e)
{
    // The focus is left alone if a Katman is open or it is already inside the screen. The result
    // is false on every path, so the screen still gets its events.
    if (e->type() != QEvent::Show || Katman::acikMi(ekran) || ekran->isAncestorOf(QApplication::focusWidget()))
        return false;
    if (ekran->focusProxy())
        ekran->setFocus();
    else
        odak->ver();
    return false;
}
