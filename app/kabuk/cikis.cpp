/*
 * Signs the user out once every step has agreed: the question itself, the records that are not
 * sent yet and the work that is still open. cikisYap chains these steps in one condition, so the
 * first no ends it before the session is touched. Unsent records are first given a chance to go
 * out, and the user is asked about them only if some remain.
 */
#include "cikis.h"

#include "cekirdek/bekleme.h"
#include "cekirdek/saglayicilar.h"
#include "cekirdek/senkron/tazele.h"
#include "moduller/restoran/adisyon_kapatma.h"
#include "ortak/bilesenler/bekleyis.h"
#include "ortak/bilesenler/gezinme.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

// Whoever signs in next can only delete what the last one hasn't sent, and bills that haven't closed their tables yet.
static Gorev<bool> gonderilmemisBirakilir(QPointer<QWidget> kimden, Kap &kap)
{
    OturumYoneticisi &oturum = oturumSaglayici(kap);
    AdisyonKapatma &hesaplar = adisyonKapatmaSaglayici(kap);
    // Counted anew on each call, because sending in between lowers the number.
    const auto say = [&]() -> Gorev<int> {
        co_return co_await oturum.gonderilmemisPaketler() + int(hesaplar.deger().size());
    };
    if (!co_await say())
        co_return true;
    {
        const Bekleyis bekleyis(kimden, "Son kayıtlar gönderiliyor…");
        co_await tazele(senkronSaglayici(kap));
        co_await sonunaKadar(QFuture<void>(beraber(hesaplar.gonder())), QDeadlineTimer(5s));
    }
    // The block above has ended the waiting notice before this count and the question that may
    // follow.
    const int kalan = co_await say();
    co_return !kalan ||
        (kimden && co_await onayIste(kimden, "Gönderilmemiş kayıtlar", "Yine de çık",
                                     u"Henüz gönderilmemiş %1 kayıt var. Bu bilgisayarda sizden önce başka bir "
                                     "kullanıcı giriş yaparsa bunlar silinir."_s.arg(kalan),
                                     true));
}

Gorev<> cikisYap(QWidget *kimden, Kap &kap, QString soru)
{
    // The widget can be destroyed during the waits. The pointer is then null and the chain stops
    // before islerBirakilir would use it.
    const QPointer<QWidget> duruyor = kimden;
    if (co_await onayIste(kimden, "Çıkış", "Çıkış Yap", soru) && co_await gonderilmemisBirakilir(kimden, kap) &&
        duruyor && co_await islerBirakilir(kimden)) // last: people go on typing while it is sent
        co_await oturumSaglayici(kap).cikisYap();
}
