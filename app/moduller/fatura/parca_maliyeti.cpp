#include "parca_maliyeti.h"

#include "ortak/sorgu.h"

// Whole numbers all the way, so that no kuruş gets lost: the unit cost in millionths of a lira, the quantity in
// ten-thousandths, each result rounded to the nearest.
QByteArray parcaMaliyeti(const QByteArray &belgeId)
{
    const QByteArray birimMaliyet = "(SELECT CASE WHEN m > 0 THEN CAST((200000000 * k + m) / (2 * m) AS INTEGER) END"
                                    " FROM (SELECT " +
                                    Sorgu::toplam(Sorgu::onbinde("h.miktar")) + " AS m, " +
                                    Sorgu::toplam(Sorgu::kurus("h.tutar")) +
                                    " AS k FROM stok_hareketleri h WHERE h.stok_id = s.stok_id AND h.silindi = 0"
                                    " AND h.yon = 1 AND h.maliyete_ekle = 1))";
    return "(SELECT COALESCE(" +
           Sorgu::toplam("CAST((CAST(" + Sorgu::onbinde("s.miktar") + " AS INTEGER) * " + birimMaliyet +
                         " + 50000000) / 100000000 AS INTEGER)") +
           ", 0) FROM belge_satirlari s WHERE s.belge_id = " + belgeId +
           " AND s.silindi = 0 AND s.satir_tipi = 'stok')";
}
