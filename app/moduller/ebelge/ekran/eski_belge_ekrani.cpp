/*
 * Sends files chosen on disk to the service as one package and lists the service's queue of such
 * uploads. The segment control decides tur(), which goes into both the queue request and the
 * upload address, so the list shows the kind that is being uploaded. An upload chooses, packs in
 * the background, posts and then loads the queue again, with the controls locked from the choice
 * to the end.
 */
#include "eski_belge_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/ebelge/eski_belge.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/json_listesi.h"

static QList<Sutun<EskiBelgeYuklemesi>> sutunlar()
{
    using Y = EskiBelgeYuklemesi;
    auto zaman = metinSutunu("Yükleme zamanı", [](const Y &y) { return Bicim::tarihSaat(y.zaman); },
                             {.genislik = 160, .sayisal = true});
    // Sorts by the moment in milliseconds, so the order does not depend on how the date is
    // written.
    zaman.siralama = [](const Y &y) -> SiraAnahtari { return Bicim::tarihCoz(y.zaman).toMSecsSinceEpoch(); };
    // Every state other than "basarili" and "hata", an empty one included, shows as still being
    // processed.
    const auto durum = [](const Y &y) -> std::pair<QString, RozetTuru> {
        if (y.durum == "basarili")
            return {"Başarılı", RozetTuru::basari};
        return y.durum == "hata" ? std::pair("Hatalı", RozetTuru::hata) : std::pair("İşleniyor", RozetTuru::bilgi);
    };
    return {
        zaman,
        rozetSutunu("Durum", durum, {.genislik = 130}),
        metinSutunu("Açıklama", &Y::aciklama, {.esneklik = 3}),
        metinSutunu("Kuyruk no", &Y::id, {.genislik = 300}),
    };
}

EskiBelgeEkrani::EskiBelgeEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    yukleDugmesi = new AracDugmesi("Dosya Seç ve Yükle", "bulut", DugmeTuru::birincil);
    auto *yenile = new AracDugmesi("Yenile", "yenile");
    turler = new DilimliSecim({"e-Fatura (gelen + giden)", "e-Arşiv"});
    auto *aciklama =
        (new Yazi("Önceki entegratörünüzün portalından faturalarınızı XML (veya ZIP) olarak toplu indirin, burada "
                  "seçin. Birden çok XML seçerseniz tek ZIP yapılıp gönderilir. Belgeler e-belge arşivine alınır (10 "
                  "yıl yasal saklama), gelen/giden ayrımı otomatik yapılır.",
                  yaziTipi(13), R::etiket))
            ->sarili();

    tablo = new VeriTablosu<EskiBelgeYuklemesi>(kabuk, sutunlar(), 760);
    tablo->altBilgiVer("Son 90 günün yüklemeleri");
    tablo->bosVer(new BosDurum(
        {.baslik = "Henüz yükleme yok", .aciklama = "\"Dosya Seç ve Yükle\" ile başlayın.", .ikon = "e_donusum"}));
    // The query is a function, so the kind can be read when a request is made, not just once when
    // the screen is built.
    kuyruk = new SunucuIcerigi(kap,
                               {.yol = "ebelge/eski-belge/kuyruk",
                                .sorgu = [this] { return ApiIstemci::Sorgular{{"tur", tur()}}; },
                                .goster = [this](const QJsonObject &yanit) { kuyruguAl(yanit); },
                                .hataBasligi = "Liste alınamadı",
                                .baglantiMetni = "İnternet bağlantısı gerekli.",
                                .hatadaKalir = false},
                               tablo);

    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    setLayout(sutun({
        new SayfaBasligi(
            *this,
            {.baslik = "Eski Belgeleri Taşı", .altBaslik = "E-Dönüşüm › Eski Belgeleri Taşı", .ikon = "e_donusum"},
            {yukleDugmesi, yenile}),
        new AracSatiri(kabuk, {turler}),
        pay(sutun({aciklama}), kenar, 0, kenar, 10),
        esnek(new ListeGovdesi(kabuk, kuyruk)),
    }));

    connect(yukleDugmesi, &QAbstractButton::clicked, this, [this] { (void)yukle(); });
    connect(yenile, &QAbstractButton::clicked, this, [this] { (void)kuyruk->yukle(); });
    connect(turler, &DilimliSecim::degisti, this, [this] {
        // The rows on screen belong to the other kind, hence birak() before the load; "Yenile"
        // keeps the kind and goes without it.
        kuyruk->birak();
        (void)kuyruk->yukle();
    });
}

// Replaces all rows; an answer without "kuyruk" gives an empty table. The values must stand in the
// order of the struct's fields. The id goes through alanMetni() because toString() gives an empty
// text for a JSON number.
void EskiBelgeEkrani::kuyruguAl(const QJsonObject &yanit)
{
    QList<EskiBelgeYuklemesi> yuklemeler;
    for (const QJsonValue &y : yanit["kuyruk"].toArray())
        yuklemeler.append({alanMetni(y, "id"), y["tarih"].toString(), y["durum"].toString(), y["aciklama"].toString()});
    tablo->satirlariVer(yuklemeler);
}

Gorev<> EskiBelgeEkrani::yukle()
{
    const QStringList dosyalar =
        co_await dosyalarSec(this, {.baslik = "Eski Belgeleri Seç", .suzgec = "E-belgeler (*.zip *.xml)"});
    // Nothing is locked yet, so a cancelled choice can just return.
    if (dosyalar.isEmpty())
        co_return;
    yukleDugmesi->setMesgul(true);
    // tur() is read only after the packing; with the control open, the kind could change in
    // between and the files would go out as the other one.
    turler->setEnabled(false);
    kuyruk->calisiyor(true);
    bool yollandi = true;
    try {
        const EskiBelgePaketi paket = co_await arkaPlanda([dosyalar] { return eskiBelgePaketi(dosyalar); });
        co_await apiSaglayici(kap).yukle("ebelge/eski-belge?tur=" + tur(), "dosya", paket.bayt, paket.ad);
        // One file is named, more are counted: three files give "3 dosya".
        bildir(this,
               (dosyalar.size() == 1 ? QFileInfo(dosyalar[0]).fileName() : QString("%1 dosya").arg(dosyalar.size())) +
                   " arşive gönderildi. İşlenince aşağıdaki listede \"Başarılı\" görünür.");
    } catch (const ApiHatasi &h) {
        // A refusal means the service has answered and not taken the file. With other API errors
        // it may have arrived, so yollandi stays true and the queue is loaded for the user to
        // check.
        yollandi = !h.reddedildi();
        bildir(this,
               yollandi ? "Sunucudan yanıt gelmedi. Dosyanın ulaşıp ulaşmadığı bilinmiyor; yeniden yüklemeden "
                          "önce listeye bakın."
                        : h.mesaj,
               RozetTuru::hata);
    } catch (const std::exception &) {
        hataGoster(this);
        yollandi = false;
    }
    // A coroutine cannot wait inside a catch block, so the handlers only set yollandi and the
    // loading follows here, still under the lock.
    if (yollandi)
        co_await kuyruk->yukle();
    yukleDugmesi->setMesgul(false);
    turler->setEnabled(true);
    kuyruk->calisiyor(false);
}
