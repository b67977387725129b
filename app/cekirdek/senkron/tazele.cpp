#include "tazele.h"

#include "../bekleme.h"

using namespace std::chrono_literals;

static constexpr auto sabir = 5s;

static Gorev<> turAt(SenkronMotoru &motor, std::shared_ptr<QPromise<void>> soz)
{
    co_await motor.tamTur();
    soz->finish();
}

Gorev<> tazele(SenkronMotoru &motor)
{
    if (!motor.durum.deger().cevrimici)
        co_return;
    const auto soz = std::make_shared<QPromise<void>>();
    soz->start();
    (void)turAt(motor, soz);
    co_await sonunaKadar(soz->future(), QDeadlineTimer(sabir));
}
