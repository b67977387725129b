// A company with three kinds of fruit and two warehouses, for the tests of the stock services.
#pragma once

#include "moduller/stok/stok_hareket_servisi.h"
#include "moduller/stok/stoklar.h"
#include "sirket.h"

class StokDenemesi : public Sirket {
protected:
    // Rows go straight into the tables with readable ids, so tests can name them directly. The two
    // number blocks provide for card codes and movement numbers.
    StokDenemesi()
    {
        ekle("depolar", {{"id", "merkez"}, {"ad", "Merkez"}, {"varsayilan", 1}});
        ekle("depolar", {{"id", "sube"}, {"ad", "Şube"}});
        for (const char *id : {"elma", "armut", "ayva"})
            ekle("stoklar", {{"id", id}, {"kod", QString(id).toUpper()}, {"ad", id}, {"birim", "Kg"}});
        numaraBlogu("stok_kod", "ST");
        numaraBlogu("stok_hareketi", "SH");
    }

    // One entry for each movement, with the columns in this order; expected values in tests depend
    // on it.
    QStringList hareketler()
    {
        return defter("stok_hareketleri",
                      "stok_id, depo_id, yon, miktar, birim_fiyat, tutar, maliyete_ekle, evrak_no, kaynak_tur");
    }
    // The row that a form is opened with.
    Satir stok(const QString &id)
    {
        return bekle(v.okumaIsi([=](VtDosyasi &d) { return stokOku(d, "s1", id); }));
    }

    // The parse result is used without a check, so the text must be a valid number.
    static Ondalik o(const char *metin) { return *Ondalik::coz(QString(metin)); }
    // Starts from a receipt of elma into merkez on a fixed date; a test changes the other fields
    // on the returned value.
    static StokHareketi hareket(const char *miktar, const char *fiyat, bool giris = true)
    {
        return {.stokId = "elma",
                .depoId = "merkez",
                .tarih = {2024, 5, 30},
                .giris = giris,
                .miktar = o(miktar),
                .birimFiyat = o(fiyat)};
    }

    StokHareketServisi &hareketServisi = stokHareketServisiSaglayici(kap);
};
