// The table for lists that are too long for the memory: stock movements, documents, cash and bank movements.
//
// It looks and works like VeriTablosu, but holds only which rows there are, in their order, and reads those in view.
// The first ones are shown at once, while the rest is still being counted. It follows its tables by itself: nobody sees
// it empty on the way, and the selected row and the place in the list stay.
//
//     auto *tablo = new UzunTablo(kabuk, veritabaniSaglayici(kap),
//                                 {.tablo = "stok_hareketleri h",
//                                  .baglar = "JOIN stoklar s ON s.id = h.stok_id",
//                                  .alanlar = "h.*, s.ad AS stok_ad",
//                                  .sira = {"h.tarih", "h.olusturma"},
//                                  .aranan = "h.evrak_no",
//                                  .arananKartlar = {{"h.stok_id", "stoklar", "ad"}},
//                                  .izlenen = {"stok_hareketleri", "stoklar"}},
//                                 {tarihSutunu("Tarih", "tarih", {.sqlSira = "h.tarih"}), ...});
//     tablo->suz({.kapsam = Kosullar().ekle("h.silindi = 0").ekle("+h.sirket_id = ?", {sirket})});
//
// All SQL stands in the code; whatever people choose or type is bound to it. `+` before a column keeps its index out of
// the choice, so that the rows come in the order of the date's index and the first ones are there at once.
#pragma once

#include "cekirdek/veritabani/izlenen.h"
#include "sayfa.h"
#include "sutun.h"

// Cards that the search looks through once, instead of for each row that names one.
struct ArananKart {
    QByteArray sutun; // which names it
    QByteArray tablo;
    QByteArray metinler;
};

struct UzunListe {
    QByteArray tablo;              // whose rows are listed, with its short name
    QByteArray baglar = {};        // joined ones that give a row further columns, never further rows
    QByteArray alanlar;            // what the columns and the screen read of a row
    QByteArrayList sira;           // the newest come first,
    bool eskilerOnce = false;      // or the oldest, in lists without a running sum
    QByteArray aranan = {};        // the texts that the search looks in; where sums are made, the table's own ones
    QList<ArananKart> arananKartlar = {};
    QByteArray toplamlar = {};     // "SUM(b.tutar) AS tutar": a row of which the columns with `toplam` show their own
    // The same in parts, such as the largest kinds: {"b.tur, SUM(b.tutar) AS tutar", "GROUP BY b.tur ORDER BY 2 DESC"}
    std::pair<QByteArray, QByteArray> dagilim = {};
    QSet<QString> izlenen;         // tables
    BosBicimi bos = {"Kayıt yok"}; // where there are none
    std::function<QWidget *()> bosEylem = {}; // a button below that; null for none
};

// All of them must hold.
struct Kosullar {
    Kosullar &ekle(const QByteArray &kosul, const QVariantList &degerleri = {})
    {
        sql += " AND " + kosul;
        degerler += degerleri;
        return *this;
    }

    bool operator==(const Kosullar &) const = default;

    QByteArray sql = "1";
    QVariantList degerler = {};
};

// The conditions ask for nothing but columns of the listed table.
struct UzunSuzgec {
    Kosullar kapsam = {};  // what the list is about
    Kosullar gorunen = {}; // which rows of it are shown
    // A whole number that is added up over `kapsam`, from the oldest row on: the column "yuruyen" of a row.
    QByteArray yuruyen = {};
    QByteArrayList sira = {}; // in the place of the list's own

    bool operator==(const UzunSuzgec &) const = default;
};

using SatirNolari = std::vector<std::array<qint64, 2>>; // row numbers in order, each with its running sum

class UzunTablo : public TabloGorunumu {
public:
    UzunTablo(KabukTuru kabuk, Baglanti &baglanti, UzunListe liste, QList<Sutun<Satir>> sutunlar_,
              int enAzGenislik = 760);
    ~UzunTablo() override { vazgec(); }

    void suz(UzunSuzgec yeni);
    void tekrarOku(); // when something has changed that isn't in the tables, such as the day
    void aramaKutusuVer(AramaKutusu *kutu); // searches when someone has stopped typing, or presses Enter
    std::optional<Satir> secili() const;
    // Of the rows shown; empty until they are summed.
    const Satir &toplamlar() const { return okunan->toplanan.toplamlar; }
    const Satirlar &dagilim() const { return okunan->toplanan.dagilim; }
    // What `yuruyen` comes to: over all of `kapsam`, and over what `gorunen` leaves out of it.
    qint64 kapanis() const { return okunan->kapanis; }
    qint64 devir() const { return okunan->devir; }
    // Makes an Excel file of its own kind from the rows shown, which are named by their numbers, in their order; without
    // it the file holds the columns in view.
    using ExcelYapan = std::function<Gorev<RaporVerisi>(std::vector<qint64> satirNolari)>;
    void excelVer(ExcelYapan yapan) { excelYapan = std::move(yapan); }
    int satirSayisi() const override { return int(okunan->satirlar.size()); }
    Gorev<RaporVerisi> aktarimVerisi(bool excel) override; // all rows, also those that were never in view

protected:
    void kaydedildi(const QString &id) override { (void)kaydedileniBul(id); }
    QString metin(int i, int s) const override;
    std::optional<Hucre> hucre(int i, int s) const override;
    QString toplam(int s) const override;
    QString sayiMetni() const override;
    void siralaYeniden() override { yenidenOku(); }
    void showEvent(QShowEvent *) override { duraklat(false); }
    void hideEvent(QHideEvent *) override { duraklat(true); }

private:
    struct Toplanan {
        Satir toplamlar = {};
        Satirlar dagilim = {};
    };
    // What a list knows of the rows after its first ones. While no save reaches them, only the first are read again.
    struct Eskiler {
        QVariant sinir;   // the first ones have at least this in the column that the list begins its order with
        qint64 enBuyukNo; // of the whole table: later rows aren't among them
        size_t yer;       // of the first of them
        Satir toplamlar;
        qint64 kapanis;
        qint64 devir;
    };
    struct Okunan {
        int surum = 0;   // rises with every read
        int soru = 0;    // rises with every other filter, search or order
        bool tam = true; // otherwise only the first rows
        SatirNolari satirlar = {};
        Toplanan toplanan = {};
        qint64 kapanis = 0;
        qint64 devir = 0;
        std::optional<Eskiler> eskiler = {};
    };
    using Liste = std::shared_ptr<const Okunan>;
    struct Kayit {
        int surum; // of the list that it was read for
        Satir satir;
    };

    struct Sorgular {
        QByteArray satirlar;
        QByteArray toplamlar = {}; // empty where there are none
        QByteArray dagilim = {};   // likewise
        QVariantList degerler;
        QByteArray yuruyen = {}; // its two sums; empty where nothing is added up
        QVariantList yuruyenDegerleri = {};
    };

    void yenidenOku();
    void vazgec() { *vazgecildi = true; }
    void duraklat(bool d);
    struct Okuyan; // of one read, where reads run
    Sorgular sorgular(const Kosullar &kapsam) const;
    std::optional<QSet<qint64>> dokunulanlar();
    Izlenen<Liste>::Okuma okumaHazirla();
    QByteArray yenidenEskiye() const;
    QByteArray siralama() const;
    QByteArray satirSorgusu() const;
    void geldi();
    Gorev<> goster(Liste yeni);
    Gorev<> gorunenleriOku();
    Gorev<> oku(Liste kaynak, int ilk, QSet<int> digerleri);
    void okunamadi();
    Gorev<> kaydedileniBul(QString id);
    int yerBul(const Okunan &liste, int eskiYer) const;
    const Satir &satir(int i) const;

    Baglanti &baglanti;
    const UzunListe tanim;
    const QByteArray satirNo; // the row number in SQL
    const QList<Sutun<Satir>> tanimlar;
    UzunSuzgec suzgec;
    QString aranan;
    QTimer aramaGecikmesi;
    ExcelYapan excelYapan;

    std::unique_ptr<Izlenen<Liste>> izlenen; // from the first filter on
    std::shared_ptr<std::atomic_bool> vazgecildi = std::make_shared<std::atomic_bool>(false); // of the present read
    int surum = 0;
    int soru = 0;
    int okunanSoru = 0;
    QHash<qint64, int> dokunulan; // rows of the table that were written, each with the read that had begun by then
    int hepsineDokunulan = 0;     // the read that had begun when more changed than that tells
    Liste okunan = std::make_shared<Okunan>(); // what is shown
    Liste sonGelen = okunan;
    qint64 bekleyenSecim = 0;      // selected, but not among the first rows
    bool kaydedilenAranir = false; // the pending selection is a record that was just saved
    bool secimGosterilir = false;  // since another question was asked

    mutable QCache<qint64, Kayit> kayitlar{4000};
    mutable QTimer eksikVar;
    mutable QSet<int> eksikler; // rows that were asked for and aren't there
    bool okuyor = false;
};
