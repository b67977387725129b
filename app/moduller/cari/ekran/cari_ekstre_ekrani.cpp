/*
 * Shows the statement of one account over a span of days. The fields of the tool row aren't read
 * while querying: `listele` copies them into `soru` and then restarts `ekstre`, whose read takes
 * its own copy of that question. Each result arrives in `goster`, which fills the four figures and
 * the table. Opening a row leads through `kaynagiAc` to the document behind it. While the screen
 * is hidden, the watch is paused.
 */
#include "cari_ekstre_ekrani.h"

#include "cari_sec.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/fatura/ekran/belge_islemleri.h"
#include "moduller/yazdirma/ekran/yazdir.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/gezinme.h"

// Used both for opening a statement and for renaming an open one in `listele`, so the two give an
// account the same route.
static QString ekstreRotasi(const Satir &cari) { return "/cari/ekstre?id=" + cari.metin("id"); }
static QString ekstreAdi(const Satir &cari) { return "Ekstre: " + cariAdi(cari); }
void ekstreAc(QWidget *kimden, const Satir &cari) { rotaAc(kimden, ekstreRotasi(cari), ekstreAdi(cari)); }

// 12345 kuruş become 123.45.
static Ondalik tl(qint64 kurus) { return Ondalik::basamakli(kurus, 2); }

static QList<Sutun<EkstreSatiri>> ekstreSutunlari(const Deger<Ekstre> &ekstre)
{
    const auto alan = [](const char *ad) { return [ad](const EkstreSatiri &s) { return s.hareket[ad]; }; };
    const auto tutar = [](const char *ad) {
        return [ad](const EkstreSatiri &s) {
            // A side without an amount stays blank instead of showing a zero, so a debit row has
            // an empty credit cell.
            const qint64 k = s.hareket.sayi(ad);
            return k > 0 ? std::optional(tl(k)) : std::nullopt;
        };
    };
    // Lines of a document have no balance of their own; only the movement above the detail has
    // one.
    const auto bakiye = [](const EkstreSatiri &s) {
        return s.belgeSatiri.isEmpty() ? std::optional(tl(s.bakiye)) : std::nullopt;
    };
    auto aciklama = metinSutunu(
        "Açıklama",
        [](const EkstreSatiri &s) { return s.belgeSatiri.isEmpty() ? s.hareket.metin("aciklama") : s.belgeSatiri; },
        {.esneklik = 2});
    // The text function is copied into the closure, because `aciklama` is a local that ends with
    // this function. Detail lines are shown in the secondary colour and aren't wrapped.
    aciklama.hucre = [metin = aciklama.metin](const EkstreSatiri &s) {
        const bool ayrinti = !s.belgeSatiri.isEmpty();
        return Hucre{.metin = metin(s), .renk = ayrinti ? R::ikincil : R::metin, .tasar = ayrinti, .sarili = !ayrinti};
    };
    // The sums are known already, and adding up a year of sales to nobody in particular would take long.
    const auto toplamli = [&ekstre](auto sutun, auto toplam) {
        // The rows handed in are ignored. The statement is looked at when the total is asked for,
        // so the total follows each new reading and is blank before the first one.
        sutun.toplam = [=, &ekstre](const auto &) { return ekstre.yuklendi() ? toplam(ekstre.deger()) : QString(); };
        return sutun;
    };
    return {
        tarihSutunu("Tarih", alan("tarih"), {.genislik = 100}),
        tarihSutunu("Vade", alan("vade"), {.genislik = 100}),
        metinSutunu("Evrak No", alan("evrak_no"), {.genislik = 150, .sayisal = true}),
        metinSutunu("İşlem", islemAdi, {.genislik = 140}),
        aciklama,
        toplamli(tutarSutunu("Borç", tutar("borc_k")), [](const Ekstre &e) { return Bicim::tutar(tl(e.borc)); }),
        toplamli(tutarSutunu("Alacak", tutar("alacak_k")), [](const Ekstre &e) { return Bicim::tutar(tl(e.alacak)); }),
        toplamli(tutarSutunu("Bakiye", bakiye, {.genislik = 140, .yazi = bakiyeMetni}),
                 [](const Ekstre &e) { return bakiyeMetni(tl(e.sonBakiye())); }),
    };
}

// White box with one figure; gives the label that shows it.
static QWidget *ozetKutusu(const char *baslik, Yazi *&deger)
{
    deger = new Yazi({}, rakamTipi(15, QFont::Bold));
    auto *kutu = new Cizim({180, 58}, [](QPainter &p, const QRectF &r) { yuvarlak(p, r, 8, R::yuzey, R::ayirac); });
    kutu->setLayout(
        pay(sutun({new Yazi(baslik, yaziTipi(11.5, QFont::DemiBold), R::ikincil), deger}, 3), 12, 8, 12, 8));
    return kutu;
}

// The outer function runs on the screen's side and picks up the current `soru`; the inner one owns
// a copy, so later changes in the tool row can't alter a read that is under way.
CariEkstreEkrani::CariEkstreEkrani(const EkranBaglami &baglam, const QString &cariId)
    : Ekran(baglam)
    , ekstre(std::make_unique<Izlenen<Ekstre>>(
          veritabaniSaglayici(kap), QSet<QString>{"cari_hareketleri", "belgeler", "belge_satirlari"},
          [this] { return [soru = soru](VtDosyasi &d) { return ekstreOku(d, soru); }; }))
{
    const QDate bugun = QDate::currentDate();
    cari =
        new SeciciAlan("Cari", {.sec = [this] { return cariSec(this, kap, Cariler::hepsi); }, .metin = kodluCariAdi});
    // The span starts as the current year up to today: opened on 15 March, it covers 1 January to
    // 15 March.
    ilk = new TarihAlani("Başlangıç", {.deger = QDate(bugun.year(), 1, 1)});
    son = new TarihAlani("Bitiş", {.deger = bugun});
    tur = new SecimAlani<>("İşlem Türü", Secenekler<QString>{{"", "Tümü"}} + hareketTuruAdlari);
    gorunum = new SecimAlani<bool>("Görünüm", {{false, "Özet"}, {true, "Belge satırlarıyla"}});
    auto *listeleDugmesi = new AracDugmesi("Listele", "ara", DugmeTuru::birincil);
    // Outside the mobile shell the gap pushes the button down to the level of the inputs, which
    // have a label above them.
    const Oge listeleOgesi = kabuk == KabukTuru::Mobil ? Oge(listeleDugmesi) : sutun({bosluk(20), listeleDugmesi});
    cari->setFixedWidth(320);
    for (QWidget *tarih : {ilk, son})
        tarih->setFixedWidth(150);
    tur->setFixedWidth(160);
    gorunum->setFixedWidth(170);

    bos = new BosDurum({.baslik = "Cari seçin",
                        .aciklama = "Ekstresini görmek istediğiniz cariyi seçip Listele'ye basın.",
                        .ikon = "cari"});
    tablo = new VeriTablosu<EkstreSatiri>(kabuk, ekstreSutunlari(*ekstre), 1100);
    govde = new QWidget;
    govde->setLayout(sutun({
        new AracSatiri(kabuk, {ozetKutusu("Devir", devir), ozetKutusu("Dönem Borç", borc),
                               ozetKutusu("Dönem Alacak", alacak), ozetKutusu("Son Bakiye", bakiye)}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));
    govde->hide();

    auto *yenile = new AracDugmesi("Yenile", "yenile");
    yazdir = new AracDugmesi("Yazdır / PDF", "yazdir");
    // There is nothing to print until `listele` has accepted an account, and it enables the
    // button.
    yazdir->setEnabled(false);
    setLayout(sutun({
        new SayfaBasligi(*this, {.baslik = "Cari Ekstresi", .altBaslik = "Cari › Ekstre", .ikon = "raporlar"},
                         {yenile, yazdir}),
        new AracSatiri(kabuk, {cari, ilk, son, tur, gorunum, listeleOgesi}),
        esnek(bos),
        esnek(govde),
    }));

    // A new account or view is listed at once. The movement type isn't connected here, so it waits
    // for the button, and a date waits for that or for Enter.
    for (AlanCercevesi *alan : std::initializer_list<AlanCercevesi *>{cari, gorunum})
        connect(alan, &AlanCercevesi::degisti, this, &CariEkstreEkrani::listele);
    for (const AracDugmesi *dugme : {listeleDugmesi, yenile})
        connect(dugme, &QAbstractButton::clicked, this, &CariEkstreEkrani::listele);
    connect(yazdir, &QAbstractButton::clicked, this, [this] {
        listele(); // the paper and the screen show the same days
        (void)ekstreYazdir(this, kap, soru.cariId, soru.ilk, soru.son);
    });
    for (const TarihAlani *tarih : {ilk, son})
        connect(tarih->girdi(), &QLineEdit::returnPressed, this, &CariEkstreEkrani::listele);
    // When the day turns, the end of the span moves along and the statement is read again. Without
    // an account `listele` returns at once, so an empty screen stays as it is.
    gunDonunce(kap, son, [this](QDate yeni) {
        son->setDeger(yeni);
        listele();
    });
    connect(tablo, &TabloGorunumu::acildi, this, &CariEkstreEkrani::kaynagiAc);
    ekstre->izle(this, [this](const Ekstre &e) { goster(e); });
    if (cariId.isEmpty())
        setFocusProxy(cari);
    else
        (void)cariyiAc(cariId);
}

Gorev<> CariEkstreEkrani::cariyiAc(QString id)
{
    // The card is read from the database by its id, so this doesn't depend on the account list
    // being loaded. An id without a row leaves the empty page in place.
    if (const auto satir = co_await veritabaniSaglayici(kap).satirOku("cariler", id)) {
        cari->setDeger(*satir);
        listele();
    }
}

void CariEkstreEkrani::listele()
{
    // Without an account nothing changes, neither the question nor what is on the screen.
    if (cari->deger().bos())
        return;
    // Must come before `soru.cariId` is set, as it compares the old account with the new one. The
    // first account counts as a change too, because the id is empty until then; new dates alone
    // keep the route.
    if (soru.cariId != cari->id())
        ekranRotasiDegistir(this, ekstreRotasi(cari->deger()), ekstreAdi(cari->deger()));
    soru.cariId = cari->id();
    soru.islemTuru = tur->deger();
    soru.belgeSatirlari = gorunum->deger();
    if (ilk->deger().isValid()) // an unreadable date leaves the one before
        soru.ilk = ilk->deger();
    if (son->deger().isValid())
        soru.son = son->deger();
    yazdir->setEnabled(true);
    bos->hide();
    govde->show();
    if (hasFocus()) // opened with its account, and nobody went elsewhere meanwhile
        tablo->setFocus();
    // The title of the export carries the account's name, so it is set again with each listing.
    tablo->aktarimVer(kap, "Cari Ekstresi — " + cariAdi(cari->deger()));
    // Comes last, since the read copies `soru` and must find it complete.
    ekstre->bastan();
}

void CariEkstreEkrani::goster(const Ekstre &e)
{
    const Ondalik sonBakiye = tl(e.sonBakiye());
    devir->setText(bakiyeMetni(tl(e.devir)));
    borc->setText(Bicim::tutar(tl(e.borc)));
    alacak->setText(Bicim::tutar(tl(e.alacak)));
    bakiye->setText(bakiyeMetni(sonBakiye));
    bakiye->renkVer(sonBakiye.pozitif() ? R::c(0x166534) : sonBakiye.negatif() ? R::hata : R::metin);
    // The count comes from the statement and not from the number of rows, because lines of
    // documents are rows too without being movements.
    tablo->altBilgiVer(QString("Devir %1 · %2 hareket · Belgeye bağlı satıra çift tıklayın")
                           .arg(bakiyeMetni(tl(e.devir)))
                           .arg(e.hareketSayisi));
    // Puts the new rows in place and hands the old ones over to be freed in the background, so
    // that a long statement doesn't hold up the screen.
    arkaPlandaBirak(std::exchange(satirlar, e.satirlar));
    tablo->satirlariVer(satirlar);
}

void CariEkstreEkrani::kaynagiAc()
{
    // No selection, or a movement without a document type, gives an empty type and opens nothing.
    const auto satir = tablo->secili();
    const QString belgeTur = satir ? satir->hareket.metin("belge_tur") : QString();
    if (!belgeTur.isEmpty())
        rotaAc(this, belgeRotasi(belgeTur, satir->hareket.metin("kaynak_id")),
               faturaTurAdi(belgeTur) + ' ' + satir->hareket.metin("evrak_no"));
}
