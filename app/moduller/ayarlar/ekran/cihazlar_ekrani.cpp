/*
 * Lists the devices of the account and opens or closes their access. The table is filled by
 * SunucuIcerigi from the "cihazlar" answer, and the two actions meet in erisim, which posts the
 * change through icerik. Closing asks first, opening does not; both share one permission and each
 * has its own reason for being refused on a given row.
 */
#include "cihazlar_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/json_listesi.h"

// The field's name comes as a plain C string, so QLatin1String wraps it for the lookup.
static QString zaman(const QJsonObject &cihaz, const char *alan)
{
    return Bicim::tarihSaat(cihaz[QLatin1String(alan)].toVariant());
}

static QList<Sutun<QJsonObject>> sutunlar()
{
    // Makes both time columns. The lambdas keep only the pointer to the field's name, so it must
    // outlive the table; the string literals given below do.
    const auto zamanSutunu = [](const QString &baslik, const char *alan) {
        auto s = metinSutunu(baslik, [alan](const QJsonObject &c) { return zaman(c, alan); },
                             {.genislik = 150, .sayisal = true});
        // Sorts on the raw value of the field; the shown text is formatted for reading.
        s.siralama = [alan](const QJsonObject &c) -> SiraAnahtari { return c[QLatin1String(alan)].toString(); };
        return s;
    };
    return {
        sarili(metinSutunu( // most have the same name: what tells them apart stands at its end
            "Cihaz",
            [](const QJsonObject &c) { return c["ad"].toString() + (c["bu_cihaz"].toBool() ? "  (bu cihaz)" : ""); },
            {.esneklik = 3})),
        metinSutunu("Platform", uye("platform"), {.genislik = 110}),
        metinSutunu("Kullanıcı", uye("kullanici"), {.esneklik = 2}),
        metinSutunu("Sürüm", uye("uygulama_surumu"), {.genislik = 90, .sayisal = true}),
        zamanSutunu("Son görülme", "son_gorulme"),
        zamanSutunu("Son senkron", "son_senkron"),
        rozetSutunu("Durum",
                    [](const QJsonObject &c) {
                        return c["aktif"].toBool() ? std::pair(QString("Aktif"), RozetTuru::basari)
                                                   : std::pair(QString("Kapalı"), RozetTuru::hata);
                    },
                    {.genislik = 110}),
    };
}

CihazlarEkrani::CihazlarEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    // A local is enough: goster captures the pointer by value, and erisim needs only icerik.
    auto *tablo =
        new VeriTablosu<QJsonObject>(kabuk, sutunlar(), 760, [](const QJsonObject &c) { return alanMetni(c, "id"); });
    tablo->birimVer("cihaz");
    icerik = new SunucuIcerigi(
        kap,
        {.yol = "cihazlar",
         .goster = [=](const QJsonObject &yanit) { tablo->satirlariVer(nesneler(yanit["cihazlar"])); },
         .hataBasligi = "Liste alınamadı",
         .baglantiMetni = "Cihaz listesi için internet bağlantısı gerekli."},
        tablo);
    // One permission for both actions, so that whoever may close a device may also open it again.
    const EylemYetkisi yetki = gizleyen("kullanicilar.yonet", "Cihazları yönetme yetkiniz yok.");
    // The question names the device and what will follow, because closing also wipes the data on
    // it at its next connection.
    const Soru<QJsonObject> soru{"Cihazı kapat", "Erişimi kapat", [](const QJsonObject &c) {
                                     return '"' + c["ad"].toString() +
                                            "\" cihazının erişimi kapatılacak ve bir sonraki bağlantısında cihazdaki "
                                            "veriler silinecek.";
                                 }};
    setLayout(listeSayfasi<QJsonObject>(
        this, {.baslik = "Cihazlar", .altBaslik = "Ayarlar › Cihazlar", .ikon = "cihaz"}, {}, tablo,
        {{.ad = "Yenile", .ikon = "yenile", .yap = [this] { (void)icerik->yukle(); }},
         {.ad = "Erişimi kapat",
          .ikon = "kapat",
          .tur = DugmeTuru::tehlikeli,
          .yetki = yetki,
          .kayitla = sorarak<QJsonObject>(this, soru, [this](const QJsonObject &c) { erisim(c, false); }),
          .engel =
              [](const QJsonObject &c) {
                  // The first reason that fits is shown, and an empty text allows the action. A
                  // device that is closed already says so even if it is this one; an open one is
                  // refused only if the user is working on it, who would otherwise shut himself
                  // out.
                  return !c["aktif"].toBool()     ? QString("Bu cihazın erişimi zaten kapalı.")
                         : c["bu_cihaz"].toBool() ? QString("Üzerinde çalıştığınız cihaz buradan kapatılamaz.")
                                                  : QString();
              }},
         {.ad = "Erişimi aç",
          .ikon = "tamam",
          .yetki = yetki,
          .kayitla = [this](const QJsonObject &c) { erisim(c, true); },
          .engel =
              [](const QJsonObject &c) {
                  // The mirror of the check above: only a closed device can be opened, and there
                  // is no exception for this one.
                  return c["aktif"].toBool() ? QString("Bu cihazın erişimi zaten açık.") : QString();
              }}},
        icerik));
}

// The last segment of the path carries the choice and the request has no body. For id 7, opening
// posts to "cihazlar/7/ac" and closing to "cihazlar/7/kapat".
void CihazlarEkrani::erisim(const QJsonObject &cihaz, bool acik)
{
    const QString yol = "cihazlar/" + ApiIstemci::parca(alanMetni(cihaz, "id")) + (acik ? "/ac" : "/kapat");
    (void)icerik->degistir([=, &api = apiSaglayici(kap)]() -> Gorev<QString> {
        // acik and yol are captured by value, since the job may run after this function has
        // returned; cihaz is used only before that.
        const QString basari = acik ? "Cihaz erişimi açıldı." : "Cihaz erişimi kapatıldı.";
        co_await api.post(yol);
        co_return basari;
    });
}
