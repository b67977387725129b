/*
 * Lists the talks with support and opens them in DestekFormu. The number of a talk is the key
 * throughout: it identifies the row, sorts the first column and tells the form which talk to read,
 * with 0 for a new one. Each answer also raises sonNo, which the form needs to recognise a talk
 * that it has just created. When the form closes, the list is loaded again.
 */
#include "destek_ekrani.h"

#include "destek_formu.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/json_listesi.h"

// A status that is not known here is shown as the service wrote it, with a neutral badge.
static std::pair<QString, RozetTuru> durumRozeti(const QJsonObject &talep)
{
    const QString durum = alanMetni(talep, "durum");
    return durum == "acik"         ? std::pair(QString("Açık"), RozetTuru::uyari)
           : durum == "yanitlandi" ? std::pair(QString("Yanıtlandı"), RozetTuru::bilgi)
           : durum == "kapali"     ? std::pair(QString("Kapalı"), RozetTuru::notr)
                                   : std::pair(durum, RozetTuru::notr);
}

DestekEkrani::DestekEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    // An id that is missing or not a number becomes 0, which talebiAc takes for a new talk.
    const auto no = [](const QJsonObject &t) { return t["id"].toInt(); };
    const auto yeni = [this] { (void)talebiAc(0); };
    auto numara = metinSutunu("#", uye("id"), {.genislik = 70, .sayisal = true});
    // Sorted as a number, so 9 comes before 10; as text it would be the other way round.
    numara.siralama = [no](const QJsonObject &t) -> SiraAnahtari { return qint64(no(t)); };
    auto konu = metinSutunu("Konu", uye("konu"), {.esneklik = 3});
    konu.hucre = [=, this](const QJsonObject &t) {
        return Hucre{.metin = t["konu"].toString(), .basinca = [=, this] { (void)talebiAc(no(t)); }};
    };
    auto zaman =
        metinSutunu("Son işlem", [](const QJsonObject &t) { return Bicim::tarihSaat(t["guncelleme"].toVariant()); },
                    {.genislik = 150, .sayisal = true});
    // Sorts on the raw time, not on the formatted one.
    zaman.siralama = [](const QJsonObject &t) -> SiraAnahtari { return t["guncelleme"].toString(); };
    auto *tablo =
        new VeriTablosu<QJsonObject>(kabuk, {numara, konu, zaman, rozetSutunu("Durum", durumRozeti, {.genislik = 120})},
                                     560, [no](const QJsonObject &t) { return QString::number(no(t)); });
    tablo->birimVer("talep");
    tablo->bosVer(bosDurum({.baslik = "Destek talebiniz yok",
                            .aciklama = "Bir sorunuz veya isteğiniz varsa yeni talep açın; destek ekibimiz buradan "
                                        "yanıtlar.",
                            .ikon = "zil"},
                           "Yeni Talep", yeni));
    icerik = new SunucuIcerigi(
        kap,
        {.yol = "destek",
         .goster =
             [=, this](const QJsonObject &yanit) {
                 const QList<QJsonObject> talepler = nesneler(yanit["talepler"]);
                 // Keeps the highest number seen so far, whatever the order of the list: 12, 15
                 // and 9 give 15. It never goes down, so a shorter list later does not make an old
                 // talk look new.
                 for (const QJsonObject &t : talepler)
                     sonNo = std::max(sonNo, no(t));
                 tablo->satirlariVer(talepler);
             },
         .hataBasligi = "Talepler alınamadı",
         .baglantiMetni = "Destek talepleri için internet bağlantısı gerekli."},
        tablo);
    setLayout(listeSayfasi<QJsonObject>(
        this, {.baslik = "Destek", .altBaslik = "Ayarlar › Destek", .ikon = "zil"}, {}, tablo,
        {{.ad = "Yeni Talep", .ikon = "arti", .tur = DugmeTuru::birincil, .tus = "F2", .yap = yeni},
         {.ad = "Oku ve yanıtla",
          .ikon = "goz",
          .tus = "Enter",
          .kayitla = [=, this](const QJsonObject &t) { (void)talebiAc(no(t)); }},
         {.ad = "Yenile", .ikon = "yenile", .yap = [this] { (void)icerik->yukle(); }}},
        icerik));
}

// sonNo is read as the form is made, so the form compares with the talks known at that moment. The
// reload follows even if nothing was sent.
Gorev<> DestekEkrani::talebiAc(int no)
{
    co_await formAc(this, new DestekFormu(kap, no, sonNo));
    co_await icerik->yukle();
}
