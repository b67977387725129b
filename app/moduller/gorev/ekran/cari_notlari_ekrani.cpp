/*
 * Lists the talk notes of the current company in a table that reads the database through the query
 * described to it. The constructor does all the work: it sets up the query, ties the search box
 * and the two actions to the table, and renews the table's conditions whenever the company
 * changes. New notes come from the note form, whose result goes back to the table.
 */
#include "cari_notlari_ekrani.h"

#include "cari_not_formu.h"
#include "gorev_gorunumu.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/uzun_tablo.h"
#include "ortak/sirket.h"

// The sort expressions use the aliases n and c, which the query in the constructor defines;
// renaming one there breaks the sorting here.
static QList<Sutun<Satir>> listeSutunlari(bool mobil)
{
    QList<Sutun<Satir>> sutunlar{
        metinSutunu("Tarih", [](const Satir &n) { return sonTarihMetni(n["tarih"]); },
                    {.genislik = 160, .sayisal = true, .sqlSira = "n.tarih"}),
        sarili(metinSutunu("Cari", cariMetni, {.esneklik = 2, .sqlSira = "c.kod COLLATE TURKCE"})),
        metinSutunu("Tür", [](const Satir &n) { return gorevAdi(gorusmeTurleri, n.metin("tur")); },
                    {.genislik = 100, .sqlSira = "n.tur"}),
        sarili(metinSutunu("Not", [](const Satir &n) { return n.metin("not_metni").simplified(); },
                           {.esneklik = 4, .sqlSira = "n.not_metni COLLATE TURKCE"})),
        metinSutunu("Kaydeden", "kullanici_ad", {.genislik = 140, .sqlSira = "n.kullanici_ad COLLATE TURKCE"}),
    };
    // Relies on the order above: date, account becomes account, date.
    if (mobil)
        sutunlar.move(1, 0); // the account heads the card
    return sutunlar;
}

CariNotlariEkrani::CariNotlariEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *ara = new AramaKutusu("Cari, not, kişi…", 260);
    // The inner join leaves out a note whose account row is missing. Both tables are watched
    // because the account's code and name are shown beside the note's own columns.
    auto *tablo = new UzunTablo(kabuk, veritabaniSaglayici(kap),
                                {.tablo = "cari_notlari n",
                                 .baglar = "JOIN cariler c ON c.id = n.cari_id",
                                 .alanlar = "n.*, c.kod AS cari_kod, c.unvan, c.ad AS cari_ad_, c.soyad",
                                 .sira = {"n.tarih"},
                                 .aranan = "n.not_metni, n.kullanici_ad",
                                 .arananKartlar = {{"n.cari_id", "cariler", "kod || ' · ' || " + cariAdiSql("cariler")}},
                                 .izlenen = {"cari_notlari", "cariler"},
                                 .bos = {.baslik = "Görüşme notu yok", .ikon = "gorev"}},
                                listeSutunlari(kabuk == KabukTuru::Mobil), 900);
    tablo->birimVer("not");
    tablo->aramaKutusuVer(ara);

    GorevServisi &servis = gorevServisiSaglayici(kap);
    // One right covers both writing and deleting, so the same object is given to both actions.
    const EylemYetkisi yetki = gizleyen("gorev.not", "Görüşme notu yazma yetkiniz yok.");
    // The form is still open when this returns; its pending result goes to the table, which gets
    // the id once the note is saved.
    auto yeni = yeniEylemi("Yeni Not", [=, this] { (void)tablo->kaydedileniSec(cariNotFormuAc(this, kap)); }, yetki);
    auto sil =
        silEylemi(yazarak<Satir>(this, [&servis](const Satir &n) { return servis.notSil(n); }, "Not silindi."), yetki);
    yeni.tus = sil.tus = nullptr; // the one deletes at once
    setLayout(listeSayfasi(this,
                           {.baslik = "Görüşme Notları",
                            .altBaslik = "Görevler › Görüşme Notları",
                            .ikon = "gorev",
                            .renk = gorevModulRengi},
                           {ara}, tablo, QList<Eylem<Satir>>{yeni, sil}));
    // Conditions on deletion and company are set here and nowhere else. The plus before the
    // company column leaves the value as it is, but keeps SQLite from using an index for that
    // term.
    sirketSaglayici(kap).izle(this, [tablo](const QString &sirketId) {
        tablo->suz({.kapsam = Kosullar().ekle("n.silindi = 0").ekle("+n.sirket_id = ?", {sirketId})});
    });
}
