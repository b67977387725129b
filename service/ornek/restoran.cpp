// A small restaurant for a first look: its tables, its stations and what is on its menu.
#include "../deneme_servisi.h"
#include "ornek_sirket.h"

#include <QJsonArray>

using namespace Qt::StringLiterals;

namespace {
// Fills a demo service with a small restaurant: two fixed menus become stock cards with prices,
// and two stations are set up beside them. menuYaz writes one menu under a new group and returns
// the group's id, which ornekRestoranKur hands to the bar station. That is why the menus are
// written before the stations.
struct Yemek {
    QString ad;
    int fiyat; // lira, with VAT
};
} // namespace

static const QList<Yemek> yemekler{
    {u"Mercimek Çorbası"_s, 120}, {u"Yayla Çorbası"_s, 130}, {u"Izgara Köfte"_s, 380},
    {u"Tavuk Şiş"_s, 340},        {u"Adana Dürüm"_s, 290},   {u"Kuşbaşılı Pide"_s, 310},
    {u"Lahmacun"_s, 110},         {u"Çoban Salata"_s, 140},  {u"Humus"_s, 135},
    {u"Künefe"_s, 220},           {u"Fırın Sütlaç"_s, 150},
};
static const QList<Yemek> icecekler{
    {u"Çay"_s, 30},    {u"Türk Kahvesi"_s, 90},  {u"Ayran"_s, 50},
    {u"Şalgam"_s, 60}, {u"Ev Limonatası"_s, 95}, {u"Su 0,5 L"_s, 20},
};

static QString menuYaz(DenemeServisi &servis, const QString &grup, const QString &onek, const QList<Yemek> &menu)
{
    const QString grupId = servis.ekle(u"gruplar"_s, {{"modul", "stok"}, {"seviye", 1}, {"ad", grup}});
    // Takes the warehouse created first as the default of the new cards. first() needs a row, so a
    // warehouse must exist before a menu is written.
    const QString depo = servis.oku("SELECT id FROM depolar ORDER BY olusturma LIMIT 1").first()[0].toString();
    int no = 0;
    for (const Yemek &y : menu) {
        // The counter starts again for each menu and only onek keeps the codes apart: the first
        // soup gets YMK001, tea gets ICK001.
        const QString stok = servis.ekle(u"stoklar"_s, {{"kod", onek + QString::number(++no).rightJustified(3, u'0')},
                                                        {"ad", y.ad},
                                                        {"birim", "Adet"},
                                                        {"kdv_orani", "10.00"},
                                                        {"grup_id", grupId},
                                                        {"varsayilan_depo_id", depo}});
        servis.ekle(u"stok_fiyatlari"_s, {{"stok_id", stok},
                                          {"tur", "satis"},
                                          {"fiyat_no", 1},
                                          {"fiyat", QString::number(y.fiyat) + ".000000"_L1},
                                          {"kdv_dahil", 1}});
    }
    return grupId;
}

void servis::ornekRestoranKur(DenemeServisi &servis)
{
    // One hall row is enough to return here, so a restaurant that already exists is left as it is.
    if (!servis.oku("SELECT 1 FROM rst_salonlar LIMIT 1").isEmpty())
        return;
    servis.restoranKur();
    menuYaz(servis, u"Yemekler"_s, u"YMK"_s, yemekler);
    const QString bar = menuYaz(servis, u"İçecekler"_s, u"ICK"_s, icecekler);
    servis.istasyonKur({{"ad", "Mutfak"}, {"varsayilan", true}});
    // Only the drinks group is bound to a station by id; the kitchen names no group and is marked
    // as the default instead.
    servis.istasyonKur({{"ad", "Bar"}, {"gruplar", QJsonArray{bar}}});
}
