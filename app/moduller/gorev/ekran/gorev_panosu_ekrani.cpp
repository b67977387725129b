/*
 * Shows the tasks in one column for each state. Rows flow from the watched query through goster()
 * to the columns, which pick out their own and hand the ids to their card lists; each card then
 * fetches its row by id. A press on the step button moves no card itself: it writes the next
 * state, and the columns are filled again when the query signals a change. A change of session or
 * day fills them again too. In a narrow window one column shows at a time.
 */
#include "gorev_panosu_ekrani.h"

#include "gorev_formu.h"
#include "gorev_gorunumu.h"
#include "gorev_karti.h"
#include "kabuk/kabuk_parcalari.h"
#include "moduller/gorev/gorevler.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/kayan_satirlar.h"
#include "ortak/bugun.h"

// Matched by position with gorevDurumlari, as are the steps in the constructor: a new state needs
// an entry in each.
static const QList<QColor> durumRenkleri{gorevModulRengi, R::c(0x0B6BC2), R::c(0x16A34A)};
static constexpr int sutunBoyu = 39 + 560; // header and tasks

// ---------------------------------------------------------------- columns
namespace {
class PanoZemini : public QWidget { // the lower part of a card, on which further cards lie
public:
    explicit PanoZemini(QWidget *icerik) { setLayout(pay(satir({esnek(icerik)}), 1, 0, 1, 1)); }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        // The shape starts 12 above the widget, so its upper round corners are cut off and only
        // the lower ones show.
        yuvarlak(p, QRectF(rect()).adjusted(1, -12, -1, -1), 9, R::c(0xEDF2F7));
    }
};

QLayout *panoGovdesi(QWidget *kartlar, int altPay)
{
    auto *govde = new Kaydirma(pay(sutun({kartlar, esnek()}), 0, 10, 0, altPay));
    cubuguUsteAl(govde);
    return satir({esnek(new PanoZemini(govde))});
}
} // namespace

// Keeps the rows of one state by id. The card list gets nothing but the ids, and the cards come
// back through gorev() for the rest.
class GorevPanosuEkrani::Sutun : public Kart {
public:
    Sutun(int sira, KayanSatirlar *kartlar, int altPay)
        : Kart({.baslik = gorevDurumlari[sira].second, .renk = durumRenkleri[sira], .icBosluk = 0},
               panoGovdesi(kartlar, altPay))
        , durum(gorevDurumlari[sira].first)
        , ad(gorevDurumlari[sira].second)
        , kartlar(kartlar)
    {
    }
    void ver(const Satirlar &hepsi)
    {
        // Emptied first, so that a task that has left this state goes away. The rows must be in
        // place before the list gets its ids, because filling a card looks them up.
        gorevler.clear();
        QList<QJsonObject> idler;
        for (const Satir &g : hepsi)
            if (g.metin("durum") == durum) {
                gorevler.insert(g.metin("id"), g);
                idler << QJsonObject{{"id", g.metin("id")}};
            }
        baslikVer(QString("%1 (%2)").arg(ad).arg(idler.size()));
        kartlar->ver(idler);
    }
    // An unknown id gives an empty row.
    Satir gorev(const QJsonObject &kayit) const { return gorevler.value(kayit["id"].toString()); }

private:
    const QString durum;
    const QString ad;
    KayanSatirlar *const kartlar;
    QHash<QString, Satir> gorevler;
};

// ---------------------------------------------------------------- the board
GorevPanosuEkrani::GorevPanosuEkrani(const EkranBaglami &baglam) : Ekran(baglam), gorevler(panoGorevleriniIzle(kap))
{
    const bool mobil = kabuk == KabukTuru::Mobil;
    const int kenar = mobil ? 14 : 18;
    // Entry i leads from state i to state i + 1 and has the colour of the latter. The last is
    // empty, so its cards get no button.
    const PanoAdimi adimlar[] = {{"Başla", "oynat", durumRenkleri[1]}, {"Bitir", "tamam", durumRenkleri[2]}, {}};
    auto *pano = satir({}, 14);
    QStringList adlar;
    for (int i = 0; i < gorevDurumlari.size(); ++i) {
        adlar << gorevDurumlari[i].second;
        // Makes an empty card for column i. The handlers ask the card for its task when pressed,
        // since a card may by then show another row than its first.
        const auto yeniKart = [this, i, adim = adimlar[i]]() -> QWidget * {
            auto *kart = new GorevKarti(adim);
            connect(kart, &QAbstractButton::clicked, this, [=, this] { (void)gorevFormuAc(this, kap, kart->gorev()); });
            if (kart->ilerlet)
                connect(kart->ilerlet, &QAbstractButton::clicked, this, [=, this] {
                    (void)yaz(this, [&servis = gorevServisiSaglayici(kap), gorev = kart->gorev(), i] {
                        // Stays within the list because the last column's cards have no button to
                        // press.
                        return servis.durum(gorev, gorevDurumlari[i + 1].first);
                    });
                });
            return kart;
        };
        // Looks up the column by index, so it must not run before that column has been added
        // below. The cast holds because yeniKart makes nothing but GorevKarti.
        auto *kartlar = new KayanSatirlar(yeniKart, [this, i](QWidget *kart, const QJsonObject &kayit) {
            static_cast<GorevKarti *>(kart)->ver(sutunlar[i]->gorev(kayit), gorevDegistirebilir(kap));
        });
        sutunlar << new Sutun(i, kartlar, mobil ? 76 : 6); // out from under the assistant's round button
        pano->addWidget(sutunlar.last(), 1);
        if (!mobil)
            sutunlar.last()->setMaximumHeight(sutunBoyu);
    }
    if (!mobil)
        pano->setAlignment(Qt::AlignTop);
    secim = new DilimliSecim(adlar);
    connect(secim, &DilimliSecim::degisti, this, &GorevPanosuEkrani::duzenle);
    secimYeri = new QWidget;
    secimYeri->setLayout(pay(satir({secim, esnek()}), kenar, 0, kenar, 10));
    setLayout(sutun({baslik(), secimYeri, esnek(pay(pano, kenar, 1, kenar, kenar))}));

    // The tasks bring new rows, the session may change what the user is allowed to do, and a new
    // day may make tasks late; each calls for filling the cards again.
    for (DegerTemeli *kaynak :
         std::initializer_list<DegerTemeli *>{gorevler.get(), &oturumSaglayici(kap), &bugunSaglayici(kap)})
        connect(kaynak, &DegerTemeli::degisti, this, &GorevPanosuEkrani::goster);
}

QWidget *GorevPanosuEkrani::baslik()
{
    auto *yeni = new AracDugmesi("Yeni Görev", "arti", DugmeTuru::birincil);
    yeni->hide();
    connect(yeni, &QAbstractButton::clicked, this, [this] { (void)gorevFormuAc(this, kap); });
    auto *sonuc = new SayfaBasligi(
        *this, {.baslik = "Görev Panosu", .altBaslik = "Görevler › Pano", .ikon = "gorev", .renk = gorevModulRengi},
        {yeni});
    // Follows the session, so the button comes and goes with the right while the board is open.
    oturumSaglayici(kap).izle(
        yeni, [yeni, &kap = kap](const OturumDurumu &) { yeni->setVisible(yetkiVar(kap, "gorev.olustur")); });
    return sonuc;
}

void GorevPanosuEkrani::showEvent(QShowEvent *)
{
    // Undoes the pause that hideEvent() sets.
    gorevler->duraklat(false);
    goster(); // more of them may be late
}

void GorevPanosuEkrani::duzenle()
{
    // At 799 only the chosen column and the selector are visible, at 800 all columns and no
    // selector. Both a resize and a new choice lead here.
    const bool dar = width() < 800;
    secimYeri->setVisible(dar);
    for (int i = 0; i < sutunlar.size(); ++i)
        sutunlar[i]->setVisible(!dar || i == secim->secilen());
}

void GorevPanosuEkrani::goster()
{
    // Before the first result the columns stay as they are, instead of claiming zero tasks.
    if (!gorevler->yuklendi())
        return;
    for (Sutun *s : std::as_const(sutunlar))
        s->ver(gorevler->deger());
}
