// The conversation with the assistant, to read and to go on with.
#pragma once

#include "asistan_yoneticisi.h"
#include "kabuk/kabuk.h"
#include "kabuk/kabuk_parcalari.h"

class IkonDugmesi;

class AsistanPaneli : public QWidget {
public:
    explicit AsistanPaneli(Kabuk *kabuk);

protected:
    void paintEvent(QPaintEvent *) override;
    bool eventFilter(QObject *o, QEvent *e) override;
    void keyPressEvent(QKeyEvent *e) override;

private:
    QWidget *karsilama();
    QWidget *balon(const AsistanMesaji &m);
    QWidget *yazmaSatiri();
    void goster(const AsistanDurumu &durum);
    void sonaKaydir();
    void girdiBoyu();

    Gorev<> gonder(QString metin);
    Gorev<> belgeSec();
    Gorev<> destek(QJsonObject oneri);
    bool odakta() const;
    void eylemCalistir(const QJsonObject &eylem);

    Kabuk *const kabuk;
    Kap &kap;
    AsistanYoneticisi &asistan;
    const bool mobil;
    qsizetype gosterilen = -1; // messages in the list; below zero before the first look
    QAbstractButton *yeniKonusma;
    QScrollArea *kaydirma;
    QBoxLayout *liste;
    QWidget *dusunuyor;
    QPlainTextEdit *girdi;
    QList<QAbstractButton *> istekDugmeleri; // at rest while an answer is awaited
    Yazi *kalan;
};
