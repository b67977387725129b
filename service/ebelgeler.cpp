/*
 * Plays the integrator of e-documents for one company, with a table servis_ebelgeler beside the
 * books. baslat makes and fills that table, so it has to come before everything else here. An
 * outgoing one starts in gonder or makbuzKes as "gonderiliyor", and ilerlet moves it on to
 * "gonderildi" and its end state once the time is up; iptalEt takes it back together with its
 * entries in the books. An incoming one is put into the box by gelsin, shows up after gelenleriAl,
 * may be answered with yanitla, and becomes a purchase invoice in iceAktar, by request or through
 * ilerlet after some days.
 */
#include "ebelgeler.h"

#include "cekirdek/senkron/kayit_kurallari.h"
#include "cekirdek/senkron/yerel_yazici.h"
#include "magaza/siparis_belgesi.h"
#include "temel/bicim.h"
#include "temel/ondalik.h"

using namespace Qt::StringLiterals;
using namespace servis;

static constexpr int sayfaBoyu = 50;
static constexpr int aktarimGunu = 7; // after so many days an incoming invoice is imported by itself

// tarih and gelis are UTC text in ISO form, which sorts and compares as text; degisim is in
// milliseconds since 1970, and null when nothing more is to happen. belge_id is null for a receipt
// of makbuzKes and for an incoming one that has no document in the books yet. icerik holds JSON.
static constexpr char tablolar[] =
    "CREATE TABLE servis_ebelgeler (id TEXT PRIMARY KEY, yon TEXT NOT NULL, tur TEXT NOT NULL, belge_id TEXT,"
    " tarih TEXT NOT NULL, belge_no TEXT NOT NULL, karsi_unvan TEXT NOT NULL, karsi_vkn TEXT NOT NULL,"
    " tutar TEXT NOT NULL, doviz_kod TEXT NOT NULL, durum TEXT NOT NULL, durum_aciklama TEXT, profil TEXT, yanit TEXT,"
    " ice_aktarildi INTEGER NOT NULL DEFAULT 0, aktarim TEXT, ettn TEXT NOT NULL, icerik TEXT, gelis TEXT,"
    " degisim INTEGER, son_durum TEXT);" // when the state changes next, and the one it ends in
    "CREATE INDEX servis_ebelge_belge ON servis_ebelgeler (belge_id);"
    "CREATE INDEX servis_ebelge_degisim ON servis_ebelgeler (degisim) WHERE degisim IS NOT NULL;"
    "CREATE INDEX servis_ebelge_tarih ON servis_ebelgeler (yon, tarih)";

// Times are those of the server, which lives in another zone.
static QString sunucuAni(const QDateTime &an) { return an.toUTC().toString(Qt::ISODate); }
// The stored moment is a local midnight in UTC, so the day can't be cut from the text. At three
// hours ahead of UTC, 5 March is stored as 4 March 21:00Z, and only the way back through local
// time gives the 5th.
static QDate yerelGun(const Satir &ebelge)
{
    return QDateTime::fromString(ebelge.metin("tarih"), Qt::ISODate).toLocalTime().date();
}

static QString metin(const QJsonObject &o)
{
    return QString::fromUtf8(QJsonDocument(o).toJson(QJsonDocument::Compact));
}
// Turns a row into an object with the column names as keys. A null column stays in it as a JSON
// null.
static QJsonObject nesne(const Satir &s)
{
    QJsonObject sonuc;
    for (qsizetype i = 0; i < s.hepsi().size(); ++i)
        sonuc[s.sutunlar()[i]] = QJsonValue::fromVariant(s[int(i)]);
    return sonuc;
}

static Satirlar satirlari(VtDosyasi &vt, const QString &belgeId)
{
    return vt.oku("SELECT * FROM belge_satirlari WHERE belge_id = ? AND silindi = 0 ORDER BY sira", {belgeId});
}

// Builds the INSERT from the fields given: id and yon make "(id,yon) VALUES (?,?)". The names go
// into the statement as they are, so they must be column names written in the code; the values are
// bound. A column left out gets its default, and a NOT NULL one without a default makes the insert
// fail.
void Ebelgeler::kaydet(Alanlar alanlar)
{
    QStringList adlar;
    QStringList yerler;
    QVariantList degerler;
    for (const auto &[ad, deger] : std::as_const(alanlar)) {
        adlar << ad;
        yerler << u"?"_s;
        degerler << deger;
    }
    vt.yaz("INSERT INTO servis_ebelgeler (" + adlar.join(u',').toUtf8() + ") VALUES (" + yerler.join(u',').toUtf8() +
               ")",
           degerler);
}

// Throws 404 for an unknown id, so the callers go on without a check.
Satir Ebelgeler::bul(const QString &id)
{
    const auto ebelge = vt.tek("SELECT * FROM servis_ebelgeler WHERE id = ?", {id});
    if (!ebelge)
        throw ServisHatasi(404, u"EBELGE_YOK"_s, u"E-belge bulunamadı."_s);
    return *ebelge;
}

void Ebelgeler::baslat()
{
    // The table itself is the sign that this has run. A second start leaves it as it is, with all
    // that has happened since.
    if (vt.tek("SELECT 1 FROM sqlite_master WHERE name = 'servis_ebelgeler'"))
        return;
    vt.komut(tablolar);
    // Takes over sales documents that already have an e-document state. Without an ettn the
    // document's own id stands in for it. The kind follows the same choice as in gonder, and an
    // invoice whose card is missing becomes "earsiv", as IIF takes null for false. degisim stays
    // null, so ilerlet leaves these in the state they have.
    vt.komut("INSERT OR IGNORE INTO servis_ebelgeler (id, yon, tur, belge_id, tarih, belge_no, karsi_unvan, karsi_vkn,"
             " tutar, doviz_kod, durum, profil, ettn)"
             " SELECT COALESCE(b.ebelge_ettn, b.id), 'giden', CASE b.tur WHEN 'satis_irsaliyesi' THEN 'eirsaliye'"
             " WHEN 'mustahsil_makbuzu' THEN 'emustahsil' ELSE IIF(c.efatura_mukellefi, 'efatura', 'earsiv') END,"
             " b.id, STRFTIME('%Y-%m-%dT%H:%M:%SZ', b.tarih, 'utc'), COALESCE(b.ebelge_no, b.belge_no), b.cari_unvan,"
             " b.cari_vergi_no, b.genel_toplam, COALESCE(b.doviz_kod, 'TRY'), b.ebelge_durum, 'TEMELFATURA',"
             " COALESCE(b.ebelge_ettn, b.id) FROM belgeler b LEFT JOIN cariler c ON c.id = b.cari_id"
             " WHERE b.silindi = 0 AND b.ebelge_durum IS NOT NULL"
             " AND b.tur IN ('satis_faturasi', 'satis_irsaliyesi', 'mustahsil_makbuzu')");
    // Purchase documents with an ettn count as received and accepted, so yanitla refuses them.
    // Invoices are marked as imported, since their document is in the books already; dispatch
    // notes are not, and iceAktar doesn't take them. The amount is the one in foreign currency
    // where there is one.
    vt.komut("INSERT OR IGNORE INTO servis_ebelgeler (id, yon, tur, belge_id, tarih, belge_no, karsi_unvan, karsi_vkn,"
             " tutar, doviz_kod, durum, yanit, profil, ettn, ice_aktarildi, aktarim)"
             " SELECT ebelge_ettn, 'gelen', IIF(tur = 'alis_faturasi', 'efatura', 'eirsaliye'), id,"
             " STRFTIME('%Y-%m-%dT%H:%M:%SZ', tarih, 'utc'), ebelge_no, cari_unvan, cari_vergi_no,"
             " COALESCE(doviz_genel_toplam, genel_toplam), COALESCE(doviz_kod, 'TRY'), 'kabul', 'kabul',"
             " IIF(tur = 'alis_faturasi', 'TICARIFATURA', 'TEMELIRSALIYE'), ebelge_ettn, tur = 'alis_faturasi',"
             " IIF(tur = 'alis_faturasi', 'elle', NULL) FROM belgeler"
             " WHERE silindi = 0 AND ebelge_ettn IS NOT NULL AND tur IN ('alis_faturasi', 'alis_irsaliyesi')");

    // Goods that the company has cards for, so that an import finds them by code and moves stock.
    // The rate goes in as a number because toInt, with which it is read later, gives 0 for text.
    // At 20 percent one such line comes to 1014.00 + 202.80 = 1216.80.
    QJsonArray mallar;
    for (const Satir &s :
         vt.oku("SELECT kod, ad, birim, kdv_orani FROM stoklar WHERE silindi = 0 ORDER BY kod LIMIT 2"))
        mallar << QJsonObject{{"kod", s.metin("kod")},     {"ad", s.metin("ad")},
                              {"birim", s.metin("birim")}, {"miktar", "12"},
                              {"fiyat", "84.50"},          {"kdv", int(ond(s["kdv_orani"]).tamSayi())}};
    // The IN test gives 1 or 0, so with DESC suppliers that have sent a purchase invoice come
    // first, and within each group the lowest code.
    const auto bilinen = vt.tek("SELECT unvan, vergi_no FROM cariler WHERE silindi = 0 AND vergi_no <> ''"
                                " ORDER BY id IN (SELECT cari_id FROM belgeler WHERE tur = 'alis_faturasi') DESC, kod"
                                " LIMIT 1");
    // From a known supplier, so its import opens no new card; its profile allows no answer. A
    // company without goods or without such a card doesn't get it.
    if (!mallar.isEmpty() && bilinen)
        gelsin({{"karsi_unvan", bilinen->metin("unvan")},
                {"karsi_vkn", bilinen->metin("vergi_no")},
                {"profil", "TEMELFATURA"},
                {"satirlar", mallar}});
    gelsin({});
    // The order matters: what came before this call is in the list from the start, while the two
    // below wait in the box until gelenleriAl runs again.
    gelenleriAl();
    gelsin({{"karsi_unvan", u"Körfez Soğuk Hava Depoculuk Limited Şirketi"_s}, {"karsi_vkn", "5730186426"}});
    gelsin({{"tur", "eirsaliye"}, {"profil", "TEMELIRSALIYE"}, {"satirlar", mallar}});
}

// ---------------------------------------------------------------- time passes
void Ebelgeler::durumVer(const Satir &ebelge, const QString &durum, const QString &aciklama)
{
    vt.yaz("UPDATE servis_ebelgeler SET durum = ?, durum_aciklama = ? WHERE id = ?", {durum, aciklama, ebelge["id"]});
    // The state is repeated in the document only for outgoing ones. An incoming one has a belge_id
    // too after its import, but its document doesn't carry the state on. A receipt of makbuzKes
    // has no document.
    if (const QString belge = ebelge.metin("belge_id"); !belge.isEmpty() && ebelge.metin("yon") == "giden"_L1)
        d.guncelle(u"belgeler"_s, belge, {{u"ebelge_durum"_s, durum}});
}

// Catches up with all that has fallen due since the last call, the earliest first. Rows with a
// null degisim never fit the condition. Each pass moves one e-document by one step, and after two
// steps at most its degisim is null, so the loop ends.
void Ebelgeler::ilerlet()
{
    const QDateTime simdi = QDateTime::currentDateTimeUtc();
    while (const auto ebelge = vt.tek("SELECT * FROM servis_ebelgeler WHERE degisim <= ? ORDER BY degisim LIMIT 1",
                                      {simdi.toMSecsSinceEpoch()})) {
        vt.yazimda([&] {
            const bool yolda = ebelge->metin("durum") == "gonderiliyor"_L1;
            const QString sonDurum = ebelge->metin("son_durum");
            // The next time counts from the last one and not from now, so a long pause is made up
            // in one call. With a step of 1000 and a first change at 1000, a call at 5000 sets
            // "gonderildi" and 2000, finds that due as well, and sets the end state and null.
            vt.yaz("UPDATE servis_ebelgeler SET degisim = ? WHERE id = ?",
                   {yolda ? QVariant(ebelge->sayi("degisim") + seyir.sure.count()) : QVariant(), (*ebelge)["id"]});
            if (yolda)
                durumVer(*ebelge, u"gonderildi"_s);
            else
                durumVer(*ebelge, sonDurum,
                         sonDurum == "hata"_L1  ? u"Şema denetiminden geçmedi."_s
                         : sonDurum == "red"_L1 ? u"Alıcı belgeyi reddetti."_s
                                                : QString());
        });
    }
    // What came exactly seven days ago or earlier is due: arrived on 1 March at 10:00Z, it is
    // imported from 8 March 10:00Z on. The conditions are those that iceAktar checks, so it
    // refuses none of these.
    for (const Satir &e : vt.oku("SELECT id FROM servis_ebelgeler WHERE yon = 'gelen' AND tur = 'efatura'"
                                 " AND ice_aktarildi = 0 AND durum <> 'red' AND gelis <= ?",
                                 {sunucuAni(simdi.addDays(-aktarimGunu))}))
        iceAktar(e.metin("id"), u"otomatik"_s);
}

// ---------------------------------------------------------------- outgoing
static bool vergiNoMu(const QString &no)
{
    // Ten digits for a tax number, eleven for an identity number. Only length and digits are
    // checked, not the check digits.
    return (no.size() == 10 || no.size() == 11) && std::ranges::all_of(no, [](QChar c) { return c.isDigit(); });
}

// The buyer is who the card says, as it stands now.
static QString kimlikNo(const Satir &cari, const QString &tur)
{
    // The tax number goes first, and the identity number counts only when that is empty.
    const QString no = cari.metin(cari.metin("vergi_no").isEmpty() ? "tc_kimlik_no" : "vergi_no");
    // Only an "earsiv" may go to a buyer without a number. A number that is there but malformed is
    // refused below for this kind too.
    if (no.isEmpty() && tur == "earsiv"_L1)
        return nihaiTuketici;
    if (!vergiNoMu(no))
        throw ServisHatasi(422, u"ALICI_EKSIK"_s, u"Alıcının vergi veya TC kimlik numarası eksik."_s);
    return no;
}
static QString unvani(const Satir &cari)
{
    return cari.metin("unvan").isEmpty() ? cari.metin("ad") + u' ' + cari.metin("soyad") : cari.metin("unvan");
}

// Checks the document, picks the kind of e-document, and then writes the e-document and its state
// in the books together. It returns while the state is still "gonderiliyor"; all later states come
// from ilerlet.
QJsonObject Ebelgeler::gonder(const QString &belgeId, const QString &belgeTur, const QJsonObject &istek)
{
    const auto belge = vt.satirOku(u"belgeler"_s, belgeId);
    if (!belge || belge->bayrak("silindi") || belge->metin("tur") != belgeTur)
        throw ServisHatasi(404, u"BELGE_YOK"_s, u"Belge bulunamadı."_s);
    const QString durum = belge->metin("ebelge_durum");
    // An empty state means never sent, and after "hata" it may be sent again. Every other state,
    // "iptal" and "red" among them, is refused.
    if (!QStringList{QString(), u"bekliyor"_s, u"hata"_s}.contains(durum))
        throw ServisHatasi(409, u"EBELGE_VAR"_s,
                           u"Bu belge daha önce gönderilmiş: %1"_s.arg(belge->metin("ebelge_no")));
    const Satirlar satirlar = satirlari(vt, belgeId);
    const auto cari = vt.satirOku(u"cariler"_s, belge->metin("cari_id"));
    if (belge->bayrak("iptal") || satirlar.isEmpty() || !cari)
        throw ServisHatasi(422, u"GONDERILEMEZ"_s, u"Bu belge gönderilemez."_s);
    const bool fatura = belgeTur == "satis_faturasi"_L1;
    // The buyer's card decides between "efatura" and "earsiv", and only for an invoice; the other
    // two kinds follow from the document alone.
    const QString tur = belgeTur == "satis_irsaliyesi"_L1   ? u"eirsaliye"_s
                        : !fatura                           ? u"emustahsil"_s
                        : cari->bayrak("efatura_mukellefi") ? u"efatura"_s
                                                            : u"earsiv"_s;
    const QString vkn = kimlikNo(*cari, tur);
    // Three letters and the last 13 characters of the document's number: SAT2024000000012 becomes
    // AKR2024000000012. A shorter number is taken whole. Both kinds of invoice share one prefix.
    const QString no = (fatura                  ? "AKR"_L1
                        : tur == "eirsaliye"_L1 ? "AKI"_L1
                                                : "AKM"_L1) +
                       belge->metin("belge_no").right(13);
    // New at each sending, while the number above comes from the document and stays the same when
    // a failed one is sent again.
    const QString ettn = YerelYazici::yeniId();
    QJsonArray kalemler;
    for (const Satir &s : satirlar)
        kalemler << nesne(s);
    // A copy of the document, its lines and the card as they are now. Later changes in the books
    // don't reach it.
    QJsonObject icerik{{"belge", nesne(*belge)}, {"satirlar", kalemler}, {"cari", nesne(*cari)}};
    icerik["istek"] = istek;
    vt.yazimda([&] {
        vt.yaz("DELETE FROM servis_ebelgeler WHERE belge_id = ? AND durum = 'hata'", {belgeId}); // this one replaces it
        // The end state is fixed here, so a later change of the course doesn't alter it for this
        // one. Without an end state degisim is null, and the e-document stays "gonderiliyor".
        kaydet({{u"id"_s, YerelYazici::yeniId()},
                {u"yon"_s, u"giden"_s},
                {u"tur"_s, tur},
                {u"belge_id"_s, belgeId},
                {u"tarih"_s, sunucuAni(QDate::fromString(belge->metin("tarih"), Qt::ISODate).startOfDay())},
                {u"belge_no"_s, no},
                {u"karsi_unvan"_s, unvani(*cari)},
                {u"karsi_vkn"_s, vkn},
                {u"tutar"_s, belge->metin("genel_toplam")},
                {u"doviz_kod"_s, u"TRY"_s},
                {u"durum"_s, u"gonderiliyor"_s},
                {u"profil"_s, u"TEMELFATURA"_s},
                {u"ettn"_s, ettn},
                {u"icerik"_s, metin(icerik)},
                {u"degisim"_s, seyir.sonDurum.isNull()
                                   ? QVariant()
                                   : QVariant(QDateTime::currentMSecsSinceEpoch() + seyir.sure.count())},
                {u"son_durum"_s, seyir.sonDurum}});
        // The document gets the same number and ettn as the e-document. Its state is what refuses
        // a second sending above.
        d.guncelle(u"belgeler"_s, belgeId,
                   {{u"ebelge_durum"_s, u"gonderiliyor"_s}, {u"ebelge_no"_s, no}, {u"ebelge_ettn"_s, ettn}});
    });
    return {{"tur", tur}, {"belge_no", no}};
}

// The customer owes what is to be collected.
QJsonObject Ebelgeler::makbuzKes(const QJsonObject &istek)
{
    const auto cari = vt.satirOku(u"cariler"_s, istek["cari_id"].toString());
    const QDate gun = QDate::fromString(istek["tarih"].toString(), Qt::ISODate);
    if (!cari || cari->bayrak("silindi") || !gun.isValid())
        throw ServisHatasi(422, u"GECERSIZ_ISTEK"_s, u"Müşteri veya tarih geçersiz."_s);
    // "esmm" is not "earsiv", so a customer without a number is refused here.
    const QString vkn = kimlikNo(*cari, u"esmm"_s);

    // A rate that is missing or no whole number is read as 0 by toInt and takes nothing off.
    const auto yuzde = [](const Ondalik &tutar, const QJsonValue &oran) {
        return (tutar * oran.toInt()).bol(100).y(2);
    };
    Ondalik brut;
    Ondalik kdv;
    const QJsonArray satirlar = istek["satirlar"].toArray();
    for (const QJsonValue &s : satirlar) {
        // Each line must have a name and an amount above zero, or the whole receipt is refused
        // before anything is written.
        const Ondalik tutar = ond(s["brut"].toVariant()).y(2);
        if (!tutar.pozitif() || s["ad"].toString().isEmpty())
            throw ServisHatasi(422, u"GECERSIZ_ISTEK"_s, u"Hizmet adı veya ücreti eksik."_s);
        brut += tutar;
        kdv += yuzde(tutar, s["kdv_orani"]);
    }
    // Fee and VAT, less the tax withheld on the fee and the part of the VAT that the customer pays
    // himself. A fee of 1000 with rates of 20, 20 and 90 gives 1000 + 200 - 200 - 180 = 820. With
    // no lines it is zero and refused below.
    const Ondalik tahsil = brut + kdv - yuzde(brut, istek["stopaj_orani"]) - yuzde(kdv, istek["tevkifat_orani"]);
    if (!tahsil.pozitif())
        throw ServisHatasi(422, u"GECERSIZ_ISTEK"_s, u"Makbuzun hizmet satırı yok."_s);

    const QString id = YerelYazici::yeniId();
    // Numbers count on over all years; only the year in front comes from the receipt's date, so
    // the first one of 2024 in an empty table is AKS2024000000001. A cancelled receipt keeps its
    // row, so its number isn't given out again.
    const qint64 sayi = (*vt.tek("SELECT COUNT(*) FROM servis_ebelgeler WHERE tur = 'esmm'"))[0].toLongLong();
    const QString no = u"AKS%1%2"_s.arg(gun.year()).arg(sayi + 1, 9, 10, QChar(u'0'));
    vt.yazimda([&] {
        kaydet({{u"id"_s, id},
                {u"yon"_s, u"giden"_s},
                {u"tur"_s, u"esmm"_s},
                {u"tarih"_s, sunucuAni(gun.startOfDay())},
                {u"belge_no"_s, no},
                {u"karsi_unvan"_s, unvani(*cari)},
                {u"karsi_vkn"_s, vkn},
                {u"tutar"_s, tahsil.m(2)},
                {u"doviz_kod"_s, u"TRY"_s},
                {u"durum"_s, u"gonderiliyor"_s},
                {u"ettn"_s, YerelYazici::yeniId()},
                {u"icerik"_s, metin({{"istek", istek}})},
                {u"degisim"_s, QDateTime::currentMSecsSinceEpoch() + seyir.sure.count()},
                {u"son_durum"_s, seyir.sonDurum}});
        // There is no row in belgeler behind a receipt, so the entry names the e-document itself
        // as its source. iptalEt finds it again by this pair of kaynak_tur and kaynak_id.
        d.ekle(u"cari_hareketleri"_s, {{u"cari_id"_s, cari->metin("id")},
                                       {u"tarih"_s, Bicim::sunucuTarih(gun)},
                                       {u"vade"_s, Bicim::sunucuTarih(gun)},
                                       {u"islem_turu"_s, u"fatura"_s},
                                       {u"evrak_no"_s, no},
                                       {u"aciklama"_s, u"Serbest meslek makbuzu"_s},
                                       {u"borc"_s, tahsil.m(2)},
                                       {u"kaynak_tur"_s, u"esmm"_s},
                                       {u"kaynak_id"_s, id}});
    });
    return {{"tur", "esmm"}, {"belge_no", no}};
}

// Marks the entries of one source as deleted in all four ledgers; the rows stay. Kind and id are
// both needed to name a source. Rows that are marked already are passed over, so a second call
// changes nothing.
void Ebelgeler::hareketleriSil(const QString &kaynakTur, const QString &kaynakId)
{
    for (const QString &tablo :
         {u"cari_hareketleri"_s, u"stok_hareketleri"_s, u"kasa_hareketleri"_s, u"banka_hareketleri"_s})
        for (const Satir &h :
             vt.oku("SELECT id FROM " + tablo.toUtf8() + " WHERE kaynak_id = ? AND kaynak_tur = ? AND silindi = 0",
                    {kaynakId, kaynakTur}))
            d.guncelle(tablo, h.metin("id"), {{u"silindi"_s, 1}});
}

// As deleting the document would: what it continued is open again, and a dispatch note owes by itself once more.
void Ebelgeler::belgeyiGeriAl(const QString &belgeId)
{
    // Entries of both kinds carry the document's id as their source.
    hareketleriSil(u"belge"_s, belgeId);
    hareketleriSil(u"recete"_s, belgeId);
    // Takes the quantity of this document off what the order line counts as delivered, but not
    // below zero: 10 delivered less 4 here leaves 6, and 3 less 4 leaves 0. Only sources whose
    // type ends in "siparis" keep this count.
    for (const Satir &s :
         vt.oku("SELECT k.id, k.teslim_miktar, s.miktar FROM belge_satirlari s"
                " JOIN belge_satirlari k ON k.id = s.kaynak_satir_id JOIN belgeler b ON b.id = k.belge_id"
                " WHERE s.belge_id = ? AND s.silindi = 0 AND b.tur LIKE '%siparis'",
                {belgeId}))
        d.guncelle(u"belge_satirlari"_s, s.metin("id"),
                   {{u"teslim_miktar"_s, std::max(Ondalik(), ond(s["teslim_miktar"]) - ond(s["miktar"])).m(4)}});
    // DISTINCT, because several lines may come from the same source document, which must be
    // reopened once and not once for each line.
    for (const Satir &k :
         vt.oku("SELECT DISTINCT b.id, b.tur, b.durum_kod FROM belge_satirlari s"
                " JOIN belge_satirlari k ON k.id = s.kaynak_satir_id JOIN belgeler b ON b.id = k.belge_id"
                " WHERE s.belge_id = ? AND s.silindi = 0",
                {belgeId})) {
        const QString id = k.metin("id");
        const QString tur = k.metin("tur");
        if (tur.endsWith("siparis"_L1) || tur.endsWith("teklif"_L1)) {
            if (k.sayi("durum_kod") == 3) // somebody may have called it off since
                d.guncelle(u"belgeler"_s, id, {{u"durum_kod"_s, 2}});
            continue;
        }
        // What gets here is neither order nor quote. The link to the invoice goes, so the note can
        // be invoiced again.
        d.guncelle(u"belgeler"_s, id, {{u"faturalandi"_s, 0}, {u"fatura_id"_s, QVariant()}});
        // One that was invoiced after its period was locked has its own row still, and one against it.
        const bool satis = tur.startsWith("satis"_L1);
        // A sale makes the customer owe in borc, a purchase makes the company owe in alacak. The
        // amounts are cast in the queries because they must be compared as numbers.
        const QByteArray borclu = satis ? "borc" : "alacak";
        const QByteArray irsaliye = "SELECT * FROM cari_hareketleri WHERE kaynak_id = ? AND islem_turu = 'irsaliye'";
        // The entry against the note's own has zero on the owing side. Once it is gone, an own
        // entry that is still there counts in full again: 500 owed and 500 against it becomes 500
        // owed.
        for (const Satir &karsi : vt.oku(irsaliye + " AND silindi = 0 AND CAST(" + borclu + " AS REAL) = 0", {id}))
            d.guncelle(u"cari_hareketleri"_s, karsi.metin("id"), {{u"silindi"_s, 1}});
        // A living entry sorts before deleted ones, and among those the latest change comes first.
        // If the living one is found there is nothing to restore, and without any entry there is
        // nothing to copy.
        const auto borc = vt.tek(
            irsaliye + " AND CAST(" + borclu + " AS REAL) > 0 ORDER BY silindi, senkron_sira DESC LIMIT 1", {id});
        if (!borc || !borc->bayrak("silindi"))
            continue;
        // The deleted entry comes back as a new record and stays deleted itself. The columns in
        // ortakSutunlar are left out of the copy.
        Alanlar yeni;
        for (const QString &sutun : borc->sutunlar())
            if (!kayit::ortakSutunlar.contains(sutun))
                yeni.append({sutun, (*borc)[sutun]});
        d.ekle(u"cari_hareketleri"_s, yeni);
    }
}

void Ebelgeler::iptalEt(const QString &id)
{
    const Satir ebelge = bul(id);
    const QString tur = ebelge.metin("tur");
    const QString durum = ebelge.metin("durum");
    // An e-invoice and an e-dispatch note can't be taken back here, whatever their state.
    if (tur != "earsiv"_L1 && tur != "esmm"_L1 && tur != "emustahsil"_L1)
        throw ServisHatasi(422, u"IPTAL_EDILEMEZ"_s, u"Bu tür e-belge iptal edilemez."_s);
    // One that is still on its way has to arrive first, and one that failed or is cancelled
    // already has nothing to take back.
    if (durum != "gonderildi"_L1 && durum != "basarili"_L1)
        throw ServisHatasi(409, u"IPTAL_EDILEMEZ"_s, u"Bu e-belge bu durumda iptal edilemez."_s);
    vt.yazimda([&] {
        // Clearing degisim matters for one in "gonderildi": otherwise ilerlet would later put its
        // end state over the cancellation.
        vt.yaz("UPDATE servis_ebelgeler SET durum = 'iptal', degisim = NULL WHERE id = ?", {id});
        // No document means a receipt of makbuzKes, whose entries have the e-document as their
        // source. Otherwise the document's entries go, what it continued is reopened, and it stays
        // in the books marked as cancelled.
        if (const QString belge = ebelge.metin("belge_id"); belge.isEmpty()) {
            hareketleriSil(tur, id);
        } else {
            belgeyiGeriAl(belge);
            d.guncelle(u"belgeler"_s, belge, {{u"iptal"_s, 1}, {u"ebelge_durum"_s, u"iptal"_s}});
        }
    });
}

// ---------------------------------------------------------------- incoming
QString Ebelgeler::gelsin(QJsonObject e)
{
    const QDateTime simdi = QDateTime::currentDateTime();
    const QString id = YerelYazici::yeniId();
    const qint64 sayi = (*vt.tek("SELECT COUNT(*) FROM servis_ebelgeler WHERE yon = 'gelen'"))[0].toLongLong();
    // A whole e-invoice by itself, so a test names only what it cares about.
    const QJsonObject varsayilan{{"tur", "efatura"},
                                 {"tarih", sunucuAni(simdi.date().startOfDay())},
                                 {"gelis", sunucuAni(simdi)},
                                 {"belge_no", u"GLN%1%2"_s.arg(simdi.date().year()).arg(sayi + 1, 9, 10, QChar(u'0'))},
                                 {"karsi_unvan", u"Marmara Ambalaj Sanayi ve Ticaret Anonim Şirketi"_s},
                                 {"karsi_vkn", "6120345671"},
                                 {"profil", "TICARIFATURA"},
                                 {"satirlar", QJsonArray{QJsonObject{{"kod", "AMB-040"},
                                                                     {"ad", u"Koli, 40 x 30 x 25"_s},
                                                                     {"birim", "Adet"},
                                                                     {"miktar", "250"},
                                                                     {"fiyat", "11.75"},
                                                                     {"kdv", 20}}}}};
    // A key that is there counts as given even when its value is empty, so an empty list of lines
    // stays empty and the total is zero.
    for (auto v = varsayilan.begin(); v != varsayilan.end(); ++v)
        if (!e.contains(v.key()))
            e[v.key()] = v.value();
    // The total is worked out from the lines and never taken from the caller. The default line
    // gives 250 x 11.75 = 2937.50, VAT of 587.50 and 3525.00 in all. Quantity and price must be
    // text, since toString gives an empty string for a JSON number, while the rate must be a
    // number.
    Ondalik toplam;
    const QJsonArray satirlar = e["satirlar"].toArray();
    for (const QJsonValue &s : satirlar) {
        const Ondalik matrah = (ond(s["miktar"].toString()) * ond(s["fiyat"].toString())).y(2);
        toplam += matrah + (matrah * s["kdv"].toInt()).bol(100).y(2);
    }
    // In the box it can't be listed, answered or imported yet. Still, the days until the automatic
    // import count from gelis, its arrival there, and not from the time it is fetched.
    Alanlar alanlar{{u"id"_s, id},
                    {u"yon"_s, u"kutuda"_s},
                    {u"tutar"_s, toplam.m(2)},
                    {u"doviz_kod"_s, u"TRY"_s},
                    {u"durum"_s, u"gelen"_s},
                    {u"ettn"_s, YerelYazici::yeniId()},
                    {u"icerik"_s, metin({{"satirlar", satirlar}})}};
    for (const QString &ad :
         {u"tur"_s, u"tarih"_s, u"gelis"_s, u"belge_no"_s, u"karsi_unvan"_s, u"karsi_vkn"_s, u"profil"_s})
        alanlar.append({ad, e[ad].toString()});
    kaydet(alanlar);
    return id;
}

// Empties the box. Called again with nothing new in between, it finds no row to change.
int Ebelgeler::gelenleriAl() { return vt.yaz("UPDATE servis_ebelgeler SET yon = 'gelen' WHERE yon = 'kutuda'"); }

void Ebelgeler::yanitla(const QString &id, bool kabul, const QString &aciklama)
{
    const Satir ebelge = bul(id);
    // Only this profile takes an answer, and only one: yanit is null until then.
    if (ebelge.metin("yon") != "gelen"_L1 || ebelge.metin("profil") != "TICARIFATURA"_L1 || !ebelge["yanit"].isNull())
        throw ServisHatasi(409, u"YANITLANAMAZ"_s, u"Bu fatura yanıtlanamaz."_s);
    if (!kabul && aciklama.isEmpty())
        throw ServisHatasi(422, u"GECERSIZ_ISTEK"_s, u"Red gerekçesi boş olamaz."_s);
    const QString yanit = kabul ? u"kabul"_s : u"red"_s;
    // The answer becomes the state as well, with one bound value for both columns. A state of
    // "red" keeps the invoice out of iceAktar, out of the automatic import and out of the count in
    // bekleyenler.
    vt.yaz("UPDATE servis_ebelgeler SET yanit = ?1, durum = ?1, durum_aciklama = ?2 WHERE id = ?3",
           {yanit, aciklama, id});
}

// Makes a purchase invoice out of an incoming e-invoice, with supplier card, lines, stock and
// debt, and tells whether the card had to be opened. aktarim records how it came about, such as
// "otomatik" from ilerlet.
bool Ebelgeler::iceAktar(const QString &id, const QString &aktarim)
{
    const Satir ebelge = bul(id);
    // The mark set at the end of a first import is what refuses a second one here.
    if (ebelge.metin("yon") != "gelen"_L1 || ebelge.metin("tur") != "efatura"_L1 || ebelge.bayrak("ice_aktarildi") ||
        ebelge.metin("durum") == "red"_L1)
        throw ServisHatasi(409, u"AKTARILAMAZ"_s, u"Bu fatura içe aktarılamaz veya daha önce aktarılmış."_s);

    const QString unvan = ebelge.metin("karsi_unvan");
    const QString vkn = ebelge.metin("karsi_vkn");
    const QString gun = Bicim::sunucuTarih(yerelGun(ebelge));
    bool yeniCari = false;
    vt.yazimda([&] {
        // The supplier is looked up by number and not by name, in both columns, since a sole
        // trader may be recorded under an identity number.
        const auto cari = vt.tek("SELECT id FROM cariler WHERE silindi = 0 AND ? IN (vergi_no, tc_kimlik_no)", {vkn});
        yeniCari = !cari;
        // Ten characters make it a tax number; any other length is stored as an identity number.
        const QString cariId = cari ? cari->metin("id")
                                    : d.ekle(u"cariler"_s, {{u"kod"_s, d.numaraVer(u"cari_kod"_s)},
                                                            {u"unvan"_s, unvan},
                                                            {vkn.size() == 10 ? u"vergi_no"_s : u"tc_kimlik_no"_s, vkn},
                                                            {u"efatura_mukellefi"_s, 1}});
        // The default warehouse, or the oldest one if none is the default. With no warehouse at
        // all this is empty.
        const auto depo =
            vt.tek("SELECT id FROM depolar WHERE silindi = 0 ORDER BY varsayilan DESC, olusturma LIMIT 1");
        // The invoice gets the company's own next number, and the supplier's number is kept in
        // ebelge_no. The head is written first, without totals, because the lines need its id.
        const QString belgeNo = d.numaraVer(u"alis_faturasi"_s);
        const QString belgeId = d.ekle(u"belgeler"_s, {{u"tur"_s, u"alis_faturasi"_s},
                                                       {u"belge_no"_s, belgeNo},
                                                       {u"tarih"_s, gun},
                                                       {u"cari_id"_s, cariId},
                                                       {u"cari_unvan"_s, unvan},
                                                       {u"cari_vergi_no"_s, vkn},
                                                       {u"ebelge_no"_s, ebelge["belge_no"]},
                                                       {u"ebelge_ettn"_s, ebelge["ettn"]}});
        Ondalik matrahlar;
        Ondalik kdvler;
        Ondalik miktarlar;
        int sira = 0;
        const QJsonArray satirlar = QJsonDocument::fromJson(ebelge.metin("icerik").toUtf8())["satirlar"].toArray();
        for (const QJsonValue &s : satirlar) {
            const Ondalik miktar = ond(s["miktar"].toString());
            const Ondalik fiyat = ond(s["fiyat"].toString());
            // The same steps as in gelsin, so the invoice's total agrees with the amount shown in
            // the list.
            const Ondalik matrah = (miktar * fiyat).y(2);
            const Ondalik kdv = (matrah * s["kdv"].toInt()).bol(100).y(2);
            // The supplier's code may be the code of a card or one of its barcodes.
            const auto stok =
                vt.tek("SELECT id, varsayilan_depo_id FROM stoklar WHERE silindi = 0 AND (kod = ?1 OR id IN"
                       " (SELECT stok_id FROM stok_barkodlari WHERE barkod = ?1 AND silindi = 0))",
                       {s["kod"].toString()});
            // The card's own warehouse goes before the general one. A line without a card has
            // none.
            const QVariant depoId = !stok ? QVariant()
                                    : stok->metin("varsayilan_depo_id").isEmpty() && depo
                                        ? (*depo)["id"]
                                        : (*stok)["varsayilan_depo_id"];
            // Goods without a card don't stop the import; they become a "manuel" line with no
            // stock_id value, which keeps code, name and unit as text.
            const QString satirId = d.ekle(u"belge_satirlari"_s, {{u"belge_id"_s, belgeId},
                                                                  {u"sira"_s, ++sira},
                                                                  {u"satir_tipi"_s, stok ? u"stok"_s : u"manuel"_s},
                                                                  {u"stok_id"_s, stok ? (*stok)["id"] : QVariant()},
                                                                  {u"kod"_s, s["kod"].toString()},
                                                                  {u"ad"_s, s["ad"].toString()},
                                                                  {u"birim"_s, s["birim"].toString()},
                                                                  {u"depo_id"_s, depoId},
                                                                  {u"miktar"_s, miktar.m(4)},
                                                                  {u"girilen_fiyat"_s, fiyat.m(6)},
                                                                  {u"net_fiyat"_s, fiyat.m(6)},
                                                                  {u"ara_tutar"_s, matrah.m(2)},
                                                                  {u"kdv_orani"_s, Ondalik(s["kdv"].toInt()).m(2)},
                                                                  {u"kdv_tutar"_s, kdv.m(2)},
                                                                  {u"toplam"_s, (matrah + kdv).m(2)}});
            // Only a line with a card moves stock. Its value is the amount without VAT, and it
            // names the invoice and the line as its source, so the entry can be traced back to
            // both.
            if (stok)
                d.ekle(u"stok_hareketleri"_s, {{u"stok_id"_s, (*stok)["id"]},
                                               {u"depo_id"_s, depoId},
                                               {u"tarih"_s, gun + u" 09:00:00"_s},
                                               {u"yon"_s, 1},
                                               {u"islem_turu"_s, u"fatura"_s},
                                               {u"miktar"_s, miktar.m(4)},
                                               {u"birim_fiyat"_s, fiyat.m(6)},
                                               {u"tutar"_s, matrah.m(2)},
                                               {u"maliyete_ekle"_s, 1},
                                               {u"evrak_no"_s, belgeNo},
                                               {u"aciklama"_s, u"Alış Faturası"_s},
                                               {u"cari_id"_s, cariId},
                                               {u"kaynak_tur"_s, u"belge"_s},
                                               {u"kaynak_id"_s, belgeId},
                                               {u"kaynak_satir_id"_s, satirId}});
            matrahlar += matrah;
            kdvler += kdv;
            miktarlar += miktar;
        }
        const QString toplam = (matrahlar + kdvler).m(2);
        // The sums are known only after the last line, so the head is completed here. For lines of
        // 100.00 and 50.00 at 20 percent it gets 150.00, 30.00 and 180.00.
        d.guncelle(u"belgeler"_s, belgeId,
                   {{u"ara_toplam"_s, matrahlar.m(2)},
                    {u"matrah"_s, matrahlar.m(2)},
                    {u"kdv_toplam"_s, kdvler.m(2)},
                    {u"genel_toplam"_s, toplam},
                    {u"odenecek"_s, toplam},
                    {u"miktar_toplam"_s, miktarlar.m(4)}});
        // The supplier is owed the total with VAT, due on the day of the invoice.
        d.ekle(u"cari_hareketleri"_s, {{u"cari_id"_s, cariId},
                                       {u"tarih"_s, gun},
                                       {u"vade"_s, gun},
                                       {u"islem_turu"_s, u"fatura"_s},
                                       {u"evrak_no"_s, belgeNo},
                                       {u"aciklama"_s, u"Alış Faturası"_s},
                                       {u"alacak"_s, toplam},
                                       {u"kaynak_tur"_s, u"belge"_s},
                                       {u"kaynak_id"_s, belgeId}});
        // Marked in the same yazimda as the documents it stands for, and linked to the new
        // invoice.
        vt.yaz("UPDATE servis_ebelgeler SET ice_aktarildi = 1, aktarim = ?, belge_id = ? WHERE id = ?",
               {aktarim, belgeId, id});
    });
    return yeniCari;
}

QJsonObject Ebelgeler::bekleyenler()
{
    // The same conditions as for the automatic import, but without its age limit. An aggregate
    // query always has one row, so the result needs no check. MIN works on text here because all
    // the times have one form.
    const auto s = vt.tek("SELECT COUNT(*) AS sayi, MIN(gelis) AS en_eski FROM servis_ebelgeler WHERE yon = 'gelen'"
                          " AND tur = 'efatura' AND ice_aktarildi = 0 AND durum <> 'red'");
    QJsonObject sonuc{{"sayi", s->sayi("sayi")}, {"gun", aktarimGunu}};
    // With nothing waiting MIN is null, so the key is left out instead of being sent empty.
    if (s->sayi("sayi"))
        sonuc["en_eski"] = s->metin("en_eski");
    return sonuc;
}

// ---------------------------------------------------------------- lists
QJsonObject Ebelgeler::liste(const QUrlQuery &sorgu)
{
    const auto deger = [&](const QString &ad) { return sorgu.queryItemValue(ad, QUrl::FullyDecoded); };
    // The condition starts at FROM, since the count and the page both use it; the total thus
    // always fits the filters of the page.
    QByteArray kosul = " FROM servis_ebelgeler WHERE yon <> 'kutuda'";
    QVariantList degerler;
    // Adds a filter only if the request names one. The value bound may differ from the text
    // tested, as for the list of kinds and the search.
    const auto ekle = [&](const char *sart, const QString &d, const QVariant &v) {
        if (!d.isEmpty()) {
            kosul += QByteArray(" AND ") + sart;
            degerler << v;
        }
    };
    // These names become part of the statement, so they come from this fixed list and not from the
    // request.
    for (const char *ad : {"belge_id", "yon", "durum"})
        ekle(QByteArray(QByteArray(ad) + " = ?"), deger(QLatin1String(ad)), deger(QLatin1String(ad)));
    // Several kinds come separated by commas. As a JSON array they need one placeholder however
    // many there are: "efatura,earsiv" is bound as ["efatura","earsiv"].
    ekle("tur IN (SELECT value FROM json_each(?))", deger(u"tur"_s),
         QString::fromUtf8(
             QJsonDocument(QJsonArray::fromStringList(deger(u"tur"_s).split(u','))).toJson(QJsonDocument::Compact)));
    // Joining binds tighter than LIKE, so the search runs over title, number and tax number as one
    // text. A percent sign or underscore in the search works as a wildcard.
    ekle("karsi_unvan || ' ' || belge_no || ' ' || karsi_vkn LIKE ?", deger(u"ara"_s), u"%%1%"_s.arg(deger(u"ara"_s)));
    // Compared by the local day, for the stored UTC time of a local midnight can fall on the day
    // before.
    ekle("DATE(tarih, 'localtime') >= ?", deger(u"baslangic"_s), deger(u"baslangic"_s));
    ekle("DATE(tarih, 'localtime') <= ?", deger(u"bitis"_s), deger(u"bitis"_s));

    const qint64 toplam = (*vt.tek("SELECT COUNT(*)" + kosul, degerler))[0].toLongLong();
    // A page that is missing, no number or below 1 becomes the first. Page 3 skips 100 rows.
    const int sayfa = std::max(1, deger(u"page"_s).toInt());
    QJsonArray satirlar;
    // Many rows share the same midnight, so rowid settles their order; without it a row could show
    // up on two pages or on none. icerik and the columns for the course of time are not sent.
    for (const Satir &s : vt.oku("SELECT id, belge_id, tarih, belge_no, tur, karsi_unvan, karsi_vkn, tutar, doviz_kod,"
                                 " durum, durum_aciklama, profil, yanit, ice_aktarildi, aktarim, ettn" +
                                     kosul + " ORDER BY tarih DESC, rowid DESC LIMIT ? OFFSET ?",
                                 degerler + QVariantList{sayfaBoyu, (sayfa - 1) * sayfaBoyu}))
        satirlar << nesne(s);
    return {{"data", satirlar}, {"total", toplam}};
}
