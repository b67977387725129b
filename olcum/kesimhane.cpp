// A butchery with a million movements of meat, of which one card has 300,000: its lists at first use, all reports of a
// period, the cost of an input, and a save while the lists are open.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/depo/depolar.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/tablo_gorunumu.h"
#include "ortak/bilesenler/yuklenen_icerik.h"

using namespace olcum;

// 100 cards, 5,000 batches of one animal each, four operations on every batch, and the rest is sold over the counter.
static void kesimhaneYaz(VtDosyasi &d)
{
    d.yaz("CREATE TEMP TABLE n AS WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i < 814999)"
          " SELECT i FROM n");
    d.yaz("CREATE TEMP TABLE firma AS SELECT (SELECT sirket_id FROM cariler LIMIT 1) AS sirket_id,"
          " (SELECT id FROM depolar WHERE silindi = 0 ORDER BY varsayilan DESC, ad LIMIT 1) AS depo_id,"
          " (SELECT id FROM cariler WHERE silindi = 0 LIMIT 1) AS cari_id");
    d.yaz("INSERT INTO stoklar (id, sirket_id, kod, ad, birim)"
          " SELECT 'et' || i, sirket_id, 'ET' || i, 'Et ' || i, 'Kg' FROM n, firma WHERE i < 100");
    d.yaz("INSERT INTO kesim_partileri (id, sirket_id, parti_no, tarih, cari_id, hayvan_turu, adet, kg, alis_tutar,"
          " ek_maliyet, alis_belge_id) SELECT 'p' || i, sirket_id, 'KP' || i, date('now', -(i % 1000) || ' days'),"
          " cari_id, 'Dana', 1, '500.000', '100000.00', '2000.00', 'pb' || i FROM n, firma WHERE i < 5000");
    // The live animal is card 0, the carcass card 1, and the cuts are the others.
    d.yaz("INSERT INTO kesim_islemleri (id, sirket_id, islem_no, parti_id, tarih, tur, depo_id, girdi_stok_id,"
          " girdi_kg, girdi_maliyet) SELECT 'i' || i, sirket_id, 'KI' || i, 'p' || i % 5000,"
          " date('now', -(i % 1000) || ' days') || ' 1' || i / 5000 || ':00:00',"
          " CASE i / 5000 WHEN 0 THEN 'kesim' WHEN 1 THEN 'soguma' ELSE 'parcalama' END, depo_id,"
          " 'et' || (i >= 5000), CASE i / 5000 WHEN 0 THEN '500.000' WHEN 1 THEN '250.000' ELSE '120.000' END,"
          " '50000.00' FROM n, firma WHERE i < 20000");
    d.yaz("INSERT INTO kesim_ciktilari (id, sirket_id, islem_id, sira, stok_id, tur, kg, katsayi, maliyet)"
          " SELECT 'c' || i, sirket_id, 'i' || i / 9, i % 9 + 1, CASE WHEN i % 9 < 8 THEN"
          " 'et' || CASE WHEN i / 9 < 10000 THEN 1 ELSE 2 + i % 98 END END,"
          " CASE WHEN i % 9 < 8 THEN 'urun' ELSE 'fire' END, CASE WHEN i / 9 < 10000 THEN '30.000' ELSE '14.000' END,"
          " '1.000', CASE WHEN i % 9 < 8 THEN '6250.00' ELSE '0.00' END FROM n, firma WHERE i < 180000");
    const QByteArray hareket = "INSERT INTO stok_hareketleri (id, sirket_id, stok_id, depo_id, tarih, yon,"
                               " islem_turu, miktar, tutar, kaynak_tur, kaynak_id, olusturma, maliyete_ekle) ";
    d.yaz(hareket + "SELECT 'a' || i, sirket_id, 'et0', depo_id, date('now', -(i % 1000) || ' days'), 1, 'fatura',"
                    " '500.0000', '100000.00', 'belge', 'pb' || i, '2024-01-01', 1 FROM n, firma WHERE i < 5000");
    d.yaz(hareket + "SELECT 'g' || id, sirket_id, girdi_stok_id, depo_id, tarih, -1, 'kesim', girdi_kg || '0',"
                    " girdi_maliyet, 'kesim', id, tarih, 0 FROM kesim_islemleri WHERE id LIKE 'i%'");
    d.yaz(hareket + "SELECT 'h' || c.id, c.sirket_id, c.stok_id, i.depo_id, i.tarih, 1, 'kesim', c.kg || '0',"
                    " c.maliyet, 'kesim', i.id, i.tarih, 1 FROM kesim_ciktilari c JOIN kesim_islemleri i"
                    " ON i.id = c.islem_id WHERE c.tur = 'urun' AND c.id LIKE 'c%'");
    d.yaz(hareket + "SELECT 's' || i, sirket_id, 'et' || CASE WHEN i < 220000 THEN 1 ELSE 2 + i % 98 END, depo_id,"
                    " date('now', -(i * 7919 % 1000) || ' days'), -1, 'fatura', '1.2500', '900.00', 'belge',"
                    " 'sb' || i / 5, '2024-01-01', 0 FROM n, firma");
    d.yaz("DROP TABLE temp.n");
    d.yaz("DROP TABLE temp.firma");
}

static QString kesimhaneDosyasi() // made once and kept, beside the company that it is made of
{
    const QString buyuk = buyukSirket();
    const QString dosya = QFileInfo(buyuk).dir().filePath("kesimhane-100.sqlite");
    if (!QFile::exists(dosya)) {
        const QString yarim = dosya + ".yarim";
        QFile::remove(yarim);
        QFile::copy(buyuk, yarim);
        {
            VtDosyasi d(yarim, false);
            d.komut(sema::hizDizinleri().join(';'));
            d.yazimda([&d] { kesimhaneYaz(d); });
        }
        QFile::rename(yarim, dosya);
    }
    return dosya;
}

static Sure okununca(const Ekran &ekran)
{
    const auto *icerik = ekran.findChild<YuklenenIcerik *>();
    return olunca([&] { return icerik->yuklendi() && !icerik->okunuyor(); });
}

static void yazSure(const QString &ad, const Sure &s, double sinir)
{
    yaz(qPrintable("kesimhane_" + ad + "_ms"), s.toplam, sinir);
    yaz(qPrintable("kesimhane_" + ad + "_tutma_ms"), s.enUzunTutma, 50);
}

OLCUM(kesimhane)
{
    BuyukDefter d(kesimhaneDosyasi());
    std::vector<std::unique_ptr<Ekran>> ekranlar;
    for (const auto &[ad, rota] : {std::pair(QString("partiler"), "/kesimhane/partiler"),
                                   {"islemler", "/kesimhane/islemler"},
                                   {"tartim", "/kesimhane/tartim"}}) {
        const TabloGorunumu *tablo = nullptr;
        const double ilk = sureMs([&] {
            ekranlar.push_back(d.ekranAc(rota));
            tablo = ekranlar.back()->findChild<TabloGorunumu *>();
            olunca([&] { return tablo->satirSayisi() > 0; });
            ekranlar.back()->grab();
        });
        yaz(qPrintable("kesimhane_" + ad + "_ilk_acilis_ms"), ilk, 300);
    }

    QElapsedTimer okunurlar; // the lists to their end
    okunurlar.start();
    olunca([&] { return okunurlar.elapsed() > 3000; });
    const double kurulus = sureMs([&] { ekranlar.push_back(d.ekranAc("/kesimhane/raporlar")); });
    Ekran &raporlar = *ekranlar.back();
    Sure s = okununca(raporlar);
    yazSure("raporlar_ilk", {kurulus + s.toplam, s.enUzunTutma}, 3000);
    raporlar.grab();
    for (int sira = 0; auto *cip : raporlar.findChild<QButtonGroup *>()->buttons()) {
        const double tik = sureMs([&] {
            cip->click();
            raporlar.grab();
        });
        s = okununca(raporlar);
        yazSure("rapor_" + QString::number(++sira), {tik + s.toplam, std::max(tik, s.enUzunTutma)}, 300);
    }
    auto *donemler = raporlar.findChild<DilimliSecim *>();
    donemler->sec(4); // last year
    emit donemler->degisti(4);
    yazSure("raporlar_gecen_yil", okununca(raporlar), 3000);

    const auto form = d.ekranAc("/kesimhane/islem?tur=parcalama");
    const auto kiloAlani = [&]() -> QLineEdit * {
        for (auto *kutu : form->findChildren<QLineEdit *>())
            if (kutu->accessibleName() == "Girdi kilosu")
                return kutu;
        return nullptr;
    };
    olunca([&] { return kiloAlani(); });
    yaz("kesimhane_kilo_yazma_ms", enIyi([&] {
            kiloAlani()->selectAll();
            kiloAlani()->insert("125,5");
            emit kiloAlani() -> textEdited("125,5");
            form->grab();
        }),
        50);

    const auto &depolar = depolarSaglayici(d.kap);
    olunca([&] { return depolar.yuklendi(); });
    IslemTaslagi t("parcalama");
    t.depoId = depolar.deger().first().metin("id");
    t.girdiStokId = "et1";
    t.girdiKg = 100;
    for (int i = 2; i < 14; ++i)
        t.ciktilar << CiktiTaslagi{.stokId = "et" + QString::number(i), .kg = 8};
    auto &servis = kesimhaneServisiSaglayici(d.kap);
    const auto fiyat = servis.girdiFiyati(t); // once, before the first weight is typed
    yazSure("girdi_maliyeti", olunca([&] { return fiyat.bitti(); }), 1000);

    const auto kayit = servis.islemKaydet(t);
    yazSure("kayit", olunca([&] { return kayit.bitti(); }), 200);
    QElapsedTimer sonrasi; // what it sets off in the lists
    sonrasi.start();
    yaz("kesimhane_kayit_sonrasi_tutma_ms", olunca([&] { return sonrasi.elapsed() > 1500; }).enUzunTutma, 50);
}
