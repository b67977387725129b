#include "plan_detayi.h"

#include "moduller/cari/cari_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kalem_listesi.h"
#include "ortak/yetki.h"
#include "taksit_gorunumu.h"
#include "taksit_tahsilat_formu.h"

namespace {

class PlanDetayi : public FormPenceresi<> {
public:
    PlanDetayi(Kap &kap, const Satir &plan);

private:
    QLayout *taksitSatiri(int i);

    Kap &kap;
    const std::unique_ptr<IzlenenSorgu> taksitler;
};

} // namespace

PlanDetayi::PlanDetayi(Kap &kap, const Satir &plan)
    : FormPenceresi({.baslik = "Taksitler — " + cariMetni(plan),
                     .ikon = "taksit",
                     .renk = taksitRengi,
                     .genislik = 680,
                     .kaydetMetni = ""})
    , kap(kap)
    , taksitler(taksitlerSaglayici(kap, plan.metin("id")))
{
    const int gorunen = std::clamp(int(plan.sayi("taksit_sayisi")), 1, 10);
    auto *liste = new KalemListesi({.satirBoyu = 46, .gorunen = gorunen}, [this](int i) { return taksitSatiri(i); });
    govdeVer(sutun({esnek(liste)}));
    taksitler->izle(this, [=](const Satirlar &satirlar) { liste->satirSayisiVer(int(satirlar.size())); });
}

QLayout *PlanDetayi::taksitSatiri(int i)
{
    const Satir &t = taksitler->deger()[i];
    auto *sira = new Yazi(t.metin("sira") + '.', rakamTipi(13), R::ikincil);
    auto *vade = new Yazi(Bicim::tarih(t["vade"]), rakamTipi(13), vadeRengi(t));
    sira->setFixedWidth(40);
    vade->setFixedWidth(110);
    auto *tutar = new Yazi(Bicim::tutar(t["tutar"]) + " ₺ · ödenen " + Bicim::tutar(t["odenen"]), yaziTipi(13));
    QBoxLayout *satiri = satir({sira, vade, esnek(tutar->sarili()), bosluk(8)});
    if (!kalan(t).pozitif()) {
        satiri->addWidget(new Rozet("Ödendi", RozetTuru::basari));
    } else if (yetkiVar(kap, "cari.tahsilat.olustur")) {
        auto *tahsilEt = new AracDugmesi("Tahsil Et", "kasa");
        connect(tahsilEt, &QAbstractButton::clicked, this, [this, t] { (void)tahsilatFormuAc(this, kap, t); });
        satiri->addWidget(tahsilEt);
    }
    return satiri;
}

Gorev<> planDetayAc(QWidget *kimden, Kap &kap, Satir plan) { co_await formAc(kimden, new PlanDetayi(kap, plan)); }
