/*
 * Shows the instalments of one plan in a window and collects them one at a time. A watched query
 * sets the length of the list, and `taksitSatiri` builds a row from the query's current data when
 * the list asks for it. The button of an open row leads to `tahsilEt`, which opens the collection
 * form and then moves the keyboard to the next open row.
 */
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
    Gorev<> tahsilEt(Satir taksit);

    Kap &kap;
    // Owned by the window, and also the data behind the rows: `taksitSatiri` and `tahsilEt` read
    // it by index.
    const std::unique_ptr<IzlenenSorgu> taksitler;
    KalemListesi *liste;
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
    // The height follows the plan within limits: 6 instalments show 6 rows, 24 show 10 and scroll,
    // and a count of 0 still gives one.
    const int gorunen = std::clamp(int(plan.sayi("taksit_sayisi")), 1, 10);
    liste = new KalemListesi({.satirBoyu = 46, .gorunen = gorunen}, [this](int i) { return taksitSatiri(i); });
    govdeVer(sutun({esnek(liste)}));
    taksitler->izle(this, [this](const Satirlar &satirlar) { liste->satirSayisiVer(int(satirlar.size())); });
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
    // Nothing left to pay gives the badge. An open instalment gets its button only if the user may
    // collect; otherwise the row ends without either.
    if (!kalan(t).pozitif()) {
        satiri->addWidget(new Rozet("Ödendi", RozetTuru::basari));
    } else if (yetkiVar(kap, "cari.tahsilat.olustur")) {
        auto *dugme = new AracDugmesi("Tahsil Et", "kasa");
        // The button keeps its own copy of the row, as the query may have replaced its list by the
        // time of the click.
        connect(dugme, &QAbstractButton::clicked, this, [this, t] { (void)tahsilEt(t); });
        satiri->addWidget(dugme);
    }
    return satiri;
}

Gorev<> PlanDetayi::tahsilEt(Satir taksit)
{
    if (!co_await tahsilatFormuAc(this, kap, taksit))
        co_return;
    const Satirlar &hepsi = taksitler->deger(); // the button that had the keyboard is gone: on with the next one
    // `sira` counts from 1, so for `sira` 3 the search starts at index 2, the instalment itself:
    // if it was paid in part, it keeps the focus. If all from there on are paid, the focus is left
    // alone.
    for (qsizetype i = taksit.sayi("sira") - 1; i < hepsi.size(); ++i)
        if (kalan(hepsi[i]).pozitif())
            co_return liste->odaklan(int(i));
}

Gorev<> planDetayAc(QWidget *kimden, Kap &kap, Satir plan) { co_await formAc(kimden, new PlanDetayi(kap, plan)); }
