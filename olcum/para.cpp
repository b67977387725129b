// A bank account and a cash box that hold a million movements each, in their reports and among what is entered by hand.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/kasa/kasa_servisi.h"
#include "ortak/bilesenler/uzun_tablo.h"
#include "ortak/sirket.h"

using namespace olcum;

// Every tenth one was entered by hand. Gives the id of the owner, the first one in lira.
static QString doldur(Kap &kap, const QByteArray &tablo, const QByteArray &sahipler, const QByteArray &sutunlar,
                      const QByteArray &degerler)
{
    const auto is = veritabaniSaglayici(kap).isle([=, sirket = sirketSaglayici(kap).deger()](VtDosyasi &d) {
        const QString sahip =
            (*d.tek("SELECT id FROM " + sahipler + " WHERE silindi = 0 AND doviz_kod = 'TRY' ORDER BY id"))[0]
                .toString();
        d.yaz("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 1000000) INSERT INTO " + tablo +
                  " (id, sirket_id, islem_turu, kaynak_tur, evrak_no, olusturma, tarih, " + sutunlar +
                  ") SELECT 'olcum-' || i, ?1, 'diger', IIF(i % 10, 'tahsilat', 'manuel'), 'OL' || i,"
                  " DATETIME('2022-01-01', i || ' minutes'), DATE('2022-01-01', i || ' minutes'), " +
                  degerler + " FROM n",
              {sirket, sahip}, tablo);
        return sahip;
    });
    olunca([&] { return is.isFinished(); });
    return is.result();
}

static void ac(BuyukDefter &d, const QString &ad, const QString &rota, const QString &sahip, int beklenen)
{
    std::unique_ptr<Ekran> ekran;
    UzunTablo *tablo = nullptr;
    const auto ilkSatirlar = [&] {
        ekran = d.ekranAc(rota);
        tablo = static_cast<UzunTablo *>(ekran->findChild<TabloGorunumu *>());
        bool listelendi = false; // the first box may be empty
        const auto baglanti = QObject::connect(tablo, &UzunTablo::listelendi, tablo, [&] { listelendi = true; });
        olunca([&] { return listelendi; });
        QObject::disconnect(baglanti);
        ekran->grab();
    };
    ilkSatirlar();
    ekran.reset();
    yaz(qPrintable(ad + "_acilis_ms"), sureMs(ilkSatirlar), 300);

    // The one that holds them all, until its first rows and its balance are there.
    auto *secilen = static_cast<FiltreSecimi<> *>(ekran->findChild<SecimTemeli *>());
    const qint64 onceki = secilen->deger() == sahip ? 0 : tablo->kapanis();
    secilen->setDeger(sahip);
    emit secilen->degisti();
    yaz(qPrintable(ad + "_bakiye_ms"), olunca([&] { return tablo->kapanis() != onceki; }).toplam, 1000);
    const Sure tamami = olunca([&] { return tablo->satirSayisi() >= beklenen; });
    yaz(qPrintable(ad + "_tamami_ms"), tamami.toplam, 8000);
    yaz(qPrintable(ad + "_tutma_ms"), tamami.enUzunTutma, 50);
}

OLCUM(para)
{
    BuyukDefter d;
    const QString hesap = doldur(d.kap, "banka_hareketleri", "banka_hesaplari", "valor, hesap_id, borc, alacak",
                                 "DATE('2022-01-02', i || ' minutes'), ?2, IIF(i % 3, i % 997 || '.25', '0.00'),"
                                 " IIF(i % 3, '0.00', i % 1993 || '.10')");
    const QString kasa = doldur(d.kap, "kasa_hareketleri", "kasalar", "kasa_id, giris, cikis",
                                "?2, IIF(i % 3, i % 997 || '.25', '0.00'), IIF(i % 3, '0.00', i % 1993 || '.10')");
    ac(d, "banka_raporu", "/banka/rapor", hesap, 1'000'000);
    ac(d, "banka_hareketleri", "/banka/hareket", hesap, 100'000);
    ac(d, "kasa_raporu", "/kasa/rapor", kasa, 1'000'000);
    ac(d, "kasa_hareketleri", "/kasa/hareket", kasa, 100'000);

    const auto ekran = d.ekranAc("/kasa/hareket");
    const auto *tablo = ekran->findChild<TabloGorunumu *>();
    olunca([&] { return tablo->satirSayisi() >= 100'000; });
    const int once = tablo->satirSayisi();
    // The newest of all, though the sample may have been written for a later hour of today.
    const auto g = kasaServisiSaglayici(d.kap).gelirGider(
        {.kasaId = kasa, .tarih = QDate::currentDate().addDays(1), .tutar = 1, .evrakNo = "1"});
    yaz("kasa_kayit_ms", olunca([&] { return g.bitti(); }).toplam, 200);
    yaz("kasa_kayit_listede_ms", olunca([&] { return tablo->satirSayisi() == once + 1; }).toplam, 300);
}
