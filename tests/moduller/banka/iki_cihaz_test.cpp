/*
 * Two devices, a and b, book the same money apart from each other and then meet on one server. The
 * tests cut them off by stopping the server or changing an address, let them write locally, and
 * then sync. What the server refuses stays in that device's giden_kutusu until it is given up, and
 * the number of such packages is what is counted. The order of syncing matters: whoever sends
 * first is accepted and the other gives way. Afterwards the server is read directly, while
 * esitle() also compares both devices with it.
 */
#include "moduller/iki_cihazli.h"

#include "moduller/aktarim/aktarim_denemesi.h"
#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/ekstre/ekstre_servisi.h"
#include "moduller/kasa/kasa_servisi.h"
#include "moduller/kasa/kasalar.h"
#include "moduller/stok/stok_hareket_servisi.h"

using namespace Qt::StringLiterals;
using banka::EkstreIslem;

namespace {

// Two people of one company work on the same money without knowing of each other.
class IkiMuhasebeci : public IkiCihazli {
protected:
    // The ids come from the database of a, which must already hold two customers, a TRY account
    // and a TRY cash box, since the results are indexed without a check.
    IkiMuhasebeci()
    {
        const auto idler = [this](const char *sql) {
            QStringList sonuc;
            for (const Satir &s : bekle(a.vt().oku(sql)))
                sonuc << s[0].toString();
            return sonuc;
        };
        cariler = idler("SELECT id FROM cariler WHERE silindi = 0 ORDER BY id LIMIT 2");
        hesap = idler("SELECT id FROM banka_hesaplari WHERE silindi = 0 AND doviz_kod = 'TRY'")[0];
        kasa = idler("SELECT id FROM kasalar WHERE silindi = 0 AND doviz_kod = 'TRY' ORDER BY id")[0];
    }

    // Both sync, and whoever was refused gives up his own. Gives how many packages were refused.
    int esitle()
    {
        // The second turn of a is needed because b sends only after a has synced, so a would not
        // yet know what b brought.
        for (Cihaz *c : {&a, &b, &a})
            EXPECT_TRUE(c->esitle());
        int reddedilen = 0;
        // After a successful sync only refused packages are still in giden_kutusu, so whatever is
        // read here is counted as refused and then given up.
        for (Cihaz *c : {&a, &b})
            for (const Satir &paket : bekle(c->vt().oku("SELECT sira FROM giden_kutusu"))) {
                bekle(c->motor().vazgec(paket.sayi("sira")));
                ++reddedilen;
            }
        // Giving up a package must also undo its local rows: after one more sync no difference to
        // the server may be left on either device.
        for (Cihaz *c : {&a, &b}) {
            EXPECT_TRUE(c->esitle());
            EXPECT_EQ(farklar(c->vt(), servis), QStringList());
        }
        return reddedilen;
    }
    // Gives the first column only, so queries that check several values join them into one text
    // with || ' ' ||.
    QStringList orada(const QByteArray &sql)
    {
        QStringList sonuc;
        for (const Satir &s : servis.oku(sql))
            sonuc << s[0].toString();
        return sonuc;
    }

    QStringList cariler;
    QString hesap;
    QString kasa;
};

} // namespace

// Both post all four lines while the server is away. The statement must end up posted once, wholly
// in the way of a, who syncs first, and not as a mixture of both.
TEST_F(IkiMuhasebeci, aStatementThatBothPostStandsOnce)
{
    // The two EFT lines are equal in every column and still are two movements, so a check for
    // duplicates must not fold them into one.
    const QByteArray dosya = "Tarih;Açıklama;Tutar\n04.01.2027;EFT;100,00\n04.01.2027;EFT;100,00\n"
                             "05.01.2027;Havale;-30,00\n05.01.2027;Kesinti;-5,00\n";
    const auto satirlar = banka::ekstreCoz(banka::ekstreDosyasiOku(dosya, u"e.csv"_s)).satirlar;
    // The parameter kesinti decides only how the line of that name is posted; the other three go
    // to the given customer.
    const auto aktar = [&](Cihaz &c, const QString &cari, EkstreIslem kesinti) {
        auto &ekstre = banka::ekstreServisiSaglayici(c.kap());
        // The numbers are taken before the first line is saved, and as the server is stopped at
        // that point, this has to work without it.
        bekle(ekstre.numaralariAl(4, 1));
        for (const auto &s : satirlar)
            EXPECT_TRUE(bekle(ekstre.kaydet(hesap, s, s.aciklama == "Kesinti" ? kesinti : EkstreIslem::cari, cari)));
    };
    servis.dur();
    aktar(a, cariler[0], EkstreIslem::masraf);
    aktar(b, cariler[1], EkstreIslem::cari); // who reads every line in another way
    servis.basla();
    // The first sync of a runs into this fault, so its result is dropped. Sending again in
    // esitle() must neither lose nor double what a posted.
    servis.kusurVer("senkron/gonder", Kusur::yanitsizKapat);
    (void)a.esitle();
    // One package for each of the four lines of b. Those of a must not be among them, though they
    // were sent under the fault.
    EXPECT_EQ(esitle(), 4) << "none of them gives way by itself";
    // The amount is sorted as a number, because as text "30.00" would come before "5.00".
    EXPECT_EQ(orada("SELECT borc || ' ' || alacak FROM banka_hareketleri WHERE tarih >= '2027-01-04' AND silindi = 0"
                    " ORDER BY tarih, CAST(alacak AS REAL)"),
              QStringList({"100.00 0.00", "100.00 0.00", "0.00 5.00", "0.00 30.00"}));
    // Three rows for four lines: a posted the fee of 5.00 as an expense, which has no customer.
    // The sides are swapped against the bank, so 100.00 in borc there is 100.00 in alacak here.
    EXPECT_EQ(orada("SELECT cari_id || ' ' || alacak || ' ' || borc FROM cari_hareketleri WHERE tarih >= '2027-01-04'"
                    " AND silindi = 0 ORDER BY tarih"),
              QStringList({cariler[0] + " 100.00 0.00", cariler[0] + " 100.00 0.00", cariler[0] + " 0.00 30.00"}));
    // Reading the same file again must find all four lines as already posted, also on b, whose own
    // postings to another customer were given up.
    for (Cihaz *c : {&a, &b})
        for (const banka::Eslesme &e : bekle(banka::ekstreServisiSaglayici(c->kap()).mevcutlar(hesap, satirlar)))
            EXPECT_EQ(e.mevcut, banka::Mevcut::var);
}

// Both see that a line went to the wrong customer. One corrects it, the other deletes it and posts the line again.
TEST_F(IkiMuhasebeci, aLineThatIsPostedAgainStandsOnce)
{
    const banka::BankaEkstresiSatiri satir{.tarih = QDate(2027, 1, 4), .aciklama = "Havale", .tutar = 100};
    const auto aktar = [&](Cihaz &c, const QString &cari) {
        auto &ekstre = banka::ekstreServisiSaglayici(c.kap());
        bekle(ekstre.numaralariAl(1, 0));
        EXPECT_TRUE(bekle(ekstre.kaydet(hesap, satir, EkstreIslem::cari, cari)));
    };
    aktar(a, cariler[0]);
    // a goes first, so that b receives the posting and both start from the same row.
    ASSERT_TRUE(a.esitle() && b.esitle());
    const Satir yanlis = bekle(b.vt().oku("SELECT * FROM cari_hareketleri WHERE aciklama = 'Havale'"))[0];
    CariIslem dogru = islemOku(yanlis);
    dogru.cariId = cariler[1];
    servis.dur();
    // The old row was read from b but serves a as well, because both hold the same row after the
    // sync. It goes along with the new values as the state that the correction starts from.
    bekle(cariServisiSaglayici(a.kap()).islemKaydet(dogru, yanlis.metin("bag_id"), yanlis));
    bekle(cariServisiSaglayici(b.kap()).islemSil(yanlis));
    aktar(b, cariler[1]);
    // b made two changes, the deletion and the new posting. The new one must be refused together
    // with the deletion, or it would stand beside the row corrected by a and the bank would hold
    // the money twice.
    EXPECT_EQ(siraylaEsitle(), 2);
    EXPECT_EQ(orada("SELECT 1 FROM banka_hareketleri WHERE aciklama = 'Havale' AND silindi = 0").size(), 1);
}

// a posts the line as a payment to a customer, b as an expense. Until b gives up his version, the
// payment of a cannot be changed on b; after that, deleting it takes the bank row along.
TEST_F(IkiMuhasebeci, aPaymentGoesWithItsBankRowOrStays)
{
    const banka::BankaEkstresiSatiri satir{.tarih = QDate(2027, 1, 4), .aciklama = "Havale", .tutar = -100};
    const auto aktar = [&](Cihaz &c, EkstreIslem islem) {
        auto &ekstre = banka::ekstreServisiSaglayici(c.kap());
        bekle(ekstre.numaralariAl(1, 1));
        EXPECT_TRUE(bekle(ekstre.kaydet(hesap, satir, islem, cariler[0])));
    };
    servis.dur();
    aktar(a, EkstreIslem::cari);
    aktar(b, EkstreIslem::masraf);
    servis.basla();
    ASSERT_TRUE(a.esitle() && b.esitle() && b.esitle());
    // This row can only have come from a, since an expense writes no customer row on b.
    const Satir odeme = bekle(b.vt().oku("SELECT * FROM cari_hareketleri WHERE aciklama = 'Havale'"))[0];
    auto &cari = cariServisiSaglayici(b.kap());
    CariIslem baskaGun = islemOku(odeme);
    baskaGun.tarih = baskaGun.tarih.addDays(1);
    // Neither deleting nor moving to another day is allowed while b's refused posting still waits.
    // Otherwise the payment would change without its bank row.
    EXPECT_THROW(bekle(cari.islemSil(odeme)), KuralHatasi);
    EXPECT_THROW(bekle(cari.islemKaydet(baskaGun, odeme.metin("bag_id"), odeme)), KuralHatasi);
    EXPECT_EQ(esitle(), 1);
    // The same deletion that threw before now passes, because esitle() has removed the version of
    // b.
    bekle(cari.islemSil(odeme));
    EXPECT_EQ(esitle(), 0);
    EXPECT_EQ(orada("SELECT 1 FROM banka_hareketleri WHERE aciklama = 'Havale' AND silindi = 0"), QStringList());
}

// Openings for bank, cash and stock are entered on both devices, and b even deletes his and enters
// them anew. Still only one of each may remain.
TEST_F(IkiMuhasebeci, anOpeningThatIsEnteredAgainStandsOnce)
{
    const Satir stok = servis.oku("SELECT kod, ad FROM stoklar WHERE silindi = 0")[0];
    const QString depo = servis.oku("SELECT id FROM depolar WHERE silindi = 0")[0].metin("id");
    const QDate gun(2027, 1, 1);
    const auto gir = [&](Cihaz &c, int acilis) {
        auto &s = aktarimServisiSaglayici(c.kap());
        bekle(s.kasaBankaAcilis({{{"dekont", hesap}, acilis}, {{"nakit", kasa}, acilis}}, gun));
        // The first text is the header and the second the only data row, with columns parted by
        // '|'. The code and name come from an existing item, so the import has something to match.
        const Tablo tablo = aktarimTablosu(
            {"Kod|Ad|Miktar", stok.metin("kod") + '|' + stok.metin("ad") + "|" + QString::number(acilis)});
        bekle(s.stokAktar(std::make_shared<AktarimOzeti>(bekle(s.stokHazirla(tablo, depo))), gun, depo));
    };
    // Builds the query for one table. Both opening types are accepted, so the same query serves
    // money and stock.
    const auto acilis = [](const char *tablo) {
        return QByteArray("SELECT * FROM ") + tablo + " WHERE islem_turu IN ('acilis', 'devir') AND silindi = 0";
    };
    servis.dur();
    gir(a, 100);
    gir(b, 150);
    // b deletes his own openings of 150, read from his local database, before he enters 120. A
    // second opening thus follows a deletion that the server has not seen either.
    bekle(bankaServisiSaglayici(b.kap()).hareketSil(bekle(b.vt().oku(acilis("banka_hareketleri")))[0]));
    bekle(kasaServisiSaglayici(b.kap()).hareketSil(bekle(b.vt().oku(acilis("kasa_hareketleri")))[0]));
    bekle(stokHareketServisiSaglayici(b.kap()).sil(bekle(b.vt().oku(acilis("stok_hareketleri")))[0]));
    gir(b, 120);
    // All seven are from b: two packages for each of his two entries, money and stock, and one for
    // each of the three deletions, so 2 + 3 + 2.
    EXPECT_EQ(siraylaEsitle(), 7);
    for (const char *tablo : {"banka_hareketleri", "kasa_hareketleri", "stok_hareketleri"})
        EXPECT_EQ(servis.oku(acilis(tablo)).size(), 1) << tablo;
}

TEST_F(IkiMuhasebeci, whatBothCorrectOrDeleteIsNeverMixed)
{
    auto &bankaA = bankaServisiSaglayici(a.kap());
    auto &kasaA = kasaServisiSaglayici(a.kap());
    // Does one change on one device: "tutar" sets the amount to 150, "sil" deletes, and otherwise
    // the description is changed. The row is read from that device, so it is the state its user
    // sees.
    const auto yap = [&](Cihaz &c, const QString &ne, const QString &id, bool banka) {
        const Satir h = *bekle(c.vt().satirOku(banka ? "banka_hareketleri" : "kasa_hareketleri", id));
        if (banka) {
            BankaHareketi yeni = bankaHareketiOku(h);
            (ne == "tutar" ? void(yeni.tutar = 150) : void(yeni.aciklama = "Düzeltildi"));
            auto &s = bankaServisiSaglayici(c.kap());
            // The saving call gives back an id and the deletion does not, so the cast to void lets
            // both stand in one conditional expression.
            ne == "sil" ? bekle(s.hareketSil(h)) : void(bekle(s.hareket(yeni, h)));
        } else {
            KasaHareketi yeni = kasaHareketiOku(h);
            (ne == "tutar" ? void(yeni.tutar = 150) : void(yeni.aciklama = "Düzeltildi"));
            auto &s = kasaServisiSaglayici(c.kap());
            ne == "sil" ? bekle(s.hareketSil(h)) : void(bekle(s.gelirGider(yeni, h)));
        }
    };
    // ilk is the change of a, which reaches the server first, and ikinci that of b. kalan is
    // amount and description joined by a blank, so "150.00 " ends in one when there is no
    // description. A refused change leaves nothing behind: "150.00 Düzeltildi" would be a mixture.
    // Two deletions want the same, so none is refused.
    const struct {
        const char *ilk;
        const char *ikinci;
        int reddedilen;
        QStringList kalan;
    } durumlar[] = {{"tutar", "aciklama", 1, {"150.00 "}},
                    {"aciklama", "tutar", 1, {"100.00 Düzeltildi"}},
                    {"tutar", "sil", 1, {"150.00 "}},
                    {"sil", "tutar", 1, {}},
                    {"sil", "sil", 0, {}}};
    for (const bool banka : {true, false})
        for (const auto &[ilk, ikinci, reddedilen, kalan] : durumlar) {
            SCOPED_TRACE(std::string(banka ? "bank: " : "cash: ") + ilk + ", " + ikinci);
            const QString id =
                banka ? bekle(bankaA.hareket({.hesapId = hesap, .tarih = QDate::currentDate(), .tutar = 100}))
                      : bekle(kasaA.gelirGider({.kasaId = kasa, .tarih = QDate::currentDate(), .tutar = 100}));
            ASSERT_TRUE(a.esitle() && b.esitle());
            // b has no network: it neither hears of it nor gets ahead by itself.
            const QString adres = std::exchange(b.api().adres, "http://127.0.0.1:1/api/v1");
            yap(a, ilk, id, banka);
            yap(b, ikinci, id, banka);
            // a must send before b gets his address back, otherwise the order of the two changes
            // would be open.
            EXPECT_TRUE(a.esitle());
            b.api().adres = adres;
            EXPECT_EQ(esitle(), reddedilen);
            EXPECT_EQ(
                orada((banka ? "SELECT borc || ' ' || aciklama FROM banka_hareketleri WHERE silindi = 0 AND id = '"
                             : "SELECT giris || ' ' || aciklama FROM kasa_hareketleri WHERE silindi = 0 AND id = '") +
                      id.toLatin1() + '\''),
                kalan);
        }
}

TEST_F(IkiMuhasebeci, moneyInADeletedBoxOrAccountStaysInView)
{
    auto &kasaB = kasaServisiSaglayici(b.kap());
    auto &bankaB = bankaServisiSaglayici(b.kap());
    const QString fuar = bekle(kasaServisiSaglayici(a.kap()).kartKaydet({{"ad", "Fuar"}, {"aktif", 1}}));
    const QString yeni =
        bekle(bankaServisiSaglayici(a.kap()).hesapKaydet({{"banka_adi", "Kum Saati"}, {"tanim", "TL"}, {"aktif", 1}}));
    ASSERT_TRUE(a.esitle() && b.esitle());
    bekle(kasaServisiSaglayici(a.kap()).sil(*bekle(a.vt().satirOku("kasalar", fuar))));
    bekle(bankaServisiSaglayici(a.kap()).hesapSil(*bekle(a.vt().satirOku("banka_hesaplari", yeni))));
    // b books into the box and the account that a has just deleted. The money must not vanish with
    // them.
    const QString giris = bekle(kasaB.gelirGider({.kasaId = fuar, .tarih = QDate::currentDate(), .tutar = 100}));
    const QString havale = bekle(bankaB.hareket({.hesapId = yeni, .tarih = QDate::currentDate(), .tutar = 70}));
    // The number of refused packages does not matter here, but the call still checks that both
    // devices agree with the server.
    esitle();

    const auto silinenler = [](Cihaz &c) {
        QStringList sonuc;
        // The two lists keep the name in different fields, so each list is paired with its own.
        for (auto [liste, ad] :
             {std::pair(&kasalarSaglayici(c.kap()), "ad"), std::pair(&bankaHesaplariTumSaglayici(c.kap()), "tanim")})
            for (const Satir &s : bekle(liste->ilk()))
                if (s.bayrak("silindi"))
                    sonuc << s.metin(ad) + ' ' + s.metin("aktif") + ' ' + s.metin("bakiye_k");
        return sonuc;
    };
    // Balances are in hundredths: 100 booked gives 10000 and 70 gives 7000. Both were created
    // active and now show 0 for it.
    const QStringList ikisi{"Fuar (silindi) 0 10000", "TL (silindi) 0 7000"};
    for (Cihaz *c : {&a, &b})
        EXPECT_TRUE(olunca([&] { return silinenler(*c) == ikisi; }));

    const Satir girisSatiri = *bekle(b.vt().satirOku("kasa_hareketleri", giris));
    KasaHareketi baskaKasada = kasaHareketiOku(girisSatiri);
    baskaKasada.kasaId = kasa;
    // Emptying them by either way, moving the money to another box or deleting the movement, takes
    // them out of the lists again.
    bekle(kasaB.gelirGider(baskaKasada, girisSatiri));
    bekle(bankaB.hareketSil(*bekle(b.vt().satirOku("banka_hareketleri", havale))));
    EXPECT_TRUE(olunca([&] { return silinenler(b).isEmpty(); }));
}
