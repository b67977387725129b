// Everything that leads out of the program: files that the user picks, other programs, the clipboard. A test replaces
// the functions of `disDunya` and answers for the user.
#pragma once
#include "cekirdek/gorev.h"
#include "ortak/baski.h"

#include <QUrl>
#include <QWidget>

class QPrinter;

struct DosyaIstegi {
    QString baslik;
    QString suzgec = {};   // "Excel dosyaları (*.xlsx)"; several are parted by ";;"
    QString dosyaAdi = {}; // proposed for a new file
};

struct DisDunya {
    std::function<Gorev<QString>(QPointer<QWidget> pencere, DosyaIstegi istek)> dosyaSec;
    std::function<Gorev<QStringList>(QPointer<QWidget> pencere, DosyaIstegi istek)> dosyalarSec;
    std::function<Gorev<QString>(QPointer<QWidget> pencere, DosyaIstegi istek)> kayitYeriSec;
    std::function<Gorev<bool>(QPointer<QWidget> pencere, std::shared_ptr<QPrinter> yazici)> yaziciSec;
    std::function<Gorev<bool>(QString yazici, BaskiBelgesi belge)> yaziciyaGonder; // false: it doesn't take it
    std::function<Gorev<QList<std::pair<QString, QString>>>()> yazicilar; // of this computer: name, and what it is called
    std::function<bool(const QUrl &)> ac;
    std::function<QWidget *(const QString &kod)> videoOynat; // null where there is no player
    std::function<void(const QString &)> kopyala;
};
extern DisDunya disDunya;

Gorev<QString> dosyaSec(QWidget *baglam, DosyaIstegi istek); // empty when the user gave up, as the next two
Gorev<QStringList> dosyalarSec(QWidget *baglam, DosyaIstegi istek);
Gorev<QString> kayitYeriSec(QWidget *baglam, DosyaIstegi istek);
// The content of a picture file that the user picks; nothing when the user gave up.
Gorev<std::optional<QByteArray>> gorselDosyasiSec(QWidget *baglam, QString baslik);
// Asks for the place and writes the file whole or not at all. False when the user gave up.
Gorev<bool> dosyaKaydet(QWidget *baglam, DosyaIstegi istek, QByteArray icerik);
bool tarayicidaAc(const QString &adres); // http and https only; false when it did not open
void panoyaKopyala(const QString &metin);
