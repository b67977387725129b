/*
 * A price field that knows the stored price it stands on and reports only a real change to it. The
 * stored price arrives later through `kayitliVer`, and `degisen` compares the input with it. Sale
 * prices also carry a button for whether VAT is included.
 */
#include "fiyat_alani.h"

#include "ortak/bicim.h"

namespace {

class KdvDugmesi : public Dugme {
public:
    KdvDugmesi()
    {
        setText("KDV dahil");
        setToolTip("KDV dahil fiyat");
        setCheckable(true);
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFont(yaziTipi(11.5, QFont::DemiBold));
        // The text starts at 21, after the icon that spans 6 to 18; the 30 added to its width
        // leaves 9 at the right.
        setFixedSize(fontMetrics().horizontalAdvance(text()) + 30, 24);
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        const QColor renk = isChecked() ? R::marka : R::ikincil;
        const QColor kenar = odakHalkasi(this) ? R::marka : underMouse() ? R::alanKenarUzeri : R::alanKenar;
        yuvarlak(p, rect(), 5, isChecked() ? R::secim : R::acikPanel, isChecked() ? R::marka : kenar,
                 odakHalkasi(this) ? 2 : 1);
        ikonCiz(p, isChecked() ? "tamam" : "arti", {6, 6}, 12, renk);
        p.setFont(font());
        p.setPen(renk);
        p.drawText(rect().adjusted(21, 0, 0, 0), int(Qt::AlignVCenter) | Qt::TextSingleLine, text());
    }
};

} // namespace

FiyatAlani::FiyatAlani(const QString &etiket, const StokFiyati &yer) : TutarAlani(etiket, {.ondalik = 4}), kayitli(yer)
{
    if (yer.tur != "satis")
        return;
    kdvDahil = new KdvDugmesi;
    kdvDahil->setAccessibleName(etiket + ", KDV dahil");
    kdvDahil->setEnabled(false); // until it is known what it stands on
    girdi()->setTextMargins(kdvDahil->width() + 4, 0, 0, 0);
    girdi()->setLayout(pay(satir({kdvDahil, esnek()}), 6, 0, 0, 0));
    // Bound to `clicked`, which `setChecked` does not emit: filling in the stored flag therefore
    // doesn't count as input by the user.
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
    // What the user has already typed stays; the stored price moves underneath it as the new basis
    // for comparison.
    if (!degismis())
        setDeger(kayitli.fiyat);
    if (kdvDahil) {
        kdvDahil->setChecked(kayitli.kdvDahil.value_or(false));
        kdvDahil->setEnabled(true);
    }
}

// The VAT flag is set in the result only when it was switched. From 100 to 120 with the button
// untouched gives 120 and no flag; 100 with the button switched gives 100 and the new flag. A
// switched button beside an empty price that was empty before gives nothing.
std::optional<StokFiyati> FiyatAlani::degisen() const
{
    StokFiyati yeni = kayitli;
    yeni.fiyat = deger();
    yeni.kdvDahil.reset();
    if (kdvDahil && kdvDahil->isChecked() != kayitli.kdvDahil.value_or(false))
        yeni.kdvDahil = kdvDahil->isChecked();
    if (yeni.fiyat == kayitli.fiyat && (!yeni.fiyat || !yeni.kdvDahil))
        return std::nullopt;
    return yeni;
}
