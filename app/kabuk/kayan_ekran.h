// Holds a screen of the phone. Its head, all the buttons, filters and cards above the rows, scrolls away before the
// rows do, which then have the whole page. Wherever one is among them, it comes back first when one scrolls up, or when
// the keyboard goes to it.
#pragma once

#include <QScrollBar>

class KayanEkran : public QWidget {
public:
    explicit KayanEkran(QWidget *ekran);

protected:
    bool event(QEvent *e) override;
    bool eventFilter(QObject *o, QEvent *e) override;
    void resizeEvent(QResizeEvent *) override { yerlestir(gizli); }

private:
    struct Liste {
        QWidget *alan = nullptr;
        QScrollBar *cubuk = nullptr;
        int ust = 0; // height of all that stands above it
    };
    Liste liste() const;
    void yerlestir(int yeniGizli);
    bool kaydir(const QObject *uzerinde, int px);

    QWidget *const ekran;
    int gizli = 0; // pixels of the head
};
