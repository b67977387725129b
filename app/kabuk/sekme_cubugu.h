// The strip of tabs above the screens.
#pragma once

#include "ortak/bilesenler/dugme.h"
#include "sekme_yoneticisi.h"

class SekmeCubugu : public QWidget {
    Q_OBJECT
public:
    SekmeCubugu();
    void goster(const SekmeDurumu &durum);

signals:
    void secildi(int sira);
    void kapatilacak(int sira); // by its cross or the middle button

protected:
    void paintEvent(QPaintEvent *) override;
    void resizeEvent(QResizeEvent *) override { aktifiGoster(); }
    void wheelEvent(QWheelEvent *e) override;

private:
    class Sekmeler;
    void yerlestir();
    void aktifiGoster(); // scrolls to it
    void kaydir(int px);

    QWidget *const gorus; // cuts off what doesn't fit
    Sekmeler *const sekmeler;
    IkonDugmesi *const sola; // both only where the tabs don't fit
    IkonDugmesi *const saga;
    int kayma = 0;
};
