#include "ortak/bilesenler/cift_dokunus.h"

#include "deneme.h"

#include <QPushButton>
#include <QTest>

TEST(CiftDokunusDeneme, theRestOfADoubleTapIsNotMeantForWhatHasJustComeUp)
{
    QWidget kart;
    kart.resize(200, 100);
    QPushButton dugme("Sil", &kart);
    int basilan = 0;
    QObject::connect(&dugme, &QPushButton::clicked, [&] { ++basilan; });
    CiftDokunus koruma(&kart);
    kart.show();
    koruma.yenilendi();
    QTest::mouseClick(&dugme, Qt::LeftButton);
    EXPECT_EQ(basilan, 0);
    QTest::qWait(CiftDokunus::sure + 50);
    QTest::mouseClick(&dugme, Qt::LeftButton);
    EXPECT_EQ(basilan, 1);
}
