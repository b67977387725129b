/*
 * Keeps a screen's content in step with the shared accounts: a change reloads a visible screen and
 * only marks a hidden one, which showEvent() then reloads. Work started with degistir() ends by
 * renewing those accounts, and that is what brings the reload.
 */
#include "pazaryeri_icerigi.h"

#include "ortak/bilesenler/bildirim.h"

PazaryeriIcerigi::PazaryeriIcerigi(Kap &kap, Oku oku, QWidget *icerik)
    : YuklenenIcerik(std::move(oku), {}, icerik)
    , hesaplar(pazaryeriHesaplariSaglayici(kap))
{
    hesaplar.izle(this, [this] {
        eski = !isVisible();
        if (!eski)
            (void)yukle();
    });
}

void PazaryeriIcerigi::showEvent(QShowEvent *e)
{
    if (std::exchange(eski, false))
        (void)yukle();
    YuklenenIcerik::showEvent(e);
}

// Also where the screen has gone meanwhile.
static Gorev<QString> yapVeYenile(QPointer<PazaryeriHesaplari> hesaplar, std::function<Gorev<QString>()> is)
{
    // The failure is held back until the accounts have been renewed, then thrown on to yaz().
    std::exception_ptr hata;
    QString basari;
    try {
        basari = co_await is();
    } catch (const std::exception &) {
        hata = std::current_exception();
    }
    if (hesaplar)
        hesaplar->yenile();
    if (hata)
        std::rethrow_exception(hata);
    co_return basari;
}

Gorev<> PazaryeriIcerigi::degistir(std::function<Gorev<QString>()> is)
{
    if (std::exchange(degisiyor, true))
        co_return;
    calisiyor(true);
    emit durumDegisti();
    const auto basari = co_await yaz(this, [is, h = QPointer(&hesaplar)] { return yapVeYenile(h, is); });
    if (basari && !basari->isEmpty())
        bildir(this, *basari);
    // Lowered before the signal, because the buttons that listen to it ask degistiriliyor() again.
    degisiyor = false;
    calisiyor(false);
    emit durumDegisti();
}

QWidget *notuyla(KabukTuru kabuk, const QString &metin, QWidget *icerik)
{
    auto *yazi = (new Yazi(metin, yaziTipi(13), R::ikincil))->sarili();
    if (kabuk == KabukTuru::Mobil)
        yazi->setContentsMargins(14, 0, 14, 0);
    auto *govde = new QWidget;
    govde->setLayout(sutun({yazi, bosluk(12), esnek(icerik)}));
    return govde;
}
