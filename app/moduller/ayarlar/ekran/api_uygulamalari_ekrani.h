// The programs that work with the company's data: a web shop, a portal. Each has keys and permissions of its own.
#pragma once

#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/veri_tablosu.h"

class ApiUygulamalariEkrani : public Ekran {
public:
    explicit ApiUygulamalariEkrani(const EkranBaglami &baglam);

private:
    QList<Sutun<QJsonObject>> sutunlar();
    void goster(const QJsonObject &yanit);
    QWidget *tanitim(); // what it is for, and where a program connects
    void menuAc(const QJsonObject &uygulama);
    Gorev<> formuAc(QJsonObject uygulama); // an empty one for a new one
    Gorev<> webhookAc(QJsonObject uygulama);
    Gorev<> sil(QJsonObject uygulama);
    Gorev<> sirYenile(QJsonObject uygulama);
    Gorev<> testSifirla();
    void aktiflik(const QJsonObject &uygulama);

    QJsonObject hesap; // all that the service says
    QBoxLayout *tanitimYeri;
    VeriTablosu<QJsonObject> *tablo;
    SunucuIcerigi *icerik;
};
