/*
 * Creates a user or edits one: name, phone, password, rights and companies. k is the user as it
 * was handed in, and an empty k stands for a new one. The e-mail field is made for a new user
 * only, and the controls for active state and rights only where ana is false, so code that uses
 * them has to check first. veri() turns the form into JSON; its first result is kept as acilista,
 * and for a known user kaydet() compares against that to tell what was changed here. YetkiSecimi
 * keeps the chosen rights as a list and draws its pills from it.
 */
#include "kullanici_formu.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/kart_izgarasi.h"
#include "ortak/bilesenler/sabit_deger.h"
#include "ortak/json_listesi.h"

// ---------------------------------------------------------------- rights
static QString yetkiParcasi(const QString &parca)
{
    static const QHash<QString, QString> sozluk{
        {"goruntule", "Görüntüle"}, {"olustur", "Oluştur"}, {"duzenle", "Düzenle"}, {"sil", "Sil"},
        {"rapor", "Rapor"},         {"ekstre", "Ekstre"},   {"yonet", "Yönet"},     {"transfer", "Transfer"},
        {"sayim", "Sayım"},         {"gonder", "Gönder"},   {"siparis", "Sipariş"}, {"hesap", "Hesap"},
        {"ayarlar", "Ayarlar"},     {"iptal", "İptal"},
    };
    if (const auto bilinen = sozluk.constFind(parca); bilinen != sozluk.cend())
        return *bilinen;
    // A part without an entry is made readable: "toplu_islem" becomes "Toplu islem".
    return parca.left(1).toUpper() + parca.mid(1).replace('_', ' ');
}

QString yetkiAdi(const QString &yetki)
{
    // Names that the parts alone wouldn't give: "restoran.iptal" would come out as "Restoran ›
    // İptal". They need the same " › " as the joined names, because YetkiSecimi cuts the module
    // off there.
    static const QHash<QString, QString> ozel{{"restoran.iptal", "Restoran › İkram / İptal"},
                                              {"restoran.mutfak", "Restoran › Mutfak Ekranı"},
                                              {"restoran.rapor", "Restoran › Raporlar"}};
    if (const auto bilinen = ozel.constFind(yetki); bilinen != ozel.cend())
        return *bilinen;
    QStringList parcalar = yetki.split('.');
    std::ranges::transform(parcalar, parcalar.begin(), yetkiParcasi);
    return parcalar.join(" › ");
}

// The rights as pills, grouped by module.
class YetkiSecimi : public QWidget {
public:
    // katalog is what can be given, ilk what the user has. ilk is taken over unfiltered, so a
    // right without a pill survives opening and saving. The callback already runs in here, by way
    // of goster(), so what it uses has to exist before.
    YetkiSecimi(const QStringList &katalog, const QStringList &ilk, std::function<void(qsizetype)> sayisiDegisti)
        : katalog(katalog)
        , secili(ilk)
        , sayisiDegisti(std::move(sayisiDegisti))
    {
        constexpr int aralik = 6;
        auto *gruplar = new KartDuvari(620, 12, aralik);
        for (const QString &yetki : katalog) {
            // The first right of a module creates its entry, and with it the heading and the row
            // for the pills. The reference is good for this round only: a later insertion may move
            // the entries of the hash.
            Modul &modul = moduller[yetki.section('.', 0, 0)];
            if (!modul.baslik) {
                modul.baslik = new Yazi(yetkiAdi(yetki.section('.', 0, 0)), yaziTipi(12.5), R::metin, true);
                modul.baslik->setFixedSize(86, 28);
                modul.yer = new Akis({}, aralik, aralik);
                gruplar->ekle(satir({hizali(modul.baslik, Qt::AlignTop), esnek(modul.yer)}, 8));
            }
            // The heading beside it names the module, so the pill shows the rest: "Restoran ›
            // Raporlar" becomes "Raporlar". Read aloud it stands alone and therefore gets the full
            // name. Whether it is ticked is left to goster().
            auto *cip = modul.cipler[yetki] = new Cip(yetkiAdi(yetki).section(" › ", 1), {.secili = false});
            cip->setAccessibleName(yetkiAdi(yetki));
            modul.yer->ekle(cip);
            // clicked comes from the user alone. setChecked() in goster() doesn't emit it, so
            // drawing the pills can't change the list.
            connect(cip, &QAbstractButton::clicked, this, [=, this](bool acik) {
                acik ? void(secili << yetki) : void(secili.removeOne(yetki));
                goster();
            });
        }
        setLayout(gruplar);
        goster();
    }

    void sec(const QStringList &yeni) // in the place of what was chosen; only what can be given
    {
        // This also drops rights that have no pill, so choosing a role or "Temizle" removes them,
        // while hepsiniSec() adds to the list and keeps them.
        secili.clear();
        ekle(yeni);
    }
    void hepsiniSec() { ekle(katalog); }
    const QStringList &secilenler() const { return secili; }

private:
    struct Modul {
        Yazi *baslik = nullptr;
        Akis *yer = nullptr;
        QHash<QString, Cip *> cipler;
    };

    void ekle(const QStringList &yeni)
    {
        // A right may stand in the list just once: removeOne() takes out a single entry, and a
        // second one would keep the pill ticked after a click.
        for (const QString &yetki : yeni)
            if (katalog.contains(yetki) && !secili.contains(yetki))
                secili << yetki;
        goster();
    }
    void goster() // the modules in which the user may do something stand out
    {
        for (const Modul &modul : std::as_const(moduller)) {
            bool var = false;
            for (const auto &[yetki, cip] : modul.cipler.asKeyValueRange()) {
                cip->setChecked(secili.contains(yetki));
                var |= cip->isChecked();
            }
            modul.baslik->setFont(yaziTipi(12.5, var ? QFont::Bold : QFont::Normal));
            modul.baslik->renkVer(var ? R::metin : R::ikincil);
        }
        // Counts the list and not the pills: five ticked pills and one right without a pill give
        // 6.
        sayisiDegisti(secili.size());
    }

    const QStringList katalog;
    QStringList secili; // also rights that have no pill
    const std::function<void(qsizetype)> sayisiDegisti;
    QHash<QString, Modul> moduller;
};

// ---------------------------------------------------------------- form
static Yazi *bolumBasligi(const QString &metin) { return new Yazi(metin, yaziTipi(13.5, QFont::Bold)); }

KullaniciFormu::KullaniciFormu(Kap &kap, const QJsonObject &kullanici, const QJsonObject &roller)
    : FormPenceresi({.baslik = kullanici.isEmpty() ? QString("Yeni Kullanıcı")
                                                   : "Kullanıcı — " + kullanici["ad_soyad"].toString(),
                     .ikon = "kullanici",
                     .renk = R::c(0x64748B),
                     .genislik = 880})
    , kap(kap)
    , k(kullanici)
    , ana(k["ana_kullanici"].toBool())
    , ad(new MetinAlani("Ad Soyad", {.deger = k["ad_soyad"].toString(), .zorunlu = true, .uzunluk = 120}))
    , telefon(new MetinAlani("Telefon", {.deger = k["telefon"].toString(), .uzunluk = 30}))
    , sirketler(metinler(k["sirketler"]))
{
    const bool yeni = k.isEmpty();
    // An empty password passes this check, since zorunlu covers the new user and for a known one
    // it means no change. Seven characters are refused, eight are accepted.
    sifre =
        new MetinAlani(yeni ? "Şifre" : "Yeni Şifre (boşsa değişmez)",
                       {.zorunlu = yeni, .gizli = true, .dogrula = [](const QString &metin) {
                            return metin.isEmpty() || metin.size() >= 8 ? QString() : "Şifre en az 8 karakter olmalı.";
                        }});
    QWidget *adres = nullptr;
    if (yeni) {
        adres = eposta = new MetinAlani("E-posta", {.zorunlu = true, .uzunluk = 190});
        eposta->girdi()->setInputMethodHints(Qt::ImhEmailCharactersOnly);
    } else {
        adres = new AlanCercevesi("E-posta", new SabitDeger(k["eposta"].toString()));
    }
    telefon->girdi()->setInputMethodHints(Qt::ImhDialableCharactersOnly);
    auto *alanlar = new AlanIzgarasi(2, {ad, adres, telefon, sifre});
    auto *govde = sutun({alanlar, bosluk(16)});
    if (ana) {
        govde->addWidget(
            (new Yazi("Ana kullanıcı tüm yetkilere sahiptir; yetkileri değiştirilemez.", yaziTipi(13), R::ikincil))
                ->sarili());
    } else {
        // A user without this value, as a new one is, starts as active.
        aktif = new OnayKutusu("Aktif", k["aktif"].toBool(true), "Pasif kullanıcı giriş yapamaz");
        alanlar->ekle(aktif);
        govde->addLayout(yetkiBolumu(roller));
        if (QLayout *sirketSecimi = sirketBolumu())
            govde->addLayout(sirketSecimi);
    }
    govdeVer(govde);
    // Has to come after the controls are made, because veri() reads them. Both sides of the later
    // comparison come from veri(), so trimmed spaces don't look like a change.
    acilista = veri();
}

QLayout *KullaniciFormu::yetkiBolumu(const QJsonObject &roller)
{
    // Made empty and before the pills: the constructor of YetkiSecimi calls the callback, which
    // writes the first count into it.
    auto *baslik = bolumBasligi({});
    yetkiler = new YetkiSecimi(metinler(roller["yetkiler"]), metinler(k["yetkiler"]),
                               [=](qsizetype sayi) { baslik->setText(QString("Yetkiler (%1)").arg(sayi)); });

    auto *hazirlar = new Akis({new Yazi("Hazır rol uygula:", yaziTipi(12.5), R::ikincil)}, 6, 6);
    for (const QJsonValue &rol : roller["roller"].toArray()) {
        auto *cip = new Cip(rol["ad"].toString());
        hazirlar->ekle(cip);
        // A role replaces the choice instead of adding to it, so two roles clicked in turn leave
        // the rights of the second.
        connect(cip, &QAbstractButton::clicked, this, [=, this] { yetkiler->sec(metinler(rol["yetkiler"])); });
    }
    auto *hepsi = new YaziDugmesi("Tümünü seç");
    auto *hicbiri = new YaziDugmesi("Temizle");
    connect(hepsi, &QAbstractButton::clicked, this, [this] { yetkiler->hepsiniSec(); });
    connect(hicbiri, &QAbstractButton::clicked, this, [this] { yetkiler->sec({}); });
    auto *serit = new Cizim({}, [](QPainter &p, const QRectF &r) { yuvarlak(p, r, 8, R::acikPanel, R::ayirac); });
    serit->setLayout(
        pay(satir({esnek(hazirlar), hizali(hepsi, Qt::AlignTop), hizali(hicbiri, Qt::AlignTop)}), 12, 8, 4, 8));
    return sutun({serit, bosluk(18), baslik, bosluk(10), yetkiler});
}

QLayout *KullaniciFormu::sirketBolumu() // none where there is nothing to choose
{
    const auto bilgi = oturumSaglayici(kap).deger().bilgi;
    const QList<SirketOzet> hepsi = bilgi ? bilgi->sirketler() : QList<SirketOzet>();
    // Without session data the list is empty and ends here too. sirketler then stays as it came
    // with the user, and veri() sends it back like that.
    if (hepsi.size() < 2)
        return nullptr;
    auto *cipler = new Akis({}, 6, 6);
    for (const SirketOzet &sirket : hepsi) {
        auto *cip = new Cip(sirket.ad(), {.secili = sirketler.contains(sirket.id())});
        cipler->ekle(cip);
        // Adds or removes just this id. Companies of the user that aren't in the session's list
        // have no pill and stay in sirketler.
        connect(cip, &QAbstractButton::clicked, this,
                [this, id = sirket.id()](bool acik) { acik ? void(sirketler << id) : void(sirketler.removeOne(id)); });
    }
    return sutun({bosluk(18), bolumBasligi("Şirket Erişimi"), bosluk(10), cipler});
}

bool KullaniciFormu::kaydedilmemis() const
{
    // Rights and companies live in lists, so they are compared here. The order counts: a right
    // that is removed and chosen again moves to the end, and the form has changed. ana has to be
    // tested first, as there is no yetkiler for such a user.
    return FormPenceresi::kaydedilmemis() ||
           (!ana && (yetkiler->secilenler() != metinler(k["yetkiler"]) || sirketler != metinler(k["sirketler"])));
}

QJsonObject KullaniciFormu::veri() const
{
    QJsonObject g{{"ad_soyad", ad->deger().trimmed()}, {"telefon", telefon->deger().trimmed()}};
    // Left out when empty, so the request says nothing about the password instead of sending an
    // empty one.
    if (!sifre->deger().isEmpty())
        g["sifre"] = sifre->deger();
    // For such a user these keys are missing altogether, so saving a new phone number sends
    // nothing about rights, companies or active state.
    if (!ana) {
        g["aktif"] = aktif->deger();
        g["yetkiler"] = QJsonArray::fromStringList(yetkiler->secilenler());
        g["sirketler"] = QJsonArray::fromStringList(sirketler);
    }
    if (eposta)
        g["eposta"] = eposta->deger().trimmed();
    return g;
}

static QString kullaniciYolu(const QJsonObject &k) { return "kullanicilar/" + ApiIstemci::parca(alanMetni(k, "id")); }

// The service takes a user as a whole. What was not changed here is sent as it stands there by now: rights that another
// device has taken away meanwhile don't come back with a new phone number.
static Gorev<> degiseniYaz(ApiIstemci &api, QJsonObject k, QJsonObject acilista, QJsonObject veri)
{
    // Say the form opened with rights A and B, another device took B away, and here just the phone
    // changed. The rights equal those at opening, so the present A is sent, while the new phone
    // differs and stays. A typed password isn't in acilista and therefore stays too. What is null
    // or missing there keeps the form's value, and if the user isn't found, the form goes out as
    // it is.
    for (const QJsonObject &simdiki : nesneler((co_await api.get("kullanicilar"))["kullanicilar"]))
        if (simdiki["id"] == k["id"])
            for (const QString &alan : veri.keys())
                if (veri[alan] == acilista[alan] && !simdiki[alan].isNull() && !simdiki[alan].isUndefined())
                    veri[alan] = simdiki[alan];
    co_await api.put(kullaniciYolu(k), veri);
}

Gorev<KullaniciFormu::Sonuc> KullaniciFormu::kaydet()
{
    ApiIstemci &api = apiSaglayici(kap);
    // veri() is called now, so the work uses the form as it stands at this click. A coroutine
    // lambda reads its captures from the closure and not from its own frame, so the closure has to
    // live until the work is done.
    const TekGonderim::Is gonder = [k = k, acilista = acilista, veri = veri(), &api]() -> Gorev<> {
        if (k.isEmpty())
            co_await api.post("kullanicilar", veri);
        else
            co_await degiseniYaz(api, k, acilista, veri);
    };
    // Somebody new who is there already gets what stands in the form now: rights may have been changed since. Anybody
    // else with that address is left alone: it is refused when it is sent again.
    const TekGonderim::Yapilmis yapilmis = [yeni = k.isEmpty(), veri = veri(), &api]() -> Gorev<bool> {
        if (!yeni)
            co_return false; // the same once more does no harm
        // The address alone could belong to somebody else, so the name must match as well and the
        // user must not have signed in yet. compare() gives 0 for equal texts, hence the negation;
        // a missing last sign-in reads as empty.
        for (const QJsonObject &biri : nesneler((co_await api.get("kullanicilar"))["kullanicilar"]))
            if (!biri["eposta"].toString().compare(veri["eposta"].toString(), Qt::CaseInsensitive) &&
                biri["ad_soyad"] == veri["ad_soyad"] && biri["son_giris"].toString().isEmpty()) {
                // The address was just matched and is left out, as it is when a known user is
                // edited. A password in the form goes along, so the one typed last is the one that
                // is sent.
                QJsonObject simdiki = veri; // the form may have changed since
                simdiki.remove("eposta");
                co_await api.put(kullaniciYolu(biri), simdiki);
                co_return true;
            }
        co_return false;
    };
    return yaz(
        this, [=, this] { return gonderim.gonder(gonder, yapilmis); }, "Kullanıcı kaydedildi.");
}
