/*
 * Reads an account's statement in up to three steps: the balance before the period, the movements
 * in it and, if asked for, the lines of their documents. Amounts are summed in whole kuruş, and
 * the totals grow inside the `Ekstre` while its rows are added, so a row's balance depends on the
 * order of the movements.
 */
#include "ekstre.h"

#include "cari_islem.h"
#include "moduller/fatura/belge_oku.h"
#include "moduller/fatura/fatura_turleri.h"
#include "ortak/sorgu.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

// Each id takes a bound parameter, of which SQLite allows a statement only so many. 1200 ids are
// read in rounds of 500, 500 and 200.
static constexpr int enCokBelge = 500; // ids in one statement

static QString satirMetni(const Satir &s)
{
    return u"   ↳ %1 · %2 %3 × %4 = %5"_s.arg(s.metin("ad"), Bicim::miktar(s["miktar"]), s.metin("birim"),
                                              Bicim::tutar(s["net_fiyat"]), Bicim::tutar(s["toplam"]));
}

// The ids must be distinct: one that came again in a later round would get its lines twice.
static QHash<QString, QList<EkstreSatiri>> belgeSatirlari(VtDosyasi &d, const QStringList &belgeler)
{
    QHash<QString, QList<EkstreSatiri>> sonuc;
    for (qsizetype i = 0; i < belgeler.size(); i += enCokBelge) {
        const QStringList bunlar = belgeler.mid(i, enCokBelge);
        // Three ids give "?,?,?," and, without the last comma, "?,?,?". The loop's condition keeps
        // the list from being empty.
        const QByteArray isaretler = QByteArray("?,").repeated(bunlar.size()).chopped(1);
        for (const Satir &s : d.oku("SELECT id, belge_id, ad, miktar, birim, net_fiyat, toplam FROM belge_satirlari"
                                    " WHERE silindi = 0 AND belge_id IN (" +
                                        isaretler + ") ORDER BY belge_id, sira",
                                    QVariantList(bunlar.begin(), bunlar.end())))
            sonuc[s.metin("belge_id")] << EkstreSatiri{.id = "satir-"_L1 + s.metin("id"), .belgeSatiri = satirMetni(s)};
    }
    return sonuc;
}

QString islemAdi(const EkstreSatiri &s)
{
    const QString belgeTur = s.hareket.metin("belge_tur");
    return belgeTur.isEmpty() ? hareketTuruAdi(s.hareket.metin("islem_turu")) : faturaTurAdi(belgeTur);
}

Ekstre ekstreOku(VtDosyasi &d, const EkstreSorusu &soru)
{
    const QString ilk = Bicim::sunucuTarih(soru.ilk);
    // Goes to the end of both queries, so its parameter has to be the last one in both.
    const QByteArray suzgec = soru.islemTuru.isEmpty() ? "" : " AND h.islem_turu = ?";
    const QVariantList tur = soru.islemTuru.isEmpty() ? QVariantList() : QVariantList{soru.islemTuru};

    const QByteArray borc = Sorgu::kurus("h.borc");
    const QByteArray alacak = Sorgu::kurus("h.alacak");

    Ekstre e;
    // An aggregate gives one row even when nothing is older than the period, so `devir` can be
    // dereferenced below.
    const auto devir =
        d.tek("SELECT COALESCE(" + Sorgu::toplam(borc + " - " + alacak) +
                  ", 0) AS k FROM cari_hareketleri h WHERE h.cari_id = ? AND h.silindi = 0 AND h.tarih < ?" + suzgec,
              QVariantList{soru.cariId, ilk} + tur);
    e.devir = devir->sayi("k");

    // The left join keeps movements that come from no document. Within a day the time of creation
    // and then the rowid decide, which keeps the balances the same on each reading.
    const Satirlar hareketler = d.oku(
        "SELECT h.id, h.tarih, h.vade, h.evrak_no, h.islem_turu, h.aciklama, h.kaynak_tur, h.kaynak_id,"
        " h.borc, h.alacak, b.tur AS belge_tur, " +
            borc + " AS borc_k, " + alacak +
            " AS alacak_k FROM cari_hareketleri h LEFT JOIN belgeler b ON b.id = h.kaynak_id AND h.kaynak_tur = 'belge'"
            " WHERE h.cari_id = ? AND h.silindi = 0 AND h.tarih BETWEEN ? AND ?" +
            suzgec + " ORDER BY h.tarih, h.olusturma, h.rowid",
        QVariantList{soru.cariId, ilk, Bicim::sunucuTarih(soru.son)} + tur);
    e.hareketSayisi = int(hareketler.size());

    QHash<QString, QList<EkstreSatiri>> satirlar;
    if (soru.belgeSatirlari) {
        QStringList belgeler;
        for (const Satir &h : hareketler)
            if (h.metin("kaynak_tur") == "belge")
                belgeler << h.metin("kaynak_id");
        belgeler.removeDuplicates();
        satirlar = belgeSatirlari(d, belgeler);
    }

    for (const Satir &h : hareketler) {
        // The totals come before the row, as `sonBakiye` reads them: 100.00 carried over, then a
        // debit of 50.00 and a credit of 30.00 give 15000 and 12000 kuruş.
        e.borc += h.sayi("borc_k");
        e.alacak += h.sayi("alacak_k");
        e.satirlar << EkstreSatiri{.id = h.metin("id"), .hareket = h, .bakiye = e.sonBakiye()};
        // When no lines were asked for, the hash is empty and `take` adds nothing. A movement
        // passed over here leaves the lines to a later one of the same document.
        if (h.metin("kaynak_tur") == "belge" && !borcuGeriAlan(h.metin("belge_tur"), h)) // its invoice has the goods
            e.satirlar << satirlar.take(h.metin("kaynak_id")); // once, however many movements it has
    }
    return e;
}
