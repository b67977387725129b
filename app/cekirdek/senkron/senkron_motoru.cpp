#include "senkron_motoru.h"

#include "../json.h"
#include "../oturum/oturum_bilgisi.h"
#include "../yerel_yedek.h"
#include "numara_izi.h"

#include <QDir>
#include <QJsonArray>
#include <QJsonDocument>
#include <QSaveFile>

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

static constexpr int paketSiniri = 50; // of one push
static const QString sayfaSiniri = u"1000"_s;

static ApiHatasi gecersizYanit() { return {200, u"GECERSIZ_YANIT"_s, u"Sunucudan geçersiz yanıt geldi."_s}; }

static ApiHatasi oturumDegisti() { return {0, u"OTURUM_DEGISTI"_s, u"Oturum değişti."_s}; }

// ---------------------------------------------------------------- the push, on the database thread
static QByteArray paketJson(const Satir &paket)
{
    QByteArray sonuc = json::nesne({{u"id"_s, paket["paket_id"]}, {u"ozet"_s, paket["ozet"]}});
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
    QByteArray govde;
};
} // namespace

static Gonderi siradakiGonderi(VtDosyasi &d)
{
    const Satirlar paketler =
        d.oku("SELECT * FROM giden_kutusu WHERE durum = 'bekliyor' ORDER BY sira LIMIT ?", {paketSiniri});
    return {paketler, paketlerJson(paketler)};
}

static QByteArray jsonMetni(const QJsonValue &deger)
{
    return QJsonDocument(QJsonArray{deger}).toJson(QJsonDocument::Compact).chopped(1).mid(1);
}

static void paketiSil(VtDosyasi &d, const QString &paketId)
{
    d.yaz("DELETE FROM giden_kutusu WHERE paket_id = ?", {paketId}, u"giden_kutusu"_s);
    d.yaz("DELETE FROM bekleyen_kayitlar WHERE paket_id = ?", {paketId}, u"bekleyen_kayitlar"_s);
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
    if (!t || t->yerel || t->sira(u"id"_s) < 0) // what the server has changed besides comes with the pull
        return;
    if (!kayit["surum"].isDouble() || !kayit["senkron_sira"].isDouble())
        throw gecersizYanit();

    Alanlar alanlar{{u"senkron_sira"_s, kayit["senkron_sira"].toInteger()}};
    const qint64 surum = kayit["surum"].toInteger();
    const auto yerel = d.satirOku(tablo, id);
    // A later change that still waits has raised the version already, and the next one builds on that.
    if (yerel && (surum > yerel->sayi("surum") || !baskaPaketteBekler(d, tablo, id, paketId)))
        alanlar.append({u"surum"_s, surum});
    d.satirGuncelle(tablo, id, alanlar);
}

// Takes over what the server says of each package, and gives the tables that changed.
static QSet<QString> sonuclariIsle(VtDosyasi &d, const QJsonValue &sonuclar, const Satirlar &paketler)
{
    QSet<QString> tablolar;
    if (sonuclar.toArray().isEmpty()) // or the same packages would be sent for ever
        throw gecersizYanit();
    for (const QJsonValue &sonuc : sonuclar.toArray()) {
        const QString paketId = sonuc["id"].toString();
        if (std::none_of(paketler.begin(), paketler.end(), [&](auto &p) { return p.metin("paket_id") == paketId; }))
            throw gecersizYanit();
        const QString durum = sonuc["durum"].toString();
        if (durum == "uygulandi"_L1 || durum == "zaten"_L1) {
            for (const QJsonValue &kayit : sonuc["kayitlar"].toArray()) {
                surumuYaz(d, kayit, paketId);
                tablolar << kayit["tablo"].toString();
            }
            paketiSil(d, paketId);
        } else {
            d.yaz("UPDATE giden_kutusu SET durum = 'hata', hata = ?, deneme = deneme + 1 WHERE paket_id = ?",
                  {QString::fromUtf8(jsonMetni(sonuc["hata"])), paketId}, u"giden_kutusu"_s);
        }
    }
    return tablolar;
}

// ---------------------------------------------------------------- the pull, on the database threads
struct SenkronMotoru::Sayfa {
    std::exception_ptr hata; // in place of the rest
    QString kimlik;          // of the server's data, empty when it names none
    QJsonArray degisiklikler;
    qint64 imlec = 0;
    qint64 sunucuImlec = 0;
    bool devam = false;

    static Sayfa coz(const QByteArray &yanit, qint64 istenenImlec);
    std::optional<QSet<QString>> yaz(VtDosyasi &d) const;
};

SenkronMotoru::Sayfa SenkronMotoru::Sayfa::coz(const QByteArray &yanit, qint64 istenenImlec)
{
    const QJsonObject o = ApiIstemci::coz(yanit);
    Sayfa s{.hata = nullptr,
            .kimlik = o["veri_kimligi"].toVariant().toString(),
            .degisiklikler = o["degisiklikler"].toArray(),
            .imlec = o["imlec"].toInteger(),
            .sunucuImlec = o["sunucu_imlec"].toInteger(),
            .devam = o["devam"].toBool() || o["devam"].toInt()};
    if (!o["degisiklikler"].isArray() || !o["imlec"].isDouble() || !o["sunucu_imlec"].isDouble() ||
        (s.devam && s.imlec <= istenenImlec)) // or it would never end
        throw gecersizYanit();
    return s;
}

// Gives the tables that changed; nothing when the page is of other data than the books.
std::optional<QSet<QString>> SenkronMotoru::Sayfa::yaz(VtDosyasi &d) const
{
    if (!kimlik.isEmpty()) {
        const QString bilinen = d.ayarOku(u"veri_kimligi"_s);
        if (bilinen.isNull())
            d.ayarYaz(u"veri_kimligi"_s, kimlik);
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
        if (!bekleyenler.isEmpty() && bekleyenler.contains({tablo, satir.metin(u"id"_s)}))
            continue;
        try {
            d.satirYaz(satir);
        } catch (const VeritabaniHatasi &h) {
            const QString kayit = tablo + u'/' + satir.metin(u"id"_s);
            throw VeritabaniHatasi("Sunucudan gelen kayıt yazılamadı: " + kayit.toStdString() + " (" + h.what() + ')');
        }
        numaralar.bak(satir);
        tablolar << tablo;
    }

    d.ayarYaz(u"imlec"_s, QString::number(imlec));
    if (ilk && !devam) {
        for (const QByteArray &dizin : sema::hizDizinleri())
            d.komut(dizin);
        d.ayarYaz(YerelVeritabani::ilkIndirme, {});
    }
    return tablolar;
}

// ---------------------------------------------------------------- whole books
bool SenkronMotoru::defterTam(VtDosyasi &d) { return d.ayarOku(YerelVeritabani::ilkIndirme).isNull(); }

void SenkronMotoru::bastanIndir(VtDosyasi &d)
{
    d.ayarYaz(u"imlec"_s, u"0"_s);
    d.ayarYaz(YerelVeritabani::ilkIndirme, u"1"_s);
}

void SenkronMotoru::defteriBosalt(VtDosyasi &d)
{
    for (const QByteArray &dizin : sema::hizDizinleriniSil())
        d.komut(dizin);
    YerelVeritabani::senkronVerisiniSil(d);
    d.yaz("DELETE FROM yerel_numara_bloklari", {}, u"yerel_numara_bloklari"_s); // a restored server gives them again
    d.ayarYaz(u"veri_kimligi"_s, {});
    bastanIndir(d);
}

namespace {
struct Saklanan {
    QString dosya;
    int paket = 0;
};
} // namespace

static void dosyayaYaz(const QString &yol, const QByteArray &icerik)
{
    QDir().mkpath(QFileInfo(yol).path()); // not everybody has a downloads folder
    QSaveFile dosya(yol);
    if (!dosya.open(QIODevice::WriteOnly) || dosya.write(icerik) < 0 || !dosya.commit())
        throw KuralHatasi(u"Kayıtlar saklanamadı (%1): %2"_s.arg(yol, dosya.errorString()));
}

static Saklanan saklayipBosalt(VtDosyasi &d, const QString &klasor)
{
    Saklanan sonuc;
    const Satirlar paketler = d.oku("SELECT * FROM giden_kutusu ORDER BY sira");
    if (!paketler.isEmpty()) {
        const QString an = QDateTime::currentDateTime().toString(u"yyyyMMdd_HHmmss"_s);
        const QString ad = "Zelmora_Gonderilmeyen_"_L1 + an + ".json"_L1;
        sonuc = {YerelYedek::bosYol(klasor, ad), int(paketler.size())};
        dosyayaYaz(sonuc.dosya, paketlerJson(paketler));
    }
    SenkronMotoru::defteriBosalt(d);
    d.yaz("DELETE FROM giden_kutusu", {}, u"giden_kutusu"_s);
    d.yaz("DELETE FROM bekleyen_kayitlar", {}, u"bekleyen_kayitlar"_s);
    return sonuc;
}

// ---------------------------------------------------------------- passes
SenkronMotoru::SenkronMotoru(YerelVeritabani &veritabani, ApiIstemci &api) : veritabani(veritabani), api(api)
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

Gorev<> SenkronMotoru::tamTur()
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
    } catch (const ApiHatasi &) {
    }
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

Gorev<> SenkronMotoru::tur(int no)
{
    std::exception_ptr hata;
    if (!api.token.isEmpty()) {
        yay([](SenkronDurumu &d) { d.calisiyor = true; });
        try {
            co_await gonder(no);
            co_await al(no);
        } catch (const std::exception &) {
            hata = std::current_exception();
        }
        try {
            co_await bekleyenSay();
        } catch (const std::exception &) {
            hata = std::current_exception();
        }
        if (no != donem())
            co_return;
        sonucuYay(hata);
    }
    if (hata)
        turSozu.setException(hata);
    turSozu.finish();
    if (tekrarIstendi)
        turIste();
}

void SenkronMotoru::gecerli(int no) const
{
    if (no != donem())
        throw oturumDegisti();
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

Gorev<> SenkronMotoru::gonder(int no)
{
    while (true) {
        const Gonderi gonderi = co_await veritabani.okumaIsi(&siradakiGonderi);
        if (gonderi.paketler.isEmpty())
            co_return;
        gecerli(no);
        const QJsonObject yanit = co_await api.postHam(u"senkron/gonder"_s, gonderi.govde);
        gecerli(no);
        bildir(co_await veritabani.isle(
            [=](VtDosyasi &d) { return sonuclariIsle(d, yanit["sonuclar"], gonderi.paketler); }));
    }
}

Gorev<> SenkronMotoru::al(int no)
{
    if (co_await sayfalariAl(no))
        co_return;
    // The server was set back to an older state, or is another one. What only this device knows is kept in files.
    const QString yedek = co_await yedekle();
    gecerli(no);
    const Saklanan saklanan =
        co_await veritabani.isle([klasor = saklamaKlasoru](VtDosyasi &d) { return saklayipBosalt(d, klasor); });
    emit kaydedildi(saklanan.paket ? saklanan.dosya : yedek, saklanan.paket);
    if (!co_await sayfalariAl(no))
        throw gecersizYanit();
}

Gorev<QString> SenkronMotoru::yedekle()
{
    const QString oturum = co_await veritabani.ayarOku(u"oturum"_s);
    const OturumBilgisi bilgi(QJsonDocument::fromJson(oturum.toUtf8()).object());
    const auto yedek = co_await YerelYedek(veritabani).olustur(bilgi.musteriNo(), bilgi.musteriUnvan());
    const QString yol = YerelYedek::bosYol(saklamaKlasoru, YerelYedek::dosyaAdi(bilgi.musteriNo()));
    co_await veritabani.okumaIsi([=](VtDosyasi &) { dosyayaYaz(yol, yedek.arsiv); });
    co_return yol;
}

Gorev<bool> SenkronMotoru::sayfalariAl(int no)
{
    const qint64 baslangic = (co_await veritabani.ayarOku(u"imlec"_s)).toLongLong();
    int indirilen = 0;
    gecerli(no);
    yay([](SenkronDurumu &d) { d.indirilen = d.toplam = 0; });
    std::optional<Gorev<Sayfa>> istek(sayfaIste(baslangic));
    while (istek) {
        const Sayfa sayfa = co_await *std::move(istek);
        if (sayfa.hata)
            std::rethrow_exception(sayfa.hata);
        gecerli(no);
        istek.reset();
        if (sayfa.devam) // comes in while this one is written
            istek.emplace(sayfaIste(sayfa.imlec));

        const auto tablolar = co_await veritabani.isle([sayfa](VtDosyasi &d) { return sayfa.yaz(d); });
        if (!tablolar)
            co_return false;
        gecerli(no);
        indirilen += int(sayfa.degisiklikler.size());
        yay([&](SenkronDurumu &d) {
            d.indirilen = indirilen;
            d.toplam = int(std::max<qint64>(indirilen, sayfa.sunucuImlec - baslangic));
        });
        bildir(*tablolar);
    }
    co_return true;
}

// Gives its failure as a value, since nobody may be waiting for it any more.
Gorev<SenkronMotoru::Sayfa> SenkronMotoru::sayfaIste(qint64 imlec)
{
    try {
        const ApiIstemci::Sorgular sorgu{{u"imlec"_s, QString::number(imlec)}, {u"limit"_s, sayfaSiniri}};
        const QByteArray yanit = co_await api.getHam(u"senkron/al"_s, sorgu);
        co_return co_await veritabani.okumaIsi([=](VtDosyasi &) { return Sayfa::coz(yanit, imlec); });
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
    QString imlec; // as it was before the copies were asked for
    QList<Kayit> kayitlar;
};
} // namespace

static std::optional<Vazgecilen> vazgecileniOku(VtDosyasi &d, qint64 sira)
{
    const auto paket = d.tek("SELECT * FROM giden_kutusu WHERE sira = ?", {sira});
    if (!paket)
        return {};
    Vazgecilen v{paket->metin("paket_id"), d.ayarOku(u"imlec"_s), {}};
    for (const Satir &k : d.oku("SELECT tablo, kayit_id FROM bekleyen_kayitlar WHERE paket_id = ?", {v.paketId}))
        v.kayitlar.append({k.metin("tablo"), k.metin("kayit_id"), {}});
    return v;
}

static bool kopyalaraDon(VtDosyasi &d, const Vazgecilen &v)
{
    if (d.ayarOku(u"imlec"_s) != v.imlec) // a pull in between has passed these records over; the copies may be old
        return false;
    for (const auto &[tablo, id, kopya] : v.kayitlar) {
        if (baskaPaketteBekler(d, tablo, id, v.paketId))
            continue;
        if (kopya.isEmpty())
            d.satirSil(tablo, id);
        else
            d.satirYaz({tablo, kopya});
    }
    paketiSil(d, v.paketId);
    return true;
}

Gorev<QJsonObject> SenkronMotoru::sunucuKopyasi(QString tablo, QString id)
{
    try {
        const QJsonObject yanit = co_await api.get(u"senkron/kayit"_s, {{u"tablo"_s, tablo}, {u"id"_s, id}});
        const QJsonObject kopya = yanit["kayit"].toObject();
        if (kopya["id"].toString() != id)
            throw gecersizYanit();
        co_return kopya;
    } catch (const ApiHatasi &hata) {
        if (hata.kod != "KAYIT_YOK"_L1)
            throw;
    }
    co_return QJsonObject();
}

Gorev<> SenkronMotoru::vazgec(qint64 sira)
{
    const int no = donem();
    QSet<QString> tablolar;
    for (bool bitti = false; !bitti;) {
        auto paket = co_await veritabani.okumaIsi([sira](VtDosyasi &d) { return vazgecileniOku(d, sira); });
        if (!paket)
            co_return;
        for (auto &kayit : paket->kayitlar) {
            kayit.kopya = co_await sunucuKopyasi(kayit.tablo, kayit.id);
            tablolar << kayit.tablo;
        }
        gecerli(no);
        bitti = co_await veritabani.isle([v = *paket](VtDosyasi &d) { return kopyalaraDon(d, v); });
    }
    bildir(tablolar);
    co_await bekleyenSay();
}

Gorev<> SenkronMotoru::tekrarDene(qint64 sira)
{
    co_await veritabani.isle([sira](VtDosyasi &d) {
        d.yaz("UPDATE giden_kutusu SET durum = 'bekliyor', hata = NULL WHERE sira = ?", {sira}, u"giden_kutusu"_s);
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

Gorev<QString> SenkronMotoru::saklaVeBosalt()
{
    const Saklanan saklanan =
        co_await veritabani.isle([klasor = saklamaKlasoru](VtDosyasi &d) { return saklayipBosalt(d, klasor); });
    co_await bekleyenSay();
    co_return saklanan.dosya;
}
