// The orders on the kitchen's wall, as the service has them. What a cook has pressed here is shown as done at once, and
// stays so until an answer has come that knows of it; when the service doesn't do it, it is as it was.
#pragma once

#include "cekirdek/api/api_istemci.h"
#include "sunucu_saati.h"

#include <QDateTime>
#include <QHash>
#include <QSet>

class MutfakSiparisleri : public QObject {
    Q_OBJECT
public:
    explicit MutfakSiparisleri(ApiIstemci &api) : api(api) {}

    Gorev<> yukle();                                       // asks now, whatever is awaited
    void yokla();                                          // asks unless an answer is awaited
    void istasyonSec(const QString &id);                   // null for all of them
    Gorev<> degistir(QStringList kalemler, QString durum); // throws when it hasn't come about

    bool geldi() const { return yanitVar; }
    const QString &hata() const { return sonHata; } // why the last load failed; null when it hasn't
    const QList<QJsonObject> &istasyonlar() const { return tumIstasyonlar; }
    const QString &istasyon() const { return secilen; }

    // Each has its key as `id` too. Lines that wait for the service carry `mesgul`.
    const QList<QJsonObject> &acik() const { return aciklar; }   // somebody has to cook, or to see that it is cancelled
    const QList<QJsonObject> &hazir() const { return hazirlar; } // the newest first
    QDateTime simdi() const;                                     // the service's time, which goes on without it

    static QStringList kalemler(const QJsonObject &siparis, const QStringList &durumlar); // ids of those in that state
    static QString hazirOlma(const QJsonObject &siparis); // when the last of its dishes got ready
    static QString gecen(const QString &andan, const QDateTime &simdi);

signals:
    void degisti();
    void yeniSiparis();

private:
    struct Degisim {
        QString durum;
        QString an;
        int bilen = 0; // the first load that knows of it; none while it is on its way
    };
    Gorev<QStringList> geriGitmeyenler(QHash<QString, QString> gorulenler, QString durum);
    void al(const QJsonObject &yanit);
    void goster();

    ApiIstemci &api;
    int sonNo = 0;   // of the newest load
    int gelenNo = 0; // of the newest one that counts; older answers don't
    int suren = 0;
    bool yanitVar = false;
    QString sonHata;
    QString secilen;
    QList<QJsonObject> tumIstasyonlar;
    QList<QJsonObject> siparisler; // as they came
    QList<QJsonObject> aciklar;
    QList<QJsonObject> hazirlar;
    QHash<QString, Degisim> degisimler;      // by line
    std::optional<QSet<QString>> bilinenler; // none before the first answer of a station
    SunucuSaati saat;
};
