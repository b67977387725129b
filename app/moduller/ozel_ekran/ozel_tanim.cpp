/*
 * Reads the JSON description of a custom screen into typed fields, list settings and reports, and
 * applies its rules to the values of a record. The constructor gives each field its place in a
 * row, which the rest of the module relies on. For a record, `dogrula` names the first thing
 * wrong, while `temizle` brings the values into their stored form and ends in `hesapla`, which
 * fills in the formulas. The provider at the end keeps the description of one screen in step with
 * the session.
 */
#include "ozel_tanim.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/formul.h"

#include <QJsonArray>
#include <QJsonDocument>

using namespace Qt::StringLiterals;

static constexpr int enCokOndalik = 10; // as formulas reckon

// Numbers and booleans become their plain text, 2.5 "2.5" and true "true"; lists and objects
// become compact JSON. Null and missing values give empty text, which callers take as "no value".
QString ozelMetin(const QJsonValue &deger)
{
    if (deger.isString())
        return deger.toString();
    if (deger.isArray())
        return QString::fromUtf8(QJsonDocument(deger.toArray()).toJson(QJsonDocument::Compact));
    if (deger.isObject())
        return QString::fromUtf8(QJsonDocument(deger.toObject()).toJson(QJsonDocument::Compact));
    return deger.toVariant().toString();
}

// ---------------------------------------------------------------- reading the description
static QString adOku(const QJsonValue &deger, const QString &yoksa)
{
    const QString metin = ozelMetin(deger);
    return metin.isEmpty() ? yoksa : metin;
}

static QStringList adlarOku(const QJsonValue &liste)
{
    QStringList sonuc;
    for (const QJsonValue &oge : liste.toArray())
        sonuc << ozelMetin(oge);
    return sonuc;
}

static OzelTur turOku(const QString &tur)
{
    static const QHash<QString, OzelTur> turler{
        {"metin", OzelTur::metin},   {"uzun_metin", OzelTur::uzunMetin},
        {"sayi", OzelTur::sayi},     {"tutar", OzelTur::sayi},
        {"miktar", OzelTur::sayi},   {"tarih", OzelTur::tarih},
        {"secim", OzelTur::secim},   {"cari", OzelTur::cari},
        {"stok", OzelTur::stok},     {"evet_hayir", OzelTur::evetHayir},
        {"formul", OzelTur::formul},
    };
    // A type that isn't in the table doesn't fail: the field is kept as `diger`, and
    // `ozelDegerMetni` shows its values as text.
    return turler.value(tur, OzelTur::diger);
}

static OzelAlan alanOku(const QJsonObject &ham)
{
    // A field without a name is called "null", so no field's name is ever empty. `siralama` relies
    // on that: an unset name finds nothing.
    const QString ad = adOku(ham["ad"], "null");
    OzelAlan a{.ad = ad,
               .etiket = adOku(ham["etiket"], ad),
               .tur = turOku(ozelMetin(ham["tur"])),
               .zorunlu = ham["zorunlu"].toBool(),
               .gizli = ham["gizli"].toBool(),
               .ondalik = std::clamp(int(ham["ondalik"].toDouble(2)), 0, enCokOndalik),
               .min = Ondalik::coz(ozelMetin(ham["min"])),
               .max = Ondalik::coz(ozelMetin(ham["max"])),
               .secenekler = adlarOku(ham["secenekler"]),
               .formul = ham["formul"].toString(),
               .varsayilan = ham["varsayilan"]};
    // Without a number here `uzunluk` stays unset, and `kusur` then checks no length. For
    // `ondalik` above, a missing or non-numeric value means 2, and 15 is cut to 10.
    if (ham["uzunluk"].isDouble())
        a.uzunluk = int(ham["uzunluk"].toDouble());
    return a;
}

// `ad` falls back to `kod`, so `kod` must be declared before it in the class: members are
// initialised in the order of their declaration, not of this list.
OzelEkranTanim::OzelEkranTanim(const QJsonObject &ham)
    : kod(ozelMetin(ham["kod"]))
    , ad(adOku(ham["ad"], kod))
    , renk(ham["renk"].toString())
    , ikon(ham["ikon"].toString("liste"))
    , surum(int(ham["surum"].toDouble(1)))
    , ham(ham)
{
    const QJsonObject tanim = ham["tanim"].toObject();
    aciklama = tanim["aciklama"].toString();
    for (const QJsonValue &a : tanim["alanlar"].toArray())
        alanlar << alanOku(a.toObject());
    // Three fields with an account as the second get the places 1, 2 and 3, and the account's name
    // gets 4. Two passes are needed because names come after all the fields. The columns of
    // OzelKayitOkuyucu are laid out the same way.
    int yer = 0; // the first one holds the record's id
    for (OzelAlan &a : alanlar)
        a.yer = ++yer;
    for (OzelAlan &a : alanlar)
        if (a.kayittan())
            a.adYeri = ++yer;
    liste = tanim["liste"].toObject();
    filtreler = adlarOku(tanim["filtreler"]);
    filtreler.removeDuplicates();
    for (const QJsonValue &r : tanim["raporlar"].toArray()) {
        const QString grupla = ozelMetin(r["grupla"]);
        raporlar << OzelRapor{adOku(r["ad"], grupla), grupla, adlarOku(r["toplamlar"])};
    }
}

bool OzelEkranTanim::ayniAlanlar(const OzelEkranTanim &o) const
{
    // Compares the raw JSON of the fields only. If it is equal, the places in a row are equal too,
    // while list settings and reports may differ.
    return ham["tanim"]["alanlar"] == o.ham["tanim"]["alanlar"];
}

const OzelAlan *OzelEkranTanim::alan(const QString &ad) const
{
    // The pointer leads into `alanlar`, so it is good only while this description lives and its
    // fields stay unchanged. Of two fields with one name the first is found.
    const auto a = std::find_if(alanlar.begin(), alanlar.end(), [&](const OzelAlan &a) { return a.ad == ad; });
    return a == alanlar.end() ? nullptr : &*a;
}

QList<OzelAlan> OzelEkranTanim::gorunur() const
{
    QList<OzelAlan> sonuc = alanlar;
    sonuc.removeIf([](const OzelAlan &a) { return a.gizli; });
    return sonuc;
}

QList<OzelAlan> OzelEkranTanim::sutunlar() const
{
    QList<OzelAlan> sonuc;
    for (const QString &ad : adlarOku(liste["sutunlar"]))
        if (const OzelAlan *a = alan(ad))
            sonuc << *a;
    // Names without a field have been dropped above. If nothing is left, the first eight visible
    // fields stand in.
    return sonuc.isEmpty() ? gorunur().mid(0, 8) : sonuc;
}

const OzelAlan *OzelEkranTanim::tarihAlani() const
{
    const auto a = std::find_if(alanlar.begin(), alanlar.end(),
                                [](const OzelAlan &a) { return a.tur == OzelTur::tarih && !a.gizli; });
    return a == alanlar.end() ? nullptr : &*a;
}

const OzelAlan *OzelEkranTanim::siralama() const { return alan(liste["siralama"].toString()); }

bool OzelEkranTanim::azalan() const { return liste["azalan"].toBool(true); }

QStringList OzelEkranTanim::toplamlar() const { return adlarOku(liste["toplamlar"]); }

// ---------------------------------------------------------------- values
QJsonObject OzelEkranTanim::temizle(const QJsonObject &ham) const
{
    // Starts from nothing and visits the known fields, so keys that the screen doesn't have fall
    // away, as do null and blank values.
    QJsonObject temiz;
    for (const OzelAlan &a : alanlar) {
        const QJsonValue deger = ham.value(a.ad);
        if (deger.isUndefined() || deger.isNull())
            continue;
        const QString metin = ozelMetin(deger).trimmed();
        if (deger.isString() && metin.isEmpty())
            continue;
        if (a.tur == OzelTur::sayi)
            temiz.insert(a.ad, ond(metin).m(a.ondalik));
        else if (a.tur == OzelTur::evetHayir)
            temiz.insert(a.ad, deger.toBool());
        else
            temiz.insert(a.ad, deger.isString() ? QJsonValue(metin) : deger);
    }
    // Comes last, as formulas need the cleaned numbers. It also overwrites whatever was sent in
    // for a formula field.
    return hesapla(temiz);
}

QJsonObject OzelEkranTanim::hesapla(QJsonObject degerler) const
{
    // Filled while the fields are walked through in order, so a formula sees only what stands
    // before it. With 3 and 2.50 ahead, a product gives 7.50, and a later formula can go on with
    // that. Texts, dates and references are not offered to formulas.
    QVariantMap gorulenler;
    for (const OzelAlan &a : alanlar) {
        const QString ad = a.ad.toLower(); // as formulas name it
        if (a.tur == OzelTur::formul) {
            const Ondalik sonuc = Formul::hesapla(a.formul, gorulenler).y(a.ondalik);
            degerler.insert(a.ad, sonuc.m(a.ondalik));
            gorulenler.insert(ad, sonuc);
        } else if (a.tur == OzelTur::sayi) {
            gorulenler.insert(ad, ozelMetin(degerler.value(a.ad)));
        } else if (a.tur == OzelTur::evetHayir) {
            gorulenler.insert(ad, degerler.value(a.ad).toBool());
        }
    }
    return degerler;
}

static QString kusur(const OzelAlan &a, const QString &metin)
{
    // An empty value is complete at this point: it is either required or fine, and the checks
    // below would only misjudge it.
    if (QStringView(metin).trimmed().isEmpty())
        return a.zorunlu ? a.etiket + " zorunludur." : QString();
    if (a.tur == OzelTur::sayi) {
        const auto sayi = Ondalik::coz(QStringView(metin).trimmed());
        if (!sayi)
            return a.etiket + ": geçersiz sayı.";
        // With two places "1.234" is refused here, not rounded silently.
        if (sayi->ondalikSayisi() > a.ondalik)
            return a.etiket + u": en çok %1 ondalık."_s.arg(a.ondalik);
        if ((a.min && *sayi < *a.min) || (a.max && *sayi > *a.max))
            return a.etiket + " izin verilen aralıkta değil.";
    }
    // Counts the untrimmed text in UTF-16 units, so a character outside the basic plane counts as
    // two.
    if (a.uzunluk && metin.size() > *a.uzunluk)
        return a.etiket + u" en çok %1 karakter olabilir."_s.arg(*a.uzunluk);
    return {};
}

QString OzelEkranTanim::dogrula(const QJsonObject &degerler) const
{
    for (const OzelAlan &a : alanlar) {
        // The user can't fill in these, so a complaint about them could never be answered. A null
        // result means that no fault was found; this is why `kusur` returns null and not just
        // empty text.
        if (a.gizli || a.tur == OzelTur::formul)
            continue;
        if (const QString neden = kusur(a, ozelMetin(degerler.value(a.ad))); !neden.isNull())
            return neden;
    }
    return {};
}

// ---------------------------------------------------------------- of the session
static std::optional<OzelEkranTanim> tanimBul(const OturumDurumu &oturum, const QString &kod)
{
    if (oturum.bilgi)
        for (const QJsonObject &ekran : oturum.bilgi->ozelEkranlar())
            if (ekran["kod"] == QJsonValue(kod) && ekran["tanim"].isObject())
                return OzelEkranTanim(ekran);
    return {};
}

Deger<std::optional<OzelEkranTanim>> &ozelEkranSaglayici(Kap &kap, const QString &kod)
{
    return kap.tek<ozelEkranSaglayici>(kod, [&] {
        auto tanim = std::make_unique<Deger<std::optional<OzelEkranTanim>>>(std::nullopt);
        // The inner function outlives this call, so it holds its own copy of `kod`. The plain
        // pointer stays right when `tanim` is returned, as only the ownership moves and not the
        // object.
        oturumSaglayici(kap).izle(tanim.get(),
                                  [kod, t = tanim.get()](const OturumDurumu &d) { t->koy(tanimBul(d, kod)); });
        return tanim;
    });
}
