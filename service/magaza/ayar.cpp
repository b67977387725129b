// Settings of the web shop, and its page for a browser.
#include "magaza.h"

#include "cekirdek/json.h"
#include "ornek/numaralar.h"

#include <QCryptographicHash>
#include <QRegularExpression>

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

static QString adresYap(const QString &firma) // "Kıyı Gıda Ltd." gives "kiyi-gida"
{
    // Paired by position with the plain letters below: ş is at 5, and so is s. A letter added to
    // one string needs its partner at the same place in the other.
    static const QString turkce = u"çğıİöşüâîû"_s;
    QString adres;
    // Only the first two words count, which drops endings such as "Ltd.".
    for (const QChar c : firma.section(u' ', 0, 1)) {
        const qsizetype yer = turkce.indexOf(c == u'İ' ? c : c.toLower());
        const QChar harf = yer < 0 ? c.toLower() : u"cgiiosuaiu"_s[yer];
        // What is neither a plain letter nor a digit becomes a dash, but not at the start and not
        // twice in a row. "A & B" is cut to "A &", gives "a-" and ends as "a".
        if (harf.unicode() < 128 && harf.isLetterOrNumber())
            adres += harf;
        else if (!adres.isEmpty() && !adres.endsWith(u'-'))
            adres += u'-';
    }
    return adres.endsWith(u'-') ? adres.chopped(1) : adres;
}

static const QString alan = u"magaza.zelmora.example"_s; // that every shop's address would end in

// The table has a single row with a fixed id, which ayarTablolari puts there; before that, bul
// throws its 404.
static Satir oku(VtDosyasi &vt) { return bul(vt, "magaza_ayarlari", u"magaza"_s); }

static void yaz(VtDosyasi &vt, const Alanlar &alanlar) { guncelle(vt, "magaza_ayarlari", u"magaza"_s, alanlar); }

static QString ornekAyar(const Satir &sirket)
{
    // The keys must be those that sayfa looks up, such as slogan, kargo_suresi and ana_renk; a
    // misspelt one shows up there as empty text.
    const QJsonObject ayar{{"magaza_adi", sirket.metin("ad")},
                           {"slogan", "750 TL üzeri siparişlerde kargo bedava!"},
                           {"ana_renk", "#16A34A"},
                           {"stoksuz_goster", true},
                           {"kargo_ucreti", "79.90"},
                           {"ucretsiz_kargo", "750"},
                           {"kargo_suresi", "1-3 iş günü içinde kargoda"},
                           {"havale_hesaplar", QJsonArray{QJsonObject{{"banka", u"Mavi Yelken Bankası"_s},
                                                                      {"alici", sirket.metin("unvan")},
                                                                      {"iban", iban(u"09990", 1)}}}},
                           {"kapida_aktif", true},
                           {"kapida_ucret", "25"},
                           {"telefon", sirket.metin("telefon")},
                           {"eposta", sirket.metin("eposta")},
                           {"adres", sirket.metin("adres")}};
    return QString::fromUtf8(Cevap(ayar).json);
}

// One row for each company. There is a shop once it has a name in the address, which comes with the first save. The
// sample company has opened one before, its sister company has not.
void magaza::ayarTablolari(VtDosyasi &vt)
{
    vt.komut("CREATE TABLE IF NOT EXISTS magaza_ayarlari (id TEXT PRIMARY KEY, ayar TEXT NOT NULL DEFAULT '{}',"
             " alt_alan TEXT NOT NULL DEFAULT '', aktif INTEGER NOT NULL DEFAULT 0, logo TEXT,"
             " kart_anahtari TEXT NOT NULL DEFAULT '')");
    // The row is new only on the first run. Later starts change nothing and leave here, so the
    // sample cannot overwrite saved settings.
    if (!vt.yaz("INSERT OR IGNORE INTO magaza_ayarlari (id) VALUES ('magaza')"))
        return;
    // The companies and documents must be in place before the first run: if this finds nothing
    // then, later runs return above and the sample shop stays out.
    const auto sirket = vt.tek("SELECT * FROM sirketler WHERE kod = '01' AND EXISTS (SELECT 1 FROM belgeler)");
    if (sirket)
        yaz(vt, {{"ayar", ornekAyar(*sirket)}, {"alt_alan", adresYap(sirket->metin("ad"))}, {"aktif", true}});
}

// ---------------------------------------------------------------- the address
static QString altAlan(const Is &is)
{
    // Longer input is cut to 30 characters before the check, not refused for its length.
    const QString yeni = metin(is.c, "alt_alan", 30);
    // One character, 1 to 28 more and a last one make 3 to 30. The first and the last may not be a
    // dash.
    static const QRegularExpression gecerli(u"^[a-z0-9][a-z0-9-]{1,28}[a-z0-9]$"_s);
    if (!gecerli.match(yeni).hasMatch())
        throw ServisHatasi(422, u"ADRES_GECERSIZ"_s,
                           u"Mağaza adresi 3-30 karakter olmalı; yalnız küçük harf, rakam ve tire içerebilir."_s);
    // Each company has a database of its own, so no UNIQUE column could cover them all. Its own is
    // skipped, or saving again with the same address would be refused.
    for (const auto &defter : is.servis.defterler)
        if (defter.get() != is.c.defter && oku(defter->vt).metin("alt_alan") == yeni)
            throw ServisHatasi(422, u"ADRES_DOLU"_s, u"Bu mağaza adresi kullanılıyor; başka bir adres seçin."_s);
    return yeni;
}

// ---------------------------------------------------------------- the document
static Cevap belge(const Is &is)
{
    const Satir s = oku(is.vt);
    QJsonObject ayar = QJsonDocument::fromJson(s.metin("ayar").toUtf8()).object();
    ayar["logo_onizleme"] = QJsonValue::fromVariant(s["logo"]);
    // The client learns only whether there is a key; not even the fingerprint is sent.
    ayar["iyzico_anahtar_var"] = !s.metin("kart_anahtari").isEmpty();
    const QString yeri = s.metin("alt_alan");
    // Stays null until an address has been saved, which tells the client that there is no shop
    // yet.
    QJsonValue magaza;
    if (!yeri.isEmpty())
        magaza = QJsonObject{
            {"aktif", s.bayrak("aktif")}, {"alt_alan", yeri}, {"adres", QString(is.c.istek.kok + "magaza/"_L1 + yeri)}};
    return QJsonObject{
        {"ayar", ayar}, {"magaza", magaza}, {"alan", alan}, {"oneri", adresYap(is.c.defter->sirket().metin("ad"))}};
}

static Cevap ayarlariYaz(const Is &is)
{
    // Called for its refusal alone. Both this and altAlan come before the write, so a refused
    // request leaves the settings as they were.
    gerekli(is.c, "magaza_adi", 80, u"Mağaza adı"_s);
    const QString adres = altAlan(is);
    // The request itself becomes the settings document. It replaces the former one whole, so a key
    // that the client leaves out is gone.
    QJsonObject ayar = is.c.veri;
    ayar.remove("alt_alan"_L1);
    // Taken out, not just read: what stays in ayar is stored and sent back by belge.
    const QString anahtar = ayar.take("iyzico_secret"_L1).toString();
    Alanlar alanlar{{"ayar", QString::fromUtf8(Cevap(ayar).json)}, {"alt_alan", adres}};
    // Nothing is paid here, so a fingerprint does. An empty one keeps the former key.
    if (!anahtar.isEmpty())
        alanlar.koy(
            u"kart_anahtari"_s,
            QString::fromLatin1(QCryptographicHash::hash(anahtar.toUtf8(), QCryptographicHash::Sha256).toHex()));
    // aktif and logo are not among the fields. A first save therefore leaves the shop closed until
    // durumYaz opens it.
    yaz(is.vt, alanlar);
    return belge(is);
}

static Cevap durumYaz(const Is &is)
{
    if (oku(is.vt).metin("alt_alan").isEmpty())
        throw ServisHatasi(422, u"MAGAZA_YOK"_s, u"Önce mağaza adresini seçip ayarları kaydedin."_s);
    yaz(is.vt, {{"aktif", json::bayrak(is.c.veri["aktif"])}});
    return belge(is);
}

static Cevap logoYaz(const Is &is)
{
    const QString veri = is.c.veri["veri"].toString();
    // Empty data removes the logo by writing NULL. Otherwise onizleme throws before the write if
    // the data is no picture, and the former logo stays.
    const QVariant logo = veri.isEmpty() ? QVariant() : QVariant(onizleme(veri, {600, 240}));
    yaz(is.vt, {{"logo", logo}});
    return QJsonObject{{"onizleme", QJsonValue::fromVariant(logo)}};
}

// ---------------------------------------------------------------- the visitors' page
static Cevap sayfa(Servis &servis, const Cagri &c)
{
    // A visitor belongs to no company, so the address is looked for in the books of each.
    for (const auto &defter : servis.defterler) {
        const Satir s = oku(defter->vt);
        // A company without a shop has an empty alt_alan, which an empty part of the path would
        // match; hence the first test.
        if (c.parca.isEmpty() || s.metin("alt_alan") != c.parca)
            continue;
        const QJsonObject ayar = QJsonDocument::fromJson(s.metin("ayar").toUtf8()).object();
        // The settings are free text, so they are escaped before they go into the page.
        const auto yazi = [&](const char *anahtar) { return ayar[QLatin1String(anahtar)].toString().toHtmlEscaped(); };
        const QString ad = yazi("magaza_adi");
        // arg with several values replaces in one pass, so a "%2" in the shop's name stays as it
        // is. The type is left out of the data address because the picture may be PNG or JPEG.
        const QString logo =
            s.metin("logo").isEmpty() ? ad : u"<img alt=\"%1\" src=\"data:;base64,%2\">"_s.arg(ad, s.metin("logo"));
        // A closed shop still answers with its name and logo, and keeps its phone and address to
        // itself.
        const QString govde = s.bayrak("aktif")
                                  ? u"<p>%1</p><p>%2</p><p>%3 %4</p>"_s.arg(yazi("slogan"), yazi("kargo_suresi"),
                                                                            yazi("telefon"), yazi("adres"))
                                  : u"<p>Mağazamız şu an kapalı.</p>"_s;
        return {u"<!doctype html><meta charset=utf-8><meta name=viewport content=\"width=device-width\">"
                "<title>%1</title><body style=\"font-family:sans-serif;text-align:center;border-top:6px solid %2\">"
                "<h1>%3</h1>%4"_s.arg(ad, yazi("ana_renk"), logo, govde)
                    .toUtf8(),
                "text/html; charset=utf-8"};
    }
    throw ServisHatasi(404, u"BULUNAMADI"_s, u"Böyle bir mağaza yok."_s);
}

QList<Uc> magaza::ayarUclari()
{
    using enum Gerek;
    // The first four go through yurut with the right ayarlar. The page takes the request directly,
    // as its visitors have no company or rights.
    return {
        {"GET", u"eticaret/ayarlar"_s, Uc::sirkete, uc<ayarlar, belge>},
        {"POST", u"eticaret/ayarlar"_s, Uc::sirkete, uc<ayarlar, ayarlariYaz>},
        {"POST", u"eticaret/durum"_s, Uc::sirkete, uc<ayarlar, durumYaz>},
        {"POST", u"eticaret/logo"_s, Uc::sirkete, uc<ayarlar, logoYaz>},
        {"GET", u"magaza/*"_s, Uc::herkese, sayfa},
    };
}
