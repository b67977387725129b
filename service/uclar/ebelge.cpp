// E-documents: sending, the lists of what went out and came in, the company's settings, and documents of former years.
#include "cekirdek/senkron/yerel_yazici.h"
#include "servis.h"

using namespace Qt::StringLiterals;
using namespace servis;

// Answers a company's e-document requests by checking the permission, then handing the work to an
// Ebelgeler built for that one call from the company's books and the service's own s.ebelgeSeyri.
// The sending handlers differ mainly in the permission they ask for and the kind they pass to
// gonder. Settings and the queue of former years' documents go round Ebelgeler: they are plain
// values read and written through the books' vt. Uploads to that queue are judged at once, but
// shown as in progress until ebelgeSeyri.sure has passed.
static Ebelgeler ebelgeler(Servis &s, const Cagri &c) { return {*c.defter, s.ebelgeSeyri}; }

// ---------------------------------------------------------------- sending
static Cevap faturaGonder(Servis &s, const Cagri &c)
{
    yetkiIste(c, u"efatura.gonder"_s);
    return QJsonObject{{"ebelge", ebelgeler(s, c).gonder(c.parca, u"satis_faturasi"_s)}};
}

static Cevap mustahsilGonder(Servis &s, const Cagri &c)
{
    yetkiIste(c, u"emustahsil.olustur"_s);
    return QJsonObject{{"ebelge", ebelgeler(s, c).gonder(c.parca, u"mustahsil_makbuzu"_s)}};
}

static Cevap irsaliyeGonder(Servis &s, const Cagri &c)
{
    yetkiIste(c, u"eirsaliye.olustur"_s);
    const QJsonObject sevk = c.veri["sevk"].toObject();
    // Transport can be described in two ways: the company's own vehicle, with a plate and a
    // driver's number of exactly 11 characters, or a carrier's tax number. A plate with a
    // 10-character driver's number doesn't count as a vehicle, so it passes only when tasiyici_vkn
    // is filled in too.
    const bool arac = !sevk["plaka"].toString().isEmpty() && sevk["sofor_tckn"].toString().size() == 11;
    if (!arac && sevk["tasiyici_vkn"].toString().isEmpty())
        throw ServisHatasi(422, u"SEVK_EKSIK"_s, u"Taşıyanın bilgisi eksik."_s);
    // The whole request body goes along, because the transport details checked above are not in
    // the books under c.parca.
    return QJsonObject{{"ebelge", ebelgeler(s, c).gonder(c.parca, u"satis_irsaliyesi"_s, c.veri)}};
}

static Cevap makbuz(Servis &s, const Cagri &c)
{
    yetkiIste(c, u"efatura.gonder"_s);
    return QJsonObject{{"ebelge", ebelgeler(s, c).makbuzKes(c.veri)}};
}

// ---------------------------------------------------------------- lists
static Cevap liste(Servis &s, const Cagri &c) { return ebelgeler(s, c).liste(c.istek.sorgu); }
static Cevap bekleyen(Servis &s, const Cagri &c) { return ebelgeler(s, c).bekleyenler(); }
static Cevap gelenCek(Servis &s, const Cagri &c) { return QJsonObject{{"yeni", ebelgeler(s, c).gelenleriAl()}}; }

static Cevap baglanti(Servis &s, const Cagri &c)
{
    const QString bicim = c.veri["bicim"].toString();
    if (bicim != "pdf"_L1 && bicim != "xml"_L1)
        throw ServisHatasi(422, u"GECERSIZ_ISTEK"_s, u"Bilinmeyen biçim."_s);
    // The address is built from the document's number, not from the id in the request. Both places
    // are filled in one arg call, so a number that happened to hold %2 would not be filled a
    // second time.
    const QString no = ebelgeler(s, c).bul(c.parca).metin("belge_no");
    return QJsonObject{{"adres", u"https://zelmora.test/ebelge/%1.%2"_s.arg(no, bicim)}};
}

static Cevap durum(Servis &s, const Cagri &c) // brought up to date before every request
{
    ebelgeler(s, c).bul(c.parca);
    return QJsonObject();
}

static Cevap iptal(Servis &s, const Cagri &c)
{
    // The document is looked up before the permission is checked, unlike in the other handlers,
    // because its tur decides which permission is needed: emustahsil.sil for a producer's receipt,
    // efatura.iptal for the rest.
    const Satir ebelge = ebelgeler(s, c).bul(c.parca);
    yetkiIste(c, ebelge.metin("tur") == "emustahsil"_L1 ? u"emustahsil.sil"_s : u"efatura.iptal"_s);
    ebelgeler(s, c).iptalEt(c.parca);
    return QJsonObject();
}

static Cevap yanit(Servis &s, const Cagri &c)
{
    yetkiIste(c, u"efatura.gelen.yanitla"_s);
    // A kabul that is absent or not a JSON boolean reads as false and is passed on as a refusal,
    // so a caller has to send true to accept.
    ebelgeler(s, c).yanitla(c.parca, c.veri["kabul"].toBool(), c.veri["aciklama"].toString());
    return QJsonObject();
}

static Cevap iceAktar(Servis &s, const Cagri &c)
{
    yetkiIste(c, u"fatura.alis.olustur"_s);
    return QJsonObject{{"yeni_cari", ebelgeler(s, c).iceAktar(c.parca)}};
}

// ---------------------------------------------------------------- settings
static QJsonObject ayarlari(Defter &d)
{
    const QString eposta = d.vt.ayarOku(u"ebelge_musteri_eposta"_s);
    // musteri_eposta has three states: null while nothing was ever stored, then true for "1" and
    // false for any other text. The program can so tell a company that has not chosen from one
    // that said no.
    return {{"saglayici", "deneme"},
            {"test_modu", 1},
            {"logo_var", int(!d.vt.ayarOku(u"ebelge_logo"_s).isNull())},
            {"musteri_eposta", eposta.isNull() ? QJsonValue() : QJsonValue(eposta == "1"_L1)}};
}

static Cevap ayarlar(Servis &, const Cagri &c)
{
    return QJsonObject{{"saglayicilar", QJsonArray{QJsonObject{{"kod", "deneme"}, {"ad", u"Deneme Entegratörü"_s}}}},
                       {"ayar", ayarlari(*c.defter)}};
}

static Cevap musteriEposta(Servis &, const Cagri &c)
{
    // Stored as "1" or "0", the form that ayarlari compares with. Switching off writes "0" and
    // doesn't go back to the unset state.
    c.defter->vt.ayarYaz(u"ebelge_musteri_eposta"_s, QString::number(int(c.veri["acik"].toBool())));
    return QJsonObject{{"ayar", ayarlari(*c.defter)}};
}

static Cevap logo(Servis &, const Cagri &c)
{
    const bool var = c.istek.govde.contains("name=\"logo\"");
    // The size measured is that of the whole form, with its boundaries and part headers, so the
    // limit lies 8 KB above the 300 KB that the message names.
    if (var && c.istek.govde.size() > 308 * 1024)
        throw ServisHatasi(422, u"DOSYA_BUYUK"_s, u"Logo en çok 300 KB olabilir."_s);
    // The picture itself is not kept, just a mark that there is one. A form without a logo part
    // writes a null string, and ayarlari takes null to mean no logo.
    c.defter->vt.ayarYaz(u"ebelge_logo"_s, var ? u"var"_s : QString());
    return QJsonObject();
}

static Cevap onizleme(Servis &, const Cagri &)
{
    return QJsonObject{{"adres", "https://zelmora.test/ebelge/onizleme.pdf"}};
}

// ---------------------------------------------------------------- documents of former years
static Cevap eskiKuyruk(Servis &s, const Cagri &c)
{
    const QString tur = c.istek.sorgu.queryItemValue(u"tur"_s);
    // With nothing stored yet the text is empty, parsing gives no array, and the answer is an
    // empty queue rather than an error.
    QJsonArray kuyruk = QJsonDocument::fromJson(c.defter->vt.ayarOku("eski_belgeler:"_L1 + tur).toUtf8()).array();
    for (QJsonValueRef deger : kuyruk) {
        QJsonObject k = deger.toObject();
        const QDateTime an = QDateTime::fromString(k["tarih"].toString(), Qt::ISODate);
        // The stored state is already the final one. For a while after the upload it is covered by
        // "isleniyor": with a sure of 5 seconds, a file sent 3 seconds ago shows as in progress
        // and one sent 6 seconds ago shows its real result. Only the answer is changed, never the
        // stored queue.
        if (an.msecsTo(QDateTime::currentDateTimeUtc()) < s.ebelgeSeyri.sure.count())
            k["durum"] = "isleniyor";
        // k is a copy, so it has to be put back through the reference for the change to reach the
        // array.
        deger = k;
    }
    return QJsonObject{{"kuyruk", kuyruk}};
}

static Cevap eskiBelge(Servis &, const Cagri &c)
{
    const QString tur = c.istek.sorgu.queryItemValue(u"tur"_s);
    const QByteArray &govde = c.istek.govde;
    if (!govde.contains("name=\"dosya\"") || (tur != "efatura"_L1 && tur != "earsiv"_L1))
        throw ServisHatasi(422, u"GECERSIZ_ISTEK"_s, u"Dosya veya tür eksik."_s);
    // A ZIP file begins with the letters PK, and in a form the content of a part follows the blank
    // line after its headers. Finding the two together tells an archive without unpacking it;
    // indexOf gives -1 when they are absent.
    const bool zip = govde.indexOf("\r\n\r\nPK") > 0;
    const QString anahtar = "eski_belgeler:"_L1 + tur;
    QJsonArray kuyruk = QJsonDocument::fromJson(c.defter->vt.ayarOku(anahtar).toUtf8()).array();
    // A file that is no archive is queued as well, with "hata" and the reason, so the user finds
    // it in the list instead of getting an error here. The newest goes to the front. The time is
    // in UTC, as eskiKuyruk measures its age against the UTC clock.
    kuyruk.prepend(QJsonObject{{"id", YerelYazici::yeniId()},
                               {"tarih", QDateTime::currentDateTimeUtc().toString(Qt::ISODate)},
                               {"durum", zip ? "basarili" : "hata"},
                               {"aciklama", zip ? u"Belgeler arşive alındı."_s : u"Dosya bir ZIP arşivi değil."_s}});
    // The queue of one tur is a single setting, so each upload reads it, adds to it and writes all
    // of it back.
    c.defter->vt.ayarYaz(anahtar, QString::fromUtf8(QJsonDocument(kuyruk).toJson(QJsonDocument::Compact)));
    return QJsonObject();
}

// The handlers that use c.defter are registered with Uc::sirkete. What stands in the place of the
// star reaches them as c.parca.
QList<Uc> servis::ebelgeUclari()
{
    return {
        {"POST", u"ebelge/gonder/*"_s, Uc::sirkete, faturaGonder},
        {"POST", u"ebelge/mustahsil/*"_s, Uc::sirkete, mustahsilGonder},
        {"POST", u"ebelge/irsaliye/*"_s, Uc::sirkete, irsaliyeGonder},
        {"POST", u"ebelge/smm"_s, Uc::sirkete, makbuz},
        {"GET", u"ebelge/belgeler"_s, Uc::sirkete, liste},
        {"POST", u"ebelge/belgeler/*/baglanti"_s, Uc::sirkete, baglanti},
        {"POST", u"ebelge/belgeler/*/durum"_s, Uc::sirkete, durum},
        {"POST", u"ebelge/belgeler/*/iptal"_s, Uc::sirkete, iptal},
        {"POST", u"ebelge/belgeler/*/yanit"_s, Uc::sirkete, yanit},
        {"POST", u"ebelge/belgeler/*/ice-aktar"_s, Uc::sirkete, iceAktar},
        {"POST", u"ebelge/gelen/cek"_s, Uc::sirkete, gelenCek},
        {"GET", u"ebelge/bekleyen"_s, Uc::sirkete, bekleyen},
        {"GET", u"ebelge/ayarlar"_s, Uc::sirkete, ayarlar},
        {"POST", u"ebelge/ayarlar/musteri-eposta"_s, Uc::sirkete, musteriEposta},
        {"POST", u"ebelge/logo"_s, Uc::sirkete, logo},
        {"POST", u"ebelge/onizleme/baglanti"_s, Uc::sirkete, onizleme},
        {"GET", u"ebelge/eski-belge/kuyruk"_s, Uc::sirkete, eskiKuyruk},
        {"POST", u"ebelge/eski-belge"_s, Uc::sirkete, eskiBelge},
    };
}
