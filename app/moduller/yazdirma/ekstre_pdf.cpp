/*
 * Lays out the movements of one account as an A4 table that opens with the balance carried over
 * and ends with the closing one. ekstrePdf only settles title, page and period text and returns a
 * closure; when that runs, ekstreCiz places letterhead, account name and table, each from where
 * the one before ended. The table asks satir for its cells row by row.
 */
#include "ekstre_pdf.h"

#include "moduller/cari/cari_servisi.h"
#include "sayfa_parcalari.h"
#include "temel/bicim.h"

static constexpr double boy = 8.5; // of the letters
static constexpr double hucreBoslugu = 3;

static QString bakiye(qint64 kurus) // its letter stays with it
{
    return bakiyeMetni(Ondalik::basamakli(kurus, 2)).replace(u' ', QChar::Nbsp);
}
// Zero becomes an empty cell, so a movement with only a debit leaves its credit column blank.
static QString tutar(qint64 kurus) { return kurus ? Bicim::tutar(Ondalik::basamakli(kurus, 2)) : QString(); }

static QString islem(const EkstreSatiri &s) // what was paid together with a document is no second document
{
    const QString tur = s.hareket.metin("islem_turu");
    return (tur == "fatura" || tur == "irsaliye" ? islemAdi(s) : hareketTuruAdi(tur)).replace(u' ', QChar::Nbsp);
}

static BaskiTablosu::Satir satir(const Ekstre &ekstre, qsizetype i)
{
    // Row 0 is the opening balance and belongs to no movement, so row i shows satirlar[i - 1]. The
    // table is therefore told one row more than there are movements, and an empty period still
    // prints this row.
    if (i == 0)
        return {{{}, {}, "Devir", {}, {}, {}, bakiye(ekstre.devir)}};
    const EkstreSatiri &s = ekstre.satirlar[i - 1];
    const Satir &h = s.hareket;
    return {{Bicim::tarih(h["tarih"]), h.metin("evrak_no"), islem(s), h.metin("aciklama").simplified(),
             tutar(h.sayi("borc_k")), tutar(h.sayi("alacak_k")), bakiye(s.bakiye)}};
}

static void ekstreCiz(Baski &baski, const Satir &cari, const Ekstre &ekstre, const QString &donem,
                      const FirmaBilgisi &firma)
{
    const BaskiTipi duz = baski.tip(boy);
    const double antet = Sayfa::antetCiz(
        baski, {.firma = {{firma.unvan, baski.tip(11, QFont::Bold)}, {firma.vergiSatiri, duz}},
                .belge = {{"CARİ HESAP EKSTRESİ", baski.tip(13, QFont::Bold), Sayfa::vurgu}, {donem, duz}}});
    BaskiSutunu kim(baski, {0, antet + 10}, baski.alan().width());
    kim.yaz(kodluCariAdi(cari), baski.tip(boy, QFont::Bold));

    BaskiTablosu tablo(baski,
                       {{"Tarih", 0, false, 52},
                        {"Evrak\u00A0No", 0, false, 70},
                        {"İşlem", 0, false, 55},
                        {"Açıklama", 3},
                        {"Borç", 0, true, 58},
                        {"Alacak", 0, true, 58},
                        {"Bakiye", 0, true, 66}},
                       ekstre.satirlar.size() + 1, [&](qsizetype i) { return satir(ekstre, i); },
                       {boy, hucreBoslugu, 2.5, Sayfa::vurgu});
    // tabloyuBas runs this closure once to measure it and once more to draw it, so it must work
    // from y alone and return its true end.
    Sayfa::tabloyuBas(baski, tablo, kim.y + 6, Sayfa::Altlik(baski, baski.tip(7)), [&](double y) {
        const BaskiTipi kalin = baski.tip(10, QFont::Bold);
        const double en = baski.alan().width() - hucreBoslugu; // below the balances
        baski.yaz("Son bakiye: " + bakiye(ekstre.sonBakiye()) + " TL", kalin, Qt::black, {0, y + 8}, en, Baski::sagda);
        return y + 8 + kalin.satirBoyu();
    });
}

BaskiBelgesi ekstrePdf(const Satir &cari, const Ekstre &ekstre, QDate ilk, QDate son, const FirmaBilgisi &firma)
{
    const QString donem = Bicim::tarih(ilk) + " – " + Bicim::tarih(son);
    // The closure holds copies, since it can run after this function has returned.
    return {"Ekstre: " + cariAdi(cari),
            {QPageSize(QPageSize::A4), QPageLayout::Portrait, {12, 12, 12, 12}, QPageLayout::Millimeter},
            [=](Baski &baski) { ekstreCiz(baski, cari, ekstre, donem, firma); }};
}
