/*
 * Builds a page of three tabs: units that can be edited, places in three columns that each depend
 * on the one before, and exchange rates to look up. The tabs are all created at the start, and
 * switching only changes which one is visible and where the focus goes. Changes to units pass
 * through a form or a question into TanimServisi, while the lists come from watched queries. In
 * the places tab a selection ends the watches to its right and starts the next one.
 */
#include "tanimlar_ekrani.h"

#include "duz_buyuk.h"
#include "moduller/doviz/kurlar.h"
#include "moduller/tanimlar/tanim_servisi.h"
#include "moduller/tanimlar/tanimlar.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/yetki_iste.h"

TanimlarEkrani::TanimlarEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *sekmeler = new DilimliSecim({"Birim Tanımları", "Ülke / İl / İlçe", "Döviz Kurları"});
    auto *sayfalar = new QStackedWidget;
    sayfalar->addWidget(new BirimlerSekmesi(baglam));
    sayfalar->addWidget(new KonumlarSekmesi(baglam));
    sayfalar->addWidget(new KurlarSekmesi(baglam));
    connect(sekmeler, &DilimliSecim::degisti, this, [=, this](int secilen) {
        // Asked before the page changes, as that can move the focus. Where the tabs had it they
        // keep it, so that the keyboard can go on through them; otherwise the new page gets it.
        const bool tuslarla = sekmeler->hasFocus();
        sayfalar->setCurrentIndex(secilen);
        // Follows the visible page, so that focus given to the screen doesn't go to a hidden tab.
        setFocusProxy(sayfalar->currentWidget());
        (tuslarla ? sekmeler : sayfalar->currentWidget())->setFocus();
    });
    setFocusProxy(sayfalar->widget(0));
    setLayout(sutun({
        new SayfaBasligi(*this, {.baslik = "Tanımlar", .altBaslik = "Ayarlar › Tanımlar", .ikon = "ayarlar"}),
        new AracSatiri(kabuk, {sekmeler}),
        esnek(sayfalar),
    }));
}

// ---------------------------------------------------------------- units
static const char birimYetkisi[] = "tanimlar.duzenle";
static const char yetkisizMesaji[] = "Tanımları düzenleme yetkiniz yok.";

// An empty row stands for a new unit. The row is passed on to birimKaydet, which tells adding from
// changing by whether it has an id.
static Gorev<std::optional<QString>> birimFormuAc(QWidget *kimden, Kap &kap, Satir birim)
{
    if (!yetkiIste(kimden, kap, birimYetkisi, yetkisizMesaji))
        co_return std::nullopt;
    const bool yeni = birim.bos();
    KayitAlanlari alanlar(birim);
    auto *ad = alanlar.metin("ad", "Birim Adı", {.zorunlu = true, .uzunluk = 15});
    auto *kod = new MetinAlani("UN/ECE Kodu",
                               {.deger = yeni ? "C62" : birim.metin("unece_kod"),
                                .zorunlu = true,
                                .ipucu = "Örnek: Adet C62, Kg KGM, Litre LTR, Koli XBX",
                                .uzunluk = 3,
                                .dogrula = [](const QString &metin) {
                                    static const QRegularExpression desen("\\A[A-Z0-9]{2,3}\\z");
                                    // The whole trimmed text must be 2 or 3 capitals or digits:
                                    // KGM and C62 pass, K and K-M don't. An empty text as the
                                    // result means that the code is valid, any other is the
                                    // message.
                                    return desen.match(metin.trimmed()).hasMatch()
                                               ? QString()
                                               : "Kod 2-3 karakter (harf/rakam) olmalı.";
                                }});
    // The pattern knows capitals only, so small letters are turned into them while typing: kgm
    // becomes KGM and passes.
    kod->girdi()->setValidator(new DuzBuyuk(kod));
    // The check ignores spaces around the code, so they have to be cut off here too, or they would
    // be stored with it.
    alanlar.bagla("unece_kod", kod, [](const MetinAlani *a) { return a->deger().trimmed(); });
    for (MetinAlani *alan : {ad, kod})
        QObject::connect(alan->girdi(), &QLineEdit::returnPressed, alan, [alan] {
            // Enter in either field acts as F9. Qt hands a key that the field doesn't accept on to
            // its parents, where the form around it can take it. The event is sent and not posted,
            // as it lives on the stack and must be handled before this function returns.
            QKeyEvent kaydet(QEvent::KeyPress, Qt::Key_F9, Qt::NoModifier);
            QCoreApplication::sendEvent(alan, &kaydet);
        });
    co_return co_await formAc(
        kimden,
        {.baslik = yeni ? "Yeni Birim" : "Birimi Düzenle", .ikon = "ayarlar", .genislik = 380, .ilkOdak = ad},
        new AlanIzgarasi(1, {ad, kod}), [=, &servis = tanimServisiSaglayici(kap)] {
            return yaz(
                ad, [=, &servis] { return servis.birimKaydet(alanlar.degisenler(), birim); },
                yeni ? "Birim eklendi." : "Birim güncellendi.");
        });
}

BirimlerSekmesi::BirimlerSekmesi(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *ara = new AramaKutusu("Birim adı veya kodu ara…", 280);
    auto durum = rozetSutunu("Durum",
                             [](const Satir &b) {
                                 // A senkron_sira of 0 means that the unit has not been sent yet;
                                 // any other number counts as synchronised.
                                 return b.sayi("senkron_sira") ? std::pair(QString("Senkron"), RozetTuru::basari)
                                                               : std::pair(QString("Gönderilmedi"), RozetTuru::uyari);
                             },
                             {.genislik = 150});
    auto *tablo = new VeriTablosu<Satir>(kabuk,
                                         {metinSutunu("Birim Adı", "ad", {.esneklik = 3}),
                                          metinSutunu("UN/ECE Kodu", "unece_kod", {.genislik = 140, .sayisal = true}),
                                          durum},
                                         520);
    tablo->birimVer("birim · UN/ECE kodu e-faturada birim kodu olarak gönderilir");
    // One text for each row, so that a search finds a unit by its name as well as by its code.
    tablo->aramaMetniVer([](const Satir &b) { return b.metin("ad") + ' ' + b.metin("unece_kod"); });
    tablo->aramaKutusuVer(ara);
    listeyiGoster(tablo, birimlerSaglayici(kap), {.baslik = "Birim yok", .ikon = "ayarlar"});

    const auto form = [=, this](const Satir &birim) { (void)tablo->kaydedileniSec(birimFormuAc(this, kap, birim)); };
    // Shared by all three actions. The form for adding and editing asks for the same permission
    // once more when it opens.
    const EylemYetkisi yetki{birimYetkisi, EylemYetkisi::reddet, yetkisizMesaji};
    // Deleting is wrapped from the outside in: sorarak asks first, and yazarak then runs birimSil,
    // which still refuses a unit that cards use. The layout below picks the buttons by their
    // index, so it counts on this order: new, edit, delete.
    const QList<Oge> dugmeler = eylemDugmeleri<Satir>(
        this, tablo,
        {yeniEylemi("Yeni", [=] { form({}); }, yetki), duzenleEylemi(form, yetki),
         silEylemi(sorarak<Satir>(
                       this,
                       {"Birimi sil", "Sil", [](const Satir &b) { return '"' + b.metin("ad") + "\" birimi silinsin mi?"; }},
                       yazarak<Satir>(
                           this, [&servis = tanimServisiSaglayici(kap)](const Satir &b) { return servis.birimSil(b); }, "")),
                   yetki)});
    setFocusProxy(ara);
    setLayout(sutun({new AracSatiri(kabuk, {dugmeler[0], dugmeler[1], dugmeler[2], ara}),
                     esnek(new ListeGovdesi(kabuk, tablo))}));
}

// ---------------------------------------------------------------- places
KonumlarSekmesi::KonumlarSekmesi(const EkranBaglami &baglam) : Ekran(baglam)
{
    for (Sutunu &s : sutunlar) {
        // The tables get the desktop form in every shell; only the margins and the direction of
        // the layout below follow kabuk.
        s.tablo = new VeriTablosu<Satir>(KabukTuru::Masaustu, {metinSutunu("Ad", "ad")}, 160);
        s.kart = new Kart({.baslik = " ", .icBosluk = 0}, sutun({esnek(s.tablo)}));
    }
    // Runs yap when the selection of a column moves to another id. The signal can also come for
    // the row that was selected already, and loading the columns to the right again would then
    // lose the selection in them. No selection counts as an empty id and gives yap an empty row.
    const auto secilince = [this](int sutun, auto yap) {
        auto *tablo = sutunlar[size_t(sutun)].tablo;
        connect(tablo, &TabloGorunumu::secimDegisti, this,
                [=, son = QString()]() mutable {
                    // The last id is kept in the lambda itself, one for each column, which is why
                    // it is mutable. It starts empty, so a first signal without a selection does
                    // nothing.
                    const auto yer = tablo->secili();
                    if (const QString id = yer ? yer->metin("id") : QString(); std::exchange(son, id) != id)
                        yap(yer.value_or(Satir()));
                });
    };
    // The districts are cleared too, as those shown belong to a province of the country before.
    secilince(0, [this](const Satir &ulke) {
        goster(1, "İller", ulke.metin("id"));
        goster(2, "İlçeler", {});
    });
    secilince(1, [this](const Satir &il) {
        goster(2, il.bos() ? "İlçeler" : il.metin("ad") + " ilçeleri", il.metin("id"));
    });
    // Only this first call starts a watch. The next two have no parent yet and just put up their
    // titles, such as "İller (0)".
    goster(0, "Ülkeler", {});
    goster(1, "İller", {});
    goster(2, "İlçeler", {});

    setFocusProxy(sutunlar[0].tablo);
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    auto *duzen = satir({esnek(sutunlar[0].kart), esnek(sutunlar[1].kart), esnek(sutunlar[2].kart)}, 14);
    // On a phone the three cards stand below each other.
    if (kabuk == KabukTuru::Mobil)
        duzen->setDirection(QBoxLayout::TopToBottom);
    setLayout(pay(duzen, kenar, 2, kenar, kenar));
}

// Gives a column a new title and the places below ustId, replacing whatever it watched before.
void KonumlarSekmesi::goster(int sutun, const QString &baslik, const QString &ustId)
{
    Sutunu &s = sutunlar[size_t(sutun)];
    // Runs again at each change of the list, long after goster has returned: the title is
    // therefore copied, while s can be a reference because sutunlar lives as long as the screen.
    const auto ver = [&s, baslik, sutun](const Satirlar &yerler) {
        s.kart->baslikVer(QString("%1 (%2)").arg(baslik).arg(yerler.size()));
        s.tablo->satirlariVer(yerler);
        // Only for the countries, and only where nothing is selected, so an update doesn't take
        // the user away from the country chosen. An empty list has no row 0.
        if (!sutun && !s.tablo->secili() && !yerler.isEmpty())
            s.tablo->satirSec(0); // the first country, until another one is chosen
    };
    // The old watch ends before the column is emptied, so that it can't bring back rows of the
    // parent before.
    s.liste.reset();
    ver({});
    // To konumlariIzle an empty ustId means the countries, so without this the columns for
    // provinces and districts would list countries until something is chosen.
    if (sutun && ustId.isEmpty())
        return;
    s.liste = konumlariIzle(kap, ustId);
    s.liste->izle(s.tablo, ver);
}

// ---------------------------------------------------------------- exchange rates
KurlarSekmesi::KurlarSekmesi(const EkranBaglami &baglam) : Ekran(baglam)
{
    // The last function names a row by date and code together, as one day can have rates for
    // several currencies and one currency has rates for many days.
    auto *tablo = new VeriTablosu<Satir>(
        kabuk,
        {tarihSutunu("Tarih", "tarih", {.genislik = 130}), metinSutunu("Döviz", "kod", {.genislik = 100}),
         tutarSutunu("Alış", "alis", {.genislik = 160, .ondalik = 4}),
         tutarSutunu("Satış", "satis", {.genislik = 160, .ondalik = 4}),
         metinSutunu("Kaynak", [](const Satir &k) { return k.metin("kaynak").toUpper(); }, {.genislik = 110})},
        560, [](const Satir &k) { return k.metin("tarih") + k.metin("kod"); });
    tablo->altBilgiVer("TCMB döviz alış/satış kurları — hafta içi 15:45'te sunucu çeker, senkronla cihaza iner.");
    listeyiGoster(tablo, dovizKurGecmisiSaglayici(kap),
                  {"Henüz kur yok", "TCMB kurları iş günleri öğleden sonra otomatik gelir.", "kur"});
    setFocusProxy(tablo);
    setLayout(sutun({esnek(new ListeGovdesi(kabuk, tablo))}));
}
