/*
 * Cancels an e-document after telling the user what goes with it and what stays. The question is
 * put together from the record's date and the local books; only after consent does the request go
 * out. Where just the document is at hand, the service's list is searched first for a record that
 * can still be cancelled. A lost answer counts as a possible change, so that the caller reads the
 * record again.
 */
#include "ebelge_iptal.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/cari/taksit_odemesi.h"
#include "moduller/ebelge/ebelge.h"
#include "moduller/ebelge/ebelge_listesi.h"
#include "moduller/fatura/abonelik_faturasi.h"
#include "moduller/fatura/belge_oku.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/json_listesi.h"
#include "temel/bicim.h"

#include <QJsonArray>

namespace {
struct Adlar {
    QString uzun;
    QString kisa;
};
} // namespace

// Only these can be taken back by who has sent them.
static const QHash<QString, Adlar> &iptalEdilebilenler()
{
    // e-Fatura is absent on purpose of the check in faturayiIptalEt, which turns down what is not
    // in here with an explanation.
    static const QHash<QString, Adlar> turler{{"earsiv", {"e-Arşiv faturası", "e-Arşiv"}},
                                              {"esmm", {"e-Serbest Meslek Makbuzu", "e-SMM"}},
                                              {"emustahsil", {"e-Müstahsil Makbuzu", "e-Müstahsil"}}};
    return turler;
}

static QString soru(const QJsonObject &ebelge, const Adlar &ad)
{
    // Brought to local time before the days are counted: 22:30 UTC is already the next day in
    // Turkey.
    const QDateTime tarih = Bicim::tarihCoz(ebelge["tarih"].toVariant()).toLocalTime();
    // A document of 1 March is 7 days old on 8 March and passes; on 9 March it is 8 days old and
    // gets the warning. A date that can't be read gives none.
    const bool eski = tarih.isValid() && tarih.date().daysTo(QDate::currentDate()) > 7;
    const QString uyari = "⚠  Düzenlenme tarihi 7 günden eski olan faturaların iptal edilmesi yasal sorunlara yol "
                          "açabilir. İptal etmeden önce lütfen mali müşavirinize danışınız.\n\n";
    return (eski ? uyari : QString()) + "Sadece yanlış bilgilerle " + ad.kisa +
           " sistemine kaydettiğiniz belgelerinizi iptal etmek için kullanınız.\n" + ebelge["belge_no"].toString() +
           " numaralı " + ad.uzun + " iptal edilsin mi?\n\nİptal sonucunda:\n•  Belgeniz " + ad.kisa +
           " sisteminde ve Zelmora içerisinde iptal edilecektir.\n"
           "•  İptalini yaptığınız belge numarası tekrar kullanılmayacaktır.\n"
           "•  Belge toplamı müşteri / tedarikçi bakiyesinden düşecektir.\n"
           "•  Belge, iptal edilmiş kayıtlar listesinde görüntülenebilecektir (listede \"İptal edilenler\").";
}

// False when nobody knows whether the service has done it.
static Gorev<bool> iptalIstegi(Kap &kap, QString id)
{
    // Only the lost answer becomes a value. Other errors pass through, so that they are not
    // mistaken for an unknown outcome.
    try {
        co_await ebelgeIptalIste(kap, id);
        co_return true;
    } catch (const BelirsizSonuc &) {
    }
    co_return false;
}

Gorev<bool> ebelgeIptalEt(QWidget *baglam, Kap &kap, QJsonObject ebelge)
{
    const Adlar ad = iptalEdilebilenler().value(ebelge["tur"].toString(), {"e-Belge", "e-Belge"});
    const QPointer<QWidget> ekran = baglam;
    QString metin = soru(ebelge, ad);
    // A record that is tied to no document in the books has no payments, instalments or
    // subscription to warn about.
    if (const QString id = alanMetni(ebelge, "belge_id"); !id.isEmpty()) {
        // When the local books don't have the document, the amounts stay zero and the subscription
        // flag false, and their lines are left out.
        const auto [odenen, sonradan, taksitli, abone] =
            co_await veritabaniSaglayici(kap).kisaOkuma([id](VtDosyasi &d) {
                const auto taslak = taslakOku(d, id);
                const auto belge = d.satirOku("belgeler", id);
                return std::tuple(taslak ? taslak->odenen() : Ondalik(),
                                  belge ? sonradanOdenen(d, id, belge->metin("cari_id")) : Ondalik(),
                                  acikTaksitiVar(d, "belge_id", id), belge && !faturalananAbonelik(d, *belge).bos());
            });
        // Payments are told apart by how they came in: with 100 TL entered on the invoice and 50
        // TL later, the question says that the 100 will be deleted and the 50 will stay.
        if (odenen.pozitif())
            metin +=
                "\n•  Belgeyle girilen " + Bicim::tutar(odenen) + " TL ödeme kasadan veya bankadan da silinecektir.";
        if (sonradan.pozitif())
            metin +=
                "\n•  Sonradan girilen " + Bicim::tutar(sonradan) + " TL ödeme kalacaktır; gerekmiyorsa onu da silin.";
        if (taksitli)
            metin += "\n•  Taksit planı kalacaktır; gerekmiyorsa onu da silin.";
        if (abone)
            metin += "\n•  Aboneliğin bu dönemi yeniden faturalanmayacaktır; gerekiyorsa faturasını elle kesin.";
    }
    metin += co_await kilitUyarisi(kap, Bicim::tarihCoz(ebelge["tarih"].toVariant()).toLocalTime().date());
    if (!ekran || !co_await onayIste(baglam, ad.uzun + " iptali", "İptal et", metin, true) || !ekran)
        co_return false;
    // Kept for the message at the end, as the screen may close during the request.
    const QPointer<QWidget> pencere = ekran->window();
    // Three outcomes: empty when the request failed, true when it was carried out, false when
    // nobody knows. Only the first makes this method return false.
    const std::optional<bool> biliniyor =
        co_await yaz(ekran, [&kap, id = alanMetni(ebelge, "id")] { return iptalIstegi(kap, id); });
    if (!biliniyor)
        co_return false;
    if (pencere && *biliniyor)
        bildir(pencere, ad.uzun + " iptal edildi.");
    else if (pencere)
        bildir(pencere,
               "Sunucudan yanıt gelmedi. İptalin yapılıp yapılmadığı bilinmiyor; yeniden denemeden önce listeye bakın.",
               RozetTuru::hata);
    co_return true;
}

Gorev<> faturayiIptalEt(QWidget *baglam, Kap &kap, Satir belge)
{
    // The permission depends on the kind of the document, and is settled before the service is
    // asked.
    if (!yetkiIste(baglam, kap, ebelgeYetkileri(belge.metin("tur")).iptal, "e-Belge iptal yetkiniz yok."))
        co_return;
    const QPointer<QWidget> ekran = baglam;
    QJsonObject bulunan;
    try {
        const QJsonObject yanit = co_await apiSaglayici(kap).get("ebelge/belgeler", {{"belge_id", belge.metin("id")}});
        // One document can have several records, say a failed one and a later one that went out.
        // The first in state "gonderildi" or "basarili" is taken, the others are passed over.
        for (const QJsonValue &ebelge : yanit["data"].toArray())
            if (const QString durum = ebelge["durum"].toString();
                bulunan.isEmpty() && (durum == "gonderildi" || durum == "basarili"))
                bulunan = ebelge.toObject();
    } catch (const std::exception &) {
        if (ekran)
            hataGoster(ekran);
        co_return;
    }
    if (!ekran)
        co_return;
    // Nothing found and found but of a kind that can't be cancelled get different messages, since
    // in the second case the user has another way out.
    if (bulunan.isEmpty())
        bildir(ekran, "Bu faturanın iptal edilebilir e-belgesi bulunamadı.", RozetTuru::uyari);
    else if (!iptalEdilebilenler().contains(bulunan["tur"].toString()))
        bildir(ekran,
               "e-Fatura sistemden iptal edilemez: alıcının faturayı reddetmesi ya da iade faturası düzenlenmesi "
               "gerekir.",
               RozetTuru::uyari);
    else
        co_await ebelgeIptalEt(ekran, kap, bulunan);
}
