/*
 * Shows the inventory of the whole company or of one warehouse. The chosen warehouse decides which
 * stock list is watched; each change of that list starts a calculation in the background, whose
 * result goes into `envanter` and from there into the table. Hiding cards with nothing left is a
 * filter on the table alone and needs no new calculation.
 */
#include "envanter_ekrani.h"

#include "moduller/depo/depolar.h"
#include "moduller/ortak/veri.h"
#include "stoklar.h"

static QList<Sutun<EnvanterSatiri>> envanterSutunlari()
{
    // The remaining quantity shows its unit as well, so the finished column gets another text
    // function; its value still comes from the field.
    auto kalan = miktarSutunu("Kalan", &EnvanterSatiri::kalan);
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
    depo = new FiltreSecimi<>({{"", "Tüm depolar"}}, 180);
    sifirlar = new FiltreDugmesi("Sıfır miktarlıları göster");

    tablo = new VeriTablosu<EnvanterSatiri>(kabuk, envanterSutunlari(), 900);
    tablo->birimVer("stok · Ortalama maliyet = maliyete eklenen giriş tutarı ÷ giriş miktarı");
    tablo->aktarimVer(kap, "Envanter");
    tablo->aramaMetniVer([](const EnvanterSatiri &s) { return s.kod + ' ' + s.ad; });
    tablo->aramaKutusuVer(ara);

    setLayout(sutun({
        new SayfaBasligi(*this, {.baslik = "Envanter", .altBaslik = "Stok › Envanter", .ikon = "raporlar"}),
        new AracSatiri(kabuk, {ara, depo, sifirlar}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    connect(depo, &SecimTemeli::degisti, this, &EnvanterEkrani::depoyaGec);
    connect(sifirlar, &QAbstractButton::toggled, this, &EnvanterEkrani::suz);
    depolarSaglayici(kap).izle(this, [this](const Satirlar &depolar) {
        depo->setSecenekler(Secenekler<QString>{{"", "Tüm depolar"}} +
                            secenekHaritasi(depolar, [](const Satir &d) { return d.metin("ad"); }));
    });
    suz();
    listeyiBekle(tablo, envanter);
    envanter.izle(this, [this](const QList<EnvanterSatiri> &satirlar) { tablo->satirlariVer(satirlar); });
    depoyaGec();
}

void EnvanterEkrani::suz()
{
    // The state of the button is copied into the filter, so the filter has to be set anew on each
    // toggle. A negative remainder is not zero and stays visible either way.
    tablo->suz([hepsi = sifirlar->isChecked()](const EnvanterSatiri &s) { return hepsi || !s.kalan.sifir(); });
}

void EnvanterEkrani::depoyaGec()
{
    const QString id = depo->deger();
    // Replacing this object destroys the former one, and with it the connection to the stock list
    // watched until now. It has to happen before `depoStoklari` is replaced, because the old
    // connection's lambda holds a reference to that list.
    izleyici = std::make_unique<QObject>();
    depoStoklari = id.isEmpty() ? nullptr : depoStoklariSaglayici(kap, id);
    const Deger<Satirlar> &stoklar = depoStoklari ? *depoStoklari : stoklarSaglayici(kap);
    connect(&stoklar, &DegerTemeli::degisti, izleyici.get(), [this, &stoklar] { (void)hesapla(stoklar); });
    (void)hesapla(stoklar);
}

// The cards change while they are worked on, and only the latest answer counts.
Gorev<> EnvanterEkrani::hesapla(const Deger<Satirlar> &stoklar)
{
    // Counted before the early return, so that switching to a warehouse whose stock is not loaded
    // yet also outdates a calculation still running for the former one. If calculation 1 finishes
    // after 2 has begun, 1 no longer equals `sonHesap` and its rows are dropped.
    const int hesap = ++sonHesap;
    if (stoklar.hata())
        envanter.hataKoy(stoklar.hata());
    if (!stoklar.yuklendi())
        co_return;
    // The list is captured by value, so the background work keeps its own copy while the provider
    // moves on.
    auto satirlar = co_await arkaPlanda([liste = stoklar.deger()] { return envanterCikar(liste); });
    if (hesap == sonHesap)
        envanter.degistir(std::move(satirlar));
}
