// Records that the service keeps in tables of its own, beside the books that are synced.
#pragma once

#include "servis.h"

namespace servis {

QString ekle(VtDosyasi &vt, const char *tablo, Alanlar alanlar); // its id, a new one unless it has one
void guncelle(VtDosyasi &vt, const char *tablo, const QString &id, const Alanlar &alanlar);
Satir bul(VtDosyasi &vt, const char *tablo, const QString &id); // refuses when there is none
void kaydet(VtDosyasi &vt, const char *tablo, const QString &id, const Alanlar &alanlar); // a new one without an id
void sil(VtDosyasi &vt, const char *tablo, const QString &id); // refuses when there is none
QJsonObject nesne(const Satir &satir);                         // with flags as true and false
// Long lists are put together by the database itself, so that many devices can ask for them every few seconds. The
// columns are named as in a SELECT, parted by a comma and a blank; expressions have none after their commas. A
// column that is a flag becomes true or false.
QByteArray nesneSql(const QByteArray &sutunlar, const QByteArray &ek = {}); // one object; `ek` adds keys and values
QByteArray listeMetni(VtDosyasi &vt, const QByteArray &sql, const QVariantList &degerler = {}); // a column of them
inline QJsonArray dizi(VtDosyasi &vt, const QByteArray &sutunlar, const QByteArray &kaynak,
                       const QVariantList &degerler = {})
{
    return QJsonDocument::fromJson(listeMetni(vt, "SELECT " + nesneSql(sutunlar) + " FROM " + kaynak, degerler))
        .array();
}
QString idler(const QJsonValue &liste); // for json_each; a list of ids or of objects that have one
QString metin(const Cagri &c, const char *alan, qsizetype enCok);
QString gerekli(const Cagri &c, const char *alan, qsizetype enCok, const QString &ad); // refuses an empty one

} // namespace servis
