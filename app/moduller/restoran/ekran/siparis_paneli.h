// What a table has and will have: its total, the new lines, those on the ticket, and the cancelled ones. Whatever
// changes there, only those lines are painted that differ, and the list stays where it was scrolled to.
#pragma once

#include "moduller/restoran/adisyon_defteri.h"
#include "ortak/bilesenler/kayit_dizisi.h"
#include "ortak/bilesenler/temel.h"

class MasaToplami : public QWidget {
public:
    MasaToplami() { setFixedHeight(104); }
    void ver(const AdisyonDefteri &defter);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    QString baslik;
    QList<std::pair<QString, QColor>> ayrintilar;
    QString tutar;
};

class SiparisListesi : public QWidget {
    Q_OBJECT
public:
    SiparisListesi();
    void ver(const AdisyonDefteri &defter, bool siparisYetkisi, bool mesgul);
    void goster(const QString &yeniKalemId); // brings it into view

signals:
    void artirildi(const QString &yeniKalemId);
    void azaltildi(const QString &yeniKalemId);
    void yeniSecildi(const QString &yeniKalemId);
    void kalemSecildi(const QString &kalemId);
    void servisEdildi();

private:
    class Parca;
    class ServisDugmesi;
    class IptalBasligi;
    void iptalleriGoster();

    QWidget *yeniYeri;
    QWidget *masaYeri;
    QWidget *iptalYeri;
    KayitDizisi<Parca> yeniler;
    KayitDizisi<Parca> kalemler;
    KayitDizisi<Parca> iptaller;
    QWidget *bos;
    Yazi *yeniBaslik;
    ServisDugmesi *servis;
    Yazi *masaBaslik;
    IptalBasligi *iptalBaslik;
    Kaydirma *kaydirma;
};
