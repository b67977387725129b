/*
 * Lets the user say how a document was paid, by editing the draft's list of payments. Adding,
 * removing or changing the kind of a payment rebuilds the whole card through yenile, while typing
 * an amount or choosing a place leaves the widgets standing. The total comes from outside through
 * toplamVer, and what is left is worked out from it each time. Edits by the user are announced
 * with degisti; a refresh caused by the lists of places is not, even when it fills in a place.
 */
#include "odeme_karti.h"

#include "durum_secimi.h"
#include "moduller/fatura/fatura_denetimi.h"
#include "moduller/fatura/fatura_turleri.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bugun.h"

// Only the button for another payment obeys this limit; a draft that already holds more still
// shows them all.
static constexpr int enCok = 20;

bool OdemeKarti::turuOlur(const QString &tur) { return ciroTuru(tur) && !mustahsilTuru(tur); }

// A document in foreign currency can take payments only when it is an expense.
bool OdemeKarti::olur(const FaturaTaslagi &t) { return turuOlur(t.tur) && (masrafTuru(t.tur) || !t.dovizli()); }

// Direction and expense flag are read once here, so the card fits one kind of document for as long
// as it lives.
OdemeKarti::OdemeKarti(Kap &kap, KabukTuru kabuk, FaturaTaslagi &taslak)
    : kap(kap)
    , mobil(kabuk == KabukTuru::Mobil)
    , t(taslak)
    , satis(satisYonu(taslak.tur))
    , masraf(masrafTuru(taslak.tur))
    , yerler(yerListeleri(kap))
{
    setLayout(sutun({}));
    // Single shot with a delay of 0: lists that report in the same turn of the event loop restart
    // one timer and cause one refresh, not one each.
    listelerDegisti.setSingleShot(true);
    connect(&listelerDegisti, &QTimer::timeout, this, [this] {
        bool onerildi = false;
        // The |= does not stop at the first success, so each payment is offered a place.
        for (FaturaOdemesi &odeme : t.odemeler)
            onerildi |= yerOner(odeme);
        // Nobody is disturbed for a new balance.
        if (onerildi || gosterilenTanimsizlar != tanimsizlar() || !isAncestorOf(QApplication::focusWidget()))
            yenile();
    });
    for (const YerListesi &yer : yerler)
        yer.liste.izle(this, [this](const Satirlar &) { listelerDegisti.start(0); });
    yenile();
}

const YerListesi *OdemeKarti::yeri(const QString &tur) const
{
    const auto yer = std::ranges::find(yerler, tur, &YerListesi::tur);
    return yer == yerler.end() ? nullptr : &*yer; // a paper or an accrual goes to the account alone
}

QStringList OdemeKarti::tanimsizlar() const
{
    QStringList turler;
    for (const YerListesi &yer : yerler)
        if (yer.bos())
            turler << yer.tur;
    return turler;
}

// For an expense, kinds that still need a place to be defined are left out. The chosen kind is
// tested with its actual place, the others with an empty one.
Secenekler<QString> OdemeKarti::turler(const ParaYeri &secilen) const
{
    Secenekler<QString> turler;
    for (const OdemeTuru &odeme : odemeTurleri)
        if (belgedeOlur(odeme, satis) &&
            !(masraf && tanimlanacak(yerler, odeme.tur == secilen.tur ? secilen : ParaYeri{odeme.tur})))
            turler.append({odeme.tur, masraf ? hareketTuruAdi(odeme.tur) : odeme.belgedeAd});
    return turler;
}

// The first one in lira, since only documents in lira are paid on saving. True when there was none before.
bool OdemeKarti::yerOner(FaturaOdemesi &odeme) const
{
    const YerListesi *yer = yeri(odeme.yer.tur);
    // A place that is already chosen is never replaced, and nothing is proposed before the list
    // has loaded. For an expense only cash gets a proposal; for other kinds the user has to
    // choose.
    if (!yer || !odeme.yer.id.isEmpty() || !yer->liste.yuklendi() || (masraf && odeme.yer.tur != "nakit"))
        return false;
    // A place with no currency, or without that column at all, counts as lira.
    const auto uygun = [](const Satir &s) {
        const QString doviz = s.var("doviz_kod") ? s.metin("doviz_kod") : QString();
        return s.bayrak("aktif") && (doviz.isEmpty() || doviz == "TRY");
    };
    const Satirlar &liste = yer->liste.deger();
    const auto ilk = std::ranges::find_if(liste, uygun);
    if (ilk == liste.end())
        return false;
    odeme.yer.id = ilk->metin("id");
    return true;
}

void OdemeKarti::odemeEkle(const Ondalik &tutar)
{
    // Starts as cash and never below zero: with 50 paid too much, the new payment is 0, not -50.
    t.odemeler << FaturaOdemesi{.yer = {"nakit"}, .tutar = std::max(tutar, Ondalik())};
    yerOner(t.odemeler.last());
}

// ---------------------------------------------------------------- amounts
Ondalik OdemeKarti::kalan() const { return odenecek - t.odenen() - sonradanOdenen; }

// Writes into labels that yenile creates, so it can run only after the first build. With 1000 to
// pay, 300 on the document and 200 paid later, it shows 500.
void OdemeKarti::kalanGoster()
{
    kalanYazisi->setText("Kalan " + Bicim::tutar(kalan()) + " ₺");
    kalanYazisi->renkVer(kalan().negatif() ? R::hata : R::etiket);
    kalanYazisi->setVisible(masraf || !t.odemeler.isEmpty());

    // Nobody finds today's money in the till of the day that an older invoice has.
    const bool eklenir = t.yeni() ? !t.odemeler.isEmpty() : kalan().pozitif() || t.odemeler != t.yuklenen->odemeler;
    gunNotu->setText("Buradaki ödemeler belgenin tarihiyle (" + Bicim::tarih(t.tarih) +
                     ") yazılır. Başka gün ödendiyse \"Tahsilat / Tediye\" ekranından girin.");
    // On a saved document the note waits until something is still open or the payments differ from
    // the loaded ones. It stays hidden on a disabled card and when the document is dated today.
    gunNotu->setVisible(eklenir && isEnabled() && t.tarih != bugunSaglayici(kap).deger());
}

// While izler is set, a single payment follows the total: when that goes to 1200 with 200 paid
// later, the payment becomes 1000. With two or more payments nobody could tell which should
// change, so only the remainder moves.
void OdemeKarti::toplamVer(const Ondalik &yeni, const Ondalik &sonradan)
{
    odenecek = yeni;
    sonradanOdenen = sonradan;
    if (izler && t.odemeler.size() == 1) {
        Ondalik &tutar = t.odemeler.first().tutar;
        tutar = std::max(odenecek - sonradanOdenen, Ondalik());
        if (sonTutar->deger() != tutar) // it stays selected, to be typed over
            sonTutar->setDeger(tutar);
    }
    kalanGoster();
}

// ---------------------------------------------------------------- the card
void OdemeKarti::yenile()
{
    gosterilenTanimsizlar = tanimsizlar();
    // Keeps one entry per payment, at the same index; a payment just added gets an empty one.
    birakilanlar.resize(t.odemeler.size());
    const bool odendi = !t.odemeler.isEmpty();
    auto *govde = sutun({}, 12);
    if (!masraf)
        govde->addWidget(durumSecimi());
    if (!masraf && !odendi)
        govde->addWidget(
            (new Yazi(satis ? "Fatura müşterinin hesabına borç yazılır; ödeme gelince \"Tahsilat Ekle\" "
                              "ile girilir."
                            : "Fatura tedarikçiye borcumuz olarak yazılır; ödeyince \"Ödendi\" ile girilir.",
                      yaziTipi(13), R::ikincil))
                ->sarili());
    for (int i = 0; i < t.odemeler.size(); ++i)
        govde->addWidget(odemeSatiri(i));
    if (std::ranges::any_of(t.odemeler, [](const FaturaOdemesi &o) { return o.yer.tur == "evrak"; }))
        govde->addWidget((new Yazi(evrakNotu, yaziTipi(13), R::c(0x9A3412)))->sarili());
    gunNotu = (new Yazi({}, yaziTipi(13), R::c(0x9A3412)))->sarili();
    govde->addWidget(gunNotu);
    if (masraf || odendi) {
        auto *ekle = new AracDugmesi(masraf ? "Ödeme Ekle" : "Bölerek Öde (ikinci tür ekle)", "arti");
        ekle->setEnabled(t.odemeler.size() < enCok);
        connect(ekle, &QAbstractButton::clicked, this, [this] {
            // From the second payment on, amounts are the user's own. The new one takes the
            // remainder: 600 of 1000 entered gives 400.
            izler = false;
            odemeEkle(kalan());
            yenile();
            sonTutar->setFocus();
            emit degisti();
        });
        govde->addLayout(satir({ekle, esnek()}));
    }
    kalanYazisi = new Yazi({}, rakamTipi(13, QFont::Bold), R::etiket);
    const QString baslik = masraf  ? QString("Ödemeler (%1/%2)").arg(t.odemeler.size()).arg(enCok)
                           : satis ? "Tahsilat Durumu"
                                   : "Ödeme Durumu";
    // The focus has to be looked up before the old card is replaced. Its field is kept as a
    // position, not as a pointer, because the new card has other widgets.
    const bool odakta = kart && kart->isAncestorOf(QApplication::focusWidget());
    const auto eskiler = kart ? kart->findChildren<AlanCercevesi *>() : QList<AlanCercevesi *>();
    const auto eski = std::ranges::find_if(
        eskiler, [](const AlanCercevesi *a) { return a->isAncestorOf(QApplication::focusWidget()); });
    // Without a focused field this equals the number of old fields, so the range check below fails
    // and the focus goes to the last amount or the status choice.
    const qsizetype yer = eski - eskiler.begin();
    const QColor renk = odendi && !masraf ? R::yesil : R::turuncu;
    kart = new Kart({.baslik = baslik, .renk = renk, .eylem = kalanYazisi}, govde);
    yerineKoy(layout(), kart);
    // Comes after the card is in place: showing a label that has no parent yet would open it as a
    // window of its own.
    kalanGoster();
    if (!odakta)
        return;
    const auto alanlar = kart->findChildren<AlanCercevesi *>();
    if (alanlar.size() == eskiler.size() && yer < alanlar.size())
        alanlar[yer]->setFocus(); // another kind was chosen
    else if (odendi)
        sonTutar->setFocus();
    else if (auto *durum = kart->findChild<DurumSecimi *>())
        durum->setFocus();
}

QWidget *OdemeKarti::durumSecimi()
{
    auto *durum = new DurumSecimi({{satis ? "Tahsil Edilecek" : "Ödenecek", "saat", R::turuncu},
                                   {satis ? "Tahsil Edildi" : "Ödendi", "tamam", R::yesil}},
                                  t.odemeler.isEmpty() ? 0 : 1);
    connect(durum, &DurumSecimi::degisti, this, [this](int odendi) {
        // The payments go first because kalan subtracts them: with 400 of 1000 entered, the new
        // payment would otherwise be 600 instead of 1000.
        t.odemeler.clear();
        birakilanlar.clear();
        izler = odendi;
        if (odendi)
            odemeEkle(kalan());
        yenile();
        if (odendi)
            sonTutar->setFocus();
        emit degisti();
    });
    return durum;
}

// The handlers hold the index of their row, so whatever adds or removes a payment must call
// yenile, or they would write to the wrong one.
QWidget *OdemeKarti::odemeSatiri(int i)
{
    const FaturaOdemesi &odeme = t.odemeler[i];
    auto *tur = new SecimAlani<>(masraf  ? "Tür"
                                 : satis ? "Tahsilat Türü"
                                         : "Ödeme Türü",
                                 turler(odeme.yer), {.deger = odeme.yer.tur, .zorunlu = true});
    connect(tur, &AlanCercevesi::degisti, this, [=, this] {
        ParaYeri &yer = t.odemeler[i].yer;
        // Remembers the place under the old kind before it is overwritten, so switching from cash
        // to another kind and back brings the same till again. A kind not used before starts empty
        // and may get a proposal.
        birakilanlar[i].insert(yer.tur, yer.id);
        yer = {tur->deger(), birakilanlar[i].value(tur->deger())};
        yerOner(t.odemeler[i]);
        yenile();
        emit degisti();
    });
    // Rows are built in order, so sonTutar ends up at the amount of the last one, where yenile and
    // the buttons put the focus.
    auto *tutar = sonTutar = new TutarAlani("Tutar", {.deger = odeme.tutar, .zorunlu = true});
    connect(tutar, &AlanCercevesi::degisti, this, [=, this] {
        izler = false;
        // An empty field counts as zero. The card is not rebuilt here, so the cursor stays where
        // the user is typing.
        t.odemeler[i].tutar = tutar->deger().value_or(Ondalik());
        kalanGoster();
        emit degisti();
    });
    auto *kaldir = new IkonDugmesi("kapat", "Kaldır", 36, 15);
    connect(kaldir, &QAbstractButton::clicked, this, [=, this] {
        t.odemeler.removeAt(i);
        birakilanlar.removeAt(i);
        yenile();
        emit degisti();
    });
    QSizePolicy yerinde = kaldir->sizePolicy(); // keeps the columns in line
    yerinde.setRetainSizeWhenHidden(true);
    kaldir->setSizePolicy(yerinde);
    // The only payment of an invoice is taken back with the status choice above; an expense has no
    // such choice and may drop to no payments.
    if (!masraf && t.odemeler.size() < 2)
        kaldir->hide();

    auto *w = new QWidget;
    const Oge sagda = hizali(kaldir, Qt::AlignBottom);
    w->setLayout(mobil ? sutun({satir({esnek(tur), esnek(yerAlani(i))}, 12), satir({esnek(tutar), sagda}, 12)}, 12)
                       : satir({esnek(tur), esnek(yerAlani(i)), esnek(tutar), sagda}, 12));
    return w;
}

QWidget *OdemeKarti::yerAlani(int i)
{
    const FaturaOdemesi &odeme = t.odemeler[i];
    const YerListesi *yer = yeri(odeme.yer.tur);
    if (!yer) {
        auto *yazi = new Yazi("Sadece cari hesaba işlenir", yaziTipi(12.5), R::ikincil);
        yazi->setMinimumHeight(36);
        return new AlanCercevesi(" ", yazi);
    }
    // What is missing may be another list than that of the chosen kind: a POS can exist while its
    // bank account does not, so text and button follow the missing one.
    if (const YerListesi *eksik = tanimlanacak(yerler, odeme.yer)) {
        auto *yazi = new Yazi(eksik == yer ? yer->yokMetni : "Önce POS'un bağlı olduğu banka hesabını tanımlayın.",
                              yaziTipi(12.5), R::c(0x9A3412));
        auto *tanimla = new AracDugmesi(eksik->tanimlaMetni, "arti");
        connect(tanimla, &QAbstractButton::clicked, this, [=, this] { (void)eksik->tanimla(this, kap); });
        auto *w = new QWidget;
        w->setLayout(sutun({yazi->sarili(), satir({tanimla, esnek()})}, 6));
        return new AlanCercevesi(" ", w);
    }
    const Satirlar kayitlar = yer->liste.yuklendi() ? yer->liste.deger() : Satirlar();
    auto *alan = new SecimAlani<>(yer->etiket, aktifSecenekler(kayitlar, odeme.yer.id, yer->ad),
                                  {.deger = odeme.yer.id, .zorunlu = true});
    connect(alan, &AlanCercevesi::degisti, this, [=, this] {
        t.odemeler[i].yer.id = alan->deger();
        emit degisti();
    });
    return alan;
}
