// One user of the account: how to sign in, what to do and on which companies.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/tek_gonderim.h"

QString yetkiAdi(const QString &yetki); // "cari.sil" as people read it

class YetkiSecimi;

class KullaniciFormu : public FormPenceresi<> {
public:
    // `kullanici` is empty for somebody new; `roller` holds the ready roles, and the rights that can be given.
    KullaniciFormu(Kap &kap, const QJsonObject &kullanici, const QJsonObject &roller);

protected:
    bool kaydedilmemis() const override;
    Gorev<Sonuc> kaydet() override;

private:
    QJsonObject veri() const; // as the service takes it
    QLayout *yetkiBolumu(const QJsonObject &roller);
    QLayout *sirketBolumu();

    Kap &kap;
    const QJsonObject k;
    const bool ana;
    MetinAlani *ad;
    MetinAlani *eposta = nullptr; // of somebody new
    MetinAlani *telefon;
    MetinAlani *sifre;
    OnayKutusu *aktif = nullptr; // these belong to everybody but the main user
    YetkiSecimi *yetkiler = nullptr;
    QStringList sirketler;
    QJsonObject acilista; // what the form held when it was opened
    TekGonderim gonderim{"İnternet bağlantısı gerekli."};
};
