// Records of the restaurant that live on the service and that people know by a name, such as waiters, couriers and
// stations: how a form saves one, and the window that lists them.
#pragma once

#include "cekirdek/saglayicilar.h"
#include "moduller/restoran/adisyon.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_dizisi.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/sunucu_kaydi.h"
#include "ortak/bilesenler/uyari_seridi.h"

class AdliKayit { // one that a form saves
public:
    // `tur` is what the service calls the list, `liste` its answer when the form was opened; `kayit` is empty for a new
    // one.
    AdliKayit(Kap &kap, const QString &tur, const QJsonObject &kayit, const QJsonObject &liste)
        : kayit(kap, {.yol = "restoran/" + tur, .liste = tur, .ayiran = {"ad"}, .kimlikYolda = true},
                adisyon::metin(kayit, "id"), nesneler(liste[tur]))
    {
    }

    static QString yol(const QString &tur, const QString &id)
    {
        return "restoran/" + tur + '/' + ApiIstemci::parca(id);
    }

    Gorev<> gonder(const QJsonObject &veri) { return sessizce(kayit.gonder(veri)); }

private:
    static Gorev<> sessizce(Gorev<QJsonObject> is) { co_await std::move(is); }

    SunucuKaydi kayit;
};

struct AdliKayitBicimi {
    QString tur;
    UyariBicimi bilgi; // above the list
    QString yok;       // in the place of an empty one
    QString yeni;
    QString silBasligi;
    QString silSorusu; // after the name
};

// `Satir` shows one of them: `ver` takes the record, `kayit` is it, and it has the buttons `duzenle` and `sil`.
template <class Satir> class AdliKayitPenceresi : public FormPenceresi<> {
protected:
    AdliKayitPenceresi(Kap &kap, const FormBicimi &form, const AdliKayitBicimi &bicim)
        : FormPenceresi(form)
        , kap(kap)
        , bicim(bicim)
    {
    }

    void kur(QWidget *arada = nullptr) // between what is said and the list
    {
        auto *liste = new QWidget;
        liste->setLayout(sutun({}));
        satirlar = std::make_unique<KayitDizisi<Satir>>(liste->layout(), [this] {
            auto *satir = new Satir;
            connect(satir->duzenle, &QAbstractButton::clicked, this, [=, this] { (void)ac(satir->kayit); });
            connect(satir->sil, &QAbstractButton::clicked, this, [=, this] { (void)sil(satir->kayit); });
            satirHazir(satir);
            return satir;
        });
        auto *yok = (new Yazi(bicim.yok, yaziTipi(13), R::ikincil))->sarili();
        yok->setAlignment(Qt::AlignCenter);
        auto *tumu = new QWidget;
        tumu->setLayout(sutun({yok, liste, esnek()}));
        icerik = new SunucuIcerigi(
            kap,
            {.yol = "restoran/" + bicim.tur,
             .goster =
                 [=, this](const QJsonObject &gelen) {
                     yanit = gelen;
                     const QList<QJsonObject> kayitlar = nesneler(yanit[bicim.tur]);
                     yok->setVisible(kayitlar.isEmpty());
                     satirlar->ver(kayitlar, [this](Satir *satir, const QJsonObject &k) { satiriGoster(satir, k); });
                 }},
            tumu);
        auto *yeni = new AracDugmesi(bicim.yeni, "arti", DugmeTuru::birincil);
        yeni->setEnabled(false); // until it is known who is there: a second try may have to tell them apart
        connect(icerik, &SunucuIcerigi::durumDegisti, yeni, [=, this] { yeni->setEnabled(icerik->yuklendi()); });
        connect(yeni, &QAbstractButton::clicked, this, [this] { (void)ac({}); });
        auto *govde = sutun({new UyariSeridi(bicim.bilgi)}, 12);
        if (arada)
            govde->addWidget(arada);
        govde->addWidget(icerik, 1);
        govdeVer(govde, {yeni});
    }

    virtual Gorev<bool> formuAc(const QJsonObject &kayit) = 0; // empty for a new one
    virtual void satirHazir(Satir *) {}
    virtual void satiriGoster(Satir *satir, const QJsonObject &kayit) { satir->ver(kayit); }

    Kap &kap;
    QJsonObject yanit; // the service's newest

private:
    Gorev<> ac(QJsonObject kayit)
    {
        co_await formuAc(kayit);
        co_await icerik->yukle(); // also when it was given up: what got no answer may have been done
    }
    Gorev<> sil(QJsonObject kayit)
    {
        if (icerik->degistiriliyor() ||
            !co_await onayIste(this, bicim.silBasligi, "Sil", adisyon::metin(kayit, "ad") + bicim.silSorusu, true))
            co_return;
        const QString yol = AdliKayit::yol(bicim.tur, adisyon::metin(kayit, "id"));
        co_await icerik->degistir([yol, &api = apiSaglayici(kap)]() -> Gorev<QString> {
            co_await api.sil(yol);
            co_return QString();
        });
    }

    const AdliKayitBicimi bicim;
    SunucuIcerigi *icerik;
    std::unique_ptr<KayitDizisi<Satir>> satirlar;
};
