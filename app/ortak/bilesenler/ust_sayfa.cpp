/*
 * Lays a page over others by joining their layout and hiding those that were visible. kapat()
 * shows these again, gives the focus back and finishes `soz`, which was started with the page.
 * From any widget inside, iceren() finds the page by going up through the parents.
 */
#include "ust_sayfa.h"

#include "duzen.h"

UstSayfa::UstSayfa(const QWidget *kimden, Ekran *sayfa)
    : KatmanYeri(sayfa)
    , sayfa(sayfa)
    , oncekiOdak(KatmanYeri::bul(kimden)->focusWidget())
{
    soz.start();
    setAutoFillBackground(true);
    kabukTuruVer(this, sayfa->kabuk);
    QWidget *yer = KatmanYeri::bul(kimden);
    auto *duzen = static_cast<QBoxLayout *>(yer->layout());
    // Only what is visible now is noted, so a page that was already covered by another stays
    // hidden when this one closes.
    for (int i = 0; i < duzen->count(); ++i)
        if (QWidget *w = duzen->itemAt(i)->widget(); w && !w->isHidden())
            altta << w;
    duzen->addWidget(this, 1);
    for (QWidget *w : altta)
        w->hide();
    lower(); // a dialog that is open stays over it
    show();
    sayfa->setFocus();
}

void UstSayfa::kapat()
{
    // The object outlives hide() until its deletion is due; a second call in between must not
    // finish `soz` again.
    if (isHidden())
        return;
    hide();
    for (QWidget *w : altta)
        w->show();
    // This comes after show(), as isVisible() is false for what lies in a hidden page.
    if (oncekiOdak && oncekiOdak->isVisible())
        oncekiOdak->setFocus(Qt::ActiveWindowFocusReason);
    else if (!altta.isEmpty())
        altta.first()->setFocus(Qt::ActiveWindowFocusReason);
    deleteLater();
    soz.finish();
}

UstSayfa *UstSayfa::iceren(const QWidget *w)
{
    while (w && !dynamic_cast<const UstSayfa *>(w))
        w = w->parentWidget();
    return const_cast<UstSayfa *>(static_cast<const UstSayfa *>(w));
}

bool UstSayfa::kaydedilmemisVar(const QWidget *pencere)
{
    return std::ranges::any_of(pencere->findChildren<QWidget *>(), [](const QWidget *w) {
        const auto *s = dynamic_cast<const UstSayfa *>(w);
        return s && s->sayfa->kaydedilmemis();
    });
}

QFuture<void> ustSayfaAc(const QWidget *kimden, Ekran *sayfa) { return (new UstSayfa(kimden, sayfa))->kapanis(); }

void ustSayfaKapat(const QWidget *sayfadan)
{
    if (UstSayfa *s = UstSayfa::iceren(sayfadan))
        s->kapat();
}
