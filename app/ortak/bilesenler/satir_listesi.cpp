/*
 * Shows JSON records as rows of one design inside a titled card, or another widget in the card's
 * place while there are none. SatirListesi hands the records to Alan, which stores them and passes
 * their ids to SatirAlani; that calls back into Alan to make a Kayit, to fill it and to learn the
 * row height. A Kayit paints its texts and badges itself and has child widgets only for the
 * actions. Painting and the check for cut texts both take their rectangles from yerler, so they
 * agree.
 */
#include "satir_listesi.h"

#include "hucre.h"
#include "kartlar.h"
#include "ortak/json_listesi.h"
#include "satir_alani.h"
#include "secim.h"

static constexpr int kenar = 16;
static constexpr int tutarEni = 150;
static constexpr int bastaTutarEni = 110;
static constexpr int sutunArasi = 20;
static constexpr int dugmeBoyu = 34;
static constexpr int dipnotBoyu = 18;

// ---------------------------------------------------------------- one record
class SatirListesi::Kayit : public QWidget {
public:
    explicit Kayit(const SatirListesiBicimi &bicim) : bicim(bicim)
    {
        // Covers the pointing hand of the surrounding row, since a click would open nothing.
        if (!bicim.ac)
            setCursor(Qt::ArrowCursor);
        for (const SatirEylemi &e : bicim.eylemler) {
            auto *d = new IkonDugmesi(e.ikon, e.ad, dugmeBoyu, 17, e.renk, R::saydam(e.renk, .1));
            d->setParent(this);
            // The action gets a copy, so its argument stays the same even if the action causes
            // this row to be filled with another record.
            connect(d, &QAbstractButton::clicked, this, [this, yap = e.yap] { yap(QJsonObject(kayit)); });
            dugmeler << d;
        }
    }

    // With an amount, badges of 120 and two actions the limit is 260 + 170 + 120 + 68 + 32 = 650.
    // Static because Alan needs the answer for the row height, before there is a row; height and
    // placing must both go by it.
    static bool dar(const SatirListesiBicimi &b, int en)
    {
        const int tutar = b.tutar == TutarYeri::yok ? 0 : tutarEni + sutunArasi;
        return en < 260 + tutar + b.rozetEni + int(b.eylemler.size()) * dugmeBoyu + 2 * kenar;
    }

    void ver(const QJsonObject &yeni)
    {
        kayit = yeni;
        ozet = bicim.ozetle(kayit);
        setAccessibleName(ozet.baslik);
        QStringList ayrinti{ozet.altMetin, ozet.dipnot, ozet.tutar, ozet.tutarAlti};
        for (const auto &[metin, tur] : std::as_const(ozet.rozetler))
            ayrinti << metin;
        ayrinti.removeAll(QString());
        setAccessibleDescription(ayrinti.join(", "));
        for (qsizetype i = 0; i < dugmeler.size(); ++i) {
            const auto &gorunur = bicim.eylemler[i].gorunur;
            dugmeler[i]->setVisible(!gorunur || gorunur(kayit));
        }
        // Has to follow the loop above, because hidden buttons get no place.
        yerlestir();
        update();
    }

protected:
    void resizeEvent(QResizeEvent *) override { yerlestir(); }

    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        const Yerler y = yerler();
        static const OlculuTip tutarTipi(rakamTipi(13.5, QFont::Bold));
        metinCiz(p, y.baslik, ozet.baslik, baslikTipi(), R::metin);
        metinCiz(p, y.altMetin, ozet.altMetin, altTip(), R::ikincil);
        metinCiz(p, y.dipnot, ozet.dipnot, altTip(), R::ikincil);
        metinCiz(p, y.tutar, ozet.tutar, tutarTipi, ozet.tutarRengi, true);
        metinCiz(p, y.tutarAlti, ozet.tutarAlti, altTip(), R::ikincil, true);
        rozetleriCiz(p, y.rozetler);
    }

private:
    struct Yerler {
        QRectF baslik;
        QRectF altMetin;
        QRectF dipnot;
        QRectF tutar;
        QRectF tutarAlti;
        QRectF rozetler;
    };

    static const OlculuTip &baslikTipi()
    {
        static const OlculuTip tip(yaziTipi(13.5, QFont::DemiBold));
        return tip;
    }
    static const OlculuTip &altTip()
    {
        static const OlculuTip tip(yaziTipi(12));
        return tip;
    }

    Yerler yerler() const
    {
        const double sag = width() - kenar;
        const bool basta = bicim.tutar == TutarYeri::basta;
        // Here the amount stands at the right even with TutarYeri::basta, and the badges are
        // measured from the bottom. In a height of 88 they start at 57, so a dipnot, from 48 to
        // 66, needs the extra height that Alan adds for dipnotlu.
        if (dar(bicim, width())) {
            const double tutar = ozet.tutar.isEmpty() ? 0 : std::min(130., width() / 2.);
            const double en = sag - kenar;
            return {.baslik = {kenar, 9, en - tutar - 8, 20},
                    .altMetin = {kenar, 30, en - (ozet.tutarAlti.isEmpty() ? 0 : tutar + 8), 18},
                    .dipnot = {kenar, 48, en, 18},
                    .tutar = {sag - tutar, 9, tutar, 20},
                    .tutarAlti = {sag - tutar, 30, tutar, 18},
                    .rozetler = {kenar, height() - 31., en - dugmelerinEni(), 22}};
        }
        const double boy = 20 + (ozet.altMetin.isEmpty() ? 0 : 19) + (ozet.dipnot.isEmpty() ? 0 : dipnotBoyu);
        const double ust = std::round((height() - boy) / 2);
        // Reckoned from the right edge: at a width of 800, with two actions, badges of 120 and the
        // amount at the end, the badges start at 784 - 68 - 120 = 596, the amount at 426, and the
        // title runs from 16 to 406.
        const double rozetler = sag - dugmelerinEni() - bicim.rozetEni;
        const double sol = kenar + (basta ? bastaTutarEni + sutunArasi : 0);
        const double sonu = rozetler - sutunArasi - (bicim.tutar == TutarYeri::sonda ? tutarEni + sutunArasi : 0);
        const double tutarSolu = basta ? kenar : rozetler - sutunArasi - tutarEni;
        const double tutarinEni = basta ? bastaTutarEni : tutarEni;
        return {.baslik = {sol, ust, sonu - sol, 20},
                .altMetin = {sol, ust + 20, sonu - sol, 18},
                .dipnot = {sol, ust + 20 + dipnotBoyu, sonu - sol, 18},
                .tutar = {tutarSolu, ozet.tutarAlti.isEmpty() ? (height() - 20) / 2. : ust, tutarinEni, 20},
                .tutarAlti = {tutarSolu, ust + 20, tutarinEni, 18},
                .rozetler = {rozetler, (height() - 22) / 2., double(bicim.rozetEni), 22}};
    }

    // Counts hidden buttons too, so the badges stay in one column whatever actions each record
    // has.
    int dugmelerinEni() const { return int(dugmeler.size()) * dugmeBoyu; }

    void yerlestir()
    {
        const int y = dar(bicim, width()) ? height() - dugmeBoyu - 4 : (height() - dugmeBoyu) / 2;
        int x = width() - kenar + 6;
        // From right to left, so that a hidden button leaves no gap. isHidden is asked rather than
        // isVisible, which is also false while a parent isn't shown yet.
        for (auto d = dugmeler.rbegin(); d != dugmeler.rend(); ++d)
            if (!(*d)->isHidden())
                (*d)->move(x -= dugmeBoyu, y);
        const Yerler yer = yerler();
        const bool kesik = baslikTipi().genislik(ozet.baslik) > yer.baslik.width() ||
                           altTip().genislik(ozet.altMetin) > yer.altMetin.width() ||
                           altTip().genislik(ozet.dipnot) > yer.dipnot.width();
        QStringList hepsi{ozet.baslik, ozet.altMetin, ozet.dipnot};
        hepsi.removeAll(QString());
        ipucuVer(this, kesik ? hepsi.join('\n') : QString());
    }

    void rozetleriCiz(QPainter &p, const QRectF &yer) const
    {
        double x = yer.left();
        for (const auto &[metin, tur] : ozet.rozetler) {
            const double kalan = yer.right() - x;
            QString sigan = metin;
            // "Aktif" becomes "Akti…", then "Akt…", down to "A…": once the ellipsis is there, two
            // characters go for each one added. If even the shortest form is too wide, this badge
            // and those after it are left out.
            while (sigan.size() > 2 && rozetBoyu(sigan).width() > kalan)
                sigan = sigan.left(sigan.endsWith(u'…') ? sigan.size() - 2 : sigan.size() - 1).trimmed() + u'…';
            if (rozetBoyu(sigan).width() > kalan)
                return;
            rozetCiz(p, {x, yer.center().y() - rozetBoyu(sigan).height() / 2}, sigan, tur);
            x += rozetBoyu(sigan).width() + 6;
        }
    }

    const SatirListesiBicimi &bicim;
    QJsonObject kayit;
    SatirOzeti ozet;
    QList<QAbstractButton *> dugmeler;
};

// ---------------------------------------------------------------- those in view
class SatirListesi::Alan : public SatirAlani {
public:
    // The callbacks read members that are built after the base class, so its constructor may store
    // them but not call them. They say this->bicim because the parameter of that name may be gone
    // when they run.
    explicit Alan(const SatirListesiBicimi &bicim)
        : SatirAlani({.yap = [this] { return new Kayit(this->bicim); },
                      .goster = [this](QWidget *satir, int sira) { static_cast<Kayit *>(satir)->ver(kayitlar[sira]); },
                      .boy =
                          [this](int en) {
                              // Gives 54 or 88, and 72 or 106 as soon as one record has a dipnot:
                              // SatirAlani reckons every place from a single height, so all rows
                              // grow together.
                              return (Kayit::dar(this->bicim, en) ? 88 : 54) + (dipnotVar ? dipnotBoyu : 0);
                          }})
        , bicim(bicim)
    {
        setVerticalScrollBarPolicy(Qt::ScrollBarAsNeeded);
        connect(this, &SatirAlani::acildi, this, [this](int sira) {
            if (this->bicim.ac)
                this->bicim.ac(QJsonObject(kayitlar[sira]));
        });
    }

    void ver(const QList<QJsonObject> &yeni)
    {
        // kayitlar and dipnotVar must be set before the base gets the ids, since it asks for the
        // height and fills rows during that call.
        kayitlar = yeni;
        dipnotVar = bicim.dipnotlu && std::ranges::any_of(kayitlar, bicim.dipnotlu);
        SatirAlani::ver(kimlikler(kayitlar));
    }

protected:
    void keyPressEvent(QKeyEvent *e) override
    {
        SatirAlani::keyPressEvent(e);
        // Only a key the list could use moves the focus; an ignored one leaves it in the box.
        if (e->isAccepted() && !hasFocus()) // it came from the search box
            setFocus();
    }

private:
    const SatirListesiBicimi bicim;
    QList<QJsonObject> kayitlar;
    bool dipnotVar = false;
};

// ---------------------------------------------------------------- the card
SatirListesi::SatirListesi(KabukTuru kabuk, const SatirListesiBicimi &bicim)
    : baslik(bicim.baslik)
    , alan(new Alan(bicim))
    , bosYeri(new QWidget)
    , asistanYeri(new QSpacerItem(0, 0))
{
    kart = new Kart({.baslik = baslik, .renk = bicim.renk, .icBosluk = 0}, pay(sutun({alan}), 1, 0, 1, 4));
    bosYeri->setLayout(sutun({new QWidget}));
    // Neither card nor replacement shows until the first ver tells which one applies.
    kart->hide();
    bosYeri->hide();
    const int yan = kabuk == KabukTuru::Mobil ? 14 : 18;
    auto *dikey = sutun({kart, esnek(bosYeri), esnek()});
    dikey->addSpacerItem(asistanYeri);
    setLayout(pay(dikey, yan, 1, yan, 18));
}

void SatirListesi::bosVer(QWidget *yeni) { yerineKoy(bosYeri->layout(), yeni); }

void SatirListesi::ver(const QList<QJsonObject> &kayitlar)
{
    kart->baslikVer(QString("%1 (%2)").arg(baslik).arg(kayitlar.size()));
    kart->setVisible(!kayitlar.isEmpty());
    bosYeri->setVisible(kayitlar.isEmpty());
    // Where there is no room for it the rows scroll, and have it at their end.
    asistanYeri->changeSize(0, kayitlar.isEmpty() ? 0 : 66, QSizePolicy::Minimum, QSizePolicy::Maximum);
    // changeSize alone doesn't make the layout reckon again.
    layout()->invalidate();
    alan->ver(kayitlar);
}

void SatirListesi::basaDon() { alan->verticalScrollBar()->setValue(0); }

// Every row in view is filled anew, so ozetle and gorunur are asked again for its record.
void SatirListesi::tazele() { alan->yenile(); }

void SatirListesi::aramaKutusuVer(AramaKutusu *kutu) { kutu->listeVer(alan); }
