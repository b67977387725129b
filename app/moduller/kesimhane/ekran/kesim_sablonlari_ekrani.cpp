/*
 * Lists the cut templates in a table and lets the user add, edit and delete them. Adding and
 * editing go through the form behind sablonFormuAc, and its result is handed back to the table's
 * kaydedileniSec; deleting goes straight to the service. The rows come from
 * kesimSablonlariSaglayici, which is tied to the table as the constructor's last step, so the
 * screen keeps no list of its own.
 */
#include "kesim_sablonlari_ekrani.h"

#include "kesimhane_rengi.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "moduller/kesimhane/sablon.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "sablon_formu.h"

static QList<Sutun<Satir>> sablonSutunlari()
{
    // A "tur" other than "kesim" is named as "parcalama", so an empty or unknown value still gets
    // a label. The line count is worked out by parsing the "satirlar" text of the row, as there is
    // no count column to read.
    return {
        metinSutunu("Şablon", "ad", {.esneklik = 2}),
        metinSutunu("Tür",
                    [](const Satir &s) { return kesimTurAdi(s.metin("tur") == "kesim" ? "kesim" : "parcalama"); },
                    {.genislik = 110}),
        metinSutunu(
            "Girdi",
            [](const Satir &s) { return s.metin("girdi_stok_id").isEmpty() ? QString("—") : s.metin("girdi_ad"); },
            {.esneklik = 2}),
        miktarSutunu("Satır", [](const Satir &s) { return Ondalik(sablonSatirlari(s.metin("satirlar")).size()); },
                     {.genislik = 80}),
    };
}

KesimSablonlariEkrani::KesimSablonlariEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *tablo = new VeriTablosu<Satir>(kabuk, sablonSutunlari(), 760);
    auto *aciklama = new Yazi("Şablon, karkastan beklenen parça oranlarını (%) ve maliyet dağıtımındaki değer "
                              "katsayılarını tutar. İşlemde seçilince çıktılar beklenen kilolarla dolar.",
                              yaziTipi(12.5), R::ikincil);
    // Opening a row and the edit button share this one lambda. It copies the table pointer because
    // it runs after the constructor has returned.
    const auto duzenle = [=, this](const Satir &s) { (void)tablo->kaydedileniSec(sablonFormuAc(this, kap, s)); };
    connect(tablo, &TabloGorunumu::acildi, this, [=] {
        if (const auto sablon = tablo->secili())
            duzenle(*sablon);
    });
    // The delete action captures by reference and runs long after this constructor. That holds
    // because servis is itself a reference to the service; a plain local used in that lambda would
    // dangle.
    KesimhaneServisi &servis = kesimhaneServisiSaglayici(kap);
    const QList<Eylem<Satir>> eylemler{
        {.ad = "Yeni Şablon",
         .ikon = "arti",
         .tur = DugmeTuru::birincil,
         .yap = [=, this] { (void)tablo->kaydedileniSec(sablonFormuAc(this, kap)); }},
        {.ad = "Düzenle", .ikon = "duzenle", .kayitla = duzenle},
        {.ad = "Sil",
         .ikon = "sil",
         .tur = DugmeTuru::tehlikeli,
         .kayitla = yazarak<Satir>(
             this, [&](const Satir &s) { return servis.sablonSil(s.metin("id")); }, "Şablon silindi.")},
    };
    setLayout(sutun({new SayfaBasligi(*this,
                                      {.baslik = "Parçalama Şablonları",
                                       .altBaslik = "Et Entegre › Şablonlar",
                                       .ikon = "kesimhane",
                                       .renk = kesimhaneRengi},
                                      eylemDugmeleri(this, tablo, eylemler)),
                     pay(sutun({aciklama->sarili()}), 18, 0, 18, 12), esnek(new ListeGovdesi(kabuk, tablo))}));

    listeyiGoster(tablo, kesimSablonlariSaglayici(kap),
                  {.baslik = "Şablon yok",
                   .aciklama = "Ör. \"Dana karkas parçalama\": but %28, kol %15, kıyma %35, kemik %18…",
                   .ikon = "kesimhane"});
}
