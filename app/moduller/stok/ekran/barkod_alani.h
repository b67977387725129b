// The barcodes of a card in one line, parted by blanks. Each scan adds one, and so does Enter behind a typed one.
#pragma once

#include "ortak/bilesenler/alanlar.h"

class BarkodAlani : public MetinAlani {
public:
    explicit BarkodAlani(const QString &barkodlar);
    void okut(const QString &barkod);

protected:
    void keyPressEvent(QKeyEvent *e) override;
    bool eventFilter(QObject *o, QEvent *e) override;

private:
    void sonrakineHazirla();
};
