#include "stok_servisi.h"

#include "cekirdek/senkron/butun_sil.h"
#include "ortak/degisen_alanlar.h"
#include "ortak/yazilan.h"
#include "stoklar.h"
#include "temel/bicim.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

using namespace Qt::StringLiterals;

StokServisi::StokServisi(YerelVeritabani &veritabani, YerelYazici &yazici, NumaraServisi &numara)
    : veritabani(veritabani)
    , yazici(yazici)
    , numara(numara)
{
}

StokServisi &stokServisiSaglayici(Kap &kap)
{
    return kap.tek<stokServisiSaglayici>([&] {
        return std::make_unique<StokServisi>(veritabaniSaglayici(kap), yaziciSaglayici(kap), numaraSaglayici(kap));
    });
}

// The live rows of a table that belong to a card, the oldest first, in the same order on every device.
static QFuture<Satirlar> kartinSatirlari(IslemKurucu &k, const QString &tablo, const QString &stokId)
{
    return k.veritabani.oku("SELECT * FROM " + tablo.toUtf8() + " WHERE stok_id = ? AND silindi = 0 ORDER BY id",
                            {stokId});
}

static QFuture<Satir> canliStok(IslemKurucu &k, const QString &id)
{
    return k.canli(u"stoklar"_s, id, u"Stok bulunamadı; bu arada silinmiş olabilir."_s);
}

static QFuture<Satir> canliDepo(IslemKurucu &k, const QString &id)
{
    return k.canli(u"depolar"_s, id, u"Depo bulunamadı; bu arada silinmiş olabilir."_s);
}

// ---------------------------------------------------------------- cards
// The card as it will stand: what is stored now, with the changes on top.
static void kartDenetle(const Satir &eski, const StokKarti &kart)
{
    const auto alan = [&](QStringView ad) { return sonHali(eski, kart.alanlar, ad); };
    if (alan(u"ad").toString().trimmed().isEmpty())
        throw KuralHatasi(u"Ürün adı boş olamaz."_s);
    if (alan(u"birim").toString().isEmpty())
        throw KuralHatasi(u"Birim seçilmelidir."_s);
    if (!alan(u"birim2").toString().isEmpty() && !ond(alan(u"birim2_carpan")).pozitif())
        throw KuralHatasi(u"İkinci birimin çarpanı sıfırdan büyük olmalıdır."_s);
    const QString doviz = alan(u"doviz_kod").toString();
    if (alan(u"doviz_kullan").toInt() == 1) {
        if (doviz.isEmpty() || doviz == "TRY"_L1)
            throw KuralHatasi(u"Döviz birimi seçilmelidir."_s);
    } else if (std::any_of(kart.fiyatlar.begin(), kart.fiyatlar.end(),
                           [](const StokFiyati &f) { return f.fiyat && f.dovizKod != "TRY"_L1; })) {
        throw KuralHatasi(u"Döviz fiyatı girmek için döviz hesabını açın."_s);
    }
}

// Applies what the user changed in the line of barcodes to those that the card has now. A barcode that came from
// elsewhere may itself hold a blank: it stays as long as all its pieces do.
static Gorev<> barkodlariYaz(IslemKurucu &k, QString stokId, QString birim, QString acilista, QString simdi)
{
    const QStringList gosterilenler = barkodlariAyir(acilista);
    const QStringList yeniler = barkodlariAyir(simdi);
    const auto hepsiVar = [](const QStringList &icinde, const QStringList &parcalar) {
        return std::all_of(parcalar.begin(), parcalar.end(), [&](const QString &p) { return icinde.contains(p); });
    };
    QStringList kalanlar;
    QStringList silinenler;
    const Satirlar eskiler = co_await kartinSatirlari(k, u"stok_barkodlari"_s, stokId);
    for (const Satir &eski : eskiler) {
        const QStringList parcalar = barkodlariAyir(eski.metin("barkod"));
        const bool silindi = hepsiVar(gosterilenler, parcalar) && !hepsiVar(yeniler, parcalar);
        (silindi ? silinenler : kalanlar) << parcalar;
        if (silindi)
            co_await k.sil(u"stok_barkodlari"_s, eski.metin("id"));
    }
    for (const QString &barkod : yeniler) {
        const bool eklendi = !gosterilenler.contains(barkod) || silinenler.contains(barkod);
        if (!eklendi || kalanlar.contains(barkod))
            continue;
        const Satirlar baska = co_await k.veritabani.oku(
            "SELECT s.ad FROM stok_barkodlari b JOIN stoklar s ON s.id = b.stok_id"
            " WHERE +b.sirket_id = ? AND b.barkod = ? AND b.stok_id <> ? AND b.silindi = 0 LIMIT 1",
            {k.sirketId(), barkod, stokId});
        if (!baska.isEmpty())
            throw KuralHatasi(u"%1 barkodu \"%2\" stoğunda kullanılıyor."_s.arg(barkod, baska[0].metin("ad")));
        co_await k.ekle(u"stok_barkodlari"_s,
                        {{u"stok_id"_s, stokId}, {u"barkod"_s, barkod}, {u"birim"_s, birim}, {u"carpan"_s, u"1"_s}});
    }
}

static Gorev<> fiyatlariYaz(IslemKurucu &k, QString stokId, QList<StokFiyati> fiyatlar)
{
    const QString tablo = u"stok_fiyatlari"_s;
    const Satirlar eskiler = co_await kartinSatirlari(k, tablo, stokId);
    for (const StokFiyati &f : fiyatlar) {
        if (f.fiyat && f.fiyat->negatif())
            throw KuralHatasi(u"Fiyat negatif olamaz."_s);
        Alanlar degisen;
        if (f.fiyat)
            degisen << std::pair(u"fiyat"_s, f.fiyat->m(6));
        if (f.kdvDahil)
            degisen << std::pair(u"kdv_dahil"_s, int(*f.kdvDahil));

        bool yerinde = degisen.isEmpty();
        for (const Satir &eski : eskiler) {
            if (eski.metin("tur") != f.tur || eski.sayi("fiyat_no") != f.fiyatNo ||
                eski.metin("doviz_kod") != f.dovizKod)
                continue;
            if (yerinde) // two devices may have entered the same price
                co_await k.sil(tablo, eski.metin("id"));
            else
                co_await k.guncelle(tablo, eski.metin("id"), degisen);
            yerinde = true;
        }
        if (!yerinde && f.fiyat)
            co_await k.ekle(tablo, {{u"stok_id"_s, stokId},
                                    {u"tur"_s, f.tur},
                                    {u"fiyat_no"_s, f.fiyatNo},
                                    {u"doviz_kod"_s, f.dovizKod},
                                    {u"fiyat"_s, f.fiyat->m(6)},
                                    {u"kdv_dahil"_s, int(f.kdvDahil.value_or(false))}});
    }
}

Gorev<> stokGorselKaydet(YerelYazici &yazici, QString stokId, QString gorsel)
{
    const QString ozet = gorsel.isEmpty() ? u"Stok görseli kaldırıldı"_s : u"Stok görseli kaydedildi"_s;
    co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<> {
        const QString tablo = u"stok_gorselleri"_s;
        const Satirlar eskiler = co_await kartinSatirlari(k, tablo, stokId);
        if (gorsel.isEmpty()) {
            for (const Satir &eski : eskiler)
                co_await k.sil(tablo, eski.metin("id"));
        } else if (eskiler.isEmpty()) {
            co_await k.ekle(tablo, {{u"stok_id"_s, stokId}, {u"veri"_s, gorsel}});
        } else {
            co_await k.guncelle(tablo, eskiler.last().metin("id"), {{u"veri"_s, gorsel}});
        }
    });
}

Gorev<QString> StokServisi::kartKaydet(StokKarti kart, Satir acilan)
{
    kartDenetle(acilan, kart);
    const QString id = acilan.metin("id");
    if (id.isEmpty() || kart.alanlar.bul(u"kod")) {
        const QString kod = kart.alanlar.deger(u"kod").toString().trimmed().toUpper();
        kart.alanlar.koy(u"kod"_s, kod.isEmpty() ? co_await numara.bosKod(u"stok_kod"_s, u"stoklar"_s) : kod);
    }
    const QString ozet = (id.isEmpty() ? u"Stok eklendi: "_s : u"Stok güncellendi: "_s) +
                         sonHali(acilan, kart.alanlar, u"ad").toString().trimmed();

    co_return co_await yazici.islem(ozet, [=, this](IslemKurucu &k) -> Gorev<QString> {
        if (const QVariant *kod = kart.alanlar.bul(u"kod");
            kod && co_await numara.kodKullaniliyor(k.sirketId(), u"stoklar"_s, kod->toString(), id))
            throw KuralHatasi(u"Bu stok kodu başka bir stokta kullanılıyor."_s);
        QString kartId = id;
        if (id.isEmpty()) {
            kartId = co_await k.ekle(u"stoklar"_s, kart.alanlar);
        } else {
            kartDenetle(co_await canliStok(k, id), kart); // another device may have changed the rest
            co_await k.guncelle(u"stoklar"_s, id, kart.alanlar);
        }
        if (kart.barkodlar) {
            const QString birim = (co_await canliStok(k, kartId)).metin("birim");
            co_await barkodlariYaz(k, kartId, birim, acilan.metin("barkodlar"), *kart.barkodlar);
        }
        co_await fiyatlariYaz(k, kartId, kart.fiyatlar);
        if (kart.gorsel)
            co_await stokGorselKaydet(yazici, kartId, *kart.gorsel);
        co_return kartId;
    });
}

Gorev<> StokServisi::fiyatGuncelle(QString stokId, QList<StokFiyati> fiyatlar)
{
    co_await yazici.islem(u"Fiyat güncellendi"_s, [=](IslemKurucu &k) -> Gorev<> {
        co_await canliStok(k, stokId);
        co_await fiyatlariYaz(k, stokId, fiyatlar);
    });
}

Gorev<> StokServisi::durumDegistir(Satir stok, bool aktif)
{
    const QString ozet = u"Stok %1 alındı: "_s.arg(aktif ? u"aktife"_s : u"pasife"_s) + stok.metin("ad");
    co_await yazici.islem(ozet, [id = stok.metin("id"), aktif](IslemKurucu &k) -> Gorev<> {
        co_await canliStok(k, id);
        co_await k.guncelle(u"stoklar"_s, id, {{u"aktif"_s, int(aktif)}});
    });
}

Gorev<> StokServisi::sil(Satir stok)
{
    co_await yazici.islem(u"Stok silindi: "_s + stok.metin("ad"), [id = stok.metin("id")](IslemKurucu &k) -> Gorev<> {
        if (co_await k.bagliVar(u"stok_hareketleri"_s, u"stok_id"_s, id) ||
            co_await k.bagliVar(u"belge_satirlari"_s, u"stok_id"_s, id))
            throw KuralHatasi(u"Hareketi olan veya belgelerde kullanılan stok silinemez. Pasife alabilirsiniz."_s);
        if (co_await k.bagliVar(u"stok_receteleri"_s, u"hammadde_id"_s, id))
            throw KuralHatasi(u"Bu stok bir ürünün reçetesinde hammadde. Önce reçeteden çıkarın."_s);
        for (const QString &tablo :
             {u"stok_barkodlari"_s, u"stok_fiyatlari"_s, u"stok_receteleri"_s, u"stok_gorselleri"_s}) {
            const Satirlar satirlar = co_await kartinSatirlari(k, tablo, id);
            for (const Satir &s : satirlar)
                co_await k.sil(tablo, s.metin("id"));
        }
        co_await k.sil(u"stoklar"_s, id);
    });
}

// ---------------------------------------------------------------- services
Gorev<QString> StokServisi::hizmetKaydet(Alanlar degerler, Satir acilan)
{
    const QString ad = sonHali(acilan, degerler, u"ad").toString();
    if (ad.trimmed().isEmpty())
        throw KuralHatasi(u"Hizmet adı boş olamaz."_s);
    const QString id = acilan.metin("id");
    const QString ozet = (id.isEmpty() ? u"Hizmet eklendi: "_s : u"Hizmet güncellendi: "_s) + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        if (id.isEmpty())
            co_return co_await k.ekle(u"hizmetler"_s, degerler);
        co_await k.canli(u"hizmetler"_s, id, u"Hizmet bulunamadı; bu arada silinmiş olabilir."_s);
        co_await k.guncelle(u"hizmetler"_s, id, degerler);
        co_return id;
    });
}

Gorev<> StokServisi::hizmetSil(Satir hizmet)
{
    const QString ozet = u"Hizmet silindi: "_s + hizmet.metin("ad");
    co_await yazici.islem(ozet, [id = hizmet.metin("id")](IslemKurucu &k) -> Gorev<> {
        if (co_await k.bagliVar(u"belge_satirlari"_s, u"hizmet_id"_s, id))
            throw KuralHatasi(u"Belgelerde kullanılan hizmet silinemez. Pasife alabilirsiniz."_s);
        co_await k.sil(u"hizmetler"_s, id);
    });
}

// ---------------------------------------------------------------- movements by hand
static void hareketDenetle(const StokHareketi &h)
{
    if (!h.miktar.pozitif() || h.miktar.y(3) != h.miktar)
        throw KuralHatasi(u"Miktar sıfırdan büyük olmalı ve en çok 3 ondalık içermelidir."_s);
    if (h.birimFiyat.negatif() || h.birimFiyat.y(6) != h.birimFiyat)
        throw KuralHatasi(u"Birim fiyat negatif olamaz ve en çok 6 ondalık içerebilir."_s);
    if (h.dovizKod != "TRY"_L1 && !(h.kur && h.kur->pozitif()))
        throw KuralHatasi(u"Dövizli işlemde kur girilmelidir."_s);
}

static Alanlar hareketSatiri(const StokHareketi &h, const QString &saat)
{
    const bool dovizli = h.dovizKod != "TRY"_L1;
    const Ondalik birimFiyat = dovizli ? (h.birimFiyat * *h.kur).y(6) : h.birimFiyat;
    const auto dovizde = [&](const QString &deger) { return dovizli ? QVariant(deger) : QVariant(); };
    return {{u"stok_id"_s, h.stokId},
            {u"depo_id"_s, h.depoId},
            {u"tarih"_s, Bicim::sunucuTarih(h.tarih) + saat},
            {u"yon"_s, h.giris ? 1 : -1},
            {u"islem_turu"_s, u"manuel"_s},
            {u"miktar"_s, h.miktar.m(4)},
            {u"birim_fiyat"_s, birimFiyat.m(6)},
            {u"tutar"_s, (h.miktar * birimFiyat).m(2)},
            {u"maliyete_ekle"_s, int(h.giris)},
            {u"doviz_kod"_s, dovizde(h.dovizKod)},
            {u"doviz_kuru"_s, dovizde(h.kur.value_or(Ondalik()).m(6))},
            {u"doviz_fiyat"_s, dovizde(h.birimFiyat.m(6))},
            {u"evrak_no"_s, h.evrakNo},
            {u"aciklama"_s, h.aciklama},
            {u"ozel_kod"_s, h.ozelKod},
            {u"kaynak_tur"_s, u"manuel"_s}};
}

StokHareketi hareketOku(const Satir &hareket)
{
    const QString doviz = hareket.metin("doviz_kod");
    const bool dovizli = !doviz.isEmpty() && doviz != "TRY"_L1 && !hareket["doviz_fiyat"].isNull();
    return {.stokId = hareket.metin("stok_id"),
            .depoId = hareket.metin("depo_id"),
            .tarih = Bicim::tarihCoz(hareket["tarih"]).date(),
            .giris = hareket.sayi("yon") == 1,
            .miktar = ond(hareket["miktar"]),
            .birimFiyat = ond(hareket[dovizli ? "doviz_fiyat" : "birim_fiyat"]),
            .dovizKod = dovizli ? doviz : u"TRY"_s,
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
    return k.canli(u"stok_hareketleri"_s, id, u"Hareket bulunamadı; bu arada silinmiş olabilir."_s);
}

Gorev<QString> StokServisi::hareketKaydet(StokHareketi hareket, Satir acilan)
{
    hareketDenetle(hareket);
    hareket.evrakNo = hareket.evrakNo.trimmed();
    const QString id = acilan.metin("id");
    if (hareket.evrakNo.isEmpty() && acilan.metin("evrak_no").isEmpty())
        co_await numara.hazirla(u"stok_hareketi"_s);

    const QString ozet = u"Stok %1: "_s.arg(hareket.giris ? u"girişi"_s : u"çıkışı"_s) + hareket.miktar.m(3);
    co_return co_await yazici.islem(ozet, [=, this](IslemKurucu &k) -> Gorev<QString> {
        const Satir kayitli = id.isEmpty() ? Satir() : co_await canliHareket(k, id);
        if (!id.isEmpty() && kayitli.metin("kaynak_tur") != "manuel"_L1)
            throw KuralHatasi(u"Belgeye bağlı hareket kendi belgesinden düzenlenir."_s);
        const StokHareketi simdiki = hareketOku(kayitli);
        StokHareketi yeni = id.isEmpty() ? hareket : duzeltilen(hareketOku(acilan), hareket, simdiki);
        co_await canliStok(k, yeni.stokId);
        co_await canliDepo(k, yeni.depoId);
        if (yeni.evrakNo.isEmpty())
            yeni.evrakNo = co_await numara.sonraki(u"stok_hareketi"_s);

        const QString saat = (id.isEmpty() ? simdiStr() : kayitli.metin("tarih")).mid(10);
        const Alanlar satir = hareketSatiri(yeni, saat);
        if (id.isEmpty())
            co_return co_await k.ekle(u"stok_hareketleri"_s, satir);
        // What follows from unchanged fields stays too, such as the kind of an opening movement. The row is sent whole,
        // since quantity, price and amount only fit each other.
        if (const Alanlar degisen = degisenAlanlar(hareketSatiri(simdiki, saat), satir); !degisen.isEmpty())
            co_await k.guncelle(u"stok_hareketleri"_s, id, degisen, Gonderilen::ButunSatir);
        co_return id;
    });
}

Gorev<> StokServisi::hareketSil(Satir hareket)
{
    const QString ozet = u"Stok hareketi silindi: "_s + hareket.metin("evrak_no");
    co_await yazici.islem(ozet, [id = hareket.metin("id")](IslemKurucu &k) -> Gorev<> {
        if ((co_await canliHareket(k, id)).metin("kaynak_tur") != "manuel"_L1)
            throw KuralHatasi(u"Sadece belgeye bağlı olmayan (manuel) hareket silinebilir."_s);
        co_await butunSil(k, u"stok_hareketleri"_s, id);
    });
}

// ---------------------------------------------------------------- counts
bool sayimIslendi(const Satir &sayim) { return sayim.metin("durum") == "islendi"_L1; }

static void kalemSayisiDenetle(const QList<SayimSatiri> &satirlar)
{
    if (satirlar.size() > StokServisi::enCokSayimSatiri)
        throw KuralHatasi(u"Sayımda en çok %1 kalem olabilir."_s.arg(StokServisi::enCokSayimSatiri));
}

static void sayilanlariDenetle(const QList<SayimSatiri> &satirlar)
{
    int no = 0;
    for (const SayimSatiri &s : satirlar) {
        ++no;
        const auto sayilan = Ondalik::coz(s.sayilan.trimmed());
        if (!sayilan || barkodOlabilir(*sayilan))
            throw KuralHatasi(u"%1. satırın sayılan miktarı okunamadı: %2"_s.arg(QString::number(no), s.ad));
        if (sayilan->negatif())
            throw KuralHatasi(
                u"%1. satırın sayılan miktarı sıfırdan küçük olamaz: %2"_s.arg(QString::number(no), s.ad));
    }
}

static Gorev<Satir> acikSayim(IslemKurucu &k, QString id)
{
    const QString mesaj = u"Sayım bulunamadı veya zaten işlendi."_s;
    const Satir sayim = co_await k.canli(u"sayim_taslaklari"_s, id, mesaj);
    if (sayimIslendi(sayim))
        throw KuralHatasi(mesaj);
    co_return sayim;
}

// Brings the lines to what they become together with those that others have saved since the draft was opened.
static void sayimaKat(Alanlar &degisen, const Satir &acilan, const Satir &simdiki)
{
    const auto satirlar = [](const QVariant &json) { return sayimSatirlari(json.toString()); };
    const SayimBirlesimi b = sayimBirlestir(satirlar(acilan["satirlar"]), satirlar(degisen.deger(u"satirlar")),
                                            satirlar(simdiki["satirlar"]));
    if (!b.cakisanlar.isEmpty()) {
        QStringList baskasinda;
        for (const SayimSatiri &s : b.cakisanlar)
            baskasinda << u"%1 (%2)"_s.arg(s.ad, Bicim::miktar(ond(s.sayilan)));
        throw KuralHatasi(u"Bu arada başka bir yerde de sayıldı: %1. Miktarları denetleyip yeniden kaydedin."_s.arg(
            baskasinda.join(u", "_s)));
    }
    kalemSayisiDenetle(b.satirlar);
    degisen.koy(u"satirlar"_s, sayimJson(b.satirlar));
}

Gorev<QString> StokServisi::sayimKaydet(QString ad, QString depoId, QList<SayimSatiri> satirlar, Satir acilan)
{
    kalemSayisiDenetle(satirlar);
    ad = ad.trimmed();
    if (ad.isEmpty())
        throw KuralHatasi(u"Sayım adı boş olamaz."_s);
    sayilanlariDenetle(satirlar);
    const Alanlar degerler{
        {u"ad"_s, ad}, {u"depo_id"_s, depoId}, {u"satirlar"_s, sayimJson(satirlar)}, {u"durum"_s, u"taslak"_s}};
    const QString id = acilan.metin("id");
    const QString ozet = (id.isEmpty() ? u"Sayım taslağı: "_s : u"Sayım taslağı güncellendi: "_s) + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        if (id.isEmpty())
            co_return co_await k.ekle(u"sayim_taslaklari"_s, degerler);
        const Satir simdiki = co_await acikSayim(k, id);
        Alanlar degisen;
        for (const auto &[alan, deger] : degerler)
            if (deger != acilan[alan])
                degisen.append({alan, deger});
        if (degisen.bul(u"satirlar"))
            sayimaKat(degisen, acilan, simdiki);
        co_await k.guncelle(u"sayim_taslaklari"_s, id, degisen, Gonderilen::ButunSatir); // not into an applied one
        co_return id;
    });
}

// The movements that bring the warehouse to what was counted, still without a document number. They don't count into
// cost: goods that turn up were paid for before.
static QList<Alanlar> sayimFarklari(VtDosyasi &d, const QString &sirketId, const Satir &sayim)
{
    const QString json = sayim.metin("satirlar");
    if (!QJsonDocument::fromJson(json.toUtf8()).isArray())
        throw KuralHatasi(u"Sayımın kalemleri okunamadı."_s);
    const QList<SayimSatiri> satirlar = sayimSatirlari(json);
    sayilanlariDenetle(satirlar);
    QStringList idler;
    QHash<QString, Ondalik> sayilanlar; // a card that lies in two places may have two lines
    for (const SayimSatiri &s : satirlar) {
        if (!sayilanlar.contains(s.stokId))
            idler << s.stokId;
        sayilanlar[s.stokId] += ond(s.sayilan);
    }
    QHash<QString, Satir> stoklar;
    for (const Satir &stok : stokSorgusu(d, sirketId, {.depoId = sayim.metin("depo_id"), .idler = idler}))
        stoklar.insert(stok.metin("id"), stok);

    QList<Alanlar> hareketler;
    for (const QString &id : std::as_const(idler)) {
        const Satir stok = stoklar.value(id);
        const Ondalik fark = stok.bos() ? Ondalik() : (sayilanlar[id] - stokMiktar(stok)).y(4);
        if (fark.sifir())
            continue;
        const Ondalik maliyet = ortalamaMaliyet(stok);
        hareketler << Alanlar{{u"stok_id"_s, stok["id"]},       {u"depo_id"_s, sayim["depo_id"]},
                              {u"tarih"_s, simdiStr()},         {u"yon"_s, fark.pozitif() ? 1 : -1},
                              {u"islem_turu"_s, u"sayim"_s},    {u"miktar"_s, fark.mutlak().m(4)},
                              {u"birim_fiyat"_s, maliyet.m(6)}, {u"tutar"_s, (fark.mutlak() * maliyet).m(2)},
                              {u"maliyete_ekle"_s, 0},          {u"aciklama"_s, u"Sayım farkı: "_s + sayim.metin("ad")},
                              {u"kaynak_tur"_s, u"sayim"_s},    {u"kaynak_id"_s, sayim["id"]}};
    }
    return hareketler;
}

// The lines with the differences that were posted for them. Two devices that apply one draft may know of different
// stock and post for different cards: then the service sees two different counts, and refuses the second one.
static QString farklariyla(const Satir &sayim, const QList<Alanlar> &hareketler)
{
    QHash<QString, QString> farklar;
    for (const Alanlar &h : hareketler)
        farklar[h.deger(u"stok_id").toString()] = (ond(h.deger(u"miktar")) * Ondalik(h.deger(u"yon").toInt())).metin();
    QJsonArray satirlar = QJsonDocument::fromJson(sayim.metin("satirlar").toUtf8()).array();
    for (QJsonValueRef s : satirlar) {
        QJsonObject satir = s.toObject();
        satir["fark"] = farklar.value(satir["stok_id"].toString(), u"0"_s);
        s = satir;
    }
    return QString::fromUtf8(QJsonDocument(satirlar).toJson(QJsonDocument::Compact));
}

Gorev<int> StokServisi::sayimIsle(QString id)
{
    const auto taslak = co_await veritabani.satirOku(u"sayim_taslaklari"_s, id);
    co_await numara.hazirla(u"stok_hareketi"_s);
    const QString ozet = u"Sayım işlendi: "_s + (taslak ? taslak->metin("ad") : QString());
    co_return co_await yazici.islem(ozet, [=, this](IslemKurucu &k) -> Gorev<int> {
        const Satir sayim = co_await acikSayim(k, id);
        co_await canliDepo(k, sayim.metin("depo_id"));
        const QList<Alanlar> hareketler = co_await k.veritabani.isle(
            [sayim, sirket = k.sirketId()](VtDosyasi &d) { return sayimFarklari(d, sirket, sayim); });
        const QString evrakNo = co_await numara.sonraki(u"stok_hareketi"_s);
        for (Alanlar hareket : hareketler) {
            hareket.koy(u"evrak_no"_s, evrakNo);
            const QString stokId = hareket.deger(u"stok_id").toString();
            co_await k.ekle(u"stok_hareketleri"_s, hareket, co_await k.turevId(u"stok_hareketleri"_s, sayim, stokId));
        }
        // Whole, so that lines which another device has added meanwhile don't count as applied.
        co_await k.guncelle(u"sayim_taslaklari"_s, id,
                            {{u"durum"_s, u"islendi"_s}, {u"satirlar"_s, farklariyla(sayim, hareketler)}},
                            Gonderilen::ButunSatir);
        co_return int(hareketler.size());
    });
}

Gorev<> StokServisi::sayimSil(Satir sayim)
{
    co_await yazici.islem(u"Sayım taslağı silindi"_s, [id = sayim.metin("id")](IslemKurucu &k) -> Gorev<> {
        const Satir simdiki =
            co_await k.canli(u"sayim_taslaklari"_s, id, u"Sayım bulunamadı; bu arada silinmiş olabilir."_s);
        if (sayimIslendi(simdiki))
            throw KuralHatasi(u"İşlenmiş sayım silinemez."_s);
        co_await k.sil(u"sayim_taslaklari"_s, id);
    });
}

// ---------------------------------------------------------------- recipes
// Recipes are one level deep: a raw material has none of its own.
static void receteDenetle(VtDosyasi &d, const QString &sirketId, const QString &urunId,
                          const QList<std::pair<QString, Ondalik>> &satirlar)
{
    const auto recete = [&](const char *sutun, const QString &id) {
        return d.tek(QByteArray("SELECT s.ad FROM stok_receteleri r JOIN stoklar s ON s.id = r.stok_id WHERE r.") +
                         sutun + " = ? AND r.silindi = 0 LIMIT 1",
                     {id});
    };
    QSet<QString> onceki;
    for (const auto &[hammaddeId, miktar] : satirlar) {
        if (hammaddeId == urunId)
            throw KuralHatasi(u"Ürün kendi reçetesinde hammadde olamaz."_s);
        if (onceki.contains(hammaddeId))
            throw KuralHatasi(u"Aynı hammadde reçetede iki kez olamaz; miktarı birleştirin."_s);
        onceki.insert(hammaddeId);
        if (!miktar.pozitif() || miktar.y(4) != miktar)
            throw KuralHatasi(u"Reçete miktarı sıfırdan büyük olmalı ve en çok 4 ondalık içermelidir."_s);
        const auto hammadde = d.satirOku(u"stoklar"_s, hammaddeId);
        if (!hammadde || hammadde->metin("sirket_id") != sirketId)
            throw KuralHatasi(u"Hammadde bulunamadı."_s);
        if (hammadde->bayrak("silindi"))
            throw KuralHatasi(u"\"%1\" silinmiş bir stok; hammadde olarak kullanılamaz."_s.arg(hammadde->metin("ad")));
        if (const auto receteli = recete("stok_id", hammaddeId))
            throw KuralHatasi(u"\"%1\" reçeteli bir ürün; hammadde olarak kullanılamaz."_s.arg(receteli->metin("ad")));
    }
    if (satirlar.isEmpty())
        return;
    if (const auto kullanan = recete("hammadde_id", urunId))
        throw KuralHatasi(u"Bu ürün \"%1\" reçetesinde hammadde; ona reçete eklenemez."_s.arg(kullanan->metin("ad")));
}

Gorev<> StokServisi::receteKaydet(Satir urun, QList<std::pair<QString, Ondalik>> satirlar)
{
    if (satirlar.size() > 50)
        throw KuralHatasi(u"Bir reçetede en çok 50 hammadde olabilir."_s);
    const QString ozet =
        u"Reçete %1: "_s.arg(satirlar.isEmpty() ? u"kaldırıldı"_s : u"kaydedildi"_s) + urun.metin("ad");
    co_await yazici.islem(ozet, [satirlar, id = urun.metin("id")](IslemKurucu &k) -> Gorev<> {
        const QString tablo = u"stok_receteleri"_s;
        const Satir urun = co_await canliStok(k, id);
        co_await k.veritabani.isle(
            [=, sirket = k.sirketId()](VtDosyasi &d) { receteDenetle(d, sirket, id, satirlar); });
        QHash<QString, int> siralar; // of what is in it now
        for (const auto &[hammaddeId, miktar] : satirlar)
            siralar.insert(hammaddeId, int(siralar.size()) + 1);
        const auto alanlar = [&](const QString &hammaddeId) {
            const int sira = siralar.take(hammaddeId);
            return Alanlar{{u"stok_id"_s, id},
                           {u"hammadde_id"_s, hammaddeId},
                           {u"miktar"_s, satirlar[sira - 1].second.m(4)},
                           {u"sira"_s, sira}};
        };
        const Satirlar eskiler = co_await kartinSatirlari(k, tablo, id);
        for (const Satir &eski : eskiler) {
            const QString hammaddeId = eski.metin("hammadde_id");
            if (siralar.contains(hammaddeId))
                co_await k.guncelle(tablo, eski.metin("id"), alanlar(hammaddeId));
            else
                co_await k.sil(tablo, eski.metin("id"));
        }
        // Where two devices replace one recipe, even by quite different materials, their first new rows have the same
        // id, which follows from what stood there before: only one of the two recipes stands.
        std::optional<QString> oncekiler = QString();
        for (const Satir &eski : eskiler)
            *oncekiler += eski.metin("id");
        for (const auto &[hammaddeId, miktar] : satirlar) {
            if (!siralar.contains(hammaddeId))
                continue;
            const QString ayrim = std::exchange(oncekiler, std::nullopt).value_or(hammaddeId);
            co_await k.ekle(tablo, alanlar(hammaddeId), co_await k.turevId(tablo, urun, ayrim));
        }
    });
}
