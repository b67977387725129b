/*
 * Checks the rules of the warehouse service against a database that the fixture fills: one default
 * warehouse, what may be renamed, made passive or deleted, and how a transfer is booked. A
 * transfer writes two movements for each line, one out of the source and one into the target,
 * joined by a common id and document number. The tests compare whole tables as text through
 * depolar() and hareketler(), so an unwanted change to another row shows up too. The last two
 * tests also follow the live lists and the query that proposes what can be moved.
 */
#include "moduller/depo/depo_servisi.h"

#include "moduller/depo/depolar.h"
#include "moduller/stok/stoklar.h"
#include "sirket.h"

using namespace Qt::StringLiterals;

namespace {
class DepoServisiDeneme : public Sirket {
protected:
    DepoServisiDeneme()
    {
        ekle("depolar", {{"id", "merkez"}, {"ad", "Merkez"}, {"varsayilan", 1}});
        ekle("depolar", {{"id", "sube"}, {"ad", "Şube"}});
        ekle("depolar", {{"id", "eski"}, {"ad", "Eski"}});
        for (const char *id : {"elma", "armut"})
            ekle("stoklar", {{"id", id}, {"kod", QString(id).toUpper()}, {"ad", id}, {"birim", "Kg"}});
        // Only "elma" has a purchase price, so that both a priced and an unpriced card pass
        // through a transfer.
        ekle("stok_fiyatlari", {{"id", "f"},
                                {"stok_id", "elma"},
                                {"tur", "alis"},
                                {"fiyat_no", 1},
                                {"doviz_kod", "TRY"},
                                {"fiyat", "2.5"}});
        numaraBlogu("transfer_irsaliyesi", "TR");
    }

    static TransferSatiri kalem(const QString &stok, const char *miktar)
    {
        // Text that is no number, such as "", leaves the quantity unset, which is how a line that
        // nobody filled in looks.
        return {Satir{{"id", stok}, {"ad", stok}}, Ondalik::coz(QString(miktar))};
    }
    // Gives its document number.
    Gorev<QString> transfer(QList<TransferSatiri> satirlar, QString kaynak = "merkez", QString hedef = "sube")
    {
        // The service takes the target before the source, the other way round than this helper.
        const QString bagId = co_await servis.transfer("Raf", hedef, kaynak, satirlar, {2024, 5, 30});
        // All rows of a transfer share bag_id and the number, so the first one will do.
        const Satirlar hareketler = co_await v.oku("SELECT evrak_no FROM stok_hareketleri WHERE bag_id = ?", {bagId});
        co_return hareketler.first().metin("evrak_no");
    }
    QStringList depolar() { return defter("depolar", "id, ad, varsayilan, aktif"); }
    QStringList hareketler()
    {
        return defter("stok_hareketleri", "stok_id, depo_id, yon, miktar, birim_fiyat, tutar, evrak_no");
    }

    DepoServisi &servis = depoServisiSaglayici(kap);
};
} // namespace

TEST_F(DepoServisiDeneme, onlyOneWarehouseIsTheDefault)
{
    bekle(servis.kaydet({{"ad", " Soğuk Oda "}, {"aktif", 1}}));
    const QString yeni =
        bekle(v.oku("SELECT id FROM depolar WHERE ad = 'Soğuk Oda' AND varsayilan = 0"))[0].metin("id");
    // The flag moves: merkez falls from 1 to 0 in the same step. The saved name has also lost the
    // spaces around it.
    bekle(servis.varsayilanYap(satir("depolar", yeni)));
    EXPECT_EQ(depolar(), (QStringList{"merkez Merkez 0 1", "sube Şube 0 1", "eski Eski 0 1", yeni + " Soğuk Oda 1 1"}));
}

// What was read when the screen was drawn counts for nothing; what stands in the books does.
TEST_F(DepoServisiDeneme, refusesWhatTheBooksForbid)
{
    // These rows are read before the changes below and are kept stale on purpose: merkez still
    // claims to be the default, sube not to be, and eski to be active.
    const Satir merkez = satir("depolar", "merkez");
    const Satir sube = satir("depolar", "sube");
    const Satir eski = satir("depolar", "eski");
    // Takes TR001 and gives sube and eski a movement each, which later forbids renaming or
    // deleting eski.
    bekle(transfer({kalem("elma", "1")}, "sube", "eski"));
    bekle(servis.kaydet({{"aktif", 0}}, eski));
    bekle(servis.varsayilanYap(sube));
    ekle("depolar", {{"id", "gitti"}, {"ad", "Gitti"}, {"silindi", 1}});
    ekle("stoklar", {{"id", "yok"}, {"kod", "YOK"}, {"ad", "yok"}, {"birim", "Kg"}, {"silindi", 1}});
    // Taken after the preparation, so that the comparison further down catches any trace a refused
    // call leaves.
    const QStringList once = depolar() + hareketler();
    QList<TransferSatiri> cok;
    // One more than the 200 allowed. These cards don't exist, so the expected message also shows
    // that the count is checked before the cards are looked up.
    for (int i = 0; i < 201; ++i)
        cok << kalem(QString::number(i), "1");

    const QString depoYok = "Depo bulunamadı; bu arada silinmiş olabilir.";
    // The calls run in the order they are written, each against the same unchanged books.
    // Quantities of 0, -1 and none count alike as not entered.
    const QList<std::pair<QString, QString>> sonuclar{
        {red(servis.kaydet({{"ad", "  "}})), "Depo adı zorunludur."},
        {red(servis.kaydet({{"ad", " Merkez "}})), "Bu adda bir depo zaten var."},
        {red(servis.kaydet({{"ad", "Merkez"}}, sube)), "Bu adda bir depo zaten var."},
        {red(servis.kaydet({{"ad", "Yeni"}}, eski)), "Hareketi olan deponun adı değiştirilemez."},
        {red(servis.kaydet({{"aktif", 0}}, sube)), "Varsayılan depo pasife alınamaz."},
        {red(servis.kaydet({{"sube", "1"}}, satir("depolar", "gitti"))), depoYok},
        {red(servis.varsayilanYap(eski)), "Pasif depo varsayılan yapılamaz."},
        {red(servis.sil(sube)), "Varsayılan depo silinemez; önce başka bir depoyu varsayılan yapın."},
        {red(servis.sil(eski)), "Hareketi olan depo silinemez; pasife alabilirsiniz."},
        {red(transfer({kalem("elma", "1")}, "sube", "sube")), "Kaynak ve hedef depo aynı olamaz."},
        {red(transfer({kalem("elma", "0"), kalem("armut", "-1"), kalem("yok", "")})),
         "En az bir kaleme miktar girilmelidir."},
        {red(transfer(cok)), "Bir transferde en çok 200 kalem olabilir."},
        {red(transfer({kalem("elma", "1"), kalem("elma", "2")})), "Aynı stok iki kez eklenmiş."},
        {red(transfer({kalem("elma", "1"), kalem("armut", "1.2345")})), "armut: miktar en çok 3 ondalık içerebilir."},
        {red(transfer({kalem("elma", "1")}, "merkez", "gitti")), depoYok},
        {red(transfer({kalem("elma", "1")}, "eski", "merkez")), "Eski: pasif depo transferde kullanılamaz."},
        {red(transfer({kalem("elma", "1"), kalem("yok", "1")})), "yok: stok bulunamadı; bu arada silinmiş olabilir."},
    };
    for (const auto &[olan, beklenen] : sonuclar)
        EXPECT_EQ(olan, beklenen);
    EXPECT_EQ(depolar() + hareketler(), once);
    bekle(servis.kaydet({{"ad", "Gitti"}, {"aktif", 1}})); // the name of a deleted one is free
    // Possible although the stale row says it is the default, as the books have made that sube;
    // merkez has no movements either.
    bekle(servis.sil(merkez));                             // no default any more
    bekle(servis.kaydet({{"aktif", 1}}, eski));
    EXPECT_EQ(bekle(transfer({kalem("elma", "1")}, "sube", "eski")), "TR002"); // no number is lost
}

TEST_F(DepoServisiDeneme, aTransferMovesGoodsAndIsDeletedAsAWhole)
{
    // The three lists are opened before anything is booked, so the checks below also prove that
    // they refresh themselves.
    const auto ozet = depolarOzetSaglayici(kap);
    const auto transferler = transferlerSaglayici(kap);
    const auto subede = depoStoklariSaglayici(kap, "sube");
    // The line without a quantity is skipped before its card is looked up; "yok" is not in the
    // database and does no harm.
    EXPECT_EQ(bekle(transfer({kalem("elma", "3"), kalem("yok", ""), kalem("armut", "1.234")})), "TR001");
    // elma is worth 3 * 2.50 = 7.50 on both sides; armut has no price and is booked with 0.
    EXPECT_EQ(hareketler(),
              (QStringList{"elma merkez -1 3.0000 2.500000 7.50 TR001", "elma sube 1 3.0000 2.500000 7.50 TR001",
                           "armut merkez -1 1.2340 0.000000 0.00 TR001", "armut sube 1 1.2340 0.000000 0.00 TR001"}));
    EXPECT_EQ(bekle(v.oku("SELECT ozet FROM giden_kutusu"))[0].metin("ozet"), "Depo transferi TR001: 2 kalem");

    EXPECT_TRUE(olunca([&] { return transferler->yuklendi() && transferler->deger().size() == 1; }));
    const Satir t = transferler->deger()[0];
    // The quantity comes in ten-thousandths, 3.0000 + 1.2340 = 42340, and the amount in
    // hundredths, 7.50 = 750. Each line counts once, although it has two movements.
    EXPECT_EQ(t.metin("kaynak_ad") + '>' + t.metin("hedef_ad") + ' ' + t.metin("kalem") + ' ' + t.metin("miktar_m") +
                  ' ' + t.metin("tutar_k"),
              "Merkez>Şube 2 42340 750");
    const auto depo = [&](const char *id) {
        // Gives an empty text while the list isn't loaded, so the waits below simply go on.
        for (const Satir &d : ozet->deger())
            if (d[0] == id)
                return d.metin("hareket_sayisi") + '/' + d.metin("kalem_sayisi");
        return QString();
    };
    // Nothing lay in merkez before, so both cards are now below zero there; they still count as
    // cards with a stock.
    EXPECT_TRUE(olunca([&] { return depo("merkez") == "2/2"; }));
    // Index 1 is elma, since armut comes before it by name.
    EXPECT_TRUE(olunca([&] { return stokMiktar(subede->deger()[1]) == 3; }));

    // All of it back: nothing lies there, but it stays in use.
    bekle(transfer({kalem("elma", "3"), kalem("armut", "1.234")}, "sube", "merkez"));
    // Two rows in and two rows out make 4 movements, and both cards are back at 0.
    EXPECT_TRUE(olunca([&] { return depo("sube") == "4/0"; }));

    bekle(servis.transferSil(t));
    // Two transfers of two lines made 8 rows; deleting one takes its 4 rows from both warehouses.
    EXPECT_EQ(hareketler().size(), 4);
    EXPECT_TRUE(olunca([&] { return transferler->deger().size() == 1; }));
    EXPECT_EQ(red(servis.transferSil(t)), "Transfer bulunamadı; bu arada silinmiş olabilir.");
}

// Three places of a quantity, and nothing of what is owed to the shelf.
TEST_F(DepoServisiDeneme, offersWhatATransferCanMove)
{
    const auto hareket = [&](const char *stok, int yon, const char *miktar) {
        // Written past the service, to get a fourth decimal place and a stock below zero.
        ekle("stok_hareketleri", {{"id", YerelYazici::yeniId()},
                                  {"stok_id", stok},
                                  {"depo_id", "merkez"},
                                  {"tarih", "2024-05-30 10:00:00"},
                                  {"yon", yon},
                                  {"islem_turu", "manuel"},
                                  {"miktar", miktar}});
    };
    hareket("elma", 1, "5.2348");
    hareket("elma", -1, "1.0000");
    hareket("armut", -1, "2.0000");
    const Satirlar olanlar =
        bekle(v.okumaIsi([](VtDosyasi &d) { return depodakiStoklar(d, "s1", "merkez", DepoServisi::enCokKalem); }));
    ASSERT_EQ(olanlar.size(), 1);
    // 5.2348 - 1.0000 = 4.2348 is cut to 4.234, here in thousandths; rounding up to 4.235 would
    // offer more than is there. armut stands at -2 and isn't offered.
    EXPECT_EQ(olanlar[0].metin("id") + ' ' + olanlar[0].metin("miktar_b"), "elma 4234");
}
