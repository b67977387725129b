#include "cikis.h"

#include "cekirdek/saglayicilar.h"
#include "cekirdek/senkron/tazele.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/gezinme.h"

using namespace Qt::StringLiterals;

// Whoever signs in next can only delete what the last one hasn't sent.
static Gorev<bool> gonderilmemisBirakilir(QPointer<QWidget> kimden, Kap &kap)
{
    OturumYoneticisi &oturum = oturumSaglayici(kap);
    if (!co_await oturum.gonderilmemisPaketler())
        co_return true;
    co_await tazele(senkronSaglayici(kap));
    const int kalan = co_await oturum.gonderilmemisPaketler();
    co_return !kalan ||
        (kimden && co_await onayIste(kimden, "Gönderilmemiş kayıtlar", "Yine de çık",
                                     u"Henüz gönderilmemiş %1 kayıt var. Bu bilgisayarda sizden önce başka bir "
                                     "kullanıcı giriş yaparsa bunlar silinir."_s.arg(kalan),
                                     true));
}

Gorev<> cikisYap(QWidget *kimden, Kap &kap, QString soru)
{
    const QPointer<QWidget> duruyor = kimden;
    if (co_await onayIste(kimden, "Çıkış", "Çıkış Yap", soru) && co_await gonderilmemisBirakilir(kimden, kap) &&
        duruyor && co_await islerBirakilir(kimden)) // last: people go on typing while it is sent
        co_await oturumSaglayici(kap).cikisYap();
}
