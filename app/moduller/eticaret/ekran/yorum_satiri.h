// What a customer wrote about a product, with the shop's answer, and what can be done with it.
#pragma once

#include "ortak/bilesenler/dugme.h"

#include <QJsonObject>

class YorumSatiri : public QWidget {
    Q_OBJECT
public:
    explicit YorumSatiri(bool mobil);
    void ver(const QJsonObject &yeni, bool degisir); // by this user

signals:
    void yayinlansin(const QJsonObject &yorum, bool yayinda);
    void yanitlansin(const QJsonObject &yorum);
    void silinsin(const QJsonObject &yorum);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    const bool mobil;
    Yazi *puan;
    Yazi *ad;
    Yazi *urun;
    Yazi *metin;
    Yazi *yanit;
    Rozet *rozet;
    IkonDugmesi *yayinla;
    IkonDugmesi *kaldir;
    IkonDugmesi *yanitla;
    IkonDugmesi *sil;
    QJsonObject yorum;
    bool degisebilir = false;
};
