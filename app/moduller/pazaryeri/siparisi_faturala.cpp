/*
 * Takes an order from the marketplace to an invoice, its e-document and the link the store gets.
 * `siparisiFaturala()` runs the steps in that order: `faturaKes()` syncs and saves the invoice,
 * `ebelgeGonder()` sends it, and the link is posted last. Once the invoice is saved, a failed send
 * is reported as a rule error that says what exists and what to do next, while a failed link post
 * still counts as success. The session number is taken before the waits and checked after them.
 */
#include "siparisi_faturala.h"

#include "moduller/ebelge/ebelge.h"
#include "moduller/ebelge/ebelge_servisi.h"
#include "moduller/fatura/belge_durumu.h"
#include "moduller/fatura/belge_oku.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/fatura/fatura_turleri.h"

using namespace Qt::StringLiterals;

QString siparisYolu(const PazaryeriSiparisi &siparis, const char *islem)
{
    return "pazaryeri/siparisler/" + ApiIstemci::parca(siparis.id) + u'/' + QLatin1String(islem);
}

// ---------------------------------------------------------------- the invoice
// The invoice can't go out as long as the service refuses what this device has of it. Null when it doesn't.
static QString redMetni(VtDosyasi &d, const QString &faturaId)
{
    // Looks for a waiting record of this invoice whose outbox packet is in error; one is enough
    // for the message.
    const auto paket =
        d.tek("SELECT f.belge_no, g.hata FROM bekleyen_kayitlar b JOIN giden_kutusu g ON g.paket_id = b.paket_id"
              " JOIN belgeler f ON f.id = b.kayit_id WHERE b.tablo = 'belgeler' AND b.kayit_id = ?"
              " AND g.durum = 'hata' LIMIT 1",
              {faturaId});
    if (!paket)
        return {};
    // Unreadable JSON leaves the reason empty, but the text as a whole is still not null, and that
    // is what callers test.
    const QString neden = QJsonDocument::fromJson(paket->metin("hata").toUtf8())["mesaj"].toString();
    return u"Sunucu %1 faturasının bu cihazdaki halini kabul etmedi: %2\nAyarlar › Senkron Durumu'nda işlemi yeniden "
           "deneyin ya da ondan vazgeçin; sonra siparişe yeniden bakın."_s.arg(paket->metin("belge_no"), neden);
}

// What is to be said of the invoice that continues the order already; null when there is none.
static QString faturasi(VtDosyasi &d, const QString &siparisId)
{
    const auto fatura = belgeninDevami(d, siparisId);
    // A continuation for which `irsaliyeTuru` holds doesn't count as the order's invoice.
    if (!fatura || irsaliyeTuru(fatura->metin("tur")))
        return {};
    // A refusal takes the place of the usual advice, since sending can't succeed before it is
    // settled.
    const QString red = redMetni(d, fatura->metin("id"));
    return red.isNull()
               ? u"Siparişin faturası: %1. E-belgesi gönderilmediyse faturayı açıp \"E-Belge Gönder\"e basın."_s.arg(
                     fatura->metin("belge_no"))
               : red;
}

static Gorev<QString> faturaKes(Kap &kap, QString siparisId, QString siparisNo)
{
    FaturaServisi &faturalar = faturaServisiSaglayici(kap);
    YerelVeritabani &veritabani = veritabaniSaglayici(kap);
    ApiIstemci &api = apiSaglayici(kap);
    const int oturumNo = api.oturumNo;
    // A false result doesn't stop the work, as the order may be on this device already; it merely
    // selects the advice given when the order is missing.
    const bool esit = co_await senkronSaglayici(kap).tamTur(); // the order as it stands now, where there is a network
    api.ayniOturum(oturumNo);
    if (!co_await veritabani.satirOku("belgeler", siparisId))
        throw KuralHatasi(siparisNo + " bu cihaza henüz gelmedi. " +
                          (esit ? "Biraz sonra yeniden deneyin." : "İnternet bağlantısı gelince yeniden deneyin."));
    // The error is kept and examined after the handler, because C++ allows no `co_await` inside a
    // `catch`. Errors other than `KuralHatasi` pass straight through.
    std::exception_ptr hata;
    try {
        co_return co_await faturalar.kaydet(co_await faturalar.donusumTaslagi(siparisId, "satis_faturasi"));
    } catch (const KuralHatasi &) {
        hata = std::current_exception();
    }
    // Both questions are answered in one read job. An existing invoice is added to the original
    // error; without one, a partial cancellation replaces that error; with neither, it is thrown
    // again unchanged.
    const auto [fatura, kismen] = co_await veritabani.okumaIsi(
        [siparisId](VtDosyasi &d) { return std::pair(faturasi(d, siparisId), kismenIptalNedeni(d, siparisId)); });
    if (fatura.isEmpty() && !kismen.isNull())
        throw KuralHatasi(kismen);
    if (fatura.isEmpty())
        std::rethrow_exception(hata);
    throw KuralHatasi(hataMetni(hata) + u'\n' + fatura);
}

// ---------------------------------------------------------------- its e-document
// As the document stands after sync: a draft number has become a real one by then, and where another device was faster,
// the invoice is that device's.
static Gorev<Gonderim> ebelgeGonder(Kap &kap, QString faturaId)
{
    static constexpr int enCok = 5;
    EbelgeServisi &ebelgeler = ebelgeServisiSaglayici(kap);
    auto belge = co_await ebelgeler.gor(faturaId);
    if (!belge)
        throw KuralHatasi("Belge başka bir yerde gönderilmek üzere açık.");
    // Starts as "changed" so that the loop runs at least once.
    Gonderim sonuc{Gonderim::degisti};
    // Up to five sends: the first uses the document just opened, the next four look at it again
    // beforehand. If the fifth still finds it changed, that result is returned.
    for (int i = 0; i < enCok && sonuc.sonuc == Gonderim::degisti; ++i) {
        if (i)
            belge = co_await ebelgeler.yenidenGor(*belge);
        sonuc = co_await ebelgeler.gonder(*belge, "ebelge/gonder/" + ApiIstemci::parca(faturaId));
    }
    co_return sonuc;
}

// Why there is no e-document, or why nobody knows, and what to do about it.
static QString gonderilemediMetni(Kap &kap, const QString &no, const std::exception_ptr &hata, Gonderim::Sonuc sonuc)
{
    const QString ac = "Faturayı açıp \"E-Belge Gönder\" ile ";
    // An error is judged before the result, which in that case still has its starting value and
    // says nothing.
    if (hata) {
        if (!senkronSaglayici(kap).durum.deger().cevrimici)
            return u"Fatura %1 kaydedildi ama sunucuya henüz gönderilemedi (internet?). Bağlantı gelince faturayı açıp "
                   "\"E-Belge Gönder\" ile gönderin."_s.arg(no);
        QString neden = hataMetni(hata); // some begin with what this one says
        // "Gönderilmedi: x" loses its capital and becomes "e-belgesi gönderilmedi: x"; any other
        // reason x becomes "e-belge gönderilemedi: x".
        neden = neden.startsWith("Gönderilmedi") ? "e-belgesi g" + neden.mid(1) : "e-belge gönderilemedi: " + neden;
        return u"Fatura %1 kesildi ama %2\n"_s.arg(no, neden) + ac + "tekrar deneyin.";
    }
    // Here the outcome is unknown, so the user is told to look before sending again; in the next
    // case the document appears not to have gone.
    if (sonuc == Gonderim::belirsiz)
        return u"Fatura %1 kesildi, ama sunucudan yanıt gelmedi. E-belgenin gönderilip gönderilmediği bilinmiyor; "
               "bağlantı gelince faturada görünür.\nGönderilmediyse faturayı açıp \"E-Belge Gönder\"e basın."_s.arg(no);
    if (sonuc == Gonderim::izYok)
        return u"Fatura %1 kesildi, ama sunucudan yanıt gelmedi. E-belge gönderilmemiş görünüyor; e-belge listesine "
               "bakın.\nOrada yoksa faturayı açıp \"E-Belge Gönder\"e basın."_s.arg(no);
    // What remains is a document that was still changing at the last try.
    return u"Fatura %1 kesildi, ama bu arada değişti; e-belgesi gönderilmedi.\n"_s.arg(no) + ac + "gönderin.";
}

// ---------------------------------------------------------------- all of it
Gorev<QString> siparisiFaturala(Kap &kap, PazaryeriSiparisi siparis)
{
    ApiIstemci &api = apiSaglayici(kap);
    YerelVeritabani &veritabani = veritabaniSaglayici(kap);
    const int oturumNo = api.oturumNo;
    // An error here goes to the caller as it is, and none of the later steps run.
    const QString faturaId = co_await faturaKes(kap, siparis.belgeId, siparis.belgeNo);
    Gonderim ebelge{Gonderim::degisti};
    std::exception_ptr hata;
    // The invoice exists from here on, so an error is held back until its current state has been
    // read.
    try {
        ebelge = co_await ebelgeGonder(kap, faturaId);
    } catch (const std::exception &) {
        hata = std::current_exception();
    }
    api.ayniOturum(oturumNo);
    senkronSaglayici(kap).tetikle();

    // Read again because its number may have changed since it was saved; a missing row becomes an
    // empty one.
    const Satir fatura = (co_await veritabani.satirOku("belgeler", faturaId)).value_or(Satir());
    // The row can show that the e-document has gone although this attempt failed. The type is left
    // empty then.
    if (ebelge.sonuc != Gonderim::gonderildi && !fatura.bos() && ebelgesiGitti(fatura))
        ebelge = {Gonderim::gonderildi, {}, fatura.metin("ebelge_no")}; // by another device
    if (ebelge.sonuc != Gonderim::gonderildi) {
        // The service's refusal is more exact than the general text, so it is tried first.
        const QString red = co_await veritabani.okumaIsi([faturaId](VtDosyasi &d) { return redMetni(d, faturaId); });
        if (!red.isNull())
            throw KuralHatasi(red);
        throw KuralHatasi(
            gonderilemediMetni(kap, fatura.bos() ? QString() : fatura.metin("belge_no"), hata, ebelge.sonuc));
    }

    // Without a type, number N gives "E-belge N kesildi".
    const QString kesildi =
        (ebelge.tur.isEmpty() ? "E-belge" : ebelgeTurAdi(ebelge.tur)) + u' ' + ebelge.belgeNo + " kesildi";
    // The e-document is out by now, so an `ApiHatasi` here is returned as part of the message and
    // not thrown.
    try {
        co_await api.post(siparisYolu(siparis, "fatura-linki"));
        co_return kesildi + u" ve %1 mağazasına iletildi."_s.arg(siparis.magaza);
    } catch (const ApiHatasi &h) {
        co_return kesildi + ". Fatura linki şimdi gönderilemedi, kendiliğinden tekrar denenecek: " + h.mesaj;
    }
}
