// Records below each other, each in a row as high as its texts need. Only the rows in view exist, however many records
// there are: the height of the others is guessed until they come into view, and what is read stays in its place then.
// A list that scrolls by itself, with rows of one height: SatirAlani.
//
//     yorumlar = new KayanSatirlar([this] { return yeniSatir(); },
//                                  [](QWidget *satir, const QJsonObject &y) { ... ver(y); });
//     setLayout(sutun({new Kaydirma(sutun({yorumlar, esnek()}))}));
#pragma once

#include "duzen.h"

#include <QJsonObject>

class KayanSatirlar : public QWidget {
public:
    // `goster` is also told records that the row shows already.
    KayanSatirlar(std::function<QWidget *()> yap, std::function<void(QWidget *, const QJsonObject &)> goster);
    void ver(const QList<QJsonObject> &yeni); // each has an id of its own
    void basaDon();                           // before the answer to another question

protected:
    void showEvent(QShowEvent *) override;
    void resizeEvent(QResizeEvent *) override { yerlestir(); }

private:
    void yerlestir();
    int boy(qsizetype sira) const { return boylar.value(idler[sira], tahmin); }
    int basi(qsizetype sira) const; // where the row begins
    qsizetype odaktaki() const;     // the record whose row has the keyboard, or -1
    QWidget *satir(qsizetype sira);
    void sekmeSirasi(const QList<QWidget *> &satirlar);

    static constexpr int tahmin = 80;

    const std::function<QWidget *()> yap;
    const std::function<void(QWidget *, const QJsonObject &)> goster;
    QList<QJsonObject> kayitlar;
    QStringList idler;
    QHash<QString, int> boylar; // of the rows that have been in view
    QHash<QString, QWidget *> gorunenler;
    QList<QWidget *> yedekler; // hidden
    QList<QWidget *> sonSira;
    QPointer<QScrollArea> kaydirma;
    bool yerlesiyor = false;
    bool sonda = false; // the last row is looked at, and stays in view while heights become known
};
