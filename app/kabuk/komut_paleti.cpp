/*
 * Collects what the desktop shell can open or run, and offers it as a searchable list in a layer
 * over the shell. The entries are gathered once, when the palette opens, each with the function
 * that runs it. Typing filters them into the list, whose items keep only the place of their entry.
 * The keyboard stays in the search field, whose event filter passes the arrows and Enter on to the
 * list. The palette does not know its layer: komutPaletiAc has to set kapat before anything can be
 * chosen.
 */
#include "komut_paleti.h"

#include "cekirdek/saglayicilar.h"
#include "kabuk_parcalari.h"
#include "masaustu_kabuk.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/katman.h"
#include "temel/metin.h"

namespace {
struct Kayit {
    QString baslik;
    QString grup;
    QString ikon;
    QColor renk;
    std::function<void()> calistir;
};

QList<Kayit> kayitlar(MasaustuKabuk *kabuk)
{
    // The inner function holds copies of rota and ad, since it runs long after the menu loop is
    // over.
    auto rotaAcan = [kabuk](const QString &rota, const QString &ad) { return [=] { rotaAc(kabuk, rota, ad); }; };
    auto ikon = [](const QString &ad, const QString &yoksa) { return ad.isEmpty() ? yoksa : ad; };
    QList<Kayit> k;
    // Without bilgi only the two commands at the end are offered.
    if (const auto &bilgi = oturumSaglayici(kabuk->kap).deger().bilgi) {
        for (const MenuGrubu &g : bilgi->menu())
            for (const MenuOgesi &o : g.ogeler())
                k << Kayit{o.ad(), g.grup(), ikon(g.ikon(), "belge"), R::hex(g.renk()), rotaAcan(o.rota(), o.ad())};
        for (const HizliIslem &h : bilgi->hizliIslemler())
            k << Kayit{h.ad(), "Hızlı İşlem", ikon(h.ikon(), "arti"), R::hex(h.renk(), R::turuncu),
                       rotaAcan(h.rota(), h.ad())};
    }
    k << Kayit{"Şimdi senkronla", "Komut", "yenile", R::ikincil,
               [kabuk] { (void)senkronSaglayici(kabuk->kap).calistir(); }};
    k << Kayit{"Tüm sekmeleri kapat", "Komut", "kapat", R::ikincil, [kabuk] { (void)kabuk->hepsiniKapat(); }};
    return k;
}

class KayitCizici : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;
    // Every row is 46 high, which setUniformItemSizes relies on. The view widens rows to its own
    // width, so 100 is only a lower bound.
    QSize sizeHint(const QStyleOptionViewItem &, const QModelIndex &) const override { return {100, 46}; }
    void paint(QPainter *p, const QStyleOptionViewItem &o, const QModelIndex &i) const override
    {
        const QRectF r = o.rect;
        if (o.state & QStyle::State_Selected)
            yuvarlak(*p, r.adjusted(6, 1, -6, -1), 7, R::secim);
        ikonKareCiz(*p, {r.x() + 16, r.y() + 11, 24, 24}, i.data(ikon).toString(), i.data(renk).value<QColor>(), 13);
        // The 70 are 52 to the left of the text and 18 kept free at the right.
        yaz(*p, {r.x() + 52, r.y() + 5}, 20, i.data().toString(), yaziTipi(13.5), R::metin, r.width() - 70);
        yaz(*p, {r.x() + 52, r.y() + 24}, 16, i.data(grup).toString(), yaziTipi(12), R::ikincil, r.width() - 70);
    }
    // The title is under Qt's display role; these follow from Qt::UserRole up. sira is the entry's
    // place in Palet::kayitlar, which differs from its row once the list is filtered.
    enum Rol { ikon = Qt::UserRole, renk, grup, sira };
};

class Palet : public QWidget {
public:
    explicit Palet(QList<Kayit> kayitlar) : kayitlar(std::move(kayitlar))
    {
        ara->setPlaceholderText("Ekran veya komut ara…");
        ara->setFont(yaziTipi(14));
        ara->setFrame(false);
        ara->installEventFilter(this);
        liste->setItemDelegate(new KayitCizici(liste));
        liste->setFrameShape(QFrame::NoFrame);
        // Clicks leave the focus in the search field, so typing can go on.
        liste->setFocusPolicy(Qt::NoFocus);
        liste->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        liste->setVerticalScrollMode(QAbstractItemView::ScrollPerPixel);
        liste->setUniformItemSizes(true);
        bos->setAlignment(Qt::AlignCenter);

        auto *dip = new QWidget;
        dip->setFixedHeight(30);
        dip->setLayout(pay(satir({new VIkon("asagi", R::ipucu, 12),
                                  new Yazi(" ↑ ↓ seç  ·  Enter aç  ·  Esc kapat", yaziTipi(11.5), R::ikincil), esnek()},
                                 4),
                           16, 0, 16, 0));
        setLayout(sutun({pay(satir({new VIkon("ara", R::ipucu, 18), esnek(ara)}, 10), 18, 8, 18, 8), cizgi(), bosluk(6),
                         esnek(liste), esnek(bos), cizgi(), dip}));
        // Through this, the setFocus in komutPaletiAc reaches the search field.
        setFocusProxy(ara);

        connect(ara, &QLineEdit::textChanged, this, &Palet::suz);
        connect(liste, &QListWidget::itemClicked, this, &Palet::calistir);
        // The field is still empty and has sent no textChanged, so the first filling is done by
        // hand.
        suz({});
    }
    QSize sizeHint() const override { return {560, 420}; }
    std::function<void()> kapat;

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        yuvarlak(p, rect(), 12, R::yuzey);
        // The same rounded shape once more, clipped to the lowest 30 pixels, gives the foot its
        // colour and keeps the round corners. The 30 must match the height of dip.
        p.setClipRect(0, height() - 30, width(), 30);
        yuvarlak(p, rect(), 12, R::acikPanel);
    }
    bool eventFilter(QObject *, QEvent *e) override
    {
        // The filter sits on ara alone, so the object needs no check. Returning true keeps a key
        // from the field; all others, Esc among them, go on to it.
        if (e->type() != QEvent::KeyPress)
            return false;
        const int tus = static_cast<QKeyEvent *>(e)->key();
        if (tus == Qt::Key_Down || tus == Qt::Key_Up)
            sec(liste->currentRow() + (tus == Qt::Key_Down ? 1 : -1));
        else if (tus == Qt::Key_Return || tus == Qt::Key_Enter)
            calistir(liste->currentItem());
        else
            return false;
        return true;
    }

private:
    void suz(const QString &metin)
    {
        const QString aranan = metin.trimmed();
        // This also drops the current row, so sec(0) below puts it on the first match and Enter
        // works at once.
        liste->clear();
        for (int i = 0; i < kayitlar.size(); ++i) {
            const Kayit &k = kayitlar[i];
            if (!eslesir(k.baslik + u' ' + k.grup, aranan))
                continue;
            auto *oge = new QListWidgetItem(k.baslik, liste);
            oge->setData(KayitCizici::ikon, k.ikon);
            oge->setData(KayitCizici::renk, k.renk);
            oge->setData(KayitCizici::grup, k.grup);
            oge->setData(KayitCizici::sira, i);
        }
        liste->setVisible(liste->count());
        bos->setVisible(!liste->count());
        sec(0);
    }
    // Stops at the ends: with three rows, 3 becomes 2 and -1 becomes 0. In an empty list there is
    // no row 0 and the current item stays null.
    void sec(int satir) { liste->setCurrentRow(std::clamp(satir, 0, std::max(0, liste->count() - 1))); }
    void calistir(const QListWidgetItem *oge)
    {
        // Enter was pressed while nothing matched.
        if (!oge)
            return;
        // A copy, because kapat() may take the palette and its entries away before is() runs.
        const auto is = kayitlar[oge->data(KayitCizici::sira).toInt()].calistir;
        kapat(); // first, so that a form stands alone
        is();
    }

    const QList<Kayit> kayitlar;
    QLineEdit *const ara = new QLineEdit;
    QListWidget *const liste = new QListWidget;
    Yazi *const bos = new Yazi("Aramanızla eşleşen ekran ya da komut yok.", yaziTipi(13), R::ikincil);
};
} // namespace

void komutPaletiAc(MasaustuKabuk *kabuk)
{
    auto *palet = new Palet(kayitlar(kabuk));
    auto *katman = new Katman(kabuk, palet, {.enCokGenislik = 560, .yaricap = 12, .yer = Katman::Yer::ustte});
    palet->kapat = [katman] { katman->kapat(); };
    QObject::connect(katman, &Katman::escBasildi, katman, &Katman::kapat);
    QObject::connect(katman, &Katman::disariTiklandi, katman, &Katman::kapat);
    palet->setFocus();
}
