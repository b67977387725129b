#include "stok_hareket_servisi.h"

#include "cekirdek/senkron/birlikte_yaz.h"
#include "moduller/depo/depo_servisi.h"
#include "ortak/degisen_alanlar.h"
#include "stok_servisi.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

static void hareketDenetle(const StokHareketi &h)
{
    if (!h.miktar.pozitif() || h.miktar.y(3) != h.miktar)
        throw KuralHatasi("Miktar sıfırdan büyük olmalı ve en çok 3 ondalık içermelidir.");
    if (h.birimFiyat.negatif() || h.birimFiyat.y(6) != h.birimFiyat)
        throw KuralHatasi("Birim fiyat negatif olamaz ve en çok 6 ondalık içerebilir.");
    if (h.dovizKod != "TRY" && !(h.kur && h.kur->pozitif()))
        throw KuralHatasi("Dövizli işlemde kur girilmelidir.");
}

static Alanlar hareketSatiri(const StokHareketi &h, const QString &saat)
{
    const bool dovizli = h.dovizKod != "TRY";
    const Ondalik birimFiyat = dovizli ? (h.birimFiyat * *h.kur).y(6) : h.birimFiyat;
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

// What the user changed since he opened the movement, on top of what it is now.
static StokHareketi duzeltilen(const StokHareketi &acilan, const StokHareketi &girilen, StokHareketi simdiki)
{
    const auto al = [&](auto... alanlar) { degiseniAl(simdiki, acilan, girilen, alanlar...); };
    al(&StokHareketi::stokId);
    al(&StokHareketi::depoId);
    al(&StokHareketi::tarih);
    al(&StokHareketi::giris);
    al(&StokHareketi::miktar);
    al(&StokHareketi::birimFiyat, &StokHareketi::dovizKod, &StokHareketi::kur);
    al(&StokHareketi::aciklama);
    al(&StokHareketi::ozelKod);
    if (!girilen.evrakNo.isEmpty())
        al(&StokHareketi::evrakNo);
    return simdiki;
}

static QFuture<Satir> canliHareket(IslemKurucu &k, const QString &id)
{
    return k.canli("stok_hareketleri", id, "Hareket bulunamadı; bu arada silinmiş olabilir.");
}

Gorev<QString> StokHareketServisi::kaydet(StokHareketi hareket, Satir acilan)
{
    hareketDenetle(hareket);
    hareket.evrakNo = hareket.evrakNo.trimmed();
    const QString id = acilan.metin("id");
    if (hareket.evrakNo.isEmpty() && acilan.metin("evrak_no").isEmpty())
        co_await numara.hazirla("stok_hareketi");

    const QString ozet = u"Stok %1: "_s.arg(hareket.giris ? "girişi" : "çıkışı") + hareket.miktar.m(3);
    co_return co_await yazici.islem(ozet, [=, this](IslemKurucu &k) -> Gorev<QString> {
        const Satir kayitli = id.isEmpty() ? Satir() : co_await canliHareket(k, id);
        if (!id.isEmpty() && kayitli.metin("kaynak_tur") != "manuel")
            throw KuralHatasi("Belgeye bağlı hareket kendi belgesinden düzenlenir.");
        const StokHareketi simdiki = hareketOku(kayitli);
        StokHareketi yeni = id.isEmpty() ? hareket : duzeltilen(hareketOku(acilan), hareket, simdiki);
        co_await canliStok(k, yeni.stokId);
        co_await canliDepo(k, yeni.depoId);
        if (yeni.evrakNo.isEmpty())
            yeni.evrakNo = co_await numara.sonraki("stok_hareketi");

        const QString saat = (id.isEmpty() ? simdiStr() : kayitli.metin("tarih")).mid(10);
        const Alanlar satir = hareketSatiri(yeni, saat);
        if (id.isEmpty())
            co_return co_await k.ekle("stok_hareketleri", satir);
        // What follows from unchanged fields stays too, such as the kind of an opening movement. The row is sent whole,
        // since quantity, price and amount only fit each other.
        if (const Alanlar degisen = degisenAlanlar(hareketSatiri(simdiki, saat), satir); !degisen.isEmpty())
            co_await k.guncelle("stok_hareketleri", id, degisen, Gonderilen::ButunSatir);
        co_return id;
    });
}

Gorev<> StokHareketServisi::sil(Satir hareket)
{
    const QString ozet = "Stok hareketi silindi: " + hareket.metin("evrak_no");
    co_await yazici.islem(ozet, [id = hareket.metin("id")](IslemKurucu &k) -> Gorev<> {
        if ((co_await canliHareket(k, id)).metin("kaynak_tur") != "manuel")
            throw KuralHatasi("Sadece belgeye bağlı olmayan (manuel) hareket silinebilir.");
        co_await butunSil(k, "stok_hareketleri", id);
    });
}
