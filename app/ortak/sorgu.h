// Reads of the local database with SQL text, and the integer sums that they bring.
#pragma once

#include "../cekirdek/veritabani/izlenen.h"
#include "temel/ondalik.h"

class Sorgu : public QObject {
public:
    explicit Sorgu(Baglanti &baglanti) : baglanti(baglanti) {}

    QFuture<Satirlar> oku(const QByteArray &sql, const QVariantList &degerler = {})
    {
        return baglanti.oku(sql, degerler);
    }
    QFuture<std::optional<Satir>> tek(const QByteArray &sql, const QVariantList &degerler = {});

    // Follows the named tables. `degerler` is asked for the arguments before every run.
    std::unique_ptr<IzlenenSorgu> izle(const QByteArray &sql, const QSet<QString> &tablolar,
                                       const std::function<QVariantList()> &degerler = {});

    // SQL sums amounts in hundredths and quantities in ten-thousandths. These are whole numbers, but not of the type
    // INTEGER: its sum fails when it becomes too large, so that a single absurd amount would hide every card.
    static QByteArray kurus(const QByteArray &sutun) { return "ROUND(" + sutun + " * 100)"; }
    static QByteArray onbinde(const QByteArray &sutun) { return "ROUND(" + sutun + " * 10000)"; }
    // The sum of such numbers, as a whole number also where it is read as text.
    static QByteArray toplam(const QByteArray &deger) { return "CAST(SUM(" + deger + ") AS INTEGER)"; }
    // The first rows where an index holds only the beginning of their order. For a plain number newer versions of SQLite
    // rather read and sort the whole table.
    static QByteArray ilk(int kac) { return " LIMIT 0 + " + QByteArray::number(kac); }
    // For "IN (SELECT value FROM json_each(?))".
    static QString idListesi(const QStringList &idler);
    static Ondalik tl(const QVariant &hucre) { return Ondalik::basamakli(tamSayi(hucre), 2); }
    static Ondalik adet(const QVariant &hucre) { return Ondalik::basamakli(tamSayi(hucre), 4); }

private:
    static qint64 tamSayi(const QVariant &hucre);

    Baglanti &baglanti;
};
