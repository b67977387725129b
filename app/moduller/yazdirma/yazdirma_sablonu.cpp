/*
 * Holds the print settings for each kind of document and reads and writes them in
 * yazdirma_sablonlari. A YazdirmaSablonu starts from the defaults of its type and lays stored
 * values over them, so the default keys are there even when nothing or only a part was stored.
 * sablonGetir and sablonKaydet share one query and thus settle on the same row, and
 * yazdirmaSablonlariSaglayici lists the company's templates in the same order.
 */
#include "yazdirma_sablonu.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/fatura/fatura_turleri.h"
#include "ortak/sirket.h"
#include "temel/metin.h"

#include <QJsonArray>
#include <QJsonDocument>

const QList<std::pair<QString, QString>> sutunBasliklari{
    {"sira", "#"},         {"kod", "Kod"},     {"ad", "Ürün / Hizmet"},
    {"miktar", "Miktar"},  {"birim", "Birim"}, {"fiyat", "Birim Fiyat"},
    {"iskonto", "İsk. %"}, {"kdv", "KDV %"},   {"tutar", "Tutar"}};

// The one that counts comes first. Two devices may each have made one, and both must print the same.
static constexpr char sira[] = " ORDER BY belge_tur, varsayilan DESC, id";

YazdirmaSablonu::YazdirmaSablonu(const QString &belgeTur, const QString &kagit, const QJsonObject &saklanan,
                                 const QString &id)
    : belgeTur(belgeTur)
    , kagit(kagit.isEmpty() ? varsayilanKagit(belgeTur) : kagit)
    , ayar(varsayilanAyar(belgeTur))
    , id(id)
{
    // Only these three keys are checked; a value that fails is dropped and the default stays, so a
    // yazi_boyu of 30 prints at 9. Other keys are taken as they are, unknown ones too.
    const auto uygun = [](const QString &ad, const QJsonValue &deger) {
        if (ad == "sutunlar")
            return deger.isArray();
        if (ad == "kenar_mm")
            return deger.isDouble() && deger.toDouble() >= 0 && deger.toDouble() <= 40;
        if (ad == "yazi_boyu")
            return deger.isDouble() && deger.toDouble() >= 5 && deger.toDouble() <= 20;
        return true;
    };
    for (auto o = saklanan.begin(); o != saklanan.end(); ++o)
        if (uygun(o.key(), *o))
            ayar[o.key()] = *o;
}

YazdirmaSablonu YazdirmaSablonu::satirdan(const Satir &satir)
{
    // Text that is no valid JSON gives an empty object, and the settings are then the defaults.
    return YazdirmaSablonu(satir.metin("belge_tur"), satir.metin("kagit"),
                           QJsonDocument::fromJson(satir.metin("ayarlar").toUtf8()).object(), satir.metin("id"));
}

QJsonObject YazdirmaSablonu::varsayilanAyar(const QString &tur)
{
    const BelgeGrubu grup = BelgeGrubu::turden(tur);
    const bool servis = grup == BelgeGrubu::servis;
    const bool irsaliye = grup == BelgeGrubu::irsaliye;
    // A new setting needs its default here, since rows stored earlier do not have the key.
    return {{"logo", true},
            {"firma", true},
            {"cari", true},
            {"yaziyla", true},
            {"iban", satisYonu(tur) && grup != BelgeGrubu::siparis},
            {"not", true},
            {"imza", irsaliye || servis || tur.contains("makbuz")},
            {"qr", false},
            {"kdv_dokumu", true},
            {"sutunlar", irsaliye ? QJsonArray{"sira", "kod", "ad", "miktar", "birim"}
                                  : QJsonArray{"sira", "ad", "miktar", "birim", "fiyat", "kdv", "tutar"}},
            {"yazi_boyu", 9},
            {"kenar_mm", 12}};
}

QString YazdirmaSablonu::varsayilanKagit(const QString &tur)
{
    if (tur == "etiket")
        return "etiket";
    return fisTuru(tur) ? "80mm" : "A4";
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
    // Labels and statements leave no choice: labels take their size from the setting boyut, and
    // ekstrePdf is laid out for A4 alone.
    if (tur == "etiket")
        return {{"etiket", "Etiket (A4 sayfa / termal)"}};
    if (tur == "cari_ekstre")
        return {{"A4", "A4"}};
    return {{"A4", "A4"}, {"A5", "A5"}, {"80mm", "80 mm termal"}, {"58mm", "58 mm termal"}};
}

QList<std::pair<QString, QString>> sablonTurleri()
{
    QList<std::pair<QString, QString>> turler;
    for (const QString &tur : belgeTurleri())
        turler.append({tur, faturaTurAdi(tur)});
    // sablonKaydet takes the stored name from this list, so a new kind of print needs its entry
    // here.
    return turler << std::pair("tahsilat_makbuzu", "Tahsilat Makbuzu") << std::pair("tediye_makbuzu", "Tediye Makbuzu")
                  << std::pair("cari_ekstre", "Cari Ekstre") << std::pair("etiket", "Stok Etiketi");
}

// ---------------------------------------------------------------- as they are stored
static const QByteArray turununSablonlari =
    QByteArray("SELECT * FROM yazdirma_sablonlari WHERE silindi = 0 AND sirket_id = ? AND belge_tur = ?") + sira;

Gorev<YazdirmaSablonu> sablonGetir(Kap &kap, QString tur)
{
    // The query's order puts the row that counts first; without a row the defaults serve, and
    // nothing is stored.
    const auto satir = co_await sorguSaglayici(kap).tek(turununSablonlari, {sirketSaglayici(kap).deger(), tur});
    co_return satir ? YazdirmaSablonu::satirdan(*satir) : YazdirmaSablonu(tur);
}

Gorev<> sablonKaydet(Kap &kap, YazdirmaSablonu sablon)
{
    const QString ad = sablon.belgeTur == genelSablon ? "Genel" : gorunenAd(sablonTurleri(), sablon.belgeTur);
    const Alanlar alanlar{{"belge_tur", sablon.belgeTur},
                          {"ad", ad},
                          {"kagit", sablon.kagit},
                          {"ayarlar", QString::fromUtf8(QJsonDocument(sablon.ayar).toJson(QJsonDocument::Compact))},
                          {"varsayilan", 1}};
    co_await yaziciSaglayici(kap).islem("Yazdırma şablonu: " + ad, [=](IslemKurucu &k) -> Gorev<> {
        // Read inside the same job as the write, so that what is stored now decides between adding
        // and changing. The first row is the one sablonGetir picks, and so a change lands where it
        // will be read.
        const Satirlar simdiki = co_await k.veritabani.oku(turununSablonlari, {k.sirketId(), sablon.belgeTur});
        if (simdiki.isEmpty())
            (void)co_await k.ekle("yazdirma_sablonlari", alanlar);
        else
            co_await k.guncelle("yazdirma_sablonlari", simdiki[0].metin("id"), alanlar);
    });
}

Deger<Satirlar> &yazdirmaSablonlariSaglayici(Kap &kap)
{
    // Rows of one type follow each other with the one that counts first, so a reader who takes the
    // first of a type gets what sablonGetir gives.
    return kap.tek<yazdirmaSablonlariSaglayici>([&] {
        return sirketSorgusu(kap,
                             QByteArray("SELECT * FROM yazdirma_sablonlari WHERE silindi = 0 AND sirket_id = ?") + sira,
                             {"yazdirma_sablonlari"});
    });
}
