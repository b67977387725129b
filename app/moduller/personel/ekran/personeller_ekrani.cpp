/*
 * Shows the staff as a searchable table with the balance of each person, and above it a badge with
 * the sum of the balances shown. The rows come from the shared staff list; the button for inactive
 * people and the search box narrow them, and each new listing makes the badge add up again. The
 * actions open forms or call the staff service.
 */
#include "personeller_ekrani.h"

#include "izin_formu.h"
#include "moduller/personel/personel_servisi.h"
#include "moduller/personel/personeller.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/sorgu.h"
#include "ortak/yetki.h"
#include "personel_formu.h"
#include "personel_gorunumu.h"
#include "personel_hareket_formu.h"

// The list keeps the balance in whole hundredths, so 12550 becomes 125.50 lira. It is negative for
// somebody who has been paid more than was owed.
static Ondalik borcumuz(const Satir &personel) { return Sorgu::tl(personel["bakiye_k"]); }

static QList<Sutun<Satir>> listeSutunlari()
{
    auto izin = metinSutunu("Kalan İzin", [](const Satir &p) { return kalanIzin(p).m(1) + " gün"; }, {.genislik = 110});
    izin.saga = true;
    // Sorts by the number instead of the text shown, in which "10" would come before "9".
    izin.siralama = [](const Satir &p) -> SiraAnahtari { return kalanIzin(p).yaklasik(); };
    const auto durum = [](const Satir &p) {
        return p.bayrak("aktif") ? std::pair(QString("Aktif"), RozetTuru::basari)
                                 : std::pair(QString("Pasif"), RozetTuru::notr);
    };
    return {
        sarili(metinSutunu("Ad Soyad", "ad_soyad", {.esneklik = 2})),
        sarili(metinSutunu("Görev", "gorev", {.esneklik = 2})),
        metinSutunu("Telefon", "telefon", {.genislik = 140, .sayisal = true}),
        tarihSutunu("Giriş", "giris_tarihi", {.genislik = 100}),
        tutarSutunu("Net Maaş", "net_maas", {.genislik = 120}),
        izin,
        tutarSutunu("Bakiye (borcumuz)", borcumuz, {.genislik = 150, .toplamli = true}),
        rozetSutunu("Durum", durum, {.genislik = 90}),
    };
}

// What the company owes to those who are shown.
static QWidget *toplamBorc(KabukTuru kabuk, const VeriTablosu<Satir> *tablo)
{
    auto *toplam = new Rozet({}, RozetTuru::bilgi);
    // Adds up only the rows that the table shows now, so a search or the button for inactive
    // people changes the sum too.
    const auto goster = [=] {
        Ondalik borc;
        for (const Satir *p : tablo->gorunenler().hepsi())
            borc += borcumuz(*p);
        toplam->ver("Personele toplam borcumuz: " + Bicim::tutar(borc) + " ₺", RozetTuru::bilgi);
    };
    // Fills the badge once at the start; after that the signal does it at each listing.
    goster();
    QObject::connect(tablo, &TabloGorunumu::listelendi, toplam, goster);

    auto *yer = new QWidget;
    auto *uyari = new Rozet("İç takip — resmî bordro (SGK / vergi) değildir", RozetTuru::notr);
    yer->setLayout(pay(new Akis({toplam, uyari}, 8, 6), kabuk == KabukTuru::Mobil ? 14 : 18, 0, 18, 10));
    return yer;
}

PersonellerEkrani::PersonellerEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 980);
    tablo->birimVer("personel");
    tablo->aramaMetniVer([](const Satir &p) {
        // The phone number goes in twice, as it is stored and as bare digits, so that it is found
        // whether or not it is typed with spaces.
        return QStringList{p.metin("ad_soyad"), p.metin("gorev"), p.metin("telefon"), rakamlari(p.metin("telefon")),
                           p.metin("tc_kimlik_no")}
            .join(' ');
    });
    auto *ara = new AramaKutusu("Ad, görev, telefon…", 240);
    tablo->aramaKutusuVer(ara);
    auto *pasifler = new FiltreDugmesi("Pasifleri göster");
    const auto suz = [=] {
        // The state of the button is copied into the filter, which is why the filter has to be set
        // again at each toggle. While the button is off, an inactive person is hidden, unless the
        // row is deleted and its balance isn't zero: with bakiye_k at 5000 a deleted person stays
        // in view, so that the open amount can still be settled.
        tablo->suz([hepsi = pasifler->isChecked()](const Satir &p) {
            return hepsi || p.bayrak("aktif") || (p.bayrak("silindi") && p.sayi("bakiye_k"));
        });
    };
    suz();
    connect(pasifler, &QAbstractButton::toggled, this, suz);

    PersonelServisi &servis = personelServisiSaglayici(kap);
    const EylemYetkisi yeniYetkisi = gizleyen("personel.olustur", "Personel ekleme yetkiniz yok.");
    const EylemYetkisi hareketYetkisi = gizleyen("personel.hareket", "Personel hareketi girme yetkiniz yok.");
    // Used twice, by the action above the table and by the button of the empty list, so both open
    // the same form and hand its result to the table.
    const auto yeniPersonel = [=, this] { (void)tablo->kaydedileniSec(personelFormuAc(this, kap)); };
    // Deleting goes through two wrappers: the outer one asks, and only then does the inner one run
    // kartSil, which still refuses somebody with movements. The other actions leave the writing to
    // the forms that they open.
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi("Yeni Personel", yeniPersonel, yeniYetkisi),
        duzenleEylemi([=, this](const Satir &p) { (void)tablo->kaydedileniSec(personelFormuAc(this, kap, p)); },
                      solduran("personel.duzenle", "Personel düzenleme yetkiniz yok.")),
        {.ad = "Hareket",
         .ikon = "arti",
         .yetki = hareketYetkisi,
         .kayitla = [this](const Satir &p) { (void)personelHareketFormuAc(this, kap, p.metin("id")); }},
        {.ad = "Toplu Maaş Tahakkuku",
         .ikon = "liste",
         .yetki = hareketYetkisi,
         .yap = [this] { (void)topluTahakkukAc(this, kap); }},
        {.ad = "İzin",
         .ikon = "takvim",
         .yetki = gizleyen("personel.izin", "İzin girme yetkiniz yok."),
         .kayitla = [this](const Satir &p) { (void)izinFormuAc(this, kap, {.personelId = p.metin("id")}); }},
        silEylemi(sorarak<Satir>(
                      this,
                      {"Personeli sil", "Sil", [](const Satir &p) { return p.metin("ad_soyad") + " silinsin mi?"; }},
                      yazarak<Satir>(
                          this, [&servis](const Satir &p) { return servis.kartSil(p); }, "Personel silindi.")),
                  {"personel.sil", EylemYetkisi::reddet, "Personel silme yetkiniz yok."}),
    };
    setLayout(sutun({
        new SayfaBasligi(
            *this,
            {.baslik = "Personeller", .altBaslik = "Personel › Personeller", .ikon = "personel", .renk = personelRengi},
            eylemDugmeleri(this, tablo, eylemler)),
        new AracSatiri(kabuk, {ara, pasifler}),
        toplamBorc(kabuk, tablo),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));
    // An empty list offers the button for a new person only to a user who holds the same
    // permission as the action above; others get the plain notice.
    listeyiGoster(tablo, personellerSaglayici(kap), [=, this](bool) -> QWidget * {
        const BosBicimi bos{.baslik = "Personel yok", .ikon = "personel"};
        return yetkiVar(kap, yeniYetkisi.ad) ? bosDurum(bos, "Yeni Personel", yeniPersonel) : new BosDurum(bos);
    });
}
