/*
 * Edits the settings that printed pages share and stores them as one template under genelSablon.
 * genelAyarlarAc loads that template and opens the form on it. Each change of the logo goes
 * through logoVer, which keeps the base64 text and the decoded picture in step. kaydet checks the
 * IBAN before anything is written and then builds the template from the fields and the logo text.
 */
#include "genel_ayarlar.h"

#include "moduller/yazdirma/yazdirma_sablonu.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/logo_sec.h"
#include "ortak/kimlik.h"

namespace {

class GenelAyarFormu : public FormPenceresi<> {
public:
    GenelAyarFormu(Kap &kap, const QJsonObject &ayarlar);

private:
    QLayout *logoSatiri();
    void logoVer(const QString &base64);
    Gorev<> logoSectir();
    // The logo is not an input field, so it is compared with its first value here, next to the
    // base class's own check.
    bool kaydedilmemis() const override { return logo != ilkLogo || FormPenceresi::kaydedilmemis(); }
    Gorev<bool> kaydet() override;

    Kap &kap;
    const QString ilkLogo;
    QString logo; // in base64, as it is stored
    QImage logoResmi;
    Cizim *logoKutusu;
    AracDugmesi *kaldir;
    MetinAlani *iban;
    MetinAlani *banka;
    MetinAlani *altNot;
};

} // namespace

GenelAyarFormu::GenelAyarFormu(Kap &kap, const QJsonObject &ayarlar)
    : FormPenceresi({.baslik = "Genel Yazdırma Ayarları", .ikon = "yazdir"})
    , kap(kap)
    , ilkLogo(ayarlar["logo_b64"].toString())
{
    iban = new MetinAlani("IBAN", {.deger = ayarlar["iban"].toString(),
                                   .yerTutucu = "TR00 0000 0000 0000 0000 0000 00",
                                   .uzunluk = 34,
                                   .buyuk = true});
    banka = new MetinAlani("Banka adı", {.deger = ayarlar["banka"].toString(), .uzunluk = 60});
    altNot =
        new MetinAlani("Alt not (her belgenin altına)", {.deger = ayarlar["alt_not"].toString(),
                                                         .yerTutucu = "Bizi tercih ettiğiniz için teşekkür ederiz.",
                                                         .uzunluk = 200});
    auto *alanlar = sutun({logoSatiri(), iban, banka, altNot}, 12);
    alanlar->addStretch(1);
    govdeVer(alanlar);
    ilkOdakVer(iban);
    // Has to follow logoSatiri, which creates the box and the button that logoVer touches.
    logoVer(ilkLogo);
}

QLayout *GenelAyarFormu::logoSatiri()
{
    logoKutusu = new Cizim({160, 70}, [this](QPainter &p, const QRectF &r) {
        yuvarlak(p, r, 8, R::yuzey, R::menuKenar);
        if (logoResmi.isNull()) {
            p.setFont(yaziTipi(12.5));
            p.setPen(R::ikincil);
            p.drawText(r, Qt::AlignCenter, "Logo yok");
            return;
        }
        // Fits the logo into the box less 6 on each side, keeping its proportions. The box of 160
        // x 70 leaves 148 x 58, so a logo of 400 x 100 is drawn at 148 x 37. Smaller ones are
        // enlarged.
        QRectF yer({}, QSizeF(logoResmi.size()).scaled(r.size() - QSizeF(12, 12), Qt::KeepAspectRatio));
        yer.moveCenter(r.center());
        p.setRenderHint(QPainter::SmoothPixmapTransform);
        p.drawImage(yer, logoResmi);
    });
    auto *sec = new AracDugmesi("Logo Seç", "arti");
    kaldir = new AracDugmesi("Kaldır", "sil", DugmeTuru::tehlikeli);
    connect(sec, &QAbstractButton::clicked, this, [this] { (void)logoSectir(); });
    connect(kaldir, &QAbstractButton::clicked, this, [this] { logoVer({}); });
    return new Akis({logoKutusu, sec, kaldir}, 10, 10);
}

void GenelAyarFormu::logoVer(const QString &base64)
{
    logo = base64;
    // Text that holds no readable picture gives a null image, and the box then says there is no
    // logo. The remove button goes by the text, so it still shows.
    logoResmi = QImage::fromData(QByteArray::fromBase64(logo.toLatin1()));
    logoKutusu->update();
    kaldir->setVisible(!logo.isEmpty());
}

Gorev<> GenelAyarFormu::logoSectir()
{
    // The click handler drops this task, so a failure has to be shown here. If nothing was picked,
    // the logo stays.
    try {
        if (const auto secilen = co_await logoSec(this))
            logoVer(QString::fromLatin1(secilen->bayt.toBase64()));
    } catch (const std::exception &) {
        hataGoster(this);
    }
}

Gorev<bool> GenelAyarFormu::kaydet()
{
    const auto no = Kimlik::iban(iban->deger());
    if (!no) {
        iban->setFocus();
        bildir(this, Kimlik::ibanKusuru, RozetTuru::uyari);
        co_return false;
    }
    // The IBAN stored is the one the check returned, not the text as typed. The template holds
    // these four keys and no others.
    YazdirmaSablonu genel(genelSablon, "A4");
    genel.ayar = {
        {"iban", *no}, {"banka", banka->deger().trimmed()}, {"alt_not", altNot->deger().trimmed()}, {"logo_b64", logo}};
    // Binds the referenced Kap and copies the template, so the job does not reach back into the
    // form.
    co_return co_await yaz(
        this, [&kap = kap, genel] { return sablonKaydet(kap, genel); }, "Genel yazdırma ayarları kaydedildi.");
}

Gorev<> genelAyarlarAc(QWidget *kimden, Kap &kap)
{
    // The screen may be closed while the template loads; the pointer is then null and no form
    // opens.
    const QPointer<QWidget> ekran = kimden;
    const YazdirmaSablonu genel = co_await sablonGetir(kap, genelSablon);
    if (ekran && !Katman::acikMi(ekran)) // it was asked for twice
        co_await formAc(ekran, new GenelAyarFormu(kap, genel.ayar));
}
