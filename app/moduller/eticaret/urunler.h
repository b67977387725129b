// The products of the web shop as its lists show them. A product is a stock card, or all cards of a variant model.
#pragma once

#include <QJsonObject>
#include <QStringList>

struct MagazaUrunu {
    QString ref; // what the service knows it by
    QStringList stokIdler;
    QString ad;
    QString altMetin;    // code, brand, price, number of options
    QString aranan;      // what a search looks in, as `aramaBicimi` compares it
    QJsonValue onizleme; // small cover picture in base64, left as it came until it is shown
    int indirim = 0;     // percent
    int gorselSayisi = 0;
    bool aciklamali = false;
    bool stokta = false;
    bool fiyatli = false; // told only of those that the shop doesn't show
};
struct MagazaUrunleri {
    QList<MagazaUrunu> urunler;
    QStringList markalar; // in use
};
// From the service's answer, which can hold thousands of pictures: not for the window's thread.
MagazaUrunleri magazaUrunleri(const QByteArray &yanit);

QString urunFiyatMetni(const QJsonObject &urun); // 132,00 TL, or from the cheapest to the dearest option
int secenekSayisi(const QJsonObject &urun);      // 1 for a product without options
