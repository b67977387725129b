// What goes into a statement and what comes out of it.
#pragma once

#include <QList>
#include <QString>
#include <QVariant>

#include <memory>

// One row of a result: values by column name. All rows of a result share their names, and copies share their values.
class Satir {
public:
    using Adlar = std::shared_ptr<const QStringList>;

    Satir() = default;
    Satir(Adlar adlar, QVariantList degerler) : adlar(std::move(adlar)), degerler(std::move(degerler)) {}
    Satir(std::initializer_list<std::pair<QString, QVariant>> alanlar); // for rows that come from elsewhere

    bool bos() const { return degerler.isEmpty(); }
    int sira(QStringView ad) const; // of a column, -1 when the row lacks it
    int sira(QLatin1String ad) const;
    int sira(const char *ad) const { return sira(QLatin1String(ad)); }

    // Columns are named by any text. What the row lacks is null, and a debug build complains of it: ask `var` first
    // where a column may be missing. An empty row has every column.
    template <class Ad> bool var(const Ad &ad) const { return sira(ad) >= 0; }
    template <class Ad> const QVariant &operator[](const Ad &ad) const
    {
        const int yer = sira(ad);
        return yer < 0 ? eksik(ad) : degerler[yer];
    }
    const QVariant &operator[](int sira) const { return degerler[sira]; }
    template <class Ad> QString metin(const Ad &ad) const { return (*this)[ad].toString(); }
    template <class Ad> qint64 sayi(const Ad &ad) const { return (*this)[ad].toLongLong(); }
    template <class Ad> bool bayrak(const Ad &ad) const { return sayi(ad) != 0; }

    const QStringList &sutunlar() const;
    const QVariantList &hepsi() const { return degerler; }

    bool operator==(const Satir &o) const;

private:
    const QVariant &eksik(QAnyStringView ad) const;

    Adlar adlar;
    QVariantList degerler;
};
using Satirlar = QList<Satir>;

// The fields of a record to write, in the caller's order.
class Alanlar : public QList<std::pair<QString, QVariant>> {
public:
    using QList::QList;

    const QVariant *bul(QStringView ad) const;
    QVariant deger(QStringView ad) const;
    void koy(const QString &ad, const QVariant &deger); // replaces a value of the same name in its place
};
