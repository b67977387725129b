#include "ilk_tik.h"

#include "temel.h"

#include <QApplication>
#include <QLineEdit>
#include <QMouseEvent>
#include <QValidator>

namespace {
class IlkTik : public QObject {
public:
    explicit IlkTik(QLineEdit *kutu) : QObject(kutu), kutu(kutu)
    {
        kutu->installEventFilter(this);
        connect(kutu, &QLineEdit::selectionChanged, this, [this, kutu] {
            bekleniyor |= kutu->selectedText() == kutu->text(); // the screen waits for another word there
        });
    }

protected:
    bool eventFilter(QObject *, QEvent *e) override
    {
        bool cekildi = false; // over a part of the text, which is selected then
        switch (e->type()) {
        case QEvent::FocusIn: {
            const Qt::FocusReason neden = static_cast<QFocusEvent *>(e)->reason();
            bekleniyor |= neden != Qt::PopupFocusReason && neden != Qt::ActiveWindowFocusReason;
            break;
        }
        case QEvent::KeyPress: // somebody is at work in it
            if (girmez(static_cast<QKeyEvent *>(e)))
                return true;
            bekleniyor = false;
            break;
        case QEvent::MouseButtonDblClick: // selects a word, which for Qt ends at a comma: 5 on the end of 12,00 is 12,5
            bekleniyor |= !kutu->text().contains(' ');
            break;
        case QEvent::MouseButtonRelease: {
            const auto *fare = static_cast<QMouseEvent *>(e);
            const QPointF yol = fare->globalPosition() - fare->points().first().globalPressPosition();
            cekildi = kutu->hasSelectedText() && yol.manhattanLength() >= QApplication::startDragDistance();
            [[fallthrough]];
        }
        case QEvent::ContextMenu: // the press has put the cursor somewhere
            if (bekleniyor && !cekildi)
                kutu->selectAll();
            bekleniyor = false;
            break;
        default:
            break;
        }
        return false;
    }

private:
    // A letter that has no place in an amount would still take that of the amount, when it is selected.
    bool girmez(const QKeyEvent *tus) const
    {
        if (!kutu->validator() || !(harfYazar(tus) || tus->text() == " "))
            return false;
        QString yazi = tus->text();
        int imlec = 0;
        kutu->validator()->validate(yazi, imlec);
        return yazi.isEmpty();
    }

    QLineEdit *const kutu;
    bool bekleniyor = true;
};
} // namespace

void ilkTiktaSec(QLineEdit *kutu) { new IlkTik(kutu); }
