// The web shop's content in lists: its pages, its posts, the pictures of its home page. Whatever is done with a record,
// the service answers with the whole new list, and that takes the place of the one in view.
//
//     kart = new IcerikKarti(kabuk, {.aciklama = …,
//                                    .ozetle = [](const QJsonObject &s) { return IcerikOzeti{alanMetni(s, "baslik")}; },
//                                    .ac = [this](const QJsonObject &s) { (void)liste->ac(…); },
//                                    .sil = …});
//     liste = new IcerikListesi(kap, {.yol = "eticaret/sayfa", .goster = …}, icerikSayfasi(kabuk, {kart}));
//     liste->izinDegisince(…) // shows the records again
#pragma once

#include "eticaret_rengi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/kayan_satirlar.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/json_listesi.h"

struct IcerikOzeti { // what the row of a record shows
    QString baslik;
    QString altMetin = {};
    QString resim = {}; // base64
    QString rozet = {};
    RozetTuru rozetTuru = RozetTuru::notr;
};

struct IcerikKartiBicimi {
    QString aciklama = {}; // above the rows
    QString yok = {};      // in their place
    QSize resimBoyu = {};  // without it each has the icon of a page
    std::function<IcerikOzeti(const QJsonObject &)> ozetle = {};
    std::function<void(const QJsonObject &)> ac = {};
    std::function<void(const QJsonObject &)> sil = {};
    std::function<void(const QStringList &idler)> sirala = {}; // with it the rows have arrows
};

// Of however many records, only the rows in view exist.
class IcerikKarti : public Kart {
public:
    IcerikKarti(KabukTuru kabuk, const IcerikKartiBicimi &bicim);
    void ver(const QString &baslik, const QList<QJsonObject> &kayitlar, bool degisir); // by this user

private:
    QWidget *yeniSatir();

    const bool mobil;
    const IcerikKartiBicimi bicim;
    Yazi *yok;
    KayanSatirlar *satirlar;
    QStringList idler;
    bool degisir = false;
};

QWidget *icerikSayfasi(KabukTuru kabuk, std::initializer_list<QWidget *> kartlar); // one below the other

// The list as the server has it, and what can be done with it. Each of these asks for the right, does nothing while
// something else is being done, and shows the new list.
class IcerikListesi : public SunucuIcerigi {
public:
    IcerikListesi(Kap &kap, const SunucuSorusu &soru, QWidget *icerik, const QString &yetki = "eticaret.icerik");

    bool izinli() const;
    void izinDegisince(std::function<void()> islev); // also when the records have been loaded: buttons depend on both
    using Form = FormPenceresi<QJsonObject>; // closes with the server's answer
    Gorev<> ac(std::function<Form *()> form);
    // For a record of which the list holds only a part: the whole one is fetched first.
    Gorev<> getirVeAc(QString yol, std::function<Form *(const QJsonObject &kayit)> form);
    Gorev<> degistir(std::function<Gorev<QJsonObject>()> is, QString basari);
    Gorev<> sil(QString baslik, QString soru, QString yol);
    Gorev<> sirala(QString yol, QStringList idler);

private:
    bool baslayabilir();

    Kap &kap;
    const QString yetki;
    bool getiriliyor = false;
};
