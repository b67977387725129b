/*
 * Sends a question or a document to the assistant and turns the outcome, answer or failure, into
 * one more message of the conversation. Both ways in build a request and hand it to yurut, which
 * shows the user's own message, awaits the request and publishes the result through guncelle. The
 * number in konusma is shared by sifirla and yurut and decides whether a late answer may still be
 * written.
 */
#include "asistan_yoneticisi.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/json_listesi.h"

using namespace std::chrono_literals;

static constexpr auto sure = 175s;
static const QString dosyaIsareti = "📎 ";

// Errors and document messages are dropped before the cut, so they take none of the ten places: of
// 14 messages with 2 errors, 12 remain and mid(2) sends the last 10, oldest first.
static QJsonArray gecmis(const QList<AsistanMesaji> &mesajlar)
{
    QList<QJsonValue> hepsi;
    for (const AsistanMesaji &m : mesajlar)
        if (!m.hata && !m.metin.startsWith(dosyaIsareti))
            hepsi << QJsonObject{{"rol", m.rol == AsistanMesaji::kullanici ? "kullanici" : "asistan"},
                                 {"metin", m.metin}};
    QJsonArray sonlar;
    for (const QJsonValue &m : hepsi.mid(std::max<qsizetype>(0, hepsi.size() - 10)))
        sonlar << m;
    return sonlar;
}

static QString hataYazisi(const std::exception_ptr &hata)
{
    try {
        std::rethrow_exception(hata);
    } catch (const ApiHatasi &h) {
        if (!h.yanitsiz())
            return h.mesaj;
        // The two cases without an answer are told apart only by how the message begins, so
        // rewording it at its source changes what the user reads here.
        return h.mesaj.startsWith("Sunucu yanıt") ? "Asistan zamanında yanıt veremedi, lütfen tekrar deneyin."
                                                  : "Asistan için internet bağlantısı gerekli.";
    } catch (...) {
        return "Bir hata oluştu, lütfen tekrar deneyin.";
    }
}

void AsistanYoneticisi::ac(bool acik)
{
    guncelle([=](AsistanDurumu &d) { d.acik = acik; });
}
void AsistanYoneticisi::temizle()
{
    guncelle([](AsistanDurumu &d) { d.mesajlar.clear(); });
}
void AsistanYoneticisi::sifirla()
{
    // A yurut that is still waiting holds the old number and will leave the fresh state alone.
    ++konusma;
    koy({});
}

Gorev<AsistanYoneticisi::Yanit> AsistanYoneticisi::sor(QString soru, std::optional<QJsonObject> ekran)
{
    // The history is taken before yurut adds the question, which would otherwise be sent twice.
    QJsonObject istek{{"mesaj", soru}, {"gecmis", gecmis(deger().mesajlar)}};
    if (ekran)
        istek["ekran"] = *ekran;
    co_return co_await yurut(soru, api.post("asistan", istek, sure));
}

Gorev<AsistanYoneticisi::Yanit> AsistanYoneticisi::belgeGonder(QByteArray dosya, QString dosyaAdi)
{
    co_return co_await yurut(dosyaIsareti + dosyaAdi, api.yukle("asistan/belge", "dosya", dosya, dosyaAdi, sure));
}

Gorev<AsistanYoneticisi::Yanit> AsistanYoneticisi::yurut(QString metin, Gorev<QJsonObject> istek)
{
    const int no = konusma;
    guncelle([&](AsistanDurumu &d) {
        d.mesajlar << AsistanMesaji{AsistanMesaji::kullanici, metin};
        d.bekliyor = true;
    });
    AsistanMesaji yanit{AsistanMesaji::asistan, {}};
    QJsonObject o;
    try {
        o = co_await std::move(istek);
        yanit.metin = alanMetni(o, "yanit");
        for (const QJsonValue &e : o["eylemler"].toArray())
            yanit.eylemler << e.toObject();
    } catch (const std::exception &) {
        yanit.metin = hataYazisi(std::current_exception());
        yanit.hata = true;
    }
    if (no != konusma)
        co_return std::nullopt;
    guncelle([&](AsistanDurumu &d) {
        d.mesajlar << yanit;
        d.bekliyor = false;
        // When the request itself fails, o stays empty and kalan and donem keep their last values.
        if (o["kalan"].isDouble())
            d.kalan = int(o["kalan"].toDouble());
        if (o["donem"].isString())
            d.donem = o["donem"].toString();
    });
    co_return yanit.hata ? Yanit() : yanit;
}

AsistanYoneticisi &asistanSaglayici(Kap &kap)
{
    return kap.tek<asistanSaglayici>([&] { return std::make_unique<AsistanYoneticisi>(apiSaglayici(kap)); });
}
