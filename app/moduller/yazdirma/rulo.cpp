/*
 * Writes a slip from top to bottom on one strip. Each drawing method starts at y and moves it on,
 * so the order of the calls is the order on paper. The two belge functions give each run of the
 * drawing a fresh Rulo and hand back the y it reached as the end of the strip.
 */
#include "rulo.h"

#include "ortak/barkod.h"

static constexpr double cizgiBoyu = yaziciNoktasi; // the half point nearest to what the printer can do

Rulo::Rulo(Baski &baski, double yaziBoyu)
    : baski(baski)
    , en(baski.alan().width())
    , duz(baski.tip(yaziBoyu))
    , kalin(baski.tip(yaziBoyu, QFont::Bold))
    , kucuk(baski.tip(6.5))
{
}

BaskiBelgesi Rulo::belge(const QString &baslik, const YazdirmaSablonu &sablon, const std::function<void(Rulo &)> &ciz)
{
    // Paper called 58mm is laid out 57 mm wide with smaller letters; any other kind gets 80.
    const bool dar = sablon.kagit == QLatin1String("58mm");
    return ruloBelgesi(baslik, dar ? 57 : 80, {3, 4, 3, 6}, [dar, ciz](Baski &baski) {
        Rulo rulo(baski, dar ? 7 : 8);
        ciz(rulo);
        return rulo.y;
    });
}

BaskiBelgesi Rulo::belge(const QString &baslik, const std::function<void(Rulo &)> &ciz)
{
    return ruloBelgesi(baslik, 80, {4, 6, 4, 6}, [ciz](Baski &baski) {
        Rulo rulo(baski, 8.5);
        ciz(rulo);
        return rulo.y;
    });
}

void Rulo::firma(const FirmaBilgisi &firma, bool logo, bool kunye)
{
    static constexpr double logoBoyu = 34;
    if (logo && !firma.logo.isNull()) {
        baski.gorsel({0, y, en, logoBoyu}, firma.logo);
        bosluk(logoBoyu + 6);
    }
    if (kunye) {
        ortala(firma.unvan, baski.tip(9, QFont::Bold));
        ortala(firma.adres, duz);
        ortala(firma.vergiSatiri, duz);
    }
    // At the top of the strip there is nothing to part from, so no line is drawn.
    if (y > 0)
        cizgi();
}

void Rulo::yaz(const QString &metin, const BaskiTipi &tip, double hiza)
{
    BaskiSutunu s(baski, {0, y}, en, hiza);
    s.yaz(metin, tip);
    y = s.y;
}

void Rulo::ikili(const QString &sol, const QString &sag, const BaskiTipi &tip)
{
    BaskiSutunu s(baski, {0, y}, en);
    s.ikili(sol, sag, tip);
    y = s.y;
}

void Rulo::cizgi()
{
    // The position is set on a printer dot, so that so thin a line comes out even.
    y = noktaya(y + 5);
    baski.doldur(QRectF(0, y, en, cizgiBoyu), Qt::black);
    y += cizgiBoyu + 5;
}

void Rulo::kareKod(const QString &metin)
{
    static constexpr double boy = 60;
    baski.doldur(::kareKod(metin, boy).translated(noktaya((en - boy) / 2), noktaya(y)), Qt::black);
    bosluk(boy);
}

void Rulo::imza(const QString &ad)
{
    // The blank height is room for signing by hand above the line.
    bosluk(34);
    baski.doldur(QRectF(noktaya(en * .1), noktaya(y), noktaya(en * .8), cizgiBoyu), Qt::black);
    bosluk(3);
    ortala(ad, duz);
}
