// The pictures of the shop's home page, and its fixed pages.
#include "magaza.h"
#include "ornek_sayfalar.h"
#include "yiyecekler.h"

#include "cekirdek/json.h"
#include "ortak/gorsel.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

// `aktif`: customers see it; `footer`: the shop lists the page at its foot.
static constexpr char tablolar[] = R"(
CREATE TABLE mgz_gorseller (id TEXT PRIMARY KEY, tur TEXT, veri TEXT, onizleme TEXT, ust_baslik TEXT, baslik TEXT,
    alt_yazi TEXT, buton TEXT, link TEXT, aktif INTEGER, sira INTEGER);
CREATE TABLE mgz_sayfalar (id TEXT PRIMARY KEY, baslik TEXT, slug TEXT UNIQUE, icerik TEXT, aktif INTEGER,
    footer INTEGER, sira INTEGER);
)";

// Gives the place after the last one, or 1 in an empty table, where MAX is NULL. A table name
// cannot be bound as a parameter, so it is joined into the statement and must be a fixed name from
// the code.
static int sonraki(VtDosyasi &vt, const char *tablo)
{
    return int(vt.tek(QByteArray("SELECT COALESCE(MAX(sira), 0) + 1 AS sira FROM ") + tablo)->sayi("sira"));
}

// ---------------------------------------------------------------- pictures
static QString kucugu(const QString &tur, const QString &veri)
{
    // Sliders are cut wider than banners, so the kind must be known before the preview is made.
    return onizleme(veri, tur == "slider"_L1 ? QSize(480, 200) : QSize(480, 270));
}

static Cevap gorseller(const Is &is)
{
    QJsonObject sonuc;
    // Only previews are listed, which keeps the answer small. Both keys are there even when a kind
    // has no pictures.
    for (const char *tur : {"slider", "banner"})
        sonuc[QLatin1String(tur)] = dizi(is.vt, "id, onizleme, ust_baslik, baslik, alt_yazi, buton, link, aktif",
                                         "mgz_gorseller WHERE tur = ? ORDER BY sira, rowid", {QLatin1String(tur)});
    return sonuc;
}

static Cevap gorselKaydet(const Is &is)
{
    const QString id = metin(is.c, "id", 60);
    // For a stored picture the kind is read from its row and the one in the request is ignored, so
    // a new image gets a preview of the right shape.
    const QString tur = id.isEmpty() ? metin(is.c, "tur", 10) : bul(is.vt, "mgz_gorseller", id).metin("tur");
    const QString veri = is.c.veri["veri"].toString();
    Alanlar alanlar{{u"ust_baslik"_s, metin(is.c, "ust_baslik", 60)},
                    {u"baslik"_s, metin(is.c, "baslik", 120)},
                    {u"alt_yazi"_s, metin(is.c, "alt_yazi", 250)},
                    {u"buton"_s, metin(is.c, "buton", 40)},
                    {u"link"_s, metin(is.c, "link", 500)},
                    {u"aktif"_s, int(json::bayrak(is.c.veri["aktif"]))}};
    // Texts can be changed without sending the image again. Image and preview are written
    // together, so that one does not outlive the other.
    if (!veri.isEmpty())
        alanlar += Alanlar{{u"veri"_s, veri}, {u"onizleme"_s, kucugu(tur, veri)}};
    if (!id.isEmpty()) {
        guncelle(is.vt, "mgz_gorseller", id, alanlar);
        return gorseller(is);
    }
    // The keys are also the list of kinds that can be added.
    static const QHash<QString, int> enCok{{u"slider"_s, 10}, {u"banner"_s, 2}};
    // Only new pictures get this far, and they need an image. The kind is checked before enCok is
    // asked for its limit, which would be 0 for an unknown one.
    if (!enCok.contains(tur) || veri.isEmpty())
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Görsel seçin."_s);
    // With two banners stored, a third is refused. Hidden pictures count too.
    if (is.vt.tek("SELECT COUNT(*) AS kac FROM mgz_gorseller WHERE tur = ?", {tur})->sayi("kac") >= enCok[tur])
        throw ServisHatasi(409, u"GORSEL_COK"_s, u"En çok %1 %2 eklenebilir."_s.arg(enCok[tur]).arg(tur));
    alanlar += Alanlar{{u"tur"_s, tur}, {u"sira"_s, sonraki(is.vt, "mgz_gorseller")}};
    ekle(is.vt, "mgz_gorseller", alanlar);
    return gorseller(is);
}

static Cevap gorselSil(const Is &is)
{
    // The others keep their numbers. The gap does not matter, since only their order is used.
    sil(is.vt, "mgz_gorseller", is.c.parca);
    return gorseller(is);
}

static Cevap gorselSirala(const Is &is)
{
    sirala(is, "mgz_gorseller");
    return gorseller(is);
}

// ---------------------------------------------------------------- pages
static Cevap sayfalar(const Is &is)
{
    // The full text of each page is in the list, so the editor needs no further request to open
    // one.
    return QJsonObject{
        {"sayfalar", dizi(is.vt, "id, baslik, slug, icerik, aktif, footer", "mgz_sayfalar ORDER BY sira, rowid")}};
}

// The page's address, made of its first title. It stays when that changes: people have it in their bookmarks.
static QString yeniSlug(VtDosyasi &vt, const QString &baslik)
{
    static const QList<std::pair<QChar, QChar>> harfler{{u'ı', u'i'}, {u'İ', u'i'}, {u'ş', u's'}, {u'ğ', u'g'},
                                                        {u'ü', u'u'}, {u'ö', u'o'}, {u'ç', u'c'}};
    static const QRegularExpression disinda(u"[^a-z0-9]+"_s);
    QString slug = baslik;
    // Must come before toLower, which turns İ into an i and a separate combining dot. The dot
    // would then become a hyphen: "İletişim" would end up as "i-letisim".
    slug.replace(u'İ', u'i');
    slug = slug.toLower();
    for (const auto &[turkce, latin] : harfler)
        slug.replace(turkce, latin);
    // Each run of other characters becomes one space, and simplified drops those at the ends, so
    // no hyphen is left there. "Gizlilik & Çerez!" gives "gizlilik-cerez".
    slug = slug.replace(disinda, u" "_s).simplified().replace(u' ', u'-');
    if (slug.isEmpty())
        slug = u"sayfa"_s;
    QString sonuc = slug;
    // "iletisim" is treated as taken even when no page has it, so a page titled "İletişim" gets
    // "iletisim-2", and the next one "iletisim-3". The column is UNIQUE, so a repeated address
    // would make the insert fail.
    for (int no = 2; sonuc == "iletisim"_L1 || vt.tek("SELECT 1 FROM mgz_sayfalar WHERE slug = ?", {sonuc}); ++no)
        sonuc = slug + u'-' + QString::number(no);
    return sonuc;
}

static void sayfaEkle(VtDosyasi &vt, Alanlar alanlar)
{
    // Only new pages pass here, which is how an address stays as it was first made. The fields
    // come in as a copy, so the caller's are not changed.
    alanlar += Alanlar{{u"slug"_s, yeniSlug(vt, alanlar.deger(u"baslik").toString())},
                       {u"sira"_s, sonraki(vt, "mgz_sayfalar")}};
    ekle(vt, "mgz_sayfalar", alanlar);
}

static Cevap sayfaKaydet(const Is &is)
{
    // The title is required and limited in length; the content is taken as it comes, with no
    // limit.
    const Alanlar alanlar{{u"baslik"_s, gerekli(is.c, "baslik", 120, u"Sayfa başlığı"_s)},
                          {u"icerik"_s, is.c.veri["icerik"].toString()},
                          {u"aktif"_s, int(json::bayrak(is.c.veri["aktif"]))},
                          {u"footer"_s, int(json::bayrak(is.c.veri["footer"]))}};
    if (const QString id = metin(is.c, "id", 60); id.isEmpty()) {
        sayfaEkle(is.vt, alanlar);
    } else {
        // Looked up for the check alone; the row itself is not used.
        bul(is.vt, "mgz_sayfalar", id);
        guncelle(is.vt, "mgz_sayfalar", id, alanlar);
    }
    return sayfalar(is);
}

static Cevap sayfaSil(const Is &is)
{
    sil(is.vt, "mgz_sayfalar", is.c.parca);
    return sayfalar(is);
}

static Cevap sayfaSirala(const Is &is)
{
    sirala(is, "mgz_sayfalar");
    return sayfalar(is);
}

QList<Uc> magaza::vitrinUclari()
{
    using enum Gerek;
    // Each change answers with the same list as the GET of its group, so the client can redraw
    // from the answer.
    return {
        {"GET", u"eticaret/banner"_s, Uc::sirkete, uc<icerik, gorseller>},
        {"POST", u"eticaret/banner"_s, Uc::sirkete, uc<icerik, gorselKaydet>},
        {"POST", u"eticaret/banner/sira"_s, Uc::sirkete, uc<icerik, gorselSirala>},
        {"DELETE", u"eticaret/banner/*"_s, Uc::sirkete, uc<icerik, gorselSil>},
        {"GET", u"eticaret/sayfa"_s, Uc::sirkete, uc<icerik, sayfalar>},
        {"POST", u"eticaret/sayfa"_s, Uc::sirkete, uc<icerik, sayfaKaydet>},
        {"POST", u"eticaret/sayfa/sira"_s, Uc::sirkete, uc<icerik, sayfaSirala>},
        {"DELETE", u"eticaret/sayfa/*"_s, Uc::sirkete, uc<icerik, sayfaSil>},
    };
}

// ---------------------------------------------------------------- a shop that has been dressed already
static void ornekGorseller(VtDosyasi &vt)
{
    // Links to the stock group of that name, or to all products when the company has no such
    // group.
    const auto kategori = [&vt](const QString &ad) {
        const auto grup = vt.tek("SELECT id FROM gruplar WHERE modul = 'stok' AND ad = ? AND silindi = 0", {ad});
        return grup ? u"/kategori/"_s + grup->metin("id") : u"/urunler"_s;
    };
    // Pictures are shown unless the entry says otherwise, as only the third one does.
    struct {
        QString tur;
        QColor renk;
        QStringList yiyecekler;
        QString ustBaslik;
        QString baslik;
        QString altYazi;
        QString link;
        bool aktif = true;
    } const ornekler[] = {
        {u"slider"_s,
         0xF59E0B,
         {u"bal"_s, u"peynir"_s, u"yumurta"_s},
         u"KAHVALTI ŞENLİĞİ"_s,
         u"Güne güzel başlayın"_s,
         u"Bal, peynir ve zeytinde hafta sonuna kadar %15 indirim"_s,
         kategori(u"Gıda"_s)},
        {u"slider"_s,
         0x84B33A,
         {u"zeytin"_s, u"ekmek"_s, u"domates"_s},
         u"YENİ HASAT"_s,
         u"Erken hasat zeytinyağı geldi"_s,
         u"Soğuk sıkım, sınırlı sayıda"_s,
         kategori(u"Bakkaliye"_s)},
        {u"slider"_s, 0x4F86E8, {u"cay"_s, u"kahve"_s}, {}, u"Kış İndirimi Başladı"_s, {}, u"/urunler"_s, false},
        {u"banner"_s, 0xC9784A, {u"cay"_s, u"kahve"_s}, {}, u"Çay saati"_s, {}, u"/blog"_s},
        {u"banner"_s, 0x2FA8A0, {u"kebap"_s}, u"Kampanya"_s, u"Mangal haftası"_s, {}, kategori(u"Et Ürünleri"_s)},
    };
    // One count runs through both kinds: sliders get 1 to 3, banners 4 and 5. They are listed
    // apart, so only the order within a kind matters.
    int sira = 0;
    for (const auto &o : ornekler) {
        const QByteArray resim = *Gorsel::jpeg(vitrinResmi(o.renk, o.yiyecekler), 1 << 20, {85});
        // The column holds text, so the JPEG bytes are stored as Base64.
        const QString veri = QString::fromLatin1(resim.toBase64());
        ekle(vt, "mgz_gorseller",
             {{u"tur"_s, o.tur},
              {u"veri"_s, veri},
              {u"onizleme"_s, kucugu(o.tur, veri)},
              {u"ust_baslik"_s, o.ustBaslik},
              {u"baslik"_s, o.baslik},
              {u"alt_yazi"_s, o.altYazi},
              {u"buton"_s, u""_s},
              {u"link"_s, o.link},
              {u"aktif"_s, int(o.aktif)},
              {u"sira"_s, ++sira}});
    }
}

void magaza::vitrinTablolari(VtDosyasi &vt)
{
    // The pages table marks the whole setup as done. The CREATE statements would fail on a second
    // run, and sample pages that have been deleted do not come back.
    if (vt.tek("SELECT 1 FROM sqlite_master WHERE name = 'mgz_sayfalar'"))
        return;
    vt.yazimda([&vt] {
        vt.komut(tablolar);
        // Leaves only the lambda, after the tables have been made: a company without documents
        // gets them empty.
        if (!vt.tek("SELECT 1 FROM belgeler LIMIT 1"))
            return;
        ornekGorseller(vt);
        // Goes through sayfaEkle like a page made by hand, so the samples get their addresses and
        // keep the order of this list.
        for (const OrnekSayfa &s : ornekSayfalar())
            sayfaEkle(vt, {{u"baslik"_s, s.baslik},
                           {u"icerik"_s, s.icerik},
                           {u"aktif"_s, int(s.aktif)},
                           {u"footer"_s, int(s.altMenude)}});
    });
}
