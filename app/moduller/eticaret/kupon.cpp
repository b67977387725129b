/*
 * Puts a coupon's JSON into the words and the state shown for it. The functions keep nothing
 * between calls. Numbers that are missing or can't be read count as zero, and parts without
 * content are left out of the joined texts.
 */
#include "kupon.h"

#include "cekirdek/json.h"
#include "ortak/json_listesi.h"
#include "temel/bicim.h"

static Ondalik sayi(const QJsonObject &k, const char *alan)
{
    return Bicim::ondalikCoz(k[QLatin1String(alan)].toVariant()).value_or(Ondalik());
}

static QString gun(const QJsonObject &k, const char *alan) // a calendar day, in no time zone
{
    return alanMetni(k, alan).left(10);
}

QString kupon::degeri(const QJsonObject &k)
{
    QStringList sonuc;
    // Decimals appear only where a percentage has some: 10 gives "%10 indirim", 12.5 gives "%12,50
    // indirim". Whatever isn't "yuzde" is an amount in TL.
    if (const Ondalik deger = sayi(k, "deger"); deger.pozitif())
        sonuc << (alanMetni(k, "tur") == "yuzde" ? '%' + Bicim::tutar(deger, deger == deger.kes() ? 0 : 2) + " indirim"
                                                 : Bicim::tutar(deger) + " TL indirim");
    if (json::bayrak(k["ucretsiz_kargo"]))
        sonuc << "kargo bedava";
    if (const Ondalik enAz = sayi(k, "min_tutar"); enAz.pozitif())
        sonuc << Bicim::tutar(enAz) + " TL ve üzeri";
    return sonuc.join(" · ");
}

QString kupon::suresi(const QJsonObject &k)
{
    const QString baslangic = gun(k, "baslangic");
    const QString bitis = gun(k, "bitis");
    if (baslangic.isEmpty() && bitis.isEmpty())
        return "Süresiz";
    const auto yazi = [](const QString &g) { return g.isEmpty() ? QString("…") : Bicim::tarih(g); };
    return yazi(baslangic) + " – " + yazi(bitis);
}

QString kupon::ayrintilari(const QJsonObject &k)
{
    const QString sinir = alanMetni(k, "sinir");
    const QString kullanilan = QString::number(qint64(k["kullanilan"].toVariant().toDouble()));
    QStringList sonuc{alanMetni(k, "aciklama"), suresi(k),
                      "Kullanım: " + kullanilan + (sinir.isEmpty() ? QString() : " / " + sinir),
                      json::bayrak(k["kisi_basi"]) ? "kişi başı 1 kez" : ""};
    // An empty note or condition would otherwise leave two separators in a row.
    sonuc.removeAll(QString());
    return sonuc.join(" · ");
}

kupon::Durum kupon::durumu(const QJsonObject &k, QDate bugun)
{
    // Being switched off goes before the date, so such a coupon is never reported as expired.
    if (!json::bayrak(k["aktif"]))
        return Durum::pasif;
    const QString bitis = gun(k, "bitis");
    // Compares days as text, strictly: an end of 2026-09-30 is still active on that day and
    // expired on 2026-10-01. No end means no expiry.
    return !bitis.isEmpty() && bitis < Bicim::sunucuTarih(bugun) ? Durum::suresiDoldu : Durum::aktif;
}
