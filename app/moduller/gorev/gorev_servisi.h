// The rules of tasks, and of the notes that people take of their talks with an account. Nothing else writes them.
//
// A task that repeats is a chain: whoever finishes it adds the next one, and each task is followed by one only, however
// often and on however many devices it is finished.
#pragma once

#include "cekirdek/servis.h"

#include <QDateTime>

// Stored keys and what people call them, in the order in which they are offered.
using GorevAdlari = QList<std::pair<QString, QString>>;
extern const GorevAdlari gorevDurumlari; // also the columns of the board
extern const GorevAdlari gorevOncelikleri;
extern const GorevAdlari gorevTekrarlari;
extern const GorevAdlari gorusmeTurleri;
QString gorevAdi(const GorevAdlari &adlar, const QString &anahtar); // empty for one of a newer version

// A task that is due on a day without a time is late from the beginning of that day.
bool gecikti(const Satir &gorev, const QDateTime &simdi = QDateTime::currentDateTime());
QString sonTarihMetni(const QVariant &an); // with its time, unless that is midnight; a dash for none
QString saklananAn(const QDateTime &an);   // to the minute
QDateTime sonrakiAn(const QDateTime &an, const QString &tekrar); // on the last day of a month that is too short

class GorevServisi : public Servis {
public:
    explicit GorevServisi(Kap &kap) : Servis(kap), oturum(oturumSaglayici(kap)) {}

    // A new task, or the changes of an existing one: of that only the fields that the user changed since it was opened,
    // so that what another device has changed meanwhile stays. Finished this way, it ends its chain. Gives the id.
    Gorev<QString> kaydet(Alanlar degerler, Satir acilan = {});
    // Moves the task on from where it was seen. One that somebody has finished meanwhile stays finished.
    Gorev<> durum(Satir gorev, QString yeni);
    Gorev<> sil(Satir gorev); // the tasks that have followed it stay

    Gorev<QString> notKaydet(QString cariId, QString metin, QDateTime an, QString tur); // gives the id
    Gorev<> notSil(Satir gorusme);

private:
    const OturumYoneticisi &oturum;
};

inline GorevServisi &gorevServisiSaglayici(Kap &kap) { return servis<GorevServisi>(kap); }
