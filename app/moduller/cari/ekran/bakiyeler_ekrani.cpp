/*
 * Shows the balances in one of two views, lira or one row per foreign currency. Choosing the other
 * view makes `tabloKur` throw the table away and build a new one with its own columns, key and
 * source of rows. The tool row is made once and outlives the tables, so each new table is
 * connected to the same search box and filters.
 */
#include "bakiyeler_ekrani.h"

#include "cari_ekstre_ekrani.h"
#include "cari_suzgeci.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/cari/doviz_bakiyeleri.h"
#include "ortak/sorgu.h"

BakiyelerEkrani::BakiyelerEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    ara = new AramaKutusu("Kod veya unvan…", 280);
    dovizli = new FiltreSecimi<bool>({{false, "TL bakiyeler"}, {true, "Döviz bazında"}}, 150);
    durum = durumSuzgeci();
    bakiye = bakiyeSuzgeci();
    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(*this, {.baslik = "Cari Bakiyeleri", .altBaslik = "Cari › Bakiyeler", .ikon = "raporlar"}),
        new AracSatiri(kabuk, {ara, dovizli, durum, bakiye}),
    }));
    // The layout must be set before this, because `tabloKur` adds the table to it.
    tabloKur();

    connect(dovizli, &SecimTemeli::degisti, this, &BakiyelerEkrani::tabloKur);
}

void BakiyelerEkrani::tabloKur()
{
    // Null on the first call, which delete accepts.
    delete govde;
    const bool tl = !dovizli->deger();
    QList<Sutun<Satir>> sutunlari{metinSutunu("Kod", "kod", {.genislik = 110, .sayisal = true}),
                                  metinSutunu("Unvan / Ad Soyad", cariAdi, {.esneklik = 3})};
    if (!tl)
        sutunlari << metinSutunu("Döviz", "doviz_kod", {.genislik = 80});
    const auto tutar = [](const char *sutun) { return [=](const Satir &c) { return Sorgu::tl(c[sutun]); }; };
    // Only lira columns get a total: dollars and euros in one column can't be added up.
    sutunlari << tutarSutunu("Borç", tutar("borc_k"), {.genislik = 130, .toplamli = tl})
              << tutarSutunu("Alacak", tutar("alacak_k"), {.genislik = 130, .toplamli = tl})
              << tutarSutunu("Bakiye", cariBakiye, {.genislik = 150, .toplamli = tl, .yazi = bakiyeMetni});

    // The currency belongs to the key, since an account with dollars and euros has two rows with
    // the same id.
    auto *tablo = new VeriTablosu<Satir>(kabuk, sutunlari, 840,
                                         [](const Satir &c) { return c.metin("id") + c.metin("doviz_kod"); });
    tablo->birimVer("kayıt · B: cari bize borçlu, A: biz borçluyuz");
    tablo->aktarimVer(kap, "Cari Bakiyeleri");
    tablo->aramaMetniVer([](const Satir &c) { return c.metin("kod") + ' ' + cariAdi(c); });
    tablo->aramaKutusuVer(ara);
    govde = new ListeGovdesi(kabuk, tablo);
    static_cast<QBoxLayout *>(layout())->addWidget(govde, 1);
    connect(tablo, &TabloGorunumu::acildi, this, [=, this] {
        if (const auto cari = tablo->secili())
            ekstreAc(this, *cari);
    });

    // The filter takes the chosen values as copies, so testing a row doesn't go back to the
    // widgets.
    suzgecleriBagla(tablo, {durum, bakiye}, [this] {
        return [durum = durum->deger(), bakiye = bakiye->deger()](const Satir &c) {
            return suzgectenGecer(c, durum, bakiye);
        };
    });
    dovizBakiyeleri = tl ? nullptr : dovizBakiyeleriniIzle(kap);
    if (tl)
        (void)ilkleriGoster(*tablo, carilerSaglayici(kap));
    // Both sources are a `Deger<Satirlar>`; the cast gives the two branches one type, and the
    // waiting and watching below serve either view.
    Deger<Satirlar> &satirlar = tl ? static_cast<Deger<Satirlar> &>(carilerSaglayici(kap)) : *dovizBakiyeleri;
    listeyiBekle(tablo, satirlar);
    satirlar.izle(tablo, [=](const Satirlar &yeni) { tablo->satirlariVer(yeni); });
}
