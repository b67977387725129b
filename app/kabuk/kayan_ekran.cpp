/*
 * Slides a phone screen up under the top edge of its holder, by gizli pixels. A filter on the
 * whole application sees wheel, key and focus events before the widgets do and turns them into a
 * new offset. Only yerlestir sets that offset. The rows are looked up anew by liste each time, so
 * the screen may rebuild itself in between.
 */
#include "kayan_ekran.h"

#include "ortak/bilesenler/sayfa.h"

KayanEkran::KayanEkran(QWidget *ekran) : ekran(ekran)
{
    ekran->setParent(this);
    qApp->installEventFilter(this); // before the rows scroll
}

// The rows of the screen, or all that scrolls there. What works without a header, such as the till, stays as it is.
KayanEkran::Liste KayanEkran::liste() const
{
    Liste bulunan;
    const auto baslik = [](QWidget *w) { return dynamic_cast<SayfaBasligi *>(w); };
    if (std::ranges::none_of(ekran->findChildren<QWidget *>(), baslik))
        return bulunan;
    for (QScrollBar *cubuk : ekran->findChildren<QScrollBar *>()) {
        QWidget *alan = cubuk->parentWidget();
        if (auto *kaydirma = qobject_cast<QAbstractScrollArea *>(alan->parentWidget()))
            alan = kaydirma; // which keeps its bars in a widget of their own
        // A page beats a table inside it, whichever is found first; of two side by side, the
        // taller one wins.
        const bool buyuk = !bulunan.alan || alan->isAncestorOf(bulunan.alan) ||
                           (!bulunan.alan->isAncestorOf(alan) && alan->height() > bulunan.alan->height());
        if (cubuk->orientation() == Qt::Vertical && alan->isVisible() && buyuk)
            bulunan = {alan, cubuk, alan->mapTo(ekran, QPoint()).y()};
    }
    return bulunan;
}

void KayanEkran::yerlestir(int yeniGizli)
{
    gizli = yeniGizli;
    // With a holder 600 high and 150 hidden, the screen is 750 high from -150, so its foot stays
    // in place and the rows gain the 150.
    ekran->setGeometry(0, -gizli, width(), height() + gizli);
    // Without a list ust is 0, which brings the whole head back.
    if (gizli)
        if (const int ust = liste().ust; gizli > ust) // there is less above the rows by now
            yerlestir(ust);
}

bool KayanEkran::kaydir(const QObject *uzerinde, int px)
{
    const auto [alan, cubuk, ust] = liste();
    if (!alan || (uzerinde != ekran && uzerinde != alan && uzerinde->parent() != alan))
        return false;
    // With 40 of 150 hidden, 120 down stops at 150 and 120 up at 0. If nothing moves, false lets
    // the rows scroll.
    const int yeni = std::clamp(gizli + px, 0, ust);
    if (yeni == gizli || (px > 0 && cubuk->value() == cubuk->maximum())) // all rows are in view
        return false;
    yerlestir(yeni);
    return true;
}

bool KayanEkran::event(QEvent *e)
{
    if (e->type() == QEvent::LayoutRequest)
        yerlestir(gizli);
    return QWidget::event(e);
}

bool KayanEkran::eventFilter(QObject *o, QEvent *e)
{
    const bool tekerlek = e->type() == QEvent::Wheel;
    const bool klavye = gizli && (e->type() == QEvent::KeyPress || e->type() == QEvent::FocusIn);
    if (!(tekerlek || klavye) || !o->isWidgetType())
        return false;
    const auto *w = static_cast<QWidget *>(o);
    if (w != ekran && !ekran->isAncestorOf(w))
        return false;
    if (tekerlek) {
        const auto *t = static_cast<QWheelEvent *>(e);
        // A plain wheel has no pixelDelta; its usual notch of 120 then counts as 120 pixels.
        const QPoint adim = t->pixelDelta().isNull() ? t->angleDelta() : t->pixelDelta();
        return std::abs(adim.y()) > std::abs(adim.x()) && kaydir(o, -adim.y());
    }
    // In the screen's own coordinates, the first gizli pixels are out of view. With 100 hidden and
    // rows from 150, focus on a button at 60 brings the head back, while one at 110 changes
    // nothing.
    const QRect yer(w->mapTo(ekran, QPoint()), w->size());
    if (yer.top() < gizli && yer.bottom() < liste().ust)
        yerlestir(0);
    return false;
}
