/*
 * Checks that CiftDokunus swallows a press that comes right after yenilendi, along with its
 * release 50 ms after the guard time has run out, and lets the next full click through.
 */
#include "ortak/bilesenler/cift_dokunus.h"

#include "pencere.h"

TEST(CiftDokunusDeneme, theRestOfADoubleTapIsNotMeantForWhatHasJustComeUp)
{
    Pencere pencere;
    QWidget kart(&pencere);
    kart.resize(200, 100);
    CiftDokunus koruma(&kart);
    QPushButton dugme("Sil", &kart);
    int basilan = 0;
    QObject::connect(&dugme, &QPushButton::clicked, [&] { ++basilan; });
    kart.show();
    koruma.yenilendi();
    QTest::mousePress(&dugme, Qt::LeftButton);
    QTest::qWait(CiftDokunus::sure + 50);
    QTest::mouseRelease(&dugme, Qt::LeftButton); // of a slow finger
    EXPECT_EQ(basilan, 0);
    QTest::mouseClick(&dugme, Qt::LeftButton);
    EXPECT_EQ(basilan, 1);
}
