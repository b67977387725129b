/*
 * Writes one trade document together with all that follows from it: lines, stock movements, VAT
 * rows, header, link to its source and account posting. belgeYaz leads: it looks up the kind,
 * settles id and number, then has each line calculated and written while the totals build up, and
 * writes the header last because it needs those totals. Money is in kuruş, quantities in
 * thousandths and exchange rates in ten-thousandths, all whole numbers. A document must be written
 * before donustur or pesinOde gets it, since both use values that writing fills in.
 */
#include "belgeler.h"

using namespace Qt::StringLiterals;
using namespace servis;

namespace {
// The direction is set even for kinds that move no goods, because payments take theirs from it.
// The last field is only tested for null: a kind that has it gets a status in its header.
struct Tur {
    const char *kod;
    const char *ad;
    Yon malYonu; // of the goods
    bool stok;   // moves goods
    bool cari;   // posts to the account
    const char *durumAlani;
};
} // namespace

// Dispatch notes move goods and post to the account just as invoices do, so an invoice made from
// one must not do either twice. Orders, quotes and service slips do neither.
static constexpr Tur turler[] = {
    {"satis_faturasi", "Satış Faturası", cikan, true, true, nullptr},
    {"alis_faturasi", "Alış Faturası", giren, true, true, nullptr},
    {"masraf_faturasi", "Masraf Faturası", giren, false, true, nullptr},
    {"satis_fisi", "Satış Fişi", cikan, true, true, nullptr},
    {"mustahsil_makbuzu", "Müstahsil Makbuzu", giren, true, true, nullptr},
    {"satis_irsaliyesi", "Satış İrsaliyesi", cikan, true, true, nullptr},
    {"alis_irsaliyesi", "Alış İrsaliyesi", giren, true, true, nullptr},
    {"alinan_siparis", "Alınan Sipariş", cikan, false, false, "siparis"},
    {"verilen_siparis", "Verilen Sipariş", giren, false, false, "siparis"},
    {"verilen_teklif", "Verilen Teklif", cikan, false, false, "teklif"},
    {"alinan_teklif", "Alınan Teklif", giren, false, false, "teklif"},
    {"servis_fisi", "Servis Fişi", cikan, false, false, "servis"},
};

// The code must be one of the table's. The reference stays valid because the table is static, so
// Yazim can hold on to it.
static const Tur &turu(const QString &kod)
{
    return *std::ranges::find_if(turler, [&](const Tur &t) { return kod == QLatin1String(t.kod); });
}

// Adding half the divisor first turns the cut of integer division into rounding: 1250 by 100 gives
// 1300 / 100 = 13, while 1249 gives 12.
static qint64 bol(qint64 sayi, qint64 bolen) // halves away from zero; both positive
{
    return (sayi + bolen / 2) / bolen;
}

namespace {
// The first three are lira amounts; the last two stay zero unless the account is kept in a foreign
// currency.
struct Hesap {
    qint64 ara; // before the discount
    qint64 matrah;
    qint64 kdv;
    qint64 dovizMatrah = 0;
    qint64 dovizKdv = 0;
};
} // namespace

// Each step starts from the rounded result of the one before, so the printed figures of a line
// agree with each other.
static Hesap hesapla(const OrnekSatir &s, qint64 kur)
{
    const auto tutar = [&](qint64 fiyat) { return bol(fiyat * s.miktar, 1000); };
    if (!kur) {
        // A price of 2550 for 1500 thousandths gives 3825; 10 per cent off leaves 3442.5, rounded
        // to 3443, and 20 per cent VAT on that is 689.
        const qint64 ara = tutar(s.fiyat);
        const qint64 matrah = bol(ara * (100 - s.iskonto), 100);
        return {ara, matrah, bol(matrah * s.kdv, 100)};
    }
    // Here the foreign amounts lead and the lira ones are derived from them. At a rate of 35.0000
    // a price of 10000 becomes 286 cents, two units make 572, and back in lira that is 20020
    // rather than 20000.
    const qint64 dovizMatrah = tutar(bol(s.fiyat * 10'000, kur));
    const qint64 dovizKdv = bol(dovizMatrah * s.kdv, 100);
    const qint64 matrah = bol(dovizMatrah * kur, 10'000);
    return {matrah, matrah, bol(dovizKdv * kur, 10'000), dovizMatrah, dovizKdv};
}

namespace {
struct Toplam {
    // The braces matter: the first three fields of Hesap have no default and would otherwise start
    // undefined.
    Hesap hesap{};
    qint64 miktar = 0;
    QMap<int, std::pair<qint64, qint64>> kdvler; // base and tax by rate

    // Adds up amounts that are already rounded instead of calculating from the sums again, so the
    // header equals the total of its lines.
    void ekle(const OrnekSatir &s, const Hesap &h)
    {
        hesap.ara += h.ara;
        hesap.matrah += h.matrah;
        hesap.kdv += h.kdv;
        hesap.dovizMatrah += h.dovizMatrah;
        hesap.dovizKdv += h.dovizKdv;
        miktar += s.miktar;
        // A rate seen for the first time gets a pair of zeros from the map, so it needs no
        // separate start.
        kdvler[s.kdv].first += h.matrah;
        kdvler[s.kdv].second += h.kdv;
    }
};
} // namespace

// What the parts of one document share while it is written.
namespace {
// Holds references to the document and its kind, so it may not outlive the call to belgeYaz that
// builds it.
struct Yazim {
    Ornek &o;
    OrnekBelge &b;
    const Tur &tur;
    const qint64 kur; // 0 for lira
    const Sahip sahip;

    bool irsaliye() const { return b.tur.endsWith("irsaliyesi"_L1); }
    bool ciftci() const { return b.tur == "mustahsil_makbuzu"_L1; }
    // A document made from a dispatch note moves nothing, because the note has already moved the
    // goods. Service lines never do.
    bool malTasir(const OrnekSatir &s) const { return tur.stok && s.stok && !b.kaynakTur.endsWith("irsaliyesi"_L1); }
    QString islemTuru() const { return irsaliye() ? u"irsaliye"_s : u"fatura"_s; }
    QString vade() const { return Ornek::gunMetni(o.an.date().addDays(b.cari->vadeGun)); }
};
} // namespace

static void malHareketi(const Yazim &y, const OrnekSatir &s, const Hesap &h)
{
    // The line's `kaynak` already holds the new line's own id here, as satirYaz sets it before the
    // call. Incoming goods alone count towards the cost.
    Alanlar ek{{u"cari_id"_s, y.b.cari->id},
               {u"kaynak_satir_id"_s, s.kaynak},
               {u"maliyete_ekle"_s, int(y.tur.malYonu == giren)}};
    if (y.kur)
        ek += Alanlar{{u"doviz_kod"_s, y.b.cari->doviz},
                      {u"doviz_kuru"_s, Ornek::kurMetni(y.kur)},
                      {u"doviz_fiyat"_s, Ornek::fiyat(bol(s.fiyat * 10'000, y.kur))}};
    // The value of the goods is the net amount in lira, after discount and without VAT.
    stokHareketi(y.o, *s.stok, y.o.depolar.first(), y.tur.malYonu, s.miktar, h.matrah, y.islemTuru(), y.sahip, ek);
}

// The line's `kaynak` changes its meaning on the way: until the insert it names the line of the
// source document, afterwards the row just written. Reading it, replacing it and moving the goods
// must keep this order.
static Hesap satirYaz(const Yazim &y, OrnekSatir &s, int sira)
{
    const Hesap h = hesapla(s, y.kur);
    // An order that has been turned into another document counts as delivered in full, any other
    // line as not at all.
    const bool teslim = y.b.donustu && y.b.tur.endsWith("siparis"_L1);
    // A line carries either a stock item or a service; without the first, the second must be set.
    // Code, name and unit are copied into the row.
    Alanlar alanlar{{u"belge_id"_s, y.b.id},
                    {u"sira"_s, sira},
                    {u"satir_tipi"_s, s.stok ? u"stok"_s : u"hizmet"_s},
                    {s.stok ? u"stok_id"_s : u"hizmet_id"_s, s.stok ? s.stok->id : s.hizmet->id},
                    {u"kod"_s, s.stok ? s.stok->kod : s.hizmet->kod},
                    {u"ad"_s, s.stok ? s.stok->ad : s.hizmet->ad},
                    {u"birim"_s, s.stok ? s.stok->birim : u"Adet"_s},
                    {u"miktar"_s, Ornek::miktar(s.miktar)},
                    {u"teslim_miktar"_s, Ornek::miktar(teslim ? s.miktar : 0)},
                    {u"girilen_fiyat"_s, Ornek::fiyat(s.fiyat)},
                    {u"net_fiyat"_s, Ornek::birimFiyat(h.matrah, s.miktar)},
                    {u"iskonto_orani"_s, Ornek::oran(s.iskonto) + "00"_L1},
                    {u"iskonto_tutar"_s, Ornek::tl(h.ara - h.matrah)},
                    {u"ara_tutar"_s, Ornek::tl(h.matrah)},
                    {u"kdv_orani"_s, Ornek::oran(s.kdv)},
                    {u"kdv_tutar"_s, Ornek::tl(h.kdv)},
                    {u"toplam"_s, Ornek::tl(h.matrah + h.kdv)}};
    // The entered price is converted exactly as in hesapla, so it matches the one that the foreign
    // totals were built on.
    if (y.kur)
        alanlar += Alanlar{{u"doviz_girilen_fiyat"_s, Ornek::fiyat(bol(s.fiyat * 10'000, y.kur))},
                           {u"doviz_ara_tutar"_s, Ornek::tl(h.dovizMatrah)},
                           {u"doviz_kdv_tutar"_s, Ornek::tl(h.dovizKdv)},
                           {u"doviz_toplam"_s, Ornek::tl(h.dovizMatrah + h.dovizKdv)}};
    if (!s.kaynak.isEmpty())
        alanlar.append({u"kaynak_satir_id"_s, s.kaynak});
    if (y.malTasir(s))
        alanlar.append({u"depo_id"_s, y.o.depolar.first()});
    // Writing through the reference puts the id into the document itself, where donustur picks it
    // up for the next one.
    s.kaynak = y.o.ekle(u"belge_satirlari"_s, alanlar);
    if (y.malTasir(s))
        malHareketi(y, s, h);
    return h;
}

static void baslikYaz(const Yazim &y, const Toplam &t, qint64 kesinti)
{
    const OrnekCari &cari = *y.b.cari;
    const Hesap &h = t.hesap;
    Alanlar alanlar{{u"id"_s, y.b.id},
                    {u"tur"_s, y.b.tur},
                    {u"belge_no"_s, y.b.no},
                    {u"tarih"_s, y.o.gun()},
                    {u"vade"_s, y.vade()},
                    {u"cari_id"_s, cari.id},
                    {u"cari_unvan"_s, cari.unvan},
                    {u"cari_vergi_dairesi"_s, cari.vergiDairesi},
                    {u"cari_vergi_no"_s, cari.vergiNo},
                    {u"cari_adres"_s, cari.adres},
                    {u"cari_il"_s, cari.il},
                    {u"cari_ilce"_s, cari.ilce},
                    {u"depo_id"_s, y.o.depolar.first()},
                    {u"ara_toplam"_s, Ornek::tl(h.ara)},
                    {u"iskonto_toplam"_s, Ornek::tl(h.ara - h.matrah)},
                    {u"matrah"_s, Ornek::tl(h.matrah)},
                    {u"kdv_toplam"_s, Ornek::tl(h.kdv)},
                    {u"genel_toplam"_s, Ornek::tl(h.matrah + h.kdv)},
                    {u"odenecek"_s, Ornek::tl(y.b.odenecek)},
                    {u"miktar_toplam"_s, Ornek::miktar(t.miktar)},
                    {u"aciklama"_s, y.b.aciklama}};
    // The document is calculated at the selling rate; the buying rate is only derived from it for
    // display in the header.
    if (y.kur)
        alanlar += Alanlar{{u"doviz_kod"_s, cari.doviz},
                           {u"doviz_alis"_s, Ornek::kurMetni(y.kur - kurFarki)},
                           {u"doviz_satis"_s, Ornek::kurMetni(y.kur)},
                           {u"doviz_genel_toplam"_s, Ornek::tl(h.dovizMatrah + h.dovizKdv)}};
    if (y.ciftci())
        alanlar += Alanlar{{u"stopaj_orani"_s, u"1.00"_s},
                           {u"stopaj_tutar"_s, Ornek::tl(kesinti)},
                           {u"sgk_orani"_s, u"1.00"_s},
                           {u"sgk_tutar"_s, Ornek::tl(kesinti)}};
    if (y.tur.durumAlani) // open, delivered, or completed
        alanlar.append({u"durum_kod"_s, !y.b.donustu ? 1 : y.b.tur == "servis_fisi"_L1 ? 4 : 3});
    // The invoice's id is known before the invoice exists, so the source can point to it from the
    // start.
    if (!y.b.faturaId.isEmpty())
        alanlar += Alanlar{{u"faturalandi"_s, 1}, {u"fatura_id"_s, y.b.faturaId}};
    static const QHash<QString, QString> onekler{
        {u"satis_faturasi"_s, u"AKR"_s}, {u"satis_irsaliyesi"_s, u"AKI"_s}, {u"mustahsil_makbuzu"_s, u"AKM"_s}};
    const QString onek = onekler.value(y.b.tur);
    // Exactly seven days is still too new; from the eighth day on, the kinds with a prefix count
    // as sent. The number swaps its first two characters for the prefix.
    if (!onek.isEmpty() && y.o.an.date().daysTo(y.o.ayar.gun) > 7) // the newest can still be changed
        alanlar += Alanlar{{u"ebelge_durum"_s, u"basarili"_s},
                           {u"ebelge_ettn"_s, y.o.yeniId()},
                           {u"ebelge_no"_s, onek + y.b.no.mid(2)}};
    else if (y.b.tur == "alis_faturasi"_L1 || y.b.tur == "alis_irsaliyesi"_L1) // the supplier's own
        alanlar += Alanlar{{u"ebelge_ettn"_s, y.o.yeniId()}, {u"ebelge_no"_s, u"TDR"_s + y.b.no.mid(2)}};
    alanlar += y.b.ek;
    y.o.ekle(u"belgeler"_s, alanlar);
}

void servis::belgeYaz(Ornek &o, OrnekBelge &b)
{
    const Tur &tur = turu(b.tur);
    // An invoice made from a note or slip arrives with the id that its source has already
    // recorded, and that one must be kept.
    if (b.id.isEmpty())
        b.id = o.yeniId();
    b.no = o.numara(tur.kod);
    // Built only after id and number are settled, because the owner record inside takes them as
    // they are now.
    const Yazim y{o,
                  b,
                  tur,
                  b.cari->doviz.isEmpty() ? 0 : o.kur(b.cari->doviz),
                  {u"belge"_s, b.id, b.no, QString::fromUtf8(tur.ad)}};

    Toplam t;
    for (qsizetype i = 0; i < b.satirlar.size(); ++i) {
        OrnekSatir &s = b.satirlar[i];
        // Producer receipts carry no VAT, so the rate is cleared before the line is calculated.
        if (y.ciftci())
            s.kdv = 0;
        t.ekle(s, satirYaz(y, s, int(i) + 1));
    }
    for (auto k = t.kdvler.cbegin(); k != t.kdvler.cend(); ++k)
        o.ekle(u"belge_kdv"_s, {{u"belge_id"_s, b.id},
                                {u"kdv_orani"_s, Ornek::oran(k.key())},
                                {u"matrah"_s, Ornek::tl(k->first)},
                                {u"kdv_tutar"_s, Ornek::tl(k->second)}});

    // One per cent each for income tax and social security.
    const qint64 kesinti = y.ciftci() ? bol(t.hesap.matrah, 100) : 0;
    // The same deduction is taken twice, once for each of the two. A net of 12345 gives 123, which
    // leaves 12345 - 246 = 12099 to pay. It must be set before the header and the account posting
    // read it.
    b.odenecek = t.hesap.matrah + t.hesap.kdv - 2 * kesinti;
    baslikYaz(y, t, kesinti);
    if (!b.kaynak.isEmpty())
        o.ekle(u"belge_iliskileri"_s,
               {{u"kaynak_belge_id"_s, b.kaynak}, {u"hedef_belge_id"_s, b.id}, {u"tur"_s, u"donusum"_s}});
    // The minus sign makes the posting run against the direction of the goods.
    if (tur.cari) { // the invoice's own row takes the place of the dispatch note's
        const Tutar tutar{-tur.malYonu * b.odenecek, b.cari->doviz, y.kur,
                          -tur.malYonu * (t.hesap.dovizMatrah + t.hesap.dovizKdv)};
        cariHareketi(o, *b.cari, tutar, y.islemTuru(), y.sahip,
                     {{u"vade"_s, y.vade()}, {u"silindi"_s, int(y.irsaliye() && !b.faturaId.isEmpty())}});
    }
}

// Money flows against the goods: what goes out brings a collection, what comes in brings a
// payment.
void servis::pesinOde(Ornek &o, const OrnekBelge &b, const QString &sekil, const QString &kasa)
{
    const Yon yon = turu(b.tur).malYonu == cikan ? giren : cikan;
    odeme(o, *b.cari, yon, {b.odenecek}, sekil, kasa,
          {u"belge"_s, b.id, b.no, yon == giren ? u"Peşin tahsilat"_s : u"Fatura ödemesi"_s});
}

// Without a planned invoice the id stays empty and belgeYaz makes one. The kind of the source goes
// along because malTasir decides by it, and the extra columns are left behind.
OrnekBelge servis::donustur(const OrnekBelge &kaynak, const QString &tur)
{
    return {.tur = tur,
            .cari = kaynak.cari,
            .satirlar = kaynak.satirlar,
            .id = kaynak.faturaId,
            .aciklama = QString::fromUtf8(turu(kaynak.tur).ad) + u' ' + kaynak.no,
            .kaynak = kaynak.id,
            .kaynakTur = kaynak.tur};
}
