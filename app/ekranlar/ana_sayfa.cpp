/*
 * Shows one inner screen, chosen from the session's rights, and swaps it when a session report
 * leads to another route.
 */
#include "ana_sayfa.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/duzen.h"
#include "ortak/bilesenler/gezinme.h"

static QString anaSayfaYolu(const OturumDurumu &d)
{
    // Called only after the test for d.bilgi below, because it reads through it.
    auto yetkiVar = [&](const QString &yetki) { return d.bilgi->yetkiVar(yetki); };
    if (!d.bilgi || yetkiVar("genel_bakis.goruntule"))
        return "/";
    if (yetkiVar("restoran.goruntule"))
        return "/restoran";
    if (yetkiVar("restoran.mutfak"))
        return "/restoran/mutfak";
    return "/";
}

AnaSayfa::AnaSayfa(const EkranBaglami &baglam, const EkranKaydi &kayit) : Ekran(baglam), kayit(kayit)
{
    setLayout(sutun({}));
    oturumSaglayici(kap).izle(this, [this](const OturumDurumu &d) {
        if (!ekran || d.bilgi) // after signing out the whole shell goes
            (void)goster(anaSayfaYolu(d));
    });
}

Gorev<> AnaSayfa::goster(QString yeniYol)
{
    if (ekran && yeniYol == yol)
        co_return;
    // Declining keeps both the screen and yol, so the next report that leads elsewhere asks again.
    if (kaydedilmemis() && !co_await islerBirakilir(this, {"Ana Sayfa"}))
        co_return;
    yol = yeniYol;
    delete ekran;
    ekran = kayit.icerik({kap, kabuk, yol});
    layout()->addWidget(ekran);
    setFocusProxy(ekran);
}
