/*
 * Keeps the list of couriers and lets the user pick one for an order that is leaving.
 * KuryelerPenceresi shows the records as KuryeSatiri rows and opens a KuryeFormu for a single one.
 * kuryeSec() doesn't use that window: it asks the service afresh, drops the inactive couriers and
 * offers the rest in KuryeSecimi. Its result has three cases that callers must keep apart: an id,
 * an empty text for no courier, and nothing at all.
 */
#include "kuryeler.h"

#include "adli_kayitlar.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "secenek_satiri.h"

static const QString tur = "kuryeler";
static const QColor mavi = R::c(0x2563EB);

// ---------------------------------------------------------------- one of them
namespace {
class KuryeFormu : public FormPenceresi<> {
public:
    // An empty `kurye` means a new courier: the title changes, the texts start empty, and the
    // missing `aktif` key falls back to true.
    KuryeFormu(Kap &kap, const QJsonObject &kurye, const QJsonObject &liste)
        : FormPenceresi(
              {.baslik = kurye.isEmpty() ? "Yeni Kurye" : "Kurye", .ikon = "kargo", .renk = mavi, .genislik = 420})
        , kayit(kap, tur, kurye, liste)
        , ad(new MetinAlani("Ad", {.deger = adisyon::metin(kurye, "ad"), .zorunlu = true, .uzunluk = 60}))
        , telefon(new MetinAlani("Telefon", {.deger = adisyon::metin(kurye, "telefon"), .uzunluk = 20}))
        , aktif(new OnayKutusu("Aktif", kurye["aktif"].toBool(true)))
    {
        // A hint for the keyboard on the screen, not a check of what gets stored.
        telefon->girdi()->setInputMethodHints(Qt::ImhDialableCharactersOnly);
        govdeVer(sutun({ad, telefon, aktif}, 12));
    }

protected:
    bool dogrula() override
    {
        // Trimmed just as kaydet() does it, so a name made of blanks alone counts as missing.
        if (!ad->deger().trimmed().isEmpty())
            return FormPenceresi::dogrula();
        bildir(this, "Kuryenin adını yazın.", RozetTuru::uyari);
        ad->setFocus();
        return false;
    }

    Gorev<Sonuc> kaydet() override
    {
        // The fields are read once, before the request, and the lambda holds its own copy; typing
        // during the wait doesn't change what is sent.
        const QJsonObject veri{
            {"ad", ad->deger().trimmed()}, {"telefon", telefon->deger().trimmed()}, {"aktif", aktif->deger()}};
        return yaz(this, [=, this] { return kayit.gonder(veri); });
    }

private:
    AdliKayit kayit;
    MetinAlani *ad;
    MetinAlani *telefon;
    OnayKutusu *aktif;
};

// ---------------------------------------------------------------- all of them
class KuryeSatiri : public QWidget {
public:
    KuryeSatiri()
        : duzenle(new IkonDugmesi("duzenle", "Düzenle", parmak, 18))
        , sil(new IkonDugmesi("sil", "Sil", parmak, 18, R::hata))
        , ad(new Yazi({}, yaziTipi(14, QFont::Bold), R::metin, true))
        , altMetin(new Yazi({}, yaziTipi(12.5), R::ikincil, true))
    {
        // The lambda reads `aktif` at each painting, so ver() has to call update() on the sign
        // after it changes the flag.
        simge = new Cizim({parmak, parmak}, [this](QPainter &p, const QRectF &r) {
            const QColor renk = aktif ? mavi : R::ikincil;
            yuvarlak(p, r, r.height() / 2, R::saydam(renk, .13));
            simgeCiz(p, "kargo", r.center(), 19, renk);
        });
        setLayout(
            pay(satir({simge, bosluk(12), esnek(sutun({esnek(), ad, altMetin, esnek()}, 1)), bosluk(8), duzenle, sil}),
                0, 6, 0, 6));
    }
    void ver(const QJsonObject &yeni)
    {
        // Stores the new record and compares it with the old one in one step. An unchanged record
        // leaves the row untouched.
        if (std::exchange(kayit, yeni) == yeni)
            return;
        aktif = yeni["aktif"].toBool();
        // Empty parts go before the join, so that no separator stands alone: an inactive courier
        // without a phone gives "Pasif", an active one without a phone gives nothing and the line
        // is hidden.
        QStringList alt{adisyon::metin(yeni, "telefon"), aktif ? "" : "Pasif"};
        alt.removeAll(QString());
        ad->setText(adisyon::metin(yeni, "ad"));
        ad->renkVer(aktif ? R::metin : R::ikincil);
        altMetin->setText(alt.join(" · "));
        altMetin->setVisible(!alt.isEmpty());
        simge->update();
    }

    IkonDugmesi *const duzenle;
    IkonDugmesi *const sil;
    QJsonObject kayit;

private:
    bool aktif = true;
    Yazi *ad;
    Yazi *altMetin;
    QWidget *simge;
};

class KuryelerPenceresi : public AdliKayitPenceresi<KuryeSatiri> {
public:
    explicit KuryelerPenceresi(Kap &kap)
        : AdliKayitPenceresi(
              kap,
              {.baslik = "Kuryeler",
               .ikon = "kargo",
               .renk = mavi,
               .genislik = 480,
               .boy = 420,
               .kaydetMetni = {},
               .vazgecMetni = "Kapat"},
              {.tur = tur,
               .bilgi = {.ikon = "kargo",
                         .vurgu = "Kuryeler kullanıcı değildir, programa girmez.",
                         .aciklama = "Paket yola çıkarken kurye seçilir; raporlarda kurye bazında görünür.",
                         .renk = R::marka},
               .yok = "Henüz kurye yok.",
               .yeni = "Yeni Kurye",
               .silBasligi = "Kuryeyi sil",
               .silSorusu = " silinsin mi? Geçmiş siparişlerde adı kalır."})
    {
        // Called in this body and not left to the base's constructor, where a virtual call would
        // not yet reach formuAc().
        kur();
    }

private:
    Gorev<bool> formuAc(const QJsonObject &kurye) override { return formAc(this, new KuryeFormu(kap, kurye, yanit)); }
};
} // namespace

Gorev<> kuryeleriYonet(QWidget *kimden, Kap &kap)
{
    // Asked before the window is built; without the permission the task ends with nothing shown.
    if (yetkiIste(kimden, kap, "restoran.ayarlar"))
        co_await formAc(kimden, new KuryelerPenceresi(kap));
}

// ---------------------------------------------------------------- who goes
namespace {
// A tap on a row is the whole answer: it closes the window with that row's id, so there is nothing
// to save.
class KuryeSecimi : public FormPenceresi<QString> {
public:
    explicit KuryeSecimi(const QList<QJsonObject> &kuryeler)
        : FormPenceresi(
              {.baslik = "Hangi kurye götürüyor?", .ikon = "kargo", .renk = mavi, .genislik = 420, .kaydetMetni = {}})
    {
        auto *liste = sutun({}, 2);
        QWidget *ilk = nullptr;
        // Used only within this constructor, hence the capture by reference. The click handler
        // inside outlives it and so copies the id.
        const auto secenek = [&](const SecenekBicimi &bicim, const QString &id) {
            auto *satir = new SecenekSatiri(bicim);
            connect(satir, &QAbstractButton::clicked, this, [this, id] { kapat(id); });
            liste->addWidget(satir);
            // Keeps the first row that was added. With no couriers that is the row for leaving
            // without one, so the focus has a place in either case.
            ilk = ilk ? ilk : satir;
        };
        for (const QJsonObject &k : kuryeler)
            secenek({"kargo", adisyon::metin(k, "ad"), adisyon::metin(k, "telefon"), mavi}, adisyon::metin(k, "id"));
        if (kuryeler.isEmpty()) {
            liste->addWidget((new Yazi("Kurye tanımlı değil. Paket Servis › Kuryeler'den ekleyebilirsiniz.",
                                       yaziTipi(13), R::ikincil))
                                 ->sarili());
            liste->addSpacing(10);
        }
        // Added even when the list is empty, so that an order can still leave. Its empty id is a
        // real answer, unlike giving up.
        secenek({.ikon = "ileri", .ad = "Kurye seçmeden yola çıkar", .renk = R::ikincil}, "");
        govdeVer(liste);
        ilkOdakVer(ilk);
    }
};
} // namespace

Gorev<std::optional<QString>> kuryeSec(QWidget *kimden, Kap &kap)
{
    // The screen may be destroyed while the request is under way. The pointer then turns null, and
    // no window is opened on a dead parent.
    const QPointer<QWidget> ekran = kimden;
    const auto yanit = co_await yaz(kimden, [&api = apiSaglayici(kap)] { return api.get("restoran/kuryeler"); });
    if (!yanit || !ekran)
        co_return std::nullopt;
    QList<QJsonObject> kuryeler = nesneler((*yanit)["kuryeler"]);
    // A record without the `aktif` key reads as false and is dropped too.
    kuryeler.removeIf([](const QJsonObject &k) { return !k["aktif"].toBool(); });
    co_return co_await formAc(ekran, new KuryeSecimi(kuryeler));
}
