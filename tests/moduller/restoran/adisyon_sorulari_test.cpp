/*
 * Opens the questions asked about a ticket in a window and answers them as a user would, with
 * buttons found by their text and with keys. Most tests start a question, keep the task it
 * returns, work the form and then wait on that task for the answer. A form that is left gives an
 * empty answer, while one that refuses its input shows a message and leaves the task unfinished.
 * Quantities and prices are chosen so that the limits and the rounding show.
 */
#include "moduller/restoran/ekran/adisyon_sorulari.h"

#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/pencere.h"

namespace {
// Every line has the id "k". The price has three decimals so that rounding shows: 2.5 of them come
// to 83.3375.
QJsonObject kalem(const char *miktar, bool ikram = false)
{
    return {{"id", "k"}, {"ad", "Pide"}, {"miktar", miktar}, {"fiyat", "33.335"}, {"ikram", ikram}};
}

struct Sorulan {
    Pencere pencere{sutun({new QWidget})};

    void bas(const QStringList &dugmeler)
    {
        for (const QString &d : dugmeler) {
            // A missing button ends bas() but not the test that called it, so the text is printed
            // to tell which one it was.
            ASSERT_TRUE(pencere.dugme(d)) << d.toStdString();
            pencere.bas(d);
        }
    }
};
} // namespace

TEST(AdisyonSorulari, howMuchOfALineAndWhy)
{
    struct Durum {
        const char *miktar;
        QStringList basilan;
        bool zorunlu;
        QString sonuc; // "quantity reason", or what keeps the form open
    };
    const QStringList azalt3{"Azalt", "Azalt", "Azalt"};
    // A step is one piece, held between 0 and the line's quantity. From 2.5 three steps down give
    // 1.5, 0.5 and 0, which is refused on F9; two up from there give 2, and a third stops at 2.5,
    // which counts as the whole line again.
    for (const Durum &d : {Durum{"1", {"Geç geldi"}, true, "hepsi Geç geldi"},
                           Durum{"3", {"Azalt", "Azalt", "Geç geldi"}, true, "1 Geç geldi"},
                           Durum{"3", {"Azalt", "Tamamı"}, false, "hepsi "},
                           Durum{"2.5", azalt3 + QStringList{"Artır", "Artır"}, false, "2 "},
                           Durum{"2.5", azalt3 + QStringList{"Artır", "Artır", "Artır"}, false, "hepsi "},
                           Durum{"2.5", azalt3, false, "Miktar 0 ile 2,5 arasında olmalı."},
                           Durum{"3", {"Azalt"}, true, "Sebebi yazın ya da seçin."}}) {
        Sorulan s;
        auto soru = miktarSebepSor(&s.pencere, "İptal", {"Geç geldi"}, kalem(d.miktar), d.zorunlu);
        EXPECT_EQ(s.pencere.dugme("Azalt") != nullptr, QString(d.miktar) != "1");
        s.bas(d.basilan);
        tusla(Qt::Key_F9);
        if (d.sonuc.endsWith('.')) {
            EXPECT_TRUE(olunca([&] { return s.pencere.yaziyor(d.sonuc); })) << d.sonuc.toStdString();
            EXPECT_FALSE(soru.bitti());
            tusla(Qt::Key_Escape);
            EXPECT_FALSE(bekle(std::move(soru)));
            continue;
        }
        // An answer without a quantity means the whole line.
        const auto cevap = bekle(std::move(soru));
        ASSERT_TRUE(cevap);
        EXPECT_EQ((cevap->miktar ? cevap->miktar->metin() : "hepsi") + ' ' + cevap->sebep, d.sonuc);
    }
}

TEST(AdisyonSorulari, whatCanBeDoneWithALine)
{
    struct Durum {
        bool ikram;
        bool yetkili;
        bool tasinir;
        QStringList acik; // of the choices
    };
    for (const Durum &d :
         {Durum{false, true, true, {"İkram et", "İptal et", "Başka masaya taşı"}},
          Durum{true, true, false, {"İkramı geri al", "İptal et"}}, Durum{false, false, true, {"Başka masaya taşı"}}}) {
        Sorulan s;
        auto soru = kalemIslemiSec(&s.pencere, kalem("2", d.ikram), d.yetkili, d.tasinir);
        QStringList acik;
        // Choices that are shown but disabled are left out, and the order counts, as the first one
        // left is what Return takes below.
        for (auto *dugme : s.pencere.findChildren<QAbstractButton *>())
            if (dugme->isVisible() && dugme->isEnabled())
                acik << dugme->text();
        EXPECT_EQ(acik, d.acik);
        tusla(Qt::Key_Return); // on the first one that can be chosen
        const auto cevap = bekle(std::move(soru));
        EXPECT_EQ(cevap, d.ikram ? KalemIslemi::ikramGeriAl : d.yetkili ? KalemIslemi::ikram : KalemIslemi::tasi);
    }
    Sorulan s;
    auto soru = kalemIslemiSec(&s.pencere, kalem("2"), true, true);
    QTest::mouseClick(s.pencere.bul<Katman>(), Qt::LeftButton, {}, {20, 20});
    EXPECT_FALSE(bekle(std::move(soru)));
}

TEST(AdisyonSorulari, whatOneGuestPays)
{
    Sorulan s;
    auto soru = hesapBol(&s.pencere, {kalem("1", true), kalem("2.5")});
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return s.pencere.yaziyor("Ödenecek ürünleri seçin."); }));
    // One up and one down leaves nothing chosen, so F9 must not finish the question.
    s.bas({"Artır", "Azalt"});
    tusla(Qt::Key_F9);
    EXPECT_FALSE(soru.bitti());
    // The third press goes from 2 to 2.5 and no further.
    s.bas({"Artır", "Artır", "Artır"});
    EXPECT_TRUE(s.pencere.yaziyor("83,34 TL"));
    tusla(Qt::Key_F9);
    EXPECT_EQ(bekle(std::move(soru)), (HesapSecimi{{"k", ond(QString("2.5"))}}));
}

TEST(AdisyonSorulari, sharesAddUpToTheTotal)
{
    Sorulan s;
    auto soru = kisiBasi(&s.pencere, 100);
    // It starts at two people, the fewest there can be. With three, 100 gives 33.33 each, or
    // 99.99, and the last one pays the missing cent.
    EXPECT_FALSE(s.pencere.dugme("Azalt")->isEnabled());
    s.bas({"Artır"});
    EXPECT_TRUE(s.pencere.yaziyor("33,33 TL"));
    EXPECT_TRUE(s.pencere.yaziyor("(son kişi 33,34 TL)"));
    s.bas({"Artır"});
    EXPECT_TRUE(s.pencere.yaziyor("25,00 TL"));
    // Four people are reached already; 26 more presses make thirty, where it ends.
    for (int i = 4; i < 30; ++i)
        s.bas({"Artır"});
    EXPECT_FALSE(s.pencere.dugme("Artır")->isEnabled());
    QTest::mouseClick(s.pencere.bul<Katman>(), Qt::LeftButton, {}, {20, 20});
    bekle(std::move(soru));
}

TEST(AdisyonSorulari, whyATableIsCleared)
{
    Sorulan s;
    auto soru = bosaltSor(&s.pencere, false);
    s.bas({"Müşteri gitti"});
    auto *turler = s.pencere.bul<DilimliSecim>();
    turler->setFocus();
    tusla(Qt::Key_Right);
    tusla(Qt::Key_F9); // the reason went with its kind
    EXPECT_TRUE(olunca([&] { return s.pencere.yaziyor("Sebebi yazın ya da seçin."); }));
    // This reason belongs to the second kind, so the answer must carry both.
    s.bas({"Faturayla kesildi"});
    tusla(Qt::Key_F9);
    const auto cevap = bekle(std::move(soru));
    ASSERT_TRUE(cevap);
    EXPECT_EQ(cevap->tur + ' ' + cevap->sebep, "odendi Faturayla kesildi");
}
