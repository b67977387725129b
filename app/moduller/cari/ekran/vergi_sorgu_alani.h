// Asks the server what it knows of a tax or identity number, as soon as a whole one has been typed, and offers to fill
// the card with it.
#pragma once

#include "cekirdek/api/api_istemci.h"
#include "ortak/bilesenler/alanlar.h"

class VergiSorguAlani : public QWidget {
public:
    VergiSorguAlani(ApiIstemci &api, std::function<void(const QJsonObject &)> doldur);

    std::function<void(const QString &no)> yazilinca; // gets the number once it is whole, before that an empty one

protected:
    void keyPressEvent(QKeyEvent *e) override;

private:
    void yazildi(const QString &no);
    Gorev<> sorgula();
    void sonucVer(const std::optional<QJsonObject> &yeni, const QString &hata = {});
    void mesgulYap(bool m);

    ApiIstemci &api;
    MetinAlani *const numara;
    QWidget *ara;
    QWidget *bekliyor;
    QWidget *kutu; // of the result
    QWidget *simge;
    Yazi *durum;
    Yazi *unvan;
    Yazi *vergiBilgisi;
    QTimer gecikme;
    QString sorgulanan;
    std::optional<QJsonObject> sonuc;
    QColor durumRengi;
    bool mesgul = false;
};
