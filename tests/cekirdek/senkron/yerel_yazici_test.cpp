/*
 * Runs writes through a YerelYazici on a temporary SQLite database, then reads back what they left
 * in the record tables, in giden_kutusu (the packages) and in bekleyen_kayitlar (the marks). The
 * writer gets two callbacks from the fixture: one returns the current baglam, so a test changes
 * the session by editing that field, and the other counts wake-ups. Helpers build a Gorev, and
 * bekle runs it to its end and lets its exception through. The tests cover package contents,
 * refusals, nesting, injected disk failures and the making of ids.
 */
#include "cekirdek/senkron/yerel_yazici.h"
#include "deneme.h"

#include <QTemporaryDir>

namespace {
class YerelYaziciDeneme : public testing::Test {
protected:
    Gorev<QString> belgeEkle(QString tarih)
    {
        // The date is captured by value because the Gorev can run long after this call has
        // returned and its parameter is gone.
        return yazici.islem("Yeni belge", [=](IslemKurucu &k) -> Gorev<QString> {
            co_return co_await k.ekle("belgeler", {{"tur", "satis_faturasi"}, {"belge_no", "A1"}, {"tarih", tarih}});
        });
    }
    Gorev<> guncelle(QString id, Alanlar alanlar)
    {
        return yazici.islem("Değişti",
                            [=](IslemKurucu &k) -> Gorev<> { co_await k.guncelle("belgeler", id, alanlar); });
    }
    void kilitle(const QString &tarih)
    {
        // The lock is a settings row for s1, the same company that baglam carries. It is written
        // directly through vt, not as an islem.
        bekle(vt.satirYaz("ayarlar", {{"sirket_id", "s1"}, {"anahtar", "donem_kilit_tarihi"}, {"deger", tarih}}));
    }
    // Sorted by sira, so that [0] is the oldest package and last() the newest.
    Satirlar paketler() { return bekle(vt.oku("SELECT * FROM giden_kutusu ORDER BY sira")); }
    int bekleyen() { return int(bekle(vt.oku("SELECT * FROM bekleyen_kayitlar")).size()); }
    // Turns a refusal into its message, and success into an empty string. An exception that is not
    // a MesajliHata passes through and fails the test.
    template <class T> QString hatasi(Gorev<T> g)
    {
        try {
            bekle(std::move(g));
            return {};
        } catch (const MesajliHata &h) {
            return h.mesaj;
        }
    }

    // The order of these fields matters: they are destroyed from the last to the first, so the
    // writer goes before the database it uses, and the database file is closed before its folder
    // is removed.
    QTemporaryDir klasor;
    YerelVeritabani vt{klasor.filePath("d.sqlite")};
    YaziciBaglami baglam{"s1", "c1", "u1", {}};
    int uyandirma = 0;
    YerelYazici yazici{vt, [this] { return baglam; }, [this] { ++uyandirma; }};
};
} // namespace

TEST_F(YerelYaziciDeneme, writesRecordPackageAndMarkTogether)
{
    const QString id = bekle(yazici.islem("Kasa", [](IslemKurucu &k) -> Gorev<QString> {
        const QString id = co_await k.ekle("kasalar", {{"yetkili", "Ali"}, {"ad", "Merkez"}, {"sirket_id", "başka"}});
        // Here yetkili repeats the stored value, so it must be missing from the package, while the
        // quotes in the new name must come out escaped in the JSON.
        co_await k.guncelle("kasalar", id, {{"ad", "Şube \"1\""}, {"yetkili", "Ali"}});
        co_await k.sil("kasalar", id);
        // Deleting an id that does not exist neither throws nor adds a fourth operation to the
        // package.
        co_await k.sil("kasalar", "yok");
        co_return id;
    }));

    const Satir kasa = *bekle(vt.satirOku("kasalar", id));
    // The company comes from baglam: the "başka" given to ekle is overridden.
    EXPECT_EQ(kasa.metin("sirket_id") + kasa.metin("cihaz_id"), "s1c1");
    // The insert makes version 1, the update 2 and the delete 3. Each later operation in the
    // package names the version it started from, hence taban_surum 1 and then 2.
    EXPECT_EQ(kasa.sayi("surum"), 3);
    // A delete keeps the row and sets its flag, which is why satirOku above still finds it.
    EXPECT_TRUE(kasa.bayrak("silindi"));

    ASSERT_EQ(paketler().size(), 1);
    QString islemler = paketler()[0].metin("islemler");
    // The id differs on each run, so it is replaced before the texts are compared. The comparison
    // is exact: fields keep the order in which they were given, and sirket_id is not sent.
    EXPECT_EQ(islemler.replace(id, "ID"),
              R"([{"tablo":"kasalar","tur":"ekle","id":"ID","alanlar":{"yetkili":"Ali","ad":"Merkez"}},)"
              R"({"tablo":"kasalar","tur":"guncelle","id":"ID","taban_surum":1,"onceki":{"ad":"Merkez"},)"
              R"("alanlar":{"ad":"Şube \"1\""}},{"tablo":"kasalar","tur":"sil","id":"ID","taban_surum":2}])");
    // Marks count records, not operations: three changes to one row leave one mark, and the whole
    // islem wakes the listener once.
    EXPECT_EQ(bekleyen(), 1);
    EXPECT_EQ(uyandirma, 1);
}

TEST_F(YerelYaziciDeneme, writesOnlyWhatDiffers)
{
    const QString id = bekle(belgeEkle("2026-05-01"));
    // The last three fields were not given on insertion, so false, 0 and null are compared with
    // what the new row holds by itself. With no difference left there is no second package and no
    // wake-up.
    bekle(guncelle(id, {{"belge_no", "A1"}, {"iptal", false}, {"arsiv", 0}, {"vade", QVariant()}}));
    EXPECT_EQ(paketler().size(), 1);
    EXPECT_EQ(uyandirma, 1);
}

TEST_F(YerelYaziciDeneme, refusesAColumnThatTheTableLacks)
{
    const QString id = bekle(belgeEkle("2026-05-01"));
    // One unknown column refuses the whole update: the valid belge_no beside it must not be stored
    // either, so A1 is still expected below.
    EXPECT_THROW(bekle(guncelle(id, {{"belge_no", "A2"}, {"belge_nu", "A3"}})), VeritabaniHatasi);
    EXPECT_THROW(bekle(yazici.islem("x",
                                    [](IslemKurucu &k) -> Gorev<QString> {
                                        co_return co_await k.ekle("kasalar", {{"ad", "K"}, {"yetkilli", "Ali"}});
                                    })),
                 VeritabaniHatasi);
    EXPECT_EQ(bekle(vt.satirOku("belgeler", id))->metin("belge_no"), "A1");
    EXPECT_EQ(paketler().size(), 1);
}

TEST_F(YerelYaziciDeneme, sendsAWholeRowWhereItsFieldsBelongTogether)
{
    const QString id = bekle(belgeEkle("2026-05-01"));
    const auto guncelle = [&](const QString &no) {
        bekle(yazici.islem("Değişti", [=](IslemKurucu &k) -> Gorev<> {
            co_await k.guncelle("belgeler", id, {{"belge_no", no}}, Gonderilen::ButunSatir);
        }));
    };
    guncelle("A1");
    EXPECT_EQ(paketler().size(), 2); // nothing has changed, and the rest of its package relies on that
    guncelle("A2");
    const QJsonObject islem =
        QJsonDocument::fromJson(paketler().last().metin("islemler").toUtf8()).array().first().toObject();
    // Both halves carry the full row, so the unchanged tarih appears in each, but the bookkeeping
    // columns id and surum stay out.
    for (const auto &[kisim, no] : {std::pair("onceki", "A1"), std::pair("alanlar", "A2")}) {
        const QJsonObject alanlar = islem[QLatin1String(kisim)].toObject();
        EXPECT_EQ(alanlar["belge_no"].toString(), no);
        EXPECT_EQ(alanlar["tarih"].toString(), "2026-05-01");
        EXPECT_FALSE(alanlar.contains("surum") || alanlar.contains("id"));
    }
}

TEST_F(YerelYaziciDeneme, guardsTheLockedPeriod)
{
    // Both documents are made before the lock is set, since eski could not be added afterwards.
    // The lock day itself is locked: 31 March is refused and 1 April is open.
    const QString eski = bekle(belgeEkle("2024-03-31"));
    const QString yeni = bekle(belgeEkle("2024-04-01"));
    kilitle("2024-03-31");

    const QString basi = "31.03.2024 ve öncesi kilitli (dönem kilidi): bu tarihli kayıt ";
    EXPECT_TRUE(hatasi(belgeEkle("2024-03-31")).startsWith(basi + "eklenemez."));
    EXPECT_TRUE(hatasi(guncelle(eski, {{"belge_no", "B"}})).startsWith(basi + "değiştirilemez."));
    // A change of date is checked on both sides: the first is refused for the date it leaves, the
    // second for the date it would move to.
    EXPECT_NE(hatasi(guncelle(eski, {{"tarih", "2024-05-01"}})), "");
    EXPECT_NE(hatasi(guncelle(yeni, {{"tarih", "2024-03-01"}})), "");
    // These status fields may still change on a locked document.
    EXPECT_EQ(hatasi(guncelle(eski, {{"durum_kod", 2}, {"ebelge_durum", "gonderildi"}})), "");
    EXPECT_EQ(hatasi(belgeEkle("2024-04-01")), "");

    const auto satirEkle = [&](const QString &belge) {
        return yazici.islem("Satır", [=](IslemKurucu &k) -> Gorev<QString> {
            co_return co_await k.ekle("belge_satirlari", {{"belge_id", belge}, {"sira", 1}, {"ad", "x"}});
        });
    };
    // The line has no date of its own, so the date of the document named by belge_id decides.
    EXPECT_TRUE(hatasi(satirEkle(eski)).startsWith(basi));
}

TEST_F(YerelYaziciDeneme, refusesAReadOnlySessionAndWhatBeganInAnother)
{
    const QString degisti = "Bu sırada oturum veya şirket değişti; işlemin kalanı yapılmadı.";
    const int no = yazici.oturumNo();
    auto sirada = belgeEkle("2026-01-01"); // its turn comes when the books are already another's
    ++baglam.oturumNo;
    // The write was asked for under the old session number, which no longer matches when it runs.
    EXPECT_EQ(hatasi(std::move(sirada)), degisti);
    // A caller can also pass the number it noted earlier. The body does nothing, so the refusal
    // comes from the number alone.
    EXPECT_EQ(hatasi(yazici.islem("x", [](IslemKurucu &) -> Gorev<> { co_return; }, no)), degisti);
    baglam.saltOkunurMesaji = "Sadece görüntüleme modu.";
    EXPECT_EQ(hatasi(belgeEkle("2026-01-01")), "Sadece görüntüleme modu.");
    EXPECT_TRUE(paketler().isEmpty());
}

// A service inside another one's write: one package, and what failed leaves nothing in it.
TEST_F(YerelYaziciDeneme, anInnerWriteJoinsTheOuterPackage)
{
    bekle(yazici.islem("Dış", [this](IslemKurucu &k) -> Gorev<> {
        co_await k.ekle("kasalar", {{"ad", "Dış"}});
        // Nothing of the outer write is passed on here: the writer itself notices that one is open
        // and joins it.
        co_await belgeEkle("2026-01-01");
        try {
            // The inner failure is caught by the outer body, which therefore still commits,
            // without the inner row or its operation.
            co_await yazici.islem("Başarısız", [](IslemKurucu &k) -> Gorev<> {
                co_await k.ekle("kasalar", {{"ad", "Kalmaz"}});
                throw KuralHatasi("Olmaz.");
            });
        } catch (const KuralHatasi &) {
        }
    }));
    ASSERT_EQ(paketler().size(), 1);
    EXPECT_EQ(paketler()[0].metin("ozet"), "Dış");
    EXPECT_FALSE(paketler()[0].metin("islemler").contains("Kalmaz"));
    // The two marks are for the outer kasa and the inner document.
    EXPECT_EQ(bekleyen(), 2);
    EXPECT_EQ(bekle(vt.oku("SELECT * FROM kasalar")).size(), 1);
}

TEST_F(YerelYaziciDeneme, writesOneAfterTheOtherHaveTheirOwnPackages)
{
    // Here the outer write belongs to the database and is no islem, so there is no outer package
    // to join and each belgeEkle makes its own.
    bekle(vt.yazimda([this]() -> Gorev<> {
        co_await belgeEkle("2026-01-01");
        co_await belgeEkle("2026-01-02");
    }));
    EXPECT_EQ(paketler().size(), 2);
    EXPECT_EQ(bekleyen(), 2);
}

TEST_F(YerelYaziciDeneme, theDiskMayFailAnywhere)
{
    // Round n makes access n fail. A failed round must leave the database empty for the next, and
    // the loop ends with the first n that the write never reaches, when exactly one document
    // exists.
    for (int n = 0;; ++n) {
        vt.bozulacakIs = n;
        bool oldu = true;
        try {
            bekle(belgeEkle("2026-01-01"));
        } catch (const VeritabaniHatasi &) {
            oldu = false;
        }
        // Switched off before the checks, or their own reads could be the ones to fail.
        vt.bozulacakIs = -1;
        const auto belgeler = bekle(vt.oku("SELECT * FROM belgeler")).size();
        EXPECT_EQ(belgeler, paketler().size());
        EXPECT_EQ(belgeler, bekleyen());
        EXPECT_EQ(belgeler, oldu ? 1 : 0);
        if (oldu)
            break;
    }
}

TEST_F(YerelYaziciDeneme, aRowThatFollowsFromARecordHasOneId)
{
    // A hand-made source row with a fixed id, so that the start of the derived id can be foretold.
    const Satir kaynak(std::make_shared<const QStringList>(QStringList{"id", "olusturma"}),
                       {"0198c0de-1234-7abc-8def-0123456789ab", "2026-01-01T10:00:00.000"});
    const auto turev = [&](const QString &ayrim) {
        return bekle(yazici.islem(
            "x", [=](IslemKurucu &k) -> Gorev<QString> { co_return co_await k.turevId("kasalar", kaynak, ayrim); }));
    };
    const auto yaz = [&](const QString &id) {
        return yazici.islem("x", [=](IslemKurucu &k) -> Gorev<> { co_await k.ekle("kasalar", {{"ad", "K"}}, id); });
    };
    const QString id = turev("a");
    // The first 48 bits, the time part of a version 7 UUID, are taken over from the source.
    // Version and variant digits are fixed too.
    static const QRegularExpression bicim("^0198c0de-1234-7[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$");
    EXPECT_TRUE(bicim.match(id).hasMatch()) << id.toStdString();
    EXPECT_EQ(turev("a"), id);
    EXPECT_NE(turev("b"), id);

    bekle(yaz(id));
    // A living row does not change the result, so deriving and adding twice ends in a refusal and
    // not in a duplicate.
    EXPECT_EQ(turev("a"), id);
    EXPECT_TRUE(hatasi(yaz(id)).startsWith("Bu kayıt zaten var"));
    bekle(yazici.islem("x", [=](IslemKurucu &k) -> Gorev<> { co_await k.sil("kasalar", id); }));
    const QString sonraki = turev("a"); // a deleted row never comes back
    EXPECT_NE(sonraki, id);
    bekle(yaz(sonraki));
}

TEST(YeniId, sortsByTime)
{
    const QString ilk = YerelYazici::yeniId();
    // A version 7 UUID starts with its time in milliseconds. Without the pause both ids could
    // share one, and their order would rest on later digits.
    QThread::msleep(2);
    const QString ikinci = YerelYazici::yeniId();
    EXPECT_LT(ilk, ikinci);
    static const QRegularExpression bicim("^[0-9a-f]{8}-[0-9a-f]{4}-7[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$");
    EXPECT_TRUE(bicim.match(ilk).hasMatch());
}
