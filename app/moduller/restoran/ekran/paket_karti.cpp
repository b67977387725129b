/*
 * Shows one order that leaves the house as a card that draws its own text and places its own
 * buttons. ver turns the record and the state around it into texts, badges and visible buttons,
 * and stops there if none of these changed. Otherwise it empties the layouts kept by width, and
 * yerlestir works them out anew when asked for a height, a resize or a repaint. resizeEvent and
 * paintEvent read that same result, so the buttons land where the painting leaves room. The texts
 * and the hidden state of the buttons must not change without the kept layouts being emptied.
 */
#include "paket_karti.h"

#include "kabuk/kabuk_parcalari.h"
#include "moduller/restoran/adisyon.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/hucre.h"
#include "ortak/bilesenler/renkli_rozet.h"
#include "ortak/tema/satirlar.h"
#include "paket_formu.h"

static const QColor kirmizi = R::c(0xE11D48);
static const QColor turuncu = R::c(0xEA580C);
static const QColor gri = R::c(0x475569);
static const QColor notRengi = R::c(0xC2410C);

static constexpr int sol = 19;
static constexpr int sag = 14;
static constexpr int ust = 11;
static constexpr int baslikBoyu = 30;
static constexpr int adBoyu = 20;
static constexpr int bilgiBoyu = 17;
static constexpr int bilgiSolu = sol + 23;
static constexpr int isaretBoyu = 24;

static QFont noTipi() { return yaziTipi(19, QFont::Bold); }
static QFont adTipi() { return yaziTipi(15, QFont::Bold); }
static QFont sureTipi() { return yaziTipi(13, QFont::DemiBold); }
// The details begin at 11 + 30 + 6 = 47, or at 71 when the name takes a line of its own.
static int bilgiUstu(bool adAltta) { return ust + baslikBoyu + 6 + (adAltta ? adBoyu + 4 : 0); }

static QAbstractButton *islemlerDugmesi()
{
    return new BoyaliDugme(
        "İşlemler", {parmak, parmak},
        [](QPainter &p, const QRectF &r, bool uzerinde) {
            yuvarlak(p, r.adjusted(5, 5, -5, -5), 7, uzerinde ? R::saydam(R::metin, .07) : QColor());
            simgeCiz(p, "nokta", r.center(), 18, R::ikincil, 3);
        },
        R::marka);
}

PaketKarti::PaketKarti()
    : islemler(islemlerDugmesi())
    , yolaCikar(buyuk(new AracDugmesi("Yola Çıkar", "kargo", DugmeTuru::birincil), parmak))
    , teslimEt(buyuk(new AracDugmesi("Teslim Edildi", "tamam", DugmeTuru::olumlu), parmak))
    , hesapAl(buyuk(new AracDugmesi("Hesap Al", "masraf"), parmak))
{
    for (QWidget *w : std::initializer_list<QWidget *>{islemler, yolaCikar, teslimEt, hesapAl}) {
        w->setParent(this);
        w->setAttribute(Qt::WA_NoMousePropagation); // one that can't be pressed doesn't open the order
    }
    ipucuVer(islemler, "İşlemler");
    setCursor(Qt::PointingHandCursor);
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::TabFocus);
    QSizePolicy boy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    // Without this a layout wouldn't ask heightForWidth, and sizeHint gives 0 for the height.
    boy.setHeightForWidth(true);
    setSizePolicy(boy);
    ciftDokunus = new CiftDokunus(this);
}

// ---------------------------------------------------------------- what it shows
QList<PaketKarti::Bilgi> PaketKarti::bilgileri(const QJsonObject &siparis, const QDateTime &simdi)
{
    // Line breaks in an address or a note become spaces, and a text of nothing but spaces counts
    // as empty.
    const auto metin = [&](const char *alan) { return adisyon::metin(siparis, alan).simplified(); };
    QString kurye = metin("kurye");
    if (!kurye.isEmpty()) {
        const QString yolda = adisyon::gecenSure(metin("yola_cikis"), simdi);
        kurye = "Kurye: " + kurye + (yolda.isEmpty() ? "" : " · " + yolda);
    }
    // The last number is the most lines that a detail may take. Empty ones are dropped, so they
    // leave no gap.
    QList<Bilgi> sonuc{{"telefon", metin("telefon"), R::etiket, 1},
                       {"konum", metin("adres"), R::etiket, 2},
                       {"not", metin("paket_not"), notRengi, 9},
                       {"kargo", kurye, R::etiket, 1}};
    sonuc.removeIf([](const Bilgi &b) { return b.metin.isEmpty(); });
    return sonuc;
}

QList<PaketKarti::Isaret> PaketKarti::isaretleri(const QJsonObject &siparis, bool odendi)
{
    const auto sayi = [&](const char *alan) { return siparis[QLatin1String(alan)].toVariant().toInt(); };
    QList<Isaret> sonuc;
    // The first that fits wins: with 3 items, 1 in the kitchen and 2 ready, it says "Mutfakta 1".
    // An order on the road with nothing in the kitchen or ready gets no badge here.
    if (sayi("kalem") == 0)
        sonuc << Isaret{"Ürün yok", kirmizi};
    else if (sayi("mutfakta") > 0)
        sonuc << Isaret{QString("Mutfakta %1").arg(sayi("mutfakta")), turuncu};
    else if (sayi("hazir") > 0 || adisyon::metin(siparis, "paket_durum") == "hazirlaniyor")
        sonuc << Isaret{"Hazır", R::yesil, true};
    const QString odeme = adisyon::metin(siparis, "odeme_tercih");
    if (odendi)
        sonuc << Isaret{"Ödendi", R::yesil};
    else if (!odeme.isEmpty())
        sonuc << Isaret{odeme == "kart" ? "Kapıda kart" : "Kapıda nakit", gri};
    return sonuc;
}

void PaketKarti::ver(const QJsonObject &yeni, const Durum &durum)
{
    // The record is replaced even when nothing visible changes, so siparis() gives the newest one.
    if (std::exchange(kayit, yeni)["id"] != yeni["id"])
        ciftDokunus->yenilendi();
    const auto metin = [&](const char *alan) { return adisyon::metin(yeni, alan); };
    const bool gelal = metin("tur") == "gelal";
    const QString asama = metin("paket_durum");
    const bool urunVar = yeni["kalem"].toVariant().toInt() > 0;
    const auto goster = [&](AracDugmesi *dugme, bool var) {
        // isHidden tells what was asked of the button itself; isVisible would be false as long as
        // the card isn't on the screen.
        const bool degisir = dugme->isHidden() == var;
        dugme->setVisible(var);
        dugme->setEnabled(urunVar && !durum.mesgul);
        return degisir;
    };
    // An order in preparation gets yolaCikar, or teslimEt at once when the customer fetches it,
    // never both. With hesapAl that makes two buttons at the most, and yerlestir counts on it.
    bool degisti = goster(yolaCikar, durum.siparisYetkisi && asama == "hazirlaniyor" && !gelal);
    // With |= goster runs even when a change is already known; || would skip it.
    degisti |= goster(teslimEt, durum.siparisYetkisi && (asama == "yolda" || (asama == "hazirlaniyor" && gelal)));
    degisti |= goster(hesapAl, durum.hesapYetkisi && !durum.odendi);

    const Gorunum gorunum{.gelal = gelal,
                          .no = '#' + metin("no"),
                          .musteri = metin("musteri_ad").isEmpty() ? "İsimsiz" : metin("musteri_ad"),
                          .sure = adisyon::gecenSure(metin("acilis"), durum.simdi),
                          .bilgiler = bilgileri(yeni, durum.simdi),
                          .isaretler = isaretleri(yeni, durum.odendi),
                          .toplam = Bicim::tutar(adisyon::sayi(yeni, "toplam")) + " ₺"};
    if (g == gorunum && !degisti)
        return;
    g = gorunum;
    // What was measured for the old texts and buttons no longer holds, and resizeEvent below asks
    // for it again.
    yerler.clear();
    QStringList ayrinti;
    for (const Bilgi &b : std::as_const(g.bilgiler))
        ayrinti << b.metin;
    for (const Isaret &i : std::as_const(g.isaretler))
        ayrinti << i.metin;
    setAccessibleName(QStringList{gelal ? "GEL-AL" : "PAKET", g.no, g.musteri, g.sure}.join(' '));
    setAccessibleDescription((ayrinti << g.toplam).join(", "));
    updateGeometry();
    // The size may stay the same, and then Qt sends no resize event, yet the buttons may have to
    // move. The handler doesn't look at its argument, so null will do.
    if (isVisible())
        resizeEvent(nullptr);
    else
        setAttribute(Qt::WA_PendingResizeEvent); // comes when it is shown
    update();
}

// ---------------------------------------------------------------- where it stands
QList<AracDugmesi *> PaketKarti::dugmeler() const
{
    QList<AracDugmesi *> sonuc{yolaCikar, teslimEt, hesapAl};
    sonuc.removeIf([](const AracDugmesi *d) { return d->isHidden(); });
    return sonuc;
}

// A layout asks for several widths again and again.
PaketKarti::Yerlesim PaketKarti::yerlestir(int en) const
{
    static const OlculuTip bilgiTipi(yaziTipi(13));
    if (const auto bilinen = yerler.constFind(en); bilinen != yerler.cend())
        return *bilinen;
    // A reference into the hash: nothing may add another width before the return.
    Yerlesim &yer = yerler[en];
    yer.adAltta = QFontMetricsF(adTipi()).horizontalAdvance(g.musteri) > adSonu(en) - adSolu();
    int y = bilgiUstu(yer.adAltta);
    for (const Bilgi &b : g.bilgiler) {
        const double metinEni = en - bilgiSolu - sag;
        // At a width of 300 there is 300 - 42 - 14 = 244 for the text, so one under 240 is taken
        // whole and only a wider one is broken into lines.
        yer.bilgiler << (bilgiTipi.genislik(b.metin) < metinEni - 4
                             ? QStringList(b.metin)
                             : satirlaraBol(b.metin, bilgiTipi.tip, metinEni, b.enCokSatir));
        // Two lines take 2 * 17 + 5 = 39. paintEvent adds the same steps, so the two must be
        // changed together.
        y += int(yer.bilgiler.last().size()) * bilgiBoyu + 5;
    }
    yer.isaretler = y += 3;
    double isaretEni = 0;
    for (const Isaret &i : g.isaretler)
        isaretEni += RenkliRozet::acik(i.metin, i.renk).boy().width() + 6;
    const double toplamEni = QFontMetricsF(rakamTipi(17, QFont::Bold)).horizontalAdvance(g.toplam);
    if (isaretEni + toplamEni > en - sol - sag)
        y += isaretBoyu + 2;
    yer.toplam = y;
    yer.dugmeler = y += isaretBoyu + 9;
    if (const QList<AracDugmesi *> gorunen = dugmeler(); !gorunen.isEmpty()) {
        int enGenis = 0;
        for (const AracDugmesi *d : gorunen)
            enGenis = std::max(enGenis, d->sizeHint().width());
        // A card 300 wide has 267 for two buttons and the 8 between them: 129 each fits (266), 130
        // doesn't (268), and they go one below the other.
        yer.altAlta = gorunen.size() > 1 && 2 * enGenis + 8 > en - sol - sag;
        y += parmak + (yer.altAlta ? parmak + 8 : 0);
    } else {
        // Takes back the gap meant for the buttons. A card with no details, the name beside the
        // number and the total beside the badges is 47 + 3 + 24 + 13 = 87 high.
        y -= 9;
    }
    yer.boy = y + 13;
    return yer;
}

void PaketKarti::resizeEvent(QResizeEvent *)
{
    // The button paints its square 5 inside its edges, so this shift brings the square, not the
    // touch area, in line with the margins.
    islemler->move(width() - sag - parmak + 5, ust - 5);
    const Yerlesim y = yerlestir(width());
    const QList<AracDugmesi *> gorunen = dugmeler();
    const int toplamEn = width() - sol - sag;
    // A single button takes the whole width. Two on a card 300 wide get (267 - 8) / 2 = 129 each;
    // the second is placed from the right edge, so the pixel lost in the division goes into the
    // gap.
    const int en = y.altAlta || gorunen.size() < 2 ? toplamEn : (toplamEn - 8) / 2;
    for (int i = 0; i < gorunen.size(); ++i)
        gorunen[i]->setGeometry(y.altAlta || !i ? sol : width() - sag - en,
                                y.dugmeler + (y.altAlta ? i * (parmak + 8) : 0), en, parmak);
}

// ---------------------------------------------------------------- painting
void PaketKarti::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    p.setRenderHint(QPainter::Antialiasing);
    const QRectF r = rect();
    // The whole card gets the colour of its kind and is then covered from 5 on, which leaves a
    // coloured strip at the left that follows the round corners. The clip has to end before the
    // border is drawn, or the border would be missing there.
    yuvarlak(p, r, yaricap, paketRengi(g.gelal ? "gelal" : "paket"));
    p.setClipRect(r.adjusted(5, 0, 0, 0));
    yuvarlak(p, r, yaricap, isDown() ? R::acikPanel : R::yuzey);
    p.setClipping(false);
    yuvarlak(p, r, yaricap, {}, underMouse() ? R::alanKenarUzeri : R::menuKenar);
    if (odakHalkasi(this))
        yuvarlak(p, r, yaricap, {}, R::marka, 2);

    baslikCiz(p);
    const Yerlesim yer = yerlestir(width());
    double y = bilgiUstu(yer.adAltta);
    for (int i = 0; i < g.bilgiler.size(); ++i) {
        const Bilgi &b = g.bilgiler[i];
        simgeCiz(p, b.ikon, {sol + 7.5, y + bilgiBoyu / 2.0}, 15, b.renk);
        for (const QString &satir : yer.bilgiler[i]) {
            yaz(p, {bilgiSolu, y}, bilgiBoyu, satir, yaziTipi(13), b.renk);
            y += bilgiBoyu;
        }
        y += 5;
    }
    double x = sol;
    for (const Isaret &i : g.isaretler) {
        const RenkliRozet rozet = i.dolu ? RenkliRozet::dolu(i.metin, i.renk) : RenkliRozet::acik(i.metin, i.renk);
        rozet.ciz(p, {x, yer.isaretler + std::round((isaretBoyu - rozet.boy().height()) / 2)});
        x += rozet.boy().width() + 6;
    }
    p.setFont(rakamTipi(17, QFont::Bold));
    p.setPen(R::metin);
    p.drawText(QRectF(sol, yer.toplam, width() - sol - sag, isaretBoyu), Qt::AlignRight | Qt::AlignVCenter, g.toplam);
}

double PaketKarti::adSolu() const { return sol + 70 + QFontMetricsF(noTipi()).horizontalAdvance(g.no) + 9; }

double PaketKarti::adSonu(int en) const
{
    // The 18 is for the clock, drawn from 8 to 22 past the end of the name, and the gap up to the
    // text at 26. The text then ends 4 before the painted square of the button.
    const double sure = g.sure.isEmpty() ? 0 : std::ceil(QFontMetricsF(sureTipi()).horizontalAdvance(g.sure)) + 18;
    return en - sag - parmak + 6 - sure - 8;
}

void PaketKarti::baslikCiz(QPainter &p) const
{
    const QColor renk = paketRengi(g.gelal ? "gelal" : "paket");
    const RenkliRozet tur = RenkliRozet::dolu(g.gelal ? "GEL-AL" : "PAKET", renk);
    tur.ciz(p, {sol, ust + std::round((baslikBoyu - tur.boy().height()) / 2)});
    yaz(p, {sol + 70, ust}, baslikBoyu, g.no, noTipi(), renk); // the numbers stand in one line
    const double adSonu = this->adSonu(width());
    if (!g.sure.isEmpty()) {
        simgeCiz(p, "saat", {adSonu + 15, ust + baslikBoyu / 2.0}, 14, R::ikincil);
        yaz(p, {adSonu + 26, ust}, baslikBoyu, g.sure, sureTipi(), R::ikincil);
    }
    // The same answer that the height was worked out with. A name below gets the full width as its
    // limit; one beside the number was measured to fit and needs none.
    if (yerlestir(width()).adAltta)
        yaz(p, {sol, ust + baslikBoyu + 2}, adBoyu, g.musteri, adTipi(), R::metin, width() - sol - sag);
    else
        yaz(p, {adSolu(), ust}, baslikBoyu, g.musteri, adTipi(), R::metin);
}
