// A picture of the shop's home page, with what is written on it and where it leads.
#pragma once

#include "link_secici.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/sunucu_kaydi.h"

class VitrinGorselAlani;

class BannerFormu : public FormPenceresi<QJsonObject> { // closes with the server's lists
public:
    // `tur` is "slider" or "banner", `bilinenler` are those that the shop has; `gorsel` is empty for a new one.
    BannerFormu(Kap &kap, const QString &tur, const QJsonObject &gorsel, const QList<QJsonObject> &bilinenler,
                const QList<QJsonObject> &sayfalar);
    bool kaydedilmemis() const override { return !yeniResim.isEmpty() || FormPenceresi::kaydedilmemis(); }

protected:
    bool dogrula() override;
    Gorev<Sonuc> kaydet() override;

private:
    Gorev<> resimSec();

    const QString tur;
    const bool yeni;
    const std::shared_ptr<QStringList> gonderilenler = std::make_shared<QStringList>(); // pictures
    SunucuKaydi kayit;
    QString yeniResim; // base64, chosen here
    bool hazirlaniyor = false;
    VitrinGorselAlani *resim;
    MetinAlani *ustBaslik;
    MetinAlani *baslik;
    MetinAlani *altYazi;
    MetinAlani *dugme;
    LinkSecici *link;
    OnayKutusu *aktif;
};
