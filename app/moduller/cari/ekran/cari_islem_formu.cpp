#include "cari_islem_formu.h"

#include "cari_sec.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/ekran/banka_hesabi_formu.h"
#include "moduller/banka/ekran/kredi_karti_formu.h"
#include "moduller/banka/ekran/pos_formu.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/doviz/ekran/doviz_alanlari.h"
#include "moduller/kasa/kasalar.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "temel/bicim.h"

namespace {

// Where the money goes: one of the four fields is shown, the one that belongs to the type of the operation.
struct ParaYeri {
    QString tur;
    QString tablo;
    SecimAlani<> *alan;
    Deger<Satirlar> &liste;
    std::function<QString(const Satir &)> etiket;
    QString yokMetni = {}; // said in the place of the field while there is nothing to choose
    QString tanimMetni = {};
    Gorev<std::optional<QString>> (*tanimla)(QWidget *, Kap &) = nullptr;
};

class CariIslemFormu : public FormPenceresi<QString> {
public:
    CariIslemFormu(Kap &kap, const CariIslem &ilk, const Satir &hesap, const Satir &hareket = {});

private:
    Gorev<> eskiYeriOku(QString tablo, QString id);
    void yerleriDoldur();
    void kasaOner();
    const ParaYeri *tanimlanacak() const;
    void turGoster();
    CariIslem oku() const;
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    const bool tahsilat;
    const Satir hareket;     // as it was opened, empty for a new one
    const bool kasaOnerilir; // it has none of its own
    Satir eskiYer;           // of that movement, when it is passive by now

    CariAlani *cari;
    SecimAlani<> *tur;
    QList<ParaYeri> yerler;
    QWidget *tanimNotu;
    Yazi *tanimYazisi;
    AracDugmesi *tanimla;
    DovizAlanlari *doviz;
    TutarAlani *tutar;
    TarihAlani *tarih;
    TarihAlani *vade;
    MetinAlani *evrakNo;
    MetinAlani *aciklama;
};

} // namespace

static Secenekler<QString> turSecenekleri(bool tahsilat)
{
    Secenekler<QString> turler = islemTuruAdlari;
    turler.removeIf([&](const auto &t) { return t.first == (tahsilat ? "kredi_karti" : "pos"); });
    return turler;
}

static std::optional<Ondalik> varsa(const Ondalik &tutar)
{
    return tutar.sifir() ? std::nullopt : std::optional(tutar);
}

CariIslemFormu::CariIslemFormu(Kap &kap, const CariIslem &ilk, const Satir &hesap, const Satir &hareket)
    : FormPenceresi({.baslik = QString(hareket.bos() ? "Yeni " : "") + (ilk.tahsilat ? "Tahsilat" : "Tediye (Ödeme)"),
                     .ikon = "kasa",
                     .renk = ilk.tahsilat ? R::yesil : R::c(0xEA580C),
                     .genislik = 640})
    , kap(kap)
    , tahsilat(ilk.tahsilat)
    , hareket(hareket)
    , kasaOnerilir(ilk.kasaId.isEmpty())
{
    const auto yerAlani = [](const char *etiket, const QString &id) {
        return new SecimAlani<>(etiket, {}, {.deger = id, .zorunlu = true});
    };
    yerler = QList<ParaYeri>{
        {"nakit", "kasalar", yerAlani("Kasa", ilk.kasaId), kasalarSaglayici(kap),
         [](const Satir &k) { return k.metin("ad"); }},
        {"dekont", "banka_hesaplari", yerAlani("Banka Hesabı", ilk.bankaHesapId), bankaHesaplariSaglayici(kap),
         [](const Satir &h) {
             return QString("%1 · %2 (%3)").arg(h.metin("banka_adi"), h.metin("tanim"), h.metin("doviz_kod"));
         },
         "Banka hesabı tanımlı değil.", "Banka Hesabı Tanımla", yeniBankaHesabiFormuAc},
        {"pos", "banka_poslari", yerAlani("POS", ilk.posId), poslarSaglayici(kap),
         [](const Satir &p) { return QString("%1 (valör %2 gün)").arg(p.metin("tanim"), p.metin("vade_gun")); },
         "POS tanımlı değil.", "POS Tanımla", yeniPosFormuAc},
        {"kredi_karti", "kredi_kartlari", yerAlani("Kredi Kartı", ilk.krediKartiId), kredikartlariSaglayici(kap),
         [](const Satir &k) { return k.metin("banka_adi") + " · " + k.metin("tanim"); },
         "Firma kredi kartı tanımlı değil.", "Kredi Kartı Tanımla", yeniKrediKartiFormuAc},
    };
    tanimYazisi = (new Yazi({}, yaziTipi(13), R::ikincil))->sarili();
    tanimla = new AracDugmesi({}, "arti");
    connect(tanimla, &QAbstractButton::clicked, this, [this] {
        if (const ParaYeri *yer = tanimlanacak())
            (void)yer->tanimla(this, this->kap);
    });
    tanimNotu = new QWidget;
    tanimNotu->setLayout(satir({esnek(tanimYazisi), tanimla}, 12));

    cari = new CariAlani("Cari", kap, hesap, Cariler::hepsi, hareket.bos());
    tur = new SecimAlani<>("İşlem Türü", turSecenekleri(tahsilat), {.deger = ilk.islemTuru, .zorunlu = true});
    tutar = new TutarAlani("Tutar (TL)", {.deger = varsa(ilk.tutar), .zorunlu = true});
    doviz = new DovizAlanlari(this, kap, tutar, "Tutar", "Kur (TCMB satış)");
    tarih = new TarihAlani("Tarih", {.deger = ilk.tarih, .zorunlu = true});
    vade = new TarihAlani("Vade (boşsa tarih)", {.deger = ilk.vade});
    evrakNo = new MetinAlani(
        "Evrak No", {.deger = ilk.evrakNo, .ipucu = hareket.bos() ? "Boşsa otomatik (CH…)" : "", .uzunluk = 20});
    aciklama = new MetinAlani("Açıklama", {.deger = ilk.aciklama, .uzunluk = 100});

    govdeVer(new AlanIzgarasi(2, {genisAlan(cari), tur, yerler[0].alan, yerler[1].alan, yerler[2].alan, yerler[3].alan,
                                  genisAlan(tanimNotu), doviz->secim, doviz->kur, tutar, doviz->tlKarsiligi(), tarih,
                                  vade, evrakNo, genisAlan(aciklama)}));
    if (!hesap.bos())
        ilkOdakVer(tutar);

    doviz->ver(ilk.dovizli() ? ilk.dovizKod : "TRY", varsa(ilk.kur));
    connect(cari, &AlanCercevesi::degisti, this, [this] {
        const Satir &c = cari->deger();
        doviz->ver(c.bayrak("doviz_kullan") ? c.metin("doviz_kod") : "TRY");
        kasaOner();
    });
    connect(doviz, &DovizAlanlari::kodDegisti, this, &CariIslemFormu::kasaOner);
    connect(tur, &AlanCercevesi::degisti, this, &CariIslemFormu::turGoster);
    for (const ParaYeri &yer : std::as_const(yerler))
        yer.liste.izle(this, [this](const Satirlar &) { yerleriDoldur(); });
    yerleriDoldur();
    for (const ParaYeri &yer : std::as_const(yerler))
        if (!hareket.bos() && yer.tur == ilk.islemTuru)
            (void)eskiYeriOku(yer.tablo, yer.alan->deger());
}

Gorev<> CariIslemFormu::eskiYeriOku(QString tablo, QString id)
{
    const auto yer = co_await veritabaniSaglayici(kap).satirOku(tablo, id);
    if (!yer || yer->bayrak("aktif"))
        co_return;
    eskiYer = *yer;
    yerleriDoldur();
}

void CariIslemFormu::yerleriDoldur()
{
    for (const ParaYeri &yer : std::as_const(yerler)) {
        Satirlar kayitlar = yer.liste.yuklendi() ? yer.liste.deger() : Satirlar();
        kayitlar.removeIf([](const Satir &k) { return !k.bayrak("aktif"); });
        const QString secili = yer.alan->deger();
        if (!secili.isEmpty() && eskiYer.metin("id") == secili)
            kayitlar << eskiYer;
        yer.alan->setSecenekler(secenekHaritasi(kayitlar, yer.etiket));
    }
    kasaOner();
    turGoster();
}

// Until the user chooses one: a cash box in the currency of the operation, or else in lira.
void CariIslemFormu::kasaOner()
{
    const ParaYeri &kasa = yerler.first();
    if (!kasaOnerilir || kasa.alan->degismis() || !kasa.liste.yuklendi())
        return;
    const auto uzaklik = [this](const Satir &k) {
        const QString kod = k.metin("doviz_kod");
        return kod == doviz->kod() ? 0 : kod == "TRY" ? 1 : 2;
    };
    const Satir *enYakin = nullptr;
    for (const Satir &k : kasa.liste.deger())
        if (k.bayrak("aktif") && (!enYakin || uzaklik(k) < uzaklik(*enYakin)))
            enYakin = &k;
    if (enYakin)
        kasa.alan->setDeger(enYakin->metin("id"));
    kasa.alan->hataVer({});
}

static bool bos(const Deger<Satirlar> &liste) { return liste.yuklendi() && liste.deger().isEmpty(); }

// What has to be there before the money can go where the type of the operation says; null when it can.
const ParaYeri *CariIslemFormu::tanimlanacak() const
{
    for (const ParaYeri &yer : yerler)
        if (yer.tur == tur->deger() && yer.tanimla && bos(yer.liste))
            return yer.tur == "pos" && bos(yerler[1].liste) ? &yerler[1] : &yer; // a POS belongs to an account
    return nullptr;
}

void CariIslemFormu::turGoster()
{
    const ParaYeri *eksik = tanimlanacak();
    for (const ParaYeri &yer : std::as_const(yerler))
        yer.alan->setVisible(yer.tur == tur->deger() && !eksik);
    tanimNotu->setVisible(eksik);
    if (!eksik)
        return;
    tanimYazisi->setText(eksik->tur == tur->deger()
                             ? eksik->yokMetni
                             : "Kartla tahsilat için önce POS'un bağlı olduğu banka hesabını, sonra POS'u "
                               "tanımlayın.");
    tanimla->setText(eksik->tanimMetni);
}

CariIslem CariIslemFormu::oku() const
{
    CariIslem islem{.tahsilat = tahsilat,
                    .cariId = cari->id(),
                    .islemTuru = tur->deger(),
                    .tarih = tarih->deger(),
                    .vade = vade->deger(),
                    .evrakNo = evrakNo->deger(),
                    .aciklama = aciklama->deger().trimmed(),
                    .kasaId = yerler[0].alan->deger(),
                    .bankaHesapId = yerler[1].alan->deger(),
                    .posId = yerler[2].alan->deger(),
                    .krediKartiId = yerler[3].alan->deger(),
                    .dovizKod = doviz->kod(),
                    .tutar = tutar->deger().value_or(0)};
    if (doviz->dovizli())
        islem.kur = doviz->kur->deger().value_or(0);
    return islem;
}

Gorev<std::optional<QString>> CariIslemFormu::kaydet()
{
    return yaz(
        this,
        [&servis = cariServisiSaglayici(kap), yeni = oku(), eski = hareket] {
            return servis.islemKaydet(yeni, eski.bos() ? std::nullopt : std::optional(eski.metin("bag_id")), eski);
        },
        tahsilat ? "Tahsilat kaydedildi." : "Tediye kaydedildi.");
}

// ---------------------------------------------------------------- opening it
bool cariIslemYetkisi(QWidget *kimden, Kap &kap, bool tahsilat)
{
    return yetkiIste(kimden, kap, tahsilat ? "cari.tahsilat.olustur" : "cari.tediye.olustur",
                     "Bu işlem için yetkiniz yok.");
}

Gorev<std::optional<QString>> cariIslemFormuAc(QWidget *kimden, Kap &kap, IslemYonu yon, CariIslemOnerisi oneri)
{
    const bool tahsilat = yon == IslemYonu::tahsilat;
    if (!cariIslemYetkisi(kimden, kap, tahsilat))
        co_return std::nullopt;
    const bool dovizli = !oneri.tutar && oneri.cari.bayrak("doviz_kullan");
    const CariIslem ilk{.tahsilat = tahsilat,
                        .islemTuru = "nakit",
                        .tarih = QDate::currentDate(),
                        .evrakNo = oneri.evrakNo,
                        .aciklama = oneri.aciklama,
                        .dovizKod = dovizli ? oneri.cari.metin("doviz_kod") : QString(),
                        .tutar = oneri.tutar.value_or(0)};
    co_return co_await formAc(kimden, new CariIslemFormu(kap, ilk, oneri.cari));
}

Gorev<std::optional<QString>> cariIslemDuzenle(QWidget *kimden, Kap &kap, Satir hareket)
{
    if (!cariIslemYetkisi(kimden, kap, tahsilatMi(hareket)))
        co_return std::nullopt;
    QString neden = CariServisi::duzenlenemezNedeni(hareket);
    if (neden.isNull() && hareket.metin("bag_id").isEmpty())
        neden = "Bu hareket düzenlenemez; silip yeniden girin.";
    if (!neden.isNull()) {
        bildir(kimden, neden, RozetTuru::uyari);
        co_return std::nullopt;
    }
    const Satir cari{{"id", hareket["cari_id"]},
                     {"kod", hareket["cari_kod"]},
                     {"unvan", hareket["unvan"]},
                     {"ad", hareket["ad"]},
                     {"soyad", hareket["soyad"]}};
    co_return co_await formAc(kimden, new CariIslemFormu(kap, islemOku(hareket), cari, hareket));
}
