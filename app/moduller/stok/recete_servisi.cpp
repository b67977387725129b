/*
 * Replaces the recipe of a product. Inside one operation the new list is checked against the
 * database, and then compared with the stored rows: materials that remain are updated in place,
 * those that are gone are deleted, and new ones are added. A failed check throws before a recipe
 * row is touched.
 */
#include "recete_servisi.h"

#include "cekirdek/senkron/birlikte_yaz.h"
#include "stok_servisi.h"

using namespace Qt::StringLiterals;

// Recipes are one level deep: a raw material has none of its own.
static void receteDenetle(VtDosyasi &d, const QString &sirketId, const QString &urunId,
                          const QList<std::pair<QString, Ondalik>> &satirlar)
{
    // Finds a recipe row by the given column and returns the name of the product it belongs to,
    // passing over deleted products and rows. A column name can't be bound as a parameter, so it
    // is joined into the text; pass literals only.
    const auto recete = [&](const char *sutun, const QString &id) {
        return d.tek(QByteArray("SELECT s.ad FROM stok_receteleri r JOIN stoklar s ON s.id = r.stok_id"
                                " AND s.silindi = 0 WHERE r.") +
                         sutun + " = ? AND r.silindi = 0 LIMIT 1",
                     {id});
    };
    QSet<QString> onceki;
    for (const auto &[hammaddeId, miktar] : satirlar) {
        if (hammaddeId == urunId)
            throw KuralHatasi("Ürün kendi reçetesinde hammadde olamaz.");
        if (onceki.contains(hammaddeId))
            throw KuralHatasi("Aynı hammadde reçetede iki kez olamaz; miktarı birleştirin.");
        onceki.insert(hammaddeId);
        if (!miktar.pozitif() || miktar.y(4) != miktar)
            throw KuralHatasi("Reçete miktarı sıfırdan büyük olmalı ve en çok 4 ondalık içermelidir.");
        const auto hammadde = d.satirOku("stoklar", hammaddeId);
        if (!hammadde || hammadde->metin("sirket_id") != sirketId)
            throw KuralHatasi("Hammadde bulunamadı.");
        if (hammadde->bayrak("silindi"))
            throw KuralHatasi(u"\"%1\" silinmiş bir stok; hammadde olarak kullanılamaz."_s.arg(hammadde->metin("ad")));
        // Together with the check after the loop this keeps recipes one level deep from both
        // sides. If dough is made of flour, bread can't take dough, and flour can't get a recipe
        // of its own.
        if (const auto receteli = recete("stok_id", hammaddeId))
            throw KuralHatasi(u"\"%1\" reçeteli bir ürün; hammadde olarak kullanılamaz."_s.arg(receteli->metin("ad")));
    }
    // Removing a recipe can't create a second level, so an empty list needs no further check.
    if (satirlar.isEmpty())
        return;
    if (const auto kullanan = recete("hammadde_id", urunId))
        throw KuralHatasi(u"Bu ürün \"%1\" reçetesinde hammadde; ona reçete eklenemez."_s.arg(kullanan->metin("ad")));
}

Gorev<> ReceteServisi::kaydet(Satir urun, QList<std::pair<QString, Ondalik>> satirlar)
{
    if (satirlar.size() > 50)
        throw KuralHatasi("Bir reçetede en çok 50 hammadde olabilir.");
    const QString ozet = u"Reçete %1: "_s.arg(satirlar.isEmpty() ? "kaldırıldı" : "kaydedildi") + urun.metin("ad");
    co_await yazici.islem(ozet, [satirlar, id = urun.metin("id")](IslemKurucu &k) -> Gorev<> {
        const QString tablo = "stok_receteleri";
        const Satir urun = co_await canliStok(k, id);
        co_await k.veritabani.isle(
            [=, sirket = k.sirketId()](VtDosyasi &d) { receteDenetle(d, sirket, id, satirlar); });
        QHash<QString, int> siralar; // of what is in it now
        // Positions start at 1: three materials get 1, 2 and 3. This relies on the check above
        // having refused duplicates, since a repeated key would not enlarge the map and the
        // positions would no longer match the list.
        for (const auto &[hammaddeId, miktar] : satirlar)
            siralar.insert(hammaddeId, int(siralar.size()) + 1);
        // Takes the material out of `siralar`, so what is left there has still to be written. Call
        // it once per material, and only while the map contains it: a missing one would give
        // position 0 and the index -1.
        const auto alanlar = [&](const QString &hammaddeId) {
            const int sira = siralar.take(hammaddeId);
            return Alanlar{{"stok_id", id},
                           {"hammadde_id", hammaddeId},
                           {"miktar", satirlar[sira - 1].second.m(4)},
                           {"sira", sira}};
        };
        const Satirlar eskiler = co_await kartinSatirlari(k, tablo, id);
        // Were a material stored twice, only its first row would be updated; by the second its
        // entry has been taken, and that row is deleted.
        for (const Satir &eski : eskiler) {
            const QString hammaddeId = eski.metin("hammadde_id");
            if (siralar.contains(hammaddeId))
                co_await k.guncelle(tablo, eski.metin("id"), alanlar(hammaddeId));
            else
                co_await butunSil(k, tablo, eski.metin("id"));
        }
        // Where two devices replace one recipe, even by quite different materials, their first new rows have the same
        // id, which follows from what stood there before: only one of the two recipes stands.
        std::optional<QString> oncekiler = QString();
        for (const Satir &eski : eskiler)
            *oncekiler += eski.metin("id");
        for (const auto &[hammaddeId, miktar] : satirlar) {
            if (!siralar.contains(hammaddeId))
                continue;
            // Only the first added row gets the joined ids of the former rows; `exchange` empties
            // the optional, and the following rows fall back to their material's id. With old rows
            // r1 and r2 and new materials A and B, A is told apart by "r1r2" and B by "B".
            const QString ayrim = std::exchange(oncekiler, std::nullopt).value_or(hammaddeId);
            co_await k.ekle(tablo, alanlar(hammaddeId), co_await k.turevId(tablo, urun, ayrim));
        }
    });
}
