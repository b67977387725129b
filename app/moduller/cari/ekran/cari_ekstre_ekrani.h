// The statement of one account: what it carried over, every movement with the balance after it, the closing balance.
#pragma once

#include "cekirdek/arka_plan.h"
#include "cekirdek/veritabani/izlenen.h"
#include "moduller/cari/ekstre.h"
#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

void ekstreAc(QWidget *kimden, const Satir &cari);

class CariEkstreEkrani : public Ekran {
public:
    CariEkstreEkrani(const EkranBaglami &baglam, const QString &cariId); // empty: the user picks one
    ~CariEkstreEkrani() override { arkaPlandaBirak(std::move(satirlar)); }

protected:
    void showEvent(QShowEvent *) override { ekstre->duraklat(false); }
    void hideEvent(QHideEvent *) override { ekstre->duraklat(true); }

private:
    Gorev<> cariyiAc(QString id);
    void listele(); // with what the tool row says now
    void goster(const Ekstre &e);
    void kaynagiAc();

    EkstreSorusu soru;
    std::unique_ptr<Izlenen<Ekstre>> ekstre;
    QList<EkstreSatiri> satirlar; // as shown

    SeciciAlan *cari;
    TarihAlani *ilk;
    TarihAlani *son;
    SecimAlani<> *tur;
    SecimAlani<bool> *gorunum;
    AracDugmesi *yazdir;
    QWidget *bos;
    QWidget *govde;
    Yazi *devir;
    Yazi *borc;
    Yazi *alacak;
    Yazi *bakiye;
    VeriTablosu<EkstreSatiri> *tablo;
};
