// How each kind of document is printed: its paper, which blocks stand on it, and the columns of its lines. A company
// sets that once; a kind that it never touched has its defaults.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QJsonObject>

class YazdirmaSablonu {
public:
    // A document type, or one of tahsilat_makbuzu, tediye_makbuzu, cari_ekstre and etiket. Stored settings lie over the
    // defaults; what can't be used, such as a text for a margin, leaves the default standing.
    explicit YazdirmaSablonu(const QString &belgeTur, const QString &kagit = {}, const QJsonObject &ayar = {},
                             const QString &id = {});
    static YazdirmaSablonu satirdan(const Satir &satir); // of yazdirma_sablonlari

    static QJsonObject varsayilanAyar(const QString &belgeTur);
    static QString varsayilanKagit(const QString &belgeTur);

    bool termal() const { return kagit == QLatin1String("80mm") || kagit == QLatin1String("58mm"); }
    QString baslik() const { return ayar["baslik"].toString().trimmed(); } // empty: that of the type
    bool ac(const QString &blok) const { return ayar[blok] != QJsonValue(false); }
    bool ac(QLatin1String blok) const { return ayar[blok] != QJsonValue(false); }
    bool ac(const char *blok) const { return ac(QLatin1String(blok)); }
    double kenar() const { return ayar["kenar_mm"].toDouble(); }
    double yaziBoyu() const { return ayar["yazi_boyu"].toDouble(); } // in points
    QStringList sutunlar() const;

    QString belgeTur;
    QString kagit;
    QJsonObject ayar;
    QString id; // null while the company has set nothing
};

// The columns that a table of lines may have, in their order, with their headers.
extern const QList<std::pair<QString, QString>> sutunBasliklari;

QList<std::pair<QString, QString>> kagitSecenekleri(const QString &belgeTur); // code and name

// All kinds that can be printed, in the order in which people look for them, with their names.
QList<std::pair<QString, QString>> sablonTurleri();
inline const QString genelSablon = QStringLiteral("_genel"); // holds what every page shares, see FirmaBilgisi

Gorev<YazdirmaSablonu> sablonGetir(Kap &kap, QString belgeTur);
Gorev<> sablonKaydet(Kap &kap, YazdirmaSablonu sablon); // in the place of the one that counts
Deger<Satirlar> &yazdirmaSablonlariSaglayici(Kap &kap); // of one type the one that counts comes first
