/*
 * Stores the records of custom screens, with all field values as one JSON text beside the version
 * of the description they were saved with. Adding, changing and deleting go through yazici.islem;
 * a change is laid over the record as it is stored at that moment, not over the form's copy. The
 * constructor also registers a merge for synchronisation, which combines changes from two devices
 * field by field or gives up when they disagree.
 */
#include "ozel_kayit_servisi.h"

#include "ortak/formul.h"

#include <QJsonDocument>

using namespace Qt::StringLiterals;

static const QString tablo = "ozel_kayitlar";

static QString jsonMetni(const QJsonObject &degerler)
{
    return QString::fromUtf8(QJsonDocument(degerler).toJson(QJsonDocument::Compact));
}

static Alanlar yeniKayit(const OzelEkranTanim &tanim, const QJsonObject &temiz)
{
    return {{"ekran_kod", tanim.kod}, {"veri", jsonMetni(temiz)}, {"tanim_surum", tanim.surum}};
}

static QJsonObject degerleri(const QJsonValue &veri)
{
    // Empty or unreadable text gives an empty object, so a record whose values were cleared by sil
    // simply has no fields.
    return QJsonDocument::fromJson(veri.toString().toUtf8()).object();
}

static QJsonObject denetle(const OzelEkranTanim &tanim, const QJsonObject &degerler)
{
    // Cleaning comes first, so the rules are checked on exactly what will be stored.
    const QJsonObject temiz = tanim.temizle(degerler);
    if (const QString neden = tanim.dogrula(temiz); !neden.isNull())
        throw KuralHatasi(neden);
    return temiz;
}

// What becomes of a stored record. One that was saved with a newer description keeps the fields that this device
// doesn't know yet.
static Alanlar degisenKayit(const OzelEkranTanim &tanim, const Satir &eski, const QJsonObject &degisenler,
                            const QJsonObject &eksikler)
{
    const QJsonObject eskiler = degerleri(eski.metin("veri"));
    QJsonObject degerler = eskiler;
    // Defaults only fill keys that the stored record lacks; the user's changes then overwrite
    // whatever is there, even with null.
    for (auto e = eksikler.begin(); e != eksikler.end(); ++e)
        if (!degerler.contains(e.key()))
            degerler.insert(e.key(), e.value());
    for (auto d = degisenler.begin(); d != degisenler.end(); ++d)
        degerler.insert(d.key(), d.value());

    QJsonObject yeniler = denetle(tanim, degerler);
    const int surum = int(eski.sayi("tanim_surum"));
    // If the record has version 5 and this device knows 3, fields unknown to version 3 are put
    // back from the old values, and the version stays 5.
    if (surum > tanim.surum)
        for (auto e = eskiler.begin(); e != eskiler.end(); ++e)
            if (!tanim.alan(e.key()))
                yeniler.insert(e.key(), e.value());
    Alanlar sonuc{{"tanim_surum", std::max(surum, tanim.surum)}};
    if (yeniler != eskiler) // another order of the same values is no change
        sonuc.append({"veri", jsonMetni(yeniler)});
    return sonuc;
}

// What is sent when another device has changed the record before: its values with our changes on top, as long as the
// two don't say different things of one field. Formulas follow from the rest.
static std::optional<QJsonObject> birlestir(const std::optional<OzelEkranTanim> &tanim, const QJsonObject &onceki,
                                            const QJsonObject &alanlar, const QJsonObject &sunucuda)
{
    const QJsonObject eskiler = degerleri(onceki["veri"]);
    const QJsonObject bizim = degerleri(alanlar["veri"]);
    QJsonObject degerler = degerleri(sunucuda["veri"]);
    // Old keys bring in fields we removed, our keys those we added. A name that comes twice does
    // no harm: by then both sides are equal.
    for (const QString &ad : eskiler.keys() + bizim.keys()) {
        const OzelAlan *alan = tanim ? tanim->alan(ad) : nullptr;
        const QJsonValue yeni = bizim.value(ad);
        const QJsonValue onlarin = degerler.value(ad);
        if (yeni == eskiler.value(ad) || yeni == onlarin || (alan && alan->tur == OzelTur::formul))
            continue;
        // With 5 before and 7 from us, a server value of 5 becomes 7 and one of 7 stays. A 6 means
        // both sides changed the field, so there is no merge.
        if (onlarin != eskiler.value(ad))
            return {};
        degerler.insert(ad, yeni); // one that was taken away is removed by this
    }
    try {
        const auto surum = [](const QJsonObject &kayit) { return kayit["tanim_surum"].toVariant().toInt(); };
        // Without a description the formulas can't be calculated, so their fields were merged like
        // the others.
        return QJsonObject{{"veri", jsonMetni(tanim ? tanim->hesapla(degerler) : degerler)},
                           {"tanim_surum", std::max(surum(alanlar), surum(sunucuda))}};
    } catch (const FormulHatasi &) {
        return {};
    }
}

OzelKayitServisi::OzelKayitServisi(Kap &kap) : Servis(kap)
{
    // Runs whenever a merge is needed and looks up the description then, so `kap` must outlive the
    // handler.
    senkronSaglayici(kap).birlestiriciler[tablo] = [&kap](const QJsonObject &onceki, const QJsonObject &alanlar,
                                                          const QJsonObject &sunucuda) {
        return birlestir(ozelEkranSaglayici(kap, sunucuda["ekran_kod"].toString()).deger(), onceki, alanlar, sunucuda);
    };
}

Gorev<QString> OzelKayitServisi::kaydet(OzelEkranTanim tanim, QJsonObject degisenler, QString id, QJsonObject eksikler)
{
    if (id.isEmpty()) {
        // Checked before the operation begins, so a broken rule stops it with nothing written.
        const Alanlar yeni = yeniKayit(tanim, denetle(tanim, degisenler));
        co_return co_await yazici.islem(tanim.ad + ": kayıt eklendi", [=](IslemKurucu &k) -> Gorev<QString> {
            co_return co_await k.ekle(tablo, yeni);
        });
    }
    co_return co_await yazici.islem(tanim.ad + ": kayıt güncellendi", [=](IslemKurucu &k) -> Gorev<QString> {
        // Read inside the same operation as the update, so changes made since the form was opened
        // are kept.
        const Satir eski = co_await k.canli(tablo, id, "Kayıt bulunamadı; bu arada silinmiş olabilir.");
        co_await k.guncelle(tablo, id, degisenKayit(tanim, eski, degisenler, eksikler));
        co_return id;
    });
}

Gorev<> OzelKayitServisi::sil(OzelEkranTanim tanim, QString id)
{
    co_await yazici.islem(tanim.ad + ": kayıt silindi", [=](IslemKurucu &k) -> Gorev<> {
        // A deleted record has no values: so the service notices when another device corrects it without knowing.
        if (co_await k.veritabani.satirOku(tablo, id))
            co_await k.guncelle(tablo, id, {{"veri", QString()}});
        // Has to follow the update, which needs the row to be there still.
        co_await k.sil(tablo, id);
    });
}

Gorev<int> OzelKayitServisi::topluEkle(OzelEkranTanim tanim, QList<QJsonObject> kayitlar,
                                       std::function<void(int)> eklendi)
{
    // Each slice is an operation of its own: 250 records go as 100, 100 and 50, and an error in
    // the last leaves the first 200 written.
    constexpr int dilim = 100;
    // Taken once, so that every slice names the session in which the import began.
    const int oturumNo = yazici.oturumNo();
    int biten = 0;
    while (biten < kayitlar.size()) {
        QList<Alanlar> yeniler;
        // Only cleans and doesn't validate; the caller must pass records that have already been
        // through dogrula, as cevir does.
        for (const QJsonObject &kayit : kayitlar.mid(biten, dilim))
            yeniler << yeniKayit(tanim, tanim.temizle(kayit));
        const QString ozet = tanim.ad + u": Excel'den %1 kayıt"_s.arg(yeniler.size());
        co_await yazici.islem(
            ozet,
            [yeniler](IslemKurucu &k) -> Gorev<> {
                for (const Alanlar &yeni : yeniler)
                    co_await k.ekle(tablo, yeni);
            },
            oturumNo);
        biten += int(yeniler.size());
        if (eklendi)
            eklendi(biten);
    }
    co_return biten;
}
