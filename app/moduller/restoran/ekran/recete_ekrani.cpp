/*
 * Lists products with their recipes in a searchable, filterable table and opens the recipe form to
 * add or edit one. Two shared lists, the stock cards and the recipes, feed it: a change of either
 * goes through degisti to listele, which joins them in the background and hands the rows to the
 * table. Until that is done, ilkleriGoster can fill in a first batch read straight from the
 * database. istek, eskidi and hazir keep these overlapping runs in order, so that an outdated
 * result does not replace a newer one.
 */
#include "recete_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "masa_karti.h"
#include "moduller/stok/ekran/stok_sec.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/rapor_ortak.h"
#include "ortak/sirket.h"
#include "ortak/yetki.h"
#include "recete_formu.h"

static const EylemYetkisi duzenler{"stok.duzenle", EylemYetkisi::reddet,
                                   "Reçete düzenlemek için stok düzenleme yetkisi gerekir."};

static QList<Sutun<ReceteliStok>> receteSutunlari(KabukTuru kabuk, bool maliyetli)
{
    // The lambda keeps the bare pointer, so alan has to be a string literal or something else that
    // outlives the columns.
    const auto stoktan = [](const char *alan) { return [alan](const ReceteliStok &r) { return r.stok.metin(alan); }; };
    const auto kod = metinSutunu("Kod", stoktan("kod"), {.genislik = 110, .sayisal = true});
    auto ad = metinSutunu("Ürün", stoktan("ad"), {.esneklik = 3});
    ad.hucre = [](const ReceteliStok &r) { return Hucre{.metin = r.stok.metin("ad"), .agirlik = QFont::DemiBold}; };
    QList<Sutun<ReceteliStok>> sutunlar{kod, ad};
    if (kabuk == KabukTuru::Mobil)
        sutunlar.swapItemsAt(0, 1); // it heads the card
    sutunlar << metinSutunu("Hammadde", &ReceteliStok::hammaddeler, {.esneklik = 3})
             << tutarSutunu("Satış (KDV hariç)", [](const ReceteliStok &r) { return satisHaric(r.stok); },
                            {.genislik = 130});
    if (!maliyetli)
        return sutunlar;

    auto maliyet = tutarSutunu("Reçete Maliyeti", &ReceteliStok::maliyet, {.genislik = 130});
    // No recipe is not the same as a cost of zero: the cell shows a dash and the column gets no
    // number for it.
    maliyet.metin = [](const ReceteliStok &r) { return r.receteli ? Bicim::tutar(r.maliyet) : "—"; };
    maliyet.sayi = [](const ReceteliStok &r) { return r.receteli ? std::optional(r.maliyet) : std::nullopt; };
    auto kar =
        miktarSutunu("Kâr %", [](const ReceteliStok &r) { return r.kar().value_or(Ondalik()); }, {.genislik = 90});
    kar.metin = [](const ReceteliStok &r) { return yuzdeMetni(r.kar()); };
    kar.sayi = &ReceteliStok::kar;
    kar.hucre = [](const ReceteliStok &r) {
        const auto oran = r.kar();
        return Hucre{
            .metin = yuzdeMetni(oran), .agirlik = QFont::Bold, .renk = oran && oran->negatif() ? R::hata : R::metin};
    };
    return sutunlar << maliyet << kar;
}

// Members are initialised in the order the class declares them, so ilkler has to stay declared
// ahead of stoklar and receteler for its read to be asked for first.
ReceteEkrani::ReceteEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , ilkler(veritabaniSaglayici(kap).okumaIsi(
          [sirket = sirketSaglayici(kap).deger()](VtDosyasi &d) { return ilkReceteliler(d, sirket); }))
    , stoklar(stoklarSaglayici(kap))
    , receteler(recetelerSaglayici(kap))
{
    auto *ara = new AramaKutusu("Kod, ürün adı…", 280);
    suzgec = new FiltreSecimi<>(
        {{"receteli", "Reçeteli ürünler"}, {"recetesiz", "Reçetesiz ürünler"}, {"tumu", "Tümü"}}, 150, "receteli");
    tablo = new VeriTablosu<ReceteliStok>(kabuk, receteSutunlari(kabuk, yetkiVar(kap, "stok.maliyet.goruntule")), 860,
                                          [](const ReceteliStok &r) { return r.stok.metin("id"); });
    tablo->aktarimVer(kap, "Reçeteler");
    tablo->aramaMetniVer([](const ReceteliStok &r) { return r.stok.metin("kod") + ' ' + r.stok.metin("ad"); });
    tablo->aramaKutusuVer(ara);

    setLayout(listeSayfasi<ReceteliStok>(
        this, {.baslik = "Reçeteler", .altBaslik = "Restoran › Reçeteler", .ikon = "restoran", .renk = restoranRengi},
        {ara, suzgec}, tablo,
        {{.ad = "Ürüne Reçete Ekle",
          .ikon = "arti",
          .tur = DugmeTuru::birincil,
          .yetki = duzenler,
          .yap = [this] { (void)receteEkle(); }},
         {.ad = "Reçeteyi Düzenle",
          .ikon = "duzenle",
          .tus = "Enter",
          .yetki = duzenler,
          .kayitla = [this](const ReceteliStok &r) { (void)receteFormuAc(this, kap, r.stok); }}}));

    // The chosen value is copied into each predicate. An active product with neither a recipe nor
    // the hammadde mark falls under recetesiz; flour that is marked hammadde and has no recipe
    // shows only under tumu.
    suzgecleriBagla(tablo, {suzgec}, [this] {
        return [gosterilen = suzgec->deger()](const ReceteliStok &r) {
            return gosterilen == "tumu" ||
                   (gosterilen == "receteli" ? r.receteli : !r.receteli && !r.hammadde && r.stok.bayrak("aktif"));
        };
    });
    connect(suzgec, &SecimTemeli::degisti, this, &ReceteEkrani::bosGoster);
    bosGoster();

    (void)ilkleriGoster();
    connect(&stoklar, &DegerTemeli::degisti, this, &ReceteEkrani::degisti);
    connect(&receteler, &DegerTemeli::degisti, this, &ReceteEkrani::degisti);
    // Lists that are loaded already need not signal again, hence the call by hand. The widget is
    // not visible yet, so this only marks the rows as outdated and showEvent starts the first
    // listele.
    degisti();
}

Gorev<> ReceteEkrani::receteEkle()
{
    if (const auto urun = co_await stokSec(this, kap))
        co_await tablo->kaydedileniSec(yeniRecete(*urun));
}

// Until the new recipe is in the list, its product looks as if the filter hid it.
Gorev<std::optional<QString>> ReceteEkrani::yeniRecete(Satir urun)
{
    const auto id = co_await receteFormuAc(this, kap, urun);
    const auto bilinir = [&] {
        return std::ranges::any_of(receteler.deger(), [&](const Satir &r) { return r.metin("stok_id") == *id; });
    };
    // Waits until the shared list has the new recipe, and gives up if that list fails. id is
    // tested first because bilinir dereferences it.
    while (id && !id->isEmpty() && receteler.yuklendi() && !receteler.hata() && !bilinir())
        co_await QtFuture::connect(static_cast<DegerTemeli *>(&receteler), &DegerTemeli::degisti);
    // The rows must be in the table before the caller asks it to select the id.
    if (id)
        co_await listele();
    co_return id;
}

// ---------------------------------------------------------------- the rows
Gorev<> ReceteEkrani::ilkleriGoster()
{
    if (stoklar.yuklendi() && receteler.yuklendi())
        co_return;
    tablo->ilkSatirlariVer({}); // no count and no totals yet
    try {
        const auto satirlar = co_await ilkler;
        // The full list may have arrived during the wait, and these first rows must not replace
        // it.
        if (!hazir)
            tablo->ilkSatirlariVer(satirlar);
    } catch (const std::exception &) { // the whole list will tell
    }
}

void ReceteEkrani::degisti()
{
    ++istek;
    eskidi = true;
    if (isVisible())
        (void)listele();
}

Gorev<> ReceteEkrani::listele()
{
    // eskidi stays true on this way out, so the next change or showing tries again.
    if (!stoklar.yuklendi() || !receteler.yuklendi()) {
        if (stoklar.hata() || receteler.hata()) {
            tablo->satirlariVer({});
            bosGoster();
        }
        co_return;
    }
    // Cleared before the wait and not after it: a change that comes meanwhile sets it again, and
    // that must not be lost.
    eskidi = false;
    const int baslangic = istek;
    auto satirlar = co_await arkaPlanda([stoklar = stoklar.deger(), receteler = receteler.deger()] {
        // Several recipe rows can belong to one product, so the ids A, A, B count as 2.
        QSet<QString> urunler;
        for (const Satir &r : receteler)
            urunler << r.metin("stok_id");
        return std::pair(receteliStoklar(stoklar, receteler), urunler.size());
    });
    // If istek rose from 3 to 4 during the work, this result belongs to 3 and is dropped; the
    // change that made it 4 calls for a run of its own.
    if (baslangic != istek)
        co_return arkaPlandaBirak(std::move(satirlar));
    hazir = true;
    receteSayisi = satirlar.second;
    bosGoster();
    tablo->altBilgiVer(Bicim::sayi(receteSayisi) +
                       " reçeteli ürün · Reçeteli ürün satılınca hammaddeleri stoktan düşer");
    tablo->satirlariVer(std::move(satirlar.first));
}

void ReceteEkrani::bosGoster()
{
    const std::exception_ptr hata = stoklar.hata() ? stoklar.hata() : receteler.hata();
    if (!hazir && hata)
        return tablo->bosVer(new BosDurum({"Liste okunamadı", hataMetni(hata), "uyari"}));
    if (suzgec->deger() != "receteli" || receteSayisi) // then the search finds none
        return tablo->bosVer(new BosDurum({.baslik = "Ürün yok", .ikon = "restoran"}));
    auto *ekle = new AracDugmesi("Ürüne Reçete Ekle", "arti", DugmeTuru::birincil);
    connect(ekle, &QAbstractButton::clicked, this, [this] {
        // The toolbar action carries duzenler itself; this button does not and has to ask before
        // it goes on.
        if (yetkiIste(this, kap, duzenler.ad, duzenler.mesaj))
            (void)receteEkle();
    });
    tablo->bosVer(new BosDurum({.baslik = "Henüz reçete yok",
                                .aciklama = "Örn. \"Lahmacun\" için un, kıyma, soğan miktarlarını girin; her satışta "
                                            "stoktan düşülür.",
                                .ikon = "restoran"},
                               ekle));
}
