/*
 * Runs the service on a thread of its own behind a small HTTP server and lets a test steer it. A
 * request from the network goes from HttpSunucu to Ic::yanitla, which counts it, takes at most one
 * waiting fault, and either answers by itself or asks Servis and then spoils the answer. The
 * public methods that touch this state pass a lambda to Ic::icinde, which runs it on the service's
 * thread and waits, so the faults, counts and books need no lock. Changes of another device skip
 * the server: ekle, guncelle and sil hand a package to Defter, baskaCihaz calls Servis directly.
 */
#include "deneme_servisi.h"

#include "cekirdek/senkron/yerel_yazici.h"
#include "magaza/siparis.h"
#include "ornek/ornek_sirket.h"
#include "servis.h"

#include <QThread>
#include <QTimer>

using namespace Qt::StringLiterals;
using namespace servis;

static const QString taban = u"/api/v1"_s;

class Iplik : public QThread {
public:
    ~Iplik()
    {
        // The event loop has to end before the QThread object goes, since Qt aborts the program
        // when a running thread is destroyed.
        quit();
        wait();
    }
};

// Lives on the service's thread; everything reaches it through `icinde`.
class DenemeServisi::Ic {
public:
    Ic(const QStringList &dosyalar, const Ayar &ayar) : ayar(ayar)
    {
        iplik.start();
        // From here on, calls queued to isci run on the new thread. Without the move the first
        // icinde would wait for its own thread and never return.
        isci.moveToThread(&iplik);
        icinde([&] {
            servis = std::make_unique<Servis>(dosyalar);
            sunucu = std::make_unique<HttpSunucu>(taban + u'/', [this](const Istek &i) { return yanitla(i); });
            sunucu->ac(ayar.port);
            // With port 0 the system picks one, which is known only after listening. It is written
            // here alone, so adres reads it without icinde, and basla opens the same one again.
            port = sunucu->serverPort();
        });
    }
    ~Ic()
    {
        // Both were made on the service's thread and go there too, the server first, because its
        // handler uses the service.
        icinde([this] {
            sunucu.reset();
            servis.reset();
        });
    }

    // Runs on the service's thread and waits. What fails there fails here.
    template <class Islev> auto icinde(Islev islev) -> decltype(islev())
    {
        // An exception must not pass through Qt's event loop, so it is carried over by hand. The
        // caller must not be on the service's thread already: a blocking call to one's own thread
        // never ends, hence no icinde inside another.
        std::exception_ptr hata;
        // There is no optional<void>, so a function without a result gets a bool that nobody
        // reads.
        std::optional<std::conditional_t<std::is_void_v<decltype(islev())>, bool, decltype(islev())>> sonuc;
        QMetaObject::invokeMethod(
            &isci,
            [&] {
                try {
                    if constexpr (std::is_void_v<decltype(islev())>)
                        islev();
                    else
                        sonuc = islev();
                } catch (...) {
                    hata = std::current_exception();
                }
            },
            Qt::BlockingQueuedConnection);
        if (hata)
            std::rethrow_exception(hata);
        if constexpr (!std::is_void_v<decltype(islev())>)
            return std::move(*sonuc);
    }

    // For use on the service's thread. An index past the last company throws in at, and icinde
    // brings that to the test.
    Defter &defter(int sirket) { return *servis->defterler.at(size_t(sirket)); }
    Yanit yanitla(const Istek &istek);

    struct Verilen {
        QString yol;
        Kusur kusur;
        int kac;
    };

    const Ayar ayar;
    quint16 port = 0;
    std::unique_ptr<Servis> servis;
    std::unique_ptr<HttpSunucu> sunucu;
    QList<Verilen> kusurlar;
    QHash<QString, int> sayilar;
    QHash<QString, Yanit> sonYanitlar;
    QString baskaToken; // of another device

private:
    std::optional<Kusur> sonrakiKusur(const QString &yol);

    Iplik iplik;
    QObject isci;
};

// Takes the first fault in the order given whose path fits, an empty path fitting every request,
// and uses up one of its turns. With kac = 2 the first request leaves 1, the second leaves 0 and
// removes the entry, and the third goes on to the next fault that fits.
std::optional<Kusur> DenemeServisi::Ic::sonrakiKusur(const QString &yol)
{
    const auto k =
        std::ranges::find_if(kusurlar, [&](const Verilen &v) { return v.yol.isEmpty() || yildizlarYerine(v.yol, yol); });
    if (k == kusurlar.end())
        return {};
    // Copied first, as the iterator is no longer valid after erase.
    const Kusur kusur = k->kusur;
    if (--k->kac == 0)
        kusurlar.erase(k);
    return kusur;
}

Yanit DenemeServisi::Ic::yanitla(const Istek &istek)
{
    const auto reddet = [](int durum, const QString &kod, const QString &mesaj) {
        return Yanit{.durum = durum,
                     .govde = Cevap(QJsonObject{{"hata", QJsonObject{{"kod", kod}, {"mesaj", mesaj}}}}).json};
    };
    // Counted before a fault can end the request, so istekSayisi includes those that never reach
    // Servis.
    ++sayilar[istek.yol];
    const std::optional<Kusur> kusur = sonrakiKusur(istek.yol);
    if (kusur == Kusur::oturumKapali)
        return reddet(401, u"OTURUM_YOK"_s, u"Oturum geçersiz. Lütfen tekrar giriş yapın."_s);
    if (kusur == Kusur::cihazKapali)
        return reddet(403, u"CIHAZ_KAPALI"_s, u"Bu cihazın erişimi kapatıldı."_s);
    if (kusur == Kusur::sunucuHatasi)
        return reddet(500, u"SUNUCU_HATASI"_s, u"Sunucuda bir hata oluştu."_s);
    if (kusur == Kusur::reddeder)
        return reddet(422, u"GECERSIZ_ISTEK"_s, u"Entegratör isteği kabul etmedi."_s);
    // The request is copied, since it is carried out long after this call has returned. The timer
    // may fire after the destructor has reset the service, hence the check. The late answer goes
    // nowhere, not even into sonYanitlar.
    if (kusur == Kusur::gecUygular)
        QTimer::singleShot(ayar.gecikme, &isci, [this, istek] {
            if (servis)
                servis->yanitla(istek);
        });
    if (kusur == Kusur::ulasmaz || kusur == Kusur::gecUygular)
        return {.bitis = Yanit::yanitsiz};
    // Without an earlier answer for this path the fault is used up all the same, and the request
    // is answered normally.
    if (kusur == Kusur::eskiYanit && sonYanitlar.contains(istek.yol))
        return sonYanitlar.value(istek.yol);

    Yanit yanit = servis->yanitla(istek);
    // Kept before it is spoiled, so a later eskiYanit repeats the whole answer and not the broken
    // one.
    sonYanitlar.insert(istek.yol, yanit);
    if (kusur == Kusur::yavas)
        yanit.gecikme = ayar.gecikme;
    else if (kusur == Kusur::bekletir)
        yanit.bekletilir = true;
    else if (kusur == Kusur::gecitHatasi)
        yanit = {.durum = 502, .govde = "<html><body>Bad Gateway</body></html>"};
    else if (kusur == Kusur::cop)
        yanit.govde = "<html><body>It works!</body></html>";
    else if (kusur == Kusur::yarimGovde)
        yanit.bitis = Yanit::yarim;
    else if (kusur == Kusur::bitmeyenGovde)
        yanit.bitis = Yanit::bitmeyen;
    else if (kusur == Kusur::yanitsizKapat)
        yanit.bitis = Yanit::yanitsiz;
    return yanit;
}

// ---------------------------------------------------------------- the service as a test sees it
DenemeServisi::DenemeServisi(const QString &klasor, const Ayar &ayar)
    : ic(std::make_unique<Ic>(ornekDosyalar(klasor, ayar.veri, {ayar.olcek, ayar.tohum, ayar.gun}), ayar))
{
}

// Stands here because unique_ptr can delete Ic only where the class is complete.
DenemeServisi::~DenemeServisi() = default;

QString DenemeServisi::adres() const { return u"http://127.0.0.1:%1"_s.arg(ic->port) + taban; }

QString DenemeServisi::sirketId(int sira) const
{
    return ic->icinde([&] { return ic->defter(sira).sirket().metin("id"); });
}

void DenemeServisi::dur()
{
    // Only the server closes. The service and its open books stay, so basla goes on with the same
    // data.
    ic->icinde([this] { ic->sunucu->kapat(); });
}

void DenemeServisi::basla()
{
    ic->icinde([this] { ic->sunucu->ac(ic->port); });
}

void DenemeServisi::kusurVer(const QString &yol, Kusur kusur, int kac)
{
    ic->icinde([&] { ic->kusurlar.append({yol, kusur, kac}); });
}

void DenemeServisi::kusurlariSil()
{
    ic->icinde([this] { ic->kusurlar.clear(); });
}

int DenemeServisi::bekletilen() const
{
    return ic->icinde([this] { return int(ic->sunucu->bekletilenler.size()); });
}

void DenemeServisi::birak()
{
    ic->icinde([this] { ic->sunucu->birak(); });
}

int DenemeServisi::istekSayisi(const QString &yol) const
{
    // The counts are kept by the real path, so a pattern with stars adds up several of them.
    return ic->icinde([&] {
        int sayi = 0;
        for (auto s = ic->sayilar.cbegin(); s != ic->sayilar.cend(); ++s)
            if (yol.isEmpty() || yildizlarYerine(yol, s.key()))
                sayi += s.value();
        return sayi;
    });
}

Satirlar DenemeServisi::oku(const QByteArray &sql, const QVariantList &degerler, int sirket) const
{
    return ic->icinde([&] { return ic->defter(sirket).vt.oku(sql, degerler); });
}

// Sends one change as a package of its own, to be called on the service's thread. The package id
// is new each time, because Defter applies none twice. A refusal comes back as a result and not as
// an exception, so it is turned into one here.
static void uygula(Defter &defter, QJsonObject islem, const QString &tablo, const QString &id)
{
    islem["tablo"] = tablo;
    islem["id"] = id;
    const QJsonObject sonuc = defter.uygula({{"id", YerelYazici::yeniId()}, {"islemler", QJsonArray{islem}}},
                                            {denemeKullanicilari().first().kullanici.id, u"baska-cihaz"_s});
    if (sonuc["durum"] != "uygulandi"_L1)
        throw KuralHatasi(sonuc["hata"]["mesaj"].toString());
}

QString DenemeServisi::ekle(const QString &tablo, const QJsonObject &alanlar, int sirket)
{
    const QString id = YerelYazici::yeniId();
    ic->icinde([&] { uygula(ic->defter(sirket), {{"tur", "ekle"}, {"alanlar", alanlar}}, tablo, id); });
    return id;
}

void DenemeServisi::guncelle(const QString &tablo, const QString &id, const QJsonObject &alanlar, int sirket)
{
    ic->icinde([&] {
        Defter &defter = ic->defter(sirket);
        // Holds the present values of just the fields that change, as a device that is up to date
        // would send them. It is read in the same icinde as the change, so no request can come
        // between. For an unknown id it stays empty and Defter decides.
        QJsonObject onceki;
        if (const auto eski = defter.vt.satirOku(tablo, id))
            for (const QString &ad : alanlar.keys())
                onceki[ad] = QJsonValue::fromVariant((*eski)[ad]);
        uygula(defter, {{"tur", "guncelle"}, {"onceki", onceki}, {"alanlar", alanlar}}, tablo, id);
    });
}

void DenemeServisi::sil(const QString &tablo, const QString &id, int sirket)
{
    ic->icinde([&] { uygula(ic->defter(sirket), {{"tur", "sil"}}, tablo, id); });
}

void DenemeServisi::ayarla(const QString &anahtar, const QString &deger, int sirket)
{
    ic->icinde([&] { ic->defter(sirket).ayarla(anahtar, deger); });
}

QJsonObject DenemeServisi::baskaCihaz(const QByteArray &yontem, const QString &yol, const QJsonObject &veri, int sirket)
{
    return ic->icinde([&] {
        // One session serves all companies; the company is named by a header in each request.
        if (ic->baskaToken.isNull())
            ic->baskaToken = ic->servis->oturumAc(denemeKullanicilari().first().kullanici, u"baska-cihaz"_s);
        Istek istek;
        istek.yontem = yontem;
        // For "a/b?x=1" the path is "a/b" and the query "x=1"; without a question mark the query
        // is empty. The request goes past Ic::yanitla, so it is not counted and meets no fault.
        istek.yol = yol.section(u'?', 0, 0);
        istek.sorgu = QUrlQuery(yol.section(u'?', 1));
        istek.basliklar = {{"authorization", "Bearer " + ic->baskaToken.toUtf8()},
                           {"x-sirket-id", ic->defter(sirket).sirket().metin("id").toUtf8()}};
        istek.govde = Cevap(veri).json;
        const Yanit yanit = ic->servis->yanitla(istek);
        const QJsonObject cevap = QJsonDocument::fromJson(yanit.govde).object();
        if (yanit.durum != 200)
            throw KuralHatasi(cevap["hata"]["mesaj"].toString());
        return cevap;
    });
}

QHash<QString, QString> DenemeServisi::restoranKur(int sirket)
{
    // Not wrapped in icinde, since each baskaCihaz makes its own blocking call.
    for (const auto &[salon, onek, son] :
         {std::tuple(u"Bahçe"_s, u"B"_s, 8), std::tuple(u"İç Salon"_s, u"Masa "_s, 10)}) {
        const QJsonValue id = baskaCihaz("POST", u"restoran/salonlar"_s, {{"ad", salon}}, sirket)["id"];
        for (int no = 1; no <= son; ++no)
            baskaCihaz("POST", u"restoran/masalar"_s, {{"salon_id", id}, {"ad", onek + QString::number(no)}}, sirket);
    }
    // If a name comes twice in the list, the id of the later entry stays.
    QHash<QString, QString> masalar;
    for (const QJsonValue &m : baskaCihaz("GET", u"restoran/tanimlar"_s, {}, sirket)["masalar"].toArray())
        masalar[m["ad"].toString()] = m["id"].toString();
    return masalar;
}

QString DenemeServisi::istasyonKur(const QJsonObject &istasyon, int sirket)
{
    // Defaults that the given fields overwrite: a station with its own ip keeps "yok" as
    // yazici_tur unless it names that too.
    QJsonObject veri{{"yazici_tur", "yok"}, {"ip", "127.0.0.1"}};
    for (auto alan = istasyon.begin(); alan != istasyon.end(); ++alan)
        veri[alan.key()] = alan.value();
    return baskaCihaz("POST", u"restoran/istasyonlar"_s, veri, sirket)["id"].toString();
}

QString DenemeServisi::garsonKur(const QString &ad, const QString &pin, bool sef, int sirket)
{
    return baskaCihaz("POST", u"restoran/garsonlar"_s, {{"ad", ad}, {"pin", pin}, {"yetkili", sef}}, sirket)["id"]
        .toString();
}

void DenemeServisi::garsonlariCikar(int sirket)
{
    // Deleted by plain SQL and not as a package, so this makes no change for the devices to pull.
    ic->icinde([&] { ic->defter(sirket).vt.komut("DELETE FROM rst_garson_oturumlari"); });
}

void DenemeServisi::restoranAyarla(std::chrono::milliseconds fisSuresi, std::chrono::milliseconds kilitSuresi)
{
    // Set on the service's thread, where requests are answered, so none sees one value new and the
    // other old.
    ic->icinde([=, this] {
        ic->servis->fisSuresi = fisSuresi;
        ic->servis->kilitSuresi = kilitSuresi;
    });
}

void DenemeServisi::ebelgeSeyri(std::chrono::milliseconds sure, const QString &sonDurum)
{
    ic->icinde([&] { ic->servis->ebelgeSeyri = {sure, sonDurum}; });
}

QString DenemeServisi::ebelgeGelsin(const QJsonObject &ebelge, int sirket)
{
    return ic->icinde([&] { return Ebelgeler(ic->defter(sirket), ic->servis->ebelgeSeyri).gelsin(ebelge); });
}

QString DenemeServisi::webSiparisiVer(const QJsonObject &siparis, int sirket)
{
    return ic->icinde([&] {
        Defter &defter = ic->defter(sirket);
        QString id;
        // The id leaves through a variable outside, as the inner lambda returns nothing.
        defter.vt.yazimda([&] { id = webSiparisiAl(defter, siparis); });
        return id;
    });
}

void DenemeServisi::veriKimligiDegistir(int sirket)
{
    ic->icinde([&] { ic->defter(sirket).veriKimligiDegistir(); });
}

void DenemeServisi::guncellemeVer(const QString &surum, bool zorunlu)
{
    ic->icinde([&] {
        ic->servis->sonSurum = surum;
        ic->servis->guncellemeZorunlu = zorunlu;
    });
}

void DenemeServisi::yazarKasaAyarla(std::chrono::milliseconds adim, bool sessiz)
{
    ic->icinde([=, this] {
        ic->servis->yazarKasaAdimi = adim;
        ic->servis->yazarKasaSessiz = sessiz;
    });
}

void DenemeServisi::tcmbAyarla(bool sessiz, const QDate &gun)
{
    ic->icinde([=, this] {
        ic->servis->tcmbSessiz = sessiz;
        ic->servis->tcmbGunu = gun;
    });
}
