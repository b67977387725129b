/*
 * Checks the two forms a kitchen ticket can take: the bytes that escposFisi makes for a receipt
 * printer and the page that mutfakFisiPdf draws. Both start from a MutfakFisi built from JSON with
 * the station, the kind of ticket and its content. The bytes are compared in full, while the page
 * is searched for its texts and measured.
 */
#include "moduller/restoran/mutfak_fisi.h"

#include "deneme.h"
#include "kagit.h"

static QJsonObject icerik(const QJsonArray &satirlar, const QJsonObject &digerleri = {})
{
    QJsonObject sonuc{{"istasyon", "Mutfak"}, {"masa", "B7"}, {"satirlar", satirlar}};
    // Copied last, so a key in digerleri replaces the default of the same name.
    for (auto d = digerleri.begin(); d != digerleri.end(); ++d)
        sonuc[d.key()] = d.value();
    return sonuc;
}

TEST(MutfakFisi, theBytesOfATicket)
{
    // Here "{" stands for ESC, "}" for GS, and "_" for a zero.
    const auto bayt = [](QByteArray metin) {
        // The marks are replaced everywhere, so the expected texts can't contain these three
        // characters themselves. Some literals are split because a hex escape in C++ takes in
        // every hex digit that follows, as the e in "Bahçe" would be.
        return metin.replace('{', '\x1B').replace('}', '\x1D').replace('_', '\0');
    };
    // A rule fills the line: 48 characters on the wide paper, 32 on the narrow one.
    const QByteArray cizgi80 = QByteArray(48, '-') + '\n';
    const QByteArray cizgi58 = QByteArray(32, '-') + '\n';
    // Quantities lose their trailing zeros and get a comma: "2.5000" is printed as "2,5". What the
    // printer can't show becomes the nearest plain character or a question mark. A reason is
    // printed on a cancellation only, so the order's "görünmez" must not appear.
    const struct {
        const char *ne;
        QJsonObject fis;
        QByteArray beklenen;
    } durumlar[] = {
        {"an order in Turkish",
         {{"istasyon", QJsonObject()},
          {"tur", "siparis"},
          {"icerik", icerik({QJsonObject{{"miktar", "2.5000"}, {"ad", "Şiş köfte"}, {"not", "az pişmiş – €"}},
                             QJsonObject{{"miktar", 10}, {"ad", "Ayran"}}},
                            {{"salon", "Bahçe"}, {"garson", "Ayşe"}, {"zaman", "19:05"}, {"sebep", "görünmez"}})}},
         bayt("{@{t\x0D{a\x01}!_Mutfak\n}!\x11{E\x01"
              "B7\n{E_}!_Bah\x87"
              "e\nAy\x9F"
              "e  19:05\n{a_") +
             cizgi80 +
             bayt("}!\x01{E\x01"
                  "2,5 x \x9Ei\x9F k\x94"
                  "fte\n{E_}!_   > az pi\x9Fmi\x9F - ?\n"
                  "}!\x01{E\x01"
                  "10 x Ayran\n{E_}!_") +
             cizgi80 + bayt("\n\n\n\n}VB_")},
        {"a cancellation on narrow paper, for a printer that knows no Turkish letters",
         {{"istasyon", QJsonObject{{"kagit", 58}, {"turkce", false}}},
          {"tur", "iptal"},
          {"icerik",
           icerik({QJsonObject{{"miktar", "3.0000"}, {"ad", "Çığ köfte"}}}, {{"sebep", "Müşteri vazgeçti"}})}},
         bayt("{@{a\x01}!\x11{E\x01*** IPTAL ***\n{E_}!_Mutfak\n}!\x11{E\x01"
              "B7\n{E_}!_\n{a_") +
             cizgi58 +
             bayt("}!\x01{E\x01"
                  "3 x Cig kofte\n{E_}!_") +
             cizgi58 + bayt("Sebep: Musteri vazgecti\n\n\n\n\n}VB_")},
        {"what a guest has typed is no command, and a letter with a mark is one",
         {{"icerik",
           icerik({QJsonObject{
               {"miktar", "1"}, {"ad", "Su\x1B@\x7F"}, {"not", QString("a\nb e\u0301 👨‍👩‍👧")}}})}},
         bayt("{@{t\x0D{a\x01}!_Mutfak\n}!\x11{E\x01"
              "B7\n{E_}!_\n{a_") +
             cizgi80 +
             bayt("}!\x01{E\x01"
                  "1 x Su @ \n{E_}!_   > a b e ?\n") +
             cizgi80 + bayt("\n\n\n\n}VB_")},
    };
    // Encoded on both sides so that a difference in control bytes can be read in the failure
    // message.
    for (const auto &d : durumlar)
        EXPECT_EQ(escposFisi(MutfakFisi(d.fis)).toPercentEncoding(" *\n"), d.beklenen.toPercentEncoding(" *\n"))
            << d.ne;
}

TEST(MutfakFisi, thePageOfATicket)
{
    // Too long for one line, so it has to be wrapped without losing a word.
    const QString uzun = "Közlenmiş patlıcanlı ve yoğurtlu ev yapımı özel İskender kebap";
    QJsonArray satirlar{QJsonObject{{"miktar", "1.5000"}, {"ad", uzun}, {"not", "soğansız\tolsun"}}};
    for (int i = 0; i < 29; ++i)
        satirlar << QJsonObject{{"miktar", "1"}, {"ad", "Çay"}};
    for (const int en : {80, 58}) {
        Kagit kagit(
            mutfakFisiPdf(MutfakFisi({{"istasyon", QJsonObject{{"kagit", en}}},
                                      {"tur", "iptal"},
                                      {"icerik", icerik(satirlar, {{"salon", "Bahçe"}, {"sebep", "Geç kaldı"}})}})));
        // Thirty dishes still make one page: the paper is a roll, and the page grows with its
        // content.
        ASSERT_EQ(kagit.pdf.pageCount(), 1);
        // Points to millimetres: 72 points are 25.4 mm. The page for 58 mm paper is 57 mm wide.
        EXPECT_NEAR(kagit.pdf.pagePointSize(0).width() * 25.4 / 72, en == 58 ? 57 : 80, .4);
        for (const QString &metin : {QString("*** İPTAL ***"), QString("Bahçe"), "1,5 x " + uzun,
                                     QString("> soğansız olsun"), QString("Sebep: Geç kaldı")})
            EXPECT_TRUE(kagit.yaziyor(metin)) << metin.toStdString();
        // None of the dishes is lost at the end of the page.
        EXPECT_EQ(kagit.metinler[0].count("Çay"), 29);
    }
}
