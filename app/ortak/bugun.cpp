#include "bugun.h"

#include <QTimer>

using namespace std::chrono_literals;

namespace {
class Bugun : public Deger<QDate> {
public:
    Bugun() : Deger(QDate::currentDate())
    {
        // Looked up again and again: no timer till midnight is right after the computer has slept.
        connect(&saat, &QTimer::timeout, this, [this] { koy(QDate::currentDate()); });
        saat.start(20s);
    }

private:
    QTimer saat;
};
} // namespace

Deger<QDate> &bugunSaglayici(Kap &kap)
{
    return kap.tek<bugunSaglayici>([] { return std::make_unique<Bugun>(); });
}
