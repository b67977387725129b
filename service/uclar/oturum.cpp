// Signing in and out, and the newest version.
#include "cekirdek/senkron/yerel_yazici.h"
#include "ozel_ekranlar.h"
#include "servis.h"

#include <QVersionNumber>

using namespace Qt::StringLiterals;
using namespace servis;

// Signs users in and out, describes the session to the program and tells it about newer versions.
// giris and ben answer with the same description from here, so the program can refresh it later
// without a new sign-in; giris adds the token and the device's id. Users, devices and special
// screens are kept in the main books, not in a company's.
static QJsonObject bilgi(Servis &servis, const Kullanici &kim)
{
    return oturumBilgisi(kim, servis.sirketler(kim), ozelEkranlar(servis.anaDefter().vt));
}

static Cevap giris(Servis &servis, const Cagri &c)
{
    const auto kim = servis.kullanicilar().epostadan(c.veri["eposta"].toString());
    // An unknown address and a wrong password get the same answer, so it doesn't tell which
    // addresses have an account.
    if (!kim || !servis.kullanicilar().girebilir(*kim, c.veri["sifre"].toString()))
        throw ServisHatasi(401, u"GIRIS_HATALI"_s, u"E-posta veya şifre hatalı."_s);
    // Comes after the password check, so only someone who knows the password learns that the user
    // is inactive.
    if (!kim->aktif)
        throw ServisHatasi(403, u"KULLANICI_PASIF"_s, u"Kullanıcınız pasif. Ana kullanıcıya başvurun."_s);
    // A device without an id gets one here and finds it in the answer. It has to send it back next
    // time, or it will be entered as another device.
    QString cihazId = c.veri["cihaz_id"].toString();
    if (cihazId.isEmpty())
        cihazId = YerelYazici::yeniId();
    servis.cihazGoruldu(cihazId, c.istek);
    // One row for each device: a later sign-in on it replaces the name, platform and user.
    servis.anaDefter().vt.yaz("INSERT INTO servis_cihazlari (id, ad, platform, kullanici_id) VALUES (?1, ?2, ?3, ?4)"
                              " ON CONFLICT (id) DO UPDATE SET ad = ?2, platform = ?3, kullanici_id = ?4",
                              {cihazId, c.veri["cihaz_adi"].toString(), c.veri["platform"].toString(), kim->id});
    QJsonObject yanit = bilgi(servis, *kim);
    yanit["token"] = servis.oturumAc(*kim, cihazId);
    yanit["cihaz_id"] = cihazId;
    return yanit;
}

static Cevap ben(Servis &servis, const Cagri &c) { return bilgi(servis, *c.kim); }

// The program never calls these two: the account's screens are described elsewhere, and it follows.
static Cevap ozelEkranKoy(Servis &servis, const Cagri &c)
{
    yetkiIste(c);
    ozelEkranYaz(servis.anaDefter().vt, c.veri);
    return QJsonObject();
}

static Cevap ozelEkranKaldir(Servis &servis, const Cagri &c)
{
    yetkiIste(c);
    ozelEkranSil(servis.anaDefter().vt, c.parca);
    return QJsonObject();
}

static Cevap cikis(Servis &servis, const Cagri &c)
{
    servis.oturumKapat(c.istek);
    return QJsonObject();
}

static Cevap surum(Servis &servis, const Cagri &c)
{
    const auto sorulan = QVersionNumber::fromString(c.istek.sorgu.queryItemValue(u"surum"_s));
    // Compared number by number, so 1.9 is older than 1.10. A request without a readable version
    // counts as older than any numbered one and is told to update.
    const bool yeniVar = sorulan < QVersionNumber::fromString(servis.sonSurum);
    // An update is forced only when there is one; the newest version is never locked out by
    // guncellemeZorunlu.
    QJsonObject yanit{{"zorunlu", yeniVar && servis.guncellemeZorunlu}, {"guncelleme_var", yeniVar}};
    if (yeniVar) {
        yanit["son_surum"] = servis.sonSurum;
        yanit["indir"] = "https://zelmora.test/indir";
        yanit["mesaj"] = u"Yeni sürüm hazır."_s;
    }
    return yanit;
}

// Signing in and the version check are open to all, as neither handler needs c.kim; the rest ask
// for a session.
QList<Uc> servis::oturumUclari()
{
    return {
        {"POST", u"giris"_s, Uc::herkese, giris},
        {"GET", u"surum"_s, Uc::herkese, surum},
        {"GET", u"ben"_s, Uc::oturuma, ben},
        {"POST", u"cikis"_s, Uc::oturuma, cikis},
        {"POST", u"ozel-ekranlar"_s, Uc::oturuma, ozelEkranKoy},
        {"DELETE", u"ozel-ekranlar/*"_s, Uc::oturuma, ozelEkranKaldir},
    };
}
