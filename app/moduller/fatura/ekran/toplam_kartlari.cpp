/*
 * Builds the cards that show what a document comes to and the input cards that only some kinds of
 * documents have. The cards for totals and VAT copy the figures of a finished BelgeToplami into
 * labels and do not follow later changes, so they have to be built anew after an edit. The cards
 * for deductions and service details keep a reference to the caller's draft in their handlers,
 * write each edit into it and then call `degisti`. That draft must therefore outlive their fields.
 */
#include "toplam_kartlari.h"

#include "belge_islemleri.h"
#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/sayfa.h"
#include "temel/bicim.h"

static QString lira(const Ondalik &tutar) { return Bicim::tutar(tutar) + " ₺"; }

// `kalan` has three cases: without a value nothing is said about payment, a positive one is shown
// as still open, and zero or less counts as settled.
QWidget *toplamKarti(const FaturaTaslagi &t, const BelgeToplami &toplam, const std::optional<Ondalik> &kalan)
{
    auto *l = sutun({});
    const auto bilgi = [l](const QString &etiket, const QString &deger, const QColor &renk = R::metin) {
        l->addWidget(new BilgiSatiri(etiket, deger, {.sayisal = true, .renk = renk}));
    };
    const auto onemli = [l](const QString &etiket, const QString &deger, const QColor &renk) {
        l->addWidget(new BilgiSatiri(etiket, deger, {.sayisal = true, .kalin = true, .renk = renk}));
    };
    // An amount that is zero or below gets no row at all. The minus sign belongs to the text only;
    // the totals hold deductions as positive numbers.
    const auto eksi = [&](const QString &etiket, const Ondalik &tutar) {
        if (tutar.pozitif())
            bilgi(etiket, "−" + Bicim::tutar(tutar));
    };
    const auto ayir = [l] { l->addLayout(sutun({bosluk(6), cizgi(), bosluk(6)})); };

    bilgi("Ara Toplam", Bicim::tutar(toplam.araToplam));
    eksi("İskonto", toplam.iskontoToplam);
    bilgi("Matrah", Bicim::tutar(toplam.matrah));
    bilgi("KDV", Bicim::tutar(toplam.kdvToplam));
    eksi("Tevkifat", toplam.tevkifatToplam);
    ayir();
    onemli("Genel Toplam", lira(toplam.genelToplam), R::metin);
    eksi("Stopaj (%" + Bicim::miktar(t.kesintiler.stopaj) + ')', toplam.stopajTutar);
    eksi("SGK kesintisi (%" + Bicim::miktar(t.kesintiler.sgk) + ')', toplam.sgkTutar);
    // Without a deduction this row would repeat the grand total. With a base of 1000, no VAT, 2%
    // stopaj and 1% SGK it shows 1000 − 20 − 10 = 970.
    if (toplam.tevkifatToplam.pozitif() || toplam.stopajTutar.pozitif() || toplam.sgkTutar.pozitif())
        onemli(t.mustahsil() ? "Üreticiye Ödenecek" : "Ödenecek", lira(toplam.odenecek), R::marka);
    // The total in the foreign currency exists only if the sums were worked out with a rate, so it
    // is tested by itself before it is dereferenced.
    if (t.dovizli() && t.dovizSatis && t.dovizSatis->pozitif() && toplam.dovizGenelToplam)
        bilgi("Döviz Toplam", Bicim::tutar(*toplam.dovizGenelToplam) + ' ' + t.dovizKod, R::etiket);
    bilgi("Toplam Miktar", Bicim::miktar(toplam.miktarToplam));
    if (kalan) {
        const bool satis = satisYonu(t.tur);
        ayir();
        if (kalan->pozitif())
            onemli(satis ? "Tahsil edilmedi (kalan)" : "Ödenmedi (kalan)", lira(*kalan), R::hata);
        else
            l->addWidget(new BilgiSatiri("Durum", satis ? "Tahsil edildi ✓" : "Ödendi ✓",
                                         {.kalin = true, .renk = R::yesil}));
    }
    return new Kart({.baslik = "Toplamlar (TL)"}, l);
}

QWidget *kdvKarti(const BelgeToplami &toplam)
{
    // Heading and rows are separate layouts. They line up only because each cell after the first
    // has the same fixed width while the first takes the rest. The list needs at least one cell.
    const auto diz = [](const QStringList &hucreler, const QFont &tip, const QColor &renk) {
        auto *l = satir({esnek(new Yazi(hucreler[0], tip, renk))});
        for (const QString &metin : hucreler.mid(1)) {
            auto *yazi = new Yazi(metin, tip, renk);
            yazi->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
            yazi->setFixedWidth(130);
            l->addWidget(yazi);
        }
        return l;
    };
    auto *l = sutun({}, 8);
    if (toplam.kdvSatirlari.isEmpty())
        l->addWidget(new Yazi("—", yaziTipi(13), R::pasif));
    else
        l->addLayout(diz({"Oran", "Matrah", "KDV"}, yaziTipi(12, QFont::DemiBold), R::ikincil));
    for (const KdvSatiri &s : toplam.kdvSatirlari) {
        l->addWidget(cizgi(R::inceAyirac));
        l->addLayout(diz({'%' + QString::number(s.oran), Bicim::tutar(s.matrah), Bicim::tutar(s.kdvTutar)},
                         rakamTipi(13), R::metin));
    }
    return new Kart({.baslik = "KDV Dökümü"}, l);
}

QWidget *kesintiKarti(FaturaTaslagi &t, const std::function<void()> &degisti)
{
    // The member pointer lets one lambda serve both rates.
    const auto oran = [&](const char *etiket, Ondalik Kesintiler::*uye) {
        auto *alan = new TutarAlani(etiket, {.deger = t.kesintiler.*uye});
        // `degisti` and the member pointer are copied since the handler runs long after this call
        // has returned; `t` stays a reference so that the edit reaches the caller's draft.
        QObject::connect(alan, &AlanCercevesi::degisti, alan, [=, &t] {
            // A field without a value counts as a rate of zero. The draft is written before the
            // callback, which can then already compute with the new rate.
            t.kesintiler.*uye = alan->deger().value_or(Ondalik());
            degisti();
        });
        return alan;
    };
    auto *aciklama = new Yazi("Müstahsil makbuzunda KDV yoktur. Kesintiler brüt tutardan düşülür; üreticinin cari "
                              "hesabına net tutar alacak yazılır, stoka brüt tutar maliyet olarak girer. Oranları "
                              "muhasebecinizle teyit edin; yeni makbuz son kullanılan oranları getirir.",
                              yaziTipi(12), R::ikincil);
    return new Kart({.baslik = "Kesintiler (müstahsil)"},
                    sutun({new AlanIzgarasi(2, {oran("Gelir vergisi stopajı %", &Kesintiler::stopaj),
                                                oran("SGK (Bağ-Kur) kesintisi %", &Kesintiler::sgk)}),
                           aciklama->sarili()},
                          12));
}

// Whatever is not a "hizmet" line counts as parts. The sums are in lira, after the discount and
// without VAT: two parts at 100 with 10% off and labour of 300 give 180 and 300.
QString servisOzeti(const FaturaTaslagi &t)
{
    Ondalik parca;
    Ondalik iscilik;
    for (const FaturaSatiri &s : t.satirlar)
        (s.tip == "hizmet" ? iscilik : parca) += t.hesap(s).tl.matrah;
    return "Parça " + Bicim::tutar(parca) + " · İşçilik " + lira(iscilik);
}

QWidget *servisKarti(FaturaTaslagi &t, Rozet *ozet, const std::function<void()> &degisti)
{
    // The handler keeps `anahtar` as a bare pointer, so pass string literals here. The same key is
    // used for reading and for writing back.
    const auto bilgi = [&](const char *anahtar, const char *etiket, int uzunluk) {
        auto *alan = new MetinAlani(etiket, {.deger = t.ekBilgi.value(anahtar), .uzunluk = uzunluk});
        QObject::connect(alan, &AlanCercevesi::degisti, alan, [=, &t] {
            t.ekBilgi[anahtar] = alan->deger();
            degisti();
        });
        return alan;
    };
    return new Kart({.baslik = "Servis Bilgileri", .renk = belgeRengi(t.tur), .eylem = ozet},
                    new AlanIzgarasi(4, {bilgi("cihaz", "Cihaz / Ürün", 60), bilgi("marka_model", "Marka / Model", 60),
                                         bilgi("seri_no", "Seri No", 40), bilgi("teslim_eden", "Teslim eden", 60),
                                         genisAlan(bilgi("ariza", "Arıza / Şikayet", 250)),
                                         genisAlan(bilgi("yapilan", "Yapılan İşlem", 250))}));
}
