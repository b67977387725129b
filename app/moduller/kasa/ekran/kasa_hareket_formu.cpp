/*
 * A form for income or expense of a cash box. The constructor fills the fields from the given row,
 * or with defaults for a new one, and then follows the list of boxes, which supplies the choices.
 * The direction steers the categories, the title and the colour. kaydet gathers the fields into a
 * KasaHareketi and hands it to the service together with the row as it was opened.
 */
#include "kasa_hareket_formu.h"

#include "moduller/kasa/kasa_servisi.h"
#include "moduller/kasa/kasalar.h"
#include "ortak/bilesenler/form.h"

namespace {

class KasaHareketFormu : public FormPenceresi<QString> {
public:
    KasaHareketFormu(Kap &kap, const KasaHareketBaslangici &baslangic);

private:
    // The first slice, index 0, is income and the second is expense, so the order of the labels in
    // the constructor must stay as it is.
    bool gelir() const { return !yon->secilen(); }
    void yonGoster();
    void kasalariGoster(const Satirlar &kasalar);
    Gorev<std::optional<QString>> kaydet() override;

    KasaServisi &servis;
    const Satir hareket; // as it was opened, empty for a new one

    DilimliSecim *yon;
    SecimAlani<> *kasa;
    SecimAlani<> *kategori;
    TutarAlani *tutar;
    TarihAlani *tarih;
    MetinAlani *evrakNo;
    MetinAlani *aciklama;
};

} // namespace

static Secenekler<QString> kategoriler(bool gelir, const QString &secili)
{
    static const QStringList gelirler{"Perakende satış", "Faiz geliri", "Kira geliri", "Diğer gelir"};
    static const QStringList giderler{
        "Kira",  "Elektrik",       "Su",        "Doğalgaz",     "İnternet / Telefon", "Personel",
        "Yemek", "Ulaşım / Yakıt", "Kırtasiye", "Vergi / Harç", "Diğer gider"};
    // The entry for no choice stands first, as the category isn't required.
    return Secenekler<QString>{secimsiz} + adSecenekleri(gelir ? gelirler : giderler, secili);
}

KasaHareketFormu::KasaHareketFormu(Kap &kap, const KasaHareketBaslangici &baslangic)
    : FormPenceresi({.ikon = "kasa", .genislik = 560})
    , servis(kasaServisiSaglayici(kap))
    , hareket(baslangic.hareket)
{
    const bool yeni = hareket.bos();
    // For an existing row everything comes from the row; gelir and kasaId of baslangic count only
    // for a new one.
    const KasaHareketi ilk =
        yeni ? KasaHareketi{.kasaId = baslangic.kasaId, .gelir = baslangic.gelir, .tarih = QDate::currentDate()}
             : kasaHareketiOku(hareket);

    yon = new DilimliSecim({"Gelir (giriş)", "Gider (çıkış)"}, !ilk.gelir);
    kasa = new SecimAlani<>("Kasa", {}, {.deger = ilk.kasaId, .zorunlu = true});
    kategori = new SecimAlani<>("Kategori", kategoriler(ilk.gelir, ilk.kategori), {.deger = ilk.kategori});
    // A new entry starts with no amount instead of a zero, so the required field has to be filled
    // in.
    tutar = new TutarAlani("Tutar (TL)", {.deger = yeni ? std::nullopt : std::optional(ilk.tutar), .zorunlu = true});
    tarih = new TarihAlani("Tarih", {.deger = ilk.tarih, .zorunlu = true, .islemGunu = true});
    evrakNo =
        new MetinAlani("Evrak No", {.deger = ilk.evrakNo, .ipucu = yeni ? "Boşsa otomatik (KS…)" : "", .uzunluk = 20});
    aciklama = new MetinAlani("Açıklama", {.deger = ilk.aciklama, .uzunluk = 100});
    govdeVer(new AlanIzgarasi(2, {genisAlan(yon), kasa, kategori, tutar, tarih, evrakNo, genisAlan(aciklama)}));
    // The direction can be chosen only while the entry is new; an existing income stays an income.
    yon->setVisible(yeni);
    ilkOdakVer(tutar);

    connect(yon, &DilimliSecim::degisti, this, [this] {
        // Cleared before the list is swapped, so that an income category isn't left chosen among
        // the expenses.
        kategori->setDeger("");
        kategori->setSecenekler(kategoriler(gelir(), {}));
        yonGoster();
    });
    kasalarSaglayici(kap).izle(this, [this](const Satirlar &kasalar) { kasalariGoster(kasalar); });
    yonGoster();
}

void KasaHareketFormu::yonGoster()
{
    // Gives "Yeni Kasa Geliri" for a new income and "Kasa Gideri" for an existing expense.
    baslikVer(QString(hareket.bos() ? "Yeni " : "") + "Kasa " + (gelir() ? "Geliri" : "Gideri"),
              gelir() ? R::yesil : R::turuncu);
}

void KasaHareketFormu::kasalariGoster(const Satirlar &kasalar)
{
    // false sorts before true, so an active lira box comes first, then an active box in another
    // currency, then the inactive ones. Among equals the first in the list wins.
    const auto ilk = std::ranges::min_element(kasalar, {}, [](const Satir &k) { // in lira, as the amount is
        return std::pair(!k.bayrak("aktif"), k.metin("doviz_kod") != "TRY");
    });
    // Runs on each change of the boxes, so it must not replace a box that is already chosen. An
    // inactive box is never preselected.
    if (kasa->deger().isEmpty() && ilk != kasalar.end() && ilk->bayrak("aktif"))
        kasa->setDeger(ilk->metin("id"));
    kasa->setSecenekler(aktifSecenekler(kasalar, kasa->deger(), [](const Satir &k) { return k.metin("ad"); }));
}

Gorev<std::optional<QString>> KasaHareketFormu::kaydet()
{
    // The amount is taken out of its optional here, so saving needs a filled field; that is why
    // tutar is marked as required.
    const KasaHareketi yeni{.kasaId = kasa->deger(),
                            .gelir = gelir(),
                            .tarih = tarih->deger(),
                            .tutar = *tutar->deger(),
                            .evrakNo = evrakNo->deger(),
                            .aciklama = aciklama->deger().trimmed(),
                            .kategori = kategori->deger()};
    return yaz(
        this, [&servis = servis, yeni, eski = hareket] { return servis.gelirGider(yeni, eski); },
        yeni.gelir ? "Kasa geliri kaydedildi." : "Kasa gideri kaydedildi.");
}

Gorev<std::optional<QString>> kasaHareketFormuAc(QWidget *kimden, Kap &kap, KasaHareketBaslangici baslangic)
{
    return formAc(kimden, new KasaHareketFormu(kap, baslangic));
}
