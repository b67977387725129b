/*
 * Paints the bar at the top of the desktop window and places its buttons by hand. The session is
 * watched and kept in durum, from which the layout, the painting and the menus take what they
 * show; a change there runs yerlestir again, while a change of the sync state only repaints the
 * company button. Menus are built anew for each click. Changing the company runs as a coroutine
 * that first tries to send waiting packets and only then asks about open work.
 */
#include "ust_bar.h"

#include "cekirdek/saglayicilar.h"
#include "cekirdek/senkron/tazele.h"
#include "cikis.h"
#include "durum_cubugu.h"
#include "komut_paleti.h"
#include "masaustu_kabuk.h"
#include "ortak/bilesenler/bekleyis.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/gezinme.h"
#include "pencere/pencere.h"
#include "sekme_yoneticisi.h"

using namespace Qt::StringLiterals;

static constexpr int boy = 56;

static void camKutu(QPainter &p, const QRectF &r, bool uzerinde)
{
    yuvarlak(p, r, 8, R::saydam(Qt::white, uzerinde ? .22 : .13), R::saydam(Qt::white, .25));
}

static void aramaCiz(QPainter &p, const QRectF &r, bool uzerinde)
{
    // The left edge of the key hint comes first, because the text has to end 11 before it.
    const double kisayol = r.right() - kbdBoyu("Ctrl K").width() - 9;
    yuvarlak(p, r, 8, R::saydam(Qt::white, uzerinde ? .22 : .15), R::saydam(Qt::white, .28));
    ikonCiz(p, "ara", {12, 9}, 16, R::saydam(Qt::white, .9));
    yaz(p, {37, 0}, 34, "Cari, stok, belge ara ya da komut yaz…", yaziTipi(13), R::saydam(Qt::white, .85),
        kisayol - 37 - 11);
    kbdCiz(p, {kisayol, 8.5}, "Ctrl K", true);
}

static QWidget *logoAlani()
{
    auto *alan = new QWidget;
    alan->setFixedSize(240, boy);
    auto *logo = new Logo(Logo::beyaz, 30);
    // The mouse goes through the logo to the area around it, which drags the window.
    logo->setAttribute(Qt::WA_TransparentForMouseEvents);
    // pencereDugmeleri is empty except on macOS, where its width keeps the logo clear of the
    // window's own buttons.
    alan->setLayout(pay(satir({logo, esnek()}), 20 + pencereDugmeleri().width(), 0, 0, 0));
    return surukleAlani(alan);
}

static QMenu *menuKur(QWidget *dugme)
{
    auto *m = new QMenu(dugme);
    m->setAttribute(Qt::WA_DeleteOnClose);
    return m;
}
static void altinaAc(QMenu *m, QWidget *dugme) // inside the window at its right end too
{
    // Negative when the menu would come closer than 8 to the window's right edge. A menu of 200
    // under a button at 900 in a window of 1000 gives -108, so it opens at 792 and ends at 992.
    const int sag = dugme->window()->width() - dugme->mapTo(dugme->window(), QPoint()).x() - m->sizeHint().width() - 8;
    m->popup(dugme->mapToGlobal(QPoint(std::min(0, sag), dugme->height() + 8)));
}

UstBar::UstBar(MasaustuKabuk *kabuk) : kabuk(kabuk), kap(kabuk->kap)
{
    setFixedHeight(boy);
    surukleAlani(this);
    auto ekle = [this](QWidget *w, const QString &ipucu = {}) {
        w->setParent(this);
        ipucuVer(w, ipucu);
        return w;
    };
    auto dugme = [&](const QString &ad, QSize boyut, BoyaliDugme::Islev ciz, auto basinca) {
        auto *d = new BoyaliDugme(ad, boyut, std::move(ciz));
        connect(d, &QAbstractButton::clicked, this, basinca);
        return ekle(d, ad);
    };
    auto ikonDugmesi = [&](const QString &ikon, const QString &ad, auto basinca) {
        auto *d = new IkonDugmesi(ikon, ad, 38, 19, Qt::white, R::saydam(Qt::white, .16));
        connect(d, &QAbstractButton::clicked, this, basinca);
        return ekle(d, ad);
    };
    // Wraps a painting method of this class in the kind of function that BoyaliDugme calls.
    auto ciz = [this](auto cizen) {
        return [this, cizen](QPainter &p, const QRectF &r, bool uzerinde) { (this->*cizen)(p, r, uzerinde); };
    };
    auto paletAc = [this] { komutPaletiAc(this->kabuk); };

    logo = ekle(logoAlani());
    hizliIslem = dugme("Hızlı İşlem", {148, 32}, ciz(&UstBar::hizliIslemCiz), [this] { hizliIslemler(); });
    // Both search buttons open the same palette, and yerlestir shows one of them at a time.
    ara = dugme("Ara", {0, 34}, aramaCiz, paletAc);
    kucukAra = ikonDugmesi("ara", "Ara", paletAc);
    saltOkunur = ekle(new Cizim({}, [this](QPainter &p, const QRectF &r) { saltOkunurCiz(p, r); }));
    sirket = dugme("Şirket değiştir", {100, 32}, ciz(&UstBar::sirketCiz), [this] { sirketler(); });
    zil = ikonDugmesi("zil", "Bildirimler", [this] { bildir(this, "Yeni bildirim yok.", RozetTuru::bilgi); });
    kullaniciDugmesi = dugme("Kullanıcı", {32, 32}, ciz(&UstBar::kullaniciCiz), [this] { kullanici(); });

    // The function below uses the widgets made above, directly and through yerlestir, so it is
    // registered after them.
    oturumSaglayici(kap).izle(this, [this](const OturumDurumu &d) {
        durum = d;
        const auto sirketler = d.bilgi ? d.bilgi->sirketler() : QList<SirketOzet>();
        // True only if there is a company other than the current one. It decides about the arrow,
        // the width of the button and whether its menu opens.
        sirketSecilir = std::ranges::any_of(sirketler, [&](const SirketOzet &s) { return s.id() != d.sirketId; });
        ipucuVer(saltOkunur, d.saltOkunurMesaji());
        ipucuVer(kullaniciDugmesi, d.bilgi ? d.bilgi->adSoyad() : "Kullanıcı");
        yerlestir();
        update();
    });
    senkronDurumSaglayici(kap).izle(this, [this](const SenkronDurumu &) { sirket->update(); }); // its dot
}

// yerlestir measures this text and sirketCiz paints it; both must take it from here or the button
// won't fit its text.
QString UstBar::sirketMetni() const
{
    const auto secili = durum.sirket();
    return (secili ? secili->ad() : "Şirket") + u" · %1"_s.arg(QDate::currentDate().year());
}

void UstBar::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    markaGecisi(p, rect());
}

void UstBar::yerlestir()
{
    const int w = width();
    kompakt = w < 900;
    const int enCokSirket = w < 800 ? 56 : w < 900 ? 100 : w < 1400 ? 150 : 220;
    const double sirketYazisi = QFontMetricsF(yaziTipi(13, QFont::DemiBold)).horizontalAdvance(sirketMetni());
    // 27 for the dot at the left and 28 for the arrow, or 10 without one. A text 120.4 wide in a
    // window of 1000 gives 27 + 122 + 28 = 177, and sirketCiz takes the same margins off again.
    sirket->setFixedWidth(27 + std::min(enCokSirket, qCeil(sirketYazisi) + 1) + (sirketSecilir ? 28 : 10));
    hizliIslem->setFixedWidth(kompakt ? 62 : 148);
    saltOkunur->setFixedSize(kompakt ? 35 : 118, 32);
    saltOkunur->setVisible(!durum.saltOkunurMesaji().isEmpty());

    // Works from the right edge inwards: after each call sag is the left edge of the widget just
    // placed, less its gap.
    int sag = w - 14;
    auto sagaKoy = [&](QWidget *oge, int bosluk) {
        sag -= oge->width();
        oge->move(sag, (boy - oge->height()) / 2);
        sag -= bosluk;
    };
    sagaKoy(kullaniciDugmesi, 6);
    sagaKoy(zil, w < 1100 ? 0 : 6);
    sagaKoy(sirket, 8);
    // isVisible would be false as long as the window itself is not shown, and the widget would get
    // no place.
    if (!saltOkunur->isHidden())
        sagaKoy(saltOkunur, 8);

    logo->move(0, 0);
    hizliIslem->move(logo->width(), 12);
    const int sol = logo->width() + hizliIslem->width() + (w < 1100 ? 4 : 12);
    // With sol at 392 and sag at 725 there are 333 between them, so the field is shown and gets
    // 333 - 40 = 293. Below 260 the icon takes over.
    const bool sigar = sag - sol >= 260;
    ara->setVisible(sigar);
    kucukAra->setVisible(!sigar);
    // The lower limit keeps the width positive when hardly any room is left and the field is
    // hidden.
    ara->setFixedWidth(std::clamp(sag - sol - 40, 1, 480));
    ara->move(sol, 11);
    kucukAra->move(sol, 9);
}

// ---------------------------------------------------------------- painting
void UstBar::hizliIslemCiz(QPainter &p, const QRectF &r, bool uzerinde) const
{
    yuvarlak(p, r, 8, uzerinde ? R::turuncu.lighter(108) : R::turuncu);
    ikonCiz(p, "arti", {11, 8}, 16, Qt::white, 2.4);
    if (!kompakt)
        yaz(p, {34, 0}, 32, "Hızlı İşlem", yaziTipi(13, QFont::DemiBold), Qt::white);
    ikonCiz(p, "asagi", {r.right() - 25, 9}, 14, Qt::white, 2.4);
}

void UstBar::saltOkunurCiz(QPainter &p, const QRectF &r) const
{
    const QColor sari = R::c(0xFBBF24);
    camKutu(p, r, false);
    ikonCiz(p, "uyari", {10, 8.5}, 15, sari);
    if (!kompakt)
        yaz(p, {31, 0}, 32, "Salt okunur", yaziTipi(13, QFont::DemiBold), sari);
}

void UstBar::sirketCiz(QPainter &p, const QRectF &r, bool uzerinde) const
{
    camKutu(p, r, uzerinde);
    // The colour comes from DurumCubugu, so the dot has the same meaning as the state derived
    // there.
    yuvarlak(p, {12, 12.5, 7, 7}, 3.5, DurumCubugu::senkronMetni(senkronDurumSaglayici(kap).deger()).nokta);
    yaz(p, {27, 0}, 32, sirketMetni(), yaziTipi(13, QFont::DemiBold), Qt::white,
        r.width() - 27 - (sirketSecilir ? 28 : 10));
    if (sirketSecilir)
        ikonCiz(p, "asagi", {r.right() - 23, 9}, 14, Qt::white);
}

void UstBar::kullaniciCiz(QPainter &p, const QRectF &r, bool uzerinde) const
{
    // A radius of 16 makes a circle of the button, which is 32 by 32.
    yuvarlak(p, r, 16, uzerinde ? R::uzeri : QColor(Qt::white));
    p.setFont(yaziTipi(12, QFont::Bold));
    p.setPen(R::marka);
    p.drawText(r, Qt::AlignCenter, durum.bilgi ? durum.bilgi->basHarfler() : "?");
}

// ---------------------------------------------------------------- menus
void UstBar::hizliIslemler()
{
    QMenu *m = menuKur(hizliIslem);
    const auto islemler = durum.bilgi ? durum.bilgi->hizliIslemler() : QList<HizliIslem>();
    for (const HizliIslem &h : islemler) {
        const QAction *a = m->addAction(menuIkonu(h.ikon(), R::hex(h.renk())), menuMetni(h.ad()));
        connect(a, &QAction::triggered, this, [this, h] { rotaAc(this, h.rota(), h.ad()); });
    }
    // Without an entry the menu would have nothing to show, so one line that can't be chosen says
    // so.
    if (islemler.isEmpty())
        m->addAction("Hızlı işlem yok")->setEnabled(false);
    altinaAc(m, hizliIslem);
}

void UstBar::sirketler()
{
    // This also protects the access to durum.bilgi below: without session info the list of
    // companies was empty and sirketSecilir is false.
    if (!sirketSecilir)
        return;
    QMenu *m = menuKur(sirket);
    m->setProperty("satirBoyu", 48);
    for (const SirketOzet &s : durum.bilgi->sirketler()) {
        QAction *a = m->addAction(menuMetni(s.kod() + " · " + s.ad()));
        a->setCheckable(true);
        a->setChecked(s.id() == durum.sirketId);
        connect(a, &QAction::triggered, this, [this, id = s.id()] {
            // The current company is in the list too, with a check mark, and choosing it changes
            // nothing.
            if (id != durum.sirketId)
                (void)sirketDegistir(id);
        });
    }
    altinaAc(m, sirket);
}

// id is taken by value, because the coroutine goes on after the caller's own string may be gone.
// The order of the steps matters: send, check, ask, and only then change.
Gorev<> UstBar::sirketDegistir(QString id)
{
    OturumYoneticisi &oturum = oturumSaglayici(kap);
    try {
        bool gonderildi;
        {
            // Lives only in this block, so the waiting notice is gone before the user is asked
            // anything.
            const Bekleyis bekleyis(this, "Sunucudan yanıt bekleniyor…");
            if (co_await oturum.gonderilmemisPaketler()) // such as an invoice that was saved a moment ago
                co_await tazele(senkronSaglayici(kap));
            // Asked afresh, since packets may be left after the sync.
            gonderildi = !co_await oturum.gonderilmemisPaketler();
            if (gonderildi)                            // or the change is refused, and nothing has to be given up
                co_await apiSaglayici(kap).get("ben"); // people go on typing until the service answers
        }
        // If anything above throws, the catch is reached before this question, and nobody gives up
        // open work for a change that can't happen. With packets left over the question is skipped
        // and sirketSec is called directly.
        if (gonderildi && !co_await islerBirakilir(this))
            co_return;
        co_await oturum.sirketSec(id);
    } catch (const std::exception &) {
        hataGoster(this);
    }
}

void UstBar::kullanici()
{
    // Without session info the heading is filled from a default object, and the menu with its
    // sign-out entry still opens.
    const OturumBilgisi bilgi = durum.bilgi.value_or(OturumBilgisi());
    QMenu *m = menuKur(kullaniciDugmesi);

    auto *kim = new QWidget;
    kim->setLayout(pay(sutun({new Yazi(bilgi.adSoyad(), yaziTipi(13.5, QFont::Bold)),
                              new Yazi(bilgi.eposta(), yaziTipi(12), R::ikincil),
                              new Yazi(bilgi.musteriNo() + " · " + bilgi.musteriUnvan(), yaziTipi(12), R::ikincil)},
                             2),
                       12, 7, 16, 7));
    auto *baslik = new QWidgetAction(m);
    baslik->setDefaultWidget(kim);
    // The heading only informs; disabled, it can't be chosen like an entry.
    baslik->setEnabled(false);
    m->addAction(baslik);
    m->addSeparator();
    // The outer function is used only while the menu is being built and may refer to locals. The
    // inner one runs at a later click, so it copies the title and the route.
    auto sekmeAc = [&](const QString &ad, const QString &rota) {
        connect(m->addAction(ad), &QAction::triggered, this, [this, ad, rota] { sekmeSaglayici(kap).ac(rota, ad); });
    };
    sekmeAc("Senkron Durumu", "/ayarlar/senkron");
    sekmeAc("Cihazlar", "/ayarlar/cihazlar");
    m->addSeparator();
    QAction *cikisEylemi = m->addAction("Çıkış Yap");
    cikisEylemi->setProperty("tehlikeli", true); // in red
    connect(cikisEylemi, &QAction::triggered, this,
            [this] { (void)cikisYap(this, kap, "Oturumu kapatmak istiyor musunuz? Cihazdaki veriler korunur."); });
    altinaAc(m, kullaniciDugmesi);
}
