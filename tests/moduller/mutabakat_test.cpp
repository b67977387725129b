/*
 * Lets two or three devices of one company work at random on the same records and then checks that
 * the books agree. The first device fills the books and sends them, the second signs in to get
 * them, and from then on both draw steps from one seeded generator. In one kind of run the server
 * is stopped while they work; in the other it fails, stops and returns in between. Afterwards
 * refused packages are tried again or given up until the outboxes are empty. Then devices and
 * server are compared, and queries look for records that contradict each other, so an empty result
 * is the right one.
 */
#include "cihaz.h"
#include "deneme.h"

#include "moduller/cari/cari_servisi.h"
#include "moduller/depo/depo_servisi.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/fatura/fatura_turleri.h"
#include "moduller/stok/sayim/sayim_servisi.h"
#include "moduller/stok/stok_hareket_servisi.h"

#include <QDir>

#include <random>

namespace {

// Two devices of one company have no network, and their users correct, delete, count and transfer the same things, in
// an order that is the same for a seed. Afterwards all books agree, with each other and within themselves. More seeds
// than those of every run: ZELMORA_TOHUM=200 build/asan/tests/deneme_moduller --gtest_filter='*Mutabakat*'
class Mutabakat : public testing::TestWithParam<int> {
protected:
    // The first device makes something of each sort before the second one signs in, so both start
    // with the same books and have records in common to disagree about. These steps draw from the
    // generator too, so a change here changes what a seed does later.
    Mutabakat()
    {
        a.girisYap();
        // Accounts that keep a foreign currency are left out, as the bank account below is a lira
        // one too. Sorting by id makes the choice repeatable for the same data.
        cariler = idler("SELECT id FROM cariler WHERE silindi = 0 AND doviz_kullan = 0 ORDER BY id LIMIT 3");
        stoklar = idler("SELECT id FROM stoklar WHERE silindi = 0 ORDER BY id LIMIT 3");
        depolar = idler("SELECT id FROM depolar WHERE silindi = 0 ORDER BY id LIMIT 2");
        kasa = idler("SELECT id FROM kasalar WHERE silindi = 0 ORDER BY id").first();
        banka = idler("SELECT id FROM banka_hesaplari WHERE silindi = 0 AND doviz_kod = 'TRY' ORDER BY id").first();

        for (int i = 0; i < 3; ++i)
            bekle(cari(a).islemKaydet(tahsilat()));
        bekle(cari(a).virman(
            {.borcluId = cariler[1], .alacakliId = cariler[0], .tarih = gun, .tutar = 70, .aciklama = "Virman"}));
        for (const QString &stok : std::as_const(stoklar))
            bekle(hareketServisi(a).kaydet(
                {.stokId = stok, .depoId = depolar[0], .tarih = gun, .miktar = 20, .birimFiyat = 5}));
        bekle(transfer(a));
        bekle(sayimServisi(a).kaydet("Raf", depolar[0], sayilan()));
        for (const QString &tur : belgeTurleri)
            bekle(fatura(a).kaydet(yeniBelge(a, tur)));
        EXPECT_TRUE(a.esitle());
        b.girisYap();
        // With empty outboxes here, whatever agsizCalis later finds in them was written without a
        // network.
        for (Cihaz *c : {&a, &b}) // packages are numbered from here on
            EXPECT_EQ(idler("SELECT sira FROM giden_kutusu", *c), QStringList());
        // The packages of the preparation are subtracted later, so the count has to be taken after
        // the first device has sent them.
        ilkPaket = paketSayisi();
    }

    // Gives 0 to n - 1, and n must be greater than 0. The remainder is used because the numbers of
    // mt19937 are laid down by the standard, while those of the library's distributions may differ
    // between implementations.
    int sec(int n) { return int(uretec() % unsigned(n)); }
    // The list must not be empty. The result refers into the list, so with a temporary list it has
    // to be used or copied within the same expression.
    template <class T> const T &sec(const QList<T> &liste) { return liste[sec(int(liste.size()))]; }
    QStringList idler(const QByteArray &sql, Cihaz &c) { return metinler(bekle(c.vt().oku(sql))); }
    QStringList idler(const QByteArray &sql) { return idler(sql, a); }
    // Takes the first column of each row as text; a query for it puts whatever is to be compared
    // into one column.
    static QStringList metinler(const Satirlar &satirlar)
    {
        QStringList sonuc;
        for (const Satir &s : satirlar)
            sonuc << s[0].toString();
        return sonuc;
    }
    // A live row of the device by chance; empty when there is none.
    Satir satir(Cihaz &c, const QByteArray &kosul)
    {
        // The condition has to contain a WHERE already, since another AND is added to it. The
        // order is fixed so that the same draw meets the same row.
        const Satirlar satirlar = bekle(c.vt().oku("SELECT * FROM " + kosul + " AND silindi = 0 ORDER BY id"));
        return satirlar.isEmpty() ? Satir() : sec(satirlar);
    }

    static CariServisi &cari(Cihaz &c) { return cariServisiSaglayici(c.kap()); }
    static StokHareketServisi &hareketServisi(Cihaz &c) { return stokHareketServisiSaglayici(c.kap()); }
    static SayimServisi &sayimServisi(Cihaz &c) { return sayimServisiSaglayici(c.kap()); }
    static DepoServisi &depo(Cihaz &c) { return depoServisiSaglayici(c.kap()); }

    // Two times in three money comes in, otherwise it goes out, over 100, 150 or 200. The third
    // place, "evrak", names neither a box nor a bank account.
    CariIslem tahsilat()
    {
        return {.tahsilat = sec(3) > 0,
                .cariId = sec(cariler),
                .yer = sec(QList<ParaYeri>{{"nakit", kasa}, {"dekont", banka}, {"evrak"}}),
                .tarih = gun,
                .tutar = 100 + 50 * sec(3)};
    }
    // Counts of 15 to 24 lie around the 20 that were put in, so posting one may raise, lower or
    // keep the stock.
    QList<SayimSatiri> sayilan()
    {
        QList<SayimSatiri> sonuc;
        for (const QString &id : std::as_const(stoklar))
            sonuc << SayimSatiri{.stokId = id, .ad = id, .sayilan = QString::number(15 + sec(10))};
        return sonuc;
    }
    // The two warehouses are taken by kaynak and 1 - kaynak, so they always differ, and either
    // direction occurs. The caller has to wait for the task.
    Gorev<QString> transfer(Cihaz &c)
    {
        const int kaynak = sec(2);
        return depo(c).transfer("Transfer", depolar[1 - kaynak], depolar[kaynak],
                                {{.stok = Satir{{"id", sec(stoklar)}, {"ad", "Stok"}}, .miktar = Ondalik(1 + sec(4))}},
                                gun);
    }

    // Documents: made, corrected, continued by others and deleted.
    static FaturaServisi &fatura(Cihaz &c) { return faturaServisiSaglayici(c.kap()); }
    // A device may not have the record yet. The exception is of the sort that agsizCalis takes for
    // a step that can't be done now, so the run goes on with the next step.
    static Satir kart(Cihaz &c, const QString &tablo, const QString &id)
    {
        const auto satir = bekle(c.vt().satirOku(tablo, id));
        return satir ? *satir : throw KuralHatasi("The books are on their way.");
    }
    FaturaSatiri kalem(Cihaz &c)
    {
        const Satir stok = kart(c, "stoklar", sec(stoklar));
        FaturaSatiri s("stok", stok.metin("ad"));
        s.stokId = stok.metin("id");
        s.miktar = 1 + sec(5);
        s.fiyat = 50;
        return s;
    }
    // The limit is drawn again at each turn. The first line always comes, a second in two of three
    // cases, and a third in one of three after that, so a document has one to three lines.
    FaturaTaslagi yeniBelge(Cihaz &c, const QString &tur)
    {
        FaturaTaslagi t(tur);
        t.cari = kart(c, "cariler", sec(cariler));
        t.tarih = gun;
        for (int i = 0; i <= sec(3); ++i)
            t.satirlar << kalem(c);
        return t;
    }
    // Makes one change to a draft and leaves the saving to the caller. The last branch needs at
    // least one line to be there.
    void belgeDuzelt(Cihaz &c, FaturaTaslagi &t)
    {
        switch (sec(5)) {
        case 0:
            t.satirlar << kalem(c);
            break;
        case 1:
            // This may take away the last line, so the draft can reach the service empty.
            t.satirlar.removeAt(sec(int(t.satirlar.size())));
            break;
        case 2:
            t.depoSec(sec(depolar));
            break;
        case 3:
            t.odemeler.clear();
            // Payments belong to invoices alone here. The old ones are dropped in any case, and
            // two times in three a new one of 10 or 20 takes their place.
            if (t.tur.endsWith("faturasi") && sec(3))
                t.odemeler = {
                    {.yer = sec(QList<ParaYeri>{{"nakit", kasa}, {"dekont", banka}}), .tutar = 10 + 10 * sec(2)}};
            break;
        default:
            t.satirlar[0].miktar = 1 + sec(5);
        }
    }
    void belgeAdimi(Cihaz &c)
    {
        // Ids made later sort higher, so this finds the documents of the test and leaves those
        // that the company had before it.
        const Satir belge = satir(c, "belgeler WHERE id > '" + ilkBelge.toLatin1() + '\'');
        const QString id = belge.metin("id");
        // Without a document the step makes one. Otherwise, of eight cases, one makes, one
        // deletes, one archives, three correct and two continue a document as another kind.
        // Corrections weigh most because two devices correcting the same document is what
        // collides.
        switch (belge.bos() ? 0 : sec(8)) {
        case 0:
            return void(bekle(fatura(c).kaydet(yeniBelge(c, sec(belgeTurleri)))));
        case 1:
            return bekle(fatura(c).sil(id));
        case 2:
            return bekle(fatura(c).arsivle(id, sec(2)));
        case 3:
        case 4:
        case 5: {
            FaturaTaslagi t = bekle(fatura(c).yukle(id));
            belgeDuzelt(c, t);
            return void(bekle(fatura(c).kaydet(t)));
        }
        default: {
            // Some kinds can't be continued as another; then the step does nothing.
            const QStringList hedefler = donusumHedefleri(belge.metin("tur"));
            if (hedefler.isEmpty())
                return;
            FaturaTaslagi t = bekle(fatura(c).donusumTaslagi(id, sec(hedefler)));
            t.tarih = gun;
            // Half of the time the draft is changed before it is saved, so the new document need
            // not repeat the one it comes from.
            if (sec(2))
                belgeDuzelt(c, t);
            bekle(fatura(c).kaydet(t));
        }
        }
    }

    // Half of the steps are about documents, or all of them when yalnizBelgeler is set. The rest
    // deal with money, stock and counts.
    void adim(Cihaz &c)
    {
        if (yalnizBelgeler || sec(2))
            return belgeAdimi(c);
        // Candidates for all cases are read before one is chosen, and a case whose candidate is
        // missing does nothing. That is normal: the other steps delete what these look for.
        const Satir hareket = satir(c, "cari_hareketleri WHERE kaynak_tur = 'tahsilat'");
        const Satir virman = satir(c, "cari_hareketleri WHERE kaynak_tur = 'virman'");
        const Satir stokHareketi = satir(c, "stok_hareketleri WHERE islem_turu = 'manuel'");
        const Satir aktarim = satir(c, "stok_hareketleri WHERE islem_turu = 'transfer'");
        const Satir sayim = satir(c, "sayim_taslaklari WHERE durum = 'taslak'");
        switch (sec(12)) {
        case 0:
            return void(bekle(cari(c).islemKaydet(tahsilat())));
        case 1:
        case 2:
        case 3:
            // A correction keeps the bag_id of the old movement and draws everything else anew, so
            // account, box and amount may all change at once.
            return hareket.bos() ? void() : void(bekle(cari(c).islemKaydet(tahsilat(), hareket.metin("bag_id"))));
        case 4:
            return hareket.bos() ? void() : bekle(cari(c).islemSil(hareket));
        case 5:
            return virman.bos() ? void() : bekle(cari(c).virmanSil(virman.metin("bag_id")));
        case 6:
            return stokHareketi.bos() ? void()
                                      : void(bekle(hareketServisi(c).kaydet({.stokId = stokHareketi.metin("stok_id"),
                                                                             .depoId = sec(depolar),
                                                                             .tarih = gun,
                                                                             .miktar = 10 + sec(20),
                                                                             .birimFiyat = 5},
                                                                            stokHareketi)));
        case 7:
            return stokHareketi.bos() ? void() : bekle(hareketServisi(c).sil(stokHareketi));
        case 8:
            bekle(transfer(c));
            return;
        case 9:
            return aktarim.bos() ? void() : bekle(depo(c).transferSil(aktarim));
        // Two of the twelve cases post an open count. Both devices may post the same one, and the
        // check for one correction per card is there for this.
        default:
            if (!sayim.bos())
                bekle(sayimServisi(c).isle(sayim.metin("id")));
        }
    }

    // Gives one of the server's four synchronisation paths one of five faults. The number drawn
    // must match the length of the list.
    void kusurVer()
    {
        static constexpr Kusur kusurlar[] = {Kusur::yavas, Kusur::sunucuHatasi, Kusur::cop, Kusur::yarimGovde,
                                             Kusur::yanitsizKapat};
        const QStringList yollar{"senkron/gonder", "senkron/al", "senkron/kayit", "senkron/numara-blogu"};
        servis.kusurVer(sec(yollar), kusurlar[sec(5)]);
    }
    // The pattern takes the database along with the files that SQLite keeps beside it, as the
    // latest changes may still be in its log. QFile::copy doesn't overwrite, hence the removal
    // first.
    static QString kopyala(const QString &kaynak, const QString &hedef)
    {
        QDir().mkpath(hedef);
        for (const QString &ad : QDir(kaynak).entryList({"zelmora.sqlite*"}, QDir::Files)) {
            QFile::remove(hedef + '/' + ad);
            EXPECT_TRUE(QFile::copy(kaynak + '/' + ad, hedef + '/' + ad));
        }
        return hedef;
    }
    // Puts a device back to an earlier state, as after restoring a backup. It is closed before its
    // files are touched. The old files go first, because a newer log left beside an older database
    // would not belong to it. The device then starts again on what was copied.
    static void geriYukle(Cihaz &c, const QString &yedek)
    {
        c.kapat();
        for (const QString &ad : QDir(c.klasor()).entryList({"zelmora.sqlite*"}, QDir::Files))
            QFile::remove(c.klasor() + '/' + ad);
        kopyala(yedek, c.klasor());
        c.yenidenBaslat();
    }

    int paketSayisi() { return int(servis.oku("SELECT id FROM servis_paketleri").size()); }
    // Packages that the server has refused and that wait for their user's decision.
    QStringList reddedilenler(Cihaz &c) { return idler("SELECT sira FROM giden_kutusu WHERE durum = 'hata'", c); }

    // What each user decides on his refused packages, with a pass after it.
    void kararVer(Cihaz &c, bool hepsindenVazgec)
    {
        EXPECT_TRUE(esitle(c)) << c.motor().durum.deger().sonHata.toStdString();
        // The list is taken once, but a decision on one package may settle others, so each is
        // looked up again before it is decided on.
        for (const QString &sira : reddedilenler(c)) {
            if (!reddedilenler(c).contains(sira)) // another one's new try has taken it along
                continue;
            // With hepsindenVazgec nothing is drawn and everything is given up, which is how the
            // rounds come to an end. Otherwise it is even chances.
            const bool birak = hepsindenVazgec || sec(2);
            bekle(birak ? c.motor().vazgec(sira.toLongLong()) : c.motor().tekrarDene(sira.toLongLong()));
            // Adds one for a package given up and nothing for one tried again, since the latter
            // may still be applied.
            cozulen += birak;
        }
        EXPECT_TRUE(esitle(c));
    }
    // Also notes the packages for additions to deleted documents. They can be seen in the outbox
    // only for a while, so it is looked at after each pass, and a set keeps one that is seen twice
    // from counting twice.
    bool esitle(Cihaz &c)
    {
        const bool tamam = c.esitle();
        for (const QString &paket : idler("SELECT paket_id FROM giden_kutusu WHERE ozet LIKE 'Silinen belgeye %'", c))
            kalanlar.insert(paket);
        return tamam;
    }

    // Cash, bank, accounts and stock of the first device, which by now holds what all hold.
    void defterlerTutar()
    {
        // One receipt is told twice, by the account and by the cash box or bank. The account's
        // credit stands against inflow in cash and debit at the bank, so the columns are paired
        // accordingly and the sorted lines must be equal.
        EXPECT_EQ(
            idler("SELECT bag_id || ' ' || islem_turu || ' ' || alacak || ' ' || borc FROM cari_hareketleri"
                  " WHERE silindi = 0 AND kaynak_tur = 'tahsilat' AND islem_turu IN ('nakit', 'dekont') ORDER BY 1"),
            idler("SELECT bag_id || ' nakit ' || giris || ' ' || cikis FROM kasa_hareketleri"
                  " WHERE silindi = 0 AND kaynak_tur = 'tahsilat' UNION ALL"
                  " SELECT bag_id || ' dekont ' || borc || ' ' || alacak FROM banka_hareketleri"
                  " WHERE silindi = 0 AND kaynak_tur = 'tahsilat' ORDER BY 1"))
            << "account, cash and bank tell the same";
        // Balances are kept in whole kuruş, so each movement is rounded to kuruş before summing;
        // adding fractions first could drift. Places without movements are left out on both sides.
        // An account or a card is the place, whichever the row has.
        for (Cihaz *c : {&a, &b})
            EXPECT_EQ(idler("SELECT yer || ' ' || bakiye_k FROM yx_bakiyeler WHERE hareket <> 0 ORDER BY yer", *c),
                      idler("SELECT yer || ' ' || CAST(SUM(ROUND(k * 100)) AS INTEGER) FROM ("
                            "SELECT kasa_id AS yer, giris - cikis AS k FROM kasa_hareketleri WHERE silindi = 0 UNION"
                            " ALL SELECT COALESCE(hesap_id, kredi_karti_id), borc - alacak FROM banka_hareketleri"
                            " WHERE silindi = 0) WHERE yer <> '' GROUP BY yer ORDER BY yer"))
                << "the balances that the file keeps are those of its movements";
        // A transfer between accounts has two live rows under its bag_id, one for each side, and
        // anything else has one. A half-deleted or doubled entry breaks this.
        EXPECT_EQ(idler("SELECT bag_id FROM cari_hareketleri WHERE silindi = 0 AND bag_id <> '' GROUP BY bag_id"
                        " HAVING COUNT(*) <> CASE MAX(kaynak_tur) WHEN 'virman' THEN 2 ELSE 1 END"),
                  QStringList());
        // yon carries the direction, so leaving and arriving cancel out: -3 and 3 give 0.
        EXPECT_EQ(idler("SELECT bag_id FROM stok_hareketleri WHERE silindi = 0 AND islem_turu = 'transfer'"
                        " GROUP BY bag_id, stok_id HAVING SUM(yon * miktar) <> 0"),
                  QStringList())
            << "what left one warehouse is in the other";
        EXPECT_EQ(idler("SELECT kaynak_id FROM stok_hareketleri WHERE silindi = 0 AND kaynak_tur = 'sayim'"
                        " GROUP BY kaynak_id, stok_id HAVING COUNT(*) > 1"),
                  QStringList())
            << "a count corrects a card once";
        // Deleted rows are counted on purpose: a number that was given to a deleted entry must not
        // be given again. The two rows of a transfer share theirs.
        EXPECT_EQ(idler("SELECT evrak_no FROM cari_hareketleri WHERE kaynak_tur <> 'belge' GROUP BY evrak_no"
                        " HAVING COUNT(*) > CASE MAX(kaynak_tur) WHEN 'virman' THEN 2 ELSE 1 END"),
                  QStringList())
            << "a number is given once";
        // Several rows may share a number if they belong to one operation, which is known by
        // bag_id, else by its source, else by the row itself. IS NOT also keeps rows without a
        // kaynak_tur, which a plain <> would drop.
        EXPECT_EQ(idler("SELECT evrak_no FROM stok_hareketleri WHERE kaynak_tur IS NOT 'belge' GROUP BY evrak_no"
                        " HAVING COUNT(DISTINCT COALESCE(bag_id, kaynak_id, id)) > 1"),
                  QStringList());
    }

    // What every document says, its movements say too.
    void belgelerTutar()
    {
        // Limits the rules to live documents that were made by the test.
        const QByteArray yeni = "b.id > '" + ilkBelge.toLatin1() + "' AND b.silindi = 0 ";
        // Goes into a subquery and ties a movement to the document b of the query around it.
        const QByteArray kimin = " kaynak_tur = 'belge' AND kaynak_id = b.id AND silindi = 0";
        // Each query lists the documents that break its rule. Where something must have happened
        // once, the amounts are joined into a text: 120 posted twice reads "120;120" and doesn't
        // equal "120", while a missing entry reads as empty. A delivery note burdens the account
        // until it is invoiced. The rule about continuing compares a count with a condition worth
        // 0 or 1, so two successors break it as surely as one that the document doesn't mention.
        const std::pair<const char *, QByteArray> kurallar[] = {
            {"the account owes what the document says, once",
             "SELECT b.tur || ' ' || b.belge_no FROM belgeler b WHERE " + yeni +
                 "AND COALESCE((SELECT group_concat(borc + alacak, ';') FROM cari_hareketleri WHERE islem_turu IN"
                 " ('fatura', 'irsaliye') AND" +
                 kimin +
                 "), '') <> CASE WHEN b.tur IN ('satis_faturasi', 'alis_faturasi') OR (b.tur = 'satis_irsaliyesi' AND"
                 " b.faturalandi = 0) THEN CAST(b.odenecek + 0 AS TEXT) ELSE '' END"},
            {"the total is that of the lines",
             "SELECT b.tur || ' ' || b.belge_no FROM belgeler b WHERE " + yeni +
                 "AND ROUND(b.matrah * 100) <> (SELECT ROUND(SUM(ara_tutar) * 100) FROM belge_satirlari WHERE"
                 " belge_id = b.id AND silindi = 0)"},
            {"what a line says has moved, once",
             "SELECT b.tur || ' ' || b.belge_no FROM belgeler b JOIN belge_satirlari s ON s.belge_id = b.id AND"
             " s.silindi = 0 WHERE " +
                 yeni +
                 "AND COALESCE((SELECT group_concat(depo_id || miktar, ';') FROM stok_hareketleri WHERE"
                 " kaynak_satir_id = s.id AND" +
                 kimin + "), '') <> COALESCE(s.depo_id || s.miktar, '')"},
            {"cash and bank hold what was paid",
             "SELECT b.tur || ' ' || b.belge_no FROM belgeler b WHERE " + yeni +
                 "AND (SELECT TOTAL(borc - alacak) FROM cari_hareketleri WHERE islem_turu IN ('nakit', 'dekont') AND" +
                 kimin + ") + (SELECT TOTAL(giris - cikis) FROM kasa_hareketleri WHERE" + kimin +
                 ") + (SELECT TOTAL(borc - alacak) FROM banka_hareketleri WHERE" + kimin + ") <> 0"},
            {"a document is continued once, and says so",
             "SELECT b.tur || ' ' || b.belge_no FROM belgeler b WHERE " + yeni +
                 "AND b.tur NOT LIKE '%faturasi' AND (SELECT COUNT(DISTINCT s.belge_id) FROM belge_satirlari k JOIN"
                 " belge_satirlari s ON s.kaynak_satir_id = k.id AND s.belge_id <> b.id AND s.silindi = 0 WHERE"
                 " k.belge_id = b.id) <> (b.faturalandi = 1 OR b.durum_kod = 3)"},
            {"no number is given twice",
             "SELECT b.belge_no FROM belgeler b WHERE " + yeni + "GROUP BY b.tur, b.belge_no HAVING COUNT(*) > 1"},
        };
        for (const auto &[kural, sql] : kurallar)
            EXPECT_EQ(idler(sql), QStringList()) << kural;
        silinenlerButun();
    }

    // Stands apart from belgelerTutar because it must hold even after failures and restored
    // backups, where it is called alone.
    void silinenlerButun()
    {
        for (const QByteArray tablo :
             {"belge_satirlari", "stok_hareketleri", "cari_hareketleri", "kasa_hareketleri", "banka_hareketleri"}) {
            // Lines point to their document directly; movements name a source that must be of the
            // kind 'belge' as well.
            const QByteArray belge = tablo == "belge_satirlari" ? "belge_id" : "kaynak_tur = 'belge' AND kaynak_id";
            EXPECT_EQ(idler("SELECT h.id FROM " + tablo + " h WHERE silindi = 0 AND " + belge +
                            " IN (SELECT id FROM belgeler WHERE silindi = 1)"),
                      QStringList())
                << "a deleted document has taken all with it";
        }
    }

    // A whole run: work apart, meet, decide, compare. The server is stopped before the first step,
    // so neither device learns what the other does until all steps are done.
    void agsizCalis()
    {
        int yazilan = 0;
        servis.dur();
        for (Cihaz *c : {&a, &b}) {
            // Five to ten steps for each device.
            for (int i = 5 + sec(6); i > 0; --i) {
                // A refused step is part of the game and the next one follows. Other exceptions
                // end the test.
                try {
                    adim(*c);
                } catch (const KuralHatasi &) { // such as a count of what is deleted
                }
            }
            // Counted before the server returns, while the outbox still holds everything that was
            // written.
            yazilan += int(idler("SELECT sira FROM giden_kutusu", *c).size());
        }
        servis.basla();

        // Decides which device meets the server first: with true the second one does, with false
        // the first. Whoever comes first has its changes applied, and the other finds them there.
        const bool once = sec(2);
        // Six rounds in turns. In the last two, one for each device, whatever is still refused is
        // given up, so no package can stay behind.
        for (int i = 0; i < 6; ++i)
            kararVer(i % 2 == once ? a : b, i > 3);
        for (Cihaz *c : {&a, &b}) {
            EXPECT_TRUE(esitle(*c));
            EXPECT_EQ(idler("SELECT ozet FROM giden_kutusu", *c), QStringList());
            // The device's database is compared with the server's, and with both devices equal to
            // the server they are equal to each other.
            EXPECT_EQ(farklar(c->vt(), servis), QStringList());
        }
        // Messages about packages that were withdrawn without asking the user. Those about a grown
        // document are removed, as their package did go in and is counted with the applied ones.
        QStringList cekilenler = a.okunanlar() + b.okunanlar(); // given up by themselves
        cekilenler.removeIf([](const QString &soylenen) {       // went in, into a document that had grown meanwhile
            return soylenen.startsWith("Faturaladığınız belgenin tutarı");
        });
        // No package may vanish silently. If 14 were written and none was added by a pass, 11
        // applied, 2 given up by a user and 1 withdrawn with a message make 14 again. Packages in
        // kalanlar arose during synchronisation, after yazilan was counted, so they are added on
        // that side.
        EXPECT_EQ(paketSayisi() - ilkPaket + cozulen + cekilenler.size(), yazilan + kalanlar.size())
            << "each package was applied or its user told";

        // Checked last, since most of these queries read the first device alone, which must equal
        // the others by then.
        defterlerTutar();
        belgelerTutar();
    }

    const QDate gun = QDate::currentDate();
    const QStringList belgeTurleri{"satis_faturasi", "alis_faturasi",  "satis_irsaliyesi",
                                   "alinan_siparis", "verilen_teklif", "servis_fisi"};
    // The only source of chance in a run, so a failing seed can be run again by its number.
    std::mt19937 uretec{unsigned(GetParam())};
    // The order of these members matters: the server needs the folder and the devices need the
    // server's address. They are destroyed in reverse, so the devices go before the server and the
    // server before its folder.
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path(), {.gecikme = std::chrono::milliseconds(30)}};
    Cihaz a{servis.adres()};
    Cihaz b{servis.adres()};
    QStringList cariler;
    QStringList stoklar;
    QStringList depolar;
    QString kasa;
    QString banka;
    // Made before the body of the constructor runs, so the documents of the preparation count as
    // the test's own.
    const QString ilkBelge = YerelYazici::yeniId(); // ids sort by their time
    // Set by a test after the preparation, which therefore is the same for both kinds of run.
    bool yalnizBelgeler = false;
    int ilkPaket = 0;
    int cozulen = 0; // refused packages that a user was told of and gave up
    QSet<QString> kalanlar; // packages of what was added to a document while another device deleted it
};

} // namespace

TEST_P(Mutabakat, AllBooksAgreeWhateverTwoDevicesDidWithoutANetwork) { agsizCalis(); }

// Steps that all go to documents meet the same ones far more often than a mixed run does.
TEST_P(Mutabakat, DocumentsAgreeWhateverTwoDevicesDidWithThemWithoutANetwork)
{
    yalnizBelgeler = true;
    agsizCalis();
}

// Here work, synchronisation and failures are mixed instead of following each other. What happens
// in between may fail; what counts is that the books agree once everything works again.
TEST_P(Mutabakat, AllBooksAgreeWhateverFailedMeanwhile)
{
    const QTemporaryDir yedekler;
    Cihaz ikiz(servis.adres()); // another machine, with a copy of the first one's data folder
    const std::array<Cihaz *, 3> cihazlar{&a, &b, &ikiz};
    // The latest backup of each device, empty until one was made.
    std::array<QString, 3> yedek;
    // The twin starts from the first device's files before it signs in, so it signs in as a device
    // that already has its books.
    geriYukle(ikiz, kopyala(a.klasor(), yedekler.filePath("ikiz")));
    ikiz.girisYap();

    // Remembers whether the server runs, since one of the cases below switches it and the end has
    // to start it if it was left stopped.
    bool acik = true;
    // Makes a device usable again after what the cases below do to it: no further broken disk,
    // signed in, and in the first company. The company can be chosen only within a session, so
    // signing in comes first.
    const auto hazirla = [&](Cihaz &c) {
        c.vt().bozulacakIs = -1;
        if (c.durum().asama != OturumAsamasi::hazir)
            c.girisYap();
        if (c.durum().sirketId != servis.sirketId())
            bekle(c.oturum().sirketSec(servis.sirketId()));
    };
    for (int i = 0; i < 80; ++i) {
        const int no = sec(3);
        Cihaz &c = *cihazlar[size_t(no)];
        try {
            // Of 30 cases, 18 are disturbances or care and 12 are work. Two of the latter run two
            // pieces of work at once.
            switch (const int n = sec(30)) {
            case 0:
            case 1:
            case 2:
                kusurVer();
                break;
            case 3:
            case 4:
                (void)c.motor().tamTur(); // goes on while other things happen
                break;
            case 5:
            case 6:
            case 7:
                c.esitle();
                break;
            case 8:
                (acik = !acik) ? servis.basla() : servis.dur();
                break;
            case 9:
                c.yenidenBaslat();
                break;
            case 10:
                // The folder is named after the step, so a new backup never mixes with an older
                // one.
                yedek[size_t(no)] = kopyala(c.klasor(), yedekler.filePath(QString::number(i)));
                break;
            case 11:
                // A restored device is behind the server and may have lost what it had not sent
                // yet, which is one of the states to recover from.
                if (!yedek[size_t(no)].isEmpty())
                    geriYukle(c, yedek[size_t(no)]);
                break;
            case 12:
            case 13:
                // Decisions are taken here in the middle of the run, and a package may have been
                // settled by then; the exception of that ends the step and not the test.
                for (const QString &sira : reddedilenler(c))
                    bekle(sec(2) ? c.motor().vazgec(sira.toLongLong()) : c.motor().tekrarDene(sira.toLongLong()));
                break;
            case 14:
                // One of the next twelve pieces of database work will break, and it stays so until
                // it is met or hazirla clears it.
                c.vt().bozulacakIs = sec(12);
                break;
            case 15:
                (void)c.motor().tamTur();
                // Signing out must cope with the pass that was started just before and is still
                // under way. Changing the company in the next case is the same test for another
                // exit.
                bekle(c.oturum().cikisYap());
                break;
            case 16:
                (void)c.motor().tamTur();
                bekle(c.oturum().sirketSec(servis.sirketId(1)));
                break;
            case 17:
                hazirla(c);
                break;
            default:
                if (n < 20 && c.durum().asama == OturumAsamasi::hazir) {
                    // If adim throws, ayniAnda is dropped without having been awaited. This waits
                    // for the database to finish what was begun, and as it was declared first it
                    // runs after ayniAnda is gone.
                    const auto bitsin = qScopeGuard([&] { bekle(c.vt().bosalt()); });
                    // Begun before the other step and awaited after it, so both write to one
                    // database at the same time.
                    auto ayniAnda = cari(c).islemKaydet(tahsilat());
                    adim(c);
                    bekle(std::move(ayniAnda));
                } else {
                    adim(c);
                }
            }
        } catch (const std::exception &) { // no answer, a broken disk, a count of what is deleted
        }
    }
    // Faults go first and the server is back before the devices are prepared, because signing in
    // and choosing a company need its answers.
    servis.kusurlariSil();
    if (!acik)
        servis.basla();
    for (Cihaz *c : cihazlar)
        hazirla(*c);
    // Three rounds for each device in turn. In the first the user may try again; in the other two
    // everything refused is given up.
    for (int i = 0; i < 9; ++i)
        kararVer(*cihazlar[size_t(i % 3)], i > 2);
    // The twin is compared as well, so three devices must agree with the server.
    for (Cihaz *c : cihazlar) {
        EXPECT_TRUE(c->esitle());
        EXPECT_EQ(idler("SELECT ozet FROM giden_kutusu", *c), QStringList());
        EXPECT_EQ(farklar(c->vt(), servis), QStringList());
    }
    // Packages are not counted here as in agsizCalis: a restored backup takes some away from an
    // outbox and brings others back.
    defterlerTutar();
    silinenlerButun();
}

// Seeds 1 to 3 in every run, as an unset variable reads as 0. Range leaves out its end, hence the
// 1 that is added: 200 gives the seeds 1 to 200. A value below 3 doesn't lower the number.
INSTANTIATE_TEST_SUITE_P(Tohum, Mutabakat,
                         testing::Range(1, 1 + std::max(3, qEnvironmentVariableIntValue("ZELMORA_TOHUM"))));
