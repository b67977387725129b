/*
 * Checks how records of a custom screen are stored, listed and grouped, without any window. Some
 * records go through the service, which cleans values, works out formulas and checks the fields;
 * others are written as raw text, so that the list meets what the service would not have stored.
 * The list comes from a provider that follows the tables, and the reports are made from its rows.
 * Descriptions are built on the spot with the code "deneme", which the raw records must carry to
 * belong to them.
 */
#include "moduller/ozel_ekran/ozel_kayit_servisi.h"
#include "ozel_denemesi.h"
#include "sirket.h"

#include "moduller/ozel_ekran/ozel_kayitlar.h"

namespace {
class OzelKayitlar : public Sirket {
protected:
    // Waits for the service and gives back the id of the record. An empty id makes a new one;
    // otherwise only the given fields are changed.
    QString kaydet(const OzelEkranTanim &tanim, const QJsonObject &degisenler, const QString &id = {},
                   const QJsonObject &eksikler = {})
    {
        return bekle(servis.kaydet(tanim, degisenler, id, eksikler));
    }
    QString veri(const QString &id) { return satir("ozel_kayitlar", id).metin("veri"); }
    void yaz(const QString &id, const char *veri, int surum = 1)
    {
        // Goes past the service, so the text may be anything, even no JSON, and the version is
        // whatever the test says.
        ekle("ozel_kayitlar", {{"id", id}, {"ekran_kod", "deneme"}, {"veri", veri}, {"tanim_surum", surum}});
    }
    QStringList satirlar(const OzelEkranTanim &tanim) // as they read
    {
        const auto liste = ozelKayitlarSaglayici(kap, tanim);
        QStringList sonuc;
        for (const Satir &s : bekle(liste->ilk())) {
            // The row's own id comes first, then the fields in the order of the description, so a
            // field called "id" can be told from it.
            QStringList metinler{s.metin("id")};
            for (const OzelAlan &a : tanim.alanlar)
                metinler << ozelDegerMetni(a, s);
            sonuc << metinler.join('|');
        }
        return sonuc;
    }

    OzelKayitServisi &servis = ozelKayitServisiSaglayici(kap);
};
} // namespace

TEST_F(OzelKayitlar, aSaveChangesOnlyWhatTheUserHasChanged)
{
    const OzelEkranTanim tanim = ozelTanim({ozelAlan("a", "metin", {{"zorunlu", true}}), ozelAlan("b", "tutar"),
                                            ozelAlan("c", "formul", {{"formul", "b * 2"}})});
    // Blanks around the text go, the amount gets two decimals and the formula is worked out: 1 * 2
    // is stored as "2.00".
    const QString id = kaydet(tanim, {{"a", " bir "}, {"b", "1"}});
    EXPECT_EQ(veri(id), R"({"a":"bir","b":"1.00","c":"2.00"})");

    bekle(v.isle([id](VtDosyasi &d) { // another device
        d.satirGuncelle("ozel_kayitlar", id, {{"veri", R"({"a":"iki","b":"1.00","c":"2.00"})"}});
    }));
    // Only b is sent, so a keeps what the other device wrote, and the formula becomes 5 * 2 =
    // 10.00. The last argument serves only fields the record lacks; a is there, so it isn't used.
    kaydet(tanim, {{"b", "5"}}, id, {{"a", "eksik değil"}});
    EXPECT_EQ(veri(id), R"({"a":"iki","b":"5.00","c":"10.00"})");
    // Null empties a field. Here it is a required one, so the save is refused and the record stays
    // as it was.
    EXPECT_EQ(red(servis.kaydet(tanim, {{"a", QJsonValue()}}, id)), "A zorunludur.");
    EXPECT_EQ(veri(id), R"({"a":"iki","b":"5.00","c":"10.00"})");

    bekle(servis.sil(tanim, id));
    // Saving must not bring a deleted record back, nor make a new one in its place.
    EXPECT_EQ(red(servis.kaydet(tanim, {{"b", "6"}}, id)), "Kayıt bulunamadı; bu arada silinmiş olabilir.");
}

TEST_F(OzelKayitlar, anOlderDescriptionKeepsWhatItDoesNotKnow)
{
    // This description has version 3 and knows only a. A record of version 4 keeps b and its
    // version, since a newer description may need them; one of version 2 loses b and is raised to
    // 3.
    const OzelEkranTanim eski = ozelTanim({ozelAlan("a", "metin")}, {}, 3);
    yaz("yeni", R"({"a":"x","b":"y"})", 4);
    yaz("eski", R"({"a":"x","b":"y"})", 2);
    kaydet(eski, {{"a", "z"}}, "yeni");
    kaydet(eski, {{"a", "z"}}, "eski");
    EXPECT_EQ(defter("ozel_kayitlar", "veri, tanim_surum"), QStringList({R"({"a":"z","b":"y"} 4)", R"({"a":"z"} 3)"}));
}

TEST_F(OzelKayitlar, aFileComesInByHundredsAndStopsWhereItFails)
{
    const OzelEkranTanim tanim = ozelTanim({ozelAlan("a", "sayi", {{"ondalik", 0}})});
    // One line stands in the outbox for each package, in the order of writing, so this shows how
    // an import was divided.
    const auto paketler = [this] {
        QStringList sonuc;
        for (const Satir &s : bekle(v.oku("SELECT ozet FROM giden_kutusu ORDER BY rowid")))
            sonuc << s[0].toString();
        return sonuc;
    };
    QList<QJsonObject> kayitlar;
    for (int i = 0; i < 201; ++i)
        kayitlar << QJsonObject{{"a", i}};
    // An empty import gives 0 and leaves no package: the three expected below are 100 + 100 + 1
    // records of the next one.
    EXPECT_EQ(bekle(servis.topluEkle(tanim, {})), 0);
    EXPECT_EQ(bekle(servis.topluEkle(tanim, kayitlar)), 201);
    EXPECT_EQ(paketler(),
              QStringList({"Deneme: Excel'den 100 kayıt", "Deneme: Excel'den 100 kayıt", "Deneme: Excel'den 1 kayıt"}));

    int eklenen = 0;
    // Fails in the second hundred. The first was reported and stays, the second is undone as a
    // whole, so 201 + 100 = 301 records are there at the end.
    v.bozulacakIs = 150;
    EXPECT_THROW(bekle(servis.topluEkle(tanim, kayitlar, [&](int n) { eklenen = n; })), std::exception);
    v.bozulacakIs = -1;
    EXPECT_EQ(eklenen, 100);
    EXPECT_EQ(defter("ozel_kayitlar", "id").size(), 301);
}

TEST_F(OzelKayitlar, theListReadsWhateverIsStored)
{
    ekle("cariler", {{"id", "c1"}, {"kod", "C1"}, {"unvan", "Poyraz Oto"}, {"ad", ""}, {"soyad", ""}});
    const OzelEkranTanim tanim = ozelTanim({ozelAlan("id", "metin"), ozelAlan("t", "tutar"), ozelAlan("g", "tarih"),
                                            ozelAlan("c", "cari"), ozelAlan("e", "evet_hayir")},
                                           {{"liste", QJsonObject{{"siralama", "t"}}}});
    // One record is in order; the others have no JSON at all, a number longer than 64 bits can
    // hold, a date and a customer that don't exist, or a plain number instead of text.
    yaz("1", R"({"id":"9","t":"1234.50","g":"2024-03-05","c":"c1","e":true})");
    yaz("2", "bozuk");
    yaz("3", R"({"t":"99999999999999999999.5","g":"dün","c":"yok","e":false})");
    yaz("4", R"({"t":"-1.255"})");
    yaz("5", R"({"t":1235})");
    // Sorted by amount as a number, largest first, as no direction is given. The record without
    // JSON is left out, an unknown customer reads "—", an unreadable date is empty, and -1.255 is
    // rounded away from zero to −1,26. A missing yes/no field is empty and not "Hayır".
    EXPECT_EQ(satirlar(tanim), QStringList({"3||99.999.999.999.999.999.999,50||—|Hayır", "5||1.235,00|||",
                                            "1|9|1.234,50|05.03.2024|Poyraz Oto|Evet", "4||−1,26|||"}));
}

TEST_F(OzelKayitlar, theListIsSortedByAFieldOfAnyName)
{
    // A quote and a dot have a meaning in a JSON path, so the name must be quoted properly to be
    // found when sorting.
    const OzelEkranTanim tanim =
        ozelTanim({ozelAlan("a\"b.c", "metin")}, {{"liste", QJsonObject{{"siralama", "a\"b.c"}}}});
    yaz("1", R"({"a\"b.c":"x"})");
    yaz("2", R"({"a\"b.c":"y"})");
    EXPECT_EQ(satirlar(tanim), QStringList({"2|y", "1|x"}));
}

TEST_F(OzelKayitlar, theFirstRowsStandWhereTheListWillHaveThem)
{
    // 7 * i % 100 repeats after a hundred rows and i % 13 far sooner, so both fields have equal
    // values. The first rows must agree with the full list on the order of those too.
    for (int i = 0; i < 120; ++i)
        yaz(QString::number(i), qPrintable(QString(R"({"t":"%1.50","m":"m%2"})").arg(i * 7 % 100).arg(i % 13)));
    yaz("bos", "{}");
    yaz("bozuk", "bozuk");
    // Both directions are tried for a number and a text, and then a field that the description
    // doesn't have.
    for (const auto &[alan, azalan] : {std::pair("t", true), {"t", false}, {"m", true}, {"m", false}, {"yok", true}}) {
        const OzelEkranTanim tanim = ozelTanim({ozelAlan("t", "tutar"), ozelAlan("m", "metin")},
                                               {{"liste", QJsonObject{{"siralama", alan}, {"azalan", azalan}}}});
        const auto liste = ozelKayitlarSaglayici(kap, tanim);
        const Satirlar ilkler = bekle(liste->ilkSatirlar());
        // Keeps the comparison below from passing with a first page that is empty or nearly so.
        EXPECT_GE(ilkler.size(), 99);
        EXPECT_EQ(ilkler, bekle(liste->ilk()).mid(0, ilkler.size())) << alan << azalan;
    }
}

TEST_F(OzelKayitlar, theListFollowsRecordsAndNames)
{
    ekle("stoklar", {{"id", "s1"}, {"kod", "S1"}, {"ad", "Yağ"}, {"birim", "Adet"}});
    const OzelEkranTanim tanim = ozelTanim({ozelAlan("s", "stok"), ozelAlan("t", "tutar")});
    const QString id = kaydet(tanim, {{"s", "s1"}, {"t", "3"}});
    const auto liste = ozelKayitlarSaglayici(kap, tanim);
    const auto arananlar = [&] {
        QStringList sonuc;
        // A list that isn't loaded yet counts as empty, so that the waiting below can simply ask
        // again.
        for (const Satir &s : liste->yuklendi() ? liste->deger() : Satirlar())
            sonuc << ozelAramaMetni(s).toString();
        return sonuc;
    };
    const auto beklenen = [&](const QStringList &metinler) {
        EXPECT_TRUE(olunca([&] { return arananlar() == metinler; })) << arananlar().join('|').toStdString();
    };
    beklenen({"Yağ 3,00"});
    // Writes the same card again under a new name. The record itself hasn't changed, but its row
    // shows the name and must follow.
    ekle("stoklar", {{"id", "s1"}, {"kod", "S1"}, {"ad", "Motor yağı"}, {"birim", "Adet"}});
    beklenen({"Motor yağı 3,00"});
    kaydet(tanim, {{"t", "4"}}, id);
    kaydet(tanim, {{"t", "5"}});
    // The second record has no stock item, so its text begins with the blank that separates the
    // empty name from the amount.
    beklenen({"Motor yağı 4,00", " 5,00"});
    bekle(servis.sil(tanim, id));
    beklenen({" 5,00"});
}

TEST_F(OzelKayitlar, reportsGroupWhatTheFiltersLeave)
{
    const OzelEkranTanim tanim =
        ozelTanim({ozelAlan("g", "tarih"), ozelAlan("m", "metin"), ozelAlan("t", "tutar")}, {});
    yaz("1", R"({"g":"2024-03-15","m":"a","t":"1.10"})");
    yaz("2", R"({"g":"2024-03-02","m":"b","t":"2.20"})");
    yaz("3", R"({"g":"2023-12-31","m":"a","t":"4"})");
    yaz("4", R"({"m":"c"})");
    const auto liste = ozelKayitlarSaglayici(kap, tanim);
    const Satirlar kayitlar = bekle(liste->ilk());
    const auto rapor = [&](const char *grupla, const OzelSuzgec &suzgec = {}, const QString &aranan = {}) {
        QStringList sonuc;
        // The second total names a field that doesn't exist; it must not disturb the first, which
        // is the one read here.
        for (const OzelGrup &g : ozelGrupla(tanim, {"R", grupla, {"t", "yok"}}, kayitlar, suzgec, aranan))
            sonuc << QString("%1 %2 %3").arg(g.ad).arg(g.sayi).arg(g.toplamlar[0].m(2));
        return sonuc.join('|');
    };
    // Months are in order of time and not of their names, and the record without a date comes last
    // under "—". March has 1.10 + 2.20 = 3.30.
    EXPECT_EQ(rapor("tarih_ay"), "Ara 2023 1 4.00|Mar 2024 2 3.30|— 1 0.00");
    EXPECT_EQ(rapor("m"), "a 2 5.10|b 1 2.20|c 1 0.00");
    // A field that doesn't exist puts all four records into one group: 1.10 + 2.20 + 4 = 7.30.
    EXPECT_EQ(rapor("yok"), "— 4 7.30");
    // Places count from 1 here: 1 is g, 2 is m. A first day leaves out the record without a date.
    EXPECT_EQ(rapor("m", {.tarihYeri = 1, .ilk = QDate(2024, 1, 1)}), "a 1 1.10|b 1 2.20");
    // The last day itself is included, and with only an upper limit the record without a date
    // stays, as group c.
    EXPECT_EQ(rapor("m", {.tarihYeri = 1, .son = QDate(2024, 3, 2)}), "a 1 4.00|b 1 2.20|c 1 0.00");
    EXPECT_EQ(rapor("g", {.secilenler = {{2, "a"}}}), "15.03.2024 1 1.10|31.12.2023 1 4.00");
    // Found across two neighbouring fields, "b" and "2,20", and without regard to case.
    EXPECT_EQ(rapor("m", {}, "B 2,2"), "b 1 2.20");
}
