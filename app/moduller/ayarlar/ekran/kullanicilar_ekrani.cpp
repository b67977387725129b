/*
 * Shows the users of the account in a table and opens the form that adds or changes one.
 * SunucuIcerigi drives the data: it asks for the roles, then for the list, and hands the answer to
 * the table as rows. The roles stay in the screen because each form needs them when it is built.
 * After a form closes the list is fetched again, so the table shows what the server holds and is
 * never patched by hand.
 */
#include "kullanicilar_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "kullanici_formu.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/json_listesi.h"

static QList<Sutun<QJsonObject>> sutunlar()
{
    auto ad = metinSutunu("Ad Soyad", uye("ad_soyad"), {.esneklik = 2});
    // Replaces only how the cell is drawn: the name in bold, with a badge for the main user.
    ad.hucre = [](const QJsonObject &k) {
        Hucre h{.metin = k["ad_soyad"].toString(), .agirlik = QFont::DemiBold};
        if (k["ana_kullanici"].toBool())
            h.rozetler.append({"Ana kullanıcı", RozetTuru::bilgi});
        return h;
    };
    // The main user's rights are not counted; somebody else with three entries in `yetkiler` reads
    // "3 yetki".
    const auto yetki = [](const QJsonObject &k) {
        return k["ana_kullanici"].toBool() ? QString("Tümü")
                                           : QString::number(k["yetkiler"].toArray().size()) + " yetki";
    };
    auto sonGiris =
        metinSutunu("Son Giriş", [](const QJsonObject &k) { return Bicim::tarihSaat(k["son_giris"].toVariant()); },
                    {.genislik = 150, .sayisal = true});
    // Sorts by the value as the service sent it, since the formatted text need not sort in order
    // of time.
    sonGiris.siralama = [](const QJsonObject &k) -> SiraAnahtari { return k["son_giris"].toString(); };
    return {
        ad,
        metinSutunu("E-posta", uye("eposta"), {.esneklik = 2}),
        metinSutunu("Yetki", yetki, {.genislik = 110}),
        sonGiris,
        rozetSutunu("Durum",
                    [](const QJsonObject &k) {
                        return k["aktif"].toBool() ? std::pair(QString("Aktif"), RozetTuru::basari)
                                                   : std::pair(QString("Pasif"), RozetTuru::uyari);
                    },
                    {.genislik = 100}),
    };
}

KullanicilarEkrani::KullanicilarEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , tablo(
          new VeriTablosu<QJsonObject>(kabuk, sutunlar(), 760, [](const QJsonObject &k) { return alanMetni(k, "id"); }))
{
    tablo->birimVer("kullanıcı");
    icerik = new SunucuIcerigi(
        kap,
        {.yol = "kullanicilar",
         .once = [this] { return rolleriAl(); },
         .goster = [this](const QJsonObject &yanit) { tablo->satirlariVer(nesneler(yanit["kullanicilar"])); },
         .hataBasligi = "Liste alınamadı",
         .baglantiMetni = "Kullanıcı yönetimi için internet bağlantısı gerekli."},
        tablo);
    // The button for a new user depends on yuklendi(), not only on the selected row, so a change
    // of the loading state must make the buttons ask again.
    connect(icerik, &SunucuIcerigi::durumDegisti, tablo, &TabloGorunumu::secimDegisti); // for the buttons
    setLayout(listeSayfasi<QJsonObject>(
        this,
        {.baslik = "Kullanıcılar", .altBaslik = "Ayarlar › Kullanıcılar", .ikon = "kullanici", .renk = R::c(0x64748B)},
        {}, tablo,
        {{.ad = "Yeni Kullanıcı",
          .ikon = "arti",
          .tur = DugmeTuru::birincil,
          .yap = [this] { (void)formuAc({}); },
          .simdiDegil = [this] { return icerik->yuklendi() ? QString() : QString("Kullanıcılar henüz alınamadı."); }},
         duzenleEylemi<QJsonObject>([this](const QJsonObject &k) { (void)formuAc(k); }),
         {.ad = "Yenile", .ikon = "yenile", .yap = [this] { (void)icerik->yukle(); }}},
        icerik));
}

Gorev<> KullanicilarEkrani::rolleriAl() { roller = co_await apiSaglayici(kap).vazgecilirGet(this, "roller"); }

// Takes the user by value: the coroutine goes on after the caller has returned, when a reference
// could point to nothing.
Gorev<> KullanicilarEkrani::formuAc(QJsonObject kullanici)
{
    co_await formAc(this, new KullaniciFormu(kap, kullanici, roller));
    co_await icerik->yukle(); // also when it was given up: what got no answer may have been done
}
