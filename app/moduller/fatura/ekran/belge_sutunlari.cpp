/*
 * Builds the columns of a document list and the SQL that feeds them, both from the same group and
 * kind. The two halves meet by name: the column functions read fields such as durum_ad, cihaz,
 * odenen_k and parca_k from a row, and BelgeSorgusu has to select them under exactly those
 * aliases. Sort expressions go into the SQL too, so they rely on the table alias b. A column that
 * appears under a condition needs its field read under the same one, as the expense payments and
 * the part costs show.
 */
#include "belge_sutunlari.h"

#include "moduller/ebelge/ekran/ebelge_gonder.h"
#include "moduller/fatura/belge_durumu.h"
#include "moduller/fatura/parca_maliyeti.h"
#include "ortak/sorgu.h"

static std::pair<QString, RozetTuru> belgeDurumu(const Satir &b)
{
    // Only the colour is fixed here; the text comes from the durum_ad subquery in BelgeSorgusu. A
    // code without an entry, such as 1, gets the warning colour.
    static const QHash<qint64, RozetTuru> turler{{2, RozetTuru::bilgi},
                                                 {3, RozetTuru::basari},
                                                 {4, RozetTuru::basari},
                                                 {5, RozetTuru::hata},
                                                 {6, RozetTuru::hata}};
    return {b.metin("durum_ad"), turler.value(b.sayi("durum_kod"), RozetTuru::uyari)};
}

static std::pair<QString, RozetTuru> faturalanma(const Satir &b)
{
    return b.bayrak("faturalandi") ? std::pair(QString("Faturalandı"), RozetTuru::basari)
                                   : std::pair(QString("Faturalanmadı"), RozetTuru::uyari);
}

static std::pair<QString, RozetTuru> servisFaturasi(const Satir &b)
{
    // The dash is what cizgiliRozetSutunu compares with, so a service that isn't invoiced shows as
    // a grey dash and not as the warning that faturalanma would give.
    return b.bayrak("faturalandi") ? faturalanma(b) : std::pair(QString("—"), RozetTuru::notr);
}

static std::pair<QString, RozetTuru> ebelgeDurumu(const Satir &b)
{
    const QString durum = b.metin("ebelge_durum");
    return {ebelgeDurumMetni(durum), ebelgeDurumTuru(durum)};
}

// A badge, or a grey dash where there is nothing to say.
template <class Alan> static Sutun<Satir> cizgiliRozetSutunu(const char *baslik, Alan alan, const SutunBicimi &bicim)
{
    auto s = rozetSutunu(baslik, alan, bicim);
    // The capture copies the badge renderer before s.hucre is overwritten; reading it through s
    // later would make the cell call itself. Only the drawing changes, so the text and sorting of
    // the column stay those of rozetSutunu.
    s.hucre = [alan, rozetli = s.hucre](const Satir &b) {
        return alan(b).first == "—" ? Hucre{.metin = "—", .renk = R::pasif} : rozetli(b);
    };
    return s;
}

static Sutun<Satir> numaraSutunu(int genislik)
{
    auto no = metinSutunu("Belge No", "belge_no", {.genislik = genislik, .sayisal = true, .sqlSira = "b.belge_no"});
    no.hucre = [](const Satir &b) {
        Hucre h{.metin = b.metin("belge_no")};
        // Zero means that the row has no sync number yet. The three badges don't exclude each
        // other: a cancelled document in the archive carries both of its marks.
        if (!b.sayi("senkron_sira"))
            h.rozetler.append({"Gönderilmedi", RozetTuru::uyari});
        if (b.bayrak("iptal"))
            h.rozetler.append({"İptal", RozetTuru::hata});
        if (b.bayrak("arsiv"))
            h.rozetler.append({"Arşiv", RozetTuru::notr});
        return h;
    };
    return no;
}

static Sutun<Satir> turSutunu()
{
    const auto yazi = [](const Satir &b) { return faturaTurAdi(b.metin("tur")); };
    // Sorting goes by the stored code of the kind, not by the name on the screen, so the order
    // needn't be alphabetical to the reader.
    auto tur = metinSutunu("Tür", yazi, {.genislik = 112, .sqlSira = "b.tur"});
    tur.hucre = [yazi](const Satir &b) { return Hucre{.metin = yazi(b), .sarili = true}; };
    return tur;
}

static Sutun<Satir> cariSutunu()
{
    const auto yazi = [](const Satir &b) { return b.metin("cari_kod") + " · " + b.metin("cari_unvan"); };
    auto cari = metinSutunu("Cari", yazi, {.esneklik = 4, .sqlSira = "b.cari_unvan COLLATE TURKCE"});
    cari.hucre = [yazi](const Satir &b) { return Hucre{.metin = yazi(b), .agirlik = QFont::DemiBold, .sarili = true}; };
    // The cell joins code and name with a dot between them, while aktarSutunlari keeps them as two
    // separate columns. The code comes from the joined account, but the name is the one stored in
    // the document itself.
    cari.aktarSutunlari = {metinSutunu("Cari Kodu", "cari_kod", {.genislik = 110}),
                           metinSutunu("Cari Adı", "cari_unvan", {.esneklik = 3})};
    return cari;
}

static Sutun<Satir> dovizSutunu()
{
    const auto yazi = [](const Satir &b) {
        const QString kod = b.metin("doviz_kod");
        // A document without a currency code leaves the cell empty. No sort expression is given
        // for this column, as amounts in different currencies have no common order.
        return kod.isEmpty() ? "" : Bicim::tutar(ond(b["doviz_genel_toplam"])) + ' ' + kod;
    };
    auto doviz = metinSutunu("Döviz", yazi, {.genislik = 116, .sayisal = true});
    doviz.saga = true;
    return doviz;
}

static Sutun<Satir> paraSutunu(const char *baslik, const char *sutun, int genislik)
{
    // The cast makes the order numeric: as text, "1000" would stand before "9". The column name is
    // put into the SQL as it is, so it has to be a column of belgeler.
    return tutarSutunu(
        baslik, sutun,
        {.genislik = genislik, .toplamli = true, .sqlSira = "CAST(b." + QByteArray(sutun) + " AS REAL)"});
}

static Sutun<Satir> genelToplamSutunu()
{
    auto toplam = paraSutunu("Genel Toplam", "genel_toplam", 124);
    toplam.hucre = [yazi = toplam.metin](const Satir &b) { return Hucre{.metin = yazi(b), .agirlik = QFont::Bold}; };
    return toplam;
}

// What was paid with an expense invoice, or for it.
static const QByteArray odenen = "(SELECT COALESCE(" + Sorgu::toplam(Sorgu::kurus("h.borc")) +
                                 ", 0) FROM cari_hareketleri h WHERE h.kaynak_id = b.id AND h.kaynak_tur = 'belge'"
                                 " AND h.silindi = 0 AND h.islem_turu <> 'fatura')";

// Cost and profit are shown in lira but sorted in kuruş, so both sides of the subtraction need the
// same unit. With a matrah of 100.00 and parts of 3000 kuruş the cell shows 70, and the row is
// sorted by 10000 - 3000 = 7000.
static QList<Sutun<Satir>> maliyetSutunlari()
{
    const auto parca = [](const Satir &b) { return Sorgu::tl(b["parca_k"]); };
    const QByteArray sira = parcaMaliyeti("b.id");
    return {tutarSutunu("Parça Maliyeti", parca, {.genislik = 130, .toplamli = true, .sqlSira = sira}),
            tutarSutunu("Kâr", [parca](const Satir &b) { return ond(b["matrah"]) - parca(b); },
                        {.toplamli = true, .sqlSira = Sorgu::kurus("b.matrah") + " - " + sira})};
}

QList<Sutun<Satir>> belgeSutunlari(BelgeGrubu grup, const QString &tur)
{
    const auto tarih = [](const char *baslik, const char *sutun) {
        return tarihSutunu(baslik, sutun, {.genislik = 100, .sqlSira = QByteArray("b.") + sutun});
    };
    const bool rapor = tur.isEmpty();
    const bool mustahsil = mustahsilTuru(tur);
    QList<Sutun<Satir>> s{tarih("Tarih", "tarih"), numaraSutunu(rapor || mustahsil ? 164 : 196)};
    if (rapor)
        s << turSutunu();
    s << cariSutunu();
    if (grup == BelgeGrubu::fatura)
        s << tarih("Vade", "vade");
    if (grup == BelgeGrubu::servis)
        s << metinSutunu("Cihaz", "cihaz", {.esneklik = 3});
    if (grup == BelgeGrubu::siparis || grup == BelgeGrubu::servis)
        s << tarih("Teslim", "teslim_tarihi");
    if (grup == BelgeGrubu::teklif)
        s << tarih("Geçerlilik", "gecerlilik_tarihi");
    s << paraSutunu("Matrah", "matrah", 116);
    if (!mustahsil)
        s << paraSutunu("KDV", "kdv_toplam", 106);
    s << genelToplamSutunu();
    // These kinds show deductions and what is left to pay in place of KDV and the foreign
    // currency.
    if (mustahsil)
        s << paraSutunu("Stopaj", "stopaj_tutar", 96) << paraSutunu("SGK", "sgk_tutar", 96)
          << paraSutunu("Üreticiye Ödenecek", "odenecek", 146);
    else
        s << dovizSutunu();
    if (masrafTuru(tur))
        s << tutarSutunu("Ödenen", [](const Satir &b) { return Sorgu::tl(b["odenen_k"]); },
                         {.genislik = 110, .sqlSira = odenen});
    // At most one of these columns is added: delivery notes show whether they are invoiced, the
    // other groups apart from invoices show their own status, and invoices show the e-document
    // state unless the kind is a producer's receipt or a slip.
    if (grup == BelgeGrubu::irsaliye)
        s << rozetSutunu("Durum", faturalanma, {.genislik = 130, .sqlSira = "b.faturalandi"});
    else if (grup != BelgeGrubu::fatura)
        s << rozetSutunu("Durum", belgeDurumu, {.genislik = 150, .sqlSira = "b.durum_kod"});
    else if (!mustahsil && !fisTuru(tur))
        s << cizgiliRozetSutunu("E-Belge", ebelgeDurumu,
                                {.genislik = rapor || satisYonu(tur) ? 118 : 84, .sqlSira = "b.ebelge_durum"});
    if (grup == BelgeGrubu::servis)
        s << cizgiliRozetSutunu("Fatura", servisFaturasi, {.genislik = 110, .sqlSira = "b.faturalandi"});
    if (grup == BelgeGrubu::servis && rapor)
        s << maliyetSutunlari();
    return s;
}

// ---------------------------------------------------------------- what they are read from
BelgeSorgusu::BelgeSorgusu(BelgeGrubu grup, const QString &tur) : izlenen{"belgeler", "cariler", "durum_tanimlari"}
{
    const bool rapor = tur.isEmpty();
    // SQLite fails the whole query when ->> meets malformed JSON, so json_valid turns such a row
    // into a null device. The status name is a subquery, so a missing or deleted definition leaves
    // the name null without dropping the document. It uses the status field of the group's first
    // kind for all rows, so the kinds of a group have to share that field.
    alanlar = "b.*, c.kod AS cari_kod, CASE WHEN json_valid(b.ek_bilgi) THEN b.ek_bilgi ->> '$.cihaz' END AS cihaz,"
              " (SELECT d.ad FROM durum_tanimlari d WHERE d.sirket_id = b.sirket_id AND d.alan = '" +
              durumAlani(grup.turler().first()).toUtf8() + "' AND d.kod = b.durum_kod AND d.silindi = 0) AS durum_ad";
    // The comparison gives 1 or 0, so its sum is a count.
    QByteArrayList sumlar{"SUM(b.doviz_kod <> '') AS dovizli"};
    for (const QByteArray sutun : {"matrah", "kdv_toplam", "genel_toplam", "stopaj_tutar", "sgk_tutar", "odenecek"})
        sumlar << "SUM(" + Sorgu::kurus("b." + sutun) + ") / 100 AS " + sutun;
    // Rows of other kinds give NULL and don't count: with 1000 and 2500 kuruş in one kind and 700
    // in another, the first gets 3500. Unlike the sums above, these aren't divided by 100. The
    // code of the kind serves as the alias, so it has to be a valid SQL name.
    if (rapor)
        for (const QString &t : grup.turler())
            sumlar << Sorgu::toplam("CASE b.tur WHEN '" + t.toUtf8() + "' THEN " + Sorgu::kurus("b.genel_toplam") +
                                    " END") +
                          " AS " + t.toUtf8();

    // What takes a sum of its own for each row is read where it is shown.
    if (masrafTuru(tur)) {
        alanlar += ", " + odenen + " AS odenen_k";
        // A payment can change this figure without touching belgeler, so its table has to be
        // watched along with the others.
        izlenen << "cari_hareketleri";
    }
    if (rapor && grup == BelgeGrubu::servis) {
        alanlar += ", " + parcaMaliyeti("b.id") + " AS parca_k";
        sumlar << "SUM(" + parcaMaliyeti("b.id") + ") AS parca_k";
        // The cost of parts rests on lines, stock movements and stock items, so a change in one of
        // them has to refresh the report as well.
        izlenen << "belge_satirlari" << "stok_hareketleri" << "stoklar";
    }
    toplamlar = sumlar.join(", ");
}
