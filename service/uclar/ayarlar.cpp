// What a company sets up for all its devices: the locked period, who may still come in, and the log of every change.
#include "cekirdek/senkron/yerel_yazici.h"
#include "servis.h"

using namespace Qt::StringLiterals;
using namespace servis;

static Cevap donemKilidi(Servis &, const Cagri &c)
{
    yetkiIste(c, u"ayarlar.duzenle"_s);
    const QString tarih = c.veri["tarih"].toString();
    // An empty or missing date passes and is stored as empty text; anything else has to be a real
    // ISO date, so 2024-02-30 is refused.
    if (!tarih.isEmpty() && !QDate::fromString(tarih, Qt::ISODate).isValid())
        throw ServisHatasi(422, u"GECERSIZ_TARIH"_s, u"Kilit tarihi okunamadı."_s);
    c.defter->ayarla(u"donem_kilit_tarihi"_s, tarih);
    return QJsonObject();
}

// ---------------------------------------------------------------- devices
static Cevap cihazlar(Servis &servis, const Cagri &c)
{
    QJsonArray liste;
    // Read from the first company's database, where cihazGoruldu keeps the times and versions, so
    // the list is the same whichever company is open.
    for (const Satir &s : servis.anaDefter().vt.oku("SELECT * FROM servis_cihazlari ORDER BY son_gorulme DESC")) {
        liste << QJsonObject{{"id", s.metin("id")},
                             {"ad", s.metin("ad")},
                             {"platform", s.metin("platform")},
                             {"kullanici", servis.kullanicilar().ad(s.metin("kullanici_id"))},
                             {"uygulama_surumu", s.metin("surum")},
                             {"son_gorulme", s.metin("son_gorulme")},
                             {"son_senkron", s.metin("son_senkron")},
                             {"aktif", s.bayrak("aktif")},
                             {"bu_cihaz", s.metin("id") == c.cihazId}};
    }
    return QJsonObject{{"cihazlar", liste}};
}

// Sets the flag that cihazGoruldu reads on each signed-in request. Closing a device therefore
// works from its next request on, without its session being removed.
static Cevap cihazAcKapat(Servis &servis, const Cagri &c, bool acik)
{
    yetkiIste(c, u"kullanicilar.yonet"_s);
    // A device that closed itself would be refused on its next request and couldn't open itself
    // again. Opening needs no such check.
    if (!acik && c.parca == c.cihazId)
        throw ServisHatasi(422, u"BU_CIHAZ"_s, u"Üzerinde çalıştığınız cihaz buradan kapatılamaz."_s);
    // No changed row means that there is no device with this id.
    if (!servis.anaDefter().vt.yaz("UPDATE servis_cihazlari SET aktif = ? WHERE id = ?", {acik, c.parca}))
        throw ServisHatasi(404, u"CIHAZ_YOK"_s, u"Cihaz bulunamadı."_s);
    return QJsonObject();
}
static Cevap cihazAc(Servis &servis, const Cagri &c) { return cihazAcKapat(servis, c, true); }
static Cevap cihazKapat(Servis &servis, const Cagri &c) { return cihazAcKapat(servis, c, false); }

// ---------------------------------------------------------------- log
static Cevap islemGunlugu(Servis &servis, const Cagri &c)
{
    static constexpr int sayfaBoyu = 100;
    const QUrlQuery &sorgu = c.istek.sorgu;
    // A missing parameter becomes empty text rather than a null string, which could reach the
    // query as NULL. NULL IN ('', tablo) isn't true for a row, so a filter left out would hide the
    // whole log.
    const auto deger = [&](const QString &ad) {
        const QString metin = sorgu.queryItemValue(ad);
        return metin.isNull() ? u""_s : metin;
    };
    // Pages count from 1. A missing, unreadable or negative number ends up there too, so the
    // offset can't fall below zero; page 3 starts after 200 entries.
    const int sayfa = std::max(1, deger(u"sayfa"_s).toInt());
    QJsonArray kayitlar;
    // An empty filter equals the '' in its list and lets every row through; a filled one has to
    // equal the column.
    for (const Satir &s :
         c.defter->vt.oku("SELECT * FROM servis_gunlugu WHERE ?1 IN ('', tablo) AND ?2 IN ('', islem)"
                          " ORDER BY id DESC LIMIT ?3 OFFSET ?4",
                          {deger(u"tablo"_s), deger(u"islem"_s), sayfaBoyu, (sayfa - 1) * sayfaBoyu})) {
        QJsonObject kayit{{"id", s.sayi("id")},
                          {"zaman", s.metin("zaman")},
                          {"kullanici", servis.kullanicilar().ad(s.metin("kullanici_id"))},
                          {"tablo", s.metin("tablo")},
                          {"islem", s.metin("islem")},
                          {"kayit_id", s.metin("kayit_id")}};
        // Both are stored as JSON text and go out as objects. When one is empty its key is left
        // out, so the reader has to expect either to be missing.
        for (const char *alan : {"eski", "yeni"})
            if (const QString json = s.metin(alan); !json.isEmpty())
                kayit[QLatin1String(alan)] = QJsonDocument::fromJson(json.toUtf8()).object();
        kayitlar << kayit;
    }
    return QJsonObject{{"kayitlar", kayitlar}};
}

// ---------------------------------------------------------------- users
static Cevap kullanicilar(Servis &servis, const Cagri &c)
{
    yetkiIste(c, u"kullanicilar.yonet"_s);
    QJsonArray liste;
    for (const Kullanici &k : servis.kullanicilar().hepsi())
        liste << QJsonObject{{"id", k.id},
                             {"ad_soyad", k.adSoyad},
                             {"eposta", k.eposta},
                             {"telefon", k.telefon},
                             {"aktif", k.aktif},
                             {"ana_kullanici", k.ana},
                             {"yetkiler", QJsonArray::fromStringList(k.yetkiler)},
                             {"sirketler", QJsonArray::fromStringList(k.sirketler)},
                             {"son_giris", k.sonGiris}};
    return QJsonObject{{"kullanicilar", liste}};
}

static Cevap roller(Servis &, const Cagri &)
{
    // Goes through the catalogue and keeps what the list covers: "stok" brings in every right
    // whose part before the first dot is "stok", while "cari.olustur" brings in that one alone. An
    // empty list keeps everything, as for the last role below. A name that the catalogue doesn't
    // have brings in nothing, without an error.
    const auto rol = [](const QString &ad, const QStringList &kalanlar) { // modules, or single rights
        QJsonArray yetkiler;
        for (const QString &y : yetkiKatalogu())
            if (kalanlar.isEmpty() || kalanlar.contains(y) || kalanlar.contains(y.section(u'.', 0, 0)))
                yetkiler << y;
        return QJsonObject{{"ad", ad}, {"yetkiler", yetkiler}};
    };
    return QJsonObject{
        {"roller",
         QJsonArray{
             rol(u"Kasiyer"_s, {u"cari.olustur"_s, u"cari.tahsilat.olustur"_s, u"fatura.fis.olustur"_s,
                                u"fatura.satis.goruntule"_s, u"fatura.satis.olustur"_s, u"genel_bakis"_s,
                                u"hizli_satis"_s, u"siparis.goruntule"_s, u"siparis.olustur"_s, u"yazar_kasa.satis"_s}),
             rol(u"Garson"_s, {u"restoran.goruntule"_s, u"restoran.siparis"_s, u"restoran.hesap"_s}),
             rol(u"Depo sorumlusu"_s, {u"depo"_s, u"irsaliye"_s, u"stok"_s}),
             rol(u"Muhasebe"_s, {u"banka"_s, u"cari"_s, u"cek_senet"_s, u"doviz"_s, u"efatura"_s, u"fatura"_s,
                                 u"genel_bakis"_s, u"kasa"_s, u"masraf"_s, u"personel"_s, u"taksit"_s}),
             rol(u"Yönetici"_s, {}),
         }},
        {"yetkiler", QJsonArray::fromStringList(yetkiKatalogu())}};
}

// Adds a user when eski is empty and changes that one otherwise. All checks come before the single
// write at the end, so a refused request leaves the user as it was.
static Cevap kullaniciYaz(Servis &servis, const Cagri &c, std::optional<Kullanici> eski)
{
    yetkiIste(c, u"kullanicilar.yonet"_s);
    if (eski && eski->ana && c.kim->id != eski->id)
        throw ServisHatasi(403, u"YETKI_YOK"_s, u"Ana kullanıcıyı yalnız kendisi değiştirebilir."_s);
    const auto metinler = [&](const char *alan) { return c.veri[QLatin1String(alan)].toVariant().toStringList(); };
    // Starting from the old record keeps what isn't set below, such as the e-mail address and the
    // mark of the main user.
    Kullanici k = eski.value_or(Kullanici());
    k.adSoyad = c.veri["ad_soyad"].toString().trimmed();
    k.telefon = c.veri["telefon"].toString().trimmed();
    // The main user's state, rights and companies stay as they are whatever the request says, so
    // that user can't be switched off from here.
    if (!k.ana) {
        // These fields are replaced as a whole: a request without aktif switches the user on, and
        // one without the lists empties them. An empty list of companies then stands for the first
        // company, as in Servis::sirketler.
        k.aktif = c.veri["aktif"].toBool(true);
        k.yetkiler = metinler("yetkiler");
        k.sirketler = metinler("sirketler");
    }
    const QString sifre = c.veri["sifre"].toString();
    if (k.adSoyad.isEmpty())
        throw ServisHatasi(422, u"EKSIK_ALAN"_s, u"Ad Soyad boş olamaz."_s);
    // A new user needs a password. For an existing one an empty password passes, but "abc" is
    // refused just as for a new user.
    if (sifre.size() < 8 && (!eski || !sifre.isEmpty()))
        throw ServisHatasi(422, u"KISA_SIFRE"_s, u"Şifre en az 8 karakter olmalı."_s);
    // Id and address are set here and nowhere below, so a change of an existing user ignores an
    // address in the request.
    if (!eski) {
        k.id = YerelYazici::yeniId();
        k.eposta = c.veri["eposta"].toString().trimmed();
        if (!k.eposta.contains(u'@'))
            throw ServisHatasi(422, u"GECERSIZ_EPOSTA"_s, u"E-posta adresi geçersiz."_s);
        if (servis.kullanicilar().epostadan(k.eposta))
            throw ServisHatasi(422, u"EPOSTA_VAR"_s, u"Bu e-posta adresi başka bir kullanıcıda kayıtlı."_s);
    }
    servis.kullanicilar().yaz(k, sifre);
    return QJsonObject{{"id", k.id}};
}
static Cevap kullaniciEkle(Servis &servis, const Cagri &c) { return kullaniciYaz(servis, c, {}); }
static Cevap kullaniciDegistir(Servis &servis, const Cagri &c)
{
    // Looked up here because an empty eski would make kullaniciYaz add a new user instead of
    // changing one.
    const auto eski = servis.kullanicilar().bul(c.parca);
    if (!eski)
        throw ServisHatasi(404, u"KULLANICI_YOK"_s, u"Kullanıcı bulunamadı."_s);
    return kullaniciYaz(servis, c, eski);
}

QList<Uc> servis::ayarUclari()
{
    // Devices, users and roles need no open company, since they belong to the whole service; the
    // locked period and the log are those of one company. The star in a path reaches its endpoint
    // as c.parca.
    return {
        {"POST", u"donem-kilidi"_s, Uc::sirkete, donemKilidi},
        {"GET", u"cihazlar"_s, Uc::oturuma, cihazlar},
        {"POST", u"cihazlar/*/ac"_s, Uc::oturuma, cihazAc},
        {"POST", u"cihazlar/*/kapat"_s, Uc::oturuma, cihazKapat},
        {"GET", u"islem-gunlugu"_s, Uc::sirkete, islemGunlugu},
        {"GET", u"kullanicilar"_s, Uc::oturuma, kullanicilar},
        {"POST", u"kullanicilar"_s, Uc::oturuma, kullaniciEkle},
        {"PUT", u"kullanicilar/*"_s, Uc::oturuma, kullaniciDegistir},
        {"GET", u"roller"_s, Uc::oturuma, roller},
    };
}
