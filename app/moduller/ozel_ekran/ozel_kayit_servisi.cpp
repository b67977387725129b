#include "ozel_kayit_servisi.h"

#include <QJsonDocument>

using namespace Qt::StringLiterals;

static const QString tablo = u"ozel_kayitlar"_s;

static QString jsonMetni(const QJsonObject &degerler)
{
    return QString::fromUtf8(QJsonDocument(degerler).toJson(QJsonDocument::Compact));
}

static Alanlar yeniKayit(const OzelEkranTanim &tanim, const QJsonObject &temiz)
{
    return {{u"ekran_kod"_s, tanim.kod}, {u"veri"_s, jsonMetni(temiz)}, {u"tanim_surum"_s, tanim.surum}};
}

static QJsonObject denetle(const OzelEkranTanim &tanim, const QJsonObject &degerler)
{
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
    const QJsonObject eskiler = QJsonDocument::fromJson(eski.metin("veri").toUtf8()).object();
    QJsonObject degerler = eskiler;
    for (auto e = eksikler.begin(); e != eksikler.end(); ++e)
        if (!degerler.contains(e.key()))
            degerler.insert(e.key(), e.value());
    for (auto d = degisenler.begin(); d != degisenler.end(); ++d)
        degerler.insert(d.key(), d.value());

    QJsonObject yeniler = denetle(tanim, degerler);
    const int surum = int(eski.sayi("tanim_surum"));
    if (surum > tanim.surum)
        for (auto e = eskiler.begin(); e != eskiler.end(); ++e)
            if (!tanim.alan(e.key()))
                yeniler.insert(e.key(), e.value());
    Alanlar sonuc{{u"tanim_surum"_s, std::max(surum, tanim.surum)}};
    if (yeniler != eskiler) // another order of the same values is no change
        sonuc.append({u"veri"_s, jsonMetni(yeniler)});
    return sonuc;
}

Gorev<QString> OzelKayitServisi::kaydet(OzelEkranTanim tanim, QJsonObject degisenler, QString id, QJsonObject eksikler)
{
    if (id.isEmpty()) {
        const Alanlar yeni = yeniKayit(tanim, denetle(tanim, degisenler));
        co_return co_await yazici.islem(tanim.ad + u": kayıt eklendi"_s, [=](IslemKurucu &k) -> Gorev<QString> {
            co_return co_await k.ekle(tablo, yeni);
        });
    }
    co_return co_await yazici.islem(tanim.ad + u": kayıt güncellendi"_s, [=](IslemKurucu &k) -> Gorev<QString> {
        const Satir eski = co_await k.canli(tablo, id, u"Kayıt bulunamadı; bu arada silinmiş olabilir."_s);
        co_await k.guncelle(tablo, id, degisenKayit(tanim, eski, degisenler, eksikler));
        co_return id;
    });
}

Gorev<> OzelKayitServisi::sil(OzelEkranTanim tanim, QString id)
{
    co_await yazici.islem(tanim.ad + u": kayıt silindi"_s,
                          [=](IslemKurucu &k) -> Gorev<> { co_await k.sil(tablo, id); });
}

Gorev<int> OzelKayitServisi::topluEkle(OzelEkranTanim tanim, QList<QJsonObject> kayitlar,
                                       std::function<void(int)> eklendi)
{
    constexpr int dilim = 100;
    const int oturumNo = yazici.oturumNo();
    int biten = 0;
    while (biten < kayitlar.size()) {
        QList<Alanlar> yeniler;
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
