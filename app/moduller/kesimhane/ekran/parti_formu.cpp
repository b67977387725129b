/*
 * Builds the window for one purchase of animals or carcasses and saves it through the butchery
 * service. The fields are bound to column names in alanlar, which later yields what is to be
 * written. Choosing a supplier starts belgeleriGetir, which loads that supplier's purchase
 * documents, and choosing one of these copies its weight and amount into the form. partiFormuAc is
 * the way in and checks the permission before the window is made.
 */
#include "parti_formu.h"

#include "kesimhane_rengi.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/ekran/cari_sec.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/yetki_iste.h"

namespace {

class PartiFormu : public FormPenceresi<QString> {
public:
    PartiFormu(Kap &kap, const Satir &parti);

private:
    Gorev<> belgeleriGetir();
    void belgeSecildi();
    bool dogrula() override;
    Gorev<std::optional<QString>> kaydet() override;

    KesimhaneServisi &servis;
    const QString id;           // empty for a new one
    // True for a stored batch of live animals that has no purchase document but at least one
    // operation. It is fixed when the form opens, so picking a document in the form does not
    // change it.
    const bool belgesizKesildi; // its slaughters took nothing out of stock
    KayitAlanlari alanlar;
    Satirlar belgeler; // of the supplier

    SeciciAlan *cari;
    SecimAlani<> *belge;
    TutarAlani *kilo;
    TutarAlani *alis;
};

} // namespace

static Satir tedarikci(const Satir &parti)
{
    // The batch row carries the supplier's columns beside its own, and the picker wants a row with
    // the supplier's id under "id". A new batch, or one without a supplier, gives an empty row, so
    // the picker starts with nothing chosen.
    if (parti.bos() || parti.metin("cari_id").isEmpty())
        return {};
    return {{"id", parti["cari_id"]},
            {"kod", parti["cari_kod"]},
            {"unvan", parti["unvan"]},
            {"ad", parti["ad"]},
            {"soyad", parti["soyad"]}};
}

static QString belgeMetni(const Satir &b)
{
    return QString("%1 · %2 · %3 TL · %4 kg")
        .arg(b.metin("belge_no"), Bicim::tarih(b["tarih"]), Bicim::tutar(b["matrah"]),
             Bicim::miktar(b["miktar_toplam"]));
}

PartiFormu::PartiFormu(Kap &kap, const Satir &parti)
    : FormPenceresi({.baslik = parti.bos() ? "Yeni Parti" : "Parti " + parti.metin("parti_no"),
                     .ikon = "kesimhane",
                     .renk = kesimhaneRengi,
                     .genislik = 760})
    , servis(kesimhaneServisiSaglayici(kap))
    , id(parti.bos() ? QString() : parti.metin("id"))
    , belgesizKesildi(!parti.bos() && parti.metin("tur") == "canli" && parti.metin("alis_belge_id").isEmpty() &&
                      parti["islem_sayisi"].toInt() > 0)
    , alanlar(parti)
{
    // An empty or missing value falls back to the first option, so the order of the options
    // matters: a new batch starts as "canli" and "acik".
    const auto secim = [&](const char *sutun, const char *etiket, const Secenekler<QString> &secenekler) {
        const QString deger = parti.bos() ? QString() : parti.metin(sutun);
        return alanlar.bagla(
            sutun, new SecimAlani<>(etiket, secenekler, {.deger = deger.isEmpty() ? secenekler.first().first : deger}));
    };

    // Today stands in both for a new batch and for a stored date that cannot be read.
    const QDate gun = parti.bos() ? QDate() : Bicim::tarihCoz(parti["tarih"]).date();
    auto *tarih = alanlar.bagla(
        "tarih",
        new TarihAlani("Alım Tarihi",
                       {.deger = gun.isValid() ? gun : QDate::currentDate(), .zorunlu = true, .islemGunu = true}),
        [](const TarihAlani *a) { return Bicim::sunucuTarih(a->deger()); });
    // No supplier is passed on as an invalid QVariant and not as an empty string, so it reads as
    // no value at all.
    cari = alanlar.bagla(
        "cari_id",
        new SeciciAlan(
            "Tedarikçi (çiftçi / toptancı)",
            {.sec = [this, &kap] { return cariSec(this, kap); }, .metin = kodluCariAdi, .deger = tedarikci(parti)}),
        [](const SeciciAlan *a) { return a->id().isEmpty() ? QVariant() : QVariant(a->id()); });
    auto *tur = secim("tur", "Alım türü", {{"canli", "Canlı hayvan"}, {"karkas", "Karkas"}});
    auto *hayvan = alanlar.metin("hayvan_turu", "Hayvan türü",
                                 {.deger = "Büyükbaş", .yerTutucu = "Büyükbaş / Küçükbaş / Dana…", .uzunluk = 30});
    // A new batch starts with one animal. If the box gives no value, the count is written as 0.
    const Ondalik adetDegeri = parti.bos() ? Ondalik(1) : ond(parti["adet"]);
    auto *adet = alanlar.bagla("adet", new TutarAlani("Adet", {.deger = adetDegeri, .ondalik = 0}),
                               [](const TutarAlani *a) { return a->deger().value_or(Ondalik()).tamSayi(); });
    belge = alanlar.bagla("alis_belge_id",
                          new SecimAlani<>("Alış belgesi (müstahsil makbuzu / alış faturası)", {},
                                           {.deger = parti.bos() ? QString() : parti.metin("alis_belge_id")}),
                          secilen);
    kilo = alanlar.sayi("kg", "Kilo (canlı / karkas)", {.ondalik = 3, .zorunlu = true}, 3);
    alis = alanlar.sayi("alis_tutar", "Alış tutarı (KDV hariç)");
    auto *ek = alanlar.sayi("ek_maliyet", "Ek maliyet (nakliye vb.)");
    auto *kupeler = alanlar.metin("kupe_nolar", "Küpe numaraları", {.yerTutucu = "Virgülle ayırın", .uzunluk = 1000});
    auto *durum = secim("durum", "Durum", {{"acik", "Açık"}, {"kapali", "Kapalı"}});
    auto *aciklama = alanlar.metin("aciklama", "Açıklama", {.uzunluk = 200});

    govdeVer(new AlanIzgarasi(3, {tarih, genisAlan(cari), tur, hayvan, adet, genisAlan(belge), kilo, alis, ek,
                                  genisAlan(kupeler), durum, genisAlan(aciklama)}));

    // A document belongs to one supplier, so the choice is dropped before the other supplier's
    // documents are fetched.
    connect(cari, &AlanCercevesi::degisti, this, [this] {
        belge->setDeger({});
        (void)belgeleriGetir();
    });
    connect(belge, &AlanCercevesi::degisti, this, &PartiFormu::belgeSecildi);
    (void)belgeleriGetir();
}

Gorev<> PartiFormu::belgeleriGetir()
{
    // Kept in the coroutine, so that it can be compared with the field again after the wait.
    const QString cariId = cari->id();
    // Emptied before the wait, so that belgeSecildi cannot fill the form from the previous
    // supplier's documents while the new ones are on their way.
    belgeler.clear();
    belge->setSecenekler({{"", cariId.isEmpty() ? "— önce tedarikçi seçin" : "— bağlama (faturasız / elden alım)"}});
    if (cariId.isEmpty())
        co_return;
    const Satirlar gelen = co_await servis.alisBelgeleri(cariId);
    // If supplier A is chosen and then B before A's answer is in, A's documents are dropped here
    // and the call made for B fills the list.
    if (cari->id() != cariId)
        co_return; // another one has been chosen
    belgeler = gelen;
    Secenekler<QString> secenekler{{"", "— bağlama (faturasız / elden alım)"}};
    for (const Satir &b : std::as_const(belgeler))
        secenekler.append({b.metin("id"), belgeMetni(b)});
    belge->setSecenekler(secenekler);
}

void PartiFormu::belgeSecildi()
{
    // Looks the choice up among the loaded documents. With no match, as for the option that links
    // no document, the loop changes nothing and the typed weight and amount stay.
    for (const Satir &b : std::as_const(belgeler)) {
        if (b.metin("id") != belge->deger())
            continue;
        // Overwrites whatever was typed in these two fields; the user can still correct them
        // afterwards.
        kilo->setDeger(ond(b["miktar_toplam"]));
        alis->setDeger(ond(b["matrah"]));
        if (belgesizKesildi)
            bildir(this, "Bu parti kesildi: hayvanlar stokta kalmasın diye kesimi açıp girdi stoğunu da seçin.",
                   RozetTuru::uyari);
    }
}

// The weight may follow later.
bool PartiFormu::dogrula()
{
    // The field is mandatory, so an empty box is given a zero before the common check looks at it.
    // Text that is there but unreadable is left for that check.
    if (kilo->girdi()->text().isEmpty())
        kilo->setDeger(Ondalik());
    return FormPenceresi::dogrula();
}

Gorev<std::optional<QString>> PartiFormu::kaydet()
{
    // The changed fields and the id are copied into the lambda when saving starts, so later typing
    // does not reach the write.
    return yaz(
        this, [&servis = servis, degisen = alanlar.degisenler(), id = id] { return servis.partiKaydet(degisen, id); },
        "Parti kaydedildi.");
}

Gorev<std::optional<QString>> partiFormuAc(QWidget *kimden, Kap &kap, Satir parti)
{
    // Without the permission no window is built, and the caller gets the same empty result as from
    // a form that saved nothing.
    if (!yetkiIste(kimden, kap, "kesimhane.islem"))
        co_return std::nullopt;
    co_return co_await formAc(kimden, new PartiFormu(kap, parti));
}
