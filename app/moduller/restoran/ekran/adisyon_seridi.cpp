/*
 * Shows whose ticket is open and offers what can be done with the whole of it, on a strip that
 * refits itself to its width. State comes in through `ver`, which keeps a copy and then runs
 * `goster`; a resize runs `goster` as well, so what is visible follows from the last state and the
 * present width together. Clicks change nothing here: they go out as signals, and the page answers
 * with a new state.
 */
#include "adisyon_seridi.h"

#include "ortak/bilesenler/dokunmatik.h"

// A button that paints itself in one of three shapes. Its size hint depends on text and shape, so
// a setter that changes either must call `updateGeometry` besides `update`.
class AdisyonSeridi::Dugmesi : public Dugme {
public:
    Dugmesi(const QString &ikon, const QString &ad) : ikon(ikon)
    {
        setText(ad);
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::TabFocus);
        setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    }
    void ver(const QString &ad, bool yeniKirmizi)
    {
        if (text() == ad && kirmizi == yeniKirmizi)
            return;
        kirmizi = yeniKirmizi;
        setText(ad);
        setAccessibleName(ad);
        updateGeometry();
        update();
    }
    enum Bicim { yanYana, altAlta, simge };
    void bicimVer(Bicim yeni)
    {
        // The new shape is stored and the old one compared in one step, so a resize that stays on
        // the same side of the limit costs no new layout.
        if (std::exchange(bicim, yeni) == yeni)
            return;
        updateGeometry();
        update();
    }
    QSize sizeHint() const override
    {
        // The text is measured in the font of the present shape. Text 60 px wide gives 112 side by
        // side (it starts at 38, which leaves 14 on the right) and 76 if it is as wide when
        // stacked; the icon alone takes 42.
        const double metin = bicim == simge ? 0 : QFontMetricsF(tip()).horizontalAdvance(text());
        return {qCeil(metin) + (bicim == yanYana ? 52 : bicim == altAlta ? 16 : 42), 44};
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        p.setOpacity(isEnabled() ? 1 : .5);
        const QRectF r = rect();
        const bool uzerinde = isEnabled() && (underMouse() || isDown());
        if (kirmizi)
            yuvarlak(p, r, 8, R::c(0xDC2626).darker(uzerinde ? 110 : 100));
        else
            yuvarlak(p, r, 8, R::saydam(Qt::white, uzerinde ? .28 : .16));
        const double kalinlik = ikon == "nokta" ? 3 : 2;
        if (bicim == yanYana) {
            simgeCiz(p, ikon, {22, r.center().y()}, 17, Qt::white, kalinlik);
            yaz(p, {38, 0}, r.height(), text(), tip(), Qt::white);
        } else {
            simgeCiz(p, ikon, {r.center().x(), bicim == altAlta ? 15 : r.center().y()}, 17, Qt::white, kalinlik);
        }
        if (bicim == altAlta) { // leaves the room to the table's name
            p.setFont(tip());
            p.setPen(Qt::white);
            p.drawText(r.adjusted(0, 25, 0, -3), Qt::AlignCenter, text());
        }
        if (odakHalkasi(this))
            yuvarlak(p, r.adjusted(1, 1, -1, -1), 7, {}, Qt::white, 2);
    }

private:
    QFont tip() const { return yaziTipi(bicim == altAlta ? 10.5 : 13, QFont::DemiBold); }

    const QString ikon;
    bool kirmizi = false;
    Bicim bicim = yanYana;
};

AdisyonSeridi::AdisyonSeridi(bool paket)
    : Serit({})
    , paket(paket)
    , baslik(new Yazi({}, yaziTipi(18, QFont::Bold), Qt::white, true))
    , altBaslik(new Yazi({}, yaziTipi(12.5), R::saydam(Qt::white, .88), true))
    , yazdir(new Dugmesi("yazdir", "Adisyon"))
    , musteri(new Dugmesi("kullanici", "Müşteri"))
    , hesap(new Dugmesi("masraf", "Hesap İstendi"))
    , islemler(new Dugmesi("nokta", "İşlemler"))
{
    auto *geri = new IkonDugmesi("sol", paket ? "Paket siparişlere dön" : "Masalara dön", 44, 24, Qt::white,
                                 R::saydam(Qt::white, .16));
    connect(geri, &QAbstractButton::clicked, this, &AdisyonSeridi::geriIstendi);
    connect(yazdir, &QAbstractButton::clicked, this, &AdisyonSeridi::yazdirIstendi);
    connect(musteri, &QAbstractButton::clicked, this, &AdisyonSeridi::musteriIstendi);
    connect(hesap, &QAbstractButton::clicked, this, &AdisyonSeridi::hesapIstendi);
    connect(islemler, &QAbstractButton::clicked, this, &AdisyonSeridi::islemlerIstendi);
    ipucuVer(islemler, "İşlemler");
    // Nothing is known of a ticket yet; `goster` brings them out once a state with `var` has come.
    for (QWidget *w : {yazdir, musteri, hesap, islemler})
        w->hide();
    setLayout(
        pay(satir({geri, esnek(sutun({esnek(), baslik, altBaslik, esnek()}, 1)), yazdir, musteri, hesap, islemler}, 8),
            8, 0, 16, 0));
    setFixedHeight(64);
}

QWidget *AdisyonSeridi::islemlerDugmesi() const { return islemler; }

void AdisyonSeridi::ver(const Durum &yeni)
{
    d = yeni;
    baslik->setText(d.baslik);
    altBaslik->setText(d.altBaslik);
    // An empty line would still take its height and push the title off the middle.
    altBaslik->setVisible(!d.altBaslik.isEmpty());
    hesap->ver(d.hesapIstendi ? "Hesap istendi ✓" : "Hesap İstendi", d.hesapIstendi);
    musteri->setEnabled(!d.mesgul);
    hesap->setEnabled(!d.mesgul);
    islemler->setEnabled(!d.mesgul);
    goster();
}

void AdisyonSeridi::goster()
{
    // Below 600 px the print button goes and the others shrink, which leaves the width to the
    // title. `musteri` and `hesap` exclude each other through `paket`.
    const bool kompakt = width() < 600;
    layout()->setContentsMargins(8, 0, kompakt ? 10 : 16, 0);
    yazdir->setVisible(d.var && !kompakt);
    musteri->setVisible(d.var && paket && d.siparisYetkisi);
    hesap->setVisible(d.var && !paket && d.siparisYetkisi);
    islemler->setVisible(d.var);
    musteri->bicimVer(kompakt ? Dugmesi::altAlta : Dugmesi::yanYana);
    hesap->bicimVer(kompakt ? Dugmesi::altAlta : Dugmesi::yanYana);
    islemler->bicimVer(kompakt ? Dugmesi::simge : Dugmesi::yanYana);
}
