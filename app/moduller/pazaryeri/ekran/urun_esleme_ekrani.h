// Which products a store on a marketplace offers, and for how much.
#pragma once

#include "moduller/pazaryeri/eslenen_urun.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "pazaryeri_icerigi.h"

class UrunEslemeEkrani : public Ekran {
public:
    explicit UrunEslemeEkrani(const EkranBaglami &baglam);

private:
    Gorev<YuklenenIcerik::Goster> oku();
    void magazalariGoster(const QList<QJsonObject> &magazalar);
    void urunleriGoster(const QString &magazaId, const QList<EslenenUrun> &urunler);
    Gorev<> duzenle(EslenenUrun urun);
    void otomatikEsle();
    void simdiGonder();

    PazaryeriHesaplari &hesaplar;
    FiltreSecimi<> *magaza; // the chosen one
    Yazi *sayi;
    VeriTablosu<EslenenUrun> *tablo;
    PazaryeriIcerigi *icerik;
    QString gosterilen; // the store whose products are shown
    qsizetype eslenenSayisi = 0;
    bool formAciliyor = false;
};
