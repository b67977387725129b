// Shows the picture of a stock card and lets the user choose another or take it away. Nothing is stored here.
#pragma once

#include "ortak/bilesenler/alanlar.h"

class AracDugmesi;

class StokGorselAlani : public AlanCercevesi {
public:
    explicit StokGorselAlani(QWidget *digerResimler = nullptr); // a button that leads to further pictures

    void kayitliVer(const QImage &gorsel);  // what the user has chosen meanwhile stays
    std::optional<QString> degisen() const; // the user's choice in base64; empty to take the picture away

protected:
    QString kusur() const override { return hazirlaniyor ? "Görsel hazırlanıyor, bekleyin." : QString(); }

private:
    Gorev<> sec();
    void goster(const QImage &yeni);
    void koy(const QString &yeniVeri, const QImage &yeni);

    QImage gorsel;
    QString veri;
    bool hazirlaniyor = false;
    QWidget *kare;
    AracDugmesi *secDugmesi;
    AracDugmesi *kaldirDugmesi;
};
