// One of a few states, each with its own sign and colour, such as "to be collected" and "collected".
#pragma once
#include "ortak/bilesenler/temel.h"

class DurumSecimi : public QWidget {
    Q_OBJECT
public:
    struct Durum {
        QString ad;
        QString ikon;
        QColor renk;
    };
    DurumSecimi(const QList<Durum> &durumlar, int secili);

signals:
    void degisti(int secilen); // by the user

protected:
    void mousePressEvent(QMouseEvent *e) override;
    void keyPressEvent(QKeyEvent *e) override;
    void paintEvent(QPaintEvent *) override;

private:
    void sec(int yeni);

    const QList<Durum> durumlar;
    int secili;
};
