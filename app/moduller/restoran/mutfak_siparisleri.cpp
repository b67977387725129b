/*
 * Holds the orders on a kitchen wall: what the service last sent, and on top of it what the cooks
 * have just pressed. yukle fetches and al takes an answer in; degistir records a press in
 * degisimler before the service knows of it. goster then lays those changes over the orders and
 * splits them into open and ready ones. Requests are numbered, which decides both which answers
 * are too old and when a local change is no longer needed.
 */
#include "mutfak_siparisleri.h"

#include "adisyon.h"
#include "cekirdek/bekleme.h"

using adisyon::metin;
using namespace std::chrono_literals;

// ---------------------------------------------------------------- loading
Gorev<> MutfakSiparisleri::yukle()
{
    const int no = ++sonNo;
    ++suren;
    QJsonObject yanit;
    QString hata;
    try {
        yanit = co_await api.yokla("restoran/mutfak/ekran", secilen.isEmpty()
                                                                ? ApiIstemci::Sorgular()
                                                                : ApiIstemci::Sorgular{{"istasyon", secilen}});
    } catch (const std::exception &) {
        hata = hataMetni(std::current_exception());
        // An error must have a text, as a null one means success further down.
        if (hata.isEmpty())
            hata = "Yüklenemedi";
    }
    --suren;
    // Answers may overtake each other: once request 5 has been taken in, a late answer to 4 is
    // dropped, its error too.
    if (no <= gelenNo)
        co_return;
    gelenNo = no;
    sonHata = hata;
    if (hata.isNull())
        al(yanit);
    emit degisti();
}

void MutfakSiparisleri::yokla()
{
    // Only the regular polling waits for a running request. Calls to yukle itself may overlap,
    // which the numbers take care of.
    if (!suren)
        (void)yukle();
}

void MutfakSiparisleri::istasyonSec(const QString &id)
{
    const QString onceki = std::exchange(secilen, id);
    if (onceki == id)
        return;
    gelenNo = sonNo; // what is on its way is another station's
    // Otherwise the first answer of the new station would announce all its orders as new.
    bilinenler.reset();
    // What is known of the chosen station stays visible until the answer comes. On the way back to
    // all stations nothing fits, and the list starts empty.
    siparisler.removeIf([&](const QJsonObject &s) { return metin(s, "istasyon_id") != id; });
    yanitVar = yanitVar && onceki.isEmpty(); // who saw all of them knows this one's too
    goster();
    emit degisti();
    (void)yukle();
}

void MutfakSiparisleri::al(const QJsonObject &yanit)
{
    yanitVar = true;
    tumIstasyonlar = nesneler(yanit["istasyonlar"]);
    siparisler = nesneler(yanit["siparisler"]);
    // A change goes once an answer has come that was asked for after the service took it. One
    // still under way has no bilen yet and stays, or the dish would jump back on the wall.
    degisimler.removeIf([this](const auto &d) { return d->bilen && d->bilen <= gelenNo; });

    saat.kur(yanit);

    QSet<QString> anahtarlar;
    for (const QJsonObject &s : std::as_const(siparisler))
        anahtarlar << metin(s, "anahtar");
    // The first answer announces nothing, as there is nothing to compare it with.
    const bool yeni = bilinenler && !bilinenler->contains(anahtarlar);
    bilinenler = anahtarlar;
    goster();
    if (yeni)
        emit yeniSiparis();

    // This comes last because istasyonSec throws away the state built above and loads again.
    const auto secili = [this](const QJsonObject &i) { return metin(i, "id") == secilen; };
    if (!secilen.isEmpty() && std::ranges::none_of(tumIstasyonlar, secili))
        istasyonSec({}); // it has been deleted
}

QDateTime MutfakSiparisleri::simdi() const { return saat.simdi(); }

// ---------------------------------------------------------------- what the cooks do
static int sirasi(const QString &durum) // how far a dish has come; what isn't on the wall any more has been served
{
    // A cancelled dish isn't in the list either and ranks as served, so geriGitmeyenler has to
    // look at it first.
    static const QStringList sira{"bekliyor", "hazirlaniyor", "hazir"};
    const qsizetype yer = sira.indexOf(durum);
    return int(yer < 0 ? sira.size() : yer);
}

static QHash<QString, QString> durumlari(const QList<QJsonObject> &siparisler) // by line
{
    QHash<QString, QString> sonuc;
    for (const QJsonObject &s : siparisler)
        for (const QJsonObject &k : nesneler(s["kalemler"]))
            sonuc.insert(metin(k, "id"), metin(k, "durum"));
    return sonuc;
}

// Another cook may have been faster, on a wall of his own: what is ready by now isn't begun once more, and what is
// cancelled by now isn't begun at all.
Gorev<QStringList> MutfakSiparisleri::geriGitmeyenler(QHash<QString, QString> gorulenler, QString durum)
{
    // Asks without a station, so dishes are found whichever wall they hang on. If there is no
    // result by the deadline of one second, all lines are sent as they are: a slow check mustn't
    // hold up the cooks.
    const QFuture<QJsonObject> yanit = beraber(api.get("restoran/mutfak/ekran"));
    if (co_await sonunaKadar(QFuture<void>(yanit), QDeadlineTimer(1s)) && yanit.resultCount()) {
        const QHash<QString, QString> simdikiler = durumlari(nesneler(yanit.result()["siparisler"]));
        gorulenler.removeIf([&](const auto &g) {
            const QString simdiki = simdikiler.value(g.key());
            if (simdiki == "iptal")
                return durum != "teslim"; // it can only be seen
            // Dropped only if the dish has moved on since it was seen and the press would take it
            // back. Seen waiting (0), ready by now (2), pressed to begin (1): dropped. Seen ready
            // and put back on purpose: sent, as nobody else has moved it.
            return sirasi(simdiki) > sirasi(g.value()) && sirasi(durum) < sirasi(simdiki);
        });
    }
    co_return gorulenler.keys();
}

Gorev<> MutfakSiparisleri::degistir(QStringList kalemler, QString durum)
{
    const auto mesgul = [this](const QString &id) { return degisimler.contains(id) && !degisimler[id].bilen; };
    // degisti is also emitted for other reasons, so the condition is checked anew each time.
    // Without the wait, a failure could restore a change that was itself never confirmed.
    while (std::ranges::any_of(kalemler, mesgul)) // a dish that was pressed a moment before the whole order
        co_await QtFuture::connect(this, &MutfakSiparisleri::degisti);
    QHash<QString, Degisim> oncekiler;
    const QHash<QString, QString> gelenler = durumlari(siparisler);
    QHash<QString, QString> gorulenler;
    for (const QString &id : std::as_const(kalemler)) {
        // What the cook saw is the local change if there is one, otherwise the status from the
        // service. Confirmed changes are kept in oncekiler for the case of failure.
        gorulenler.insert(id, gelenler.value(id));
        if (const auto d = degisimler.constFind(id); d != degisimler.cend()) {
            gorulenler[id] = d->durum;
            oncekiler.insert(id, *d);
        }
        // Shown at once, but marked as busy until bilen is set.
        degisimler[id] = {durum, simdi().toString(Qt::ISODate)};
    }
    goster();
    emit degisti();

    std::exception_ptr hata;
    try {
        const QStringList gidenler = co_await geriGitmeyenler(gorulenler, durum);
        // If others were faster with every line, nothing is sent and it counts as done; the
        // loading below brings the true status.
        if (!gidenler.isEmpty())
            co_await api.post("restoran/mutfak/durum",
                              QJsonObject{{"kalemler", QJsonArray::fromStringList(gidenler)}, {"durum", durum}});
    } catch (const std::exception &) {
        hata = std::current_exception();
    }
    for (const QString &id : std::as_const(kalemler)) {
        // With sonNo at 7, request 7 may have been answered before the change, so only answer 8 or
        // a later one may replace it.
        if (!hata)
            degisimler[id].bilen = sonNo + 1;
        else if (const auto d = oncekiler.constFind(id); d != oncekiler.cend())
            degisimler[id] = *d;
        else
            degisimler.remove(id);
    }
    goster();
    emit degisti();
    (void)yukle();
    // Thrown last, so the wall already shows the former status when the caller reports the error.
    if (hata)
        std::rethrow_exception(hata);
}

// ---------------------------------------------------------------- what is shown
static bool bekler(const QJsonObject &siparis) // on the wall, until somebody has done something
{
    // Cancelled dishes keep an order open until somebody marks them as seen, which turns them into
    // "teslim".
    return !MutfakSiparisleri::kalemler(siparis, {"bekliyor", "hazirlaniyor", "iptal"}).isEmpty();
}

void MutfakSiparisleri::goster()
{
    aciklar.clear();
    hazirlar.clear();
    // Works on copies: siparisler stays as the service sent it, so a change that is taken back
    // leaves no trace.
    for (QJsonObject s : std::as_const(siparisler)) {
        QJsonArray kalemleri;
        for (QJsonObject k : nesneler(s["kalemler"])) {
            if (const auto d = degisimler.constFind(metin(k, "id")); d != degisimler.cend()) {
                k["durum"] = d->durum;
                k["mutfak_zaman"] = d->an;
                k["mesgul"] = !d->bilen;
            }
            // An order whose dishes have all been served ends up in neither list.
            if (k["durum"] != "teslim")
                kalemleri << k;
        }
        s["id"] = s["anahtar"];
        s["kalemler"] = kalemleri;
        // One waiting dish keeps the whole order among the open ones, even if the rest is ready.
        if (bekler(s))
            aciklar << s;
        else if (!kalemler(s, {"hazir"}).isEmpty())
            hazirlar << s;
    }
    // The latest finished comes first; orders with equal times keep the order in which the service
    // sent them.
    std::ranges::stable_sort(hazirlar, std::ranges::greater(), hazirOlma);
}

QStringList MutfakSiparisleri::kalemler(const QJsonObject &siparis, const QStringList &durumlar)
{
    QStringList idler;
    for (const QJsonObject &k : nesneler(siparis["kalemler"]))
        if (durumlar.contains(metin(k, "durum")))
            idler << metin(k, "id");
    return idler;
}

QString MutfakSiparisleri::hazirOlma(const QJsonObject &siparis)
{
    QString son;
    // Times are compared as text. Local changes are written with a "T" between date and time, so a
    // space there is replaced, or it would sort before every "T" of the same day. Without a ready
    // dish the result is empty.
    for (const QJsonObject &k : nesneler(siparis["kalemler"]))
        if (k["durum"] == "hazir")
            son = std::max(son, metin(k, "mutfak_zaman").replace(' ', 'T'));
    return son;
}

QString MutfakSiparisleri::gecen(const QString &andan, const QDateTime &simdi)
{
    const QString sure = adisyon::gecenSure(andan, simdi);
    // This relies on the exact text gecenSure returns for zero minutes; if that changes, this line
    // must too.
    return sure == "0 dk" ? "şimdi" : sure;
}
