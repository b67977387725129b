// The kitchen's wall: what is to be cooked, in the order in which it came.
//
// What was sent at once to one station is one order there; what has moved to another table since stands by itself. It
// stays until all of it has been served or has left the house, or the bill was taken when it was ready.
#include "restoran.h"

#include "temel/bicim.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace restoran;

static constexpr int enCokSaat = 12; // then nobody waits for it any more

static Cevap ekran(const Is &is)
{
    static const QByteArray kalemler =
        "SELECT k.gonderim || '.' || k.istasyon_id || '.' || a.id AS anahtar, " +
        nesneSql("k.gonderim || '.' || k.istasyon_id || '.' || a.id AS anahtar, a.tur, a.masa, a.salon, k.garson, k.zaman,"
                 " k.istasyon_id") +
        " AS siparis, " +
        nesneSql("k.id, iif(k.durum = 'iptal','iptal',k.mutfak_durum) AS durum, k.miktar, k.ad, k.\"not\","
                 " iif(k.durum = 'iptal',k.islem_sebep,'') AS iptal_sebep, k.mutfak_zaman") +
        " AS kalem FROM rst_kalemler k JOIN rst_hesaplar a ON a.id = k.adisyon_id"
        " JOIN rst_istasyonlar i ON i.id = k.istasyon_id AND i.ekran = 1"
        " WHERE k.mutfak_durum NOT IN ('', 'teslim') AND k.zaman > ?1 AND (?2 = '' OR k.istasyon_id = ?2)"
        " AND (a.durum = 'acik' OR k.durum = 'iptal' OR k.mutfak_durum <> 'hazir')"
        " AND (a.tur = 'masa' OR a.paket_durum = 'hazirlaniyor')"
        " ORDER BY k.zaman, k.gonderim, k.istasyon_id, a.id, k.rowid";
    QByteArray siparisler;
    QString son;
    for (const Satir &k : is.vt.oku(
             kalemler, {QDateTime::currentDateTime().addSecs(-enCokSaat * 3600).toString(u"yyyy-MM-dd HH:mm:ss"_s),
                        is.c.istek.sorgu.queryItemValue(u"istasyon"_s)})) {
        if (k[0].toString() != son)
            siparisler += (son.isEmpty() ? "" : "]},") + k[1].toString().chopped(1).toUtf8() + ",\"kalemler\":[";
        else
            siparisler += ',';
        siparisler += k[2].toString().toUtf8();
        son = k[0].toString();
    }
    if (!son.isEmpty())
        siparisler += "]}";
    QByteArray json =
        Cevap(QJsonObject{{"istasyonlar", dizi(is.vt, "id, ad", "rst_istasyonlar WHERE ekran = 1 ORDER BY rowid")},
                          {"sunucu_zaman", simdiStr()}})
            .json;
    json.chop(1);
    return json + ",\"siparisler\":[" + siparisler + "]}";
}

// A cancelled dish can't be cooked any more, only be seen.
static void durumYaz(const Is &is, const QString &durum)
{
    const QString kalemler = idler(is.c.veri["kalemler"]);
    is.vt.yaz("UPDATE rst_kalemler SET mutfak_durum = ?1, mutfak_zaman = ?2"
              " WHERE id IN (SELECT value FROM json_each(?3)) AND (durum <> 'iptal' OR ?1 = 'teslim')",
              {durum, simdiStr(), kalemler});
    for (const Satir &a : is.vt.oku("SELECT DISTINCT adisyon_id FROM rst_kalemler"
                                    " WHERE id IN (SELECT value FROM json_each(?))",
                                    {kalemler}))
        topla(is, a.metin("adisyon_id"), false);
}

static Cevap durum(const Is &is)
{
    const QString durum = is.c.veri["durum"].toString();
    if (!QStringList{u"bekliyor"_s, u"hazirlaniyor"_s, u"hazir"_s, u"teslim"_s}.contains(durum))
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Bilinmeyen durum: %1"_s.arg(durum));
    durumYaz(is, durum);
    return QJsonObject();
}

static Cevap teslim(const Is &is)
{
    durumYaz(is, u"teslim"_s);
    return QJsonObject();
}

QList<Uc> restoran::mutfakEkraniUclari()
{
    using enum Gerek;
    return {
        {"GET", u"restoran/mutfak/ekran"_s, Uc::sirkete, uc<mutfak, ekran>},
        {"POST", u"restoran/mutfak/durum"_s, Uc::sirkete, uc<mutfak, durum>},
        {"POST", u"restoran/kalemler/teslim"_s, Uc::sirkete, uc<siparis, teslim>},
    };
}
