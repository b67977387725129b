#include "kasa_servisi.h"

#include "ortak/degisen_alanlar.h"
#include "para_hareketi.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

QFuture<Satir> canliKasa(IslemKurucu &k, const QString &id)
{
    return k.canli(u"kasalar"_s, id, u"Kasa bulunamadı; bu arada silinmiş olabilir."_s);
}

// ---------------------------------------------------------------- boxes
static Gorev<> baskaAktifOlmali(IslemKurucu &k, QString id)
{
    const Satirlar baskalari = co_await k.veritabani.oku(
        "SELECT 1 FROM kasalar WHERE sirket_id = ? AND silindi = 0 AND aktif = 1 AND id <> ? LIMIT 1",
        {k.sirketId(), id});
    if (baskalari.isEmpty())
        throw KuralHatasi(u"En az bir aktif kasa kalmalıdır."_s);
}

// A recurring expense would post into it every month, where nobody looks.
static Gorev<bool> kullaniliyor(IslemKurucu &k, QString id)
{
    co_return co_await k.bagliVar(u"kasa_hareketleri"_s, u"kasa_id"_s, id) ||
        co_await k.bagliVar(u"masraf_sablonlari"_s, u"kasa_id"_s, id);
}

Gorev<QString> KasaServisi::kartKaydet(Alanlar degerler, Satir acilan)
{
    const QString id = acilan.metin("id");
    const QString ad = sonHali(acilan, degerler, u"ad").toString().trimmed();
    if (ad.isEmpty())
        throw KuralHatasi(u"Kasa adı boş olamaz."_s);
    const bool adVerildi = degerler.bul(u"ad");
    if (adVerildi)
        degerler.koy(u"ad"_s, ad);

    const QString ozet = (id.isEmpty() ? u"Kasa eklendi: "_s : u"Kasa güncellendi: "_s) + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        if (adVerildi && co_await k.baskasindaVar(u"kasalar"_s, u"ad"_s, ad, id))
            throw KuralHatasi(u"Aynı adla ikinci kasa açılamaz."_s);
        if (id.isEmpty())
            co_return co_await k.ekle(u"kasalar"_s, degerler);
        const Satir simdiki = co_await canliKasa(k, id);
        if (simdiki.bayrak("aktif") && sonHali(simdiki, degerler, u"aktif").toInt() == 0)
            co_await baskaAktifOlmali(k, id);
        if (sonHali(simdiki, degerler, u"doviz_kod") != simdiki["doviz_kod"] &&
            co_await k.bagliVar(u"kasa_hareketleri"_s, u"kasa_id"_s, id))
            throw KuralHatasi(u"Hareketi olan kasanın para birimi değiştirilemez."_s);
        co_await k.guncelle(u"kasalar"_s, id, degerler);
        co_return id;
    });
}

Gorev<> KasaServisi::sil(Satir kasa)
{
    co_await yazici.islem(u"Kasa silindi: "_s + kasa.metin("ad"), [id = kasa.metin("id")](IslemKurucu &k) -> Gorev<> {
        const Satir simdiki = co_await canliKasa(k, id);
        if (co_await kullaniliyor(k, id))
            throw KuralHatasi(u"Hareketi olan kasa silinemez. Pasife alabilirsiniz."_s);
        if (simdiki.bayrak("aktif"))
            co_await baskaAktifOlmali(k, id);
        co_await k.sil(u"kasalar"_s, id);
    });
}

// ---------------------------------------------------------------- movements
KasaHareketi kasaHareketiOku(const Satir &h)
{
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
    const QString sifir = u"0.00"_s;
    return {{u"kasa_id"_s, h.kasaId},
            {u"tarih"_s, Bicim::sunucuTarih(h.tarih)},
            {u"islem_turu"_s, h.gelir ? u"gelir"_s : u"gider"_s},
            {u"evrak_no"_s, h.evrakNo},
            {u"aciklama"_s, h.aciklama},
            {u"kategori"_s, h.kategori},
            {u"giris"_s, h.gelir ? h.tutar.m(2) : sifir},
            {u"cikis"_s, h.gelir ? sifir : h.tutar.m(2)},
            {u"kaynak_tur"_s, u"manuel"_s}};
}

// What the user changed since he opened the movement, on top of what it is now.
static KasaHareketi duzeltilen(const KasaHareketi &acilan, const KasaHareketi &girilen, KasaHareketi simdiki)
{
    const auto al = [&](auto... alanlar) { degiseniAl(simdiki, acilan, girilen, alanlar...); };
    al(&KasaHareketi::kasaId);
    al(&KasaHareketi::gelir, &KasaHareketi::tutar);
    al(&KasaHareketi::tarih);
    al(&KasaHareketi::aciklama);
    al(&KasaHareketi::kategori);
    if (!girilen.evrakNo.isEmpty())
        al(&KasaHareketi::evrakNo);
    return simdiki;
}

Gorev<QString> KasaServisi::gelirGider(KasaHareketi hareket, Satir acilan)
{
    paraTutariDenetle(hareket.tutar);
    hareket.evrakNo = hareket.evrakNo.trimmed();
    const QString id = acilan.metin("id");
    if (hareket.evrakNo.isEmpty() && acilan.metin("evrak_no").isEmpty())
        co_await numara.hazirla(u"kasa"_s);

    const QString ozet = u"Kasa %1: %2 TL"_s.arg(hareket.gelir ? u"geliri"_s : u"gideri"_s, hareket.tutar.m(2));
    co_return co_await yazici.islem(ozet, [=, this](IslemKurucu &k) -> Gorev<QString> {
        const QString tablo = u"kasa_hareketleri"_s;
        const Satir kayitli =
            id.isEmpty() ? Satir() : co_await k.canli(tablo, id, u"Hareket bulunamadı; bu arada silinmiş olabilir."_s);
        if (!id.isEmpty() && kayitli.metin("kaynak_tur") != "manuel"_L1)
            throw KuralHatasi(u"Bu hareket kendi ekranından düzenlenir."_s);
        const KasaHareketi simdiki = kasaHareketiOku(kayitli);
        KasaHareketi yeni = id.isEmpty() ? hareket : duzeltilen(kasaHareketiOku(acilan), hareket, simdiki);
        co_await canliKasa(k, yeni.kasaId);
        if (yeni.evrakNo.isEmpty())
            yeni.evrakNo = co_await numara.sonraki(u"kasa"_s);
        if (id.isEmpty())
            co_return co_await k.ekle(tablo, hareketSatiri(yeni));
        // What follows from unchanged fields stays too, such as the kind of an opening balance.
        if (const Alanlar degisen = degisenAlanlar(hareketSatiri(simdiki), hareketSatiri(yeni)); !degisen.isEmpty())
            co_await k.guncelle(tablo, id, degisen, Gonderilen::ButunSatir);
        co_return id;
    });
}

Gorev<QString> KasaServisi::transfer(QString kaynakId, QString hedefId, QDate tarih, Ondalik tutar, QString aciklama)
{
    if (kaynakId == hedefId)
        throw KuralHatasi(u"Kaynak ve hedef kasa farklı olmalıdır."_s);
    paraTutariDenetle(tutar);
    co_await numara.hazirla(u"kasa"_s);
    co_return co_await yazici.islem(
        u"Kasa transferi: %1 TL"_s.arg(tutar.m(2)), [=, this](IslemKurucu &k) -> Gorev<QString> {
            for (const QString &id : {kaynakId, hedefId})
                co_await canliKasa(k, id);
            const QString bagId = YerelYazici::yeniId();
            KasaHareketi h{
                .tarih = tarih, .tutar = tutar, .evrakNo = co_await numara.sonraki(u"kasa"_s), .aciklama = aciklama};
            for (const bool giren : {false, true}) {
                h.kasaId = giren ? hedefId : kaynakId;
                h.gelir = giren;
                Alanlar satir = hareketSatiri(h);
                satir.koy(u"islem_turu"_s, u"transfer"_s);
                satir.koy(u"kaynak_tur"_s, u"transfer"_s);
                satir.koy(u"bag_id"_s, bagId);
                co_await k.ekle(u"kasa_hareketleri"_s, satir);
            }
            co_return bagId;
        });
}

Gorev<> KasaServisi::hareketSil(Satir hareket)
{
    co_await yazici.islem(u"Kasa hareketi silindi: "_s + hareket.metin("evrak_no"),
                          [id = hareket.metin("id")](IslemKurucu &k) -> Gorev<> {
                              co_await paraHareketiSil(
                                  k, u"kasa_hareketleri"_s, id,
                                  u"Bu hareket cari/fatura işlemine bağlı; kendi ekranından silinmelidir."_s);
                          });
}
