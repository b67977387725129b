/*
 * Lets the user set a number of labels for each stock card and previews them as one PDF. The
 * counts stand outside the rows, in a shared object keyed by card id: the table's count column
 * reads them, and both its buttons and the keyboard change them through adetVer, which also
 * refreshes the total. The list is shown without waiting for the label template. Until sablonuAl
 * has stored the template, toplamiGoster keeps the print button disabled, and bas relies on that
 * when it reads the template.
 */
#include "etiket_ekrani.h"

#include "cekirdek/senkron/taslak_numara.h"
#include "moduller/stok/stoklar.h"
#include "moduller/yazdirma/etiket_pdf.h"
#include "ortak/bilesenler/pdf_onizle.h"
#include "ortak/bilesenler/sayfa.h"

// Turns the stock on hand into a number of labels between 0 and 500: a stock of -3 gives 0, one of
// 1200 gives 500. The clamp comes before the conversion to int, so that a huge stock cannot
// overflow it.
static int stokKadar(const Satir &stok)
{
    static constexpr int enCok = 500;
    return int(std::clamp(stokMiktar(stok), Ondalik(), Ondalik(enCok)).tamSayi());
}

QList<Sutun<Satir>> EtiketEkrani::sutunlari()
{
    // Captures a copy of the shared pointer and not the screen, so the counts live as long as a
    // column that reads them.
    const auto adet = [adetler = adetler](const Satir &stok) { return adetler->deger(stok.metin("id")); };
    auto adetSutunu = metinSutunu("Etiket adedi", [=](const Satir &stok) { return QString::number(adet(stok)); },
                                  {.genislik = 215, .gizlenebilir = false});
    // Sorts by the number, since as text "10" would come before "9".
    adetSutunu.siralama = [=](const Satir &stok) -> SiraAnahtari { return qint64(adet(stok)); };
    adetSutunu.hucre = [=, this](const Satir &stok) {
        const int simdiki = adet(stok);
        // Makes a click handler with the new count already fixed in it. At a count of 3 the
        // buttons carry 2 and 4, so a cell has to be built again after each change.
        const auto yap = [=, this](int yeni) { return [=, this] { adetVer(stok, yeni); }; };
        // At zero the minus button gets no action, which keeps the count from going negative here.
        return Hucre{.metin = QString::number(simdiki),
                     .agirlik = simdiki ? QFont::Bold : QFont::Normal,
                     .renk = simdiki ? R::metin : R::ikincil,
                     .dugmeler = {{"−", simdiki ? std::function<void()>(yap(simdiki - 1)) : nullptr},
                                  {"+", yap(simdiki + 1)},
                                  {"Stok kadar", [=, this] { adetVer(stok, stokKadar(stok)); }}},
                     .adet = true};
    };
    auto urun = metinSutunu("Ürün", "ad", {.esneklik = 3});
    urun.hucre = [](const Satir &stok) { return Hucre{.metin = stok.metin("ad"), .sarili = true}; };
    return {
        metinSutunu("Kod", "kod", {.genislik = 110, .sayisal = true}),
        urun,
        metinSutunu("Barkod", "barkodlar", {.genislik = 160, .sayisal = true}),
        tutarSutunu("Fiyat (KDV dahil)", etiketFiyati, {.genislik = 140}),
        miktarSutunu("Stok", stokMiktar, {.genislik = 90}),
        adetSutunu,
    };
}

EtiketEkrani::EtiketEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    basDugmesi = new AracDugmesi({}, "yazdir", DugmeTuru::birincil);
    temizle = new AracDugmesi("Temizle", "sil");
    auto *ara = new AramaKutusu("Kod, ad, barkod…", 240);
    boyut = new FiltreSecimi<>(etiketBoyutlari, 230, etiketBoyutlari.first().first);
    auto *fiyat = new FiltreDugmesi("Fiyat");
    auto *barkod = new FiltreDugmesi("Barkod");
    auto *kod = new FiltreDugmesi("Kod");
    basilanlar = {{"fiyat", fiyat}, {"barkod", barkod}, {"kod", kod}};
    auto *aciklama =
        new Yazi("Fiyat: satış fiyatı 1, KDV dahil. Barkodu olmayan stokta stok kodu Code128 olarak basılır.",
                 yaziTipi(12.5), R::ikincil);

    tablo = new VeriTablosu<Satir>(kabuk, sutunlari(), 820);
    tablo->aramaMetniVer(stokAramaMetni);
    tablo->aramaKutusuVer(ara);
    tablo->suz([](const Satir &stok) { return stok.bayrak("aktif"); });

    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(
            *this, {.baslik = "Etiket Bas", .altBaslik = "Stok › Etiket Bas", .ikon = "yazdir", .renk = R::turuncu},
            {basDugmesi, temizle}),
        new AracSatiri(kabuk, {ara, boyut, fiyat, barkod, kod}),
        pay(sutun({aciklama->sarili()}), kabuk == KabukTuru::Mobil ? 14 : 18, 0, 18, 10),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    connect(basDugmesi, &QAbstractButton::clicked, this, [this] { (void)bas(); });
    connect(temizle, &QAbstractButton::clicked, this, [this] {
        adetler->temizle();
        toplamiGoster();
    });
    // Runs once before the template has arrived, so that the print button starts out disabled.
    toplamiGoster();
    (void)ilkleriGoster(*tablo, stoklarSaglayici(kap));
    listeyiGoster(tablo, stoklarSaglayici(kap), [](bool listeBos) {
        return new BosDurum({.baslik = listeBos ? "Henüz stok kartı yok" : "Aramaya uyan stok yok", .ikon = "stok"});
    });
    (void)sablonuAl();
}

Gorev<> EtiketEkrani::sablonuAl()
{
    sablon = co_await sablonGetir(kap, "etiket");
    // A stored size that the box does not list is skipped, and the choice stays on what it shows.
    if (const QString kod = sablon->ayar["boyut"].toString(); boyut->findText(gorunenAd(etiketBoyutlari, kod)) >= 0)
        boyut->setDeger(kod);
    for (const auto &[anahtar, dugme] : basilanlar)
        dugme->setChecked(sablon->ac(anahtar));
    // The template is there now, so the print button can be enabled if counts were entered
    // meanwhile.
    toplamiGoster();
}

// ---------------------------------------------------------------- how many
void EtiketEkrani::adetVer(const Satir &stok, int adet)
{
    adetler->ver(stok.metin("id"), adet);
    toplamiGoster();
}

// What the buttons in the list do, for the selected row.
void EtiketEkrani::keyPressEvent(QKeyEvent *e)
{
    // Without focus in the table, or without a selected row, the key goes on to the base class.
    const auto stok = tablo->hasFocus() ? tablo->secili() : std::nullopt;
    const int fark = e->key() == Qt::Key_Plus ? 1 : e->key() == Qt::Key_Minus ? -1 : 0;
    if (!stok || !fark)
        return Ekran::keyPressEvent(e);
    // Minus on a count of 0 stays at 0.
    adetVer(*stok, std::max(adetler->deger(stok->metin("id")) + fark, 0));
    tablo->update();
}

void EtiketEkrani::toplamiGoster()
{
    // Kept in a local so that begin and end belong to the same hash.
    const QHash<QString, int> hepsi = adetler->hepsi();
    // The start value makes the sum 64 bits wide; a plain 0 would add up in an int.
    const qint64 toplam = std::accumulate(hepsi.begin(), hepsi.end(), qint64());
    basDugmesi->setText(QString("Önizle / Yazdır (%1)").arg(toplam));
    // Both are needed: bas dereferences the template and has nothing to print without a count.
    basDugmesi->setEnabled(sablon && toplam);
    temizle->setEnabled(toplam);
    tablo->birimVer(QString("stok · %1 etiket seçildi").arg(toplam));
}

// Also what the search hides, in the order of the names.
Gorev<> EtiketEkrani::bas()
{
    // A copy, so the choices made below do not alter the loaded template.
    YazdirmaSablonu secilen = *sablon;
    secilen.ayar["boyut"] = boyut->deger();
    for (const auto &[anahtar, dugme] : basilanlar)
        secilen.ayar[anahtar] = dugme->isChecked();

    QList<EtiketKalemi> kalemler;
    const Satirlar stoklar = co_await stoklarSaglayici(kap).ilk();
    for (const Satir &stok : stoklar)
        if (const int adet = adetler->deger(stok.metin("id")))
            kalemler << EtiketKalemi{stok, adet};
    if (kalemler.isEmpty()) // their cards are gone
        co_return bildir(this, "Etiket adedi girilen stok yok.", RozetTuru::uyari);
    // Finds the first card that would be printed with a code that is still a draft number, because
    // barcodes are wanted and it has none of its own. One is enough to ask, and the question names
    // that card only.
    const auto degisecek = std::ranges::find_if(kalemler, [&](const EtiketKalemi &k) {
        return secilen.ac("barkod") && k.stok.metin("barkodlar").isEmpty() && taslakNumara(k.stok.metin("kod"));
    });
    if (degisecek != kalemler.end() &&
        !co_await onayIste(this, "Barkod değişecek", "Yine de bas",
                           degisecek->stok.metin("ad") + ": barkodu yok, kodu ise internet gelince değişir. Okuyucu bu "
                                                         "etiketi o zaman tanımaz; barkod verip basın.",
                           true))
        co_return;
    co_await pdfOnizle(this, etiketPdf(kalemler, secilen), "Stok Etiketleri");
}
