/*
 * Drives two devices through 150 random steps against one test service, then checks that both hold
 * the same books as the service. Every choice comes from one generator seeded with the test
 * parameter, so a seed names a run. The steps add and change records, plant faults, restart a
 * device, or stop and start the service. Names whose save has finished are gathered on the way and
 * looked up on the service at the end.
 */
#include "cihaz.h"
#include "deneme.h"

#include <random>

using namespace Qt::StringLiterals;

namespace {
// Two devices work on one company while the service and the network fail by chance, the same for a seed.
class IkiCihaz : public testing::TestWithParam<unsigned> {
protected:
    IkiCihaz()
    {
        for (Cihaz &c : cihazlar)
            c.girisYap();
    }

    // Gives 0 to n - 1. n is the divisor, so it must be above zero.
    int sec(int n) { return int(uretec() % unsigned(n)); }
    static Satirlar paketler(Cihaz &c, const QByteArray &kosul)
    {
        return bekle(c.vt().oku("SELECT sira FROM giden_kutusu WHERE " + kosul));
    }

    void ekle(Cihaz &c)
    {
        const QString ad = u"Kasa %1"_s.arg(uretec());
        bekle(c.yazici().islem(u"Yeni kasa"_s,
                               [=](IslemKurucu &k) -> Gorev<> { co_await k.ekle(u"kasalar"_s, {{u"ad"_s, ad}}); }));
        // An exception from the save skips this line, so the list holds only names that the device
        // reported as saved.
        kaydedilenler << ad;
    }
    void degistir(Cihaz &c)
    {
        const Satirlar kasalar = bekle(c.vt().oku("SELECT id FROM kasalar"));
        const QString id = kasalar[sec(int(kasalar.size()))].metin("id");
        // With just two fields to choose from, both devices often change the same field of the
        // same record, which is what makes conflicts.
        const Alanlar yeni{{sec(2) ? u"aciklama"_s : u"yetkili"_s, QString::number(uretec())}};
        bekle(c.yazici().islem(u"Kasa değişti"_s,
                               [=](IslemKurucu &k) -> Gorev<> { co_await k.guncelle(u"kasalar"_s, id, yeni); }));
    }
    void kusurVer()
    {
        static constexpr Kusur kusurlar[] = {Kusur::yavas, Kusur::sunucuHatasi, Kusur::cop, Kusur::yarimGovde,
                                             Kusur::yanitsizKapat};
        const QString yollar[] = {u"senkron/gonder"_s, u"senkron/al"_s, u"senkron/kayit"_s};
        servis.kusurVer(yollar[sec(3)], kusurlar[sec(5)]);
    }
    void hatayiCoz(Cihaz &c) // a refused package
    {
        for (const Satir &s : paketler(c, "durum = 'hata'"))
            bekle(sec(2) ? c.motor().vazgec(s.sayi("sira")) : c.motor().tekrarDene(s.sayi("sira")));
    }
    void adim(Cihaz &c)
    {
        // Of 15 equal chances, four add, four change, two plant a fault, one settles refused
        // packages, one restarts the device, one switches the service, and two (13 and 14)
        // synchronise.
        const int n = sec(15);
        if (n < 4)
            ekle(c);
        else if (n < 8)
            degistir(c);
        else if (n < 10)
            kusurVer();
        else if (n == 10)
            hatayiCoz(c);
        else if (n == 11)
            c.yenidenBaslat();
        else if (n == 12)
            (acik = !acik) ? servis.basla() : servis.dur();
        else
            c.esitle();
    }

    std::mt19937 uretec{GetParam()};
    // The order matters: the service works in the folder and the devices need its address, so each
    // is built after what it uses and destroyed before it.
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path(), {.gecikme = std::chrono::milliseconds(30)}};
    std::array<Cihaz, 2> cihazlar{Cihaz(servis.adres()), Cihaz(servis.adres())};
    bool acik = true; // the service
    QStringList kaydedilenler;
};
} // namespace

TEST_P(IkiCihaz, endEqualWhateverFailed)
{
    for (int i = 0; i < 150; ++i) {
        try {
            adim(cihazlar[size_t(sec(2))]);
        } catch (const ApiHatasi &) {
        }
    }

    servis.kusurlariSil();
    if (!acik)
        servis.basla();
    // The first device pulls before the second has sent its packages, so one round can't make them
    // equal. This round empties the boxes, and the next one brings each device what the other
    // sent.
    for (Cihaz &c : cihazlar) {
        EXPECT_TRUE(c.esitle()) << c.motor().durum.deger().sonHata.toStdString();
        for (const Satir &s : paketler(c, "durum = 'hata'"))
            bekle(c.motor().vazgec(s.sayi("sira")));
    }
    for (Cihaz &c : cihazlar) {
        EXPECT_TRUE(c.esitle());
        EXPECT_EQ(farklar(c.vt(), servis), QStringList());
        EXPECT_EQ(paketler(c, "TRUE").size(), 0);
    }
    // No row would mean a saved record was lost, two that a package was applied twice.
    for (const QString &ad : kaydedilenler)
        EXPECT_EQ(servis.oku("SELECT 1 FROM kasalar WHERE ad = ?", {ad}).size(), 1) << "sent once";
}

INSTANTIATE_TEST_SUITE_P(Tohumlar, IkiCihaz, testing::Values(1, 2, 3));
