/*
 * Records money taken from an account or paid to it, or changes such a record, and gives back the
 * id that the save yields. The functions at the end check the right and build the starting values;
 * the form turns them into fields and links changes of account, currency, date, rate, kind and
 * place to handlers that propose the rest. Saving reads the fields afresh, puts its questions and
 * then hands the operation to the service. An empty `hareket` means a new record in all of this,
 * and several proposals and questions are skipped for an existing one.
 */
#include "cari_islem_formu.h"

#include "cari_sec.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/banka/ekran/ikinci_hareket.h"
#include "moduller/banka/ekran/yer_listeleri.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/cari/taksit_odemesi.h"
#include "moduller/doviz/ekran/doviz_alanlari.h"
#include "moduller/kasa/kasalar.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/sorgu.h"
#include "temel/bicim.h"

namespace {

// The input lives in the fields alone and is gathered by oku(). `ilk` and `hareket` stay as they
// were on opening, so the handlers can compare with them.
class CariIslemFormu : public FormPenceresi<QString> {
public:
    CariIslemFormu(Kap &kap, const CariIslem &ilk, const Satir &hesap, const Satir &hareket = {});

private:
    Gorev<> taksitiGoster();
    void yerinParasi();
    void tutariOner();
    void yerleriDoldur();
    void kasaOner();
    void turGoster();
    ParaYeri secilenYer() const;
    CariIslem oku() const;
    Gorev<bool> ikincisiOnaylandi();
    Gorev<std::optional<QString>> kaydet() override;

    // Held by reference, so the container must outlive the form.
    Kap &kap;
    // Direction, invoice id and the open sum of the invoice have no field here; they reach the
    // saved operation from this value.
    const CariIslem ilk;
    const Satir hareket; // as it was opened, empty for a new one

    CariAlani *cari;
    Yazi *taksitNotu;
    SecimAlani<> *tur;
    // Filled once by the constructor. The fields in `yerAlanlari` and the subscriptions are built
    // from it, so the two have the same kinds.
    const QList<YerListesi> yerler;
    QHash<QString, SecimAlani<> *> yerAlanlari; // by kind; the one that belongs to the chosen kind is shown
    QWidget *tanimNotu;
    Yazi *tanimYazisi;
    AracDugmesi *tanimla;
    DovizAlanlari *doviz;
    bool dovizYerden = false; // its currency is that of the box or the account
    TutarAlani *tutar;
    TarihAlani *tarih;
    TarihAlani *vade;
    MetinAlani *evrakNo;
    MetinAlani *aciklama;
};

} // namespace

// Each kind decides through its own olur() whether it exists in this direction; the order is that
// of odemeTurleri.
static Secenekler<QString> turSecenekleri(bool tahsilat)
{
    Secenekler<QString> turler;
    for (const OdemeTuru &odeme : odemeTurleri)
        if (odeme.olur(tahsilat))
            turler.append({odeme.tur, odeme.ad});
    return turler;
}

// Zero becomes no value, so an amount or rate nobody has given yet leaves its field empty instead
// of showing a 0.
static std::optional<Ondalik> varsa(const Ondalik &tutar)
{
    return tutar.sifir() ? std::nullopt : std::optional(tutar);
}

// The currency gets its starting value before the handlers are connected, so opening a record does
// not run them as if the user had changed something. The two calls at the end do the first
// filling. The title follows from both values: an empty `hareket` for a collection reads "Yeni
// Tahsilat", an existing one just "Tahsilat".
CariIslemFormu::CariIslemFormu(Kap &kap, const CariIslem &ilk, const Satir &hesap, const Satir &hareket)
    : FormPenceresi({.baslik = QString(hareket.bos() ? "Yeni " : "") + (ilk.tahsilat ? "Tahsilat" : "Tediye (Ödeme)"),
                     .ikon = "kasa",
                     .renk = ilk.tahsilat ? R::yesil : R::c(0xEA580C),
                     .genislik = 640})
    , kap(kap)
    , ilk(ilk)
    , hareket(hareket)
    , yerler(yerListeleri(kap))
{
    // The starting id comes from the column that odemeTuru names for the kind, so an edited
    // movement opens with its own place.
    for (const YerListesi &yer : yerler)
        yerAlanlari.insert(
            yer.tur,
            new SecimAlani<>(yer.etiket, {}, {.deger = hareket.metin(odemeTuru(yer.tur).sutun), .zorunlu = true}));
    tanimYazisi = (new Yazi({}, yaziTipi(13), R::ikincil))->sarili();
    tanimla = new AracDugmesi({}, "arti");
    connect(tanimla, &QAbstractButton::clicked, this, [this] {
        // Null when nothing has to be defined. The result is not awaited: a new place reaches the
        // fields through the subscriptions to the lists.
        if (const YerListesi *yer = tanimlanacak(yerler, secilenYer()))
            (void)yer->tanimla(this, this->kap);
    });
    tanimNotu = new QWidget;
    tanimNotu->setLayout(satir({esnek(tanimYazisi), tanimla}, 12));

    cari = new CariAlani("Cari", kap, hesap, Cariler::hepsi, hareket.bos());
    taksitNotu = (new Yazi("Taksit ödemesiyse \"Vadesi Gelen Taksitler\" ekranından girin; buradan girilen tahsilat "
                           "taksiti kapatmaz.",
                           yaziTipi(13), R::ikincil))
                     ->sarili();
    taksitNotu->hide();
    tur = new SecimAlani<>("İşlem Türü", turSecenekleri(ilk.tahsilat), {.deger = ilk.yer.tur, .zorunlu = true});
    tutar = new TutarAlani("Tutar (TL)", {.deger = varsa(ilk.tutar), .zorunlu = true});
    tarih = new TarihAlani("Tarih", {.deger = ilk.tarih, .zorunlu = true, .islemGunu = true});
    // Takes the date and the amount field, so those two must exist before it.
    doviz = new DovizAlanlari(this, kap, tarih, tutar, "Tutar", "Kur (TCMB satış)");
    vade = new TarihAlani("Vade (boşsa tarih)", {.deger = ilk.vade});
    evrakNo = new MetinAlani(
        "Evrak No", {.deger = ilk.evrakNo, .ipucu = hareket.bos() ? "Boşsa otomatik (CH…)" : "", .uzunluk = 20});
    aciklama = new MetinAlani("Açıklama", {.deger = ilk.aciklama, .uzunluk = 100});

    auto *izgara = new AlanIzgarasi(2, {genisAlan(cari), genisAlan(taksitNotu), tur});
    for (const YerListesi &yer : yerler)
        izgara->ekle(yerAlanlari[yer.tur]);
    // The order here is the order on the screen. The definition note comes right after the place
    // fields because it stands in for them.
    for (const Oge &oge : Ogeler{genisAlan(tanimNotu), doviz->secim, doviz->kur, tutar, doviz->tlKarsiligi(), tarih,
                                 vade, evrakNo, genisAlan(aciklama)})
        izgara->ekle(oge);
    govdeVer(izgara);
    // With the account known, the amount is the next thing to type.
    if (!hesap.bos())
        ilkOdakVer(tutar);

    doviz->ver(ilk.dovizli() ? ilk.dovizKod : "TRY", varsa(ilk.kur));
    // A new account brings its currency only while the amount is empty; one without `doviz_kullan`
    // brings lira. kasaOner comes after that, because it ranks the boxes by the currency.
    connect(cari, &AlanCercevesi::degisti, this, [this] {
        const Satir &c = cari->deger();
        if (!tutar->deger()) // else it was counted in the currency that stands there
            doviz->ver(c.bayrak("doviz_kullan") ? c.metin("doviz_kod") : "TRY");
        kasaOner();
        (void)taksitiGoster();
    });
    // Clearing the amount comes before tutariOner, which may fill in the open sum in the new
    // currency; the other way round that proposal would be wiped out.
    connect(doviz, &DovizAlanlari::kodDegisti, this, [this] {
        dovizYerden = false;
        if (this->hareket.bos() && !doviz->dovizli()) // 5.000 dollars are no 5.000 lira
            tutar->setDeger({});
        tutariOner();
        kasaOner();
    });
    for (SecimAlani<> *yer : std::as_const(yerAlanlari))
        connect(yer, &AlanCercevesi::degisti, this, &CariIslemFormu::yerinParasi);
    connect(tarih, &AlanCercevesi::degisti, this, &CariIslemFormu::tutariOner); // with that day's rate
    connect(doviz->kur, &AlanCercevesi::degisti, this, &CariIslemFormu::tutariOner);
    connect(tur, &AlanCercevesi::degisti, this, &CariIslemFormu::turGoster);
    // The lists can arrive or change while the form is open, so each change refills the place
    // fields.
    for (const YerListesi &yer : yerler)
        yer.liste.izle(this, [this](const Satirlar &) { yerleriDoldur(); });
    yerleriDoldur();
    (void)taksitiGoster();
}

// Shows or hides the instalment note for the chosen account. It matters only for a new collection,
// so otherwise the note stays hidden as the constructor left it.
Gorev<> CariIslemFormu::taksitiGoster()
{
    if (!ilk.tahsilat || !hareket.bos())
        co_return;
    // Kept for the comparison after the wait. If the user goes from one account to another while
    // the query runs, the late answer for the first must not decide the note; the change has
    // started a call of its own.
    const QString id = cari->id();
    const bool var =
        co_await veritabaniSaglayici(kap).kisaOkuma([id](VtDosyasi &d) { return acikTaksitiVar(d, "cari_id", id); });
    if (cari->id() == id)
        taksitNotu->setVisible(var);
}

// What goes into the box for euros is euros, until another box is chosen; and lira where nobody has typed an amount
// yet.
void CariIslemFormu::yerinParasi()
{
    // A kind without a list of places is not found here and leaves the currency alone, as does an
    // edited movement.
    const QList<YerListesi>::const_iterator yer = std::ranges::find(yerler, tur->deger(), &YerListesi::tur);
    if (!hareket.bos() || yer == yerler.end())
        return;
    const Satirlar &kayitlar = yer->liste.deger();
    const auto secilen =
        std::ranges::find_if(kayitlar, [&](const Satir &k) { return k.metin("id") == secilenYer().id; });
    // A place that is not in the list, or has no currency, counts as lira.
    const QString kod = secilen != kayitlar.end() && secilen->var("doviz_kod") ? secilen->metin("doviz_kod") : "TRY";
    const bool yazildi = tutar->degismis() || doviz->secim->degismis();
    // With the form in lira, a box for EUR makes it EUR. With the form in USD, that box changes
    // nothing, since one foreign currency does not displace another. A lira box turns the form
    // back to lira if nobody has touched amount or currency, or if `dovizYerden` says that the
    // currency came from a place.
    if (kod == doviz->kod() || (kod == "TRY" ? yazildi && !dovizYerden : doviz->dovizli()))
        return;
    dovizYerden = kod != "TRY";
    doviz->ver(kod);
    tutariOner();
}

// What is left of an invoice, which is in lira, until somebody types another amount.
void CariIslemFormu::tutariOner()
{
    if (!hareket.bos() || tutar->degismis())
        return;
    // Lira counts with rate 1. With 1.000 lira open and a rate of 40 the proposal is 25,00. A
    // missing, zero or negative rate empties the field instead of dividing by it.
    const std::optional<Ondalik> kur = doviz->dovizli() ? doviz->kur->deger() : 1;
    tutar->setDeger(kur && kur->pozitif() ? varsa(ilk.tutar.bol(*kur, 4).y(2)) : std::nullopt);
    doviz->goster();
}

// Brings the place fields up to date with their lists; one that has not loaded counts as empty.
// turGoster has to come last, since it judges the place that kasaOner may just have chosen.
void CariIslemFormu::yerleriDoldur()
{
    for (const YerListesi &yer : yerler) {
        SecimAlani<> *alan = yerAlanlari[yer.tur];
        const Satirlar kayitlar = yer.liste.yuklendi() ? yer.liste.deger() : Satirlar();
        alan->setSecenekler(aktifSecenekler(kayitlar, alan->deger(), yer.uzunAd));
    }
    // Relies on a list of the kind "nakit": for a missing key operator[] would insert a null
    // pointer.
    if (yerAlanlari["nakit"]->deger().isEmpty()) // another device may define a box while this form is filled in
        kasaOner();
    turGoster();
}

// Until the user chooses one: a cash box in the currency of the operation, or else in lira. What lies in one stays
// there, unless it turns out to be other money.
void CariIslemFormu::kasaOner()
{
    SecimAlani<> *kasa = yerAlanlari["nakit"];
    const Deger<Satirlar> &kasalar = kasalarSaglayici(kap);
    if (kasa->degismis() || !kasalar.yuklendi())
        return;
    const QString kayitli = hareket.metin("kasa_id");
    // An edited movement keeps its box while the currency is the one it was opened with. Returning
    // here also keeps a box that is no longer active, which the search below would pass over.
    if (!kayitli.isEmpty() && doviz->kod() == (ilk.dovizli() ? ilk.dovizKod : "TRY"))
        return kasa->setDeger(kayitli);
    const auto uzaklik = [&](const Satir &k) {
        const QString kod = k.metin("doviz_kod");
        // Smaller is nearer. For an operation in EUR, a EUR box gives 0, a TRY box 1 and a USD box
        // 2. Among equals the saved box wins, as false sorts before true; after that the strict
        // comparison leaves the first one in the list.
        return std::pair(kod == doviz->kod() ? 0 : kod == "TRY" ? 1 : 2, k.metin("id") != kayitli);
    };
    const Satir *enYakin = nullptr;
    for (const Satir &k : kasalar.deger())
        if (k.bayrak("aktif") && (!enYakin || uzaklik(k) < uzaklik(*enYakin)))
            enYakin = &k;
    if (enYakin)
        kasa->setDeger(enYakin->metin("id"));
    // Runs whether or not a box was found, so an error shown earlier goes away either way.
    kasa->hataVer({});
}

// Takes the id from the field of the chosen kind alone, so a choice left behind in a field that is
// now hidden is not saved.
ParaYeri CariIslemFormu::secilenYer() const
{
    const SecimAlani<> *yer = yerAlanlari.value(tur->deger()); // null for what touches the account alone
    return {tur->deger(), yer ? yer->deger() : QString()};
}

// Shows the field of the chosen kind or, when something must be defined first, a note with a
// button in its place. The kind "evrak" gets a note without the button, and a kind that touches
// the account alone gets neither.
void CariIslemFormu::turGoster()
{
    const YerListesi *eksik = tanimlanacak(yerler, secilenYer());
    for (const YerListesi &yer : yerler)
        yerAlanlari[yer.tur]->setVisible(yer.tur == tur->deger() && !eksik);
    const bool evrak = tur->deger() == "evrak";
    tanimNotu->setVisible(eksik || evrak);
    tanimla->setVisible(eksik);
    if (evrak)
        tanimYazisi->setText(evrakNotu);
    if (!eksik)
        return;
    // What is missing can belong to another kind than the chosen one: a POS needs a bank account
    // first. The list's own text would not explain that, hence the fixed one.
    tanimYazisi->setText(eksik->tur == tur->deger()
                             ? eksik->yokMetni
                             : "Kartla tahsilat için önce POS'un bağlı olduğu banka hesabını, sonra POS'u "
                               "tanımlayın.");
    tanimla->setText(eksik->tanimlaMetni);
}

// An empty amount or rate is read as 0. The rate is set only for a foreign currency.
CariIslem CariIslemFormu::oku() const
{
    CariIslem islem{.tahsilat = ilk.tahsilat,
                    .cariId = cari->id(),
                    .yer = secilenYer(),
                    .tarih = tarih->deger(),
                    .vade = vade->deger(),
                    .evrakNo = evrakNo->deger(),
                    .aciklama = aciklama->deger().trimmed(),
                    .faturaId = ilk.faturaId,
                    .faturaKalani = ilk.faturaKalani,
                    .dovizKod = doviz->kod(),
                    .tutar = tutar->deger().value_or(0)};
    if (doviz->dovizli())
        islem.kur = doviz->kur->deger().value_or(0);
    return islem;
}

// The number of a like one of that day: a slip that lies in the pile twice, unless it has a number of its own. Where
// there are two, somebody has meant it: a collector's list has many of the same amount.
static QString benzerIslem(VtDosyasi &d, const CariIslem &islem)
{
    // For a retail account nothing is searched, so equal sums on one day raise no question here.
    if (perakendeCari(d, islem.cariId))
        return {};
    // One match gives its number; none or several give no row, through GROUP BY with HAVING. A
    // bare MAX would give a row with NULL even without a match. An empty ?4 accepts any number, a
    // filled one only the same number. Both sums pass through the same kurus expression, so they
    // are compared in one form.
    const auto hareket =
        d.tek("SELECT MAX(evrak_no) AS evrak_no FROM cari_hareketleri WHERE cari_id = ?1 AND tarih = ?2"
              " AND islem_turu = ?3 AND silindi = 0 AND (?4 = '' OR evrak_no = ?4) AND " +
                  Sorgu::kurus(islem.tahsilat ? "alacak" : "borc") + " = " + Sorgu::kurus("?5") +
                  " GROUP BY cari_id HAVING COUNT(*) = 1",
              {islem.cariId, Bicim::sunucuTarih(islem.tarih), islem.yer.tur, islem.evrakNo.trimmed(), islem.tl().m(2)});
    return hareket ? hareket->metin("evrak_no") : QString();
}

Gorev<bool> CariIslemFormu::ikincisiOnaylandi()
{
    // An edited movement would be found as its own double.
    if (!hareket.bos())
        co_return true;
    const CariIslem islem = oku();
    if (ilk.tahsilat && !ilk.faturaId.isEmpty()) { // the down payment leaves as much as the instalments ask for
        // With 1.000 open and 400 paid, 600 remain: instalments of 700 raise the question,
        // instalments of 600 do not. Paying more than is open counts as 0 remaining, so any open
        // instalment raises it.
        const Ondalik kalan = ilk.faturaKalani - islem.tl();
        const Ondalik taksitler = co_await veritabaniSaglayici(kap).okumaIsi(
            [id = ilk.faturaId](VtDosyasi &d) { return acikTaksitler(d, id); });
        if (taksitler > std::max(Ondalik(), kalan) &&
            !co_await onayIste(this, "Faturanın açık taksiti var", "Yine de kaydet",
                               QString("Faturadan %1 TL kalıyor, taksitler ise %2 TL istemeye devam eder.\n\nTaksit "
                                       "ödemesiyse vazgeçip \"Vadesi Gelen Taksitler\" ekranından girin.")
                                   .arg(Bicim::tutar(std::max(Ondalik(), kalan)), Bicim::tutar(taksitler)),
                               true))
            co_return false;
    }
    // A card sum of 500 passes at a balance of 500, and goes on to the search at 499. Passing also
    // skips the bank question below.
    if (islem.yer.tur == "pos" && cariBakiye(cariBul(kap, islem.cariId)) >= islem.tl())
        co_return true; // many a large sum comes half from each of two cards
    const QString onceki =
        co_await veritabaniSaglayici(kap).okumaIsi([islem](VtDosyasi &d) { return benzerIslem(d, islem); });
    // The bank is looked at only if the account has no like movement. The sum carries the
    // direction: a collection is positive, a payment negative.
    if (onceki.isEmpty())
        co_return co_await bankadaYokYaDaOnaylandi(this, kap, islem.yer, islem.tarih,
                                                   ilk.tahsilat ? islem.tl() : -islem.tl(), islem.cariId);
    co_return co_await onayIste(
        this, ilk.tahsilat ? "Bu tahsilat girilmiş olabilir" : "Bu ödeme girilmiş olabilir", "Yine de kaydet",
        QString("%1 carisinde %2 tarihli, aynı tutarda bir kayıt var: %3.\n\nAynı makbuz ikinci kez "
                "girilirse para da iki kez sayılır. Yine de kaydedilsin mi?")
            .arg(cariAdi(cari->deger()), Bicim::tarih(islem.tarih), onceki),
        true);
}

// A refused rate ends it before the second question is asked. No value means that nothing was
// saved.
Gorev<std::optional<QString>> CariIslemFormu::kaydet()
{
    if (!co_await kurOnaylandi(this, kap, doviz->kod(), tarih->deger(), doviz->kur->deger()) ||
        !co_await ikincisiOnaylandi())
        co_return std::nullopt;
    // Operation and old row are copied into the task when it is created, so the writing does not
    // read the fields.
    co_return co_await yaz(
        this,
        [&servis = cariServisiSaglayici(kap), yeni = oku(), eski = hareket] {
            // An existing movement is named to the service by its `bag_id`, which is why
            // cariIslemDuzenle turns away one without it.
            return servis.islemKaydet(yeni, eski.bos() ? std::nullopt : std::optional(eski.metin("bag_id")), eski);
        },
        ilk.tahsilat ? "Tahsilat kaydedildi." : "Tediye kaydedildi.");
}

// ---------------------------------------------------------------- opening it
bool cariIslemYetkisi(QWidget *kimden, Kap &kap, bool tahsilat)
{
    // The right to create also governs changing: cariIslemDuzenle asks here with the direction of
    // the movement.
    return yetkiIste(kimden, kap, tahsilat ? "cari.tahsilat.olustur" : "cari.tediye.olustur",
                     "Bu işlem için yetkiniz yok.");
}

// `oneri` is taken by value, because a reference to a caller's temporary would not outlast a
// suspension of the coroutine.
Gorev<std::optional<QString>> cariIslemFormuAc(QWidget *kimden, Kap &kap, IslemYonu yon, CariIslemOnerisi oneri)
{
    const bool tahsilat = yon == IslemYonu::tahsilat;
    if (!cariIslemYetkisi(kimden, kap, tahsilat))
        co_return std::nullopt;
    // A given amount is what is open of an invoice, in lira; only without one does the account's
    // own currency apply.
    const bool dovizli = !oneri.tutar && oneri.cari.bayrak("doviz_kullan");
    // The given amount goes in twice: `tutar` is the proposal the user may change, `faturaKalani`
    // the fixed sum that the instalment question counts from.
    const CariIslem ilk{.tahsilat = tahsilat,
                        .yer = {"nakit"},
                        .tarih = QDate::currentDate(),
                        .evrakNo = oneri.evrakNo,
                        .aciklama = oneri.aciklama,
                        .faturaId = oneri.faturaId,
                        .faturaKalani = oneri.tutar.value_or(0),
                        .dovizKod = dovizli ? oneri.cari.metin("doviz_kod") : QString(),
                        .tutar = oneri.tutar.value_or(0)};
    co_return co_await formAc(kimden, new CariIslemFormu(kap, ilk, oneri.cari));
}

Gorev<std::optional<QString>> cariIslemDuzenle(QWidget *kimden, Kap &kap, Satir hareket)
{
    if (!cariIslemYetkisi(kimden, kap, tahsilatMi(hareket)))
        co_return std::nullopt;
    QString neden = CariServisi::duzenlenemezNedeni(hareket);
    // A null string means that nothing stands against the change, so this reason is set only when
    // no other was found.
    if (neden.isNull() && hareket.metin("bag_id").isEmpty())
        neden = "Bu hareket düzenlenemez; silip yeniden girin.";
    if (!neden.isNull()) {
        bildir(kimden, neden, RozetTuru::uyari);
        co_return std::nullopt;
    }
    // Built from the columns that came with the movement, without another query. It has no
    // currency flags; the form takes the currency from islemOku instead.
    const Satir cari{{"id", hareket["cari_id"]},
                     {"kod", hareket["cari_kod"]},
                     {"unvan", hareket["unvan"]},
                     {"ad", hareket["ad"]},
                     {"soyad", hareket["soyad"]}};
    co_return co_await formAc(kimden, new CariIslemFormu(kap, islemOku(hareket), cari, hareket));
}
