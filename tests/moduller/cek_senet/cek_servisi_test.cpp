/*
 * Enters cheques and notes through the service, moves them from state to state and compares the
 * rows that reach the customer, cash and bank ledgers. The fixture supplies the customers,
 * accounts and number blocks; yeni enters a paper, degistir changes it and reads it back, and
 * yeniKayitlar reports only what was posted since its last call. A test that wants the postings of
 * one step must therefore call yeniKayitlar beforehand to use up the older ones. The later tests
 * cover refusals, stale copies, deletion, a closed period and a failing disk.
 */
#include "moduller/cek_senet/cek_servisi.h"

#include "sirket.h"

namespace {

class CekServisiDeneme : public Sirket {
protected:
    CekServisiDeneme()
    {
        ekle("cariler", {{"id", "ali"}, {"kod", "ALI"}, {"unvan", "Ali Ticaret"}});
        ekle("cariler", {{"id", "veli"}, {"kod", "VELI"}, {"ad", "Veli"}, {"soyad", "Can"}});
        ekle("kasalar", {{"id", "kasa"}, {"ad", "Merkez"}});
        ekle("kasalar", {{"id", "euro"}, {"ad", "Euro"}, {"doviz_kod", "EUR"}});
        ekle("banka_hesaplari", {{"id", "banka"}, {"banka_adi", "Kum Saati"}, {"tanim", "TL"}});
        // Entries draw CS numbers for the papers and BR numbers for their history; the tests
        // expect them to run from CS001 and BR001 without gaps.
        numaraBlogu("cek_senet", "CS");
        numaraBlogu("cek_senet_bordro", "BR");
    }

    // A valid entry that tests then spoil or vary. The dates are fixed because the closed-period
    // test sets its lock at 31 May 2026, one day after this one.
    CekGirisi giris(const QString &tur, const QString &no = "100")
    {
        return {.tur = tur,
                .cariId = "ali",
                .evrakNo = no,
                .tarih = {2026, 5, 30},
                .vade = {2026, 7, 31},
                .tutar = Ondalik(1500)};
    }
    Satir yeni(const QString &tur, const QString &no = "100")
    {
        return satir("cek_senetler", bekle(servis.giris(giris(tur, no))));
    }
    // Goes on with the paper as it stands now.
    QString degistir(Satir &evrak, CekDegisimi d)
    {
        // A change without a date falls on 15 June 2026, after the entry and after the lock date
        // used below.
        if (d.tarih.isNull())
            d.tarih = {2026, 6, 15};
        const QString neden = red(servis.durumDegistir(evrak, d));
        // Reads the paper again even after a refusal, so evrak always follows the database. A test
        // that needs a stale paper must copy it before calling this.
        evrak = satir("cek_senetler", evrak.metin("id"));
        return neden;
    }

    // What the ledgers have got since the last time, each row as its place and its amount: money in, a debit, or the
    // reverse with a minus.
    QStringList yeniKayitlar()
    {
        // The columns stand in one order for all three ledgers: row, place, then the side that
        // counts as plus and the side that counts as minus. The loop below relies on these
        // positions.
        static const char *sorgular[] = {"SELECT rowid, cari_id, borc, alacak FROM cari_hareketleri",
                                         "SELECT rowid, kasa_id, giris, cikis FROM kasa_hareketleri",
                                         "SELECT rowid, hesap_id, borc, alacak FROM banka_hareketleri"};
        QStringList sonuc;
        for (int i = 0; i < 3; ++i)
            for (const Satir &s : bekle(v.oku(
                     QByteArray(sorgular[i]) + " WHERE silindi = 0 AND rowid > ? ORDER BY rowid", {gorulen[i]}))) {
                // The highest row seen is kept per ledger, so the next call starts after it. A
                // credit of 1500 to ali has 0 and 1500 in the last two columns and becomes "ali
                // -1500".
                gorulen[i] = s[0].toLongLong();
                sonuc << s[1].toString() + ' ' + (ond(s[2]) - ond(s[3])).m(0);
            }
        return sonuc;
    }

    CekServisi &servis = cekServisiSaglayici(kap);
    std::array<qint64, 3> gorulen{};
};

} // namespace

TEST_F(CekServisiDeneme, theBooksFollowThePaper)
{
    const CekDegisimi takas{.durum = "takasta", .yer = {"dekont", "banka"}};
    const CekDegisimi bankada{.durum = "tahsil_edildi", .yer = {"dekont", "banka"}};
    const CekDegisimi kasada{.durum = "tahsil_edildi", .yer = {"nakit", "kasa"}};
    // A cash desk is given here although endorsing moves no money; the path below expects "veli
    // 1500" and nothing in the cash.
    const CekDegisimi ciro{.durum = "ciro_edildi", .hedefCariId = "veli", .yer = {"nakit", "kasa"}};
    const CekDegisimi donen{.durum = "odenmedi"};
    const CekDegisimi portfoy{.durum = "portfoy"};
    const CekDegisimi odenen{.durum = "bankadan_odendi", .yer = {"dekont", "banka"}};
    const CekDegisimi kasadan{.durum = "kasadan_odendi", .yer = {"nakit", "kasa"}};
    const CekDegisimi iade{.durum = "iade_alindi"};
    // A path is a kind of paper and its changes in order, with the postings each must add. A
    // change takes back what the state before had posted and adds its own: a note endorsed to veli
    // and then bounced gives "veli -1500" and "ali 1500". Within a step customer rows come first,
    // then cash, then bank, as yeniKayitlar reads them.
    const struct {
        const char *tur;
        QList<std::pair<CekDegisimi, QStringList>> adimlar;
    } yollar[] = {
        {"musteri_cek",
         {{takas, {}},
          {bankada, {"banka 1500"}},
          {donen, {"ali 1500", "banka -1500"}},
          {bankada, {"ali -1500", "banka 1500"}},
          {portfoy, {"banka -1500"}},
          {kasada, {"kasa 1500"}},
          {donen, {"ali 1500", "kasa -1500"}}}},
        {"musteri_senet",
         {{ciro, {"veli 1500"}}, {donen, {"veli -1500", "ali 1500"}}, {portfoy, {"ali -1500"}}, {donen, {"ali 1500"}}}},
        {"firma_cek",
         {{odenen, {"banka -1500"}}, {iade, {"ali -1500", "banka 1500"}}, {kasadan, {"ali 1500", "kasa -1500"}}}},
        {"firma_senet", {{iade, {"ali -1500"}}}},
    };
    for (const auto &[tur, adimlar] : yollar) {
        Satir evrak = yeni(tur);
        // Receiving a customer's paper credits ali at once, and handing out our own debits him;
        // the money itself moves only with a later change.
        EXPECT_EQ(yeniKayitlar(), QStringList(cekMusteri(tur) ? "ali -1500" : "ali 1500"));
        for (const auto &[degisim, beklenen] : adimlar) {
            EXPECT_EQ(degistir(evrak, degisim), "");
            EXPECT_EQ(evrak.metin("durum"), degisim.durum);
            EXPECT_EQ(yeniKayitlar(), beklenen) << tur << " " << degisim.durum.toStdString();
        }
    }
}

TEST_F(CekServisiDeneme, everyRowSaysWhereItComesFrom)
{
    // The spaces around 42 must be gone in the paper and in the ledger rows.
    Satir evrak = yeni("musteri_senet", " 42 ");
    const QString id = evrak.metin("id");
    degistir(evrak, {.durum = "ciro_edildi", .aciklama = "Borca karşılık", .hedefCariId = "veli"});
    degistir(evrak, {.durum = "tahsil_edildi", .yer = {"nakit", "kasa"}});
    degistir(evrak, {.durum = "takasta", .yer = {"dekont", "banka"}});
    degistir(evrak, {.durum = "tahsil_edildi", .yer = {"dekont", "banka"}});

    // The version is 5: one for the entry and one for each of the four changes.
    EXPECT_EQ(defter("cek_senetler", "durum, evrak_no, islem_kodu, cari_id, tarih, vade, tutar, surum"),
              QStringList("tahsil_edildi 42 CS001 ali 2026-05-30 2026-07-31 1500.00 5"));
    // One row per step, with the state before and after. The entry has no earlier state, and the
    // account appears only in the step that used it, even where a later step takes its money back.
    EXPECT_EQ(defter("cek_senet_bordrolari",
                     "bordro_no, tarih, onceki_durum, yeni_durum, aciklama, hedef_cari_id, kasa_id, banka_hesap_id"),
              (QStringList{"BR001 2026-05-30 - portfoy Senet Tahsilat - - -",
                           "BR002 2026-06-15 portfoy ciro_edildi Borca karşılık veli - -",
                           "BR003 2026-06-15 ciro_edildi tahsil_edildi  - kasa -",
                           "BR004 2026-06-15 tahsil_edildi takasta  - - banka",
                           "BR005 2026-06-15 takasta tahsil_edildi  - - banka"}));
    // The third row takes the endorsement back from veli; it bears the name of the new state, not
    // of the one it undoes. Rows are dated by the change but keep the due date of the paper.
    EXPECT_EQ(defter("cari_hareketleri", "tarih, vade, islem_turu, evrak_no, aciklama, kaynak_tur, kaynak_id"),
              (QStringList{"2026-05-30 2026-07-31 senet 42 Müşteri Senedi CS001 cek_senet " + id,
                           "2026-06-15 2026-07-31 senet 42 Müşteri Senedi — Ciro Edildi cek_senet " + id,
                           "2026-06-15 2026-07-31 senet 42 Müşteri Senedi — Tahsil Edildi cek_senet " + id}));
    // The second row takes the collected cash out again when the note goes to the bank. In cash
    // and bank the kind is "cek" even for a note, and in cash kaynak_id stays empty.
    EXPECT_EQ(defter("kasa_hareketleri", "tarih, islem_turu, evrak_no, aciklama, cari_id, kaynak_tur, kaynak_id"),
              (QStringList{"2026-06-15 cek 42 Müşteri Senedi — Tahsil Edildi ali cek_senet -",
                           "2026-06-15 cek 42 Müşteri Senedi — Takasta ali cek_senet -"}));
    EXPECT_EQ(defter("banka_hareketleri", "tarih, valor, islem_turu, evrak_no, aciklama, cari_id, kaynak_tur"),
              QStringList("2026-06-15 2026-06-15 cek 42 Müşteri Senedi — Tahsil Edildi ali cek_senet"));
    // A ledger row is tied to the step that caused it by bag_id, so none may carry one that the
    // history lacks.
    for (const char *tablo : {"cari_hareketleri", "kasa_hareketleri", "banka_hareketleri"})
        EXPECT_EQ(bekle(v.oku(QByteArray("SELECT 1 FROM ") + tablo +
                              " WHERE bag_id NOT IN (SELECT bag_id FROM cek_senet_bordrolari)")),
                  Satirlar())
            << tablo;
}

TEST_F(CekServisiDeneme, refusesWhatCannotBe)
{
    // Spoils one valid entry at a time and returns the reason for the refusal, which is empty when
    // the entry was saved.
    const auto bozuk = [&](auto boz) {
        CekGirisi g = giris("musteri_cek");
        boz(g);
        return red(servis.giris(g));
    };
    const QString tutar = "Tutar sıfırdan büyük olmalı ve en çok 2 ondalık içermelidir.";
    // Both the amount and the number are wrong here; the amount is reported, so it is checked
    // first.
    EXPECT_EQ(bozuk([](CekGirisi &g) { g.tutar = 0, g.evrakNo = ""; }), tutar);
    // This is 10.005, one decimal too many.
    EXPECT_EQ(bozuk([](CekGirisi &g) { g.tutar = Ondalik::basamakli(10005, 3); }), tutar);
    EXPECT_EQ(bozuk([](CekGirisi &g) { g.evrakNo = "  "; }), "Evrak no zorunludur.");
    EXPECT_EQ(bozuk([](CekGirisi &g) { g.vade = g.tarih.addDays(-1); }), "Vade, işlem tarihinden önce olamaz.");
    EXPECT_EQ(bozuk([](CekGirisi &g) { g.cariId = "yok"; }), "Cari bulunamadı; bu arada silinmiş olabilir.");
    // A due date on the day of entry is allowed. This saves number 100, which the next line needs
    // in order to be refused as a duplicate once its spaces are trimmed.
    EXPECT_EQ(bozuk([](CekGirisi &g) { g.vade = g.tarih; }), "");
    EXPECT_EQ(bozuk([](CekGirisi &g) { g.evrakNo = " 100 "; }), "Aynı türde bu evrak numarası zaten kayıtlı.");
    EXPECT_EQ(red(servis.giris(giris("firma_cek"))), "") << "the numbers of each kind are their own";

    ekle("kasalar", {{"id", "silinen"}, {"ad", "Eski"}, {"silindi", 1}});
    Satir evrak = yeni("musteri_cek", "101");
    // The paper stays in the portfolio through all of these, since none is accepted. Paying from
    // cash is a state of our own papers only, so a customer's cheque refuses it even with a valid
    // cash desk.
    const std::pair<CekDegisimi, QString> durumlar[] = {
        {{.durum = "portfoy"}, "Evrak zaten bu durumda."},
        {{.durum = "kasadan_odendi", .yer = {"nakit", "kasa"}}, "Bu evrak için geçersiz durum."},
        {{.durum = "ciro_edildi"}, "Ciro edilen cari seçilmelidir."},
        {{.durum = "ciro_edildi", .hedefCariId = "ali"}, "Çek, alındığı cariye ciro edilemez."},
        {{.durum = "ciro_edildi", .hedefCariId = "yok"}, "Cari bulunamadı; bu arada silinmiş olabilir."},
        {{.durum = "tahsil_edildi"}, "Tahsil için kasa veya banka hesabı seçilmelidir."},
        {{.durum = "tahsil_edildi", .yer = {"nakit", "silinen"}}, "Kasa bulunamadı; bu arada silinmiş olabilir."},
        {{.durum = "tahsil_edildi", .yer = {"nakit", "euro"}}, "TL işlem döviz kasasına yazılamaz."},
        {{.durum = "takasta", .yer = {"nakit", "kasa"}}, "Banka hesabı seçilmelidir."},
        {{.durum = "takasta", .yer = {"dekont", "yok"}}, "Banka hesabı bulunamadı; bu arada silinmiş olabilir."},
    };
    yeniKayitlar();
    for (const auto &[degisim, neden] : durumlar)
        EXPECT_EQ(degistir(evrak, degisim), neden);
    Satir firma = yeni("firma_senet");
    EXPECT_EQ(degistir(firma, {.durum = "kasadan_odendi"}), "Kasa seçilmelidir.");
    EXPECT_EQ(degistir(firma, {.durum = "bankadan_odendi"}), "Banka hesabı seçilmelidir.");
    // The one posting is the entry of the note itself; the refused changes added nothing.
    EXPECT_EQ(yeniKayitlar(), QStringList("ali 1500"));
    // Four entries succeeded in this test: 100 as a customer's cheque, 100 as our own, 101 and the
    // last note.
    EXPECT_EQ(defter("cek_senet_bordrolari", "bordro_no").last(), "BR004") << "a refused change takes no number";
}

TEST_F(CekServisiDeneme, whoeverLooksAtAnOldStateChangesNothing)
{
    Satir evrak = yeni("musteri_cek");
    const Satir listede = evrak;
    EXPECT_EQ(degistir(evrak, {.durum = "tahsil_edildi", .yer = {"nakit", "kasa"}}), "");
    yeniKayitlar();
    // Another copy is passed because degistir overwrites its argument with the present row.
    Satir eski = listede;
    EXPECT_EQ(degistir(eski, {.durum = "tahsil_edildi", .yer = {"nakit", "kasa"}}),
              "Bu evrakın durumu bu arada değişti: Tahsil Edildi. Listeden yeniden açın.");
    EXPECT_EQ(yeniKayitlar(), QStringList());

    // What led to the present state is taken back, whatever the clocks of the devices say.
    EXPECT_EQ(degistir(evrak, {.durum = "portfoy"}), "");
    EXPECT_EQ(degistir(evrak, {.durum = "tahsil_edildi", .yer = {"dekont", "banka"}}), "");
    // The paper has been collected twice, first in cash and then at the bank, so its state alone
    // does not tell which to undo. The creation times are turned round to make the cash step look
    // newer, while senkron_sira keeps the real order. Taking back the bank's 1500 shows that the
    // order decides.
    bekle(v.isle([](VtDosyasi &d) {
        d.yaz("UPDATE cek_senet_bordrolari SET senkron_sira = rowid,"
              " olusturma = CASE WHEN banka_hesap_id IS NULL THEN '2027' ELSE '2025' END",
              {}, "cek_senet_bordrolari");
    }));
    yeniKayitlar();
    EXPECT_EQ(degistir(evrak, {.durum = "portfoy"}), "");
    EXPECT_EQ(yeniKayitlar(), QStringList("banka -1500"));
}

TEST_F(CekServisiDeneme, onlyAPaperWithoutAHistoryIsDeleted)
{
    Satir evrak = yeni("musteri_cek");
    const QString neden = "Durum geçmişi olan çek/senet silinemez; yalnız ilk durumdaki evrak silinir.";
    const Satir ilk = evrak;
    degistir(evrak, {.durum = "takasta", .yer = {"dekont", "banka"}});
    // The copy still says portfolio, but the stored paper has moved on, and that is what counts.
    EXPECT_EQ(red(servis.sil(ilk)), neden);
    degistir(evrak, {.durum = "portfoy"});
    // Back in its first state, the paper is still refused: the two changes remain in its history.
    EXPECT_EQ(red(servis.sil(evrak)), neden);

    const Satir ikinci = yeni("musteri_cek", "101");
    EXPECT_EQ(red(servis.sil(ikinci)), "");
    EXPECT_EQ(red(servis.sil(ikinci)), "Çek/senet bulunamadı; bu arada silinmiş olabilir.");
    EXPECT_EQ(defter("cek_senetler", "evrak_no"), QStringList("100"));
    EXPECT_EQ(defter("cari_hareketleri", "evrak_no"), QStringList("100"));
    // The three left belong to paper 100: its entry and two changes. The row of 101 went with its
    // paper.
    EXPECT_EQ(defter("cek_senet_bordrolari", "bordro_no").size(), 3);
    EXPECT_EQ(yeni("musteri_cek", "101").metin("durum"), "portfoy") << "its number is free again";
}

TEST_F(CekServisiDeneme, aClosedPeriodKeepsItsRowsButPapersGoOn)
{
    Satir evrak = yeni("musteri_cek");
    // The lock is set only after the entry, which is dated 30 May and would otherwise be refused
    // itself.
    ekle("ayarlar", {{"id", "kilit"}, {"anahtar", "donem_kilit_tarihi"}, {"deger", "2026-05-31"}});
    const auto kilitli = [](const char *ne) {
        return QString("31.05.2026 ve öncesi kilitli (dönem kilidi): bu tarihli kayıt %1. Kilidi yönetici Ayarlar › "
                       "Dönem Kilidi'nden değiştirebilir.")
            .arg(ne);
    };
    EXPECT_EQ(red(servis.sil(evrak)), kilitli("silinemez"));
    EXPECT_EQ(red(servis.giris(giris("firma_cek"))), kilitli("eklenemez"));
    // The lock includes its own day, so a change dated 31 May is refused; the same change on 15
    // June goes through below, though the paper itself dates from the closed period.
    EXPECT_EQ(degistir(evrak, {.durum = "tahsil_edildi", .tarih = {2026, 5, 31}, .yer = {"nakit", "kasa"}}),
              kilitli("eklenemez"));
    EXPECT_EQ(evrak.metin("durum"), "portfoy");
    EXPECT_EQ(degistir(evrak, {.durum = "tahsil_edildi", .yer = {"nakit", "kasa"}}), "");
}

// A disk that fails at any point leaves all of a change or nothing.
TEST_F(CekServisiDeneme, aChangeIsWrittenWhollyOrNotAtAll)
{
    Satir evrak = yeni("musteri_cek");
    degistir(evrak, {.durum = "tahsil_edildi", .yer = {"nakit", "kasa"}});
    yeniKayitlar();
    // The failure is moved one job further with each round, until the change needs fewer jobs than
    // that and runs to its end. The service is called directly, so the date has to be given here.
    for (int is = 0;; ++is) {
        v.bozulacakIs = is;
        try {
            bekle(servis.durumDegistir(evrak, {.durum = "odenmedi", .tarih = {2026, 6, 20}}));
        } catch (const std::exception &) {
        }
        // The counter falls below zero once the failure has struck; if it has not, the change was
        // completed and the loop ends. It is set to -1 before the reads that follow, so that they
        // do not fail in its place.
        const bool bozuldu = v.bozulacakIs < 0;
        v.bozulacakIs = -1;
        evrak = satir("cek_senetler", evrak.metin("id"));
        if (!bozuldu)
            break;
        // Keeps the loop from running on for ever if the change never gets through.
        ASSERT_LT(is, 100);
        EXPECT_EQ(evrak.metin("durum"), "tahsil_edildi") << is;
        EXPECT_EQ(yeniKayitlar(), QStringList()) << is;
    }
    EXPECT_EQ(evrak.metin("durum"), "odenmedi");
    EXPECT_EQ(yeniKayitlar(), (QStringList{"ali 1500", "kasa -1500"}));
}
