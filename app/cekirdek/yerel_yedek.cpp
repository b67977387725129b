/*
 * Streams the synced tables into a zip archive: a CSV for each table that has rows, one JSON with
 * all of them, and a text with the counts. olustur runs this as a read job inside one transaction.
 * yedekle goes from table to table, and tabloYaz reads each row once and appends it to both
 * formats, which grow in temporary files until the archive takes them. The archive itself is built
 * in a temporary directory and goes to the user's path only once it is complete.
 */
#include "yerel_yedek.h"

#include "dosya_yaz.h"
#include "hatalar.h"
#include "json.h"
#include "temel/bicim.h"
#include "zip.h"

#include <QDir>
#include <QRegularExpression>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

namespace {
// A file of the archive while it grows. It waits on the disk, since a large company is longer than the memory.
class Parca {
public:
    Parca() : dosya(std::make_unique<QTemporaryFile>()) { dosya->open(); }
    void yaz(const QByteArray &veri) { dosya->write(veri); }
    std::unique_ptr<QIODevice> bitir()
    {
        // The last bytes may still be in the buffer, so the error is asked for after the flush.
        if (!dosya->flush() || dosya->error() != QFileDevice::NoError)
            throw MesajliHata("Yedek için geçici dosya yazılamadı: " + dosya->errorString());
        // The caller owns the file from here and the part is spent: dosya is null, so yaz must not
        // follow.
        return std::move(dosya);
    }

private:
    std::unique_ptr<QTemporaryFile> dosya;
};
} // namespace

// A spreadsheet program would run such a text, and it may come from outside. Amounts and telephone numbers are none.
static bool formul(std::string_view metin)
{
    // "+90 (212)" and "-12.50" pass, while "-1+A1" counts as a formula for its second plus. A lone
    // "-" passes too.
    if (metin.starts_with('+') || metin.starts_with('-'))
        return metin.find_first_not_of("0123456789 .,()/-", 1) != metin.npos;
    return metin.find_first_of("=@\t\r") == 0;
}

static void csvYaz(QByteArray &cikti, const QVariant &deger)
{
    QByteArray metin = deger.toString().toUtf8();
    if (formul({metin.constData(), size_t(metin.size())}))
        metin.prepend('\'');
    // The apostrophe is already in, so it lands inside the quotes: =A1;B becomes "'=A1;B". Inner
    // quotes are doubled, and a bare semicolon would start a new column.
    if (metin.contains(';') || metin.contains('"') || metin.contains('\r') || metin.contains('\n'))
        metin = '"' + metin.replace('"', "\"\"") + '"';
    cikti += metin;
}

// Gives the number of rows. A table without any leaves no trace.
static qint64 tabloYaz(VtDosyasi &d, const TabloTanimi &tablo, Parca &csv, Parca &json, bool ilkTablo)
{
    QByteArrayList adlar;
    for (const SutunTanimi &s : tablo.sutunlar)
        adlar << s.ad.toUtf8();

    qint64 sayi = 0;
    d.gez("SELECT " + adlar.join(", ") + " FROM " + tablo.ad.toUtf8(), {}, [&](const Satir &satir) {
        // Headings and the opening of the JSON list wait for the first row, which is how an empty
        // table leaves nothing behind. The leading bytes are the UTF-8 mark, by which Excel
        // recognises the encoding.
        if (sayi++ == 0) {
            csv.yaz("\xEF\xBB\xBF" + adlar.join(';') + '\n');
            json.yaz((ilkTablo ? "\"" : ",\"") + tablo.ad.toUtf8() + "\":[{");
        } else {
            json.yaz(",{");
        }
        QByteArray csvSatiri;
        QByteArray jsonSatiri;
        for (qsizetype i = 0; i < adlar.size(); ++i) {
            const QVariant &deger = satir[int(i)];
            csvYaz(csvSatiri, deger);
            csvSatiri += i + 1 < adlar.size() ? ';' : '\n';
            jsonSatiri += (i ? ",\"" : "\"") + adlar[i] + "\":";
            json::degerYaz(jsonSatiri, deger);
        }
        csv.yaz(csvSatiri);
        json.yaz(jsonSatiri + '}');
    });
    if (sayi)
        json.yaz("]");
    return sayi;
}

static YerelYedek::KayitSayilari yedekle(VtDosyasi &d, const QString &arsiv, const QString &musteriNo,
                                         const QString &unvan)
{
    const QString an = Bicim::isoAn(QDateTime::currentDateTime());
    YerelYedek::KayitSayilari sayilari;
    ZipYazici zip(arsiv);
    Parca json;
    // The closing brace is cut off so that the tables can follow inside the same object; the "}}"
    // after the loop closes both.
    json.yaz(json::nesne({{"bicim", 1}, {"musteri_no", musteriNo}, {"unvan", unvan}, {"olusturma", an}}).chopped(1) +
             ",\"tablolar\":{");
    QString sayilar;
    for (const TabloTanimi *tablo : YerelVeritabani::senkronTablolari()) {
        Parca csv;
        // The list of counts stays empty until a table had rows, so empty tables at the start
        // cause no stray comma.
        const qint64 sayi = tabloYaz(d, *tablo, csv, json, sayilari.isEmpty());
        if (!sayi)
            continue;
        zip.ekle(u"tablolar/%1.csv"_s.arg(tablo->ad), csv.bitir());
        sayilari.append({tablo->ad, sayi});
        sayilar += u"  %1: %2\r\n"_s.arg(tablo->ad).arg(sayi);
    }
    json.yaz("}}");
    zip.ekle("veriler.json", json.bitir());

    // One call of arg fills in all three values, so a "%2" within the company's name stays as it
    // is.
    const QString benioku =
        u"Zelmora — bilgisayardaki verilerin yedeği\r\n"
        "Firma: %1 (%2)\r\n"
        "Tarih: %3\r\n"
        "\r\n"
        "\"tablolar\" klasöründeki her dosya Excel ile açılabilir (ör. cariler.csv, stoklar.csv, belgeler.csv = "
        "faturalar).\r\n"
        "veriler.json tüm verinin tek dosyadaki kopyasıdır; gerektiğinde Zelmora destek ekibi bu dosyadan verilerinizi "
        "geri yükleyebilir.\r\n"
        "Bu dosya işletmenizin tüm kayıtlarını içerir: güvenli bir yerde (USB bellek, harici disk) saklayın, "
        "başkasıyla "
        "paylaşmayın.\r\n"
        "\r\n"
        "Tablo ve kayıt sayıları:\r\n"_s.arg(unvan, musteriNo, QString(an).replace(u'T', u' '));
    zip.ekle("OKU_BENI.txt", (benioku + (sayilar.isEmpty() ? "\r\n" : sayilar)).toUtf8());
    zip.bitir();
    return sayilari;
}

QFuture<YerelYedek::KayitSayilari> YerelYedek::olustur(const QString &yol, const QString &musteriNo,
                                                       const QString &unvan)
{
    return veritabani.okumaIsi([=](VtDosyasi &d) {
        const QTemporaryDir klasor;
        QFile arsiv(klasor.filePath("yedek.zip"));
        d.komut("BEGIN"); // one moment of the books, whatever is written meanwhile
        // Nothing was written, so rolling back loses nothing; it also ends the transaction when an
        // exception leaves the job.
        const auto bitir = qScopeGuard([&] { d.geriAl(); });
        const KayitSayilari sayilari = yedekle(d, arsiv.fileName(), musteriNo, unvan);
        const QString hata = dosyaYaz(yol, arsiv, QFile::ReadOwner | QFile::WriteOwner); // they are the books
        if (!hata.isEmpty())
            throw MesajliHata(u"Yedek dosyası yazılamadı (%1): %2"_s.arg(yol, hata));
        return sayilari;
    });
}

QString YerelYedek::dosyaAdi(const QString &musteriNo, const QDateTime &an)
{
    static const QRegularExpression baska("[^A-Za-z0-9-]"); // it comes from the server and names a file
    const QString no = QString(musteriNo).replace(baska, "_");
    // Two backups within one minute get the same name; bosYol tells them apart.
    return u"Zelmora_Yedek_%1_%2.zip"_s.arg(no, an.toString(u"yyyyMMdd_HHmm"));
}

QString YerelYedek::bosYol(const QString &klasor, const QString &dosyaAdi)
{
    QDir().mkpath(klasor); // not everybody has a downloads folder
    // In the sandbox of macOS a link in a hidden folder leads to them; the user is told where the file is.
    const QString asil = QFileInfo(klasor).canonicalFilePath();
    // The canonical path is empty when the folder could not be made; the path as given serves
    // then.
    const QFileInfo istenen((asil.isEmpty() ? klasor : asil) + u'/' + dosyaAdi);
    QString yol = istenen.filePath();
    // If a.zip exists, a_2.zip is tried, then a_3.zip. Each try starts from the wanted name, so
    // the numbers don't pile up.
    for (int i = 2; QFileInfo::exists(yol); ++i)
        yol = istenen.path() + u'/' + istenen.completeBaseName() + u'_' + QString::number(i) + u'.' + istenen.suffix();
    return yol;
}
