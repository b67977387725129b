/*
 * Carries a sending from the user's question to the last word on its outcome. The document is
 * taken hold of through the service before the question, and that same GorulenBelge goes into the
 * request, so a change in between is noticed. A changed document is read anew and asked about
 * again; an unknown outcome leaves the user nothing but to ask for the result. Receipts that have
 * no document behind them join at this last step.
 */
#include "ebelge_gonder.h"

#include "irsaliye_sevk_penceresi.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/ebelge/ebelge.h"
#include "moduller/ebelge/ebelge_servisi.h"
#include "ortak/bilesenler/bildirim.h"
#include "temel/bicim.h"

// A state that is not in the table, such as "iptal", gets the neutral colour instead of failing.
RozetTuru ebelgeDurumTuru(const QString &durum)
{
    static const QMap<QString, RozetTuru> turler{{"gonderiliyor", RozetTuru::bilgi}, {"gonderildi", RozetTuru::bilgi},
                                                 {"gelen", RozetTuru::bilgi},        {"basarili", RozetTuru::basari},
                                                 {"kabul", RozetTuru::basari},       {"red", RozetTuru::hata},
                                                 {"hata", RozetTuru::hata}};
    return turler.value(durum, RozetTuru::notr);
}

// ---------------------------------------------------------------- how it went
namespace {
struct Istenen {
    QString ad;      // "SF2024000000017 numaralı belge"
    QString bulundu; // what is said when the service turns out to have done it
    // Asks the service once more: by document for an invoice, by customer for a receipt.
    std::function<Gorev<Gonderim>()> sor;
};
} // namespace

// As long as nobody knows, the user can only ask again.
static Gorev<bool> sonucuSoyle(QPointer<QWidget> ekran, QPointer<QWidget> pencere, Istenen ne, Gonderim g)
{
    // Each round replaces g with the newest answer, until it is something other than belirsiz or
    // the user closes the question. False then means that nothing is known, not that nothing was
    // sent.
    while (g.sonuc == Gonderim::belirsiz) {
        if (!pencere || !co_await onayIste(pencere, "Gönderilip gönderilmediği bilinmiyor", "Sonucu Sor",
                                           "Sunucudan yanıt gelmedi. " + ne.ad +
                                               " gönderilmiş olabilir; sonucu belli olana kadar yeniden gönderilemez.",
                                           false, "Kapat"))
            co_return false;
        g = co_await ne.sor();
    }
    if (g.sonuc == Gonderim::izYok) {
        if (pencere)
            bildir(pencere,
                   "Sunucudan yanıt gelmedi. " + ne.ad +
                       " gönderilmemiş görünüyor; yeniden göndermeden önce e-belge listesine bakın.",
                   RozetTuru::hata); // it is shown longer
        co_return false;
    }
    // Without a kind only the number can be told, so the caller's own sentence goes in front of
    // it.
    if (g.tur.isEmpty() && pencere)
        bildir(pencere, ne.bulundu + g.belgeNo);
    else if (ekran)
        bildir(ekran, ebelgeTurAdi(g.tur) + " gönderildi: " + g.belgeNo);
    // True even when both widgets are gone and nobody could be told: the sending did take place.
    co_return true;
}

static QString simdikiHali(const GorulenBelge &b)
{
    // The identity number stands in where the tax number is empty; with neither, the whole part is
    // left out. All five values go into a single arg call, so a "%3" within a customer's name is
    // not taken for a place to fill.
    const QString vergiNo = b.cari.metin(b.cari.metin("vergi_no").isEmpty() ? "tc_kimlik_no" : "vergi_no");
    return QString("%1%2\n%3 · %4 satır · %5 ₺")
        .arg(cariAdi(b.cari), vergiNo.isEmpty() ? QString() : " · VKN/TCKN " + vergiNo, Bicim::tarih(b.belge["tarih"]),
             QString::number(b.satirSayisi), Bicim::tutar(b.belge["genel_toplam"]));
}

Gorev<bool> ebelgeIstek(QWidget *baglam, Kap &kap, GorulenBelge belge, QString yol, std::optional<QJsonObject> govde)
{
    EbelgeServisi &servis = ebelgeServisiSaglayici(kap);
    const QPointer<QWidget> ekran = baglam;
    // Taken before the first wait: the screen may be closed while the request runs, and the
    // outcome must still reach the user.
    const QPointer<QWidget> pencere = baglam->window();
    // Each pass sends what the user has last agreed to. Only degisti leads to another pass.
    while (true) {
        const auto g = co_await yaz(pencere, [=, &servis] { return servis.gonder(belge, yol, govde); });
        if (!g)
            co_return false;
        const QString no = belge.belge.metin("belge_no");
        if (g->sonuc != Gonderim::degisti)
            co_return co_await sonucuSoyle(ekran, pencere,
                                           {no + " numaralı belge", "E-belge gönderildi: ",
                                            [&servis, id = belge.belge.metin("id")] { return servis.sonucuSor(id); }},
                                           *g);
        if (!ekran)
            co_return false;
        const auto yeni = co_await yaz(pencere, [=, &servis] { return servis.yenidenGor(belge); });
        // The screen is tested after the reading and again after the question, since either wait
        // can outlast it.
        if (!yeni || !ekran ||
            !co_await onayIste(ekran, "Belge bu arada değişti", "Gönder",
                               no + " gönderilmedi, çünkü bu arada belge veya cari kartı değişti. Şimdiki hali:\n\n" +
                                   simdikiHali(*yeni) + "\n\nBu haliyle gönderilsin mi?") ||
            !ekran)
            co_return false;
        belge = *yeni;
    }
}

Gorev<bool> makbuzIstek(QWidget *baglam, Kap &kap, QJsonObject makbuz)
{
    EbelgeServisi &servis = ebelgeServisiSaglayici(kap);
    const QPointer<QWidget> ekran = baglam;
    const QPointer<QWidget> pencere = baglam->window();
    const auto g = co_await yaz(pencere, [=, &servis] { return servis.makbuzKes(makbuz); });
    if (!g)
        co_return false;
    // There is no document id to ask with here, so a lost receipt is looked for by its customer.
    co_return co_await sonucuSoyle(ekran, pencere,
                                   {"Makbuz", "Yanıt gelmemişti, ama listede müşterinin yeni bir makbuzu var: ",
                                    [&servis, id = makbuz["cari_id"].toString()] { return servis.makbuzuAra(id); }},
                                   *g);
}

// ---------------------------------------------------------------- by the kind of the document
static Gorev<bool> sorupGonder(QWidget *baglam, Kap &kap, GorulenBelge belge, QString baslik, QString soru, QString yol)
{
    const QPointer<QWidget> ekran = baglam;
    if (!co_await onayIste(baglam, baslik, "Gönder", soru) || !ekran)
        co_return false;
    co_return co_await ebelgeIstek(baglam, kap, belge, yol + ApiIstemci::parca(belge.belge.metin("id")));
}

Gorev<bool> ebelgeGonderTur(QWidget *baglam, Kap &kap, QString belgeId, QString belgeNo, QString belgeTuru)
{
    if (!ebelgeTuruAcik(kap, belgeTuru))
        co_return false;
    const QPointer<QWidget> ekran = baglam;
    const auto belge =
        co_await yaz(baglam, [&servis = ebelgeServisiSaglayici(kap), belgeId] { return servis.gor(belgeId); });
    // The outer optional is empty when the call brought nothing, the inner one when somebody else
    // is deciding on the document.
    if (!belge || !*belge || !ekran)
        co_return false;
    if (belgeTuru == "satis_faturasi")
        co_return co_await sorupGonder(
            baglam, kap, **belge, "E-belge gönder",
            belgeNo + " numaralı fatura entegratöre gönderilsin mi?\nAlıcı GİB e-Fatura mükellefiyse e-Fatura, değilse "
                      "e-Arşiv olarak gider. Gönderilen fatura sonradan düzenlenemez.",
            "ebelge/gonder/");
    if (belgeTuru == "mustahsil_makbuzu")
        co_return co_await sorupGonder(
            baglam, kap, **belge, "e-Müstahsil gönder",
            belgeNo + " numaralı müstahsil makbuzu e-Müstahsil olarak gönderilsin mi?\nStopaj ve SGK kesintileri "
                      "makbuzdaki oranlarla gider. Gönderilen makbuz düzenlenemez.",
            "ebelge/mustahsil/");
    // Whatever is neither a sales invoice nor a producer's receipt gets a form in place of the
    // plain question.
    co_return co_await formAc(baglam, new IrsaliyeSevkPenceresi(kap, **belge));
}
