#include "belge_durumu.h"

using namespace Qt::StringLiterals;

bool ebelgesiGitti(const Satir &belge)
{
    static const QStringList gidenler{u"gonderiliyor"_s, u"gonderildi"_s, u"basarili"_s, u"kabul"_s, u"red"_s};
    return gidenler.contains(belge.metin("ebelge_durum"));
}

QString silinemezNedeni(const Satir &belge)
{
    if (belge.bayrak("iptal"))
        return u"Bu belge e-Arşiv iptaliyle iptal edildi."_s;
    return ebelgesiGitti(belge) ? u"Bu faturaya ilişkin e-Fatura / e-Arşiv var."_s : QString();
}

QString donusumEngeli(const Satir &belge)
{
    const qint64 durum = belge.sayi("durum_kod");
    const bool bitmis = belge.metin("tur") == "servis_fisi"_L1 ? durum == 5 : durum >= 3 && durum <= 5;
    if (belge.bayrak("faturalandi"))
        return u"Bu belge zaten faturalanmış."_s;
    return bitmis ? u"Bu belge kapatılmış."_s : QString();
}

bool ebelgeGonderilebilir(const QString &ebelgeDurum)
{
    return ebelgeDurum.isEmpty() || ebelgeDurum == "hata"_L1 || ebelgeDurum == "bekliyor"_L1;
}

QString ebelgeDurumMetni(const QString &ebelgeDurum)
{
    static const QHash<QString, QString> metinler{{u"bekliyor"_s, u"Gönderilecek"_s},
                                                  {u"gonderiliyor"_s, u"Gönderiliyor"_s},
                                                  {u"gonderildi"_s, u"Gönderildi"_s},
                                                  {u"basarili"_s, u"Başarılı"_s},
                                                  {u"kabul"_s, u"Kabul"_s},
                                                  {u"red"_s, u"Red"_s},
                                                  {u"hata"_s, u"Hata"_s},
                                                  {u"iptal"_s, u"İptal"_s}};
    return metinler.value(ebelgeDurum, u"—"_s);
}
