/*
 * Keeps an instalment's `odenen` in step with the collections that pay it, and finds what is still
 * open. `tahsilatDegisecek` and `taksitOdendi` stand on either side of a change to a collection,
 * and both get the instalment from `odenenTaksit`, so that a missing or deleted one is treated
 * alike.
 */
#include "taksit_odemesi.h"

#include "cekirdek/senkron/birlikte_yaz.h"
#include "ortak/sorgu.h"
#include "temel/bicim.h"

Ondalik kalan(const Satir &taksit) { return ond(taksit["tutar"]) - ond(taksit["odenen"]); }

// `sutun` becomes part of the SQL text, so it must be a fixed column name and never input. The ids
// travel as a single JSON parameter, however many they are. DISTINCT is needed because a plan with
// three open instalments would give its id three times.
QStringList acikTaksitliler(VtDosyasi &d, const QByteArray &sutun, const QStringList &idler)
{
    QStringList sonuc;
    for (const Satir &s :
         d.oku("SELECT DISTINCT p." + sutun + " FROM taksit_planlari p JOIN taksitler t ON t.plan_id = p.id WHERE p." +
                   sutun + " IN (SELECT value FROM json_each(?)) AND p.silindi = 0 AND t.silindi = 0 AND " +
                   Sorgu::kurus("t.odenen") + " < " + Sorgu::kurus("t.tutar"),
               {Sorgu::idListesi(idler)}))
        sonuc << s[0].toString();
    return sonuc;
}

Ondalik acikTaksitler(VtDosyasi &d, const QString &belgeId)
{
    // Being an aggregate, it gives a row also for an invoice without instalments, so the result
    // can be dereferenced.
    const auto toplam = d.tek("SELECT " + Sorgu::toplam(Sorgu::kurus("t.tutar") + " - " + Sorgu::kurus("t.odenen")) +
                                  " FROM taksit_planlari p JOIN taksitler t ON t.plan_id = p.id"
                                  " WHERE p.belge_id = ? AND p.silindi = 0 AND t.silindi = 0",
                              {belgeId});
    return Sorgu::tl((*toplam)[0]);
}

static const QString tablo = "taksitler";

Gorev<Satir> odenenTaksit(IslemKurucu &k, QString taksitId)
{
    if (taksitId.isEmpty())
        co_return {};
    const auto taksit = co_await k.veritabani.satirOku(tablo, taksitId);
    co_return taksit && !taksit->bayrak("silindi") ? *taksit : Satir();
}

// Three cases: a live instalment lets only the first change through, an id found among the
// documents passes, and one that names neither is refused.
Gorev<> tahsilatDegisecek(IslemKurucu &k, Satir hareket)
{
    const QString taksitId = hareket.metin("kaynak_id");
    if (!(co_await odenenTaksit(k, taksitId)).bos())
        co_await ilkOlmali(k, "cari_hareketleri", hareket.metin("id"));
    else if (!taksitId.isEmpty() && !co_await k.veritabani.satirOku("belgeler", taksitId)) // it would go on as paid
        throw KuralHatasi("Bu tahsilatın taksiti bu cihaza henüz gelmedi ya da burada silindi; senkron tamamlanınca "
                          "yeniden deneyin.");
}

// `sonuncu` holds the single row of a MAX, which is there even when no collection is left; its
// value is null then. With nothing paid any more the date is cleared.
static QVariant sonOdeme(const Satirlar &sonuncu, const Satir &taksit, const Ondalik &odenen)
{
    if (!odenen.pozitif())
        return {};
    const QVariant tarih = sonuncu.first()[0];
    return tarih.isNull() ? taksit["odeme_tarihi"] : tarih; // paid by collections that don't name it
}

Gorev<> taksitOdendi(IslemKurucu &k, QString taksitId, Ondalik fark, QDate tarih)
{
    const Satir taksit = co_await odenenTaksit(k, taksitId);
    if (taksit.bos())
        co_return;
    // Only a rise is measured against the rest. Correcting a collection from 100.00 to 80.00
    // brings a `fark` of -20.00 and passes.
    if (fark.pozitif() && fark > kalan(taksit))
        throw KuralHatasi("Tahsilat, ödediği taksitin kalanından büyük olamaz.");

    // Stops at zero: 30.00 paid and a `fark` of -50.00 leave 0.00.
    const Ondalik odenen = std::max(Ondalik(), ond(taksit["odenen"]) + fark);
    Alanlar yeni{{"odenen", odenen.m(2)}, {"odeme_tarihi", Bicim::sunucuTarih(tarih)}};
    // The query has to see the collection as already changed or deleted, which is why the
    // account's rows are written first.
    if (tarih.isNull()) {
        const Satirlar sonuncu = co_await k.veritabani.oku("SELECT MAX(tarih) FROM cari_hareketleri WHERE kaynak_id = ?"
                                                           " AND kaynak_tur = 'tahsilat' AND silindi = 0",
                                                           {taksitId});
        yeni.koy("odeme_tarihi", sonOdeme(sonuncu, taksit, odenen));
    }
    // The amount stays, so there is no change of `odenen` that two devices could both make.
    if (fark.sifir())
        co_return co_await k.guncelle(tablo, taksitId, yeni);

    // Two devices may have changed different collections by the same amount. Only nothing is the same for both. What
    // lies a tenth of a kuruş below is the right amount for whoever should read it on its way.
    if (!odenen.sifir())
        co_await ilkOlmali(k, tablo, taksitId, {{"odenen", (odenen - Ondalik::basamakli(1, 3)).m(3)}});
    // For 150.00 paid, `ilkOlmali` was given 149.999; the real amount has to follow it.
    co_await k.guncelle(tablo, taksitId, yeni, Gonderilen::ButunSatir); // whole, so that it meets a deletion
}
