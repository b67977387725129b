// The movements of bank accounts that are entered by hand, and the transfers between accounts and cash boxes.
#include "banka_servisi.h"

#include "moduller/kasa/kasa_servisi.h"
#include "moduller/kasa/para_hareketi.h"
#include "ortak/degisen_alanlar.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

static const QString hareketler = u"banka_hareketleri"_s;
static const QString sifir = u"0.00"_s;

static QFuture<Satir> canliHesap(IslemKurucu &k, const QString &id)
{
    return k.canli(u"banka_hesaplari"_s, id, u"Banka hesabı bulunamadı."_s);
}

// Stored is only what it was in lira.
BankaHareketi bankaHareketiOku(const Satir &h)
{
    const bool giris = ond(h["borc"]).pozitif();
    const Ondalik tl = ond(h[giris ? "borc" : "alacak"]);
    const Ondalik kur = ond(h["doviz_kuru"]);
    return {.hesapId = h.metin("hesap_id"),
            .giris = giris,
            .tur = h.metin("islem_turu"),
            .tarih = Bicim::tarihCoz(h["tarih"]).date(),
            .valor = Bicim::tarihCoz(h["valor"]).date(),
            .tutar = kur.pozitif() ? tl.bol(kur).y(2) : tl,
            .kur = kur.pozitif() ? std::optional(kur) : std::nullopt,
            .evrakNo = h.metin("evrak_no"),
            .aciklama = h.metin("aciklama")};
}

static Ondalik liraKarsiligi(const BankaHareketi &h) { return (h.tutar * h.kur.value_or(Ondalik())).y(2); }

static Alanlar hareketSatiri(const BankaHareketi &h, const QString &doviz)
{
    const bool dovizli = doviz != "TRY"_L1;
    const QString tl = (dovizli ? liraKarsiligi(h) : h.tutar).m(2);
    const QDate valor = h.valor.isValid() ? h.valor : h.tarih;
    return {{u"hesap_id"_s, h.hesapId},
            {u"tarih"_s, Bicim::sunucuTarih(h.tarih)},
            {u"valor"_s, Bicim::sunucuTarih(valor)},
            {u"islem_turu"_s, h.tur},
            {u"evrak_no"_s, h.evrakNo},
            {u"aciklama"_s, h.aciklama},
            {u"borc"_s, h.giris ? tl : sifir},
            {u"alacak"_s, h.giris ? sifir : tl},
            {u"doviz_kod"_s, dovizli ? QVariant(doviz) : QVariant()},
            {u"doviz_kuru"_s, dovizli ? QVariant(h.kur.value_or(Ondalik()).m(6)) : QVariant()},
            {u"kaynak_tur"_s, u"manuel"_s}};
}

// What the user changed since he opened the movement, on top of what it is now.
static BankaHareketi duzeltilen(const BankaHareketi &acilan, const BankaHareketi &girilen, BankaHareketi simdiki)
{
    const auto al = [&](auto... alanlar) { degiseniAl(simdiki, acilan, girilen, alanlar...); };
    al(&BankaHareketi::hesapId, &BankaHareketi::giris, &BankaHareketi::tutar, &BankaHareketi::kur);
    al(&BankaHareketi::tur);
    al(&BankaHareketi::tarih, &BankaHareketi::valor);
    al(&BankaHareketi::aciklama);
    if (!girilen.evrakNo.isEmpty())
        al(&BankaHareketi::evrakNo);
    return simdiki;
}

static void hesabaUygun(const BankaHareketi &h, const QString &doviz)
{
    if (doviz != "TRY"_L1 && !(h.kur && h.kur->pozitif()))
        throw KuralHatasi(u"Dövizli hesapta kur girilmelidir."_s);
    if (doviz != "TRY"_L1 && liraKarsiligi(h).sifir()) // only that is stored
        throw KuralHatasi(u"Tutarın TL karşılığı sıfır; kuru kontrol edin."_s);
    if (h.valor.isValid() && h.valor < h.tarih)
        throw KuralHatasi(u"Valör tarihi işlem tarihinden önce olamaz."_s);
}

Gorev<QString> BankaServisi::hareket(BankaHareketi hareket, Satir acilan)
{
    paraTutariDenetle(hareket.tutar);
    hareket.evrakNo = hareket.evrakNo.trimmed();
    const QString id = acilan.metin("id");
    if (hareket.evrakNo.isEmpty() && acilan.metin("evrak_no").isEmpty())
        co_await numara.hazirla(u"banka"_s);

    co_return co_await yazici.islem(QString(), [=, this](IslemKurucu &k) -> Gorev<QString> {
        const Satir kayitli =
            id.isEmpty() ? Satir()
                         : co_await k.canli(hareketler, id, u"Hareket bulunamadı; bu arada silinmiş olabilir."_s);
        if (!id.isEmpty() && kayitli.metin("kaynak_tur") != "manuel"_L1)
            throw KuralHatasi(u"Bu hareket kendi ekranından düzenlenir."_s);
        const BankaHareketi simdiki = bankaHareketiOku(kayitli);
        BankaHareketi yeni = id.isEmpty() ? hareket : duzeltilen(bankaHareketiOku(acilan), hareket, simdiki);
        const QString doviz = (co_await canliHesap(k, yeni.hesapId)).metin("doviz_kod");
        hesabaUygun(yeni, doviz);
        k.ozetVer(u"Banka %1: %2 %3"_s.arg(yeni.giris ? u"girişi"_s : u"çıkışı"_s, yeni.tutar.m(2), doviz));
        if (yeni.evrakNo.isEmpty())
            yeni.evrakNo = co_await numara.sonraki(u"banka"_s);
        const Alanlar satir = hareketSatiri(yeni, doviz);
        if (id.isEmpty())
            co_return co_await k.ekle(hareketler, satir, hareket.id);
        // An untouched amount stays what it was in lira, though it may not be exact in the account's currency.
        const QString eskiDoviz = kayitli["doviz_kod"].isNull() ? u"TRY"_s : kayitli.metin("doviz_kod");
        if (const Alanlar degisen = degisenAlanlar(hareketSatiri(simdiki, eskiDoviz), satir); !degisen.isEmpty())
            co_await k.guncelle(hareketler, id, degisen, Gonderilen::ButunSatir);
        co_return id;
    });
}

// ---------------------------------------------------------------- transfers
Gorev<QString> BankaServisi::transfer(QString aciklama, ParaYeri hedef, ParaYeri kaynak, QDate tarih, Ondalik tutar)
{
    if (kaynak == hedef)
        throw KuralHatasi(u"Kaynak ve hedef farklı olmalıdır."_s);
    paraTutariDenetle(tutar);
    co_await numara.hazirla(u"banka"_s);
    co_return co_await yazici.islem(u"Transfer: %1 TL"_s.arg(tutar.m(2)), [=, this](IslemKurucu &k) -> Gorev<QString> {
        for (const ParaYeri &yer : {kaynak, hedef}) {
            const Satir kayit =
                yer.tur == ParaYeri::banka ? co_await canliHesap(k, yer.id) : co_await canliKasa(k, yer.id);
            if (kayit.metin("doviz_kod") != "TRY"_L1)
                throw KuralHatasi(u"Transfer yalnız TL hesaplar ve kasalar arasında yapılır."_s);
        }
        const QString bagId = YerelYazici::yeniId();
        const QString gun = Bicim::sunucuTarih(tarih);
        const Alanlar ortak{{u"tarih"_s, gun},
                            {u"islem_turu"_s, u"transfer"_s},
                            {u"evrak_no"_s, co_await numara.sonraki(u"banka"_s)},
                            {u"aciklama"_s, aciklama},
                            {u"kaynak_tur"_s, u"transfer"_s},
                            {u"bag_id"_s, bagId}};
        for (const ParaYeri &yer : {kaynak, hedef}) {
            const bool banka = yer.tur == ParaYeri::banka;
            const bool giren = yer == hedef;
            Alanlar satir = ortak;
            satir.koy(banka ? u"hesap_id"_s : u"kasa_id"_s, yer.id);
            satir.koy(banka ? u"borc"_s : u"giris"_s, giren ? tutar.m(2) : sifir);
            satir.koy(banka ? u"alacak"_s : u"cikis"_s, giren ? sifir : tutar.m(2));
            if (banka)
                satir.koy(u"valor"_s, gun);
            co_await k.ekle(banka ? hareketler : u"kasa_hareketleri"_s, satir);
        }
        co_return bagId;
    });
}

Gorev<> BankaServisi::hareketSil(Satir hareket)
{
    co_await yazici.islem(u"Banka hareketi silindi: "_s + hareket.metin("evrak_no"),
                          [id = hareket.metin("id")](IslemKurucu &k) -> Gorev<> {
                              co_await paraHareketiSil(
                                  k, hareketler, id,
                                  u"Bu hareket cari işlemine bağlı; kendi ekranından silinmelidir."_s);
                          });
}
