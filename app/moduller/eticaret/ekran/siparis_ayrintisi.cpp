/*
 * Shows one web order and takes it through payment, preparation, shipping, delivery or
 * cancellation. These steps meet in islem, which posts them through adimGonder and, when the reply
 * does not confirm the step, reads the order again to see whether it was done. surer marks work in
 * progress and belirsiz a step with unknown outcome; dugmeleriGoster derives the visible buttons
 * from both and from the order's own fields. goster replaces everything shown and ends the
 * uncertainty. Invoicing posts no step here but closes the window with the document to be
 * invoiced.
 */
#include "siparis_ayrintisi.h"

#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "eticaret_rengi.h"
#include "kabuk/kabuk_parcalari.h"
#include "moduller/eticaret/web_siparisi.h"
#include "moduller/fatura/fatura_turleri.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/uyari_seridi.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/yetki.h"
#include "siparis_durumu.h"

static const QString siparisYetkisi = "eticaret.siparis";

// The path of a single order; islem appends the step, as in "eticaret/siparis/42/durum".
QString siparisYolu(const QString &id) { return "eticaret/siparis/" + ApiIstemci::parca(id); }

static QString tl(const Ondalik &tutar) { return Bicim::tutar(tutar) + " TL"; }
static QString tl(const QJsonValue &tutar) { return Bicim::tutar(tutar.toVariant()) + " TL"; }
// A missing or unreadable amount becomes a default Ondalik, so the discounts below can be compared
// and subtracted without a further check.
static Ondalik sayi(const QJsonValue &tutar) { return Bicim::ondalikCoz(tutar.toVariant()).value_or(Ondalik()); }

SiparisAyrinti::SiparisAyrinti(Kap &kap, const QJsonObject &siparis, const QJsonObject &durumlar, SunucuIcerigi *liste)
    : FormPenceresi({.baslik = "Sipariş #" + alanMetni(siparis, "no"),
                     .ikon = "eticaret",
                     .renk = eticaretRengi,
                     .genislik = 820,
                     .kaydetMetni = {}})
    , kap(kap)
    , durumlar(durumlar)
    , liste(liste)
{
    // Each button runs its action through yurut, which looks after the keyboard focus. The inner
    // lambda awaits yap and drops its result, so that actions returning a bool and those returning
    // nothing fit the same signature.
    const auto dugme = [this](const QString &ad, const QString &ikon, DugmeTuru tur, auto yap) {
        auto *d = new AracDugmesi(ad, ikon, tur);
        connect(d, &QAbstractButton::clicked, this,
                [=, this] { (void)yurut(d, [yap]() -> Gorev<> { co_await yap(); }); });
        return d;
    };
    // The returned lambda holds copies of the step, its data and the message, because it runs on a
    // click, long after the references passed in here have ended.
    const auto adim = [this](const QString &ad, const QJsonObject &veri, const QString &basari) {
        return [=, this] { return islem(ad, veri, basari); };
    };
    iptal = dugme("İptal Et", {}, DugmeTuru::tehlikeli, [this] { return iptalEt(); });
    fatura = dugme("Fatura Kes", "masraf", DugmeTuru::cerceveli, [this] { return faturaKes(); });
    odeme = dugme("Ödeme Alındı", "taksit", DugmeTuru::cerceveli,
                  adim("odeme", {{"odeme_durum", "odendi"}}, "Ödeme alındı olarak işaretlendi."));
    hazirla = dugme("Hazırlanıyor", {}, DugmeTuru::cerceveli,
                    adim("durum", {{"durum", "hazirlaniyor"}}, "Sipariş hazırlanıyor."));
    kargola = dugme("Kargoya Ver", "kargo", DugmeTuru::birincil, [this] { return kargoyaVer(); });
    teslim = dugme("Teslim Edildi", {}, DugmeTuru::birincil,
                   adim("durum", {{"durum", "teslim"}}, "Teslim edildi olarak işaretlendi."));
    halka = new Halka(22, R::marka);
    // This button sits inside the warning strip and so appears and goes with it. It only reads the
    // order, so unlike the steps it is not tied to the permission.
    auto *tekrar = dugme("Tekrar dene", "yenile", DugmeTuru::cerceveli, [this] { return tekrarSor(); });
    uyari = new UyariSeridi({.ikon = "bulut_yok",
                             .vurgu = "Son işlemin yapılıp yapılmadığı bilinmiyor.",
                             .aciklama = "Sipariş sunucudan yeniden okununca devam edebilirsiniz."},
                            tekrar);

    auto *govde = new QWidget;
    // Starts with an empty placeholder, so that the first goster already has a widget to replace.
    yer = sutun({new QWidget});
    govde->setLayout(yer);
    auto *aciklama = new Yazi("\"Fatura Kes\" faturayı açar; kaydedip \"E-Belge Gönder\"e basın. Bireysel müşteride "
                              "e-Arşiv internet satışı bilgileri (site, ödeme, kargo) siparişten otomatik gelir.",
                              yaziTipi(11.5), R::ikincil);
    govdeVer(sutun({uyari, govde, aciklama->sarili()}, 12), {halka, iptal, fatura, odeme, hazirla, kargola, teslim});
    // Comes after the buttons, the ring and the strip have been made, because goster ends in
    // dugmeleriGoster, which touches all of them.
    goster(siparis);
    oturumSaglayici(kap).izle(this, [this](const OturumDurumu &) { dugmeleriGoster(); });
}

void SiparisAyrinti::dugmeleriGoster()
{
    const QString durum = metin("durum");
    // Cancelled and delivered are the two ends of the way. A "yeni" order offers preparing and
    // shipping, "hazirlaniyor" only shipping, and "kargoda" only delivery; cancelling is possible
    // in all three.
    const bool acik = durum != "iptal" && durum != "teslim";
    // No step is offered while one is running or while the outcome of the last one is unknown,
    // since the status on the screen may then be out of date.
    const bool adimlar = !surer && !belirsiz && yetkiVar(kap, siparisYetkisi);
    // Needs an order in the books and no e-document number yet. Delivery does not rule it out, so
    // a delivered order can still be invoiced, just as it can still be marked as paid.
    const bool faturasiz = !metin("belge_id").isEmpty() && metin("ebelge_no").isEmpty() && durum != "iptal";
    iptal->setVisible(adimlar && acik);
    fatura->setVisible(adimlar && faturasiz && yetkiVar(kap, faturaYetkileri("satis_faturasi").olustur));
    odeme->setVisible(adimlar && metin("odeme_durum") != "odendi" && durum != "iptal");
    hazirla->setVisible(adimlar && durum == "yeni");
    kargola->setVisible(adimlar && (durum == "yeni" || durum == "hazirlaniyor"));
    teslim->setVisible(adimlar && durum == "kargoda");
    halka->setVisible(surer);
    uyari->setVisible(belirsiz && !surer);
}

void SiparisAyrinti::calisiyor(bool c)
{
    // The flag and the buttons change together; setting surer alone would leave the steps on the
    // screen.
    surer = c;
    dugmeleriGoster();
}

// A button that goes would leave the keyboard to its neighbour, which closes the order.
Gorev<> SiparisAyrinti::yurut(QWidget *dugme, std::function<Gorev<>()> yap)
{
    // The focus is parked on the window before the action hides the buttons. It goes back only if
    // it is still parked there and the button is visible again, so a focus that has moved
    // elsewhere meanwhile is left alone.
    setFocus();
    co_await yap();
    if (hasFocus() && dugme->isVisible())
        dugme->setFocus();
}

// ---------------------------------------------------------------- what it shows
void SiparisAyrinti::goster(const QJsonObject &yeni)
{
    // Set before the parts are built, because all of them read the order from this field. What
    // arrives here is the order as the service gave it, so the doubt about the last step ends too.
    siparis = yeni;
    belirsiz = false;
    auto *hepsi = new QWidget;
    hepsi->setLayout(sutun({rozetler(), musteri(), urunler(), gecmis()}, 12));
    for (auto *yazi : hepsi->findChildren<QLabel *>())
        if (yazi->wordWrap())
            yazi->setMinimumWidth(1); // a link in the customer's note would push the amounts out of the window
    // The whole content is built anew and exchanged each time, so pointers to widgets of an
    // earlier display must not be kept.
    yerineKoy(yer, hepsi);
    dugmeleriGoster();
}

QWidget *SiparisAyrinti::rozetler() const
{
    // Only "odendi" gets the colour of success. A refund and a payment still awaited share the
    // warning colour and differ in their text.
    const QString odemeDurumu = metin("odeme_durum");
    const bool odendi = odemeDurumu == "odendi";
    auto *l = new Akis({}, 6, 6);
    l->ekle(new Rozet(siparisDurumAdi(durumlar, metin("durum")), siparisDurumTuru(metin("durum"))));
    l->ekle(new Rozet(metin("odeme_adi") + " · " +
                          (odendi                  ? "Ödendi"
                           : odemeDurumu == "iade" ? "İade"
                                                   : "Ödeme bekleniyor"),
                      odendi ? RozetTuru::basari : RozetTuru::uyari));
    if (json::bayrak(siparis["uye"]))
        l->ekle(new Rozet("Üye", RozetTuru::notr));
    if (!metin("belge_no").isEmpty())
        l->ekle(new Rozet("Alınan Sipariş " + metin("belge_no"), RozetTuru::notr));
    if (!metin("ebelge_no").isEmpty())
        l->ekle(new Rozet("Fatura " + metin("ebelge_no"), RozetTuru::basari));
    auto *w = new QWidget;
    w->setLayout(l);
    return w;
}

QWidget *SiparisAyrinti::musteri() const
{
    auto *l = sutun({}, 7);
    // Each line is a layout of its own, so the fixed width of the label is what aligns the values
    // beneath each other.
    const auto bilgi = [l](const QString &etiket, const QString &deger) {
        auto *ad = new Yazi(etiket, yaziTipi(13), R::ikincil);
        ad->setFixedWidth(120);
        l->addLayout(satir({hizali(ad, Qt::AlignTop),
                            esnek((new Yazi(deger, yaziTipi(13, QFont::Medium)))->sarili()->secilebilir())}));
    };
    bilgi("Ad soyad", metin("musteri"));
    bilgi("Telefon", metin("telefon"));
    bilgi("E-posta", metin("eposta"));
    bilgi("Adres", metin("adres") + '\n' + metin("ilce") + " / " + metin("il"));
    bilgi("Fatura", metin("fatura_tipi") == "kurumsal"
                        ? metin("unvan") + " · " + metin("vergi_dairesi") + " V.D. · " + metin("vergi_no")
                        : "Bireysel");
    if (!metin("not_metni").isEmpty())
        bilgi("Sipariş notu", metin("not_metni"));
    // Trimming removes the joining space when one part is missing and leaves nothing when both
    // are, in which case the line is left out.
    if (const QString kargo = (metin("kargo_firma") + ' ' + metin("takip_no")).trimmed(); !kargo.isEmpty())
        bilgi("Kargo", kargo);
    return new Kart({.baslik = "Müşteri ve teslimat", .renk = eticaretRengi}, l);
}

QWidget *SiparisAyrinti::urunler() const
{
    // Used for the rows and the totals alike: the common minimum width and right alignment let the
    // amounts form one column, although each line has a separate layout.
    const auto tutar = [](const QString &metin, const QFont &tip) {
        auto *yazi = new Yazi(metin, tip);
        yazi->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
        yazi->setContentsMargins(12, 0, 0, 0);
        yazi->setMinimumWidth(130);
        return yazi;
    };
    auto *l = sutun({}, 10);
    for (const QJsonObject &u : nesneler(siparis["satirlar"])) {
        const QString secenek = alanMetni(u, "secenek");
        const QString adet =
            Bicim::miktar(u["miktar"].toVariant()) + " × " + Bicim::tutar(u["birim_fiyat"].toVariant());
        l->addLayout(satir({esnek(sutun({(new Yazi(alanMetni(u, "ad"), yaziTipi(13, QFont::DemiBold)))->sarili(),
                                         new Yazi(alanMetni(u, "kod") + (secenek.isEmpty() ? "" : " · " + secenek),
                                                  yaziTipi(11.5), R::ikincil, true)},
                                        1)),
                            bosluk(12), new Yazi(adet, rakamTipi(12.5), R::ikincil),
                            tutar(tl(u["toplam"]), rakamTipi(13, QFont::DemiBold))}));
    }

    auto *toplamlar = sutun({}, 5);
    const auto toplam = [&](const QString &etiket, const QString &deger, bool kalin = false) {
        const QFont::Weight agirlik = kalin ? QFont::Bold : QFont::Normal;
        toplamlar->addLayout(satir({esnek(), new Yazi(etiket, yaziTipi(13, agirlik), kalin ? R::metin : R::etiket),
                                    tutar(deger, rakamTipi(kalin ? 14.5 : 13, agirlik))}));
    };
    // "indirim" holds both discounts together, so the coupon's share is the rest: with 30 in all
    // and 20 for the dealer, 10 is shown for the coupon. Without a dealer discount the whole
    // amount falls to the second line.
    const Ondalik bayi = sayi(siparis["bayi_indirim"]);
    const Ondalik kupon = sayi(siparis["indirim"]) - bayi;
    toplam("Ara toplam", tl(siparis["ara_toplam"]));
    if (bayi.pozitif())
        toplam("Bayi indirimi", tl(-bayi));
    // A rest no larger than this bound gets no line. Without a coupon code the discount is shown
    // under its plain name.
    if (kupon > Ondalik::basamakli(1, 3))
        toplam(metin("kupon_kod").isEmpty() ? "İndirim" : "İndirim (" + metin("kupon_kod") + ')', tl(-kupon));
    toplam("Kargo", tl(siparis["kargo"]));
    if (sayi(siparis["ek_ucret"]).pozitif())
        toplam("Kapıda ödeme bedeli", tl(siparis["ek_ucret"]));
    // The total is the one in the order and is not added up from the lines above.
    toplam("Toplam (KDV dahil)", tl(siparis["toplam"]), true);
    l->addWidget(cizgi());
    l->addLayout(toplamlar);
    return new Kart({.baslik = "Ürünler", .renk = eticaretRengi}, l);
}

QWidget *SiparisAyrinti::gecmis() const // the way so far; the sign is filled where the order stands now
{
    auto *l = sutun({});
    const QList<QJsonObject> adimlar = nesneler(siparis["gecmis"]);
    // Entries are drawn in the order they came. Of three, the first has a line only below its
    // sign, the second above and below, and the third only above; a single entry has no line at
    // all. The drawing lambda copies both flags, since painting happens after the loop has moved
    // on.
    for (qsizetype i = 0; i < adimlar.size(); ++i) {
        const bool ilk = i == 0;
        const bool son = i == adimlar.size() - 1;
        auto *isaret = new Cizim({11, 0}, [=](QPainter &p, const QRectF &r) {
            const double orta = 12.5; // level with the first line of the text
            if (!ilk)
                p.fillRect(QRectF(r.center().x() - 1, 0, 2, orta), R::menuKenar);
            if (!son)
                p.fillRect(QRectF(r.center().x() - 1, orta, 2, r.height() - orta), R::menuKenar);
            yuvarlak(p, {r.center().x() - 5, orta - 5, 10, 10}, 5, son ? eticaretRengi : R::yuzey, eticaretRengi, 2);
        });
        // Twice the 12.5 at which the sign is centred, so even a row with a single line of text
        // has room for it.
        isaret->setMinimumHeight(25);
        auto *an = new Yazi(Bicim::tarihSaat(adimlar[i]["olusturma"].toVariant()), yaziTipi(13), R::ikincil);
        an->setFixedWidth(130);
        const QString aciklama = alanMetni(adimlar[i], "aciklama");
        auto *ne = new Yazi(siparisDurumAdi(durumlar, alanMetni(adimlar[i], "durum")) +
                                (aciklama.isEmpty() ? "" : " — " + aciklama),
                            yaziTipi(13, QFont::Medium));
        // The padding is put on the two texts and not on the sign, which thus takes the full
        // height of the row and lets its line run on towards the next one.
        l->addLayout(satir({pay(sutun({an, esnek()}), 0, 4, 0, 4), isaret, bosluk(10),
                            esnek(pay(sutun({ne->sarili(), esnek()}), 0, 4, 0, 4))}));
    }
    return new Kart({.baslik = "Geçmiş", .renk = eticaretRengi}, l);
}

// ---------------------------------------------------------------- its next step
// Goes on when the order has been closed meanwhile; then the list behind it shows what came of it.
static Gorev<QJsonObject> adimGonder(Kap &kap, QString yol, QJsonObject veri, QPointer<QWidget> pencere,
                                     QPointer<QWidget> ayrinti, QPointer<SunucuIcerigi> liste)
{
    // The windows and the list come as QPointer, because they may be destroyed during the waits
    // below; each then reads as null instead of dangling.
    YazarkenAcik acik(pencere);
    QJsonObject sonuc;
    std::exception_ptr hata;
    // Cancelling first waits for a full sync round. If that reports failure, the exception skips
    // the post, and the order is not touched.
    try {
        // The service would refuse an invoice that it gets to know only after its order was given up.
        if (veri["durum"] == "iptal" && !co_await senkronSaglayici(kap).tamTur())
            throw KuralHatasi("Bu cihazdaki kayıtlar gönderilemediği için sipariş iptal edilmedi. İnternet "
                              "bağlantınızı kontrol edin.");
        sonuc = co_await apiSaglayici(kap).post(yol, veri);
    } catch (const std::exception &) {
        // The error is kept and thrown again only further down, so that the sync and the reload of
        // the list also happen after a failure: a post without an answer may still have taken
        // effect.
        hata = std::current_exception();
    }
    senkronSaglayici(kap).tetikle(); // the received order in the books has changed with it
    if (liste && (!ayrinti || !ayrinti->isVisible()))
        (void)liste->yukle();
    if (hata)
        std::rethrow_exception(hata);
    // Reached only on success; after an error the rethrow leaves before it.
    acik.bitti();
    co_return sonuc;
}

// Reads the order again and returns the error instead of throwing it, with null meaning success.
// On success goster has already replaced the order and cleared belirsiz; on failure both stay as
// they were.
Gorev<std::exception_ptr> SiparisAyrinti::tazele()
{
    try {
        goster(co_await apiSaglayici(kap).get(siparisYolu(metin("id"))));
    } catch (const std::exception &) {
        co_return std::current_exception();
    }
    co_return nullptr;
}

bool SiparisAyrinti::tutuyor(const QJsonObject &istenen) const
{
    // Every requested field must agree, so for shipping the carrier and tracking number count as
    // well as the status. The order's value is turned into text first, so a number in the order
    // can match the same digits sent as text.
    return std::ranges::all_of(istenen.keys(), [&](const QString &alan) {
        return siparis[alan].toVariant().toString() == istenen[alan].toString();
    });
}

Gorev<bool> SiparisAyrinti::islem(QString adim, QJsonObject veri, QString basari)
{
    // Only one step runs at a time. The permission is asked for here once more, since the session
    // may have changed after the button was shown.
    if (surer || !yetkiIste(this, kap, siparisYetkisi))
        co_return false;
    calisiyor(true);
    std::exception_ptr hata;
    bool oldu = false;
    // With an earlier outcome still open, the order is read before anything is sent. If it already
    // holds the requested values the step is done without a second post; if it cannot be read,
    // nothing is sent and the error is shown.
    if (belirsiz) { // what got lost may have been this very step
        hata = co_await tazele();
        oldu = !hata && tutuyor(veri);
    }
    if (!oldu && !hata) {
        // Set before sending, so that the doubt stands until an order has been read. If both the
        // post and the reading after it fail, it stays true, and the warning strip appears once
        // surer is cleared.
        belirsiz = true;
        try {
            const QJsonObject yanit =
                co_await adimGonder(kap, siparisYolu(metin("id")) + '/' + adim, veri, window(), this, liste);
            const QString alan = adim == "odeme" ? "odeme_durum" : "durum";
            // The reply counts only if it is for this order and carries the requested value:
            // "odeme" is judged by odeme_durum, the other steps by durum. Anything else is not
            // shown but leads to a fresh reading.
            oldu = yanit["id"] == siparis["id"] && yanit[alan] == veri[alan]; // or it is that of an earlier step
            if (oldu)
                goster(yanit);
        } catch (const std::exception &) {
            hata = std::current_exception();
        }
        // Without an answer it may have been taken all the same, and a refusal may come from what others did meanwhile.
        if (!oldu && !co_await tazele())
            oldu = tutuyor(veri);
        // hata is still null when the post came back without an error but the step is not
        // confirmed; the message gives hataGoster something to show. If the fresh reading does
        // confirm the step, an earlier error is passed over.
        if (!oldu && !hata)
            hata = std::make_exception_ptr(KuralHatasi("Siparişin bu adımı kaydedilmedi; yeniden deneyin."));
    }
    calisiyor(false);
    if (oldu)
        bildir(this, basari);
    else
        hataGoster(this, hata);
    co_return oldu;
}

Gorev<> SiparisAyrinti::tekrarSor()
{
    if (surer)
        co_return;
    calisiyor(true);
    // A successful reading goes through goster, which clears belirsiz; the strip then goes and the
    // steps return. After a failure the strip comes back, so the user can ask again.
    const std::exception_ptr hata = co_await tazele();
    calisiyor(false);
    if (hata)
        hataGoster(this, hata);
}

Gorev<> SiparisAyrinti::kargoyaVer()
{
    auto *firma = new MetinAlani("Kargo firması",
                                 {.deger = metin("kargo_firma"), .yerTutucu = "Ör. Yurtiçi Kargo", .uzunluk = 60});
    auto *takip = new MetinAlani("Takip numarası", {.deger = metin("takip_no"), .uzunluk = 60});
    auto *aciklama = new Yazi("Müşteri sipariş sayfasında kargo bilgisini görür.", yaziTipi(12), R::ikincil);
    const FormBicimi bicim{.baslik = "Kargoya ver",
                           .ikon = "kargo",
                           .renk = eticaretRengi,
                           .genislik = 380,
                           .kaydetMetni = "Kargoya Verildi"};
    // Nothing is sent until this form is submitted, and the bool from islem is its answer to the
    // form. Both values are trimmed and may be empty. The lambda copies the pointers to the
    // fields, as the form is still in use when it runs.
    co_await formAc(this, bicim, sutun({firma, takip, aciklama->sarili()}, 12), [=, this]() -> Gorev<bool> {
        return islem(
            "durum",
            {{"durum", "kargoda"}, {"kargo_firma", firma->deger().trimmed()}, {"takip_no", takip->deger().trimmed()}},
            "Sipariş kargoya verildi olarak işaretlendi.");
    });
}

Gorev<> SiparisAyrinti::iptalEt()
{
    // No value at all means that the lookup did not succeed, and the question is not even asked.
    // An empty text is a valid answer and only leaves out the extra paragraph.
    const auto kalan = co_await yaz(this, [&kap = kap, id = metin("belge_id")] { return iptaldenKalan(kap, id); });
    if (!kalan)
        co_return;
    const QString soru = '#' + metin("no") +
                         " iptal edilsin mi? Faturalanmamış ürünler Alınan Sipariş'ten düşer, stok ayrımı kalkar. Bu "
                         "işlem geri alınamaz." +
                         (kalan->isEmpty() ? QString() : "\n\n" + *kalan);
    // Only a confirmed question leads to the step; for this status adimGonder then insists on the
    // sync before posting.
    if (co_await onayIste(this, "Siparişi iptal et", "İptal Et", soru, true))
        co_await islem("durum", {{"durum", "iptal"}}, "Sipariş iptal edildi.");
}

Gorev<> SiparisAyrinti::faturaKes()
{
    if (surer)
        co_return;
    // The document is looked up with surer set, so that no step can start in the meantime. It is
    // cleared again before the result is examined, whether or not a document came.
    calisiyor(true);
    const auto belge =
        co_await yaz(this, [&kap = kap, id = metin("belge_id")] { return faturalanacakSiparis(kap, id); });
    calisiyor(false);
    // Hands the document over as the result of this window. Without one the order stays open.
    if (belge)
        kapat(*belge);
}
