// Instalments of the large company: their lists at first use, and a collection while they are open.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/kasa/kasalar.h"
#include "moduller/taksit/taksit_servisi.h"
#include "moduller/taksit/taksitler.h"
#include "ortak/bilesenler/tablo_gorunumu.h"

using namespace olcum;

OLCUM(taksit)
{
    BuyukDefter d;
    std::vector<std::unique_ptr<Ekran>> ekranlar;
    // The screens stay in the vector, so both lists are still open when the collection is made.
    // The time runs from the making of the screen over its first row to a finished picture of it.
    const auto ac = [&](const char *ad, const char *rota) {
        const double ilk = sureMs([&] {
            ekranlar.push_back(d.ekranAc(rota));
            const auto *tablo = ekranlar.back()->findChild<TabloGorunumu *>();
            olunca([&] { return tablo->satirSayisi() > 0; });
            ekranlar.back()->grab();
        });
        yaz(ad, ilk, 300);
    };
    ac("taksit_vadeleri_ilk_acilis_ms", "/taksit/vade");
    ac("taksit_planlari_ilk_acilis_ms", "/taksit");

    const auto acik = taksitlerSaglayici(d.kap);
    Deger<Satirlar> &kasalar = kasalarSaglayici(d.kap);
    // Waited for outside the figures, because the collection needs a plan and a cash box.
    olunca([&] { return acik->yuklendi() && kasalar.yuklendi(); });
    QString kasa;
    // With several boxes in TRY the last one is taken.
    for (const Satir &k : kasalar.deger())
        if (k.metin("doviz_kod") == "TRY")
            kasa = k.metin("id");
    const auto g = taksitServisiSaglayici(d.kap).tahsilEt(
        acik->deger().first(), {.yer = {"nakit", kasa}, .tarih = QDate::currentDate(), .tutar = 1});
    yaz("taksit_tahsilat_ms", olunca([&] { return g.bitti(); }).toplam, 200);
    const auto *tablo = ekranlar.back()->findChild<TabloGorunumu *>();
    // Connected only after the collection has finished, so this figure covers what the list of
    // plans, opened last, still has to do afterwards.
    bool listelendi = false;
    QObject::connect(tablo, &TabloGorunumu::listelendi, tablo, [&] { listelendi = true; });
    yaz("taksit_tutma_ms", olunca([&] { return listelendi; }).enUzunTutma, 50);
}
