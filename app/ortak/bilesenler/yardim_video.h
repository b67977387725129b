// Short videos that show how a screen is used. The session names them by the route of the screen.
#pragma once
#include "kabuk_turu.h"

#include <QMap>
#include <QPushButton>

// The address for the whole route, or else for its path; empty when there is none.
QString yardimVideosuBul(const QMap<QString, QString> &videolar, const QString &rota);
void yardimVideosuAc(QWidget *baglam, const QString &adres); // over the window; what can't play there, in the browser

// Takes no room while its screen has no video.
class YardimVideoDugmesi : public QPushButton {
public:
    explicit YardimVideoDugmesi(const Ekran &ekran);
    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent *) override;

private:
    QString adres;
};
