// The menu that guests open with their telephones: its settings, and the page itself.
#include "restoran.h"

#include "cekirdek/json.h"
#include "cekirdek/senkron/yerel_yazici.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace restoran;

// The whole menu lies under this one key of the company's settings, as a JSON object in text.
static const QString anahtar = u"qr_menu"_s;

static QJsonObject oku(Defter &defter)
{
    // A setting that is missing, broken or empty comes out as an empty object, and the defaults
    // step in. They hold no `kod`, which is how ayarlariOku and yaz know that the menu has no
    // address yet.
    QJsonObject menu = QJsonDocument::fromJson(defter.vt.ayarOku(anahtar).toUtf8()).object();
    if (menu.isEmpty())
        menu = {{"aktif", true},           {"baslik", defter.sirket().metin("ad")},
                {"aciklama", ""},          {"renk", "#F97316"},
                {"gruplar", QJsonValue()}, {"gorsel_goster", true}};
    return menu;
}

static Cevap gorunen(const Is &is, QJsonObject menu)
{
    // `menu` is a copy, so taking `kod` out of it leaves the stored menu alone; the code goes out
    // as the end of the address.
    menu["adres"] = QString(is.c.istek.kok + "menu/"_L1 + menu.take("kod"_L1).toString());
    return menu;
}

static QJsonObject yaz(const Is &is, QJsonObject menu)
{
    // A code is drawn just where none is there, so that a change of the settings keeps the guests'
    // address.
    if (!menu.contains("kod"_L1))
        menu["kod"] = YerelYazici::yeniId().remove(u'-').right(16);
    is.vt.ayarYaz(anahtar, QString::fromUtf8(Cevap(menu).json));
    return menu;
}

static Cevap ayarlariOku(const Is &is)
{
    const QJsonObject menu = oku(*is.c.defter);
    return gorunen(is, menu.contains("kod"_L1) ? menu : yaz(is, menu));
}

static Cevap ayarlariYaz(const Is &is)
{
    // Starting from the stored menu carries `kod` over, which is not read from the request.
    QJsonObject menu = oku(*is.c.defter);
    menu["baslik"] = gerekli(is.c, "baslik", 120, u"Menü başlığı"_s);
    menu["aciklama"] = metin(is.c, "aciklama", 400);
    for (const char *alan : {"aktif", "renk", "gruplar", "gorsel_goster"})
        menu[QLatin1String(alan)] = is.c.veri[QLatin1String(alan)];
    return gorunen(is, yaz(is, menu));
}

static Cevap kodYenile(const Is &is) // the old address ends
{
    QJsonObject menu = oku(*is.c.defter);
    // Without `kod`, yaz draws a new one, and sayfa then finds no menu for the old.
    menu.remove("kod"_L1);
    return gorunen(is, yaz(is, menu));
}

// ---------------------------------------------------------------- the guests' page
static QString urunler(Defter &defter, const QJsonValue &gruplar)
{
    QString sonuc;
    QString grup;
    // A null ?1 switches the filter off, so a `gruplar` that is not an array shows all groups.
    // Products without such a price drop out through the inner join; those without a group come
    // last, under 'Diğer'.
    for (const Satir &s : defter.vt.oku(
             "SELECT COALESCE(g.ad, 'Diğer') AS grup, s.ad, s.kdv_orani, f.fiyat, f.kdv_dahil FROM stoklar s"
             " JOIN stok_fiyatlari f ON f.stok_id = s.id AND f.tur = 'satis' AND f.fiyat_no = 1 AND f.silindi = 0"
             " AND f.doviz_kod = 'TRY' LEFT JOIN gruplar g ON g.id = s.grup_id WHERE s.silindi = 0 AND s.aktif = 1"
             " AND (?1 IS NULL OR s.grup_id IN (SELECT value FROM json_each(?1))) ORDER BY g.ad IS NULL, g.ad, s.ad",
             {gruplar.isArray() ? QVariant(idler(gruplar)) : QVariant()})) {
        const Ondalik fiyat = ond(s["fiyat"]);
        if (!fiyat.pozitif())
            continue;
        // The rows come sorted by group, so a change of name is enough to start a new heading.
        if (s.metin("grup") != grup) {
            grup = s.metin("grup");
            sonuc += u"<h2>%1</h2>"_s.arg(grup.toHtmlEscaped());
        }
        // A price without tax gets it added: 50 at a rate of 20 is 50 * 120 / 100 = 60.
        const Ondalik dahil = s.bayrak("kdv_dahil") ? fiyat : (fiyat * (ond(s["kdv_orani"]) + 100)).bol(100);
        sonuc += u"<p>%1 <b>%2 TL</b></p>"_s.arg(s.metin("ad").toHtmlEscaped(), Bicim::tutar(dahil));
    }
    return sonuc;
}

static Cevap sayfa(Servis &servis, const Cagri &c)
{
    for (const auto &defter : servis.defterler) {
        const QJsonObject menu = oku(*defter);
        // A menu without a code reads as an empty string here and would match an address that has
        // none either, hence the first test.
        if (c.parca.isEmpty() || menu["kod"].toString() != c.parca)
            continue;
        const QString govde =
            json::bayrak(menu["aktif"]) ? urunler(*defter, menu["gruplar"]) : u"<p>Menü şu an gösterilemiyor.</p>"_s;
        return {u"<!doctype html><meta charset=utf-8><meta name=viewport content=\"width=device-width\">"
                "<title>%1</title><h1>%1</h1><p>%2</p>%3"_s
                    .arg(menu["baslik"].toString().toHtmlEscaped(), menu["aciklama"].toString().toHtmlEscaped(), govde)
                    .toUtf8(),
                "text/html; charset=utf-8"};
    }
    throw ServisHatasi(404, u"BULUNAMADI"_s, u"Bu bağlantı geçersiz."_s);
}

QList<Uc> restoran::qrMenuUclari()
{
    using enum Gerek;
    // sayfa goes in without uc: guests have no user whose rights yurut could check, and the code
    // alone finds the company.
    return {
        {"GET", u"restoran/qr-menu"_s, Uc::sirkete, uc<ayarlar, ayarlariOku>},
        {"PUT", u"restoran/qr-menu"_s, Uc::sirkete, uc<ayarlar, ayarlariYaz>},
        {"POST", u"restoran/qr-menu/kod"_s, Uc::sirkete, uc<ayarlar, kodYenile>},
        {"GET", u"menu/*"_s, Uc::herkese, sayfa},
    };
}
