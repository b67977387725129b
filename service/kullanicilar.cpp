#include "kullanicilar.h"

#include "menu.h"

using namespace Qt::StringLiterals;
using namespace servis;

const QList<Kullanici> &servis::kullanicilar()
{
    static const QList<Kullanici> hepsi{
        {.id = "0192a000-0000-7000-8000-000000000001",
         .adSoyad = "Selin Akar",
         .eposta = "selin@zelmora.test",
         .tanim = "main user, works on both companies",
         .ana = true,
         .ikiSirket = true},
        {.id = "0192a000-0000-7000-8000-000000000002",
         .adSoyad = "Murat Tezcan",
         .eposta = "murat@zelmora.test",
         .tanim = "bookkeeper with some rights, chooses the company",
         .ikiSirket = true,
         .secili = false,
         .yetkiler = {u"genel_bakis.goruntule"_s, u"cari.goruntule"_s, u"cari.olustur"_s, u"cari.tahsilat.olustur"_s,
                      u"fatura.satis.olustur"_s, u"cek_senet.olustur"_s, u"taksit.olustur"_s},
         .menuler = {u"genel_bakis"_s, u"cari"_s, u"fatura"_s, u"kasa"_s, u"banka"_s, u"cek_senet"_s, u"taksit"_s,
                     u"raporlar"_s}},
        {.id = "0192a000-0000-7000-8000-000000000003",
         .adSoyad = "Deniz Yalın",
         .eposta = "garson@zelmora.test",
         .tanim = "waiter",
         .yetkiler = {u"restoran.goruntule"_s, u"restoran.siparis"_s},
         .menuler = {u"restoran"_s}},
        {.id = "0192a000-0000-7000-8000-000000000004",
         .adSoyad = "Ece Sungur",
         .eposta = "izleyen@zelmora.test",
         .tanim = "may only look",
         .saltOkunur = true,
         .yetkiler = {u"genel_bakis.goruntule"_s, u"cari.goruntule"_s, u"efatura.gelen.goruntule"_s}},
    };
    return hepsi;
}

const Kullanici *servis::kullanici(QStringView idYaDaEposta)
{
    for (const Kullanici &k : kullanicilar())
        if (idYaDaEposta == QLatin1String(k.id) || !idYaDaEposta.compare(QLatin1String(k.eposta), Qt::CaseInsensitive))
            return &k;
    return nullptr;
}

static QJsonObject hizliIslem(const QString &ad, const QString &rota, const QString &ikon, const QString &renk)
{
    return {{"ad", ad}, {"rota", rota}, {"ikon", ikon}, {"renk", renk}};
}

// A screen that the company has defined for itself.
static QJsonObject aracBakim()
{
    const auto alan = [](const QString &ad, const QString &etiket, const QString &tur, QJsonObject ek = {}) {
        ek.insert(u"ad"_s, ad);
        ek.insert(u"etiket"_s, etiket);
        ek.insert(u"tur"_s, tur);
        return ek;
    };
    return {
        {"kod", "arac_bakim"},
        {"ad", u"Araç Bakımları"_s},
        {"surum", 1},
        {"renk", "#0284C7"},
        {"ikon", "takvim"},
        {"tanim",
         QJsonObject{
             {"aciklama", u"Servis ve lastik değişimleri"_s},
             {"alanlar",
              QJsonArray{
                  alan(u"tarih"_s, u"Tarih"_s, u"tarih"_s, {{"zorunlu", true}}),
                  alan(u"plaka"_s, u"Plaka"_s, u"metin"_s, {{"zorunlu", true}, {"uzunluk", 12}}),
                  alan(u"islem"_s, u"İşlem"_s, u"secim"_s,
                       {{"secenekler", QJsonArray{u"Periyodik bakım"_s, u"Lastik"_s, u"Muayene"_s, u"Onarım"_s}}}),
                  alan(u"km"_s, u"Kilometre"_s, u"sayi"_s, {{"ondalik", 0}, {"min", 0}}),
                  alan(u"iscilik"_s, u"İşçilik"_s, u"tutar"_s),
                  alan(u"parca"_s, u"Parça"_s, u"tutar"_s),
                  alan(u"toplam"_s, u"Toplam"_s, u"formul"_s, {{"formul", "iscilik + parca"}}),
              }},
             {"liste", QJsonObject{{"siralama", "tarih"}, {"toplamlar", QJsonArray{"toplam"}}}},
             {"filtreler", QJsonArray{"tarih", "islem"}},
             {"raporlar", QJsonArray{QJsonObject{
                              {"ad", u"Aylara göre"_s}, {"grupla", "tarih_ay"}, {"toplamlar", QJsonArray{"toplam"}}}}},
         }},
    };
}

QJsonObject servis::oturumBilgisi(const Kullanici &k, const QJsonArray &sirketler)
{
    QJsonArray hizli;
    if (k.menuler.isEmpty() || k.menuler.contains(u"cari"_s))
        hizli = {
            hizliIslem(u"Satış Faturası"_s, u"/fatura/satis/yeni"_s, u"fatura"_s, u"#F2711C"_s),
            hizliIslem(u"Tahsilat"_s, u"/cari/tahsilat/yeni"_s, u"kasa"_s, u"#16A34A"_s),
            hizliIslem(u"Tediye"_s, u"/cari/tediye/yeni"_s, u"kasa"_s, u"#DC2626"_s),
            hizliIslem(u"Cari Kart"_s, u"/cari/yeni"_s, u"cari"_s, u"#0EA5E9"_s),
            hizliIslem(u"Stok Kartı"_s, u"/stok/yeni"_s, u"stok"_s, u"#0D9488"_s),
            hizliIslem(u"Hızlı Satış"_s, u"/hizli-satis"_s, u"hizli_satis"_s, u"#EA580C"_s),
        };
    return {
        {"kullanici",
         QJsonObject{{"id", k.id}, {"ad_soyad", k.adSoyad}, {"eposta", k.eposta}, {"ana_kullanici", k.ana}}},
        {"musteri", QJsonObject{{"musteri_no", "100248"}, {"unvan", u"Akar Ticaret"_s}}},
        {"sirketler", sirketler},
        {"secili_sirket_id", k.secili ? sirketler.first()["id"] : QJsonValue()},
        {"yetkiler", QJsonArray::fromStringList(k.yetkiler)},
        {"salt_okunur", k.saltOkunur},
        {"menu", menu(k.menuler)},
        {"hizli_islemler", hizli},
        {"ozel_ekranlar", QJsonArray{aracBakim()}},
        {"duyurular",
         QJsonArray{QJsonObject{{"baslik", u"Örnek şirkete hoş geldiniz"_s},
                                {"icerik", u"Buradaki kayıtların hepsi uydurmadır; dilediğiniz gibi deneyin."_s}}}},
        {"yardim_videolari", QJsonObject{{"/cari", "https://zelmora.test/yardim/cari"}}},
    };
}
