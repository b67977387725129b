// What the service tells an application by itself, what it has told, and what the application has asked.
#pragma once

#include "api_uygulama_formu.h"
#include "ortak/bilesenler/sayfa.h"

class WebhookFormu : public FormPenceresi<> {
public:
    WebhookFormu(Kap &kap, const QJsonObject &hesap, const QJsonObject &uygulama);

protected:
    bool kaydedilmemis() const override { return veri() != kaydedilen; }
    Gorev<Sonuc> kaydet() override;

private:
    QJsonObject veri() const; // as the service takes it
    Gorev<bool> ayarlariYaz();
    Gorev<> dene();
    void sirriGoster(const QString &sir);

    Kap &kap;
    const QString yol; // of the application
    MetinAlani *adres;
    KodSecimi *olaylar;
    QBoxLayout *sirYeri;
    AracDugmesi *deneme;
    QJsonObject kaydedilen; // also by a test, after which the form stays open
    bool deneniyor = false;
};

Gorev<> teslimleriGoster(Ekran *ekran, QJsonObject uygulama);
Gorev<> istekleriGoster(Ekran *ekran, QJsonObject uygulama);
