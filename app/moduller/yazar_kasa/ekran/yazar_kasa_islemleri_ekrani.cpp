/*
 * Lists the sales sent to the registers and lets the user bring an open one to its end. Answers of
 * the server come through liste to goster, which fills the table, and the buttons act on the
 * chosen row. Saving a sale and asking for its state run inside liste->degistir, and while that is
 * busy the row actions are held back. Setting a result by hand goes through a form of its own,
 * after which the list is loaded again.
 */
#include "yazar_kasa_islemleri_ekrani.h"

#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/yazar_kasa/yazar_kasa_satisi.h"
#include "moduller/yazar_kasa/yazar_kasa_takibi.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/form.h"
#include "ortak/json_listesi.h"

// Gives the badge of a row and also the message after an inquiry. A printed receipt and a saved
// sale are separate steps, so "basarili" alone is not the end: without kaydedildi it is still a
// warning.
static std::pair<QString, RozetTuru> satisDurumu(const QJsonObject &satis)
{
    const QString durum = satis["durum"].toString();
    if (durum == "basarili")
        return json::bayrak(satis["kaydedildi"]) ? std::pair("Tamamlandı", RozetTuru::basari)
                                               : std::pair("Fiş kesildi, satış kaydedilmedi", RozetTuru::uyari);
    if (durum == "iptal")
        return {"Vazgeçildi", RozetTuru::notr};
    if (durum == "hata")
        return {"Fiş kesilemedi", RozetTuru::hata};
    if (durum == "belirsiz")
        return {"Cevap alınamadı", RozetTuru::hata};
    // Any status not named above, an absent one included, counts as still waiting at the device.
    return {"Cihazda bekliyor", RozetTuru::bilgi};
}

// ---------------------------------------------------------------- a result set by hand
namespace {
// Asks whether a receipt came out, and for its numbers if it did. The choice drives both what is
// visible and what dogrula demands.
class ElleSonucFormu : public FormPenceresi<> {
public:
    ElleSonucFormu(ApiIstemci &api, const QJsonObject &satis);

private:
    // Index 0 is the first option, "Fiş çıktı". It is false for an unanswered question too, so
    // dogrula has to rule that out before kaydet relies on it.
    bool kesildi() const { return secim->secilen() == 0; }
    bool dogrula() override;
    Gorev<bool> kaydet() override;

    ApiIstemci &api;
    const QString yol;
    // The -1 leaves both options unchosen, so that no answer can be told apart from "Fiş çıkmadı",
    // which is index 1.
    DilimliSecim *secim = new DilimliSecim({"Fiş çıktı", "Fiş çıkmadı"}, -1);
    MetinAlani *fisNo = new MetinAlani("Fiş no", {.zorunlu = true, .uzunluk = 30});
    MetinAlani *zNo = new MetinAlani("Z no", {.zorunlu = true, .uzunluk = 30});
};
} // namespace

ElleSonucFormu::ElleSonucFormu(ApiIstemci &api, const QJsonObject &satis)
    : FormPenceresi({.baslik = "Elle Sonuçlandır · " + Bicim::tutar(ond(satis["tutar"].toVariant())) + " TL",
                     .ikon = "hizli_satis",
                     .renk = R::turuncu})
    , api(api)
    , yol(satisYolu(satis) + "/elle-sonuc")
{
    auto *numaralar = new QWidget;
    numaralar->setLayout(pay(new AlanIzgarasi(2, {fisNo, zNo}), 0, 16, 0, 0));
    // Nothing is chosen at first, so the numbers stay out of sight until the answer is that a
    // receipt came out.
    numaralar->hide();
    govdeVer(
        sutun({(new Yazi("Önce yazar kasaya bakın: bu tutarda fiş çıktı mı?", yaziTipi(14, QFont::Bold)))->sarili(),
               bosluk(12), satir({secim, esnek()}), numaralar}));
    ilkOdakVer(secim);
    connect(secim, &DilimliSecim::degisti, numaralar, [=, this] { numaralar->setVisible(kesildi()); });
}

bool ElleSonucFormu::dogrula()
{
    // This case has to return by itself, while the check of the numbers below only adds a message
    // and leaves the verdict to the base class.
    if (secim->secilen() < 0) {
        bildir(this, "Cihazdan fiş çıkıp çıkmadığını seçin.", RozetTuru::uyari);
        return false;
    }
    // Numbers are trimmed here just as in kaydet, so blanks alone count as missing.
    if (kesildi() && (fisNo->deger().trimmed().isEmpty() || zNo->deger().trimmed().isEmpty()))
        bildir(this, "Fişin üstündeki fiş no ve Z no yazılmalı.", RozetTuru::uyari);
    return FormPenceresi::dogrula();
}

Gorev<bool> ElleSonucFormu::kaydet()
{
    const QJsonObject veri{
        {"fis_kesildi", kesildi()}, {"fis_no", fisNo->deger().trimmed()}, {"z_no", zNo->deger().trimmed()}};
    // Path and body are copied into the call, so it does not read them from the form while it
    // runs.
    const auto sonuc = co_await yaz(this, [&api = api, yol = yol, veri] { return api.post(yol, veri); });
    co_return sonuc.has_value();
}

// ---------------------------------------------------------------- the list
static QList<Sutun<QJsonObject>> satisSutunlari()
{
    auto tarih = tarihSutunu("Tarih", uye("olusturma"), {.genislik = 150});
    // Replaces only the text of the cell, to show the time along with the day; the column still
    // stands on the same field.
    tarih.metin = [](const QJsonObject &s) { return Bicim::tarihSaat(s["olusturma"].toVariant()); };
    return {
        tarih,
        metinSutunu("Cihaz", uye("cihaz_ad")),
        metinSutunu("Fiş no", uye("fis_no"), {.genislik = 90, .sayisal = true}),
        metinSutunu("Z no", uye("z_no"), {.genislik = 80, .sayisal = true}),
        tutarSutunu("Tutar", uye("tutar"), {.genislik = 120}),
        metinSutunu("Açıklama", uye("mesaj"), {.esneklik = 2}),
        rozetSutunu("Durum", &satisDurumu, {.genislik = 230}),
    };
}

YazarKasaIslemleriEkrani::YazarKasaIslemleriEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    // The id tells the table which row is which.
    tablo = new VeriTablosu<QJsonObject>(kabuk, satisSutunlari(), 940,
                                         [](const QJsonObject &s) { return s["id"].toString(); });
    tablo->birimVer("fiş");
    tablo->bosVer(
        new BosDurum({.baslik = "Fiş yok",
                      .aciklama = "Hızlı Satış ekranından yazar kasaya gönderilen satışlar burada listelenir.",
                      .ikon = "hizli_satis"}));
    // It is given the table to show, so the table must exist first. Each answer ends up in goster.
    liste = new SunucuIcerigi(
        kap, {.yol = "yazar-kasa/islemler", .goster = [this](const QJsonObject &yanit) { goster(yanit); }}, tablo);

    // In these checks an empty string leaves the action open, and any other text is the reason why
    // it is not.
    const auto islemVar = [this] { return liste->degistiriliyor() ? "Önceki işlem sürüyor." : QString(); };
    const auto sonuclanmis = [](const QJsonObject &s) {
        return ykAcik(s["durum"].toString()) ? QString() : "Bu satış sonuçlandı.";
    };
    const QList<Eylem<QJsonObject>> eylemler{
        {.ad = "Yenile", .ikon = "yenile", .yap = [this] { (void)liste->yukle(); }},
        {.ad = "Satışı Kaydet",
         .ikon = "tamam",
         .tur = DugmeTuru::birincil,
         .yetki = solduran("yazar_kasa.satis", "Yazar kasa satışı kaydetme yetkiniz yok."),
         .kayitla = [this](const QJsonObject &s) { kaydet(s); },
         .engel = [](const QJsonObject &s) -> QString {
             // Saving needs a printed receipt that is not in the books yet. A cancelled sale stops
             // at the first text, one with kaydedildi set at the second.
             if (s["durum"].toString() != "basarili")
                 return "Bu satışın fişi kesilmedi.";
             return json::bayrak(s["kaydedildi"]) ? "Bu satış kaydedildi." : QString();
         },
         .simdiDegil = islemVar},
        {.ad = "Durumu Sorgula",
         .ikon = "yenile",
         .kayitla = [this](const QJsonObject &s) { sorgula(s); },
         .engel = sonuclanmis,
         .simdiDegil = islemVar},
        {.ad = "Elle Sonuçlandır",
         .ikon = "duzenle",
         .yetki = gizleyen("yazar_kasa.ayarlar", "Satış sonuçlandırma yetkiniz yok."),
         .kayitla = [this](const QJsonObject &s) { (void)sonuclandir(s); },
         .engel = sonuclanmis,
         .simdiDegil = islemVar},
    };
    setLayout(listeSayfasi(this,
                           {.baslik = "Yazar Kasa Fişleri",
                            .altBaslik = "Hızlı Satış › Yazar Kasa Fişleri",
                            .ikon = "hizli_satis",
                            .renk = R::turuncu},
                           {}, tablo, eylemler, liste));
    // Whether an action is held back depends on liste as well as on the selection, so a change
    // there is passed on as if the selection had changed.
    connect(liste, &SunucuIcerigi::durumDegisti, tablo, &TabloGorunumu::secimDegisti); // for the buttons
}

void YazarKasaIslemleriEkrani::showEvent(QShowEvent *e)
{
    // Spontaneous events come from the window system, for instance when a minimised window
    // returns; only a show from within the program refreshes the list.
    if (!e->spontaneous())
        liste->tazele(); // the counter has gone on selling
}

void YazarKasaIslemleriEkrani::goster(const QJsonObject &yanit)
{
    tablo->satirlariVer(nesneler(yanit["data"]));
}

// The row serves only for its path, which is worked out before the task starts, so the task holds
// no reference to a row that a reload may replace. The success text is reached only if neither the
// request nor the saving throws.
void YazarKasaIslemleriEkrani::kaydet(const QJsonObject &satis)
{
    (void)liste->degistir([&kap = kap, yol = satisYolu(satis)]() -> Gorev<QString> {
        const QJsonObject simdiki = co_await apiSaglayici(kap).get(yol); // its register may have another POS by now
        co_await yazarKasaSatisiKaydet(kap, simdiki);
        co_return "Satış kaydedildi.";
    });
}

void YazarKasaIslemleriEkrani::sorgula(const QJsonObject &satis)
{
    (void)liste->degistir([&api = apiSaglayici(kap), yol = satisYolu(satis)]() -> Gorev<QString> {
        // The fresh state becomes the message: "basarili" without kaydedildi reads "Fiş kesildi,
        // satış kaydedilmedi".
        co_return satisDurumu(co_await api.get(yol)).first;
    });
}

// Takes the sale by value, since a coroutine can outlive the row its caller refers to.
Gorev<> YazarKasaIslemleriEkrani::sonuclandir(QJsonObject satis)
{
    co_await formAc(this, new ElleSonucFormu(apiSaglayici(kap), satis));
    co_await liste->yukle(); // also when it was left: the sale may have ended meanwhile
}
