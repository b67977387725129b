/*
 * Saves and deletes stock movements entered by hand. A save checks the input first, then compares
 * it inside the write with the row as it stands, and turns the outcome into columns with
 * hareketSatiri. hareketOku goes the opposite way, so the two have to mirror each other: kaydet
 * reads the stored row through one and builds the states before and after through the other.
 */
#include "stok_hareket_servisi.h"

#include "cekirdek/senkron/birlikte_yaz.h"
#include "moduller/depo/depo_servisi.h"
#include "ortak/hareket_duzeltme.h"
#include "stok_servisi.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

static const QString tablo = "stok_hareketleri";

static void hareketDenetle(const StokHareketi &h)
{
    // Rounding must change nothing: 1.125 passes, 1.1255 is refused rather than quietly rounded.
    // Zero is refused too, as the direction is kept apart in `giris` and never as a sign.
    if (!h.miktar.pozitif() || h.miktar.y(3) != h.miktar)
        throw KuralHatasi("Miktar sıfırdan büyük olmalı ve en çok 3 ondalık içermelidir.");
    if (h.birimFiyat.negatif() || h.birimFiyat.y(6) != h.birimFiyat)
        throw KuralHatasi("Birim fiyat negatif olamaz ve en çok 6 ondalık içerebilir.");
    // The rate matters only for a foreign currency. hareketSatiri dereferences it there without
    // asking, so this has to run before it.
    if (h.dovizKod != "TRY" && !(h.kur && h.kur->pozitif()))
        throw KuralHatasi("Dövizli işlemde kur girilmelidir.");
}

static Alanlar hareketSatiri(const StokHareketi &h, const QString &saat)
{
    // The books are kept in lira and the entered currency stands beside it. 2.5 pieces at 10 USD
    // and a rate of 32.5 give birim_fiyat 325, tutar 812.50 and doviz_fiyat 10. The price is
    // rounded to 6 decimals before it is multiplied, so that tutar follows from the price that is
    // stored.
    const bool dovizli = h.dovizKod != "TRY";
    const Ondalik birimFiyat = dovizli ? (h.birimFiyat * *h.kur).y(6) : h.birimFiyat;
    // Null for a movement in lira, which hareketOku takes as the sign that birim_fiyat is the
    // price entered.
    const auto dovizde = [&](const QString &deger) { return dovizli ? QVariant(deger) : QVariant(); };
    return {{"stok_id", h.stokId},
            {"depo_id", h.depoId},
            {"tarih", Bicim::sunucuTarih(h.tarih) + saat},
            {"yon", h.giris ? 1 : -1},
            {"islem_turu", "manuel"},
            {"miktar", h.miktar.m(4)},
            {"birim_fiyat", birimFiyat.m(6)},
            {"tutar", (h.miktar * birimFiyat).m(2)},
            {"maliyete_ekle", int(h.giris)},
            {"doviz_kod", dovizde(h.dovizKod)},
            {"doviz_kuru", dovizde(h.kur.value_or(Ondalik()).m(6))},
            {"doviz_fiyat", dovizde(h.birimFiyat.m(6))},
            {"evrak_no", h.evrakNo},
            {"aciklama", h.aciklama},
            {"ozel_kod", h.ozelKod},
            {"kaynak_tur", "manuel"}};
}

StokHareketi hareketOku(const Satir &hareket)
{
    // Without a price in the currency the row is read as lira, even if it names another one.
    // Otherwise the price is the one typed, not the converted one, so saving it again doesn't
    // multiply by the rate twice.
    const QString doviz = hareket.metin("doviz_kod");
    const bool dovizli = !doviz.isEmpty() && doviz != "TRY" && !hareket["doviz_fiyat"].isNull();
    return {.stokId = hareket.metin("stok_id"),
            .depoId = hareket.metin("depo_id"),
            .tarih = Bicim::tarihCoz(hareket["tarih"]).date(),
            .giris = hareket.sayi("yon") == 1,
            .miktar = ond(hareket["miktar"]),
            .birimFiyat = ond(hareket[dovizli ? "doviz_fiyat" : "birim_fiyat"]),
            .dovizKod = dovizli ? doviz : "TRY",
            .kur = dovizli ? std::optional(ond(hareket["doviz_kuru"])) : std::nullopt,
            .evrakNo = hareket.metin("evrak_no"),
            .aciklama = hareket.metin("aciklama"),
            .ozelKod = hareket.metin("ozel_kod")};
}

Gorev<QString> StokHareketServisi::kaydet(StokHareketi hareket, Satir acilan)
{
    hareketDenetle(hareket);
    hareket.evrakNo = hareket.evrakNo.trimmed();
    const QString id = acilan.metin("id");
    // A number is needed only if neither the form nor the opened row has one. It is prepared ahead
    // of the write, and taken inside it by `sonraki`.
    if (hareket.evrakNo.isEmpty() && acilan.metin("evrak_no").isEmpty())
        co_await numara.hazirla("stok_hareketi");

    const QString ozet = u"Stok %1: "_s.arg(hareket.giris ? "girişi" : "çıkışı") + hareket.miktar.m(3);
    co_return co_await yazici.islem(ozet, [=, this](IslemKurucu &k) -> Gorev<QString> {
        using H = StokHareketi;
        // Price, currency and rate go in as one group, since they mean something only together: a
        // price in USD with the rate of another currency would give a wrong amount in lira.
        auto [simdiki, yeni, kayitli] = co_await elleHareket(
            k, tablo, acilan, hareket, hareketOku, "Belgeye bağlı hareket kendi belgesinden düzenlenir.", &H::stokId,
            &H::depoId, &H::tarih, &H::giris, &H::miktar, std::tuple(&H::birimFiyat, &H::dovizKod, &H::kur),
            &H::aciklama, &H::ozelKod);
        if (!co_await k.bagliVar(tablo, "stok_id", yeni.stokId)) // what lies in a deleted one can be taken out
            co_await canliStok(k, yeni.stokId);
        co_await canliDepo(k, yeni.depoId);
        if (yeni.evrakNo.isEmpty())
            yeni.evrakNo = co_await numara.sonraki("stok_hareketi");

        // Cuts off the ten characters of the date and keeps the time with its separator. An edited
        // movement keeps its stored time, so moving it to another day doesn't change its hour.
        const QString saat = (id.isEmpty() ? simdiStr() : kayitli.metin("tarih")).mid(10);
        const Alanlar satir = hareketSatiri(yeni, saat);
        if (id.isEmpty())
            co_return co_await k.ekle(tablo, satir);
        // Both states get the same time and pass through the same conversion, so they differ only
        // where the movement itself does.
        co_return co_await elleHareketYaz(k, tablo, id, hareketSatiri(simdiki, saat), satir);
    });
}

Gorev<> StokHareketServisi::sil(Satir hareket)
{
    const QString ozet = "Stok hareketi silindi: " + hareket.metin("evrak_no");
    co_await yazici.islem(ozet, [id = hareket.metin("id")](IslemKurucu &k) -> Gorev<> {
        // Only the id of the row passed in is relied on; the source is checked on the row as it is
        // now.
        const Satir simdiki = co_await k.canli(tablo, id, "Hareket bulunamadı; bu arada silinmiş olabilir.");
        if (simdiki.metin("kaynak_tur") != "manuel")
            throw KuralHatasi("Sadece belgeye bağlı olmayan (manuel) hareket silinebilir.");
        co_await butunSil(k, tablo, id);
    });
}
