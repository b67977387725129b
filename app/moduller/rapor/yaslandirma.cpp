#include "yaslandirma.h"

#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "ortak/silinenler.h"
#include "ortak/sorgu.h"
#include "temel/bicim.h"

const QString YaslandirmaSatiri::dilimAdlari[] = {"Vadesi gelmemiş", "1–30 gün", "31–60 gün", "61–90 gün", "90+ gün"};

static size_t dilimi(qint64 gecenGun)
{
    return gecenGun <= 0 ? 0 : gecenGun <= 30 ? 1 : gecenGun <= 60 ? 2 : gecenGun <= 90 ? 3 : 4;
}

// Balances in lira from the index that holds all they read, less what was posted in other currencies. What a balance
// stands for are the account's newest dues, so the movements of whoever has none are never looked at.
static QHash<QString, qint64> bakiyeler(VtDosyasi &d, const QString &gun)
{
    QHash<QString, qint64> sonuc;
    const QByteArray sorgu = "SELECT cari_id, " +
                             Sorgu::toplam(Sorgu::kurus("borc") + " - " + Sorgu::kurus("alacak")) +
                             " FROM cari_hareketleri WHERE silindi = 0 AND tarih <= ?";
    d.gez(sorgu + " GROUP BY cari_id", {gun}, [&](const Satir &s) { sonuc[s[0].toString()] = s[1].toLongLong(); });
    d.gez(sorgu + " AND doviz_kod <> 'TRY' GROUP BY cari_id", {gun},
          [&](const Satir &s) { sonuc[s[0].toString()] -= s[1].toLongLong(); });
    return sonuc;
}

// An invoice can take back the debt of a dispatch note in a row of its own: neither of the two is a due then. Nor is
// what a cheque had paid and owes again, if it comes back before its own due date: that would put the debt off. They
// are given by account, with the columns by which dues are read.
static QHash<QString, Satirlar> kapananlar(VtDosyasi &d, const QString &gun, const QByteArray &sutunlar,
                                           const QByteArray &borclar, const QByteArray &odenen)
{
    QHash<QString, Satirlar> sonuc;
    const auto ekle = [&](const Satir &s) { sonuc[s[3].toString()] << s; };
    const QByteArray irsaliyeler =
        " FROM cari_hareketleri WHERE islem_turu = 'irsaliye' AND silindi = 0 AND tarih <= ?1";
    d.gez("SELECT " + sutunlar + ", cari_id" + irsaliyeler + " AND kaynak_id IN (SELECT kaynak_id" + irsaliyeler +
              " GROUP BY kaynak_id HAVING MAX(CAST(borc AS REAL)) > 0 AND MAX(CAST(alacak AS REAL)) > 0)" + borclar,
          {gun}, ekle);
    const QByteArray donenler = "SELECT cek_senet_id FROM cek_senet_bordrolari WHERE onceki_durum = 'ciro_edildi'"
                                " OR yeni_durum IN ('odenmedi', 'iade_alindi')";
    d.gez("SELECT " + sutunlar + ", cari_id FROM cari_hareketleri h WHERE kaynak_id IN (" + donenler +
              ") AND kaynak_tur = 'cek_senet' AND silindi = 0 AND tarih <= ?1 AND tarih < vade" + borclar +
              " AND (SELECT SUM(" + odenen +
              ") FROM cari_hareketleri WHERE kaynak_id = h.kaynak_id"
              " AND +cari_id = h.cari_id AND silindi = 0 AND +tarih <= ?1) >= 0",
          {gun}, ekle);
    return sonuc;
}

QList<YaslandirmaSatiri> yaslandir(VtDosyasi &d, const QString &sirketId, QDate gun, bool alacaklar)
{
    const QString son = Bicim::sunucuTarih(gun);
    const QByteArray tutar = alacaklar ? "borc" : "alacak";
    const QByteArray sutunlar = "vade, tarih, CAST(" + Sorgu::kurus(tutar) + " AS INTEGER)";
    const QByteArray borclu = " AND (doviz_kod IS NULL OR doviz_kod = 'TRY') AND " + Sorgu::kurus(tutar) + " > 0";
    const QByteArray sorgu =
        "SELECT " + sutunlar + " FROM cari_hareketleri WHERE cari_id = ? AND silindi = 0 AND tarih <= ?" + borclu;
    // The newest dues first, a few at a time: most balances are one or two invoices.
    const QByteArray vade = "COALESCE(NULLIF(vade, ''), tarih)"; // as an index holds it
    const QByteArray yeniler = sorgu + " AND " + vade + " > '' ORDER BY " + vade + " DESC LIMIT ?";
    const QByteArray hepsi = sorgu + " ORDER BY " + vade + " DESC";

    const QHash<QString, qint64> acik = bakiyeler(d, son);
    const QHash<QString, Satirlar> kapanan =
        kapananlar(d, son, sutunlar, borclu, alacaklar ? "alacak - borc" : "borc - alacak");
    QList<YaslandirmaSatiri> satirlar;
    for (const Satir &cari : d.oku("SELECT c.id, c.kod, " + silinenAdi("c", "unvan", cariAdiSql("c")) +
                                       ", c.ad, c.soyad FROM cariler c WHERE c.sirket_id = ?",
                                   {sirketId})) {
        const QString id = cari.metin("id");
        const qint64 bakiye = alacaklar ? acik.value(id) : -acik.value(id);
        if (bakiye <= 0)
            continue;
        Satirlar borclar;
        for (int adet = 8;; adet *= 16) {
            borclar = adet > 1'000'000 ? d.oku(hepsi, {id, son}) : d.oku(yeniler, {id, son, adet});
            for (const Satir &k : kapanan.value(id)) {
                const auto ayni = std::ranges::find_if(
                    borclar, [&](const Satir &b) { return b[0] == k[0] && b[1] == k[1] && b[2] == k[2]; });
                if (ayni != borclar.end())
                    borclar.erase(ayni);
            }
            qint64 toplam = 0;
            for (const Satir &b : std::as_const(borclar))
                toplam += b[2].toLongLong();
            if (toplam >= bakiye || adet > 1'000'000)
                break;
        }
        std::array<qint64, YaslandirmaSatiri::dilimSayisi> dilimler{};
        qint64 kalan = bakiye;
        for (const Satir &b : std::as_const(borclar)) {
            const qint64 k = std::min(kalan, b[2].toLongLong());
            QDate vade = Bicim::tarihCoz(b[0]).date();
            if (!vade.isValid())
                vade = Bicim::tarihCoz(b[1]).date();
            dilimler[dilimi(vade.isValid() ? vade.daysTo(gun) : 0)] += k;
            if (!(kalan -= k))
                break;
        }
        YaslandirmaSatiri s{.id = id, .kod = cari.metin("kod"), .ad = cariAdi(cari)};
        for (size_t i = 0; i < dilimler.size(); ++i)
            s.dilimler[i] = Ondalik::basamakli(dilimler[i], 2);
        satirlar << s;
    }
    std::ranges::stable_sort(satirlar, std::greater(), [](const auto &s) { return std::pair(s.geciken(), s.acik()); });
    return satirlar;
}
