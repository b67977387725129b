/*
 * Opens the form that enters a new cheque or note, received or given, and gives back the id of
 * what was saved. Two flags taken from the type choose the labels, the hint and the fields that
 * are shown, so one function serves all the kinds. On saving, the fields are copied into a
 * CekGirisi, which the service writes.
 */
#include "cek_formlari.h"

#include "moduller/cari/ekran/cari_sec.h"
#include "moduller/cek_senet/cek_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "temel/metin.h"

Gorev<std::optional<QString>> cekGirisFormuAc(QWidget *kimden, Kap &kap, QString tur)
{
    // Without the right no field is created, and the caller gets the same empty result as when
    // nothing was saved.
    if (!yetkiIste(kimden, kap, "cek_senet.olustur"))
        co_return std::nullopt;

    const bool cek = cekMi(tur);
    const bool musteri = cekMusteri(tur);
    const QString islem = gorunenAd(cekIslemAdlari, tur);
    auto *cari = new CariAlani(musteri ? "Evrakı veren cari" : "Evrakı verdiğimiz cari", kap);
    auto *evrakNo = new MetinAlani(cek ? "Çek No" : "Senet No", {.zorunlu = true, .uzunluk = 20});
    auto *tutar = new TutarAlani("Tutar (TL)", {.zorunlu = true});
    auto *tarih = new TarihAlani("İşlem Tarihi", {.deger = QDate::currentDate(), .zorunlu = true, .islemGunu = true});
    auto *vade = new TarihAlani("Vade", {.zorunlu = true});
    auto *banka = new MetinAlani("Banka", {.uzunluk = 60});
    auto *sube = new MetinAlani("Şube", {.uzunluk = 60});
    auto *hesapNo = new MetinAlani("Hesap No", {.uzunluk = 30});
    auto *kesideci = new MetinAlani("Keşideci", {.uzunluk = 100});
    auto *borclu = new MetinAlani("Borçlu", {.uzunluk = 100});
    auto *odemeYeri = new MetinAlani("Ödeme Yeri", {.uzunluk = 60});
    auto *aciklama = new MetinAlani("Açıklama", {.uzunluk = 100});
    auto *bilgi = (new Yazi(musteri ? "Kayıtla birlikte cari alacaklanır ve evrak portföye girer."
                                    : "Kayıtla birlikte cariye borç yazılır (borcumuz kapanır); evrak ödendiğinde "
                                      "kasa/bankadan çıkar.",
                            yaziTipi(12), R::ikincil))
                      ->sarili();
    // The fields of the other kind are made as well and only hidden, so the saving code can read
    // them all without asking for the kind. A cheque hides the debtor and the place of payment; a
    // note hides the bank, branch, account number and drawer.
    for (QWidget *alan : cek ? QWidgetList{borclu, odemeYeri} : QWidgetList{banka, sube, hesapNo, kesideci})
        alan->hide();

    // The fields are captured as pointers and read only when the user saves; the service is
    // captured by reference and so must outlive the form.
    co_return co_await formAc(kimden, {.baslik = islem, .ikon = "cek_senet", .renk = cekRengi, .genislik = 620},
                              new AlanIzgarasi(2, {genisAlan(cari), evrakNo, tutar, tarih, vade, banka, sube, hesapNo,
                                                   kesideci, borclu, odemeYeri, genisAlan(aciklama), genisAlan(bilgi)}),
                              [=, &servis = cekServisiSaglayici(kap)] {
                                  // The amount is taken out of its optional without a test, so the
                                  // required fields must have been checked before this runs. Do
                                  // not drop zorunlu from tutar.
                                  const CekGirisi evrak{.tur = tur,
                                                        .cariId = cari->id(),
                                                        .evrakNo = evrakNo->deger(),
                                                        .tarih = tarih->deger(),
                                                        .vade = vade->deger(),
                                                        .tutar = *tutar->deger(),
                                                        .banka = banka->deger().trimmed(),
                                                        .sube = sube->deger().trimmed(),
                                                        .hesapNo = hesapNo->deger().trimmed(),
                                                        .kesideci = kesideci->deger().trimmed(),
                                                        .borclu = borclu->deger().trimmed(),
                                                        .odemeYeri = odemeYeri->deger().trimmed(),
                                                        .aciklama = aciklama->deger().trimmed()};
                                  // The inner lambda holds its own copy of the paper, so the write
                                  // does not go back to the fields.
                                  return yaz(
                                      tutar, [=, &servis] { return servis.giris(evrak); }, islem + " kaydedildi.");
                              });
}
