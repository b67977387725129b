/*
 * Draws the pages that stand before the program's shell, each a centred widget over a gradient
 * that Gecisli paints. Two of them follow a provider through izle(): the download page turns its
 * counts into a bar and a line of text, and the company page rebuilds its buttons from the
 * session. Choosing a company runs in sec(), which marks the choice in secilen, redraws, waits for
 * the session and redraws again.
 */
#include "baslangic_ekranlari.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/ilerleme_cubugu.h"
#include "temel/bicim.h"

void Gecisli::ortala(QWidget *orta)
{
    auto *govde = sutun({esnek(), satir({esnek(), esnek(orta, 1000), esnek()}), esnek()});
    setLayout(satir({esnek(new Kaydirma(pay(govde, 24)))}));
}
void Gecisli::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    markaGecisi(p, rect());
}

QWidget *beyazKart(int genislik, QLayout *govde)
{
    auto *k = new Cizim({}, [](QPainter &p, const QRectF &r) { yuvarlak(p, r, 14, R::yuzey); });
    k->setLayout(pay(govde, 28, 28, 28, 26));
    k->setMaximumWidth(genislik);
    return k;
}

// ---------------------------------------------------------------- start
YukleniyorEkrani::YukleniyorEkrani()
{
    auto *orta = new QWidget;
    orta->setLayout(sutun({
        hizali(new Logo(Logo::beyaz, 44), Qt::AlignHCenter),
        bosluk(28),
        hizali(new Halka(26, Qt::white), Qt::AlignHCenter),
    }));
    ortala(orta);
}

AcilamadiEkrani::AcilamadiEkrani(const QString &neden)
{
    auto *kapat = new AracDugmesi("Kapat", {}, DugmeTuru::birincil);
    ortala(beyazKart(420, sutun({
                              new Yazi("Zelmora açılamadı", yaziTipi(18, QFont::Bold)),
                              bosluk(8),
                              (new Yazi(neden, yaziTipi(13), R::ikincil))->sarili(),
                              bosluk(20),
                              satir({esnek(), kapat}),
                          })));
    connect(kapat, &QAbstractButton::clicked, this, [this] { window()->close(); });
    setFocusProxy(kapat);
}

// ---------------------------------------------------------------- download of the books
HazirlaniyorEkrani::HazirlaniyorEkrani(Kap &kap)
{
    auto *cubuk = new IlerlemeCubugu;
    auto *satirYazisi = (new Yazi({}, rakamTipi(12), R::ikincil))->sarili();
    ortala(beyazKart(
        420, sutun({
                 satir({new Logo(Logo::renkli, 28), esnek()}),
                 bosluk(20),
                 new Yazi("Verileriniz hazırlanıyor", yaziTipi(18, QFont::Bold)),
                 bosluk(8),
                 (new Yazi("Şirket Tanımları ve Kayıtları Hazırlanıyor Lütfen Bekleyiniz. Bu işlem yalnızca ilk "
                           "girişte yapılır; sonrasında program internet olmadan da çalışır.",
                           yaziTipi(13), R::ikincil))
                     ->sarili(),
                 bosluk(20),
                 cubuk,
                 bosluk(10),
                 satirYazisi,
             })));
    senkronDurumSaglayici(kap).izle(this, [=](const SenkronDurumu &d) {
        // An error shows only while no pass runs; the bar then stays where it was.
        if (!d.calisiyor && !d.sonHata.isNull()) // the next pass goes on
            return satirYazisi->setText(d.sonHata);
        if (d.toplam <= 0) {
            cubuk->ver({});
            return satirYazisi->setText("Bağlanılıyor…");
        }
        // 250 of 1000 gives 0.25. A count past the total, such as 1050 of 1000, is held at 1.
        cubuk->ver(std::clamp(double(d.indirilen) / d.toplam, 0., 1.));
        satirYazisi->setText(Bicim::sayi(d.indirilen) + " / " + Bicim::sayi(d.toplam) + " kayıt");
    });
}

// ---------------------------------------------------------------- choice of a company
static BoyaliDugme *sirketDugmesi(const SirketOzet &s, bool seciliyor)
{
    const QString altMetin = s.kod() + (s.vergiNo().isEmpty() ? QString() : " · VKN " + s.vergiNo());
    auto *d = new BoyaliDugme(
        s.ad(), {0, 58},
        [=](QPainter &p, const QRectF &r, bool uzerinde) {
            yuvarlak(p, r, 9, uzerinde ? R::uzeri : R::yuzey, uzerinde ? R::alanKenarUzeri : R::menuKenar);
            ikonKareCiz(p, {12, 12, 34, 34}, "sirket", R::marka, 17);
            // Text starts at 58, after the icon, and leaves 40 at the right for the arrow or the
            // ring: a button 404 wide has 306 for the name.
            yaz(p, {58, 10}, 20, s.ad(), yaziTipi(14, QFont::Bold), R::metin, r.width() - 58 - 40);
            yaz(p, {58, 31}, 16, altMetin, yaziTipi(12), R::ikincil, r.width() - 58 - 40);
            if (!seciliyor)
                ikonCiz(p, "sag", {r.right() - 28, 21}, 16, R::ipucu);
        },
        R::marka);
    // The ring takes the place of the arrow, which isn't drawn while this company is being
    // prepared.
    if (seciliyor)
        d->setLayout(pay(satir({esnek(), new Halka(18, R::marka)}), 0, 0, 14, 0));
    return d;
}

SirketSecimEkrani::SirketSecimEkrani(Kap &kap) : kap(kap)
{
    hesap = (new Yazi({}, yaziTipi(13), R::ikincil))->sarili();
    mesaj = (new Yazi({}, yaziTipi(13), R::hata))->sarili();
    sirketler = sutun({}, 8);
    baskaHesap = new AracDugmesi("Farklı hesapla giriş yap");
    ortala(beyazKart(460, sutun({
                              new Yazi("Şirket seçin", yaziTipi(18, QFont::Bold)),
                              bosluk(4),
                              hesap,
                              mesaj,
                              bosluk(16),
                              sirketler,
                              bosluk(16),
                              satir({esnek(), baskaHesap, esnek()}),
                          })));
    connect(baskaHesap, &QAbstractButton::clicked, this, [&kap] { (void)oturumSaglayici(kap).cikisYap(); });
    oturumSaglayici(kap).izle(this, [this](const OturumDurumu &d) { goster(d); });
}

void SirketSecimEkrani::goster(const OturumDurumu &durum)
{
    // A state without session data is read as an empty one, so the lines below need no test.
    const OturumBilgisi bilgi = durum.bilgi.value_or(OturumBilgisi());
    hesap->setText(bilgi.musteriUnvan() + " hesabındaki şirketler");
    mesaj->setText(durum.mesaj);
    mesaj->setVisible(!durum.mesaj.isEmpty());
    // takeAt() hands over the layout item, which has to be deleted apart from its widget.
    while (QLayoutItem *oge = sirketler->takeAt(0)) {
        oge->widget()->deleteLater(); // it may be the one that was clicked
        delete oge;
    }
    for (const SirketOzet &s : bilgi.sirketler()) {
        BoyaliDugme *d = sirketDugmesi(s, s.id() == secilen);
        // One choice at a time: while secilen is set, every button in the list is disabled.
        d->setEnabled(secilen.isEmpty());
        connect(d, &QAbstractButton::clicked, this, [this, id = s.id()] { (void)sec(id); });
        sirketler->addWidget(d);
        // Moving baskaHesap behind the new button each time leaves it after the whole list in the
        // tab order.
        setTabOrder(d, baskaHesap);
    }
    // The former proxy may be a button that was just removed, so a new one is set with each
    // rebuild.
    setFocusProxy(sirketler->count() ? sirketler->itemAt(0)->widget() : baskaHesap);
}

// Nothing is sent from here. Work for a company that the user may no longer open would keep all others closed.
Gorev<bool> SirketSecimEkrani::gonderilmemisiSakla(QString neden)
{
    if (!co_await onayIste(this, "Gönderilmemiş kayıtlar", "Sakla ve devam et",
                           neden + " Şirketteki yetkiniz kaldırıldıysa ana kullanıcı geri verince yeniden giriş yapın; "
                                   "kayıtlar o zaman gönderilir. Bir dosyada saklayıp devam ederseniz gönderilmez."))
        co_return false;
    // Reached only with the user's consent; sec() tries the company again after the true below.
    co_await oturumSaglayici(kap).paketleriSaklaVeBirak();
    co_return true;
}

// Takes the id by value: the first goster() replaces the button whose handler held it, while this
// coroutine goes on.
Gorev<> SirketSecimEkrani::sec(QString id)
{
    OturumYoneticisi &oturum = oturumSaglayici(kap);
    secilen = id;
    goster(oturum.deger());
    try {
        QString bekleyen;
        try {
            co_await oturum.sirketSec(id);
        } catch (const ApiHatasi &hata) {
            if (hata.kod != "BEKLEYEN_VAR")
                throw;
            // A coroutine can't co_await inside a catch block, so the message is carried out and
            // the question comes after it. Other errors go on to the outer handler.
            bekleyen = hata.mesaj;
        }
        // A second refusal isn't asked about again, but shown like other errors.
        if (!bekleyen.isEmpty() && co_await gonderilmemisiSakla(bekleyen))
            co_await oturum.sirketSec(id);
    } catch (const std::exception &) {
        hataGoster(this);
    }
    // Reached after success, refusal and failure alike; a choice left in secilen would keep the
    // buttons disabled.
    secilen.clear();
    goster(oturum.deger());
    // Focus passes to the proxy that goster() has just set, unless the page is no longer visible.
    if (isVisible())
        setFocus();
}
