#include "stok_listesi_ekrani.h"

#include "moduller/stok/stok_servisi.h"
#include "moduller/stok/stoklar.h"
#include "moduller/tanimlar/ekran/grup_secimi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/yetki.h"
#include "stok_formu.h"
#include "stok_hareket_formu.h"

static bool kritikMi(const Satir &stok)
{
    const QVariant &seviye = stok["kritik_seviye"];
    return !seviye.isNull() && stokMiktar(stok) <= ond(seviye);
}

static QList<Sutun<Satir>> listeSutunlari(KabukTuru kabuk, bool maliyetli)
{
    auto ad = metinSutunu("Ürün Adı", "ad", {.esneklik = 3});
    ad.hucre = [](const Satir &s) {
        Hucre h{.metin = s.metin("ad"), .agirlik = QFont::DemiBold};
        if (!s.bayrak("aktif"))
            h.rozetler.append({"Pasif", RozetTuru::uyari});
        if (kritikMi(s))
            h.rozetler.append({"Kritik", RozetTuru::hata});
        return h;
    };
    const bool kartta = kabuk == KabukTuru::Mobil; // where a quantity stands without its heading
    auto miktar = miktarSutunu("Miktar", stokMiktar, {.genislik = 110});
    miktar.hucre = [kartta](const Satir &s) {
        const Ondalik m = stokMiktar(s);
        return Hucre{.metin = kartta ? miktarMetni(s) : Bicim::miktar(m),
                     .agirlik = QFont::Bold,
                     .renk = m.negatif() ? R::hata : R::metin};
    };
    auto kdv = miktarSutunu("KDV", "kdv_orani", {.genislik = 70});
    kdv.metin = [](const Satir &s) { return '%' + Bicim::miktar(s["kdv_orani"]); };

    auto maliyet = tutarSutunu("Ort. Maliyet", ortalamaMaliyet, {.ondalik = 4});
    maliyet.siralama = [](const Satir &s) -> SiraAnahtari { // exact divisions would hold up a long list
        const qint64 m = s.sayi("mal_m");
        return m > 0 ? double(s.sayi("mal_k")) / double(m) : 0.;
    };

    QList<Sutun<Satir>> sutunlar{
        metinSutunu("Kod", "kod", {.genislik = 110, .sayisal = true}),
        ad,
        metinSutunu("Barkod", "barkodlar", {.genislik = 150}),
    };
    if (!kartta)
        sutunlar << metinSutunu("Birim", "birim", {.genislik = 80});
    sutunlar << miktar << tutarSutunu("Satış Fiyatı", "satis1") << tutarSutunu("Alış Fiyatı", "alis1");
    if (maliyetli)
        sutunlar << maliyet;
    return sutunlar << kdv;
}

StokListesiEkrani::StokListesiEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *yeni = new AracDugmesi("Yeni Stok", "arti", DugmeTuru::birincil, "F2");
    auto *duzenleDugmesi = new AracDugmesi("Düzenle", "duzenle", DugmeTuru::cerceveli, "Enter");
    auto *fiyat = new AracDugmesi("Fiyat", "kur");
    auto *hareket = new AracDugmesi("Stok Hareketi", "arti");
    auto *recete = new AracDugmesi("Reçete", "restoran");
    auto *durumDugmesi = new AracDugmesi("Pasife Al", "tamam");
    auto *silDugmesi = new AracDugmesi("Sil", "sil", DugmeTuru::tehlikeli, "Del");
    recete->setEnabled(false); // recipes come with the restaurant

    auto *ara = new AramaKutusu("Kod, ürün adı, barkod…", 280);
    durum = new FiltreSecimi<>(
        {{"aktif", "Aktif"}, {"pasif", "Pasif"}, {"kritik", "Kritik seviyede"}, {"tumu", "Tümü"}}, 150, "aktif");
    grup = new FiltreSecimi<>({}, 150);

    tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(kabuk, yetkiVar(kap, "stok.maliyet.goruntule")), 1160);
    tablo->birimVer("stok · Miktar tüm depoların toplamıdır");
    tablo->aktarimVer(kap, "Stok Listesi");
    tablo->aramaMetniVer(stokAramaMetni);

    setLayout(sutun({
        new SayfaBasligi(
            *this, {.baslik = "Stok Listesi", .altBaslik = "Stok › Stok Listesi", .ikon = "stok", .renk = R::turuncu},
            {yeni, duzenleDugmesi, fiyat, hareket, recete, durumDugmesi, silDugmesi}),
        new AracSatiri(kabuk, {ara, durum, grup}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));
    new KisayolKapsami(this, {{"F2", yeni}, {"Del", silDugmesi}});

    const auto secimeGore = [=, this] {
        const auto secili = tablo->secili();
        for (auto *dugme : {duzenleDugmesi, silDugmesi})
            dugme->setEnabled(secili.has_value());
        for (auto *dugme : {fiyat, durumDugmesi})
            dugme->setEnabled(secili && yetkiVar(kap, "stok.duzenle"));
        hareket->setEnabled(secili && yetkiVar(kap, "stok.hareket.olustur"));
        durumDugmesi->setText(secili && !secili->bayrak("aktif") ? "Aktife Al" : "Pasife Al");
    };
    secimeGore();
    connect(tablo, &TabloGorunumu::secimDegisti, this, secimeGore);
    connect(tablo, &TabloGorunumu::acildi, this, &StokListesiEkrani::duzenle);
    tablo->aramaKutusuVer(ara);
    for (SecimTemeli *suzgec : {durum, grup})
        connect(suzgec, &SecimTemeli::degisti, this, &StokListesiEkrani::suz);

    connect(yeni, &QAbstractButton::clicked, this, [this] { (void)tablo->kaydedileniSec(stokFormuAc(this, kap)); });
    connect(duzenleDugmesi, &QAbstractButton::clicked, this, &StokListesiEkrani::duzenle);
    connect(fiyat, &QAbstractButton::clicked, this, &StokListesiEkrani::fiyatla);
    connect(hareket, &QAbstractButton::clicked, this, [this] {
        if (const auto stok = tablo->secili())
            (void)stokHareketFormuAc(this, kap, {.stok = *stok});
    });
    connect(durumDugmesi, &QAbstractButton::clicked, this, &StokListesiEkrani::durumDegistir);
    connect(silDugmesi, &QAbstractButton::clicked, this, [this] { (void)sil(); });

    gruplariSun(grup, kap, "stok");
    suz();
    listeyiBekle(tablo, stoklarSaglayici(kap));
    (void)ilkleriGoster(*tablo, stoklarSaglayici(kap));
    stoklarSaglayici(kap).izle(this, [this](const Satirlar &stoklar) {
        bosGoster();
        tablo->satirlariVer(stoklar);
    });
}

void StokListesiEkrani::suz()
{
    tablo->suz([durum = durum->deger(), grup = grup->deger()](const Satir &s) {
        const bool uyar = durum == "kritik" ? kritikMi(s) : durum == "tumu" || s.bayrak("aktif") == (durum == "aktif");
        return uyar && (grup.isEmpty() || s.metin("grup_id") == grup);
    });
}

// A company without cards is helped to its first one.
void StokListesiEkrani::bosGoster()
{
    if (!stoklarSaglayici(kap).deger().isEmpty()) {
        tablo->bosVer(new BosDurum({.baslik = "Filtreye uyan stok yok", .ikon = "stok"}));
        return;
    }
    auto *yeni = new AracDugmesi("Yeni Stok", "arti", DugmeTuru::birincil);
    connect(yeni, &QAbstractButton::clicked, this, [this] { (void)tablo->kaydedileniSec(stokFormuAc(this, kap)); });
    tablo->bosVer(new BosDurum({.baslik = "Henüz stok kartı yok", .ikon = "stok"}, yeni));
}

// ---------------------------------------------------------------- actions on the selected card
void StokListesiEkrani::duzenle()
{
    if (const auto stok = tablo->secili())
        (void)tablo->kaydedileniSec(stokFormuAc(this, kap, *stok));
}

// Writes only what the user has changed: a price may have more places than its field shows.
void StokListesiEkrani::fiyatla()
{
    const auto stok = tablo->secili();
    if (!stok || !yetkiIste(this, kap, "stok.duzenle"))
        return;
    const auto alan = [&](const char *etiket, const char *sutun) {
        return new TutarAlani(etiket, {.deger = Bicim::ondalikCoz((*stok)[sutun]), .ondalik = 4, .fiyat = true});
    };
    auto *satis = alan("Satış Fiyatı 1 (TL)", "satis1");
    auto *alis = alan("Alış Fiyatı 1 (TL)", "alis1");
    const auto kaydet = [=, &servis = stokServisiSaglayici(kap), id = stok->metin("id")] {
        QList<StokFiyati> fiyatlar;
        if (satis->degismis())
            fiyatlar << StokFiyati{.tur = "satis", .fiyat = satis->deger()};
        if (alis->degismis())
            fiyatlar << StokFiyati{.tur = "alis", .fiyat = alis->deger()};
        return yaz(
            satis, [=, &servis] { return servis.fiyatGuncelle(id, fiyatlar); },
            fiyatlar.isEmpty() ? "" : "Fiyat güncellendi.");
    };
    (void)formAc(this, {.baslik = "Fiyat Güncelle — " + stok->metin("ad"), .ikon = "kur", .renk = R::turuncu},
                 new AlanIzgarasi(2, {satis, alis}), kaydet);
}

void StokListesiEkrani::durumDegistir()
{
    const auto stok = tablo->secili();
    if (stok && yetkiIste(this, kap, "stok.duzenle"))
        (void)yaz(this, [&servis = stokServisiSaglayici(kap), stok = *stok] {
            return servis.durumDegistir(stok, !stok.bayrak("aktif"));
        });
}

Gorev<> StokListesiEkrani::sil()
{
    const auto stok = tablo->secili();
    if (!stok || !yetkiIste(this, kap, "stok.sil", "Stok silme yetkiniz yok.") ||
        !co_await onayIste(this, "Stoğu sil", "Sil", '"' + stok->metin("ad") + "\" silinsin mi?", true))
        co_return;
    co_await yaz(
        this, [&servis = stokServisiSaglayici(kap), stok = *stok] { return servis.sil(stok); }, "Stok silindi.");
}
