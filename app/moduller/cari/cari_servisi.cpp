/*
 * Keeps the accounts, their collections and payments, and the transfers between two accounts. Each
 * change runs as a lambda in yazici.islem, where the stored rows are looked at again, because the
 * form may hold an older state. A new operation becomes an account row and at most one cash or
 * bank row with a common `bag_id`; correcting or deleting it finds them again by that id through
 * islemHali and writes them together with birlikteYaz. Where a document number may be needed,
 * numara.hazirla runs before the lambda and numara.sonraki inside it. A broken rule is thrown as
 * KuralHatasi.
 */
#include "cari_servisi.h"

#include "acik_tutar.h"
#include "cekirdek/json.h"
#include "cekirdek/senkron/turev_kimlik.h"
#include "moduller/kasa/para_hareketi.h"
#include "ortak/degisen_alanlar.h"
#include "ortak/kimlik.h"
#include "taksit_odemesi.h"
#include "temel/bicim.h"
#include "temel/metin.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

bool tahsilatMi(const Satir &hareket) { return ond(hareket["alacak"]).pozitif(); }

// The trade name wins. Otherwise first name and surname are joined, and trimming removes the space
// that a missing one would leave.
static QString unvanYaDaAd(const Satir &s, const char *adSutunu)
{
    const QString unvan = s.metin("unvan").trimmed();
    return unvan.isEmpty() ? (s.metin(adSutunu) + u' ' + s.metin("soyad")).trimmed() : unvan;
}

QString cariAdi(const Satir &cari) { return unvanYaDaAd(cari, "ad"); }
QString kodluCariAdi(const Satir &cari) { return cari.metin("kod") + " · " + cariAdi(cari); }

// For rows that carry fields of an account beside their own. Where the row has a `cari_ad_`
// column, the name comes from there and not from `ad`. No code gives a null text, without a stray
// separator.
QString cariMetni(const Satir &kayit)
{
    const QString kod = kayit.metin("cari_kod");
    return kod.isEmpty() ? QString() : kod + " · " + unvanYaDaAd(kayit, kayit.var("cari_ad_") ? "cari_ad_" : "ad");
}

static const QString sifir = "0.00";
static const QString hareketYok = "Hareket bulunamadı; bu arada silinmiş olabilir.";

QFuture<Satir> canliCari(IslemKurucu &k, const QString &id)
{
    return k.canli("cariler", id, "Cari bulunamadı; bu arada silinmiş olabilir.");
}

// ---------------------------------------------------------------- cards
// The card as it will stand: what is stored now, with the changes on top.
static void kartDenetle(const Satir &eski, const Alanlar &yeni)
{
    // A field that isn't among the changes is judged by its stored value, so clearing `unvan`
    // alone fails when the stored `ad` is empty too.
    const auto alan = [&](QStringView ad) { return sonHali(eski, yeni, ad).toString(); };
    if (alan(u"unvan").trimmed().isEmpty() && alan(u"ad").trimmed().isEmpty())
        throw KuralHatasi("Ticari unvan veya yetkili adından biri girilmelidir.");
    // The identity number, the tax number and the e-mail address are optional: empty passes,
    // anything else has to be valid.
    if (const QString no = alan(u"tc_kimlik_no"); !no.isEmpty() && !Kimlik::tcknGecerli(no))
        throw KuralHatasi("TC kimlik numarası geçersiz.");
    if (const QString no = alan(u"vergi_no"); !no.isEmpty() && !Kimlik::vknGecerli(no))
        throw KuralHatasi("Vergi numarası geçersiz (10 hane).");
    static const QRegularExpression epostaDeseni("\\A[^@\\s]+@[^@\\s]+\\.[^@\\s]+\\z");
    if (const QString eposta = alan(u"eposta"); !eposta.isEmpty() && !epostaDeseni.match(eposta).hasMatch())
        throw KuralHatasi("E-posta adresi geçersiz.");
    const QString doviz = alan(u"doviz_kod");
    if (alan(u"doviz_kullan").toInt() == 1 && (doviz.isEmpty() || doviz == "TRY"))
        throw KuralHatasi("Döviz kullanan caride döviz birimi seçilmelidir.");
}

// Another currency, or none any more.
static bool dovizDegisiyor(const Satir &eski, const Alanlar &yeni)
{
    if (!eski.bayrak("doviz_kullan"))
        return false;
    // A null pointer means that the field isn't being changed. For an account in USD, sending
    // "USD" again is no change, but "EUR" or switching the use off is. Switching it on for the
    // first time never gets this far.
    const QVariant *kullan = yeni.bul(u"doviz_kullan");
    const QVariant *kod = yeni.bul(u"doviz_kod");
    return (kullan && kullan->toInt() == 0) || (kod && kod->toString() != eski.metin("doviz_kod"));
}

// An empty `acilan` makes a new card. The first check answers from the row that the form opened;
// the one inside the operation decides on what is stored by then.
Gorev<QString> CariServisi::kartKaydet(Alanlar degerler, Satir acilan)
{
    kartDenetle(acilan, degerler);
    const QString id = acilan.metin("id");
    // A change that doesn't mention the code leaves it alone. One that sends it blank gets a free
    // code like a new card, and " ab1 " is stored as "AB1".
    if (id.isEmpty() || degerler.bul(u"kod")) {
        const QString kod = degerler.deger(u"kod").toString().trimmed().toUpper();
        degerler.koy("kod", kod.isEmpty() ? co_await numara.bosKod("cari_kod", "cariler") : kod);
    }

    // The changes may hold neither name, so the summary reads them on top of the opened card.
    const auto yeniAlan = [&](QStringView ad) { return sonHali(acilan, degerler, ad).toString().trimmed(); };
    const QString unvan = yeniAlan(u"unvan");
    const QString ozet =
        (id.isEmpty() ? "Cari eklendi: " : "Cari güncellendi: ") + (unvan.isEmpty() ? yeniAlan(u"ad") : unvan);

    co_return co_await yazici.islem(ozet, [=, this](IslemKurucu &k) -> Gorev<QString> {
        // Asked inside the operation, since a code that was free when the form was saved may have
        // been taken in the meantime.
        if (const QVariant *kod = degerler.bul(u"kod");
            kod && co_await numara.kodKullaniliyor(k.sirketId(), "cariler", kod->toString(), id))
            throw KuralHatasi("Bu cari kodu başka bir caride kullanılıyor.");
        if (id.isEmpty())
            co_return co_await k.ekle("cariler", degerler);

        const Satir simdiki = co_await canliCari(k, id);
        kartDenetle(simdiki, degerler); // another device may have changed the rest
        if (dovizDegisiyor(simdiki, degerler)) {
            // One such movement is enough. Lira rows of islemSatirlari have a null code, and in
            // SQL a comparison with null isn't true, so they don't count.
            const Satirlar dovizli = co_await k.veritabani.oku(
                "SELECT 1 FROM cari_hareketleri WHERE cari_id = ? AND silindi = 0 AND doviz_kod <> 'TRY' LIMIT 1",
                {id});
            if (!dovizli.isEmpty())
                throw KuralHatasi("Dövizli hareketi olan carinin döviz hesabı kapatılamaz veya değiştirilemez.");
        }
        co_await k.guncelle("cariler", id, degerler);
        co_return id;
    });
}

Gorev<> CariServisi::durumDegistir(Satir cari, bool aktif)
{
    const QString ozet = u"Cari %1 alındı: "_s.arg(aktif ? "aktife" : "pasife") + cariAdi(cari);
    co_await yazici.islem(ozet, [id = cari.metin("id"), aktif](IslemKurucu &k) -> Gorev<> {
        // Fails for a deleted account before anything is updated.
        co_await canliCari(k, id);
        co_await k.guncelle("cariler", id, {{"aktif", int(aktif)}});
    });
}

Gorev<> CariServisi::sil(Satir cari)
{
    co_await yazici.islem("Cari silindi: " + cariAdi(cari), [id = cari.metin("id")](IslemKurucu &k) -> Gorev<> {
        // A row in one of these tables is enough to stop the deletion.
        for (const char *tablo :
             {"cari_hareketleri", "belgeler", "abonelikler", "taksit_planlari", "cek_senetler", "masraf_sablonlari"})
            if (co_await k.bagliVar(tablo, "cari_id", id))
                throw KuralHatasi("Hareketi olan cari silinemez. Cariyi pasife alabilirsiniz.");
        // The setting holds the id as a plain value and not in a `cari_id` column, so the loop
        // above can't find it.
        const Satirlar perakende = co_await k.veritabani.oku(
            "SELECT 1 FROM ayarlar WHERE sirket_id = ? AND anahtar = 'perakende_cari_id' AND deger = ?",
            {k.sirketId(), id});
        if (!perakende.isEmpty())
            throw KuralHatasi("Adı verilmeyen müşterilerin satışları bu cariye yazılıyor; silinemez.");
        co_await k.sil("cariler", id);
    });
}

// ---------------------------------------------------------------- collections and payments
// What stands open in an account that another device has deleted can be settled.
static Gorev<> cariOlmali(IslemKurucu &k, QString id)
{
    // Only an account without any movement has to be live itself.
    if (!co_await k.bagliVar("cari_hareketleri", "cari_id", id))
        co_await k.canli("cariler", id, "Cari bulunamadı.");
}

// Without what the form remembers of other currencies.
static CariIslem yalin(CariIslem i)
{
    // islemDuzelt compares three of these. A leftover rate, or "TRY" against an empty code, would
    // look like a change between two equal lira operations.
    if (!i.dovizli()) {
        i.dovizKod.clear();
        i.kur = {};
    }
    return i;
}

// Where this device has posted the same money in another way, the cash or bank row of somebody else's payment doesn't
// come in, and would be left behind by what happens to the account's row.
static Gorev<> butunOlmali(IslemKurucu &k, QList<TabloHali> haller)
{
    // The list is in the order account, cash, bank. There is nothing to refuse if the account row
    // is missing, if its type touches no other ledger, or if a cash or bank row is here.
    const Satir cari = haller.first().eskiler.value(0);
    if (cari.bos() || odemeTuru(cari.metin("islem_turu")).sutun.isEmpty() || !haller[1].eskiler.isEmpty() ||
        !haller[2].eskiler.isEmpty())
        co_return;
    // Any waiting cash or bank record refuses, whether or not it belongs to this operation. With
    // none waiting, a lone account row goes through.
    const Satirlar bekleyen = co_await k.veritabani.oku(
        "SELECT 1 FROM bekleyen_kayitlar WHERE tablo IN ('kasa_hareketleri', 'banka_hareketleri') LIMIT 1");
    if (!bekleyen.isEmpty())
        throw KuralHatasi("Aynı para bu cihazda başka türlü de işlenmiş ve sunucu onu henüz kabul etmedi. Önce Ayarlar "
                          "› Senkron Durumu'nda bekleyen işlemlere bakın.");
}

// Every correction gives the operation another `bag_id`, which follows from what it says now: so two devices that
// correct it in different ways always meet in a field, and the service refuses the second one.
static Gorev<QString> islemDuzelt(IslemKurucu &k, CariIslem islem, QString bagId, Satir acilan)
{
    // The `bag_id` that the form knows may have been replaced by now, but a correction keeps the
    // id of the account row, so the current one is read through that.
    if (!acilan.bos()) // another device may have corrected it while the form was open
        bagId = (co_await k.canli("cari_hareketleri", acilan.metin("id"), hareketYok)).metin("bag_id");
    QList<TabloHali> haller = co_await islemHali(k, bagId);
    const Satirlar cari = haller.first().eskiler;
    if (cari.isEmpty())
        throw KuralHatasi("Bu hareket bu arada değiştirilmiş veya silinmiş; listeden yeniden açın.");
    if (const QString neden = CariServisi::duzenlenemezNedeni(cari.first()); !neden.isNull())
        throw KuralHatasi(neden);
    // The code below keeps one id and one row for each ledger and has no place for a second.
    if (std::ranges::any_of(haller, [](const TabloHali &h) { return h.eskiler.size() > 1; }))
        throw KuralHatasi("Bu hareketin birden çok kaydı var; silip yeniden girin.");
    co_await butunOlmali(k, haller);
    // The opened, the wanted and the stored state go in together, so that saving the form doesn't
    // undo what another device has changed elsewhere in the operation. Amount, currency and rate
    // are one unit: an amount in USD with the rate of somebody's EUR would be a sum that nobody
    // entered.
    if (!acilan.bos())
        islem = duzeltilen(yalin(islemOku(acilan)), yalin(islem), yalin(islemOku(cari.first())), &CariIslem::cariId,
                           &CariIslem::yer, std::tuple(&CariIslem::tutar, &CariIslem::dovizKod, &CariIslem::kur),
                           &CariIslem::tarih, &CariIslem::vade, &CariIslem::aciklama);
    // A blank number keeps the old one; a correction doesn't draw a new number.
    if (islem.evrakNo.isEmpty())
        islem.evrakNo = cari.first().metin("evrak_no");
    // `kaynak_id` may be an instalment, an invoice or empty. It travels in `taksitId` whichever it
    // is, because islemSatirlari writes that field back to `kaynak_id` first. Without this line a
    // correction would lose the link.
    islem.taksitId = cari.first().metin("kaynak_id");
    if ((!islem.tahsilat || islem.cariId != cari.first().metin("cari_id")) &&
        !(co_await odenenTaksit(k, islem.taksitId)).bos())
        throw KuralHatasi("Taksit tahsilatının carisi ve yönü değiştirilemez; silip yeniden girin.");
    if (islem.cariId != cari.first().metin("cari_id"))
        islem.taksitId.clear(); // nor does it pay an invoice of the other account
    co_await cariOlmali(k, islem.cariId);

    // A row that exists keeps its id. One that the correction adds, say a bank row where there was
    // a cash row, gets an id derived from the account row.
    QStringList idler;
    for (const TabloHali &h : haller)
        idler << (h.eskiler.isEmpty() ? co_await k.turevId(h.tablo, cari.first(), {}) : h.eskiler.first().metin("id"));
    // The index pairs `haller`, `idler` and `satirlar`, so all three must keep the order account,
    // cash, bank. A ledger left with an empty list should hold nothing afterwards: that is how the
    // cash row goes when the money moves to a bank.
    const auto olsun = [&](const IslemSatirlari &s) {
        const Alanlar satirlar[] = {s.cari, s.kasa, s.banka};
        for (int i = 0; i < 3; ++i) {
            haller[i].olmasiGerekenler.clear();
            if (!satirlar[i].isEmpty())
                haller[i].olmasiGerekenler.append({idler[i], satirlar[i]});
        }
    };
    // karsiTaraf needs the stored bank row to leave the account and value date of a POS payment as
    // they were.
    const Satir banka = haller.last().eskiler.value(0);
    const auto satirlar = [&](const QString &bag) {
        return k.veritabani.isle(
            [=](VtDosyasi &d) { return islemSatirlari(d, islem, {.bagId = bag, .oncekiBanka = banka}); });
    };
    // Built with the old `bag_id` first, since a new one would make every comparison differ. If
    // nothing else has changed, nothing is written.
    const IslemSatirlari yeni = co_await satirlar(bagId);
    olsun(yeni);
    if (!farkli(haller))
        co_return idler.first();
    // These rows still carry the old `bag_id`, so it is part of the text too: going from 100.00 to
    // 120.00 and back doesn't start from the same text as the first time.
    const QByteArray icerik = json::nesne(yeni.cari) + json::nesne(yeni.kasa) + json::nesne(yeni.banka);
    olsun(co_await satirlar(co_await k.turevId(haller.first().tablo, cari.first(), QString::fromUtf8(icerik))));
    co_await tahsilatDegisecek(k, cari.first());
    co_await birlikteYaz(k, haller);
    // The instalment gets the difference only: 100.00 corrected to 120.00 adds 20.00, corrected to
    // 80.00 it takes 20.00 back.
    co_await taksitOdendi(k, islem.taksitId, ond(yeni.cari.deger(u"alacak")) - ond(cari.first()["alacak"]));
    co_return idler.first();
}

// The id for what is paid for an invoice, of which so much was open when the user entered it. It follows from the
// amount as well: of two devices that enter the same payment the second one is told.
static QString faturaOdemesi(VtDosyasi &d, const CariIslem &islem, const Ondalik &odenen)
{
    // The invoice has to exist: islemKaydet clears `faturaId` when it isn't found, and calls this
    // only when it is still set.
    const Satir fatura = *d.satirOku("belgeler", islem.faturaId);
    const Ondalik kalan = acikTutar(d, islem.faturaId).value_or(0);
    // Both must hold. If 500.00 was open on the form and 300.00 is now, paying 300.00 passes and
    // 400.00 is refused. If 500.00 is still open, even 600.00 passes.
    if (kalan < islem.faturaKalani && odenen > kalan)
        throw KuralHatasi(
            u"Bu faturanın kalanı bu arada değişti (kalan %1 TL); faturadan yeniden açın."_s.arg(Bicim::tutar(kalan)));
    const QString tablo = "cari_hareketleri";
    // A payment of 100.00 tries "100.00 0", then "100.00 1", until an id is free here. Two devices
    // that don't know of each other's payment both stop at the first and so meet in one id.
    for (int sira = 0;; ++sira) // it may have been paid in equal parts
        if (const QString id = turevIdBul(d, tablo, fatura, u"%1 %2"_s.arg(odenen.m(2)).arg(sira));
            !d.satirOku(tablo, id))
            return id;
}

Gorev<QString> CariServisi::islemKaydet(CariIslem islem, std::optional<QString> bagId, Satir acilan,
                                        IslemKimligi kimlik)
{
    islemDenetle(islem);
    islem.evrakNo = islem.evrakNo.trimmed();
    // No `bagId` means a new operation, a filled one the correction of that operation. An empty
    // one belongs to a row whose companions can't be found.
    if (bagId && bagId->isEmpty()) // saved as it is, it would be posted a second time
        throw KuralHatasi("Bu hareket düzenlenemez; silip yeniden girin.");
    if (islem.evrakNo.isEmpty() && !bagId)
        co_await numara.hazirla("cari_evrak");

    const QString ozet = u"%1 %2: %3 %4"_s.arg(islem.tahsilat ? "Tahsilat" : "Tediye", odemeTuru(islem.yer.tur).ad,
                                               islem.tutar.m(2), islem.dovizli() ? islem.dovizKod : "TL");

    co_return co_await yazici.islem(ozet, [=, this](IslemKurucu &k) -> Gorev<QString> {
        if (bagId)
            co_return co_await islemDuzelt(k, islem, *bagId, acilan);
        co_await cariOlmali(k, islem.cariId);

        CariIslem yeni = islem;
        if (yeni.evrakNo.isEmpty())
            yeni.evrakNo = co_await numara.sonraki("cari_evrak");
        // The money is then posted without a link to the invoice.
        if (const auto fatura = co_await k.veritabani.satirOku("belgeler", yeni.faturaId);
            !fatura || fatura->metin("cari_id") != yeni.cariId) // the user has chosen another account
            yeni.faturaId.clear();
        const QString bag = kimlik.bag.isEmpty() ? YerelYazici::yeniId() : kimlik.bag;
        const IslemSatirlari s =
            co_await k.veritabani.isle([=](VtDosyasi &d) { return islemSatirlari(d, yeni, {.bagId = bag}); });
        QString id = kimlik.cari;
        // The derived id takes the place of the caller's. One of the two columns is "0.00", so
        // their sum is the lira amount in either direction: 0.00 + 250.00.
        if (!yeni.faturaId.isEmpty())
            id = co_await k.veritabani.isle([=](VtDosyasi &d) {
                return faturaOdemesi(d, yeni, ond(s.cari.deger(u"borc")) + ond(s.cari.deger(u"alacak")));
            });
        id = co_await k.ekle("cari_hareketleri", s.cari, id);
        if (!s.kasa.isEmpty())
            co_await k.ekle("kasa_hareketleri", s.kasa);
        if (!s.banka.isEmpty())
            co_await k.ekle("banka_hareketleri", s.banka, kimlik.banka);
        // For a payment `alacak` is "0.00", so only a collection counts towards an instalment.
        co_await taksitOdendi(k, yeni.taksitId, ond(s.cari.deger(u"alacak")), yeni.tarih);
        co_return id;
    });
}

// A null text means that it may be deleted. Callers test with isNull, so the last return must stay
// a null string. Only rows whose source is "tahsilat" and whose type isn't a transfer get through.
static QString silinemezNedeni(const Satir &hareket)
{
    const QString kaynak = hareket.metin("kaynak_tur");
    if (kaynak == "belge")
        return "Faturaya bağlı hareket faturadan düzenlenir.";
    if (hareket.metin("islem_turu") == "virman")
        return "Virman hareketi bu ekrandan düzenlenemez; virmanı silip yeniden girin.";
    if (kaynak != "tahsilat")
        return "Bu hareket kendi ekranından düzenlenir.";
    return {};
}

// Stricter than deleting: an operation in another currency through a bank account or POS can be
// deleted but not corrected. One through a cash box can be both.
QString CariServisi::duzenlenemezNedeni(const Satir &hareket)
{
    if (const QString neden = silinemezNedeni(hareket); !neden.isNull())
        return neden;
    const QString doviz = hareket.metin("doviz_kod");
    if (!doviz.isEmpty() && doviz != "TRY" &&
        !(hareket.metin("banka_hesap_id").isEmpty() && hareket.metin("pos_id").isEmpty()))
        return "Dövizli banka/POS hareketi bu ekrandan düzenlenemez.";
    return {};
}

Gorev<> CariServisi::islemSil(Satir hareket)
{
    const QString ozet = "Cari hareketi silindi: " + hareket.metin("evrak_no");
    co_await yazici.islem(ozet, [id = hareket.metin("id")](IslemKurucu &k) -> Gorev<> {
        // The row is read again because its `bag_id` and amount may have changed since the list
        // was shown.
        const Satir simdiki = co_await k.canli("cari_hareketleri", id, hareketYok);
        if (const QString neden = silinemezNedeni(simdiki); !neden.isNull())
            throw KuralHatasi(neden);
        const QString bagId = simdiki.metin("bag_id");
        // Without a `bag_id` there is no way to the other rows, and the account row alone is
        // deleted. Otherwise the lists of what should remain are left as islemHali returns them,
        // and birlikteYaz handles all the rows at once.
        const QList<TabloHali> haller = bagId.isEmpty() ? QList<TabloHali>() : co_await islemHali(k, bagId);
        co_await tahsilatDegisecek(k, simdiki);
        if (haller.isEmpty()) {
            co_await k.sil("cari_hareketleri", id);
        } else {
            co_await butunOlmali(k, haller);
            co_await birlikteYaz(k, haller);
        }
        // Takes back what the collection had paid: 150.00 goes in as -150.00.
        co_await taksitOdendi(k, simdiki.metin("kaynak_id"), -ond(simdiki["alacak"]));
    });
}

// ---------------------------------------------------------------- transfers between accounts
Gorev<QString> CariServisi::virman(Virman v)
{
    if (v.alacakliId == v.borcluId)
        throw KuralHatasi("Virmanda iki farklı cari seçilmelidir.");
    if (!v.tutar.pozitif() || v.tutar.y(2) != v.tutar)
        throw KuralHatasi("Tutar sıfırdan büyük olmalı ve en çok 2 ondalık içermelidir.");
    co_await numara.hazirla("cari_evrak");

    co_return co_await yazici.islem(u"Virman: %1 TL"_s.arg(v.tutar.m(2)), [=, this](IslemKurucu &k) -> Gorev<QString> {
        for (const QString &id : {v.borcluId, v.alacakliId})
            co_await cariOlmali(k, id);
        const QString gun = Bicim::sunucuTarih(v.tarih);
        // Both rows share the number, the date and the `bag_id`, by which virmanSil finds the
        // pair. The loop replaces just the account and the two amounts.
        Alanlar satir{{"tarih", gun},
                      {"vade", gun},
                      {"islem_turu", "virman"},
                      {"evrak_no", co_await numara.sonraki("cari_evrak")},
                      {"aciklama", v.aciklama},
                      {"kaynak_tur", "virman"},
                      {"bag_id", YerelYazici::yeniId()}};
        QString id;
        // For 250.00 the first row has 250.00 in `borc` and the second has it in `alacak`, so the
        // two balance out. The id returned is that of the second row, the creditor's.
        for (const bool borclu : {true, false}) {
            satir.koy("cari_id", borclu ? v.borcluId : v.alacakliId);
            satir.koy("borc", borclu ? v.tutar.m(2) : sifir);
            satir.koy("alacak", borclu ? sifir : v.tutar.m(2));
            id = co_await k.ekle("cari_hareketleri", satir);
        }
        co_return id;
    });
}

Gorev<> CariServisi::virmanSil(QString bagId)
{
    // Deleting one side alone would leave the other account with half a transfer.
    if (bagId.isEmpty())
        throw KuralHatasi("Bu virmanın karşı hareketi bilinmiyor; buradan silinemez.");
    co_await yazici.islem("Virman silindi", [=](IslemKurucu &k) -> Gorev<> {
        // If birlikteYaz reports that it wrote nothing, the user is told that the transfer is
        // gone.
        if (!co_await birlikteYaz(k, co_await islemHali(k, bagId)))
            throw KuralHatasi(hareketYok);
    });
}

// Uses the same calculation as faturaOdemesi, so a remainder shown earlier can be compared with
// the one found when saving. No value means that the document has no such amount, which is not the
// same as zero.
Gorev<std::optional<Ondalik>> CariServisi::faturaKalan(QString belgeId)
{
    co_return co_await veritabani.okumaIsi([belgeId](VtDosyasi &d) { return acikTutar(d, belgeId); });
}
