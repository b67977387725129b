/*
 * Lays out a trade document for printing, on sheets or on roll paper. `Icerik` works out all sums
 * and texts once, and the drawing functions only read it. On a sheet each block gets the height at
 * which it starts and returns where it ended, so blocks can be stacked, left out, or measured
 * before they are painted. The result carries a function that draws later and keeps the content
 * alive until then.
 */
#include "belge_pdf.h"

#include "moduller/cari/cari_servisi.h"
#include "moduller/fatura/fatura_turleri.h"
#include "ortak/barkod.h"
#include "ortak/tutar_yaziyla.h"
#include "rulo.h"
#include "sayfa_parcalari.h"
#include "temel/bicim.h"
#include "temel/metin.h"

using namespace Qt::StringLiterals;

namespace {

struct ToplamSatiri {
    QString ad;
    QString tutar;
};

// What stands on the paper, sheet or roll. Every amount is in the document's own currency.
class Icerik {
public:
    Icerik(const FaturaTaslagi &belge, const YazdirmaSablonu &sablon, const FirmaBilgisi &firma);

    bool irsaliye() const { return grup == BelgeGrubu::irsaliye; }
    QString baslik() const { return sablon.baslik().isEmpty() ? buyukHarf(faturaTurAdi(t.tur)) : sablon.baslik(); }
    QString cari() const { return sablon.ac("cari") && !t.cari.bos() ? cariAdi(t.cari) : QString(); }
    // The lira part of the result, which is in the document's own currency here because `t` passes
    // for a document in lira.
    SatirSonucu hesap(const FaturaSatiri &satir) const { return t.hesap(satir).tl; }
    QList<ToplamSatiri> araToplamlar() const; // from the lines to what has to be paid
    QString odenecek() const { return Bicim::tutar(toplam.odenecek) + u' ' + birim; }
    QString yaziyla() const { return sablon.ac("yaziyla") ? kirilabilir(tutarYaziyla(toplam.odenecek, doviz)) : ""; }
    QString kareKod() const { return t.belgeNo + u'|' + toplam.odenecek.metin(); }

    FaturaTaslagi t; // as if it were in lira, so that its sums are those of its currency
    YazdirmaSablonu sablon;
    const FirmaBilgisi firma;
    const BelgeGrubu grup;
    // Kept apart, because the constructor overwrites the code in `t` with TRY, while the amount in
    // words still needs the real one.
    const QString doviz;
    const QString birim; // how amounts name it
    // Empty if the document has no rate or one that isn't positive. Then neither the rate nor the
    // sum in lira is printed.
    const std::optional<Ondalik> kur;
    QString tlKarsiligi; // empty in lira
    BelgeToplami toplam;
};

Icerik::Icerik(const FaturaTaslagi &belge, const YazdirmaSablonu &sablon, const FirmaBilgisi &firma)
    : t(belge)
    , sablon(sablon)
    , firma(firma)
    , grup(BelgeGrubu::turden(belge.tur))
    , doviz(belge.dovizKod)
    , birim(belge.dovizli() ? belge.dovizKod : "TL")
    , kur(belge.kur().value_or(0).pozitif() ? belge.kur() : std::nullopt) // it may not have been entered yet
{
    t.turuneUydur();
    // Has to come before the currency is overwritten, since only now does the sum convert. For 100
    // USD at a rate of 30 this gives 3.000 TL, and `toplam` below gives 100.
    if (kur)
        tlKarsiligi = Bicim::tutar(t.toplam().odenecek) + " TL";
    t.dovizKod = "TRY";
    toplam = t.toplam();
}

QList<ToplamSatiri> Icerik::araToplamlar() const
{
    // The rows lead down to the sum to be paid: 1.000 less a discount of 100 is a base of 900, and
    // with 180 of VAT 1.080 remain before deductions. Discounts and deductions that are zero get
    // no row.
    QList<ToplamSatiri> sonuc{{"Ara Toplam", Bicim::tutar(toplam.araToplam)}};
    const auto eksi = [&](const QString &ad, const Ondalik &tutar) {
        if (tutar.pozitif())
            sonuc << ToplamSatiri{ad, u'-' + Bicim::tutar(tutar)};
    };
    eksi("İskonto", toplam.iskontoToplam);
    sonuc << ToplamSatiri{"Matrah", Bicim::tutar(toplam.matrah)};
    // One row for each rate, or a single one for all VAT. In the pattern the first percent sign
    // stays as it is and `%1` is replaced, so a rate of 20 reads "KDV %20".
    if (sablon.ac("kdv_dokumu"))
        for (const KdvSatiri &kdv : toplam.kdvSatirlari)
            sonuc << ToplamSatiri{u"KDV %%1"_s.arg(kdv.oran), Bicim::tutar(kdv.kdvTutar)};
    else
        sonuc << ToplamSatiri{"KDV", Bicim::tutar(toplam.kdvToplam)};
    eksi("Tevkifat", toplam.tevkifatToplam);
    eksi(u"Gelir Vergisi Stopajı (%%1)"_s.arg(Bicim::miktar(t.kesintiler.stopaj)), toplam.stopajTutar);
    eksi(u"SGK Kesintisi (%%1)"_s.arg(Bicim::miktar(t.kesintiler.sgk)), toplam.sgkTutar);
    return sonuc;
}

// As the editor shows it: 1.000 pieces at 0,0125 are not 1.000 at 0,01.
int fiyatBasamagi(const FaturaSatiri &s) { return s.fiyat == s.fiyat.y(2) ? 2 : 4; }

// ---------------------------------------------------------------- sheets
constexpr double toplamEni = 210;
// Used by the table's cells and by the column of totals, so that the amounts of both end at the
// same right edge.
constexpr double hucreBoslugu = 4;

double baslikCiz(Baski &baski, const Icerik &i)
{
    const double boy = i.sablon.yaziBoyu();
    const BaskiTipi duz = baski.tip(boy);
    Sayfa::Antet a{.logo = i.sablon.ac("logo") ? i.firma.logo : QImage(), .logoKutusu = {110, 52}};
    if (i.sablon.ac("firma"))
        a.firma = {{i.firma.unvan, baski.tip(boy + 2, QFont::Bold)},
                   {i.firma.adres, duz},
                   {i.firma.vergiSatiri, duz},
                   {i.firma.iletisim, duz}};
    a.belge = {{i.baslik(), baski.tip(boy + 6, QFont::Bold), Sayfa::vurgu, 4},
               {i.t.belgeNo, baski.tip(boy + 1, QFont::Bold)}};
    // A date that isn't set gives no row, so the kinds of document need no cases of their own
    // here. Only the due date is also tied to invoices.
    const auto tarih = [&](const QString &ad, QDate gun) {
        if (gun.isValid())
            a.belge << Sayfa::Metin{ad + ": " + Bicim::tarih(gun), duz};
    };
    tarih("Tarih", i.t.tarih);
    if (i.grup == BelgeGrubu::fatura)
        tarih("Vade", i.t.vade);
    tarih("Teslim", i.t.teslimTarihi);
    tarih("Geçerlilik", i.t.gecerlilikTarihi);
    if (i.kur)
        a.belge << Sayfa::Metin{u"Kur: %1 %2"_s.arg(i.doviz, Bicim::tutar(*i.kur, 4)), duz};
    return Sayfa::antetCiz(baski, a);
}

// Without a customer, or with that part switched off in the template, nothing is drawn and `ust`
// comes back unchanged, so the next block moves up.
double cariCiz(Baski &baski, const Icerik &i, double ust)
{
    if (i.cari().isEmpty())
        return ust;
    const auto alan = [&](const char *ad) { return i.t.cari.metin(ad).simplified(); };
    const QString daire = alan("vergi_dairesi");
    QString vergi;
    // The tax number goes before the personal one, and the tax office is named only beside a tax
    // number. An office X with the number 123 gives "X V.D. · VKN 123".
    if (const QString no = alan("vergi_no"); !no.isEmpty())
        vergi = (daire.isEmpty() ? QString() : daire + " V.D. · ") + "VKN " + no;
    else if (const QString tckn = alan("tc_kimlik_no"); !tckn.isEmpty())
        vergi = "TCKN " + tckn;

    const double boy = i.sablon.yaziBoyu();
    const double en = baski.alan().width();
    const BaskiTipi duz = baski.tip(boy);
    BaskiSutunu s(baski, {8, ust + 8}, en - 16);
    s.yaz(satisYonu(i.t.tur) ? "SAYIN" : "TEDARİKÇİ", baski.tip(boy - 1.5), Sayfa::gri);
    s.yaz(i.cari(), baski.tip(boy, QFont::Bold));
    s.yaz(QStringList{alan("adres"), alan("ilce"), alan("il")}.join(u' ').simplified(), duz);
    s.yaz(vergi, duz);
    // Drawn last, since only the finished texts tell how high the frame has to be. Being just an
    // outline, it doesn't cover them.
    baski.cerceve({0, ust, en, s.y + 8 - ust}, 4, .6, Sayfa::kenar);
    return s.y + 8;
}

double servisCiz(Baski &baski, const Icerik &i, double ust)
{
    static const std::pair<QString, QString> alanlar[] = {{"cihaz", "Cihaz"},
                                                          {"marka_model", "Marka / Model"},
                                                          {"seri_no", "Seri No"},
                                                          {"ariza", "Arıza"},
                                                          {"yapilan", "Yapılan İşlem"}};
    QStringList satirlar;
    for (const auto &[anahtar, ad] : alanlar)
        if (const QString deger = i.t.ekBilgi.value(anahtar).trimmed(); !deger.isEmpty())
            satirlar << ad + ": " + deger;
    // Details filled in on a document of another group are not printed. Without details a service
    // document gets no empty box either.
    if (i.grup != BelgeGrubu::servis || satirlar.isEmpty())
        return ust;

    ust += 8;
    const double en = baski.alan().width();
    // Runs twice: under `olc` to find the height of the box, and at the end to paint over its
    // filling. The column is made inside, so that both runs start at the same height.
    const auto yaz = [&] {
        BaskiSutunu s(baski, {8, ust + 8}, en - 16);
        s.yaz(satirlar.join(u'\n'), baski.tip(i.sablon.yaziBoyu()));
        return s.y + 8;
    };
    QPainterPath kutu; // below the texts, and as high as they are
    kutu.addRoundedRect(0, ust, en, baski.olc(yaz) - ust, 4, 4);
    baski.doldur(kutu, QColor(0xF5, 0xF5, 0xF5));
    return yaz();
}

// The price stands as it was entered. Where the VAT is in it, that is said, since the amount beside it has none.
bool kdvDahil(const FaturaSatiri &s) { return s.kdvDahil && s.kdv > 0; }

// `no` counts from 0, the printed number from 1. With `hepsiDahil` the heading already says that
// VAT is included, so the cells don't repeat it.
QString hucre(const Icerik &i, const QString &sutun, qsizetype no, bool hepsiDahil)
{
    const FaturaSatiri &s = i.t.satirlar[no];
    if (sutun == "sira")
        return QString::number(no + 1);
    if (sutun == "kod")
        return s.kod;
    if (sutun == "ad")
        return s.aciklama.isEmpty() ? s.ad : s.ad + u'\n' + s.aciklama;
    if (sutun == "miktar")
        return Bicim::miktar(s.miktar);
    if (sutun == "birim")
        return s.birim;
    if (sutun == "fiyat")
        return Bicim::tutar(s.fiyat, fiyatBasamagi(s)) + (kdvDahil(s) && !hepsiDahil ? "\nKDV dahil" : QString());
    if (sutun == "iskonto")
        return s.iskonto.sifir() ? QString() : Bicim::miktar(s.iskonto);
    if (sutun == "kdv")
        return QString::number(s.kdv);
    // What is left is "tutar", the amount without VAT. One piece entered at 120 with 20 % VAT
    // included shows 120 as its price and 100 here.
    return Bicim::tutar(i.hesap(s).matrah);
}

BaskiTablosu satirTablosu(Baski &baski, const Icerik &i)
{
    static const QStringList sagdakiler{"miktar", "fiyat", "iskonto", "kdv", "tutar"};
    static const QStringList fiyatlilar{"fiyat", "iskonto", "tutar"};
    // Also true for a document without lines, which is why the heading below asks for lines as
    // well.
    const bool hepsiDahil = std::ranges::all_of(i.t.satirlar, kdvDahil);
    QStringList anahtarlar;
    QList<BaskiTablosu::Sutun> sutunlar;
    // The template decides which columns there are and in what order. Keys without a known heading
    // are skipped, as are prices, discounts and amounts on a delivery note.
    for (const QString &anahtar : i.sablon.sutunlar()) {
        const auto tanim = std::ranges::find(sutunBasliklari, anahtar, &std::pair<QString, QString>::first);
        if (tanim == sutunBasliklari.end() || (i.irsaliye() && fiyatlilar.contains(anahtar)))
            continue;
        QString baslik = QString(tanim->second).replace(u' ', QChar::Nbsp); // on one line
        if (anahtar == "fiyat" && hepsiDahil && !i.t.satirlar.isEmpty())
            baslik += " (KDV\u00A0dahil)";
        anahtarlar << anahtar;
        sutunlar << BaskiTablosu::Sutun{.baslik = baslik,
                                        .pay = anahtar == "ad"    ? 4
                                               : anahtar == "kod" ? 1.4
                                                                  : 1.2,
                                        .saga = sagdakiler.contains(anahtar),
                                        .sabit = anahtar == "sira" ? 22.0 : 0};
    }
    // `i` is held by reference, so the content has to outlive the table. The keys are copied,
    // since they belong to this function and the rows are made after it has returned.
    const auto satir = [&i, anahtarlar, hepsiDahil](qsizetype no) {
        BaskiTablosu::Satir s;
        for (const QString &anahtar : anahtarlar)
            s.hucreler << hucre(i, anahtar, no, hepsiDahil);
        return s;
    };
    return {baski, sutunlar, i.t.satirlar.size(), satir, {i.sablon.yaziBoyu() - .5, hucreBoslugu, 3, Sayfa::vurgu}};
}

// In groups of four, as people read it out and type it; only where the column is too narrow it goes on below.
QString ibanMetni(QString iban, const BaskiTipi &tip, double en)
{
    static const QRegularExpression gecerli("^[A-Z]{2}[0-9]{2}[A-Z0-9]{11,30}$");
    const QString bitisik = QString(iban).remove(u' ').toUpper();
    // What doesn't have the form of an IBAN is printed as it was entered. Spaces and small letters
    // don't count against it.
    if (!gecerli.match(bitisik).hasMatch())
        return iban;
    iban = bitisik;
    // Steps of five, because each inserted space takes a place itself: at 4, 9, 14 and so on. An
    // IBAN of 26 characters gets six spaces and ends up with 32.
    for (qsizetype i = 4; i < iban.size(); i += 5)
        iban.insert(i, QChar::Nbsp);
    // Spaces that don't break keep it on one line. If it is wider than the column, ordinary ones
    // let it wrap between two groups.
    return tip.genislik(iban) > en ? iban.replace(QChar::Nbsp, u' ') : iban;
}

// The totals on the right, and beside them everything that helps to pay them; above them where the paper is narrow.
double toplamlariCiz(Baski &baski, const Icerik &i, double ust)
{
    const double en = baski.alan().width();
    const BaskiTipi duz = baski.tip(i.sablon.yaziBoyu());
    // Grows with the letters, from 210 at size 9 to 280 at size 12, but takes no more than 60 % of
    // the width. The next line keeps it at 210 or more, as far as the paper allows.
    const double buyukEn = std::min(toplamEni * i.sablon.yaziBoyu() / 9, en * .6); // for large letters
    const double sagEn = std::min(en, std::max(toplamEni, buyukEn));
    // At size 9 and a width of 500, 290 are left beside the totals, so both stand side by side and
    // the left part gets 274. At a width of 300 only 90 are left, so the left part takes the full
    // width and the totals go below it.
    const bool yanYana = en - sagEn > 110;
    const double solEn = yanYana ? en - sagEn - 16 : en;

    BaskiSutunu sol(baski, {0, ust + 1.5}, solEn);
    sol.yaz(i.yaziyla(), duz);
    if (i.sablon.ac("iban") && !i.firma.iban.isEmpty()) {
        const QString banka = i.firma.banka.isEmpty() ? QString() : " (" + i.firma.banka + u')';
        sol.bosluk(6);
        sol.yaz("IBAN: " + ibanMetni(i.firma.iban, duz, solEn) + banka, duz);
    }
    if (i.sablon.ac("not") && !i.t.aciklama.isEmpty()) {
        sol.bosluk(6);
        sol.yaz("Not: " + i.t.aciklama, duz);
    }
    if (i.sablon.ac("qr")) {
        sol.bosluk(8);
        // The drawn shape doesn't move the column, so its height of 64 is added by hand below. On
        // a sheet the code also names the currency, after number and amount.
        baski.doldur(kareKod(i.kareKod() + u'|' + i.birim, 64).translated(0, sol.y), Qt::black);
        sol.bosluk(64);
    }

    BaskiSutunu sag(baski, {en - sagEn, yanYana ? ust : sol.y + 8}, sagEn - hucreBoslugu); // below the table's amounts
    const auto satir = [&](const QString &ad, const QString &tutar, const BaskiTipi &tip, const QColor &renk) {
        sag.bosluk(1.5);
        sag.ikili(ad, tutar, tip, renk);
        sag.bosluk(1.5);
    };
    for (const ToplamSatiri &s : i.araToplamlar())
        satir(s.ad, s.tutar, duz, Sayfa::gri);
    // Lies in the middle of the gap of 6 that follows, since filling a rectangle doesn't move the
    // column on.
    baski.doldur(QRectF(en - sagEn, sag.y + 3, sagEn, .6), Qt::black);
    sag.bosluk(6);
    satir("GENEL TOPLAM", i.odenecek(), baski.tip(i.sablon.yaziBoyu(), QFont::Bold), Qt::black);
    if (!i.tlKarsiligi.isEmpty())
        satir("TL Karşılığı", i.tlKarsiligi, duz, Sayfa::gri);
    // Either side may be the longer one, and what follows has to clear both.
    return std::max(sol.y, sag.y);
}

double tabloSonrasiniCiz(Baski &baski, const Icerik &i, double y)
{
    const BaskiTipi duz = baski.tip(i.sablon.yaziBoyu());
    // A delivery note has no totals. Its note is therefore printed here, while on other documents
    // `toplamlariCiz` does that.
    if (!i.irsaliye()) {
        y = toplamlariCiz(baski, i, y + 10);
    } else if (i.sablon.ac("not") && !i.t.aciklama.isEmpty()) {
        BaskiSutunu s(baski, {0, y + 10}, baski.alan().width());
        s.yaz("Not: " + i.t.aciklama, duz);
        y = s.y;
    }
    return i.sablon.ac("imza") ? Sayfa::imzalariCiz(baski, {"Teslim Eden", "Teslim Alan"}, 140, duz, y + 34) : y;
}

// Finds a letter size that fits, then draws. If the part before the table or the one after it
// would reach into the foot of the page, it starts again with letters one smaller, from 9 to 8 and
// so on. At 6 or below the size is taken as it is, which ends the recursion.
void sayfaCiz(Baski &baski, const Icerik &i)
{
    static constexpr double enKucukYazi = 6;
    const double boy = i.sablon.yaziBoyu();
    const Sayfa::Altlik altlik(baski, baski.tip(boy - 2), i.firma.altNot);
    // Read from the inside out: heading, a gap of 12, the customer, then the service details. It
    // is measured first and painted further down by the same call.
    const auto tabloOncesi = [&] { return servisCiz(baski, i, cariCiz(baski, i, baslikCiz(baski, i) + 12)); };
    // Measured from 0, as if it had a page to itself. Its real place is known only once the table
    // is laid out.
    const auto tabloSonrasi = [&] { return tabloSonrasiniCiz(baski, i, 0); };
    if (boy > enKucukYazi && std::max(baski.olc(tabloOncesi), baski.olc(tabloSonrasi)) > altlik.ust) {
        Icerik kucuk = i; // names and notes of any length, which would run into the foot of the page
        kucuk.sablon.ayar["yazi_boyu"] = boy - 1;
        return sayfaCiz(baski, kucuk);
    }

    const double ust = tabloOncesi() + 10;
    BaskiTablosu tablo = satirTablosu(baski, i);
    Sayfa::tabloyuBas(baski, tablo, ust, altlik, [&](double y) { return tabloSonrasiniCiz(baski, i, y); });
}

// ---------------------------------------------------------------- roll paper
void satirlariCiz(Rulo &r, const Icerik &i)
{
    for (const FaturaSatiri &s : i.t.satirlar) {
        r.yaz(s.ad, r.duz);
        const QString miktar = Bicim::miktar(s.miktar) + u' ' + s.birim;
        if (i.irsaliye()) {
            r.yaz(miktar, r.duz);
        } else {
            // The roll shows what was really paid per piece, with VAT and discount, so that
            // quantity times price matches the amount beside it. Two at 100 with 10 % off and 20 %
            // VAT come to 216 and read "2 x 108". A quantity of zero can't be divided by, so there
            // the entered price stands.
            const Ondalik toplam = i.hesap(s).toplam;
            const Ondalik birimFiyat = s.miktar.sifir() ? s.fiyat : toplam.bol(s.miktar);
            r.ikili(miktar + " x " + Bicim::tutar(birimFiyat, fiyatBasamagi(s)), Bicim::tutar(toplam), r.duz);
        }
        r.bosluk(3);
    }
    // Takes back the gap after the last line, so that the rule below keeps its own distance.
    r.bosluk(-3);
}

void fisCiz(Rulo &r, const Icerik &i)
{
    r.firma(i.firma, i.sablon.ac("logo"), i.sablon.ac("firma"));
    r.ortala(i.baslik(), r.kalin);
    r.ortala((i.t.belgeNo.isEmpty() ? QString() : i.t.belgeNo + " · ") + Bicim::tarih(i.t.tarih), r.duz);
    r.ortala(i.cari(), r.duz);
    r.cizgi();
    satirlariCiz(r, i);
    r.cizgi();
    if (!i.irsaliye()) {
        for (const ToplamSatiri &s : i.araToplamlar())
            r.ikili(s.ad, s.tutar, r.duz);
        r.bosluk(2);
        r.ikili("TOPLAM", i.odenecek(), r.kalin);
        if (!i.tlKarsiligi.isEmpty())
            r.ikili("TL Karşılığı", i.tlKarsiligi, r.duz);
        r.bosluk(3);
        r.yaz(i.yaziyla(), r.kucuk);
    }
    // Stands outside the block of totals, so a delivery note gets its note as well.
    if (i.sablon.ac("not") && !i.t.aciklama.isEmpty()) {
        r.bosluk(4);
        r.yaz(i.t.aciklama, r.duz);
    }
    if (i.sablon.ac("qr")) {
        r.bosluk(6);
        r.kareKod(i.kareKod());
    }
    if (!i.firma.altNot.isEmpty()) {
        r.bosluk(6);
        r.ortala(i.firma.altNot, r.kucuk);
    }
}

} // namespace

BaskiBelgesi belgePdf(const FaturaTaslagi &belge, const YazdirmaSablonu &sablon, const FirmaBilgisi &firma)
{
    // Drawing happens after this function has returned, so the drawing functions share ownership
    // of the content. It is const, so drawing can be repeated, and `sayfaCiz` makes a copy when it
    // needs smaller letters.
    const auto i = std::make_shared<const Icerik>(belge, sablon, firma);
    const QString baslik = (faturaTurAdi(belge.tur) + u' ' + belge.belgeNo).trimmed();
    if (sablon.termal())
        return Rulo::belge(baslik, sablon, [i](Rulo &r) { fisCiz(r, *i); });
    // Every paper setting other than "A5" ends up as A4. Roll paper has already left above.
    const QPageSize kagit(sablon.kagit == "A5" ? QPageSize::A5 : QPageSize::A4);
    const double kenar = sablon.kenar();
    return {baslik,
            {kagit, QPageLayout::Portrait, {kenar, kenar, kenar, kenar}, QPageLayout::Millimeter},
            [i](Baski &baski) { sayfaCiz(baski, *i); }};
}
