/*
 * Edits the card of an account, or makes a new one, and gives its id. `KayitAlanlari` ties each
 * input to a column, and `kaydet` sends only the changed columns to the service, together with the
 * card as it was opened. A new card is first compared with the existing ones, and the user decides
 * whether a second one is wanted. The tax-number lookup fills in the same inputs: `numarayiYaz`
 * takes over the number typed there, `sorguyuYaz` the answer. Nothing is stored before the user
 * saves.
 */
#include "cari_formu.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/tanimlar/ekran/grup_secimi.h"
#include "moduller/tanimlar/ekran/konum_secimi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/kimlik.h"
#include "ortak/sirket.h"
#include "vergi_sorgu_alani.h"

static const QString rakamlar = "0123456789";

namespace {

class CariFormu : public FormPenceresi<QString> {
public:
    CariFormu(Kap &kap, const Satir &cari, const QString &unvan);

private:
    void numarayiYaz(const QString &no);
    void sorguyuYaz(const QJsonObject &yanit);
    // Asks the bound columns, so an e-invoice status changed by a lookup counts as unsaved
    // although no input shows it.
    bool kaydedilmemis() const override { return alanlar.degisti(); }
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    const Satir cari; // as it was opened, empty for a new one
    KayitAlanlari alanlar;
    GrupSecimi grup;
    KonumSecimi konum;
    VergiSorguAlani *sorgu;
    QString yazilanNo;         // by `numarayiYaz`
    QVariant efaturaMukellefi; // these two come from the tax-number lookup alone
    QString efaturaEtiketi;
};

} // namespace

static Secenekler<int> fiyatListeleri()
{
    Secenekler<int> fiyatlar;
    for (int no = 1; no <= 5; ++no)
        fiyatlar.append({no, QString("Satış fiyatı %1").arg(no)});
    return fiyatlar;
}

static QVariant gunSayisi(const MetinAlani *alan) // null while there is none
{
    bool sayi = false;
    // Empty text fails the conversion and is saved as null, while a typed 0 stays 0: no term and a
    // term of no days remain different.
    const int gun = alan->deger().toInt(&sayi);
    return sayi ? QVariant(gun) : QVariant();
}

CariFormu::CariFormu(Kap &kap, const Satir &cari, const QString &unvan)
    : FormPenceresi(
          {.baslik = cari.bos() ? "Yeni Cari" : "Cari Kartı — " + cariAdi(cari), .ikon = "cari", .genislik = 900})
    , kap(kap)
    , cari(cari)
    , alanlar(cari)
    , grup(kap, "cari", cari)
    , konum(kap, cari)
    , efaturaMukellefi(cari["efatura_mukellefi"])
    , efaturaEtiketi(cari.metin("efatura_etiket"))
{
    // Both numbers are optional, so an empty one passes and only a filled one is checked.
    const auto denetle = [](bool (*gecerli)(QStringView), const char *mesaj) {
        return [=](const QString &no) { return no.isEmpty() || gecerli(no) ? QString() : QString(mesaj); };
    };
    const QString doviz = cari.metin("doviz_kod");

    auto *ticariUnvan = alanlar.metin(
        "unvan", "Ticari Unvan", {.deger = unvan, .ipucu = "Unvan veya yetkili adından biri zorunlu", .uzunluk = 100});
    auto *dovizKullan = alanlar.onay("doviz_kullan", "Döviz kullan", false, "Dövizli hareket olunca kapatılamaz");
    auto *dovizKod = new SecimAlani<>("Döviz Birimi", {{"USD", "USD"}, {"EUR", "EUR"}, {"GBP", "GBP"}},
                                      {.deger = doviz.isEmpty() ? "USD" : doviz});
    // While the box is off the column gets null, whatever the hidden list says. The preset USD is
    // therefore not stored for an account that doesn't use foreign money.
    alanlar.bagla("doviz_kod", dovizKod,
                  [=](const auto *alan) { return dovizKullan->deger() ? QVariant(alan->deger()) : QVariant(); });
    // These two are bound as functions, not as values: they are asked when the changes are
    // collected, so an answer that came in after the form was built is included.
    alanlar.deger("efatura_mukellefi", [this] { return efaturaMukellefi; });
    alanlar.deger("efatura_etiket", [this] { return efaturaEtiketi; });

    // The price list is held at 1 or above because the choices run from 1 to 5, so a card with 0
    // there shows the first one. Notes are trimmed before they are compared and saved, so added
    // blank lines at the end are no change.
    govdeVer(new AlanIzgarasi(
        4,
        {
            alanlar.metin(
                "kod", "Cari Kodu",
                {.ipucu = cari.bos() ? "Boş bırakılırsa otomatik (CR00001)" : "", .uzunluk = 20, .buyuk = true}),
            ciftAlan(sorgu = new VergiSorguAlani(apiSaglayici(kap), [this](const auto &yanit) { sorguyuYaz(yanit); })),
            genisAlan(ticariUnvan),
            alanlar.metin("ad", "Yetkili Adı", {.uzunluk = 50}),
            alanlar.metin("soyad", "Yetkili Soyadı", {.uzunluk = 50}),
            alanlar.bagla("grup_id", grup.ust, secilen),
            alanlar.bagla("ara_grup_id", grup.ara, secilen),
            alanlar.bagla("alt_grup_id", grup.alt, secilen),
            alanlar.metin("vergi_dairesi", "Vergi Dairesi", {.uzunluk = 50}),
            alanlar.metin("vergi_no", "Vergi No",
                          {.uzunluk = 10,
                           .izinli = rakamlar,
                           .dogrula = denetle(&Kimlik::vknGecerli, "Vergi numarası geçersiz.")}),
            alanlar.metin("tc_kimlik_no", "TC Kimlik No",
                          {.uzunluk = 11,
                           .izinli = rakamlar,
                           .dogrula = denetle(&Kimlik::tcknGecerli, "TC kimlik numarası geçersiz.")}),
            alanlar.metin("tel1", "Telefon 1", {.uzunluk = 20}),
            alanlar.metin("tel2", "Telefon 2", {.uzunluk = 20}),
            alanlar.metin("cep", "Cep Telefonu", {.uzunluk = 20}),
            alanlar.metin("faks", "Faks", {.uzunluk = 20}),
            genisAlan(alanlar.metin("eposta", "E-posta", {.uzunluk = 100})),
            genisAlan(alanlar.metin("adres", "Adres", {.uzunluk = 255})),
            alanlar.metin("ulke", "Ülke", {.deger = "Türkiye", .uzunluk = 40}),
            alanlar.bagla("il", konum.il),
            alanlar.bagla("ilce", konum.ilce),
            alanlar.tutar("risk_limiti", "Risk Limiti (TL)"),
            alanlar.bagla(
                "vade_gun",
                new MetinAlani("Vade Günü", {.deger = cari.metin("vade_gun"), .uzunluk = 4, .izinli = rakamlar}),
                gunSayisi),
            alanlar.bagla("fiyat_no", new SecimAlani<int>("Fiyat Listesi", fiyatListeleri(),
                                                          {.deger = std::max(1, int(cari.sayi("fiyat_no")))})),
            alanlar.metin("iban", "IBAN", {.uzunluk = 34, .buyuk = true}),
            dovizKullan,
            dovizKod,
            alanlar.onay("aktif", "Aktif", true, "Pasif cariye yeni belge kesilemez"),
            genisAlan(alanlar.bagla("notlar", new CokSatirAlani("Not", {.deger = cari.metin("notlar"), .satir = 2}),
                                    [](const auto *alan) { return alan->deger().trimmed(); })),
        }));
    ilkOdakVer(ticariUnvan);
    // Can only be set here, as `sorgu` is created inside the list of fields above.
    sorgu->yazilinca = [this](const QString &no) { numarayiYaz(no); };
    const auto dovizGoster = [=] { dovizKod->setVisible(dovizKullan->deger()); };
    connect(dovizKullan, &AlanCercevesi::degisti, dovizKod, dovizGoster);
    // The signal only reports later changes, so the opening state is applied by hand.
    dovizGoster();
}

// Who types the rest by hand takes a number that was looked up for written: so it is, in its own field.
void CariFormu::numarayiYaz(const QString &no)
{
    MetinAlani *const vergiNo = alanlar.metinAlani("vergi_no");
    MetinAlani *const kimlikNo = alanlar.metinAlani("tc_kimlik_no");
    // Both fields joined must equal what this method wrote last. A number from the opened card, or
    // one typed into its own field, differs from that and is left alone; on a new card all are
    // empty, so the first number is taken.
    if (vergiNo->deger() + kimlikNo->deger() != yazilanNo) // the card has another one
        return;
    yazilanNo = no;
    // The length decides: ten digits are a tax number, eleven an identity number, and the other
    // field is emptied. When an eleventh digit follows a number of ten, it moves from the first
    // field to the second.
    vergiNo->setDeger(no.size() == 10 ? no : QString());
    kimlikNo->setDeger(no.size() == 11 ? no : QString());
}

void CariFormu::sorguyuYaz(const QJsonObject &yanit)
{
    const auto yanittan = [&](const char *ad) { return yanit[QLatin1String(ad)].toString().trimmed(); };
    // What the answer leaves out or gives as blank doesn't erase what the card already has.
    const auto doldur = [&](const char *sutun, const QString &deger) {
        if (!deger.isEmpty())
            alanlar.metinAlani(sutun)->setDeger(deger);
    };
    // A company gets its number and title, a person the identity number with first name and
    // surname; the fields of the other kind aren't touched.
    const bool firma = yanittan("tur") == "vkn";
    doldur(firma ? "vergi_no" : "tc_kimlik_no", yanittan("kimlik"));
    for (const char *ad : firma ? QList{"unvan"} : QList{"ad", "soyad"})
        doldur(ad, yanittan(ad));
    for (const char *ad : {"vergi_dairesi", "adres"})
        doldur(ad, yanittan(ad));
    // Province and district are set together, and a district that comes without a province is
    // ignored.
    if (const QString il = yanittan("il"); !il.isEmpty())
        konum.ver(il, yanittan("ilce"));

    // An answer without a clear yes or no leaves status and label as they were.
    if (yanit["mukellef"].isBool()) {
        efaturaMukellefi = int(yanit["mukellef"].toBool());
        const QJsonArray etiketler = yanit["etiketler"].toArray();
        // A label that is still among the reported ones is kept, so the user's card doesn't jump
        // to another: with B and A reported, A stays A, but C becomes B. With none reported it is
        // emptied.
        if (!etiketler.contains(efaturaEtiketi))
            efaturaEtiketi = etiketler.isEmpty() ? "" : etiketler.first().toString();
    }
    bildir(this, "Bilgiler dolduruldu, kontrol edip kaydedin.");
}

// The account with one of its numbers, or of the same name: two namesakes have different ones.
static QString ayniCari(VtDosyasi &d, const QString &sirketId, const Alanlar &yeni)
{
    const auto yazilan = [&](const char *sutun) { return yeni.deger(QString(sutun)).toString(); };
    const QString unvan = yazilan("unvan");
    // The name follows the same rule as the expression in the query: the title, or else first name
    // and surname.
    const QString ad = unvan.isEmpty() ? (yazilan("ad") + ' ' + yazilan("soyad")).trimmed() : unvan;
    // An empty number becomes null and equals nothing, so two cards without numbers don't match by
    // them. Beside an equal name, a number missing on either side counts as agreeing, but two
    // different ones rule the match out: the same title with and without a tax number is found,
    // with two different tax numbers it isn't. Active cards come first.
    const auto cari = d.tek("SELECT kod AS cari_kod, unvan, ad, soyad, aktif FROM cariler WHERE silindi = 0"
                            " AND +sirket_id = ?1 AND (vergi_no = NULLIF(?3, '') OR tc_kimlik_no = NULLIF(?4, '') OR"
                            " (COALESCE(NULLIF(unvan, ''), TRIM(ad || ' ' || soyad)) = ?2 COLLATE TURKCE AND"
                            " IFNULL(NULLIF(vergi_no, '') = NULLIF(?3, ''), 1) AND"
                            " IFNULL(NULLIF(tc_kimlik_no, '') = NULLIF(?4, ''), 1))) ORDER BY aktif DESC LIMIT 1",
                            {sirketId, ad, yazilan("vergi_no"), yazilan("tc_kimlik_no")});
    if (!cari)
        return {};
    return cariMetni(*cari) + (cari->bayrak("aktif") ? "" : " (pasif)"); // which documents aren't offered
}

Gorev<std::optional<QString>> CariFormu::kaydet()
{
    // Collected once before the first wait, so that what is checked for a double is exactly what
    // is saved.
    const Alanlar degisenler = alanlar.degisenler();
    if (cari.bos()) {
        const QString varolan = co_await veritabaniSaglayici(kap).okumaIsi(
            [=, sirket = sirketSaglayici(kap).deger()](VtDosyasi &d) { return ayniCari(d, sirket, degisenler); });
        // Without the user's consent nothing is written, and the empty result says so.
        if (!co_await ikinciKartOnaylandi(this, varolan))
            co_return std::nullopt;
    }
    // The service gets the opened card along with the changes; an empty one makes it create a new
    // account.
    co_return co_await yaz(
        this,
        [&servis = cariServisiSaglayici(kap), cari = cari, degisenler] { return servis.kartKaydet(degisenler, cari); },
        cari.bos() ? "Cari kaydedildi." : "Cari güncellendi.");
}

Gorev<std::optional<QString>> cariFormuAc(QWidget *kimden, Kap &kap, Satir cari, QString unvan)
{
    // Adding and editing are separate rights, and an empty `cari` decides which one is asked for.
    // It is asked before the form is built, so a refusal gives an empty result without opening a
    // window.
    const bool olur = cari.bos() ? yetkiIste(kimden, kap, "cari.olustur", "Cari ekleme yetkiniz yok.")
                                 : yetkiIste(kimden, kap, "cari.duzenle", "Cari düzenleme yetkiniz yok.");
    if (!olur)
        co_return std::nullopt;
    co_return co_await formAc(kimden, new CariFormu(kap, cari, unvan));
}
