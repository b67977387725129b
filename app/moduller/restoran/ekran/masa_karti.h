// A table on the map. It is known from afar by its shape as well as by its colour: a free one is hollow, one that wants
// to pay is torn off like a bill, and where dishes are ready a bell hangs on it.
#pragma once

#include "ortak/bilesenler/kart_izgarasi.h"
#include "ortak/bilesenler/temel.h"

#include <QJsonObject>

inline const QColor restoranRengi = R::c(0xF97316);

enum class MasaDurumu { bos, dolu, hesapIstendi, hesapAliniyor, bosaltiliyor };

class MasaKarti : public Dugme {
public:
    MasaKarti();
    // As the service has it, at the time that it says. `odendi`: its bill was taken here, and it doesn't know yet.
    void ver(const QJsonObject &yeni, const QDateTime &simdi, bool odendi);
    const QJsonObject &masa() const { return kayit; }

    QSize sizeHint() const override { return {enCokEn, boy + kalkma}; }
    QRectF kart() const { return QRectF(0, kalkma - yukseklik(), width(), boy); } // within the widget
    int yukseklik() const;                                                        // that it has risen below the pointer

    static constexpr int enCokEn = 200;
    static constexpr int boy = 132;
    static constexpr int kalkma = 3; // room above it
    static constexpr double yaricap = 10;

protected:
    bool event(QEvent *e) override;
    void paintEvent(QPaintEvent *) override;

private:
    struct Gorunum {
        QString ad;
        MasaDurumu durum = MasaDurumu::bos;
        QString tutar = {};
        QString garson = {};
        QString sure = {};
        int kalem = 0;
        int hazir = 0;
        bool operator==(const Gorunum &) const = default;
    };
    void zeminCiz(QPainter &p) const;
    double ustCiz(QPainter &p) const;
    double hazirCiz(QPainter &p, double sag) const;
    void adisyonCiz(QPainter &p, double garsonSonu) const;

    QJsonObject kayit;
    Gorunum g;
    QVariantAnimation kalkis;
};

class MasaIzgarasi : public QWidget { // the cards, and their shadows
public:
    explicit MasaIzgarasi(int ara);

protected:
    void paintEvent(QPaintEvent *e) override;
};

QWidget *masaRenkleri(bool dar); // what the colours mean, with the signs that say the same
