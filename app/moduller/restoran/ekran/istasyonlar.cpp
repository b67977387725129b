#include "istasyonlar.h"

#include "cekirdek/json.h"
#include "istasyon_formu.h"
#include "masa_karti.h"
#include "moduller/restoran/adisyon.h"
#include "moduller/restoran/mutfak_koprusu.h"
#include "moduller/restoran/mutfak_yazici.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/kayit_dizisi.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/uyari_seridi.h"
#include "ortak/bilesenler/yetki_iste.h"

static QString yazicisi(const QJsonObject &istasyon)
{
    const QString tur = adisyon::metin(istasyon, "yazici_tur");
    return tur == "ag"       ? "Ağ yazıcısı " + adisyon::metin(istasyon, "ip") + ':' + adisyon::metin(istasyon, "port")
           : tur == "sistem" ? "Bilgisayardaki yazıcı: " + adisyon::metin(istasyon, "yazici_adi")
                             : "Yazıcı yok (yalnız ekran)";
}

namespace {
class IstasyonSatiri : public QWidget {
public:
    IstasyonSatiri()
    {
        simge = new Cizim({parmak, parmak}, [this](QPainter &p, const QRectF &r) {
            ikonKareCiz(p, r, yazicisiz() ? "cihaz" : "yazdir", restoranRengi, 20);
        });
        setLayout(pay(satir({hizali(simge, Qt::AlignTop), bosluk(12),
                             esnek(sutun({new Akis({ad, varsayilan, ekran, gruplar, buCihaz, cihazYok}, 8, 4), yazici,
                                          satir({dene, esnek()})},
                                         6)),
                             bosluk(8), hizali(duzenle, Qt::AlignTop), hizali(sil, Qt::AlignTop)}),
                      0, 10, 0, 10));
    }
    void ver(const QJsonObject &yeni, const QString &cihazId)
    {
        istasyon = yeni;
        const QString kopru = adisyon::metin(yeni, "kopru_cihaz_id");
        const auto grup = yeni["gruplar"].toArray().size();
        ad->setText(adisyon::metin(yeni, "ad"));
        yazici->setText(yazicisi(yeni));
        varsayilan->setVisible(json::bayrak(yeni["varsayilan"]));
        ekran->setVisible(json::bayrak(yeni["ekran"]));
        gruplar->ver(QString("%1 grup").arg(grup), RozetTuru::notr);
        gruplar->setVisible(grup > 0);
        buCihaz->setVisible(!yazicisiz() && !kopru.isEmpty() && kopru == cihazId);
        cihazYok->setVisible(yeni["yazici_tur"] == "sistem" && kopru.isEmpty());
        dene->setHidden(yazicisiz());
        simge->update();
    }

    AracDugmesi *const dene = new AracDugmesi("Deneme yazdır", "yazdir");
    IkonDugmesi *const duzenle = new IkonDugmesi("duzenle", "Düzenle", parmak, 18);
    IkonDugmesi *const sil = new IkonDugmesi("sil", "Sil", parmak, 18, R::hata);
    QJsonObject istasyon;

private:
    bool yazicisiz() const { return istasyon["yazici_tur"] != "ag" && istasyon["yazici_tur"] != "sistem"; }

    QWidget *simge;
    Yazi *const ad = new Yazi({}, yaziTipi(14, QFont::Bold), R::metin, true);
    Yazi *const yazici = (new Yazi({}, yaziTipi(12.5), R::ikincil))->sarili();
    Rozet *const varsayilan = new Rozet("Varsayılan", RozetTuru::bilgi);
    Rozet *const ekran = new Rozet("Mutfak Ekranı", RozetTuru::notr);
    Rozet *const gruplar = new Rozet({}, RozetTuru::notr);
    Rozet *const buCihaz = new Rozet("Bu cihaz basıyor", RozetTuru::basari);
    Rozet *const cihazYok = new Rozet("Yazdıran bilgisayar yok", RozetTuru::uyari);
};

class IstasyonlarPenceresi : public FormPenceresi<> {
public:
    explicit IstasyonlarPenceresi(Kap &kap);

private:
    Gorev<> formuAc(QJsonObject istasyon);
    Gorev<> sil(QJsonObject istasyon);
    Gorev<> dene(QPointer<AracDugmesi> dugme, QJsonObject istasyon);

    Kap &kap;
    SunucuIcerigi *icerik;
    std::unique_ptr<KayitDizisi<IstasyonSatiri>> satirlar;
    QJsonObject liste;
};
} // namespace

IstasyonlarPenceresi::IstasyonlarPenceresi(Kap &kap)
    : FormPenceresi({.baslik = "Mutfak ve Yazıcılar",
                     .ikon = "restoran",
                     .renk = restoranRengi,
                     .genislik = 620,
                     .boy = 480,
                     .kaydetMetni = {},
                     .vazgecMetni = "Kapat"})
    , kap(kap)
{
    auto *dizi = new QWidget;
    dizi->setLayout(sutun({}));
    satirlar = std::make_unique<KayitDizisi<IstasyonSatiri>>(dizi->layout(), [this] {
        auto *satir = new IstasyonSatiri;
        connect(satir->dene, &QAbstractButton::clicked, this, [=, this] { (void)dene(satir->dene, satir->istasyon); });
        connect(satir->duzenle, &QAbstractButton::clicked, this, [=, this] { (void)formuAc(satir->istasyon); });
        connect(satir->sil, &QAbstractButton::clicked, this, [=, this] { (void)sil(satir->istasyon); });
        return satir;
    });
    auto *yok = (new Yazi("Henüz istasyon yok. İstasyon eklemezseniz siparişler mutfağa fiş çıkarmaz.", yaziTipi(13),
                          R::ikincil))
                    ->sarili();
    yok->setAlignment(Qt::AlignCenter);
    auto *tumu = new QWidget;
    tumu->setLayout(sutun({yok, dizi, esnek()}));
    icerik = new SunucuIcerigi(kap,
                               {.yol = "restoran/istasyonlar",
                                .goster =
                                    [=, this](const QJsonObject &yanit) {
                                        liste = yanit;
                                        const QList<QJsonObject> hepsi = nesneler(yanit["istasyonlar"]);
                                        yok->setVisible(hepsi.isEmpty());
                                        satirlar->ver(hepsi, [cihazId = adisyon::metin(yanit, "cihaz_id")](
                                                                 IstasyonSatiri *satir, const QJsonObject &istasyon) {
                                            satir->ver(istasyon, cihazId);
                                        });
                                    }},
                               tumu);

    MutfakKoprusu &kopru = mutfakKoprusuSaglayici(kap);
    auto *birak = new AracDugmesi("Kapat");
    birak->setAccessibleName("Yazdırmayı kapat"); // another button is called the same
    connect(birak, &QAbstractButton::clicked, this, [&kopru] { kopru.degistir(false); });
    auto *basiyor = new UyariSeridi({.ikon = "yazdir",
                                     .vurgu = "Bu cihaz yazdırma bilgisayarı:",
                                     .aciklama = "kuyruktaki fişleri basıyor.",
                                     .renk = R::yesil},
                                    birak);
    auto *yeni = new AracDugmesi("Yeni İstasyon", "arti", DugmeTuru::birincil);
    yeni->setEnabled(false);
    connect(icerik, &SunucuIcerigi::durumDegisti, yeni, [=, this] { yeni->setEnabled(icerik->yuklendi()); });
    connect(yeni, &QAbstractButton::clicked, this, [this] { (void)formuAc({}); });
    govdeVer(sutun({new UyariSeridi({.ikon = "restoran",
                                     .vurgu = "İstasyon:",
                                     .aciklama = "siparişin gittiği yer (Mutfak, Bar…). Stok gruplarını istasyonlara "
                                                 "bağlayın; sipariş gönderilince her istasyonun yazıcısına fiş çıkar "
                                                 "ve Mutfak Ekranı'nda görünür. Ağ (IP) yazıcıya telefon / PDA "
                                                 "doğrudan basar; bilgisayara USB ile bağlı yazıcıya o bilgisayardaki "
                                                 "Zelmora basar (program açık kalmalı).",
                                     .renk = R::marka}),
                    basiyor, esnek(icerik)},
                   12),
             {yeni});
    kopru.izle(basiyor, [basiyor](bool acik) { basiyor->setVisible(acik); });
}

Gorev<> IstasyonlarPenceresi::formuAc(QJsonObject istasyon)
{
    co_await formAc(this, new IstasyonFormu(kap, liste, istasyon));
    co_await icerik->yukle(); // also when it was given up: what got no answer may have been done
}

Gorev<> IstasyonlarPenceresi::sil(QJsonObject istasyon)
{
    if (icerik->degistiriliyor() ||
        !co_await onayIste(
            this, "İstasyonu sil", "Sil",
            adisyon::metin(istasyon, "ad") + " silinsin mi? Gruplarının ürünleri varsayılan istasyona gider.", true))
        co_return;
    const QString yol = "restoran/istasyonlar/" + ApiIstemci::parca(adisyon::metin(istasyon, "id"));
    co_await icerik->degistir([yol, &api = apiSaglayici(kap)]() -> Gorev<QString> {
        co_await api.sil(yol);
        co_return QString();
    });
}

Gorev<> IstasyonlarPenceresi::dene(QPointer<AracDugmesi> dugme, QJsonObject istasyon)
{
    dugme->setMesgul(true);
    const QString yol = "restoran/istasyonlar/" + ApiIstemci::parca(adisyon::metin(istasyon, "id")) + "/deneme";
    try {
        const QJsonObject yanit = co_await apiSaglayici(kap).post(yol);
        if (!json::bayrak(yanit["dogrudan"])) {
            const bool kopru = !adisyon::metin(istasyon, "kopru_cihaz_id").isEmpty();
            bildir(this,
                   kopru ? "Deneme fişi yazdırma bilgisayarına gönderildi."
                         : "Deneme fişi kuyruğa alındı ama bu yazıcıyı basacak bilgisayar seçilmemiş.",
                   RozetTuru::bilgi);
        } else if (co_await mutfakYaziciSaglayici(kap).fisBas(adisyon::metin(yanit, "id"))) {
            bildir(this, "Deneme fişi basıldı.");
        } else {
            bildir(this,
                   "Bu cihazdan basılamadı (IP / port doğru mu, yazıcı açık mı?). Yazdırma bilgisayarı varsa o "
                   "deneyecek.",
                   RozetTuru::uyari);
        }
    } catch (const std::exception &) {
        hataGoster(this);
    }
    if (dugme)
        dugme->setMesgul(false);
}

Gorev<> istasyonlariYonet(QWidget *kimden, Kap &kap)
{
    if (yetkiIste(kimden, kap, "restoran.ayarlar"))
        co_await formAc(kimden, new IstasyonlarPenceresi(kap));
}
