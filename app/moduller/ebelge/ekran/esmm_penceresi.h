// A receipt of a self-employed person to a customer. It goes to the tax authority at once; what it posts comes from the
// service.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/form.h"

class EsmmPenceresi : public FormPenceresi<> {
public:
    explicit EsmmPenceresi(Kap &kap);

protected:
    void resizeEvent(QResizeEvent *e) override;

private:
    struct Hizmet {
        MetinAlani *ad;
        TutarAlani *brut;
        SecimAlani<int> *kdv;
        QWidget *sil;
        QWidget *satir;
    };
    struct Toplam {
        Ondalik brut;
        Ondalik kdv;
        Ondalik stopaj;
        Ondalik tevkifat;
        Ondalik tahsil() const { return brut + kdv - stopaj - tevkifat; }
    };

    void hizmetEkle();
    void hizmetSil(const QWidget *satir);
    void yerlestir(); // on a narrow window the name stands above the amounts
    Toplam toplam() const;
    void toplamGoster();
    bool dogrula() override;
    Gorev<bool> kaydet() override;

    Kap &kap;
    SeciciAlan *cari;
    TarihAlani *tarih;
    SecimAlani<int> *stopaj;
    SecimAlani<int> *tevkifat;
    MetinAlani *aciklama;
    QList<Hizmet> hizmetler;
    QBoxLayout *const hizmetYeri;
    QBoxLayout *const toplamYeri;
};
