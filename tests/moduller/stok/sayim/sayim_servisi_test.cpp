/*
 * Follows a stock count from its draft to the movements it posts. kaydet merges what several
 * people enter against the draft they opened, belirsizler names the goods whose movements leave
 * the count in doubt, and isle posts the differences and closes the draft, after which it can be
 * neither saved, applied nor deleted. Whether a movement lies before or after the time of a
 * counted line decides much of this, so several tests write rows with chosen times straight into
 * the tables.
 */
#include "moduller/stok/sayim/sayim_servisi.h"

#include "moduller/fatura/fatura_servisi.h"
#include "moduller/stok/stok_denemesi.h"
#include "temel/bicim.h"

#include <QThread>

namespace {
class SayimServisiDeneme : public StokDenemesi {
protected:
    SayimServisi &servis = sayimServisiSaglayici(kap);
};
} // namespace

TEST_F(SayimServisiDeneme, severalPeopleFillOneDraft)
{
    // Turns "elma 3" into a line: the first word serves as both id and name, the rest as the
    // count.
    const auto satirlar = [](const QStringList &sayilanlar) {
        QList<SayimSatiri> sonuc;
        for (const QString &s : sayilanlar)
            sonuc << SayimSatiri{
                .stokId = s.section(' ', 0, 0), .ad = s.section(' ', 0, 0), .sayilan = s.section(' ', 1)};
        return sonuc;
    };
    // elma stands here twice, as on two shelves. The merge below treats the first and the second
    // elma as separate lines.
    const QString id = bekle(servis.kaydet("Raf", "merkez", satirlar({"elma 3", "elma 1", "armut 4", "ayva 5"})));
    const Satir acilan = satir("sayim_taslaklari", id);
    const auto taslak = [&] {
        const Satir s = satir("sayim_taslaklari", id);
        QStringList sonuc{s.metin("ad"), s.metin("depo_id")};
        for (const SayimSatiri &satir : sayimSatirlari(s.metin("satirlar")))
            sonuc << satir.stokId + ' ' + satir.sayilan;
        return sonuc.join('|');
    };
    // Another one corrects the second apple, takes the pears away and counts cherries.
    bekle(servis.kaydet("Raf", "sube", satirlar({"elma 3", "elma 2", "ayva 5", "kiraz 6"}), acilan));
    // Saved against the same opened draft as the save above, so what differs from it is what this
    // person changed: the name, the first elma, ayva taken away and nar added. The unchanged
    // warehouse, second elma and armut do not undo the other's changes, which leaves sube, 2 and
    // no armut.
    bekle(servis.kaydet("Raf 7", "merkez", satirlar({"elma 8", "elma 1", "armut 4", "nar 9"}), acilan));
    EXPECT_EQ(taslak(), "Raf 7|sube|elma 8|elma 2|kiraz 6|nar 9");

    // Nobody's count gives way in silence.
    EXPECT_EQ(red(servis.kaydet("Raf", "merkez", satirlar({"elma 4", "elma 1", "kiraz 1"}), acilan)),
              "Bu arada başka bir yerde de sayıldı: elma (8), kiraz (6). Miktarları denetleyip yeniden kaydedin.");
    EXPECT_EQ(taslak(), "Raf 7|sube|elma 8|elma 2|kiraz 6|nar 9");
}

TEST_F(SayimServisiDeneme, aCountBringsTheWarehouseToWhatWasCounted)
{
    StokHareketi subede = hareket("100", "50");
    subede.depoId = "sube";
    bekle(hareketServisi.kaydet(subede));
    bekle(hareketServisi.kaydet(hareket("10", "2.5")));
    const QString id = bekle(servis.kaydet(" Yıl sonu ", "merkez",
                                           {{.stokId = "elma", .ad = "Elma", .sayilan = "5"},
                                            {.stokId = "armut", .sayilan = "2"},
                                            {.stokId = "ayva", .sayilan = "0.000"},
                                            {.stokId = "elma", .ad = "Elma", .sayilan = "2.25"}, // on another shelf
                                            {.stokId = "silinmis", .sayilan = "5"}}));
    bekle(hareketServisi.kaydet(hareket("1", "9", false))); // sold since the draft was saved
    // Lines are written for elma and armut. ayva was counted as 0 and has no stock, so it has no
    // difference, and silinmis gets no line.
    EXPECT_EQ(bekle(servis.isle(id)), 2);
    // The two elma lines add up to 7.25. merkez holds 10 - 1 = 9, so 1.75 goes out, worth 1.75 ×
    // 2.5 = 4.375, rounded to 4.38. armut has no purchase price to go by and comes in at 0.
    EXPECT_EQ(hareketler().mid(3), (QStringList{"elma merkez -1 1.7500 2.500000 4.38 0 SH004 sayim",
                                                "armut merkez 1 2.0000 0.000000 0.00 0 SH004 sayim"}));
    EXPECT_EQ(defter("stok_hareketleri", "kaynak_id, aciklama").last(), id + " Sayım farkı: Yıl sonu");
    // The 100 in sube are not touched by a count of merkez: 100 + 7.25.
    EXPECT_EQ(stokMiktar(stok("elma")), o("107.25"));

    EXPECT_EQ(red(servis.isle(id)), "Sayım bulunamadı veya zaten işlendi.");
    EXPECT_EQ(red(servis.kaydet("Yıl sonu", "merkez", {}, satir("sayim_taslaklari", id))),
              "Sayım bulunamadı veya zaten işlendi.");
    // The row handed over claims to be a draft still. The refusal must therefore come from the
    // stored state and not from what the caller holds.
    EXPECT_EQ(red(servis.sil({{"id", id}, {"durum", "taslak"}})), "İşlenmiş sayım silinemez.");
    EXPECT_EQ(hareketler().size(), 5);
    EXPECT_EQ(defter("sayim_taslaklari", "ad, durum"), QStringList{"Yıl sonu islendi"});
}

// The shelves are counted one after the other while the shop is open, and other devices' sales come later still.
TEST_F(SayimServisiDeneme, whatMovesAfterItWasCountedStaysMoved)
{
    const QString bugun = QDate::currentDate().toString(Qt::ISODate) + ' ';
    int no = 0;
    // Writes a movement as if a sync had brought it. gunOnce moves tarih back but leaves olusturma
    // on today, which gives a document dated earlier than it was entered.
    const auto hareketGeldi = [&](const char *stok, const char *saat, int yon, const char *miktar,
                                  const char *kaynak = "belge", const char *depo = "merkez", int gunOnce = 0) {
        ekle("stok_hareketleri", {{"id", QString::number(++no)},
                                  {"stok_id", stok},
                                  {"depo_id", depo},
                                  {"tarih", QDate::currentDate().addDays(-gunOnce).toString(Qt::ISODate) + ' ' + saat},
                                  {"olusturma", QString(bugun + saat).replace(' ', 'T')},
                                  {"yon", yon},
                                  {"islem_turu", kaynak},
                                  {"miktar", miktar},
                                  {"kaynak_tur", kaynak}});
    };
    hareketGeldi("elma", "08:00:00", 1, "10");
    hareketGeldi("armut", "08:00:00", 1, "10");
    const QString id =
        bekle(servis.kaydet("Raf", "merkez",
                            {{.stokId = "elma", .ad = "Elma", .sayilan = "5", .zaman = bugun + "10:00:00"},
                             {.stokId = "elma", .ad = "Elma", .sayilan = "2", .zaman = bugun + "12:00:00"},
                             {.stokId = "armut", .ad = "Armut", .sayilan = "9", .zaman = bugun + "11:00:00"},
                             {.stokId = "ayva", .ad = "Ayva", .sayilan = "0", .zaman = bugun + "11:00:00"}}));
    // Both receipts at 08:00 lie before the counts, so nobody has to be asked.
    EXPECT_EQ(bekle(servis.belirsizler(id)), QStringList());
    hareketGeldi("elma", "09:59:00", -1, "2");          // another till's, which was offline
    hareketGeldi("elma", "10:30:00", -1, "1");          // from the shelf that had been counted
    hareketGeldi("elma", "13:00:00", -1, "4", "sayim"); // somebody else counted them too
    hareketGeldi("elma", "13:00:00", -1, "3", "belge", "sube");
    hareketGeldi("armut", "10:30:00", -1, "1");
    hareketGeldi("armut", "14:00:00", -1, "3", "manuel"); // somebody wrote off what he didn't find
    EXPECT_EQ(bekle(servis.belirsizler(id)), QStringList({"Elma", "Armut"}));
    hareketGeldi("armut", "15:00:00", 1, "6");
    hareketGeldi("ayva", "15:00:00", 1, "20", "belge", "merkez", 1); // yesterday's invoice, of what has come today
    EXPECT_EQ(bekle(servis.belirsizler(id)), QStringList({"Elma", "Armut", "Ayva"}));
    bekle(servis.isle(id));
    const auto kalan = [&](const char *stok) {
        return stokMiktar(bekle(v.okumaIsi([&](VtDosyasi &d) {
                              return stokSorgusu(d, "s1", {.depoId = "merkez", .idler = QStringList{stok}});
                          })).first())
            .metin();
    };
    // The shelves held 5 + 2 = 7. The sale at 10:30 came after the first shelf's count and takes 1
    // away. The sale at 09:59 lies before both counts, the 4 at 13:00 are another count's
    // correction, and the 3 left from sube.
    EXPECT_EQ(kalan("elma"), "6");
    // 9 counted plus the 6 that came at 15:00. The sale at 10:30 was before the count, and the
    // manual 3 at 14:00 are not taken off again: they would make it 12.
    EXPECT_EQ(kalan("armut"), "15");
}

// The goods may be back on the shelf.
TEST_F(SayimServisiDeneme, aSaleThatIsCorrectedOrDeletedAfterTheCountIsNamed)
{
    ekle("stok_hareketleri", {{"id", "satis"},
                              {"stok_id", "elma"},
                              {"depo_id", "merkez"},
                              {"tarih", "2024-05-30 09:00:00"},
                              {"olusturma", "2024-05-30T09:00:00.100"},
                              {"yon", -1},
                              {"islem_turu", "fatura"},
                              {"miktar", "2"},
                              {"kaynak_tur", "belge"}});
    const QString id = bekle(servis.kaydet(
        "Raf", "merkez", {{.stokId = "elma", .ad = "Elma", .sayilan = "5", .zaman = "2024-05-30 10:00:00"}}));
    EXPECT_EQ(bekle(servis.belirsizler(id)), QStringList());
    // First a correction, then a deletion. tarih and olusturma stay at 09:00, before the count at
    // 10:00; guncelleme at 11:00 is what tells that the sale changed after it.
    for (const int silindi : {0, 1}) {
        bekle(v.satirGuncelle("stok_hareketleri", "satis",
                              {{"silindi", silindi}, {"guncelleme", "2024-05-30T11:00:00.100"}}));
        EXPECT_EQ(bekle(servis.belirsizler(id)), QStringList("Elma")) << silindi;
    }
}

// Its hour is that at which somebody sat down to write it up.
TEST_F(SayimServisiDeneme, aSaleThatIsWrittenUpLaterIsNamedWhereItMayHaveLeftBefore)
{
    ekle("cariler", {{"id", "ali"}, {"kod", "ALI"}, {"unvan", "Ali Ticaret"}, {"aktif", 1}});
    numaraBlogu("satis_faturasi", "SF");
    FaturaServisi &faturalar = faturaServisiSaglayici(kap);
    // The draft comes by value, so the line goes into a copy and t stays without lines for the
    // next sale. Given a loaded invoice, the same code adds a line to the ones it has.
    const auto sat = [&](FaturaTaslagi t, const char *stok) {
        FaturaSatiri s("stok", stok);
        s.stokId = stok;
        s.miktar = 2;
        s.fiyat = 10;
        t.satirlar << s;
        return bekle(faturalar.kaydet(t));
    };
    // Makes a new draft each time, with both goods counted at the given time, and never applies
    // it, so the calls do not affect one another's stock.
    const auto sorulan = [&](const QString &zaman) {
        const QString id = bekle(servis.kaydet("Raf", "merkez",
                                               {{.stokId = "elma", .ad = "Elma", .sayilan = "8", .zaman = zaman},
                                                {.stokId = "armut", .ad = "Armut", .sayilan = "8", .zaman = zaman}}));
        return bekle(servis.belirsizler(id)).join(u' ');
    };
    FaturaTaslagi t;
    t.cari = satir("cariler", "ali");
    t.tarih = QDate::currentDate().addDays(-1);
    sat(t, "elma");
    // Counts days back from the invoice's date, so gun(-1) is the day after it. t is captured by
    // reference, so gun has to be used before t.tarih moves on to today.
    const auto gun = [&](int once) { return t.tarih.addDays(-once).toString(Qt::ISODate); };
    EXPECT_EQ(sorulan(gun(1) + " 23:59:59"), "");
    // At any hour of the invoice's own day the goods may have left before or after the count, so
    // elma is asked about. The day before and the day after leave no doubt.
    EXPECT_EQ(sorulan(gun(0) + " 00:00:01"), "Elma");
    EXPECT_EQ(sorulan(gun(0) + " 23:59:59"), "Elma");
    EXPECT_EQ(sorulan(gun(-1) + " 00:00:01"), "");

    t.tarih = QDate::currentDate();
    const QString fatura = sat(t, "elma");
    const QString sayilirken = Bicim::isoAn(QDateTime::currentDateTime());
    // Keeps the saves below from falling into the same millisecond as the count, where before and
    // after could not be told apart.
    QThread::msleep(2);
    sat(bekle(faturalar.yukle(fatura)), "armut"); // a line that had been forgotten
    sat(t, "elma");
    // armut was added after the count to an invoice that existed before it, so it may have left
    // earlier. The last elma is on a new invoice of today and simply counts as sold afterwards.
    EXPECT_EQ(sorulan(sayilirken), "Armut");
}

TEST_F(SayimServisiDeneme, aCountOfAnotherProgramWasMadeWhenItWasSaved)
{
    // The line has no zaman, so the draft's guncelleme, 10:00, stands for it. The sale at 09:00 is
    // then already in the 7, and the one at 11:00 leaves 7 - 2 = 5; going by olusturma, 08:00, it
    // would be 4.
    ekle("sayim_taslaklari", {{"id", "telefon"},
                              {"depo_id", "merkez"},
                              {"ad", "Telefondan"},
                              {"satirlar", R"([{"stok_id": "elma", "sayilan": "7"}])"},
                              {"olusturma", "2027-01-03T08:00:00.100"},
                              {"guncelleme", "2027-01-03T10:00:00.100"}});
    for (const auto &[saat, miktar] : {std::pair("09:00:00", "1"), std::pair("11:00:00", "2")})
        ekle("stok_hareketleri", {{"id", saat},
                                  {"stok_id", "elma"},
                                  {"depo_id", "merkez"},
                                  {"tarih", QString("2027-01-03 ") + saat},
                                  {"yon", -1},
                                  {"islem_turu", "fatura"},
                                  {"miktar", miktar},
                                  {"kaynak_tur", "belge"}});
    bekle(servis.isle("telefon"));
    EXPECT_EQ(stokMiktar(stok("elma")), o("5"));
}

TEST_F(SayimServisiDeneme, aCountThatCannotBeReadWritesNothing)
{
    bekle(hareketServisi.kaydet(hareket("10", "2.5")));
    const QString id = bekle(servis.kaydet("Raf", "merkez", {{.stokId = "elma", .sayilan = "10"}}));
    const std::pair<QString, QString> durumlar[] = {
        {"7,5", "2. satırın sayılan miktarı okunamadı: Elma"},
        {"8690000000012", "2. satırın sayılan miktarı okunamadı: Elma"}, // a barcode
        {"-1", "2. satırın sayılan miktarı sıfırdan küçük olamaz: Elma"},
    };
    for (const auto &[sayilan, mesaj] : durumlar) {
        // The first line is sound and the second is not. Nothing may be written for armut either,
        // which the unchanged number of movements shows further down.
        const QList<SayimSatiri> satirlar{{.stokId = "armut", .sayilan = "1"},
                                          {.stokId = "elma", .ad = "Elma", .sayilan = sayilan}};
        EXPECT_EQ(red(servis.kaydet("Raf", "merkez", satirlar, satir("sayim_taslaklari", id))), mesaj);
        const QString json =
            R"([{"stok_id": "armut", "sayilan": "1"}, {"stok_id": "elma", "ad": "Elma", "sayilan": "%1"}])";
        // Puts the same lines into the table without kaydet, so isle has to check them itself and
        // give the same message. The count serves as the id, which keeps the three drafts apart.
        ekle("sayim_taslaklari",
             {{"id", sayilan}, {"depo_id", "merkez"}, {"ad", "Başka"}, {"satirlar", json.arg(sayilan)}});
        EXPECT_EQ(red(servis.isle(sayilan)), mesaj) << "written by another program";
    }
    // The draft still says 10 after the refused saves, and 10 are in stock, so it is applied
    // without a movement.
    EXPECT_EQ(bekle(servis.isle(id)), 0);
    EXPECT_EQ(hareketler().size(), 1);

    // An empty warehouse can be deleted while a draft waits for it.
    const QString subede = bekle(servis.kaydet("Şube", "sube", {{.stokId = "elma", .sayilan = "3"}}));
    // Marks the warehouse as deleted after the draft was saved, so isle has to look it up again
    // when it posts.
    bekle(v.satirGuncelle("depolar", "sube", {{"silindi", 1}}));
    EXPECT_EQ(red(servis.isle(subede)), "Depo bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(hareketler().size(), 1);

    const auto kalemler = [](int adet) { return QList<SayimSatiri>(adet, {.stokId = "elma", .sayilan = "1"}); };
    EXPECT_EQ(red(servis.kaydet(" ", "merkez", {})), "Sayım adı boş olamaz.");
    EXPECT_EQ(red(servis.kaydet("Çok", "merkez", kalemler(501))), "Sayımda en çok 500 kalem olabilir.");
    // 500 lines are still accepted, 501 are not. Once deleted, the draft is refused with the same
    // message as one that was applied.
    const QString silinen = bekle(servis.kaydet("Tam", "merkez", kalemler(500)));
    bekle(servis.sil(satir("sayim_taslaklari", silinen)));
    EXPECT_EQ(red(servis.isle(silinen)), "Sayım bulunamadı veya zaten işlendi.");
}
