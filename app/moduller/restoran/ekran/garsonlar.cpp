/*
 * Lets a user with the right "restoran.ayarlar" list, add, change and delete waiters. The window
 * supplies texts, a row and a form to AdliKayitPenceresi, which loads the list, answers the
 * buttons and loads again after a form has closed. The form gathers its fields into one JSON
 * object and sends it through an AdliKayit. It is also given the newest list, which the AdliKayit
 * takes when it is made.
 */
#include "garsonlar.h"

#include "adli_kayitlar.h"
#include "masa_karti.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "temel/metin.h"

// Used both as the last part of the service's path and as the key of the list in its answer.
static const QString tur = "garsonlar";

// ---------------------------------------------------------------- one of them
namespace {
class GarsonFormu : public FormPenceresi<> {
public:
    // An empty `garson` means a new one. A missing "aktif" counts as true, so a new waiter starts
    // out active, while a missing "yetkili" goes through `bayrak` like any other value.
    GarsonFormu(Kap &kap, const QJsonObject &garson, const QJsonObject &liste)
        : FormPenceresi({.baslik = garson.isEmpty() ? "Yeni Garson" : "Garsonu Düzenle",
                         .ikon = "restoran",
                         .renk = restoranRengi,
                         .genislik = 420})
        , kayit(kap, tur, garson, liste)
        , ad(new MetinAlani("Ad", {.deger = adisyon::metin(garson, "ad"), .zorunlu = true, .uzunluk = 60}))
        , yetkili(
              new OnayKutusu("Şef garson", json::bayrak(garson["yetkili"]), "İkram, iptal ve masa boşaltma yapabilir."))
        , aktif(new OnayKutusu("Aktif", garson["aktif"].isUndefined() || json::bayrak(garson["aktif"]),
                               "Pasif garson PIN ile giremez."))
    {
        const bool yeni = garson.isEmpty();
        pin = new MetinAlani(
            yeni ? "PIN (4–6 rakam)" : "Yeni PIN (değişmeyecekse boş bırakın)",
            {.zorunlu = yeni, .uzunluk = 6, .izinli = "0123456789", .gizli = true, .dogrula = [](const QString &metin) {
                 // An empty text passes here, since `zorunlu` decides whether a PIN is needed at
                 // all: "12" is refused, "1234" is taken. The upper limit and the digits are left
                 // to `uzunluk` and `izinli`.
                 return metin.isEmpty() || metin.size() >= 4 ? QString() : "PIN 4–6 haneli rakam olmalı.";
             }});
        // For on-screen keyboards: offer digits, don't show what is typed and don't keep it for
        // suggestions.
        pin->girdi()->setInputMethodHints(Qt::ImhDigitsOnly | Qt::ImhHiddenText | Qt::ImhSensitiveData);
        govdeVer(sutun({ad, pin, yetkili, aktif}, 12));
    }

protected:
    Gorev<Sonuc> kaydet() override
    {
        QJsonObject veri{{"ad", ad->deger().trimmed()}, {"yetkili", yetkili->deger()}, {"aktif", aktif->deger()}};
        // An empty field is left out of the request and not sent as an empty PIN, because on an
        // existing waiter it means that the PIN stays.
        if (!pin->deger().isEmpty())
            veri["pin"] = pin->deger();
        // `kaydet` is no coroutine: it returns the task of `yaz`, and its locals are gone while
        // that is awaited. `veri` is therefore captured by value.
        return yaz(this, [=, this] { return kayit.gonder(veri); });
    }

private:
    AdliKayit kayit;
    MetinAlani *ad;
    MetinAlani *pin;
    OnayKutusu *yetkili;
    OnayKutusu *aktif;
};

// ---------------------------------------------------------------- all of them
class GarsonSatiri : public QWidget {
public:
    GarsonSatiri()
        : duzenle(new IkonDugmesi("duzenle", "Düzenle", parmak, 18))
        , sil(new IkonDugmesi("sil", "Sil", parmak, 18, R::hata))
        , ad(new Yazi({}, yaziTipi(14, QFont::Bold), R::metin, true))
        , sef(new Rozet("Şef garson", RozetTuru::bilgi))
        , pasif(new Rozet("Pasif", RozetTuru::notr))
    {
        // Draws from the labels, not from the record: the first letter of the name, or "?" when it
        // is blank, paler while the badge `pasif` is shown. isHidden() is asked because
        // isVisible() would also be false for a badge whose window isn't on the screen yet.
        basHarf = new Cizim({parmak, parmak}, [this](QPainter &p, const QRectF &r) {
            const QString metin = ad->text().trimmed();
            yuvarlak(p, r, r.height() / 2, R::saydam(restoranRengi, pasif->isHidden() ? .22 : .09));
            p.setFont(yaziTipi(16, QFont::Bold));
            p.setPen(pasif->isHidden() ? restoranRengi.darker(150) : R::ikincil);
            p.drawText(r, Qt::AlignCenter, metin.isEmpty() ? "?" : buyukHarf(metin.left(1)));
        });
        auto *adYeri = sutun({esnek(), new Akis({ad, sef, pasif}, 8, 4), esnek()});
        setLayout(pay(satir({basHarf, bosluk(12), esnek(adYeri), bosluk(8), duzenle, sil}), 0, 6, 0, 6));
    }
    void ver(const QJsonObject &yeni)
    {
        // After a reload most rows may get the record they have, and then nothing is set or
        // painted.
        if (std::exchange(kayit, yeni) == yeni)
            return;
        const bool aktif = json::bayrak(yeni["aktif"]);
        ad->setText(adisyon::metin(yeni, "ad"));
        ad->renkVer(aktif ? R::metin : R::ikincil);
        sef->setVisible(json::bayrak(yeni["yetkili"]));
        pasif->setVisible(!aktif);
        // The disc reads the labels only when it paints, so it has to be told that they have
        // changed.
        basHarf->update();
    }

    IkonDugmesi *const duzenle;
    IkonDugmesi *const sil;
    QJsonObject kayit;

private:
    Yazi *ad;
    Rozet *sef;
    Rozet *pasif;
    QWidget *basHarf;
};

class GarsonlarPenceresi : public AdliKayitPenceresi<GarsonSatiri> {
public:
    explicit GarsonlarPenceresi(Kap &kap)
        : AdliKayitPenceresi(kap,
                             {.baslik = "Garsonlar",
                              .ikon = "restoran",
                              .renk = restoranRengi,
                              .genislik = 520,
                              .boy = 440,
                              .kaydetMetni = {},
                              .vazgecMetni = "Kapat"},
                             {.tur = tur,
                              .bilgi = {.ikon = "kimlik",
                                        .vurgu = "Garsonlar kullanıcı değildir.",
                                        .aciklama = "Restorandaki cihazı bir kez \"Garson (Masa Ekranı)\" yetkili bir "
                                                    "kullanıcıyla açın; garsonlar masaya dokununca kendi PIN'leriyle "
                                                    "geçer. Şef garson ikram ve iptal yapabilir.",
                                        .renk = R::marka},
                              .yok = "Henüz garson yok. Garson eklemezseniz masa ekranı PIN sormaz; siparişlere "
                                     "oturumdaki kullanıcının adı yazılır.",
                              .yeni = "Yeni Garson",
                              .silBasligi = "Garsonu sil",
                              .silSorusu = " silinsin mi? PIN ile artık giriş yapamaz."})
    {
        // Called here and not by the base's constructor, in which virtual calls wouldn't reach
        // this class yet.
        kur();
    }

private:
    Gorev<bool> formuAc(const QJsonObject &garson) override
    {
        // `yanit` is the list as last loaded. The result isn't needed for the refresh: the base
        // loads again either way.
        return formAc(this, new GarsonFormu(kap, garson, yanit));
    }
};
} // namespace

// If `yetkiIste` says no, the task ends without a window; otherwise it lasts until the window is
// closed.
Gorev<> garsonlariYonet(QWidget *kimden, Kap &kap)
{
    if (yetkiIste(kimden, kap, "restoran.ayarlar"))
        co_await formAc(kimden, new GarsonlarPenceresi(kap));
}
