// A butcher with his cards and two warehouses, for the tests of the meat services.
#pragma once

#include "moduller/fatura/fatura_servisi.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "moduller/stok/stoklar.h"
#include "sirket.h"

// Cards, warehouses and goods movements are written straight into the tables, while batches and
// operations go through the service under test. A test can thus set up any past it likes and still
// have its operations saved and priced as in the program.
class KesimhaneDenemesi : public Sirket {
protected:
    KesimhaneDenemesi()
    {
        // islem and hareket use this warehouse unless told otherwise.
        ekle("depolar", {{"id", "soguk"}, {"ad", "Soğuk Oda"}, {"varsayilan", 1}});
        ekle("depolar", {{"id", "reyon"}, {"ad", "Reyon"}});
        ekle("cariler", {{"id", "ciftci"}, {"kod", "C1"}, {"ad", "Hasan"}, {"soyad", "Çınar"}});
        // The id serves as the name too, and in capitals as the code, so "but" shows up in reports
        // as BUT and but.
        for (const char *id : {"dana", "karkas", "sakatat", "but", "kol", "kiyma", "kemik"})
            ekle("stoklar", {{"id", id}, {"kod", QString(id).toUpper()}, {"ad", id}, {"birim", "Kg"}});
        // Saving a batch or an operation needs a number of its kind; tests that save other
        // documents add their own blocks.
        for (const auto &[tur, onek] :
             {std::pair("kesim_partisi", "KP"), {"kesim_islemi", "KI"}, {"stok_hareketi", "SH"}})
            numaraBlogu(tur, onek);
    }

    static Ondalik o(const char *metin) { return *Ondalik::coz(QString(metin)); }
    static CiktiTaslagi cikti(const QString &stok, const char *kg, const char *katsayi = "1")
    {
        return {.stokId = stok, .kg = o(kg), .katsayi = o(katsayi)};
    }
    static IslemTaslagi islem(const QString &tur, const QString &girdi, const char *kg, QList<CiktiTaslagi> ciktilar,
                              const QString &an = "2024-05-10 09:00:00")
    {
        IslemTaslagi t(tur);
        t.depoId = "soguk";
        // The text must have this very form, seconds included, or the time is invalid.
        t.tarih = QDateTime::fromString(an, "yyyy-MM-dd HH:mm:ss");
        t.girdiStokId = girdi;
        t.girdiKg = o(kg);
        t.ciktilar = std::move(ciktilar);
        return t;
    }
    QString kaydet(IslemTaslagi t) // with the cost that the form would show
    {
        // The cost depends on what is saved so far, so operations have to be saved in the order in
        // which they build on each other. The draft is a copy; the caller's keeps its old cost.
        t.girdiMaliyet = bekle(servis.girdiMaliyeti(t));
        return bekle(servis.islemKaydet(t));
    }
    // Goods in or out, as a document posts them.
    void hareket(const QString &id, const QString &stok, int yon, const char *miktar, const char *tutar,
                 const QString &an, const QString &kaynak = {}, const QString &depo = "soguk",
                 const QString &tur = "belge")
    {
        // yon is 1 for goods in and -1 for goods out, and only goods in are marked to add to the
        // cost. A kaynak ties the movement to a document; without one the column is null. A tur
        // such as "sayim" is written as both kind and source.
        ekle("stok_hareketleri", {{"id", id},
                                  {"stok_id", stok},
                                  {"depo_id", depo},
                                  {"tarih", an},
                                  {"yon", yon},
                                  {"islem_turu", tur == "belge" ? "fatura" : tur},
                                  {"miktar", o(miktar).m(4)},
                                  {"tutar", o(tutar).m(2)},
                                  {"maliyete_ekle", int(yon == 1)},
                                  {"kaynak_tur", tur},
                                  {"kaynak_id", kaynak.isEmpty() ? QVariant() : QVariant(kaynak)}});
    }
    QString parti(const Alanlar &alanlar) { return bekle(servis.partiKaydet(alanlar)); }
    // The end of 2024 lies after all the dates used here, so no movement is cut off.
    FifoSonucu fifo(const QStringList &stoklar) { return bekle(servis.fifo(stoklar, {2024, 12, 31})); }
    // Read through stokOku and not from the lots, so a test can hold one against the other.
    Ondalik eldeki(const QString &stok)
    {
        return stokMiktar(bekle(v.okumaIsi([=](VtDosyasi &d) { return stokOku(d, "s1", stok); })));
    }

    KesimhaneServisi &servis = kesimhaneServisiSaglayici(kap);
};
