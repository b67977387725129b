/*
 * Checks how the service stores exchange rates: which day fetched rates belong to, that they do
 * not replace a rate entered by hand, what happens when they come from the cache, and who may
 * change them.
 */
#include "istemci.h"

using namespace Qt::StringLiterals;

TEST(ServisDoviz, theBankHasNoRatesAtWeekendsAndWhatAUserEnteredStays)
{
    QTemporaryDir klasor;
    DenemeServisi servis(klasor.path());
    Istemci istemci(servis);
    const QJsonObject bos{{"", ""}}; // a request without a body would be a GET here
    const auto kurlar = [&](const QString &gun) {
        QStringList sonuc;
        // Shows the rate only for entries made by hand and the source for the others, so the
        // expected lists do not depend on fetched values.
        for (const Satir &s :
             servis.oku("SELECT kod, satis, kaynak FROM doviz_kurlari WHERE tarih = ? ORDER BY kod", {gun}))
            sonuc << s.metin("kod") + ' ' + (s.metin("kaynak") == "elle" ? s.metin("satis") : s.metin("kaynak"));
        return sonuc;
    };
    const QJsonObject elle{{"tarih", "2030-03-08"}, {"kod", "USD"}, {"alis", "51.000000"}, {"satis", "51.500000"}};
    istemci.iste("doviz/kur", elle);
    EXPECT_EQ(istemci.durum, 200);

    servis.tcmbAyarla(false, QDate(2030, 3, 10)); // a Sunday
    QJsonObject yanit = istemci.iste("doviz/tcmb", bos);
    EXPECT_EQ(yanit["tarih"], "2030-03-08");
    // Only EUR and GBP are written, under Friday's date; USD already has a manual rate for that
    // day.
    EXPECT_EQ(yanit["yazilan"], 2);
    EXPECT_EQ(yanit["onbellek"], false);
    EXPECT_EQ(kurlar("2030-03-08"), (QStringList{"EUR tcmb", "GBP tcmb", "USD 51.500000"}));
    EXPECT_EQ(kurlar("2030-03-10"), QStringList());

    // Now the answer comes from the cache and keeps its old date, so nothing is stored under 12
    // March.
    servis.tcmbAyarla(true, QDate(2030, 3, 12));
    yanit = istemci.iste("doviz/tcmb", bos);
    EXPECT_EQ(yanit["tarih"], "2030-03-08");
    EXPECT_EQ(yanit["onbellek"], true);
    EXPECT_EQ(kurlar("2030-03-12"), QStringList());

    QJsonObject sifir = elle;
    sifir["alis"] = "0.000000";
    istemci.iste("doviz/kur", sifir);
    EXPECT_EQ(istemci.durum, 422);

    Istemci yetkisiz(servis, DenemeServisi::sinirli);
    for (const char *yol : {"doviz/tcmb", "doviz/kur"}) {
        // The first user's identical rate was accepted, so this refusal comes from missing rights.
        EXPECT_EQ(Istemci::hataKodu(yetkisiz.iste(yol, elle)), "YETKI_YOK");
        EXPECT_EQ(yetkisiz.durum, 403);
    }
}
