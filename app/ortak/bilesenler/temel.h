// The smallest parts of a page: texts, icons, badges, lines. Every text is plain text, whatever it holds.
#pragma once
#include "duzen.h"
#include "ortak/tema/cizim.h"

// Label; `kisalt` keeps it on one line and cuts with an ellipsis.
class Yazi : public QLabel {
public:
    Yazi(const QString &metin, const QFont &tip, const QColor &renk = R::metin, bool kisalt = false);
    Yazi *sarili();      // long texts go on in further lines
    Yazi *secilebilir(); // the user can select and copy it
    void renkVer(const QColor &renk);
    QSize minimumSizeHint() const override;

protected:
    void paintEvent(QPaintEvent *e) override;

private:
    const bool kisalt;
};
// Enter presses it, as Space does, but not a scanner's.
class Dugme : public QAbstractButton {
protected:
    void keyPressEvent(QKeyEvent *e) override;
};
bool harfYazar(const QKeyEvent *e); // a letter or digit as text, not an order
QString ipucuMetni(const QString &duzMetin);
void ipucuVer(QWidget *w, const QString &duzMetin); // tooltip that never reads markup
bool odakHalkasi(const QWidget *w);                 // the focus came by keyboard, so it must be seen
QString menuMetni(QString duzMetin);                // label for a menu entry or a Qt button, which would eat "&"

// A widget painted by one function. A size of 0 is left to the layout.
class Cizim : public QWidget {
public:
    using Islev = std::function<void(QPainter &, const QRectF &)>;
    Cizim(QSizeF boy, Islev ciz);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    Islev ciz;
};

class VIkon : public Cizim { // a line icon
public:
    VIkon(const QString &ikon, const QColor &renk, double boyut, double kalinlik = 2);
};
class IkonKare : public Cizim { // a white line icon on a coloured square
public:
    IkonKare(const QString &ikon, const QColor &renk, double boyut, double ikonBoyutu);
    void renkVer(const QColor &yeni);

private:
    QColor renk;
};
QWidget *cizgi(const QColor &renk = R::ayirac); // across the whole width

// Badge that names a state.
class Rozet : public QWidget {
public:
    Rozet(const QString &metin, RozetTuru tur);
    void ver(const QString &metin, RozetTuru tur);
    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent *) override;

private:
    QString metin;
    RozetTuru tur;
};

// Scroll area that asks for exactly the height of its content.
class Kaydirma : public QScrollArea {
public:
    explicit Kaydirma(QLayout *govde);
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int w) const override;
    QSize sizeHint() const override { return widget()->sizeHint(); }
    QSize minimumSizeHint() const override { return {100, 60}; }

protected:
    bool eventFilter(QObject *o, QEvent *e) override;
};
