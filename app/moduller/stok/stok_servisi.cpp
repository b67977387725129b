/*
 * Writes stock cards together with their barcodes, prices and picture, and deletes them. Each
 * change runs in one `yazici.islem`, where the card and its rows are read afresh, because another
 * device may have changed them since the form was opened. A save therefore carries the row that
 * was opened as well as the changes: the helpers compare the two to tell what the user did from
 * what arrived meanwhile. A rule that is broken throws KuralHatasi, also in the middle of the
 * write.
 */
#include "stok_servisi.h"

#include "cekirdek/senkron/birlikte_yaz.h"
#include "cekirdek/senkron/turev_kimlik.h"
#include "et_ayari.h"
#include "ortak/degisen_alanlar.h"
#include "stoklar.h"

using namespace Qt::StringLiterals;

// Callers that drop the row await it for the check alone: it keeps them from writing to a card
// that is gone.
QFuture<Satir> canliStok(IslemKurucu &k, const QString &id)
{
    return k.canli("stoklar", id, "Stok bulunamadı; bu arada silinmiş olabilir.");
}

QFuture<Satirlar> kartinSatirlari(IslemKurucu &k, const QString &tablo, const QString &stokId)
{
    // A table name can't be bound as a parameter, so it is put into the text and has to be a name
    // fixed in the code. The order by id gives `last()` in stokGorselKaydet a definite meaning.
    return k.veritabani.oku("SELECT * FROM " + tablo.toUtf8() + " WHERE stok_id = ? AND silindi = 0 ORDER BY id",
                            {stokId});
}

// The id follows from the company and the barcode. Call it only once no other live card is known
// to hold the barcode, as barkodlariYaz does, because a row found under that id is deleted here.
Gorev<QString> barkodKimligi(IslemKurucu &k, QString barkod)
{
    const QString tablo = "stok_barkodlari";
    const Satir sirket = sirketKaydi(k.sirketId());
    const QString id = co_await k.turevId(tablo, sirket, barkod);
    if (!co_await k.veritabani.satirOku(tablo, id))
        co_return id;
    co_await k.sil(tablo, id); // it is left of a card that was deleted when another device gave it the barcode
    co_return co_await k.turevId(tablo, sirket, barkod);
}

// The card as it will stand: what is stored now, with the changes on top.
static void kartDenetle(const Satir &eski, const StokKarti &kart)
{
    const auto alan = [&](QStringView ad) { return sonHali(eski, kart.alanlar, ad); };
    if (alan(u"ad").toString().trimmed().isEmpty())
        throw KuralHatasi("Ürün adı boş olamaz.");
    if (alan(u"birim").toString().isEmpty())
        throw KuralHatasi("Birim seçilmelidir.");
    // The second unit is optional, but once named it needs a factor above zero to convert with.
    if (!alan(u"birim2").toString().isEmpty() && !ond(alan(u"birim2_carpan")).pozitif())
        throw KuralHatasi("İkinci birimin çarpanı sıfırdan büyük olmalıdır.");
    const QString doviz = alan(u"doviz_kod").toString();
    // With the currency switched on it has to be a foreign one. With it off, a price in a foreign
    // currency is refused, while an entry that changes only the VAT flag passes.
    if (alan(u"doviz_kullan").toInt() == 1) {
        if (doviz.isEmpty() || doviz == "TRY")
            throw KuralHatasi("Döviz birimi seçilmelidir.");
    } else if (std::any_of(kart.fiyatlar.begin(), kart.fiyatlar.end(),
                           [](const StokFiyati &f) { return f.fiyat && f.dovizKod != "TRY"; })) {
        throw KuralHatasi("Döviz fiyatı girmek için döviz hesabını açın.");
    }
}

// Applies what the user changed in the line of barcodes to those that the card has now. A barcode that came from
// elsewhere may itself hold a blank: it stays as long as all its pieces do.
static Gorev<> barkodlariYaz(IslemKurucu &k, QString stokId, Satirlar eskiler, QString birim, QString acilista,
                             QString simdi)
{
    // Say the form showed "A B", the user left "A C", and another device has added D. B was shown
    // and is gone, so it is deleted; C is new and gets added; D was never shown, so it stays.
    const QStringList gosterilenler = barkodlariAyir(acilista);
    const QStringList yeniler = barkodlariAyir(simdi);
    const auto hepsiVar = [](const QStringList &icinde, const QStringList &parcalar) {
        return std::all_of(parcalar.begin(), parcalar.end(), [&](const QString &p) { return icinde.contains(p); });
    };
    QStringList kalanlar;
    QStringList silinenler;
    for (const Satir &eski : std::as_const(eskiler)) {
        const QStringList parcalar = barkodlariAyir(eski.metin("barkod"));
        // A stored "12 34" goes as a whole once 34 is removed from the line. Its 12 is still
        // wanted, and as it is now among `silinenler`, the loop below adds it as a barcode of its
        // own.
        const bool silindi = hepsiVar(gosterilenler, parcalar) && !hepsiVar(yeniler, parcalar);
        (silindi ? silinenler : kalanlar) << parcalar;
        if (silindi)
            co_await butunSil(k, "stok_barkodlari", eski.metin("id")); // another card may have it at the service
    }
    for (const QString &barkod : yeniler) {
        const bool eklendi = !gosterilenler.contains(barkod) || silinenler.contains(barkod);
        // What the user typed may have reached this card from another device already; it is in
        // `kalanlar` then and isn't added twice.
        if (!eklendi || kalanlar.contains(barkod))
            continue;
        // Only live barcodes of live cards block. The name carries "(pasif)" where needed, since
        // the user may not find that card among the active ones. The plus before `sirket_id` keeps
        // SQLite from choosing an index by that column.
        const Satirlar baska = co_await k.veritabani.oku(
            "SELECT s.ad || IIF(s.aktif, '', ' (pasif)') FROM stok_barkodlari b JOIN stoklar s ON s.id = b.stok_id"
            " WHERE +b.sirket_id = ? AND b.barkod = ? AND b.stok_id <> ? AND b.silindi = 0 AND s.silindi = 0 LIMIT 1",
            {k.sirketId(), barkod, stokId});
        if (!baska.isEmpty())
            throw KuralHatasi(u"%1 barkodu \"%2\" stoğunda kullanılıyor."_s.arg(barkod, baska[0][0].toString()));
        co_await k.ekle("stok_barkodlari", {{"stok_id", stokId}, {"barkod", barkod}, {"birim", birim}, {"carpan", "1"}},
                        co_await barkodKimligi(k, barkod));
    }
}

static const QString fiyatTablosu = "stok_fiyatlari";

// An entry is matched by kind, price number and currency. A missing price or VAT flag means that
// this part isn't to be changed. Zero is a valid price.
static Gorev<> fiyatlariYaz(IslemKurucu &k, QString stokId, Satirlar eskiler, QList<StokFiyati> fiyatlar)
{
    for (const StokFiyati &f : fiyatlar) {
        if (f.fiyat && f.fiyat->negatif())
            throw KuralHatasi("Fiyat negatif olamaz.");
        Alanlar degisen;
        if (f.fiyat)
            degisen << std::pair("fiyat", f.fiyat->m(6));
        if (f.kdvDahil)
            degisen << std::pair("kdv_dahil", int(*f.kdvDahil));

        // Becomes true once the change has found its row. If two rows match, the first takes the
        // change and the second is handed on with an empty `olmasiGerekenler`. An entry with
        // neither price nor VAT starts as true, so all its matches are handed on that way.
        bool yerinde = degisen.isEmpty();
        for (const Satir &eski : std::as_const(eskiler)) {
            if (eski.metin("tur") != f.tur || eski.sayi("fiyat_no") != f.fiyatNo ||
                eski.metin("doviz_kod") != f.dovizKod)
                continue;
            TabloHali hal{.tablo = fiyatTablosu, .eskiler = {eski}};
            if (!std::exchange(yerinde, true)) // two devices may have entered the same price
                hal.olmasiGerekenler = {{eski.metin("id"), degisen}};
            co_await birlikteYaz(k, {hal}); // it says little without its VAT
        }
        // Without a match a row is created only if there is a price; a VAT flag alone has nothing
        // to belong to.
        if (!yerinde && f.fiyat)
            co_await k.ekle(fiyatTablosu, {{"stok_id", stokId},
                                           {"tur", f.tur},
                                           {"fiyat_no", f.fiyatNo},
                                           {"doviz_kod", f.dovizKod},
                                           {"fiyat", f.fiyat->m(6)},
                                           {"kdv_dahil", int(f.kdvDahil.value_or(false))}});
    }
}

// An empty `gorsel` removes the picture, with every row the card has for it. Otherwise the last
// row by id is overwritten, or one is added if there is none.
Gorev<> stokGorselKaydet(YerelYazici &yazici, QString stokId, QString gorsel)
{
    const QString ozet = gorsel.isEmpty() ? "Stok görseli kaldırıldı" : "Stok görseli kaydedildi";
    co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<> {
        const QString tablo = "stok_gorselleri";
        const Satirlar eskiler = co_await kartinSatirlari(k, tablo, stokId);
        if (gorsel.isEmpty()) {
            for (const Satir &eski : eskiler)
                co_await k.sil(tablo, eski.metin("id"));
        } else if (eskiler.isEmpty()) {
            co_await k.ekle(tablo, {{"stok_id", stokId}, {"veri", gorsel}});
        } else {
            co_await k.guncelle(tablo, eskiler.last().metin("id"), {{"veri", gorsel}});
        }
    });
}

Gorev<QString> StokServisi::kartKaydet(StokKarti kart, Satir acilan)
{
    // Checked before a code is drawn, so that input which fails at once doesn't reach the
    // numbering.
    kartDenetle(acilan, kart);
    const QString id = acilan.metin("id");
    // A new card always gets a code, an existing one only if the code is among the changes. " ab1
    // " becomes "AB1", and a blank one is replaced by a free code.
    if (id.isEmpty() || kart.alanlar.bul(u"kod")) {
        const QString kod = kart.alanlar.deger(u"kod").toString().trimmed().toUpper();
        kart.alanlar.koy("kod", kod.isEmpty() ? co_await numara.bosKod("stok_kod", "stoklar") : kod);
    }
    const QString ozet = (id.isEmpty() ? "Stok eklendi: " : "Stok güncellendi: ") +
                         sonHali(acilan, kart.alanlar, u"ad").toString().trimmed();

    co_return co_await yazici.islem(ozet, [=, this](IslemKurucu &k) -> Gorev<QString> {
        // Asked inside the write, for a code from the numbering as well; the card's own id is
        // passed along so that it doesn't collide with itself.
        if (const QVariant *kod = kart.alanlar.bul(u"kod");
            kod && co_await numara.kodKullaniliyor(k.sirketId(), "stoklar", kod->toString(), id))
            throw KuralHatasi("Bu stok kodu başka bir stokta kullanılıyor.");
        QString kartId = id;
        if (id.isEmpty()) {
            kartId = co_await k.ekle("stoklar", kart.alanlar);
        } else {
            // The opened row may be out of date: if the form brings a price in USD while another
            // device has switched the currency off, the first check passed but this one refuses.
            kartDenetle(co_await canliStok(k, id), kart); // another device may have changed the rest
            co_await k.guncelle("stoklar", id, kart.alanlar);
        }
        const auto eskiler = [&](const QString &tablo) -> Gorev<Satirlar> { // a new card has none
            co_return id.isEmpty() ? Satirlar() : co_await kartinSatirlari(k, tablo, id);
        };
        // Absent means that the barcodes weren't edited and stay as they are. An empty text is an
        // edit: it removes those that were shown.
        if (kart.barkodlar) {
            // Read after the update above, so that new barcodes get a unit that was changed in
            // this same save.
            const QString birim = id.isEmpty() ? kart.alanlar.deger(u"birim").toString()
                                               : (co_await canliStok(k, id)).metin("birim");
            // If the opened row came without barcodes, none counts as shown, and barkodlariYaz
            // then only adds.
            const QString acilista = acilan.var("barkodlar") ? acilan.metin("barkodlar") : QString();
            co_await barkodlariYaz(k, kartId, co_await eskiler("stok_barkodlari"), birim, acilista, *kart.barkodlar);
        }
        co_await fiyatlariYaz(k, kartId, co_await eskiler(fiyatTablosu), kart.fiyatlar);
        if (kart.gorsel)
            co_await stokGorselKaydet(yazici, kartId, *kart.gorsel);
        co_return kartId;
    });
}

// Prices alone, by the same path as in kartKaydet. The stored ones are read inside the write, so
// that a price entered elsewhere meanwhile is changed and not doubled.
Gorev<> StokServisi::fiyatGuncelle(QString stokId, QList<StokFiyati> fiyatlar)
{
    co_await yazici.islem("Fiyat güncellendi", [=](IslemKurucu &k) -> Gorev<> {
        co_await canliStok(k, stokId);
        co_await fiyatlariYaz(k, stokId, co_await kartinSatirlari(k, fiyatTablosu, stokId), fiyatlar);
    });
}

// Writes nothing but the flag, so changes to the rest of the card made elsewhere survive. The name
// from the row passed in serves only the summary.
Gorev<> StokServisi::durumDegistir(Satir stok, bool aktif)
{
    const QString ozet = u"Stok %1 alındı: "_s.arg(aktif ? "aktife" : "pasife") + stok.metin("ad");
    co_await yazici.islem(ozet, [id = stok.metin("id"), aktif](IslemKurucu &k) -> Gorev<> {
        co_await canliStok(k, id);
        co_await k.guncelle("stoklar", id, {{"aktif", int(aktif)}});
    });
}

// All reasons to refuse are checked before the first deletion. After that go the rows that hang on
// the card, and the card itself last.
Gorev<> StokServisi::sil(Satir stok)
{
    co_await yazici.islem("Stok silindi: " + stok.metin("ad"), [id = stok.metin("id")](IslemKurucu &k) -> Gorev<> {
        if (co_await k.bagliVar("stok_hareketleri", "stok_id", id) ||
            co_await k.bagliVar("belge_satirlari", "stok_id", id))
            throw KuralHatasi("Hareketi olan veya belgelerde kullanılan stok silinemez. Pasife alabilirsiniz.");
        // Counts only where this stock is an ingredient of a product that still exists. The card's
        // own recipe doesn't stand in the way; it is deleted with it below.
        const Satirlar receteler = co_await k.veritabani.oku(
            "SELECT 1 FROM stok_receteleri r JOIN stoklar s ON s.id = r.stok_id AND s.silindi = 0"
            " WHERE r.hammadde_id = ? AND r.silindi = 0 LIMIT 1",
            {id});
        if (!receteler.isEmpty())
            throw KuralHatasi("Bu stok bir ürünün reçetesinde hammadde. Önce reçeteden çıkarın.");
        const EtAyari et = co_await k.veritabani.isle(
            [sirket = k.sirketId()](VtDosyasi &d) { return etAyariOku(d, sirket); });
        // While `tek` is set, the cards in `baglar` are the ones that sales of meat cuts draw
        // from, so they have to remain. With it off the links don't block.
        if (et.tek && et.baglar.values().contains(id))
            throw KuralHatasi("Et parçalarının satışı bu kartın stokundan düşüyor; silinemez.");
        for (const QString &tablo : {"stok_barkodlari", "stok_fiyatlari", "stok_receteleri", "stok_gorselleri"}) {
            const Satirlar satirlar = co_await kartinSatirlari(k, tablo, id);
            for (const Satir &s : satirlar) {
                // Barcodes go the same way as in barkodlariYaz, since another card may hold the
                // same one.
                if (tablo == "stok_barkodlari")
                    co_await butunSil(k, tablo, s.metin("id"));
                else
                    co_await k.sil(tablo, s.metin("id"));
            }
        }
        co_await k.sil("stoklar", id);
    });
}
