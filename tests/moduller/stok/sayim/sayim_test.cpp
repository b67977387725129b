/*
 * Drives the stock count screen through its window and checks what becomes visible, what lands in
 * the device's database and, once, what reaches the server. The Sayim fixture prepares a warehouse
 * and two cards, and opens the count list while it is still empty. From there the tests scan, type
 * and save, or put a draft in place through the count service and open it from the list. The
 * screen follows changes in its own time, so tests wait with olunca before they use a row or
 * button that depends on one.
 */
#include "moduller/depo/depolar.h"
#include "moduller/isyeri.h"

#include "moduller/stok/sayim/sayim_servisi.h"
#include "moduller/stok/stok_hareket_servisi.h"
#include "moduller/stok/stok_servisi.h"
#include "moduller/stok/stoklar.h"

namespace {

class Sayim : public Isyeri {
protected:
    // The order matters: hareket needs depo and a card id, and the screen opens last. Waiting for
    // "Sayım yok" makes sure that the list has loaded before a test presses its first key.
    Sayim()
    {
        depo = bekle(depolarSaglayici(kap).ilk()).first().metin("id");
        zeytin = kart("Gemlik Zeytini", "ZEYTIN", "8690000000017");
        peynir = kart("Ezine Peyniri", "PEYNIR", "8690000000024");
        // Olives start with 10 and cheese with no movement. The stock expected after a count is
        // applied rests on these two figures.
        hareket(zeytin, 10);
        rotaAc(kabukta(), "/stok/sayim", "Sayım");
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Sayım yok"); }));
    }
    // Returns the id under which the card was saved. The other helpers take this id, while the
    // lines on the screen are found by name.
    QString kart(const QString &ad, const QString &kod, const QString &barkod)
    {
        const Alanlar alanlar{{"ad", ad}, {"kod", kod}, {"birim", "Kg"}};
        return bekle(stokServisiSaglayici(kap).kartKaydet({.alanlar = alanlar, .barkodlar = barkod}));
    }
    // The sign of miktar only chooses the direction; the amount itself is written without it.
    void hareket(const QString &stok, int miktar)
    {
        bekle(stokHareketServisiSaglayici(kap).kaydet({.stokId = stok,
                                                       .depoId = depo,
                                                       .tarih = QDate::currentDate(),
                                                       .giris = miktar > 0,
                                                       .miktar = Ondalik(std::abs(miktar)),
                                                       .birimFiyat = Ondalik(100)}));
    }
    // By a document, and later than whatever is counted now.
    void oynat(const QString &stok, int miktar)
    {
        // Tomorrow at midnight lies after a count made today, so applying the count must keep this
        // movement on top of the counted amount. The sign goes into yon, and miktar stays
        // positive.
        const Alanlar satir{{"stok_id", stok},
                            {"depo_id", depo},
                            {"tarih", Bicim::sunucuTarih(QDate::currentDate().addDays(1)) + " 00:00:00"},
                            {"yon", miktar > 0 ? 1 : -1},
                            {"islem_turu", "fatura"},
                            {"miktar", QString::number(std::abs(miktar))},
                            {"kaynak_tur", "belge"}};
        bekle(cihaz.yazici().islem("Satış",
                                   [=](IslemKurucu &k) -> Gorev<> { co_await k.ekle("stok_hareketleri", satir); }));
    }
    // Stock of one card in the test warehouse only, as plain text with a dot and no trailing
    // zeros, such as "4.5". The card must exist, since first() is taken without a check.
    QString miktar(const QString &id)
    {
        const QString sirket = cihaz.durum().sirketId;
        return stokMiktar(bekle(cihaz.vt().okumaIsi([=, this](VtDosyasi &d) {
                              return stokSorgusu(d, sirket, {.depoId = depo, .idler = QStringList{id}});
                          })).first())
            .metin();
    }

    QLineEdit *sayilan(const QString &ad) const // the amount field in the line of that card
    {
        // Fields are told apart by their accessible description, which holds the card's name. The
        // result is null when there is no such line, when the count is read-only, or when the line
        // is scrolled far out of view, so callers wait with sayildi before they use the pointer.
        for (auto *kutu : pencere->findChildren<QLineEdit *>())
            if (kutu->isVisible() && kutu->accessibleDescription() == ad)
                return kutu;
        return nullptr;
    }
    // Compares the text as the field shows it, so the unit's decimals belong to it: "3,000" for
    // three kilos. The null check comes first because the line may appear only after the scan has
    // been looked up.
    bool sayildi(const QString &ad, const QString &metin) const
    {
        return olunca([&] { return sayilan(ad) && sayilan(ad)->text() == metin; });
    }
    // Reads deleted drafts too, as silindi is not filtered. An empty result therefore means that
    // no draft was ever written.
    Satirlar taslaklar() { return bekle(cihaz.vt().oku("SELECT * FROM sayim_taslaklari")); }

    // Has to stay above servisi: members are initialised in the order of their declaration, and
    // servisi is fetched from kap.
    Kap &kap = cihaz.kap();
    SayimServisi &servisi = sayimServisiSaglayici(kap);
    QString depo;
    QString zeytin;
    QString peynir;
};

} // namespace

TEST_F(Sayim, whatWasScannedBecomesTheStock)
{
    tusla(Qt::Key_F2);
    EXPECT_TRUE(pencere->yaziyor("Sayım Taslağı"));
    tusla(Qt::Key_Return); // nothing was scanned
    // Five scans leave two lines. The olive barcode comes three times and adds up to 3, PEYNIR
    // finds the cheese by its code, and 86900000000 begins both barcodes but must count for
    // neither.
    for (const char *kod : {"8690000000017", "PEYNIR", "8690000000017", "86900000000", "8690000000017"})
        okut(kod);
    EXPECT_TRUE(sayildi("Gemlik Zeytini", "3,000"));
    EXPECT_TRUE(sayildi("Ezine Peyniri", "1,000"));
    EXPECT_TRUE(pencere->yaziyor("86900000000 barkodlu stok bulunamadı.")); // only a part of one
    EXPECT_TRUE(pencere->yaziyor("2 / 500 kalem"));
    EXPECT_EQ(QApplication::focusWidget(), alan("Barkod okut / kod"));

    sayilan("Ezine Peyniri")->setFocus();
    sayilan("Ezine Peyniri")->selectAll();
    yazdir("2,5");
    tusla(Qt::Key_Return);
    EXPECT_EQ(QApplication::focusWidget(), alan("Barkod okut / kod")); // ready for the next one
    // The fourth olive scan. Nothing waits for it before the save, so the 4,000 shown further down
    // proves that the save took it along.
    okut("8690000000017");
    kaydet("Sayım taslağı kaydedildi."); // with the last scan

    // Olives: 10 in the books and 4 counted write a difference of -6, and the later sale of 3
    // leaves 1. Cheese: 0 in the books and 2.5 counted write +2.5, and the later 2 make 4.5.
    oynat(zeytin, -3); // sold meanwhile
    oynat(peynir, 2);
    ASSERT_TRUE(olunca([&] { return tablo() && tablo()->satirSayisi() == 1; }));
    ASSERT_TRUE(olunca([&] { return pencere->dugme("İşle")->isEnabled(); })); // what was saved is selected
    pencere->bas("İşle");
    // Both pieces must stand in the same visible label, because the name of the goods alone may
    // also appear elsewhere in the window.
    const auto soruyor = [&](const QString &mal) {
        const auto yazilar = pencere->findChildren<QLabel *>();
        return std::ranges::any_of(yazilar, [&](auto *y) {
            return y->isVisible() && y->text().contains("önce yeniden sayın: ") && y->text().contains(mal);
        });
    };
    ASSERT_TRUE(olunca([&] { return soruyor("Ezine Peyniri"); }));
    pencere->bas("İşle"); // yes
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Sayım işlendi: 2 kalemde fark hareketi yazıldı."); }));
    EXPECT_EQ(miktar(zeytin), "1");
    EXPECT_EQ(miktar(peynir), "4.5");

    // An applied count can no longer be changed: it cannot be applied again or deleted, and
    // opening it shows the amounts as text. That is why sayilan finds no field at the end although
    // 4,000 is on the screen.
    ASSERT_TRUE(olunca([&] { return !pencere->dugme("İşle")->isEnabled(); }));
    EXPECT_FALSE(pencere->dugme("Sil")->isEnabled());
    pencere->bas("Aç");
    EXPECT_TRUE(pencere->yaziyor("Sayım (işlendi)"));
    EXPECT_TRUE(pencere->yaziyor("4,000"));
    for (const char *dugme : {"Taslağı Kaydet", "Stok Ekle", "Satırı kaldır"})
        EXPECT_FALSE(pencere->dugme(dugme)) << dugme;
    EXPECT_FALSE(sayilan("Gemlik Zeytini"));
}

// The raw materials of what was sold, and the sales of others, come only with the network.
TEST_F(Sayim, whoAppliesACountWithoutANetworkIsToldWhatItLacks)
{
    bekle(servisi.kaydet("Raf", depo, {{zeytin, "ZEYTIN", "Gemlik Zeytini", "Kg", "3"}}));
    ASSERT_TRUE(olunca([&] { return tablo() && tablo()->satirSayisi() == 1; }));
    // Opens the question, notes whether a visible text ends with the warning, and leaves with
    // Escape. The draft stays unapplied that way, so the same one can be asked about again after
    // the server has stopped.
    const auto uyarir = [&] {
        tablo()->satirSec(0);
        pencere->bas("İşle");
        EXPECT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
        const auto yazilar = pencere->findChildren<QLabel *>();
        const bool uyardi = std::ranges::any_of(
            yazilar, [](auto *y) { return y->isVisible() && y->text().endsWith("Bağlantı gelince işleyin."); });
        tusla(Qt::Key_Escape);
        EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
        return uyardi;
    };
    EXPECT_FALSE(uyarir());
    servis.dur();
    EXPECT_TRUE(uyarir());
}

// The unit decides what the dot in "1.250" means. For KOLİ it separates thousands and gives
// 1.250,000; for Kg it is a decimal point and gives 1,250. The field shows its reading once the
// focus leaves it.
TEST_F(Sayim, aThousandPiecesAreNotOne)
{
    bekle(stokServisiSaglayici(kap).kartKaydet({.alanlar = {{"ad", "Salça"}, {"kod", "SALCA"}, {"birim", "KOLİ"}}}));
    tusla(Qt::Key_F2);
    for (const auto &[kod, ad, sayi] :
         {std::tuple("SALCA", "Salça", "1.250,000"), {"PEYNIR", "Ezine Peyniri", "1,250"}}) {
        okut(kod);
        ASSERT_TRUE(sayildi(ad, "1,000"));
        sayilan(ad)->setFocus();
        sayilan(ad)->selectAll();
        yazdir("1.250");
        alan("Barkod okut / kod")->setFocus(); // Enter would make it a scan
        EXPECT_EQ(sayilan(ad)->text(), sayi);
    }
}

// The 12,5 is typed without Enter, and then the same card is picked through the search. The choice
// must add 1 to the typed weight, 12,5 + 1 = 13,5, and tell the user which line it went to.
TEST_F(Sayim, theWeightOnASecondShelfDoesntReplaceTheFirstUnseen)
{
    tusla(Qt::Key_F2);
    okut("PEYNIR");
    ASSERT_TRUE(sayildi("Ezine Peyniri", "1,000"));
    sayilan("Ezine Peyniri")->setFocus();
    sayilan("Ezine Peyniri")->selectAll();
    yazdir("12,5");
    pencere->bas("Stok Ekle");
    ASSERT_TRUE(olunca([&] { return pencere->yaziyor("Stok Bul"); }));
    yazdir("ezine");
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("\"Ezine Peyniri\" zaten 1. satırda; miktarı 13,5 oldu."); }));
}

TEST_F(Sayim, nobodyLosesACountByOneClick)
{
    tusla(Qt::Key_F2);
    okut("8690000000017");
    kaydet("Sayım taslağı kaydedildi.");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Sil")->isEnabled(); }));
    // The first press only asks. Enter then lands on the button that cancels, so a hasty key
    // leaves the draft as it was; deleting takes a second, deliberate press.
    pencere->bas("Sil");
    tusla(Qt::Key_Return); // "Vazgeç" has the keyboard
    EXPECT_FALSE(taslaklar()[0].bayrak("silindi"));
    pencere->bas("Sil");
    pencere->bas("Sil"); // yes
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Taslak silindi."); }));
}

// A scan arrives as key presses in whatever field has the focus. It must be counted, and the field
// must keep exactly what it held before.
TEST_F(Sayim, aScanCountsWhereverTheCursorStands)
{
    tusla(Qt::Key_F2);
    alan("Depo")->setFocus();
    okut("8690000000017");
    ASSERT_TRUE(sayildi("Gemlik Zeytini", "1,000"));
    doldur("Sayım Adı", "Raf 7");
    okut("8690000000017");
    ASSERT_TRUE(sayildi("Gemlik Zeytini", "2,000"));
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Sayım Adı"))->text(), "Raf 7");

    // Waits until the click has selected the old amount, so that typing replaces it and a scan
    // runs into a selected text, which is the case under test.
    const auto tikla = [&] {
        QLineEdit *kutu = sayilan("Gemlik Zeytini");
        QTest::mouseClick(kutu, Qt::LeftButton, {}, {3, 3});
        EXPECT_TRUE(olunca([&] { return kutu->hasSelectedText(); }));
    };
    tikla();
    okut("8690000000024");
    EXPECT_TRUE(sayildi("Ezine Peyniri", "1,000"));
    EXPECT_TRUE(sayildi("Gemlik Zeytini", "2,000"));

    // The field receives 12 and the barcode in one run of digits. They must be split again: the
    // olives become 12 and the cheese goes from 1 to 2.
    tikla();
    yazdir("12"); // and no Enter
    okut("8690000000024");
    EXPECT_TRUE(sayildi("Ezine Peyniri", "2,000"));
    EXPECT_TRUE(sayildi("Gemlik Zeytini", "12,000"));

    // A code with letters that ends in digits, on a card without a barcode. None of its characters
    // may stay in the amount, which must remain 5.
    kart("Sızma Yağ", "ZX00012", {});
    tikla();
    yazdir("5");
    okut("ZX00012");
    EXPECT_TRUE(sayildi("Sızma Yağ", "1,000"));
    EXPECT_TRUE(sayildi("Gemlik Zeytini", "5,000"));

    // An unknown code must leave the amount alone as well, and be listed as not counted.
    tikla();
    okut("8690000000031"); // on no card
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Sayılmayan: 8690000000031"); }));
    EXPECT_TRUE(sayildi("Gemlik Zeytini", "5,000"));
}

// The draft starts with 3 olives. This screen scans one more and has 4, while somebody else saves
// 5 and adds 2 cheese. The first save is refused because both sides changed the olives; it keeps
// the 4 here and takes over the cheese line. Two more scans make 6, and the second save writes 6
// and 2.
TEST_F(Sayim, twoPeopleFillOneDraft)
{
    const SayimSatiri zeytinler{zeytin, "ZEYTIN", "Gemlik Zeytini", "Kg", "3"};
    const QString id = bekle(servisi.kaydet("Raf", depo, {zeytinler}));
    ASSERT_TRUE(olunca([&] { return tablo() && tablo()->satirSayisi() == 1; }));
    tablo()->satirSec(0);
    pencere->bas("Aç");
    okut("ZEYTIN");
    EXPECT_TRUE(sayildi("Gemlik Zeytini", "4,000"));

    SayimSatiri baskasinin = zeytinler;
    baskasinin.sayilan = "5";
    const SayimSatiri peynirler{peynir, "PEYNIR", "Ezine Peyniri", "Kg", "2"};
    // The last argument is the draft as it was read before the change. Passing the current row
    // makes this an update of the same draft.
    bekle(servisi.kaydet("Raf", depo, {baskasinin, peynirler}, taslaklar().first()));
    sayilan("Gemlik Zeytini")->setFocus();
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor("Bu arada başka bir yerde de sayıldı: Gemlik Zeytini (5). Miktarları denetleyip "
                                "yeniden kaydedin.");
    }));
    EXPECT_TRUE(sayildi("Ezine Peyniri", "2,000"));
    EXPECT_TRUE(sayildi("Gemlik Zeytini", "4,000"));
    EXPECT_TRUE(QApplication::focusWidget()->isVisible()); // in the old line the next scans would be lost
    okut("ZEYTIN");
    okut("ZEYTIN");
    kaydet("Sayım taslağı kaydedildi.");
    const QList<SayimSatiri> kayitli = sayimSatirlari(taslaklar().first().metin("satirlar"));
    ASSERT_EQ(kayitli.size(), 2);
    EXPECT_EQ(kayitli[0].sayilan + ' ' + kayitli[1].sayilan, "6 2");
}

// Here the two sides change different lines: this device raises the olives from 3 to 4, the other
// leaves them at 3 and adds 2 cheese. Nothing contradicts, so the server must end up with 4 and 2
// and no failed record.
TEST_F(Sayim, aSecondDeviceFillsTheSameDraft)
{
    const SayimSatiri zeytinler{zeytin, "ZEYTIN", "Gemlik Zeytini", "Kg", "3"};
    const SayimSatiri peynirler{peynir, "PEYNIR", "Ezine Peyniri", "Kg", "2"};
    const QString id = bekle(servisi.kaydet("Raf", depo, {zeytinler}));
    // The draft must be on the server before the second device logs in, since that device reads it
    // from its own database further down.
    ASSERT_TRUE(cihaz.esitle());
    Cihaz digeri(servis.adres());
    digeri.girisYap();
    ASSERT_TRUE(olunca([&] { return tablo() && tablo()->satirSayisi() == 1; }));
    tablo()->satirSec(0);
    pencere->bas("Aç");
    okut("ZEYTIN");
    EXPECT_TRUE(sayildi("Gemlik Zeytini", "4,000"));

    const auto acilan = bekle(digeri.vt().satirOku("sayim_taslaklari", id));
    bekle(sayimServisiSaglayici(digeri.kap()).kaydet("Raf", depo, {zeytinler, peynirler}, *acilan));
    ASSERT_TRUE(digeri.esitle());
    kaydet("Sayım taslağı kaydedildi.");
    EXPECT_TRUE(cihaz.esitle());
    EXPECT_EQ(cihaz.motor().durum.deger().hatali, 0);
    const QString satirlar =
        servis.oku("SELECT satirlar FROM sayim_taslaklari WHERE id = ?", {id})[0].metin("satirlar");
    QStringList sayilanlar;
    for (const SayimSatiri &s : sayimSatirlari(satirlar))
        sayilanlar << s.sayilan;
    EXPECT_EQ(sayilanlar, (QStringList{"4", "2"}));
}

// Text that cannot be read as a number must stop the save and name the line. Taking it as zero
// would write off the stock when the count is applied.
TEST_F(Sayim, whatIsNoAmountDoesNotCountAsNone)
{
    tusla(Qt::Key_F2);
    okut("ZEYTIN");
    ASSERT_TRUE(sayildi("Gemlik Zeytini", "1,000"));
    sayilan("Gemlik Zeytini")->setFocus();
    yazdir("10,5,5");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("1. satırın sayılan miktarı okunamadı: Gemlik Zeytini"); }));
    EXPECT_TRUE(taslaklar().isEmpty());
}

// He may look at the shelf, and not at the screen, until everything is scanned.
TEST_F(Sayim, noScanIsLostUnseen)
{
    tusla(Qt::Key_F2);
    // 111 comes twice but is listed once, and the olives count 2, once by barcode and once by
    // code.
    for (const char *kod : {"111", "8690000000017", "222", "ZEYTIN", "111"})
        okut(kod);
    EXPECT_TRUE(sayildi("Gemlik Zeytini", "2,000"));
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Sayılmayan: 111, 222"); }));

    // Saving first treats what is left in the scan box as a scan. As 333 is on no card, the save
    // stops and the draft stays open with nothing written. PEYNIR must then replace 333 rather
    // than follow it, or the saved draft would not have two lines.
    yazdir("333"); // without Enter
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("333 barkodlu stok bulunamadı."); }));
    EXPECT_TRUE(pencere->yaziyor("Sayım Taslağı"));
    EXPECT_TRUE(taslaklar().isEmpty());
    yazdir("PEYNIR");
    kaydet("Sayım taslağı kaydedildi.");
    EXPECT_EQ(sayimSatirlari(taslaklar().first().metin("satirlar")).size(), 2);
}

TEST_F(Sayim, whatIsScannedDuringASaveIsCountedInTheSameDraft)
{
    tusla(Qt::Key_F2);
    okut("ZEYTIN");
    ASSERT_TRUE(sayildi("Gemlik Zeytini", "1,000"));
    // The scans follow the key without a wait, so they can arrive while the save is still running.
    // They must raise the amount from 1 to 3, and the second save must update the first draft
    // instead of adding another.
    tusla(Qt::Key_F9);
    okut("ZEYTIN");
    okut("ZEYTIN");
    EXPECT_TRUE(sayildi("Gemlik Zeytini", "3,000"));
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    ASSERT_EQ(taslaklar().size(), 1);
    EXPECT_EQ(sayimSatirlari(taslaklar().first().metin("satirlar")).first().sayilan, "3");
}

TEST_F(Sayim, holdsFiveHundredLines)
{
    QList<SayimSatiri> satirlar;
    for (int i = 1; i < 500; ++i)
        satirlar << SayimSatiri{QString::number(i), "K", QString("Mal %1").arg(i), "Adet", "1"};
    satirlar << SayimSatiri{zeytin, "ZEYTIN", "Gemlik Zeytini", "Kg", "1"};
    bekle(servisi.kaydet("Yıl sonu", depo, satirlar));
    ASSERT_TRUE(olunca([&] { return tablo() && tablo()->satirSayisi() == 1; }));
    tablo()->satirSec(0);
    pencere->bas("Aç");

    okut("PEYNIR");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Sayımda en çok 500 kalem olabilir."); }));
    EXPECT_FALSE(sayilan("Gemlik Zeytini")); // far below
    okut("ZEYTIN");
    EXPECT_TRUE(sayildi("Gemlik Zeytini", "2,000"));
    EXPECT_FALSE(sayilan("Gemlik Zeytini")->visibleRegion().isEmpty());
    pencere->bas("Satırı kaldır"); // of the last line
    // With one line gone there are 499, so the cheese fits now, and as the newest line it is saved
    // last.
    okut("PEYNIR");
    EXPECT_TRUE(sayildi("Ezine Peyniri", "1,000"));
    kaydet("Sayım taslağı kaydedildi.");
    const QList<SayimSatiri> kayitli = sayimSatirlari(taslaklar().first().metin("satirlar"));
    ASSERT_EQ(kayitli.size(), 500);
    EXPECT_EQ(kayitli.last().stokId, peynir);
}
