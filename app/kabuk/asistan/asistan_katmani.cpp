/*
 * Places the assistant's button or panel over a shell and decides which of them is seen. Changes
 * of the assistant, the tabs, the shown page and full screen all lead to goster, which makes or
 * removes the panel and then calls yerlestir. That sets the rectangle yer, where paintEvent draws
 * the shadow. Nothing shows until sor has learned from the server that the account has an
 * assistant.
 */
#include "asistan_katmani.h"

#include "asistan_paneli.h"
#include "cekirdek/saglayicilar.h"
#include "kabuk/pencere/pencere.h"
#include "kabuk/pencere/tam_ekran.h"
#include "kabuk/sekme_yoneticisi.h"

static QWidget *yuvarlakDugme()
{
    auto *d = new BoyaliDugme("Zelmora Asistan", {56, 56}, [](QPainter &p, const QRectF &r, bool uzerinde) {
        yuvarlak(p, r, 28, uzerinde ? R::marka.lighter(112) : R::marka);
        ikonCiz(p, "yildiz", {16, 16}, 24, Qt::white);
    });
    ipucuVer(d, "Zelmora Asistan — programla ilgili sorun");
    return d;
}

AsistanKatmani::AsistanKatmani(Kabuk *kabuk) : QWidget(kabuk), kabuk(kabuk), dugme(yuvarlakDugme())
{
    setAttribute(Qt::WA_TransparentForMouseEvents);
    // A child of the shell and not of this layer: a widget that lets the mouse through does so for
    // its children too, and the button would get no clicks.
    dugme->setParent(kabuk);
    kabuk->installEventFilter(this);
    AsistanYoneticisi &asistan = asistanSaglayici(kabuk->kap);
    connect(static_cast<QAbstractButton *>(dugme), &QAbstractButton::clicked, this, [&asistan] { asistan.ac(true); });
    asistan.izle(this, [this](const AsistanDurumu &) { goster(); });
    sekmeSaglayici(kabuk->kap).izle(this, [this](const SekmeDurumu &) { goster(); });
    connect(kabuk, &Kabuk::gosterilenDegisti, this, &AsistanKatmani::goster);
    tamEkranSaglayici(kabuk->kap).izle(this, [this](bool) { goster(); });
}

Gorev<> AsistanKatmani::sor()
{
    // Keeps a second Show event from sending another request while this one is under way.
    soruluyor = true;
    try {
        const QJsonObject yanit = co_await apiSaglayici(kabuk->kap).get("asistan");
        var = yanit["acik"].toBool();
    } catch (const std::exception &) { // asked again when the shell is next shown
    }
    soruluyor = false;
    goster();
}

void AsistanKatmani::goster()
{
    if (!kabuk->isVisible()) // the other shell has the panel, and the keyboard
        return;
    const bool tamEkran = kabuk->tur == KabukTuru::Masaustu && tamEkranSaglayici(kabuk->kap).deger();
    const bool gizli = tamEkran || QUrl(kabuk->gosterilenRota()).path() == "/hizli-satis"; // it would cover its keys
    const bool acik = asistanSaglayici(kabuk->kap).deger().acik;
    if (acik && var && !panel) {
        // Has to be noted before the panel takes the keyboard below.
        oncekiOdak = kabuk->window()->focusWidget();
        panel = new AsistanPaneli(kabuk);
        panel->setParent(kabuk);
        yerlestir();
        panel->show();
        panel->setFocus();
    } else if (!acik && panel) {
        // Asked while the panel still exists. The keyboard is handed back only if the panel had
        // it, so a user who has moved on isn't pulled away; the shell takes it if the earlier
        // widget is gone or hidden.
        const bool odakta = panel->isAncestorOf(kabuk->window()->focusWidget());
        std::exchange(panel, nullptr)->deleteLater();
        if (odakta)
            (oncekiOdak && oncekiOdak->isVisible() ? oncekiOdak.data() : kabuk)->setFocus();
    }
    const bool gorunur = var && !gizli;
    setVisible(gorunur);
    dugme->setVisible(gorunur && !panel);
    if (panel)
        panel->setVisible(gorunur);
    yerlestir();
}

void AsistanKatmani::yerlestir()
{
    const QSize alan = kabuk->size();
    setGeometry(kabuk->rect());
    // The layer comes up first and the button or panel after it, so the shadow lies above the page
    // but below what casts it.
    raise();
    if (kabuk->tur == KabukTuru::Masaustu) {
        // A shell 700 high leaves 592 for the panel; from 708 on it stays at 600.
        const int boy = std::min(600, alan.height() - 64 - 44);
        yer = panel ? QRect(alan.width() - 440, alan.height() - 44 - boy, 420, boy)
                    : QRect(alan.width() - 76, alan.height() - 100, 56, 56);
    } else {
        yer = panel ? kabuk->rect().adjusted(0, pencereDugmeleri().height(), 0, 0)
                    : QRect(alan.width() - 76, alan.height() - 140, 56, 56);
    }
    QWidget *ustteki = panel ? panel : dugme;
    ustteki->setGeometry(yer);
    ustteki->raise();
    update();
}

void AsistanKatmani::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    golge(p, yer, panel ? 14 : 28, 24, 6, QColor(8, 18, 36, 90));
}

bool AsistanKatmani::eventFilter(QObject *, QEvent *e)
{
    if (e->type() == QEvent::Resize)
        yerlestir();
    // goster does nothing for a hidden shell, so changes made meanwhile are caught up here.
    if (e->type() == QEvent::Show) {
        goster();
        if (!var && !soruluyor)
            (void)sor();
    }
    return false;
}
