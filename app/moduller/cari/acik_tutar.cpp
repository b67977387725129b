#include "acik_tutar.h"

#include "cari_islem.h"
#include "moduller/fatura/fatura_turleri.h"
#include "moduller/kasa/para_yeri.h"
#include "ortak/sorgu.h"

#define VADE "COALESCE(NULLIF(h.vade, ''), h.tarih)" // as an index holds it

namespace {
struct DovizBorcu {
    double doviz = 0; // less than zero when it was paid in advance
    double tl = 0;
    double liradan = 0; // what lira have paid, as long as its own money doesn't come, and how much of that this was
    double liradanDoviz = 0;

    void ekle(double yeniDoviz, double yeniTl) // at whatever rate: what is paid in its own money leaves nothing over
    {
        if (doviz * yeniDoviz < 0) {
            const double kapanan = std::min(std::abs(doviz), std::abs(yeniDoviz));
            tl *= 1 - kapanan / std::abs(doviz);
            yeniTl *= 1 - kapanan / std::abs(yeniDoviz);
        }
        doviz += yeniDoviz;
        tl += yeniTl;
    }
    double lirayla(double odenen) // what is left of it
    {
        if (tl <= 0 || odenen <= 0)
            return odenen;
        const double kapanan = std::min(odenen, tl);
        liradan += kapanan;
        liradanDoviz += doviz * kapanan / tl;
        doviz *= 1 - kapanan / tl;
        tl -= kapanan;
        return odenen - kapanan;
    }
    double artan() // lira that it needs no more
    {
        const double kapanan = std::min(-doviz, liradanDoviz);
        if (kapanan <= 0)
            return 0;
        const double geri = liradan * kapanan / liradanDoviz;
        liradan -= geri;
        liradanDoviz -= kapanan;
        ekle(kapanan, 0);
        return geri;
    }
};
} // namespace

// What the account owes for lira documents, in kuruş. Money pays for the document that it was entered for, or debts in
// its own currency. Lira pay foreign debts when they are just as much as one, or more than all lira debts, and then all
// of them where they are nearer to such a debt. Foreign money that nothing is left for pays lira ones, unless the
// account keeps a balance in it.
static qint64 liraBorcu(VtDosyasi &d, const QString &cariId, bool satis, bool dovizKullan)
{
    const auto fark = [satis](const QByteArray &borc, const QByteArray &alacak) {
        return satis ? borc + " - " + alacak : alacak + " - " + borc;
    };
    const QByteArray tl = fark(Sorgu::kurus("h.borc"), Sorgu::kurus("h.alacak"));
    const QByteArray hareketleri = " FROM cari_hareketleri h WHERE h.cari_id = ? AND h.silindi = 0";
    if (!d.tek("SELECT 1" + hareketleri + " AND h.doviz_kod <> 'TRY' LIMIT 1", {cariId}))
        return (*d.tek("SELECT " + Sorgu::toplam(tl) + hareketleri, {cariId}))[0].toLongLong();

    double lira = 0; // day after day; a cheque that came back has never paid anything
    QMap<QString, DovizBorcu> dovizler;
    const Satirlar hepsi = d.oku("SELECT SUM(" + tl + ") AS tl, SUM(" + fark("h.doviz_borc", "h.doviz_alacak") +
                                     ") AS doviz, h.doviz_kod, (SELECT COALESCE(NULLIF(b.doviz_kod, ''), 'TRY')"
                                     " FROM belgeler b WHERE b.id = h.kaynak_id) AS belge_doviz" +
                                     hareketleri +
                                     " GROUP BY CASE h.kaynak_tur WHEN 'cek_senet' THEN h.kaynak_id ELSE h.id END"
                                     " ORDER BY MIN(h.tarih), tl < 0",
                                 {cariId});
    for (const Satir &h : hepsi) {
        const double doviz = h["doviz"].toDouble();
        const QString parasi = doviz == 0 ? "TRY" : h.metin("doviz_kod");
        double odenen = -h["tl"].toDouble();
        const bool belgeye = odenen > 0 && !h.metin("belge_doviz").isEmpty();
        const QString borcu = belgeye ? h.metin("belge_doviz") : parasi;
        if (borcu != "TRY" && borcu == parasi) {
            DovizBorcu &b = dovizler[borcu];
            b.ekle(doviz, -odenen);
            lira -= b.artan();
            if (std::abs(b.tl + lira) < -lira) // it had been paid in lira in advance
                lira = -b.lirayla(-lira);
            continue;
        }
        if (borcu != "TRY")
            odenen = dovizler[borcu].lirayla(odenen);
        else if (const double acik = std::max(lira, 0.0); !belgeye && odenen != acik) {
            const auto uzak = [odenen](const DovizBorcu &b) { return std::abs(odenen - b.tl); };
            const auto yakin = std::ranges::min_element(dovizler, {}, uzak);
            if (yakin != dovizler.end() && uzak(*yakin) < std::max(odenen - acik, 1.0))
                odenen = yakin->lirayla(odenen);
            for (DovizBorcu &b : dovizler)
                odenen = acik + b.lirayla(odenen - acik);
        }
        lira -= odenen;
    }
    if (!dovizKullan)
        for (const DovizBorcu &b : std::as_const(dovizler))
            lira += std::min(b.tl, 0.0);
    return std::llround(lira);
}

std::optional<Ondalik> acikTutar(VtDosyasi &d, const QString &belgeId)
{
    const auto belge = d.tek("SELECT b.cari_id, b.tur, b.doviz_kod, b.iptal, c.doviz_kullan FROM belgeler b"
                             " LEFT JOIN cariler c ON c.id = b.cari_id WHERE b.id = ? AND b.silindi = 0",
                             {belgeId});
    if (!belge || belge->metin("cari_id").isEmpty() || belge->bayrak("iptal"))
        return {};
    if (const QString doviz = belge->metin("doviz_kod"); !doviz.isEmpty() && doviz != "TRY")
        return {};
    const bool satis = satisTuru(belge->metin("tur"));

    // What was paid with a document, or entered for it, covers that document first; the rest, and all other payments,
    // cover the oldest dues first. So the newest dues are what the account still owes, and this document owes what they
    // leave of that. The sum comes from an index alone, and few dues are newer than that of a document that somebody
    // asks about.
    const Satir kendi = d.tek("SELECT MAX(" VADE ") AS vade, MAX(tarih) AS tarih, MAX(id) AS id, " +
                                  Sorgu::toplam(Sorgu::kurus(satis ? "borc" : "alacak")) +
                                  " AS yuk FROM cari_hareketleri h WHERE kaynak_id = ? AND kaynak_tur = 'belge' AND"
                                  " silindi = 0 AND islem_turu IN ('fatura', 'irsaliye')",
                              {belgeId})
                            .value_or(Satir());
    if (kendi.sayi("yuk") <= 0)
        return {};
    // Also its instalments, and what an invoice takes back of a dispatch note. A payment may have got another account
    // since, or the document.
    const auto pesin = [satis](const QByteArray &id) {
        return "(SELECT COALESCE(" + Sorgu::toplam(Sorgu::kurus(satis ? "p.alacak" : "p.borc")) +
               ", 0) FROM cari_hareketleri p WHERE p.kaynak_id IN (SELECT " + id +
               " UNION ALL SELECT t.id FROM taksit_planlari tp CROSS JOIN taksitler t ON t.plan_id = tp.id"
               " WHERE tp.belge_id = " +
               id +
               " AND tp.silindi = 0) AND p.silindi = 0 AND (p.kaynak_tur = 'belge'"
               " OR (p.kaynak_tur IN ('tahsilat', 'cek_senet') AND p.cari_id = ?1)))";
    };
    const auto sayi = [&d](const QByteArray &sql, const QVariantList &degerler) {
        return (*d.tek(sql, degerler))[0].toLongLong();
    };
    const qint64 kalani = kendi.sayi("yuk") - sayi("SELECT " + pesin("?2"), {(*belge)["cari_id"], belgeId});
    if (kalani <= 0)
        return Ondalik();
    const qint64 bakiye = liraBorcu(d, belge->metin("cari_id"), satis, belge->bayrak("doviz_kullan"));
    if (bakiye <= 0)
        return Ondalik();
    const QByteArray yuk = satis ? "h.borc" : "h.alacak";
    // Money that was given back, paid for something else or moved to another account is no due: it takes back what had
    // been paid.
    const qint64 yeniler =
        sayi("SELECT COALESCE(SUM(MAX(0, " + Sorgu::kurus(yuk) + " - CASE WHEN h.kaynak_tur = 'belge' THEN " +
                 pesin("h.kaynak_id") +
                 " ELSE 0 END)), 0) FROM cari_hareketleri h WHERE h.cari_id = ?1 AND " VADE " > ''"
                 " AND " VADE " >= ?2 AND (" VADE ", h.tarih, h.id) > (?2, ?3, ?4) AND h.silindi = 0 AND " +
                 Sorgu::kurus(yuk) + " > 0 AND h.islem_turu <> 'virman' AND h.islem_turu NOT IN " + paraTurleri() +
                 " AND (h.doviz_kod IS NULL OR h.doviz_kod = 'TRY')",
             {(*belge)["cari_id"], kendi["vade"], kendi["tarih"], kendi["id"]});
    return Ondalik::basamakli(std::clamp<qint64>(bakiye - yeniler, 0, kalani), 2);
}
