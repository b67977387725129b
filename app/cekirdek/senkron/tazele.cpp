#include "tazele.h"

#include "../bekleme.h"

using namespace std::chrono_literals;

static constexpr auto sabir = 5s;

Gorev<> tazele(SenkronMotoru &motor)
{
    if (!motor.durum.deger().cevrimici)
        co_return;
    co_await sonunaKadar(QFuture<void>(beraber(motor.tamTur())), QDeadlineTimer(sabir));
}
