/*
 * Shows a store's products with their marketplace match, price and last send, and lets the user
 * change them. `oku()` runs in the content loader: it refreshes the store list, reads the products
 * of the chosen store and hands back a closure that puts them on screen. `gosterilen` names the
 * store whose rows are visible and is empty while another one loads, so `duzenle()` can tell after
 * waiting whether its row still belongs to what is shown. The other two actions post to the
 * service through `icerik->degistir`.
 */
#include "urun_esleme_ekrani.h"

#include "esleme_formu.h"
#include "moduller/pazaryeri/uzun_yanit.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/yetki.h"
#include "pazaryeri_rengi.h"

using U = EslenenUrun;

// ---------------------------------------------------------------- columns
static QString gonderimMetni(const U &u)
{
    // An unmatched product and a matched one still waiting for its first send both give the dash;
    // telling them apart is left to the cell.
    return u.esleme && !u.esleme->sonGonderim.toString().isEmpty() ? Bicim::tarihSaat(u.esleme->sonGonderim) : "—";
}

// The order of the cases matters: an error wins over waiting, so a product whose first send failed
// shows "Hata" with the reason as its tooltip, not "Sırada".
static Hucre gonderimHucresi(const U &u)
{
    Hucre h;
    if (u.esleme && !u.esleme->sonHata.isEmpty()) {
        h.rozetler.append({"Hata", RozetTuru::hata});
        h.ipucu = u.esleme->sonHata;
    } else if (u.esleme && u.esleme->sonGonderim.toString().isEmpty()) {
        h.rozetler.append({"Sırada", RozetTuru::uyari});
    } else {
        // Reached without an error, either unmatched or sent before. The first gives a bare dash,
        // the second its time followed by the stock last sent, as in "… · 5 ad.".
        h.metin = gonderimMetni(u);
        if (u.esleme)
            h.metin += " · " + Bicim::miktar(u.esleme->sonStok) + " ad.";
    }
    return h;
}

static QList<Sutun<U>> urunSutunlari(KabukTuru kabuk)
{
    // The column's own text stays empty for an unmatched product; the word "Eşlenmedi" exists in
    // the cell alone.
    auto barkod = metinSutunu("Pazaryeri barkodu", [](const U &u) { return u.esleme ? u.esleme->barkod : QString(); },
                              {.genislik = 150, .sayisal = true});
    barkod.hucre = [](const U &u) {
        return u.esleme ? Hucre{.metin = u.esleme->barkod} : Hucre{.metin = "Eşlenmedi", .renk = R::ipucu};
    };
    auto fiyat = tutarSutunu("Fiyat (KDV dahil)", &U::fiyat, {.genislik = 140});
    // Each capture copies the formatter as it is at that moment. This one keeps the original
    // amount formatter, and the cell below copies the replaced one, so it also says "Fiyat yok".
    // Setting the cell first would lose that.
    fiyat.metin = [yazi = fiyat.metin](const U &u) { return u.fiyat ? yazi(u) : "Fiyat yok"; };
    fiyat.hucre = [yazi = fiyat.metin](const U &u) {
        // Bold marks a price set for this product in place of the store's rule; the error colour
        // marks a missing price.
        return Hucre{.metin = yazi(u),
                     .agirlik = u.esleme && u.esleme->ozelFiyat ? QFont::Bold : QFont::Normal,
                     .renk = u.fiyat ? R::metin : R::hata};
    };
    // The column's value remains the raw date, while its text and cell come from the two functions
    // above, which need the whole product.
    auto gonderim = tarihSutunu(
        "Son gönderim", [](const U &u) { return u.esleme ? u.esleme->sonGonderim : QVariant(); }, {.genislik = 240});
    gonderim.metin = &gonderimMetni;
    gonderim.hucre = &gonderimHucresi;
    QList<Sutun<U>> hepsi{metinSutunu("Kod", &U::kod, {.genislik = 110, .sayisal = true}),
                          sarili(metinSutunu("Ürün", &U::ad, {.esneklik = 3})),
                          barkod,
                          miktarSutunu("Gönderilecek stok", &U::satilabilir, {.genislik = 140}),
                          fiyat,
                          gonderim};
    if (kabuk == KabukTuru::Mobil)
        hepsi.move(1, 0); // the product heads the card
    return hepsi;
}

// ---------------------------------------------------------------- screen
UrunEslemeEkrani::UrunEslemeEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , hesaplar(pazaryeriHesaplariSaglayici(kap))
    , magaza(new FiltreSecimi<>({}, 280))
    , sayi(new Yazi({}, yaziTipi(13), R::ikincil))
{
    magaza->setAccessibleName("Mağaza");
    magaza->hide(); // until there are some
    auto *ara = new AramaKutusu("Ürün, kod, barkod…", 280);
    auto *suzgec = new FiltreSecimi<>({{"hepsi", "Tüm ürünler"},
                                       {"eslesen", "Eşlenenler"},
                                       {"eslesmeyen", "Eşlenmeyenler"},
                                       {"hatali", "Gönderim hatası olanlar"}},
                                      170, "hepsi");
    tablo = new VeriTablosu<U>(kabuk, urunSutunlari(kabuk), 1000, [](const U &u) { return u.stokId; });
    tablo->birimVer("ürün");
    // Both barcodes are searched, as the one on the marketplace may differ from the card's own.
    tablo->aramaMetniVer([](const U &u) {
        return u.ad + ' ' + u.kod + ' ' + u.barkod + ' ' + (u.esleme ? u.esleme->barkod : QString());
    });
    tablo->aramaKutusuVer(ara);
    // The choice is read when a filter is asked for, and the returned test no longer depends on
    // the box. "hepsi" falls through to the empty filter.
    suzgecleriBagla(tablo, {suzgec}, [suzgec]() -> VeriTablosu<U>::Suzgec {
        const QString secilen = suzgec->deger();
        if (secilen == "eslesen")
            return [](const U &u) { return u.esleme.has_value(); };
        if (secilen == "eslesmeyen")
            return [](const U &u) { return !u.esleme; };
        if (secilen == "hatali")
            return [](const U &u) { return u.esleme && !u.esleme->sonHata.isEmpty(); };
        return {};
    });
    icerik = new PazaryeriIcerigi(kap, [this](auto) { return oku(); }, tablo);
    icerik->tabloVer(tablo);

    const EylemYetkisi yetki = solduran("pazaryeri.urun", "Pazaryeri ürünleri yetkiniz yok.");
    // Builds the reason why an action can't run now; an empty string means there is none. The
    // state is read at each call, not when the action is made. `engel(true)` also demands a
    // matched product, since sending has nothing to work on without one; automatic matching must
    // remain possible with none.
    const auto engel = [this](bool eslenenIster) {
        return [=, this]() -> QString {
            if (icerik->degistiriliyor())
                return "Önceki işlem sürüyor.";
            if (magaza->deger().isEmpty())
                return "Önce mağaza ekleyin.";
            return eslenenIster && !eslenenSayisi ? "Bu mağazada eşlenmiş ürün yok." : QString();
        };
    };
    const QList<Eylem<U>> eylemler{
        {.ad = "Barkodla Otomatik Eşle",
         .ikon = "yenile",
         .tur = DugmeTuru::birincil,
         .yetki = yetki,
         .yap = [this] { otomatikEsle(); },
         .simdiDegil = engel(false)},
        {.ad = "Eşle / Fiyat",
         .ikon = "duzenle",
         .tus = "Enter",
         .yetki = yetki,
         .kayitla = [this](const U &u) { (void)duzenle(u); }},
        {.ad = "Stok ve Fiyatı Şimdi Gönder",
         .ikon = "bulut",
         .yetki = yetki,
         .yap = [this] { simdiGonder(); },
         .simdiDegil = engel(true)},
    };
    setFocusProxy(ara);
    setLayout(listeSayfasi(this,
                           {.baslik = "Ürün Eşleme",
                            .altBaslik = "E-Ticaret / Pazaryeri › Ürün Eşleme",
                            .ikon = "pazaryeri",
                            .renk = pazaryeriRengi},
                           {magaza, ara, suzgec, sayi}, tablo, eylemler, icerik));
    connect(icerik, &YuklenenIcerik::durumDegisti, tablo, &TabloGorunumu::secimDegisti); // for the buttons
    connect(magaza, &SecimTemeli::degisti, this, [this] {
        // Besides clearing the rows this empties `gosterilen`, which makes a `duzenle()` still
        // waiting for the old store give up instead of opening its form.
        urunleriGoster({}, {}); // those of the other store go at once
        icerik->birak();
        (void)icerik->yukle();
    });
}

Gorev<YuklenenIcerik::Goster> UrunEslemeEkrani::oku()
{
    // Must come before the id is taken: filling the list can change the chosen store, and the
    // products have to be those of the store that remains.
    magazalariGoster(nesneler((co_await hesaplar.oku())["hesaplar"]));
    const QString id = magaza->deger();
    QList<U> urunler;
    if (!id.isEmpty())
        urunler = co_await uzunYanit<U>(apiSaglayici(kap), hesapYolu(id, "urunler"));
    // The id travels with the products, so the rows and `gosterilen` are set together and agree
    // even if the choice changes during the read.
    co_return YuklenenIcerik::Goster([this, id, urunler] { urunleriGoster(id, urunler); });
}

void UrunEslemeEkrani::magazalariGoster(const QList<QJsonObject> &magazalar)
{
    Secenekler<QString> secenekler;
    for (const QJsonObject &m : magazalar)
        secenekler.append({alanMetni(m, "id"), alanMetni(m, "ad") + " (" + alanMetni(m, "saglayici_ad") + ')'});
    // Taken before the options are replaced, for the comparison at the end.
    const QString onceki = magaza->deger();
    const QSignalBlocker sessiz(magaza); // the one that reads the products is at it
    magaza->setSecenekler(secenekler);
    // An emptied choice makes `oku()` skip the products and the actions ask for a store first.
    if (secenekler.isEmpty())
        magaza->setDeger({});
    magaza->setVisible(!secenekler.isEmpty());
    if (magaza->deger() != onceki) { // its store is gone, and what stands below was offered there
        urunleriGoster({}, {});
        icerik->birak();
    }
}

void UrunEslemeEkrani::urunleriGoster(const QString &magazaId, const QList<U> &urunler)
{
    // Rows, count and store id are replaced together here, also when clearing. `eslenenSayisi`
    // decides whether sending is offered; with 12 matched of 40 the label reads "12 / 40 ürün
    // eşli".
    gosterilen = magazaId;
    eslenenSayisi = std::ranges::count_if(urunler, [](const U &u) { return u.esleme.has_value(); });
    sayi->setText(magazaId.isEmpty()
                      ? QString()
                      : QString("%1 / %2 ürün eşli").arg(Bicim::sayi(eslenenSayisi), Bicim::sayi(urunler.size())));
    // Asks the selector, not `magazaId`: while a chosen store loads, the id is empty, yet telling
    // the user to add a store would be wrong.
    if (magaza->deger().isEmpty()) {
        auto *dugme = new AracDugmesi("Mağazalar", "pazaryeri");
        connect(dugme, &QAbstractButton::clicked, this, [this] { rotaAc(this, "/pazaryeri/magazalar", "Mağazalar"); });
        tablo->bosVer(new BosDurum({.baslik = "Önce mağaza ekleyin", .ikon = "pazaryeri"}, dugme));
    } else {
        tablo->bosVer(new BosDurum({.baslik = "Ürün yok", .aciklama = {}, .ikon = "pazaryeri"}));
    }
    tablo->satirlariVer(urunler);
}

// ---------------------------------------------------------------- actions
Gorev<> UrunEslemeEkrani::duzenle(U urun)
{
    // Sets the flag and tests its old value in one step, so a second Enter during the read below
    // ends here instead of opening another form.
    if (std::exchange(formAciliyor, true))
        co_return;
    icerik->calisiyor(true);
    // The store is remembered across the wait, because a change of store meanwhile alters
    // `gosterilen`.
    const QString magazaId = gosterilen;
    const auto simdikiler = co_await yaz(this, [&api = apiSaglayici(kap), yol = hesapYolu(magazaId, "urunler")] {
        return uzunYanit<U>(api, yol); // others may have given it another price, and the form saves all of it
    });
    icerik->calisiyor(false);
    formAciliyor = false;
    // No form without a fresh answer, for a store no longer shown, or over a screen the user has
    // left.
    if (!simdikiler || magazaId != gosterilen || !isVisible())
        co_return;
    // The fresh copy replaces the row's; if the product isn't in the new list, the row as it was
    // clicked is used.
    if (const auto simdiki = std::ranges::find(*simdikiler, urun.stokId, &U::stokId); simdiki != simdikiler->end())
        urun = *simdiki;
    // The form holds this callback, so it keeps a `QPointer`, which turns null once the content is
    // destroyed, and not `this`.
    const auto yenile = [icerik = QPointer(icerik)] {
        if (icerik)
            (void)icerik->yukle();
    };
    if (co_await formAc(this, new EslemeFormu(kap, gosterilen, urun, yenile)))
        co_await icerik->yukle();
}

// The address is built at the click, so the request concerns the store chosen then. The returned
// text is the message for the user.
void UrunEslemeEkrani::otomatikEsle()
{
    (void)icerik->degistir(
        [&api = apiSaglayici(kap), yol = hesapYolu(magaza->deger(), "otomatik-esle")]() -> Gorev<QString> {
            // A missing count reads as 0 and gives the second sentence; 7 gives "7 ürün eşlendi.".
            const int eslenen = (co_await api.post(yol))["eslenen"].toInt();
            co_return eslenen ? QString::number(eslenen) + " ürün eşlendi."
                              : "Yeni eşlenecek ürün bulunamadı (barkodlu ve eşlenmemiş stok yok).";
        });
}

// Works like `otomatikEsle()`, but a count of 0 has no sentence of its own and is reported as a
// number.
void UrunEslemeEkrani::simdiGonder()
{
    (void)icerik->degistir(
        [&api = apiSaglayici(kap), yol = hesapYolu(magaza->deger(), "stok-gonder")]() -> Gorev<QString> {
            const QJsonObject yanit = co_await api.post(yol);
            co_return QString::number(yanit["gonderilen"].toInt()) + " ürünün stok ve fiyatı gönderildi.";
        });
}
