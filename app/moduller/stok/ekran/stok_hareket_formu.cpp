/*
 * Enters a movement of goods in or out by hand, or changes an existing one. Choosing the stock
 * sets the digit grouping of the amount, moves the cursor there and, for a new movement, picks the
 * warehouse. oku() gathers the fields into one value; kaydet() has the exchange rate confirmed,
 * prices a receipt that was left without a price, and writes it together with the row as it was
 * opened.
 */
#include "stok_hareket_formu.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/depo/depolar.h"
#include "moduller/depo/ekran/depo_secimi.h"
#include "moduller/doviz/ekran/doviz_alanlari.h"
#include "moduller/stok/stok_hareket_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/sirket.h"
#include "ortak/yazilan.h"
#include "stok_sec.h"

namespace {

class StokHareketFormu : public FormPenceresi<QString> {
public:
    StokHareketFormu(Kap &kap, const StokHareketBaslangici &baslangic);

private:
    void yonGoster();
    void depolariGoster();
    StokHareketi oku() const;
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    const Satir hareket; // as it was opened, empty for a new one

    // Index 0 is in and index 1 is out, which is why the code converts to and from giris with a
    // negation.
    DilimliSecim *yon;
    StokAlani *stok;
    TutarAlani *miktar;
    TutarAlani *fiyat;
    SecimAlani<> *depo;
    TarihAlani *tarih;
    DovizAlanlari *doviz;
    MetinAlani *evrakNo;
    MetinAlani *ozelKod;
    MetinAlani *aciklama;
};

} // namespace

// Rebuilds a small stock row from the columns the movement list joins in. It needs stok_kod,
// stok_ad and birim under exactly these names, and it holds nothing else of the card.
static Satir hareketinStogu(const Satir &hareket)
{
    return {{"id", hareket["stok_id"]},
            {"kod", hareket["stok_kod"]},
            {"ad", hareket["stok_ad"]},
            {"birim", hareket["birim"]}};
}

StokHareketFormu::StokHareketFormu(Kap &kap, const StokHareketBaslangici &baslangic)
    : FormPenceresi({.ikon = "stok", .renk = R::turuncu, .genislik = 560})
    , kap(kap)
    , hareket(baslangic.hareket)
{
    const bool yeni = hareket.bos();
    const StokHareketi ilk = yeni ? StokHareketi{.tarih = QDate::currentDate()} : hareketOku(hareket);
    // Leaves the numbers of a new movement blank instead of showing 0, so that a missing price can
    // be told from a typed zero.
    const auto sayi = [&](const Ondalik &deger) { return yeni ? std::nullopt : std::optional(deger); };

    yon = new DilimliSecim({"Giriş", "Çıkış"}, !ilk.giris);
    stok = new StokAlani("Stok", kap, yeni ? baslangic.stok : hareketinStogu(hareket), yeni);
    miktar = new TutarAlani("Miktar", {.deger = sayi(ilk.miktar), .ondalik = 3, .zorunlu = true});
    fiyat = new TutarAlani(
        "Birim Fiyat (TL)",
        {.deger = sayi(ilk.birimFiyat), .ondalik = 6, .ipucu = "Girişte boşsa ortalama maliyet", .fiyat = true});
    depo = new SecimAlani<>("Depo", {}, {.deger = ilk.depoId, .zorunlu = true});
    tarih = new TarihAlani("Tarih", {.deger = ilk.tarih, .zorunlu = true, .islemGunu = true});
    // Comes after the date and the price, because it is handed both fields.
    doviz = new DovizAlanlari(this, kap, tarih, fiyat, "Birim Fiyat");
    evrakNo =
        new MetinAlani("Evrak No", {.deger = ilk.evrakNo, .ipucu = yeni ? "Boşsa otomatik (SH…)" : "", .uzunluk = 20});
    ozelKod = new MetinAlani("Özel Kod", {.deger = ilk.ozelKod, .uzunluk = 20});
    aciklama = new MetinAlani("Açıklama", {.deger = ilk.aciklama, .uzunluk = 100});

    govdeVer(new AlanIzgarasi(2, {genisAlan(yon), genisAlan(stok), miktar, fiyat, depo, tarih, doviz->secim, doviz->kur,
                                  evrakNo, ozelKod, genisAlan(aciklama)}));
    // The direction of an existing movement cannot be changed, but the hidden switch keeps its
    // value and oku() still reads it.
    yon->setVisible(yeni);
    if (!stok->id().isEmpty())
        ilkOdakVer(miktar);

    doviz->ver(ilk.dovizKod, ilk.kur);
    connect(yon, &DilimliSecim::degisti, this, &StokHareketFormu::yonGoster);
    connect(stok, &AlanCercevesi::degisti, this, [this] {
        // Emptying the warehouse lets depolariGoster() choose again for the new stock. A warehouse
        // the user has picked stays, and so does that of an existing movement.
        if (this->hareket.bos() && !depo->degismis())
            depo->setDeger({});
        depolariGoster();
    });
    const auto birimVer = [this] { miktar->girdi()->binlikliYap(taneyle(stok->deger().metin("birim"))); };
    connect(stok, &AlanCercevesi::degisti, miktar->girdi(), qOverload<>(&QWidget::setFocus)); // what is typed next
    connect(stok, &AlanCercevesi::degisti, this, birimVer);
    // The signal only reports later choices, so the unit of the stock given at the start is
    // applied by hand.
    birimVer();
    depolarSaglayici(kap).izle(this, [this](const Satirlar &) { depolariGoster(); });
    // Also sets the first title, since none is given to the base above.
    yonGoster();
}

void StokHareketFormu::yonGoster()
{
    // A new issue reads "Yeni Stok Çıkışı", an existing receipt "Stok Girişi".
    baslikVer(QString(hareket.bos() ? "Yeni " : "") + "Stok " + (yon->secilen() ? "Çıkışı" : "Girişi"));
}

// Until the user chooses a warehouse, a new movement follows its card, but nothing that another device changes.
void StokHareketFormu::depolariGoster()
{
    const auto &liste = depolarSaglayici(kap);
    // A stock can be chosen before the warehouses are there. Nothing is done then; the observer in
    // the constructor calls again.
    if (!liste.yuklendi())
        return;
    if (depo->deger().isEmpty())
        depo->setDeger(varsayilanDepo(kap, stok->deger()));
    // Comes after the default is set, because the choices are built with regard to the current
    // value.
    depo->setSecenekler(depoSecenekleri(liste.deger(), depo->deger()));
}

StokHareketi StokHareketFormu::oku() const
{
    // The amount is taken without asking whether there is one, so this may only run once that
    // required field is filled. A blank price becomes 0 here, and the rate is left out unless a
    // foreign currency is chosen.
    return {.stokId = stok->id(),
            .depoId = depo->deger(),
            .tarih = tarih->deger(),
            .giris = !yon->secilen(),
            .miktar = *miktar->deger(),
            .birimFiyat = fiyat->deger().value_or(0),
            .dovizKod = doviz->kod(),
            .kur = doviz->dovizli() ? doviz->kur->deger() : std::nullopt,
            .evrakNo = evrakNo->deger(),
            .aciklama = aciklama->deger().trimmed(),
            .ozelKod = ozelKod->deger().trimmed()};
}

Gorev<std::optional<QString>> StokHareketFormu::kaydet()
{
    // Asked first, so that a refusal leaves the form as it was before anything is read or written.
    if (!co_await kurOnaylandi(this, kap, doviz->kod(), tarih->deger(), doviz->kur->deger()))
        co_return std::nullopt;
    StokHareketi yeni = oku();
    // Looks at the field and not at the value from oku(), where blank and 0 are the same: a typed
    // 0 stays 0. An issue without a price also keeps 0.
    if (yeni.giris && !fiyat->deger()) { // for nothing it would make all others of its card cheaper
        yeni.birimFiyat = birimMaliyet(
            co_await veritabaniSaglayici(kap).okumaIsi([sirket = sirketSaglayici(kap).deger(), id = yeni.stokId](
                                                           VtDosyasi &d) { return stokOku(d, sirket, id); }));
        // The unit cost is in lira, so a currency chosen in the form no longer fits it; left in,
        // the cost would be converted by that rate.
        yeni.dovizKod = "TRY";
        yeni.kur.reset();
    }
    // The opened row goes along as the old state; it is empty for a new movement.
    co_return co_await yaz(
        this, [&servis = stokHareketServisiSaglayici(kap), yeni, eski = hareket] { return servis.kaydet(yeni, eski); },
        "Stok hareketi kaydedildi.");
}

Gorev<std::optional<QString>> stokHareketFormuAc(QWidget *kimden, Kap &kap, StokHareketBaslangici baslangic)
{
    // The same permission covers entering and changing, unlike the product card.
    if (!yetkiIste(kimden, kap, "stok.hareket.olustur"))
        co_return std::nullopt;
    co_return co_await formAc(kimden, new StokHareketFormu(kap, baslangic));
}
