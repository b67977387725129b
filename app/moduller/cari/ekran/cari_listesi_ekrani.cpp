#include "cari_listesi_ekrani.h"

#include "cari_formu.h"
#include "cari_islem_formu.h"
#include "cari_suzgeci.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/tanimlar/ekran/grup_secimi.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/sorgu.h"

static QList<Sutun<Satir>> listeSutunlari()
{
    auto unvan = metinSutunu("Unvan / Ad Soyad", cariAdi, {.esneklik = 3});
    unvan.hucre = [](const Satir &c) {
        Hucre h{.metin = cariAdi(c), .agirlik = QFont::DemiBold};
        if (!c.bayrak("aktif"))
            h.rozetler.append({"Pasif", RozetTuru::uyari});
        if (!c.sayi("senkron_sira"))
            h.rozetler.append({"Gönderilmedi", RozetTuru::uyari});
        return h;
    };
    auto bakiye = tutarSutunu("Bakiye", cariBakiye, {.genislik = 140, .toplamli = true, .yazi = bakiyeMetni});
    bakiye.hucre = [](const Satir &c) {
        const Ondalik b = cariBakiye(c);
        const QColor renk = b.pozitif() ? R::c(0x166534) : b.negatif() ? R::hata : R::ikincil;
        return Hucre{.metin = bakiyeMetni(b), .agirlik = QFont::Bold, .renk = renk};
    };
    return {
        metinSutunu("Kod", "kod", {.genislik = 110, .sayisal = true}),
        unvan,
        metinSutunu("Yetkili", [](const Satir &c) { return (c.metin("ad") + ' ' + c.metin("soyad")).trimmed(); },
                    {.esneklik = 2}),
        metinSutunu("Telefon",
                    [](const Satir &c) { return c.metin("cep").isEmpty() ? c.metin("tel1") : c.metin("cep"); },
                    {.genislik = 130}),
        metinSutunu("İl / İlçe",
                    [](const Satir &c) {
                        QStringList yer{c.metin("il"), c.metin("ilce")};
                        yer.removeAll("");
                        return yer.join(" / ");
                    },
                    {.genislik = 150}),
        tutarSutunu("Borç", [](const Satir &c) { return Sorgu::tl(c["borc_k"]); }, {.toplamli = true}),
        tutarSutunu("Alacak", [](const Satir &c) { return Sorgu::tl(c["alacak_k"]); }, {.toplamli = true}),
        bakiye,
    };
}

CariListesiEkrani::CariListesiEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *yeni = new AracDugmesi("Yeni Cari", "arti", DugmeTuru::birincil, "F2");
    auto *duzenleDugmesi = new AracDugmesi("Düzenle", "duzenle", DugmeTuru::cerceveli, "Enter");
    auto *tahsilat = new AracDugmesi("Tahsilat", "kasa");
    auto *tediye = new AracDugmesi("Tediye", "kasa");
    auto *ekstreDugmesi = new AracDugmesi("Ekstre", "raporlar");
    auto *durumDugmesi = new AracDugmesi("Pasife Al", "tamam");
    auto *silDugmesi = new AracDugmesi("Sil", "sil", DugmeTuru::tehlikeli, "Del");

    auto *ara = new AramaKutusu("Kod, unvan, vergi no, telefon, il…", 280);
    durum = durumSuzgeci();
    bakiye = bakiyeSuzgeci();
    grup = new FiltreSecimi<>({}, 150);

    tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 1160);
    tablo->birimVer("cari");
    tablo->aktarimVer(kap, "Cari Listesi");
    tablo->aramaMetniVer([](const Satir &c) { return c.metin("arama"); });

    setLayout(sutun({
        new SayfaBasligi(*this, {.baslik = "Cari Listesi", .altBaslik = "Cari › Cari Listesi", .ikon = "cari"},
                         {yeni, duzenleDugmesi, tahsilat, tediye, ekstreDugmesi, durumDugmesi, silDugmesi}),
        new AracSatiri(kabuk, {ara, durum, bakiye, grup}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));
    new KisayolKapsami(this, {{"F2", yeni}, {"Del", silDugmesi}});

    const auto secimeGore = [=, this] {
        const auto secili = tablo->secili();
        for (auto *dugme : {duzenleDugmesi, tahsilat, tediye, ekstreDugmesi, durumDugmesi, silDugmesi})
            dugme->setEnabled(secili.has_value());
        durumDugmesi->setText(secili && !secili->bayrak("aktif") ? "Aktife Al" : "Pasife Al");
    };
    secimeGore();
    connect(tablo, &TabloGorunumu::secimDegisti, this, secimeGore);
    connect(tablo, &TabloGorunumu::acildi, this, &CariListesiEkrani::duzenle);
    tablo->aramaKutusuVer(ara);
    for (SecimTemeli *suzgec : {durum, bakiye, grup})
        connect(suzgec, &SecimTemeli::degisti, this, &CariListesiEkrani::suz);

    connect(yeni, &QAbstractButton::clicked, this, [this] { (void)tablo->kaydedileniSec(cariFormuAc(this, kap)); });
    connect(duzenleDugmesi, &QAbstractButton::clicked, this, &CariListesiEkrani::duzenle);
    connect(tahsilat, &QAbstractButton::clicked, this, [this] { islem(true); });
    connect(tediye, &QAbstractButton::clicked, this, [this] { islem(false); });
    connect(ekstreDugmesi, &QAbstractButton::clicked, this, &CariListesiEkrani::ekstre);
    connect(durumDugmesi, &QAbstractButton::clicked, this, [this] { (void)durumDegistir(); });
    connect(silDugmesi, &QAbstractButton::clicked, this, [this] { (void)sil(); });

    gruplariSun(grup, kap, "cari");
    suz();
    listeyiBekle(tablo, carilerSaglayici(kap));
    (void)ilkleriGoster(*tablo, carilerSaglayici(kap));
    carilerSaglayici(kap).izle(this, [this](const Satirlar &cariler) {
        bosGoster();
        tablo->satirlariVer(cariler);
    });
}

void CariListesiEkrani::suz()
{
    tablo->suz([durum = durum->deger(), bakiye = bakiye->deger(), grup = grup->deger()](const Satir &c) {
        return suzgectenGecer(c, durum, bakiye) && (grup.isEmpty() || c.metin("grup_id") == grup);
    });
}

// A company without accounts is helped to its first one.
void CariListesiEkrani::bosGoster()
{
    if (!carilerSaglayici(kap).deger().isEmpty()) {
        tablo->bosVer(new BosDurum({.baslik = "Filtreye uyan cari yok", .ikon = "cari"}));
        return;
    }
    auto *yeni = new AracDugmesi("Yeni Cari", "arti", DugmeTuru::birincil);
    connect(yeni, &QAbstractButton::clicked, this, [this] { (void)tablo->kaydedileniSec(cariFormuAc(this, kap)); });
    tablo->bosVer(
        new BosDurum({.baslik = "Henüz cari yok",
                      .aciklama = "Müşteri ve tedarikçilerinizi ekleyin; faturalar ve tahsilatlar cariye işlenir.",
                      .ikon = "cari"},
                     yeni));
}

// ---------------------------------------------------------------- actions on the selected account
void CariListesiEkrani::duzenle()
{
    if (const auto cari = tablo->secili())
        (void)tablo->kaydedileniSec(cariFormuAc(this, kap, *cari));
}

void CariListesiEkrani::islem(bool tahsilat)
{
    if (const auto cari = tablo->secili())
        (void)cariIslemFormuAc(this, kap, tahsilat, {.cari = *cari});
}

void CariListesiEkrani::ekstre()
{
    if (const auto cari = tablo->secili())
        rotaAc(this, "/cari/ekstre?id=" + cari->metin("id"), "Ekstre: " + cariAdi(*cari));
}

Gorev<> CariListesiEkrani::durumDegistir()
{
    const auto cari = tablo->secili();
    if (!cari || !yetkiIste(this, kap, "cari.duzenle", "Cari düzenleme yetkiniz yok."))
        co_return;
    const bool aktif = !cari->bayrak("aktif");
    co_await yaz(
        this, [&servis = cariServisiSaglayici(kap), cari = *cari, aktif] { return servis.durumDegistir(cari, aktif); },
        aktif ? "Cari aktife alındı." : "Cari pasife alındı.");
}

Gorev<> CariListesiEkrani::sil()
{
    const auto cari = tablo->secili();
    if (!cari || !yetkiIste(this, kap, "cari.sil", "Cari silme yetkiniz yok.") ||
        !co_await onayIste(this, "Cariyi sil", "Sil", '"' + cariAdi(*cari) + "\" silinsin mi?", true))
        co_return;
    co_await yaz(
        this, [&servis = cariServisiSaglayici(kap), cari = *cari] { return servis.sil(cari); }, "Cari silindi.");
}
