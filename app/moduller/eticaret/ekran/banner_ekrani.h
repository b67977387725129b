// The pictures of the web shop's home page: those that slide at its top, and the two boxes under the goods.
#pragma once

#include "icerik_listesi.h"
#include "ortak/bilesenler/kabuk_turu.h"

class BannerSliderEkrani : public Ekran {
public:
    explicit BannerSliderEkrani(const EkranBaglami &baglam);

private:
    struct Tur { // of pictures
        QString ad;
        QString baslik; // of its card
        int enCok;
        AracDugmesi *ekle = nullptr;
        IcerikKarti *kart = nullptr;
    };
    void kur(Tur &tur, const QString &ekleMetni, DugmeTuru ekleTuru, IcerikKartiBicimi bicim);
    Gorev<> sayfalariOku(QObject *soran);
    void goster();
    void ac(const QString &tur, const QJsonObject &gorsel); // an empty one for a new picture

    Tur slider{"slider", "Ana sayfa slider", 10};
    Tur banner{"banner", "Orta banner", 2};
    QJsonObject gorseller;       // by kind, as the server sent them
    QList<QJsonObject> sayfalar; // that a picture can lead to
    Satirlar kategoriler;        // the groups of the goods
    IcerikListesi *liste = nullptr;
};
