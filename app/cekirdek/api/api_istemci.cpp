/*
 * Sends HTTP requests and turns the outcome into bytes, a JSON object or a thrown ApiHatasi. The
 * request methods fill in an Istek; calistir waits for a place in one of two lanes, sends it,
 * watches its pauses and size and judges the result, and cozulen decodes the body on top of that.
 * The session number is noted before the first wait and compared once the answer is there, so a
 * stale answer ends as an error. The Date header of an answer also sets the clock behind
 * sunucuSaati.
 */
#include "api_istemci.h"

#include "../arka_plan.h"
#include "../surum.h"
#include "../veritabani/baglanti.h"
#include "gecersiz_yanit.h"
#include "sunucu_saati.h"

#include <QJsonDocument>
#include <QNetworkReply>
#include <QTimer>
#include <QUuid>

#include <numeric>

using namespace Qt::StringLiterals;

const QString ApiIstemci::varsayilanAdres = QStringLiteral(ZELMORA_SUNUCU);

// 268,435,456 bytes. It is compared with what has arrived and not been read yet, which is the
// whole body so far, since calistir reads only at the end.
static constexpr qint64 enUzunYanit = 256 << 20; // a page of records with their pictures is shorter

namespace {
// A body that can be read only once. Qt's client would otherwise send a POST again by itself when the server closes the
// connection without an answer, and with it a second invoice.
class TekOkumalikGovde : public QIODevice {
public:
    explicit TekOkumalikGovde(const QByteArrayList &parcalar) : parcalar(parcalar) { open(ReadOnly); }
    static qint64 boyu(const QByteArrayList &parcalar)
    {
        return std::accumulate(parcalar.begin(), parcalar.end(), qint64(0),
                               [](qint64 toplam, const QByteArray &p) { return toplam + p.size(); });
    }
    bool isSequential() const override { return true; }
    bool reset() override { return false; } // asked for before sending again
    // QIODevice may have fetched bytes into its own buffer that nobody has taken yet. Without them
    // atEnd would be true too early.
    qint64 bytesAvailable() const override { return kalan + QIODevice::bytesAvailable(); }
    bool atEnd() const override { return bytesAvailable() == 0; }

protected:
    // Fills the target across the borders of the parts. With parts of 3 and 5 bytes, a read of 4
    // takes 3 from the first and 1 from the second, and leaves sira 1, yer 1 and kalan 4. An empty
    // part gives n = 0 and is stepped over. The bound by kalan keeps sira inside the list.
    qint64 readData(char *hedef, qint64 enCok) override
    {
        const qint64 okunacak = std::min(enCok, kalan);
        for (qint64 okunan = 0; okunan < okunacak;) {
            const QByteArray &p = parcalar[sira];
            const qint64 n = std::min(okunacak - okunan, p.size() - yer);
            std::copy_n(p.constData() + yer, n, hedef + okunan);
            okunan += n;
            yer += n;
            if (yer == p.size()) {
                ++sira;
                yer = 0;
            }
        }
        kalan -= okunacak;
        return okunacak;
    }
    qint64 writeData(const char *, qint64) override { return -1; }

private:
    const QByteArrayList parcalar;
    // Must stay below parcalar: members are initialised in the order of their declaration, and
    // this one sums up that copy.
    qint64 kalan = boyu(parcalar);
    qsizetype sira = 0;
    qint64 yer = 0; // in the part whose turn it is
};

// A running request. It ends with its caller, or before it when the client goes first.
class Surec {
public:
    explicit Surec(QNetworkReply *yanit) : yanit(yanit) {}
    Surec(const Surec &) = delete;
    ~Surec()
    {
        if (!yanit)
            return;
        // abort() emits finished at once, so the handlers go first: they refer to locals of
        // calistir that are already destroyed by then.
        yanit->disconnect();
        yanit->abort();
        yanit->deleteLater();
    }
    QNetworkReply *get() const { return yanit; }
    QNetworkReply *operator->() const { return yanit; }

private:
    // The reply is a child of its lane's network manager and is deleted with it; the pointer is
    // null from then on.
    const QPointer<QNetworkReply> yanit;
};
} // namespace

ApiIstemci::ApiIstemci()
{
    for (Serit *s : {&olagan, &uzun})
        s->ag.setRedirectPolicy(QNetworkRequest::SameOriginRedirectPolicy); // the token goes nowhere else
}

// The encoded text is pure ASCII, so Latin-1 loses nothing. An id "a/b" becomes "a%2Fb" and
// remains one segment of the path.
QString ApiIstemci::parca(const QString &id) { return QString::fromLatin1(QUrl::toPercentEncoding(id)); }

Gorev<QJsonObject> ApiIstemci::get(QString yol, Sorgular sorgu, std::chrono::milliseconds sure)
{
    return cozulen({.yontem = "GET", .yol = yol, .sorgu = sorgu, .sure = sure});
}

Gorev<QJsonObject> ApiIstemci::vazgecilirGet(QObject *soran, QString yol, Sorgular sorgu)
{
    // The optional is filled even when the pointer is null, and calistir takes that for an asker
    // who has gone: the request is then given up before it is sent.
    return cozulen({.yontem = "GET", .yol = yol, .sorgu = sorgu, .soran = soran});
}

Gorev<QJsonObject> ApiIstemci::yokla(QString yol, Sorgular sorgu, QObject *soran)
{
    Istek istek{.yontem = "GET", .yol = yol, .sorgu = sorgu, .yoklama = true};
    // Left empty without an asker, since an optional that holds a null pointer would end the poll
    // at once.
    if (soran)
        istek.soran = soran;
    return cozulen(istek);
}

Gorev<QByteArray> ApiIstemci::getHam(QString yol, Sorgular sorgu)
{
    return calistir({.yontem = "GET", .yol = yol, .sorgu = sorgu});
}

Gorev<QJsonObject> ApiIstemci::post(QString yol, std::optional<QJsonObject> veri, std::chrono::milliseconds sure)
{
    // Without data the body is empty, not "{}".
    const QByteArray govde = veri ? QJsonDocument(*veri).toJson(QJsonDocument::Compact) : QByteArray();
    return cozulen({.yontem = "POST", .yol = yol, .govde = {govde}, .sure = sure});
}

Gorev<QJsonObject> ApiIstemci::postHam(QString yol, QByteArray json)
{
    return cozulen({.yontem = "POST", .yol = yol, .govde = {json}});
}

Gorev<QJsonObject> ApiIstemci::put(QString yol, QJsonObject veri)
{
    return cozulen({.yontem = "PUT", .yol = yol, .govde = {QJsonDocument(veri).toJson(QJsonDocument::Compact)}});
}

Gorev<QJsonObject> ApiIstemci::sil(QString yol) { return cozulen({.yontem = "DELETE", .yol = yol}); }

Gorev<QJsonObject> ApiIstemci::yukle(QString yol, QString alan, std::optional<QByteArray> dosya, QString dosyaAdi,
                                     std::chrono::milliseconds sure)
{
    // Random, so that the boundary won't turn up inside the file, which is not searched for it.
    const QByteArray sinir = "zelmora-" + QUuid::createUuid().toByteArray(QUuid::Id128);
    QByteArrayList govde;
    if (dosya) {
        // A quote or a line break would end the header's value early: a"b.csv is sent as
        // a%22b.csv.
        const auto tirnakli = [](QString metin) {
            return metin.replace(u'"', "%22").replace(u'\r', "%0D").replace(u'\n', "%0A").toUtf8();
        };
        govde << "--" + sinir + "\r\nContent-Disposition: form-data; name=\"" + tirnakli(alan) + "\"; filename=\"" +
                     tirnakli(dosyaAdi) + "\"\r\nContent-Type: application/octet-stream\r\n\r\n"
              << *dosya << "\r\n";
    }
    // The closing boundary goes out even without a file and is then the whole body.
    govde << "--" + sinir + "--\r\n";
    return cozulen({.yontem = "POST",
                    .yol = yol,
                    .govde = govde,
                    .govdeTuru = "multipart/form-data; boundary=" + sinir,
                    .sure = sure});
}

// With a free place the future is finished already, and the caller goes on without a pause.
// Otherwise its promise joins the end of the queue.
QFuture<void> ApiIstemci::yerAl(Serit &serit)
{
    QPromise<void> soz;
    soz.start();
    // Taken before the promise is moved into the queue.
    const QFuture<void> yer = soz.future();
    if (serit.bosYer > 0) {
        --serit.bosYer;
        soz.finish();
    } else {
        serit.bekleyenler.push_back(std::move(soz));
    }
    return yer;
}

void ApiIstemci::yerBirak(Serit &serit)
{
    // The count rises only when nobody waits. A place that is handed over stays counted as taken,
    // so no newcomer can slip in ahead of the queue.
    if (serit.bekleyenler.empty()) {
        ++serit.bosYer;
        return;
    }
    serit.bekleyenler.front().finish(); // who has waited longest takes it over
    serit.bekleyenler.pop_front();
}

QNetworkRequest ApiIstemci::agIstegi(const Istek &istek) const
{
    QString kok = adres;
    while (kok.endsWith(u'/'))
        kok.chop(1);
    // Exactly one slash joins the two: a base ending in "/api//" and the path "/x" give "/api/x".
    QUrl url(kok + u'/' + (istek.yol.startsWith(u'/') ? istek.yol.mid(1) : istek.yol));
    if (!istek.sorgu.isEmpty()) {
        QStringList ciftler;
        for (const auto &[ad, deger] : istek.sorgu)
            ciftler << parca(ad) + u'=' + parca(deger);
        // The pairs are encoded already, and StrictMode takes them as they are: a value "a&b+c"
        // arrives as "a%26b%2Bc" and does not split into two.
        url.setQuery(ciftler.join(u'&'), QUrl::StrictMode);
    }

    QNetworkRequest r(url);
    // The token alone says who asks: a cookie would outlive its user.
    r.setAttribute(QNetworkRequest::CookieLoadControlAttribute, QNetworkRequest::Manual);
    r.setAttribute(QNetworkRequest::CookieSaveControlAttribute, QNetworkRequest::Manual);
    r.setRawHeader("Accept", "application/json");
    if (!token.isEmpty())
        r.setRawHeader("Authorization", "Bearer " + token.toUtf8());
    if (!sirketId.isEmpty())
        r.setRawHeader("X-Sirket-Id", sirketId.toUtf8());
    r.setRawHeader("X-Platform", uygulama::platform.toUtf8());
    r.setRawHeader("X-Uygulama-Surum", uygulama::surum.toUtf8());
    // An extra header replaces one of the same name set above; the content type is set after them
    // and has the last word.
    for (auto b = ekBasliklar.cbegin(); b != ekBasliklar.cend(); ++b)
        r.setRawHeader(b.key().toUtf8(), b.value().toUtf8());
    r.setHeader(QNetworkRequest::ContentTypeHeader, istek.govdeTuru);
    if (istek.yontem != "GET") {
        // A sequential device can't tell Qt its size, so the length is given here. Unbuffered, Qt
        // reads straight from the device and keeps no copy that it could send again.
        r.setHeader(QNetworkRequest::ContentLengthHeader, TekOkumalikGovde::boyu(istek.govde));
        r.setAttribute(QNetworkRequest::DoNotBufferUploadDataAttribute, true);
    }
    return r;
}

static qint64 sunucuIlerde = 0; // so many seconds are between the server's clock and this computer's

static void saatiAl(const QNetworkReply &yanit)
{
    // The names of days and months in this header are English, whatever the user's language.
    QDateTime saat = QLocale::c().toDateTime(yanit.rawHeader("Date"), "ddd, dd MMM yyyy hh:mm:ss 'GMT'");
    // The text was read as local time; this relabels it as UTC without moving the hour. A server
    // at 12:00:30 and a computer at 12:00:00 then give 30. Without a valid header the last
    // difference stays.
    saat.setTimeSpec(Qt::UTC);
    if (saat.isValid())
        sunucuIlerde = QDateTime::currentDateTime().secsTo(saat);
}

QDateTime sunucuSaati() { return QDateTime::currentDateTime().addSecs(sunucuIlerde); }

// The limit covers every pause while the request goes out, then the head of the answer, and after it every pause in its
// body.
Gorev<QByteArray> ApiIstemci::calistir(Istek istek)
{
    Q_ASSERT_X(!gorev::yazimda(), "ApiIstemci", "a request inside a write would hold it up");
    const int no = oturumNo;
    const QNetworkRequest hazir = agIstegi(istek); // for whoever asks now, however long it waits
    // A limit of 41 seconds goes to the long lane, one of exactly 40 to the usual one.
    Serit &serit = istek.yoklama || istek.sure > olaganSure ? uzun : olagan;
    co_await yerAl(serit);
    // Made only after the place was given, so a coroutine unwound while still waiting returns
    // none. When the client has gone, the lane has gone with it, hence the check. As it stands
    // before the reply, the place is freed only after the reply was aborted.
    const auto birak = qScopeGuard([&serit, istemci = QPointer(this)] {
        if (istemci)
            istemci->yerBirak(serit);
    });

    // The outer optional says whether there is an asker at all, the inner pointer whether it still
    // lives. Asked after the wait for a place, and again after the answer.
    const auto soranVarOlmali = [&istek] {
        if (istek.soran && !*istek.soran)
            throw ApiHatasi(0, "VAZGECILDI", "İstekten vazgeçildi.");
    };
    soranVarOlmali();
    // Declared before the reply, so it outlives it: the reply reads from it until it is aborted.
    TekOkumalikGovde govde(istek.govde);
    const Surec yanit(istek.yontem == "GET" ? serit.ag.get(hazir)
                                            : serit.ag.sendCustomRequest(hazir, istek.yontem, &govde));
    if (istek.soran)
        connect(*istek.soran, &QObject::destroyed, yanit.get(), &QNetworkReply::abort);
    // An abort looks the same to Qt whatever its reason; this flag and sonsuz keep the reasons
    // apart.
    bool sureDoldu = false;
    QTimer sure;
    sure.setSingleShot(true);
    connect(&sure, &QTimer::timeout, yanit.get(), [&] {
        sureDoldu = true;
        yanit->abort();
    });
    bool sonsuz = false;
    const auto ilerledi = [&] {
        // From the head on the usual 40 seconds count, whatever limit the caller gave for the time
        // before it.
        sure.start(olaganSure);
        if (yanit->bytesAvailable() > enUzunYanit) {
            sonsuz = true;
            yanit->abort();
        }
    };
    connect(yanit.get(), &QNetworkReply::metaDataChanged, &sure, ilerledi);
    connect(yanit.get(), &QNetworkReply::readyRead, &sure, ilerledi);
    connect(yanit.get(), &QNetworkReply::uploadProgress, &sure, [&] { sure.start(istek.sure); });
    sure.start(istek.sure);

    // An abort emits finished too, so timeouts and oversized answers also arrive here.
    co_await QtFuture::connect(yanit.get(), &QNetworkReply::finished);
    sure.stop();

    // Stands before any use of the answer: a 401 to an old token throws here and never gets as far
    // as reddet.
    ayniOturum(no);
    soranVarOlmali();
    saatiAl(*yanit.get());
    if (sureDoldu)
        throw ApiHatasi(0, "BAGLANTI_YOK", "Sunucu yanıt vermedi.");
    if (sonsuz)
        throw gecersizYanit();
    const int durum = yanit->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    // An answer of 400 or more is an error for Qt as well; one that broke off, or none, is the other kind.
    const auto hata = yanit->error();
    // Errors below ContentAccessDenied concern the connection or a proxy: a 200 that breaks off in
    // its body counts as no answer, while a 404 goes on to reddet. ContentReSendError lies among
    // the content errors, but means that Qt wanted the body again and reset() refused.
    if (durum == 0 || (hata != QNetworkReply::NoError && hata < QNetworkReply::ContentAccessDenied) ||
        hata == QNetworkReply::ContentReSendError)
        throw ApiHatasi(0, "BAGLANTI_YOK",
                        hata == QNetworkReply::SslHandshakeFailedError // as when no certificate is valid on that day
                            ? "Sunucuya güvenli bağlanılamıyor. Bilgisayarınızın tarih ve saatini kontrol edin."
                            : "Sunucuya ulaşılamıyor. İnternet bağlantınızı kontrol edin.");

    QByteArray metin = yanit->readAll();
    if (durum >= 400)
        reddet(durum, metin);
    co_return metin;
}

void ApiIstemci::ayniOturum(int no) const
{
    if (no != oturumNo)
        throw ApiHatasi(0, "OTURUM_DEGISTI", "Oturum değişti.");
}

void ApiIstemci::reddet(int durum, const QByteArray &yanit)
{
    // A body that isn't JSON gives an empty object: a 502 with an HTML page becomes HTTP_502,
    // which reddedildi() does not count as the service's own refusal. take() removes code and
    // message, so only the rest is left as details.
    QJsonObject hata = QJsonDocument::fromJson(yanit).object()["hata"].toObject();
    const QString kod = hata.take("kod").toString(u"HTTP_%1"_s.arg(durum));
    const QString mesaj = hata.take("mesaj").toString(u"Sunucu hatası (%1)."_s.arg(durum));
    const ApiHatasi sonuc(durum, kod, mesaj, hata);
    // Listeners are called before the throw, so they have run by the time the caller sees the
    // error.
    if ((durum == 401 || sonuc.cihazKapali()) && oturumHatasiDinleyici)
        oturumHatasiDinleyici(sonuc);
    if (sonuc.guncellemeGerekli() && guncellemeDinleyici)
        guncellemeDinleyici(sonuc);
    throw sonuc;
}

QJsonObject ApiIstemci::coz(const QByteArray &yanit)
{
    const QJsonDocument belge = QJsonDocument::fromJson('[' + yanit + ']'); // Qt reads no value by itself, such as null
    // "1,2" would become a valid list of two, so the size is checked as well. An empty answer
    // gives an empty list, and like null it ends as an empty object.
    if (!belge.isArray() || belge.array().size() > 1)
        throw gecersizYanit();
    return belge[0].toObject();
}

Gorev<QJsonObject> ApiIstemci::cozulen(Istek istek)
{
    constexpr int uzunYanit = 100'000;
    // Decoding on another thread is one more wait, after calistir has made its own check, so the
    // number is needed here too.
    const int no = oturumNo;
    const QByteArray yanit = co_await calistir(std::move(istek));
    // Up to 99,999 bytes are decoded right here.
    if (yanit.size() < uzunYanit)
        co_return coz(yanit);
    const QJsonObject sonuc = co_await arkaPlanda([yanit] { return coz(yanit); });
    ayniOturum(no);
    co_return sonuc;
}
