/*
 * Shows one member of the web shop in a dialog, to be made, edited, approved or merely read, and
 * sends what was entered to the service. uyeFormuAc opens the form and reads the outcome from a
 * shared value once it has closed; kaydet moves that value on as a save proceeds. Saving runs from
 * dogrula through veri, which gathers the fields and lets the account card add its part, to kayit.
 * The card has its own state: a choice is kept in secim, and the card's look follows from it. An
 * empty member object means a new one throughout.
 */
#include "uye_formu.h"

#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "eticaret_rengi.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/ekran/cari_sec.h"
#include "moduller/eticaret/uye.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/sunucu_kaydi.h"
#include "ortak/bilesenler/uyari_seridi.h"
#include "ortak/yetki.h"

// Trimmed because an account without a code would otherwise begin with a blank.
static QString cariYazisi(const Satir &cari) { return (cari.metin("kod") + ' ' + cariAdi(cari)).trimmed(); }

// ---------------------------------------------------------------- its account
namespace {
// Lets the user link another account, open a new one or drop the link, without sending anything
// itself. A choice goes through sec, which stores it in secim and sets the limit, and then through
// goster, which brings the widgets into line; yaz later turns the same state into the request. The
// account linked at the start stays in bagli, so the card can tell a change from what was there.
class UyeCarisi : public Kart {
public:
    UyeCarisi(Kap &kap, const QJsonObject &uye, bool degisir)
        : Kart({.baslik = "Cari hesap", .renk = eticaretRengi, .icBosluk = 0}, sutun({}))
        , bagli(uye["cari"].toObject())
        , cari(new SeciciAlan("Bağlı cari",
                              {.sec = degisir ? [this, &kap] { return cariSec(this, kap); }
                                              : std::function<Gorev<std::optional<Satir>>()>(),
                               .metin = [](const Satir &c) { return c.var("yazi") ? c.metin("yazi") : cariYazisi(c); },
                               .bosMetin = "Bağlı değil",
                               .temizlenir = degisir}))
        , yeniAc(new AracDugmesi("Yeni cari aç", "arti"))
        , limit(new TutarAlani("Cari limit (risk limiti, TL)", {.deger = bagliLimit()}))
        , rakamlar(new QWidget)
    {
        limit->setFixedWidth(260);
        auto *ipucu = new Yazi("Cari kartındaki risk limitidir; 0 = limit tanımsız. Cari hesaba alışveriş izni müşteri "
                               "grubundan gelir.",
                               yaziTipi(12), R::ikincil);
        // Without figures this layout stays empty, and goster then keeps the widget hidden.
        rakamlar->setLayout(rakamSatiri(uye["cari_durum"].toObject()));
        auto *icerik = sutun({cari, satir({yeniAc, esnek()}), satir({limit, esnek()}), ipucu->sarili(), rakamlar}, 10);
        static_cast<QBoxLayout *>(layout())->addLayout(pay(icerik, 16));

        // The chooser hands over a whole account row, so its limit is at hand for sec without
        // asking the service again.
        connect(cari, &AlanCercevesi::degisti, this, [this] {
            const Satir secilen = cari->deger();
            if (secilen.bos())
                return sec("yok"); // also where none is known: a save without an answer may have linked one
            sec(secilen.metin("id"), secilen);
        });
        connect(yeniAc, &QAbstractButton::clicked, this, [this] { sec("yeni"); });
        // Has to be set before the first goster, which reads it to show the button and to unlock
        // the limit.
        izinli = degisir;
        goster({});
    }

    // Tells of the choice of account alone; an edited limit doesn't count here.
    bool degisti() const { return !secim.isEmpty(); }

    void yaz(QJsonObject &veri) const // only what the user has changed: the books may know better by now
    {
        if (!secim.isEmpty())
            veri["cari"] = secim;
        // The limit goes along if it can be read as a number, was changed and isn't locked by
        // goster, as it is after "yok". isEnabledTo(this) looks no higher than this card, so a
        // form that is disabled as a whole while saving doesn't make the limit drop out of the
        // request.
        if (const auto tutar = limit->deger(); tutar && limit->isEnabledTo(this) && limit->degismis())
            veri["risk_limiti"] = tutar->metin();
    }

private:
    // Called while the constructor is still initialising limit, so it may rely on nothing but
    // bagli, which is declared before it.
    std::optional<Ondalik> bagliLimit() const { return Bicim::ondalikCoz(bagli["risk_limiti"].toVariant()); }

    static QLayout *rakamSatiri(const QJsonObject &durum)
    {
        auto *yer = new Akis({}, 26, 10);
        for (const auto &[alan, ad] : {std::pair("borc", "Borç"),
                                       {"alacak", "Alacak"},
                                       {"bakiye", "Bakiye"},
                                       {"acik_siparis", "Açık sipariş"},
                                       {"kullanilabilir", "Kullanılabilir"}}) {
            const QString tutar = Bicim::tutar(durum[QLatin1String(alan)].toVariant());
            // A figure the service didn't give is left out rather than shown as zero. If that goes
            // for all five, the layout has no entries, and goster counts on that.
            if (tutar.isEmpty())
                continue;
            auto *rakam = new QWidget;
            rakam->setLayout(sutun(
                {new Yazi(ad, yaziTipi(11.5), R::ikincil), new Yazi(tutar + " TL", rakamTipi(13.5, QFont::Bold))}, 2));
            yer->ekle(rakam);
        }
        return yer;
    }

    // Each account has a limit of its own, so another choice brings another one.
    void sec(const QString &yeni, const Satir &secilen = {})
    {
        secim = yeni;
        // Three cases: with no choice the linked account's own limit returns; "yeni" and "yok"
        // come without a row and clear the field; a chosen account brings its own. Going from an
        // account with a limit of 5000 to one with 2000 thus shows 2000, and "yeni" after that
        // shows nothing.
        limit->setDeger(secim.isEmpty() ? bagliLimit()
                        : secilen.bos() ? std::nullopt
                                        : Bicim::ondalikCoz(secilen["risk_limiti"]));
        // Comes after secim is set, since goster works out everything from it.
        goster(secilen);
    }

    void goster(const Satir &secilen)
    {
        // The linked account came as JSON; as a row it can go through cariYazisi and reads just
        // like one picked from the list.
        const Satir simdiki{{"unvan", alanMetni(bagli, "unvan")},
                            {"ad", alanMetni(bagli, "ad")},
                            {"soyad", alanMetni(bagli, "soyad")},
                            {"kod", alanMetni(bagli, "kod")}};
        // The order counts: "yeni" and "yok" come with an empty row, so if they weren't tested
        // first, the linked account's name would still be shown as though nothing had been chosen.
        const QString yazi = secim == "yeni"    ? "Kaydedince üyenin bilgileriyle yeni cari açılacak"
                             : secim == "yok"   ? (bagli.isEmpty() ? "" : "Cari bağı kaldırılacak")
                             : !secilen.bos()   ? cariYazisi(secilen)
                             : !bagli.isEmpty() ? cariYazisi(simdiki)
                                                : QString();
        // The ready text travels in the row as "yazi", which the chooser prefers to code and name.
        // That way a sentence such as the one for a new account can stand in the field too.
        cari->setDeger(yazi.isEmpty() ? Satir() : Satir{{"id", secim}, {"yazi", yazi}});
        // Offered where no account was linked at the start. Once pressed it goes away, and it
        // returns if the user clears the field, as secim is then "yok".
        yeniAc->setVisible(izinli && bagli.isEmpty() && secim != "yeni");
        // "yok" is tested apart from the text, because dropping an existing link also puts a
        // sentence in the field though no account is left to carry a limit.
        limit->setEnabled(izinli && !yazi.isEmpty() && secim != "yok");
        rakamlar->setVisible(secim.isEmpty() && rakamlar->layout()->count()); // they are those of the former account
    }

    // Must stay declared before limit: members are initialised in this order, and the limit's
    // starting value is read from here.
    const QJsonObject bagli;
    SeciciAlan *cari;
    AracDugmesi *yeniAc;
    TutarAlani *limit;
    QWidget *rakamlar;
    QString secim; // an account's id, "yeni" for a new one, "yok" for none; empty as long as it stays as it is
    bool izinli = false;
};

// ---------------------------------------------------------------- the member
class UyeFormu : public FormPenceresi<> {
public:
    UyeFormu(Kap &kap, const UyeFormuBilgisi &bilgi, bool degisir, std::shared_ptr<UyeSonucu> sonuc);

protected:
    // The choice of account is held in the card's secim, so it is asked for separately from what
    // the base class checks.
    bool kaydedilmemis() const override { return cari->degisti() || FormPenceresi::kaydedilmemis(); }
    bool dogrula() override;
    Gorev<Sonuc> kaydet() override;

private:
    MetinAlani *metin(const char *alan, const QString &etiket, int uzunluk, bool zorunlu = false);
    QJsonObject veri() const;
    // Gives both the save button its name and the save its message, so the two agree.
    bool onaylanir() const { return onayBekliyor && aktif->deger(); }

    Kap &kap;
    const QJsonObject uye;
    // Initialised from uye, so it has to come after it, and before aktif, which reads it in turn.
    const bool onayBekliyor;
    SunucuKaydi kayit;
    // Shared with uyeFormuAc, which still reads it after the form has closed.
    const std::shared_ptr<UyeSonucu> sonuc;
    // Keyed by the service's own field names: metin reads a value under that key and veri sends it
    // back under the same one.
    QMap<QString, MetinAlani *> metinler;
    MetinAlani *sifre;
    SecimAlani<> *grup;
    OnayKutusu *aktif;
    UyeCarisi *cari;
};
} // namespace

// Takes the member as an argument because it is called for the base class, before the form's own
// members exist.
static QString formBasligi(const QJsonObject &uye, bool onayBekliyor)
{
    return uye.isEmpty() ? "Yeni üye" : onayBekliyor ? "Bayi başvurusu" : "Üyeyi düzenle";
}

static Secenekler<QString> grupSecenekleri(const QList<QJsonObject> &gruplar)
{
    // The empty id stands for no group; veri turns it into null.
    Secenekler<QString> sonuc{{"", "Grup yok (perakende)"}};
    for (const QJsonObject &g : gruplar) {
        const QString oran = indirimOrani(g);
        sonuc.append({alanMetni(g, "id"), alanMetni(g, "ad") + (oran.isEmpty() ? QString() : " (" + oran + ')')});
    }
    return sonuc;
}

// What was sent without an answer may have opened the account already.
static void cariyiYineleme(QJsonObject &veri, const QJsonObject &bulunan)
{
    // Just the wish for a new account is withdrawn, and only if the member found there has an
    // account code; an id or "yok" is sent again as it was.
    if (veri["cari"] == "yeni" && !alanMetni(bulunan, "cari_kod").isEmpty())
        veri.remove("cari");
}

UyeFormu::UyeFormu(Kap &kap, const UyeFormuBilgisi &bilgi, bool degisir, std::shared_ptr<UyeSonucu> sonuc)
    : FormPenceresi({.baslik = formBasligi(bilgi.uye, json::bayrak(bilgi.uye["onay_bekliyor"])),
                     .ikon = "eticaret",
                     .renk = eticaretRengi,
                     .genislik = 780,
                     .kaydetMetni = degisir ? "Kaydet" : "",
                     .vazgecMetni = degisir ? "Vazgeç" : "Kapat"})
    , kap(kap)
    , uye(bilgi.uye)
    , onayBekliyor(json::bayrak(uye["onay_bekliyor"]))
    , kayit(kap,
            {.yol = "eticaret/uye",
             .liste = "uyeler",
             .ayiran = {"eposta", "ad", "soyad", "unvan", "telefon"},
             .yinelerken = cariyiYineleme},
            alanMetni(uye, "id"), bilgi.uyeler)
    , sonuc(std::move(sonuc))
    , sifre(new MetinAlani(uye.isEmpty() ? "Şifre" : "Yeni şifre (değiştirmek için)",
                           {.zorunlu = uye.isEmpty(), .uzunluk = 100, .gizli = true}))
    , grup(new SecimAlani<>("Müşteri grubu", grupSecenekleri(bilgi.gruplar), {.deger = alanMetni(uye, "grup_id")}))
    , aktif(new OnayKutusu("Aktif (mağazaya giriş yapabilir)",
                           uye.isEmpty() || json::bayrak(uye["aktif"]) || onayBekliyor))
    , cari(new UyeCarisi(kap, uye, degisir))
{
    auto *basvuru = new UyariSeridi({.ikon = "kullanici",
                                     .vurgu = "Bu üye bayi başvurusu yaptı.",
                                     .aciklama = "Grubunu seçip \"Aktif\" işaretli kaydedince hesabı açılır ve e-posta "
                                                 "gider.",
                                     .renk = R::turuncu});
    auto *alanlar =
        new AlanIzgarasi(2, {metin("unvan", "Firma ünvanı", 150), grup, metin("ad", "Yetkili adı", 60, true),
                             metin("soyad", "Yetkili soyadı", 60), metin("eposta", "E-posta (giriş)", 120, true),
                             metin("telefon", "Telefon", 30), metin("vergi_dairesi", "Vergi dairesi", 60),
                             metin("vergi_no", "Vergi / TC no", 11), metin("il", "İl", 40), metin("ilce", "İlçe", 40),
                             genisAlan(metin("adres", "Adres", 300)), sifre});
    const QString sonGiris = Bicim::tarihSaat(uye["son_giris"].toVariant());
    auto *gecmis = new Yazi(QString("Kayıt: %1 · Son giriş: %2 · %3 sipariş")
                                .arg(Bicim::tarih(uye["olusturma"].toVariant()), sonGiris.isEmpty() ? "—" : sonGiris)
                                .arg(uye["siparis_sayisi"].toVariant().toInt()),
                            yaziTipi(12), R::ikincil);
    // The notice is part of the layout in any case and is merely hidden for members who aren't
    // applicants.
    if (!onayBekliyor)
        basvuru->hide();
    if (uye.isEmpty())
        gecmis->hide();
    govdeVer(sutun({basvuru, alanlar, aktif, cari, gecmis->sarili()}, 14));
    // Reading only: the fields are locked and the button's name is left alone. The fields are
    // looked up after govdeVer, as they must be inside the form to be found, and the search goes
    // deep enough to reach those in the account card.
    if (!degisir) {
        sifre->hide();
        for (auto *alan : findChildren<AlanCercevesi *>())
            alan->setEnabled(false);
        return;
    }
    const auto dugmeyiAdlandir = [this] { kaydetMetniVer(onaylanir() ? "Onayla ve Kaydet" : "Kaydet"); };
    connect(aktif, &AlanCercevesi::degisti, this, dugmeyiAdlandir);
    // Called once by hand, since the box starts ticked for an application without the user having
    // changed it; the button thus reads "Onayla ve Kaydet" from the start.
    dugmeyiAdlandir();
}

MetinAlani *UyeFormu::metin(const char *alan, const QString &etiket, int uzunluk, bool zorunlu)
{
    return metinler[alan] =
               new MetinAlani(etiket, {.deger = alanMetni(uye, alan), .zorunlu = zorunlu, .uzunluk = uzunluk});
}

bool UyeFormu::dogrula()
{
    const auto uyar = [this](const QString &mesaj, MetinAlani *alan) {
        bildir(this, mesaj, RozetTuru::uyari);
        alan->girdi()->setFocus();
        return false;
    };
    // Trimmed as in veri; a name of three blanks would otherwise pass here and be sent empty.
    for (const char *alan : {"ad", "eposta"})
        if (metinler[alan]->deger().trimmed().isEmpty())
            return uyar("Ad ve e-posta zorunlu.", metinler[alan]);
    // Seven characters are refused, eight pass. A member who exists may leave the field empty and
    // keep the password.
    if (uye.isEmpty() && sifre->deger().size() < 8)
        return uyar("Yeni üye için en az 8 karakter şifre belirleyin.", sifre);
    return FormPenceresi::dogrula();
}

QJsonObject UyeFormu::veri() const
{
    // No group is sent as null, not as an empty id.
    QJsonObject veri{{"aktif", aktif->deger()},
                     {"grup_id", grup->deger().isEmpty() ? QJsonValue() : QJsonValue(grup->deger())}};
    for (const auto &[alan, girdi] : metinler.asKeyValueRange())
        veri[alan] = girdi->deger().trimmed();
    // Left out when empty, so that saving other changes doesn't touch the password. It isn't
    // trimmed, as blanks may belong to it.
    if (!sifre->deger().isEmpty())
        veri["sifre"] = sifre->deger();
    cari->yaz(veri);
    return veri;
}

// The outcome is set to unknown before anything is sent and to saved only after the answer. If the
// save fails and the user then closes the form, the caller still learns that something may have
// reached the service.
Gorev<bool> UyeFormu::kaydet()
{
    *sonuc = UyeSonucu::bilinmiyor;
    // Gathered once, so that the request and the check after it speak of the same data even if a
    // field changes meanwhile.
    const QJsonObject yazilan = veri();
    const bool oldu = (co_await yaz(
                           this, [=, this] { return kayit.gonder(yazilan); },
                           onaylanir() ? "Başvuru onaylandı; üyeye e-posta gönderildi." : "Üye kaydedildi."))
                          .has_value();
    if (!oldu)
        co_return false;
    *sonuc = UyeSonucu::kaydedildi;
    // Judged by what the user asked for: if a repeated request left out "cari", the account is in
    // the books all the same and has to be fetched.
    if (yazilan.contains("cari") || yazilan.contains("risk_limiti"))
        senkronSaglayici(kap).tetikle(); // the books have changed on the service
    co_return true;
}

Gorev<UyeSonucu> uyeFormuAc(QWidget *kimden, Kap &kap, UyeFormuBilgisi bilgi)
{
    // Stays like this if the form is closed before a save was tried.
    const auto sonuc = std::make_shared<UyeSonucu>(UyeSonucu::vazgecildi);
    co_await formAc(kimden, new UyeFormu(kap, bilgi, yetkiVar(kap, "eticaret.siparis"), sonuc));
    co_return *sonuc;
}
