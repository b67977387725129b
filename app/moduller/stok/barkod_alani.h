// The barcodes of a card in one line, parted by blanks. A scanner types a code and ends with Enter: each scan adds one,
// wherever the user has clicked before.
#pragma once

#include "ortak/bilesenler/alanlar.h"

class BarkodAlani : public MetinAlani {
public:
    explicit BarkodAlani(const QString &barkodlar);

protected:
    bool eventFilter(QObject *o, QEvent *e) override;

private:
    void sonrakineHazirla();
};
