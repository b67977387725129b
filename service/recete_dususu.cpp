/*
 * Keeps the stock movements of raw materials in step with the sales of goods that have a recipe.
 * From a package's operations it picks the stock movements, reads each as it now stands in the
 * database and compares what the recipe asks for with what is already booked for that sale. So it
 * has to run after the package has been written.
 */
#include "recete_dususu.h"

using namespace Qt::StringLiterals;
using namespace servis;

// The movements of the raw materials for one of a sale, each known by the sale's and its own card.
static void eslestir(Defter &defter, const Satir &satis)
{
    // Deleted rows are read too, so a material that comes back gets its old row again, with
    // silindi set to 0.
    QMap<QString, Satir> eskiler;
    for (const Satir &s : defter.vt.oku("SELECT * FROM stok_hareketleri WHERE islem_turu = 'recete' AND"
                                        " kaynak_satir_id = ?",
                                        {satis["id"]}))
        eskiler[s.metin("stok_id")] = s;

    // Stays empty if the movement is deleted, isn't outgoing or doesn't come from a document. Then
    // the last loop marks all that was booked for it as deleted.
    Satirlar tarif;
    if (!satis.bayrak("silindi") && satis.sayi("yon") < 0 && satis.metin("kaynak_tur") == "belge"_L1)
        tarif = defter.vt.oku("SELECT hammadde_id, miktar FROM stok_receteleri WHERE stok_id = ? AND silindi = 0"
                              " ORDER BY sira",
                              {satis["stok_id"]});
    for (const Satir &t : std::as_const(tarif)) {
        const Satir eski = eskiler.take(t.metin("hammadde_id"));
        // With 3 sold and 0.25 of a material in the recipe, 0.75 goes out.
        const Alanlar alanlar{
            {u"stok_id"_s, t["hammadde_id"]},    {u"depo_id"_s, satis["depo_id"]},
            {u"tarih"_s, satis["tarih"]},        {u"yon"_s, -1},
            {u"islem_turu"_s, u"recete"_s},      {u"miktar"_s, (ond(satis["miktar"]) * ond(t["miktar"])).m(4)},
            {u"evrak_no"_s, satis["evrak_no"]},  {u"aciklama"_s, u"Reçete"_s},
            {u"kaynak_tur"_s, u"recete"_s},      {u"kaynak_id"_s, satis["kaynak_id"]},
            {u"kaynak_satir_id"_s, satis["id"]}, {u"silindi"_s, 0}};
        if (eski.bos())
            defter.ekle(u"stok_hareketleri"_s, alanlar);
        else if (std::ranges::any_of(alanlar,
                                     [&](const auto &a) { return eski.metin(a.first) != a.second.toString(); }))
            defter.guncelle(u"stok_hareketleri"_s, eski.metin("id"), alanlar);
    }
    // take() has removed the materials still in the recipe, so these are no longer wanted.
    for (const Satir &fazla : std::as_const(eskiler))
        if (!fazla.bayrak("silindi"))
            defter.guncelle(u"stok_hareketleri"_s, fazla.metin("id"), {{u"silindi"_s, 1}});
}

void servis::recetedenDus(Defter &defter, const QJsonArray &islemler)
{
    // A set, since a package may name the same movement more than once.
    QSet<QString> hareketler;
    for (const QJsonValue &islem : islemler)
        if (islem["tablo"] == "stok_hareketleri"_L1)
            hareketler << islem["id"].toString();
    for (const QString &id : std::as_const(hareketler))
        if (const auto satis = defter.vt.satirOku(u"stok_hareketleri"_s, id); satis->metin("islem_turu") != "recete"_L1)
            eslestir(defter, *satis);
}
