/*
 * Draws one coupon as a row and reports clicks on it. ver stores the record and derives texts,
 * badge and buttons from it; clicks emit acilsin or silinsin with the stored record, and the owner
 * of the row decides what follows. The code has a small widget of its own, because it must measure
 * and shorten its text.
 */
#include "kupon_satiri.h"

#include "moduller/eticaret/kupon.h"
#include "ortak/json_listesi.h"

class KuponSatiri::Kod : public QWidget {
public:
    // Maximum makes sizeHint the upper limit of the width, so the box can shrink in a narrow row
    // but never stretches.
    Kod() { setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed); }
    void ver(const QString &yeni)
    {
        metin = yeni;
        // The width depends on the text, so the layout has to ask for sizeHint again.
        updateGeometry();
        update();
    }
    QSize sizeHint() const override
    {
        // A text 150.2 wide gives 151 + 24 = 175; one of 100 would give 124 and gets the 140.
        return {std::max(140, qCeil(QFontMetricsF(tip).horizontalAdvance(metin)) + 24), 32};
    }
    // A long code may be squeezed to 180, while one whose full width is 175 is not squeezed at
    // all.
    QSize minimumSizeHint() const override { return {std::min(180, sizeHint().width()), 32}; }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        yuvarlak(p, rect(), 7, R::acikPanel, R::menuKenar);
        p.setFont(tip);
        p.setPen(R::metin);
        // The 16 leave 8 free on either side. At full width there are 24 to spare, so the text is
        // cut only when the box has been squeezed.
        p.drawText(rect(), Qt::AlignCenter, QFontMetricsF(tip).elidedText(metin, Qt::ElideRight, width() - 16));
    }

private:
    const QFont tip = rakamTipi(13, QFont::Bold);
    QString metin;
};

static std::pair<QString, RozetTuru> durumRozeti(const QJsonObject &k)
{
    switch (kupon::durumu(k, QDate::currentDate())) {
    case kupon::Durum::aktif:
        return {"Aktif", RozetTuru::basari};
    case kupon::Durum::suresiDoldu:
        return {"Süresi doldu", RozetTuru::uyari};
    case kupon::Durum::pasif:
        // Leaves the switch for the return below, which also serves as the answer for a value
        // without a case.
        break;
    }
    return {"Pasif", RozetTuru::notr};
}

KuponSatiri::KuponSatiri(bool mobil)
    : kod(new Kod)
    , deger((new Yazi({}, yaziTipi(14, QFont::DemiBold)))->sarili())
    , ayrinti((new Yazi({}, yaziTipi(12.5), R::ikincil))->sarili())
    , rozet(new Rozet({}, RozetTuru::notr))
    , duzenle(new IkonDugmesi("duzenle", "Düzenle", 32, 17))
    , sil(new IkonDugmesi("sil", "Sil", 32, 17, R::hata, R::saydam(R::hata, .1)))
{
    auto *yazilar = sutun({esnek(), deger, ayrinti, esnek()}, 3);
    if (mobil)
        setLayout(
            pay(sutun({satir({kod, bosluk(10), esnek(), rozet}), satir({esnek(yazilar), bosluk(8), duzenle, sil})}, 8),
                15, 11, 11, 9));
    else
        setLayout(
            pay(satir({kod, bosluk(16), esnek(yazilar), bosluk(14), rozet, bosluk(14), duzenle, sil}), 15, 11, 11, 11));
    // The member is read at the click, so the signal carries the coupon shown at that moment.
    connect(duzenle, &QAbstractButton::clicked, this, [this] { emit acilsin(kupon); });
    connect(sil, &QAbstractButton::clicked, this, [this] { emit silinsin(kupon); });
}

void KuponSatiri::ver(const QJsonObject &yeni, bool degisir)
{
    // The right is compared as well: when only that changes, the buttons and the cursor still have
    // to follow.
    if (kupon == yeni && degisebilir == degisir)
        return;
    kupon = yeni;
    degisebilir = degisir;
    kod->ver(alanMetni(yeni, "kod"));
    // Before :: the name means the namespace kupon, not the member of the same name.
    deger->setText(kupon::degeri(yeni));
    deger->setVisible(!deger->text().isEmpty());
    ayrinti->setText(kupon::ayrintilari(yeni));
    const auto [metin, tur] = durumRozeti(yeni);
    rozet->ver(metin, tur);
    duzenle->setVisible(degisir);
    sil->setVisible(degisir);
    degisir ? setCursor(Qt::PointingHandCursor) : unsetCursor();
}

void KuponSatiri::mouseReleaseEvent(QMouseEvent *e) // also of its labels, which leave it to their row
{
    // A release outside the row does not open it, so a press can be taken back by dragging away.
    // The buttons accept their own clicks, which therefore do not arrive here.
    if (degisebilir && e->button() == Qt::LeftButton && rect().contains(e->position().toPoint()))
        emit acilsin(kupon);
}

void KuponSatiri::paintEvent(QPaintEvent *)
{
    // The row at the top has y 0 and goes without a line.
    if (y())
        QPainter(this).fillRect(0, 0, width(), 1, R::inceAyirac);
}
