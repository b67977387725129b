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
    for (const Metin &m : a.belge)
        sag.yaz(m.metin, m.tip, m.renk);

    const double solEn = en - sagEn - 12;
    const bool altinda = solEn - a.logoKutusu.width() < enAzKunye;
    QSizeF logo(0, 0);
    QPointF kunye;
    if (!a.logo.isNull()) {
        logo = altinda ? QSizeF(a.logo.size()).scaled(a.logoKutusu, Qt::KeepAspectRatio) : a.logoKutusu;
        kunye = altinda ? QPointF(0, logo.height() + 4) : QPointF(logo.width() + 10, 0);
        baski.gorsel({{}, logo}, a.logo);
    }
    BaskiSutunu sol(baski, kunye, solEn - kunye.x());
    for (const Metin &m : a.firma)
        sol.yaz(m.metin, m.tip, m.renk);
    return std::max({sol.y, sag.y, logo.height()});
}

Sayfa::Altlik::Altlik(Baski &baski, const BaskiTipi &tip, const QString &metin)
    : baski(baski)
    , tip(tip)
    , satirlar(baski.satirlaraBol(metin, tip, baski.alan().width() - tip.genislik(u"Sayfa 100 / 100   "_s)))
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
    for (qsizetype i = 0; i < adlar.size(); ++i) {
        const double sol = pay * (double(i) + .5) - cizgiEni / 2;
        baski.doldur(QRectF(sol, ust, cizgiEni, .6), Qt::black);
        baski.yaz(adlar[i], tip, Qt::black, {sol, ust + 3}, cizgiEni, Baski::ortada);
    }
    return ust + 3 + tip.satirBoyu();
}
