// The only way in which the program changes synced records. The records, the package that tells the server of them and
// the marks that keep a pull from overwriting them are committed together or not at all.
//
//     co_await yazici.islem("Yeni kasa: Merkez", [=](IslemKurucu &k) -> Gorev<QString> {
//         co_return co_await k.ekle("kasalar", {{"ad", "Merkez"}});
//     });
//
// The body captures values and services, never a screen. A service that calls `islem` inside another one's body joins
// that write: one package, with the outer summary.
#pragma once

#include "../hatalar.h"
#include "../veritabani/yerel_veritabani.h"

struct YaziciBaglami {
    QString sirketId;
    QString cihazId;          // null when the session has none
    QString kullaniciId;      // likewise
    QString saltOkunurMesaji; // set while writes are refused
    int oturumNo = 0;         // of ApiIstemci: another one after every sign-in and change of company
};

struct Paket {
    struct Islem {
        QString tablo;
        QString id;
        QByteArray json; // the change item as the server reads it
    };

    YaziciBaglami baglam;
    QString ozet; // of the whole, for the user and the service
    QList<Islem> islemler;
    std::optional<QString> kilitTarihi; // read at most once a write; empty when nothing is locked
};

// What the server is sent of a row: the fields that differ, or all of them, also when none does. It refuses a package
// when another device has changed one of them meanwhile. The head of birlikte_yaz.h says when to take which.
enum class Gonderilen { Degisenler, ButunSatir };

// Handed to the body of a write. Call the operations one after the other, waiting for each. A column that the table
// lacks is refused.
class IslemKurucu {
public:
    IslemKurucu(YerelVeritabani &veritabani, std::shared_ptr<Paket> paket)
        : veritabani(veritabani)
        , paket(std::move(paket))
    {
    }

    // Gives the record's id; one that is stored already is refused.
    [[nodiscard]] QFuture<QString> ekle(const QString &tablo, const Alanlar &alanlar, const QString &id = {});
    [[nodiscard]] QFuture<void> guncelle(const QString &tablo, const QString &id, const Alanlar &alanlar,
                                         Gonderilen gonderilen = Gonderilen::Degisenler); // writes what differs
    [[nodiscard]] QFuture<void> sil(const QString &tablo, const QString &id); // soft; nothing for a missing record

    // The record as it is inside this write, for what a decision depends on; fails with the message when it is missing
    // or deleted.
    QFuture<Satir> canli(const QString &tablo, const QString &id, const QString &yoksaMesaj);
    // The id for a row that follows from a record, such as the correction that a count makes for a card: every device
    // finds the same one, so that what two of them post without knowing of each other stands once. `ayrim` tells apart
    // the rows that follow from one record. A deleted row keeps its id for good; the next one is taken then.
    QFuture<QString> turevId(const QString &tablo, const Satir &kaynak, const QString &ayrim);
    // So many ids for rows that follow from a record and have no other name than their number. They go on after all
    // that the record has had.
    QFuture<QStringList> turevIdler(const QString &tablo, const Satir &kaynak, int adet);
    // Whether a live record of the table names this id in the column.
    QFuture<bool> bagliVar(const QString &tablo, const QString &sutun, const QString &id);
    // Whether another live record of the company has this text in the column. `kendisi` is null for a new record.
    QFuture<bool> baskasindaVar(const QString &tablo, const QString &sutun, const QString &metin,
                                const QString &kendisi);

    // The summary of the write, where that holds what is only known inside it, such as a number. Inside another's write
    // the outer summary stays.
    void ozetVer(const QString &ozet)
    {
        if (paket->ozet.isEmpty())
            paket->ozet = ozet;
    }

    const QString &sirketId() const { return paket->baglam.sirketId; }

    YerelVeritabani &veritabani;

private:
    const std::shared_ptr<Paket> paket;
};

// The last day of the company's closed books, as yyyy-MM-dd; empty when nothing is locked.
QString donemKilidi(VtDosyasi &d, const QString &sirketId);

class YerelYazici : public QObject {
public:
    // `baglam` gives the session as it is at the moment of each write; `yazildi` is called after each commit that
    // changed something.
    YerelYazici(YerelVeritabani &veritabani, std::function<YaziciBaglami()> baglam, std::function<void()> yazildi)
        : veritabani(veritabani)
        , baglam(std::move(baglam))
        , yazildi(std::move(yazildi))
    {
    }

    // A run of many writes passes the session that it began in: it is refused once another user has signed in or
    // another company has been chosen.
    template <class Govde> auto islem(QString ozet, Govde govde, std::optional<int> oturumNo = {})
    {
        return yurut(std::move(ozet), std::function(std::move(govde)), oturumNo);
    }
    int oturumNo() const { return baglam().oturumNo; }

    static QString yeniId(); // UUID version 7: ids sort by their time

private:
    template <class T>
    Gorev<T> yurut(QString ozet, std::function<Gorev<T>(IslemKurucu &)> govde, std::optional<int> oturumNo);
    Paket yeniPaket(const QString &ozet, std::optional<int> oturumNo) const; // fails when the session may not write
    void oturumDenetle(int oturumNo) const;                                  // fails when it is another one by now
    QFuture<void> kuyrugaYaz(const std::shared_ptr<Paket> &paket);

    YerelVeritabani &veritabani;
    const std::function<YaziciBaglami()> baglam;
    const std::function<void()> yazildi;
};

template <class T>
Gorev<T> YerelYazici::yurut(QString ozet, std::function<Gorev<T>(IslemKurucu &)> govde, std::optional<int> oturumNo)
{
    if (gorev::yazimda() && gorev::etkinYazim->paket) {
        const auto paket = gorev::etkinYazim->paket;
        const qsizetype onceki = paket->islemler.size();
        try {
            IslemKurucu kurucu(veritabani, paket);
            auto sonuc = co_await gorev::sonuclu(veritabani.yazimda([&] { return govde(kurucu); }));
            GOREV_DON(sonuc);
        } catch (...) {
            paket->islemler.resize(onceki);
            throw;
        }
    }

    const auto paket = std::make_shared<Paket>(yeniPaket(ozet, oturumNo));
    auto sonuc = co_await gorev::sonuclu(veritabani.yazimda([&]() -> Gorev<T> {
        oturumDenetle(paket->baglam.oturumNo); // the books may have changed hands before this write's turn came
        const auto yazim = gorev::etkinYazim;
        yazim->paket = paket;
        const auto birak = qScopeGuard([yazim] { yazim->paket.reset(); }); // what follows it is not in its package
        IslemKurucu kurucu(veritabani, paket);
        auto icSonuc = co_await gorev::sonuclu(govde(kurucu));
        if (!paket->islemler.isEmpty())
            co_await kuyrugaYaz(paket);
        GOREV_DON(icSonuc);
    }));
    if (!paket->islemler.isEmpty())
        yazildi();
    GOREV_DON(sonuc);
}

extern template Gorev<> YerelYazici::yurut(QString, std::function<Gorev<>(IslemKurucu &)>, std::optional<int>);
extern template Gorev<QString> YerelYazici::yurut(QString, std::function<Gorev<QString>(IslemKurucu &)>,
                                                  std::optional<int>);
