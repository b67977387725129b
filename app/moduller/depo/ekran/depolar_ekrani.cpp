/*
 * Shows the warehouses in a table and describes what can be done with them as a list of actions,
 * each with its permission, its refusal text and its work. listeSayfasi() builds the page from
 * these and the table. Two watched lists feed the table: the plain one at first, then the one with
 * counts, which belongs to this screen.
 */
#include "depolar_ekrani.h"

#include "depo_formu.h"
#include "moduller/depo/depo_servisi.h"
#include "moduller/depo/depolar.h"
#include "ortak/bilesenler/eylemler.h"
#include "transfer_formu.h"

static QList<Sutun<Satir>> depoSutunlari()
{
    auto ad = metinSutunu("Depo", "ad", {.esneklik = 3});
    ad.hucre = [](const Satir &d) {
        Hucre h{.metin = d.metin("ad"), .agirlik = QFont::DemiBold};
        if (d.bayrak("varsayilan"))
            h.rozetler.append({"Varsayılan", RozetTuru::bilgi});
        return h;
    };
    const auto durum = [](const Satir &d) {
        return d.bayrak("aktif") ? std::pair(QString("Aktif"), RozetTuru::basari)
                                 : std::pair(QString("Pasif"), RozetTuru::notr);
    };
    return {
        ad,
        metinSutunu("Yetkili", "yetkili", {.esneklik = 2}),
        metinSutunu("Telefon", "telefon", {.genislik = 140}),
        metinSutunu("Şube", "sube", {.genislik = 120}),
        miktarSutunu("Stoklu Kalem", "kalem_sayisi", {.genislik = 120}),
        rozetSutunu("Durum", durum, {.genislik = 100}),
    };
}

DepolarEkrani::DepolarEkrani(const EkranBaglami &baglam) : Ekran(baglam), depolar(depolarOzetSaglayici(kap))
{
    auto *ara = new AramaKutusu("Depo adı, yetkili, şube…", 260);
    auto *tablo = new VeriTablosu<Satir>(kabuk, depoSutunlari(), 900);
    tablo->birimVer("depo · İlk depo varsayılandır; varsayılan depo pasife alınamaz.");
    tablo->aramaMetniVer([](const Satir &d) {
        return QStringList{d.metin("ad"), d.metin("yetkili"), d.metin("sube"), d.metin("adres")}.join(' ');
    });
    tablo->aramaKutusuVer(ara);

    // Has to stay a reference: the actions capture it with [&] and run long after this constructor
    // has returned, when a local object would be gone.
    DepoServisi &servis = depoServisiSaglayici(kap);
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi(
            "Yeni Depo", [=, this] { (void)tablo->kaydedileniSec(depoFormuAc(this, kap)); },
            gizleyen("depo.olustur", "Depo ekleme yetkiniz yok.")),
        duzenleEylemi([=, this](const Satir &depo) { (void)tablo->kaydedileniSec(depoFormuAc(this, kap, depo)); },
                      solduran("depo.duzenle", "Depo düzenleme yetkiniz yok.")),
        {.ad = "Varsayılan Yap",
         .ikon = "yildiz",
         .yetki = solduran("depo.duzenle", "Depo düzenleme yetkiniz yok."),
         .kayitla = yazarak<Satir>(
             this, [&](const Satir &depo) { return servis.varsayilanYap(depo); },
             [](const Satir &depo) { return depo.metin("ad") + " varsayılan depo oldu."; }),
         .engel =
             [this](const Satir &depo) { // two devices may each have set one
                 // An empty text means that nothing stands in the way. With one default its own
                 // row is refused. With two the count is 2, `tek` is false, and either of them can
                 // be chosen to settle it. Until the counts have loaded a default row is refused,
                 // since a second one can't be ruled out or shown yet.
                 const auto varsayilan = [](const Satir &d) { return d.bayrak("varsayilan"); };
                 const bool tek = !depolar->yuklendi() || std::ranges::count_if(depolar->deger(), varsayilan) < 2;
                 return varsayilan(depo) && tek ? "Bu depo zaten varsayılan." : QString();
             }},
        {.ad = "Transfer",
         .ikon = "yenile",
         .yetki = gizleyen("depo.transfer", "Depo transferi yetkiniz yok."),
         .yap = [=, this] { (void)transferFormuAc(this, kap, tablo->secili().value_or(Satir())); }},
        silEylemi(sorarak<Satir>(
                      this, {"Depoyu sil", "Sil", [](const Satir &depo) { return depo.metin("ad") + " silinsin mi?"; }},
                      yazarak<Satir>(
                          this, [&](const Satir &depo) { return servis.sil(depo); }, "Depo silindi.")),
                  {"depo.sil", EylemYetkisi::reddet, "Depo silme yetkiniz yok."}),
    };
    setLayout(listeSayfasi(
        this, {.baslik = "Depolar", .altBaslik = "Stok › Depolar", .ikon = "depo", .renk = R::turuncu}, {ara}, tablo,
        eylemler));

    // The counted list is attached first and is the lasting source of the table. It also brings
    // the text for when there is no warehouse.
    listeyiGoster(tablo, *depolar, {.baslik = "Depo yok", .ikon = "depo"});
    // A stopgap for the first moment. Its rows lack the counts, so it falls silent as soon as the
    // other list has loaded, even when a warehouse changes later.
    depolarSaglayici(kap).izle(this, [=, this](const Satirlar &satirlar) {
        if (!depolar->yuklendi()) // on a large company their counts come a moment later
            tablo->satirlariVer(satirlar);
    });
}
