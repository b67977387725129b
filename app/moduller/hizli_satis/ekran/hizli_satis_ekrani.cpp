/*
 * Runs the sales page of a till: scans, taps and keys fill the basket, and ode takes it through
 * checks and payment to tamamla, which has the sale stored. Scanned codes wait in okunanlar, and
 * sirayla looks them up one by one; a payment asked for too early waits in siradakiOdeme until
 * that is done. While mesgul is set the basket is frozen, and odemeAcik tells whether a scan may
 * still be meant for the sale being paid. Changes to basket, customer or these flags are followed
 * by goster, which derives amounts and enabled buttons from them. With a bill handed over in
 * siparis, the page reports its end through bitti.
 */
#include "hizli_satis_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "kabuk/pencere/tam_ekran.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/cari/ekran/cari_sec.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/stok/stoklar.h"
#include "moduller/yazar_kasa/ekran/yazar_kasada_bekle.h"
#include "moduller/yazdirma/ekran/yazdir.h"
#include "odeme_dugmesi.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/tus_takimi.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/bugun.h"
#include "ortak/sirket.h"
#include "ortak/yazilan.h"

// ---------------------------------------------------------------- the page
HizliSatisEkrani::HizliSatisEkrani(const EkranBaglami &baglam, std::optional<PosSiparisi> gelen)
    : Ekran(baglam)
    , siparis(std::move(gelen))
    , kasalar(std::make_shared<YazarKasalar>(baglam.kap))
    , ozet(new SatisOzeti)
    , liste(new SepetListesi)
{
    // What was typed into the box, such as "0,785*", belongs to the product that follows, tapped or scanned.
    urunler = new UrunIzgarasi(kap, [this](const Satir &stok) {
        // The added 1 stands in for a code, so that barkodAyir can split the text: "0,785*"
        // becomes "0,785*1" and yields the amount 0,785. Without an amount the box keeps what was
        // typed.
        const auto miktar = barkodAyir(barkod->text() + "1").miktar(stok.metin("birim"));
        if (miktar)
            barkod->clear();
        ekle(stok, miktar);
    });
    auto *urunSutunu = new QWidget;
    urunSutunu->setLayout(sutun(
        {new GrupSeridi(kap, [this](const QString &grup) { urunler->grupSec(grup); }), bosluk(10), esnek(urunler)}));
    panel = new QWidget;
    panel->setLayout(panelYeri = pay(new QGridLayout, 0, 0, 0, 14));
    panelYeri->setSpacing(10);
    tuslar = odemeBlogu();
    // A first arrangement, for which summary, list and keys must already exist. resizeEvent
    // chooses again once the size is known.
    paneliDiz(false);
    govde = satir({esnek(urunSutunu), panel}, 8);
    setLayout(pay(sutun({ustSerit(), bosluk(10), esnek(govde)}), 14, 12, 14, 0));
    parmakBoyuVer(this);
    // barkod is created by ustSerit, so this has to come after the layout has been built.
    setFocusProxy(barkod);

    connect(ozet, &SatisOzeti::cariIstendi, this, [this] { (void)cariDegistir(); });
    // Wraps a basket method so that it does nothing during a payment: the draft being paid was
    // taken from the basket before, and the two must not drift apart.
    const auto sepette = [this](void (Sepet::*islem)(const QString &)) {
        return [this, islem](const QString &anahtar) {
            if (mesgul)
                return;
            (sepet.*islem)(anahtar);
            goster();
        };
    };
    connect(liste, &SepetListesi::secildi, this, sepette(&Sepet::sec));
    connect(liste, &SepetListesi::artirildi, this, sepette(&Sepet::artir));
    connect(liste, &SepetListesi::azaltildi, this, sepette(&Sepet::azalt));
    connect(liste, &SepetListesi::duzenlenecek, this, [this](const QString &anahtar) { (void)satiriDuzenle(anahtar); });
    // An amount waiting in the box is put before the scanned code: "3*" and 869 become "3*869".
    // Other text in the box is dropped, since okut clears it.
    connect(new BarkodOkuyucu(this), &BarkodOkuyucu::okundu, this, [this](const QString &kod) {
        const QString yazilan = barkod->text();
        okut(yazilan.endsWith('*') ? yazilan + kod : kod);
    });
    new KisayolKapsami(this, {{"F8", [this] { (void)ode(OdemeYontemi::nakit); }},
                              {"F9", [this] { (void)ode(OdemeYontemi::kart); }},
                              {"F10", [this] { (void)ode(OdemeYontemi::karma); }},
                              {"F4", [this] { temizle(); }},
                              {"F11", [this] { tamEkranSaglayici(kap).degistir(); }}});
    hesabiKoy();
    goster();
    (void)ayarOku();
    // A till's page stays open for weeks, while the office changes the bank or the cash box.
    connect(&veritabaniSaglayici(kap), &Baglanti::degisti, this, [this](const Degisenler &d) {
        if (d.tablolar.intersects({"ayarlar", "kasalar", "banka_poslari", "banka_hesaplari"}))
            (void)ayarOku();
    });
    kasalar->sor();
    // Now, and on each new day: a year has numbers of its own, and its first sale doesn't wait for them.
    bugunSaglayici(kap).izle(this, [&servis = hizliSatisServisiSaglayici(kap)](QDate) { servis.numaralariHazirla(); });
}

QLayout *HizliSatisEkrani::ustSerit()
{
    const auto dugme = [this](const QString &ad, const QString &ikon, std::function<void()> yap,
                              DugmeTuru tur = DugmeTuru::cerceveli) {
        auto *d = new AracDugmesi(ad, ikon, tur);
        d->setParent(this); // it may be shown before the row stands
        // A tap on a button must not take the cursor out of the barcode box, where the next input
        // is expected.
        d->setFocusPolicy(Qt::NoFocus);
        d->setMinimumHeight(parmak + 4);
        connect(d, &QAbstractButton::clicked, this, std::move(yap));
        return d;
    };
    const auto simgeli = [&](const QString &ad, auto &&...gerisi) {
        // The full name is kept beside the button, because seridiSigdir empties the text on narrow
        // windows and needs the name to restore it and to fill the tooltip.
        simgeliler.append({dugme(ad, std::forward<decltype(gerisi)>(gerisi)...), ad});
        return simgeliler.last().first;
    };
    auto *serit = new Akis({}, 8, 8);
    const bool telefon = kabuk == KabukTuru::Mobil; // where the basket needs every row
    if (siparis)
        serit->ekle(geri = dugme("Geri", "sol", [this] { emit bitti(false); }));
    if (siparis || !telefon) { // whose own bar has the name
        baslik = new Yazi(siparis ? siparis->baslik : "Hızlı Satış", yaziTipi(18, QFont::Bold), R::metin, true);
        auto *altBaslik = new Yazi(siparis ? "Hesap" : "POS", yaziTipi(12), R::ikincil);
        serit->ekle(satir({new IkonKare("hizli_satis", R::turuncu, parmak, 20), bosluk(12),
                           sutun({baslik, altBaslik}, 1), bosluk(6)}));
    }
    barkod = new AramaKutusu("Barkod okut… (3*barkod = 3 adet)", 320, "barkod");
    connect(barkod, &QLineEdit::returnPressed, this, [this] { okut(barkod->text()); });
    urunAra = new AramaKutusu("Ürün ara", 0);
    connect(urunAra, &QLineEdit::textChanged, this, [this](const QString &metin) { urunler->ara(metin); });
    turler = new DilimliSecim({"Fiş", "Fatura"});
    turler->setFocusPolicy(Qt::NoFocus);
    sonFis = simgeli("Son Fiş", "masraf", [this] { (void)fisYazdir(sonBelge); });
    sonFis->setEnabled(false);
    QWidgetList ogeler{barkod, urunAra, turler, sonFis};
    if (telefon)
        ogeler = {barkod, sonFis, turler, urunAra};
    // The index depends on the order chosen above: 2 puts the button right after the last receipt
    // on a phone, 4 puts it at the end of the four elsewhere.
    if (!siparis) // it would open below this page
        ogeler.insert(telefon ? 2 : 4, simgeli("Gün Sonu", "raporlar", [this] {
                          rotaAc(this, "/hizli-satis/z-raporu", "Gün Sonu (Z) Raporu");
                      }));
    TamEkran &tamEkran = tamEkranSaglayici(kap);
    const auto degistir = [&tamEkran] { tamEkran.degistir(); };
    auto *tamEkranAc = simgeli("Tam Ekran", "tam_ekran", degistir);
    auto *tamEkranKapat = simgeli("Tam Ekrandan Çık", "tam_ekran_cik", degistir, DugmeTuru::birincil);
    // Two buttons share one action, and the state of the full screen decides which of them is
    // visible.
    tamEkran.izle(this, [=](bool acik) {
        tamEkranAc->setVisible(!acik);
        tamEkranKapat->setVisible(acik);
    });
    for (QWidget *w : ogeler + QWidgetList{tamEkranAc, tamEkranKapat})
        serit->ekle(w);
    return serit;
}

void HizliSatisEkrani::seridiSigdir()
{
    const bool dar = width() < 1200;
    for (const auto &[d, ad] : std::as_const(simgeliler)) {
        d->setText(dar ? QString() : ad);
        d->setAccessibleName(ad);
        ipucuVer(d, dar ? ad : QString());
    }
    barkod->setFixedWidth(dar ? 260 : 320);
    urunAra->setFixedWidth(220);
    // These widths replace the ones set above. With a window of 360 and an icon button 48 wide, en
    // is 332 and simge 56, so the barcode box gets min(260, 220) = 220 and the search box 332 -
    // 120 - 56 - 4 = 152. The button is measured after its text was removed, which is why the loop
    // comes first.
    if (width() < 600) { // two rows on a phone
        const int en = width() - 28;
        const int simge = sonFis->sizeHint().width() + 8;
        barkod->setFixedWidth(std::min(260, en - 2 * simge));
        urunAra->setFixedWidth(en - 120 - simge - 4);
    }
}

static const Gecis acikZemin{R::yuzey, R::c(0xEAF0F6)};

static OdemeDugmesiBicimi iskontoBicimi(int yuzde) // a discount is easily forgotten
{
    return {.baslik = "İSKONTO %" + QString::number(yuzde),
            .renk = yuzde ? Gecis{R::c(0xFFF4E8), R::c(0xFFE2C6)} : acikZemin,
            .yazi = yuzde ? R::c(0x8A3A06) : R::metin,
            .kompakt = true};
}
static OdemeDugmesiBicimi veresiyeBicimi(bool perakende)
{
    return {"VERESİYE", perakende ? "müşteri seçin" : "cariye yaz", "defter", {R::c(0xC2570C), R::c(0x9A3F0B)}};
}

QWidget *HizliSatisEkrani::odemeBlogu()
{
    auto *kartlar = pay(new QGridLayout, 0);
    kartlar->setSpacing(8);
    const auto ekle = [&](int satir, int sutun, const OdemeDugmesiBicimi &bicim, std::function<void()> yap) {
        auto *k = new OdemeDugmesi(bicim);
        connect(k, &QAbstractButton::clicked, this, std::move(yap));
        kartlar->addWidget(k, satir, sutun);
        return k;
    };
    const auto odeyen = [this](OdemeYontemi yontem) { return [=, this] { (void)ode(yontem); }; };
    nakit = ekle(0, 0, {"NAKİT", "F8", "nakit", {R::yesil, R::c(0x15803D)}}, odeyen(OdemeYontemi::nakit));
    kart = ekle(0, 1, {"KART", "F9", "taksit", {R::marka, R::c(0x0A5BA6)}}, odeyen(OdemeYontemi::kart));
    karma = ekle(1, 0, {"KARMA", "F10", "karma", {R::c(0x15803D), R::marka}}, odeyen(OdemeYontemi::karma)); // of both
    veresiye = ekle(1, 1, veresiyeBicimi(true), odeyen(OdemeYontemi::veresiye));
    iskonto = ekle(2, 0, iskontoBicimi(0), [this] {
        if (!mesgul)
            sepet.iskontoDegistir();
        goster();
    });
    iptal = ekle(2, 1, {.baslik = "İPTAL", .altBaslik = "F4", .renk = acikZemin, .yazi = R::hata, .kompakt = true},
                 [this] { temizle(); });
    kartlar->setRowStretch(0, 83);
    kartlar->setRowStretch(1, 83);
    kartlar->setRowStretch(2, 53); // as high as a key beside it

    class Blok : public QWidget { // gives way where the window is low
    public:
        QSize sizeHint() const override { return {460, 236}; }
        QSize minimumSizeHint() const override { return {300, 4 * parmak + 24}; }
    };
    auto *blok = new Blok;
    blok->setLayout(satir({esnek(new TusTakimi([this](const QString &t) { tus(t); }), 5), esnek(kartlar, 6)}, 10));
    // Only the starting limit: resizeEvent lowers it to the block's minimum height in low windows
    // and raises it again.
    blok->setMaximumHeight(236);
    return blok;
}

void HizliSatisEkrani::paneliDiz(bool yanYana) // the basket beside what is pressed, or in the middle of it
{
    // The widgets leave the grid before they are added again, because their cells and spans differ
    // between the two arrangements.
    for (QWidget *w : {static_cast<QWidget *>(ozet), static_cast<QWidget *>(liste), tuslar})
        panelYeri->removeWidget(w);
    // The flag serves as a number for rows and columns. Side by side, the basket fills column 0
    // over both rows, with summary and keys in column 1. Otherwise all three share column 0 in the
    // order summary, basket, keys.
    panelYeri->addWidget(liste, yanYana ? 0 : 1, 0, yanYana ? 2 : 1, 1);
    panelYeri->addWidget(ozet, 0, yanYana);
    panelYeri->addWidget(tuslar, yanYana ? 1 : 2, yanYana);
    // When stacked, row 1 is the basket, and it alone takes up spare height. Side by side, that
    // row holds the keys, which shouldn't grow.
    panelYeri->setRowStretch(1, !yanYana);
    panelYeri->setColumnStretch(0, 1);
    panelYeri->setColumnStretch(1, yanYana);
}

void HizliSatisEkrani::resizeEvent(QResizeEvent *)
{
    seridiSigdir();
    const bool yanYana = width() >= 1000;
    govde->setDirection(yanYana ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    // One below the other, keys and basket need more height than a small screen has.
    const bool alcak = !yanYana && width() >= 800 && height() < 900;
    // Goes by shape and not by device: a window of 900 by 1200 counts as well, while 900 by 800 is
    // alcak and one of 1280 by 720 has products and panel side by side.
    const bool telefon = !yanYana && !alcak;
    const bool dar = height() < (telefon ? 900 : 700);
    paneliDiz(alcak);
    layout()->setContentsMargins(14, alcak || dar ? 8 : 12, 14, 0);
    panelYeri->setContentsMargins(0, 0, 0, alcak || dar ? 6 : 14);
    tuslar->setMaximumHeight(dar ? tuslar->minimumSizeHint().height() : 236);
    // On a phone, spare height is shared 2 to 5 between products and panel. In the other shapes
    // the products take what is left and the panel keeps to its own size.
    govde->setStretch(0, telefon ? 2 : 1);
    govde->setStretch(1, telefon ? 5 : 0);
    govde->itemAt(0)->widget()->setMaximumHeight(telefon && dar ? 156 : QWIDGETSIZE_MAX); // one row of products
    liste->alcakYap(dar || height() < 780);
    // Equal minimum and maximum fix the panel's width, 460 up to a window of 1500 and 520 beyond.
    // Stacked, both limits are lifted again.
    panel->setMinimumWidth(yanYana ? (width() > 1500 ? 520 : 460) : 0);
    panel->setMaximumWidth(yanYana ? panel->minimumWidth() : QWIDGETSIZE_MAX);
    ozet->alcakYap(!yanYana || height() < 780);
    // On a phone a table's long name stays beside the way back: the basket needs the height.
    const int yaninda = geri ? geri->sizeHint().width() + parmak + 56 : 0;
    if (baslik)
        baslik->setMaximumWidth(geri && width() < 600 ? std::max(100, width() - yaninda) : QWIDGETSIZE_MAX);
}

Gorev<> HizliSatisEkrani::ayarOku()
{
    const PosAyari yeni = co_await veritabaniSaglayici(kap).kisaOkuma(
        [sirket = sirketSaglayici(kap).deger()](VtDosyasi &d) { return posAyariOku(d, sirket); });
    // Has to run before ayar is replaced, since perakende compares the customer with the old
    // settings. A retail account that has changed is followed, while a customer chosen by the
    // cashier stays.
    if (cari.bos() || perakende())
        cari = yeni.perakende;
    ayar = yeni;
    goster();
    (void)sirayla(); // with a payment that was quicker
}

QString HizliSatisEkrani::tur() const { return turler->secilen() ? "satis_faturasi" : "satis_fisi"; }

// False as long as the settings haven't been read, even if the customer will turn out to be the
// retail one.
bool HizliSatisEkrani::perakende() const
{
    return !cari.bos() && ayar && cari.metin("id") == ayar->perakende.metin("id");
}

void HizliSatisEkrani::goster()
{
    // The total comes from a draft made for this purpose, the same way ode makes the one that is
    // paid, so the amount shown and the amount asked for follow the same calculation.
    ozet->ver(cari.bos() ? QString() : cariAdi(cari), sepet, sepet.taslak(tur(), cari).toplam());
    liste->ver(sepet);
    const bool odenir = !sepet.bos() && !mesgul;
    const bool posVar = ayar && !ayar->poslar.isEmpty();
    nakit->setEnabled(odenir);
    // Card and mixed payment need a card terminal in the settings, so they stay disabled until
    // ayarOku has brought one.
    kart->setEnabled(odenir && posVar);
    karma->setEnabled(odenir && posVar);
    veresiye->setEnabled(odenir);
    veresiye->ver(veresiyeBicimi(cari.bos() || perakende()));
    iskonto->ver(iskontoBicimi(sepet.iskonto()));
    iptal->setEnabled(odenir || (siparis && !mesgul)); // which brings the bill back
    if (geri)
        geri->setEnabled(!mesgul);
}

// ---------------------------------------------------------------- the basket
void HizliSatisEkrani::tus(const QString &tus)
{
    if (mesgul)
        return;
    // The basket interprets the key itself. Text comes back when the keys have made up a code,
    // which then takes the same way as a scan.
    const QString numara = sepet.tus(tus);
    goster();
    barkod->setFocus();
    if (!numara.isEmpty())
        okut(numara);
}

// The next scan follows at once, so they are looked up one after the other. One that meets the saving waits for the
// next basket.
void HizliSatisEkrani::okut(const QString &metin)
{
    barkod->clear();
    // Refused only while a dialog covers an open payment. In the moments without one the code
    // joins the queue, and ode looks there before it asks for money.
    if (odemeAcik && katmanAcik())
        return bildir(this, '"' + metin + "\" sepete eklenmedi: önce ödemeyi tamamlayın.", RozetTuru::uyari);
    barkodaDon();
    if (metin.trimmed().isEmpty())
        return;
    // If a lookup is already running, its loop finds this entry by itself and the call of sirayla
    // returns at once.
    okunanlar << metin.trimmed();
    (void)sirayla();
}

Gorev<> HizliSatisEkrani::sirayla()
{
    // The order of the two tests matters: during a payment the right side isn't evaluated, so
    // araniyor stays false and ode can start the lookup when it ends. Otherwise the exchange lets
    // one loop run at a time, which keeps products in the order of their scans.
    if (mesgul || std::exchange(araniyor, true))
        co_return;
    while (!okunanlar.isEmpty()) {
        const OkunanUrun okunan = barkodAyir(okunanlar.first());
        Satir stok;
        bool arandi = true;
        // A lookup that fails is reported as an error, and arandi then suppresses the message that
        // there is no such product, which nobody could know.
        try {
            stok = co_await stokBul(kap, okunan.kod);
        } catch (const std::exception &) {
            hataGoster(this);
            arandi = false;
        }
        // Removed after failures too, or the loop would try the same code without end.
        okunanlar.removeFirst();
        if (stok.bos() || !stok.bayrak("aktif")) {
            if (arandi)
                bildir(this, '"' + okunan.kod + "\" barkodlu/kodlu ürün bulunamadı.", RozetTuru::uyari);
            siradakiOdeme.reset(); // the customer has more in his hands than the basket
        } else {
            ekle(stok, okunan.miktar(stok.metin("birim")));
        }
    }
    // Must be reset before ode is called below, which would otherwise put the payment back into
    // siradakiOdeme and leave it there.
    araniyor = false;
    // Without settings the payment stays noted, and ayarOku calls this method again once they have
    // arrived.
    if (!ayar)
        co_return;
    if (const auto yontem = std::exchange(siradakiOdeme, std::nullopt))
        (void)ode(*yontem);
}

bool HizliSatisEkrani::katmanAcik() const { return Katman::acikMi(this) || Katman::acikMi(window()); }

// A dialog keeps the cursor. Even a short trip of it would tear the next scan in two.
void HizliSatisEkrani::barkodaDon()
{
    if (!katmanAcik())
        barkod->setFocus();
}

// The dialogs of this page lie outside it, and scans that meet them are its own all the same.
std::shared_ptr<void> HizliSatisEkrani::katmandaOkut()
{
    auto *okuyucu = new BarkodOkuyucu(window());
    connect(okuyucu, &BarkodOkuyucu::okundu, this, &HizliSatisEkrani::okut);
    // The pointer holds nothing and exists for its deleter, which runs when the last copy goes,
    // also when an exception ends the caller. The caller must therefore keep the result in a
    // variable for as long as its dialog is open. The QPointer covers a window that has taken the
    // reader with it.
    return {nullptr, [okuyucu = QPointer(okuyucu)](void *) {
                if (!okuyucu)
                    return;
                // deleteLater waits for the event loop, so the filter is taken off now, before
                // further keys could reach this reader beside the page's own.
                qApp->removeEventFilter(okuyucu);
                okuyucu->birak(); // the page's own reader takes over in the middle of a code
                okuyucu->deleteLater();
            }};
}

void HizliSatisEkrani::ekle(const Satir &stok, std::optional<Ondalik> miktar)
{
    if (mesgul)
        return;
    // An amount that is absent passes and is left to the basket; only one that was given has to be
    // positive.
    if (miktar && !miktar->pozitif())
        return bildir(this, "Miktar sıfırdan büyük olmalıdır.", RozetTuru::uyari);
    // Until these settings are loaded, defaults take their place, so that a sale needn't wait for
    // them.
    const Deger<EtAyari> &et = etAyariSaglayici(kap);
    sepet.ekle(stok, et.yuklendi() ? et.deger() : EtAyari(), miktar);
    // Relies on the basket having selected the line that was just added or increased.
    if (sepet.bul(sepet.secili())->fiyat.sifir()) // beside others it would go out for nothing
        bildir(this, stok.metin("ad") + " fiyatsız eklendi. Satırı düzenleyip fiyatını girin.", RozetTuru::uyari);
    goster();
    barkodaDon();
}

namespace {
struct SatirDegisimi {
    bool cikar = false;
    std::optional<Ondalik> miktar = {}; // none when it stays: more may have been scanned meanwhile
    std::optional<Ondalik> fiyat = {};  // with VAT; likewise
};

class SatirFormu : public FormPenceresi<SatirDegisimi> {
public:
    explicit SatirFormu(const FaturaSatiri &s)
        : FormPenceresi(
              {.baslik = s.ad, .ikon = "hizli_satis", .renk = R::turuncu, .genislik = 420, .kaydetMetni = "Tamam"})
        , miktar(
              new TutarAlani("Miktar (" + s.birim + ")", {.deger = s.miktar, .ondalik = 4, .fiyat = taneyle(s.birim)}))
        , fiyat(
              new TutarAlani(QString("Birim fiyat (KDV %%1 dahil)").arg(s.kdv),
                             {.deger = SatisFiyati{s.fiyat, s.kdvDahil}.kdvli(s.kdv, 4), .ondalik = 4, .fiyat = true}))
    {
        auto *cikar = new AracDugmesi("Sepetten Çıkar", "sil", DugmeTuru::tehlikeli);
        connect(cikar, &QAbstractButton::clicked, this, [this] { kapat(SatirDegisimi{.cikar = true}); });
        govdeVer(new AlanIzgarasi(2, {miktar, fiyat}), {cikar});
        parmakBoyuVer(this);
    }

protected:
    Gorev<Sonuc> kaydet() override
    {
        // An untouched field yields nothing and leaves the line's value alone. An emptied one
        // counts as 0, which is refused as an amount but accepted as a price.
        const auto yeni = [](const TutarAlani *alan) {
            return alan->degismis() ? std::optional(alan->deger().value_or(0).y(4)) : std::nullopt;
        };
        const SatirDegisimi d{.miktar = yeni(miktar), .fiyat = yeni(fiyat)};
        const QString kusur = d.miktar && !d.miktar->pozitif() ? "Miktar sıfırdan büyük olmalıdır."
                              : d.fiyat && d.fiyat->negatif()  ? "Fiyat negatif olamaz."
                                                               : QString();
        if (kusur.isEmpty())
            co_return d;
        bildir(this, kusur, RozetTuru::uyari);
        co_return std::nullopt;
    }
    void keyPressEvent(QKeyEvent *e) override
    {
        // Enter leads from the amount to the price and from there to saving. Repeats of a held key
        // don't save, or one long press in the amount would run through both steps.
        if (e->key() != Qt::Key_Return && e->key() != Qt::Key_Enter)
            return FormPenceresi::keyPressEvent(e);
        if (miktar->girdi()->hasFocus())
            fiyat->girdi()->setFocus(Qt::TabFocusReason); // selects it
        else if (!e->isAutoRepeat())
            kaydetmeyiBaslat();
    }

private:
    TutarAlani *miktar;
    TutarAlani *fiyat;
};
} // namespace

Gorev<> HizliSatisEkrani::satiriDuzenle(QString anahtar)
{
    // The pointer is used to fill the form and not after the dialog. Scans go on meanwhile and may
    // change the basket, so the result is applied by key.
    const FaturaSatiri *satir = sepet.bul(anahtar);
    if (mesgul || !satir)
        co_return;
    const auto okuyucu = katmandaOkut();
    if (const auto d = co_await formAc(this, new SatirFormu(*satir))) {
        d->cikar ? sepet.cikar(anahtar) : sepet.degistir(anahtar, d->miktar, d->fiyat);
        goster();
    }
    barkod->setFocus();
}

Gorev<> HizliSatisEkrani::cariDegistir()
{
    if (mesgul)
        co_return;
    const auto okuyucu = katmandaOkut();
    if (const auto secilen = co_await cariSec(this, kap)) {
        // Taken before the customer changes, as it tells which type was preset for the old one. If
        // the choice still equals it, the new customer's last type is set: from 0 to 1 for
        // somebody who last had an invoice. A type chosen by hand differs from the preset and
        // stays.
        const int onceki = sonTuru();
        cari = *secilen;
        if (kasalar->hepsi().isEmpty() && turler->secilen() == onceki) // nobody has chosen another one for this sale
            turler->sec(sonTuru());
        goster();
    }
    barkod->setFocus();
}

void HizliSatisEkrani::hesabiKoy() // that was handed over, as it was
{
    if (!siparis)
        return;
    // The keys of the bill's own lines are remembered, so that ode can tell them from goods added
    // later. The list is rebuilt because temizle puts the bill back through this method.
    sepet.al(siparis->satirlar);
    hesaptakiler.clear();
    for (const FaturaSatiri &s : sepet.hepsi())
        hesaptakiler << s.anahtar;
    if (!siparis->cari.bos())
        cari = siparis->cari;
}

QStringList HizliSatisEkrani::cikarilanlar() const
{
    QMap<QString, Ondalik> eksikler; // by name: what was taken off by mistake may have come back as another line
    if (siparis)
        for (const FaturaSatiri &s : siparis->satirlar)
            eksikler[s.ad] += s.miktar;
    // What the bill had minus what the basket has: 3 teas against 1 leave 2 to report. Goods added
    // on this page come out negative and are passed over below.
    for (const FaturaSatiri &s : sepet.hepsi())
        eksikler[s.ad] -= s.miktar;
    QStringList sonuc;
    for (const auto &[ad, miktar] : eksikler.asKeyValueRange())
        if (miktar.pozitif())
            sonuc << Bicim::miktar(miktar) + " × " + ad;
    return sonuc;
}

int HizliSatisEkrani::sonTuru() const
{
    // Retail sales are kept under the empty key, and their last type also serves for a customer
    // without one of his own. Before any sale the value is 0, the receipt.
    const int gelenGecen = sonTurler.value({});
    return perakende() ? gelenGecen : sonTurler.value(cari.metin("id"), gelenGecen);
}

void HizliSatisEkrani::siradakiMusteri()
{
    cari = ayar ? ayar->perakende : Satir();
    turler->sec(kasalar->hepsi().isEmpty() ? sonTuru() : 0); // from a register everybody needs his receipt
}

void HizliSatisEkrani::temizle()
{
    if (mesgul)
        return;
    sepet.temizle();
    barkod->clear();
    // Comes before hesabiKoy, which then puts the bill's customer in place of the retail one. The
    // other way round a bill would lose its customer.
    siradakiMusteri();
    hesabiKoy();
    goster();
    barkod->setFocus();
}

// ---------------------------------------------------------------- payment
struct HizliSatisEkrani::Satis {
    // Held by value, so that tamamla can finish the sale from these copies after the page and its
    // basket are gone.
    FaturaTaslagi taslak;
    OdemeSonucu odeme;
    PosAyari ayar;
    std::optional<PosSiparisi> siparis;
};

Gorev<std::optional<OdemeSonucu>> HizliSatisEkrani::odemeSor(OdemeYontemi yontem, FaturaTaslagi taslak)
{
    const Ondalik toplam = taslak.toplam().odenecek;
    const QStringList eksikler = cikarilanlar(); // nobody could be asked to pay for them afterwards
    if (!eksikler.isEmpty() &&
        !co_await onayIste(this, "Hesaptan çıkarılan ürün", "Ödemeye Geç",
                           "Sepetten çıkardığınız " + eksikler.join(", ") +
                               " da bu satışla kapanacak. Başkası ödeyecekse vazgeçin; hesabı \"İşlemler › Hesabı "
                               "böl\" ile alın.",
                           true))
        co_return std::nullopt;
    if (yontem == OdemeYontemi::veresiye) {
        const QString soru = Bicim::tutar(toplam) + " TL " + cariAdi(cari) + " hesabına borç yazılacak.";
        if (!co_await onayIste(this, "Veresiye satış", "Satışı Tamamla", soru))
            co_return std::nullopt;
        // An empty payment means that the customer agreed and pays nothing now, while nullopt
        // above means that the sale was called off.
        co_return OdemeSonucu();
    }
    // The sign is turned, so a balance of -50 becomes an advance of 50. The retail account has
    // none to offer.
    const Ondalik avans = perakende() ? Ondalik() : -cariBakiye(cariBul(kap, cari.metin("id")));
    // ayar can be dereferenced because ode turns back while it is empty. The cash registers are
    // passed for a receipt but not for an invoice.
    co_return co_await formAc(
        this, new OdemeFormu(toplam, yontem, *ayar, perakende(), tur() == "satis_fisi" ? kasalar : nullptr, avans));
}

Gorev<> HizliSatisEkrani::ode(OdemeYontemi yontem)
{
    // "869" is queued as a product and the payment then waits for its lookup. "3*" is an amount
    // without a product and is left in the box.
    if (const QString yazilan = barkod->text(); !mesgul && !yazilan.isEmpty() && !yazilan.endsWith('*'))
        okut(yazilan);       // it was typed without Enter
    if (araniyor || !ayar) { // what was scanned before belongs to this customer
        siradakiOdeme = yontem;
        co_return;
    }
    if (mesgul || sepet.bos() || !yetkiIste(this, kap, "hizli_satis.olustur"))
        co_return;
    const auto uyar = [this](const QString &metin) { bildir(this, metin, RozetTuru::uyari); };
    if (cari.bos())
        co_return uyar("Perakende carisi bulunamadı; Cari seçin.");
    // At least one line of the bill has to be left, or a sale of other goods would be treated as
    // the payment of that bill.
    if (siparis && std::ranges::none_of(hesaptakiler, [this](const QString &anahtar) { return sepet.bul(anahtar); }))
        co_return uyar("Hesabın ürünleri sepette yok; \"İPTAL\" onları geri getirir.");
    // From here to the lock below nothing is awaited, so the draft matches the basket that gets
    // frozen, and the same draft is checked, paid and stored.
    const FaturaTaslagi taslak = sepet.taslak(tur(), cari);
    if (!taslak.toplam().odenecek.pozitif())
        co_return uyar("Sepet tutarı sıfırdan büyük olmalıdır (fiyatı olmayan ürünü düzenleyin).");
    if (yontem == OdemeYontemi::veresiye && perakende())
        co_return uyar("Veresiye için önce müşteri (cari) seçin.");

    // Set before the first wait, so that a second key press or tap during the checks finds the
    // page busy and does not start another payment.
    mesgul = odemeAcik = true;
    auto okuyucu = katmandaOkut();
    goster();
    kasalar->sor(); // another may have come into use; answered while the cashier counts
    try {
        co_await hizliSatisServisiSaglayici(kap).denetle(taslak); // before the money is taken
        // Codes that arrived during the check would be missing from the total. The payment is
        // noted instead, and sirayla, called at the end, adds the goods and starts it again with a
        // new draft.
        if (!okunanlar.isEmpty()) {                               // meanwhile, of this customer's goods
            siradakiOdeme = yontem;
        } else if (const auto odeme = co_await odemeSor(yontem, taslak);
                   odeme && (!siparis || !siparis->satisOncesi || co_await siparis->satisOncesi())) {
            // Reached when the payment was confirmed and satisOncesi, if the bill has one, agreed.
            // Otherwise nothing is stored and the basket stays as it was.
            co_await tamamla(kap, this, window(), {taslak, *odeme, *ayar, siparis});
        }
    } catch (const std::exception &) {
        hataGoster(this);
    }
    // Reached after errors as well, since they are caught above; a flag left set would keep the
    // page locked.
    mesgul = odemeAcik = false;
    goster();
    barkod->setFocus();
    // Let go before the next call and not at the end of the scope, because sirayla may start the
    // noted payment, which sets up a reader of its own.
    okuyucu.reset();
    (void)sirayla(); // what was scanned meanwhile
}

void HizliSatisEkrani::satildi()
{
    // The type is noted first, while customer and choice are still those of this sale;
    // siradakiMusteri replaces both.
    sonTurler[perakende() ? QString() : cari.metin("id")] = turler->secilen();
    sepet.satildi();
    siradakiMusteri();
    goster();
}

// A receipt that is not in the books yet doesn't close the bill that was handed over.
static Gorev<> fisiAnlat(QPointer<QWidget> pencere, SatisSonucu::Son son, std::optional<PosSiparisi> siparis)
{
    const bool acik = son == SatisSonucu::acik;
    const QString cevapYok = "Cihazdan cevap alınamadı";
    const QString metin = acik ? "Fişin kesilip kesilmediği bilinmiyor. Satışı yeniden yapmayın; Hızlı Satış › Yazar "
                                 "Kasa Fişleri ekranından sonuçlandırın."
                               : "Satışı yeniden yapmayın. Hızlı Satış › Yazar Kasa Fişleri ekranında satışı seçip "
                                 "\"Satışı Kaydet\" deyin.";
    const QString sonra = siparis && !siparis->elleKapatma.isEmpty() ? " Sonra " + siparis->elleKapatma : QString();
    // A passing notice is enough for an unanswered device in an ordinary sale. With a bill, or
    // with a receipt that was printed but not stored, there are further steps to take, so the
    // cashier has to confirm having read them.
    if (pencere && acik && !siparis)
        bildir(pencere, cevapYok + ". " + metin, RozetTuru::uyari);
    else if (pencere)
        co_await onayIste(pencere, acik ? cevapYok : "Fiş kesildi, satış kaydedilemedi", "Anladım", metin + sonra);
}

// Goes on when the screen has been closed meanwhile: what has begun must end.
Gorev<> HizliSatisEkrani::tamamla(Kap &kap, QPointer<HizliSatisEkrani> ekran, QPointer<QWidget> pencere, Satis satis)
{
    HizliSatisServisi &servis = hizliSatisServisiSaglayici(kap);
    // Refers into the parameter satis, which lives as long as this coroutine, and not into the
    // page.
    const OdemeSonucu &odeme = satis.odeme;
    // Only a payment that goes to a cash register is still open at this point. ekran is used
    // unchecked here because nothing has been awaited yet; after each wait it has to be tested.
    ekran->odemeAcik = !odeme.yazarKasa.isEmpty(); // a scan after the payment opens the next basket
    const auto kasadaBekle = [=, &kap, cihaz = odeme.yazarKasa](QJsonObject istek) -> Gorev<YazarKasaSonucu> {
        const YazarKasaSonucu fis = co_await yazarKasadaBekle(pencere, kap, istek, cihaz);
        // Once the receipt is printed the customer's goods are settled, so scans may queue for the
        // next basket while the sale is still being stored.
        if (ekran && fis.son == YazarKasaSonucu::kesildi)
            ekran->odemeAcik = false;
        co_return fis;
    };
    SatisSonucu sonuc;
    try {
        sonuc = co_await servis.sat(satis.taslak, odeme, satis.ayar, kasadaBekle,
                                    satis.siparis ? satis.siparis->kayittaBirlikte : HizliSatisServisi::Birlikte());
    } catch (const std::exception &) {
        if (!ekran && pencere)
            hataGoster(pencere); // nobody else is left to say it
        throw;                   // the basket stays for another try
    }
    // Nothing was sold, so the basket is left for another attempt.
    if (sonuc.son == SatisSonucu::olmadi)
        co_return;
    // The basket is emptied even if the receipt's fate is unknown or storing it failed, so that
    // the same goods aren't sold a second time from it.
    if (ekran)
        ekran->satildi();
    if (sonuc.son != SatisSonucu::satildi) {
        co_await fisiAnlat(pencere, sonuc.son, satis.siparis);
        if (satis.siparis && ekran)
            emit ekran->bitti(false);
        co_return;
    }
    servis.numaralariHazirla();
    // Read back for its document number, which the message shows when there is no change to give,
    // and for printing.
    const FaturaTaslagi belge = co_await faturaServisiSaglayici(kap).yukle(sonuc.belgeId);
    // With 200 received for a cash share of 185.50 the change is 14.50. If the result is zero or
    // less, the message gives the document number instead.
    const Ondalik paraUstu = odeme.alinan - odeme.nakit;
    if (pencere)
        bildir(pencere, paraUstu.pozitif() ? "Satış tamamlandı · Para üstü " + Bicim::tutar(paraUstu) + " TL"
                                           : "Satış tamamlandı · " + belge.belgeNo);
    if (satis.siparis && satis.siparis->kayittanSonra) // may wait for the network, and the guest for the change
        co_await satis.siparis->kayittanSonra(sonuc.belgeId);
    // Tested again, since the page may have been closed while kayittanSonra was running.
    if (!ekran)
        co_return;
    ekran->sonBelge = belge.id;
    ekran->sonFis->setEnabled(true);
    if (satis.siparis)
        emit ekran->bitti(true); // with the page, so its receipt lies over the window
    if (odeme.yazdir)
        (void)(satis.siparis ? belgeYazdir(pencere, kap, belge) : ekran->fisYazdir(belge.id));
}

// As it stands now: somebody may have corrected it since.
Gorev<> HizliSatisEkrani::fisYazdir(QString belgeId)
{
    // Kept until printing is over, so that scans made over the dialog still reach this page.
    const auto okuyucu = katmandaOkut(); // the next customer's goods
    if (const auto belge =
            co_await yaz(this, [&servis = faturaServisiSaglayici(kap), belgeId] { return servis.yukle(belgeId); }))
        co_await belgeYazdir(this, kap, *belge);
}

void HizliSatisEkrani::keyPressEvent(QKeyEvent *e)
{
    const bool geriTusu = e->key() == Qt::Key_Back || (kabuk == KabukTuru::Mobil && e->key() == Qt::Key_Escape);
    if (!siparis || !geriTusu || e->isAutoRepeat())
        return Ekran::keyPressEvent(e);
    // During a payment the key is swallowed: it neither leaves the page nor goes on to the base
    // class.
    if (!mesgul)
        emit bitti(false);
}
