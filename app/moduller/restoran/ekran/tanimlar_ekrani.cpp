/*
 * Shows the rooms of a restaurant with their tables, and lets users who hold the settings right
 * add, rename and delete them. The service's answer is kept in yanit, and goster fills both lists
 * from it, so choosing another room needs no new request. The chosen room is held as an id in
 * salon, which the changes set or clear and goster then matches against the rooms that exist. Each
 * change first makes sure no other is running, then asks through a form or a question, and sends
 * its request inside icerik->degistir.
 */
#include "tanimlar_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "garsonlar.h"
#include "istasyonlar.h"
#include "masa_karti.h"
#include "moduller/restoran/adisyon.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/kayit_dizisi.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/yetki.h"

static const QString ayarYetkisi = "restoran.ayarlar";

static QString yolu(const char *tur, const QJsonObject &kayit)
{
    return QString("restoran/%1/%2").arg(QLatin1String(tur), ApiIstemci::parca(adisyon::metin(kayit, "id")));
}

// ---------------------------------------------------------------- forms
namespace {
// Asks for one name, for a room as well as a table. It only gives the trimmed text back; the
// request is sent by whoever opened it.
class AdFormu : public FormPenceresi<QString> {
public:
    AdFormu(const QString &baslik, const QString &etiket, const MetinBicimi &bicim)
        : FormPenceresi({.baslik = baslik, .ikon = "restoran", .renk = restoranRengi, .genislik = 420})
        , ad(new MetinAlani(etiket, bicim))
    {
        // Enter closes the form directly without passing through kaydet, so the fields are checked
        // here and the name is trimmed in the same way.
        connect(ad->girdi(), &QLineEdit::returnPressed, this, [this] {
            if (alanlariDogrula(this))
                kapat(ad->deger().trimmed());
        });
        govdeVer(sutun({ad}));
        ad->girdi()->selectAll(); // the new name takes the old one's place
    }

protected:
    Gorev<Sonuc> kaydet() override { co_return ad->deger().trimmed(); }

private:
    MetinAlani *ad;
};

class MasaEkleFormu : public FormPenceresi<QJsonObject> { // gives what the service makes the tables from
public:
    MasaEkleFormu()
        : FormPenceresi({.baslik = "Masa Ekle",
                         .ikon = "restoran",
                         .renk = restoranRengi,
                         .genislik = 460,
                         .kaydetMetni = "Ekle"})
        , tur(new DilimliSecim({"Toplu (numaralı)", "Tek masa"}))
        , onek(new MetinAlani("Ad öneki", {.deger = "Masa", .ipucu = "Ör. Masa, Bahçe, B", .uzunluk = 20}))
        , ilk(new MetinAlani("İlk numara", {.deger = "1", .uzunluk = 9}))
        , son(new MetinAlani("Son numara", {.deger = "10", .uzunluk = 9}))
        , ad(new MetinAlani("Masa adı", {.zorunlu = true, .ipucu = "Ör. Bar 1, Loca", .uzunluk = 30}))
        , toplu(new QWidget)
    {
        // This only suggests a keyboard with digits and doesn't stop other characters, so kaydet
        // still has to check what was typed.
        for (const MetinAlani *numara : {ilk, son})
            numara->girdi()->setInputMethodHints(Qt::ImhDigitsOnly);
        toplu->setLayout(sutun({onek, satir({esnek(ilk), esnek(son)}, 12),
                                new Yazi("Aynı adlı masa varsa atlanır.", yaziTipi(12.5), R::ikincil)},
                               12));
        onek->girdi()->selectAll();
        // The form opens on the numbered kind, whose fields are in toplu; the single name waits
        // hidden until the second kind is chosen.
        ad->hide();
        // The numbers follow the order of the two labels given to tur: 0 is the numbered range and
        // 1 the single table. kaydet relies on the same order.
        connect(tur, &DilimliSecim::degisti, this, [this](int secilen) {
            toplu->setVisible(secilen == 0);
            ad->setVisible(secilen == 1);
            (secilen ? ad : onek)->setFocus();
        });
        govdeVer(sutun({satir({tur, esnek()}), toplu, ad}, 16));
    }

protected:
    Gorev<Sonuc> kaydet() override
    {
        // The fields sent tell the two kinds apart: a single table has "ad", a range has "onek",
        // "baslangic" and "bitis". masaEkle adds the room to either.
        if (tur->secilen() == 1)
            co_return QJsonObject{{"ad", ad->deger().trimmed()}};
        bool ilkOlur = false;
        bool sonOlur = false;
        const int bas = ilk->deger().trimmed().toInt(&ilkOlur);
        const int bitis = son->deger().trimmed().toInt(&sonOlur);
        // The order matters: the difference is taken only once both numbers are known to be valid
        // and not negative, so it can't overflow. Both ends count, so 1 to 200 has a difference of
        // 199 and passes as 200 tables, while 1 to 201 is refused. Equal numbers make one table.
        const QString kusur = !ilkOlur || !sonOlur || bas < 0 || bitis < bas
                                  ? "Numara aralığını doğru girin (ör. 1 – 20)."
                              : bitis - bas >= 200 ? "Tek seferde en çok 200 masa eklenebilir."
                                                   : QString();
        if (kusur.isEmpty())
            co_return QJsonObject{{"onek", onek->deger().trimmed()}, {"baslangic", bas}, {"bitis", bitis}};
        bildir(this, kusur, RozetTuru::uyari);
        co_return std::nullopt;
    }

private:
    DilimliSecim *tur;
    MetinAlani *onek;
    MetinAlani *ilk;
    MetinAlani *son;
    MetinAlani *ad;
    QWidget *toplu;
};
} // namespace

// ---------------------------------------------------------------- the lists
class SalonSatiri : public Dugme {
public:
    // The row is itself a button that chooses the room, with two smaller buttons inside for
    // editing and deleting it.
    SalonSatiri()
        : duzenle(new IkonDugmesi("duzenle", "Düzenle", parmak, 17))
        , sil(new IkonDugmesi("sil", "Sil", parmak, 17, R::hata))
        , ad(new Yazi({}, yaziTipi(14, QFont::Bold), R::metin, true))
        , sayi(new Yazi({}, yaziTipi(12), R::ikincil))
    {
        setCheckable(true);
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::TabFocus);
        setLayout(pay(satir({esnek(sutun({ad, sayi}, 1)), duzenle, sil}), 12, 7, 4, 7));
    }
    // The button has no text of its own to measure, so its size comes from the labels and buttons
    // laid out in it.
    QSize sizeHint() const override { return layout()->sizeHint(); }
    void ver(const QJsonObject &yeni, int masaSayisi, bool secili)
    {
        // Kept whole, because editing needs the room's order and deleting its id and name as well.
        salon = yeni;
        ad->setText(adisyon::metin(yeni, "ad"));
        sayi->setText(QString("%1 masa").arg(masaSayisi));
        setAccessibleName(ad->text() + ", " + sayi->text());
        // A click toggles a checkable button by itself, even on the room already chosen. Setting
        // the state here makes the row follow the screen's choice again.
        setChecked(secili);
    }

    IkonDugmesi *const duzenle;
    IkonDugmesi *const sil;
    QJsonObject salon;

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        // The chosen room keeps its colour under the mouse too; hovering shows only on the others.
        if (isChecked())
            yuvarlak(p, rect(), 8, R::saydam(restoranRengi, .13), R::saydam(restoranRengi, .35));
        else if (underMouse())
            yuvarlak(p, rect(), 8, R::acikPanel);
        if (odakHalkasi(this))
            yuvarlak(p, rect(), 8, {}, R::marka, 2);
    }

private:
    Yazi *ad;
    Yazi *sayi;
};

// A table as a pill: touching it edits the name, and the small button at its right end deletes the
// table. It paints its own text, so size, painting and accessible name all have to follow masa.
class MasaCipi : public Dugme {
public:
    MasaCipi() : sil(new IkonDugmesi("kapat", "Sil", 32, 15))
    {
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::TabFocus);
        setLayout(pay(satir({esnek(), sil}), 0, 0, 4, 0));
    }
    QSize sizeHint() const override
    {
        constexpr int enAz = 116; // short names stand in columns
        // A name 50 wide gives 50 + 38 + 40 = 128; one of 30 gives 108 and is widened to 116. The
        // 40 is a little more than the 36 that painting keeps free, so a name at its full size
        // isn't shortened by rounding.
        return {std::max(enAz, qCeil(QFontMetricsF(tip()).horizontalAdvance(ad())) + sol + 40), parmak};
    }
    void ver(const QJsonObject &yeni)
    {
        // Stores the new record and compares the old one with it in one step. If nothing changed,
        // neither the layout nor the picture is touched.
        if (std::exchange(masa, yeni) == yeni)
            return;
        setAccessibleName(ad());
        // The width depends on the name, so the layout has to ask for the size again; painting
        // alone would leave the old width.
        updateGeometry();
        update();
    }

    IkonDugmesi *const sil;
    QJsonObject masa;

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        const bool uzeri = underMouse() || isDown();
        const bool odakta = odakHalkasi(this);
        yuvarlak(p, rect(), height() / 2., uzeri ? R::uzeri : R::yuzey, odakta ? R::marka : R::dugmeKenar,
                 odakta ? 2 : 1);
        simgeCiz(p, "masa", {22, height() / 2.}, 18, restoranRengi.darker(115));
        p.setFont(tip());
        p.setPen(R::metin);
        // The 36 at the right are the delete button's 32 and the layout's margin of 4. A name too
        // long for a narrowed pill ends in an ellipsis before them.
        p.drawText(rect().adjusted(sol, 0, -36, 0), Qt::AlignVCenter | Qt::TextSingleLine,
                   QFontMetricsF(tip()).elidedText(ad(), Qt::ElideRight, width() - sol - 36));
    }

private:
    static QFont tip() { return yaziTipi(13.5, QFont::Bold); }
    QString ad() const { return adisyon::metin(masa, "ad"); }

    static constexpr int sol = 38;
};

// ---------------------------------------------------------------- screen
RestoranTanimlarEkrani::RestoranTanimlarEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    const auto dugme = [this](const QString &ad, const QString &ikon, std::function<void()> yap) {
        auto *d = new AracDugmesi(ad, ikon);
        connect(d, &QAbstractButton::clicked, this, std::move(yap));
        return d;
    };
    // A click handler can't wait for a coroutine, so the result is dropped on purpose here and in
    // the handlers below.
    auto *mutfak = dugme("Mutfak ve Yazıcılar", "yazdir", [this] { (void)istasyonlariYonet(this, kap); });
    garsonlar = dugme("Garsonlar", "kullanici", [this] { (void)garsonlariYonet(this, kap); });
    yeniSalon = dugme("Yeni Salon", "arti", [this] { (void)salonFormu({}); });
    yeniMasa = dugme("Masa Ekle", "arti", [this] { (void)masaEkle(); });

    // Comes before icerik, which takes this widget as its content, and whose answers goster writes
    // into the lists and cards made here.
    QWidget *tumu = govde();
    icerik = new SunucuIcerigi(kap,
                               {.yol = "restoran/tanimlar",
                                .goster =
                                    [this](const QJsonObject &yeni) {
                                        // Kept so that salonSec can draw another room without
                                        // asking the service again.
                                        yanit = yeni;
                                        goster();
                                    }},
                               tumu);
    // Shows the work in progress for as long as a change is running, and takes it away when the
    // state changes back.
    connect(icerik, &SunucuIcerigi::durumDegisti, this, [this] { icerik->calisiyor(icerik->degistiriliyor()); });
    yetkisiz = new BosDurum({.baslik = "Yetkiniz yok",
                             .aciklama = "Salonları, masaları ve garsonları yalnız restoran ayarları yetkisi olan "
                                         "kullanıcı değiştirebilir.",
                             .ikon = "kilit"});
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Salon ve Masa Tanımları",
                          .altBaslik = "Restoran › Salon ve Masa Tanımları",
                          .ikon = "restoran",
                          .renk = restoranRengi},
                         {mutfak, garsonlar, yeniSalon, yeniMasa}),
        esnek(pay(sutun({esnek(icerik), esnek(yetkisiz)}), kenar, 0, kenar, kenar)),
    }));
    new KisayolKapsami(this, {});
    // The rights come with the session, so a change of user shows or locks the content without the
    // screen being reopened. The call after it sets the first state, and needs icerik, yetkisiz
    // and the buttons to exist.
    oturumSaglayici(kap).izle(this, [this](const OturumDurumu &) { dugmeleriGoster(); });
    dugmeleriGoster();
}
// Defined here because destroying the lists held by unique_ptr needs SalonSatiri and MasaCipi to
// be complete types, and they are defined in this file.
RestoranTanimlarEkrani::~RestoranTanimlarEkrani() = default;

QWidget *RestoranTanimlarEkrani::govde()
{
    // With no room yet, the empty state offers its own button, which opens the same form as the
    // one in the header.
    auto *ilkSalon = new AracDugmesi("Yeni Salon", "arti", DugmeTuru::birincil);
    connect(ilkSalon, &QAbstractButton::clicked, this, [this] { (void)salonFormu({}); });
    salonYok = new BosDurum({.baslik = "Salon yok",
                             .aciklama = "Önce bir salon ekleyin (ör. İç Salon), sonra masalarını ekleyin.",
                             .ikon = "restoran"},
                            ilkSalon);
    // On a phone the two cards stand one below the other and scroll together; elsewhere the rooms
    // keep a fixed 280 at the left and the tables take the rest.
    if (kabuk == KabukTuru::Mobil) {
        kartlar = new Kaydirma(sutun({salonKarti(), masaKarti(), esnek()}, 12));
    } else {
        QWidget *salonlar = salonKarti();
        salonlar->setFixedWidth(280);
        kartlar = new QWidget;
        kartlar->setLayout(satir({salonlar, esnek(masaKarti())}, 14));
    }
    auto *tumu = new QWidget;
    tumu->setLayout(sutun({esnek(salonYok), esnek(kartlar)}));
    return tumu;
}

QWidget *RestoranTanimlarEkrani::salonKarti()
{
    auto *satirlar = sutun({}, 4);
    // The rows are reused, so each handler reads the record its row holds at the time of the
    // click. Capturing the record when the row is made would edit or delete the wrong room later.
    salonSatirlari = std::make_unique<KayitDizisi<SalonSatiri>>(satirlar, [this] {
        auto *s = new SalonSatiri;
        connect(s, &QAbstractButton::clicked, this, [=, this] { salonSec(adisyon::metin(s->salon, "id")); });
        connect(s->duzenle, &QAbstractButton::clicked, this, [=, this] { (void)salonFormu(s->salon); });
        connect(s->sil, &QAbstractButton::clicked, this, [=, this] { (void)salonSil(s->salon); });
        return s;
    });
    return new Kart({.baslik = "Salonlar", .renk = restoranRengi, .icBosluk = 8},
                    sutun({esnek(new Kaydirma(sutun({satirlar, esnek()})))}));
}

QWidget *RestoranTanimlarEkrani::masaKarti()
{
    auto *cipler = new Akis({}, 8, 8);
    // As with the rooms, the pill's current record is read at the click.
    masaCipleri = std::make_unique<KayitDizisi<MasaCipi>>(cipler, [this] {
        auto *c = new MasaCipi;
        connect(c, &QAbstractButton::clicked, this, [=, this] { (void)masaDuzenle(c->masa); });
        connect(c->sil, &QAbstractButton::clicked, this, [=, this] { (void)masaSil(c->masa); });
        return c;
    });
    masaYok = (new Yazi("Bu salonda masa yok. \"Masa Ekle\" ile ekleyin.", yaziTipi(13), R::ikincil))->sarili();
    masalar = new Kart({.baslik = "Masalar", .renk = restoranRengi},
                       sutun({masaYok, esnek(new Kaydirma(sutun({cipler, esnek()})))}));
    return masalar;
}

void RestoranTanimlarEkrani::dugmeleriGoster()
{
    const bool yetkili = yetkiVar(kap, ayarYetkisi);
    icerik->setVisible(yetkili); // it asks the service once it is seen
    yetkisiz->setVisible(!yetkili);
    garsonlar->setEnabled(yetkili);
    yeniSalon->setEnabled(yetkili);
    // A table needs a room to belong to, so this stays disabled until goster has settled on one.
    yeniMasa->setEnabled(yetkili && !salon.isEmpty());
    // The emphasis marks the next step: with no room it is on adding one, afterwards on adding
    // tables.
    yeniSalon->turVer(salon.isEmpty() ? DugmeTuru::birincil : DugmeTuru::cerceveli);
    yeniMasa->turVer(salon.isEmpty() ? DugmeTuru::cerceveli : DugmeTuru::birincil);
}

void RestoranTanimlarEkrani::salonSec(const QString &id)
{
    // An unknown id does no harm to the lists: goster then falls back to the first room.
    salon = id;
    goster();
}

void RestoranTanimlarEkrani::goster()
{
    const QList<QJsonObject> salonlar = nesneler(yanit["salonlar"]);
    const auto secili = std::ranges::find_if(salonlar, [this](auto &s) { return adisyon::metin(s, "id") == salon; });
    // The chosen room may have been deleted, or none chosen yet; then the first one is shown. With
    // no rooms at all, value(0) gives an empty object, and the id below becomes empty as well.
    const QJsonObject gosterilen = secili != salonlar.end() ? *secili : salonlar.value(0);
    // Written back, so that the buttons and masaEkle work with the room that is really on the
    // screen.
    salon = adisyon::metin(gosterilen, "id");

    QList<QJsonObject> buradakiler;
    QHash<QString, int> sayilar;
    // One pass does both: the tables of every room are counted for the left list, and those of the
    // shown room are collected for the right one.
    for (const QJsonObject &m : nesneler(yanit["masalar"])) {
        const QString yeri = adisyon::metin(m, "salon_id");
        ++sayilar[yeri];
        if (yeri == salon)
            buradakiler << m;
    }
    salonYok->setVisible(salonlar.isEmpty());
    kartlar->setVisible(!salonlar.isEmpty());
    masaYok->setVisible(buradakiler.isEmpty());
    masalar->baslikVer(adisyon::metin(gosterilen, "ad") + " · masalar");
    salonSatirlari->ver(salonlar, [&](SalonSatiri *satir, const QJsonObject &s) {
        const QString id = adisyon::metin(s, "id");
        // A room that has no tables isn't in the hash, and value then gives 0.
        satir->ver(s, sayilar.value(id), id == salon);
    });
    masaCipleri->ver(buradakiler, [](MasaCipi *cip, const QJsonObject &m) { cip->ver(m); });
    // Has to come last, as it depends on the room settled above.
    dugmeleriGoster();
}

// ---------------------------------------------------------------- changes
Gorev<> RestoranTanimlarEkrani::salonFormu(QJsonObject duzenlenen)
{
    // Stops before the form opens, so nobody fills it in only to find another change still
    // running.
    if (icerik->degistiriliyor())
        co_return;
    // An empty record stands for a new room: the buttons pass {}, a row passes the room it holds.
    const bool yeni = duzenlenen.isEmpty();
    const auto ad = co_await formAc(this, new AdFormu(yeni ? "Yeni Salon" : "Salonu Düzenle", "Salon adı",
                                                      {.deger = adisyon::metin(duzenlenen, "ad"),
                                                       .zorunlu = true,
                                                       .ipucu = "Ör. İç Salon, Bahçe, Teras",
                                                       .uzunluk = 60}));
    if (!ad)
        co_return;
    // The screen may be closed before the answer comes, so it is held by a QPointer, and the API
    // is looked up now instead of through the screen later.
    co_await icerik->degistir([=, ekran = QPointer(this), &api = apiSaglayici(kap)]() -> Gorev<QString> {
        // An edit sends the room's order back along with the name, as the form changes only the
        // name.
        const QJsonObject kaydedilen =
            yeni ? co_await api.post("restoran/salonlar", QJsonObject{{"ad", *ad}})
                 : co_await api.put(yolu("salonlar", duzenlenen), {{"ad", *ad}, {"sira", duzenlenen["sira"]}});
        // The saved room becomes the chosen one, so a new room is selected when the lists are next
        // filled and its tables can be added right away.
        if (ekran)
            ekran->salon = adisyon::metin(kaydedilen, "id");
        co_return QString();
    });
}

Gorev<> RestoranTanimlarEkrani::salonSil(QJsonObject silinen)
{
    // The running change is tested first, so the question isn't even asked during one. A refusal
    // ends here with nothing sent.
    if (icerik->degistiriliyor() ||
        !co_await onayIste(this, "Salonu sil", "Sil",
                           adisyon::metin(silinen, "ad") + " ve içindeki masalar silinsin mi?", true))
        co_return;
    co_await icerik->degistir(
        [yol = yolu("salonlar", silinen), ekran = QPointer(this), &api = apiSaglayici(kap)]() -> Gorev<QString> {
            co_await api.sil(yol);
            // The id no longer exists. Clearing it lets goster choose the first of the remaining
            // rooms, even if another room than the deleted one was selected.
            if (ekran)
                ekran->salon.clear();
            co_return QString();
        });
}

Gorev<> RestoranTanimlarEkrani::masaEkle()
{
    if (icerik->degistiriliyor())
        co_return;
    // Taken before the form opens, because salon can change while it is waiting. The tables go to
    // the room that was chosen when the button was pressed.
    const QString yeri = salon;
    auto masalar = co_await formAc(this, new MasaEkleFormu);
    if (!masalar)
        co_return;
    (*masalar)["salon_id"] = yeri;
    co_await icerik->degistir([veri = *masalar, &api = apiSaglayici(kap)]() -> Gorev<QString> {
        const QJsonObject yanit = co_await api.post("restoran/masalar", veri);
        // The count comes from the service and may be lower than the range, since names that exist
        // are skipped. Going through a variant accepts it as a number or as text; a missing one
        // reads as 0.
        co_return QString("%1 masa eklendi.").arg(yanit["eklenen"].toVariant().toInt());
    });
}

Gorev<> RestoranTanimlarEkrani::masaDuzenle(QJsonObject masa)
{
    if (icerik->degistiriliyor())
        co_return;
    const auto ad =
        co_await formAc(this, new AdFormu("Masayı Düzenle", "Masa adı",
                                          {.deger = adisyon::metin(masa, "ad"), .zorunlu = true, .uzunluk = 30}));
    if (!ad)
        co_return;
    // The form changes only the name; the table's room and order are sent back as the record had
    // them.
    const QJsonObject veri{{"ad", *ad}, {"salon_id", masa["salon_id"]}, {"sira", masa["sira"]}};
    co_await icerik->degistir([yol = yolu("masalar", masa), veri, &api = apiSaglayici(kap)]() -> Gorev<QString> {
        co_await api.put(yol, veri);
        co_return QString();
    });
}

Gorev<> RestoranTanimlarEkrani::masaSil(QJsonObject masa)
{
    if (icerik->degistiriliyor() ||
        !co_await onayIste(this, "Masayı sil", "Sil", adisyon::metin(masa, "ad") + " silinsin mi?", true))
        co_return;
    // The path is built from the record before the request starts. The selection stays untouched,
    // as the room is still there.
    co_await icerik->degistir([yol = yolu("masalar", masa), &api = apiSaglayici(kap)]() -> Gorev<QString> {
        co_await api.sil(yol);
        co_return QString();
    });
}
