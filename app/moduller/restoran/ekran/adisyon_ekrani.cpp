/*
 * Runs the page of one ticket, of a table or a package: products are picked, sent to the kitchen,
 * changed line by line, moved, and at last billed. The ticket itself lives in `defter`, which the
 * page shares with coroutines that may outlive it. Buttons and signals call a method here, that
 * changes `defter`, and its `degisti` leads back to `goster`, which fills all widgets anew.
 * Changes on the service go through `islem`, sending through `gonder`, and both hold back while
 * the page is busy. Moving and billing send the waiting lines first, since the service can only
 * work on what it has.
 */
#include "adisyon_ekrani.h"

#include "adisyon_seridi.h"
#include "adisyon_sorulari.h"
#include "adisyon_yazdir.h"
#include "cekirdek/saglayicilar.h"
#include "garson_gir.h"
#include "moduller/hizli_satis/ekran/urun_izgarasi.h"
#include "moduller/restoran/garson.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/alt_serit.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/ust_sayfa.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/bilesenler/yuklenen_icerik.h"
#include "ortak/yetki.h"
#include "paket_formu.h"
#include "siparis_paneli.h"

#include <QMenu>

static Gorev<bool> garsonaSor(QPointer<QWidget> ekran, Kap &kap, std::exception_ptr hata)
{
    // The page is looked at before anything is asked: when it has gone, the answer is no and no
    // window comes up.
    co_return ekran &&co_await garsonHatasiMi(ekran, kap, hata);
}

// ---------------------------------------------------------------- the page
AdisyonEkrani::AdisyonEkrani(const EkranBaglami &baglam, const AdisyonYeri &yer)
    : Ekran(baglam)
    , yer(yer)
    , defter(AdisyonDefteri::ac(kap, yer.masaId, yer.adisyonId))
    , serit(new AdisyonSeridi(defter->paketMi()))
    , govde(new QWidget)
    , kapaliBilgisi(new BosDurum(
          {"Bu sipariş kapandı", "Hesabı alınmış ya da iptal edilmiş. Paket siparişler listesine dönün.", "restoran"}))
{
    // Cleared first, so that outside the waiter mode no question from before stays set. The
    // function set below holds the page weakly, because `defter` can outlive it.
    defter->garsonaSor({});
    if (yer.garsonModu)
        defter->garsonaSor([ekran = QPointer<QWidget>(this), &kap = kap](std::exception_ptr hata) {
            return garsonaSor(ekran, kap, hata);
        });

    setProperty("parmak", true); // its own buttons are larger still
    urunSutunu = urunSutunuKur();
    panel = panelKur();
    altCubuk = altCubukKur();
    kapaliBilgisi->hide();
    govde->setLayout(sutun({esnek(kapaliBilgisi), esnek(satir({esnek(urunSutunu), panel})), altCubuk}));
    // A load that the page asks for by itself is passed on to `yukle` as a poll; one with another
    // origin is not.
    icerik = new YuklenenIcerik(
        [this](YuklenenIcerik::Isteyen isteyen) { return yukle(isteyen == YuklenenIcerik::Isteyen::ekran); },
        {.baglantiMetni = "Masa ekranı internetle çalışır. Bağlantı gelince kendiliğinden yenilenir."}, govde);
    setLayout(sutun({serit, esnek(icerik)}));

    connect(serit, &AdisyonSeridi::geriIstendi, this, [this] { (void)cik(); });
    connect(serit, &AdisyonSeridi::yazdirIstendi, this, [this] { (void)yazdir(); });
    connect(serit, &AdisyonSeridi::musteriIstendi, this, [this] { (void)musteriDuzenle(); });
    connect(serit, &AdisyonSeridi::hesapIstendi, this, [this] { (void)hesapIstendi(); });
    connect(serit, &AdisyonSeridi::islemlerIstendi, this, &AdisyonEkrani::islemlerMenusu);
    // The one way back from the data to the widgets: handlers change `defter` and needn't redraw
    // for it themselves.
    connect(defter.get(), &AdisyonDefteri::degisti, this, &AdisyonEkrani::goster);
    connect(defter.get(), &AdisyonDefteri::anlasildi, this, [this](const QString &mesaj, bool yapilmis) {
        if (!mesaj.isEmpty())
            bildir(this, mesaj, yapilmis ? RozetTuru::basari : RozetTuru::uyari);
    });
    // Both the line under the title and the right to cancel read the waiter, so a change of waiter
    // has to redraw as well.
    garsonSaglayici(kap).izle(this, [this](const auto &) { goster(); });

    yoklama.setInterval(yoklamaArasi);
    connect(&yoklama, &QTimer::timeout, this, [this] {
        // Skipped while `defter` is busy with a request of its own. A hidden page isn't polled,
        // unless its bill is being taken.
        if (!defter->mesgul() && (isVisible() || hesapta)) // while the bill is being taken the service hears from us
            icerik->tazele();
    });
    yoklama.start();
}

QWidget *AdisyonEkrani::urunSutunuKur()
{
    auto *ara = new AramaKutusu("Ara…", 280);
    // A product goes from the grid to `urunSecildi`, and from there into `defter`. The search box
    // above and the group strip only narrow what the grid shows.
    urunler = new UrunIzgarasi(kap, [this, ara](const Satir &stok) {
        ara->selectAll(); // the next word is another one
        urunSecildi(stok);
    });
    ara->setFixedHeight(parmak + 4);
    connect(ara, &QLineEdit::textChanged, this, [this](const QString &metin) { urunler->ara(metin); });
    auto *sutunu = new QWidget;
    sutunu->setLayout(sutun({satir({ara, esnek()}), bosluk(10),
                             new GrupSeridi(kap, [this](const QString &grup) { urunler->grupSec(grup); }), bosluk(10),
                             esnek(urunler)}));
    return sutunu;
}

QWidget *AdisyonEkrani::panelKur()
{
    toplam = new MasaToplami;
    liste = new SiparisListesi;
    // The list hands out ids, not lines. What an id stands for is looked up in `defter` when it is
    // used, as the lines may have changed since they were drawn.
    connect(liste, &SiparisListesi::artirildi, this, [this](const QString &id) { defter->artir(id); });
    connect(liste, &SiparisListesi::azaltildi, this, [this](const QString &id) { defter->azalt(id); });
    connect(liste, &SiparisListesi::yeniSecildi, this, [this](const QString &id) { (void)yeniKalemiDuzenle(id); });
    connect(liste, &SiparisListesi::kalemSecildi, this, [this](const QString &id) { (void)kalemIslemi(id); });
    connect(liste, &SiparisListesi::servisEdildi, this, [this] { (void)teslimEt(); });

    gonderDugmesi = buyuk(new AracDugmesi("Siparişi Gönder", "e_donusum", DugmeTuru::olumlu), 56);
    hesapDugmesi = buyuk(new AracDugmesi("Hesap Al", "masraf", DugmeTuru::birincil), 56);
    connect(gonderDugmesi, &QAbstractButton::clicked, this, [this] { (void)gonder(); });
    connect(hesapDugmesi, &QAbstractButton::clicked, this, [this] { (void)hesabiAl({}); });
    panelDugmeleri = new AltSerit(pay(satir({gonderDugmesi, hesapDugmesi}, 10), 16, 13, 16, 16));
    return new Serit(R::yuzey, sutun({pay(satir({esnek(toplam)}), 16, 16, 16, 6), esnek(liste), panelDugmeleri}));
}

QWidget *AdisyonEkrani::altCubukKur()
{
    gecis = buyuk(new AracDugmesi("Ürünler"));
    altGonder = buyuk(new AracDugmesi("Gönder", "e_donusum", DugmeTuru::olumlu));
    // `duzenle` decides which half is seen, `goster` sets the button's text to the other half; a
    // switch needs both.
    connect(gecis, &QAbstractButton::clicked, this, [this] {
        siparisGorunur = !siparisGorunur;
        duzenle();
        goster();
    });
    connect(altGonder, &QAbstractButton::clicked, this, [this] { (void)gonder(); });
    return new AltSerit(pay(satir({gecis, altGonder}, 10), 12, 11, 12, 12));
}

void AdisyonEkrani::duzenle()
{
    // Under 900 pixels there is room for one half only. At 800 either the products or the order
    // fill the width, with the bar below to switch; at 1000 both stand side by side, the order 440
    // wide.
    const bool dar = width() < 900;
    const bool acik = !defter->kapandi();
    const int kenar = width() < 600 ? 12 : 18;
    // The right margin is 12 less than the left one: 0 on a page under 600 pixels, 6 on a wider
    // one.
    urunSutunu->layout()->setContentsMargins(kenar, 14, kenar - 12, dar ? 0 : 12);
    urunSutunu->setVisible(acik && !(dar && siparisGorunur));
    panel->setVisible(acik && (!dar || siparisGorunur));
    panel->setMinimumWidth(dar ? 0 : 440);
    panel->setMaximumWidth(dar ? QWIDGETSIZE_MAX : 440);
    gonderDugmesi->setVisible(!dar); // it stands in the bar below then
    hesapDugmesi->setVisible(yetkili("restoran.hesap"));
    // On a narrow page the send button has left this strip. Without the right to bill, nothing
    // would be in it.
    panelDugmeleri->setVisible(!dar || yetkili("restoran.hesap"));
    altCubuk->setVisible(dar && acik);
    kapaliBilgisi->setVisible(!acik);
}

bool AdisyonEkrani::yetkili(const char *yetki) const { return yetkiVar(kap, yetki); }

bool AdisyonEkrani::iptalYetkisi() const
{
    // In waiter mode it is the waiter who counts, not the user that the device is logged in with.
    // While no waiter is known, nobody may cancel.
    if (!yer.garsonModu)
        return yetkili("restoran.iptal");
    const auto &garson = garsonSaglayici(kap).deger();
    return garson && garson->yetkili;
}

QString AdisyonEkrani::altBaslik() const
{
    const QJsonObject &a = defter->adisyon();
    const auto metin = [&](const char *alan) { return adisyon::metin(a, alan); };
    // The order matters: without a ticket there is nothing to read, and a lock goes before the
    // details, because it tells why the table can't be changed.
    if (!defter->var()) {
        const auto &garson = garsonSaglayici(kap).deger();
        return yer.garsonModu && garson ? "Boş masa · " + garson->ad : QString("Boş masa");
    }
    if (defter->kilitli())
        return "Hesap alınıyor · " + metin("kilit_kullanici");
    QStringList parcalar{"Açılış " + Bicim::tarihSaat(metin("acilis")), metin("garson")};
    if (defter->paketMi())
        parcalar = {metin("telefon"), metin("adres"), metin("kurye").isEmpty() ? "" : "Kurye: " + metin("kurye")};
    // Empty parts go before joining, or their separators would stay. A package with an address but
    // neither phone nor courier shows the address alone.
    parcalar.removeAll(QString());
    return parcalar.join(" · ");
}

void AdisyonEkrani::goster()
{
    const bool siparisYetkisi = yetkili("restoran.siparis");
    const bool yeniVar = defter->gonderilmeyen() > 0;
    // Everything is set from the present state at each call, so it can be called at any time and
    // as often as needed.
    serit->ver({.baslik = defter->var() ? adisyon::baslik(defter->adisyon(), defter->paketMi()) : yer.masaAdi,
                .altBaslik = icerik->yuklendi() && !defter->kapandi() ? altBaslik() : QString(),
                .var = defter->var(),
                .hesapIstendi = defter->hesapIstendi(),
                .siparisYetkisi = siparisYetkisi,
                .mesgul = mesgul()});
    toplam->ver(*defter);
    liste->ver(*defter, siparisYetkisi, mesgul());
    const bool gidiyor = defter->mesgul(); // the line may hang
    gonderDugmesi->setText(gidiyor ? "Gönderiliyor…" : "Siparişi Gönder");
    gonderDugmesi->setEnabled(yeniVar && !mesgul());
    hesapDugmesi->setText(hesapta ? "Bekleniyor…" : "Hesap Al");
    // Lines that were not sent yet are enough, even without a ticket: `hesabiAl` sends them first,
    // and the ticket comes from that.
    hesapDugmesi->setEnabled((defter->var() || yeniVar) && !mesgul());
    altGonder->setText(gidiyor ? "Gönderiliyor…" : "Gönder " + Bicim::tutar(defter->yeniToplam()));
    altGonder->setEnabled(yeniVar && !mesgul());
    gecis->setText(siparisGorunur ? QString("Ürünler") : QString("Sipariş (%1 yeni)").arg(defter->yeniler().size()));
    // True only when the notice is out of step: still hidden though the ticket has closed, or
    // still shown though it is open. Just then the layout has to change. `isHidden` is asked
    // because `isVisible` would also be false while the whole page is hidden.
    if (kapaliBilgisi->isHidden() == defter->kapandi())
        duzenle();
}

void AdisyonEkrani::keyPressEvent(QKeyEvent *e)
{
    if (e->key() != Qt::Key_Escape && e->key() != Qt::Key_Back)
        return Ekran::keyPressEvent(e);
    // A key that is held down repeats; without this each repeat would start another `cik` and its
    // question. The repeats are swallowed, not passed on.
    if (!e->isAutoRepeat())
        (void)cik();
}

// ---------------------------------------------------------------- the ticket
// Gives its failure to the page, and to nobody when that has gone meanwhile.
static Gorev<std::exception_ptr> bak(std::shared_ptr<AdisyonDefteri> defter, bool yoklama)
{
    try {
        // Nothing of the page is touched here, only `defter`, which the parameter keeps alive
        // until the load has ended.
        co_await defter->yukle(yoklama);
    } catch (const ApiHatasi &) {
        // Handed back as a value, so that only `yukle` throws it, and that runs for the page.
        // Failures of another type pass straight through.
        co_return std::current_exception();
    }
    co_return {};
}

Gorev<std::function<void()>> AdisyonEkrani::yukle(bool yoklama)
{
    // A failure goes on to whoever awaits the load. Only a success gives back a function, which
    // brings the result to the widgets.
    if (const std::exception_ptr hata = co_await bak(defter, yoklama))
        std::rethrow_exception(hata);
    co_return [this] {
        // Put off to the next turn of the event loop, when the caller of this function is done:
        // `goster` asks `icerik` whether it is loaded.
        QTimer::singleShot(0, this, [this] {
            goster();
            // Opens the bill by itself, once. The ticket is checked before the flag is set, so a
            // load that finds none doesn't use up the one chance, and later polls don't open the
            // bill again.
            if (yer.hesap && defter->var() && !std::exchange(hesapBasladi, true))
                (void)hesabiAl({});
        });
    };
}

Gorev<> AdisyonEkrani::cik()
{
    const qsizetype sayi = defter->gonderilmeyen();
    // Those that were sent, are no longer under way and still stand among the new ones: no answer
    // has settled them. They get a sentence of their own. With 3 waiting, 1 of them unsure, the
    // question speaks of 2 that were not sent and 1 that is unknown.
    const qsizetype belirsiz = std::ranges::count_if(
        defter->yeniler(), [this](const YeniKalem &k) { return k.gonderildi && !defter->gidiyor(k.id); });
    QStringList soru;
    if (sayi > belirsiz)
        soru << QString("%1 ürün gönderilmedi. Çıkarsanız silinecek.").arg(sayi - belirsiz);
    if (belirsiz) // it may be cooked already, and would be ordered once more
        soru << QString("%1 ürünün ulaşıp ulaşmadığı bilinmiyor; bağlantı gelince yeniden açıp bakın.").arg(belirsiz);
    // With nothing waiting the page closes without a question.
    if (sayi && !co_await onayIste(this, "Gönderilmemiş sipariş", "Gönderme, Çık", soru.join(' '), true))
        co_return;
    kapat();
}

void AdisyonEkrani::kapat()
{
    // `defter` is let go and the timer stopped before the page is closed. Callers make this their
    // last step and don't touch the page afterwards.
    defter->vazgec();
    yoklama.stop();
    ustSayfaKapat(this);
}

// ---------------------------------------------------------------- ordering
void AdisyonEkrani::urunSecildi(const Satir &stok)
{
    if (hesapta || tasiniyor) // it would be lost with the page
        return bildir(this,
                      hesapta ? "Hesap alınırken masada değişiklik yapılamaz." : "Masa taşınırken ürün eklenemez.",
                      RozetTuru::uyari);
    if (!yetkiIste(this, kap, "restoran.siparis", "Sipariş girme yetkiniz yok."))
        return;
    // The list is led to the line that was just added, which may be far down on a long order.
    liste->goster(defter->ekle(stok));
    // Only a warning: the line stays, as the price may be meant to be zero.
    if (stokSatisFiyati(stok).fiyat.sifir()) // beside others nobody would miss it on the bill
        bildir(this, stok.metin("ad") + " ürününün satış fiyatı yok; hesaba 0,00 TL yazılır.", RozetTuru::uyari);
}

Gorev<> AdisyonEkrani::yeniKalemiDuzenle(QString id)
{
    const auto &yeniler = defter->yeniler();
    const auto k = std::ranges::find(yeniler, id, &YeniKalem::id);
    // It may have gone since the list was drawn, and a line that is on its way to the service must
    // not change under it.
    if (k == yeniler.end() || defter->gidiyor(id))
        co_return;
    // `k` and `yeniler` are not used after this wait, since lines can come and go while the
    // question is open. What follows finds the line by its id.
    const auto degisim = co_await yeniKalemSor(this, k->stok.metin("ad"), k->stok.metin("birim"), k->miktar, k->not_);
    if (degisim && degisim->cikar)
        defter->cikar(id);
    else if (degisim)
        defter->degistir(id, degisim->miktar, degisim->not_);
}

// These two go on when the waiter has left at once: what has been sent must end, and somebody has to hear of it.
static Gorev<bool> yolla(std::shared_ptr<AdisyonDefteri> defter, QPointer<QWidget> ekran, QPointer<QWidget> pencere,
                         QString masa)
{
    bool gitti = true;
    try {
        // Works on `defter` and weak pointers only, never on the page's own members, so that it
        // can end after the page has gone.
        co_await defter->gonder();
    } catch (const std::exception &) {
        gitti = false;
        // A page that is still in view gets the error itself. Otherwise the window is told, with
        // the name of the table, because there is no page left to show which order it was.
        if (ekran && ekran->isVisible()) { // where the lines still wait
            hataGoster(ekran);
            co_return false;
        }
    }
    if (gitti && pencere)
        bildir(pencere, defter->paketMi() ? "Sipariş mutfağa gönderildi." : "Sipariş masaya eklendi.");
    else if (pencere)
        co_await onayIste(pencere, "Sipariş gönderilemedi", "Anladım",
                          masa + " siparişi gönderilemedi. " + (defter->paketMi() ? "Siparişi" : "Masayı") +
                              " açıp yeniden gönderin.");
    co_return gitti;
}
static Gorev<bool> yurut(std::shared_ptr<AdisyonDefteri> defter, QPointer<QWidget> pencere, AdisyonIslemi islem)
{
    // Copied out first: `islem` is moved away with the call below.
    const QString basari = islem.basari;
    try {
        // False without an exception ends quietly here: neither success nor an error is shown.
        if (!co_await defter->islem(std::move(islem)))
            co_return false;
    } catch (const std::exception &) {
        if (pencere)
            hataGoster(pencere);
        co_return false;
    }
    if (pencere && !basari.isEmpty())
        bildir(pencere, basari);
    co_return true;
}

Gorev<bool> AdisyonEkrani::gonder()
{
    // True here means that nothing failed, not that everything was sent. `hepsiniGonder` therefore
    // checks for both itself.
    if (defter->yeniler().isEmpty() || mesgul())
        co_return true;
    // The name is made before the wait, since `yolla` may need it when the page has gone.
    const QString masa = defter->var() ? adisyon::baslik(defter->adisyon(), defter->paketMi()) : yer.masaAdi;
    if (!co_await yolla(defter, this, window(), masa))
        co_return false;
    // Sent, so a narrow page turns back to the products for the next order.
    siparisGorunur = false;
    duzenle();
    goster();
    co_return true;
}

Gorev<bool> AdisyonEkrani::hepsiniGonder()
{
    // Products can be added while a send is under way, so one round may not be enough. With 2
    // lines sent and a third picked meanwhile, the loop goes round again for that one.
    while (defter->gonderilmeyen() && !mesgul())
        if (!co_await gonder())
            co_return false;
    // False when something else is still running, and then the callers stop: they must not move or
    // bill a ticket that is changing.
    co_return !mesgul();
}

Gorev<bool> AdisyonEkrani::islem(AdisyonIslemi islem)
{
    // A second action is dropped, not queued. It is checked here again because the callers ask
    // their questions first, and much can happen while a window is open.
    if (mesgul())
        co_return false;
    co_return co_await yurut(defter, window(), std::move(islem));
}

// ---------------------------------------------------------------- one line
static QString kalemYolu(const QString &id, const char *islem)
{
    return "restoran/kalemler/" + ApiIstemci::parca(id) + '/' + islem;
}
static QString adisyonYolu(const QString &id, const char *islem)
{
    return "restoran/adisyonlar/" + ApiIstemci::parca(id) + '/' + islem;
}
static auto azaldi(const QJsonObject &kalem) // all or some of the line has gone
{
    // The quantity is kept as it was when the action was chosen. From 3, a cancelled 1 leaves 2,
    // and 2 < 3 tells that it was done; a line that has grown to 4 does not.
    return [id = adisyon::metin(kalem, "id"), once = adisyon::sayi(kalem, "miktar")](const AdisyonDefteri &d) {
        return adisyon::sayi(d.kalem(id), "miktar") < once;
    };
}
static void miktarKoy(QJsonObject &govde, const MiktarSebep &cevap)
{
    // Without a quantity the field is left out altogether, instead of being sent as zero or empty.
    if (cevap.miktar)
        govde["miktar"] = cevap.miktar->m(4);
}

Gorev<> AdisyonEkrani::kalemIslemi(QString id)
{
    // A copy, not a reference: polls may replace the ticket while the questions below are open,
    // and `azaldi` needs the quantity from before.
    const QJsonObject kalem = defter->kalem(id);
    if (mesgul() || kalem.isEmpty() || !yetkili("restoran.siparis"))
        co_return;
    if (defter->kilitli())
        co_return bildir(this, "Hesap alınırken masada değişiklik yapılamaz.", RozetTuru::uyari);
    const auto secilen = co_await kalemIslemiSec(this, kalem, iptalYetkisi(), !defter->paketMi());
    if (!secilen)
        co_return;
    if (*secilen == KalemIslemi::tasi)
        co_return co_await kalemiTasi(kalem);
    if (*secilen == KalemIslemi::ikramGeriAl) {
        // Each action brings along a test that tells from a ticket whether the change is in it
        // already. It looks at the state and not at the answer, so it also works on a ticket that
        // was loaded later.
        const auto yapilmis = [id](const AdisyonDefteri &d) { return !json::bayrak(d.kalem(id)["ikram"]); };
        co_await islem({kalemYolu(id, "ikram"), {{"deger", false}}, yapilmis, "İkram geri alındı."});
        co_return;
    }
    const bool ikram = *secilen == KalemIslemi::ikram;
    const QStringList sebepler = ikram ? QStringList{"Müdavim", "Gecikme özrü", "Doğum günü", "İşletme ikramı"}
                                       : QStringList{"Müşteri vazgeçti", "Yanlış sipariş", "Ürün kalmadı", "Geç geldi"};
    const auto cevap = co_await miktarSebepSor(this, ikram ? "İkram" : "İptal", sebepler, kalem, !ikram);
    if (!cevap)
        co_return;
    QJsonObject govde{{"sebep", cevap->sebep}};
    miktarKoy(govde, *cevap);
    // Both actions send the same reason and quantity. They part here, as a treat needs one more
    // field and a wider test.
    if (!ikram) {
        co_await islem({kalemYolu(id, "iptal"), govde, azaldi(kalem), "İptal edildi."});
        co_return;
    }
    govde["deger"] = true;
    // When only a part is given away, the line may just get smaller without being marked itself: 1
    // of 3 as a treat can leave it at 2. Either sign counts.
    const auto yapilmis = [id, eksildi = azaldi(kalem)](const AdisyonDefteri &d) {
        return json::bayrak(d.kalem(id)["ikram"]) || eksildi(d);
    };
    co_await islem({kalemYolu(id, "ikram"), govde, yapilmis, "İkram edildi."});
}

Gorev<> AdisyonEkrani::kalemiTasi(QJsonObject kalem)
{
    MiktarSebep cevap;
    // One piece or less can't be shared out sensibly, so the question is skipped and the whole
    // line goes.
    if (adisyon::sayi(kalem, "miktar") > 1) {
        const auto miktar = co_await miktarSebepSor(this, "Taşınacak miktar", {}, kalem, false);
        if (!miktar)
            co_return;
        cevap = *miktar;
    }
    const QString ad = adisyon::metin(kalem, "ad");
    const auto masa = co_await masaSec(this, kap, ad + " · hangi masaya?", yer.masaId);
    if (!masa)
        co_return;
    QJsonObject tasinan{{"id", kalem["id"]}};
    miktarKoy(tasinan, cevap);
    if (!co_await islem({adisyonYolu(defter->id(), "tasi"),
                         {{"hedef_masa_id", (*masa)["id"]}, {"kalemler", QJsonArray{tasinan}}},
                         azaldi(kalem),
                         ad + " → " + adisyon::metin(*masa, "ad") + " taşındı."}))
        co_return;
    // The move may have taken the last line and the ticket with it. Only a fresh load tells, and
    // then there is nothing left to show here.
    co_await defter->tazele();
    if (!defter->var())
        kapat();
}

Gorev<> AdisyonEkrani::teslimEt()
{
    const QStringList hazirlar = defter->hazirlar();
    if (hazirlar.isEmpty())
        co_return;
    // Asks only about the lines that were ready at the click. If A and B are served and C gets
    // ready meanwhile, it still counts as done.
    const auto yapilmis = [hazirlar](const AdisyonDefteri &d) {
        const QStringList simdi = d.hazirlar();
        return std::ranges::none_of(hazirlar, [&](const QString &id) { return simdi.contains(id); });
    };
    co_await islem(
        {"restoran/kalemler/teslim", {{"kalemler", QJsonArray::fromStringList(hazirlar)}}, yapilmis, "Servis edildi."});
}

// ---------------------------------------------------------------- the whole ticket
void AdisyonEkrani::islemlerMenusu()
{
    QWidget *dugme = serit->islemlerDugmesi();
    auto *menu = new QMenu(dugme);
    // A new menu is built at each click, with the rights and the lock of that moment, so the old
    // one has to go when it closes.
    menu->setAttribute(Qt::WA_DeleteOnClose);
    menu->setProperty("satirBoyu", 48);
    const auto ekle = [&](const QString &ad, bool acik, std::function<void()> yap) {
        QAction *a = menu->addAction(ad);
        // On a locked ticket the entries that would change it stay in view but can't be chosen.
        // Printing and the share per person change nothing and stay open.
        a->setEnabled(acik);
        connect(a, &QAction::triggered, this, std::move(yap));
        return a;
    };
    const bool degisir = !defter->kilitli();
    const bool paket = defter->paketMi();
    if (width() < 600)
        ekle("Adisyon yazdır", true, [this] { (void)yazdir(); });
    if (!paket && yetkili("restoran.siparis"))
        ekle("Masayı taşı / birleştir", degisir, [this] { (void)masaTasi(); });
    if (yetkili("restoran.hesap"))
        ekle("Hesabı böl (ürün seçerek)", degisir, [this] { (void)hesabiBol(); });
    ekle("Kişi başı tutar", true, [this] { (void)kisiBasi(this, adisyon::sayi(defter->adisyon(), "toplam")); });
    if (yetkili("restoran.siparis") && iptalYetkisi())
        ekle(paket ? "Siparişi kapat / iptal" : "Masayı boşalt", degisir, [this] {
            (void)bosalt();
        })->setProperty("tehlikeli", true); // in red
    // Lines the right edge of the menu up with that of the button: at widths of 260 and 100 it
    // starts 160 to the left, and 8 below.
    menu->popup(dugme->mapToGlobal(QPoint(dugme->width() - menu->sizeHint().width(), dugme->height() + 8)));
}

Gorev<> AdisyonEkrani::yazdir() { return adisyonYazdir(this, kap, defter->adisyon()); }

Gorev<> AdisyonEkrani::musteriDuzenle()
{
    if (const auto yeni = co_await paketFormu(this, kap, {.mevcut = defter->adisyon()}))
        defter->al(*yeni);
}

Gorev<> AdisyonEkrani::hesapIstendi()
{
    // The wanted state is fixed before sending and sent as such, not as "the other one": the same
    // request twice still ends in the same state. There is no success text, so `yurut` stays
    // silent.
    const bool yeni = !defter->hesapIstendi();
    co_await islem({adisyonYolu(defter->id(), "hesap-istendi"), {{"deger", yeni}}, [yeni](const AdisyonDefteri &d) {
                        return d.hesapIstendi() == yeni;
                    }});
}

static auto gitti(const QString &adisyonId) // the table has it no longer
{
    // Compares ids instead of asking for an empty table: new guests may have opened another ticket
    // there by then, and the old one is gone all the same.
    return [adisyonId](const AdisyonDefteri &d) { return d.id() != adisyonId; };
}

Gorev<> AdisyonEkrani::masaTasi()
{
    // The lines that wait are known to this page alone. They must be on the ticket before it
    // moves, as the page closes afterwards.
    if (!co_await hepsiniGonder() || !defter->var())
        co_return;
    const QString buMasa = adisyon::metin(defter->adisyon(), "masa");
    const auto hedef = co_await masaSec(this, kap, buMasa + " · hangi masaya taşınsın?", yer.masaId);
    if (!hedef)
        co_return;
    const QString ad = adisyon::metin(*hedef, "ad");
    // A table that has a ticket already is merged with, and only after a yes, because two bills
    // become one. A free one is simply moved to.
    const bool dolu = (*hedef)["adisyon"].isObject();
    if (dolu && !co_await onayIste(this, "Masaları birleştir", "Birleştir",
                                   ad + " dolu. " + buMasa + " siparişleri " + ad + " hesabına eklensin mi?"))
        co_return;
    // Set for the request alone, not for the questions before it. It makes `urunSecildi` refuse
    // products, and must be taken back after a failure too, since the page stays open then.
    tasiniyor = true;
    const bool tasindi = co_await islem({adisyonYolu(defter->id(), "tasi"),
                                         {{"hedef_masa_id", (*hedef)["id"]}, {"birlestir", dolu}},
                                         gitti(defter->id()),
                                         ad + (dolu ? " ile birleştirildi." : " masasına taşındı.")});
    tasiniyor = false;
    if (tasindi)
        kapat();
}

Gorev<> AdisyonEkrani::bosalt()
{
    const bool paket = defter->paketMi();
    const auto cevap = co_await bosaltSor(this, paket);
    // Nothing is sent first here, unlike when moving: the order is being given up. The page closes
    // only when the service has done it, and a failure leaves it as it was.
    if (cevap && co_await islem({adisyonYolu(defter->id(), "bosalt"),
                                 {{"tur", cevap->tur}, {"sebep", cevap->sebep}},
                                 gitti(defter->id()),
                                 paket ? "Sipariş kapatıldı." : "Masa boşaltıldı."}))
        kapat();
}

// ---------------------------------------------------------------- the bill
Gorev<> AdisyonEkrani::hesabiBol()
{
    // So that lines not sent yet can be chosen for the split as well. `hesabiAl` sends once more,
    // for whatever was added during the choice.
    if (!co_await hepsiniGonder())
        co_return;
    const QList<QJsonObject> kalemler = adisyon::odenecekler(defter->adisyon());
    if (kalemler.isEmpty())
        co_return bildir(this, "Hesaba girecek ürün yok.", RozetTuru::uyari);
    if (const auto secim = co_await hesapBol(this, kalemler))
        co_await hesabiAl(secim);
}

Gorev<> AdisyonEkrani::hesabiAl(std::optional<HesapSecimi> secim)
{
    if (!co_await hepsiniGonder() || !defter->var())
        co_return;
    // With treats alone there is no sale to make, so the cashier is pointed to emptying the table.
    if (adisyon::odenecekler(defter->adisyon()).isEmpty())
        co_return bildir(this,
                         "Hesaba girecek ürün yok (hepsi ikram). Masayı \"İşlemler › Masayı boşalt\" ile kapatın.",
                         RozetTuru::uyari);
    // From here on products are refused and the poll goes on even behind the payment window.
    // `goster` has to follow, to lock the buttons.
    hesapta = true;
    goster();
    bool satildi = false;
    try {
        satildi = co_await hesapAl(this, {.adisyonId = defter->id(),
                                          .paket = defter->paketMi(),
                                          .secim = secim,
                                          .guncel = [d = defter](const QJsonObject &a) { d->al(a); }});
    } catch (const std::exception &) {
        hataGoster(this);
    }
    // Reached after a sale, a cancelled one and an error alike; otherwise the page would stay
    // locked.
    hesapta = false;
    goster();
    // A whole bill closes the page at once. After a split one the ticket is loaded again: with 2
    // of 5 lines paid the page stays for the other 3, and it closes when no ticket is left.
    if (satildi && !secim)
        co_return kapat();
    co_await defter->tazele();
    if (satildi && !defter->var())
        kapat();
}
