/*
 * Looks up scanned codes one after another from a queue, so cards reach the form in scan order.
 * Failed codes are gathered in a visible list. bitir waits for the queue and may begin a save,
 * during which okut just adds to the queue; surdur must follow to work it off.
 */
#include "stok_okuyucu.h"

#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/bildirim.h"

StokOkuyucu::StokOkuyucu(Kap &kap, const QString &bosunaEtiketi, Ekle ekle)
    : Yazi({}, yaziTipi(12.5), R::hata)
    , kap(kap)
    , bosunaEtiketi(bosunaEtiketi)
    , ekle(std::move(ekle))
{
    sarili();
    setMinimumWidth(100); // a long code must not widen the form
    hide();
}

// The next code comes while the last one is still being looked up.
void StokOkuyucu::okut(const QString &kod)
{
    okunanlar << kod;
    if (!araniyor.deger() && !kaydediliyor)
        (void)sirayla();
}

Gorev<> StokOkuyucu::sirayla()
{
    araniyor.koy(true);
    while (!okunanlar.isEmpty()) {
        const QString kod = okunanlar.takeFirst();
        bool alindi = false;
        try {
            const Satir stok = co_await stokBul(kap, kod);
            if (stok.bos())
                bildir(this, kod + " barkodlu stok bulunamadı.", RozetTuru::uyari);
            else
                alindi = ekle(stok);
        } catch (const std::exception &) {
            hataGoster(this);
        }
        // Taking the code out first keeps a repeated failure from being listed twice, and clears a
        // code that was accepted this time. The latest failure stands in front.
        bosunalar.removeOne(kod);
        if (!alindi)
            bosunalar.prepend(kod);
        setText(bosunaEtiketi + ": " + bosunalar.join(", "));
        setVisible(!bosunalar.isEmpty());
    }
    araniyor.koy(false);
}

Gorev<bool> StokOkuyucu::bitir()
{
    const QStringList onceki = bosunalar;
    // Asked again after each change, since the signal alone doesn't say that the search is over.
    while (araniyor.deger())
        co_await QtFuture::connect(static_cast<DegerTemeli *>(&araniyor), &DegerTemeli::degisti);
    kaydediliyor = bosunalar == onceki;
    co_return kaydediliyor;
}

void StokOkuyucu::surdur()
{
    kaydediliyor = false;
    (void)sirayla();
}
