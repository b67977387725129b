/*
 * Reads the accounts together with the sums of their movements and answers questions about a
 * single one. `carileriOku` adds up both sides in whole kuruş, `carilerSaglayici` offers the
 * result as a shared list, `cariBul` searches that list and `cariBakiye` turns the two sums of a
 * row into a signed balance.
 */
#include "cariler.h"

#include "cari_servisi.h"
#include "cekirdek/saglayicilar.h"
#include "ortak/silinenler.h"
#include "ortak/sirket.h"

// The sums come from an index that holds all they read. One device can delete an account while another one, which
// doesn't know of it yet, posts to it: what stands open then stays in view, as with cash boxes.
static Satirlar carileriOku(VtDosyasi &d, const QString &sirketId, const KayitListesi::Idler &idler)
{
    // Without ids the text is empty and ?2 doesn't occur, so the second value below is bound under
    // the same condition.
    const auto yalniz = [&](const char *sutun) {
        return idler ? QByteArray(" AND ") + sutun + " IN (SELECT value FROM json_each(?2))" : QByteArray();
    };
    QVariantList degerler{sirketId};
    if (idler)
        degerler << Sorgu::idListesi(*idler);
    // A deleted account without movements has null sums; comparing them gives null, so it drops
    // out. The plus sign before `sirket_id` keeps SQLite from choosing an index on that column.
    return d.oku("SELECT c.id, " + silinenlerleSutunlar("c", "unvan", cariAdiSql("c")) +
                     ", c.kod || ' ' || c.unvan || ' ' || c.ad || ' ' || c.soyad || ' ' || c.vergi_no || ' ' ||"
                     " c.tc_kimlik_no || ' ' || c.tel1 || ' ' || c.cep || ' ' || c.il || ' ' ||"
                     " replace(replace(replace(replace(c.tel1 || '/' || c.cep, ' ', ''), '(', ''), ')', ''), '-', '')"
                     " AS arama," // as a telephone shows who calls
                     " COALESCE(h.borc_k, 0) AS borc_k, COALESCE(h.alacak_k, 0) AS alacak_k"
                     " FROM cariler c LEFT JOIN (SELECT cari_id, " +
                     Sorgu::toplam(Sorgu::kurus("borc")) + " AS borc_k, " + Sorgu::toplam(Sorgu::kurus("alacak")) +
                     " AS alacak_k FROM cari_hareketleri WHERE silindi = 0" + yalniz("cari_id") +
                     " GROUP BY cari_id) h ON h.cari_id = c.id"
                     " WHERE (c.silindi = 0 OR h.borc_k <> h.alacak_k) AND +c.sirket_id = ?1" +
                     yalniz("c.id"),
                 degerler);
}

KayitListesi &carilerSaglayici(Kap &kap)
{
    return kap.tek<carilerSaglayici>([&] {
        return std::make_unique<KayitListesi>(
            veritabaniSaglayici(kap), sirketSaglayici(kap),
            KayitListesi::Tanim{.oku = carileriOku,
                                .ad = cariAdi,
                                .tablo = "cariler",
                                .sira = "COALESCE(NULLIF(TRIM(unvan), ''), TRIM(ad || ' ' || soyad)) COLLATE TURKCE",
                                .dokunulan = &Degisenler::cariler});
    });
}

QByteArray cariAdiSql(const QByteArray &cari)
{
    const QByteArray c = cari + '.';
    return "COALESCE(NULLIF(TRIM(" + c + "unvan), ''), TRIM(" + c + "ad || ' ' || " + c + "soyad))";
}

// 15000 against 5000 kuruş gives 100.00; the reverse gives -100.00.
Ondalik cariBakiye(const Satir &cari) { return Ondalik::basamakli(cari.sayi("borc_k") - cari.sayi("alacak_k"), 2); }

bool perakendeCari(VtDosyasi &d, const QString &id)
{
    return d.tek("SELECT 1 FROM ayarlar WHERE anahtar = 'perakende_cari_id' AND deger = ?", {id}).has_value();
}

Satir cariBul(Kap &kap, const QString &id)
{
    const auto &liste = carilerSaglayici(kap);
    // An unloaded list and an unknown id both give the empty row. Column 0 is the id because the
    // query selects it first.
    if (liste.yuklendi())
        for (const Satir &cari : liste.deger())
            if (cari[0] == id)
                return cari;
    return {};
}
