// What the web shop tells of a product beyond its stock card.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/form.h"

#include <QJsonObject>

class UrunGorselleri;

class UrunFormu : public FormPenceresi<> {
    Q_OBJECT
public:
    // `urun` is as the service describes it, `markalar` are those that other products have.
    UrunFormu(Kap &kap, const QJsonObject &urun, const QStringList &markalar);
    bool kaydedilmemis() const override;

protected:
    bool dogrula() override;
    Gorev<Sonuc> kaydet() override;

private:
    class Ozellik;

    QLayout *markaOnerileri();
    void markalariSun();
    QWidget *ozellikKarti(const QJsonArray &ozellikler);
    Ozellik *ozellikEkle(const QJsonObject &ozellik);
    void ozellikleriDuzenle();

    Kap &kap;
    const QString yol;
    const bool yetkili;
    const QStringList markalar;

    UrunGorselleri *gorseller;
    MetinAlani *marka;
    TutarAlani *eskiFiyat;
    MetinAlani *kisaAciklama;
    CokSatirAlani *aciklama;
    MetinAlani *ekBaslik;
    CokSatirAlani *ekIcerik;
    MetinAlani *seoBaslik;
    MetinAlani *seoAciklama;
    QWidget *oneriler;
    QBoxLayout *ozellikYeri;
    QWidget *ozellikBasligi;
    QAbstractButton *ozellikDugmesi;
    QList<Ozellik *> ozellikler;
    bool ozellikDegisti = false;
};
