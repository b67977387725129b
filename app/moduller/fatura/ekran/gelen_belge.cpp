/*
 * Looks for the document in the local database, runs a full sync only when it is missing, then
 * looks again whatever the sync returned. The QPointer guards the warning, since the widget may be
 * gone after the waits.
 */
#include "gelen_belge.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/bildirim.h"

Gorev<bool> belgeGelsin(QWidget *baglam, Kap &kap, QString belgeId, QString belgeNo)
{
    const QPointer<QWidget> ekran = baglam;
    YerelVeritabani &veritabani = veritabaniSaglayici(kap);
    if (co_await veritabani.satirOku("belgeler", belgeId))
        co_return true;
    const bool tamam = co_await senkronSaglayici(kap).tamTur();
    if (co_await veritabani.satirOku("belgeler", belgeId))
        co_return true;
    if (ekran)
        bildir(ekran,
               belgeNo + " bu cihaza henüz gelmedi. " +
                   (tamam ? "Biraz sonra yeniden deneyin." : "İnternet bağlantısı gelince yeniden deneyin."),
               RozetTuru::uyari);
    co_return false;
}
