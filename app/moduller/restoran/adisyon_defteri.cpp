/*
 * Holds what the service last said about a table or package order beside the lines that aren't on
 * it yet, and keeps the two in step when answers come late, twice or not at all. A ticket gets in
 * through koy, which drops new lines that have turned up on it; yukle refuses answers that are too
 * old. gonder sends the new lines and islem other changes, both by way of istek and gonderVeBas,
 * which also prints the kitchen tickets. After a lost answer both load the ticket to learn what
 * happened. An order that goes out is registered under its place, so that ac finds it again.
 */
#include "adisyon_defteri.h"

#include "cekirdek/saglayicilar.h"
#include "garson.h"
#include "moduller/stok/stoklar.h"
#include "mutfak_yazici.h"

// A waiter doesn't stand there for long. What comes later is found on the ticket.
static constexpr std::chrono::seconds sabir{15};
static constexpr std::chrono::seconds bakmaSabri{8}; // for a look at the ticket

QJsonObject YeniKalem::json() const
{
    return {{"id", id},
            {"stok_id", stok.metin("id")},
            {"kod", stok.metin("kod")},
            {"ad", stok.metin("ad")},
            {"birim", stok.metin("birim")},
            {"kdv_orani", ond(stok["kdv_orani"]).tamSayi()},
            {"fiyat", fiyat.m(4)},
            {"miktar", miktar.m(4)},
            {"not", not_}};
}

static Ondalik dahilFiyat(const Satir &stok) { return stokSatisFiyati(stok).kdvli(ond(stok["kdv_orani"]), 4); }

// ---------------------------------------------------------------- one for each place
namespace {
// Of those who have left while their order was on its way. It must not get lost when it doesn't arrive.
class YoldakiSiparisler : public QObject {
public:
    int oturumNo = 0;
    QHash<QString, std::shared_ptr<AdisyonDefteri>> defterler;
};
YoldakiSiparisler &yoldakiler(Kap &kap)
{
    auto &y = kap.tek<yoldakiler>([] { return std::make_unique<YoldakiSiparisler>(); });
    if (const int simdiki = apiSaglayici(kap).oturumNo; std::exchange(y.oturumNo, simdiki) != simdiki)
        y.defterler.clear(); // another user's, or of another company
    return y;
}
} // namespace

std::shared_ptr<AdisyonDefteri> AdisyonDefteri::ac(Kap &kap, const QString &masaId, const QString &adisyonId)
{
    // A second ledger for the same place would know nothing of the lines in flight, and they could
    // be ordered twice.
    if (auto yoldaki = yoldakiler(kap).defterler.value(masaId + adisyonId))
        return yoldaki;
    return std::make_shared<AdisyonDefteri>(kap, masaId, adisyonId);
}

QSet<QString> AdisyonDefteri::gonderilemeyenler(Kap &kap)
{
    QSet<QString> masalar;
    // A busy ledger is passed over: its answer may still come, so its order hasn't failed yet.
    for (const auto &d : std::as_const(yoldakiler(kap).defterler))
        if (d->gonderilmeyen() && !d->mesgul())
            masalar << d->masaId;
    return masalar;
}

AdisyonDefteri::AdisyonDefteri(Kap &kap, const QString &masaId, const QString &adisyonId)
    : kap(kap)
    , masaId(masaId)
    , adisyonId(adisyonId)
{
}

// ---------------------------------------------------------------- the ticket
QJsonObject AdisyonDefteri::kalem(const QString &id) const
{
    for (const QJsonObject &k : kalemler())
        if (adisyon::metin(k, "id") == id)
            return k;
    return {};
}

QStringList AdisyonDefteri::hazirlar() const
{
    QStringList sonuc;
    for (const QJsonObject &k : kalemler())
        if (k["mutfak_durum"] == QLatin1String("hazir"))
            sonuc << adisyon::metin(k, "id");
    return sonuc;
}

bool AdisyonDefteri::masada(const QString &id) const
{
    const auto buMu = [&](const QJsonObject &k) { return adisyon::metin(k, "id") == id; };
    return std::ranges::any_of(kalemler(), buMu) || std::ranges::any_of(nesneler(icerik["iptaller"]), buMu);
}

// Replaces the ticket as a whole. One that isn't open, or an empty object, leaves no ticket here;
// for a package order that also means closed. A ticket with content but no state counts as open.
void AdisyonDefteri::koy(const QJsonObject &yeniAdisyon)
{
    const QString durum = adisyon::metin(yeniAdisyon, "durum");
    const bool acik = !yeniAdisyon.isEmpty() && (durum.isEmpty() || durum == "acik");
    kapali = paketMi() && !acik;
    icerik = acik ? yeniAdisyon : QJsonObject();
    const auto bilinmeyen = [this](const YeniKalem &k) { return k.gonderildi || gidiyor(k.id); };
    QJsonArray gelenler; // whose answer, and with it their paper, got lost
    if (std::ranges::any_of(yeni, bilinmeyen))
        yeni.removeIf([&](const YeniKalem &k) {
            const bool geldi = bilinmeyen(k) && masada(k.id); // then it is no longer new
            // remove() has to run first, as it also takes the line out of those in flight. A line
            // on its first way is left to that request's own answer for its paper; one that was no
            // longer in flight, or had been sent before, is asked for again.
            if (geldi && (!gidenler.remove(k.id) || k.gonderildi))
                gelenler << k.json();
            return geldi;
        });
    if (!gelenler.isEmpty())
        (void)fisleriniBas(gelenler);
    emit degisti();
}

void AdisyonDefteri::al(const QJsonObject &adisyon)
{
    ++islemNo;
    koy(adisyon);
}

Gorev<bool> AdisyonDefteri::yukle(bool yoklama)
{
    const auto ben = shared_from_this();
    const int no = ++soruNo;
    const int islem = islemNo;
    ApiIstemci &api = apiSaglayici(kap);
    const QString yol = paketMi() ? "restoran/adisyonlar/" + ApiIstemci::parca(adisyonId)
                                  : "restoran/masalar/" + ApiIstemci::parca(masaId) + "/adisyon";
    const QJsonObject yanit = co_await (yoklama ? api.yokla(yol) : api.get(yol, {}, bakmaSabri));
    const QJsonObject gelen = yanit["adisyon"].toObject();
    const bool oncekiHali =
        var() && adisyon::metin(gelen, "id") == id() && adisyon::sayi(gelen, "surum") < adisyon::sayi(icerik, "surum");
    // Too old is what was asked for before a change, what a newer load has overtaken, and a lower
    // version of the same ticket. When loads 4 and 5 are out and 5 answers first, alinanNo is 5
    // and 4 is dropped.
    if (islem != islemNo || no < alinanNo || oncekiHali)
        co_return false;
    alinanNo = no;
    const qsizetype once = yeni.size();
    const QString onceki = id();
    koy(gelen);
    if (yoklama && !paketMi() && !onceki.isEmpty() && id() != onceki && gonderilmeyen())
        emit anlasildi("Masanın adisyonu kapandı ya da taşındı. Gönderilmemiş ürünler yeni adisyona yazılır.", false);
    if (const qsizetype gelenler = once - yeni.size(); gelenler && !mesgul())
        emit anlasildi(QString("%1 ürün masaya ulaşmış.").arg(gelenler), true);
    // Taken out before it is judged, so a doubtful change is settled once, against the ticket that
    // koy has just put here.
    if (const auto soru = std::exchange(belirsiz, std::nullopt)) {
        const bool yapilmis = soru->yapilmis(*this);
        emit anlasildi(yapilmis ? soru->basari : "Son işlem yapılmamış; yeniden deneyebilirsiniz.", yapilmis);
    }
    co_return true;
}

Gorev<bool> AdisyonDefteri::tazele()
{
    const auto ben = shared_from_this();
    try {
        co_return co_await yukle();
    } catch (const ApiHatasi &) {
        co_return false;
    }
}

// ---------------------------------------------------------------- new lines
YeniKalem *AdisyonDefteri::bul(const QString &id)
{
    const auto k = std::ranges::find(yeni, id, &YeniKalem::id);
    return k == yeni.end() ? nullptr : &*k;
}

Ondalik AdisyonDefteri::yeniToplam() const
{
    Ondalik toplam;
    for (const YeniKalem &k : yeni)
        toplam += k.tutar();
    return toplam;
}

QString AdisyonDefteri::ekle(const Satir &stok)
{
    // Only a plain line takes one more. One that is in flight or may have arrived must keep the
    // quantity that it was sent with, and a note belongs to its own line.
    auto k = std::ranges::find_if(yeni, [&](const YeniKalem &k) {
        return k.not_.isEmpty() && !k.gonderildi && !gidiyor(k.id) && k.stok.metin("id") == stok.metin("id");
    });
    if (k != yeni.end()) {
        k->miktar += 1;
    } else {
        yeni << YeniKalem{.id = YerelYazici::yeniId(), .stok = stok, .fiyat = dahilFiyat(stok)};
        k = yeni.end() - 1;
    }
    const QString id = k->id;
    emit degisti();
    return id;
}

void AdisyonDefteri::artir(const QString &id)
{
    if (const YeniKalem *k = bul(id))
        degistir(id, k->miktar + 1, k->not_);
}

void AdisyonDefteri::azalt(const QString &id)
{
    const YeniKalem *k = bul(id);
    if (k && k->miktar <= 1)
        cikar(id);
    else if (k)
        degistir(id, k->miktar - 1, k->not_);
}

void AdisyonDefteri::cikar(const QString &id)
{
    if (gidiyor(id))
        return;
    yeni.removeIf([&](const YeniKalem &k) { return k.id == id; });
    emit degisti();
}

// Raising a line that was sent with 2 to 5 leaves it at 2 and puts the other 3 on an unsent line
// with the same product and note, or on a new one right behind it. A line in flight ignores a new
// note and a smaller quantity.
void AdisyonDefteri::degistir(const QString &id, const Ondalik &miktar, const QString &not_)
{
    YeniKalem *k = bul(id);
    if (!k)
        return;
    const Ondalik fazla = miktar - k->miktar;
    const bool yolda = gidiyor(id);
    if (!yolda)
        k->not_ = not_;
    if (fazla.pozitif() && (yolda || k->gonderildi)) {
        const QString notu = k->not_;
        const QString stokId = k->stok.metin("id");
        const auto ek = std::ranges::find_if(yeni, [&](const YeniKalem &d) {
            return d.not_ == notu && !d.gonderildi && !gidiyor(d.id) && d.stok.metin("id") == stokId;
        });
        if (ek != yeni.end())
            ek->miktar += fazla;
        else
            yeni.insert(
                k - yeni.data() + 1,
                YeniKalem{
                    .id = YerelYazici::yeniId(), .stok = k->stok, .fiyat = k->fiyat, .miktar = fazla, .not_ = notu});
    } else if (!yolda) {
        k->miktar = miktar;
    }
    emit degisti();
}

void AdisyonDefteri::vazgec()
{
    // Lines in flight can't be called back, so they stay, and the ledger stays registered as long
    // as one is left.
    yeni.removeIf([this](const YeniKalem &k) { return !gidiyor(k.id); });
    if (yeni.isEmpty())
        yoldakiler(kap).defterler.remove(masaId + adisyonId);
}

// ---------------------------------------------------------------- requests
std::shared_ptr<void> AdisyonDefteri::mesgulEt()
{
    ++isler;
    // A load begun before this request may show the ticket without its effect, so its answer will
    // be refused.
    ++islemNo;
    emit degisti();
    // The pointer is null, yet its deleter runs when the last copy goes, so the busy state also
    // ends when a coroutine leaves by an exception. Requests may overlap, hence the count; ben
    // keeps the ledger alive until then.
    return {nullptr, [ben = shared_from_this()](void *) {
                --ben->isler;
                emit ben->degisti();
            }};
}

Gorev<QJsonObject> AdisyonDefteri::gonderVeBas(QString yol, QJsonObject govde)
{
    const auto ben = shared_from_this();
    const QJsonObject yanit = co_await apiSaglayici(kap).post(yol, govde, sabir);
    mutfakFisleriniBas(kap, yanit["mutfak_fisleri"]);
    co_return yanit;
}

QString AdisyonDefteri::kalemYolu() const
{
    return (paketMi() ? "restoran/adisyonlar/" + ApiIstemci::parca(adisyonId)
                      : "restoran/masalar/" + ApiIstemci::parca(masaId)) +
           "/kalemler";
}

// Lines that the service has already change nothing there, but its answer names the kitchen tickets again.
Gorev<> AdisyonDefteri::fisleriniBas(QJsonArray kalemler)
{
    const auto ben = shared_from_this();
    try {
        // Goes past istek, so a failure here doesn't ask the waiter for the PIN.
        co_await gonderVeBas(kalemYolu(), {{"kalemler", kalemler}});
    } catch (const ApiHatasi &) { // the table map tells of paper that nobody has printed
    }
}

Gorev<QJsonObject> AdisyonDefteri::istek(QString yol, QJsonObject govde)
{
    const auto ben = shared_from_this();
    if (!yenidenGiris)
        co_return co_await gonderVeBas(yol, govde);
    garsonSaglayici(kap).dokun();
    std::exception_ptr hata;
    try {
        co_return co_await gonderVeBas(yol, govde);
    } catch (const std::exception &) {
        // Kept for later, since C++ allows no co_await inside a catch handler.
        hata = std::current_exception();
    }
    if (!co_await yenidenGiris(hata))
        std::rethrow_exception(hata);
    // The body is the same as before, so new lines keep their ids and count once even if the first
    // try arrived.
    co_return co_await gonderVeBas(yol, govde);
}

// After these failures the request counts as not carried out. After others nobody knows, and the
// ticket has to be looked at.
static bool yapilmadi(const ApiHatasi &h) { return h.reddedildi() || h.oturumDegisti(); }
static QString neden(const ApiHatasi &h) { return h.yanitsiz() ? "Sunucudan yanıt gelmedi." : h.mesaj; }

Gorev<> AdisyonDefteri::gonder()
{
    const auto ben = shared_from_this();
    const auto mesguliyet = mesgulEt();
    const bool yeniden = std::ranges::any_of(yeni, &YeniKalem::gonderildi);
    const QString yer = masaId + adisyonId;
    yoldakiler(kap).defterler.insert(yer, ben);
    for (const YeniKalem &k : std::as_const(yeni))
        gidenler << k.id;
    emit degisti();
    // A former order may have arrived after all. koy then takes its lines out of yeni and
    // gidenler, which keeps them out of the request built below.
    if (yeniden) {
        try {
            co_await yukle();
        } catch (const ApiHatasi &) {
            // Nothing has been sent this time, so the lines can be edited again; gonderildi stays
            // and makes the next try look first.
            gidenler.clear();
            throw;
        }
    }
    QJsonArray kalemler;
    for (const YeniKalem &k : std::as_const(yeni))
        if (gidiyor(k.id)) // others were ordered meanwhile
            kalemler << k.json();
    QString kayip; // why there was no good answer
    try {
        // An answer without these lines is a former one that came once more. The lines count once however often they
        // are sent; when they are still missing then, they have been paid or moved away since.
        for (int i = 0; i < 2 && !gidenler.isEmpty(); ++i)
            al(co_await istek(kalemYolu(), {{"kalemler", kalemler}}));
        yeni.removeIf([this](const YeniKalem &k) { return gidiyor(k.id); });
    } catch (const ApiHatasi &h) {
        const QSet<QString> kalanlar = std::exchange(gidenler, {});
        if (yapilmadi(h))
            throw;
        kayip = neden(h);
        // Marks just the lines of this request that no ticket has shown; those ordered meanwhile
        // stay as they are.
        for (YeniKalem &k : yeni)
            k.gonderildi = k.gonderildi || kalanlar.contains(k.id);
    }
    gidenler.clear();
    emit degisti();
    // After a second try the answer may show the table that the lines have gone to meanwhile.
    const bool bakildi = (!kayip.isEmpty() || (yeniden && !kalemler.isEmpty())) && co_await tazele();
    if (!kayip.isEmpty() && !bakildi)
        throw KuralHatasi(kayip +
                          " Siparişin ulaşıp ulaşmadığı bilinmiyor; yeniden gönderdiğinizde önce buna bakılır.");
    // The look at the ticket has removed the lines that arrived, so a lost answer can still end
    // without an error. Lines that are marked even now weren't on it.
    if (std::ranges::any_of(yeni, &YeniKalem::gonderildi))
        throw KuralHatasi(kayip + " Sipariş masaya ulaşmadı; yeniden gönderin.");
    if (yeni.isEmpty())
        yoldakiler(kap).defterler.remove(yer);
}

Gorev<bool> AdisyonDefteri::islem(AdisyonIslemi islem)
{
    const auto ben = shared_from_this();
    const auto mesguliyet = mesgulEt();
    // While a former change is in doubt no other goes out. yukle settles it and tells the user,
    // who then decides on a ticket that is up to date.
    if (belirsiz) {
        if (!co_await yukle())
            throw KuralHatasi("Son işlemin yapılıp yapılmadığı bilinmiyor; yeniden deneyin.");
        co_return false;
    }
    const QString adisyonu = id();
    // With version 7 here, an answer with 8 settles the change at once, one with 7 only if
    // yapilmis agrees, and one with 6 is left aside and the ticket loaded.
    const Ondalik surum = adisyon::sayi(icerik, "surum");
    bool yanitlandi = false;
    QString bilinmeyen;
    try {
        const QJsonObject yanit = co_await istek(islem.yol, islem.govde);
        yanitlandi = true;
        // Some answers aren't the ticket, and one that is no newer may be a former answer that came once more.
        if (yanit.contains("kalemler") && adisyon::metin(yanit, "id") == adisyonu &&
            adisyon::sayi(yanit, "surum") >= surum) {
            al(yanit);
            if (adisyon::sayi(yanit, "surum") > surum || islem.yapilmis(*this))
                co_return true;
        }
    } catch (const ApiHatasi &h) {
        if (yapilmadi(h))
            throw;
        bilinmeyen = neden(h);
    }
    const bool bakildi = co_await tazele();
    // A freshly read ticket decides. Without one, having had an answer at all is enough.
    if (bakildi ? islem.yapilmis(*this) : yanitlandi)
        co_return true;
    if (bakildi)
        throw KuralHatasi((bilinmeyen + " İşlem yapılmadı; yeniden deneyin.").trimmed());
    // While this is set, the next load that is accepted asks its yapilmis and reports the outcome.
    belirsiz = std::move(islem);
    throw KuralHatasi(bilinmeyen + " İşlemin yapılıp yapılmadığı bilinmiyor; bağlantı gelince masaya bakılır.");
}
