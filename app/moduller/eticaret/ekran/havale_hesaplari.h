// The bank accounts to which the shop's customers transfer, one row each. There is always at least one row.
#pragma once

#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/dugme.h"

#include <QJsonArray>

class HavaleHesaplari : public QWidget {
public:
    HavaleHesaplari();
    void ver(const QJsonValue &hesaplar);
    QJsonArray deger() const;

private:
    class Hesap;
    void ekle();
    void kaldir(Hesap *hesap);
    void duzenle();

    static constexpr int enCok = 6;
    QList<Hesap *> hesaplar;
    QBoxLayout *const yer = sutun({}, 12);
    AracDugmesi *const eklemeDugmesi = new AracDugmesi("Banka hesabı ekle", "arti");
};
