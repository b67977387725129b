// The lines of a count as its draft stores them, and what becomes of them when several people fill it.
#pragma once

#include <QList>
#include <QString>

struct SayimSatiri { // a card and how much of it was counted; `kod`, `ad` and `birim` only for display
    QString stokId = {};
    QString kod = {};
    QString ad = {};
    QString birim = {};
    QString sayilan = {}; // point decimal
    QString zaman = {};   // when, as simdiStr() says it; other programs leave it out: when the draft was saved
};
QList<SayimSatiri> sayimSatirlari(const QString &json);
QString sayimJson(const QList<SayimSatiri> &satirlar);

struct SayimBirlesimi {
    QList<SayimSatiri> satirlar;
    QList<SayimSatiri> cakisanlar; // what others have counted of lines in which both differ; `satirlar` has one's own
};
// What one has changed since the draft was opened, on top of what others have saved in it meanwhile.
SayimBirlesimi sayimBirlestir(const QList<SayimSatiri> &acilan, const QList<SayimSatiri> &girilen,
                              const QList<SayimSatiri> &simdiki);
