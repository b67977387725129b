// Cheques and notes, received from customers or given to suppliers: their kinds, the states that they go through, and
// where their money is in each of these.
#pragma once

#include <QList>
#include <QString>

// In the order in which people choose from them.
extern const QList<std::pair<QString, QString>> cekTurAdlari;   // "Müşteri Çeki"
extern const QList<std::pair<QString, QString>> cekIslemAdlari; // what entering one is called: "Çek Tahsilat"
extern const QList<std::pair<QString, QString>> cekDurumAdlari;

bool cekMusteri(const QString &tur); // received, not given
bool cekMi(const QString &tur);      // a cheque, not a note
QString cekIlkDurum(const QString &tur);
QStringList cekHedefDurumlar(const QString &tur, const QString &durum); // the states that it can go to from there

// What a paper in a state has posted: +1 credits an account or brings money in, -1 debits it or takes money out. What
// entering it has posted on its own account stands besides, as long as the paper does.
struct CekEtkisi {
    int cari = 0;      // of the paper
    int hedefCari = 0; // that it was endorsed to
    int kasa = 0;
    int banka = 0;

    bool operator==(const CekEtkisi &) const = default;
};
enum class CekYeri { kasa, banka }; // where the money was collected
CekEtkisi cekEtki(const QString &tur, const QString &durum, CekYeri yer);
