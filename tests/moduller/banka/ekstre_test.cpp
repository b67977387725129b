/*
 * Tests the way of a bank statement from the bytes of a file to rows in the ledger.
 * ekstreDosyasiOku takes the bytes and the file name, ekstreCoz makes dated amounts of its result,
 * CariOnerici proposes an account from the text of a line, and EkstreServisi compares lines with
 * the ledger and posts them. The tests of reading and of accounts need no fixture; those of
 * posting share one that holds a customer, a bank account and three parsed lines. There a
 * statement is asked about as a whole, because its lines compete for the same records, and kaydet
 * has to turn down a line that it has posted before.
 */
#include "moduller/banka/ekstre/cari_onerici.h"
#include "moduller/banka/ekstre/ekstre_servisi.h"

#include "cekirdek/hatalar.h"
#include "cekirdek/zip.h"
#include "sirket.h"

#include <QStringEncoder>

using namespace Qt::StringLiterals;
using namespace banka;

// One string per line, date|amount|text|reference, so that a whole statement is compared in one
// EXPECT_EQ. In 2026-06-01|-12.50|Masraf| the empty end means that the line has no reference.
static QStringList satirlar(const EkstreSonucu &e)
{
    QStringList sonuc;
    for (const BankaEkstresiSatiri &s : e.satirlar)
        sonuc << QStringList{s.tarih.toString(Qt::ISODate), s.tutar.m(2), s.aciklama, s.referans}.join(u'|');
    return sonuc;
}

// Gives the message of a KuralHatasi, or an empty string if oku returns normally. Exceptions of
// other types aren't caught here and fail the test, so an empty result does mean that the file was
// accepted.
static QString hata(const auto &oku)
{
    try {
        oku();
    } catch (const KuralHatasi &h) {
        return h.mesaj;
    }
    return {};
}

// ---------------------------------------------------------------- files
static QByteArray kitap() // with true dates and numbers, the time of day too
{
    // Shared strings are addressed by index: 0 is the date heading, 1 the text whose two runs have
    // to be joined to EFT Çağrı. The zip holds just these two parts and no styles, so nothing in
    // it explains the s='3' of the date cells.
    ZipYazici zip;
    zip.ekle(u"xl/sharedStrings.xml"_s,
             "<sst><si><t>Tarih Saat</t></si><si><r><t>EFT </t></r><r><t>\u00c7a\u011fr\u0131</t></r></si></sst>");
    // Serial 46172 is 2026-05-30, and its fraction .6077 is the time of day, which has to go;
    // 46174 is 2026-06-01. Column C is left out, so cells are placed by their r (D5) and not by
    // counting, while the first row has no r at all. 1.2E3 is 1200, and -12.500000000000002 has to
    // become -12.50. Row 9 has money but no date, which makes it the one unread row of this file.
    zip.ekle(u"xl/worksheets/sheet1.xml"_s,
             "<x:worksheet xmlns:x='s'><x:sheetData><x:row><x:c t='inlineStr'><x:is><x:t>HESAP HAREKETLERI</x:t></x:is>"
             "</x:c></x:row><x:row r='4'><x:c r='A4' t='s'><x:v>0</x:v></x:c><x:c r='B4' t='str'><x:v>Tutar</x:v></x:c>"
             "<x:c r='D4' t='str'><x:v>Detay</x:v></x:c><x:c r='E4' t='str'><x:v>Dekont</x:v></x:c></x:row>"
             "<x:row r='5'><x:c r='A5' s='3'><x:v>46172.6077</x:v></x:c><x:c r='B5'><x:v>1.2E3</x:v></x:c>"
             "<x:c r='D5' t='s'><x:v>1</x:v></x:c><x:c r='E5'><x:v>77</x:v></x:c></x:row>"
             "<x:row r='6'><x:c r='A6' s='3'><x:v>46174</x:v></x:c><x:c r='B6'><x:v>-12.500000000000002</x:v></x:c>"
             "<x:c r='D6' t='str'><x:v>Masraf</x:v></x:c></x:row>"
             "<x:row r='9'><x:c r='B9'><x:v>1187.5</x:v></x:c></x:row></x:sheetData></x:worksheet>");
    return zip.bitir();
}

// Eight layouts of the same two movements have to give the same two lines and one unread row. A
// further layout is one more entry in the table, as long as it keeps to that.
TEST(BankaEkstresi, everyBankHasItsOwnColumns)
{
    const QStringList beklenen{"2026-05-30|1200.00|EFT Çağrı|77", "2026-06-01|-12.50|Masraf|"};
    // The layouts differ in how they show the direction: columns for Borç (out) and Alacak (in), a
    // minus before or after the number as in 12.50-, brackets as in (12,50), or a B beside an
    // unsigned amount. A dash in a money column means empty. The file name doesn't settle the
    // format: kitap.xls holds a zip and sayfa.XLS a web page.
    const std::pair<const char *, QByteArray> dosyalar[] = {
        {"iki.csv",
         "BANKA;;\nHesap;123;\nTarih;Açıklama;Borç;Alacak;Bakiye;Dekont No\n"
         "30.05.2026;EFT  Çağrı;;1.200,00;1.200,00;77\n01.06.2026;Masraf;12,50;;1.187,50;\nToplam;;12,50;1.200,00;;\n"},
        {"tek.csv", "İşlem Tarihi,Tutar (TL),Açıklama / Detay,Referans No\n2026-05-30,+1200.00,EFT Çağrı,77\n"
                    "2026-06-01,12.50-,Masraf,\n,,Devir,\n"},
        {"cizgili.csv", "Tarih;Açıklama;Borç;Alacak;Tutar;Referans\n30.05.2026;EFT Çağrı;-;1.200,00;;77\n"
                        "01.06.2026;Masraf;-;-;-12,50;\n02.06.2026;Bilgi;-;-;-;\n"},
        {"yonlu.csv", "Tarih;Tutar;Borç/Alacak;Bakiye;Açıklama;Referans\n"
                      "30.05.2026;1.200,00 TRY;A;1.200,00;EFT Çağrı;77\n"
                      "01.06.2026;12,50;B;1.187,50;Masraf;\n;;;1.187,50;Toplam;\n"},
        {"sayfa.XLS",
         "<html><table><tr><th>TARİH<th>Tutar</th><th>Açıklama</th><th>Fiş No</th></tr>\r\n"
         "<TR class=a><td>30/05/2026</td><td>1.200,00 TL</td><td>EFT&nbsp;<b>&#199;a&#x11F;r&#305;</b></td>"
         "<td>77</td></tr><tr><td>01.06.2026</td><td>-12,50</td><td>Masraf</td></tr><tr><td>Toplam</td></tr>"},
        {"kitap.xls", kitap()},
        {"yon.csv", "Tarih;Tutar;Borç/Alacak;Açıklama;Dekont\n30.05.2026;1.200,00 TRY;A;EFT Çağrı;77\n"
                    "01.06.2026;12,50 TRY;B;Masraf;\n;1.187,50;;;\n"},
        {"utf16.csv", QStringEncoder(QStringEncoder::Utf16, QStringEncoder::Flag::WriteBom)(
                          u"Tarih\tTutar\tAçıklama\tDekont\n30.05.2026\t1.200,00\tEFT Çağrı\t77\n"
                          "01.06.2026\t(12,50)\tMasraf\t\n\t1.187,50\t\t\n"_s)}};
    for (const auto &[ad, veri] : dosyalar) {
        const EkstreSonucu e = ekstreCoz(ekstreDosyasiOku(veri, ad));
        EXPECT_EQ(satirlar(e), beklenen) << ad;
        // The rows above the header, such as BANKA;; in iki.csv, don't count as unread. What
        // counts is the row after the header that gives no movement: a total without a date, or
        // 02.06.2026 with nothing but dashes.
        EXPECT_EQ(e.okunmayan, 1) << ad;
    }
}

TEST(BankaEkstresi, aPageInWindows1254IsRead)
{
    // E7, FD and DE are ç, ı and Ş in Windows-1254, and these bytes aren't valid UTF-8. The
    // literal is split after DE because a hex escape takes in as many hex digits as follow, and
    // the e of eker is one. There is no table tag either: rows alone are enough.
    const QByteArray sayfa("<tr><td>Tarih</td><td>Bor\xE7</td><td>Alacak</td><td>A\xE7\xFDklama</td></tr>"
                           "<tr><td>30.05.2026</td><td>5,00</td><td></td><td>\xDE"
                           "eker</td></tr>");
    EXPECT_EQ(satirlar(ekstreCoz(ekstreDosyasiOku(sayfa, "ekstre.xls"))), QStringList{"2026-05-30|-5.00|Şeker|"});
}

TEST(BankaEkstresi, moneyThatCannotBeReadIsNamed)
{
    // 12,345 is read with a decimal comma and rounded to 12.35. The other three rows are unread
    // for three reasons: 12.34.5 is no number, 0,00 moves nothing, and 5,00 has no date.
    const EkstreSonucu e = ekstreCoz(
        ekstreDosyasiOku("Tarih;Tutar\n30.05.2026;12,345\n30.05.2026;12.34.5\n30.05.2026;0,00\n;5,00\n", "e.csv"));
    EXPECT_EQ(satirlar(e), QStringList{"2026-05-30|12.35||"});
    EXPECT_EQ(e.okunmayan, 3);
    // Only the amount that can't be understood is named, with its date and its text as the file
    // has it. A zero or a row without a date is counted but not reported.
    EXPECT_EQ(e.tutarsizlar, QStringList{"30.05.2026 12.34.5"});
}

// Each case is a small file with the amounts it has to give. Many use the same pair, 1250.50 in
// and 250.75 out, so that a wrong column or a wrong sign shows at once.
TEST(BankaEkstresi, theMoneyOfEachLineIsFoundWhateverStandsAroundIt)
{
    const QString ikisi = u"1250.50 -250.75"_s;
    // The headings are close to misleading: Alacaklı Hesap No holds an account number, and a B/A
    // column may belong to the balance. In 1.250,50 A;B the mark inside the amount wins over the
    // column. An unknown mark, as in 250,75 (C), gets the row named instead of guessed at. Beside
    // 1,250.50 a comma groups thousands, so -1,000 is -1000.00 here. A last row with fewer cells
    // than the header and no line end is named too, because its 1.2 may be the start of a longer
    // number.
    const std::pair<QByteArray, QString> durumlar[] = {
        {"Tarih;Tutar;Alacaklı Hesap No;Borçlu VKN\n30.05.2026;1.250,50;12345678;\n31.05.2026;-250,75;;87654321\n",
         ikisi},
        {"Gelen Banka;Giden Banka;Tarih;Tutar\n0062;;30.05.2026;1.250,50\n;0010;31.05.2026;-250,75\n", ikisi},
        {"Tarih;Alacaklı VKN;Borç (Lira);Alacak (Lira)\n30.05.2026;1;;1.250,50\n31.05.2026;2;250,75;\n", ikisi},
        {"Tarih;Çıkan;Giren\n30.05.2026;;1.250,50\n31.05.2026;250,75;\n", ikisi},
        {"Tarih;Para Girişi (TL);Para Çıkışı (TL)\n30.05.2026;1.250,50;0,00\n31.05.2026;0,00;-250,75\n", ikisi},
        {"Tarih;Para Çıkışı;Para Girişi;Tutar\n30.05.2026;;1.250,50;1.250,50\n31.05.2026;250,75;;250,75\n", ikisi},
        // in and out
        {"Tarih;Tutar;B/A Kodu\n30.05.2026;1.250,50;A\n31.05.2026;250,75;B\n", ikisi},
        {"Tarih;İşlem Tipi;Tutar\n30.05.2026;Alacak;1.250,50\n31.05.2026;Borç;250,75\n;;1.000,00\n", ikisi},
        {"Tarih;Tutar;Yön\n30.05.2026;1.250,50;Para Girişi\n31.05.2026;250,75;Çıkan\n", ikisi},
        {"Tarih;Tutar;Bakiye\n30.05.2026;1.250,50 TL (A);9,00 TL (B)\n31.05.2026;250,75 TL (B);259,75 TL (B)\n", ikisi},
        {"Tarih;Tutar;B/A\n30.05.2026;1.250,50 A;B\n31.05.2026;-250,75 (B);A\n", ikisi}, // that of the balance
        {"Tarih;Borç;Alacak\n30.05.2026;;1.250,50 TL (A)\n31.05.2026;250,75 TL (B);\n", ikisi},
        {"Tarih;Tutar\n30.05.2026;1.250,50 (A)\n31.05.2026;250,75 (C)\n", "1250.50 [31.05.2026 250,75 (C)]"},
        {"Tarih;Tutar;+/-\n31.05.2026;250,75;-\n", "-250.75"},
        {"Tarih;Tutar;Kod\n31.05.2026;250,75;B\n", "-250.75"},
        {"Tarih;Tutar;Çek No\n31.05.2026;250,75;-\n", "250.75"},
        {"Tarih;Bakiye;B/A;Tutar;B/A\n30.05.2026;9;A;1.250,50;A\n31.05.2026;8;A;250,75;B\n", ikisi},
        {"Tarih;Tutar;Bakiye;Tipi\n30.05.2026;1.250,50;-9,00;B\n31.05.2026;-250,75;8,00;A\n", ikisi},
        // summaries
        {"Tarih Aralığı;Borç Toplamı;Alacak Toplamı\n01.05.2026 - 31.05.2026;250,75;1.250,50\n"
         "Tarih;Açıklama;Borç;Alacak\n30.05.2026;EFT;;1.250,50\n31.05.2026;FAST;250,75;\n",
         ikisi},
        {"Tarih: 30.05.2026;Borç: 250,75;Alacak: 1.250,50\nTarih;Açıklama;Borç;Alacak\n30.05.2026;EFT;;1.250,50\n"
         "31.05.2026;FAST;250,75;\n",
         ikisi},
        // commas
        {"AKAR GIDA\nTarih,Açıklama,Tutar\n30.05.2026,EFT,1250.50\n31.05.2026,KİRA, MAYIS,-250.75\n",
         "1250.50 [31.05.2026 KİRA…]"},
        {"Tarih,Açıklama,Tutar\n30.05.2026,EFT,1.250,50\n31.05.2026,FAST,-250,75\n",
         "Ekstredeki hareketler okunamadı (30.05.2026 EFT… · 31.05.2026 FAST…). Ekstreyi bankadan Excel olarak indirin."},
        {"Tarih;Tutar\n30.05.2026;1,250.50\n31.05.2026;-1,000\n", "1250.50 -1000.00"},
        // days
        {"Tarih;Tutar\n30.05.26;1.250,50\n31/5/26 14:22;-250,75\n", ikisi},
        {"Tarih;Tutar\n30.05.2026;1.250,50\n31 May 2026;-250,75\n31 May 2026;0,00\nToplam (2);999,75\n",
         "1250.50 [31 May 2026 −250,75]"},
        {"Tarih;Tutar\n31 May 2026;-250,75\n",
         "Ekstredeki hareketler okunamadı (31 May 2026 −250,75). Ekstreyi bankadan Excel olarak indirin."},
        // a last line that may not be whole
        {"Tarih;Tutar;Bakiye\n30.05.2026;1.250,50;5,00\n30.05.2026;1.2", "1250.50 [30.05.2026 …]"},
        {"Tarih;Açıklama;Tutar;Dekont No\n30.05.2026;EFT;1.250,50;7\n31.05.2026;Masraf;-250,75",
         "1250.50 [31.05.2026 Masraf…]"},
        {"Tarih;Tutar\n30.05.2026;1.250,50\n31.05.2026 14:22 itibarıyla", "1250.50 [31.05.2026 …]"},
    };
    // beklenen lists the amounts first, then the named rows in brackets, then the message if the
    // file was refused: 1250.50 [31.05.2026 KİRA…] is one line read and one named.
    for (const auto &[veri, beklenen] : durumlar) {
        QStringList sonuc;
        // The left side of << is evaluated first, then the lambda runs and adds to sonuc, and only
        // then is the result of hata appended. The message therefore stands last, after what was
        // gathered before it.
        sonuc << hata([&] {
            const EkstreSonucu e = ekstreCoz(ekstreDosyasiOku(veri, "e.csv"));
            for (const BankaEkstresiSatiri &s : e.satirlar)
                sonuc << s.tutar.m(2);
            for (const QString &t : e.tutarsizlar)
                sonuc << u'[' + t + u']';
        });
        // A file that was accepted leaves the empty string of hata in the list, and join would
        // turn it into a space at the end.
        sonuc.removeAll(QString());
        EXPECT_EQ(sonuc.join(u' '), beklenen) << veri.toStdString();
    }
}

TEST(BankaEkstresi, whatIsNoStatementGetsOneMessage)
{
    // The result of ekstreCoz is dropped, since only the message matters here; an empty one means
    // that the file was read.
    const auto oku = [](const QByteArray &veri, const char *ad) {
        return hata([&] { ekstreCoz(ekstreDosyasiOku(veri, ad)); });
    };
    // D0 CF 11 E0 opens the container of the old binary Excel format. It gets a message of its
    // own, apart from files in which no table is found.
    EXPECT_TRUE(oku("\xD0\xCF\x11\xE0....", "ekstre.XLS").startsWith("Bu dosya eski Excel"));
    EXPECT_TRUE(oku("\x89PNG....", "ekstre.xls").startsWith("Dosyada tablo bulunamadı"));
    // The file opens like a zip entry but breaks off, so it counts as damaged and not as a file
    // without a table.
    EXPECT_TRUE(oku("PK\x03\x04yarim", "ekstre.xls").startsWith("Dosya bozuk"));
    // The data ends inside a cell, where 1.2 could be the start of 1.200,00. The next case leaves
    // its cells open as well but closes the table, and that is enough to be taken as whole.
    EXPECT_TRUE(oku("<table><tr><td>Tarih<td>Tutar<tr><td>30.05.2026<td>1.2", "yarim.xls").startsWith("Dosya yarım"));
    EXPECT_TRUE(oku("<table><tr><td>Tarih<td>Tutar<tr><td>30.05.2026<td>1.200,00</table>", "tam.xls").isEmpty());
    EXPECT_TRUE(oku(QByteArray(5 << 20, 'a'), "ekstre.htm").startsWith("Dosyada tablo bulunamadı"));
    // 5 << 20 is 5,242,880 bytes. A long run of opening brackets is the hard case for a scanner,
    // because one that searched the rest again from each bracket would hardly come to an end.
    EXPECT_TRUE(oku(QByteArray(5 << 20, '<'), "ekstre.htm").startsWith("Dosyada tablo bulunamadı"));
    // The header is looked for only near the top. 44 blank rows don't use up that limit, while the
    // 44 filled rows of the next case do, and its header is no longer found.
    EXPECT_TRUE(oku(QByteArray("\n;").repeated(44) + "\nTarih;Tutar\n30.05.2026;5\n", "e.csv").isEmpty()); // blank rows
    EXPECT_TRUE(oku(QByteArray("x;y\n").repeated(44) + "Tarih;Tutar\n30.05.2026;5\n", "e.csv")
                    .startsWith("Ekstrede \"Tarih\""));
}

// ---------------------------------------------------------------- accounts
TEST(BankaEkstresi, anAccountIsFoundByWhatTheBankWrites)
{
    // ad, soyad and tc_kimlik_no are left empty, so that a match can come only from unvan,
    // vergi_no or iban.
    const auto cari = [](const char *id, const QString &unvan, const QString &no = {}, const QString &iban = {}) {
        return Satir{{"id", id},       {"unvan", unvan},     {"ad", ""},    {"soyad", ""},
                     {"vergi_no", no}, {"tc_kimlik_no", ""}, {"iban", iban}};
    };
    // These accounts are made to be confused: three begin with Daire and a number, two end in
    // Nakliyat, and esiz1 and esiz2 share both name and tax number. One IBAN is stored with its TR
    // and one without, both with spaces in them.
    const CariOnerici onerici({cari("abc", "ABC Gıda Ltd. Şti.", "1234567890"), cari("ayse", "Ayşe Yılmaz"),
                               cari("iban", "Öz Nakliyat", {}, "TR12 0006 2000 0001 2345 6789 01"),
                               cari("kisa", "Ak Nakliyat", {}, "98 0006 2000 0001 2345 6789 01"),
                               cari("tunc", "Mehmet Ali Tunç"), cari("oz", "Tarık Öz"),
                               cari("balik", "Yakamoz Balık Lokantası"), cari("d101", "Daire 101 Güner"),
                               cari("d62", "Daire 62 Nazlı Güner"), cari("d7", "Daire 07 Kemal Yıldırım"),
                               cari("esiz1", "Deniz Butik", "1112223334"), cari("esiz2", "Deniz Butik", "1112223334")});
    // An empty id means no proposal. A tax number beats a name, so 1234567890 gives abc despite
    // AYŞE YILMAZ, but nine of its digits give nothing. Capitals and Turkish letters don't matter.
    // A first name alone isn't enough, nor is MEHMET ALI with another surname. DAİRE 7 finds Daire
    // 07, yet the 7 in 7. AY does not. Where two accounts fit equally there is no answer, and
    // 1112223334, which two accounts share, doesn't fall back to abc.
    const std::pair<const char *, const char *> durumlar[] = {{"EFT 1234567890 ÖDEME AYŞE YILMAZ", "abc"},
                                                              {"EFT 123456789 ödeme", ""},
                                                              {"gelen eft abc", "abc"},
                                                              {"ABC adına AYSE YILMAZ", "ayse"},
                                                              {"AYŞE KAYA", ""},
                                                              {"FAST MEHMET ALI GUVEN AIDAT", ""},
                                                              {"FAST MEHMET ALI TUNC AIDAT", "tunc"},
                                                              {"FAST TARIK KORKMAZ AIDAT", ""},
                                                              {"FAST TARIK OZ AIDAT", "oz"},
                                                              {"GELEN EFT YAKAMOZ BALIK", "balik"},
                                                              {"DAIRE 101 MAYIS AIDATI", "d101"},
                                                              {"HAVALE TR120006200000012345678901 KİRA", "iban"},
                                                              {"HAVALE TR980006200000012345678901", "kisa"},
                                                              {"Deniz Butik ağustos", ""},
                                                              {"NAZLI TUNA DAİRE 12 MART AİDAT", ""},
                                                              {"KEMAL YILDIRIM DAİRE 7 AİDAT", "d7"},
                                                              {"7. AY AİDATI DAİRE 61 KEMAL KARA", ""},
                                                              {"EFT 1112223334 abc", ""}};
    for (const auto &[aciklama, id] : durumlar)
        EXPECT_EQ(onerici.cariOner(aciklama), id) << aciklama;
}

// ---------------------------------------------------------------- posting
namespace {
// A company with one customer, one bank account and three parsed lines: 1200 in, and twice a fee
// of 5. The fees agree in date, amount and text, which lets a test see whether one record is
// wrongly used for two lines.
class EkstreServisiDeneme : public Sirket {
protected:
    // The initializers of servis and satirlar run before this body, so the service is already
    // there when the rows are written.
    EkstreServisiDeneme()
    {
        ekle("cariler", {{"id", "ali"}, {"kod", "ALI"}, {"unvan", "Ali Ticaret"}});
        ekle("banka_hesaplari", {{"id", "tl"}, {"banka_adi", "Mavi"}, {"tanim", "TL"}});
        numaraBlogu("banka", "BN");
        numaraBlogu("cari_evrak", "CH");
    }
    // In these rows borc is money in and alacak money out, the reverse of the customer's ledger:
    // 1200 from ali is 1200.00 0.00 here and 0.00 1200.00 there.
    QStringList banka() { return defter("banka_hareketleri", "islem_turu, evrak_no, borc, alacak, aciklama"); }
    // Passes the whole list in one call and keeps the verdicts in the order of the lines. Asking
    // line by line would test something else, because two equal lines could then both claim the
    // same record.
    QList<Mevcut> mevcut(const QList<BankaEkstresiSatiri> &satirlar)
    {
        QList<Mevcut> sonuc;
        for (const Eslesme &e : bekle(servis.mevcutlar(u"tl"_s, satirlar)))
            sonuc << e.mevcut;
        return sonuc;
    }
    QList<Mevcut> mevcut() { return mevcut(satirlar); }

    EkstreServisi &servis = ekstreServisiSaglayici(kap);
    // The lines come from the real reader and not from hand-filled structs, so they carry what a
    // file gives, such as the row number that an error message names. The reference has 25 digits,
    // more than evrak_no takes.
    const QList<BankaEkstresiSatiri> satirlar =
        ekstreCoz(ekstreDosyasiOku("Tarih;Tutar;Açıklama;Dekont No\n30.05.2026;1200;Ali;0123456789012345678901234\n"
                                   "30.05.2026;-5;Kesinti;\n30.05.2026;-5;Kesinti;\n",
                                   "e.csv"))
            .satirlar;
};
} // namespace

TEST_F(EkstreServisiDeneme, aLineIsPostedOnceHoweverOftenItIsRead)
{
    // This record differs from the statement in capitals and has no reference, and still it
    // accounts for a fee of 5. It does so for one line only, so the second fee stays free.
    ekle("banka_hareketleri", {{"id", "elle"},
                               {"hesap_id", "tl"},
                               {"tarih", "2026-05-30"},
                               {"valor", "2026-05-30"},
                               {"islem_turu", "masraf"},
                               {"alacak", "5.00"},
                               {"aciklama", "KESİNTİ"}});
    EXPECT_EQ(mevcut(), QList({Mevcut::yok, Mevcut::var, Mevcut::yok}));
    EXPECT_TRUE(bekle(servis.kaydet(u"tl"_s, satirlar[0], EkstreIslem::cari, u"ali"_s)));
    EXPECT_TRUE(bekle(servis.kaydet(u"tl"_s, satirlar[2], EkstreIslem::masraf)));
    // The same line a second time gives false and no new row, which the counts below confirm.
    EXPECT_FALSE(bekle(servis.kaydet(u"tl"_s, satirlar[0], EkstreIslem::cari, u"ali"_s)));
    EXPECT_EQ(defter("cari_hareketleri", "cari_id, borc, alacak"), QStringList{"ali 0.00 1200.00"});
    EXPECT_EQ(banka().size(), 3);
    // Of the 25 digits the last 20 are kept as evrak_no; the 01234 at the front drops off.
    EXPECT_EQ(banka()[1], "dekont 56789012345678901234 1200.00 0.00 Ali");
    EXPECT_EQ(mevcut(), QList<Mevcut>(3, Mevcut::var));

    // By rowid, 0 is the record made by hand, 1 the collection and 2 the fee posted from
    // satirlar[2]. It is the posted fee that gets changed and deleted below.
    const Satir kesinti = bekle(v.oku("SELECT * FROM banka_hareketleri ORDER BY rowid"))[2];
    BankaHareketi h = bankaHareketiOku(kesinti);
    h.aciklama = u"Hesap işletim ücreti"_s;
    bekle(bankaServisiSaglayici(kap).hareket(h, kesinti));
    EXPECT_EQ(mevcut(), QList<Mevcut>(3, Mevcut::var)); // though it reads otherwise now
    bekle(bankaServisiSaglayici(kap).hareketSil(kesinti));
    // Deleting frees just the line that the row came from. The other fee is still covered by the
    // record made by hand, and the freed line can be posted again.
    EXPECT_EQ(mevcut(), QList({Mevcut::var, Mevcut::var, Mevcut::yok}));
    EXPECT_TRUE(bekle(servis.kaydet(u"tl"_s, satirlar[2], EkstreIslem::masraf)));
}

TEST_F(EkstreServisiDeneme, aFileThatWasReadForTheWrongAccountIsKnown)
{
    ekle("banka_hesaplari", {{"id", "yanlis"}, {"banka_adi", "Sarı"}, {"tanim", "TL"}});
    EXPECT_TRUE(bekle(servis.kaydet(u"yanlis"_s, satirlar[1], EkstreIslem::masraf)));
    EXPECT_EQ(mevcut(), QList<Mevcut>(3, Mevcut::yok)); // two banks take the same fee
    EXPECT_TRUE(bekle(servis.kaydet(u"yanlis"_s, satirlar[0], EkstreIslem::cari, u"ali"_s)));
    // The 1200 line found in the other account is enough to suspect that the file was read for the
    // wrong one, and then the fee posted there counts too. Only one fee was posted there, so the
    // second stays yok.
    EXPECT_EQ(mevcut(), QList({Mevcut::olabilir, Mevcut::olabilir, Mevcut::yok}));
    // Without the collection the fee is left alone in the other account, and by itself it again
    // says nothing.
    bekle(cariServisiSaglayici(kap).islemSil(bekle(v.oku("SELECT * FROM cari_hareketleri"))[0]));
    EXPECT_EQ(mevcut(), QList<Mevcut>(3, Mevcut::yok));
}

TEST_F(EkstreServisiDeneme, aCollectionThatWasCorrectedToCashStaysPosted)
{
    ekle("kasalar", {{"id", "kasa"}, {"ad", "Merkez"}});
    EXPECT_TRUE(bekle(servis.kaydet(u"tl"_s, satirlar[0], EkstreIslem::cari, u"ali"_s)));
    const Satir acilan = bekle(v.oku("SELECT * FROM cari_hareketleri"))[0];
    CariIslem islem = islemOku(acilan);
    islem.yer = {"nakit", "kasa"};
    // Given the bag_id and the old row, islemKaydet replaces the posting instead of adding
    // another, which is why the bank ledger is empty afterwards.
    bekle(cariServisiSaglayici(kap).islemKaydet(islem, acilan.metin("bag_id"), acilan));
    EXPECT_TRUE(banka().isEmpty());
    // The line stays known although its bank row is gone, so this knowledge can't rest on
    // banka_hareketleri alone.
    EXPECT_EQ(mevcut(), QList({Mevcut::var, Mevcut::yok, Mevcut::yok}));
    // Posting it as another kind doesn't get it through either: the line is what counts, not what
    // was made of it.
    EXPECT_FALSE(bekle(servis.kaydet(u"tl"_s, satirlar[0], EkstreIslem::masraf)));
}

TEST_F(EkstreServisiDeneme, whatTheBankWritesInAnotherWayIsKnown)
{
    // At 1.890 percent, sales of 200.00 reach the account as 200.00 × 0.9811 = 196.22.
    ekle("banka_poslari", {{"id", "pos"}, {"hesap_id", "tl"}, {"tanim", "POS"}, {"komisyon_orani", "1.890"}});
    // tarih is the same in each row and valor varies, so only valor tells the rows apart by the
    // day on which the money is due.
    const auto hareket = [&](const char *valor, const char *tur, const char *borc, const char *alacak,
                             const char *kaynak = "manuel") {
        // The _L1 makes this a comparison of text; == between two char pointers would compare
        // addresses. Rows that are no card sales get a null pos_id.
        ekle("banka_hareketleri", {{"id", YerelYazici::yeniId()},
                                   {"hesap_id", "tl"},
                                   {"pos_id", tur == "pos"_L1 ? QVariant("pos") : QVariant()},
                                   {"tarih", "2026-05-27"},
                                   {"valor", valor},
                                   {"islem_turu", tur},
                                   {"borc", borc},
                                   {"alacak", alacak},
                                   {"kaynak_tur", kaynak}});
    };
    // 100.25 + 33.33 + 66.42 = 200.00, which the bank pays out as one line for the day.
    for (const char *satis : {"100.25", "33.33", "66.42"})
        hareket("2026-05-30", "pos", satis, "0.00");
    // This sale is due a day after the other three and has to stay out of their 200.00. Less
    // commission it is 981.10, which the cases further down use.
    hareket("2026-05-31", "pos", "1000.00", "0.00");
    // The bank may pay both salaries in one line, 76000, or each in its own, such as 41000.
    for (const char *maas : {"35000.00", "41000.00"})
        hareket("2026-05-30", "personel", "0.00", maas, "personel");
    hareket("2026-05-28", "masraf", "0.00", "48000.00", "masraf");
    hareket("2026-05-30", "transfer", "0.00", "15000.00", "transfer");
    hareket("2026-05-28", "masraf", "0.00", "12.00"); // what the bank took is no voucher
    hareket("2026-05-29", "cek", "7000.00", "0.00", "cek_senet");
    // None of these three has a bank row. The first two are still open and give Mevcut::cek once
    // the statement brings them; the third is already tahsil_edildi, so a line of 650 can't be
    // explained by it.
    for (const auto &[id, tur, durum, tutar] : {std::tuple("1", "musteri_cek", "takasta", "5800.00"),
                                                {"2", "firma_senet", "cariye_verildi", "900.00"},
                                                {"3", "musteri_cek", "tahsil_edildi", "650.00"}})
        ekle("cek_senetler", {{"id", id},
                              {"tur", tur},
                              {"durum", durum},
                              {"evrak_no", id},
                              {"islem_kodu", id},
                              {"cari_id", "ali"},
                              {"tarih", "2026-05-01"},
                              {"vade", "2026-05-30"},
                              {"tutar", tutar}});

    // The sum alone doesn't decide. 5800 is the cheque only if the text speaks of one, 900 fits
    // the note only as money out, and 7000 fits only as money in. 196,30 lies 0.08 beside the net
    // sum of 196.22 and finds nothing.
    const std::pair<const char *, Mevcut> durumlar[] = {
        {"POS HAKEDİŞ;200,00", Mevcut::olabilir},
        {"POS NET;196,22", Mevcut::olabilir},
        {"POS;196,30", Mevcut::yok},
        {"MAAŞ TALİMATI;-76000", Mevcut::olabilir},
        {"MAAŞ;-41000", Mevcut::olabilir},
        {"MAYIS KİRASI;-48000", Mevcut::olabilir},
        {"HESAPLAR ARASI;-15000", Mevcut::olabilir},
        {"KESİNTİ;-12", Mevcut::yok},
        {"ÇEK TAHSİLİ ALİ;5800", Mevcut::cek},
        {"GELEN EFT ALİ;5800", Mevcut::yok},
        {"SENET ÖDEMESİ;-900", Mevcut::cek},
        {"SENET TAHSİLİ;900", Mevcut::yok},
        {"ÇEK TAHSİLİ ALİ;650", Mevcut::yok},
        {"TAKAS ÇEKİ ALİ;7000", Mevcut::olabilir},
        {"PARA ÇEKME;-7000", Mevcut::yok},
    };
    for (const auto &[satir, beklenen] : durumlar) {
        // Each case is a statement of its own, dated on a Monday, so several cases may claim the
        // same record: 200,00 and 196,22 both stand for the same three sales.
        const QByteArray dosya = QByteArray("Tarih;Açıklama;Tutar\n01.06.2026;") + satir + '\n';
        const auto okunan = ekstreCoz(ekstreDosyasiOku(dosya, "e.csv")).satirlar;
        EXPECT_EQ(mevcut(okunan), QList{beklenen}) << satir;
    }

    // A sale that has come without its commission isn't also the transfer of as much, on that day or later.
    for (const char *gun : {"31.05.2026", "01.06.2026"})
        for (const bool once : {false, true}) {
            // This name hides the satirlar of the fixture within the loop. 981,10 is the sale of
            // 1000 less commission, while FAST 12 equals its gross sum. A sale matched by its net
            // sum must not be matched again by its gross.
            QByteArrayList satirlar{"POS;981,10", "FAST 12;1000"};
            QList beklenen{Mevcut::olabilir, Mevcut::yok};
            // The order in the file must not matter. With FAST first, a search that went line by
            // line would hand it the sale before the POS line had its turn.
            if (once) {
                std::ranges::reverse(satirlar);
                std::ranges::reverse(beklenen);
            }
            // The day is either that on which the sale is due or the Monday after it. The third
            // line, FAST 13, comes days later with the gross sum again.
            const QByteArray dosya = "Tarih;Açıklama;Tutar\n" + QByteArray(gun) + ';' + satirlar[0] + '\n' + gun + ';' +
                                     satirlar[1] + "\n05.06.2026;FAST 13;1000\n";
            // The << adds the expected verdict for FAST 13, which stays yok in both orders and on
            // both days.
            EXPECT_EQ(mevcut(ekstreCoz(ekstreDosyasiOku(dosya, "e.csv")).satirlar), beklenen << Mevcut::yok)
                << dosya.toStdString();
        }

    // Nor is one that came with the others of its day.
    const QByteArray dosya = "Tarih;Açıklama;Tutar\n30.05.2026;FAST 12;100,25\n30.05.2026;POS HAKEDİŞ;200\n";
    // FAST 12 equals one of the three sales, but the 200 of the POS line needs all of them. The
    // POS line has to get them even though it comes second.
    EXPECT_EQ(mevcut(ekstreCoz(ekstreDosyasiOku(dosya, "e.csv")).satirlar), QList({Mevcut::yok, Mevcut::olabilir}));
}

// Its voucher alone makes it an expense of the month, and is often made days after the bank has taken the money.
TEST_F(EkstreServisiDeneme, whatComesEveryMonthIsLeftToItsVoucher)
{
    // The template below begins on the first of the current month, so the lines have to follow the
    // clock; fixed dates would drift away from it.
    const QDate bugun = QDate::currentDate();
    ekle("masraf_sablonlari", {{"id", "leasing"},
                               {"ad", "Leasing"},
                               {"masraf_turu_id", "tur"},
                               {"tutar", "18000.00"},
                               {"odeme_turu", "banka"},
                               {"banka_hesap_id", "tl"},
                               {"olusturma", bugun.toString("yyyy-MM-01")}});
    const auto satir = [&](QDate gun) {
        return BankaEkstresiSatiri{.no = 1, .tarih = gun, .aciklama = "LEASING TAKSİT", .tutar = -18000};
    };
    // Two equal lines today and one a month ago. addMonths cuts the day to the length of the
    // month, 31 July to 30 June, so the last line can't slip into the current month.
    const QList satirlar{satir(bugun), satir(bugun), satir(bugun.addMonths(-1))};
    // A template accounts for one line a month, so the second line of today stays yok although it
    // equals the first.
    EXPECT_EQ(mevcut(satirlar), QList({Mevcut::masraf, Mevcut::yok, Mevcut::yok})); // it began this month
    // No record exists yet, so kayit holds the name of the template.
    EXPECT_EQ(bekle(servis.mevcutlar(u"tl"_s, satirlar))[0].kayit, "Leasing");
    // A line that already has a customer isn't taken for the template's, even with the right sum
    // and text; the template goes to the next line.
    BankaEkstresiSatiri tedarikci = satir(bugun); // who got as much for his goods
    tedarikci.cariId = "ali";
    EXPECT_EQ(mevcut({tedarikci, satir(bugun)}), QList({Mevcut::yok, Mevcut::masraf}));
    // son_donem takes the month as yyyy-MM, for example 2026-06. With the current month in it the
    // template waits for nothing more, and all three lines become free.
    bekle(yaziciSaglayici(kap).islem("Fiş", [=](IslemKurucu &k) -> Gorev<> {
        co_await k.guncelle("masraf_sablonlari", "leasing", {{"son_donem", bugun.toString("yyyy-MM")}});
    }));
    EXPECT_EQ(mevcut(satirlar), QList<Mevcut>(3, Mevcut::yok));

    // Last month's rent gets a voucher only if it was known on its day.
    const QDate gecenAy = bugun.addMonths(-1);
    // The pattern is a date in itself, as its digits are no format letters: yyyy-MM-05 gives the
    // 5th of last month. With gun at 10, the template made on the 5th was there in time and the
    // one made on the 20th was not. The sums 500 and 700 keep the two apart.
    for (const auto &[kurulus, tutar] : {std::pair("yyyy-MM-05", 500), {"yyyy-MM-20", 700}}) {
        ekle("masraf_sablonlari", {{"id", kurulus},
                                   {"ad", "Kira"},
                                   {"masraf_turu_id", "tur"},
                                   {"tutar", tutar},
                                   {"odeme_turu", "banka"},
                                   {"banka_hesap_id", "tl"},
                                   {"gun", 10},
                                   {"olusturma", gecenAy.toString(kurulus)}});
        const auto kira = [tutar](QDate gun) {
            return BankaEkstresiSatiri{.no = 1, .tarih = gun, .aciklama = "KİRA", .tutar = -tutar};
        };
        // Both templates cover this month's rent; last month's is covered only by the one of 500,
        // made before the 10th.
        EXPECT_EQ(mevcut({kira(gecenAy), kira(bugun)}),
                  QList({tutar == 500 ? Mevcut::masraf : Mevcut::yok, Mevcut::masraf}));
    }

    // This voucher belongs to the leasing template through sablon_id, and the bank row below
    // points to it through kaynak_id.
    ekle("masraf_fisleri", {{"id", "fis"},
                            {"fis_no", "1"},
                            {"tarih", "2026-06-20"},
                            {"masraf_turu_id", "tur"},
                            {"matrah", "18000.00"},
                            {"tutar", "18000.00"},
                            {"odeme_turu", "banka"},
                            {"bag_id", "bag"},
                            {"sablon_id", "leasing"}});
    ekle("banka_hareketleri", {{"id", "h"},
                               {"hesap_id", "tl"},
                               {"tarih", "2026-06-20"},
                               {"valor", "2026-06-20"},
                               {"islem_turu", "masraf"},
                               {"alacak", "18000.00"},
                               {"aciklama", "Leasing (2026-06)"},
                               {"kaynak_tur", "masraf"},
                               {"kaynak_id", "fis"}});
    // The bank row is dated fifteen days after the line and is found all the same, through the
    // voucher of a monthly template. The verdict is olabilir and not masraf, since the voucher
    // exists already.
    EXPECT_EQ(mevcut({satir({2026, 6, 5})}), QList{Mevcut::olabilir});
    // Now kayit describes the row that was found, by date and text, where an open template gave
    // only its name.
    EXPECT_EQ(bekle(servis.mevcutlar(u"tl"_s, {satir({2026, 6, 5})}))[0].kayit, "20.06.2026 · Leasing (2026-06)");
}

// What was paid on a Saturday stands there on Monday, and the like of other weeks by itself.
TEST_F(EkstreServisiDeneme, aKnownPaymentIsOneLine)
{
    ekle("cariler", {{"id", "veli"}, {"kod", "VELI"}, {"unvan", "Veli Ticaret"}});
    bekle(cariServisiSaglayici(kap).islemKaydet({.tahsilat = true,
                                                 .cariId = u"ali"_s,
                                                 .yer = {u"dekont"_s, u"tl"_s},
                                                 .tarih = QDate(2026, 5, 30),
                                                 .tutar = 1200}));
    ekle("banka_hareketleri", {{"id", "kira"},
                               {"hesap_id", "tl"},
                               {"tarih", "2026-05-15"},
                               {"valor", "2026-05-15"},
                               {"islem_turu", "masraf"},
                               {"alacak", "750.00"},
                               {"kaynak_tur", "masraf"}});
    QList<BankaEkstresiSatiri> okunan;
    // no is the place of the line in okunan, so lines that are otherwise alike still differ.
    const auto satir = [&](QDate gun, const char *cari, const Ondalik &tutar) {
        okunan << BankaEkstresiSatiri{
            .no = int(okunan.size()), .tarih = gun, .aciklama = u"EFT"_s, .tutar = tutar, .cariId = QString(cari)};
    };
    // Three weekly payments of 750 against one record of 15 May: the line of that day takes it,
    // those seven days before and after don't.
    satir({2026, 5, 8}, "", -750);
    satir({2026, 5, 15}, "", -750);
    satir({2026, 5, 22}, "", -750);
    // veli paid the same sum on the very day of the record, but the record is ali's. The line of
    // Monday takes it, and for ali's next one on 2 June nothing is left.
    satir({2026, 5, 30}, "veli", 1200);
    satir({2026, 6, 1}, "ali", 1200);
    satir({2026, 6, 2}, "ali", 1200);
    EXPECT_EQ(mevcut(okunan),
              QList({Mevcut::yok, Mevcut::olabilir, Mevcut::yok, Mevcut::yok, Mevcut::olabilir, Mevcut::yok}));

    // Even with no line of 15 May in the list to take the record, the line of 22 May doesn't get
    // it.
    EXPECT_EQ(mevcut({okunan[2]}), QList{Mevcut::yok}); // in the next week's statement

    // Nor is the next one known, once a statement has brought this one.
    EXPECT_TRUE(bekle(servis.kaydet(u"tl"_s, okunan[5], EkstreIslem::cari, u"ali"_s)));
    // Payer, sum and text stay the same and only the date moves on by six days. Neither the record
    // of 30 May nor the one just posted for 2 June may cover it.
    okunan[5].tarih = {2026, 6, 8};
    EXPECT_EQ(mevcut({okunan[5]}), QList{Mevcut::yok});
}

// Whatever the others have paid on those days.
TEST_F(EkstreServisiDeneme, everyLineHasItsOwnPayment)
{
    ekle("cariler", {{"id", "veli"}, {"kod", "VELI"}, {"unvan", "Veli Ticaret"}});
    // With no commission, a sale and what the bank pays for it are the same sum, so the cases
    // below can use round figures.
    ekle("banka_poslari", {{"id", "pos"}, {"hesap_id", "tl"}, {"tanim", "POS"}, {"komisyon_orani", "0.000"}});
    ekle("taksit_planlari",
         {{"id", "plan"}, {"cari_id", "ali"}, {"tarih", "2026-04-25"}, {"toplam", "2500.00"}, {"taksit_sayisi", 1}});
    // The instalment is due on 25 May but gets booked on 30 June below. Its due date is what ties
    // it to a bank line of 25 May.
    ekle("taksitler",
         {{"id", "taksit"}, {"plan_id", "plan"}, {"sira", 1}, {"vade", "2026-05-25"}, {"tutar", "2500.00"}});
    // Goes through the customer service, so the record has a payer to compare a line with. The
    // rows that hareket writes below name none.
    const auto tahsilat = [&](const char *cari, QDate gun, const Ondalik &tutar, const char *taksit = "") {
        bekle(cariServisiSaglayici(kap).islemKaydet({.tahsilat = true,
                                                     .cariId = QString(cari),
                                                     .yer = {u"dekont"_s, u"tl"_s},
                                                     .tarih = gun,
                                                     .taksitId = QString(taksit),
                                                     .tutar = tutar}));
    };
    const auto hareket = [&](const char *tur, const char *gun, const char *borc, const char *alacak = "0.00") {
        ekle("banka_hareketleri", {{"id", YerelYazici::yeniId()},
                                   {"hesap_id", "tl"},
                                   {"pos_id", tur == "pos"_L1 ? QVariant("pos") : QVariant()},
                                   {"tarih", gun},
                                   {"valor", gun},
                                   {"islem_turu", tur},
                                   {"borc", borc},
                                   {"alacak", alacak}});
    };
    tahsilat("ali", {2026, 5, 1}, 1200);
    tahsilat("ali", {2026, 5, 9}, 900); // a Saturday
    tahsilat("ali", {2026, 5, 12}, 3150);
    tahsilat("veli", {2026, 5, 20}, 4400);
    ekle("cariler", {{"id", "d6"}, {"kod", "D6"}, {"unvan", "Daire 6 Nazlı Güner"}});
    tahsilat("d6", {2026, 5, 4}, 1250);
    ekle("cariler", {{"id", "selale"}, {"kod", "S"}, {"unvan", "Şelale Kahvaltı Evi"}});
    tahsilat("selale", {2026, 5, 7}, 640);
    for (const char *maas : {"20000.00", "22000.00"})
        hareket("personel", "2026-05-29", "0.00", maas);
    // 650 + 660 = 1310: the customer may pay both with a single transfer.
    tahsilat("ali", {2026, 5, 26}, 650);
    tahsilat("ali", {2026, 5, 26}, 660);
    hareket("transfer", "2026-05-13", "0.00", "5000.00");
    // Three days of 1000 make the 3000 that the bank pays out on Monday 18 May.
    for (const char *gun : {"2026-05-16", "2026-05-17", "2026-05-18"}) // due from Saturday to Monday
        hareket("pos", gun, "1000.00");
    // Dated 41 days after the line of 20 May that it is meant for. The line has to speak of a
    // cheque to reach that far; the plain ALİ line with the same 7000 doesn't.
    hareket("cek", "2026-06-30", "7000.00"); // somebody has got to these weeks later
    tahsilat("ali", {2026, 6, 30}, 2500, "taksit");

    // The third value is the account chosen for the line, empty if none. A customer's record needs
    // a sign of its payer: HASAN VELİ fits veli by a word of its text, BAHAR USLU and HAVALE 47
    // fit nobody. Common words are no such sign, as DAIRE 12 against Daire 6 and DENIZ KAHVALTI
    // EVI against Şelale Kahvaltı Evi show. Of the two equal lines of -5000 only the first gets
    // the one transfer.
    const std::tuple<QDate, const char *, const char *, int, Mevcut> durumlar[] = {
        {{2026, 5, 1}, "HAVALE 47", "", 1200, Mevcut::yok},
        {{2026, 5, 1}, "ALİ", "ali", 1200, Mevcut::olabilir},
        {{2026, 5, 1}, "VELİ", "veli", 1200, Mevcut::yok},
        {{2026, 5, 9}, "FAST 88", "", 900, Mevcut::yok},
        {{2026, 5, 11}, "ALİ", "ali", 900, Mevcut::olabilir},
        {{2026, 5, 12}, "VELİ", "veli", 3150, Mevcut::yok},
        {{2026, 5, 13}, "ATM 1", "", -5000, Mevcut::olabilir},
        {{2026, 5, 13}, "ATM 2", "", -5000, Mevcut::yok},
        {{2026, 5, 18}, "POS HAKEDİŞ", "", 3000, Mevcut::olabilir},
        {{2026, 5, 20}, "ÇEK TAHSİLİ ALİ", "ali", 7000, Mevcut::olabilir},
        {{2026, 5, 20}, "ALİ", "ali", 7000, Mevcut::yok},
        {{2026, 5, 20}, "BAHAR USLU", "", 4400, Mevcut::yok},
        {{2026, 5, 21}, "HASAN VELİ", "", 4400, Mevcut::olabilir},
        {{2026, 5, 25}, "ALİ", "ali", 2500, Mevcut::olabilir},
        {{2026, 5, 10}, "AHMET KARA DAIRE 12 AIDAT", "", 1250, Mevcut::yok},
        {{2026, 5, 7}, "DENIZ KAHVALTI EVI", "", 640, Mevcut::yok},
        {{2026, 5, 7}, "SELALE KAHVALTI EVI", "selale", 640, Mevcut::olabilir},
        {{2026, 5, 29}, "TOPLU MAAS HAVALE", "", -42000, Mevcut::olabilir},
        {{2026, 5, 26}, "ALİ", "ali", 1310, Mevcut::olabilir}, // for two instalments
        {{2026, 5, 18}, "FAST CAN ER", "", 1000, Mevcut::yok}, // as much as was paid by card
    };
    // The cases go in as one statement, so they also compete with each other. A new case may
    // change the verdict of another with the same sum.
    QList<BankaEkstresiSatiri> okunan;
    QList<Mevcut> beklenen;
    // Within this loop mevcut is the expected verdict and hides the method of that name, which is
    // called only after the loop.
    for (const auto &[gun, aciklama, cari, tutar, mevcut] : durumlar) {
        okunan << BankaEkstresiSatiri{.no = int(okunan.size()),
                                      .tarih = gun,
                                      .aciklama = QString(aciklama),
                                      .tutar = tutar,
                                      .cariId = QString(cari)};
        beklenen << mevcut;
    }
    EXPECT_EQ(mevcut(okunan), beklenen);

    // One that was corrected after it was posted is no other payment.
    EXPECT_TRUE(bekle(servis.kaydet(u"tl"_s, okunan[2], EkstreIslem::cari, u"veli"_s)));
    const Satir acilan = bekle(v.oku("SELECT * FROM cari_hareketleri WHERE cari_id = 'veli'"))[0];
    CariIslem islem = islemOku(acilan);
    islem.tarih = {2026, 5, 2};
    bekle(cariServisiSaglayici(kap).islemKaydet(islem, acilan.metin("bag_id"), acilan));
    // The copy has the payer, sum and text of a posted line and differs only in its date. It has
    // to count as a new payment, while the posted line itself stays var.
    okunan[0] = okunan[2];
    okunan[0].tarih = {2026, 5, 4};
    EXPECT_EQ(mevcut({okunan[0], okunan[2]}), QList({Mevcut::yok, Mevcut::var}));

    // Nor is what one line has brought that of another.
    BankaEkstresiSatiri satir{.no = 1, .tarih = {2026, 5, 28}, .aciklama = "VELİ", .tutar = 777};
    EXPECT_TRUE(bekle(servis.kaydet(u"tl"_s, satir, EkstreIslem::cari, u"veli"_s)));
    // The 777 in the ledger came from the line VELİ. With the same day and sum but another text
    // this is a different line, and it may not lean on that record.
    satir.aciklama = "HAVALE 99";
    EXPECT_EQ(mevcut({satir}), QList{Mevcut::yok});
}

TEST_F(EkstreServisiDeneme, whatCannotBePostedWritesNothing)
{
    // Row 2 is counted as in the file, where the header is row 1.
    EXPECT_EQ(red(servis.kaydet(u"tl"_s, satirlar[0], EkstreIslem::cari)), "Satır 2: cari seçilmedi.");
    EXPECT_EQ(red(servis.kaydet(u"yok"_s, satirlar[1], EkstreIslem::masraf)), "Banka hesabı bulunamadı.");
    EXPECT_EQ(red(servis.kaydet(u"tl"_s, satirlar[0], EkstreIslem::cari, u"yok"_s)), "Cari bulunamadı.");
    // In the last call the bank account was valid and only the customer unknown, so this also
    // shows that no bank row is left behind by half a posting.
    EXPECT_TRUE(banka().isEmpty());
}

TEST_F(EkstreServisiDeneme, twoTabsPostALineOnceWhereverTheDiskFails)
{
    // Makes three outcomes of one call: 1 for posted, 0 for already known, -1 for a failed disk.
    // The lambda is a coroutine and holds references to its captures and to satir, so these have
    // to live, and satir has to stay unchanged, until the task is finished.
    const auto aktar = [&](const BankaEkstresiSatiri &satir) -> Gorev<int> {
        try {
            co_return co_await servis.kaydet(u"tl"_s, satir, EkstreIslem::cari, u"ali"_s);
        } catch (const VeritabaniHatasi &) {
            co_return -1;
        }
    };
    BankaEkstresiSatiri satir = satirlar[0];
    bool bozuldu = true;
    // Round n makes the job numbered n fail. The loop ends with the first round in which neither
    // task met a failure, because n then lies beyond the last job. So each step gets its turn
    // without the test knowing how many there are.
    for (int n = 0; bozuldu; ++n) {
        // A new date makes a new line. With the old one kaydet would recognise the posting of the
        // round before, and neither task would return 1.
        satir.tarih = satir.tarih.addDays(1);
        v.bozulacakIs = n;
        // Both tasks are made before either is awaited, so that they can overlap like two open
        // tabs with the same statement.
        auto ilk = aktar(satir);
        auto ikinci = aktar(satir);
        const QList<int> sonuc{bekle(std::move(ilk)), bekle(std::move(ikinci))};
        // Switches the failure off before the ledgers are counted below.
        v.bozulacakIs = -1;
        bozuldu = sonuc.contains(-1);
        // If one task fails the other has to succeed, which gives -1 and 1; in the last round one
        // posts and the other finds the line known, 1 and 0.
        EXPECT_EQ(sonuc.count(1), 1) << n;
        // Each round adds one bank row and one customer row, so after round 0 there is 1 of each.
        // ASSERT ends the test at the first difference, since the counts of later rounds would be
        // off as well.
        ASSERT_EQ(banka().size(), n + 1) << n;
        ASSERT_EQ(defter("cari_hareketleri", "id").size(), n + 1) << n;
    }
}
