/*
 * Builds the card on which a document's lines are listed, edited, added and removed, working
 * directly on the shared draft. Each row is made from the draft by index, its boxes write every
 * keystroke back to that index, and degisti then tells the rest of the page. Lines come from the
 * pickers, as free text, or from scans, which wait in a queue that one coroutine empties in order,
 * along with price changes after a change of customer. Because rows know their line only by its
 * number, whatever adds or removes lines must tell the list from which row on to rebuild. A new
 * layout or scenario goes through yenile, which builds the headings and the list afresh.
 */
#include "satir_karti.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/fatura/fatura_denetimi.h"
#include "moduller/fatura/fatura_turleri.h"
#include "moduller/fatura/yeni_satir.h"
#include "moduller/stok/ekran/hizmet/hizmet_sec.h"
#include "moduller/stok/ekran/stok_sec.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/kalem_listesi.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/sirket.h"
#include "temel/bicim.h"

static constexpr int enCokSatir = 12; // in view; more of them scroll, so that a hundred open as fast as these

namespace {
// What lies below the kuruş stands there only when there is any: 1.000 pieces at 0,0125 are not 1.000 at 0,01.
class FiyatKutusu : public TutarKutusu {
public:
    explicit FiyatKutusu(const Ondalik &fiyat) : TutarKutusu("Birim Fiyat", {.deger = fiyat, .fiyat = true})
    {
        // While the base class is being constructed, a virtual call cannot reach the gorunum
        // below, so the text is set again here, when the override is in force.
        goster();
    }

protected:
    // 12,50 equals itself at two places and is shown with two; 0,0125 doesn't, and is shown with
    // four.
    QString gorunum(const Ondalik &fiyat) const override { return Bicim::tutar(fiyat, fiyat == fiyat.y(2) ? 2 : 4); }
};
} // namespace

// ---------------------------------------------------------------- codes of the tax office
struct TevkifatKodu {
    const char *kod;
    int oran; // of the VAT, in percent
    const char *ad;
};
// The order counts: kodHucresi finds the tooltip of an entry by its position. The rates have to be
// multiples of ten, since the label divides them by ten without a remainder.
static constexpr TevkifatKodu tevkifatlar[] = {
    {"601", 40, "Yapım işleri ile mühendislik-mimarlık hizmetleri"},
    {"602", 90, "Etüt, plan-proje, danışmanlık hizmetleri"},
    {"603", 70, "Makine, teçhizat, demirbaş tadil/bakım/onarım"},
    {"604", 50, "Yemek servis hizmeti"},
    {"605", 50, "Organizasyon hizmeti"},
    {"606", 90, "İşgücü temin hizmetleri"},
    {"607", 90, "Özel güvenlik hizmeti"},
    {"608", 90, "Yapı denetim hizmetleri"},
    {"609", 70, "Fason tekstil ve konfeksiyon işleri"},
    {"610", 90, "Turistik mağazalara müşteri bulma/götürme"},
    {"611", 90, "Spor kulüplerinin yayın, reklam ve isim hakkı"},
    {"612", 90, "Temizlik hizmeti"},
    {"613", 90, "Çevre ve bahçe bakım hizmetleri"},
    {"614", 50, "Servis taşımacılığı"},
    {"615", 70, "Her türlü baskı ve basım hizmetleri"},
    {"624", 20, "Yük taşımacılığı hizmeti"},
    {"625", 30, "Ticari reklam hizmetleri"},
    {"627", 50, "Demir-çelik ürünlerinin teslimi"},
};

static Secenekler<QString> tevkifatSecenekleri()
{
    // The empty choice takes index 0, so entry n of the table stands at n + 1. Code 601 with 40
    // percent reads "601 4/10".
    Secenekler<QString> s{secimsiz};
    for (const auto &[kod, oran, ad] : tevkifatlar)
        s.append({kod, QString("%1 %2/10").arg(kod).arg(oran / 10)});
    return s;
}

static Secenekler<QString> istisnaSecenekleri()
{
    return {secimsiz,
            {"301", "301 Mal ihracatı (11/1-a)"},
            {"302", "302 Hizmet ihracatı (11/1-a)"},
            {"308", "308 Diplomatik istisna"},
            {"350", "350 Diğer istisnalar"},
            {"701", "701 İhraç kaydıyla teslim (11/1-c)"}};
}

static Secenekler<int> kdvSecenekleri(const FaturaTaslagi &t, int simdiki) // the line's own stays on offer
{
    if (t.mustahsil())
        return {{0, "%0"}};
    Secenekler<int> s{{0, "%0"}, {1, "%1"}, {10, "%10"}, {20, "%20"}};
    // A line with a rate outside the four, say 18, gets "%18" as a fifth entry; without it the box
    // would have nothing to select for that line.
    if (std::ranges::none_of(s, [&](const auto &oran) { return oran.first == simdiki; }))
        s.append({simdiki, '%' + QString::number(simdiki)});
    return s;
}

// ---------------------------------------------------------------- the card
SatirKarti::SatirKarti(Kap &kap, KabukTuru kabuk, FaturaTaslagi &taslak, bool kilitli)
    : kap(kap)
    , mobil(kabuk == KabukTuru::Mobil)
    , t(taslak)
    , masraf(masrafTuru(taslak.tur))
    , kilitli(kilitli)
    , enCokGorunen(enCokSatir)
{
    // The order matters: yenile fills tablo and writes the title of kart, so both must exist
    // before it runs.
    tablo = sutun({});
    auto *govde = sutun({pay(tablo, 1, 0, 1, 0), bosluk(10)});
    // A locked card gets no tools, so barkod and hizmetDugmesi stay null there, and code that uses
    // them has to check for that or for kilitli first.
    if (!kilitli)
        govde->insertWidget(0, araclar());
    kart = new Kart({.baslik = "Satırlar", .icBosluk = 0}, govde);
    setLayout(sutun({kart}));
    yenile();
}

void SatirKarti::showEvent(QShowEvent *e)
{
    // Spontaneous events come from the window system, as when a minimised window returns; only
    // being shown by the program itself leads to another reading.
    QWidget::showEvent(e);
    if (!e->spontaneous()) // goods may have come or gone on another screen
        (void)eldekileriOku();
}

QWidget *SatirKarti::araclar()
{
    auto *stok = new AracDugmesi("Stok Ekle", "stok", DugmeTuru::cerceveli, "F3");
    auto *hizmet = new AracDugmesi("Hizmet Ekle", "belge", DugmeTuru::cerceveli, "F4");
    auto *serbest = new AracDugmesi("Serbest Satır", "arti");
    barkod = new AramaKutusu("Barkod okut + Enter", 240, "barkod");
    connect(stok, &QAbstractButton::clicked, this, [this] { (void)stokSectir(); });
    connect(hizmet, &QAbstractButton::clicked, this, [this] { (void)hizmetSectir(); });
    connect(serbest, &QAbstractButton::clicked, this, [this] {
        ekle(FaturaSatiri("manuel", {}));
        liste->odaklan(int(t.satirlar.size()) - 1);
    });
    connect(barkod, &QLineEdit::returnPressed, this, &SatirKarti::yazilaniOkut);
    auto *w = new QWidget;
    w->setLayout(pay(new Akis({stok, hizmet, serbest, barkod.get()}, 8, 8), 12));
    hizmetDugmesi = hizmet;
    // For an expense invoice these two are hidden but still exist, so barkod can be read there
    // without a check of its own.
    stok->setHidden(masraf);
    barkod->setHidden(masraf);
    return w;
}

KalemSutunlari SatirKarti::sutunlar() const
{
    // These columns and the cells in satirKur are matched by position: eight, then the code where
    // the scenario isn't SATIS, then three more. Whoever changes one has to change the other.
    KalemSutunlari s{{.baslik = "#", .genislik = 32, .ustte = true},
                     {.baslik = "Ürün / Hizmet", .ustte = true},
                     {"Miktar", 86, KalemSutunu::sayi},
                     {"Birim", 66, KalemSutunu::metin, dar},
                     {t.dovizli() ? "Fiyat (" + t.dovizKod + ')' : "Birim Fiyat", 112, KalemSutunu::sayi},
                     {"KDV", 68},
                     {"Fiyat", 74},
                     {"İsk. %", 62, KalemSutunu::sayi}};
    if (t.senaryo != "SATIS")
        s << KalemSutunu{t.senaryo == "TEVKIFAT" ? "Tevkifat" : "İstisna", 112, KalemSutunu::metin, dar};
    return s << KalemSutunu{"Tutar", 104, KalemSutunu::sonuc, dar} << KalemSutunu{"Toplam", 104, KalemSutunu::sonuc}
             << KalemSutunu{.baslik = {}, .genislik = 28, .ustte = true};
}

int SatirKarti::satirBoyu() const
{
    if (mobil)
        return t.senaryo == "SATIS" ? 140 : 182; // with a row for the code
    return katli ? katliSatirBoyu : 46;
}

// The code column is why the limit is 118 pixels higher outside SATIS. An unfolded card is never
// this narrow in effect, because katli has to be set first.
bool SatirKarti::cokDar() const { return katli && width() < (t.senaryo == "SATIS" ? 786 : 904); }

void SatirKarti::yenile()
{
    // Has to come before the rebuild, since the columns and the cells read dar while they are
    // made.
    dar = cokDar();
    // The focus is noted before the old list is deleted and given back at the end, so that a
    // change of width or scenario doesn't throw the user out of a box.
    const KalemListesi::Yer odak = liste ? liste->odak() : KalemListesi::Yer();
    delete ustSatir;
    delete liste;
    ustSatir = mobil ? cizgi(R::inceAyirac) : new KalemBasligi(sutunlar(), katli);
    liste = new KalemListesi({.satirBoyu = satirBoyu(),
                              .bosMetni = "Henüz satır yok. Stok/hizmet ekleyin veya barkod okutun.",
                              .gorunen = 1,
                              .kaldir = [this](int i) { kaldir(i); }},
                             [this](int i) { return mobil ? telefonSatiri(i) : satirKur(i); });
    tablo->addWidget(ustSatir);
    tablo->addWidget(liste);
    satirSayisiDegisti(0);
    liste->odakla(odak);
}

void SatirKarti::resizeEvent(QResizeEvent *e)
{
    QWidget::resizeEvent(e);
    if (mobil)
        return;
    // katli is updated here at once, dar only in yenile. Shrinking from 1100 to 1000 folds the
    // rows; going on to 780 in SATIS leaves katli as it is, but cokDar now differs from dar, and
    // that also rebuilds.
    const bool katliydi = std::exchange(katli, width() < 1040);
    if (katli == katliydi && dar == cokDar())
        return;
    QMetaObject::invokeMethod(this, &SatirKarti::yenile, Qt::QueuedConnection); // not while it is laid out
}

void SatirKarti::satirSayisiDegisti(int ilkDegisen)
{
    // ilkDegisen is the first row that no longer shows its line: the new one after adding, the
    // removed one's place after removing, as all below it have moved up and their handlers hold
    // the old numbers.
    const int sayi = int(t.satirlar.size());
    kart->baslikVer(QString("Satırlar (%1)").arg(sayi));
    boyVer();
    liste->satirSayisiVer(sayi, ilkDegisen);
}

void SatirKarti::boyVer()
{
    const int sayi = int(t.satirlar.size());
    // An empty list keeps the height of one row. With 46 pixels a row and a limit of 12, 3 lines
    // take 138 pixels and 20 lines take 552 and scroll.
    liste->setFixedHeight(std::clamp(sayi, 1, enCokGorunen) * satirBoyu());
    const int cubuk = sayi > enCokGorunen ? liste->verticalScrollBar()->sizeHint().width() : 0;
    ustSatir->setContentsMargins(0, 0, cubuk, 0); // the headings stand above their columns
}

// Whoever scans sees the field for it and the newest line at once.
void SatirKarti::sigdir(int boy)
{
    if (mobil) // there a list that scrolls within the page is in the way of the thumb
        return;
    constexpr int cevresi = 152; // its title, buttons and headings
    // With 600 pixels and rows of 46, (600 - 152) / 46 gives 9 rows. 300 pixels would give 3 and
    // are raised to 4; 1000 would give 18 and are cut to 12.
    enCokGorunen = std::clamp((boy - cevresi) / satirBoyu(), 4, enCokSatir);
    boyVer();
}

void SatirKarti::ekle(const FaturaSatiri &satir)
{
    t.satirlar << satir;
    // Runs before the list hears of the line, so that the row is built from the draft as this
    // leaves it.
    t.turuneUydur();
    const int yer = int(t.satirlar.size()) - 1;
    satirSayisiDegisti(yer);
    liste->goster(yer);
    emit degisti();
    fiyatsizsaSoyle(yer);
    // Only a warning: the line has been added all the same. yer counts from zero, so it first
    // appears with one line more than enCokBelgeSatiri.
    if (yer >= enCokBelgeSatiri) // before the rest of a long invoice has been typed
        bildir(this, "Faturada en çok 100 satır olabilir. Bunu kaydedin, kalanını yeni bir faturaya girin.",
               RozetTuru::uyari);
}

void SatirKarti::fiyatsizsaSoyle(int yer) // beside others it would go out for nothing
{
    const FaturaSatiri &s = t.satirlar[yer];
    // Free lines are left out, as they start empty and are priced by hand. Purchases are left out
    // too.
    if (satisYonu(t.tur) && s.tip != "manuel" && s.fiyat.sifir())
        bildir(this, QString("%1 fiyatsız eklendi. Fiyatını %2. satıra girin.").arg(s.ad).arg(yer + 1),
               RozetTuru::uyari);
}

void SatirKarti::kaldir(int i)
{
    if (kilitli)
        return;
    t.satirlar.removeAt(i);
    satirSayisiDegisti(i);
    // The barcode field is hidden for an expense invoice and cannot take the focus, so the service
    // button gets it. Both exist here because a locked card has returned above.
    if (t.satirlar.isEmpty()) // to where the next one comes from
        (masraf ? hizmetDugmesi : barkod.get())->setFocus();
    emit degisti();
}

// ---------------------------------------------------------------- one line
QWidget *SatirKarti::adHucresi(int i, bool tekSatir)
{
    const FaturaSatiri &s = t.satirlar[i];
    auto *w = new QWidget;
    auto *ikon = new VIkon(s.tip == "stok" ? "stok" : s.tip == "hizmet" ? "belge" : "duzenle", R::ipucu, 16);
    if (s.tip == "manuel") {
        auto *ad = metinKutusu("Ürün / hizmet adı", {.deger = s.ad, .yerTutucu = "Ürün / hizmet adı", .uzunluk = 250});
        ad->setFont(yaziTipi(13, QFont::DemiBold));
        // The line is looked up by its index at every keystroke. A reference kept in the handler
        // would dangle as soon as the list of lines grows and moves its storage.
        connect(ad, &QLineEdit::textEdited, this, [this, i](const QString &metin) {
            t.satirlar[i].ad = metin;
            emit degisti();
        });
        w->setLayout(satir({ikon, esnek(ad)}));
        return w;
    }
    auto *ad = new Yazi(s.ad, yaziTipi(13, QFont::DemiBold), R::metin, true);
    auto *alt = new Yazi({}, yaziTipi(11.5), R::ikincil, true);
    // Holds copies of what it needs from the line, because it runs again whenever stock has been
    // read, long after `s` is gone.
    const auto bilgiVer = [this, alt, kod = s.kod, hizmet = s.tip == "hizmet", stokId = s.stokId] {
        QStringList bilgi{kod};
        if (hizmet)
            bilgi << "Hizmet";
        else if (eldekiler.contains(stokId))
            bilgi << "Stok: " + Bicim::miktar(eldekiler[stokId]);
        // A line without a code would otherwise begin with a separator.
        bilgi.removeAll("");
        alt->setText(bilgi.join(" · "));
    };
    bilgiVer();
    // The label is the context of the connection, so the connection ends with it when the row is
    // rebuilt.
    connect(this, &SatirKarti::eldekilerOkundu, alt, bilgiVer); // a new line would lose what is being typed
    w->setLayout(satir(
        {ikon, bosluk(10), esnek(tekSatir ? satir({ad, alt, esnek()}, 10) : sutun({esnek(), ad, alt, esnek()}, 1))}));
    return w;
}

QWidget *SatirKarti::birimHucresi(int i)
{
    const FaturaSatiri &s = t.satirlar[i];
    // Only a free line has a unit to type; that of goods and services is shown as it is.
    if (s.tip != "manuel")
        return hucreYazisi(s.birim);
    auto *birim = metinKutusu("Birim", {.deger = s.birim, .yerTutucu = "Birim", .uzunluk = 20});
    connect(birim, &QLineEdit::textEdited, this, [this, i](const QString &metin) {
        t.satirlar[i].birim = metin;
        emit degisti();
    });
    return birim;
}

QWidget *SatirKarti::kodHucresi(int i)
{
    const FaturaSatiri &s = t.satirlar[i];
    const bool tevkifat = t.senaryo == "TEVKIFAT";
    auto *secim = tevkifat ? new HucreSecimi<QString>(tevkifatSecenekleri(), s.tevkifatKodu)
                           : new HucreSecimi<QString>(istisnaSecenekleri(), s.istisnaKodu);
    // The shift by one skips the empty choice at index 0.
    if (tevkifat) // the list has room for the numbers alone
        for (int no = 0; no < int(std::size(tevkifatlar)); ++no)
            secim->setItemData(no + 1, QString(tevkifatlar[no].ad), Qt::ToolTipRole);
    if (dar) // without a heading
        secim->setItemText(0, tevkifat ? "Tevkifat" : "İstisna");
    // Shows the empty choice but leaves the code in the draft alone: sayiKutulari connects the box
    // only after this, so nothing is written until the user chooses.
    if (!secim->secili()) // a code that this list doesn't have
        secim->setCurrentIndex(0);
    secim->setAccessibleName(tevkifat ? "Tevkifat" : "İstisna");
    return secim;
}

QWidget *SatirKarti::silHucresi(int i)
{
    auto *sil = qobject_cast<QAbstractButton *>(satirSil());
    connect(sil, &QAbstractButton::clicked, this, [this, i] { kaldir(i); });
    return sil;
}

// Both layouts, the table row and the phone's form, arrange this same set of boxes, so that the
// handlers are written once.
struct SatirKarti::SayiKutulari {
    TutarKutusu *miktar;
    TutarKutusu *fiyat;
    TutarKutusu *iskonto;
    SecimKutusu<int> *kdv;
    SecimKutusu<bool> *dahil;
    SecimKutusu<QString> *kod; // none where the scenario needs none
};

// Every key counts at once: `goster` shows the line's amounts, and those of the document follow.
SatirKarti::SayiKutulari SatirKarti::sayiKutulari(int i, const std::function<void()> &goster)
{
    const FaturaSatiri &s = t.satirlar[i];
    const SayiKutulari k{
        .miktar = new MiktarKutusu("Miktar", s.miktar, s.birim),
        .fiyat = new FiyatKutusu(s.fiyat),
        .iskonto = new MiktarKutusu("İsk %", s.iskonto),
        .kdv = new HucreSecimi<int>(kdvSecenekleri(t, s.kdv), s.kdv),
        .dahil = new HucreSecimi<bool>({{false, "Hariç"}, {true, "Dahil"}}, s.kdvDahil),
        .kod = t.senaryo == "SATIS" ? nullptr : static_cast<HucreSecimi<QString> *>(kodHucresi(i)),
    };
    if (!mobil)
        k.iskonto->setPlaceholderText({}); // its column says so
    k.kdv->setAccessibleName("KDV");
    k.dahil->setAccessibleName("Fiyat");

    // The row's own amounts are refreshed first, then the page is told. Each handler must have
    // written to the draft before it calls this.
    const auto sonra = [this, goster] {
        goster();
        emit degisti();
    };
    const auto sayi = [&](TutarKutusu *kutu, Ondalik SatirGirdisi::*alan) {
        // `alan` says which number of the line this box edits. An empty or unreadable box counts
        // as zero, so the amounts never keep a value that is no longer on the screen.
        connect(kutu, &QLineEdit::textEdited, this, [=, this] {
            t.satirlar[i].*alan = kutu->deger().value_or(Ondalik());
            sonra();
        });
    };
    sayi(k.miktar, &SatirGirdisi::miktar);
    sayi(k.fiyat, &SatirGirdisi::fiyat);
    sayi(k.iskonto, &SatirGirdisi::iskonto);
    connect(k.kdv, &SecimTemeli::degisti, this, [=, this] {
        t.satirlar[i].kdv = k.kdv->deger();
        sonra();
    });
    connect(k.dahil, &SecimTemeli::degisti, this, [=, this] {
        t.satirlar[i].kdvDahil = k.dahil->deger();
        sonra();
    });
    if (k.kod)
        connect(k.kod, &SecimTemeli::degisti, this, [=, this] {
            FaturaSatiri &satir = t.satirlar[i];
            if (t.senaryo == "TEVKIFAT") {
                satir.tevkifatKodu = k.kod->deger();
                // The rate is never typed; it follows from the code. Choosing 601 sets 40, and the
                // empty choice or a code outside the table sets 0.
                const auto kod =
                    std::ranges::find_if(tevkifatlar, [&](auto &x) { return satir.tevkifatKodu == x.kod; });
                satir.tevkifatOrani = kod == std::end(tevkifatlar) ? 0 : kod->oran;
            } else {
                satir.istisnaKodu = k.kod->deger();
            }
            sonra();
        });
    return k;
}

QLayout *SatirKarti::satirKur(int i)
{
    auto *tutar = hucreYazisi({}, true, QFont::Normal, R::etiket);
    if (dar)
        tutar->hide();
    auto *toplam = hucreYazisi({}, true, QFont::Bold);
    const auto goster = [=, this] {
        const SatirHesabi h = t.hesap(t.satirlar[i]);
        // In a document with foreign currency the line is shown in that currency; where there is
        // no such result, the one in lira is used.
        const SatirSonucu belgeParasinda = h.doviz.value_or(h.tl);
        tutar->setText(Bicim::tutar(belgeParasinda.matrah));
        toplam->setText(Bicim::tutar(belgeParasinda.toplam));
    };
    goster();
    const SayiKutulari k = sayiKutulari(i, goster);
    QWidget *ad = adHucresi(i, katli);
    ad->setContentsMargins(10, 0, 0, 0); // below its heading
    // Same order as in sutunlar, with the code cell under the same condition.
    QWidgetList hucreler{hucreYazisi(QString::number(i + 1), false, QFont::Normal, R::ipucu),
                         ad,
                         k.miktar,
                         birimHucresi(i),
                         k.fiyat,
                         k.kdv,
                         k.dahil,
                         k.iskonto};
    if (k.kod)
        hucreler << k.kod;
    hucreler << tutar << toplam << silHucresi(i);
    auto *satirimiz = new KalemSatiri(sutunlar(), hucreler, katli);
    satirimiz->setEnabled(!kilitli);
    return satir({esnek(satirimiz)});
}

// On the phone a line is a small form: what, how much, at which price.
QLayout *SatirKarti::telefonSatiri(int i)
{
    auto *toplam = new Yazi({}, rakamTipi(14, QFont::Bold));
    const auto goster = [=, this] { toplam->setText(Bicim::tutar(t.hesap(t.satirlar[i]).tl.toplam) + " ₺"); };
    goster();
    const SayiKutulari k = sayiKutulari(i, goster);
    const auto genis = [](QWidget *w, int genislik) {
        w->setFixedWidth(genislik);
        return w;
    };
    auto *l = sutun({satir({new Yazi(QString::number(i + 1) + ". ", rakamTipi(12), R::ipucu), bosluk(4),
                            esnek(adHucresi(i, false)), silHucresi(i)}),
                     esnek(), satir({esnek(k.miktar), genis(birimHucresi(i), 64), esnek(k.fiyat)}, 8),
                     satir({genis(k.kdv, 68), genis(k.dahil, 72), genis(k.iskonto, 64), esnek(), toplam}, 8)},
                    6);
    // This additional row is what satirBoyu allows for with 182 instead of 140.
    if (k.kod) {
        auto *etiket = new Yazi(k.kod->accessibleName(), yaziTipi(12.5), R::ikincil);
        l->addLayout(satir({genis(etiket, 148), esnek(k.kod)}, 8));
    }
    auto *w = new QWidget;
    w->setLayout(pay(l, 1, 8, 1, 10));
    w->setEnabled(!kilitli);
    return satir({esnek(w)});
}

// ---------------------------------------------------------------- adding
Gorev<> SatirKarti::stokSectir()
{
    // The button isn't the only way in, since the method is public, so hiding the button or
    // leaving it out is not enough.
    if (masraf || kilitli)
        co_return;
    if (const auto stok = co_await stokSec(this, kap)) {
        emit degisti(); // from now on the page stays
        co_await stokEkle(*stok, true);
    }
}

Gorev<> SatirKarti::hizmetSectir()
{
    if (kilitli)
        co_return;
    if (const auto hizmet = co_await hizmetSec(this, kap, satisYonu(t.tur) ? "satis" : "")) {
        ekle(hizmetSatiri(t, *hizmet));
        liste->odaklan(int(t.satirlar.size()) - 1);
    }
}

Gorev<> SatirKarti::stokEkle(Satir stok, bool odakla)
{
    // The settings decide when two lines count as the same goods. `stok` is taken by value because
    // the caller's may be gone after a wait.
    const EtAyari et = co_await etAyariSaglayici(kap).ilk();
    const auto ayniMal = [&](const FaturaSatiri &s) { return s.tip == "stok" && et.ayniSatir(s.kod, s.stokId, stok); };
    // What came with a dispatch note has moved already: what is missing of that comes first, and more of it is a line
    // of its own.
    const auto satiri = [&](const FaturaSatiri &irsaliyedeki) {
        return std::ranges::find_if(t.satirlar, [&](const FaturaSatiri &s) {
            return s.kaynakSatirId == irsaliyedeki.kaynakSatirId && ayniMal(s);
        });
    };
    // A note with 5 pieces and a line with 3: 3 + 1 <= 5, so the scan counts there. At 5 it no
    // longer fits, and the search below turns to lines that aren't from a note. A line of the note
    // that was removed also counts as missing.
    const auto eksik = std::ranges::find_if(t.irsaliyedekiler, [&](const FaturaSatiri &i) {
        return ayniMal(i) && (satiri(i) == t.satirlar.end() || satiri(i)->miktar + 1 <= i.miktar);
    });
    const bool irsaliyeden = eksik != t.irsaliyedekiler.end();
    const auto ayni = irsaliyeden ? satiri(*eksik) : std::ranges::find_if(t.satirlar, [&](const FaturaSatiri &s) {
        return !s.irsaliyeden && ayniMal(s);
    });
    int yer = int(ayni - t.satirlar.begin());
    if (ayni != t.satirlar.end()) {
        t.satirlar[yer].miktar += 1;
        liste->yenile(yer);
        liste->goster(yer);
        emit degisti();
        if (odakla)
            zatenSatirda(this, t.satirlar[yer].ad, yer, t.satirlar[yer].miktar);
        fiyatsizsaSoyle(yer);
    } else if (irsaliyeden) {
        // The line of the note had been removed, so it comes back as the note has it, quantity
        // included.
        ekle(*eksik);
    } else {
        // The read works on a copy of the draft, which can be edited while this waits.
        const FaturaSatiri yeni = co_await veritabaniSaglayici(kap).kisaOkuma(
            [t = t, et, stok](VtDosyasi &d) { return stokSatiri(d, t, et, stok); });
        // Stored before the line is added, so that its row can show the stock from the start.
        if (stok.var("giris_m"))
            eldekiler[yeni.stokId] = stokMiktar(stok);
        // Counted anew, because lines may have been added or removed during the wait.
        yer = int(t.satirlar.size());
        ekle(yeni);
    }
    if (odakla)
        liste->odaklan(yer);
}

void SatirKarti::okut(const QString &kod)
{
    if (kod.trimmed().isEmpty() || kilitli)
        return;
    if (masraf)
        return bildir(this, "Masraf faturasında stok satırı kullanılamaz.", RozetTuru::uyari);
    barkod->setFocus(); // what is typed next is not meant for the line that had the cursor
    okunanlar << kod.trimmed();
    // A running sirayla takes this code from the queue by itself; a second one beside it would
    // break the order.
    if (!okuyor.deger())
        (void)sirayla();
}

void SatirKarti::yazilaniOkut()
{
    const QString kod = barkod->text();
    barkod->clear();
    okut(kod);
}

void SatirKarti::cariDegisti(const Satir &onceki)
{
    // A saved document with payments keeps its prices.
    const bool odendi = !t.yeni() && !t.odemeler.isEmpty(); // at these prices, whoever the invoice is for
    if (!satisYonu(t.tur) || t.satirlar.isEmpty() || odendi)
        return;
    // Only the first is kept until it is dealt with. If the customer goes from A to B to C before
    // that, the lines still have the prices of A, and it is A they must be compared with.
    if (!eskiCari)
        eskiCari = onceki;
    if (!okuyor.deger())
        (void)sirayla();
}

Gorev<> SatirKarti::fiyatlariUydur(Satir onceki)
{
    const QList<FaturaSatiri> yeniler = co_await veritabaniSaglayici(kap).kisaOkuma(
        [t = t, onceki](VtDosyasi &d) { return yeniCarininFiyatlari(d, t, onceki); });
    for (const FaturaSatiri &yeni : yeniler) {
        // Lines are found again by their key, as their positions may have changed during the read;
        // one removed meanwhile is skipped. Only price and VAT mode are taken over, so a quantity
        // typed in between survives.
        const auto s = std::ranges::find(t.satirlar, yeni.anahtar, &FaturaSatiri::anahtar);
        if (s == t.satirlar.end())
            continue;
        s->fiyat = yeni.fiyat;
        s->kdvDahil = yeni.kdvDahil;
        liste->yenile(int(s - t.satirlar.begin()));
    }
    if (yeniler.isEmpty())
        co_return;
    emit degisti();
    bildir(this, QString("Müşterinin fiyat listesine göre %1 satırın fiyatı değişti.").arg(yeniler.size()),
           RozetTuru::bilgi);
}

// One after the other, so that the second scan of a card finds the line of the first.
Gorev<> SatirKarti::sirayla()
{
    okuyor.koy(true);
    while (eskiCari || !okunanlar.isEmpty()) {
        // Each job counts as in vain until it succeeds and takes this back. An unknown code or an
        // exception thus needs no counting of its own: three scans with one not found leave the
        // number one higher.
        ++bosunalar;
        try {
            // Emptied before the wait, so that another change of customer during it is noted and
            // gets its own turn.
            if (const auto onceki = std::exchange(eskiCari, std::nullopt)) {
                co_await fiyatlariUydur(*onceki);
                --bosunalar;
                continue;
            }
            const QString kod = okunanlar.takeFirst();
            const Satir stok = co_await stokBul(kap, kod);
            if (stok.bos() || !stok.bayrak("aktif")) {
                bildir(this, '"' + kod + "\" barkodlu/kodlu stok bulunamadı.", RozetTuru::uyari);
                continue;
            }
            co_await stokEkle(stok, false);
            --bosunalar;
        } catch (const std::exception &) {
            // The error is shown and the loop goes on, so one failed scan doesn't hold up those
            // behind it.
            hataGoster(this);
        }
    }
    okuyor.koy(false);
}

Gorev<bool> SatirKarti::okunanlarBitti()
{
    // A job in hand has already raised the number provisionally. With 2 and one in hand this gives
    // 1: success brings the number back to 1 and the answer is true, failure leaves 2 and it is
    // false.
    const int onceki = bosunalar - (okuyor.deger() ? 1 : 0); // without the one in hand
    if (barkod)
        yazilaniOkut(); // it was typed without Enter
    // Asked again after each signal, since only an idle queue ends the wait.
    while (okuyor.deger())
        co_await QtFuture::connect(static_cast<DegerTemeli *>(&okuyor), &DegerTemeli::degisti);
    co_return bosunalar == onceki;
}

// What is on the shelf, of the cards of the document alone.
Gorev<> SatirKarti::eldekileriOku()
{
    QStringList idler;
    for (const FaturaSatiri &s : std::as_const(t.satirlar))
        if (!s.stokId.isEmpty())
            idler << s.stokId;
    // Without stock cards there is nothing to ask the database.
    if (idler.isEmpty())
        co_return;
    const Satirlar stoklar =
        co_await veritabaniSaglayici(kap).okumaIsi([idler, sirket = sirketSaglayici(kap).deger()](VtDosyasi &d) {
            return stokSorgusu(d, sirket, {.idler = idler});
        });
    // Fills the quantities first and signals afterwards, since the labels read them from here when
    // the signal arrives.
    for (const Satir &s : stoklar)
        eldekiler[s.metin("id")] = stokMiktar(s);
    emit eldekilerOkundu();
}
