/*
 * Draws the table cards of the map, the shadows below them and the legend of their colours.
 * MasaKarti::ver() boils a table's record down to a Gorunum and asks for a repaint only if that
 * differs; paintEvent() then draws the background, the header and the bill from it, in this order.
 * The look of each state comes from bicimi(). A shadow reaches beyond its card's widget, so
 * MasaIzgarasi paints it, following the height to which the card has risen.
 */
#include "masa_karti.h"

#include "kabuk/kabuk_parcalari.h"
#include "moduller/restoran/adisyon.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/renkli_rozet.h"

namespace {
struct DurumBicimi {
    QString ad;
    QString ikon;
    // Drawn large and faint on the background by zeminCiz(), while `ikon` goes into the badge and
    // the legend.
    QString buyukIkon;
    QColor renk; // of the whole card; a free one has none
};
// Used by the legend alone. In bicimi() a free table has an invalid colour instead, and zeminCiz()
// takes that as the sign to draw a hollow card.
const QColor bosRengi = R::c(0x22C55E);
const QColor istenenRengi = R::c(0xDC2626);
const QColor kilitliRengi = R::c(0x7C3AED);
} // namespace

static const DurumBicimi &bicimi(MasaDurumu durum)
{
    // Indexed by the value of MasaDurumu, so the rows must keep the order of the enum:
    // hesapIstendi is 2 and takes the third row. A new state needs its row at the same place.
    static const DurumBicimi bicimler[] = {{"Boş", "sandalye", "masa", {}},
                                           {"Dolu", "restoran", "restoran", restoranRengi},
                                           {"Hesap istendi", "masraf", "masraf", istenenRengi},
                                           {"Hesap alınıyor", "kilit", "kilit", kilitliRengi},
                                           {"Boşaltılıyor", "kilit", "kilit", kilitliRengi}};
    return bicimler[int(durum)];
}

static MasaDurumu durumu(const QJsonObject &adisyon, bool odendi)
{
    // The first match wins. No bill means free, whatever `odendi` says; a bill paid here comes
    // before the service's lock, and the lock before the wish to pay. A bill that is both locked
    // and asked for thus shows hesapAliniyor.
    return adisyon.isEmpty()                        ? MasaDurumu::bos
           : odendi                                 ? MasaDurumu::bosaltiliyor
           : json::bayrak(adisyon["kilitli"])       ? MasaDurumu::hesapAliniyor
           : json::bayrak(adisyon["hesap_istendi"]) ? MasaDurumu::hesapIstendi
                                                    : MasaDurumu::dolu;
}

MasaKarti::MasaKarti()
{
    setCursor(Qt::PointingHandCursor);
    setFocusPolicy(Qt::TabFocus);
    kalkis.setDuration(140);
    kalkis.setStartValue(0.);
    // The animated value is the lift in pixels, from 0 to 3.
    kalkis.setEndValue(double(kalkma));
    connect(&kalkis, &QVariantAnimation::valueChanged, this, [this] {
        // The parent is repainted and not just the card, because the shadow belongs to
        // MasaIzgarasi. The margins are the same as in its paintEvent(); change them together, or
        // traces of the shadow may stay behind.
        parentWidget()->update(geometry().adjusted(-20, -20, 20, 28)); // with the shadow
    });
}

void MasaKarti::ver(const QJsonObject &yeni, const QDateTime &simdi, bool odendi)
{
    // Kept even when nothing visible changes, since masa() hands out the whole record.
    kayit = yeni;
    const QJsonObject adisyon = kayit["adisyon"].toObject();
    Gorunum g{.ad = adisyon::metin(kayit, "ad"), .durum = durumu(adisyon, odendi)};
    // A free table keeps the empty texts and zero counts, so its look changes only with its name.
    if (g.durum != MasaDurumu::bos) {
        g.tutar = Bicim::tutar(adisyon::sayi(adisyon, "toplam")) + " ₺";
        g.garson = adisyon::metin(adisyon, "garson");
        g.sure = adisyon::gecenSure(adisyon::metin(adisyon, "acilis"), simdi);
        // By way of QVariant a number that arrives as text is read as well; QJsonValue::toInt()
        // would give 0 for it.
        g.kalem = adisyon["kalem"].toVariant().toInt();
        g.hazir = adisyon["hazir"].toVariant().toInt();
    }
    // Spares the repaint and the new accessible texts when a fresh answer says the same. The
    // elapsed time is part of the comparison, so the card still follows the clock.
    if (g == this->g)
        return;
    this->g = g;
    const QString hazir = g.hazir > 0 ? QString(", %1 hazır").arg(g.hazir) : QString();
    // Says in words what shape and colour show, such as "Masa 4, Dolu, 2 hazır".
    setAccessibleName(g.ad + ", " + bicimi(g.durum).ad + hazir);
    // simplified() closes the gaps that empty parts leave behind.
    setAccessibleDescription(QStringList{g.garson, g.tutar, g.sure}.join(' ').simplified());
    update();
}

int MasaKarti::yukseklik() const { return qRound(kalkis.currentValue().toDouble()); }

bool MasaKarti::event(QEvent *e)
{
    if (e->type() == QEvent::Enter || e->type() == QEvent::Leave) {
        // Turning a running animation round lets it go back from where it is; a card left halfway
        // up sinks from there without a jump. It is started only if it stands still.
        kalkis.setDirection(e->type() == QEvent::Enter ? QAbstractAnimation::Forward : QAbstractAnimation::Backward);
        if (kalkis.state() != QAbstractAnimation::Running)
            kalkis.start();
    }
    return Dugme::event(e);
}

// ---------------------------------------------------------------- painting
static constexpr double kenar = 13;

static QPainterPath kartBicimi(const QRectF &r)
{
    QPainterPath yol;
    yol.addRoundedRect(r, MasaKarti::yaricap, MasaKarti::yaricap);
    return yol;
}
static QPainterPath fisBicimi(const QRectF &r) // torn off at its foot
{
    // On a card 200 wide each of the 15 teeth is about 13.3 wide.
    constexpr int disler = 15;
    const double dis = r.width() / disler;
    const double cap = 2 * MasaKarti::yaricap;
    QPainterPath yol(r.bottomLeft());
    yol.lineTo(r.left(), r.top() + cap / 2);
    // A negative sweep runs clockwise: from the left side up to the top here, then from the top to
    // the right side.
    yol.arcTo(r.left(), r.top(), cap, cap, 180, -90);
    yol.arcTo(r.right() - cap, r.top(), cap, cap, 90, -90);
    yol.lineTo(r.bottomRight());
    // Goes back along the foot from right to left, up 7 in the middle of each tooth and down again
    // at its end. At a width of 200 the first step goes to x = 193.3, then 186.7; the last one
    // ends at the left edge and closes the outline.
    for (int i = disler; i > 0; --i) {
        yol.lineTo(r.left() + (i - .5) * dis, r.bottom() - 7);
        yol.lineTo(r.left() + (i - 1) * dis, r.bottom());
    }
    return yol;
}
static QColor koyu(const QColor &c) // mixed with 22 % of black
{
    return QColor::fromRgbF(c.redF() * .78f, c.greenF() * .78f, c.blueF() * .78f);
}

void MasaKarti::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    p.setRenderHint(QPainter::Antialiasing);
    // From here on, coordinates count from the card's corner. It lies 3 below the top of the
    // widget at rest and at 0 when fully raised.
    p.translate(kart().topLeft());
    zeminCiz(p);
    // The header comes first because the badge or the bell decides how much room the waiter's name
    // has in adisyonCiz().
    const double garsonSonu = ustCiz(p);
    if (g.durum == MasaDurumu::bos)
        yaz(p, {kenar, 100}, 18, "Sipariş almak için dokunun", yaziTipi(11.5), R::ikincil, width() - 2 * kenar);
    else
        adisyonCiz(p, garsonSonu);
    const QRectF r(0, 0, width(), boy);
    // The shade must follow the same outline as the background, or it would fill the gaps between
    // the teeth.
    if (isDown())
        p.fillPath(g.durum == MasaDurumu::hesapIstendi ? fisBicimi(r) : kartBicimi(r), R::saydam(R::metin, .16));
    if (odakHalkasi(this))
        yuvarlak(p, r, yaricap, {}, R::marka, 3);
}

void MasaKarti::zeminCiz(QPainter &p) const
{
    const QRectF r(0, 0, width(), boy);
    const DurumBicimi &d = bicimi(g.durum);
    // Only the free state has no colour. The pointer shows on its border here, as there is no
    // filled surface.
    if (!d.renk.isValid()) {
        yuvarlak(p, r, yaricap, R::yuzey, underMouse() ? R::saydam(restoranRengi, .5) : R::dugmeKenar);
        return simgeCiz(p, d.buyukIkon, {r.right() - 44, 68}, 60, R::saydam(R::ipucu, .3), 1.4);
    }
    QLinearGradient gecis(r.topRight(), r.bottomLeft()); // the figures stand on the darker end
    gecis.setColorAt(0, d.renk);
    gecis.setColorAt(1, koyu(d.renk));
    p.fillPath(g.durum == MasaDurumu::hesapIstendi ? fisBicimi(r) : kartBicimi(r), gecis);
    simgeCiz(p, d.buyukIkon, {r.right() - 25, r.bottom() - 38}, 56, R::saydam(Qt::white, .17), 1.6);
}

double MasaKarti::ustCiz(QPainter &p) const // returns where the waiter's name must end
{
    const DurumBicimi &d = bicimi(g.durum);
    const bool bos = g.durum == MasaDurumu::bos;
    RenkliRozet rozet{d.ad, Qt::white, R::saydam(Qt::black, .2), d.ikon};
    if (bos)
        rozet = {d.ad, R::c(0x166534), R::c(0xDCFCE7), d.ikon};
    if (g.durum == MasaDurumu::hesapIstendi)
        rozet = {d.ad, R::c(0xB91C1C), Qt::white, d.ikon};
    const double sag = width() - 10;
    const QFont tip = yaziTipi(23, QFont::Bold);
    // Beside a long name the badge steps down, or leaves its label where dishes are ready.
    const bool sigmaz = QFontMetricsF(tip).horizontalAdvance(g.ad) > sag - rozet.boy().width() - kenar - 5;
    // The lower place is free only without the bell, which hazirCiz() draws at nearly the same
    // height.
    const bool altta = sigmaz && g.hazir == 0;
    if (altta)
        rozet.punto = 10.5;
    else if (sigmaz)
        rozet.metin.clear();
    // Measured anew, since the smaller letters or the missing label have changed the width.
    const double rozetEni = rozet.boy().width();
    // With the badge below, the name gets the full 177 of a card 200 wide; otherwise the badge and
    // a gap of 5 are taken off.
    yaz(p, {kenar, 8}, 29, g.ad, tip, bos ? R::metin : QColor(Qt::white), sag - kenar - (altta ? 0 : rozetEni + 5));
    rozet.ciz(p, {sag - rozetEni, altta ? 38. : 12.});
    if (g.hazir > 0)
        return hazirCiz(p, sag);
    return altta ? sag - rozetEni : sag;
}

double MasaKarti::hazirCiz(QPainter &p, double sag) const // the bell on white is seen from afar
{
    const QString metin = QString("%1 hazır").arg(g.hazir);
    const QFont tip = yaziTipi(14.5, QFont::Bold);
    // The 44 is made of 33 before the text, for the bell's white disc, and 11 behind it. A text
    // 50.2 wide gives 51 + 44 = 95.
    const double en = std::ceil(QFontMetricsF(tip).horizontalAdvance(metin)) + 44;
    const QRectF r(sag - en, 37, en, 28);
    yuvarlak(p, r, 14, R::yesil, Qt::white, 2);
    yuvarlak(p, {r.topLeft(), QSizeF(28, 28)}, 14, Qt::white);
    simgeCiz(p, "zil", r.topLeft() + QPointF(14, 14), 18, R::yesil, 2.6);
    yaz(p, {r.left() + 33, r.top()}, r.height(), metin, tip, Qt::white);
    return r.left();
}

void MasaKarti::adisyonCiz(QPainter &p, double garsonSonu) const
{
    const QColor beyaz = Qt::white;
    double x = kenar;
    // Draws a sign with its text and moves `x` on, so that the next call on the same line
    // continues behind it. A text 40 wide takes `x` from 13 to 13 + 17 + 40 + 11 = 81. `son` is
    // the edge that the text must not pass.
    const auto bilgi = [&](double y, const QString &ikon, const QString &metin, double son) {
        simgeCiz(p, ikon, {x + 6.5, y + 8}, 13, beyaz, 2.2);
        x += 17 + yaz(p, {x + 17, y}, 16, metin, yaziTipi(12, QFont::DemiBold), beyaz, son - x - 18) + 11;
    };
    if (!g.garson.isEmpty())
        bilgi(39, "kullanici", g.garson, garsonSonu);
    QFont tip = rakamTipi(21, QFont::Bold);
    const double yer = width() - 2 * kenar;
    // On a card 200 wide there is room for 174. A total that needs 348 at size 21 is drawn at 21 *
    // 174 / 348 = 10.5.
    if (const double gereken = QFontMetricsF(tip).horizontalAdvance(g.tutar); gereken > yer)
        tip = rakamTipi(21 * yer / gereken, QFont::Bold); // a figure is never cut
    yaz(p, {kenar, 69}, 30, g.tutar, tip, beyaz);
    // Back to the left, as the waiter's name has moved it. The time and the number of items share
    // one line; without a time the items start at the edge.
    x = kenar;
    if (!g.sure.isEmpty())
        bilgi(102, "saat", g.sure, width());
    if (g.kalem > 0)
        bilgi(102, "restoran", QString("%1 ürün").arg(g.kalem), width());
}

// ---------------------------------------------------------------- the grid
MasaIzgarasi::MasaIzgarasi(int ara) { setLayout(new KartIzgarasi(MasaKarti::enCokEn, ara, ara - MasaKarti::kalkma)); }

// A parent is painted before its children, so the shadows end up beneath the cards.
void MasaIzgarasi::paintEvent(QPaintEvent *e)
{
    QPainter p(this);
    for (int i = 0; i < layout()->count(); ++i) {
        // The cast is unchecked: nothing but MasaKarti widgets may be put into this layout.
        const auto *masa = static_cast<MasaKarti *>(layout()->itemAt(i)->widget());
        const QRectF r = masa->kart().translated(masa->pos());
        // Tested with the reach of the shadow, as a card outside the area to paint can still throw
        // its shadow into it.
        if (!r.adjusted(-20, -20, 20, 28).intersects(e->rect()))
            continue;
        kartGolgesi(p, r, MasaKarti::yaricap);
        // A second shadow that deepens with the lift: none at rest, an opacity of .18 at the full
        // 3 pixels.
        if (const int yukseklik = masa->yukseklik())
            golge(p, r, MasaKarti::yaricap, 16, 6, R::saydam(R::c(0x0F2346), .06 * yukseklik));
    }
}

QWidget *masaRenkleri(bool dar)
{
    auto *l = new Akis({}, dar ? 10 : 18, 6);
    // bosaltiliyor is left out because it shares its colour and sign with hesapAliniyor. The
    // colours are named here since bicimi() has none for a free table.
    for (const auto &[renk, durum] : {std::pair(bosRengi, MasaDurumu::bos),
                                      {restoranRengi, MasaDurumu::dolu},
                                      {istenenRengi, MasaDurumu::hesapIstendi},
                                      {kilitliRengi, MasaDurumu::hesapAliniyor}}) {
        const DurumBicimi &d = bicimi(durum);
        // Colour and sign are copied into the lambda, which paints long after the loop has ended.
        auto *kare = new Cizim({20, 20}, [renk = renk, ikon = d.ikon](QPainter &p, const QRectF &r) {
            yuvarlak(p, r, 5, renk);
            simgeCiz(p, ikon, r.center(), 13, Qt::white, 2.4);
        });
        l->ekle(satir({kare, new Yazi(d.ad, yaziTipi(dar ? 11.5 : 12.5, QFont::Medium), R::etiket)}, dar ? 5 : 7));
    }
    auto *serit = new QWidget;
    serit->setLayout(pay(l, dar ? 14 : 18, 10, 0, 14));
    return serit;
}
