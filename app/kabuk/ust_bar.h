// The bar across the top of the desktop shell: quick actions, search, company, user.
#pragma once

#include "cekirdek/oturum/oturum_yoneticisi.h"
#include "kabuk_parcalari.h"
#include "kabuk_turu.h"

class MasaustuKabuk;

class UstBar : public QWidget {
public:
    explicit UstBar(MasaustuKabuk *kabuk);

protected:
    void paintEvent(QPaintEvent *) override;
    void resizeEvent(QResizeEvent *) override { yerlestir(); }

private:
    void yerlestir();
    void hizliIslemler();
    void sirketler();
    void kullanici();
    Gorev<> sirketDegistir(QString id);
    Gorev<> cikis();
    QString sirketMetni() const;

    MasaustuKabuk *const kabuk;
    Kap &kap;
    OturumDurumu durum;
    bool sirketSecilir = false; // there is another one
    bool kompakt = false;       // buttons without their labels

    QWidget *const logo;
    BoyaliDugme *const hizliIslem;
    BoyaliDugme *const ara;
    QAbstractButton *const kucukAra; // where the search field has no room
    QWidget *const saltOkunur;
    BoyaliDugme *const sirket;
    QAbstractButton *const zil;
    BoyaliDugme *const kullaniciDugmesi;
};
