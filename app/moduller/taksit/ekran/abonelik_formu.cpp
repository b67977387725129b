/*
 * Lets the user enter or change a subscription. `abonelikFormuAc` checks the permission, binds the
 * fields to columns of the row and opens the window; on saving, the changed fields go to `kaydet`,
 * which warns of a likely duplicate before it calls the service. An empty row means a new
 * subscription throughout.
 */
#include "abonelik_formu.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/cari/ekran/cari_sec.h"
#include "moduller/stok/ekran/kart_alanlari.h"
#include "moduller/taksit/abonelik_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "taksit_gorunumu.h"

// The first of each pair is what gets stored, the second what is shown. The billing rules ask for
// "yillik" and treat anything else as monthly.
const Secenekler<QString> abonelikPeriyotlari{{"aylik", "Aylık"}, {"yillik", "Yıllık"}};

// What the account is billed for already. One that ends before the new one begins is renewed by it.
static std::optional<Satir> suren(VtDosyasi &d, const Alanlar &yeni)
{
    // An end on the very day the new one starts still counts as an overlap. If the old one ends on
    // 2027-03-31, a new one from 2027-04-01 raises no question, but one from 2027-03-31 does. A
    // missing end is open and so overlaps too.
    return d.tek("SELECT ad, tutar FROM abonelikler WHERE cari_id = ? AND ad = ? COLLATE TURKCE AND silindi = 0"
                 " AND aktif = 1 AND (COALESCE(bitis, '') = '' OR bitis >= ?) LIMIT 1",
                 {yeni.deger(u"cari_id"), yeni.deger(u"ad"), yeni.deger(u"baslangic")});
}

static Gorev<std::optional<QString>> kaydet(QWidget &form, Kap &kap, Alanlar degerler, Satir abonelik)
{
    std::optional<Satir> onceki;
    // Asked for new ones alone: an existing subscription would find itself. The answer is a
    // warning and not a ban, as the user may save all the same; if he declines, nothing is written
    // and the result is empty.
    if (abonelik.bos())
        onceki = co_await veritabaniSaglayici(kap).okumaIsi([degerler](VtDosyasi &d) { return suren(d, degerler); });
    if (onceki &&
        !co_await onayIste(&form, "Bu abonelik zaten var", "Yine de kaydet",
                           QString("Bu carinin %1 aboneliği %2 TL olarak kayıtlı.\n\nİkinci kez girilirse her dönem "
                                   "iki fatura kesilir. Yine de kaydedilsin mi?")
                               .arg(onceki->metin("ad"), Bicim::tutar((*onceki)["tutar"])),
                           true))
        co_return std::nullopt;
    co_return co_await yaz(
        &form,
        [&servis = abonelikServisiSaglayici(kap), degerler, abonelik] {
            return servis.abonelikKaydet(degerler, abonelik);
        },
        "Abonelik kaydedildi.");
}

Gorev<std::optional<QString>> abonelikFormuAc(QWidget *kimden, Kap &kap, Satir abonelik)
{
    if (!yetkiIste(kimden, kap, "taksit.abonelik"))
        co_return std::nullopt;

    const bool yeni = abonelik.bos();
    Secenekler<int> gunler;
    // Stops at 28, the last day that all months have. Billing waits for this day within the month,
    // so a 31 would never come due in February.
    for (int gun = 1; gun <= 28; ++gun)
        gunler.append({gun, QString::number(gun)});

    // Remembers the row as it was opened, so that `degisenler` can give what differs from it; the
    // service relies on getting no more than that.
    KayitAlanlari alanlar(abonelik);
    auto *cari = alanlar.bagla("cari_id", new CariAlani("Cari", kap, cariKarti(abonelik)), &CariAlani::id);
    auto *ad = alanlar.metin("ad", "Abonelik / hizmet adı",
                             {.zorunlu = true, .yerTutucu = "Aylık bakım, yazılım kirası…", .uzunluk = 100});
    auto *tutar = alanlar.tutar("tutar", "Tutar (KDV hariç)", {.zorunlu = true});
    // The rate is handed over as text with two decimals, so a choice of 20 becomes "20.00".
    auto *kdv = alanlar.bagla("kdv_orani",
                              new SecimAlani<int>("KDV", {{0, "%0"}, {1, "%1"}, {10, "%10"}, {20, "%20"}},
                                                  {.deger = KdvAlani::oku(abonelik["kdv_orani"])}),
                              [](const SecimAlani<int> *a) { return QString::number(a->deger()) + ".00"; });
    // An empty row has no period or day to show, so a new subscription starts as monthly, billed
    // on day 1.
    auto *periyot = alanlar.bagla("periyot", new SecimAlani<>("Periyot", abonelikPeriyotlari,
                                                              {.deger = yeni ? "aylik" : abonelik.metin("periyot")}));
    auto *gun = alanlar.bagla(
        "gun", new SecimAlani<int>("Fatura günü", gunler, {.deger = yeni ? 1 : int(abonelik.sayi("gun"))}));
    auto *baslangic = alanlar.tarih("baslangic", "Başlangıç", {.deger = QDate::currentDate(), .zorunlu = true});
    auto *bitis = alanlar.tarih("bitis", "Bitiş (boşsa süresiz)");
    auto *aktif = alanlar.onay("aktif", "Aktif", true);

    // The name field is passed as the widget that questions and notices belong to, since the
    // window itself is made inside `formAc`. The fields are read when the user saves, not when the
    // form opens.
    co_return co_await formAc(
        kimden, {.baslik = yeni ? "Yeni Abonelik" : "Abonelik", .ikon = "taksit", .renk = taksitRengi, .genislik = 580},
        new AlanIzgarasi(2, {genisAlan(cari), genisAlan(ad), tutar, kdv, periyot, gun, baslangic, bitis, aktif}),
        [=, &kap] { return kaydet(*ad, kap, alanlar.degisenler(), abonelik); });
}
