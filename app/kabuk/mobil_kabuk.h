// The shell of a narrow window: a home page, and every screen as a page above it.
#pragma once

#include "kabuk.h"
#include "ortak/bilesenler/temel.h"
#include "yigin.h"

class MobilAnaSayfa;

class MobilKabuk : public Kabuk {
public:
    explicit MobilKabuk(Kap &kap);

    void ekranAc(const QString &rota, const QString &ad) override;
    void ekranKapat(Ekran *) override { (void)geri(); } // the topmost page
    void ekranRotasiDegistir(Ekran *ekran, const QString &yeniRota, const QString &ad) override;
    QStringList kaydedilmemisler() const override;
    bool tusla(const QKeyEvent *e) override;
    QString gosterilenRota() const override { return sayfalar.isEmpty() ? "/" : sayfalar.last().ekran->rota; }

private:
    struct Sayfa {
        QWidget *govde;
        Ekran *ekran;
        Yazi *baslik;
    };
    Gorev<> geri();

    MobilAnaSayfa *const anaSayfa;
    Yigin *const yigin;
    QList<Sayfa> sayfalar;
};
