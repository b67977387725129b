// A task on the board, with the one step that comes next.
#pragma once

#include "cekirdek/veritabani/satir.h"
#include "ortak/bilesenler/temel.h"

struct PanoAdimi {   // to the next column
    QString ad = {}; // empty in the last one
    QString ikon = {};
    QColor renk = {}; // of where the task goes
};

class GorevKarti : public Dugme {
public:
    explicit GorevKarti(const PanoAdimi &adim);
    void ver(const Satir &yeni, bool degisir);
    const Satir &gorev() const { return kayit; }

    QAbstractButton *ilerlet = nullptr; // none in the last column

protected:
    bool hitButton(const QPoint &yer) const override { return kutu().contains(yer); }
    void paintEvent(QPaintEvent *) override;

private:
    QRect kutu() const;

    Satir kayit;
    bool gecikmis = false;
    Yazi *baslik;
    Yazi *cari;
    Rozet *oncelik;
    QWidget *saat;
    Yazi *son;
};
