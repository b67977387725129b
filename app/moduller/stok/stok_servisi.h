// The rules of stock cards with their barcodes, prices and pictures. Nothing else writes them.
#pragma once

#include "cekirdek/servis.h"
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

class StokServisi : public Servis {
public:
    using Servis::Servis;

    // Gives the id. `acilan` is the row of stoklarSaglayici that the form was opened with. Of one without its barcodes
    // none goes, and those on the line are added.
    Gorev<QString> kartKaydet(StokKarti kart, Satir acilan = {});
    Gorev<> fiyatGuncelle(QString stokId, QList<StokFiyati> fiyatlar);
    Gorev<> durumDegistir(Satir stok, bool aktif);
    Gorev<> sil(Satir stok); // only a card that nothing refers to
};

inline StokServisi &stokServisiSaglayici(Kap &kap) { return servis<StokServisi>(kap); }

// The one picture of a card, as base64; an empty text takes it away.
Gorev<> stokGorselKaydet(YerelYazici &yazici, QString stokId, QString gorsel);

// For other services, inside their writes: the card as it is now, refused when it has gone,
QFuture<Satir> canliStok(IslemKurucu &k, const QString &id);
// and the live rows of a table that belong to it, the oldest first, in the same order on every device.
QFuture<Satirlar> kartinSatirlari(IslemKurucu &k, const QString &tablo, const QString &stokId);
// The id for a new row of `stok_barkodlari`. It follows from the barcode, so that of two devices that give it to
// different cards the second one is refused.
Gorev<QString> barkodKimligi(IslemKurucu &k, QString barkod);
