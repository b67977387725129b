// The service's copy of one company's books, in a database file of the program's own schema.
//
// Every accepted change gets a new number, higher than all before it. A package is applied whole or not at all, and
// never twice. It computes no balances and knows no rules of the modules.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "temel/ondalik.h"

#include <QJsonArray>

namespace servis {

// A refusal, as the caller reads it.
class ServisHatasi : public std::exception {
public:
    ServisHatasi(int durum, const QString &kod, const QString &mesaj, QJsonObject ayrinti = {});

    const int durum; // of HTTP
    const QJsonObject hata;
};

// Where a change comes from.
struct Gonderen {
    QString kullaniciId;
    QString cihazId;
};

class Defter {
public:
    explicit Defter(const QString &dosya);

    QJsonObject uygula(const QJsonObject &paket, const Gonderen &gonderen); // the result of one package
    QByteArray degisiklikler(qint64 imlec, int enCok);                      // a page of the pull
    QByteArray kayit(const QString &tablo, const QString &id);
    QJsonObject numaraBlogu(const QString &belgeTur);
    void ayarla(const QString &anahtar, const QString &deger); // a setting of the company
    void veriKimligiDegistir();

    // Changes that the service makes itself. The devices get them with their next pull, like all others.
    QString ekle(const QString &tablo, Alanlar alanlar); // the new record's id
    void guncelle(const QString &tablo, const QString &id, Alanlar alanlar);
    QString numaraVer(const QString &belgeTur);
    // The exchange rates of a day. One that a user has entered stays until a user enters another: false then.
    bool kurYaz(const QString &gun, const QString &kod, const Ondalik &alis, const Ondalik &satis, bool elle);

    bool icerir(const QString &tablo, const QString &id);
    Satir sirket(); // its row

    VtDosyasi vt;

private:
    void islemUygula(const QJsonObject &islem, const Gonderen &gonderen);
    void gunlugeYaz(const QJsonObject &islem, const Satir &eski, const Gonderen &gonderen);
    void kilitDenetle(const QString &tablo, const Alanlar &kayit);
    void numaraDenetle(const QJsonObject &islem);
    QJsonArray numaralandir(QJsonArray islemler);
    QString gercekNumara(const QString &taslak, const QString &belgeTur);
    QJsonObject numaraAyir(const QString &belgeTur, int adet);
    QJsonArray surumler(const QJsonArray &kayitlar);

    QString sirketId;
    qint64 sonSira = 0;
};

} // namespace servis
