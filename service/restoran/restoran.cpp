/*
 * Creates the restaurant's tables in a company's database and puts one gate before its endpoints.
 * A request reaches yurut through uc; there the user's rights are checked, the locks of bills are
 * brought up to date and the acting person is found, in this order. The handler then gets all of
 * it as one Is, and runs inside a write unless the request is a GET. So handlers may count on the
 * right they were registered with and on locks that have just been cleared of expired ones. The
 * endpoint lists of the areas are joined at the end.
 */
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
CREATE TABLE IF NOT EXISTS rst_kilitlenenler (adisyon_id TEXT, cihaz_id TEXT, kalemler TEXT,
    PRIMARY KEY (adisyon_id, cihaz_id));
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

// May run again on a database that has the tables: they and their indexes are left as they are, so
// a column added to the text above does not reach an existing table by itself. The view is dropped
// and made anew each time, so a change to it does arrive. Its left joins keep package orders,
// which have no table.
void restoran::tablolariKur(VtDosyasi &vt) { vt.komut(tablolar); }

// ---------------------------------------------------------------- who may do what
static bool yetkili(const Cagri &c, const char *islem)
{
    // A main user (`ana`) passes without a look at the list; for others, "iptal" is looked up as
    // "restoran.iptal".
    return c.kim->ana || c.kim->yetkiler.contains("restoran."_L1 + QLatin1String(islem));
}

// Looks at the device's user alone; what a waiter may do is settled later, in calisan and
// iptalIste.
static void yetkiDenetle(const Cagri &c, Gerek gerek)
{
    const auto biri = [&](std::initializer_list<const char *> islemler) {
        return std::ranges::any_of(islemler, [&](const char *islem) { return yetkili(c, islem); });
    };
    if (c.istek.yontem != "GET")
        yetkiIste(c); // who may only look changes nothing
    // The last branch serves Gerek::mutfak, where either of two rights is enough. A new value of
    // Gerek needs a branch of its own, or it falls through to these.
    const bool olur = gerek == Gerek::gormek    ? biri({"goruntule"})
                      : gerek == Gerek::siparis ? biri({"siparis"})
                      : gerek == Gerek::hesap   ? biri({"hesap"})
                      : gerek == Gerek::ayarlar ? biri({"ayarlar"})
                      : gerek == Gerek::rapor   ? biri({"rapor"})
                                                : biri({"goruntule", "mutfak"});
    if (!olur)
        throw ServisHatasi(403, u"YETKI_YOK"_s, u"Bu işlem için yetkiniz yok."_s);
}

// A waiter found by the request's key goes before the user, so that the work is put down to the
// waiter.
static Calisan calisan(const Cagri &c, Gerek gerek)
{
    if (const auto garson = garsonBul(c))
        return *garson;
    // A user who may not take payments cannot order in his own name once there are waiters; the
    // refusal asks for the PIN. With the right "hesap", or for other kinds of request, the user
    // stands in for himself.
    if (gerek == Gerek::siparis && !yetkili(c, "hesap") && garsonVar(c.defter->vt))
        throw ServisHatasi(403, u"GARSON_OTURUMU"_s, u"Garson oturumu kapandı. PIN kodunuzla yeniden girin."_s);
    // garsonId stays null here, and iptalIste tells a user from a waiter by that.
    return {c.kim->adSoyad};
}

void restoran::iptalIste(const Is &is)
{
    // For a waiter only `sef` counts: the rights of the user whose device it is neither help nor
    // hinder.
    if (is.kim.garsonId.isNull() ? !yetkili(is.c, "iptal") : !is.kim.sef)
        throw ServisHatasi(403, u"YETKI_YOK"_s, u"Şef garson ya da yetkili kullanıcı yapabilir."_s);
}

// The lock of a bill ends when its device has been silent for long.
static void kilitleriTazele(const Servis &servis, const Cagri &c)
{
    VtDosyasi &vt = c.defter->vt;
    const qint64 simdi = QDateTime::currentMSecsSinceEpoch();
    // Expired locks go first. The other way round, a device that comes back after a long silence
    // would renew a lock that should have ended. With the time at 1000000 and a limit of 60000,
    // locks last renewed before 940000 are cleared.
    vt.yaz("UPDATE rst_adisyonlar SET kilit_cihaz = NULL, kilit_kullanici = NULL"
           " WHERE kilit_cihaz IS NOT NULL AND kilit_an < ?",
           {simdi - servis.kilitSuresi.count()});
    // Reads come through here too, so a device that merely keeps asking holds its locks.
    vt.yaz("UPDATE rst_adisyonlar SET kilit_an = ? WHERE kilit_cihaz = ?", {simdi, c.cihazId});
}

// The order counts: a request without the right is refused before it can renew a lock, and the
// locks are settled before the handler looks at a bill.
Cevap restoran::yurut(Servis &servis, const Cagri &c, Gerek gerek, Islev islev)
{
    yetkiDenetle(c, gerek);
    kilitleriTazele(servis, c);
    // calisan may refuse as well, which ends the request before the handler has begun.
    const Is is{servis, c, c.defter->vt, calisan(c, gerek)};
    if (c.istek.yontem == "GET")
        return islev(is);
    // Carries the handler's answer out of the lambda, which is handed to yazimda and has no result
    // of its own.
    std::optional<Cevap> cevap;
    is.vt.yazimda([&] { cevap = islev(is); });
    return *std::move(cevap);
}

QList<Uc> servis::restoranUclari()
{
    // An area's endpoints are reachable through this list, so a new area has to be added here.
    return adisyonUclari() + tanimUclari() + garsonUclari() + mutfakUclari() + mutfakEkraniUclari() + paketUclari() +
           kuryeUclari() + qrMenuUclari() + satisRaporuUclari();
}
