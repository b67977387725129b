/*
 * Opens the form for moving lira between bank accounts and cash boxes, and posts the transfer
 * through the bank service. Source and target get the same choices, built from the account list
 * and the box list together. Before anything is written the entered transfer has to be confirmed;
 * a refusal ends with nullopt.
 */
#include "banka_transfer_formu.h"

#include "ikinci_hareket.h"
#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/banka_servisi.h"
#include "moduller/kasa/kasalar.h"
#include "ortak/bilesenler/form.h"
#include "ortak/sorgu.h"

// Accounts first, then the boxes.
static Secenekler<ParaYeri> paraYerleri(Kap &kap)
{
    Secenekler<ParaYeri> yerler;
    // `tur` goes into the choice beside the id and tells an account from a box, as the ids come
    // from two tables. A list that is not loaded adds nothing; the watch on it builds the choices
    // again later.
    const auto ekle = [&](const Deger<Satirlar> &liste, const char *tur, auto ad) {
        if (!liste.yuklendi())
            return;
        for (const Satir &s : liste.deger())
            if (s.bayrak("aktif") && s.metin("doviz_kod") == "TRY")
                yerler.append(
                    {{tur, s.metin("id")}, QString("%1 (%2)").arg(ad(s), Bicim::tutar(Sorgu::tl(s["bakiye_k"])))});
    };
    ekle(bankaHesaplariTumSaglayici(kap), "dekont", [](const Satir &h) { return "Banka: " + hesapAdi(h); });
    ekle(kasalarSaglayici(kap), "nakit", [](const Satir &k) { return "Kasa: " + k.metin("ad"); });
    return yerler;
}

Gorev<std::optional<QString>> bankaTransferFormuAc(QWidget *kimden, Kap &kap)
{
    auto *kaynak = new SecimAlani<ParaYeri>("Kaynak (çıkış)", {}, {.zorunlu = true});
    auto *hedef = new SecimAlani<ParaYeri>("Hedef (giriş)", {}, {.zorunlu = true});
    auto *tutar = new TutarAlani("Tutar (TL)", {.zorunlu = true});
    auto *tarih = new TarihAlani("Tarih", {.deger = QDate::currentDate(), .zorunlu = true, .islemGunu = true});
    auto *aciklama = new MetinAlani("Açıklama", {.uzunluk = 100});
    auto *bilgi =
        (new Yazi("Transfer yalnız TL banka hesapları ve TL kasalar arasında yapılır.", yaziTipi(11.5), R::ikincil))
            ->sarili();
    // Two fields watch two lists, which makes four watches. Each builds the choices from both
    // lists, so the order of loading does not matter: if the boxes come first, they stand alone
    // until the accounts arrive.
    for (auto *yer : {kaynak, hedef})
        for (auto *liste : {&bankaHesaplariTumSaglayici(kap), &kasalarSaglayici(kap)})
            liste->izle(yer, [yer, &kap](const Satirlar &) { yer->setSecenekler(paraYerleri(kap)); });

    // This function is no coroutine and returns while the form is still open, so the callback
    // copies the field pointers and keeps only `kap` by reference.
    return formAc(
        kimden, {.baslik = "Banka / Kasa Transferi", .ikon = "banka"},
        new AlanIzgarasi(2, {genisAlan(kaynak), genisAlan(hedef), tutar, tarih, genisAlan(aciklama), genisAlan(bilgi)}),
        [=, &kap]() -> Gorev<std::optional<QString>> {
            if (!co_await transferOnaylandi(tutar, kap, kaynak->deger(), hedef->deger(), tarih->deger(),
                                            *tutar->deger()))
                co_return std::nullopt;
            co_return co_await yaz(
                tutar,
                [=, &servis = bankaServisiSaglayici(kap)] {
                    // The service takes the target before the source. Both have the same type, so
                    // swapping them would compile and turn the transfer round.
                    return servis.transfer(aciklama->deger().trimmed(), hedef->deger(), kaynak->deger(), tarih->deger(),
                                           *tutar->deger());
                },
                "Transfer kaydedildi.");
        });
}
