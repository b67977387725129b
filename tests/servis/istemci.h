// A plain client for the trial service's tests: it sees what any peer would see.
#pragma once

#include "deneme.h"
#include "deneme_servisi.h"

#include <QJsonArray>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QTemporaryDir>

struct Istemci {
    explicit Istemci(DenemeServisi &servis, const QString &kullanici = DenemeServisi::ana) : servis(servis)
    {
        const QJsonObject oturum = iste("giris", {{"eposta", kullanici}, {"sifre", DenemeServisi::parola}});
        token = oturum["token"].toString();
        sirket = servis.sirketId();
    }

    // POST with a body, GET without one. `durum` holds the status, 0 when no answer came.
    QJsonObject iste(const QString &yol, const QJsonObject &veri = {})
    {
        return iste(veri.isEmpty() ? "GET" : "POST", yol, veri);
    }
    QJsonObject iste(const char *yontem, const QString &yol, const QJsonObject &veri)
    {
        QNetworkRequest istek(QUrl(servis.adres() + u'/' + yol));
        istek.setRawHeader("Authorization", "Bearer " + token.toUtf8());
        istek.setRawHeader("X-Sirket-Id", sirket.toUtf8());
        istek.setHeader(QNetworkRequest::ContentTypeHeader, "application/json");
        for (auto baslik = basliklar.begin(); baslik != basliklar.end(); ++baslik)
            istek.setRawHeader(baslik.key(), baslik.value());
        const std::unique_ptr<QNetworkReply> yanit(ag.sendCustomRequest(
            istek, yontem, qstrcmp(yontem, "GET") == 0 ? QByteArray() : QJsonDocument(veri).toJson()));
        EXPECT_TRUE(olunca([&] { return yanit->isFinished(); }));
        durum = yanit->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
        return QJsonDocument::fromJson(yanit->readAll()).object();
    }

    // One package of one change; gives its result.
    QJsonObject gonder(const QString &paket, const QJsonObject &islem)
    {
        return iste("senkron/gonder",
                    {{"paketler",
                      QJsonArray{QJsonObject{{"id", paket}, {"islemler", QJsonArray{islem}}}}}})["sonuclar"][0]
            .toObject();
    }

    static QString hataKodu(const QJsonObject &sonuc) { return sonuc["hata"]["kod"].toString(); }

    DenemeServisi &servis;
    QNetworkAccessManager ag;
    QString token;
    QString sirket;
    QHash<QByteArray, QByteArray> basliklar; // more of them, for every request
    int durum = 0;
};
