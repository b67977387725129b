/*
 * Lets a user edit how much of each raw material goes into one unit of a product and saves the
 * lines as a whole. receteFormuAc checks the right, reads the recipe and opens ReceteFormu. There
 * kalemler holds the lines being edited: the row widgets are built from it by index, typing writes
 * back into it, and hesapla derives the costs from it. kaydet checks the lines and returns the
 * product's id, an empty one after a removal, or nothing when it did not save.
 */
#include "recete_formu.h"

#include "cekirdek/saglayicilar.h"
#include "masa_karti.h"
#include "moduller/restoran/receteler.h"
#include "moduller/stok/ekran/stok_sec.h"
#include "moduller/stok/recete_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/kalem_listesi.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/rapor_ortak.h"
#include "ortak/sirket.h"
#include "ortak/yetki.h"

namespace {

// Kept through the add button: it is disabled at 50 lines and comes back at 49.
constexpr int enCokHammadde = 50;

// Three figures side by side, or below each other where it gets narrow.
class MaliyetSeridi : public QWidget {
public:
    MaliyetSeridi()
    {
        // Each call also stores its label in the member it is given; ver needs all three set.
        const auto alan = [](const char *ad, Yazi *&deger) {
            deger = new Yazi({}, rakamTipi(16, QFont::Bold));
            auto *w = new QWidget;
            w->setLayout(sutun({new Yazi(ad, yaziTipi(12), R::ikincil, true), deger}, 3));
            return w;
        };
        setLayout(pay(new AlanIzgarasi(3, {alan("Reçete maliyeti", maliyet), alan("Satış fiyatı (KDV hariç)", satis),
                                           alan("Kâr", kar)}),
                      14, 12, 14, 12));
    }
    void ver(const Ondalik &satisFiyati, const Ondalik &toplam)
    {
        // A price of 100 and a cost of 30 give a profit of 70, followed by the rate from
        // receteKari. Without a rate the profit is a dash; a negative rate turns it to the error
        // colour.
        const auto oran = receteKari(satisFiyati, toplam);
        maliyet->setText(Bicim::tutar(toplam));
        satis->setText(satisFiyati.pozitif() ? Bicim::tutar(satisFiyati) : "—");
        kar->setText(oran ? Bicim::tutar(satisFiyati - toplam) + " · " + yuzdeMetni(oran) : "—");
        kar->renkVer(oran && oran->negatif() ? R::hata : R::metin);
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        yuvarlak(p, rect(), 8, R::saydam(restoranRengi, .08), R::saydam(restoranRengi, .3));
    }

private:
    Yazi *maliyet;
    Yazi *satis;
    Yazi *kar;
};

class ReceteFormu : public FormPenceresi<QString> {
public:
    ReceteFormu(Kap &kap, const Satir &urun, const QList<ReceteKalemi> &kalemler, bool dar);

private:
    QLayout *satirYap(int i);
    void kartlariAl(const Satirlar &stoklar);
    void kalemlerDegisti(int ilkDegisen);
    void hesapla();
    Gorev<> hammaddeEkle();
    void kaldir(int i);

    bool kaydedilmemis() const override { return degisti; }
    bool kalemleriDogrula() override { return true; } // an amount that can't be read counts as none
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    // The product as it was when the form opened: its id names the recipe, and kaydet passes it
    // on. urun is the copy that follows the stock list.
    const Satir acilan;
    Satir urun; // as its card stands now
    QList<ReceteKalemi> kalemler;
    // Runs parallel to kalemler, index by index. An entry turns null when its label is destroyed,
    // so it has to be tested before use.
    QList<QPointer<Yazi>> maliyetler; // of the lines in view
    const bool dar;
    const bool maliyetli;
    bool degisti = false;

    KalemListesi *liste;
    AracDugmesi *ekle;
    MaliyetSeridi *serit = nullptr; // only for those who may see what things cost
};

} // namespace

ReceteFormu::ReceteFormu(Kap &kap, const Satir &urun, const QList<ReceteKalemi> &kalemler, bool dar)
    : FormPenceresi({.baslik = "Reçete — " + urun.metin("ad"),
                     .ikon = "restoran",
                     .renk = restoranRengi,
                     .genislik = 720,
                     .boy = 560})
    , kap(kap)
    , acilan(urun)
    , urun(urun)
    , kalemler(kalemler)
    , dar(dar)
    , maliyetli(yetkiVar(kap, "stok.maliyet.goruntule"))
{
    // A narrow line is laid out in two rows by satirYap, hence the greater height and the fewer
    // lines in view.
    liste = new KalemListesi({.satirBoyu = dar ? 84 : 50,
                              .bosMetni = "Henüz hammadde yok. \"Hammadde Ekle\" ile un, kıyma, soğan gibi stokları "
                                          "ekleyin.",
                              .gorunen = dar ? 2 : 4,
                              .kaldir = [this](int i) { kaldir(i); }},
                             [this](int i) { return satirYap(i); });
    ekle = new AracDugmesi("Hammadde Ekle", "arti");
    connect(ekle, &QAbstractButton::clicked, this, [this] { (void)hammaddeEkle(); });
    auto *govde = sutun(
        {
            (new Yazi(
                 QString("1 %1 %2 için kullanılan hammaddeler. Ürün satılınca bu miktarlar satılan adetle çarpılıp "
                         "stoktan düşülür.")
                     .arg(urun.metin("birim"), urun.metin("ad")),
                 yaziTipi(13), R::ikincil))
                ->sarili(),
            esnek(sutun({pay(satir({new Yazi("Hammadde", yaziTipi(12.5, QFont::Bold), R::etiket)}), 10, 0, 0, 6),
                         cizgi(), esnek(liste), cizgi()})),
            satir({ekle, esnek()}),
        },
        12);
    if (maliyetli) {
        govde->addWidget(serit = new MaliyetSeridi);
        govde->addWidget((new Yazi("Maliyet: hammaddenin ortalama alış maliyeti; alış yoksa stok kartındaki alış "
                                   "fiyatı.",
                                   yaziTipi(11.5), R::ikincil))
                             ->sarili());
    }
    govdeVer(govde);
    ilkOdakVer(ekle);
    kalemlerDegisti(0);
    if (!kalemler.isEmpty())
        QTimer::singleShot(0, liste, [this] { liste->odaklan(0); }); // once it is open
    stoklarSaglayici(kap).izle(this, [this](const Satirlar &stoklar) { kartlariAl(stoklar); });
}

// Names and prices change while it is open.
void ReceteFormu::kartlariAl(const Satirlar &stoklar)
{
    // Maps each id to the place where the form keeps that card, so one pass over the stock list
    // updates them all. The pointers hold only as long as kalemler is not resized. A card missing
    // from the list stays as it was, and the amounts are not touched.
    QHash<QString, Satir *> bizimkiler{{acilan.metin("id"), &urun}};
    for (ReceteKalemi &k : kalemler)
        bizimkiler.insert(k.hammadde.metin("id"), &k.hammadde);
    for (const Satir &s : stoklar)
        if (Satir *kart = bizimkiler.value(s.metin("id")))
            *kart = s;
    hesapla();
}

// ---------------------------------------------------------------- lines
static QString kalemMaliyeti(const ReceteKalemi &k)
{
    // A missing amount counts as zero here; 0.25 at a unit cost of 40 gives 10.
    return Bicim::tutar(k.miktar.value_or(Ondalik()) * birimMaliyet(k.hammadde));
}

// The handlers hold the index i, not the line. A row is therefore right only while its line keeps
// that index, which is why kalemlerDegisti tells the list the first line that changed.
QLayout *ReceteFormu::satirYap(int i)
{
    const ReceteKalemi &k = kalemler[i];
    const QString adi = k.hammadde.metin("ad");
    auto *ad = new Yazi(adi, yaziTipi(13.5, QFont::Bold), R::metin, true);
    ad->setAccessibleName("Hammadde " + adi);
    ipucuVer(ad, adi);
    const QString etiket = "Miktar (" + k.hammadde.metin("birim") + ')';
    auto *miktar = new TutarKutusu(etiket, {.deger = k.miktar, .ondalik = 4});
    miktar->setAccessibleDescription(adi);
    miktar->setFixedWidth(110);
    // textEdited comes from the user's typing and not from setText, so filling the box does not
    // mark the form as changed.
    connect(miktar, &QLineEdit::textEdited, this, [this, miktar, i] {
        kalemler[i].miktar = miktar->deger();
        degisti = true;
        hesapla();
    });
    auto *cikar = new IkonDugmesi("kapat", "Çıkar", 30, 16, R::hata);
    // Keeps the focus in the amounts: Tab skips this button, and a click on it does not take the
    // focus away.
    cikar->setFocusPolicy(Qt::NoFocus);
    ipucuVer(cikar, "Çıkar (" + QKeySequence("Ctrl+Del").toString(QKeySequence::NativeText) + ')');
    connect(cikar, &QAbstractButton::clicked, this, [this, i] { kaldir(i); });

    auto *degerler = satir({new Yazi(etiket, yaziTipi(12), R::ikincil), miktar}, 10);
    if (maliyetli) {
        auto *maliyet = new Yazi(kalemMaliyeti(k), rakamTipi(13));
        maliyet->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
        maliyet->setFixedWidth(110);
        maliyetler[i] = maliyet;
        if (dar)
            degerler->addStretch(1);
        degerler->addWidget(maliyet);
    }
    if (!dar)
        return satir({esnek(ad), degerler, cikar}, 10);
    return pay(sutun({satir({esnek(ad), cikar}), degerler}, 2), 0, 6, 0, 8);
}

void ReceteFormu::kalemlerDegisti(int ilkDegisen)
{
    // Has to come before the list is told, as building a row writes its label into maliyetler[i].
    maliyetler.resize(kalemler.size());
    liste->satirSayisiVer(int(kalemler.size()), ilkDegisen);
    ekle->setEnabled(kalemler.size() < enCokHammadde);
    hesapla();
}

void ReceteFormu::kaldir(int i)
{
    kalemler.removeAt(i);
    // Removed in step: with three lines, taking out index 1 makes the former 2 the new 1 in both
    // lists.
    maliyetler.removeAt(i);
    degisti = true;
    kalemlerDegisti(i);
}

void ReceteFormu::hesapla()
{
    // Without the right to see costs there is neither a strip nor a cost label to fill.
    if (!serit)
        return;
    Ondalik toplam;
    for (int i = 0; i < kalemler.size(); ++i) {
        // Two lines of 0.25 at 40 and 2 at 5 make 20.
        toplam += kalemler[i].miktar.value_or(Ondalik()) * birimMaliyet(kalemler[i].hammadde);
        if (maliyetler[i])
            maliyetler[i]->setText(kalemMaliyeti(kalemler[i]));
    }
    // Takes urun and not acilan, so that a price changed meanwhile counts.
    serit->ver(satisHaric(urun), toplam);
}

Gorev<> ReceteFormu::hammaddeEkle()
{
    const auto secilen = co_await stokSec(this, kap);
    if (!secilen)
        co_return;
    const QString id = secilen->metin("id");
    const auto ayni = std::ranges::find_if(kalemler, [&](const auto &k) { return k.hammadde.metin("id") == id; });
    if (id == acilan.metin("id"))
        co_return bildir(this, "Ürün kendi reçetesinde hammadde olamaz.", RozetTuru::uyari);
    // A duplicate is not added; the focus goes to the line that is already there, where its amount
    // can be changed.
    if (ayni != kalemler.end()) {
        bildir(this, '"' + secilen->metin("ad") + "\" zaten reçetede.", RozetTuru::uyari);
        co_return liste->odaklan(int(ayni - kalemler.begin()));
    }
    // Starts without an amount, and kaydet refuses the line until a positive one is entered.
    kalemler << ReceteKalemi{*secilen, std::nullopt};
    degisti = true;
    const int son = int(kalemler.size()) - 1;
    kalemlerDegisti(son);
    liste->odaklan(son);
}

// ---------------------------------------------------------------- saving
Gorev<std::optional<QString>> ReceteFormu::kaydet()
{
    QList<std::pair<QString, Ondalik>> satirlar;
    for (int i = 0; i < kalemler.size(); ++i) {
        // None, zero and negative are refused alike. The first such line gets the focus, and
        // nothing has been written yet.
        if (!kalemler[i].miktar || !kalemler[i].miktar->pozitif()) {
            bildir(this, "Her hammaddenin miktarını girin.", RozetTuru::uyari);
            liste->odaklan(i);
            co_return std::nullopt;
        }
        satirlar.append({kalemler[i].hammadde.metin("id"), *kalemler[i].miktar});
    }
    // A form without lines is a valid save and stands for removing the recipe.
    const bool var = !satirlar.isEmpty();
    // urun and satirlar are captured as copies, so the write does not depend on later changes to
    // the form's lines.
    const bool oldu = co_await yaz(
        this,
        [&servis = receteServisiSaglayici(kap), urun = acilan, satirlar] { return servis.kaydet(urun, satirlar); },
        var ? "Reçete kaydedildi." : "Reçete kaldırıldı.");
    if (!oldu)
        co_return std::nullopt;
    co_return var ? acilan.metin("id") : QString("");
}

// The recipe is read at that moment: the list of all recipes may still lack what was saved last, and the next save
// would write the older one again.
Gorev<std::optional<QString>> receteFormuAc(QWidget *kimden, Kap &kap, Satir urun)
{
    if (!yetkiIste(kimden, kap, "stok.duzenle", "Reçete düzenlemek için stok düzenleme yetkisi gerekir."))
        co_return std::nullopt;
    // The screen may be closed during the read, so a QPointer follows it and is checked again
    // before use.
    const QPointer<QWidget> ekran = kimden;
    QList<ReceteKalemi> kalemler;
    try {
        kalemler =
            co_await veritabaniSaglayici(kap).kisaOkuma([sirket = sirketSaglayici(kap).deger(), id = urun.metin("id")](
                                                            VtDosyasi &d) { return receteOku(d, sirket, id); });
    } catch (const std::exception &) {
        if (ekran)
            hataGoster(ekran);
        co_return std::nullopt;
    }
    if (!ekran || Katman::acikMi(ekran)) // it was asked for twice
        co_return std::nullopt;
    co_return co_await formAc(ekran.data(), new ReceteFormu(kap, urun, kalemler, kabukTuru(ekran) == KabukTuru::Mobil));
}
