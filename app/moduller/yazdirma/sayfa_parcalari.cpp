/*
 * Draws the shared parts of printed sheets. tabloyuBas ties them together: it takes the space
 * above the footer, has the table divided into pages with room for what follows, and draws table,
 * closing part and footer page by page. Heights are measured by running the same drawing code
 * inside olc, so measure and output cannot drift apart.
 */
#include "sayfa_parcalari.h"

using namespace Qt::StringLiterals;

double Sayfa::antetCiz(Baski &baski, const Antet &a)
{
    static constexpr double enAzKunye = 130; // narrower than that, the company stands below its logo
    const double en = baski.alan().width();
    double sagEn = 0;
    for (const Metin &m : a.belge)
        sagEn = std::max(sagEn, m.tip.genislik(m.metin));
    sagEn = std::min(sagEn, en * .55);
    BaskiSutunu sag(baski, {en - sagEn, 0}, sagEn, Baski::sagda);
    for (const Metin &m : a.belge) {
        sag.yaz(m.metin, m.tip, m.renk);
        sag.bosluk(m.altBosluk);
    }

    const double solEn = en - sagEn - 12;
    const auto kunyeCiz = [&](QPointF yer, double genislik) {
        for (const Metin &m : a.firma) {
            BaskiSutunu s(baski, yer, baski.dengeliEn(m.metin, m.tip, genislik));
            s.yaz(m.metin, m.tip, m.renk);
            yer.setY(s.y);
        }
        return yer.y();
    };
    if (a.logo.isNull())
        return std::max(kunyeCiz({}, solEn), sag.y);
    // At a free width of 300 a logo box of 160 leaves 140, and the company stands beside it; at
    // 280 it leaves 120 and goes below.
    if (solEn - a.logoKutusu.width() >= enAzKunye) {
        baski.gorsel({{}, a.logoKutusu}, a.logo);
        const double kunyeSolu = a.logoKutusu.width() + 10;
        return std::max({kunyeCiz({kunyeSolu, 0}, solEn - kunyeSolu), sag.y, a.logoKutusu.height()});
    }
    const QSizeF logo = QSizeF(a.logo.size()).scaled(a.logoKutusu, Qt::KeepAspectRatio);
    baski.gorsel({{}, logo}, a.logo);
    // Beside the document's lines, or below them when that breaks fewer of the company's.
    const auto boy = [&](double genislik) { return baski.olc([&] { return kunyeCiz({}, genislik); }); };
    const double ust = logo.height() + 4;
    // The full width wins only when it makes the company's lines less high; they must then also
    // clear the document's lines on the right.
    if (boy(en) < boy(solEn))
        return kunyeCiz({0, std::max(ust, sag.y + 4)}, en);
    return std::max(kunyeCiz({0, ust}, solEn), sag.y);
}

// The note is broken short of the room that a page number of up to three digits needs, as both
// share the first line.
Sayfa::Altlik::Altlik(Baski &baski, const BaskiTipi &tip, const QString &metin)
    : baski(baski)
    , tip(tip)
    , satirlar(baski.satirlaraBol(metin, tip, baski.alan().width() - tip.genislik("Sayfa 100 / 100   ")))
{
    ust = baski.alan().height() - double(satirlar.size()) * tip.satirBoyu();
}

void Sayfa::Altlik::ciz(int sayfa, int sayfaSayisi) const
{
    double y = ust;
    for (const QString &satir : satirlar) {
        baski.yaz(satir, tip, gri, {0, y});
        y += tip.satirBoyu();
    }
    baski.yaz(u"Sayfa %1 / %2"_s.arg(sayfa).arg(sayfaSayisi), tip, gri, {0, ust}, baski.alan().width(), Baski::sagda);
}

void Sayfa::tabloyuBas(Baski &baski, BaskiTablosu &tablo, double ust, const Altlik &altlik,
                       const std::function<double(double)> &sonrasi)
{
    const double alt = altlik.ust - 8;
    // Later pages start at 0 and have the height alt, the first only alt - ust; the height of the
    // closing part goes along so that room is kept for it.
    const int sayfaSayisi = tablo.sayfala(alt, alt - ust, baski.olc([&] { return sonrasi(0); }));
    for (int i = 0; i < sayfaSayisi; ++i) {
        if (i > 0)
            baski.yeniSayfa();
        const double son = tablo.ciz(i, i == 0 ? ust : 0);
        if (i == sayfaSayisi - 1)
            sonrasi(son);
        altlik.ciz(i + 1, sayfaSayisi);
    }
}

double Sayfa::imzalariCiz(Baski &baski, const QStringList &adlar, double cizgiEni, const BaskiTipi &tip, double ust)
{
    const double pay = baski.alan().width() / double(adlar.size());
    cizgiEni = std::min(cizgiEni, pay - 12);
    for (qsizetype i = 0; i < adlar.size(); ++i) {
        // Each name gets an equal share of the width: with two on 400, lines of 150 start at 25
        // and at 225.
        const double sol = pay * (double(i) + .5) - cizgiEni / 2;
        baski.doldur(QRectF(sol, ust, cizgiEni, .6), Qt::black);
        baski.yaz(adlar[i], tip, Qt::black, {sol, ust + 3}, cizgiEni, Baski::ortada);
    }
    return ust + 3 + tip.satirBoyu();
}
