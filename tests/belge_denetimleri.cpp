/*
 * Builds sample pages from the shared widgets, so that their states can be looked at side by side:
 * selected and disabled ones, texts too long for their place, empty, zero and negative values. The
 * public functions take the context of the screen and return a whole page, which sayfa() puts
 * together from a scrolling body and an optional strip below it. The kind of shell in the context
 * decides between the phone layout and the wide one. Printed documents take a longer way: they are
 * made into a PDF, read back and shown as a picture of their first page.
 */
#include "denetimler.h"

#include "moduller/hizli_satis/ekran/odeme_dugmesi.h"
#include "moduller/hizli_satis/ekran/satis_paneli.h"
#include "moduller/restoran/ekran/mutfak_kartlari.h"
#include "ortak/barkod.h"
#include "ortak/baski_tablosu.h"
#include "ortak/bilesenler/adimlar.h"
#include "ortak/bilesenler/alt_serit.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/grafik.h"
#include "ortak/bilesenler/kalem_listesi.h"
#include "ortak/bilesenler/kalem_satiri.h"
#include "ortak/bilesenler/kart_izgarasi.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/renkli_rozet.h"
#include "ortak/bilesenler/sabit_deger.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/tus_takimi.h"
#include "ortak/bilesenler/urun_izgarasi.h"
#include "ortak/bilesenler/uyari_seridi.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/etiket.h"
#include "ortak/tutar_yaziyla.h"

#include <QPdfDocument>

using namespace Qt::StringLiterals;

// Hands back the same pointer in its own type, so a disabled widget can be made in the middle of a
// list of widgets.
template <class W> static W *pasif(W *w)
{
    w->setEnabled(false);
    return w;
}

// Puts the body into a scroll area with margins of 14 on a phone and 18 elsewhere. The strip is
// added outside that area, so it keeps its place while the body scrolls.
static QWidget *sayfa(const EkranBaglami &baglam, QLayout *govde, QWidget *alt = nullptr)
{
    auto *ekran = new Ekran(baglam);
    auto *l = sutun({esnek(new Kaydirma(pay(govde, baglam.kabuk == KabukTuru::Mobil ? 14 : 18)))});
    if (alt)
        l->addWidget(alt);
    ekran->setLayout(l);
    return ekran;
}

// ---------------------------------------------------------------- pills and notices
static QWidget *rozet(const RenkliRozet &r)
{
    // The badge is captured by value: painting happens long after this function has returned and
    // its argument is gone.
    return new Cizim(r.boy(), [r](QPainter &p, const QRectF &) { r.ciz(p, {}); });
}

QWidget *cipSayfasi(const EkranBaglami &baglam)
{
    const QColor mor = R::c(0x7C3AED);
    // The same text comes back in several states, so a difference in size or colour between them
    // stands out. The long kitchen note shows what a chip does with far more text than usual.
    auto *cipler = new Akis(
        {
            new Cip("Notu değiştir"),
            pasif(new Cip("Notu değiştir")),
            new Cip("Gel-Al", {.secili = false}),
            new Cip("Gel-Al", {.secili = true}),
            pasif(new Cip("Gel-Al", {.secili = true})),
            new Cip("Ödendi", {.secili = false, .renk = R::yesil, .noktali = true}),
            new Cip("Ödendi", {.secili = true, .renk = R::yesil, .noktali = true}),
            pasif(new Cip("Ödendi", {.secili = false, .renk = R::yesil, .noktali = true})),
            new Cip("Bahçe", {.secili = true, .boy = parmak}),
            new Cip("İç Salon & Teras", {.secili = false, .boy = parmak}),
            new Cip("Kıymalı pide, bol maydanozlu, az pişmiş, yanında turşu ve közlenmiş biber isteniyor"),
            new YaziDugmesi("Tümünü göster"),
            pasif(new YaziDugmesi("Tümünü göster")),
            rozet(RenkliRozet::acik("Hazırlanıyor", mor)),
            rozet(RenkliRozet::dolu("Yolda", mor)),
            rozet({"3 hazır", Qt::white, R::yesil, "zil", 14}),
        },
        10, 10);
    // Three cases: a notice with a button, one with its own icon and colour for the bottom edge,
    // and one whose file name has no spaces at which a line could be broken.
    auto *uyarilar = sutun(
        {
            new UyariSeridi({.vurgu = "2 fatura gönderilemedi.", .aciklama = "Alıcının vergi numarası eksik."},
                            new AracDugmesi("Göster")),
            new UyariSeridi({.ikon = "bulut_yok",
                             .vurgu = "İnternet bağlantısı yok:",
                             .aciklama = "masa durumları güncel olmayabilir.",
                             .altta = true,
                             .renk = R::c(0xC2410C)}),
            new UyariSeridi({.vurgu = "Dosya okunamadı.",
                             .aciklama = "banka-hareketleri-2026-09-01-2026-09-30-merkez-subesi-vadesiz-hesap.xlsx"}),
        },
        10);
    auto *deger = new AlanIzgarasi(3, {new AlanCercevesi("Satır toplamı", new SabitDeger("1.460,00", true)),
                                       new AlanCercevesi("Sığmayan tutar", new SabitDeger("123.456.789.012,25", true)),
                                       new AlanCercevesi("Belge no", new SabitDeger("Kaydedilince verilir"))});
    // Index 1 is the cell with the twelve-digit amount, narrowed so that the value gets too little
    // room. Putting another cell before it would narrow the wrong one.
    deger->itemAt(1)->widget()->setMaximumWidth(130);
    auto *nasil = adimlar({"Bankanızın internet şubesinden hesap hareketlerini Excel olarak indirin.",
                           "Dosyayı buraya bırakın; hangi sütunun ne olduğu kendiliğinden anlaşılır.",
                           "Satırları carilerle eşleyin ve kaydedin."});
    // The stretch between the two parts pushes the amount and the button to the right end.
    auto *alt = new AltSerit(pay(satir({new Yazi("Genel toplam", yaziTipi(13), R::ikincil), esnek(),
                                        new Yazi("1.460,00 ₺", rakamTipi(18, QFont::Bold)),
                                        new AracDugmesi("Kaydet", "kaydet", DugmeTuru::birincil)},
                                       14),
                                 18, 10, 18, 10));
    return sayfa(baglam,
                 sutun({new Kart({.baslik = "Çipler ve rozetler"}, cipler), uyarilar,
                        new Kart({.baslik = "Sabit değerler"}, deger), new Kart({.baslik = "Adımlar"}, nasil), esnek()},
                       14),
                 alt);
}

// ---------------------------------------------------------------- touch
static QList<UrunKarti> ornekUrunler()
{
    // Ondalik::basamakli takes a whole number and how many of its digits are decimals: 5490 with 2
    // is 54,90 and 385 with 1 is 38,5. The quantities include a fraction, a zero, a negative and a
    // five-digit one, and the prices go up to 1.234.567,50, so the cards meet both ends of the
    // range.
    return {
        {"Amasya Elması", Ondalik::basamakli(5490, 2), Ondalik::basamakli(385, 1), metinRengi("Manav")},
        {"Baldo Pirinç 1 kg", Ondalik::basamakli(8990, 2), 42, metinRengi("Bakliyat")},
        {"Erzincan Tulum Peyniri, deri tulumda dinlendirilmiş, 1 kg", Ondalik::basamakli(41250, 2),
         Ondalik::basamakli(32, 1), metinRengi("Şarküteri")},
        {"Islak Mendil 72’li", Ondalik::basamakli(4290, 2), 0, metinRengi("Temizlik")},
        {"Sanayi tipi bulaşık makinesi", Ondalik::basamakli(123456750, 2), -6, metinRengi("Makine")},
        {"Sanayi tipi fırın", Ondalik::basamakli(123456750, 2), 12345, metinRengi("Makine")},
        {"Simit", 15, -6, metinRengi("Fırın")},
    };
}

QWidget *dokunmatikSayfasi(const EkranBaglami &baglam)
{
    const bool mobil = baglam.kabuk == KabukTuru::Mobil;
    auto *gruplar = satir({}, 8);
    // Fifteen chips, more than fit beside each other, which is why the row goes into a
    // YatayKaydirma below. The count is still 0 when the first chip is made, so that one alone is
    // selected.
    for (const char *ad : {"Tümü", "Atıştırmalık", "Bakliyat", "Fırın", "İçecek", "Kahvaltılık", "Manav", "Şarküteri",
                           "Temizlik", "Süt ürünleri", "Dondurulmuş", "Kasap", "Kırtasiye", "Oyuncak", "Ev gereçleri"})
        gruplar->addWidget(new Cip(ad, {.secili = gruplar->count() == 0, .boy = parmak}));
    QImage resim(240, 160, QImage::Format_RGB32);
    resim.fill(R::c(0xFDE68A));
    // The remainder is 0 for positions 0 and 5, so two of the seven products have a picture and
    // the rest get a null image. Cards with and without one thus stand side by side.
    auto *urunler = new UrunKartlari([](int) {}, [resim](int sira) { return sira % 5 ? QImage() : resim; });
    urunler->ver(ornekUrunler(), true);
    urunler->setFixedHeight(mobil ? 360 : 530);
    // The same products in a height of 110, with a picture for the first one alone.
    auto *tekSira = new UrunKartlari([](int) {}, [resim](int sira) { return sira ? QImage() : resim; });
    tekSira->ver(ornekUrunler(), true);
    tekSira->setFixedHeight(110); // in a low window
    // The amount is kept 14 pixels from both sides of the dark box.
    auto *toplam = new Cizim({0, 90}, [](QPainter &p, const QRectF &r) {
        yuvarlak(p, r, 10, R::lacivert);
        buyukTutarCiz(p, r.adjusted(14, 0, -14, 0), "12.345,60", 64, Qt::white);
    });
    auto *tuslar = new TusTakimi([](const QString &) {});
    tuslar->setFixedHeight(240);
    auto *dugmeler = satir({new YuvarlakDugme("eksi", "Azalt"), new YuvarlakDugme("arti", "Artır"),
                            pasif(new YuvarlakDugme("duzenle", "Düzenle")),
                            esnek(buyuk(new AracDugmesi("Hesabı al", "kasa", DugmeTuru::olumlu), 48))},
                           8);
    auto *sag = sutun({toplam, tuslar, dugmeler, tekSira, esnek()}, 12);
    auto *sol = sutun({new YatayKaydirma(gruplar), urunler, esnek()}, 12);
    // On a phone the two halves stand one above the other. Elsewhere they share the width three to
    // two, so of 1000 pixels the products get about 600.
    auto *ekran = sayfa(baglam, mobil ? sutun({sol, sag}, 12) : satir({esnek(sol, 3), esnek(sag, 2)}, 14));
    // Comes last, because it is given the finished page and not the single widgets.
    parmakBoyuVer(ekran);
    return ekran;
}

// The size is fixed from outside, so one format can be shown both at its full size and squeezed
// into a small button.
static QWidget *odemeDugmesi(const OdemeDugmesiBicimi &bicim, QSize boy)
{
    auto *d = new OdemeDugmesi(bicim);
    d->setFixedSize(boy);
    return d;
}

static QWidget *sepetListesi(bool alcak)
{
    QList<FaturaSatiri> satirlar;
    for (const char *ad :
         {"Ayran 300 ml", "Erzincan Tulum Peyniri 1 kg", "Sızma Zeytinyağı Erken Hasat Soğuk Sıkım 5 L"}) {
        satirlar << FaturaSatiri(u"manuel"_s, ad);
        // The line has been added already when its quantity is set, so the size gives 1, 2 and 3.
        // The price is 1.234,50 for all three.
        satirlar.last().miktar = Ondalik(satirlar.size());
        satirlar.last().fiyat = Ondalik::basamakli(123450, 2);
    }
    Sepet sepet;
    sepet.al(satirlar);
    // The middle line is selected, so it can be compared with a plain one above and below. The
    // index needs at least two lines in the basket.
    sepet.sec(sepet.hepsi()[1].anahtar);
    auto *liste = new SepetListesi;
    liste->alcakYap(alcak);
    liste->ver(sepet);
    liste->setFixedHeight(200);
    return liste;
}

// Makes one order that is as many minutes old as asked. The four dishes stand in four different
// states, and the first also has a note.
static QWidget *mutfakKarti(const QString &masa, const QString &garson, const QString &istasyon, int dakika)
{
    // Read once and used both for the time of the order and as the present of the card, so the age
    // doesn't depend on when the page is built. With 75 minutes the order lies 4500 seconds back.
    // The ISO text drops the milliseconds, which can add less than a second.
    const QDateTime simdi = QDateTime::currentDateTimeUtc();
    // The name serves as the id too, so the names within one card have to differ.
    const auto kalem = [](const char *ad, const char *durum, const char *not_ = "") {
        return QJsonObject{{"id", ad}, {"ad", ad}, {"miktar", "2"}, {"durum", durum}, {"not", not_}};
    };
    auto *kart = new MutfakSiparisKarti([](const QStringList &, const QString &) {}, nullptr);
    kart->ver({{"id", masa},
               {"masa", masa},
               {"salon", "Bahçe"},
               {"garson", garson},
               {"zaman", simdi.addSecs(-60 * dakika).toString(Qt::ISODate)},
               {"kalemler", QJsonArray{kalem("Kıymalı Pide", "bekliyor", "bol maydanozlu"),
                                       kalem("Mercimek Çorbası", "hazirlaniyor"), kalem("Ayran", "hazir"),
                                       kalem("Künefe", "iptal")}}},
              istasyon, simdi);
    return kart;
}

QWidget *satisSayfasi(const EkranBaglami &baglam)
{
    const OdemeDugmesiBicimi kart{"KART", "F9", "taksit", {R::marka, R::c(0x0A5BA6)}};
    const OdemeDugmesiBicimi veresiye{"VERESİYE", "müşteri seçin", "defter", {R::c(0xC2570C), R::c(0x9A3F0B)}};
    const OdemeDugmesiBicimi iskonto{
        .baslik = "İSKONTO %10", .renk = {R::c(0xFFF4E8), R::c(0xFFE2C6)}, .yazi = R::c(0x8A3A06), .kompakt = true};
    // The credit and discount buttons appear in two sizes each, 130 by 83 and 84 by 50 for the
    // first, to show how their texts cope with less room. The last one is the card button again,
    // disabled.
    auto *dugmeler = new Akis({odemeDugmesi(kart, {130, 83}), odemeDugmesi(veresiye, {130, 83}),
                               odemeDugmesi(veresiye, {84, 50}), odemeDugmesi(iskonto, {130, 53}),
                               odemeDugmesi(iskonto, {84, 44}), pasif(odemeDugmesi(kart, {130, 83}))},
                              8, 8);
    auto *duvar = new KartDuvari(MutfakKarti::enCokEn, 12);
    // Names from short to long and ages of 3, 12 and 75 minutes, the last one past the full hour.
    duvar->addWidget(mutfakKarti("B12", "Ali", "Fırın", 3));
    duvar->addWidget(mutfakKarti("Teras 4", "Abdurrahman Gazi", "Soğuk Mutfak", 12));
    duvar->addWidget(mutfakKarti("Nikâh salonu 104", "Ayşe", "Izgara", 75));
    return sayfa(baglam,
                 sutun({dugmeler, new Akis({sepetListesi(false), sepetListesi(true)}, 12, 12), duvar, esnek()}, 14));
}

// ---------------------------------------------------------------- documents
static const KalemSutunlari kalemSutunlari{
    {.baslik = "#", .genislik = 32, .ustte = true},
    {.baslik = "Ürün / Hizmet", .ustte = true},
    {"Miktar", 86, KalemSutunu::sayi},
    {"Birim Fiyat", 112, KalemSutunu::sayi},
    {"KDV", 76},
    {"Tutar", 112, KalemSutunu::sonuc},
    {.baslik = {}, .genislik = 28, .ustte = true},
};

// Builds a table of four lines in one of two forms, each line on one level or on two. The header
// and the lines are given the same columns and the same flag, without which they wouldn't stand
// under each other.
static QWidget *kalemler(bool katli)
{
    // The -1 is the entry for no rate chosen. It can't be mistaken for a real rate, while 0 could.
    static const Secenekler<int> oranlar{{-1, secimsiz.second}, {1, "%1"}, {10, "%10"}, {20, "%20"}};
    const int satirBoyu = katli ? 82 : 46;
    // Makes the widgets of line i, and holds the cases by position: 0 has a short name, 1 a long
    // name and a long total, 2 is a line not filled in yet, with no product, quantity or rate, and
    // 3 has its product selector disabled.
    auto *liste = new KalemListesi({.satirBoyu = satirBoyu}, [katli](int i) {
        auto *secici = new HucreSecici(i == 2 ? ""
                                       : i    ? "Sızma Zeytinyağı Erken Hasat Soğuk Sıkım 5 L"
                                              : "Ayran",
                                       "Ürün seçin…");
        secici->setEnabled(i != 3);
        // One widget for each entry of kalemSutunlari and in the same order, seven in all. A
        // column added there needs its widget here. The quantities have three decimals: 1,250 for
        // the first line, 2,500 for the second and 5,000 for the last.
        return satir({esnek(
            new KalemSatiri(kalemSutunlari,
                            {hucreYazisi(QString::number(i + 1), false, QFont::Normal, R::ipucu), secici,
                             new MiktarKutusu("Miktar", i == 2 ? Ondalik() : Ondalik::basamakli(1250 * (i + 1), 3)),
                             new TutarKutusu("Birim Fiyat", {.deger = Ondalik::basamakli(31900, 2)}),
                             new HucreSecimi<int>(oranlar, i == 2 ? -1 : 10),
                             hucreYazisi(i == 1 ? "1.234.567,89" : "398,75", true, QFont::Bold), satirSil()},
                            katli))});
    });
    // Exactly four lines high, 184 pixels or 328 in the two-level form, so all of them are in
    // view. The 4 has to match the number of lines given next.
    liste->setFixedHeight(4 * satirBoyu);
    liste->satirSayisiVer(4);
    return new Kart({.baslik = katli ? "Satırlar, iki katlı" : "Satırlar", .icBosluk = 0},
                    sutun({pay(sutun({new KalemBasligi(kalemSutunlari, katli), liste}), 1, 0, 1, 10)}));
}

QWidget *belgeSayfasi(const EkranBaglami &baglam)
{
    auto *l = sutun({}, 14);
    if (baglam.kabuk != KabukTuru::Mobil) // there each line is a small form
        for (bool katli : {false, true})
            l->addWidget(kalemler(katli));
    auto *duvar = new KartDuvari(320, 12);
    for (int i = 0; i < 5; ++i) {
        auto *satirlar = sutun({}, 4);
        // The product is taken before the remainder, so i * 3 % 5 runs through 0, 3, 1, 4, 2 and
        // the cards get 1, 4, 2, 5 and 3 lines. The uneven heights show how the wall packs its
        // cards.
        for (int s = 0; s < 1 + i * 3 % 5; ++s)
            satirlar->addWidget(new BilgiSatiri("Mercimek çorbası", "1"));
        duvar->addWidget(new Kart({.baslik = QString("Masa %1").arg(i + 1)}, satirlar));
    }
    l->addLayout(duvar);
    l->addStretch();
    return sayfa(baglam, l);
}

// ---------------------------------------------------------------- charts
static QList<Ondalik> tutarlar(int sayi, qint64 carpan)
{
    QList<Ondalik> sonuc;
    // Amounts that look random but are the same in every run. The remainders start with 3000, 912
    // and 8831; times a factor of 9000 and with two decimals the first two become 270.000,00 and
    // 82.080,00. A factor of 0 gives a row of zeros. The LL keeps the product in 64 bits.
    for (int i = 0; i < sayi; ++i)
        sonuc << Ondalik::basamakli((i * 7919LL + 3000) % 10007 * carpan, 2);
    return sonuc;
}

static QWidget *hucreler(KabukTuru kabuk)
{
    Satirlar satirlar;
    for (const char *ad : {"Akçınar Gıda Ltd. Şti.", "Deniz Butik", "Fıstıklı Kuruyemiş & Şekerleme Sanayi ve Ticaret"})
        satirlar << Satir{{"id", QString(ad)}, {"ad", QString(ad)}, {"pay", int(satirlar.size()) * 37 + 20}};
    // Takes an ordinary text column and replaces what its cells show, so the columns below differ
    // in nothing but their cell function.
    const auto hucreli = [](const char *baslik, int genislik, std::function<Hucre(const Satir &)> hucre) {
        auto s = metinSutunu(baslik, "ad", {.genislik = genislik});
        s.hucre = std::move(hucre);
        return s;
    };
    auto baglanti = metinSutunu("Cari", "ad", {.esneklik = 2});
    baglanti.hucre = [](const Satir &s) { return Hucre{.metin = s.metin("ad"), .renk = R::marka, .basinca = [] {}}; };
    auto oran = tutarSutunu("Pay", [](const Satir &s) { return ond(s["pay"]); }, {.genislik = 130});
    // The bar takes a fraction where the text shows a percentage: a share of 57 gives %57 and a
    // bar of 0.57.
    oran.hucre = [](const Satir &s) {
        return Hucre{.metin = '%' + s.metin("pay"), .cubuk = s["pay"].toDouble() / 100};
    };
    // One column for each way a cell can look: a link, a choice, a wrapped text and a bar. The
    // clicks do nothing here; they are set so that the cells count as clickable.
    auto *tablo = new VeriTablosu<Satir>(
        kabuk,
        {baglanti,
         hucreli("Eşleşme", 170,
                 [](const Satir &s) { return Hucre{.metin = s.metin("ad"), .basinca = [] {}, .secim = true}; }),
         hucreli("Açıklama", 190,
                 [](const Satir &s) { return Hucre{.metin = s.metin("ad") + ", eylül tahsilatı", .sarili = true}; }),
         oran},
        700);
    tablo->satirlariVer(satirlar);
    // The phone gets more than twice the height for the same three rows.
    tablo->setFixedHeight(kabuk == KabukTuru::Mobil ? 420 : 190);
    return tablo;
}

QWidget *grafikSayfasi(const EkranBaglami &baglam)
{
    const QStringList aylar{"Oca 2026", "Şub 2026", "Mar 2026", "Nis 2026", "May 2026", "Haz 2026"};
    // The three series have the same shape at different heights, since they differ in the factor
    // alone. With 90000 the first month is 2.700.000,00 in sales, 1.350.000,00 collected and
    // 900.000,00 spent.
    auto grup = [&](const QString &ad, qint64 carpan) {
        return new Kart({.baslik = ad}, sutun({grupluCubukGrafik(aylar,
                                                                 {{"Satış", R::marka, tutarlar(6, carpan)},
                                                                  {"Tahsilat", R::yesil, tutarlar(6, carpan / 2)},
                                                                  {"Masraf", R::turuncu, tutarlar(6, carpan / 3)}},
                                                                 170)}));
    };
    auto *izgara = new KartIzgarasi(700, 14);
    // The last card has a factor of 0, so its chart has months but no amount above zero from which
    // to take a scale.
    for (QWidget *w :
         {static_cast<QWidget *>(
              new Kart({.baslik = "Aylar"}, sutun({new AylikGrafik(tutarlar(12, 9000), tutarlar(12, 7000), 2026)}))),
          static_cast<QWidget *>(grup("Gruplar", 90'000)), static_cast<QWidget *>(grup("Boş", 0))})
        izgara->addWidget(w);
    // The present day is handed in as a fixed date, so the period selector doesn't depend on the
    // day the page is opened. The date filter is shown once empty and once with a date.
    return sayfa(baglam, sutun({new DonemSecici({}, [] { return QDate(2026, 9, 14); }),
                                new Akis({tarihSuzgeci("Vade"), tarihSuzgeci("Vade", {2026, 9, 14})}, 8, 8),
                                hucreler(baglam.kabuk), izgara, esnek()},
                               14));
}

// ---------------------------------------------------------------- paper
static QWidget *kagit(const BaskiBelgesi &belge, double olcek)
{
    // The bytes, the buffer over them and the document that reads from the buffer depend on each
    // other in this order, and all three end with this function. The page is therefore rendered
    // before it returns, and the widget keeps nothing but the image.
    QByteArray pdf = belge.pdf();
    QBuffer tampon(&pdf);
    tampon.open(QIODevice::ReadOnly);
    QPdfDocument okunan;
    okunan.load(&tampon);
    // The page size comes in points, and the scale turns it into pixels. A label 40 mm wide is
    // about 113 points, which at 1.7 gives a widget some 193 pixels wide.
    const QSizeF boy = okunan.pagePointSize(0) * olcek;
    // Rendered at three times the size of the widget and scaled down while painting, so small
    // print and bars stay sharp on a dense screen.
    return new Cizim(boy, [resim = okunan.render(0, (boy * 3).toSize())](QPainter &p, const QRectF &r) {
        p.setRenderHint(QPainter::SmoothPixmapTransform);
        p.fillRect(r, Qt::white);
        p.drawImage(r, resim);
    });
}

// Draws the receipt from the top down and returns the height it took. A paper roll has no page
// height of its own, so this number has to take in everything drawn.
static double fisCiz(Baski &b)
{
    BaskiSutunu s(b, {}, b.alan().width());
    const BaskiTipi tip = b.tip(8);
    s.ikili(u"Ayran 300 ml"_s, u"60,00"_s, tip);
    // A name too long to share one line easily with its price.
    s.ikili(u"Erzincan tulum peyniri, deri tulumda dinlendirilmiş"_s, u"1.412,50"_s, tip);
    s.bosluk(4);
    s.cizgi(.5);
    s.bosluk(4);
    s.ikili(u"TOPLAM"_s, u"1.472,50 TL"_s, b.tip(9, QFont::Bold));
    s.bosluk(3);
    // The same amount as in the total above, spelled out: 147250 with two decimals is 1472,50.
    s.yaz(kirilabilir(tutarYaziyla(Ondalik::basamakli(147250, 2))), b.tip(6.5));
    s.bosluk(6);
    // The code is drawn past the column, straight onto the page, so s.y doesn't move. Its 60 is
    // used for the size and for centring, and is added to the result: in a width of 150 it starts
    // at 45.
    b.doldur(kareKod(u"FIS2026000000412|1472.5"_s, 60).translated((b.alan().width() - 60) / 2, s.y), Qt::black);
    return s.y + 60;
}

QWidget *kagitSayfasi(const EkranBaglami &baglam)
{
    const auto etiket = [](const Etiket &e, QSizeF mm) {
        // ExactMatch keeps the size in millimetres as given; otherwise Qt may take a standard
        // paper size that is close to it.
        const QPageLayout sayfa(QPageSize(mm, QPageSize::Millimeter, {}, QPageSize::ExactMatch), QPageLayout::Portrait,
                                {});
        return kagit({u"Etiket"_s, sayfa, [e](Baski &b) { etiketCiz(b, e, QRectF({}, b.alan())); }}, 1.7);
    };
    // The margins are in points, the default unit of QPageLayout, so 28 is a little under a
    // centimetre.
    const QPageLayout a5(QPageSize(QPageSize::A5), QPageLayout::Portrait, {28, 28, 28, 28});
    const BaskiBelgesi tablo{u"Tablo"_s, a5, [](Baski &b) {
                                 // The line break makes each row two lines high. Odd indexes get a
                                 // pale background and even ones an invalid colour, which stands
                                 // for none.
                                 const auto satir = [](qsizetype i) {
                                     return BaskiTablosu::Satir{{QString::number(i + 1),
                                                                 u"Sızma Zeytinyağı 5 L\nErken hasat"_s, u"1.509,95"_s},
                                                                i % 2 ? QColor(0xF5, 0xF8, 0xFC) : QColor()};
                                 };
                                 BaskiTablosu t(b, {{u"#"_s, 0, false, 24}, {u"Ürün"_s, 3}, {u"Tutar"_s, 1, true}}, 12,
                                                satir);
                                 // The rows are divided over pages of this height before anything
                                 // is drawn. Just the first page is drawn then, and kagit() shows
                                 // no other.
                                 t.sayfala(b.alan().height());
                                 t.ciz(0, 0);
                             }};
    // The labels go through the barcode cases: thirteen digits, a short code with a letter, eight
    // digits, and 36 characters on a 40 mm label, which are too many. The product name, the code
    // and the price are also tried long or empty. The receipt is printed on a roll 58 mm wide.
    return sayfa(
        baglam,
        sutun({new Akis({etiket({u"Çay"_s, u"S00012"_s, u"61,60 TL"_s, u"8690504003304"_s}, {40, 30}),
                         etiket({u"Sızma Zeytinyağı Erken Hasat Soğuk Sıkım Beş Litre Teneke"_s, u"S00008"_s,
                                 u"12.345.678,95 TL"_s, u"S00008"_s},
                                {40, 30}),
                         etiket({u"Maden Suyu 6'lı"_s, {}, u"61,60 TL"_s, u"96385074"_s}, {58, 40}),
                         etiket({u"Sığmayan barkod"_s, u"S00009"_s, {}, u"0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ"_s},
                                {40, 30}),
                         kagit(ruloBelgesi(u"Fiş"_s, 58, {3, 3, 3, 3}, fisCiz), 1.7), kagit(tablo, 1)},
                        14, 14, Qt::AlignTop),
               esnek()}));
}
