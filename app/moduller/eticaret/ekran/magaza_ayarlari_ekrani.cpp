/*
 * Builds the page of the web shop's settings out of cards, fills it from the document that the
 * server gives for eticaret/ayarlar, and sends changes back. The card makers bind fields to their
 * keys in alanlar and list the conditional parts in bolumler, so they run before the first
 * document is shown. goster() fills the fields; durumuGoster() touches only the shop's state, so
 * that typed text survives. Saving, opening and closing share calisan and exclude each other,
 * while the logo is sent on its own. belgeNo and logoNo count changes, by which late answers are
 * recognised and dropped.
 */
#include "magaza_ayarlari_ekrani.h"

#include "cekirdek/api/gecersiz_yanit.h"
#include "cekirdek/saglayicilar.h"
#include "eticaret_rengi.h"
#include "havale_hesaplari.h"
#include "moduller/depo/depolar.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/tek_gonderim.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/simdiki_hali.h"
#include "ortak/yetki.h"
#include "vitrin_gorselleri.h"

static const QString ayarYetkisi = "eticaret.ayarlar";

// A constant because logoMesgulYap() replaces this text while a logo is under way and puts it back
// afterwards.
static const QString logoAciklamasi =
    "Mağazanın üstünde ortada görünür. Arka planı şeffaf PNG en iyisidir (önerilen 600×200 px). Logo yoksa mağaza adı "
    "yazıyla görünür.";

// The first entry doubles as the default: the colour field starts with it and falls back to it for
// a stored value that isn't listed. The icons are set by position, so they follow this order too.
static const Secenekler<QString> renkler{
    {"#3E4650", "Antrasit (varsayılan)"},
    {"#0E5FD8", "Mavi"},
    {"#16A34A", "Yeşil"},
    {"#DC2626", "Kırmızı"},
    {"#EA580C", "Turuncu"},
    {"#7C3AED", "Mor"},
    {"#DB2777", "Pembe"},
    {"#0F172A", "Siyah"},
    {"#B45309", "Kahve"},
};

// 0 and 1 are special beside the upper limits: 0 is everything the bank offers, 1 a single
// payment. 0 has to stay the unlimited one, because a missing taksit_max is read as 0 in
// odemeKarti().
static Secenekler<int> taksitler()
{
    Secenekler<int> sonuc{{0, "Bankanın sunduğu tüm taksitler"}, {1, "Taksit yok (tek çekim)"}};
    for (const int sayi : {2, 3, 6, 9, 12})
        sonuc.append({sayi, QString("En çok %1 taksit").arg(sayi)});
    return sonuc;
}

static Yazi *aciklama(const QString &metin) { return (new Yazi(metin, yaziTipi(12.5), R::ikincil))->sarili(); }

// A layout can't be hidden by itself, so it gets a widget of its own, which bolumleriDuzenle() can
// show and hide.
static QWidget *kutuda(QLayout *icerik, int soldan = 0)
{
    auto *kutu = new QWidget;
    kutu->setLayout(pay(icerik, soldan, 0, 0, 0));
    return kutu;
}

static Kart *ayarKarti(const QString &baslik, QLayout *govde, QWidget *eylem = nullptr)
{
    return new Kart({.baslik = baslik, .renk = eticaretRengi, .eylem = eylem}, govde);
}

// Fields that are filled from anything else would be empty, and the next save would store them so.
static void belgeOlsun(const QJsonObject &yanit)
{
    // Only the presence of the key counts. An empty ayar passes, and the fields then show what
    // nothing stored stands for.
    if (!yanit.contains("ayar"))
        throw gecersizYanit();
}
// Puts the check inside the awaited task, so that an answer without ayar surfaces as an exception
// from the request itself. The logo's answer doesn't go through here, as only its onizleme is
// read.
static Gorev<QJsonObject> belgeGelsin(Gorev<QJsonObject> istek)
{
    const QJsonObject yanit = co_await std::move(istek);
    belgeOlsun(yanit);
    co_return yanit;
}

// ---------------------------------------------------------------- the page
MagazaAyarlariEkrani::MagazaAyarlariEkrani(const EkranBaglami &baglam) : Ekran(baglam), depolar(depolarSaglayici(kap))
{
    kaydetDugmesi = new AracDugmesi("Kaydet", "kaydet", DugmeTuru::birincil, "F9");
    acDugmesi = new AracDugmesi("Mağazayı Aç", "tamam");
    kapatDugmesi = new AracDugmesi("Mağazayı Kapat", "kapat", DugmeTuru::tehlikeli);
    gorDugmesi = new AracDugmesi("Mağazayı Görüntüle", "bulut");
    // The tasks are started and not awaited, so nothing here holds back a second click. The
    // methods do that themselves by returning early while calisan is set.
    connect(kaydetDugmesi, &QAbstractButton::clicked, this, [this] { (void)kaydet(); });
    connect(acDugmesi, &QAbstractButton::clicked, this, [this] { (void)durumDegistir(true); });
    connect(kapatDugmesi, &QAbstractButton::clicked, this, [this] { (void)durumDegistir(false); });
    connect(gorDugmesi, &QAbstractButton::clicked, this, [this] {
        if (!tarayicidaAc(adres))
            bildir(this, "Mağaza tarayıcıda açılamadı.", RozetTuru::hata);
    });
    new KisayolKapsami(this, {{"F9", kaydetDugmesi}});

    // These calls also create members such as tur, logo and depo. The rest of the constructor
    // works with them, so the cards come first.
    QWidget *kartlar = kutuda(sutun(
        {
            adresKarti(),
            turKarti(),
            logoKarti(),
            gorunumKarti(),
            odemeKarti(),
            iletisimKarti(),
            ayarKarti(
                "Google (SEO)",
                new AlanIzgarasi(2, {alanlar.metin("seo_baslik", "Site başlığı", {.yerTutucu = "Boşsa mağaza adı"}),
                                     alanlar.metin("seo_aciklama", "Site açıklaması", {.uzunluk = 300})})),
            pazarlamaKarti(),
            tasarimKarti(),
            aciklama("Mağazada aktif ve \"Webde görünsün\" işaretli, satış fiyatı olan stoklar listelenir. Kategoriler "
                     "stok gruplarınızdan gelir. Fiyatlar KDV dahil gösterilir. Hakkımızda ve sözleşme metinleri: "
                     "E-Ticaret › Sabit Sayfalar."),
        },
        14));
    kartlar->setMaximumWidth(1040); // lines stay short enough to be read
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    // The stretch of 1000 gives the cards practically the whole width until their maximum of 1040
    // is reached; what is left goes to the empty stretch beside them.
    sayfa = new Kaydirma(pay(sutun({satir({esnek(kartlar, 1000), esnek()}), esnek()}), kenar, 4, kenar, 18));
    icerik = new SunucuIcerigi(kap,
                               {.yol = "eticaret/ayarlar",
                                .goster =
                                    [this](const QJsonObject &belge) {
                                        // The check comes before goster(), so a wrong answer
                                        // throws while the fields, alinan and sunucudaki are still
                                        // untouched.
                                        belgeOlsun(belge);
                                        goster(belge);
                                    }},
                               sayfa);
    connect(icerik, &SunucuIcerigi::durumDegisti, this, &MagazaAyarlariEkrani::dugmeleriDuzenle);
    for (AracDugmesi *d : {acDugmesi, kapatDugmesi, gorDugmesi}) // there may be no shop yet
        d->hide();
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Mağaza Genel Ayarlar",
                          .altBaslik = "E-Ticaret › Mağaza Genel Ayarlar",
                          .ikon = "eticaret",
                          .renk = eticaretRengi},
                         {kaydetDugmesi, acDugmesi, kapatDugmesi, gorDugmesi}),
        esnek(icerik),
    }));
    // The warehouses and the settings load independently, in either order. depolariGoster() is
    // therefore called from here and from goster(), and whichever comes second completes the list.
    depolar.izle(this, [this](const Satirlar &) { depolariGoster(); });
    // Brings the conditional parts in line with the fields as they stand before the first answer;
    // otherwise the B2B and the B2C text would both be set to show.
    bolumleriDuzenle();
    oturumSaglayici(kap).izle(this, [this](const OturumDurumu &) { dugmeleriDuzenle(); });
}

namespace {
class AdresYazimi : public QValidator { // turns "Kıyı Gıda" into "kiyi-gida" as it is typed
public:
    using QValidator::QValidator;

    State validate(QString &metin, int &imlec) const override
    {
        // The cursor is moved first, while metin still holds the raw text: its new place is the
        // length of what stands before it once converted. In "a!b" with the cursor at 2, "a!"
        // becomes "a" and the cursor 1.
        imlec = int(yaz(metin.left(imlec)).size());
        metin = yaz(metin);
        // Nothing is refused; the text is corrected in place instead. A hyphen at the end is let
        // through, or "kiyi-gida" could not be typed.
        return Acceptable;
    }

private:
    static QString yaz(const QString &metin)
    {
        static const QRegularExpression olmaz("^-+|[^a-z0-9-]");
        // "Şık Ev" is split into S plus cedilla and so on; the cedilla falls to olmaz and leaves
        // s. The dotless ı has no mark to shed, so it is replaced by hand before olmaz would
        // delete it, and so is the space. The result is "sik-ev".
        const QString harfler = metin.normalized(QString::NormalizationForm_D).toLower(); // marks apart from letters
        return QString(harfler).replace(u'ı', u'i').replace(u' ', u'-').remove(olmaz);
    }
};
} // namespace

QWidget *MagazaAyarlariEkrani::adresKarti()
{
    durum = new Rozet("Henüz açılmadı", RozetTuru::uyari);
    auto *altAlan = new MetinAlani("Mağaza adresi", {.yerTutucu = "firmaniz", .uzunluk = 30});
    altAlan->girdi()->setValidator(new AdresYazimi(altAlan));
    altAlan->setMaximumWidth(260);
    alanlar.bagla(
        "alt_alan", [altAlan](const QJsonValue &d) { altAlan->setDeger(d.toString()); },
        [altAlan] {
            // Hyphens at the end are cut here and not during typing: "kiyi-" is read as "kiyi". As
            // alinan is read the same way, such a hyphen alone doesn't count as an unsaved change.
            static const QRegularExpression sondakiler("-+$");
            return altAlan->deger().remove(sondakiler);
        });
    alanYazisi = new Yazi({}, yaziTipi(13, QFont::Medium), R::ikincil, true);
    alanYazisi->setContentsMargins(0, 30, 0, 0); // level with what is typed
    adresYazisi = aciklama({})->secilebilir();
    return ayarKarti(
        "Mağaza adresi",
        sutun({satir({esnek(altAlan, 5), bosluk(6), esnek(hizali(alanYazisi, Qt::AlignTop), 6)}), adresYazisi}, 10),
        durum);
}

QWidget *MagazaAyarlariEkrani::turKarti()
{
    turRozeti = new Rozet("B2C (perakende)", RozetTuru::notr);
    tur = new DilimliSecim({"B2C — herkese açık mağaza", "B2B — yalnız bayilere açık"});
    tur->setMinimumWidth(240); // on the phone its texts are cut; the badge says the same
    connect(tur, &DilimliSecim::degisti, this, &MagazaAyarlariEkrani::bolumleriDuzenle);
    // The position in tur carries the type: 1 is B2B, 0 is B2C, and a value other than "b2b", also
    // a missing one, selects 0. The two conditions in bolumler below test the same positions.
    alanlar.bagla(
        "magaza_turu", [this](const QJsonValue &d) { tur->sec(d.toString() == "b2b"); },
        [this] { return QString(tur->secilen() ? "b2b" : "b2c"); });
    QWidget *bayi = kutuda(sutun(
        {aciklama(
             "Siteye giren herkes önce giriş ekranını görür; ürün ve fiyatlar yalnız giriş yapan bayilere görünür. "
             "Üyelere E-Ticaret › Üyeler'den müşteri grubu (indirim oranı) ve cari atarsınız."),
         new AlanIzgarasi(2, {alanlar.metin("b2b_baslik", "Giriş ekranı başlığı",
                                            {.yerTutucu = "Boşsa \"Mağaza adı Bayi Portalı\""}),
                              alanlar.metin("b2b_metin", "Giriş ekranı açıklaması", {.uzunluk = 300})}),
         alanlar.onay("b2b_onay", "Bayi başvuruları onayımdan sonra açılsın", true)},
        12));
    auto *perakende = aciklama("Mağaza herkese açık; isteyen üye olur. Müşteri grupları B2C'de de kullanılabilir (ör. "
                               "kurumsal müşterilere indirim).");
    bolumler.append({bayi, [this] { return tur->secilen() == 1; }});
    bolumler.append({perakende, [this] { return tur->secilen() == 0; }});
    return ayarKarti("Mağaza türü", sutun({satir({tur, esnek()}), perakende, bayi}, 12), turRozeti);
}

QWidget *MagazaAyarlariEkrani::logoKarti()
{
    // The logo is not bound in alanlar. Choosing or removing it goes to the server without Kaydet,
    // so it doesn't make the page count as unsaved.
    logo = new VitrinGorselAlani(
        {.etiket = "Firma logosu", .aciklama = logoAciklamasi, .boy = {240, 96}, .kaldirilir = true});
    connect(logo, &VitrinGorselAlani::secilsin, this, [this] { (void)logoSec(); });
    connect(logo, &VitrinGorselAlani::kaldirilsin, this, [this] { (void)logoKaldir(); });
    return ayarKarti("Logo", sutun({logo}));
}

QWidget *MagazaAyarlariEkrani::gorunumKarti()
{
    magazaAdi = alanlar.metin("magaza_adi", "Mağaza adı", {.uzunluk = 80});
    auto *renk = new SecimAlani<>("Ana renk", renkler, {.deger = renkler[0].first});
    // The cast holds only as long as the focus proxy of SecimAlani is its combo box.
    auto *kutu = static_cast<QComboBox *>(renk->focusProxy());
    for (int i = 0; i < renkler.size(); ++i) {
        // 32 device pixels at a ratio of 2 make 16 logical ones, in which p draws: a circle of 14
        // with a margin of 1 on each side. The ratio is set before the painter starts, since the
        // painter takes its coordinates from it.
        QPixmap nokta(32, 32);
        nokta.setDevicePixelRatio(2);
        nokta.fill(Qt::transparent);
        QPainter p(&nokta);
        p.setRenderHint(QPainter::Antialiasing);
        yuvarlak(p, {1, 1, 14, 14}, 7, QColor(renkler[i].first));
        kutu->setItemIcon(i, nokta);
    }
    alanlar.bagla(
        "ana_renk",
        [renk](const QJsonValue &d) {
            const bool var = std::ranges::any_of(renkler, [&](const auto &r) { return r.first == d.toString(); });
            renk->setDeger(var ? d.toString() : renkler[0].first);
        },
        [renk] { return renk->deger(); });
    depo = new SecimAlani<>("Stok deposu", {});
    // An empty choice stands for all warehouses and is sent as null, not as an empty string. On
    // the way in, null or a missing value becomes empty again through toString().
    alanlar.bagla(
        "depo_id", [this](const QJsonValue &d) { depo->setDeger(d.toString()); },
        [this] { return depo->deger().isEmpty() ? QJsonValue() : QJsonValue(depo->deger()); });
    depo->hide();
    return ayarKarti(
        "Görünüm",
        new AlanIzgarasi(
            2, {magazaAdi,
                alanlar.metin("slogan", "Üst şerit / slogan",
                              {.yerTutucu = "Ör. 500 TL üzeri kargo bedava!", .uzunluk = 160}),
                renk, depo,
                genisAlan(alanlar.onay(
                    "stoksuz_goster", "Stoğu biten ürünleri \"Tükendi\" olarak göster (kapalıysa gizlenir)", false))}));
}

QWidget *MagazaAyarlariEkrani::odemeKarti()
{
    // A box with what belongs to it below, a little to the right.
    const auto acilan = [this](const char *anahtar, const QString &etiket, bool yoksa, QLayout *govde) {
        // Box and part are tied twice: degisti has the parts looked at again, and the entry in
        // bolumler answers whether this one shows. It is only hidden; the fields inside stay bound
        // and are read with the rest.
        OnayKutusu *kutu = alanlar.onay(anahtar, etiket, yoksa);
        connect(kutu, &AlanCercevesi::degisti, this, &MagazaAyarlariEkrani::bolumleriDuzenle);
        QWidget *bolum = kutuda(govde, kabuk == KabukTuru::Mobil ? 0 : 28);
        bolumler.append({bolum, [kutu] { return kutu->deger(); }});
        return sutun({kutu, bolum}, 10);
    };
    auto *kargo = new AlanIzgarasi(
        3, {alanlar.tutar("kargo_ucreti", "Kargo ücreti (TL)"),
            alanlar.tutar("ucretsiz_kargo", "Ücretsiz kargo sınırı (TL)"),
            alanlar.tutar("min_siparis", "En az sipariş tutarı (TL)"),
            alanlar.metin("kargo_suresi", "Teslimat süresi",
                          {.yerTutucu = "Ör. 1-3 iş günü içinde kargoda", .uzunluk = 80}),
            alanlar.metin("kargo_unvan", "Anlaşmalı kargo firması", {.yerTutucu = "Ör. TEST Kargo A.Ş."}),
            alanlar.metin("kargo_vkn", "Kargo firması VKN (e-Arşiv için)",
                          {.yerTutucu = "10 haneli vergi no", .uzunluk = 11})});

    auto *hesaplar = new HavaleHesaplari;
    alanlar.bagla(
        "havale_hesaplar", [hesaplar](const QJsonValue &d) { hesaplar->ver(d); },
        [hesaplar] { return hesaplar->deger(); });

    auto *kapidaUcret = alanlar.tutar("kapida_ucret", "Kapıda ödeme hizmet bedeli (TL)");
    kapidaUcret->setMaximumWidth(260);

    // The key goes out with the save that sets it, and never comes back.
    kartAnahtari = new MetinAlani("Güvenlik anahtarı", {.uzunluk = 100, .gizli = true});
    // Whatever the server sends, filling empties the field. alinan therefore holds an empty key,
    // and only a typed one counts as a change; goster() tells by a placeholder that a key is
    // stored.
    alanlar.bagla(
        "iyzico_secret", [this](const QJsonValue &) { kartAnahtari->setDeger({}); },
        [this] { return kartAnahtari->deger(); });
    auto *taksit = new SecimAlani<int>("Taksit", taksitler());
    // Takes a JSON number as well as text: 6 and "6" both give 6. Null, a missing value or text
    // that isn't a number gives 0, the entry without a limit.
    alanlar.bagla(
        "taksit_max", [taksit](const QJsonValue &d) { taksit->setDeger(d.toVariant().toString().toInt()); },
        [taksit] { return taksit->deger(); });
    auto *kart = sutun(
        {aciklama("Kendi iyzico hesabınızın anahtarlarını girin (iyzico Üye İşyeri Paneli › Ayarlar › Firma Ayarları). "
                  "Ödemeler doğrudan sizin hesabınıza geçer."),
         new AlanIzgarasi(3, {alanlar.metin("iyzico_api_key", "API anahtarı", {.uzunluk = 100}), kartAnahtari, taksit}),
         alanlar.onay("iyzico_test", "Test modu (iyzico deneme hesabı anahtarlarıyla; gerçek para çekilmez)", false)},
        12);

    return ayarKarti(
        "Ödeme ve Kargo",
        sutun(
            {kargo,
             aciklama("Kargo ücreti boşsa kargo ücretsizdir. Ücretsiz kargo sınırını geçen siparişte kargo alınmaz."),
             cizgi(), acilan("havale_aktif", "Havale / EFT ile ödeme", true, sutun({hesaplar})), cizgi(),
             acilan("kapida_aktif", "Kapıda ödeme", false, satir({esnek(kapidaUcret, 1000), esnek()})), cizgi(),
             alanlar.onay("uyesiz_siparis", "Üye olmadan sipariş verilebilsin", true), cizgi(),
             acilan("kart_aktif", "Kredi / banka kartıyla ödeme (iyzico)", false, kart), cizgi(),
             aciklama("Siparişler E-Ticaret › Siparişler'e ve Alınan Siparişler'e düşer; stok o an ayrılır. Müşteriye "
                      "sipariş ve durum e-postaları mağaza adınızla gider (yanıt adresi: mağaza e-postanız).")},
            12));
}

QWidget *MagazaAyarlariEkrani::iletisimKarti()
{
    // A member because teklifIste() puts the number into its message.
    telefon = alanlar.metin("telefon", "Telefon", {.uzunluk = 30});
    return ayarKarti(
        "İletişim (mağazada görünür)",
        new AlanIzgarasi(
            2,
            {telefon,
             alanlar.metin("whatsapp", "WhatsApp",
                           {.ipucu = "Yazılırsa ürünlerde \"WhatsApp ile sipariş ver\" düğmesi çıkar.", .uzunluk = 30}),
             alanlar.metin("eposta", "E-posta"),
             alanlar.metin("instagram", "Instagram", {.yerTutucu = "@kullaniciadi"}),
             alanlar.metin("facebook", "Facebook"), genisAlan(alanlar.metin("adres", "Adres", {.uzunluk = 300}))}));
}

QWidget *MagazaAyarlariEkrani::pazarlamaKarti()
{
    OnayKutusu *yorumlar =
        alanlar.onay("yorum_aktif", "Ürün yorumları açık (müşteriler puan ve yorum yazabilir)", true);
    connect(yorumlar, &AlanCercevesi::degisti, this, &MagazaAyarlariEkrani::bolumleriDuzenle);
    QWidget *onayli = kutuda(
        sutun({alanlar.onay("yorum_onay", "Yorumlar onayımdan sonra yayınlansın (E-Ticaret › Ürün Yorumları)", true)}),
        28);
    // The same pattern as in odemeKarti(): approval matters only while comments are on, so its box
    // shows on that condition.
    bolumler.append({onayli, [yorumlar] { return yorumlar->deger(); }});
    return ayarKarti(
        "Pazarlama, çerezler ve yorumlar",
        sutun({new AlanIzgarasi(2, {alanlar.metin("ga_kodu", "Google Analytics ölçüm kimliği",
                                                  {.yerTutucu = "G-XXXXXXXXXX", .uzunluk = 30}),
                                    alanlar.metin("meta_piksel", "Meta (Facebook) piksel kimliği",
                                                  {.yerTutucu = "Yalnız rakamlar", .uzunluk = 20})}),
               aciklama("Analitik ve piksel kodları, ziyaretçi çerez bandında \"Kabul Et\" dedikten sonra yüklenir "
                        "(KVKK)."),
               alanlar.onay("cerez_bandi", "Çerez bilgilendirme bandını göster", true), yorumlar, onayli,
               aciklama("İndirim kuponları: E-Ticaret › Kuponlar.")},
              12));
}

QWidget *MagazaAyarlariEkrani::tasarimKarti()
{
    auto *iste = new AracDugmesi("Teklif İste");
    connect(iste, &QAbstractButton::clicked, this, [this] { (void)teklifIste(); });
    return ayarKarti("Firmanıza özel tasarım ister misiniz?",
                     sutun({aciklama("Standart temamız hazır ve ücretsiz. Logonuza ve markanıza özel tasarım (renkler, "
                                     "ana sayfa düzeni, kampanya alanları) için ekibimiz sizin için çalışsın."),
                            satir({iste, esnek()})},
                           12));
}

// ---------------------------------------------------------------- what the server has
static QJsonObject ayarlari(const QJsonObject &belge)
{
    // The address comes from the shop's part of the document and is put among the settings, so
    // that filling and merging treat it like the others. Without one, the server's oneri fills the
    // field: an empty alt_alan and an oneri of "kiyi-gida" show "kiyi-gida".
    QJsonObject ayar = belge["ayar"].toObject();
    const QString altAlan = belge["magaza"]["alt_alan"].toString();
    ayar["alt_alan"] = altAlan.isEmpty() ? belge["oneri"] : altAlan;
    return ayar;
}

void MagazaAyarlariEkrani::goster(const QJsonObject &belge)
{
    // sunucudaki is what the server holds, alinan what the fields give back once filled. They can
    // differ, as a box with nothing stored reads as its default; comparing with alinan keeps such
    // defaults from looking like edits. alinan has to be set before depolariGoster(), which takes
    // the stored warehouse from it.
    const QJsonObject ayar = sunucudaki = ayarlari(belge);
    alanlar.ver(ayar);
    alinan = alanlar.al();
    kartAnahtari->girdi()->setPlaceholderText(
        ayar["iyzico_anahtar_var"].toBool() ? "•••••• kayıtlı (değiştirmek için yazın)" : "");
    logo->ver(alanMetni(ayar, "logo_onizleme"));
    depolariGoster();
    bolumleriDuzenle();
    durumuGoster(belge);
}

void MagazaAyarlariEkrani::durumuGoster(const QJsonObject &belge)
{
    // Makes a durumuOgren() that is still waiting drop its state, because what is shown now is
    // newer.
    ++belgeNo;
    const QJsonObject magaza = belge["magaza"].toObject();
    const bool acik = magaza["aktif"].toBool();
    adres = alanMetni(magaza, "adres");
    if (magaza.isEmpty())
        durum->ver("Henüz açılmadı", RozetTuru::uyari);
    else
        durum->ver(acik ? "Yayında" : "Kapalı", acik ? RozetTuru::basari : RozetTuru::notr);
    alanYazisi->setText('.' + belge["alan"].toString());
    adresYazisi->setText(magaza.isEmpty()
                             ? "Adresi seçip Kaydet'e basın, sonra \"Mağazayı Aç\" ile yayına alın. Yalnız küçük harf, "
                               "rakam ve tire."
                             : "Mağazanız: " + adres +
                                   "  ·  Kendi alan adınızı (ör. www.firmaniz.com.tr) bağlamak için bize ulaşın.");
    // Without a shop all three are hidden. A closed shop offers opening, an open one closing, and
    // either can be viewed.
    acDugmesi->setVisible(!magaza.isEmpty() && !acik);
    kapatDugmesi->setVisible(!magaza.isEmpty() && acik);
    gorDugmesi->setVisible(!magaza.isEmpty());
}

// A shop that is tied to a warehouse given up meanwhile can still be led to another one.
void MagazaAyarlariEkrani::depolariGoster()
{
    // Without the list, a stored warehouse would appear as deleted.
    if (!depolar.yuklendi())
        return;
    // Taken from alinan and not from the field, so that the stored warehouse stays on offer after
    // another one is chosen.
    const QString kayitli = alinan["depo_id"].toString();
    const Satirlar &hepsi = depolar.deger();
    const auto aktif = std::ranges::count_if(hepsi, [](const Satir &d) { return d.bayrak("aktif"); });
    Secenekler<QString> secenekler = aktifSecenekler(
        hepsi, kayitli, [](const Satir &d) { return d.metin("ad") + (d.bayrak("aktif") ? "" : " (pasif)"); });
    if (!kayitli.isEmpty() && std::ranges::none_of(secenekler, [&](const auto &s) { return s.first == kayitli; }))
        secenekler.append({kayitli, "Silinmiş depo"});
    // Counted before the entry for all warehouses is added. With one active warehouse and none
    // stored there is 1 option, not more than 1, and the choice stays hidden; if the stored one is
    // passive or deleted there are 2, and it shows. Prepending first would make the former case 2
    // as well.
    depo->setVisible(aktif > 1 || secenekler.size() > aktif);
    secenekler.prepend({"", "Tüm depolar"});
    depo->setSecenekler(secenekler);
}

void MagazaAyarlariEkrani::bolumleriDuzenle()
{
    for (const auto &[bolum, gorunur] : std::as_const(bolumler))
        bolum->setVisible(gorunur());
    const bool bayi = tur->secilen();
    turRozeti->ver(bayi ? "B2B (bayi)" : "B2C (perakende)", bayi ? RozetTuru::bilgi : RozetTuru::notr);
}

void MagazaAyarlariEkrani::dugmeleriDuzenle()
{
    const bool izinli = yetkiVar(kap, ayarYetkisi);
    // Viewing the shop isn't held back by any of this. The logo follows the permission alone: its
    // requests have their own flag, logoMesgul, and may run beside a save.
    const bool olur = icerik->yuklendi() && !calisan && izinli;
    for (AracDugmesi *d : {kaydetDugmesi, acDugmesi, kapatDugmesi})
        d->setEnabled(olur);
    logo->izinVer(izinli);
}

// ---------------------------------------------------------------- saving, opening, closing
void MagazaAyarlariEkrani::calistir(AracDugmesi *dugme)
{
    // Null has to follow a start: the busy mark is then taken off onceki, the button that had it.
    // Callers test calisan first, since a second start would leave the first button marked. The
    // pointer given to setMesgul() counts as true or false.
    AracDugmesi *onceki = std::exchange(calisan, dugme);
    (dugme ? dugme : onceki)->setMesgul(dugme);
    dugmeleriDuzenle();
}

// An IBAN or a price that somebody else has changed doesn't return with a new telephone number.
static Gorev<QJsonObject> ayarlariYaz(ApiIstemci &api, const QJsonObject yeni, const QJsonObject alinan,
                                      const QJsonObject okunan)
{
    // Read right before writing, to keep short the time in which somebody else's save could be
    // missed. If this fails nothing has been sent, so only the post carries the message about an
    // unknown outcome. The objects are taken by value, because the task needs its own copies while
    // it waits.
    const QJsonObject simdiki = ayarlari(co_await belgeGelsin(api.get("eticaret/ayarlar")));
    co_return co_await belirsizseSoyle(
        belgeGelsin(api.post("eticaret/ayarlar", digerlerininkiyle(yeni, alinan, okunan, simdiki))),
        "Ayarların kaydedilip kaydedilmediği bilinmiyor; yeniden kaydedin.");
}

Gorev<> MagazaAyarlariEkrani::kaydet()
{
    // Until a document has loaded, alinan and sunucudaki are empty and the merge would have
    // nothing to compare with.
    if (calisan || !icerik->yuklendi() || !yetkiIste(this, kap, ayarYetkisi))
        co_return;
    if (magazaAdi->deger().trimmed().isEmpty()) {
        magazaAdi->setFocus();
        sayfa->ensureWidgetVisible(magazaAdi);
        co_return bildir(this, "Mağaza adını yazın.", RozetTuru::uyari);
    }
    if (!alanlariDogrula(sayfa))
        co_return sayfa->ensureWidgetVisible(focusWidget());

    // The answer fills every field anew, so nothing is typed until it is there.
    const QPointer<QWidget> odakta = focusWidget();
    // Takes the keyboard off the fields. With kaydediliyor(), which makes Tab do nothing, and the
    // next line, which keeps the mouse out, this locks the fields without disabling them.
    sayfa->setFocus();
    sayfa->widget()->setAttribute(Qt::WA_TransparentForMouseEvents); // it still scrolls
    calistir(kaydetDugmesi);
    const int oncekiLogo = logoNo;
    // The captures are made now, so the request works on the fields as they are at this moment. If
    // yanit comes back empty, goster() is skipped: what was typed stays and still counts as
    // unsaved.
    auto yanit = co_await yaz(
        this,
        [&api = apiSaglayici(kap), yeni = alanlar.al(), alinan = alinan, okunan = sunucudaki] {
            return ayarlariYaz(api, yeni, alinan, okunan);
        },
        "Mağaza ayarları kaydedildi.");
    if (yanit)
        goster(*yanit);
    // With logoNo at 3 before the save and 4 after it, goster() may just have put back the preview
    // from before the change, so it is read once more.
    if (!yanit || oncekiLogo != logoNo) // there is a newer logo than the one that the answer holds
        (void)durumuOgren();
    calistir(nullptr);
    sayfa->widget()->setAttribute(Qt::WA_TransparentForMouseEvents, false);
    // The focus returns only if it still rests on the page, so a user who went elsewhere isn't
    // pulled back. odakta is null if its widget was deleted meanwhile.
    if (odakta && focusWidget() == sayfa)
        odakta->setFocus();
}

Gorev<> MagazaAyarlariEkrani::durumDegistir(bool acik)
{
    if (calisan || !yetkiIste(this, kap, ayarYetkisi))
        co_return;
    if (!acik && !co_await onayIste(this, "Mağazayı kapat", "Kapat",
                                    "Mağazanız ziyaretçilere \"şu an kapalı\" olarak görünecek. Kapatılsın mı?", true))
        co_return;
    // The question is awaited, and a save may have begun in the meantime; hence the second look at
    // calisan.
    if (calisan)
        co_return;
    calistir(acik ? acDugmesi : kapatDugmesi);
    const auto yanit = co_await yaz(
        this,
        [&api = apiSaglayici(kap), acik] {
            return belirsizseSoyle(belgeGelsin(api.post("eticaret/durum", QJsonObject{{"aktif", acik}})),
                                   QString(acik ? "Mağazanın açılıp açılmadığı" : "Mağazanın kapanıp kapanmadığı") +
                                       " bilinmiyor; bağlantı gelince bu ekranı yeniden açıp bakın.");
        },
        acik ? "Mağazanız yayında!" : "Mağaza kapatıldı.");
    calistir(nullptr);
    // Only the state is shown anew, since goster() would overwrite fields that were edited and not
    // yet saved.
    if (yanit)
        durumuGoster(*yanit);
    else
        (void)durumuOgren();
}

// After a failure the server may have done it all the same. What is typed stays as it is.
Gorev<> MagazaAyarlariEkrani::durumuOgren()
{
    // Each part of the answer is used only if nothing newer came meanwhile. If belgeNo becomes 5
    // here and a save then shows its answer, durumuGoster() makes it 6 and this state is dropped.
    // The logo has a number of its own, so either part can be dropped without the other.
    const int no = ++belgeNo;
    const int buLogo = logoNo;
    try {
        const QJsonObject belge = co_await belgeGelsin(apiSaglayici(kap).get("eticaret/ayarlar"));
        if (buLogo == logoNo)
            logo->ver(alanMetni(belge["ayar"].toObject(), "logo_onizleme"));
        if (no == belgeNo)
            durumuGoster(belge);
    } catch (const std::exception &) { // the user has been told of the first failure
    }
}

// ---------------------------------------------------------------- logo
void MagazaAyarlariEkrani::logoMesgulYap(bool m)
{
    logoMesgul = m;
    logo->mesgulVer(m);
    logo->aciklamaVer(m ? "Yükleniyor…" : logoAciklamasi);
}

Gorev<> MagazaAyarlariEkrani::logoSec()
{
    if (logoMesgul || !yetkiIste(this, kap, ayarYetkisi))
        co_return;
    // Set before the picker opens, so that a second click can't open another one.
    logoMesgulYap(true);
    // Stays empty when picking fails or yields nothing, and then nothing is sent. Each of these
    // paths reaches the last line, which ends the busy state.
    std::optional<QString> veri;
    try {
        veri = co_await vitrinGorselSec(this, {600, 240}, true);
    } catch (const std::exception &) {
        hataGoster(this);
    }
    if (veri)
        co_await logoGonder(*veri, "Logo yüklendi.");
    logoMesgulYap(false);
}

Gorev<> MagazaAyarlariEkrani::logoKaldir()
{
    if (logoMesgul || !yetkiIste(this, kap, ayarYetkisi))
        co_return;
    logoMesgulYap(true);
    co_await logoGonder({}, "Logo kaldırıldı; mağaza adınız yazı olarak görünecek.");
    logoMesgulYap(false);
}

Gorev<> MagazaAyarlariEkrani::logoGonder(QString veri, QString basari)
{
    // An empty veri goes out as null, which is how logoKaldir() asks for the removal.
    const QJsonObject istek{{"veri", veri.isEmpty() ? QJsonValue() : QJsonValue(veri)}};
    const auto yanit = co_await yaz(
        this,
        [&api = apiSaglayici(kap), istek] {
            return belirsizseSoyle(api.post("eticaret/logo", istek),
                                   "Logonun değişip değişmediği bilinmiyor; yeniden deneyin.");
        },
        basari);
    // Counted after a failure too, since the server may have taken the logo all the same. It has
    // to come before durumuOgren(), which notes logoNo at its start and would otherwise discard
    // its own preview.
    ++logoNo;
    if (yanit)
        logo->ver(alanMetni(*yanit, "onizleme"));
    else
        (void)durumuOgren();
}

// ---------------------------------------------------------------- a design of its own
Gorev<> MagazaAyarlariEkrani::teklifIste()
{
    auto *istek =
        new CokSatirAlani({}, {.yerTutucu = "Ör. Lüks ve sade bir görünüm; ana sayfada büyük kampanya görselleri…",
                               .uzunluk = 3000,
                               .satir = 4,
                               .enCokSatir = 8});
    // The field is made without a label, so assistive technology gets the question from here.
    istek->focusProxy()->setAccessibleName("Nasıl bir tasarım istiyorsunuz?");
    // Name and telephone are taken as typed, saved or not. The message begins with the shop and
    // its address in brackets, then the telephone if there is one, then an empty line before the
    // wish.
    QStringList satirlar{"Mağaza: " + magazaAdi->deger().trimmed() + (adres.isEmpty() ? "" : " (" + adres + ')')};
    if (const QString no = telefon->deger().trimmed(); !no.isEmpty())
        satirlar << "Telefon: " + no;
    satirlar << "";
    co_await formAc(
        this,
        {.baslik = "Özel tasarım talebi",
         .ikon = "eticaret",
         .renk = eticaretRengi,
         .genislik = 480,
         .kaydetMetni = "Talep Gönder"},
        sutun({aciklama("Nasıl bir tasarım istediğinizi kısaca yazın (beğendiğiniz siteler, renkler, kampanya "
                        "alanları…). Ekibimiz sizi arayıp teklif sunacak."),
               istek},
              12),
        [this, istek, satirlar] {
            // Read when the form is sent, not when it opens. satirlar itself isn't changed, so
            // sending again after a failure doesn't repeat lines. An empty wish is allowed and
            // replaced by a request for a call.
            const QString metin = istek->deger().trimmed();
            const QJsonObject talep{
                {"konu", "Özel e-ticaret tasarımı talebi"},
                {"mesaj", (satirlar + QStringList(metin.isEmpty() ? "(Açıklama yazılmadı; lütfen arayın.)" : metin))
                              .join('\n')}};
            return yaz(
                this, [&api = apiSaglayici(kap), talep] { return destekTalebi(api.post("destek", talep)); },
                "Talebiniz alındı. Ekibimiz en kısa sürede sizi arayacak; yanıtları Ayarlar › Destek'te "
                "görebilirsiniz.");
        });
}
