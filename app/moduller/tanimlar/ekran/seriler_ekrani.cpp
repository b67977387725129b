/*
 * Lists the series and opens a form for the one to be edited, the only action the page is given.
 * The form binds its fields to the row, shows a sample number that follows the input, and leaves
 * checking and writing to TanimServisi.
 */
#include "seriler_ekrani.h"

#include "duz_buyuk.h"
#include "moduller/tanimlar/tanim_servisi.h"
#include "moduller/tanimlar/tanimlar.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kayit_alanlari.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/bilesenler/yetki_iste.h"

static const char seriYetkisi[] = "ayarlar.duzenle";
static const QColor ayarRengi = R::c(0x64748B);

// The first number of a series in the current year: prefix SF with the year and 6 digits gives
// SF2025000001 in 2025.
static QString ornek(const Satir &s)
{
    return ornekNumara(s.metin("onek"), s.bayrak("yil_ekle"), int(s.sayi("hane")), QDate::currentDate().year());
}

static Gorev<std::optional<QString>> seriFormuAc(QWidget *kimden, Kap &kap, Satir seri)
{
    // Without the permission no form is built, and the caller gets the empty result.
    if (!yetkiIste(kimden, kap, seriYetkisi))
        co_return std::nullopt;
    Secenekler<int> haneler;
    // The choices are 4 to 9 digits; a stored width outside that range has no entry here.
    for (int h = 4; h <= 9; ++h)
        haneler.append({h, QString("%1 hane").arg(h)});
    KayitAlanlari alanlar(seri);
    auto *onek = alanlar.metin("onek", "Önek", {.uzunluk = 6});
    // Rewrites the text in capitals whenever it is checked. The field is its parent and deletes
    // it.
    onek->girdi()->setValidator(new DuzBuyuk(onek));
    auto *hane = alanlar.bagla("hane", new SecimAlani<int>("Sıra hanesi", haneler, {.deger = int(seri.sayi("hane"))}));
    auto *yil = alanlar.onay("yil_ekle", "Yıl eklensin");
    auto *numara = new Yazi({}, rakamTipi(13, QFont::DemiBold));
    const auto goster = [=] {
        // Reads the fields and not the row, so it shows what input that is not saved yet would
        // lead to: AB, no year and 4 digits give AB0001.
        numara->setText("Örnek: " + ornekNumara(onek->deger().trimmed(), yil->deger(), hane->deger(),
                                                 QDate::currentDate().year()));
    };
    // The label is the context of the connections, so they end with it and goster can't write to a
    // deleted label.
    for (AlanCercevesi *alan : std::initializer_list<AlanCercevesi *>{onek, hane, yil})
        QObject::connect(alan, &AlanCercevesi::degisti, numara, goster);
    goster();
    auto *not_ = (new Yazi("Değişiklik yeni numaralarda geçerli olur; cihazlardaki mevcut numara blokları tükenene "
                           "kadar eski biçim kullanılabilir.",
                           yaziTipi(12), R::ikincil))
                     ->sarili();
    co_return co_await formAc(
        kimden,
        {.baslik = "Seri — " + seriAdi(seri.metin("belge_tur")), .renk = ayarRengi, .genislik = 380, .ilkOdak = onek},
        new AlanIzgarasi(1, {onek, hane, yil, numara, not_}), [=, &servis = tanimServisiSaglayici(kap)]() {
            // The row goes along as it was opened, beside the changes: seriKaydet takes the id
            // from it and checks the two together, as a prefix may only be wrong in combination
            // with the year setting.
            return yaz(onek, [=, &servis] { return servis.seriKaydet(alanlar.degisenler(), seri); }, "Seri güncellendi.");
        });
}

SerilerEkrani::SerilerEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *tablo = new VeriTablosu<Satir>(
        kabuk,
        {metinSutunu("Belge Türü", [](const Satir &s) { return seriAdi(s.metin("belge_tur")); }, {.esneklik = 2}),
         metinSutunu("Önek", "onek", {.genislik = 90}),
         metinSutunu("Yıl", [](const Satir &s) { return s.bayrak("yil_ekle") ? "Evet" : "Hayır"; }, {.genislik = 80}),
         miktarSutunu("Hane", "hane", {.genislik = 70}),
         metinSutunu("Örnek Numara", ornek, {.genislik = 200, .sayisal = true})},
        640);
    tablo->altBilgiVer("Numara kullanılmışsa bir sonrakine geçilir (en çok 50 deneme)");
    listeyiGoster(tablo, serilerSaglayici(kap), {.baslik = "Seri yok", .ikon = "belge"});
    setLayout(listeSayfasi<Satir>(
        this,
        {.baslik = "Belge Serileri", .altBaslik = "Ayarlar › Belge Serileri", .ikon = "belge", .renk = ayarRengi}, {},
        tablo, {duzenleEylemi([=, this](const Satir &s) { (void)tablo->kaydedileniSec(seriFormuAc(this, kap, s)); })}));
}
