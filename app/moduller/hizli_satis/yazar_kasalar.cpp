/*
 * Asks the service for the cash registers and keeps the active ones. Each question gets a number
 * and a timer; the reply and the timer both end in bitir, where the first to come for the latest
 * number settles the state. That wakes whoever waits in bekle.
 */
#include "yazar_kasalar.h"

#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "ortak/json_listesi.h"
#include "ortak/yetki.h"

#include <QTimer>

void YazarKasalar::sor()
{
    const int no = ++sonNo;
    suruyor = true;
    // Without the permission the answer is an empty list and not a missing one, so it counts as
    // "no register" and not as "not reached".
    if (!yetkiVar(kap, "yazar_kasa.satis"))
        return bitir(no, QList<QJsonObject>());
    QTimer::singleShot(sabir, this, [this, no] { bitir(no, {}); });
    (void)oku(no);
}

Gorev<> YazarKasalar::oku(int no)
{
    std::optional<QList<QJsonObject>> yanit;
    try {
        const QJsonValue liste = (co_await apiSaglayici(kap).vazgecilirGet(this, "yazar-kasa/cihazlar"))["cihazlar"];
        if (liste.isArray())
            yanit = nesneler(liste);
    } catch (const std::exception &) {
    }
    if (yanit)
        yanit->removeIf([](const QJsonObject &c) { return !json::bayrak(c["aktif"]); });
    bitir(no, yanit);
}

void YazarKasalar::bitir(int no, std::optional<QList<QJsonObject>> yanit)
{
    // Drops the loser of the race and whatever belongs to an older question: once sonNo is 2,
    // bitir(1, …) changes nothing.
    if (no != sonNo || !suruyor)
        return;
    suruyor = false;
    if (!yanit && yok) // the network went away, and no register came
        return;
    ulasildi = yanit.has_value();
    yok = yanit && yanit->isEmpty();
    cihazlar = yanit.value_or(QList<QJsonObject>());
    emit degisti();
}

Gorev<> YazarKasalar::bekle()
{
    while (soruluyor())
        co_await QtFuture::connect(this, &YazarKasalar::degisti);
}
