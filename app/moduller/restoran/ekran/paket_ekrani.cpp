/*
 * Shows the open orders in three columns by their `paket_durum`, with the finished ones below, and
 * moves an order from one state to the next. SunucuIcerigi reads the list; each answer replaces
 * `yanit`, sets the clock and runs goster(), which deals the orders out to the columns. A change
 * of state isn't drawn ahead: durumVer() posts it and then has the list read again. `degisenler`
 * marks the orders with a change under way, and `acik` lets one form, question or ticket be open
 * at a time. Before the first answer goster() does nothing.
 */
#include "paket_ekrani.h"

#include "adisyon_ekrani.h"
#include "adisyon_yazdir.h"
#include "biten_paketler.h"
#include "cekirdek/saglayicilar.h"
#include "kabuk/kabuk_parcalari.h"
#include "kabuk/pencere/tam_ekran.h"
#include "kuryeler.h"
#include "masa_karti.h"
#include "moduller/restoran/adisyon_kapatma.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/kayit_dizisi.h"
#include "ortak/bilesenler/renkli_rozet.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/ust_sayfa.h"
#include "ortak/yetki.h"
#include "paket_formu.h"
#include "paket_karti.h"

#include <QMenu>

// Only the id goes through ApiIstemci::parca; `islem` is appended as it stands, so it has to be a
// plain path segment such as "durum".
static QString paketYolu(const QString &id, const char *islem)
{
    return "restoran/paketler/" + ApiIstemci::parca(id) + '/' + islem;
}

// ---------------------------------------------------------------- columns
namespace {
// The parent paints the shadows, because a child widget can't draw outside its own rectangle.
class PaketKartlari : public QWidget { // with their shadows
public:
    PaketKartlari() { setLayout(sutun({}, 10)); }

protected:
    void paintEvent(QPaintEvent *e) override
    {
        QPainter p(this);
        // A shadow reaches beyond its card, so the test uses a larger rectangle. A card over y 100
        // to 199 is still drawn when the part to repaint starts at 220, as 28 are added below it.
        for (int i = 0; i < layout()->count(); ++i)
            if (const QRect r = layout()->itemAt(i)->geometry(); r.adjusted(-20, -20, 20, 28).intersects(e->rect()))
                kartGolgesi(p, r, PaketKarti::yaricap);
    }
};

class PaketKaydirma : public Kaydirma { // takes the height that there is, so nobody has to ask all cards for theirs
public:
    using Kaydirma::Kaydirma;
    bool hasHeightForWidth() const override { return false; }
    // The hint is no more than the minimum; the real height comes from the stretch that Sutun
    // gives this area.
    QSize sizeHint() const override { return minimumSizeHint(); }
};
} // namespace

// One state's column: a painted band with title and number, and the cards below it. The chip
// belongs to the column too, but govde() puts it into a row of its own above the board.
class PaketEkrani::Sutun : public QWidget {
public:
    // The chip gets only what stands before " ·" in the title: "Teslim edildi · ödeme bekliyor"
    // becomes "Teslim edildi". A title without that mark stays whole. `yap` makes the cards.
    Sutun(const QString &durum, const QString &baslik, const QColor &renk, const std::function<PaketKarti *()> &yap)
        : durum(durum)
        , cip(new Cip(baslik.section(" ·", 0, 0), {.secili = false, .renk = renk, .boy = parmak}))
        , baslik(baslik)
        , renk(renk)
        , yok(new Yazi("Sipariş yok", yaziTipi(13), R::ikincil))
    {
        auto *yer = new PaketKartlari;
        dizi = std::make_unique<KayitDizisi<PaketKarti>>(yer->layout(), yap);
        yok->setAlignment(Qt::AlignCenter);
        yok->setContentsMargins(0, 18, 0, 0);
        auto *govde = new PaketKaydirma(pay(sutun({yok, yer, esnek()}), 10, 10, 10, 12));
        cubuguUsteAl(govde);
        new ParmakKaydirma(govde);
        // The space at the top keeps the children off the band that paintEvent() draws, and the
        // margin of 1 leaves a line of the painted ground uncovered at the sides and the bottom.
        setLayout(pay(sutun({bosluk(bantBoyu), esnek(govde)}), 1, 0, 1, 1));
    }
    // The cards are brought up to date on each call, since their times go on; the texts of the
    // heading change only with the number.
    void ver(const QList<QJsonObject> &siparisler, const std::function<void(PaketKarti *, const QJsonObject &)> &goster)
    {
        dizi->ver(siparisler, goster);
        yok->setVisible(siparisler.isEmpty());
        // `sayi` starts at -1, so a first list that is empty counts as a change from -1 to 0 and
        // the chip still gets its "(0)".
        if (std::exchange(sayi, siparisler.size()) == siparisler.size())
            return;
        const QString metin = QString("%1 (%2)").arg(baslik.section(" ·", 0, 0)).arg(sayi);
        cip->setText(metin);
        cip->setAccessibleName(metin);
        setAccessibleName(QString("%1: %2").arg(baslik).arg(sayi));
        update();
    }

    const QString durum;
    Cip *const cip; // chooses it where there is no room for all

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        yuvarlak(p, rect(), 10, R::c(0xDCE4EE));
        // The clip cuts the second rounded rectangle off below the band, so its upper corners are
        // round and its lower edge is straight.
        p.setClipRect(0, 0, width(), bantBoyu);
        yuvarlak(p, rect(), 10, renk);
        const RenkliRozet rozet{QString::number(sayi), renk.darker(115), Qt::white, {}, 13};
        // The badge ends 12 before the right edge, and the title stops 8 before the badge. With a
        // width of 300 and a badge of 26 the badge starts at 262, and the title has 240 from x =
        // 14, up to 254.
        const double rozetYeri = width() - 12 - rozet.boy().width();
        yaz(p, {14, 0}, bantBoyu, baslik, yaziTipi(14.5, QFont::Bold), Qt::white, rozetYeri - 22);
        rozet.ciz(p, {rozetYeri, (bantBoyu - rozet.boy().height()) / 2});
    }

private:
    static constexpr int bantBoyu = 42;
    const QString baslik;
    const QColor renk;
    qsizetype sayi = -1;
    Yazi *yok;
    std::unique_ptr<KayitDizisi<PaketKarti>> dizi;
};

// ---------------------------------------------------------------- the board
static QStringList odenmeyenler(const QJsonObject &pano) // which of them are locked isn't said
{
    QStringList adisyonlar;
    for (const QJsonObject &s : nesneler(pano["siparisler"]))
        if (!json::bayrak(s["odendi"]))
            adisyonlar << adisyon::metin(s, "id");
    return adisyonlar;
}

PaketEkrani::PaketEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    // The board is made before `icerik`, which takes it as its content and whose answers need the
    // columns and `bitenler` that govde() creates.
    auto *tumu = govde();
    icerik =
        new SunucuIcerigi(kap,
                          {.yol = "restoran/paketler",
                           .once = [this]() -> Gorev<> {
                               (void)adisyonKapatmaSaglayici(kap).gonder();
                               // Nothing is awaited here, so what gonder() starts doesn't delay
                               // the end of this step.
                               co_return;
                           },
                           .goster =
                               [this](const QJsonObject &yeni) {
                                   // Done for the first answer only, so it has to stand before
                                   // `yanit` is set. All unpaid ids are handed over, as the answer
                                   // doesn't tell the locked ones apart.
                                   if (!yanit && yetkiVar(kap, "restoran.hesap"))
                                       kalanKilitleriBirak(kap, odenmeyenler(yeni));
                                   yanit = yeni;
                                   // The clock comes before goster(), which hands saat.simdi() to
                                   // the cards.
                                   saat.kur(yeni);
                                   goster();
                               },
                           .baglantiMetni = "Masa ekranı internetle çalışır. Bağlantı gelince kendiliğinden yenilenir.",
                           .eskiMetni = "liste güncel olmayabilir."},
                          tumu);
    setLayout(sutun({baslik(), esnek(icerik)}));
    parmakBoyuVer(this);
    new KisayolKapsami(this, {}); // the keyboard comes back to the board

    // Both calls ask for the rights again, so buttons and cards follow a change of session without
    // waiting for the next answer.
    oturumSaglayici(kap).izle(this, [this](const OturumDurumu &) {
        dugmeleriGoster();
        goster();
    });
    // odendi() asks this provider as well, so a change in it can turn a card into a paid one while
    // `yanit` is still the same.
    adisyonKapatmaSaglayici(kap).izle(this, [this](const QSet<QString> &) { goster(); });
    // The interval is read once, here; a later change of `yoklamaArasi` counts for screens made
    // after it.
    yoklama.setInterval(yoklamaArasi);
    connect(&yoklama, &QTimer::timeout, this, [this] {
        // The timer runs on while the screen is hidden, but asks for nothing. showEvent() makes up
        // for the skipped rounds.
        if (!isVisible())
            return;
        icerik->tazele();
        goster(); // the time goes on, whether an answer comes or not
    });
    yoklama.start();
}
PaketEkrani::~PaketEkrani() = default;

// The board has no input of its own; what counts as unsaved is what AdisyonDefteri still lists as
// not sent.
bool PaketEkrani::kaydedilmemis() const { return !AdisyonDefteri::gonderilemeyenler(kap).isEmpty(); }

// Sets the button members as well, so dugmeleriGoster() and keyPressEvent() can't run before it.
QWidget *PaketEkrani::baslik()
{
    const auto dugme = [this](const QString &ad, const QString &ikon, std::function<void()> yap,
                              DugmeTuru tur = DugmeTuru::cerceveli) {
        auto *d = new AracDugmesi(ad, ikon, tur);
        connect(d, &QAbstractButton::clicked, this, std::move(yap));
        return d;
    };
    masalaraDon = dugme("Masalara Dön", "sol", [this] { ustSayfaKapat(this); });
    kuryelerDugmesi = dugme("Kuryeler", "kullanici", [this] { (void)kuryeleriYonet(this, kap); });
    auto *yenile = dugme("Yenile", "yenile", [this] {
        // A press during a load starts no second one. adisyonAc() loads without this test, because
        // there the answer on its way is already too old.
        if (!icerik->yukleniyor())
            (void)icerik->yukle();
    });
    yeniGelal = dugme("Yeni Gel-Al", "arti", [this] { (void)yeniSiparis("gelal"); });
    yeniPaket = dugme("Yeni Paket", "arti", [this] { (void)yeniSiparis("paket"); }, DugmeTuru::birincil);
    return new SayfaBasligi(
        *this,
        {.baslik = "Paket Servis", .altBaslik = "Restoran › Paket Servis", .ikon = "kargo", .renk = restoranRengi},
        {masalaraDon, kuryelerDugmesi, yenile, yeniGelal, yeniPaket});
}

QWidget *PaketEkrani::govde()
{
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    auto *pano = satir({}, 14);
    auto *cipler = satir({}, 8);
    // The first text of each is the value that goster() compares with `paket_durum`; an order with
    // another value appears in no column. The sequence here is that on the screen, and the first
    // column is the one chosen at the start.
    for (const auto &[durum, ad, renk] : {std::tuple("hazirlaniyor", "Hazırlanıyor", R::c(0xEA580C)),
                                          {"yolda", "Yolda", R::c(0x2563EB)},
                                          {"teslim", "Teslim edildi · ödeme bekliyor", R::yesil}}) {
        auto *sutunu = new Sutun(durum, ad, renk, [this] { return yeniKart(); });
        // duzenle() sets the check mark of every chip again, so pressing the chosen one twice
        // doesn't leave it unchecked.
        connect(sutunu->cip, &QAbstractButton::clicked, this, [this, durum = QString(durum)] {
            secilenSutun = durum;
            duzenle();
        });
        sutunlar << sutunu;
        pano->addWidget(sutunu, 1);
        cipler->addWidget(sutunu->cip);
    }
    cipler->addStretch();
    secilenSutun = sutunlar.first()->durum;
    secim = new YatayKaydirma(pay(cipler, kenar, 0, kenar, 10));
    bitenler = new BitenPaketler;
    connect(bitenler, &BitenPaketler::yazdirIstendi, this,
            [this](const QString &id) { (void)adisyonYazdir(this, kap, id); });
    auto *tumu = new QWidget;
    tumu->setLayout(sutun({secim, esnek(pay(pano, kenar, 0, kenar, 12)), pay(satir({bitenler}), kenar, 0, kenar, 16)}));
    return tumu;
}

// The columns call this whenever they need another card. The buttons are connected once, here.
PaketKarti *PaketEkrani::yeniKart()
{
    auto *kart = new PaketKarti;
    const auto siparisle = [this, kart](QAbstractButton *dugme, auto yap) {
        // The order is asked for at the press and not when the card is made, because goster()
        // gives cards new data again and again.
        connect(dugme, &QAbstractButton::clicked, this, [kart, yap] { yap(kart->siparis()); });
    };
    const auto durumla = [this](const QString &durum) {
        return [this, durum](const QJsonObject &s) { (void)durumVer(s, durum); };
    };
    siparisle(kart, [this](const QJsonObject &s) { (void)ac(s); });
    siparisle(kart->hesapAl, [this](const QJsonObject &s) { (void)ac(s, true); });
    siparisle(kart->yolaCikar, durumla("yolda"));
    siparisle(kart->teslimEt, durumla("teslim"));
    // The menu gets the card itself, since it needs the place of the button besides the order.
    connect(kart->islemler, &QAbstractButton::clicked, this, [this, kart] { islemlerMenusu(*kart); });
    return kart;
}

// Width, full screen and orders may all have changed while the screen was hidden, so each is
// looked at again.
void PaketEkrani::showEvent(QShowEvent *e)
{
    Ekran::showEvent(e);
    dugmeleriGoster();
    duzenle();
    icerik->tazele();
}

// Escape goes back to the tables only where the button for it is shown; elsewhere the base class
// gets the key.
void PaketEkrani::keyPressEvent(QKeyEvent *e)
{
    if (e->key() == Qt::Key_Escape && masalaraDon->isVisible())
        masalaraDon->click();
    else
        Ekran::keyPressEvent(e);
}

void PaketEkrani::dugmeleriGoster()
{
    const bool siparis = yetkiVar(kap, "restoran.siparis");
    masalaraDon->setVisible(UstSayfa::iceren(this)); // also when the window has left the full screen meanwhile
    kuryelerDugmesi->setVisible(yetkiVar(kap, "restoran.ayarlar"));
    yeniGelal->setVisible(siparis);
    yeniPaket->setVisible(siparis);
}

// Below 900 only the chosen column and the row of chips are shown: 899 gives one column, 900 gives
// all three. The chips are checked in both cases, so they are right when the window becomes
// narrow.
void PaketEkrani::duzenle()
{
    const bool dar = window()->width() < 900;
    secim->setVisible(dar);
    for (Sutun *s : std::as_const(sutunlar)) {
        s->cip->setChecked(s->durum == secilenSutun);
        s->setVisible(!dar || s->durum == secilenSutun);
    }
}

// One of the two is enough. After a bill has been closed here, `yanit` may still call the order
// unpaid until the next answer comes.
bool PaketEkrani::odendi(const QJsonObject &siparis) const
{
    return json::bayrak(siparis["odendi"]) || adisyonKapatmaSaglayici(kap).odendi(adisyon::metin(siparis, "id"));
}

// Draws everything anew from the last answer. It can be called at any time, and is after each
// change of what the cards depend on.
void PaketEkrani::goster()
{
    if (!yanit)
        return;
    PaketKarti::Durum durum{.simdi = saat.simdi(),
                            .siparisYetkisi = yetkiVar(kap, "restoran.siparis"),
                            .hesapYetkisi = yetkiVar(kap, "restoran.hesap")};
    const QList<QJsonObject> siparisler = nesneler((*yanit)["siparisler"]);
    for (Sutun *s : std::as_const(sutunlar)) {
        QList<QJsonObject> buradakiler;
        for (const QJsonObject &siparis : siparisler)
            if (adisyon::metin(siparis, "paket_durum") == s->durum)
                buradakiler << siparis;
        // All cards share one `durum`. `odendi` and `mesgul` have to be set for each before it is
        // handed over, or a card would show those of the one before it.
        s->ver(buradakiler, [&](PaketKarti *kart, const QJsonObject &siparis) {
            durum.odendi = odendi(siparis);
            durum.mesgul = degisenler.contains(adisyon::metin(siparis, "id"));
            kart->ver(siparis, durum);
        });
    }
    bitenler->ver(nesneler((*yanit)["biten"]));
}

// ---------------------------------------------------------------- an order
Gorev<> PaketEkrani::adisyonAc(QString id, bool hesap)
{
    // Goes on when the page has been closed again. `acik` is left to the callers, which hold it
    // for the whole time.
    co_await ustSayfaAc(this, new AdisyonEkrani({kap, kabuk, rota}, {.adisyonId = id, .hesap = hesap}));
    (void)icerik->yukle(); // an answer that is on its way is older than what was done there
}

Gorev<> PaketEkrani::yeniSiparis(QString tur)
{
    // Tests and sets in one step, so a second press while something is open ends here without
    // effect. Every way out below has to clear it again.
    if (std::exchange(acik, true))
        co_return;
    // Without an order from the form no ticket is opened. With one, `acik` stays set from the form
    // through to the closing of the ticket.
    if (const auto siparis = co_await paketFormu(this, kap, {.tur = tur}))
        co_await adisyonAc(adisyon::metin(*siparis, "id"), false);
    acik = false;
}

Gorev<> PaketEkrani::ac(QJsonObject siparis, bool hesap)
{
    // Stands before `acik` is taken, since this return wouldn't give it back.
    if (odendi(siparis))
        co_return bildir(this, "Bu siparişin hesabı alınmış.", RozetTuru::bilgi);
    if (std::exchange(acik, true))
        co_return;
    co_await adisyonAc(adisyon::metin(siparis, "id"), hesap);
    acik = false;
}

// `siparis` is the order as the user sees it: what another till has done with it since isn't taken back.
Gorev<> PaketEkrani::durumVer(QJsonObject siparis, QString durum)
{
    const QString id = adisyon::metin(siparis, "id");
    const bool kuryeli = durum == "yolda";
    // The sequence matters: for an order that is being changed already, `acik` isn't touched, so
    // nothing is left set by this return. Other states than "yolda" ask no question and don't look
    // at `acik`.
    if (degisenler.contains(id) || (kuryeli && std::exchange(acik, true)))
        co_return; // of two questions nobody could tell whose courier is asked for
    // The card shows as busy from here on, through the question, the request and the reading of
    // the list.
    degisenler << id;
    goster();
    // Three cases: no value means that the question was given up and nothing is sent; an empty
    // text sends the state without `kurye_id`; any other text is the courier's id. States that
    // need no courier keep the empty text.
    std::optional<QString> kurye = "";
    if (kuryeli) {
        kurye = co_await kuryeSec(this, kap);
        // Free again once the question is over; during the request only this one order is held, by
        // `degisenler`.
        acik = false;
    }
    // An order counts as unchanged if the newest answer has it in the state the user saw. If he
    // saw "hazirlaniyor" and the list says "yolda" by now, nothing is sent. `yanit` is there, as
    // orders come from cards and there are none before the first answer.
    const auto ayni = [&](const QJsonObject &s) {
        return s["id"] == siparis["id"] && s["paket_durum"] == siparis["paket_durum"];
    };
    if (kurye && std::ranges::none_of(nesneler((*yanit)["siparisler"]), ayni)) {
        bildir(this, "Siparişin durumu bu arada değişti; bir şey yapılmadı.", RozetTuru::uyari);
    } else if (kurye) {
        QJsonObject veri{{"durum", durum}};
        if (!kurye->isEmpty())
            veri["kurye_id"] = *kurye;
        co_await yaz(this,
                     [veri, yol = paketYolu(id, "durum"), &api = apiSaglayici(kap)] { return api.post(yol, veri); });
        co_await icerik->yukle(); // also after a failure: it may have been done all the same
    }
    // Only after the list has been read, so the card doesn't become free while it still shows the
    // old state.
    degisenler.remove(id);
    goster();
}

Gorev<> PaketEkrani::musteri(QString id)
{
    if (std::exchange(acik, true))
        co_return;
    // Read afresh, because the form wants the whole ticket. This `yanit` hides the member of the
    // same name.
    const auto yanit = co_await yaz(this, [yol = "restoran/adisyonlar/" + ApiIstemci::parca(id),
                                           &api = apiSaglayici(kap)] { return api.get(yol); });
    const QJsonObject adisyon = yanit ? (*yanit)["adisyon"].toObject() : QJsonObject();
    // The form takes an empty `mevcut` for a new order, so after a failed reading it must not be
    // opened at all.
    if (!adisyon.isEmpty() && co_await paketFormu(this, kap, {.mevcut = adisyon}))
        (void)icerik->yukle();
    acik = false;
}

void PaketEkrani::islemlerMenusu(const PaketKarti &kart)
{
    // A copy, so the actions work on the order as it was when the menu opened, even if its card
    // gets another meanwhile. durumVer() compares this copy with the newest list.
    const QJsonObject siparis = kart.siparis();
    const QString id = adisyon::metin(siparis, "id");
    const QString asama = adisyon::metin(siparis, "paket_durum");
    auto *menu = new QMenu(this); // stays open when the order goes to another column
    // popup() returns at once and nobody keeps the menu; without this each one would stay until
    // the screen goes.
    menu->setAttribute(Qt::WA_DeleteOnClose);
    menu->setProperty("satirBoyu", 48);
    const auto ekle = [&](const QString &ad, std::function<void()> yap) {
        connect(menu->addAction(ad), &QAction::triggered, this, std::move(yap));
    };
    ekle("Paket fişi yazdır", [this, id] { (void)adisyonYazdir(this, kap, id); });
    if (yetkiVar(kap, "restoran.siparis")) {
        ekle("Müşteri bilgisi", [this, id] { (void)musteri(id); });
        if (asama != "hazirlaniyor")
            ekle("Hazırlanıyor'a geri al", [this, siparis] { (void)durumVer(siparis, "hazirlaniyor"); });
        // An order in "teslim" can go back to both earlier states, except a take-away one, which
        // is never on the road and gets only the first way back.
        if (asama == "teslim" && adisyon::metin(siparis, "tur") != "gelal")
            ekle("Yolda'ya geri al", [this, siparis] { (void)durumVer(siparis, "yolda"); });
    }
    const QWidget *dugme = kart.islemler;
    // Puts the menu under the button with their right edges in line: a button of 48 and a menu of
    // 220 give x = -172. The width comes from the hint, so the entries have to be in the menu by
    // now.
    menu->popup(dugme->mapToGlobal(QPoint(dugme->width() - menu->sizeHint().width(), dugme->height())));
}
