/*
 * Keeps one draft, t, and builds the page around it. basla() fills the draft and kur() then makes
 * cards that work on t itself; their edits come back as signals that set degisti and call yenile()
 * for the totals and button states. Saving writes a copy of the draft and loads the stored
 * document again, while tazele() takes over changes from elsewhere as long as nothing on the page
 * is unsaved. Since coroutines let the user go on during their waits, mesgul marks an action under
 * way, and a null baslik means that there is no page to act on.
 */
#include "fatura_editoru.h"

#include "belge_islemleri.h"
#include "belge_karti.h"
#include "cekirdek/senkron/taslak_numara.h"
#include "kaydetme_onayi.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/cari/ekran/cari_islem_formu.h"
#include "moduller/ebelge/ebelge.h"
#include "moduller/ebelge/ekran/ebelge_gonder.h"
#include "moduller/fatura/asistan_belgesi.h"
#include "moduller/fatura/belge_durumu.h"
#include "moduller/fatura/belge_oku.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/yazdirma/ekran/belge_whatsapp.h"
#include "moduller/yazdirma/ekran/yazdir.h"
#include "odeme_karti.h"
#include "ortak/asistan_taslak.h"
#include "ortak/bilesenler/alt_serit.h"
#include "ortak/bilesenler/barkod_okuyucu.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/kalem_listesi.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/sirket.h"
#include "satir_karti.h"
#include "toplam_kartlari.h"

static QString lira(const Ondalik &tutar) { return Bicim::tutar(tutar) + " ₺"; }

FaturaEditoru::FaturaEditoru(const EkranBaglami &baglam, const Parametreler &p) : Ekran(baglam)
{
    const QString tur = p.value("tur");
    // An unknown kind leaves the draft as its default constructor made it. For a saved document
    // this doesn't matter, because ac() replaces the whole draft.
    if (belgeTurleri().contains(tur))
        t = FaturaTaslagi(tur);
    setLayout(sutun({}));
    sayfaVer(new QWidget);
    // The handler looks up satirKarti when the key is pressed, not when the shortcut is made,
    // because kur() creates a new line card each time.
    const auto satirlarda = [this](Gorev<> (SatirKarti::*ekle)()) {
        return [this, ekle] {
            if (satirKarti && !mesgul)
                (void)(satirKarti->*ekle)();
        };
    };
    new KisayolKapsami(this, {{"F9", [this] { (void)kaydet(); }},
                              {"Ctrl+P", [this] { yazdir(); }},
                              {"Meta+P", [this] { yazdir(); }},
                              {"F3", satirlarda(&SatirKarti::stokSectir)},
                              {"F4", satirlarda(&SatirKarti::hizmetSectir)}});
    connect(new BarkodOkuyucu(this), &BarkodOkuyucu::okundu, this, [this](const QString &kod) {
        auto *kutu = qobject_cast<QLineEdit *>(QApplication::focusWidget());
        // The field is recognised by its accessible name, so renaming it in the service card would
        // send its scans to the lines.
        if (kutu && kutu->accessibleName() == "Seri No" && kutu->text().isEmpty())
            kutu->insert(kod); // of the device; what is scanned after it are parts
        else if (satirKarti && !mesgul)
            satirKarti->okut(kod);
    });
    carilerSaglayici(kap).izle(this, [this](const Satirlar &) { // with what was collected in another place
        // A hidden screen doesn't read here; showEvent() catches up when it is shown again.
        if (kalan && isVisible())
            (void)kalanOku();
    });
    (void)basla(p);
}

// ---------------------------------------------------------------- what it shows
Gorev<> FaturaEditoru::basla(Parametreler p)
{
    QString hata;
    try {
        co_await taslakHazirla(p);
    } catch (const std::exception &) {
        hata = hataMetni(std::current_exception());
    }
    // The null string stands for success, so the draft is complete before kur() reads it, and a
    // failed load never reaches the cards.
    if (hata.isNull())
        kur();
    else
        acilmadi(hata);
}

void FaturaEditoru::acilmadi(const QString &neden)
{
    // yenile(), kaydet(), yereDon() and the resize handlers test this pointer before they touch
    // the widgets of a page.
    baslik = nullptr; // nothing is left to be saved
    satirKarti = nullptr;
    sayfaVer(new BosDurum({.baslik = "Belge açılamadı", .aciklama = neden, .ikon = "uyari"}));
}

Gorev<> FaturaEditoru::taslakHazirla(Parametreler p)
{
    // The first source that applies wins: a stored document, then one to convert from, then the
    // assistant's proposal. The latter two set degisti at once, as they hold content that isn't
    // stored anywhere yet.
    if (const QString id = p.value("id"); !id.isEmpty()) {
        co_await ac(id);
    } else if (const QString kaynak = p.value("kaynak"); !kaynak.isEmpty()) {
        t = co_await faturaServisiSaglayici(kap).donusumTaslagi(kaynak, t.tur);
        degisti = true;
    } else if (const auto oneri = asistanTaslakSaglayici(kap).al(p.value("taslak"))) {
        const EtAyari et = co_await etAyariSaglayici(kap).ilk();
        t = co_await veritabaniSaglayici(kap).okumaIsi(
            [t = t, et, oneri = *oneri](VtDosyasi &d) { return asistanBelgesi(d, et, t, oneri); });
        degisti = true;
        bildir(this, "Asistan taslağı hazırladı. Kontrol edip Kaydet (F9) deyin.");
    } else if (t.mustahsil()) {
        co_await mustahsilOranlari();
    }
    t.turuneUydur();
}

Gorev<> FaturaEditoru::mustahsilOranlari() // those of the last receipt
{
    // These rates stand when the company has no earlier receipt of this kind. Of several on the
    // same day, the one created last gives the rates.
    t.kesintiler = {1, 1};
    const Satirlar sonuncu = co_await veritabaniSaglayici(kap).oku(
        "SELECT stopaj_orani, sgk_orani FROM belgeler WHERE sirket_id = ? AND tur = ? AND silindi = 0"
        " ORDER BY tarih DESC, olusturma DESC LIMIT 1",
        {sirketSaglayici(kap).deger(), t.tur});
    if (!sonuncu.isEmpty())
        t.kesintiler = {ond(sonuncu[0]["stopaj_orani"]), ond(sonuncu[0]["sgk_orani"])};
}

Gorev<> FaturaEditoru::ac(QString id)
{
    FaturaServisi &servis = faturaServisiSaglayici(kap);
    const FaturaTaslagi yeni = co_await servis.yukle(id);
    kapali = co_await servis.kapali(id);
    gitti = co_await ebelgesiGitmis(id);
    // The draft is replaced only after the three reads, so during the waits t is still one
    // consistent document. The open amount of the previous one is dropped at once and shown again
    // when kalanOku() has finished.
    t = yeni;
    degisti = false;
    kalan.reset();
    ebelge = sorguSaglayici(kap).izle(
        "SELECT belge_no, ebelge_durum, ebelge_no, durum_kod, faturalandi, arsiv, iptal, silindi FROM belgeler"
        " WHERE id = ?",
        {"belgeler"}, [id] { return QVariantList{id}; });
    // yenile() is enough for the subtitle and the buttons, which read this row directly. Whether
    // the draft itself has to be replaced and the page rebuilt is for tazele() to find out.
    ebelge->izle(this, [this](const Satirlar &) {
        yenile();
        (void)tazele();
    });
    (void)kalanOku();
    // The query gives a row only once the document has a sync number above zero. yenile() takes an
    // empty result as "not on the server" and keeps the e-document button disabled.
    sunucudaki = sorguSaglayici(kap).izle("SELECT senkron_sira FROM belgeler WHERE id = ? AND senkron_sira > 0",
                                          {"belgeler"}, [id] { return QVariantList{id}; });
    sunucudaki->izle(this, [this](const Satirlar &) {
        yenile();
        (void)tazele();
    });
}

// An open amount is read only for documents in lira whose kind takes payments. Expenses are left
// out because they are paid on their own card.
bool FaturaEditoru::kalaniOlur() const { return !t.dovizli() && OdemeKarti::turuOlur(t.tur) && !masrafTuru(t.tur); }

Gorev<bool> FaturaEditoru::ebelgesiGitmis(QString id)
{
    const auto belge = co_await veritabaniSaglayici(kap).satirOku("belgeler", id);
    co_return belge && ebelgesiGitti(*belge);
}

Gorev<> FaturaEditoru::kalanOku()
{
    const QString id = t.id;
    if (!kalaniOlur())
        co_return;
    const auto yeni = co_await cariServisiSaglayici(kap).faturaKalan(id);
    // The editor may hold another document after the wait, and then the amount read for the old
    // one must not be shown.
    if (t.id != id)
        co_return;
    kalan = yeni;
    yenile();
}

// faturalandi locks delivery notes only; an order or a service that has been invoiced stays open
// unless one of the other conditions holds.
bool FaturaEditoru::kilitli() const { return kapali || t.arsiv || t.iptal || (irsaliyeTuru(t.tur) && t.faturalandi); }

bool FaturaEditoru::ebelgesiVar() const
{
    // This follows the watched row, while gitti keeps what was true at the last load. Until the
    // watch has loaded the answer is no.
    return ebelge && ebelge->yuklendi() && !ebelge->deger().isEmpty() && ebelgesiGitti(ebelge->deger().first());
}

// Gives the draft the shape of a list row, for the conversion and status functions, which take
// one. A document without a status gets a null there, not a zero.
Satir FaturaEditoru::belge() const
{
    return {{"id", t.id},
            {"tur", t.tur},
            {"belge_no", t.belgeNo},
            {"faturalandi", t.faturalandi},
            {"durum_kod", t.durumKod ? QVariant(*t.durumKod) : QVariant()}};
}

// ---------------------------------------------------------------- page
struct FaturaEditoru::Yer {
    int ust; // how far the page is scrolled, and the lines
    int satirUstu;
    KalemListesi::Yer satirda; // where the cursor stands: in a line, or in the field of that name
    QString alan;
    qsizetype kacinci; // among those that share it, as the payments do
};

static QString adi(const QWidget *w)
{
    const auto *dugme = qobject_cast<const QAbstractButton *>(w);
    return dugme && w->accessibleName().isEmpty() ? dugme->text() : w->accessibleName();
}

static QWidgetList adasilar(const QWidget *sayfa, const QString &ad)
{
    // Only widgets that could take the focus now are counted, so that a position among them means
    // the same before and after the page is rebuilt.
    QWidgetList hepsi = sayfa->findChildren<QWidget *>();
    hepsi.removeIf([&](const QWidget *w) {
        return w->focusPolicy() == Qt::NoFocus || !w->isVisible() || !w->isEnabled() || adi(w) != ad;
    });
    return hepsi;
}

FaturaEditoru::Yer FaturaEditoru::yer() const
{
    // The focus widget of the window is used because it is still known when the window isn't the
    // active one. Without a matching field kacinci becomes -1, which yereDon() raises to 0.
    QWidget *odakta = window()->focusWidget();
    const QString alan = odakta && isAncestorOf(odakta) ? adi(odakta) : QString();
    return {.ust = kaydirma->verticalScrollBar()->value(),
            .satirUstu = satirKarti->kalemler()->verticalScrollBar()->value(),
            .satirda = satirKarti->kalemler()->odak(),
            .alan = alan,
            .kacinci = adasilar(sayfa, alan).indexOf(odakta)};
}

void FaturaEditoru::yereDon(const Yer &eski)
{
    if (!baslik)
        return;
    // Focus is moved only if this screen has it, so somebody working elsewhere isn't interrupted.
    // A place in a line is tried first, then a field of the same name. If the third payment had
    // the focus, index 2, and two are left, the clamp picks index 1.
    if (hasFocus() && !satirKarti->kalemler()->odakla(eski.satirda) && !eski.alan.isEmpty()) {
        const QWidgetList ayni = adasilar(sayfa, eski.alan);
        if (!ayni.isEmpty())
            ayni[std::clamp<qsizetype>(eski.kacinci, 0, ayni.size() - 1)]->setFocus();
    }
    // A scroll bar cuts a value down to its present range, so the layout has to be done before the
    // old positions are set.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest); // until then the page is shorter
    satirKarti->kalemler()->verticalScrollBar()->setValue(eski.satirUstu);
    kaydirma->verticalScrollBar()->setValue(eski.ust);
}

void FaturaEditoru::odaktakiniGoster()
{
    if (QWidget *odakta = QApplication::focusWidget(); odakta && baslik && kaydirma->isAncestorOf(odakta))
        kaydirma->ensureWidgetVisible(odakta);
}

void FaturaEditoru::sayfaVer(QWidget *yeni)
{
    sayfa = yeni;
    yerineKoy(layout(), sayfa);
}

void FaturaEditoru::kur()
{
    const QString tur = faturaTurAdi(t.tur);
    // These belong to the page that is being replaced, and the new one may not have them. yenile()
    // takes a pointer that isn't null as a widget to update, so they are cleared before the cards
    // are made.
    kayitliyaDugmeler.clear();
    odemeKarti = nullptr;
    servisRozeti = nullptr;
    baslik = new SayfaBasligi(*this,
                              {.baslik = t.yeni() ? "Yeni " + tur : tur + ' ' + t.belgeNo,
                               .altBaslik = altBaslik(!yalnizOkunur()), // as long as it gets
                               .ikon = belgeIkonu(t.tur),
                               .renk = belgeRengi(t.tur)},
                              dugmeler());
    const bool mobil = kabuk == KabukTuru::Mobil;
    const int kenar = mobil ? 12 : 18;
    kaydirma = new Kaydirma(pay(kartlar(), kenar, 0, kenar, mobil ? 84 : 30)); // out from under the round button
    kaydirma->installEventFilter(this);
    auto *yeni = new QWidget;
    yeni->setLayout(sutun({baslik, esnek(kaydirma), altSerit()}));
    // Only the fields are disabled, not the page, so that scrolling and the buttons still work on
    // a locked document.
    if (yalnizOkunur()) {
        for (auto *alan : yeni->findChildren<AlanCercevesi *>())
            alan->setEnabled(false);
        QPalette renkler = yeni->palette(); // people still come to read it
        for (const auto rol : {QPalette::Text, QPalette::WindowText, QPalette::ButtonText})
            renkler.setColor(QPalette::Disabled, rol, R::etiket);
        yeni->setPalette(renkler);
    }
    // The page is arranged and filled before sayfaVer() puts it in place, so that it doesn't
    // appear with empty totals.
    yerlestir();
    yenile();
    sayfaVer(yeni);

    // A new document starts in the first field of its head; for a saved one the proxy is removed
    // and the screen itself takes the focus. An open layer keeps the focus it has.
    QWidget *ilk = t.yeni() ? yeni->findChild<BelgeKarti *>()->ilkAlan() : nullptr;
    setFocusProxy(ilk);
    if (isVisible() && !Katman::acikMi(this))
        setFocus();
}

QList<Oge> FaturaEditoru::dugmeler()
{
    QList<Oge> sonuc;
    const auto ekle = [&](AracDugmesi *dugme, const std::function<void()> &islev) {
        connect(dugme, &QAbstractButton::clicked, this, islev);
        sonuc << dugme;
        return dugme;
    };
    kaydetDugmesi = new AracDugmesi("Kaydet", "kaydet", DugmeTuru::birincil, "F9");
    connect(kaydetDugmesi, &QAbstractButton::clicked, this, [this] { (void)kaydet(); });
    if (kabuk != KabukTuru::Mobil) // there it stands beside the total
        sonuc << kaydetDugmesi;
    // What goes into kayitliyaDugmeler works on the stored document, so yenile() disables it while
    // the page has unsaved changes.
    if (!t.yeni() && !kilitli() && donusumEngeli(belge()).isNull())
        for (const QString &hedef : donusumHedefleri(t.tur))
            kayitliyaDugmeler << ekle(new AracDugmesi(donusumAdi(hedef), belgeIkonu(hedef)),
                                      [this, hedef] { belgeDonustur(this, kap, belge(), hedef); });
    if (!t.yeni() && !durumAlani(t.tur).isEmpty())
        kayitliyaDugmeler << ekle(new AracDugmesi("Durum", "yenile"), [this] { (void)durumDegistir(); });
    if (kilitli() && !t.faturaId.isEmpty())
        ekle(new AracDugmesi("Faturayı Aç", "fatura"),
             [this] { rotaAc(this, belgeRotasi(donusumHedefleri(t.tur).last(), t.faturaId), "Fatura"); });
    yazdirDugmesi = nullptr;
    if (!t.arsiv)
        yazdirDugmesi = ekle(new AracDugmesi("Yazdır", "yazdir", DugmeTuru::cerceveli, "Ctrl+P"), [this] { yazdir(); });
    // These are reset on each build because a new or cancelled document returns or skips ahead
    // without making them, and yenile() tests each for null.
    whatsappDugmesi = nullptr;
    tahsilatDugmesi = nullptr;
    ebelgeDugmesi = nullptr;
    if (t.yeni())
        return sonuc;
    if (!t.iptal) {
        whatsappDugmesi = ekle(new AracDugmesi("WhatsApp", "telefon"), [this] { (void)whatsapp(); });
        if (!t.arsiv && ebelgeTuruAcik(kap, t.tur))
            ebelgeDugmesi =
                ekle(new AracDugmesi("E-Belge Gönder", "e_donusum"), [this] { (void)ebelgeGonder(); });
        tahsilatDugmesi =
            ekle(new AracDugmesi(satisYonu(t.tur) ? "Tahsilat Ekle" : "Ödendi", "kasa", DugmeTuru::olumlu),
                 [this] { (void)tahsilatEkle(); });
        tahsilatDugmesi->hide(); // until the open amount is known
        tahsilatVardi = false;
    }
    ekle(new AracDugmesi("Yeni", "arti"), [this] { yeniFatura(this, t.tur); });
    ekle(new AracDugmesi("Cari Ekstre", "raporlar"),
         [this] { rotaAc(this, "/cari/ekstre?id=" + t.cari.metin("id"), "Ekstre: " + cariAdi(t.cari)); });
    if (!kilitli())
        ekle(new AracDugmesi("Sil", "sil", DugmeTuru::tehlikeli), [this] { (void)sil(); });
    return sonuc;
}

QLayout *FaturaEditoru::kartlar()
{
    const auto degistirildi = [this] {
        degisti = true;
        yenile();
    };
    auto *bilgiler = new BelgeKarti(kap, t);
    satirKarti = new SatirKarti(kap, kabuk, t, yalnizOkunur());
    connect(bilgiler, &BelgeKarti::degisti, this, degistirildi);
    connect(bilgiler, &BelgeKarti::cariDegisti, satirKarti, &SatirKarti::cariDegisti);
    connect(satirKarti, &SatirKarti::degisti, this, degistirildi);
    connect(satirKarti, &SatirKarti::degisti, bilgiler, &BelgeKarti::depoyuAc);

    auto *sol = sutun({}, 14);
    // What is owed for a saved sale or purchase is collected by itself; for expenses this card is the only place.
    if (masrafTuru(t.tur) || (OdemeKarti::turuOlur(t.tur) && !kilitli() && (t.yeni() || !t.odemeler.isEmpty()))) {
        odemeKarti = new OdemeKarti(kap, kabuk, t);
        // The card is hidden rather than left out, because a change of currency can make payments
        // possible again; satirlarDegisti below then shows it.
        if (!OdemeKarti::olur(t))
            odemeKarti->hide();
        odemeKarti->setDisabled(yalnizOkunur());
        connect(odemeKarti, &OdemeKarti::degisti, this, degistirildi);
        // Queued, so that the card has finished handling its own change before the page scrolls to
        // the focused field.
        connect(odemeKarti, &OdemeKarti::degisti, this, &FaturaEditoru::odaktakiniGoster, Qt::QueuedConnection);
        sol->addWidget(odemeKarti);
    }
    connect(bilgiler, &BelgeKarti::satirlarDegisti, this, [this] {
        satirKarti->yenile();
        if (odemeKarti) {
            odemeKarti->setVisible(OdemeKarti::olur(t));
            odemeKarti->yenile();
        }
    });
    // kdvYeri is only an empty place that yenile() fills. It isn't set for kinds with deductions,
    // so yenile() has to make the same distinction.
    if (t.mustahsil())
        sol->addWidget(kesintiKarti(t, degistirildi));
    else
        sol->addLayout(kdvYeri = sutun({}));
    sol->addStretch(1);

    toplamYeri = sutun({});
    auto *sag = new QWidget;
    sag->setLayout(sutun({toplamYeri, esnek()}));
    alt = satir({esnek(sol), sag}, 14);
    auto *l = sutun({bilgiler, satirKarti, alt, esnek()}, 14);
    if (BelgeGrubu::turden(t.tur) == BelgeGrubu::servis)
        l->insertWidget(1, servisKarti(t, servisRozeti = new Rozet({}, RozetTuru::bilgi), degistirildi));
    return l;
}

// Stays in view with what has to be paid. The phone has no F9: there the thumb finds the button beside it.
QWidget *FaturaEditoru::altSerit()
{
    const bool mobil = kabuk == KabukTuru::Mobil;
    auto *etiket = new Yazi("Ödenecek", yaziTipi(mobil ? 12 : 13.5, QFont::Bold), R::marka);
    odenecek = new Yazi({}, rakamTipi(21, QFont::Bold), R::marka);
    // The phone gets no ozet and no genelToplam, which is why yenile() and yerlestir() test them.
    // The save button is placed here because dugmeler() has left it out of the header.
    if (mobil)
        return new AltSerit(pay(satir({sutun({etiket, odenecek}), esnek(), kaydetDugmesi}), 16, 9, 12, 9));
    constexpr int kose = 74; // where the assistant's round button floats
    ozet = new Yazi({}, yaziTipi(13), R::ikincil);
    genelToplam = new Yazi({}, rakamTipi(13, QFont::DemiBold));
    auto *genel = new QWidget;
    genel->setLayout(satir({new Yazi("Genel Toplam", yaziTipi(13), R::ikincil), bosluk(10), genelToplam, bosluk(46)}));
    return new AltSerit(pay(satir({ozet, esnek(), genel, etiket, bosluk(24), odenecek}), 34, 12, 18 + kose, 12));
}

void FaturaEditoru::showEvent(QShowEvent *e)
{
    Ekran::showEvent(e);
    // A spontaneous event comes from the window system, as when a minimised window returns, and
    // doesn't mean that the user has come from another screen.
    if (kalan && !e->spontaneous()) // it may have been paid from another screen
        (void)kalanOku();
}
void FaturaEditoru::resizeEvent(QResizeEvent *e)
{
    Ekran::resizeEvent(e);
    if (baslik)
        yerlestir();
}
bool FaturaEditoru::eventFilter(QObject *o, QEvent *e)
{
    if (baslik && o == kaydirma && e->type() == QEvent::Resize)
        satirKarti->sigdir(kaydirma->height());
    return Ekran::eventFilter(o, e);
}

// Where the window is narrow, the totals stand above the other cards, and what has to be paid needs the room below.
void FaturaEditoru::yerlestir()
{
    const bool genis = width() > 900;
    // The cards were added first and the totals second, so BottomToTop is what puts the totals on
    // top. At 901 pixels they stand side by side with the totals fixed at 380; at 900 both limits
    // are lifted.
    alt->setDirection(genis ? QBoxLayout::LeftToRight : QBoxLayout::BottomToTop);
    toplamYeri->parentWidget()->setMaximumWidth(genis ? 380 : QWIDGETSIZE_MAX);
    toplamYeri->parentWidget()->setMinimumWidth(genis ? 380 : 0);
    if (genelToplam)
        genelToplam->parentWidget()->setVisible(width() > 760);
}

// The parameter hides the member of the same name: kur() passes whether the page can be edited,
// yenile() whether it has been. Cancelled and archived are asked before kilitli(), which is true
// for them too and would give the vaguer text.
QString FaturaEditoru::altBaslik(bool degisti) const
{
    QString metin = BelgeGrubu::turden(t.tur).baslik() + " › " + faturaTurAdi(t.tur);
    if (degisti)
        metin += " · kaydedilmedi";
    if (t.iptal)
        metin += " · İPTAL EDİLDİ";
    else if (t.arsiv)
        metin += " · arşivde";
    else if (kilitli())
        metin += " · kapalı (salt okunur)";
    const Satir e = ebelge && ebelge->yuklendi() ? ebelge->deger().value(0) : Satir();
    if (!e.bos() && !e["ebelge_durum"].isNull()) {
        metin += " · e-Belge: " + ebelgeDurumMetni(e.metin("ebelge_durum"));
        if (const QString no = e.metin("ebelge_no"); !no.isEmpty())
            metin += " (" + no + ')';
    }
    return metin;
}

void FaturaEditoru::yenile()
{
    if (!baslik)
        return;
    const BelgeToplami toplam = t.toplam();
    if (odemeKarti) {
        // What was collected after saving is what the open amount doesn't explain: 1000 payable,
        // 200 paid with the document and 300 still open leave 500. The loaded version is used
        // because kalan belongs to it and not to the edits on the page. The result is never passed
        // on below zero.
        const Ondalik sonradan = kalan ? t.yuklenen->toplam().odenecek - t.yuklenen->odenen() - *kalan : Ondalik();
        odemeKarti->toplamVer(toplam.odenecek, std::max(sonradan, Ondalik()));
    }
    // The open amount belongs to the stored document, so it is withheld while the page differs
    // from it.
    yerineKoy(toplamYeri, toplamKarti(t, toplam, degisti || t.iptal ? std::nullopt : kalan));
    if (!t.mustahsil())
        yerineKoy(kdvYeri, kdvKarti(toplam));
    if (servisRozeti)
        servisRozeti->ver(servisOzeti(t), RozetTuru::bilgi);
    if (ozet) {
        ozet->setText(QString("%1 satır").arg(t.satirlar.size()));
        genelToplam->setText(lira(toplam.genelToplam));
    }
    odenecek->setText(lira(toplam.odenecek));

    baslik->altBaslikVer(altBaslik(degisti));
    kaydetDugmesi->setHidden(kilitli() || ebelgesiVar());
    kaydetDugmesi->setMesgul(mesgul);
    if (yazdirDugmesi)
        yazdirDugmesi->setEnabled(!t.satirlar.isEmpty());
    if (tahsilatDugmesi) {
        const bool acik = kalan && kalan->pozitif();
        tahsilatVardi |= acik;
        QSizePolicy yer = tahsilatDugmesi->sizePolicy(); // the buttons after it don't move when it comes or goes
        // The place is kept once the button has been shown, and also while the amount is still
        // being read and may bring it up. If it turns out that nothing is open and nothing ever
        // was, the gap closes.
        yer.setRetainSizeWhenHidden(tahsilatVardi || (!kalan && kalaniOlur() && t.odemeler.isEmpty()));
        tahsilatDugmesi->setSizePolicy(yer);
        tahsilatDugmesi->setVisible(acik);
        tahsilatDugmesi->setEnabled(!degisti && !mesgul);
    }
    if (whatsappDugmesi)
        whatsappDugmesi->setEnabled(!degisti && !mesgul && !t.satirlar.isEmpty());
    for (QWidget *dugme : std::as_const(kayitliyaDugmeler))
        dugme->setEnabled(!degisti && !mesgul);
    if (ebelgeDugmesi) {
        const bool sunucuda = sunucudaki && sunucudaki->yuklendi() && !sunucudaki->deger().isEmpty();
        const Satir e = ebelge->yuklendi() ? ebelge->deger().value(0) : Satir();
        // Sending needs a page without changes, a row that has reached the server and a state that
        // allows it. ebelge needs no test, since this button is made only for stored documents,
        // for which ac() has set the watch.
        ebelgeDugmesi->setEnabled(!degisti && !mesgul && sunucuda && !e.bos() &&
                                  ebelgeGonderilebilir(e.metin("ebelge_durum")));
        if (gonderiliyor) { // the other one only waits
            kaydetDugmesi->setMesgul(false);
            kaydetDugmesi->setEnabled(false);
        }
    }
}

// ---------------------------------------------------------------- actions
Gorev<> FaturaEditoru::kaydet()
{
    if (mesgul || !baslik || kilitli())
        co_return;
    const FaturaYetkileri yetkiler = faturaYetkileri(t.tur);
    if (!yetkiIste(this, kap, t.yeni() ? yetkiler.olustur : yetkiler.duzenle))
        co_return;
    // Scanned codes may still be turning into lines, and these have to be in the draft before it
    // is checked. Another save can start or the page can go during that wait, so both are tested
    // again.
    if (!co_await satirKarti->okunanlarBitti() || mesgul || !baslik)
        co_return;
    if (!alanlariDogrula(sayfa) || !tutarlariDogrula(sayfa))
        co_return odaktakiniGoster();

    // What somebody typed meanwhile would be lost with the page.
    const QPointer<QWidget> odakta = QApplication::focusWidget();
    // Has to be taken before the focus moves to the page below, or the cursor's place would be
    // lost.
    const Yer burasi = yer();
    mesgul = true;
    sayfa->setFocus(); // the screen itself would give it back to the field
    sayfa->setAttribute(Qt::WA_TransparentForMouseEvents);
    yenile();
    std::optional<QString> id;
    const bool yeni = t.yeni();
    if (yeni && t.kaynak.isEmpty() && t.id.isEmpty())
        t.id = YerelYazici::yeniId(); // so that it is posted once, however often it has to be tried
    // Refusing the confirmation leaves id empty, just as a failed write does. The write gets its
    // own copy of the draft, so it doesn't need the editor to stay open.
    if (co_await kaydetmeOnayi(this, kap, t))
        id = co_await yaz(
            this, [&servis = faturaServisiSaglayici(kap), t = t] { return servis.kaydet(t); },
            faturaTurAdi(t.tur) + " kaydedildi."); // the last word for whoever has closed the editor meanwhile
    if (!id) {
        // The same page stays in use here, so what was locked for the wait has to be opened again.
        // After a successful save a new page replaces it.
        mesgul = false;
        sayfa->setAttribute(Qt::WA_TransparentForMouseEvents, false);
        yenile();
        if (odakta)
            odakta->setFocus();
        co_return;
    }
    degisti = false;
    // mesgul is still set during the reload, so tazele(), started by the watches on the saved row,
    // gives up instead of building the page a second time.
    co_await basla({{"id", *id}}); // until then the draft is still that of an unsaved document
    mesgul = false;
    yenile();
    yereDon(burasi);
    bildir(this, faturaTurAdi(t.tur) + " kaydedildi: " + t.belgeNo);
    // The screen was opened by a route for a new document; now that there is an id, the route has
    // to lead to the stored one.
    if (yeni)
        ekranRotasiDegistir(this, belgeRotasi(t.tur, *id), faturaTurAdi(t.tur) + ' ' + t.belgeNo);
}

void FaturaEditoru::yazdir()
{
    if (baslik && !t.satirlar.isEmpty())
        (void)belgeYazdir(this, kap, t);
}

Gorev<> FaturaEditoru::durumDegistir()
{
    co_await belgeDurumuDegistir(this, kap, belge());
    co_await tazele();
}

// The page follows what becomes of the document elsewhere, unless something that somebody has begun on it would be lost:
// saving tells them.
Gorev<> FaturaEditoru::tazele()
{
    const auto secilir = [this] { return !gonderiliyor && Katman::acikMi(this); }; // something meant for this page
    // An open layer holds the rebuild back, and closing it moves the focus, which is when the loop
    // looks again. During sending the layer belongs to the sending itself, and waiting for it
    // would block both.
    while (secilir())
        co_await QtFuture::connect(qApp, &QApplication::focusChanged);
    FaturaServisi &servis = faturaServisiSaglayici(kap);
    const QString id = t.id;
    const QString eskiNo = t.belgeNo;
    // Asked again after the reads, because by then the user may have typed something, started an
    // action or opened another document.
    const auto bekliyor = [&] { return baslik && !degisti && (!mesgul || gonderiliyor) && t.id == id; };
    try {
        const FaturaTaslagi yeni = co_await servis.yukle(id);
        const bool kapandi = co_await servis.kapali(id);
        const bool gitmis = co_await ebelgesiGitmis(id);
        if (!bekliyor())
            co_return;
        // A layer was opened during the reads, so what they returned may be old by the time it
        // closes; the whole thing starts again.
        if (secilir())
            co_return co_await tazele();
        const auto durum = [](const FaturaTaslagi &f) {
            return std::tuple(f.belgeNo, f.durumKod, f.faturalandi, f.arsiv, f.iptal);
        };
        // Without a difference the page is left alone, which spares the user a rebuild. The
        // content is compared with the version that was loaded.
        if (kapandi == kapali && gitmis == gitti && durum(yeni) == durum(t) && yeni.ayniIcerik(*t.yuklenen))
            co_return;
        t = yeni;
        kapali = kapandi;
        gitti = gitmis;
    } catch (const std::exception &) {
        // A document that can't be read any more replaces the page with the error, but not if the
        // user has unsaved changes on it.
        if (bekliyor())
            acilmadi(hataMetni(std::current_exception()));
        co_return;
    }
    const Yer burasi = yer();
    kur();
    yereDon(burasi);
    if (t.belgeNo != eskiNo) // the service has given the draft its number
        ekranRotasiDegistir(this, belgeRotasi(t.tur, id), faturaTurAdi(t.tur) + ' ' + t.belgeNo);
}

Gorev<> FaturaEditoru::whatsapp()
{
    mesgul = true;
    yenile();
    co_await belgeWhatsapp(this, kap, t.id);
    mesgul = false;
    yenile();
}

Gorev<> FaturaEditoru::tahsilatEkle()
{
    // The amount on the page may be out of date, so it is read again before the form proposes it.
    co_await kalanOku();
    if (!kalan || !kalan->pozitif() || t.cari.bos())
        co_return;
    const bool satis = satisYonu(t.tur);
    // A temporary number means nothing to a reader, so the text then says "Fatura tahsilatı"
    // without it; a final number N gives "N faturası tahsilatı".
    const QString aciklama =
        (taslakNumara(t.belgeNo) ? "Fatura " : t.belgeNo + " faturası ") + (satis ? "tahsilatı" : "ödemesi");
    const auto kayit = co_await cariIslemFormuAc(
        this, kap, satis ? IslemYonu::tahsilat : IslemYonu::tediye,
        {.cari = t.cari, .tutar = kalan, .faturaId = t.id, .evrakNo = t.belgeNo.left(20), .aciklama = aciklama});
    if (kayit)
        co_await kalanOku();
}

Gorev<> FaturaEditoru::sil()
{
    mesgul = true; // the page doesn't follow what it does itself
    // With mesgul set, tazele() doesn't react to the deletion by replacing the page while this
    // coroutine still needs it.
    const bool silindi = co_await belgeSil(this, kap, t.id);
    mesgul = false;
    yenile(); // its buttons wait if anything has changed meanwhile
    // Changes that arrived during the question were ignored because of mesgul, so they are picked
    // up now.
    if (!silindi)
        co_return co_await tazele();
    degisti = false;
    ekranKapat(this);
}

// What goes out is what stands on the page.
Gorev<> FaturaEditoru::ebelgeGonder()
{
    if (mesgul || degisti)
        co_return;
    // Both flags are needed: mesgul holds back the other actions, while gonderiliyor lets tazele()
    // through in spite of it.
    mesgul = gonderiliyor = true;
    yenile();
    co_await tazele();
    // tazele() may have rebuilt the page without this button or closed it with an error, so both
    // pointers are tested after it and once more after the sending.
    if (baslik && ebelgeDugmesi) {
        ebelgeDugmesi->setMesgul(true);
        co_await ebelgeGonderTur(this, kap, t.id, t.belgeNo, t.tur);
    }
    mesgul = gonderiliyor = false;
    if (baslik && ebelgeDugmesi)
        ebelgeDugmesi->setMesgul(false);
    yenile();
}
