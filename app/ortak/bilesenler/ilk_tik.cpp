#include "ilk_tik.h"

#include <QApplication>
#include <QLineEdit>
#include <QMouseEvent>

namespace {
class IlkTik : public QObject {
public:
    explicit IlkTik(QLineEdit *kutu) : QObject(kutu), kutu(kutu) { kutu->installEventFilter(this); }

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
            bekleniyor = false;
            break;
        case QEvent::MouseButtonRelease: {
            const auto *fare = static_cast<QMouseEvent *>(e);
            const QPointF yol = fare->globalPosition() - fare->points().first().globalPressPosition();
            cekildi = kutu->hasSelectedText() && yol.manhattanLength() >= QApplication::startDragDistance();
            [[fallthrough]];
        }
        case QEvent::ContextMenu: // the press has put the cursor somewhere
            if (std::exchange(bekleniyor, false) && !cekildi)
                kutu->selectAll();
            break;
        default:
            break;
        }
        return false;
    }

private:
    QLineEdit *const kutu;
    bool bekleniyor = true;
};
} // namespace

void ilkTiktaSec(QLineEdit *kutu) { new IlkTik(kutu); }
