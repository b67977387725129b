// The dashboard: how does the month go, and what needs a hand today?
#pragma once

#include "moduller/genel_bakis/kontrol_uyarilari.h"
#include "moduller/genel_bakis/pano.h"
#include "moduller/genel_bakis/stok_ozeti.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/sayfa.h"

class GenelBakisEkrani : public Ekran {
public:
    explicit GenelBakisEkrani(const EkranBaglami &baglam);

protected:
    void showEvent(QShowEvent *) override { duraklat(false); }
    void hideEvent(QHideEvent *) override { duraklat(true); }
    void resizeEvent(QResizeEvent *) override;

private:
    QLayout *ozetler();
    QLayout *altBolum();
    void duraklat(bool d);
    void donemSec();
    void yenile(); // of all that can have changed, once for a burst
    void goster();
    void kartlariGoster();
    void seritleriGoster();
    void gorevleriGoster();
    void gecikenleriGoster();
    void kurlariGoster();

    PanoDonemi donem = PanoDonemi::ay;
    const std::unique_ptr<Izlenen<QList<BelgeGunu>>> belgeler;
    const std::unique_ptr<Izlenen<QList<ParaGunu>>> para;
    const std::unique_ptr<Izlenen<Gecikenler>> gecikenler;
    StokOzetiKaynagi stok;

    SayfaBasligi *baslik;
    QWidget *senkron;
    QList<OzetKarti *> kartlar;
    QBoxLayout *seritYeri;
    QBoxLayout *yanYana; // one below the other where it is narrow
    QBoxLayout *grafikYeri;
    QBoxLayout *yilYeri;
    QBoxLayout *gorevYeri;
    QBoxLayout *gecikenYeri;
    QBoxLayout *kurYeri;
    Yazi *gorevSayisi;
    Yazi *gecikenSayisi;
    QTimer bekleme;
    // Puts these parts there, unless the same stand there already: a button that is just being pressed stays.
    void koy(QBoxLayout *yer, const QString &icerik, std::function<QLayout *()> kur);

    QHash<QBoxLayout *, QString> icerikler;
};
