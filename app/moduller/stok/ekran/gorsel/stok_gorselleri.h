// The pictures of the stock cards, for whatever shows them. Each is read and decoded when it is first asked for, and
// only as many stay in memory as fit.
//
//     connect(&gorseller, &StokGorselleri::degisti, this, [this](const QString &stokId) { update(yeri(stokId)); });
//     ...
//     const QImage gorsel = gorseller.gorsel(stokId);
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/baglanti.h"

#include <QCache>
#include <QImage>

class StokGorselleri : public QObject {
    Q_OBJECT
public:
    explicit StokGorselleri(Baglanti &baglanti, qsizetype enCokBayt = 128 << 20);

    QImage gorsel(const QString &stokId); // null while it is not known, and for a card without one

signals:
    void degisti(const QString &stokId); // it is known now, or must be asked for again

private:
    Gorev<> oku(QString stokId);

    Baglanti &baglanti;
    QCache<QString, QImage> gorseller;
    QSet<QString> okunanlar;
    int surum = 0; // rises with every change of a stored picture
};

StokGorselleri &stokGorselleriSaglayici(Kap &kap);
