// The pictures of one product of the web shop. Each change goes to the service at once, and what it answers is shown.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/kayit_dizisi.h"

class UrunGorselleri : public QWidget {
    Q_OBJECT
public:
    UrunGorselleri(Kap &kap, const QJsonObject &urun); // as the service describes it
    ~UrunGorselleri() override;
    bool hazir() const; // says so while a change is on its way

private:
    class Kutu;
    class EkleKutusu;
    using Istek = std::function<Gorev<QJsonObject>()>;

    Kutu *yeniKutu();
    void goster();
    void duzenle();
    void ekle();
    Gorev<> sil(QString id);
    void tasi(const QString &id, int adim);
    Gorev<> degistir(Istek istek);
    Gorev<> gonder(Istek istek);
    Gorev<> yukle();

    Kap &kap;
    const QString yol;
    const bool yetkili;
    const int enCok;
    QList<QJsonObject> gorseller;
    bool mesgul = false;
    bool bilinmiyor = false; // what the last change has done: nothing more until the pictures are read again

    Kart *kart;
    QLayout *yer;
    std::unique_ptr<KayitDizisi<Kutu>> kutular;
    EkleKutusu *ekleKutusu;
    QWidget *uyari;
};

// "Ürüne Ait Diğer Resimler" of a stock card, in a window of their own. The id is empty for a card that was never
// saved.
Gorev<> urunResimleriAc(QWidget *kimden, Kap &kap, QString stokId);
