/*
 * Decides from the books on this device whether the received order behind a web order can be
 * invoiced, and tells what remains in force when the order is given up. Invoicing syncs first and
 * reads afterwards, while the text for giving up rests on what is already here. Both look for the
 * document that followed a closed order.
 */
#include "web_siparisi.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/fatura/belge_oku.h"
#include "moduller/fatura/fatura_turleri.h"

using namespace Qt::StringLiterals;

// Returns the row only while the order is open; any other state throws with words for the user.
static Satir acikSiparis(VtDosyasi &d, const QString &belgeId)
{
    const auto belge = d.satirOku("belgeler", belgeId);
    if (!belge)
        throw KuralHatasi("Alınan sipariş henüz bu cihaza ulaşmadı. Birkaç saniye sonra yeniden deneyin.");
    if (belge->bayrak("silindi"))
        throw KuralHatasi("Alınan sipariş silinmiş; bu siparişin faturası buradan kesilemez.");
    if (!belgeKapali(d, *belge))
        return *belge;
    const auto sonraki = belgeninDevami(d, belgeId);
    // Closed without a successor means shut or cancelled; kismenIptalNedeni() may know a closer
    // reason, and the general one is used when it gives null.
    if (!sonraki) {
        const QString kismen = kismenIptalNedeni(d, belgeId);
        throw KuralHatasi(kismen.isNull() ? "Alınan sipariş kapatılmış veya iptal edilmiş; faturası kesilemez."
                                          : kismen);
    }
    const QString no = sonraki->metin("belge_no");
    // A delivery note is told apart from an invoice because the way on differs: the first is still
    // to be invoiced, the second only sent.
    if (irsaliyeTuru(sonraki->metin("tur")))
        throw KuralHatasi(u"Bu siparişin %1 numaralı irsaliyesi kesilmiş. Faturayı irsaliyeden kesin."_s.arg(no));
    throw KuralHatasi(
        u"Bu siparişin %1 numaralı faturası kesilmiş. Faturayı açıp \"E-Belge Gönder\"e basın."_s.arg(no));
}

Gorev<Satir> faturalanacakSiparis(Kap &kap, QString belgeId)
{
    auto &veritabani = veritabaniSaglayici(kap);
    // Another device may have invoiced it a moment ago, or the customer given it up.
    if (!co_await senkronSaglayici(kap).tamTur())
        throw KuralHatasi("Siparişin son hali alınamadı. Fatura kesmek için internet bağlantısı gerekli.");
    co_return co_await veritabani.okumaIsi([belgeId](VtDosyasi &d) { return acikSiparis(d, belgeId); });
}

Gorev<QString> iptaldenKalan(Kap &kap, QString belgeId)
{
    co_return co_await veritabaniSaglayici(kap).okumaIsi([belgeId](VtDosyasi &d) {
        const auto siparis = d.satirOku("belgeler", belgeId);
        // A missing or open order yields no successor, and so the null text.
        const auto sonraki = siparis && belgeKapali(d, *siparis) ? belgeninDevami(d, belgeId) : std::nullopt;
        return sonraki ? u"%1 %2 geçerli kalır: ürünler stoka dönmez, müşterinin borcu silinmez. O da geri alınacaksa "
                         "önce onu silin ya da iptal edin."_s.arg(faturaTurAdi(sonraki->metin("tur")),
                                                                  sonraki->metin("belge_no"))
                       : QString();
    });
}
