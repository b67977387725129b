#include "cari_onerici.h"

#include "ekstre_oku.h"
#include "moduller/cari/cari_servisi.h"

#include <QRegularExpression>

using namespace banka;

static const QSet<QString> herAddaki{"ltd",     "sti",        "as",        "a",      "s",       "sirketi",  "sirket",
                                     "ticaret", "tic",        "sanayi",    "san",    "limited", "anonim",   "ve",
                                     "insaat",  "gida",       "pazarlama", "turizm", "tur",     "otomotiv", "nakliyat",
                                     "ithalat", "ihracat",    "ith",       "ihr",    "paz",     "ins",      "teknoloji",
                                     "yazilim", "hizmetleri", "urunleri",  "test",   "firma"};

static QSet<QString> sayilari(const QString &metin)
{
    static const QRegularExpression sayi("(?<![0-9])0*([0-9]{1,3})(?![0-9])"); // longer ones are the bank's own
    QSet<QString> sonuc;
    for (const auto &e : sayi.globalMatch(metin))
        sonuc << e.captured(1);
    return sonuc;
}

static QString bitisik(const QString &metin) { return sadeMetin(metin).remove(u' '); }

CariOnerici::CariOnerici(const Satirlar &cariler)
{
    for (const Satir &c : cariler) {
        const QString id = c.metin("id");
        for (const char *sutun : {"vergi_no", "tc_kimlik_no"})
            if (const QString no = c.metin(sutun).trimmed(); no.size() >= 10)
                numaralar.insert(no, id);
        if (const QString iban = bitisik(c.metin("iban")); iban.size() >= 16) {
            ibanlar.insert(iban, id);
            ibanBoylari << iban.size();
        }
        QStringList kelimeler;
        for (const QString &k : sadeMetin(cariAdi(c)).split(u' '))
            if (k.size() >= 3 && !herAddaki.contains(k))
                kelimeler << k;
        if (!kelimeler.isEmpty())
            adlar.insert(kelimeler[0], {kelimeler.value(1), sayilari(cariAdi(c)), id});
    }
}

static QString tekBasina(const QSet<QString> &idler) { return idler.size() == 1 ? *idler.begin() : QString(); }

QString CariOnerici::cariOner(const QString &aciklama) const
{
    QSet<QString> kesin;
    const auto ekle = [](QSet<QString> &idler, const QMultiHash<QString, QString> &kimler, const QString &aranan) {
        for (auto [bas, son] = kimler.equal_range(aranan); bas != son; ++bas)
            idler << *bas;
    };
    static const QRegularExpression uzunSayi("[0-9]{10,}");
    for (const auto &sayi : uzunSayi.globalMatch(aciklama))
        ekle(kesin, numaralar, sayi.captured());
    const QString sade = sadeMetin(aciklama);
    const QString hepsi = QString(sade).remove(u' ');
    for (const qsizetype boy : ibanBoylari)
        for (qsizetype i = 0; i + boy <= hepsi.size(); ++i) // some cards leave out the country
            ekle(kesin, ibanlar, hepsi.mid(i, boy));
    if (!kesin.isEmpty())
        return tekBasina(kesin);

    const QStringList kelimeler = sade.split(u' ');
    const QSet<QString> sayilar = sayilari(aciklama);
    QSet<QString> ikiKelimeli;
    QSet<QString> tekKelimeli;
    for (const QString &kelime : kelimeler)
        for (auto [ad, son] = adlar.equal_range(kelime); ad != son; ++ad) {
            if (!sayilar.isEmpty() && !sayilar.contains(ad->sayilar))
                continue;
            if (ad->ikinci.isEmpty())
                tekKelimeli << ad->id;
            else if (kelimeler.contains(ad->ikinci))
                ikiKelimeli << ad->id;
        }
    return tekBasina(ikiKelimeli.isEmpty() ? tekKelimeli : ikiKelimeli);
}
