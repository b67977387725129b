#include "senkron_motoru.h"

#include "../api/gecersiz_yanit.h"
#include "../dosya_yaz.h"
#include "../json.h"
#include "../okunacaklar.h"
#include "../oturum/oturum_bilgisi.h"
#include "../veritabani/onarim.h"
#include "../yerel_yedek.h"
#include "kayit_kurallari.h"
#include "numara_izi.h"
#include "silinen_belgeler.h"
#include "taslak_numara.h"
#include "temel/ondalik.h"

#include <QBuffer>
#include <QJsonArray>
#include <QJsonDocument>

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

// Of one push, so that a slow line gets it through; a package that is larger goes alone.
static constexpr int paketSiniri = 50;
static constexpr qsizetype govdeSiniri = 512 * 1024;
// Of one page. It is asked for by the number of its records, which may be a line of text or a picture each.
static constexpr int enAzKayit = 10;
static constexpr int enCokKayit = 1000;
static constexpr qsizetype sayfaAgirligi = 8 * 1024 * 1024;
// A refused change of more records than this is not looked up one by one.
static constexpr qsizetype enCokSoru = 20;
// Whose code the user may choose.
static const QStringList kodluKartlar{"cariler", "stoklar"};

static ApiHatasi oturumDegisti() { return {0, "OTURUM_DEGISTI", "Oturum değişti."}; }

// ---------------------------------------------------------------- the push, on the database thread
static QByteArray paketJson(const Satir &paket)
{
    QByteArray sonuc = json::nesne({{"id", paket["paket_id"]}, {"ozet", paket["ozet"]}});
    sonuc.chop(1);
    return sonuc + ",\"islemler\":" + paket.metin("islemler").toUtf8() + '}';
}

static QByteArray paketlerJson(const Satirlar &paketler)
{
    QByteArrayList parcalar;
    for (const Satir &paket : paketler)
        parcalar << paketJson(paket);
    return "{\"paketler\":[" + parcalar.join(',') + "]}";
}

namespace {
struct Gonderi {
    Satirlar paketler;
    QByteArray govde; // empty for a single package that can't be sent
};
} // namespace

// A damaged spot of the file may lie within a text, where the database notices nothing.
static bool okunuyor(VtDosyasi &d, const Satir &paket)
{
    const auto ham = d.tek("SELECT CAST(islemler AS BLOB) FROM giden_kutusu WHERE sira = ?", {paket["sira"]});
    return QJsonDocument::fromJson((*ham)[0].toByteArray()).isArray();
}

static Gonderi siradakiGonderi(VtDosyasi &d)
{
    Satirlar paketler;
    for (qsizetype boyut = 0; paketler.size() < paketSiniri;) {
        const auto paket =
            d.tek("SELECT * FROM giden_kutusu WHERE durum = 'bekliyor' AND sira > ? ORDER BY sira LIMIT 1",
                  {paketler.isEmpty() ? 0 : paketler.last().sayi("sira")});
        if (!paket)
            break;
        if (!okunuyor(d, *paket)) {
            if (paketler.isEmpty())
                return {{*paket}, {}};
            break;
        }
        boyut += paket->metin("islemler").size();
        if (boyut > govdeSiniri && !paketler.isEmpty())
            break;
        paketler << *paket;
    }
    return {paketler, paketlerJson(paketler)};
}

static QByteArray jsonMetni(const QJsonValue &deger)
{
    return QJsonDocument(QJsonArray{deger}).toJson(QJsonDocument::Compact).chopped(1).mid(1);
}

static void reddet(VtDosyasi &d, const Satir &paket, const QString &hata)
{
    d.yaz("UPDATE giden_kutusu SET durum = 'hata', hata = ?, deneme = deneme + 1 WHERE sira = ?", {hata, paket["sira"]},
          "giden_kutusu");
}

static void paketiSil(VtDosyasi &d, const QString &paketId)
{
    d.yaz("DELETE FROM giden_kutusu WHERE paket_id = ?", {paketId}, "giden_kutusu");
    d.yaz("DELETE FROM bekleyen_kayitlar WHERE paket_id = ?", {paketId}, "bekleyen_kayitlar");
}

static bool baskaPaketteBekler(VtDosyasi &d, const QString &tablo, const QString &id, const QString &paketId)
{
    return d
        .tek("SELECT 1 FROM bekleyen_kayitlar WHERE tablo = ? AND kayit_id = ? AND paket_id <> ?", {tablo, id, paketId})
        .has_value();
}

static void surumuYaz(VtDosyasi &d, const QJsonValue &kayit, const QString &paketId)
{
    const QString tablo = kayit["tablo"].toString();
    const QString id = kayit["id"].toString();
    const TabloTanimi *t = sema::tablo(tablo);
    if (!t || t->yerel || t->sira("id") < 0) // what the server has changed besides comes with the pull
        return;
    if (!kayit["surum"].isDouble() || !kayit["senkron_sira"].isDouble())
        throw gecersizYanit();

    Alanlar alanlar{{"senkron_sira", kayit["senkron_sira"].toInteger()}};
    const qint64 surum = kayit["surum"].toInteger();
    const auto yerel = d.satirOku(tablo, id);
    // A later change that still waits has raised the version already, and the next one builds on that.
    if (yerel && (surum > yerel->sayi("surum") || !baskaPaketteBekler(d, tablo, id, paketId)))
        alanlar.append({"surum", surum});
    d.satirGuncelle(tablo, id, alanlar);
    // Applied before, unheard of: a pull has passed the record over since then. The next one brings what the server
    // made of it, such as its number.
    if (const qint64 sira = kayit["senkron_sira"].toInteger(); sira <= d.ayarOku("imlec").toLongLong())
        d.ayarYaz("imlec", QString::number(sira - 1));
}

struct SenkronMotoru::SonucOzeti {
    QSet<QString> tablolar; // that changed
    QList<Reddedilen> reddedilenler;
};

// Takes over what the server says of each package. The refused ones go on waiting until it is known why.
SenkronMotoru::SonucOzeti SenkronMotoru::sonuclariIsle(VtDosyasi &d, const QJsonValue &sonuclar,
                                                       const Satirlar &paketler)
{
    SonucOzeti ozet;
    if (sonuclar.toArray().isEmpty()) // or the same packages would be sent for ever
        throw gecersizYanit();
    for (const QJsonValue &sonuc : sonuclar.toArray()) {
        const QString paketId = sonuc["id"].toString();
        const auto paket =
            std::ranges::find_if(paketler, [&](const Satir &p) { return p.metin("paket_id") == paketId; });
        if (paket == paketler.end())
            throw gecersizYanit();
        const QString durum = sonuc["durum"].toString();
        if (durum == "uygulandi" || durum == "zaten") {
            for (const QJsonValue &kayit : sonuc["kayitlar"].toArray()) {
                surumuYaz(d, kayit, paketId);
                ozet.tablolar << kayit["tablo"].toString();
            }
            silinenBelgeler::tut(d, *paket);
            paketiSil(d, paketId);
        } else {
            ozet.reddedilenler.append({*paket, QString::fromUtf8(jsonMetni(sonuc["hata"]))});
        }
    }
    return ozet;
}

// ---------------------------------------------------------------- the pull, on the database threads
struct SenkronMotoru::Sayfa {
    std::exception_ptr hata; // in place of the rest
    QString kimlik;          // of the server's data, empty when it names none
    QJsonArray degisiklikler;
    qint64 istenenImlec = 0;
    qint64 imlec = 0;
    qint64 sunucuImlec = 0;
    bool devam = false;
    qsizetype agirlik = 0;
    std::optional<Donem> donem = {}; // in which it began, of pages that wait

    static Sayfa coz(const QByteArray &yanit, qint64 istenenImlec);
    void yarimiBirak();
    void basaEkle(Sayfa onceki);
    std::optional<QSet<QString>> yaz(VtDosyasi &d) const;
};

// The document or the operation that a changed record is a part of, such as a collection or what staff is paid; empty
// when there is none.
static QString butunu(const QJsonValue &degisiklik)
{
    const QString tablo = degisiklik["tablo"].toString();
    const QJsonValue kayit = degisiklik["kayit"];
    if (tablo == "belgeler")
        return kayit["id"].toString();
    if (kayit::belgeCocuklari.contains(tablo))
        return kayit["belge_id"].toString();
    return kayit[kayit["kaynak_tur"].toString() == "belge" ? "kaynak_id" : "bag_id"].toString();
}

// A page can end in the middle of one. The next one may be long in coming, and whoever deletes what he has of it until
// then leaves the rest behind. So it waits for the next page, unless it is longer than a page.
void SenkronMotoru::Sayfa::yarimiBirak()
{
    const QString butun = devam && !degisiklikler.isEmpty() ? butunu(degisiklikler.last()) : QString();
    qsizetype kalan = degisiklikler.size();
    while (kalan > 0 && !butun.isEmpty() && butunu(degisiklikler.at(kalan - 1)) == butun)
        --kalan;
    if (kalan == 0 || kalan == degisiklikler.size())
        return;
    qint64 sira = istenenImlec;
    qint64 kalanSirasi = 0;
    for (qsizetype i = 0; i < degisiklikler.size(); ++i) {
        const qint64 siradaki = degisiklikler.at(i)["kayit"]["senkron_sira"].toInteger();
        if (siradaki <= sira)
            return;
        sira = siradaki;
        if (i < kalan)
            kalanSirasi = sira;
    }
    if (sira != imlec) // or nobody could say from where to go on
        return;
    imlec = kalanSirasi;
    while (degisiklikler.size() > kalan)
        degisiklikler.removeLast();
}

SenkronMotoru::Sayfa SenkronMotoru::Sayfa::coz(const QByteArray &yanit, qint64 istenenImlec)
{
    const QJsonObject o = QJsonDocument::fromJson(yanit).object();
    Sayfa s{.hata = nullptr,
            .kimlik = o["veri_kimligi"].toVariant().toString(),
            .degisiklikler = o["degisiklikler"].toArray(),
            .istenenImlec = istenenImlec,
            .imlec = o["imlec"].toInteger(),
            .sunucuImlec = o["sunucu_imlec"].toInteger(),
            .devam = o["devam"].toBool() || o["devam"].toInt(),
            .agirlik = yanit.size()};
    if (!o["degisiklikler"].isArray() || !o["imlec"].isDouble() || !o["sunucu_imlec"].isDouble() ||
        (s.devam && s.imlec <= istenenImlec)) // or it would never end
        throw gecersizYanit();
    s.yarimiBirak();
    return s;
}

void SenkronMotoru::Sayfa::basaEkle(Sayfa onceki)
{
    for (const QJsonValue &d : std::as_const(degisiklikler))
        onceki.degisiklikler.append(d);
    degisiklikler = std::move(onceki.degisiklikler);
    istenenImlec = onceki.istenenImlec;
    agirlik += onceki.agirlik;
}

// Gives the tables that changed; nothing when the page is of other data than the books.
std::optional<QSet<QString>> SenkronMotoru::Sayfa::yaz(VtDosyasi &d) const
{
    if (d.ayarOku("imlec").toLongLong() != istenenImlec) // the books were emptied meanwhile
        throw oturumDegisti();
    if (!kimlik.isEmpty()) {
        const QString bilinen = d.ayarOku("veri_kimligi");
        if (bilinen.isNull())
            d.ayarYaz("veri_kimligi", kimlik);
        else if (bilinen != kimlik)
            return {};
    }

    const bool ilk = !defterTam(d);
    d.degisenler.toplu = ilk; // nobody needs to know which records
    QSet<std::pair<QString, QString>> bekleyenler;
    for (const Satir &b : d.oku("SELECT DISTINCT tablo, kayit_id FROM bekleyen_kayitlar"))
        bekleyenler.insert({b[0].toString(), b[1].toString()});

    QSet<QString> tablolar;
    GorulenNumaralar numaralar(d);
    for (const QJsonValue &degisiklik : degisiklikler) {
        if (!degisiklik["kayit"].isObject())
            throw gecersizYanit();
        const YazilacakSatir satir(degisiklik["tablo"].toString(), degisiklik["kayit"].toObject());
        if (!satir.tablo || satir.tablo->yerel)
            continue;
        const QString &tablo = satir.tablo->ad;
        if (!bekleyenler.isEmpty() && bekleyenler.contains({tablo, satir.metin("id")}))
            continue;
        try {
            d.satirYaz(satir);
        } catch (const VeritabaniHatasi &h) {
            const QString kayit = tablo + u'/' + satir.metin("id");
            throw VeritabaniHatasi("Sunucudan gelen kayıt yazılamadı: " + kayit.toStdString() + " (" + h.what() + ')');
        }
        numaralar.bak(satir);
        tablolar << tablo;
    }

    d.ayarYaz("imlec", QString::number(imlec));
    if (ilk && !devam) {
        for (const QByteArray &dizin : sema::hizDizinleri())
            d.komut(dizin);
        d.ayarYaz(YerelVeritabani::ilkIndirme, {});
    }
    if (!devam)
        silinenBelgeler::kalanlariSil(d, tablolar);
    return tablolar;
}

// ---------------------------------------------------------------- whole books
bool SenkronMotoru::defterTam(VtDosyasi &d) { return d.ayarOku(YerelVeritabani::ilkIndirme).isNull(); }

void SenkronMotoru::bastanIndir(VtDosyasi &d)
{
    d.ayarYaz("imlec", "0");
    d.ayarYaz(YerelVeritabani::ilkIndirme, "1");
}

void SenkronMotoru::defteriBosalt(VtDosyasi &d)
{
    for (const QByteArray &dizin : sema::hizDizinleriniSil())
        d.komut(dizin);
    YerelVeritabani::senkronVerisiniSil(d);
    d.yaz("DELETE FROM yerel_numara_bloklari", {}, "yerel_numara_bloklari"); // a restored server gives them again
    d.ayarYaz("veri_kimligi", {});
    bastanIndir(d);
}

static void saklayipBosalt(VtDosyasi &d, const QString &klasor)
{
    const Satirlar paketler = d.oku("SELECT * FROM giden_kutusu ORDER BY sira");
    if (!paketler.isEmpty()) {
        const QString an = QDateTime::currentDateTime().toString("yyyyMMdd_HHmmss");
        const QString ad = "Zelmora_Gonderilmeyen_"_L1 + an + ".json";
        const QString yol = YerelYedek::bosYol(klasor, ad);
        QByteArray icerik = paketlerJson(paketler);
        QBuffer kaynak(&icerik);
        const QString hata = dosyaYaz(yol, kaynak, QFile::ReadOwner | QFile::WriteOwner); // they are the books
        if (!hata.isEmpty())
            throw KuralHatasi(u"Kayıtlar saklanamadı (%1): %2"_s.arg(yol, hata));
        okunacaklar::ekle(d, u"Gönderilemeyen %1 işlem paketi saklandı: %2"_s.arg(paketler.size()).arg(yol));
    }
    SenkronMotoru::defteriBosalt(d);
    d.yaz("DELETE FROM giden_kutusu", {}, "giden_kutusu");
    d.yaz("DELETE FROM bekleyen_kayitlar", {}, "bekleyen_kayitlar");
}

// ---------------------------------------------------------------- passes
SenkronMotoru::SenkronMotoru(YerelVeritabani &veritabani, ApiIstemci &api)
    : veritabani(veritabani)
    , api(api)
    , sayfaBoyu(enCokKayit)
{
    periyodik.setInterval(30s);
    erteleme.setInterval(600ms);
    erteleme.setSingleShot(true);
    connect(&periyodik, &QTimer::timeout, this, &SenkronMotoru::turIste);
    connect(&erteleme, &QTimer::timeout, this, &SenkronMotoru::turIste);
}

void SenkronMotoru::baslat()
{
    periyodik.start();
    turIste();
}

void SenkronMotoru::durdur()
{
    periyodik.stop();
    erteleme.stop();
    ++durdurma;
    tekrarIstendi = false;
    if (!calisan.isFinished()) { // nobody waits for a pass that will change nothing any more
        turSozu.setException(std::make_exception_ptr(oturumDegisti()));
        turSozu.finish();
    }
    yay([](SenkronDurumu &d) { d.calisiyor = false; });
}

void SenkronMotoru::tetikle()
{
    erteleme.start();
    gorev::yazimDisinda([this] { (void)bekleyenSay(); });
}

Gorev<> SenkronMotoru::calistir()
{
    try {
        co_await turIste();
    } catch (const ApiHatasi &) { // told by `durum`
    }
}

Gorev<bool> SenkronMotoru::tamTur()
{
    const QFuture<void> onceki = calisan;
    turIste();
    if (!onceki.isFinished()) {
        try {
            co_await onceki;
        } catch (const std::exception &) { // the one that follows counts
        }
    }
    try {
        co_await calisan;
        co_return !api.token.isEmpty(); // without one nothing was sent
    } catch (const std::exception &) {  // told by `durum`
    }
    co_return false;
}

Gorev<> SenkronMotoru::indir() { co_await turIste(); }

QFuture<void> SenkronMotoru::turIste()
{
    tekrarIstendi = !calisan.isFinished();
    if (tekrarIstendi)
        return calisan;
    turSozu = {};
    turSozu.start();
    const QFuture<void> yeni = calisan = turSozu.future();
    gorev::yazimDisinda([this] { (void)tur(donem()); });
    return yeni;
}

Gorev<> SenkronMotoru::tur(Donem donemi)
{
    std::exception_ptr hata;
    if (!api.token.isEmpty()) {
        yay([](SenkronDurumu &d) { d.calisiyor = true; });
        for (const auto adim : {&SenkronMotoru::gonder, &SenkronMotoru::al}) {
            try {
                co_await (this->*adim)(donemi);
            } catch (const std::exception &) { // what can't be sent keeps nothing from coming in
                if (!hata)
                    hata = std::current_exception();
            }
        }
        try {
            co_await bekleyenSay();
        } catch (const std::exception &) {
            hata = std::current_exception();
        }
        if (donemi != donem())
            co_return;
        sonucuYay(hata);
    }
    if (hata)
        turSozu.setException(hata);
    turSozu.finish();
    if (tekrarIstendi)
        turIste();
}

void SenkronMotoru::gecerli(const Donem &donemi) const
{
    if (donemi != donem())
        throw oturumDegisti();
}

// The books may have passed to another company before the client of the server knows of it.
template <class F> auto SenkronMotoru::defterde(const Donem &donemi, F f)
{
    gecerli(donemi);
    return veritabani.isle([sirketId = donemi.sirketId, f = std::move(f)](VtDosyasi &d) {
        if (d.ayarOku("sirket_id") != sirketId)
            throw oturumDegisti();
        return f(d);
    });
}

template <class F> void SenkronMotoru::yay(F degistir)
{
    SenkronDurumu yeni = durum.deger();
    degistir(yeni);
    durum.koy(yeni);
}

void SenkronMotoru::sonucuYay(const std::exception_ptr &hata)
{
    yay([&](SenkronDurumu &d) {
        d.calisiyor = false;
        d.sonHata = hata ? hataMetni(hata) : QString();
        try {
            if (hata)
                std::rethrow_exception(hata);
            d.cevrimici = true;
            d.sonSenkron = QDateTime::currentDateTime();
        } catch (const ApiHatasi &h) {
            d.cevrimici = !h.yanitsiz();
        } catch (const std::exception &) { // here, not at the server
        }
    });
}

void SenkronMotoru::bildir(const QSet<QString> &tablolar)
{
    if (!tablolar.isEmpty() && degisimDinleyici)
        degisimDinleyici(tablolar);
}

Gorev<> SenkronMotoru::gonder(Donem donemi)
{
    while (true) {
        const Gonderi gonderi = co_await veritabani.okumaIsi(&siradakiGonderi);
        if (gonderi.paketler.isEmpty())
            co_return;
        gecerli(donemi);
        if (gonderi.govde.isEmpty()) {
            const QString hata = "Bu paketin metni diskte bozulmuş, gönderilemez. Vazgeçip işlemi yeniden girin.";
            co_await defterde(donemi, [=](VtDosyasi &d) {
                reddet(d, gonderi.paketler.first(), QString::fromUtf8(jsonMetni(QJsonObject{{"mesaj", hata}})));
            });
            continue;
        }
        const QJsonObject yanit = co_await api.postHam("senkron/gonder", gonderi.govde);
        const SonucOzeti ozet = co_await defterde(
            donemi, [=](VtDosyasi &d) { return sonuclariIsle(d, yanit["sonuclar"], gonderi.paketler); });
        bildir(ozet.tablolar);
        for (const Reddedilen &r : ozet.reddedilenler)
            if (co_await reddedildi(donemi, r))
                break; // the later ones may build on it, and go out again as well
    }
}

// A package gives way by itself when another device has posted the same before, such as a count that both applied. One
// that can be joined with what others have changed goes out again, which is told by the result. Every other one waits
// for the user's decision.
Gorev<bool> SenkronMotoru::reddedildi(Donem donemi, Reddedilen r)
{
    const qint64 sira = r.paket.sayi("sira");
    try {
        if (co_await birlestir(donemi, r.paket))
            co_return true;
        if (co_await baskaCihazdaVar(QJsonDocument::fromJson(r.paket.metin("islemler").toUtf8()).array())) {
            gecerli(donemi);
            co_await birak(sira, "bekliyor");
            co_return false;
        }
    } catch (const ApiHatasi &hata) {
        if (hata.yanitsiz()) // the next pass sends it and asks again
            throw;
    }
    co_await defterde(donemi, [=](VtDosyasi &d) { reddet(d, r.paket, r.hata); });
    co_return false;
}

static bool ekler(const QJsonValue &islem) { return islem["tur"].toString() == "ekle"; }

static bool canli(const QJsonObject &kopya) { return !kopya.isEmpty() && !kopya["silindi"].toInt(); }

static void islemleriYaz(VtDosyasi &d, const Satir &paket, const QJsonArray &islemler)
{
    d.yaz("UPDATE giden_kutusu SET islemler = ? WHERE sira = ?",
          {QString::fromUtf8(QJsonDocument(islemler).toJson(QJsonDocument::Compact)), paket["sira"]}, "giden_kutusu");
}

// What has been sold to a new account, or of new goods, is at the server already, so the card must get there too: with
// another code where somebody else has taken its own meanwhile, and without a barcode that is another card's by now.
static bool kartiUydur(VtDosyasi &d, const Satir &paket, const QHash<QString, QJsonObject> &baskasininBarkodlari,
                       const QStringList &gizliKodlar)
{
    if (!d.tek("SELECT 1 FROM giden_kutusu WHERE sira = ?", {paket["sira"]}))
        return false;
    QJsonArray kalanlar;
    QStringList notlar;
    for (const QJsonValue &islem : QJsonDocument::fromJson(paket.metin("islemler").toUtf8()).array()) {
        const QString tablo = islem["tablo"].toString();
        const QString id = islem["id"].toString();
        if (const auto barkod = baskasininBarkodlari.constFind(id); barkod != baskasininBarkodlari.cend()) {
            d.satirYaz({tablo, *barkod});
            d.yaz("DELETE FROM bekleyen_kayitlar WHERE tablo = ? AND kayit_id = ? AND paket_id = ?",
                  {tablo, id, paket["paket_id"]}, "bekleyen_kayitlar");
            notlar << u"%1 barkodu başka bir karta verilmiş, bu karta yazılmadı: "_s.arg(
                (*barkod)["barkod"].toString());
            continue;
        }
        QJsonObject yeni = islem.toObject();
        QJsonObject alanlar = yeni["alanlar"].toObject();
        const QString kod = alanlar["kod"].toString();
        if (ekler(islem) && kodluKartlar.contains(tablo) &&
            (gizliKodlar.contains(kod) ||
             d.tek("SELECT 1 FROM " + tablo.toUtf8() + " WHERE kod = ? AND id <> ? AND silindi = 0", {kod, id}))) {
            const QString taslak = taslakNumaraVer(d, d.ayarOku("cihaz_id"));
            d.satirGuncelle(tablo, id, {{"kod", taslak}});
            alanlar["kod"] = taslak;
            yeni["alanlar"] = alanlar;
            notlar << u"%1 kodu başka bir karta verilmiş, bu kart yeni bir kod aldı: "_s.arg(kod);
        }
        kalanlar << yeni;
    }
    for (const QString &n : std::as_const(notlar))
        okunacaklar::ekle(d, n + paket.metin("ozet"));
    if (!notlar.isEmpty())
        islemleriYaz(d, paket, kalanlar);
    return !notlar.isEmpty();
}

// Rewrites the changes of a package so that they build on the server's copy. The record itself follows with the pull.
Gorev<bool> SenkronMotoru::birlestir(Donem donemi, Satir paket)
{
    QJsonArray islemler = QJsonDocument::fromJson(paket.metin("islemler").toUtf8()).array();
    // Not of many at once, nor with an opening balance: who imports a file that another device has imported too would
    // have everything twice.
    const auto kart = [](const QJsonValue &islem) {
        return ekler(islem) && kodluKartlar.contains(islem["tablo"].toString());
    };
    const auto acilis = [](const QJsonValue &islem) {
        return QStringList{"acilis", "devir"}.contains(islem["alanlar"]["islem_turu"].toString());
    };
    if (const auto yeniKart = std::ranges::find_if(islemler, kart);
        std::ranges::count_if(islemler, kart) == 1 && std::ranges::none_of(islemler, acilis)) {
        QHash<QString, QJsonObject> baskasininBarkodlari;
        for (qsizetype i = 0; i < islemler.size(); ++i) {
            const QJsonValue islem = islemler.at(i);
            if (!ekler(islem) || islem["tablo"].toString() != "stok_barkodlari")
                continue;
            const QJsonObject kopya = co_await sunucuKopyasi("stok_barkodlari", islem["id"].toString());
            if (!kopya.isEmpty())
                baskasininBarkodlari.insert(islem["id"].toString(), kopya);
        }
        co_await al(donemi); // the cards of others
        QStringList gizliKodlar; // of cards that stay here as this device has changed them
        const QString tablo = QJsonValue(*yeniKart)["tablo"].toString();
        const Satirlar gizliler =
            co_await veritabani.oku("SELECT DISTINCT k.id FROM bekleyen_kayitlar b JOIN " + tablo.toUtf8() +
                                        " k ON k.id = b.kayit_id WHERE b.tablo = ? AND k.senkron_sira > 0 LIMIT ?",
                                    {tablo, enCokSoru});
        for (const Satir &k : gizliler)
            if (const QJsonObject kopya = co_await sunucuKopyasi(tablo, k[0].toString()); canli(kopya))
                gizliKodlar << kopya["kod"].toString();
        if (co_await defterde(donemi,
                              [=](VtDosyasi &d) { return kartiUydur(d, paket, baskasininBarkodlari, gizliKodlar); }))
            co_return true;
    }

    bool birlesti = false;
    QString okunacak;
    for (qsizetype i = 0; i < islemler.size(); ++i) {
        QJsonObject islem = islemler.at(i).toObject();
        const Birlestirici birlestirici = birlestiriciler.value(islem["tablo"].toString());
        if (!birlestirici || islem["tur"].toString() == "ekle")
            continue;
        if (islem["tur"].toString() == "sil") // nothing can be joined with a deletion, here
            co_return false;
        QJsonObject kopya = co_await sunucuKopyasi(islem["tablo"].toString(), islem["id"].toString());
        if (kopya["silindi"].toInt()) // or there
            co_return false;
        for (qsizetype j = 0; j < i; ++j) // what the earlier changes of the package will have made of it
            if (const QJsonObject once = islemler.at(j)["alanlar"].toObject(); islemler.at(j)["id"] == islem["id"])
                for (auto a = once.begin(); a != once.end(); ++a)
                    kopya[a.key()] = a.value();
        const QJsonObject onceki = islem["onceki"].toObject();
        if (std::ranges::all_of(onceki.keys(), [&](const QString &ad) { return onceki[ad] == kopya[ad]; }))
            continue; // refused for another reason
        const auto alanlar = birlestirici(onceki, islem["alanlar"].toObject(), kopya);
        if (!alanlar)
            co_return false;
        QJsonObject yeniOnceki;
        for (const QString &ad : alanlar->keys())
            yeniOnceki[ad] = kopya[ad];
        islem["taban_surum"] = kopya["surum"];
        islem["onceki"] = yeniOnceki;
        islem["alanlar"] = *alanlar;
        islemler[i] = islem;
        birlesti = true;
        if (std::ranges::any_of(kayit::tutarAlanlari.value(islem["tablo"].toString()),
                                [&](const QString &ad) { return onceki[ad] != kopya[ad]; }))
            okunacak = "Faturaladığınız belgenin tutarı bu arada başka bir cihazda değişmiş. Faturada eksik kalan "
                       "olup olmadığına bakın: " +
                       paket.metin("ozet");
    }
    if (birlesti)
        co_await defterde(donemi, [=](VtDosyasi &d) {
            islemleriYaz(d, paket, islemler);
            if (!okunacak.isEmpty())
                okunacaklar::ekle(d, okunacak);
        });
    co_return birlesti;
}

// Whether the server's copy of a record says the same of money and goods as the change does.
static bool paraAyni(const QJsonValue &islem, const QJsonObject &kopya, const QStringList &tutarlar)
{
    const QString tur = islem["tur"].toString();
    if (tur != "guncelle" && canli(kopya) == (tur == "sil"))
        return false;
    const QJsonObject alanlar = islem["alanlar"].toObject();
    if (std::ranges::any_of(kayit::yerAlanlari, [&](const QString &ad) {
            return alanlar.contains(ad) && !kayit::ayniDeger(alanlar[ad].toVariant(), kopya[ad].toVariant());
        }))
        return false;
    return std::ranges::all_of(tutarlar, [&](const QString &ad) {
        return (!ekler(islem) && !alanlar.contains(ad)) || ond(alanlar[ad].toVariant()) == ond(kopya[ad].toVariant());
    });
}

// What the changes make of each record, by table and id.
static QMap<std::pair<QString, QString>, QJsonObject> sonuclari(const QJsonArray &islemler)
{
    QMap<std::pair<QString, QString>, QJsonObject> sonuclar;
    for (const QJsonValue &islem : islemler) {
        QJsonObject &kayit = sonuclar[{islem["tablo"].toString(), islem["id"].toString()}];
        const bool silinir = islem["tur"].toString() == "sil";
        const QJsonObject alanlar = islem["alanlar"].toObject();
        if (silinir)
            kayit = {};
        for (auto a = alanlar.begin(); a != alanlar.end(); ++a)
            kayit[a.key()] = a.value();
        kayit["silindi"] = int(silinir);
    }
    return sonuclar;
}

// Whether the server's books say what the changes do. Of changes that post money, that is the same of all money, to the
// kuruş, and of whose it is. What a count corrects follows from the stock that a device knew of: one of its corrections
// is enough. All others are there only when they would change nothing.
Gorev<bool> SenkronMotoru::baskaCihazdaVar(QJsonArray islemler)
{
    const auto sonuclar = sonuclari(islemler);
    const bool ekleyen = std::any_of(islemler.begin(), islemler.end(), &ekler);
    if (!ekleyen && sonuclar.size() > enCokSoru)
        co_return false;

    bool paraEkler = false;
    QStringList sayimlar;
    for (const QJsonValue &islem : std::as_const(islemler)) {
        const QString tablo = islem["tablo"].toString();
        const QStringList tutarlar = kayit::tutarAlanlari.value(tablo);
        if (ekleyen && !tutarlar.isEmpty() &&
            !paraAyni(islem, co_await sunucuKopyasi(tablo, islem["id"].toString()), tutarlar))
            co_return false;
        paraEkler |= ekler(islem) && !tutarlar.isEmpty() && !kayit::belgeCocuklari.contains(tablo);
        if (ekler(islem) && islem["alanlar"]["islem_turu"].toString() == "sayim")
            sayimlar << islem["id"].toString();
    }
    if (paraEkler)
        co_return true;

    for (const QString &id : std::as_const(sayimlar))
        if (canli(co_await sunucuKopyasi("stok_hareketleri", id)))
            co_return true;
    if (!sayimlar.isEmpty())
        co_return false;

    for (auto s = sonuclar.cbegin(); s != sonuclar.cend(); ++s) {
        const QJsonObject kopya = co_await sunucuKopyasi(s.key().first, s.key().second);
        for (auto a = s->begin(); a != s->end(); ++a)
            if (a.key() != kayit::tamamlanmaAni && !kayit::ayniDeger(kopya[a.key()].toVariant(), a.value().toVariant()))
                co_return false;
    }
    co_return true;
}

Gorev<> SenkronMotoru::al(Donem donemi)
{
    if (co_await veritabani.kisaOkuma(&onarim::gerekli)) {
        co_await api.getHam("senkron/al", {{"imlec", "0"}, {"limit", "1"}}); // what can still be read stays until then
        gecerli(donemi);
        co_await veritabani.yalniz([sirketId = donemi.sirketId](VtDosyasi &d) {
            onarim::bosalt(d);
            d.ayarYaz("sirket_id", sirketId);
            bastanIndir(d);
        });
    }
    if (co_await sayfalariAl(donemi))
        co_return;
    // The server was set back to an older state, or is another one. What only this device knows is kept in files.
    const QString yedek = co_await yedekle();
    co_await defterde(donemi, [yedek, klasor = saklamaKlasoru](VtDosyasi &d) {
        okunacaklar::ekle(d, "Sunucudaki veriler eski bir haline döndü. Son girdiklerinizi denetleyin, eksikleri "
                             "yeniden girin. Bu bilgisayardakilerin yedeği: " +
                                 yedek);
        saklayipBosalt(d, klasor);
    });
    if (!co_await sayfalariAl(donemi))
        throw gecersizYanit();
}

Gorev<QString> SenkronMotoru::yedekle()
{
    const QString oturum = co_await veritabani.ayarOku("oturum");
    const OturumBilgisi bilgi(QJsonDocument::fromJson(oturum.toUtf8()).object());
    const QString yol = YerelYedek::bosYol(saklamaKlasoru, YerelYedek::dosyaAdi(bilgi.musteriNo()));
    co_await YerelYedek(veritabani).olustur(yol, bilgi.musteriNo(), bilgi.musteriUnvan());
    co_return yol;
}

Gorev<bool> SenkronMotoru::sayfalariAl(Donem donemi)
{
    const qint64 baslangic = (co_await veritabani.ayarOku("imlec")).toLongLong();
    const bool tam = co_await veritabani.okumaIsi(&defterTam); // a first download is written as it comes
    gecerli(donemi);
    if (biriken && (biriken->donem != donemi || biriken->istenenImlec != baslangic))
        biriken.reset();
    int indirilen = biriken ? int(biriken->degisiklikler.size()) : 0;
    yay([](SenkronDurumu &d) { d.indirilen = d.toplam = 0; });
    std::optional<Gorev<Sayfa>> istek(sayfaIste(biriken ? biriken->imlec : baslangic));
    while (istek) {
        Sayfa sayfa = co_await *std::move(istek);
        if (sayfa.hata)
            std::rethrow_exception(sayfa.hata);
        gecerli(donemi);
        istek.reset();
        if (sayfa.devam) // comes in while this one is written
            istek.emplace(sayfaIste(sayfa.imlec));

        indirilen += int(sayfa.degisiklikler.size());
        const auto ilerle = [&] {
            yay([&](SenkronDurumu &d) {
                d.indirilen = indirilen;
                d.toplam = int(std::max<qint64>(indirilen, sayfa.sunucuImlec - baslangic));
            });
        };
        if (const auto onceki = std::exchange(biriken, nullptr))
            sayfa.basaEkle(std::move(*onceki));
        if (tam && sayfa.devam && sayfa.agirlik < sayfaAgirligi) {
            sayfa.donem = donemi;
            ilerle();
            biriken = std::make_shared<Sayfa>(std::move(sayfa));
            continue;
        }
        const auto tablolar = co_await defterde(donemi, [sayfa](VtDosyasi &d) { return sayfa.yaz(d); });
        if (!tablolar)
            co_return false;
        gecerli(donemi);
        ilerle();
        bildir(*tablolar);
    }
    co_return true;
}

// Gives its failure as a value, since nobody may be waiting for it any more.
Gorev<SenkronMotoru::Sayfa> SenkronMotoru::sayfaIste(qint64 imlec)
{
    const int boy = sayfaBoyu;
    try {
        sayfaBoyu = std::max(enAzKayit, boy / 2); // should this one not get through
        const ApiIstemci::Sorgular sorgu{{"imlec", QString::number(imlec)}, {"limit", QString::number(boy)}};
        const QByteArray yanit = co_await api.getHam("senkron/al", sorgu);
        Sayfa s = co_await veritabani.okumaIsi([=](VtDosyasi &) { return Sayfa::coz(yanit, imlec); });
        // As many records as weigh little enough, if the next ones are like these; more of them step by step.
        const qsizetype kayitAgirligi = yanit.size() / std::max<qsizetype>(1, s.degisiklikler.size());
        sayfaBoyu = int(std::clamp<qsizetype>(sayfaAgirligi / kayitAgirligi, enAzKayit, std::min(enCokKayit, 2 * boy)));
        co_return s;
    } catch (const std::exception &) {
        Sayfa s;
        s.hata = std::current_exception();
        co_return s;
    }
}

// ---------------------------------------------------------------- what the user decides
namespace {
struct Vazgecilen {
    struct Kayit {
        QString tablo;
        QString id;
        QJsonObject kopya; // the server's, empty when it has none
    };
    QString paketId;
    QString durum;
    QString imlec; // as it was before the copies were asked for
    QList<Kayit> kayitlar;
};
} // namespace

static std::optional<Vazgecilen> vazgecileniOku(VtDosyasi &d, qint64 sira, const QString &durum)
{
    const auto paket = d.tek("SELECT * FROM giden_kutusu WHERE sira = ? AND durum = ?", {sira, durum});
    if (!paket)
        return {};
    Vazgecilen v{paket->metin("paket_id"), durum, d.ayarOku("imlec"), {}};
    for (const Satir &k : d.oku("SELECT tablo, kayit_id FROM bekleyen_kayitlar WHERE paket_id = ?", {v.paketId}))
        v.kayitlar.append({k.metin("tablo"), k.metin("kayit_id"), {}});
    return v;
}

// Whether a copy is newer than the last pull. What was changed along with it, such as the lines of a document, is
// missing here then.
static bool defterdenYeni(const Vazgecilen &v)
{
    return std::ranges::any_of(v.kayitlar, [&](const Vazgecilen::Kayit &k) {
        return k.kopya["senkron_sira"].toInteger() > v.imlec.toLongLong();
    });
}

static bool kopyalaraDon(VtDosyasi &d, const Vazgecilen &v)
{
    const auto paket = d.tek("SELECT ozet FROM giden_kutusu WHERE paket_id = ? AND durum = ?", {v.paketId, v.durum});
    if (!paket)
        return true;                   // decided otherwise meanwhile
    if (d.ayarOku("imlec") != v.imlec) // a pull in between has passed these records over; the copies may be old
        return false;
    for (const auto &[tablo, id, kopya] : v.kayitlar) {
        if (baskaPaketteBekler(d, tablo, id, v.paketId))
            continue;
        if (kopya.isEmpty())
            d.satirSil(tablo, id);
        else
            d.satirYaz({tablo, kopya});
    }
    if (v.durum == "bekliyor") // nobody has given it up
        okunacaklar::ekle(d, "Başka bir cihazda da yapılmış, oradaki kayıtlar geçerli: " + paket->metin("ozet"));
    paketiSil(d, v.paketId);
    return true;
}

Gorev<QJsonObject> SenkronMotoru::sunucuKopyasi(QString tablo, QString id)
{
    try {
        const QJsonObject yanit = co_await api.get("senkron/kayit", {{"tablo", tablo}, {"id", id}});
        const QJsonObject kopya = yanit["kayit"].toObject();
        if (kopya["id"].toString() != id)
            throw gecersizYanit();
        co_return kopya;
    } catch (const ApiHatasi &hata) {
        if (hata.kod != "KAYIT_YOK")
            throw;
    }
    co_return QJsonObject();
}

// One that is to be sent again may be on its way already, and would be posted although the user gave it up.
Gorev<> SenkronMotoru::vazgec(qint64 sira) { co_await birak(sira, "hata"); }

Gorev<> SenkronMotoru::birak(qint64 sira, QString paketDurumu)
{
    const Donem donemi = donem();
    QSet<QString> tablolar;
    for (bool bitti = false, cekildi = false; !bitti;) {
        auto paket = co_await veritabani.okumaIsi([=](VtDosyasi &d) { return vazgecileniOku(d, sira, paketDurumu); });
        if (!paket)
            co_return;
        for (auto &kayit : paket->kayitlar) {
            kayit.kopya = co_await sunucuKopyasi(kayit.tablo, kayit.id);
            tablolar << kayit.tablo;
        }
        if (!std::exchange(cekildi, true) && defterdenYeni(*paket)) {
            if (paketDurumu == "hata")
                co_await tamTur();
            else // this is a part of the running pass
                co_await al(donemi);
            continue;
        }
        bitti = co_await defterde(donemi, [v = *paket](VtDosyasi &d) { return kopyalaraDon(d, v); });
    }
    bildir(tablolar);
    co_await bekleyenSay();
}

// And all that were refused for the same reason: a locked period is opened for a whole week of them. What goes on with
// their records, such as a correction, was refused because the service didn't have these.
Gorev<> SenkronMotoru::tekrarDene(qint64 sira)
{
    co_await veritabani.isle([sira](VtDosyasi &d) {
        d.yaz("UPDATE giden_kutusu SET durum = 'bekliyor', hata = NULL WHERE durum = 'hata' AND (sira = ?1 OR"
              " hata = (SELECT hata FROM giden_kutusu WHERE sira = ?1) OR hata LIKE '%\"KAYIT_YOK\"%')",
              {sira}, "giden_kutusu");
    });
    tetikle();
}

Gorev<> SenkronMotoru::bekleyenSay()
{
    const int no = ++sayim;
    const Satirlar s = co_await veritabani.oku("SELECT COALESCE(SUM(durum = 'bekliyor'), 0) AS b, "
                                               "COALESCE(SUM(durum = 'hata'), 0) AS h FROM giden_kutusu");
    if (no == sayim) // a later count is the newer one
        yay([&](SenkronDurumu &d) {
            d.bekleyen = int(s.first().sayi("b"));
            d.hatali = int(s.first().sayi("h"));
        });
}

Gorev<> SenkronMotoru::saklaVeBosalt()
{
    co_await veritabani.isle([klasor = saklamaKlasoru](VtDosyasi &d) { saklayipBosalt(d, klasor); });
    co_await bekleyenSay();
}
