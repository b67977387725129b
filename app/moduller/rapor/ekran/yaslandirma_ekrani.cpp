/*
 * Shows open receivables or debts by account, split into slices by age as of a reference date,
 * with a card for each slice. The constructor gives icerik a job that calls yaslandir for the
 * chosen side and day, and its callback stores both in gelen before it passes the rows to the
 * table. Once these are listed, ozetle() makes gelen the shown state and sums the slices. The
 * export uses that state and the rows in view, and opening a row leads to the statement of its
 * account.
 */
#include "yaslandirma_ekrani.h"

#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/rapor_doldur.h"

// One colour for each slice, in the order of dilimAdlari. ozetle() takes them by index without a
// check, so another slice needs another colour here.
static constexpr uint dilimRenkleri[] = {0x64748B, 0xEAB308, 0xF97316, 0xDC2626, 0x991B1B};

// Gives a function that picks slice i from a row. The index is copied into it, so it can be kept
// after the loop that made it. Columns and cards both use it and so read the same figure.
static auto dilimi(size_t i)
{
    return [i](const YaslandirmaSatiri &s) { return s.dilimler[i]; };
}

// Nine columns, so the figures leave to the names what they can.
static QList<Sutun<YaslandirmaSatiri>> sutunlar()
{
    QList<Sutun<YaslandirmaSatiri>> hepsi{
        metinSutunu("Kod", &YaslandirmaSatiri::kod, {.genislik = 92, .sayisal = true}),
        toplamliAdSutunu("Cari", &YaslandirmaSatiri::ad, {.esneklik = 3})};
    for (size_t i = 0; i < YaslandirmaSatiri::dilimSayisi; ++i) {
        // The first slice is wider than the others, 132 against 112.
        auto s = tutarSutunu(YaslandirmaSatiri::dilimAdlari[i], dilimi(i),
                             {.genislik = i ? 112 : 132, .toplamli = true});
        // Of the five slices those with index 3 and 4 count as old and are set in bold.
        const bool eski = i >= 3;
        // The plain text is empty when there is no positive amount, whereas the cell below draws a
        // dash.
        s.metin = [i](const YaslandirmaSatiri &satir) {
            return satir.dilimler[i].pozitif() ? Bicim::tutar(satir.dilimler[i]) : QString();
        };
        // An old slice of 400 is bold and in the error colour; without an amount it is a dash in
        // the usual colour. In slice 1 the same 400 looks like any other figure.
        s.hucre = [i, eski](const YaslandirmaSatiri &satir) {
            const Ondalik &tutar = satir.dilimler[i];
            return Hucre{tutar.pozitif() ? Bicim::tutar(tutar) : "–", eski ? QFont::Bold : QFont::Normal,
                         eski && tutar.pozitif() ? R::hata : R::metin};
        };
        hepsi << s;
    }
    const SutunBicimi tutar{.genislik = 124, .toplamli = true};
    return hepsi << tutarSutunu("Vadesi Geçen", &YaslandirmaSatiri::geciken, tutar)
                 << tutarSutunu("Toplam Açık", &YaslandirmaSatiri::acik, tutar);
}

YaslandirmaEkrani::YaslandirmaEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    // The order matters: the job below takes index 0 for receivables and the other one for debts.
    taraf = new DilimliSecim({"Alacaklarımız", "Borçlarımız"});
    connect(taraf, &DilimliSecim::degisti, this, [this] { icerik->baskasiniYukle(); });
    // Set before the date filter is made, which starts from this day.
    sorulanGun = QDate::currentDate();
    gun = tarihSuzgeci("Referans tarihi", sorulanGun);
    auto *ara = new AramaKutusu("Kod, cari…", 220);

    auto *ozetler = new OzetDizisi(200);
    // Adds the cards in the order of the slices, since ozetle() matches them by index.
    for (int i = 0; i < YaslandirmaSatiri::dilimSayisi; ++i) {
        kartlar << new OzetKarti({.kompakt = true});
        kartlar.last()->setFixedHeight(66); // without a note
        ozetler->ekle(kartlar.last());
    }
    tablo = new VeriTablosu<YaslandirmaSatiri>(kabuk, kayitSutunlari(kabuk, sutunlar()), 1100);
    tablo->birimVer("cari · ekstre için çift tıklayın · dövizli hareketler hariç");
    tablo->aramaMetniVer([](const YaslandirmaSatiri &s) { return s.kod + ' ' + s.ad; });
    tablo->aramaKutusuVer(ara);
    connect(tablo, &TabloGorunumu::listelendi, this, &YaslandirmaEkrani::ozetle);
    // Nothing may be selected when a row is opened, so the account is checked before its id and
    // name go into the path and the title.
    connect(tablo, &TabloGorunumu::acildi, this, [this] {
        if (const auto s = tablo->secili())
            rotaAc(this, "/cari/ekstre?id=" + s->id, "Ekstre: " + s->ad);
    });
    auto *govde = new QWidget;
    govde->setLayout(sutun({sayfaPayi(kabuk, ozetler), esnek(new ListeGovdesi(kabuk, tablo))}));
    icerik = new RaporIcerigi(
        kap,
        [this] {
            // Side and day are copied when the job is made. The negation turns index 0 into true,
            // for receivables.
            return [gun = sorulanGun, alacaklar = !taraf->secilen()](VtDosyasi &d, const QString &sirketId) {
                return Sonuc{gun, alacaklar, yaslandir(d, sirketId, gun, alacaklar)};
            };
        },
        [this](const Sonuc &yeni) {
            // Set before the rows are handed over, as ozetle() copies it when they are listed. The
            // rows stay out, since the table has them.
            gelen = {yeni.gun, yeni.alacaklar, {}};
            satirlariVer(
                tablo, yeni.satirlar,
                {yeni.alacaklar ? "Açık alacak yok" : "Açık borç yok", "Tüm bakiyeler kapanmış görünüyor.", "cari"},
                "cari");
        },
        govde);
    icerik->tabloVer(tablo);
    icerik->gunVer(gun, sorulanGun);

    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(
            *this,
            {.baslik = "Yaşlandırma", .altBaslik = "Raporlar › Yaşlandırma", .ikon = "saat", .renk = Renk::rapor},
            {yenileDugmesi([this] { icerik->yenile(); }),
             disaAktarDugmeleri(this, kap, [this] { return disaAktar(); }, icerik)}),
        new AracSatiri(kabuk, {taraf, gun, ara}),
        esnek(icerik),
    }));
}

void YaslandirmaEkrani::ozetle()
{
    // Moves on together with the list, so an export never puts the new side or day above the
    // former rows.
    gosterilen = gelen;
    for (int i = 0; i < kartlar.size(); ++i)
        kartlar[i]->ver({.baslik = YaslandirmaSatiri::dilimAdlari[i],
                         .deger = Bicim::tutar(topla(tablo->gorunenler(), dilimi(size_t(i)))),
                         .renk = R::c(dilimRenkleri[i]),
                         .ikon = "saat",
                         .kompakt = true});
}

RaporIsi YaslandirmaEkrani::disaAktar() const
{
    // Side, day and rows are copied together, so switching the side while the file is being made
    // can't give it the wrong title.
    return [gun = gosterilen.gun, alacaklar = gosterilen.alacaklar, satirlar = tablo->gorunenler()] {
        return raporDoldur({.baslik = alacaklar ? "Yaşlandırma — Alacaklar" : "Yaşlandırma — Borçlar",
                            .altBaslik = "Referans tarihi " + Bicim::tarih(gun) +
                                         " · TL hareketler · ödemeler en eski vadeye kapatılır (FIFO)"},
                           sutunlar(), satirlar.hepsi());
    };
}
