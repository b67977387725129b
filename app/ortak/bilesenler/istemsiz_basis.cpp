#include "istemsiz_basis.h"

#include "katman.h"

#include <QtWidgets>

// Enter and Space are text as well, where someone writes several lines or words.
static bool yazilir(QObject *o, int tus)
{
    const bool satirlar = qobject_cast<QPlainTextEdit *>(o) || qobject_cast<QTextEdit *>(o);
    return satirlar || (tus == Qt::Key_Space && qobject_cast<QLineEdit *>(o));
}

static bool basiliKalan(QObject *o, const QKeyEvent *e, bool tekrar)
{
    static const QSet<int> basanlar{Qt::Key_Return, Qt::Key_Enter, Qt::Key_Space, Qt::Key_Escape, Qt::Key_Back};
    const bool basar = basanlar.contains(e->key()) || (e->key() >= Qt::Key_F1 && e->key() <= Qt::Key_F35);
    return tekrar && basar && !yazilir(o, e->key());
}

// The dialog, the page over the shell, the pop-up or the window that lies there.
static QWidget *ustteki(const QMouseEvent *e)
{
    QWidget *w = QApplication::widgetAt(e->globalPosition().toPoint());
    while (w && !w->isWindow() && !qobject_cast<Katman *>(w) && !dynamic_cast<KatmanYeri *>(w))
        w = w->parentWidget();
    return w;
}

namespace {
class Suzgec : public QObject {
public:
    using QObject::QObject;

protected:
    bool eventFilter(QObject *o, QEvent *e) override
    {
        if (e->type() == QEvent::KeyPress)
            return o->isWidgetType() &&
                   basiliKalan(o, static_cast<QKeyEvent *>(e), tekrarMi(static_cast<QKeyEvent *>(e)));
        if (e->type() == QEvent::KeyRelease) {
            birakilan = static_cast<QKeyEvent *>(e)->key();
            birakilma = static_cast<QKeyEvent *>(e)->timestamp();
        }
        if (!o->isWindowType()) // windows get the mouse first
            return false;
        if (e->type() == QEvent::MouseButtonPress) { // comes for the second half too, before it is named so
            ilk = std::exchange(son, ustteki(static_cast<QMouseEvent *>(e)));
            return false;
        }
        return e->type() == QEvent::MouseButtonDblClick && ilk != ustteki(static_cast<QMouseEvent *>(e));
    }

private:
    // X11 sends a held key as releases and presses of one moment, and Qt misses some of them.
    bool tekrarMi(const QKeyEvent *e) const
    {
        return e->isAutoRepeat() || (e->timestamp() && e->key() == birakilan && e->timestamp() - birakilma < 5);
    }

    int birakilan = 0;
    quint64 birakilma = 0;
    QPointer<QWidget> ilk;
    QPointer<QWidget> son;
};
} // namespace

void istemsizBasislariSuz(QApplication &uygulama) { uygulama.installEventFilter(new Suzgec(&uygulama)); }

qint64 basisAni(const QKeyEvent *e)
{
    static const QElapsedTimer saat = [] {
        QElapsedTimer s;
        s.start();
        return s;
    }();
    return e->timestamp() ? qint64(e->timestamp()) : saat.elapsed(); // the program's own events have no time
}

bool okuyucununTusu(const QKeyEvent *e)
{
    static qint64 sonHarf = -okuyucuAraligi;
    const qint64 gecen = basisAni(e) - sonHarf;
    if (harfYazar(e))
        sonHarf = basisAni(e);
    return gecen >= 0 && gecen < okuyucuAraligi;
}
