/*
 * Shows the service's settings as cards and posts each change at once, with no save step. An
 * answer is split into saglayicilar and ayar, and ayariGoster() draws from these two fields alone,
 * so a reply that carries only new settings can be shown without another load. The two changing
 * calls, epostaKaydet() and logoKaydet(), lock the controls with mesgulYap(true) and catch their
 * own errors, so that they reach mesgulYap(false) after a failure too.
 */
#include "edonusum_ayarlari_ekrani.h"

#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/logo_sec.h"

static Yazi *aciklama(const QString &metin) { return (new Yazi(metin, yaziTipi(13), R::etiket))->sarili(); }

EDonusumAyarlariEkrani::EDonusumAyarlariEkrani(const EkranBaglami &baglam) : Ekran(baglam), api(apiSaglayici(kap))
{
    auto *yenile = new AracDugmesi("Yenile", "yenile");
    // kartlar() runs while these arguments are built, before icerik is set, so the cards may use
    // icerik only from their signal handlers.
    icerik = new SunucuIcerigi(kap,
                               {.yol = "ebelge/ayarlar",
                                .goster = [this](const QJsonObject &yanit) { goster(yanit); },
                                .hataBasligi = "Ayarlar alınamadı",
                                .baglantiMetni = "E-Dönüşüm ayarları için internet bağlantısı gerekli.",
                                .hatadaKalir = false},
                               kartlar());
    setLayout(sutun({
        new SayfaBasligi(
            *this, {.baslik = "E-Dönüşüm Ayarları", .altBaslik = "E-Dönüşüm › Ayarlar", .ikon = "e_donusum"}, {yenile}),
        esnek(icerik),
    }));
    connect(yenile, &QAbstractButton::clicked, this, [this] { (void)icerik->yukle(); });
}

QWidget *EDonusumAyarlariEkrani::kartlar()
{
    baglanti = aciklama({});
    logoDurumu = new Rozet({}, RozetTuru::notr);
    yukleDugmesi = new AracDugmesi("Logo Yükle", "arti");
    kaldirDugmesi = new AracDugmesi("Logoyu Kaldır", "sil", DugmeTuru::tehlikeli);
    auto *onizleDugmesi = new AracDugmesi("Görünümü Önizle", "yazdir");
    epostaDurumu = new Rozet({}, RozetTuru::notr);
    eposta = new OnayKutusu("e-Fatura / e-Arşiv gönderilince müşteriye e-posta at", true,
                            "Fatura gönderilince carinin e-posta adresine firmanız adına PDF ekli bir e-posta gider. "
                            "Müşteri e-postayı yanıtlarsa yanıt şirket e-postanıza gelir. Carinin e-postası yoksa "
                            "gönderilmez.");

    auto *sayfa = new QWidget;
    sayfa->setMaximumWidth(900);
    sayfa->setLayout(sutun(
        {
            new Kart({.baslik = "E-Dönüşüm", .eylem = new Rozet("E-Dönüşüm aktif", RozetTuru::basari)},
                     sutun({baglanti})),
            new Kart({.baslik = "Fatura görünümü (logo)", .eylem = logoDurumu},
                     sutun({aciklama("Gönderdiğiniz e-Fatura ve e-Arşiv faturaları alıcıya şirket logonuzla görünür. "
                                     "PNG veya JPG, en çok 300 KB."),
                            new Akis({yukleDugmesi, kaldirDugmesi, onizleDugmesi}, 8, 8)},
                           14)),
            new Kart({.baslik = "Faturayı müşteriye e-postayla gönder", .eylem = epostaDurumu}, sutun({eposta})),
        },
        16));

    connect(yukleDugmesi, &QAbstractButton::clicked, this, [this] { (void)logoYukle(); });
    // The empty optional, not an empty byte array, is what asks for removal.
    connect(kaldirDugmesi, &QAbstractButton::clicked, this, [this] { (void)logoKaydet({}, {}); });
    connect(onizleDugmesi, &QAbstractButton::clicked, this, [this] { (void)onizle(); });
    connect(eposta, &AlanCercevesi::degisti, this, [this] { (void)epostaKaydet(); });
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    return new Kaydirma(pay(sutun({satir({esnek(sayfa, 1000), esnek()}), esnek()}), kenar, 4, kenar, 18));
}

void EDonusumAyarlariEkrani::goster(const QJsonObject &yanit)
{
    saglayicilar = yanit["saglayicilar"].toArray();
    ayar = yanit["ayar"].toObject();
    ayariGoster();
}

void EDonusumAyarlariEkrani::ayariGoster()
{
    QString metin = "e-Belge gönderimi açık";
    // Codes are compared as JSON values, so the type counts too: the text "1" does not match the
    // number 1. Without a match the sentence simply names no provider.
    for (const QJsonValue &s : std::as_const(saglayicilar))
        if (s["kod"] == ayar["saglayici"])
            metin += " (" + s["ad"].toString() + ')';
    if (json::bayrak(ayar["test_modu"]))
        metin += " — TEST ortamı";
    baglanti->setText(metin + ". Bağlantı ayarlarında değişiklik için " + ZELMORA_DESTEK " numarasını arayın.");

    const bool logoVar = json::bayrak(ayar["logo_var"]);
    logoDurumu->ver(logoVar ? "Logo yüklü" : "Logo yok", logoVar ? RozetTuru::basari : RozetTuru::notr);
    kaldirDugmesi->setVisible(logoVar);

    // A null or missing setting counts as on; only a value that json::bayrak() reads as false
    // shows "Kapalı".
    const QJsonValue acik = ayar["musteri_eposta"];
    const bool gonderilir = acik.isNull() || acik.isUndefined() || json::bayrak(acik);
    epostaDurumu->ver(gonderilir ? "Açık" : "Kapalı", gonderilir ? RozetTuru::basari : RozetTuru::notr);
    eposta->setDeger(gonderilir);
}

// Disabling the focused widget makes Qt move the focus on, so the old holder is read first and the
// new one after the lock. When the work ends, the focus goes back only if it still is where Qt put
// it; if the user has moved it meanwhile, it stays. The QPointers turn null if a widget is deleted
// during the wait.
void EDonusumAyarlariEkrani::mesgulYap(bool m)
{
    QWidget *odakta = window()->focusWidget();
    for (QWidget *w : std::initializer_list<QWidget *>{yukleDugmesi, kaldirDugmesi, eposta})
        w->setEnabled(!m);
    icerik->calisiyor(m);
    if (m) {
        odagiVeren = odakta;
        odagiAlan = window()->focusWidget();
    } else if (odagiVeren && odagiAlan == window()->focusWidget()) {
        odagiVeren->setFocus();
    }
}

// ---------------------------------------------------------------- changes
Gorev<> EDonusumAyarlariEkrani::epostaKaydet()
{
    const bool acik = eposta->deger();
    mesgulYap(true);
    try {
        const QJsonObject yanit = co_await api.post("ebelge/ayarlar/musteri-eposta", QJsonObject{{"acik", acik}});
        ayar = yanit["ayar"].toObject();
        bildir(this, acik ? "Faturalar müşteriye e-postayla gönderilecek." : "Fatura e-postası kapatıldı.");
    } catch (const std::exception &) {
        hataGoster(this);
        icerik->tazele(); // the change may have been made all the same
    }
    // After a failed post ayar still holds the last settings received, so this puts the check box
    // back to them.
    ayariGoster();
    mesgulYap(false);
}

// Without a chosen logo nothing is sent or locked. logoKaydet() reports its own errors, so the
// catch here is for the choosing.
Gorev<> EDonusumAyarlariEkrani::logoYukle()
{
    try {
        if (const auto logo = co_await logoSec(this))
            co_await logoKaydet(logo->bayt, logo->ad);
    } catch (const std::exception &) {
        hataGoster(this);
    }
}

// The parameters are taken by value because the coroutine reads logo again after its first wait,
// when the caller's arguments may be gone.
Gorev<> EDonusumAyarlariEkrani::logoKaydet(std::optional<QByteArray> logo, QString ad)
{
    mesgulYap(true);
    try {
        co_await api.yukle("ebelge/logo", "logo", logo, ad);
        bildir(this, logo ? "Logo yüklendi." : "Logo kaldırıldı.");
        // The upload's reply is not used; the badge and the remove button change through goster().
        // Waiting here keeps the controls locked until that is done.
        co_await icerik->yukle();
    } catch (const std::exception &) {
        hataGoster(this);
        // A handler cannot co_await, so tazele() is called without waiting for it.
        icerik->tazele();
    }
    mesgulYap(false);
}

// Changes no setting, so it locks nothing; the service makes the address and the browser opens it.
Gorev<> EDonusumAyarlariEkrani::onizle()
{
    try {
        const QJsonObject yanit = co_await api.post("ebelge/onizleme/baglanti");
        if (!tarayicidaAc(yanit["adres"].toString()))
            bildir(this, "Önizleme tarayıcıda açılamadı.", RozetTuru::hata);
    } catch (const std::exception &) {
        hataGoster(this);
    }
}
