/*
 * Describes the places money can go to and finds what has to be defined before one can be used.
 * yerListeleri ties each way to pay to its list, names and form; tanimlanacak looks an entry up by
 * tur, asks its bos and follows sahibi to what it depends on.
 */
#include "yer_listeleri.h"

#include "banka_hesabi_formu.h"
#include "kredi_karti_formu.h"
#include "moduller/banka/banka_hesaplari.h"
#include "moduller/kasa/kasalar.h"
#include "pos_formu.h"

QList<YerListesi> yerListeleri(Kap &kap)
{
    // None of the lambdas for names may capture anything: ad and uzunAd are plain function
    // pointers.
    const auto ad = [](const Satir &s) { return s.metin("ad"); };
    const auto tanim = [](const Satir &s) { return s.metin("tanim"); };
    const auto bankada = [](const Satir &s) { return s.metin("banka_adi") + " · " + s.metin("tanim"); };
    return {
        {"nakit", "Kasa", kasalarSaglayici(kap), ad, ad},
        {"dekont", "Banka Hesabı", bankaHesaplariTumSaglayici(kap), bankada,
         [](const Satir &h) {
             return QString("%1 · %2 (%3)").arg(h.metin("banka_adi"), h.metin("tanim"), h.metin("doviz_kod"));
         },
         "Banka hesabı tanımlı değil.", "Banka Hesabı Tanımla", yeniBankaHesabiFormuAc},
        {"pos", "POS", poslarTumSaglayici(kap), tanim,
         [](const Satir &p) { return QString("%1 (valör %2 gün)").arg(p.metin("tanim"), p.metin("vade_gun")); },
         "POS tanımlı değil.", "POS Tanımla", yeniPosFormuAc, "dekont"},
        {"kredi_karti", "Kredi Kartı", kartlarTumSaglayici(kap), tanim, bankada, "Firma kredi kartı tanımlı değil.",
         "Kredi Kartı Tanımla", yeniKrediKartiFormuAc},
    };
}

bool YerListesi::bos() const
{
    // An entry without a form, as "nakit" is here, or with a list still loading, doesn't count as
    // empty. A list whose rows are all out of use does.
    return tanimla && liste.yuklendi() &&
           std::ranges::none_of(liste.deger(), [](const Satir &s) { return s.bayrak("aktif"); });
}

const YerListesi *tanimlanacak(const QList<YerListesi> &yerler, const ParaYeri &secilen)
{
    const auto yer = std::ranges::find(yerler, secilen.tur, &YerListesi::tur);
    if (yer == yerler.end() || !secilen.id.isEmpty() || !yer->bos())
        return nullptr;
    // With neither a bank account nor a POS, "pos" leads to "dekont" and the account comes first;
    // once there is one, the POS itself is returned. An empty sahibi matches no entry and ends the
    // recursion. The result points into yerler, so that list has to outlive it.
    const YerListesi *once = tanimlanacak(yerler, {yer->sahibi});
    return once ? once : &*yer;
}
