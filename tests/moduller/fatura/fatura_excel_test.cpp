/*
 * Saves invoices and service slips in a test company and compares the Excel export, and the cost
 * of parts worked out in SQL, with values written out or calculated by hand. A test fills the
 * tables through the invoice service or with raw SQL; excel() then gathers the documents by
 * number, asks faturaExcelVerisi for the sheet and cuts it down to the named columns as text. The
 * sheet stays in veri, so a test can still look at its columns after excel() has returned. The
 * last test needs no sheet: it holds the SQL expression against the same cost calculated in C++.
 */
#include "moduller/fatura/fatura_excel.h"

#include "moduller/fatura/fatura_servisi.h"
#include "moduller/fatura/parca_maliyeti.h"
#include "moduller/stok/stoklar.h"
#include "ortak/sorgu.h"
#include "sirket.h"

namespace {
class FaturaExcel : public Sirket {
protected:
    FaturaExcel()
    {
        ekle("cariler", {{"id", "ali"}, {"kod", "ALI"}, {"unvan", "Ali Ticaret"}, {"aktif", 1}});
        ekle("kasalar", {{"id", "kasa"}, {"ad", "Merkez"}, {"aktif", 1}});
        ekle("banka_hesaplari", {{"id", "tl"}, {"banka_adi", "Ziraat"}, {"tanim", "TL"}});
        // The first three letters of the kind become the prefix, which is why the first sale saved
        // here is SAT001.
        for (const char *tur : {"satis_faturasi", "alis_faturasi"})
            numaraBlogu(tur, QString(tur).left(3).toUpper());
    }

    // Line i has quantity i at 100 plus 20 % VAT, so no two lines look alike: two of them come to
    // 120 + 240 = 360,00, with 20,00 and 40,00 of VAT.
    FaturaTaslagi taslak(const QString &tur, int satirSayisi)
    {
        FaturaTaslagi t(tur);
        t.cari = satir("cariler", "ali");
        t.tarih = {2026, 5, 30};
        for (int i = 1; i <= satirSayisi; ++i) {
            FaturaSatiri s("manuel", QString("Kalem %1").arg(i));
            s.miktar = i;
            s.fiyat = 100;
            s.kdv = 20;
            t.satirlar << s;
        }
        return t;
    }
    void yaz(const char *sql)
    {
        bekle(v.isle([sql](VtDosyasi &d) { d.yaz(sql); }));
    }

    // Of all documents: the named columns, and below them the rows.
    QStringList excel(const QString &tur, const QStringList &basliklar)
    {
        std::vector<qint64> nolar;
        // The sheet is asked for by rowid, and the tests expect its rows in the order of this
        // list, that is by document number.
        for (const Satir &b : bekle(v.oku("SELECT rowid FROM belgeler ORDER BY belge_no")))
            nolar.push_back(b[0].toLongLong());
        veri = bekle(faturaExcelVerisi(v, nolar, "Satış Faturaları", tur));
        QList<qsizetype> yerler;
        for (const QString &baslik : basliklar)
            for (qsizetype i = 0; i < veri.sutunlar.size(); ++i)
                if (veri.sutunlar[i].baslik == baslik)
                    yerler << i;
        // A heading that is missing or stands there twice would shift the cells of the joined
        // rows; the count tells so directly.
        EXPECT_EQ(yerler.size(), basliklar.size());
        QStringList sonuc;
        for (const auto &satir : std::as_const(veri.satirlar)) {
            QStringList hucreler;
            // A row may end before the last column; the cells it lacks read as empty.
            for (qsizetype yer : yerler)
                hucreler << (yer < satir.size() ? hucreMetni(satir[yer], veri.sutunlar[yer]) : QString());
            sonuc << hucreler.join('|');
        }
        return sonuc;
    }

    RaporVerisi veri;
};
} // namespace

TEST_F(FaturaExcel, eachLineIsARowAndWhatTheDocumentComesToStandsOnce)
{
    FaturaTaslagi t = taslak("satis_faturasi", 2);
    // The till is paid into twice. The amounts add up to 60 + 40 + 20 = 120,00, but the till is
    // named once among the accounts.
    t.odemeler = {{.yer = {"nakit", "kasa"}, .tutar = 60},
                  {.yer = {"dekont", "tl"}, .tutar = 40},
                  {.yer = {"nakit", "kasa"}, .tutar = 20}};
    bekle(faturaServisiSaglayici(kap).kaydet(t));
    const QStringList sutunlar{"Müşteri",
                               "Müşteri vergi numarası",
                               "Genel Toplam",
                               "Toplam tahsil edilen",
                               "Tahsilatın yapıldığı hesap",
                               "Ürün/hizmet",
                               "KDV",
                               "Fatura sıra"};
    // The second row repeats the customer and the number but leaves the total, the payments and
    // the accounts empty, so adding up a column counts the document once.
    EXPECT_EQ(excel("satis_faturasi", sutunlar),
              QStringList({"Ali Ticaret||360,00|120,00|Merkez, Ziraat TL|Kalem 1|20,00|SAT001",
                           "Ali Ticaret|||||Kalem 2|40,00|SAT001"}));
    EXPECT_EQ(veri.sutunlar.size(), 31);
    EXPECT_TRUE(veri.yalin);

    // Gone out as an e-Arşiv invoice to somebody without a number, and paid in another currency.
    yaz("UPDATE belgeler SET ebelge_no = 'EAR1', ebelge_durum = 'basarili', doviz_kod = 'EUR', doviz_genel_toplam = "
        "'7.20'");
    // With an empty kind the heading says "Cari" instead of "Müşteri". The number of the
    // e-document takes the place of SAT001, and the foreign total stands on the first row while
    // its currency code is on both.
    EXPECT_EQ(excel({}, {"Cari vergi numarası", "Fatura sıra", "E-Belge durumu", "Döviz tutarı", "Döviz kodu"}),
              QStringList({"11111111111|EAR1|Başarılı|7,20|EUR", "11111111111|EAR1|Başarılı||EUR"}));
    EXPECT_EQ(veri.sutunlar.size(), 33);
}

TEST_F(FaturaExcel, aPurchaseShowsWhatWasPaidForItAndLongListsLoseNothing)
{
    FaturaTaslagi t = taslak("alis_faturasi", 1);
    t.odemeler = {{.yer = {"nakit", "kasa"}, .tutar = 50}};
    bekle(faturaServisiSaglayici(kap).kaydet(t));
    // Another payment was entered for it later, and one has got another account since.
    for (const char *cari : {"ali", "veli"})
        ekle("cari_hareketleri", {{"id", cari},
                                  {"cari_id", cari},
                                  {"tarih", "2026-06-15"},
                                  {"vade", "2026-06-15"},
                                  {"islem_turu", "nakit"},
                                  {"borc", "30.00"},
                                  {"kaynak_tur", "tahsilat"},
                                  {"kaynak_id", bekle(v.oku("SELECT id FROM belgeler"))[0]["id"]}});
    const QStringList ilk = excel("alis_faturasi", {"Tedarikçi kodu", "Toplam ödenen", "Ödemenin yapıldığı tarih"});
    EXPECT_EQ(ilk, QStringList{"ALI|80,00|15.06.2026"});

    // The recursive query counts from 1 to 801. Padding to four digits makes the order of the
    // numbers as text the same as their order as numbers.
    yaz("INSERT INTO belgeler (id, sirket_id, tur, belge_no, tarih) WITH s(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM"
        " s WHERE n < 801) SELECT 'b' || n, 's1', 'alis_faturasi', printf('B%04d', n), '2026-01-01' FROM s");
    // b7 gets no line, since a document without lines must still have its row, with the product
    // left empty.
    yaz("INSERT INTO belge_satirlari (id, belge_id, sira, satir_tipi, ad, birim, miktar, girilen_fiyat, net_fiyat,"
        " ara_tutar, kdv_orani, kdv_tutar, toplam) SELECT 's' || id, id, 1, 'manuel', belge_no, 'Adet', '1', '1', '1',"
        " '1', '0', '0', '1' FROM belgeler WHERE id <> 'b7' AND id LIKE 'b%'");
    const QStringList hepsi = excel("alis_faturasi", {"Zelmora belge no", "Ürün/hizmet"});
    // The saved purchase is the one beyond the 801. Its number begins with ALI and sorts before
    // B0001, so it takes index 0 and document i stands at index i.
    ASSERT_EQ(hepsi.size(), 802);
    for (int i = 1; i <= 801; ++i) {
        const QString no = QString("B%1").arg(i, 4, 10, QChar('0'));
        EXPECT_EQ(hepsi[i], no + '|' + (i == 7 ? QString() : no));
    }
}

// In SQL as everywhere else, to the kuruş.
TEST_F(FaturaExcel, thePartsOfAServiceSlipCostWhatTheirCardsCost)
{
    yaz("INSERT INTO belgeler (id, sirket_id, tur, belge_no, tarih) VALUES ('fis', 's1', 'servis_fisi', 'S1', "
        "'2026-01-01')");
    Ondalik beklenen;
    int sira = 0;
    // 10.00 over 3 doesn't come out even, a million pieces enlarge any difference in the places
    // kept, a receipt of quantity 0 leaves nothing to divide by, and 1.00 / 8 × 0.04 is exactly
    // 0.005, a tie that both calculations must round alike.
    for (const auto &[giris, tutar, miktar] : {std::tuple("3.0000", "10.00", "7.5000"),
                                               {"7.0000", "0.05", "1000000.0000"},
                                               {"0.0000", "5.00", "2.0000"},
                                               {"9.0000", "123456789.00", "0.0001"},
                                               {"8.0000", "1.00", "0.0400"}}) {
        const QString stok = QString("stok%1").arg(++sira);
        ekle("stoklar", {{"id", stok}, {"kod", stok}, {"ad", stok}, {"birim", "Adet"}});
        ekle("stok_hareketleri", {{"id", stok},
                                  {"stok_id", stok},
                                  {"depo_id", "ana"},
                                  {"tarih", "2026-01-01"},
                                  {"yon", 1},
                                  {"islem_turu", "manuel"},
                                  {"miktar", giris},
                                  {"tutar", tutar},
                                  {"maliyete_ekle", 1}});
        ekle("belge_satirlari", {{"id", stok},
                                 {"belge_id", "fis"},
                                 {"sira", sira},
                                 {"satir_tipi", "stok"},
                                 {"stok_id", stok},
                                 {"ad", stok},
                                 {"birim", "Adet"},
                                 {"miktar", miktar},
                                 {"girilen_fiyat", "1"},
                                 {"net_fiyat", "1"},
                                 {"ara_tutar", "1"},
                                 {"kdv_orani", "0"},
                                 {"kdv_tutar", "0"},
                                 {"toplam", "1"}});
        // The first card is deleted after its movement was entered; it must still be readable and
        // its cost must still count.
        if (sira == 1) // by a device that knew of no movement
            bekle(v.satirGuncelle("stoklar", stok, {{"silindi", 1}}));
        const Satir kart = bekle(v.okumaIsi([=](VtDosyasi &d) { return stokOku(d, "s1", stok); }));
        EXPECT_FALSE(kart.bos());
        // Each part is rounded to two places before it is added, so the SQL has to round by line
        // as well and not just the sum.
        beklenen += (ortalamaMaliyet(kart) * ond(QString(miktar))).y(2);
        const Satir okunan = bekle(v.oku("SELECT " + parcaMaliyeti("b.id") + " AS k FROM belgeler b"))[0];
        EXPECT_EQ(Sorgu::tl(okunan["k"]).m(2), beklenen.m(2)) << sira;
    }
}
