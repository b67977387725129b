/*
 * Checks the inventory report: quantities in and out, average cost and value, for all warehouses
 * or for one. The tests write stock movements on the service, sync them, and compare the rows the
 * table would export, with the sum as the last one. Every comparison waits for the rows to settle,
 * because the screen reloads by itself after a filter or a change in the data.
 */
#include "moduller/isyeri.h"

#include "ortak/disa_aktar/rapor_verisi.h"

namespace {

class Envanter : public Isyeri {
protected:
    Envanter()
    {
        // The default warehouse comes first and the next one by name second, so the data must hold
        // at least two.
        const Satirlar depolar = servis.oku("SELECT id FROM depolar WHERE silindi = 0 ORDER BY varsayilan DESC, ad");
        merkez = depolar[0].metin("id");
        reyon = depolar[1].metin("id");
    }

    QString kart(const QString &ad)
    {
        return servis.ekle("stoklar", {{"kod", "SAY-" + ad}, {"ad", ad}, {"birim", "Kg"}, {"aktif", 1}});
    }
    // The amount is for the whole movement and not for one unit. Only what comes in counts towards
    // the cost, so going out leaves the average as it is.
    void hareket(const QString &stok, const QString &depo, int yon, const char *miktar, const char *tutar = "0.00")
    {
        servis.ekle("stok_hareketleri", {{"stok_id", stok},
                                         {"depo_id", depo},
                                         {"tarih", "2024-05-30T10:00:00.000"},
                                         {"yon", yon},
                                         {"islem_turu", "manuel"},
                                         {"miktar", miktar},
                                         {"tutar", tutar},
                                         {"maliyete_ekle", yon == 1}});
    }

    // What the list shows, each row and then the sum, as the export writes them.
    QStringList envanter()
    {
        RaporVerisi veri = bekle(tablo()->aktarimVerisi(false));
        QStringList sonuc;
        // The sum is appended to this local copy of the rows. Its empty cells vanish when the
        // spaces are simplified, which is why it is expected as a bare "−2,66".
        for (const auto &satir : veri.satirlar << *veri.toplam) {
            QStringList hucreler;
            for (const RaporHucresi &h : satir)
                hucreler << hucreMetni(h);
            sonuc << hucreler.join(' ').simplified();
        }
        return sonuc;
    }
    SecimTemeli *depoSuzgeci() const
    {
        for (auto *suzgec : pencere->findChildren<SecimTemeli *>())
            if (suzgec->isVisible() && suzgec->itemText(0) == "Tüm depolar")
                return suzgec;
        return nullptr;
    }
    void gosterir(const QStringList &beklenen)
    {
        // The result of the wait is dropped on purpose: the comparison after it prints both lists
        // when they differ.
        olunca([&] { return envanter() == beklenen; });
        EXPECT_EQ(envanter(), beklenen);
    }

    QString merkez;
    QString reyon;
};

} // namespace

TEST_F(Envanter, everyRowAddsUpToTheValueOfTheShelves)
{
    for (const char *ad : {"Ceviz", "Fındık"}) { // 3.333333 each, so that two of them are worth 6.666666
        const QString id = kart(ad);
        hareket(id, merkez, 1, "3.0000", "10.00");
        hareket(id, merkez, -1, "1.0000");
    }
    const QString kuru = kart("İncir"); // more went out than came in
    hareket(kuru, merkez, 1, "1.0000", "10.00");
    hareket(kuru, reyon, 1, "0.5000", "2.00");
    hareket(kuru, reyon, -1, "3.5000");
    const QString satilan = kart("Üzüm"); // all of it was sold
    hareket(satilan, merkez, 1, "5.0000", "50.00");
    hareket(satilan, merkez, -1, "5.0000");
    EXPECT_TRUE(cihaz.esitle());

    ac("/stok/rapor");
    ara("say-");
    // The sum is taken from the rounded rows: 6.67 + 6.67 - 16.00 = -2.66, while the unrounded
    // values would give -2.67. İncir costs 12.00 / 1.5 = 8.00, and -2 of it are worth -16.00. Üzüm
    // is at zero and stays hidden.
    const QStringList hepsi{"SAY-Ceviz Ceviz 3,00 1,00 2 Kg 3,3333 6,67",
                            "SAY-Fındık Fındık 3,00 1,00 2 Kg 3,3333 6,67",
                            "SAY-İncir İncir 1,50 3,50 −2 Kg 8,00 −16,00", "−2,66"};
    gosterir(hepsi);

    olunca([&] { return depoSuzgeci()->count() > 2; }); // the warehouses come on their own
    depoSuzgeci()->setFocus();
    tusla(Qt::Key_End);
    // Only this warehouse's own movements count, for the cost too: 2.00 / 0.5 = 4.00, times -3.
    gosterir({"SAY-İncir İncir 0,50 3,50 −3 Kg 4,00 −12,00", "−12,00"});
    pencere->bas("Sıfır miktarlıları göster");
    gosterir({"SAY-Ceviz Ceviz 0,00 0,00 0 Kg 0,00 0,00", "SAY-Fındık Fındık 0,00 0,00 0 Kg 0,00 0,00",
              "SAY-İncir İncir 0,50 3,50 −3 Kg 4,00 −12,00", "SAY-Üzüm Üzüm 0,00 0,00 0 Kg 0,00 0,00", "−12,00"});
    pencere->bas("Sıfır miktarlıları göster");
    // The answer for the one warehouse may come after the last choice, and must not replace the
    // rows of all.
    for (const Qt::Key tus : {Qt::Key_Home, Qt::Key_End, Qt::Key_Home}) { // none of them waits for its rows
        depoSuzgeci()->setFocus();
        tusla(tus);
    }
    gosterir(hepsi);

    // İncir now has 3.50 in and 3.50 out, so it leaves the list and the sum is 2 × 6.67.
    hareket(kuru, merkez, 1, "2.0000", "18.00"); // and the screen follows
    EXPECT_TRUE(cihaz.esitle());
    gosterir({hepsi[0], hepsi[1], "13,34"});

    depoSuzgeci()->setFocus();
    tusla(Qt::Key_End);
    gosterir({"SAY-İncir İncir 0,50 3,50 −3 Kg 4,00 −12,00", "−12,00"});
    bekle(cihaz.vt().satirGuncelle("depolar", reyon, {{"silindi", 1}})); // nobody can choose it any more
    // The choice falls back to all warehouses. The deleted one's movements still count, or İncir
    // would be back with 3 Kg.
    gosterir({hepsi[0], hepsi[1], "13,34"});
}
