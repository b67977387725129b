// The assistant over a shell: a round button, and the panel once it is open. Where the account has no assistant there
// is nothing.
//
// The layer itself paints their shadow and lets every click through.
#pragma once

#include "kabuk/kabuk.h"

class AsistanKatmani : public QWidget {
public:
    explicit AsistanKatmani(Kabuk *kabuk);

protected:
    bool eventFilter(QObject *o, QEvent *e) override;
    void paintEvent(QPaintEvent *) override;

private:
    Gorev<> sor(); // whether the account has one
    void goster();
    void yerlestir();

    Kabuk *const kabuk;
    QWidget *const dugme;
    QWidget *panel = nullptr;
    QPointer<QWidget> oncekiOdak; // gets the keyboard back from the panel
    QRect yer;                    // of the one that is shown
    bool var = false;
    bool soruluyor = false;
};
