/*
 * Keeps the lines of a form as widgets only around the view. yerlestir() builds what is missing
 * through the owner's callback and drops what has scrolled away, except the line with the cursor
 * and those with an unreadable amount. A new count, a new size and scrolling all end there. The
 * keyboard methods read the place from odak(), work out the next one and hand it to odakla(),
 * which scrolls first, so that the line exists before its field gets the focus.
 */
#include "kalem_listesi.h"

#include "alanlar.h"
#include "ilk_tik.h"

// An amount that can't be read is in no data: its line alone knows the text.
static bool okunmuyor(const QWidget *alan)
{
    const auto *kutu = qobject_cast<const TutarKutusu *>(alan);
    return kutu && kutu->okunmuyor();
}

KalemListesi::KalemListesi(const KalemBicimi &bicim, Yap yap) : bicim(bicim), yap(std::move(yap))
{
    setFrameShape(NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    // An empty list has nothing to fill in; satirSayisiVer() lets Tab in once there are lines.
    setFocusPolicy(Qt::NoFocus);
    viewport()->setAutoFillBackground(false);
    verticalScrollBar()->setSingleStep(bicim.satirBoyu);
}

void KalemListesi::satirSayisiVer(int yeni, int ilkDegisen)
{
    // Read before the lines leave `kurulanlar`, since odak() searches only there.
    const Yer yer = odak();
    const QMap<int, Kalem> eskiler = kurulanlar;
    kurulanlar.removeIf([&](const auto &kalem) { return kalem.key() >= ilkDegisen; });
    const bool biriKalkti = yeni == sayi - 1;
    sayi = yeni;
    gosterilen = -1;
    setFocusPolicy(sayi ? Qt::TabFocus : Qt::NoFocus);
    for (auto kalem = eskiler.upperBound(ilkDegisen); biriKalkti && kalem != eskiler.end(); ++kalem)
        okunmayaniTasi(*kalem, kalem.key() - 1);
    boyutla();
    if (yer.satir >= ilkDegisen) {
        int satir = std::min(yer.satir, sayi - 1);
        while (satir < sayi && !odakla({satir, yer.alan})) // what was to be done there is done
            ++satir;
        // No line takes the cursor, so it passes through the list itself to whatever follows in
        // the form.
        if (satir == sayi) {
            setFocus();
            focusNextPrevChild(true);
        }
    }
    // Only now, as hiding a field that still has the cursor would make Qt move the focus by
    // itself.
    for (auto kalem = eskiler.lowerBound(ilkDegisen); kalem != eskiler.end(); ++kalem)
        kaldir(*kalem);
    viewport()->update();
}
void KalemListesi::okunmayaniTasi(const Kalem &eski, int i)
{
    for (qsizetype a = 0; a < eski.alanlar.size(); ++a) {
        if (!okunmuyor(eski.alanlar[a]))
            continue;
        // The new place may be out of view. yerlestir() keeps the line all the same, since its
        // amount can't be read.
        if (!kurulanlar.contains(i))
            kurulanlar[i] = kur(i);
        // Fields are matched by index, so the callback has to build both lines with the same
        // fields in the same order.
        auto *kutu = qobject_cast<QLineEdit *>(kurulanlar[i].alanlar[a]);
        kutu->selectAll();
        kutu->insert(qobject_cast<QLineEdit *>(eski.alanlar[a])->text()); // as if typed, so that its owner follows
    }
}
void KalemListesi::yenile(int i)
{
    // A line that isn't built needs nothing: it gets the current data when it comes into view.
    if (!kurulanlar.contains(i))
        return;
    const Yer yer = odak();
    // Taken out so that yerlestir() finds a gap and builds the line again; the old one goes after
    // the cursor has moved.
    const Kalem eski = kurulanlar.take(i);
    yerlestir();
    if (yer.satir == i)
        odakla(yer);
    kaldir(eski);
}
void KalemListesi::goster(int i)
{
    gosterilen = i;
    kaydir(i);
    viewport()->update();
    QTimer::singleShot(0, this, [this, i] { sayfadaGoster(i); }); // when the page has made room for it
}
void KalemListesi::sayfadaGoster(int i)
{
    if (!kurulanlar.contains(i))
        return;
    for (QWidget *w = parentWidget(); w; w = w->parentWidget())
        if (auto *sayfa = qobject_cast<QScrollArea *>(w)) // may be longer than the window, too
            sayfa->ensureWidgetVisible(kurulanlar[i].satir, 0, 10);
}
void KalemListesi::odaklan(int i) { odakla({i, 0}); }

// ---------------------------------------------------------------- lines near the view
KalemListesi::Kalem KalemListesi::kur(int i)
{
    auto *satir = new QWidget(viewport());
    satir->setContentsMargins(10, 0, 10, 0);
    satir->setLayout(yap(i));
    Kalem kalem{satir, {}};
    for (auto *w : satir->findChildren<QWidget *>()) {
        // Only real Tab stops count. A field with a focus proxy hands its focus on, and would be a
        // second stop for the same thing.
        if (!(w->focusPolicy() & Qt::TabFocus) || w->focusProxy() || w->window() != window()) // lists that pop up
            continue;
        // Lines come and go in any order, so Tab follows the list instead of the order in which they were made.
        w->setFocusPolicy(w->focusPolicy() & Qt::ClickFocus ? Qt::ClickFocus : Qt::NoFocus);
        kalem.alanlar << w;
        w->installEventFilter(this);
        if (auto *kutu = qobject_cast<QLineEdit *>(w)) {
            connect(kutu, &QLineEdit::textEdited, this, [this] { odakla(odak()); }); // it must be in view
            if (!qobject_cast<TutarKutusu *>(w))
                ilkTiktaSec(kutu); // a scanner would type into the middle of it
        }
    }
    // Children added to a parent that is already visible stay hidden until they are shown.
    satir->show();
    return kalem;
}
void KalemListesi::kaldir(const Kalem &kalem)
{
    kalem.satir->hide();
    kalem.satir->deleteLater(); // perhaps one of its own buttons was pressed
}

void KalemListesi::boyutla()
{
    const int boy = viewport()->height();
    verticalScrollBar()->setPageStep(boy);
    // 20 lines of 52 in a view of 300 scroll up to 740. A smaller range can move the value and so
    // place the lines already; the call below covers the case where it stays.
    verticalScrollBar()->setRange(0, std::max(0, sayi * bicim.satirBoyu - boy));
    yerlestir();
}
void KalemListesi::resizeEvent(QResizeEvent *)
{
    boyutla();
    if (const int satir = odak().satir; satir >= 0) // where someone works stays in view
        kaydir(satir);
}
void KalemListesi::yerlestir()
{
    const int ust = verticalScrollBar()->value();
    const int ilk = ust / bicim.satirBoyu;
    const int son = std::min(sayi - 1, (ust + viewport()->height()) / bicim.satirBoyu);
    const int odakta = odak().satir;
    for (auto kalem = kurulanlar.begin(); kalem != kurulanlar.end();) {
        // Deleting the line with the cursor would lose the focus while someone merely scrolls.
        const bool kalir = (kalem.key() >= ilk && kalem.key() <= son) || kalem.key() == odakta ||
                           std::any_of(kalem->alanlar.cbegin(), kalem->alanlar.cend(), okunmuyor);
        if (!kalir)
            kaldir(*kalem);
        kalem = kalir ? std::next(kalem) : kurulanlar.erase(kalem);
    }
    for (int i = ilk; i <= son; ++i)
        if (!kurulanlar.contains(i))
            kurulanlar[i] = kur(i);
    // Lines above the view get a negative y. The pixel left free at the bottom is where
    // paintEvent() draws the separator.
    for (auto kalem = kurulanlar.begin(); kalem != kurulanlar.end(); ++kalem)
        kalem->satir->setGeometry(0, kalem.key() * bicim.satirBoyu - ust, viewport()->width(), bicim.satirBoyu - 1);
}
void KalemListesi::kaydir(int i)
{
    boyutla();
    const int alt = (i + 1) * bicim.satirBoyu - viewport()->height();
    QScrollBar *cubuk = verticalScrollBar();
    cubuk->setValue(std::max(alt, std::min(cubuk->value(), i * bicim.satirBoyu)));
}

// ---------------------------------------------------------------- keyboard
QWidgetList KalemListesi::alanlar(const Kalem &kalem)
{
    QWidgetList acik = kalem.alanlar;
    acik.removeIf([](const QWidget *w) { return !w->isEnabled() || w->isHidden(); });
    return acik;
}
KalemListesi::Yer KalemListesi::odak() const
{
    // Asks the window, not the application, so the place is known even while another window is
    // active. `alan` is -1 if the cursor is in a part of the line that is not among its open
    // fields.
    QWidget *odaktaki = window()->focusWidget();
    for (auto kalem = kurulanlar.begin(); kalem != kurulanlar.end(); ++kalem)
        if (odaktaki && kalem->satir->isAncestorOf(odaktaki))
            return {kalem.key(), int(alanlar(*kalem).indexOf(odaktaki))};
    return {};
}
bool KalemListesi::odakla(Yer yer)
{
    if (yer.satir < 0 || yer.satir >= sayi)
        return false;
    kaydir(yer.satir);
    const QWidgetList hepsi = alanlar(kurulanlar[yer.satir]);
    if (hepsi.isEmpty())
        return false;
    // The clamp turns `sonAlan` into the last field, and keeps the column as near as possible in a
    // line with fewer fields.
    hepsi[std::clamp(yer.alan, 0, int(hepsi.size()) - 1)]->setFocus(Qt::TabFocusReason); // selects its text
    sayfadaGoster(yer.satir);
    return true;
}

bool KalemListesi::focusNextPrevChild(bool ileri)
{
    const Yer yer = odak();
    if (yer.satir >= 0) {
        const int alan = yer.alan + (ileri ? 1 : -1);
        const bool satirda = alan >= 0 && alan < alanlar(kurulanlar[yer.satir]).size();
        // From the last of 3 fields Tab goes to field 0 of the next line, and Shift+Tab from field
        // 0 to the last one of the line before.
        if (satirda ? odakla({yer.satir, alan}) : odakla({yer.satir + (ileri ? 1 : -1), ileri ? 0 : sonAlan}))
            return true;
        setFocus(); // what comes next is what follows the list
    } else if (!ileri && odakla({sayi - 1, sonAlan})) {
        return true; // back to where Enter has left
    }
    return QWidget::focusNextPrevChild(ileri);
}
void KalemListesi::focusInEvent(QFocusEvent *e)
{
    QAbstractScrollArea::focusInEvent(e);
    // For other reasons the focus stays on the list itself, which the plain setFocus() calls here
    // rely on.
    if (e->reason() == Qt::TabFocusReason)
        odakla({std::max(gosterilen, 0), 0}); // the one that was just added is filled in next
    else if (e->reason() == Qt::BacktabFocusReason)
        odakla({sayi - 1, sonAlan});
}
void KalemListesi::keyPressEvent(QKeyEvent *e)
{
    const Yer yer = odak();
    const bool enter = e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter;
    if (yer.satir < 0 || (!enter && e->key() != Qt::Key_Down && e->key() != Qt::Key_Up))
        return QAbstractScrollArea::keyPressEvent(e);
    const int yon = e->key() == Qt::Key_Up ? -1 : 1;
    int satir = yer.satir + yon;
    while (bicim.gecilir && satir >= 0 && satir < sayi && bicim.gecilir(satir))
        satir += yon;
    if (odakla({satir, yer.alan}))
        return;
    if (enter)
        setFocus();
    e->ignore(); // the form may know where to go on
}
bool KalemListesi::eventFilter(QObject *o, QEvent *e) // of the fields
{
    const auto *tus = e->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(e) : nullptr;
    if (tus && bicim.kaldir && tus->key() == Qt::Key_Delete && tus->modifiers() & Qt::ControlModifier) {
        // The owner may change the count from here: the field whose event this is lives on until
        // the event loop deletes it.
        bicim.kaldir(odak().satir);
        return true; // otherwise it deletes a word
    }
    if (e->type() == QEvent::FocusIn && gosterilen >= 0) { // the mark goes with the cursor
        gosterilen = odak().satir;
        viewport()->update();
    }
    // This is the reason a plain setFocus() gives; odakla() gives another and has scrolled
    // already.
    if (qobject_cast<QLineEdit *>(o) && e->type() == QEvent::FocusIn &&
        static_cast<QFocusEvent *>(e)->reason() == Qt::OtherFocusReason)
        kaydir(odak().satir); // the form has found something wrong in it
    return QAbstractScrollArea::eventFilter(o, e);
}

// ---------------------------------------------------------------- look
void KalemListesi::paintEvent(QPaintEvent *)
{
    QPainter p(viewport());
    const QRect r = viewport()->rect();
    if (!sayi) {
        p.setFont(yaziTipi(13));
        p.setPen(R::ikincil);
        p.drawText(r.adjusted(16, 0, -16, 0), Qt::AlignCenter | Qt::TextWordWrap, bicim.bosMetni);
    }
    const int boy = bicim.satirBoyu;
    const int ust = verticalScrollBar()->value();
    // Goes by line numbers, not by widgets, and stops at the first line below the view.
    for (int i = ust / boy; i < sayi && i * boy - ust < r.height(); ++i) {
        if (i == gosterilen)
            p.fillRect(0, i * boy - ust, r.width(), boy, R::uzeri);
        p.fillRect(0, (i + 1) * boy - ust - 1, r.width(), 1, R::inceAyirac);
    }
    if (odakHalkasi(this))
        yuvarlak(p, r, 6, {}, R::marka, 2);
}
