// What the shells and the start-up screens are made of.
#pragma once

#include "ortak/bilesenler/temel.h"

// A button whose look is one painting function. A width of 0 is left to the layout.
class BoyaliDugme : public Dugme {
public:
    using Islev = std::function<void(QPainter &, const QRectF &, bool uzerinde)>;
    BoyaliDugme(const QString &ad, QSize boy, Islev ciz, const QColor &odakRengi = Qt::white);
    QSize sizeHint() const override { return {60, height()}; }

protected:
    void paintEvent(QPaintEvent *) override;

private:
    const Islev ciz;
    const QColor odakRengi;
};

// Bar with a plain background, or with the blue gradient when no colour is given.
class Serit : public QWidget {
public:
    explicit Serit(const QColor &renk, QLayout *l = nullptr);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    const QColor renk;
};
void markaGecisi(QPainter &p, const QRectF &r); // the gradient itself

// The program's name and sign, in white for the gradient or in colour for white cards.
class Logo : public QWidget {
public:
    enum Renk { beyaz, renkli };
    Logo(Renk renk, int boy);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    const QImage kaynak;
    QPixmap resim; // as large as the screen shows it
};

// Turns without an end while something is awaited.
class Halka : public QWidget {
public:
    Halka(int boy, const QColor &renk);

protected:
    void paintEvent(QPaintEvent *) override;
    void timerEvent(QTimerEvent *) override { update(); }
    void showEvent(QShowEvent *) override { sayac.start(33, this); }
    void hideEvent(QHideEvent *) override { sayac.stop(); }

private:
    const QColor renk;
    QBasicTimer sayac;
};

// Lays the scroll bar over the content, which then keeps its full width.
void cubuguUsteAl(QAbstractScrollArea *alan);

// Paints one line of text, cut at `enCok`, and returns its width.
double yaz(QPainter &p, QPointF solUst, double boy, const QString &metin, const QFont &tip, const QColor &renk,
           double enCok = 1e4);
void sayiRozeti(QPainter &p, double sag, double orta, int sayi); // small orange count, right-aligned

QIcon menuIkonu(const QString &ikon, const QColor &renk); // coloured square beside a menu entry
