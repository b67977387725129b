/*
 * Shows what an account's foreign balance was booked at, what it comes to at the latest selling
 * rate and the difference between the two. `hesapla` joins two sources, the watched balances and
 * the latest rates, runs when either reports and hands the table a fresh list. The table's
 * `listelendi` signal then brings the total badge up to date.
 */
#include "doviz_bakiyeleri_ekrani.h"

#include "doviz_kurlari_ekrani.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/doviz_bakiyeleri.h"
#include "ortak/sorgu.h"

// A balance of 100 booked at 4000 TL with a rate of 41 gives `guncelTl` 4100 and `fark` 100; a
// balance of −100 booked at −4000 gives −100. Without a rate the three optional fields stay empty,
// which the columns show as a dash.
static DovizBakiyesi bakiyeYap(const Satir &s, const SonKurlar &kurlar)
{
    const QString kod = s.metin("doviz_kod");
    // An account can have a row for each currency, so its own id wouldn't tell them apart.
    DovizBakiyesi b{.id = s.metin("id") + kod,
                    .cariKod = s.metin("kod"),
                    .cariAdi = cariAdi(s),
                    .doviz = kod,
                    .bakiye = Sorgu::tl(s["borc_k"]) - Sorgu::tl(s["alacak_k"]),
                    .tl = Sorgu::tl(s["tl_k"])};
    if (const auto kur = kurlar.find(kod); kur != kurlar.end()) {
        b.kur = kur->satis;
        b.guncelTl = (b.bakiye * kur->satis).y(2);
        b.fark = *b.guncelTl - b.tl;
    }
    return b;
}

// A column whose amount is unknown as long as the currency has no rate.
static Sutun<DovizBakiyesi> kurluSutun(const char *baslik, std::optional<Ondalik> DovizBakiyesi::*alan,
                                       const SutunBicimi &bicim)
{
    auto s = tutarSutunu(baslik, alan, bicim);
    // The capture takes the old text function before the assignment replaces it, so the new one
    // can hand over to it.
    s.metin = [=, yazi = s.metin](const DovizBakiyesi &b) { return b.*alan ? yazi(b) : "—"; };
    return s;
}

static QList<Sutun<DovizBakiyesi>> listeSutunlari()
{
    auto fark = kurluSutun("Kur Farkı", &DovizBakiyesi::fark, {.genislik = 130, .toplamli = true});
    fark.hucre = [yazi = fark.metin](const DovizBakiyesi &b) {
        const QColor renk = !b.fark ? R::metin : b.fark->negatif() ? R::hata : R::c(0x166534);
        return Hucre{.metin = yazi(b), .renk = renk};
    };
    return {
        sarili(metinSutunu("Cari", [](const DovizBakiyesi &b) { return b.cariKod + " · " + b.cariAdi; },
                           {.esneklik = 3})),
        metinSutunu("Döviz", &DovizBakiyesi::doviz, {.genislik = 80}),
        tutarSutunu("Döviz Bakiye", &DovizBakiyesi::bakiye, {.genislik = 140}),
        tutarSutunu("TL Karşılığı (işlem kuru)", &DovizBakiyesi::tl, {.genislik = 190}),
        kurluSutun("Güncel Kur", &DovizBakiyesi::kur, {.genislik = 120, .ondalik = 4}),
        kurluSutun("TL (güncel kur)", &DovizBakiyesi::guncelTl, {.genislik = 150}),
        fark,
    };
}

DovizBakiyeleriEkrani::DovizBakiyeleriEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , bakiyeler(dovizBakiyeleriniIzle(kap))
{
    auto *ara = new AramaKutusu("Cari kodu, unvan…", 240);
    auto *doviz = dovizSuzgeci(kap);
    toplam = new Rozet({}, RozetTuru::basari);
    auto *aciklama =
        new Rozet("Pozitif: carinin TL karşılığı borcu arttı (lehimize) · Negatif: azaldı", RozetTuru::notr);
    tablo = new VeriTablosu<DovizBakiyesi>(kabuk, listeSutunlari(), 980);
    tablo->birimVer("cari / döviz · Bakiye = borç − alacak (B pozitif)");
    tablo->aktarimVer(kap, "Döviz Bakiyeleri");
    tablo->aramaMetniVer([](const DovizBakiyesi &b) { return b.cariKod + ' ' + b.cariAdi; });
    tablo->aramaKutusuVer(ara);
    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(*this, {.baslik = "Döviz Bakiyeleri ve Kur Farkı",
                                 .altBaslik = "Döviz › Döviz Bakiyeleri",
                                 .ikon = "kur",
                                 .renk = dovizRengi}),
        new AracSatiri(kabuk, {ara, doviz}),
        new AracSatiri(kabuk, {toplam, aciklama}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    // Rows without a rate count as zero, so 100, unknown and −30 add up to 70.
    connect(tablo, &TabloGorunumu::listelendi, this, [this] {
        Ondalik fark;
        for (int i = 0; i < tablo->satirSayisi(); ++i)
            fark += tablo->satir(i).fark.value_or(Ondalik());
        toplam->ver("Toplam kur farkı: " + Bicim::tutar(fark) + " ₺",
                    fark.negatif() ? RozetTuru::hata : RozetTuru::basari);
    });
    suzgecleriBagla(tablo, {doviz}, [=] {
        return [kod = doviz->deger()](const DovizBakiyesi &b) { return kod.isEmpty() || b.doviz == kod; };
    });
    listeyiBekle(tablo, *bakiyeler);
    bakiyeler->izle(this, [this](const Satirlar &) { hesapla(); });
    sonKurSaglayici(kap).izle(this, [this](const SonKurlar &) { hesapla(); });
}

void DovizBakiyeleriEkrani::hesapla()
{
    const Deger<SonKurlar> &kurlar = sonKurSaglayici(kap);
    // Either source may report first; with the rates still missing, the rows would look as if
    // their currencies had none.
    if (!bakiyeler->yuklendi() || !kurlar.yuklendi())
        return;
    QList<DovizBakiyesi> sonuc;
    // A settled balance stays as long as lira is left on it: 0 with −100 booked gives a `fark` of
    // 0 − (−100) = 100 once there is a rate.
    for (const Satir &s : bakiyeler->deger())
        if (const DovizBakiyesi b = bakiyeYap(s, kurlar.deger()); !b.bakiye.sifir() || !b.tl.sifir())
            sonuc << b;
    // Set here, after both sources have loaded, so that the table doesn't claim there are no
    // movements too early.
    tablo->bosVer(new BosDurum({.baslik = "Dövizli cari hareketi yok", .ikon = "kur"}));
    tablo->satirlariVer(sonuc);
}
