#include "ekstre_pdf.h"

#include "moduller/cari/cari_servisi.h"
#include "sayfa_parcalari.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

static constexpr double boy = 8.5; // of the letters
static constexpr double hucreBoslugu = 3;

static QString bakiye(qint64 kurus) // its letter stays with it
{
    return bakiyeMetni(Ondalik::basamakli(kurus, 2)).replace(u' ', QChar::Nbsp);
}
static QString tutar(qint64 kurus) { return kurus ? Bicim::tutar(Ondalik::basamakli(kurus, 2)) : QString(); }

static QString islem(const EkstreSatiri &s) // what was paid together with a document is no second document
{
    const QString tur = s.hareket.metin("islem_turu");
    return (tur == "fatura"_L1 || tur == "irsaliye"_L1 ? islemAdi(s) : hareketTuruAdi(tur)).replace(u' ', QChar::Nbsp);
}

static BaskiTablosu::Satir satir(const Ekstre &ekstre, qsizetype i)
{
    if (i == 0)
        return {{{}, {}, u"Devir"_s, {}, {}, {}, bakiye(ekstre.devir)}};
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
                .belge = {{u"CARİ HESAP EKSTRESİ"_s, baski.tip(13, QFont::Bold), Sayfa::vurgu}, {donem, duz}}});
    BaskiSutunu kim(baski, {0, antet + 10}, baski.alan().width());
    kim.yaz(cari.metin("kod") + u" · "_s + cariAdi(cari), baski.tip(boy, QFont::Bold));

    BaskiTablosu tablo(baski,
                       {{u"Tarih"_s, 0, false, 52},
                        {u"Evrak\u00A0No"_s, 0, false, 70},
                        {u"İşlem"_s, 0, false, 55},
                        {u"Açıklama"_s, 3},
                        {u"Borç"_s, 0, true, 58},
                        {u"Alacak"_s, 0, true, 58},
                        {u"Bakiye"_s, 0, true, 66}},
                       ekstre.satirlar.size() + 1, [&](qsizetype i) { return satir(ekstre, i); },
                       {boy, hucreBoslugu, 2.5, Sayfa::vurgu});
    Sayfa::tabloyuBas(baski, tablo, kim.y + 6, Sayfa::Altlik(baski, baski.tip(7)), [&](double y) {
        const BaskiTipi kalin = baski.tip(10, QFont::Bold);
        const double en = baski.alan().width() - hucreBoslugu; // below the balances
        baski.yaz(u"Son bakiye: "_s + bakiye(ekstre.sonBakiye()) + u" TL"_s, kalin, Qt::black, {0, y + 8}, en,
                  Baski::sagda);
        return y + 8 + kalin.satirBoyu();
    });
}

BaskiBelgesi ekstrePdf(const Satir &cari, const Ekstre &ekstre, QDate ilk, QDate son, const FirmaBilgisi &firma)
{
    const QString donem = Bicim::tarih(ilk) + u" – "_s + Bicim::tarih(son);
    return {u"Ekstre: "_s + cariAdi(cari),
            {QPageSize(QPageSize::A4), QPageLayout::Portrait, {12, 12, 12, 12}, QPageLayout::Millimeter},
            [=](Baski &baski) { ekstreCiz(baski, cari, ekstre, donem, firma); }};
}
