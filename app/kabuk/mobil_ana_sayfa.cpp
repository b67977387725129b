/*
 * Builds the home page of the phone shell: a head with the sync state, key figures, a grid of menu
 * groups, a bar at the foot and a round button over it. When the session's info changes, yenile
 * asks about unsaved work if there is any, and kur then deletes the content and builds it anew
 * from bilgi. On a waiter's device a restaurant screen takes the place of the scrolling page, and
 * the round button is left out. Taps open a route through rotaAc, or a list from the foot that is
 * filled from bilgi at that moment.
 */
#include "mobil_ana_sayfa.h"

#include "alt_sayfa.h"
#include "cikis.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/sirket.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

static constexpr int bantBoyu = 112; // of the gradient, whose lower edge the cards overlap
// The height of the bar at the foot. Its entries and the place of the round button are reckoned
// from it.
static constexpr int altBoy = 74;

static QString ikonAdi(const QString &ad, const QString &yoksa = "belge") { return ad.isEmpty() ? yoksa : ad; }

// The three figures are subqueries of a SELECT without FROM, so one row comes back even for a
// company with no records. SUM over nothing is NULL, which COALESCE turns into 0.
static IzlenenSorgu &ozetSaglayici(Kap &kap) // one row
{
    return kap.tek<ozetSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT (SELECT COUNT(*) FROM cariler WHERE silindi = 0 AND sirket_id = ?1) AS cari,"
                             " (SELECT COUNT(*) FROM stoklar WHERE silindi = 0 AND sirket_id = ?1) AS stok,"
                             " (SELECT COALESCE(SUM(bakiye_k), 0) FROM yx_bakiyeler"
                             " WHERE yer IN (SELECT id FROM kasalar WHERE sirket_id = ?1)) AS kasa_k",
                             {"cariler", "stoklar", "kasa_hareketleri"});
    });
}

namespace {
class Bantli : public QWidget { // the scrolling page with the gradient at its top
protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        // Painted on the page and not on the scroll area, so the band moves away with the content.
        markaGecisi(p, QRectF(0, 0, width(), bantBoyu));
    }
};

class SenkronHapi : public BoyaliDugme { // how the sync stands, on a translucent pill
public:
    explicit SenkronHapi(Kap &kap)
        : BoyaliDugme("Senkron Durumu", {0, 28},
                      [this](QPainter &p, const QRectF &r, bool uzerinde) {
                          yuvarlak(p, r, 14, R::saydam(Qt::white, uzerinde ? .26 : .18));
                          // The dot is centred in the height of 28: 10.5 and its radius of 3.5
                          // make 14.
                          yuvarlak(p, {12, 10.5, 7, 7}, 3.5, nokta);
                      })
        , yazi(new Yazi({}, yaziTipi(12, QFont::DemiBold), Qt::white, true))
    {
        setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed); // a long text is cut, and the buttons beside it stay
        // The 25 at the left leave room for the painted dot: 12 before it, 7 for it and 6 up to
        // the text.
        setLayout(pay(satir({yazi}), 25, 0, 12, 0));
        senkronDurumSaglayici(kap).izle(this, [this](const SenkronDurumu &d) {
            nokta = d.cevrimici && d.sonHata.isNull() ? R::c(0x4ADE80) : R::c(0xFBBF24);
            yazi->setText(metin(d));
            // The dot is not a widget. It is painted with whatever nokta holds at the time, so a
            // new colour needs a repaint.
            update();
        });
    }
    // Takes the size from the layout, so that the pill is as wide as its text and margins ask for.
    QSize sizeHint() const override { return QWidget::sizeHint(); }

private:
    static QString metin(const SenkronDurumu &d)
    {
        // The first case that fits decides. With 2 failed and 5 waiting records it tells of the 2,
        // even while offline.
        if (d.hatali)
            return u"%1 kayıt hatalı"_s.arg(d.hatali);
        // "Bağlanıyor" is for the start alone: once there has been a sync or an error, a missing
        // connection reads as "Çevrimdışı".
        if (!d.cevrimici)
            return d.sonSenkron.isValid() || !d.sonHata.isNull() ? "Çevrimdışı" : "Bağlanıyor";
        if (!d.sonHata.isNull())
            return "Senkron tamamlanamadı";
        return d.bekleyen ? u"%1 gönderiliyor"_s.arg(d.bekleyen) : "Senkron tamam";
    }

    Yazi *const yazi;
    QColor nokta;
};
class Ozetler : public QWidget { // the key figures, read only while they are seen
public:
    explicit Ozetler(Kap &kap) : ozet(ozetSaglayici(kap))
    {
        const Ozet kasa{.baslik = "Kasa", .aciklama = "₺", .renk = R::c(0x10B981), .ikon = "kasa", .kompakt = true};
        const Ozet cari{.baslik = "Cari", .aciklama = "kart", .renk = R::c(0x3B82F6), .ikon = "cari", .kompakt = true};
        const Ozet stok{.baslik = "Stok", .aciklama = "ürün", .renk = R::c(0xF97316), .ikon = "stok", .kompakt = true};
        auto *kasaKarti = new OzetKarti(kasa);
        auto *cariKarti = new OzetKarti(cari);
        auto *stokKarti = new OzetKarti(stok);
        setLayout(satir({esnek(kasaKarti), esnek(cariKarti), esnek(stokKarti)}, 8));
        // The three cards are made alike, so the height of one serves for the row.
        setFixedHeight(kasaKarti->sizeHint().height());
        // The lambda keeps the three descriptions without a value. Each result fills in a copy, so
        // title, colour and icon stay as they are.
        ozet.izle(this, [=](const Satirlar &satirlar) {
            // Needs at least one row, which the query yields even when its tables are empty.
            const Satir &s = satirlar.first();
            auto ver = [](OzetKarti *kart, Ozet o, const QString &deger) {
                o.deger = deger;
                kart->ver(o);
            };
            ver(kasaKarti, kasa, Bicim::tutar(Sorgu::tl(s["kasa_k"])));
            ver(cariKarti, cari, s.metin("cari"));
            ver(stokKarti, stok, s.metin("stok"));
        });
    }

protected:
    // The query is held outside this widget, which only refers to it. It is therefore paused and
    // resumed here, not ended.
    void showEvent(QShowEvent *) override { ozet.duraklat(false); }
    void hideEvent(QHideEvent *) override { ozet.duraklat(true); }

private:
    IzlenenSorgu &ozet;
};
} // namespace

MobilAnaSayfa::MobilAnaSayfa(Kap &kap) : kap(kap)
{
    // Empty at first; kur puts the content in and replaces it later.
    setLayout(sutun({}));
    oturumSaglayici(kap).izle(this, [this](const OturumDurumu &d) {
        // The first state builds the page whatever it holds. After that, only info that differs
        // from the last does.
        if (icerik && (!d.bilgi || d.bilgi == bilgi)) // after signing out the whole shell goes
            return;
        bilgi = d.bilgi;
        (void)yenile();
    });
}

// A null string stands for a device that is not a waiter's, and kur tests for just that. Otherwise
// the permission decides between the tables and the kitchen.
QString MobilAnaSayfa::garsonRotasi() const
{
    if (!bilgi || !bilgi->garsonCihazi())
        return {};
    return bilgi->yetkiVar("restoran.goruntule") ? "/restoran" : "/restoran/mutfak";
}

// A waiter's page stays: somebody may be taking an order on it, and the menu reads the new info when it is opened.
Gorev<> MobilAnaSayfa::yenile()
{
    if (garsonEkrani && garsonEkrani->rota == garsonRotasi())
        co_return;
    // If the user keeps the work, the old content stays up, although bilgi already holds the new
    // info.
    if (kaydedilmemis() && !co_await islerBirakilir(this, {"Ana Sayfa"}))
        co_return;
    kur();
}

void MobilAnaSayfa::kur()
{
    // The button is a child of the page and not of icerik, so it has to be deleted on its own.
    delete arti;
    // The waiter's screen lies inside icerik and goes with it. garsonEkrani must read as null from
    // here on, since altCubuk and the choice of the round button below depend on it.
    delete icerik;
    const QString garson = garsonRotasi();
    icerik = new QWidget;
    if (garson.isNull()) {
        icerik->setLayout(sutun({esnek(kayanSayfa()), altCubuk()}));
    } else {
        // Has to be set before altCubuk is called, which picks its entries by it.
        garsonEkrani = ekranKaydiSaglayici(kap).olustur({kap, KabukTuru::Mobil, garson});
        icerik->setLayout(
            sutun({new Serit({}, pay(satir({baslik()}), 14, 12, 14, 12)), esnek(garsonEkrani.data()), altCubuk()}));
    }
    layout()->addWidget(icerik);
    // Made after icerik has joined the page, because a later child lies on top and the button
    // overlaps the bar.
    arti = garsonEkrani ? nullptr : artiDugmesi();
    artiyiYerlestir();
}

void MobilAnaSayfa::artiyiYerlestir()
{
    // On a page 400 by 800, the button of 80 by 84 goes to 160, 698. Its circle then runs from 708
    // to 768, across the upper edge of the bar at 726.
    if (arti)
        arti->move((width() - arti->width()) / 2, height() - altBoy - 28);
}

// ---------------------------------------------------------------- parts
QWidget *MobilAnaSayfa::kayanSayfa()
{
    auto *govde = sutun({baslik(), bosluk(16)});
    if (!bilgi || bilgi->yetkiVar("genel_bakis.goruntule")) {
        govde->addWidget(new Ozetler(kap));
        govde->addSpacing(14);
    }
    govde->addWidget(moduller());
    // Takes up the height that is left, so that the cards stay together at the top of a tall
    // window.
    govde->addStretch(1);

    auto *sayfa = new Bantli;
    sayfa->setLayout(pay(govde, 14, 12, 14, 24));
    auto *kaydirma = new QScrollArea;
    kaydirma->setWidget(sayfa);
    // Fits the page to the width of the view, and lets it grow taller than that when the cards
    // need it.
    kaydirma->setWidgetResizable(true);
    kaydirma->setFrameShape(QFrame::NoFrame);
    kaydirma->setFocusPolicy(Qt::NoFocus);
    kaydirma->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    cubuguUsteAl(kaydirma);
    return kaydirma;
}

QWidget *MobilAnaSayfa::artiDugmesi()
{
    auto ciz = [](QPainter &p, const QRectF &, bool uzerinde) {
        // The circle of 60 stands 10 in from the left, top and right, with 14 below it, because a
        // shadow cannot be painted beyond the widget.
        const QRectF daire(10, 10, 60, 60);
        golge(p, daire, 30, 10, 4, R::saydam(R::turuncu, .45));
        yuvarlak(p, daire, 30, uzerinde ? R::turuncu.lighter(108) : R::turuncu, Qt::white, 3);
        ikonCiz(p, "arti", {27, 27}, 26, Qt::white, 2.4);
    };
    auto *d = new BoyaliDugme("Hızlı İşlem", {80, 84}, ciz, R::marka);
    connect(d, &QAbstractButton::clicked, this, &MobilAnaSayfa::hizliIslemler);
    d->setParent(this);
    // A child given to a page that is already visible stays hidden until it is shown.
    d->show();
    return d;
}

// Both kinds of page use this head: the scrolling one carries it along, while on a waiter's device
// it stands still above the screen.
QWidget *MobilAnaSayfa::baslik()
{
    auto dugme = [this](const QString &ikon, const QString &ad, auto basinca) {
        auto *d = new BoyaliDugme(ad, {44, 44}, [=](QPainter &p, const QRectF &r, bool uzerinde) {
            yuvarlak(p, r, 12, R::saydam(Qt::white, uzerinde ? .26 : .16));
            ikonCiz(p, ikon, {12, 12}, 20, Qt::white);
        });
        ipucuVer(d, ad);
        connect(d, &QAbstractButton::clicked, this, basinca);
        return d;
    };
    auto *hap = new SenkronHapi(kap);
    connect(hap, &QAbstractButton::clicked, this, [this] { rotaAc(this, "/ayarlar/senkron", "Senkron Durumu"); });
    auto *w = new QWidget;
    w->setLayout(satir({
        new Logo(Logo::beyaz, 20),
        bosluk(10),
        hap,
        esnek(),
        bosluk(6),
        dugme("yenile", "Senkronla", [this] { (void)senkronSaglayici(kap).calistir(); }),
        bosluk(6),
        dugme("cikis", "Çıkış", [this] { (void)cikisYap(this, kap, "Oturum kapatılsın mı?"); }),
    }));
    return w;
}

QWidget *MobilAnaSayfa::moduller()
{
    auto *izgara = new QGridLayout;
    izgara->setSpacing(6);
    // Counts the tiles and not the groups, so a group that is passed over leaves no gap.
    int i = 0;
    for (const MenuGrubu &g : bilgi ? bilgi->menu() : QList<MenuGrubu>()) {
        if (g.grup() == "Genel Bakış") // this page itself
            continue;
        const QColor renk = R::hex(g.renk());
        // The painter keeps copies of g and renk, since it runs long after this loop. Of the 90
        // pixels of height, the square takes 4 to 54 and the title 59 to 89.
        auto *d = new BoyaliDugme(
            g.grup(), {0, 90},
            [g, renk](QPainter &p, const QRectF &r, bool uzerinde) {
                const QRectF kare(r.center().x() - 25, 4, 50, 50);
                golge(p, kare, 14, 10, 4, R::saydam(renk, .35));
                ikonKareCiz(p, kare, ikonAdi(g.ikon()), uzerinde ? renk.lighter(108) : renk, 24);
                p.setFont(yaziTipi(11.5, QFont::Medium));
                p.setPen(R::metin);
                ikiSatirYaz(p, QRectF(0, 59, r.width(), 30), g.grup(), Qt::AlignHCenter | Qt::AlignTop);
            },
            R::marka);
        connect(d, &QAbstractButton::clicked, this, [this, g] { grupAc(g); });
        // Four tiles to a row: the sixth has i = 5 and goes to row 1, column 1.
        izgara->addWidget(d, i / 4, i % 4);
        ++i;
    }
    // Empty columns get their share too, so two tiles take up half the width and not all of it.
    for (int sutun = 0; sutun < 4; ++sutun)
        izgara->setColumnStretch(sutun, 1);
    return new Kart({.baslik = "Modüller", .icBosluk = 12}, izgara);
}

QWidget *MobilAnaSayfa::altCubuk()
{
    // An entry is one pixel lower than the bar, which leaves room for the line on top. The chosen
    // one is drawn bold in the brand colour and ignores the pointer.
    auto giris = [this](const QString &ikon, const QString &ad, bool secili, std::function<void()> basinca) {
        auto *d = new BoyaliDugme(
            ad, {0, altBoy - 1},
            [=](QPainter &p, const QRectF &r, bool uzerinde) {
                const QColor renk = secili ? R::marka : uzerinde ? R::metin : R::ikincil;
                ikonCiz(p, ikon, {r.center().x() - 11, 15}, 22, renk);
                p.setFont(yaziTipi(11, secili ? QFont::Bold : QFont::Medium));
                p.setPen(renk);
                p.drawText(QRectF(0, 41, r.width(), 18), Qt::AlignCenter, ad);
            },
            R::marka);
        // The entry of the page already shown has no function, and calling an empty std::function
        // would throw.
        if (basinca)
            connect(d, &QAbstractButton::clicked, this, basinca);
        return esnek(d);
    };
    const Oge menu = giris("menu", "Menü", false, [this] { menuSayfasi(); });
    QBoxLayout *girisler;
    if (garsonEkrani) {
        // These are the two routes that garsonRotasi can give, so whatever is not the tables is
        // the kitchen.
        const QString ad = garsonEkrani->rota == u"/restoran" ? "Masalar" : "Mutfak";
        girisler = satir({giris("restoran", ad, true, {}), menu});
    } else {
        auto rotaAcan = [this](const QString &rota, const QString &ad) {
            return [=, this] { rotaAc(this, rota, ad); };
        };
        // Five parts of equal stretch, with the third left empty, put the gap in the middle, where
        // artiyiYerlestir centres the button.
        girisler = satir({
            giris("ev", "Ana Sayfa", true, {}),
            giris("cari", "Cariler", false, rotaAcan("/cari", "Cari Listesi")),
            esnek(new QWidget), // below the round button
            giris("belge", "Belgeler", false, rotaAcan("/fatura/rapor", "Fatura Raporu")),
            menu,
        });
    }
    auto *cubuk = new Serit(R::yuzey, sutun({cizgi(R::menuKenar), girisler}));
    cubuk->setFixedHeight(altBoy);
    return cubuk;
}

// ---------------------------------------------------------------- lists from the foot
void MobilAnaSayfa::grupAc(const MenuGrubu &g)
{
    const auto ogeler = g.ogeler();
    // A group with a single entry opens it directly, without a list of one line in between.
    if (ogeler.size() == 1)
        return rotaAc(this, ogeler.first().rota(), ogeler.first().ad());
    // The rows have the icon and colour of their group, and each function holds its own copy of
    // the entry, since it runs after this method has returned.
    QList<AltSayfaSatiri> satirlar;
    for (const MenuOgesi &o : ogeler)
        satirlar << AltSayfaSatiri{
            ikonAdi(g.ikon()), R::hex(g.renk()), o.ad(), {}, [this, o] { rotaAc(this, o.rota(), o.ad()); }};
    altSayfaAc(this, g.grup(), satirlar);
}

void MobilAnaSayfa::menuSayfasi()
{
    // All groups in one flat list, with the group's name beside each entry. Unlike moduller, it
    // passes over none of them. Without bilgi the loop gets an empty list, and the sheet opens
    // with no rows.
    QList<AltSayfaSatiri> satirlar;
    for (const MenuGrubu &g : bilgi ? bilgi->menu() : QList<MenuGrubu>())
        for (const MenuOgesi &o : g.ogeler())
            satirlar << AltSayfaSatiri{ikonAdi(g.ikon()), R::hex(g.renk()), o.ad(), g.grup(),
                                       [this, o] { rotaAc(this, o.rota(), o.ad()); }};
    altSayfaAc(this, "Menü", satirlar);
}

void MobilAnaSayfa::hizliIslemler()
{
    QList<AltSayfaSatiri> satirlar;
    // Read from bilgi at each tap, so a change of info needs no new button. An action without an
    // icon gets "arti", where menu entries fall back to "belge".
    for (const HizliIslem &h : bilgi ? bilgi->hizliIslemler() : QList<HizliIslem>())
        satirlar << AltSayfaSatiri{ikonAdi(h.ikon(), "arti"), R::hex(h.renk(), R::turuncu), h.ad(), {}, [this, h] {
                                       rotaAc(this, h.rota(), h.ad());
                                   }};
    altSayfaAc(this, "Hızlı İşlem", satirlar, "Hızlı işlem yok.");
}
