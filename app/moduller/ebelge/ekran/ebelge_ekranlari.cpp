/*
 * Binds each route of the e-documents to its screen: six share one list screen and differ only in
 * the description handed to it, two have a screen class of their own.
 */
#include "ebelge_ekranlari.h"

#include "ebelge_listesi_ekrani.h"
#include "edonusum_ayarlari_ekrani.h"
#include "eski_belge_ekrani.h"

void ebelgeEkranlariniKaydet(EkranKaydi &kayit)
{
    const QList<std::pair<QString, EBelgeListesi>> listeler{
        {"/edonusum/giden", {false, "efatura,earsiv", "Giden E-Faturalar"}},
        {"/edonusum/gelen", {true, "efatura", "Gelen E-Faturalar"}},
        {"/edonusum/eirsaliye/giden", {false, "eirsaliye", "Giden E-İrsaliyeler"}},
        {"/edonusum/eirsaliye/gelen", {true, "eirsaliye", "Gelen E-İrsaliyeler"}},
        {"/edonusum/emustahsil", {false, "emustahsil", "E-Müstahsil Makbuzları"}},
        {"/edonusum/esmm", {false, "esmm", "E-Serbest Meslek Makbuzları"}},
    };
    // Each factory keeps its own copy of the description, because the list above ends with this
    // function.
    for (const auto &[yol, liste] : listeler)
        kayit.ekran(yol, [liste = liste](const EkranBaglami &b, const Parametreler &) {
            return new EBelgeListesiEkrani(b, liste);
        });
    kayit.ekran<EDonusumAyarlariEkrani>("/edonusum/ayarlar");
    kayit.ekran<EskiBelgeEkrani>("/edonusum/eski-belgeler");
}
