#include "barkod_alani.h"

#include "moduller/stok/stoklar.h"

BarkodAlani::BarkodAlani(const QString &barkodlar)
    : MetinAlani("Barkodlar",
                 {.deger = barkodlar, .ipucu = "Birden çok barkodu boşlukla ayırın; her barkod tekil olmalı"})
{
    girdi()->installEventFilter(this);
}

void BarkodAlani::sonrakineHazirla()
{
    const QStringList hepsi = barkodlariAyir(deger());
    girdi()->setText(hepsi.isEmpty() ? "" : hepsi.join(' ') + ' ');
}

void BarkodAlani::keyPressEvent(QKeyEvent *e)
{
    const QString once = deger();
    if (e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter)
        sonrakineHazirla();
    e->setAccepted(deger() != once); // without a new code Enter goes on to the next field
}

void BarkodAlani::okut(const QString &barkod)
{
    girdi()->setText(deger() + ' ' + barkod);
    sonrakineHazirla();
    kullaniciGirdi();
}

// Entered by Tab the line is selected, and the next scan would replace it; entered by a click, the scan would end up
// within another code.
bool BarkodAlani::eventFilter(QObject *, QEvent *e)
{
    if (e->type() == QEvent::FocusIn) {
        const auto neden = static_cast<QFocusEvent *>(e)->reason();
        if (neden != Qt::PopupFocusReason && neden != Qt::ActiveWindowFocusReason)
            QTimer::singleShot(0, this, [this, once = deger()] {
                if (deger() == once) // nothing has been typed yet
                    sonrakineHazirla();
            });
    }
    return false;
}
