// The butchery: carcasses from farmers, cut into what is sold.
#include "belgeler.h"

using namespace Qt::StringLiterals;
using namespace servis;

namespace {
// One row of the cutting plan. Weight comes from `oran` alone, cost from `oran` times `katsayi`,
// so a light but dear cut can carry more cost than a heavy cheap one.
struct Parca {
    QString stok; // none for waste
    QString tur;
    int oran;    // of the carcass, in thousandths
    int katsayi; // value, in thousandths
};
} // namespace

// The shares add up to 1000, so the outputs weigh what went in. The order matters too: parcala
// gives the rest of the cost to the row before the last, and the last must be the one without a
// stock card.
static const QList<Parca> parcalar{{u"Dana But"_s, u"urun"_s, 300, 1150},
                                   {u"Dana Kol"_s, u"urun"_s, 220, 1050},
                                   {u"Dana Kıyma"_s, u"urun"_s, 200, 1000},
                                   {u"Dana Bonfile"_s, u"urun"_s, 20, 2000},
                                   {u"Dana Kemik"_s, u"kemik"_s, 180, 80},
                                   {u"İç Yağı"_s, u"yag"_s, 50, 100},
                                   {{}, u"fire"_s, 30, 0}};

// Gives the first card with this name, or null when there is none, as for waste. The pointer leads
// into `o.stoklar` and holds only until that list grows.
static OrnekStok *stokBul(Ornek &o, const QString &ad)
{
    const auto s = std::ranges::find(o.stoklar, ad, &OrnekStok::ad);
    return s == o.stoklar.end() ? nullptr : &*s;
}

static void parcala(Ornek &o, const QString &parti, const QString &sablon, qint64 girdi, qint64 maliyet)
{
    OrnekStok &karkas = *stokBul(o, u"Dana Karkas"_s);
    // The clock of the whole company moves on, so the cutting falls an hour after the purchase,
    // and what is written later that day follows it. yiliYaz sets it back to 8:30 for the next
    // day.
    o.an = o.an.addSecs(3600);
    const QString an = o.an.toString(u"yyyy-MM-dd HH:mm:00");
    // The id is drawn before the row is written, because the row, its outputs and the stock
    // movements must carry the same one.
    Sahip sahip{u"kesim"_s, o.yeniId(), o.numara("kesim_islemi"), u"Parçalama girdisi"_s};
    o.ekle(u"kesim_islemleri"_s, {{u"id"_s, sahip.id},
                                  {u"islem_no"_s, sahip.evrakNo},
                                  {u"parti_id"_s, parti},
                                  {u"tarih"_s, an},
                                  {u"tur"_s, u"parcalama"_s},
                                  {u"depo_id"_s, o.depolar.first()},
                                  {u"girdi_stok_id"_s, karkas.id},
                                  {u"girdi_kg"_s, Ornek::kg(girdi)},
                                  {u"girdi_maliyet"_s, Ornek::tl(maliyet)},
                                  {u"sablon_id"_s, sablon}});
    stokHareketi(o, karkas, o.depolar.first(), cikan, girdi, maliyet, u"kesim"_s, sahip);

    sahip.aciklama = u"Parçalama çıktısı"_s;
    qint64 agirlik = 0;
    for (const Parca &p : parcalar)
        agirlik += qint64(p.oran) * p.katsayi;
    qint64 kalan = maliyet;
    for (qsizetype i = 0; i < parcalar.size(); ++i) {
        const Parca &p = parcalar[i];
        OrnekStok *stok = stokBul(o, p.stok);
        const qint64 kg = girdi * p.oran / 1000;
        const bool sonPay = i + 2 == parcalar.size(); // waste comes last and costs nothing
        // Shares are rounded down, so the last row with a card takes `kalan` instead of its own
        // share, and the total stays exactly `maliyet`. Of 10'000'000 kuruş the first cut gets
        // 10'000'000 * 345'000 / 835'400 = 4'129'758, where 835'400 is `agirlik`.
        const qint64 pay = !stok ? 0 : sonPay ? kalan : maliyet * p.oran * p.katsayi / agirlik;
        kalan -= pay;
        const QString id = o.ekle(u"kesim_ciktilari"_s, {{u"islem_id"_s, sahip.id},
                                                         {u"sira"_s, int(i) + 1},
                                                         {u"stok_id"_s, stok ? QVariant(stok->id) : QVariant()},
                                                         {u"tur"_s, p.tur},
                                                         {u"kg"_s, Ornek::kg(kg)},
                                                         {u"katsayi"_s, Ornek::kg(p.katsayi)},
                                                         {u"maliyet"_s, Ornek::tl(pay)}});
        if (stok)
            stokHareketi(o, *stok, o.depolar.first(), giren, kg, pay, u"kesim"_s, sahip,
                         {{u"maliyete_ekle"_s, 1}, {u"kaynak_satir_id"_s, id}});
    }
}

static void partiAl(Ornek &o, const QString &sablon)
{
    OrnekStok &karkas = *stokBul(o, u"Dana Karkas"_s);
    // One of the first two suppliers; the list must hold at least two.
    OrnekCari &ciftci = o.tedarikciler[o.sec(2)];
    const int adet = o.arasi(1, 2);
    const qint64 kg = qint64(adet) * o.arasi(220, 310) * 1000;
    OrnekBelge b{.tur = u"mustahsil_makbuzu"_s,
                 .cari = &ciftci,
                 .satirlar = {{.stok = &karkas, .miktar = kg, .fiyat = karkas.alis}}};
    // Has to run before the batch is written, which refers to `b.id`.
    belgeYaz(o, b);
    const qint64 tutar = karkas.alis * kg / 1000;
    // Lots bought more than ten days before the last day of trade are closed. The three that
    // kesimhaneyiBaslat fixes at 9, 4 and 1 days before it stay open.
    const bool kapali = o.an.date().daysTo(o.ayar.gun) > 10;
    const QString parti = o.ekle(u"kesim_partileri"_s, {{u"parti_no"_s, o.numara("kesim_partisi")},
                                                        {u"tarih"_s, o.gun()},
                                                        {u"cari_id"_s, ciftci.id},
                                                        {u"tur"_s, u"karkas"_s},
                                                        {u"hayvan_turu"_s, u"Dana"_s},
                                                        {u"adet"_s, adet},
                                                        {u"kg"_s, Ornek::kg(kg)},
                                                        {u"alis_tutar"_s, Ornek::tl(tutar)},
                                                        {u"alis_belge_id"_s, b.id},
                                                        {u"durum"_s, kapali ? u"kapali"_s : u"acik"_s}});
    parcala(o, parti, sablon, kg, tutar);
}

// Bones and fat don't wait for customers.
static void yanUrunleriSat(Ornek &o)
{
    OrnekBelge b{.tur = u"satis_faturasi"_s,
                 .cari = &o.isletme(u"Ova Yem ve Yağ Sanayi Ltd. Şti."_s),
                 .satirlar = {},
                 .aciklama = u"Yan ürünler"_s};
    // Both cards must exist, since the pointer is read at once. All that is in stock goes into the
    // invoice.
    for (const QString &ad : {u"Dana Kemik"_s, u"İç Yağı"_s})
        if (OrnekStok *stok = stokBul(o, ad); stok->miktar > 0)
            b.satirlar << OrnekSatir{.stok = stok, .miktar = stok->miktar, .fiyat = stok->satis, .kdv = stok->kdv};
    if (b.satirlar.isEmpty())
        return;
    belgeYaz(o, b);
    pesinOde(o, b, u"dekont"_s, {});
}

void servis::kesimhaneyiBaslat(Ornek &o)
{
    QJsonArray satirlar;
    for (const Parca &p : parcalar) {
        const OrnekStok *stok = stokBul(o, p.stok);
        // tl of ten times the share writes per cent: 300 becomes 3000 and then "30.00". A value of
        // 1150 becomes "1.150". Waste gets a null stock id.
        satirlar << QJsonObject{{"stok_id", stok ? QJsonValue(stok->id) : QJsonValue()},
                                {"tur", p.tur},
                                {"beklenen_oran", Ornek::tl(p.oran * 10)},
                                {"katsayi", Ornek::kg(p.katsayi)}};
    }
    const QString sablon = o.ekle(u"kesim_sablonlari"_s, {{u"ad"_s, u"Dana karkas parçalama"_s},
                                                          {u"girdi_stok_id"_s, stokBul(o, u"Dana Karkas"_s)->id},
                                                          {u"satirlar"_s, Ornek::json(satirlar)}});
    o.herAy(24, [&o] { yanUrunleriSat(o); });
    const int bugun = int(o.an.date().daysTo(o.ayar.gun));
    // `sonra` counts from the start of the year, so the distance to the last day less 9 lands nine
    // days before the end.
    for (const int gun : {9, 4, 1}) // there is fresh meat, whatever chance says
        o.sonra(bugun - gun, [&o, sablon] { partiAl(o, sablon); });
    // On top of these come about 32 lots a year at a `yuzde` of 100, but only about 3 at 10.
    o.herGun([&o, sablon] {
        for (int n = o.gunluk(32); n > 0; --n)
            partiAl(o, sablon);
    });
}
