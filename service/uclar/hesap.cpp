// What belongs to the account and not to one company's books: questions to support, backups, and keys for other
// programs. Each kind of record lies as JSON beside the first company's books.
#include "cekirdek/senkron/yerel_yazici.h"
#include "servis.h"
#include "temel/bicim.h"

#include <QFileInfo>
#include <QMessageAuthenticationCode>
#include <QRandomGenerator>
#include <QTcpSocket>

using namespace Qt::StringLiterals;
using namespace servis;
using namespace std::chrono_literals;

namespace {
// Keeps support tickets, backup records, API applications and their logs as JSON rows in one table
// of the main books, told apart by tur. Kayitlar reads and writes those rows; it hands out copies,
// so a handler that changes a record must give it back to yaz. No timer runs here: support's
// answer is added when tickets are next read, and a running backup is known by the end time in
// servis.yedekBitisi. hesapBaslat lays down the first records and must find no backup record to do
// so.
class Kayitlar {
public:
    // Cheap enough to be made anew for every call: it holds a reference to the open database and
    // the tur that limits each query. It must not outlive the Servis.
    Kayitlar(Servis &servis, const QString &tur) : vt(servis.anaDefter().vt), tur(tur) {}

    // The order comes from sira and not from a date inside the JSON. talepAc relies on it to find
    // the last number given.
    QList<QJsonObject> hepsi() const // the newest first
    {
        QList<QJsonObject> sonuc;
        for (const Satir &s : vt.oku("SELECT veri FROM servis_kayitlari WHERE tur = ? ORDER BY sira DESC", {tur}))
            sonuc << coz(s);
        return sonuc;
    }
    QJsonArray liste() const
    {
        QJsonArray sonuc;
        for (const QJsonObject &k : hepsi())
            sonuc << k;
        return sonuc;
    }
    // Throws 404 instead of giving an empty record, so callers go straight on with the result.
    // Called before any write, it also stops a request for an unknown id from leaving something
    // behind.
    QJsonObject bul(const QString &id) const
    {
        const auto s = vt.tek("SELECT veri FROM servis_kayitlari WHERE tur = ? AND id = ?", {tur, id});
        if (!s)
            throw ServisHatasi(404, u"KAYIT_YOK"_s, u"Kayıt bulunamadı."_s);
        return coz(*s);
    }
    void yaz(const QJsonObject &kayit)
    {
        // Inserts or replaces by tur and id. The update touches veri alone, so a changed record
        // keeps its place in the order of hepsi. The id goes through a variant because tickets
        // have numbers and other records have text: 1041 is stored as "1041", the form in which it
        // arrives in an address.
        vt.yaz("INSERT INTO servis_kayitlari (tur, id, veri) VALUES (?1, ?2, ?3)"
               " ON CONFLICT (tur, id) DO UPDATE SET veri = ?3",
               {tur, kayit["id"].toVariant().toString(),
                QString::fromUtf8(QJsonDocument(kayit).toJson(QJsonDocument::Compact))});
    }
    void sil(const QString &id) { vt.yaz("DELETE FROM servis_kayitlari WHERE tur = ? AND id = ?", {tur, id}); }

private:
    static QJsonObject coz(const Satir &s) { return QJsonDocument::fromJson(s.metin("veri").toUtf8()).object(); }

    VtDosyasi &vt;
    const QString tur;
};
} // namespace

// Tickets keep this text in guncelleme, and destekYanitla reads it back with Qt::ISODate, so the
// format has to stay readable that way.
static QString simdi() { return Bicim::isoAn(QDateTime::currentDateTime()); }

// Gives two hex characters for each byte, so rastgele(32) is 64 characters long. The bytes come
// from the operating system's generator, since the results serve as secrets and client ids.
static QString rastgele(int bayt)
{
    QByteArray veri(bayt, Qt::Uninitialized);
    QRandomGenerator::system()->generate(veri.begin(), veri.end());
    return QString::fromLatin1(veri.toHex());
}

// A field that is absent, not text or made of spaces alone counts as empty and ends the request
// with 400. The text returned is trimmed.
static QString gerekli(const Cagri &c, const char *alan, const QString &ad)
{
    const QString metin = c.veri[QLatin1String(alan)].toString().trimmed();
    if (metin.isEmpty())
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, ad + u" boş olamaz."_s);
    return metin;
}

// ---------------------------------------------------------------- support
static QJsonObject mesaj(const QString &yazan, const QString &metin, bool ben)
{
    return {{"ben", ben}, {"yazan", yazan}, {"zaman", simdi()}, {"mesaj", metin}};
}

// Every message written after the start goes through here, for new tickets and old ones alike; a
// new one has no mesajlar yet, which reads as an empty array. The writer decides the state: the
// customer's message makes the ticket "acik", support's makes it "yanitlandi". guncelleme takes
// the message's own time, and destekYanitla counts its wait from there.
static void mesajEkle(Servis &servis, QJsonObject talep, const QJsonObject &yeni)
{
    QJsonArray mesajlar = talep["mesajlar"].toArray();
    mesajlar << yeni;
    talep["mesajlar"] = mesajlar;
    talep["guncelleme"] = yeni["zaman"];
    talep["durum"] = yeni["ben"].toBool() ? "acik" : "yanitlandi";
    Kayitlar(servis, u"destek"_s).yaz(talep);
}

static void talepAc(Servis &servis, const Cagri &c, const QString &konu, const QString &metin)
{
    Kayitlar talepler(servis, u"destek"_s);
    const QList<QJsonObject> eskiler = talepler.hepsi();
    // One more than the newest ticket's number. The id has to stay a JSON number, because toInt
    // would read a text as 0 and the count would start again at 1.
    const int no = eskiler.isEmpty() ? 1041 : eskiler.first()["id"].toInt() + 1;
    mesajEkle(servis, {{"id", no}, {"konu", konu}}, mesaj(c.kim->adSoyad, metin, true));
}

// Support answers after a while.
static void destekYanitla(Servis &servis)
{
    // hepsi has read the whole list before the loop starts, so mesajEkle may write to the same
    // rows inside it.
    for (const QJsonObject &talep : Kayitlar(servis, u"destek"_s).hepsi()) {
        const QDateTime son = QDateTime::fromString(talep["guncelleme"].toString(), Qt::ISODate);
        // With a destekSuresi of 10 seconds, a message of 12:00:00 is still unanswered in a list
        // read at 12:00:05 and gets its answer in one read at 12:00:10. The answer makes the
        // ticket "yanitlandi", so it isn't answered again until the customer writes once more.
        if (talep["durum"] == "acik"_L1 && son.addDuration(servis.destekSuresi) <= QDateTime::currentDateTime())
            mesajEkle(servis, talep,
                      mesaj(u"Destek Ekibi"_s, u"Mesajınızı aldık, inceleyip buradan yazacağız."_s, false));
    }
}

static Cevap destekListesi(Servis &servis, const Cagri &)
{
    destekYanitla(servis);
    QJsonArray liste;
    for (QJsonObject talep : Kayitlar(servis, u"destek"_s).hepsi()) {
        // The list carries no conversation; destekTalebi gives that for one ticket. Only the copy
        // loses it.
        talep.remove(u"mesajlar"_s);
        liste << talep;
    }
    return QJsonObject{{"talepler", liste}};
}

static Cevap destekTalebi(Servis &servis, const Cagri &c)
{
    // Has to come before the ticket is read, or an answer that is due would be missing from this
    // reply.
    destekYanitla(servis);
    QJsonObject talep = Kayitlar(servis, u"destek"_s).bul(c.parca);
    const QJsonValue mesajlar = talep.take(u"mesajlar"_s);
    return QJsonObject{{"talep", talep}, {"mesajlar", mesajlar}};
}

static Cevap destekYaz(Servis &servis, const Cagri &c)
{
    // Read in a statement of its own because C++ leaves the order of arguments open: with both
    // fields empty, the error names the subject first.
    const QString konu = gerekli(c, "konu", u"Konu"_s);
    talepAc(servis, c, konu, gerekli(c, "mesaj", u"Mesaj"_s));
    return QJsonObject();
}

static Cevap destegeYanit(Servis &servis, const Cagri &c)
{
    // A ticket that was answered or closed becomes "acik" again through the customer's message,
    // and the wait for support starts anew.
    const QJsonObject talep = Kayitlar(servis, u"destek"_s).bul(c.parca);
    mesajEkle(servis, talep, mesaj(c.kim->adSoyad, gerekli(c, "mesaj", u"Mesaj"_s), true));
    return QJsonObject();
}

// ---------------------------------------------------------------- backups
static void yedekAl(Servis &servis, const QString &tetikleyen, const QDateTime &an)
{
    // Adds up the size of every open set of books as SQLite counts it, pages times page size: 100
    // pages of 4096 bytes make 409600. The query gives exactly one row, so the result is read
    // without a check.
    qint64 boyut = 0;
    for (const auto &defter : servis.defterler)
        boyut +=
            (*defter->vt.tek("SELECT page_count * page_size FROM pragma_page_count, pragma_page_size"))[0].toLongLong();
    Kayitlar(servis, u"yedek"_s)
        .yaz({{"id", YerelYazici::yeniId()},
              {"zaman", Bicim::isoAn(an)},
              {"boyut", boyut},
              {"dosya_sayisi", 0},
              {"tetikleyen", tetikleyen},
              {"dogrulandi", true}});
}

static Cevap yedekler(Servis &servis, const Cagri &)
{
    // The same hour that hesapBaslat gives to its automatic backups.
    const QDateTime gece(QDate::currentDate().addDays(1), QTime(3, 0));
    return QJsonObject{{"yedekler", Kayitlar(servis, u"yedek"_s).liste()}, {"sonraki", Bicim::isoAn(gece)}};
}

static Cevap yedekle(Servis &servis, const Cagri &c)
{
    yetkiIste(c, u"ayarlar.duzenle"_s);
    // Until the last backup's end time, a further request gets this answer and writes no record.
    if (QDateTime::currentDateTime() < servis.yedekBitisi)
        return QJsonObject{{"sirada", true}, {"mesaj", u"Süren bir yedekleme var; yenisi sıraya alındı."_s}};
    yedekAl(servis, u"musteri"_s, QDateTime::currentDateTime());
    // The record is written at once, while the end time and the answer's gecikme both take
    // yedekSuresi. Change them together, or the caller's wait and the time in which new requests
    // are held off would drift apart.
    servis.yedekBitisi = QDateTime::currentDateTime().addDuration(servis.yedekSuresi);
    Cevap cevap(QJsonObject{{"sirada", false}});
    cevap.gecikme = servis.yedekSuresi;
    return cevap;
}

static Cevap geriYuklemeTalebi(Servis &servis, const Cagri &c)
{
    yetkiIste(c, u"ayarlar.duzenle"_s);
    // An id that matches no backup ends here with 404, before a ticket is opened.
    const QJsonObject yedek = Kayitlar(servis, u"yedek"_s).bul(c.veri["yedek_id"].toVariant().toString());
    const QString aciklama = c.veri["aciklama"].toString();
    // Nothing is restored here. The wish becomes an ordinary support ticket with the backup's time
    // in its subject, and a standard sentence stands in when the user wrote none.
    talepAc(servis, c, u"Geri yükleme talebi — "_s + Bicim::tarihSaat(yedek["zaman"].toVariant()),
            aciklama.isEmpty() ? u"Bu yedeğe geri dönmek istiyorum."_s : aciklama);
    return QJsonObject();
}

// ---------------------------------------------------------------- keys for other programs
static QJsonArray kapsamKatalogu()
{
    const auto k = [](const char *kod, const QString &ad) { return QJsonObject{{"kod", kod}, {"ad", ad}}; };
    return {k("cari.okuma", u"Carileri okuma"_s),       k("cari.yazma", u"Cari ve tahsilat ekleme"_s),
            k("stok.okuma", u"Stokları okuma"_s),       k("stok.yazma", u"Stok ekleme"_s),
            k("fatura.okuma", u"Faturaları okuma"_s),   k("fatura.yazma", u"Fatura ekleme"_s),
            k("efatura.gonder", u"E-fatura gönderme"_s)};
}
static QJsonArray olayKatalogu()
{
    // The third value ties an event to a code in kapsamKatalogu, so a code renamed there has to be
    // renamed here too.
    const auto o = [](const char *kod, const QString &ad, const char *kapsam) {
        return QJsonObject{{"kod", kod}, {"ad", ad}, {"kapsam", kapsam}};
    };
    return {o("fatura.olustu", u"Fatura kesildi"_s, "fatura.okuma"), o("stok.degisti", u"Stok değişti"_s, "stok.okuma"),
            o("cari.degisti", u"Cari değişti"_s, "cari.okuma")};
}
static const QString apiAdresi = u"https://api.zelmora.test/api/acik/v1"_s;
static const QString testAdresi = u"https://test-api.zelmora.test/api/acik/v1"_s;

static QString ozet(const QString &sir)
{
    return QString::fromLatin1(QCryptographicHash::hash(sir.toUtf8(), QCryptographicHash::Sha256).toHex());
}

// Works on a copy, so the hash stays in the stored record. api_adresi is worked out for each
// answer and isn't stored; call this after yaz, not before.
static QJsonObject gorunen(QJsonObject uygulama) // as it may leave the service
{
    uygulama.remove(u"sir_ozeti"_s);
    uygulama["api_adresi"] = uygulama["test"].toBool() ? testAdresi : apiAdresi;
    return uygulama;
}

static Cevap uygulamalar(Servis &servis, const Cagri &c)
{
    yetkiIste(c, u"ayarlar.duzenle"_s);
    QJsonArray liste;
    for (const QJsonObject &u : Kayitlar(servis, u"api"_s).hepsi())
        liste << gorunen(u);
    return QJsonObject{{"uygulamalar", liste},
                       {"api_adresi", apiAdresi},
                       {"dokuman", "https://api.zelmora.test/dokuman"},
                       {"test_ortami", QJsonObject{{"var", true}, {"api_adresi", testAdresi}}},
                       {"kapsamlar", kapsamKatalogu()},
                       {"olaylar", olayKatalogu()},
                       {"sirketler", servis.sirketler(*c.kim)}};
}

// Used for a new application and for a renewed secret. Just the hash is stored, so the secret
// can't be read back later, and writing the new hash over the old one ends the old secret.
static Cevap anahtarVer(Servis &servis, QJsonObject uygulama) // a new secret, told this once
{
    const QString sir = rastgele(32);
    uygulama["sir_ozeti"] = ozet(sir);
    Kayitlar(servis, u"api"_s).yaz(uygulama);
    return QJsonObject{{"uygulama", gorunen(uygulama)}, {"client_secret", sir}};
}

static Cevap uygulamaEkle(Servis &servis, const Cagri &c)
{
    yetkiIste(c, u"ayarlar.duzenle"_s);
    const bool test = c.veri["test"].toBool();
    // These values suit a test key, which belongs to no company and so gets a fixed name and no
    // sirket_id. rastgele(12) puts 24 hex characters after the prefix.
    QJsonObject u{{"id", YerelYazici::yeniId()},
                  {"ad", gerekli(c, "ad", u"Uygulama adı"_s)},
                  {"client_id", u"zlm_"_s + rastgele(12)},
                  {"test", test},
                  {"sirket", u"Test firması"_s},
                  {"kapsamlar", c.veri["kapsamlar"]},
                  {"aktif", true},
                  {"istek_24s", 0}};
    if (!test) {
        u["sirket_id"] = c.veri["sirket_id"];
        // Kept in a variable because the iterator found below points into it. The search covers
        // just the companies that this user may work in, so another company's id is refused like
        // an unknown one.
        const QJsonArray sirketler = servis.sirketler(*c.kim);
        const auto sirket =
            std::ranges::find_if(sirketler, [&](const QJsonValue &s) { return s["id"] == u["sirket_id"]; });
        if (sirket == sirketler.end())
            throw ServisHatasi(403, u"SIRKET_YETKISI_YOK"_s, u"Bu şirkette çalışma yetkiniz yok."_s);
        // The name is taken from the company found, not from the request, and is a copy as of this
        // moment.
        u["sirket"] = sirket->toObject()["ad"];
    }
    return anahtarVer(servis, u);
}

static Cevap uygulamaDegistir(Servis &servis, const Cagri &c)
{
    yetkiIste(c, u"ayarlar.duzenle"_s);
    QJsonObject u = Kayitlar(servis, u"api"_s).bul(c.parca);
    // Only these fields can be changed from outside, and one that the request leaves out keeps its
    // value. Other fields sent along, such as client_id, sir_ozeti or sirket_id, are ignored.
    for (const QString &alan : {u"ad"_s, u"kapsamlar"_s, u"aktif"_s, u"webhook_url"_s, u"webhook_olaylar"_s})
        if (c.veri.contains(alan))
            u[alan] = c.veri[alan];
    // The signing secret is made once, when the first address is saved. A later change of address
    // keeps it, so the receiver's check goes on working.
    if (!u["webhook_url"].toString().isEmpty() && !u.contains(u"webhook_sir"_s))
        u["webhook_sir"] = rastgele(24);
    Kayitlar(servis, u"api"_s).yaz(u);
    return QJsonObject{{"uygulama", gorunen(u)}};
}

static Cevap uygulamaSil(Servis &servis, const Cagri &c)
{
    yetkiIste(c, u"ayarlar.duzenle"_s);
    Kayitlar(servis, u"api"_s).sil(c.parca);
    return QJsonObject();
}

static Cevap sirYenile(Servis &servis, const Cagri &c)
{
    yetkiIste(c, u"ayarlar.duzenle"_s);
    // The application keeps its id and client_id; only its secret changes.
    return anahtarVer(servis, Kayitlar(servis, u"api"_s).bul(c.parca));
}

static Cevap testSifirla(Servis &servis, const Cagri &c)
{
    yetkiIste(c, u"ayarlar.duzenle"_s);
    Cevap cevap{QJsonObject()};
    cevap.gecikme = servis.yedekSuresi;
    return cevap;
}

// Posts to an address on this machine alone. Gives the status that it answers; 0 and the reason when it doesn't.
static int gonder(const QUrl &adres, const QByteArray &govde, const QString &sir, QString &hata)
{
    // QHostAddress reads numeric addresses and looks up no names, so localhost is translated by
    // hand. Any other name gives a null address, which is not loopback and is turned away below.
    const QHostAddress makine(adres.host() == "localhost"_L1 ? u"127.0.0.1"_s : adres.host());
    if (adres.scheme() != "http"_L1 || !makine.isLoopback()) {
        hata = u"Deneme hizmeti yalnız bu makinedeki http adreslerine gönderir."_s;
        return 0;
    }
    constexpr int sure = 3000;
    QTcpSocket soket;
    // Connects to the address that was just checked and not to the name, so no later lookup can
    // lead elsewhere.
    soket.connectToHost(makine, quint16(adres.port(80)));
    // An HMAC over the exact bytes of the body. A receiver has to compute it from the raw body,
    // since JSON written out again may differ in its spaces.
    const QByteArray imza = QMessageAuthenticationCode::hash(govde, sir.toUtf8(), QCryptographicHash::Sha256).toHex();
    const QByteArray yol = adres.path(QUrl::FullyEncoded).toUtf8();
    // The request line needs a path, so an empty one becomes "/". Content-Length counts bytes,
    // which a QByteArray's size is, also for Turkish letters.
    const QByteArray istek = "POST " + (yol.isEmpty() ? "/" : yol) + " HTTP/1.1\r\nHost: " + adres.host().toUtf8() +
                             "\r\nContent-Type: application/json\r\nX-Zelmora-Imza: " + imza +
                             "\r\nContent-Length: " + QByteArray::number(govde.size()) +
                             "\r\nConnection: close\r\n\r\n" + govde;
    // The order matters: write only fills a buffer, and waiting for the reply is what sends it.
    // Each wait may last 3 seconds, so a silent receiver can hold the caller for about 6.
    if (!soket.waitForConnected(sure) || soket.write(istek) != istek.size() || !soket.waitForReadyRead(sure)) {
        hata = soket.errorString();
        return 0;
    }
    // Takes the second word of the status line: "HTTP/1.1 404 Not Found" gives 404. That is
    // returned together with a reason in hata, so callers judge success by hata and not by the
    // number. A line without a number gives 0.
    const int durum = soket.readLine().split(' ').value(1).toInt();
    if (durum < 200 || durum > 299)
        hata = u"Adres HTTP %1 ile yanıtladı."_s.arg(durum);
    return durum;
}

// Each application has a tur of its own for its log, so an id of 7 gives "teslim:7" and the lists
// need no further filter.
static QString teslimTuru(const QString &uygulamaId) { return u"teslim:"_s + uygulamaId; }
static QString istekTuru(const QString &uygulamaId) { return u"istek:"_s + uygulamaId; }

static Cevap webhookDene(Servis &servis, const Cagri &c)
{
    yetkiIste(c, u"ayarlar.duzenle"_s);
    const QJsonObject u = Kayitlar(servis, u"api"_s).bul(c.parca);
    const QByteArray govde = QJsonDocument(QJsonObject{{"olay", "deneme"}, {"zaman", simdi()}}).toJson();
    QString hata;
    // An application without a webhook address isn't caught earlier: its empty URL has no http
    // scheme, so gonder refuses it and the refusal is logged as a failed delivery.
    const int durum = gonder(QUrl(u["webhook_url"].toString()), govde, u["webhook_sir"].toString(), hata);
    const QString sonuc = hata.isEmpty() ? u"tamam"_s : u"hata"_s;
    // 0 means that no HTTP status came back, and is shown as null. An answer of 500 keeps its
    // number beside the error.
    const QJsonValue kod = durum ? QJsonValue(durum) : QJsonValue();
    Kayitlar(servis, teslimTuru(c.parca))
        .yaz({{"id", YerelYazici::yeniId()},
              {"olusturma", simdi()},
              {"olay", "deneme"},
              {"durum", sonuc},
              {"yanit_kodu", kod},
              {"deneme", 1},
              {"son_hata", hata}});
    return QJsonObject{{"teslim", QJsonObject{{"durum", sonuc}, {"yanit_kodu", kod}, {"hata", hata}}}};
}

static Cevap teslimler(Servis &servis, const Cagri &c)
{
    yetkiIste(c, u"ayarlar.duzenle"_s);
    return QJsonObject{{"teslimler", Kayitlar(servis, teslimTuru(c.parca)).liste()}};
}

static Cevap istekler(Servis &servis, const Cagri &c)
{
    yetkiIste(c, u"ayarlar.duzenle"_s);
    return QJsonObject{{"istekler", Kayitlar(servis, istekTuru(c.parca)).liste()}};
}

// ---------------------------------------------------------------- what is there from the beginning
// Questions that were asked before today, with their answers.
static void destekOrnekleri(Servis &servis)
{
    struct Ornek {
        const char *durum;
        QString konu;
        int gun; // so many days ago
        QStringList mesajlar; // the customer's and support's by turns
    };
    // The older ticket comes first: hepsi puts the last one written at the top, and talepAc counts
    // on from that one.
    const Ornek ornekler[] = {
        {"kapali",
         u"İkinci bilgisayara kurulum"_s,
         34,
         {u"Depodaki bilgisayara da kurmak istiyoruz, ek ücreti var mı?"_s,
          u"Ek ücret yok. Programı kurup aynı e-posta ile girmeniz yeterli; kayıtlar kendiliğinden iner."_s}},
        {"yanitlandi",
         u"Etiket yazıcısında barkod kayıyor"_s,
         6,
         {u"40 × 30 etikette barkodun sağı kesik çıkıyor."_s,
          u"Yazıcı ayarında etiket genişliği 38 mm görünüyor olabilir, 40 mm yapıp dener misiniz?"_s,
          u"Düzeldi, sağ olun."_s,
          u"Sevindik. Başka bir sorunuz olursa buradan yazabilirsiniz."_s}}};
    // Raised before use, so the two tickets become 1039 and 1040. The customer's next one is then
    // 1041, the same number that talepAc starts with when there are no samples.
    int no = 1038;
    for (const Ornek &o : ornekler) {
        QDateTime an(QDate::currentDate().addDays(-o.gun), QTime(10, 12));
        QJsonArray mesajlar;
        for (const QString &metin : o.mesajlar) {
            const bool ben = mesajlar.size() % 2 == 0;
            // Starting from 10:12, the messages fall at 11:42, 12:27, 13:57 and 14:42. After the
            // loop, an holds the time of the last one and serves as guncelleme.
            an = an.addSecs(ben ? 5400 : 2700);
            mesajlar << QJsonObject{{"ben", ben},
                                    {"yazan", ben ? u"Selin Akar"_s : u"Destek Ekibi"_s},
                                    {"zaman", Bicim::isoAn(an)},
                                    {"mesaj", metin}};
        }
        // Written directly and not through mesajEkle, which would stamp the present time and can't
        // set "kapali". Neither ticket is "acik", so destekYanitla leaves them alone.
        Kayitlar(servis, u"destek"_s)
            .yaz({{"id", ++no},
                  {"konu", o.konu},
                  {"durum", o.durum},
                  {"guncelleme", Bicim::isoAn(an)},
                  {"mesajlar", mesajlar}});
    }
}

void servis::hesapBaslat(Servis &servis)
{
    // A backup record shows that this ran before, and the loop below writes at least one. Without
    // this check each start would add the samples again.
    if (!Kayitlar(servis, u"yedek"_s).hepsi().isEmpty())
        return;
    const bool calisiyor = servis.anaDefter().vt.tek("SELECT 1 FROM belgeler WHERE tur = 'satis_faturasi'").has_value();
    if (calisiyor)
        destekOrnekleri(servis);
    // Books with a sales invoice count as in use and get seven nightly backups, from six days ago
    // to today; others get today's alone. The oldest is written first, so the list shows the
    // newest on top.
    for (int gun = calisiyor ? 6 : 0; gun >= 0; --gun)
        yedekAl(servis, u"otomatik"_s, QDateTime(QDate::currentDate().addDays(-gun), QTime(3, 0)));
    const QString id = YerelYazici::yeniId();
    const Satir sirket = servis.anaDefter().sirket();
    // The secret behind this hash is thrown away unseen. Whoever wants to use the sample
    // application has to renew its secret first.
    Kayitlar(servis, u"api"_s)
        .yaz({{"id", id},
              {"ad", u"E-ticaret sitem"_s},
              {"client_id", u"zlm_"_s + rastgele(12)},
              {"sirket_id", sirket.metin("id")},
              {"sirket", sirket.metin("ad")},
              {"kapsamlar", QJsonArray{"stok.okuma", "fatura.yazma"}},
              {"aktif", true},
              {"son_kullanim", simdi()},
              {"istek_24s", 3},
              {"sir_ozeti", ozet(rastgele(32))}});
    // Three requests, to agree with the istek_24s of 3 above.
    const std::tuple<const char *, const char *, int, const char *> ornekler[] = {
        {"GET", "/stoklar?sayfa=1", 200, ""}, {"POST", "/faturalar", 422, "CARI_YOK"}, {"POST", "/faturalar", 201, ""}};
    int no = 0;
    // Braced values are worked out from left to right, so no is already raised when sure_ms uses
    // it: 27, 34 and 41.
    for (const auto &[yontem, yol, durum, hata] : ornekler)
        Kayitlar(servis, istekTuru(id))
            .yaz({{"id", ++no},
                  {"zaman", simdi()},
                  {"yontem", yontem},
                  {"yol", "/api/acik/v1"_L1 + QLatin1String(yol)},
                  {"durum", durum},
                  {"hata_kodu", hata},
                  {"sure_ms", 20 + 7 * no}});
}

// All of these are registered with Uc::oturuma: the handlers use c.kim and the main books, and
// none touches c.defter.
QList<Uc> servis::hesapUclari()
{
    return {
        {"GET", u"destek"_s, Uc::oturuma, destekListesi},
        {"POST", u"destek"_s, Uc::oturuma, destekYaz},
        {"GET", u"destek/*"_s, Uc::oturuma, destekTalebi},
        {"POST", u"destek/*"_s, Uc::oturuma, destegeYanit},
        {"GET", u"yedek"_s, Uc::oturuma, yedekler},
        {"POST", u"yedek/simdi"_s, Uc::oturuma, yedekle},
        {"POST", u"yedek/geri-yukleme-talebi"_s, Uc::oturuma, geriYuklemeTalebi},
        {"GET", u"api-uygulamalari"_s, Uc::oturuma, uygulamalar},
        {"POST", u"api-uygulamalari"_s, Uc::oturuma, uygulamaEkle},
        {"POST", u"api-uygulamalari/test-sifirla"_s, Uc::oturuma, testSifirla},
        {"POST", u"api-uygulamalari/*/sir-yenile"_s, Uc::oturuma, sirYenile},
        {"POST", u"api-uygulamalari/*/webhook-test"_s, Uc::oturuma, webhookDene},
        {"GET", u"api-uygulamalari/*/webhook-teslimleri"_s, Uc::oturuma, teslimler},
        {"GET", u"api-uygulamalari/*/gunluk"_s, Uc::oturuma, istekler},
        {"PUT", u"api-uygulamalari/*"_s, Uc::oturuma, uygulamaDegistir},
        {"DELETE", u"api-uygulamalari/*"_s, Uc::oturuma, uygulamaSil},
    };
}
