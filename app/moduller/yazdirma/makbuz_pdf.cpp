/*
 * Prints the receipt for one account movement, either on a sheet or on roll paper. makbuzPdf first
 * has makbuzu gather the texts into one Makbuz, and both layouts draw from a copy of it, so
 * wording and amount are decided in a single place. sayfaCiz works downwards, each part starting
 * below the end of the one before, except for the signatures, which are set from the bottom.
 * fisCiz writes one strip and leaves the position to Rulo.
 */
#include "makbuz_pdf.h"

#include "moduller/cari/cari_servisi.h"
#include "ortak/tutar_yaziyla.h"
#include "rulo.h"
#include "sayfa_parcalari.h"
#include "temel/bicim.h"
#include "temel/metin.h"

using namespace Qt::StringLiterals;

namespace {

struct Makbuz {
    QString baslik;
    QString no;
    QString tarih;
    QString cumle;
    Ondalik tutar;
    QString doviz; // what changed hands, when that was no lira
    QString aciklama;
    QStringList imzalar;
    FirmaBilgisi firma;

    QString rakamla() const { return Bicim::tutar(tutar) + " TL"; }
    QString yaziyla() const { return kirilabilir(tutarYaziyla(tutar)); }
};

// The name of the payment type wins; a type without one falls back to the general name of the
// movement.
QString islemAdi(const QString &tur)
{
    const QString &ad = odemeTuru(tur).ad;
    return ad.isEmpty() ? hareketTuruAdi(tur) : ad;
}

Makbuz makbuzu(const Satir &hareket, const Satir &cari, const YazdirmaSablonu &sablon, const FirmaBilgisi &firma)
{
    // The direction picks sentence, amount column, signatures and default title together, so they
    // cannot disagree: a collection takes its amount from alacak, a payment from borc.
    const bool tahsilat = tahsilatMi(hareket);
    Makbuz m{.baslik = sablon.baslik(),
             .no = hareket.metin("evrak_no"),
             .tarih = Bicim::tarih(hareket["tarih"]),
             .cumle = tahsilat ? "%1 carisinden %2 tarihinde %3 olarak %4 tahsil edilmiştir."
                               : "%1 carisine %2 tarihinde %3 olarak %4 ödenmiştir.",
             .tutar = ond(hareket[tahsilat ? "alacak" : "borc"]),
             .doviz = {},
             .aciklama = hareket.metin("aciklama").trimmed(),
             .imzalar = tahsilat ? QStringList{"Teslim Eden", "Teslim Alan (Kaşe / İmza)"}
                                 : QStringList{"Ödeyen (Kaşe / İmza)", "Teslim Alan"},
             .firma = firma};
    if (m.baslik.isEmpty())
        m.baslik = tahsilat ? "TAHSİLAT MAKBUZU" : "TEDİYE MAKBUZU";
    // Clearing the image is enough, since antetCiz and Rulo::firma both leave out a null logo.
    if (!sablon.ac("logo"))
        m.firma.logo = {};
    if (const CariIslem islem = islemOku(hareket); islem.dovizli())
        m.doviz =
            u"Döviz: %1 %2 · Kur: %3"_s.arg(Bicim::tutar(islem.tutar), islem.dovizKod, Bicim::tutar(islem.kur, 4));
    // Hard spaces keep the figure and its TL on one line when the sentence is broken.
    const QString tutar = m.rakamla().replace(u' ', QChar::Nbsp);
    // The four values go in with a single arg call, so a % followed by a digit inside an account
    // name is not taken for a placeholder.
    m.cumle = m.cumle.arg(cariAdi(cari), m.tarih, islemAdi(hareket.metin("islem_turu")), tutar);
    return m;
}

// ---------------------------------------------------------------- sheets
double baslikCiz(Baski &baski, const Makbuz &m)
{
    const BaskiTipi duz = baski.tip(9);
    const BaskiTipi kucuk = baski.tip(8);
    return Sayfa::antetCiz(
        baski,
        {.logo = m.firma.logo,
         .logoKutusu = QSizeF(m.firma.logo.size()).scaled(160, 40, Qt::KeepAspectRatio),
         .firma = {{m.firma.unvan, baski.tip(11, QFont::Bold)}, {m.firma.adres, kucuk}, {m.firma.vergiSatiri, kucuk}},
         .belge = {
             {m.baslik, baski.tip(14, QFont::Bold), Sayfa::vurgu}, {"No: " + m.no, duz}, {"Tarih: " + m.tarih, duz}}});
}

// The words on the left, the figure on the right, both in the middle of the box.
double tutarKutusu(Baski &baski, const Makbuz &m, double ust)
{
    static constexpr double ic = 10;
    const double en = baski.alan().width();
    const BaskiTipi buyuk = baski.tip(14, QFont::Bold);
    const BaskiTipi duz = baski.tip(9);
    // The words get what remains after both paddings, the figure and a gap of 16: at a width of
    // 500 and a figure 100 wide that is 364.
    const double yaziEni = en - 2 * ic - buyuk.genislik(m.rakamla()) - 16;
    const double yaziBoyu = double(baski.satirlaraBol(m.yaziyla(), duz, yaziEni).size()) * duz.satirBoyu();
    // The taller of the two sets the box's height, and each is then moved down by half of what it
    // lacks.
    const double boy = std::max(yaziBoyu, buyuk.satirBoyu());

    BaskiSutunu(baski, {ic, ust + ic + (boy - yaziBoyu) / 2}, yaziEni).yaz(m.yaziyla(), duz);
    baski.yaz(m.rakamla(), buyuk, Qt::black, {ic, ust + ic + (boy - buyuk.satirBoyu()) / 2}, en - 2 * ic, Baski::sagda);
    baski.cerceve({0, ust, en, boy + 2 * ic}, 4, .8, Sayfa::vurgu);
    return ust + boy + 2 * ic;
}

void sayfaCiz(Baski &baski, const Makbuz &m)
{
    const BaskiTipi duz = baski.tip(9);
    const BaskiTipi buyuk = baski.tip(11);
    const double en = baski.alan().width();
    BaskiSutunu cumle(baski, {0, baslikCiz(baski, m) + 18}, baski.dengeliEn(m.cumle, buyuk, en));
    cumle.yaz(m.cumle, buyuk);
    // tutarKutusu draws the box while the arguments are worked out and returns its lower edge,
    // from which this column starts.
    BaskiSutunu s(baski, {0, tutarKutusu(baski, m, cumle.y + 10) + 8}, en);
    s.yaz(m.doviz, duz);
    if (!m.aciklama.isEmpty())
        s.yaz("Açıklama: " + m.aciklama, duz);
    // 3 and one line height are what imzalariCiz needs below its line, so the names end exactly at
    // the lower edge; the distance has to change in both places.
    Sayfa::imzalariCiz(baski, m.imzalar, 150, duz, baski.alan().height() - 3 - duz.satirBoyu());
}

// ---------------------------------------------------------------- roll paper
void fisCiz(Rulo &r, const Makbuz &m)
{
    r.firma(m.firma, true, true);
    r.ortala(m.baslik, r.kalin);
    r.ortala((m.no.isEmpty() ? QString() : m.no + " · ") + m.tarih, r.duz);
    r.cizgi();
    r.yaz(m.cumle, r.duz);
    r.bosluk(6);
    r.ortala(m.rakamla(), r.baski.siganTip(m.rakamla(), r.en, 13, QFont::Bold));
    r.ortala(m.yaziyla(), r.kucuk);
    r.ortala(m.doviz, r.duz);
    if (!m.aciklama.isEmpty()) {
        r.bosluk(6);
        r.yaz("Açıklama: " + m.aciklama, r.duz);
    }
    for (const QString &ad : m.imzalar) // one below the other: a hand needs the width
        r.imza(ad);
}

} // namespace

BaskiBelgesi makbuzPdf(const Satir &hareket, const Satir &cari, const YazdirmaSablonu &sablon,
                       const FirmaBilgisi &firma)
{
    const Makbuz m = makbuzu(hareket, cari, sablon, firma);
    const QString baslik = ((tahsilatMi(hareket) ? u"Tahsilat"_s : u"Tediye"_s) + " Makbuzu " + m.no).trimmed();
    if (sablon.termal())
        return Rulo::belge(baslik, sablon, [m](Rulo &r) { fisCiz(r, m); });
    const bool a4 = sablon.kagit == "A4";
    // Whatever is neither roll paper nor A4 is printed on A5 across.
    return {baslik,
            {QPageSize(a4 ? QPageSize::A4 : QPageSize::A5),
             a4 ? QPageLayout::Portrait : QPageLayout::Landscape,
             {12, 12, 12, 12},
             QPageLayout::Millimeter},
            [m](Baski &baski) { sayfaCiz(baski, m); }};
}
