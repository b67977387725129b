// The phone's home page: state of the sync, key figures, the modules of the menu, and the bar at the foot. On a
// waiter's device the restaurant screen takes the place of the middle.
#pragma once

#include "cekirdek/saglayicilar.h"
#include "kabuk_parcalari.h"
#include "ortak/bilesenler/kabuk_turu.h"

class MobilAnaSayfa : public QWidget {
public:
    explicit MobilAnaSayfa(Kap &kap);
    bool kaydedilmemis() const { return garsonEkrani && garsonEkrani->kaydedilmemis(); }

protected:
    void resizeEvent(QResizeEvent *) override { artiyiYerlestir(); }

private:
    QString garsonRotasi() const; // null where others work too
    Gorev<> yenile();
    void kur();
    void artiyiYerlestir();
    QWidget *kayanSayfa();
    QWidget *artiDugmesi();
    QWidget *baslik();
    QWidget *moduller();
    QWidget *altCubuk();

    void grupAc(const MenuGrubu &g);
    void menuSayfasi();
    void hizliIslemler();

    Kap &kap;
    std::optional<OturumBilgisi> bilgi;
    QWidget *icerik = nullptr;
    QWidget *arti = nullptr; // rises above the bar; a waiter has none
    QPointer<Ekran> garsonEkrani;
};
