// The bar across the top of the desktop shell: quick actions, search, company, user.
#pragma once

#include "cekirdek/oturum/oturum_yoneticisi.h"
#include "kabuk_parcalari.h"
#include "ortak/bilesenler/kabuk_turu.h"

class MasaustuKabuk;

class UstBar : public QWidget {
public:
    explicit UstBar(MasaustuKabuk *kabuk);

protected:
    void paintEvent(QPaintEvent *) override;
    void resizeEvent(QResizeEvent *) override { yerlestir(); }

private:
    void yerlestir();
    void hizliIslemCiz(QPainter &p, const QRectF &r, bool uzerinde) const;
    void sirketCiz(QPainter &p, const QRectF &r, bool uzerinde) const;
    void kullaniciCiz(QPainter &p, const QRectF &r, bool uzerinde) const;
    void saltOkunurCiz(QPainter &p, const QRectF &r) const;

    void hizliIslemler();
    void sirketler();
    void kullanici();
    Gorev<> sirketDegistir(QString id);
    QString sirketMetni() const;

    MasaustuKabuk *const kabuk;
    Kap &kap;
    OturumDurumu durum;
    bool sirketSecilir = false; // there is another one
    bool kompakt = false;       // buttons without their labels

    QWidget *logo;
    QWidget *hizliIslem;
    QWidget *ara;
    QWidget *kucukAra; // where the search field has no room
    QWidget *saltOkunur;
    QWidget *sirket;
    QWidget *zil;
    QWidget *kullaniciDugmesi;
};
