/*
 * Lets two devices with their own databases change the same thing before they have heard of each
 * other, then syncs them through one test server and checks what is left. In the clashes a syncs
 * first, so its change stands and b is the one that is refused or told. A refused package stays in
 * b's giden_kutusu until vazgec gives it up; after that farklar must find no difference between
 * device and server. A round of a, b, a is needed where a has to receive what b sent.
 */
#include "cihaz.h"
#include "deneme.h"

#include "moduller/depo/depo_servisi.h"
#include "moduller/depo/depolar.h"
#include "moduller/fatura/yeni_satir.h"
#include "moduller/stok/envanter.h"
#include "moduller/stok/recete_servisi.h"
#include "moduller/stok/sayim/sayim_servisi.h"
#include "moduller/stok/stok_hareket_servisi.h"
#include "moduller/stok/stok_servisi.h"
#include "moduller/stok/stoklar.h"

namespace {

// Two tills of one company. What the one does reaches the other when both have synced.
class IkiCihaz : public testing::Test {
protected:
    // The order gives both devices the same start: a makes the card, the warehouse and a receipt
    // of 10 at a price of 100 and sends them, and b signs in after that. Tests may therefore write
    // on b without a sync of their own, and their expected stocks count from this 10.
    IkiCihaz() : servis(klasor.path(), ayar()), a(servis.adres()), b(servis.adres())
    {
        a.girisYap();
        stok = bekle(stokServisi(a).kartKaydet({.alanlar = {{"ad", "Gemlik Zeytini"}, {"birim", "Kg"}}}));
        depo = bekle(depolarSaglayici(a.kap()).ilk()).first().metin("id");
        bekle(hareketServisi(a).kaydet({.stokId = stok,
                                        .depoId = depo,
                                        .tarih = QDate::currentDate(),
                                        .miktar = Ondalik(10),
                                        .birimFiyat = Ondalik(100)}));
        EXPECT_TRUE(a.esitle());
        b.girisYap();
    }
    static DenemeServisi::Ayar ayar()
    {
        DenemeServisi::Ayar a;
        a.olcek = 0;
        return a;
    }
    static StokServisi &stokServisi(Cihaz &c) { return stokServisiSaglayici(c.kap()); }
    static StokHareketServisi &hareketServisi(Cihaz &c) { return stokHareketServisiSaglayici(c.kap()); }
    static SayimServisi &sayimServisi(Cihaz &c) { return sayimServisiSaglayici(c.kap()); }

    // Reads the card that the member stok names at that moment, so a test can turn it to another
    // card by assigning stok. first() needs the card to be found.
    Satir kart(Cihaz &c)
    {
        const QString sirket = c.durum().sirketId;
        return bekle(c.vt().okumaIsi(
                         [=, this](VtDosyasi &d) { return stokSorgusu(d, sirket, {.idler = QStringList{stok}}); }))
            .first();
    }

    // Members are built in this order, and it matters: the server takes the folder's path and both
    // devices take the server's address. They are destroyed the other way round, so the devices go
    // before the server and the server before its folder.
    QTemporaryDir klasor;
    DenemeServisi servis;
    Cihaz a;
    Cihaz b;
    QString stok;
    QString depo;
};

} // namespace

TEST_F(IkiCihaz, ACountThatBothApplyCorrectsTheStockOnce)
{
    const QString sayim = bekle(sayimServisi(a).kaydet("Raf", depo, {{.stokId = stok, .sayilan = "7"}}));
    ASSERT_TRUE(a.esitle() && b.esitle());

    EXPECT_EQ(bekle(sayimServisi(a).isle(sayim)), 1);
    bekle(hareketServisi(b).kaydet(
        {.stokId = stok, .depoId = depo, .tarih = QDate::currentDate(), .miktar = Ondalik(2)}));
    EXPECT_EQ(bekle(sayimServisi(b).isle(sayim)), 1) << "it does not know of the other yet";
    // a goes first so that its application is the one the server knows when b's arrives. The
    // second turn of a fetches the 2 that b took in.
    for (Cihaz *c : {&a, &b, &a})
        EXPECT_TRUE(c->esitle());

    // 10 in stock less a's correction of 3 gives the 7 that were counted, and b's receipt of 2
    // makes 9. Were b's correction to stand as well, less than 9 would be left.
    EXPECT_EQ(stokMiktar(kart(a)), Ondalik(9)) << "counted before the second one's two came in";
    EXPECT_EQ(stokMiktar(kart(b)), Ondalik(9));
    // The repeated application is no error for b: its own posting gives way, and a notice says so.
    EXPECT_EQ(b.motor().durum.deger().hatali, 0);
    EXPECT_EQ(a.okunanlar(), QStringList());
    EXPECT_EQ(b.okunanlar(), QStringList("Başka bir cihazda da yapılmış, oradaki kayıtlar geçerli: Sayım işlendi: Raf"))
        << "told to whoever came second";
}

TEST_F(IkiCihaz, ACountIsAppliedOnceAndWithAllItsLines)
{
    const auto hareket = [&](Cihaz &c, const QString &kart, int miktar) {
        bekle(hareketServisi(c).kaydet(
            {.stokId = kart, .depoId = depo, .tarih = QDate::currentDate(), .giris = false, .miktar = miktar}));
    };
    const auto durum = [&](const QString &sayim) {
        return servis.oku("SELECT durum FROM sayim_taslaklari WHERE id = ?", {sayim})[0].metin("durum");
    };
    const auto esitle = [&] {
        for (Cihaz *c : {&a, &b, &a})
            EXPECT_TRUE(c->esitle());
        // The syncs have succeeded, so what still waits here was refused by the server. After
        // vazgec both devices must match the server, which shows that b's own postings went with
        // the package it gave up.
        const Satirlar reddedilen = bekle(b.vt().oku("SELECT sira FROM giden_kutusu"));
        for (const Satir &paket : reddedilen)
            bekle(b.motor().vazgec(paket.sayi("sira")));
        for (Cihaz *c : {&a, &b})
            EXPECT_EQ(farklar(c->vt(), servis), QStringList());
        return int(reddedilen.size());
    };

    // Each device knows of a sale that the other one doesn't, and posts for the other card.
    const QString peynir = bekle(stokServisi(a).kartKaydet({.alanlar = {{"ad", "Peynir"}, {"birim", "Kg"}}}));
    const QList<SayimSatiri> satirlar{{.stokId = stok, .sayilan = "7"}, {.stokId = peynir, .sayilan = "0"}};
    QString sayim = bekle(sayimServisi(a).kaydet("Raf", depo, satirlar));
    ASSERT_TRUE(a.esitle() && b.esitle());
    hareket(a, stok, 3);
    hareket(b, peynir, 2);
    bekle(sayimServisi(a).isle(sayim));
    // b has 10 olives against 7 counted and cheese at -2 against 0, hence two lines. On a the sale
    // of 3 has already brought the olives to 7, and cheese stands at 0, so there is nothing to
    // correct.
    EXPECT_EQ(bekle(sayimServisi(b).isle(sayim)), 2);
    EXPECT_EQ(esitle(), 1);
    // a's application came first and had no lines. One of b's lines here would mean that a refused
    // application had been taken over in part.
    EXPECT_EQ(servis.oku("SELECT id FROM stok_hareketleri WHERE kaynak_id = ?", {sayim}).size(), 0);

    // One adds lines to a draft that the other applies.
    for (const bool onceEklenen : {true, false}) {
        sayim = bekle(sayimServisi(a).kaydet("Depo", depo, {satirlar[0]}));
        ASSERT_TRUE(a.esitle() && b.esitle());
        const auto ekle = [&](Cihaz &c) {
            // The draft is read again on the device that saves, so the second line is added to the
            // version this device knows, whatever the other one has done to it.
            const auto acilan = bekle(c.vt().satirOku("sayim_taslaklari", sayim));
            bekle(sayimServisi(c).kaydet("Depo", depo, satirlar, *acilan));
        };
        ekle(onceEklenen ? a : b);
        bekle(sayimServisi(onceEklenen ? b : a).isle(sayim));
        EXPECT_EQ(esitle(), 1) << "told to whoever came second";
        // a syncs first in both rounds. When a added the line, the draft stays open and b's
        // application is refused; when a applied it, b's added line is refused.
        EXPECT_EQ(durum(sayim), onceEklenen ? "taslak" : "islendi");
    }

    // One throws a draft away that the other applies.
    for (const bool onceSilinen : {true, false}) {
        sayim = bekle(sayimServisi(a).kaydet("Vitrin", depo, {satirlar[0]}));
        ASSERT_TRUE(a.esitle() && b.esitle());
        // The roles change but the order of syncing does not, so the draft must end deleted
        // exactly when a was the one that deleted it.
        Cihaz &silen = onceSilinen ? a : b;
        bekle(sayimServisi(silen).sil(*bekle(silen.vt().satirOku("sayim_taslaklari", sayim))));
        bekle(sayimServisi(onceSilinen ? b : a).isle(sayim));
        EXPECT_EQ(esitle(), 1) << onceSilinen;
        EXPECT_EQ(servis.oku("SELECT silindi FROM sayim_taslaklari WHERE id = ?", {sayim})[0].bayrak("silindi"),
                  onceSilinen);
    }
}

TEST_F(IkiCihaz, WhatTwoPeopleCountStandsInOneDraft)
{
    const QString ceviz = bekle(stokServisi(a).kartKaydet({.alanlar = {{"ad", "Ceviz"}, {"birim", "Kg"}}}));
    const QString badem = bekle(stokServisi(a).kartKaydet({.alanlar = {{"ad", "Badem"}, {"birim", "Kg"}}}));
    const QString sayim = bekle(sayimServisi(a).kaydet("Raf", depo, {{.stokId = stok, .sayilan = "7"}}));
    sayimServisi(b); // as the program does when it starts
    ASSERT_TRUE(a.esitle() && b.esitle());

    // Counts one card as the form would: takes the draft as this device has it, replaces the
    // card's line and saves against the row that was opened. That row lets the save tell what this
    // person changed from what was there before.
    const auto say = [&](Cihaz &c, const QString &kart, const char *sayilan) {
        const Satir acilan = *bekle(c.vt().satirOku("sayim_taslaklari", sayim));
        QList<SayimSatiri> satirlar = sayimSatirlari(acilan.metin("satirlar"));
        satirlar.removeIf([&](const SayimSatiri &s) { return s.stokId == kart; });
        bekle(sayimServisi(c).kaydet("Raf", depo, satirlar << SayimSatiri{.stokId = kart, .sayilan = sayilan}, acilan));
    };
    const auto sonuc = [&] {
        QStringList sayilanlar;
        for (const SayimSatiri &s :
             sayimSatirlari(bekle(a.vt().satirOku("sayim_taslaklari", sayim))->metin("satirlar")))
            sayilanlar << s.sayilan;
        return sayilanlar.join(' ');
    };
    say(a, ceviz, "2");
    say(b, badem, "3");
    // A second count of the same card before any sync. It follows b's own unsent 3, so it must
    // replace that and not be taken for a clash with somebody else.
    say(b, badem, "4");
    ASSERT_TRUE(a.esitle() && b.esitle() && a.esitle());
    EXPECT_EQ(sonuc(), "7 2 4");
    EXPECT_EQ(farklar(b.vt(), servis), QStringList());

    say(a, ceviz, "5"); // the same shelf: one of them has to look again
    say(b, ceviz, "6");
    ASSERT_TRUE(a.esitle() && b.esitle() && a.esitle());
    // say puts the new line at the end, yet 5 stands where 2 stood: a recounted line keeps its
    // place in the draft. b's 6 was counted from the same 2, so it is refused and stays in the
    // outbox as the one error.
    EXPECT_EQ(sonuc(), "7 5 4");
    EXPECT_EQ(b.motor().durum.deger().hatali, 1);
}

TEST_F(IkiCihaz, ACorrectionAndADeletionOfOneMovementAreNeverMixed)
{
    const auto duzelt = [&](Cihaz &c, const Satir &h) {
        StokHareketi yeni = hareketOku(h);
        yeni.miktar = Ondalik(12);
        bekle(hareketServisi(c).kaydet(yeni, h));
    };
    const auto sil = [&](Cihaz &c, const Satir &h) { bekle(hareketServisi(c).sil(h)); };
    for (const bool onceSilinen : {false, true}) {
        bekle(hareketServisi(a).kaydet(
            {.stokId = stok, .depoId = depo, .tarih = QDate::currentDate(), .miktar = Ondalik(3)}));
        ASSERT_TRUE(a.esitle() && b.esitle());
        // The row is read on a, right after the movement was saved there, and is handed to both
        // devices as the opened row. Both changes thus start from the same version with 3.
        const Satir h = bekle(a.vt().oku("SELECT * FROM stok_hareketleri ORDER BY rowid DESC LIMIT 1")).first();
        onceSilinen ? sil(a, h) : duzelt(a, h);
        onceSilinen ? duzelt(b, h) : sil(b, h);
        EXPECT_TRUE(a.esitle() && b.esitle());
        const Satirlar reddedilen = bekle(b.vt().oku("SELECT sira FROM giden_kutusu"));
        EXPECT_EQ(reddedilen.size(), 1) << "told to whoever came second";
        for (const Satir &paket : reddedilen)
            bekle(b.motor().vazgec(paket.sayi("sira")));
        // The first round leaves 10 + 12 = 22, since a's correction stands against b's deletion.
        // In the second round a's deletion stands and the new 3 goes, so it is 22 again; b's
        // correction would have made it 34.
        EXPECT_EQ(stokMiktar(kart(b)), Ondalik(22)) << "as the first one left it";
        EXPECT_EQ(farklar(b.vt(), servis), QStringList());
    }

    // This is the movement corrected in the first round, the one undeleted row with 12. Deleting
    // it on both devices must take it off once: 22 - 12 = 10.
    const Satir h =
        bekle(a.vt().oku("SELECT * FROM stok_hareketleri WHERE silindi = 0 AND miktar = '12.0000'")).first();
    sil(a, h);
    sil(b, h);
    EXPECT_TRUE(a.esitle() && b.esitle());
    EXPECT_EQ(b.motor().durum.deger().hatali, 0) << "two deletions are one";
    EXPECT_EQ(stokMiktar(kart(b)), Ondalik(10));
}

TEST_F(IkiCihaz, OfTwoFirstPricesBothShowAndSellAtTheSame)
{
    const auto fiyatla = [&](Cihaz &c, int fiyat) {
        bekle(stokServisi(c).fiyatGuncelle(stok, {{.tur = "satis", .fiyat = Ondalik(fiyat)}}));
    };
    fiyatla(a, 150);
    fiyatla(b, 160);
    for (Cihaz *c : {&a, &b, &a})
        EXPECT_TRUE(c->esitle());
    // Neither price had been there to change, so both devices made one. Which of 150 and 160 wins
    // is left open here; both cards and a new invoice line on either device have to agree on it.
    EXPECT_EQ(kart(a).metin("satis1"), kart(b).metin("satis1"));
    for (Cihaz *c : {&a, &b})
        EXPECT_EQ(bekle(c->vt().okumaIsi(
                      [kart = kart(*c)](VtDosyasi &d) { return stokSatiri(d, FaturaTaslagi(), {}, kart).fiyat; })),
                  ond(kart(a)["satis1"]));

    // Whichever price was shown until now, 170 must take its place on both devices, with no older
    // one coming back after the sync.
    fiyatla(b, 170);
    EXPECT_TRUE(b.esitle() && a.esitle());
    EXPECT_EQ(ond(kart(a)["satis1"]), Ondalik(170));
    EXPECT_EQ(ond(kart(b)["satis1"]), Ondalik(170));
}

TEST_F(IkiCihaz, APriceAndItsVatAreNeverMixed)
{
    // An empty price without a VAT flag takes the price off the card. An empty price with a flag
    // concerns the flag alone.
    const auto yaz = [&](Cihaz &c, std::optional<Ondalik> fiyat, std::optional<bool> kdvDahil = {}) {
        bekle(stokServisi(c).fiyatGuncelle(stok, {{.tur = "satis", .fiyat = fiyat, .kdvDahil = kdvDahil}}));
    };
    const auto sonra = [&](int reddedilen) {
        EXPECT_TRUE(a.esitle() && b.esitle());
        const Satirlar paketler = bekle(b.vt().oku("SELECT sira FROM giden_kutusu"));
        EXPECT_EQ(paketler.size(), reddedilen);
        for (const Satir &paket : paketler)
            bekle(b.motor().vazgec(paket.sayi("sira")));
        EXPECT_EQ(farklar(b.vt(), servis), QStringList());
        // Price and flag as b shows them after giving up what was refused, such as "135.000000 0".
        // A card without a price gives a single space.
        return kart(b).metin("satis1") + ' ' + kart(b).metin("satis1_dahil");
    };
    yaz(a, 135);
    EXPECT_EQ(sonra(0), "135.000000 0");
    yaz(a, 200);
    // b sets the flag while looking at 135, but a has made it 200. Taking both would give 200 with
    // VAT included, which nobody entered, so b's change is refused.
    yaz(b, {}, true);
    EXPECT_EQ(sonra(1), "200.000000 0");
    yaz(a, {}); // the card has none any more
    // b's 250 was meant to replace a price that a has removed. It is refused and does not bring
    // the price back.
    yaz(b, 250);
    EXPECT_EQ(sonra(1), " ");
    yaz(a, 135);
    EXPECT_EQ(sonra(0), "135.000000 0");
    yaz(a, 200);
    // Both write the same price, so there is nothing to decide and nothing is refused.
    yaz(b, 200);
    EXPECT_EQ(sonra(0), "200.000000 0");
}

TEST_F(IkiCihaz, ABarcodeSellsOneThing)
{
    const auto kartAc = [](Cihaz &c, const char *ad, const QString &barkod) {
        return bekle(
            stokServisi(c).kartKaydet({.alanlar = {{"ad", ad}, {"birim", "Adet"}, {"aktif", 1}}, .barkodlar = barkod}));
    };
    // Barcode and price go in one save over the card as this device has it, so a clash over either
    // is a clash over that save.
    const auto barkodVer = [](Cihaz &c, const QString &id, const QString &barkod, int fiyat) {
        bekle(stokServisi(c).kartKaydet({.barkodlar = barkod, .fiyatlar = {{.tur = "satis", .fiyat = Ondalik(fiyat)}}},
                                        *bekle(c.vt().satirOku("stoklar", id))));
    };
    const auto esitle = [&] {
        for (Cihaz *c : {&a, &b, &a})
            EXPECT_TRUE(c->esitle());
        const Satirlar reddedilen = bekle(b.vt().oku("SELECT sira FROM giden_kutusu"));
        for (const Satir &paket : reddedilen)
            bekle(b.motor().vazgec(paket.sayi("sira")));
        for (Cihaz *c : {&a, &b})
            EXPECT_EQ(farklar(c->vt(), servis), QStringList());
        return int(reddedilen.size());
    };
    // Asks the server, and skips deleted barcode rows. Two names in the list would mean that one
    // barcode sells two things.
    const auto okutulan = [&](const char *barkod) {
        QStringList sonuc;
        for (const Satir &s : servis.oku("SELECT s.ad FROM stok_barkodlari b JOIN stoklar s ON s.id = b.stok_id"
                                         " WHERE b.barkod = ? AND b.silindi = 0",
                                         {barkod}))
            sonuc << s[0].toString();
        return sonuc;
    };
    const QString sabun = kartAc(a, "Sabun", "1");
    const QString parfum = kartAc(b, "Parfüm", "1");
    bekle(hareketServisi(b).kaydet(
        {.stokId = parfum, .depoId = depo, .tarih = QDate::currentDate(), .giris = false, .miktar = 1}));
    EXPECT_EQ(esitle(), 0) << "it has been sold, so its card has to arrive";
    EXPECT_EQ(b.okunanlar().size(), 1);
    // The barcode alone gives way. Parfüm arrives without it, so that the sale sent from b has a
    // card to belong to, and b gets a notice in place of a refusal.
    EXPECT_EQ(okutulan("1"), QStringList("Sabun"));
    EXPECT_EQ(bekle(a.vt().satirOku("stoklar", parfum))->metin("ad"), "Parfüm");

    kartAc(a, "Tarak", "4");
    const QString firca = kartAc(b, "Fırça", "4");
    // The opened row has to carry the barcode as well, since stoklar is read here without its
    // barcodes. Emptying the field then counts as a change from 4 to nothing.
    bekle(stokServisi(b).kartKaydet(
        {.barkodlar = ""}, bekle(b.vt().oku("SELECT *, '4' AS barkodlar FROM stoklar WHERE id = ?", {firca})).first()));
    // Whether b's second save is refused is left open; what counts is that taking the 4 off Fırça
    // does not take it off Tarak.
    EXPECT_LE(esitle(), 1);
    EXPECT_EQ(okutulan("4"), QStringList("Tarak"));
    // Reading the notices empties them, so the size checked below counts the next case alone.
    b.okunanlar();

    const QString lif = kartAc(a, "Lif", "5");
    const QString kese = kartAc(b, "Kese", "5");
    // a made its card and deleted it before sending anything. Kese must reach a all the same, with
    // one notice for b and no refusal.
    bekle(stokServisi(a).sil(*bekle(a.vt().satirOku("stoklar", lif)))); // since the other one has made it too
    EXPECT_EQ(esitle(), 0);
    EXPECT_EQ(b.okunanlar().size(), 1);
    EXPECT_TRUE(bekle(a.vt().satirOku("stoklar", kese)));

    barkodVer(a, sabun, "2", 10);
    // This card is known to the server already, unlike the new ones above. There is no new card to
    // let in without its barcode, so the change itself is refused.
    barkodVer(b, stok, "2", 10);
    EXPECT_EQ(esitle(), 1);
    EXPECT_EQ(okutulan("2"), QStringList("Sabun"));

    barkodVer(a, sabun, "3", 10);
    barkodVer(b, sabun, "3", 20); // the barcode is there, the price isn't
    EXPECT_EQ(esitle(), 1);
    EXPECT_EQ(okutulan("3"), QStringList("Sabun"));
}

TEST_F(IkiCihaz, ARecipeThatBothWriteStandsOnce)
{
    const auto kartAc = [&](const char *ad) {
        return bekle(stokServisi(a).kartKaydet({.alanlar = {{"ad", ad}, {"birim", "Kg"}}}));
    };
    const QString ezme = kartAc("Zeytin Ezmesi");
    const QString tuz = kartAc("Tuz");
    const QString kekik = kartAc("Kekik");
    ASSERT_TRUE(a.esitle() && b.esitle());
    const auto yaz = [&](Cihaz &c, const QString &hammadde, int miktar) {
        bekle(
            receteServisiSaglayici(c.kap()).kaydet(Satir{{"id", ezme}, {"ad", "Ezme"}}, {{hammadde, Ondalik(miktar)}}));
    };
    const auto recete = [&](Cihaz &c) {
        QStringList sonuc;
        for (const Satir &s :
             bekle(c.vt().oku("SELECT miktar FROM stok_receteleri WHERE stok_id = ? AND silindi = 0", {ezme})))
            sonuc << s[0].toString();
        return sonuc;
    };
    // The first ingredient is written by a, the second by b. Both take the same one, then both
    // replace it with different ones, and then both use one that was dropped or given up in the
    // round before.
    const std::pair<QString, QString> durumlar[] = {{stok, stok}, {tuz, kekik}, {kekik, stok}};
    int miktar = 0;
    for (const auto &[birinci, ikinci] : durumlar) {
        yaz(a, birinci, ++miktar);
        // The added 10 shows whose recipe stands: a writes 1, 2 and 3, b writes 11, 12 and 13. Two
        // quantities in the result would be a mixture of both recipes.
        yaz(b, ikinci, miktar + 10);
        for (Cihaz *c : {&a, &b, &a})
            EXPECT_TRUE(c->esitle());
        for (const Satir &paket : bekle(b.vt().oku("SELECT sira FROM giden_kutusu"))) // told to whoever came second
            bekle(b.motor().vazgec(paket.sayi("sira")));
        EXPECT_EQ(recete(a), QStringList{QString::number(miktar) + ".0000"});
        EXPECT_EQ(recete(b), recete(a));
    }
}

TEST_F(IkiCihaz, OfACorrectionAndADeletionTheSecondIsTold)
{
    // Takes the newest movement without leaving out deleted ones. That works because the steps act
    // before the other device's deletion has arrived, and the last case adds a newer movement
    // first.
    const auto hareket = [&](Cihaz &c) {
        return bekle(c.vt().oku("SELECT * FROM stok_hareketleri WHERE stok_id = ? ORDER BY olusturma DESC", {stok}))
            .first();
    };
    const auto duzelt = [&](Cihaz &c, int miktar) {
        StokHareketi yeni = hareketOku(hareket(c));
        yeni.miktar = Ondalik(miktar);
        bekle(hareketServisi(c).kaydet(yeni, hareket(c)));
    };
    const auto sil = [&](Cihaz &c) { bekle(hareketServisi(c).sil(hareket(c))); };
    const auto sonra = [&](int reddedilen, int miktar) {
        EXPECT_TRUE(a.esitle() && b.esitle());
        const Satirlar paketler = bekle(b.vt().oku("SELECT sira FROM giden_kutusu"));
        EXPECT_EQ(paketler.size(), reddedilen);
        for (const Satir &paket : paketler)
            bekle(b.motor().vazgec(paket.sayi("sira")));
        // The second sync comes after b has given up its package, and both devices must then show
        // the stock that a's change made.
        for (Cihaz *c : {&a, &b}) {
            EXPECT_TRUE(c->esitle());
            EXPECT_EQ(stokMiktar(kart(*c)), Ondalik(miktar));
        }
    };
    duzelt(a, 30);
    sil(b);
    sonra(1, 30);
    sil(a);
    duzelt(b, 40);
    sonra(1, 0);

    bekle(hareketServisi(a).kaydet(
        {.stokId = stok, .depoId = depo, .tarih = QDate::currentDate(), .miktar = Ondalik(5)}));
    ASSERT_TRUE(a.esitle() && b.esitle());
    sil(a);
    sil(b);
    sonra(0, 0);
}

TEST_F(IkiCihaz, GoodsInADeletedCardOrWarehouseStayInView)
{
    DepoServisi &depolar = depoServisiSaglayici(a.kap());
    const QString fistik = bekle(stokServisi(a).kartKaydet({.alanlar = {{"ad", "Fıstık"}, {"birim", "Kg"}}}));
    const QString fuar = bekle(depolar.kaydet({{"ad", "Fuar"}, {"aktif", 1}}));
    ASSERT_TRUE(a.esitle() && b.esitle());
    // While the server is down nothing can travel, so b takes in goods without knowing that a has
    // deleted the card or the warehouse.
    servis.dur();
    bekle(stokServisi(a).sil(*bekle(a.vt().satirOku("stoklar", fistik))));
    bekle(depolar.sil(*bekle(a.vt().satirOku("depolar", fuar))));
    // Crosses the two cases: a deleted card in a warehouse that exists, and an existing card in a
    // deleted warehouse.
    for (const auto &[stokId, depoId] : {std::pair(fistik, depo), std::pair(stok, fuar)})
        bekle(hareketServisi(b).kaydet({.stokId = stokId,
                                        .depoId = depoId,
                                        .tarih = QDate::currentDate(),
                                        .miktar = Ondalik(100),
                                        .birimFiyat = Ondalik(500)}));
    servis.basla();
    ASSERT_TRUE(a.esitle() && b.esitle() && a.esitle());

    for (Cihaz *c : {&a, &b}) {
        const auto kart = [&] {
            for (const EnvanterSatiri &s : envanterCikar(bekle(stoklarSaglayici(c->kap()).ilk())))
                if (s.id == fistik)
                    return s.ad + ' ' + s.tutar.m(2);
            return QString();
        };
        // The value is 100 × 500 = 50000.00. The list is asked again until it shows the goods, as
        // it may still be catching up with the sync.
        EXPECT_TRUE(olunca([&] { return kart() == "Fıstık (silindi) 50000.00"; }));
        const auto ozet = depolarOzetSaglayici(c->kap());
        QStringList gorunenler;
        for (const Satir &d : bekle(ozet->ilk()))
            gorunenler << d.metin("ad") + ' ' + d.metin("aktif") + ' ' + d.metin("kalem_sayisi");
        // Fuar was saved as active but has to show 0 once it is deleted, with the 1 item that
        // still lies in it.
        EXPECT_TRUE(gorunenler.contains("Fuar (silindi) 0 1")) << gorunenler.join(", ").toStdString();
    }
    const Satir silinen = *bekle(a.vt().satirOku("stoklar", fistik));
    const QString sube = bekle(depolar.kaydet({{"ad", "Şube"}, {"aktif", 1}}));
    EXPECT_THROW(bekle(depolar.transfer({}, sube, depo, {{silinen, Ondalik(1)}}, QDate::currentDate())), KuralHatasi);

    bekle(hareketServisi(a).kaydet({.stokId = fistik, // so that somebody can settle them
                                    .depoId = depo,
                                    .tarih = QDate::currentDate(),
                                    .giris = false,
                                    .miktar = Ondalik(100)}));
    // Turns kart to the deleted card, which it can still load. Writing off the 100 must leave
    // nothing: a deleted card takes a manual movement, though the transfer above was refused.
    stok = fistik;
    EXPECT_TRUE(stokMiktar(kart(a)).sifir());
}
