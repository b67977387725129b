#include "ebelge.h"

#include "ortak/yetki.h"
#include "temel/metin.h"

using namespace Qt::StringLiterals;

QString ebelgeTurAdi(const QString &tur)
{
    return gorunenAd({{u"efatura"_s, u"e-Fatura"_s},
                      {u"earsiv"_s, u"e-Arşiv"_s},
                      {u"eirsaliye"_s, u"e-İrsaliye"_s},
                      {u"emustahsil"_s, u"e-Müstahsil"_s},
                      {u"esmm"_s, u"e-SMM"_s}},
                     tur);
}

QString ebelgeDurumAdi(const QString &durum)
{
    static const QMap<QString, QString> adlar{{u"gonderiliyor"_s, u"Gönderiliyor"_s},
                                              {u"gonderildi"_s, u"Gönderildi"_s},
                                              {u"basarili"_s, u"Başarılı"_s},
                                              {u"kabul"_s, u"Kabul"_s},
                                              {u"red"_s, u"Red"_s},
                                              {u"hata"_s, u"Hatalı"_s},
                                              {u"iptal"_s, u"İptal"_s},
                                              {u"gelen"_s, u"Yanıt bekliyor"_s}};
    return adlar.value(durum, u"—"_s);
}

bool ebelgeTuruAcik(Kap &kap, const QString &belgeTuru)
{
    static const QMap<QString, QString> yetkiler{{u"satis_faturasi"_s, u"efatura.gonder"_s},
                                                 {u"satis_irsaliyesi"_s, u"eirsaliye.olustur"_s},
                                                 {u"mustahsil_makbuzu"_s, u"emustahsil.olustur"_s}};
    const QString yetki = yetkiler.value(belgeTuru);
    return !yetki.isEmpty() && yetkiVar(kap, yetki);
}
