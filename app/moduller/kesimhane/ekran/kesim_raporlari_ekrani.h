// What is left of the meat, what was lost on the way, and what each purchase earned.
#pragma once

#include "moduller/kesimhane/kesim_raporlari.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/rapor_sayfasi.h"

class KesimRaporlariEkrani : public Ekran {
public:
    explicit KesimRaporlariEkrani(const EkranBaglami &baglam);

private:
    enum class KesimRaporu { stok, fire, randiman, parcalama, parti, satis };
    static constexpr const char *raporAdlari[] = {"Eldeki Et Stoku",  "Fire Raporu",     "Randıman",
                                                  "Parçalama Verimi", "Parti Kârlılığı", "Parça Satışları"};
    template <class T> struct Tanim;

    void raporSec(KesimRaporu yeni);
    void sayfaKur();
    template <class T> void sayfaKur(const Tanim<T> &tanim);

    static Tanim<EtStoku> stokRaporu();
    static Tanim<FireSatiri> fireRaporu();
    static Tanim<RandimanSatiri> randimanRaporu();
    static Tanim<ParcaVerimi> parcalamaRaporu();
    static Tanim<PartiKari> partiRaporu();
    static Tanim<ParcaSatisi> satisRaporu();

    DonemSecici *donem;
    Yazi *kapsam; // which days the figures are of
    QBoxLayout *yer;
    RaporIcerigi *icerik;
    KesimRaporu secilen = KesimRaporu::stok;
    std::shared_ptr<const KesimRaporlari> veri; // all reports of the period, as last read
    std::function<void()> doldur;               // gives them to the table that is shown
};
