/*
 * Asks for a whole pass if the last one reached the server, and gives false once five seconds are
 * over.
 */
#include "tazele.h"

#include "../bekleme.h"

using namespace std::chrono_literals;

static constexpr auto sabir = 5s;

Gorev<bool> tazele(SenkronMotoru &motor)
{
    if (!motor.durum.deger().cevrimici)
        co_return false;
    const QFuture<bool> tur = beraber(motor.tamTur());
    co_return co_await sonunaKadar(QFuture<void>(tur), QDeadlineTimer(sabir)) && tur.result();
}
