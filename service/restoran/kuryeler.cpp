// Couriers. An order keeps the name of its own.
#include "restoran.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace restoran;

// Lists, adds, changes and deletes couriers; kuryeYaz serves POST and PUT alike, and adds a row
// when the path has no id.
static Cevap kuryeler(const Is &is)
{
    return QJsonObject{{"kuryeler", dizi(is.vt, "id, ad, telefon, aktif", "rst_kuryeler ORDER BY rowid")}};
}

static Cevap kuryeYaz(const Is &is)
{
    // A PUT writes these fields in full: one that leaves out aktif makes the courier active again
    // instead of keeping the old value.
    const Alanlar alanlar{{u"ad"_s, gerekli(is.c, "ad", 60, u"Kuryenin adı"_s)},
                          {u"telefon"_s, metin(is.c, "telefon", 20)},
                          {u"aktif"_s, is.c.veri["aktif"].toBool(true)}};
    if (is.c.parca.isEmpty())
        return QJsonObject{{"id", ekle(is.vt, "rst_kuryeler", alanlar)}};
    guncelle(is.vt, "rst_kuryeler", bul(is.vt, "rst_kuryeler", is.c.parca).metin("id"), alanlar);
    return QJsonObject{{"id", is.c.parca}};
}

static Cevap kuryeSil(const Is &is)
{
    sil(is.vt, "rst_kuryeler", is.c.parca);
    return QJsonObject();
}

QList<Uc> restoran::kuryeUclari()
{
    using enum Gerek;
    // Reading the list asks for gormek, and the changes ask for ayarlar.
    return {
        {"GET", u"restoran/kuryeler"_s, Uc::sirkete, uc<gormek, kuryeler>},
        {"POST", u"restoran/kuryeler"_s, Uc::sirkete, uc<ayarlar, kuryeYaz>},
        {"PUT", u"restoran/kuryeler/*"_s, Uc::sirkete, uc<ayarlar, kuryeYaz>},
        {"DELETE", u"restoran/kuryeler/*"_s, Uc::sirkete, uc<ayarlar, kuryeSil>},
    };
}
