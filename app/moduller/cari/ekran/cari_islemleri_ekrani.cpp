#include "cari_islemleri_ekrani.h"

#include "cari_islem_formu.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/yazdirma/ekran/yazdir.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/sirket.h"
#include "virman_formu.h"

static constexpr int enCok = 3000; // rows; older ones are found in the statement of their account

static std::unique_ptr<IzlenenSorgu> islemleriIzle(Kap &kap, bool virman)
{
    // Not a bound value, so that the transfers are found by their own index.
    const QByteArray kaynak = virman ? "'virman'" : "'tahsilat'";
    return sirketSorgusu(
        kap,
        "SELECT h.*, c.kod AS cari_kod, c.unvan, c.ad, c.soyad, k.ad AS kasa_ad FROM cari_hareketleri h"
        " CROSS JOIN cariler c ON c.id = h.cari_id LEFT JOIN kasalar k ON k.id = h.kasa_id"
        " WHERE h.silindi = 0 AND +h.sirket_id = ? AND h.kaynak_tur = " +
            kaynak + " ORDER BY h.tarih DESC, h.olusturma DESC" + Sorgu::ilk(enCok),
        {"cari_hareketleri", "cariler", "kasalar"});
}

static Ondalik tutar(const Satir &h) { return ond(h["borc"]) + ond(h["alacak"]); }

static std::pair<QString, RozetTuru> turRozeti(const Satir &h)
{
    const bool tahsilat = tahsilatMi(h);
    return {(tahsilat ? "Tahsilat · " : "Tediye · ") + hareketTuruAdi(h.metin("islem_turu")),
            tahsilat ? RozetTuru::basari : RozetTuru::uyari};
}
static std::pair<QString, RozetTuru> virmanRozeti(const Satir &h)
{
    return {tahsilatMi(h) ? "Alacaklandırılan" : "Borçlandırılan", RozetTuru::bilgi};
}

static QList<Sutun<Satir>> islemSutunlari(bool virman)
{
    auto tutarlar = tutarSutunu("Tutar", tutar, {.genislik = 130});
    if (!virman) // what came in, less what went out
        tutarlar.toplam = [](const QList<const Satir *> &satirlar) {
            Ondalik net;
            for (const Satir *h : satirlar)
                net += ond((*h)["alacak"]) - ond((*h)["borc"]);
            return Bicim::tutar(net);
        };
    const auto doviz = [](const Satir &h) {
        const QString kod = h.metin("doviz_kod");
        return kod.isEmpty() ? "" : Bicim::tutar(ond(h["doviz_borc"]) + ond(h["doviz_alacak"])) + ' ' + kod;
    };
    auto dovizler = metinSutunu("Döviz", doviz, {.genislik = 120});
    dovizler.saga = true;
    return {
        tarihSutunu("Tarih", "tarih", {.genislik = 100}),
        metinSutunu("Evrak No", "evrak_no", {.genislik = 150, .sayisal = true}),
        sarili(metinSutunu("Cari", cariMetni, {.esneklik = 3})),
        rozetSutunu("Tür", virman ? virmanRozeti : turRozeti, {.genislik = 170}),
        metinSutunu("Kasa", "kasa_ad", {.genislik = 120}),
        sarili(metinSutunu("Açıklama", "aciklama", {.esneklik = 2})),
        tutarlar,
        dovizler,
    };
}

static QString makbuzEngeli(const Satir &h) // no money changes hands
{
    const QString &tur = odemeTuru(h.metin("islem_turu")).tur;
    return tur.isEmpty() || tur == "tahakkuk" ? "Bu hareketin makbuzu olmaz." : QString();
}

static Secenekler<QString> turSecenekleri()
{
    Secenekler<QString> turler{{"tumu", "Tüm türler"}};
    for (const OdemeTuru &odeme : odemeTurleri)
        turler.append({odeme.tur, odeme.ad.section(" (", 0, 0)});
    return turler;
}

CariIslemleriEkrani::CariIslemleriEkrani(const EkranBaglami &baglam, Tur gosterilen)
    : Ekran(baglam)
    , islemler(islemleriIzle(kap, gosterilen == virmanlar))
{
    const bool virman = gosterilen == virmanlar;
    auto *ara = new AramaKutusu("Evrak no, cari, açıklama…", 280);
    auto *yon =
        new FiltreSecimi<>({{"tumu", "Tümü"}, {"tahsilat", "Tahsilatlar"}, {"tediye", "Tediyeler"}}, 130, "tumu");
    auto *tur = new FiltreSecimi<>(turSecenekleri(), 150, "tumu");
    auto *tablo = new VeriTablosu<Satir>(kabuk, islemSutunlari(virman), 1100);
    tablo->aramaMetniVer([](const Satir &h) {
        return QStringList{h.metin("evrak_no"), h.metin("cari_kod"), cariAdi(h), h.metin("aciklama")}.join(' ');
    });
    tablo->aramaKutusuVer(ara);

    CariServisi &servis = cariServisiSaglayici(kap);
    const auto islemAc = [=, this](IslemYonu yon) {
        return [=, this] { (void)tablo->kaydedileniSec(cariIslemFormuAc(this, kap, yon)); };
    };
    const auto sil = sorarak<Satir>(
        this,
        {"Hareketi sil", "Sil",
         [](const Satir &h) {
             return h.metin("evrak_no") + " numaralı hareket ve bağlı kasa/banka kaydı silinsin mi?";
         }},
        yazarak<Satir>(
            this,
            [=, &servis](const Satir &h) { return virman ? servis.virmanSil(h.metin("bag_id")) : servis.islemSil(h); },
            "Hareket silindi."));
    const QList<Eylem<Satir>> eylemler{
        {.ad = "Yeni Virman",
         .ikon = "arti",
         .tur = DugmeTuru::birincil,
         .tus = "F2",
         .yap = [=, this] { (void)tablo->kaydedileniSec(virmanFormuAc(this, kap)); },
         .yok = !virman},
        {.ad = "Tahsilat",
         .ikon = "arti",
         .tur = DugmeTuru::birincil,
         .tus = "F2",
         .yap = islemAc(IslemYonu::tahsilat),
         .yok = virman},
        {.ad = "Tediye", .ikon = "arti", .yap = islemAc(IslemYonu::tediye), .yok = virman},
        {.ad = "Düzenle",
         .ikon = "duzenle",
         .tus = "Enter",
         .kayitla = [=, this](const Satir &h) { (void)tablo->kaydedileniSec(cariIslemDuzenle(this, kap, h)); },
         .yok = virman},
        {.ad = "Makbuz",
         .ikon = "yazdir",
         .kayitla = [this](const Satir &h) { (void)makbuzYazdir(this, kap, h); },
         .engel = makbuzEngeli},
        {.ad = "Sil",
         .ikon = "sil",
         .tur = DugmeTuru::tehlikeli,
         .tus = "Del",
         .kayitla =
             [=, this](const Satir &h) {
                 if (virman || cariIslemYetkisi(this, kap, tahsilatMi(h)))
                     sil(h);
             }},
    };

    const QString baslik = virman ? "Virman" : "Tahsilat / Tediye";
    setLayout(sutun({
        new SayfaBasligi(*this, {.baslik = baslik, .altBaslik = "Cari › " + baslik, .ikon = "kasa"},
                         eylemDugmeleri(this, tablo, eylemler)),
        new AracSatiri(kabuk, {ara, yon, tur}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    for (QWidget *suzgec : std::initializer_list<QWidget *>{yon, tur})
        suzgec->setVisible(!virman);
    suzgecleriBagla(tablo, {yon, tur}, [=] {
        return [yon = yon->deger(), tur = tur->deger()](const Satir &h) {
            return (yon == "tumu" || tahsilatMi(h) == (yon == "tahsilat")) &&
                   (tur == "tumu" || h.metin("islem_turu") == tur);
        };
    });
    islemler->izle(tablo, [=](const Satirlar &satirlar) {
        tablo->birimVer(satirlar.size() < enCok ? "hareket" : "hareket · yalnız en yeni 3000 hareket listelenir");
    });
    listeyiGoster(tablo, *islemler, {.baslik = virman ? "Virman yok" : "Tahsilat / tediye yok", .ikon = "kasa"});
}
