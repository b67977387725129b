/*
 * Checks and writes staff cards, salary and payment movements, and leave. What can be judged from
 * the input alone is mostly checked first; what depends on stored rows is checked inside the
 * write, next to the change it protects. Single movements and the monthly run both end in
 * hareketYaz, which adds the movement and, for kinds that pay out, a matching row in the ledger of
 * the cash box or bank account. Deleting a movement takes that ledger row along in the same write.
 */
#include "personel_servisi.h"

#include "cekirdek/senkron/birlikte_yaz.h"
#include "cekirdek/senkron/turev_kimlik.h"
#include "moduller/kasa/para_hareketi.h"
#include "ortak/degisen_alanlar.h"
#include "ortak/kimlik.h"
#include "ortak/sorgu.h"
#include "temel/bicim.h"
#include "temel/metin.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

static const QString kartlar = "personeller";
static const QString hareketler = "personel_hareketleri";
static const QString izinler = "personel_izinleri";
static const QString sifir = "0.00";
static const QString tahakkuk = "tahakkuk";
static const QString personelYok = "Personel bulunamadı; bu arada silinmiş olabilir.";

// The keys are stored in the column tur and compared as text by the queries below, so changing one
// would cut off the rows already written. The labels also go into the summaries.
const QList<std::pair<QString, QString>> hareketTuruEtiketleri{
    {tahakkuk, "Maaş tahakkuku"}, {"prim", "Prim"},          {"kesinti", "Kesinti"},
    {"avans", "Avans"},           {"odeme", "Maaş ödemesi"},
};
const QList<std::pair<QString, QString>> izinTuruEtiketleri{
    {"yillik", "Yıllık izin"},
    {"ucretsiz", "Ücretsiz izin"},
    {"rapor", "Rapor"},
    {"mazeret", "Mazeret izni"},
};

bool alacakTuru(const QString &tur) { return tur == tahakkuk || tur == "prim"; }
// A deduction is in neither group: it lowers what is owed, but no money moves and no account is
// needed.
bool paraCikar(const QString &tur) { return tur == "avans" || tur == "odeme"; }

// ---------------------------------------------------------------- cards
Gorev<QString> PersonelServisi::kartKaydet(Alanlar degerler, Satir acilan)
{
    const QString id = acilan.metin("id");
    // An edit brings only the changed fields, so the name is taken from the card as it will be
    // after the edit. Otherwise a change of the phone number alone would look like a missing name.
    const QString ad = sonHali(acilan, degerler, u"ad_soyad").toString().trimmed();
    if (ad.isEmpty())
        throw KuralHatasi("Ad soyad zorunludur.");
    if (ond(degerler.deger(u"net_maas")).negatif())
        throw KuralHatasi("Net maaş negatif olamaz.");
    // An IBAN is checked only when it is among the given fields. It is then replaced by the form
    // that the check returns, so that is what gets stored.
    if (const QVariant *girilen = degerler.bul(u"iban")) {
        const auto iban = Kimlik::iban(girilen->toString());
        if (!iban)
            throw KuralHatasi(Kimlik::ibanKusuru);
        degerler.koy("iban", *iban);
    }

    const QString ozet = (id.isEmpty() ? "Yeni personel: " : "Personel güncellendi: ") + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        if (id.isEmpty())
            co_return co_await k.ekle(kartlar, degerler);
        // Comes before the update, so that a card deleted in the meantime ends the write with a
        // message instead of being changed.
        co_await k.canli(kartlar, id, personelYok);
        co_await k.guncelle(kartlar, id, degerler);
        co_return id;
    });
}

Gorev<> PersonelServisi::kartSil(Satir personel)
{
    co_await yazici.islem(
        "Personel silindi: " + personel.metin("ad_soyad"), [id = personel.metin("id")](IslemKurucu &k) -> Gorev<> {
            // Asked in the same write as the deletion, so the answer still holds when the card
            // goes.
            if (co_await k.bagliVar(hareketler, "personel_id", id))
                throw KuralHatasi("Hareketi olan personel silinemez; işten çıkış tarihi girip pasife alın.");
            co_await k.sil(kartlar, id);
        });
}

// ---------------------------------------------------------------- what a person is owed and paid
static void hareketDenetle(const PersonelHareketi &h)
{
    // Rounds to the two digits that are stored before comparing: 0.004 is positive, but would be
    // written as 0.00, so it is refused.
    if (!h.tutar.y(2).pozitif())
        throw KuralHatasi("Tutar sıfırdan büyük olmalıdır.");
    if (paraCikar(h.tur) && h.yer.id.isEmpty())
        throw KuralHatasi("Kasa veya banka hesabından biri seçilmelidir.");
    // Checks the form alone: four digits, a hyphen, two digits. The form matters because months
    // are compared as text and the id of a salary is derived from this one. Unlike $, \z doesn't
    // let a line break through at the end.
    static const QRegularExpression ay("\\A[0-9]{4}-[0-9]{2}\\z");
    if (h.tur == tahakkuk && !ay.match(h.donem).hasMatch())
        throw KuralHatasi("Dönem seçilmelidir.");
}

// Of salaries that were taken back. Another device may have owed the same month meanwhile, under the id of one of them:
// that goes along, or, when it is of another amount, whoever comes second is refused. So no month stands twice.
static Gorev<> geriAlinanlariSil(IslemKurucu &k, Satir personel, QString donem, QString yeniId)
{
    // Walks through the ids that this person and month can have, in order, until it meets the new
    // one. If that is the id of attempt 2, those of attempts 0 and 1 are deleted; if it is that of
    // attempt 0, nothing is. The loop has no other way to finish, so yeniId must come from the
    // same series.
    for (int deneme = 0;; ++deneme) {
        const QString eski = turevKimlik(personel, hareketler, donem, deneme);
        if (eski == yeniId)
            co_return;
        try {
            co_await butunSil(k, hareketler, eski);
        } catch (const DonemKilitliHatasi &) { // no device can post there any more
        }
    }
}

// Writes the movement and what it pays, and gives its id. The summary of the write is that of a single one.
static Gorev<QString> hareketYaz(IslemKurucu &k, PersonelHareketi h, Satir personel)
{
    const bool odenir = paraCikar(h.tur);
    // For a kind that pays nothing, an account left in the input is dropped here and doesn't reach
    // the row.
    const ParaYeri yer = odenir ? h.yer : ParaYeri();
    // Must be known before the next step, which stops at this id. Kinds other than a salary get a
    // fresh id, since the same person may have several of them in a month.
    const QString id = h.tur == tahakkuk ? co_await k.turevId(hareketler, personel, h.donem) : YerelYazici::yeniId();
    if (h.tur == tahakkuk)
        co_await geriAlinanlariSil(k, personel, h.donem, id);
    // One value for both rows ties the movement to its payment; without a payment it stays null.
    const QVariant bagId = odenir ? QVariant(YerelYazici::yeniId()) : QVariant();
    const QString tarih = Bicim::sunucuTarih(h.tarih);
    const QString tutar = h.tutar.m(2);
    const QString ozet = gorunenAd(hareketTuruEtiketleri, h.tur) + ": " + personel.metin("ad_soyad") +
                         (h.donem.isEmpty() ? QString() : u" (%1)"_s.arg(h.donem));
    // Just one of borc and alacak carries the amount: a bonus of 500 is written as alacak 500.00
    // and borc 0.00, an advance the other way round. The balance is the sum of alacak minus borc.
    // The month is stored only for a salary, and benzeriVar relies on it being empty for the other
    // kinds.
    co_await k.ekle(hareketler,
                    {{"personel_id", h.personelId},
                     {"tarih", tarih},
                     {"tur", h.tur},
                     {"donem", h.tur == tahakkuk ? h.donem : ""},
                     {"aciklama", h.aciklama.isEmpty() ? ozet : h.aciklama},
                     {"borc", alacakTuru(h.tur) ? sifir : tutar},
                     {"alacak", alacakTuru(h.tur) ? tutar : sifir},
                     {"kasa_id", yer.sutunda(u"kasa_id")},
                     {"banka_hesap_id", yer.sutunda(u"banka_hesap_id")},
                     {"bag_id", bagId}},
                    id);
    if (odenir) {
        // The ledger row names the movement as its source, and hareketSil looks the payment up by
        // the same id and the word "personel". Amount and date are those of the movement, so the
        // two rows agree.
        const DefterSatiri para = defterSatiri(yer, false, h.tutar, tarih,
                                               {{"islem_turu", "personel"},
                                                {"aciklama", ozet},
                                                {"kaynak_tur", "personel"},
                                                {"kaynak_id", id},
                                                {"bag_id", bagId}});
        co_await k.ekle(para.tablo, para.alanlar);
    }
    k.ozetVer(ozet + " · " + tutar + " TL");
    co_return id;
}

// Also one that another device has deleted without knowing of a movement: what stands open is still settled.
static Gorev<Satir> hareketGoren(IslemKurucu &k, QString id)
{
    // With a movement the card is read whether deleted or not; without one, or when no card is
    // found, it must be a live one, and canli refuses the rest.
    if (co_await k.bagliVar(hareketler, "personel_id", id))
        if (const auto personel = co_await k.veritabani.satirOku(kartlar, id))
            co_return *personel;
    co_return co_await k.canli(kartlar, id, personelYok);
}

Gorev<QString> PersonelServisi::hareket(PersonelHareketi h)
{
    hareketDenetle(h);
    co_return co_await yazici.islem(QString(), [h](IslemKurucu &k) -> Gorev<QString> {
        const Satir personel = co_await hareketGoren(k, h.personelId);
        if (paraCikar(h.tur))
            co_await tlYeriDenetle(k, h.yer);
        // The lookup runs only for a salary. It counts live rows alone, so a salary that was
        // deleted doesn't keep the month from being entered again.
        const bool var = h.tur == tahakkuk && co_await k.veritabani.isle([h](VtDosyasi &d) {
            return d
                .tek("SELECT 1 FROM personel_hareketleri WHERE personel_id = ? AND tur = 'tahakkuk' AND donem = ?"
                     " AND silindi = 0",
                     {h.personelId, h.donem})
                .has_value();
        });
        if (var)
            throw KuralHatasi(u"Bu personele %1 dönemi maaşı zaten tahakkuk ettirilmiş."_s.arg(h.donem));
        co_return co_await hareketYaz(k, h, personel);
    });
}

Gorev<bool> PersonelServisi::benzeriVar(PersonelHareketi h)
{
    // No match forms no group and two matches fail the HAVING, so a row comes back for exactly
    // one. As either borc or alacak is zero, their sum is the amount, and it is compared in whole
    // hundredths to avoid differences between decimals. A row without cash box and bank account
    // falls back to ?4 and so matches whatever place is given, which lets bonuses and deductions
    // be found too.
    co_return co_await veritabani.okumaIsi([h](VtDosyasi &d) {
        return d
            .tek("SELECT 1 FROM personel_hareketleri WHERE personel_id = ?1 AND tarih = ?2 AND tur = ?3 AND donem = ''"
                 " AND silindi = 0 AND COALESCE(kasa_id, banka_hesap_id, ?4) = ?4 AND " +
                     Sorgu::kurus("(borc + alacak)") + " = " + Sorgu::kurus("?5") +
                     " GROUP BY personel_id HAVING COUNT(*) = 1",
                 {h.personelId, Bicim::sunucuTarih(h.tarih), h.tur, h.yer.id, h.tutar.m(2)})
            .has_value();
    });
}

Gorev<> PersonelServisi::hareketSil(Satir hareket)
{
    co_await yazici.islem("Personel hareketi silindi", [id = hareket.metin("id")](IslemKurucu &k) -> Gorev<> {
        // Stops a second deletion of the same movement before its payment is touched.
        co_await k.canli(hareketler, id, "Hareket bulunamadı; bu arada silinmiş olabilir.");
        const QList<TabloHali> odemeler = co_await islemHali(k, id, "personel");
        for (const TabloHali &h : odemeler)
            for (const Satir &odeme : h.eskiler)
                co_await k.sil(h.tablo, odeme.metin("id"));
        co_await butunSil(k, hareketler, id); // another device may have posted the month with another amount
    });
}

// Those who worked in that month, for a salary, and haven't been given it yet.
static QFuture<Satirlar> maasBekleyenler(IslemKurucu &k, const QString &donem)
{
    // Dates are cut to year and month and compared as text, which follows the calendar because the
    // year comes first. Somebody who came on 2024-05-20 and left on 2024-07-03 is included for
    // 2024-05, 2024-06 and 2024-07, but not for 2024-08, provided the card is still active. A
    // missing start date counts as early enough, a missing end date as still employed. A salary
    // that rounds to zero hundredths is left out, as hareketDenetle would refuse it.
    return k.veritabani.isle([donem, sirket = k.sirketId()](VtDosyasi &d) {
        return d.oku("SELECT * FROM personeller WHERE sirket_id = ?1 AND silindi = 0 AND aktif = 1"
                     " AND ROUND(net_maas * 100) > 0 AND substr(COALESCE(giris_tarihi, ''), 1, 7) <= ?2"
                     " AND (COALESCE(cikis_tarihi, '') = '' OR substr(cikis_tarihi, 1, 7) >= ?2)"
                     " AND id NOT IN (SELECT personel_id FROM personel_hareketleri WHERE sirket_id = ?1"
                     " AND tur = 'tahakkuk' AND donem = ?2 AND silindi = 0)",
                     {sirket, donem});
    });
}

Gorev<int> PersonelServisi::topluTahakkuk(QString donem, QDate tarih)
{
    // All salaries are one write: an error with one person leaves nobody with a salary from this
    // run.
    co_return co_await yazici.islem(QString(), [=](IslemKurucu &k) -> Gorev<int> {
        const Satirlar bekleyenler = co_await maasBekleyenler(k, donem);
        if (bekleyenler.isEmpty())
            throw KuralHatasi(donem +
                              " dönemi için tahakkuk edilecek personel yok (hepsi işlenmiş veya maaş tanımlı değil).");
        k.ozetVer(u"Toplu maaş tahakkuku %1: %2 personel"_s.arg(donem).arg(bekleyenler.size()));
        for (const Satir &personel : bekleyenler) {
            // Needs no account, because a salary that is owed pays nothing yet.
            const PersonelHareketi maas{.personelId = personel.metin("id"),
                                        .tarih = tarih,
                                        .tur = tahakkuk,
                                        .tutar = ond(personel["net_maas"]),
                                        .donem = donem};
            try {
                hareketDenetle(maas);
            } catch (const KuralHatasi &h) { // all wait for this one, so it is named
                throw KuralHatasi(u"%1 için maaş tahakkuk ettirilemedi: %2"_s.arg(personel.metin("ad_soyad"), h.mesaj));
            }
            co_await hareketYaz(k, maas, personel);
            // Another device may have raised the salary meanwhile: then the service refuses the old one.
            co_await k.guncelle(kartlar, maas.personelId, {}, Gonderilen::ButunSatir);
        }
        co_return int(bekleyenler.size());
    });
}

// ---------------------------------------------------------------- leave
int isGunleri(QDate ilk, QDate son)
{
    // Each full week has five working days, whatever day it starts on; only the rest has to be
    // looked at. From Friday 2024-06-07 to Tuesday 2024-06-18 there are 12 days: one week gives 5,
    // and the 5 left over, Friday to Tuesday, add 3, which makes 8. son must not be before ilk.
    const qint64 gun = ilk.daysTo(son) + 1;
    qint64 sayi = gun / 7 * 5;
    // The leftover days fall on the same weekdays as the first days of the range, so they are
    // counted from ilk.
    for (int i = 0; i < gun % 7; ++i)
        sayi += ilk.addDays(i).dayOfWeek() <= Qt::Friday;
    return int(sayi);
}

Gorev<QString> PersonelServisi::izinKaydet(Alanlar degerler, Satir acilan)
{
    const QString id = acilan.metin("id");
    // Both days and their number make sense only together: all as the user saw them, or none.
    const QStringList gunler{"baslangic", "bitis", "gun"};
    const bool gunDegisti = std::ranges::any_of(gunler, [&](const QString &ad) { return degerler.bul(ad); });
    // If only the end was changed, the start and the number of days are filled in from the opened
    // record, so the checks below see a complete set.
    if (gunDegisti)
        for (const QString &ad : gunler)
            degerler.koy(ad, sonHali(acilan, degerler, ad));
    // Dates are text with the year first, so comparing the text compares the days. If none of the
    // three was changed, both sides are missing and the check passes.
    if (degerler.deger(u"bitis").toString() < degerler.deger(u"baslangic").toString())
        throw KuralHatasi("İzin bitişi başlangıçtan önce olamaz.");
    if (ond(degerler.deger(u"gun")).negatif())
        throw KuralHatasi("İzin günü negatif olamaz.");

    co_return co_await yazici.islem(
        id.isEmpty() ? "İzin kaydı" : "İzin güncellendi", [=](IslemKurucu &k) -> Gorev<QString> {
            if (id.isEmpty())
                co_return co_await k.ekle(izinler, degerler);
            co_await k.canli(izinler, id, "İzin bulunamadı; bu arada silinmiş olabilir.");
            // Changed days send the whole row, so that the three values travel together; otherwise
            // the changed fields are enough.
            co_await k.guncelle(izinler, id, degerler, gunDegisti ? Gonderilen::ButunSatir : Gonderilen::Degisenler);
            co_return id;
        });
}

Gorev<> PersonelServisi::izinSil(Satir izin)
{
    co_await yazici.islem("İzin silindi",
                          [id = izin.metin("id")](IslemKurucu &k) -> Gorev<> { co_await k.sil(izinler, id); });
}
