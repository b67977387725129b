/*
 * Shows the dashboard: summary cards, warning strips, a sales chart, tasks, overdue invoices and
 * exchange rates. The constructor lays out empty places and subscribes to the data sources. A
 * change in one of them starts a timer of zero length, and when that fires the whole screen is
 * drawn from the values held at that moment. Sections below and above the cards are rebuilt only
 * if the text that describes their content has changed, while the cards get new figures each time.
 * A source that is still loading counts as empty in the sums, but shows a placeholder where its
 * figure would stand.
 */
#include "genel_bakis_ekrani.h"

#include "kart_satirlari.h"
#include "moduller/banka/banka_hesaplari.h"
#include "moduller/cari/cariler.h"
#include "moduller/doviz/kurlar.h"
#include "moduller/ebelge/ebelge_bekleyen.h"
#include "moduller/fatura/ekran/belge_islemleri.h"
#include "moduller/gorev/ekran/gorev_gorunumu.h"
#include "moduller/gorev/gorevler.h"
#include "moduller/kasa/kasalar.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/grafik.h"
#include "ortak/bilesenler/kart_izgarasi.h"
#include "ortak/bilesenler/uyari_seridi.h"
#include "ortak/bugun.h"
#include "ortak/rapor_ortak.h"
#include "ortak/silinenler.h"
#include "temel/bicim.h"
#include "uyari_pencereleri.h"

// A colour says what a figure is. Trade and money of the period have the colours of the finance panel; what we own and
// owe, whatever the period, shares a quiet one.
namespace {
const QColor satisRengi = R::c(0x2563EB);
const QColor alisRengi = R::c(0xF97316);
const QColor masrafRengi = R::c(0x9333EA);
const QColor girisRengi = R::c(0x1BAF7A);
const QColor cikisRengi = R::c(0x6250D6);
const QColor karRengi = R::c(0x0D9488);
const QColor varlikRengi = R::c(0x7188A6);

// Summary cards: 4, 3 or 2 in a row.
class OzetIzgarasi : public KartIzgarasi {
public:
    OzetIzgarasi() : KartIzgarasi(0, 12) {}

protected:
    int sutunSayisi(int toplam) const override { return toplam >= 1000 ? 4 : toplam >= 700 ? 3 : 2; }
};
} // namespace

static QString selam(const QTime &saat)
{
    // The hour alone decides: 11:59 is still morning, 12:00 to 17:59 is day, and from 18:00 on it
    // is evening until midnight.
    return saat.hour() < 12 ? "Günaydın" : saat.hour() < 18 ? "İyi günler" : "İyi akşamlar";
}

// The order matters: the strip place and the sync button have to exist before the layout and the
// first drawing use them, and `ozetler` and `altBolum` create the cards and places that `goster`
// fills.
GenelBakisEkrani::GenelBakisEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , belgeler(belgeGunleriniIzle(kap))
    , para(paraGunleriniIzle(kap))
    , gecikenler(gecikenleriIzle(kap))
    , stok(kap)
{
    // The position of a choice is cast straight to PanoDonemi and back, so these names have to
    // stand in the order of the enum's values.
    auto *donemler = new DilimliSecim({panoDonemiAdi(PanoDonemi::bugun), panoDonemiAdi(PanoDonemi::hafta),
                                       panoDonemiAdi(PanoDonemi::ay), panoDonemiAdi(PanoDonemi::yil)},
                                      int(donem));
    connect(donemler, &DilimliSecim::degisti, this, [this](int secilen) {
        donem = PanoDonemi(secilen);
        donemSec();
    });
    auto *senkronla = new AracDugmesi("Senkronla", "yenile");
    senkron = senkronla;
    connect(senkronla, &QAbstractButton::clicked, this, [this] { (void)senkronSaglayici(kap).calistir(); });

    seritYeri = sutun({}, 8);
    // The blank subtitle is a stand-by until `goster` writes the greeting and the user's name.
    baslik = new SayfaBasligi(*this, {.baslik = "Genel Bakış", .altBaslik = " ", .ikon = "genel_bakis"},
                              {donemler, senkron});
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    constexpr int altPay = 76; // out from under the assistant's round button
    setLayout(sutun({
        baslik,
        esnek(new Kaydirma(pay(sutun({seritYeri, ozetler(), altBolum(), esnek()}, 14), kenar, 2, kenar, altPay))),
    }));

    // Single shot, so that a burst of changes ends in one drawing.
    bekleme.setSingleShot(true);
    connect(&bekleme, &QTimer::timeout, this, &GenelBakisEkrani::goster);
    // Whatever `goster` reads has to be in this list, or its changes would stay unseen until
    // something else causes a drawing. The day is connected separately, because a new day also
    // moves the start of the period.
    for (DegerTemeli *kaynak : std::initializer_list<DegerTemeli *>{
             belgeler.get(), para.get(), gecikenler.get(), &stok, &mukerrerAlislarSaglayici(kap),
             &carilerSaglayici(kap), &kasalarSaglayici(kap), &bankaHesaplariTumSaglayici(kap), &sonKurSaglayici(kap),
             &ebelgeBekleyenSaglayici(kap), &bugunkuGorevlerSaglayici(kap), &oturumSaglayici(kap)})
        connect(kaynak, &DegerTemeli::degisti, this, &GenelBakisEkrani::yenile);
    connect(&bugunSaglayici(kap), &DegerTemeli::degisti, this, &GenelBakisEkrani::donemSec);
    // The widget isn't visible yet, so the `yenile` inside `donemSec` does nothing; the first
    // drawing has to be called directly.
    donemSec();
    goster();
}

// Passes the pause on to the sources named here; the other subscriptions keep running. Changes
// that came while the screen was hidden were dropped by `yenile`, so resuming asks for a drawing.
void GenelBakisEkrani::duraklat(bool d)
{
    belgeler->duraklat(d);
    para->duraklat(d);
    gecikenler->duraklat(d);
    stok.duraklat(d);
    mukerrerAlislarSaglayici(kap).duraklat(d);
    bugunkuGorevlerSaglayici(kap).duraklat(d);
    if (!d)
        yenile();
}

// Only the stock summary is told where the period begins. Documents and payments are cut to the
// period later, when `kartlariGoster` hands them to `panoTutarlari`.
void GenelBakisEkrani::donemSec()
{
    stok.donemVer(donemBasi(donem, bugunSaglayici(kap).deger()));
    yenile();
}

// Does nothing while hidden or when a drawing is already waiting. The delay of 0 lets the changes
// of the current event finish before the timer fires.
void GenelBakisEkrani::yenile()
{
    if (isVisible() && !bekleme.isActive())
        bekleme.start(0);
}

void GenelBakisEkrani::goster()
{
    const auto &bilgi = oturumSaglayici(kap).deger().bilgi;
    baslik->altBaslikVer(selam(QTime::currentTime()) + ", " + (bilgi ? bilgi->adSoyad() : QString()));
    kartlariGoster();
    seritleriGoster();
    gorevleriGoster();
    gecikenleriGoster();
    kurlariGoster();

    const int yil = bugunSaglayici(kap).deger().year();
    // Both years come from the same list of days, which is empty until it has loaded; the chart is
    // then drawn without sales and again once the sums change.
    const auto &gunler = belgeler->yuklendi() ? belgeler->deger() : QList<BelgeGunu>();
    const QList<Ondalik> buYil = aylikSatislar(gunler, yil);
    const QList<Ondalik> gecenYil = aylikSatislar(gunler, yil - 1);
    QStringList icerik{QString::number(yil)};
    for (const Ondalik &ay : buYil + gecenYil)
        icerik << ay.metin();
    koy(grafikYeri, icerik.join(' '), [&] { return sutun({new AylikGrafik(buYil, gecenYil, yil)}); });
    // The legend names nothing but the two years, so the year alone is its key and new sales don't
    // rebuild it.
    koy(yilYeri, icerik.first(), [&] {
        return satir({lejant(AylikGrafik::buRenk, QString::number(yil)),
                      lejant(AylikGrafik::gecenRenk, QString::number(yil - 1))},
                     14);
    });
}

// Puts a freshly built widget into a place unless `icerik` equals the text of the last time. That
// text therefore has to contain whatever can change in the display, or the old widget stays. `kur`
// runs before this returns, which is why callers may capture their locals by reference.
void GenelBakisEkrani::koy(QBoxLayout *yer, const QString &icerik, std::function<QLayout *()> kur)
{
    // The `contains` test lets the very first call through even with an empty text.
    if (icerikler.contains(yer) && icerikler[yer] == icerik)
        return;
    icerikler[yer] = icerik;
    auto *w = new QWidget;
    w->setLayout(kur());
    yerineKoy(yer, w);
    // A section without content, such as no strips at all, is hidden so that it takes up no room.
    w->setVisible(!w->layout()->isEmpty());
}

// ---------------------------------------------------------------- cards
// In the order in which `kartlariGoster` gives their figures; those without a route open nothing.
QLayout *GenelBakisEkrani::ozetler()
{
    static const std::pair<const char *, const char *> hedefler[] = {
        {"/fatura/satis", "Satış Faturaları"}, {"/fatura/alis", "Alış Faturaları"},
        {"/masraf", "Masraf Fişleri"},         {"/cari/hareket", "Tahsilat / Tediye"},
        {"/cari/hareket", "Tahsilat / Tediye"}, {nullptr, nullptr},
        {nullptr, nullptr},                    {"/stok/rapor", "Envanter"},
        {"/cari/rapor", "Bakiyeler"},          {"/cari/rapor", "Bakiyeler"},
        {"/kasa", "Kasalar"},                  {nullptr, nullptr}};
    auto *izgara = new OzetIzgarasi;
    for (const auto &[rota, ad] : hedefler) {
        auto *kart = new OzetKarti({.kompakt = kabuk == KabukTuru::Mobil});
        // The handler outlives this loop, so it holds its own QString copies of route and title.
        if (rota)
            kart->basinca(this, [this, rota = QString(rota), ad = QString(ad)] { rotaAc(this, rota, ad); });
        kartlar << kart;
        izgara->ekle(kart);
    }
    return izgara;
}

// An empty T stands in until the source has loaded, so callers can calculate without checking. The
// zeros that come of it have to pass through `okunan` before they are shown.
template <class T> static T simdiki(const Deger<T> &kaynak) { return kaynak.yuklendi() ? kaynak.deger() : T(); }

// What hasn't been read yet must not look as if there were none.
template <class T> static QString okunan(const Deger<T> &kaynak, const QString &metin, const QString &okunurken = "…")
{
    return kaynak.yuklendi() ? metin : okunurken;
}
static const QString yukleniyor = "Yükleniyor…";

// Adds whole hundredths and sets the decimal point only at the end: 10050 and -2550 give 7500,
// that is 75.00.
static Ondalik bakiyeler(const Satirlar &satirlar)
{
    qint64 toplam = 0;
    for (const Satir &s : satirlar)
        toplam += s.sayi("bakiye_k");
    return Ondalik::basamakli(toplam, 2);
}

// Each card waits for its own source only: the sales figure can already stand while the bank total
// still shows the ellipsis.
void GenelBakisEkrani::kartlariGoster()
{
    const PanoTutarlari t =
        panoTutarlari(simdiki(*belgeler), simdiki(*para), donem, bugunSaglayici(kap).deger());
    const StokOzeti s = simdiki(stok);
    const auto &cariler = carilerSaglayici(kap);
    const auto &kasalar = kasalarSaglayici(kap);
    const auto &bankalar = bankaHesaplariTumSaglayici(kap);
    // Balances are not netted across accounts. One with 50000 debit and 20000 credit adds 30000 to
    // the receivables, another at -10000 adds 10000 to the debts: 300.00 and 100.00, not 200.00.
    // Settled and passive accounts are left out.
    qint64 alacak = 0;
    qint64 borc = 0;
    for (const Satir &c : simdiki(cariler))
        if (const qint64 bakiye = c.sayi("borc_k") - c.sayi("alacak_k"); bakiye && !pasifMi(c))
            (bakiye > 0 ? alacak : borc) += std::abs(bakiye);
    const auto tutar = [](const auto &kaynak, const Ondalik &deger) { return okunan(kaynak, Bicim::tutar(deger)); };

    const QString ad = panoDonemiAdi(donem);
    // A result of exactly zero counts as profit, since only a negative one turns title and colour.
    const bool zarar = s.kar().negatif();
    const QColor karinRengi = zarar ? R::hata : karRengi;
    // The margin is divided by the cost, so it needs one above zero: a profit of 50 on a cost of
    // 200 gives 25 percent. Without a cost the card shows a dash, or the ellipsis while loading.
    const bool oranli = s.maliyet.pozitif();
    // Matched by position with the targets in `ozetler`: moving, adding or removing a card here
    // needs the same there, or a click opens the wrong page. The tax in the first footnote is a
    // difference: 180 on sales less 120 on incoming documents shows 60, and the tooltip gives both
    // parts.
    const QList<Ozet> yeni{
        {.baslik = "Satış",
         .deger = tutar(*belgeler, t.satis),
         .renk = satisRengi,
         .ikon = "fatura",
         .dipnot = ad + " · Oluşan KDV " + tutar(*belgeler, t.satisKdv - t.gelenKdv),
         .dipnotIpucu = "Fatura + fiş. Satış KDV " + tutar(*belgeler, t.satisKdv) + " − gelen fatura / masraf KDV " +
                        tutar(*belgeler, t.gelenKdv)},
        {"Alış", tutar(*belgeler, t.alis), ad, alisRengi, "fatura"},
        {"Masraf", tutar(*belgeler, t.masraf), ad + " · fatura + fiş", masrafRengi, "fatura"},
        {"Tahsilat", tutar(*para, t.tahsilat), "Bugün " + tutar(*para, t.bugunTahsilat), girisRengi, "kasa"},
        {"Tediye", tutar(*para, t.tediye), "Bugün " + tutar(*para, t.bugunTediye), cikisRengi, "kasa"},
        {"Kâr Oranı", oranli ? '%' + Bicim::tutar((s.kar() * 100).bol(s.maliyet), 1) : okunan(stok, "—"),
         oranli || !stok.yuklendi() ? "Satılan stokun maliyetine göre" : "Faturalı satış yok", karinRengi, "raporlar"},
        {zarar ? "Zarar Tutarı" : "Kâr Tutarı", tutar(stok, s.kar()), ad + " · faturalı stok satışı", karinRengi,
         "raporlar"},
        {"Envanter Tutarı", tutar(stok, s.envanter), "Ortalama maliyetle", varlikRengi, "stok"},
        {"Alacaklarımız", tutar(cariler, Ondalik::basamakli(alacak, 2)), "Borçlu cariler (B)", varlikRengi, "cari"},
        {"Borçlarımız", tutar(cariler, Ondalik::basamakli(borc, 2)), "Alacaklı cariler (A)", varlikRengi, "cari"},
        {"Kasa Toplamı", tutar(kasalar, bakiyeler(simdiki(kasalar))),
         okunan(kasalar, Bicim::sayi(simdiki(kasalar).size())) + " kasa", varlikRengi, "kasa"},
        {"Banka Toplamı", tutar(bankalar, bakiyeler(simdiki(bankalar))), "Hesaplar", varlikRengi, "banka"},
    };
    for (int i = 0; i < kartlar.size(); ++i) {
        // Works on a copy, because the compact form depends on the shell and is not set in the
        // list above.
        Ozet ozet = yeni[i];
        ozet.kompakt = kabuk == KabukTuru::Mobil;
        kartlar[i]->ver(ozet);
    }
}

// ---------------------------------------------------------------- what needs a hand
void GenelBakisEkrani::seritleriGoster()
{
    // Strips are collected as plain data first, so that their text can be compared before a widget
    // is built. An empty `dugme` means a strip without a button, and then `yap` is not used.
    struct Serit {
        UyariBicimi bicim;
        QString dugme = {};
        std::function<void()> yap = {};
    };
    QList<Serit> seritler;
    const auto ekle = [&](const UyariBicimi &bicim, const QString &dugme = {}, std::function<void()> yap = {}) {
        seritler.append({bicim, dugme, std::move(yap)});
    };
    if (const auto &bilgi = oturumSaglayici(kap).deger().bilgi)
        for (const Duyuru &d : bilgi->duyurular())
            ekle({.ikon = "zil", .vurgu = d.baslik, .aciklama = d.icerik, .altta = true, .renk = R::marka});

    // `kalanGun` has three outcomes: nothing leaves the sentence about the oldest invoice out, 0
    // says that it is transferred today, and 3 says in 3 days.
    if (const BekleyenEbelgeler b = simdiki(ebelgeBekleyenSaglayici(kap)); b.sayi) {
        QString aciklama = "alış faturasına aktarılmayı bekliyor.";
        if (const auto kalan = b.kalanGun())
            aciklama += *kalan ? QString(" En eskisi %1 gün sonra otomatik aktarılacak.").arg(*kalan)
                               : " En eskisi bugün otomatik aktarılacak.";
        aciklama += QString(" Aktarılmayan fatura %1 gün sonra kendiliğinden alış faturası olur.").arg(b.gun);
        ekle({.ikon = "fatura",
              .vurgu = QString("%1 gelen e-fatura").arg(b.sayi),
              .aciklama = aciklama,
              .renk = R::c(0x9A4A06)},
             "Gelen E-Faturalar",
             [this] { rotaAc(this, "/edonusum/gelen", "Gelen E-Faturalar"); });
    }
    if (const auto sayi = simdiki(mukerrerAlislarSaglayici(kap)).size())
        ekle({.ikon = "fatura",
              .vurgu = QString("%1 alış faturası iki kez girilmiş olabilir.").arg(sayi),
              .aciklama = "Aynı tedarikçiden aynı numaralı fatura birden fazla kayıtlı (internetsiz çalışan "
                          "cihazlardan ayrı ayrı girilmiş olabilir)."},
             "Göster", [this] { mukerrerleriGoster(this, kap); });
    // The click reads the list anew instead of keeping this one: the strip stays in place while
    // the count is the same, though the products behind it may have changed.
    if (const Satirlar eksiler = simdiki(stok).eksiler; !eksiler.isEmpty())
        ekle({.ikon = "stok",
              .vurgu = QString("%1 ürünün stoğu eksiye düştü.").arg(eksiler.size()),
              .aciklama =
                  "Elde olandan fazla satılmış görünüyor; sayım yapın ya da eksik alış faturasını girin."},
             "Göster", [this] { eksileriGoster(this, simdiki(stok).eksiler); });

    // Button and colour are not part of the key; they are fixed for each kind of strip, whose
    // texts already differ.
    QString icerik;
    for (const Serit &s : std::as_const(seritler))
        icerik += s.bicim.vurgu + s.bicim.aciklama;
    // Filled only when `koy` really rebuilds the strips. Otherwise it stays empty, and the loop at
    // the end leaves the tab order alone.
    QList<QWidget *> dugmeler;
    koy(seritYeri, icerik, [&] {
        auto *liste = sutun({}, 8);
        for (const Serit &s : std::as_const(seritler)) {
            AracDugmesi *dugme = nullptr;
            if (!s.dugme.isEmpty()) {
                // Buttons that merely show a list are outlined; one that leads to work on another
                // page is the primary kind. The label itself decides, so changing "Göster" changes
                // the look too.
                dugme = new AracDugmesi(s.dugme, {}, s.dugme == "Göster" ? DugmeTuru::cerceveli : DugmeTuru::birincil);
                connect(dugme, &QAbstractButton::clicked, this, s.yap);
                dugmeler << dugme;
            }
            liste->addWidget(new UyariSeridi(s.bicim, dugme));
        }
        return liste;
    });
    QWidget *onceki = senkron; // they come later than the cards, and stand above them
    // Each step links the previous widget to the next: with two buttons the order is sync button,
    // first, second.
    for (QWidget *dugme : std::as_const(dugmeler))
        setTabOrder(std::exchange(onceki, dugme), dugme);
}

// ---------------------------------------------------------------- below
QLayout *GenelBakisEkrani::altBolum()
{
    // The places made here stay for the life of the screen; `goster` only exchanges what is in
    // them. The count labels are kept as well, since their text and colour are set directly and
    // not through `koy`.
    grafikYeri = sutun({});
    yilYeri = sutun({});
    auto *yillar = new QWidget;
    yillar->setLayout(yilYeri);
    auto *satislar = new Kart({.baslik = "Aylık Satışlar", .eylem = yillar}, grafikYeri);
    gorevYeri = sutun({});
    gorevSayisi = new Yazi({}, yaziTipi(13, QFont::Bold), R::ikincil);
    auto *gorevler = new Kart(
        {.baslik = "Bugünkü Görevlerim", .renk = gorevModulRengi, .eylem = gorevSayisi, .icBosluk = 0}, gorevYeri);
    gecikenYeri = sutun({});
    gecikenSayisi = new Yazi({}, yaziTipi(13, QFont::Bold), R::hata);
    auto *vadesiGecenler = new Kart(
        {.baslik = "Vadesi Geçen Tahsilatlar", .renk = R::hata, .eylem = gecikenSayisi, .icBosluk = 0}, gecikenYeri);
    kurYeri = sutun({});
    auto *piyasalar = new Kart(
        {.baslik = "Piyasalar", .renk = varlikRengi, .eylem = new Yazi("TCMB satış", yaziTipi(12), R::ikincil)},
        kurYeri);
    // The rates stand in the room that the chart leaves below it.
    yanYana = satir(
        {esnek(sutun({satislar, piyasalar, esnek()}, 14), 3), esnek(sutun({gorevler, vadesiGecenler, esnek()}, 14), 2)}, 14);
    return yanYana;
}

void GenelBakisEkrani::resizeEvent(QResizeEvent *)
{
    // The two columns stand side by side from 1001 pixels on; at 1000 or less the tasks and
    // overdue invoices move below the chart and rates.
    yanYana->setDirection(width() > 1000 ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
}

void GenelBakisEkrani::gorevleriGoster()
{
    const auto &gorevler = bugunkuGorevlerSaglayici(kap);
    const Satirlar ilkler = simdiki(gorevler);
    const QString yoksa = okunan(gorevler, "Bugün için bekleyen görev yok.", yukleniyor);
    bool gecikenVar = false;
    // Starting with the message makes the change from loading to an empty list a new key, though
    // neither has rows.
    QString icerik = yoksa;
    QList<PanoSatiri> satirlar;
    for (const Satir &g : ilkler) {
        satirlar << PanoSatiri{.baslik = g.metin("baslik"),
                               .deger = sonTarihMetni(g["son_tarih"]),
                               .gecikmis = gecikti(g),
                               .basinca = [this] { rotaAc(this, "/gorev", "Görevlerim"); }};
        gecikenVar |= satirlar.last().gecikmis; // the latest ones come first
        // The mark puts lateness into the key, so a task that becomes late is redrawn even if its
        // title and date text are the same.
        icerik += satirlar.last().baslik + satirlar.last().deger + (satirlar.last().gecikmis ? "!" : "");
    }
    // The number comes from the `sayi` field of the first row and not from the length of the list,
    // so an empty list needs its own 0.
    gorevSayisi->setText(okunan(gorevler, Bicim::sayi(ilkler.isEmpty() ? 0 : ilkler.first().sayi("sayi"))));
    gorevSayisi->renkVer(gecikenVar ? R::hata : R::ikincil);
    koy(gorevYeri, icerik, [&] { return kartSatirlari(satirlar, yoksa); });
}

void GenelBakisEkrani::gecikenleriGoster()
{
    const Gecikenler g = simdiki(*gecikenler);
    const QDate bugun = bugunSaglayici(kap).deger();
    gecikenSayisi->setText(okunan(*gecikenler, Bicim::sayi(g.sayi)));
    gecikenSayisi->renkVer(g.sayi ? R::hata : R::ikincil);
    QList<PanoSatiri> satirlar;
    // The days late are counted up to today: due on the 10th and seen on the 15th gives 5. The
    // click handler copies the row, because the list is local to this call.
    for (const Satir &b : g.ilkler)
        satirlar << PanoSatiri{.baslik = b.metin("cari_unvan"),
                                .altBaslik = b.metin("belge_no") + " · vade " + Bicim::tarih(b["vade"]),
                                .deger = Bicim::tutar(b["genel_toplam"]),
                                .altDeger =
                                    Bicim::sayi(Bicim::tarihCoz(b["vade"]).date().daysTo(bugun)) + " gün",
                                .gecikmis = true,
                                .basinca = [this, b] { faturaAc(this, b); }};
    const QString yoksa = okunan(*gecikenler, "Vadesi geçen satış faturası yok.", yukleniyor);
    QString icerik = yoksa;
    // The days late are part of the key, so the rows are rebuilt when the date changes even if the
    // invoices are the same.
    for (const PanoSatiri &s : std::as_const(satirlar))
        icerik += s.baslik + s.altBaslik + s.deger + s.altDeger;
    koy(gecikenYeri, icerik, [&] { return kartSatirlari(satirlar, yoksa); });
}

void GenelBakisEkrani::kurlariGoster()
{
    QList<std::pair<QString, QString>> kurlar;
    const auto &kaynak = sonKurSaglayici(kap);
    const auto sonKurlar = simdiki(kaynak);
    // The fixed list sets the order, and a currency without a rate is skipped, so one rate alone
    // still shows.
    for (const char *kod : {"USD", "EUR"})
        if (sonKurlar.contains(kod))
            kurlar.append({kod, Bicim::tutar(sonKurlar[kod].satis, 4) + " ₺"});
    const QString yoksa = okunan(kaynak, "Kur bilgisi henüz yok (TCMB kurları iş günü 15:45'te gelir).", yukleniyor);
    QString icerik = yoksa;
    for (const auto &[kod, kur] : std::as_const(kurlar))
        icerik += kod + kur;
    koy(kurYeri, icerik, [&] {
        auto *l = satir({}, 40);
        for (const auto &[kod, kur] : std::as_const(kurlar))
            l->addWidget(new BilgiSatiri(kod, kur, {.sayisal = true}), 1);
        // With no rate to show, the message fills the row instead; it says whether the rates are
        // still loading or there are none yet.
        if (kurlar.isEmpty())
            l->addWidget((new Yazi(yoksa, yaziTipi(13), R::ikincil))->sarili());
        return l;
    });
}
