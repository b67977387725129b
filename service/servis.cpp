/*
 * Lets each request in and hands it to the endpoint whose method and path fit. Yanitla is the way
 * in: it checks the program's version, has cevapla find the endpoint, and turns whatever is thrown
 * into an error answer. In between, cevapla fills a Cagri step by step: body and path parts first,
 * then user and device from the session, then the company's books, so an endpoint finds just what
 * its Kime promises. Sessions, devices and users live in the first company's database, which is
 * why at least one file has to be given and its place at the front matters.
 */
#include "servis.h"

#include "magaza/magaza.h"
#include "magaza/siparis.h"
#include "restoran/restoran.h"
#include "temel/bicim.h"

#include "cekirdek/senkron/yerel_yazici.h"

#include <QCryptographicHash>
#include <QVersionNumber>

using namespace Qt::StringLiterals;
using namespace servis;

// The order of these lists is the order of the search in cevapla, where the first fit wins. A path
// with a star would hide a later one of the same method that it also covers.
Servis::Servis(const QStringList &dosyalar)
    : uclar(oturumUclari() + senkronUclari() + cariUclari() + asistanUclari() + ebelgeUclari() + paylasimUclari() +
            raporUclari() + yazarKasaUclari() + dovizUclari() + ayarUclari() + hesapUclari() + restoranUclari() +
            magazaUclari() + kesimhaneUclari())
{
    for (const QString &dosya : dosyalar) {
        defterler.push_back(std::make_unique<Defter>(dosya));
        Ebelgeler(*defterler.back(), ebelgeSeyri).baslat();
        restoran::tablolariKur(defterler.back()->vt);
        magaza::tablolariKur(defterler.back()->vt);
        webSiparisiOrnekleri(*defterler.back());
    }
    QStringList sirketIdleri;
    for (const auto &defter : defterler)
        sirketIdleri << defter->sirket().metin("id");
    // Has to wait until all books are open, since it needs the first one's database and the ids of
    // all companies.
    kisiler = std::make_unique<Kullanicilar>(anaDefter().vt, sirketIdleri);
    hesapBaslat(*this);
}

// ---------------------------------------------------------------- sessions, kept beside the first company's books
static QString oturumAnahtari(const QString &token)
{
    // The settings hold a digest of the token, not the token itself, so reading them doesn't give
    // a session away. Opening, looking up and closing have to build the key in this same way.
    const QByteArray ozet = QCryptographicHash::hash(token.toUtf8(), QCryptographicHash::Sha256);
    return "oturum:"_L1 + QString::fromLatin1(ozet.toHex());
}

// Takes what follows the first space: "Bearer abc" gives "abc".
static QString token(const Istek &istek) { return istek.baslik("authorization").section(u' ', 1); }

QString Servis::oturumAc(const Kullanici &kullanici, const QString &cihazId)
{
    const QString token = YerelYazici::yeniId();
    // cevapla splits this value at its first space, so a user's id must not contain one.
    anaDefter().vt.ayarYaz(oturumAnahtari(token), kullanici.id + u' ' + cihazId);
    return token;
}

// The entry is emptied rather than removed; cevapla then finds no user id in it.
void Servis::oturumKapat(const Istek &istek) { anaDefter().vt.ayarYaz(oturumAnahtari(token(istek)), {}); }

void Servis::cihazGoruldu(const QString &id, const Istek &istek)
{
    Defter &d = anaDefter();
    const auto cihaz = d.vt.tek("SELECT aktif FROM servis_cihazlari WHERE id = ?", {id});
    // A device that isn't in the table passes here, and the update below then changes no row for
    // it.
    if (cihaz && !cihaz->bayrak("aktif"))
        throw ServisHatasi(403, u"CIHAZ_KAPALI"_s, u"Bu cihazın erişimi kapatıldı."_s);
    const QString simdi = Bicim::isoAn(QDateTime::currentDateTime());
    // The time of the last sync moves on just for paths under senkron/; other requests keep the
    // old one.
    d.vt.yaz("UPDATE servis_cihazlari SET son_gorulme = ?1, surum = ?2,"
             " son_senkron = CASE WHEN ?3 THEN ?1 ELSE son_senkron END WHERE id = ?4",
             {simdi, istek.baslik("x-uygulama-surum"), istek.yol.startsWith("senkron/"_L1), id});
}

QJsonArray Servis::sirketler(const Kullanici &kullanici)
{
    QJsonArray sonuc;
    for (const auto &defter : defterler) {
        const Satir s = defter->sirket();
        // An empty list of companies doesn't mean none: such a user gets the first company. The
        // main user gets all of them.
        const bool acik = kullanici.ana || kullanici.sirketler.contains(s.metin("id")) ||
                          (kullanici.sirketler.isEmpty() && defter == defterler.front());
        if (!acik)
            continue;
        sonuc << QJsonObject{
            {"id", s.metin("id")}, {"ad", s.metin("ad")}, {"kod", s.metin("kod")}, {"vergi_no", s.metin("vergi_no")}};
    }
    return sonuc;
}

// ---------------------------------------------------------------- requests
void Servis::surumDenetle(const Istek &istek) const
{
    // Compared as numbers part by part, so 1.10 is newer than 1.9, which text would get wrong. A
    // missing header gives an empty version, older than one with numbers.
    if (guncellemeZorunlu &&
        QVersionNumber::fromString(istek.baslik("x-uygulama-surum")) < QVersionNumber::fromString(sonSurum))
        throw ServisHatasi(426, u"GUNCELLEME_GEREKLI"_s,
                           u"Bu sürüm artık desteklenmiyor. Lütfen programı güncelleyin."_s,
                           {{"min_surum", sonSurum}, {"indir", "https://zelmora.test/indir"}});
}

void servis::yetkiIste(const Cagri &c, const QString &yetki)
{
    // Needs a signed-in user, so endpoints for everybody can't call it. A user who may only read
    // is refused first, even as the main user or when no right is named.
    if (c.kim->saltOkunur || (!yetki.isEmpty() && !c.kim->ana && !c.kim->yetkiler.contains(yetki)))
        throw ServisHatasi(403, u"YETKI_YOK"_s, u"Bu işlem için yetkiniz yok."_s);
}

std::optional<QStringList> servis::yildizlarYerine(const QString &kalip, const QString &yol)
{
    const QStringList kalipParcalari = kalip.split(u'/');
    const QStringList parcalar = yol.split(u'/');
    const qsizetype son = kalipParcalari.size() - 1;
    if (parcalar.size() <= son || (parcalar.size() > son + 1 && kalipParcalari[son] != "*"_L1))
        return {};
    QStringList sonuc;
    for (qsizetype i = 0; i <= son; ++i) {
        if (kalipParcalari[i] == "*"_L1)
            sonuc << (i < son ? parcalar[i] : parcalar.mid(i).join(u'/')); // at its end it takes all that follows
        else if (kalipParcalari[i] != parcalar[i])
            return {};
    }
    return sonuc;
}

Cevap Servis::cevapla(const Istek &istek)
{
    for (const Uc &uc : std::as_const(uclar)) {
        const auto parcalar = yildizlarYerine(uc.yol, istek.yol);
        if (uc.yontem != istek.yontem || !parcalar)
            continue;

        // A body that isn't a JSON object becomes an empty one here instead of an error, so
        // endpoints have to check the fields they need.
        Cagri cagri{istek, QJsonDocument::fromJson(istek.govde).object(), {}, {}, {}, {}, nullptr};
        // Decoded after the path was split, so an encoded slash stays inside its part.
        cagri.parca = QUrl::fromPercentEncoding(parcalar->value(0).toUtf8());
        cagri.altParca = QUrl::fromPercentEncoding(parcalar->value(1).toUtf8());
        if (uc.kime != Uc::herkese) {
            const QString oturum = anaDefter().vt.ayarOku(oturumAnahtari(token(istek)));
            cagri.kim = kullanicilar().bul(oturum.section(u' ', 0, 0));
            cagri.cihazId = oturum.section(u' ', 1);
            if (!cagri.kim || !cagri.kim->aktif)
                throw ServisHatasi(401, u"OTURUM_YOK"_s, u"Oturum geçersiz. Lütfen tekrar giriş yapın."_s);
            // Comes before the company is looked up, so a device that was shut out gets no
            // further, whatever company it names.
            cihazGoruldu(cagri.cihazId, istek);
        }
        if (uc.kime == Uc::sirkete) {
            const QString id = istek.baslik("x-sirket-id");
            // The id in the header counts only if it is among the companies open to this user; an
            // unknown id and a forbidden one end in the same answer.
            for (const QJsonValue &izinli : sirketler(*cagri.kim))
                for (const auto &defter : defterler)
                    if (izinli["id"].toString() == id && defter->sirket().metin("id") == id)
                        cagri.defter = defter.get();
            if (!cagri.defter)
                throw ServisHatasi(403, u"SIRKET_YETKISI_YOK"_s, u"Bu şirkette çalışma yetkiniz yok."_s);
            Ebelgeler(*cagri.defter, ebelgeSeyri).ilerlet();
        }
        return uc.islev(*this, cagri);
    }
    throw ServisHatasi(404, u"BULUNAMADI"_s, u"Böyle bir adres yok."_s);
}

Yanit Servis::yanitla(const Istek &istek)
{
    try {
        // An outdated program can still ask for the version, even while all other paths answer it
        // with 426.
        if (istek.yol != "surum"_L1)
            surumDenetle(istek);
        const Cevap cevap = cevapla(istek);
        return {.govde = cevap.json, .tur = cevap.tur, .gecikme = cevap.gecikme};
    } catch (const ServisHatasi &h) {
        return {.durum = h.durum, .govde = Cevap(QJsonObject{{"hata", h.hata}}).json};
    } catch (const std::exception &h) {
        const QJsonObject hata{{"kod", "SUNUCU_HATASI"}, {"mesaj", QString::fromUtf8(h.what())}};
        return {.durum = 500, .govde = Cevap(QJsonObject{{"hata", hata}}).json};
    }
}
