/*
 * Turns each request to change a task or a note into one call of yazici.islem, with a line of
 * summary and a coroutine that does the writing. Changes to an existing task read its row again
 * inside that coroutine, and what they decide rests on this fresh row, not on the one the caller
 * saw. Finishing a task through durum also leads to sonrakiniEkle, which works out the follower's
 * id and due date from the finished row. The free functions at the top hold no state and translate
 * keys and dates.
 */
#include "gorev_servisi.h"

#include "cekirdek/senkron/turev_kimlik.h"
#include "moduller/cari/cari_servisi.h"
#include "ortak/degisen_alanlar.h"
#include "ortak/donem.h"
#include "temel/bicim.h"

static const QString gorevler = "gorevler";
static const QString bitti = "bitti";
static const QString gorevYok = "Görev bulunamadı; bu arada silinmiş olabilir.";

const GorevAdlari gorevDurumlari{{"yapilacak", "Yapılacak"}, {"devam", "Devam ediyor"}, {bitti, "Bitti"}};
const GorevAdlari gorevOncelikleri{{"dusuk", "Düşük"}, {"normal", "Normal"}, {"yuksek", "Yüksek"}};
const GorevAdlari gorevTekrarlari{
    {"", "Tekrar yok"}, {"gunluk", "Her gün"}, {"haftalik", "Her hafta"}, {"aylik", "Her ay"}};
const GorevAdlari gorusmeTurleri{
    {"telefon", "Telefon"}, {"ziyaret", "Ziyaret"}, {"eposta", "E-posta"}, {"diger", "Diğer"}};

QString gorevAdi(const GorevAdlari &adlar, const QString &anahtar)
{
    const auto yer = std::ranges::find(adlar, anahtar, &GorevAdlari::value_type::first);
    return yer == adlar.end() ? QString() : yer->second;
}

// ---------------------------------------------------------------- when it is due
bool gecikti(const Satir &gorev, const QDateTime &simdi)
{
    // A task whose due date is missing or can't be read is not late, because the invalid date
    // fails the first test.
    const QDateTime son = Bicim::tarihCoz(gorev["son_tarih"]);
    return son.isValid() && son < simdi && gorev.metin("durum") != bitti;
}

QString sonTarihMetni(const QVariant &deger)
{
    const QDateTime an = Bicim::tarihCoz(deger);
    if (!an.isValid())
        return "—";
    return an.time().hour() || an.time().minute() ? Bicim::tarihSaat(an) : Bicim::tarih(an);
}

// The seconds are a literal 00, so 14:35:59 is stored as 14:35:00. The first seven characters are
// year and month, which ayinGunu compares in SQL.
QString saklananAn(const QDateTime &an) { return an.toString(u"yyyy-MM-dd HH:mm:00"); }

QDateTime sonrakiAn(const QDateTime &an, const QString &tekrar)
{
    // Whatever is neither daily nor weekly counts as monthly here, even an empty key, so a caller
    // has to rule out tasks without repetition first, as sonrakiniEkle does.
    return tekrar == "gunluk" ? an.addDays(1) : tekrar == "haftalik" ? an.addDays(7) : an.addMonths(1);
}

// ---------------------------------------------------------------- tasks
static void denetle(const Satir &simdiki, const Alanlar &degisenler)
{
    // The rules look at the row and the changes together, since a change may carry just one of two
    // fields that depend on each other: clearing the due date fails if the stored task repeats.
    const auto alan = [&](QStringView ad) { return sonHali(simdiki, degisenler, ad).toString().trimmed(); };
    if (alan(u"baslik").isEmpty())
        throw KuralHatasi("Görev başlığı zorunludur.");
    if (!alan(u"tekrar").isEmpty() && alan(u"son_tarih").isEmpty())
        throw KuralHatasi("Tekrarlayan görevde son tarih zorunludur.");
}

// A finished task says since when.
static void durumVer(Alanlar &degerler, const QString &yeni)
{
    degerler.koy("durum", yeni);
    degerler.koy("tamamlanma", yeni == bitti ? QVariant(simdiStr()) : QVariant());
}

Gorev<QString> GorevServisi::kaydet(Alanlar degerler, Satir acilan)
{
    const QString id = acilan.metin("id");
    // Checked against the row as it was opened, so that a plain mistake in the form fails before
    // islem is called.
    denetle(acilan, degerler);
    const QString ozet =
        (id.isEmpty() ? "Yeni görev: " : "Görev güncellendi: ") + sonHali(acilan, degerler, u"baslik").toString();
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        if (const QString cariId = degerler.deger(u"cari_id").toString(); !cariId.isEmpty())
            co_await canliCari(k, cariId);
        const Satir simdiki = id.isEmpty() ? Satir() : co_await k.canli(gorevler, id, gorevYok);
        denetle(simdiki, degerler); // another device may have changed the rest
        Alanlar yeni = degerler;
        // The time of completion moves only with a real change of state: saving a finished task
        // again as finished keeps the old time. For a new task the old state is empty, so one
        // entered as finished gets its time too.
        if (const QVariant *durum = degerler.bul(u"durum"); durum && durum->toString() != simdiki.metin("durum"))
            durumVer(yeni, durum->toString());
        if (id.isEmpty())
            co_return co_await k.ekle(gorevler, yeni);
        co_await k.guncelle(gorevler, id, yeni);
        co_return id;
    });
}

static const QString ayrim = "sonraki"; // of a task's id from that of the one before

// The day of the month that was meant. Where a month is too short for it, the task before tells.
static int ayinGunu(VtDosyasi &d, const Satir &gorev, QDate son)
{
    // Only the last day of a month with fewer than 31 days can be a shortened one. For a task due
    // on 28 February whose predecessor was due on 31 January the result is 31. If no task of the
    // month before leads to this id, the day stands as it is.
    if (son.day() == son.daysInMonth() && son.day() < 31)
        for (const Satir &onceki :
             d.oku("SELECT * FROM gorevler WHERE tekrar = 'aylik' AND substr(son_tarih, 1, 7) = ?",
                   {donem(son.addMonths(-1))}))
            if (turevIdBul(d, gorevler, onceki, ayrim) == gorev.metin("id"))
                return std::max(son.day(), Bicim::tarihCoz(onceki["son_tarih"]).date().day());
    return son.day();
}

// Its id follows from the finished task, so that there is one on all devices.
static Gorev<> sonrakiniEkle(IslemKurucu &k, Satir biten)
{
    const QString tekrar = biten.metin("tekrar");
    const QDateTime son = Bicim::tarihCoz(biten["son_tarih"]);
    const QString id = co_await k.turevId(gorevler, biten, ayrim);
    // The follower's id is the same each time, so a task that is reopened and finished again finds
    // the row already there and adds nothing.
    if (tekrar.isEmpty() || !son.isValid() || co_await k.veritabani.satirOku(gorevler, id))
        co_return;
    QDateTime sonraki = sonrakiAn(son, tekrar);
    if (tekrar == "aylik") {
        const int gun = co_await k.veritabani.isle([=](VtDosyasi &d) { return ayinGunu(d, biten, son.date()); });
        const QDate ay = sonraki.date();
        // After 31 January and 28 February, sonrakiAn gives 28 March, and gun = 31 moves it to 31
        // March. In April min(31, 30) gives the 30th. The time of day stays.
        sonraki.setDate({ay.year(), ay.month(), std::min(gun, ay.daysInMonth())});
    }
    // Counted from the old due date and not from the moment of finishing, so the follower of a
    // task finished very late may be late itself.
    Alanlar yeni{{"son_tarih", saklananAn(sonraki)}, {"durum", "yapilacak"}};
    for (const QString &alan : {"baslik", "aciklama", "cari_id", "atanan_id", "atanan_ad", "oncelik", "tekrar"})
        yeni.append({alan, biten[alan]});
    co_await k.ekle(gorevler, yeni, id);
}

Gorev<> GorevServisi::durum(Satir gorev, QString yeni)
{
    const QString ozet = "Görev " + gorevAdi(gorevDurumlari, yeni) + ": " + gorev.metin("baslik");
    co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<> {
        const Satir simdiki = co_await k.canli(gorevler, gorev.metin("id"), gorevYok);
        const QString onceki = simdiki.metin("durum");
        // A finished task is reopened only by someone who saw it as finished. Whoever still saw it
        // as open changes nothing.
        if (onceki == yeni || (onceki == bitti && gorev.metin("durum") != bitti))
            co_return;
        // On its way to the end a task is begun, so that somebody who has begun it on another device doesn't stand in
        // the way.
        if (onceki == "yapilacak" && yeni == bitti)
            co_await k.guncelle(gorevler, simdiki.metin("id"), {{"durum", "devam"}});
        Alanlar degerler;
        durumVer(degerler, yeni);
        co_await k.guncelle(gorevler, simdiki.metin("id"), degerler);
        // simdiki was read before the updates, but the fields that the follower copies are not
        // touched by them.
        if (yeni == bitti)
            co_await sonrakiniEkle(k, simdiki);
    });
}

Gorev<> GorevServisi::sil(Satir gorev)
{
    co_await yazici.islem("Görev silindi: " + gorev.metin("baslik"),
                          [id = gorev.metin("id")](IslemKurucu &k) -> Gorev<> { co_await k.sil(gorevler, id); });
}

// ---------------------------------------------------------------- notes
Gorev<QString> GorevServisi::notKaydet(QString cariId, QString metin, QDateTime an, QString tur)
{
    metin = metin.trimmed();
    if (metin.isEmpty())
        throw KuralHatasi("Not boş olamaz.");
    // The note keeps the name itself as text, or an empty one when there is no user information.
    const auto &bilgi = oturum.deger().bilgi;
    const Alanlar degerler{{"cari_id", cariId},
                           {"tarih", saklananAn(an)},
                           {"tur", tur},
                           {"not_metni", metin},
                           {"kullanici_ad", bilgi ? bilgi->adSoyad() : ""}};
    co_return co_await yazici.islem("Görüşme notu", [=](IslemKurucu &k) -> Gorev<QString> {
        co_await canliCari(k, cariId);
        co_return co_await k.ekle("cari_notlari", degerler);
    });
}

Gorev<> GorevServisi::notSil(Satir gorusme)
{
    co_await yazici.islem("Görüşme notu silindi", [id = gorusme.metin("id")](IslemKurucu &k) -> Gorev<> {
        co_await k.sil("cari_notlari", id);
    });
}
