// Who may sign in, and what the session info says to each of them.
#pragma once

#include <QJsonObject>
#include <QStringList>

namespace servis {

struct Kullanici {
    const char *id;
    const char *adSoyad;
    const char *eposta;
    const char *tanim; // for people who choose one
    bool ana = false;
    bool saltOkunur = false;
    bool ikiSirket = false; // or the first one alone
    bool secili = true;     // the service names the company to open
    QStringList yetkiler = {};
    QStringList menuler = {}; // groups by their icon; all when empty
};

inline const QString parola = QStringLiteral("deneme"); // of all of them

const QList<Kullanici> &kullanicilar();
const Kullanici *kullanici(QStringView idYaDaEposta);

// `sirketler` holds those that the user may open.
QJsonObject oturumBilgisi(const Kullanici &kullanici, const QJsonArray &sirketler);

} // namespace servis
