/*
 * Asks for the customer of a delivery or take-away order and sends a new order or the changes to
 * an existing one. A phone number starts a look-up after a short wait; its answer becomes rows of
 * suggestions, and a chosen row fills in name, address and account. An account can also be picked
 * directly. The form remembers what a suggestion has filled in, so that the next one may replace
 * it without touching what the user typed. `aramaNo` makes late answers void. paketFormu() is the
 * way in and asks for the right first.
 */
#include "paket_formu.h"

#include "cekirdek/saglayicilar.h"
#include "cekirdek/senkron/yerel_yazici.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/cari/ekran/cari_sec.h"
#include "moduller/restoran/adisyon.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "secenek_satiri.h"

using namespace std::chrono_literals;

// Whatever isn't "gelal", an empty text too, gets the colour of a delivery.
QColor paketRengi(const QString &tur) { return R::c(tur == "gelal" ? 0x0D9488 : 0x7C3AED); }

namespace {
// The account that the sale is written to.
struct CariBagi {
    // Empty means that no account is bound; the chip is hidden then.
    QString id = {};
    QString ad = {};
    bool oneriden = false; // came with a customer who was suggested, and goes with the next one

    bool operator==(const CariBagi &) const = default;
};

// Shows the bound account. The chip doesn't unbind anything itself: the form connects `kaldir` and
// calls ver() with the result.
class CariCipi : public QWidget {
public:
    CariCipi() : kaldir(new IkonDugmesi("kapat", "Cariyi kaldır", 28, 14)), metin(new Yazi({}, tip(), R::metin, true))
    {
        setLayout(pay(satir({esnek(metin), kaldir}, 4), 14, 2, 4, 2));
        setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed);
    }
    void ver(const CariBagi &cari)
    {
        metin->setText("Satış cariye yazılır: " + cari.ad);
        setVisible(!cari.id.isEmpty());
    }

    IkonDugmesi *const kaldir;

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        yuvarlak(p, rect(), height() / 2.0, R::secim, R::saydam(R::marka, .35));
    }

private:
    static QFont tip() { return yaziTipi(12.5, QFont::DemiBold); }
    Yazi *metin;
};

class PaketFormu : public FormPenceresi<QJsonObject> {
public:
    PaketFormu(Kap &kap, const PaketIstegi &istek);

protected:
    // For a new order a switched kind alone is no loss, so it counts only for an existing one.
    // musteri() trims its texts, so added spaces at the ends are no change either.
    bool kaydedilmemis() const override { return musteri() != ilkMusteri || (!yeni && tur() != ilkTur); }
    bool dogrula() override;
    Gorev<Sonuc> kaydet() override;

private:
    struct Musteri { // as a suggestion or an account gives it
        QString ad;
        QString adres;
        CariBagi cari;
    };

    QString tur() const { return turler->secilen() == 1 ? "gelal" : "paket"; }
    QJsonObject musteri() const; // as the service takes it
    void turuGoster();
    void cariBagla(const CariBagi &yeni);

    QString rakamlar() const;
    void telefonDegisti();
    Gorev<> musteriAra();
    void onerileriVer(const QJsonObject &yeni);
    void onerileriGoster();
    void oneriSec(const Musteri &secilen);
    Gorev<> cariSectir();

    Kap &kap;
    // Has to stay before `id`, whose initial value depends on it.
    const bool yeni;
    const QString id;
    CariBagi cari;
    QString oneriAdi; // what the last suggestion has filled in
    QString oneriAdresi;

    QTimer aramaBekle;
    int aramaNo = 0; // of the newest look-up
    QString aranan;  // its digits
    // Kept as it came, because the rows are built from it again when the kind changes.
    QJsonObject oneriler;

    DilimliSecim *turler;
    MetinAlani *telefon;
    AracDugmesi *cariden;
    QBoxLayout *oneriYeri;
    MetinAlani *ad;
    CariCipi *cariCipi;
    CokSatirAlani *adres;
    QWidget *adresZorunlu; // only where it has to be brought
    MetinAlani *not_;
    SecimAlani<> *odeme;
    QJsonObject ilkMusteri;
    QString ilkTur;
};
} // namespace

PaketFormu::PaketFormu(Kap &kap, const PaketIstegi &istek)
    : FormPenceresi(
          {.ikon = "kargo", .genislik = 560, .kaydetMetni = istek.mevcut.isEmpty() ? "Devam · Ürün Seç" : "Kaydet"})
    , kap(kap)
    , yeni(istek.mevcut.isEmpty())
    , id(yeni ? YerelYazici::yeniId() : adisyon::metin(istek.mevcut, "id"))
{
    const auto mevcut = [&](const char *alan) { return adisyon::metin(istek.mevcut, alan); };
    // The comparison gives 0 or 1 as the index of the chosen label, and tur() reads the same index
    // back. The two labels can't change places without both being adapted.
    turler = new DilimliSecim({"Paket servis", "Gel-al"}, (yeni ? istek.tur : mevcut("tur")) == "gelal");
    telefon = new MetinAlani("Telefon", {.deger = mevcut("telefon"), .yerTutucu = "05xx xxx xx xx", .uzunluk = 20});
    telefon->girdi()->setInputMethodHints(Qt::ImhDialableCharactersOnly);
    cariden = new AracDugmesi("Cariden seç", "cari");
    cariden->setMinimumHeight(36); // as the field beside it
    // The empty widget holds the place until onerileriGoster() puts the rows there.
    oneriYeri = sutun({new QWidget});
    ad = new MetinAlani("Müşteri adı", {.deger = mevcut("musteri_ad"), .uzunluk = 100});
    cariCipi = new CariCipi;
    adres = new CokSatirAlani(
        {}, {.deger = mevcut("adres"), .yerTutucu = "Mahalle, sokak, no, daire, tarif", .uzunluk = 400, .satir = 3});
    adres->focusProxy()->setAccessibleName("Adres");
    const QFont etiketTipi = yaziTipi(11.5, QFont::DemiBold);
    adresZorunlu = new Yazi(" *", etiketTipi, R::hata);
    auto *adresEtiketi = satir({new Yazi("Adres", etiketTipi, R::etiket), adresZorunlu, esnek()});
    not_ = new MetinAlani(
        "Not", {.deger = mevcut("paket_not"), .yerTutucu = "Zili çalmayın, 500 TL'ye para üstü…", .uzunluk = 200});
    odeme = new SecimAlani<>("Ödeme", {{"", "Belirtilmedi"}, {"nakit", "Kapıda nakit"}, {"kart", "Kapıda kart"}},
                             {.deger = mevcut("odeme_tercih")});

    connect(turler, &DilimliSecim::degisti, this, &PaketFormu::turuGoster);
    connect(telefon, &AlanCercevesi::degisti, this, &PaketFormu::telefonDegisti);
    connect(cariden, &QAbstractButton::clicked, this, [this] { (void)cariSectir(); });
    connect(cariCipi->kaldir, &QAbstractButton::clicked, this, [this] { cariBagla({}); });
    // Every change of the number starts the wait again, so digits typed quickly lead to one
    // look-up.
    aramaBekle.setSingleShot(true);
    aramaBekle.setInterval(400ms);
    connect(&aramaBekle, &QTimer::timeout, this, [this] { (void)musteriAra(); });

    govdeVer(sutun({satir({turler, esnek()}), satir({esnek(telefon), hizali(cariden, Qt::AlignBottom)}, 8), oneriYeri,
                    ad, satir({cariCipi, esnek()}), sutun({adresEtiketi, adres}, 5), not_, odeme},
                   12));
    ilkOdakVer(telefon);
    turuGoster();
    onerileriVer({});
    cariBagla({mevcut("cari_id")});
    // Taken after cariBagla(), because the account is part of it; earlier, an order with an
    // account would count as changed as soon as it is opened.
    ilkMusteri = musteri();
    ilkTur = tur();
}

void PaketFormu::turuGoster()
{
    const bool gelal = tur() == "gelal";
    const QString baslik = !yeni ? "Müşteri Bilgisi" : gelal ? "Yeni Gel-Al Siparişi" : "Yeni Paket Siparişi";
    baslikVer(baslik, paketRengi(tur()));
    adresZorunlu->setVisible(!gelal);
    // The rows carry the colour of the kind, so they are made again.
    onerileriGoster();
}

// Binds an account, or none if the id is empty. Where only the id is known, as with an existing
// order, the chip shows a general word until the name can be looked up.
void PaketFormu::cariBagla(const CariBagi &yeniCari)
{
    cari = yeniCari;
    const bool adsiz = !cari.id.isEmpty() && cari.ad.isEmpty();
    if (adsiz)
        cari.ad = "Cari"; // until the accounts have been read
    cariCipi->ver(cari);
    if (adsiz)
        carilerSaglayici(kap).izle(this, [this, bagli = cari.id](const Satirlar &) {
            // The user may have removed the account or bound another by the time the accounts
            // arrive, so the name is taken only if the same id is still bound. Where the account
            // came from is kept.
            if (const Satir kart = cariBul(kap, bagli); cari.id == bagli && !kart.bos())
                cariBagla({bagli, cariAdi(kart), cari.oneriden});
        });
}

// ---------------------------------------------------------------- who calls
QString PaketFormu::rakamlar() const
{
    // Works on a copy, so the field keeps its text: "0212-555 10" gives "021255510" here.
    QString metin = telefon->deger();
    return metin.removeIf([](QChar c) { return c < u'0' || c > u'9'; });
}

// Under 7 digits the suggestions go. From 7 on a look-up is started, unless the digits are those
// of the last one: a space put between them, or a digit added and quickly taken away again, asks
// nothing.
void PaketFormu::telefonDegisti()
{
    aramaBekle.stop();
    const QString numara = rakamlar();
    if (numara.size() < 7) {
        aranan.clear(); // the same number is worth another look when it has been completed again
        onerileriVer({});
    } else if (numara != aranan) {
        aramaBekle.start();
    }
}

Gorev<> PaketFormu::musteriAra()
{
    // The number of this look-up. Both a newer look-up and onerileriVer() raise `aramaNo`, and the
    // answer to this one is then dropped.
    const int no = ++aramaNo;
    aranan = rakamlar();
    QJsonObject bulunan;
    bool yanitVar = false;
    try {
        bulunan = co_await apiSaglayici(kap).vazgecilirGet(this, "restoran/paket-musteri", {{"telefon", aranan}});
        // Tells a failure from an answer without suggestions. After a failure `aranan` is cleared,
        // so the same number can be looked up again; an empty answer stands.
        yanitVar = true;
    } catch (const std::exception &) { // the order can be taken without it
    }
    // Has to come before `aranan` is touched, which may belong to a newer look-up by now.
    if (no != aramaNo)
        co_return;
    if (!yanitVar)
        aranan.clear();
    onerileriVer(bulunan); // those of another number go in any case
}

void PaketFormu::onerileriVer(const QJsonObject &yeniOneriler)
{
    ++aramaNo; // what is still on its way is too late
    // The same suggestions again leave the rows as they are.
    if (std::exchange(oneriler, yeniOneriler) != yeniOneriler)
        onerileriGoster();
}

// Builds all rows anew from `oneriler` and puts them in the place of the old ones.
void PaketFormu::onerileriGoster()
{
    auto *liste = sutun({}, 6);
    const auto ekle = [&](const QString &ikon, const QString &baslik, const QString &aciklama, const Musteri &m) {
        auto *satir = new SecenekSatiri({ikon, baslik, aciklama, paketRengi(tur()), true});
        connect(satir, &QAbstractButton::clicked, this, [this, m] {
            oneriSec(m);
            not_->setFocus(); // all before it is filled in
        });
        liste->addWidget(satir);
    };
    for (const QJsonObject &o : nesneler(oneriler["gecmis"])) {
        const QString musteriAdi = adisyon::metin(o, "musteri_ad");
        const QString eskiAdres = adisyon::metin(o, "adres");
        // By way of QVariant a number sent as text counts as well: 3 and "3" both give 3, and a
        // missing one gives 0. The number is shown from 2 upwards.
        const int sayi = o["siparis_sayisi"].toVariant().toInt();
        // The substitute title is for the row only; the empty name is what goes into the
        // suggestion. Likewise the address is put on one line here, while the field gets it as it
        // was stored.
        ekle("saat", musteriAdi.isEmpty() ? "Önceki sipariş" : musteriAdi,
             eskiAdres.simplified() + (sayi >= 2 ? QString("  ·  %1 sipariş").arg(sayi) : QString()),
             {musteriAdi, eskiAdres, {adisyon::metin(o, "cari_id"), musteriAdi, true}});
    }
    for (const QJsonObject &c : nesneler(oneriler["cariler"])) {
        const QString unvan = adisyon::metin(c, "ad");
        const QString cariAdresi = adisyon::metin(c, "adres");
        ekle("kimlik", unvan + " (cari " + adisyon::metin(c, "kod") + ')', cariAdresi.simplified(),
             {unvan, cariAdresi, {adisyon::metin(c, "id"), unvan, true}});
    }
    auto *yer = new QWidget;
    const bool bos = !liste->count();
    yer->setLayout(liste);
    yerineKoy(oneriYeri, yer);
    // The layout passes over a hidden widget, so no gap stays between the fields.
    if (bos)
        yer->hide();
    QWidget *onceki = cariden;
    // Each row is put behind the one before it, the first behind `cariden`. With two rows Tab goes
    // from the button to row 0, row 1 and then to what followed the button before.
    for (int i = 0; i < liste->count(); ++i) // they were made after the fields below them
        setTabOrder(std::exchange(onceki, liste->itemAt(i)->widget()), liste->itemAt(i)->widget());
}

void PaketFormu::oneriSec(const Musteri &secilen)
{
    // What came with another customer goes with him, unless the user has made it his own.
    const auto doldur = [](auto *alan, const QString &yeniDeger, QString &oncekiOneri) {
        // A new value always goes in. An empty one clears the field only if it still holds what
        // the last suggestion wrote: an untouched address disappears, one that was edited stays.
        if (!yeniDeger.isEmpty() || alan->deger() == oncekiOneri)
            alan->setDeger(yeniDeger);
        oncekiOneri = yeniDeger;
    };
    doldur(ad, secilen.ad, oneriAdi);
    doldur(adres, secilen.adres, oneriAdresi);
    // An account of the suggestion replaces the bound one. A suggestion without any removes only
    // an account that came with an earlier suggestion, not one the user has picked himself.
    if (!secilen.cari.id.isEmpty())
        cariBagla(secilen.cari);
    else if (cari.oneriden)
        cariBagla({});
    // A look-up still waiting would bring rows again under fields that are filled in already.
    aramaBekle.stop();
    onerileriVer({});
}

Gorev<> PaketFormu::cariSectir()
{
    const auto secilen = co_await cariSec(this, kap);
    if (!secilen)
        co_return;
    // Empty parts are left out, so no separator stands alone: a district Z and a city Y give "Z /
    // Y", the city alone gives "Y".
    const auto birlestir = [&](QStringList parcalar, const char *ara) {
        parcalar.removeAll(QString());
        return parcalar.join(ara);
    };
    const auto metin = [&](const char *alan) { return secilen->metin(alan).trimmed(); };
    QString numara;
    // The first number that isn't empty counts, in this sequence.
    for (const char *alan : {"cep", "tel1", "tel2"})
        if (numara.isEmpty())
            numara = metin(alan);
    // A number that was typed stays, whatever the account says. The one filled in counts as looked
    // up, and oneriSec() stops the timer, so no search runs for a customer who is known.
    if (telefon->deger().trimmed().isEmpty() && !numara.isEmpty()) {
        telefon->setDeger(numara);
        aranan = rakamlar();
    }
    const QString unvan = cariAdi(*secilen);
    oneriSec({unvan, birlestir({metin("adres"), birlestir({metin("ilce"), metin("il")}, " / ")}, " "), {}});
    // `oneriden` stays false: this account is the user's choice and outlasts a later suggestion
    // without one.
    cariBagla({metin("id"), unvan});
    // Forgotten for the same reason: name and address count as the user's own now, and a
    // suggestion that lacks them doesn't clear them.
    oneriAdi.clear();
    oneriAdresi.clear();
}

// ---------------------------------------------------------------- saving
QJsonObject PaketFormu::musteri() const
{
    // What is chosen and not typed goes as null when there is none; the typed fields go as empty
    // texts.
    const auto secimli = [](const QString &deger) { return deger.isEmpty() ? QJsonValue() : QJsonValue(deger); };
    return {{"musteri_ad", ad->deger().trimmed()},  {"telefon", telefon->deger().trimmed()},
            {"adres", adres->deger().trimmed()},    {"cari_id", secimli(cari.id)},
            {"paket_not", not_->deger().trimmed()}, {"odeme_tercih", secimli(odeme->deger())}};
}

// Only a delivery needs an address, and spaces alone are none. If it is missing, the checks of the
// base class aren't reached.
bool PaketFormu::dogrula()
{
    if (tur() == "gelal" || !adres->deger().trimmed().isEmpty())
        return FormPenceresi::dogrula();
    bildir(this, "Paket servis için adres yazın.", RozetTuru::uyari);
    adres->setFocus();
    return false;
}

// The id stays the same however often it is sent, so an order whose answer got lost is no second one.
Gorev<PaketFormu::Sonuc> PaketFormu::kaydet()
{
    QJsonObject veri = musteri();
    veri["tur"] = tur();
    // A new order carries its id in the data; for an existing one it stands in the path.
    if (yeni)
        veri["id"] = id;
    // The request has its own copies of the data and the id and doesn't reach back into the form.
    return yaz(this, [veri, yeni = yeni, id = id, &api = apiSaglayici(kap)] {
        return yeni ? api.post("restoran/paketler", veri) : api.put("restoran/paketler/" + ApiIstemci::parca(id), veri);
    });
}

// Gives no value if the right isn't granted, which the callers treat like a form that was closed.
// `istek` is taken by value, because the coroutine may go on after the caller's expression has
// ended.
Gorev<std::optional<QJsonObject>> paketFormu(QWidget *kimden, Kap &kap, PaketIstegi istek)
{
    if (!yetkiIste(kimden, kap, "restoran.siparis"))
        co_return std::nullopt;
    co_return co_await formAc(kimden, new PaketFormu(kap, istek));
}
