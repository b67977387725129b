/*
 * Builds the form of a seller account from the store's JSON and sends it back as one record. The
 * constructor makes the fields in groups, then yenile() relabels and hides them by marketplace and
 * price rule, and does so again whenever either choice changes. Warehouses come separately from
 * their provider, so that field stays hidden until depolariGoster() has decided about it. Hiding a
 * field doesn't clear it: kaydet() sends the hidden ones too, and leaves out only a password that
 * wasn't typed.
 */
#include "magaza_formu.h"

#include "cekirdek/json.h"
#include "moduller/depo/depolar.h"
#include "pazaryeri_rengi.h"

// ---------------------------------------------------------------- what differs between the marketplaces
namespace {
// Labels and help text for the credential fields of one marketplace. A null `kod` matches every
// code, so an entry that has it must stay the last of the table.
struct Pazaryeri {
    const char *kod;
    const char *satici; // null where there is none
    const char *anahtar;
    const char *sifre;
    const char *yardim;
};
} // namespace

static const Pazaryeri pazaryerleri[] = {
    {"trendyol", "Satıcı ID", "API anahtarı (key)", "API şifresi (secret)",
     "Trendyol Satıcı Paneli › Hesap Bilgileri › Entegrasyon Bilgileri: Satıcı ID, API Key ve API Secret."},
    {"hepsiburada", "Mağaza ID", "Entegratör kullanıcı adı", "Servis anahtarı",
     "Hepsiburada Satıcı Paneli › Hesabım › Entegrasyon › Entegratör bilgileri: Mağaza ID; entegratör kullanıcı "
     "adınızın yanındaki \"Servis Anahtarı\"."},
    {"n11", nullptr, "API anahtarı (key)", "API şifresi (secret)",
     "N11 Satış Ofisi › Hesabım › API Hesapları: API Anahtar; şifre yeni hesap açınca kayıtlı e-postanıza gelir."},
    {nullptr, "Satıcı ID", "API anahtarı (key)", "API şifresi (secret)", ""}, // any other one
};

// The result is dereferenced without a check for the end because the last entry matches whatever
// is left. "sanal", for one, passes the three named entries and gets the general labels.
static const Pazaryeri &pazaryeri(const QString &kod)
{
    return *std::ranges::find_if(pazaryerleri,
                                 [&](const Pazaryeri &p) { return !p.kod || kod == QLatin1String(p.kod); });
}

// ---------------------------------------------------------------- the form
static QWidget *bolum(const QString &baslik) { return new Yazi(baslik, yaziTipi(13.5, QFont::Bold)); }
static Yazi *notu(const QString &metin) { return (new Yazi(metin, yaziTipi(12.5), R::ikincil))->sarili(); }

// An empty record is a new store. It gives no value, so the field starts blank and not with a
// number that nobody entered.
static std::optional<Ondalik> sayi(const QJsonObject &kayit, const char *alan)
{
    return kayit.isEmpty() ? std::nullopt : std::optional(ond(kayit[QLatin1String(alan)].toVariant()));
}

// The choices are those that the service lists, in its order: the code is the value, the name is
// what is shown. The first of them is preselected for a new store.
static Secenekler<QString> saglayicilar(const QJsonObject &hesaplar)
{
    Secenekler<QString> sonuc;
    for (const QJsonObject &s : nesneler(hesaplar["saglayicilar"]))
        sonuc.append({alanMetni(s, "kod"), alanMetni(s, "ad")});
    return sonuc;
}

// Every field must exist before the warehouses are watched and yenile() runs, because both reach
// into them: depolariGoster() fills `depo`, and yenile() touches the credentials, the notes and
// the price. A new field that either of them uses has to be made above those calls.
MagazaFormu::MagazaFormu(Kap &kap, const QJsonObject &magaza, const QJsonObject &hesaplar)
    : FormPenceresi({.baslik = magaza.isEmpty() ? "Yeni Mağaza" : "Mağaza: " + alanMetni(magaza, "ad"),
                     .ikon = "pazaryeri",
                     .renk = pazaryeriRengi,
                     .genislik = 640})
    , kayitliDepo(alanMetni(magaza, "depo_id"))
    , kayit(kap,
            {.yol = "pazaryeri/hesaplar",
             .liste = "hesaplar",
             .ayiran = {"saglayici", "ad", "satici_id"},
             .kimlikYolda = true},
            alanMetni(magaza, "id"), nesneler(hesaplar["hesaplar"]))
{
    // With no marketplace in the list, value(0) gives an empty code instead of failing, and
    // dogrula() then asks for a choice.
    const auto secenekler = ::saglayicilar(hesaplar);
    saglayici = new SecimAlani<>(
        "Pazaryeri", secenekler,
        {.deger = magaza.isEmpty() ? secenekler.value(0).first : alanMetni(magaza, "saglayici"), .zorunlu = true});
    saglayici->setEnabled(magaza.isEmpty()); // a store stays where it is
    ad = new MetinAlani(
        "Mağaza adı",
        {.deger = alanMetni(magaza, "ad"), .zorunlu = true, .yerTutucu = "Ör. Trendyol Mağazam", .uzunluk = 60});
    // A new store starts switched on; an existing one keeps its state.
    aktif = new OnayKutusu("Mağaza açık (stok gönder, sipariş al)", magaza.isEmpty() || json::bayrak(magaza["aktif"]));
    // The credentials sit in a widget of their own so that yenile() can hide them all at once.
    baglanti = new QWidget;
    baglanti->setLayout(baglantiAlanlari(magaza));
    denemeNotu = notu("Deneme Mağazası gerçek bir pazaryerine bağlanmaz: ürün eşleme, stok gönderimi ve \"Deneme "
                      "Siparişi\" ile akışı görmenizi sağlar.");
    govdeVer(sutun({new AlanIzgarasi(2, {saglayici, ad}), baglanti, denemeNotu, fiyatVeStok(magaza),
                    faturaAlanlari(magaza), aktif},
                   16));
    connect(saglayici, &AlanCercevesi::degisti, this, &MagazaFormu::yenile);
    connect(fiyatTipi, &AlanCercevesi::degisti, this, &MagazaFormu::yenile);
    // Each report of the warehouses builds the choices anew, also while the form is open.
    depolarSaglayici(kap).izle(this, [this](const Satirlar &depolar) { depolariGoster(depolar); });
    yenile();
}

// The labels given here hold only until yenile() puts in those of the marketplace. Of the password
// the service tells just whether there is one, so the field starts empty and its hint says that
// one is stored.
QLayout *MagazaFormu::baglantiAlanlari(const QJsonObject &magaza)
{
    satici = new MetinAlani("Satıcı ID", {.deger = alanMetni(magaza, "satici_id"), .uzunluk = 60});
    anahtar = new MetinAlani("API anahtarı (key)", {.deger = alanMetni(magaza, "api_anahtar"), .uzunluk = 190});
    const bool kayitli = json::bayrak(magaza["api_sifre_var"]);
    sifre = new MetinAlani(
        "API şifresi (secret)",
        {.ipucu = kayitli ? "Kayıtlı. Değiştirmek için yenisini yazın." : "", .uzunluk = 190, .gizli = true});
    yardim = notu({});
    return pay(sutun({new AlanIzgarasi(2, {satici, anahtar, sifre}), yardim}, 10), 0);
}

QLayout *MagazaFormu::fiyatVeStok(const QJsonObject &magaza)
{
    // A store without a price rule counts as one that sells at the card price.
    const QString tip = alanMetni(magaza, "fiyat_tipi");
    fiyatTipi = new SecimAlani<>("Pazaryeri fiyatı",
                                 {{"kart", "Stok kartındaki satış fiyatı"},
                                  {"yuzde", "Kart fiyatı + yüzde"},
                                  {"sabit", "Kart fiyatı + sabit tutar"}},
                                 {.deger = tip.isEmpty() ? "kart" : tip});
    fiyatDeger = new TutarAlani("Artış (%)", {.deger = sayi(magaza, "fiyat_deger")});
    guvenlik = new TutarAlani("Güvenlik stoku", {.deger = sayi(magaza, "guvenlik_stoku"), .ondalik = 0});
    // The field has no choices yet, only the stored value. It stays hidden until the warehouses
    // are known.
    depo = new SecimAlani<>("Stok deposu", {}, {.deger = kayitliDepo});
    depo->hide();
    return sutun({bolum("Fiyat ve stok"), new AlanIzgarasi(2, {fiyatTipi, fiyatDeger, guvenlik, depo}),
                  notu("Fiyatlar KDV dahil gönderilir. Güvenlik stokunun altına düşen ürün pazaryerinde 0 görünür "
                       "(fazla satışı önler).")},
                 10);
}

// There is nothing to choose with one warehouse, but a store that is tied to another one must get free of it.
void MagazaFormu::depolariGoster(const Satirlar &depolar)
{
    // Closed warehouses don't count when deciding whether there is anything to choose.
    const auto acik = [](const Satir &d) { return d.bayrak("aktif"); };
    Secenekler<QString> secenekler{{"", "Tüm depolar"}};
    secenekler += aktifSecenekler(depolar, kayitliDepo, [](const Satir &d) { return d.metin("ad"); });
    const auto var = [&](const QString &id) {
        return std::ranges::any_of(secenekler, [&](const auto &s) { return s.first == id; });
    };
    // A stored warehouse that is in no choice gets an entry of its own, so that the form still
    // shows what the store is tied to. A store tied to none has the empty id, which the first
    // entry always covers.
    if (!var(kayitliDepo))
        secenekler.append({kayitliDepo, "Silinmiş depo"});
    depo->setSecenekler(secenekler);
    // Two open warehouses show the field. With one it stays hidden if the store is tied to none,
    // and shows if the store is tied to any, even to that one.
    depo->setVisible(std::ranges::count_if(depolar, acik) > 1 || !kayitliDepo.isEmpty());
}

QLayout *MagazaFormu::faturaAlanlari(const QJsonObject &magaza)
{
    kargoVkn = new MetinAlani("Kargo firması VKN", {.deger = alanMetni(magaza, "kargo_vkn"),
                                                    .yerTutucu = "10 haneli vergi no",
                                                    .uzunluk = 11,
                                                    .izinli = "0123456789"});
    kargoUnvan = new MetinAlani("Kargo firması ünvanı", {.deger = alanMetni(magaza, "kargo_unvan"),
                                                         .yerTutucu = "Ör. Anlaşmalı kargo firmanızın ünvanı",
                                                         .uzunluk = 120});
    return sutun({bolum("Fatura (e-Arşiv internet satışı)"), new AlanIzgarasi(2, {kargoVkn, kargoUnvan}),
                  notu("Pazaryeri siparişinin e-Arşiv faturasında GİB, ürünü taşıyan kargo firmasının VKN'sini ister. "
                       "Anlaşmalı kargo firmanızın faturasından alabilirsiniz.")},
                 10);
}

// Works from the current choices alone, so it can be run at any time and in any order. "sanal"
// swaps the credentials for the trial note, "n11" loses the seller field, and the rule "kart"
// loses the surcharge.
void MagazaFormu::yenile()
{
    const QString kod = saglayici->deger();
    const bool deneme = kod == "sanal";
    const Pazaryeri &p = pazaryeri(kod);
    baglanti->setHidden(deneme);
    denemeNotu->setHidden(!deneme);
    satici->setHidden(!p.satici);
    // The label needs some text even while the field is hidden, as the table has null there.
    satici->etiketVer(p.satici ? p.satici : "Satıcı ID");
    anahtar->etiketVer(p.anahtar);
    sifre->etiketVer(p.sifre);
    yardim->setText(p.yardim);
    // The first character is enough to tell: an empty text begins with its terminator.
    yardim->setHidden(!*p.yardim);
    fiyatDeger->setHidden(fiyatTipi->deger() == "kart");
    fiyatDeger->etiketVer(fiyatTipi->deger() == "sabit" ? "Artış (TL)" : "Artış (%)");
}

// The two things that a store can't do without are checked first, each with its own message and
// with the focus moved to its field. A name of blanks counts as missing. The other rules of the
// fields are left to the base class.
bool MagazaFormu::dogrula()
{
    const bool pazaryeriVar = !saglayici->deger().isEmpty();
    if (pazaryeriVar && !ad->deger().trimmed().isEmpty())
        return FormPenceresi::dogrula();
    // A missing marketplace is reported before a missing name, so the user gets one message at a
    // time.
    bildir(this, pazaryeriVar ? "Mağaza adı yazın." : "Pazaryeri seçin.", RozetTuru::uyari);
    (pazaryeriVar ? static_cast<QWidget *>(ad) : saglayici)->setFocus();
    return false;
}

Gorev<bool> MagazaFormu::kaydet()
{
    // An amount left empty is sent as a default Ondalik and not as null, unlike the warehouse,
    // which may be null.
    const auto tutar = [](const TutarAlani *alan) { return alan->deger().value_or(Ondalik()).metin(); };
    QJsonObject veri{{"saglayici", saglayici->deger()},
                     {"ad", ad->deger().trimmed()},
                     {"satici_id", satici->deger().trimmed()},
                     {"api_anahtar", anahtar->deger().trimmed()},
                     {"fiyat_tipi", fiyatTipi->deger()},
                     {"fiyat_deger", tutar(fiyatDeger)},
                     {"guvenlik_stoku", tutar(guvenlik)},
                     {"depo_id", QJsonValue::fromVariant(secilen(depo))},
                     {"aktif", aktif->deger()},
                     {"kargo_vkn", kargoVkn->deger().trimmed()},
                     {"kargo_unvan", kargoUnvan->deger().trimmed()}};
    if (!sifre->deger().isEmpty()) // blanks count; an empty field leaves the one that the service has
        veri["api_sifre"] = sifre->deger();
    // The lambda holds its own copy of the record, so what is sent is what the fields held when
    // saving began.
    const auto yanit = co_await yaz(this, [=, this] { return kayit.gonder(veri); }, "Mağaza kaydedildi.");
    co_return yanit.has_value();
}
