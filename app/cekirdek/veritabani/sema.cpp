/*
 * Turns the schema text into table definitions and writes the SQL that follows from them; nothing
 * here runs a statement. The text is parsed once, on the first call of `tablolar`, and `tablo`
 * then looks names up by pointers into that same list. Each definition can write its own CREATE
 * TABLE, its company index and the addition of a single column. The speed indexes come from one
 * list that yields their creation, their removal and their names, so the three agree. The running
 * balances are built separately, as a table with triggers that keep it in step with the movements.
 */
#include "sema.h"

#include "sema_metni.h"

#include <QStringList>

using namespace Qt::StringLiterals;

// In `cariler` and `stoklar` the row is itself the owner, so its own id names it; in the others a
// foreign id does. A table that is not listed here keeps SahipYok and an empty owner column.
static constexpr struct {
    const char *tablo;
    TabloTanimi::Sahip sahip;
    const char *sutun;
} sahipler[] = {
    {"cariler", TabloTanimi::SahipCari, "id"},
    {"cari_hareketleri", TabloTanimi::SahipCari, "cari_id"},
    {"stoklar", TabloTanimi::SahipStok, "id"},
    {"stok_hareketleri", TabloTanimi::SahipStok, "stok_id"},
    {"stok_fiyatlari", TabloTanimi::SahipStok, "stok_id"},
    {"stok_barkodlari", TabloTanimi::SahipStok, "stok_id"},
    {"stok_gorselleri", TabloTanimi::SahipStok, "stok_id"},
};

// Reads one table from its trimmed column lines. "surum INTEGER NOT NULL DEFAULT 1" is cut at
// single spaces into the name "surum", the type INTEGER and the constraint "NOT NULL DEFAULT 1".
// Two spaces in a row would make an empty field and shift the rest. A type other than INTEGER is
// taken for TEXT.
static TabloTanimi tabloOku(const QString &ad, const QStringList &satirlar, bool yerel)
{
    TabloTanimi t;
    t.ad = ad;
    t.yerel = yerel;
    for (const QString &satir : satirlar) {
        // A key over several columns is no column. It is kept word for word for `kur`, and its
        // names are looked up after the loop, when the columns have their positions.
        if (satir.startsWith("PRIMARY KEY(")) {
            t.tabloKisiti = satir;
            continue;
        }
        const QString sutun = satir.section(u' ', 0, 0);
        const QString kisit = satir.section(u' ', 2);
        // The size before the append is the position that this column is about to get, so this and
        // the key below must come before the column is added.
        t.yerler.insert(sutun, int(t.sutunlar.size()));
        // A key of one column stands in that column's own constraint. A table has either this form
        // or the separate line, so `anahtar` is filled in one of the two places.
        if (kisit.contains("PRIMARY KEY"))
            t.anahtar << int(t.sutunlar.size());
        // `eklenemez` asks for "NOT NULL" at the start of the constraint: "NOT NULL" alone sets
        // it, "NOT NULL DEFAULT 0" and an empty constraint do not.
        t.sutunlar << SutunTanimi{
            .ad = sutun,
            .tamSayi = satir.section(u' ', 1, 1) == "INTEGER",
            .kisit = kisit,
            .eklenemez = kisit.startsWith("NOT NULL") && !kisit.contains("DEFAULT"),
        };
    }
    if (!t.tabloKisiti.isEmpty()) {
        // From "PRIMARY KEY(tarih, kod)" the part after the bracket is "tarih, kod)"; without its
        // last character and split at ", " it gives the two names, here at positions 0 and 1. The
        // split needs exactly a comma and one space. The order is that of the key, which need not
        // be that of the columns.
        const QString adlar = t.tabloKisiti.section(u'(', 1).chopped(1);
        for (const QString &sutun : adlar.split(", "))
            t.anahtar << t.sira(sutun);
    }
    // The names are bound by position, so they follow the order of the members in `sahipler`.
    for (const auto &[tablo, sahip, sutun] : sahipler) {
        if (ad == QLatin1String(tablo)) {
            t.sahip = sahip;
            t.sahipSutunu = QLatin1String(sutun);
        }
    }
    return t;
}

// Puts the statement together again from the parsed parts. The separate key comes last, since SQL
// takes table constraints after the columns. A table that is already there is left as it is, even
// if it lacks a column; `sutunEkle` serves that case.
QByteArray TabloTanimi::kur() const
{
    QStringList parcalar;
    for (const auto &s : sutunlar)
        parcalar << s.ad + (s.tamSayi ? " INTEGER" : " TEXT") + (s.kisit.isEmpty() ? QString() : u' ' + s.kisit);
    if (!tabloKisiti.isEmpty())
        parcalar << tabloKisiti;
    return ("CREATE TABLE IF NOT EXISTS " + ad + " (" + parcalar.join(", ") + ");").toUtf8();
}

// The prefix ix_ keeps these apart from the speed indexes, which begin with yx_ and can be dropped
// as a group.
QByteArray TabloTanimi::dizin() const
{
    // Both tests are needed: `yerel_numara_bloklari` has a company column but is local, while
    // `belge_satirlari` is not local but has no such column. The caller has to expect an empty
    // statement.
    if (yerel || sira("sirket_id") < 0)
        return {};
    return u"CREATE INDEX IF NOT EXISTS ix_%1_sirket ON %1 (sirket_id)"_s.arg(ad).toUtf8();
}

// Writes the addition of one column to a table that exists. `sira` must be a real position, not
// the -1 that the lookup gives for an unknown name. SQLite has no IF NOT EXISTS here, so the
// column has to be missing from the file.
QByteArray TabloTanimi::sutunEkle(int sira) const
{
    const SutunTanimi &s = sutunlar[sira];
    QString kisit = s.kisit;
    // SQLite refuses a NOT NULL column without a default, as existing rows would have no value for
    // it. "miktar TEXT NOT NULL" is therefore added as "miktar TEXT NOT NULL DEFAULT ''", and a
    // whole number gets 0. The definition itself stays unchanged, so `kur` still writes the column
    // without a default.
    if (s.eklenemez)
        kisit += s.tamSayi ? " DEFAULT 0" : " DEFAULT ''";
    // The four texts go in by a single call, so a percent sign inside one of them is not taken for
    // a place to fill. For a nullable column the last is empty, and the trimming removes the space
    // before it.
    return u"ALTER TABLE %1 ADD COLUMN %2 %3 %4"_s.arg(ad, s.ad, s.tamSayi ? "INTEGER" : "TEXT", kisit)
        .trimmed()
        .toUtf8();
}

// The first caller parses the text; C++ makes other threads wait until the static is ready. The
// list is never changed afterwards, and `tablo` relies on that for its pointers.
const QList<TabloTanimi> &sema::tablolar()
{
    static const QList<TabloTanimi> hepsi = [] {
        QList<TabloTanimi> sonuc;
        QString ad;
        QStringList sutunlar;
        // Closes the table whose lines have been gathered. Before the first name there is none,
        // hence the test. The exchange hands the lines over and leaves an empty list for the next
        // table. The count is that of the tables already finished, so it is 0 to 3 for the first
        // four, which become the local ones: their place in the text decides it, not their name.
        const auto bitir = [&] {
            if (!ad.isEmpty())
                sonuc << tabloOku(ad, std::exchange(sutunlar, {}), sonuc.size() < 4);
        };
        // The text begins and ends with a line break; the empty pieces that come of this are
        // skipped and not taken for table names.
        for (const QString &satir : QString::fromUtf8(semaMetni).split(u'\n', Qt::SkipEmptyParts)) {
            // The indentation alone tells a column from a table name. It is cut off here, because
            // the parser expects the column's name at the very start.
            if (satir.startsWith(u' ')) {
                sutunlar << satir.trimmed();
                continue;
            }
            // The table before is closed while `ad` still holds its name.
            bitir();
            ad = satir;
        }
        // No further name follows the last table, so without this call it would be missing from
        // the result.
        bitir();
        return sonuc;
    }();
    return hepsi;
}

const TabloTanimi *sema::tablo(const QString &ad)
{
    // Points into the list of `tablolar`, which lives as long as the program, so the definitions
    // are not copied and a pointer may be kept.
    static const QHash<QString, const TabloTanimi *> adla = [] {
        QHash<QString, const TabloTanimi *> sonuc;
        for (const auto &t : tablolar())
            sonuc.insert(t.ad, &t);
        return sonuc;
    }();
    // A name that is not there gives a null pointer, the default value of the hash's type, so the
    // caller must test it.
    return adla.value(ad);
}

// Name, table, columns, condition. The wide ones hold every column that a balance, a quantity or a report is summed
// from, so that the sum never touches the table. One with other columns gets another name: files keep those that they
// have.
static constexpr const char *hizTanimlari[][4] = {
    {"giden_kutusu_durum", "giden_kutusu", "durum", ""}, // the packages are long
    {"bekleyen_kayitlar_paket", "bekleyen_kayitlar", "paket_id", ""},
    {"belge_satirlari_kdv", "belge_satirlari", "belge_id, kdv_orani, ara_tutar, kdv_tutar, silindi", ""},
    {"belge_satirlari_kaynak", "belge_satirlari", "kaynak_satir_id", "kaynak_satir_id IS NOT NULL"},
    {"belgeler_tarih", "belgeler", "tarih", ""},
    {"belgeler_cari", "belgeler", "cari_id", ""},
    {"belgeler_tur", "belgeler", "tur, tarih, silindi, arsiv, iptal", ""},
    {"belgeler_ciro", "belgeler", "tur, tarih, iptal, silindi, matrah, kdv_toplam, genel_toplam, sirket_id",
     "tur IN ('satis_faturasi', 'satis_fisi', 'alis_faturasi', 'masraf_faturasi', 'mustahsil_makbuzu')"},
    {"belgeler_vade", "belgeler", "vade, cari_id, iptal, silindi, sirket_id, tur",
     "tur IN ('satis_faturasi', 'satis_fisi')"},
    {"cari_hareketleri_cari", "cari_hareketleri", "cari_id, tarih, borc, alacak, doviz_borc, doviz_alacak, silindi",
     ""},
    {"cari_hareketleri_vade", "cari_hareketleri",
     "cari_id, COALESCE(NULLIF(vade, ''), tarih), vade, tarih, borc, alacak, doviz_kod, silindi",
     "COALESCE(NULLIF(vade, ''), tarih) > ''"}, // for queries that say the same: others sum from the one before
    {"cari_hareketleri_doviz", "cari_hareketleri",
     "cari_id, doviz_kod, tarih, borc, alacak, doviz_borc, doviz_alacak, silindi", "doviz_kod <> 'TRY'"},
    {"cari_hareketleri_tarih", "cari_hareketleri", "tarih", ""},
    {"cari_hareketleri_odeme", "cari_hareketleri", "tarih, borc, alacak, sirket_id, silindi, islem_turu",
     "islem_turu IN ('nakit', 'pos', 'dekont', 'kredi_karti', 'cek', 'senet')"},
    {"cari_hareketleri_virman", "cari_hareketleri", "tarih", "kaynak_tur = 'virman'"},
    {"cari_hareketleri_irsaliye", "cari_hareketleri", "kaynak_id, tarih, borc, alacak",
     "islem_turu = 'irsaliye' AND silindi = 0"},
    {"cari_hareketleri_kaynak", "cari_hareketleri", "kaynak_id", "kaynak_id IS NOT NULL"},
    {"cari_hareketleri_bag", "cari_hareketleri", "bag_id", "bag_id IS NOT NULL"},
    {"stok_hareketleri_stok", "stok_hareketleri", "stok_id, depo_id, yon, maliyete_ekle, miktar, tutar, silindi", ""},
    {"stok_hareketleri_tarih", "stok_hareketleri", "tarih", ""},
    {"stok_hareketleri_satis", "stok_hareketleri",
     "tarih, stok_id, cari_id, miktar, tutar, sirket_id, islem_turu, yon, silindi",
     "yon = -1 AND silindi = 0 AND islem_turu IN ('fatura', 'irsaliye')"},
    {"stok_hareketleri_maliyet", "stok_hareketleri", "stok_id, miktar, tutar, yon, maliyete_ekle, silindi",
     "yon = 1 AND maliyete_ekle = 1 AND silindi = 0"},
    {"stok_hareketleri_tur", "stok_hareketleri", "islem_turu, tarih", "islem_turu NOT IN ('fatura', 'irsaliye')"},
    {"stok_hareketleri_kaynak", "stok_hareketleri", "kaynak_id", "kaynak_id IS NOT NULL"},
    {"stok_hareketleri_bag", "stok_hareketleri", "bag_id", "bag_id IS NOT NULL"},
    {"kasa_hareketleri_kasa", "kasa_hareketleri", "kasa_id, tarih, giris, cikis, silindi", ""},
    {"kasa_hareketleri_elle", "kasa_hareketleri", "kaynak_tur, tarih",
     "kaynak_tur = 'manuel' OR kaynak_tur = 'transfer'"},
    {"kasa_hareketleri_elle_kasa", "kasa_hareketleri", "kaynak_tur, kasa_id, tarih, giris, cikis, silindi",
     "kaynak_tur = 'manuel' OR kaynak_tur = 'transfer'"},
    {"kasa_hareketleri_devir", "kasa_hareketleri", "islem_turu, kasa_id, tarih, giris, cikis, silindi",
     "islem_turu IN ('transfer', 'acilis')"},
    {"kasa_hareketleri_kaynak", "kasa_hareketleri", "kaynak_id", "kaynak_id IS NOT NULL"},
    {"kasa_hareketleri_bag", "kasa_hareketleri", "bag_id", "bag_id IS NOT NULL"},
    {"banka_hareketleri_hesap", "banka_hareketleri", "hesap_id, tarih, borc, alacak, silindi", ""},
    {"banka_hareketleri_valor", "banka_hareketleri", "hesap_id, valor, borc, alacak, silindi", ""},
    {"banka_hareketleri_elle", "banka_hareketleri", "kaynak_tur, tarih",
     "kaynak_tur = 'manuel' OR kaynak_tur = 'transfer'"},
    {"banka_hareketleri_elle_hesap", "banka_hareketleri", "kaynak_tur, hesap_id, tarih, borc, alacak, silindi",
     "kaynak_tur = 'manuel' OR kaynak_tur = 'transfer'"},
    {"banka_hareketleri_devir", "banka_hareketleri", "islem_turu, hesap_id, tarih, borc, alacak, silindi",
     "islem_turu IN ('transfer', 'acilis')"},
    {"banka_hareketleri_kaynak", "banka_hareketleri", "kaynak_id", "kaynak_id IS NOT NULL"},
    {"banka_hareketleri_bag", "banka_hareketleri", "bag_id", "bag_id IS NOT NULL"},
    {"masraf_fisleri_tarih", "masraf_fisleri",
     "tarih, fis_no, silindi, sirket_id, masraf_turu_id, odeme_turu, matrah, kdv_tutar, tutar", ""},
    {"cek_senetler_vade", "cek_senetler", "vade, evrak_no", ""},
    {"cek_senet_bordrolari_evrak", "cek_senet_bordrolari", "cek_senet_id", ""},
    {"cek_senet_bordrolari_tarih", "cek_senet_bordrolari", "tarih, olusturma", ""},
    {"kesim_ciktilari_islem", "kesim_ciktilari", "islem_id", ""},
    {"kesim_ciktilari_stok", "kesim_ciktilari", "sirket_id, stok_id", "silindi = 0"},
    {"taksit_planlari_belge", "taksit_planlari", "belge_id", "belge_id IS NOT NULL"},
    {"taksitler_plan", "taksitler", "plan_id", ""},
    {"stok_fiyatlari_stok", "stok_fiyatlari", "stok_id", ""},
    {"stok_barkodlari_stok", "stok_barkodlari", "stok_id", ""},
    {"stok_barkodlari_barkod", "stok_barkodlari", "barkod", ""},
    {"stoklar_kod", "stoklar", "kod", ""},
    {"cariler_kod", "cariler", "kod", ""},
    {"stok_gorselleri_stok", "stok_gorselleri", "stok_id", ""},
};

// The statements stand in the order of the list above and are put together once.
const QList<QByteArray> &sema::hizDizinleri()
{
    static const QList<QByteArray> hepsi = [] {
        QList<QByteArray> sonuc;
        // The entry `kesim_ciktilari_stok` becomes "CREATE INDEX IF NOT EXISTS
        // yx_kesim_ciktilari_stok ON kesim_ciktilari (sirket_id, stok_id) WHERE silindi = 0". An
        // empty condition is known by its first character being the terminator, and then the WHERE
        // is left out and the index covers the whole table. IF NOT EXISTS goes by the name and
        // does not compare columns.
        for (const auto &[ad, tablo, sutunlar, kosul] : hizTanimlari)
            sonuc << QByteArray("CREATE INDEX IF NOT EXISTS yx_") + ad + " ON " + tablo + " (" + sutunlar + ")" +
                         (*kosul ? QByteArray(" WHERE ") + kosul : QByteArray());
        return sonuc;
    }();
    return hepsi;
}

// Gives the names with their prefix, as they stand in the file, in the same order as the
// statements of `hizDizinleri`. The prefix is written out in all three functions and has to stay
// the same in them.
QStringList sema::hizDiziniAdlari()
{
    QStringList adlar;
    for (const auto &tanim : hizTanimlari)
        adlar << "yx_"_L1 + QLatin1String(tanim[0]);
    return adlar;
}

// IF EXISTS lets this run on a file that has just some of the indexes. It reaches the names that
// are in the list now; one that was taken out of the list is no longer dropped by it.
const QList<QByteArray> &sema::hizDizinleriniSil()
{
    static const QList<QByteArray> hepsi = [] {
        QList<QByteArray> sonuc;
        for (const auto &tanim : hizTanimlari)
            sonuc << QByteArray("DROP INDEX IF EXISTS yx_") + tanim[0];
        return sonuc;
    }();
    return hepsi;
}

// An absurd amount counts as far as whole numbers can be added to it and taken away again.
QByteArray sema::bakiyeler()
{
    // Table, place, what comes in and what goes out. The # before a column marks where the row's
    // prefix goes: nothing, OLD. or NEW. A bank movement counts for its account, or for the credit
    // card when it names no account, so boxes, accounts and cards share the one column `yer`.
    static constexpr const char *defterler[][4] = {
        {"kasa_hareketleri", "#kasa_id", "#giris", "#cikis"},
        {"banka_hareketleri", "COALESCE(#hesap_id, #kredi_karti_id)", "#borc", "#alacak"},
    };
    QByteArrayList hepsi;
    QByteArray izleyenler;
    for (const auto &[tablo, yer, giren, cikan] : defterler) {
        // The movement's place and amount, where `satir` is the table's row, or the one that is written.
        const auto hareket = [&](const QByteArray &satir) {
            // Amounts are stored as text such as '12.34', which becomes the whole number 1234, so
            // adding and taking away leave no remainder. Rounding comes before the cast, since the
            // cast cuts off: 0.29 * 100 is slightly less than 29 in floating point and would
            // become 28. Each amount is held within 1e15 either way; a movement is then at most
            // 2e15, and a 64-bit sum has room for some 4,600 such extremes.
            const QByteArray kurus = "CAST(MAX(-1e15, MIN(1e15, ROUND(%1 * 100))) AS INTEGER)";
            // Each side is rounded by itself and then subtracted: 100.00 in and 12.34 out give
            // 10000 - 1234 = 8766. The pattern is copied for each side, because `replace` changes
            // the array that it is called on.
            QByteArray sql = QByteArray("SELECT ") + yer + " AS yer, " + QByteArray(kurus).replace("%1", giren) +
                             " - " + QByteArray(kurus).replace("%1", cikan) + " AS k, #silindi AS silindi";
            // Replaced last, when the place and both amounts are in the text, so that one pass
            // reaches all their marks.
            return sql.replace("#", satir);
        };
        // With an empty prefix the same expression reads the table's own columns. The first fill
        // and the triggers thus compute a movement in the same way and cannot drift apart.
        hepsi << hareket("") + " FROM " + tablo;
        // Books one movement into the balance or out of it. The sign goes before both the amount
        // and the count: with "-", a place at 5000 with 3 movements that loses one of 1234 comes
        // to 3766 with 2. A place without a row gets one by the insert; one that is there takes
        // the conflict branch, where `excluded` is the row that was to be inserted. Deleted
        // movements and those without a place are left out. The WHERE also keeps SQLite from
        // reading the ON that follows as part of a join.
        const auto isle = [&](const QByteArray &satir, const QByteArray &isaret) {
            return " INSERT INTO yx_bakiyeler SELECT yer, " + isaret + "k, " + isaret + "1 FROM (" + hareket(satir) +
                   ") WHERE NOT silindi AND yer IS NOT NULL ON CONFLICT (yer) DO UPDATE SET"
                   " bakiye_k = bakiye_k + excluded.bakiye_k, hareket = hareket + excluded.hareket;";
        };
        // The old state is taken out and the new one put in, each under its own conditions. A
        // movement marked as deleted by an update is therefore taken out and not put back, and one
        // that changes its cash box leaves the first and enters the second.
        const QByteArray eski = isle("OLD.", "-");
        const QByteArray yeni = isle("NEW.", "");
        // An insert has no OLD row and a delete no NEW one, so each gets the half that it can use,
        // and an update gets both. The table and the event make the trigger's name, such as
        // yx_kasa_hareketleri_INSERT.
        for (const auto &[olay, is] :
             {std::pair<QByteArray, QByteArray>{"INSERT", yeni}, {"UPDATE", eski + yeni}, {"DELETE", eski}})
            izleyenler += "CREATE TRIGGER yx_" + QByteArray(tablo) + '_' + olay + " AFTER " + olay + " ON " + tablo +
                          " BEGIN" + is + " END;";
    }
    // Gives several statements in one text, with semicolons inside the trigger bodies too, so it
    // cannot be split at them. The table is created without IF NOT EXISTS: an old one has to be
    // gone first. UNION ALL matters, because UNION would merge two equal movements of one place
    // into one. Grouping over both tables together gives one row for each place, as its key
    // demands. A movement written between the fill and the triggers would be counted by neither,
    // so other writers must be kept out until the end. When a place loses its last movement later,
    // its row stays, with 0 and 0.
    return "CREATE TABLE yx_bakiyeler (yer TEXT PRIMARY KEY, bakiye_k INTEGER, hareket INTEGER);"
           "INSERT INTO yx_bakiyeler SELECT yer, SUM(k), COUNT(*) FROM (" +
           hepsi.join(" UNION ALL ") + ") WHERE NOT silindi AND yer IS NOT NULL GROUP BY yer;" + izleyenler;
}
