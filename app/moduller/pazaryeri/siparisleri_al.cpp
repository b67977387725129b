/*
 * Asks the service to fetch the orders of each active store, one store after another, and adds up
 * the new and cancelled ones for a single message. Failures are gathered along the way and thrown
 * together after the loop.
 */
#include "siparisleri_al.h"

#include "cekirdek/json.h"
#include "ortak/json_listesi.h"
#include "pazaryeri_hesaplari.h"

using namespace Qt::StringLiterals;

Gorev<QString> siparisleriAl(Kap &kap)
{
    ApiIstemci &api = apiSaglayici(kap);
    int yeni = 0;
    int iptal = 0;
    QStringList hatalar;
    for (const QJsonObject &magaza : nesneler((co_await pazaryeriHesaplariSaglayici(kap).oku())["hesaplar"])) {
        if (!json::bayrak(magaza["aktif"]))
            continue;
        try {
            const QJsonObject yanit = co_await api.post(hesapYolu(alanMetni(magaza, "id"), "siparis-cek"));
            yeni += yanit["yeni"].toInt();
            iptal += yanit["iptal"].toInt();
        } catch (const ApiHatasi &h) {
            // A changed session concerns more than this one store, so it ends the run instead of
            // becoming a line in the list.
            if (h.oturumDegisti())
                throw;
            hatalar << alanMetni(magaza, "ad") + ": " + h.mesaj;
        }
    }
    senkronSaglayici(kap).tetikle(); // their documents are on their way
    if (!hatalar.isEmpty())
        throw KuralHatasi(hatalar.join(u'\n'));
    if (!yeni && !iptal)
        co_return "Yeni sipariş yok.";
    co_return QString::number(yeni) + " yeni sipariş" + (iptal ? u", %1 iptal."_s.arg(iptal) : ".");
}
