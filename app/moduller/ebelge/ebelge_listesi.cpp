#include "ebelge_listesi.h"

#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "ebelge.h"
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
    yanitlandi = !ham["yanit"].isNull() && !ham["yanit"].isUndefined();
    aktarildi = json::bayrak(ham["ice_aktarildi"]);
    otomatikAktarildi = aktarildi && metin("aktarim") == "otomatik"_L1;
}

bool EBelge::yanitlanabilir() const { return profil == "TICARIFATURA"_L1 && !yanitlandi; }

bool EBelge::iptalEdilebilir() const
{
    return QStringList{u"earsiv"_s, u"esmm"_s, u"emustahsil"_s}.contains(tur) &&
           (durum == "gonderildi"_L1 || durum == "basarili"_L1);
}

QString EBelge::iptalYetkisi() const { return tur == "emustahsil"_L1 ? u"emustahsil.sil"_s : u"efatura.iptal"_s; }

QString EBelge::tutarMetni() const
{
    return tutar ? Bicim::tutar(*tutar) + u' ' + (doviz == "TRY"_L1 ? u"₺"_s : doviz) : QString();
}

QList<EBelge> ebelgeler(const QJsonObject &yanit)
{
    QList<EBelge> sonuc;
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
    for (int sayfa = 2; hepsi.size() < toplam; ++sayfa) {
        const auto sayfaninki = sorgu + ApiIstemci::Sorgular{{u"page"_s, QString::number(sayfa)}};
        const qsizetype onceki = hepsi.size();
        for (const EBelge &b : ebelgeler(co_await api.get(u"ebelge/belgeler"_s, sayfaninki)))
            if (!gorulen.contains(b.id)) {
                gorulen << b.id;
                hepsi << b;
            }
        if (hepsi.size() == onceki)
            break;
    }
    co_return hepsi;
}

RaporVerisi ebelgeRaporu(const EBelgeListesi &liste, QDate ilk, QDate son, const QList<EBelge> &belgeler)
{
    const auto gun = [](QDate g) { return g.isValid() ? Bicim::tarih(g) : u"…"_s; };
    RaporVerisi veri{
        .baslik = liste.baslik,
        .altBaslik = ilk.isValid() || son.isValid() ? u"Dönem: %1 – %2"_s.arg(gun(ilk), gun(son)) : QString(),
        .sutunlar = {{.baslik = u"Tarih"_s, .genislik = 12},
                     {.baslik = u"Belge No"_s, .genislik = 20},
                     {.baslik = u"Tür"_s, .genislik = 11},
                     {.baslik = liste.karsiTaraf(), .genislik = 40},
                     {.baslik = u"VKN/TCKN"_s, .genislik = 14},
                     {.baslik = u"Tutar"_s, .sayisal = true, .genislik = 15},
                     {.baslik = u"Döviz"_s, .genislik = 7},
                     {.baslik = u"Durum"_s, .genislik = 16},
                     {.baslik = u"Senaryo"_s, .genislik = 16},
                     {.baslik = u"ETTN"_s, .genislik = 38}},
    };
    for (const EBelge &b : belgeler)
        veri.satirlar.append({b.tarih.isValid() ? RaporHucresi(b.tarih) : RaporHucresi(), b.belgeNo,
                              ebelgeTurAdi(b.tur), b.unvan, b.vkn, b.tutar.value_or(Ondalik()),
                              b.doviz.isEmpty() ? u"TRY"_s : b.doviz, ebelgeDurumAdi(b.durum), b.profil, b.ettn});
    return veri;
}

// ---------------------------------------------------------------- what the service does
Gorev<QString> ebelgeAdresi(ApiIstemci &api, QString id, QString bicim, bool paylasim)
{
    QJsonObject istek{{"bicim", bicim}};
    if (paylasim)
        istek["paylasim"] = true;
    const QJsonObject yanit = co_await api.post(yol(id, u"baglanti"_s), istek);
    const QString adres = yanit["adres"].toString();
    if (!adres.startsWith("http"_L1))
        throw MesajliHata(u"Sunucudan belgenin bağlantısı gelmedi."_s);
    co_return adres;
}

BelirsizSonuc::BelirsizSonuc()
    : MesajliHata(u"Sunucudan yanıt gelmedi; işlemin yapılıp yapılmadığı bilinmiyor. Yeniden denemeden önce listeye "
                  "bakın."_s)
{
}

static Gorev<QJsonObject> geriAlinmazIstek(Kap &kap, QString yol, std::optional<QJsonObject> veri = {},
                                           bool kartlarGerekli = false)
{
    ApiIstemci &api = apiSaglayici(kap);
    SenkronMotoru &senkron = senkronSaglayici(kap);
    const int oturum = api.oturumNo;
    const bool tamam = co_await senkron.tamTur();
    api.ayniOturum(oturum);
    if (!senkron.durum.deger().cevrimici)
        throw KuralHatasi(u"E-belge işlemleri için internet bağlantısı gerekli."_s);
    if (kartlarGerekli && !tamam)
        throw KuralHatasi(u"Yapılmadı, çünkü kayıtlar sunucuyla eşitlenemedi: "_s + senkron.durum.deger().sonHata);
    try {
        const QJsonObject yanit = co_await api.post(yol, veri);
        senkron.tetikle();
        co_return yanit;
    } catch (const ApiHatasi &h) {
        if (h.reddedildi())
            throw;
        senkron.tetikle(); // brings what came of it
        throw BelirsizSonuc();
    }
}

Gorev<> ebelgeIptalIste(Kap &kap, QString id) { co_await geriAlinmazIstek(kap, yol(id, u"iptal"_s)); }

Gorev<> ebelgeYanitla(Kap &kap, QString id, bool kabul, QString aciklama)
{
    co_await geriAlinmazIstek(kap, yol(id, u"yanit"_s), QJsonObject{{"kabul", kabul}, {"aciklama", aciklama}});
}

Gorev<bool> ebelgeIceAktar(Kap &kap, QString id)
{
    const QJsonObject yanit = co_await geriAlinmazIstek(kap, yol(id, u"ice-aktar"_s), {}, true);
    co_return json::bayrak(yanit["yeni_cari"]);
}
