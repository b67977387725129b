// Numbers of documents and cards. They come from blocks that the server has handed to this device, so they are given
// without a network too; when no block is left, a draft number marks the record until the server gives it a real one.
#pragma once

#include "../api/api_istemci.h"
#include "../veritabani/yerel_veritabani.h"

#include <QDeadlineTimer>

class NumaraServisi : public QObject {
public:
    // `sirketIdOku` fails when no company is selected; `cihazIdOku` gives "0000" for a session without a device id.
    NumaraServisi(YerelVeritabani &veritabani, ApiIstemci &api, std::function<QString()> sirketIdOku,
                  std::function<QString()> cihazIdOku);

    // Sees to it that so many numbers are on the device, as far as the server answers in time. Call it before a write:
    // inside one no request is sent, it returns at once, and `sonraki` takes what is there.
    Gorev<> hazirla(QString belgeTur, int adet = 1);
    std::chrono::milliseconds sabir{10'000}; // what a save waits at most for all its numbers, from the first request on

    // The next number. Inside a write it is given back when the write fails.
    Gorev<QString> sonraki(QString belgeTur);

    // The next number that no card of the table has as its code: imported cards may hold many of the series already.
    // Drawn outside a write, where the server can give more.
    Gorev<QString> bosKod(QString belgeTur, QString tablo);
    // Whether another live card than `kendisi` has the code.
    QFuture<bool> kodKullaniliyor(const QString &sirketId, const QString &tablo, const QString &kod,
                                  const QString &kendisi = {});

    Gorev<> blokIste(QString belgeTur); // joins a request that is under way

private:
    QFuture<void> blokIstegi(const QString &belgeTur);
    Gorev<> blokAl(QString sirketId, QString belgeTur);
    Gorev<> arkadaIste(QString belgeTur);

    YerelVeritabani &veritabani;
    ApiIstemci &api;
    const std::function<QString()> sirketIdOku;
    const std::function<QString()> cihazIdOku;
    QHash<QString, QFuture<void>> istekler; // by company and type
    QDeadlineTimer sabirSonu;               // of the requests that are under way
    QHash<QString, int> hazirlananlar;      // numbers that writes have announced, by type; kept in debug builds
};
