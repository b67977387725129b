/*
 * Edits what the shop shows of a product beyond its stock card: brand, old price, texts, pictures,
 * features and the words for search engines. The constructor fills the fields from the given
 * product, then has the brand chips and the feature rows brought into their first state. The
 * feature rows come and go, so the form keeps them in a list of its own, in the order shown, with
 * a flag for changes to them. Saving posts all fields and rows together to the product's path.
 * Without the permission the same form opens for reading only.
 */
#include "urun_formu.h"

#include "cekirdek/saglayicilar.h"
#include "eticaret_rengi.h"
#include "moduller/eticaret/urunler.h"
#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/json_listesi.h"
#include "ortak/yetki.h"
#include "urun_gorselleri.h"
#include "uzun_metin_alani.h"

// Limits adding, not loading: a product that comes with more rows shows them all, and the button
// stays disabled until fewer than 40 are left.
static constexpr int enCokOzellik = 40;
// Has the type of QList's size, as std::min needs both arguments alike.
static constexpr qsizetype enCokOneri = 4;

static Yazi *aciklamaYazisi(const QString &metin) { return (new Yazi(metin, yaziTipi(12.5), R::ikincil))->sarili(); }

// One row of the table of features.
class UrunFormu::Ozellik : public QWidget {
public:
    // The fields are public so that the form can connect them and read them when it saves; the row
    // itself knows nothing of changes or of its place in the list.
    explicit Ozellik(const QJsonObject &ozellik)
        : ad(metinKutusu("Özellik", {.deger = alanMetni(ozellik, "ad"), .uzunluk = 80}))
        , deger(metinKutusu("Değer", {.deger = alanMetni(ozellik, "deger"), .uzunluk = 300}))
        , sil(new IkonDugmesi("sil", "Satırı sil", 34, 17, R::hata))
    {
        setLayout(satir({esnek(ad, 2), esnek(deger, 3), sil}, 8));
    }

    QLineEdit *const ad;
    QLineEdit *const deger;
    IkonDugmesi *const sil;
};

UrunFormu::UrunFormu(Kap &kap, const QJsonObject &urun, const QStringList &markalar)
    : FormPenceresi({.baslik = alanMetni(urun, "ad"),
                     .ikon = "eticaret",
                     .renk = eticaretRengi,
                     .genislik = 900,
                     .kaydetMetni = yetkiVar(kap, "eticaret.urun") ? "Kaydet" : ""})
    , kap(kap)
    , yol("eticaret/urun/" + ApiIstemci::parca(alanMetni(urun, "ref")))
    , yetkili(yetkiVar(kap, "eticaret.urun"))
    , markalar(markalar)
    , gorseller(new UrunGorselleri(kap, urun))
{
    const int secenek = secenekSayisi(urun);
    // Options are mentioned from two on, since a single one is just the product itself.
    const QString bilgi = "Kod " + alanMetni(urun, "kod") + " · Satış fiyatı " + urunFiyatMetni(urun) +
                          (secenek > 1 ? QString(" · %1 seçenek").arg(secenek) : QString()) +
                          " — ad, fiyat ve stok, stok kartından değişir.";
    marka = new MetinAlani("Marka", {.deger = alanMetni(urun, "marka"),
                                     .ipucu = "Ürün adının üstünde görünür; mağazada markaya göre filtrelenir.",
                                     .uzunluk = 80});
    eskiFiyat =
        new TutarAlani("Eski fiyat (üstü çizili, KDV dahil)", {.deger = Ondalik::coz(alanMetni(urun, "eski_fiyat"))});
    kisaAciklama = new MetinAlani("Kısa açıklama", {.deger = alanMetni(urun, "kisa_aciklama"),
                                                    .ipucu = "Fiyatın üstünde ve listede görünen 1–2 cümle.",
                                                    .uzunluk = 400});
    // The hint promises the stock card's description only when there is one; blanks alone don't
    // count.
    const bool karttaVar = !alanMetni(urun, "kart_aciklama").trimmed().isEmpty();
    aciklama =
        new UzunMetinAlani("Açıklama (Açıklama sekmesi)", alanMetni(urun, "aciklama"), 10,
                           (karttaVar ? "Boş bırakırsanız stok kartındaki açıklama görünür. " : "") + yazimYardimi);
    ekBaslik = new MetinAlani(
        "Sekme başlığı",
        {.deger = alanMetni(urun, "ek_baslik"), .ipucu = "ör. Garanti Şartları, Kullanım, Bakım", .uzunluk = 60});
    ekIcerik = new UzunMetinAlani("Sekme içeriği", alanMetni(urun, "ek_icerik"), 5);
    seoBaslik =
        new MetinAlani("Sayfa başlığı",
                       {.deger = alanMetni(urun, "seo_baslik"), .ipucu = "Boşsa ürün adı kullanılır.", .uzunluk = 120});
    seoAciklama = new MetinAlani(
        "Sayfa açıklaması",
        {.deger = alanMetni(urun, "seo_aciklama"), .ipucu = "Boşsa kısa açıklama kullanılır.", .uzunluk = 300});
    // Has to exist before markalariSun() runs, which finds the chips through this widget's layout.
    oneriler = new QWidget;
    oneriler->setLayout(markaOnerileri());
    govdeVer(sutun(
        {aciklamaYazisi(bilgi), gorseller, new AlanIzgarasi(2, {marka, eskiFiyat, genisAlan(kisaAciklama)}), oneriler,
         aciklamaYazisi(
             "Eski fiyat satış fiyatından yüksekse mağazada üstü çizili gösterilir ve \"%… İndirim\" rozeti çıkar."),
         aciklama, ozellikKarti(urun["ozellikler"].toArray()),
         new Kart({.baslik = "Ek sekme (isteğe bağlı)", .renk = eticaretRengi}, sutun({ekBaslik, ekIcerik}, 12)),
         new Kart({.baslik = "Google görünümü (SEO, isteğe bağlı)", .renk = eticaretRengi},
                  sutun({seoBaslik, seoAciklama}, 12))},
        16));
    connect(marka->girdi(), &QLineEdit::textChanged, this, &UrunFormu::markalariSun);
    // Nothing has changed the brand yet, so the chips get their first texts by this call. Both
    // this and the next one need the widgets made for the body above.
    markalariSun();
    ozellikleriDuzenle();
    ilkOdakVer(marka->girdi());
    if (yetkili)
        return;
    // Comes after govdeVer(), as findChildren() finds only what already belongs to the form. It
    // reaches the feature rows too, however deep they are nested.
    for (auto *kutu : findChildren<QLineEdit *>()) // can be read and copied
        kutu->setReadOnly(true);
    for (auto *kutu : findChildren<QPlainTextEdit *>())
        kutu->setReadOnly(true);
}

// ---------------------------------------------------------------- brands in use
QLayout *UrunFormu::markaOnerileri()
{
    auto *yer = new Akis({new Yazi("Markalarınız:", yaziTipi(12.5), R::ikincil)}, 8, 8);
    // Chips are made once, without a text, and markalariSun() fills them. The label is item 0 of
    // the layout, so the chips start at 1. Two brands make two chips, ten make four.
    for (qsizetype i = 0; i < std::min(markalar.size(), enCokOneri); ++i) {
        auto *cip = new Cip({});
        cip->setEnabled(yetkili);
        yer->ekle(cip);
        // The text is read at the press, because the chip offers different brands over time.
        connect(cip, &QAbstractButton::clicked, this, [=, this] {
            marka->girdi()->selectAll();
            marka->girdi()->insert(cip->text()); // as if it had been typed
        });
    }
    return yer;
}

void UrunFormu::markalariSun()
{
    QStringList sunulan = markalar;
    // The brand already in the field isn't offered, and the next one moves up. With A, B, C, D and
    // E in use, an empty field offers A to D, and B in the field offers A, C, D and E. The match
    // is exact, including case.
    sunulan.removeAll(marka->deger().trimmed());
    oneriler->setVisible(!sunulan.isEmpty());
    for (int i = 1; i < oneriler->layout()->count(); ++i) {
        auto *cip = static_cast<Cip *>(oneriler->layout()->itemAt(i)->widget());
        // Past the end value() gives an empty text, and that chip is hidden below. With A and B in
        // use and A typed, the first chip shows B and the second goes.
        cip->setText(sunulan.value(i - 1));
        cip->setAccessibleName(cip->text());
        cip->updateGeometry();
        cip->setVisible(i <= sunulan.size());
    }
}

// ---------------------------------------------------------------- features
QWidget *UrunFormu::ozellikKarti(const QJsonArray &kayitli)
{
    const auto baslik = [](const QString &metin) {
        return new Yazi(metin, yaziTipi(12.5, QFont::DemiBold), R::etiket);
    };
    ozellikBasligi = new QWidget;
    // Repeats the measures of a feature row, 2 to 3 with a gap of 8 and 34 for the delete button,
    // so that the headings stand above their columns.
    ozellikBasligi->setLayout(satir({esnek(baslik("Özellik"), 2), esnek(baslik("Değer"), 3), bosluk(34)}, 8));
    // ozellikEkle() puts rows into this layout, so it is made before the saved ones are added.
    ozellikYeri = sutun({}, 8);
    for (const QJsonValue ozellik : kayitli)
        ozellikEkle(ozellik.toObject());
    auto *ekle = new AracDugmesi("Özellik ekle", "arti");
    ozellikDugmesi = ekle;
    connect(ekle, &QAbstractButton::clicked, this, [this] {
        Ozellik *yeni = ozellikEkle({});
        yeni->show(); // only what is seen gets the keyboard
        yeni->ad->setFocus();
        // Last, so that the new row is in the list when the Tab order, the heading and the limit
        // are worked out.
        ozellikleriDuzenle();
    });
    return new Kart(
        {.baslik = "Özellikler (Özellikler sekmesi)", .renk = eticaretRengi},
        sutun({aciklamaYazisi("Ürün sayfasında tablo olarak görünür: ör. Malzeme — Pamuk, Ölçü — 45×45 cm."),
               ozellikBasligi, ozellikYeri, hizali(ekle, Qt::AlignLeft)},
              10));
}

UrunFormu::Ozellik *UrunFormu::ozellikEkle(const QJsonObject &ozellik)
{
    // The list and the layout both grow at the end and so keep the same order. The caller has to
    // run ozellikleriDuzenle() afterwards; with many rows to add, once is enough.
    auto *yeni = new Ozellik(ozellik);
    ozellikler << yeni;
    ozellikYeri->addWidget(yeni);
    // textEdited comes from the user's typing and not from setText(), so filling a row from saved
    // data is no change.
    for (QLineEdit *kutu : {yeni->ad, yeni->deger})
        connect(kutu, &QLineEdit::textEdited, this, [this] { ozellikDegisti = true; });
    connect(yeni->sil, &QAbstractButton::clicked, this, [=, this] {
        // Adding a row and removing it while still empty leaves nothing to save. Removing one with
        // text in either field does.
        ozellikDegisti = ozellikDegisti || !yeni->ad->text().isEmpty() || !yeni->deger->text().isEmpty();
        // Out of the list first, so that neither saving nor the Tab order meets a row that is
        // about to be deleted. Hiding closes the gap at once, as the deletion waits for the event
        // loop.
        ozellikler.removeOne(yeni);
        yeni->hide();
        yeni->deleteLater(); // its own button has been pressed
        ozellikleriDuzenle();
    });
    return yeni;
}

void UrunFormu::ozellikleriDuzenle()
{
    QWidget *onceki = aciklama->findChild<QPlainTextEdit *>(); // Tab follows the order in which widgets were made
    for (const Ozellik *o : std::as_const(ozellikler))
        for (QWidget *w : std::initializer_list<QWidget *>{o->ad, o->deger, o->sil})
            setTabOrder(std::exchange(onceki, w), w);
    ozellikBasligi->setVisible(!ozellikler.isEmpty());
    ozellikDugmesi->setEnabled(yetkili && ozellikler.size() < enCokOzellik);
}

// ---------------------------------------------------------------- saving
bool UrunFormu::kaydedilmemis() const { return yetkili && (ozellikDegisti || FormPenceresi::kaydedilmemis()); }

bool UrunFormu::dogrula()
{
    if (!gorseller->hazir()) // the list would show the product without them
        return false;
    // Content needs a title for its tab, while a title without content passes. Blanks count as
    // empty in both.
    if (!ekIcerik->deger().trimmed().isEmpty() && ekBaslik->deger().trimmed().isEmpty()) {
        bildir(this, "Ek sekmenin başlığını yazın (ör. Garanti Şartları).", RozetTuru::uyari);
        ekBaslik->setFocus();
        return false;
    }
    return FormPenceresi::dogrula();
}

Gorev<UrunFormu::Sonuc> UrunFormu::kaydet()
{
    QJsonArray satirlar;
    // Rows go in the order shown, with blanks trimmed at both ends.
    for (const Ozellik *o : std::as_const(ozellikler))
        satirlar << QJsonObject{{"ad", o->ad->text().trimmed()}, {"deger", o->deger->text().trimmed()}};
    // An empty price is sent as null, so the field is present in each request. A price goes as
    // text, not as a JSON number, which would be a double.
    const auto eski = eskiFiyat->deger();
    const QJsonObject veri{{"marka", marka->deger().trimmed()},
                           {"eski_fiyat", eski ? QJsonValue(eski->metin()) : QJsonValue()},
                           {"kisa_aciklama", kisaAciklama->deger().trimmed()},
                           {"aciklama", aciklama->deger()},
                           {"ozellikler", satirlar},
                           {"ek_baslik", ekBaslik->deger().trimmed()},
                           {"ek_icerik", ekIcerik->deger()},
                           {"seo_baslik", seoBaslik->deger().trimmed()},
                           {"seo_aciklama", seoAciklama->deger().trimmed()}};
    // The request gets its own copies of the path and the data, so it doesn't read the form's
    // fields while it is under way.
    const auto yanit = co_await yaz(
        this, [&api = apiSaglayici(kap), yol = yol, veri] { return api.post(yol, veri); },
        "Ürün bilgileri kaydedildi.");
    // Only whether an answer came counts here; its content isn't used.
    co_return yanit.has_value();
}
