// An order that leaves the house, with the one step that comes next.
#pragma once

#include "ortak/bilesenler/cift_dokunus.h"
#include "ortak/bilesenler/dugme.h"

#include <QJsonObject>

class PaketKarti : public Dugme {
public:
    PaketKarti();

    struct Durum {
        QDateTime simdi;
        bool odendi = false;
        bool mesgul = false; // its state is being changed
        bool siparisYetkisi = false;
        bool hesapYetkisi = false;
    };
    void ver(const QJsonObject &yeni, const Durum &durum);
    const QJsonObject &siparis() const { return kayit; }

    QSize sizeHint() const override { return {300, 0}; }
    int heightForWidth(int w) const override { return yerlestir(w).boy; }

    QAbstractButton *const islemler;
    AracDugmesi *const yolaCikar;
    AracDugmesi *const teslimEt;
    AracDugmesi *const hesapAl;

    static constexpr double yaricap = 10;

protected:
    void paintEvent(QPaintEvent *) override;
    void resizeEvent(QResizeEvent *) override;

private:
    struct Isaret {
        QString metin;
        QColor renk;
        bool dolu = false;
        bool operator==(const Isaret &) const = default;
    };
    struct Bilgi {
        QString ikon;
        QString metin;
        QColor renk;
        int enCokSatir;
        bool operator==(const Bilgi &) const = default;
    };
    struct Gorunum {
        bool gelal = false;
        QString no;
        QString musteri;
        QString sure;
        QList<Bilgi> bilgiler;
        QList<Isaret> isaretler;
        QString toplam;
        bool operator==(const Gorunum &) const = default;
    };
    struct Yerlesim {         // for one width
        bool adAltta = false; // the name has a line of its own
        QList<QStringList> bilgiler;
        int isaretler = 0; // where they begin
        int toplam = 0;    // in a line of its own where they leave no room
        int dugmeler = 0;
        bool altAlta = false; // the buttons
        int boy = 0;
    };
    static QList<Bilgi> bilgileri(const QJsonObject &siparis, const QDateTime &simdi);
    static QList<Isaret> isaretleri(const QJsonObject &siparis, bool odendi);
    Yerlesim yerlestir(int en) const;
    QList<AracDugmesi *> dugmeler() const; // those that are shown
    double adSolu() const;                 // beside the number
    double adSonu(int en) const;
    void baslikCiz(QPainter &p) const;

    CiftDokunus *ciftDokunus;
    QJsonObject kayit;
    Gorunum g;
    mutable QHash<int, Yerlesim> yerler; // by the width
};
