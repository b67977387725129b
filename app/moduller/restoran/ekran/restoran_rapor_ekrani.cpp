/*
 * Shows four restaurant reports for a chosen period, with summary cards above one table, and
 * exports that table. One server answer carries the cards and the rows of all four, so changing
 * the report just rebuilds the table from yanit, while a new period or a refresh loads again.
 * sorulan is the period last asked for and gosterilen the one stored along with yanit. Columns
 * come from sutunlari in file order; tabloKur rearranges its own copy for the screen, and
 * disaAktar builds them anew.
 */
#include "restoran_rapor_ekrani.h"

#include "masa_karti.h"
#include "moduller/restoran/adisyon.h"
#include "ortak/bilesenler/rapor_doldur.h"

using Satiri = QJsonObject;

// A missing field and a JSON null both come out as no value, which callers can tell from zero.
static std::optional<qint64> tamSayi(const Satiri &s, const char *alan)
{
    const QVariant deger = s[QLatin1String(alan)].toVariant();
    return deger.isNull() ? std::nullopt : std::optional(ond(deger).tamSayi());
}

static QString sureMetni(const std::optional<qint64> &dk)
{
    // 45 gives "45 dk", 60 gives "1 sa 0 dk" and 125 gives "2 sa 5 dk".
    return !dk        ? QString("—")
           : *dk < 60 ? QString("%1 dk").arg(*dk)
                      : QString("%1 sa %2 dk").arg(*dk / 60).arg(*dk % 60);
}

// Whatever is not iptal counts as İkram.
static QString islemAdi(const Satiri &s) { return s["tur"] == "iptal" ? "İptal" : "İkram"; }

// ---------------------------------------------------------------- columns
static auto sayisi(const char *alan)
{
    // alan is kept as a bare pointer, here and in the column makers below, so it has to be a
    // string literal.
    return [alan](const Satiri &s) { return adisyon::sayi(s, alan); };
}

static Sutun<Satiri> metinli(const char *baslik, const char *alan, const SutunBicimi &b)
{
    return metinSutunu(baslik, [alan](const Satiri &s) { return adisyon::metin(s, alan); }, b);
}

static Sutun<Satiri> adli(const char *baslik, const char *alan, const SutunBicimi &b) // the totals are named there
{
    auto ad = toplamliAdSutunu(baslik, [alan](const Satiri &s) { return adisyon::metin(s, alan); }, b);
    ad.hucre = [alan](const Satiri &s) { return Hucre{.metin = adisyon::metin(s, alan), .agirlik = QFont::DemiBold}; };
    return ad;
}

static Sutun<Satiri> tutarli(const char *baslik, const char *alan, int genislik = 130, const QColor &renk = {})
{
    auto s = tutarSutunu(baslik, sayisi(alan), {.genislik = genislik, .toplamli = true});
    // Where a colour is given, a zero is drawn in R::pasif instead, so that only real amounts
    // stand out.
    if (renk.isValid())
        s.hucre = [alan, renk](const Satiri &satir) {
            const Ondalik deger = adisyon::sayi(satir, alan);
            return Hucre{
                .metin = Bicim::tutar(deger), .agirlik = QFont::DemiBold, .renk = deger.sifir() ? R::pasif : renk};
        };
    return s;
}

// A zero is a dash here, while adetli writes 0. No total is asked for; disaAktar adds the one it
// needs for the garson report.
static Sutun<Satiri> miktarli(const char *baslik, const char *alan, int genislik = 105)
{
    auto s = miktarSutunu(baslik, sayisi(alan), {.genislik = genislik});
    s.metin = [alan](const Satiri &satir) {
        const Ondalik deger = adisyon::sayi(satir, alan);
        return deger.sifir() ? "—" : Bicim::miktar(deger);
    };
    return s;
}

static Sutun<Satiri> adetli(const char *baslik, const char *alan, int genislik)
{
    auto s = miktarSutunu(baslik, sayisi(alan), {.genislik = genislik});
    s.metin = [alan](const Satiri &satir) { return QString::number(tamSayi(satir, alan).value_or(0)); };
    return s;
}

static Sutun<Satiri> dosyada(Sutun<Satiri> s, const char *baslik) // has another heading there
{
    // The file column is a copy taken at this moment. What is set on the returned column
    // afterwards changes the screen only, so anything the file needs has to be set before the
    // call.
    s.aktarSutunlari = {s};
    s.aktarSutunlari.first().baslik = baslik;
    return s;
}

// In the order of the file.
static QList<Sutun<Satiri>> sutunlari(RestoranRaporu rapor)
{
    switch (rapor) {
    case RestoranRaporu::garson:
        return {adli("Garson / Kullanıcı", "ad", {.esneklik = 3}),
                adetli("Adisyon", "adisyon", 90),
                miktarli("Ürün Adedi", "miktar"),
                tutarli("Satış", "tutar"),
                tutarli("İkram", "ikram", 130, Renk::kazanc),
                dosyada(adetli("İptal", "iptal_adet", 70), "İptal Adedi"),
                tutarli("İptal Tutarı", "iptal", 130, R::hata)};
    case RestoranRaporu::urun:
        return {metinli("Kod", "kod", {.genislik = 110, .sayisal = true}),
                adli("Ürün", "ad", {.esneklik = 3}),
                metinli("Birim", "birim", {.genislik = 70}),
                miktarli("Satılan", "miktar"),
                tutarli("Satış", "tutar"),
                dosyada(miktarli("İkram", "ikram_miktar", 85), "İkram Adedi"),
                dosyada(miktarli("İptal", "iptal_miktar", 85), "İptal Adedi")};
    case RestoranRaporu::islem: {
        auto zaman = metinSutunu("Zaman", [](const Satiri &s) { return Bicim::tarihSaat(s["zaman"].toVariant()); },
                                 {.genislik = 150, .sayisal = true});
        // Sorts by the server's own text and not by the formatted one on display.
        zaman.siralama = [](const Satiri &s) -> SiraAnahtari { return adisyon::metin(s, "zaman"); };
        auto sebep = metinli("Sebep", "sebep", {.esneklik = 2});
        // Copied before the dash is put in, so an empty reason stays empty in the file.
        sebep.aktarSutunlari = {sebep};
        sebep.metin = [](const Satiri &s) {
            const QString neden = adisyon::metin(s, "sebep");
            return neden.isEmpty() ? "—" : neden;
        };
        return {zaman,
                rozetSutunu("Tür",
                            [](const Satiri &s) {
                                const QString ad = islemAdi(s);
                                // The badge colour hangs on the text from islemAdi; if that
                                // wording changes, this comparison has to change with it.
                                return std::pair(ad, ad == "İptal" ? RozetTuru::hata : RozetTuru::basari);
                            },
                            {.genislik = 80}),
                metinli("Masa / Sipariş", "yer", {.esneklik = 2}),
                adli("Ürün", "ad", {.esneklik = 2}),
                miktarli("Miktar", "miktar", 80),
                tutarli("Tutar", "tutar", 110),
                sebep,
                metinli("Yapan", "yapan", {.genislik = 130}),
                metinli("Siparişi Alan", "garson", {.genislik = 150})};
    }
    case RestoranRaporu::masa:
        break;
    }
    auto adisyonlar = adetli("Adisyon (Devir)", "adisyon", 120);
    // Adds up whole numbers itself, so that the total reads like the cells. A missing count adds
    // nothing: 3, none and 4 give 7.
    adisyonlar.toplam = [](const QList<const Satiri *> &satirlar) {
        qint64 toplam = 0;
        for (const Satiri *s : satirlar)
            toplam += tamSayi(*s, "adisyon").value_or(0);
        return QString::number(toplam);
    };
    auto sure = adetli("Ort. Süre", "ortalama_sure", 110);
    // The order of these steps matters. sayi is set first so that screen and file share it, with a
    // missing duration being no number instead of 0. dosyada then copies the column, and only
    // after that does metin change: 125 is shown as "2 sa 5 dk" while the file column keeps the
    // plain minutes.
    sure.sayi = [](const Satiri &s) -> std::optional<Ondalik> { return tamSayi(s, "ortalama_sure"); };
    sure = dosyada(sure, "Ort. Süre (dk)");
    sure.metin = [](const Satiri &s) { return sureMetni(tamSayi(s, "ortalama_sure")); };
    // Averages can't be added up, so this is not made with tutarli, which asks for a total.
    auto ortalama = tutarSutunu("Ort. Adisyon", sayisi("ortalama_tutar"), {.genislik = 120});
    return {metinli("Salon", "salon", {.esneklik = 2}),
            adli("Masa", "ad", {.esneklik = 2}),
            adisyonlar,
            sure,
            tutarli("Satış", "tutar"),
            ortalama};
}

static QString altBilgisi(RestoranRaporu rapor)
{
    switch (rapor) {
    case RestoranRaporu::garson:
        return "Satış: kapanan adisyonlarda o kişinin girdiği, ikram dışı satırlar. Garson seçilmeden girilen "
               "siparişler kullanıcı adıyla \"(kasa)\" görünür.";
    case RestoranRaporu::urun:
        return "Satılan ve satış ikram hariçtir. İptal adedi işlem zamanına göre.";
    case RestoranRaporu::islem:
        return "Yapan: iptal/ikramı yapan kişi · Siparişi Alan: satırı giren garson.";
    case RestoranRaporu::masa:
        break;
    }
    return "Devir: dönemde masada kapanan (satışlı) adisyon sayısı · Süre: ilk siparişten hesabın kapanmasına kadar.";
}

static QString aramaMetni(RestoranRaporu rapor, const Satiri &s)
{
    // The fields the search looks at in each report. They are joined with a space so that
    // neighbouring values do not run together.
    static const QHash<RestoranRaporu, QList<const char *>> alanlar{
        {RestoranRaporu::garson, {"ad"}},
        {RestoranRaporu::urun, {"kod", "ad"}},
        {RestoranRaporu::islem, {"ad", "yer", "sebep", "yapan", "garson"}},
        {RestoranRaporu::masa, {"ad", "salon"}},
    };
    QStringList metinler;
    for (const char *alan : alanlar[rapor])
        metinler << adisyon::metin(s, alan);
    return metinler.join(' ');
}

// ---------------------------------------------------------------- the screen
RestoranRaporEkrani::RestoranRaporEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    donem = new DonemSecici([this](QDate ilk, QDate son) {
        // Set before the load, because the query reads sorulan. icerik is made further down, so
        // this callback must not run before then.
        sorulan = {ilk, son};
        icerik->baskasiniYukle();
    });
    // The period the selector starts with, as the callback tells only of later choices.
    sorulan = {donem->ilk(), donem->son()};
    rapor = new FiltreSecimi<RestoranRaporu>({{RestoranRaporu::garson, "Garson bazında satış"},
                                              {RestoranRaporu::urun, "Ürün satışları"},
                                              {RestoranRaporu::islem, "İptal / ikram listesi"},
                                              {RestoranRaporu::masa, "Masa devri ve süre"}},
                                             210, RestoranRaporu::garson);
    connect(rapor, &SecimTemeli::degisti, this, &RestoranRaporEkrani::tabloKur);
    tur = new FiltreSecimi<>({{"", "İptal + ikram"}, {"iptal", "Yalnız iptal"}, {"ikram", "Yalnız ikram"}}, 150);
    connect(tur, &SecimTemeli::degisti, this, &RestoranRaporEkrani::suz);
    ara = new AramaKutusu("Ara…", 200);

    auto *ozetler = new OzetDizisi;
    // As many cards as kartlariVer has entries in yeniler: it walks kartlar and reads yeniler at
    // the same index.
    for (int i = 0; i < 5; ++i) {
        kartlar << new OzetKarti({.kompakt = kabuk == KabukTuru::Mobil});
        ozetler->ekle(kartlar.last());
    }
    tabloYeri = sutun({});
    auto *govde = new QWidget;
    govde->setLayout(sutun({sayfaPayi(kabuk, ozetler), esnek(tabloYeri)}));
    icerik = new SunucuIcerigi(kap,
                               {.yol = "restoran/rapor",
                                .sorgu =
                                    [this] {
                                        // Read from sorulan when the query is called, so a load
                                        // gets the period that is set by then.
                                        return ApiIstemci::Sorgular{{"bas", Bicim::sunucuTarih(sorulan.ilk)},
                                                                    {"bit", Bicim::sunucuTarih(sorulan.son)}};
                                    },
                                .goster = [this](const QJsonObject &yeni) { goster(sorulan, yeni); },
                                .hataBasligi = "Rapor alınamadı",
                                .hatadaKalir = false},
                               govde);

    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Restoran Raporları",
                          .altBaslik = "Restoran › Raporlar",
                          .ikon = "grafik",
                          .renk = restoranRengi},
                         {yenileDugmesi([this] {
                              donem->bugunuAl();
                              // The selector's dates are read again before the load, since the
                              // query takes them from sorulan and not from the selector.
                              sorulan = {donem->ilk(), donem->son()};
                              (void)icerik->yukle();
                          }),
                          disaAktarDugmeleri(
                              this, kap, [this] { return disaAktar(); }, icerik)}),
        new AracSatiri(kabuk, {donem, rapor, tur, ara}),
        esnek(icerik),
    }));
    // Comes last because it uses rapor, tur, ara, icerik and tabloYeri.
    tabloKur();
}

void RestoranRaporEkrani::goster(const Donem &yeniDonem, const QJsonObject &yeni)
{
    gosterilen = yeniDonem;
    // Stored before the rows are filled in, since satirlariVer reads yanit and takes no parameter.
    yanit = yeni;
    kartlariVer(yanit["ozet"].toObject());
    satirlariVer();
}

void RestoranRaporEkrani::kartlariVer(const QJsonObject &ozet)
{
    const auto tutar = [&](const char *alan) { return Bicim::tutar(adisyon::sayi(ozet, alan)); };
    const auto adet = [](const QJsonObject &o, const char *alan) {
        return QString::number(tamSayi(o, alan).value_or(0));
    };
    // If turler is missing this is an empty object, and its counts below come out as 0.
    const QJsonObject turler = ozet["turler"].toObject();
    const QList<Ozet> yeniler{
        {"Satış", tutar("ciro"), adet(ozet, "adisyon") + " adisyon · ort. " + tutar("ortalama_adisyon"), restoranRengi,
         "fatura"},
        {"Adisyon", adet(ozet, "adisyon"),
         "Masa " + adet(turler, "masa") + " · Paket " + adet(turler, "paket") + " · Gel-al " + adet(turler, "gelal"),
         Renk::mavi, "liste"},
        {"Ort. masa süresi", sureMetni(tamSayi(ozet, "ortalama_sure")), "İlk siparişten hesaba", Renk::mor, "saat"},
        {"İkram", tutar("ikram"), "Adisyon fiyatıyla", Renk::kazanc, "yildiz"},
        {"İptal", tutar("iptal"), adet(ozet, "iptal_adet") + " satır", Renk::kayip, "kapat"}};
    for (int i = 0; i < kartlar.size(); ++i) {
        Ozet yeniOzet = yeniler[i];
        // The entries above leave kompakt out, so it has to be set again each time a card gets new
        // content.
        yeniOzet.kompakt = kabuk == KabukTuru::Mobil;
        kartlar[i]->ver(yeniOzet);
    }
}

void RestoranRaporEkrani::tabloKur()
{
    const RestoranRaporu secilen = rapor->deger();
    tur->setVisible(secilen == RestoranRaporu::islem);
    QList<Sutun<Satiri>> sutunlar = sutunlari(secilen);
    // These swaps count on the order in sutunlari. The product report starts as Kod, Ürün, Birim,
    // Satılan; with the Mobil shell it becomes Ürün, Kod, Satılan, Birim, elsewhere only the last
    // two change places.
    if (kabuk == KabukTuru::Mobil && (secilen == RestoranRaporu::urun || secilen == RestoranRaporu::masa))
        sutunlar.swapItemsAt(0, 1); // the name heads the card
    if (secilen == RestoranRaporu::urun)
        sutunlar.swapItemsAt(2, 3); // a quantity stands before its unit
    // The row key is the number that satirlariVer writes into each row.
    tablo = new VeriTablosu<Satiri>(kabuk, sutunlar, secilen == RestoranRaporu::islem ? 1200 : 860,
                                    [](const Satiri &s) { return adisyon::metin(s, "satir"); });
    tablo->altBilgiVer(altBilgisi(secilen));
    tablo->bosVer(new BosDurum(
        {"Bu dönemde kayıt yok", "Seçili tarihlerde kapanan adisyon ya da iptal/ikram bulunamadı.", "grafik"}));
    tablo->aramaMetniVer([secilen](const Satiri &s) { return aramaMetni(secilen, s); });
    tablo->aramaKutusuVer(ara);
    // A new table has neither filter nor rows, so both are handed to it before it goes on the
    // page.
    suz();
    satirlariVer();
    icerik->tabloVer(tablo);
    yerineKoy(tabloYeri, new ListeGovdesi(kabuk, tablo));
}

void RestoranRaporEkrani::suz()
{
    // tur counts only in the islem report. It keeps its choice while hidden, and that must not
    // filter the other reports.
    const QString istenen = rapor->deger() == RestoranRaporu::islem ? tur->deger() : QString();
    tablo->suz([istenen](const Satiri &s) { return istenen.isEmpty() || adisyon::metin(s, "tur") == istenen; });
}

void RestoranRaporEkrani::satirlariVer()
{
    // The keys under which the answer holds the rows of each report.
    static const QHash<RestoranRaporu, QLatin1String> listeler{{RestoranRaporu::garson, QLatin1String("garsonlar")},
                                                               {RestoranRaporu::urun, QLatin1String("urunler")},
                                                               {RestoranRaporu::islem, QLatin1String("islemler")},
                                                               {RestoranRaporu::masa, QLatin1String("masalar")}};
    QList<Satiri> satirlar = nesneler(yanit[listeler[rapor->deger()]]);
    // The numbers are unique within one answer only, so they must not be used to find a row again
    // after a new load.
    for (int i = 0; i < satirlar.size(); ++i)
        satirlar[i]["satir"] = i; // they have no id
    tablo->satirlariVer(satirlar);
}

RaporIsi RestoranRaporEkrani::disaAktar() const
{
    // Everything is captured by value when the export is asked for, so the job does not read the
    // screen later. It takes gosterilen and not sorulan, because the heading has to name the
    // period of these rows even while another is being loaded.
    return [rapor = rapor->deger(), donem = gosterilen, satirlar = tablo->gorunenler()] {
        static const QHash<RestoranRaporu, QString> basliklar{{RestoranRaporu::garson, "Garson Bazında Satış"},
                                                              {RestoranRaporu::urun, "Ürün Satışları"},
                                                              {RestoranRaporu::islem, "İptal / İkram Listesi"},
                                                              {RestoranRaporu::masa, "Masa Devri ve Süre"}};
        RaporVerisi veri =
            raporDoldur({.baslik = "Restoran — " + basliklar[rapor],
                         .altBaslik = donemMetni(donem) +
                                      (rapor == RestoranRaporu::islem
                                           ? " · işlem zamanına göre"
                                           : " · tutarlar adisyon fiyatıyla (KDV dahil, kasadaki indirim hariç)")},
                        sutunlari(rapor), satirlar.hepsi());
        // Index 2 is Ürün Adedi in the garson columns. miktarli makes it without a total, so the
        // sum is put in here; moving a column in sutunlari means changing this index.
        if (rapor == RestoranRaporu::garson)
            (*veri.toplam)[2] = topla(satirlar, sayisi("miktar"));
        return veri;
    };
}
