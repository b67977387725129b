// Brings the accounts, the cards and the balances of a company that comes from another program into the books.
//
// A file is read first, without writing anything, and the user looks at what will become of each row. A run then writes
// the rows that are in order, a hundred in a write, and marks those that are in: whoever runs it again after a failure
// goes on behind them. The same file chosen again finds the cards that it has made.
#pragma once

#include "aktarim_tablosu.h"
#include "moduller/banka/banka_servisi.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/stok/stok_servisi.h"

struct AcilisYeri { // a cash box or a bank account
    ParaYeri yer;
    QString ad;
    QString doviz;
    Ondalik acilis; // in lira, as all movements of money
    QDate gun = {}; // of that opening; none without one

    bool operator==(const AcilisYeri &) const = default;
};

struct AcilisBakiyesi {
    ParaYeri yer;
    Ondalik bakiye;                  // in the currency of the bank account; below zero, it is overdrawn
    std::optional<Ondalik> kur = {}; // to lira; without meaning for one in lira
};

class AktarimServisi : public Servis {
public:
    explicit AktarimServisi(Kap &kap);

    Gorev<AktarimOzeti> cariHazirla(Tablo tablo);
    Gorev<AktarimOzeti> stokHazirla(Tablo tablo, QString depoId); // whose openings its quantities are

    // Both give how many rows were written, and call `ilerle` with it after each write. A row that the rules of its
    // card refuse meanwhile gets the reason and is left out; any other failure ends the run.
    using Ilerleme = std::function<void(int)>;
    Gorev<int> cariAktar(std::shared_ptr<AktarimOzeti> ozet, QDate acilis, Ilerleme ilerle = {});
    Gorev<int> stokAktar(std::shared_ptr<AktarimOzeti> ozet, QDate acilis, QString depoId, Ilerleme ilerle = {});

    // What the account owes the company; below zero, the company owes it. Amounts that can't be read become errors of
    // the row.
    static Ondalik cariBakiye(AktarimSatiri &satir);

    Gorev<QList<AcilisYeri>> acilisYerleri(); // all of them, the cash boxes first
    // Puts these in place of the opening balances that the cash boxes and bank accounts have. Zero leaves none.
    Gorev<> kasaBankaAcilis(QList<AcilisBakiyesi> bakiyeler, QDate acilis);

private:
    struct Tur {
        QString ad;
        QString tablo;
        QString numaraTuru;
        QString adAlani;
        QString (*kartAdi)(const Satir &);
    };
    Gorev<AktarimOzeti> hazirla(std::function<AktarimOzeti(VtDosyasi &, const QString &sirketId)> ozetle);
    using SatirYaz = std::function<Gorev<>(IslemKurucu &, AktarimSatiri)>;
    Gorev<int> aktar(std::shared_ptr<AktarimOzeti> ozet, Tur tur, SatirYaz yaz, Ilerleme ilerle);
    Gorev<QHash<int, QString>> kodlariVer(QList<AktarimSatiri> satirlar, Tur tur, QSet<QString> dosyada);
    Gorev<> cariYaz(IslemKurucu &k, AktarimSatiri satir, QDate acilis);
    Gorev<> stokYaz(IslemKurucu &k, AktarimSatiri satir, QDate acilis, QString depoId);
    Gorev<> kasaAcilisi(IslemKurucu &k, AcilisBakiyesi b, QDate acilis);
    Gorev<> bankaAcilisi(IslemKurucu &k, AcilisBakiyesi b, QDate acilis);

    CariServisi &cariler;
    StokServisi &stoklar;
    BankaServisi &banka;
    Deger<QString> &sirketId;
};

// The openings of a kind of cards: in the books, and in the columns of a file.
struct AcilisTanimi {
    QByteArray tablo;           // of the movements
    QByteArray kart;            // whose they are
    QByteArray tutar;           // what a movement adds to its card
    QByteArray acilis;          // which of them is the opening
    QVariantList degerler = {}; // that this asks for, from ?2 on
    QString adAlani;
    std::optional<Ondalik> (*oku)(AktarimSatiri satir); // none where the card keeps its own
    QString (*yazi)(const Ondalik &tutar);
};

// Notes what the file changes in the cards that are in the books.
void degisenleriBul(VtDosyasi &d, AktarimOzeti &ozet, const QList<KayitliKart> &kartlar, const AcilisTanimi &t);

inline AktarimServisi &aktarimServisiSaglayici(Kap &kap) { return servis<AktarimServisi>(kap); }

// Inside a write: takes away the opening balance that the owner has in this table, and gives the id for the next one.
// Whoever enters one on another device without knowing of this one finds the same id, so that it counts once.
Gorev<QString> acilisiKaldir(IslemKurucu &k, QString tablo, QString sahipSutunu, Satir sahip);
// Inside a write, by which name the next opening gets its id (see IslemKurucu::turevId): one that somebody has
// corrected to lie in another place than `yer` has kept the id of its name.
Gorev<QString> acilisAyrimi(IslemKurucu &k, QString tablo, Satir sahip, QString ayrim, Alanlar yer);
