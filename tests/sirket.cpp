/*
 * Builds a company for tests: a database in a temporary folder, a session that is already signed
 * in, and helpers to fill and read tables. The constructor binds the stores before anything asks
 * for them, lets the session finish loading and then puts its own state in place. herAdimdaBozarak
 * uses the same database to prove that an operation happens completely or not at all.
 */
#include "sirket.h"

static YerelVeritabani &kur(Kap &kap, const QString &dosya)
{
    // Keeps nothing and reads as empty, so the session finds no stored sign-in.
    class BellekDeposu : public TokenDeposu {
        Gorev<QString> oku() override { co_return QString(); }
        Gorev<> yaz(QString) override { co_return; }
        Gorev<> sil() override { co_return; }
    };
    veritabaniBagla(kap, std::make_unique<YerelVeritabani>(dosya));
    tokenDeposuBagla(kap, std::make_unique<BellekDeposu>());
    return veritabaniSaglayici(kap);
}

// kur uses kap and klasor, so both must be declared ahead of v.
Sirket::Sirket(const QStringList &yetkiler, bool anaKullanici) : v(kur(kap, klasor.filePath("zelmora.sqlite")))
{
    apiSaglayici(kap).adres = "http://127.0.0.1:1";
    auto &oturum = oturumSaglayici(kap);
    // If loading were still under way, its result could replace the state set below.
    olunca([&] { return oturum.deger().asama != OturumAsamasi::yukleniyor; });
    const OturumBilgisi bilgi(QJsonObject{
        {"kullanici", QJsonObject{{"id", "k1"}, {"ad_soyad", "Deniz Aydın"}, {"ana_kullanici", anaKullanici}}},
        {"yetkiler", QJsonArray::fromStringList(yetkiler)},
        {"sirketler", QJsonArray{QJsonObject{{"id", "s1"}, {"ad", "Örnek Ticaret"}}}}});
    oturum.koy({.asama = OturumAsamasi::hazir, .bilgi = bilgi, .sirketId = "s1", .cihazId = "c1"});
}

void Sirket::ekle(const QString &tablo, Alanlar alanlar)
{
    // Set last, so each row belongs to the signed-in company.
    alanlar.koy("sirket_id", "s1");
    bekle(v.satirYaz(tablo, alanlar));
}

void Sirket::numaraBlogu(const QString &tur, const QString &onek)
{
    ekle("yerel_numara_bloklari", {{"id", tur},
                                   {"belge_tur", tur},
                                   {"anahtar", onek},
                                   {"onek", ""},
                                   {"hane", 3},
                                   {"baslangic", 1},
                                   {"bitis", 900}});
}

QStringList Sirket::defter(const char *tablo, const char *sutunlar)
{
    QStringList sonuc;
    // rowid gives the rows in the order they were inserted.
    const QByteArray sql = QByteArray("SELECT ") + sutunlar + " FROM " + tablo + " WHERE silindi = 0 ORDER BY rowid";
    for (const Satir &s : bekle(v.oku(sql))) {
        QStringList degerler;
        for (const QVariant &d : s.hepsi())
            degerler << (d.isNull() ? "-" : d.toString());
        sonuc << degerler.join(' ');
    }
    return sonuc;
}

// Lets the first write fail, then the second and so on, until yap gets through undisturbed. After
// each failure hal must report what it did at the start.
void Sirket::herAdimdaBozarak(const std::function<void()> &yap, const std::function<QStringList()> &hal)
{
    const QStringList once = hal();
    for (int n = 0;; ++n) {
        // Ends the loop if yap never succeeds.
        ASSERT_LT(n, 200);
        v.bozulacakIs = n;
        bool oldu = true;
        try {
            yap();
        } catch (const VeritabaniHatasi &) {
            oldu = false;
        }
        // Switched off before hal looks, so that the check itself isn't disturbed.
        v.bozulacakIs = -1;
        if (oldu)
            return;
        ASSERT_EQ(hal(), once) << n;
    }
}
