// Impatient people, other devices and what fails meanwhile: nothing is posted twice, half or unseen.
#include "moduller/isyeri.h"

#include "moduller/cari/cariler.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/stok/stoklar.h"

namespace {

class FaturaBaskiAltinda : public Isyeri {
protected:
    FaturaBaskiAltinda()
    {
        // The account is picked in the form right after it opens, so the accounts must be loaded
        // first.
        EXPECT_TRUE(olunca([&] { return carilerSaglayici(cihaz.kap()).yuklendi(); }));
    }

    void TearDown() override { bekle(cihaz.vt().bosalt()); } // the program ends so too

    // Leaves an invoice with one scanned line open and unsaved; the tests start from there.
    void yeniFatura()
    {
        rotaAc(kabukta(), "/fatura/satis/yeni");
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Belge Bilgileri"); }));
        sectir("Cari (Müşteri)", "Yakamoz Lokantası");
        okut(stoklar[0].metin("kod"));
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satırlar (1)"); }));
    }
    // The button to the account statement shows up once the invoice is saved, so it serves as the
    // sign of that.
    bool kayitli()
    {
        return olunca([&] { return pencere->dugme("Cari Ekstre"); });
    }
    // Comparing with baslangic leaves out the invoices that were there before the test, on any
    // device.
    Satirlar sonFaturalar(Cihaz &c)
    {
        return bekle(c.vt().oku("SELECT * FROM belgeler WHERE silindi = 0 AND tur = 'satis_faturasi' AND id > ?"
                                " ORDER BY id",
                                {baslangic}));
    }
    QLineEdit *miktar() const
    {
        for (auto *kutu : pencere->findChildren<QLineEdit *>())
            if (kutu->isVisible() && kutu->accessibleName() == "Miktar")
                return kutu;
        // A missing field ends the test with a message instead of a null pointer in the caller.
        throw std::runtime_error("no line is shown");
    }

    const QString baslangic = YerelYazici::yeniId(); // ids sort by their time
    const Satirlar stoklar =
        bekle(cihaz.vt().oku("SELECT * FROM stoklar WHERE silindi = 0 AND aktif = 1 ORDER BY ad COLLATE TURKCE"));
};

} // namespace

TEST_F(FaturaBaskiAltinda, whoKeepsPressingF9SavesOnce)
{
    yeniFatura();
    EXPECT_TRUE(olunca([&] {
        // The key is pressed anew at each look, also while the first save is still running.
        tusla(Qt::Key_F9);
        return pencere->dugme("Cari Ekstre");
    }));
    // Writes still waiting are finished first; a second invoice among them would otherwise be
    // missed by the count.
    bekle(cihaz.vt().bosalt());
    EXPECT_EQ(sonFaturalar(cihaz).size(), 1);
}

// The last goods are scanned, and F9 follows at once.
TEST_F(FaturaBaskiAltinda, aScanThatIsBeingLookedUpBelongsToTheSave)
{
    yeniFatura();
    okut(stoklar[1].metin("kod"));
    // Nothing waits for the scan in between: the save has to take in the line that is still being
    // looked up.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(kayitli());
    EXPECT_TRUE(pencere->yaziyor("Satırlar (2)"));

    okut("8690000099999");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("\"8690000099999\" barkodlu/kodlu stok bulunamadı."); }));
}

// He is asked, since it isn't saved yet, and told that it is in the end.
TEST_F(FaturaBaskiAltinda, theEditorStaysOpenWhileItSaves)
{
    yeniFatura();
    // The save needs a block of numbers from the server. Holding that request keeps the save under
    // way for as long as the test wants.
    servis.kusurVer("senkron/numara-blogu", Kusur::bekletir);
    tusla(Qt::Key_F9);
    // Escape is pressed once the server really holds the request, hence in the middle of the save.
    ASSERT_TRUE(olunca([&] { return servis.bekletilen() > 0; }));
    tusla(Qt::Key_Escape);
    EXPECT_TRUE(pencere->yaziyor("Kayıt sürüyor; bitince yeniden deneyin."));
    servis.birak();
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Satış Faturası kaydedildi."); }));
    EXPECT_EQ(sonFaturalar(cihaz).size(), 1);
}

TEST_F(FaturaBaskiAltinda, whatAnotherDeviceDidFirstIsToldAndTheInputStays)
{
    yeniFatura();
    tusla(Qt::Key_F9);
    EXPECT_TRUE(kayitli());
    EXPECT_TRUE(cihaz.esitle());
    Cihaz baska(servis.adres());
    baska.girisYap();
    FaturaServisi &oradaki = faturaServisiSaglayici(baska.kap());
    const QString id = sonFaturalar(baska)[0].metin("id");

    // The order matters: the other device acts and sends, then this one fetches. bekle() returns
    // before the function passed in is gone, so its coroutine may use the captures.
    const auto orada = [&](const std::function<Gorev<>()> &is) {
        bekle(is());
        EXPECT_TRUE(baska.esitle());
        EXPECT_TRUE(cihaz.esitle());
    };
    // The 7 is typed before the other device saves its 3, so the open form holds input based on
    // the older state.
    miktar()->setFocus();
    miktar()->selectAll();
    yazdir("7");
    orada([&]() -> Gorev<> {
        FaturaTaslagi t = co_await oradaki.yukle(id);
        t.satirlar[0].miktar = 3;
        co_await oradaki.kaydet(t);
    });
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] {
        return pencere->yaziyor(
            "Bu belge siz düzenlerken değiştirildi. Belgeyi yeniden açıp düzeltmenizi tekrarlayın.");
    }));
    EXPECT_EQ(miktar()->text(), "7");

    orada([&] { return oradaki.sil(id); });
    tusla(Qt::Key_F9);
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Belge bulunamadı; bu arada silinmiş olabilir."); }));
    EXPECT_EQ(sonFaturalar(cihaz), Satirlar());
    // The refused saves left nothing behind: both devices agree with the server.
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
    EXPECT_EQ(farklar(baska.vt(), servis), QStringList());
}
