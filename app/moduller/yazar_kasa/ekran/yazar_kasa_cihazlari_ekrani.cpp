/*
 * Lists the cash registers that the server keeps and offers to add, edit, test, map and delete
 * them. SunucuIcerigi fetches the list and hands the answer to goster, which keeps it in kayitli
 * and fills the table. The forms take their device and the brands from kayitli, and the list is
 * loaded again once they have saved. Testing and deleting go through liste->degistir, whose
 * running state holds back a second one.
 */
#include "yazar_kasa_cihazlari_ekrani.h"

#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/simdiki_hali.h"
#include "yazar_kasa_formu.h"

// The order of the checks matters: a device that is switched off shows as such whatever its last
// test gave, and one without a test must be caught before the result is read, or it could pass for
// one that failed.
static std::pair<QString, RozetTuru> cihazDurumu(const QJsonObject &cihaz)
{
    if (!json::bayrak(cihaz["aktif"]))
        return {"Kapalı", RozetTuru::notr};
    if (cihaz["son_test"].toString().isEmpty())
        return {"Test bekliyor", RozetTuru::uyari};
    if (json::bayrak(cihaz["son_test_ok"]))
        return {"Hazır", RozetTuru::basari};
    return {"Bağlanamadı", RozetTuru::hata};
}

static QList<Sutun<QJsonObject>> cihazSutunlari()
{
    auto sonTest = tarihSutunu("Son test", uye("son_test"), {.genislik = 150});
    // Replaces only the text of the date column, to add the time and to have words for a device
    // without a test.
    sonTest.metin = [](const QJsonObject &c) {
        const QVariant an = c["son_test"].toVariant();
        return an.toString().isEmpty() ? "Test edilmedi" : Bicim::tarihSaat(an);
    };
    auto durum = rozetSutunu("Durum", &cihazDurumu, {.genislik = 130});
    // The badge's own function is copied into the new one before it is replaced, so the new one
    // can call it and add the result of the last test as a tooltip.
    durum.hucre = [rozetli = durum.hucre](const QJsonObject &c) {
        Hucre h = rozetli(c);
        h.ipucu = c["son_test_sonuc"].toString();
        return h;
    };
    return {
        metinSutunu("Cihaz", uye("ad"), {.esneklik = 2}),
        metinSutunu("Marka", uye("saglayici_ad"), {.genislik = 210}),
        metinSutunu("Model", uye("model"), {.genislik = 120}),
        metinSutunu("Cihaz no", uye("cihaz_no"), {.genislik = 150, .sayisal = true}),
        sonTest,
        durum,
    };
}

YazarKasaCihazlariEkrani::YazarKasaCihazlariEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    ipucu = (new Yazi({}, yaziTipi(13), R::ikincil))->sarili();
    tablo = new VeriTablosu<QJsonObject>(kabuk, cihazSutunlari(), 940,
                                         [](const QJsonObject &c) { return c["id"].toString(); });
    tablo->birimVer("yazar kasa");
    tablo->bosVer(
        new BosDurum({.baslik = "Yazar kasa yok",
                      .aciklama = "\"Yeni Cihaz\" ile ekleyin. Akışı görmek için Deneme Cihazı seçebilirsiniz.",
                      .ikon = "hizli_satis"}));
    liste = new SunucuIcerigi(
        kap, {.yol = "yazar-kasa/cihazlar", .goster = [this](const QJsonObject &yanit) { goster(yanit); }}, tablo);

    // The reason why testing and deleting have to wait; an empty text means that they are free.
    const auto islemVar = [this] { return liste->degistiriliyor() ? "Önceki işlem sürüyor." : QString(); };
    auto yeni = yeniEylemi<QJsonObject>("Yeni Cihaz", [this] { (void)duzenle({}); });
    yeni.simdiDegil = [this] {
        // The brands arrive in the same answer as the devices, so before it has come the form
        // would have none to offer.
        return nesneler(kayitli["saglayicilar"]).isEmpty() ? "Yazar kasa markaları alınamadı." : QString();
    };
    auto silme = silEylemi<QJsonObject>(sorarak<QJsonObject>(
        this,
        {"Yazar kasayı sil", "Sil",
         [](const QJsonObject &c) { return c["ad"].toString() + " silinsin mi? Kesilmiş fiş kayıtları silinmez."; }},
        [this](const QJsonObject &c) { sil(c); }));
    silme.simdiDegil = islemVar;
    const QList<Eylem<QJsonObject>> eylemler{
        yeni,
        duzenleEylemi<QJsonObject>([this](const QJsonObject &c) { (void)duzenle(c); }),
        {.ad = "Bağlantıyı Test Et",
         .ikon = "tamam",
         .kayitla = [this](const QJsonObject &c) { testEt(c); },
         .simdiDegil = islemVar},
        {.ad = "KDV Eşleme",
         .ikon = "duzenle",
         .kayitla = [this](const QJsonObject &c) { (void)kdvEsle(c); },
         .engel =
             [](const QJsonObject &c) {
                 // Depends on the row: a device whose sections have not been read yet has nothing
                 // to map.
                 return c["kisimlar"].toArray().isEmpty() ? "KDV kısımları bağlantı testinde okunur." : QString();
             }},
        silme,
    };
    auto *govde = new QWidget;
    govde->setLayout(sutun({ipucu, bosluk(12), esnek(liste)}));
    if (kabuk == KabukTuru::Mobil)
        ipucu->setContentsMargins(14, 0, 14, 0);
    setLayout(listeSayfasi(this,
                           {.baslik = "Yazar Kasa Cihazları",
                            .altBaslik = "Hızlı Satış › Yazar Kasa Cihazları",
                            .ikon = "hizli_satis",
                            .renk = R::turuncu},
                           {}, tablo, eylemler, govde));
    // Whether an action has to wait depends on liste and not on the selection, so a change of its
    // state is passed on as if the selection had changed, and the buttons ask again.
    connect(liste, &SunucuIcerigi::durumDegisti, tablo, &TabloGorunumu::secimDegisti); // for the buttons
    // Puts up the hint and an empty list until the server has answered.
    goster({});
}

void YazarKasaCihazlariEkrani::goster(const QJsonObject &yanit)
{
    // Kept whole, as the actions read both the brands and the devices of the latest answer.
    kayitli = yanit;
    QStringList hazirlanan;
    // Brands that are not ready are named at the end of the hint, which otherwise has just its
    // first sentence.
    for (const QJsonObject &m : nesneler(yanit["saglayicilar"]))
        if (!json::bayrak(m["hazir"]))
            hazirlanan << m["ad"].toString();
    QString metin = "Cihazı ekleyin, sonra \"Bağlantıyı Test Et\" ile KDV kısımlarını okutun.";
    if (!hazirlanan.isEmpty())
        metin += " Hazırlanan markalar: " + hazirlanan.join(", ") + '.';
    ipucu->setText(metin);

    tablo->satirlariVer(nesneler(yanit["cihazlar"]));
}

// ---------------------------------------------------------------- actions
Gorev<> YazarKasaCihazlariEkrani::duzenle(QJsonObject cihaz)
{
    // A new device comes as an empty object and skips formdanOnce. For an existing one that is
    // awaited first, and only then is the device looked up in kayitli, as the list may have been
    // replaced since the row was clicked. If the form ends without a result, nothing is loaded
    // again.
    if ((cihaz.isEmpty() || co_await liste->formdanOnce()) &&
        co_await yazarKasaFormuAc(this, kap, simdikiHali(nesneler(kayitli["cihazlar"]), cihaz), kayitli))
        co_await liste->yukle();
}

Gorev<> YazarKasaCihazlariEkrani::kdvEsle(QJsonObject cihaz)
{
    // The same order as in duzenle, but there is always an existing device here.
    if (co_await liste->formdanOnce() &&
        co_await kdvEslemeFormuAc(this, kap, simdikiHali(nesneler(kayitli["cihazlar"]), cihaz)))
        co_await liste->yukle();
}

// The path is made before the request starts and kept in the lambda, as cihaz is a reference and
// may be gone by the time the server answers.
void YazarKasaCihazlariEkrani::testEt(const QJsonObject &cihaz)
{
    (void)liste->degistir([&api = apiSaglayici(kap), yol = cihazYolu(cihaz) + "/test"]() -> Gorev<QString> {
        const QJsonObject yanit = co_await api.post(yol);
        const QString mesaj = yanit["mesaj"].toString();
        // A failed test still arrives as an ordinary answer, with ok unset. Throwing turns it into
        // a failure that carries the server's message, where a plain return would report success.
        if (!json::bayrak(yanit["ok"]))
            throw KuralHatasi(mesaj);
        co_return mesaj;
    });
}

// Takes along only the path, for the same reason as testEt, and has no message to return.
void YazarKasaCihazlariEkrani::sil(const QJsonObject &cihaz)
{
    (void)liste->degistir([&api = apiSaglayici(kap), yol = cihazYolu(cihaz)]() -> Gorev<QString> {
        co_await api.sil(yol);
        co_return QString();
    });
}
