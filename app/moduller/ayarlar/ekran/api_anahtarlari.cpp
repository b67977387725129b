/*
 * Shows a new application's client_id and client_secret in a layer over the window, and copies
 * either of them to the clipboard. The service's answer goes through anahtarGoster into two
 * copyable rows, and an event filter on the window refuses to close it while that layer is
 * visible. The row builder also serves the webhook form, for its signing secret.
 */
#include "api_anahtarlari.h"

#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/katman.h"

QString dokumanSitesi(const QString &adres)
{
#ifdef Q_OS_MACOS
    // The empty result makes anahtarGoster drop the whole sentence about the documentation.
    Q_UNUSED(adres)
    return {};
#else
    // Keeps the host alone, without scheme, port or path; text that has no host gives an empty
    // string.
    return QUrl(adres).host();
#endif
}

void anahtarKopyala(QWidget *baglam, const QString &metin, const QString &etiket)
{
    panoyaKopyala(metin);
    bildir(baglam, etiket + " kopyalandı.");
}

QWidget *anahtarSatiri(const QString &etiket, const QString &deger)
{
    auto *kutu = new Cizim({}, [](QPainter &p, const QRectF &r) { yuvarlak(p, r, 8, R::acikPanel, R::ayirac); });
    auto *kopyala = new IkonDugmesi("belge", "Kopyala", 32, 16);
    // With `kutu` as context the connection, and the lambda's copies of the texts, go when the row
    // is destroyed.
    QObject::connect(kopyala, &QAbstractButton::clicked, kutu, [=] { anahtarKopyala(kutu, deger, etiket); });
    kutu->setLayout(
        pay(satir({esnek(sutun({new Yazi(etiket, yaziTipi(11.5), R::ikincil),
                                (new Yazi(deger, rakamTipi(12.5, QFont::DemiBold)))->sarili()->secilebilir()},
                               3)),
                   kopyala},
                  8),
            12, 8, 8, 8));
    return kutu;
}

namespace {
// Whoever closes the program while a key is being made would never see its secret.
class PencereAcikKalir : public QObject {
public:
    // As a child of the layer the filter dies with it, and Qt then stops calling it.
    explicit PencereAcikKalir(Katman *katman) : QObject(katman), katman(katman)
    {
        katman->window()->installEventFilter(this);
    }

protected:
    bool eventFilter(QObject *, QEvent *e) override
    {
        // Once the layer is hidden the window may close, even if the layer has not been deleted
        // yet.
        if (e->type() != QEvent::Close || katman->isHidden())
            return false;
        // Both steps are needed: ignore() keeps the window open, and returning true keeps the
        // window's own handler from accepting the event after all.
        e->ignore();
        bildir(katman, "Önce gizli anahtarı kaydedin.", RozetTuru::uyari);
        return true;
    }

private:
    Katman *const katman;
};
} // namespace

void anahtarGoster(QWidget *baglam, const QJsonObject &hesap, const QJsonObject &yanit)
{
    const QJsonObject uygulama = yanit["uygulama"].toObject();
    const QString kendiAdresi = uygulama["api_adresi"].toString();
    // An application's own address wins; the one in `hesap` fills in when the answer has none.
    const QString adres = "API adresi: " + (kendiAdresi.isEmpty() ? hesap["api_adresi"].toString() : kendiAdresi) +
                          (uygulama["test"].toBool() ? "  (test ortamı)" : "");
    const QString site = dokumanSitesi(hesap["dokuman"].toString());
    const QString anlatim = site.isEmpty() ? QString() : " Kullanım anlatımı " + site + " adresindedir.";
    auto *kapat = new AracDugmesi("Kaydettim, kapat", {}, DugmeTuru::birincil);
    auto *panel = new Cizim({}, [](QPainter &p, const QRectF &r) { yuvarlak(p, r, 10, R::yuzey); });
    auto *uyari = (new Yazi("Gizli anahtar yalnız şimdi gösterilir — kopyalayıp güvenli bir yere kaydedin.",
                            yaziTipi(13, QFont::DemiBold), R::turuncu))
                      ->sarili();
    panel->setLayout(pay(
        sutun({new Yazi("API anahtarlarınız", yaziTipi(16, QFont::Bold)), uyari,
               anahtarSatiri("client_id", uygulama["client_id"].toString()),
               anahtarSatiri("client_secret", yanit["client_secret"].toString()),
               (new Yazi(adres, yaziTipi(12.5), R::ikincil))->sarili()->secilebilir(),
               (new Yazi("Bu bilgileri yazılımcınıza verin." + anlatim, yaziTipi(12.5), R::ikincil))->sarili(),
               satir({esnek(), kapat})},
              12),
        24, 22, 24, 20));
    auto *katman = new Katman(baglam, panel, {.enCokGenislik = 560, .yaricap = 10});
    new PencereAcikKalir(katman);
    kapat->setFocus(Qt::OtherFocusReason);
    QObject::connect(kapat, &QAbstractButton::clicked, katman, &Katman::kapat);
}
