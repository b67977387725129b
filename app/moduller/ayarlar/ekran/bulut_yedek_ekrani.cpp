/*
 * Shows the backups that the service keeps, starts one on demand and sends requests for a restore.
 * One answer from "yedek" goes through goster into three cards, a warning and the table. While
 * yedekle runs, yedekleniyor holds the button back, and secimDegisti is emitted at both ends so
 * that the buttons are looked at again. A restore is never carried out here: geriYuklemeTalebi
 * only sends a request to support, with the chosen backup's id.
 */
#include "bulut_yedek_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kart_izgarasi.h"
#include "ortak/bilesenler/tek_gonderim.h"
#include "ortak/json_listesi.h"

using namespace std::chrono_literals;

static QString zaman(const QJsonValue &deger) { return Bicim::tarihSaat(deger.toVariant()); }

// From 1 MB up, one decimal with a comma; below that, whole KB rounded up, so that a small file
// does not read as 0 KB. 1572864 bytes give "1,5 MB", 1 byte gives "1 KB", 1048575 bytes give
// "1024 KB" and 0 gives "0 KB".
QString yedekBoyu(qint64 bayt)
{
    constexpr qint64 kb = 1024;
    constexpr qint64 mb = kb * kb;
    return bayt >= mb ? QString::number(double(bayt) / mb, 'f', 1).replace('.', ',') + " MB"
                      : QString::number((bayt + kb - 1) / kb) + " KB";
}

// Any value other than the two known ones, a missing one included, counts as automatic.
static QString turAdi(const QJsonObject &yedek)
{
    const QString tetikleyen = yedek["tetikleyen"].toString();
    return tetikleyen == "musteri" ? "Elle" : tetikleyen == "yonetim" ? "Destek" : "Otomatik";
}

BulutYedekEkrani::BulutYedekEkrani(const EkranBaglami &baglam) : Ekran(baglam), uyariYeri(sutun({}))
{
    auto ne_zaman = metinSutunu("Zaman", [](const QJsonObject &y) { return zaman(y["zaman"]); },
                                {.genislik = 170, .sayisal = true});
    // Sorts on the raw time from the service, since the formatted text need not sort in order of
    // time.
    ne_zaman.siralama = [](const QJsonObject &y) -> SiraAnahtari { return y["zaman"].toString(); };
    Sutun<QJsonObject> boyut{.baslik = "Boyut",
                             .metin = [](const QJsonObject &y) { return yedekBoyu(y["boyut"].toInteger()); },
                             .genislik = 110,
                             .saga = true,
                             .sayisal = true,
                             .siralama = [](const QJsonObject &y) -> SiraAnahtari { return y["boyut"].toInteger(); }};
    Sutun<QJsonObject> dosya{
        .baslik = "Görsel/dosya",
        .metin = [](const QJsonObject &y) { return QString::number(y["dosya_sayisi"].toInteger()); },
        .genislik = 120,
        .saga = true,
        .sayisal = true,
        .siralama = [](const QJsonObject &y) -> SiraAnahtari { return y["dosya_sayisi"].toInteger(); }};
    // An unverified backup gets an empty text, not a badge that says so.
    const auto dogrulama = [](const QJsonObject &y) {
        return std::pair(y["dogrulandi"].toBool() ? QString("Doğrulandı") : QString(), RozetTuru::basari);
    };
    // Cannot be hidden, as it holds the button for the restore request.
    Sutun<QJsonObject> talep{
        .baslik = {}, .metin = [](const QJsonObject &) { return QString(); }, .gizlenebilir = false};
    talep.hucre = [this](const QJsonObject &y) {
        return Hucre{.metin = {}, .dugmeler = {{"Geri yükleme talebi", [=, this] { (void)geriYuklemeTalebi(y); }}}};
    };
    tablo = new VeriTablosu<QJsonObject>(kabuk,
                                         {ne_zaman, boyut, dosya, metinSutunu("Tür", turAdi, {.genislik = 110}),
                                          rozetSutunu("Doğrulama", dogrulama, {.genislik = 130}), talep},
                                         760, [](const QJsonObject &y) { return alanMetni(y, "id"); });
    tablo->altBilgiVer("Yedekler şifreli olarak ayrı sunucuda saklanır. Geri yüklemeyi destek ekibimiz yapar.");
    tablo->bosVer(new BosDurum({.baslik = "Henüz yedek yok",
                                .aciklama = "İlk yedek birkaç saat içinde kendiliğinden alınır ya da \"Şimdi "
                                            "Yedekle\" deyin.",
                                .ikon = "bulut"}));
    tablo->setMinimumHeight(300);
    // Opening a row does the same as its button. The selection may be empty, so it is checked.
    connect(tablo, &TabloGorunumu::acildi, this, [this] {
        if (const auto yedek = tablo->secili())
            (void)geriYuklemeTalebi(*yedek);
    });

    auto *kartlar = new KartIzgarasi(300, 12);
    // The loop goes over the addresses of the members, so each new card is stored in its field and
    // added to the grid in one step. goster fills them later.
    for (OzetKarti **kart : {&sonKarti, &sonrakiKarti, &sayiKarti})
        kartlar->ekle(*kart = new OzetKarti({.kompakt = kabuk == KabukTuru::Mobil}));
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 0; // the list keeps its own
    icerik = new SunucuIcerigi(
        kap,
        {.yol = "yedek", .goster = [this](const QJsonObject &yanit) { goster(yanit); }, .hataBasligi = "Yüklenemedi"},
        new Kaydirma(sutun({pay(sutun({kartlar, bosluk(12), uyariYeri}), kenar, 0, kenar, 0), esnek(tablo)})));
    connect(icerik, &SunucuIcerigi::durumDegisti, tablo, &TabloGorunumu::secimDegisti); // for the buttons
    setLayout(listeSayfasi<QJsonObject>(
        this, {.baslik = "Bulut Yedekleme", .altBaslik = "Ayarlar › Bulut Yedekleme", .ikon = "bulut"}, {}, tablo,
        {{.ad = "Şimdi Yedekle",
          .ikon = "bulut",
          .tur = DugmeTuru::birincil,
          .yap = [this] { (void)yedekle(); },
          .simdiDegil =
              [this] {
                  // The order matters: a running backup is named first, whether or not the list
                  // has loaded. An empty text leaves the button usable.
                  return yedekleniyor         ? QString("Yedek alınıyor…")
                         : icerik->yuklendi() ? QString()
                                              : QString("Yedek bilgisi henüz alınamadı.");
              }},
         {.ad = "Yenile", .ikon = "yenile", .yap = [this] { (void)icerik->yukle(); }}},
        icerik));
}

// Takes the first entry as the latest backup, so it relies on the service listing the newest
// first. The count is the length of the list that came.
void BulutYedekEkrani::goster(const QJsonObject &yanit)
{
    const QList<QJsonObject> yedekler = nesneler(yanit["yedekler"]);
    const bool kompakt = kabuk == KabukTuru::Mobil;
    const QString sonraki = zaman(yanit["sonraki"]);
    sonKarti->ver({.baslik = "Son yedek",
                   .deger = yedekler.isEmpty() ? "Henüz yok" : zaman(yedekler.first()["zaman"]),
                   .ikon = "bulut",
                   .kompakt = kompakt});
    // Decided on the raw value: without a next time the card shows a dash and the formatted text
    // is not used.
    sonrakiKarti->ver({.baslik = "Sonraki yedek",
                       .deger = yanit["sonraki"].toString().isEmpty() ? "—" : sonraki,
                       .ikon = "saat",
                       .kompakt = kompakt});
    sayiKarti->ver(
        {.baslik = "Saklanan yedek", .deger = QString::number(yedekler.size()), .ikon = "stok", .kompakt = kompakt});
    const QString hata = yanit["son_hata"].toString();
    // An empty widget is put in place even without an error, so that a warning from an earlier
    // answer disappears.
    auto *uyari = new QWidget;
    if (!hata.isEmpty())
        uyari->setLayout(pay(satir({new Rozet(hata, RozetTuru::uyari), esnek()}), 0, 0, 0, 12));
    yerineKoy(uyariYeri, uyari);
    tablo->satirlariVer(yedekler);
}

// The flag goes up before the first wait, so the button is already held back while the request is
// under way.
Gorev<> BulutYedekEkrani::yedekle()
{
    yedekleniyor = true;
    icerik->calisiyor(true);
    emit tablo->secimDegisti();
    // Undoes the three steps above on every way out, also when the request throws. It runs when
    // the coroutine ends, so the button stays held back during the reload as well. The QPointer is
    // there because the screen may have been closed in the meantime; then nothing is touched.
    const auto bitir = qScopeGuard([ekran = QPointer(this)] {
        if (!ekran)
            return;
        ekran->yedekleniyor = false;
        ekran->icerik->calisiyor(false);
        emit ekran->tablo->secimDegisti();
    });
    const auto yanit = co_await yaz(this, [&api = apiSaglayici(kap)] { return api.post("yedek/simdi", {}, 175s); });
    // With "sirada" set, the backup is not done yet, so the service's own message is shown and not
    // the one for a finished backup.
    if (yanit)
        bildir(this, (*yanit)["sirada"].toBool() ? (*yanit)["mesaj"].toString()
                                                 : "Yedek alındı ve şifreli olarak yedekleme sunucusuna gönderildi.");
    co_await icerik->yukle();
}

// Takes the backup by value, since the form stays open long after the row's click handler has
// returned.
Gorev<> BulutYedekEkrani::geriYuklemeTalebi(QJsonObject yedek)
{
    auto *aciklama = new CokSatirAlani("Açıklama (neden geri yüklemek istiyorsunuz?)", {.uzunluk = 2000});
    const auto metin = [](const QString &m) { return (new Yazi(m, yaziTipi(13), R::ikincil))->sarili(); };
    auto *govde = sutun({metin(zaman(yedek["zaman"]) + " yedeğine geri dönmek için destek ekibine talep gönderilir."),
                         metin("Geri yüklemede bu tarihten sonra girilen tüm kayıtlar silinir; cihazlarınız verileri "
                               "baştan indirir. Destek ekibi sizinle iletişime geçip onaylayarak yapar."),
                         aciklama},
                        14);
    co_await formAc(this,
                    {.baslik = "Geri yükleme talebi", .ikon = "bulut", .genislik = 460, .kaydetMetni = "Talep gönder"},
                    govde, [=, &api = apiSaglayici(kap)] {
                        // The text is read when the user sends, not when the form opens, and goes
                        // out trimmed together with the backup's id.
                        return yaz(
                            aciklama,
                            [&api, veri = QJsonObject{{"yedek_id", yedek["id"]},
                                                      {"aciklama", aciklama->deger().trimmed()}}]() -> Gorev<> {
                                co_await destekTalebi(api.post("yedek/geri-yukleme-talebi", veri));
                            },
                            "Talebiniz destek ekibine iletildi. Ayarlar › Destek ekranından takip edebilirsiniz.");
                    });
}
