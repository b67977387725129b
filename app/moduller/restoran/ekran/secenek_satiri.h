// One of several to choose from, as large as a finger: who or what it is, and what else there is to know.
#pragma once

#include "ortak/bilesenler/temel.h"

struct SecenekBicimi {
    QString ikon;
    QString ad;
    QString aciklama = {}; // up to two lines
    QColor renk = R::marka;
    bool onerilen = false; // stands out in its colour, with "Seç" at the right
};
class SecenekSatiri : public Dugme {
public:
    explicit SecenekSatiri(const SecenekBicimi &bicim);
    QSize sizeHint() const override { return {240, heightForWidth(240)}; }
    int heightForWidth(int w) const override;

protected:
    void paintEvent(QPaintEvent *) override;

private:
    double metinEni(int w) const;
    QStringList aciklamaSatirlari(int w) const;

    const SecenekBicimi b;
};
