/*
 * Checks which widget has the keyboard after clicks, notices, dialogs, and after a focused widget
 * is switched off or hidden. The fixture builds a page with a button, a search field and a list,
 * puts a KisayolKapsami on it and starts with the keyboard in the list. Tests then disturb the
 * focus and compare klavye with the widget that should have it.
 */
#include "pencere.h"

#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/odak_yeri.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

namespace {
// A list as most screens have it.
struct OdakYeriDeneme : testing::Test {
    OdakYeriDeneme()
    {
        // The two layouts make the window the owner of the page and of what stands in it, so the
        // plain pointers below are not deleted by the fixture.
        sayfa->setLayout(sutun({satir({sil, esnek(ara)}), esnek(tablo)}));
        new KisayolKapsami(sayfa, {{"Del", sil}});
        pencere.setLayout(sutun({sayfa}));
        sayfa->show();
        tablo->satirlariVer({{{"id", "1"}, {"ad", "Çay"}}});
        tablo->setFocus();
    }
    static QWidget *klavye() { return QApplication::focusWidget(); }

    AracDugmesi *const sil = new AracDugmesi("Sil");
    AramaKutusu *const ara = new AramaKutusu("Ara");
    VeriTablosu<Satir> *const tablo = new VeriTablosu<Satir>(KabukTuru::Masaustu, {metinSutunu("Ad", "ad")}, 300);
    QWidget *const sayfa = new QWidget;
    Pencere pencere;
};
} // namespace

TEST_F(OdakYeriDeneme, aClickOnAButtonLeavesItWhereItWas)
{
    for (QWidget *yer : {static_cast<QWidget *>(tablo), static_cast<QWidget *>(ara)}) {
        yer->setFocus();
        pencere.bas("Sil");
        EXPECT_EQ(klavye(), yer);
        bildir(&pencere, "Silindi.");
        EXPECT_EQ(klavye(), yer);
        (void)onayIste(&pencere, "Sil", "Evet", "Silinsin mi?");
        pencere.bas("Evet");
        EXPECT_EQ(klavye(), yer);
    }
}

TEST_F(OdakYeriDeneme, aClickBesideTheFieldsLeavesItWhereItWas)
{
    pencere.setFocus();
    // A page that took the focus from a click would now pass it on to the search field, which
    // makes a wrong move visible below.
    sayfa->setFocusProxy(ara); // where people begin
    sayfa->setFocus();
    EXPECT_EQ(klavye(), ara);
    tablo->setFocus();
    QTest::mouseClick(sayfa, Qt::LeftButton, {}, {2, 2});
    EXPECT_EQ(klavye(), tablo);
}

TEST_F(OdakYeriDeneme, theListGetsItFromAButtonThatIsSwitchedOff)
{
    sil->setFocus(Qt::TabFocusReason);
    // Qt moves the focus of a disabled widget on to the next one in the tab order; here the list
    // has to get it instead.
    sil->setEnabled(false);
    EXPECT_EQ(klavye(), tablo);

    sil->setEnabled(true);
    sil->setFocus(Qt::TabFocusReason);
    (void)onayIste(&pencere, "Sil", "Evet", "Silinsin mi?");
    // The button had the keyboard before the question and cannot take it back when the question
    // closes.
    sil->setEnabled(false);
    pencere.bas("Evet");
    EXPECT_EQ(klavye(), tablo);

    auto *son = new AracDugmesi("Yazdır");
    sayfa->layout()->addWidget(son);
    auto *komsu = new AracDugmesi("Komşu"); // comes next, outside of the page
    pencere.layout()->addWidget(komsu);
    son->show();
    komsu->show();
    son->setFocus(Qt::TabFocusReason);
    son->setEnabled(false);
    EXPECT_EQ(klavye(), tablo);
}

TEST_F(OdakYeriDeneme, theViewThatTakesThePlaceOfTheListGetsIt)
{
    auto *rapor = new VeriTablosu<Satir>(KabukTuru::Masaustu, {metinSutunu("Ay", "ay")}, 300);
    sayfa->layout()->addWidget(rapor);
    rapor->hide();
    auto *komsu = new AracDugmesi("Komşu"); // the keyboard goes there first
    pencere.layout()->addWidget(komsu);
    komsu->show();
    tablo->setFocus();
    // For a moment neither list is in view, so the result is waited for.
    tablo->hide();
    rapor->show();
    EXPECT_TRUE(olunca([&] { return klavye() == rapor; }));
    rapor->hide();
    tablo->show();
    EXPECT_TRUE(olunca([&] { return klavye() == tablo; }));
}

TEST_F(OdakYeriDeneme, aPageThatOpensUnderADialogLeavesItTheKeyboard)
{
    auto *panel = new QWidget;
    new Katman(&pencere, panel, {}); // nothing in it takes keys, as while somebody waits
    auto *acilan = new QWidget;
    acilan->setFocusPolicy(Qt::ClickFocus);
    new OdakYeri(acilan);
    pencere.layout()->addWidget(acilan);
    acilan->show();
    // Asks for the keyboard openly; the panel that lies above must keep it.
    acilan->setFocus();
    EXPECT_EQ(klavye(), panel);
}
