// The first month of a company, by hand from its opening balances to its reports.
#include "moduller/isyeri.h"

#include "moduller/fatura/ekran/durum_secimi.h"
#include "ortak/bilesenler/kartlar.h"

namespace {
// The steps share one window and one company, so their order counts: the purchase makes the
// product card that the sale then looks for, and the opening balances are what the later payments
// are taken from.
class IlkAy : public Isyeri {
protected:
    // A failed wait ends only this helper; the step that called it goes on.
    void bekleYazi(const QString &metin)
    {
        ASSERT_TRUE(olunca([&] { return pencere->yaziyor(metin); })) << metin.toStdString();
    }
    void ekranAc(const QString &rota, const QString &ilkYazi)
    {
        rotaAc(kabukta(), rota, rota);
        bekleYazi(ilkYazi);
    }
    // The last visible match wins, and an empty name fits any widget of the type. It does not wait
    // and gives null when nothing fits, so the screen must be there before it is called.
    template <class W> W *gorunen(const QString &ad = {}) const
    {
        W *bulunan = nullptr;
        for (auto *w : pencere->findChildren<W *>())
            if (w->isVisible() && (ad.isEmpty() || w->accessibleName() == ad))
                bulunan = w;
        return bulunan;
    }
    void acilislar()
    {
        ekranAc("/ayarlar/aktarim", "Carileri Excel ile aktarın");
        gorunen<DilimliSecim>()->setFocus();
        tusla(Qt::Key_Right);
        tusla(Qt::Key_Right);
        bekleYazi("Banka hesapları");
        // The dot groups thousands: this is ten thousand.
        doldur("Merkez Kasa: Açılış bakiyesi (TL)", "10.000");
        doldur("Mavi Yelken Bankası Ticari Hesap: Açılış bakiyesi (TL)", "50.000,00");
        pencere->bas("Kaydet");
        bekleYazi("Açılış bakiyeleri kaydedildi.");
    }

    // The wait makes sure that the line exists; selecting all lets the typed number replace the
    // old one instead of joining it.
    void miktar(const char *adet)
    {
        bekleYazi("Satırlar (1)");
        auto *kutu = gorunen<QLineEdit>("Miktar");
        kutu->setFocus();
        kutu->selectAll();
        yazdir(adet);
    }
    // The status is changed first, because sec looks its field up at once and waits only for the
    // option in it.
    void odenmis(const char *turEtiketi, const char *tur, const char *yerEtiketi, const char *yer)
    {
        gorunen<DurumSecimi>()->setFocus();
        tusla(Qt::Key_Right);
        sec(turEtiketi, tur);
        sec(yerEtiketi, yer);
        tusla(Qt::Key_F9);
    }
    // 100 pieces at 60 are 6,000 net, 7,200 with 20% VAT, and leave the bank account by transfer.
    void alis()
    {
        ekranAc("/fatura/alis/yeni", "Belge Bilgileri");
        sectir("Cari (Tedarikçi)", "Yakamoz Lokantası");
        tusla(Qt::Key_F3);
        ASSERT_TRUE(olunca([&] { return pencere->dugme("Yeni Ürün Ekle"); }));
        pencere->bas("Yeni Ürün Ekle");
        bekleYazi("Yeni Stok Kartı");
        doldur("Ürün Adı", "Çelik Şişe");
        sec("KDV Oranı", "%20");
        doldur("Satış Fiyatı 1 (TL)", "120");
        // Only the sale price is switched to include VAT: 120 stays 120 for the customer, while 60
        // becomes 72 on the purchase.
        pencere->bas("Satış Fiyatı 1 (TL), KDV dahil");
        doldur("Alış Fiyatı 1 (TL)", "60");
        // Returns once the card's form has closed, so the quantity that follows is typed into the
        // invoice.
        kaydet("Stok kaydedildi.");
        miktar("100");
        odenmis("Ödeme Türü", "Havale", "Banka Hesabı", "Mavi Yelken Bankası · Ticari");
        bekleYazi("Ödendi ✓");
        tusla(Qt::Key_Escape);
    }
    // 40 pieces at 120 bring 4,800 in cash, of which 800 is VAT.
    void satis()
    {
        ekranAc("/fatura/satis/yeni", "Belge Bilgileri");
        sectir("Cari (Müşteri)", "Martı Otel");
        tusla(Qt::Key_F3);
        ASSERT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
        yazdir("çelik");
        tusla(Qt::Key_Return);
        miktar("40");
        odenmis("Tahsilat Türü", "Nakit", "Kasa", "Merkez");
        bekleYazi("Tahsil edildi ✓");
        tusla(Qt::Key_Escape);
    }
    // Without an expense type the form can only point to where one is added, so that is seen first
    // and the type made after it. 1,200 with VAT is 1,000 and 200.
    void yakit()
    {
        formAc("/masraf/yeni");
        bekleYazi("Tür tanımlı değil. Masraflar › Masraf Türleri'nden ekleyebilirsiniz.");
        tusla(Qt::Key_Escape);
        rotaAc(kabukta(), "/masraf/tur", "Masraf Türleri");
        bekleYazi("Masraf türü yok");
        tusla(Qt::Key_F2);
        doldur("Ad", "Yakıt");
        sec("Varsayılan ödeme yeri", "Kredi Kartı");
        kaydet("Masraf türü kaydedildi.");
        formAc("/masraf/yeni");
        sec("Masraf türü", "Yakıt");
        doldur("Tutar (KDV dahil)", "1.200");
        sec("Kredi kartı", "Şirket");
        kaydet("Masraf fişi kaydedildi.");
    }
    // The accrual makes the company owe 40,000; 5,000 in cash and 35,000 from the bank bring that
    // back to zero.
    void maas()
    {
        rotaAc(kabukta(), "/personel", "Personeller");
        bekleYazi("Personel yok");
        tusla(Qt::Key_F2);
        doldur("Ad Soyad", "Hakan Uysal");
        doldur("Net maaş (TL)", "40.000");
        kaydet("Personel kaydedildi.");
        formAc("/personel/tahakkuk");
        tusla(Qt::Key_F9);
        listede({"Bakiye (borcumuz)"}, {"40.000,00"});
        const char *odemeler[][5] = {{"Avans", "5.000", "Kasa", "Kasa", "Merkez"},
                                     {"Maaş ödemesi", "35.000", "Banka", "Banka hesabı", "Mavi Yelken"}};
        for (const auto &[islem, tutar, yer, etiket, hesap] : odemeler) {
            pencere->bas("Hareket");
            sec("İşlem", islem);
            doldur("Tutar (TL)", tutar);
            sec("Ödeme yeri", yer);
            sec(etiket, hesap);
            kaydet(QString(islem) + " kaydedildi.");
        }
        listede({"Bakiye (borcumuz)"}, {"0,00"});
    }

    // Strikes each expected figure off once per visible card and reports what is left. Cards that
    // nobody expects are ignored.
    void kartlarda(const QString &rota, const QStringList &beklenen) // its figures, as they are read out
    {
        rotaAc(kabukta(), rota, rota);
        const auto eksikler = [&] {
            QStringList kalan = beklenen;
            for (auto *k : pencere->findChildren<OzetKarti *>())
                if (k->isVisible())
                    kalan.removeOne(k->accessibleName());
            return kalan;
        };
        // The result is dropped on purpose: the comparison below fails with the missing figures by
        // name.
        olunca([&] { return eksikler().isEmpty(); });
        EXPECT_EQ(eksikler(), QStringList()) << rota.toStdString();
    }
    void listesinde(const QString &rota, const QStringList &sutunlar, const QStringList &beklenen)
    {
        ac(rota);
        listede(sutunlar, beklenen);
    }
};
} // namespace

TEST_F(IlkAy, addsUpInEveryListAndReport)
{
    acilislar();
    alis();
    satis();
    yakit();
    maas();

    // 10,000 + 4,800 from the sale − 5,000 advance.
    listesinde("/kasa", {"Kasa Adı", "Bakiye"}, {"Euro Kasası|0,00", "Mağaza Kasası|0,00", "Merkez Kasa|9.800,00"});
    // 50,000 − 7,200 for the purchase − 35,000 salary.
    listesinde("/banka", {"Hesap", "Bakiye (TL karşılığı)"}, {"Euro Hesabı|0,00", "Ticari Hesap|7.800,00"});
    listesinde("/banka/kredi-karti", {"Kart", "Kart Borcu"}, {"Şirket Kartı|1.200,00"});
    // 100 − 40 pieces, valued at the net purchase price of 60.
    listesinde("/stok/rapor", {"Ürün Adı", "Kalan", "Envanter Tutarı"}, {"Çelik Şişe|60 Adet|3.600,00"});
    listesinde("/masraf/rapor", {"Tür", "Matrah", "KDV", "Tutar"}, {"Yakıt|1.000,00|200,00|1.200,00"});
    // Profit is 4,000 net sales less 40 × 60 cost; the fuel is not taken off. Tediye holds the
    // purchase alone, without salary or card expense.
    kartlarda("/", {"Satış: 4.800,00", "Alış: 7.200,00", "Masraf: 1.200,00", "Tahsilat: 4.800,00", "Tediye: 7.200,00",
                    "Kâr Tutarı: 1.600,00", "Envanter Tutarı: 3.600,00", "Alacaklarımız: 0,00", "Borçlarımız: 0,00",
                    "Kasa Toplamı: 9.800,00", "Banka Toplamı: 7.800,00"});
    // Deductible is 1,200 from the purchase and 200 from the fuel; 1,400 − 800 is carried over.
    kartlarda("/rapor/kdv", {"Hesaplanan KDV: 800,00", "İndirilecek KDV: 1.400,00", "Devreden KDV: 600,00"});
    // Cash flow is 4,800 − 7,200 − 40,000. The fuel is missing from it, as it is still a debt on
    // the card.
    kartlarda("/rapor/finans", {"Satış: 4.000,00", "Alış + Masraf: 7.000,00", "Net Nakit Akışı: −42.400,00"});
    EXPECT_TRUE(cihaz.esitle());
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}
