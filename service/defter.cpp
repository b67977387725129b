/*
 * Keeps the books of one company for the service: it sends changed rows to the devices in pages
 * and applies the packages that they send back. Both directions hang on sonSira, a counter shared
 * by the synchronised tables: a written row takes the next number, and a device asks for what lies
 * above the last number it has. A package runs in one transaction, in a fixed order: draft numbers
 * become real, records are written with their conflict and lock checks, then numbers are checked
 * and recipes deducted. A refusal undoes the package as a whole.
 */
#include "defter.h"

#include "cekirdek/senkron/kayit_kurallari.h"
#include "cekirdek/senkron/yerel_yazici.h"
#include "numara_serileri.h"
#include "recete_dususu.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace kayit;

static constexpr int blokBoyu = 100;

// What only the service knows lies beside the books: packages that were applied, numbers that were given.
static constexpr char servisTablolari[] =
    "CREATE TABLE IF NOT EXISTS servis_paketleri (id TEXT PRIMARY KEY, kayitlar TEXT NOT NULL);"
    "CREATE TABLE IF NOT EXISTS servis_sayaclari (belge_tur TEXT, anahtar TEXT, son INTEGER NOT NULL,"
    " PRIMARY KEY (belge_tur, anahtar));"
    "CREATE TABLE IF NOT EXISTS servis_gecmisi (sira INTEGER PRIMARY KEY, id TEXT, zaman TEXT, kullanici_id TEXT,"
    " cihaz_id TEXT, ozet TEXT, tablolar TEXT, islem_sayisi INTEGER);"
    "CREATE TABLE IF NOT EXISTS servis_gunlugu (id INTEGER PRIMARY KEY, zaman TEXT, kullanici_id TEXT, tablo TEXT,"
    " islem TEXT, kayit_id TEXT, eski TEXT, yeni TEXT);"
    "CREATE TABLE IF NOT EXISTS servis_cihazlari (id TEXT PRIMARY KEY, ad TEXT, platform TEXT, kullanici_id TEXT,"
    " surum TEXT, son_gorulme TEXT, son_senkron TEXT, aktif INTEGER NOT NULL DEFAULT 1);"
    "CREATE TABLE IF NOT EXISTS servis_kullanicilari (id TEXT PRIMARY KEY, ad_soyad TEXT, eposta TEXT, telefon TEXT,"
    " sifre TEXT, ana INTEGER, salt_okunur INTEGER, aktif INTEGER, yetkiler TEXT, sirketler TEXT, son_giris TEXT);"
    "CREATE TABLE IF NOT EXISTS servis_kayitlari (sira INTEGER PRIMARY KEY, tur TEXT NOT NULL, id TEXT NOT NULL,"
    " veri TEXT NOT NULL, UNIQUE (tur, id));"
    "CREATE TABLE IF NOT EXISTS servis_taslaklari (taslak TEXT PRIMARY KEY, numara TEXT NOT NULL);";

// For columns id and ad this gives json_object('id', id, 'ad', ad). The names go into the SQL as
// they are, so they must come from the schema.
static QByteArray jsonSutunlari(const TabloTanimi &t) // a row as one JSON text, made by the database itself
{
    QStringList uyeler;
    for (const SutunTanimi &s : t.sutunlar)
        uyeler << u"'%1', %1"_s.arg(s.ad);
    return "json_object(" + uyeler.join(u',').toUtf8() + ")";
}

// The code and the message are written into the details and replace entries of the same name
// there. The resulting object is what a refused package carries as its "hata".
ServisHatasi::ServisHatasi(int durum, const QString &kod, const QString &mesaj, QJsonObject ayrinti)
    : durum(durum)
    , hata([&] {
        ayrinti["kod"] = kod;
        ayrinti["mesaj"] = mesaj;
        return ayrinti;
    }())
{
}

// ---------------------------------------------------------------- the file
Defter::Defter(const QString &dosya) : vt(dosya, false)
{
    // A negative cache size counts in KiB, so this is 64 MiB. WAL lets others read while a package
    // is being written.
    vt.komut("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA cache_size = -65536");
    vt.komut(servisTablolari);
    sirketId = sirket().metin("id");
    // Only a file without an identity gets one, so opening the same books again does not change
    // it.
    if (vt.ayarOku(u"veri_kimligi"_s).isNull())
        veriKimligiDegistir();

    // MAX over an empty table is NULL, which becomes 0 here.
    const auto enSon = [this](const QByteArray &tablo) {
        return (*vt.tek("SELECT MAX(senkron_sira) FROM " + tablo))[0].toLongLong();
    };
    // The highest number over all tables must be known before the next loop gives out new ones,
    // hence two loops.
    for (const TabloTanimi *t : YerelVeritabani::senkronTablolari()) {
        const QByteArray ad = t->ad.toUtf8();
        vt.komut("CREATE INDEX IF NOT EXISTS servis_sira_" + ad + " ON " + ad + " (senkron_sira)");
        sonSira = std::max(sonSira, enSon(ad));
    }
    for (const TabloTanimi *t :
         YerelVeritabani::senkronTablolari()) { // rows that a device had not sent yet when the file was copied
        const QByteArray ad = t->ad.toUtf8();
        // With sonSira at 500, waiting rows with rowid 3 and 7 get 503 and 507, and the next table
        // goes on from 507. So no number is used in two tables, which the pages for the devices
        // rely on.
        if (vt.yaz("UPDATE " + ad + " SET senkron_sira = ? + rowid WHERE senkron_sira = 0", {sonSira}))
            sonSira = enSon(ad);
    }
    vt.komut("CREATE INDEX IF NOT EXISTS servis_cari ON cari_hareketleri (cari_id)");
    vt.komut("CREATE INDEX IF NOT EXISTS servis_satir_kaynagi ON belge_satirlari (kaynak_satir_id)"
             " WHERE kaynak_satir_id IS NOT NULL");
    vt.komut("CREATE INDEX IF NOT EXISTS servis_recete ON stok_hareketleri (kaynak_satir_id)"
             " WHERE islem_turu = 'recete'");
    // These indexes serve the search for duplicates and for the highest number. They are not
    // UNIQUE, because a deleted record may hold the same number and two records may exchange
    // theirs within a package.
    for (const NumaraSerisi &seri : numaraSerileri)
        if (seri.tek)
            vt.komut(QByteArray("CREATE INDEX IF NOT EXISTS servis_no_") + seri.tablo + " ON " + seri.tablo + " (" +
                     seri.sutun + ")");
}

// The oldest company that is not deleted. The books must hold at least one, since first() is
// called on the result.
Satir Defter::sirket() { return vt.oku("SELECT * FROM sirketler WHERE silindi = 0 ORDER BY olusturma").first(); }

// The identity goes out with each page of changes, so a device can see from it that it has
// changed.
void Defter::veriKimligiDegistir() { vt.ayarYaz(u"veri_kimligi"_s, YerelYazici::yeniId()); }

// The new number in senkron_sira is what brings the setting to the devices with their next page.
void Defter::ayarla(const QString &anahtar, const QString &deger)
{
    vt.satirYaz(u"ayarlar"_s, Alanlar{{u"sirket_id"_s, sirketId},
                                      {u"anahtar"_s, anahtar},
                                      {u"deger"_s, deger},
                                      {u"senkron_sira"_s, ++sonSira}});
}

// A rate entered by hand is not replaced by a fetched one: the call then returns false, writes
// nothing and uses no number. A rate entered by hand is written in any case.
bool Defter::kurYaz(const QString &gun, const QString &kod, const Ondalik &alis, const Ondalik &satis, bool elle)
{
    const auto eski = vt.tek("SELECT kaynak FROM doviz_kurlari WHERE tarih = ? AND kod = ?", {gun, kod});
    if (!elle && eski && eski->metin("kaynak") == "elle"_L1)
        return false;
    vt.satirYaz(u"doviz_kurlari"_s, Alanlar{{u"tarih"_s, gun},
                                            {u"kod"_s, kod},
                                            {u"alis"_s, alis.m(6)},
                                            {u"satis"_s, satis.m(6)},
                                            {u"kaynak"_s, elle ? u"elle"_s : u"tcmb"_s},
                                            {u"senkron_sira"_s, ++sonSira}});
    return true;
}

// For records that the service makes itself. The caller gives only the fields of its own; id,
// company, time of creation and number are added here, and the new id is returned.
QString Defter::ekle(const QString &tablo, Alanlar alanlar)
{
    const QString id = YerelYazici::yeniId();
    alanlar += Alanlar{{u"id"_s, id},
                       {u"sirket_id"_s, sirketId},
                       {u"olusturma"_s, Bicim::isoAn(QDateTime::currentDateTime())},
                       {u"senkron_sira"_s, ++sonSira}};
    vt.satirYaz(tablo, alanlar);
    return id;
}

// The record must exist, as its version is read without a check. This path makes neither the
// conflict check nor the lock check that changes from a device go through.
void Defter::guncelle(const QString &tablo, const QString &id, Alanlar alanlar)
{
    alanlar += Alanlar{{u"surum"_s, vt.satirOku(tablo, id)->sayi("surum") + 1},
                       {u"guncelleme"_s, Bicim::isoAn(QDateTime::currentDateTime())},
                       {u"senkron_sira"_s, ++sonSira}};
    vt.satirGuncelle(tablo, id, alanlar);
}

// The order of the conditions matters: the name is looked up in the schema before it is used for a
// query. Deleted records count as present, since they stay in their table.
bool Defter::icerir(const QString &tablo, const QString &id)
{
    const TabloTanimi *t = sema::tablo(tablo);
    return t && !t->yerel && t->sira(u"id"_s) >= 0 && vt.satirOku(tablo, id);
}

// ---------------------------------------------------------------- to the devices
QByteArray Defter::degisiklikler(qint64 imlec, int enCok)
{
    static const QList<const TabloTanimi *> tablolar = YerelVeritabani::senkronTablolari();
    // One query over all tables, built once. The second value of each part is the position of the
    // table in the list, which leads from a row of the page back to its table.
    static const QByteArray siralar = [] {
        QByteArrayList parcalar;
        for (qsizetype i = 0; i < tablolar.size(); ++i)
            parcalar << "SELECT senkron_sira, " + QByteArray::number(i) + " FROM " + tablolar[i]->ad.toUtf8() +
                            " WHERE senkron_sira > ?1";
        return parcalar.join(" UNION ALL ") + " ORDER BY 1 LIMIT ?2";
    }();

    const Satirlar sayfa = vt.oku(siralar, {imlec, enCok});
    // An empty page returns the cursor that came in, so the device stays where it is.
    const qint64 son = sayfa.isEmpty() ? imlec : sayfa.last()[0].toLongLong();
    // Whole rows are read only from the tables that occur in this page.
    QSet<int> gecenler;
    for (const Satir &s : sayfa)
        gecenler.insert(s[1].toInt());

    // With cursor 10 and a page of three, the numbers 11 and 15 from one table and 12 from another
    // give son = 15. Both tables are then read from 11 to 15, and the map sorts the rows as 11,
    // 12, 15. It keeps one row per number, so numbers must be unique over all tables.
    QMap<qint64, QByteArray> kayitlar; // in their order over all tables
    for (const int i : gecenler) {
        const QByteArray ad = tablolar[i]->ad.toUtf8();
        for (const Satir &s : vt.oku("SELECT senkron_sira, " + jsonSutunlari(*tablolar[i]) + " FROM " + ad +
                                         " WHERE senkron_sira > ? AND senkron_sira <= ?",
                                     {imlec, son}))
            kayitlar.insert(s[0].toLongLong(), R"({"tablo":")" + ad + R"(","kayit":)" + s[1].toString().toUtf8() + '}');
    }

    // The text is joined by hand because the rows are JSON already and need no parsing. A full
    // page sets "devam"; when exactly that many rows were left, one more, empty page follows.
    QByteArray yanit = R"({"veri_kimligi":")" + vt.ayarOku(u"veri_kimligi"_s).toUtf8() + R"(","sunucu_imlec":)" +
                       QByteArray::number(sonSira) + R"(,"imlec":)" + QByteArray::number(son) + R"(,"devam":)" +
                       (sayfa.size() == enCok ? "true" : "false") + R"(,"degisiklikler":[)";
    return yanit + kayitlar.values().join(',') + "]}";
}

QByteArray Defter::kayit(const QString &tablo, const QString &id)
{
    // The check also keeps unknown table names out of the SQL below, where the name is inserted as
    // text.
    if (!icerir(tablo, id))
        throw ServisHatasi(404, u"KAYIT_YOK"_s, u"Kayıt bulunamadı."_s);
    const auto satir =
        vt.tek("SELECT " + jsonSutunlari(*sema::tablo(tablo)) + " FROM " + tablo.toUtf8() + " WHERE id = ?", {id});
    return R"({"kayit":)" + (*satir)[0].toString().toUtf8() + '}';
}

// ---------------------------------------------------------------- from the devices
QJsonArray Defter::surumler(const QJsonArray &kayitlar)
{
    // Versions are read anew, so a repeated package gets the present ones, which may be higher
    // than right after it was applied. The rows can be relied on, because deleting only marks
    // them.
    QJsonArray sonuc;
    for (const QJsonValue &k : kayitlar) {
        const auto satir = vt.satirOku(k["tablo"].toString(), k["id"].toString());
        sonuc << QJsonObject{{"tablo", k["tablo"]},
                             {"id", k["id"]},
                             {"surum", satir->sayi("surum")},
                             {"senkron_sira", satir->sayi("senkron_sira")}};
    }
    return sonuc;
}

// Answers "uygulandi", "zaten" or "reddedildi". A device that did not get the answer can send the
// same package again: its id is found among the applied ones, nothing is written a second time,
// and the present versions are returned.
QJsonObject Defter::uygula(const QJsonObject &paket, const Gonderen &gonderen)
{
    const QString id = paket["id"].toString();
    if (const auto eski = vt.tek("SELECT kayitlar FROM servis_paketleri WHERE id = ?", {id})) {
        const QJsonArray kayitlar = QJsonDocument::fromJson((*eski)[0].toString().toUtf8()).array();
        return {{"id", id}, {"durum", "zaten"}, {"kayitlar", surumler(kayitlar)}};
    }

    // Numbers given and log lines written for the package vanish with the rollback. sonSira is not
    // wound back, which leaves a gap; the pages only compare and sort by it.
    const auto geriAl = [&](const QJsonObject &hata) {
        vt.komut("ROLLBACK");
        return QJsonObject{{"id", id}, {"durum", "reddedildi"}, {"hata", hata}};
    };
    // IMMEDIATE takes the write lock at once, so no other connection can write between the checks
    // and the changes. It stands before the try, because there is nothing to roll back if it
    // fails.
    vt.komut("BEGIN IMMEDIATE");
    try {
        QJsonArray kayitlar;
        // Inside the transaction, so that the real numbers of a refused package are free again.
        // The loops below must use this result and not the package, which still carries the
        // drafts.
        const QJsonArray islemler = numaralandir(paket["islemler"].toArray());
        for (const QJsonValue &islem : islemler) {
            islemUygula(islem.toObject(), gonderen);
            const QJsonObject kayit{{"tablo", islem["tablo"]}, {"id", islem["id"]}};
            // A record that the package touches several times is listed once.
            if (!kayitlar.contains(kayit))
                kayitlar << kayit;
        }
        for (const QJsonValue &islem : islemler)
            numaraDenetle(islem.toObject());
        recetedenDus(*this, islemler);
        // Committed together with the records, so a package can be neither applied without being
        // remembered nor the other way round.
        vt.yaz("INSERT INTO servis_paketleri (id, kayitlar) VALUES (?, ?)",
               {id, QString::fromUtf8(QJsonDocument(kayitlar).toJson(QJsonDocument::Compact))});
        QStringList tablolar;
        for (const QJsonValue &islem : islemler)
            tablolar << islem["tablo"].toString();
        vt.yaz("INSERT INTO servis_gecmisi (id, zaman, kullanici_id, cihaz_id, ozet, tablolar, islem_sayisi)"
               " VALUES (?, ?, ?, ?, ?, ?, ?)",
               {YerelYazici::yeniId(), Bicim::isoAn(QDateTime::currentDateTime()), gonderen.kullaniciId,
                gonderen.cihazId, paket["ozet"].toString(), tablolar.join(u' '), islemler.size()});
        vt.komut("COMMIT");
        return {{"id", id}, {"durum", "uygulandi"}, {"kayitlar", surumler(kayitlar)}};
    } catch (const ServisHatasi &h) {
        // The conflict is logged after the rollback, which would otherwise take the log line with
        // it.
        const QJsonObject cevap = geriAl(h.hata);
        if (h.hata["kod"] == "CAKISMA"_L1)
            gunlugeYaz({{"tablo", h.hata["tablo"]}, {"tur", "cakisma"}, {"id", h.hata["id"]}}, {}, gonderen);
        return cevap;
    } catch (const VeritabaniHatasi &h) {
        return geriAl({{"kod", "GECERSIZ_KAYIT"}, {"mesaj", u"Kayıt geçersiz: "_s + QString::fromUtf8(h.what())}});
    }
}

// None counts as an empty text, and true is stored as 1.
static bool ayni(const QVariant &saklanan, const QVariant &gelen)
{
    // So NULL equals "", and a stored 1 equals an incoming true.
    return saklanan.toString() ==
           (gelen.typeId() == QMetaType::Bool ? QString::number(gelen.toInt()) : gelen.toString());
}

// Brings a stored row into the form of incoming fields, so that the lock check can take either.
static Alanlar alanlari(const Satir &satir)
{
    Alanlar sonuc;
    for (int i = 0; i < int(satir.hepsi().size()); ++i)
        sonuc.append({satir.sutunlar()[i], satir[i]});
    return sonuc;
}

// Applies one operation inside the transaction of uygula. It collects the accepted fields, checks
// them against the stored record, logs the change and then writes. A ServisHatasi from here
// refuses the whole package.
void Defter::islemUygula(const QJsonObject &islem, const Gonderen &gonderen)
{
    const QString tablo = islem["tablo"].toString();
    const QString tur = islem["tur"].toString();
    const QString id = islem["id"].toString();
    const TabloTanimi *t = sema::tablo(tablo);
    if (!t || t->yerel || t->sira(u"id"_s) < 0)
        throw ServisHatasi(422, u"TABLO_YOK"_s, u"Bilinmeyen tablo: %1"_s.arg(tablo));

    // Stays true only for an update whose accepted fields are all in durumAlanlari. Such a change
    // is allowed even inside the locked period.
    Alanlar yeni;
    bool yalnizDurum = tur == "guncelle"_L1;
    const QJsonObject alanlar = islem["alanlar"].toObject();
    for (auto a = alanlar.begin(); a != alanlar.end(); ++a) {
        // Left out without an error, so a device can neither set the columns that the service
        // fills in itself nor name one that the schema lacks. These fields do not count against
        // yalnizDurum either.
        if (ortakSutunlar.contains(a.key()) || t->sira(a.key()) < 0)
            continue;
        yeni.append({a.key(), a.value().toVariant()});
        yalnizDurum &= durumAlanlari.contains(a.key());
    }

    const auto eski = vt.satirOku(tablo, id);
    if (tur == "ekle"_L1) {
        if (id.isEmpty() || eski)
            throw ServisHatasi(409, u"KAYIT_VAR"_s, u"Bu kayıt zaten var."_s);
        // Not every table has each of these columns; a missing one is passed over.
        const auto ortak = [&](const QString &ad, const QVariant &deger) {
            if (t->sira(ad) >= 0)
                yeni.append({ad, deger});
        };
        ortak(u"id"_s, id);
        ortak(u"surum"_s, 1);
        ortak(u"sirket_id"_s, sirketId);
        ortak(u"cihaz_id"_s, gonderen.cihazId);
        ortak(u"olusturan"_s, gonderen.kullaniciId);
        ortak(u"olusturma"_s, Bicim::isoAn(QDateTime::currentDateTime()));
    } else {
        if (!eski)
            throw ServisHatasi(404, u"KAYIT_YOK"_s, u"Kayıt bulunamadı: %1/%2"_s.arg(tablo, id));
        // The lock is checked twice. With a lock up to 2025-12-31, moving a record from 2025-12-30
        // to 2026-01-05 is refused here by its stored date, and the opposite move is refused
        // further down by its new one.
        if (!yalnizDurum)
            kilitDenetle(tablo, alanlari(*eski));
        // "onceki" holds what the device saw before its change. Stored 5, seen 3: sending 7 is a
        // conflict, sending 5 is not. For teslim_miktar even sending 5 is one. Fields that were
        // not sent are not compared, so two devices can change different fields of one record.
        const QJsonObject onceki = islem["onceki"].toObject();
        // Two who set the same agree. Two who have delivered as much have delivered twice that.
        for (const auto &[ad, deger] : std::as_const(yeni))
            if (!ayni((*eski)[ad], onceki[ad].toVariant()) &&
                (ad == "teslim_miktar"_L1 || !ayni((*eski)[ad], deger)))
                throw ServisHatasi(409, u"CAKISMA"_s, u"Bu kayıt başka bir cihazda değiştirildi (%1)."_s.arg(ad),
                                   {{"tablo", tablo}, {"id", id}, {"alan", ad}});
        // Deleting replaces the sent fields by the mark alone. The row stays, so the deletion
        // reaches the other devices as a change like any other.
        if (tur == "sil"_L1)
            yeni = {{u"silindi"_s, 1}};
        else if (tur != "guncelle"_L1)
            throw ServisHatasi(422, u"GECERSIZ_ISLEM"_s, u"Bilinmeyen işlem: %1"_s.arg(tur));
        yeni.append({u"surum"_s, eski->sayi("surum") + 1});
        if (t->sira(u"guncelleme"_s) >= 0)
            yeni.append({u"guncelleme"_s, Bicim::isoAn(QDateTime::currentDateTime())});
    }
    // An update without a date passes here, because the stored date was checked above. For a new
    // record this is the only check.
    if (!yalnizDurum)
        kilitDenetle(tablo, yeni);

    // Uses the row that was read before the write; a new record has no old values and gets an
    // empty row.
    gunlugeYaz(islem, eski.value_or(Satir()), gonderen);
    yeni.append({u"senkron_sira"_s, ++sonSira});
    if (eski)
        vt.satirGuncelle(tablo, id, yeni);
    else
        vt.satirYaz(tablo, yeni);
}

// With the values before and after, as far as they were changed.
void Defter::gunlugeYaz(const QJsonObject &islem, const Satir &eski, const Gonderen &gonderen)
{
    const QJsonObject yeni = islem["alanlar"].toObject();
    const bool silme = islem["tur"] == "sil"_L1;
    QJsonObject once;
    // Old values are kept for the fields that were sent, or, on deletion, for all that are not
    // empty. A change of ad from A to B is logged as {"ad":"A"} and {"ad":"B"}.
    for (int i = 0; i < int(eski.hepsi().size()); ++i)
        if (const QString ad = eski.sutunlar()[i]; yeni.contains(ad) || (silme && !eski[i].toString().isEmpty()))
            once[ad] = QJsonValue::fromVariant(eski[i]);
    // An object without members becomes an empty text instead of "{}".
    const auto metin = [](const QJsonObject &o) {
        return o.isEmpty() ? QString() : QString::fromUtf8(QJsonDocument(o).toJson(QJsonDocument::Compact));
    };
    vt.yaz("INSERT INTO servis_gunlugu (zaman, kullanici_id, tablo, islem, kayit_id, eski, yeni)"
           " VALUES (?, ?, ?, ?, ?, ?, ?)",
           {Bicim::isoAn(QDateTime::currentDateTime()), gonderen.kullaniciId, islem["tablo"].toString(),
            islem["tur"].toString(), islem["id"].toString(), metin(once), metin(yeni)});
}

// Refuses a record that is dated inside the locked period. Lines are dated by their document.
void Defter::kilitDenetle(const QString &tablo, const Alanlar &kayit)
{
    // Stays empty for tables of neither kind and for records without a date, and then nothing is
    // locked.
    QString tarih;
    if (tarihliTablolar.contains(tablo)) {
        tarih = kayit.deger(u"tarih").toString();
    } else if (belgeCocuklari.contains(tablo)) {
        // Reads the document from the database, so one that the same package wrote earlier is
        // found as well.
        if (const auto belge = vt.satirOku(u"belgeler"_s, kayit.deger(u"belge_id").toString()))
            tarih = belge->metin("tarih");
    }
    // ISO dates sort as text in the order of their days, and the cut to ten characters drops a
    // time. A lock of 2025-12-31 refuses 2025-12-31T10:00 and lets 2026-01-01 pass. A missing
    // setting, or one shorter than ten characters, locks nothing.
    const auto ayar = vt.tek("SELECT deger FROM ayarlar WHERE anahtar = 'donem_kilit_tarihi'");
    const QString kilit = ayar ? (*ayar)[0].toString().left(10) : QString();
    if (kilit.size() == 10 && tarih.size() >= 10 && tarih.left(10) <= kilit)
        throw ServisHatasi(423, u"DONEM_KILITLI"_s, u"%1 ve öncesi kilitli (dönem kilidi)."_s.arg(Bicim::tarih(kilit)));
}

// ---------------------------------------------------------------- numbers
static bool uyar(const NumaraSerisi &seri, const QString &tablo, const std::function<QString(const char *)> &alan)
{
    // Without a distinguishing column the table alone decides. The value comes through a function,
    // so the same test works for a stored record and for fields that are not stored yet.
    return tablo == QLatin1String(seri.tablo) && (!seri.ayirt || alan(seri.ayirt) == QLatin1String(seri.ayirtDeger));
}

// No number is given twice. Called when the whole package is in, so that two records can exchange theirs.
void Defter::numaraDenetle(const QJsonObject &islem)
{
    const QString tablo = islem["tablo"].toString();
    // Only operations that send the number column are checked, but the number and the kind are
    // taken from the stored record, which has its final state by now.
    for (const NumaraSerisi &seri : numaraSerileri) {
        if (!seri.tek || tablo != QLatin1String(seri.tablo) ||
            islem["alanlar"][QLatin1String(seri.sutun)].isUndefined())
            continue;
        const QString id = islem["id"].toString();
        const auto kayit = vt.satirOku(tablo, id);
        // A deleted record is not checked, and the query below skips deleted ones too, so their
        // numbers can be used again.
        if (kayit->bayrak("silindi") || !uyar(seri, tablo, [&](const char *ad) { return kayit->metin(ad); }))
            continue;
        const QString numara = kayit->metin(seri.sutun);
        QByteArray sql =
            "SELECT 1 FROM " + tablo.toUtf8() + " WHERE " + seri.sutun + " = ? AND id <> ? AND silindi = 0";
        if (seri.ayirt)
            sql += QByteArray(" AND ") + seri.ayirt + " = '" + seri.ayirtDeger + "'";
        if (vt.tek(sql, {numara, id}))
            throw ServisHatasi(409, u"NUMARA_KULLANILDI"_s, u"%1 numarası daha önce kullanıldı."_s.arg(numara));
    }
}

// Draft numbers that a device gave without a network become real ones, the same in every record that carries them.
QJsonArray Defter::numaralandir(QJsonArray islemler)
{
    // The first pass gives real numbers where a series owns the field, the second puts them in
    // wherever the draft occurs. They cannot be one loop, because a record that only mentions the
    // draft may come before the document that owns it.
    for (const NumaraSerisi &seri : numaraSerileri) {
        for (const QJsonValue &islem : std::as_const(islemler)) {
            const QJsonObject alanlar = islem["alanlar"].toObject();
            const QString numara = alanlar[QLatin1String(seri.sutun)].toString();
            if (numara.startsWith("TASLAK-"_L1) && uyar(seri, islem["tablo"].toString(), [&](const char *ad) {
                    return alanlar[QLatin1String(ad)].toString();
                }))
                gercekNumara(numara, QLatin1String(seri.belgeTur));
        }
    }
    for (QJsonValueRef islem : islemler) {
        QJsonObject yeni = islem.toObject();
        // The earlier values are translated too: the books may hold the real number while the
        // device still knows the draft, and the comparison would report a conflict.
        for (const QString &kisim : {u"alanlar"_s, u"onceki"_s}) {
            QJsonObject alanlar = yeni[kisim].toObject();
            for (QJsonValueRef deger : alanlar)
                if (deger.toString().startsWith("TASLAK-"_L1))
                    deger = gercekNumara(deger.toString(), {});
            // Written back only when the part was there, so that no empty "onceki" is added.
            if (yeni.contains(kisim))
                yeni[kisim] = alanlar;
        }
        islem = yeni;
    }
    return islemler;
}

// Without a kind only a number that was given before; the draft itself when there is none.
QString Defter::gercekNumara(const QString &taslak, const QString &belgeTur)
{
    // The pairs outlast the package, so a later one that still carries the draft gets the same
    // number and not a second one.
    if (const auto bilinen = vt.tek("SELECT numara FROM servis_taslaklari WHERE taslak = ?", {taslak}))
        return (*bilinen)[0].toString();
    if (belgeTur.isEmpty())
        return taslak;
    const QString numara = numaraVer(belgeTur);
    vt.yaz("INSERT INTO servis_taslaklari (taslak, numara) VALUES (?, ?)", {taslak, numara});
    return numara;
}

// A block of one, put together as text: key FT2026, start 124 and width 6 give FT2026000124.
QString Defter::numaraVer(const QString &belgeTur)
{
    const QJsonObject blok = numaraAyir(belgeTur, 1);
    return blok["anahtar"].toString() +
           QString::number(blok["baslangic"].toInt()).rightJustified(blok["hane"].toInt(), u'0');
}

// The counter moves on by the whole block at once. Numbers that the receiver does not use are not
// given out again.
QJsonObject Defter::numaraBlogu(const QString &belgeTur) { return numaraAyir(belgeTur, blokBoyu); }

QJsonObject Defter::numaraAyir(const QString &belgeTur, int adet)
{
    // Both halves are needed: the series in the code names the table and column, the row in the
    // books gives prefix, year and width. Among several rows the default one comes first.
    const auto seri =
        std::ranges::find_if(numaraSerileri, [&](const auto &s) { return belgeTur == QLatin1String(s.belgeTur); });
    const auto satir = vt.tek("SELECT onek, yil_ekle, hane FROM belge_serileri WHERE belge_tur = ? AND silindi = 0"
                              " ORDER BY varsayilan DESC LIMIT 1",
                              {belgeTur});
    if (seri == std::end(numaraSerileri) || !satir)
        throw ServisHatasi(404, u"SERI_YOK"_s, u"Bu tür için numara serisi tanımlı değil: %1"_s.arg(belgeTur));

    const QString onek = satir->metin("onek");
    // The year is part of the key, so a new year has a counter of its own and begins at 1 unless
    // the books already hold numbers with that key.
    const QString anahtar = satir->bayrak("yil_ekle") ? onek + QString::number(QDate::currentDate().year()) : onek;
    const int hane = int(satir->sayi("hane"));
    qint64 son = 0;
    if (const auto sayac =
            vt.tek("SELECT son FROM servis_sayaclari WHERE belge_tur = ? AND anahtar = ?", {belgeTur, anahtar})) {
        son = (*sayac)[0].toLongLong();
    } else { // the first block goes on after the numbers that the books hold already
        const QByteArray sutun = seri->sutun;
        // The colon follows 9 in the character order, so the range covers the key followed by
        // digits. The fixed length makes the greatest text the greatest number; otherwise FT20269
        // would beat FT2026000123. That one yields 123, so a block of 100 runs from 124 to 223.
        // Without a match the result is NULL and counting begins at 1.
        const auto enBuyuk = vt.tek("SELECT MAX(" + sutun + ") FROM " + seri->tablo + " WHERE " + sutun +
                                        " BETWEEN ? AND ?"
                                        " AND LENGTH(" +
                                        sutun + ") = ?",
                                    {anahtar, QString(anahtar + u':'), anahtar.size() + hane});
        son = (*enBuyuk)[0].toString().mid(anahtar.size()).toLongLong();
    }
    // The counter is stored before the block is returned, and the next call reads it instead of
    // searching the books. "bitis" is the last number that belongs to the block, the same value as
    // the counter.
    vt.yaz("INSERT INTO servis_sayaclari (belge_tur, anahtar, son) VALUES (?, ?, ?)"
           " ON CONFLICT (belge_tur, anahtar) DO UPDATE SET son = excluded.son",
           {belgeTur, anahtar, son + adet});
    return {{"id", YerelYazici::yeniId()}, {"anahtar", anahtar}, {"onek", onek}, {"hane", hane},
            {"baslangic", son + 1},        {"bitis", son + adet}};
}
