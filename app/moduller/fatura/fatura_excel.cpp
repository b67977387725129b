/*
 * Turns row numbers of documents into the rows of a flat sheet. faturaExcelVerisi goes through
 * them in portions, belgeleriOku fetches the documents, lines and account movements of a portion
 * with one query each, and belgeYaz lays them out. Cells belong to columns by position alone, so
 * the headings and the functions that produce cells have to change together. Rows of documents in
 * a foreign currency are longer than the others, and that length decides at the end whether the
 * currency columns stay.
 */
#include "fatura_excel.h"

#include "belge_durumu.h"
#include "fatura_turleri.h"
#include "ortak/disa_aktar/xlsx.h"
#include "ortak/sorgu.h"
#include "temel/bicim.h"

#include <span>

static constexpr size_t parca = 400; // documents that are read at once
// These columns are cut off from the end, so they have to stay the last ones in excelSutunlari.
static constexpr int dovizSutunlari = 2;

// ---------------------------------------------------------------- columns
namespace {
struct Sozler {
    QString taraf;
    QString vade;
    QString odenen;
    QString hesap;
    QString odemeTarihi;
};
} // namespace

// An empty kind means a mixed list, whose headings have to fit sales and purchases alike.
static Sozler sozler(const QString &tur)
{
    if (tur.isEmpty())
        return {"Cari", "Vade tarihi", "Toplam tahsil edilen / ödenen", "Tahsilat / ödeme hesabı",
                "Tahsilat / ödeme tarihi"};
    if (satisYonu(tur))
        return {"Müşteri", "Son tahsilat tarihi", "Toplam tahsil edilen", "Tahsilatın yapıldığı hesap",
                "Tahsilatın yapıldığı tarih"};
    return {"Tedarikçi", "Son ödeme tarihi", "Toplam ödenen", "Ödemenin yapıldığı hesap", "Ödemenin yapıldığı tarih"};
}

// The order is a contract with belgeYaz: 12 cells of the document, 6 of sums and payments, 10 of
// the line, 3 closing ones and 2 for the currency, 33 together. A column added here without its
// cell shifts everything to the right of it.
static QList<RaporSutunu> excelSutunlari(const QString &tur)
{
    const Sozler s = sozler(tur);
    const auto metin = [](const QString &baslik, double genislik) {
        return RaporSutunu{.baslik = baslik, .genislik = genislik};
    };
    const auto sayi = [](const QString &baslik, double genislik = 14) {
        return RaporSutunu{.baslik = baslik, .sayisal = true, .genislik = genislik};
    };
    const auto tarih = [](const QString &baslik) {
        return RaporSutunu{.baslik = baslik, .genislik = 20, .uzunTarih = true};
    };
    return {
        tarih("Düzenleme tarihi"),
        metin("Fatura türü", 16),
        metin(s.taraf, 36),
        metin(s.taraf + " Kısa Adı", 24),
        metin("Fatura ismi", 32),
        metin("Fatura seri", 11),
        metin("Fatura sıra", 20),
        metin("Kategori", 16),
        metin(s.taraf + " vergi dairesi", 22),
        metin(s.taraf + " vergi numarası", 22),
        metin("Gönderim adresi", 40),
        tarih(s.vade),
        sayi("Ara toplam"),
        sayi("Toplam KDV"),
        sayi("Genel Toplam"),
        sayi(s.odenen, 20),
        metin(s.hesap, 26),
        tarih(s.odemeTarihi),
        metin("Ürün/hizmet", 36),
        metin("Ürün/hizmet kodu", 16),
        metin("Ürün/hizmet açıklaması", 36),
        sayi("Miktar"),
        sayi("Birim fiyatı"),
        sayi("KDV oranı"),
        sayi("KDV"),
        sayi("Tevkifat oranı"),
        sayi("Tevkifat"),
        sayi("Ürün/hizmet net tutarı", 22),
        metin(s.taraf + " kodu", 16),
        metin("Zelmora belge no", 20),
        metin("E-Belge durumu", 16),
        sayi("Döviz tutarı"),
        metin("Döviz kodu", 11),
    };
}

// ---------------------------------------------------------------- rows
static QString yazi(const Satir &s, const char *sutun) { return s.metin(sutun).trimmed(); }

static QString ilkDolu(const QStringList &metinler)
{
    const auto dolu = std::ranges::find_if(metinler, [](const QString &m) { return !m.isEmpty(); });
    return dolu == metinler.end() ? QString() : *dolu;
}

// A value that holds no valid date becomes an empty cell.
static RaporHucresi gun(const QVariant &deger)
{
    const QDate tarih = Bicim::tarihCoz(deger).date();
    return tarih.isValid() ? RaporHucresi(tarih) : RaporHucresi();
}

static QString vergiNo(const Satir &b)
{
    // The number stored with the document comes before those that the account has today.
    const QString no = ilkDolu({yazi(b, "cari_vergi_no"), yazi(b, "vergi_no"), yazi(b, "tc_kimlik_no")});
    // The substitute is only for sales that have an e-document number; a purchase or a sale
    // without one keeps an empty cell.
    const bool kimliksiz = no.isEmpty() && satisYonu(b.metin("tur")) && !yazi(b, "ebelge_no").isEmpty();
    return kimliksiz ? "11111111111" : no; // what an e-Arşiv invoice to somebody without a number carries
}

// What was paid, from which accounts, and when last. The document's own posting stands on the other side.
static QList<RaporHucresi> odemeHucreleri(const QString &tur, const Satirlar &hareketler)
{
    Ondalik toplam;
    QStringList hesaplar;
    RaporHucresi son;
    for (const Satir &h : hareketler) {
        // Payments stand in the credit of a customer and in the debit of a supplier. For a sale of
        // 1200 with postings of 1200 in debit and 500 and 700 in credit, the first is skipped and
        // the sum is 1200.
        const Ondalik tutar = ond(h[satisYonu(tur) ? "alacak" : "borc"]);
        if (!tutar.pozitif())
            continue;
        toplam += tutar;
        if (const QString hesap = yazi(h, "hesap"); !hesap.isEmpty() && !hesaplar.contains(hesap))
            hesaplar << hesap;
        // The movements come ordered by date, so the last one that counts is the latest.
        son = gun(h["tarih"]);
    }
    // An unpaid document still needs its three cells, or the line cells would move to the left.
    if (toplam.sifir())
        return {{}, {}, {}};
    return {toplam, hesaplar.join(", "), son};
}

// The withheld part is worked out from the stored VAT and the rate in percent: 200 at 50 gives
// 100. The cells must stay ten, the number that belgeYaz fills in for a document without lines.
static QList<RaporHucresi> satirHucreleri(const Satir &s)
{
    const Ondalik kdv = ond(s["kdv_tutar"]);
    const Ondalik tevkifat = ond(s["tevkifat_orani"]);
    return {yazi(s, "ad"),
            yazi(s, "kod"),
            yazi(s, "aciklama"),
            ond(s["miktar"]),
            ond(s["net_fiyat"]),
            ond(s["kdv_orani"]),
            kdv,
            tevkifat,
            (kdv * tevkifat).bol(100).y(2),
            ond(s["toplam"])};
}

static void belgeYaz(QList<QList<RaporHucresi>> &sonuc, const Satir &b, const Satirlar &satirlar,
                     const Satirlar &hareketler)
{
    const QString tur = b.metin("tur");
    const QString unvan = yazi(b, "cari_unvan");
    QStringList adres{yazi(b, "cari_adres"), yazi(b, "cari_ilce"), yazi(b, "cari_il")};
    // Parts that are missing would otherwise leave double spaces in the joined address.
    adres.removeAll(QString());
    // The name fills both the column for the title and that for the short name. The two empty
    // cells keep the places of series and category.
    const QList<RaporHucresi> bas{gun(b["tarih"]),
                                  faturaTurAdi(tur),
                                  unvan,
                                  unvan,
                                  yazi(b, "aciklama"),
                                  {},
                                  ilkDolu({yazi(b, "ebelge_no"), yazi(b, "belge_no")}),
                                  {},
                                  ilkDolu({yazi(b, "cari_vergi_dairesi"), yazi(b, "vergi_dairesi")}),
                                  vergiNo(b),
                                  adres.join(u' '),
                                  gun(b["vade"])};
    const QString durum = yazi(b, "ebelge_durum");
    const QList<RaporHucresi> son{yazi(b, "cari_kod"), yazi(b, "belge_no"),
                                  durum.isEmpty() ? QString() : ebelgeDurumMetni(durum)};
    const QString doviz = yazi(b, "doviz_kod");

    // Sums stand once for each document, so that the columns can be added up.
    QList<RaporHucresi> toplamlar{ond(b["matrah"]), ond(b["kdv_toplam"]), ond(b["genel_toplam"])};
    toplamlar += odemeHucreleri(tur, hareketler);
    // A document without lines still gets one row, so that its sums are not lost.
    for (qsizetype i = 0; i < std::max<qsizetype>(1, satirlar.size()); ++i) {
        QList<RaporHucresi> satir = bas;
        // The further rows get as many empty cells as there are sums, which keeps the columns in
        // place.
        satir += i == 0 ? toplamlar : QList<RaporHucresi>(toplamlar.size());
        satir += satirlar.isEmpty() ? QList<RaporHucresi>(10) : satirHucreleri(satirlar[i]);
        satir += son;
        // Only these rows reach 33 cells; those in lira end at 31. The code stands in each row,
        // the amount just in the first.
        if (!doviz.isEmpty())
            satir += {i == 0 ? RaporHucresi(ond(b["doviz_genel_toplam"])) : RaporHucresi(), doviz};
        sonuc << satir;
    }
}

// ---------------------------------------------------------------- reading
static QHash<QString, Satirlar> belgelereAyir(const Satirlar &satirlar)
{
    // Groups by the first column, so a query that is passed here has to select the document's id
    // first. Within a group the order of the query is kept.
    QHash<QString, Satirlar> sonuc;
    for (const Satir &s : satirlar)
        sonuc[s[0].toString()] << s;
    return sonuc;
}

static QList<QList<RaporHucresi>> belgeleriOku(VtDosyasi &d, std::span<const qint64> nolar)
{
    QByteArrayList istenen;
    for (const qint64 no : nolar)
        istenen << QByteArray::number(no);
    // The key of json_each is the position in the list, which brings the documents back in the
    // order that the caller asked for. The CROSS JOIN makes SQLite start from that list. A
    // document whose account row is missing still comes, while a row number that no longer exists
    // just drops out.
    const Satirlar belgeler = d.oku("SELECT b.*, c.kod AS cari_kod, c.vergi_no, c.tc_kimlik_no, c.vergi_dairesi"
                                    " FROM json_each(?) n CROSS JOIN belgeler b ON b.rowid = n.value"
                                    " LEFT JOIN cariler c ON c.id = b.cari_id ORDER BY n.key",
                                    {QString::fromLatin1('[' + istenen.join(',') + ']')});
    QStringList idler;
    for (const Satir &b : belgeler)
        idler << b.metin("id");
    const QString idListesi = Sorgu::idListesi(idler);
    const auto satirlar = belgelereAyir(
        d.oku("SELECT belge_id, ad, kod, aciklama, miktar, net_fiyat, kdv_orani, kdv_tutar, tevkifat_orani, toplam"
              " FROM belge_satirlari WHERE belge_id IN (SELECT value FROM json_each(?)) AND silindi = 0"
              " ORDER BY sira, id",
              {idListesi}));
    // The name of the account is the first that exists among POS, credit card, cash desk and bank
    // account. In SQLite, joining text with NULL gives NULL, so a movement without any of them
    // ends up with an empty name.
    const auto hareketler = belgelereAyir(
        d.oku("SELECT h.kaynak_id, h.tarih, h.borc, h.alacak, COALESCE(p.tanim, kk.tanim, k.ad,"
              " TRIM(b.banka_adi || ' ' || b.tanim), '') AS hesap FROM cari_hareketleri h"
              " LEFT JOIN banka_poslari p ON p.id = h.pos_id LEFT JOIN kredi_kartlari kk ON kk.id = h.kredi_karti_id"
              " LEFT JOIN kasalar k ON k.id = h.kasa_id LEFT JOIN banka_hesaplari b ON b.id = h.banka_hesap_id"
              // Also what was entered for a document later, unless it has got another account since.
              " JOIN belgeler f ON f.id = h.kaynak_id AND f.cari_id = h.cari_id"
              " WHERE h.kaynak_id IN (SELECT value FROM json_each(?)) AND h.silindi = 0"
              " ORDER BY h.tarih, h.rowid",
              {idListesi}));

    QList<QList<RaporHucresi>> sonuc;
    for (const Satir &b : belgeler)
        belgeYaz(sonuc, b, satirlar.value(b.metin("id")), hareketler.value(b.metin("id")));
    return sonuc;
}

// The list and the texts are taken by value because the coroutine still needs them after it was
// suspended. `baglanti` is a reference and has to live until the task is done.
Gorev<RaporVerisi> faturaExcelVerisi(Baglanti &baglanti, std::vector<qint64> belgeler, QString baslik, QString tur)
{
    RaporVerisi veri{.baslik = baslik, .sutunlar = excelSutunlari(tur), .yalin = true};
    const qsizetype dovizsiz = veri.sutunlar.size() - dovizSutunlari;
    bool dovizli = false;
    // With 1000 documents the portions are 0–399, 400–799 and 800–999.
    for (size_t bas = 0; bas < belgeler.size(); bas += parca) {
        const auto satirlar = co_await baglanti.okumaIsi(
            [nolar = std::vector(belgeler.begin() + qsizetype(bas),
                                 belgeler.begin() + qsizetype(std::min(bas + parca, belgeler.size())))](VtDosyasi &d) {
                return belgeleriOku(d, nolar);
            });
        // The length of a row is the only sign of a foreign currency that comes back from
        // belgeleriOku.
        for (const auto &satir : satirlar)
            dovizli |= satir.size() > dovizsiz;
        veri.satirlar += satirlar;
        xlsxSiniri(veri.satirlar.size()); // before all of them are read in vain
    }
    // Headings without a single filled cell below them are dropped. In a mixed list they stay, and
    // the rows in lira are simply shorter.
    if (!dovizli)
        veri.sutunlar.resize(dovizsiz);
    co_return veri;
}
