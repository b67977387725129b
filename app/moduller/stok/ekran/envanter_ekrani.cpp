/*
 * Shows what is in stock and what it is worth, for the whole company or for one warehouse.
 * Choosing a warehouse changes the list that stoklar() returns and puts a fresh Envanter between
 * it and the table. Each change of the list marks the result as outdated, and hesapla works it out
 * again in the background. The filter for zero quantities acts on the table alone and needs no new
 * calculation.
 */
#include "envanter_ekrani.h"

#include "moduller/depo/ekran/depo_secimi.h"
#include "moduller/stok/stoklar.h"

static QList<Sutun<EnvanterSatiri>> envanterSutunlari()
{
    auto kalan = miktarSutunu("Kalan", &EnvanterSatiri::kalan);
    // Only the text gets the unit; the column itself stays bound to the bare number.
    kalan.metin = [](const EnvanterSatiri &s) { return Bicim::miktar(s.kalan) + ' ' + s.birim; };
    return {
        metinSutunu("Kod", &EnvanterSatiri::kod, {.genislik = 110, .sayisal = true}),
        metinSutunu("Ürün Adı", &EnvanterSatiri::ad, {.esneklik = 3}),
        miktarSutunu("Giriş", &EnvanterSatiri::giris, {.genislik = 100}),
        miktarSutunu("Çıkış", &EnvanterSatiri::cikis, {.genislik = 100}),
        kalan,
        tutarSutunu("Ort. Maliyet", &EnvanterSatiri::maliyet, {.ondalik = 4}),
        tutarSutunu("Envanter Tutarı", &EnvanterSatiri::tutar, {.genislik = 140, .toplamli = true}),
    };
}

EnvanterEkrani::EnvanterEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *ara = new AramaKutusu("Kod veya ürün adı…", 280);
    depo = depoSuzgeci(kap, 180);
    sifirlar = new FiltreDugmesi("Sıfır miktarlıları göster");

    tablo = new VeriTablosu<EnvanterSatiri>(kabuk, envanterSutunlari(), 900);
    tablo->birimVer("stok · Ortalama maliyet = maliyete eklenen giriş tutarı ÷ giriş miktarı");
    tablo->aktarimVer(kap, "Envanter");
    tablo->aramaMetniVer([](const EnvanterSatiri &s) { return s.kod + ' ' + s.ad; });
    tablo->aramaKutusuVer(ara);

    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(
            *this, {.baslik = "Envanter", .altBaslik = "Stok › Envanter", .ikon = "raporlar", .renk = R::turuncu}),
        new AracSatiri(kabuk, {ara, depo, sifirlar}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    connect(depo, &SecimTemeli::degisti, this, &EnvanterEkrani::depoyaGec);
    connect(sifirlar, &QAbstractButton::toggled, this, &EnvanterEkrani::suz);
    // The signals report later changes only, so both slots are called once by hand for the initial
    // state.
    suz();
    depoyaGec();
}

void EnvanterEkrani::suz()
{
    // Only an exact zero is hidden; a negative remainder stays in view.
    tablo->suz([hepsi = sifirlar->isChecked()](const EnvanterSatiri &s) { return hepsi || !s.kalan.sifir(); });
}

KayitListesi &EnvanterEkrani::stoklar() const { return depoStoklari ? *depoStoklari : stoklarSaglayici(kap); }

// What lies in another warehouse is taken away at once: reading the new one may take a while, or fail.
void EnvanterEkrani::depoyaGec()
{
    const QString id = depo->deger();
    // Has to be set before stoklar() is used below, which would otherwise still return the
    // previous list.
    depoStoklari = id.isEmpty() ? nullptr : depoStoklariSaglayici(kap, id);

    // Replacing it also ends the connection to the previous list, because the old object was its
    // context.
    envanter = std::make_unique<Envanter>();
    tablo->satirlariVer({});
    listeyiBekle(tablo, *envanter);
    envanter->izle(tablo, [this](const QList<EnvanterSatiri> &satirlar) { tablo->satirlariVer(satirlar); });
    const auto degisti = [this] {
        eskidi = true;
        (void)hesapla();
    };
    connect(&stoklar(), &DegerTemeli::degisti, envanter.get(), degisti);
    (void)ilkleriGoster(*envanter, *tablo, stoklar(), envanterCikar);
    // A list that is loaded already may send no signal, so the first calculation is started here.
    degisti();
}

// The cards change while they are worked on, and only the latest answer counts. Nobody needs one out of view.
Gorev<> EnvanterEkrani::hesapla()
{
    // Visibility is tested first, so a hidden screen leaves eskidi set and the work is still due
    // at the next call in view.
    if (!isVisible() || !std::exchange(eskidi, false))
        co_return;
    // If run 5 starts while run 4 is still calculating, run 4 finds another number afterwards and
    // drops its rows.
    const int hesap = ++sonHesap;
    if (stoklar().hata())
        envanter->hataKoy(stoklar().hata());
    if (!stoklar().yuklendi())
        co_return;
    // The background work gets its own copy of the list, as the live one may change meanwhile.
    auto satirlar = co_await arkaPlanda([liste = stoklar().deger()] { return envanterCikar(liste); });
    if (hesap == sonHesap)
        envanter->degistir(std::move(satirlar));
}
