// The ticket of one table or package order as this device has it: what the service said last, and what is ordered now.
//
// Nothing here belongs to the screen: what has been sent ends without it. When an answer gets lost, nobody knows
// whether the request was carried out. Then the ticket is looked at first, and what stands on it isn't sent again.
#pragma once

#include "adisyon.h"
#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QJsonArray>
#include <QSet>

struct YeniKalem {
    QString id; // the service knows the line by it, however often it comes
    Satir stok;
    Ondalik fiyat; // of one, with VAT
    Ondalik miktar = 1;
    QString not_ = {};
    // The service may have it already, with this quantity: what is ordered beyond that is a line of its own.
    bool gonderildi = false;

    Ondalik tutar() const { return (fiyat * miktar).y(2); }
    QJsonObject json() const;
};

class AdisyonDefteri;
struct AdisyonIslemi { // changes what is on the ticket
    QString yol;
    QJsonObject govde;
    std::function<bool(const AdisyonDefteri &)> yapilmis; // as the ticket stands now
    QString basari = {};                                  // what the user is told then
};

class AdisyonDefteri : public QObject, public std::enable_shared_from_this<AdisyonDefteri> {
    Q_OBJECT
public:
    AdisyonDefteri(Kap &kap, const QString &masaId, const QString &adisyonId);
    // The one that an order went out from whose answer is still awaited, or got lost; otherwise a new one.
    static std::shared_ptr<AdisyonDefteri> ac(Kap &kap, const QString &masaId, const QString &adisyonId);
    static QSet<QString> gonderilemeyenler(Kap &kap); // the tables whose order has failed, and waits to be sent again

    bool paketMi() const { return !adisyonId.isEmpty(); }
    bool var() const { return !icerik.isEmpty(); } // a table without guests has no ticket
    bool kapandi() const { return kapali; }        // the package order is no longer open
    const QJsonObject &adisyon() const { return icerik; }
    QString id() const { return adisyon::metin(icerik, "id"); }
    bool kilitli() const { return json::bayrak(icerik["kilitli"]); } // its bill is being taken
    bool hesapIstendi() const { return json::bayrak(icerik["hesap_istendi"]); }
    QList<QJsonObject> kalemler() const { return nesneler(icerik["kalemler"]); }
    QJsonObject kalem(const QString &id) const; // empty when it isn't on the ticket any more
    QStringList hazirlar() const;               // the lines that wait to be served

    // ---- what is ordered now
    const QList<YeniKalem> &yeniler() const { return yeni; }
    bool gidiyor(const QString &id) const { return gidenler.contains(id); } // it holds still until the answer is there
    qsizetype gonderilmeyen() const { return yeni.size() - gidenler.size(); }
    Ondalik yeniToplam() const;
    QString ekle(const Satir &stok); // gives the line that it stands on
    void artir(const QString &id);
    void azalt(const QString &id); // the last one takes the line away
    void cikar(const QString &id);
    void degistir(const QString &id, const Ondalik &miktar, const QString &not_);
    void vazgec(); // drops it all

    // ---- the service
    bool mesgul() const { return isler > 0; }
    std::shared_ptr<void> mesgulEt(); // as long as this is held
    // In waiter mode each request keeps the waiter signed in. This asks for the PIN after a failure, and says whether
    // that makes it worth another try; empty outside of that mode.
    void garsonaSor(std::function<Gorev<bool>(std::exception_ptr)> sor) { yenidenGiris = std::move(sor); }

    // False when the answer was older than what stands here. `yoklama`: nobody waits for it.
    Gorev<bool> yukle(bool yoklama = false);
    Gorev<bool> tazele();                // the same, but false also when it fails: the next poll reads it
    void al(const QJsonObject &adisyon); // from somebody who has changed it

    // Both fail with what the user has to know.
    Gorev<> gonder();
    // False when a former change had to be cleared up first, which the user is told of and decides anew.
    Gorev<bool> islem(AdisyonIslemi islem);

signals:
    void degisti();
    void anlasildi(const QString &mesaj, bool yapilmis); // what became of a request whose answer got lost

private:
    YeniKalem *bul(const QString &id);
    bool masada(const QString &id) const;
    Gorev<QJsonObject> istek(QString yol, QJsonObject govde);
    Gorev<QJsonObject> gonderVeBas(QString yol, QJsonObject govde);
    Gorev<> fisleriniBas(QJsonArray kalemler);
    QString kalemYolu() const;
    void koy(const QJsonObject &yeniAdisyon);

    Kap &kap;
    const QString masaId;
    const QString adisyonId;
    QJsonObject icerik;
    bool kapali = false;
    QList<YeniKalem> yeni;
    QSet<QString> gidenler;
    int isler = 0;
    int islemNo = 0;                       // an answer that was asked for under another one is too old
    int soruNo = 0;                        // of the newest load
    int alinanNo = 0;                      // of the one whose answer stands here
    std::optional<AdisyonIslemi> belirsiz; // nobody knows whether it was carried out
    std::function<Gorev<bool>(std::exception_ptr)> yenidenGiris;
};
