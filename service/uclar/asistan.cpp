// The assistant, as far as it can be played without one.
#include "servis.h"
#include "temel/ondalik.h"

using namespace Qt::StringLiterals;
using namespace servis;

// The shape that answers to questions and documents share; kalan and donem are fixed values, and
// nothing is counted down.
static Cevap yanit(const QString &metin, const QJsonArray &eylemler)
{
    return QJsonObject{{"yanit", metin}, {"eylemler", eylemler}, {"kalan", 42}, {"donem", "ay"}};
}

static Cevap acik(Servis &, const Cagri &) { return QJsonObject{{"acik", true}}; }

static Cevap sor(Servis &, const Cagri &c)
{
    // Searched from the top, and the first word found in the question decides. "Cari ekstre
    // nerede?" contains both "ekstre" and "cari"; it opens the statement because that row stands
    // before the general list. A narrower word therefore belongs above a wider one.
    static constexpr struct {
        const char *soz; // in the question
        const char *ad;
        const char *rota;
    } ekranlar[] = {
        {"ekstre", "Cari Ekstresi", "/cari/ekstre"}, {"stok", "Stok Listesi", "/stok"},
        {"kasa", "Gelir / Gider", "/kasa/hareket"},  {"fatura", "Satış Faturaları", "/fatura/satis"},
        {"cari", "Cari Listesi", "/cari"},           {"kur", "Döviz Kurları", "/doviz"},
    };
    const QString mesaj = c.veri["mesaj"].toString().trimmed();
    if (mesaj.isEmpty())
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Soru boş olamaz."_s);
    for (const auto &e : ekranlar)
        if (mesaj.contains(QLatin1String(e.soz), Qt::CaseInsensitive))
            return yanit(u"Aradığınız **%1** ekranında."_s.arg(QString::fromUtf8(e.ad)),
                         {QJsonObject{{"tur", "ekran_ac"}, {"ad", e.ad}, {"rota", e.rota}}});
    // With no screen found, the question itself travels along in the action, so it needn't be
    // typed again for support.
    return yanit(u"Bunu bilmiyorum, ama destek ekibine sorabilirim."_s,
                 {QJsonObject{{"tur", "destek"}, {"konu", u"Asistandan soru"_s}, {"mesaj", mesaj}}});
}

// Reads every document as a purchase of the first product from the first supplier.
static Cevap belge(Servis &, const Cagri &c)
{
    // The upload is a form and not JSON, so c.veri is empty here and the raw body is searched for
    // the field's name. What the file contains plays no part in the answer.
    if (!c.istek.govde.contains("name=\"dosya\""))
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Dosya eksik."_s);
    // Ordering by code keeps the choice the same from call to call, as long as the records don't
    // change.
    const auto cari = c.defter->vt.tek("SELECT id, unvan FROM cariler WHERE silindi = 0 ORDER BY kod LIMIT 1");
    const auto stok =
        c.defter->vt.tek("SELECT id, ad, birim, kdv_orani FROM stoklar WHERE silindi = 0 ORDER BY kod LIMIT 1");
    if (!cari || !stok)
        return yanit(u"Belgedeki cari veya ürünler bulunamadı."_s, {});
    // Quantity and price go out as text with four and six decimals, which keeps them exact; the
    // tax rate is a whole number.
    const QJsonObject satir{{"stok_id", stok->metin("id")},  {"ad", stok->metin("ad")},
                            {"birim", stok->metin("birim")}, {"kdv", ond((*stok)["kdv_orani"]).tamSayi()},
                            {"miktar", "10.0000"},           {"fiyat", "25.000000"}};
    const QJsonObject veri{{"cari_id", cari->metin("id")},
                           {"tarih", QDate::currentDate().toString(Qt::ISODate)},
                           {"tedarikci_no", "ABC2024000000017"},
                           {"aciklama", u"Belgeden okundu"_s},
                           {"satirlar", QJsonArray{satir}}};
    // Nothing is written to the books: the document comes back as a draft, with the screen to open
    // it in.
    return yanit(u"%1 firmasının faturasını okudum. Taslağı açıp denetleyin."_s.arg(cari->metin("unvan")),
                 {QJsonObject{{"tur", "taslak"},
                              {"ad", u"Yeni Alış Faturası"_s},
                              {"rota", "/fatura/belge?tur=alis_faturasi"},
                              {"veri", veri}}});
}

QList<Uc> servis::asistanUclari()
{
    // Reading a document needs a company, because it looks into that company's books. The other
    // two work with a session alone and must not touch c.defter, which is null for them.
    return {
        {"GET", u"asistan"_s, Uc::oturuma, acik},
        {"POST", u"asistan"_s, Uc::oturuma, sor},
        {"POST", u"asistan/belge"_s, Uc::sirkete, belge},
    };
}
