/*
 * Loads content from the server through the base class and writes changes to it. getir fetches and
 * hands back a function that shows the answer. Both change methods share one flag, so a second
 * change started while one runs is dropped, not queued; the flag is cleared before the content is
 * loaded again.
 */
#include "sunucu_icerigi.h"

#include "bildirim.h"
#include "cekirdek/saglayicilar.h"
#include "katman.h"

SunucuIcerigi::SunucuIcerigi(Kap &kap, const SunucuSorusu &soru, QWidget *icerik)
    : YuklenenIcerik([this](Isteyen isteyen) { return getir(isteyen); },
                     {soru.hataBasligi, soru.baglantiMetni, soru.eskiMetni, soru.hatadaKalir}, icerik)
    , api(apiSaglayici(kap))
    , soru(soru)
{
}

Gorev<YuklenenIcerik::Goster> SunucuIcerigi::getir(Isteyen isteyen)
{
    // Taken before the first wait, so that a question asked during it makes this one outdated.
    const int no = soruNo();
    if (soru.once)
        co_await soru.once();
    if (!sonSoru(no))
        co_return Goster(); // nobody waits for it any more
    // Read after the wait, so the request carries the filters as they stand now.
    const auto sorgu = soru.sorgu ? soru.sorgu() : ApiIstemci::Sorgular();
    if (isteyen != Isteyen::saat)
        soran = std::make_unique<QObject>(); // the former request ends with its own
    const QJsonObject yanit = co_await (isteyen == Isteyen::saat ? api.yokla(soru.yol, sorgu, this)
                                                                 : api.vazgecilirGet(soran.get(), soru.yol, sorgu));
    if (soru.sonra && sonSoru(no))
        co_await soru.sonra(soran.get());
    co_return Goster([this, yanit] { soru.goster(yanit); });
}

Gorev<> SunucuIcerigi::degistir(std::function<Gorev<QString>()> is)
{
    if (std::exchange(degisiyor, true))
        co_return;
    emit durumDegisti();
    if (const auto basari = co_await yaz(this, is); basari && !basari->isEmpty())
        bildir(this, *basari);
    degisiyor = false;
    co_await yukle();
}

Gorev<> SunucuIcerigi::degistirVeAl(std::function<Gorev<QJsonObject>()> is, QString basari)
{
    if (std::exchange(degisiyor, true))
        co_return;
    const auto suzgecler = [this] { return soru.sorgu ? soru.sorgu() : ApiIstemci::Sorgular(); };
    // If the filter was A when the change was sent and is B when the answer comes, the answer may
    // not fit B, so yukle asks again.
    const auto onceki = suzgecler();
    calisiyor(true);
    emit durumDegisti();
    const auto yanit = co_await yaz(this, is, basari);
    degisiyor = false;
    calisiyor(false);
    if (yanit && suzgecler() == onceki)
        al(*yanit);
    else
        co_await yukle();
}

Gorev<bool> SunucuIcerigi::formdanOnce()
{
    co_await yukle();
    // Two quick calls both wait above; once the first has opened its form, the second gets false.
    co_return yuklendi() && !Katman::acikMi(this); // it was asked for twice
}

void SunucuIcerigi::al(const QJsonObject &yanit)
{
    if (yanit.isEmpty())
        (void)yukle(); // it says nothing of the content
    else
        ver([&] { soru.goster(yanit); });
}
