// Waiters, and the PINs by which they take a device over.
#include "restoran.h"

#include "cekirdek/senkron/yerel_yazici.h"

#include <QPasswordDigestor>
#include <QRandomGenerator>

using namespace Qt::StringLiterals;
using namespace servis;
using namespace restoran;

// Lets waiters sign in on a device by PIN and keeps their records. giris turns the PIN into a
// digest, finds the active waiter who has it and hands the device a new key, whose digest goes
// into the session table. On later requests garsonBul takes that key from the x-garson header and
// gives back the waiter behind it. The PIN alone tells who someone is, so alanlari refuses one
// that another active waiter has, and a changed PIN or a deleted waiter ends the sessions.
static constexpr int denemeHakki = 5;            // wrong PINs in a row
static constexpr qint64 denemeArasi = 30 * 1000; // then the device waits, in milliseconds

bool restoran::garsonVar(VtDosyasi &vt) { return vt.tek("SELECT 1 FROM rst_garsonlar WHERE aktif = 1").has_value(); }

// ---------------------------------------------------------------- secrets
static QString ozet(const QString &anahtar)
{
    return QString::fromLatin1(QCryptographicHash::hash(anahtar.toUtf8(), QCryptographicHash::Sha256).toHex());
}

// All PINs of a company share their salt: a waiter gives no name, and is found by the PIN alone.
static QString pinOzeti(VtDosyasi &vt, const QString &pin)
{
    const QString ad = u"garson_pin_tuzu"_s;
    QString tuz = vt.ayarOku(ad);
    // Made at the first PIN and then kept: under another salt no stored digest would match again,
    // and the waiters would all need new PINs.
    if (tuz.isNull()) {
        QByteArray yeni(16, Qt::Uninitialized);
        QRandomGenerator::system()->generate(yeni.begin(), yeni.end());
        tuz = QString::fromLatin1(yeni.toHex());
        vt.ayarYaz(ad, tuz);
    }
    constexpr int tur = 20000;
    return QString::fromLatin1(
        QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha256, pin.toUtf8(), tuz.toLatin1(), tur, 32).toHex());
}

// ---------------------------------------------------------------- on a device
std::optional<Calisan> restoran::garsonBul(const Cagri &c)
{
    const QString anahtar = c.istek.baslik("x-garson");
    if (anahtar.isEmpty())
        return {};
    // The key must belong to the asking device. The waiter is read afresh with each request, so
    // one made inactive is out at the next, and a changed name or right counts at once, though the
    // session row stays.
    const auto garson = c.defter->vt.tek("SELECT g.id, g.ad, g.yetkili FROM rst_garson_oturumlari o"
                                         " JOIN rst_garsonlar g ON g.id = o.garson_id AND g.aktif = 1"
                                         " WHERE o.id = ? AND o.anahtar = ?",
                                         {c.cihazId, ozet(anahtar)});
    if (!garson)
        return {};
    return Calisan{garson->metin("ad"), garson->metin("id"), garson->bayrak("yetkili")};
}

// One session for each device. What went wrong is counted outside of any write, which a refusal would take back.
static Cevap giris(Servis &servis, const Cagri &c)
{
    yetkiIste(c, u"restoran.goruntule"_s);
    VtDosyasi &vt = c.defter->vt;
    Servis::PinDenemesi &deneme = servis.pinDenemeleri[c.cihazId];
    const qint64 simdi = QDateTime::currentMSecsSinceEpoch();
    // With the fifth wrong PIN at 0 ms, a try at 12000 ms is told 18000 / 1000 + 1 = 19 seconds.
    // It is refused before it is counted, so it doesn't lengthen the wait. Afterwards the count
    // still stands at five, and one more wrong PIN starts the next wait at once.
    if (deneme.kac >= denemeHakki && simdi < deneme.son + denemeArasi)
        throw ServisHatasi(403, u"PIN_BEKLE"_s,
                           u"Çok fazla hatalı PIN girildi. %1 saniye sonra yeniden deneyin."_s.arg(
                               (deneme.son + denemeArasi - simdi) / 1000 + 1));
    const auto garson = vt.tek("SELECT id, ad, yetkili FROM rst_garsonlar WHERE pin = ? AND aktif = 1",
                               {pinOzeti(vt, c.veri["pin"].toString())});
    if (!garson) {
        ++deneme.kac;
        deneme.son = simdi;
        throw ServisHatasi(403, u"PIN_HATALI"_s, u"PIN hatalı."_s);
    }
    deneme = {};
    const QString anahtar = YerelYazici::yeniId();
    // The device's id is the row's id, so the new waiter replaces whoever was signed in there; his
    // sessions on other devices stay.
    vt.yaz("INSERT OR REPLACE INTO rst_garson_oturumlari (id, garson_id, anahtar) VALUES (?, ?, ?)",
           {c.cihazId, garson->metin("id"), ozet(anahtar)});
    return QJsonObject{{"anahtar", anahtar}, {"garson", nesne(*garson)}};
}

// ---------------------------------------------------------------- records
static Cevap garsonlar(const Is &is)
{
    return QJsonObject{{"garsonlar", dizi(is.vt, "id, ad, yetkili, aktif", "rst_garsonlar ORDER BY rowid")}};
}

static Alanlar alanlari(const Is &is, const Satir &eski)
{
    Alanlar alanlar{{u"ad"_s, gerekli(is.c, "ad", 60, u"Ad"_s)},
                    {u"yetkili"_s, is.c.veri["yetkili"].toBool()},
                    {u"aktif"_s, is.c.veri["aktif"].toBool(true)}};
    // The old digest is kept for the check below even if no PIN was sent: a waiter who becomes
    // active again may find that another has taken his PIN meanwhile.
    QString pin = eski.bos() ? QString() : eski.metin("pin");
    if (eski.bos() || is.c.veri.contains("pin"_L1)) {
        static const QRegularExpression kalip(u"^[0-9]{4,6}$"_s);
        const QString yeni = is.c.veri["pin"].toString();
        // The PIN has to come as text: toString gives an empty string for a JSON number, which the
        // pattern refuses, and text keeps the zeros of 0042.
        if (!kalip.match(yeni).hasMatch())
            throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"PIN 4–6 haneli rakam olmalı."_s);
        pin = pinOzeti(is.vt, yeni);
        alanlar.append({u"pin"_s, pin});
    }
    if (is.c.veri["aktif"].toBool(true) &&
        is.vt.tek("SELECT 1 FROM rst_garsonlar WHERE pin = ? AND aktif = 1 AND id <> ?",
                  {pin, eski.bos() ? u""_s : eski.metin("id")}))
        throw ServisHatasi(409, u"PIN_KULLANILIYOR"_s, u"Bu PIN başka bir garsonda. Başka bir PIN seçin."_s);
    return alanlar;
}

static void oturumuKapat(const Is &is)
{
    is.vt.yaz("DELETE FROM rst_garson_oturumlari WHERE garson_id = ?", {is.c.parca});
}

static Cevap garsonEkle(const Is &is) { return QJsonObject{{"id", ekle(is.vt, "rst_garsonlar", alanlari(is, {}))}}; }

static Cevap garsonDegistir(const Is &is)
{
    guncelle(is.vt, "rst_garsonlar", is.c.parca, alanlari(is, bul(is.vt, "rst_garsonlar", is.c.parca)));
    if (is.c.veri.contains("pin"_L1))
        oturumuKapat(is);
    return QJsonObject();
}

static Cevap garsonSil(const Is &is)
{
    sil(is.vt, "rst_garsonlar", is.c.parca);
    oturumuKapat(is);
    return QJsonObject();
}

QList<Uc> restoran::garsonUclari()
{
    using enum Gerek;
    // giris stands without uc because it needs the server, where the wrong PINs are counted, and
    // asks for its right itself.
    return {
        {"POST", u"restoran/garson-giris"_s, Uc::sirkete, giris},
        {"GET", u"restoran/garsonlar"_s, Uc::sirkete, uc<ayarlar, garsonlar>},
        {"POST", u"restoran/garsonlar"_s, Uc::sirkete, uc<ayarlar, garsonEkle>},
        {"PUT", u"restoran/garsonlar/*"_s, Uc::sirkete, uc<ayarlar, garsonDegistir>},
        {"DELETE", u"restoran/garsonlar/*"_s, Uc::sirkete, uc<ayarlar, garsonSil>},
    };
}
