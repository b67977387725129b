#include "kuryeler.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/restoran/adisyon.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_dizisi.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/tek_gonderim.h"
#include "ortak/bilesenler/uyari_seridi.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "secenek_satiri.h"

static const QColor mavi = R::c(0x2563EB);

static QString kuryeYolu(const QJsonObject &kurye)
{
    return "restoran/kuryeler/" + ApiIstemci::parca(adisyon::metin(kurye, "id"));
}

// ---------------------------------------------------------------- one of them
namespace {
class KuryeFormu : public FormPenceresi<> {
public:
    // `kurye` is empty for somebody new; the others are known by their ids.
    KuryeFormu(Kap &kap, const QJsonObject &kurye, const QStringList &bilinenler)
        : FormPenceresi(
              {.baslik = kurye.isEmpty() ? "Yeni Kurye" : "Kurye", .ikon = "kargo", .renk = mavi, .genislik = 420})
        , kap(kap)
        , kurye(kurye)
        , bilinenler(bilinenler)
        , ad(new MetinAlani("Ad", {.deger = adisyon::metin(kurye, "ad"), .zorunlu = true, .uzunluk = 60}))
        , telefon(new MetinAlani("Telefon", {.deger = adisyon::metin(kurye, "telefon"), .uzunluk = 20}))
        , aktif(new OnayKutusu("Aktif", kurye["aktif"].toBool(true)))
    {
        telefon->girdi()->setInputMethodHints(Qt::ImhDialableCharactersOnly);
        govdeVer(sutun({ad, telefon, aktif}, 12));
    }

protected:
    bool dogrula() override
    {
        if (!ad->deger().trimmed().isEmpty())
            return FormPenceresi::dogrula();
        bildir(this, "Kuryenin adını yazın.", RozetTuru::uyari);
        ad->setFocus();
        return false;
    }

    Gorev<Sonuc> kaydet() override
    {
        ApiIstemci &api = apiSaglayici(kap);
        const QJsonObject veri{
            {"ad", ad->deger().trimmed()}, {"telefon", telefon->deger().trimmed()}, {"aktif", aktif->deger()}};
        const TekGonderim::Is gonder = [kurye = kurye, veri, &api]() -> Gorev<> {
            if (kurye.isEmpty())
                co_await api.post("restoran/kuryeler", veri);
            else
                co_await api.put(kuryeYolu(kurye), veri);
        };
        // Somebody new who is there already, perhaps by the name that stood here before, gets what stands here now.
        gonderilenAdlar << veri["ad"].toString();
        const TekGonderim::Yapilmis yapilmis = [yeni = kurye.isEmpty(), bilinenler = bilinenler,
                                                adlar = gonderilenAdlar, veri, &api]() -> Gorev<bool> {
            if (!yeni)
                co_return false; // the same once more does no harm
            for (const QJsonObject &biri : nesneler((co_await api.get("restoran/kuryeler"))["kuryeler"]))
                if (!bilinenler.contains(adisyon::metin(biri, "id")) && adlar.contains(adisyon::metin(biri, "ad"))) {
                    co_await api.put(kuryeYolu(biri), veri);
                    co_return true;
                }
            co_return false;
        };
        return yaz(this, [=, this] { return gonderim.gonder(gonder, yapilmis); });
    }

private:
    Kap &kap;
    const QJsonObject kurye;
    const QStringList bilinenler;
    QStringList gonderilenAdlar;
    MetinAlani *ad;
    MetinAlani *telefon;
    OnayKutusu *aktif;
    TekGonderim gonderim;
};

// ---------------------------------------------------------------- all of them
class KuryeSatiri : public QWidget {
public:
    KuryeSatiri()
        : duzenle(new IkonDugmesi("duzenle", "Düzenle", parmak, 18))
        , sil(new IkonDugmesi("sil", "Sil", parmak, 18, R::hata))
        , ad(new Yazi({}, yaziTipi(14, QFont::Bold), R::metin, true))
        , altMetin(new Yazi({}, yaziTipi(12.5), R::ikincil, true))
    {
        simge = new Cizim({parmak, parmak}, [this](QPainter &p, const QRectF &r) {
            const QColor renk = aktif ? mavi : R::ikincil;
            yuvarlak(p, r, r.height() / 2, R::saydam(renk, .13));
            simgeCiz(p, "kargo", r.center(), 19, renk);
        });
        setLayout(
            pay(satir({simge, bosluk(12), esnek(sutun({esnek(), ad, altMetin, esnek()}, 1)), bosluk(8), duzenle, sil}),
                0, 6, 0, 6));
    }
    void ver(const QJsonObject &yeni)
    {
        if (std::exchange(kurye, yeni) == yeni)
            return;
        aktif = yeni["aktif"].toBool();
        QStringList alt{adisyon::metin(yeni, "telefon"), aktif ? "" : "Pasif"};
        alt.removeAll(QString());
        ad->setText(adisyon::metin(yeni, "ad"));
        ad->renkVer(aktif ? R::metin : R::ikincil);
        altMetin->setText(alt.join(" · "));
        altMetin->setVisible(!alt.isEmpty());
        simge->update();
    }

    IkonDugmesi *const duzenle;
    IkonDugmesi *const sil;
    QJsonObject kurye;

private:
    bool aktif = true;
    Yazi *ad;
    Yazi *altMetin;
    QWidget *simge;
};

class KuryelerPenceresi : public FormPenceresi<> {
public:
    explicit KuryelerPenceresi(Kap &kap);

private:
    Gorev<> formuAc(QJsonObject kurye);
    Gorev<> sil(QJsonObject kurye);

    Kap &kap;
    SunucuIcerigi *icerik;
    std::unique_ptr<KayitDizisi<KuryeSatiri>> satirlar;
    QStringList bilinenler;
};
} // namespace

KuryelerPenceresi::KuryelerPenceresi(Kap &kap)
    : FormPenceresi({.baslik = "Kuryeler",
                     .ikon = "kargo",
                     .renk = mavi,
                     .genislik = 480,
                     .boy = 420,
                     .kaydetMetni = {},
                     .vazgecMetni = "Kapat"})
    , kap(kap)
{
    auto *liste = new QWidget;
    liste->setLayout(sutun({}));
    satirlar = std::make_unique<KayitDizisi<KuryeSatiri>>(liste->layout(), [this] {
        auto *satir = new KuryeSatiri;
        connect(satir->duzenle, &QAbstractButton::clicked, this, [=, this] { (void)formuAc(satir->kurye); });
        connect(satir->sil, &QAbstractButton::clicked, this, [=, this] { (void)sil(satir->kurye); });
        return satir;
    });
    auto *yok = new Yazi("Henüz kurye yok.", yaziTipi(13), R::ikincil);
    yok->setAlignment(Qt::AlignCenter);
    auto *tumu = new QWidget;
    tumu->setLayout(sutun({yok, liste, esnek()}));
    icerik = new SunucuIcerigi(kap,
                               {.yol = "restoran/kuryeler",
                                .goster =
                                    [=, this](const QJsonObject &yanit) {
                                        const QList<QJsonObject> kuryeler = nesneler(yanit["kuryeler"]);
                                        bilinenler.clear();
                                        for (const QJsonObject &k : kuryeler)
                                            bilinenler << adisyon::metin(k, "id");
                                        yok->setVisible(kuryeler.isEmpty());
                                        satirlar->ver(kuryeler,
                                                      [](KuryeSatiri *satir, const QJsonObject &k) { satir->ver(k); });
                                    }},
                               tumu);
    auto *yeni = new AracDugmesi("Yeni Kurye", "arti", DugmeTuru::birincil);
    yeni->setEnabled(false); // until it is known who is there: a second try may have to tell them apart
    connect(icerik, &SunucuIcerigi::durumDegisti, yeni, [=, this] { yeni->setEnabled(icerik->yuklendi()); });
    connect(yeni, &QAbstractButton::clicked, this, [this] { (void)formuAc({}); });
    govdeVer(sutun({new UyariSeridi({.ikon = "kargo",
                                     .vurgu = "Kuryeler kullanıcı değildir, programa girmez.",
                                     .aciklama = "Paket yola çıkarken kurye seçilir; raporlarda kurye bazında görünür.",
                                     .renk = R::marka}),
                    esnek(icerik)},
                   12),
             {yeni});
}

Gorev<> KuryelerPenceresi::formuAc(QJsonObject kurye)
{
    co_await formAc(this, new KuryeFormu(kap, kurye, bilinenler));
    co_await icerik->yukle(); // also when it was given up: what got no answer may have been done
}

Gorev<> KuryelerPenceresi::sil(QJsonObject kurye)
{
    if (icerik->degistiriliyor() ||
        !co_await onayIste(this, "Kuryeyi sil", "Sil",
                           adisyon::metin(kurye, "ad") + " silinsin mi? Geçmiş siparişlerde adı kalır.", true))
        co_return;
    co_await icerik->degistir([yol = kuryeYolu(kurye), &api = apiSaglayici(kap)]() -> Gorev<QString> {
        co_await api.sil(yol);
        co_return QString();
    });
}

Gorev<> kuryeleriYonet(QWidget *kimden, Kap &kap)
{
    if (yetkiIste(kimden, kap, "restoran.ayarlar"))
        co_await formAc(kimden, new KuryelerPenceresi(kap));
}

// ---------------------------------------------------------------- who goes
namespace {
class KuryeSecimi : public FormPenceresi<QString> {
public:
    explicit KuryeSecimi(const QList<QJsonObject> &kuryeler)
        : FormPenceresi(
              {.baslik = "Hangi kurye götürüyor?", .ikon = "kargo", .renk = mavi, .genislik = 420, .kaydetMetni = {}})
    {
        auto *liste = sutun({}, 2);
        QWidget *ilk = nullptr;
        const auto secenek = [&](const SecenekBicimi &bicim, const QString &id) {
            auto *satir = new SecenekSatiri(bicim);
            connect(satir, &QAbstractButton::clicked, this, [this, id] { kapat(id); });
            liste->addWidget(satir);
            ilk = ilk ? ilk : satir;
        };
        for (const QJsonObject &k : kuryeler)
            secenek({"kargo", adisyon::metin(k, "ad"), adisyon::metin(k, "telefon"), mavi}, adisyon::metin(k, "id"));
        if (kuryeler.isEmpty()) {
            liste->addWidget((new Yazi("Kurye tanımlı değil. Paket Servis › Kuryeler'den ekleyebilirsiniz.",
                                       yaziTipi(13), R::ikincil))
                                 ->sarili());
            liste->addSpacing(10);
        }
        secenek({.ikon = "ileri", .ad = "Kurye seçmeden yola çıkar", .renk = R::ikincil}, "");
        govdeVer(liste);
        ilkOdakVer(ilk);
    }
};
} // namespace

Gorev<std::optional<QString>> kuryeSec(QWidget *kimden, Kap &kap)
{
    const QPointer<QWidget> ekran = kimden;
    const auto yanit = co_await yaz(kimden, [&api = apiSaglayici(kap)] { return api.get("restoran/kuryeler"); });
    if (!yanit || !ekran)
        co_return std::nullopt;
    QList<QJsonObject> kuryeler = nesneler((*yanit)["kuryeler"]);
    kuryeler.removeIf([](const QJsonObject &k) { return !k["aktif"].toBool(); });
    co_return co_await formAc(ekran, new KuryeSecimi(kuryeler));
}
