/*
 * Builds SQL for single rows of tables that the caller names, and turns rows into JSON. Column
 * names are pasted into the statements, so they must come from code, while values travel as bound
 * parameters. bul is the common gate: it throws a 404 for a missing record, and kaydet and sil
 * pass through it before they touch a known id. For long lists nesneSql writes a json_object
 * expression and listeMetni joins the finished texts.
 */
#include "kayitlar.h"

#include "cekirdek/senkron/yerel_yazici.h"

#include <QSet>

using namespace Qt::StringLiterals;
using namespace servis;
QString servis::ekle(VtDosyasi &vt, const char *tablo, Alanlar alanlar)
{
    // The fields are a copy, so the new id does not show in the caller's own; it learns it from
    // the return value.
    if (alanlar.deger(u"id").toString().isEmpty())
        alanlar.koy(u"id"_s, YerelYazici::yeniId());
    QByteArrayList adlar;
    QVariantList degerler;
    for (const auto &[ad, deger] : std::as_const(alanlar)) {
        adlar << '"' + ad.toUtf8() + '"';
        degerler << deger;
    }
    // Three columns give VALUES (?, ?, ?): one mark is written out and size - 1 are repeated. The
    // id is there by now, so the count is at least one.
    vt.yaz(QByteArray("INSERT INTO ") + tablo + " (" + adlar.join(", ") + ") VALUES (?" +
               QByteArray(", ?").repeated(adlar.size() - 1) + ")",
           degerler);
    return alanlar.deger(u"id").toString();
}

void servis::guncelle(VtDosyasi &vt, const char *tablo, const QString &id, const Alanlar &alanlar)
{
    QByteArrayList adlar;
    QVariantList degerler;
    for (const auto &[ad, deger] : alanlar) {
        adlar << '"' + ad.toUtf8() + "\" = ?";
        degerler << deger;
    }
    // The id is bound last because its mark stands last. SET needs at least one field, so an empty
    // alanlar is not allowed.
    vt.yaz(QByteArray("UPDATE ") + tablo + " SET " + adlar.join(", ") + " WHERE id = ?", degerler << id);
}

Satir servis::bul(VtDosyasi &vt, const char *tablo, const QString &id)
{
    const auto satir = vt.tek(QByteArray("SELECT * FROM ") + tablo + " WHERE id = ?", {id});
    // A row marked in silindi counts as missing. Tables without that column come here too, hence
    // the question with var first.
    if (!satir || (satir->var("silindi") && satir->bayrak("silindi")))
        throw ServisHatasi(404, u"KAYIT_YOK"_s, u"Kayıt bulunamadı; bu arada silinmiş olabilir."_s);
    return *satir;
}

void servis::kaydet(VtDosyasi &vt, const char *tablo, const QString &id, const Alanlar &alanlar)
{
    if (id.isEmpty())
        ekle(vt, tablo, alanlar);
    else
        guncelle(vt, tablo, bul(vt, tablo, id).metin("id"), alanlar);
}

void servis::sil(VtDosyasi &vt, const char *tablo, const QString &id)
{
    // Called only for its refusal; a DELETE that matches no row would pass silently.
    bul(vt, tablo, id);
    vt.yaz(QByteArray("DELETE FROM ") + tablo + " WHERE id = ?", {id});
}

static bool bayrakMi(const QString &sutun)
{
    // SQLite keeps flags as numbers, so the column's name decides. A new flag column goes out as a
    // number until it is listed here.
    static const QSet<QString> bayraklar{u"aktif"_s,  u"ekran"_s,  u"ikram"_s,      u"kilitli"_s,
                                         u"odendi"_s, u"turkce"_s, u"varsayilan"_s, u"yetkili"_s};
    return bayraklar.contains(sutun);
}

QJsonObject servis::nesne(const Satir &satir)
{
    QJsonObject sonuc;
    for (int i = 0; i < int(satir.hepsi().size()); ++i) {
        const QString &ad = satir.sutunlar()[i];
        sonuc[ad] = bayrakMi(ad) ? QJsonValue(satir[i].toInt() != 0) : QJsonValue::fromVariant(satir[i]);
    }
    return sonuc;
}

QByteArray servis::nesneSql(const QByteArray &sutunlar, const QByteArray &ek)
{
    QByteArrayList uyeler;
    for (const QString &sutun : QString::fromUtf8(sutunlar).split(u", "_s)) {
        // "k.ad AS kisi" gives the value k.ad under the key kisi; plain "k.ad" gives the key ad.
        const qsizetype takma = sutun.lastIndexOf(u" AS "_s);
        const QString deger = takma < 0 ? sutun : sutun.left(takma);
        const QString ad = takma < 0 ? sutun.section(u'.', -1).remove(u'"') : sutun.mid(takma + 4);
        // The value decides, not the alias: "k.aktif AS acik" is still a flag.
        const bool bayrak = bayrakMi(deger.section(u'.', -1));
        // Without json() the client would get the text 'true' instead of the literal.
        uyeler << (u'\'' + ad + u"', "_s + (bayrak ? u"json(iif(%1,'true','false'))"_s.arg(deger) : deger)).toUtf8();
    }
    if (!ek.isEmpty())
        uyeler << ek;
    return "json_object(" + uyeler.join(", ") + ")";
}

QByteArray servis::listeMetni(VtDosyasi &vt, const QByteArray &sql, const QVariantList &degerler)
{
    QByteArrayList nesneler;
    for (const Satir &s : vt.oku(sql, degerler))
        nesneler << s[0].toString().toUtf8();
    return '[' + nesneler.join(',') + ']';
}

QString servis::idler(const QJsonValue &liste)
{
    QJsonArray sonuc;
    // ["a", {"id": "b"}] gives ["a","b"]. Numbers become text, and what is no array gives [].
    for (const QJsonValue &o : liste.toArray())
        sonuc << (o.isObject() ? o["id"] : o).toVariant().toString();
    return QString::fromUtf8(QJsonDocument(sonuc).toJson(QJsonDocument::Compact));
}

QString servis::metin(const Cagri &c, const char *alan, qsizetype enCok)
{
    return c.veri[QLatin1String(alan)].toVariant().toString().trimmed().left(enCok);
}

QString servis::gerekli(const Cagri &c, const char *alan, qsizetype enCok, const QString &ad)
{
    // The text is already trimmed, so one of blanks alone is refused too.
    const QString deger = metin(c, alan, enCok);
    if (deger.isEmpty())
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, ad + u" boş olamaz."_s);
    return deger;
}
