/*
 * Shows what each product sold, cost and earned in a period, with four summary cards, and exports
 * the rows in view. SatisIcerigi supplies the sales, stokKarHesapla turns them into rows, and the
 * callback stores the period in gelen and gives the rows to the table. When the table has listed
 * them, ozetle() copies gelen to gosterilen and fills the cards. The table is built once, since
 * its columns are the same for every period.
 */
#include "stok_kar_ekrani.h"

// Used for the table and for the file alike. The profit percentage has to stay last, because
// disaAktar() replaces the last cell of the totals row.
static QList<Sutun<StokKarSatiri>> sutunlar()
{
    const SutunBicimi tutar{.genislik = 130, .toplamli = true};
    auto miktar = miktarSutunu("Satılan", &StokKarSatiri::miktar, {.genislik = 110});
    // Copies miktar before its text gets the unit on the next line. The file thus has the bare
    // number and the unit in columns of their own, while the screen shows both in one cell.
    miktar.aktarSutunlari = {miktar, metinSutunu("Birim", &StokKarSatiri::birim, {.genislik = 64})};
    miktar.metin = [](const StokKarSatiri &s) { return Bicim::miktar(s.miktar) + ' ' + s.birim; };
    auto maliyet = tutarSutunu("Maliyet", &StokKarSatiri::maliyet, tutar);
    maliyet.aktarSutunlari = {tutarSutunu("Maliyet Tutarı", &StokKarSatiri::maliyet, tutar)};
    return {
        metinSutunu("Kod", &StokKarSatiri::kod, {.genislik = 100, .sayisal = true}),
        toplamliAdSutunu("Ürün", &StokKarSatiri::ad, {.esneklik = 3}),
        miktar,
        tutarSutunu("Satış Tutarı", &StokKarSatiri::satis, tutar),
        tutarSutunu("Ort. Maliyet", [](const StokKarSatiri &s) { return s.ortalama.y(2); }, {.genislik = 110}),
        maliyet,
        renkliTutarSutunu("Kâr", &StokKarSatiri::kar, {.genislik = 120, .toplamli = true}),
        oranSutunu("Kâr %", &StokKarSatiri::karYuzde, {.genislik = 100}, "maliyet yok"),
    };
}

StokKarEkrani::StokKarEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    donem = new DonemSecici([this](QDate, QDate) { icerik->baskasiniYukle(); });
    auto *ara = new AramaKutusu("Kod, ürün…", 220);

    auto *ozetler = new OzetDizisi;
    // Makes each card, stores it in its field and adds it to the row; the figures come later from
    // ozetle().
    for (OzetKarti **kart : {&satisKarti, &maliyetKarti, &karKarti, &oranKarti})
        ozetler->ekle(*kart = new OzetKarti({.kompakt = kabuk == KabukTuru::Mobil}));
    tablo = new VeriTablosu<StokKarSatiri>(kabuk, kayitSutunlari(kabuk, sutunlar()), 1000);
    tablo->altBilgiVer("Maliyet: güncel ortalama alış maliyeti × satılan miktar");
    tablo->aramaMetniVer([](const StokKarSatiri &s) { return s.kod + ' ' + s.ad; });
    tablo->aramaKutusuVer(ara);
    // Connected before icerik exists, so the very first list already fills the cards.
    connect(tablo, &TabloGorunumu::listelendi, this, &StokKarEkrani::ozetle);
    auto *govde = new QWidget;
    govde->setLayout(sutun({sayfaPayi(kabuk, ozetler), esnek(new ListeGovdesi(kabuk, tablo))}));

    using Sonuc = std::pair<Donem, QList<StokKarSatiri>>;
    icerik = new SatisIcerigi(
        kap, [this] { return QList<Donem>{{donem->ilk(), donem->son()}}; },
        [this] {
            // Takes the dates out of the picker now, so that the answer carries the period it was
            // worked out for.
            return [donem = Donem{donem->ilk(), donem->son()}](const SatisVerisi &veri) {
                return Sonuc(donem, stokKarHesapla(veri));
            };
        },
        [this](const Sonuc &yeni) {
            // Must be set before the rows are given, because listing them leads to ozetle(), which
            // reads it.
            gelen = yeni.first;
            satirlariVer(tablo, yeni.second,
                         {"Bu dönemde satış yok", "Faturalı/irsaliyeli stok çıkışı bulunamadı.", "stok"}, "ürün");
        },
        govde);
    icerik->tabloVer(tablo);
    icerik->donemVer(donem);

    // Focus that is given to the screen goes to the search box, so one can type at once.
    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Stok Kâr Raporu",
                          .altBaslik = "Raporlar › Stok Kâr Raporu",
                          .ikon = "stok",
                          .renk = Renk::rapor},
                         {yenileDugmesi([this] { icerik->yenile(); }),
                          disaAktarDugmeleri(this, kap, [this] { return disaAktar(); }, icerik)}),
        new AracSatiri(kabuk, {donem, ara}),
        esnek(icerik),
    }));
}

void StokKarEkrani::ozetle()
{
    // From here on the rows in view belong to this period. Until then the former list and its
    // period stay together for the export.
    gosterilen = gelen;
    // The sums are over the rows in view, not over the whole answer.
    const auto &satirlar = tablo->gorunenler();
    const Ondalik satis = topla(satirlar, &StokKarSatiri::satis);
    const Ondalik maliyet = topla(satirlar, &StokKarSatiri::maliyet);
    const Ondalik kar = satis - maliyet;
    const bool kompakt = kabuk == KabukTuru::Mobil;
    satisKarti->ver({.baslik = "Satış Tutarı",
                     .deger = Bicim::tutar(satis),
                     .aciklama = "KDV hariç",
                     .renk = Renk::mavi,
                     .ikon = "fatura",
                     .kompakt = kompakt});
    maliyetKarti->ver({.baslik = "Maliyet",
                       .deger = Bicim::tutar(maliyet),
                       .aciklama = "Ortalama alış maliyetiyle",
                       .renk = Renk::turuncu,
                       .ikon = "stok",
                       .kompakt = kompakt});
    // A loss keeps its minus sign and also changes title and colour; 0 is shown as profit.
    karKarti->ver({.baslik = kar.negatif() ? "Zarar" : "Kâr",
                   .deger = Bicim::tutar(kar),
                   .aciklama = Bicim::sayi(satirlar.sayi()) + " ürün",
                   .renk = kar.negatif() ? Renk::kayip : Renk::kazanc,
                   .ikon = "grafik",
                   .kompakt = kompakt});
    // Worked out from the two sums: sales of 1500 at a cost of 1200 leave 300, which is 25 percent
    // of the cost. An average of the rows' percentages would give small products too much weight.
    oranKarti->ver({.baslik = "Kâr Oranı",
                    .deger = yuzdeMetni(yuzde(kar, maliyet)),
                    .aciklama = "Kâr / maliyet",
                    .renk = Renk::kazanc,
                    .ikon = "yuzde",
                    .kompakt = kompakt});
}

RaporIsi StokKarEkrani::disaAktar() const
{
    // Takes the period of the listed rows instead of asking the picker, which may already stand on
    // another one.
    return [donem = gosterilen, satirlar = tablo->gorunenler()] {
        RaporVerisi veri = raporDoldur(
            {.baslik = "Stok Kâr Raporu",
             .altBaslik = donemMetni(donem) + " · satış KDV hariç · maliyet: güncel ortalama alış maliyeti"},
            sutunlar(), satirlar.hepsi());
        // Puts the percentage of the sums into the totals row, by the same formula as the card.
        // Counting from the end works although the quantity takes two columns in the file.
        veri.toplam->last() =
            hucre(yuzde(topla(satirlar, &StokKarSatiri::kar), topla(satirlar, &StokKarSatiri::maliyet)));
        return veri;
    };
}
