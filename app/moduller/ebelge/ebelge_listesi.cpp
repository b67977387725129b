/*
 * Reads the service's e-documents into EBelge values, collects further pages and builds the report
 * for an export, and makes the requests that can't be undone. Those all go through
 * geriAlinmazIstek, which syncs, posts and starts another sync. A refusal reaches the caller
 * unchanged, while another failure of the request becomes BelirsizSonuc, because the service may
 * have acted on it.
 */
#include "ebelge_listesi.h"

#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "ebelge.h"
#include "ortak/sirket.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

static QString yol(const QString &id, const QString &islem)
{
    return "ebelge/belgeler/"_L1 + ApiIstemci::parca(id) + u'/' + islem;
}

// ---------------------------------------------------------------- rows
// Whoever writes a name may put anything into it. It must not go on with lines of its own where the user is asked.
static QString tekSatir(QString metin)
{
    // Invisible characters go, such as those that reverse the direction of the text. Line breaks
    // and tabs stay for simplified(), which makes one space of each run: "A\nB" has to become "A
    // B" and not "AB".
    metin.removeIf([](QChar c) {
        return !c.isSpace() && (c.category() == QChar::Other_Control || c.category() == QChar::Other_Format);
    });
    return metin.simplified();
}

EBelge::EBelge(const QJsonObject &ham) : ham(ham)
{
    const auto metin = [&](const char *ad) { return ham[QLatin1String(ad)].toVariant().toString(); };
    id = metin("id");
    belgeId = metin("belge_id");
    // The day is taken after the change to local time: 22:30 UTC is already the next day where the
    // clock is three hours ahead.
    tarih = Bicim::tarihCoz(metin("tarih")).toLocalTime().date();
    belgeNo = tekSatir(metin("belge_no"));
    tur = metin("tur");
    unvan = tekSatir(metin("karsi_unvan"));
    vkn = metin("karsi_vkn");
    tutar = Bicim::ondalikCoz(ham["tutar"].toVariant());
    doviz = metin("doviz_kod");
    durum = metin("durum");
    durumAciklamasi = metin("durum_aciklama");
    profil = metin("profil");
    ettn = metin("ettn");
    // A missing field and an explicit null both mean that nobody has answered yet.
    yanitlandi = !ham["yanit"].isNull() && !ham["yanit"].isUndefined();
    aktarildi = json::bayrak(ham["ice_aktarildi"]);
    otomatikAktarildi = aktarildi && metin("aktarim") == "otomatik";
}

bool EBelge::yanitlanabilir() const { return profil == "TICARIFATURA" && !yanitlandi; }

bool EBelge::iptalEdilebilir() const
{
    // The other kinds can't be cancelled from here in any state. These three can't either while
    // they are being sent, after an error or once cancelled.
    return QStringList{"earsiv", "esmm", "emustahsil"}.contains(tur) && (durum == "gonderildi" || durum == "basarili");
}

// A producer's receipt is cancelled with the permission for deleting it; the other kinds share
// that of the invoices.
QString EBelge::iptalYetkisi() const { return tur == "emustahsil" ? "emustahsil.sil" : "efatura.iptal"; }

QString EBelge::tutarMetni() const
{
    return tutar ? Bicim::tutar(*tutar) + u' ' + (doviz == "TRY" ? "₺" : doviz) : QString();
}

QList<EBelge> ebelgeler(const QJsonObject &yanit)
{
    QList<EBelge> sonuc;
    // An answer without "data" gives an empty list, which is also what ends the paging in
    // sonrakiSayfalar.
    for (const QJsonValue &b : yanit["data"].toArray())
        sonuc << EBelge(b.toObject());
    return sonuc;
}

// ---------------------------------------------------------------- export
Gorev<QList<EBelge>> sonrakiSayfalar(ApiIstemci &api, ApiIstemci::Sorgular sorgu, QList<EBelge> hepsi, qsizetype toplam)
{
    QSet<QString> gorulen; // a document that comes in meanwhile moves the others to the next page
    for (const EBelge &b : hepsi)
        gorulen << b.id;
    // If the service gives 50 a page and toplam is 120, the list grows from 50 to 100 with page 2
    // and to 120 with page 3, where the loop ends.
    for (int sayfa = 2; hepsi.size() < toplam; ++sayfa) {
        const auto sayfaninki = sorgu + ApiIstemci::Sorgular{{"page", QString::number(sayfa)}};
        const qsizetype onceki = hepsi.size();
        for (const EBelge &b : ebelgeler(co_await api.get("ebelge/belgeler", sayfaninki)))
            if (!gorulen.contains(b.id)) {
                gorulen << b.id;
                hepsi << b;
            }
        // A page that added nothing ends the search. Without this the loop would never end if
        // documents had gone meanwhile and toplam could no longer be reached.
        if (hepsi.size() == onceki)
            break;
    }
    co_return hepsi;
}

RaporVerisi ebelgeRaporu(const EBelgeListesi &liste, QDate ilk, QDate son, const QList<EBelge> &belgeler)
{
    // An open end of the period prints as "…"; when both are open, there is no subtitle at all.
    const auto gun = [](QDate g) { return g.isValid() ? Bicim::tarih(g) : "…"; };
    RaporVerisi veri{
        .baslik = liste.baslik,
        .altBaslik = ilk.isValid() || son.isValid() ? u"Dönem: %1 – %2"_s.arg(gun(ilk), gun(son)) : QString(),
        .sutunlar = {{.baslik = "Tarih", .genislik = 12},
                     {.baslik = "Belge No", .genislik = 20},
                     {.baslik = "Tür", .genislik = 11},
                     {.baslik = liste.karsiTaraf(), .genislik = 40},
                     {.baslik = "VKN/TCKN", .genislik = 14},
                     {.baslik = "Tutar", .sayisal = true, .genislik = 15},
                     {.baslik = "Döviz", .genislik = 7},
                     {.baslik = "Durum", .genislik = 16},
                     {.baslik = "Senaryo", .genislik = 16},
                     {.baslik = "ETTN", .genislik = 38}},
    };
    // The cells have to keep the order of the columns above. A missing date leaves its cell empty,
    // and a missing currency is written as TRY.
    for (const EBelge &b : belgeler)
        veri.satirlar.append({b.tarih.isValid() ? RaporHucresi(b.tarih) : RaporHucresi(), b.belgeNo,
                              ebelgeTurAdi(b.tur), b.unvan, b.vkn, b.tutar.value_or(Ondalik()),
                              b.doviz.isEmpty() ? "TRY" : b.doviz, ebelgeDurumAdi(b.durum), b.profil, b.ettn});
    return veri;
}

Gorev<QString> kilitUyarisi(Kap &kap, QDate tarih)
{
    const QString kilit = co_await veritabaniSaglayici(kap).kisaOkuma(
        [sirket = sirketSaglayici(kap).deger()](VtDosyasi &d) { return donemKilidi(d, sirket); });
    // The day of the lock is itself locked: with a lock on the 31st, a document of the 31st gets
    // the warning and one of the 1st doesn't. The dates are compared as text in the service's
    // format.
    if (!tarih.isValid() || Bicim::sunucuTarih(tarih) > kilit)
        co_return {};
    co_return u"\n\n⚠  %1 ve öncesi kilitli (dönem kilidi). Bu işlem yine de yapılır ve o dönemin KDV'sini değiştirir."_s
        .arg(Bicim::tarih(kilit));
}

// ---------------------------------------------------------------- what the service does
Gorev<QString> ebelgeAdresi(ApiIstemci &api, QString id, QString bicim, bool paylasim)
{
    QJsonObject istek{{"bicim", bicim}};
    if (paylasim)
        istek["paylasim"] = true;
    const QJsonObject yanit = co_await api.post(yol(id, "baglanti"), istek);
    const QString adres = yanit["adres"].toString();
    // A missing field reads as an empty string, so it ends here too and not in an attempt to open
    // nothing.
    if (!adres.startsWith("http"))
        throw MesajliHata("Sunucudan belgenin bağlantısı gelmedi.");
    co_return adres;
}

BelirsizSonuc::BelirsizSonuc()
    : MesajliHata("Sunucudan yanıt gelmedi. İşlemin yapılıp yapılmadığı bilinmiyor; yeniden denemeden önce listeye "
                  "bakın.")
{
}

static Gorev<QJsonObject> geriAlinmazIstek(Kap &kap, QString yol, std::optional<QJsonObject> veri = {},
                                           bool kartlarGerekli = false)
{
    ApiIstemci &api = apiSaglayici(kap);
    SenkronMotoru &senkron = senkronSaglayici(kap);
    // The session is noted before the first wait and compared after it. The user may have changed
    // in between, and the request must not go out in another session than the one it was made in.
    const int oturum = api.oturumNo;
    const bool tamam = co_await senkron.tamTur();
    api.ayniOturum(oturum);
    if (!senkron.durum.deger().cevrimici)
        throw KuralHatasi("E-belge işlemleri için internet bağlantısı gerekli.");
    // Cancelling and answering need only the connection. An import also needs this device's
    // records to have arrived: a supplier entered a minute ago would otherwise be unknown to the
    // service.
    if (kartlarGerekli && !tamam)
        throw KuralHatasi("Yapılmadı, çünkü kayıtlar sunucuyla eşitlenemedi: " + senkron.durum.deger().sonHata);
    try {
        const QJsonObject yanit = co_await api.post(yol, veri);
        senkron.tetikle();
        co_return yanit;
    } catch (const ApiHatasi &h) {
        // The service said no, so nothing has happened and its own message is the right one to
        // show.
        if (h.reddedildi())
            throw;
        senkron.tetikle(); // brings what came of it
        throw BelirsizSonuc();
    }
}

Gorev<> ebelgeIptalIste(Kap &kap, QString id) { co_await geriAlinmazIstek(kap, yol(id, "iptal")); }

Gorev<> ebelgeYanitla(Kap &kap, QString id, bool kabul, QString aciklama)
{
    co_await geriAlinmazIstek(kap, yol(id, "yanit"), QJsonObject{{"kabul", kabul}, {"aciklama", aciklama}});
}

Gorev<bool> ebelgeIceAktar(Kap &kap, QString id)
{
    const QJsonObject yanit = co_await geriAlinmazIstek(kap, yol(id, "ice-aktar"), {}, true);
    co_return json::bayrak(yanit["yeni_cari"]);
}
