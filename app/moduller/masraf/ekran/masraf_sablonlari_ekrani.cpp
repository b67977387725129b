/*
 * Manages the templates of expenses that recur every month: a table of them, and a form that
 * creates or edits one. The form binds its fields to the columns of the row and saves only what
 * changed, while the payment fields are compared separately. The badge for the state comes from
 * the same bekleyenSablonlar that the reminder in the voucher list uses, so both agree on what is
 * due. It depends on the current day as well as on the row, which is why the table is also
 * refreshed when the day changes.
 */
#include "masraf_sablonlari_ekrani.h"

#include "masraf_gorunumu.h"
#include "masraf_turu_alani.h"
#include "moduller/masraf/masraflar.h"
#include "moduller/stok/ekran/kart_alanlari.h"
#include "odeme_alanlari.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/bugun.h"
#include "temel/metin.h"

static Gorev<std::optional<QString>> masrafSablonuFormuAc(QWidget *kimden, Kap &kap, Satir sablon = {})
{
    const bool yeni = sablon.bos();
    Secenekler<int> gunler;
    // The days end at 28 because February may have no later one, so a chosen day exists in every
    // month.
    for (int gun = 1; gun <= 28; ++gun)
        gunler.append({gun, QString::number(gun)});

    KayitAlanlari alanlar(sablon);
    auto *ad = alanlar.metin("ad", "Ad", {.zorunlu = true, .yerTutucu = "Dükkan kirası, internet…", .uzunluk = 60});
    auto *tur = alanlar.bagla("masraf_turu_id", masrafTuruAlani(kap, sablon.metin("masraf_turu_id")));
    auto *tutar = alanlar.tutar("tutar", "Tutar (KDV dahil)", {.zorunlu = true});
    auto *kdv =
        alanlar.bagla("kdv_orani", new KdvAlani("KDV oranı", KdvAlani::oku(sablon["kdv_orani"])), &KdvAlani::saklanan);
    // A new template starts on the first of the month; an existing one shows its stored day.
    auto *gun = alanlar.bagla(
        "gun", new SecimAlani<int>("Her ayın günü", gunler, {.deger = yeni ? 1 : int(sablon.sayi("gun"))}));
    auto *aktif = alanlar.onay("aktif", "Aktif", true);
    auto *odeme = new MasrafOdemeAlanlari(kap, sablon);

    // `ilkYer` is taken when the lambda is created, before the user can touch the form, and so
    // holds the payment place as it was opened.
    return formAc(kimden,
                  {.baslik = yeni ? "Yeni Tekrarlayan Masraf" : "Tekrarlayan Masraf",
                   .ikon = "masraf",
                   .renk = masrafModulRengi,
                   .genislik = 600},
                  sutun({new AlanIzgarasi(2, {genisAlan(ad), tur, tutar, kdv, gun, aktif}), odeme}, 12),
                  [=, ilkYer = odeme->deger(), &servis = masrafServisiSaglayici(kap)] {
                      Alanlar degisenler = alanlar.degisenler();
                      // The payment fields aren't bound to `alanlar`, so their changes don't show
                      // up there. A new template sends them even if untouched, as there is no
                      // stored place to keep.
                      if (yeni || odeme->deger() != ilkYer) // all that says where, or nothing
                          degisenler += odeme->deger().alanlar();
                      return yaz(
                          ad, [=, &servis] { return servis.sablonKaydet(degisenler, sablon); },
                          "Tekrarlayan masraf kaydedildi.");
                  });
}

// Being inactive is checked first, so such a template reads "Pasif" whatever its dates say.
// Otherwise the row is passed as a list of one to the function that finds the due templates: an
// empty result is "Güncel", anything else "Bekliyor".
static std::pair<QString, RozetTuru> durum(const Satir &s)
{
    if (!s.bayrak("aktif"))
        return {"Pasif", RozetTuru::notr};
    return bekleyenSablonlar({s}, QDate::currentDate()).isEmpty() ? std::pair(QString("Güncel"), RozetTuru::basari)
                                                                  : std::pair(QString("Bekliyor"), RozetTuru::uyari);
}

static QList<Sutun<Satir>> listeSutunlari()
{
    // A template that has no last period yet shows a dash instead of an empty cell.
    const auto sonDonem = [](const Satir &s) {
        const QString donem = s.metin("son_donem");
        return donem.isEmpty() ? "—" : donem;
    };
    auto gun = metinSutunu("Her ayın", [](const Satir &s) { return s.metin("gun") + ". günü"; }, {.genislik = 90});
    gun.siralama = [](const Satir &s) -> SiraAnahtari { return s.sayi("gun"); }; // the tenth comes after the second
    return {
        sarili(metinSutunu("Ad", "ad", {.esneklik = 2})),
        sarili(metinSutunu("Tür", "tur_ad", {.genislik = 120})),
        gun,
        sarili(metinSutunu("Ödeme",
                           [](const Satir &s) { return gorunenAd(odemeYeriEtiketleri, s.metin("odeme_turu")); },
                           {.genislik = 130})),
        metinSutunu("Son kesilen dönem", sonDonem, {.genislik = 154, .sayisal = true}),
        rozetSutunu("Durum", durum, {.genislik = 110}),
        tutarSutunu("Tutar", "tutar", {.genislik = 120}),
    };
}

MasrafSablonlariEkrani::MasrafSablonlariEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 900);
    tablo->birimVer("tekrarlayan masraf");
    MasrafServisi &servis = masrafServisiSaglayici(kap);
    // The lambdas copy the pointer to the table, because they run on later clicks, when the
    // constructor's local variables no longer exist.
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi("Yeni", [=, this] { (void)tablo->kaydedileniSec(masrafSablonuFormuAc(this, kap)); }),
        duzenleEylemi([=, this](const Satir &s) { (void)tablo->kaydedileniSec(masrafSablonuFormuAc(this, kap, s)); }),
        {.ad = "Sil", // at once, and so without a key
         .ikon = "sil",
         .tur = DugmeTuru::tehlikeli,
         .kayitla = yazarak<Satir>(
             this, [&servis](const Satir &s) { return servis.sablonSil(s); }, "Silindi.")},
    };
    auto *aciklama = new Yazi("Her ay belirlenen gün geldiğinde Masraf Fişleri ekranında hatırlatılır; onaylayınca fiş "
                              "kesilir.",
                              yaziTipi(13), R::ikincil);
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Tekrarlayan Masraflar",
                          .altBaslik = "Masraf › Tekrarlayan Masraflar",
                          .ikon = "masraf",
                          .renk = masrafModulRengi},
                         eylemDugmeleri(this, tablo, eylemler)),
        pay(sutun({aciklama->sarili()}), kenar, 0, kenar, 10),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    Deger<Satirlar> &sablonlar = masrafSablonlariSaglayici(kap);
    listeyiGoster(tablo, sablonlar, {.baslik = "Tekrarlayan masraf yok", .ikon = "masraf"});
    // A new day changes no row, so the list itself reports nothing; handing over the same rows
    // again makes the table work out the badges anew. With the list not loaded yet there is
    // nothing to hand over, and listeyiGoster takes care of showing it.
    connect(&bugunSaglayici(kap), &DegerTemeli::degisti, tablo, [=, &sablonlar] { // more of them may be due
        if (sablonlar.yuklendi())
            tablo->satirlariVer(sablonlar.deger());
    });
}
