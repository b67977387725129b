/*
 * Shows records of the shop as rows in a card and carries out one change at a time against the
 * server's list. IcerikKarti keeps the order of the ids and has KayanSatirlar make and fill the
 * rows; a row's buttons only call the functions in bicim, so the card never changes a record
 * itself. Those functions can lead to IcerikListesi, whose coroutines first pass baslayabilir and
 * then open a form, fetch, delete or post. What the server answers comes back through
 * IcerikKarti::ver, which has to set ids and rights before the rows are filled.
 */
#include "icerik_listesi.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/yetki.h"
#include "vitrin_gorselleri.h"

// ---------------------------------------------------------------- one record
namespace {
// A row is filled again with other records as the list scrolls, so ver and yerVer together must
// set whatever depends on the record, its place or the user's right.
class IcerikSatiri : public QWidget {
public:
    // The height follows from the format alone: 18 is the space above and below, while 50 on
    // mobile also takes in the second line of 32 high buttons. A picture 60 high gives 78, or 110
    // on mobile; without a picture the 40 counts, giving 58 or 90.
    IcerikSatiri(bool mobil, const IcerikKartiBicimi &bicim)
        : yukari(new IkonDugmesi("yukari", "Yukarı", 32, 17))
        , asagi(new IkonDugmesi("asagi", "Aşağı", 32, 17))
        , duzenle(new IkonDugmesi("duzenle", "Düzenle", 32, 17))
        , sil(new IkonDugmesi("sil", "Sil", 32, 17, R::hata, R::saydam(R::hata, .1)))
        , baslik(new Yazi({}, yaziTipi(14, QFont::DemiBold), R::metin, true))
        , altMetin(new Yazi({}, yaziTipi(12.5), R::ikincil, true))
        , rozet(new Rozet({}, RozetTuru::notr))
        , ac(bicim.ac)
        , siralanir(bicim.sirala)
        , boy(std::max(bicim.resimBoyu.height(), 40) + (mobil ? 50 : 18))
    {
        // Without a size resim stays null, which is why each later use tests it.
        if (!bicim.resimBoyu.isEmpty())
            resim = new KucukGorsel(bicim.resimBoyu);
        auto *simge = resim ? static_cast<QWidget *>(resim) : new VIkon("belge", eticaretRengi, 20, 1.8);
        auto *yazilar = sutun({esnek(), baslik, altMetin, esnek()}, 3);
        auto *islemler = satir({rozet, bosluk(14), esnek(), yukari, asagi, duzenle, sil});
        auto *bas = satir({simge, bosluk(14), esnek(yazilar)});
        if (mobil)
            setLayout(pay(sutun({esnek(bas), islemler}, 4), 15, 9, 11, 5));
        else
            setLayout(pay(satir({esnek(bas), bosluk(14), islemler}), 15, 9, 11, 9));
    }

    void ver(const QJsonObject &yeni, const IcerikOzeti &ozet)
    {
        // This must come before kayit is replaced, since it compares the record shown so far with
        // the new one. The same id keeps its picture, so a mere reload does not clear it.
        if (resim && alanMetni(kayit, "id") != alanMetni(yeni, "id"))
            resim->ver({}); // the picture of another one would stay until this one can be painted
        kayit = yeni;
        baslik->setText(ozet.baslik);
        altMetin->setText(ozet.altMetin);
        altMetin->setVisible(!ozet.altMetin.isEmpty());
        if (resim)
            resim->ver(ozet.resim);
        rozet->ver(ozet.rozet, ozet.rozetTuru);
        rozet->setVisible(!ozet.rozet.isEmpty());
    }
    // The height does not depend on the texts, so all rows of a card are equally high.
    QSize sizeHint() const override { return {300, boy}; }
    void yerVer(qsizetype yeniSira, qsizetype kac, bool degisir)
    {
        sira = yeniSira;
        acilir = degisir;
        for (QWidget *w : {baslik, altMetin})
            degisir ? w->setCursor(Qt::PointingHandCursor) : w->unsetCursor();
        // Qt takes the focus away from a button that is disabled, so it has to be asked for before
        // setEnabled.
        const bool yukariOdakta = yukari->hasFocus();
        const bool asagiOdakta = asagi->hasFocus();
        yukari->setEnabled(sira > 0);
        asagi->setEnabled(sira < kac - 1);
        // Somebody moving a record by keyboard keeps the focus on an arrow: when the second of
        // three rows arrives at the top, yukari goes dead and asagi takes over.
        if (yukariOdakta && !yukari->isEnabled())
            asagi->setFocus();
        else if (asagiOdakta && !asagi->isEnabled())
            yukari->setFocus();
        // With a single record there is nothing to reorder, so the arrows go even where sorting is
        // offered.
        for (QWidget *w : {yukari, asagi})
            w->setVisible(degisir && siralanir && kac > 1);
        for (QWidget *w : {duzenle, sil})
            w->setVisible(degisir);
    }

    IkonDugmesi *const yukari;
    IkonDugmesi *const asagi;
    IkonDugmesi *const duzenle;
    IkonDugmesi *const sil;
    QJsonObject kayit;
    // Index in the card's idler, which the arrows use as the place to move from.
    qsizetype sira = 0;

protected:
    void mouseReleaseEvent(QMouseEvent *e) override // labels leave it to their row
    {
        // Only a release over one of the two texts opens the record; letting go over the picture,
        // an empty spot or outside the row does nothing.
        const QWidget *w = childAt(e->position().toPoint());
        if (acilir && e->button() == Qt::LeftButton && (w == baslik || w == altMetin))
            ac(kayit);
    }
    void paintEvent(QPaintEvent *) override
    {
        // The top row lies at y 0 and gets no line, so lines appear only between rows.
        if (y())
            QPainter(this).fillRect(0, 0, width(), 1, R::inceAyirac);
    }

private:
    Yazi *baslik;
    Yazi *altMetin;
    Rozet *rozet;
    KucukGorsel *resim = nullptr;
    const std::function<void(const QJsonObject &)> ac;
    // True when bicim holds a sirala function; the arrows stay hidden otherwise, so an empty
    // function is never called through them.
    const bool siralanir;
    const int boy;
    bool acilir = false;
};
} // namespace

// ---------------------------------------------------------------- the card
IcerikKarti::IcerikKarti(KabukTuru kabuk, const IcerikKartiBicimi &bicim)
    : Kart({.baslik = " ", .renk = eticaretRengi, .icBosluk = 0}, sutun({}))
    , mobil(kabuk == KabukTuru::Mobil)
    , bicim(bicim)
    , yok((new Yazi(bicim.yok, yaziTipi(13), R::ikincil))->sarili())
    , satirlar(new KayanSatirlar([this] { return yeniSatir(); },
                                 [this](QWidget *w, const QJsonObject &kayit) {
                                     // The cast holds because yeniSatir makes nothing but
                                     // IcerikSatiri.
                                     auto *satir = static_cast<IcerikSatiri *>(w);
                                     // A bare bicim would mean the constructor's parameter here,
                                     // which the lambda does not capture and which may be gone
                                     // when rows are filled.
                                     satir->ver(kayit, this->bicim.ozetle(kayit));
                                     // The place is looked up by id, so ids must be unique within
                                     // the list: indexOf finds the first one.
                                     satir->yerVer(idler.indexOf(alanMetni(kayit, "id")), idler.size(), degisir);
                                 }))
{
    // The cast requires that the layout of Kart is a box layout.
    auto *govde = static_cast<QBoxLayout *>(layout());
    if (!bicim.aciklama.isEmpty()) {
        auto *aciklama = (new Yazi(bicim.aciklama, yaziTipi(12.5), R::ikincil))->sarili();
        govde->addLayout(pay(satir({esnek(aciklama)}), 16, 12, 16, 5));
    }
    yok->setContentsMargins(16, 5, 16, 12);
    govde->addWidget(yok);
    govde->addLayout(pay(satir({satirlar}), 1, 0, 1, 3));
}

QWidget *IcerikKarti::yeniSatir()
{
    // The handlers below read satir->kayit and satir->sira at the time of the click, so a row that
    // was filled again acts on what it shows now.
    auto *satir = new IcerikSatiri(mobil, bicim);
    connect(satir->duzenle, &QAbstractButton::clicked, this, [=, this] { bicim.ac(satir->kayit); });
    connect(satir->sil, &QAbstractButton::clicked, this, [=, this] { bicim.sil(satir->kayit); });
    for (const auto &[dugme, adim] : {std::pair(satir->yukari, -1), {satir->asagi, 1}})
        connect(dugme, &QAbstractButton::clicked, this, [=, this] {
            QStringList yeni = idler;
            // With a, b, c, the down arrow of a does move(0, 1) and gives b, a, c. The ends are
            // out of reach because yerVer disables the arrow there. Only the copy is changed:
            // idler stays as it is until ver brings a new list.
            yeni.move(satir->sira, satir->sira + adim);
            bicim.sirala(yeni);
        });
    return satir;
}

void IcerikKarti::ver(const QString &baslik, const QList<QJsonObject> &kayitlar, bool yeniDegisir)
{
    // Both idler and degisir are read while rows are filled, so they are set before satirlar gets
    // the records.
    idler = kimlikler(kayitlar);
    degisir = yeniDegisir;
    baslikVer(baslik);
    yok->setVisible(kayitlar.isEmpty() && !yok->text().isEmpty());
    satirlar->ver(kayitlar);
}

QWidget *icerikSayfasi(KabukTuru kabuk, std::initializer_list<QWidget *> kartlar)
{
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    auto *govde = sutun({}, 14);
    for (QWidget *kart : kartlar)
        govde->addWidget(kart);
    // Takes up the spare height, so that a few short cards stay at the top.
    govde->addStretch(1);
    return new Kaydirma(pay(govde, kenar, 1, kenar, 84)); // the last row's buttons come out from under the assistant's
}

// ---------------------------------------------------------------- on the server
IcerikListesi::IcerikListesi(Kap &kap, const SunucuSorusu &soru, QWidget *icerik, const QString &yetki)
    : SunucuIcerigi(kap, soru, icerik)
    , kap(kap)
    , yetki(yetki)
{
}

bool IcerikListesi::izinli() const { return yetkiVar(kap, yetki); }

void IcerikListesi::izinDegisince(std::function<void()> islev)
{
    // The first connection copies islev and the second one moves it away, so their order cannot be
    // swapped.
    connect(this, &IcerikListesi::durumDegisti, this, islev);
    oturumSaglayici(kap).izle(this, [islev = std::move(islev)](const OturumDurumu &) { islev(); });
}

// The right is asked for last: while something is under way, the call ends before yetkiIste is
// reached.
bool IcerikListesi::baslayabilir() { return !degistiriliyor() && !getiriliyor && yetkiIste(this, kap, yetki); }

Gorev<> IcerikListesi::ac(std::function<Form *()> form)
{
    if (!baslayabilir())
        co_return;
    // The form is made only after the check above, so a refused call creates no window.
    if (const auto yanit = co_await formAc(this, form()))
        al(*yanit);
    else
        co_await yukle(); // what got no answer may have been done
}

// The parameters are taken by value because the coroutine still needs them after it has been
// suspended, when the caller's own may be gone.
Gorev<> IcerikListesi::getirVeAc(QString yol, std::function<Form *(const QJsonObject &)> form)
{
    if (!baslayabilir())
        co_return;
    getiriliyor = true; // a second click opens no second form
    calisiyor(true);
    const auto kayit = co_await yaz(this, [yol, &api = apiSaglayici(kap)] { return api.get(yol); });
    // It must be cleared before ac is called, for ac passes baslayabilir too and would return at
    // once.
    getiriliyor = false;
    calisiyor(false);
    if (kayit && isVisible() && !Katman::acikMi(this)) // or the user has gone on to something else
        co_await ac([form, kayit] { return form(*kayit); });
}

Gorev<> IcerikListesi::degistir(std::function<Gorev<QJsonObject>()> is, QString basari)
{
    if (baslayabilir())
        co_await degistirVeAl(is, basari);
}

Gorev<> IcerikListesi::sil(QString baslik, QString soru, QString yol)
{
    // The question comes only when the deletion could start, and it is the last step before the
    // request.
    if (!baslayabilir() || !co_await onayIste(this, baslik, "Sil", soru, true))
        co_return;
    co_await degistirVeAl([yol, &api = apiSaglayici(kap)] { return api.sil(yol); });
}

Gorev<> IcerikListesi::sirala(QString yol, QStringList idler)
{
    if (!baslayabilir())
        co_return;
    // The server gets the complete order of ids and not the single move, for example b, a, c.
    const QJsonObject veri{{"idler", QJsonArray::fromStringList(idler)}};
    co_await degistirVeAl([yol, veri, &api = apiSaglayici(kap)] { return api.post(yol, veri); });
}
