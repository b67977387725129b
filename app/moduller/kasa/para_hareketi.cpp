/*
 * Checks, builds, finds and deletes the ledger rows that cash boxes and bank accounts have in
 * common. The `tur` of a place decides the ledger: "nakit" is cash, and anything else counts as a
 * bank account. The rows of one operation are found again in the three ledgers by islemHali, which
 * paraHareketiSil uses to remove them together.
 */
#include "para_hareketi.h"

#include "kasa_servisi.h"

void paraTutariDenetle(const Ondalik &tutar)
{
    if (!tutar.pozitif() || tutar.y(2) != tutar)
        throw KuralHatasi("Tutar sıfırdan büyük olmalı ve en çok 2 ondalık içermelidir.");
}

Gorev<> tlYeriDenetle(IslemKurucu &k, ParaYeri yer)
{
    if (yer.id.isEmpty())
        co_return;
    if (yer.tur == "nakit" && (co_await canliKasa(k, yer.id)).metin("doviz_kod") != "TRY")
        throw KuralHatasi("TL işlem döviz kasasına yazılamaz.");
    const QString hesapYok = "Banka hesabı bulunamadı; bu arada silinmiş olabilir.";
    if (yer.tur != "nakit" && (co_await k.canli("banka_hesaplari", yer.id, hesapYok)).metin("doviz_kod") != "TRY")
        throw KuralHatasi("TL işlem döviz hesabına yazılamaz.");
}

// For 100 coming in, cash gets giris 100.00 and cikis 0.00, and a bank account borc 100.00 and
// alacak 0.00. Bank rows also take the day as their value date.
DefterSatiri defterSatiri(const ParaYeri &yer, bool giren, const Ondalik &tutar, const QString &gun, Alanlar neden)
{
    const bool kasa = yer.tur == "nakit";
    neden += Alanlar{{kasa ? "kasa_id" : "hesap_id", yer.id},
                     {"tarih", gun},
                     {kasa ? "giris" : "borc", giren ? tutar.m(2) : "0.00"},
                     {kasa ? "cikis" : "alacak", giren ? "0.00" : tutar.m(2)}};
    if (!kasa)
        neden.append({"valor", gun});
    return {kasa ? "kasa_hareketleri" : "banka_hareketleri", neden};
}

QFuture<QList<TabloHali>> islemHali(IslemKurucu &k, const QString &id, const QByteArray &kaynakTur)
{
    const QByteArray kosul = kaynakTur.isEmpty() ? "bag_id = ?" : "kaynak_id = ? AND kaynak_tur = '" + kaynakTur + '\'';
    return k.veritabani.isle([=](VtDosyasi &d) {
        QList<TabloHali> haller;
        // A ledger without matching rows still gets an entry, with empty `eskiler`.
        for (const QString &tablo : {"cari_hareketleri", "kasa_hareketleri", "banka_hareketleri"})
            haller << TabloHali{
                .tablo = tablo,
                .eskiler = d.oku("SELECT * FROM " + tablo.toUtf8() + " WHERE " + kosul + " AND silindi = 0", {id})};
        return haller;
    });
}

Gorev<> paraHareketiSil(IslemKurucu &k, QString tablo, QString id, QString baskasinin)
{
    const Satir h = co_await k.canli(tablo, id, "Hareket bulunamadı; bu arada silinmiş olabilir.");
    if (h.metin("kaynak_tur") != "manuel" && h.metin("kaynak_tur") != "transfer")
        throw KuralHatasi(baskasinin);
    // With a shared `bag_id` the old rows are handed over without new ones to replace them, so
    // both sides of a transfer go in one step.
    if (const QString bagId = h.metin("bag_id"); !bagId.isEmpty())
        co_await birlikteYaz(k, co_await islemHali(k, bagId));
    else
        co_await butunSil(k, tablo, id);
}
