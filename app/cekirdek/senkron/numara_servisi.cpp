#include "numara_servisi.h"

#include "../api/gecersiz_yanit.h"
#include "../api/sunucu_saati.h"
#include "../bekleme.h"
#include "taslak_numara.h"

using namespace Qt::StringLiterals;

static constexpr int yenilemeOrani = 5; // a new block is asked for when less than a fifth is left

// Blocks of this company and type that may be used today. A key that ends in four digits is bound to that year.
#define GECERLI_BLOKLAR                                                                                                \
    "FROM yerel_numara_bloklari WHERE sirket_id = ? AND belge_tur = ? "                                                \
    "AND (anahtar NOT GLOB '*[0-9][0-9][0-9][0-9]' OR substr(anahtar, -4) = ?)"

static QVariantList blokDegerleri(const QString &sirketId, const QString &belgeTur)
{
    return {sirketId, belgeTur, QString::number(QDate::currentDate().year())};
}

static qint64 kalan(VtDosyasi &d, const QVariantList &degerler)
{
    return (*d.tek("SELECT COALESCE(SUM(bitis - COALESCE(son_kullanilan, baslangic - 1)), 0) " GECERLI_BLOKLAR,
                   degerler))[0]
        .toLongLong();
}

struct Numara {
    QString metin; // empty when no block is left
    bool azaldi = false;
};

static Numara bloktanAl(VtDosyasi &d, const QVariantList &degerler)
{
    const auto blok = d.tek("SELECT *, COALESCE(son_kullanilan, baslangic - 1) + 1 AS sira " GECERLI_BLOKLAR
                            " AND COALESCE(son_kullanilan, baslangic - 1) < bitis ORDER BY baslangic LIMIT 1",
                            degerler);
    if (!blok)
        return {};
    const qint64 sira = blok->sayi("sira");
    d.yaz("UPDATE yerel_numara_bloklari SET son_kullanilan = ? WHERE id = ?", {sira, (*blok)["id"]},
          "yerel_numara_bloklari");
    const qint64 boy = blok->sayi("bitis") - blok->sayi("baslangic") + 1;
    return {blok->metin("anahtar") + QString::number(sira).rightJustified(blok->sayi("hane"), u'0'),
            kalan(d, degerler) * yenilemeOrani < boy};
}

QString taslakNumaraVer(VtDosyasi &d, QString cihazId)
{
    const qint64 sayac = d.ayarOku("taslak_sayac").toLongLong() + 1;
    d.ayarYaz("taslak_sayac", QString::number(sayac));
    d.degisti("yerel_numara_bloklari"); // a number has been given, if without a block; see NumaraIzi
    return u"TASLAK-%1-%2"_s.arg(cihazId.remove(u'-').right(4).toUpper()).arg(sayac);
}

NumaraServisi::NumaraServisi(YerelVeritabani &veritabani, ApiIstemci &api, std::function<QString()> sirketIdOku,
                             std::function<QString()> cihazIdOku)
    : veritabani(veritabani)
    , api(api)
    , sirketIdOku(std::move(sirketIdOku))
    , cihazIdOku(std::move(cihazIdOku))
    , sabirSonu(QDeadlineTimer::Forever)
{
}

Gorev<> NumaraServisi::hazirla(QString belgeTur, int adet)
{
    if (gorev::yazimda())
        co_return;
#ifndef QT_NO_DEBUG
    hazirlananlar[belgeTur] += adet;
#endif
    const int no = api.oturumNo;
    const QVariantList degerler = blokDegerleri(sirketIdOku(), belgeTur);
    qint64 onceki = -1;
    while (true) {
        const qint64 simdiki = co_await veritabani.kisaOkuma([=](VtDosyasi &d) { return kalan(d, degerler); });
        if (simdiki >= adet || simdiki == onceki) // a block that does not help is not asked for again
            co_return;
        onceki = simdiki;
        const QFuture<void> istek = blokIstegi(belgeTur);
        if (sabirSonu.isForever()) // otherwise it has kept somebody waiting already and still gives no answer
            sabirSonu.setRemainingTime(sabir);
        if (!co_await sonunaKadar(istek, sabirSonu)) { // it goes on, for the next save
            api.ayniOturum(no);
            co_return;
        }
        try {
            co_await istek;
        } catch (const ApiHatasi &hata) {
            if (!hata.yanitsiz() || hata.oturumDegisti()) // a number now would be one for another company
                throw;
            co_return;
        }
    }
}

Gorev<QString> NumaraServisi::sonraki(QString belgeTur)
{
    const QVariantList degerler = blokDegerleri(sirketIdOku(), belgeTur);
    co_await hazirla(belgeTur);
    const Numara numara = co_await veritabani.isle([=, cihazId = cihazIdOku()](VtDosyasi &d) {
        const Numara n = bloktanAl(d, degerler);
        return n.metin.isEmpty() ? Numara{taslakNumaraVer(d, cihazId)} : n;
    });
#ifndef QT_NO_DEBUG
    if (--hazirlananlar[belgeTur] < 0) {
        hazirlananlar[belgeTur] = 0;
        if (taslakNumara(numara.metin))
            qWarning("a draft number without need: call hazirla(\"%s\") before the write", qPrintable(belgeTur));
    }
#endif
    if (numara.azaldi)
        gorev::yazimDisinda([&] { (void)arkadaIste(belgeTur); });
    co_return numara.metin;
}

Gorev<QString> NumaraServisi::bosKod(QString belgeTur, QString tablo)
{
    QString kod;
    do
        kod = co_await sonraki(belgeTur);
    while (co_await kodKullaniliyor(sirketIdOku(), tablo, kod));
    co_return kod;
}

QFuture<bool> NumaraServisi::kodKullaniliyor(const QString &sirketId, const QString &tablo, const QString &kod,
                                             const QString &kendisi)
{
    return veritabani.kisaOkuma([=](VtDosyasi &d) {
        const auto baska = d.tek("SELECT id FROM " + tablo.toUtf8() +
                                     " WHERE +sirket_id = ? AND kod = ? AND silindi = 0 AND id IS NOT ?",
                                 {sirketId, kod, kendisi});
        return baska.has_value();
    });
}

Gorev<> NumaraServisi::arkadaIste(QString belgeTur)
{
    try {
        co_await veritabani.bosalt(); // no request while a write is open
        co_await blokIste(belgeTur);
    } catch (const std::exception &) { // the next number asks again
    }
}

Gorev<> NumaraServisi::blokIste(QString belgeTur) { co_await blokIstegi(belgeTur); }

QFuture<void> NumaraServisi::blokIstegi(const QString &belgeTur)
{
    const QString sirketId = sirketIdOku(); // the company may be another one when the answer comes
    const QString anahtar = sirketId + u'/' + belgeTur;
    if (const QFuture<void> suren = istekler.value(anahtar); suren.isRunning())
        return suren;

    return *istekler.insert(anahtar, beraber(blokAl(sirketId, belgeTur)));
}

// Where this computer's clock is in another year than the server's, a block of the server's year lies here unused until
// the clock is right. Each further one would tear a gap into the series.
static Gorev<bool> bosunaIstenir(YerelVeritabani &veritabani, QString sirketId, QString belgeTur)
{
    const int yil = sunucuSaati().date().year();
    if (yil == QDate::currentDate().year())
        co_return false;
    co_return co_await veritabani.kisaOkuma([=](VtDosyasi &d) {
        const auto blok = d.tek("SELECT 1 FROM yerel_numara_bloklari WHERE sirket_id = ? AND belge_tur = ?"
                                " AND substr(anahtar, -4) = ? AND COALESCE(son_kullanilan, baslangic - 1) < bitis",
                                {sirketId, belgeTur, QString::number(yil)});
        return blok.has_value();
    });
}

static Gorev<> blokGetir(ApiIstemci &api, YerelVeritabani &veritabani, QString sirketId, QString belgeTur)
{
    const int oturumNo = api.oturumNo;
    if (co_await bosunaIstenir(veritabani, sirketId, belgeTur))
        co_return;
    api.ayniOturum(oturumNo); // the server gives a block of the company that is open now
    const QJsonObject blok = co_await api.post("senkron/numara-blogu", QJsonObject{{"belge_tur", belgeTur}});
    const qint64 hane = blok["hane"].toInteger(-1);
    const qint64 baslangic = blok["baslangic"].toInteger(-1);
    const qint64 bitis = blok["bitis"].toInteger(-1);
    if (!blok["id"].isString() || !blok["anahtar"].isString() || hane < 0 || hane > 20 || baslangic < 0 ||
        bitis < baslangic || bitis >= 1'000'000'000'000'000)
        throw gecersizYanit();
    co_await veritabani.isle([=](VtDosyasi &d) {
        d.satirYaz("yerel_numara_bloklari", {{"id", blok["id"].toString()},
                                             {"sirket_id", sirketId},
                                             {"belge_tur", belgeTur},
                                             {"anahtar", blok["anahtar"].toString()},
                                             {"onek", blok["onek"].toString()},
                                             {"hane", hane},
                                             {"baslangic", baslangic},
                                             {"bitis", bitis}});
    });
}

Gorev<> NumaraServisi::blokAl(QString sirketId, QString belgeTur)
{
    std::exception_ptr hata;
    try {
        co_await blokGetir(api, veritabani, sirketId, belgeTur);
    } catch (const std::exception &) {
        hata = std::current_exception();
    }
    sabirSonu = QDeadlineTimer(QDeadlineTimer::Forever);
    if (hata) // for whoever waits
        std::rethrow_exception(hata);
}
