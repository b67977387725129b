/*
 * Chooses the one page the window shows and keeps that choice current. The constructor puts up a
 * first page and starts baslat(), which waits for the database and only then subscribes to the
 * session, the update check and full screen. Their changes, and each resize, end in goster(),
 * which asks gereken() for the page, has kur() build it if there is none yet, and puts it on the
 * stack. Shells are kept in sayfalar while another page covers them and are dropped by
 * kabuklariBirak(). Closing runs through closeEvent() and sorupKapat(), which share two flags.
 */
#include "uygulama.h"

#include "ekranlar/giris_ekrani.h"
#include "ekranlar/guncelleme_ekrani.h"
#include "ekranlar/pencere_seritleri.h"
#include "kabuk/asistan/asistan_yoneticisi.h"
#include "kabuk/masaustu_kabuk.h"
#include "kabuk/mobil_kabuk.h"
#include "kabuk/pencere/pencere.h"
#include "kabuk/pencere/tam_ekran.h"
#include "kabuk/sol_menu.h"
#include "moduller/ebelge/ebelge_bekleyen.h"
#include "moduller/ebelge/ebelge_servisi.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/ozel_ekran/ozel_kayit_servisi.h"
#include "moduller/restoran/adisyon_kapatma.h"
#include "moduller/restoran/mutfak_koprusu.h"
#include "moduller/restoran/mutfak_yazici.h"
#include "moduller/stok/sayim/sayim_servisi.h"
#include "ortak/asistan_taslak.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/ust_sayfa.h"

ZelmoraUygulamasi::ZelmoraUygulamasi(Kap &kap) : kap(kap), yigin(new Yigin)
{
    setWindowTitle("Zelmora");
    setMinimumSize(360, 480);
    setLayout(sutun({esnek(yigin)}));
    // At this point basladi is false and there is no error text, so this puts up the loading page
    // before baslat() begins to wait.
    goster();
    (void)baslat();
}

// Nothing reads the database before it is known to open: another window may be working on it.
Gorev<> ZelmoraUygulamasi::baslat()
{
    try {
        // The job is empty on purpose: awaiting it waits for the file to open, and a failure to
        // open arrives here as an exception.
        co_await veritabaniSaglayici(kap).isle([](VtDosyasi &) {});
    } catch (const std::exception &) {
        // The text has to be set before goster(), because gereken() tells a failed opening from a
        // running one by whether it is empty. Leaving here keeps basladi false, so none of the
        // services below is started.
        acilisHatasi = hataMetni(std::current_exception());
        goster();
        co_return;
    }
    // Has to come before the subscriptions: as long as it is false, gereken() does not look at the
    // update check or the session.
    basladi = true;
    // Each strip goes in at index 0 and pushes the earlier ones down, so the last of the three
    // ends up on top.
    for (QWidget *serit : {okunacaklarSeridi(this, kap), yanlisSaatSeridi(this, kap), yeniSurumSeridi(this, kap)})
        static_cast<QBoxLayout *>(layout())->insertWidget(0, serit);

    OturumYoneticisi &oturum = oturumSaglayici(kap);
    // The page is looked up when the question is asked, so the question lies over whatever is on
    // show then.
    oturum.sor = [this](QString baslik, QString soru, QString onay) {
        return onayIste(yigin->gosterilen(), baslik, onay, soru, true);
    };
    // goster() keeps a shell that is covered by another page, so a change of session needs this
    // signal to take the shells away.
    connect(&oturum, &OturumYoneticisi::sifirlandi, this, &ZelmoraUygulamasi::kabuklariBirak);
    oturum.izle(this, [this](const OturumDurumu &) { goster(); });
    guncellemeSaglayici(kap).izle(this, [this](const GuncellemeDurumu &) { goster(); });
    tamEkranSaglayici(kap).izle(this, [this](bool acik) { pencereTamEkran(this, acik); });
    ebelgeServisiSaglayici(kap);    // finds out what became of a document that was on its way when the program ended
    ozelKayitServisiSaglayici(kap); // joins what two devices have changed in one record
    sayimServisiSaglayici(kap);     // and in one count
    faturaServisiSaglayici(kap);    // and in a document that one of them has invoiced
    ebelgeBekleyenSaglayici(kap).izle(this, [this](const BekleyenEbelgeler &b) {
        // A count of 0 puts an empty map instead of an entry with 0.
        menuRozetleriSaglayici(kap).koy(b.sayi ? QMap<QString, int>{{"/edonusum/gelen", b.sayi}}
                                               : QMap<QString, int>());
    });
    adisyonKapatmaSaglayici(kap); // closes tables that were paid without a network
    mutfakYaziciSaglayici(kap).sistemYazicisi = [](QString yazici, BaskiBelgesi belge) {
        return disDunya.yaziciyaGonder(yazici, belge);
    };
    mutfakKoprusuSaglayici(kap).izle(this, &uyanikKal); // it prints for other devices, where it was told to
}

// ---------------------------------------------------------------- pages
ZelmoraUygulamasi::Sayfa ZelmoraUygulamasi::gereken() const
{
    // The order of the tests is the order of precedence: the database, then a mandatory update,
    // then the session. An update check that has not loaded yet holds nothing up.
    if (!basladi)
        return acilisHatasi.isEmpty() ? Sayfa::yukleniyor : Sayfa::acilamadi;
    if (guncellemeSaglayici(kap).yuklendi() && guncellemeSaglayici(kap).deger().zorunlu)
        return Sayfa::guncelleme;
    switch (oturumSaglayici(kap).deger().asama) {
    case OturumAsamasi::yukleniyor:
        return Sayfa::yukleniyor;
    case OturumAsamasi::giris:
        return Sayfa::giris;
    case OturumAsamasi::hazirlaniyor:
        return Sayfa::hazirlaniyor;
    case OturumAsamasi::sirketSecimi:
        return Sayfa::sirketSecimi;
    case OturumAsamasi::hazir:
        break;
    }
    // Size matters only once the session is ready. resizeEvent() calls goster(), so dragging the
    // window across the limit changes the shell.
    return telefonDuzeni(size()) ? Sayfa::mobil : Sayfa::masaustu;
}

QWidget *ZelmoraUygulamasi::kur(Sayfa sayfa)
{
    switch (sayfa) {
    case Sayfa::yukleniyor:
        return new YukleniyorEkrani;
    case Sayfa::acilamadi:
        return new AcilamadiEkrani(acilisHatasi);
    case Sayfa::giris:
        return new GirisEkrani(kap);
    case Sayfa::hazirlaniyor:
        return new HazirlaniyorEkrani(kap);
    case Sayfa::sirketSecimi:
        return new SirketSecimEkrani(kap);
    case Sayfa::guncelleme:
        return new GuncellemeEkrani(kap);
    case Sayfa::masaustu:
        return new MasaustuKabuk(kap);
    case Sayfa::mobil:
        return new MobilKabuk(kap);
    }
    // The switch has no default, so a compiler can warn when a new Sayfa is not handled. Getting
    // here is undefined behaviour.
    Q_UNREACHABLE();
}

void ZelmoraUygulamasi::goster()
{
    const Sayfa yeni = gereken();
    // The new page is recorded before it is built, so a nested call that wants the same page
    // returns at once.
    const auto eski = std::exchange(acik, yeni);
    if (eski == yeni)
        return;
    // Creates a null entry for a page that was not shown before. The reference stays valid while
    // others are added, as std::map does not move its elements.
    KatmanYeri *&yer = sayfalar[yeni];
    if (!yer)
        yer = new KatmanYeri(kur(yeni));
    yigin->goster(yer);
    odagiVer(yer);
    // Going from masaustu to mobil leaves the desktop shell in the map, to be found again on the
    // way back. Going from giris to hazirlaniyor empties the entry, so a later sign-in starts with
    // a fresh page.
    if (eski && *eski != Sayfa::masaustu && *eski != Sayfa::mobil)
        if (KatmanYeri *giden = std::exchange(sayfalar[*eski], nullptr))
            giden->deleteLater(); // it may have brought the change about itself
}

void ZelmoraUygulamasi::kabuklariBirak()
{
    // The entries are set to null before the deletion runs, so goster() cannot pick up a shell
    // that is about to go.
    for (Sayfa s : {Sayfa::masaustu, Sayfa::mobil})
        if (KatmanYeri *giden = std::exchange(sayfalar[s], nullptr))
            giden->deleteLater();
    // Tabs, full screen, the assistant and the badges are held by the providers of kap, not by the
    // shells, so deleting the shells would leave them for the next user.
    sekmeSaglayici(kap).hepsiniKapat();
    tamEkranSaglayici(kap).degistir(false);
    asistanSaglayici(kap).sifirla();
    asistanTaslakSaglayici(kap).temizle();
    menuRozetleriSaglayici(kap).koy({});
}

// Searches only the page on show: null on the sign-in page, for example, even while a covered
// shell is still kept.
Kabuk *ZelmoraUygulamasi::kabuk() const { return yigin->gosterilen()->findChild<Kabuk *>(); }

// ---------------------------------------------------------------- keys and the end
void ZelmoraUygulamasi::keyPressEvent(QKeyEvent *e)
{
    Kabuk *k = kabuk();
    // Without a shell, or with a layer open over it, the key is left unaccepted and the shell does
    // not see it.
    e->setAccepted(k && !Katman::acikMi(k) && k->tusla(e));
}

QStringList ZelmoraUygulamasi::kaydedilmemisler() const
{
    QStringList adlar;
    // Searches the whole window, so a shell that is covered at the moment is asked too.
    for (const Kabuk *k : findChildren<Kabuk *>())
        adlar << k->kaydedilmemisler();
    // Adds one entry, however many forms are open.
    if (UstSayfa::kaydedilmemisVar(this) || FormTemeli::kaydedilmemisVar(this))
        adlar << "Açık form";
    return adlar;
}

// The system leaves full screen in ways of its own.
void ZelmoraUygulamasi::changeEvent(QEvent *e)
{
    // Entering full screen also sends this event, and isFullScreen() filters it out. basladi keeps
    // the provider untouched until the database is open.
    if (e->type() == QEvent::WindowStateChange && basladi && !isFullScreen())
        tamEkranSaglayici(kap).degistir(false);
}

void ZelmoraUygulamasi::closeEvent(QCloseEvent *e)
{
    e->setAccepted(kapanabilir || kaydedilmemisler().isEmpty());
    // soruluyor alone is not enough: the question may lie over a page that has since been
    // replaced. In that case it is asked again over the page on show; if it is visible, a second
    // press on close is just ignored.
    const bool soruGorunur = soruluyor && Katman::acikMi(yigin->gosterilen());
    if (!e->isAccepted() && !soruGorunur)
        (void)sorupKapat();
}

Gorev<> ZelmoraUygulamasi::sorupKapat()
{
    soruluyor = true;
    // A yes leads to close(), which comes back through closeEvent() and is accepted there because
    // kapanabilir is now true. After a no the window stays and the next close asks again.
    kapanabilir = co_await islerBirakilir(yigin->gosterilen());
    soruluyor = false;
    if (kapanabilir)
        close();
}
