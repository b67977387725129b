// Orders on the kitchen's wall. They are read from three metres and pressed with wet hands, so everything is large, and
// time shows in the colour as well as in figures.
#pragma once

#include "ortak/bilesenler/cift_dokunus.h"
#include "ortak/bilesenler/kayit_dizisi.h"
#include "ortak/bilesenler/temel.h"

namespace Koyu { // colours of the dark screen
inline const QColor zemin = R::c(0x0A1322);
inline const QColor kart = R::c(0x17253C);
inline const QColor dugme = R::c(0x2A3C5A);
inline const QColor yazi = R::c(0xDCE6F5);
inline const QColor sonuk = R::c(0x8FA2BF);
inline const QColor uyari = R::c(0xFCD34D);
inline const QColor iptal = R::c(0xFB7185);
inline const QColor hazir = R::c(0x86EFAC);
inline const QColor cok = R::c(0x7DD3FC); // more than one of a dish
} // namespace Koyu

class MutfakDugmesi : public Dugme {
public:
    MutfakDugmesi(const QString &ad, const QColor &renk, int boy = 60, double punto = 20);

protected:
    void paintEvent(QPaintEvent *) override;
    void resizeEvent(QResizeEvent *) override { ciftDokunus->yenilendi(); } // into the place of the one beside it

private:
    const QColor renk;
    CiftDokunus *const ciftDokunus = new CiftDokunus(this);
};

class MutfakKalemi;

class MutfakKarti : public QWidget {
public:
    static constexpr int enCokEn = 320;
    using Degistir = std::function<void(const QStringList &kalemler, const QString &durum)>;

    explicit MutfakKarti(Degistir degistir);

    // Only the height for the width that it gets counts, and to find that out takes its time.
    QSize sizeHint() const override { return {enCokEn, 200}; }
    QSize minimumSizeHint() const override { return {160, 100}; }

protected:
    void siparisVer(const QJsonObject &yeni);
    void degistir(const QStringList &kalemler, const QString &durum) const;
    QStringList idler(const QStringList &durumlar) const; // of its lines in one of these states

    QJsonObject siparis;

private:
    const Degistir degistiren;
    CiftDokunus *const ciftDokunus;
};

class MutfakSiparisKarti : public MutfakKarti { // somebody cooks it
public:
    MutfakSiparisKarti(const Degistir &degistir, QObject *kaydiran); // which scrolls the wall with the finger
    void ver(const QJsonObject &yeni, const QString &istasyon, const QDateTime &simdi);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    QString istasyon;
    QString sure;
    qint64 dakika = 0;
    QLayout *kalemYeri;
    KayitDizisi<MutfakKalemi> kalemler;
    MutfakDugmesi *basla;
    MutfakDugmesi *hazir;
    MutfakDugmesi *gordum;
};

class MutfakHazirKarti : public MutfakKarti { // somebody carries it out
public:
    MutfakHazirKarti(const Degistir &degistir, QObject *kaydiran);
    void ver(const QJsonObject &yeni, const QDateTime &simdi);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    Yazi *masa;
    Yazi *sure;
    Yazi *garson;
    Yazi *yemekler;
};
