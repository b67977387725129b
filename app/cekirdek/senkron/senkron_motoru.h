// Keeps the local books and the server's copy in step: pushes the outbox, then pulls what others have changed.
#pragma once

#include "../api/api_istemci.h"
#include "../deger.h"
#include "../veritabani/yerel_veritabani.h"

#include <QDateTime>
#include <QTimer>

struct SenkronDurumu {
    bool cevrimici = false; // the last pass reached the server
    bool calisiyor = false;
    int bekleyen = 0; // packages that wait to be sent
    int hatali = 0;   // packages that the server has refused
    QDateTime sonSenkron;
    QString sonHata; // of the last pass, null when it went well
    int indirilen = 0;
    int toplam = 0; // expected by the running pull

    bool operator==(const SenkronDurumu &) const = default;
};

class SenkronMotoru : public QObject {
    Q_OBJECT
signals:
    void kaydedildi(const QString &dosya, int paket); // unsent packages were saved to a file before they had to go

public:
    SenkronMotoru(YerelVeritabani &veritabani, ApiIstemci &api);

    void baslat();         // a pass every 30 seconds, the first one now
    void durdur();         // a running pass goes on to its end
    Gorev<> durdurBekle(); // stops, and ends the running pass before it returns
    void tetikle();        // a pass 600 ms after the last call

    Gorev<> calistir(); // a pass now; joins the running one, after which one more follows
    Gorev<> tamTur();   // a whole pass that starts after this call, so that everything written so far is in it
    Gorev<> al();       // pulls until the server has no more; for the first download
    Gorev<> gonder();

    Gorev<> vazgec(qint64 sira); // of a refused package: its records go back to the server's copy
    Gorev<> tekrarDene(qint64 sira);
    Gorev<> bekleyenSay();

    Deger<SenkronDurumu> durum{SenkronDurumu{}};

    // Called with the tables that a push, a page of a pull or a given-up package has changed.
    std::function<void(const QSet<QString> &)> degisimDinleyici;
};
