// The dashboard of the large company: all its figures at first use, after another period, and after a sale elsewhere.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/fatura/fatura_servisi.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/kartlar.h"

using namespace olcum;

static QStringList kartlar(const Ekran &ekran)
{
    QStringList metinler;
    for (auto *kart : ekran.findChildren<OzetKarti *>())
        metinler << kart->accessibleName();
    return metinler;
}

// Until the figures have not changed for a while; the wait is not counted.
static Sure durulunca(const Ekran &ekran)
{
    QElapsedTimer saat;
    saat.start();
    QStringList son = kartlar(ekran);
    double sonDegisim = 0;
    const Sure s = olunca([&] {
        if (const QStringList simdi = kartlar(ekran); simdi != son) {
            son = simdi;
            sonDegisim = double(saat.nsecsElapsed()) / 1e6;
        }
        return double(saat.nsecsElapsed()) / 1e6 > sonDegisim + 3000;
    });
    return {sonDegisim, s.enUzunTutma};
}

OLCUM(genel_bakis)
{
    BuyukDefter d;
    std::unique_ptr<Ekran> ekran;
    const double kurulus = sureMs([&] { ekran = d.ekranAc("/"); });
    yaz("genel_bakis_ilk_ms", kurulus + durulunca(*ekran).toplam, 1500);
    auto *donemler = ekran->findChild<DilimliSecim *>();
    for (const int donem : {3, 0, 2}) {
        const double degisim = sureMs([&] { // nearly all of it: the figures of the year stay in memory
            donemler->sec(donem);
            emit donemler->degisti(donem);
        });
        const Sure s = durulunca(*ekran);
        yaz(qPrintable(QString("genel_bakis_donem_%1_ms").arg(donem)), degisim + s.toplam, 300);
        yaz(qPrintable(QString("genel_bakis_donem_%1_tutma_ms").arg(donem)), std::max(degisim, s.enUzunTutma), 50);
    }
    const auto oku = [&](const char *sql) {
        const auto okuma = veritabaniSaglayici(d.kap).oku(sql);
        olunca([&] { return okuma.isFinished(); });
        return okuma.result().first();
    };
    FaturaTaslagi t("satis_faturasi");
    t.cari = oku("SELECT * FROM cariler WHERE aktif = 1 AND silindi = 0 LIMIT 1");
    FaturaSatiri satir("stok", "Kalem");
    satir.stokId = oku("SELECT id FROM stoklar WHERE aktif = 1 AND silindi = 0 LIMIT 1")[0].toString();
    satir.miktar = 1;
    satir.fiyat = 100;
    t.satirlar << satir;
    const auto kayit = faturaServisiSaglayici(d.kap).kaydet(t);
    const Sure s = olunca([&] { return kayit.bitti(); });
    yaz("genel_bakis_acikken_kayit_ms", s.toplam, 200);
    const Sure sonra = durulunca(*ekran);
    yaz("genel_bakis_kayittan_sonra_ms", sonra.toplam, 600); // lists gather changes for a fifth of a second
    yaz("genel_bakis_kayittan_sonra_tutma_ms", sonra.enUzunTutma, 50);
}
