/*
 * Turns the service's codes for kinds and states of e-documents into labels, and maps a document
 * type of the books to the permissions for sending and cancelling it. ebelgeTuruAcik rests on that
 * map, so a type that isn't in it is closed to everybody.
 */
#include "ebelge.h"

#include "ortak/yetki.h"
#include "temel/metin.h"

QString ebelgeTurAdi(const QString &tur)
{
    return gorunenAd({{"efatura", "e-Fatura"},
                      {"earsiv", "e-Arşiv"},
                      {"eirsaliye", "e-İrsaliye"},
                      {"emustahsil", "e-Müstahsil"},
                      {"esmm", "e-SMM"}},
                     tur);
}

QString ebelgeDurumAdi(const QString &durum)
{
    static const QMap<QString, QString> adlar{{"gonderiliyor", "Gönderiliyor"},
                                              {"gonderildi", "Gönderildi"},
                                              {"basarili", "Başarılı"},
                                              {"kabul", "Kabul"},
                                              {"red", "Red"},
                                              {"hata", "Hatalı"},
                                              {"iptal", "İptal"},
                                              {"gelen", "Yanıt bekliyor"}};
    // A state that isn't listed shows as a dash, not as its raw code.
    return adlar.value(durum, "—");
}

EbelgeYetkileri ebelgeYetkileri(const QString &belgeTuru)
{
    // A delivery note can be sent but has no permission for cancelling, so its iptal stays empty.
    static const QMap<QString, EbelgeYetkileri> yetkiler{
        {"satis_faturasi", {"efatura.gonder", "efatura.iptal"}},
        {"satis_irsaliyesi", {"eirsaliye.olustur", {}}},
        {"mustahsil_makbuzu", {"emustahsil.olustur", "emustahsil.sil"}}};
    return yetkiler.value(belgeTuru);
}

bool ebelgeTuruAcik(Kap &kap, const QString &belgeTuru)
{
    const QString yetki = ebelgeYetkileri(belgeTuru).gonder;
    // An unlisted type has no permission to ask about, so it is turned down before yetkiVar is
    // called.
    return !yetki.isEmpty() && yetkiVar(kap, yetki);
}
