/*
 * Shows a card's picture and keeps the user's choice until a form asks for it. There are two ways
 * in: kayitliVer only displays the stored picture, while sec and the remove button go through koy,
 * which also keeps the base64 text and reports user input. Both end in goster, which brings the
 * square and the buttons into line with the picture.
 */
#include "stok_gorsel_alani.h"

#include "cekirdek/arka_plan.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/dugme.h"
#include "stok_gorseli.h"

// Fills the square; what stands out on two sides is cut off.
static void kareyeCiz(QPainter &p, const QRectF &r, const QImage &gorsel)
{
    constexpr double yaricap = 10;
    if (gorsel.isNull()) {
        yuvarlak(p, r, yaricap, R::acikPanel, R::ayirac);
        ikonCiz(p, "gorsel", r.center() - QPointF(16, 16), 32, R::pasif);
        return;
    }
    // Scaling is done in device pixels to keep the picture sharp: at a ratio of 2, a square of 96
    // needs 192 pixels a side.
    const double oran = p.device()->devicePixelRatioF();
    const QSize boy = (r.size() * oran).toSize();
    const QImage dolu = gorsel.scaled(boy, Qt::KeepAspectRatioByExpanding, Qt::SmoothTransformation);
    // Cuts out the middle. For a square of 96, a picture of 300 x 200 becomes 144 x 96 and loses
    // 24 pixels on the left and on the right.
    QBrush firca(dolu.copy(QRect({(dolu.width() - boy.width()) / 2, (dolu.height() - boy.height()) / 2}, boy)));
    // Brings the brush back from device pixels to the painter's units.
    firca.setTransform(QTransform::fromScale(1 / oran, 1 / oran));
    p.setPen(Qt::NoPen);
    p.setBrush(firca);
    p.drawRoundedRect(r, yaricap, yaricap);
}

StokGorselAlani::StokGorselAlani(QWidget *digerResimler)
    : AlanCercevesi({}, false, {})
    , kare(new Cizim({96, 96}, [this](QPainter &p, const QRectF &r) { kareyeCiz(p, r, gorsel); }))
    , secDugmesi(new AracDugmesi("Görsel Seç", "yukle"))
    , kaldirDugmesi(new AracDugmesi("Kaldır", {}, DugmeTuru::tehlikeli))
{
    auto *dugmeler = new Akis({secDugmesi, kaldirDugmesi}, 8, 8);
    if (digerResimler)
        dugmeler->ekle(digerResimler);
    auto *aciklama =
        new Yazi("Hızlı Satış ekranında ürün kartında görünür. Otomatik küçültülür.", yaziTipi(12), R::ikincil);
    auto *icerik = new QWidget;
    icerik->setLayout(satir({hizali(kare, Qt::AlignTop), bosluk(16),
                             esnek(sutun({new Yazi("Ürün Görseli", yaziTipi(13.5, QFont::Bold)), bosluk(3),
                                          aciklama->sarili(), bosluk(10), dugmeler, esnek()}))}));
    icerik->setFocusProxy(secDugmesi);
    denetimVer(icerik);
    // Sets the button texts and visibility for the state without a picture.
    goster({});
    connect(secDugmesi, &QAbstractButton::clicked, this, [this] { (void)sec(); });
    // Removing is a choice too: degisen then gives an empty text, not nullopt.
    connect(kaldirDugmesi, &QAbstractButton::clicked, this, [this] { koy({}, {}); });
}

void StokGorselAlani::kayitliVer(const QImage &kayitli)
{
    if (!degismis())
        goster(kayitli);
}

std::optional<QString> StokGorselAlani::degisen() const { return degismis() ? std::optional(veri) : std::nullopt; }

Gorev<> StokGorselAlani::sec()
{
    // While this is set, kusur returns a message, as the choice is not ready yet.
    hazirlaniyor = true;
    secDugmesi->setMesgul(true);
    try {
        if (const auto secilen = co_await gorselSec(this)) {
            // Decodes the prepared text rather than the chosen file, so the square shows the
            // reduced picture that will be stored.
            const QImage yeni = co_await arkaPlanda([secilen = *secilen] { return gorselCoz(secilen); });
            koy(*secilen, yeni);
        }
    } catch (const std::exception &) {
        hataGoster(this);
    }
    // Reached after success, after giving up and after an error alike, so the button does not stay
    // busy.
    hazirlaniyor = false;
    secDugmesi->setMesgul(false);
}

void StokGorselAlani::koy(const QString &yeniVeri, const QImage &yeni)
{
    veri = yeniVeri;
    goster(yeni);
    kullaniciGirdi();
}

void StokGorselAlani::goster(const QImage &yeni)
{
    gorsel = yeni;
    kare->update();
    secDugmesi->setText(gorsel.isNull() ? "Görsel Seç" : "Değiştir");
    kaldirDugmesi->setVisible(!gorsel.isNull());
}
