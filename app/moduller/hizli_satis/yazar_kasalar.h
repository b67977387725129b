// Which fiscal cash registers can be used now. The service is asked before the cashier needs the answer.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QJsonObject>

class YazarKasalar : public QObject {
    Q_OBJECT
public:
    explicit YazarKasalar(Kap &kap) : kap(kap) {}

    void sor();
    // For the answer to what was asked last. Nobody waits again after a question that got none: the cashier knows, and
    // cuts the receipt by hand.
    Gorev<> bekle();
    bool soruluyor() const { return suruyor && ulasildi && !yok; }
    bool ulasilamiyor() const { return !ulasildi; }
    const QList<QJsonObject> &hepsi() const { return cihazlar; }

    inline static std::chrono::milliseconds sabir{6000};

signals:
    void degisti();

private:
    Gorev<> oku(int no);
    void bitir(int no, std::optional<QList<QJsonObject>> yanit);

    Kap &kap;
    QList<QJsonObject> cihazlar;
    bool ulasildi = true;
    bool yok = false; // the service said so last
    bool suruyor = false;
    int sonNo = 0;
};
