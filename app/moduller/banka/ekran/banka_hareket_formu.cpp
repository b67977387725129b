/*
 * Builds the form for a bank movement entered by hand and gives what was typed to the bank
 * service. The constructor fills the fields from defaults or from the opened row; after that,
 * handlers keep the title, the account choices and the currency labels in step with what is
 * selected. The accounts come from a watched list, so the choices can be set again while the form
 * is open. Saving asks about the rate first and then passes the new values together with the
 * opened row.
 */
#include "banka_hareket_formu.h"

#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/banka_servisi.h"
#include "moduller/doviz/ekran/doviz_alanlari.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"

namespace {

class BankaHareketFormu : public FormPenceresi<QString> {
public:
    BankaHareketFormu(Kap &kap, const BankaHareketBaslangici &baslangic);

private:
    void yonGoster();
    void hesaplariGoster();
    void dovizGoster();
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    Deger<Satirlar> &hesaplar;
    const Satir hareket; // as it was opened, empty for a new one
    QString doviz;       // of the chosen account

    DilimliSecim *yon;
    SecimAlani<> *hesap;
    SecimAlani<> *tur;
    TutarAlani *tutar;
    TutarAlani *kur;
    TarihAlani *tarih;
    TarihAlani *valor;
    MetinAlani *evrakNo;
    MetinAlani *aciklama;
};

} // namespace

// One that another module has made, such as an opening balance, keeps its own.
static Secenekler<QString> turSecenekleri(const QString &secili)
{
    Secenekler<QString> turler{{"diger", "Diğer"}, {"masraf", "Masraf / Komisyon"}, {"faiz", "Faiz"}};
    // Offered only where the row has it already, so that nobody can pick it for another movement.
    if (secili == "acilis")
        turler.append({secili, "Açılış"});
    return turler;
}

BankaHareketFormu::BankaHareketFormu(Kap &kap, const BankaHareketBaslangici &baslangic)
    : FormPenceresi({.ikon = "banka", .genislik = 560})
    , kap(kap)
    , hesaplar(bankaHesaplariTumSaglayici(kap))
    , hareket(baslangic.hareket)
{
    const bool yeni = hareket.bos();
    const BankaHareketi ilk =
        yeni ? BankaHareketi{.hesapId = baslangic.hesapId, .giris = baslangic.giris, .tarih = QDate::currentDate()}
             : bankaHareketiOku(hareket);

    // The choice is an index with "Giriş" at 0, so `!ilk.giris` turns the flag into the index and
    // `!yon->secilen()` turns it back.
    yon = new DilimliSecim({"Giriş (borç)", "Çıkış (alacak)"}, !ilk.giris);
    hesap = new SecimAlani<>("Hesap", {}, {.deger = ilk.hesapId, .zorunlu = true});
    tur = new SecimAlani<>("İşlem Türü", turSecenekleri(ilk.tur), {.deger = ilk.tur});
    tutar = new TutarAlani("Tutar", {.deger = yeni ? std::nullopt : std::optional(ilk.tutar), .zorunlu = true});
    kur = new TutarAlani("Kur", {.deger = ilk.kur, .ondalik = 4, .zorunlu = true});
    tarih = new TarihAlani("Tarih", {.deger = ilk.tarih, .zorunlu = true, .islemGunu = true});
    valor = new TarihAlani("Valör", {.deger = ilk.valor});
    evrakNo =
        new MetinAlani("Evrak No", {.deger = ilk.evrakNo, .ipucu = yeni ? "Boşsa otomatik (BH…)" : "", .uzunluk = 20});
    aciklama = new MetinAlani("Açıklama", {.deger = ilk.aciklama, .uzunluk = 100});
    govdeVer(new AlanIzgarasi(2, {genisAlan(yon), hesap, tur, tutar, kur, tarih, valor, evrakNo, genisAlan(aciklama)}));
    // The direction of an existing movement cannot be changed here, but the hidden field still
    // carries it to `kaydet`.
    yon->setVisible(yeni);
    ilkOdakVer(tutar);

    connect(yon, &DilimliSecim::degisti, this, &BankaHareketFormu::yonGoster);
    connect(hesap, &AlanCercevesi::degisti, this, &BankaHareketFormu::dovizGoster);
    // The value date follows the date as long as both were equal. With both on 1 March, changing
    // the date to 5 March moves both; a value date of 3 March stays, and so does an empty one.
    // `onceki` moves on in either case, so the next comparison is with the date just before that
    // change.
    connect(tarih, &AlanCercevesi::degisti, this, [this, onceki = ilk.tarih]() mutable {
        const QDate yeni = tarih->deger();
        if (!yeni.isValid()) // half typed
            return;
        if (valor->deger() == std::exchange(onceki, yeni)) // nobody has chosen another one
            valor->setDeger(yeni);
    });
    hesaplar.izle(this, [this](const Satirlar &) { hesaplariGoster(); });
    // Called once by hand, so that title and labels are there even if the accounts have not been
    // loaded yet.
    yonGoster();
    dovizGoster();
}

void BankaHareketFormu::yonGoster()
{
    const bool giris = !yon->secilen();
    baslikVer(QString(hareket.bos() ? "Yeni " : "") + "Banka " + (giris ? "Girişi" : "Çıkışı"),
              giris ? R::yesil : R::turuncu);
}

void BankaHareketFormu::hesaplariGoster()
{
    const auto secenekler = aktifSecenekler(hesaplar.deger(), hesap->deger(), hesapAdi);
    if (hesap->deger().isEmpty() && !secenekler.isEmpty())
        hesap->setDeger(secenekler.first().first);
    hesap->setSecenekler(secenekler);
    // The currency is looked up in the list, so a new list needs a new look even when the chosen
    // account is the same.
    dovizGoster();
}

void BankaHareketFormu::dovizGoster()
{
    // Stands when the list is not loaded or does not hold the chosen account; the rate is hidden
    // then.
    QString yeni = "TRY";
    if (hesaplar.yuklendi())
        for (const Satir &h : hesaplar.deger())
            if (h.metin("id") == hesap->deger())
                yeni = h.metin("doviz_kod");
    // From USD to EUR or to TRY the rate is cleared, from TRY to USD it stays. That also keeps the
    // stored rate of an opened movement, whose account counts as TRY until the list arrives.
    if (!doviz.isEmpty() && doviz != "TRY" && doviz != yeni)
        kur->setDeger({}); // it was of another currency
    doviz = yeni;
    tutar->etiketVer("Tutar (" + doviz + ')');
    kur->etiketVer("Kur (" + doviz + " → TL)");
    kur->setVisible(doviz != "TRY");
}

Gorev<std::optional<QString>> BankaHareketFormu::kaydet()
{
    // The amount is dereferenced without a test, so this relies on the required field being filled
    // before the form calls it.
    const BankaHareketi yeni{.hesapId = hesap->deger(),
                             .giris = !yon->secilen(),
                             .tur = tur->deger(),
                             .tarih = tarih->deger(),
                             .valor = valor->deger(),
                             .tutar = *tutar->deger(),
                             .kur = kur->deger(),
                             .evrakNo = evrakNo->deger(),
                             .aciklama = aciklama->deger().trimmed()};
    if (!co_await kurOnaylandi(this, kap, doviz, yeni.tarih, yeni.kur))
        co_return std::nullopt;
    // The values and the opened row are copied into the action, so it reads no field while the
    // save runs.
    co_return co_await yaz(
        this, [&servis = bankaServisiSaglayici(kap), yeni, eski = hareket] { return servis.hareket(yeni, eski); },
        "Banka hareketi kaydedildi.");
}

Gorev<std::optional<QString>> bankaHareketFormuAc(QWidget *kimden, Kap &kap, BankaHareketBaslangici baslangic)
{
    if (!yetkiIste(kimden, kap, bankaHareketYetkisi))
        co_return std::nullopt;
    co_return co_await formAc(kimden, new BankaHareketFormu(kap, baslangic));
}
