/*
 * Decides which subscriptions are due on a day, keeps their records, and turns the due ones into
 * sales invoices. A run goes through `faturalariKes`, which calls `faturaKes` for one subscription
 * after the other; that has `faturaTaslagi` read subscription and account anew, saves the invoice
 * and then marks the period. The text that `donem` makes of the day ties these together: it goes
 * into the id of the invoice and into `son_donem`, and `bekliyor` compares it to tell what has
 * been billed. What has stopped being due since the list was read therefore drops out without an
 * error.
 */
#include "abonelik_servisi.h"

#include "cekirdek/senkron/birlikte_yaz.h"
#include "cekirdek/senkron/turev_kimlik.h"
#include "moduller/cari/cari_servisi.h"
#include "ortak/degisen_alanlar.h"
#include "ortak/donem.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

static const QString tablo = "abonelikler";

// ---------------------------------------------------------------- what is due
static bool yillik(const Satir &abonelik) { return abonelik.metin("periyot") == "yillik"; }

// The dates are compared as text, which works because year, month and day stand in that order with
// fixed widths; whatever follows the first ten characters is cut off.
static bool bekliyor(const Satir &a, QDate gun)
{
    const QString bugun = Bicim::sunucuTarih(gun);
    const QString baslangic = a.metin("baslangic").left(10);
    const QString bitis = a.metin("bitis").left(10);
    // Both ends belong to the term, and an empty `bitis` means no end. With `gun` 15 nothing is
    // due on the 14th, but from the 15th to the last day of the month it is, so a late run still
    // finds it.
    if (!a.bayrak("aktif") || baslangic > bugun || (!bitis.isEmpty() && bitis < bugun) || gun.day() < a.sayi("gun"))
        return false;
    const QString son = a.metin("son_donem");
    // Months that were missed are not made up for: with "2027-01" as the last period, a day in
    // April 2027 gives one invoice, for "2027-04".
    if (!yillik(a))
        return son != donem(gun); // one that is still to come is of a clock that was ahead
    // A yearly one is due in the month of its start alone. Started on 2025-03-10 with `gun` 5, it
    // is due from 10 March in 2025 and from 5 March in 2026; once "2026-03" is noted, the rest of
    // 2026 is closed. If that March goes by unbilled, the next chance is March 2027.
    return baslangic.mid(5, 2) == bugun.mid(5, 2) && son.left(4) != bugun.left(4);
}

Satirlar bekleyenAbonelikler(const Satirlar &abonelikler, QDate gun)
{
    Satirlar sonuc;
    std::ranges::copy_if(abonelikler, std::back_inserter(sonuc), [gun](const Satir &a) { return bekliyor(a, gun); });
    return sonuc;
}

// ---------------------------------------------------------------- the subscriptions themselves
Gorev<QString> AbonelikServisi::abonelikKaydet(Alanlar degerler, Satir acilan)
{
    // A change may come without the name when the user left it alone, so what is checked is the
    // name as it will be after the save.
    const QString ad = sonHali(acilan, degerler, u"ad").toString().trimmed();
    if (ad.isEmpty())
        throw KuralHatasi("Abonelik adı zorunludur.");
    // No invoice could be made of nothing. One that has no amount can still be made passive.
    if (const QVariant *tutar = degerler.bul(u"tutar"); tutar && !ond(*tutar).pozitif())
        throw KuralHatasi("Abonelik tutarı sıfırdan büyük olmalıdır.");
    // Looked at when one of the two dates is being changed, so that other fields of an older row
    // can still be saved. Start and end on the same day are accepted.
    const QString bitis = sonHali(acilan, degerler, u"bitis").toString();
    if ((degerler.bul(u"baslangic") || degerler.bul(u"bitis")) && !bitis.isEmpty() &&
        bitis < sonHali(acilan, degerler, u"baslangic").toString())
        throw KuralHatasi("Abonelik bitişi başlangıçtan önce olamaz.");

    const QString id = acilan.metin("id");
    const QString ozet = (id.isEmpty() ? "Abonelik: " : "Abonelik güncellendi: ") + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        // The account is checked for a new subscription and when it is exchanged for another.
        // Other changes go through whatever has become of the account.
        if (id.isEmpty() || degerler.bul(u"cari_id"))
            co_await canliCari(k, degerler.deger(u"cari_id").toString());
        if (id.isEmpty())
            co_return co_await k.ekle(tablo, degerler);
        // Comes before the update, so that a row deleted meanwhile ends with this message.
        co_await k.canli(tablo, id, "Abonelik bulunamadı; bu arada silinmiş olabilir.");
        co_await k.guncelle(tablo, id, degerler);
        co_return id;
    });
}

Gorev<> AbonelikServisi::abonelikSil(Satir abonelik)
{
    co_await yazici.islem("Abonelik silindi: " + abonelik.metin("ad"),
                          [id = abonelik.metin("id")](IslemKurucu &k) -> Gorev<> {
                              co_await k.guncelle(tablo, id, {{"aktif", 0}}); // told to whoever bills it meanwhile
                              co_await k.sil(tablo, id);
                          });
}

// ---------------------------------------------------------------- billing
// A long name is cut, never the period that tells one invoice from the next.
static QString faturaAciklamasi(const QString &ad, const QString &donemMetni)
{
    // The limit counts the suffix too. " (2027-01)" takes 10 characters and leaves 90 for the
    // name; " (2027)" takes 7 and leaves 93. If the cut would fall between the two halves of a
    // surrogate pair, one more character goes.
    constexpr qsizetype enCok = 100;
    const QString son = " (" + donemMetni + u')';
    qsizetype boy = std::min(ad.size(), enCok - son.size());
    if (boy < ad.size() && ad[boy].isLowSurrogate()) // half a letter
        --boy;
    return ad.left(boy) + son;
}

// The subscription's invoice as both stand now; none when there is nothing to bill.
static std::optional<FaturaTaslagi> faturaTaslagi(VtDosyasi &d, const QString &id, QDate gun)
{
    // The caller's row may be old, so whether it is due is decided again on the stored one.
    // Without this, a second run over the same list would bill the period again.
    const auto abonelik = d.satirOku(tablo, id);
    if (!abonelik || abonelik->bayrak("silindi") || !bekliyor(*abonelik, gun))
        return {};
    const auto cari = d.satirOku("cariler", abonelik->metin("cari_id"));
    if (!cari || cari->bayrak("silindi") || !cari->bayrak("aktif"))
        return {};

    const QString ad = abonelik->metin("ad");
    const QString hizmetId = abonelik->metin("hizmet_id");
    FaturaTaslagi t;
    // The same subscription and period lead to the same id, by which `faturaKes` recognises an
    // invoice that exists already.
    t.id = turevIdBul(d, "belgeler", *abonelik, donem(gun));
    t.cari = *cari;
    t.tarih = gun;
    // A yearly invoice names the year, as in "2027", a monthly one the month, as in "2027-01".
    t.aciklama = faturaAciklamasi(ad, donem(gun).left(yillik(*abonelik) ? 4 : 7));
    FaturaSatiri satir(hizmetId.isEmpty() ? "manuel" : "hizmet", ad);
    satir.hizmetId = hizmetId;
    satir.fiyat = ond((*abonelik)["tutar"]);
    satir.kdv = int(ond((*abonelik)["kdv_orani"]).tamSayi());
    t.satirlar << satir;
    return t;
}

Gorev<bool> AbonelikServisi::faturaKes(Satir abonelik, QDate gun, int oturumNo)
{
    co_return co_await yazici.islem(
        "Abonelik faturalandı: " + abonelik.metin("ad"),
        [=, this, id = abonelik.metin("id")](IslemKurucu &k) -> Gorev<bool> {
            const auto taslak = co_await k.veritabani.isle([=](VtDosyasi &d) { return faturaTaslagi(d, id, gun); });
            if (!taslak)
                co_return false;
            // Another device's invoice can be here before its mark on the subscription.
            const bool yeni = !co_await k.veritabani.satirOku("belgeler", taslak->id);
            // If the invoice exists, no second one is made and the result is false, so it is not
            // counted. The update with no fields changes nothing in it; it is there for the sake
            // of sending the whole row.
            if (yeni) {
                co_await silinmisOlmali(k, "belgeler", abonelik, donem(gun));
                co_await faturalar.kaydet(*taslak);
            } else { // it may stand here alone: the service refuses what was corrected in an invoice that has gone
                co_await k.guncelle("belgeler", taslak->id, {}, Gonderilen::ButunSatir);
            }
            // Needed in both branches: an invoice that was here already must close the period as
            // well, or `bekliyor` would go on reporting the subscription as due.
            co_await k.guncelle(tablo, id, {{"son_donem", donem(gun)}},
                                yeni ? Gonderilen::ButunSatir : Gonderilen::Degisenler); // billed as it was here
            co_return yeni;
        },
        oturumNo);
}

Gorev<int> AbonelikServisi::faturalariKes(Satirlar abonelikler, QDate gun, std::function<void(int)> ilerledi)
{
    // Taken once before the first wait and handed to each `faturaKes`, so that the whole run is
    // written under the session number it began with.
    const int oturumNo = yazici.oturumNo();
    int kesilen = 0;
    QString yer; // where it stands
    try {
        // Asks for as many numbers as there are rows, though some may be left out later. If this
        // fails, `yer` is still empty and the message names no subscription.
        co_await numara.hazirla("satis_faturasi", int(abonelikler.size()));
        for (qsizetype i = 0; i < abonelikler.size(); ++i) {
            const QString cari = cariMetni(abonelikler[i]);
            yer = u" \"%1\"%2 aboneliğinde duruldu:"_s.arg(abonelikler[i].metin("ad"),
                                                           cari.isEmpty() ? QString() : " (" + cari + u')');
            // True adds 1 and false 0. Progress is reported for those left out too, so it reaches
            // the full count although fewer invoices may have been made.
            kesilen += co_await faturaKes(abonelikler[i], gun, oturumNo);
            if (ilerledi)
                ilerledi(int(i) + 1);
        }
    } catch (const std::exception &) {
        // The count has to stay the first sentence, ended by a full stop and a space:
        // `AboneliklerEkrani::durdu` splits the message there. Invoices made before the failure
        // stay, which is why they are counted here.
        const QString sayi = kesilen ? u"%1 satış faturası kesildi."_s.arg(kesilen) : "Fatura kesilmedi.";
        throw KuralHatasi(sayi + yer + u' ' + hataMetni(std::current_exception()));
    }
    co_return kesilen;
}
