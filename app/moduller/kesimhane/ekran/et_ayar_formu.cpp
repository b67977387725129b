/*
 * Lets the user choose between one stock for all meat parts and a stock for each, and link parts
 * to the main card their stock goes to. The form edits its own list of links and compares it with
 * the setting it was opened with, both to tell unsaved work and to decide what needs confirming.
 * Saving asks first, brings the cards up to date with the service, sends the method with the whole
 * list, and fetches the result by another sync. Names, units and amounts come from the watched
 * list of stocks.
 */
#include "et_ayar_formu.h"

#include "cekirdek/saglayicilar.h"
#include "cekirdek/senkron/tazele.h"
#include "kesimhane_rengi.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "moduller/stok/ekran/stok_sec.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/form.h"

#include <QJsonArray>

namespace {

class EtAyarFormu : public FormPenceresi<> {
public:
    EtAyarFormu(Kap &kap, const EtAyari &ayar);

private:
    using Bag = std::pair<QString, QString>; // from a part to its main card

    Satir stok(const QString &id) const; // as it is in the list; with "—" for its name when it isn't there
    QString ad(const QString &id) const { return stok(id).metin("ad"); }
    void hataVer(const QString &metin);
    void yontemiGoster();
    void baglariGoster();
    QWidget *bagSatiri(const Bag &bag);
    Gorev<std::optional<Satir>> anaSec();
    Gorev<> parcaEkle();
    QString parcaKusuru(const Satir &parca) const; // why it can't be linked to the main card
    QStringList stokluYeniParcalar() const;

    // The lists are compared in order, so taking out the first of two links and adding it again
    // counts as a change.
    bool kaydedilmemis() const override { return tek() != ayar.tek || baglar != ilkBaglar; }
    Gorev<bool> kaydet() override;
    Gorev<bool> onaylandi();
    // The index follows the order of the two choices given in the constructor: 0 for separate
    // stocks, 1 for one stock.
    bool tek() const { return yontem->secilen() == 1; }

    Kap &kap;
    const EtAyari ayar; // as it was opened
    QList<Bag> baglar;
    // Declared after baglar, from which it is copied: members are initialised in the order of
    // their declaration.
    const QList<Bag> ilkBaglar;

    DilimliSecim *yontem;
    Yazi *anlatim;
    QWidget *tekStok; // what only one stock needs
    SeciciAlan *anaKart;
    QVBoxLayout *bagYeri;
    Yazi *hata;
};

// taraf picks the side that is searched: &Bag::first for the parts, &Bag::second for the main
// cards.
bool icerir(const QList<std::pair<QString, QString>> &baglar, const QString &id,
            QString std::pair<QString, QString>::*taraf)
{
    return std::ranges::find(baglar, id, taraf) != baglar.end();
}

QList<std::pair<QString, QString>> baglarinListesi(const EtAyari &ayar)
{
    QList<std::pair<QString, QString>> sonuc;
    for (auto bag = ayar.baglar.begin(); bag != ayar.baglar.end(); ++bag)
        sonuc.append({bag.key(), bag.value()});
    return sonuc;
}

} // namespace

EtAyarFormu::EtAyarFormu(Kap &kap, const EtAyari &ayar)
    : FormPenceresi(
          {.baslik = "Et Entegre — Satış Yöntemi", .ikon = "kesimhane", .renk = kesimhaneRengi, .genislik = 720})
    , kap(kap)
    , ayar(ayar)
    , baglar(baglarinListesi(ayar))
    , ilkBaglar(baglar)
{
    yontem = new DilimliSecim({"Parçalar ayrı stokta", "Tek et stoğu"}, ayar.tek);
    anlatim = (new Yazi({}, yaziTipi(13), R::etiket))->sarili();
    // The field starts with the main card of the first link. Choosing another one leaves the
    // existing links as they are and counts for the parts added from then on, so the list can hold
    // more than one main card.
    anaKart = new SeciciAlan(
        "Ana et kartı (stok buradan düşer)",
        {.sec = [this] { return anaSec(); },
         .metin = [](const Satir &s) { return s.metin("ad"); },
         .altMetin = [](const Satir &s) { return s.var("giris_m") ? "Eldeki: " + miktarMetni(s) : QString(); },
         .deger = baglar.isEmpty() ? Satir() : stok(baglar.first().second)});
    auto *ekle = new AracDugmesi("Parça Ekle", "arti");
    bagYeri = new QVBoxLayout;
    auto *not_ = new Yazi("Kemik, yağ, kuyruk ve sakatatı ayrı takip etmek istiyorsanız buraya eklemeyin. Bu seçim "
                          "programdan girilen teklif, sipariş, irsaliye, fatura ve Hızlı Satış için geçerlidir. Gelen "
                          "e-fatura, e-ticaret, pazaryeri ve API kayıtlarında hangi kart seçildiyse stok o karttan "
                          "işler. Telefon ve bilgisayar uygulamalarının güncel olması gerekir.",
                          yaziTipi(12), R::ikincil);
    tekStok = new QWidget;
    tekStok->setLayout(pay(sutun({anaKart, satir({ekle, esnek()}), bagYeri, not_->sarili()}, 12), 0));
    hata = (new Yazi({}, yaziTipi(13, QFont::DemiBold), R::hata))->sarili();

    govdeVer(sutun({satir({yontem, esnek()}), anlatim, tekStok, hata}, 12));
    hata->hide();
    ilkOdakVer(yontem);

    connect(yontem, &DilimliSecim::degisti, this, &EtAyarFormu::yontemiGoster);
    connect(ekle, &QAbstractButton::clicked, this, [this] { (void)parcaEkle(); });
    // The main card is looked up again by its id, so that a new name or amount shows. An empty
    // field is passed over, since stok() would make a card named "—" of it.
    stoklarSaglayici(kap).izle(this, [this](const Satirlar &) {
        if (!anaKart->deger().bos())
            anaKart->setDeger(stok(anaKart->id()));
        baglariGoster();
    });
    yontemiGoster();
    baglariGoster();
}

Satir EtAyarFormu::stok(const QString &id) const
{
    // Before the list has loaded, and for a card that isn't in it, the placeholder below is
    // returned. It has no giris_m, so no amount is shown for it, and an empty unit, so
    // parcaKusuru() finds a part in kg unlike it.
    if (const auto &liste = stoklarSaglayici(kap); liste.yuklendi())
        for (const Satir &s : liste.deger())
            if (s[0] == id)
                return s;
    return {{"id", id}, {"ad", "—"}, {"birim", ""}};
}

void EtAyarFormu::hataVer(const QString &metin)
{
    hata->setText(metin);
    hata->setVisible(!metin.isEmpty());
}

void EtAyarFormu::yontemiGoster()
{
    hataVer({});
    // Hiding the links doesn't empty them: they are there again when the user switches back, and
    // kaydet() sends them with either method.
    tekStok->setVisible(tek());
    anlatim->setText(tek() ? "But, kol, pirzola gibi parçalar faturada kendi adı ve fiyatıyla görünür; stok ana et "
                             "kartından düşer. Bu parçalar için Parçalama girmeniz gerekmez. Örnek: 100 kg Kuzu Eti "
                             "varken 6 kg But satılırsa Kuzu Eti 94 kg kalır. Alışta da parça seçilirse ana karta "
                             "eklenir."
                           : "Her parçanın stoğu kendi kartında tutulur. Parçaları satmadan önce Parçalama girin: "
                             "karkas düşer, but, kol, pirzola gibi parçalar stoğa eklenir.");
}

// ---------------------------------------------------------------- links
void EtAyarFormu::baglariGoster()
{
    // The rows are built anew each time, because the names in them are plain text taken from the
    // stocks at that moment.
    auto *liste = new QWidget;
    auto *satirlar = pay(sutun({}, 6), 0);
    for (const Bag &bag : std::as_const(baglar))
        satirlar->addWidget(bagSatiri(bag));
    if (baglar.isEmpty())
        satirlar->addWidget(
            (new Yazi("Henüz parça eklenmedi. But, kol, pirzola gibi kartları ekleyin.", yaziTipi(13), R::ikincil))
                ->sarili());
    liste->setLayout(satirlar);
    yerineKoy(bagYeri, liste);
}

QWidget *EtAyarFormu::bagSatiri(const Bag &bag)
{
    auto *kaldir = new IkonDugmesi("kapat", "Kaldır", 28, 15);
    // The link is held by value and found by its content, so it doesn't matter where it has moved
    // to in the list since.
    connect(kaldir, &QAbstractButton::clicked, this, [this, bag] {
        baglar.removeOne(bag);
        hataVer({});
        baglariGoster();
    });
    auto *satirda = new Cizim({}, [](QPainter &p, const QRectF &r) { yuvarlak(p, r, 8, R::acikPanel, R::ayirac); });
    satirda->setLayout(pay(
        satir({esnek(new Yazi(ad(bag.first) + "  →  " + ad(bag.second), yaziTipi(13, QFont::DemiBold), R::metin, true)),
               kaldir},
              8),
        12, 4, 6, 4));
    return satirda;
}

Gorev<std::optional<Satir>> EtAyarFormu::anaSec()
{
    const auto secilen = co_await stokSec(this, kap);
    if (!secilen)
        co_return std::nullopt;
    // A card that is already a part can't become a main card: with But linked to Kuzu Eti,
    // choosing But here is refused. The answer is then the same as for a picker closed without a
    // choice.
    const bool parca = icerir(baglar, secilen->metin("id"), &Bag::first);
    hataVer(parca ? '"' + secilen->metin("ad") + "\" parça olarak bağlı; ana kart olamaz." : QString());
    co_return parca ? std::nullopt : secilen;
}

Gorev<> EtAyarFormu::parcaEkle()
{
    // A link needs both ends, and the unit is compared with that of the main card, so the main
    // card has to be chosen first.
    if (anaKart->deger().bos())
        co_return hataVer("Önce ana et kartını seçin.");
    const auto parca = co_await stokSec(this, kap);
    if (!parca)
        co_return;
    const QString kusur = parcaKusuru(*parca);
    hataVer(kusur);
    if (!kusur.isEmpty())
        co_return;
    baglar.append({parca->metin("id"), anaKart->id()});
    baglariGoster();
}

QString EtAyarFormu::parcaKusuru(const Satir &parca) const
{
    const QString id = parca.metin("id");
    const QString adi = '"' + parca.metin("ad") + '"';
    // The main cards of the other links count too, not just the one in the field, so that no card
    // is a part and a main card at once.
    if (id == anaKart->id() || icerir(baglar, id, &Bag::second))
        return adi + " ana et kartı; parça olarak eklenemez.";
    // A part goes to one main card; to move it, its link has to be removed first.
    if (const auto bag = std::ranges::find(baglar, id, &Bag::first); bag != baglar.end())
        return adi + " zaten \"" + ad(bag->second) + "\" kartına bağlı.";
    const Satir ana = stok(anaKart->id());
    // The amount goes over to the main card as it stands: 6 kg of But takes 6 kg from Kuzu Eti,
    // which would mean nothing for a card counted in pieces.
    if (parca.metin("birim") != ana.metin("birim"))
        return adi + " ile \"" + ana.metin("ad") + "\" kartının birimi aynı olmalıdır (ör. ikisi de kg).";
    return {};
}

// ---------------------------------------------------------------- saving
QStringList EtAyarFormu::stokluYeniParcalar() const
{
    // Parts that ayar.bagliParca() reports as linked are passed over, since the question is about
    // what changes now. A card without a positive amount has nothing to move.
    QStringList sonuc;
    for (const Bag &bag : baglar)
        if (const Satir s = stok(bag.first); !ayar.bagliParca(bag.first) && s.var("giris_m") && stokMiktar(s).pozitif())
            sonuc << s.metin("ad") + ": " + miktarMetni(s);
    return sonuc;
}

Gorev<bool> EtAyarFormu::onaylandi()
{
    co_await stoklarSaglayici(kap).ilk(); // tells what still lies on the parts
    const QStringList stoklular = tek() ? stokluYeniParcalar() : QStringList();
    // Nothing is asked when the method stays and no newly linked part holds stock. If one stock
    // was and remains the method, adding But with 12 kg still on it does bring the question.
    if (tek() == ayar.tek && stoklular.isEmpty())
        co_return true;
    QString soru = tek() ? "Bundan sonra eklenen parçaların stoğu ana et kartından işleyecek."
                         : "Bundan sonra her parçanın stoğu kendi kartından işleyecek.";
    soru += " Eski faturalar ve stok hareketleri değişmez.";
    if (!stoklular.isEmpty())
        soru += "\n\nBu parça kartlarında stok var ve ana karta kendiliğinden geçmez:\n" + stoklular.join('\n') +
                "\nÖnce bu stokları satmanız ya da stok hareketiyle parça kartından düşüp ana karta eklemeniz gerekir.";
    co_return co_await onayIste(this, "Satış yöntemini kaydet", "Kaydet", soru);
}

Gorev<bool> EtAyarFormu::kaydet()
{
    // Separate stocks work without links. One stock doesn't, as there would be no main card for
    // the parts to go to.
    if (tek() && baglar.isEmpty()) {
        hataVer("Tek et stoğu için en az bir parça ekleyin.");
        co_return false;
    }
    if (!co_await onaylandi())
        co_return false;
    hataVer({});
    QJsonArray gonderilen;
    for (const Bag &bag : std::as_const(baglar))
        gonderilen << QJsonObject{{"parca_id", bag.first}, {"ana_id", bag.second}};
    co_await tazele(senkronSaglayici(kap)); // the service has to know the cards, which may be new
    try {
        co_await apiSaglayici(kap).post("et-entegre/satis-yontemi",
                                        QJsonObject{{"yontem", tek() ? "tek" : "ayri"}, {"baglar", gonderilen}});
    } catch (const ApiHatasi &h) {
        QString metin = h.yanitsiz() ? "Satış yöntemini kaydetmek için internet bağlantısı gerekli." : h.mesaj;
        // Unless the request was refused, it may have been carried out although the answer was
        // lost. The message says so, and a sync is triggered to bring whatever was saved.
        if (!h.reddedildi()) {
            metin += " Kaydedilip kaydedilmediği bilinmiyor; yeniden kaydedin.";
            senkronSaglayici(kap).tetikle();
        }
        hataVer(metin);
        co_return false;
    }
    co_await senkronSaglayici(kap).tamTur(); // brings the setting; otherwise a later pass does
    bildir(this, "Satış yöntemi kaydedildi.");
    co_return true;
}

Gorev<> etAyarFormuAc(QWidget *kimden, Kap &kap)
{
    // Read before the form is made, since the form keeps a copy to compare with and doesn't follow
    // later changes.
    const EtAyari ayar = co_await kesimhaneServisiSaglayici(kap).etAyari();
    co_await formAc(kimden, new EtAyarFormu(kap, ayar));
}
