/*
 * Describes the bank's side of a money ledger as data and leaves the work of the screen to the
 * base class. The description names the table, its joins, the texts and the columns, and gives
 * callbacks that open the forms, delete a movement or go to the statement import. The constructor
 * only passes it up together with the kind of list.
 */
#include "banka_hareketleri_ekrani.h"

#include "banka_hareket_formu.h"
#include "banka_transfer_formu.h"
#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/banka_servisi.h"
#include "moduller/cari/cari_servisi.h"
#include "ortak/bilesenler/gezinme.h"

static ParaDefteri bankaDefteri(Kap &kap, BankaHareketleriEkrani *ekran)
{
    // The pieces of SQL hang together by their aliases: `y` is the account and `c` the customer,
    // both joined here, while `h` has to be the alias that the base query gives to
    // `banka_hareketleri`. The left joins keep a movement that has no customer. `yerSutunu` reads
    // `hesap_tanim`, so renaming it in `alanlar` would empty that part of the column.
    return {
        .ad = "Banka",
        .ikon = "banka",
        .renk = R::marka,
        .elleBaslik = "Banka Hareketleri",
        .tablo = "banka_hareketleri",
        .baglar = "LEFT JOIN banka_hesaplari y ON y.id = h.hesap_id LEFT JOIN cariler c ON c.id = h.cari_id",
        .alanlar = "h.*, y.banka_adi, y.tanim AS hesap_tanim, c.kod AS cari_kod, c.unvan, c.ad, c.soyad",
        .aranan = "h.evrak_no, h.aciklama",
        .izlenen = {"banka_hareketleri", "banka_hesaplari", "cariler"},
        .giren = "borc",
        .cikan = "alacak",
        .valorlu = true,
        .yer = "hesap_id",
        .yerler = bankaHesaplariTumSaglayici(kap),
        .yerAdi = hesapAdi,
        .butunYerler = "Tüm hesaplar",
        .yerGenisligi = 240,
        .yerSutunu =
            metinSutunu("Hesap", [](const Satir &h) { return h.metin("banka_adi") + " · " + h.metin("hesap_tanim"); },
                        {.genislik = 180, .sqlSira = "y.banka_adi COLLATE TURKCE, y.tanim COLLATE TURKCE"}),
        .kimSutunu = metinSutunu("Cari", cariMetni, {.esneklik = 2, .sqlSira = "c.kod COLLATE TURKCE"}),
        .kimYalnizRaporda = true,
        .turler = {{"dekont", "Dekont"},
                   {"pos", "POS"},
                   {"kredi_karti", "Kredi Kartı"},
                   {"transfer", "Transfer"},
                   {"masraf", "Masraf / Komisyon"},
                   {"faiz", "Faiz"},
                   {"cek", "Çek"},
                   {"diger", "Diğer"},
                   {"acilis", "Açılış"},
                   {"masraf_odeme", "Masraf Ödemesi"},
                   {"personel", "Personel"}},
        .girisAdi = "Giriş",
        .cikisAdi = "Çıkış",
        .yetki = bankaHareketYetkisi,
        .hareketAc =
            [&kap](QWidget *kimden, bool giris, const QString &hesap, const Satir &hareket) {
                // Named initializers must follow the order of the struct's fields, hence `hareket`
                // before `hesapId`, although the callback gets them the other way round.
                return bankaHareketFormuAc(kimden, kap, {.giris = giris, .hareket = hareket, .hesapId = hesap});
            },
        .transferAc = [&kap](QWidget *kimden) { (void)bankaTransferFormuAc(kimden, kap); },
        .sil = [&kap](const Satir &hareket) { return bankaServisiSaglayici(kap).hareketSil(hareket); },
        .digerEylemler = {{.ad = "Ekstre Aktar",
                           .ikon = "indir",
                           .yap = [ekran] { rotaAc(ekran, "/banka/ekstre", "Ekstre Aktar"); }}},
    };
}

// `this` is handed out before the base class is built. The description only stores it for the
// action "Ekstre Aktar", and nothing may use it before the constructor is done.
BankaHareketleriEkrani::BankaHareketleriEkrani(const EkranBaglami &baglam, HareketListesi liste)
    : ParaHareketleriEkrani(baglam, liste, bankaDefteri(baglam.kap, this))
{
}
