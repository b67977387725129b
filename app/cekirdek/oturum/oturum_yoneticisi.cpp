#include "oturum_yoneticisi.h"

#include "../api/gecersiz_yanit.h"
#include "../json.h"
#include "../surum.h"

#include <QJsonDocument>

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

std::optional<SirketOzet> OturumDurumu::sirket() const
{
    if (bilgi)
        for (const SirketOzet &s : bilgi->sirketler())
            if (s.id() == sirketId)
                return s;
    return {};
}

QString OturumDurumu::saltOkunurMesaji() const
{
    if (bilgi && bilgi->saltOkunur())
        return "Sadece görüntüleme modu.";
    if (asama == OturumAsamasi::hazir && bilgi && !sirket()) // the service takes nothing more for it
        return "Bu şirketteki yetkiniz kaldırılmış. Ana kullanıcıya başvurun.";
    return {};
}

// ---------------------------------------------------------------- on the database thread
static int paketSayisi(VtDosyasi &d) { return (*d.tek("SELECT COUNT(*) FROM giden_kutusu"))[0].toInt(); }

// Leaves nothing of the former user. The device keeps its service, goes on printing for the kitchen, whoever stands at
// the till, and goes on counting its draft numbers, which would otherwise come a second time.
static void cihaziBosalt(VtDosyasi &d)
{
    const QStringList kalanlar{"sunucu_adresi", "taslak_sayac", "rst_kopru"};
    QStringList degerler;
    for (const QString &ayar : kalanlar)
        degerler << d.ayarOku(ayar);
    YerelVeritabani::tumVeriyiSil(d);
    for (qsizetype i = 0; i < kalanlar.size(); ++i)
        d.ayarYaz(kalanlar[i], degerler[i]);
}

static bool baskaSirketin(VtDosyasi &d, const QString &sirketId)
{
    if (d.ayarOku("sirket_id") == sirketId)
        return false;
    if (const int paket = paketSayisi(d))
        throw ApiHatasi(0, "BEKLEYEN_VAR",
                        u"Gönderilmemiş %1 kayıt var. Şirket değiştirmeden önce senkronu tamamlayın."_s.arg(paket));
    return true;
}

// Makes the books those of the company, and says whether they are whole; fails while changes of another one wait in
// them.
static bool defteriAc(VtDosyasi &d, const QString &sirketId)
{
    if (baskaSirketin(d, sirketId)) {
        SenkronMotoru::defteriBosalt(d);
        d.ayarYaz("sirket_id", sirketId);
    } else if (SenkronMotoru::defterTam(d) && !d.satirOku("sirketler", sirketId)) {
        SenkronMotoru::bastanIndir(d); // an older version left them half downloaded
    }
    return SenkronMotoru::defterTam(d);
}

static bool sirketiVar(const OturumBilgisi &bilgi, const QString &sirketId)
{
    const auto sirketler = bilgi.sirketler();
    return std::any_of(sirketler.begin(), sirketler.end(), [&](auto &s) { return s.id() == sirketId; });
}

static QString jsonMetni(const OturumBilgisi &bilgi)
{
    return QString::fromUtf8(QJsonDocument(bilgi.ham).toJson(QJsonDocument::Compact));
}

// ---------------------------------------------------------------- start
OturumYoneticisi::OturumYoneticisi(YerelVeritabani &veritabani, ApiIstemci &api, TokenDeposu &depo,
                                   SenkronMotoru &motor)
    : Deger(OturumDurumu{})
    , veritabani(veritabani)
    , api(api)
    , depo(depo)
    , motor(motor)
{
    api.oturumHatasiDinleyici = [this](const ApiHatasi &hata) { oturumHatasi(hata); };
    yenileme.setInterval(300s);
    connect(&yenileme, &QTimer::timeout, this, [this] { (void)benYenile(); });
    // A pass that the service refuses may mean that the company was taken away, and nobody shall go on selling for it.
    motor.durum.izle(this, [this](const SenkronDurumu &d) {
        if (yenileme.isActive() && !d.calisiyor && d.cevrimici && (!d.sonHata.isNull() || !deger().sirket()))
            (void)benYenile();
    });
    // The engine may have to fill the books anew under a running session, whose passes go on. They are closed until
    // they are whole.
    connect(&veritabani, &Baglanti::degisti, this, [this](const Degisenler &d) {
        if (d.toplu && yenileme.isActive())
            this->veritabani.kisaOkuma(&SenkronMotoru::defterTam).then(this, [this](bool tam) {
                OturumDurumu yeni = deger();
                yeni.asama = tam ? OturumAsamasi::hazir : OturumAsamasi::hazirlaniyor;
                if (yenileme.isActive())
                    koy(yeni);
            });
    });
    QTimer::singleShot(0, this, [this] { (void)baslat(); });
}

OturumYoneticisi::~OturumYoneticisi() { api.oturumHatasiDinleyici = {}; }

int OturumYoneticisi::yeniOturum()
{
    yenileme.stop();
    api.ekBasliklar.clear();
    const int no = ++api.oturumNo;
    motor.durdur();
    return no;
}

Gorev<> OturumYoneticisi::baslat()
{
    try {
        const auto [adres, cihazId, oturum, sirketId] = co_await veritabani.okumaIsi([](VtDosyasi &d) {
            return std::array{d.ayarOku("sunucu_adresi"), d.ayarOku("cihaz_id"), d.ayarOku("oturum"),
                              d.ayarOku("sirket_id")};
        });
        if (!adres.isEmpty())
            api.adres = adres;
        const QString token = co_await depo.oku();
        const OturumBilgisi bilgi(QJsonDocument::fromJson(oturum.toUtf8()).object());
        if (token.isEmpty() || !bilgi.kusur().isEmpty()) {
            koy({.asama = OturumAsamasi::giris, .cihazId = cihazId});
            co_return;
        }
        api.token = token;
        if (sirketiVar(bilgi, sirketId))
            co_await hazirla({.bilgi = bilgi, .sirketId = sirketId, .cihazId = cihazId});
        else
            koy({.asama = OturumAsamasi::sirketSecimi, .bilgi = bilgi, .cihazId = cihazId});
    } catch (const std::exception &hata) {
        qWarning("[oturum] açılış hatası: %s", hata.what());
        if (deger().asama == OturumAsamasi::yukleniyor)
            koy({.asama = OturumAsamasi::giris, .mesaj = QString::fromUtf8(hata.what())});
    }
}

// ---------------------------------------------------------------- sign-in
Gorev<> OturumYoneticisi::girisYap(QString eposta, QString sifre)
{
    const int no = yeniOturum();
    api.token.clear();
    api.sirketId.clear();

    Alanlar istek{{"eposta", eposta.trimmed()}, {"sifre", sifre}, {"platform", uygulama::platform}};
    if (const QString cihazId = co_await veritabani.ayarOku("cihaz_id"); !cihazId.isEmpty())
        istek.append({"cihaz_id", cihazId});
    istek.append({"cihaz_adi", "Mac · Zelmora " + uygulama::surum});
    istek.append({"uygulama_surumu", uygulama::surum});

    QJsonObject yanit = co_await api.postHam("giris", json::nesne(istek));
    const QString token = yanit.take("token").toString();
    const QString cihazId = yanit.take("cihaz_id").toString();
    const OturumBilgisi bilgi(yanit);
    if (token.isEmpty() || cihazId.isEmpty() || !bilgi.kusur().isEmpty())
        throw gecersizYanit();
    if (!co_await devralinabilir(bilgi.kullaniciId()) || no != api.oturumNo) {
        (void)sunucudanCik(token);
        co_return;
    }

    const auto kur = [=, kullaniciId = bilgi.kullaniciId()](VtDosyasi &d) {
        const QString onceki = d.ayarOku("kullanici_id");
        const bool baskasinin = !onceki.isNull() && onceki != kullaniciId;
        if (baskasinin)
            cihaziBosalt(d);
        d.ayarYaz("cihaz_id", cihazId);
        d.ayarYaz("kullanici_id", kullaniciId);
        d.ayarYaz("oturum", {}); // until the token is stored: a start never joins one user's with another's
        return std::pair(d.ayarOku("sirket_id"), baskasinin);
    };
    const auto [kayitliSirket, bosaldi] = co_await veritabani.isle(kur);
    if (bosaldi)
        co_await veritabani.silinenleriYokEt();
    co_await depo.yaz(token);
    co_await veritabani.ayarYaz("oturum", jsonMetni(bilgi));
    if (no != api.oturumNo)
        co_return;

    api.token = token;
    OturumDurumu yeni{.asama = OturumAsamasi::sirketSecimi, .bilgi = bilgi, .cihazId = cihazId};
    const QString secilen = sirketiVar(bilgi, kayitliSirket) ? kayitliSirket : bilgi.sunucuSeciliSirket();
    if (sirketiVar(bilgi, secilen)) {
        try {
            OturumDurumu sirketli = yeni;
            sirketli.sirketId = secilen;
            co_await hazirla(sirketli);
            co_return;
        } catch (const ApiHatasi &hata) { // unsent work of a company that the user may no longer open
            yeni.mesaj = hata.mesaj;
        }
    }
    koy(yeni);
}

// Whether the books on this device may go to the user. What another one has not sent yet is lost with them.
Gorev<bool> OturumYoneticisi::devralinabilir(QString kullaniciId)
{
    const int kayit = co_await veritabani.okumaIsi([kullaniciId](VtDosyasi &d) {
        const QString onceki = d.ayarOku("kullanici_id");
        if (onceki.isNull() || onceki == kullaniciId)
            return 0;
        const QByteArray adisyonlar = d.ayarOku("rst_bekleyen_kapat").toUtf8(); // closed bills
        return paketSayisi(d) + int(QJsonDocument::fromJson(adisyonlar).array().size());
    });
    if (!kayit)
        co_return true;
    co_return co_await sor("Gönderilmemiş kayıtlar silinecek",
                           u"Bu bilgisayarda başka bir kullanıcının henüz gönderilmemiş %1 kaydı var. Giriş yaparsanız "
                           "bu kayıtlar kalıcı olarak silinir. Saklamak için önce o kullanıcıyla giriş yapıp senkronu "
                           "tamamlayın."_s.arg(kayit),
                           "Sil ve giriş yap");
}

// ---------------------------------------------------------------- the company's books
Gorev<> OturumYoneticisi::sirketSec(QString sirketId)
{
    if (!deger().bilgi) // signed out a moment before: nobody's books open without a session
        co_return;
    const int no = api.oturumNo;
    const bool defterGider = co_await veritabani.kisaOkuma(
        [=](VtDosyasi &d) { return baskaSirketin(d, sirketId) && !d.ayarOku("sirket_id").isNull(); });
    if (defterGider && no == api.oturumNo)
        co_await sirketiSor(sirketId);
    if (no != api.oturumNo) // signed out meanwhile, or chosen twice
        co_return;
    OturumDurumu yeni = deger();
    yeni.sirketId = sirketId;
    co_await hazirla(yeni);
}

// Fails unless the service gives out the company's books now: those of the former one make way for them.
Gorev<> OturumYoneticisi::sirketiSor(QString sirketId)
{
    const QString simdiki = std::exchange(api.sirketId, sirketId);
    auto istek = api.getHam("senkron/al", {{"imlec", "0"}, {"limit", "1"}}); // takes the company along
    api.sirketId = simdiki;
    try {
        co_await std::move(istek);
    } catch (const ApiHatasi &hata) {
        if (!hata.oturumDegisti())
            throw;
    }
}

// Opens the books of the state's company, and downloads them first when they are not whole.
Gorev<> OturumYoneticisi::hazirla(OturumDurumu yeni)
{
    const OturumDurumu onceki = deger();
    const bool sirketDegisir = !onceki.sirketId.isEmpty() && onceki.sirketId != yeni.sirketId;
    yeni.mesaj.clear();
    const int no = yeniOturum();
    if (sirketDegisir) { // from here on nobody writes into the former company's books
        yeni.asama = OturumAsamasi::hazirlaniyor;
        koy(yeni);
    }
    bool tam = false;
    try {
        tam = co_await veritabani.isle([sirketId = yeni.sirketId](VtDosyasi &d) { return defteriAc(d, sirketId); });
    } catch (const std::exception &) { // such as a change that was written in the last moment
        if (no != api.oturumNo)
            co_return;
        if (onceki.asama == OturumAsamasi::hazir)
            calis(onceki);
        throw;
    }
    if (no != api.oturumNo)
        co_return;
    api.sirketId = yeni.sirketId;
    motor.durdur(); // a pass that has begun meanwhile is the former company's
    if (sirketDegisir)
        emit sifirlandi();

    if (!tam) { // whole books open at once, and are brought up to date in the background
        yeni.asama = OturumAsamasi::hazirlaniyor;
        koy(yeni);
        try {
            co_await motor.indir();
        } catch (const std::exception &hata) {
            if (no != api.oturumNo)
                co_return;
            const auto *apiHatasi = dynamic_cast<const ApiHatasi *>(&hata);
            const bool yanitsiz = apiHatasi && apiHatasi->yanitsiz();
            yeni.asama = yanitsiz ? OturumAsamasi::giris : OturumAsamasi::sirketSecimi;
            yeni.mesaj = yanitsiz ? "İlk kurulum için internet bağlantısı gerekli." : QString::fromUtf8(hata.what());
            yeni.sirketId.clear();
            koy(yeni);
            co_return;
        }
        if (no != api.oturumNo)
            co_return;
    }
    yeni.asama = OturumAsamasi::hazir;
    calis(yeni);
}

void OturumYoneticisi::calis(const OturumDurumu &hazir)
{
    koy(hazir);
    motor.baslat();
    yenileme.start();
    (void)benYenile();
}

Gorev<int> OturumYoneticisi::gonderilmemisPaketler() { co_return co_await veritabani.okumaIsi(&paketSayisi); }

Gorev<> OturumYoneticisi::paketleriSaklaVeBirak() { co_await motor.saklaVeBosalt(); }

// ---------------------------------------------------------------- while it lasts
Gorev<> OturumYoneticisi::benYenile()
{
    const int no = api.oturumNo;
    try {
        const OturumBilgisi bilgi(co_await api.get("ben"));
        if (const QString kusur = bilgi.kusur(); !kusur.isEmpty()) {
            qWarning("[oturum] the session info was not taken over: %s", qPrintable(kusur));
            co_return;
        }
        co_await veritabani.ayarYaz("oturum", jsonMetni(bilgi));
        if (no != api.oturumNo)
            co_return;
        OturumDurumu yeni = deger();
        yeni.bilgi = bilgi;
        yeni.mesaj.clear();
        koy(yeni);
    } catch (const ApiHatasi &) { // the next refresh follows
    }
}

Gorev<> OturumYoneticisi::sunucuAdresiDegistir(QString adres)
{
    api.adres = adres.isEmpty() ? ApiIstemci::varsayilanAdres : adres;
    api.token.clear(); // it belongs to the former one
    co_await depo.sil();
    co_await veritabani.ayarYaz("sunucu_adresi", adres.isEmpty() ? QString() : adres);
}

// ---------------------------------------------------------------- the end
Gorev<> OturumYoneticisi::cikisYap()
{
    auto istek = sunucudanCik(api.token); // the user does not wait for the answer
    co_await yerelCikis({});
    co_await std::move(istek);
}

// Makes the token worthless, as far as the server can be reached.
Gorev<> OturumYoneticisi::sunucudanCik(QString token)
{
    const QString simdiki = std::exchange(api.token, token);
    auto istek = api.post("cikis"); // takes the token along as it begins
    api.token = simdiki;
    try {
        co_await std::move(istek);
    } catch (const ApiHatasi &) {
    }
}

void OturumYoneticisi::oturumHatasi(const ApiHatasi &hata)
{
    if (deger().asama == OturumAsamasi::giris)
        return;
    if (hata.cihazKapali())
        (void)yerelCikis("Bu cihazın erişimi kapatıldı. Cihazdaki veriler silindi.", true);
    else
        (void)yerelCikis("Oturumunuz kapandı, lütfen tekrar giriş yapın.");
}

Gorev<> OturumYoneticisi::yerelCikis(QString mesaj, bool veriyiSil)
{
    const int no = yeniOturum();
    api.token.clear();
    api.sirketId.clear();
    OturumDurumu yeni{.asama = OturumAsamasi::giris, .cihazId = deger().cihazId, .mesaj = mesaj};
    if (veriyiSil)
        yeni.mesaj.clear(); // it says that the data is gone, so it comes after that
    koy(yeni);
    emit sifirlandi();

    if (veriyiSil) { // the token goes last: with it the next start is told again, should the program end here
        co_await veritabani.isle(&cihaziBosalt);
        co_await veritabani.silinenleriYokEt();
    }
    auto silinen = depo.sil(); // begun before a new sign-in can store its own
    co_await veritabani.ayarYaz("oturum");
    co_await std::move(silinen);
    if (no != api.oturumNo)
        co_return;
    yeni.mesaj = mesaj;
    koy(yeni);
}
