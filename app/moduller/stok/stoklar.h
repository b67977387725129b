// Stock cards with what is on the shelf and what it cost. Nothing stores a quantity: it is the sum of the movements.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/izlenen.h"
#include "ortak/kayit_listesi.h"
#include "temel/ondalik.h"

struct StokSuzgeci {
    QString depoId = {};                   // sums of this warehouse alone; cards that never were there too
    std::optional<QStringList> idler = {}; // these cards alone
};

// The company's cards, passive ones too, and deleted ones whose goods another device has moved: the columns of
// `stoklar` and
//   giris_m, cikis_m         what came in and went out, in ten-thousandths of the unit
//   mal_m, mal_k             the incoming quantity that counts into cost, and its amount in kuruş
//   satis1, satis1_dahil     sales price 1 in lira, and whether it includes VAT; null without one
//   alis1                    purchase price 1 in lira
//   barkodlar                joined by blanks; null without one
Satirlar stokSorgusu(VtDosyasi &d, const QString &sirketId, const StokSuzgeci &suzgec = {});
Satir stokOku(VtDosyasi &d, const QString &sirketId, const QString &id); // one of them; empty when it is gone

Ondalik stokMiktar(const Satir &stok);
QString miktarMetni(const Satir &stok);     // with the unit
QString stokAramaMetni(const Satir &stok);  // what a search looks in: code, name and barcodes
Ondalik etiketFiyati(const Satir &stok);    // sales price 1 with VAT, as it stands on labels; zero without one
Ondalik ortalamaMaliyet(const Satir &stok); // of one unit, over everything that ever came in and counts into cost
Ondalik birimMaliyet(const Satir &stok);    // the same, or else the purchase price

struct SatisFiyati { // sales price 1, zero without one
    Ondalik fiyat;
    bool kdvDahil = true;

    Ondalik kdvli(const Ondalik &kdv, int basamak = 2) const
    {
        return kdvDahil ? fiyat : (fiyat * (Ondalik(100) + kdv)).bol(100).y(basamak);
    }
};
SatisFiyati stokSatisFiyati(const Satir &stok);
Ondalik kdvliSatisFiyati(const Satir &stok); // as people read it on the shelf

// The barcodes in a line that someone has typed, parted by blanks, commas or semicolons; each once.
QStringList barkodlariAyir(const QString &yazilan);
QString okunanBarkod(const QString &yazilan); // as a scanner reads it: books have theirs printed with hyphens
bool kitapBarkodu(const QString &yazilan);

// The card with exactly this barcode or code, for scanners, a passive one only when no other has it; empty when there
// is none.
Gorev<Satir> stokBul(Kap &kap, QString barkodYaDaKod);
Gorev<Satir> stokAra(Kap &kap, QString metin); // else the first one by name whose name holds the text

// The warehouse that a form proposes for the card: its own while that is in use, else the company's first one. Empty
// when there is none, or while the warehouses are not loaded.
QString varsayilanDepo(Kap &kap, const Satir &stok);
// The same for services, which read it inside their write.
QString varsayilanDepo(VtDosyasi &d, const QString &sirketId, const Satir &stok);

// One list for the whole program, ordered by name.
KayitListesi &stoklarSaglayici(Kap &kap);
IzlenenSorgu &hizmetlerSaglayici(Kap &kap);
Deger<Satirlar> &stokModelleriSaglayici(Kap &kap); // with `varyant_sayisi`, how many live cards each has
Deger<Satirlar> &recetelerSaglayici(Kap &kap);     // the lines of all recipes

// The rows of stoklarSaglayici with the sums of this warehouse alone. It holds all cards in memory, so it lives only as
// long as its reader.
std::unique_ptr<KayitListesi> depoStoklariSaglayici(Kap &kap, const QString &depoId);
