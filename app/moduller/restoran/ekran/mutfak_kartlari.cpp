/*
 * Draws the kitchen's cards and turns presses into changes of status. The screen hands each card
 * its order through ver(), which stops early if nothing but the time has changed; the card of an
 * open order passes every dish on to a MutfakKalemi of its own. A press goes the other way: the
 * ids are taken from the order held at that moment and given with the new status to the callback.
 * A press doesn't change what the card holds; the result appears when ver() brings it.
 */
#include "mutfak_kartlari.h"

#include "moduller/restoran/adisyon.h"
#include "moduller/restoran/mutfak_siparisleri.h"
#include "ortak/bilesenler/dokunmatik.h"

using adisyon::metin;

MutfakDugmesi::MutfakDugmesi(const QString &ad, const QColor &renk, int boy, double punto) : renk(renk)
{
    setText(ad);
    setAccessibleName(ad);
    setFont(yaziTipi(punto, QFont::Bold));
    setFixedHeight(boy);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    setCursor(Qt::PointingHandCursor);
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::TabFocus);
}
void MutfakDugmesi::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    yuvarlak(p, rect(), 10, isDown() ? renk.lighter(135) : underMouse() ? renk.lighter(112) : renk);
    if (odakHalkasi(this))
        yuvarlak(p, rect(), 10, {}, Qt::white, 3);
    p.setFont(font());
    p.setPen(Qt::white);
    p.drawText(rect(), Qt::AlignCenter, text());
}

// ---------------------------------------------------------------- lines
namespace {
// The order matters: the values index adlar in ver() as well as renkler and ikonlar in durumCiz().
enum class KalemHali { bekliyor, pisiyor, hazir, iptal };

struct Paragraf { // goes on in further lines, and breaks a word that is longer than one
    QString metin;
    double punto;
    QColor renk;
    bool cizili = false;

    double diz(double en, QPainter *p = nullptr, QPointF solUst = {}) const // paints it, and gives its height
    {
        QFont tip = yaziTipi(punto, QFont::Bold);
        tip.setStrikeOut(cizili);
        QTextLayout satirlar(metin, tip);
        QTextOption sarma;
        sarma.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
        satirlar.setTextOption(sarma);
        satirlar.beginLayout();
        double boy = 0;
        for (QTextLine s = satirlar.createLine(); s.isValid(); s = satirlar.createLine()) {
            s.setLineWidth(en);
            s.setPosition({0, boy});
            // Rounded up line by line, so heights stay whole and heightForWidth() loses nothing
            // when it turns them into int: two lines of 29.3 make 60.
            boy += std::ceil(s.height());
        }
        satirlar.endLayout();
        if (p) {
            p->setPen(renk);
            satirlar.draw(p, solUst);
        }
        return boy;
    }
};
} // namespace

// A status that is missing or unknown counts as waiting.
static KalemHali hali(const QJsonObject &kalem)
{
    const QString durum = metin(kalem, "durum");
    return durum == "hazirlaniyor" ? KalemHali::pisiyor
           : durum == "hazir"      ? KalemHali::hazir
           : durum == "iptal"      ? KalemHali::iptal
                                   : KalemHali::bekliyor;
}
static QString miktari(const QJsonObject &kalem) { return Bicim::miktar(adisyon::sayi(kalem, "miktar")) + " ×"; }

class MutfakKalemi : public Dugme { // one press moves the dish on
public:
    MutfakKalemi()
    {
        QSizePolicy yer(QSizePolicy::Preferred, QSizePolicy::Preferred);
        yer.setHeightForWidth(true);
        setSizePolicy(yer);
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::TabFocus);
    }

    void ver(const QJsonObject &yeni)
    {
        // The same dish comes with poll after poll; without this, each would lay out the texts
        // anew.
        if (std::exchange(kalem, yeni) == yeni)
            return;
        const KalemHali yeniHal = hali(yeni);
        if (std::exchange(hal, yeniHal) != yeniHal)
            ciftDokunus->yenilendi();
        // A cancelled dish can't be pressed itself; the buttons of its card dismiss it.
        setEnabled(hal != KalemHali::iptal && !kalem["mesgul"].toBool());
        const bool bitti = hal == KalemHali::hazir || hal == KalemHali::iptal;
        const QColor renk = hal == KalemHali::iptal   ? Koyu::iptal
                            : hal == KalemHali::hazir ? Koyu::sonuk
                                                      : QColor(Qt::white);
        const QString adet = miktari(yeni);
        const QString not_ = metin(yeni, "not");
        const QString sebep = metin(yeni, "iptal_sebep");
        // A quantity other than one stands out while the dish still needs work. The comparison
        // relies on the exact text that miktari() makes.
        miktar = {adet, punto, !bitti && adet != "1 ×" ? Koyu::cok : renk, bitti};
        miktarEni = qCeil(QFontMetricsF(yaziTipi(punto, QFont::Bold)).horizontalAdvance(adet));
        yazilar = {{metin(yeni, "ad"), punto, renk, bitti}};
        if (!not_.isEmpty())
            yazilar << Paragraf{not_, 21, bitti ? Koyu::sonuk : Koyu::uyari};
        if (hal == KalemHali::iptal)
            yazilar << Paragraf{sebep.isEmpty() ? "İPTAL" : "İPTAL · " + sebep, 18, Koyu::iptal};
        // The heights belong to the old texts and have to go before updateGeometry() makes the
        // layout ask again.
        boylar.clear();

        static const char *adlar[] = {"bekliyor", "hazırlanıyor", "hazır", "iptal"};
        setAccessibleName(adet + ' ' + metin(yeni, "ad") + ", " + adlar[int(hal)]);
        setAccessibleDescription(not_);
        updateGeometry();
        update();
    }
    QString id() const { return metin(kalem, "id"); }
    QString sonrakiDurum() const
    {
        // The states go round, so a press on a ready dish sends it back to waiting. A cancelled
        // one would get "bekliyor" too, but its button is disabled and emits no click.
        return hal == KalemHali::bekliyor ? "hazirlaniyor" : hal == KalemHali::pisiyor ? "hazir" : "bekliyor";
    }

    QSize sizeHint() const override { return {160, 48}; } // its texts decide on the height
    int heightForWidth(int en) const override
    {
        // Keeps the cache at five widths or fewer while a window is being resized.
        if (boylar.size() > 4)
            boylar.clear();
        const auto boy = boylar.constFind(en);
        return boy != boylar.cend() ? *boy : *boylar.insert(en, int(yazilariDiz(en)));
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        p.setRenderHint(QPainter::Antialiasing);
        if (isDown() || underMouse())
            p.fillRect(rect(), R::saydam(Qt::white, isDown() ? .12 : .05));
        if (odakHalkasi(this))
            yuvarlak(p, rect(), 6, {}, Qt::white, 2);
        durumCiz(p, {27, 25});
        // The huge width keeps the quantity on one line; it ends 6 before the names, whatever its
        // own width.
        miktar.diz(1e4, &p, {metinSolu() - 6. - miktarEni, ust});
        yazilariDiz(width(), &p);
    }

private:
    static constexpr double punto = 25;
    static constexpr double ust = 9;

    // Quantities up to 41 wide leave the names at 97; one of 60 moves its own name to 116, and
    // then starts at 50, clear of the circle that ends at 41.
    int metinSolu() const { return 50 + std::max(41, miktarEni) + 6; } // the names stand in one line
    double yazilariDiz(int en, QPainter *p = nullptr) const            // gives the height of the whole line
    {
        double y = ust;
        // Measuring and painting take this same path, so the height fits what is drawn. A single
        // name 30 high gives 9 + 30 + 1 = 40, and with the lower margin 40 + 9 - 1 = 48.
        for (const Paragraf &yazi : yazilar)
            y += yazi.diz(en - metinSolu() - 8, p, {double(metinSolu()), y}) + 1;
        return y + ust - 1;
    }

    void durumCiz(QPainter &p, QPointF orta) const
    {
        const QRectF daire(orta - QPointF(14, 14), QSizeF(28, 28));
        if (kalem["mesgul"].toBool()) // until the service has it
            p.setOpacity(.5);
        if (hal == KalemHali::bekliyor) {
            yuvarlak(p, daire.adjusted(1, 1, -1, -1), 13, {}, Koyu::sonuk, 2.5);
        } else {
            // The first entries are placeholders that keep the indices right; a waiting dish gets
            // the ring above.
            static const QColor renkler[] = {{}, R::c(0xF97316), R::yesil, R::c(0xE11D48)};
            static const char *ikonlar[] = {"", "alev", "tamam", "kapat"};
            yuvarlak(p, daire, 14, renkler[int(hal)]);
            simgeCiz(p, ikonlar[int(hal)], orta, 18, Qt::white, 2.8);
        }
        // paintEvent() goes on to the texts with the same painter, and they aren't to be faded.
        p.setOpacity(1);
    }

    CiftDokunus *const ciftDokunus = new CiftDokunus(this);
    QJsonObject kalem;
    KalemHali hal = KalemHali::bekliyor;
    Paragraf miktar;
    int miktarEni = 0;
    QList<Paragraf> yazilar;
    mutable QHash<int, int> boylar; // by width: layouts ask for more than one, and laying texts out takes its time
};

// ---------------------------------------------------------------- orders
MutfakKarti::MutfakKarti(Degistir degistir) : degistiren(std::move(degistir)), ciftDokunus(new CiftDokunus(this))
{
    QSizePolicy yer(QSizePolicy::Preferred, QSizePolicy::Preferred);
    yer.setHeightForWidth(true);
    setSizePolicy(yer);
}
void MutfakKarti::siparisVer(const QJsonObject &yeni)
{
    if (siparis["id"] != yeni["id"]) // another order in the same place
        ciftDokunus->yenilendi();
    siparis = yeni;
}
void MutfakKarti::degistir(const QStringList &kalemler, const QString &durum) const
{
    // "Hazır" sends the cancelled dishes in a call of their own, and mostly an order may have
    // none; an empty list asks for nothing.
    if (!kalemler.isEmpty())
        degistiren(kalemler, durum);
}
QStringList MutfakKarti::idler(const QStringList &durumlar) const
{
    return MutfakSiparisleri::kalemler(siparis, durumlar);
}

static constexpr int baslikBoyu = 82;
static constexpr double koseler = 12;

MutfakSiparisKarti::MutfakSiparisKarti(const Degistir &degistiren, QObject *kaydiran)
    : MutfakKarti(degistiren)
    , kalemYeri(sutun({}))
    , kalemler(kalemYeri,
               [this, kaydiran] {
                   auto *k = new MutfakKalemi;
                   k->installEventFilter(kaydiran);
                   // Id and status are read at the press, as the row may have been given another
                   // dish since it was made.
                   connect(k, &QAbstractButton::clicked, this, [this, k] { degistir({k->id()}, k->sonrakiDurum()); });
                   return k;
               })
    , basla(new MutfakDugmesi("Başla", Koyu::dugme))
    , hazir(new MutfakDugmesi("Hazır", R::c(0x15803D)))
    , gordum(new MutfakDugmesi("İptali gördüm", R::c(0xBE123C)))
{
    setLayout(sutun({bosluk(baslikBoyu + 6), kalemYeri, pay(satir({basla, hazir, gordum}, 10), 12, 8, 12, 12)}));
    // An event filter sees only the objects it is installed on, so a drag that begins on a button
    // needs it there as well.
    for (QWidget *w : std::initializer_list<QWidget *>{this, basla, hazir, gordum})
        w->installEventFilter(kaydiran);
    connect(basla, &QAbstractButton::clicked, this, [this] { degistir(idler({"bekliyor"}), "hazirlaniyor"); });
    connect(gordum, &QAbstractButton::clicked, this, [this] { degistir(idler({"iptal"}), "teslim"); });
    connect(hazir, &QAbstractButton::clicked, this, [this] {
        // Gathered before the first change is sent, so nothing which that call does to the order
        // can alter the list.
        const QStringList iptaller = idler({"iptal"}); // nobody cooks them any more
        degistir(idler({"bekliyor", "hazirlaniyor"}), "hazir");
        degistir(iptaller, "teslim");
    });
}

void MutfakSiparisKarti::ver(const QJsonObject &yeni, const QString &yeniIstasyon, const QDateTime &simdi)
{
    const QString zaman = metin(yeni, "zaman");
    const QDateTime an = adisyon::an(zaman);
    const QString yeniSure = MutfakSiparisleri::gecen(zaman, simdi);
    // Whole minutes, which choose the colour of the bar: 599 seconds make 9 and stay blue, 600
    // make 10 and turn amber, 1200 make 20 and turn red. A time that can't be read counts as 0.
    dakika = an.isValid() ? an.secsTo(simdi) / 60 : 0;
    if (std::exchange(sure, yeniSure) != yeniSure)
        update(0, 0, width(), baslikBoyu);

    // The exchange stands first so that the new station is stored even when the order differs too.
    if (std::exchange(istasyon, yeniIstasyon) == yeniIstasyon && siparis == yeni)
        return;
    siparisVer(yeni);
    setAccessibleName(metin(siparis, "masa"));
    kalemler.ver(nesneler(siparis["kalemler"]), [](MutfakKalemi *k, const QJsonObject &kalem) { k->ver(kalem); });
    // With a dish still to cook, "Hazır" is offered and takes the cancelled ones along; "İptali
    // gördüm" appears once nothing is left to cook. "Başla" needs at least one waiting dish, so an
    // order that is wholly on the fire shows "Hazır" alone.
    const bool pisecek = !idler({"bekliyor", "hazirlaniyor"}).isEmpty();
    basla->setVisible(!idler({"bekliyor"}).isEmpty());
    hazir->setVisible(pisecek);
    gordum->setVisible(!pisecek);
    update();
}

static double yaziEni(const QString &metin, double punto)
{
    return QFontMetricsF(yaziTipi(punto, QFont::Bold)).horizontalAdvance(metin);
}

void MutfakSiparisKarti::paintEvent(QPaintEvent *e)
{
    struct YasRengi {
        QColor zemin;
        QColor yazi;
    };
    const YasRengi renk = dakika >= 20   ? YasRengi{R::c(0xDC2626), Qt::white}
                          : dakika >= 10 ? YasRengi{R::c(0xFBBF24), R::c(0x1C1202)}
                                         : YasRengi{R::c(0x2563EB), Qt::white};
    QPainter p(this);
    p.setRenderHint(QPainter::Antialiasing);
    // When just the time has changed, the area is 82 high and its bottom is 81, so the body isn't
    // painted again.
    if (e->rect().bottom() >= baslikBoyu)
        yuvarlak(p, rect(), koseler, Koyu::kart);
    // The clip cuts the same rounded shape off at the bar's height, leaving its upper corners
    // round and its lower edge straight.
    p.setClipRect(0, 0, width(), baslikBoyu);
    yuvarlak(p, rect(), koseler, renk.zemin);

    constexpr double kenar = 14;
    constexpr double taban = 43;
    double sol = kenar;
    p.setPen(renk.yazi);
    const QString tur = metin(siparis, "tur");
    if (tur == "paket" || tur == "gelal") {
        simgeCiz(p, tur == "paket" ? "kargo" : "eticaret", {sol + 14, taban - 10}, 28, renk.yazi, 2.4);
        sol += 38;
    }
    // Where both have no room, the time gives way first, and of a long name the number stays.
    const QString masa = metin(siparis, "masa");
    const double yerEni = width() - kenar - sol - 10;
    // On a card 300 wide without an icon, 262 are left for both. A name of 250 and a time of 80
    // don't fit, so the time shrinks to 21 points; if it then takes 62, the name has 200 and is
    // drawn at 30 * 200 / 250 = 24 points. A name of 400 would come to 15, is held at 21 and loses
    // its middle.
    const double punto = yaziEni(masa, 30) + yaziEni(sure, 27) > yerEni ? 21 : 27;
    const double masaYeri = yerEni - yaziEni(sure, punto);
    p.setFont(yaziTipi(punto, QFont::Bold));
    p.drawText(QPointF(width() - kenar - yaziEni(sure, punto), taban), sure);
    p.setFont(yaziTipi(std::clamp(std::floor(30 * masaYeri / yaziEni(masa, 30)), 21., 30.), QFont::Bold));
    p.drawText(QPointF(sol, taban), QFontMetricsF(p.font()).elidedText(masa, Qt::ElideMiddle, masaYeri));
    p.setFont(yaziTipi(18, QFont::DemiBold));
    const QFontMetrics olcu = p.fontMetrics();
    QString garson = metin(siparis, "garson");
    const auto yer = [&] {
        QStringList parcalar{metin(siparis, "salon"), garson, istasyon};
        // Empty parts go, or the separator would stand beside nothing.
        parcalar.removeAll(QString());
        return parcalar.join(" · ");
    };
    const int en = width() - 2 * int(kenar);
    // yer() reads garson anew on each call, so shortening it here shortens the line below. If 300
    // are needed and 272 are there, a waiter's name of 90 is cut to 62.
    if (const int fazla = olcu.horizontalAdvance(yer()) - en; fazla > 0) // the waiter gives way to the station
        garson = olcu.elidedText(garson, Qt::ElideRight, std::max(0, olcu.horizontalAdvance(garson) - fazla));
    p.drawText(QPointF(kenar, 68), olcu.elidedText(yer(), Qt::ElideRight, en));
}

// ---------------------------------------------------------------- what is ready
MutfakHazirKarti::MutfakHazirKarti(const Degistir &degistiren, QObject *kaydiran)
    : MutfakKarti(degistiren)
    , masa(new Yazi({}, yaziTipi(26, QFont::Bold), Qt::white, true))
    , sure(new Yazi({}, yaziTipi(22, QFont::Bold), Koyu::hazir))
    , garson(new Yazi({}, yaziTipi(17, QFont::DemiBold), Koyu::sonuk, true))
    , yemekler((new Yazi({}, yaziTipi(21, QFont::Bold), Koyu::yazi))->sarili())
{
    auto *geri = new MutfakDugmesi("Geri al (hazırlanıyor)", Koyu::dugme, 48, 17);
    connect(geri, &QAbstractButton::clicked, this, [this] { degistir(idler({"hazir"}), "hazirlaniyor"); });
    for (QWidget *w : std::initializer_list<QWidget *>{this, geri})
        w->installEventFilter(kaydiran);
    setLayout(
        pay(sutun({satir({esnek(masa), sure}, 8), garson, bosluk(6), yemekler, bosluk(12), geri}), 18, 12, 12, 12));
}

void MutfakHazirKarti::ver(const QJsonObject &yeni, const QDateTime &simdi)
{
    // Set before the early return, because the time grows while the order stays the same.
    sure->setText(MutfakSiparisleri::gecen(MutfakSiparisleri::hazirOlma(yeni), simdi));
    if (siparis == yeni)
        return;
    siparisVer(yeni);
    const QString kim = metin(yeni, "garson");
    masa->setText(metin(yeni, "masa"));
    garson->setText(kim);
    garson->setVisible(!kim.isEmpty());
    QStringList satirlar;
    // The order may hold dishes in other states too; they are left out of this list.
    for (const QJsonObject &k : nesneler(yeni["kalemler"]))
        if (k["durum"] == "hazir")
            satirlar << miktari(k) + ' ' + metin(k, "ad");
    yemekler->setText(satirlar.join('\n'));
}

void MutfakHazirKarti::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    yuvarlak(p, rect(), koseler, R::yesil);
    // The card's colour starts 6 from the left, so the green beneath stays visible as a strip with
    // the card's round corners.
    p.setClipRect(6, 0, width(), height());
    yuvarlak(p, rect(), koseler, Koyu::kart);
}
