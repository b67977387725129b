/*
 * Shows records of differing heights within an outer scroll area, with widgets only around the
 * visible part. ver() takes the records; yerlestir() then runs after each change of records, size
 * or scroll position, picks the rows, fills and measures them, and corrects the scroll value.
 * Before showEvent() has found the scroll area it does nothing. Heights and widgets go by record
 * id, so they outlast a new order of the records.
 */
#include "kayan_satirlar.h"

#include "ortak/json_listesi.h"

KayanSatirlar::KayanSatirlar(std::function<QWidget *()> yap, std::function<void(QWidget *, const QJsonObject &)> goster)
    : yap(std::move(yap))
    , goster(std::move(goster))
{
}

void KayanSatirlar::ver(const QList<QJsonObject> &yeni)
{
    // Must come before `idler` is replaced, as the place is looked up there.
    const qsizetype eskiYeri = odaktaki();
    kayitlar = yeni;
    idler = kimlikler(yeni);
    yerlestir();
    if (const qsizetype yeri = odaktaki(); kaydirma && yeri >= 0 && yeri != eskiYeri) // it has just been moved
        kaydirma->ensureWidgetVisible(gorunenler[idler[yeri]], 0, boy(yeri));
}

void KayanSatirlar::basaDon()
{
    // Otherwise the next change of the range would jump back to the end.
    sonda = false;
    if (kaydirma)
        kaydirma->verticalScrollBar()->setValue(0);
}

void KayanSatirlar::showEvent(QShowEvent *)
{
    if (!kaydirma) {
        for (QWidget *w = parentWidget(); w && !kaydirma; w = w->parentWidget())
            kaydirma = qobject_cast<QScrollArea *>(w);
        if (kaydirma) {
            QScrollBar *cubuk = kaydirma->verticalScrollBar();
            connect(cubuk, &QScrollBar::valueChanged, this, &KayanSatirlar::yerlestir);
            // Rows that turn out higher lengthen the range; someone at the end is taken along to
            // the new end.
            connect(cubuk, &QScrollBar::rangeChanged, this, [this, cubuk] {
                if (sonda)
                    cubuk->setValue(cubuk->maximum());
                yerlestir();
            });
        }
    }
    yerlestir();
}

// Heights not yet known count as guessed: 60, unknown and 100 put the fourth row at 60 + 80 + 100
// = 240.
int KayanSatirlar::basi(qsizetype sira) const
{
    int y = 0;
    for (qsizetype i = 0; i < sira; ++i)
        y += boy(i);
    return y;
}

qsizetype KayanSatirlar::odaktaki() const
{
    const QWidget *odak = QApplication::focusWidget();
    for (auto s = gorunenler.cbegin(); s != gorunenler.cend(); ++s)
        if (s.value() == odak || s.value()->isAncestorOf(odak))
            return idler.indexOf(s.key());
    return -1;
}

QWidget *KayanSatirlar::satir(qsizetype sira)
{
    // A reference into `gorunenler`: nothing may be added to that hash until the row is done.
    QWidget *&w = gorunenler[idler[sira]];
    if (!w && !yedekler.isEmpty())
        w = yedekler.takeLast();
    if (!w) {
        w = yap();
        w->setParent(this);
    }
    goster(w, kayitlar[sira]);
    // Measured at each placing, so a new width or changed texts correct the stored height.
    boylar[idler[sira]] = w->hasHeightForWidth() ? w->heightForWidth(width()) : w->sizeHint().height();
    return w;
}

void KayanSatirlar::yerlestir()
{
    // Setting the height and the scroll value below calls back into this method, which must not
    // start over halfway.
    if (!kaydirma || yerlesiyor)
        return;
    yerlesiyor = true;
    QScrollBar *cubuk = kaydirma->verticalScrollBar();
    // Top of the view in the list's own coordinates: scrolled by 500 with 100 px of other things
    // above the list, it is 400.
    const int ust = mapFrom(kaydirma->viewport(), QPoint()).y();
    const int alt = ust + kaydirma->viewport()->height();
    // A value of 0 is not the end, even where nothing can be scrolled.
    sonda = cubuk->value() > 0 && cubuk->value() == cubuk->maximum();

    qsizetype ilk = 0;
    int y = 0;
    for (; ilk < idler.size() && y + boy(ilk) <= ust; ++ilk)
        y += boy(ilk);
    for (int i = 0; i < 2 && ilk > 0; ++i) // for the keyboard, which goes there next
        y -= boy(--ilk);

    // Rows that are needed no longer serve the others. The one that has the keyboard stays with its record.
    const qsizetype odakta = odaktaki();
    QHash<QString, QWidget *> eskiler = std::exchange(gorunenler, {});
    qsizetype son = ilk;
    for (int asagi = y; son < idler.size() && asagi < alt + 2 * tahmin; asagi += boy(son++))
        if (QWidget *w = eskiler.take(idler[son]))
            gorunenler[idler[son]] = w;
    if (odakta >= 0 && eskiler.contains(idler[odakta]))
        gorunenler[idler[odakta]] = eskiler.take(idler[odakta]);
    yedekler += eskiler.values();

    int kayma = 0; // of what is in view, by rows above it that are of another height than was guessed
    QList<QWidget *> satirlar;
    for (qsizetype i = ilk; i < idler.size() && y < alt + kayma + 2 * tahmin; ++i) {
        const int eskiBoy = boy(i);
        QWidget *w = satir(i);
        // A row above the view guessed at 80 and measured at 120 pushes what is read down by 40;
        // the scroll value follows by as much at the end.
        if (y < ust + kayma)
            kayma += boy(i) - eskiBoy;
        w->setGeometry(0, y, width(), boy(i));
        w->show();
        y += boy(i);
        satirlar << w;
    }
    // The row with the keyboard keeps its true place even far out of view.
    if (odakta >= 0 && !satirlar.contains(gorunenler[idler[odakta]])) {
        QWidget *w = satir(odakta);
        w->setGeometry(0, basi(odakta), width(), boy(odakta));
    }
    // Only what satir() has not used again is left here.
    for (QWidget *w : std::as_const(yedekler))
        w->hide();
    sekmeSirasi(satirlar);
    setFixedHeight(basi(idler.size()));
    // At the end the handler of the range sets the value instead.
    if (kayma && !sonda)
        cubuk->setValue(cubuk->value() + kayma);
    yerlesiyor = false;
}

void KayanSatirlar::sekmeSirasi(const QList<QWidget *> &satirlar)
{
    // Skips the work while scrolling within the same rows.
    if (std::exchange(sonSira, satirlar) == satirlar)
        return;
    QWidget *onceki = nullptr;
    for (QWidget *s : satirlar) {
        QList<QAbstractButton *> dugmeler = s->findChildren<QAbstractButton *>();
        // findChildren() leaves out the row itself, which comes first if it is a button.
        if (auto *satir = qobject_cast<QAbstractButton *>(s))
            dugmeler.prepend(satir);
        for (QAbstractButton *d : std::as_const(dugmeler)) {
            if (onceki)
                setTabOrder(onceki, d);
            onceki = d;
        }
    }
}
