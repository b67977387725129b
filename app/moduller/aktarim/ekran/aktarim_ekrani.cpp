/*
 * Builds the screen that brings accounts or stock cards in from a spreadsheet and, in a third
 * mode, saves opening balances typed by hand. A chosen file goes through dosyaOku(), which has the
 * service turn it into ozet; onizleme() shows that and aktar() writes it once the user agrees.
 * goster() derives from mesgul, ozet and the mode what is visible and enabled, so it has to follow
 * a change of these. The longer tasks are coroutines and look at the state again after a question
 * or a dialog, since it may have changed while they waited.
 */
#include "aktarim_ekrani.h"

#include "acilis_bakiyeleri.h"
#include "cekirdek/arka_plan.h"
#include "cekirdek/senkron/tazele.h"
#include "moduller/depo/depolar.h"
#include "moduller/tanimlar/tanimlar.h"
#include "ortak/bilesenler/adimlar.h"
#include "ortak/bilesenler/disa_aktar.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/ilerleme_cubugu.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/veri_tablosu.h"

// The opening day starts as 1 January of the current year. The widgets are made before the signals
// are connected, and goster() comes last because it touches nearly all of them.
AktarimEkrani::AktarimEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , servis(aktarimServisiSaglayici(kap))
    , acilis(QDate::currentDate().year(), 1, 1)
{
    sablonDugmesi = new AracDugmesi("Şablon İndir", "indir");
    dosyaDugmesi = new AracDugmesi("Excel Seç", "belge", DugmeTuru::birincil);
    aktarDugmesi = new AracDugmesi("Aktar", "tamam", DugmeTuru::olumlu);
    kaydetDugmesi = new AracDugmesi("Kaydet", "kaydet", DugmeTuru::birincil);
    // The order has to match the enum Mod, as mod() casts the chosen index to it: the third entry,
    // index 2, is KasaBanka.
    modSecimi = new DilimliSecim({"Cariler", "Stoklar", "Kasa ve Banka"});
    const auto etiketli = [](const QString &etiket, QWidget *alan) {
        auto *w = new QWidget;
        w->setLayout(pay(satir({new Yazi(etiket, yaziTipi(13), R::etiket), alan}, 10), 0));
        return w;
    };
    gun = tarihSuzgeci("Açılış (devir) tarihi", acilis);
    depo = new FiltreSecimi<>({}, 200);
    depo->setAccessibleName("Açılış miktarlarının deposu");
    depoYeri = etiketli("Açılış miktarlarının deposu", depo);
    bakiyeler = new AcilisBakiyeleri(servis, kabuk);
    // Holds an empty widget for now, in whose place goster() puts help, preview or progress.
    govde = sutun({new QWidget});
    dosyaYeri = new QWidget;
    dosyaYeri->setLayout(pay(govde, 0));

    baslik = new SayfaBasligi(*this,
                              {.baslik = "Veri Aktarımı",
                               .altBaslik = "Ayarlar › Veri Aktarımı (Excel)",
                               .ikon = "indir",
                               .renk = R::c(0x64748B)},
                              {sablonDugmesi, dosyaDugmesi, aktarDugmesi, kaydetDugmesi});
    setLayout(sutun({
        baslik,
        new AracSatiri(kabuk, {modSecimi, etiketli("Açılış (devir) tarihi", gun), depoYeri}),
        esnek(dosyaYeri),
        esnek(bakiyeler),
    }));
    setFocusProxy(modSecimi);

    connect(sablonDugmesi, &QAbstractButton::clicked, this, &AktarimEkrani::sablonIndir);
    connect(dosyaDugmesi, &QAbstractButton::clicked, this, [this] { (void)dosyaSectir(); });
    connect(aktarDugmesi, &QAbstractButton::clicked, this, [this] { (void)aktar(); });
    connect(kaydetDugmesi, &QAbstractButton::clicked, this, [this] { (void)bakiyeleriKaydet(); });
    // A summary belongs to the mode it was read in: its rows have the fields of accounts or of
    // stock cards. It is dropped before goster() runs, which would otherwise show it under the
    // other mode's columns.
    connect(modSecimi, &DilimliSecim::degisti, this, [this] {
        ozetiBirak();
        goster();
    });
    // A day that is half typed or cleared is not taken over, so acilis stays valid for the texts
    // and records that use it.
    connect(gun, &AlanCercevesi::degisti, this, [this] {
        if (gun->deger().isValid())
            acilis = gun->deger();
    });
    gecerliGunKalir(gun, [this] { return acilis; });
    // Reads the file again when the unit names change, so that rows refused for an unknown unit
    // can pass. It does so just for a stock preview with errors, and not during other work,
    // because dosyaOku() replaces the summary.
    birimAdlariSaglayici(kap).izle(this, [this](const QStringList &) { // one that rows of the file lacked
        if (ozet && !mesgul && mod() == Stoklar && ozet->hatali())
            (void)dosyaOku();
    });
    // Only active depots are offered. Should the choice change through this, aktar() notices it by
    // comparing with okunanDepo.
    depolarSaglayici(kap).izle(this, [this](const Satirlar &depolar) {
        Secenekler<QString> secenekler;
        for (const Satir &d : depolar)
            if (d.bayrak("aktif"))
                secenekler.append({d.metin("id"), d.metin("ad")});
        depo->setSecenekler(secenekler);
    });
    goster();
}

// A preview alone does not count as unsaved, since the file can be read again. aktarilacak is
// above zero just while a run is under way.
bool AktarimEkrani::kaydedilmemis() const { return aktarilacak || bakiyeler->girilmis(); }

// In the KasaBanka mode this gives the fields of the accounts, so it is of use in the two file
// modes alone.
const QList<AktarimAlani> &AktarimEkrani::alanlar() const
{
    return mod() == Stoklar ? stokAktarimAlanlari() : cariAktarimAlanlari();
}

// ---------------------------------------------------------------- what it shows
// While everything here is switched off, it would go to another part of the window and stay there.
void AktarimEkrani::klavyeyiTut()
{
    // Works in two halves around goster(). When work begins, the widget with the focus is
    // remembered and the heading, which stays enabled, takes over. When it ends, the focus goes
    // back, but only if it is still on the heading: a user who has moved on is left where he is.
    // If the old widget is gone, hidden or disabled, the mode selection gets it.
    QWidget *simdi = window()->focusWidget(); // also while a file dialog closes above it
    if (mesgul && isAncestorOf(simdi)) {
        odaktaki = simdi;
        baslik->setFocus();
    } else if (!mesgul && simdi == baslik) {
        const bool alabilir = odaktaki && odaktaki->isVisible() && odaktaki->isEnabled();
        (alabilir ? odaktaki.data() : modSecimi)->setFocus();
    }
}

void AktarimEkrani::goster()
{
    // Has to come before the widgets are disabled below, because Qt moves the focus away from a
    // widget that is being disabled.
    if (mesgul)
        klavyeyiTut();
    const bool dosyali = mod() != KasaBanka;
    sablonDugmesi->setVisible(dosyali);
    dosyaDugmesi->setVisible(dosyali);
    aktarDugmesi->setVisible(dosyali && ozet);
    kaydetDugmesi->setVisible(!dosyali);
    depoYeri->setVisible(mod() == Stoklar);
    dosyaYeri->setVisible(dosyali);
    bakiyeler->setVisible(!dosyali);

    // Without a summary the count is 0. A summary whose rows are all faulty or already written
    // also gives 0, and the button then stays visible but disabled.
    const int kalan = ozet ? ozet->aktarilacak() : 0;
    aktarDugmesi->setText(QString("Aktar (%1)").arg(kalan));
    aktarDugmesi->setEnabled(!mesgul && kalan);
    for (QWidget *w : QWidgetList{dosyaDugmesi, kaydetDugmesi, modSecimi, gun, depo, bakiyeler})
        w->setEnabled(!mesgul);
    // Work in progress goes before the preview, and the preview before the help. The widget is
    // built anew at each call, so what has to outlast it, such as the chosen filter, is kept in
    // members or in ozet.
    if (dosyali)
        yerineKoy(govde, mesgul ? ilerleme() : ozet ? onizleme() : yardim());
    // Comes after the enabling above, as a disabled widget could not take the focus back.
    if (!mesgul)
        klavyeyiTut();
}

// Also shown while a file is being read. There is no count then, so the text stays empty until
// ilerledi() fills it during a run. Label and bar are kept as QPointer, which turn null when
// goster() replaces this widget.
QWidget *AktarimEkrani::ilerleme()
{
    auto *yazi = new Yazi({}, yaziTipi(14, QFont::DemiBold));
    yazi->setAlignment(Qt::AlignCenter);
    ilerlemeYazisi = yazi;
    cubuk = new IlerlemeCubugu;
    auto *kutu = new QWidget;
    kutu->setMaximumWidth(420);
    kutu->setLayout(sutun({yazi, cubuk.data()}, 12));
    auto *w = new QWidget;
    w->setLayout(sutun({esnek(), satir({esnek(), esnek(kutu, 1000), esnek()}), esnek()}));
    return w;
}

// Does nothing once the label is gone or when no run is counted, which also keeps the division
// below from having a zero divisor. With 30 of 120 rows done the bar is given 0.25.
void AktarimEkrani::ilerledi(int kac)
{
    if (!ilerlemeYazisi || !aktarilacak)
        return;
    ilerlemeYazisi->setText(QString("Aktarılıyor… %1 / %2").arg(kac).arg(aktarilacak));
    cubuk->ver(double(kac) / aktarilacak);
}

// The badges come from the same list as the columns of sablonIndir(), so help and template agree.
// Required fields get a star and the warning colour.
QWidget *AktarimEkrani::yardim() const
{
    const bool stok = mod() == Stoklar;
    auto *rozetler = new Akis({}, 6, 6);
    for (const AktarimAlani &a : alanlar())
        rozetler->ekle(new Rozet(a.baslik + (a.zorunlu ? " *" : ""), a.zorunlu ? RozetTuru::uyari : RozetTuru::notr));
    auto *notu = new Yazi(
        stok
            ? "Açılış miktarı + birim maliyet, seçtiğiniz depoya açılış tarihiyle \"Devir\" stok girişi olarak yazılır "
              "(ortalama maliyete girer). Satış fiyatı KDV dahil, alış fiyatı KDV hariç kabul edilir."
            : "Açılış bakiyesi: \"Borç Bakiyesi\" (müşteri size borçlu) / \"Alacak Bakiyesi\" (siz borçlusunuz) "
              "sütunları ya da tek \"Bakiye\" sütunu (+ borç, \u2212 alacak). Açılış tarihiyle \"DEVIR\" hareketi "
              "olarak yazılır.",
        yaziTipi(13), R::ikincil);
    auto *metinler = new QWidget;
    metinler->setLayout(pay(
        sutun({adimlar({"\"Şablon İndir\" ile örnek dosyayı alın ya da eski programınızdan aldığınız Excel listesini "
                        "kullanın.",
                        "Sütun başlıkları otomatik tanınır (ör. \"Ünvan\", \"Vergi No\", \"Stok Adı\", \"Barkod\", "
                        "\"Satış Fiyatı\").",
                        "\"Excel Seç\" ile dosyayı seçin; önizlemede hatalı satırlar kırmızı görünür, onlar atlanır.",
                        "\"Aktar\"a basın. Aynı dosyayı tekrar aktarırsanız kayıtlar güncellenir, mükerrer açılmaz."}),
               notu->sarili(), rozetler},
              16),
        0));
    metinler->setMaximumWidth(900); // longer lines are hard to read
    auto *kart = new Kart({.baslik = stok ? "Stokları Excel ile aktarın" : "Carileri Excel ile aktarın"},
                          satir({esnek(metinler, 100), esnek()}));
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    return new Kaydirma(pay(sutun({kart, esnek()}), kenar, 0, kenar, kenar));
}

// ---------------------------------------------------------------- the preview
static std::pair<QString, RozetTuru> durumRozeti(const AktarimSatiri &s)
{
    // Asked first because a row that has been written may still lack a mevcutId and would then
    // show as new.
    if (s.aktarildi)
        return {"Aktarıldı", RozetTuru::notr};
    return s.mevcutId.isNull() ? std::pair(QString("Yeni"), RozetTuru::basari)
                               : std::pair(QString("Güncellenecek"), RozetTuru::bilgi);
}

static Sutun<AktarimSatiri> hucreSutunu(const QString &baslik, const QString &alan, const SutunBicimi &bicim)
{
    // The field name is captured by value, since the column calls this long after the parameters
    // here are gone.
    return metinSutunu(baslik, [alan](const AktarimSatiri &s) { return s.deger(alan); }, bicim);
}

// As it was typed, but sorted as a number.
static Sutun<AktarimSatiri> sayiHucresi(const QString &baslik, const QString &alan, int genislik, bool gizlenebilir)
{
    auto s = hucreSutunu(baslik, alan, {.genislik = genislik, .gizlenebilir = gizlenebilir, .sayisal = true});
    s.saga = true;
    // As text, "100" would come before "20". A cell that can't be read as a number gets an empty
    // key instead of a made-up value.
    s.siralama = [alan](const AktarimSatiri &satir) -> SiraAnahtari {
        const auto sayi = aktarilanSayi(satir.deger(alan));
        return sayi ? SiraAnahtari(sayi->yaklasik()) : SiraAnahtari();
    };
    return s;
}

// The place of the name in both sets of columns built below, after row number, status and code,
// counted from 0. onizleme() relies on it, so a column added before the name has to raise it.
static constexpr int AdSutunu = 3;
static QList<Sutun<AktarimSatiri>> onizlemeSutunlari(bool stok)
{
    auto satirNo = metinSutunu("Satır", &AktarimSatiri::satirNo, {.genislik = 60, .sayisal = true});
    satirNo.siralama = [](const AktarimSatiri &s) -> SiraAnahtari { return qint64(s.satirNo); };

    const auto durumMetni = [](const AktarimSatiri &s) {
        return s.hatalar.isEmpty() ? durumRozeti(s).first : s.hatalar.join("; ");
    };
    auto durum = metinSutunu("Durum", durumMetni, {.genislik = 260, .gizlenebilir = false});
    // A row with errors shows their text in red, wrapped so that several reasons can be read. One
    // without errors shows just its badge, with no text beside it.
    durum.hucre = [=](const AktarimSatiri &s) {
        return s.hatalar.isEmpty() ? Hucre{.metin = {}, .rozetler = {durumRozeti(s)}}
                                   : Hucre{.metin = durumMetni(s), .renk = R::hata, .sarili = true};
    };

    const auto adSutunu = [](const QString &baslik, const QString &alan) {
        auto s = hucreSutunu(baslik, alan, {.esneklik = 3, .gizlenebilir = false});
        s.hucre = [alan](const AktarimSatiri &satir) {
            return Hucre{.metin = satir.deger(alan), .agirlik = QFont::DemiBold};
        };
        return s;
    };
    QList<Sutun<AktarimSatiri>> sutunlar{satirNo, durum, hucreSutunu("Kod", "kod", {.genislik = 110})};
    if (stok)
        return sutunlar << adSutunu("Stok adı", "ad")
                        << hucreSutunu("Birim", "birim", {.genislik = 70, .gizlenebilir = false})
                        << hucreSutunu("KDV", "kdv_orani", {.genislik = 56, .gizlenebilir = false, .sayisal = true})
                        << sayiHucresi("Satış", "satis", 90, false) << sayiHucresi("Miktar", "miktar", 90, false)
                        << sayiHucresi("Maliyet", "maliyet", 90, true);

    // A balance of zero becomes no value at all, so that the cell does not look as if an opening
    // would be written.
    const auto bakiye = [](AktarimSatiri s) { // a copy: it takes note of what can't be read
        const Ondalik b = AktarimServisi::cariBakiye(s);
        return b.sifir() ? std::nullopt : std::optional(b);
    };
    // The sign is replaced by a letter: 250 is shown with (B) for a debit balance, and -250 as 250
    // with (A) for a credit one.
    const auto bakiyeYazisi = [](const Ondalik &b) {
        return Bicim::tutar(b.mutlak()) + (b.pozitif() ? " (B)" : " (A)");
    };
    return sutunlar << adSutunu("Ünvan", "unvan")
                    << hucreSutunu("VKN/TCKN", "vergi_no", {.genislik = 115, .gizlenebilir = false, .sayisal = true})
                    << hucreSutunu("İl", "il", {.genislik = 100})
                    << tutarSutunu("Açılış bakiyesi", [=](const AktarimSatiri &s) { return bakiye(s); },
                                   {.genislik = 140, .yazi = bakiyeYazisi});
}

// Who adds what his goods cost to a list that is in already has to know that this belongs to their opening.
static QString acilistaki(const AktarimOzeti &ozet) { return ozet.sutunVar("miktar") ? " (miktar ve maliyet)" : ""; }

// Needs a summary, which goster() makes sure of. Columns that the file lacks are collected first
// and named under the toolbar, because a missing column leaves existing cards as they are, unlike
// an empty cell.
QWidget *AktarimEkrani::onizleme()
{
    QStringList eksikler;
    for (const AktarimAlani &a : alanlar())
        if (!ozet->sutunVar(a.alan))
            eksikler << a.baslik;

    auto *suzgec =
        new FiltreSecimi<>({{"tumu", "Tüm satırlar"}, {"hata", "Hatalılar"}, {"iyi", "Aktarılacaklar"}}, 150, filtre);
    auto sutunlar = onizlemeSutunlari(mod() == Stoklar);
    if (kabuk == KabukTuru::Mobil)
        sutunlar.move(AdSutunu, 0); // a card is headed by its first one
    auto *tablo = new VeriTablosu<AktarimSatiri>(kabuk, sutunlar, 1000,
                                                 [](const AktarimSatiri &s) { return QString::number(s.satirNo); });
    tablo->birimVer("satır");
    // Keeps the choice in filtre, from which the next preview starts. Under "iyi" only rows still
    // waiting are left, so written ones are found under "tumu". The table's test holds its own
    // copy of the choice and does not look at the member later.
    const auto suz = [=, this] {
        filtre = suzgec->deger();
        tablo->suz([secilen = filtre](const AktarimSatiri &s) {
            return secilen == "hata" ? !s.hatalar.isEmpty() : secilen != "iyi" || s.bekliyor();
        });
    };
    connect(suzgec, &SecimTemeli::degisti, tablo, suz);
    // Sets the filter before the rows arrive, since a choice kept from the last preview raises no
    // signal.
    suz();
    tablo->satirlariVer(ozet->satirlar);

    auto *dosyaAdi = new Yazi({}, yaziTipi(13, QFont::DemiBold));
    // Shortened in the middle, so that both the beginning of the name and its extension stay
    // readable.
    dosyaAdi->setText(dosyaAdi->fontMetrics().elidedText(QFileInfo(dosya).fileName(), Qt::ElideMiddle, 260) +
                      QString(" · %1 satır").arg(ozet->satirlar.size()));
    // A count of zero is hidden for errors and for written rows, while "0 yeni" and "0
    // güncellenecek" stay as an answer in themselves.
    const auto rozet = [](int kac, const QString &ad, RozetTuru tur) {
        auto *r = new Rozet(QString::number(kac) + ad, tur);
        if (!kac && (tur == RozetTuru::hata || tur == RozetTuru::notr))
            r->hide();
        return r;
    };
    auto *duzen = sutun({new AracSatiri(kabuk, {dosyaAdi, rozet(ozet->aktarilan(), " aktarıldı", RozetTuru::notr),
                                                rozet(ozet->yeni(), " yeni", RozetTuru::basari),
                                                rozet(ozet->guncelle(), " güncellenecek", RozetTuru::bilgi),
                                                rozet(ozet->hatali(), " hatalı (atlanır)", RozetTuru::hata), suzgec})});
    const auto altinaYaz = [&](QWidget *w) {
        const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
        duzen->addLayout(pay(satir({w}), kenar, 0, kenar, 8));
    };
    if (const int kalan = ozet->acilisiKalan()) { // a list of the program, with new prices, has today's amounts
        auto *acilislar = new OnayKutusu(QString("Kayıtlı %1 kartın açılışını da yaz").arg(kalan) + acilistaki(*ozet),
                                         ozet->acilislarDa);
        // The tick is stored in the summary and not in the widget. It thus survives a rebuilt
        // preview, and degisecekler() as well as the run, which shares the summary, find it there.
        connect(acilislar, &AlanCercevesi::degisti, this, [=, this] { ozet->acilislarDa = acilislar->deger(); });
        altinaYaz(acilislar);
    }
    if (!eksikler.isEmpty())
        altinaYaz((new Yazi("Dosyada olmayan sütunlar: " + eksikler.join(", "), yaziTipi(12), R::ikincil))->sarili());
    duzen->addWidget(new ListeGovdesi(kabuk, tablo), 1);
    auto *w = new QWidget;
    w->setLayout(pay(duzen, 0));
    return w;
}

// The exchange leaves ozet null before the old summary is handed on. A run holds a shared pointer
// of its own, so its rows stay alive.
void AktarimEkrani::ozetiBirak()
{
    if (ozet)
        arkaPlandaBirak(std::exchange(ozet, {}));
}

// ---------------------------------------------------------------- files
void AktarimEkrani::sablonIndir()
{
    // Starts with a single empty row. The loop adds a heading and its example together, so the two
    // stay in step.
    RaporVerisi veri{.baslik = mod() == Stoklar ? "Zelmora Stok Aktarim Sablonu" : "Zelmora Cari Aktarim Sablonu",
                     .satirlar = {{}},
                     .yalin = true};
    for (const AktarimAlani &a : alanlar()) {
        veri.sutunlar << RaporSutunu{.baslik = a.baslik, .sayisal = a.sayisal, .genislik = 20};
        veri.satirlar.first() << a.ornek;
    }
    (void)excelIndir(this, veri);
}

Gorev<> AktarimEkrani::dosyaSectir()
{
    const QString yol =
        co_await dosyaSec(this, {.baslik = "Excel Seç", .suzgec = "Excel veya CSV dosyası (*.xlsx *.csv)"});
    // An empty path means that no file was chosen. The other two are asked after the dialog,
    // because work may have begun or the mode may have changed while it was open.
    if (yol.isEmpty() || mesgul || mod() == KasaBanka)
        co_return;
    dosya = yol;
    co_await dosyaOku();
}

// Also called again for the same path, when units have been added or another depot is chosen. The
// mode can't change meanwhile, as its selection is disabled while mesgul is set.
Gorev<> AktarimEkrani::dosyaOku()
{
    mesgul = true;
    ozetiBirak();
    goster();
    // Noted before the reading starts, as the summary compares with the openings of this depot.
    // aktar() reads the file again if another one is chosen by then.
    okunanDepo = depo->deger();
    Tablo tablo;
    try {
        // The path is copied into the task, which therefore does not touch a member of the screen
        // from the background.
        tablo = co_await arkaPlanda([yol = dosya] { return tabloDosyasiOku(yol); });
        Gorev<AktarimOzeti> hazirlanan =
            mod() == Stoklar ? servis.stokHazirla(tablo, okunanDepo) : servis.cariHazirla(tablo);
        ozet = std::make_shared<AktarimOzeti>(co_await std::move(hazirlanan));
        // With errors in the file, the preview opens on those rows, which need attention first.
        // After an exception ozet stays empty and goster() falls back to the help.
        filtre = ozet->hatali() ? "hata" : "tumu";
    } catch (const std::exception &) {
        hataGoster(this);
    }
    arkaPlandaBirak(std::move(tablo));
    mesgul = false;
    goster();
}

// ---------------------------------------------------------------- writing
static QString degisecekler(const AktarimOzeti &ozet, QDate acilis)
{
    // Puts together what the question in aktar() has to warn of; with nothing to say the result is
    // empty. Six changes are listed at most: of nine, the last three appear as a number.
    constexpr qsizetype enCok = 6;
    QString metin;
    if (const int kalan = ozet.acilisiKalan(); kalan && !ozet.acilislarDa)
        metin = QString("Kayıtlı %1 kartın açılışı değişmez%2.\n").arg(kalan).arg(acilistaki(ozet));
    // Collects the openings that would move to another day. Rows whose opening is left alone count
    // only if the user has ticked that openings are written too.
    QList<QDate> eskiGunler;
    for (const AktarimSatiri &s : ozet.satirlar)
        if (s.bekliyor() && s.acilisGunu.isValid() && s.acilisGunu != acilis && (ozet.acilislarDa || !s.acilisiKalir))
            eskiGunler << s.acilisGunu;
    if (!eskiGunler.isEmpty()) {
        // The list must not be empty here, as minmax has no result for an empty range. If the
        // smallest and the largest day are equal, one day is printed instead of a span.
        const auto [ilk, son] = std::ranges::minmax(eskiGunler);
        metin +=
            QString("Kayıtlı %1 kartın açılışı %2 gününe taşınır (şimdi %3). Taşınmasın isterseniz vazgeçip açılış "
                    "tarihine eski günü yazın.\n")
                .arg(QString::number(eskiGunler.size()), Bicim::tarih(acilis),
                     Bicim::tarih(ilk) + (ilk == son ? QString() : " – " + Bicim::tarih(son)));
    }
    const QStringList degisenler = ozet.degisenler + (ozet.acilislarDa ? ozet.acilislar : QStringList());
    if (!degisenler.isEmpty())
        metin += "Kayıtlı kartlarda değişecekler:\n" + degisenler.mid(0, enCok).join(u'\n') + u'\n';
    // The size is signed, so with four changes this is -2 and the line is left out.
    if (const auto kalan = degisenler.size() - enCok; kalan > 0)
        metin += QString("… ve %1 değişiklik daha\n").arg(kalan);
    if (ozet.bedelsiz)
        metin += QString("%1 yeni stokun maliyeti yok: bedelsiz sayılır, kârı olduğundan yüksek görünür. Dosyaya "
                         "\"Birim Maliyet\" ya da \"Alış Fiyatı\" sütunu ekleyin.\n")
                     .arg(ozet.bedelsiz);
    return metin.isEmpty() ? metin : '\n' + metin + '\n';
}

Gorev<> AktarimEkrani::aktar()
{
    const bool stok = mod() == Stoklar;
    if (mesgul || !ozet)
        co_return;
    if (stok && depo->deger().isEmpty())
        co_return bildir(this, "Açılış miktarları için depo seçin.", RozetTuru::uyari);
    if (stok && depo->deger() != okunanDepo) // another one has other openings
        co_await dosyaOku();
    // Counted after the possible second reading, which may have failed and left no summary, or
    // have found nothing that can be written.
    const int kac = ozet ? ozet->aktarilacak() : 0;
    if (!kac)
        co_return;

    // Copied before the question, so that the day the user agrees to is the one written, even if
    // the field changes afterwards.
    const QDate tarih = acilis;
    QString soru = QString("%1 %2 aktarılacak (%3 yeni, %4 güncelleme)")
                       .arg(QString::number(kac), stok ? "stok" : "cari", QString::number(ozet->yeni()),
                            QString::number(ozet->guncelle()));
    if (const int hatali = ozet->hatali())
        soru += QString("; %1 hatalı satır atlanacak").arg(hatali);
    soru += ".\n" + degisecekler(*ozet, tarih) + "Açılış bakiyeleri " + Bicim::tarih(tarih) +
            " tarihiyle \"DEVIR\" evrak numarasıyla yazılır. Aynı dosyayı tekrar aktarırsanız kayıtlar güncellenir, "
            "mükerrer açılmaz.";
    if (!co_await onayIste(this, "Aktarımı başlat", "Aktar", soru) || mesgul || !ozet)
        co_return;

    // Both are set before goster(): mesgul locks the controls, and aktarilacak lets ilerledi()
    // work and makes kaydedilmemis() true.
    mesgul = true;
    aktarilacak = kac;
    goster();
    // The run can outlast the screen, so progress is reported through a QPointer, which is null by
    // then.
    const auto ilerle = [ekran = QPointer(this)](int biten) {
        if (ekran)
            ekran->ilerledi(biten);
    };
    // Goes on when the screen has been closed.
    const auto yazilan =
        co_await yaz(this, [=, &kap = kap, &servis = servis, ozet = ozet, depoId = depo->deger()]() -> Gorev<int> {
            co_await tazele(senkronSaglayici(kap)); // another device may have brought in the same file
            co_return co_await (stok ? servis.stokAktar(ozet, tarih, depoId, ilerle)
                                     : servis.cariAktar(ozet, tarih, ilerle));
        });
    mesgul = false;
    aktarilacak = 0;
    // yazilan is empty when the writing gave no result, which is not the same as 0 rows written.
    // In that case no message is given here and the summary stays for another attempt.
    if (yazilan)
        senkronSaglayici(kap).tetikle();
    // When 47 of 50 rows were written, the summary is kept and the filter set to the faulty ones,
    // so that the other three can be looked at. It is dropped only after complete success.
    if (yazilan == kac) {
        bildir(this, QString("%1 kayıt aktarıldı. Sunucuya gönderim arka planda sürer (Senkron Durumu).").arg(kac));
        ozetiBirak();
    } else if (yazilan) {
        bildir(this, QString("%1 kayıt aktarıldı, %2 satır aktarılamadı (kırmızı).").arg(*yazilan).arg(kac - *yazilan),
               RozetTuru::uyari);
        filtre = "hata";
    }
    goster();
}

Gorev<> AktarimEkrani::bakiyeleriKaydet()
{
    // No value means busy, or a field that can't be saved and is marked; an empty list means that
    // nothing was typed. Just the second case needs a message.
    const auto girilenler = mesgul ? std::nullopt : bakiyeler->girilenler();
    if (!girilenler)
        co_return;
    if (girilenler->isEmpty())
        co_return bildir(this, "Değiştirilecek bakiye yok.", RozetTuru::uyari);
    const QDate tarih = acilis;
    // Asks only if an account was opened on an earlier day. mesgul is looked at again after the
    // answer, since other work may have started during the question.
    if (const QStringList onceler = bakiyeler->dahaOnceAcilanlar(tarih);
        !onceler.isEmpty() &&
        (!co_await onayIste(this, "Açılış günü değişiyor", "Yine de kaydet",
                            QString("Şu hesapların açılışı %1 gününe taşınır, ondan önceki günler açılışsız kalır:\n%2"
                                    "\n\nYalnız tutar yanlışsa vazgeçip açılış tarihine eski günü yazın.")
                                .arg(Bicim::tarih(tarih), onceler.join(u'\n')),
                            true) ||
         mesgul))
        co_return;
    mesgul = true;
    goster();
    const bool kaydedildi = co_await yaz(
        this, [=, &servis = servis] { return servis.kasaBankaAcilis(*girilenler, tarih); },
        "Açılış bakiyeleri kaydedildi.");
    // After a failure the typed amounts stay, so they can be saved again. The balances are loaded
    // before mesgul is cleared, which keeps the fields locked until the new ones are there.
    if (kaydedildi)
        bakiyeler->temizle();
    co_await bakiyeler->yukle();
    mesgul = false;
    goster();
}
