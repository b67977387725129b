/*
 * Shows the reminder settings in a form, posts them to the server and returns the settings from
 * its answer. The fields are filled from the JSON object passed in, with defaults for missing
 * keys, and are read again on saving. The fields for the SMS account are visible just while SMS is
 * ticked, but their values are posted either way.
 */
#include "hatirlatma_ayarlari.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/form.h"

// Text that is no number, such as an emptied field, gives `yoksa`. A typed 0 is a number and stays
// 0.
static int gunSayisi(const MetinAlani *alan, int yoksa)
{
    bool sayi = false;
    const int gun = alan->deger().toInt(&sayi);
    return sayi ? gun : yoksa;
}

Gorev<std::optional<QJsonObject>> hatirlatmaAyarlariAc(QWidget *kimden, Kap &kap, QJsonObject ayarlar)
{
    // `ilk` is shown if the settings have no number under that key. The same defaults, 3 and 7,
    // are used again on saving, so both places must change together.
    const auto gunAlani = [&](const char *etiket, const char *ad, int ilk) {
        return new MetinAlani(
            etiket,
            {.deger = QString::number(ayarlar[QLatin1String(ad)].toInt(ilk)), .uzunluk = 4, .izinli = "0123456789"});
    };
    auto *otomatik = new OnayKutusu("Otomatik hatırlatma gönder", ayarlar["otomatik"].toBool(),
                                    "Her gün saat 10:00'da vadesi geçen müşterilere kendiliğinden gönderilir.");
    auto *ilkGun = gunAlani("Vadeden kaç gün sonra", "ilk_gun", 3);
    auto *tekrarGun = gunAlani("Ödenmezse kaç günde bir tekrar", "tekrar_gun", 7);
    auto *enAz = new TutarAlani("En az gecikmiş tutar", {.deger = ond(ayarlar["min_tutar"].toVariant())});

    // Where the settings lack these keys, e-mail starts ticked and SMS doesn't.
    auto *eposta =
        new OnayKutusu("E-posta", ayarlar["eposta"].toBool(true),
                       "Gönderen adı firma unvanınız; müşterinin yanıtı firma e-postanıza gelir (Ayarlar › Şirket).");
    auto *sms = new OnayKutusu("SMS (Netgsm)", ayarlar["sms"].toBool(),
                               "Kendi Netgsm hesabınızla gönderilir; SMS ücreti Netgsm hesabınızdan düşer.");
    auto *kullanici = new MetinAlani("Netgsm kullanıcı adı",
                                     {.deger = ayarlar["netgsm_kullanici"].toString(), .yerTutucu = "850xxxxxxx"});
    // The form reads just whether a password is stored, so its field starts empty and the label
    // tells that typing replaces the old one.
    const bool sifreVar = ayarlar["netgsm_sifre_var"].toBool();
    auto *sifre =
        new MetinAlani(sifreVar ? "Netgsm şifresi (değiştirmek için yazın)" : "Netgsm şifresi", {.gizli = true});
    auto *smsBasligi = new MetinAlani(
        "SMS başlığı", {.deger = ayarlar["netgsm_baslik"].toString(), .yerTutucu = "Netgsm'de onaylı", .uzunluk = 11});
    auto *smsNotu = (new Yazi("Netgsm panelinde API kullanıcısı açıp o kullanıcının bilgilerini girin. WhatsApp "
                              "hatırlatması her satırdaki \"Gönder\" ile elle yapılır.",
                              yaziTipi(12), R::ikincil))
                        ->sarili();
    const auto smsGoster = [=] {
        for (QWidget *w : std::initializer_list<QWidget *>{kullanici, sifre, smsBasligi, smsNotu})
            w->setVisible(sms->deger());
    };
    QObject::connect(sms, &AlanCercevesi::degisti, sms, smsGoster);

    auto *govde =
        new AlanIzgarasi(3, {genisAlan(otomatik), ilkGun, tekrarGun, enAz,
                             genisAlan(new Yazi("Otomatik gönderim kanalları", yaziTipi(13, QFont::Bold))),
                             genisAlan(eposta), genisAlan(sms), kullanici, sifre, smsBasligi, genisAlan(smsNotu)});
    // This runs after the fields have been put into the grid: a widget without a parent would open
    // as a window of its own when made visible.
    smsGoster();
    // The form is still open when this function has returned, so the save function copies the
    // pointers to the fields and takes the API reference now.
    return formAc(kimden, {.baslik = "Hatırlatma Ayarları", .ikon = "ayarlar", .renk = R::hata, .genislik = 700}, govde,
                  [=, &api = apiSaglayici(kap)] {
                      // The smallest amount travels as text, and an empty field counts as 0.
                      QJsonObject istek{{"otomatik", otomatik->deger()},
                                        {"ilk_gun", gunSayisi(ilkGun, 3)},
                                        {"tekrar_gun", gunSayisi(tekrarGun, 7)},
                                        {"min_tutar", enAz->deger().value_or(0).metin()},
                                        {"eposta", eposta->deger()},
                                        {"sms", sms->deger()},
                                        {"netgsm_kullanici", kullanici->deger().trimmed()},
                                        {"netgsm_baslik", smsBasligi->deger().trimmed()}};
                      if (!sifre->deger().isEmpty()) // an empty one leaves the stored password as it is
                          istek["netgsm_sifre"] = sifre->deger();
                      // The result is the `ayarlar` object of the answer, not the request, so the
                      // caller goes on with what the server reports.
                      return yaz(otomatik, [&api, istek]() -> Gorev<QJsonObject> {
                          const QJsonObject yanit = co_await api.post("hatirlatma/ayarlar", istek);
                          co_return yanit["ayarlar"].toObject();
                      });
                  });
}
