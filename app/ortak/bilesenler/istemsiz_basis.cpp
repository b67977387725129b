#include "istemsiz_basis.h"

#include "cift_dokunus.h"
#include "form.h"
#include "kabuk_turu.h"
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

static constexpr const char *satiri = "basilanSatir";
void ayriBasilir(QWidget *satir) { satir->setProperty(satiri, true); }

// The row, the screen, the dialog, the page over the shell, the pop-up or the window that lies there.
static QWidget *ustteki(const QPoint &yer)
{
    QWidget *w = QApplication::widgetAt(yer);
    while (w && !w->isWindow() && !w->property(satiri).isValid() && !dynamic_cast<Ekran *>(w) &&
           !qobject_cast<Katman *>(w) && !dynamic_cast<KatmanYeri *>(w))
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
        // An accepted override keeps the key from the shortcuts of a page, which get it before any widget.
        if (e->type() == QEvent::KeyPress || e->type() == QEvent::ShortcutOverride) {
            const auto *tus = static_cast<QKeyEvent *>(e);
            const bool yutulur = o->isWidgetType() &&
                                 (basiliKalan(o, tus, tekrarMi(tus)) || ikinciKayit(static_cast<QWidget *>(o), tus));
            if (yutulur)
                e->accept();
            return yutulur;
        }
        if (e->type() == QEvent::KeyRelease) {
            birakilan = static_cast<QKeyEvent *>(e)->key();
            birakilma = static_cast<QKeyEvent *>(e)->timestamp();
        }
        const bool ciftTik = e->type() == QEvent::MouseButtonDblClick;
        if (!ciftTik && e->type() != QEvent::MouseButtonPress)
            return false;
        if (o->isWidgetType())
            return CiftDokunus::korur(static_cast<QWidget *>(o));
        if (!ciftTik) // windows get the mouse first, and the second half of a double click before it is named so
            ikinci = ikinciDokunus(static_cast<QMouseEvent *>(e));
        return ikinci;
    }

private:
    // X11 sends a held key as releases and presses of one moment, and Qt misses some of them.
    bool tekrarMi(const QKeyEvent *e) const
    {
        return e->isAutoRepeat() || (e->timestamp() && e->key() == birakilan && e->timestamp() - birakilma < 5);
    }

    // F9 pressed twice: the first has saved a form, and the page below is not to be saved with it. After a choice the
    // same key goes on.
    bool ikinciKayit(const QWidget *w, const QKeyEvent *e)
    {
        if (e->key() < Qt::Key_F1 || e->key() > Qt::Key_F35)
            return false;
        if (e->timestamp() != kayitAni) { // else the same press, first as a shortcut and then as a key
            constexpr quint64 ciftBasis = 500;
            const bool kapandi = formda && (!form || form->isHidden());
            kayitYutulur = kapandi && e->key() == kaydeden && e->timestamp() - kayitAni < ciftBasis;
            kaydeden = e->key();
            kayitAni = e->timestamp();
            form = FormTemeli::kaydedilmemisVar(w) ? Katman::iceren(w) : nullptr;
            formda = form;
        }
        return kayitYutulur;
    }

    // Of a finger that tapped twice, or of a double click, on what has come up there since the first time.
    bool ikinciDokunus(const QMouseEvent *e)
    {
        constexpr int parmakEni = 40;
        const QPoint yer = e->globalPosition().toPoint();
        const bool ardindan = e->timestamp() - basilma < quint64(std::max(400, QApplication::doubleClickInterval())) &&
                              (yer - basilanYer).manhattanLength() < parmakEni;
        if (ardindan && ustteki(basilanYer) != basilan)
            return true;
        basilma = e->timestamp();
        basilanYer = yer;
        basilan = ustteki(yer);
        return false;
    }

    int birakilan = 0;
    quint64 birakilma = 0;
    int kaydeden = 0;
    quint64 kayitAni = 0;
    bool kayitYutulur = false;
    bool formda = false;
    QPointer<Katman> form;
    quint64 basilma = 0;
    QPoint basilanYer;
    QPointer<QWidget> basilan;
    bool ikinci = false;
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
