/*
 * Checks how product pictures are shrunk for storage, and the store that reads them from the
 * database when they are asked for. Asking never waits: it returns an empty picture, starts the
 * read, and a later call gets the result. The tests therefore ask again and again until the
 * expected width appears. The rest covers the memory limit, failed reads and a store that is
 * destroyed while it still reads.
 */
#include "moduller/stok/ekran/gorsel/stok_gorselleri.h"

#include "cekirdek/hatalar.h"
#include "moduller/stok/ekran/gorsel/stok_gorseli.h"
#include "sirket.h"

#include <QBuffer>
#include <QRandomGenerator>

namespace {

QByteArray png(const QImage &gorsel)
{
    QByteArray sonuc;
    QBuffer tampon(&sonuc);
    tampon.open(QIODevice::WriteOnly);
    gorsel.save(&tampon, "PNG");
    return sonuc;
}
QByteArray duz(int en, int boy)
{
    QImage g(en, boy, QImage::Format_RGB32);
    g.fill(Qt::red);
    return png(g);
}
QByteArray benekli(int enCokDeger) // the higher the value, the larger the JPEG
{
    // The fixed seed gives the same picture at each run. Noise compresses badly, which is what
    // pushes the JPEG towards its limit.
    QRandomGenerator rastgele(1);
    QImage g(400, 400, QImage::Format_RGB32);
    for (int y = 0; y < 400; ++y)
        for (int x = 0; x < 400; ++x)
            g.setPixel(x, y,
                       qRgb(rastgele.bounded(enCokDeger), rastgele.bounded(enCokDeger), rastgele.bounded(enCokDeger)));
    return png(g);
}

class StokGorselleriDeneme : public Sirket {
protected:
    void koy(const QString &stokId, int en)
    {
        // The picture takes the id of its stock card, so a test can change it by that same id.
        ekle("stok_gorselleri", {{"id", stokId}, {"stok_id", stokId}, {"veri", gorselHazirla(duz(en, en))}});
    }
};

} // namespace

TEST(StokGorseli, isMadeSmallEnoughToBeStored)
{
    // The longer side comes down to 400 and the other keeps the proportion: 800 × 400 / 1200 is
    // 267. Smaller pictures are not enlarged.
    const std::pair<QSize, QSize> durumlar[] = {
        {{1200, 800}, {400, 267}}, {{800, 1200}, {267, 400}}, {{300, 200}, {300, 200}}, {{1000, 1000}, {400, 400}}};
    for (const auto &[once, sonra] : durumlar)
        EXPECT_EQ(gorselCoz(gorselHazirla(duz(once.width(), once.height()))).size(), sonra);

    const QByteArray jpeg = QByteArray::fromBase64(gorselHazirla(benekli(256)).toLatin1());
    EXPECT_LE(jpeg.size(), 140'000);
    EXPECT_GT(jpeg.size(), 60'000); // not worse than it must be
    // Bytes that are no picture are an error when storing, but only an empty picture when showing.
    EXPECT_THROW(gorselHazirla("metin"), KuralHatasi);
    EXPECT_TRUE(gorselCoz("metin").isNull());
}

TEST_F(StokGorselleriDeneme, eachIsReadWhenItIsAskedForAndFollowsItsChanges)
{
    koy("elma", 40);
    StokGorselleri gorseller(v);
    // Each try asks the store again. An empty picture has width 0, so the same check also works
    // for one that is gone.
    const auto boyu = [&](const QString &id, int en) {
        return olunca([&] { return gorseller.gorsel(id).width() == en; });
    };
    EXPECT_TRUE(gorseller.gorsel("elma").isNull());
    EXPECT_TRUE(boyu("elma", 40));

    QStringList degisenler;
    QObject::connect(&gorseller, &StokGorselleri::degisti, &gorseller, [&](const QString &id) { degisenler << id; });
    gorseller.gorsel("armut");
    // The signal comes for a missing picture too. After that, a new row must still be noticed, or
    // "armut" would stay empty for good.
    EXPECT_TRUE(olunca([&] { return degisenler == QStringList{"armut"}; })); // it is known that there is none
    koy("armut", 30);
    EXPECT_TRUE(boyu("armut", 30));
    EXPECT_EQ(gorseller.gorsel("elma").width(), 40); // still there
    bekle(v.satirGuncelle("stok_gorselleri", "elma", {{"silindi", 1}}));
    EXPECT_TRUE(boyu("elma", 0));
}

TEST_F(StokGorselleriDeneme, onlyAsManyStayInMemoryAsFit)
{
    for (const char *id : {"a", "b", "c"})
        koy(id, 100);
    StokGorselleri gorseller(v, 100'000); // of which each takes 40,000
    // Waiting for each one fixes the order in which they are kept. Two take 80,000 bytes, so the
    // third pushes out "a", the oldest.
    for (const char *id : {"a", "b", "c"})
        EXPECT_TRUE(olunca([&] { return !gorseller.gorsel(id).isNull(); }));
    EXPECT_FALSE(gorseller.gorsel("b").isNull());
    // This call finds nothing but starts the read again, and the next line waits for it.
    EXPECT_TRUE(gorseller.gorsel("a").isNull());
    EXPECT_TRUE(olunca([&] { return !gorseller.gorsel("a").isNull(); }));
}

TEST_F(StokGorselleriDeneme, canGoWhileAPictureIsRead)
{
    koy("elma", 40);
    // The store is destroyed at the end of this statement, with its read perhaps still running.
    // The query and the events after it let that read finish, and it must not touch the store.
    std::make_unique<StokGorselleri>(v)->gorsel("elma");
    bekle(v.oku("SELECT 1"));
    QCoreApplication::processEvents();
}

TEST_F(StokGorselleriDeneme, aFailedReadIsTriedAgain)
{
    koy("elma", 40);
    StokGorselleri gorseller(v);
    const auto adlandir = [&](const char *eski, const char *yeni) {
        bekle(v.isle([=](VtDosyasi &d) { d.komut(QByteArray("ALTER TABLE ") + eski + " RENAME TO " + yeni); }));
    };
    // Without its table the read fails, and the error goes to the handler for tasks that nobody
    // waits for.
    adlandir("stok_gorselleri", "kayip");
    bool hata = false;
    const auto onceki = std::exchange(gorev::sahipsizHata, [&](std::exception_ptr) { hata = true; });
    gorseller.gorsel("elma");
    EXPECT_TRUE(olunca([&] { return hata; }));
    // The handler refers to a local variable, so it has to be put back before the test ends.
    gorev::sahipsizHata = onceki;
    adlandir("kayip", "stok_gorselleri");
    // A failure must not be remembered as "there is no picture", or this would stay empty.
    EXPECT_TRUE(olunca([&] { return gorseller.gorsel("elma").width() == 40; }));
}

TEST_F(StokGorselleriDeneme, aReadMayOutliveThem)
{
    koy("elma", 40);
    std::make_unique<StokGorselleri>(v)->gorsel("elma");
    for (int i = 0; i < 3; ++i) // whichever thread has read it
        bekle(v.okumaIsi([](VtDosyasi &d) { d.tek("SELECT 1"); }));
}
