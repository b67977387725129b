// A list of any length whose rows are widgets, for records that need more than a line of a table: a picture, badges,
// buttons. Only as many exist as are in view; each shows another record when the list is scrolled. The list has the
// keyboard, not its rows: the arrow keys choose one, and Enter opens it. Where there is room it is as high as its rows.
//
//     liste = new SatirAlani({.yap = [this] { return yeniSatir(); },
//                             .goster = [this](QWidget *satir, int sira) { ... ver(urunler[sira]); },
//                             .boy = [](int en) { return en < 600 ? 96 : 74; }});
//     liste->ver(idler);
//     connect(liste, &SatirAlani::acildi, this, [this](int sira) { ac(urunler[sira]); });
//
// A screen reader says the accessible name and description that `goster` gives the row. Rows of different heights
// within a page that scrolls as a whole: KayanSatirlar.
#pragma once
#include "temel.h"

struct SatirBicimi {
    std::function<QWidget *()> yap;
    std::function<void(QWidget *satir, int sira)> goster;
    std::function<int(int en)> boy; // of each row, where that much width is free
};

class SatirAlani : public QAbstractScrollArea {
    Q_OBJECT
public:
    explicit SatirAlani(SatirBicimi bicim);
    void ver(const QStringList &idler); // of the records, in their order
    void yenile();                      // the same records look different now
    void basaDon();                     // after another question: to the first row, with none chosen
    int secili() const { return seciliSatir; }
    void seciliyiAc();
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return {100, std::min(sizeHint().height(), 120)}; }

signals:
    void acildi(int sira); // by a click, or by Enter

protected:
    void resizeEvent(QResizeEvent *e) override;
    void scrollContentsBy(int, int) override { yerlestir(); }
    void keyPressEvent(QKeyEvent *e) override;
    void focusInEvent(QFocusEvent *e) override;

private:
    class Satir;
    void yerlestir();
    void sec(int sira);
    void seciliyiCiz();
    int satirBoyu() const { return bicim.boy(viewport()->width()); }

    const SatirBicimi bicim;
    QStringList idler;
    QList<Satir *> satirlar; // each shows the records whose place leaves its own place here over
    int seciliSatir = -1;
    mutable int soylenenBoy = 0; // of a row, as the layout was last told: before the first showing that is a guess
};
