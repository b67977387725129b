// Keeps the local books and the server's copy in step: pushes the outbox, then pulls what others have changed.
//
// One pass runs at a time. It belongs to the session and the company in which it began: once those have changed,
// nothing that it still waits for reaches the database.
#pragma once

#include "../api/api_istemci.h"
#include "../deger.h"
#include "../veritabani/yerel_veritabani.h"

#include <QDateTime>
#include <QStandardPaths>
#include <QTimer>

struct SenkronDurumu {
    bool cevrimici = false; // the last pass reached the server
    bool calisiyor = false;
    int bekleyen = 0; // packages that wait to be sent
    int hatali = 0;   // packages that the server has refused
    QDateTime sonSenkron = {};
    QString sonHata = {}; // of the last pass, null when it went well
    int indirilen = 0;
    int toplam = 0; // expected by the running pull

    bool operator==(const SenkronDurumu &) const = default;
};

class SenkronMotoru : public QObject {
public:
    SenkronMotoru(YerelVeritabani &veritabani, ApiIstemci &api);

    void baslat();  // a pass every 30 seconds, the first one now
    void durdur();  // ends the running pass as well
    void tetikle(); // a pass 600 ms after the last call

    Gorev<> calistir(); // a pass now; joins the running one, after which one more follows
    Gorev<> indir();    // a pass like `calistir`, for a first download: it fails when the server cannot be reached
    // A whole pass that starts after this call, so that everything written so far is in it. Says whether it succeeded.
    Gorev<bool> tamTur();

    Gorev<> vazgec(qint64 sira); // of a refused package: its records go back to the server's copy
    Gorev<> tekrarDene(qint64 sira);
    Gorev<> bekleyenSay();

    // Empties the books, to be downloaded anew. What is unsent is saved to a file first, which the user is told of.
    // Nothing is dropped when the file cannot be written.
    Gorev<> saklaVeBosalt();
    QString saklamaKlasoru = QStandardPaths::writableLocation(QStandardPaths::DownloadLocation);

    // For jobs on the database thread. Books count as whole only after a pull from the very start has reached its end,
    // however often it broke off.
    static bool defterTam(VtDosyasi &d);
    static void bastanIndir(VtDosyasi &d);
    static void defteriBosalt(VtDosyasi &d);

    Deger<SenkronDurumu> durum{SenkronDurumu{}};

    // Called with the tables that a push, a page of a pull or a given-up package has changed.
    std::function<void(const QSet<QString> &)> degisimDinleyici;

    // For tables of which one column holds many fields, where two devices would be in each other's way without having
    // changed the same one. Given what was changed here, from what to what, and the server's copy, it says what is to
    // be sent in place of that; nothing when the user has to decide.
    using Birlestirici = std::function<std::optional<QJsonObject>(
        const QJsonObject &onceki, const QJsonObject &alanlar, const QJsonObject &sunucuda)>;
    QHash<QString, Birlestirici> birlestiriciler; // by table

private:
    struct Sayfa;
    struct Reddedilen {
        Satir paket;
        QString hata; // the server's reason as JSON text
    };
    struct SonucOzeti;
    struct Donem {
        int no;
        QString sirketId;
        bool operator==(const Donem &) const = default;
    };

    QFuture<void> turIste();
    Gorev<> tur(Donem donemi);
    Gorev<> gonder(Donem donemi);
    Gorev<bool> reddedildi(Donem donemi, Reddedilen r);
    Gorev<bool> birlestir(Donem donemi, Satir paket);
    Gorev<> birak(qint64 sira, QString paketDurumu); // as long as the package is in that state
    Gorev<bool> baskaCihazdaVar(QJsonArray islemler);
    Gorev<> al(Donem donemi);
    Gorev<bool> sayfalariAl(Donem donemi); // false when the server's data has become another
    Gorev<Sayfa> sayfaIste(qint64 imlec);
    static SonucOzeti sonuclariIsle(VtDosyasi &d, const QJsonValue &sonuclar, const Satirlar &paketler);
    Gorev<QString> yedekle();
    Gorev<QJsonObject> sunucuKopyasi(QString tablo, QString id); // empty when the server no longer has the record

    Donem donem() const { return {api.oturumNo + durdurma, api.sirketId}; }
    void gecerli(const Donem &donemi) const; // throws when what began in it has ended
    // Works on the books as long as they are those of that company.
    template <class F> auto defterde(const Donem &donemi, F f);
    template <class F> void yay(F degistir);
    void sonucuYay(const std::exception_ptr &hata);
    void bildir(const QSet<QString> &tablolar);

    YerelVeritabani &veritabani;
    ApiIstemci &api;
    QTimer periyodik;
    QTimer erteleme;
    int durdurma = 0;
    int sayim = 0;
    int sayfaBoyu; // records of the next page
    QPromise<void> turSozu;
    QFuture<void> calisan;
    bool tekrarIstendi = false;
    // What an unfinished pull has brought. Whoever deletes something of which he has only a part leaves the rest of it
    // behind, so it waits for the last page, also over a broken line.
    std::shared_ptr<Sayfa> biriken;
};
