// Keeps the local books and the server's copy in step: pushes the outbox, then pulls what others have changed.
//
// One pass runs at a time. It belongs to the session in which it began (ApiIstemci::oturumNo): once that has ended,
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
    Q_OBJECT
signals:
    // The server's data has become another. This device's books were saved before they had to go, and with them so many
    // packages that had not been sent; their file is named when there are any, otherwise that of the books.
    void kaydedildi(const QString &dosya, int paket);

public:
    SenkronMotoru(YerelVeritabani &veritabani, ApiIstemci &api);

    void baslat();  // a pass every 30 seconds, the first one now
    void durdur();  // ends the running pass as well
    void tetikle(); // a pass 600 ms after the last call

    Gorev<> calistir(); // a pass now; joins the running one, after which one more follows
    Gorev<> tamTur();   // a whole pass that starts after this call, so that everything written so far is in it
    Gorev<> indir();    // a pass like `calistir`, for a first download: it fails when the server cannot be reached

    Gorev<> vazgec(qint64 sira); // of a refused package: its records go back to the server's copy
    Gorev<> tekrarDene(qint64 sira);
    Gorev<> bekleyenSay();

    // Empties the books, to be downloaded anew. What is unsent is saved to a file first, whose path is returned; null
    // when there was nothing. Nothing is dropped when the file cannot be written.
    Gorev<QString> saklaVeBosalt();
    QString saklamaKlasoru = QStandardPaths::writableLocation(QStandardPaths::DownloadLocation);

    // For jobs on the database thread. Books count as whole only after a pull from the very start has reached its end,
    // however often it broke off.
    static bool defterTam(VtDosyasi &d);
    static void bastanIndir(VtDosyasi &d);
    static void defteriBosalt(VtDosyasi &d);

    Deger<SenkronDurumu> durum{SenkronDurumu{}};

    // Called with the tables that a push, a page of a pull or a given-up package has changed.
    std::function<void(const QSet<QString> &)> degisimDinleyici;

private:
    struct Sayfa;

    QFuture<void> turIste();
    Gorev<> tur(int no);
    Gorev<> gonder(int no);
    Gorev<> al(int no);
    Gorev<bool> sayfalariAl(int no); // false when the server's data has become another
    Gorev<Sayfa> sayfaIste(qint64 imlec);
    Gorev<QString> yedekle();
    Gorev<QJsonObject> sunucuKopyasi(QString tablo, QString id); // empty when the server no longer has the record

    int donem() const { return api.oturumNo + durdurma; }
    void gecerli(int no) const; // throws when the pass that began under this number has ended
    template <class F> void yay(F degistir);
    void sonucuYay(const std::exception_ptr &hata);
    void bildir(const QSet<QString> &tablolar);

    YerelVeritabani &veritabani;
    ApiIstemci &api;
    QTimer periyodik;
    QTimer erteleme;
    int durdurma = 0;
    int sayim = 0;
    QPromise<void> turSozu;
    QFuture<void> calisan;
    bool tekrarIstendi = false;
};
