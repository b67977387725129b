#include "istemci.h"

using namespace Qt::StringLiterals;

struct ServisSenkron : testing::Test {
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path()};
    Istemci istemci{servis};

    qint64 sira(const QString &kasa)
    {
        return servis.oku("SELECT senkron_sira FROM kasalar WHERE id = ?", {kasa}).first()[0].toLongLong();
    }
};

TEST_F(ServisSenkron, APackageIsAppliedOnce)
{
    const QJsonObject islem{
        {"tablo", "kasalar"}, {"tur", "ekle"}, {"id", "k1"}, {"alanlar", QJsonObject{{"ad", "Yeni"}}}};
    const QJsonObject ilk = istemci.gonder("p1", islem);
    const QJsonObject ikinci = istemci.gonder("p1", islem);
    EXPECT_EQ(ilk["durum"], "uygulandi");
    EXPECT_EQ(ikinci["durum"], "zaten");
    EXPECT_EQ(ikinci["kayitlar"], ilk["kayitlar"]);
    EXPECT_EQ(servis.oku("SELECT 1 FROM kasalar WHERE ad = 'Yeni'").size(), 1);
}

TEST_F(ServisSenkron, ChangesOfDifferentFieldsAreMergedAndTheSameFieldIsAConflict)
{
    const QString kasa = servis.ekle(u"kasalar"_s, {{"ad", "Yeni"}});
    servis.guncelle(u"kasalar"_s, kasa, {{"yetkili", "Ece"}}); // another device was first

    const auto degistir = [&](const QString &paket, const QString &alan, const QString &onceki, const QString &yeni) {
        return istemci.gonder(paket, {{"tablo", "kasalar"},
                                      {"tur", "guncelle"},
                                      {"id", kasa},
                                      {"taban_surum", 1},
                                      {"onceki", QJsonObject{{alan, onceki}}},
                                      {"alanlar", QJsonObject{{alan, yeni}}}});
    };
    EXPECT_EQ(degistir(u"p1"_s, u"sube"_s, u""_s, u"Urla"_s)["durum"], "uygulandi");
    EXPECT_EQ(Istemci::hataKodu(degistir(u"p2"_s, u"yetkili"_s, u""_s, u"Can"_s)), "CAKISMA");
    const qint64 once = sira(kasa);
    EXPECT_EQ(degistir(u"p3"_s, u"sube"_s, u"Urla"_s, u"Urla"_s)["durum"], "uygulandi");
    EXPECT_GT(sira(kasa), once); // a change without a new value is told to everyone as well

    const Satir kayit = servis.oku("SELECT yetkili, sube, surum FROM kasalar WHERE id = ?", {kasa}).first();
    EXPECT_EQ(kayit, Satir({{u"yetkili"_s, u"Ece"_s}, {u"sube"_s, u"Urla"_s}, {u"surum"_s, 4}}));
}

TEST_F(ServisSenkron, AnAnswerCanGetLostAfterTheWorkWasDone)
{
    servis.kusurVer(u"senkron/gonder"_s, Kusur::yanitsizKapat);
    const QJsonObject islem{
        {"tablo", "kasalar"}, {"tur", "ekle"}, {"id", "k1"}, {"alanlar", QJsonObject{{"ad", "Yeni"}}}};
    istemci.gonder("p1", islem);
    EXPECT_EQ(istemci.gonder("p1", islem)["durum"], "zaten");
    servis.dur();
    istemci.iste("ben");
    EXPECT_EQ(istemci.durum, 0);
    servis.basla();
    istemci.iste("ben");
    EXPECT_EQ(istemci.durum, 200);
}
