// Labels, buttons, inputs and the parts of a page. All of them show text as plain text.
#pragma once
#include "kabuk/kabuk_turu.h"
#include "ortak/tema/cizim.h"
#include "duzen.h"

// Label; `kisalt` keeps it on one line and cuts with an ellipsis.
class Yazi : public QLabel {
public:
    Yazi(const QString &metin, const QFont &tip, const QColor &renk = R::metin, bool kisalt = false);
    QSize minimumSizeHint() const override;

protected:
    void paintEvent(QPaintEvent *e) override;

private:
    const bool kisalt;
};
void ipucuVer(QWidget *w, const QString &duzMetin); // tooltip that never reads markup

// A widget painted by one function: icon squares, badges, dots, bars. A size of 0 is left to the layout.
class Cizim : public QWidget {
public:
    using Islev = std::function<void(QPainter &, const QRectF &)>;
    Cizim(QSizeF boy, Islev ciz);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    Islev ciz;
};
QWidget *ikonKare(const QString &ikon, const QColor &renk, int boyut, int ikonBoyutu);
QWidget *rozet(const QString &metin, RozetTuru tur);
QWidget *cizgi(const QColor &renk = R::ayirac);

// ---------------------------------------------------------------- buttons
// Push button with icon, label and key cap; also the tool button of every screen.
class Dugme : public QPushButton {
public:
    enum Tur { Cerceveli, Birincil, Olumlu, Tehlikeli, Yikici };
    Dugme(const QString &etiket, const QString &ikon = {}, Tur tur = Cerceveli, const QString &kisayol = {});
    Dugme *pasif();
    void setMesgul(bool m);
    void kisayoluGizle(); // the phone layout has no room for key caps
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void paintEvent(QPaintEvent *) override;
    void focusInEvent(QFocusEvent *e) override;

private:
    struct Renkler {
        QColor dolgu;
        QColor kenar;
        QColor yazi;
    };
    bool dolu() const { return tur != Cerceveli && tur != Tehlikeli; }
    Renkler renkler() const;

    const QString ikon;
    QString kisayol;
    const Tur tur;
    bool mesgul = false;
    bool klavyeOdagi = false;
};

// Icon-only button.
class IkonDugmesi : public QAbstractButton {
public:
    IkonDugmesi(const QString &ikon, const QString &ipucu, int boy, int ikonBoyu, const QColor &renk = R::ikincil,
                const QColor &uzeri = R::saydam(R::metin, .07));

protected:
    void paintEvent(QPaintEvent *) override;
    void focusInEvent(QFocusEvent *e) override;

private:
    const QString ikon;
    const int ikonBoyu;
    const QColor renk;
    const QColor uzeri;
    bool klavyeOdagi = false;
};

// ---------------------------------------------------------------- inputs
class AramaKutusu : public QLineEdit {
public:
    AramaKutusu(const QString &ipucu, int genislik);

protected:
    void paintEvent(QPaintEvent *e) override;
};

QComboBox *secimKutusu(const QStringList &secenekler, int secili = 0);
QComboBox *filtreSecimi(const QStringList &secenekler, int genislik, int secili = 0);

class DilimliSecim : public QWidget { // segmented control
public:
    DilimliSecim(const QStringList &dilimler, int secili);
    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent *) override;
    void mousePressEvent(QMouseEvent *e) override;

private:
    QList<double> kenarlar() const;

    const QStringList dilimler;
    int secili;
};

// ---------------------------------------------------------------- page parts
// Scroll area that asks for exactly the height of its content.
class Kaydirma : public QScrollArea {
public:
    explicit Kaydirma(QLayout *govde);
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int w) const override;
    QSize sizeHint() const override { return widget()->sizeHint(); }
    QSize minimumSizeHint() const override { return {100, 60}; }
};

QLayout *sayfaBasligi(KabukTuru kabuk, const QString &baslik, const QString &altBaslik, const QString &ikon,
                      const QColor &renk, Ogeler eylemler);
QLayout *aracSatiri(KabukTuru kabuk, Ogeler ogeler);
QLayout *listeGovdesi(KabukTuru kabuk, QWidget *govde);
