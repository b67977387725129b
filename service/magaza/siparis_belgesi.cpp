/*
 * Turns an order from a sales channel into a received order in the books, cancels it again, and
 * answers what is still for sale and which invoice came of it. siparisAc finds or opens the
 * account, builds a draft, spreads the discount over the goods, adds the charges and then writes
 * header and lines. Cancelling and the stock query meet in the same columns: siparisiIptalEt sets
 * the cancelled quantities and the status, and satilabilirler reads both to tell what an order
 * still reserves.
 */
#include "siparis_belgesi.h"

#include "moduller/fatura/belge_kayitlari.h"
#include "moduller/fatura/fatura_taslagi.h"

using namespace Qt::StringLiterals;
using namespace servis;

// ---------------------------------------------------------------- the account
static QString sonOnRakam(const QString &telefon)
{
    QString rakamlar;
    for (const QChar c : telefon)
        if (c.isDigit())
            rakamlar += c;
    // Country code and leading zero fall away, so "+90 (555) 000 00 00" and "0555 000 00 00" both
    // give "5550000000". With fewer than ten digits the result is empty, and the search by
    // telephone is left out.
    return rakamlar.size() < 10 ? QString() : rakamlar.right(10);
}

// Tries the surest sign first. A tax number or a company name settles the search even when nothing
// matches: the result is then empty and cariBulYaDaAc opens a new account instead of trying the
// telephone.
static std::optional<Satir> bilinenCari(VtDosyasi &vt, const SiparisMusterisi &m)
{
    // An empty value must not reach the query, as it would match the accounts that have nothing in
    // that column. Of several matches the one with the lowest kod wins.
    const auto bul = [&vt](const QByteArray &kosul, const QString &deger) {
        return deger.isEmpty() ? std::nullopt
                               : vt.tek("SELECT * FROM cariler WHERE silindi = 0 AND aktif = 1 AND " + kosul +
                                            " ORDER BY kod LIMIT 1",
                                        {deger});
    };
    if (auto cari = bul("id = ?", m.cariId))
        return cari;
    // nihaiTuketici is shared by private buyers, so matching on it would put them all on one
    // account.
    if (!m.vergiNo.isEmpty() && m.vergiNo != nihaiTuketici)
        return bul("?1 IN (vergi_no, tc_kimlik_no)", m.vergiNo);
    if (!m.unvan.isEmpty())
        return bul("unvan = ?", m.unvan);
    // A company's telephone or e-mail doesn't make its employee's own order one of the company.
    static constexpr char rakamlar[] = "replace(replace(replace(replace(%1, ' ', ''), '(', ''), ')', ''), '-', '')";
    // Brings the stored number to the form that sonOnRakam gives, so that both sides compare by
    // their last ten characters.
    const auto telefon = [](const char *sutun) {
        return "substr(" + QByteArray(rakamlar).replace("%1", sutun) + ", -10)";
    };
    if (auto cari =
            bul("unvan = '' AND ?1 IN (" + telefon("cep") + ", " + telefon("tel1") + ")", sonOnRakam(m.telefon)))
        return cari;
    return bul("unvan = '' AND eposta = ?", m.eposta);
}

static Satir cariBulYaDaAc(Defter &d, const SiparisMusterisi &m)
{
    if (const auto cari = bilinenCari(d.vt, m))
        return *cari;
    const bool sirket = !m.unvan.isEmpty();
    // A person without a number gets nihaiTuketici, while a company's is left empty to be filled
    // in later. The length picks the column below: 11 characters go to tc_kimlik_no, others to
    // vergi_no.
    const QString vergiNo = !m.vergiNo.isEmpty() ? m.vergiNo : sirket ? QString() : nihaiTuketici;
    // The last word is the surname: "Ali Can Kaya" gives "Ali Can" and "Kaya". A single word, or
    // the contact of a company, stays whole in ad.
    const qsizetype soyad = m.ad.lastIndexOf(u' ');
    const QString id = d.ekle(u"cariler"_s, {{u"kod"_s, d.numaraVer(u"cari_kod"_s)},
                                             {u"unvan"_s, m.unvan},
                                             {u"ad"_s, sirket || soyad < 0 ? m.ad : m.ad.left(soyad)},
                                             {u"soyad"_s, sirket || soyad < 0 ? QString() : m.ad.mid(soyad + 1)},
                                             {u"vergi_dairesi"_s, m.vergiDairesi},
                                             {vergiNo.size() == 11 ? u"tc_kimlik_no"_s : u"vergi_no"_s, vergiNo},
                                             {u"cep"_s, m.telefon},
                                             {u"eposta"_s, m.eposta},
                                             {u"adres"_s, m.adres},
                                             {u"il"_s, m.il},
                                             {u"ilce"_s, m.ilce}});
    return *d.vt.satirOku(u"cariler"_s, id);
}

// ---------------------------------------------------------------- the document
static FaturaSatiri satirYap(VtDosyasi &vt, const SiparisKalemi &k)
{
    // An id without a row in stoklar gives a free text line as well, with the name and price of
    // the order.
    const auto stok = k.stokId.isEmpty() ? std::nullopt : vt.satirOku(u"stoklar"_s, k.stokId);
    FaturaSatiri s(stok ? u"stok"_s : u"manuel"_s, k.ad.isEmpty() && stok ? stok->metin("ad") : k.ad);
    if (stok) {
        s.stokId = k.stokId;
        s.kod = stok->metin("kod");
        s.birim = stok->metin("birim");
    }
    s.miktar = k.miktar.y(4);
    s.fiyat = k.fiyat.y(6);
    s.kdvDahil = true;
    s.kdv = k.kdv.value_or(stok ? int(ond((*stok)["kdv_orani"]).tamSayi()) : 20);
    s.aciklama = k.aciklama;
    return s;
}

// The discount goes into the prices: a rate in percent would not always give the total to the kuruş.
static void indirimiDagit(QList<FaturaSatiri> &satirlar, const Ondalik &indirim)
{
    // Sums the amounts just as the second loop works them out, so that the remainders below come
    // out even.
    Ondalik kalanTutar;
    for (const FaturaSatiri &s : std::as_const(satirlar))
        kalanTutar += (s.miktar * s.fiyat).y(2);
    // A discount above the sum of the goods is cut to it, so no price falls below zero.
    Ondalik kalanIndirim = std::min(indirim.y(2), kalanTutar);
    for (FaturaSatiri &s : satirlar) {
        const Ondalik tutar = (s.miktar * s.fiyat).y(2);
        // Also keeps a line with quantity zero away from the division by s.miktar.
        if (!kalanIndirim.pozitif() || !tutar.pozitif())
            continue;
        // Each share is taken from what is left, so the last line gets the whole rest and nothing
        // is lost in rounding. For lines of 30 and 70 with a discount of 10, the first gives 10 *
        // 30 / 100 = 3 and the second 7 * 70 / 70 = 7.
        const Ondalik pay = (kalanIndirim * tutar).bol(kalanTutar).y(2);
        s.fiyat = (tutar - pay).bol(s.miktar).y(6);
        kalanTutar -= tutar;
        kalanIndirim -= pay;
    }
}

SiparisBelgesi servis::siparisAc(Defter &d, const AlinanSiparis &siparis)
{
    FaturaTaslagi t(u"alinan_siparis"_s);
    t.cari = cariBulYaDaAc(d, siparis.musteri);
    t.depoId = siparis.depoId;
    t.aciklama = siparis.aciklama.left(100);
    for (const SiparisKalemi &k : siparis.kalemler)
        t.satirlar << satirYap(d.vt, k);
    // Has to run before the charges are added, or they would bear a part of the discount.
    indirimiDagit(t.satirlar, siparis.indirim);
    for (const SiparisKalemi &k : siparis.ekler)
        if (k.fiyat.pozitif())
            t.satirlar << satirYap(d.vt, k);

    const BelgeToplami toplam = t.toplam();
    // The default status comes first, else the one with the lowest kod; without any definition the
    // order gets 1.
    const auto durum = d.vt.tek("SELECT kod FROM durum_tanimlari WHERE alan = 'siparis' AND silindi = 0"
                                " ORDER BY varsayilan DESC, kod LIMIT 1");
    const QString no = d.numaraVer(t.tur);
    Alanlar baslik = belgeKayitlari::baslik(t, toplam);
    baslik += Alanlar{{u"belge_no"_s, no}, {u"durum_kod"_s, durum ? (*durum)[0].toInt() : 1}};
    // The header goes first, because its lines need its id.
    const QString id = d.ekle(u"belgeler"_s, baslik);
    for (qsizetype i = 0; i < t.satirlar.size(); ++i)
        d.ekle(u"belge_satirlari"_s, belgeKayitlari::satir(t, t.satirlar[i], int(i) + 1, id));
    return {id, no, t.cari.metin("id"), toplam.genelToplam};
}

void servis::siparisiIptalEt(Defter &d, const QString &belgeId)
{
    static constexpr int iptalEdildi = 5;
    const auto belge = d.vt.satirOku(u"belgeler"_s, belgeId);
    if (!belge || belge->bayrak("silindi"))
        return;
    for (const Satir &s : d.vt.oku("SELECT * FROM belge_satirlari WHERE belge_id = ? AND silindi = 0", {belgeId})) {
        // Of 10 ordered and 4 delivered, 6 are cancelled, whatever was cancelled before. A line
        // that already has this value isn't written again, so a second call changes nothing.
        const Ondalik kalan = ond(s["miktar"]) - ond(s["teslim_miktar"]);
        if (kalan.pozitif() && ond(s["iptal_miktar"]) != kalan)
            d.guncelle(u"belge_satirlari"_s, s.metin("id"), {{u"iptal_miktar"_s, kalan.m(4)}});
    }
    // Also when all of it was delivered: else the order would be open again as soon as its invoice is cancelled too.
    if (belge->sayi("durum_kod") != iptalEdildi)
        d.guncelle(u"belgeler"_s, belgeId, {{u"durum_kod"_s, iptalEdildi}});
}

// ---------------------------------------------------------------- what became of it
QHash<QString, Ondalik> servis::satilabilirler(VtDosyasi &vt, const QString &depoId)
{
    // Counts in ten-thousandths: 2.5 becomes 25000.
    static const auto onBinde = [](const QByteArray &sutun) { // whole numbers add up exactly
        return "CAST(ROUND(CAST(" + sutun + " AS REAL) * 10000) AS INTEGER)";
    };
    // Adds the stock movements, signed by yon, and takes off what open orders still wait for.
    // MAX(0, ...) keeps a line delivered beyond its quantity from adding stock. An order without a
    // status counts as open, and one without a warehouse reserves in whichever is asked for.
    static const QByteArray sql =
        "SELECT stok_id, SUM(m) FROM ("
        "SELECT stok_id, yon * " +
        onBinde("miktar") +
        " AS m FROM stok_hareketleri WHERE silindi = 0 AND (?1 = '' OR depo_id = ?1)"
        " UNION ALL SELECT s.stok_id, -MAX(0, " +
        onBinde("s.miktar") + " - " + onBinde("s.teslim_miktar") + " - " + onBinde("s.iptal_miktar") +
        ") FROM belgeler b JOIN belge_satirlari s ON s.belge_id = b.id AND s.silindi = 0"
        " WHERE b.tur = 'alinan_siparis' AND b.silindi = 0 AND COALESCE(b.durum_kod, 1) NOT BETWEEN 3 AND 5"
        " AND (?1 = '' OR COALESCE(b.depo_id, ?1) IN ('', ?1)) AND s.stok_id IS NOT NULL) GROUP BY stok_id";
    // A card with neither movements nor reservations is missing here, and a value is negative when
    // more is reserved than there is.
    QHash<QString, Ondalik> sonuc;
    // A null depoId must become '', since ?1 = '' is not true for NULL and the query would then
    // find nothing.
    vt.gez(sql, {depoId.isNull() ? u""_s : depoId},
           [&](const Satir &s) { sonuc.insert(s[0].toString(), Ondalik::basamakli(s[1].toLongLong(), 4)); });
    return sonuc;
}

// Its own names are long, so that they hide none of the query around it.
QByteArray servis::siparisFaturasiSql(const QByteArray &belgeId)
{
    // The link runs through the lines: an invoice line names its order line in kaynak_satir_id.
    // belgeId is put in as SQL, so it has to be an expression such as a column of the outer query,
    // not the id itself.
    return "(SELECT sfatura.id FROM belge_satirlari ssatir"
           " JOIN belge_satirlari fsatir ON fsatir.kaynak_satir_id = ssatir.id AND fsatir.silindi = 0"
           " JOIN belgeler sfatura ON sfatura.id = fsatir.belge_id AND sfatura.tur = 'satis_faturasi'"
           " AND sfatura.silindi = 0 AND sfatura.iptal = 0 WHERE ssatir.belge_id = " +
           belgeId + " LIMIT 1)";
}
