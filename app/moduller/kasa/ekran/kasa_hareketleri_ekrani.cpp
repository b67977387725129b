/*
 * Describes the cash box ledger to the shared movements screen. kasaDefteri puts the table, joins,
 * labels and callbacks into one ParaDefteri, and ParaHareketleriEkrani builds its queries, filters
 * and buttons from it. The SQL pieces fit together by alias: h is the movement, y its box and c
 * its customer account.
 */
#include "kasa_hareketleri_ekrani.h"

#include "kasa_formu.h"
#include "kasa_hareket_formu.h"
#include "kasa_transfer_formu.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/kasa/kasa_servisi.h"
#include "moduller/kasa/kasalar.h"

// Shows the account if the movement has one, otherwise its category. The SQL sort of that column
// follows the same rule with COALESCE, so a change here belongs there too.
static QString kimeNeye(const Satir &h)
{
    const QString cari = cariMetni(h);
    return cari.isEmpty() ? h.metin("kategori") : cari;
}

static ParaDefteri kasaDefteri(Kap &kap)
{
    // The LEFT JOINs keep movements that have no account. y.ad is renamed because c has an ad as
    // well. The callbacks hold kap by reference, so it has to outlive the screen.
    return {
        .ad = "Kasa",
        .ikon = "kasa",
        .renk = kasaRengi,
        .elleBaslik = "Gelir / Gider",
        .tablo = "kasa_hareketleri",
        .baglar = "LEFT JOIN kasalar y ON y.id = h.kasa_id LEFT JOIN cariler c ON c.id = h.cari_id",
        .alanlar = "h.*, y.ad AS kasa_ad, c.kod AS cari_kod, c.unvan, c.ad, c.soyad",
        .aranan = "h.evrak_no, h.aciklama, h.kategori",
        .izlenen = {"kasa_hareketleri", "kasalar", "cariler"},
        .giren = "giris",
        .cikan = "cikis",
        .yer = "kasa_id",
        .yerler = kasalarSaglayici(kap),
        .yerAdi = [](const Satir &k) { return k.metin("ad"); },
        .butunYerler = "Tüm kasalar",
        .yerGenisligi = 190,
        .yerSutunu = metinSutunu("Kasa", "kasa_ad", {.genislik = 130, .sqlSira = "y.ad COLLATE TURKCE"}),
        .kimSutunu = metinSutunu("Kategori / Cari", kimeNeye,
                                 {.esneklik = 2, .sqlSira = "COALESCE(c.kod, h.kategori) COLLATE TURKCE"}),
        .turler = {{"tahsilat", "Tahsilat"},
                   {"tediye", "Tediye"},
                   {"gelir", "Gelir"},
                   {"gider", "Gider"},
                   {"transfer", "Transfer"},
                   {"cek", "Çek"},
                   {"masraf_odeme", "Masraf Ödemesi"},
                   {"personel", "Personel"},
                   {"acilis", "Açılış"}},
        .girisAdi = "Gelir",
        .cikisAdi = "Gider",
        .hareketAc =
            [&kap](QWidget *kimden, bool gelir, const QString &kasa, const Satir &hareket) {
                // For a row to change, the form reads direction and box from the row itself; gelir
                // and kasa matter only for a new entry.
                return kasaHareketFormuAc(kimden, kap, {.gelir = gelir, .hareket = hareket, .kasaId = kasa});
            },
        .transferAc = [&kap](QWidget *kimden) { (void)kasaTransferFormuAc(kimden, kap); },
        .sil = [&kap](const Satir &hareket) { return kasaServisiSaglayici(kap).hareketSil(hareket); },
    };
}

KasaHareketleriEkrani::KasaHareketleriEkrani(const EkranBaglami &baglam, HareketListesi liste)
    : ParaHareketleriEkrani(baglam, liste, kasaDefteri(baglam.kap))
{
}
