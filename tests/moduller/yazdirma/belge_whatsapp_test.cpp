/*
 * Shares invoices through WhatsApp and checks the address that would be opened, the message in it
 * and what its link delivers. The fixture puts a function of its own in the place of disDunya.ac,
 * which keeps the address in acilan instead of opening it. A test opens an invoice with faturaAc,
 * presses the button through mesaj and fetches the link with baglantidaki.
 */
#include "moduller/isyeri.h"

#include "moduller/fatura/fatura_servisi.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/whatsapp.h"

namespace {

class BelgePaylasimi : public Isyeri {
protected:
    BelgePaylasimi()
    {
        disDunya.ac = [this](const QUrl &adres) {
            acilan = adres;
            return true;
        };
    }
    // The replaced function holds a pointer to this fixture, so it must not outlive it. onceki is
    // a member and was copied before the constructor's body changed disDunya.
    ~BelgePaylasimi() override { disDunya = onceki; }

    void faturaAc(const Satir &cari)
    {
        FaturaTaslagi t;
        t.cari = cari;
        t.satirlar = {FaturaSatiri("manuel", "Şerbet")};
        t.satirlar[0].fiyat = 100;
        // The invoice is loaded again after saving because t needs its id and the number it was
        // given.
        t = bekle(faturaServisiSaglayici(cihaz.kap()).yukle(bekle(faturaServisiSaglayici(cihaz.kap()).kaydet(t))));
        belgeAdi = "Satış Faturası " + t.belgeNo;
        rotaAc(kabukta(), "/fatura/belge?tur=satis_faturasi&id=" + t.id);
        ASSERT_TRUE(olunca([&] { return pencere->dugme("WhatsApp") && pencere->dugme("WhatsApp")->isEnabled(); }));
    }
    QString mesaj() // of what is opened next
    {
        // Cleared first, so that the wait can't be satisfied by the address of an earlier press.
        acilan.clear();
        pencere->bas("WhatsApp");
        EXPECT_TRUE(olunca([&] { return !acilan.isEmpty(); }));
        return QUrlQuery(acilan).queryItemValue("text", QUrl::FullyDecoded);
    }
    QByteArray baglantidaki(const QString &mesaj) // as the customer gets it
    {
        // The link is the third line from the end of the message.
        const QString adres = mesaj.section('\n', -3, -3);
        EXPECT_TRUE(adres.startsWith(servis.adres() + '/')) << mesaj.toStdString();
        return bekle(cihaz.api().getHam(adres.mid(servis.adres().size())));
    }

    const Satir musteri = bekle(cihaz.vt().oku("SELECT * FROM cariler WHERE unvan = 'Yakamoz Lokantası'"))[0];
    const DisDunya onceki = disDunya;
    QString belgeAdi;
    QUrl acilan;
};

} // namespace

TEST(WaTelefon, takesMobileNumbersHoweverTheyAreWritten)
{
    for (const char *no : {"0532 123 45 67", "+90 (532) 123-45-67", "905321234567", "5321234567", "0090 532 1234567"})
        EXPECT_EQ(waTelefon(no), "905321234567") << no;
    // Refused are an empty text, a landline, a number with one digit too many, a foreign one and
    // one with a digit too few.
    for (const char *no : {"", "0212 123 45 67", "53212345678", "+49 151 23456789", "532123456"})
        EXPECT_TRUE(waTelefon(no).isNull()) << no;
    // The mobile field holds nothing usable, so tel1 is taken, ahead of tel2, which would do as
    // well.
    EXPECT_EQ(cariWaTelefon({{"cep", "0212 1"}, {"tel1", "0532 123 45 67"}, {"tel2", "0533 123 45 67"}}),
              "905321234567");
}

TEST_F(BelgePaylasimi, theCustomerGetsTheDocumentAsItIsNow)
{
    servis.dur(); // the service hears of the invoice later
    faturaAc(musteri);
    pencere->bas("WhatsApp");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("WhatsApp ile göndermek için internet bağlantısı gerekli."); }));
    EXPECT_TRUE(acilan.isEmpty());

    servis.basla();
    // The service is back but still refuses the invoice, so the link has to work before the
    // document has been synchronised.
    servis.kusurVer("senkron/gonder", Kusur::sunucuHatasi, 50);
    const QString ilk = mesaj();
    EXPECT_TRUE(acilan.toString().startsWith("https://wa.me/" + waTelefon(musteri.metin("cep")) + '?'));
    EXPECT_TRUE(ilk.startsWith("Sayın Yakamoz Lokantası,\n" + belgeAdi +
                               " belgenize aşağıdaki bağlantıdan ulaşabilirsiniz:\nhttp"))
        << ilk.toStdString();
    EXPECT_TRUE(baglantidaki(ilk).startsWith("%PDF"));

    servis.kusurlariSil();
    ASSERT_TRUE(cihaz.esitle());
    const int yuklenen = servis.istekSayisi("belge-paylas/pdf");
    const QString ikinci = mesaj(); // with the number that it has by now
    EXPECT_NE(ikinci.section('\n', 1, 1), ilk.section('\n', 1, 1));
    EXPECT_TRUE(
        QString::fromUtf8(baglantidaki(ikinci)).contains(ikinci.section('\n', 1, 1).section(" belgenize", 0, 0)));
    // The second message carries the new number, yet no further PDF was uploaded for it.
    EXPECT_EQ(servis.istekSayisi("belge-paylas/pdf"), yuklenen);
}

TEST_F(BelgePaylasimi, withoutAMobileNumberWhatsappAsksForThePerson)
{
    servis.guncelle("cariler", musteri.metin("id"), {{"cep", ""}, {"tel1", "0212 123 45 67"}, {"tel2", ""}});
    ASSERT_TRUE(cihaz.esitle());
    faturaAc(bekle(cihaz.vt().satirOku("cariler", musteri.metin("id"))).value());
    (void)mesaj();
    EXPECT_TRUE(acilan.toString().startsWith("https://wa.me/?text="));
    EXPECT_TRUE(
        olunca([&] { return pencere->yaziyor("Carinin cep telefonu kayıtlı değil, WhatsApp'ta kişiyi seçin."); }));
}
