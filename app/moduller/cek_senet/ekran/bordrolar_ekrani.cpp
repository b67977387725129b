/*
 * Shows the recorded steps of cheques and notes as one long table, with each step joined to its
 * paper and to the account of that paper. The constructor puts together the query, the columns and
 * the search box, then sets the company scope from a watcher, so the table is filtered anew when
 * the company changes. The column texts come from small functions that read a joined row, so the
 * field names they ask for must be among those that the query selects.
 */
#include "bordrolar_ekrani.h"

#include "cek_formlari.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/cek_senet/cek_bordrolari.h"
#include "moduller/cek_senet/cek_turleri.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/uzun_tablo.h"
#include "ortak/sirket.h"
#include "temel/metin.h"

// A step without an earlier state is the entry of the paper, so it reads "Giriş → " and the name
// of the new state.
static QString islem(const Satir &b)
{
    const QString onceki = b.metin("onceki_durum");
    return (onceki.isEmpty() ? "Giriş" : gorunenAd(cekDurumAdlari, onceki)) + " → " +
           gorunenAd(cekDurumAdlari, b.metin("yeni_durum"));
}

// Gives the first filled of three fields, in the same order as the COALESCE that sorts this
// column; change both together. Empty when the step names no place.
static QString yeri(const Satir &b)
{
    for (const char *alan : {"hedef_unvan", "kasa_ad", "hesap_tanim"})
        if (!b.metin(alan).isEmpty())
            return b.metin(alan);
    return {};
}

static QList<Sutun<Satir>> listeSutunlari(bool mobil)
{
    QList<Sutun<Satir>> sutunlar{
        tarihSutunu("Tarih", "tarih", {.genislik = 100, .sqlSira = "b.tarih"}),
        metinSutunu("Bordro No", "bordro_no",
                    {.genislik = 150, .sayisal = true, .sqlSira = "b.bordro_no COLLATE TURKCE"}),
        sarili(metinSutunu(
            "Evrak",
            [](const Satir &b) { return gorunenAd(cekTurAdlari, b.metin("tur")) + ' ' + b.metin("evrak_no"); },
            {.genislik = 180, .sqlSira = "e.tur || e.evrak_no COLLATE TURKCE"})),
        sarili(metinSutunu("Cari", cariMetni, {.esneklik = 2, .sqlSira = "c.kod COLLATE TURKCE"})),
        sarili(metinSutunu("İşlem", islem, {.esneklik = 2, .sqlSira = "b.yeni_durum"})),
        sarili(metinSutunu("Hedef / Kasa / Banka", yeri,
                           {.esneklik = 2, .sqlSira = "COALESCE(h.unvan, k.ad, s.tanim) COLLATE TURKCE"})),
        tutarSutunu("Tutar", "tutar", {.genislik = 120, .sqlSira = "CAST(e.tutar AS REAL)"}),
    };
    // Index 3 is the "Cari" column, counted from 0, so a column added before it shifts the number.
    if (mobil)
        sutunlar.move(3, 0); // the account heads the card
    return sutunlar;
}

BordrolarEkrani::BordrolarEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *ara = new AramaKutusu("Bordro no, evrak no, cari…", 260);
    // SQLite keeps the table order of a CROSS JOIN, so it reads the steps first and looks up each
    // paper by its id. cek_senetler is watched too, because type, number and amount come from
    // there.
    auto *tablo = new UzunTablo(
        kabuk, veritabaniSaglayici(kap),
        {.tablo = "cek_senet_bordrolari b",
         .baglar = "CROSS JOIN cek_senetler e ON e.id = b.cek_senet_id"
                   " LEFT JOIN cariler c ON c.id = e.cari_id " +
                   bordroBaglari,
         .alanlar = "b.*, e.tur, e.evrak_no, e.tutar, c.kod AS cari_kod, c.unvan, c.ad, c.soyad, " + bordroYerleri,
         .sira = {"b.tarih", "b.olusturma"},
         .aranan = "b.bordro_no, e.evrak_no, c.kod, " + cariAdiSql("c") + ", " + cariAdiSql("h"),
         .izlenen = bordroTablolari + QSet<QString>{"cek_senetler"},
         .bos = {.baslik = "Bordro yok", .ikon = "cek_senet"}},
        listeSutunlari(kabuk == KabukTuru::Mobil), 1000);
    tablo->birimVer("bordro");
    tablo->aramaKutusuVer(ara);
    setLayout(listeSayfasi(
        this, {.baslik = "Bordrolar", .altBaslik = "Çek / Senet › Bordrolar", .ikon = "cek_senet", .renk = cekRengi},
        {ara}, tablo, QList<Eylem<Satir>>()));
    // The company is tested on the paper, not on the step. The unary plus keeps SQLite from using
    // an index on sirket_id, which leaves the lookup by id.
    sirketSaglayici(kap).izle(this, [tablo](const QString &sirket) {
        tablo->suz(
            {.kapsam =
                 Kosullar()
                     .ekle("b.silindi = 0")
                     .ekle("EXISTS (SELECT 1 FROM cek_senetler s WHERE s.id = b.cek_senet_id AND +s.sirket_id = ?)",
                           {sirket})});
    });
}
