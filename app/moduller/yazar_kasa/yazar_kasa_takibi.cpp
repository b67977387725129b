#include "yazar_kasa_takibi.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

bool ykAcik(const QString &durum) { return QStringList{"hazir", "gonderildi", "belirsiz"}.contains(durum); }

QString satisYolu(const QJsonObject &satis)
{
    return "yazar-kasa/satis/"_L1 + ApiIstemci::parca(satis["id"].toString());
}

// Whether no receipt can have come of the request, whoever refused it: also a firewall before the service. With anything
// else that comes back, the register may be at work.
static bool islenmedi(const ApiHatasi &h)
{
    return h.durumKodu >= 400 && h.durumKodu < 500 && h.durumKodu != 401 && h.durumKodu != 408 && h.durumKodu != 429;
}

YazarKasaTakibi::YazarKasaTakibi(ApiIstemci &api, const QJsonObject &istek)
    : api(api)
    , istek(istek)
    , yol(satisYolu(istek))
{
    saat.setSingleShot(true);
    connect(&saat, &QTimer::timeout, this, [this] { (void)(satis.isEmpty() ? gonder() : yokla()); });
}

// ---------------------------------------------------------------- what is known
bool YazarKasaTakibi::surer() const // also in a state that only a newer service knows
{
    return !QStringList{"basarili", "iptal", "hata"}.contains(durum());
}

YazarKasaTakibi::Hal YazarKasaTakibi::hal() const
{
    if (durum() == "basarili")
        return Hal::kesildi;
    if (bitti())
        return Hal::olmadi;
    if (cevapGelmedi || durum() == "belirsiz")
        return Hal::cevapsiz;
    return satis.isEmpty() ? Hal::gonderiliyor : Hal::odemeBekliyor;
}

QString YazarKasaTakibi::neden() const { return red.isNull() ? satis["mesaj"].toString() : red; }

bool YazarKasaTakibi::vazgecilebilir() const { return !satis.isEmpty() && surer() && !cevapGelmedi; }

YazarKasaSonucu YazarKasaTakibi::sonuc() const
{
    const Hal h = hal();
    return {h == Hal::kesildi  ? YazarKasaSonucu::kesildi
            : h == Hal::olmadi ? YazarKasaSonucu::olmadi
                               : YazarKasaSonucu::acik,
            satis};
}

// A late answer never takes back what a sale has come to.
void YazarKasaTakibi::al(const QJsonObject &yanit)
{
    cevapGelmedi = yanit["id"] != istek["id"] || yanit["durum"].toString().isEmpty();
    if (!cevapGelmedi && surer())
        satis = yanit;
}

// ---------------------------------------------------------------- what is asked
void YazarKasaTakibi::sonrakiniKur()
{
    if (!bitti())
        saat.start(cevapGelmedi ? cevapsizAra : yoklamaArasi);
    emit degisti();
}

Gorev<QJsonObject> YazarKasaTakibi::satisiBaslat()
{
    QString neden;
    try {
        co_return co_await api.post("yazar-kasa/satis", istek, 60s);
    } catch (const ApiHatasi &h) {
        if (!islenmedi(h))
            throw;
        neden = h.mesaj;
    }
    if (cevapGelmedi) { // an earlier one may have arrived all the same, which only the service itself knows
        try {
            co_return co_await api.get(yol);
        } catch (const ApiHatasi &h) {
            if (h.durumKodu != 404 || !h.reddedildi())
                throw;
        }
    }
    red = neden.isNull() ? "" : neden;
    co_return QJsonObject();
}

Gorev<> YazarKasaTakibi::gonder()
{
    if (std::exchange(suruyor, true))
        co_return;
    emit degisti();
    try {
        const QJsonObject yanit = co_await satisiBaslat();
        if (red.isNull())
            al(yanit);
    } catch (const std::exception &) {
        cevapGelmedi = true;
    }
    suruyor = false;
    sonrakiniKur();
}

Gorev<> YazarKasaTakibi::yokla()
{
    if (suruyor)
        co_return; // the one that runs goes on from here
    try {
        al(co_await api.yokla(yol));
    } catch (const std::exception &) {
        cevapGelmedi = true;
    }
    sonrakiniKur();
}

void YazarKasaTakibi::vazgec() { (void)iste("iptal"); }

void YazarKasaTakibi::denemeSonucu(bool odendi) { (void)iste("deneme-sonuc", {{"odendi", odendi}}); }

Gorev<> YazarKasaTakibi::iste(QString islem, QJsonObject veri)
{
    if (std::exchange(suruyor, true))
        co_return;
    saat.stop();
    emit degisti();
    QString neden;
    try {
        al(co_await api.post(yol + u'/' + islem, veri.isEmpty() ? std::nullopt : std::optional(veri)));
    } catch (const ApiHatasi &h) {
        if (islenmedi(h))
            neden = h.mesaj;
        else
            cevapGelmedi = true;
    } catch (const std::exception &) {
        cevapGelmedi = true;
    }
    suruyor = false;
    if (!neden.isEmpty())
        emit reddedildi(neden);
    sonrakiniKur();
}
