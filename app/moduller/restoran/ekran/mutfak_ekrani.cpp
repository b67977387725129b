/*
 * Keeps the page in step with siparisler, which a timer polls every four seconds while the page is
 * shown. Its degisti signal leads to goster(), which hands the open orders to the cards on the
 * wall and the finished ones to the side column; durumuSoyle() and yerlestir() then decide what is
 * visible and where. A press on a card comes back through degistir() to siparisler. The widgets
 * made by baslik() and govde() must exist before goster() runs, as it uses them unchecked.
 */
#include "mutfak_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "kabuk/kabuk_parcalari.h"
#include "kabuk/pencere/tam_ekran.h"
#include "moduller/restoran/adisyon.h"
#include "mutfak_kartlari.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/kart_izgarasi.h"
#include "ortak/bilesenler/sayfa.h"

using namespace std::chrono_literals;

static constexpr int ara = 14;

class MutfakEkrani::Duvar : public KartDuvari { // cards are never too narrow for the name of a dish
public:
    Duvar() : KartDuvari(MutfakSiparisKarti::enCokEn, ::ara) {}
    int kartEni(int toplam) const { return std::min(sutunYeri(0, toplam).width(), MutfakSiparisKarti::enCokEn); }
    // Measured at the width that setGeometry() really hands on; with the full w the height could
    // belong to wider cards.
    int heightForWidth(int w) const override { return KartDuvari::heightForWidth(gereken(w)); }
    void setGeometry(const QRect &r) override
    {
        const int en = gereken(r.width());
        // What the columns leave over once their cards are at their widest is split evenly between
        // left and right.
        KartDuvari::setGeometry({r.left() + (r.width() - en) / 2, r.top(), en, r.height()});
    }

protected:
    int sutunSayisi(int toplam) const override
    {
        constexpr int enAz = 250;
        // A column takes 250 and each gap 14, so one gap is added before dividing by 264. A width
        // of 800 gives 814 / 264 = 3 columns, which need 778. One column remains however narrow
        // the wall gets.
        return std::max(1, std::min(KartDuvari::sutunSayisi(toplam), (toplam + ::ara) / (enAz + ::ara)));
    }

private:
    int gereken(int w) const
    {
        const int sutunlar = sutunSayisi(w);
        return std::min(w, sutunlar * MutfakSiparisKarti::enCokEn + (sutunlar - 1) * ::ara);
    }
};

namespace {
class IstasyonCipi : public Dugme {
public:
    explicit IstasyonCipi(const QString &ad)
    {
        setText(ad);
        setAccessibleName(ad);
        setCheckable(true);
        setFont(yaziTipi(18, QFont::Bold));
        // The name counts for 260 at most, plus 40 for the round ends. paintEvent() lets the text
        // have width() - 36, four more than measured, so rounding doesn't cut a name that fits:
        // 100 gives a chip of 140 with room for 104, while 300 is cut at 264.
        setFixedSize(std::min(qCeil(QFontMetricsF(font()).horizontalAdvance(ad)), 260) + 40, 48);
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::TabFocus);
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        yuvarlak(p, rect(), 24, isChecked() ? QColor(Qt::white) : underMouse() ? Koyu::dugme : Koyu::kart);
        if (odakHalkasi(this))
            yuvarlak(p, rect(), 24, {}, R::marka, 3);
        p.setFont(font());
        p.setPen(isChecked() ? R::metin : Koyu::yazi);
        p.drawText(rect(), Qt::AlignCenter, fontMetrics().elidedText(text(), Qt::ElideRight, width() - 36));
    }
};
} // namespace

static BoyaliDugme *ikonDugmesi(const QString &ikon, const QString &ad)
{
    auto *d = new BoyaliDugme(ad, {48, 48}, [=](QPainter &p, const QRectF &r, bool uzerinde) {
        yuvarlak(p, r, 10, uzerinde ? Koyu::dugme : Koyu::kart);
        simgeCiz(p, ikon, r.center(), 24, Qt::white);
    });
    ipucuVer(d, ad);
    return d;
}

// ---------------------------------------------------------------- the page
MutfakEkrani::MutfakEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , kenar(kabuk == KabukTuru::Mobil ? 14 : 20)
    , siparisler(apiSaglayici(kap))
{
    // The body gets no right margin because its scroll areas reach the page's edge and keep that
    // distance inside them.
    setLayout(sutun({pay(baslik(), kenar, 14, kenar, 14), esnek(pay(govde(), kenar, 0, 0, 0))}));
    new KisayolKapsami(this, {{"F11", [this] { tamEkranSaglayici(kap).degistir(); }}});
    connect(&siparisler, &MutfakSiparisleri::degisti, this, &MutfakEkrani::goster);
    connect(&siparisler, &MutfakSiparisleri::yeniSiparis, this, [] { QApplication::beep(); });
    connect(&saat, &QTimer::timeout, this, [this] {
        goster(); // time goes on without a network too
        siparisler.yokla();
    });
    saat.setInterval(4s);
    // Its interval stays at 0, so goster() runs again once the event loop has dealt with what is
    // waiting, and presses get through between two batches of cards.
    kalanlar.setSingleShot(true);
    connect(&kalanlar, &QTimer::timeout, this, &MutfakEkrani::goster);
    goster();
}
// Defined here, where KayitDizisi and both cards are complete; the header only declares them, and
// unique_ptr can't delete an incomplete type.
MutfakEkrani::~MutfakEkrani() = default;

void MutfakEkrani::showEvent(QShowEvent *)
{
    // Asks at once, as the timer's first tick is four seconds away.
    siparisler.yokla();
    saat.start();
}
void MutfakEkrani::hideEvent(QHideEvent *) { saat.stop(); }
void MutfakEkrani::paintEvent(QPaintEvent *e) { QPainter(this).fillRect(e->rect(), Koyu::zemin); }
void MutfakEkrani::resizeEvent(QResizeEvent *) { yerlestir(); }

QLayout *MutfakEkrani::baslik()
{
    cipler = new QWidget;
    cipler->setLayout(new Akis({}, 10, 10));
    baglantiYok = new QWidget;
    baglantiYok->setLayout(satir({new VIkon("bulut_yok", Koyu::uyari, 26, 2.2),
                                  new Yazi("Bağlantı yok", yaziTipi(20, QFont::Bold), Koyu::uyari)},
                                 8));
    sayi = new Yazi({}, yaziTipi(22, QFont::Bold), Qt::white);
    auto *yenile = ikonDugmesi("yenile", "Yenile");
    connect(yenile, &QAbstractButton::clicked, this, [this] { siparisler.yokla(); });
    auto *tamEkranYeri = sutun({});
    tamEkranSaglayici(kap).izle(this, [=, this](bool acik) {
        auto *d =
            acik ? ikonDugmesi("tam_ekran_cik", "Tam ekrandan çık (F11)") : ikonDugmesi("tam_ekran", "Tam ekran (F11)");
        connect(d, &QAbstractButton::clicked, this, [this] { tamEkranSaglayici(kap).degistir(); });
        yerineKoy(tamEkranYeri, d);
    });

    baslikYeri = new QGridLayout;
    baslikYeri->setHorizontalSpacing(26);
    baslikYeri->setVerticalSpacing(12);
    auto *dugmeler = satir({yenile, bosluk(10), tamEkranYeri});
    if (kabuk == KabukTuru::Mobil) { // which names the screen itself
        baslikYeri->addWidget(sayi, 0, 0);
        baslikYeri->addLayout(satir({baglantiYok, bosluk(14), dugmeler}), 0, 2);
    } else {
        baslikYeri->addWidget(new Yazi("Mutfak Ekranı", yaziTipi(26, QFont::Bold), Qt::white), 0, 0);
        baslikYeri->addLayout(satir({baglantiYok, bosluk(20), sayi, bosluk(20), dugmeler}), 0, 2);
    }
    // The middle column takes the spare width and so pushes the buttons to the right; in a wide
    // window the chips stand in it.
    baslikYeri->setColumnStretch(1, 1);
    return baslikYeri;
}

static constexpr int alt = 84; // the last button can be drawn up from below the assistant's

static Kaydirma *kaydirma(QLayout *l, int sag) // its bar stands beside the cards
{
    auto *alan = new Kaydirma(pay(l, 0, 0, sag, alt));
    cubuguUsteAl(alan);
    return alan;
}

QLayout *MutfakEkrani::govde()
{
    const auto degistiren = [this](const QStringList &kalemler, const QString &durum) { degistir(kalemler, durum); };
    duvar = new Duvar;
    auto *duvarKaydirma = kaydirma(duvarYeri = sutun({duvar, esnek()}), kenar);
    duvarAlani = duvarKaydirma;
    // The capture makes one ParmakKaydirma for the scroll area, shared by its cards; made in the
    // body, there would be one for each card.
    acikKartlar =
        std::make_unique<KayitDizisi<MutfakSiparisKarti>>(duvar, [=, parmakla = new ParmakKaydirma(duvarKaydirma)] {
            return new MutfakSiparisKarti(degistiren, parmakla);
        });

    bekleniyor = new Halka(56, Koyu::sonuk);
    soylenen = (new Yazi({}, yaziTipi(26, QFont::DemiBold), Koyu::sonuk))->sarili();
    soylenen->setAlignment(Qt::AlignCenter);
    auto *soz = pay(sutun({esnek(), hizali(bekleniyor, Qt::AlignHCenter), soylenen, esnek()}), kenar, 0, 2 * kenar, 0);

    bitenler = sutun({}, ara);
    auto *hazirKaydirma = kaydirma(sutun({bitenler, esnek()}), kenar);
    hazirKartlar =
        std::make_unique<KayitDizisi<MutfakHazirKarti>>(bitenler, [=, parmakla = new ParmakKaydirma(hazirKaydirma)] {
            return new MutfakHazirKarti(degistiren, parmakla);
        });
    // The label lives in the accessible name and is read while painting, so goster() has to call
    // update() after setting it.
    hazirSayisi = new Cizim({0, 48}, [this](QPainter &p, const QRectF &r) {
        yuvarlak(p, r, 12, R::c(0x14532D));
        simgeCiz(p, "zil", {28, r.center().y()}, 24, Koyu::hazir, 2.4);
        yaz(p, {50, 0}, r.height(), hazirSayisi->accessibleName(), yaziTipi(22, QFont::Bold), Koyu::hazir);
    });
    hazirSutunu = new QWidget;
    hazirSutunu->setLayout(sutun({pay(satir({hazirSayisi}), 0, 0, kenar, ara), esnek(hazirKaydirma)}));
    return satir({esnek(sutun({esnek(duvarAlani), esnek(soz)})), hazirSutunu});
}

void MutfakEkrani::yerlestir()
{
    const bool genis = window()->width() >= 760;
    // cipSatiri starts at -1, so the first call places the chips and later ones move them only
    // when the row changes. At 760 they go to row 0, column 1; at 759 to row 1, column 0, across
    // all three columns. As a number, genis is the column.
    if (const int satir = genis ? 0 : 1; std::exchange(cipSatiri, satir) != satir)
        baslikYeri->addWidget(cipler, satir, genis, 1, genis ? 1 : 3);
    // A narrow window leaves the ready column out, and so does a kitchen without stations, where
    // durumuSoyle() explains what to do.
    const bool hazirVar = genis && !siparisler.istasyonlar().isEmpty();
    hazirSutunu->setVisible(hazirVar);
    duvarYeri->setContentsMargins(0, 0, hazirVar ? ara : kenar, alt);
    hazirSutunu->setFixedWidth(duvar->kartEni(width() - 2 * kenar) + kenar);
}

// ---------------------------------------------------------------- the orders
void MutfakEkrani::goster()
{
    const QDateTime simdi = siparisler.simdi();
    const QList<QJsonObject> &acik = siparisler.acik();
    const QList<QJsonObject> &hazir = siparisler.hazir();
    istasyonlariGoster();
    // Until the first answer durumuSoyle() tells the error in the middle of the page; the header
    // reports one that came after orders had been loaded.
    baglantiYok->setVisible(siparisler.geldi() && !siparisler.hata().isNull());
    sayi->setText(siparisler.geldi() ? QString("%1 sipariş").arg(acik.size()) : QString());
    hazirSayisi->setAccessibleName(QString("Hazır · %1").arg(hazir.size()));
    hazirSayisi->update();

    // With a station chosen the map stays empty, and value() below gives the cards an empty name.
    QHash<QString, QString> adlar; // of the stations, where it isn't clear
    if (siparisler.istasyon().isEmpty())
        for (const QJsonObject &i : siparisler.istasyonlar())
            adlar.insert(adisyon::metin(i, "id"), adisyon::metin(i, "ad"));
    const auto sigan = [this](const QList<QJsonObject> &hepsi, const QLayout *yer) { // many come a few at a time
        // Four more than the layout holds now: of 10 orders the first pass shows 4, the second 8
        // and the third all 10. The timer is started again as long as some are left over.
        const qsizetype kac = std::min<qsizetype>(hepsi.size(), yer->count() + 4);
        if (kac < hepsi.size())
            kalanlar.start();
        return hepsi.first(kac);
    };
    acikKartlar->ver(sigan(acik, duvar), [&](MutfakSiparisKarti *kart, const QJsonObject &s) {
        kart->ver(s, adlar.value(adisyon::metin(s, "istasyon_id")), simdi);
    });
    hazirKartlar->ver(sigan(hazir, bitenler),
                      [&](MutfakHazirKarti *kart, const QJsonObject &s) { kart->ver(s, simdi); });
    durumuSoyle();
    yerlestir();
}

void MutfakEkrani::durumuSoyle()
{
    QString metin;
    if (!siparisler.geldi())
        metin = siparisler.hata();
    else if (siparisler.istasyonlar().isEmpty())
        metin = "Mutfak Ekranı'nda gösterilen istasyon yok. Restoran › Salon ve Masa Tanımları › Mutfak ve"
                " Yazıcılar'dan ekleyin.";
    else if (siparisler.acik().isEmpty())
        metin = "Bekleyen sipariş yok";
    // Exactly one of the three is visible: the ring while there is neither an answer nor an error,
    // the text if there is one, otherwise the wall.
    const bool bekle = !siparisler.geldi() && metin.isEmpty();
    bekleniyor->setVisible(bekle);
    soylenen->setVisible(!metin.isEmpty());
    soylenen->setText(metin);
    duvarAlani->setVisible(!bekle && metin.isEmpty());
}

void MutfakEkrani::istasyonlariGoster()
{
    // Rebuilt only for a changed list, so polls that bring the same stations leave the chips with
    // their focus.
    if (std::exchange(istasyonlar, siparisler.istasyonlar()) != siparisler.istasyonlar()) {
        auto *yer = static_cast<Akis *>(cipler->layout());
        while (const QLayoutItem *eski = yer->takeAt(0)) {
            eski->widget()->deleteLater(); // it may be the one that was pressed
            // takeAt() hands over the layout item, which doesn't own its widget, so the two are
            // deleted separately.
            delete eski;
        }
        const auto ekle = [&](const QString &ad, const QString &id) {
            auto *cip = new IstasyonCipi(ad);
            cip->setProperty("istasyon", id);
            connect(cip, &QAbstractButton::clicked, this, [=, this] {
                siparisler.istasyonSec(id);
                istasyonlariGoster(); // the chosen one stays so
            });
            yer->ekle(cip);
        };
        // A single station leaves nothing to choose. The empty id of "Tümü" equals
        // siparisler.istasyon() when no station is chosen.
        if (istasyonlar.size() >= 2) {
            ekle("Tümü", {});
            for (const QJsonObject &i : std::as_const(istasyonlar))
                ekle(adisyon::metin(i, "ad"), adisyon::metin(i, "id"));
        }
    }
    // A click toggles a checkable button, so pressing the chosen chip would switch it off; this
    // sets it again from siparisler. setChecked() emits no clicked(), so it can't call itself.
    for (auto *cip : cipler->findChildren<QAbstractButton *>())
        cip->setChecked(cip->property("istasyon").toString() == siparisler.istasyon());
}

// The lambda holds copies, as the work may go on after the caller's references are gone.
void MutfakEkrani::degistir(const QStringList &kalemler, const QString &durum)
{
    (void)yaz(this, [=, this] { return siparisler.degistir(kalemler, durum); });
}
