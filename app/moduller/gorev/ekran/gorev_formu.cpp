/*
 * Builds the form for a new task or for an existing row and saves what was changed. Fields are
 * bound to columns through one KayitAlanlari, while the due date and the assignee are worked out
 * from fields that don't match a single column. On saving, the changed columns go to the service
 * together with the row the form started from.
 */
#include "gorev_formu.h"

#include "gorev_gorunumu.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/ekran/cari_sec.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/yetki_iste.h"

namespace {
// The choice can be cleared, since a task needs no account.
class IlgiliCari : public SeciciAlan {
public:
    IlgiliCari(Kap &kap, const Satir &cari)
        : SeciciAlan("Cari (isteğe bağlı)", {.sec = [this, &kap] { return cariSec(this, kap); },
                                             .metin = kodluCariAdi,
                                             .deger = cari,
                                             .temizlenir = true})
    {
    }
};

class SaatAlani : public MetinAlani { // "9:05" or "9.05"; none is midnight
public:
    // Midnight is shown as an empty field, the reverse of what saat() reads, so a stored 00:00
    // survives opening and saving. An invalid time has the hour -1 and passes the test, but prints
    // as an empty string too.
    explicit SaatAlani(const QTime &ilk)
        : MetinAlani("Saat (SS:DD)", {.deger = ilk.hour() || ilk.minute() ? ilk.toString("HH:mm") : QString(),
                                      .yerTutucu = "14:30",
                                      .uzunluk = 5,
                                      .izinli = "0123456789:."})
    {
    }
    QTime saat() const
    {
        // "9.05" becomes "9:05" and is read as 09:05, while "25:00" gives an invalid time, which
        // kusur() turns into the message.
        const QString metin = deger().trimmed().replace('.', ':');
        return metin.isEmpty() ? QTime(0, 0) : QTime::fromString(metin, "H:mm");
    }

protected:
    QString kusur() const override { return saat().isValid() ? QString() : "Saat SS:DD biçiminde olmalı."; }
};

// Checks day and time together, because a time alone would be lost: without a day the form saves
// no due date at all. The time field must therefore be created first.
class SonTarihAlani : public TarihAlani {
public:
    SonTarihAlani(const QDate &ilk, const SaatAlani *saat) : TarihAlani("Son tarih", {.deger = ilk}), saat(saat) {}

protected:
    QString kusur() const override
    {
        // Tests the typed text and not the date value, so a half-typed date still goes to the base
        // class's own check. An untouched time raises no complaint.
        const bool yalnizSaat = girdi()->text().isEmpty() && saat->degismis() && !saat->deger().isEmpty();
        return yalnizSaat ? "Son tarih de girilmelidir." : TarihAlani::kusur();
    }

private:
    const SaatAlani *const saat;
};
} // namespace

// Of a new task the user is in charge; of another one whoever it was, until somebody else is chosen.
static SecimAlani<> *kimeAlani(const Satir &gorev)
{
    Secenekler<QString> kimler{{"ben", "Bana"}, {"herkes", "Herkese (atanmamış)"}};
    // The current assignee is offered only if there is one, so "mevcut" can't be chosen for a new
    // or an unassigned task.
    const bool atanmis = !gorev.metin("atanan_id").isEmpty();
    if (atanmis)
        kimler.append({"mevcut", gorev.metin("atanan_ad")});
    return new SecimAlani<>("Kime", kimler, {.deger = gorev.bos() ? "ben" : atanmis ? "mevcut" : "herkes"});
}

Gorev<std::optional<QString>> gorevFormuAc(QWidget *kimden, Kap &kap, Satir gorev)
{
    // An empty row stands for a new task; the title, the right and the starting values follow from
    // it.
    const bool yeni = gorev.bos();
    // The condition before the question mark is the whole "or". A new task needs "gorev.olustur";
    // for an existing one that right is enough as well, and only a user without it is asked for
    // "gorev.duzenle".
    if (!yetkiIste(kimden, kap, yeni || yetkiVar(kap, "gorev.olustur") ? "gorev.olustur" : "gorev.duzenle"))
        co_return std::nullopt;

    const QDateTime son = Bicim::tarihCoz(gorev["son_tarih"]);
    KayitAlanlari alanlar(gorev);
    // Binds a choice to its column. The last argument counts for a new task only; an existing one
    // starts from its stored value. It captures by reference and must be used up before the wait
    // below.
    const auto secim = [&](const char *sutun, const QString &etiket, const GorevAdlari &adlar, const QString &yenide) {
        return alanlar.bagla(sutun, new SecimAlani<>(etiket, adlar, {.deger = yeni ? yenide : gorev.metin(sutun)}));
    };
    auto *baslik = alanlar.metin("baslik", "Başlık", {.zorunlu = true, .uzunluk = 120});
    auto *aciklama = alanlar.bagla(
        "aciklama",
        new CokSatirAlani("Açıklama", {.deger = gorev.metin("aciklama"), .uzunluk = 500, .satir = 2, .enCokSatir = 6}),
        [](const CokSatirAlani *a) { return a->deger().trimmed(); });
    // No account is saved as null and not as an empty string.
    auto *cari = alanlar.bagla("cari_id", new IlgiliCari(kap, cariKarti(gorev)),
                               [](const SeciciAlan *a) { return a->id().isEmpty() ? QVariant() : QVariant(a->id()); });
    auto *saat = new SaatAlani(son.time());
    auto *gun = new SonTarihAlani(son.date(), saat);
    // One column from two fields: 5 May with an empty time becomes 5 May 00:00, and without a
    // valid day the column is null whatever the time says.
    alanlar.deger("son_tarih", [=] {
        return gun->deger().isValid() ? QVariant(saklananAn(QDateTime(gun->deger(), saat->saat()))) : QVariant();
    });
    auto *oncelik = secim("oncelik", "Öncelik", gorevOncelikleri, "normal");
    auto *durum = secim("durum", "Durum", gorevDurumlari, "yapilacak");
    auto *tekrar = secim("tekrar", "Tekrar", gorevTekrarlari, "");
    auto *kime = kimeAlani(gorev);
    const auto &bilgi = oturumSaglayici(kap).deger().bilgi;
    // Makes the function that gives one assignee column its value on saving. Id and name both ask
    // the same choice, so they change together; "mevcut" gives back the value the row had when the
    // form opened.
    const auto atanan = [=](const char *sutun, const QVariant &ben, const QVariant &herkes) {
        return [=, onceki = gorev[sutun]] {
            return kime->deger() == "ben" ? ben : kime->deger() == "herkes" ? herkes : onceki;
        };
    };
    // A task for everybody has a null id and an empty name. The list's filter for the user's own
    // tasks looks for that null.
    alanlar.deger("atanan_id", atanan("atanan_id", bilgi ? bilgi->kullaniciId() : QString(), QVariant()));
    alanlar.deger("atanan_ad", atanan("atanan_ad", bilgi ? bilgi->adSoyad() : QString(), ""));

    co_return co_await formAc(
        kimden, {.baslik = yeni ? "Yeni Görev" : "Görev", .ikon = "gorev", .renk = gorevModulRengi, .genislik = 600},
        new AlanIzgarasi(
            2, {genisAlan(baslik), genisAlan(aciklama), genisAlan(cari), gun, saat, oncelik, durum, tekrar, kime}),
        [=, &servis = gorevServisiSaglayici(kap)] {
            return yaz(
                baslik, [=, &servis] { return servis.kaydet(alanlar.degisenler(), gorev); }, "Görev kaydedildi.");
        });
}
