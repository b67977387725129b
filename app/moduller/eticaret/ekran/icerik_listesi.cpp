#include "icerik_listesi.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/yetki.h"
#include "vitrin_gorselleri.h"

// ---------------------------------------------------------------- one record
namespace {
class IcerikSatiri : public QWidget {
public:
    IcerikSatiri(bool mobil, const IcerikKartiBicimi &bicim)
        : yukari(new IkonDugmesi("yukari", "Yukarı", 32, 17))
        , asagi(new IkonDugmesi("asagi", "Aşağı", 32, 17))
        , duzenle(new IkonDugmesi("duzenle", "Düzenle", 32, 17))
        , sil(new IkonDugmesi("sil", "Sil", 32, 17, R::hata, R::saydam(R::hata, .1)))
        , baslik(new Yazi({}, yaziTipi(14, QFont::DemiBold), R::metin, true))
        , altMetin(new Yazi({}, yaziTipi(12.5), R::ikincil, true))
        , rozet(new Rozet({}, RozetTuru::notr))
        , ac(bicim.ac)
    {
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
    void yerVer(qsizetype yeniSira, qsizetype kac, bool degisir, bool siralanir)
    {
        sira = yeniSira;
        acilir = degisir;
        for (QWidget *w : {baslik, altMetin})
            degisir ? w->setCursor(Qt::PointingHandCursor) : w->unsetCursor();
        const bool yukariOdakta = yukari->hasFocus();
        const bool asagiOdakta = asagi->hasFocus();
        yukari->setEnabled(sira > 0);
        asagi->setEnabled(sira < kac - 1);
        if (yukariOdakta && !yukari->isEnabled())
            asagi->setFocus();
        else if (asagiOdakta && !asagi->isEnabled())
            yukari->setFocus();
        for (QWidget *w : {yukari, asagi})
            w->setVisible(degisir && siralanir && kac > 1);
        for (QWidget *w : {duzenle, sil})
            w->setVisible(degisir);
        update();
    }

    IkonDugmesi *const yukari;
    IkonDugmesi *const asagi;
    IkonDugmesi *const duzenle;
    IkonDugmesi *const sil;
    QJsonObject kayit;
    qsizetype sira = 0;

protected:
    void mouseReleaseEvent(QMouseEvent *e) override // labels leave it to their row
    {
        const QWidget *w = childAt(e->position().toPoint());
        if (acilir && e->button() == Qt::LeftButton && (w == baslik || w == altMetin))
            ac(kayit);
    }
    void paintEvent(QPaintEvent *) override
    {
        if (sira)
            QPainter(this).fillRect(0, 0, width(), 1, R::inceAyirac);
    }

private:
    Yazi *baslik;
    Yazi *altMetin;
    Rozet *rozet;
    KucukGorsel *resim = nullptr;
    const std::function<void(const QJsonObject &)> ac;
    bool acilir = false;
};
} // namespace

// ---------------------------------------------------------------- those in view
class IcerikKarti::Satirlar : public QWidget {
public:
    Satirlar(bool mobil, const IcerikKartiBicimi &bicim) : mobil(mobil), bicim(bicim)
    {
        const int icerik = std::max(bicim.resimBoyu.height(), 40);
        boy = icerik + (mobil ? 50 : 18);
    }

    void ver(const QList<QJsonObject> &yeni, bool yeniDegisir)
    {
        kayitlar = yeni;
        degisir = yeniDegisir;
        setFixedHeight(boy * int(kayitlar.size()));
        yerlestir(true);
        if (IcerikSatiri *satir = odaktaki(); satir && kaydirma) // it has just been moved
            kaydirma->ensureWidgetVisible(satir, 0, boy);
    }

protected:
    void showEvent(QShowEvent *) override
    {
        if (!kaydirma) {
            for (QWidget *w = parentWidget(); w && !kaydirma; w = w->parentWidget())
                kaydirma = qobject_cast<QScrollArea *>(w);
            if (kaydirma)
                connect(kaydirma->verticalScrollBar(), &QScrollBar::valueChanged, this, [this] { yerlestir(false); });
        }
        yerlestir(false);
    }
    void resizeEvent(QResizeEvent *) override { yerlestir(false); }

private:
    // Also those that nobody sees yet next to them, for the keyboard.
    std::pair<qsizetype, qsizetype> gorunenler() const
    {
        if (!kaydirma)
            return {0, std::min(kayitlar.size(), qsizetype(20))};
        const int ust = mapFrom(kaydirma->viewport(), QPoint()).y();
        const qsizetype ilk = std::max(ust / boy - 2, 0);
        return {ilk, std::min(kayitlar.size(), qsizetype((ust + kaydirma->viewport()->height()) / boy + 3))};
    }

    void yerlestir(bool yenile)
    {
        const auto [ilk, son] = gorunenler();
        if (!yenile && ilk == gorunenIlk && son == gorunenSon)
            return boyutla();
        gorunenIlk = ilk;
        gorunenSon = son;
        QList<qsizetype> siralar;
        for (qsizetype i = ilk; i < son; ++i)
            siralar << i;
        if (const IcerikSatiri *satir = odaktaki()) // the keyboard stays where it is, also while someone scrolls
            for (qsizetype i = 0; i < kayitlar.size(); ++i)
                if ((i < ilk || i >= son) && alanMetni(kayitlar[i], "id") == alanMetni(satir->kayit, "id"))
                    siralar << i;

        QHash<QString, IcerikSatiri *> eskiler = std::exchange(gosterilenler, {});
        for (const qsizetype i : std::as_const(siralar)) {
            const QString id = alanMetni(kayitlar[i], "id");
            gosterilenler[id] = eskiler.take(id);
        }
        yedekler += eskiler.values();
        for (IcerikSatiri *satir : std::as_const(yedekler))
            satir->hide();
        QWidget *onceki = nullptr;
        for (const qsizetype i : std::as_const(siralar)) {
            IcerikSatiri *&satir = gosterilenler[alanMetni(kayitlar[i], "id")];
            if (!satir)
                satir = yedekler.isEmpty() ? yeniSatir() : yedekler.takeLast();
            satir->ver(kayitlar[i], bicim.ozetle(kayitlar[i]));
            satir->yerVer(i, kayitlar.size(), degisir, bool(bicim.sirala));
            satir->show();
            for (QWidget *d : {satir->yukari, satir->asagi, satir->duzenle, satir->sil}) {
                if (onceki)
                    setTabOrder(onceki, d);
                onceki = d;
            }
        }
        boyutla();
    }

    IcerikSatiri *odaktaki() const
    {
        const auto satir = std::ranges::find_if(
            gosterilenler, [](const IcerikSatiri *s) { return s->isAncestorOf(QApplication::focusWidget()); });
        return satir == gosterilenler.end() ? nullptr : *satir;
    }

    void boyutla()
    {
        for (IcerikSatiri *satir : std::as_const(gosterilenler))
            satir->setGeometry(0, int(satir->sira) * boy, width(), boy);
    }

    IcerikSatiri *yeniSatir()
    {
        auto *satir = new IcerikSatiri(mobil, bicim);
        satir->setParent(this);
        connect(satir->duzenle, &QAbstractButton::clicked, this, [=, this] { bicim.ac(satir->kayit); });
        connect(satir->sil, &QAbstractButton::clicked, this, [=, this] { bicim.sil(satir->kayit); });
        connect(satir->yukari, &QAbstractButton::clicked, this, [=, this] { tasi(satir->sira, -1); });
        connect(satir->asagi, &QAbstractButton::clicked, this, [=, this] { tasi(satir->sira, 1); });
        return satir;
    }

    void tasi(qsizetype sira, int adim)
    {
        QStringList idler;
        for (const QJsonObject &k : std::as_const(kayitlar))
            idler << alanMetni(k, "id");
        idler.move(sira, sira + adim);
        bicim.sirala(idler);
    }

    const bool mobil;
    const IcerikKartiBicimi bicim;
    int boy;
    QPointer<QScrollArea> kaydirma;
    QList<QJsonObject> kayitlar;
    bool degisir = false;
    qsizetype gorunenIlk = 0;
    qsizetype gorunenSon = 0;
    QHash<QString, IcerikSatiri *> gosterilenler;
    QList<IcerikSatiri *> yedekler; // hidden
};

// ---------------------------------------------------------------- the card
IcerikKarti::IcerikKarti(KabukTuru kabuk, const IcerikKartiBicimi &bicim)
    : Kart({.baslik = " ", .renk = eticaretRengi, .icBosluk = 0}, sutun({}))
    , yok((new Yazi(bicim.yok, yaziTipi(13), R::ikincil))->sarili())
    , satirlar(new Satirlar(kabuk == KabukTuru::Mobil, bicim))
{
    auto *govde = static_cast<QBoxLayout *>(layout());
    if (!bicim.aciklama.isEmpty()) {
        auto *aciklama = (new Yazi(bicim.aciklama, yaziTipi(12.5), R::ikincil))->sarili();
        govde->addLayout(pay(satir({esnek(aciklama)}), 16, 12, 16, 5));
    }
    yok->setContentsMargins(16, 5, 16, 12);
    govde->addWidget(yok);
    govde->addLayout(pay(satir({satirlar}), 1, 0, 1, 3));
}

void IcerikKarti::ver(const QString &baslik, const QList<QJsonObject> &kayitlar, bool degisir)
{
    baslikVer(baslik);
    yok->setVisible(kayitlar.isEmpty() && !yok->text().isEmpty());
    satirlar->ver(kayitlar, degisir);
}

QWidget *icerikSayfasi(KabukTuru kabuk, std::initializer_list<QWidget *> kartlar)
{
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    auto *govde = sutun({}, 14);
    for (QWidget *kart : kartlar)
        govde->addWidget(kart);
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
    connect(this, &IcerikListesi::durumDegisti, this, islev);
    oturumSaglayici(kap).izle(this, [islev = std::move(islev)](const OturumDurumu &) { islev(); });
}

bool IcerikListesi::baslayabilir() { return !degistiriliyor() && !getiriliyor && yetkiIste(this, kap, yetki); }

Gorev<> IcerikListesi::ac(std::function<Form *()> form)
{
    if (!baslayabilir())
        co_return;
    if (const auto yanit = co_await formAc(this, form()))
        al(*yanit);
    else
        co_await yukle(); // what got no answer may have been done
}

Gorev<> IcerikListesi::getirVeAc(QString yol, std::function<Form *(const QJsonObject &)> form)
{
    if (!baslayabilir())
        co_return;
    getiriliyor = true; // a second click opens no second form
    calisiyor(true);
    const auto kayit = co_await yaz(this, [yol, &api = apiSaglayici(kap)] { return api.get(yol); });
    getiriliyor = false;
    calisiyor(false);
    if (kayit && isVisible())
        co_await ac([form, kayit] { return form(*kayit); });
}

Gorev<> IcerikListesi::degistir(std::function<Gorev<QJsonObject>()> is, QString basari)
{
    if (baslayabilir())
        co_await degistirVeAl(is, basari);
}

Gorev<> IcerikListesi::sil(QString baslik, QString soru, QString yol)
{
    if (!baslayabilir() || !co_await onayIste(this, baslik, "Sil", soru, true))
        co_return;
    co_await degistirVeAl([yol, &api = apiSaglayici(kap)] { return api.sil(yol); });
}

Gorev<> IcerikListesi::sirala(QString yol, QStringList idler)
{
    if (!baslayabilir())
        co_return;
    const QJsonObject veri{{"idler", QJsonArray::fromStringList(idler)}};
    co_await degistirVeAl([yol, veri, &api = apiSaglayici(kap)] { return api.post(yol, veri); });
}
