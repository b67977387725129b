/*
 * Lists the subscriptions with their monthly income, and bills the due ones in a run that outlives
 * the screen. `kes` asks for consent and sets `kesilecek`, then `sirayla` drives the service and
 * reports back through `ilerledi`, `durdu` and finally `kesimBitti`. A `kesilecek` other than zero
 * means that a run is under way; it keeps a second one from starting and decides whether the strip
 * or the progress bar is seen. `bekleyenleriGoster` settles that, and is called again whenever
 * list, date or session changes.
 */
#include "abonelikler_ekrani.h"

#include "abonelik_formu.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/taksit/abonelik_servisi.h"
#include "moduller/taksit/abonelikler.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/ilerleme_cubugu.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/uyari_seridi.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/bugun.h"
#include "ortak/yetki.h"
#include "taksit_gorunumu.h"
#include "temel/metin.h"

// Separate from the permission to edit subscriptions, "taksit.abonelik": a user can have one
// without the other.
static const QString faturaYetkisi = "fatura.satis.olustur";

// Puts a list of one row through the same rule as the strip and the run, so the badge cannot
// disagree with them. "Güncel" therefore also covers an active one that has not begun, has ended
// or whose day has not come yet.
static std::pair<QString, RozetTuru> durum(const Satir &a)
{
    if (!a.bayrak("aktif"))
        return {"Pasif", RozetTuru::notr};
    return bekleyenAbonelikler({a}, QDate::currentDate()).isEmpty()
               ? std::pair(QString("Güncel"), RozetTuru::basari)
               : std::pair(QString("Faturalanacak"), RozetTuru::uyari);
}

static QList<Sutun<Satir>> listeSutunlari()
{
    auto periyot = metinSutunu("Periyot",
                               [](const Satir &a) {
                                   return gorunenAd(abonelikPeriyotlari, a.metin("periyot")) + " · " + a.metin("gun") +
                                          ". gün";
                               },
                               {.genislik = 140});
    // Monthly ones sort by their day and yearly ones after them: day 10 of a monthly one gives 10,
    // day 2 of a yearly one 102. The days end at 28, so the two groups cannot mix.
    periyot.siralama = [](const Satir &a) -> SiraAnahtari { // the tenth comes after the second
        return (a.metin("periyot") == "yillik" ? 100 : 0) + a.sayi("gun");
    };
    return {
        sarili(metinSutunu("Abonelik", "ad", {.esneklik = 2})),
        sarili(metinSutunu("Cari", cariMetni, {.esneklik = 2})),
        periyot,
        metinSutunu("Son dönem",
                    [](const Satir &a) {
                        const QString donem = a.metin("son_donem");
                        return donem.isEmpty() ? "—" : donem;
                    },
                    {.genislik = 110, .sayisal = true}),
        rozetSutunu("Durum", durum),
        tutarSutunu("Tutar (KDV hariç)", "tutar", {.genislik = 150}),
    };
}

AboneliklerEkrani::AboneliklerEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 920);
    tablo->birimVer("abonelik");
    gelir = new Rozet({}, RozetTuru::bilgi);
    // Both places start hidden and empty, and keep their position in the page. Their content is
    // put into the layout later, by `durdu` and `bekleyenleriGoster`.
    for (QWidget **yer : {&durmaYeri, &seritYeri}) {
        *yer = new QWidget;
        (*yer)->setLayout(pay(sutun({}), kenar, 0, kenar, 10));
        (*yer)->hide();
    }
    ilerlemeYeri = ilerleme();

    AbonelikServisi &servis = abonelikServisiSaglayici(kap);
    const EylemYetkisi yetki = gizleyen("taksit.abonelik", "Abonelik düzenleme yetkiniz yok.");
    // Shared by the toolbar and by the button of the empty list.
    const auto yeniAbonelik = [=, this] { (void)tablo->kaydedileniSec(abonelikFormuAc(this, kap)); };
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi("Yeni Abonelik", yeniAbonelik, yetki),
        duzenleEylemi([=, this](const Satir &a) { (void)tablo->kaydedileniSec(abonelikFormuAc(this, kap, a)); }, yetki),
        {.ad = "Sil", // at once, and so without a key
         .ikon = "sil",
         .tur = DugmeTuru::tehlikeli,
         .yetki = yetki,
         .kayitla = yazarak<Satir>(
             this, [&](const Satir &a) { return servis.abonelikSil(a); }, "Silindi.")},
    };
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Abonelikler",
                          .altBaslik = "Taksit / Abonelik › Abonelikler",
                          .ikon = "taksit",
                          .renk = taksitRengi},
                         eylemDugmeleri(this, tablo, eylemler)),
        durmaYeri,
        seritYeri,
        ilerlemeYeri,
        new AracSatiri(kabuk, {gelir}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    Deger<Satirlar> &abonelikler = aboneliklerSaglayici(kap);
    // Without the permission to edit, the empty list shows its text but no button.
    listeyiGoster(tablo, abonelikler, [=, this](bool) -> QWidget * {
        const BosBicimi bos{.baslik = "Abonelik yok", .ikon = "taksit"};
        return yetkiVar(kap, yetki.ad) ? bosDurum(bos, "Yeni Abonelik", yeniAbonelik) : new BosDurum(bos);
    });
    // A run marks the subscriptions it bills, and that comes back through this list: the strip and
    // the income follow from here and need no call of their own.
    abonelikler.izle(this, [this](const Satirlar &hepsi) {
        gelir->ver("Aylık abonelik geliri (KDV hariç): " + Bicim::tutar(aylikGelir(hepsi)) + " ₺", RozetTuru::bilgi);
        bekleyenleriGoster();
    });
    // The badges depend on today's date, which is not in the rows. After midnight the same rows
    // are given again so that they are worked out anew.
    connect(&bugunSaglayici(kap), &DegerTemeli::degisti, tablo, [=, &abonelikler] {
        if (abonelikler.yuklendi())
            tablo->satirlariVer(abonelikler.deger());
    });
    // The date changes what is due, the session who may bill it.
    for (const DegerTemeli *deger : std::initializer_list<DegerTemeli *>{&bugunSaglayici(kap), &oturumSaglayici(kap)})
        connect(deger, &DegerTemeli::degisti, this, &AboneliklerEkrani::bekleyenleriGoster);
    // Sets the first state even if the list has yet to load.
    bekleyenleriGoster();
}

// ---------------------------------------------------------------- what is due
static QString adlari(const Satirlar &abonelikler, int enCok) // as many as somebody reads
{
    // With 15 due and room for 12, twelve names are followed by " ve 3 abonelik daha"; if all fit,
    // nothing is added.
    QStringList adlar;
    for (const Satir &a : abonelikler.mid(0, enCok))
        adlar << a.metin("ad");
    const qsizetype kalan = abonelikler.size() - adlar.size();
    return adlar.join(", ") + (kalan > 0 ? QString(" ve %1 abonelik daha").arg(kalan) : QString());
}

void AboneliklerEkrani::bekleyenleriGoster()
{
    const Deger<Satirlar> &hepsi = aboneliklerSaglayici(kap);
    // A list that has not loaded counts as nothing due, which keeps the strip hidden until there
    // is something to say.
    const Satirlar bekleyenler =
        hepsi.yuklendi() ? bekleyenAbonelikler(hepsi.deger(), QDate::currentDate()) : Satirlar();
    ilerlemeYeri->setVisible(kesilecek);
    // Once nothing is due, the reason why an earlier run stopped no longer matters.
    if (bekleyenler.isEmpty())
        durmaYeri->hide();
    seritYeri->setVisible(!kesilecek && !bekleyenler.isEmpty() && yetkiVar(kap, faturaYetkisi));
    const QString vurgu = QString("Bu dönem faturası kesilecek %1 abonelik var:").arg(bekleyenler.size());
    const QString adlar = adlari(bekleyenler, kabuk == KabukTuru::Mobil ? 3 : 12);
    // During a run the strip is hidden and `serit` stays as it was; `kesimBitti` calls again
    // afterwards, and the text is compared then.
    if (kesilecek || serit == vurgu + adlar) // the button keeps the keyboard while nothing changes
        return;
    serit = vurgu + adlar;
    auto *dugme = new AracDugmesi("Faturaları Kes", "fatura", DugmeTuru::birincil);
    connect(dugme, &QAbstractButton::clicked, this, [this] { (void)kes(); });
    yerineKoy(seritYeri->layout(),
              new UyariSeridi({.ikon = "fatura", .vurgu = vurgu, .aciklama = adlar, .renk = taksitRengi}, dugme));
}

// ---------------------------------------------------------------- billing
QWidget *AboneliklerEkrani::ilerleme()
{
    // The label and the bar are kept in members for `ilerledi` to write to, so this has to be
    // built before a run can start.
    ilerlemeYazisi = new Yazi({}, yaziTipi(13, QFont::DemiBold));
    cubuk = new IlerlemeCubugu;
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    auto *w = new QWidget;
    w->setLayout(pay(sutun({new Kart({.icBosluk = 14}, sutun({ilerlemeYazisi, cubuk}, 10))}), kenar, 0, kenar, 10));
    w->hide();
    return w;
}

// Divides by `kesilecek`, so it may be called only between its setting in `kes` and its reset in
// `kesimBitti`. With 3 of 12 the bar gets 0.25; without the conversion to double it would get 0
// until the last one.
void AboneliklerEkrani::ilerledi(int sira)
{
    ilerlemeYazisi->setText(QString("Faturalar kesiliyor… %1 / %2").arg(sira).arg(kesilecek));
    cubuk->ver(double(sira) / kesilecek);
}

// The notice goes after a few seconds, and whoever started a long run may be elsewhere then.
void AboneliklerEkrani::durdu(const QString &mesaj)
{
    // Splits after the first sentence, which says how many invoices were made and is emphasised.
    // If there is no ". " in the message, `indexOf` gives -1 and the sum is 0: the emphasis stays
    // empty and the whole text becomes the explanation.
    const qsizetype kesilenler = mesaj.indexOf(". ") + 1;
    yerineKoy(durmaYeri->layout(),
              new UyariSeridi({.vurgu = mesaj.left(kesilenler), .aciklama = mesaj.mid(kesilenler).trimmed()}));
    durmaYeri->show();
}

void AboneliklerEkrani::kesimBitti()
{
    // The reset has to come first: while it is not zero, `bekleyenleriGoster` keeps the bar and
    // hides the strip.
    kesilecek = 0;
    bekleyenleriGoster();
}

// Goes on when the screen has been closed, and tells the window how it went.
static Gorev<> sirayla(Kap &kap, QPointer<AboneliklerEkrani> ekran, Satirlar abonelikler)
{
    // Fetched before the first wait, as the screen can no longer be asked for its window once it
    // has been closed. Both pointers turn null when their widget is destroyed, hence the tests
    // before each use.
    const QPointer<QWidget> pencere = ekran->window();
    const auto kesilen = co_await yaz(ekran, [=, &servis = abonelikServisiSaglayici(kap)]() -> Gorev<int> {
        try {
            // The date is read once here, so a run that goes past midnight bills all its
            // subscriptions for the day it began.
            co_return co_await servis.faturalariKes(abonelikler, QDate::currentDate(), [ekran](int sira) {
                if (ekran)
                    ekran->ilerledi(sira);
            });
        } catch (const std::exception &) {
            if (ekran)
                ekran->durdu(hataMetni(std::current_exception()));
            // Passed on after the screen has shown it, so that `yaz` learns of the failure too and
            // no success is reported below.
            throw;
        }
    });
    if (ekran)
        ekran->kesimBitti();
    // Left out after a failure. A run in which all were left out did succeed, and says 0.
    if (kesilen && pencere)
        bildir(pencere, QString("%1 satış faturası kesildi.").arg(*kesilen));
}

Gorev<> AboneliklerEkrani::kes()
{
    const Satirlar bekleyenler = bekleyenAbonelikler(aboneliklerSaglayici(kap).deger(), QDate::currentDate());
    // A run under way or an empty list ends this silently; a missing permission is left to
    // `yetkiIste`.
    if (kesilecek || bekleyenler.isEmpty() || !yetkiIste(this, kap, faturaYetkisi))
        co_return;
    const QString soru = QString("%1 satış faturası bugünün tarihiyle kesilsin mi?").arg(bekleyenler.size());
    // `kesilecek` is tested again because the screen stays alive while the question is open, and a
    // run may have begun by then.
    if (!co_await onayIste(this, "Abonelik faturaları", "Kes", soru) || kesilecek)
        co_return;
    // Set before the next calls: `ilerledi` divides by it and `bekleyenleriGoster` shows the bar
    // because of it.
    kesilecek = int(bekleyenler.size());
    durmaYeri->hide();
    ilerledi(0);
    bekleyenleriGoster();
    (void)sirayla(kap, this, bekleyenler);
}
