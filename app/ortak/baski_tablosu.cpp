/*
 * Lays out a table and draws it with one routine for both passes. The constructor measures the
 * cells, settles fonts and column widths and breaks the header. sayfala then runs sayfa without
 * drawing, takes the end of each page as the start of the next and keeps these starts; ciz runs
 * sayfa again from a kept start and draws. So sayfala must come before ciz, and the row callback
 * has to give the same row whenever it is asked.
 */
#include "baski_tablosu.h"

static constexpr double yaziBoyu = 8;
static constexpr double enKucukYazi = 5;
static constexpr double enCokKelime = .85; // of the width; the rest goes to the columns with the larger shares
static constexpr double yatayBosluk = 4;
static constexpr double dikeyBosluk = 3;
static constexpr qsizetype enCokBaslikSatiri = 4;

BaskiTablosu::BaskiTablosu(Baski &baski, const QList<Sutun> &sutunlar, qsizetype satirSayisi,
                           std::function<Satir(qsizetype)> satir)
    : baski(baski)
    , sutunlar(sutunlar)
    , satirSayisi(satirSayisi)
    , satir(std::move(satir))
    , duz(baski.tip(yaziBoyu))
    , kalin(baski.tip(yaziBoyu, QFont::Bold))
{
    // Must come first: bol breaks the header against these widths, and both fonts may shrink here.
    genislikleriBul();
    QStringList metinler;
    for (const Sutun &s : sutunlar)
        metinler << s.baslik;
    basliklar = bol(metinler, kalin);
    // The highest cell so far is the lower bound, so the header gets the lines of its longest
    // cell, but no more than four; the rest isn't drawn.
    for (const QStringList &h : std::as_const(basliklar))
        baslikSatiri = std::clamp(h.size(), baslikSatiri, enCokBaslikSatiri);
}

// A number with blanks between its figures, such as a telephone's, counts as one word.
static QStringList kelimeler(const QString &metin)
{
    QStringList sonuc;
    qsizetype bas = 0;
    for (qsizetype i = 0; i < metin.size(); ++i) {
        // The blanks in 555 000 00 00 split nothing, while 12 adet gives two words, as no figure
        // follows the blank.
        const bool sayida = i > bas && i + 1 < metin.size() && metin[i - 1].isDigit() && metin[i + 1].isDigit();
        if (metin[i] != u'\n' && (metin[i] != u' ' || sayida))
            continue;
        sonuc << metin.mid(bas, i - bas);
        bas = i + 1;
    }
    return sonuc << metin.mid(bas);
}

QList<double> BaskiTablosu::enUzunKelimeler() const
{
    QList<double> sonuc(sutunlar.size());
    const auto olc = [&](qsizetype sutun, const QString &metin, const BaskiTipi &tip) {
        for (const QString &kelime : kelimeler(metin))
            sonuc[sutun] = std::max(sonuc[sutun], tip.olcu.horizontalAdvance(kelime));
    };
    for (qsizetype i = 0; i < sutunlar.size(); ++i)
        olc(i, sutunlar[i].baslik, kalin);
    for (qsizetype no = 0; no < satirSayisi; ++no) {
        const Satir s = satir(no);
        for (qsizetype i = 0; i < std::min(s.hucreler.size(), sutunlar.size()); ++i)
            olc(i, s.hucreler[i], s.kalin ? kalin : duz);
    }
    return sonuc;
}

// By their shares, but no column narrower than its longest word: half an amount on the next line would be read as
// another. Where that is too much for the page, the letters get smaller.
void BaskiTablosu::genislikleriBul()
{
    const double alan = baski.alan().width();
    const double bosluklar = 2 * yatayBosluk * double(sutunlar.size());
    QList<double> enAz = enUzunKelimeler();
    double kelimeler = 0;
    for (double &g : enAz)
        kelimeler += g = std::min(g, alan / 4); // whatever is longer than that is broken
    // On a page of 500 points with five columns, 500 * 0.85 - 40 = 385 points remain for words. If
    // these need 440, the factor is 0.875 and the letters shrink from 8 to 7 points. It never
    // falls below 5 / 8.
    const double oran = std::clamp((alan * enCokKelime - bosluklar) / kelimeler, enKucukYazi / yaziBoyu, 1.0);
    if (oran < 1) {
        duz = baski.tip(yaziBoyu * oran);
        kalin = baski.tip(yaziBoyu * oran, QFont::Bold);
    }
    const double sikisma = std::min(1.0, alan / (kelimeler * oran + bosluklar)); // below 1 words are broken after all
    for (double &g : enAz)
        g = (g * oran + 2 * yatayBosluk) * sikisma;

    // Those come first that need the most for their share; what is left is enough for the others.
    QList<qsizetype> sira(sutunlar.size());
    std::iota(sira.begin(), sira.end(), 0);
    // Compares the need per share by cross products, so that no share is divided by.
    std::sort(sira.begin(), sira.end(),
              [&](qsizetype a, qsizetype b) { return enAz[a] * sutunlar[b].pay > enAz[b] * sutunlar[a].pay; });
    double yer = alan;
    double paylar = 0;
    for (const Sutun &s : sutunlar)
        paylar += s.pay;
    genislikler.resize(sutunlar.size());
    for (const qsizetype i : std::as_const(sira)) {
        // With 300 points, shares of 1 and 2, and a first column that needs 120, that one takes
        // 120 instead of 100 and the second gets the remaining 180.
        genislikler[i] = std::max(enAz[i], yer * sutunlar[i].pay / paylar);
        yer -= genislikler[i];
        paylar -= sutunlar[i].pay;
    }
}

BaskiTablosu::Hucreler BaskiTablosu::bol(const QStringList &hucreler, const BaskiTipi &tip) const
{
    static constexpr double pay = .1; // a word that just fits is not to be broken by rounding
    Hucreler sonuc;
    for (qsizetype i = 0; i < std::min(hucreler.size(), sutunlar.size()); ++i)
        sonuc << baski.satirlaraBol(hucreler[i], tip, std::max(genislikler[i] - 2 * yatayBosluk + pay, 1.0));
    return sonuc;
}

void BaskiTablosu::satirCiz(const Hucreler &hucreler, qsizetype ilk, qsizetype sayi, const BaskiTipi &tip,
                            const QColor &yazi, const QColor &zemin, double ust) const
{
    const double satirBoyu = sayi * tip.satirBoyu() + 2 * dikeyBosluk;
    if (zemin.isValid())
        baski.doldur({0, ust, baski.alan().width(), satirBoyu}, zemin);
    double x = yatayBosluk;
    for (qsizetype i = 0; i < hucreler.size(); ++i) {
        double y = ust + dikeyBosluk;
        // For a cell whose text ended on an earlier page mid gives nothing, so only the longer
        // cells go on.
        for (const QString &metin : hucreler[i].mid(ilk, sayi)) {
            baski.yaz(metin, tip, yazi, {x, y}, genislikler[i] - 2 * yatayBosluk, sutunlar[i].saga);
            y += tip.satirBoyu();
        }
        x += genislikler[i];
    }
}

BaskiTablosu::Konum BaskiTablosu::sayfa(Konum bas, double ust, bool cizerek) const
{
    const double son = ust + boy;
    // The header's height counts in both passes; otherwise the breaks found by sayfala would not
    // fit what is drawn.
    double y = ust + baslikSatiri * kalin.satirBoyu() + 2 * dikeyBosluk;
    if (cizerek)
        satirCiz(basliklar, 0, baslikSatiri, kalin, Qt::white, QColor(0x12, 0x3B, 0x8C), ust);

    for (bool ilk = true; bas.satir < satirSayisi; ilk = false) {
        const Satir s = satir(bas.satir);
        const BaskiTipi &tip = s.kalin ? kalin : duz;
        const Hucreler hucreler = bol(s.hucreler, tip);
        qsizetype kalan = 1;
        for (const QStringList &h : hucreler)
            kalan = std::max(kalan, h.size() - bas.metinSatiri);
        const auto sigan = qsizetype((son - y - 2 * dikeyBosluk) / tip.satirBoyu());
        // A row that doesn't fit moves to the next page as a whole. Only the first one on a page
        // is split, since a fresh page would give it no more room.
        if (kalan > sigan && !ilk)
            break;
        const qsizetype sayi = std::min(kalan, std::max<qsizetype>(sigan, 1));
        if (cizerek) {
            satirCiz(hucreler, bas.metinSatiri, sayi, tip, Qt::black, s.zemin, y);
            // Drawn after the row, whose ground begins at y and would cover the lower half of this
            // line.
            baski.doldur({0, y - 0.2, baski.alan().width(), 0.4}, QColor(0xE0, 0xE0, 0xE0));
        }
        y += sayi * tip.satirBoyu() + 2 * dikeyBosluk;
        if (sayi < kalan)
            return {bas.satir, bas.metinSatiri + sayi};
        bas = {bas.satir + 1, 0};
    }
    return bas;
}

int BaskiTablosu::sayfala(double sayfaBoyu)
{
    boy = sayfaBoyu;
    // A table without rows still has one page, with the header alone.
    sayfalar = {Konum()};
    for (Konum sonraki; (sonraki = sayfa(sayfalar.last(), 0, false)).satir < satirSayisi;)
        sayfalar << sonraki;
    return int(sayfalar.size());
}

void BaskiTablosu::ciz(int no, double ust) { sayfa(sayfalar[no], ust, true); }
