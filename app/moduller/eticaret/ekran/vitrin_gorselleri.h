// Pictures of the web shop in its lists and forms: they come from the service and go there as base64 text.
#pragma once

#include "cekirdek/gorev.h"
#include "ortak/bilesenler/dugme.h"

#include <QAbstractButton>
#include <QImage>

// Lets the user pick a file and prepares it (see vitrinGorselHazirla); nothing when the user gave up.
Gorev<std::optional<QString>> vitrinGorselSec(QWidget *baglam, QSize kutu, bool pngKoru = false);

// A picture in a box with round corners. It is decoded when it is first painted, beside the window's work.
class VitrinResmi : public QAbstractButton {
public:
    VitrinResmi(QSize boy, double yaricap, Qt::AspectRatioMode sigdir);
    void ver(const QString &yeni); // base64; empty for none
    bool bos() const { return veri.isEmpty(); }
    QSize sizeHint() const override { return boy; }

protected:
    void paintEvent(QPaintEvent *) override;
    virtual void bosuCiz(QPainter &p, const QRectF &r); // what stands there without a picture

private:
    Gorev<> coz();

    const QSize boy;
    const double yaricap;
    const Qt::AspectRatioMode sigdir;
    QString veri;
    double cozulenOran = 0; // of the screen that `resim` was made for
    QImage resim;
};

class KucukGorsel : public VitrinResmi { // of a row: fills its box, and what is too much is cut off
public:
    explicit KucukGorsel(QSize boy);
};

struct VitrinGorselBicimi {
    QString etiket;
    QString aciklama;
    QSize boy;
    bool kaldirilir = false; // the user can take it away
};
// Shows the picture whole, and asks for another one, or for none. Nothing is sent from here.
class VitrinGorselAlani : public QWidget {
    Q_OBJECT
public:
    explicit VitrinGorselAlani(const VitrinGorselBicimi &bicim);
    void ver(const QString &onizleme); // base64; empty for none
    void aciklamaVer(const QString &metin) { aciklama->setText(metin); }
    void mesgulVer(bool m);     // one is being prepared or sent
    void izinVer(bool degisir); // without it the picture is only shown

signals:
    void secilsin();
    void kaldirilsin();

private:
    void duzenle();

    const bool kaldirilir;
    bool mesgul = false;
    bool izinli = true;
    VitrinResmi *kutu;
    Yazi *aciklama;
    AracDugmesi *sec;
    AracDugmesi *kaldir;
};
