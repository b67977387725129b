#include "restoran.h"

#include "cekirdek/senkron/yerel_yazici.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace restoran;

// A line that is paid or moved in part becomes two; `kok` is the line that it came as, `gonderim` what it was sent
// with. Of a package order `no` is its number on that day. Moments that only the service reads are kept in
// milliseconds.
static constexpr char tablolar[] = R"(
CREATE TABLE IF NOT EXISTS rst_salonlar (id TEXT PRIMARY KEY, ad TEXT, sira INTEGER, silindi INTEGER DEFAULT 0);
CREATE TABLE IF NOT EXISTS rst_masalar (id TEXT PRIMARY KEY, salon_id TEXT, ad TEXT, sira INTEGER,
    silindi INTEGER DEFAULT 0);
CREATE TABLE IF NOT EXISTS rst_garsonlar (id TEXT PRIMARY KEY, ad TEXT, pin TEXT, yetkili INTEGER, aktif INTEGER);
CREATE TABLE IF NOT EXISTS rst_garson_oturumlari (id TEXT PRIMARY KEY, garson_id TEXT, anahtar TEXT);
CREATE TABLE IF NOT EXISTS rst_istasyonlar (id TEXT PRIMARY KEY, ad TEXT, yazici_tur TEXT, ip TEXT, port INTEGER,
    yazici_adi TEXT, kagit INTEGER, turkce INTEGER, kopru_cihaz_id TEXT, ekran INTEGER, varsayilan INTEGER,
    gruplar TEXT);
CREATE TABLE IF NOT EXISTS rst_kuryeler (id TEXT PRIMARY KEY, ad TEXT, telefon TEXT, aktif INTEGER);
CREATE TABLE IF NOT EXISTS rst_adisyonlar (id TEXT PRIMARY KEY, tur TEXT, no INTEGER, masa_id TEXT,
    durum TEXT DEFAULT 'acik', surum INTEGER DEFAULT 1, acilis TEXT, kapanis TEXT, kapanis_sebep TEXT, garson TEXT,
    hesap_istendi INTEGER DEFAULT 0, kilit_cihaz TEXT, kilit_kullanici TEXT, kilit_an INTEGER,
    musteri_ad TEXT, telefon TEXT, adres TEXT, paket_not TEXT, odeme_tercih TEXT, cari_id TEXT, paket_durum TEXT,
    kurye_id TEXT, kurye TEXT, yola_cikis TEXT, toplam TEXT DEFAULT '0.00', odenen TEXT DEFAULT '0.00',
    ikram_toplam TEXT DEFAULT '0.00', kalem INTEGER DEFAULT 0, hazir INTEGER DEFAULT 0);
CREATE INDEX IF NOT EXISTS rst_acik ON rst_adisyonlar (masa_id) WHERE durum = 'acik';
CREATE INDEX IF NOT EXISTS rst_paket ON rst_adisyonlar (acilis) WHERE tur <> 'masa';
CREATE INDEX IF NOT EXISTS rst_kapanan ON rst_adisyonlar (kapanis);
CREATE INDEX IF NOT EXISTS rst_kilit ON rst_adisyonlar (kilit_cihaz) WHERE kilit_cihaz IS NOT NULL;
CREATE TABLE IF NOT EXISTS rst_kalemler (id TEXT PRIMARY KEY, kok TEXT, gonderim TEXT, adisyon_id TEXT, durum TEXT DEFAULT 'acik',
    stok_id TEXT, kod TEXT, ad TEXT, birim TEXT, kdv_orani INTEGER, fiyat TEXT, miktar TEXT, tutar TEXT, "not" TEXT,
    ikram INTEGER DEFAULT 0, zaman TEXT, garson TEXT, garson_id TEXT, istasyon_id TEXT, fis_id TEXT,
    mutfak_durum TEXT DEFAULT '', mutfak_zaman TEXT, islem_sebep TEXT, islem_yapan TEXT, islem_zaman TEXT,
    belge_id TEXT);
CREATE INDEX IF NOT EXISTS rst_adisyon_kalemleri ON rst_kalemler (adisyon_id);
CREATE INDEX IF NOT EXISTS rst_mutfakta ON rst_kalemler (zaman) WHERE mutfak_durum NOT IN ('', 'teslim');
CREATE INDEX IF NOT EXISTS rst_islemler ON rst_kalemler (islem_zaman) WHERE islem_zaman IS NOT NULL;
CREATE TABLE IF NOT EXISTS rst_kapamalar (id TEXT PRIMARY KEY, yanit TEXT);
CREATE TABLE IF NOT EXISTS rst_fisler (id TEXT PRIMARY KEY, tur TEXT, istasyon_id TEXT, icerik TEXT,
    durum TEXT DEFAULT 'bekliyor', hata TEXT DEFAULT '', cihaz_id TEXT, onceki_cihaz TEXT, an INTEGER);
CREATE INDEX IF NOT EXISTS rst_bekleyen ON rst_fisler (an) WHERE durum IN ('bekliyor', 'alindi', 'hata');
DROP VIEW IF EXISTS rst_hesaplar;
CREATE VIEW rst_hesaplar AS SELECT a.*, a.kilit_cihaz IS NOT NULL AS kilitli,
    CASE a.tur WHEN 'masa' THEN m.ad ELSE 'Sipariş #' || a.no END AS masa,
    CASE a.tur WHEN 'masa' THEN s.ad WHEN 'gelal' THEN 'Gel-Al' ELSE 'Paket Servis' END AS salon
    FROM rst_adisyonlar a LEFT JOIN rst_masalar m ON m.id = a.masa_id LEFT JOIN rst_salonlar s ON s.id = m.salon_id;
)";

void restoran::tablolariKur(VtDosyasi &vt) { vt.komut(tablolar); }

// ---------------------------------------------------------------- who may do what
static bool yetkili(const Cagri &c, const char *islem)
{
    return c.kim->ana || c.kim->yetkiler.contains("restoran."_L1 + QLatin1String(islem));
}

static void yetkiDenetle(const Cagri &c, Gerek gerek)
{
    const auto biri = [&](std::initializer_list<const char *> islemler) {
        return std::ranges::any_of(islemler, [&](const char *islem) { return yetkili(c, islem); });
    };
    if (c.istek.yontem != "GET")
        yetkiIste(c); // who may only look changes nothing
    const bool olur = gerek == Gerek::gormek    ? biri({"goruntule"})
                      : gerek == Gerek::siparis ? biri({"siparis"})
                      : gerek == Gerek::hesap   ? biri({"hesap"})
                      : gerek == Gerek::ayarlar ? biri({"ayarlar"})
                      : gerek == Gerek::rapor   ? biri({"rapor"})
                                                : biri({"goruntule", "mutfak"});
    if (!olur)
        throw ServisHatasi(403, u"YETKI_YOK"_s, u"Bu işlem için yetkiniz yok."_s);
}

static Calisan calisan(const Cagri &c, Gerek gerek)
{
    if (const auto garson = garsonBul(c))
        return *garson;
    if (gerek == Gerek::siparis && !yetkili(c, "hesap") && garsonVar(c.defter->vt))
        throw ServisHatasi(403, u"GARSON_OTURUMU"_s, u"Garson oturumu kapandı. PIN kodunuzla yeniden girin."_s);
    return {c.kim->adSoyad};
}

void restoran::iptalIste(const Is &is)
{
    if (is.kim.garsonId.isNull() ? !yetkili(is.c, "iptal") : !is.kim.sef)
        throw ServisHatasi(403, u"YETKI_YOK"_s, u"Şef garson ya da yetkili kullanıcı yapabilir."_s);
}

// The lock of a bill ends when its device has been silent for long.
static void kilitleriTazele(const Servis &servis, const Cagri &c)
{
    VtDosyasi &vt = c.defter->vt;
    const qint64 simdi = QDateTime::currentMSecsSinceEpoch();
    vt.yaz("UPDATE rst_adisyonlar SET kilit_cihaz = NULL, kilit_kullanici = NULL"
           " WHERE kilit_cihaz IS NOT NULL AND kilit_an < ?",
           {simdi - servis.kilitSuresi.count()});
    vt.yaz("UPDATE rst_adisyonlar SET kilit_an = ? WHERE kilit_cihaz = ?", {simdi, c.cihazId});
}

Cevap restoran::yurut(Servis &servis, const Cagri &c, Gerek gerek, Islev islev)
{
    yetkiDenetle(c, gerek);
    kilitleriTazele(servis, c);
    const Is is{servis, c, c.defter->vt, calisan(c, gerek)};
    if (c.istek.yontem == "GET")
        return islev(is);
    std::optional<Cevap> cevap;
    is.vt.yazimda([&] { cevap = islev(is); });
    return *std::move(cevap);
}

// ---------------------------------------------------------------- records
QString restoran::ekle(VtDosyasi &vt, const char *tablo, Alanlar alanlar)
{
    if (alanlar.deger(u"id").toString().isEmpty())
        alanlar.koy(u"id"_s, YerelYazici::yeniId());
    QByteArrayList adlar;
    QVariantList degerler;
    for (const auto &[ad, deger] : std::as_const(alanlar)) {
        adlar << '"' + ad.toUtf8() + '"';
        degerler << deger;
    }
    vt.yaz(QByteArray("INSERT INTO ") + tablo + " (" + adlar.join(", ") + ") VALUES (?" +
               QByteArray(", ?").repeated(adlar.size() - 1) + ")",
           degerler);
    return alanlar.deger(u"id").toString();
}

void restoran::guncelle(VtDosyasi &vt, const char *tablo, const QString &id, const Alanlar &alanlar)
{
    QByteArrayList adlar;
    QVariantList degerler;
    for (const auto &[ad, deger] : alanlar) {
        adlar << '"' + ad.toUtf8() + "\" = ?";
        degerler << deger;
    }
    vt.yaz(QByteArray("UPDATE ") + tablo + " SET " + adlar.join(", ") + " WHERE id = ?", degerler << id);
}

Satir restoran::bul(VtDosyasi &vt, const char *tablo, const QString &id)
{
    const auto satir = vt.tek(QByteArray("SELECT * FROM ") + tablo + " WHERE id = ?", {id});
    if (!satir || (satir->var("silindi") && satir->bayrak("silindi")))
        throw ServisHatasi(404, u"KAYIT_YOK"_s, u"Kayıt bulunamadı; bu arada silinmiş olabilir."_s);
    return *satir;
}

static bool bayrakMi(const QString &sutun)
{
    static const QSet<QString> bayraklar{u"aktif"_s,  u"ekran"_s,  u"ikram"_s,      u"kilitli"_s,
                                         u"odendi"_s, u"turkce"_s, u"varsayilan"_s, u"yetkili"_s};
    return bayraklar.contains(sutun);
}

QJsonObject restoran::nesne(const Satir &satir)
{
    QJsonObject sonuc;
    for (int i = 0; i < int(satir.hepsi().size()); ++i) {
        const QString &ad = satir.sutunlar()[i];
        sonuc[ad] = bayrakMi(ad) ? QJsonValue(satir[i].toInt() != 0) : QJsonValue::fromVariant(satir[i]);
    }
    return sonuc;
}

QByteArray restoran::nesneSql(const QByteArray &sutunlar, const QByteArray &ek)
{
    QByteArrayList uyeler;
    for (const QString &sutun : QString::fromUtf8(sutunlar).split(u", "_s)) {
        const qsizetype takma = sutun.lastIndexOf(u" AS "_s);
        const QString deger = takma < 0 ? sutun : sutun.left(takma);
        const QString ad = takma < 0 ? sutun.section(u'.', -1).remove(u'"') : sutun.mid(takma + 4);
        const bool bayrak = bayrakMi(deger.section(u'.', -1));
        uyeler << (u'\'' + ad + u"', "_s + (bayrak ? u"json(iif(%1,'true','false'))"_s.arg(deger) : deger)).toUtf8();
    }
    if (!ek.isEmpty())
        uyeler << ek;
    return "json_object(" + uyeler.join(", ") + ")";
}

QByteArray restoran::listeMetni(VtDosyasi &vt, const QByteArray &sql, const QVariantList &degerler)
{
    QByteArrayList nesneler;
    for (const Satir &s : vt.oku(sql, degerler))
        nesneler << s[0].toString().toUtf8();
    return '[' + nesneler.join(',') + ']';
}

QString restoran::idler(const QJsonValue &liste)
{
    QJsonArray sonuc;
    for (const QJsonValue &o : liste.toArray())
        sonuc << (o.isObject() ? o["id"] : o).toVariant().toString();
    return QString::fromUtf8(QJsonDocument(sonuc).toJson(QJsonDocument::Compact));
}

QString restoran::metin(const Cagri &c, const char *alan, qsizetype enCok)
{
    return c.veri[QLatin1String(alan)].toVariant().toString().trimmed().left(enCok);
}

QString restoran::gerekli(const Cagri &c, const char *alan, qsizetype enCok, const QString &ad)
{
    const QString deger = metin(c, alan, enCok);
    if (deger.isEmpty())
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, ad + u" boş olamaz."_s);
    return deger;
}

QList<Uc> servis::restoranUclari()
{
    return adisyonUclari() + tanimUclari() + garsonUclari() + mutfakUclari() + mutfakEkraniUclari() + paketUclari() +
           kuryeUclari() + qrMenuUclari() + satisRaporuUclari();
}
