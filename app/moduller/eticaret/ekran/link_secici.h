// Where a click on a picture of the web shop leads.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/bilesenler/alanlar.h"

#include <QJsonObject>

// As people read it. The categories are the groups of the goods.
QString linkAdi(const QString &link, const QList<QJsonObject> &sayfalar, const Satirlar &kategoriler);

class LinkSecici : public QWidget {
public:
    LinkSecici(Kap &kap, const QString &link, const QList<QJsonObject> &sayfalar);
    QString deger() const { return link; } // empty for nowhere

private:
    void turSecildi();
    void goster();

    QString link;
    SecimAlani<> *tur;
    SecimAlani<> *kategori;
    SecimAlani<> *sayfa;
    MetinAlani *adres;
};
