/*
 * Builds the navigation rail from the menu of the session, paints it and opens one group at a
 * time. The session, the active tab, the counts and the folding choice are watched: the first
 * rebuilds the buttons in kur, the next two are stored in rota and rozetler, and the last leads to
 * pencereDegisti. Whether a group is open is decided in acikMi alone; yenile brings the panels in
 * line with it and repaints the buttons. A click on an entry passes its route and title to rotaAc.
 */
#include "sol_menu.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/istemsiz_basis.h"
#include "sekme_yoneticisi.h"

static constexpr int genis = 240;
static constexpr int darGenislik = 64;

Deger<std::optional<bool>> &menuDaraltSaglayici(Kap &kap)
{
    return kap.tek<menuDaraltSaglayici>(
        [] { return std::make_unique<Deger<std::optional<bool>>>(std::optional<bool>()); });
}
Deger<QMap<QString, int>> &menuRozetleriSaglayici(Kap &kap)
{
    return kap.tek<menuRozetleriSaglayici>(
        [] { return std::make_unique<Deger<QMap<QString, int>>>(QMap<QString, int>()); });
}

// Part of a rounded box: what lies outside `kesit` is cut off.
static void kesikYuvarlak(QPainter &p, const QRectF &kesit, const QRectF &kutu, double yaricap, const QColor &renk)
{
    p.save();
    p.setClipRect(kesit);
    yuvarlak(p, kutu, yaricap, renk);
    p.restore();
}

SolMenu::SolMenu(Kap &kap) : kap(kap), liste(sutun({}))
{
    daralt = new BoyaliDugme("Menüyü daralt", {0, 38},
                             [this](QPainter &p, const QRectF &r, bool uzerinde) { daraltCiz(p, r, uzerinde); });
    // This stores a definite choice, after which pencereDegisti no longer goes by the window's
    // width.
    connect(daralt, &QAbstractButton::clicked, this, [this] { menuDaraltSaglayici(this->kap).koy(!dar); });
    kaydirma = new Kaydirma(pay(liste, 0, 8, 0, 0));
    cubuguUsteAl(kaydirma);
    govde = new Serit(R::lacivert, sutun({esnek(kaydirma), daralt}));
    govde->setParent(this);

    genislik.setDuration(160);
    connect(&genislik, &QVariantAnimation::valueChanged, this, [this](const QVariant &g) { setFixedWidth(g.toInt()); });
    setFixedWidth(genis);

    oturumSaglayici(kap).izle(this,
                              [this](const OturumDurumu &d) { kur(d.bilgi ? d.bilgi->menu() : QList<MenuGrubu>()); });
    sekmeSaglayici(kap).izle(this, [this](const SekmeDurumu &d) {
        rota = d.aktifSekme().rota;
        yenile();
        QTimer::singleShot(0, this, &SolMenu::secilineKaydir); // once an opened group has its place
    });
    menuRozetleriSaglayici(kap).izle(this, [this](const QMap<QString, int> &r) {
        rozetler = r;
        yenile();
    });
    menuDaraltSaglayici(kap).izle(this, [this](std::optional<bool>) { pencereDegisti(); });
}

void SolMenu::kur(const QList<MenuGrubu> &yeniMenu)
{
    auto ayni = [](const MenuGrubu &a, const MenuGrubu &b) { return a.ham == b.ham; };
    if (std::equal(menu.begin(), menu.end(), yeniMenu.begin(), yeniMenu.end(), ayni))
        return; // the session info is refreshed every few minutes
    menu = yeniMenu;
    // takeAt gives up the layout item but not its widget, so both are deleted. The stretch at the
    // end has no widget, and deleting null does nothing.
    while (QLayoutItem *oge = liste->takeAt(0)) {
        delete oge->widget();
        delete oge;
    }
    // Only after the buttons are gone, as they hold references to these groups.
    gruplar.clear();
    for (const MenuGrubu &m : menu) {
        // Each group has its own allocation, so its address stays the same while the vector grows;
        // the button's functions capture it by reference.
        Grup &g = *gruplar.emplace_back(new Grup);
        g.ad = m.grup();
        g.ikon = m.ikon().isEmpty() ? "belge" : m.ikon();
        g.renk = R::hex(m.renk());
        g.ogeler = m.ogeler();
        liste->addWidget(g.dugme = grupDugmesi(g));
        // A single entry needs no panel: the group's button opens it directly.
        if (g.ogeler.size() == 1)
            continue;
        auto *ogeler = sutun({});
        for (const MenuOgesi &o : std::as_const(g.ogeler))
            ogeler->addWidget(ogeDugmesi(o, &o == &g.ogeler.last()));
        g.panel = new QWidget;
        g.panel->setLayout(pay(ogeler, 0, 0, 0, 2));
        g.panel->hide();
        g.ok.setDuration(150);
        g.ok.setStartValue(0.);
        g.ok.setEndValue(90.);
        connect(&g.ok, &QVariantAnimation::valueChanged, g.dugme, qOverload<>(&QWidget::update));
        liste->addWidget(g.panel);
    }
    liste->addStretch();
    // The panels were built hidden; this opens the one that acikMi names.
    yenile();
}

// ---------------------------------------------------------------- state
bool SolMenu::acikMi(const Grup &g) const
{
    if (dar || !g.panel)
        return false;
    // Once the user has opened or closed a group this outranks the active route, and changing tabs
    // no longer opens another group.
    if (acikGrup)
        return *acikGrup == g.ad;
    // The first group that has the route decides, even if a later one lists it too.
    for (const auto &aday : gruplar)
        for (const MenuOgesi &o : aday->ogeler)
            if (o.rota() == rota)
                return aday->ad == g.ad;
    return false;
}

void SolMenu::yenile()
{
    for (const auto &g : gruplar) {
        const bool acik = acikMi(*g);
        // isHidden tells what was asked of the panel itself; isVisible would also be false while
        // the whole rail is not on the screen. Skipping panels already in the right state keeps
        // their arrows from turning again.
        if (!g->panel || acik != g->panel->isHidden())
            continue;
        g->panel->setVisible(acik);
        g->ok.setDirection(acik ? QAbstractAnimation::Forward : QAbstractAnimation::Backward);
        g->ok.start();
    }
    // The selected route or the counts may have changed although no panel did.
    for (QWidget *w : govde->findChildren<QAbstractButton *>())
        w->update();
}

// Entry i of a group is item i of its panel's layout, because kur adds one button for each entry.
// acikMi is false for a group without a panel, so the panel is not null where it is used.
void SolMenu::secilineKaydir()
{
    for (const auto &g : gruplar)
        for (qsizetype i = 0; i < g->ogeler.size(); ++i)
            if (g->ogeler[i].rota() == rota && acikMi(*g))
                return kaydirma->ensureWidgetVisible(g->panel->layout()->itemAt(int(i))->widget(), 0, 60);
}

void SolMenu::pencereDegisti()
{
    if (isWindow()) // not in its place yet
        return;
    const bool yeni = menuDaraltSaglayici(kap).deger().value_or(kompaktMi(this));
    if (yeni == dar)
        return;
    dar = yeni;
    daralt->setAccessibleName(dar ? "Menüyü genişlet" : "Menüyü daralt");
    ipucuVer(daralt, dar ? daralt->accessibleName() : QString());
    for (const auto &g : gruplar)
        ipucuVer(g->dugme, dar ? g->ad : QString());
    yenile();
    genislik.stop();
    // Starts from the present width, so folding that is reversed halfway, say at 150, goes back
    // from 150 without a jump.
    genislik.setStartValue(width());
    genislik.setEndValue(dar ? darGenislik : genis);
    // With nothing to see, the final width is set at once.
    if (isVisible())
        genislik.start();
    else
        setFixedWidth(genislik.endValue().toInt());
    // The rail still has its old width, so Qt sends no resize event for the content yet. The
    // handler doesn't use its argument, and null will do.
    resizeEvent(nullptr);
}

// The content has its final width at once, and the rail uncovers it.
void SolMenu::resizeEvent(QResizeEvent *) { govde->setGeometry(0, 0, dar ? darGenislik : genis, height()); }

// ---------------------------------------------------------------- buttons
BoyaliDugme *SolMenu::grupDugmesi(Grup &g)
{
    auto *d = new BoyaliDugme(g.ad, {0, 38},
                              [this, &g](QPainter &p, const QRectF &r, bool uzerinde) { grupCiz(p, r, g, uzerinde); });
    // The menu can be rebuilt while the rail is folded, and pencereDegisti gives tips only when
    // the folding changes.
    if (dar)
        ipucuVer(d, g.ad);
    connect(d, &QAbstractButton::clicked, this, [this, &g] { grubaBasildi(g); });
    ayriBasilir(d);
    return d;
}

BoyaliDugme *SolMenu::ogeDugmesi(const MenuOgesi &o, bool son)
{
    auto *d = new BoyaliDugme(o.ad(), {0, 32}, [this, o, son](QPainter &p, const QRectF &r, bool uzerinde) {
        ogeCiz(p, r, o, son, uzerinde);
    });
    connect(d, &QAbstractButton::clicked, this, [this, o] { rotaAc(this, o.rota(), o.ad()); });
    ayriBasilir(d);
    return d;
}

void SolMenu::grubaBasildi(const Grup &g)
{
    // On the folded rail a group with a single entry opens a menu as well.
    if (dar)
        return yandaAc(g);
    if (!g.panel)
        return rotaAc(this, g.ogeler.first().rota(), g.ogeler.first().ad());
    const auto ust = [&] { return g.dugme->mapTo(this, QPoint()).y(); };
    const int basilanYer = ust();
    // Closing stores an empty name instead of clearing the choice; with no choice acikMi would
    // open the group of the active screen again.
    acikGrup = acikMi(g) ? QString() : g.ad;
    yenile();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest); // now each group has its place
    QScrollBar *cubuk = kaydirma->verticalScrollBar();
    // If 100 pixels of entries close above it, the button moves from 300 to 200, and lowering the
    // scroll value by 100 brings it back to 300. Near the top the bar stops at its minimum and the
    // button moves after all.
    cubuk->setValue(cubuk->value() + ust() - basilanYer); // it stays under the mouse when one above it has closed
    if (acikMi(g)) {
        kaydirma->ensureWidgetVisible(g.panel, 0, 8);
        // The button comes last, so it is the part that stays in view when the panel is taller
        // than the rail.
        kaydirma->ensureWidgetVisible(g.dugme, 0, 0);
    }
}

void SolMenu::yandaAc(const Grup &g)
{
    auto *m = new QMenu(this);
    // popup returns at once, so the menu has to delete itself when it closes.
    m->setAttribute(Qt::WA_DeleteOnClose);
    for (const MenuOgesi &o : g.ogeler)
        connect(m->addAction(menuMetni(o.ad())), &QAction::triggered, this,
                [this, o] { rotaAc(this, o.rota(), o.ad()); });
    m->popup(g.dugme->mapToGlobal(QPoint(darGenislik, 0)));
}

// ---------------------------------------------------------------- painting
void SolMenu::grupCiz(QPainter &p, const QRectF &r, const Grup &g, bool uzerinde) const
{
    if (dar) {
        if (uzerinde)
            yuvarlak(p, r.adjusted(8, 1, -8, -1), 8, R::lacivertAcik);
        return ikonKareCiz(p, QRectF(r.center().x() - 13, 6, 26, 26), g.ikon, g.renk, 15);
    }
    const bool acik = acikMi(g);
    // Where there is a panel, the entry in it is highlighted instead of the group.
    const bool secili = !g.panel && g.ogeler.first().rota() == rota;
    if (acik) // runs on into the entries below
        kesikYuvarlak(p, r, r.adjusted(8, 1, -8, 12), 8, R::lacivertKoyu);
    else if (secili || uzerinde)
        yuvarlak(p, r.adjusted(8, 1, -8, -1), 8, secili ? R::marka : R::lacivertAcik);
    ikonKareCiz(p, QRectF(16, 6, 26, 26), g.ikon, g.renk, 15);

    int toplam = 0;
    for (const MenuOgesi &o : g.ogeler)
        toplam += rozet(o.rota());
    // A closed group shows the sum of its counts; in an open one each entry shows its own.
    const bool rozetli = g.panel && !acik && toplam > 0;
    // In a row of 240 the name gets 240 - 52 - 40 = 148, or 114 when the count takes its place
    // beside the arrow.
    yaz(p, {52, 0}, r.height(), g.ad, yaziTipi(13, QFont::Medium),
        acik || secili || uzerinde ? QColor(Qt::white) : R::lacivertYazi, r.width() - 52 - (rozetli ? 74 : 40));
    if (rozetli)
        sayiRozeti(p, r.right() - 38, 19, toplam);
    if (g.panel) {
        p.save();
        // The origin moves to the centre of the arrow, so that it turns on the spot: 0 degrees
        // points right, 90 down.
        p.translate(r.right() - 25, 19);
        p.rotate(g.ok.currentValue().toDouble());
        ikonCiz(p, "sag", {-7, -7}, 14, R::lacivertSonuk);
        p.restore();
    }
}

void SolMenu::ogeCiz(QPainter &p, const QRectF &r, const MenuOgesi &o, bool son, bool uzerinde) const
{
    const bool secili = o.rota() == rota;
    // The box reaches 20 beyond the row and is cut there, so neighbouring rows join without
    // corners. The last row ends with the box and keeps its round lower corners.
    kesikYuvarlak(p, r, r.adjusted(8, -20, -8, son ? 0 : 20), 8, R::lacivertKoyu);
    const QRectF kutu(14, 1, r.width() - 28, 30);
    if (secili || uzerinde)
        yuvarlak(p, kutu, 6, secili ? R::marka : R::lacivertAcik);
    // A strip 3 wide cut from the same box, so it follows the rounding at the left.
    if (secili)
        kesikYuvarlak(p, QRectF(14, 1, 3, 30), kutu, 6, R::turuncu);

    // The right edge of the free room, which moves left with each thing drawn. In a row of 240
    // with a count and no shortcut the title gets 240 - 20 - 34 - 52 = 134.
    double sag = r.right() - 20;
    if (const QString kisayol = o.kisayol(); !kisayol.isEmpty()) {
        const QFont tip = yaziTipi(10.5);
        sag -= QFontMetricsF(tip).horizontalAdvance(kisayol);
        yaz(p, {sag, 0}, 32, kisayol, tip, secili ? R::saydam(Qt::white, .8) : R::lacivertSonuk);
        sag -= 8;
    }
    if (const int sayi = rozet(o.rota()); sayi > 0) {
        sayiRozeti(p, sag, 16, sayi);
        sag -= 34;
    }
    yaz(p, {52, 0}, 32, o.ad(), yaziTipi(12.5, secili ? QFont::DemiBold : QFont::Normal),
        secili || uzerinde ? QColor(Qt::white) : R::lacivertYazi, sag - 52);
}

void SolMenu::daraltCiz(QPainter &p, const QRectF &r, bool uzerinde) const
{
    const QColor renk = uzerinde ? QColor(Qt::white) : R::lacivertSonuk;
    p.fillRect(QRectF(0, 0, r.width(), 1), R::lacivertAcik);
    ikonCiz(p, dar ? "genislet" : "daralt", {dar ? r.center().x() - 7 : 21, 11.5}, 15, renk);
    if (!dar)
        yaz(p, {52, 0}, 38, "Menüyü daralt", yaziTipi(12.5), renk);
}
