/*
 * Paints a sheet of six weeks and lets one day be picked from it by mouse, wheel or key. The month
 * on show is not stored: it follows from `imlec`, so a step to another day and a step to another
 * month are the same thing. Such steps go through git(), which keeps the day in range and
 * repaints, and a choice goes through sec(), which emits the day and then closes the sheet.
 * Closing also deletes it, so a sheet serves for one opening.
 */
#include "takvim.h"

Takvim::Takvim(QDate secili)
    : QWidget(nullptr, Qt::Popup | Qt::FramelessWindowHint | Qt::NoDropShadowWindowHint)
    , imlec(std::clamp(secili.isValid() ? secili : QDate::currentDate(), ilkGun, sonGun))
{
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_DeleteOnClose);
    // 276 by 286 pixels: seven columns of 36 between margins of 12, then 44 for the title, 26 for
    // the day names, six rows of 34 and 12 below. kutu() and paintEvent() count on the same
    // figures.
    setFixedSize(7 * 36 + 24, 44 + 26 + 6 * 34 + 12);
    setMouseTracking(true);
    setAccessibleName("Takvim");
}
void Takvim::ac(const QWidget *alan)
{
    const QRect ekran = alan->screen()->availableGeometry();
    QPoint yer = alan->mapToGlobal(QPoint(0, alan->height() + 4));
    if (yer.y() + height() > ekran.bottom())
        yer = alan->mapToGlobal(QPoint(0, -height() - 4));
    // On a screen narrower than the sheet the upper bound would fall below the lower one, which
    // std::clamp doesn't allow; the inner max prevents that.
    yer.setX(std::clamp(yer.x(), ekran.left(), std::max(ekran.left(), ekran.right() - width())));
    move(yer);
    show();
    setFocus();
}

void Takvim::git(QDate gun)
{
    imlec = std::clamp(gun, ilkGun, sonGun);
    update();
}
void Takvim::sec(QDate gun)
{
    // The sheet also shows days of the neighbouring months: January 2000 begins with 27 December
    // 1999, which can be clicked but not taken.
    if (gun < ilkGun || gun > sonGun)
        return;
    emit secildi(gun);
    close();
}

void Takvim::mouseMoveEvent(QMouseEvent *e)
{
    fare = e->position();
    update();
}
void Takvim::leaveEvent(QEvent *)
{
    fare = {-1, -1};
    update();
}
void Takvim::mousePressEvent(QMouseEvent *e)
{
    const QPointF yer = e->position();
    if (!rect().contains(yer.toPoint()))
        return QWidget::mousePressEvent(e); // closes it
    if (yer.y() < 44) {
        const int yon = yer.x() < 48 ? -1 : yer.x() > width() - 48 ? 1 : 0;
        // Between the two arrows the step is 0 and the month stays. addMonths() shortens the day
        // where it must: 31 March goes back to the last day of February.
        return git(imlec.addMonths(yon));
    }
    for (int i = 0; i < gunSayisi; ++i)
        if (kutu(i).contains(yer))
            return sec(gun(i));
}
void Takvim::wheelEvent(QWheelEvent *e)
{
    if (const int yon = e->angleDelta().y())
        git(imlec.addMonths(yon > 0 ? -1 : 1));
}
void Takvim::keyPressEvent(QKeyEvent *e)
{
    switch (e->key()) {
    case Qt::Key_Left:
        return git(imlec.addDays(-1));
    case Qt::Key_Right:
        return git(imlec.addDays(1));
    case Qt::Key_Up:
        return git(imlec.addDays(-7));
    case Qt::Key_Down:
        return git(imlec.addDays(7));
    case Qt::Key_PageUp:
        return git(imlec.addMonths(-1));
    case Qt::Key_PageDown:
        return git(imlec.addMonths(1));
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space:
        return sec(imlec);
    default:
        QWidget::keyPressEvent(e); // Esc closes a pop-up
    }
}

void Takvim::paintEvent(QPaintEvent *)
{
    static const QLocale tr(QLocale::Turkish, QLocale::Turkey);
    QPainter p(this);
    yuvarlak(p, rect(), 8, R::yuzey, R::menuKenar);
    p.setPen(R::metin);
    p.setFont(yaziTipi(13.5, QFont::Bold));
    p.drawText(QRectF(0, 6, width(), 36), Qt::AlignCenter,
               tr.standaloneMonthName(imlec.month()) + ' ' + QString::number(imlec.year()));
    ikonCiz(p, "sol", {20, 16}, 16, R::ikincil);
    ikonCiz(p, "sag", {width() - 36.0, 16}, 16, R::ikincil);

    p.setFont(yaziTipi(11, QFont::DemiBold));
    p.setPen(R::ipucu);
    for (int i = 0; i < 7; ++i)
        p.drawText(QRectF(12 + i * 36, 44, 36, 22), Qt::AlignCenter, tr.standaloneDayName(i + 1, QLocale::ShortFormat));

    for (int i = 0; i < gunSayisi; ++i) {
        const QDate g = gun(i);
        const QRectF kare = kutu(i).adjusted(3, 2, -3, -2);
        QColor yazi = g.month() == imlec.month() ? R::metin : R::c(0xA9B5C5);
        // The order decides where several apply: the selected day, then the one under the mouse,
        // then today.
        if (g == imlec) {
            yuvarlak(p, kare, 7, R::marka);
            yazi = Qt::white;
        } else if (kutu(i).contains(fare)) {
            yuvarlak(p, kare, 7, R::uzeri);
        } else if (g == QDate::currentDate()) {
            yuvarlak(p, kare, 7, {}, R::marka);
        }
        p.setFont(rakamTipi(12.5, g == imlec ? QFont::Bold : QFont::Normal));
        p.setPen(yazi);
        p.drawText(kutu(i), Qt::AlignCenter, QString::number(g.day()));
    }
}
