// Fiscal cash registers. There is one kind, which prints nothing: whoever tries it answers in the place of its keys. It
// takes its time like a real one, and when nobody pays for a minute it can't be reached for a while.
//
// A sale is known by its id, however often it is sent, and gets one receipt at most.
#include "cekirdek/json.h"
#include "cekirdek/senkron/yerel_yazici.h"
#include "servis.h"
#include "temel/ondalik.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace std::chrono_literals;

// A key is one of these prefixes and the id after it. The colon at the end is needed by hepsi(),
// which makes the end of its range from it.
static const QString cihazAnahtari = u"yazar_kasa_cihazi:"_s;
static const QString satisAnahtari = u"yazar_kasa_satisi:"_s;

// ---------------------------------------------------------------- what is kept
static QJsonObject oku(Defter &defter, const QString &tur, const QString &id)
{
    // An empty or unreadable value becomes an empty object, which is how the callers learn that
    // there is no such record.
    return QJsonDocument::fromJson(defter.vt.ayarOku(tur + id).toUtf8()).object();
}

static void yaz(Defter &defter, const QString &tur, const QJsonObject &nesne)
{
    // The object has to carry its own id, because the key is made from it. Cevap serves here just
    // to turn the object into JSON text.
    defter.vt.ayarYaz(tur + nesne["id"].toString(), QString::fromUtf8(Cevap(nesne).json));
}

static QList<QJsonObject> hepsi(Defter &defter, const QString &tur) // ids rise with time
{
    QList<QJsonObject> sonuc;
    // The semicolon is the character right after the colon in ASCII, so the range from
    // "yazar_kasa_satisi:" up to "yazar_kasa_satisi;" holds exactly the keys with that prefix.
    for (const Satir &s : defter.vt.oku("SELECT deger FROM yerel_ayarlar WHERE anahtar >= ? AND anahtar < ?"
                                        " ORDER BY anahtar",
                                        {tur, QString(tur).replace(u':', u';')}))
        sonuc << QJsonDocument::fromJson(s[0].toString().toUtf8()).object();
    return sonuc;
}

// The 409 for a request that is well formed but can't be carried out as things stand.
static ServisHatasi reddedildi(const QString &mesaj) { return {409, u"YAZAR_KASA"_s, mesaj}; }

static qint64 simdi() { return QDateTime::currentMSecsSinceEpoch(); }
static QString simdikiAn() { return QDateTime::currentDateTimeUtc().toString(Qt::ISODateWithMs); }

// ---------------------------------------------------------------- devices
static const QList<std::pair<QString, QString>> markalar{
    {u"sanal"_s, u"Deneme Cihazı"_s}, {u"pusula"_s, u"Pusula ÖKC"_s}, {u"mercan"_s, u"Mercan Yazar Kasa"_s}};

static Cevap cihazlar(Servis &, const Cagri &c)
{
    QJsonArray liste;
    for (const QJsonObject &cihaz : hepsi(*c.defter, cihazAnahtari))
        liste << cihaz;
    QJsonArray saglayicilar;
    // Shows every brand but marks just the first one as ready, the same one that cihazEkle()
    // accepts.
    for (const auto &[kod, ad] : markalar)
        saglayicilar << QJsonObject{{"kod", kod}, {"ad", ad}, {"hazir", kod == "sanal"_L1}};
    return QJsonObject{{"cihazlar", liste}, {"saglayicilar", saglayicilar}};
}

// Throws when there is no such device, so the callers can use the result without testing it.
static QJsonObject cihazBul(const Cagri &c, const QString &id)
{
    const QJsonObject cihaz = oku(*c.defter, cihazAnahtari, id);
    if (cihaz.isEmpty())
        throw ServisHatasi(404, u"CIHAZ_YOK"_s, u"Yazar kasa bulunamadı."_s);
    return cihaz;
}

static void cihazYaz(const Cagri &c, QJsonObject cihaz)
{
    // A field that the request leaves out is removed from the device, because assigning an
    // undefined JSON value drops the key. A change therefore has to send all four.
    for (const char *ad : {"ad", "model", "cihaz_no", "pos_id"})
        cihaz[QLatin1String(ad)] = c.veri[QLatin1String(ad)];
    // Kept as 0 or 1, since satisAc() reads it with toInt(), which gives 0 for a JSON true.
    cihaz["aktif"] = int(c.veri["aktif"].toBool());
    // Comes after the copying but before yaz(), so a refused change leaves the stored device as it
    // was.
    if (cihaz["ad"].toString().isEmpty())
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Cihaz adı boş olamaz."_s);
    yaz(*c.defter, cihazAnahtari, cihaz);
}

static Cevap cihazEkle(Servis &, const Cagri &c)
{
    yetkiIste(c);
    if (c.veri["saglayici"] != "sanal"_L1)
        throw ServisHatasi(400, u"MARKA_HAZIR_DEGIL"_s, u"Bu marka henüz kullanılamıyor."_s);
    // A new device has no departments and no VAT mapping, so satisAc() refuses every sale with
    // lines on it until cihazDegistir() has stored the mapping.
    cihazYaz(c, {{"id", YerelYazici::yeniId()},
                 {"saglayici", "sanal"},
                 {"saglayici_ad", markalar.first().second},
                 {"son_test", QJsonValue()},
                 {"kisimlar", QJsonArray()},
                 {"kdv_esleme", QJsonObject()}});
    return QJsonObject();
}

static Cevap cihazDegistir(Servis &, const Cagri &c) // or the departments of its VAT rates
{
    yetkiIste(c);
    QJsonObject cihaz = cihazBul(c, c.parca.section(u'/', 0, 0));
    // The path is either the id alone or the id with /kdv after it. The second form replaces the
    // whole mapping and leaves the other fields alone.
    if (c.parca.section(u'/', 1) != "kdv"_L1) {
        cihazYaz(c, cihaz);
    } else {
        cihaz["kdv_esleme"] = c.veri["esleme"].toObject();
        yaz(*c.defter, cihazAnahtari, cihaz);
    }
    return QJsonObject();
}

static Cevap cihazSil(Servis &, const Cagri &c)
{
    yetkiIste(c);
    // Called for its 404 alone; the device it returns isn't needed.
    cihazBul(c, c.parca);
    c.defter->vt.ayarYaz(cihazAnahtari + c.parca, {});
    return QJsonObject();
}

static Cevap cihazTest(Servis &servis, const Cagri &c)
{
    yetkiIste(c);
    QJsonObject cihaz = cihazBul(c, c.parca.section(u'/', 0, 0));
    const bool ok = !servis.yazarKasaSessiz;
    const QString mesaj = ok ? u"Bağlantı kuruldu, 5 KDV kısmı okundu."_s : u"Yazar kasa cevap vermiyor."_s;
    cihaz["son_test"] = simdikiAn();
    cihaz["son_test_ok"] = int(ok);
    cihaz["son_test_sonuc"] = mesaj;
    // When the register is silent the departments of the last successful test stay, while the time
    // and the outcome of this test are stored either way.
    if (ok) {
        const auto kisim = [](int no, const QString &ad, int oran) {
            return QJsonObject{{"no", no}, {"ad", ad}, {"kdv_orani", oran}};
        };
        cihaz["kisimlar"] =
            QJsonArray{kisim(1, u"Temel Gıda"_s, 1), kisim(2, u"Gıda"_s, 10), kisim(3, u"Temizlik"_s, 20),
                       kisim(4, u"Genel"_s, 20), kisim(5, u"KDV'siz"_s, 0)};
    }
    yaz(*c.defter, cihazAnahtari, cihaz);
    return QJsonObject{{"ok", ok}, {"mesaj", mesaj}};
}

// ---------------------------------------------------------------- sales
static bool acik(const QJsonObject &satis) { return satis["durum"] == "hazir"_L1 || satis["durum"] == "gonderildi"_L1; }

// Ends the sale as paid in the object it is given; storing it is left to the caller. The sale must
// not be stored as basarili yet, or it would be counted among the receipts before it.
static void fisKes(Defter &defter, QJsonObject &satis, const QString &fisNo = {}, const QString &zNo = {})
{
    qsizetype kesilen = 0;
    for (const QJsonObject &s : hepsi(defter, satisAnahtari))
        kesilen += s["durum"] == "basarili"_L1;
    QJsonArray odemeler;
    // A way of payment with no amount is left out, so a sale of 100 paid wholly by card lists one
    // payment and not a cash payment of 0 beside it.
    for (const char *tur : {"nakit", "kart"})
        if (ond(satis[QLatin1String(tur)].toVariant()).pozitif())
            odemeler << QJsonObject{{"tur", tur}, {"tutar", satis[QLatin1String(tur)]}};
    satis["durum"] = "basarili";
    satis["mesaj"] = u"Fiş kesildi."_s;
    // A number typed in by hand wins. Otherwise it is the count of successful sales plus one,
    // filled up to four digits: after 11 receipts comes 0012.
    satis["fis_no"] = fisNo.isEmpty() ? QString::number(kesilen + 1).rightJustified(4, u'0') : fisNo;
    satis["z_no"] = zNo.isEmpty() ? u"0118"_s : zNo;
    satis["odemeler"] = odemeler;
}

// Tells whether the register can't be reached for this sale. Counted from its arrival it answers
// for 60 seconds and is silent for 15, over and over: after 70 seconds it is silent, after 130 it
// answers again, as 130 % 75 is 55. A closed sale is never silent.
static bool sessiz(const Servis &servis, const QJsonObject &satis)
{
    const auto bekleyis = std::chrono::milliseconds(simdi() - satis["gelis"].toInteger());
    return acik(satis) && (servis.yazarKasaSessiz || bekleyis % 75s >= 60s);
}

// The sale as the register has it by now, or had it when it was last heard of.
static QJsonObject satisBul(Servis &servis, Defter &defter, const QString &id)
{
    QJsonObject satis = oku(defter, satisAnahtari, id);
    if (satis.isEmpty())
        throw ServisHatasi(404, u"SATIS_YOK"_s, u"Satış bulunamadı."_s);
    const QJsonObject cihaz = oku(defter, cihazAnahtari, satis["cihaz_id"].toString());
    if (!cihaz.isEmpty())
        satis["pos_id"] = cihaz["pos_id"]; // where its card payments go today
    // While the register is silent the sale stays as it was last stored. Steps that fall due
    // meanwhile are made up for at the first call after the silence.
    if (sessiz(servis, satis))
        return satis;
    // Taken after pos_id was filled in, so a changed pos_id alone doesn't cause a write.
    const QJsonObject onceki = satis;
    // True once one step of the register has passed since the given moment. Nothing runs in the
    // background: a sale moves on when somebody asks for it.
    const auto gecti = [&](const char *an) {
        return simdi() >= satis[QLatin1String(an)].toInteger() + servis.yazarKasaAdimi.count();
    };
    // Not an either-or with the next test: a sale that nobody asked about for long can be sent and
    // get its receipt in the same call.
    if (satis["durum"] == "hazir"_L1 && gecti("gelis"))
        satis["durum"] = "gonderildi";
    if (satis["durum"] == "gonderildi"_L1 && satis.contains("odeme"_L1) && gecti("odeme"))
        fisKes(defter, satis);
    if (satis != onceki)
        yaz(defter, satisAnahtari, satis);
    return satis;
}

// Works on a copy, so belirsiz is what the caller is told and never what is stored. The fields
// removed below are the service's own clocks and amounts.
static QJsonObject gorunen(const Servis &servis, QJsonObject satis)
{
    if (sessiz(servis, satis)) {
        satis["durum"] = "belirsiz";
        satis["mesaj"] = u"Yazar kasa cevap vermiyor."_s;
    }
    for (const char *ad : {"gelis", "odeme", "satirlar", "nakit", "kart"})
        satis.remove(QLatin1String(ad));
    return satis;
}

static Cevap satisAc(Servis &servis, const Cagri &c)
{
    const QString id = c.veri["id"].toString();
    if (id.isEmpty() || c.veri["belge_id"].toString().isEmpty())
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Satışın kimliği eksik."_s);
    // A sale sent again is answered with its present state, before any permission or amount is
    // looked at. This is what keeps a repeated request from starting a second sale.
    if (!oku(*c.defter, satisAnahtari, id).isEmpty())
        return gorunen(servis, satisBul(servis, *c.defter, id));

    yetkiIste(c, u"yazar_kasa.satis"_s);
    const QJsonObject cihaz = cihazBul(c, c.veri["cihaz_id"].toString());
    if (!cihaz["aktif"].toInt())
        throw reddedildi(u"%1 kullanımda değil."_s.arg(cihaz["ad"].toString()));
    Ondalik toplam;
    // Each line needs a department for its VAT rate. The mapping is keyed by the rate as text, so
    // a line with 10 looks for "10".
    for (const QJsonValue &s : c.veri["satirlar"].toArray()) {
        toplam += ond(s["toplam"].toVariant());
        const QString oran = QString::number(s["kdv_orani"].toInt());
        if (!cihaz["kdv_esleme"].toObject().contains(oran))
            throw reddedildi(u"KDV %%1 için yazar kasada kısım eşlenmemiş."_s.arg(oran));
    }
    const auto tutar = [&](const char *ad) { return ond(c.veri[QLatin1String(ad)].toVariant()); };
    // The amount must be positive, equal the sum of the lines and equal cash plus card. Lines of
    // 60 and 40 with a total of 100, 30 in cash and 70 by card pass; 30 and 60 don't.
    if (!tutar("tutar").pozitif() || toplam != tutar("tutar") || tutar("nakit") + tutar("kart") != tutar("tutar"))
        throw reddedildi(u"Satışın tutarları birbirini tutmuyor."_s);

    // The request is kept whole, because fisKes() needs its cash and card amounts later. The
    // fields set below replace whatever came under the same names.
    QJsonObject satis = c.veri;
    satis["durum"] = "hazir";
    satis["cihaz_ad"] = cihaz["ad"];
    satis["pos_id"] = cihaz["pos_id"];
    satis["odemeler"] = QJsonArray();
    satis["kaydedildi"] = 0;
    satis["olusturma"] = simdikiAn();
    // In milliseconds, and the start of both clocks: the silences in sessiz() and the first step
    // in satisBul().
    satis["gelis"] = simdi();
    yaz(*c.defter, satisAnahtari, satis);
    return gorunen(servis, satis);
}

static Cevap satisOku(Servis &servis, const Cagri &c) { return gorunen(servis, satisBul(servis, *c.defter, c.parca)); }

static void vazgec(const Servis &servis, const Cagri &, QJsonObject &satis)
{
    // A register that can't be reached can't be told to stop, so the sale has to stay open.
    if (sessiz(servis, satis))
        throw reddedildi(u"Yazar kasa cevap vermiyor; satıştan vazgeçilemedi."_s);
    if (satis.contains("odeme"_L1)) // the receipt is being printed
        return;
    satis["durum"] = "iptal";
    satis["mesaj"] = u"Satıştan bilgisayarda vazgeçildi."_s;
}

static void denemeSonucu(const Servis &, const Cagri &c, QJsonObject &satis)
{
    if (c.veri["odendi"].toBool()) {
        // The first payment keeps its time. Sending it again would otherwise push the receipt back
        // by a step each time.
        if (!satis.contains("odeme"_L1))
            satis["odeme"] = simdi();
        return;
    }
    satis["durum"] = "iptal";
    satis["mesaj"] = u"Satıştan yazar kasada vazgeçildi."_s;
}

// Doesn't ask sessiz(), so a sale can be closed by hand while the register is unreachable. Numbers
// left empty are chosen by fisKes().
static void elleSonuc(const Servis &, const Cagri &c, QJsonObject &satis)
{
    yetkiIste(c, u"yazar_kasa.ayarlar"_s);
    if (c.veri["fis_kesildi"].toBool()) {
        fisKes(*c.defter, satis, c.veri["fis_no"].toString(), c.veri["z_no"].toString());
    } else {
        satis["durum"] = "hata";
        satis["mesaj"] = u"Fiş çıkmadığı elle girildi."_s;
    }
}

// What is done with a sale as long as it is open; afterwards it is only told how it ended.
static Cevap satisIslemi(Servis &servis, const Cagri &c)
{
    // These change just the object they are handed; satisIslemi() stores it afterwards. An
    // exception from one of them leaves the stored sale alone.
    static const QHash<QString, void (*)(const Servis &, const Cagri &, QJsonObject &)> islemler{
        {u"iptal"_s, vazgec}, {u"deneme-sonuc"_s, denemeSonucu}, {u"elle-sonuc"_s, elleSonuc}};
    yetkiIste(c);
    // Brings the sale up to date first, so a receipt that has come due meanwhile closes it before
    // the action is considered.
    QJsonObject satis = satisBul(servis, *c.defter, c.parca.section(u'/', 0, 0));
    const QString ad = c.parca.section(u'/', 1);
    if (ad == "belge"_L1) {
        if (satis["durum"] != "basarili"_L1)
            throw reddedildi(u"Fişi kesilmemiş satış kaydedilemez."_s);
        satis["kaydedildi"] = 1;
    } else if (const auto islem = islemler.value(ad)) {
        // On a closed sale iptal and deneme-sonuc change nothing and answer with how it ended. A
        // result typed in by hand is refused instead, since the user would believe that it was
        // taken.
        if (acik(satis))
            islem(servis, c, satis);
        else if (ad == "elle-sonuc"_L1)
            throw reddedildi(u"Bu satış bu arada sonuçlandı."_s);
    } else {
        throw ServisHatasi(404, u"BULUNAMADI"_s, u"Böyle bir adres yok."_s);
    }
    yaz(*c.defter, satisAnahtari, satis);
    return gorunen(servis, satis);
}

static Cevap islemler(Servis &servis, const Cagri &c)
{
    QJsonArray data;
    // The keys come in rising order, so putting each sale in front lists the newest first. Each
    // one goes through satisBul() so that its due steps are taken before it is shown.
    for (const QJsonObject &satis : hepsi(*c.defter, satisAnahtari))
        data.prepend(gorunen(servis, satisBul(servis, *c.defter, satis["id"].toString())));
    return QJsonObject{{"data", data}};
}

QList<Uc> servis::yazarKasaUclari()
{
    return {
        {"GET", u"yazar-kasa/cihazlar"_s, Uc::sirkete, cihazlar},
        {"POST", u"yazar-kasa/cihazlar"_s, Uc::sirkete, cihazEkle},
        {"PUT", u"yazar-kasa/cihazlar/*"_s, Uc::sirkete, cihazDegistir},
        {"DELETE", u"yazar-kasa/cihazlar/*"_s, Uc::sirkete, cihazSil},
        {"POST", u"yazar-kasa/cihazlar/*"_s, Uc::sirkete, cihazTest},
        {"POST", u"yazar-kasa/satis"_s, Uc::sirkete, satisAc},
        {"GET", u"yazar-kasa/satis/*"_s, Uc::sirkete, satisOku},
        {"POST", u"yazar-kasa/satis/*"_s, Uc::sirkete, satisIslemi},
        {"GET", u"yazar-kasa/islemler"_s, Uc::sirkete, islemler},
    };
}
