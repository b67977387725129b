// A sale at the cash register while the lists of the large company are open: whether waiting for the customer holds the
// window, and how soon after the payment the dialog is gone and the sale in the books.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/yazar_kasa/ekran/yazar_kasada_bekle.h"
#include "moduller/yazar_kasa/yazar_kasa_denemesi.h"
#include "moduller/yazar_kasa/yazar_kasa_satisi.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "ortak/bilesenler/pencere.h"
#include "ortak/bilesenler/tablo_gorunumu.h"

// The objects are taken by value, because the coroutine goes on after the caller's temporaries are
// gone. The window, the container and the flag are only referred to and must outlive it. The flag
// is set last, after the sale has been saved.
static Gorev<> sat(QWidget *kimden, Kap &kap, QJsonObject istek, QJsonObject yazarKasa, bool &kaydedildi)
{
    const YazarKasaSonucu sonuc = co_await yazarKasadaBekle(kimden, kap, istek, yazarKasa);
    co_await yazarKasaSatisiKaydet(kap, sonuc.satis, false);
    kaydedildi = true;
}

OLCUM(yazar_kasa)
{
    const QTemporaryDir klasor;
    const QTemporaryDir cihazKlasoru;
    DenemeServisi::Ayar ayar;
    ayar.veri = olcum::buyukSirket();
    DenemeServisi servis(klasor.path(), ayar);
    servis.yazarKasaAyarla(std::chrono::milliseconds(1));
    // The device's folder is filled before the device is opened on it.
    olcum::indirilmisKoy(cihazKlasoru.path(), ayar.veri, servis);
    Cihaz cihaz(servis.adres(), cihazKlasoru.path());
    cihaz.girisYap();
    aceleEt();

    Pencere pencere(sutun({}));
    // Each list must have rows before the next one opens, so their loading does not fall into the
    // figures.
    for (const char *rota : {"/cari", "/stok", "/fatura/satis"}) {
        auto *ekran = ekranKaydiSaglayici(cihaz.kap()).olustur({cihaz.kap(), KabukTuru::Masaustu, rota});
        static_cast<QBoxLayout *>(pencere.layout())->addWidget(ekran, 1);
        const auto *tablo = ekran->findChild<TabloGorunumu *>();
        olunca([&] { return tablo->satirSayisi() > 0; });
    }
    const QJsonObject yazarKasa = yazarKasaKur(cihaz);
    double tutma = 0;
    double kayit = 0;
    for (int i = 0; i < 5; ++i) {
        // The coroutine writes to this variable of the loop body, so the wait for it at the end of
        // the round must not be left out.
        bool kaydedildi = false;
        (void)sat(&pencere, cihaz.kap(), satisIstegi(cihaz, yazarKasa), yazarKasa, kaydedildi);
        olunca([&] { return pencere.dugme("Ödeme Alındı"); });
        QElapsedTimer bekleyis;
        // The dialog is left open for 1.5 seconds without a payment, and only the longest hold
        // within that time counts.
        bekleyis.start();
        tutma = std::max(tutma, olcum::olunca([&] { return bekleyis.elapsed() > 1500; }).enUzunTutma);
        pencere.bas("Ödeme Alındı");
        // Counted from the press of the button until the flag is set; the slowest of the five
        // sales is reported.
        kayit = std::max(kayit, olcum::olunca([&] { return kaydedildi; }).toplam);
    }
    olcum::yaz("yazar_kasa_bekleyis_tutma_ms", tutma, 50);
    olcum::yaz("yazar_kasa_kayit_ms", kayit, 200);
}
