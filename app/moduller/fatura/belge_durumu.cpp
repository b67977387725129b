/*
 * Tells from a document's row, or from the status of its e-document, what can still be done with
 * it. Nothing is changed or remembered here; obstacles come back as a sentence for the user, and
 * null means there is none.
 */
#include "belge_durumu.h"

#include "fatura_turleri.h"

bool ebelgesiGitti(const Satir &belge)
{
    // A refused one ("red") is listed too, since it has been sent all the same.
    static const QStringList gidenler{"gonderiliyor", "gonderildi", "basarili", "kabul", "red"};
    return gidenler.contains(belge.metin("ebelge_durum"));
}

QString silinemezNedeni(const Satir &belge)
{
    if (belge.bayrak("iptal"))
        return "Bu belge e-Arşiv iptaliyle iptal edildi.";
    return ebelgesiGitti(belge) ? "Bu faturaya ilişkin e-Fatura / e-Arşiv var." : QString();
}

bool durumuBitmis(const Satir &belge)
{
    const qint64 durum = belge.sayi("durum_kod");
    const bool servis = BelgeGrubu::turden(belge.metin("tur")) == BelgeGrubu::servis;
    // Code 3 finishes an order but leaves a service slip open, which is finished at 5 only.
    return servis ? durum == 5 : durum >= 3 && durum <= 5;
}

QString donusumEngeli(const Satir &belge)
{
    if (belge.bayrak("faturalandi"))
        return "Bu belge zaten faturalanmış.";
    return durumuBitmis(belge) ? "Bu belge kapatılmış." : QString();
}

bool ebelgeGonderilebilir(const QString &ebelgeDurum)
{
    // Only no status, a failure or a waiting one allow sending, so an unknown status is refused.
    return ebelgeDurum.isEmpty() || ebelgeDurum == "hata" || ebelgeDurum == "bekliyor";
}

QString ebelgeDurumMetni(const QString &ebelgeDurum)
{
    static const QHash<QString, QString> metinler{{"bekliyor", "Gönderilecek"},
                                                  {"gonderiliyor", "Gönderiliyor"},
                                                  {"gonderildi", "Gönderildi"},
                                                  {"basarili", "Başarılı"},
                                                  {"kabul", "Kabul"},
                                                  {"red", "Red"},
                                                  {"hata", "Hata"},
                                                  {"iptal", "İptal"}};
    // An empty or unknown status shows as a dash.
    return metinler.value(ebelgeDurum, "—");
}
