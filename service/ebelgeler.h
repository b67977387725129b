// A company's e-documents as the service keeps them: what has gone to the tax authority, what has come in from others,
// and what their states do to the books. Those change by themselves as time passes.
#pragma once

#include "defter.h"

#include <QUrlQuery>

#include <chrono>

namespace servis {

struct EbelgeSeyri {
    std::chrono::milliseconds sure{2000};          // of each state
    QString sonDurum = QStringLiteral("basarili"); // null for one that hangs on its way
};

class Ebelgeler {
public:
    Ebelgeler(Defter &defter, const EbelgeSeyri &seyir) : d(defter), vt(defter.vt), seyir(seyir) {}

    void baslat(); // what the books say was sent before, and some that have come in
    void ilerlet();

    // Both give {tur, belge_no}.
    QJsonObject gonder(const QString &belgeId, const QString &belgeTur, const QJsonObject &istek = {});
    QJsonObject makbuzKes(const QJsonObject &istek); // of a self-employed person, which no document stands behind
    void iptalEt(const QString &id);                 // reversed wherever it was posted

    QString gelsin(QJsonObject ebelge);
    int gelenleriAl(); // from the inbox; how many were new
    void yanitla(const QString &id, bool kabul, const QString &aciklama);
    bool iceAktar(const QString &id, const QString &aktarim = QStringLiteral("elle")); // true when it needed an account

    QJsonObject liste(const QUrlQuery &sorgu); // a page
    QJsonObject bekleyenler();                 // incoming invoices that are not in the books yet
    Satir bul(const QString &id);

private:
    void kaydet(Alanlar alanlar);
    void durumVer(const Satir &ebelge, const QString &durum, const QString &aciklama = {});
    void belgeyiGeriAl(const QString &belgeId);
    void hareketleriSil(const QString &kaynakTur, const QString &kaynakId);

    Defter &d;
    VtDosyasi &vt;
    const EbelgeSeyri &seyir;
};

} // namespace servis
