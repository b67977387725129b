/*
 * Enters a slaughter, cooling or cutting operation, or changes a stored one. The draft t holds the
 * state: the input fields write to it, the output card works on it directly, and kur() builds the
 * page from it, again when the type or the fold changes. Where the price may be another,
 * fiyatOku() fetches it on its own time; maliyetiHesapla() turns price and weight into a cost and
 * lets hesapla() fill in the sums. Saving writes a copy of the draft and then loads the stored
 * operation as if it had just been opened.
 */
#include "kesim_islem_formu.h"

#include "cikti_karti.h"
#include "kesimhane_rengi.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/depo/depolar.h"
#include "moduller/depo/ekran/depo_secimi.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "moduller/kesimhane/sablon.h"
#include "moduller/stok/ekran/stok_sec.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/kalem_listesi.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/sabit_deger.h"
#include "ortak/bilesenler/yetki_iste.h"

static const Secenekler<QString> islemTurleri{
    {"kesim", kesimTurAdi("kesim")}, {"soguma", kesimTurAdi("soguma")}, {"parcalama", kesimTurAdi("parcalama")}};

static QString lira(const Ondalik &tutar) { return Bicim::tutar(tutar) + " ₺"; }
static QString kilo(const Ondalik &kg) { return Bicim::tutar(kg, 3) + " kg"; }

KesimIslemFormu::KesimIslemFormu(const EkranBaglami &baglam, const Parametreler &p) : Ekran(baglam)
{
    // An unknown or missing type leaves the draft as it was constructed. For a stored operation
    // hazirla() replaces the whole draft anyway.
    if (const QString tur = p.value("tur"); !kesimTurAdi(tur).isEmpty())
        t = IslemTaslagi(tur);
    setLayout(sutun({sayfa = new QWidget}));
    // ciktilar tells whether a page stands; acilmadi() clears it. F3 adds no line during a save,
    // because the page is then built again from the stored operation and the line would be lost.
    new KisayolKapsami(this, {{"F9", [this] { (void)kaydet(); }}, {"F3", [this] {
                                                                       if (ciktilar && !mesgul)
                                                                           ciktilar->satirEkle();
                                                                   }}});
    YerelVeritabani &vt = veritabaniSaglayici(kap);
    connect(&vt, &Baglanti::degisti, this, [this](const Degisenler &d) {
        // This just marks the price as old. It is read again at the next key in the weight field,
        // and kaydet() doesn't use it. With |= a change that doesn't matter can't take back an
        // earlier mark.
        fiyatEski |= d.toplu || d.stoklar.contains(t.girdiStokId) ||
                     d.tablolar.intersects({"kesim_partileri", "kesim_islemleri"});
    });
    // The outer function collects the ids from the draft, and the inner one carries its own copy
    // of them, so the query doesn't reach into the draft.
    stokOkuyan = std::make_unique<IzlenenSorgu>(vt, QSet<QString>{"stoklar", "stok_hareketleri"}, [this] {
        QSet<QString> idler{t.girdiStokId};
        for (const CiktiTaslagi &c : std::as_const(t.ciktilar))
            idler << c.stokId;
        // Lines without a card, and an input left open, bring an empty id. With it gone, a blank
        // draft gives an empty set, for which no query is made.
        idler.remove({});
        return [idler = QStringList(idler.values()), sirket = sirketSaglayici(kap).deger()](VtDosyasi &d) {
            return idler.isEmpty() ? Satirlar() : stokSorgusu(d, sirket, {.idler = idler});
        };
    });
    stokOkuyan->izle(this, [this](const Satirlar &okunan) {
        // The map is replaced as a whole, so a card that the query no longer returns gets "—" from
        // stokAdi() and not its old name.
        stoklar.clear();
        for (const Satir &s : okunan)
            stoklar.insert(s.metin("id"), s);
        if (!ciktilar)
            return;
        if (!t.girdiStokId.isEmpty() && girdiStok->deger()["ad"] != stokAdi(t.girdiStokId))
            girdiStok->setDeger({{"id", t.girdiStokId}, {"ad", stokAdi(t.girdiStokId)}});
        eldekiniGoster();
        ciktilar->adlariYenile();
    });
    (void)basla(p);
}

// ---------------------------------------------------------------- what it shows
Gorev<> KesimIslemFormu::basla(Parametreler p)
{
    // Stays null unless something was thrown. The test below is isNull() and not isEmpty(), so an
    // error with an empty, non-null text still counts as one.
    QString hata;
    try {
        co_await hazirla(p);
    } catch (const std::exception &) {
        hata = hataMetni(std::current_exception());
    }
    hata.isNull() ? kur() : acilmadi(hata);
}

Gorev<> KesimIslemFormu::hazirla(Parametreler p)
{
    if (const QString id = p.value("id"); !id.isEmpty()) {
        t = co_await kesimhaneServisiSaglayici(kap).yukle(id);
        // There has to be at least one output line, since hesapla() takes the first one for the
        // yield. sablonUygula() keeps to the same rule.
        if (t.ciktilar.isEmpty())
            t.ciktilar << CiktiTaslagi();
        degisti = false;
        (void)fiyatOku();
    } else {
        t.depoId = co_await veritabaniSaglayici(kap).okumaIsi(
            [sirket = sirketSaglayici(kap).deger()](VtDosyasi &d) { return varsayilanDepo(d, sirket, Satir()); });
        t.ciktilar = {CiktiTaslagi()};
        t.partiId = p.value("parti");
        if (t.kesim() && !t.partiId.isEmpty())
            co_await partiUygula(t.partiId);
    }
    // Comes last, when the ids in the draft are settled, because they decide which cards are read.
    stoklariOku();
}

void KesimIslemFormu::acilmadi(const QString &neden)
{
    ciktilar = nullptr; // nothing is left to be saved
    auto *geri = new AracDugmesi("Et Entegre İşlemleri", "kesimhane");
    connect(geri, &QAbstractButton::clicked, this, [this] {
        rotaAc(this, "/kesimhane/islemler");
        ekranKapat(this);
    });
    yerineKoy(layout(), sayfa = new BosDurum({.baslik = "İşlem açılamadı", .aciklama = neden, .ikon = "uyari"}, geri));
}

struct KesimIslemFormu::Yer {
    int ust = 0;
    KalemListesi::Yer satirda = {}; // where the cursor stands: in a line, or in the field of that name
    QString alan = {};
};

KesimIslemFormu::Yer KesimIslemFormu::yer() const
{
    // The window is asked, as it keeps its focus widget even while another window is active. The
    // page has to exist here: kaydirma and ciktilar are used without a check.
    const QWidget *odakta = window()->focusWidget();
    return {.ust = kaydirma->verticalScrollBar()->value(),
            .satirda = ciktilar->kalemler()->odak(),
            .alan = odakta && isAncestorOf(odakta) ? odakta->accessibleName() : QString()};
}

void KesimIslemFormu::yereDon(const Yer &eski)
{
    if (!ciktilar)
        return;
    // After a rebuild the old fields are gone, so the place in the lines is tried first and then
    // the accessible name, where the first visible match wins. The scroll position is set last, as
    // taking the focus may move the page.
    if (!ciktilar->kalemler()->odakla(eski.satirda) && !eski.alan.isEmpty())
        for (QWidget *w : sayfa->findChildren<QWidget *>())
            if (w->focusPolicy() != Qt::NoFocus && w->isVisible() && w->accessibleName() == eski.alan) {
                w->setFocus();
                break;
            }
    QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest); // until then the page is shorter
    kaydirma->verticalScrollBar()->setValue(eski.ust);
}

void KesimIslemFormu::kur()
{
    // Whatever isn't in the draft, such as focus and scroll position, is lost here unless the
    // caller carries it over with yer() and yereDon().
    const QString tur = kesimTurAdi(t.tur);
    kaydetDugmesi = new AracDugmesi("Kaydet", "kaydet", DugmeTuru::birincil, "F9");
    connect(kaydetDugmesi, &QAbstractButton::clicked, this, [this] { (void)kaydet(); });

    QWidget *girdi = girdiKarti(); // first: Tab follows the order in which the fields are made
    // katli records the fold this page is built with; resizeEvent() compares it with dar() to see
    // whether the page still fits.
    ciktilar = new CiktiKarti(kap, kabuk, katli = dar(), t, [this](const QString &id) { return stokAdi(id); });
    connect(ciktilar, &CiktiKarti::stokSecildi, this, [this](const Satir &stok) {
        // The picked card goes into the map right away, so its name is there before the new
        // reading has come back.
        stoklar.insert(stok.metin("id"), stok);
        stoklariOku();
    });
    connect(ciktilar, &CiktiKarti::degisti, this, [this] {
        degisti = true;
        hesapla();
    });
    yan = ozetler();
    alt = satir({esnek(sutun({ciktilar, esnek()})), yan}, 14);
    const int kenar = kabuk == KabukTuru::Mobil ? 12 : 18;
    // Out from under the assistant's round button.
    kaydirma = new Kaydirma(pay(sutun({girdi, alt, esnek()}, 14), kenar, 1, kenar, 84));

    auto *yeni = new QWidget;
    yeni->setLayout(sutun({new SayfaBasligi(*this,
                                            {.baslik = t.yeni() ? tur : tur + ' ' + t.islemNo,
                                             .altBaslik = "Et Entegre › " + tur,
                                             .ikon = "kesimhane",
                                             .renk = kesimhaneRengi},
                                            {kaydetDugmesi}),
                           esnek(kaydirma)}));
    yerineKoy(layout(), sayfa = yeni);
    yerlestir();
    eldekiniGoster();
    hesapla();
    setFocusProxy(ilkAlan);
    // The focus isn't taken while the screen is hidden or a layer lies over it, where the user may
    // be busy.
    if (isVisible() && !Katman::acikMi(this))
        setFocus();
}

QWidget *KesimIslemFormu::girdiKarti()
{
    // Wraps the reaction to a field so that a change there also marks the draft as changed. That
    // mark stops showEvent() from applying the lot again and the date from following the calendar.
    const auto degisince = [this](AlanCercevesi *alan, const std::function<void()> &yap) {
        connect(alan, &AlanCercevesi::degisti, this, [this, yap] {
            degisti = true;
            yap();
        });
        return alan;
    };
    QList<Oge> alanlar;
    if (t.yeni()) {
        auto *tur = new SecimAlani<>("İşlem türü", islemTurleri, {.deger = t.tur});
        alanlar << degisince(tur, [=, this] { turSecildi(tur->deger()); });
    }

    auto *parti = new SecimAlani<>(t.kesim() ? "Parti" : "Parti (isteğe bağlı)", {secimsiz},
                                   {.deger = t.partiId, .zorunlu = t.kesim()});
    partilerSaglayici(kap).izle(parti, [=, this](Satirlar partiler) {
        // Deleted lots are left out, except the one the draft refers to; otherwise an old
        // operation would have no entry for its own lot.
        partiler.removeIf([this](const Satir &p) { return p.bayrak("silindi") && p.metin("id") != t.partiId; });
        parti->setSecenekler(
            Secenekler<QString>{secimsiz} + secenekHaritasi(partiler, [](const Satir &p) {
                return QStringList{p.metin("parti_no"), cariAdi(p), Bicim::miktar(ond(p["kg"])) + " kg"}.join(" · ");
            }));
    });
    alanlar << degisince(parti, [=, this] { (void)partiUygula(parti->deger()); });

    auto *tarih = new TarihAlani("Tarih", {.deger = t.tarih.date(), .zorunlu = true, .islemGunu = true});
    alanlar << degisince(tarih, [=, this] {
        if (!tarih->deger().isValid())
            return;
        t.tarih.setDate(tarih->deger()); // the time of day stays
        (void)fiyatOku();
        maliyetiHesapla();
    });

    gunDonunce(kap, tarih, [=, this](QDate bugun) {
        // When the day turns, a new and untouched operation moves along with it. A stored one, or
        // one with something entered, keeps its date.
        if (!t.yeni() || degisti)
            return;
        tarih->setDeger(bugun);
        t.tarih.setDate(bugun);
    });

    auto *depo = new SecimAlani<>("Depo", {}, {.deger = t.depoId});
    depolarSaglayici(kap).izle(
        depo, [=, this](const Satirlar &depolar) { depo->setSecenekler(depoSecenekleri(depolar, t.depoId)); });
    alanlar << degisince(depo, [=, this] { t.depoId = depo->deger(); });

    // A slaughter may go without an input card, as a lot bought without an invoice has none; the
    // other types require one.
    girdiStok = new SeciciAlan(
        t.kesim() ? "Girdi stoğu (canlı; faturasız partide boş)" : "Girdi stoğu (karkas / parça)",
        {.sec = [this] { return stokSec(this, kap); },
         .metin = [](const Satir &s) { return s.metin("ad"); },
         .deger = t.girdiStokId.isEmpty() ? Satir() : Satir{{"id", t.girdiStokId}, {"ad", stokAdi(t.girdiStokId)}},
         .zorunlu = !t.kesim(),
         .temizlenir = t.kesim()});
    degisince(girdiStok, [this] { girdiSecildi(girdiStok->deger()); });
    eldeki = new Yazi({}, yaziTipi(12), R::ikincil);
    auto *girdi = new QWidget;
    girdi->setLayout(sutun({girdiStok, eldeki}, 4));
    alanlar << girdi;

    girdiKg = new TutarAlani(
        t.soguma() ? "Sıcak kilo" : "Girdi kilosu",
        {.deger = t.girdiKg.sifir() ? std::nullopt : std::optional(t.girdiKg), .ondalik = 3, .zorunlu = true});
    connect(girdiKg->girdi(), &QLineEdit::textEdited, this, [this] { // every key counts at once
        // An empty field counts as zero. The price is kept between keys, and tutar() works out the
        // cost for the new weight without another reading, unless the price has been marked as
        // old.
        t.girdiKg = girdiKg->deger().value_or(Ondalik());
        degisti = true;
        if (fiyatEski)
            (void)fiyatOku();
        maliyetiHesapla();
    });
    alanlar << girdiKg;

    if (!t.soguma()) {
        auto *sablon = new SecimAlani<>("Şablon", {secimsiz}, {.deger = t.sablonId});
        auto &sablonlar = kesimSablonlariSaglayici(kap);
        if (!sablonlar.yuklendi()) // it would stand in the way of Tab, and then go
            sablon->hide();
        sablonlar.izle(sablon, [=, tur = t.kesim() ? QString("kesim") : QString("parcalama")](Satirlar hepsi) {
            hepsi.removeIf([&](const Satir &s) { return !s.bayrak("aktif") || s.metin("tur") != tur; });
            sablon->setSecenekler(Secenekler<QString>{secimsiz} +
                                  secenekHaritasi(hepsi, [](const Satir &s) { return s.metin("ad"); }));
            // The list may come in before the field has been put into the grid. Without a parent,
            // show() would open it as a window of its own, hence the check.
            if (hepsi.isEmpty())
                sablon->hide();
            else if (sablon->parentWidget())
                sablon->show();
        });
        alanlar << degisince(sablon, [=, &sablonlar, this] {
            for (const Satir &s : sablonlar.deger())
                if (s.metin("id") == sablon->deger())
                    return sablonUygula(s);
            sablon->setDeger(t.sablonId); // "—" takes nothing back, so the operation still has its template
        });
    }
    maliyet = new SabitDeger(lira(t.girdiMaliyet), true);
    alanlar << new AlanCercevesi("Girdi maliyeti (FIFO)", maliyet);

    ilkAlan = alanlar.first().widget;
    auto *izgara = new AlanIzgarasi(4, {});
    for (const Oge &o : std::as_const(alanlar))
        izgara->ekle(o);
    return new Kart({.baslik = "Girdi", .renk = kesimhaneRengi}, izgara);
}

// ---------------------------------------------------------------- sums
QWidget *KesimIslemFormu::ozetler()
{
    // The old cards belong to the page being replaced. Their number has to match the list in
    // hesapla(): five for a slaughter, which has the yield as well, and four otherwise.
    kartlar.clear();
    auto *izgara = new AlanIzgarasi(5, {});
    for (int i = t.kesim() ? 5 : 4; i > 0; --i) {
        kartlar << new OzetKarti({.kompakt = true});
        kartlar.last()->setFixedHeight(70);
        izgara->ekle(kartlar.last());
    }
    auto *aciklama = new Yazi(
        "Maliyet, değer katsayısıyla dağıtılır (kg × katsayı oranında); fire maliyet taşımaz. Girdi maliyeti eldeki "
        "stoktan ilk giren ilk çıkar (FIFO) ile hesaplanır; kesimde partinin ek maliyeti (nakliye vb.) eklenir.",
        yaziTipi(12), R::ikincil);
    auto *w = new QWidget;
    w->setLayout(sutun({izgara, aciklama->sarili(), esnek()}, 14));
    return w;
}

void KesimIslemFormu::hesapla()
{
    maliyet->ver(lira(t.girdiMaliyet));
    ciktilar->hesapla();

    Ondalik cikan;
    for (const CiktiTaslagi &c : std::as_const(t.ciktilar))
        cikan += c.kg;
    // The shares of the lines are added up, so the card shows what has been handed out and doesn't
    // just repeat the cost of the input.
    Ondalik dagitilan;
    for (const Ondalik &pay : t.maliyetler())
        dagitilan += pay;
    const Ondalik fire = t.fireKg();
    QList<Ozet> ozet{{.baslik = "Girdi", .deger = kilo(t.girdiKg)},
                     {.baslik = "Çıktı (stoklu)", .deger = kilo(cikan)},
                     {.baslik = "Fire", .deger = kilo(fire), .renk = fire.negatif() ? R::hata : R::turuncu}};
    if (t.kesim()) {
        // With 40 kg live and 18.6 kg on the first line, 1860 / 40 gives 46.5 percent. Without a
        // positive input weight the yield is 0, which also avoids dividing by zero.
        const Ondalik oran = t.girdiKg.pozitif() ? (t.ciktilar.first().kg * 100).bol(t.girdiKg).y(1) : Ondalik();
        ozet << Ozet{.baslik = "Randıman (1. çıktı ÷ canlı)", .deger = '%' + Bicim::miktar(oran)};
    }
    ozet << Ozet{.baslik = "Dağıtılan maliyet", .deger = lira(dagitilan)};
    for (int i = 0; i < kartlar.size(); ++i) {
        ozet[i].kompakt = true;
        kartlar[i]->ver(ozet[i]);
    }
}

// Mobile never counts as narrow here. Elsewhere a width of 899 folds the lines and 900 doesn't.
bool KesimIslemFormu::dar() const { return kabuk != KabukTuru::Mobil && width() < 900; }

// The sums stand beside the lines where there is room, else below them.
void KesimIslemFormu::yerlestir()
{
    // From 1140 on, equal minimum and maximum widths hold the sums at 236. Below that both limits
    // are lifted, or the sums would stay that narrow under the lines.
    const bool yaninda = width() >= 1140;
    alt->setDirection(yaninda ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    yan->setMinimumWidth(yaninda ? 236 : 0);
    yan->setMaximumWidth(yaninda ? 236 : QWIDGETSIZE_MAX);
}

void KesimIslemFormu::resizeEvent(QResizeEvent *e)
{
    Ekran::resizeEvent(e);
    if (!ciktilar)
        return;
    yerlestir();
    if (katli != dar())
        QMetaObject::invokeMethod(this, &KesimIslemFormu::yenidenKur, Qt::QueuedConnection); // once it has its width
}
void KesimIslemFormu::yenidenKur()
{
    // The call was queued, so things are checked again: the page may be gone, a save may have
    // begun, or the width may be back. Of several queued calls the first sets katli, and the rest
    // find nothing to do.
    if (!ciktilar || mesgul || katli == dar())
        return;
    const Yer burasi = yer();
    kur();
    yereDon(burasi);
}
void KesimIslemFormu::showEvent(QShowEvent *e)
{
    Ekran::showEvent(e);
    stokOkuyan->duraklat(false);
    if (ciktilar && t.yeni() && !degisti && !t.partiId.isEmpty()) // which may have been corrected meanwhile
        (void)partiUygula(t.partiId);
}
void KesimIslemFormu::hideEvent(QHideEvent *e)
{
    Ekran::hideEvent(e);
    stokOkuyan->duraklat(true);
}

// ---------------------------------------------------------------- stock cards
QString KesimIslemFormu::stokAdi(const QString &id) const
{
    const auto stok = stoklar.constFind(id);
    // "…" means that nothing has been read yet, "—" that the card wasn't among those read.
    return stok != stoklar.constEnd() ? stok->metin("ad") : stokOkuyan->yuklendi() ? QString("—") : QString("…");
}

// Has to follow whenever another card enters the draft, so that the ids are collected afresh.
void KesimIslemFormu::stoklariOku() { stokOkuyan->bastan(); }

void KesimIslemFormu::eldekiniGoster()
{
    const Satir stok = stoklar.value(t.girdiStokId);
    eldeki->setText(stok.bos() ? QString() : "Eldeki: " + Bicim::miktar(stokMiktar(stok)) + " kg");
}

// ---------------------------------------------------------------- choices
void KesimIslemFormu::turSecildi(const QString &tur)
{
    t.tur = tur;
    // A template belongs to one type, so it is dropped. The lines stay, except for cooling with an
    // input chosen, where sogukSatir() puts its single line in their place before the page is
    // built.
    t.sablonId.clear();
    if (t.soguma())
        sogukSatir();
    const Yer burasi = yer();
    kur();
    yereDon(burasi);
    (void)fiyatOku();
    maliyetiHesapla();
}

Gorev<> KesimIslemFormu::partiUygula(QString id)
{
    t.partiId = id;
    if (t.kesim() && !id.isEmpty()) {
        // A count and not a flag, because a second lot can be chosen while the first is still
        // being read: 0, 1, 2, 1, 0. kaydet() waits for zero.
        uygulanan.koy(uygulanan.deger() + 1);
        struct Girdi {
            Ondalik kg;
            QString stokId;
        };
        // The stock card comes from the first undeleted stock line of the lot's purchase document.
        // Without such a line the id is empty; if the lot itself isn't found, weight and stock
        // stay as they were.
        const auto girdi = co_await veritabaniSaglayici(kap).kisaOkuma([id](VtDosyasi &d) -> std::optional<Girdi> {
            const auto parti = d.satirOku("kesim_partileri", id);
            if (!parti)
                return {};
            const auto stok = d.tek("SELECT stok_id FROM belge_satirlari WHERE belge_id = ? AND satir_tipi = 'stok'"
                                    " AND silindi = 0 ORDER BY sira LIMIT 1",
                                    {(*parti)["alis_belge_id"]});
            return Girdi{ond((*parti)["kg"]), stok ? (*stok)[0].toString() : QString()};
        });
        // Lowered before the return below, so that a reading that was overtaken doesn't hold up
        // saving.
        uygulanan.koy(uygulanan.deger() - 1);
        if (t.partiId != id || !t.kesim()) // another one has been chosen meanwhile
            co_return;
        if (girdi) {
            t.girdiKg = girdi->kg;
            t.girdiStokId = girdi->stokId;
        }
        // hazirla() comes through here before there is a page; kur() then fills the fields from
        // the draft.
        if (ciktilar) {
            girdiKg->setDeger(t.girdiKg);
            girdiStok->setDeger(t.girdiStokId.isEmpty() ? Satir()
                                                        : Satir{{"id", t.girdiStokId}, {"ad", stokAdi(t.girdiStokId)}});
        }
        stoklariOku();
    }
    (void)fiyatOku();
    maliyetiHesapla();
}

void KesimIslemFormu::girdiSecildi(const Satir &stok)
{
    t.girdiStokId = stok.metin("id");
    if (!stok.bos())
        stoklar.insert(t.girdiStokId, stok);
    // The cooled line has the same card as the input and has to follow it. Other types keep their
    // lines.
    if (t.soguma())
        sogukSatir();
    eldekiniGoster();
    ciktilar->yenile();
    stoklariOku();
    (void)fiyatOku();
    maliyetiHesapla();
}

void KesimIslemFormu::sogukSatir()
{
    // The same card comes out that went in, with the hot weight to start from: an input of 120 kg
    // makes one line of 120 kg. Without an input the lines stay as they are.
    if (!t.girdiStokId.isEmpty())
        t.ciktilar = {{.stokId = t.girdiStokId, .kg = t.girdiKg}};
}

void KesimIslemFormu::sablonUygula(const Satir &sablon)
{
    t.sablonId = sablon.metin("id");
    if (const QString girdi = sablon.metin("girdi_stok_id"); !girdi.isEmpty()) {
        t.girdiStokId = girdi;
        girdiStok->setDeger({{"id", girdi}, {"ad", stokAdi(girdi)}});
    }
    t.ciktilar.clear();
    // The template's lines replace all that were there. Each starts with its expected share of the
    // input: 200 kg at 52.5 percent gives 10500 / 100 = 105 kg. With no weight entered yet they
    // start at 0.
    for (const SablonSatiri &s : sablonSatirlari(sablon.metin("satirlar")))
        t.ciktilar << CiktiTaslagi{.stokId = s.stokId,
                                   .tur = s.tur,
                                   .kg = (t.girdiKg * s.beklenenOran).bol(100).y(3),
                                   .katsayi = s.katsayi,
                                   .beklenenOran = s.beklenenOran};
    if (t.ciktilar.isEmpty())
        t.ciktilar << CiktiTaslagi();
    ciktilar->yenile();
    stoklariOku();
    (void)fiyatOku();
    maliyetiHesapla();
}

// ---------------------------------------------------------------- the cost of the input
Gorev<> KesimIslemFormu::fiyatOku()
{
    // Each call takes the next number, and an answer counts only while its number is the latest,
    // so a slow early reading can't overwrite a later one.
    const int no = ++fiyatNo;
    fiyat.reset();
    // Cleared before the reading starts, so that a change coming in meanwhile can mark the price
    // as old again.
    fiyatEski = false;
    const GirdiMaliyeti yeni = co_await kesimhaneServisiSaglayici(kap).girdiFiyati(t);
    if (no != fiyatNo)
        co_return;
    fiyat = yeni;
    // A cost was asked for while there was no price, and is worked out now. hazirla() reads the
    // price of a stored operation without asking for one.
    if (maliyetBekler)
        maliyetiHesapla();
}

void KesimIslemFormu::maliyetiHesapla()
{
    // Without a price the previous cost stays in the draft, and maliyetBekler has fiyatOku() call
    // back here. Callers start fiyatOku() first, as it throws the old price away. The sums are
    // drawn either way, since the weights don't wait for a price.
    maliyetBekler = !fiyat;
    if (fiyat)
        t.girdiMaliyet = fiyat->tutar(t.girdiKg);
    if (ciktilar)
        hesapla();
}

// ---------------------------------------------------------------- saving
Gorev<bool> KesimIslemFormu::onaylandi()
{
    if (!co_await yilOnaylandi(this))
        co_return false;
    // Animals that were bought by the head would leave the stock, and be priced, as so many as they weigh kilos. Where
    // there are as many as that, it's the card's unit that nobody has set.
    const Satir girdi = stoklar.value(t.girdiStokId);
    // The question comes when the card is counted in pieces and twice the stock is less than the
    // weight: 10 animals and 250 kg give 20 < 250. With 150 in stock, 300 is enough to pass. A
    // stored operation that keeps its input card isn't asked about again.
    if (girdi.metin("birim") != "Adet" || stokMiktar(girdi) * 2 >= t.girdiKg ||
        (!t.yeni() && t.girdiStokId == t.yuklenen->girdiStokId))
        co_return true;
    co_return co_await onayIste(
        this, "Girdi stoğu adetle tutuluyor", "Yine de kaydet",
        QString("\"%1\" stoğundan %2 adet düşecek, maliyet de adet fiyatıyla hesaplanacak. Alışı kiloyla girin ya da "
                "girdi stoğunu boş bırakın; maliyet o zaman partiden gelir.")
            .arg(girdi.metin("ad"), Bicim::miktar(t.girdiKg)),
        true);
}

Gorev<> KesimIslemFormu::kaydet()
{
    if (mesgul || !ciktilar || !yetkiIste(this, kap, "kesimhane.islem"))
        co_return;
    while (uygulanan.deger()) // what has been chosen fills in the fields first
        co_await QtFuture::connect(static_cast<DegerTemeli *>(&uygulanan), &DegerTemeli::degisti);
    // mesgul is tested again because a second F9 may have waited in the loop as well. The fields
    // are checked after the loop, when the lot has filled them in.
    if (mesgul || !alanlariDogrula(sayfa) || !tutarlariDogrula(sayfa) || !co_await onaylandi())
        co_return;

    // What somebody typed meanwhile would be lost with the page.
    const QPointer<QWidget> odakta = QApplication::focusWidget();
    const Yer burasi = yer();
    mesgul = true;
    kaydetDugmesi->setMesgul(true);
    sayfa->setFocus(); // the screen itself would give it back to the field
    sayfa->setAttribute(Qt::WA_TransparentForMouseEvents);

    // An old price isn't used, and there is none while it is still being read. In both cases the
    // service works out the cost during the save.
    const auto guncelFiyat = fiyatEski ? std::nullopt : fiyat;
    const auto id = co_await yaz(
        this,
        [&servis = kesimhaneServisiSaglayici(kap), t = t, guncelFiyat]() -> Gorev<QString> {
            // The captured draft is a const copy, so the cost goes into another one. Nothing done
            // on the screen meanwhile reaches what is saved.
            IslemTaslagi taslak = t;
            taslak.girdiMaliyet = guncelFiyat ? guncelFiyat->tutar(t.girdiKg) : co_await servis.girdiMaliyeti(t);
            co_return co_await servis.islemKaydet(taslak);
        },
        kesimTurAdi(t.tur) + " kaydedildi.");
    // Without an id the draft stays as it was, and the page takes input again for another try.
    if (!id) {
        mesgul = false;
        kaydetDugmesi->setMesgul(false);
        sayfa->setAttribute(Qt::WA_TransparentForMouseEvents, false);
        if (odakta)
            odakta->setFocus();
        co_return;
    }
    // Noted now, because basla() puts the stored operation in place of t.
    const bool yeni = t.yeni();
    degisti = false;
    co_await basla({{"id", *id}}); // until then the draft is still that of an unsaved operation
    // Set until the new page stands, which keeps F3, F9 and yenidenKur() away from it. If loading
    // failed, yereDon() finds no ciktilar and does nothing.
    mesgul = false;
    yereDon(burasi);
    // The route of a new operation had no id yet. The number in the title comes from the draft
    // that was just loaded.
    if (yeni)
        ekranRotasiDegistir(this, "/kesimhane/islem?id=" + *id, kesimTurAdi(t.tur) + ' ' + t.islemNo);
}
