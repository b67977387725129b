// A coupon in the list of them: the code that customers type, what it gives, and how it stands.
#pragma once

#include "ortak/bilesenler/dugme.h"

#include <QJsonObject>

class KuponSatiri : public QWidget {
    Q_OBJECT
public:
    explicit KuponSatiri(bool mobil);
    void ver(const QJsonObject &yeni, bool degisir); // by this user

signals:
    void acilsin(const QJsonObject &kupon);
    void silinsin(const QJsonObject &kupon);

protected:
    void mouseReleaseEvent(QMouseEvent *e) override;
    void paintEvent(QPaintEvent *) override;

private:
    class Kod;
    Kod *kod;
    Yazi *deger;
    Yazi *ayrinti;
    Rozet *rozet;
    IkonDugmesi *duzenle;
    IkonDugmesi *sil;
    QJsonObject kupon;
    bool degisebilir = false;
};
