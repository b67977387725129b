/*
 * Lists the accounts with their contact data, debit, credit and balance, and starts from a row the
 * card, a collection or payment, the statement, a change of state or the deletion. The rows come
 * from one shared list of accounts, and search and filters test them in memory instead of querying
 * anew. Forms get the whole row, while state and deletion go through the service.
 */
#include "cari_listesi_ekrani.h"

#include "cari_ekstre_ekrani.h"
#include "cari_formu.h"
#include "cari_islem_formu.h"
#include "cari_suzgeci.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/tanimlar/ekran/grup_secimi.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/silinenler.h"
#include "ortak/sorgu.h"

static QList<Sutun<Satir>> listeSutunlari()
{
    auto unvan = metinSutunu("Unvan / Ad Soyad", cariAdi, {.esneklik = 3});
    // The cell is built here to add the badges; the column itself still has the plain name from
    // cariAdi.
    unvan.hucre = [](const Satir &c) {
        Hucre h{.metin = cariAdi(c), .agirlik = QFont::DemiBold};
        if (pasifMi(c))
            h.rozetler.append({"Pasif", RozetTuru::uyari});
        // A `senkron_sira` of 0 marks a card that has not been sent yet.
        if (!c.sayi("senkron_sira"))
            h.rozetler.append({"Gönderilmedi", RozetTuru::uyari});
        return h;
    };
    auto bakiye = tutarSutunu("Bakiye", cariBakiye, {.genislik = 140, .toplamli = true, .yazi = bakiyeMetni});
    bakiye.hucre = [](const Satir &c) {
        const Ondalik b = cariBakiye(c);
        // Zero is neither positive nor negative and gets the muted colour.
        const QColor renk = b.pozitif() ? R::c(0x166534) : b.negatif() ? R::hata : R::ikincil;
        return Hucre{.metin = bakiyeMetni(b), .agirlik = QFont::Bold, .renk = renk};
    };
    // The telephone column prefers the mobile number and falls back to `tel1` when that is empty.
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
                        // Without this, a missing part would leave a loose separator: "Ankara"
                        // with no district must read "Ankara", not "Ankara / ".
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
    auto *ara = new AramaKutusu("Kod, unvan, vergi no, telefon, il…", 280);
    auto *durum = durumSuzgeci();
    auto *bakiye = bakiyeSuzgeci();
    auto *grup = new FiltreSecimi<>({}, 150);
    // The group filter is created without entries and gets them from here.
    gruplariSun(grup, kap, "cari");

    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 1160);
    tablo->birimVer("cari");
    tablo->aktarimVer(kap, "Cari Listesi");
    // The district is added to the text in `arama`, so a search finds it too.
    tablo->aramaMetniVer([](const Satir &c) { return c.metin("arama") + ' ' + c.metin("ilce"); });
    tablo->aramaKutusuVer(ara);

    // The commands capture this by reference, so the service must live as long as the screen.
    CariServisi &servis = cariServisiSaglayici(kap);
    // Shared by the command and by the button of the empty list, so both open the same form and
    // select the new card.
    const auto yeni = [=, this] { (void)tablo->kaydedileniSec(cariFormuAc(this, kap)); };
    // The id that comes back belongs to a movement and not to an account, so it is not passed to
    // kaydedileniSec as the card's id is.
    const auto islemAc = [this](IslemYonu yon) {
        return [=, this](const Satir &cari) { (void)cariIslemFormuAc(this, kap, yon, {.cari = cari}); };
    };
    // The command for the state passes the opposite of the `aktif` flag to the service. Its label
    // and notice are worded from the flag in the row they are given: for an active account the
    // label offers "Pasife Al", and the notice says "Cari pasife alındı." Both expect the row as
    // it was before the change.
    const QList<Eylem<Satir>> eylemler{
        yeniEylemi("Yeni Cari", yeni),
        duzenleEylemi([=, this](const Satir &cari) { (void)tablo->kaydedileniSec(cariFormuAc(this, kap, cari)); }),
        {.ad = "Tahsilat", .ikon = "kasa", .kayitla = islemAc(IslemYonu::tahsilat)},
        {.ad = "Tediye", .ikon = "kasa", .kayitla = islemAc(IslemYonu::tediye)},
        {.ad = "Ekstre", .ikon = "raporlar", .kayitla = [this](const Satir &cari) { ekstreAc(this, cari); }},
        {.ad = "Pasife Al",
         .ikon = "tamam",
         .yetki = {"cari.duzenle", EylemYetkisi::reddet, "Cari düzenleme yetkiniz yok."},
         .kayitla = yazarak<Satir>(
             this, [&](const Satir &cari) { return servis.durumDegistir(cari, !cari.bayrak("aktif")); },
             [](const Satir &cari) { return cari.bayrak("aktif") ? "Cari pasife alındı." : "Cari aktife alındı."; }),
         .adla = [](const Satir &cari) { return cari.bayrak("aktif") ? "Pasife Al" : "Aktife Al"; }},
        silEylemi(sorarak<Satir>(
                      this,
                      {"Cariyi sil", "Sil", [](const Satir &c) { return '"' + cariAdi(c) + "\" silinsin mi?"; }},
                      yazarak<Satir>(
                          this, [&](const Satir &cari) { return servis.sil(cari); }, "Cari silindi.")),
                  {"cari.sil", EylemYetkisi::reddet, "Cari silme yetkiniz yok."}),
    };
    setLayout(listeSayfasi(this, {.baslik = "Cari Listesi", .altBaslik = "Cari › Cari Listesi", .ikon = "cari"},
                           {ara, durum, bakiye, grup}, tablo, eylemler));

    // The outer function reads the filters once and gives a test that carries copies of their
    // values, so the fields are not asked again for each row. An empty group lets every group
    // through.
    suzgecleriBagla(tablo, {durum, bakiye, grup}, [=] {
        return [durum = durum->deger(), bakiye = bakiye->deger(), grup = grup->deger()](const Satir &c) {
            return suzgectenGecer(c, durum, bakiye) && (grup.isEmpty() || c.metin("grup_id") == grup);
        };
    });
    // Tells apart two reasons for an empty table. If accounts exist but none passes the filters,
    // it says just that; if there are none at all, it offers to create the first one.
    listeyiGoster(tablo, carilerSaglayici(kap), [=](bool listeBos) {
        if (!listeBos)
            return new BosDurum({.baslik = "Filtreye uyan cari yok", .ikon = "cari"});
        return bosDurum({.baslik = "Henüz cari yok",
                         .aciklama = "Müşteri ve tedarikçilerinizi ekleyin; faturalar ve tahsilatlar cariye işlenir.",
                         .ikon = "cari"},
                        "Yeni Cari", yeni);
    });
    (void)ilkleriGoster(*tablo, carilerSaglayici(kap));
}
