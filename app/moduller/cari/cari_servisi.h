// The rules of the current accounts: cards, collections, payments and transfers. Nothing else writes them.
//
// An account row with `borc` raises the balance, what the account owes the company; one with `alacak` lowers it. A
// collection credits the account and brings the money into a cash box or a bank account, a payment does the reverse.
// The rows of one operation share a `bag_id`.
#pragma once

#include "cari_islem.h"
#include "cekirdek/servis.h"

bool tahsilatMi(const Satir &hareket);   // money from the account, not to it
QString cariAdi(const Satir &cari);      // of any row with `unvan`, `ad` and `soyad`
QString kodluCariAdi(const Satir &cari); // where it matters which one it is: two may have one name
// Code and name of the account that a row of another table is joined with, as `cari_kod`, `unvan`, `ad` and `soyad`, or
// `cari_ad_` where the row has a name of its own; empty without one.
QString cariMetni(const Satir &kayit);

struct Virman {
    QString borcluId; // whose balance rises
    QString alacakliId;
    QDate tarih;
    Ondalik tutar;
    QString aciklama = {};
};

// Ids for the rows of a new operation, from whoever may post the same one twice. Empty ones are chosen.
struct IslemKimligi {
    QString cari = {};
    QString banka = {};
    QString bag = {};
};

class CariServisi : public Servis {
public:
    using Servis::Servis;

    // A new card, or the changes of an existing one: of that only the fields that the user changed since it was opened,
    // so that what another device has changed meanwhile stays. Gives the id.
    Gorev<QString> kartKaydet(Alanlar degerler, Satir acilan = {});
    Gorev<> durumDegistir(Satir cari, bool aktif);
    Gorev<> sil(Satir cari); // only a card that nothing refers to

    // Posts a new operation, or corrects the one of this `bag_id`, which gets another one by that: only in what differs
    // from `acilan`, the account's row that the form was opened with, when it is given. Gives the id
    // of that row.
    Gorev<QString> islemKaydet(CariIslem islem, std::optional<QString> bagId = {}, Satir acilan = {},
                               IslemKimligi kimlik = {});
    Gorev<> islemSil(Satir hareket);
    Gorev<QString> virman(Virman v);
    Gorev<> virmanSil(QString bagId);

    // Why a movement can't be corrected by itself; null when it can.
    static QString duzenlenemezNedeni(const Satir &hareket);

    Gorev<std::optional<Ondalik>> faturaKalan(QString belgeId); // see acikTutar
};

inline CariServisi &cariServisiSaglayici(Kap &kap) { return servis<CariServisi>(kap); }

// For other services, inside their writes: the account as it is now, refused when it has gone.
QFuture<Satir> canliCari(IslemKurucu &k, const QString &id);
