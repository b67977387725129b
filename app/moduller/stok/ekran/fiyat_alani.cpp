/*
 * Holds one price of a stock card beside its stored state and works out what the user changed. The
 * constructor keeps the kind, number and currency that name the price; kayitliVer later looks up
 * the matching row and fills in amount and VAT flag; degisen compares the field with that stored
 * copy. Only a "satis" price gets the VAT switch, so kdvDahil stays null for the others and is
 * tested before use.
 */
#include "fiyat_alani.h"

#include "temel/bicim.h"

namespace {

class KdvDugmesi : public Dugme { // small enough to stand inside the field
public:
    KdvDugmesi()
    {
        setText("KDV dahil");
        setToolTip("KDV dahil fiyat");
        setCheckable(true);
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFont(yaziTipi(12, QFont::Medium));
        setFixedSize(fontMetrics().horizontalAdvance(text()) + 30, 26);
    }

protected:
    void keyPressEvent(QKeyEvent *e) override
    {
        // Focus given with the tab reason makes a line edit select its text, so the typed
        // character replaces the old price.
        if (harfYazar(e))
            parentWidget()->setFocus(Qt::TabFocusReason); // a new price, in place of the one that stands there
        Dugme::keyPressEvent(e);
    }
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        if (odakHalkasi(this))
            yuvarlak(p, rect(), 5, {}, R::saydam(R::marka, .4), 2);
        onayCiz(p, QRectF(4, 5, 16, 16), isChecked() ? Qt::Checked : Qt::Unchecked, underMouse());
        p.setFont(font());
        p.setPen(isChecked() ? R::metin : R::ikincil);
        p.drawText(rect().adjusted(26, 0, 0, 0), int(Qt::AlignVCenter) | Qt::TextSingleLine, text());
    }
};

} // namespace

FiyatAlani::FiyatAlani(const QString &etiket, const StokFiyati &yer)
    : TutarAlani(etiket, {.ondalik = 4, .fiyat = true})
    , kayitli(yer)
{
    if (yer.tur != "satis")
        return;
    kdvDahil = new KdvDugmesi;
    kdvDahil->setAccessibleName(etiket + ", KDV dahil");
    kdvDahil->setEnabled(false); // until it is known what it stands on
    // The margin keeps the amount clear of the switch. The layout makes the switch a child of the
    // line edit, which its key handling relies on.
    girdi()->setTextMargins(kdvDahil->width() + 4, 0, 0, 0);
    girdi()->setLayout(pay(satir({kdvDahil, esnek()}), 6, 0, 0, 0));
    connect(kdvDahil, &QAbstractButton::clicked, this, &FiyatAlani::kullaniciGirdi);
}

void FiyatAlani::kayitliVer(const Satirlar &fiyatlar)
{
    for (const Satir &f : fiyatlar) {
        if (f.metin("tur") != kayitli.tur || f.sayi("fiyat_no") != kayitli.fiyatNo ||
            f.metin("doviz_kod") != kayitli.dovizKod)
            continue;
        kayitli.fiyat = ond(f["fiyat"]);
        kayitli.kdvDahil = f.bayrak("kdv_dahil");
        break; // of two the first one counts, as in the lists
    }
    // The stored copy is renewed even when the entry stays, so degisen compares with the latest
    // prices.
    if (!degismis())
        setDeger(kayitli.fiyat);
    if (kdvDahil) {
        kdvDahil->setChecked(kayitli.kdvDahil.value_or(false));
        kdvDahil->setEnabled(true);
        setTabOrder(kdvDahil, girdi()); // behind a price comes the next one
    }
}

std::optional<StokFiyati> FiyatAlani::degisen() const
{
    const bool fiyatDegisti = deger() != kayitli.fiyat;
    // Without an amount the switch counts for nothing.
    const bool kdvDegisti = kdvDahil && deger() && kdvDahil->isChecked() != kayitli.kdvDahil.value_or(false);
    if (!fiyatDegisti && !kdvDegisti)
        return std::nullopt;
    StokFiyati yeni = kayitli;
    // Only what changed is filled in: flipping the switch on a stored 100 gives the flag without a
    // price, while typing 120 gives the price without a flag.
    yeni.fiyat = fiyatDegisti ? deger() : std::nullopt;
    yeni.kdvDahil = kdvDegisti ? std::optional(kdvDahil->isChecked()) : std::nullopt;
    return yeni;
}
