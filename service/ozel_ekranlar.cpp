/*
 * Keeps an account's own record screens as one JSON array under a single setting of the database.
 * Reading falls back on a built-in vehicle maintenance screen as long as nothing has been stored.
 * Writing and deleting load the whole array, change it in memory and store it whole again, so the
 * first change also stores the built-in screen, unless that is the one deleted or replaced.
 * Screens are told apart by their "kod".
 */
#include "ozel_ekranlar.h"

#include <QJsonDocument>

using namespace Qt::StringLiterals;
using namespace servis;

static QJsonObject alan(const QString &ad, const QString &etiket, const QString &tur, QJsonObject ek = {})
{
    // These go in after the extras, so a key of the same name in ek gives way to the parameter.
    ek.insert(u"ad"_s, ad);
    ek.insert(u"etiket"_s, etiket);
    ek.insert(u"tur"_s, tur);
    return ek;
}

static QJsonObject rapor(const QString &ad, const QString &grupla, const QStringList &toplamlar)
{
    return {{"ad", ad}, {"grupla", grupla}, {"toplamlar", QJsonArray::fromStringList(toplamlar)}};
}

// The one that every account has at first. It has a field of each type.
static QJsonObject aracBakim()
{
    // The formula, columns, sums, filters and reports below refer to these fields by their ad, so
    // a renamed field has to be renamed there too. Only tarih_ay, by which a report groups, is no
    // field of this list.
    const QJsonArray alanlar{
        alan(u"tarih"_s, u"Tarih"_s, u"tarih"_s, {{"zorunlu", true}}),
        alan(u"plaka"_s, u"Plaka"_s, u"metin"_s, {{"zorunlu", true}, {"uzunluk", 12}}),
        alan(u"islem"_s, u"İşlem"_s, u"secim"_s,
             {{"secenekler", QJsonArray{u"Periyodik bakım"_s, u"Lastik"_s, u"Muayene"_s, u"Onarım"_s}}}),
        alan(u"servis"_s, u"Servis"_s, u"cari"_s),
        alan(u"km"_s, u"Kilometre"_s, u"sayi"_s, {{"ondalik", 0}, {"min", 0}}),
        alan(u"garanti"_s, u"Garanti kapsamında"_s, u"evet_hayir"_s),
        alan(u"malzeme"_s, u"Depodan malzeme"_s, u"stok"_s),
        alan(u"malzeme_miktari"_s, u"Malzeme miktarı"_s, u"miktar"_s, {{"ondalik", 3}, {"min", 0}}),
        alan(u"iscilik"_s, u"İşçilik"_s, u"tutar"_s),
        alan(u"parca"_s, u"Parça"_s, u"tutar"_s),
        alan(u"toplam"_s, u"Toplam"_s, u"formul"_s, {{"formul", "iscilik + parca"}}),
        alan(u"notlar"_s, u"Notlar"_s, u"uzun_metin"_s),
    };
    return {
        {"kod", "arac_bakim"},
        {"ad", u"Araç Bakımları"_s},
        {"surum", 2},
        {"renk", "#0284C7"},
        {"ikon", "takvim"},
        {"tanim",
         QJsonObject{
             {"aciklama", u"Servis ve lastik değişimleri"_s},
             {"alanlar", alanlar},
             {"liste",
              QJsonObject{{"sutunlar", QJsonArray{"tarih", "plaka", "islem", "servis", "iscilik", "parca", "toplam"}},
                          {"siralama", "tarih"},
                          {"toplamlar", QJsonArray{"iscilik", "parca", "toplam"}}}},
             {"filtreler", QJsonArray{"tarih", "islem", "servis"}},
             {"raporlar", QJsonArray{rapor(u"Aylara göre"_s, u"tarih_ay"_s, {u"iscilik"_s, u"parca"_s, u"toplam"_s}),
                                     rapor(u"Araca göre"_s, u"plaka"_s, {u"toplam"_s})}},
         }},
    };
}

static const QString anahtar = u"ozel_ekranlar"_s;

QJsonArray servis::ozelEkranlar(VtDosyasi &vt)
{
    // A stored "[]" isn't null: an account that has deleted its last screen gets an empty list,
    // not the built-in one again. Text that can't be parsed also gives an empty array.
    const QString degisenler = vt.ayarOku(anahtar);
    return degisenler.isNull() ? QJsonArray{aracBakim()} : QJsonDocument::fromJson(degisenler.toUtf8()).array();
}

void servis::ozelEkranSil(VtDosyasi &vt, const QString &kod)
{
    QJsonArray kalanlar;
    for (const QJsonValue &ekran : ozelEkranlar(vt))
        if (ekran["kod"].toString() != kod)
            kalanlar << ekran;
    vt.ayarYaz(anahtar, QString::fromUtf8(QJsonDocument(kalanlar).toJson(QJsonDocument::Compact)));
}

void servis::ozelEkranYaz(VtDosyasi &vt, const QJsonObject &ekran)
{
    // Deleting first keeps one screen per code. The new one goes to the end of the list, whatever
    // place the old one had.
    ozelEkranSil(vt, ekran["kod"].toString());
    // Has to be read after the delete, which has just stored the list without the old screen.
    QJsonArray hepsi = ozelEkranlar(vt);
    hepsi << ekran;
    vt.ayarYaz(anahtar, QString::fromUtf8(QJsonDocument(hepsi).toJson(QJsonDocument::Compact)));
}
