// The movements of bank accounts that are entered by hand, and the transfers between accounts and cash boxes.
#include "banka_servisi.h"

#include "moduller/kasa/kasa_servisi.h"
#include "moduller/kasa/para_hareketi.h"
#include "ortak/hareket_duzeltme.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

static const QString hareketler = "banka_hareketleri";
static const QString sifir = "0.00";

// Reads the account inside the running transaction, so that rules are checked against its present
// state and not against what the form had loaded.
static QFuture<Satir> canliHesap(IslemKurucu &k, const QString &id)
{
    return k.canli("banka_hesaplari", id, "Banka hesabı bulunamadı.");
}

// Stored is only what it was in lira.
BankaHareketi bankaHareketiOku(const Satir &h)
{
    // A row holds its amount in either `borc` or `alacak`; a positive `borc` means money in, and
    // otherwise the amount is taken from `alacak`.
    const bool giris = ond(h["borc"]).pozitif();
    const Ondalik tl = ond(h[giris ? "borc" : "alacak"]);
    const Ondalik kur = ond(h["doviz_kuru"]);
    // With a rate the amount goes back to the account's currency: 3250.00 lira at 32.5 reads as
    // 100.00. Without a positive rate it is lira already, and dividing by zero is avoided.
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

// Builds the row as it is stored. Both sides are always written, the unused one as zero, and a
// missing value date becomes the date of the movement. A lira account gets no currency and no
// rate, even if the form held one.
static Alanlar hareketSatiri(const BankaHareketi &h, const QString &doviz)
{
    const bool dovizli = doviz != "TRY";
    const QString tl = (dovizli ? liraKarsiligi(h) : h.tutar).m(2);
    const QDate valor = h.valor.isValid() ? h.valor : h.tarih;
    return {{"hesap_id", h.hesapId},
            {"tarih", Bicim::sunucuTarih(h.tarih)},
            {"valor", Bicim::sunucuTarih(valor)},
            {"islem_turu", h.tur},
            {"evrak_no", h.evrakNo},
            {"aciklama", h.aciklama},
            {"borc", h.giris ? tl : sifir},
            {"alacak", h.giris ? sifir : tl},
            {"doviz_kod", dovizli ? QVariant(doviz) : QVariant()},
            {"doviz_kuru", dovizli ? QVariant(h.kur.value_or(Ondalik()).m(6)) : QVariant()},
            {"kaynak_tur", "manuel"}};
}

static void hesabaUygun(const BankaHareketi &h, const QString &doviz)
{
    if (doviz != "TRY" && !(h.kur && h.kur->pozitif()))
        throw KuralHatasi("Dövizli hesapta kur girilmelidir.");
    // A small amount can vanish in rounding: 0.01 at 0.30 is 0.003, which would be stored as 0.00.
    if (doviz != "TRY" && liraKarsiligi(h).sifir()) // only that is stored
        throw KuralHatasi("Tutarın TL karşılığı sıfır; kuru kontrol edin.");
    // The same day is allowed, and so is no value date at all.
    if (h.valor.isValid() && h.valor < h.tarih)
        throw KuralHatasi("Valör tarihi işlem tarihinden önce olamaz.");
}

Gorev<QString> BankaServisi::hareket(BankaHareketi hareket, Satir acilan)
{
    paraTutariDenetle(hareket.tutar);
    hareket.evrakNo = hareket.evrakNo.trimmed();
    const QString id = acilan.metin("id");
    // A number is prepared only when neither the form nor the opened record has one, and before
    // the transaction, which later takes it with sonraki().
    if (hareket.evrakNo.isEmpty() && acilan.metin("evrak_no").isEmpty())
        co_await numara.hazirla("banka");

    // The summary starts empty, because the currency is known only after the account has been read
    // inside; ozetVer() fills it in.
    co_return co_await yazici.islem(QString(), [=, this](IslemKurucu &k) -> Gorev<QString> {
        using H = BankaHareketi;
        auto [simdiki, yeni, kayitli] = co_await elleHareket(k, hareketler, acilan, hareket, bankaHareketiOku,
                                                             "Bu hareket kendi ekranından düzenlenir.",
                                                             std::tuple(&H::hesapId, &H::giris, &H::tutar, &H::kur),
                                                             &H::tur, std::tuple(&H::tarih, &H::valor), &H::aciklama);
        // Asks for the account of `yeni`, as an edit may have moved the movement to another one.
        const QString doviz = (co_await canliHesap(k, yeni.hesapId)).metin("doviz_kod");
        hesabaUygun(yeni, doviz);
        k.ozetVer(u"Banka %1: %2 %3"_s.arg(yeni.giris ? "girişi" : "çıkışı", yeni.tutar.m(2), doviz));
        if (yeni.evrakNo.isEmpty())
            yeni.evrakNo = co_await numara.sonraki("banka");
        const Alanlar satir = hareketSatiri(yeni, doviz);
        if (id.isEmpty())
            co_return co_await k.ekle(hareketler, satir, hareket.id);
        // An untouched amount stays what it was in lira, though it may not be exact in the account's currency.
        const QString eskiDoviz = kayitli["doviz_kod"].isNull() ? "TRY" : kayitli.metin("doviz_kod");
        // The old and the new row take the same way through rounding. 100.00 lira at a rate of 3
        // reads as 33.33 and comes back as 99.99 in both, so an untouched amount shows no
        // difference. The old currency comes from the stored row, where null stands for lira.
        co_return co_await elleHareketYaz(k, hareketler, id, hareketSatiri(simdiki, eskiDoviz), satir);
    });
}

// ---------------------------------------------------------------- transfers
Gorev<QString> BankaServisi::transfer(QString aciklama, ParaYeri hedef, ParaYeri kaynak, QDate tarih, Ondalik tutar)
{
    if (kaynak == hedef)
        throw KuralHatasi("Kaynak ve hedef farklı olmalıdır.");
    paraTutariDenetle(tutar);
    co_await numara.hazirla("banka");
    co_return co_await yazici.islem(u"Transfer: %1 TL"_s.arg(tutar.m(2)), [=, this](IslemKurucu &k) -> Gorev<QString> {
        // Both places are checked before anything is inserted. Only lira is accepted, since one
        // amount is written to both sides without a rate.
        for (const ParaYeri &yer : {kaynak, hedef}) {
            const Satir kayit = yer.tur == "nakit" ? co_await canliKasa(k, yer.id) : co_await canliHesap(k, yer.id);
            if (kayit.metin("doviz_kod") != "TRY")
                throw KuralHatasi("Transfer yalnız TL hesaplar ve kasalar arasında yapılır.");
        }
        // The two rows share this id and one document number; it is also what the caller gets
        // back, not the id of either row.
        const QString bagId = YerelYazici::yeniId();
        const QString gun = Bicim::sunucuTarih(tarih);
        const Alanlar transfer{{"islem_turu", "transfer"},
                               {"evrak_no", co_await numara.sonraki("banka")},
                               {"aciklama", aciklama},
                               {"kaynak_tur", "transfer"},
                               {"bag_id", bagId}};
        for (const ParaYeri &yer : {kaynak, hedef}) {
            // The flag is true for the target alone, so the same amount leaves the source and
            // enters the target. defterSatiri also tells the table, as cash and bank rows are kept
            // apart.
            const DefterSatiri satir = defterSatiri(yer, yer == hedef, tutar, gun, transfer);
            co_await k.ekle(satir.tablo, satir.alanlar);
        }
        co_return bagId;
    });
}

Gorev<> BankaServisi::hareketSil(Satir hareket)
{
    co_await yazici.islem("Banka hareketi silindi: " + hareket.metin("evrak_no"),
                          [id = hareket.metin("id")](IslemKurucu &k) -> Gorev<> {
                              // The id alone is captured; the record is handled within the
                              // transaction, and the text is for a movement that belongs to a
                              // customer's transaction.
                              co_await paraHareketiSil(
                                  k, hareketler, id, "Bu hareket cari işlemine bağlı; kendi ekranından silinmelidir.");
                          });
}
