/*
 * Puts the questions that come up around a ticket: what to do with a line, how many and why, which
 * table, who pays what, how to clear a table. Most are forms built on `SoruFormu`; `formAc` opens
 * them and their `kaydet` either returns the answer or warns and stays open. The menu of a line is
 * a bottom sheet instead, whose answer travels through a promise. The functions only hand the
 * choice back, and carrying it out is left to the caller. The one request made here reads the
 * tables to choose from.
 */
#include "adisyon_sorulari.h"

#include "cekirdek/saglayicilar.h"
#include "kabuk/alt_sayfa.h"
#include "kabuk/kabuk_parcalari.h"
#include "moduller/restoran/adisyon.h"
#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/katman.h"
#include "secenek_satiri.h"

static const QColor turuncu = R::c(0xF97316);

// Two portions of Çay read "2 × Çay".
static QString kalemMetni(const QJsonObject &kalem)
{
    return Bicim::miktar(adisyon::sayi(kalem, "miktar")) + " × " + adisyon::metin(kalem, "ad");
}

// ---------------------------------------------------------------- parts
namespace {
template <class T = void> class SoruFormu : public FormPenceresi<T> { // what is on it is quickly chosen again
protected:
    explicit SoruFormu(FormBicimi bicim) : FormPenceresi<T>(renkli(std::move(bicim))) {}
    bool kaydedilmemis() const override { return false; }
    void govdeVer(QLayout *govde, Ogeler ekDugmeler = {})
    {
        // The body goes in first, so that the sizing for fingers runs over a form that already has
        // its fields and buttons.
        FormTemeli::govdeVer(govde, ekDugmeler);
        parmakBoyuVer(this);
    }
    Gorev<Cevap<T>> uyar(QString metin) // and stay open
    {
        // A `kaydet` returns this empty answer as its own, which ends the attempt without a
        // result; what was entered stays on the form.
        bildir(this, metin, RozetTuru::uyari);
        co_return Cevap<T>{};
    }

private:
    static FormBicimi renkli(FormBicimi b)
    {
        b.ikon = "restoran";
        // Only the default colour gives way to orange. A form that names its own, as the red one
        // for clearing a table does, keeps it.
        if (b.renk == R::marka)
            b.renk = turuncu;
        return b;
    }
};

// Less, the number, more, and all of it.
class MiktarAdimi : public QWidget {
public:
    // The starting value is shown without a call to `degisti`, so the owner has to begin with the
    // same value itself. After that each tap reports the new one.
    MiktarAdimi(const Ondalik &deger, const Ondalik &enCok, const QString &hepsiMetni, int sayiEni,
                std::function<void(const Ondalik &)> degisti)
        : enCok(enCok)
        , degisti(std::move(degisti))
        , azalt(new YuvarlakDugme("eksi", "Azalt"))
        , artir(new YuvarlakDugme("arti", "Artır", turuncu))
        , hepsi(new AracDugmesi(hepsiMetni))
        , sayi(new Yazi({}, rakamTipi(16, QFont::Bold)))
    {
        sayi->setAlignment(Qt::AlignCenter);
        sayi->setFixedWidth(sayiEni);
        // Steps are of one and stop at the ends, so fractions work too: with at most 2.5 it goes
        // up 0, 1, 2, 2.5 and down 2.5, 1.5, 0.5, 0. The member is written `this->enCok` because
        // the constructor's parameter of that name hides it, and that is a reference which need
        // not outlive the constructor.
        connect(azalt, &QAbstractButton::clicked, this, [this] { sec(std::max(simdiki - 1, Ondalik())); });
        connect(artir, &QAbstractButton::clicked, this, [this] { sec(std::min(simdiki + 1, this->enCok)); });
        connect(hepsi, &QAbstractButton::clicked, this, [this] { sec(this->enCok); });
        setLayout(satir({azalt, sayi, artir, bosluk(8), hepsi}));
        goster(deger);
    }

private:
    void sec(const Ondalik &yeni)
    {
        // `simdiki` is up to date before the owner hears of the change, so the next step starts
        // from the right number whatever the callback does.
        goster(yeni);
        degisti(yeni);
    }
    void goster(const Ondalik &yeni)
    {
        simdiki = yeni;
        sayi->setText(Bicim::miktar(yeni));
        // Zero can be reached here; a form that needs an amount has to refuse it in its `kaydet`.
        azalt->setEnabled(yeni.pozitif());
        artir->setEnabled(yeni < enCok);
        hepsi->setEnabled(yeni != enCok);
    }

    const Ondalik enCok;
    const std::function<void(const Ondalik &)> degisti;
    Ondalik simdiki;
    YuvarlakDugme *azalt;
    YuvarlakDugme *artir;
    AracDugmesi *hepsi;
    Yazi *sayi;
};

QLayout *cipler(const QStringList &metinler, const std::function<void(const QString &)> &secildi)
{
    auto *l = new Akis({}, 8, 8);
    for (const QString &metin : metinler) {
        auto *cip = new Cip(metin, {.boy = parmak});
        // The text and the callback are copied into the connection, since both references are gone
        // by the time a chip is tapped.
        QObject::connect(cip, &QAbstractButton::clicked, cip, [=] { secildi(metin); });
        l->ekle(cip);
    }
    return l;
}
} // namespace

// ---------------------------------------------------------------- one line
namespace {
struct IslemSecenegi {
    KalemIslemi islem;
    const char *ikon;
    const char *ad;
    const char *aciklama;
    QColor renk;
    // False for what may be done without the right; of the options below that is moving the line.
    bool yetkiyle = true;
};
} // namespace

// An ordinary function and no coroutine: it builds the sheet, returns at once with a future, and
// the clicks fulfil that later.
static QFuture<std::optional<KalemIslemi>> islemSor(QWidget *kimden, const QJsonObject &kalem, bool yetkili,
                                                    bool tasinir)
{
    using Cevap = std::optional<KalemIslemi>;
    QList<IslemSecenegi> secenekler;
    // A line offers either the gift or its taking back, by what it is now.
    if (json::bayrak(kalem["ikram"]))
        secenekler << IslemSecenegi{KalemIslemi::ikramGeriAl, "yenile", "İkramı geri al", "Satır yeniden ücretli olur.",
                                    R::c(0x0EA5E9)};
    else
        secenekler << IslemSecenegi{KalemIslemi::ikram, "yildiz", "İkram et", "Masada görünür, hesaba girmez.",
                                    R::yesil};
    secenekler << IslemSecenegi{KalemIslemi::iptal, "kapat", "İptal et", "Sebebiyle kaydedilir, raporda görünür.",
                                R::c(0xDC2626)};
    if (tasinir)
        secenekler << IslemSecenegi{KalemIslemi::tasi,   "masa",
                                    "Başka masaya taşı", "Bu ürünü (ya da bir kısmını) başka masaya aktarır.",
                                    R::c(0x7C3AED),      false};

    auto *liste = sutun({}, 2);
    QList<std::pair<SecenekSatiri *, KalemIslemi>> satirlar;
    for (const IslemSecenegi &s : std::as_const(secenekler)) {
        // An option without the right stays on the sheet, disabled, and its description says who
        // may do it.
        const bool acik = yetkili || !s.yetkiyle;
        auto *satir = new SecenekSatiri(
            {s.ikon, s.ad, acik ? s.aciklama : "Şef garson ya da yetkili kullanıcı yapabilir.", s.renk});
        satir->setEnabled(acik);
        satirlar.append({satir, s.islem});
        liste->addWidget(satir);
    }
    auto *baslik = (new Yazi(kalemMetni(kalem), yaziTipi(18, QFont::Bold)))->sarili();
    Katman *katman = altSayfaAc(kimden, pay(sutun({baslik}), 12, 0, 12, 10), liste);

    // The layer alone holds the promise: when the window goes, whoever waits is let go.
    const auto soz = std::make_shared<QPromise<Cevap>>();
    soz->start();
    // Both a chosen option and the closing of the sheet end up here. The first answer counts;
    // without the check the second would be added to a promise that has already finished.
    const auto bitir = [soz](Cevap c) {
        if (soz->future().isFinished())
            return;
        soz->addResult(c);
        soz->finish();
    };
    for (const auto &[dugme, islem] : satirlar)
        QObject::connect(dugme, &QAbstractButton::clicked, katman, [=, islem = islem] {
            // The answer must come before the closing: `kapandi` answers with nothing, and if it
            // came first the choice would be lost.
            bitir(islem);
            katman->kapat();
        });
    // Closed without a choice, the sheet answers with an empty optional. The connections hold the
    // remaining copies of the promise; when they go with the layer, an unfinished `QPromise`
    // cancels its future.
    QObject::connect(katman, &Katman::kapandi, katman, [bitir] { bitir({}); });
    for (const auto &[dugme, islem] : satirlar)
        if (dugme->isEnabled()) {
            // The focus goes to the first option that can be used. Without the right the first two
            // are disabled, so it lands on moving the line, if that is offered.
            dugme->setFocus();
            break;
        }
    return soz->future();
}

// The line is taken by value because a coroutine keeps its parameters in its own frame; a
// reference could be dead after the wait. `islemSor` may take it by reference, as it has returned
// before the waiting starts.
Gorev<std::optional<KalemIslemi>> kalemIslemiSec(QWidget *kimden, QJsonObject kalem, bool yetkili, bool tasinir)
{
    co_return co_await islemSor(kimden, kalem, yetkili, tasinir);
}

namespace {
class MiktarSebepFormu : public SoruFormu<MiktarSebep> {
public:
    MiktarSebepFormu(const QString &baslik, const QStringList &sebepler, const QJsonObject &kalem, bool sebepZorunlu)
        : SoruFormu({.baslik = baslik, .genislik = 440, .kaydetMetni = "Tamam"})
        , tum(adisyon::sayi(kalem, "miktar"))
        , miktar(tum)
        , sebepZorunlu(sebepZorunlu)
        , sebep(new MetinAlani("Sebep", {.zorunlu = sebepZorunlu, .uzunluk = 200}))
    {
        auto *govde = sutun({(new Yazi(kalemMetni(kalem), yaziTipi(15, QFont::Bold)))->sarili()}, 14);
        // With an amount of one or less there is nothing to step through; the line is then taken
        // whole, since `miktar` starts as `tum`.
        if (tum > 1) {
            auto *adim = new MiktarAdimi(miktar, tum, "Tamamı", 70, [this](const Ondalik &yeni) { miktar = yeni; });
            govde->addLayout(satir({new Yazi("Miktar", yaziTipi(13, QFont::DemiBold), R::etiket), esnek(), adim}));
        }
        govde->addWidget(sebep);
        // A chip replaces the reason that stands there, unlike the notes for the kitchen, which
        // add up.
        if (!sebepler.isEmpty())
            govde->addLayout(cipler(sebepler, [this](const QString &metin) { sebep->setDeger(metin); }));
        govdeVer(govde);
    }

protected:
    // Lets everything through, as `kaydet` does the checking and explains a refusal through
    // `uyar`.
    bool dogrula() override { return true; }
    Gorev<Sonuc> kaydet() override
    {
        // The stepper goes down to 0, so an amount of nothing has to be refused here.
        if (!miktar.pozitif() || miktar > tum)
            co_return co_await uyar("Miktar 0 ile " + Bicim::miktar(tum) + " arasında olmalı.");
        const QString neden = sebep->deger().trimmed();
        if (sebepZorunlu && neden.isEmpty())
            co_return co_await uyar("Sebebi yazın ya da seçin.");
        // An empty amount means the whole line. Of 3 portions, choosing 3 gives no number and
        // choosing 2 gives 2, so the caller can tell a part from the whole without comparing.
        co_return MiktarSebep{miktar == tum ? std::nullopt : std::optional(miktar), neden};
    }

private:
    // Has to stay declared before `miktar`, which is initialised from it; members are set up in
    // the order of declaration.
    const Ondalik tum;
    Ondalik miktar;
    const bool sebepZorunlu;
    MetinAlani *sebep;
};
} // namespace

Gorev<std::optional<MiktarSebep>> miktarSebepSor(QWidget *kimden, QString baslik, QStringList sebepler,
                                                 QJsonObject kalem, bool sebepZorunlu)
{
    co_return co_await formAc(kimden, new MiktarSebepFormu(baslik, sebepler, kalem, sebepZorunlu));
}

// ---------------------------------------------------------------- tables
namespace {
class MasaDugmesi : public Dugme {
public:
    explicit MasaDugmesi(const QJsonObject &masa)
    {
        const QJsonObject adisyon = masa["adisyon"].toObject();
        // A missing or null ticket becomes an empty object through `toObject`, and that counts as
        // a free table.
        dolu = !adisyon.isEmpty();
        const bool kilitli = json::bayrak(adisyon["kilitli"]);
        // The order matters: a locked ticket shows that its bill is being taken, not its total.
        // Such a table is also disabled below, so nothing can be moved to it.
        durum = !dolu ? "Boş" : kilitli ? "Hesap alınıyor" : Bicim::tutar(adisyon::sayi(adisyon, "toplam")) + " ₺";
        setText(adisyon::metin(masa, "ad"));
        setAccessibleDescription(durum);
        setFixedSize(120, 70);
        setEnabled(!kilitli);
        setCursor(kilitli ? Qt::ArrowCursor : Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::TabFocus);
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        p.setOpacity(isEnabled() ? 1 : .6);
        const QRectF r = rect();
        const int koyuluk = isDown() ? 115 : isEnabled() && underMouse() ? 106 : 100;
        if (dolu)
            yuvarlak(p, r, 10, R::c(0xC2570C).darker(koyuluk)); // white letters can be read on it
        else
            yuvarlak(p, r, 10, R::yuzey.darker(koyuluk == 100 ? 100 : 103), R::dugmeKenar);
        yaz(p, {12, 11}, 20, text(), yaziTipi(15, QFont::Bold), dolu ? Qt::white : R::metin, r.width() - 24);
        yaz(p, {12, 41}, 18, durum, yaziTipi(12.5, QFont::DemiBold), dolu ? Qt::white : R::c(0x15803D), r.width() - 24);
        if (odakHalkasi(this))
            yuvarlak(p, r.adjusted(1, 1, -1, -1), 10, {}, R::marka, 2);
    }

private:
    bool dolu = false;
    QString durum;
};

// Opens at once with a spinner, which `yukle` replaces with the tables or with the error. The
// answer is the whole object of the table that was tapped, so there is no button for saving.
class MasaSecPenceresi : public SoruFormu<QJsonObject> {
public:
    MasaSecPenceresi(Kap &kap, const QString &baslik, const QString &haricId)
        : SoruFormu({.baslik = baslik, .genislik = 640, .kaydetMetni = {}})
        , kap(kap)
        , haricId(haricId)
        , yer(sutun({}))
    {
        auto *bekle = new QWidget;
        bekle->setLayout(pay(sutun({hizali(new Halka(32, turuncu), Qt::AlignHCenter)}), 0, 40, 0, 40));
        yer->addWidget(bekle);
        govdeVer(sutun({yer}));
        new ParmakKaydirma(findChild<QScrollArea *>());
        (void)yukle();
    }

private:
    // The constructor starts this and does not wait for it, so nobody outside would see a failure.
    // It is caught here and its text takes the place of the tables.
    Gorev<> yukle()
    {
        QWidget *icerik = nullptr;
        try {
            const QJsonObject yanit = co_await apiSaglayici(kap).vazgecilirGet(this, "restoran/durum");
            icerik = masalar(nesneler(yanit["salonlar"]), nesneler(yanit["masalar"]));
        } catch (const std::exception &) {
            icerik = (new Yazi(hataMetni(std::current_exception()), yaziTipi(13.5), R::c(0xE11D48)))->sarili();
        }
        yerineKoy(yer, icerik);
    }

    QWidget *masalar(const QList<QJsonObject> &salonlar, const QList<QJsonObject> &hepsi)
    {
        auto *sayfalar = sutun({});
        // Builds the tables of one hall afresh at each call. It copies the list of tables, because
        // the chips call it long after `masalar` has returned and its references are gone.
        const auto goster = [=, this](const QString &salon) {
            auto *akis = new Akis({}, 10, 10);
            for (const QJsonObject &masa : hepsi) {
                // Leaves out the tables of other halls and the one named by `haricId`, so that a
                // table is not offered as its own target.
                if (adisyon::metin(masa, "salon_id") != salon || adisyon::metin(masa, "id") == haricId)
                    continue;
                auto *dugme = new MasaDugmesi(masa);
                connect(dugme, &QAbstractButton::clicked, this, [=, this] { kapat(masa); });
                akis->ekle(dugme);
            }
            auto *sayfa = new QWidget;
            sayfa->setLayout(akis);
            yerineKoy(sayfalar, sayfa);
        };
        auto *serit = new Akis({}, 8, 8);
        auto *secim = new QButtonGroup(this);
        for (const QJsonObject &salon : salonlar) {
            auto *cip =
                new Cip(adisyon::metin(salon, "ad"), {.secili = !serit->count(), .renk = turuncu, .boy = parmak});
            secim->addButton(cip);
            connect(cip, &QAbstractButton::clicked, this, [=] { goster(adisyon::metin(salon, "id")); });
            serit->ekle(cip);
        }
        // Without halls there is no first one to open, and `first` must not be called on an empty
        // list.
        if (!salonlar.isEmpty())
            goster(adisyon::metin(salonlar.first(), "id"));
        auto *icerik = new QWidget;
        icerik->setLayout(
            sutun({serit, sayfalar,
                   (new Yazi("Dolu masa seçerseniz iki masanın siparişleri birleşir.", yaziTipi(12.5), R::ikincil))
                       ->sarili()},
                  14));
        return icerik;
    }

    Kap &kap;
    const QString haricId;
    QBoxLayout *yer;
};

// Only a calculator: it answers nothing and records no payment.
class KisiBasiPenceresi : public SoruFormu<> {
public:
    explicit KisiBasiPenceresi(const Ondalik &toplam)
        : SoruFormu({.baslik = "Kişi Başı", .genislik = 400, .kaydetMetni = {}, .vazgecMetni = "Kapat"})
        , toplam(toplam)
        , azalt(new YuvarlakDugme("eksi", "Azalt"))
        , artir(new YuvarlakDugme("arti", "Artır", turuncu))
        , kisi(new Yazi({}, yaziTipi(20, QFont::Bold)))
        , birinin(new Yazi({}, rakamTipi(34, QFont::Bold), R::c(0xC2410C)))
        , son(new Yazi({}, yaziTipi(12.5), R::ikincil))
    {
        kisi->setFixedWidth(110);
        for (Yazi *y : {kisi, birinin, son})
            y->setAlignment(Qt::AlignCenter);
        connect(azalt, &QAbstractButton::clicked, this, [this] { sec(sayi - 1); });
        connect(artir, &QAbstractButton::clicked, this, [this] { sec(sayi + 1); });
        auto *kutu = new Cizim({}, [](QPainter &p, const QRectF &r) { yuvarlak(p, r, 12, R::saydam(turuncu, .08)); });
        auto *etiket = new Yazi("Kişi başı", yaziTipi(13, QFont::DemiBold), R::etiket);
        etiket->setAlignment(Qt::AlignCenter);
        kutu->setLayout(pay(sutun({etiket, birinin, son}, 4), 14, 14, 14, 14));
        govdeVer(
            sutun({new Yazi("Masa toplamı " + Bicim::tutar(toplam) + " TL", yaziTipi(13.5), R::ikincil),
                   satir({esnek(), azalt, kisi, artir, esnek()}), kutu,
                   (new Yazi("Ödemeyi \"Hesap Al\"da Karma ile parça parça alabilirsiniz.", yaziTipi(12.5), R::ikincil))
                       ->sarili()},
                  14));
        sec(2);
    }

private:
    void sec(int yeni)
    {
        sayi = yeni;
        // These two buttons alone keep the number of guests between 2 and 30. The lower end also
        // keeps the division below away from zero.
        azalt->setEnabled(sayi > 2);
        artir->setEnabled(sayi < 30);
        kisi->setText(QString::number(sayi) + " kişi");
        // Each guest but the last pays the share rounded to two places, and the last pays what
        // remains, so the parts add up to the total. 100 for 3 gives 33.33 twice and 33.34 for the
        // last.
        const Ondalik biri = toplam.bol(sayi, 4).y(2);
        const Ondalik sonuncu = toplam - biri * (sayi - 1);
        birinin->setText(Bicim::tutar(biri) + " TL");
        // The note appears only if the last share differs: 100 for 4 is 25 each and needs none.
        son->setText(sonuncu == biri ? QString() : "(son kişi " + Bicim::tutar(sonuncu) + " TL)");
    }

    const Ondalik toplam;
    int sayi = 2;
    YuvarlakDugme *azalt;
    YuvarlakDugme *artir;
    Yazi *kisi;
    Yazi *birinin;
    Yazi *son;
};

// Opens a dialog that a tap beside it closes.
template <class T> Gorev<Cevap<T>> kolayAc(QWidget *kimden, SoruFormu<T> *form)
{
    // The form is opened first and waited for last, because its layer can be looked up only once
    // the form stands in it. Awaiting here at once would make the connection when the dialog is
    // already over.
    Gorev<Cevap<T>> sonuc = formAc(kimden, static_cast<FormPenceresi<T> *>(form));
    if (Katman *katman = Katman::iceren(form))
        QObject::connect(katman, &Katman::disariTiklandi, katman, &Katman::escBasildi);
    co_return co_await std::move(sonuc);
}
} // namespace

Gorev<std::optional<QJsonObject>> masaSec(QWidget *kimden, Kap &kap, QString baslik, QString haricId)
{
    co_return co_await kolayAc<QJsonObject>(kimden, new MasaSecPenceresi(kap, baslik, haricId));
}
Gorev<> kisiBasi(QWidget *kimden, Ondalik toplam) { co_await kolayAc<void>(kimden, new KisiBasiPenceresi(toplam)); }

// ---------------------------------------------------------------- the bill of one guest
namespace {
class HesapBolFormu : public SoruFormu<HesapSecimi> {
public:
    explicit HesapBolFormu(const QList<QJsonObject> &kalemler)
        : SoruFormu({.baslik = "Hesabı Böl · ürün seçerek", .genislik = 560, .kaydetMetni = "Seçilenlerin Hesabını Al"})
        , toplamYazisi(new Yazi({}, rakamTipi(20, QFont::Bold), R::c(0xC2410C)))
    {
        auto *liste = sutun({});
        for (const QJsonObject &k : kalemler) {
            // Gifts are not part of the bill, so they can't be chosen for a guest.
            if (json::bayrak(k["ikram"]))
                continue;
            const QString id = adisyon::metin(k, "id");
            const Ondalik miktar = adisyon::sayi(k, "miktar");
            fiyatlar.insert(id, adisyon::sayi(k, "fiyat"));
            auto *ad = new Yazi(adisyon::metin(k, "ad"), yaziTipi(14, QFont::Bold), R::metin, true);
            auto *ayrinti =
                new Yazi(Bicim::miktar(miktar) + " × " + Bicim::tutar(fiyatlar[id]), yaziTipi(12.5), R::ikincil, true);
            // Starts at 0 with no entry in `secim`; the line enters there with its first tap. The
            // id is copied into the callback, as the loop's variable is gone by then.
            auto *adim = new MiktarAdimi(0, miktar, "Tümü", 44, [this, id](const Ondalik &yeni) { sec(id, yeni); });
            liste->addLayout(pay(satir({esnek(sutun({esnek(), ad, ayrinti, esnek()}, 2)), adim}, 8), 0, 8, 8, 8));
            liste->addWidget(cizgi());
        }
        liste->addStretch(1); // on a phone the form is as high as the screen
        auto *kaydirma = new Kaydirma(liste);
        cubuguUsteAl(kaydirma);
        new ParmakKaydirma(kaydirma);
        govdeVer(sutun({(new Yazi("Bu kişinin ödeyeceği ürünleri seçin. Kalan ürünler masada açık kalır.", yaziTipi(13),
                                  R::ikincil))
                            ->sarili(),
                        esnek(kaydirma),
                        satir({new Yazi("Seçilen tutar", yaziTipi(14, QFont::Bold)), esnek(), toplamYazisi})},
                       10));
        goster();
    }

protected:
    Gorev<Sonuc> kaydet() override
    {
        // A line set back to 0 stays in `secim` and is dropped from this copy only. If the form
        // stays open, its own selection is untouched.
        HesapSecimi secilenler = secim;
        secilenler.removeIf([](const auto &s) { return !s.second.pozitif(); });
        if (secilenler.isEmpty())
            co_return co_await uyar("Ödenecek ürünleri seçin.");
        co_return secilenler;
    }

private:
    void sec(const QString &id, const Ondalik &miktar)
    {
        // A line touched again is changed in its place, so each id stands in the list once and the
        // order holds.
        const auto s = std::ranges::find(secim, id, &HesapSecimi::value_type::first);
        if (s == secim.end())
            secim.append({id, miktar});
        else
            s->second = miktar;
        goster();
    }
    void goster()
    {
        Ondalik toplam;
        for (const auto &[id, miktar] : std::as_const(secim))
            toplam += (fiyatlar[id] * miktar).y(2);
        toplamYazisi->setText(Bicim::tutar(toplam) + " TL");
    }

    QHash<QString, Ondalik> fiyatlar;
    HesapSecimi secim; // in the order in which the lines were first touched
    Yazi *toplamYazisi;
};
} // namespace

Gorev<std::optional<HesapSecimi>> hesapBol(QWidget *kimden, QList<QJsonObject> kalemler)
{
    co_return co_await formAc(kimden, new HesapBolFormu(kalemler));
}

// ---------------------------------------------------------------- clearing the table
namespace {
// Closes a ticket without the till, in one of two ways; the chosen way decides the explanation and
// the suggested reasons. A reason is needed for both.
class BosaltFormu : public SoruFormu<Bosaltma> {
public:
    explicit BosaltFormu(bool paket)
        : SoruFormu({.baslik = paket ? "Siparişi Kapat" : "Masayı Boşalt",
                     .renk = R::c(0xE11D48),
                     .genislik = 460,
                     .kaydetMetni = paket ? "Siparişi Kapat" : "Masayı Boşalt"})
        , paket(paket)
        , turler(new DilimliSecim({"Siparişleri iptal et", "Hesap alındı"}))
        , aciklama((new Yazi({}, yaziTipi(13), R::ikincil))->sarili())
        , sebep(new MetinAlani("Sebep", {.zorunlu = true, .uzunluk = 200}))
        , sebepler(sutun({}))
    {
        connect(turler, &DilimliSecim::degisti, this, [this] {
            // The old reason belongs to the other way of closing and its chips are about to go, so
            // it must not be sent along unnoticed.
            sebep->setDeger({});
            goster();
        });
        govdeVer(sutun({turler, aciklama, sebep, sebepler}, 14));
        goster();
    }

protected:
    bool dogrula() override { return true; }
    Gorev<Sonuc> kaydet() override
    {
        const QString neden = sebep->deger().trimmed();
        if (neden.isEmpty())
            co_return co_await uyar("Sebebi yazın ya da seçin.");
        // The first part tells the caller which way was chosen, as one of these two words.
        co_return Bosaltma{odendi() ? "odendi" : "iptal", neden};
    }

private:
    // Goes by position: 1 is the second entry given to `turler` in the constructor, so the order
    // there must not change alone.
    bool odendi() const { return turler->secilen() == 1; }
    void goster()
    {
        if (odendi())
            aciklama->setText(
                QString("Hesap başka yoldan alındıysa (ör. Yazar Kasa Fişleri › Satışı Kaydet) %1 satış kaydetmeden "
                        "kapatır.")
                    .arg(paket ? "siparişi" : "masayı"));
        else
            aciklama->setText(paket ? "Siparişin tüm ürünleri iptal edilir (ör. müşteri vazgeçti). Satış kaydedilmez."
                                    : "Masadaki tüm ürünler iptal edilir (ör. müşteri sipariş gelmeden gitti). Satış "
                                      "kaydedilmez.");
        const QStringList secenekler = odendi() ? QStringList{"Yazar kasadan kaydedildi", "Faturayla kesildi"}
                                       : paket  ? QStringList{"Müşteri vazgeçti", "Adres bulunamadı", "Deneme"}
                                                : QStringList{"Müşteri gitti", "Yanlış masa açıldı", "Deneme"};
        // The chips are put into a new widget each time, so the earlier set can be exchanged as
        // one piece.
        auto *yeni = new QWidget;
        yeni->setLayout(cipler(secenekler, [this](const QString &metin) { sebep->setDeger(metin); }));
        yerineKoy(sebepler, yeni);
    }

    const bool paket;
    DilimliSecim *turler;
    Yazi *aciklama;
    MetinAlani *sebep;
    QBoxLayout *sebepler;
};
} // namespace

Gorev<std::optional<Bosaltma>> bosaltSor(QWidget *kimden, bool paket)
{
    co_return co_await formAc(kimden, new BosaltFormu(paket));
}

// ---------------------------------------------------------------- a line that is not sent yet
namespace {
class YeniKalemFormu : public SoruFormu<YeniKalemDegisimi> {
public:
    YeniKalemFormu(const QString &ad, const QString &birim, const Ondalik &miktarDegeri, const QString &notDegeri)
        : SoruFormu({.baslik = ad, .genislik = 440, .kaydetMetni = "Tamam"})
        , miktar(new TutarAlani("Miktar (" + birim + ")", {.deger = miktarDegeri, .ondalik = 3, .zorunlu = true}))
        , not_(new MetinAlani("Not (mutfağa)",
                              {.deger = notDegeri, .yerTutucu = "Ör. acısız, az pişmiş", .uzunluk = 200}))
    {
        auto *cikar = new AracDugmesi("Çıkar", "sil", DugmeTuru::tehlikeli);
        // Taking the line out closes the form directly, past `kaydet`, so an empty or wrong amount
        // does not stand in the way.
        connect(cikar, &QAbstractButton::clicked, this, [this] { kapat(YeniKalemDegisimi{.cikar = true}); });
        static const QStringList notlar{"Acısız",   "Acılı",  "Az pişmiş", "İyi pişmiş",
                                        "Soğansız", "Sossuz", "Buzsuz",    "Paket"};
        govdeVer(sutun({miktar, not_,
                        cipler(notlar,
                               [this](const QString &metin) {
                                   // Notes are added to what is written: "Acısız" and then
                                   // "Buzsuz" give "Acısız, Buzsuz". A chip tapped twice is
                                   // written twice.
                                   const QString yazilan = not_->deger().trimmed();
                                   not_->setDeger(yazilan.isEmpty() ? metin : yazilan + ", " + metin);
                               })},
                       14),
                 {cikar});
    }

protected:
    Gorev<Sonuc> kaydet() override
    {
        // An empty field counts as 0 and is refused below. The rounding comes before that check,
        // so an amount that rounds to zero does not get through either.
        const Ondalik yeni = miktar->deger().value_or(0).y(4);
        if (!yeni.pozitif())
            co_return co_await uyar("Miktar sıfırdan büyük olmalıdır.");
        // Spaces at the ends go first and then the cut to 200, the same length the field is given,
        // so they don't use up room.
        co_return YeniKalemDegisimi{.miktar = yeni, .not_ = not_->deger().trimmed().left(200)};
    }

private:
    TutarAlani *miktar;
    MetinAlani *not_;
};
} // namespace

Gorev<std::optional<YeniKalemDegisimi>> yeniKalemSor(QWidget *kimden, QString ad, QString birim, Ondalik miktar,
                                                     QString not_)
{
    co_return co_await formAc(kimden, new YeniKalemFormu(ad, birim, miktar, not_));
}
