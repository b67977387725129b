/*
 * Takes live animals, carcasses and cuts through slaughter, chilling and cutting, and checks what
 * these leave in the stock ledger, the output table, the reports and the FIFO replay. Money enters
 * with a purchase or a batch; an operation takes the cost of its input and shares it among its
 * outputs by kilo times factor, so the same sum can be followed from the farmer to a sale.
 * Purchases and sales are written as plain ledger rows, while operations go through the service,
 * whose refusals are compared word for word. Dates matter throughout, because the replay works in
 * the order of time and not of writing.
 */
#include "kesimhane_denemesi.h"

#include "moduller/kesimhane/kesim_raporlari.h"

#include <QRandomGenerator>

namespace {
// Adds one worked example to the shared fixture: an animal bought, slaughtered, chilled and cut.
// Its numbers are chosen so that the costs come out round, and several tests below rely on them.
class KesimhaneServisiTest : public KesimhaneDenemesi {
protected:
    // 500 kg of live cattle at 200.00 with 2,000.00 for transport, slaughtered and chilled.
    void hayvanAl()
    {
        ekle("belgeler",
             {{"id", "makbuz"}, {"tur", "mustahsil_makbuzu"}, {"belge_no", "MM1"}, {"tarih", "2024-05-09"}});
        // The prices on the receipt's line stay at zero on purpose of the arithmetic: the 204.00 a
        // kilo expected later can only come from the movement and the batch, not from here.
        Alanlar satir{{"id", "makbuz1"}, {"belge_id", "makbuz"}, {"sira", 1},     {"satir_tipi", "stok"},
                      {"ad", "Dana"},    {"stok_id", "dana"},    {"birim", "Kg"}, {"miktar", "500.0000"}};
        for (const char *alan : {"girilen_fiyat", "net_fiyat", "ara_tutar", "kdv_orani", "kdv_tutar", "toplam"})
            satir.koy(alan, "0.00");
        ekle("belge_satirlari", satir);
        hareket("alis", "dana", 1, "500", "100000", "2024-05-09 18:00:00", "makbuz");
        // The batch names the receipt in alis_belge_id, which ties the purchased lot to it. Its
        // cost is 100,000 + 2,000 = 102,000 for 500 kg, or 204.00 a kilo.
        partiId = parti({{"tarih", "2024-05-09"},
                         {"cari_id", "ciftci"},
                         {"kg", "500.000"},
                         {"alis_tutar", "100000.00"},
                         {"ek_maliyet", "2000.00"},
                         {"alis_belge_id", "makbuz"}});
    }
    // Returns the ids in the order slaughter, chilling, cutting; the tests pick them by index. It
    // buys the animal itself, so a test calls it once and doesn't call hayvanAl as well.
    QStringList kes()
    {
        hayvanAl();
        IslemTaslagi k = islem("kesim", "dana", "500", {cikti("karkas", "250"), cikti("sakatat", "50", "0.1")});
        // Only the slaughter is given the batch. The two later operations are connected to it
        // through the stock they use up.
        k.partiId = partiId;
        // A braced list is evaluated from left to right, and that is needed here: chilling needs
        // the 250 kg carcass of the slaughter, and cutting needs the 245 kg that chilling leaves.
        return {kaydet(k), kaydet(islem("soguma", "karkas", "250", {cikti("karkas", "245")}, "2024-05-11 09:00:00")),
                kaydet(islem("parcalama", "karkas", "245",
                             {cikti("but", "70", "1.5"), cikti("kol", "40"), cikti("kiyma", "80", "0.625"),
                              cikti("kemik", "50", "0.1")},
                             "2024-05-12 09:00:00"))};
    }
    // Gives the movements of one operation as text, in the order they were written: the input with
    // direction -1 comes first, then the outputs with 1.
    QStringList girenler(const QString &islemId)
    {
        QStringList sonuc;
        for (const Satir &s : bekle(v.oku("SELECT stok_id, miktar, birim_fiyat, tutar, yon FROM stok_hareketleri"
                                          " WHERE kaynak_id = ? AND silindi = 0 ORDER BY rowid",
                                          {islemId})))
            sonuc << QString("%1 %2 %3 %4 %5")
                         .arg(s.metin("stok_id"), s.metin("miktar"), s.metin("birim_fiyat"), s.metin("tutar"),
                              s.metin("yon"));
        return sonuc;
    }

    QString partiId;
};
} // namespace

TEST_F(KesimhaneServisiTest, OneAnimalFromTheFarmerToTheCounter)
{
    const QStringList islemler = kes();
    // The factors make 250 x 1 + 50 x 0.1 = 255 shares, and 102,000 / 255 is 400 a share. So the
    // carcass bears 100,000 and the offal 2,000, which is 40 a kilo. The 200 kg that are lost bear
    // nothing.
    EXPECT_EQ(girenler(islemler[0]),
              QStringList({"dana 500.0000 204.000000 102000.00 -1", "karkas 250.0000 400.000000 100000.00 1",
                           "sakatat 50.0000 40.000000 2000.00 1"}));
    // Chilling loses 5 kg but no money, so 100,000 now lies on 245 kg. The shares are 70 x 1.5 +
    // 40 + 80 x 0.625 + 50 x 0.1 = 200, each worth 500; the leg gets 105 of them, 52,500.
    EXPECT_EQ(girenler(islemler[2]),
              QStringList({"karkas 245.0000 408.163265 100000.00 -1", "but 70.0000 750.000000 52500.00 1",
                           "kol 40.0000 500.000000 20000.00 1", "kiyma 80.0000 312.500000 25000.00 1",
                           "kemik 50.0000 50.000000 2500.00 1"}));
    // Slaughter wrote three rows and chilling two, each ending with its loss, so index 4 is the
    // loss of chilling and index 5 the first row of cutting. A loss has no stock and no cost.
    EXPECT_EQ(defter("kesim_ciktilari", "sira, stok_id, tur, kg, katsayi, maliyet").mid(4, 2),
              QStringList({"2 - fire 5.000 0.000 0.00", "1 but urun 70.000 1.500 52500.00"}));

    hareket("satis", "but", -1, "50", "50000", "2024-05-13 10:00:00", "fatura");
    const QSet<QString> et = bekle(servis.etStoklari());
    // The animal, the carcass, the offal and the four cuts. The stocks used up are among them too,
    // so the loop also checks that nothing is left of those.
    EXPECT_EQ(et.size(), 7);
    const FifoSonucu s = fifo(et.values());
    Ondalik deger;
    for (const QString &stok : et) {
        EXPECT_EQ(s.kalanKg(stok), eldeki(stok)) << stok.toStdString();
        deger += s.kalanDeger(stok);
    }
    // Of the 102,000 spent, the 50 kg of leg sold take 50 x 750 = 37,500 with them, and 64,500
    // stays on the shelf.
    EXPECT_EQ(deger, Ondalik(64'500));
    // The sale has the latest date, so it is the last piece of the replay. Its cost is counted in
    // hundredths: 3,750,000 is 37,500.00.
    const Parca &satis = s.parcalar.back();
    EXPECT_EQ(satis.maliyet, 3'750'000);
    EXPECT_EQ(s.partiler[s.stok("but").lotlar[size_t(satis.lot)].parti], partiId) << "through all three operations";

    EXPECT_EQ(red(servis.partiSil(satir("kesim_partileri", partiId))),
              "İşlemi olan parti silinemez; önce işlemleri silin.");
    // The slaughter goes first, although the others used its carcass: an operation can be deleted
    // while later ones still stand. The sale also stays in the ledger, now with no leg behind it.
    for (const QString &id : islemler)
        bekle(servis.islemSil(id));
    bekle(servis.partiSil(satir("kesim_partileri", partiId)));
    EXPECT_EQ(defter("stok_hareketleri", "id"), QStringList({"alis", "satis"}));
    for (const char *tablo : {"kesim_ciktilari", "kesim_islemleri", "kesim_partileri"})
        EXPECT_EQ(defter(tablo, "id"), QStringList());
}

// One device deletes it while another one slaughters.
TEST_F(KesimhaneServisiTest, ABatchThatIsGoneStaysInViewAsLongAsAnOperationNamesIt)
{
    const QStringList islemler = kes();
    // Reads the report afresh at each call. The period is the whole of May 2024, which holds every
    // date that kes uses.
    const auto kar = [&] {
        const Donem mayis{{2024, 5, 1}, {2024, 5, 31}};
        return bekle(v.okumaIsi([=](VtDosyasi &d) { return kesimRaporlari(d, "s1", mayis, mayis.son); })).partiler;
    };
    const PartiKari once = kar().first();
    // Marks the row directly, since partiSil would refuse a batch that has operations. The row
    // then looks as it does when the deletion was made elsewhere.
    bekle(v.satirGuncelle("kesim_partileri", partiId, {{"silindi", 1}}));
    ASSERT_EQ(kar().size(), 1);
    EXPECT_EQ(kar()[0].no, once.no + " (silindi)");
    EXPECT_EQ(kar()[0].kar(), once.kar());
    Deger<Satirlar> &liste = partilerSaglayici(kap);
    EXPECT_EQ(bekle(liste.ilk()).first().metin("parti_no"), once.no + " (silindi)");
    // The slaughter alone names the batch, so deleting it is enough; the chilling and the cutting
    // that remain don't keep the batch in view. The list follows a little later, hence the wait.
    bekle(servis.islemSil(islemler.first()));
    EXPECT_TRUE(olunca([&] { return liste.deger().isEmpty(); }));
    EXPECT_TRUE(kar().isEmpty());
}

TEST_F(KesimhaneServisiTest, SavingAnUnchangedOperationAgainChangesNothing)
{
    const QStringList islemler = kes();
    // The sale takes carcass meat that the cutting had already used that morning. If saving again
    // counted the whole day, the cutting would find another cost and be written anew.
    hareket("satis", "karkas", -1, "200", "1", "2024-05-12 17:00:00", "fatura"); // later on the day of the cutting
    // Counts what waits to be sent. The number must stay the same after all three operations have
    // been loaded and saved, which also means that loading loses no digit of a weight or a cost.
    const int paket = int(bekle(v.oku("SELECT sira FROM giden_kutusu")).size());
    for (const QString &id : islemler)
        EXPECT_EQ(kaydet(bekle(servis.yukle(id))), id);
    EXPECT_EQ(bekle(v.oku("SELECT sira FROM giden_kutusu")).size(), paket) << "and sends nothing";
}

TEST_F(KesimhaneServisiTest, ACorrectionIsWrittenOnceAndNeverIntoADeletedOperation)
{
    hareket("alis", "karkas", 1, "300", "30000", "2024-05-01 10:00:00");
    const QString id = kaydet(islem("parcalama", "karkas", "100", {cikti("but", "60"), cikti("kol", "40")}));
    const IslemTaslagi acilan = bekle(servis.yukle(id)); // in two tabs
    IslemTaslagi ilk = acilan;
    ilk.ciktilar[0].kg = o("50");
    ilk.ciktilar << cikti("kemik", "5");
    kaydet(ilk);
    EXPECT_EQ(eldeki("but"), Ondalik(50));
    // 100 kg at 100.00 cost 10,000, spread over 95 kg: 5,263.16 and 4,210.53 are rounded, and the
    // last output takes the rest, 526.31 instead of 526.32, so that the sum stays exact. The loss
    // moves down to the fourth row.
    EXPECT_EQ(defter("kesim_ciktilari", "sira, stok_id, tur, kg, maliyet"),
              QStringList({"1 but urun 50.000 5263.16", "2 kol urun 40.000 4210.53", "3 kemik urun 5.000 526.31",
                           "4 - fire 5.000 0.00"}));

    // This copy was loaded before the other tab saved. Writing it would bring back the 60 kg of
    // leg, so it is refused although its own change concerns only the input.
    IslemTaslagi ikinci = acilan;
    ikinci.girdiKg = o("120");
    EXPECT_EQ(red(servis.islemKaydet(ikinci)),
              "Bu işlem siz düzenlerken değiştirildi. Bu sayfayı kapatıp işlemi yeniden açın.");
    // Loaded after the last correction, so it isn't out of date; what stops it is the deletion
    // that follows. Saving must not bring the operation back to life.
    const IslemTaslagi duran = bekle(servis.yukle(id));
    bekle(servis.islemSil(id));
    EXPECT_EQ(red(servis.islemKaydet(duran)), "İşlem bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(red(servis.yukle(id)), "İşlem bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(red(servis.islemSil(id)), "İşlem bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(defter("stok_hareketleri", "id"), QStringList("alis"));
}

TEST_F(KesimhaneServisiTest, WhatDoesNotAddUpIsRefusedAndUsesNoNumber)
{
    ekle("ayarlar",
         {{"id", "et"}, {"anahtar", "et_satis_yontemi"}, {"deger", R"({"yontem":"tek","baglar":{"kol":"but"}})"}});
    EXPECT_TRUE(olunca([&] { return bekle(servis.etAyari()).tek; }));
    // Starts from a draft that is accepted, spoils one thing and returns the message of the
    // refusal. The cost is given by hand because this test buys no carcass.
    const auto dene = [&](auto degistir) {
        IslemTaslagi t = islem("parcalama", "karkas", "100", {cikti("but", "60")});
        t.girdiMaliyet = 1000;
        degistir(t);
        return red(servis.islemKaydet(t));
    };
    using T = IslemTaslagi &;
    const std::pair<QString, QString> redler[] = {
        {dene([](T t) { t.girdiKg = o("1.0005"); }), "Girdi kilosu sıfırdan büyük ve en çok 3 ondalık olmalıdır."},
        {dene([](T t) { t.depoId.clear(); }), "Depo seçilmelidir."},
        {dene([](T t) { t.tur = "kesim"; }), "Kesim için parti seçilmelidir."},
        {dene([](T t) { t.girdiStokId.clear(); }), "Girdi stoğu (karkas / parça) seçilmelidir."},
        {dene([](T t) { t.ciktilar = {cikti("but", "0")}; }), "En az bir çıktı (karkas / parça) girilmelidir."},
        {dene([](T t) { t.ciktilar << cikti("", "1"); }), "Her çıktı satırında stok seçilmelidir."},
        {dene([](T t) { t.ciktilar << cikti("kemik", "1", "-1"); }),
         "Çıktı kilosu en çok 3 ondalık, katsayı negatif olmamalıdır."},
        {dene([](T t) { t.tur = "soguma"; }), "Soğumada tek çıktı olur: aynı stok, soğuk kilo."},
        {dene([](T t) { t.ciktilar << cikti("kol", "1"); }),
         "\"kol\" tek et stoğuna bağlı; çıktı olarak ana et kartını seçin (Partiler › Satış Yöntemi)."},
        {dene([](T t) {
             // The sum is 90 kg, less than the input, yet 10 kg are reported as too much: a
             // negative weight doesn't make room for other outputs, so 110 is held against 100.
             t.ciktilar = {cikti("but", "110"), cikti("kemik", "-20")};
         }),
         "Çıktıların toplam kilosu girdi kilosunu aşıyor (10 kg fazla)."},
        {dene([](T t) { t.ciktilar = {cikti("but", "60", "0")}; }),
         "Maliyet dağıtılacak çıktı yok (katsayıları kontrol edin)."},
        {dene([](T t) { t.depoId = "yok"; }), "Depo bulunamadı; bu arada silinmiş olabilir."},
    };
    for (const auto &[mesaj, beklenen] : redler)
        EXPECT_EQ(mesaj, beklenen);
    // The untouched draft passes and gives an empty message. It proves that the refusals came from
    // the changes, and its number KI001 shows that none of the refused drafts used one up.
    EXPECT_EQ(dene([](T) {}), "");
    EXPECT_EQ(defter("kesim_islemleri", "islem_no"), QStringList("KI001"));
    EXPECT_EQ(red(servis.partiKaydet({{"kg", "-1"}})), "Kilo ve tutarlar negatif olamaz.");
    EXPECT_EQ(red(servis.sablonKaydet({{"ad", " "}, {"satirlar", "[]"}})), "Şablon adı boş olamaz.");
    EXPECT_EQ(red(servis.sablonKaydet({{"ad", "Dana"}, {"satirlar", "[]"}})), "Şablonda en az bir satır olmalıdır.");
}

TEST_F(KesimhaneServisiTest, TheInputCostsWhatThePurchaseDid)
{
    const auto maliyet = [&](IslemTaslagi t) { return bekle(servis.girdiMaliyeti(t)); };
    const auto kesim = [&](const QString &parti, const char *kg) {
        IslemTaslagi t = islem("kesim", {}, kg, {cikti("karkas", "10")});
        t.partiId = parti;
        return t;
    };
    const QString kilolu =
        parti({{"tarih", "2024-05-09"}, {"kg", "300"}, {"alis_tutar", "1000"}, {"ek_maliyet", "50"}});
    // The batch cost 1,000 + 50 for 300 kg, 3.50 a kilo, so 100 kg bear 350.
    EXPECT_EQ(maliyet(kesim(kilolu, "100")), Ondalik(350));
    IslemTaslagi erken = kesim(kilolu, "100");
    erken.girdiStokId = "dana";
    EXPECT_EQ(maliyet(erken), Ondalik(350)) << "the purchase note is written the day after";
    hareket("makbuz", "dana", 1, "300", "1200", "2024-05-10 17:00:00");
    // Once the purchase is in the ledger its price counts instead of the batch's: 1,200 / 300 x
    // 100 = 400, plus a third of the extra 50, makes 416.67.
    EXPECT_EQ(maliyet(erken), *Ondalik::coz(u"416.67"));

    // Without a weight the cost can't be divided by kilos, so the first slaughter takes the full
    // 1,000. When that one is loaded again it must not count itself as an earlier one, or its cost
    // would fall to zero.
    const QString kilosuz = parti({{"tarih", "2024-05-09"}, {"alis_tutar", "1000"}});
    const QString ilk = kaydet(kesim(kilosuz, "100"));
    EXPECT_EQ(maliyet(kesim(kilosuz, "100")), Ondalik()) << "the first one has borne all of it";
    EXPECT_EQ(maliyet(bekle(servis.yukle(ilk))), Ondalik(1000));

    // A transfer at purchase prices changes neither cost nor batch.
    hareket("alis", "but", 1, "10", "7500", "2024-05-01 10:00:00");
    // Both halves of the transfer carry 5,000, but the lot was bought for 7,500, and that is what
    // the cutting has to pay.
    hareket("cikan", "but", -1, "10", "5000", "2024-05-02 10:00:00", {}, "soguk", "transfer");
    hareket("giren", "but", 1, "10", "5000", "2024-05-02 10:00:00", {}, "reyon", "transfer");
    EXPECT_EQ(maliyet(islem("parcalama", "but", "10", {})), Ondalik(7500));

    // Carcasses that came by dispatch note belong to the batch of its invoice.
    ekle("belgeler", {{"id", "irsaliye"},
                      {"tur", "alis_irsaliyesi"},
                      {"belge_no", "AI1"},
                      {"tarih", "2024-05-01"},
                      {"faturalandi", 1},
                      {"fatura_id", "fatura"}});
    // The movement knows only the dispatch note, and the batch only the invoice; fatura_id on the
    // note joins them. The batch is dated a day after the delivery, which makes no difference.
    hareket("irs", "karkas", 1, "10", "5000", "2024-05-02 10:00:00", "irsaliye");
    const QString faturali = parti({{"tarih", "2024-05-03"}, {"alis_belge_id", "fatura"}});
    const FifoSonucu s = fifo({"karkas"});
    EXPECT_EQ(s.partiler[s.stok("karkas").lotlar[0].parti], faturali);
}

// Whatever is bought, cut, sold, carried about, corrected and deleted, in any order: the replay ends with what the
// stock list has. When all operations have gone, the ledger is what it was without them.
TEST_F(KesimhaneServisiTest, TheReplayHasWhatTheShelfHas)
{
    // The seed is fixed, so a failure can be repeated and studied.
    QRandomGenerator rastgele(7);
    const QStringList stoklar{"karkas", "but", "kol", "kiyma"};
    QStringList islemler;
    // Days 1 to 28 and hours 8 to 18, since the upper bound is left out. Movements are thus
    // written out of order and often fall on the same hour, which is what the replay has to cope
    // with.
    const auto an = [&] {
        return QString("2024-05-%1 %2:00:00")
            .arg(rastgele.bounded(1, 29), 2, 10, QChar('0'))
            .arg(rastgele.bounded(8, 19), 2, 10, QChar('0'));
    };
    // One draft in four is a chilling, which has to give back the stock it took. A cutting may
    // yield its own input or the same stock twice; 18.75 of its 20 kg come out.
    const auto taslak = [&] {
        const QString girdi = stoklar[rastgele.bounded(4)];
        if (rastgele.bounded(4) == 0)
            return islem("soguma", girdi, "12.5", {cikti(girdi, "12.125")}, an());
        return islem("parcalama", girdi, "20",
                     {cikti(stoklar[rastgele.bounded(4)], "11.75", "1.5"), cikti(stoklar[rastgele.bounded(4)], "7")},
                     an());
    };
    for (int i = 0; i < 150; ++i) {
        const QString stok = stoklar[rastgele.bounded(4)];
        const QString no = QString::number(i);
        const int secim = rastgele.bounded(10);
        if (secim < 3) {
            hareket("a" + no, stok, 1, "30", "9000", an());
        } else if (secim < 5) {
            hareket("s" + no, stok, -1, "14.25", "9000", an());
        } else if (secim < 6) {
            // Drawn once for both halves: each call of an gives another time, and the goods would
            // leave and arrive at different moments.
            const QString zaman = an();
            hareket("c" + no, stok, -1, "5", "1", zaman, {}, "soguk", "transfer");
            hareket("g" + no, stok, 1, "5", "1", zaman, {}, "reyon", "transfer");
        } else if (secim < 8 || islemler.isEmpty()) {
            islemler << kaydet(taslak());
        } else if (secim < 9) {
            // Keeps the identity and the date of the loaded operation and replaces its kind, input
            // and outputs, so a correction can move it to quite different stocks.
            IslemTaslagi t = bekle(servis.yukle(islemler[rastgele.bounded(int(islemler.size()))]));
            const IslemTaslagi yeni = taslak();
            t.tur = yeni.tur;
            t.girdiStokId = yeni.girdiStokId;
            t.girdiKg = yeni.girdiKg;
            t.ciktilar = yeni.ciktilar;
            kaydet(t);
        } else {
            // takeAt also removes the id from the list, so that no later round corrects or deletes
            // an operation that is gone.
            bekle(servis.islemSil(islemler.takeAt(rastgele.bounded(int(islemler.size())))));
        }
    }
    const FifoSonucu s = fifo(stoklar);
    // Sales aren't limited to what is there, so the ledger may fall below zero. The replay has no
    // lots to show for that and ends at zero, hence the max.
    for (const QString &stok : stoklar)
        EXPECT_EQ(s.kalanKg(stok), std::max(eldeki(stok), Ondalik())) << stok.toStdString();

    for (const QString &id : std::as_const(islemler))
        bekle(servis.islemSil(id));
    EXPECT_EQ(bekle(v.oku("SELECT id FROM stok_hareketleri WHERE kaynak_tur = 'kesim' AND silindi = 0")).size(), 0);
    EXPECT_EQ(defter("kesim_ciktilari", "id"), QStringList());
}
