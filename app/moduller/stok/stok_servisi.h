// The rules of stock: cards with their barcodes and prices, services, movements by hand, counts and recipes. Nothing
// else writes them.
#pragma once

#include "cekirdek/saglayicilar.h"
#include "sayim/sayim_satirlari.h"
#include "temel/ondalik.h"

// One price of a card. A card has at most one for each type, number and currency.
struct StokFiyati {
    QString tur = {}; // "satis" or "alis"
    int fiyatNo = 1;
    QString dovizKod = QStringLiteral("TRY");
    // Without either of them the card has no such price. With one alone the other stays as it is; a new price is
    // without VAT.
    std::optional<Ondalik> fiyat = {};
    std::optional<bool> kdvDahil = {};
};

// What a card form hands over. Of an existing card only what the user changed since it was opened, so that what another
// device has changed meanwhile stays.
struct StokKarti {
    Alanlar alanlar = {};
    std::optional<QString> barkodlar = {}; // the line with all that the card should have
    QList<StokFiyati> fiyatlar = {};       // the other prices stay as they are
    std::optional<QString> gorsel = {};    // as base64; an empty text takes the picture away
};

struct StokHareketi { // goods in or out, entered by hand
    QString stokId = {};
    QString depoId = {};
    QDate tarih = {};
    bool giris = true;
    Ondalik miktar = {};
    Ondalik birimFiyat = {}; // in the currency
    QString dovizKod = QStringLiteral("TRY");
    std::optional<Ondalik> kur = {};
    QString evrakNo = {}; // empty: the next number
    QString aciklama = {};
    QString ozelKod = {};
};
StokHareketi hareketOku(const Satir &hareket); // as it was entered

bool sayimIslendi(const Satir &sayim); // otherwise it is still a draft

class StokServisi : public QObject {
public:
    static constexpr int enCokSayimSatiri = 500;

    StokServisi(YerelVeritabani &veritabani, YerelYazici &yazici, NumaraServisi &numara);

    // Gives the id. `acilan` is the row of stoklarSaglayici that the form was opened with.
    Gorev<QString> kartKaydet(StokKarti kart, Satir acilan = {});
    Gorev<> fiyatGuncelle(QString stokId, QList<StokFiyati> fiyatlar);
    Gorev<> durumDegistir(Satir stok, bool aktif);
    Gorev<> sil(Satir stok); // only a card that nothing refers to

    Gorev<QString> hizmetKaydet(Alanlar degerler, Satir acilan = {}); // of an existing one only the changes
    Gorev<> hizmetSil(Satir hizmet);

    // Of an existing movement only what differs from `acilan`, the row that the form was opened with.
    Gorev<QString> hareketKaydet(StokHareketi hareket, Satir acilan = {});
    Gorev<> hareketSil(Satir hareket);

    // A count is saved as a draft as often as needed, also by several people: of an existing one only what differs from
    // `acilan` is written, line by line. Where another has counted the same line meanwhile, it is refused and names
    // him. Applying it writes the differences as movements, once.
    Gorev<QString> sayimKaydet(QString ad, QString depoId, QList<SayimSatiri> satirlar, Satir acilan = {});
    Gorev<int> sayimIsle(QString id); // how many movements it wrote
    Gorev<> sayimSil(Satir sayim);

    // Replaces the recipe of a product: raw materials with the quantity for one unit. An empty list removes it.
    Gorev<> receteKaydet(Satir urun, QList<std::pair<QString, Ondalik>> satirlar);

private:
    YerelVeritabani &veritabani;
    YerelYazici &yazici;
    NumaraServisi &numara;
};

// The one picture of a card, as base64; an empty text takes it away.
Gorev<> stokGorselKaydet(YerelYazici &yazici, QString stokId, QString gorsel);

StokServisi &stokServisiSaglayici(Kap &kap);
