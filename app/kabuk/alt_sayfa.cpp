/*
 * Opens a panel at the foot of the window, inside a Katman. The general altSayfaAc sets a fixed
 * top part over a scrolling body; the list version builds its rows and hands them to it. The panel
 * handles dragging itself and closes through its kapat callback, which has to be set before the
 * first drag.
 */
#include "alt_sayfa.h"

#include "kabuk_parcalari.h"
#include "ortak/bilesenler/katman.h"

namespace {
// Dragging it makes it higher or lower, and closes it in the end.
class Sayfa : public Cizim {
public:
    Sayfa()
        : Cizim({}, [](QPainter &p, const QRectF &r) {
            yuvarlak(p, r.adjusted(0, 0, 0, 20), 18, R::yuzey); // its foot lies below the window
            yuvarlak(p, {r.center().x() - 20, 8, 40, 4}, 2, R::menuKenar);
        })
    {
    }
    std::function<void()> kapat;

protected:
    void mousePressEvent(QMouseEvent *e) override
    {
        tutulan = e->position().y();
        ilkBoy = height();
    }
    void mouseReleaseEvent(QMouseEvent *) override { ilkBoy = 0; }
    void mouseMoveEvent(QMouseEvent *e) override
    {
        if (!ilkBoy) // pressed on an entry
            return;
        const int tam = parentWidget()->height();
        // The pointer is measured from the panel's top edge, which moves along, so the grip stays
        // under the finger: 400 high, pressed at 10 and now at 40, it becomes 370. It grows no
        // higher than the window or its content's size hint.
        const int boy = std::min(qRound(height() + tutulan - e->position().y()), std::min(tam, sizeHint().height()));
        // With a window 800 high and a panel 300 high when pressed, it closes below min(200, 150)
        // = 150.
        if (boy < std::min(tam / 4, ilkBoy / 2))
            return kapat();
        setGeometry(x(), tam - boy, width(), boy);
        parentWidget()->update(); // its shadow
    }

private:
    double tutulan = 0;
    int ilkBoy = 0; // while it is dragged
};
} // namespace

static BoyaliDugme *satirDugmesi(const AltSayfaSatiri &s)
{
    return new BoyaliDugme(
        s.ad, {0, 52},
        [=](QPainter &p, const QRectF &r, bool uzerinde) {
            if (uzerinde)
                yuvarlak(p, r, 9, R::uzeri);
            ikonKareCiz(p, {10, 9, 34, 34}, s.ikon, s.renk, 17);
            // With a second line the name takes 8 to 28 and the other text 28 to 44; alone, the
            // name is given the full 52.
            const bool ikili = !s.altMetin.isEmpty();
            yaz(p, {58, ikili ? 8. : 0.}, ikili ? 20 : 52, s.ad, yaziTipi(14, QFont::Medium), R::metin,
                r.width() - 100);
            yaz(p, {58, 28}, 16, s.altMetin, yaziTipi(12), R::ikincil, r.width() - 100);
            ikonCiz(p, "sag", {r.right() - 26, 18}, 16, R::ipucu);
        },
        R::marka);
}

Katman *altSayfaAc(QWidget *kimden, QLayout *ust, QLayout *govde)
{
    auto *kaydirma = new Kaydirma(govde);
    cubuguUsteAl(kaydirma);
    auto *panel = new Sayfa;
    panel->setLayout(pay(sutun({ust, esnek(kaydirma)}), 14, 26, 14, 14));
    auto *katman = new Katman(kimden, panel, {.enCokGenislik = 640, .yaricap = 18, .yer = Katman::Yer::altta});
    panel->kapat = [katman] { katman->kapat(); };
    QObject::connect(katman, &Katman::escBasildi, katman, &Katman::kapat);
    QObject::connect(katman, &Katman::disariTiklandi, katman, &Katman::kapat);
    return katman;
}

void altSayfaAc(QWidget *kimden, const QString &baslik, const QList<AltSayfaSatiri> &satirlar, const QString &bosMetni)
{
    auto *liste = sutun({});
    QList<BoyaliDugme *> dugmeler;
    for (const AltSayfaSatiri &s : satirlar) {
        dugmeler << satirDugmesi(s);
        liste->addWidget(dugmeler.last());
    }
    if (satirlar.isEmpty())
        liste->addWidget(new Yazi(bosMetni, yaziTipi(13.5), R::ikincil));

    Katman *katman = altSayfaAc(
        kimden, sutun({pay(satir({new Yazi(baslik, yaziTipi(17, QFont::Bold)), esnek()}), 10, 0, 0, 8)}), liste);
    // Button and row share an index, so both lists must keep the same order. The action is copied
    // into the handler, because the caller's list need not live until the click.
    for (qsizetype i = 0; i < dugmeler.size(); ++i)
        QObject::connect(dugmeler[i], &QAbstractButton::clicked, katman, [katman, ac = satirlar[i].ac] {
            katman->kapat();
            ac();
        });
    if (!dugmeler.isEmpty())
        dugmeler.first()->setFocus();
}
