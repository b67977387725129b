// The rules of staff: their cards, what the company owes each of them, and their leave. Nothing else writes them.
//
// Salaries and bonuses are owed to a person; deductions, advances and payments take from that. What is paid leaves a
// cash box or a bank account, whose movement is written and deleted only along with the person's. Nobody corrects a
// movement: it is deleted and entered again.
#pragma once

#include "cekirdek/servis.h"
#include "moduller/kasa/para_yeri.h"
#include "temel/ondalik.h"

#include <QDate>

extern const QList<std::pair<QString, QString>> hareketTuruEtiketleri; // in the order in which they are shown
extern const QList<std::pair<QString, QString>> izinTuruEtiketleri;
bool alacakTuru(const QString &tur); // owed to the person; the other kinds take from that
bool paraCikar(const QString &tur);  // paid from a cash box or a bank account

struct PersonelHareketi {
    QString personelId = {};
    QDate tarih = {};
    QString tur = QStringLiteral("avans"); // a key of hareketTuruEtiketleri
    Ondalik tutar = {};
    QString donem = {}; // the month that a salary is for
    QString aciklama = {};
    ParaYeri yer = {}; // that it is paid from: a cash box or a bank account
};

int isGunleri(QDate ilk, QDate son); // from Monday to Friday, both ends counted; holidays are not known

class PersonelServisi : public Servis {
public:
    using Servis::Servis;

    // New ones, or the changes of existing ones: of these only the fields that the user changed since they were opened,
    // so that what another device has changed meanwhile stays. They give the id.
    Gorev<QString> kartKaydet(Alanlar degerler, Satir acilan = {});
    Gorev<QString> izinKaydet(Alanlar degerler, Satir acilan = {});
    Gorev<> kartSil(Satir personel); // only one without movements
    Gorev<> izinSil(Satir izin);

    Gorev<QString> hareket(PersonelHareketi h); // gives its id
    Gorev<> hareketSil(Satir hareket);          // with what it has paid

    // Whether that day has just one like it, as when somebody enters it again: where there are two, they were meant.
    // Not for salaries, which are owed once a month anyway.
    Gorev<bool> benzeriVar(PersonelHareketi h);

    // Owes everybody who worked in that month the net salary, and gives their number. However often and on however many
    // devices this is tried, by hand too, each month is owed once: whoever has the month's salary is left out, and the
    // id of a salary follows from person and month.
    Gorev<int> topluTahakkuk(QString donem, QDate tarih);
};

inline PersonelServisi &personelServisiSaglayici(Kap &kap) { return servis<PersonelServisi>(kap); }
