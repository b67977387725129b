/*
 * Opens the meat reports in the window and reads their tables as a user would, changing tabs and
 * period. The fixture makes a carcass and a leg card, and parcala cuts one into the other. One cut
 * lies in last month and one in this month, so each period shows its own figures.
 */
#include "moduller/isyeri.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "moduller/stok/stok_hareket_servisi.h"
#include "moduller/stok/stok_servisi.h"
#include "ortak/bilesenler/dugme.h"

namespace {
class KesimRaporlariEkraniTest : public Isyeri {
protected:
    QString kart(const char *ad)
    {
        return bekle(stokServisiSaglayici(cihaz.kap()).kartKaydet({.alanlar = {{"ad", ad}, {"birim", "Kg"}}}));
    }
    void parcala(const Ondalik &kg, QDate gun)
    {
        auto &kesimhane = kesimhaneServisiSaglayici(cihaz.kap());
        IslemTaslagi t("parcalama");
        t.depoId = depo;
        t.tarih = gun.startOfDay().addSecs(60);
        t.girdiStokId = karkas;
        t.girdiKg = kg;
        t.ciktilar = {{.stokId = but, .kg = kg - 1}};
        // The cost is asked for once card, warehouse, time and weight are set, and before this cut
        // itself is saved.
        t.girdiMaliyet = bekle(kesimhane.girdiMaliyeti(t));
        bekle(kesimhane.islemKaydet(t));
    }

    const QDate bugun = QDate::currentDate();
    const QString depo = bekle(cihaz.vt().oku("SELECT id FROM depolar WHERE silindi = 0 LIMIT 1"))[0][0].toString();
    const QString karkas = kart("Kuzu Karkas");
    const QString but = kart("Kuzu But");
};
} // namespace

TEST_F(KesimRaporlariEkraniTest, AllReportsOfAPeriodStandAtOnce)
{
    bekle(stokHareketServisiSaglayici(cihaz.kap())
              .kaydet(
                  {.stokId = karkas, .depoId = depo, .tarih = bugun.addMonths(-2), .miktar = 100, .birimFiyat = 300}));
    parcala(40, bugun.addMonths(-1));
    parcala(21, bugun);
    rotaAc(kabukta(), "/kesimhane/raporlar");
    // Waits for the row to appear, for use after steps that read the reports anew.
    const auto satir = [&](const QStringList &sutunlar, const QString &aranan) {
        EXPECT_TRUE(olunca([&] { return tablo() && satirlar(sutunlar).contains(aranan); }))
            << aranan.toStdString() << " is not in " << (tablo() ? satirlar(sutunlar).join('\n').toStdString() : "");
    };
    // 100 kg less 40 and 21 leave 39 at 300.00. The cuts gave 39 and 20 kg of leg for 12,000 and
    // 6,300.
    satir({"Stok", "Kalan kg", "kg maliyeti"}, "Kuzu Karkas|39,000|300,00");
    satir({"Stok", "Kalan kg", "Değer (FIFO)"}, "Kuzu But|59,000|18.300,00");

    pencere->bas("Parçalama Verimi"); // is there without another reading
    EXPECT_TRUE(satirlar({"Parça", "kg", "Maliyet"}).contains("Kuzu But|20,000|6.300,00"));
    EXPECT_TRUE(satirlar({"Parça", "Beklenen", "Sapma"}).contains("Kuzu But|—|—"));
    for (auto *donemler : pencere->findChildren<DilimliSecim *>())
        if (donemler->isVisible())
            donemler->setFocus();
    // The arrow key moves the visible period switch on to last month, which has only the first
    // cut.
    tusla(Qt::Key_Right);
    satir({"Parça", "kg", "Maliyet"}, "Kuzu But|39,000|12.000,00");
    pencere->bas("Eldeki Et Stoku");
    // Stock is shown as it stood at the end of that month, before the 21 kg were cut.
    satir({"Stok", "Kalan kg"}, "Kuzu Karkas|60,000");

    pencere->bas("Fire Raporu");
    EXPECT_EQ(tablo()->satirSayisi(), 6);
    pencere->bas("Parça Satışları");
    EXPECT_TRUE(pencere->yaziyor("Bu dönemde parça satışı yok"));
}
