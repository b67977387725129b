/*
 * Builds one chip per choice in a button group and keeps the chosen value in `secilen`, which
 * changes before `degisti` goes out, so that a listener reads the new one.
 */
#include "cip_secimi.h"

CipSecimi::CipSecimi(const Secenekler<QString> &secenekler, const QString &deger) : secilen(deger)
{
    auto *grup = new QButtonGroup(this);
    auto *yer = new Akis({}, 8, 8);
    for (const auto &[secenek, etiket] : secenekler) {
        auto *cip = new Cip(etiket, {.secili = secenek == deger, .boy = 34});
        cipler[secenek] = cip;
        grup->addButton(cip);
        yer->ekle(cip);
        connect(cip, &QAbstractButton::toggled, this, [this, secenek = secenek](bool secildi) {
            // The chip that is switched off reports too; only the one switched on counts.
            if (!secildi || secilen == secenek)
                return;
            secilen = secenek;
            emit degisti();
        });
    }
    setLayout(yer);
}

void CipSecimi::etiketVer(const QString &deger, const QString &etiket)
{
    Cip *cip = cipler[deger];
    if (cip->text() == etiket)
        return;
    // The accessible name and the size follow the text.
    cip->setText(etiket);
    cip->setAccessibleName(etiket);
    cip->updateGeometry();
}
