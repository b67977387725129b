/*
 * Lists the reviews that customers leave on products, filtered by waiting, published or all, and
 * lets the shop publish, answer or delete them. Reading and changing go through liste; the
 * callback given to it replaces yorumlar and calls goster, which fills the rows or shows one of
 * two empty states. The paths for changes carry the present filter, so that the answer fits what
 * is on the screen. Before a reply is written the list is read again, and the form opens on the
 * review as it is then.
 */
#include "urun_yorumlari_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/simdiki_hali.h"
#include "yorum_satiri.h"

static const QString yorumYolu = "eticaret/yorum";
// Serves both as the filter value sent to the service and as the key under which the chip gets its
// new label.
static const QString bekleyen = "bekleyen";

// ---------------------------------------------------------------- the shop's answer
namespace {
class YorumYanitiFormu : public FormPenceresi<QJsonObject> { // closes with the server's new list
public:
    YorumYanitiFormu(ApiIstemci &api, const QString &yol, const QJsonObject &yorum)
        : FormPenceresi({.baslik = "Mağaza yanıtı", .ikon = "eticaret", .renk = eticaretRengi, .genislik = 460})
        , api(api)
        , yol(yol)
        , yanit(new CokSatirAlani("Yanıt", {.deger = alanMetni(yorum, "yanit"),
                                            .ipucu = "Yorumun altında mağaza adınızla görünür",
                                            .uzunluk = 2000,
                                            .satir = 3,
                                            .enCokSatir = 10}))
    {
        const QString yazilan = alanMetni(yorum, "ad") + ": " + alanMetni(yorum, "metin"); // the form hides its row
        govdeVer(sutun({(new Yazi(yazilan, yaziTipi(13), R::ikincil))->sarili(), yanit}, 12));
    }

protected:
    Gorev<Sonuc> kaydet() override
    {
        // Spaces around the reply are cut off, so a reply of nothing but spaces goes out as an
        // empty text.
        const QJsonObject veri{{"yanit", yanit->deger().trimmed()}};
        return yaz(
            this, [=, this] { return api.post(yol, veri); }, "Yanıt kaydedildi.");
    }

private:
    ApiIstemci &api;
    const QString yol;
    CokSatirAlani *yanit;
};
} // namespace

// ---------------------------------------------------------------- all of them
static QWidget *bosYorumlar(const QString &baslik)
{
    return new BosDurum(
        {baslik,
         "Müşteriler ürün sayfasındaki Yorumlar sekmesinden puan ve yorum bırakır. Onay seçeneği Mağaza "
         "Genel Ayarlar'da.",
         "eticaret"});
}

// The function that fills a row uses liste, which is made only in the body below, so satirlar must
// not be given reviews before that.
UrunYorumlariEkrani::UrunYorumlariEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , durum(new CipSecimi({{bekleyen, "Onay bekleyen"}, {"onayli", "Yayında"}, {"", "Tümü"}}, bekleyen))
    , bekleyenYok(bosYorumlar("Onay bekleyen yorum yok"))
    , yorumYok(bosYorumlar("Yorum yok"))
    , satirlar(new KayanSatirlar(
          [this] { return yeniSatir(); },
          [this](QWidget *satir, const QJsonObject &y) { static_cast<YorumSatiri *>(satir)->ver(y, liste->izinli()); }))
    , kart(new Kart({.baslik = " ", .renk = eticaretRengi, .icBosluk = 0}, pay(sutun({satirlar}), 1, 0, 1, 3)))
    , dolu(icerikSayfasi(kabuk, {kart}))
{
    auto *yenile = new AracDugmesi("Yenile", "yenile");
    auto *govde = new QWidget;
    // The three share one place; goster makes exactly one of them visible.
    govde->setLayout(sutun({esnek(bekleyenYok), esnek(yorumYok), esnek(dolu)}));
    liste = new IcerikListesi(
        kap,
        {.yol = yorumYolu,
         .sorgu =
             [this] {
                 // Asked through a function, so that the filter chosen at that moment counts. The
                 // choice of all reviews sends no durum at all.
                 return durum->deger().isEmpty() ? ApiIstemci::Sorgular()
                                                 : ApiIstemci::Sorgular{{"durum", durum->deger()}};
             },
         .goster =
             [this](const QJsonObject &yanit) {
                 // The count comes from the answer, not from the length of the list, which may
                 // hold published reviews only. 3 gives "Onay bekleyen (3)"; 0 or a missing value
                 // gives the bare label.
                 const int kac = int(yanit["bekleyen"].toVariant().toDouble());
                 durum->etiketVer(bekleyen, kac > 0 ? QString("Onay bekleyen (%1)").arg(kac) : "Onay bekleyen");
                 yorumlar = nesneler(yanit["yorumlar"]);
                 goster();
             }},
        govde);
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Ürün Yorumları",
                          .altBaslik = "E-Ticaret › Ürün Yorumları",
                          .ikon = "eticaret",
                          .renk = eticaretRengi},
                         {yenile}),
        new AracSatiri(kabuk, {durum}),
        esnek(liste),
    }));
    connect(yenile, &QAbstractButton::clicked, this, [this] { (void)liste->yukle(); });
    connect(durum, &CipSecimi::degisti, this, [this] {
        // Done before the other list is read, because the scroll position belongs to the reviews
        // of the former filter.
        satirlar->basaDon();
        liste->baskasiniYukle();
    });
    // Rows are told whether changes are allowed when they are filled, so a changed permission
    // means filling them again.
    liste->izinDegisince([this] { goster(); });
}

QWidget *UrunYorumlariEkrani::yeniSatir()
{
    // The row sends its review along with the signal, so these connections hold for whichever
    // review it is showing.
    auto *satir = new YorumSatiri(kabuk == KabukTuru::Mobil);
    connect(satir, &YorumSatiri::yayinlansin, this, &UrunYorumlariEkrani::yayinla);
    connect(satir, &YorumSatiri::yanitlansin, this, &UrunYorumlariEkrani::yanitla);
    connect(satir, &YorumSatiri::silinsin, this, [this](const QJsonObject &y) {
        (void)liste->sil("Yorumu sil", "Bu yorum kalıcı olarak silinsin mi?", yol(y));
    });
    return satir;
}

void UrunYorumlariEkrani::goster()
{
    bekleyenYok->setVisible(yorumlar.isEmpty() && durum->deger() == bekleyen);
    yorumYok->setVisible(yorumlar.isEmpty() && durum->deger() != bekleyen);
    dolu->setVisible(!yorumlar.isEmpty());
    kart->baslikVer(QString("Yorumlar (%1)").arg(yorumlar.size()));
    satirlar->ver(yorumlar);
}

QString UrunYorumlariEkrani::yol(const QJsonObject &yorum) const
{
    // For a review with the id 42 under the waiting filter this gives
    // "eticaret/yorum/42?durum=bekleyen".
    return yorumYolu + '/' + ApiIstemci::parca(alanMetni(yorum, "id")) + suzgec();
}

QString UrunYorumlariEkrani::suzgec() const { return durum->deger().isEmpty() ? "" : "?durum=" + durum->deger(); }

// Serves both directions: true publishes, false takes the review back. Path and flag are copied
// into the request, so it keeps the filter that was set at the click.
void UrunYorumlariEkrani::yayinla(const QJsonObject &yorum, bool yayinda)
{
    (void)liste->degistir(
        [&api = apiSaglayici(kap), yol = yol(yorum), yayinda] {
            return api.post(yol, QJsonObject{{"onayli", yayinda}});
        },
        yayinda ? "Yorum yayınlandı." : "Yorum yayından kaldırıldı.");
}

void UrunYorumlariEkrani::yanitla(const QJsonObject &yorum)
{
    (void)liste->getirVeAc(yorumYolu + suzgec(), [this, yol = yol(yorum), yorum](const QJsonObject &yanit) {
        liste->al(yanit); // somebody else may have answered since the list was read
        // Searches yorumlar, so the new answer has to be taken in first. The review itself was
        // captured as a copy, to last until that answer arrives.
        return new YorumYanitiFormu(apiSaglayici(kap), yol, simdikiHali(yorumlar, yorum));
    });
}
