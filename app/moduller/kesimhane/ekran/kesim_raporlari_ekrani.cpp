/*
 * Shows six reports on meat stock, waste, yield, cutting, batch profit and sales, one at a time,
 * chosen by chips. One read fills a KesimRaporlari with the data of all six, so switching reports
 * rebuilds the page from veri without reading again, while a new period reads anew. Each report is
 * a Tanim that names its rows, columns, texts and summary cards, and the template sayfaKur turns
 * it into a page. It also sets doldur, the function that puts the current data into the current
 * table, so sayfaKur has to run before doldur is called.
 */
#include "kesim_raporlari_ekrani.h"

#include "kesimhane_rengi.h"
#include "ortak/bilesenler/cip.h"

// One of the reports: its table with what stands above and below it.
template <class T> struct KesimRaporlariEkrani::Tanim {
    using Metin = std::function<QString(const KesimRaporlari &)>;

    // A pointer to the member that holds the rows, not the rows themselves, so one definition
    // works for whichever data veri holds at the time.
    QList<T> KesimRaporlari::*satirlar;
    QList<Sutun<T>> sutunlar;
    int enAzGenislik = 760;
    BosBicimi bos = {};
    QString baslik; // of the file that it leaves in
    // Goes along with the exported table, so it has to be set; the period is the default.
    Metin altBaslik = [](const KesimRaporlari &r) { return donemMetni(r.donem); };
    // Stands below the table; left empty, there is none.
    Metin altBilgi = {};
    // Left empty, the page has no cards. Otherwise it must return the same number of cards for any
    // data, because the cards are created once and then filled by position.
    std::function<QList<Ozet>(const KesimRaporlari &)> ozetler = {};
};

// ---------------------------------------------------------------- columns
static QString kiloMetni(const Ondalik &kg) { return Bicim::tutar(kg, 3); }

// Weights have three decimals throughout the reports. The total is off unless asked for, as
// several weight columns show none.
template <class Alan> static auto kiloSutunu(const QString &baslik, Alan alan, int genislik, bool toplamli = false)
{
    return tutarSutunu(baslik, alan, {.genislik = genislik, .toplamli = toplamli, .ondalik = 3});
}

template <class Alan> static auto toplamSutunu(const QString &baslik, Alan alan, int genislik)
{
    return tutarSutunu(baslik, alan, {.genislik = genislik, .toplamli = true});
}

// A quantity column in which only the text is replaced. std::invoke lets alan be a member pointer
// or a lambda. No total is asked for, since percentages of single rows don't add up.
template <class Alan> static auto yuzdeSutunu(const QString &baslik, Alan alan, int genislik)
{
    auto s = miktarSutunu(baslik, alan, {.genislik = genislik});
    s.metin = [alan](const auto &satir) { return yuzdeMetni(std::invoke(alan, satir)); };
    return s;
}

// A dash where there is no figure.
template <class T> static Sutun<T> yoksaCizgi(Sutun<T> s)
{
    // The old text function is moved into the new one, which then takes its place and calls it.
    // Whoever sets metin afterwards has to keep and call this one, or the dash is lost.
    s.metin = [metin = std::move(s.metin)](const T &satir) {
        const QString yazi = metin(satir);
        return yazi.isEmpty() ? QString("—") : yazi;
    };
    return s;
}

// ---------------------------------------------------------------- the reports
auto KesimRaporlariEkrani::stokRaporu() -> Tanim<EtStoku>
{
    // A stock without an age gives nullopt, and the dash stands in for it.
    auto yas = yoksaCizgi(miktarSutunu(
        "En eski (gün)", [](const EtStoku &s) { return s.yas ? std::optional(Ondalik(*s.yas)) : std::nullopt; },
        {.genislik = 110}));
    // The cell takes its text from the finished metin, so the dash survives here as well.
    yas.hucre = [metin = yas.metin](const EtStoku &s) {
        constexpr int taze = 7;
        // An age of 7 days is still plain, 8 is bold and in the error colour. A missing age
        // compares as less than any number and therefore stays plain.
        return s.yas > taze ? Hucre{metin(s), QFont::Bold, R::hata} : Hucre{metin(s)};
    };
    return {
        .satirlar = &KesimRaporlari::stoklar,
        .sutunlar = {toplamliAdSutunu("Stok", &EtStoku::ad, {.esneklik = 3}),
                     kiloSutunu("Kalan kg", &EtStoku::kg, 130, true),
                     yoksaCizgi(tutarSutunu("kg maliyeti", &EtStoku::kgMaliyeti, {.genislik = 120})),
                     toplamSutunu("Değer (FIFO)", &EtStoku::deger, 140), yas,
                     miktarSutunu("Parti", [](const EtStoku &s) { return Ondalik(s.parti); }, {.genislik = 80})},
        .bos = {"Elde et stoğu yok", {}, "kesimhane"},
        .baslik = "Eldeki Et Stoku",
        .altBaslik = [](const KesimRaporlari &r) { return Bicim::tarih(r.donem.son) + " itibarıyla · FIFO"; },
        .ozetler =
            [](const KesimRaporlari &r) {
                // The cards add up the same rows that the table lists, so they agree with its
                // totals as long as no row is left out of the list.
                return QList<Ozet>{{.baslik = "Eldeki et",
                                    .deger = kiloMetni(topla(r.stoklar, &EtStoku::kg)) + " kg",
                                    .renk = kesimhaneRengi,
                                    .ikon = "kesimhane"},
                                   {.baslik = "Stok değeri (FIFO)",
                                    .deger = Bicim::tutar(topla(r.stoklar, &EtStoku::deger)),
                                    .renk = Renk::mavi,
                                    .ikon = "stok"}};
            },
    };
}

// The table mixes real losses with by-products that remain as stock, and none of its columns has a
// total. The cards give the sums, and for the losses alone.
auto KesimRaporlariEkrani::fireRaporu() -> Tanim<FireSatiri>
{
    auto girdi = kiloSutunu("Girdi kg (taban)", &FireSatiri::girdiKg, 140);
    // A base of zero or less is shown as a dash, not as a weight of 0.
    girdi.metin = [](const FireSatiri &s) { return s.girdiKg.pozitif() ? kiloMetni(s.girdiKg) : "—"; };
    return {
        .satirlar = &KesimRaporlari::fireler,
        .sutunlar = {metinSutunu("Fire / yan çıktı", &FireSatiri::id, {.esneklik = 3}),
                     kiloSutunu("kg", &FireSatiri::kg, 120), girdi, yuzdeSutunu("Oran", &FireSatiri::oran, 90),
                     tutarSutunu("TL karşılığı", &FireSatiri::tutar, {.genislik = 140})},
        .baslik = "Et Entegre Fire Raporu",
        .altBilgi =
            [](const KesimRaporlari &) {
                return QString("Fire maliyet etkisi: fire kg × girdinin kg maliyeti (maliyet kalan çıktılara yüklenir)."
                               " Kemik/yağ stok olarak kalır; oranı izlenir.");
            },
        .ozetler =
            [](const KesimRaporlari &r) {
                // Works on a copy, because the table still needs the by-products. With 12 kg of
                // loss and 30 kg of bones, the card says 12 kg.
                QList<FireSatiri> kayiplar = r.fireler;
                kayiplar.removeIf([](const FireSatiri &s) { return !s.kayip; });
                return QList<Ozet>{{.baslik = "Toplam fire (kayıp)",
                                    .deger = kiloMetni(topla(kayiplar, &FireSatiri::kg)) + " kg",
                                    .renk = Renk::kayip,
                                    .ikon = "kesimhane"},
                                   {.baslik = "Fire maliyet etkisi",
                                    .deger = Bicim::tutar(topla(kayiplar, &FireSatiri::tutar)),
                                    .renk = Renk::turuncu,
                                    .ikon = "grafik"}};
            },
    };
}

// Live weight, carcass weight and yield for each supplier and kind of animal, with the losses of
// slaughter and chilling beside them.
auto KesimRaporlariEkrani::randimanRaporu() -> Tanim<RandimanSatiri>
{
    auto oran = yuzdeSutunu("Randıman", &RandimanSatiri::randiman, 100);
    // The yield of the total row is the ratio of the sums, not the mean of the rows. With 280 of
    // 500 kg (56%) and 60 of 100 kg (60%) it is 340 of 600, about 56.7%, where the mean would say
    // 58% and give the small supplier too much weight.
    oran.toplam = [](const QList<const RandimanSatiri *> &satirlar) {
        Ondalik karkas;
        Ondalik canli;
        for (const RandimanSatiri *s : satirlar) {
            karkas += s->karkasKg;
            canli += s->canliKg;
        }
        return yuzdeMetni(yuzde(karkas, canli));
    };
    return {
        .satirlar = &KesimRaporlari::randimanlar,
        .sutunlar = {toplamliAdSutunu("Tedarikçi", &RandimanSatiri::tedarikci, {.esneklik = 2}),
                     metinSutunu("Hayvan", &RandimanSatiri::hayvan, {.genislik = 120}),
                     miktarSutunu("Kesim", [](const RandimanSatiri &s) { return Ondalik(s.kesim); }, {.genislik = 70}),
                     kiloSutunu("Canlı kg", &RandimanSatiri::canliKg, 120, true),
                     kiloSutunu("Karkas kg", &RandimanSatiri::karkasKg, 120, true), oran,
                     kiloSutunu("Yan ürün kg", &RandimanSatiri::yanUrunKg, 120),
                     yuzdeSutunu("Kesim firesi", &RandimanSatiri::kesimFiresi, 110),
                     yuzdeSutunu("Soğuma firesi", &RandimanSatiri::sogumaFiresi, 120)},
        .enAzGenislik = 1000,
        .bos = {"Bu dönemde kesim yok", {}, "kesimhane"},
        .baslik = "Et Entegre Randıman Raporu",
    };
}

auto KesimRaporlariEkrani::parcalamaRaporu() -> Tanim<ParcaVerimi>
{
    auto sapma = yoksaCizgi(miktarSutunu("Sapma", &ParcaVerimi::sapma, {.genislik = 90}));
    // A plus sign goes before a deviation that isn't negative, zero included; a negative one
    // brings its own minus. The test for a value comes first, so a missing deviation remains a
    // bare dash.
    sapma.metin = [metin = sapma.metin](const ParcaVerimi &s) {
        return (s.sapma && !s.sapma->negatif() ? "+" : "") + metin(s);
    };
    return {
        .satirlar = &KesimRaporlari::parcalar,
        .sutunlar = {toplamliAdSutunu("Parça", &ParcaVerimi::ad, {.esneklik = 3}),
                     kiloSutunu("kg", &ParcaVerimi::kg, 120, true),
                     yuzdeSutunu("Gerçekleşen", &ParcaVerimi::gerceklesen, 110),
                     yuzdeSutunu("Beklenen", &ParcaVerimi::beklenen, 100), sapma,
                     toplamSutunu("Maliyet", &ParcaVerimi::maliyet, 130),
                     yoksaCizgi(tutarSutunu("kg maliyeti", &ParcaVerimi::kgMaliyeti, {.genislik = 110}))},
        .bos = {"Bu dönemde parçalama yok", {}, "kesimhane"},
        .baslik = "Parçalama Verimi",
        .altBaslik =
            [](const KesimRaporlari &r) {
                // This line leaves with the export and so names the period; the note under the
                // table on screen can do without it.
                return donemMetni(r.donem) + " · " + Bicim::sayi(r.parcalamaSayisi) + " parçalama, " +
                       kiloMetni(r.parcalananKg) + " kg girdi";
            },
        .altBilgi =
            [](const KesimRaporlari &r) {
                return Bicim::sayi(r.parcalamaSayisi) + " parçalama · girdi " + kiloMetni(r.parcalananKg) +
                       " kg · beklenen oranlar şablondan";
            },
    };
}

auto KesimRaporlariEkrani::partiRaporu() -> Tanim<PartiKari>
{
    return {
        .satirlar = &KesimRaporlari::partiler,
        .sutunlar = {toplamliAdSutunu("Parti", &PartiKari::no, {.genislik = 120}),
                     tarihSutunu("Tarih", &PartiKari::tarih, {.genislik = 100}),
                     sarili(metinSutunu("Tedarikçi", &PartiKari::tedarikci, {.esneklik = 2})),
                     sarili(metinSutunu("Küpe", &PartiKari::kupeNolar, {.genislik = 110})),
                     toplamSutunu("Maliyet", &PartiKari::maliyet, 120),
                     kiloSutunu("Satılan kg", &PartiKari::satilanKg, 100),
                     toplamSutunu("Satış", &PartiKari::satis, 120), toplamSutunu("Kalan değer", &PartiKari::kalan, 120),
                     renkliTutarSutunu("Kâr", &PartiKari::kar, {.genislik = 120, .toplamli = true}),
                     yuzdeSutunu("Kâr %", &PartiKari::karYuzde, 90)},
        .enAzGenislik = 1100,
        .bos = {"Bu dönemde parti yok", {}, "kesimhane"},
        .baslik = "Parti Kârlılığı",
        .altBaslik =
            [](const KesimRaporlari &r) {
                return donemMetni(r.donem) + " alımları · satış FIFO ile · kalan stok bitiş tarihi itibarıyla";
            },
        .altBilgi =
            [](const KesimRaporlari &) {
                return QString("Satış geliri KDV hariç. Kalan stok, partiden çıkan ve henüz satılmamış etin FIFO"
                               " maliyet değeridir.");
            },
        .ozetler =
            [](const KesimRaporlari &r) {
                // Summed from the profit of the rows and kept, as both the amount and the colour
                // of the last card depend on it. A profit of exactly zero takes the colour of a
                // gain.
                const Ondalik kar = topla(r.partiler, &PartiKari::kar);
                return QList<Ozet>{{.baslik = "Alış + ek maliyet",
                                    .deger = Bicim::tutar(topla(r.partiler, &PartiKari::maliyet)),
                                    .renk = Renk::turuncu,
                                    .ikon = "kesimhane"},
                                   {.baslik = "Satış (FIFO ile partiye)",
                                    .deger = Bicim::tutar(topla(r.partiler, &PartiKari::satis)),
                                    .renk = Renk::mavi,
                                    .ikon = "fatura"},
                                   {.baslik = "Kalan stok değeri",
                                    .deger = Bicim::tutar(topla(r.partiler, &PartiKari::kalan)),
                                    .renk = R::c(0x14B8A6),
                                    .ikon = "stok"},
                                   {.baslik = "Kâr (satış + kalan − maliyet)",
                                    .deger = Bicim::tutar(kar),
                                    .renk = kar.negatif() ? Renk::kayip : Renk::kazanc,
                                    .ikon = "grafik"}};
            },
    };
}

// Weight and amount have totals, the average price has none, since adding up prices would mean
// nothing. A part without an average price shows a dash.
auto KesimRaporlariEkrani::satisRaporu() -> Tanim<ParcaSatisi>
{
    return {
        .satirlar = &KesimRaporlari::satislar,
        .sutunlar = {metinSutunu("Kod", &ParcaSatisi::kod, {.genislik = 110, .sayisal = true}),
                     toplamliAdSutunu("Parça", &ParcaSatisi::ad, {.esneklik = 3}),
                     metinSutunu("Ana et kartı", &ParcaSatisi::anaKart, {.esneklik = 2}),
                     kiloSutunu("Miktar", &ParcaSatisi::kg, 120, true),
                     toplamSutunu("Satış (KDV hariç)", &ParcaSatisi::tutar, 150),
                     yoksaCizgi(tutarSutunu("Ort. fiyat", &ParcaSatisi::ortalamaFiyat, {.genislik = 120}))},
        .bos = {"Bu dönemde parça satışı yok",
                "Tek et stoğuna bağlı kartların fatura ve fiş satışları burada görünür (Partiler › Satış Yöntemi).",
                "kesimhane"},
        .baslik = "Parça Satışları",
        .altBilgi =
            [](const KesimRaporlari &) {
                return QString("Tek et stoğundaki satış faturaları ve fişleri · tutarlar KDV hariç");
            },
    };
}

// ---------------------------------------------------------------- the screen
KesimRaporlariEkrani::KesimRaporlariEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *cipler = new Akis({}, 8, 8);
    auto *grup = new QButtonGroup(this);
    // The order here is the order of the chips. The label is found by the number of the enum
    // value, so raporAdlari has to keep the order of KesimRaporu.
    for (const KesimRaporu r : {KesimRaporu::stok, KesimRaporu::fire, KesimRaporu::randiman, KesimRaporu::parcalama,
                                KesimRaporu::parti, KesimRaporu::satis}) {
        auto *cip = new Cip(raporAdlari[int(r)], {.secili = r == secilen, .renk = kesimhaneRengi});
        grup->addButton(cip);
        cipler->ekle(cip);
        // r is copied into the handler, so each chip keeps its own report after the loop has moved
        // on.
        connect(cip, &QAbstractButton::clicked, this, [=, this] { raporSec(r); });
    }
    // icerik is created further down, so this handler must not run before then. It looks the
    // member up when called, not now.
    donem = new DonemSecici([this](QDate, QDate) { icerik->baskasiniYukle(); });
    kapsam = new Yazi({}, yaziTipi(11.5), R::ikincil);

    yer = sutun({});
    auto *govde = new QWidget;
    govde->setLayout(yer);
    icerik = new RaporIcerigi(
        kap,
        [this] {
            // The outer function reads the widgets, the inner one gets copies of the period and of
            // today's date. A period changed during a read therefore can't mix into it, and the
            // query itself touches no widget.
            return [donem = Donem{donem->ilk(), donem->son()}, bugun = QDate::currentDate()](
                       VtDosyasi &d, const QString &sirketId) { return kesimRaporlari(d, sirketId, donem, bugun); };
        },
        [this](KesimRaporlari yeni) {
            // Stored before anything else, because both sayfaKur and doldur read veri. The page is
            // built only for the first result; later ones go into the table that already stands.
            veri = std::make_shared<const KesimRaporlari>(std::move(yeni));
            if (!doldur)
                sayfaKur();
            doldur();
        },
        govde);
    icerik->donemVer(donem);

    // Focus given to the screen lands on the first chip.
    setFocusProxy(grup->buttons().first());
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Et Entegre Raporları",
                          .altBaslik = "Et Entegre › Raporlar",
                          .ikon = "kesimhane",
                          .renk = kesimhaneRengi},
                         {yenileDugmesi([this] { icerik->yenile(); })}),
        sayfaPayi(kabuk, cipler, 10),
        new AracSatiri(kabuk, {donem, kapsam}),
        esnek(icerik),
    }));
    // With no data yet this sets only the note beside the period; the page follows with the first
    // result.
    raporSec(secilen);
}

// Switches to another report, using the data already read.
void KesimRaporlariEkrani::raporSec(KesimRaporu yeni)
{
    secilen = yeni;
    // The two reports with remaining stock look at the end date of the period, the others at what
    // happened within it.
    kapsam->setText(yeni == KesimRaporu::stok || yeni == KesimRaporu::parti
                        ? "Stok ve kalan değer: bitiş tarihi itibarıyla (FIFO)."
                        : "Dönemdeki işlemler.");
    // Until the first result there is nothing to build from. The choice is already in secilen, so
    // the page built on arrival is the right one.
    if (!veri)
        return;
    // In this order: doldur still points to the table of the previous report until sayfaKur has
    // replaced it.
    sayfaKur();
    doldur();
}

// Picks the definition for secilen. A new report needs a case here, otherwise no page is built and
// doldur goes on filling the table of the report before.
void KesimRaporlariEkrani::sayfaKur()
{
    switch (secilen) {
    case KesimRaporu::stok:
        return sayfaKur(stokRaporu());
    case KesimRaporu::fire:
        return sayfaKur(fireRaporu());
    case KesimRaporu::randiman:
        return sayfaKur(randimanRaporu());
    case KesimRaporu::parcalama:
        return sayfaKur(parcalamaRaporu());
    case KesimRaporu::parti:
        return sayfaKur(partiRaporu());
    case KesimRaporu::satis:
        return sayfaKur(satisRaporu());
    }
}

// Builds the page of one report, without its rows. veri must be set, since the number of cards is
// taken from it. The definition is a temporary of the caller, so the lambdas below take copies of
// it and don't refer to it after the return.
template <class T> void KesimRaporlariEkrani::sayfaKur(const Tanim<T> &tanim)
{
    auto *tablo = new VeriTablosu<T>(kabuk, kayitSutunlari(kabuk, tanim.sutunlar), tanim.enAzGenislik);
    tablo->bosVer(new BosDurum(tanim.bos));
    auto *l = sutun({});
    QList<OzetKarti *> kartlar;
    if (tanim.ozetler) {
        auto *dizi = new OzetDizisi;
        // The summaries are made here only to be counted; the empty cards get their contents once
        // the table has listed its rows.
        for (qsizetype i = tanim.ozetler(*veri).size(); i > 0; --i) {
            kartlar << new OzetKarti({.kompakt = kabuk == KabukTuru::Mobil});
            dizi->ekle(kartlar.last());
        }
        l->addLayout(sayfaPayi(kabuk, dizi));
    }
    l->addWidget(new ListeGovdesi(kabuk, tablo), 1);

    // veri is looked up at each call, so a later result reaches the same table without a new page.
    doldur = [=, this] { tablo->satirlariVer((*veri).*(tanim.satirlar)); };
    // A long list stands a moment later, and what goes with it too.
    connect(tablo, &TabloGorunumu::listelendi, this, [=, this] {
        // Without summaries the loop runs over an empty list. The position i joins each summary to
        // the card made for it above, and compactness is set again because ver replaces the whole
        // content.
        for (qsizetype i = 0; const Ozet &ozet : tanim.ozetler ? tanim.ozetler(*veri) : QList<Ozet>()) {
            Ozet kart = ozet;
            kart.kompakt = kabuk == KabukTuru::Mobil;
            kartlar[i++]->ver(kart);
        }
        if (tanim.altBilgi)
            tablo->altBilgiVer(tanim.altBilgi(*veri));
        // Set anew after each listing, because the subtitle can contain the period and figures of
        // the data just shown.
        tablo->aktarimVer(kap, tanim.baslik, tanim.altBaslik(*veri));
    });
    // Every switch of report makes another table, so icerik has to be told which one is now in
    // use.
    icerik->tabloVer(tablo);
    auto *sayfa = new QWidget;
    sayfa->setLayout(l);
    // The new page takes the place of the old one in yer, so only one report stands there at a
    // time.
    yerineKoy(yer, sayfa);
}
