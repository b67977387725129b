// The grouped reports of a custom screen, over the records that its list would show.
#pragma once

#include "moduller/ozel_ekran/ozel_kayitlar.h"
#include "ortak/bilesenler/kabuk_turu.h"

class QBoxLayout;
template <class T> class VeriTablosu;

class OzelRaporGorunumu : public QWidget {
public:
    // `secilen` is the report that is shown, and follows the user.
    OzelRaporGorunumu(const Ekran &ekran, const OzelEkranTanim &tanim, const Deger<Satirlar> &kayitlar, int &secilen);

    void ver(const OzelSuzgec &yeniSuzgec, const QString &yeniAranan); // also after other records

protected:
    void showEvent(QShowEvent *) override { (void)hesapla(); }

private:
    void tabloKur();
    Gorev<> hesapla();
    const OzelRapor &rapor() const { return tanim.raporlar[secilen]; }

    Kap &kap;
    const KabukTuru kabuk;
    const OzelEkranTanim tanim;
    const Deger<Satirlar> &kayitlar;
    int &secilen;
    OzelSuzgec suzgec;
    QString aranan;
    int istek = 0; // only the newest is shown
    QBoxLayout *yer;
    VeriTablosu<OzelGrup> *tablo = nullptr;
};
