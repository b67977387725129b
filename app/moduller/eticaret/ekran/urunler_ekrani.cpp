/*
 * Shows the products of the web shop and, under the last filter, the stock cards not yet in it,
 * with search, publishing and a form for each product. Two YuklenenIcerik read the lists; the
 * answers are parsed in the background and land in yayinda and gizli. What passes search and
 * filter is kept in gorunenYayinda and gorunenGizli as pointers into those two, so new data, a new
 * search or a new filter rebuilds them, and the row widgets look their product up there by index.
 * While yayinla runs, degisiyor locks the publishing buttons of both lists.
 */
#include "urunler_ekrani.h"

#include "cekirdek/arka_plan.h"
#include "cekirdek/saglayicilar.h"
#include "cekirdek/senkron/tazele.h"
#include "eticaret_rengi.h"
#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/yetki.h"
#include "tek_basis.h"
#include "temel/metin.h"
#include "urun_formu.h"
#include "vitrin_gorselleri.h"

static constexpr int genisSatir = 720; // from here on the badges stand beside the name

// ---------------------------------------------------------------- rows
namespace {
// Makes its badges once and then only fills, shows or hides them. A list longer than the number
// given at the start loses its tail.
class Rozetler : public QWidget { // as many as the row needs
public:
    explicit Rozetler(int enCok)
    {
        auto *yer = satir({}, 6);
        for (int i = 0; i < enCok; ++i)
            yer->addWidget(new Rozet("", RozetTuru::notr));
        yer->addStretch(1);
        setLayout(yer);
    }
    void ver(const QList<std::pair<QString, RozetTuru>> &yeni)
    {
        // The last item of the layout is the stretch, not a badge: with four badges there are five
        // items and i ends at 3.
        for (int i = 0; i + 1 < layout()->count(); ++i) {
            auto *rozet = static_cast<Rozet *>(layout()->itemAt(i)->widget());
            if (i < yeni.size())
                rozet->ver(yeni[i].first, yeni[i].second);
            rozet->setVisible(i < yeni.size());
        }
    }
};

class UrunSatiri : public QWidget { // what a product is called, with its badges beside it or below
public:
    // The product shown at present. The button handlers read both fields at the click, because a
    // row is filled again with other products.
    QString ref;
    QStringList stokIdler;

protected:
    explicit UrunSatiri(int rozetSayisi)
        : ad(new Yazi({}, yaziTipi(14, QFont::Bold), R::metin, true))
        , altMetin(new Yazi({}, yaziTipi(12.5), R::ikincil, true))
        , rozetler(new Rozetler(rozetSayisi))
        , yazilar(sutun({esnek(), ad, altMetin, esnek()}, 3))
        , yanda(satir({rozetler}))
        , altta(satir({}))
    {
    }
    void yaz(const MagazaUrunu &u, const QList<std::pair<QString, RozetTuru>> &yeniRozetler)
    {
        ref = u.ref;
        stokIdler = u.stokIdler;
        setAccessibleName(u.ad);
        setAccessibleDescription(u.altMetin);
        ad->setText(u.ad);
        altMetin->setText(u.altMetin);
        rozetler->ver(yeniRozetler);
    }
    // Moves the badges when the width crosses the limit: at 719 they stand below the name, at 720
    // beside it. Adding a widget to one layout takes it out of the other, and the test keeps an
    // ordinary resize from adding it again.
    void resizeEvent(QResizeEvent *) override
    {
        QBoxLayout *yer = width() < genisSatir ? altta : yanda;
        if (yer->indexOf(rozetler) < 0)
            yer->addWidget(rozetler);
    }

private:
    Yazi *ad;
    Yazi *altMetin;
    Rozetler *rozetler;

protected:
    // These three layouts have no owner yet; a derived row has to place them all in its own
    // layout.
    QBoxLayout *const yazilar;
    QBoxLayout *const yanda; // where the badges stand in a wide row, and in a narrow one
    QBoxLayout *const altta;
};
} // namespace

class EticaretUrunlerEkrani::YayindakiSatir : public UrunSatiri {
public:
    // Uses the same limit as resizeEvent, so the row is higher exactly when the badges stand
    // below: 100 at a width of 719, 75 at 720.
    static int boy(int en) { return en < genisSatir ? 100 : 75; }

    // The four badges are the most that ver can ask for: discount, pictures, missing description
    // and sold out. Another kind needs a higher number here.
    explicit YayindakiSatir(bool yetkili)
        : UrunSatiri(4)
        , duzenle(new IkonDugmesi("duzenle", "Düzenle", 34, 17))
        , kaldir(new IkonDugmesi("goz_yok", "Mağazadan kaldır", 34, 17))
        , gorsel(new KucukGorsel({56, 56}))
    {
        auto *ust = satir({gorsel, bosluk(14), esnek(yazilar), yanda, bosluk(6), duzenle, kaldir}, 2);
        setLayout(pay(sutun({esnek(ust), altta}, 5), 16, 8, 10, 8));
        duzenle->setVisible(yetkili);
        kaldir->setVisible(yetkili);
    }
    void ver(const MagazaUrunu &u, bool degisebilir)
    {
        if (ref != u.ref)
            gorsel->ver({}); // else the former product's picture stood here until this one is decoded
        gorsel->ver(u.onizleme.toString());
        QList<std::pair<QString, RozetTuru>> rozetler;
        // Only the second percent sign belongs to the placeholder: 20 gives "%20 indirim".
        if (u.indirim > 0)
            rozetler.append({QString("%%1 indirim").arg(u.indirim), RozetTuru::basari});
        if (u.gorselSayisi)
            rozetler.append({QString("%1 görsel").arg(u.gorselSayisi), RozetTuru::notr});
        else
            rozetler.append({"Görsel yok", RozetTuru::uyari});
        if (!u.aciklamali)
            rozetler.append({"Açıklama yok", RozetTuru::uyari});
        if (!u.stokta)
            rozetler.append({"Tükendi", RozetTuru::notr});
        // Has to come after the comparison at the top, because this call overwrites ref.
        yaz(u, rozetler);
        kaldir->setEnabled(degisebilir);
    }

    IkonDugmesi *const duzenle;
    IkonDugmesi *const kaldir;

private:
    KucukGorsel *gorsel;
};

class EticaretUrunlerEkrani::GizliSatir : public UrunSatiri {
public:
    static int boy(int en) { return en < genisSatir ? 84 : 59; }

    explicit GizliSatir(bool yetkili) : UrunSatiri(1), secim(new QCheckBox), yayinla(new AracDugmesi("Yayınla"))
    {
        // Without the permission the box cannot be ticked; secimiDegistir checks again, since
        // opening a row leads there too.
        secim->setEnabled(yetkili);
        auto *govde = sutun({esnek(satir({esnek(yazilar), yanda})), altta});
        setLayout(pay(satir({secim, bosluk(12), esnek(govde), bosluk(12), yayinla}), 16, 6, 12, 6));
        yayinla->setVisible(yetkili);
        new TekBasis(yayinla);
    }
    // The row keeps no choice of its own: the screen holds the chosen refs and passes the state
    // in, so the tick survives scrolling and searching.
    void ver(const MagazaUrunu &u, bool secili, bool degisebilir)
    {
        secim->setChecked(secili);
        secim->setAccessibleName(u.ad);
        yaz(u, u.fiyatli ? QList<std::pair<QString, RozetTuru>>()
                         : QList<std::pair<QString, RozetTuru>>{{"Satış fiyatı yok", RozetTuru::uyari}});
        yayinla->setEnabled(degisebilir);
    }

    QCheckBox *const secim;
    AracDugmesi *const yayinla;
};

// ---------------------------------------------------------------- the screen
static Yazi *aciklamaSatiri(const QString &metin) { return (new Yazi(metin, yaziTipi(12.5), R::ikincil))->sarili(); }

EticaretUrunlerEkrani::EticaretUrunlerEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , yetkili(yetkiVar(kap, "eticaret.urun"))
    , ara(new AramaKutusu("Ürün adı, kod veya marka…", 280))
    , cipler(new QButtonGroup(this))
{
    auto *yenile = new AracDugmesi("Yenile", "yenile");
    auto *suzgecler = new AracSatiri(kabuk, {ara});
    for (const auto &[secenek, ad] :
         std::initializer_list<std::pair<Suzgec, QString>>{{Suzgec::tumu, "Tümü"},
                                                           {Suzgec::gorselsiz, "Görseli yok"},
                                                           {Suzgec::aciklamasiz, "Açıklaması yok"},
                                                           {Suzgec::indirimli, "İndirimde"},
                                                           {Suzgec::gizli, "Mağazada olmayanlar"}}) {
        auto *cip = new Cip(ad, {.secili = secenek == suzgec, .renk = eticaretRengi, .boy = 34});
        // The filter's number is the button's id, so idClicked can be turned back into a Suzgec
        // and suzgecSec can find the chip by it.
        cipler->addButton(cip, int(secenek));
        static_cast<Akis *>(suzgecler->layout())->ekle(cip);
    }
    auto *yayinlaDugmesi = new AracDugmesi("Stoktan ürün yayınla", "arti", DugmeTuru::birincil);
    bos =
        new BosDurum({"Mağazada henüz ürün yok",
                      "Stok kartlarınızdan mağazada satmak istediklerinizi seçip yayınlayın (satış fiyatı olan ürünler "
                      "görünür). Sonra her ürüne görsel, marka, açıklama ve özellik ekleyebilirsiniz.",
                      "stok"},
                     yayinlaDugmesi);
    dolu = new QWidget;
    const int kenar = kabuk == KabukTuru::Mobil ? 10 : 18;
    // Both cards are made here, before the loader below, because its callback runs listele, which
    // touches the widgets of both.
    dolu->setLayout(
        sutun({suzgecler, esnek(pay(sutun({esnek(yayindakiler()), esnek(gizliler())}), kenar, 2, kenar, kenar))}));
    auto *govde = new QWidget;
    govde->setLayout(sutun({esnek(bos), esnek(dolu)}));
    icerik = yuklenen(
        "eticaret/urun",
        [this](MagazaUrunleri yeni) {
            // The former list is handed to the background, and listele has to follow at once:
            // gorunenYayinda still points into what was replaced.
            arkaPlandaBirak(std::exchange(yayinda, std::move(yeni)));
            listele();
        },
        govde);
    setLayout(
        sutun({new SayfaBasligi(
                   *this,
                   {.baslik = "Ürünler", .altBaslik = "E-Ticaret › Ürünler", .ikon = "eticaret", .renk = eticaretRengi},
                   {yenile}),
               esnek(icerik)}));
    yenile->setEnabled(false);
    setFocusProxy(ara);

    connect(yenile, &QAbstractButton::clicked, this, [this] {
        (void)icerik->yukle();
        // The products outside the shop are read again only while they are on the screen.
        if (suzgec == Suzgec::gizli)
            (void)gizliIcerik->yukle();
    });
    // Nothing can be refreshed before the first successful read, so the button follows the state
    // of the loader.
    connect(icerik, &YuklenenIcerik::durumDegisti, yenile, [=, this] { yenile->setEnabled(icerik->yuklendi()); });
    connect(yayinlaDugmesi, &QAbstractButton::clicked, this, [this] { suzgecSec(Suzgec::gizli); });
    connect(cipler, &QButtonGroup::idClicked, this, [this](int secilen) { suzgecSec(Suzgec(secilen)); });
    connect(ara, &QLineEdit::textChanged, this, [this](const QString &metin) {
        // Converted once here, not for each product; the lists then need only a plain contains.
        aranan = aramaBicimi(metin.trimmed());
        listele();
    });
    // Enter in the search box acts on the selected row of the visible list: it opens a product of
    // the shop, or changes the choice of one outside it.
    connect(ara, &QLineEdit::returnPressed, this, [this] {
        (suzgec == Suzgec::gizli ? gizliListesi : yayinListesi)->seciliyiAc();
    });
}

QWidget *EticaretUrunlerEkrani::yayindakiler()
{
    yayinListesi = new SatirAlani({
        .yap =
            [this] {
                auto *satir = new YayindakiSatir(yetkili);
                // The handler takes ref from the row when it is clicked, not when it is connected,
                // as the row may have changed its product by then.
                connect(satir->duzenle, &QAbstractButton::clicked, this, [=, this] { (void)ac(satir->ref); });
                connect(satir->kaldir, &QAbstractButton::clicked, this,
                        [=, this] { (void)yayinla(satir->stokIdler, false); });
                return satir;
            },
        .goster = [this](QWidget *satir,
                         int sira) { static_cast<YayindakiSatir *>(satir)->ver(*gorunenYayinda[sira], !degisiyor); },
        .boy = &YayindakiSatir::boy,
    });
    connect(yayinListesi, &SatirAlani::acildi, this, [this](int sira) { (void)ac(gorunenYayinda[sira]->ref); });
    yayindaYok = aciklamaSatiri("Bu filtrede ürün yok.");
    auto *notu = aciklamaSatiri(
        "Ad, fiyat, stok ve seçenekler (beden/renk) stok kartından gelir. Buradan mağazaya özel görsel, marka, "
        "üstü çizili eski fiyat, açıklama ve özellik tablosu eklersiniz.");
    yayinKarti =
        new Kart({.baslik = "Mağazadaki ürünler", .renk = eticaretRengi, .icBosluk = 0},
                 pay(sutun({pay(sutun({notu, yayindaYok}, 10), 16, 12, 16, 10), esnek(yayinListesi)}), 0, 0, 0, 6));
    return yayinKarti;
}

QWidget *EticaretUrunlerEkrani::gizliler()
{
    gizliListesi = new SatirAlani({
        .yap =
            [this] {
                auto *satir = new GizliSatir(yetkili);
                // Listens to clicked, which setChecked does not emit, so filling a row is not
                // mistaken for a choice by the user.
                connect(satir->secim, &QAbstractButton::clicked, this, [=, this] { secimiDegistir(satir->ref); });
                connect(satir->yayinla, &QAbstractButton::clicked, this,
                        [=, this] { (void)yayinla(satir->stokIdler, true); });
                return satir;
            },
        .goster =
            [this](QWidget *satir, int sira) {
                const MagazaUrunu &u = *gorunenGizli[sira];
                static_cast<GizliSatir *>(satir)->ver(u, secilenler.contains(u.ref), !degisiyor);
            },
        .boy = &GizliSatir::boy,
    });
    connect(gizliListesi, &SatirAlani::acildi, this, [this](int sira) { secimiDegistir(gorunenGizli[sira]->ref); });
    gizliYok = aciklamaSatiri({});
    auto *liste = new QWidget;
    gizliYok->setContentsMargins(16, 0, 16, 10);
    liste->setLayout(sutun({gizliYok, esnek(gizliListesi)}));
    gizliIcerik = yuklenen(
        "eticaret/urun/yayinda-olmayan",
        [this](MagazaUrunleri yeni) {
            // As with the published ones, the pointers in gorunenGizli must be rebuilt directly
            // after the exchange.
            arkaPlandaBirak(std::exchange(gizli, std::move(yeni)));
            gizlileriListele();
        },
        liste);
    secilenleriYayinla = new AracDugmesi("Seçilenleri Yayınla", "eticaret", DugmeTuru::birincil);
    secilenleriYayinla->setFixedHeight(28); // in the card's header
    connect(secilenleriYayinla, &QAbstractButton::clicked, this, [this] {
        // One product can stand for several stock cards, so more ids may be sent than rows were
        // ticked.
        QStringList idler;
        for (const MagazaUrunu *u : std::as_const(gorunenGizli))
            if (secilenler.contains(u->ref))
                idler << u->stokIdler;
        (void)yayinla(idler, true);
    });
    auto *notu = aciklamaSatiri(
        "Aktif stok kartlarından \"Web'de görünsün\" kapalı olanlar. Yayınlanan ürün satış fiyatı varsa hemen "
        "mağazada görünür.");
    gizliKarti = new Kart(
        {.baslik = "Mağazada olmayan ürünler", .renk = eticaretRengi, .eylem = secilenleriYayinla, .icBosluk = 0},
        pay(sutun({pay(sutun({notu}), 16, 12, 16, 10), esnek(gizliIcerik)}), 0, 0, 0, 6));
    return gizliKarti;
}

// Answers hold thousands of pictures: they are read beside the window's work.
static Gorev<YuklenenIcerik::Goster> urunleriOku(ApiIstemci &api, QString yol,
                                                 std::function<void(MagazaUrunleri)> goster)
{
    // Fetched as raw bytes, so that the parsing too happens outside the window's thread.
    const QByteArray yanit = co_await api.getHam(yol);
    // The shared pointer lets the returned function be copied without copying the products. That
    // function moves the list out, so it can deliver it only once.
    const auto urunler =
        std::make_shared<MagazaUrunleri>(co_await arkaPlanda([yanit] { return magazaUrunleri(yanit); }));
    co_return YuklenenIcerik::Goster([urunler, goster] { goster(std::move(*urunler)); });
}

YuklenenIcerik *EticaretUrunlerEkrani::yuklenen(const QString &yol, std::function<void(MagazaUrunleri)> goster,
                                                QWidget *govde)
{
    // Path and callback are copied into the loader, and urunleriOku takes them by value, so each
    // later read has its own while it is suspended.
    return new YuklenenIcerik(
        [&api = apiSaglayici(kap), yol, goster](YuklenenIcerik::Isteyen) { return urunleriOku(api, yol, goster); }, {},
        govde);
}

// ---------------------------------------------------------------- search and filter
void EticaretUrunlerEkrani::suzgecSec(Suzgec yeni)
{
    suzgec = yeni;
    // The button of the empty state leads here without a click on a chip, so the chip is marked by
    // hand. This emits no idClicked and does not come back here.
    cipler->button(int(yeni))->setChecked(true);
    listele();
    if (yeni == Suzgec::gizli && !gizliIcerik->yuklendi() && !gizliIcerik->okunuyor()) // it has failed before
        (void)gizliIcerik->yukle();
}

bool EticaretUrunlerEkrani::uyar(const MagazaUrunu &urun) const
{
    // Each filter drops the products that lack its trait: the one for missing pictures drops a
    // product with 2 of them, the one for discounts a product with 0. The others drop nothing.
    const bool suzulur = (suzgec == Suzgec::gorselsiz && urun.gorselSayisi) ||
                         (suzgec == Suzgec::aciklamasiz && urun.aciklamali) ||
                         (suzgec == Suzgec::indirimli && urun.indirim <= 0);
    // An empty search is contained in any text, so it keeps whatever the filter has let through.
    return !suzulur && urun.aranan.contains(aranan);
}

void EticaretUrunlerEkrani::listele()
{
    const bool gizliler = suzgec == Suzgec::gizli;
    // Means that the shop itself is empty, not that the filter found nothing. The list of products
    // outside the shop is exempt, since that is where the first one gets published.
    const bool hicYok = yayinda.urunler.isEmpty() && !gizliler;
    // Remembered before anything is hidden, because Qt takes the focus away from a widget that
    // disappears.
    const QPointer<QWidget> odak = isAncestorOf(QApplication::focusWidget()) ? QApplication::focusWidget() : nullptr;
    bos->setVisible(hicYok);
    dolu->setVisible(!hicYok);
    yayinKarti->setVisible(!gizliler);
    gizliKarti->setVisible(gizliler);
    if (odak && !odak->isVisible()) // else the keyboard would go to the top of the window
        (gizliler ? gizliListesi : yayinListesi)->setFocus();
    ara->listeVer(gizliler ? gizliListesi : yayinListesi);
    // Both lists follow the search text, including the one that is hidden, so it is up to date
    // when the filter changes.
    yayindakileriListele();
    gizlileriListele();
}

static QStringList refler(const QList<const MagazaUrunu *> &urunler)
{
    QStringList sonuc;
    sonuc.reserve(urunler.size());
    for (const MagazaUrunu *u : urunler)
        sonuc << u->ref;
    return sonuc;
}

void EticaretUrunlerEkrani::yayindakileriListele()
{
    gorunenYayinda.clear();
    // as_const keeps the loop from detaching the list; the addresses taken here are those of its
    // own elements and hold until yayinda is replaced or changed.
    for (const MagazaUrunu &u : std::as_const(yayinda.urunler))
        if (uyar(u))
            gorunenYayinda << &u;
    yayinKarti->baslikVer(QString("Mağazadaki ürünler (%1)").arg(gorunenYayinda.size()));
    yayindaYok->setVisible(gorunenYayinda.isEmpty());
    // Comes last, since the list asks for its rows by index and gorunenYayinda must be complete by
    // then.
    yayinListesi->ver(refler(gorunenYayinda));
}

// Only the search applies here; the other chips are about products that are already in the shop.
void EticaretUrunlerEkrani::gizlileriListele()
{
    gorunenGizli.clear();
    for (const MagazaUrunu &u : std::as_const(gizli.urunler))
        if (u.aranan.contains(aranan))
            gorunenGizli << &u;
    gizliKarti->baslikVer(QString("Mağazada olmayan ürünler (%1)").arg(gorunenGizli.size()));
    // Tells the two reasons for an empty list apart: there is nothing left to publish, or the
    // search matches none.
    gizliYok->setText(gizli.urunler.isEmpty() ? "Tüm aktif ürünleriniz mağazada." : "Bu filtrede ürün yok.");
    gizliYok->setVisible(gorunenGizli.isEmpty());
    gizliListesi->ver(refler(gorunenGizli));
    // The search may have brought a chosen product into sight or removed it, and the publish
    // button depends on that.
    secimiGoster();
}

// ---------------------------------------------------------------- what is to be published
void EticaretUrunlerEkrani::secimiDegistir(const QString &ref)
{
    if (!yetkili)
        return;
    // remove returns false for a ref that was not in the set, so the same call that unticks a
    // chosen product ticks one that was not chosen.
    if (!secilenler.remove(ref))
        secilenler.insert(ref);
    gizliListesi->yenile();
    secimiGoster();
}

void EticaretUrunlerEkrani::secimiGoster()
{
    // The button is shown only if at least one chosen product passes the search.
    const bool gorunenVar = std::any_of(gorunenGizli.begin(), gorunenGizli.end(),
                                        [this](const MagazaUrunu *u) { return secilenler.contains(u->ref); });
    secilenleriYayinla->setText(QString("Seçilenleri Yayınla (%1)").arg(secilenler.size()));
    secilenleriYayinla->setVisible(yetkili && gorunenVar);
    secilenleriYayinla->setEnabled(!degisiyor);
}

static Gorev<QJsonObject> yayinGonder(SenkronMotoru &senkron, ApiIstemci &api, QJsonObject veri)
{
    co_await tazele(senkron); // what has been changed on these cards here goes first
    co_return co_await api.post("eticaret/urun/yayin", veri);
}

// Publishes or withdraws the given stock cards and then reads both lists again. The ids are a
// copy, because the row they come from may be filled anew while this waits.
Gorev<> EticaretUrunlerEkrani::yayinla(QStringList stokIdler, bool yayin)
{
    if (stokIdler.isEmpty() || degisiyor)
        co_return;
    if (!yayin && !co_await onayIste(this, "Mağazadan kaldır", "Kaldır",
                                     "Ürün mağazada görünmeyecek (stok kartında \"Web'de görünsün\" kapanır). Devam "
                                     "edilsin mi?"))
        co_return;
    // Tested a second time, as another change may have started while the question was open. From
    // here on the flag must be cleared before leaving.
    if (std::exchange(degisiyor, true))
        co_return;
    // The rows and the button read degisiyor when they are refreshed, so this has to run after
    // each change of the flag.
    const auto duzenle = [this] {
        yayinListesi->yenile();
        gizliListesi->yenile();
        secimiGoster();
    };
    duzenle();
    icerik->calisiyor(true);
    SenkronMotoru &senkron = senkronSaglayici(kap);
    const QJsonObject veri{{"stok_idler", QJsonArray::fromStringList(stokIdler)}, {"yayin", yayin}};
    const auto yanit = co_await yaz(
        this, [&senkron, &api = apiSaglayici(kap), veri] { return yayinGonder(senkron, api, veri); });
    // Without an answer the choice is kept, so that the user can try again with the same products.
    if (yanit) {
        bildir(this, yayin ? QString("%1 stok kartı mağazada yayınlandı.").arg((*yanit)["degisen"].toVariant().toInt())
                           : QString("Ürün mağazadan kaldırıldı."));
        secilenler.clear();
    }
    senkron.tetikle(); // the cards in the books have changed with it
    // Read after a failure as well, since the service may have made the change. The flag stays set
    // until both lists are new, so no button acts on rows that are out of date.
    co_await icerik->yukle();
    co_await gizliIcerik->yukle();
    degisiyor = false;
    icerik->calisiyor(false);
    duzenle();
}

// ---------------------------------------------------------------- one product
Gorev<> EticaretUrunlerEkrani::ac(QString ref)
{
    if (std::exchange(aciliyor, true)) // a second click while the first is still on its way
        co_return;
    icerik->calisiyor(true);
    const auto urun = co_await yaz(
        this, [&api = apiSaglayici(kap), yol = "eticaret/urun/" + ApiIstemci::parca(ref)] { return api.get(yol); });
    icerik->calisiyor(false);
    if (urun && isVisible() && !Katman::acikMi(this)) { // or the user has gone on to something else
        // The list is read again however the form was closed: pictures go to the service while it
        // is still open. aciliyor stays set all that time, so a second form cannot be opened from
        // here.
        co_await formAc(this, new UrunFormu(kap, *urun, yayinda.markalar));
        (void)icerik->yukle();
    }
    aciliyor = false;
}
