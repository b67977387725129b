/*
 * Drives the record picker and the field that opens it through a real window, by keys and clicks,
 * and judges them by the id that comes back. The fixture's ac starts a picker over the shared list
 * and returns its unfinished task; a test then types, and secilen waits for the task. Typed keys
 * go to whatever widget has the focus, so the picker or the field has to be open before a test
 * types. Lists sit in Deger objects, which lets a test put in another list or an error while the
 * picker stands open.
 */
#include "pencere.h"

#include "cekirdek/hatalar.h"
#include "ortak/bilesenler/kayit_sec.h"

namespace {

struct Secici : testing::Test {
    Secici()
    {
        // Record 3 is the one that is not active, so the filter in ac keeps it out.
        Satirlar satirlar{{{"id", "1"}, {"unvan", "İSTANBUL GIDA"}, {"aktif", 1}},
                          {{"id", "2"}, {"unvan", "IŞIK Elektrik"}, {"aktif", 1}},
                          {{"id", "3"}, {"unvan", "Eski Müşteri"}, {"aktif", 0}}};
        // Makes ids 4 to 399, so 398 active records are on offer. The search "firma 39" fits
        // eleven of them: 39 and 390 to 399.
        for (int i = 4; i < 400; ++i)
            satirlar << Satir{{"id", QString::number(i)}, {"unvan", QString("Firma %1").arg(i)}, {"aktif", 1}};
        cariler.koy(satirlar);
    }
    Gorev<std::optional<Satir>> ac()
    {
        return kayitSec(&pencere, {.baslik = "Cari Bul",
                                   .ikon = "cari",
                                   .aramaMetni = [](const Satir &s) { return s.metin("unvan"); },
                                   .satirlar = cariler,
                                   .sutunlar = {metinSutunu("Unvan", "unvan")},
                                   .suzgec = [](const Satir &s) { return s.bayrak("aktif"); },
                                   .yeniEkle = [this](QWidget *, QString ad) { return yeni(ad); }});
    }
    // Notes the name that it was handed and answers at once with an id that the list does not hold
    // yet. The name comes by value, so the coroutine has its own copy.
    Gorev<std::optional<QString>> yeni(QString ad)
    {
        eklenen = ad;
        co_return "yeni";
    }
    SeciciAlan *alanKur() // and gives it the keyboard
    {
        // The layout makes the window its owner. The window is already on screen, so a child added
        // now has to be shown before it can take the focus.
        auto *alan = new SeciciAlan(
            "Cari", {.sec = [this] { return ac(); }, .metin = [](const Satir &s) { return s.metin("unvan"); }});
        pencere.setLayout(sutun({alan}));
        alan->show();
        alan->setFocus();
        return alan;
    }
    // A cancelled choice becomes an empty string, which no record here has as its id.
    QString secilen(Gorev<std::optional<Satir>> g)
    {
        const auto satir = bekle(std::move(g));
        return satir ? satir->metin("id") : QString();
    }

    Pencere pencere;
    Deger<Satirlar> cariler;
    QString eklenen;
};

} // namespace

TEST_F(Secici, findsTurkishNamesHoweverTheyAreTyped)
{
    for (const auto &[aranan, id] : {std::pair("istanbul", "1"), {"İstanbul", "1"}, {"ışık", "2"}, {"işik", "2"}}) {
        auto secim = ac();
        yazdir(aranan);
        tusla(Qt::Key_Return);
        EXPECT_EQ(secilen(std::move(secim)), id) << aranan;
    }
}

TEST_F(Secici, isUsedWithoutTheMouse)
{
    // The search leaves ids 4 to 399 in their order, so the mark stands on 4 and one step down is
    // 5.
    auto secim = ac();
    yazdir("firma");
    tusla(Qt::Key_Down); // from the first one, which is marked
    tusla(Qt::Key_Return);
    EXPECT_EQ(secilen(std::move(secim)), "5");
}

TEST_F(Secici, whoIsCalledSoComesBeforeWhoLivesThere)
{
    // Record 1 stands first and contains "anka" and "karaca" too, but in its last field, so plain
    // list order would fail. For "anka", record 2 also has to pass record 4, where the word stands
    // in the middle of the name. "ankara" still finds record 1, by a text that no column shows.
    Deger<Satirlar> liste({{{"id", "1"}, {"kod", "C1"}, {"unvan", "Ada Gıda"}, {"diger", "Emre Karaca Ankara"}},
                           {{"id", "4"}, {"kod", "C4"}, {"unvan", "Altın Anka Enerji"}, {"diger", "İzmir"}},
                           {{"id", "2"}, {"kod", "C2"}, {"unvan", "Anka Yapı"}, {"diger", "İzmir"}},
                           {{"id", "3"}, {"kod", "C3"}, {"unvan", "Ayşe Karaca"}, {"diger", "İzmir"}}});
    for (const auto &[aranan, id] : {std::pair("anka", "2"), {"karaca", "3"}, {"ayşe k", "3"}, {"ankara", "1"}}) {
        auto secim = kayitSec(
            &pencere,
            {.baslik = "Cari Bul",
             .ikon = "cari",
             .aramaMetni =
                 [](const Satir &s) { return s.metin("kod") + ' ' + s.metin("unvan") + ' ' + s.metin("diger"); },
             .satirlar = liste,
             .sutunlar = {metinSutunu("Kod", "kod"), metinSutunu("Unvan", "unvan")}});
        yazdir(aranan);
        tusla(Qt::Key_Return);
        EXPECT_EQ(secilen(std::move(secim)), id) << aranan;
    }
}

TEST_F(Secici, aWholeCodeComesBeforeThoseThatBeginWithIt)
{
    Satirlar kartlar;
    // Counting down puts the longer codes in front: for "1" the list meets 199 long before 1, and
    // for "10" it meets 109 before 10.
    for (int i = 999; i > 0; --i)
        kartlar << Satir{{"id", QString::number(i)}, {"kod", QString::number(i)}, {"ad", "Vida"}};
    Deger<Satirlar> liste(kartlar);
    for (const char *kod : {"1", "10", "100"}) {
        auto secim = kayitSec(&pencere, {.baslik = "Stok Bul",
                                         .ikon = "stok",
                                         .aramaMetni = [](const Satir &s) { return s.metin("kod"); },
                                         .satirlar = liste,
                                         .sutunlar = {metinSutunu("Kod", "kod"), metinSutunu("Ad", "ad")}});
        yazdir(kod);
        tusla(Qt::Key_Return);
        EXPECT_EQ(secilen(std::move(secim)), kod);
    }
}

TEST_F(Secici, enterCountsAlsoBeforeTheRecordIsThere)
{
    const Satir yeni{{"id", "yeni"}, {"unvan", "Ilgaz"}};
    Deger<Satirlar> okunan;
    // The picker asks for this through a lambda, so a change here counts from its next question
    // on.
    bool guncel = true;
    // Returns with Enter already pressed while the task is still open.
    const auto sec = [&] {
        auto secim = kayitSec(&pencere, {.baslik = "Cari Bul",
                                         .ikon = "cari",
                                         .aramaMetni = [](const Satir &s) { return s.metin("unvan"); },
                                         .satirlar = okunan,
                                         .guncel = [&] { return guncel; },
                                         .sutunlar = {metinSutunu("Unvan", "unvan")}});
        yazdir("ılgaz");
        tusla(Qt::Key_Return);
        return secim;
    };
    auto ilk = sec(); // before there is any list
    // A list without the wanted record comes in while it is not yet current. The Enter has to
    // outlast it and take the record from the list after that.
    guncel = false;
    okunan.koy(cariler.deger());
    guncel = true;
    okunan.koy({yeni});
    EXPECT_EQ(secilen(std::move(ilk)), "yeni");

    okunan.koy(cariler.deger());
    guncel = false;
    auto ikinci = sec(); // while the change that brings it is on its way
    guncel = true;
    okunan.koy({yeni});
    EXPECT_EQ(secilen(std::move(ikinci)), "yeni");

    // This list counts as current and lacks the record, so the Enter is spent. When the record
    // turns up later the picker stays open, which its button shows, until Escape.
    okunan.koy(cariler.deger());
    auto yok = sec(); // of which nobody has heard
    okunan.koy({yeni});
    EXPECT_TRUE(pencere.dugme("Seç"));
    tusla(Qt::Key_Escape);
    EXPECT_EQ(secilen(std::move(yok)), "");
}

TEST_F(Secici, isOpenedByTypingInItsFieldAndLosesNoLetter)
{
    const SeciciAlan *alan = alanKur();
    // The first letter opens the picker and the rest land in its search box, so the box must hold
    // the whole text, the "f" included.
    yazdir("firma 39");
    EXPECT_EQ(pencere.bul<AramaKutusu>()->text(), "firma 39");
    tusla(Qt::Key_Return);
    // The field gets its record when the picker's task has gone on, so this waits instead of
    // looking once.
    EXPECT_TRUE(olunca([&] { return alan->id() == "39"; }));
    EXPECT_EQ(QApplication::focusWidget(), alan->focusProxy());
}

TEST_F(Secici, aHeldKeyOpensItAndTakesNothing)
{
    const SeciciAlan *alan = alanKur();
    tusla(Qt::Key_Return);
    ASSERT_TRUE(pencere.dugme("Seç"));
    for (int i = 0; i < 20; ++i) {
        // The last argument marks the key as repeating, as when Enter is still held after it
        // opened the picker. If repeats counted, the first of them would take the marked row.
        QKeyEvent tekrar(QEvent::KeyPress, Qt::Key_Return, {}, "\r", true);
        QCoreApplication::sendEvent(QApplication::focusWidget(), &tekrar);
    }
    EXPECT_TRUE(pencere.dugme("Seç"));
    EXPECT_EQ(alan->id(), "");
    tusla(Qt::Key_Escape);
}

TEST_F(Secici, neverTakesARowThatTheSearchHides)
{
    auto secim = ac();
    // Marks record 1, which the search then hides; F9 must not give it back.
    pencere.bul<TabloGorunumu>()->satirSec(0);
    yazdir("firma 39"); // eleven are left, and the first of them is marked now
    tusla(Qt::Key_F9);
    EXPECT_EQ(secilen(std::move(secim)), "39");
}

TEST_F(Secici, showsTheFirst250AndLeavesOutWhatIsNotOnOffer)
{
    auto secim = ac();
    EXPECT_TRUE(pencere.yaziyor("250 kayıt"));
    // Fits the inactive record alone, so Enter has nothing to take and Escape ends the picker
    // without a choice.
    yazdir("eski");
    EXPECT_TRUE(pencere.yaziyor("\"eski\" bulunamadı."));
    tusla(Qt::Key_Return);
    tusla(Qt::Key_Escape);
    EXPECT_EQ(secilen(std::move(secim)), "");
}

TEST_F(Secici, saysWhyThereIsNoList)
{
    Deger<Satirlar> liste;
    liste.hataKoy(std::make_exception_ptr(KuralHatasi("Disk okunamıyor.")));
    auto secim = kayitSec(&pencere, {.baslik = "Stok Bul",
                                     .ikon = "stok",
                                     .aramaMetni = [](const Satir &s) { return s.metin("ad"); },
                                     .satirlar = liste,
                                     .sutunlar = {metinSutunu("Ad", "ad")}});
    EXPECT_TRUE(pencere.yaziyor("Disk okunamıyor."));
    // Even an empty list replaces the error, and its message goes.
    liste.koy({});
    EXPECT_FALSE(pencere.yaziyor("Disk okunamıyor."));
    tusla(Qt::Key_Escape);
    EXPECT_FALSE(bekle(std::move(secim)));
}

TEST_F(Secici, closesWithTheRecordThatWasCreated)
{
    auto secim = ac();
    // The blank at the end must be gone when the name reaches yeni.
    yazdir("Yepyeni ");
    pencere.bas("Yeni");
    EXPECT_EQ(eklenen, "Yepyeni");
    // The picker answers with a whole record, and yeni gave just an id; the list has to bring the
    // record before the task can end.
    cariler.koy({{{"id", "yeni"}, {"unvan", "Yepyeni"}, {"aktif", 1}}});
    EXPECT_EQ(secilen(std::move(secim)), "yeni");
}
