/*
 * Asks who carries the goods of a dispatch note and posts the answer under the note's id.
 * tasiyanlar holds two sets of fields, first the own vehicle and then the haulage firm, and
 * tasiyan is the index of the one in use. Each field is paired with the key it is sent under, so
 * the same lists serve the layout, the switching and the request.
 */
#include "irsaliye_sevk_penceresi.h"

#include "ebelge_gonder.h"
#include "moduller/fatura/ekran/belge_islemleri.h"
#include "moduller/fatura/ekran/durum_secimi.h"

static const QString rakamlar = "0123456789";

// The check returns the message on a wrong length and an empty text otherwise: with 10 and 11,
// nine characters fail and ten pass. It copies its arguments because it is used after this call
// has returned.
static std::function<QString(const QString &)> haneli(int enAz, int enCok, const QString &mesaj)
{
    return [=](const QString &no) { return no.size() < enAz || no.size() > enCok ? mesaj : QString(); };
}

IrsaliyeSevkPenceresi::IrsaliyeSevkPenceresi(Kap &kap, const GorulenBelge &irsaliye)
    : FormPenceresi({.baslik = "e-İrsaliye gönder · " + irsaliye.belge.metin("belge_no"),
                     .ikon = "e_donusum",
                     .renk = belgeRengi("satis_irsaliyesi"),
                     .kaydetMetni = "Gönder"})
    , kap(kap)
    , irsaliye(irsaliye)
    , tasiyanlar{
          {{"plaka",
            new MetinAlani("Araç plakası", {.zorunlu = true, .yerTutucu = "42 ABC 123", .uzunluk = 20, .buyuk = true})},
           {"dorse", new MetinAlani("Dorse plakası", {.uzunluk = 20, .buyuk = true})},
           {"sofor_ad", new MetinAlani("Şoför adı", {.zorunlu = true, .uzunluk = 60})},
           {"sofor_soyad", new MetinAlani("Şoför soyadı", {.zorunlu = true, .uzunluk = 60})},
           {"sofor_tckn",
            new MetinAlani(
                "Şoför TC kimlik no",
                {.zorunlu = true, .uzunluk = 11, .izinli = rakamlar, .dogrula = haneli(11, 11, "11 haneli olmalı")})}},
          {{"tasiyici_vkn",
            new MetinAlani(
                "Firma VKN",
                {.zorunlu = true, .uzunluk = 11, .izinli = rakamlar, .dogrula = haneli(10, 11, "10 haneli VKN")})},
           {"tasiyici_unvan", new MetinAlani("Firma unvanı", {.yerTutucu = "Ör. TEST Kargo A.Ş.", .uzunluk = 190})}}}
{
    auto *alanlar = new AlanIzgarasi(2, {});
    for (const Alanlar &tasiyan : tasiyanlar)
        for (const auto &[ad, alan] : tasiyan)
            alanlar->ekle(alan);
    // The order of the options must match tasiyanlar, as the chosen index picks the set.
    auto *secim =
        new DurumSecimi({{"Kendi aracımızla", "irsaliye", R::marka}, {"Kargo / nakliye firması", "stok", R::marka}}, 0);
    connect(secim, &DurumSecimi::degisti, this, &IrsaliyeSevkPenceresi::tasiyanGoster);
    govdeVer(
        sutun({(new Yazi("Mal nasıl gidiyor? GİB, irsaliyede taşıyanın bilgisini ister.", yaziTipi(13)))->sarili(),
               secim, alanlar,
               (new Yazi("Alıcı e-İrsaliye kullanıcısı değilse irsaliye yine gönderilir; alıcıya PDF olarak ulaşır.",
                         yaziTipi(12), R::ikincil))
                   ->sarili()},
              14));
    // Hides the second set from the start, in step with the selector's initial 0.
    tasiyanGoster(0);
}

// Fields are only hidden, not cleared, so what was typed is still there after switching back.
void IrsaliyeSevkPenceresi::tasiyanGoster(int secilen)
{
    tasiyan = secilen;
    for (int i = 0; i < 2; ++i)
        for (const auto &[ad, alan] : tasiyanlar[i])
            alan->setVisible(i == secilen);
}

Gorev<bool> IrsaliyeSevkPenceresi::kaydet()
{
    QJsonObject sevk;
    // Only the chosen set is sent, whatever the hidden one holds. Blank fields, such as an unused
    // "dorse", are left out instead of going as empty texts.
    for (const auto &[ad, alan] : tasiyanlar[tasiyan])
        if (const QString deger = alan->deger().trimmed(); !deger.isEmpty())
            sevk[ad] = deger;
    co_return co_await ebelgeIstek(this, kap, irsaliye,
                                   "ebelge/irsaliye/" + ApiIstemci::parca(irsaliye.belge.metin("id")),
                                   QJsonObject{{"sevk", sevk}});
}
