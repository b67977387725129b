// Who did what: one record for each package of a device that was accepted.
#include "servis.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;
using namespace servis;

// Rows on one page; both LIMIT and OFFSET are worked out from it.
static constexpr int sayfaBoyu = 200;

static QString cihazAdi(Servis &servis, const QString &id)
{
    // Devices are looked up in the main books, whichever company the report is for. One without a
    // row there appears under its id.
    const auto cihaz = servis.anaDefter().vt.tek("SELECT ad FROM servis_cihazlari WHERE id = ?", {id});
    return cihaz ? cihaz->metin("ad") : id;
}

static Cevap islemGecmisi(Servis &servis, const Cagri &c)
{
    const QUrlQuery &sorgu = c.istek.sorgu;
    // The last day is meant to be included, so the query compares with the day after it: for
    // 2026-09-30 it takes what lies before 1 October.
    const QDate bit = QDate::fromString(sorgu.queryItemValue(u"bit"_s), Qt::ISODate);
    // A missing or unreadable page number becomes 0 and is raised to 1. Page 3 skips the first 400
    // rows.
    const int sayfa = std::max(1, sorgu.queryItemValue(u"sayfa"_s).toInt());
    const QString kullaniciId = sorgu.queryItemValue(u"kullanici_id"_s);
    QJsonArray kayitlar;
    // An empty user id lets every row through ?3 IN ('', kullanici_id). A null one has to be
    // turned into an empty text first, since NULL IN (...) is never true in SQL and the report
    // would be empty.
    for (const Satir &s :
         c.defter->vt.oku("SELECT * FROM servis_gecmisi WHERE zaman >= ?1 AND zaman < ?2 AND ?3 IN ('', kullanici_id)"
                          " ORDER BY sira DESC LIMIT ?4 OFFSET ?5",
                          {sorgu.queryItemValue(u"bas"_s), Bicim::sunucuTarih(bit.addDays(1)),
                           kullaniciId.isNull() ? u""_s : kullaniciId, sayfaBoyu, (sayfa - 1) * sayfaBoyu})) {
        const QString ozet = s.metin("ozet");
        kayitlar << QJsonObject{{"id", s.metin("id")},
                                {"zaman", s.metin("zaman")},
                                {"kullanici", servis.kullanicilar().ad(s.metin("kullanici_id"))},
                                {"cihaz", cihazAdi(servis, s.metin("cihaz_id"))},
                                {"ozet", ozet.isEmpty() ? u"—"_s : ozet},
                                {"tablolar", QJsonArray::fromStringList(s.metin("tablolar").split(u' '))},
                                {"islem_sayisi", s.sayi("islem_sayisi")}};
    }
    QJsonArray kisiler;
    // Lists all users and not just those with rows on this page, so the choice of user doesn't
    // shrink with the filter.
    for (const Kullanici &k : servis.kullanicilar().hepsi())
        kisiler << QJsonObject{{"id", k.id}, {"ad", k.adSoyad}};
    return QJsonObject{{"kayitlar", kayitlar}, {"kullanicilar", kisiler}};
}

QList<Uc> servis::raporUclari() { return {{"GET", u"rapor/islem-gecmisi"_s, Uc::sirkete, islemGecmisi}}; }
