// Receipts and statements.
#include "kagit.h"
#include "moduller/yazdirma/ekstre_pdf.h"
#include "moduller/yazdirma/makbuz_pdf.h"
#include "temel/bicim.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

// Both rows are fixed input for the receipts and the statements below.
const FirmaBilgisi firma{.unvan = u"Akar Gıda Ltd. Şti."_s, .vergiSatiri = u"Urla V.D. · VKN 4810"_s};
// The %2 in the name has to come out as it stands. A text put together with chained arg() calls
// would take it for a placeholder and fill the next value into it.
const Satir cari{{"kod", "CR00027"}, {"unvan", "Kekik Tepesi %2 A.Ş."}, {"ad", ""}, {"soyad", ""}};

// Makes a movement of an account with its amounts as text. Without dolar the currency code is null
// while the rate stays 41.5, so a lira movement still carries a rate that must not matter.
Satir hareket(const QString &tur, const QString &borc, const QString &alacak, const QString &dolar = {})
{
    return {{"cari_id", "c"},       {"tarih", "2026-09-18"}, {"vade", "2026-09-18"},
            {"evrak_no", "CH231"},  {"islem_turu", tur},     {"aciklama", "Eylül"},
            {"borc", borc},         {"alacak", alacak},      {"doviz_kod", dolar.isEmpty() ? QVariant() : "USD"},
            {"doviz_kuru", "41.5"}, {"doviz_borc", "0"},     {"doviz_alacak", dolar},
            {"kasa_id", {}},        {"banka_hesap_id", {}},  {"pos_id", {}},
            {"kredi_karti_id", {}}};
}

} // namespace

TEST(MakbuzPdf, saysWhoPaidHowMuchOnEveryPaper)
{
    struct Durum {
        Satir hareket;
        QString tur;
        QStringList var;
    };
    // The first case has a long amount and asks only for the end of its words. In the second, 100
    // USD at 41.5 make the 4150 lira of the credit. The third has neither debit nor credit and
    // must still be written out, as zero lira.
    const Durum durumlar[] = {
        {hareket(u"pos"_s, u"0"_s, u"999999999.99"_s),
         u"tahsilat_makbuzu"_s,
         {u"TAHSİLAT MAKBUZU"_s,
          u"Kekik Tepesi %2 A.Ş. carisinden 18.09.2026 tarihinde Kredi Kartı (POS ile tahsilat) olarak"
          " 999.999.999,99 TL tahsil edilmiştir."_s,
          u"DokuzYüzDoksanDokuzTürkLirasıDoksanDokuzKuruş#"_s, u"Teslim Eden"_s, u"Teslim Alan (Kaşe / İmza)"_s,
          u"Açıklama: Eylül"_s}},
        {hareket(u"nakit"_s, u"0"_s, u"4150"_s, u"100"_s),
         u"tahsilat_makbuzu"_s,
         {u"Nakit olarak 4.150,00 TL"_s, u"Döviz: 100,00 USD · Kur: 41,5000"_s}},
        {hareket(u"cek"_s, u"0"_s, u"0"_s),
         u"tediye_makbuzu"_s,
         {u"TEDİYE MAKBUZU"_s, u"carisine 18.09.2026 tarihinde Çek olarak 0,00 TL ödenmiştir."_s,
          u"Yalnız #SıfırTürkLirası#"_s, u"Ödeyen (Kaşe / İmza)"_s}},
    };
    // Sizes are in millimetres. A height of 0 marks a roll, whose length depends on what is
    // printed, so only its width is compared.
    const std::pair<const char *, QSizeF> kagitlar[] = {
        {"A4", {210, 297}}, {"A5", {210, 148}}, {"80mm", {80, 0}}, {"58mm", {57, 0}}};
    for (const Durum &d : durumlar)
        for (const auto &[kagit, mm] : kagitlar) {
            const Kagit basilan(makbuzPdf(d.hareket, cari, YazdirmaSablonu(d.tur, kagit), firma));
            // Stops here on a wrong count, because the lines below read the first page.
            ASSERT_EQ(basilan.sayfalar.size(), 1);
            // A PDF measures in points, 72 to an inch of 25.4 mm: 595 points are 209.9 mm, which
            // the tolerance of .5 takes for 210.
            const QSizeF boy = basilan.pdf.pagePointSize(0) / 72 * 25.4;
            EXPECT_NEAR(boy.width(), mm.width(), .5) << kagit;
            if (mm.height() > 0)
                EXPECT_NEAR(boy.height(), mm.height(), .5) << kagit;
            for (const QString &metin : d.var)
                EXPECT_TRUE(basilan.yaziyor(metin)) << kagit << basilan.metinler[0].toStdString();
        }
}

TEST(EkstrePdf, theBalanceCanBeFollowedFromPageToPage)
{
    Ekstre e;
    // Amounts are whole hundredths, and a negative balance stands on the A side: this one is
    // printed as 123,45 A.
    e.devir = -12'345;
    // Of three rows the first is a debit and the next two are credits. From -12345 the balance
    // goes to 87655, 37656 and -12343, so it changes its side again and again and both letters are
    // tested.
    for (int i = 0; i < 120; ++i) {
        const qint64 borc = i % 3 ? 0 : 100'000 + i;
        const qint64 alacak = i % 3 ? 49'999 : 0;
        // The totals grow before the row is made, because sonBakiye() is read there and has to
        // include this row.
        e.borc += borc;
        e.alacak += alacak;
        e.satirlar << EkstreSatiri{.id = QString::number(i),
                                   .hareket = {{"tarih", "2026-07-03"},
                                               {"evrak_no", u"E%1"_s.arg(i)},
                                               {"islem_turu", i % 3 ? "cek" : "fatura"},
                                               {"aciklama", ""},
                                               {"belge_tur", i % 3 == 1 ? "" : "satis_faturasi"}, // some paid with it
                                               {"borc_k", borc},
                                               {"alacak_k", alacak}},
                                   .bakiye = e.sonBakiye()};
    }
    const Kagit basilan(ekstrePdf(cari, e, {2026, 7, 1}, {2026, 9, 30}, firma));
    // With fewer pages the check of the repeated heading would prove little.
    ASSERT_GT(basilan.sayfalar.size(), 2);
    for (const QString &sayfa : basilan.sayfalar)
        EXPECT_TRUE(sayfa.contains(u"TarihEvrakNoİşlemAçıklamaBorçAlacakBakiye"_s)) << sayfa.toStdString();
    for (const QString &metin : {u"01.07.2026 – 30.09.2026"_s, u"CR00027 · Kekik Tepesi"_s, u"Devir 123,45 A"_s})
        EXPECT_TRUE(basilan.yaziyor(metin)) << metin.toStdString();
    // The stored code must not reach the paper. The printed name has a capital F, so the lower
    // case word finds the code alone.
    EXPECT_FALSE(basilan.yaziyor(u"fatura"_s));

    // The groups are the kind, the amount, the balance and its side. One amount is enough, since a
    // row fills either the debit or the credit column.
    static const QRegularExpression satir(u"E\\d+ (Çek|Satış Faturası) ([\\d.]+,\\d\\d) ([\\d.]+,\\d\\d) ([AB])"_s);
    const auto tutar = [](const QString &metin) { return *Bicim::ondalikCoz(metin); };
    Ondalik bakiye = Ondalik::basamakli(-12'345, 2);
    int sayi = 0;
    // Line ends become spaces first, so that a row whose cells were read as separate lines still
    // matches.
    for (const auto &m : satir.globalMatch(basilan.metinler.join(u'\n').replace(u'\n', u' '))) {
        // Reckons the balance again from the printed figures alone: -123,45 and an invoice of
        // 1.000,00 must show 876,55 B.
        bakiye += m.captured(1) == u"Çek"_s ? -tutar(m.captured(2)) : tutar(m.captured(2));
        EXPECT_EQ(bakiyeMetni(bakiye), m.captured(3) + u' ' + m.captured(4)) << sayi;
        ++sayi;
    }
    // Without this count a pattern that matches nothing would let the loop pass.
    EXPECT_EQ(sayi, 120);
    EXPECT_TRUE(basilan.metinler.last().contains(u"Son bakiye: %1 TL"_s.arg(bakiyeMetni(bakiye))));

    // A statement without rows still gives a page, and a zero balance carries neither A nor B.
    const Kagit bos(ekstrePdf(cari, {}, {2026, 7, 1}, {2026, 7, 1}, firma));
    EXPECT_TRUE(bos.yaziyor(u"Devir 0,00 Son bakiye: 0,00 TL"_s)) << bos.metinler[0].toStdString();
}
