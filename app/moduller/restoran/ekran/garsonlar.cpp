#include "garsonlar.h"

#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "masa_karti.h"
#include "moduller/restoran/adisyon.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_dizisi.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/tek_gonderim.h"
#include "ortak/bilesenler/uyari_seridi.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "temel/metin.h"

static QString garsonYolu(const QJsonObject &garson)
{
    return "restoran/garsonlar/" + ApiIstemci::parca(adisyon::metin(garson, "id"));
}

// ---------------------------------------------------------------- one of them
namespace {
class GarsonFormu : public FormPenceresi<> {
public:
    // `garson` is empty for somebody new; the others are known by their ids.
    GarsonFormu(Kap &kap, const QJsonObject &garson, const QStringList &bilinenler)
        : FormPenceresi({.baslik = garson.isEmpty() ? "Yeni Garson" : "Garsonu Düzenle",
                         .ikon = "restoran",
                         .renk = restoranRengi,
                         .genislik = 420})
        , kap(kap)
        , garson(garson)
        , bilinenler(bilinenler)
        , ad(new MetinAlani("Ad", {.deger = adisyon::metin(garson, "ad"), .zorunlu = true, .uzunluk = 60}))
        , yetkili(
              new OnayKutusu("Şef garson", json::bayrak(garson["yetkili"]), "İkram, iptal ve masa boşaltma yapabilir."))
        , aktif(new OnayKutusu("Aktif", garson["aktif"].isUndefined() || json::bayrak(garson["aktif"]),
                               "Pasif garson PIN ile giremez."))
    {
        const bool yeni = garson.isEmpty();
        pin = new MetinAlani(
            yeni ? "PIN (4–6 rakam)" : "Yeni PIN (değişmeyecekse boş bırakın)",
            {.zorunlu = yeni, .uzunluk = 6, .izinli = "0123456789", .gizli = true, .dogrula = [](const QString &metin) {
                 return metin.isEmpty() || metin.size() >= 4 ? QString() : "PIN 4–6 haneli rakam olmalı.";
             }});
        pin->girdi()->setInputMethodHints(Qt::ImhDigitsOnly | Qt::ImhHiddenText | Qt::ImhSensitiveData);
        govdeVer(sutun({ad, pin, yetkili, aktif}, 12));
    }

protected:
    Gorev<Sonuc> kaydet() override
    {
        ApiIstemci &api = apiSaglayici(kap);
        QJsonObject veri{{"ad", ad->deger().trimmed()}, {"yetkili", yetkili->deger()}, {"aktif", aktif->deger()}};
        if (!pin->deger().isEmpty())
            veri["pin"] = pin->deger();
        const TekGonderim::Is gonder = [garson = garson, veri, &api]() -> Gorev<> {
            if (garson.isEmpty())
                co_await api.post("restoran/garsonlar", veri);
            else
                co_await api.put(garsonYolu(garson), veri);
        };
        // Somebody new who is there already gets what stands in the form now.
        const TekGonderim::Yapilmis yapilmis = [yeni = garson.isEmpty(), bilinenler = bilinenler, veri,
                                                &api]() -> Gorev<bool> {
            if (!yeni)
                co_return false; // the same once more does no harm
            for (const QJsonObject &biri : nesneler((co_await api.get("restoran/garsonlar"))["garsonlar"]))
                if (!bilinenler.contains(adisyon::metin(biri, "id")) && biri["ad"] == veri["ad"]) {
                    co_await api.put(garsonYolu(biri), veri);
                    co_return true;
                }
            co_return false;
        };
        return yaz(this, [=, this] { return gonderim.gonder(gonder, yapilmis); });
    }

private:
    Kap &kap;
    const QJsonObject garson;
    const QStringList bilinenler;
    MetinAlani *ad;
    MetinAlani *pin;
    OnayKutusu *yetkili;
    OnayKutusu *aktif;
    TekGonderim gonderim;
};

// ---------------------------------------------------------------- all of them
class GarsonSatiri : public QWidget {
public:
    GarsonSatiri()
        : duzenle(new IkonDugmesi("duzenle", "Düzenle", parmak, 18))
        , sil(new IkonDugmesi("sil", "Sil", parmak, 18, R::hata))
        , ad(new Yazi({}, yaziTipi(14, QFont::Bold), R::metin, true))
        , sef(new Rozet("Şef garson", RozetTuru::bilgi))
        , pasif(new Rozet("Pasif", RozetTuru::notr))
    {
        basHarf = new Cizim({parmak, parmak}, [this](QPainter &p, const QRectF &r) {
            const QString metin = ad->text().trimmed();
            yuvarlak(p, r, r.height() / 2, R::saydam(restoranRengi, pasif->isHidden() ? .22 : .09));
            p.setFont(yaziTipi(16, QFont::Bold));
            p.setPen(pasif->isHidden() ? restoranRengi.darker(150) : R::ikincil);
            p.drawText(r, Qt::AlignCenter, metin.isEmpty() ? "?" : buyukHarf(metin.left(1)));
        });
        auto *adYeri = new Akis({ad, sef, pasif}, 8, 4);
        setLayout(pay(satir({basHarf, bosluk(12), esnek(adYeri), bosluk(8), duzenle, sil}), 0, 6, 0, 6));
    }
    void ver(const QJsonObject &yeni)
    {
        if (std::exchange(garson, yeni) == yeni)
            return;
        const bool aktif = json::bayrak(yeni["aktif"]);
        ad->setText(adisyon::metin(yeni, "ad"));
        ad->renkVer(aktif ? R::metin : R::ikincil);
        sef->setVisible(json::bayrak(yeni["yetkili"]));
        pasif->setVisible(!aktif);
        basHarf->update();
    }

    IkonDugmesi *const duzenle;
    IkonDugmesi *const sil;
    QJsonObject garson;

private:
    Yazi *ad;
    Rozet *sef;
    Rozet *pasif;
    QWidget *basHarf;
};

class GarsonlarPenceresi : public FormPenceresi<> {
public:
    explicit GarsonlarPenceresi(Kap &kap);

private:
    Gorev<> formuAc(QJsonObject garson);
    Gorev<> sil(QJsonObject garson);

    Kap &kap;
    SunucuIcerigi *icerik;
    std::unique_ptr<KayitDizisi<GarsonSatiri>> satirlar;
    QStringList bilinenler;
};
} // namespace

GarsonlarPenceresi::GarsonlarPenceresi(Kap &kap)
    : FormPenceresi({.baslik = "Garsonlar",
                     .ikon = "restoran",
                     .renk = restoranRengi,
                     .genislik = 520,
                     .boy = 440,
                     .kaydetMetni = {},
                     .vazgecMetni = "Kapat"})
    , kap(kap)
{
    auto *liste = new QWidget;
    liste->setLayout(sutun({}));
    satirlar = std::make_unique<KayitDizisi<GarsonSatiri>>(liste->layout(), [this] {
        auto *satir = new GarsonSatiri;
        connect(satir->duzenle, &QAbstractButton::clicked, this, [=, this] { (void)formuAc(satir->garson); });
        connect(satir->sil, &QAbstractButton::clicked, this, [=, this] { (void)sil(satir->garson); });
        return satir;
    });
    auto *yok = (new Yazi("Henüz garson yok. Garson eklemezseniz masa ekranı PIN sormaz; siparişlere oturumdaki "
                          "kullanıcının adı yazılır.",
                          yaziTipi(13), R::ikincil))
                    ->sarili();
    yok->setAlignment(Qt::AlignCenter);
    auto *tumu = new QWidget;
    tumu->setLayout(sutun({yok, liste, esnek()}));
    icerik = new SunucuIcerigi(kap,
                               {.yol = "restoran/garsonlar",
                                .goster =
                                    [=, this](const QJsonObject &yanit) {
                                        const QList<QJsonObject> garsonlar = nesneler(yanit["garsonlar"]);
                                        bilinenler.clear();
                                        for (const QJsonObject &g : garsonlar)
                                            bilinenler << adisyon::metin(g, "id");
                                        yok->setVisible(garsonlar.isEmpty());
                                        satirlar->ver(garsonlar,
                                                      [](GarsonSatiri *satir, const QJsonObject &g) { satir->ver(g); });
                                    }},
                               tumu);
    auto *yeni = new AracDugmesi("Yeni Garson", "arti", DugmeTuru::birincil);
    connect(yeni, &QAbstractButton::clicked, this, [this] { (void)formuAc({}); });
    govdeVer(sutun({new UyariSeridi({.ikon = "kimlik",
                                     .vurgu = "Garsonlar kullanıcı değildir.",
                                     .aciklama = "Restorandaki cihazı bir kez \"Garson (Masa Ekranı)\" yetkili bir "
                                                 "kullanıcıyla açın; garsonlar masaya dokununca kendi PIN'leriyle "
                                                 "geçer. Şef garson ikram ve iptal yapabilir.",
                                     .renk = R::marka}),
                    esnek(icerik)},
                   12),
             {yeni});
}

Gorev<> GarsonlarPenceresi::formuAc(QJsonObject garson)
{
    co_await formAc(this, new GarsonFormu(kap, garson, bilinenler));
    co_await icerik->yukle(); // also when it was given up: what got no answer may have been done
}

Gorev<> GarsonlarPenceresi::sil(QJsonObject garson)
{
    if (icerik->degistiriliyor() ||
        !co_await onayIste(this, "Garsonu sil", "Sil",
                           adisyon::metin(garson, "ad") + " silinsin mi? PIN ile artık giriş yapamaz.", true))
        co_return;
    co_await icerik->degistir([yol = garsonYolu(garson), &api = apiSaglayici(kap)]() -> Gorev<QString> {
        co_await api.sil(yol);
        co_return QString();
    });
}

Gorev<> garsonlariYonet(QWidget *kimden, Kap &kap)
{
    if (yetkiIste(kimden, kap, "restoran.ayarlar"))
        co_await formAc(kimden, new GarsonlarPenceresi(kap));
}
