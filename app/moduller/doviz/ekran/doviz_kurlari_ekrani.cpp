/*
 * Shows the latest rate of each currency as cards above a table of the rate history, and lets a
 * user with the permission enter a rate or fetch the central bank's. Cards and table follow their
 * own sources, so neither action touches them itself. `sonlariGoster` rebuilds the cards when the
 * latest rates change, and `tcmbdenAl` guards its button while a fetch runs.
 */
#include "doviz_kurlari_ekrani.h"

#include "kur_formu.h"
#include "moduller/doviz/kur_servisi.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/yetki.h"

// Used twice: `tcmbdenAl` writes another text on the button and has to put this one back.
static const char tcmbdenAlMetni[] = "TCMB'den Al";

namespace {
// The latest rates side by side, two of them on the phone.
class KurDizisi : public Akis {
public:
    KurDizisi() : Akis({}, ara, ara) {}

protected:
    // Two cards and the gap fill a narrow row: 360 gives (360 − 10) / 2 = 175. From 430 on the
    // cards stay at 210.
    int genislik(const QLayoutItem *, int toplam) const override { return std::min(210, (toplam - ara) / 2); }

private:
    static constexpr int ara = 10;
};
} // namespace

FiltreSecimi<> *dovizSuzgeci(Kap &kap)
{
    auto *suzgec = new FiltreSecimi<>({}, 160);
    suzgec->setAccessibleName("Döviz");
    const auto secenekler = [](const SonKurlar &kurlar) {
        Secenekler<QString> sonuc{{"", "Tüm dövizler"}};
        for (const QString &kod : kurKodlari(kurlar))
            sonuc.append({kod, kod});
        return sonuc;
    };
    // Until rates arrive the filter offers just the choice of all currencies; the watcher below
    // then refills it.
    suzgec->setSecenekler(secenekler({}));
    sonKurSaglayici(kap).izle(suzgec, [=](const SonKurlar &kurlar) { suzgec->setSecenekler(secenekler(kurlar)); });
    return suzgec;
}

static QList<Sutun<Satir>> listeSutunlari()
{
    return {
        tarihSutunu("Tarih", "tarih", {.genislik = 110}),
        metinSutunu("Döviz", "kod", {.genislik = 90}),
        tutarSutunu("Alış", "alis", {.genislik = 130, .ondalik = 4}),
        tutarSutunu("Satış", "satis", {.genislik = 130, .ondalik = 4}),
        rozetSutunu("Kaynak",
                    [](const Satir &k) {
                        return k.metin("kaynak") == "elle" ? std::pair(QString("Elle"), RozetTuru::uyari)
                                                           : std::pair(QString("TCMB"), RozetTuru::notr);
                    },
                    {.genislik = 100}),
    };
}

DovizKurlariEkrani::DovizKurlariEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *doviz = dovizSuzgeci(kap);
    // The history has rows by day and currency, so the key needs both.
    auto *tablo = new VeriTablosu<Satir>(kabuk, listeSutunlari(), 600,
                                         [](const Satir &k) { return k.metin("tarih") + k.metin("kod"); });
    tablo->birimVer("kur · TCMB kurları hafta içi 15:45'te otomatik gelir; elle girilen kur TCMB çekiminde korunur.");

    const EylemYetkisi yetki = gizleyen(kurYetkisi, "Kur düzenleme yetkiniz yok.");
    const QList<Oge> dugmeler = eylemDugmeleri<Satir>(
        this, tablo,
        {{.ad = "Kur Gir / Düzelt",
          .ikon = "duzenle",
          .tur = DugmeTuru::birincil,
          .yetki = yetki,
          .yap = [this] { (void)kurFormuAc(this, kap); }},
         {.ad = tcmbdenAlMetni, .ikon = "yenile", .yetki = yetki, .yap = [this] { (void)tcmbdenAl(); }}});
    // Counts on the fetch action being the last in the list above; the cast isn't checked, so a
    // new action has to go before it.
    tcmbDugmesi = static_cast<AracDugmesi *>(dugmeler.last().widget);
    // An empty holder that keeps the cards' place in the page while `sonlariGoster` swaps its
    // content; it has to exist before the rates are watched below.
    sonlar = new QWidget;
    sonlar->setLayout(sutun({}));
    setLayout(sutun({
        new SayfaBasligi(
            *this, {.baslik = "Döviz Kurları", .altBaslik = "Döviz › Döviz Kurları", .ikon = "kur", .renk = dovizRengi},
            dugmeler),
        sonlar,
        new AracSatiri(kabuk, {doviz}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    connect(tablo, &TabloGorunumu::acildi, this, [=, this] {
        // The permission is checked before the form's own check, so opening a row without it does
        // nothing instead of bringing up a notice.
        if (const auto kur = tablo->secili(); kur && yetkiVar(kap, kurYetkisi))
            (void)kurFormuAc(this, kap, *kur);
    });
    suzgecleriBagla(tablo, {doviz}, [=] {
        return [kod = doviz->deger()](const Satir &k) { return kod.isEmpty() || k.metin("kod") == kod; };
    });
    listeyiGoster(tablo, dovizKurGecmisiSaglayici(kap), {.baslik = "Henüz kur yok", .ikon = "kur"});
    sonKurSaglayici(kap).izle(this, [this](const SonKurlar &kurlar) { sonlariGoster(kurlar); });
}

// Builds the cards anew and swaps them in as a whole, so currencies that came or went need no
// bookkeeping. With no rates the holder is hidden and takes no room.
void DovizKurlariEkrani::sonlariGoster(const SonKurlar &kurlar)
{
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    auto *kartlar = new QWidget;
    auto *dizi = new KurDizisi;
    for (const QString &kod : kurKodlari(kurlar)) {
        const DovizKuru &k = kurlar[kod];
        const QString gun = Bicim::tarih(k.tarih);
        auto *kart = new Kart({.renk = dovizRengi},
                              sutun({
                                  new Yazi(kod, yaziTipi(13.5, QFont::Bold)),
                                  bosluk(4),
                                  new Yazi(Bicim::tutar(k.satis, 4) + " ₺", rakamTipi(18, QFont::Bold)),
                                  bosluk(2),
                                  (new Yazi("Alış " + Bicim::tutar(k.alis, 4) + " · " + gun + (k.elle ? " · elle" : ""),
                                            yaziTipi(11.5), R::ikincil))
                                      ->sarili(),
                              }));
        dizi->ekle(kart);
    }
    kartlar->setLayout(pay(dizi, kenar, 0, kenar, 10));
    yerineKoy(sonlar->layout(), kartlar);
    sonlar->setVisible(!kurlar.isEmpty());
}

Gorev<> DovizKurlariEkrani::tcmbdenAl()
{
    // A second call while the first is waiting ends here, since the coroutine gives control back
    // at `co_await`.
    if (std::exchange(mesgul, true))
        co_return;
    tcmbDugmesi->setText("Alınıyor…");
    tcmbDugmesi->setMesgul(true);
    const auto alinan = co_await yaz(this, [this] { return kurServisiSaglayici(kap).tcmbdenAl(); });
    // Reset before the result is looked at, so a fetch that brought nothing leaves the button
    // usable too.
    mesgul = false;
    tcmbDugmesi->setMesgul(false);
    tcmbDugmesi->setText(tcmbdenAlMetni);
    if (alinan)
        bildir(this, QString("TCMB %1 kurları alındı (%2 döviz)%3.")
                         .arg(Bicim::tarih(alinan->tarih), QString::number(alinan->adet),
                              alinan->eski ? " — servis yanıt vermedi, son kurlar kullanıldı" : ""));
}
