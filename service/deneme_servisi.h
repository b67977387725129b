// The trial service: a small honest stand-in for the real one, to run the program against.
//
// It listens on the loopback address alone and works on a thread of its own. A test makes one inside its program:
//
//     QTemporaryDir klasor;
//     DenemeServisi servis(klasor.path());
//     api.adres = servis.adres();
//     servis.kusurVer("senkron/gonder", Kusur::yanitsizKapat); // the next push is applied, but nobody hears of it
#pragma once

#include "cekirdek/veritabani/satir.h"

#include <QDate>
#include <QHash>
#include <QJsonObject>

#include <chrono>
#include <memory>

enum class Kusur {
    yavas,        // answers after Ayar::gecikme
    bekletir,     // answers when `birak` lets it
    oturumKapali, // 401
    cihazKapali,  // 403 with the code CIHAZ_KAPALI
    sunucuHatasi, // 500
    reddeder,     // 422, with a reason
    ulasmaz,      // the connection ends without a word, and nothing was carried out
    gecUygular,   // likewise, but after Ayar::gecikme it is carried out all the same
    eskiYanit,    // the last answer of this path once more
    // From here on the request is carried out, and its answer gets lost.
    gecitHatasi,   // 502, from something that stands before the service
    cop,           // a page in place of JSON
    yarimGovde,    // the connection ends in the middle of the answer
    bitmeyenGovde, // half of the answer, then nothing more
    yanitsizKapat, // the connection ends without a word
};

class DenemeServisi {
public:
    struct Ayar {
        int olcek = 0;     // of the sample company: 0 has definitions and cards but no trade yet
        quint32 tohum = 1; // the same seed and day give the same company
        QDate gun = QDate::currentDate();
        QString veri = {}; // a database file to serve in place of the sample company; it is copied, never changed
        quint16 port = 0;  // 0 for a free one
        std::chrono::milliseconds gecikme{1000};
    };

    // Its data lie in the folder. What is there already is served as it stands.
    explicit DenemeServisi(const QString &klasor) : DenemeServisi(klasor, Ayar()) {}
    DenemeServisi(const QString &klasor, const Ayar &ayar);
    ~DenemeServisi();

    QString adres() const; // http://127.0.0.1:<port>/api/v1

    // Users. The first works on both companies, the second too but chooses one, the third is a waiter, the fourth may
    // only look, the fifth is a cook.
    inline static const QString ana = QStringLiteral("selin@zelmora.test");
    inline static const QString sinirli = QStringLiteral("murat@zelmora.test");
    inline static const QString garson = QStringLiteral("garson@zelmora.test");
    inline static const QString izleyen = QStringLiteral("izleyen@zelmora.test");
    inline static const QString asci = QStringLiteral("mutfak@zelmora.test");
    inline static const QString parola = QStringLiteral("deneme");
    QString sirketId(int sira = 0) const;

    void dur();   // the network is gone: no connection is left, and new ones are refused
    void basla(); // back on the same port, with the same data

    // The next requests of a path (all when it is empty) go wrong, in the order in which faults were given. A star stands
    // for one part of the path, as in "restoran/mutfak/fisler/*/al".
    void kusurVer(const QString &yol, Kusur kusur, int kac = 1);
    void kusurlariSil();
    int bekletilen() const;                         // so many answers are held back
    void birak();                                   // gives them; they are out when it returns
    int istekSayisi(const QString &yol = {}) const; // since the start, refused ones included

    // The service's own copy of the books, to compare both sides.
    Satirlar oku(const QByteArray &sql, const QVariantList &degerler = {}, int sirket = 0) const;

    // Changes as another device makes them; a refused one throws.
    QString ekle(const QString &tablo, const QJsonObject &alanlar, int sirket = 0); // the new record's id
    void guncelle(const QString &tablo, const QString &id, const QJsonObject &alanlar, int sirket = 0);
    void sil(const QString &tablo, const QString &id, int sirket = 0);
    void ayarla(const QString &anahtar, const QString &deger, int sirket = 0); // of the company, such as the lock date

    // A request as the main user sends it from another device, such as the till or the cook's screen; a refused one
    // throws.
    QJsonObject baskaCihaz(const QByteArray &yontem, const QString &yol, const QJsonObject &veri = {}, int sirket = 0);

    // Opens a small restaurant: the halls "Bahçe" with B1 to B8 and "İç Salon" with Masa 1 to Masa 10. Gives the ids of
    // its tables by name. Without this a company has no hall, and without stations its kitchen gets no paper.
    QHash<QString, QString> restoranKur(int sirket = 0);
    // A place that orders go to, {ad, yazici_tur, ip, port, gruplar, …}; without a printer it has a screen alone. Gives
    // its id.
    QString istasyonKur(const QJsonObject &istasyon, int sirket = 0);
    QString garsonKur(const QString &ad, const QString &pin, bool sef = false, int sirket = 0);
    void garsonlariCikar(int sirket = 0); // as if their sessions had ended
    // After how long a kitchen ticket that nobody has printed is told, and a silent device loses its lock of a bill.
    void restoranAyarla(std::chrono::milliseconds fisSuresi, std::chrono::milliseconds kilitSuresi);

    // How the e-documents that are sent from now on get on: how long each state lasts, and the one that they end in, such
    // as "hata" or "red"; null for one that hangs on its way.
    void ebelgeSeyri(std::chrono::milliseconds sure, const QString &sonDurum = QStringLiteral("basarili"));
    // Comes into the inbox of the integrator. What it doesn't name is that of an e-invoice from a new supplier; `satirlar`
    // holds {kod, ad, birim, miktar, fiyat, kdv}. Gives its id.
    QString ebelgeGelsin(const QJsonObject &ebelge = {}, int sirket = 0);

    // A customer orders in the web shop; see webSiparisiAl. Gives the order's id.
    QString webSiparisiVer(const QJsonObject &siparis, int sirket = 0);

    void veriKimligiDegistir(int sirket = 0); // as after a return to an older backup
    void guncellemeVer(const QString &surum, bool zorunlu);

    // How long the cash register takes for each step, and whether the service hears from it.
    void yazarKasaAyarla(std::chrono::milliseconds adim, bool sessiz = false);

    // Whether the central bank answers when its exchange rates are asked for, and the day that it has then.
    void tcmbAyarla(bool sessiz, const QDate &gun = {});

private:
    class Ic;
    const std::unique_ptr<Ic> ic;
};
