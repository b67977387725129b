// The right side of the till: the total, for both sides of the counter, and the basket.
#pragma once

#include "moduller/hizli_satis/sepet.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/kartlar.h"

class SatisOzeti : public QWidget {
    Q_OBJECT
public:
    SatisOzeti();
    void ver(const QString &cari, const Sepet &sepet, const BelgeToplami &toplam);
    void alcakYap(bool alcak); // where the window is low

signals:
    void cariIstendi();

protected:
    void paintEvent(QPaintEvent *) override;

private:
    double punto = 74;
    QString tutar;
    Dugme *cari;
    Yazi *adet;
    Yazi *kdv;
    Yazi *giris;
    QWidget *tutarYeri;
    QGridLayout *alt; // what stands below the customer
};

class SepetListesi : public Panel {
    Q_OBJECT
public:
    SepetListesi();
    void ver(const Sepet &sepet);
    void alcakYap(bool alcak); // more lines where the window is low

    // Whatever is in it: the keys below never move under a finger.
    QSize sizeHint() const override { return {460, minimumHeight()}; }
    bool hasHeightForWidth() const override { return false; }

signals:
    void secildi(const QString &anahtar);
    void artirildi(const QString &anahtar);
    void azaltildi(const QString &anahtar);
    void duzenlenecek(const QString &anahtar);

private:
    class SatirParcasi;
    void seciliyiGoster();
    void bosuGoster();
    void resizeEvent(QResizeEvent *) override { bosuGoster(); }

    QHash<QString, SatirParcasi *> satirlar; // by the key of their line
    QStringList sira;
    QString sonSecili;
    int sonSinir = 0; // how far the lines could be scrolled
    int satirBoyu = 56;
    QWidget *bos;
    Yazi *kisaBos; // says the same where there is no room for more
    Kaydirma *kaydirma;
    QBoxLayout *yer;
};
