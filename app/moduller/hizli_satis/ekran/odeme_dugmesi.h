// The large tiles that end a sale.
#pragma once

#include "ortak/bilesenler/temel.h"
#include "ortak/bilesenler/urun_izgarasi.h"

struct OdemeDugmesiBicimi {
    QString baslik;
    QString altBaslik = {};
    QString ikon = {};
    Gecis renk;
    QColor yazi = Qt::white;
    bool kompakt = false; // one line, without the icon
};
class OdemeDugmesi : public Dugme {
public:
    explicit OdemeDugmesi(const OdemeDugmesiBicimi &bicim);
    void ver(const OdemeDugmesiBicimi &yeni);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    OdemeDugmesiBicimi b;
};
