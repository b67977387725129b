#include "yazdirma_sablonu.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/fatura/fatura_turleri.h"
#include "ortak/sirket.h"
#include "temel/metin.h"

#include <QJsonArray>
#include <QJsonDocument>

using namespace Qt::StringLiterals;

const QList<std::pair<QString, QString>> sutunBasliklari{
    {u"sira"_s, u"#"_s},         {u"kod"_s, u"Kod"_s},     {u"ad"_s, u"Ürün / Hizmet"_s},
    {u"miktar"_s, u"Miktar"_s},  {u"birim"_s, u"Birim"_s}, {u"fiyat"_s, u"Birim Fiyat"_s},
    {u"iskonto"_s, u"İsk. %"_s}, {u"kdv"_s, u"KDV %"_s},   {u"tutar"_s, u"Tutar"_s}};

// The one that counts comes first. Two devices may each have made one, and both must print the same.
static constexpr char sira[] = " ORDER BY belge_tur, varsayilan DESC, id";

YazdirmaSablonu::YazdirmaSablonu(const QString &belgeTur, const QString &kagit, const QJsonObject &saklanan,
                                 const QString &id)
    : belgeTur(belgeTur)
    , kagit(kagit.isEmpty() ? varsayilanKagit(belgeTur) : kagit)
    , ayar(varsayilanAyar(belgeTur))
    , id(id)
{
    const auto uygun = [](const QString &ad, const QJsonValue &deger) {
        if (ad == "sutunlar"_L1)
            return deger.isArray();
        if (ad == "kenar_mm"_L1)
            return deger.isDouble() && deger.toDouble() >= 0 && deger.toDouble() <= 40;
        if (ad == "yazi_boyu"_L1)
            return deger.isDouble() && deger.toDouble() >= 5 && deger.toDouble() <= 20;
        return true;
    };
    for (auto o = saklanan.begin(); o != saklanan.end(); ++o)
        if (uygun(o.key(), *o))
            ayar[o.key()] = *o;
}

YazdirmaSablonu YazdirmaSablonu::satirdan(const Satir &satir)
{
    return YazdirmaSablonu(satir.metin("belge_tur"), satir.metin("kagit"),
                           QJsonDocument::fromJson(satir.metin("ayarlar").toUtf8()).object(), satir.metin("id"));
}

QJsonObject YazdirmaSablonu::varsayilanAyar(const QString &tur)
{
    const bool servis = tur == "servis_fisi"_L1;
    const bool irsaliye = tur.contains("irsaliye"_L1);
    return {{"logo", true},
            {"firma", true},
            {"cari", true},
            {"yaziyla", true},
            {"iban", tur.contains("satis"_L1) || servis || tur == "verilen_teklif"_L1},
            {"not", true},
            {"imza", irsaliye || servis || tur.contains("makbuz"_L1)},
            {"qr", false},
            {"kdv_dokumu", true},
            {"sutunlar", irsaliye ? QJsonArray{"sira", "kod", "ad", "miktar", "birim"}
                                  : QJsonArray{"sira", "ad", "miktar", "birim", "fiyat", "kdv", "tutar"}},
            {"yazi_boyu", 9},
            {"kenar_mm", 12}};
}

QString YazdirmaSablonu::varsayilanKagit(const QString &tur)
{
    if (tur == "etiket"_L1)
        return u"etiket"_s;
    return tur == "satis_fisi"_L1 ? u"80mm"_s : u"A4"_s;
}

QStringList YazdirmaSablonu::sutunlar() const
{
    QStringList sonuc;
    for (const QJsonValue &s : ayar["sutunlar"].toArray())
        sonuc << s.toString();
    return sonuc;
}

QList<std::pair<QString, QString>> kagitSecenekleri(const QString &tur)
{
    if (tur == "etiket"_L1)
        return {{u"etiket"_s, u"Etiket (A4 sayfa / termal)"_s}};
    if (tur == "cari_ekstre"_L1)
        return {{u"A4"_s, u"A4"_s}};
    return {{u"A4"_s, u"A4"_s}, {u"A5"_s, u"A5"_s}, {u"80mm"_s, u"80 mm termal"_s}, {u"58mm"_s, u"58 mm termal"_s}};
}

QList<std::pair<QString, QString>> sablonTurleri()
{
    QList<std::pair<QString, QString>> turler;
    for (const BelgeGrubu grup :
         {BelgeGrubu::fatura, BelgeGrubu::irsaliye, BelgeGrubu::siparis, BelgeGrubu::teklif, BelgeGrubu::servis})
        for (const QString &tur : grup.turler())
            turler.append({tur, faturaTurAdi(tur)});
    return turler << std::pair(u"tahsilat_makbuzu"_s, u"Tahsilat Makbuzu"_s)
                  << std::pair(u"tediye_makbuzu"_s, u"Tediye Makbuzu"_s)
                  << std::pair(u"cari_ekstre"_s, u"Cari Ekstre"_s) << std::pair(u"etiket"_s, u"Stok Etiketi"_s);
}

// ---------------------------------------------------------------- as they are stored
static const QByteArray turununSablonlari =
    QByteArray("SELECT * FROM yazdirma_sablonlari WHERE silindi = 0 AND sirket_id = ? AND belge_tur = ?") + sira;

Gorev<YazdirmaSablonu> sablonGetir(Kap &kap, QString tur)
{
    const auto satir = co_await sorguSaglayici(kap).tek(turununSablonlari, {sirketSaglayici(kap).deger(), tur});
    co_return satir ? YazdirmaSablonu::satirdan(*satir) : YazdirmaSablonu(tur);
}

Gorev<> sablonKaydet(Kap &kap, YazdirmaSablonu sablon)
{
    const QString ad = sablon.belgeTur == genelSablon ? u"Genel"_s : gorunenAd(sablonTurleri(), sablon.belgeTur);
    const Alanlar alanlar{{u"belge_tur"_s, sablon.belgeTur},
                          {u"ad"_s, ad},
                          {u"kagit"_s, sablon.kagit},
                          {u"ayarlar"_s, QString::fromUtf8(QJsonDocument(sablon.ayar).toJson(QJsonDocument::Compact))},
                          {u"varsayilan"_s, 1}};
    co_await yaziciSaglayici(kap).islem(u"Yazdırma şablonu: "_s + ad, [=](IslemKurucu &k) -> Gorev<> {
        const Satirlar simdiki = co_await k.veritabani.oku(turununSablonlari, {k.sirketId(), sablon.belgeTur});
        if (simdiki.isEmpty())
            (void)co_await k.ekle(u"yazdirma_sablonlari"_s, alanlar);
        else
            co_await k.guncelle(u"yazdirma_sablonlari"_s, simdiki[0].metin("id"), alanlar);
    });
}

Deger<Satirlar> &yazdirmaSablonlariSaglayici(Kap &kap)
{
    return kap.tek<yazdirmaSablonlariSaglayici>([&] {
        return sirketSorgusu(kap,
                             QByteArray("SELECT * FROM yazdirma_sablonlari WHERE silindi = 0 AND sirket_id = ?") + sira,
                             {"yazdirma_sablonlari"});
    });
}
