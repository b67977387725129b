/*
 * Drives the list providers against a test database: rows go in through ekle or satirYaz, a
 * provider is taken from kap, and the test waits until its value matches. The rows are written
 * before or after a provider is first taken, so both the first load and later updates are covered.
 * Several lists are compared as one joined string of names, which checks their order along with
 * their content.
 */
#include "cekirdek/saglayicilar.h"
#include "moduller/banka/banka_hesaplari.h"
#include "moduller/depo/depolar.h"
#include "moduller/doviz/kurlar.h"
#include "moduller/kasa/kasalar.h"
#include "sirket.h"
#include "moduller/tanimlar/tanimlar.h"
#include "ortak/sirket.h"

namespace {
class Veri : public Sirket {
protected:
    // A list that has not loaded gives the same empty string as a loaded list without rows, so a
    // caller that expects "" has to look at yuklendi as well.
    static QString adlar(const Deger<Satirlar> &liste, const char *sutun = "ad")
    {
        QStringList sonuc;
        if (liste.yuklendi())
            for (const Satir &s : liste.deger())
                sonuc << s.metin(sutun);
        return sonuc.join(' ');
    }
    // The joined text must match exactly, so a wrong order fails just like a missing or extra row.
    // Testing yuklendi first keeps an expected "" from matching a list that is still loading.
    static bool bekleAdlar(const Deger<Satirlar> &liste, const QString &beklenen, const char *sutun = "ad")
    {
        return olunca([&] { return liste.yuklendi() && adlar(liste, sutun) == beklenen; });
    }
};
} // namespace

TEST_F(Veri, theBalanceOfACashBoxFollowsItsMovements)
{
    ekle("kasalar", {{"id", "k1"}, {"kod", "1"}, {"ad", "Merkez"}});
    // Marked as deleted, so "Eski" must stay out of the list awaited below.
    ekle("kasalar", {{"id", "k2"}, {"kod", "2"}, {"ad", "Eski"}, {"silindi", 1}});
    auto &kasalar = kasalarSaglayici(kap);
    // Asking twice with the same kap must give the same object; the reference is used to the end
    // of the test.
    EXPECT_EQ(&kasalar, &kasalarSaglayici(kap));
    ASSERT_TRUE(bekleAdlar(kasalar, "Merkez"));
    EXPECT_EQ(Sorgu::tl(kasalar.deger().first()["bakiye_k"]).m(2), "0.00");

    ekle("kasa_hareketleri",
         {{"id", "h1"}, {"kasa_id", "k1"}, {"tarih", "2025-01-05"}, {"islem_turu", "nakit"}, {"giris", "100.10"}});
    ekle("kasa_hareketleri",
         {{"id", "h2"}, {"kasa_id", "k1"}, {"tarih", "2025-01-05"}, {"islem_turu", "nakit"}, {"cikis", "0.35"}});
    // Money in less money out: 100.10 - 0.35 = 99.75. The reference taken before the movements has
    // to show the new balance without being asked for again.
    EXPECT_TRUE(olunca([&] { return Sorgu::tl(kasalar.deger().first()["bakiye_k"]).m(2) == "99.75"; }));
}

TEST_F(Veri, listsHoldTheLiveRecordsOfTheCompany)
{
    ekle("depolar", {{"id", "d1"}, {"kod", "1"}, {"ad", "Arka"}, {"aktif", 0}});
    ekle("depolar", {{"id", "d2"}, {"kod", "2"}, {"ad", "Merkez"}, {"varsayilan", 1}});
    ekle("gruplar", {{"id", "g1"}, {"modul", "cari"}, {"seviye", 1}, {"ad", "Bayi"}});
    ekle("gruplar", {{"id", "g2"}, {"modul", "stok"}, {"seviye", 1}, {"ad", "Gıda"}});
    ekle("birimler", {{"id", "b1"}, {"ad", "Adet"}});
    EXPECT_TRUE(bekleAdlar(depolarSaglayici(kap), "Merkez Arka")); // the default one first, passive ones too
    EXPECT_TRUE(bekleAdlar(gruplarSaglayici(kap, "cari"), "Bayi"));
    EXPECT_TRUE(bekleAdlar(gruplarSaglayici(kap, "stok"), "Gıda"));
    EXPECT_EQ(bekle(birimAdlariSaglayici(kap).ilk()), QStringList{"Adet"});

    // The session is copied, changed and put back, which moves the same kap to another company.
    // The lists read above must then become empty, as their rows belong to the company before.
    auto oturum = oturumSaglayici(kap).deger();
    oturum.sirketId = "baska";
    oturumSaglayici(kap).koy(oturum);
    EXPECT_EQ(sirketSaglayici(kap).deger(), "baska");
    EXPECT_TRUE(bekleAdlar(depolarSaglayici(kap), ""));
    EXPECT_TRUE(olunca([&] { return birimAdlariSaglayici(kap).deger().isEmpty(); }));
}

TEST_F(Veri, onlyActiveAccountsAreOnOffer)
{
    // Each table gets one row without aktif, which has to count as active, and one with aktif 0,
    // which has to be left out.
    for (const char *tablo : {"banka_hesaplari", "banka_poslari", "kredi_kartlari"}) {
        ekle(tablo, {{"id", "a"}, {"tanim", "Acik"}, {"banka_adi", "X"}, {"hesap_id", "h"}});
        ekle(tablo, {{"id", "p"}, {"tanim", "Pasif"}, {"banka_adi", "X"}, {"hesap_id", "h"}, {"aktif", 0}});
    }
    EXPECT_TRUE(bekleAdlar(bankaHesaplariSaglayici(kap), "Acik", "tanim"));
    EXPECT_TRUE(bekleAdlar(poslarSaglayici(kap), "Acik", "tanim"));
    EXPECT_TRUE(bekleAdlar(kredikartlariSaglayici(kap), "Acik", "tanim"));
}

TEST_F(Veri, givesPlacesAndRates)
{
    const auto yer = [&](const char *id, const char *tur, const char *ust, const char *ad) {
        bekle(v.satirYaz("konumlar", {{"id", id}, {"tur", tur}, {"ust_id", ust}, {"ad", ad}}));
    };
    yer("tr", "ulke", "", "Türkiye");
    yer("de", "ulke", "", "Almanya");
    yer("34", "il", "tr", "İstanbul");
    yer("67", "il", "tr", "Zonguldak");
    yer("17", "il", "tr", "Çanakkale");
    yer("76", "il", "tr", "Iğdır");
    yer("16", "il", "tr", "Bursa");
    yer("b", "il", "de", "Berlin");
    yer("1", "ilce", "34", "Şişli");
    yer("2", "ilce", "b", "Mitte");
    // Turkish alphabetical order: Ç follows B here, and Iğdır precedes İstanbul. Plain code point
    // order would put Çanakkale and İstanbul after Zonguldak. Berlin is missing because its ust_id
    // is "de".
    EXPECT_TRUE(bekleAdlar(illerSaglayici(kap), "Bursa Çanakkale Iğdır İstanbul Zonguldak"));
    // Districts are asked for by the name of the province, not by its id "34".
    EXPECT_EQ(bekle(ilcelerSaglayici(kap, "İstanbul").ilk()), QStringList{"Şişli"});

    for (const auto &[tarih, kod, alis] :
         {std::tuple("2025-01-02", "USD", "35.5"), {"2025-01-03", "USD", "35.7"}, {"2024-12-31", "EUR", "36"}})
        bekle(v.satirYaz("doviz_kurlari", {{"tarih", tarih}, {"kod", kod}, {"alis", alis}, {"satis", "40"}}));
    auto &kurlar = sonKurSaglayici(kap);
    // Three rows but two currencies: one rate is kept for each kod.
    ASSERT_TRUE(olunca([&] { return kurlar.yuklendi() && kurlar.deger().size() == 2; }));
    // The later of the two USD days wins, 35.7 over 35.5. The latest day is sought per currency,
    // so EUR keeps its rate of 2024-12-31 although USD has newer ones.
    EXPECT_TRUE(olunca([&] { return kurlar.deger()["USD"].alis.m(1) == "35.7"; }));
    EXPECT_EQ(kurlar.deger()["EUR"].tarih, "2024-12-31");
}
