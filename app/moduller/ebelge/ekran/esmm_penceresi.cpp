/*
 * Collects a customer, the rates and one or more service lines, keeps a running total and, after a
 * question, posts the receipt. hizmetler holds the lines in screen order and has at least one once
 * the window is built: the constructor adds the first, and the delete button is hidden while only
 * one is left. toplam() feeds both the total box and the question, and brutu() gives the same
 * rounded amount to the total, the check and the request, so that what is shown and what is sent
 * agree.
 */
#include "esmm_penceresi.h"

#include "ebelge_gonder.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/ekran/cari_sec.h"
#include "ortak/bilesenler/sayfa.h"

// The tax number comes first and the personal one stands in for it; with neither the result is
// empty, which dogrula() refuses.
static QString kimlikNo(const Satir &cari)
{
    const QString vergiNo = cari.metin("vergi_no");
    return vergiNo.isEmpty() ? cari.metin("tc_kimlik_no") : vergiNo;
}

EsmmPenceresi::EsmmPenceresi(Kap &kap)
    : FormPenceresi(
          {.baslik = "Yeni serbest meslek makbuzu (e-SMM)", .ikon = "fatura", .genislik = 700, .kaydetMetni = "Gönder"})
    , kap(kap)
    , hizmetYeri(sutun({}, 12))
    , toplamYeri(sutun({}))
{
    // Plain kap would name the constructor's parameter, which the lambda does not capture.
    cari = new SeciciAlan("Müşteri (cari)", {.sec = [this] { return cariSec(this, this->kap); },
                                             .metin = cariAdi,
                                             .altMetin =
                                                 [](const Satir &c) {
                                                     const QString no = kimlikNo(c);
                                                     return "VKN/TCKN: " + (no.isEmpty() ? "girilmemiş" : no);
                                                 },
                                             .zorunlu = true});
    tarih = new TarihAlani("Tarih", {.deger = QDate::currentDate(), .zorunlu = true, .islemGunu = true});
    stopaj = new SecimAlani<int>(
        "Gelir vergisi stopajı",
        {{20, "%20 (genel)"}, {17, "%17"}, {15, "%15"}, {10, "%10"}, {0, "Yok (nihai tüketici)"}}, {.deger = 20});
    // The values are percentages of the KDV, not of the gross amount: 5/10 is kept as 50.
    tevkifat =
        new SecimAlani<int>("KDV tevkifatı", {{0, "Yok"}, {50, "5/10"}, {70, "7/10"}, {90, "9/10"}, {100, "Tamamı"}});
    aciklama = new MetinAlani("Açıklama", {.uzunluk = 500});
    auto *ekle = new AracDugmesi("Hizmet ekle", "arti");
    // The focus is set here and not in hizmetEkle(), so the first line, added by the constructor,
    // does not take it.
    connect(ekle, &QAbstractButton::clicked, this, [this] {
        hizmetEkle();
        hizmetler.last().ad->setFocus();
    });
    for (AlanCercevesi *alan : std::initializer_list<AlanCercevesi *>{stopaj, tevkifat})
        connect(alan, &AlanCercevesi::degisti, this, &EsmmPenceresi::toplamGoster);

    auto *toplamlar = new Cizim({}, [](QPainter &p, const QRectF &r) { yuvarlak(p, r, 10, R::acikPanel, R::ayirac); });
    toplamlar->setLayout(pay(toplamYeri, 16, 10, 16, 10));
    govdeVer(sutun({new AlanIzgarasi(2, {genisAlan(cari), tarih, stopaj, tevkifat}),
                    new Yazi("Hizmetler", yaziTipi(13.5, QFont::Bold)), hizmetYeri, satir({ekle, esnek()}), aciklama,
                    toplamlar},
                   14));
    // Comes last because it ends in toplamGoster(), which reads stopaj and tevkifat and fills
    // toplamYeri.
    hizmetEkle();
}

// ---------------------------------------------------------------- lines
void EsmmPenceresi::hizmetEkle()
{
    Hizmet h{.ad = new MetinAlani("Hizmet", {.zorunlu = true, .uzunluk = 250}),
             .brut = new TutarAlani("Brüt ücret", {.zorunlu = true}),
             .kdv = new SecimAlani<int>("KDV", {{20, "%20"}, {10, "%10"}, {1, "%1"}, {0, "%0"}}, {.deger = 20}),
             .sil = new IkonDugmesi("sil", "Satırı sil", 36, 16),
             .satir = new QWidget};
    h.kdv->setFixedWidth(96);
    auto *silYeri = sutun({bosluk(19), h.sil, esnek()}); // level with the boxes, below the labels
    h.satir->setLayout(satir({esnek(h.ad, 5), esnek(satir({esnek(h.brut), h.kdv, silYeri}, 12), 4)}, 12));
    for (AlanCercevesi *alan : std::initializer_list<AlanCercevesi *>{h.brut, h.kdv})
        connect(alan, &AlanCercevesi::degisti, this, &EsmmPenceresi::toplamGoster);
    // The handler keeps the row widget and not an index, since indexes shift when an earlier line
    // goes. The cast is needed because Hizmet holds the button as a plain QWidget, which has no
    // clicked signal.
    connect(static_cast<QAbstractButton *>(h.sil), &QAbstractButton::clicked, this,
            [this, s = h.satir] { hizmetSil(s); });
    hizmetYeri->addWidget(h.satir);
    // A widget without a parent would open as a window of its own.
    if (h.satir->parentWidget())
        h.satir->show(); // at once: it gets the keyboard
    hizmetler << h;
    yerlestir();
    toplamGoster();
}

// satir must belong to a line in hizmetler, and another line must remain, because last() is used
// after the erase.
void EsmmPenceresi::hizmetSil(const QWidget *satir)
{
    const auto h = std::ranges::find(hizmetler, satir, &Hizmet::satir);
    h->satir->hide();
    // The call comes from a button inside this row, so the row may only be deleted once its click
    // has been handled. Hiding it takes it off the screen right away.
    h->satir->deleteLater();
    hizmetler.erase(h);
    hizmetler.last().ad->setFocus();
    yerlestir();
    toplamGoster();
}

void EsmmPenceresi::resizeEvent(QResizeEvent *e)
{
    FormPenceresi::resizeEvent(e);
    yerlestir();
}

// Must run after each change of width or of the number of lines. At 559 pixels the parts of a line
// are stacked, from 560 they stand side by side. The cast holds because hizmetEkle() gives each
// row a layout from satir().
void EsmmPenceresi::yerlestir()
{
    for (const Hizmet &h : std::as_const(hizmetler)) {
        static_cast<QBoxLayout *>(h.satir->layout())
            ->setDirection(width() < 560 ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight);
        h.sil->setVisible(hizmetler.size() > 1);
    }
}

// ---------------------------------------------------------------- amounts
// As the service gets it: what the window adds up is what goes out, to the kuruş.
static Ondalik brutu(const TutarAlani *alan) { return alan->deger().value_or(0).y(2); }
// oran is a whole percentage: 20 of 1250.50 gives 250.10.
static Ondalik oranTutari(const Ondalik &tutar, int oran) { return (tutar * oran).bol(100).y(2); }

// KDV is rounded for each line and then added up, while the two deductions are taken once from the
// sums. Lines of 1000 at 20% and 500 at 10% give brut 1500 and kdv 250; with stopaj 20 and
// tevkifat 50, 300 and 125 come off, and tahsil() is 1325.
EsmmPenceresi::Toplam EsmmPenceresi::toplam() const
{
    Toplam t;
    for (const Hizmet &h : hizmetler) {
        const Ondalik brut = brutu(h.brut);
        t.brut += brut;
        t.kdv += oranTutari(brut, h.kdv->deger());
    }
    t.stopaj = oranTutari(t.brut, stopaj->deger());
    t.tevkifat = oranTutari(t.kdv, tevkifat->deger());
    return t;
}

// Builds the whole box anew each time, because the deduction rows come and go with their amounts.
void EsmmPenceresi::toplamGoster()
{
    const Toplam t = toplam();
    const auto satiri = [](const char *etiket, const Ondalik &tutar, bool kalin = false) {
        return new BilgiSatiri(etiket, Bicim::tutar(tutar) + " ₺", {.sayisal = true, .kalin = kalin});
    };
    auto *govde = sutun({satiri("Brüt ücret", t.brut), satiri("KDV", t.kdv)});
    if (t.stopaj.pozitif())
        govde->addWidget(satiri("Gelir vergisi stopajı (−)", t.stopaj));
    if (t.tevkifat.pozitif())
        govde->addWidget(satiri("KDV tevkifatı (−)", t.tevkifat));
    govde->addWidget(cizgi());
    govde->addWidget(satiri("Tahsil edilecek", t.tahsil(), true));
    auto *yeni = new QWidget;
    yeni->setLayout(govde);
    yerineKoy(toplamYeri, yeni);
}

// ---------------------------------------------------------------- sending
bool EsmmPenceresi::dogrula()
{
    // The base class checks first, so that the customer's number is read only after the form's own
    // checks have passed.
    if (!FormPenceresi::dogrula())
        return false;
    if (kimlikNo(cari->deger()).isEmpty()) {
        cari->hataVer("Cari kartına VKN veya TCKN girin.");
        cari->setFocus();
        return false;
    }
    for (const Hizmet &h : std::as_const(hizmetler)) {
        // Tests the rounded amount: 0.004 counts as zero and is refused. Only the first such line
        // is marked.
        if (brutu(h.brut).pozitif())
            continue;
        h.brut->hataVer("Tutar girin");
        h.brut->setFocus();
        return false;
    }
    return true;
}

Gorev<bool> EsmmPenceresi::kaydet()
{
    const QString soru =
        QString("%1 adına %2 ₺ tahsil edilecek serbest meslek makbuzu gönderilsin mi?\nGönderilen makbuz düzenlenemez.")
            .arg(cariAdi(cari->deger()), Bicim::tutar(toplam().tahsil()));
    if (!co_await onayIste(this, "e-SMM gönder", "Gönder", soru))
        co_return false;
    QJsonArray satirlar;
    // Only gross amounts and rates go out, not the sums on screen. KDV has a rate per line; stopaj
    // and tevkifat have one for the whole receipt.
    for (const Hizmet &h : std::as_const(hizmetler))
        satirlar << QJsonObject{
            {"ad", h.ad->deger().trimmed()}, {"brut", brutu(h.brut).m(2).toDouble()}, {"kdv_orani", h.kdv->deger()}};
    co_return co_await makbuzIstek(this, kap,
                                   {{"cari_id", cari->id()},
                                    {"tarih", Bicim::sunucuTarih(tarih->deger())},
                                    {"aciklama", aciklama->deger().trimmed()},
                                    {"stopaj_orani", stopaj->deger()},
                                    {"tevkifat_orani", tevkifat->deger()},
                                    {"satirlar", satirlar}});
}
