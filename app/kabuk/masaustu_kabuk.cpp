/*
 * Lays out the desktop shell and keeps its screens in step with the tabs. The state of the tabs is
 * held by sekmeler: clicks, keys and calls from screens change it there, and sekmeleriGoster,
 * which watches it, builds, shows and deletes the screens to match. Closing runs in coroutines
 * that ask about unsaved work first, during which the tabs may change. Keys arrive through the
 * shortcuts made here or through tusla, and both end in komutTusu.
 */
#include "masaustu_kabuk.h"

#include "asistan/asistan_katmani.h"
#include "durum_cubugu.h"
#include "komut_paleti.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/duzen.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "pencere/tam_ekran.h"
#include "sekme_cubugu.h"
#include "sol_menu.h"
#include "ust_bar.h"

MasaustuKabuk::MasaustuKabuk(Kap &kap) : Kabuk(kap, KabukTuru::Masaustu), sekmeler(sekmeSaglayici(kap))
{
    ustBar = new UstBar(this);
    solMenu = new SolMenu(kap);
    sekmeCubugu = new SekmeCubugu;
    yigin = new Yigin;
    durumCubugu = new DurumCubugu(kap);
    setLayout(sutun({
        ustBar,
        esnek(satir({solMenu, esnek(sutun({sekmeCubugu, esnek(yigin)}))})),
        durumCubugu,
    }));
    new AsistanKatmani(this);

    connect(sekmeCubugu, &SekmeCubugu::secildi, this, [this](int sira) { sekmeler.sec(sira); });
    connect(sekmeCubugu, &SekmeCubugu::kapatilacak, this,
            [this](int sira) { (void)sekmeKapat(sekmeler.deger().sekmeler[sira].no); });
    for (const char *tus : {"Ctrl+K", "Ctrl+Tab", "Meta+K", "Meta+Tab"}) { // before a text field takes them
        auto *kisayol = new QShortcut(QKeySequence(tus), this, [this, tus] { komutTusu(QKeySequence(tus)[0].key()); });
        // The shortcuts work only while the focus is in the shell or something inside it.
        kisayol->setContext(Qt::WidgetWithChildrenShortcut);
        kisayol->setAutoRepeat(false);
    }
    // Both handlers use the widgets made above, so they have to be set up after them.
    sekmeler.izle(this, [this](const SekmeDurumu &d) { sekmeleriGoster(d); });
    tamEkranSaglayici(kap).izle(this, [this](bool acik) { tamEkranOl(acik); });
}

// ---------------------------------------------------------------- tabs and their screens
void MasaustuKabuk::sekmeleriGoster(const SekmeDurumu &durum)
{
    // Screens whose tab is still there move to kalanlar; what is left in ekranlar has lost its
    // tab. With screens for 0, 3 and 5 and tabs 0, 5 and 7, the screen of 3 goes, and 7 gets one
    // only when it becomes active.
    QHash<int, Ekran *> kalanlar;
    for (const Sekme &s : durum.sekmeler)
        if (Ekran *e = ekranlar.take(s.no))
            kalanlar.insert(s.no, e);
    for (Ekran *e : std::exchange(ekranlar, kalanlar))
        e->deleteLater(); // it may be the one that asked for it

    const Sekme &aktif = durum.aktifSekme();
    // A reference into the hash, so that a new screen is stored under its number as soon as it is
    // made.
    Ekran *&ekran = ekranlar[aktif.no];
    if (!ekran)
        ekran = ekranKaydiSaglayici(kap).olustur(baglam(aktif.rota));
    // A change that keeps the active screen, such as a new title, leaves the focus where it is.
    if (yigin->gosterilen() != ekran) {
        yigin->goster(ekran);
        if (isVisible()) // otherwise another page has the keyboard, such as the login's
            odagiVer(ekran);
    }
    sekmeCubugu->goster(durum);
}

// Whoever opens a new invoice a second time goes on with the first one, which may be another customer's.
void MasaustuKabuk::ekranAc(const QString &rota, const QString &ad)
{
    const int once = int(sekmeler.deger().sekmeler.size());
    sekmeler.ac(rota, ad);
    // The screen is expected in the hash by now, so sekmeler has to call sekmeleriGoster before ac
    // returns. An unchanged number of tabs means that ac went to an open one.
    const Ekran *ekran = ekranlar.value(sekmeler.deger().aktifSekme().no);
    if (sekmeler.deger().sekmeler.size() == once && ad.startsWith("Yeni ") && ekran->kaydedilmemis())
        bildir(this, '"' + ad + "\" zaten açıktı; içinde kaydedilmemiş değişiklikler var.", RozetTuru::uyari);
}

int MasaustuKabuk::sira(int no) const
{
    // The place of a tab in the strip. With tabs 0, 4 and 9, number 9 gives 2; a number that is
    // gone gives 3, one past the last.
    const auto &hepsi = sekmeler.deger().sekmeler;
    const auto bulunan = std::find_if(hepsi.begin(), hepsi.end(), [no](const Sekme &s) { return s.no == no; });
    return int(bulunan - hepsi.begin());
}

Gorev<> MasaustuKabuk::sekmeKapat(int no)
{
    const int i = sira(no);
    // The first tab cannot be closed.
    if (i == 0)
        co_return;
    const Ekran *ekran = ekranlar.value(no);
    // A tab that was not shown yet has no screen, and so nothing to lose.
    const QStringList sorulacak =
        ekran && ekran->kaydedilmemis() ? QStringList(sekmeler.deger().sekmeler[i].ad) : QStringList();
    if (co_await islerBirakilir(this, sorulacak))
        sekmeler.kapat(sira(no)); // which may be another by now
}

Gorev<> MasaustuKabuk::hepsiniKapat()
{
    if (co_await islerBirakilir(this, kaydedilmemisler()))
        sekmeler.hepsiniKapat();
}

// A screen does not know its tab, so the hash is searched by value.
void MasaustuKabuk::ekranKapat(Ekran *ekran) { (void)sekmeKapat(ekranlar.key(ekran)); }

void MasaustuKabuk::ekranRotasiDegistir(Ekran *ekran, const QString &yeniRota, const QString &ad)
{
    sekmeler.degistir(ekranlar.key(ekran), yeniRota, ad);
}

QStringList MasaustuKabuk::kaydedilmemisler() const
{
    QStringList adlar;
    for (const Sekme &s : sekmeler.deger().sekmeler)
        if (const Ekran *e = ekranlar.value(s.no); e && e->kaydedilmemis())
            adlar << s.ad;
    return adlar;
}

// ---------------------------------------------------------------- keys and sizes
bool MasaustuKabuk::komutTusu(int tus)
{
    const SekmeDurumu &d = sekmeler.deger();
    if (tus == Qt::Key_K)
        komutPaletiAc(this);
    else if (tus == Qt::Key_Tab)
        sekmeler.sec((d.aktif + 1) % int(d.sekmeler.size()));
    return tus == Qt::Key_K || tus == Qt::Key_Tab;
}

bool MasaustuKabuk::tusla(const QKeyEvent *e)
{
    // A held Escape would otherwise close one tab after another.
    if (e->isAutoRepeat())
        return false;
    if (e->key() != Qt::Key_Escape) // on macOS Qt swaps the two, and people press either
        return e->modifiers() & (Qt::ControlModifier | Qt::MetaModifier) && komutTusu(e->key());
    // Escape undoes one thing at a time: first full screen, then the active tab. On the first tab
    // it is not taken, and false leaves it to the caller.
    const SekmeDurumu &d = sekmeler.deger();
    if (tamEkranSaglayici(kap).deger())
        tamEkranSaglayici(kap).degistir(false);
    else if (d.aktif > 0)
        (void)sekmeKapat(d.aktifSekme().no);
    else
        return false;
    return true;
}

QWidgetList MasaustuKabuk::cubuklar() const { return {ustBar, solMenu, sekmeCubugu, durumCubugu}; }

// Tab leads on from the screen into the bars, where nothing takes F9, text or a scanned code: they mean the screen.
bool MasaustuKabuk::event(QEvent *e)
{
    // Qt sends this ahead of the key press itself. Moving the focus now makes the press go to the
    // screen, so the first character of a scanned code is not lost.
    if (e->type() == QEvent::ShortcutOverride) {
        const auto *tus = static_cast<QKeyEvent *>(e);
        const bool ekranin = harfYazar(tus) || (tus->key() >= Qt::Key_F1 && tus->key() <= Qt::Key_F35);
        const QWidget *odak = QApplication::focusWidget();
        if (ekranin && std::ranges::any_of(cubuklar(), [=](const QWidget *w) { return w->isAncestorOf(odak); }))
            odagiVer(yigin);
    }
    return Kabuk::event(e);
}

void MasaustuKabuk::tamEkranOl(bool acik)
{
    for (QWidget *w : cubuklar())
        w->setVisible(!acik);
}

void MasaustuKabuk::resizeEvent(QResizeEvent *) { solMenu->pencereDegisti(); }
