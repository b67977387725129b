// What a company sets up for all its devices: the locked period, who may still come in, and the log of every change.
#include "servis.h"

using namespace Qt::StringLiterals;
using namespace servis;

static Cevap donemKilidi(Servis &, const Cagri &c)
{
    yetkiIste(c, u"ayarlar.duzenle"_s);
    const QString tarih = c.veri["tarih"].toString();
    if (!tarih.isEmpty() && !QDate::fromString(tarih, Qt::ISODate).isValid())
        throw ServisHatasi(422, u"GECERSIZ_TARIH"_s, u"Kilit tarihi okunamadı."_s);
    c.defter->ayarla(u"donem_kilit_tarihi"_s, tarih);
    return QJsonObject();
}

// ---------------------------------------------------------------- devices
static Cevap cihazlar(Servis &servis, const Cagri &c)
{
    QJsonArray liste;
    for (const Satir &s : servis.anaDefter().vt.oku("SELECT * FROM servis_cihazlari ORDER BY son_gorulme DESC")) {
        const Kullanici *kim = kullanici(s.metin("kullanici_id"));
        liste << QJsonObject{{"id", s.metin("id")},
                             {"ad", s.metin("ad")},
                             {"platform", s.metin("platform")},
                             {"kullanici", kim ? QString::fromUtf8(kim->adSoyad) : QString()},
                             {"uygulama_surumu", s.metin("surum")},
                             {"son_gorulme", s.metin("son_gorulme")},
                             {"son_senkron", s.metin("son_senkron")},
                             {"aktif", s.bayrak("aktif")},
                             {"bu_cihaz", s.metin("id") == c.cihazId}};
    }
    return QJsonObject{{"cihazlar", liste}};
}

static Cevap cihazAcKapat(Servis &servis, const Cagri &c, bool acik)
{
    yetkiIste(c, u"kullanicilar.yonet"_s);
    if (!acik && c.parca == c.cihazId)
        throw ServisHatasi(422, u"BU_CIHAZ"_s, u"Üzerinde çalıştığınız cihaz buradan kapatılamaz."_s);
    if (!servis.anaDefter().vt.yaz("UPDATE servis_cihazlari SET aktif = ? WHERE id = ?", {acik, c.parca}))
        throw ServisHatasi(404, u"CIHAZ_YOK"_s, u"Cihaz bulunamadı."_s);
    return QJsonObject();
}
static Cevap cihazAc(Servis &servis, const Cagri &c) { return cihazAcKapat(servis, c, true); }
static Cevap cihazKapat(Servis &servis, const Cagri &c) { return cihazAcKapat(servis, c, false); }

// ---------------------------------------------------------------- log
static Cevap islemGunlugu(Servis &, const Cagri &c)
{
    static constexpr int sayfaBoyu = 100;
    const QUrlQuery &sorgu = c.istek.sorgu;
    const auto deger = [&](const QString &ad) {
        const QString metin = sorgu.queryItemValue(ad);
        return metin.isNull() ? u""_s : metin;
    };
    const int sayfa = std::max(1, deger(u"sayfa"_s).toInt());
    QJsonArray kayitlar;
    for (const Satir &s : c.defter->vt.oku("SELECT * FROM servis_gunlugu WHERE ?1 IN ('', tablo) AND ?2 IN ('', islem)"
                                           " ORDER BY id DESC LIMIT ?3 OFFSET ?4",
                                           {deger(u"tablo"_s), deger(u"islem"_s), sayfaBoyu,
                                            (sayfa - 1) * sayfaBoyu})) {
        const Kullanici *kim = kullanici(s.metin("kullanici_id"));
        QJsonObject kayit{{"id", s.sayi("id")},
                          {"zaman", s.metin("zaman")},
                          {"kullanici", kim ? QString::fromUtf8(kim->adSoyad) : u"—"_s},
                          {"tablo", s.metin("tablo")},
                          {"islem", s.metin("islem")},
                          {"kayit_id", s.metin("kayit_id")}};
        for (const char *alan : {"eski", "yeni"})
            if (const QString json = s.metin(alan); !json.isEmpty())
                kayit[QLatin1String(alan)] = QJsonDocument::fromJson(json.toUtf8()).object();
        kayitlar << kayit;
    }
    return QJsonObject{{"kayitlar", kayitlar}};
}

QList<Uc> servis::ayarUclari()
{
    return {
        {"POST", u"donem-kilidi"_s, Uc::sirkete, donemKilidi},
        {"GET", u"cihazlar"_s, Uc::oturuma, cihazlar},
        {"POST", u"cihazlar/*/ac"_s, Uc::oturuma, cihazAc},
        {"POST", u"cihazlar/*/kapat"_s, Uc::oturuma, cihazKapat},
        {"GET", u"islem-gunlugu"_s, Uc::sirkete, islemGunlugu},
    };
}
