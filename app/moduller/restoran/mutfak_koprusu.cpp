/*
 * Runs the device's print bridge: while it is on, a timer asks the service for waiting kitchen
 * tickets and hands them on to be printed. The session decides who it runs for, the stored setting
 * whether it starts, and degistir changes both the setting and the timer.
 */
#include "mutfak_koprusu.h"

#include "mutfak_yazici.h"

static const QString ayar = "rst_kopru";

MutfakKoprusu::MutfakKoprusu(Kap &kap) : Deger(false), kap(kap)
{
    connect(&saat, &QTimer::timeout, this, [this] { (void)tur(); });
    oturumSaglayici(kap).izle(this, [this](const OturumDurumu &o) {
        const bool calisir = o.asama == OturumAsamasi::hazir && o.bilgi;
        const QString yeni = calisir ? o.bilgi->kullaniciId() + ' ' + o.sirketId : QString();
        // The new owner is stored even as it is compared, so baslat below already sees it.
        if (std::exchange(kimin, yeni) == yeni) // the session info alone was refreshed
            return;
        // The bridge of the previous user or company ends before the setting is read again.
        saat.stop();
        koy(false);
        if (calisir)
            (void)baslat();
    });
}

Gorev<> MutfakKoprusu::baslat()
{
    // User or company may change while the setting is being read. The answer then counts for
    // nothing, as the change has started a reading of its own.
    const QString kim = kimin;
    const QString deger = co_await veritabaniSaglayici(kap).ayarOku(ayar);
    if (kim == kimin && deger == "1")
        ac();
}

void MutfakKoprusu::ac()
{
    koy(true);
    saat.start(ara);
}

void MutfakKoprusu::degistir(bool acik)
{
    veritabaniSaglayici(kap).ayarYaz(ayar, acik ? QString("1") : QString());
    if (acik)
        return ac();
    saat.stop();
    koy(false);
}

Gorev<> MutfakKoprusu::tur()
{
    // A round that takes longer than the interval makes the next ticks return at once, so two
    // rounds never fetch the queue at the same time.
    if (std::exchange(soruyor, true))
        co_return;
    try {
        mutfakFisleriniBas(kap, (co_await apiSaglayici(kap).yokla("restoran/mutfak/kuyruk"))["fisler"]);
    } catch (const ApiHatasi &) { // the next one follows
    }
    soruyor = false;
}

MutfakKoprusu &mutfakKoprusuSaglayici(Kap &kap)
{
    return kap.tek<mutfakKoprusuSaglayici>([&] { return std::make_unique<MutfakKoprusu>(kap); });
}
