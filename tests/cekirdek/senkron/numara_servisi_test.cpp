#include "cekirdek/senkron/numara_servisi.h"
#include "deneme.h"

#include <QTemporaryDir>

namespace {
class NumaraDeneme : public testing::Test {
protected:
    NumaraDeneme() { api.adres = "http://127.0.0.1:1/api/v1"; } // nobody answers there

    void blok(const QString &id, const QString &anahtar, int baslangic, int bitis)
    {
        bekle(vt.satirYaz("yerel_numara_bloklari", {{"id", id},
                                                    {"sirket_id", "s1"},
                                                    {"belge_tur", "kasa"},
                                                    {"anahtar", anahtar},
                                                    {"onek", "K"},
                                                    {"hane", 4},
                                                    {"baslangic", baslangic},
                                                    {"bitis", bitis}}));
    }
    QString sonraki() { return bekle(numara.sonraki("kasa")); }

    QTemporaryDir klasor;
    YerelVeritabani vt{klasor.filePath("d.sqlite")};
    ApiIstemci api;
    NumaraServisi numara{vt, api, [] { return QString("s1"); }, [] { return QString("0190-ab-cd-ef12"); }};
};
} // namespace

TEST_F(NumaraDeneme, givesTheBlocksInOrderAndThenDrafts)
{
    const QString buYil = QString::number(QDate::currentDate().year());
    blok("b", "K" + buYil, 11, 11);
    blok("a", "K" + buYil, 1, 2);
    blok("eski", "K2019", 100, 200);
    EXPECT_EQ(sonraki(), "K" + buYil + "0001");
    EXPECT_EQ(sonraki(), "K" + buYil + "0002");
    EXPECT_EQ(sonraki(), "K" + buYil + "0011");
    EXPECT_EQ(sonraki(), "TASLAK-EF12-1");
    EXPECT_EQ(bekle(numara.sonraki("banka")), "TASLAK-EF12-2");
}

TEST_F(NumaraDeneme, simultaneousRequestsGetDifferentNumbers)
{
    blok("a", "K", 1, 50);
    std::vector<Gorev<QString>> isteyenler;
    for (int i = 0; i < 50; ++i)
        isteyenler.push_back(numara.sonraki("kasa"));
    QSet<QString> numaralar;
    for (auto &g : isteyenler)
        numaralar.insert(bekle(std::move(g)));
    EXPECT_EQ(numaralar.size(), 50);
}

TEST_F(NumaraDeneme, aFailedWriteLeavesNoGap)
{
    blok("a", "K", 1, 50);
    EXPECT_THROW(bekle(vt.yazimda([this]() -> Gorev<> {
                     co_await numara.sonraki("kasa");
                     throw KuralHatasi("Olmaz.");
                 })),
                 KuralHatasi);
    EXPECT_EQ(sonraki(), "K0001");
}
