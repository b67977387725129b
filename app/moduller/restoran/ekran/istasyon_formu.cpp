/*
 * Edits one kitchen station and shows only the fields that its kind of printer needs. The printing
 * device (kopru) and the chosen stock groups (gruplar) are kept outside the widgets; buttons and
 * chips change them, goster brings the visible fields into line, and veri gathers everything into
 * the object that is sent. The constructor runs goster and then keeps veri as the state that later
 * edits are compared with. The printers of this computer are read in the background, and the group
 * chips are rebuilt from the list that is watched.
 */
#include "istasyon_formu.h"

#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "masa_karti.h"
#include "moduller/restoran/adisyon.h"
#include "moduller/restoran/mutfak_koprusu.h"
#include "moduller/tanimlar/tanimlar.h"
#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/disari.h"
#include "temel/metin.h"

// Says which device prints, and lets this one do it.
class KopruAlani : public AlanCercevesi {
public:
    KopruAlani(bool zorunlu, const QString &ipucu, const QString &yokMetni)
        : AlanCercevesi("Yazdıran cihaz", zorunlu, ipucu)
        , yokMetni(yokMetni)
    {
        auto *ic = new QWidget;
        ic->setLayout(sutun({kim, new Akis({bu, kaldir}, 8, 8)}, 8));
        denetimVer(ic);
    }
    // `var` says that some device is chosen, `buCihaz` that it is this one. With none chosen only
    // "Bu cihaz yazdırsın" shows, with another device both buttons, with this one only "Kaldır".
    void ver(bool var, bool buCihaz)
    {
        kim->setText(buCihaz ? "Bu cihaz basıyor." : var ? "Başka bir cihaz basıyor." : yokMetni);
        kim->renkVer(buCihaz ? R::yesil : R::metin);
        bu->setHidden(buCihaz);
        kaldir->setHidden(!var);
    }

    // Public, because the form connects both buttons and decides what they do.
    AracDugmesi *const bu = new AracDugmesi("Bu cihaz yazdırsın", "yazdir");
    AracDugmesi *const kaldir = new AracDugmesi("Kaldır");

private:
    const QString yokMetni;
    Yazi *const kim = (new Yazi({}, yaziTipi(13)))->sarili();
};

static QString adresKusuru(const QString &metin)
{
    static const QRegularExpression gecerli("^[A-Za-z0-9.-]+$");
    return metin.isEmpty() || gecerli.match(metin.trimmed()).hasMatch() ? QString() : "Geçerli bir IP adresi yazın.";
}

IstasyonFormu::IstasyonFormu(Kap &kap, const QJsonObject &liste, const QJsonObject &istasyon)
    : FormPenceresi({.baslik = istasyon.isEmpty() ? "Yeni İstasyon" : "İstasyonu Düzenle",
                     .ikon = "restoran",
                     .renk = restoranRengi})
    , kap(kap)
    , kayit(kap, "istasyonlar", istasyon, liste)
    , cihazId(adisyon::metin(liste, "cihaz_id"))
    , kopru(adisyon::metin(istasyon, "kopru_cihaz_id"))
    , gruplar(metinler(istasyon["gruplar"]))
{
    // The fallback is for a key that is missing, not for one that is empty. A new station has no
    // keys, so it starts with "ag" and port 9100, while a stored empty text stays empty.
    const auto metin = [&](const char *alan, const QString &yoksa = {}) {
        return istasyon.contains(QLatin1String(alan)) ? adisyon::metin(istasyon, alan) : yoksa;
    };
    const auto bayrak = [&](const char *alan, bool yoksa) {
        return istasyon.contains(QLatin1String(alan)) ? json::bayrak(istasyon[QLatin1String(alan)]) : yoksa;
    };

    ad = new MetinAlani(
        "Ad", {.deger = metin("ad"), .zorunlu = true, .yerTutucu = "Mutfak, Bar, Pizza fırını…", .uzunluk = 40});
    // goster, veri and the station list compare these keys as text, so a change here has to be
    // made there too.
    tur = new SecimAlani<>("Yazıcı",
                           {{"ag", "Ağ yazıcısı (IP)"},
                            {"sistem", "Bilgisayara bağlı yazıcı (USB)"},
                            {"yok", "Yazıcı yok (yalnız Mutfak Ekranı)"}},
                           {.deger = metin("yazici_tur", "ag")});
    ip = new MetinAlani(
        "IP adresi",
        {.deger = metin("ip"), .zorunlu = true, .yerTutucu = "192.168.1.50", .uzunluk = 60, .dogrula = adresKusuru});
    port = new MetinAlani("Port", {.deger = metin("port", "9100"), .uzunluk = 5, .izinli = "0123456789"});
    // Both the list and the free text start with the stored name, because either may be the one
    // that is shown, and veri reads only that one.
    const QString yaziciAdi = metin("yazici_adi");
    yazici = new SecimAlani<>("Yazıcı (bu bilgisayarda)", {}, {.deger = yaziciAdi, .zorunlu = true});
    this->yaziciAdi =
        new MetinAlani("Yazıcı adı", {.deger = yaziciAdi,
                                      .zorunlu = true,
                                      .ipucu = "Listeden seçmek için bu formu yazıcının bağlı olduğu bilgisayarda açıp "
                                               "\"Bu cihaz yazdırsın\"a basın.",
                                      .uzunluk = 150});
    agKoprusu =
        new KopruAlani(false, "Yedek: siparişi gönderen cihaz basamazsa bu cihaz basar. Kasa bilgisayarı önerilir.",
                       "Seçilmedi: fişi yalnız siparişi gönderen telefon / PDA / bilgisayar basar (tarayıcıdan "
                       "basılamaz).");
    sistemKoprusu = new KopruAlani(true, "Yazıcının bağlı olduğu bilgisayar.", "Seçilmedi.");
    // Both fields work on the same kopru, so a device chosen for a network printer stays chosen
    // when the type changes to a connected one.
    for (KopruAlani *k : {agKoprusu, sistemKoprusu}) {
        connect(k->bu, &QAbstractButton::clicked, this, [this] {
            kopru = cihazId;
            goster();
        });
        connect(k->kaldir, &QAbstractButton::clicked, this, [this] {
            kopru.clear();
            goster();
        });
    }
    // Anything but "58", a missing value included, becomes 80.
    kagit = new SecimAlani<int>("Kâğıt", {{80, "80 mm"}, {58, "58 mm"}}, {.deger = metin("kagit") == "58" ? 58 : 80});
    turkce = new OnayKutusu("Türkçe karakter", bayrak("turkce", true), "Bozuk çıkarsa kapatın (ç→c yazılır).");
    ekran =
        new OnayKutusu("Mutfak Ekranı'nda göster", bayrak("ekran", true), "Siparişler bu istasyonun ekranına düşer.");
    varsayilan = new OnayKutusu("Varsayılan istasyon", bayrak("varsayilan", false),
                                "Grubu hiçbir istasyona bağlı olmayan ürünler buraya gider.");

    grupYeri = new Akis({}, 8, 8);
    grupYok = (new Yazi("Stok grubu yok. Stok › Gruplar'dan ekleyin ya da bu istasyonu varsayılan yapın.", yaziTipi(13),
                        R::ikincil))
                  ->sarili();
    grupYok->hide();
    auto *grupIci = new QWidget;
    grupIci->setLayout(sutun({grupYeri, grupYok}));
    auto *grupAlani = new AlanCercevesi("Bu istasyona giden stok grupları", grupIci, false,
                                        "Grubu başka istasyondaysa buraya taşınır. Alt grup seçilirse ana gruptan önce "
                                        "gelir.");

    connect(tur, &AlanCercevesi::degisti, this, &IstasyonFormu::goster);
    govdeVer(sutun({ad, tur, new AlanIzgarasi(2, {ip, port}), yazici, this->yaziciAdi, agKoprusu, sistemKoprusu,
                    new AlanIzgarasi(2, {kagit, turkce}), ekran, varsayilan, grupAlani},
                   14));
    // Has to come before veri below, which asks whether yazici is hidden to know where the
    // printer's name stands.
    goster();
    if (istasyon.isEmpty())
        ilkOdakVer(ad->girdi());
    // Taken when the fields hold the stored values and before the user can touch them;
    // kaydedilmemis compares with it.
    ilk = veri();
    // Chips can be rebuilt at any time without losing the selection, as the chosen ids are in
    // gruplar and not in the chips.
    gruplarSaglayici(kap, "stok").izle(this, [this](const Satirlar &g) { gruplariGoster(g); });
    (void)yazicilariOku();
}

void IstasyonFormu::goster()
{
    const bool ag = tur->deger() == "ag";
    const bool sistem = tur->deger() == "sistem";
    // A list makes sense only on the computer that prints and has printers to offer. Elsewhere the
    // name is typed, so for "sistem" exactly one of yazici and yaziciAdi shows.
    const bool secilir = buCihaz() && yazicilarVar;
    ip->setHidden(!ag);
    port->setHidden(!ag);
    yazici->setHidden(!sistem || !secilir);
    yaziciAdi->setHidden(!sistem || secilir);
    agKoprusu->setHidden(!ag);
    sistemKoprusu->setHidden(!sistem);
    for (KopruAlani *k : {agKoprusu, sistemKoprusu})
        k->ver(!kopru.isEmpty(), buCihaz());
    // Paper width matters to both kinds of printer, the Turkish characters setting only to a
    // network one.
    kagit->setHidden(!ag && !sistem);
    turkce->setHidden(!ag);
}

// The printers of this computer; the one that is stored stays on offer when it isn't among them.
Gorev<> IstasyonFormu::yazicilariOku()
{
    auto yazicilar = co_await disDunya.yazicilar();
    // Decided before the stored name is added below, so that a name alone doesn't pass for a
    // printer of this computer.
    yazicilarVar = !yazicilar.isEmpty();
    const QString secili = yazici->deger();
    // With "Bar" stored and only "Mutfak" found, the list becomes "Mutfak" and "Bar". Without this
    // the stored name would not be among the choices, though the user changed nothing.
    const bool bilinen = std::ranges::any_of(yazicilar, [&](const auto &y) { return y.first == secili; });
    if (!secili.isEmpty() && !bilinen)
        yazicilar.append({secili, secili});
    yazici->setSecenekler(yazicilar);
    goster();
}

void IstasyonFormu::gruplariGoster(const Satirlar &hepsi)
{
    // The pointers lead into hepsi and are good only during this call.
    QHash<QString, const Satir *> idyle;
    for (const Satir &g : hepsi)
        idyle.insert(g.metin("id"), &g);
    QList<std::pair<QString, QString>> yollar; // as people read them, and the id
    for (const Satir &g : hepsi) {
        QStringList adlar;
        // Climbs from the group to its parents and puts each name in front, so "Pizza" under
        // "Yiyecek" reads "Yiyecek › Pizza". An unknown parent gives a null pointer and ends the
        // climb; the limit of five names ends it when groups are each other's parents.
        for (const Satir *biri = &g; biri && adlar.size() < 5; biri = idyle.value(biri->metin("ust_id")))
            adlar.prepend(biri->metin("ad"));
        yollar.append({adlar.join(" › "), g.metin("id")});
    }
    std::ranges::sort(yollar, {}, [](const auto &y) { return siraBicimi(y.first); });

    // takeAt gives null once the layout is empty, which ends the loop. Only the layout item is
    // owned here; its widget is hidden at once and deleted later by the event loop.
    while (const std::unique_ptr<QLayoutItem> eski{grupYeri->takeAt(0)}) {
        eski->widget()->hide();
        eski->widget()->deleteLater();
    }
    for (const auto &[yol, id] : yollar) {
        // The chip gets its state before toggled is connected, so building it doesn't add the id a
        // second time.
        auto *cip = new Cip(yol, {.secili = gruplar.contains(id), .boy = 34});
        connect(cip, &QAbstractButton::toggled, this,
                [this, id](bool secili) { secili ? void(gruplar << id) : void(gruplar.removeAll(id)); });
        grupYeri->ekle(cip);
    }
    grupYok->setVisible(yollar.isEmpty());
}

QJsonObject IstasyonFormu::veri() const
{
    const QString t = tur->deger();
    bool portOlur = false;
    // Text that is empty or no number leaves portOlur false, and 9100 is sent.
    const int portNo = port->deger().toInt(&portOlur);
    // isHidden tells what goster has set. isVisible would also be false while the form itself
    // isn't on screen yet, as when the constructor calls this.
    const QString adi = yazici->isHidden() ? yaziciAdi->deger() : yazici->deger();
    // Values of hidden fields are sent too, so an address survives a change of type. The printing
    // device is the exception: it becomes null when there is no printer.
    return {{"ad", ad->deger().trimmed()},
            {"yazici_tur", t},
            {"ip", ip->deger().trimmed()},
            {"port", portOlur ? portNo : 9100},
            {"yazici_adi", adi.trimmed()},
            {"kagit", kagit->deger()},
            {"turkce", turkce->deger()},
            {"kopru_cihaz_id", t == "yok" || kopru.isEmpty() ? QJsonValue() : QJsonValue(kopru)},
            {"ekran", ekran->deger()},
            {"varsayilan", varsayilan->deger()},
            {"gruplar", QJsonArray::fromStringList(gruplar)}};
}

Gorev<IstasyonFormu::Sonuc> IstasyonFormu::kaydet()
{
    const QJsonObject v = veri();
    // The type is checked as well, since kopru may still name this device after "yok" was chosen,
    // though veri then sends null for it.
    const bool basar = buCihaz() && v["yazici_tur"] != "yok";
    const bool tamam = co_await yaz(this, [=, this] { return kayit.gonder(v); });
    // This device starts printing only once the station is stored. Saving never switches it off;
    // the station window has a button for that.
    if (tamam && basar)
        mutfakKoprusuSaglayici(kap).degistir(true);
    co_return tamam;
}
