// The phone's home page: state of the sync, key figures, the modules of the menu, and the bar at the foot. On a
// waiter's device the restaurant screen takes the place of the middle.
#pragma once

#include "cekirdek/saglayicilar.h"
#include "kabuk_parcalari.h"

class MobilAnaSayfa : public QWidget {
public:
    explicit MobilAnaSayfa(Kap &kap);

protected:
    void resizeEvent(QResizeEvent *) override { artiyiYerlestir(); }

private:
    void kur();
    void artiyiYerlestir();
    QWidget *kayanSayfa();
    QWidget *artiDugmesi();
    QWidget *baslik();
    QWidget *moduller();
    QWidget *garsonEkrani();
    QWidget *altCubuk();

    void grupAc(const MenuGrubu &g);
    void menuSayfasi();
    void hizliIslemler();
    Gorev<> cikis();

    Kap &kap;
    std::optional<OturumBilgisi> bilgi;
    QWidget *icerik = nullptr;
    QWidget *arti = nullptr; // rises above the bar; a waiter has none
};
