#include "moduller/stok/stok_servisi.h"

#include "moduller/sirket.h"
#include "moduller/stok/stoklar.h"

using namespace Qt::StringLiterals;

namespace {
class StokServisiDeneme : public Sirket {
protected:
    StokServisiDeneme()
    {
        ekle("depolar", {{"id", "merkez"}, {"ad", "Merkez"}, {"varsayilan", 1}});
        ekle("depolar", {{"id", "sube"}, {"ad", "Şube"}});
        for (const char *id : {"elma", "armut", "ayva"})
            ekle("stoklar", {{"id", id}, {"kod", QString(id).toUpper()}, {"ad", id}, {"birim", "Kg"}});
        numaraBlogu("stok_kod", "ST");
        numaraBlogu("stok_hareketi", "SH");
    }

    QStringList hareketler()
    {
        return defter("stok_hareketleri",
                      "stok_id, depo_id, yon, miktar, birim_fiyat, tutar, maliyete_ekle, evrak_no, kaynak_tur");
    }
    // The row that a form is opened with.
    Satir stok(const QString &id)
    {
        return bekle(v.okumaIsi([=](VtDosyasi &d) { return stokSorgusu(d, "s1", {.idler = QStringList{id}})[0]; }));
    }

    static Ondalik o(const char *metin) { return *Ondalik::coz(QString(metin)); }
    static StokHareketi hareket(const char *miktar, const char *fiyat, bool giris = true)
    {
        return {.stokId = u"elma"_s,
                .depoId = u"merkez"_s,
                .tarih = {2024, 5, 30},
                .giris = giris,
                .miktar = o(miktar),
                .birimFiyat = o(fiyat)};
    }

    StokServisi &servis = stokServisiSaglayici(kap);
};
} // namespace

// ---------------------------------------------------------------- cards
TEST_F(StokServisiDeneme, aCardIsSavedWithAllThatBelongsToIt)
{
    const QString id = bekle(servis.kartKaydet({
        .alanlar = {{"ad", " Kiraz "}, {"birim", "Kg"}, {"kod", ""}},
        .barkodlar = QStringList{" 869 ", "", "870", "869"},
        .fiyatlar = {{.tur = "satis", .fiyat = o("12.5"), .kdvDahil = true}, {.tur = "alis", .fiyat = o("8")}},
        .gorsel = "cmVzaW0=",
    }));
    const Satir kart = stok(id);
    EXPECT_EQ(kart.metin("kod"), "ST001");
    EXPECT_EQ(kart.metin("barkodlar"), "869 870");
    EXPECT_EQ(defter("stok_fiyatlari", "tur, fiyat_no, doviz_kod, fiyat, kdv_dahil"),
              (QStringList{"satis 1 TRY 12.500000 1", "alis 1 TRY 8.000000 0"}));
    EXPECT_EQ(defter("stok_gorselleri", "veri"), QStringList{"cmVzaW0="});
    const Satirlar paketler = bekle(v.oku("SELECT ozet FROM giden_kutusu"));
    ASSERT_EQ(paketler.size(), 1);
    EXPECT_EQ(paketler[0].metin("ozet"), "Stok eklendi: Kiraz");

    bekle(servis.sil(kart));
    for (const char *tablo : {"stok_barkodlari", "stok_fiyatlari", "stok_gorselleri"})
        EXPECT_TRUE(defter(tablo, "id").isEmpty()) << tablo;
}

// ---------------------------------------------------------------- counts
TEST_F(StokServisiDeneme, aCountBringsTheWarehouseToWhatWasCounted)
{
    bekle(servis.hareketKaydet(hareket("10", "2.5")));
    const QString id = bekle(servis.sayimKaydet("Yıl sonu", "merkez", {{.stokId = "elma", .sayilan = "7"}}));
    EXPECT_EQ(bekle(servis.sayimIsle(id)), 1);
    EXPECT_EQ(hareketler(), (QStringList{"elma merkez 1 10.0000 2.500000 25.00 1 SH001 manuel",
                                         "elma merkez -1 3.0000 2.500000 7.50 0 SH002 sayim"}));
    EXPECT_EQ(stokMiktar(stok("elma")), o("7"));
}
