/*
 * Checks the figures of the meat reports against a small database filled through
 * KesimhaneDenemesi. The main test follows one animal from purchase to sale, and each report must
 * agree with the same chain of costs. The others look at how yields are grouped, at parts sold
 * from one shared card, and at the order of thousands of movements. All read through
 * kesimRaporlari for May 2024 unless they say otherwise.
 */
#include "kesimhane_denemesi.h"
#include "moduller/fatura/yeni_satir.h"
#include "moduller/kesimhane/kesim_raporlari.h"
#include "moduller/kesimhane/sablon.h"

namespace {
class KesimRaporlariTest : public KesimhaneDenemesi {
protected:
    // Today is after the default period, so ages run to the period's last day and not to today.
    KesimRaporlari raporlar(const Donem &donem = {{2024, 5, 1}, {2024, 5, 31}}, QDate bugun = {2024, 6, 15})
    {
        return bekle(v.okumaIsi([=](VtDosyasi &d) { return kesimRaporlari(d, "s1", donem, bugun); }));
    }
    static QString yaz(const std::optional<Ondalik> &sayi) { return sayi ? sayi->metin() : "-"; }
};
} // namespace

// 500 kg of live cattle at 200.00 with 2,000.00 for transport, slaughtered, chilled and cut; 50 kg of leg are sold.
TEST_F(KesimRaporlariTest, OneAnimalFromTheFarmerToTheCounter)
{
    // The source "makbuz" is the same as the batch's alis_belge_id below; it ties this purchase to
    // the batch.
    hareket("alis", "dana", 1, "500", "100000", "2024-05-09 18:00:00", "makbuz");
    const QString partiId = parti({{"tarih", "2024-05-09"},
                                   {"cari_id", "ciftci"},
                                   {"hayvan_turu", "Büyükbaş"},
                                   {"kg", "500.000"},
                                   {"alis_tutar", "100000.00"},
                                   {"ek_maliyet", "2000.00"},
                                   {"alis_belge_id", "makbuz"}});
    const QString sablon = bekle(servis.sablonKaydet(
        {{"ad", "Parçalama"},
         {"tur", "parcalama"},
         {"satirlar", sablonJson({{.stokId = "but", .beklenenOran = 28}, {.stokId = "kemik", .beklenenOran = 20}})}}));
    // The cost is 102,000. Weights of 250 x 1 and 50 x 0.1 make 255 shares of 400.00, so the
    // carcass carries 100,000 and the offal 2,000, or 40 a kilo.
    IslemTaslagi kesim = islem("kesim", "dana", "500", {cikti("karkas", "250"), cikti("sakatat", "50", "0.1")});
    kesim.partiId = partiId;
    kesim.ciktilar[1].tur = "yan_urun";
    kaydet(kesim);
    // The carcass loses 5 kg but no cost: 245 kg now carry the same 100,000.
    IslemTaslagi soguma = islem("soguma", "karkas", "250", {cikti("karkas", "245")}, "2024-05-11 09:00:00");
    soguma.partiId = partiId;
    kaydet(soguma);
    // Weights of 105, 40, 50 and 5 make 200 shares of 500.00: leg 52,500, shoulder 20,000, mince
    // 25,000 and bones 2,500.
    IslemTaslagi parcalama = islem(
        "parcalama", "karkas", "245",
        {cikti("but", "70", "1.5"), cikti("kol", "40"), cikti("kiyma", "80", "0.625"), cikti("kemik", "50", "0.1")},
        "2024-05-31 23:00:00");
    parcalama.sablonId = sablon;
    parcalama.ciktilar[3].tur = "kemik";
    kaydet(parcalama);
    // The last evening of the period still belongs to it, while the sale of 1 June must not show
    // in May.
    hareket("satis", "but", -1, "50", "50000", "2024-05-31 23:30:00", "fatura");
    hareket("tarti", "kol", -1, "2", "1000", "2024-05-31 23:40:00", "s", "soguk", "sayim");
    hareket("sonra", "kol", -1, "10", "9000", "2024-06-01", "fatura");

    const KesimRaporlari r = raporlar();
    QStringList satirlar;
    for (const EtStoku &s : r.stoklar)
        satirlar << QStringList{s.id,
                                s.kg.metin(),
                                s.deger.metin(),
                                yaz(s.kgMaliyeti),
                                QString::number(*s.yas),
                                QString::number(s.parti)}
                        .join(' ');
    // The largest value comes first. Shoulder has lost 2 kg on the scales, and the offal is 21
    // days old, from 10 to 31 May.
    EXPECT_EQ(satirlar, QStringList({"kiyma 80 25000 312.5 0 1", "kol 38 19000 500 0 1", "but 20 15000 750 0 1",
                                     "kemik 50 2500 50 0 1", "sakatat 50 2000 40 21 1"}));

    satirlar.clear();
    for (const FireSatiri &s : r.fireler)
        satirlar << QStringList{s.id, s.kg.metin(), s.girdiKg.metin(), yaz(s.oran()), s.tutar.metin()}.join('|');
    // Slaughter loses 500 - 250 - 50 = 200 kg at 204.00, the price of a live kilo. Cutting loses 5
    // of 245 kg, which is 2040.82 of 100,000. Kinds without any loss keep their row, and the
    // scales have no input to take a rate from.
    EXPECT_EQ(satirlar, QStringList({"Kesim firesi|200|500|40|40800", "Soğuma firesi|5|250|2|2000",
                                     "İşleme firesi|5|245|2|2040.82", "Kemik (parçalamada)|50|245|20.4|2500",
                                     "Yağ (parçalamada)|0|245|0|0", "Sayım / tartım firesi|2|0|-|1000"}));

    ASSERT_EQ(r.randimanlar.size(), 1);
    const RandimanSatiri &randiman = r.randimanlar[0];
    EXPECT_EQ(randiman.tedarikci + ' ' + randiman.hayvan, "Hasan Çınar Büyükbaş");
    EXPECT_EQ(yaz(randiman.randiman()) + ' ' + yaz(randiman.kesimFiresi()) + ' ' + yaz(randiman.sogumaFiresi()),
              "50 40 2");
    EXPECT_EQ(randiman.yanUrunKg, Ondalik(50));

    satirlar.clear();
    for (const ParcaVerimi &s : r.parcalar)
        satirlar << QStringList{s.id,         s.kg.metin(),       yaz(s.gerceklesen), yaz(s.beklenen),
                                yaz(s.sapma), yaz(s.kgMaliyeti())}
                        .join(' ');
    // Rates are shares of the 245 kg that went in: 70 kg of leg are 28.6, which is 0.6 above the
    // expected 28. Parts missing from the template have no expectation. For the waste it is what
    // the template leaves, 100 - 28 - 20 = 52, without a deviation.
    EXPECT_EQ(satirlar, QStringList({"kiyma 80 32.7 - - 312.5", "but 70 28.6 28 0.6 750", "kemik 50 20.4 20 0.4 50",
                                     "kol 40 16.3 - - 500", "_fire 5 2 52 - -"}));

    ASSERT_EQ(r.partiler.size(), 1);
    const PartiKari &p = r.partiler[0];
    EXPECT_EQ(p.maliyet, Ondalik(102'000));
    EXPECT_EQ(p.satilanKg, Ondalik(50));
    EXPECT_EQ(p.satis, Ondalik(50'000));
    // What is left at cost: 25,000 + 19,000 + 15,000 + 2,500 + 2,000.
    EXPECT_EQ(p.kalan, Ondalik(63'500));
    // 50,000 sold and 63,500 left, less the cost of 102,000.
    EXPECT_EQ(p.kar(), Ondalik(11'500)) << "with two kilos lost on the scales";

    const KesimRaporlari haziran = raporlar({{2024, 6, 1}, {2024, 6, 30}});
    EXPECT_EQ(haziran.stoklar[2].yas, 15) << "until today, when the period goes on";
    // The waste report keeps its six rows even in a month without operations, unlike the three
    // lists below.
    EXPECT_EQ(haziran.fireler.size(), 6);
    EXPECT_TRUE(haziran.randimanlar.isEmpty() && haziran.parcalar.isEmpty() && haziran.partiler.isEmpty());
}

// Two farmers may have one name, a supplier may be a company, and a batch may have none.
TEST_F(KesimRaporlariTest, YieldsAreThoseOfOneSupplierAndKindOfAnimal)
{
    ekle("cariler", {{"id", "adas"}, {"kod", "C2"}, {"ad", "Hasan"}, {"soyad", "Çınar"}});
    ekle("cariler", {{"id", "ciftlik"}, {"kod", "C3"}, {"unvan", "Ova Çiftliği"}, {"ad", "Ayşe"}});
    // The two slaughters of one farmer's cattle merge into (50 + 60) / 200 = 55, while his
    // namesake's 40 stays a row of its own. The company appears under its title and not under the
    // person's name.
    for (const auto &[cari, hayvan, karkas] : {std::tuple("ciftci", "Dana", "50"),
                                               {"ciftci", "Dana", "60"},
                                               {"ciftci", "Kuzu", "45"},
                                               {"adas", "Dana", "40"},
                                               {"ciftlik", "Dana", "55"},
                                               {"", "Dana", "30"}}) {
        IslemTaslagi t = islem("kesim", {}, "100", {cikti("karkas", karkas)});
        // An empty cari becomes a null value, so this batch has no supplier and is shown with a
        // dash.
        t.partiId = parti({{"tarih", "2024-05-09"},
                           {"cari_id", *cari ? QVariant(cari) : QVariant()},
                           {"hayvan_turu", hayvan},
                           {"kg", "100.000"}});
        // The code of the first digit is added as minutes, 51 for "30" up to 54 for "60", so the
        // slaughters do not follow the order of the list.
        t.tarih = t.tarih.addSecs(60 * karkas[0]);
        kaydet(t);
    }
    QStringList satirlar;
    for (const RandimanSatiri &s : raporlar().randimanlar)
        satirlar << QStringList{s.tedarikci, s.hayvan, QString::number(s.kesim), yaz(s.randiman()),
                                yaz(s.sogumaFiresi())}
                        .join('|');
    satirlar.sort();
    EXPECT_EQ(satirlar, QStringList({"Hasan Çınar|Dana|1|40|-", "Hasan Çınar|Dana|2|55|-", "Hasan Çınar|Kuzu|1|45|-",
                                     "Ova Çiftliği|Dana|1|55|-", "—|Dana|1|30|-"}));
}

TEST_F(KesimRaporlariTest, PartsSoldFromOneCardKeepTheirNames)
{
    ekle("stoklar", {{"id", "kuzu"}, {"kod", "KUZU"}, {"ad", "Kuzu Eti"}, {"birim", "Kg"}});
    // Leg and shoulder are both tied to the card "kuzu": sales must lower its stock and still be
    // reported under the part's own name.
    ekle("ayarlar", {{"id", "et"},
                     {"anahtar", "et_satis_yontemi"},
                     {"deger", R"({"yontem":"tek","baglar":{"but":"kuzu","kol":"kuzu"}})"}});
    hareket("alis", "kuzu", 1, "100", "50000", "2024-05-02", "alis");
    for (const char *tur : {"satis_faturasi", "satis_fisi"})
        numaraBlogu(tur, tur);
    const auto sat = [&](const QString &tur, const QString &parca, int kg, int fiyat) {
        FaturaTaslagi t(tur);
        t.cari = satir("cariler", "ciftci");
        t.tarih = {2024, 5, 20};
        // The line is built by stokSatiri from the part's card and the stored settings, so the tie
        // to the shared card is made here and not by the test.
        t.satirlar << bekle(v.okumaIsi(
            [=, stok = satir("stoklar", parca)](VtDosyasi &d) { return stokSatiri(d, t, etAyariOku(d, "s1"), stok); }));
        t.satirlar[0].miktar = kg;
        t.satirlar[0].fiyat = fiyat;
        // The price is taken without tax, so the amounts expected below are plain quantity times
        // price.
        t.satirlar[0].kdvDahil = false;
        return bekle(faturaServisiSaglayici(kap).kaydet(t));
    };
    sat("satis_faturasi", "but", 6, 900);
    sat("satis_fisi", "but", 4, 1000);
    sat("satis_fisi", "kol", 1, 700);
    // A deleted sale of 50 kg must count neither as sold nor as gone from stock.
    bekle(faturaServisiSaglayici(kap).sil(sat("satis_fisi", "kol", 50, 700)));

    const KesimRaporlari r = raporlar();
    QStringList satirlar;
    for (const ParcaSatisi &s : r.satislar)
        satirlar << QStringList{s.kod, s.ad, s.anaKart, s.kg.metin(), s.tutar.metin(), yaz(s.ortalamaFiyat())}.join(
            '|');
    // 6 x 900 and 4 x 1000 add up to 9400 for 10 kg, an average of 940, across two kinds of
    // document.
    EXPECT_EQ(satirlar, QStringList({"BUT|but|Kuzu Eti|10|9400|940", "KOL|kol|Kuzu Eti|1|700|700"}));
    ASSERT_EQ(r.stoklar.size(), 1);
    // 100 kg less the 10 of leg and 1 of shoulder.
    EXPECT_EQ(r.stoklar[0].kg, Ondalik(89));
}

// So many movements are read piece by piece, on several connections.
TEST_F(KesimRaporlariTest, ManyMovementsKeepTheirOrder)
{
    // No operation produces leg in this test, so a template names it as a part.
    bekle(servis.sablonKaydet({{"ad", "Parçalama"},
                               {"tur", "parcalama"},
                               {"satirlar", sablonJson({{.stokId = "but", .beklenenOran = 28}})}}));
    // A kilo a minute, the last one first and for one lira, the one before it for two; all but ten are sold.
    bekle(v.isle([](VtDosyasi &d) {
        // The blob becomes a JSON array of 12,000 ones, which row_number counts from 1. Kilo i
        // comes in i minutes before 20 May for i lira, so the highest number is the oldest. The
        // 11,990 sales of the next day then use up 12,000 down to 11.
        d.yaz("WITH n AS (SELECT value AS i FROM json_each('[' || substr(replace(hex(zeroblob(12000)), '00', ',1'), 2)"
              " || ']')), s AS (SELECT row_number() OVER () AS i FROM n) INSERT INTO stok_hareketleri (id, sirket_id,"
              " stok_id, depo_id, tarih, yon, islem_turu, miktar, tutar, kaynak_tur)"
              " SELECT 'g' || i, 's1', 'but', 'soguk', datetime('2024-05-20', -i || ' minutes'), 1, 'fatura', '1.0000',"
              " i || '.00', 'belge' FROM s UNION ALL SELECT 'c' || i, 's1', 'but', 'soguk', '2024-05-21', -1, 'fatura',"
              " '1.0000', '5.00', 'belge' FROM s WHERE i > 10");
    }));
    bekle(v.satirGuncelle("stoklar", "but", {{"silindi", 1}})); // by a device that knew of none of them
    const KesimRaporlari r = bekle(v.okumaIsi([](VtDosyasi &d) {
        // The guard rolls the transaction back however the job ends, also when the report throws.
        const auto bitis = qScopeGuard([&d] { d.geriAl(); });
        d.komut("BEGIN");
        return kesimRaporlari(d, "s1", {{2024, 5, 1}, {2024, 5, 31}}, {2024, 6, 15});
    }));
    ASSERT_EQ(r.stoklar.size(), 1);
    EXPECT_EQ(r.stoklar[0].ad, "but (silindi)");
    EXPECT_EQ(r.stoklar[0].kg, Ondalik(10));
    // The ten newest kilos are left, at 1 to 10 lira: 55. A movement read out of order would leave
    // dearer ones.
    EXPECT_EQ(r.stoklar[0].deger, Ondalik(55));
}
