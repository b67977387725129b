#include "barkod_okuyucu.h"

#include "istemsiz_basis.h"

#include <QApplication>
#include <QWidget>

BarkodOkuyucu::BarkodOkuyucu(QWidget *yer) : QObject(yer), yer(yer)
{
    bekleme.setSingleShot(true);
    connect(&bekleme, &QTimer::timeout, this, [this] {
        if (bekleme.interval())
            bekleme.start(0); // after a busy moment the next keys may lie ready: they come before this
        else
            birak();
    });
    qApp->installEventFilter(this); // the keys go to whatever has the cursor, a list that popped up too
}

// A key that only says which letter the next one is: "@" takes one more than "2" does.
static bool harfSecen(const QKeyEvent &tus)
{
    static const QSet<int> secenler{Qt::Key_Shift, Qt::Key_CapsLock, Qt::Key_AltGr, Qt::Key_Alt};
    return secenler.contains(tus.key());
}

bool BarkodOkuyucu::icinde(const QObject *o) const
{
    while (o && o != yer)
        o = o->parent();
    return o;
}

bool BarkodOkuyucu::eventFilter(QObject *o, QEvent *e)
{
    if (birakiyor)
        return false;
    switch (e->type()) {
    case QEvent::KeyPress:
        return o->isWidgetType() && icinde(o) && basildi(*static_cast<QKeyEvent *>(e));
    case QEvent::ShortcutOverride: // what was typed before F9 belongs to what is saved
        if (const auto *tus = static_cast<QKeyEvent *>(e);
            !harfSecen(*tus) && (tus->text().isEmpty() || tus->modifiers() & Qt::ControlModifier))
            birak();
        return false;
    case QEvent::KeyRelease: // never before its press
        if (bekleyenler.empty() || !o->isWidgetType() || !icinde(o))
            return false;
        beklet(*static_cast<QKeyEvent *>(e));
        return true;
    case QEvent::FocusAboutToChange: {
        // Other reasons don't count: a list that builds its lines anew, or a window that closes, may move the cursor in
        // the middle of a code.
        const Qt::FocusReason neden = static_cast<QFocusEvent *>(e)->reason();
        if (neden == Qt::MouseFocusReason || neden == Qt::OtherFocusReason)
            birak();
        return false;
    }
    case QEvent::MouseButtonPress:
    case QEvent::TouchBegin:
        birak();
        return false;
    default:
        return false;
    }
}

bool BarkodOkuyucu::basildi(const QKeyEvent &tus)
{
    if (harfSecen(tus))
        return false;
    const qint64 an = basisAni(&tus);
    if (an < sonTus || an - sonTus > durak())
        birak();
    if (kod.isEmpty())
        ilkTus = an;
    sonTus = an;

    const bool son = tus.key() == Qt::Key_Return || tus.key() == Qt::Key_Enter;
    if (son && kod.size() >= enAzKarakter) {
        bekleme.stop();
        bekleyenler.clear();
        emit okundu(std::exchange(kod, {}));
        return true;
    }
    const QString yazi = tus.text();
    const bool kodda = !yazi.isEmpty() && yazi.front().isPrint() && (!yazi.front().isSpace() || !kod.isEmpty()) &&
                       !(tus.modifiers() & (Qt::ControlModifier | Qt::MetaModifier));
    // A key begins to repeat long after a code has ended; two equal digits in one moment only look like it.
    const bool basiliTutuluyor = tus.isAutoRepeat() && kod.isEmpty();
    if (!kodda || basiliTutuluyor) {
        birak();
        return false;
    }
    kod += yazi;
    beklet(tus);
    bekleme.start(durak());
    return true;
}

int BarkodOkuyucu::durak() const
{
    return int(std::clamp<qint64>(enCokAra * kod.size() - (sonTus - ilkTus), 0, enCokDurak));
}

void BarkodOkuyucu::beklet(const QKeyEvent &tus) { bekleyenler.emplace_back(tus.clone()); }

void BarkodOkuyucu::birak()
{
    bekleme.stop();
    kod.clear();
    birakiyor = true;
    for (const auto &tus : std::exchange(bekleyenler, {}))
        if (QWidget *odak = QApplication::focusWidget())
            QCoreApplication::sendEvent(odak, tus.get());
    birakiyor = false;
}
