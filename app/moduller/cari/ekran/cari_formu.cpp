#include "cari_formu.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/tanimlar/ekran/grup_secimi.h"
#include "moduller/tanimlar/tanimlar.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/degisen_alanlar.h"
#include "ortak/kimlik.h"
#include "temel/bicim.h"
#include "temel/metin.h"
#include "vergi_sorgu_alani.h"

static const QString rakamlar = "0123456789";

namespace {

class CariFormu : public FormPenceresi<QString> {
public:
    CariFormu(Kap &kap, const Satir &cari, const QString &unvan);

private:
    MetinAlani *metin(const char *etiket, const char *sutun, MetinBicimi bicim);
    SecimAlani<> *secim(const char *etiket, const char *sutun);
    void illeriGoster();
    void ilSecildi();
    void ilceleriGoster(const QStringList &ilceler);
    void sorguyuYaz(const QJsonObject &yanit);

    Alanlar degerler() const;
    bool kaydedilmemis() const override { return degerler() != acilista; }
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    const Satir cari; // as it was opened, empty for a new one
    QList<std::pair<QString, MetinAlani *>> metinler;
    MetinAlani *vadeGun;
    CokSatirAlani *notlar;
    GrupSecimi grup;
    SecimAlani<> *il;
    SecimAlani<> *ilce;
    SecimAlani<int> *fiyatNo;
    SecimAlani<> *dovizKod;
    TutarAlani *riskLimiti;
    OnayKutusu *dovizKullan;
    OnayKutusu *aktif;
    QVariant efaturaMukellefi; // these two come from the tax-number lookup alone
    QString efaturaEtiketi;
    QString bekleyenIlce; // to be chosen once the districts are there
    std::unique_ptr<QObject> ilceBaglami;
    Alanlar acilista;
};

} // namespace

MetinAlani *CariFormu::metin(const char *etiket, const char *sutun, MetinBicimi bicim)
{
    if (!cari.bos())
        bicim.deger = cari.metin(sutun);
    auto *alan = new MetinAlani(etiket, bicim);
    metinler.append({sutun, alan});
    return alan;
}

SecimAlani<> *CariFormu::secim(const char *etiket, const char *sutun)
{
    return new SecimAlani<>(etiket, {secimsiz}, {.deger = cari.metin(sutun)});
}

CariFormu::CariFormu(Kap &kap, const Satir &cari, const QString &unvan)
    : FormPenceresi(
          {.baslik = cari.bos() ? "Yeni Cari" : "Cari Kartı — " + cariAdi(cari), .ikon = "cari", .genislik = 900})
    , kap(kap)
    , cari(cari)
    , grup(kap, "cari", cari)
    , efaturaMukellefi(cari["efatura_mukellefi"])
    , efaturaEtiketi(cari.metin("efatura_etiket"))
{
    const bool yeni = cari.bos();
    const auto denetle = [](bool (*gecerli)(QStringView), const char *mesaj) {
        return [=](const QString &no) { return no.isEmpty() || gecerli(no) ? QString() : QString(mesaj); };
    };

    auto *kod = metin("Cari Kodu", "kod",
                      {.ipucu = yeni ? "Boş bırakılırsa otomatik (CR00001)" : "", .uzunluk = 20, .buyuk = true});
    auto *sorgu = new VergiSorguAlani(apiSaglayici(kap), [this](const QJsonObject &yanit) { sorguyuYaz(yanit); });
    auto *ticariUnvan = metin("Ticari Unvan", "unvan",
                              {.deger = unvan, .ipucu = "Unvan veya yetkili adından biri zorunlu", .uzunluk = 100});
    auto *ad = metin("Yetkili Adı", "ad", {.uzunluk = 50});
    auto *soyad = metin("Yetkili Soyadı", "soyad", {.uzunluk = 50});
    auto *vergiDairesi = metin("Vergi Dairesi", "vergi_dairesi", {.uzunluk = 50});
    auto *vergiNo =
        metin("Vergi No", "vergi_no",
              {.uzunluk = 10, .izinli = rakamlar, .dogrula = denetle(&Kimlik::vknGecerli, "Vergi numarası geçersiz.")});
    auto *tckn = metin(
        "TC Kimlik No", "tc_kimlik_no",
        {.uzunluk = 11, .izinli = rakamlar, .dogrula = denetle(&Kimlik::tcknGecerli, "TC kimlik numarası geçersiz.")});
    auto *tel1 = metin("Telefon 1", "tel1", {.uzunluk = 20});
    auto *tel2 = metin("Telefon 2", "tel2", {.uzunluk = 20});
    auto *cep = metin("Cep Telefonu", "cep", {.uzunluk = 20});
    auto *faks = metin("Faks", "faks", {.uzunluk = 20});
    auto *eposta = metin("E-posta", "eposta", {.uzunluk = 100});
    auto *adres = metin("Adres", "adres", {.uzunluk = 255});
    auto *ulke = metin("Ülke", "ulke", {.deger = "Türkiye", .uzunluk = 40});
    il = secim("İl", "il");
    ilce = secim("İlçe", "ilce");
    riskLimiti = new TutarAlani("Risk Limiti (TL)", {.deger = Bicim::ondalikCoz(cari["risk_limiti"])});
    vadeGun = new MetinAlani("Vade Günü", {.deger = cari.metin("vade_gun"), .uzunluk = 4, .izinli = rakamlar});
    Secenekler<int> fiyatlar;
    for (int no = 1; no <= 5; ++no)
        fiyatlar.append({no, QString("Satış fiyatı %1").arg(no)});
    fiyatNo = new SecimAlani<int>("Fiyat Listesi", fiyatlar, {.deger = std::max(1, int(cari.sayi("fiyat_no")))});
    auto *iban = metin("IBAN", "iban", {.uzunluk = 34, .buyuk = true});
    dovizKullan = new OnayKutusu("Döviz kullan", cari.bayrak("doviz_kullan"), "Dövizli hareket olunca kapatılamaz");
    const QString doviz = cari.metin("doviz_kod");
    dovizKod = new SecimAlani<>("Döviz Birimi", {{"USD", "USD"}, {"EUR", "EUR"}, {"GBP", "GBP"}},
                                {.deger = doviz.isEmpty() ? "USD" : doviz});
    aktif = new OnayKutusu("Aktif", yeni || cari.bayrak("aktif"), "Pasif cariye yeni belge kesilemez");
    notlar = new CokSatirAlani("Not", {.deger = cari.metin("notlar"), .satir = 2});

    govdeVer(new AlanIzgarasi(4, {kod,
                                  ciftAlan(sorgu),
                                  genisAlan(ticariUnvan),
                                  ad,
                                  soyad,
                                  grup.ust,
                                  grup.ara,
                                  grup.alt,
                                  vergiDairesi,
                                  vergiNo,
                                  tckn,
                                  tel1,
                                  tel2,
                                  cep,
                                  faks,
                                  genisAlan(eposta),
                                  genisAlan(adres),
                                  ulke,
                                  il,
                                  ilce,
                                  riskLimiti,
                                  vadeGun,
                                  fiyatNo,
                                  iban,
                                  dovizKullan,
                                  dovizKod,
                                  aktif,
                                  genisAlan(notlar)}));
    ilkOdakVer(ticariUnvan);

    dovizKod->setVisible(dovizKullan->deger());
    connect(dovizKullan, &AlanCercevesi::degisti, this, [this] { dovizKod->setVisible(dovizKullan->deger()); });
    connect(il, &AlanCercevesi::degisti, this, [this] {
        ilce->setDeger({});
        bekleyenIlce.clear();
        ilSecildi();
    });
    illerSaglayici(kap).izle(this, [this](const Satirlar &) { illeriGoster(); });
    illeriGoster();
    ilSecildi();
    acilista = degerler();
}

// ---------------------------------------------------------------- choices that depend on one another
static QString ayniAd(const QStringList &adlar, const QString &aranan) // null when there is none
{
    for (const QString &ad : adlar)
        if (buyukHarf(ad) == buyukHarf(aranan))
            return ad;
    return {};
}

static QStringList ilAdlari(Kap &kap)
{
    QStringList adlar;
    if (const auto &iller = illerSaglayici(kap); iller.yuklendi())
        for (const Satir &s : iller.deger())
            adlar << s.metin("ad");
    return adlar;
}

void CariFormu::illeriGoster()
{
    il->setSecenekler(Secenekler<QString>{secimsiz} + adSecenekleri(ilAdlari(kap), il->deger()));
}

void CariFormu::ilSecildi()
{
    ilceBaglami = std::make_unique<QObject>(); // ends the watch over the districts of the province before
    ilceleriGoster({});
    if (!il->deger().isEmpty())
        ilcelerSaglayici(kap, il->deger()).izle(ilceBaglami.get(), [this](const QStringList &ilceler) {
            ilceleriGoster(ilceler);
        });
}

void CariFormu::ilceleriGoster(const QStringList &ilceler)
{
    if (!bekleyenIlce.isEmpty() && !ilceler.isEmpty()) {
        const QString bulunan = ayniAd(ilceler, bekleyenIlce);
        ilce->setDeger(bulunan.isNull() ? bekleyenIlce : bulunan);
        bekleyenIlce.clear();
    }
    ilce->setSecenekler(Secenekler<QString>{secimsiz} + adSecenekleri(ilceler, ilce->deger()));
}

// ---------------------------------------------------------------- tax-number lookup
void CariFormu::sorguyuYaz(const QJsonObject &yanit)
{
    const auto yanittan = [&](const char *ad) { return yanit[QLatin1String(ad)].toString().trimmed(); };
    const auto yaz = [&](const QString &sutun, const QString &deger) {
        for (const auto &[ad, alan] : std::as_const(metinler))
            if (ad == sutun && !deger.isEmpty())
                alan->setDeger(deger);
    };
    if (yanittan("tur") == "vkn") {
        yaz("vergi_no", yanittan("kimlik"));
        yaz("unvan", yanittan("unvan"));
    } else {
        yaz("tc_kimlik_no", yanittan("kimlik"));
        yaz("ad", yanittan("ad"));
        yaz("soyad", yanittan("soyad"));
    }
    yaz("vergi_dairesi", yanittan("vergi_dairesi"));
    yaz("adres", yanittan("adres"));

    if (yanit["mukellef"].isBool()) {
        efaturaMukellefi = int(yanit["mukellef"].toBool());
        const QJsonArray etiketler = yanit["etiketler"].toArray();
        if (!etiketler.contains(efaturaEtiketi))
            efaturaEtiketi = etiketler.isEmpty() ? "" : etiketler.first().toString();
    }

    if (const QString yeniIl = yanittan("il"); !yeniIl.isEmpty()) {
        const QString bulunan = ayniAd(ilAdlari(kap), yeniIl);
        il->setDeger(bulunan.isNull() ? yeniIl : bulunan);
        illeriGoster();
        ilce->setDeger(bulunan.isNull() ? yanittan("ilce") : "");
        bekleyenIlce = bulunan.isNull() ? "" : yanittan("ilce");
        ilSecildi();
    }
    bildir(this, "Bilgiler dolduruldu, kontrol edip kaydedin.");
}

// ---------------------------------------------------------------- saving
Alanlar CariFormu::degerler() const
{
    Alanlar a;
    for (const auto &[sutun, alan] : metinler)
        a.append({sutun, alan->deger().trimmed()});
    bool sayi = false;
    const int gun = vadeGun->deger().toInt(&sayi);
    const auto risk = riskLimiti->deger();
    a << Alanlar{{"notlar", notlar->deger().trimmed()},
                 {"vade_gun", sayi ? QVariant(gun) : QVariant()},
                 {"il", il->deger()},
                 {"ilce", ilce->deger()},
                 {"aktif", int(aktif->deger())},
                 {"doviz_kullan", int(dovizKullan->deger())},
                 {"doviz_kod", dovizKullan->deger() ? QVariant(dovizKod->deger()) : QVariant()},
                 {"fiyat_no", fiyatNo->deger()},
                 {"risk_limiti", risk ? QVariant(risk->m(2)) : QVariant()},
                 {"efatura_etiket", efaturaEtiketi}};
    a += grup.degerler();
    if (!efaturaMukellefi.isNull())
        a.append({"efatura_mukellefi", efaturaMukellefi.toInt()});
    return a;
}

Gorev<std::optional<QString>> CariFormu::kaydet()
{
    const Alanlar simdi = degerler();
    return yaz(
        this,
        [&servis = cariServisiSaglayici(kap), cari = cari,
         alanlar = cari.bos() ? simdi : degisenAlanlar(acilista, simdi)] { return servis.kartKaydet(alanlar, cari); },
        cari.bos() ? "Cari kaydedildi." : "Cari güncellendi.");
}

Gorev<std::optional<QString>> cariFormuAc(QWidget *kimden, Kap &kap, Satir cari, QString unvan)
{
    const bool olur = cari.bos() ? yetkiIste(kimden, kap, "cari.olustur", "Cari ekleme yetkiniz yok.")
                                 : yetkiIste(kimden, kap, "cari.duzenle", "Cari düzenleme yetkiniz yok.");
    if (!olur)
        co_return std::nullopt;
    co_return co_await formAc(kimden, new CariFormu(kap, cari, unvan));
}
