/*
 * Shows the stock cards in a table with search, a filter by state and one by group. The providers
 * for stocks and groups push their rows into the screen, which hands the stocks to the table
 * unfiltered. What is visible is decided by the predicate that suz installs, and it is installed
 * anew whenever a filter changes.
 */
#include "stok_listesi_ekrani.h"

#include "moduller/ortak/veri.h"
#include "ortak/yetki.h"
#include "stoklar.h"

static bool kritikMi(const Satir &stok)
{
    // No level means that the card is never critical, while a level of 0 is a real one: it is
    // reached when the stock is used up. Reaching the level is enough, so 5 left at a level of 5
    // counts.
    const QVariant &seviye = stok["kritik_seviye"];
    return !seviye.isNull() && stokMiktar(stok) <= ond(seviye);
}

// The cost column is built only for those who may see costs, so for others it isn't in the table
// at all. VAT is appended last to stay at the end either way.
static QList<Sutun<Satir>> listeSutunlari(bool maliyetli)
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
    auto miktar = miktarSutunu("Miktar", stokMiktar, {.genislik = 110});
    miktar.hucre = [](const Satir &s) {
        // Stock can fall below zero, and is then shown in the error colour.
        const Ondalik m = stokMiktar(s);
        return Hucre{.metin = Bicim::miktar(m), .agirlik = QFont::Bold, .renk = m.negatif() ? R::hata : R::metin};
    };
    auto kdv = miktarSutunu("KDV", "kdv_orani", {.genislik = 70});
    kdv.metin = [](const Satir &s) { return '%' + Bicim::miktar(s["kdv_orani"]); };

    QList<Sutun<Satir>> sutunlar{
        metinSutunu("Kod", "kod", {.genislik = 110, .sayisal = true}),
        ad,
        metinSutunu("Barkod", "barkodlar", {.genislik = 150}),
        metinSutunu("Birim", "birim", {.genislik = 80}),
        miktar,
        tutarSutunu("Satış Fiyatı", "satis1"),
        tutarSutunu("Alış Fiyatı", "alis1"),
    };
    if (maliyetli)
        sutunlar << tutarSutunu("Ort. Maliyet", ortalamaMaliyet, {.ondalik = 4});
    return sutunlar << kdv;
}

StokListesiEkrani::StokListesiEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *ara = new AramaKutusu("Kod, ürün adı, barkod…", 280);
    durum = new FiltreSecimi<>(
        {{"aktif", "Aktif"}, {"pasif", "Pasif"}, {"kritik", "Kritik seviyede"}, {"tumu", "Tümü"}}, 150, "aktif");
    grup = new FiltreSecimi<>({{"", "Tüm gruplar"}}, 150);

    tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(yetkiVar(kap, "stok.maliyet.goruntule")), 980);
    tablo->birimVer("stok · Miktar tüm depoların toplamıdır");
    tablo->aktarimVer(kap, "Stok Listesi");
    tablo->aramaMetniVer(stokAramaMetni);

    setLayout(sutun({
        new SayfaBasligi(
            *this, {.baslik = "Stok Listesi", .altBaslik = "Stok › Stok Listesi", .ikon = "stok", .renk = R::turuncu}),
        new AracSatiri(kabuk, {ara, durum, grup}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    tablo->aramaKutusuVer(ara);
    for (SecimTemeli *suzgec : {durum, grup})
        connect(suzgec, &SecimTemeli::degisti, this, &StokListesiEkrani::suz);

    // Only groups of the first level are offered. The entry with the empty id stands for no
    // filter, and if it is the only one the choice is hidden.
    gruplarSaglayici(kap, "stok").izle(this, [this](const Satirlar &gruplar) {
        Secenekler<QString> secenekler{{"", "Tüm gruplar"}};
        for (const Satir &g : gruplar)
            if (g.sayi("seviye") == 1)
                secenekler.append({g.metin("id"), g.metin("ad")});
        grup->setSecenekler(secenekler);
        grup->setVisible(secenekler.size() > 1);
    });
    // Installs the preset "aktif" before any rows arrive, so that passive cards don't show up at
    // first.
    suz();
    listeyiBekle(tablo, stoklarSaglayici(kap));
    stoklarSaglayici(kap).izle(this, [this](const Satirlar &stoklar) {
        // Set on every change of the stocks, as its text depends on whether there are any cards.
        bosGoster();
        tablo->satirlariVer(stoklar);
    });
}

void StokListesiEkrani::suz()
{
    // The predicate holds copies of the two choices and doesn't follow the controls, hence a new
    // one for each change.
    tablo->suz([durum = durum->deger(), grup = grup->deger()](const Satir &s) {
        // "kritik" looks at the level alone, so a passive card that is low appears there too. For
        // "pasif" the comparison on the right is false, which lets through just the cards whose
        // flag is off.
        const bool uyar = durum == "kritik" ? kritikMi(s) : durum == "tumu" || s.bayrak("aktif") == (durum == "aktif");
        return uyar && (grup.isEmpty() || s.metin("grup_id") == grup);
    });
}

void StokListesiEkrani::bosGoster()
{
    // Asks for all cards, not the filtered ones: an empty table means either that nothing has been
    // entered or that the filter leaves nothing.
    const bool hicYok = stoklarSaglayici(kap).deger().isEmpty();
    tablo->bosVer(new BosDurum({.baslik = hicYok ? "Henüz stok kartı yok" : "Filtreye uyan stok yok", .ikon = "stok"}));
}
