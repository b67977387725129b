// The orders that have ended today: one line with what they come to, and the list below it when that is pressed.
#pragma once

#include "ortak/bilesenler/kartlar.h"

#include <QJsonObject>

class BitenPaketler : public Panel {
    Q_OBJECT
public:
    BitenPaketler();
    void ver(const QList<QJsonObject> &yeni);

signals:
    void yazdirIstendi(const QString &adisyonId);

private:
    class Baslik;
    class Satir;
    class Liste;
    void listele();

    QList<QJsonObject> bitenler;
    Baslik *baslik;
    Liste *liste;
};
