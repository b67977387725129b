/*
 * Shows the POS definitions in a table, with actions to add, edit and delete them. The constructor
 * makes the table, hands it to the actions and the page, and then connects it to the rows of
 * poslarTumSaglayici. The add and edit actions pass the result of posFormuAc to the table's
 * kaydedileniSec, while deleting goes through a question and then posSil.
 */
#include "pos_ekrani.h"

#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/banka_servisi.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "pos_formu.h"

static QList<Sutun<Satir>> listeSutunlari()
{
    // The rows need banka_adi and hesap_tanim beside the columns of the POS itself. Both are shown
    // because accounts at two banks may have the same name.
    return {
        kayitAdiSutunu("POS", "tanim", {.esneklik = 2}),
        metinSutunu("Bağlı Hesap", [](const Satir &p) { return p.metin("banka_adi") + " · " + p.metin("hesap_tanim"); },
                    {.esneklik = 3}),
        tutarSutunu("Komisyon %", "komisyon_orani", {.genislik = 110}),
        miktarSutunu("Valör (gün)", "vade_gun", {.genislik = 100}),
        miktarSutunu("Taksit", "taksit", {.genislik = 80}),
    };
}

PosEkrani::PosEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 760);
    tablo->birimVer("POS");
    BankaServisi &servis = bankaServisiSaglayici(kap);
    // The pointer to the table is copied into the add and edit actions, as they run after the
    // constructor's locals are gone.
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi("Yeni POS", [=, this] { (void)tablo->kaydedileniSec(yeniPosFormuAc(this, kap)); }),
        duzenleEylemi([=, this](const Satir &pos) { (void)tablo->kaydedileniSec(posFormuAc(this, kap, pos)); }),
        silEylemi(sorarak<Satir>(
            this, {"POS'u sil", "Sil", [](const Satir &p) { return '"' + p.metin("tanim") + "\" silinsin mi?"; }},
            yazarak<Satir>(
                this, [&](const Satir &pos) { return servis.posSil(pos); }, "POS silindi."))),
    };
    setLayout(listeSayfasi(this, {.baslik = "POS Tanımları", .altBaslik = "Banka › POS", .ikon = "banka"}, {}, tablo,
                           eylemler));
    listeyiGoster(tablo, poslarTumSaglayici(kap),
                  {.baslik = "POS tanımı yok",
                   .aciklama = "Kartlı tahsilatlarda valör ve komisyon için POS tanımlayın.",
                   .ikon = "banka"});
}
