// All controls in all their states, to be looked at: ./run controls
// With a folder as argument it writes the pages as pictures instead, at three widths.
#include "denetimler.h"

#include "cekirdek/hatalar.h"
#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/kalem_listesi.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/kayit_sec.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/takvim.h"
#include "ortak/tema/tema.h"

#include <QTemporaryDir>

// ---------------------------------------------------------------- sample data
static Satirlar ornekCariler(int sayi)
{
    // The names include a very long one and the letters peculiar to Turkish, to show how columns
    // cut and draw them.
    static const char *adlar[] = {"Akçınar Gıda Ltd. Şti.",
                                  "Bozkır Nakliyat A.Ş.",
                                  "Çamlıbel Mobilya",
                                  "Demirkapı Yapı Malzemeleri San. ve Tic. Ltd. Şti.",
                                  "Deniz Butik",
                                  "Fıstıklı Kuruyemiş & Şekerleme",
                                  "Gökçe Zeytincilik",
                                  "Ilgaz Kereste",
                                  "İncirli Eczane Deposu"};
    static const char *iller[] = {"Ankara", "Denizli", "Muğla", "İzmir", "Kastamonu"};
    Satirlar satirlar;
    // Everything follows from i, so the pictures are the same in each run. For i = 3 the amount is
    // 3 * 7919 - 9,000,000 = -8,976,243 hundredths, or -89762.43; rows with i % 4 == 2 have 0. The
    // dates start over after 400 rows, and rows 4, 11, 18 and so on are inactive.
    for (int i = 0; i < sayi; ++i)
        satirlar << Satir{
            {"id", QString::number(i)},
            {"kod", QString("CR-%1").arg(101 + i, 5, 10, QChar('0'))},
            {"unvan", QString(adlar[i % 9])},
            {"il", QString(iller[i % 5])},
            {"kayit", QDate(2026, 9, 14).addDays(-i % 400).toString(Qt::ISODate)},
            {"bakiye", Ondalik::basamakli(i % 4 == 2 ? 0 : (i * 7919LL % 30'000'000) - 9'000'000, 2).metin()},
            {"aktif", i % 7 != 4},
        };
    return satirlar;
}

static QList<Sutun<Satir>> cariSutunlari()
{
    auto unvan = metinSutunu("Unvan / Ad Soyad", "unvan", {.esneklik = 3});
    // Replaces the plain cell of metinSutunu, as the name is to stand out in semi-bold.
    unvan.hucre = [](const Satir &s) { return Hucre{s.metin("unvan"), QFont::DemiBold}; };
    const auto durum = [](const Satir &s) {
        return s.bayrak("aktif") ? std::pair(QString("Aktif"), RozetTuru::basari)
                                 : std::pair(QString("Pasif"), RozetTuru::uyari);
    };
    return {
        metinSutunu("Kod", "kod", {.genislik = 110, .sayisal = true}),
        unvan,
        metinSutunu("İl", "il", {.genislik = 120}),
        tarihSutunu("Kayıt", "kayit"),
        rozetSutunu("Durum", durum, {.genislik = 110}),
        tutarSutunu("Bakiye", "bakiye", {.genislik = 150, .toplamli = true, .yazi = bakiyeMetni}),
    };
}

// The key is what a field holds, the second text what it shows; so TRY appears as TL.
static const Secenekler<QString> dovizler{{"TRY", "TL"}, {"USD", "USD"}, {"EUR", "EUR"}};

// ---------------------------------------------------------------- states that only the mouse or the keyboard bring
// about
template <class W> static W *uzerinde(W *w)
{
    // Sets by hand what underMouse() reports. No event is sent, so only what asks for this while
    // painting looks different.
    w->setAttribute(Qt::WA_UnderMouse);
    return w;
}
static AracDugmesi *basili(AracDugmesi *d)
{
    // Looks pressed without a click being emitted.
    d->setDown(true);
    return uzerinde(d);
}
static AracDugmesi *mesgul(AracDugmesi *d)
{
    d->setMesgul(true);
    return d;
}
template <class W> static W *pasif(W *w)
{
    w->setEnabled(false);
    return w;
}
static AlanCercevesi *hatali(AlanCercevesi *alan, const QString &mesaj)
{
    alan->hataVer(mesaj);
    return alan;
}

// ---------------------------------------------------------------- pages
static QLayout *alanlar()
{
    // The choice ends at once with nothing, as if the user had closed it. The value is row 3, the
    // one with the longest name, to see how the field copes.
    auto *cari =
        new SeciciAlan("Cari", {.sec = []() -> Gorev<std::optional<Satir>> { co_return std::nullopt; },
                                .metin = [](const Satir &s) { return s.metin("kod") + " · " + s.metin("unvan"); },
                                .deger = ornekCariler(4).last(),
                                .temizlenir = true});
    // A fixed text, which has nothing to do with the bakiye of the row above.
    cari->altMetinVer("Bakiye: 96.418,20 B");
    return new AlanIzgarasi(
        4, {
               ciftAlan(cari),
               new SeciciAlan("Boş seçici", {.sec = []() -> Gorev<std::optional<Satir>> { co_return std::nullopt; }}),
               new SeciciAlan("Pasif seçici", {}),
               new MetinAlani("Metin", {.deger = "Eylül tahsilatı"}),
               new MetinAlani("Yer tutucu", {.yerTutucu = "Boşsa otomatik"}),
               new MetinAlani("İpuçlu", {.ipucu = "Unvan veya yetkili adından biri zorunlu"}),
               hatali(new MetinAlani("Zorunlu", {.zorunlu = true}), "Zorunlu boş olamaz."),
               pasif(new MetinAlani("Pasif", {.deger = "Değişmez"})),
               new MetinAlani("Parola", {.deger = "gizli", .gizli = true}),
               new TutarAlani("Tutar (TL)", {.deger = Ondalik::basamakli(123450, 2)}),
               new TarihAlani("Tarih", {.deger = {2026, 9, 14}, .zorunlu = true}),
               new TarihAlani("Vade"),
               new SecimAlani<>("Döviz", dovizler, {.deger = "USD"}),
               hatali(new SecimAlani<>("Döviz", dovizler, {.zorunlu = true}), "Döviz seçilmelidir."),
               pasif(new SecimAlani<>("Pasif seçim", dovizler, {.deger = "TRY"})),
               new OnayKutusu("Döviz kullan", true, "Dövizli hareket olunca kapatılamaz"),
               new OnayKutusu("Aktif", false),
               pasif(new OnayKutusu("Pasif", true)),
               genisAlan(new CokSatirAlani("Not", {.deger = "Cumartesi günleri kapalı.\nMal kabul 09.00 – 17.00"})),
           });
}

static QWidget *denetimler(const EkranBaglami &baglam)
{
    auto *ekran = new Ekran(baglam);
    auto *dugmeler = new Akis(
        {
            new AracDugmesi("Yeni Cari", "arti", DugmeTuru::birincil, "F2"),
            new AracDugmesi("Düzenle", "duzenle", DugmeTuru::cerceveli, "Enter"),
            new AracDugmesi("Onayla", "tamam", DugmeTuru::olumlu),
            new AracDugmesi("Sil", "sil", DugmeTuru::tehlikeli, "Del"),
            new AracDugmesi("Sil", {}, DugmeTuru::yikici),
            uzerinde(new AracDugmesi("Üzerinde", "arti", DugmeTuru::birincil)),
            uzerinde(new AracDugmesi("Üzerinde", "duzenle")),
            basili(new AracDugmesi("Basılı", "duzenle")),
            pasif(new AracDugmesi("Ekstre", "raporlar")),
            pasif(new AracDugmesi("Yeni Cari", "arti", DugmeTuru::birincil, "F2")),
            mesgul(new AracDugmesi("Kaydet", {}, DugmeTuru::birincil, "F9")),
            new DilimliSecim({"Bugün", "Bu hafta", "Bu ay", "Bu yıl"}, 2),
            new Rozet("Ödendi", RozetTuru::basari),
            new Rozet("Pasif", RozetTuru::uyari),
            new Rozet("Reddedildi", RozetTuru::hata),
            new Rozet("Taslak", RozetTuru::bilgi),
            new Rozet("Arşiv", RozetTuru::notr),
        },
        10, 10);
    auto *kartlar = sutun(
        {
            new Kart({.baslik = "Düğmeler ve rozetler"}, dugmeler),
            new Kart({.baslik = "Alanlar", .renk = R::turuncu}, alanlar()),
            esnek(),
        },
        14);
    // The page scrolls as a whole, so the cards keep their natural height in a low window.
    ekran->setLayout(sutun({esnek(new Kaydirma(pay(kartlar, 18)))}));
    return ekran;
}

static QWidget *kartlar(const EkranBaglami &baglam)
{
    auto *ekran = new Ekran(baglam);
    const bool mobil = baglam.kabuk == KabukTuru::Mobil;
    // Takes its argument by value, as it changes it; the click handler keeps a copy of its own,
    // which it still needs after this function has returned.
    auto ozet = [&](Ozet o) {
        o.kompakt = mobil;
        auto *kart = (new OzetKarti(o))->basinca(ekran, [=] { bildir(ekran, o.baslik); });
        // On the desktop the cards are equally wide and the flow breaks the line between them; on
        // the phone the width is left to the layout.
        if (!mobil)
            kart->setFixedWidth(250);
        return kart;
    };
    auto *bilgiler = sutun({
        new BilgiSatiri("Ara toplam", "1.250,00", {.sayisal = true}),
        new BilgiSatiri("KDV %20", "250,00", {.sayisal = true}),
        new BilgiSatiri("İade", "−40,00", {.sayisal = true, .renk = R::hata}),
        cizgi(),
        new BilgiSatiri("Genel toplam", "1.460,00", {.sayisal = true, .kalin = true}),
    });
    auto *bos = new BosDurum({"Henüz cari yok",
                              "Müşteri ve tedarikçilerinizi ekleyin; faturalar ve tahsilatlar "
                              "cariye işlenir.",
                              "cari"},
                             new AracDugmesi("Yeni Cari", "arti", DugmeTuru::birincil));
    // The third amount is far longer than the others, to see what a card does when its number
    // hardly fits.
    auto *govde = sutun(
        {
            new Akis(
                {ozet({.baslik = "Satış", .deger = "283.600,40", .ikon = "fatura", .dipnot = "Oluşan KDV 31.204,15"}),
                 ozet({.baslik = "Kasa", .deger = "84.250,75", .aciklama = "2 kasa", .renk = R::yesil, .ikon = "kasa"}),
                 ozet({.baslik = "Envanter",
                       .deger = "1.482.067.850.000,00",
                       .aciklama = "Ortalama maliyetle",
                       .renk = R::turuncu,
                       .ikon = "stok"})},
                12, 12),
            new Kart({.baslik = "Tutarlar", .eylem = new Rozet("Taslak", RozetTuru::bilgi)}, bilgiler),
            new Kart({.icBosluk = 0}, sutun({bos})),
            esnek(),
        },
        14);
    // Five controls beside the title, more than a narrow window has room for.
    ekran->setLayout(sutun({
        new SayfaBasligi(*ekran, {"Kartlar", "Genel › Kartlar", "genel_bakis"},
                         {new DilimliSecim({"Bugün", "Bu ay"}, 1), new AracDugmesi("Yenile", "yenile"),
                          new AracDugmesi("Excel Olarak Kaydet", "indir"),
                          new AracDugmesi("PDF Olarak Kaydet", "indir"),
                          new AracDugmesi("Görünümü Düzenle", "duzenle")}),
        esnek(new Kaydirma(pay(govde, mobil ? 14 : 18, 2, mobil ? 14 : 18, 18))),
    }));
    return ekran;
}

static QWidget *ikonlar(const EkranBaglami &baglam)
{
    auto *ekran = new Ekran(baglam);
    auto *akis = new Akis({}, 8, 14, Qt::AlignTop);
    QStringList adlar = Ikonlar::adlar();
    // Sorted, so that an icon is found by its name whatever order adlar() gives.
    adlar.sort();
    for (const QString &ad : adlar) {
        auto *kutu = new QWidget;
        kutu->setLayout(sutun(
            {satir({esnek(), new VIkon(ad, R::metin, 32), bosluk(8), new IkonKare(ad, R::marka, 30, 16), esnek()}),
             bosluk(4), hizali(new Yazi(ad, yaziTipi(11), R::ikincil), Qt::AlignHCenter)}));
        // One width for all, or boxes with long names would be wider and the flow would not line
        // up in columns.
        kutu->setFixedWidth(104);
        akis->ekle(kutu);
    }
    ekran->setLayout(sutun({esnek(new Kaydirma(pay(akis, 18)))}));
    return ekran;
}

// Shared by the list and the picker. It is built before main begins, so ornekCariler must not need
// the QApplication.
static Deger<Satirlar> cariler(ornekCariler(1200));

static Gorev<std::optional<Satir>> cariSec(QWidget *baglam)
{
    // Hands on the picker's own task, so whoever awaits cariSec waits for the user's choice.
    // Creating a new record is only played: it answers at once with id 17, which the sample data
    // has already, as CR-00118.
    return kayitSec(baglam, {.baslik = "Cari Bul",
                             .ikon = "cari",
                             .aramaMetni = [](const Satir &s) { return s.metin("kod") + ' ' + s.metin("unvan"); },
                             .satirlar = cariler,
                             .sutunlar = cariSutunlari(),
                             .yeniEkle = [](QWidget *, QString) -> Gorev<std::optional<QString>> { co_return "17"; },
                             .yeniMetni = "Yeni Cari Oluştur"});
}

// A form with the usual kinds of field and a slow save, to try out the whole way from opening to
// the message. Nothing is stored.
class TahsilatFormu : public FormPenceresi<> {
public:
    TahsilatFormu() : FormPenceresi({.baslik = "Yeni Tahsilat", .ikon = "kasa", .renk = R::yesil, .genislik = 640})
    {
        // The fields exist by now: members with initialisers are made after the base class and
        // before this body runs.
        govdeVer(
            new AlanIzgarasi(2, {genisAlan(cari), tur, kasa, doviz, tutar, tarih, vade, evrakNo, genisAlan(aciklama)}));
    }

private:
    Gorev<bool> kaydet() override
    {
        // Stands in for a slow save, so that the form's state while saving can be seen for 0.9
        // seconds. The timer lives in the coroutine, which waits for its first timeout only, and
        // goes with it.
        QTimer bekleme;
        bekleme.start(900);
        co_await QtFuture::connect(&bekleme, &QTimer::timeout);
        if (tutar->deger()->negatif())
            throw KuralHatasi("Tutar sıfırdan büyük olmalıdır.");
        bildir(this, "Tahsilat kaydedildi.");
        co_return true;
    }

    // The function runs only when the field asks for a choice, so it may use the form although
    // that is still being built here.
    SeciciAlan *cari = new SeciciAlan("Cari", {.sec = [this] { return cariSec(this); },
                                               .metin = [](const Satir &s) { return s.metin("unvan"); },
                                               .zorunlu = true});
    SecimAlani<> *tur = new SecimAlani<>("İşlem Türü", {{"nakit", "Nakit"}, {"dekont", "Havale / EFT (Dekont)"}},
                                         {.deger = "nakit", .zorunlu = true});
    SecimAlani<> *kasa = new SecimAlani<>("Kasa", {{"1", "Merkez Kasa"}}, {.deger = "1", .zorunlu = true});
    SecimAlani<> *doviz = new SecimAlani<>("Döviz", dovizler, {.deger = "TRY"});
    TutarAlani *tutar = new TutarAlani("Tutar (TL)", {.zorunlu = true});
    // A fixed day instead of today, or each day would give other pictures.
    TarihAlani *tarih = new TarihAlani("Tarih", {.deger = {2026, 9, 14}, .zorunlu = true});
    TarihAlani *vade = new TarihAlani("Vade (boşsa tarih)");
    MetinAlani *evrakNo = new MetinAlani("Evrak No", {.ipucu = "Boşsa otomatik (CH…)", .uzunluk = 20});
    MetinAlani *aciklama = new MetinAlani("Açıklama", {.uzunluk = 100});
};

// A form around a list of 500 rows with input fields in them, in a wide and a narrow arrangement.
class KalemFormu : public FormPenceresi<> {
public:
    explicit KalemFormu(bool dar) : FormPenceresi({.baslik = "Kalemler", .ikon = "stok", .genislik = 760, .boy = 700})
    {
        // Builds the widgets of row i. They start from mallar and i + 1 each time, and what is
        // typed into them is stored nowhere. The row height is fixed beforehand, so it must fit
        // the arrangement: 84 for name above fields, 52 for all in one line.
        auto *liste = new KalemListesi({.satirBoyu = dar ? 84 : 52}, [this, dar](int i) {
            auto *ad = new Yazi(mallar[i].metin("unvan"), yaziTipi(13), R::metin, true);
            auto *aciklama = metinKutusu("Açıklama", {.yerTutucu = "Açıklama"});
            auto *miktar = new TutarKutusu("Miktar", {.deger = Ondalik(i + 1), .ondalik = 3});
            miktar->setFixedWidth(110);
            return dar ? sutun({ad, satir({aciklama, miktar}, 8)}, 2) : satir({esnek(ad), aciklama, miktar}, 10);
        });
        govdeVer(sutun(
            {new AlanIzgarasi(2, {new MetinAlani("Ad"), new TarihAlani("Tarih")}), bosluk(12), esnek(liste), cizgi()}));
        // The rows are counted only after the list has its place in the form, and a row can be
        // brought into view only once it is counted.
        liste->satirSayisiVer(int(mallar.size()));
        liste->goster(2);
    }

private:
    // Belongs to the form because the row function reads it through this for as long as the list
    // lives.
    const Satirlar mallar = ornekCariler(500);
};

// A complete list page on sample data: title with buttons, search and filter, and a table. The
// signals are connected before the rows are given and one is selected, so the buttons already
// follow that first selection.
class Liste : public Ekran {
public:
    explicit Liste(const EkranBaglami &baglam) : Ekran(baglam)
    {
        auto *yeni = new AracDugmesi("Yeni Tahsilat", "arti", DugmeTuru::birincil, "F2");
        auto *ac = new AracDugmesi("Aç", "duzenle", DugmeTuru::cerceveli, "Enter");
        auto *sil = new AracDugmesi("Sil", "sil", DugmeTuru::tehlikeli, "Del");
        auto *ara = new AramaKutusu("Kod, unvan…", 280);
        auto *durum = new FiltreSecimi<int>({{-1, "Tümü"}, {1, "Aktif"}, {0, "Pasif"}}, 110, -1);
        tablo = new VeriTablosu<Satir>(kabuk, cariSutunlari(), 1100);
        tablo->birimVer("cari");
        tablo->aktarimVer(kap, "Cari Listesi");
        tablo->isaretlenir({"2", "3"});
        tablo->aramaMetniVer([](const Satir &s) { return s.metin("kod") + ' ' + s.metin("unvan"); });
        setLayout(sutun({
            new SayfaBasligi(*this, {"Cari Listesi", "Cari › Cari Listesi", "cari", R::c(0x3B82F6)}, {yeni, ac, sil}),
            new AracSatiri(kabuk, {ara, durum}),
            esnek(new ListeGovdesi(kabuk, tablo)),
        }));
        new KisayolKapsami(this, {{"F2", yeni}, {"Del", sil}});

        // Without a selection both buttons are off. The handlers for opening and deleting rely on
        // this, as they use secili() without asking whether there is one.
        connect(tablo, &TabloGorunumu::secimDegisti, this, [=, this] {
            ac->setEnabled(bool(tablo->secili()));
            sil->setEnabled(bool(tablo->secili()));
        });
        connect(tablo, &TabloGorunumu::acildi, this, [this] { bildir(this, tablo->secili()->metin("unvan")); });
        // The button sends on the table's own signal, so opening by button and opening in the
        // table end in the one handler above.
        connect(ac, &QAbstractButton::clicked, tablo, &TabloGorunumu::acildi);
        // The task is deliberately let go; nothing here depends on how the form ends.
        connect(yeni, &QAbstractButton::clicked, this, [this] { (void)formAc(this, new TahsilatFormu); });
        connect(sil, &QAbstractButton::clicked, this, [this] { (void)silinsinMi(); });
        tablo->aramaKutusuVer(ara);
        connect(durum, &SecimTemeli::degisti, this, [=, this] {
            // The choice is copied into the filter when it changes: -1 lets all rows through, 1
            // those with aktif set and 0 the rest, such as row 4.
            tablo->suz([d = durum->deger()](const Satir &s) { return d < 0 || s.bayrak("aktif") == bool(d); });
        });
        tablo->satirlariVer(cariler.deger());
        // Must come after the rows, since before them there is no row with this id to select.
        tablo->sec("3");
    }

private:
    Gorev<> silinsinMi()
    {
        // Copied before the question is asked: while it is open the event loop runs on, and the
        // selection may have changed by the time the answer comes.
        const QString ad = tablo->secili()->metin("unvan");
        if (co_await onayIste(this, "Cariyi sil", "Sil", '"' + ad + "\" silinsin mi?", true))
            bildir(this, "Hareketi olan cari silinemez. Cariyi pasife alabilirsiniz.", RozetTuru::hata);
    }

    VeriTablosu<Satir> *tablo;
};

// ---------------------------------------------------------------- window
static void dugmeyeBas(QWidget *icinde, const QString &ad)
{
    // Takes the first button with this accessible name and stops; if there is none, nothing
    // happens. A disabled button ignores click().
    for (auto *d : icinde->findChildren<QAbstractButton *>())
        if (d->accessibleName() == ad)
            return d->click();
}

struct Sayfa {
    // Is also part of the picture's file name, so two pages must not share one, or the later
    // picture would replace the earlier.
    QString ad;
    // Makes a new widget at each call; the window deletes it when it shows another page.
    std::function<QWidget *(const EkranBaglami &)> yap;
    // Brings the page into a state such as an open form or popup. The window calls it too, each
    // time it shows the page.
    std::function<void(QWidget *)> hazirla = {}; // for the picture
};
static const QList<Sayfa> &sayfalar()
{
    static const auto liste = [](const EkranBaglami &b) { return new Liste(b); };
    // The position in this list is the page's number in the selector and in goster. Several
    // entries share a page and differ only in what is opened on it.
    static const QList<Sayfa> hepsi{
        {"Denetimler", denetimler},
        {"Kartlar", kartlar},
        {"Liste", liste},
        {"Form", liste, [](QWidget *w) { (void)formAc(w, new TahsilatFormu); }},
        {"Kalemler", liste, [](QWidget *w) { (void)formAc(w, new KalemFormu(kabukTuru(w) == KabukTuru::Mobil)); }},
        {"Seçici", liste, [](QWidget *w) { (void)cariSec(w); }},
        {"Soru", liste,
         [](QWidget *w) {
             (void)onayIste(w, "Cariyi sil", "Sil", "\"Fıstıklı Kuruyemiş & Şekerleme\" silinsin mi?", true);
             // The question above is not awaited, so it is still open when this message appears,
             // and both can be seen together.
             bildir(w, "Cari pasife alındı.");
         }},
        {"Takvim", denetimler, [](QWidget *w) { dugmeyeBas(w, "Takvim"); }},
        {"Açılır liste", denetimler, [](QWidget *w) { w->findChild<QComboBox *>()->showPopup(); }},
        {"Düzenle menüsü", denetimler,
         [](QWidget *w) { w->findChild<QLineEdit *>()->createStandardContextMenu()->popup({0, 0}); }},
        {"Sütunlar", liste, [](QWidget *w) { dugmeyeBas(w, "Sütunları göster/gizle"); }},
        {"Çipler ve uyarılar", cipSayfasi},
        {"Dokunmatik", dokunmatikSayfasi, [](QWidget *w) { bildir(w, "Sipariş masaya eklendi."); }},
        {"Satış ve mutfak", satisSayfasi},
        {"Belge", belgeSayfasi},
        {"Dönem ve grafik", grafikSayfasi},
        {"Kâğıt", kagitSayfasi},
        {"İkonlar", ikonlar},
    };
    return hepsi;
}

// One page at a time under a selector. Changing the selection, or crossing the width between phone
// and desktop, throws the page away and builds it anew.
class Pencere : public QWidget {
public:
    explicit Pencere(Kap &kap) : kap(kap)
    {
        Secenekler<int> adlar;
        // The size before appending is the index of the page, so the selector's value can go to
        // goster as it is.
        for (const Sayfa &s : sayfalar())
            adlar.append({int(adlar.size()), s.ad});
        secim = new FiltreSecimi<int>(adlar, 160);
        connect(secim, &SecimTemeli::degisti, this, [this] { goster(secim->deger()); });
        setLayout(sutun({pay(satir({secim, esnek()}), 18, 14, 18, 0)}));
    }
    void goster(int sayfa)
    {
        secim->setDeger(sayfa);
        // On the first call this is null, which delete permits. Afterwards the QPointer is null by
        // itself until the new page is set.
        delete icerik;
        // Decided before the page is built, because pages choose their arrangement once, while
        // they are made.
        kabuk = telefonDuzeni(size()) ? KabukTuru::Mobil : KabukTuru::Masaustu;
        icerik = sayfalar()[sayfa].yap({kap, kabuk, "/cari"});
        static_cast<QBoxLayout *>(layout())->addWidget(icerik, 1);
        // Waits for the event loop, so that the page is in the window and the caller has finished
        // first. With icerik as context the call is dropped if the page is deleted before that.
        if (sayfalar()[sayfa].hazirla)
            QTimer::singleShot(0, icerik, [this, sayfa] { sayfalar()[sayfa].hazirla(icerik); });
    }

protected:
    void resizeEvent(QResizeEvent *) override
    {
        // The first resize event, which comes with show() at the latest, finds no page and so
        // creates the first one; main need not call goster. Later ones rebuild only when the
        // arrangement changes, so that plain resizing keeps what was typed in.
        if (!icerik || telefonDuzeni(size()) != (kabuk == KabukTuru::Mobil))
            goster(secim->deger());
    }

private:
    // Only a reference, so the container must outlive the window.
    Kap &kap;
    KabukTuru kabuk = KabukTuru::Masaustu;
    FiltreSecimi<int> *secim;
    QPointer<QWidget> icerik;
};

static void ciz(Kap &kap, const QDir &klasor)
{
    for (int genislik : {1440, 1000, 420})
        for (int i = 0; i < sayfalar().size(); ++i) {
            // A new window for each picture, so that no form, message or selection from the page
            // before gets into it.
            Pencere pencere(kap);
            pencere.resize(genislik, 900);
            pencere.show();
            pencere.activateWindow();
            pencere.goster(i);
            QEventLoop dongu;
            // Gives the event loop 150 ms to lay out the page, run its hazirla and show what that
            // opens. Without this the picture would be taken before any of it.
            QTimer::singleShot(150, &dongu, &QEventLoop::quit);
            dongu.exec();
            QPixmap resim = pencere.grab();
            if (QWidget *acilir = QApplication::activePopupWidget()) { // a window of its own
                // grab() paints the window and its children only. A popup is therefore painted in
                // afterwards, at its screen position converted to that of the window.
                QPainter(&resim).drawPixmap(pencere.mapFromGlobal(acilir->pos()), acilir->grab());
                // Otherwise it could still be the active popup when the next page is taken.
                acilir->close();
            }
            // The page's name and the width, for example Liste_420.png.
            resim.save(klasor.filePath(QString("%1_%2.png").arg(sayfalar()[i].ad).arg(genislik)));
        }
}

int main(int sayi, char **degerler)
{
    QApplication uygulama(sayi, degerler);
    // On Unix QApplication takes the locale from the environment, and a Turkish one has a decimal
    // comma. Set back afterwards, so that the C functions go on reading and writing a point.
    setlocale(LC_NUMERIC, "C");
    zelmoraTema(uygulama);

    // Declared before the container and so destroyed after it, when the database in it has been
    // closed.
    const QTemporaryDir klasor;
    Kap kap;
    veritabaniBagla(kap, std::make_unique<YerelVeritabani>(klasor.filePath("denetimler.sqlite")));
    OturumYoneticisi &yonetici = oturumSaglayici(kap);
    // The session first loads from the empty database. If the state were set before that has
    // ended, the result of the loading could replace it.
    while (yonetici.deger().asama == OturumAsamasi::yukleniyor)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    // A made-up session instead of a sign-in. The key is the same path that Pencere gives its
    // pages, so they find a help video for it.
    const QJsonObject oturum{{"yardim_videolari", QJsonObject{{"/cari", "a1B2c3D4e5_"}}}};
    yonetici.koy({.asama = OturumAsamasi::hazir, .bilgi = OturumBilgisi(oturum)});

    if (sayi > 1) {
        // With a folder as argument the pictures are written and the program ends without ever
        // entering the main event loop.
        ciz(kap, QDir(degerler[1]));
        return 0;
    }
    Pencere pencere(kap);
    pencere.resize(1200, 860);
    pencere.show();
    return uygulama.exec();
}
