// The company itself, and everything that is defined once: units, places, rates, cash boxes, bank accounts, series.
#include "../numara_serileri.h"
#include "iller.h"
#include "numaralar.h"
#include "ornek.h"

using namespace Qt::StringLiterals;
using namespace servis;

// Writes the base data that the other parts of the example build on, and keeps in Ornek the ids
// they need later: warehouses, cash boxes, bank accounts, card terminal, credit card and services.
// tanimlariYaz runs the steps in a fixed order and ends with a few vehicle records. Rows that
// others refer to are inserted first, since their ids come back from the insert. The exchange
// rates borrow the shared clock o.an and put it back, so the steps after them still see the
// starting day.
static void sirketYaz(Ornek &o)
{
    // The logo goes in before the company because the company row stores its id. The way back
    // works too, as o.sirketId is known before that row exists.
    const QString logo = o.ekle(u"dosyalar"_s, {{u"ad"_s, u"logo.png"_s},
                                                {u"mime"_s, u"image/png"_s},
                                                {u"boyut"_s, 18'422},
                                                {u"yol"_s, u"logolar/logo.png"_s},
                                                {u"ilgili_tablo"_s, u"sirketler"_s},
                                                {u"ilgili_id"_s, o.sirketId}});
    // The id is given here and not taken from the insert, so that it is the same one the logo row
    // already names.
    o.ekle(u"sirketler"_s, {{u"id"_s, o.sirketId},
                            {u"kod"_s, o.kimlik.kod},
                            {u"ad"_s, o.kimlik.ad},
                            {u"unvan"_s, o.kimlik.unvan},
                            {u"vergi_dairesi"_s, o.kimlik.ilce},
                            {u"vergi_no"_s, vergiNo(o.sec(10'000))},
                            {u"adres"_s, u"Zeytinlik Caddesi No: 14"_s},
                            {u"il"_s, o.kimlik.il},
                            {u"ilce"_s, o.kimlik.ilce},
                            {u"telefon"_s, u"0500 000 10 10"_s},
                            {u"eposta"_s, u"bilgi@zelmora.test"_s},
                            {u"logo_dosya_id"_s, logo}});
    o.ekle(u"kullanici_kisayollari"_s, {{u"kullanici_id"_s, u"0192a000-0000-7000-8000-000000000001"_s},
                                        {u"ad"_s, u"Bugünkü tahsilatlar"_s},
                                        {u"hedef"_s, u"/cari/hareket"_s},
                                        {u"sira"_s, 1}});
}

static void yerleriYaz(Ornek &o)
{
    // Country, province and district share one table and are tied by ust_id, so each level is
    // written before the one below it.
    const QString turkiye = o.ekle(u"konumlar"_s, {{u"tur"_s, u"ulke"_s}, {u"ad"_s, u"Türkiye"_s}});
    // One line holds a province, a colon and its districts with commas between them, as in
    // "A:B,C", which gives one province and two districts.
    for (const QString &satir : QString::fromUtf8(iller).split(u'\n', Qt::SkipEmptyParts)) {
        const QString il =
            o.ekle(u"konumlar"_s, {{u"tur"_s, u"il"_s}, {u"ust_id"_s, turkiye}, {u"ad"_s, satir.section(u':', 0, 0)}});
        // A line needs at least one district: splitting an empty text still yields one part, which
        // would become a row with no name.
        for (const QString &ilce : satir.section(u':', 1).split(u','))
            o.ekle(u"konumlar"_s, {{u"tur"_s, u"ilce"_s}, {u"ust_id"_s, il}, {u"ad"_s, ilce}});
    }
}

static void kurlariYaz(Ornek &o)
{
    // The lira is listed as a currency but gets no rates below, as the amounts are kept in it.
    const std::tuple<QString, QString, QString> dovizler[] = {{u"TRY"_s, u"Türk Lirası"_s, u"₺"_s},
                                                              {u"USD"_s, u"ABD Doları"_s, u"$"_s},
                                                              {u"EUR"_s, u"Euro"_s, u"€"_s},
                                                              {u"GBP"_s, u"İngiliz Sterlini"_s, u"£"_s}};
    for (const auto &[kod, ad, sembol] : dovizler)
        o.ekle(u"dovizler"_s, {{u"kod"_s, kod}, {u"ad"_s, ad}, {u"sembol"_s, sembol}});

    // Remembered because the loop uses the shared clock itself as its variable.
    const QDateTime ilk = o.an;
    // Moving o.an makes o.gun() and o.kur() answer for the day in question. The last day,
    // o.ayar.gun, is included.
    for (; o.an.date() <= o.ayar.gun; o.an = o.an.addDays(1)) {
        // Qt counts Monday as 1, so 6 and 7 are the weekend and get no rates. continue still moves
        // the clock on by a day.
        if (o.an.date().dayOfWeek() > 5)
            continue;
        // o.kur() is the selling rate; the buying rate lies below it by the fixed kurFarki.
        for (const QString &kod : {u"USD"_s, u"EUR"_s, u"GBP"_s})
            o.ekle(u"doviz_kurlari"_s, {{u"tarih"_s, o.gun()},
                                        {u"kod"_s, kod},
                                        {u"alis"_s, Ornek::kurMetni(o.kur(kod) - kurFarki)},
                                        {u"satis"_s, Ornek::kurMetni(o.kur(kod))}});
    }
    // Without this the accounts opened later in this run would carry a date after the last day.
    o.an = ilk;
}

static void listeleriYaz(Ornek &o)
{
    // The names are what the product cards carry as their unit, so a unit used there has to be in
    // this list with the same spelling.
    const std::pair<QString, QString> birimler[] = {{u"Adet"_s, u"C62"_s},  {u"Kg"_s, u"KGM"_s},
                                                    {u"Litre"_s, u"LTR"_s}, {u"Koli"_s, u"XBX"_s},
                                                    {u"Paket"_s, u"PA"_s},  {u"Saat"_s, u"HUR"_s}};
    for (const auto &[ad, kod] : birimler)
        o.ekle(u"birimler"_s, {{u"ad"_s, ad}, {u"unece_kod"_s, kod}});

    // Code 1 is where a record starts and becomes the default of its field. Code 5 is the unhappy
    // end in all three fields, and 4 is used by servis alone.
    const std::tuple<QString, int, QString> durumlar[] = {
        {u"siparis"_s, 1, u"Bekliyor"_s},      {u"siparis"_s, 2, u"Onaylandı"_s}, {u"siparis"_s, 3, u"Tamamlandı"_s},
        {u"siparis"_s, 5, u"İptal Edildi"_s},  {u"teklif"_s, 1, u"Gönderildi"_s}, {u"teklif"_s, 2, u"Onaylandı"_s},
        {u"teklif"_s, 3, u"Siparişe Döndü"_s}, {u"teklif"_s, 5, u"Reddedildi"_s}, {u"servis"_s, 1, u"Kabul Edildi"_s},
        {u"servis"_s, 2, u"Tamirde"_s},        {u"servis"_s, 3, u"Hazır"_s},      {u"servis"_s, 4, u"Teslim Edildi"_s},
        {u"servis"_s, 5, u"İptal Edildi"_s}};
    for (const auto &[alan, kod, ad] : durumlar)
        o.ekle(u"durum_tanimlari"_s,
               {{u"alan"_s, alan}, {u"kod"_s, kod}, {u"ad"_s, ad}, {u"varsayilan"_s, int(kod == 1)}});

    // The series come from the shared table numaraSerileri and not from a second list here, so
    // both keep the same prefixes and widths.
    for (const NumaraSerisi &seri : numaraSerileri)
        o.ekle(u"belge_serileri"_s, {{u"belge_tur"_s, QLatin1String(seri.belgeTur)},
                                     {u"onek"_s, QLatin1String(seri.onek)},
                                     {u"yil_ekle"_s, int(seri.yilli)},
                                     {u"hane"_s, seri.hane}});

    // The IBAN is built with the same bank code and number 1 as the first account in
    // kasaVeBankalariYaz, so printed documents show the company's lira account. Change both
    // together.
    o.ekle(u"yazdirma_sablonlari"_s,
           {{u"belge_tur"_s, u"_genel"_s},
            {u"ad"_s, u"Genel"_s},
            {u"ayarlar"_s, Ornek::json(QJsonObject{{"iban", iban(u"09990", 1)},
                                                   {"banka", u"Mavi Yelken Bankası"_s},
                                                   {"alt_not", u"Bizi tercih ettiğiniz için teşekkür ederiz."_s}})},
            {u"varsayilan"_s, 1}});
}

static void kasaVeBankalariYaz(Ornek &o)
{
    // The order counts: the first warehouse is the one product cards name as their default and the
    // one that receives the opening stock.
    o.depolar = {
        o.ekle(u"depolar"_s, {{u"ad"_s, u"Merkez Depo"_s}, {u"yetkili"_s, u"Hakan Uysal"_s}, {u"varsayilan"_s, 1}}),
        o.ekle(u"depolar"_s, {{u"ad"_s, u"Şarküteri Reyonu"_s}, {u"sube"_s, u"Mağaza"_s}})};
    o.kasa = o.ekle(u"kasalar"_s,
                    {{u"ad"_s, u"Merkez Kasa"_s}, {u"muhasebe_kodu"_s, u"100.01"_s}, {u"yetkili"_s, u"Selin Akar"_s}});
    o.magazaKasa = o.ekle(u"kasalar"_s,
                          {{u"ad"_s, u"Mağaza Kasası"_s}, {u"muhasebe_kodu"_s, u"100.02"_s}, {u"sube"_s, u"Mağaza"_s}});
    o.euroKasa = o.ekle(u"kasalar"_s,
                        {{u"ad"_s, u"Euro Kasası"_s}, {u"doviz_kod"_s, u"EUR"_s}, {u"muhasebe_kodu"_s, u"100.10"_s}});

    // One small number sets the account number, the IBAN and the ledger code: 2 gives 6210002 and
    // 102.02. It has to stay a single digit, because the zero before it is part of the text, and
    // must differ between accounts.
    const auto hesap = [&](const QString &banka, const QString &tanim, const QString &doviz, int no) {
        return o.ekle(u"banka_hesaplari"_s, {{u"banka_adi"_s, banka},
                                             {u"sube"_s, o.kimlik.ilce},
                                             {u"tanim"_s, tanim},
                                             {u"hesap_no"_s, QString::number(6'210'000 + no)},
                                             {u"iban"_s, iban(u"09990", no)},
                                             {u"doviz_kod"_s, doviz},
                                             {u"muhasebe_kodu"_s, u"102.0%1"_s.arg(no)},
                                             {u"acilis"_s, o.gun()}});
    };
    o.banka = hesap(u"Mavi Yelken Bankası"_s, u"Ticari Hesap"_s, u"TRY"_s, 1);
    o.euroBanka = hesap(u"Mavi Yelken Bankası"_s, u"Euro Hesabı"_s, u"EUR"_s, 2);
    // The terminal belongs to the lira account, so that account has to exist by now.
    o.pos = o.ekle(u"banka_poslari"_s, {{u"hesap_id"_s, o.banka},
                                        {u"tanim"_s, u"Mağaza POS"_s},
                                        {u"komisyon_orani"_s, Ornek::kg(posKomisyonOrani)},
                                        {u"vade_gun"_s, posVadesi}});
    o.krediKarti = o.ekle(u"kredi_kartlari"_s, {{u"banka_adi"_s, u"Mavi Yelken Bankası"_s},
                                                {u"tanim"_s, u"Şirket Kartı"_s},
                                                {u"kart_no_son4"_s, u"4417"_s},
                                                {u"hesap_kesim_gunu"_s, 5},
                                                {u"son_odeme_gunu"_s, 15},
                                                {u"limit_tutar"_s, u"250000.00"_s}});
}

static void hizmetleriYaz(Ornek &o)
{
    // The position matters here as well: subscriptions bill entry 0, the rent, and instalment
    // sales bill entry 1, the repair. Prices are in kuruş, so 95'000 is 950.00 lira. Electricity
    // is an expense and has no price of its own.
    const std::tuple<QString, QString, int, QString> hizmetler[] = {
        {u"HZ01"_s, u"Soğuk Dolap Kirası"_s, 95'000, u"satis"_s},
        {u"HZ02"_s, u"Bakım ve Onarım"_s, 140'000, u"satis"_s},
        {u"HZ03"_s, u"Nakliye"_s, 65'000, u"satis"_s},
        {u"HZ10"_s, u"Elektrik"_s, 0, u"masraf"_s}};
    for (const auto &[kod, ad, fiyat, tur] : hizmetler)
        o.hizmetler << OrnekHizmet{
            o.ekle(u"hizmetler"_s,
                   {{u"kod"_s, kod}, {u"ad"_s, ad}, {u"fiyat"_s, Ornek::fiyat(fiyat)}, {u"tur"_s, tur}}),
            kod, ad, fiyat};
}

void servis::tanimlariYaz(Ornek &o)
{
    sirketYaz(o);
    yerleriYaz(o);
    kurlariYaz(o);
    listeleriYaz(o);
    kasaVeBankalariYaz(o);
    hizmetleriYaz(o);

    // Stores a record of a custom screen as JSON text. The date is counted back from o.ayar.gun,
    // so the records keep their age whatever day the example is made for, and the total is worked
    // out here: 350'000 and 612'500 kuruş give 9'625.00 lira.
    const auto bakim = [&](int gun, const QString &plaka, const QString &islem, int km, int iscilik, int parca) {
        o.ekle(u"ozel_kayitlar"_s,
               {{u"ekran_kod"_s, u"arac_bakim"_s},
                {u"veri"_s, Ornek::json(QJsonObject{{"tarih", Ornek::gunMetni(o.ayar.gun.addDays(-gun))},
                                                    {"plaka", plaka},
                                                    {"islem", islem},
                                                    {"km", QString::number(km)},
                                                    {"iscilik", Ornek::tl(iscilik)},
                                                    {"parca", Ornek::tl(parca)},
                                                    {"toplam", Ornek::tl(iscilik + parca)}})}});
    };
    // The first and the third record are of the same vehicle, so its mileage has to grow as the
    // number of days falls.
    bakim(210, u"35 ZLM 101"_s, u"Periyodik bakım"_s, 84'200, 350'000, 612'500);
    bakim(96, u"35 ZLM 102"_s, u"Lastik"_s, 121'450, 60'000, 1'480'000);
    bakim(21, u"35 ZLM 101"_s, u"Onarım"_s, 98'730, 275'000, 340'000);
}
