/*
 * Shows a form for typing the opening balances of cash boxes and bank accounts, and gives back
 * what was typed. yukle fetches the places and lets kur build the cards, where yerSatiri makes the
 * fields of each place and adds them to girdiler. The methods that read or clear the input all go
 * through that list, which points to fields on the screen and so has to be renewed together with
 * them. Nothing is saved here: girilenler checks the input and returns it.
 */
#include "acilis_bakiyeleri.h"

#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kartlar.h"

// govde starts with an empty widget, which kur later replaces with the real content.
AcilisBakiyeleri::AcilisBakiyeleri(AktarimServisi &servis, KabukTuru kabuk)
    : servis(servis)
    , kabuk(kabuk)
    , govde(sutun({new QWidget}))
{
    setLayout(pay(govde, 0));
}

Gorev<> AcilisBakiyeleri::yukle()
{
    try {
        const QList<AcilisYeri> yeniler = co_await servis.acilisYerleri();
        // An unchanged list leaves the form alone, so loading again does not disturb what is being
        // typed. Without any fields it is built each time, which also shows the notes for empty
        // lists.
        if (girdiler.isEmpty() || yeniler != yerler)
            kur(yeniler);
    } catch (const std::exception &) {
        hataGoster(this);
    }
}

// ---------------------------------------------------------------- what it shows
QWidget *AcilisBakiyeleri::yerSatiri(const AcilisYeri &yer)
{
    const bool dovizli = yer.yer.tur == "dekont" && yer.doviz != "TRY"; // cash boxes are kept in lira
    auto *ad = (new Yazi(yer.ad, yaziTipi(13.5, QFont::DemiBold)))->sarili();
    auto *bilgi =
        (new Yazi(yer.doviz + " · mevcut açılış: " + Bicim::tutar(yer.acilis) + " TL", yaziTipi(12.5), R::ikincil))
            ->sarili();
    const auto alan = [&](const QString &etiket, int ondalik) {
        auto *a = new TutarAlani(etiket, {.ondalik = ondalik});
        // The visible label is the same for many places, so the accessible name carries the place
        // too.
        a->girdi()->setAccessibleName(yer.ad + ": " + etiket);
        if (kabuk == KabukTuru::Masaustu)
            a->setFixedWidth(190);
        return a;
    };
    Girdi girdi{.yer = yer};
    if (dovizli) // stands first, and the keyboard comes there first
        girdi.kur = alan("Kur (" + yer.doviz + " → TL)", 4);
    girdi.tutar = alan(QString("Açılış bakiyesi (%1)").arg(dovizli ? yer.doviz : "TL"), 2);
    // Each call appends, so kur has to empty the list before it builds the cards.
    girdiler << girdi;

    auto *alanlar = satir({}, 12);
    if (girdi.kur)
        alanlar->addWidget(girdi.kur, 0, Qt::AlignTop);
    alanlar->addWidget(girdi.tutar, 0, Qt::AlignTop);
    auto *metinler = sutun({esnek(), ad, bosluk(2), bilgi, esnek()});
    auto *w = new QWidget;
    w->setLayout(pay(kabuk == KabukTuru::Mobil ? static_cast<QLayout *>(sutun({metinler, alanlar}, 8))
                                               : satir({esnek(metinler), alanlar}, 16),
                     0));
    return w;
}

QWidget *AcilisBakiyeleri::kart(const QString &baslik, const QString &bos, const QString &tur,
                                const QList<AcilisYeri> &hepsi)
{
    auto *satirlar = sutun({}, 12);
    for (const AcilisYeri &yer : hepsi) {
        if (yer.yer.tur != tur)
            continue;
        // Asks the layout and not the loop, since places of the other kind are skipped and the
        // first row may come late.
        if (satirlar->count())
            satirlar->addWidget(cizgi(R::inceAyirac));
        satirlar->addWidget(yerSatiri(yer));
    }
    if (!satirlar->count())
        satirlar->addWidget(new Yazi(bos, yaziTipi(13), R::ikincil));
    return new Kart({.baslik = baslik}, satirlar);
}

void AcilisBakiyeleri::kur(const QList<AcilisYeri> &yeniler)
{
    // Set aside because yerSatiri fills girdiler anew while the cards are made. The old fields are
    // still read below, so yerineKoy has to come last.
    const QList<Girdi> oncekiler = std::exchange(girdiler, {});
    yerler = yeniler;
    auto *kartlar = sutun(
        {kart("Kasalar", "Kasa tanımı yok.", "nakit", yerler),
         kart("Banka hesapları", "Banka hesabı tanımı yok.", "dekont", yerler),
         (new Yazi("Yalnız doldurduğunuz hesaplar değişir; 0 yazarsanız o hesabın açılışı kaldırılır. Eksi tutar (ör. "
                   "kredili hesap) yazılabilir. Kayıtlar açılış tarihiyle \"Açılış\" işlemi olarak yazılır, tekrar "
                   "kaydedince eskisinin yerine geçer.",
                   yaziTipi(12.5), R::ikincil))
             ->sarili(),
         esnek()},
        14);
    for (const Girdi &girdi : std::as_const(girdiler)) {
        // The currency must agree as well, or 100 typed as USD would come back as 100 EUR.
        const auto onceki = std::ranges::find_if(
            oncekiler, [&](const Girdi &o) { return o.yer.yer == girdi.yer.yer && o.yer.doviz == girdi.yer.doviz; });
        if (onceki == oncekiler.end())
            continue;
        girdi.tutar->setDeger(onceki->tutar->deger());
        if (girdi.kur)
            girdi.kur->setDeger(onceki->kur->deger());
    }
    auto *sinirli = new QWidget;
    sinirli->setLayout(pay(kartlar, 0));
    sinirli->setMaximumWidth(900);
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    yerineKoy(govde, new Kaydirma(pay(satir({esnek(sinirli, 1000), esnek()}), kenar, 0, kenar, kenar)));
}

// ---------------------------------------------------------------- what was typed
void AcilisBakiyeleri::temizle()
{
    for (const Girdi &g : std::as_const(girdiler)) {
        g.tutar->setDeger({});
        if (g.kur)
            g.kur->setDeger({});
    }
}

bool AcilisBakiyeleri::girilmis() const
{
    // Looks at the raw text, so an amount that cannot be read counts as typed too. A rate alone
    // does not.
    return std::ranges::any_of(girdiler, [](const Girdi &g) { return !g.tutar->girdi()->text().isEmpty(); });
}

std::optional<QList<AcilisBakiyesi>> AcilisBakiyeleri::girilenler()
{
    // Null tells the caller that something has to be corrected, while an empty list means that no
    // amount was typed.
    if (!alanlariDogrula(this))
        return {};
    QList<AcilisBakiyesi> sonuc;
    for (const Girdi &g : std::as_const(girdiler)) {
        const auto tutar = g.tutar->deger();
        // A blank leaves the place out of the result, while a typed 0 goes into it.
        if (!tutar)
            continue;
        const auto kur = g.kur ? g.kur->deger() : std::nullopt;
        // A zero amount needs no rate, as there is nothing to convert. Otherwise a missing, zero
        // or negative rate stops at the first such field, and nothing is returned for the other
        // places either.
        if (g.kur && !tutar->sifir() && !(kur && kur->pozitif())) {
            g.kur->hataVer("Kur girilmelidir.");
            g.kur->setFocus();
            return {};
        }
        sonuc << AcilisBakiyesi{g.yer.yer, *tutar, kur};
    }
    return sonuc;
}

QStringList AcilisBakiyeleri::dahaOnceAcilanlar(QDate acilis) const
{
    QStringList sonuc;
    // Lists places that would get a non-zero opening although they have one from an earlier day.
    // With 1 March as acilis, an opening of 1 January is listed and one of 1 March is not.
    for (const Girdi &g : girdiler)
        if (const auto tutar = g.tutar->deger(); tutar && !tutar->sifir() && g.yer.gun.isValid() && g.yer.gun < acilis)
            sonuc << "•  " + g.yer.ad + ": " + Bicim::tarih(g.yer.gun);
    return sonuc;
}
