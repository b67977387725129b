// Halls and tables.
#include "restoran.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace restoran;

static constexpr int enCokMasa = 200; // at once

static Cevap tanimlar(const Is &is)
{
    // Tables are joined to their halls only for the order, hall by hall. The hall's own `silindi`
    // needs no test, since salonSil marks its tables along with it.
    return QJsonObject{{"salonlar", dizi(is.vt, "id, ad, sira", "rst_salonlar WHERE silindi = 0 ORDER BY sira")},
                       {"masalar", dizi(is.vt, "m.id, m.ad, m.salon_id, m.sira",
                                        "rst_masalar m JOIN rst_salonlar s ON s.id = m.salon_id"
                                        " WHERE m.silindi = 0 ORDER BY s.sira, m.sira")}};
}

// Counts over the whole table, removed rows and all halls included, so a new entry goes behind
// everything; an empty table gives 1. `tablo` becomes part of the SQL and has to be a fixed name
// from the code.
static int sonrakiSira(const Is &is, const char *tablo)
{
    return (*is.vt.tek(QByteArray("SELECT COALESCE(MAX(sira), 0) + 1 FROM ") + tablo))[0].toInt();
}

static Cevap salonEkle(const Is &is)
{
    const QString id =
        ekle(is.vt, "rst_salonlar",
             {{u"ad"_s, gerekli(is.c, "ad", 60, u"Salon adı"_s)}, {u"sira"_s, sonrakiSira(is, "rst_salonlar")}});
    return QJsonObject{{"id", id}};
}

static Cevap salonDegistir(const Is &is)
{
    const Satir salon = bul(is.vt, "rst_salonlar", is.c.parca);
    // The name has to be sent again, while a `sira` that is missing or no number leaves the hall
    // in its place.
    guncelle(is.vt, "rst_salonlar", is.c.parca,
             {{u"ad"_s, gerekli(is.c, "ad", 60, u"Salon adı"_s)},
              {u"sira"_s, is.c.veri["sira"].toInt(int(salon.sayi("sira")))}});
    return QJsonObject{{"id", is.c.parca}};
}

// Refuses while something is open there. `kosul` names the tables by `?`.
static void bosIste(const Is &is, const QByteArray &kosul)
{
    // `kosul` is put into the SQL and must hold exactly one `?`, which takes the id from the
    // address. One open bill is enough to refuse, and its table is named in the message.
    if (const auto dolu = is.vt.tek("SELECT masa FROM rst_hesaplar WHERE durum = 'acik' AND " + kosul, {is.c.parca}))
        throw ServisHatasi(
            409, u"MASA_DOLU"_s,
            u"%1 masasında açık hesap var. Önce hesabını alın ya da masayı boşaltın."_s.arg(dolu->metin("masa")));
}

// Nothing is marked until the whole hall has proved free. The rows stay, only marked: rst_hesaplar
// joins halls and tables without looking at `silindi`, so old bills keep the names of their
// places.
static Cevap salonSil(const Is &is)
{
    bul(is.vt, "rst_salonlar", is.c.parca);
    bosIste(is, "masa_id IN (SELECT id FROM rst_masalar WHERE salon_id = ?)");
    is.vt.yaz("UPDATE rst_masalar SET silindi = 1 WHERE salon_id = ?", {is.c.parca});
    guncelle(is.vt, "rst_salonlar", is.c.parca, {{u"silindi"_s, 1}});
    return QJsonObject();
}

// Names are unique within a hall among the tables that are not removed. `haric` leaves out the
// table being changed, which would otherwise clash with itself.
static bool masaVar(const Is &is, const QString &salonId, const QString &ad, const QString &haric = {})
{
    // With an SQL NULL, `id <> ?` would hold for no row and each name would seem free, so a null
    // `haric` is replaced first.
    return is.vt
        .tek("SELECT 1 FROM rst_masalar WHERE salon_id = ? AND ad = ? AND id <> ? AND silindi = 0",
             {salonId, ad, haric.isNull() ? u""_s : haric})
        .has_value();
}

static ServisHatasi masaVarHatasi(const QString &ad)
{
    return {409, u"MASA_VAR"_s, u"Bu salonda %1 adlı bir masa zaten var."_s.arg(ad)};
}

// Adds either one named table or a numbered range. A single name that is taken is an error; in a
// range the taken names are skipped, so a range can be extended by asking for it again with a
// higher end. The answer counts what was really added.
static Cevap masaEkle(const Is &is)
{
    const QString salonId = bul(is.vt, "rst_salonlar", is.c.veri["salon_id"].toString()).metin("id");
    QStringList adlar;
    if (is.c.veri.contains("ad"_L1)) {
        adlar << gerekli(is.c, "ad", 30, u"Masa adı"_s);
        if (masaVar(is, salonId, adlar.first()))
            throw masaVarHatasi(adlar.first());
    } else {
        // -1 stands for a number that is missing or unreadable, and the test below refuses it.
        const int ilk = is.c.veri["baslangic"].toInt(-1);
        const int son = is.c.veri["bitis"].toInt(-1);
        // Both ends belong to the range: 1 to 200 has a difference of 199 and passes, 1 to 201 is
        // refused.
        if (ilk < 0 || son < ilk || son - ilk >= enCokMasa)
            throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Masa numaralarının aralığı geçersiz."_s);
        const QString onek = metin(is.c, "onek", 20);
        // With the prefix "Bahçe", 1 to 3 gives "Bahçe 1", "Bahçe 2" and "Bahçe 3"; without one,
        // just the numbers.
        for (int no = ilk; no <= son; ++no)
            adlar << (onek.isEmpty() ? QString() : onek + u' ') + QString::number(no);
    }
    int eklenen = 0;
    // Read once and moved on only for a table that is added, so skipped names leave no gaps.
    int sira = sonrakiSira(is, "rst_masalar");
    for (const QString &ad : std::as_const(adlar)) {
        if (masaVar(is, salonId, ad))
            continue;
        ekle(is.vt, "rst_masalar", {{u"salon_id"_s, salonId}, {u"ad"_s, ad}, {u"sira"_s, sira++}});
        ++eklenen;
    }
    return QJsonObject{{"eklenen", eklenen}};
}

static Cevap masaDegistir(const Is &is)
{
    const Satir masa = bul(is.vt, "rst_masalar", is.c.parca);
    const QString ad = gerekli(is.c, "ad", 30, u"Masa adı"_s);
    const QString salonId = bul(is.vt, "rst_salonlar", is.c.veri["salon_id"].toString()).metin("id");
    // The name is checked in the hall that the table is going to, which may not be the one it
    // stands in.
    if (masaVar(is, salonId, ad, is.c.parca))
        throw masaVarHatasi(ad);
    guncelle(is.vt, "rst_masalar", is.c.parca,
             {{u"ad"_s, ad}, {u"salon_id"_s, salonId}, {u"sira"_s, is.c.veri["sira"].toInt(int(masa.sayi("sira")))}});
    return QJsonObject();
}

// A table with an open bill stays. Once marked, its name is free again, because masaVar passes
// over removed tables.
static Cevap masaSil(const Is &is)
{
    bul(is.vt, "rst_masalar", is.c.parca);
    bosIste(is, "masa_id = ?");
    guncelle(is.vt, "rst_masalar", is.c.parca, {{u"silindi"_s, 1}});
    return QJsonObject();
}

QList<Uc> restoran::tanimUclari()
{
    using enum Gerek;
    // Whoever may look at the restaurant can read the plan; changing it takes the right "ayarlar".
    // The changes are not GETs, so yurut makes each one a single write, and the tables of a range
    // are added together.
    return {
        {"GET", u"restoran/tanimlar"_s, Uc::sirkete, uc<gormek, tanimlar>},
        {"POST", u"restoran/salonlar"_s, Uc::sirkete, uc<ayarlar, salonEkle>},
        {"PUT", u"restoran/salonlar/*"_s, Uc::sirkete, uc<ayarlar, salonDegistir>},
        {"DELETE", u"restoran/salonlar/*"_s, Uc::sirkete, uc<ayarlar, salonSil>},
        {"POST", u"restoran/masalar"_s, Uc::sirkete, uc<ayarlar, masaEkle>},
        {"PUT", u"restoran/masalar/*"_s, Uc::sirkete, uc<ayarlar, masaDegistir>},
        {"DELETE", u"restoran/masalar/*"_s, Uc::sirkete, uc<ayarlar, masaSil>},
    };
}
