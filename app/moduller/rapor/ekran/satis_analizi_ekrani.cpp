/*
 * Shows sales grouped by product, customer, group or month, with four summary cards, and exports
 * the rows in view. An answer goes to goster(), which builds a new table if the grouping has
 * changed and then gives it the rows. When the table has listed them, its signal calls ozetle(),
 * which works out the totals and fills the cards. The columns refer to toplamSatis and enCokSatis,
 * so the shares follow these two fields without being built again. gelen describes the latest
 * answer, gosterilen the one whose rows are listed, and the export goes by the latter.
 */
#include "satis_analizi_ekrani.h"

SatisAnaliziEkrani::SatisAnaliziEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    // Shared by the period and the grouping: both ask for another result, and SatisIcerigi finds
    // out whether sales have to be read for it.
    const auto yeniden = [this] { icerik->baskasiniYukle(); };
    donem = new DonemSecici([=](QDate, QDate) { yeniden(); });
    Secenekler<AnalizGrubu> gruplar;
    // The order here is the order of the choices in the box.
    for (const AnalizGrubu g : {AnalizGrubu::urun, AnalizGrubu::musteri, AnalizGrubu::grup, AnalizGrubu::ay})
        gruplar.append({g, analizGrubuAdi(g) + " bazında"});
    grup = new FiltreSecimi<AnalizGrubu>(gruplar, 170);
    connect(grup, &SecimTemeli::degisti, this, yeniden);
    ara = new AramaKutusu("Ara…", 200);

    auto *ozetler = new OzetDizisi;
    // The loop runs over the addresses of the fields, so each card is made, stored in its field
    // and added to the row in one step.
    for (OzetKarti **kart : {&satisKarti, &karKarti, &enCokKarti, &sayiKarti})
        ozetler->ekle(*kart = new OzetKarti({.kompakt = kabuk == KabukTuru::Mobil}));
    // Stays empty until the first answer, because the columns depend on its grouping.
    tabloYeri = sutun({});
    auto *govde = new QWidget;
    govde->setLayout(sutun({sayfaPayi(kabuk, ozetler), esnek(tabloYeri)}));
    icerik = new SatisIcerigi(
        kap, [this] { return QList<Donem>{{donem->ilk(), donem->son()}}; },
        [this] {
            // Period and grouping are copied from the widgets when the job is made, so the answer
            // says what it was worked out for even if the choice changes meanwhile.
            return [donem = Donem{donem->ilk(), donem->son()}, grup = grup->deger()](const SatisVerisi &veri) {
                Analiz a{donem, grup, analizTopla(veri, grup)};
                // Months go in the order of their ids, the others from the highest sales down. The
                // stable sort leaves rows with equal sales in the order that analizTopla gave
                // them.
                if (grup == AnalizGrubu::ay)
                    std::ranges::sort(a.satirlar, std::less(), &AnalizSatiri::id);
                else
                    std::ranges::stable_sort(a.satirlar, std::greater(), &AnalizSatiri::satis);
                return a;
            };
        },
        [this](const Analiz &yeni) { goster(yeni); }, govde);
    icerik->donemVer(donem);

    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Satış Analizi",
                          .altBaslik = "Raporlar › Gelişmiş › Satış Analizi",
                          .ikon = "grafik",
                          .renk = Renk::gelismisRapor},
                         {yenileDugmesi([this] { icerik->yenile(); }),
                          disaAktarDugmeleri(this, kap, [this] { return disaAktar(); }, icerik)}),
        new AracSatiri(kabuk, {donem, grup, ara}),
        esnek(icerik),
    }));
}

void SatisAnaliziEkrani::goster(const Analiz &yeni)
{
    // Has to be compared before gelen is overwritten on the next line. Another period with the
    // same grouping keeps the table and its columns.
    const bool baskaSutunlar = !gelen || gelen->grup != yeni.grup;
    // Set before tabloKur(), which reads the grouping from it, and before the rows are given,
    // since ozetle() copies it once they are listed. The rows are left out because the table holds
    // them.
    gelen = Analiz{yeni.donem, yeni.grup, {}};
    if (baskaSutunlar)
        tabloKur();
    satirlariVer(tablo, yeni.satirlar, {"Bu dönemde satış yok", "Faturalı/irsaliyeli satış bulunamadı.", "grafik"});
}

// Shares are of `toplam`, and the largest one, `enCok`, fills its cell with its bar.
static QList<Sutun<AnalizSatiri>> analizSutunlari(AnalizGrubu g, const Ondalik &toplam, const double &enCok)
{
    // The code has to stay the first column, as tabloKur() takes the first one away for groupings
    // without codes.
    QList<Sutun<AnalizSatiri>> sutunlar{metinSutunu("Kod", &AnalizSatiri::kod, {.genislik = 100, .sayisal = true}),
                                        toplamliAdSutunu(analizGrubuAdi(g), &AnalizSatiri::ad, {.esneklik = 3})};
    // Sorts months by the same id as the job does, not by their names.
    if (g == AnalizGrubu::ay)
        sutunlar.last().siralama = [](const AnalizSatiri &s) -> SiraAnahtari { return s.id; };
    // Quantities are shown for products alone, where a row has one unit to put after the number.
    if (g == AnalizGrubu::urun) {
        auto miktar = miktarSutunu("Miktar", &AnalizSatiri::miktar, {.genislik = 110});
        miktar.metin = [](const AnalizSatiri &s) { return Bicim::miktar(s.miktar) + ' ' + s.birim; };
        sutunlar << miktar;
    }
    const SutunBicimi tutar{.genislik = 130, .toplamli = true};
    // Holds a reference to the total, not its value, so each call counts with the present one. The
    // total must therefore live as long as the columns do.
    const auto payi = [&toplam](const AnalizSatiri &s) { return yuzde(s.satis, toplam); };
    // The value of this column is the sales amount, and just its text is a percentage. The file
    // gets the percentage itself through aktarSutunlari.
    auto pay = miktarSutunu("Pay %", &AnalizSatiri::satis, {.genislik = 85});
    pay.aktarSutunlari = {miktarSutunu("Satıştaki Pay %", payi)};
    pay.metin = [payi](const AnalizSatiri &s) { return yuzdeMetni(payi(s)); };
    // The text is the share of the total, the bar is measured against the largest row. With sales
    // of 250, a total of 1000 and a largest row of 500 the cell reads 25 percent and its bar is
    // half full. Negative sales give an empty bar, and so does a largest value of 0 or less, which
    // also avoids dividing by zero.
    pay.hucre = [&enCok, metin = pay.metin](const AnalizSatiri &s) {
        return Hucre{.metin = metin(s), .cubuk = enCok > 0 ? std::max(0., s.satis.yaklasik() / enCok) : 0};
    };
    // The order at the end matters: disaAktar() finds the profit percentage as the last column but
    // one.
    return sutunlar << tutarSutunu("Satış", &AnalizSatiri::satis, tutar)
                    << tutarSutunu("Maliyet", &AnalizSatiri::maliyet, tutar)
                    << renkliTutarSutunu("Kâr", &AnalizSatiri::kar, tutar)
                    << oranSutunu("Kâr %", &AnalizSatiri::karYuzde, {.genislik = 85}) << pay;
}

void SatisAnaliziEkrani::tabloKur()
{
    const AnalizGrubu g = gelen->grup;
    // The two fields are passed by reference and stay bound to the columns, so ozetle() can change
    // them later.
    auto sutunlar = analizSutunlari(g, toplamSatis, enCokSatis);
    if (g == AnalizGrubu::grup || g == AnalizGrubu::ay) // they have no code
        sutunlar.removeFirst();
    tablo = new VeriTablosu<AnalizSatiri>(kabuk, kayitSutunlari(kabuk, sutunlar), 980);
    tablo->altBilgiVer(
        "Satış KDV hariç · maliyet: güncel ortalama alış maliyeti × miktar · hizmet satırları dahil değil");
    tablo->aramaMetniVer([](const AnalizSatiri &s) { return s.kod + ' ' + s.ad; });
    // The search box outlives the tables, so each new table has to be connected to it again, as to
    // ozetle() and icerik below.
    tablo->aramaKutusuVer(ara);
    connect(tablo, &TabloGorunumu::listelendi, this, &SatisAnaliziEkrani::ozetle);
    icerik->tabloVer(tablo);
    yerineKoy(tabloYeri, new ListeGovdesi(kabuk, tablo));
}

// Runs whenever the table reports that it has listed its rows. Everything here is counted from the
// rows in view, so the cards agree with the list below them.
void SatisAnaliziEkrani::ozetle()
{
    gosterilen = gelen;
    const auto &satirlar = tablo->gorunenler();
    toplamSatis = topla(satirlar, &AnalizSatiri::satis);
    const Ondalik maliyet = topla(satirlar, &AnalizSatiri::maliyet);
    const Ondalik kar = toplamSatis - maliyet;
    const AnalizSatiri *enCok = nullptr;
    // Finds the row with the highest sales in any sort order. The first row is taken as it is, so
    // a list with negative sales alone still has a largest one, and of equal rows the first wins.
    // With no rows the pointer stays null.
    for (int i = 0; i < satirlar.sayi(); ++i)
        if (!enCok || satirlar[i].satis > enCok->satis)
            enCok = &satirlar[i];
    enCokSatis = enCok ? enCok->satis.yaklasik() : 0;

    const bool kompakt = kabuk == KabukTuru::Mobil;
    satisKarti->ver({.baslik = "Satış",
                     .deger = Bicim::tutar(toplamSatis),
                     .aciklama = "KDV hariç",
                     .renk = Renk::mavi,
                     .ikon = "fatura",
                     .kompakt = kompakt});
    // The rate is the profit over the cost, not over the sales: sales of 1200 at a cost of 1000
    // give 200, or 20 percent. A result of 0 counts as profit.
    karKarti->ver({.baslik = kar.negatif() ? "Zarar" : "Kâr",
                   .deger = Bicim::tutar(kar),
                   .aciklama = "Kâr oranı " + yuzdeMetni(yuzde(kar, maliyet)),
                   .renk = kar.negatif() ? Renk::kayip : Renk::kazanc,
                   .ikon = "grafik",
                   .kompakt = kompakt});
    // A month is no article or customer that sells, so for months, as for an empty list, the card
    // shows a dash and no note.
    const bool adli = enCok && gosterilen->grup != AnalizGrubu::ay;
    enCokKarti->ver({.baslik = "En çok satan",
                     .deger = adli ? enCok->ad : "—",
                     .aciklama = adli ? Bicim::tutar(enCok->satis) + " · satışın " +
                                            yuzdeMetni(yuzde(enCok->satis, toplamSatis))
                                      : QString(),
                     .renk = Renk::sari,
                     .ikon = "yildiz",
                     .kompakt = kompakt,
                     .yazili = true});
    sayiKarti->ver({.baslik = "Kayıt",
                    .deger = Bicim::sayi(satirlar.sayi()),
                    .aciklama = analizGrubuAdi(gosterilen->grup) + " sayısı",
                    .renk = Renk::mor,
                    .ikon = "liste",
                    .kompakt = kompakt});
    tablo->update(); // the shares are of another total
}

RaporIsi SatisAnaliziEkrani::disaAktar() const
{
    // Until a first list has been shown there may be no table either, so this has to come before
    // tablo is used below.
    if (!gosterilen)
        return {};
    // The rows and what they are grouped by are copied, so the job needs nothing from the screen.
    return [donem = gosterilen->donem, grup = gosterilen->grup, satirlar = tablo->gorunenler()] {
        const Ondalik satis = topla(satirlar, &AnalizSatiri::satis);
        // The columns refer to the local total, which lives until the report is filled; the
        // largest value is 0, as no bars are wanted. Afterwards the profit percentage in the
        // totals row is set from the sums, since percentages can't be added: profits of 50 on 100
        // and 90 on 900 make 140 on 1000, which is 14 percent, not 60.
        RaporVerisi veri = raporDoldur(
            {.baslik = "Satış Analizi — " + analizGrubuAdi(grup) + " bazında",
             .altBaslik = donemMetni(donem) + " · satış KDV hariç · maliyet: güncel ortalama alış maliyeti"},
            analizSutunlari(grup, satis, 0), satirlar.hepsi());
        (*veri.toplam)[veri.toplam->size() - 2] =
            hucre(yuzde(topla(satirlar, &AnalizSatiri::kar), topla(satirlar, &AnalizSatiri::maliyet)));
        return veri;
    };
}
