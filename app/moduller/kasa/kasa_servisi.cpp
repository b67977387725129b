/*
 * Checks and stores cash boxes and the movements entered into them by hand. A public method tests
 * its arguments, then opens one write with `yazici.islem`; what depends on the database is tested
 * inside that write, on the row as it is then and not on the one the form was opened with. A
 * KuralHatasi refuses the operation with a message. Movements travel as KasaHareketi, which
 * kasaHareketiOku and hareketSatiri turn from and into columns. A document number takes two steps:
 * `numara.hazirla` before the write, `numara.sonraki` inside it.
 */
#include "kasa_servisi.h"

#include "ortak/hareket_duzeltme.h"
#include "para_hareketi.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

QFuture<Satir> canliKasa(IslemKurucu &k, const QString &id)
{
    return k.canli("kasalar", id, "Kasa bulunamadı; bu arada silinmiş olabilir.");
}

// ---------------------------------------------------------------- boxes
static Gorev<> baskaAktifOlmali(IslemKurucu &k, QString id)
{
    // The box itself is left out by `id <> ?`, so this can run while it is still active, before
    // the write that deactivates or deletes it. One row is enough to answer.
    const Satirlar baskalari = co_await k.veritabani.oku(
        "SELECT 1 FROM kasalar WHERE sirket_id = ? AND silindi = 0 AND aktif = 1 AND id <> ? LIMIT 1",
        {k.sirketId(), id});
    if (baskalari.isEmpty())
        throw KuralHatasi("En az bir aktif kasa kalmalıdır.");
}

// A recurring expense would post into it every month, where nobody looks.
static Gorev<bool> kullaniliyor(IslemKurucu &k, QString id)
{
    co_return co_await k.bagliVar("kasa_hareketleri", "kasa_id", id) ||
        co_await k.bagliVar("masraf_sablonlari", "kasa_id", id);
}

Gorev<QString> KasaServisi::kartKaydet(Alanlar degerler, Satir acilan)
{
    const QString id = acilan.metin("id");
    // The name that will hold after saving: the new one if the form gives one, else that of the
    // opened row. An update that leaves the name alone still needs it for the summary.
    const QString ad = sonHali(acilan, degerler, u"ad").toString().trimmed();
    if (ad.isEmpty())
        throw KuralHatasi("Kasa adı boş olamaz.");
    // An unchanged name is neither written nor looked up for duplicates. Adding it to `degerler`
    // would overwrite a new name that another device gave meanwhile.
    const bool adVerildi = degerler.bul(u"ad");
    if (adVerildi)
        degerler.koy("ad", ad);

    const QString ozet = (id.isEmpty() ? "Kasa eklendi: " : "Kasa güncellendi: ") + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        if (adVerildi && co_await k.baskasindaVar("kasalar", "ad", ad, id))
            throw KuralHatasi("Aynı adla ikinci kasa açılamaz.");
        if (id.isEmpty())
            co_return co_await k.ekle("kasalar", degerler);
        const Satir simdiki = co_await canliKasa(k, id);
        // Only the step from active to inactive needs another active box. Saving a box that is
        // inactive already passes, whatever the others are.
        if (simdiki.bayrak("aktif") && sonHali(simdiki, degerler, u"aktif").toInt() == 0)
            co_await baskaAktifOlmali(k, id);
        if (sonHali(simdiki, degerler, u"doviz_kod") != simdiki["doviz_kod"] &&
            co_await k.bagliVar("kasa_hareketleri", "kasa_id", id))
            throw KuralHatasi("Hareketi olan kasanın para birimi değiştirilemez.");
        co_await k.guncelle("kasalar", id, degerler);
        co_return id;
    });
}

Gorev<> KasaServisi::sil(Satir kasa)
{
    co_await yazici.islem("Kasa silindi: " + kasa.metin("ad"), [id = kasa.metin("id")](IslemKurucu &k) -> Gorev<> {
        const Satir simdiki = co_await canliKasa(k, id);
        if (co_await kullaniliyor(k, id))
            throw KuralHatasi("Hareketi olan kasa silinemez. Pasife alabilirsiniz.");
        if (simdiki.bayrak("aktif"))
            co_await baskaAktifOlmali(k, id);
        co_await k.sil("kasalar", id);
    });
}

// ---------------------------------------------------------------- movements
KasaHareketi kasaHareketiOku(const Satir &h)
{
    // The direction comes from the amounts, not from `islem_turu`: giris 0.00 and cikis 250.00
    // give `gelir` false and `tutar` 250. A transfer row, whose `islem_turu` names no direction,
    // is read the same way.
    const bool gelir = ond(h["giris"]).pozitif();
    return {.kasaId = h.metin("kasa_id"),
            .gelir = gelir,
            .tarih = Bicim::tarihCoz(h["tarih"]).date(),
            .tutar = ond(h[gelir ? "giris" : "cikis"]),
            .evrakNo = h.metin("evrak_no"),
            .aciklama = h.metin("aciklama"),
            .kategori = h.metin("kategori")};
}

static Alanlar hareketSatiri(const KasaHareketi &h)
{
    const QString sifir = "0.00";
    return {{"kasa_id", h.kasaId},
            {"tarih", Bicim::sunucuTarih(h.tarih)},
            {"islem_turu", h.gelir ? "gelir" : "gider"},
            {"evrak_no", h.evrakNo},
            {"aciklama", h.aciklama},
            {"kategori", h.kategori},
            {"giris", h.gelir ? h.tutar.m(2) : sifir},
            {"cikis", h.gelir ? sifir : h.tutar.m(2)},
            {"kaynak_tur", "manuel"}};
}

Gorev<QString> KasaServisi::gelirGider(KasaHareketi hareket, Satir acilan)
{
    paraTutariDenetle(hareket.tutar);
    hareket.evrakNo = hareket.evrakNo.trimmed();
    const QString id = acilan.metin("id");
    if (hareket.evrakNo.isEmpty() && acilan.metin("evrak_no").isEmpty())
        co_await numara.hazirla("kasa");

    const QString ozet = u"Kasa %1: %2 TL"_s.arg(hareket.gelir ? "geliri" : "gideri", hareket.tutar.m(2));
    co_return co_await yazici.islem(ozet, [=, this](IslemKurucu &k) -> Gorev<QString> {
        const QString tablo = "kasa_hareketleri";
        using H = KasaHareketi;
        // Direction and amount go in as one pair, since they share the columns giris and cikis:
        // one from the form with the other from the stored row would make a movement that nobody
        // entered.
        auto [simdiki, yeni, kayitli] =
            co_await elleHareket(k, tablo, acilan, hareket, kasaHareketiOku, "Bu hareket kendi ekranından düzenlenir.",
                                 &H::kasaId, std::tuple(&H::gelir, &H::tutar), &H::tarih, &H::aciklama, &H::kategori);
        co_await canliKasa(k, yeni.kasaId);
        if (yeni.evrakNo.isEmpty())
            yeni.evrakNo = co_await numara.sonraki("kasa");
        if (id.isEmpty())
            co_return co_await k.ekle(tablo, hareketSatiri(yeni));
        co_return co_await elleHareketYaz(k, tablo, id, hareketSatiri(simdiki), hareketSatiri(yeni));
    });
}

Gorev<QString> KasaServisi::transfer(QString kaynakId, QString hedefId, QDate tarih, Ondalik tutar, QString aciklama)
{
    if (kaynakId == hedefId)
        throw KuralHatasi("Kaynak ve hedef kasa farklı olmalıdır.");
    paraTutariDenetle(tutar);
    co_await numara.hazirla("kasa");
    co_return co_await yazici.islem(
        u"Kasa transferi: %1 TL"_s.arg(tutar.m(2)), [=, this](IslemKurucu &k) -> Gorev<QString> {
            for (const QString &id : {kaynakId, hedefId})
                co_await canliKasa(k, id);
            const QString bagId = YerelYazici::yeniId();
            KasaHareketi h{
                .tarih = tarih, .tutar = tutar, .evrakNo = co_await numara.sonraki("kasa"), .aciklama = aciklama};
            // The source comes first, with the amount in cikis, then the target with it in giris.
            // A transfer of 500 takes 500 from one box and adds 500 to the other, under one
            // document number, so the total of both stays as it was.
            for (const bool giren : {false, true}) {
                h.kasaId = giren ? hedefId : kaynakId;
                h.gelir = giren;
                Alanlar satir = hareketSatiri(h);
                // hareketSatiri has filled these in as a manual income or expense. paraHareketiSil
                // later finds the two rows together through `bag_id`, and accepts them because of
                // `kaynak_tur`.
                satir.koy("islem_turu", "transfer");
                satir.koy("kaynak_tur", "transfer");
                satir.koy("bag_id", bagId);
                co_await k.ekle("kasa_hareketleri", satir);
            }
            co_return bagId;
        });
}

Gorev<> KasaServisi::hareketSil(Satir hareket)
{
    co_await yazici.islem(
        "Kasa hareketi silindi: " + hareket.metin("evrak_no"), [id = hareket.metin("id")](IslemKurucu &k) -> Gorev<> {
            co_await paraHareketiSil(k, "kasa_hareketleri", id,
                                     "Bu hareket cari/fatura işlemine bağlı; kendi ekranından silinmelidir.");
        });
}
