/*
 * Lists stock movements, filtered by stock, warehouse, type, period and text, with a running
 * quantity when a single stock is chosen. The filter fields and the company all lead to suz(),
 * which builds the conditions anew and hands them to the table; the search box is tied to the
 * table directly. Movements can be entered here, but only those made by hand can be changed or
 * deleted, which elleGirilen() enforces for both actions.
 */
#include "stok_hareketleri_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/depo/ekran/depo_secimi.h"
#include "moduller/stok/stok_hareket_servisi.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/sirket.h"
#include "stok_hareket_formu.h"
#include "stok_sec.h"
#include "temel/metin.h"

// The keys are the values stored in islem_turu. Badge and filter share the list, so a new type
// added here appears in both.
static const Secenekler<QString> turAdlari{
    {"fatura", "Fatura"}, {"irsaliye", "İrsaliye"}, {"manuel", "Manuel"},
    {"sayim", "Sayım"},   {"transfer", "Transfer"}, {"devir", "Devir"},
    {"servis", "Servis"}, {"kesim", "Kesim"},       {"recete", "Reçete"},
};

static std::pair<QString, RozetTuru> turRozeti(const Satir &hareket)
{
    // The text names the type, but the colour follows the direction: in is green-lit as success,
    // anything else is a warning.
    return {gorunenAd(turAdlari, hareket.metin("islem_turu")),
            hareket.sayi("yon") == 1 ? RozetTuru::basari : RozetTuru::uyari};
}

// Positions in the list that hareketSutunlari() returns, counted from 0. Inserting or moving a
// column there means changing these too, or suz() hides the wrong one.
enum HareketSutunu { StokSutunu = 2, KalanSutunu = 9 }; // these two take turns

static QList<Sutun<Satir>> hareketSutunlari()
{
    // Makes one of two columns from the same field: a movement with yon 1 fills Giriş and leaves
    // Çıkış blank. The sort expression yields NULL for the other direction, and the cast compares
    // numbers, since as text "10" would come before "9".
    const auto miktar = [](const char *baslik, int yon) {
        return miktarSutunu(
            baslik, [yon](const Satir &h) { return h.sayi("yon") == yon ? h["miktar"] : QVariant(); },
            {.genislik = 100,
             .sqlSira = "CASE WHEN h.yon = " + QByteArray::number(yon) + " THEN CAST(h.miktar AS REAL) END"});
    };
    return {
        tarihSutunu("Tarih", "tarih", {.genislik = 100, .sqlSira = "h.tarih"}),
        metinSutunu("Evrak No", "evrak_no", {.genislik = 150, .sayisal = true, .sqlSira = "h.evrak_no COLLATE TURKCE"}),
        metinSutunu("Stok", [](const Satir &h) { return h.metin("stok_kod") + " · " + h.metin("stok_ad"); },
                    {.esneklik = 3, .sqlSira = "s.kod COLLATE TURKCE"}),
        metinSutunu("Depo", "depo_ad", {.genislik = 120, .sqlSira = "d.ad COLLATE TURKCE"}),
        rozetSutunu("Tür", turRozeti, {.genislik = 100, .sqlSira = "h.islem_turu"}),
        metinSutunu("Açıklama", "aciklama", {.esneklik = 2, .sqlSira = "h.aciklama COLLATE TURKCE"}),
        miktar("Giriş", 1),
        miktar("Çıkış", -1),
        tutarSutunu("Birim Fiyat", "birim_fiyat", {.ondalik = 4, .sqlSira = "CAST(h.birim_fiyat AS REAL)"}),
        miktarSutunu("Kalan", [](const Satir &h) { return Sorgu::adet(h["yuruyen"]); },
                     {.genislik = 100, .sqlSira = "yuruyen"}),
    };
}

StokHareketleriEkrani::StokHareketleriEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    stok = new SeciciAlan("Stok", {.sec = [this] { return stokSec(this, kap); },
                                   .metin = [](const Satir &s) { return s.metin("kod") + " · " + s.metin("ad"); },
                                   .bosMetin = "Tüm stoklar",
                                   .temizlenir = true});
    depo = depoSuzgeci(kap, 160);
    tur = new FiltreSecimi<>(Secenekler<QString>{{"", "Tümü"}} + turAdlari, 140);
    ilk = new TarihAlani("Başlangıç");
    son = new TarihAlani("Bitiş");
    auto *ara = new AramaKutusu("Evrak no, açıklama…", 200);
    stok->setFixedWidth(260);
    for (QWidget *alan : {ilk, son})
        alan->setFixedWidth(140);
    for (QWidget *kutu : std::initializer_list<QWidget *>{depo, tur, ara})
        kutu->setFixedHeight(36); // like the fields beside them

    // The left join keeps movements whose warehouse is not found, while one without its stock card
    // drops out. The aliases stok_kod, stok_ad and birim are also what the movement form reads
    // when it opens a row.
    tablo = new UzunTablo(kabuk, veritabaniSaglayici(kap),
                          {.tablo = "stok_hareketleri h",
                           .baglar = "JOIN stoklar s ON s.id = h.stok_id LEFT JOIN depolar d ON d.id = h.depo_id",
                           .alanlar = "h.*, s.kod AS stok_kod, s.ad AS stok_ad, s.birim, d.ad AS depo_ad",
                           .sira = {"h.tarih", "h.olusturma"},
                           .aranan = "h.evrak_no, h.aciklama",
                           .arananKartlar = {{"h.stok_id", "stoklar", "kod, ad"}},
                           .izlenen = {"stok_hareketleri", "stoklar", "depolar"},
                           .bos = {.baslik = "Stok hareketi yok", .ikon = "stok"}},
                          hareketSutunlari(), 1160);
    tablo->aktarimVer(kap, "Stok Hareketleri");
    tablo->aramaKutusuVer(ara);

    StokHareketServisi &servis = stokHareketServisiSaglayici(kap);
    // Wraps an action so that it runs only for a movement entered by hand and otherwise shows the
    // given notice. The inner function copies the text pointer and the action, because it is
    // called long after this one has returned.
    const auto elleGirilen = [this](const char *yoksa, const KayitIslevi<Satir> &yap) -> KayitIslevi<Satir> {
        return [=, this](const Satir &h) {
            h.metin("kaynak_tur") == "manuel" ? yap(h) : bildir(this, yoksa, RozetTuru::uyari);
        };
    };
    // A new movement starts with the stock of the filter, if one is chosen. Deleting passes
    // through three layers: the check for the source, the question, then the write with its
    // message.
    const QList<Eylem<Satir>> eylemler{
        {.ad = "Giriş / Çıkış",
         .ikon = "arti",
         .tur = DugmeTuru::birincil,
         .tus = "F2",
         .yetki = {"stok.hareket.olustur", EylemYetkisi::gizle},
         .yap = [this] { (void)tablo->kaydedileniSec(stokHareketFormuAc(this, kap, {.stok = stok->deger()})); }},
        {.ad = "Düzenle",
         .ikon = "duzenle",
         .tus = "Enter",
         .kayitla = elleGirilen(
             "Belgeye/sayıma bağlı hareket kendi belgesinden düzenlenir.",
             [this](const Satir &h) { (void)tablo->kaydedileniSec(stokHareketFormuAc(this, kap, {.hareket = h})); })},
        {.ad = "Sil",
         .ikon = "sil",
         .tur = DugmeTuru::tehlikeli,
         .tus = "Del",
         .yetki = {"stok.hareket.olustur"},
         .kayitla = elleGirilen(
             "Belgeye/sayıma bağlı hareket buradan silinemez.",
             sorarak<Satir>(
                 this, {"Hareketi sil", "Sil", [](const Satir &h) { return h.metin("evrak_no") + " silinsin mi?"; }},
                 yazarak<Satir>(
                     this, [&](const Satir &h) { return servis.sil(h); }, "Hareket silindi.")))},
    };
    setLayout(sutun({
        new SayfaBasligi(
            *this,
            {.baslik = "Stok Hareketleri", .altBaslik = "Stok › Stok Hareketleri", .ikon = "stok", .renk = R::turuncu},
            eylemDugmeleri(this, tablo, eylemler)),
        new AracSatiri(kabuk, {stok, new AlanCercevesi("Depo", depo), new AlanCercevesi("Tür", tur), ilk, son,
                               new AlanCercevesi("Ara", ara)}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    // Two loops, because the fields and the filter boxes have different base classes, each with
    // its own degisti signal.
    for (AlanCercevesi *alan : std::initializer_list<AlanCercevesi *>{stok, ilk, son})
        connect(alan, &AlanCercevesi::degisti, this, &StokHareketleriEkrani::suz);
    for (SecimTemeli *suzgec : {depo, tur})
        connect(suzgec, &SecimTemeli::degisti, this, &StokHareketleriEkrani::suz);
    sirketSaglayici(kap).izle(this, [this](const QString &) { suz(); });
}

// What is left counts the movements before the period too, but none after it.
void StokHareketleriEkrani::suz()
{
    UzunSuzgec suzgec;
    // kapsam says which movements count towards the running quantity, gorunen which of those are
    // shown. A condition put into the wrong one changes the sums or the rows.
    Kosullar &kapsam = suzgec.kapsam;
    // The plus signs here and below keep SQLite from choosing an index on that column, which
    // leaves the choice to the other conditions.
    kapsam.ekle("h.silindi = 0").ekle("+h.sirket_id = ?", {sirketSaglayici(kap).deger()});
    if (!stok->id().isEmpty())
        kapsam.ekle("h.stok_id = ?", {stok->id()});
    if (!depo->deger().isEmpty())
        kapsam.ekle("+h.depo_id = ?", {depo->deger()});
    if (const QString secilen = tur->deger(); secilen == "fatura" || secilen == "irsaliye")
        kapsam.ekle("+h.islem_turu = ?", {secilen});
    else if (!secilen.isEmpty()) // the rare ones have an index of their own
        kapsam.ekle("h.islem_turu NOT IN ('fatura', 'irsaliye') AND h.islem_turu = ?", {secilen});
    // The end day belongs to the period, so the limit is the start of the next one: for 31 March,
    // everything before 1 April, whatever its time of day.
    if (son->deger().isValid())
        kapsam.ekle("h.tarih < ?", {Bicim::sunucuTarih(son->deger().addDays(1))});
    // Goes to gorunen, so that earlier movements still count: with 10 in during March and 3 out in
    // April, a period from 1 April shows the April row with 7 left.
    if (ilk->deger().isValid())
        suzgec.gorunen.ekle("h.tarih >= ?", {Bicim::sunucuTarih(ilk->deger())});

    // Quantities of different goods and units cannot be added up, so the running sum is made for a
    // single stock only.
    const bool tekStok = !stok->id().isEmpty();
    // Multiplying by yon, 1 or -1, lets issues subtract. The Kalan column turns the scaled sum
    // back with adet().
    if (tekStok)
        suzgec.yuruyen = Sorgu::onbinde("h.miktar") + " * h.yon";
    tablo->birimVer(tekStok ? "hareket" : "hareket · Yürüyen miktar için stok seçin");
    // With one stock chosen its name would repeat in each row, so that column makes room for the
    // running quantity.
    tablo->sutunGoster(StokSutunu, !tekStok);
    tablo->sutunGoster(KalanSutunu, tekStok);
    tablo->suz(suzgec);
}
