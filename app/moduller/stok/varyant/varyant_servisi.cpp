/*
 * Saves and deletes products that come in several kinds, and makes a stock card for each new kind.
 * kaydet tidies and checks the input without the database first. Then, inside one write, hazirla
 * reads the present state and gathers the rows as a list, which a single transaction carries out
 * in order. The checks of hazirla come before the first row is written, so a broken rule there
 * leaves nothing behind.
 */
#include "varyant_servisi.h"

#include "moduller/stok/stok_servisi.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

QString VaryantServisi::cokVaryantMesaji(qint64 sayi)
{
    return u"Bu değerlerden %1 varyant çıkıyor; bir üründe en çok %2 olabilir."_s.arg(Bicim::sayi(sayi),
                                                                                      Bicim::sayi(enCokVaryant));
}

// ---------------------------------------------------------------- what is checked without the database
static void sadelestir(VaryantModeli &m)
{
    m.kod = m.kod.trimmed().toUpper();
    m.ad = m.ad.trimmed();
    m.aciklama = m.aciklama.trimmed();
    // Names are trimmed before the nameless attributes go, so that a name of blanks counts as
    // none.
    for (Ozellik &o : m.ozellikler)
        o.ad = o.ad.trimmed();
    m.ozellikler.removeIf([](const Ozellik &o) { return o.ad.isEmpty(); });
    // What isn't selected goes before the checks, so a negative price or a used barcode there
    // stops nobody.
    m.yeniler.removeIf([](const YeniVaryant &y) { return !y.secili; });
    for (YeniVaryant &y : m.yeniler)
        y.barkod = y.barkod.trimmed();
}

static void denetle(const VaryantModeli &m)
{
    if (m.kod.isEmpty() || m.ad.isEmpty())
        throw KuralHatasi("Model kodu ve adı boş olamaz.");
    if (m.ozellikler.isEmpty())
        throw KuralHatasi("En az bir özellik girin (ör. Beden: S, M, L).");
    QSet<QString> adlar;
    for (const auto &[ad, degerler] : m.ozellikler) {
        if (degerler.isEmpty())
            throw KuralHatasi(u"\"%1\" için en az bir değer yazın."_s.arg(ad));
        // A set keeps equal values once: M, L, M gives 2 against 3 and is refused. Otherwise two
        // kinds would carry the same text in `varyant`.
        if (QSet(degerler.begin(), degerler.end()).size() < degerler.size())
            throw KuralHatasi(u"\"%1\" değerlerinde tekrar var."_s.arg(ad));
        adlar << ad;
    }
    // The names become member names in a card's JSON, where two equal ones couldn't be told apart.
    if (adlar.size() < m.ozellikler.size())
        throw KuralHatasi("Özellik adları tekrar edemez.");
    // A missing price passes, and so does zero.
    const auto eksi = [](const std::optional<Ondalik> &fiyat) { return fiyat && fiyat->negatif(); };
    if (eksi(m.satisFiyati) || eksi(m.alisFiyati) || std::ranges::any_of(m.yeniler, eksi, &YeniVaryant::fiyat))
        throw KuralHatasi("Fiyat negatif olamaz.");
}

// ---------------------------------------------------------------- what is read where it is written
namespace {
struct Yazma {
    QString tablo;
    QString id; // empty for a record that nothing refers to
    Alanlar alanlar;
    bool yeni = true;
};
struct Yazilacaklar {
    QString modelId;
    // The order counts: the model comes first, and each new card before the barcode and prices
    // that hold its id.
    QList<Yazma> yazmalar;
    int yeniKart = 0;
};
} // namespace

static void barkodlariDenetle(VtDosyasi &d, const QString &sirketId, const QList<YeniVaryant> &yeniler)
{
    QStringList barkodlar;
    for (const YeniVaryant &y : yeniler)
        if (!y.barkod.isEmpty())
            barkodlar << y.barkod;
    if (barkodlar.isEmpty())
        return;
    // Barcode to the name of the live card that has it, read in one query so that the message can
    // name the card.
    QHash<QString, QString> sahipler;
    for (const Satir &s : d.oku("SELECT x.barkod, s.ad FROM stok_barkodlari x JOIN stoklar s ON s.id = x.stok_id"
                                " WHERE x.sirket_id = ? AND x.silindi = 0 AND s.silindi = 0"
                                " AND x.barkod IN (SELECT value FROM json_each(?))",
                                {sirketId, Sorgu::idListesi(barkodlar)}))
        sahipler[s.metin("barkod")] = s.metin("ad");
    for (const QString &barkod : std::as_const(barkodlar))
        if (const auto sahip = sahipler.constFind(barkod); sahip != sahipler.cend())
            throw KuralHatasi(u"%1 barkodu \"%2\" stoğunda kullanılıyor."_s.arg(barkod, *sahip));
    // removeDuplicates gives the number of entries it took out, so anything but zero means that a
    // barcode was typed twice.
    if (barkodlar.removeDuplicates())
        throw KuralHatasi("Aynı barkod iki varyantta yazılmış.");
}

// Gives out codes that no live card has. A taken one grows by -1, then -2 and so on: TSHIRT-M, TSHIRT-M-1,
// TSHIRT-M-1-2.
class KodVerici {
public:
    KodVerici(VtDosyasi &d, const QString &sirketId, const QString &modelKodu) : modelKodu(modelKodu)
    {
        // The suffixes leave at least so much of the model's code.
        for (const Satir &s : d.oku("SELECT kod FROM stoklar WHERE sirket_id = ? AND silindi = 0 AND instr(kod, ?) = 1",
                                    {sirketId, modelKodu.left(20)}))
            dolu << s.metin("kod");
    }

    QString ver(const QStringList &degerler)
    {
        QString kod = modelKodu + u'-';
        for (qsizetype i = 0; i < degerler.size(); ++i)
            kod += (i ? "-" : QString()) + kodParca(degerler[i]);
        kod.truncate(uzunluk);
        // The code is cut to make room for the suffix, so it stays within 30 characters: a taken
        // one of 30 keeps its first 28 and gets -1. Each round builds on the result of the one
        // before.
        for (int n = 1; dolu.contains(kod); ++n) {
            const QString ek = u'-' + QString::number(n);
            kod = kod.left(uzunluk - ek.size()) + ek;
        }
        // A code given out counts as taken at once. Kırmızı and Kırmızımsı both shorten to KIRMIZ,
        // so in one save the second one gets -1.
        dolu << kod;
        return kod;
    }

private:
    static constexpr int uzunluk = 30;
    const QString modelKodu;
    QSet<QString> dolu;
};

static void kartEkle(QList<Yazma> &yazmalar, const VaryantModeli &m, const YeniVaryant &y, const QString &modelId,
                     const QString &kod)
{
    // Made here and not on writing, as the barcode and price rows below need it.
    const QString stokId = YerelYazici::yeniId();
    yazmalar << Yazma{"stoklar",
                      stokId,
                      {{"kod", kod},
                       {"ad", m.ad + u' ' + y.degerler.join(" / ")},
                       {"birim", m.birim},
                       {"kdv_orani", QString::number(m.kdvOrani) + ".00"},
                       {"doviz_kullan", 0},
                       {"aktif", 1},
                       {"webde_gorunsun", 1},
                       {"model_id", modelId},
                       {"varyant", varyantJson(m.ozellikler, y.degerler)}}};
    if (!y.barkod.isEmpty())
        yazmalar << Yazma{
            "stok_barkodlari", {}, {{"stok_id", stokId}, {"barkod", y.barkod}, {"birim", m.birim}, {"carpan", "1"}}};

    const auto fiyatEkle = [&](const QString &tur, const std::optional<Ondalik> &fiyat, bool kdvDahil) {
        if (fiyat)
            yazmalar << Yazma{"stok_fiyatlari",
                              {},
                              {{"stok_id", stokId},
                               {"tur", tur},
                               {"fiyat_no", 1},
                               {"doviz_kod", "TRY"},
                               {"fiyat", fiyat->m(6)},
                               {"kdv_dahil", int(kdvDahil)}}};
    };
    // The kind's own price comes before the model's, even when it is zero, since only its presence
    // is tested. Whether VAT is included is set by the model for both. Purchase prices are stored
    // as without VAT.
    fiyatEkle("satis", y.fiyat ? y.fiyat : m.satisFiyati, m.satisKdvDahil);
    fiyatEkle("alis", m.alisFiyati, false);
}

static Yazilacaklar hazirla(VtDosyasi &d, const QString &sirketId, const VaryantModeli &m, const Satir &acilan)
{
    Yazilacaklar sonuc{.modelId = acilan.metin("id"), .yazmalar = {}};
    const bool yeni = sonuc.modelId.isEmpty();
    if (yeni) {
        sonuc.modelId = YerelYazici::yeniId();
    } else {
        // Read only to see that the model is still there; what has changed is judged against
        // `acilan`, the row that the form was opened with.
        const auto simdiki = d.satirOku("stok_modelleri", sonuc.modelId);
        if (!simdiki || simdiki->bayrak("silindi"))
            throw KuralHatasi("Varyantlı ürün bulunamadı; bu arada silinmiş olabilir.");
    }

    // Of an existing model only the fields that differ from `acilan` go in, so that what another
    // device changed in the others stays.
    Alanlar model;
    if (yeni || m.kod != acilan.metin("kod")) {
        if (d.tek("SELECT id FROM stok_modelleri WHERE sirket_id = ? AND kod = ? AND id <> ? AND silindi = 0",
                  {sirketId, m.kod, sonuc.modelId}))
            throw KuralHatasi("Bu model kodu kullanılıyor.");
        model.append({"kod", m.kod});
    }
    const bool adDegisti = yeni || m.ad != acilan.metin("ad");
    if (adDegisti)
        model.append({"ad", m.ad});
    // Compared as parsed lists, so the layout of the stored JSON doesn't matter. The limit is
    // checked only here, so a model whose attributes stay as they are can still be renamed.
    if (yeni || m.ozellikler != ozellikleriCoz(acilan.metin("ozellikler"))) {
        if (const qint64 sayi = kombinasyonSayisi(m.ozellikler); sayi > VaryantServisi::enCokVaryant)
            throw KuralHatasi(VaryantServisi::cokVaryantMesaji(sayi));
        model.append({"ozellikler", ozelliklerJson(m.ozellikler)});
    }
    if (yeni || m.aciklama != acilan.metin("aciklama"))
        model.append({"aciklama", m.aciklama});
    sonuc.yazmalar << Yazma{"stok_modelleri", sonuc.modelId, model, yeni};

    QSet<QString> kartiOlanlar;
    for (const Satir &kart :
         d.oku("SELECT id, varyant FROM stoklar WHERE model_id = ? AND silindi = 0", {sonuc.modelId})) {
        kartiOlanlar << kart.metin("varyant");
        // Card names begin with the model's name, so a new one has to reach every live card. The
        // trim takes off the blank that is left when a card's `varyant` gives no text.
        if (adDegisti)
            sonuc.yazmalar << Yazma{"stoklar",
                                    kart.metin("id"),
                                    {{"ad", (m.ad + u' ' + varyantMetni(kart.metin("varyant"))).trimmed()}},
                                    false};
    }

    QList<YeniVaryant> yeniler = m.yeniler;
    // Kinds are matched by the exact JSON text, so the order of the attributes counts as well as
    // their values.
    yeniler.removeIf(
        [&](const YeniVaryant &y) { return kartiOlanlar.contains(varyantJson(m.ozellikler, y.degerler)); });
    // Only after the kinds with a card are gone: otherwise such a kind would be refused because of
    // the barcode on its own card.
    barkodlariDenetle(d, sirketId, yeniler);
    // One giver for the whole save, so that it knows the codes it has just handed out. Cards that
    // exist keep their code even when the model's code changes.
    KodVerici kodlar(d, sirketId, m.kod);
    for (const YeniVaryant &y : std::as_const(yeniler))
        kartEkle(sonuc.yazmalar, m, y, sonuc.modelId, kodlar.ver(y.degerler));
    sonuc.yeniKart = int(yeniler.size());
    return sonuc;
}

// ---------------------------------------------------------------- writing
Gorev<QString> VaryantServisi::kaydet(VaryantModeli model, Satir acilan)
{
    sadelestir(model);
    denetle(model);
    // The summary counts the new cards, so it is known only once everything has been read inside the transaction.
    co_return co_await veritabani.yazimda([=, this]() -> Gorev<QString> {
        const Yazilacaklar y = co_await veritabani.isle(
            [=, sirketId = sirketId.deger()](VtDosyasi &d) { return hazirla(d, sirketId, model, acilan); });
        const QString ozet = u"Varyantlı ürün %1: %2 (%3 yeni varyant)"_s.arg(acilan.bos() ? "eklendi" : "güncellendi",
                                                                              model.ad, QString::number(y.yeniKart));
        co_await yazici.islem(ozet, [yazmalar = y.yazmalar](IslemKurucu &k) -> Gorev<> {
            for (const Yazma &yazma : yazmalar)
                if (!yazma.yeni)
                    co_await k.guncelle(yazma.tablo, yazma.id, yazma.alanlar);
                else if (yazma.tablo == "stok_barkodlari")
                    co_await k.ekle(yazma.tablo, yazma.alanlar,
                                    co_await barkodKimligi(k, yazma.alanlar.deger(u"barkod").toString()));
                else
                    co_await k.ekle(yazma.tablo, yazma.alanlar, yazma.id);
        });
        // The id of a new model is made inside hazirla, so the caller learns it only from here.
        co_return y.modelId;
    });
}

Gorev<> VaryantServisi::sil(Satir model)
{
    const QString ozet = "Varyantlı ürün silindi: " + model.metin("ad");
    co_await yazici.islem(ozet, [id = model.metin("id")](IslemKurucu &k) -> Gorev<> {
        // Asked in the same transaction that deletes, so the answer still holds when the model
        // goes. Its cards are not deleted along with it.
        if (co_await k.bagliVar("stoklar", "model_id", id))
            throw KuralHatasi("Bu modele bağlı varyant kartları var; önce onları silin.");
        co_await k.sil("stok_modelleri", id);
    });
}
