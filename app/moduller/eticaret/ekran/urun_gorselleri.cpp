/*
 * Shows the pictures of one web shop product in small boxes and sends each addition, removal or
 * move to the service. These changes pass through degistir, which lets one run at a time: it marks
 * the widget busy and awaits the request in gonder, whose answer replaces the list held here
 * before goster fills the boxes again. When a request fails without a clear refusal, the state
 * counts as unknown and changes stay locked until yukle has read the product again. The stock card
 * uses the same widget through urunResimleriAc, which finds the product for a stock id and opens a
 * window around it.
 */
#include "urun_gorselleri.h"

#include "cekirdek/saglayicilar.h"
#include "eticaret_rengi.h"
#include "moduller/eticaret/urunler.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/tek_gonderim.h"
#include "ortak/bilesenler/uyari_seridi.h"
#include "ortak/json_listesi.h"
#include "ortak/sirket.h"
#include "ortak/yetki.h"
#include "vitrin_gorselleri.h"

static constexpr QSize gonderilenKutu(1200, 1200);
// Shared by the picture boxes and the add box, so that they line up. The picture is 8 narrower,
// 110, which leaves the margin of 4 on either side.
static constexpr int kutuEni = 118;

// ---------------------------------------------------------------- one picture
class UrunGorselleri::Kutu : public QWidget {
public:
    Kutu()
        : oneAl(new IkonDugmesi("sol", "Öne al", 30, 16))
        , sonaAl(new IkonDugmesi("sag", "Sona al", 30, 16))
        , sil(new IkonDugmesi("sil", "Sil", 30, 16, R::hata))
        , resim(new KucukGorsel({kutuEni - 8, 100}))
        , altYazi(new Yazi({}, yaziTipi(12)))
    {
        setFixedWidth(kutuEni);
        altYazi->setAlignment(Qt::AlignCenter);
        setLayout(
            pay(sutun({resim, bosluk(5), altYazi, satir({esnek(), oneAl, sonaAl, sil, esnek()}, 4)}), 4, 4, 4, 4));
    }
    // Place 0 is the cover and is labelled in bold; place 2 gets the label "3".
    void ver(const QJsonObject &gorsel, int sira)
    {
        id = alanMetni(gorsel, "id");
        kapak = sira == 0;
        resim->ver(gorsel["onizleme"].toString());
        altYazi->setText(kapak ? "Kapak" : QString::number(sira + 1));
        altYazi->setFont(yaziTipi(12, kapak ? QFont::Bold : QFont::Normal));
        // The frame is painted by hand from kapak, so a changed cover needs a repaint of the box
        // itself, not just of its label.
        update();
    }

    IkonDugmesi *const oneAl;
    IkonDugmesi *const sonaAl;
    IkonDugmesi *const sil;
    // Read by the button handlers at the moment of the click, so a box that has been given another
    // picture acts on that one.
    QString id;

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        yuvarlak(p, rect(), 10, R::yuzey, kapak ? eticaretRengi : R::menuKenar, kapak ? 2 : 1);
    }

private:
    KucukGorsel *resim;
    Yazi *altYazi;
    bool kapak = false;
};

// A dashed tile that works as the add button and turns into a progress ring with its own text
// while a change is running.
class UrunGorselleri::EkleKutusu : public Dugme {
public:
    EkleKutusu()
    {
        setFixedSize(kutuEni, 130);
        setCursor(Qt::PointingHandCursor);
        // Makes Qt repaint on entering and leaving, which paintEvent needs because it picks its
        // colours by underMouse.
        setAttribute(Qt::WA_Hover);
        mesgulVer(false);
    }
    void mesgulVer(bool m)
    {
        mesgul = m;
        setText(m ? "Yükleniyor…" : "Görsel Ekle");
        setAccessibleName(text());
        update();
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        p.setRenderHint(QPainter::Antialiasing);
        const bool uzerinde = isEnabled() && underMouse();
        // Busy is asked first: duzenle disables the tile during a change as well, and it would
        // otherwise look merely unavailable.
        const QColor renk = mesgul ? R::ikincil : isEnabled() ? R::marka : R::pasif;
        QPen kenar(odakHalkasi(this) ? R::marka : uzerinde ? R::alanKenarUzeri : R::alanKenar, 1.5, Qt::DashLine);
        p.setPen(kenar);
        p.setBrush(uzerinde ? R::uzeri : R::acikPanel);
        p.drawRoundedRect(QRectF(rect()).adjusted(1, 1, -1, -1), 10, 10);
        const QPointF orta(width() / 2., height() / 2. - 14);
        if (mesgul) {
            const QRectF halka(orta - QPointF(11, 11), QSizeF(22, 22));
            p.setBrush(Qt::NoBrush);
            p.setPen(QPen(R::ayirac, 2.5));
            p.drawEllipse(halka);
            p.setPen(QPen(R::marka, 2.5, Qt::SolidLine, Qt::RoundCap));
            // Qt counts arcs in sixteenths of a degree: this one starts at twelve o'clock and runs
            // 100 degrees clockwise.
            p.drawArc(halka, 90 * 16, -100 * 16);
        } else {
            ikonCiz(p, "gorsel", orta - QPointF(14, 14), 28, renk, 1.8);
        }
        p.setFont(yaziTipi(12.5, QFont::DemiBold));
        p.setPen(renk);
        p.drawText(rect().adjusted(0, 44, 0, 0), Qt::AlignCenter, text());
    }

private:
    bool mesgul = false;
};

// ---------------------------------------------------------------- all of them
UrunGorselleri::UrunGorselleri(Kap &kap, const QJsonObject &urun)
    : kap(kap)
    , yol("eticaret/urun/" + ApiIstemci::parca(alanMetni(urun, "ref")))
    , yetkili(yetkiVar(kap, "eticaret.urun"))
    , enCok(urun["en_cok_gorsel"].isNull() || urun["en_cok_gorsel"].isUndefined()
                ? 10
                : urun["en_cok_gorsel"].toVariant().toInt())
    , gorseller(nesneler(urun["gorseller"]))
    , ekleKutusu(new EkleKutusu)
{
    QString aciklama =
        "İlk görsel kapaktır (listede görünür). Kare görseller en iyisidir, otomatik küçültülür; eklediğiniz "
        "görsel hemen kaydedilir.";
    if (const int kartta = urun["stok_gorsel"].toVariant().toInt(); kartta > 0)
        aciklama +=
            QString(" Stok kartındaki %1 görsel de bunların arkasında gösterilir (seçenek seçilince o seçeneğin "
                    "görseli açılır).")
                .arg(kartta);
    auto *tekrar = new AracDugmesi("Tekrar dene", "yenile");
    uyari = new UyariSeridi(
        {.ikon = "bulut_yok",
         .vurgu = yanitGelmedi,
         .aciklama = "Son değişikliğin yapılıp yapılmadığı bilinmiyor; önce görsellere yeniden bakılır."},
        tekrar);
    auto *dizi = new QWidget;
    dizi->setLayout(yer = new Akis({}, 10, 10, Qt::AlignTop));
    kart = new Kart({.baslik = "Görseller", .renk = eticaretRengi},
                    sutun({(new Yazi(aciklama, yaziTipi(12.5), R::ikincil))->sarili(), uyari, dizi}, 12));
    setLayout(pay(sutun({kart}), 0));
    uyari->hide();
    // Needs yer, which was set above, and must exist before goster runs at the end of this
    // constructor.
    kutular = std::make_unique<KayitDizisi<Kutu>>(yer, [this] { return yeniKutu(); });
    connect(ekleKutusu, &QAbstractButton::clicked, this, &UrunGorselleri::ekle);
    connect(tekrar, &QAbstractButton::clicked, this, [this] { (void)degistir({}); });
    goster();
}

// Defined here because Kutu is complete only in this file, and destroying kutular may need the
// full type.
UrunGorselleri::~UrunGorselleri() = default;

// Looks at mesgul alone: an unknown state after a lost answer does not hold the caller back.
bool UrunGorselleri::hazir() const
{
    if (mesgul)
        bildir(this, "Görseller kaydediliyor; birazdan yeniden deneyin.", RozetTuru::uyari);
    return !mesgul;
}

UrunGorselleri::Kutu *UrunGorselleri::yeniKutu()
{
    auto *kutu = new Kutu;
    connect(kutu->oneAl, &QAbstractButton::clicked, this, [=, this] { tasi(kutu->id, -1); });
    connect(kutu->sonaAl, &QAbstractButton::clicked, this, [=, this] { tasi(kutu->id, 1); });
    connect(kutu->sil, &QAbstractButton::clicked, this, [=, this] { (void)sil(kutu->id); });
    return kutu;
}

void UrunGorselleri::goster()
{
    kart->baslikVer(QString("Görseller (%1/%2)").arg(gorseller.size()).arg(enCok));
    int sira = 0;
    kutular->ver(gorseller, [&](Kutu *kutu, const QJsonObject &gorsel) { kutu->ver(gorsel, sira++); });
    yer->removeWidget(ekleKutusu); // it stands behind them all
    yer->addWidget(ekleKutusu);
    QWidget *onceki = uyari->findChild<QAbstractButton *>(); // Tab follows the order in which widgets were made
    for (int i = 0; i < gorseller.size(); ++i) {
        // Box i stands at place i of the layout because the add box has just been moved to the
        // end. duzenle counts on the same order, so goster has to follow each replacement of
        // gorseller.
        const auto *kutu = static_cast<Kutu *>(yer->itemAt(i)->widget());
        // Each button is linked behind the one before it, beginning with the button in the
        // warning: the three of the first box, then those of the second.
        for (QWidget *w : {kutu->oneAl, kutu->sonaAl, kutu->sil})
            setTabOrder(std::exchange(onceki, w), w);
    }
    duzenle();
}

// Derives what can be pressed from yetkili, mesgul and bilinmiyor; call it after changing either
// of the last two. Of three pictures the first cannot go forward and the last cannot go back; a
// single one can do neither.
void UrunGorselleri::duzenle()
{
    const bool degisir = yetkili && !mesgul && !bilinmiyor;
    for (int i = 0; i < gorseller.size(); ++i) {
        auto *kutu = static_cast<Kutu *>(yer->itemAt(i)->widget());
        kutu->oneAl->setEnabled(degisir && i > 0);
        kutu->sonaAl->setEnabled(degisir && i + 1 < gorseller.size());
        kutu->sil->setEnabled(degisir);
    }
    // With a limit of 10 the box disappears when the tenth picture is there.
    ekleKutusu->setVisible(yetkili && gorseller.size() < enCok);
    ekleKutusu->setEnabled(degisir);
    ekleKutusu->mesgulVer(mesgul);
    // Hidden during the reading too, so that its button cannot be pressed again meanwhile.
    uyari->setVisible(bilinmiyor && !mesgul);
}

// ---------------------------------------------------------------- changes
// Goes on when the form is closed while the picture is being prepared.
static Gorev<QJsonObject> secipGonder(QWidget *kimden, ApiIstemci &api, QString yol)
{
    const auto veri = co_await vitrinGorselSec(kimden, gonderilenKutu);
    // Nothing is posted without a picture. The empty object has no "gorseller" array, so gonder
    // leaves the list as it is.
    if (!veri)
        co_return QJsonObject();
    co_return co_await api.post(yol, QJsonObject{{"veri", *veri}});
}

// The picture is chosen inside the request, when mesgul is already set, so the other buttons are
// locked and hazir is false while the user is choosing.
void UrunGorselleri::ekle()
{
    (void)degistir([this, &api = apiSaglayici(kap), yol = yol + "/gorsel"] { return secipGonder(this, api, yol); });
}

// The id is a copy, since the box may show another picture by the time the question is answered.
// Asking does not make the widget busy; if another change is running afterwards, degistir drops
// this one.
Gorev<> UrunGorselleri::sil(QString id)
{
    if (!co_await onayIste(this, "Görseli sil", "Sil", "Bu görsel üründen kaldırılsın mı?", true))
        co_return;
    co_await degistir(
        [&api = apiSaglayici(kap), yol = yol + "/gorsel/" + ApiIstemci::parca(id)] { return api.sil(yol); });
}

// Sends the whole new order rather than the step: of a, b, c, moving c by -1 sends a, c, b. The
// boxes stay as they are until the answer comes. An unknown id or a step beyond either end is
// ignored.
void UrunGorselleri::tasi(const QString &id, int adim)
{
    QStringList idler = kimlikler(gorseller);
    const qsizetype eski = idler.indexOf(id);
    if (eski < 0 || eski + adim < 0 || eski + adim >= idler.size())
        return;
    idler.move(eski, eski + adim);
    (void)degistir([&api = apiSaglayici(kap), yol = yol + "/gorsel/sira",
                    veri = QJsonObject{{"idler", QJsonArray::fromStringList(idler)}}] { return api.post(yol, veri); });
}

Gorev<> UrunGorselleri::degistir(Istek istek) // without a request the pictures are only read again
{
    // Sets the flag and tests its former value in one step; a second caller leaves without
    // touching the flag of the first.
    if (std::exchange(mesgul, true))
        co_return;
    duzenle();
    if (istek)
        co_await gonder(std::move(istek));
    else
        co_await yukle();
    mesgul = false;
    // goster has run while mesgul was still set and left the buttons locked, so they are released
    // here.
    duzenle();
}

// Ends in one of three ways: the answer's list is shown, the failure is reported and the list
// kept, or the outcome is unknown and the pictures are read again.
Gorev<> UrunGorselleri::gonder(Istek istek)
{
    try {
        const QJsonObject yanit = co_await istek();
        if (yanit["gorseller"].isArray()) {
            gorseller = nesneler(yanit["gorseller"]);
            goster();
        }
        co_return;
    } catch (const ApiHatasi &h) {
        hataGoster(this);
        // A refusal means that the service changed nothing, so the list held here is still right.
        if (h.reddedildi())
            co_return;
        // The change may have been carried out although no usable answer arrived. Set before the
        // reading, so that the lock remains if that fails too.
        bilinmiyor = true;
    } catch (const std::exception &) { // the picture was of no use
        hataGoster(this);
        co_return;
    }
    // Stands behind the handlers because C++ does not allow co_await inside a catch block.
    co_await yukle();
}

Gorev<> UrunGorselleri::yukle()
{
    try {
        const QJsonObject urun = co_await apiSaglayici(kap).get(yol);
        gorseller = nesneler(urun["gorseller"]);
        // Cleared only after a successful read. When the read fails, the flag stays and degistir's
        // last duzenle brings up the warning with its retry button.
        bilinmiyor = false;
        goster();
        bildir(this, "Yanıt gelmediği için görseller yeniden okundu: şimdi kayıtlı olanlar görünüyor.",
               RozetTuru::uyari);
    } catch (const ApiHatasi &) {
        hataGoster(this);
    }
}

// ---------------------------------------------------------------- from the stock card
static const QString resimlerBasligi = "Ürüne Ait Diğer Resimler";

static Gorev<> resimMesaji(QWidget *kimden, QString mesaj)
{
    co_await formAc(kimden,
                    {.baslik = resimlerBasligi,
                     .ikon = "eticaret",
                     .renk = eticaretRengi,
                     .genislik = 460,
                     .kaydetMetni = "",
                     .vazgecMetni = "Tamam"},
                    sutun({(new Yazi(mesaj, yaziTipi(13.5)))->sarili()}), []() -> Gorev<bool> { co_return true; });
}

// Turns the failure into a sentence for the user. It is thrown again so that the catch clauses can
// sort it by type; what is no ApiHatasi, such as a failed local query, ends in the last one.
static QString acilmamaNedeni(const std::exception_ptr &hata)
{
    try {
        std::rethrow_exception(hata);
    } catch (const ApiHatasi &h) {
        if (h.kod == "URUN_YOK")
            return "Ürün henüz mağazada değil. \"Aktif\" ve \"Webde görünsün\" işaretli, satış fiyatı girilmiş olmalı. "
                   "Kartı kaydedip birkaç saniye sonra tekrar deneyin.";
        return h.yanitsiz() ? "Diğer resimler için internet bağlantısı gerekiyor." : h.mesaj;
    } catch (...) {
        return "Resimler açılamadı: " + hataMetni(hata);
    }
}

Gorev<> urunResimleriAc(QWidget *kimden, Kap &kap, QString stokId)
{
    if (stokId.isEmpty())
        co_return co_await resimMesaji(kimden,
                                       "Önce stok kartını kaydedin, sonra kartı yeniden açıp diğer resimleri ekleyin.");
    // The widget that asked can be destroyed while the query and the request are awaited; the
    // pointer then becomes null and no window is opened.
    const QPointer<QWidget> acan = kimden;
    QJsonObject urun;
    // Carries the message out of the catch block, where the window could not be awaited.
    QString neden;
    try {
        // A card that belongs to a model is one option of a product, and the service is asked for
        // the model's id. Without a model, or with a deleted one, there is no row and the card's
        // own id is used.
        const auto model = co_await sorguSaglayici(kap).tek(
            "SELECT m.id FROM stoklar s JOIN stok_modelleri m ON m.id = s.model_id AND m.silindi = 0 WHERE s.id = ?",
            {stokId});
        urun =
            co_await apiSaglayici(kap).get("eticaret/urun/" + ApiIstemci::parca(model ? model->metin("id") : stokId));
    } catch (const std::exception &) {
        neden = acilmamaNedeni(std::current_exception());
    }
    if (!acan)
        co_return;
    if (!neden.isEmpty())
        co_return co_await resimMesaji(acan, neden);
    auto *govde = sutun({}, 12);
    if (const int secenek = secenekSayisi(urun); secenek > 1)
        govde->addWidget((new Yazi(QString("Bu resimler ürünün %1 seçeneğinde (renk/beden) ortaktır.").arg(secenek),
                                   yaziTipi(13), R::ikincil))
                             ->sarili());
    govde->addWidget(new UrunGorselleri(kap, urun));
    // The action only returns true, as the widget has sent its changes itself and nothing is left
    // to save.
    co_await formAc(acan,
                    {.baslik = resimlerBasligi + " — " + alanMetni(urun, "ad"),
                     .ikon = "eticaret",
                     .renk = eticaretRengi,
                     .genislik = 720,
                     .kaydetMetni = "",
                     .vazgecMetni = "Kapat"},
                    govde, []() -> Gorev<bool> { co_return true; });
}
