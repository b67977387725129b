/*
 * Prints made-up documents to PDF, reads the text back through Kagit and checks what a reader of
 * the paper would see: sums that add up, the texts that belong to a kind, page breaks, margins and
 * sizes. The helper belge supplies the document and sablon the template; tutarlar then picks the
 * amounts out of the printed text and topla adds them. The expected sums are thus taken from the
 * paper itself, so a rounding that differs between two printed figures shows up.
 */
#include "kagit.h"
#include "moduller/yazdirma/belge_pdf.h"
#include "ortak/tutar_yaziyla.h"
#include "temel/bicim.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

const FirmaBilgisi firma{.unvan = u"Akar Gıda Ltd. Şti."_s,
                         .iban = u"TR61 0999 0000 4821 6035 5770 14"_s,
                         .banka = u"Mavi Yelken Bankası"_s,
                         .altNot = u"Teşekkür ederiz."_s};

FaturaTaslagi belge(const QString &tur = u"satis_faturasi"_s, int satirlar = 3)
{
    FaturaTaslagi t(tur);
    t.belgeNo = u"BN1"_s;
    t.tarih = {2026, 9, 14};
    t.vade = {2026, 10, 14};
    t.cari = {{"unvan", "Kekik Tepesi A.Ş."}, {"ad", ""},           {"soyad", ""},
              {"adres", "Iğdır Cad. 7"},      {"ilce", "Çeşme"},    {"il", "İzmir"},
              {"vergi_dairesi", "Çeşme"},     {"vergi_no", "5621"}, {"tc_kimlik_no", ""}};
    for (int i = 0; i < satirlar; ++i) {
        FaturaSatiri s(u"manuel"_s, u"Ürün <%1>"_s.arg(i));
        s.miktar = Ondalik::basamakli(1 + i * 7, 1);
        s.fiyat = Ondalik::basamakli(1999 + 333 * i, 2);
        s.kdv = i % 2 ? 10 : 20;
        t.satirlar << s;
    }
    return t;
}

YazdirmaSablonu sablon(const QString &tur, const QString &kagit, const QJsonObject &ayar = {})
{
    return YazdirmaSablonu(tur, kagit, ayar);
}

// The amounts that end the lines between two texts; a price alone is none.
QList<Ondalik> tutarlar(const QString &metin, const QString &ilk, const QString &son)
{
    // An amount has two decimals and ends its line, but for a currency code. The look-behind
    // refuses a number that follows "x " and keeps the search from starting again inside it:
    // "1.000 Adet x 0,0150 15,00" gives 15,00, and a line that ends in "x 19,99" gives nothing.
    static const QRegularExpression sonda(u"(?<![\\d.]|x )(-?[\\d.]+,\\d\\d)( [A-Z]{2,3})?$"_s,
                                          QRegularExpression::MultilineOption);
    const qsizetype bas = metin.indexOf(ilk);
    QList<Ondalik> sonuc;
    // The stretch begins with the text ilk itself, and son is looked for from there on, so an
    // earlier occurrence doesn't cut it short. An empty son gives the length -1, which means up to
    // the end.
    for (const auto &m : sonda.globalMatch(metin.mid(bas, son.isEmpty() ? -1 : metin.indexOf(son, bas) - bas)))
        sonuc << *Bicim::ondalikCoz(m.captured(1));
    return sonuc;
}
QString topla(const QList<Ondalik> &tutarlar)
{
    return std::accumulate(tutarlar.begin(), tutarlar.end(), Ondalik()).m(2);
}

} // namespace

TEST(BelgePdf, everyColumnAddsUpOnThePaperItself)
{
    struct Durum {
        const char *ad;
        QString tur = u"satis_faturasi"_s;
        QString doviz = u"TRY"_s;
        int iskonto = 0;
        int tevkifat = 0;
        bool kdvDahil = false;
        bool kdvDokumu = true;
        // Zero keeps the price that belge has set.
        qint64 fiyat = 0; // of the first line, in hundredths
    };
    const Durum durumlar[] = {
        {.ad = "plain"},
        {.ad = "discount and withholding", .iskonto = 7, .tevkifat = 70},
        {.ad = "prices with VAT", .iskonto = 3, .kdvDahil = true},
        {.ad = "one VAT row", .tevkifat = 50, .kdvDokumu = false},
        {.ad = "dollars", .doviz = u"USD"_s, .iskonto = 7, .tevkifat = 70},
        {.ad = "producer receipt", .tur = u"mustahsil_makbuzu"_s, .iskonto = 5, .tevkifat = 50},
        {.ad = "a thousand million", .doviz = u"EUR"_s, .fiyat = 999'999'999'99},
    };
    for (const Durum &d : durumlar) {
        FaturaTaslagi t = belge(d.tur);
        t.dovizKod = d.doviz;
        t.dovizSatis = Ondalik::basamakli(41'5025, 4);
        t.kesintiler = {2, 1};
        for (FaturaSatiri &s : t.satirlar) {
            s.iskonto = d.iskonto;
            s.tevkifatOrani = d.tevkifat;
            s.kdvDahil = d.kdvDahil;
        }
        if (d.fiyat) {
            t.satirlar[0].miktar = 1;
            t.satirlar[0].fiyat = Ondalik::basamakli(d.fiyat, 2);
        }
        const QString birim = t.dovizli() ? t.dovizKod : u"TL"_s;
        for (const char *kagit : {"A4", "A5", "80mm", "58mm"}) {
            SCOPED_TRACE(std::string(d.ad) + " on " + kagit);
            const YazdirmaSablonu s = sablon(d.tur, kagit, {{"kdv_dokumu", d.kdvDokumu}, {"iban", false}});
            const Kagit basilan(belgePdf(t, s, firma));
            const QString metin = basilan.metinler.join(u'\n') + u'\n';
            // On a slip the total is the line that starts with TOPLAM, so the line break is part
            // of what is searched for.
            const QString son = s.termal() ? u"\nTOPLAM"_s : u"GENEL TOPLAM"_s;

            const QList<Ondalik> ara = tutarlar(metin, u"Ara Toplam"_s, son);
            const Ondalik odenecek = tutarlar(metin, son, QString()).value(0);
            // The index of the tax base among the printed amounts. With a discount they run
            // subtotal, minus the discount, base; without one the base follows the subtotal
            // directly. What stands before the base has to add up to it, and the base with what
            // follows has to add up to the amount payable, deductions being printed as negative
            // amounts.
            const qsizetype matrah = d.iskonto ? 2 : 1;
            ASSERT_GT(ara.size(), matrah + 1) << metin.toStdString();
            EXPECT_EQ(topla(ara.first(matrah)), ara[matrah].m(2));
            EXPECT_EQ(topla(ara.mid(matrah)), odenecek.m(2));

            const QList<Ondalik> kalemler =
                tutarlar(metin, s.termal() ? u"Ürün <0>"_s : u"Tutar"_s, s.termal() ? u"Ara Toplam"_s : u"Yalnız"_s);
            // The lines carry two VAT rates, 20 and 10, so a breakdown prints two VAT rows and
            // otherwise one is counted. On a slip the line amounts include VAT and add up to the
            // base plus these rows; on a sheet they add up to the base alone.
            const qsizetype kdvler = d.kdvDokumu && !t.mustahsil() ? 2 : 1;
            EXPECT_EQ(kalemler.size(), 3) << metin.toStdString();
            EXPECT_EQ(topla(kalemler), s.termal() ? topla(ara.mid(matrah, 1 + kdvler)) : ara[matrah].m(2));

            EXPECT_EQ(basilan.yaziyor(u"KDV dahil"_s), d.kdvDahil && !s.termal());
            EXPECT_TRUE(basilan.yaziyor(Bicim::tutar(odenecek) + birim));
            EXPECT_TRUE(basilan.yaziyor(tutarYaziyla(odenecek, d.doviz))) << metin.toStdString();
            EXPECT_EQ(basilan.yaziyor(u"TL Karşılığı"_s + Bicim::tutar(t.toplam().odenecek)), t.dovizli());
        }
    }
}

TEST(BelgePdf, eachKindShowsWhatBelongsToIt)
{
    struct Durum {
        const char *tur;
        const char *kagit;
        QStringList var;
        QStringList yok;
    };
    const Durum durumlar[] = {
        {"satis_faturasi",
         "A4",
         {u"SATIŞ FATURASI"_s, u"SAYIN"_s, u"Vade: 14.10.2026"_s, u"Çeşme V.D. · VKN 5621"_s,
          u"IBAN: TR61 0999 0000 4821 6035 5770 14 (Mavi Yelken Bankası)"_s, u"Sayfa 1 / 1"_s, u"Not: Kapıya"_s},
         {u"Teslim Alan"_s, u"Cihaz"_s}},
        {"alinan_siparis", "A4", {u"ALINAN SİPARİŞ"_s}, {u"Vade"_s, u"IBAN"_s}},
        {"mustahsil_makbuzu",
         "A5",
         {u"MÜSTAHSİL MAKBUZU"_s, u"TEDARİKÇİ"_s, u"Gelir Vergisi Stopajı (%2)"_s, u"Teslim Alan"_s},
         {u"KDV %20"_s}},
        {"servis_fisi", "A4", {u"Cihaz: Vitrin"_s, u"Arıza: Isınıyor"_s, u"Teslim Eden"_s}, {u"Seri No"_s}},
        {"satis_irsaliyesi",
         "A4",
         {u"Kod"_s, u"Ürün <2>"_s, u"Teslim Alan"_s, u"Not: Kapıya"_s},
         {u"19,99"_s, u"Tutar"_s, u"TOPLAM"_s, u"Yalnız"_s}},
        {"satis_irsaliyesi", "58mm", {u"Ürün <2>"_s, u"1,5 Adet"_s, u"Kapıya"_s}, {u"19,99"_s, u"TOPLAM"_s}},
    };
    for (const Durum &d : durumlar) {
        FaturaTaslagi t = belge(d.tur);
        t.kesintiler = {2, 1};
        t.aciklama = u"Kapıya"_s;
        // The serial number is a blank, which has to count as empty: the service slip must not
        // print its label.
        t.ekBilgi = {{"cihaz", "Vitrin"}, {"seri_no", " "}, {"ariza", "Isınıyor"}};
        // The same columns are asked for in each case, price and amount too. The delivery notes
        // must still show neither 19,99 nor a total, so the kind of document overrules the
        // template.
        const QJsonArray hepsi{"sira", "kod", "ad", "miktar", "birim", "fiyat", "bilinmeyen", "kdv", "tutar"};
        const Kagit basilan(belgePdf(t, sablon(d.tur, d.kagit, {{"sutunlar", hepsi}}), firma));
        for (const QString &metin : d.var)
            EXPECT_TRUE(basilan.yaziyor(metin)) << d.tur << ": " << metin.toStdString();
        for (const QString &metin : d.yok)
            EXPECT_FALSE(basilan.yaziyor(metin)) << d.tur << ": " << metin.toStdString();
    }
}

TEST(BelgePdf, aNewPageHasItsHeaderAndTheTotalsTakeARowAlong)
{
    bool tasti = false;
    for (int satirlar = 22; satirlar < 36; ++satirlar) {
        const Kagit basilan(belgePdf(belge(u"servis_fisi"_s, satirlar), sablon(u"servis_fisi"_s, u"A4"_s), firma));
        // The texts in sayfalar are compared without spaces, unlike those that yaziyor looks for.
        const QString hepsi = basilan.sayfalar.join(u'\n');
        // Exactly once: a row at the page break may be neither lost nor printed again.
        for (int i = 0; i < satirlar; ++i)
            EXPECT_EQ(hepsi.count(u"Ürün<%1>"_s.arg(i)), 1) << satirlar << " " << i;
        for (qsizetype i = 0; i < basilan.sayfalar.size(); ++i) {
            EXPECT_TRUE(basilan.sayfalar[i].contains(u"Ürün/Hizmet"_s)) << satirlar;
            EXPECT_TRUE(basilan.sayfalar[i].contains(u"Sayfa%1/%2"_s.arg(i + 1).arg(basilan.sayfalar.size())));
        }
        for (const QString &parca :
             {u"Ürün<%1>"_s.arg(satirlar - 1), u"AraToplam"_s, u"GENELTOPLAM"_s, u"TeslimAlan"_s})
            EXPECT_TRUE(basilan.sayfalar.last().contains(parca)) << satirlar << parca.toStdString();
        // True when the last page holds the last row but not the one before it, which is the case
        // where the totals didn't fit and pulled a single row over with them.
        tasti |= basilan.sayfalar.size() > 1 && !basilan.sayfalar.last().contains(u"Ürün<%1>"_s.arg(satirlar - 2));
    }
    EXPECT_TRUE(tasti); // one of these numbers fills the page just so
}

TEST(BelgePdf, longNamesStayAboveTheFootOfThePage)
{
    const QString uzun = u"Iğdır Şekerleme "_s.repeated(13);
    FaturaTaslagi t = belge(u"servis_fisi"_s);
    t.cari = {{"unvan", uzun}, {"ad", ""},     {"soyad", ""},           {"adres", uzun},     {"ilce", ""},
              {"il", "Iğdır"}, {"vergi_no", ""}, {"vergi_dairesi", ""}, {"tc_kimlik_no", ""}};
    t.aciklama = uzun;
    t.ekBilgi = {{"ariza", uzun}, {"yapilan", uzun}};
    const FirmaBilgisi uzunFirma{.unvan = uzun, .adres = uzun, .altNot = uzun};
    for (const char *kagit : {"A4", "A5"}) {
        const YazdirmaSablonu s = sablon(t.tur, kagit, {{"yazi_boyu", 11}, {"kenar_mm", 20}});
        Kagit basilan(belgePdf(t, s, uzunFirma));
        // The margin of 20 mm in PDF points, 72 to the inch of 25.4 mm, is about 56.7. Text
        // positions are measured from the top, so a line's bottom must not exceed the page height
        // less this margin.
        const double alt = basilan.pdf.pagePointSize(0).height() - 20 * 72 / 25.4;
        for (const QPolygonF &satir : basilan.pdf.getAllText(0).bounds())
            EXPECT_LE(satir.boundingRect().bottom(), alt) << kagit;
    }
}

TEST(BelgePdf, aPriceOfAFractionOfAKurusIsNotRounded)
{
    FaturaTaslagi t = belge(u"satis_faturasi"_s, 1);
    // A price of 0.0125 times 1000 is 12.50; rounded to two places first, it would give 10.00. The
    // slip shows prices with 20 percent VAT, hence 0,0150 and 15,00.
    t.satirlar[0].miktar = 1000;
    t.satirlar[0].fiyat = Ondalik::basamakli(125, 4);
    EXPECT_TRUE(Kagit(belgePdf(t, sablon(t.tur, u"A4"_s), firma)).yaziyor(u"0,0125 20 12,50"_s));
    EXPECT_TRUE(Kagit(belgePdf(t, sablon(t.tur, u"80mm"_s), firma)).yaziyor(u"1.000 Adet x 0,0150 15,00"_s));
}

TEST(BelgePdf, beforeTheRateIsEnteredNothingIsSaidInLira)
{
    FaturaTaslagi t = belge(u"verilen_teklif"_s, 1);
    t.dovizKod = u"USD"_s;
    // A missing rate and a rate of zero have to print alike. The one line is 0.1 times 19.99,
    // rounded to 2.00, and with 20 percent VAT 2.40.
    for (const std::optional<Ondalik> &kur : {std::optional<Ondalik>(), std::optional<Ondalik>(0)}) {
        t.dovizSatis = kur;
        const Kagit basilan(belgePdf(t, sablon(t.tur, u"A4"_s), firma));
        EXPECT_TRUE(basilan.yaziyor(u"GENEL TOPLAM 2,40 USD"_s)) << basilan.metinler[0].toStdString();
        EXPECT_FALSE(basilan.yaziyor(u"TL Karşılığı"_s) || basilan.yaziyor(u"Kur:"_s));
    }
}

TEST(BelgePdf, theCompanysNameIsBrokenWhereItMustAndInItsMiddle)
{
    FirmaBilgisi f = firma;
    f.unvan = u"Akar Gıda ve Şarküteri Ticaret Limited Şirketi"_s;
    f.logo = QImage(300, 100, QImage::Format_RGB32);
    f.logo.fill(Qt::darkGreen);
    const Kagit basilan(belgePdf(belge(), sablon(u"satis_faturasi"_s, u"A5"_s), f));
    // The text is split so that the name must fill a line by itself, unbroken; on the wider sheet
    // below it has to be broken after "Şarküteri".
    EXPECT_TRUE(basilan.metinler[0].split(u'\n').contains(f.unvan)) << basilan.metinler[0].toStdString();

    // Beside a long title it takes two lines, of which none is a single word.
    const Kagit genis(belgePdf(belge(u"mustahsil_makbuzu"_s), sablon(u"mustahsil_makbuzu"_s, u"A4"_s), f));
    EXPECT_TRUE(genis.metinler[0].contains(u"Ticaret Limited Şirketi"_s)) << genis.metinler[0].toStdString();
    EXPECT_FALSE(genis.metinler[0].contains(f.unvan));
}

TEST(BelgePdf, aSlipIsAsWideAsItsPaperAndAsLongAsItsLines)
{
    // The paper called 58mm is expected to be 57 mm wide, about 161.6 points; 80 mm are about
    // 226.8.
    for (const auto &[kagit, en] : {std::pair("80mm", 80.), {"58mm", 57.}}) {
        FaturaTaslagi t = belge(u"satis_fisi"_s, 100);
        t.satirlar[0].miktar = 0;
        Kagit basilan(belgePdf(t, sablon(t.tur, kagit, {{"qr", true}}), firma));
        ASSERT_EQ(basilan.sayfalar.size(), 1);
        EXPECT_NEAR(basilan.pdf.pagePointSize(0).width(), en * 72 / 25.4, 1);
        EXPECT_TRUE(basilan.yaziyor(u"0 Adet x 19,99"_s)); // the price as entered, where nothing can be divided
        // The closing note at the very end shows that the single page is long enough for the 100
        // lines and what follows them.
        EXPECT_TRUE(basilan.sayfalar[0].endsWith(u"Teşekkürederiz."_s));
    }
}
