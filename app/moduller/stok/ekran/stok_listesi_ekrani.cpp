/*
 * Builds the page of stock cards and has no state beyond its widgets. The constructor makes the
 * table and its filters, lays them out with the row actions, and last connects the filter and the
 * card provider, which supplies the rows from then on. The column helpers above it decide what
 * screen and export show. Edits go through the stock service or through forms. One test for a
 * critical level serves both the badge and the filter, so the two can't disagree.
 */
#include "stok_listesi_ekrani.h"

#include "moduller/restoran/ekran/recete_formu.h"
#include "moduller/stok/stok_servisi.h"
#include "moduller/stok/stoklar.h"
#include "moduller/tanimlar/ekran/grup_secimi.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/silinenler.h"
#include "ortak/yetki.h"
#include "stok_formu.h"
#include "stok_hareket_formu.h"

// A card without a level is not critical, however little is left. Reaching the level already
// counts: with a level of 5, a stock of 5 is critical and 5.5 is not.
static bool kritikMi(const Satir &stok)
{
    const QVariant &seviye = stok["kritik_seviye"];
    return !seviye.isNull() && stokMiktar(stok) <= ond(seviye);
}

// Whoever raises prices in a spreadsheet gets all their places.
static Sutun<Satir> fiyatSutunu(const QString &baslik, const char *alan)
{
    // The export gets a column of its own, made from the same field, whose text keeps every
    // decimal place and has at least two. A price with four places is written with four, a price
    // with none is padded to two.
    auto s = tutarSutunu(baslik, alan);
    s.aktarSutunlari = {tutarSutunu(baslik, alan, {.yazi = [](const Ondalik &fiyat) {
                                        return Bicim::tutar(fiyat, std::max(2, fiyat.ondalikSayisi()));
                                    }})};
    return s;
}

// maliyetli comes from the caller's permission check. Without it the cost column is not made at
// all, so it is missing from the table and not merely hidden.
static QList<Sutun<Satir>> listeSutunlari(KabukTuru kabuk, bool maliyetli)
{
    auto ad = metinSutunu("Ürün Adı", "ad", {.esneklik = 3});
    ad.hucre = [](const Satir &s) {
        Hucre h{.metin = s.metin("ad"), .agirlik = QFont::DemiBold};
        if (pasifMi(s))
            h.rozetler.append({"Pasif", RozetTuru::uyari});
        if (kritikMi(s))
            h.rozetler.append({"Kritik", RozetTuru::hata});
        return h;
    };
    const bool kartta = kabuk == KabukTuru::Mobil; // where the unit has no column of its own
    auto miktar = miktarSutunu("Miktar", stokMiktar, {.genislik = 110});
    // On the phone the unit goes into the quantity text, since the unit column is left out there.
    // A negative quantity turns red on either shell.
    miktar.hucre = [kartta](const Satir &s) {
        const Ondalik m = stokMiktar(s);
        return Hucre{.metin = kartta ? miktarMetni(s) : Bicim::miktar(m),
                     .agirlik = QFont::Bold,
                     .renk = m.negatif() ? R::hata : R::metin};
    };
    auto kdv = miktarSutunu("KDV", "kdv_orani", {.genislik = 70});
    kdv.metin = [](const Satir &s) { return '%' + Bicim::miktar(s["kdv_orani"]); };

    auto maliyet = tutarSutunu("Ort. Maliyet", ortalamaMaliyet, {.ondalik = 4});
    // Only the sort key is a rough double; the cell still shows the result of ortalamaMaliyet.
    // With mal_k 500 and mal_m 200 the key is 2.5. A mal_m of zero or less gives 0, which also
    // avoids a division by zero.
    maliyet.siralama = [](const Satir &s) -> SiraAnahtari { // exact divisions would hold up a long list
        const qint64 m = s.sayi("mal_m");
        return m > 0 ? double(s.sayi("mal_k")) / double(m) : 0.;
    };

    QList<Sutun<Satir>> sutunlar{
        metinSutunu("Kod", "kod", {.genislik = 110, .sayisal = true}),
        ad,
        metinSutunu("Barkod", "barkodlar", {.genislik = 150}),
    };
    if (!kartta)
        sutunlar << metinSutunu("Birim", "birim", {.genislik = 80});
    auto satis = fiyatSutunu("Satış Fiyatı", "satis1");
    // Appended to the list fiyatSutunu has already filled, so the export has the price first and
    // this beside it. A card without a price gets an empty text, because "Hayır" would say
    // something about a price that isn't there.
    satis.aktarSutunlari << metinSutunu("KDV Dahil", [](const Satir &s) {
        return QString(s["satis1"].isNull() ? "" : s.bayrak("satis1_dahil") ? "Evet" : "Hayır");
    });
    sutunlar << miktar << satis << fiyatSutunu("Alış Fiyatı", "alis1");
    if (maliyetli)
        sutunlar << maliyet;
    return sutunlar << kdv;
}

// Writes only what the user has changed: a price may have more places than its field shows.
static void fiyatFormuAc(QWidget *kimden, Kap &kap, const Satir &stok)
{
    // The tax flag changes the hint and not the amount. The buying price is always labelled as
    // without tax.
    const auto alan = [&](const char *etiket, const char *sutun, bool kdvDahil) {
        return new TutarAlani(etiket, {.deger = Bicim::ondalikCoz(stok[sutun]),
                                       .ondalik = 4,
                                       .ipucu = kdvDahil ? "KDV dahil" : "KDV hariç",
                                       .fiyat = true});
    };
    auto *satis = alan("Satış Fiyatı 1 (TL)", "satis1", stok.bayrak("satis1_dahil"));
    auto *alis = alan("Alış Fiyatı 1 (TL)", "alis1", false);
    // Runs after this function has returned, so the field pointers and the card's id are captured
    // by value. If neither field was changed, the list is empty and so is the success message.
    const auto kaydet = [=, &servis = stokServisiSaglayici(kap), id = stok.metin("id")] {
        QList<StokFiyati> fiyatlar;
        if (satis->degismis())
            fiyatlar << StokFiyati{.tur = "satis", .fiyat = satis->deger()};
        if (alis->degismis())
            fiyatlar << StokFiyati{.tur = "alis", .fiyat = alis->deger()};
        return yaz(
            satis, [=, &servis] { return servis.fiyatGuncelle(id, fiyatlar); },
            fiyatlar.isEmpty() ? "" : "Fiyat güncellendi.");
    };
    (void)formAc(kimden, {.baslik = "Fiyat Güncelle — " + stok.metin("ad"), .ikon = "kur", .renk = R::turuncu},
                 new AlanIzgarasi(2, {satis, alis}), kaydet);
}

StokListesiEkrani::StokListesiEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *ara = new AramaKutusu("Kod, ürün adı, barkod…", 280);
    auto *durum = new FiltreSecimi<>(
        {{"aktif", "Aktif"}, {"pasif", "Pasif"}, {"kritik", "Kritik seviyede"}, {"tumu", "Tümü"}}, 150, "aktif");
    // Starts without choices; gruplariSun fills it once the page is laid out.
    auto *grup = new FiltreSecimi<>({}, 150);

    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(kabuk, yetkiVar(kap, "stok.maliyet.goruntule")), 1160);
    tablo->birimVer("stok · Miktar tüm depoların toplamıdır");
    tablo->aktarimVer(kap, "Stok Listesi");
    tablo->aramaMetniVer(stokAramaMetni);
    tablo->aramaKutusuVer(ara);

    StokServisi &servis = stokServisiSaglayici(kap);
    // Shared by the toolbar action and the button of the empty list, so both open the same form
    // and pass its result to the table.
    const auto yeniStok = [=, this] { (void)tablo->kaydedileniSec(stokFormuAc(this, kap)); };
    // These handlers outlive the constructor. Capturing servis by reference is possible because it
    // is itself a reference to the provider's service; a local object captured that way would
    // dangle. The passive action writes the opposite of the card's present flag, and its label is
    // read from the same flag.
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi("Yeni Stok", yeniStok),
        duzenleEylemi([=, this](const Satir &stok) { (void)tablo->kaydedileniSec(stokFormuAc(this, kap, stok)); }),
        {.ad = "Fiyat",
         .ikon = "kur",
         .yetki = {"stok.duzenle", EylemYetkisi::soldur},
         .kayitla = [this](const Satir &stok) { fiyatFormuAc(this, kap, stok); }},
        {.ad = "Stok Hareketi",
         .ikon = "arti",
         .yetki = {"stok.hareket.olustur", EylemYetkisi::soldur},
         .kayitla = [this](const Satir &stok) { (void)stokHareketFormuAc(this, kap, {.stok = stok}); }},
        {.ad = "Reçete",
         .ikon = "restoran",
         .yetki = {"stok.duzenle", EylemYetkisi::soldur},
         .kayitla = [this](const Satir &stok) { (void)receteFormuAc(this, kap, stok); }},
        {.ad = "Pasife Al",
         .ikon = "tamam",
         .yetki = {"stok.duzenle", EylemYetkisi::soldur},
         .kayitla = yazarak<Satir>(
             this, [&](const Satir &stok) { return servis.durumDegistir(stok, !stok.bayrak("aktif")); }, ""),
         .adla = [](const Satir &stok) { return stok.bayrak("aktif") ? "Pasife Al" : "Aktife Al"; }},
        silEylemi(sorarak<Satir>(
                      this,
                      {"Stoğu sil", "Sil", [](const Satir &s) { return '"' + s.metin("ad") + "\" silinsin mi?"; }},
                      yazarak<Satir>(
                          this, [&](const Satir &stok) { return servis.sil(stok); }, "Stok silindi.")),
                  {"stok.sil", EylemYetkisi::reddet, "Stok silme yetkiniz yok."}),
    };
    setLayout(listeSayfasi(
        this, {.baslik = "Stok Listesi", .altBaslik = "Stok › Stok Listesi", .ikon = "stok", .renk = R::turuncu},
        {ara, durum, grup}, tablo, eylemler));

    gruplariSun(grup, kap, "stok");
    // The outer function reads the two filter fields once; the function it returns carries those
    // values and is asked about the single rows.
    suzgecleriBagla(tablo, {durum, grup}, [=] {
        return [durum = durum->deger(), grup = grup->deger()](const Satir &s) {
            // For "aktif" the right side of the comparison is false, so cards that aren't passive
            // match; for "pasif" it is true and the passive ones do. "kritik" looks at the level
            // alone and therefore shows passive cards too. An empty group lets all groups through.
            const bool uyar = durum == "kritik" ? kritikMi(s) : durum == "tumu" || pasifMi(s) == (durum == "pasif");
            return uyar && (grup.isEmpty() || s.metin("grup_id") == grup);
        };
    });

    (void)ilkleriGoster(*tablo, stoklarSaglayici(kap));
    // listeBos tells a list without cards from one that the filter has emptied. The first case
    // offers the button for a new card.
    listeyiGoster(tablo, stoklarSaglayici(kap), [=](bool listeBos) { // helped to the first card
        return listeBos ? bosDurum({.baslik = "Henüz stok kartı yok", .ikon = "stok"}, "Yeni Stok", yeniStok)
                        : new BosDurum({.baslik = "Filtreye uyan stok yok", .ikon = "stok"});
    });
}
