#include "cihaz.h"
#include "deneme.h"
#include "moduller/ebelge/ebelge_servisi.h"
#include "moduller/fatura/fatura_servisi.h"

using namespace std::chrono_literals;

namespace {

class Gonderme : public testing::Test {
protected:
    Gonderme()
    {
        cihaz.girisYap();
        servis.ebelgeSeyri(1h); // states stay as they are
        id = fatura(100);
    }

    QString fatura(int fiyat)
    {
        FaturaTaslagi t;
        t.cari = bekle(cihaz.vt().oku("SELECT * FROM cariler WHERE vergi_no <> '' ORDER BY kod LIMIT 1")).first();
        t.satirlar << FaturaSatiri("manuel", "Kalem");
        t.satirlar.last().miktar = 1;
        t.satirlar.last().fiyat = fiyat;
        t.satirlar.last().kdv = 20;
        return bekle(faturalar().kaydet(t));
    }
    QString fiyatVer(int fiyat) // by this device; gives the reason when it can't
    {
        return red([&] {
            FaturaTaslagi t = bekle(faturalar().yukle(id));
            t.satirlar[0].fiyat = fiyat;
            bekle(faturalar().kaydet(t));
        });
    }
    template <class F> static QString red(F f)
    {
        try {
            f();
        } catch (const MesajliHata &h) {
            return h.mesaj;
        }
        return {};
    }

    Gonderim gonder(const GorulenBelge &belge) { return bekle(ebelgeler().gonder(belge, yol())); }
    Gonderim gonder() { return gonder(*bekle(ebelgeler().gor(id))); }
    QString yol() const { return "ebelge/gonder/" + id; }
    QStringList gidenler() // what the authority has of the document
    {
        QStringList tutarlar;
        for (const Satir &e : servis.oku("SELECT tutar FROM servis_ebelgeler WHERE belge_id = ?", {id}))
            tutarlar << e.metin("tutar");
        return tutarlar;
    }

    FaturaServisi &faturalar() { return faturaServisiSaglayici(cihaz.kap()); }
    EbelgeServisi &ebelgeler() { return ebelgeServisiSaglayici(cihaz.kap()); }

    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path()};
    Cihaz cihaz{servis.adres()};
    QString id;
};

} // namespace

// Whatever happens to the request or its answer, the document goes out once, and nobody is told what isn't known.
TEST_F(Gonderme, isSaidAsItWentAndHappensOnce)
{
    const struct {
        std::optional<Kusur> kusur;
        Gonderim::Sonuc sonuc;
        bool gitti;
    } durumlar[] = {{{}, Gonderim::gonderildi, true},
                    {Kusur::yanitsizKapat, Gonderim::gonderildi, true},
                    {Kusur::yarimGovde, Gonderim::gonderildi, true},
                    {Kusur::cop, Gonderim::gonderildi, true},
                    {Kusur::gecitHatasi, Gonderim::gonderildi, true},
                    {Kusur::sunucuHatasi, Gonderim::izYok, false},
                    {Kusur::ulasmaz, Gonderim::izYok, false}};
    for (const auto &d : durumlar) {
        SCOPED_TRACE(d.kusur ? int(*d.kusur) : -1);
        id = fatura(100);
        if (d.kusur)
            servis.kusurVer(yol(), *d.kusur);
        EXPECT_EQ(gonder().sonuc, d.sonuc);
        EXPECT_EQ(gidenler().size(), d.gitti);
        if (!d.gitti)
            EXPECT_EQ(gonder().sonuc, Gonderim::gonderildi);
        EXPECT_TRUE(red([&] { gonder(); }).startsWith("Bu belge daha önce gönderilmiş"));
        EXPECT_EQ(gidenler(), QStringList("120.00"));
    }

    // Carried out long after everybody had given it up.
    id = fatura(100);
    servis.kusurVer(yol(), Kusur::gecUygular);
    EXPECT_EQ(gonder().sonuc, Gonderim::izYok);
    EXPECT_TRUE(olunca([&] { return gidenler().size() == 1; }));
    EXPECT_TRUE(red([&] { gonder(); }).startsWith("Bu belge daha önce gönderilmiş"));
    EXPECT_EQ(gidenler().size(), 1);

    id = fatura(100);
    servis.kusurVer(yol(), Kusur::reddeder);
    EXPECT_EQ(red([&] { gonder(); }), "Entegratör isteği kabul etmedi.");
    EXPECT_EQ(fiyatVer(200), QString());
    EXPECT_EQ(gonder().sonuc, Gonderim::gonderildi);
    EXPECT_EQ(gidenler(), QStringList("240.00"));
}

// The answer is lost with the network, and the program ends before that is back.
TEST_F(Gonderme, aDocumentStaysAsItWentUntilItsOutcomeIsKnown)
{
    for (const bool gitti : {true, false}) {
        SCOPED_TRACE(gitti);
        id = fatura(100);
        servis.kusurVer(yol(), gitti ? Kusur::yavas : Kusur::ulasmaz);
        const int onceki = servis.istekSayisi(yol());
        auto gonderim = ebelgeler().gonder(*bekle(ebelgeler().gor(id)), yol());
        ASSERT_TRUE(olunca([&] { return servis.istekSayisi(yol()) > onceki; }));
        servis.dur();
        EXPECT_EQ(bekle(std::move(gonderim)).sonuc, Gonderim::belirsiz);

        const QString yolda = "Bu belge e-belge olarak gönderiliyor; sonucu belli olana kadar değiştirilemez.";
        EXPECT_EQ(fiyatVer(200), yolda);
        EXPECT_EQ(red([&] { bekle(faturalar().sil(id)); }), yolda);
        EXPECT_EQ(red([&] { gonder(); }), "E-belge göndermek için internet bağlantısı gerekli.");
        cihaz.yenidenBaslat();
        ebelgeler();
        EXPECT_EQ(fiyatVer(200), yolda);

        servis.basla();
        cihaz.esitle();
        EXPECT_TRUE(olunca([&] { return fiyatVer(200) != yolda; }));
        EXPECT_EQ(fiyatVer(200), gitti ? "E-belgesi gönderilmiş fatura düzenlenemez." : QString());
        EXPECT_EQ(gidenler().size(), gitti);
    }
}

TEST_F(Gonderme, onlyWhatTheUserHasSeenGoesOut)
{
    ASSERT_TRUE(cihaz.esitle());
    auto gorulen = *bekle(ebelgeler().gor(id));
    EXPECT_FALSE(bekle(ebelgeler().gor(id))); // somebody has asked already
    servis.guncelle("belgeler", id, {{"genel_toplam", "150.00"}});
    EXPECT_EQ(gonder(gorulen).sonuc, Gonderim::degisti);
    EXPECT_TRUE(gidenler().isEmpty());
    gorulen = bekle(ebelgeler().yenidenGor(gorulen));
    servis.guncelle("cariler", gorulen.cari.metin("id"), {{"adres", "Yeni Mahalle"}});
    EXPECT_EQ(gonder(gorulen).sonuc, Gonderim::degisti);

    // A change that the service has refused is no part of what it would send.
    gorulen = bekle(ebelgeler().yenidenGor(gorulen));
    servis.ayarla("donem_kilit_tarihi", QDate::currentDate().toString(Qt::ISODate));
    EXPECT_EQ(fiyatVer(300), QString());
    gorulen = bekle(ebelgeler().yenidenGor(gorulen));
    const QString neden = red([&] { gonder(gorulen); });
    EXPECT_TRUE(neden.startsWith("Gönderilmedi: belgedeki son değişikliği sunucu kabul etmedi")) << neden.toStdString();
    EXPECT_TRUE(gidenler().isEmpty());
}

// The service can't tell the second request for a receipt from the first.
TEST_F(Gonderme, aReceiptIsNotIssuedTwiceForALostAnswer)
{
    const QString cari =
        bekle(cihaz.vt().oku("SELECT id FROM cariler WHERE vergi_no <> '' ORDER BY kod LIMIT 1"))[0][0].toString();
    const QJsonObject makbuz{{"cari_id", cari},
                             {"tarih", QDate::currentDate().toString(Qt::ISODate)},
                             {"satirlar", QJsonArray{QJsonObject{{"ad", "Danışmanlık"}, {"brut", 1234.56}}}}};
    const auto kes = [&] { return bekle(ebelgeler().makbuzKes(makbuz)); };
    const auto sayisi = [&] { return servis.oku("SELECT 1 FROM servis_ebelgeler WHERE tur = 'esmm'").size(); };

    EXPECT_EQ(kes().tur, "esmm");
    servis.kusurVer("ebelge/smm", Kusur::yavas);
    auto kesilen = ebelgeler().makbuzKes(makbuz);
    ASSERT_TRUE(olunca([&] { return servis.istekSayisi("ebelge/smm") == 2; }));
    servis.dur();
    EXPECT_EQ(bekle(std::move(kesilen)).sonuc, Gonderim::belirsiz);
    EXPECT_EQ(sayisi(), 2);
    servis.basla();
    EXPECT_EQ(kes().belgeNo.right(1), "2"); // the one that nobody had heard of
    EXPECT_EQ(sayisi(), 2);

    for (const Kusur kusur : {Kusur::ulasmaz, Kusur::eskiYanit}) {
        servis.kusurVer("ebelge/smm", kusur);
        EXPECT_EQ(kes().sonuc, Gonderim::izYok);
    }
    EXPECT_EQ(kes().belgeNo.right(1), "3");
}
