/*
 * Opens WhatsApp with a message that links to a document. The document is read anew, gets a link
 * from the service, and that goes into a greeting for the customer. The service makes the link
 * from its own copy if no change is waiting here, otherwise a PDF made on this device is uploaded.
 */
#include "belge_whatsapp.h"

#include "cekirdek/arka_plan.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/fatura/fatura_turleri.h"
#include "moduller/yazdirma/belge_pdf.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/whatsapp.h"

using namespace std::chrono_literals;

// The service shares its own copy, which is an old one as long as a change waits to be sent.
static Gorev<bool> gonderilmemis(Kap &kap, QString belgeId)
{
    // A waiting change to the document or to one of its lines is enough, so one row answers the
    // question.
    const Satirlar bekleyen = co_await veritabaniSaglayici(kap).oku(
        "SELECT 1 FROM bekleyen_kayitlar WHERE (tablo = 'belgeler' AND kayit_id = ?1) OR (tablo = 'belge_satirlari' AND"
        " kayit_id IN (SELECT id FROM belge_satirlari WHERE belge_id = ?1)) LIMIT 1",
        {belgeId});
    co_return !bekleyen.isEmpty();
}

static Gorev<QString> baglantiAl(Kap &kap, FaturaTaslagi belge, QString belgeAdi)
{
    ApiIstemci &api = apiSaglayici(kap);
    // If changes wait, or the service gives no address, the upload below takes over. A failed
    // request doesn't lead there: its exception goes on to `belgeWhatsapp`.
    if (!co_await gonderilmemis(kap, belge.id)) {
        const QJsonObject yanit = co_await api.post("belge-paylas", QJsonObject{{"belge_id", belge.id}});
        if (const QString adres = yanit["adres"].toString(); !adres.isEmpty())
            co_return adres;
    }
    const YazdirmaSablonu sablon = co_await sablonGetir(kap, belge.tur);
    const FirmaBilgisi firma = co_await firmaBilgisi(kap);
    // Laying out the pages takes time, so it runs in the background, on copies of its own.
    const QByteArray pdf = co_await arkaPlanda([=] { return belgePdf(belge, sablon, firma).pdf(); });
    const QJsonObject yanit =
        co_await api.yukle("belge-paylas/pdf?ad=" + ApiIstemci::parca(belgeAdi), "pdf", pdf, "belge.pdf", 60s);
    const QString adres = yanit["adres"].toString();
    if (adres.isEmpty())
        throw MesajliHata("Belgenin bağlantısı oluşturulamadı; sunucu adres vermedi.");
    co_return adres;
}

Gorev<> belgeWhatsapp(QWidget *baglam, Kap &kap, QString belgeId)
{
    // The widget may be closed during any of the waits, so it is checked before each message.
    const QPointer<QWidget> ekran = baglam;
    try {
        // Sync may have given it its number, and the customer another telephone, since it was opened.
        const FaturaTaslagi belge = co_await faturaServisiSaglayici(kap).yukle(belgeId);
        const QString belgeAdi = (faturaTurAdi(belge.tur) + ' ' + belge.belgeNo).trimmed();
        const QString adres = co_await baglantiAl(kap, belge, belgeAdi);
        const FirmaBilgisi firma = co_await firmaBilgisi(kap);
        const QString hitap = belge.cari.bos() ? QString() : "Sayın " + cariAdi(belge.cari) + ",\n";
        const QString telefon = cariWaTelefon(belge.cari);
        const bool acildi =
            whatsappAc(telefon, hitap + belgeAdi + " belgenize aşağıdaki bağlantıdan ulaşabilirsiniz:\n" + adres +
                                    "\n\n" + firma.unvan);
        if (!acildi)
            throw MesajliHata("WhatsApp açılamadı.");
        // Without a number WhatsApp still opens, and the user picks the recipient. The hint comes
        // only after it has opened.
        if (ekran && telefon.isNull())
            bildir(ekran, "Carinin cep telefonu kayıtlı değil, WhatsApp'ta kişiyi seçin.", RozetTuru::uyari);
    } catch (const ApiHatasi &h) {
        if (!ekran)
            co_return;
        // No answer at all is put down to the connection. An error the service did answer with is
        // shown as such.
        if (h.yanitsiz())
            bildir(ekran, "WhatsApp ile göndermek için internet bağlantısı gerekli.", RozetTuru::hata);
        else
            hataGoster(ekran);
    } catch (const std::exception &) {
        if (ekran)
            hataGoster(ekran);
    }
}
