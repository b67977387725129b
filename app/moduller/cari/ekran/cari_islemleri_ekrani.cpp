/*
 * Lists movements of accounts straight from the database, either collections and payments or
 * transfers, with commands to enter, change, print and delete them. The choice made at
 * construction decides columns, commands, filters and the way of deleting. The columns name their
 * fields and sort expressions in terms of the query given to the table, so the aliases h, c and k
 * and the selected names must agree in both places. Filters and the chosen company act through one
 * function, which builds the whole condition anew.
 */
#include "cari_islemleri_ekrani.h"

#include "cari_islem_formu.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/yazdirma/ekran/yazdir.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/uzun_tablo.h"
#include "ortak/sirket.h"
#include "virman_formu.h"

// Relies on one side being zero: debit 0 and credit 250 give 250, without asking for the
// direction.
static Ondalik tutar(const Satir &h) { return ond(h["borc"]) + ond(h["alacak"]); }

static std::pair<QString, RozetTuru> turRozeti(const Satir &h)
{
    const bool tahsilat = tahsilatMi(h);
    return {(tahsilat ? "Tahsilat · " : "Tediye · ") + hareketTuruAdi(h.metin("islem_turu")),
            tahsilat ? RozetTuru::basari : RozetTuru::uyari};
}
// For a transfer the badge tells which side of it the row is, not how it was paid.
static std::pair<QString, RozetTuru> virmanRozeti(const Satir &h)
{
    return {tahsilatMi(h) ? "Alacaklandırılan" : "Borçlandırılan", RozetTuru::bilgi};
}

static QList<Sutun<Satir>> islemSutunlari(bool virman)
{
    // The database sorts by the expression, so it must compute what the cell shows. The CAST
    // compares as numbers; as text, 9 would come after 10.
    auto tutarlar =
        tutarSutunu("Tutar", tutar, {.genislik = 130, .sqlSira = "CAST(h.borc AS REAL) + CAST(h.alacak AS REAL)"});
    // A transfer credits one account and debits another, so a net sum would tell nothing. "net" is
    // the alias that the query gives its total.
    if (!virman)
        tutarlar.toplam = [](const QList<const Satir *> &toplamlar) {
            return Bicim::tutar(Sorgu::tl((*toplamlar.first())["net"]));
        };
    // A movement without a currency code leaves the cell empty instead of showing a zero.
    const auto doviz = [](const Satir &h) {
        const QString kod = h.metin("doviz_kod");
        return kod.isEmpty() ? "" : Bicim::tutar(ond(h["doviz_borc"]) + ond(h["doviz_alacak"])) + ' ' + kod;
    };
    auto dovizler = metinSutunu(
        "Döviz", doviz, {.genislik = 120, .sqlSira = "CAST(h.doviz_borc AS REAL) + CAST(h.doviz_alacak AS REAL)"});
    dovizler.saga = true;
    // The sort of the kind column puts 0 or 1 before the kind: a collection in cash sorts as
    // "0nakit", a payment as "1nakit", so the directions stay together and the kinds are ordered
    // within them.
    return {
        tarihSutunu("Tarih", "tarih", {.genislik = 100, .sqlSira = "h.tarih"}),
        metinSutunu("Evrak No", "evrak_no", {.genislik = 150, .sayisal = true, .sqlSira = "h.evrak_no COLLATE TURKCE"}),
        sarili(metinSutunu("Cari", cariMetni, {.esneklik = 3, .sqlSira = "c.kod COLLATE TURKCE"})),
        rozetSutunu("Tür", virman ? virmanRozeti : turRozeti,
                    {.genislik = 170, .sqlSira = "(CAST(h.alacak AS REAL) <= 0) || h.islem_turu"}),
        metinSutunu("Kasa", "kasa_ad", {.genislik = 120, .sqlSira = "k.ad COLLATE TURKCE"}),
        sarili(metinSutunu("Açıklama", "aciklama", {.esneklik = 2, .sqlSira = "h.aciklama COLLATE TURKCE"})),
        tutarlar,
        dovizler,
    };
}

static QString makbuzEngeli(const Satir &h) // no money changes hands
{
    const QString &tur = odemeTuru(h.metin("islem_turu")).tur;
    // The text is the reason that blocks the command; an empty string leaves it open.
    return tur.isEmpty() || tur == "tahakkuk" ? "Bu hareketin makbuzu olmaz." : QString();
}

// The empty value stands for no filter. Names are cut at the first " (", so "A (B)" is offered as
// "A".
static Secenekler<QString> turSecenekleri()
{
    Secenekler<QString> turler{{"", "Tüm türler"}};
    for (const OdemeTuru &odeme : odemeTurleri)
        turler.append({odeme.tur, odeme.ad.section(" (", 0, 0)});
    return turler;
}

CariIslemleriEkrani::CariIslemleriEkrani(const EkranBaglami &baglam, Tur gosterilen) : Ekran(baglam)
{
    const bool virman = gosterilen == virmanlar;
    auto *ara = new AramaKutusu("Evrak no, cari, açıklama…", 280);
    // The values are the tails of an SQL comparison that `suz` puts behind the credit amount, so
    // they must remain fixed text and never come from input.
    auto *yon = new FiltreSecimi<>({{"", "Tümü"}, {"> 0", "Tahsilatlar"}, {"<= 0", "Tediyeler"}}, 130);
    auto *tur = new FiltreSecimi<>(turSecenekleri(), 150);
    // The left joins keep movements that name no cash box; an inner join would drop them. The code
    // and names of the account are selected because cariIslemDuzenle builds its account from them.
    auto *tablo = new UzunTablo(
        kabuk, veritabaniSaglayici(kap),
        {.tablo = "cari_hareketleri h",
         .baglar = "LEFT JOIN cariler c ON c.id = h.cari_id LEFT JOIN kasalar k ON k.id = h.kasa_id",
         .alanlar = "h.*, c.kod AS cari_kod, c.unvan, c.ad, c.soyad, k.ad AS kasa_ad",
         .sira = {"h.tarih", "h.olusturma"},
         .aranan = "h.evrak_no, h.aciklama",
         .arananKartlar = {{"h.cari_id", "cariler", "kod, " + cariAdiSql("cariler")}},
         // What came in, less what went out.
         .toplamlar = Sorgu::toplam(Sorgu::kurus("h.alacak") + " - " + Sorgu::kurus("h.borc")) + " AS net",
         .izlenen = {"cari_hareketleri", "cariler", "kasalar"},
         .bos = {.baslik = virman ? "Virman yok" : "Tahsilat / tediye yok", .ikon = "kasa"}},
        islemSutunlari(virman), 1100);
    tablo->birimVer("hareket");
    tablo->aramaKutusuVer(ara);

    // The lambdas below capture this by reference. That refers to the service itself and not to
    // the local name, so it holds after the constructor has ended, as long as the service lives.
    CariServisi &servis = cariServisiSaglayici(kap);
    // Makes the handler for one direction. The parameter hides the filter `yon` above, so the
    // lambda captures the direction.
    const auto islemAc = [=, this](IslemYonu yon) {
        return [=, this] { (void)tablo->kaydedileniSec(cariIslemFormuAc(this, kap, yon)); };
    };
    // Asks first, then writes. A transfer is deleted by its `bag_id`, any other movement by its
    // row.
    const auto sil = sorarak<Satir>(
        this,
        {"Hareketi sil", "Sil",
         [](const Satir &h) {
             return h.metin("evrak_no") + " numaralı hareket ve bağlı kasa/banka kaydı silinsin mi?";
         }},
        yazarak<Satir>(
            this,
            [=, &servis](const Satir &h) { return virman ? servis.virmanSil(h.metin("bag_id")) : servis.islemSil(h); },
            "Hareket silindi."));
    // Two commands share F2, but `yok` leaves out one of them in either mode, so the key stays
    // unambiguous.
    const QList<Eylem<Satir>> eylemler{
        {.ad = "Yeni Virman",
         .ikon = "arti",
         .tur = DugmeTuru::birincil,
         .tus = "F2",
         .yap = [=, this] { (void)tablo->kaydedileniSec(virmanFormuAc(this, kap)); },
         .yok = !virman},
        {.ad = "Tahsilat",
         .ikon = "arti",
         .tur = DugmeTuru::birincil,
         .tus = "F2",
         .yap = islemAc(IslemYonu::tahsilat),
         .yok = virman},
        {.ad = "Tediye", .ikon = "arti", .yap = islemAc(IslemYonu::tediye), .yok = virman},
        {.ad = "Düzenle",
         .ikon = "duzenle",
         .tus = "Enter",
         .kayitla = [=, this](const Satir &h) { (void)tablo->kaydedileniSec(cariIslemDuzenle(this, kap, h)); },
         .yok = virman},
        {.ad = "Makbuz",
         .ikon = "yazdir",
         .kayitla = [this](const Satir &h) { (void)makbuzYazdir(this, kap, h); },
         .engel = makbuzEngeli},
        {.ad = "Sil",
         .ikon = "sil",
         .tur = DugmeTuru::tehlikeli,
         .tus = "Del",
         .kayitla =
             [=, this](const Satir &h) {
                 // A collection or payment needs the right of its own direction before the
                 // question appears.
                 if (virman || cariIslemYetkisi(this, kap, tahsilatMi(h)))
                     sil(h);
             }},
    };

    const QString baslik = virman ? "Virman" : "Tahsilat / Tediye";
    setLayout(listeSayfasi(this, {.baslik = baslik, .altBaslik = "Cari › " + baslik, .ikon = "kasa"}, {ara, yon, tur},
                           tablo, eylemler));

    // Starts from an empty condition each time, so nothing of an earlier filter remains.
    const auto suz = [=, this] {
        Kosullar kapsam;
        // In SQLite the unary plus leaves the value as it is but keeps the column out of the
        // choice of an index, which steers the planner to the others.
        kapsam.ekle("h.silindi = 0").ekle("+h.sirket_id = ?", {sirketSaglayici(kap).deger()});
        // The transfers are few, and found by an index of their own.
        kapsam.ekle(virman ? "h.kaynak_tur = 'virman'" : "+h.kaynak_tur = 'tahsilat'");
        // Gives for example "CAST(h.alacak AS REAL) > 0": a credit of 250 is a collection, a
        // credit of 0 a payment.
        if (!yon->deger().isEmpty())
            kapsam.ekle("CAST(h.alacak AS REAL) " + yon->deger().toLatin1());
        if (!tur->deger().isEmpty())
            kapsam.ekle("+h.islem_turu = ?", {tur->deger()});
        tablo->suz({.kapsam = kapsam});
    };
    for (SecimTemeli *suzgec : std::initializer_list<SecimTemeli *>{yon, tur}) {
        suzgec->setVisible(!virman);
        connect(suzgec, &SecimTemeli::degisti, this, suz);
    }
    // The condition holds the id of the company, so without this the table would go on showing the
    // former one.
    sirketSaglayici(kap).izle(this, [=](const QString &) { suz(); });
}
