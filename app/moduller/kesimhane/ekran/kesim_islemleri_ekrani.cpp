/*
 * Lists the meat operations with their inputs, waste and cost, and lets the user search, filter,
 * open, add and delete them. The table is described to UzunTablo as pieces of SQL, and the aliases
 * i, p and s set there are the ones that the columns use in their sort keys. The waste of an
 * operation is no stored field but a subquery, which is both selected and sorted by. Changing the
 * type filter or the company puts a new filter on the table; opening and adding go through routes
 * to the operation form.
 */
#include "kesim_islemleri_ekrani.h"

#include "kesimhane_rengi.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/uzun_tablo.h"

// Works only inside a query that calls kesim_islemleri i, because it looks up the outputs by i.id.
// COALESCE turns the missing sum of an operation without waste lines into 0. The sum is in the
// unit of Sorgu::onbinde, so C++ code has to read it through Sorgu::adet.
static const QByteArray fireSql = "(SELECT COALESCE(" + Sorgu::toplam(Sorgu::onbinde("c.kg")) +
                                  ", 0) FROM kesim_ciktilari c WHERE c.islem_id = i.id AND c.silindi = 0"
                                  " AND c.tur = 'fire')";

// Waste as a share of the input, to one decimal: 2.5 kg out of 50 kg is 2.5 * 100 / 50 = 5
// percent. An input of zero or less gives an empty text, which also keeps the division from
// meeting a zero.
static QString fireOrani(const Satir &islem)
{
    const Ondalik girdi = ond(islem["girdi_kg"]);
    return girdi.pozitif() ? '%' + Bicim::miktar((Sorgu::adet(islem["fire_m"]) * 100).bol(girdi).y(1)) : QString();
}

static QList<Sutun<Satir>> islemSutunlari()
{
    // The inner lambda copies both arguments, since the column keeps it long after this call. The
    // field name is copied as a bare pointer, so pass a literal.
    const auto yokGibi = [](const char *alan, const QString &yoksa) {
        return [=](const Satir &i) { return i.metin(alan).isEmpty() ? yoksa : i.metin(alan); };
    };
    // The text comes from fireOrani, but the database sorts by its own expression. That one leaves
    // out the factor 100, which cannot change the order, and yields NULL where fireOrani yields an
    // empty text.
    auto oran =
        metinSutunu("Fire %", &fireOrani,
                    {.genislik = 80,
                     .sayisal = true,
                     .sqlSira = "CASE WHEN i.girdi_kg > 0 THEN " + fireSql + " / CAST(i.girdi_kg AS REAL) END"});
    oran.saga = true;
    return {
        metinSutunu("İşlem No", "islem_no", {.genislik = 120, .sayisal = true, .sqlSira = "i.islem_no"}),
        tarihSutunu("Tarih", "tarih", {.genislik = 100, .sqlSira = "i.tarih"}),
        metinSutunu("Tür", [](const Satir &i) { return kesimTurAdi(i.metin("tur")); },
                    {.genislik = 100, .sqlSira = "i.tur"}),
        metinSutunu("Parti", yokGibi("parti_no", "—"), {.genislik = 120, .sayisal = true, .sqlSira = "p.parti_no"}),
        metinSutunu("Girdi",
                    [](const Satir &i) {
                        // The id decides, not the name: a stock whose name the join doesn't find
                        // must not pass for a batch without an invoice.
                        return i["girdi_stok_id"].toString().isEmpty() ? "Parti (faturasız)" : i.metin("girdi_ad");
                    },
                    {.esneklik = 2, .sqlSira = "s.ad COLLATE TURKCE"}),
        tutarSutunu("Girdi kg", "girdi_kg", {.genislik = 110, .ondalik = 3, .sqlSira = "CAST(i.girdi_kg AS REAL)"}),
        tutarSutunu("Fire kg", [](const Satir &i) { return Sorgu::adet(i["fire_m"]); },
                    {.genislik = 100, .ondalik = 3, .sqlSira = fireSql}),
        oran,
        tutarSutunu("Maliyet", "girdi_maliyet", {.genislik = 130, .sqlSira = "CAST(i.girdi_maliyet AS REAL)"}),
    };
}

KesimIslemleriEkrani::KesimIslemleriEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *ara = new AramaKutusu("İşlem no, parti, stok…", 240);
    auto *tur = new FiltreSecimi<>({{"", "Tüm işlemler"},
                                    {"kesim", kesimTurAdi("kesim")},
                                    {"soguma", kesimTurAdi("soguma")},
                                    {"parcalama", kesimTurAdi("parcalama")}},
                                   180);
    // Both joins are LEFT so that operations without a batch or an input stock stay in the list.
    // The watched tables are the four that the query reads, with kesim_ciktilari there for the
    // waste subquery; a table added to the query belongs there too.
    auto *tablo = new UzunTablo(
        kabuk, veritabaniSaglayici(kap),
        {.tablo = "kesim_islemleri i",
         .baglar = "LEFT JOIN kesim_partileri p ON p.id = i.parti_id"
                   " LEFT JOIN stoklar s ON s.id = i.girdi_stok_id",
         .alanlar = "i.*, p.parti_no, s.ad AS girdi_ad, " + fireSql + " AS fire_m",
         .sira = {"i.tarih", "i.islem_no"},
         .aranan = "i.islem_no, p.parti_no",
         .arananKartlar = {{"i.girdi_stok_id", "stoklar", "ad"}},
         .izlenen = {"kesim_islemleri", "kesim_ciktilari", "kesim_partileri", "stoklar"},
         .bos = {.baslik = "İşlem yok", .aciklama = "Kesim, soğuma veya parçalama girin.", .ikon = "kesimhane"}},
        islemSutunlari(), 1060);
    tablo->birimVer("işlem");
    tablo->aktarimVer(kap, "Et Entegre İşlemleri");
    tablo->aramaKutusuVer(ara);

    // The action copies the type code and the name, because it runs after this constructor has
    // ended.
    const auto yeni = [this](const QString &kod, DugmeTuru gorunum = DugmeTuru::cerceveli) {
        const QString ad = kesimTurAdi(kod);
        return Eylem<Satir>{.ad = ad, .ikon = "arti", .tur = gorunum, .yap = [=, this] {
                                rotaAc(this, "/kesimhane/islem?tur=" + kod, "Yeni " + ad);
                            }};
    };
    const auto ac = [this](const Satir &i) {
        rotaAc(this, "/kesimhane/islem?id=" + i.metin("id"), kesimTurAdi(i.metin("tur")) + ' ' + i.metin("islem_no"));
    };
    // The signal carries no row, so the selection is asked for, and it may be empty.
    connect(tablo, &TabloGorunumu::acildi, this, [=] {
        if (const auto islem = tablo->secili())
            ac(*islem);
    });
    // The delete action keeps a reference to the service, so the service has to outlive this
    // screen.
    KesimhaneServisi &servis = kesimhaneServisiSaglayici(kap);
    setLayout(listeSayfasi<Satir>(
        this,
        {.baslik = "Et Entegre İşlemleri",
         .altBaslik = "Et Entegre › İşlemler",
         .ikon = "kesimhane",
         .renk = kesimhaneRengi},
        {ara, tur}, tablo,
        {yeni("kesim", DugmeTuru::birincil),
         yeni("soguma"),
         yeni("parcalama"),
         {.ad = "Aç", .ikon = "duzenle", .kayitla = ac},
         {.ad = "Sil",
          .ikon = "sil",
          .tur = DugmeTuru::tehlikeli,
          .yetki = {"kesimhane.sil"},
          .kayitla = sorarak<Satir>(
              this,
              {"İşlemi sil", "Sil",
               [](const Satir &i) { return i.metin("islem_no") + " ve stok hareketleri silinsin mi?"; }},
              yazarak<Satir>(
                  this, [&](const Satir &i) { return servis.islemSil(i.metin("id")); }, "İşlem silindi."))}}));

    // Builds the whole filter anew at each call and reads the company then, so no condition of an
    // earlier choice remains. Deleted rows and other companies are shut out by kapsam, the chosen
    // type by gorunen; an empty type adds no condition.
    const auto suz = [=, this] {
        UzunSuzgec suzgec;
        suzgec.kapsam.ekle("i.silindi = 0").ekle("i.sirket_id = ?", {sirketSaglayici(kap).deger()});
        if (!tur->deger().isEmpty())
            suzgec.gorunen.ekle("i.tur = ?", {tur->deger()});
        tablo->suz(suzgec);
    };
    connect(tur, &SecimTemeli::degisti, this, suz);
    sirketSaglayici(kap).izle(this, [suz](const QString &) { suz(); });
}
