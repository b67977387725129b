/*
 * Imports a bank statement into one lira account: reads the file, suggests what each line becomes,
 * lets the user correct it and posts the lines that are ready. `dosyaSectir` fills `kalemler` and
 * settles `hesapId`, and `goster` derives what is visible from that state. `aktar` matches the
 * lines once more, asks for confirmation and starts `sirayla`, which works on its own copies and
 * reports back by line number, so it can finish without the screen. While `mesgul` is set, no
 * other file is read and no other posting starts.
 */
#include "ekstre_ekrani.h"

#include "cekirdek/senkron/tazele.h"
#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/ekstre/cari_onerici.h"
#include "moduller/cari/ekran/cari_sec.h"
#include "moduller/cari/taksit_odemesi.h"
#include "ortak/bilesenler/adimlar.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/ilerleme_cubugu.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/sirket.h"
#include "ortak/yetki.h"
#include "temel/metin.h"

#include <QAccessible>
#include <QMenu>

using banka::BankaEkstresiSatiri;
using banka::EkstreIslem;
using banka::Mevcut;

static const QList<std::pair<EkstreIslem, QString>> islemAdlari{{EkstreIslem::cari, "Cari (tahsilat / ödeme)"},
                                                                {EkstreIslem::masraf, "Masraf / Komisyon"},
                                                                {EkstreIslem::faiz, "Faiz"},
                                                                {EkstreIslem::diger, "Diğer"},
                                                                {EkstreIslem::atla, "Aktarma"}};
static const QString hesapSecin = "Önce ekstrenin ait olduğu banka hesabını seçin.";

static QString islemAdi(EkstreIslem islem)
{
    // The result of the search is used without a test, so each operation that a line can carry
    // needs an entry in `islemAdlari`.
    return std::ranges::find(islemAdlari, islem, &std::pair<EkstreIslem, QString>::first)->second;
}

static QString bulunanCari(const EkstreKalemi &k) { return k.cari.bos() ? QString() : kodluCariAdi(k.cari); }

// The first test that fits wins, so their order is the priority. A line with an error shows the
// error even if its customer is missing as well, and "Hazır" is what remains when nothing else
// applies.
static std::pair<QString, RozetTuru> durum(const EkstreKalemi &k)
{
    if (!k.hata.isEmpty())
        return {"Hata", RozetTuru::hata};
    if (k.aktarildi)
        return {"Aktarıldı", RozetTuru::basari};
    if (k.mukerrer())
        return {"Daha önce aktarılmış", RozetTuru::notr};
    if (k.atlanan())
        return {k.eslesme.mevcut == Mevcut::cek      ? "Çek / senet"
                : k.eslesme.mevcut == Mevcut::masraf ? "Tekrarlayan masraf"
                                                     : "Girilmiş olabilir",
                RozetTuru::uyari};
    if (k.islem == EkstreIslem::atla)
        return {"Aktarılmayacak", RozetTuru::notr};
    return k.cariEksik() ? std::pair(QString("Cari seçin"), RozetTuru::uyari)
                         : std::pair(QString("Hazır"), RozetTuru::bilgi);
}

// What is done steps back, so that the eye finds what is left to do.
static QColor yaziRengi(const EkstreKalemi &k) { return k.bitti() ? R::ikincil : R::metin; }

// In a narrow window both amounts share a column, so that the account and the state of a line stay in view.
static constexpr int genisTablo = 1080;
// The values are positions in the list that `sutunlar` returns: 0 is the date, 1 the description,
// and the named ones run from 2 to 6. A column put in before them shifts the rest, and
// `resizeEvent` would then hide the wrong ones.
enum EkstreSutunu { GirisSutunu = 2, CikisSutunu, TutarSutunu, IslemSutunu, DarIslemSutunu };

QList<Sutun<EkstreKalemi>> EkstreEkrani::sutunlar()
{
    // Wraps a column so that its cells keep their text but take the colour of the line. The text
    // function is copied into the new cell function, which lives on with the returned column.
    const auto sonuk = [](Sutun<EkstreKalemi> sutun) {
        sutun.hucre = [metin = sutun.metin](const EkstreKalemi &k) {
            return Hucre{.metin = metin(k), .renk = yaziRengi(k)};
        };
        return sutun;
    };
    const auto tutar = [&](const char *baslik, bool giris) {
        // An amount stands in one of the two columns without its sign: an outgoing line of −250
        // shows 250 under "Çıkış" and nothing under "Giriş". The shared column of the narrow
        // layout shows the amount as it is.
        return sonuk(tutarSutunu(baslik,
                                 [giris](const EkstreKalemi &k) {
                                     return k.satir.giris() == giris ? std::optional(k.satir.tutar.mutlak())
                                                                     : std::nullopt;
                                 },
                                 {.genislik = 115}));
    };
    auto aciklama = metinSutunu("Açıklama", [](const EkstreKalemi &k) { return k.satir.aciklama; }, {.esneklik = 3});
    aciklama.hucre = [](const EkstreKalemi &k) {
        return Hucre{.metin = k.satir.aciklama, .renk = yaziRengi(k), .sarili = true};
    };
    auto islem = metinSutunu("İşlem", [](const EkstreKalemi &k) { return islemAdi(k.islem); }, {.genislik = 200});
    // A finished line has plain text, the others a cell that opens the menu. The callback keeps
    // the number of the line and not its address, because the rows are handed over anew with each
    // `goster`.
    islem.hucre = [this](const EkstreKalemi &k) {
        return k.bitti() ? Hucre{.metin = islemAdi(k.islem), .renk = R::ikincil}
                         : Hucre{.metin = islemAdi(k.islem),
                                 .basinca = [this, no = k.satir.no] { islemSectir(no); },
                                 .secim = true};
    };
    // The same column at 160 instead of 200. `resizeEvent` shows one of the two and hides the
    // other.
    auto darIslem = islem;
    darIslem.genislik = 160;
    auto cari = metinSutunu("Cari", bulunanCari, {.esneklik = 2});
    // The order of the tests matters. A line left out shows the record it was matched with, a
    // duplicate or one that needs no customer stays blank, and a posted one shows its customer
    // without a callback. Only what is left can be pressed to choose a customer.
    cari.hucre = [this](const EkstreKalemi &k) {
        if (k.atlanan()) // the eye tells at once whether it is the same
            return Hucre{.metin = k.eslesme.kayit, .renk = R::ikincil, .sarili = true};
        if (k.islem != EkstreIslem::cari || k.mukerrer())
            return Hucre{};
        if (k.aktarildi)
            return Hucre{.metin = bulunanCari(k), .renk = R::ikincil, .sarili = true};
        const auto sec = [this, no = k.satir.no] { (void)cariSectir(no); };
        return k.cari.bos() ? Hucre{.metin = "Cari seçin…",
                                    .agirlik = QFont::Bold,
                                    .renk = R::c(0x8A3A06),
                                    .basinca = sec,
                                    .sarili = true}
                            : Hucre{.metin = bulunanCari(k), .renk = R::marka, .basinca = sec, .sarili = true};
    };
    auto durumSutunu = rozetSutunu("Durum", durum, {.genislik = 164});
    // `rozet` keeps the first cell function, which this assignment replaces. Without the copy the
    // new function would have nothing to take the badge from.
    durumSutunu.hucre = [rozet = durumSutunu.hucre, kartta = kabuk == KabukTuru::Mobil](const EkstreKalemi &k) {
        Hucre h = rozet(k);
        (kartta ? h.metin : h.ipucu) = k.hata; // nothing hovers over a card
        return h;
    };
    return {sonuk(tarihSutunu("Tarih", [](const EkstreKalemi &k) { return k.satir.tarih; }, {.genislik = 104})),
            aciklama,
            tutar("Giriş", true),
            tutar("Çıkış", false),
            sonuk(tutarSutunu("Tutar", [](const EkstreKalemi &k) { return k.satir.tutar; })),
            islem,
            darIslem,
            cari,
            durumSutunu};
}

EkstreEkrani::EkstreEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    dosyaDugmesi = new AracDugmesi("Ekstre Dosyası Seç", "belge", DugmeTuru::birincil);
    aktarDugmesi = new AracDugmesi("Aktar", "tamam", DugmeTuru::birincil);
    hesap = new FiltreSecimi<>({}, 280);
    suzgec = new FiltreSecimi<>({{"tumu", "Tüm satırlar"},
                                 {"eksik", "Cari seçilmemiş"},
                                 {"mukerrer", "Daha önce aktarılmış"},
                                 {"olabilir", "Girilmiş olabilir"},
                                 {"hata", "Hatalı"}},
                                190, "tumu");
    dosyaBilgisi = new Yazi({}, yaziTipi(12.5), R::ikincil);
    if (kabuk == KabukTuru::Mobil)
        dosyaBilgisi->sarili();
    tutarsizlar = (new Yazi({}, yaziTipi(12.5, QFont::DemiBold), R::hata))->sarili();
    tutarsizlar->setContentsMargins(kabuk == KabukTuru::Mobil ? 14 : 18, 0, 18, 10);
    // Rows are known by their line number, the same text that `sec` is given elsewhere, so a line
    // can be selected again after the list was rebuilt.
    tablo = new VeriTablosu<EkstreKalemi>(kabuk, sutunlar(), 840,
                                          [](const EkstreKalemi &k) { return QString::number(k.satir.no); });
    tablo->birimVer("satır");
    tabloYeri = new ListeGovdesi(kabuk, tablo);
    yardimYeri = yardim();
    ilerlemeYeri = ilerleme();

    setLayout(sutun({
        new SayfaBasligi(
            *this,
            {.baslik = "Ekstre Aktar", .altBaslik = "Banka › Ekstre Aktar", .ikon = "banka", .renk = R::c(0x2563EB)},
            {dosyaDugmesi, aktarDugmesi}),
        new AracSatiri(kabuk, {hesap, suzgec, dosyaBilgisi}),
        tutarsizlar,
        esnek(tabloYeri),
        esnek(yardimYeri),
        esnek(ilerlemeYeri),
    }));
    setFocusProxy(hesap);

    connect(dosyaDugmesi, &QAbstractButton::clicked, this, [this] { (void)dosyaSectir(); });
    connect(aktarDugmesi, &QAbstractButton::clicked, this, [this] { (void)aktar(); });
    connect(tablo, &TabloGorunumu::acildi, this, &EkstreEkrani::kalemiAc);
    // The lines were matched against the movements of `hesapId`, so they are dropped when another
    // account is chosen. Nothing happens while work is going on, or when the value is still that
    // account, as after the choices were merely renewed.
    connect(hesap, &SecimTemeli::degisti, this, [this] {
        if (mesgul || hesap->deger() == hesapId)
            return;
        kalemler.clear();
        goster();
    });
    connect(suzgec, &SecimTemeli::degisti, this, &EkstreEkrani::goster);
    bankaHesaplariSaglayici(kap).izle(this, [this](const Satirlar &hesaplar) {
        Secenekler<QString> secenekler{{"", "Banka hesabı seçin"}};
        for (const Satir &h : hesaplar)
            if (h.metin("doviz_kod") == "TRY")
                secenekler.append({h.metin("id"), hesapAdi(h)});
        // The account of the loaded lines may have left the list. It is put back under the name it
        // still shows, since losing it would change the field's value and make the handler above
        // drop the lines.
        if (!kalemler.isEmpty() && !kullanilir(hesapId)) // what was reviewed stays, in case it comes back
            secenekler.append({hesapId, hesap->currentText()});
        hesap->setSecenekler(secenekler);
    });
    goster();
}

// ---------------------------------------------------------------- what it shows
void EkstreEkrani::resizeEvent(QResizeEvent *e)
{
    Ekran::resizeEvent(e);
    // At a width of 1079 the shared amount and the narrow operation column are shown, at 1080 the
    // two amount columns and the wide one. On mobile it is the wide set at any width.
    const bool dar = kabuk != KabukTuru::Mobil && width() < genisTablo;
    for (const EkstreSutunu s : {GirisSutunu, CikisSutunu, IslemSutunu})
        tablo->sutunGoster(s, !dar);
    for (const EkstreSutunu s : {TutarSutunu, DarIslemSutunu})
        tablo->sutunGoster(s, dar);
}

QWidget *EkstreEkrani::yardim() const
{
    auto *sirasi = adimlar(
        {"Bankanızın internet şubesinden hesap hareketlerini (ekstre) Excel ya da CSV olarak indirin.",
         "Yukarıdan ekstrenin ait olduğu banka hesabını seçin, sonra \"Ekstre Dosyası Seç\"e basın.",
         "Her hareket için işlem önerilir: açıklamada müşterinin adı, vergi numarası ya da IBAN'ı geçiyorsa cari "
         "otomatik seçilir. Seçilemeyenlerde \"Cari seçin…\" yazısına basıp cariyi seçin; masraf, faiz gibi satırların "
         "işlemini değiştirin.",
         "\"Aktar\"a basın. Para girişi carinin tahsilatı, çıkışı cariye ödeme olarak hem banka hesabına hem carinin "
         "hesabına işlenir."});
    auto *notu = new Yazi("Aynı ekstreyi tekrar yüklerseniz daha önce aktarılmış hareketler (aynı tarih, tutar ve "
                          "açıklama) \"Daha önce aktarılmış\" olarak işaretlenir ve tekrar yazılmaz. Bu sayede her "
                          "hafta ya da ay sonunda yeni ekstreyi rahatça yükleyebilirsiniz. Yalnız TL hesaplar "
                          "aktarılır.",
                          yaziTipi(12), R::ikincil);
    auto *kart = new Kart({.baslik = "Banka ekstresini aktarın", .icBosluk = 20},
                          sutun({sirasi, cizgi(R::inceAyirac), notu->sarili()}, 16));
    kart->setMaximumWidth(760);
    auto *w = new Kaydirma(pay(sutun({satir({esnek(kart, 1000), esnek()}), esnek()}), 18, 4, 18, 18));
    return w;
}

QWidget *EkstreEkrani::ilerleme()
{
    ilerlemeYazisi = new Yazi({}, yaziTipi(14, QFont::DemiBold));
    ilerlemeYazisi->setAlignment(Qt::AlignCenter);
    cubuk = new IlerlemeCubugu;
    auto *kutu = new QWidget;
    kutu->setMaximumWidth(420);
    kutu->setLayout(sutun({ilerlemeYazisi, cubuk}, 12));
    auto *w = new QWidget;
    w->setLayout(sutun({esnek(), satir({esnek(), esnek(kutu, 1000), esnek()}), esnek()}));
    return w;
}

// Rebuilds the visible state from the members, so whoever changes the lines, the filter or the
// busy flag calls this afterwards.
void EkstreEkrani::goster()
{
    const bool bos = kalemler.isEmpty();
    const auto hazirlar = std::ranges::count_if(kalemler, &EkstreKalemi::hazir);
    aktarDugmesi->setText(QString("Aktar (%1)").arg(hazirlar));
    aktarDugmesi->setVisible(!bos);
    aktarDugmesi->setEnabled(!mesgul && hazirlar);
    dosyaDugmesi->turVer(bos ? DugmeTuru::birincil : DugmeTuru::cerceveli);
    dosyaDugmesi->setEnabled(!mesgul);
    suzgec->setVisible(!bos);

    QStringList bilgi{dosyaBilgisi->fontMetrics().elidedText(dosyaAdi, Qt::ElideMiddle, 260),
                      QString("%1 hareket").arg(kalemler.size())};
    // The unread lines include those listed in `tutarsizlar`, which get a text of their own below.
    // With 5 unread and 2 of them listed, this says 3; a difference of 0 adds nothing.
    if (const auto toplamlar = okunan.okunmayan - okunan.tutarsizlar.size())
        bilgi << QString("%1 satır okunmadı (toplam/devir)").arg(toplamlar);
    // A null `acilis` sorts before any valid date, so no line then counts as earlier than the
    // opening.
    if (const auto onceki = std::ranges::count_if(kalemler, [&](const auto &k) { return k.satir.tarih < acilis; }))
        bilgi << QString("%1 satır hesabın açılışından (%2) önce").arg(onceki).arg(Bicim::tarih(acilis));
    const auto var = [this](Mevcut m) {
        return std::ranges::any_of(kalemler, [m](const EkstreKalemi &k) { return k.eslesme.mevcut == m; });
    };
    if (var(Mevcut::cek))
        bilgi << "çek ve senetlerin durumu Çek / Senet ekranından değiştirilir";
    if (var(Mevcut::masraf))
        bilgi << "tekrarlayan masrafların fişi Masraf Fişleri ekranından kesilir";
    dosyaBilgisi->setText(bilgi.join(" · "));
    dosyaBilgisi->setVisible(!bos);
    constexpr int enCok = 10;
    // Of 12 such lines the first 10 are named, followed by an ellipsis.
    tutarsizlar->setText("Okunamadığı için aktarılamayan: " + okunan.tutarsizlar.mid(0, enCok).join(" · ") +
                         (okunan.tutarsizlar.size() > enCok ? " …" : ""));
    tutarsizlar->setVisible(!bos && !okunan.tutarsizlar.isEmpty());

    ilerlemeYeri->setVisible(mesgul);
    // `aktarilacak` is 0 while a file is read. The number of steps is unknown then, so the bar
    // gets no value; during posting, 3 of 12 gives 0.25.
    ilerlemeYazisi->setText(aktarilacak ? QString("Aktarılıyor… %1 / %2").arg(sirasi).arg(aktarilacak)
                                        : QString("Ekstre okunuyor…"));
    cubuk->ver(aktarilacak ? std::optional(double(sirasi) / aktarilacak) : std::nullopt);
    yardimYeri->setVisible(!mesgul && bos);
    tabloYeri->setVisible(!mesgul && !bos);
    // The table is hidden now and is not filled. The call that ends the work comes here again with
    // `mesgul` off and brings it up to date.
    if (mesgul)
        return;
    tablo->suz([secilen = suzgec->deger()](const EkstreKalemi &k) {
        return secilen == "eksik"      ? k.cariEksik()
               : secilen == "mukerrer" ? k.mukerrer()
               : secilen == "olabilir" ? k.atlanan()
               : secilen == "hata"     ? !k.hata.isEmpty()
                                       : true;
    });
    tablo->satirlariVer(kalemler);
}

void EkstreEkrani::mesgulVer(bool m)
{
    mesgul = m;
    const QWidget *odakta = window()->focusWidget();
    // Asked before anything is disabled, because Qt takes the focus away from a widget that gets
    // disabled. When the work ends, a focus still resting at `klavyeninYeri` counts as being here,
    // so the keyboard goes to the table; a focus moved elsewhere in the meantime is left alone.
    const bool burada = odakta && (odakta == this || isAncestorOf(odakta) || odakta == klavyeninYeri);
    hesap->setEnabled(!m);
    goster();
    klavyeninYeri = m && burada ? window()->focusWidget() : nullptr; // where it got to as the buttons wait as well
    if (!m && burada && isVisible() && !kalemler.isEmpty())          // nobody has gone on elsewhere
        tablo->setFocus();
}

// Asks the list of accounts and not the choices of the field, as those may still hold an account
// that has gone.
bool EkstreEkrani::kullanilir(const QString &id) const
{
    return std::ranges::any_of(bankaHesaplariSaglayici(kap).deger(),
                               [&](const Satir &h) { return h.metin("id") == id && h.metin("doviz_kod") == "TRY"; });
}

// ---------------------------------------------------------------- reading a file
static constexpr qint64 enCokBoy = 256 << 20;

// `mevcutlar` runs beside `satirlar`: the entry at an index belongs to the line at that index, so
// both need the same length.
static QList<EkstreKalemi> kalemYap(const QList<BankaEkstresiSatiri> &satirlar, const QList<banka::Eslesme> &mevcutlar,
                                    const QDate &acilis, const Satirlar &cariler)
{
    QHash<QString, Satir> idden;
    for (const Satir &c : cariler)
        idden.insert(c.metin("id"), c);
    QList<EkstreKalemi> sonuc;
    for (qsizetype i = 0; i < satirlar.size(); ++i) {
        const BankaEkstresiSatiri &s = satirlar[i];
        EkstreKalemi k{.satir = s, .eslesme = mevcutlar[i]};
        // A duplicate gets no customer. For the others, an id that is empty or not among the
        // customers gives an empty row, which means that none was found.
        if (!k.mukerrer())
            k.cari = idden.value(s.cariId);
        // No operation is suggested for a line that has a match or lies before the opening; it
        // keeps the one that `EkstreKalemi` starts with. A null `acilis` is before any valid date
        // and holds nothing back.
        if (k.eslesme.mevcut == Mevcut::yok && s.tarih >= acilis) // else the opening balance holds it
            k.islem = banka::islemOner(s, s.cariId);
        sonuc << k;
    }
    return sonuc;
}

Gorev<> EkstreEkrani::dosyaSectir()
{
    // Kept across the waits below, so that the matches, the opening date and `hesapId` belong to
    // the same account.
    const QString secilen = hesap->deger();
    if (secilen.isEmpty())
        co_return bildir(this, hesapSecin, RozetTuru::uyari);
    const QString yol = co_await dosyaSec(
        this, {.baslik = "Ekstre Dosyası Seç", .suzgec = "Banka ekstresi (*.xlsx *.xls *.csv *.htm *.html)"});
    // An empty path means that no file was chosen. `mesgul` is asked here because other work may
    // have begun while the dialog was open.
    if (yol.isEmpty() || mesgul)
        co_return;
    mesgulVer(true);
    try {
        const Satirlar cariler = co_await sorguSaglayici(kap).oku(
            "SELECT id, kod, unvan, ad, soyad, vergi_no, tc_kimlik_no, iban FROM cariler WHERE sirket_id = ?"
            " AND silindi = 0",
            {sirketSaglayici(kap).deger()});
        // Reading and parsing run in the background on copies of the path and the customers,
        // without touching a widget. Each line gets its suggested customer here, since the
        // matching that follows gets the lines with that id.
        auto yeni = co_await arkaPlanda([yol, cariler] {
            QFile dosya(yol);
            if (!dosya.open(QIODevice::ReadOnly))
                throw KuralHatasi("Dosya açılamadı: " + dosya.errorString());
            // Asked before `readAll`, so that a larger file is not brought into memory. The limit
            // is 256 × 1.048.576 = 268.435.456 bytes, and a file of just that size is still read.
            if (dosya.size() > enCokBoy)
                throw KuralHatasi("Dosya çok büyük. Ekstreyi daha kısa bir dönem için indirin.");
            auto ekstre = banka::ekstreCoz(banka::ekstreDosyasiOku(dosya.readAll(), QFileInfo(yol).fileName()));
            const banka::CariOnerici onerici(cariler);
            for (BankaEkstresiSatiri &s : ekstre.satirlar)
                s.cariId = onerici.cariOner(s.aciklama);
            return ekstre;
        });
        const auto mevcutlar = co_await banka::ekstreServisiSaglayici(kap).mevcutlar(secilen, yeni.satirlar);
        acilis = co_await banka::ekstreServisiSaglayici(kap).acilisGunu(secilen);
        // `acilis` is a member, so a plain `[=]` would capture `this` and read it from the
        // background. The copy by name prevents that. `kalemler` is replaced only at this point,
        // so a file that cannot be read leaves the earlier lines in place.
        kalemler =
            co_await arkaPlanda([=, acilis = acilis] { return kalemYap(yeni.satirlar, mevcutlar, acilis, cariler); });
        // The lines live in `kalemler` from now on. `okunan` keeps the rest of the result, such as
        // the IBAN and the unread lines, for `goster` and `aktar`.
        yeni.satirlar.clear();
        okunan = yeni;
        // Nothing has been chosen by the user yet, so `kaydedilmemis` stays false until a customer
        // or an operation is.
        incelendi = false;
        dosyaAdi = QFileInfo(yol).fileName();
        hesapId = secilen;
        // Back to all lines, as a filter left from the last file could hide those of the new one.
        suzgec->setDeger("tumu");
    } catch (const std::exception &) {
        hataGoster(this);
    }
    // Reached after success and after an error alike; otherwise the screen would stay locked.
    mesgulVer(false);
}

// ---------------------------------------------------------------- what each line becomes
EkstreKalemi &EkstreEkrani::kalem(int no)
{
    // The number must be in the list, since the result is not tested. After a wait, check that
    // first, as `cariSectir` does. The reference holds only until `kalemler` is replaced or
    // cleared.
    return *std::ranges::find_if(kalemler, [no](const EkstreKalemi &k) { return k.satir.no == no; });
}

void EkstreEkrani::kalemiAc()
{
    const auto k = tablo->secili();
    // A finished line has nothing left to choose, so opening it does nothing.
    if (!k || k->bitti())
        return;
    if (k->islem == EkstreIslem::cari)
        (void)cariSectir(k->satir.no);
    else
        islemSectir(k->satir.no);
}

// Enter goes to the account where there is one to choose, so that the action has a key of its own.
void EkstreEkrani::keyPressEvent(QKeyEvent *e)
{
    // Space counts only while the table itself has the focus and an unfinished line is selected.
    // Whatever else is pressed goes on to the base class.
    const auto k = tablo->hasFocus() && e->key() == Qt::Key_Space ? tablo->secili() : std::nullopt;
    if (!k || k->bitti())
        return Ekran::keyPressEvent(e);
    islemSectir(k->satir.no);
}

void EkstreEkrani::islemSectir(int no)
{
    // The menu is shown without waiting for an answer and deletes itself when it closes.
    auto *menu = new QMenu(this);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    for (const auto &[islem, ad] : islemAdlari) {
        QAction *secenek = menu->addAction(ad);
        secenek->setCheckable(true);
        secenek->setChecked(kalem(no).islem == islem);
        if (secenek->isChecked())
            menu->setActiveAction(secenek); // the arrow keys go on from there
        // The line is looked up again by its number when the choice is made, as `popup` returns at
        // once and no reference is held until then. Choosing counts as reviewing, which
        // `kaydedilmemis` goes by.
        connect(secenek, &QAction::triggered, this, [this, no, islem] {
            kalem(no).islem = islem;
            incelendi = true;
            goster();
        });
    }
    // Must come before `islemYeri`, which finds the cell through the selected row.
    tablo->sec(QString::number(no));
    menu->popup(islemYeri().bottomLeft());
}

// Finds where the operation cell is on the screen, so that the menu opens beneath it from the
// keyboard too. The table is asked through its accessibility interface and the column is found by
// its heading, so it does not depend on which of the two operation columns is shown. Without a
// cell the menu opens at the left edge, halfway down the table.
QRect EkstreEkrani::islemYeri() const
{
    QAccessibleTableInterface *hucreler = QAccessible::queryAccessibleInterface(tablo)->tableInterface();
    int sutun = 0;
    while (sutun < hucreler->columnCount() && hucreler->columnDescription(sutun) != "İşlem")
        ++sutun;
    const QAccessibleInterface *hucre = hucreler->cellAt(hucreler->selectedRows().value(0), sutun);
    return hucre ? hucre->rect() : QRect(tablo->mapToGlobal(QPoint()), tablo->size() / 2); // the user has hidden it
}

Gorev<> EkstreEkrani::cariSectir(int no)
{
    tablo->sec(QString::number(no)); // the list stays there when it is built anew
    const auto secilen = co_await cariSec(this, kap, Cariler::hepsi);
    // While the user was choosing, the lines may have been cleared or replaced. `kalem` needs an
    // existing number, so that is tested first.
    if (!secilen || mesgul || std::ranges::none_of(kalemler, [no](const auto &k) { return k.satir.no == no; }))
        co_return;
    EkstreKalemi &bu = kalem(no);
    incelendi = true;
    bu.cari = *secilen;
    bu.islem = EkstreIslem::cari;
    int digerleri = 0;
    // Lines with the same description that still lack a customer get this one too. With three
    // lines "KIRA EFT" and none assigned, choosing for one fills the other two and reports 2.
    // Lines that have a customer keep it, and empty descriptions are left out, as they would all
    // match each other.
    for (EkstreKalemi &k : kalemler)
        if (k.cariEksik() && !k.satir.aciklama.isEmpty() && k.satir.aciklama == bu.satir.aciklama) {
            k.cari = *secilen;
            ++digerleri;
        }
    goster();
    if (digerleri)
        bildir(this, QString("Aynı açıklamalı %1 satıra da bu cari seçildi.").arg(digerleri));
}

// ---------------------------------------------------------------- posting
// Goes on when the screen has been closed, all into the account that it began with.
static Gorev<> sirayla(Kap &kap, QPointer<EkstreEkrani> ekran, QString hesapId, QList<EkstreKalemi> kalemler)
{
    // Taken at the start, because the closing message goes to the window even if the screen has
    // been closed by then. Both pointers turn null when their widget is deleted.
    const QPointer<QWidget> pencere = ekran->window();
    banka::EkstreServisi &servis = banka::ekstreServisiSaglayici(kap);
    // Read once, so that each line is saved with the number of the session in which the posting
    // began.
    const int oturumNo = yaziciSaglayici(kap).oturumNo();
    // Counts the lines without a reference from the bank, customer lines apart from the rest, so
    // that their numbers can be asked for in one call. Five customer lines, two of them with a
    // reference, and four expenses without one give 3 and 4.
    const auto numarasiz = [&](bool cari) {
        return int(std::ranges::count_if(kalemler, [&](const EkstreKalemi &k) {
            return k.satir.referans.isEmpty() && (k.islem == EkstreIslem::cari) == cari;
        }));
    };
    int hatalilar = 0;
    try {
        co_await servis.numaralariAl(numarasiz(true), numarasiz(false));
    } catch (const std::exception &) { // each line says so by itself
    }
    for (EkstreKalemi &k : kalemler) {
        k.hata.clear();
        try {
            // False means that the line was recorded already. It is then marked as a duplicate and
            // does not count as posted. An exception ends only this line; its text is kept in the
            // line and the loop goes on.
            const bool yeni = co_await servis.kaydet(hesapId, k.satir, k.islem, k.cari.metin("id"), oturumNo);
            if (yeni)
                k.aktarildi = true;
            else
                k.eslesme.mevcut = Mevcut::var;
        } catch (const std::exception &) {
            k.hata = hataMetni(std::current_exception());
            ++hatalilar;
        }
        // Tested anew for each line, as the screen may have been closed during the wait before it.
        if (ekran)
            ekran->aktarildi(k);
    }
    // Once for the whole run, after the last line, and also when the screen is gone.
    senkronSaglayici(kap).tetikle();
    if (ekran)
        ekran->aktarimBitti();
    const auto aktarilan = std::ranges::count_if(kalemler, &EkstreKalemi::aktarildi);
    if (pencere && hatalilar)
        bildir(pencere, QString("%1 satır aktarıldı, %2 satırda hata var (kırmızı).").arg(aktarilan).arg(hatalilar),
               RozetTuru::uyari);
    else if (pencere)
        bildir(pencere, QString("%1 satır aktarıldı.").arg(aktarilan));
}

Gorev<> EkstreEkrani::yenidenEsle()
{
    // All lines are matched again, this time with the customers that have been chosen, against
    // what is recorded by now.
    QList<BankaEkstresiSatiri> satirlar;
    for (const EkstreKalemi &k : std::as_const(kalemler)) {
        satirlar << k.satir;
        if (!k.cari.bos()) // now that it is known whose it is, what he has paid by hand is known as well
            satirlar.last().cariId = k.cari.metin("id");
    }
    const auto eslesmeler = co_await banka::ekstreServisiSaglayici(kap).mevcutlar(hesapId, satirlar);
    // A different length means that the lines were replaced during the wait, and the results no
    // longer belong to them by index.
    if (eslesmeler.size() != kalemler.size())
        co_return;
    // Say lines A and B are both 500, and A was left out for a payment already entered. If the new
    // matching gives that payment to B and nothing to A, A's 500 is noted here; B uses it up below
    // and stays ready. A further line of 500 finds no note left and is left out.
    QList<Ondalik> baskasinin; // one payment is one line: what a line was left out for is no other's
    for (qsizetype i = 0; i < kalemler.size(); ++i)
        if (kalemler[i].eslesme.mevcut == Mevcut::olabilir && eslesmeler[i].mevcut == Mevcut::yok)
            baskasinin << kalemler[i].satir.tutar;
    for (qsizetype i = 0; i < kalemler.size(); ++i) {
        EkstreKalemi &k = kalemler[i];
        const banka::Eslesme &yeni = eslesmeler[i];
        // A line without a match may still carry a note about a similar record. It is renewed
        // here, because `aktar` shows it in its question.
        if (k.eslesme.mevcut == Mevcut::yok && yeni.mevcut == Mevcut::yok)
            k.eslesme.kayit = yeni.kayit;
        // Only a line that is ready and had no match can be set aside now. `removeOne` changes the
        // list, so it stands last and runs only for a line that would otherwise be left out.
        if (!k.hazir() || k.eslesme.mevcut != Mevcut::yok || yeni.mevcut == Mevcut::yok ||
            (yeni.mevcut == Mevcut::olabilir && baskasinin.removeOne(k.satir.tutar)))
            continue;
        k.eslesme = yeni;
        k.islem = EkstreIslem::atla;
    }
    goster();
}

Gorev<> EkstreEkrani::aktar()
{
    if (mesgul || kalemler.isEmpty())
        co_return;
    if (!kullanilir(hesapId))
        co_return bildir(this, "Banka hesabı bu arada silinmiş veya pasife alınmış.", RozetTuru::uyari);
    // A failed refresh does not stop the posting; it adds a warning to the question instead.
    const bool guncel = co_await tazele(senkronSaglayici(kap)); // somebody else may have entered them by hand
    co_await yenidenEsle();
    // A copy, so that what is counted, asked about and posted is the same set of lines, whatever
    // happens to `kalemler` during the waits.
    QList<EkstreKalemi> hazirlar = kalemler;
    hazirlar.removeIf([](const EkstreKalemi &k) { return !k.hazir(); });
    const auto eksikler = std::ranges::count_if(kalemler, &EkstreKalemi::cariEksik);
    // Tested again, since other work may have started during the two waits above.
    if (mesgul)
        co_return;
    if (hazirlar.isEmpty())
        co_return bildir(this, "Aktarılacak satır yok.", RozetTuru::uyari);

    Ondalik giris;
    Ondalik cikis;
    // The bank permission is always needed, and each customer line adds the one for its direction.
    // An incoming customer line and an expense thus need two permissions. A single missing one
    // stops the whole run before anything is written.
    bool yetkili = yetkiVar(kap, "banka.hareket.olustur");
    for (const EkstreKalemi &k : std::as_const(hazirlar)) {
        (k.satir.giris() ? giris : cikis) += k.satir.tutar.mutlak();
        if (k.islem == EkstreIslem::cari)
            yetkili &= yetkiVar(kap, k.satir.giris() ? "cari.tahsilat.olustur" : "cari.tediye.olustur");
    }
    if (!yetkili)
        co_return bildir(this, "Bu işlem için yetkiniz yok (banka hareketi / cari tahsilat-ödeme).", RozetTuru::uyari);

    // Keyed by id, so a customer with three incoming lines is looked up and named once. Outgoing
    // lines are not asked about, as only a collection can be meant for an instalment.
    QMap<QString, QString> odeyenler; // their names by id
    for (const EkstreKalemi &k : std::as_const(hazirlar))
        if (k.islem == EkstreIslem::cari && k.satir.giris())
            odeyenler.insert(k.cari.metin("id"), cariAdi(k.cari));
    QStringList taksitliler = co_await veritabaniSaglayici(kap).okumaIsi(
        [idler = odeyenler.keys()](VtDosyasi &d) { return acikTaksitliler(d, "cari_id", idler); });
    // Something else may have opened over the screen during the waits; the question is not put on
    // top of it.
    if (Katman::acikMi(this))
        co_return;
    for (QString &biri : taksitliler)
        biri = odeyenler.value(biri);

    QString iban;
    QString sahibi; // another account of the company; without one the file may be another company's
    // Finds the IBAN of the chosen account and, among the others, the account that has the IBAN of
    // the file.
    for (const Satir &h : bankaHesaplariSaglayici(kap).deger())
        if (h.metin("id") == hesapId)
            iban = h.metin("iban");
        else if (h.metin("iban") == okunan.iban)
            sahibi = hesapAdi(h);
    // Warns only when the file names an IBAN that differs from the account's and there is
    // something to compare it with. If the account has no IBAN and no other account has the
    // file's, nothing is claimed.
    const bool baskasinin = !okunan.iban.isEmpty() && iban != okunan.iban && !(iban + sahibi).isEmpty();
    QString soru = QString("%1 satır aktarılacak (giriş %2, çıkış %3).")
                       .arg(hazirlar.size())
                       .arg(Bicim::tutar(giris), Bicim::tutar(cikis));
    if (eksikler)
        soru += QString("\nCari seçilmemiş %1 satır aktarılmaz.").arg(eksikler);
    if (const auto atlananlar = std::ranges::count_if(kalemler, &EkstreKalemi::atlanan))
        soru += QString("\nGirilmiş olabilecek %1 satır aktarılmaz.").arg(atlananlar);
    soru += "\nCari satırları dekont tahsilatı / ödemesi olarak carinin hesabına da işlenir.";
    if (!guncel)
        soru += "\n\nSunucuya ulaşılamıyor: başka cihazlarda elle girilmiş olanlar bilinmiyor, onlar iki kez sayılır.";
    QStringList baskaCaride;
    // These lines stay ready although the same amount is recorded for someone else that day. Only
    // the user can tell whether it is the same payment, so they are listed in the question.
    for (const EkstreKalemi &k : std::as_const(hazirlar))
        if (k.islem == EkstreIslem::cari && !k.eslesme.kayit.isEmpty() && k.eslesme.mevcut == Mevcut::yok)
            baskaCaride
                << QString("•  %1 %2: %3").arg(Bicim::tutar(k.satir.tutar.mutlak()), cariAdi(k.cari), k.eslesme.kayit);
    if (!baskaCaride.isEmpty())
        soru += "\n\nAynı gün aynı tutar başka carilerde var:\n" + baskaCaride.mid(0, 10).join('\n') +
                "\nAynı ödemeyse vazgeçin ve önce oradaki kaydı silin.";
    if (!taksitliler.isEmpty())
        soru += "\n\nAçık taksiti olanlar: " + taksitliler.mid(0, 10).join(", ") +
                (taksitliler.size() > 10 ? " …" : "") +
                "\nAktarılan tahsilat taksiti kapatmaz. Taksit ödemesiyse vazgeçip satırı \"Aktarma\" yapın ve ödemeyi "
                "\"Vadesi Gelen Taksitler\" ekranından girin.";
    if (baskasinin) // every line would have to be deleted by itself
        soru = QString("Bu dosya \"%1\" hesabının ekstresi, \"%2\" hesabına yazılacak.\n\n%3")
                   .arg(sahibi.isEmpty() ? okunan.iban : sahibi, hesap->currentText(), soru);
    // `baskasinin` is passed on as well, so the question itself is marked as the unusual case.
    // `mesgul` is asked once more after the answer.
    if (!co_await onayIste(this, "Ekstreyi aktar", "Aktar", soru, baskasinin) || mesgul)
        co_return;

    // Both counters are set before `mesgulVer`, whose `goster` tells posting from reading by
    // `aktarilacak`. The other way round it would say that a file is being read.
    aktarilacak = int(hazirlar.size());
    sirasi = 0;
    mesgulVer(true);
    (void)sirayla(kap, this, hesapId, hazirlar);
}

void EkstreEkrani::aktarildi(const EkstreKalemi &yeni)
{
    // The posted copy replaces the line of the same number, with its new state or its error. Only
    // the label and the bar are updated here, not the hidden table.
    kalem(yeni.satir.no) = yeni;
    ++sirasi;
    ilerlemeYazisi->setText(QString("Aktarılıyor… %1 / %2").arg(sirasi).arg(aktarilacak));
    // The cast keeps the division from being done in whole numbers, where 3 / 12 would be 0.
    // `aktarilacak` is at least 1 here, as `aktar` stops when no line is ready.
    cubuk->ver(double(sirasi) / aktarilacak);
}

void EkstreEkrani::aktarimBitti()
{
    // Cleared before `mesgulVer`, so that the next busy state counts as reading until a posting
    // sets it again.
    aktarilacak = 0;
    mesgulVer(false);
}

bool EkstreEkrani::kaydedilmemis() const
{
    // There is something to lose only if the user has chosen something and lines are still ready
    // to post. During posting it is false, because `sirayla` goes on without the screen.
    return incelendi && !mesgul && std::ranges::any_of(kalemler, &EkstreKalemi::hazir);
}
