// Moving about in the program. The same calls open a tab on the desktop and a page on the phone.
#pragma once

#include "cekirdek/gorev.h"
#include "kabuk_turu.h"

// Runs the route's action, or opens its screen; a screen that is open already comes to the front. `kimden` is any
// widget of the window. Without a title the screen is named as the menu names it.
void rotaAc(QWidget *kimden, const QString &rota, const QString &ad = {});

// Closes the screen that holds the widget. When it has unsaved work the user is asked first, so a screen that has saved
// or deleted its record says so before (Ekran::kaydedilmemis).
void ekranKapat(QWidget *ekrandan);

// The screen now shows another record: a new document has been saved, or another account chosen.
void ekranRotasiDegistir(QWidget *ekrandan, const QString &yeniRota, const QString &ad);

// Whether everything that is open in the window may go: asks the user once when some of it holds unsaved work.
Gorev<bool> islerBirakilir(QWidget *kimden);
Gorev<bool> islerBirakilir(QWidget *kimden, QStringList kaydedilmemisler); // the titles of the screens in question

// What the shells do for these calls.
class Gezinme {
public:
    virtual ~Gezinme() = default;
    virtual EkranBaglami baglam(const QString &rota) = 0;
    virtual void ekranAc(const QString &rota, const QString &ad) = 0;
    virtual void ekranKapat(Ekran *ekran) = 0;
    virtual void ekranRotasiDegistir(Ekran *ekran, const QString &yeniRota, const QString &ad) = 0;
    virtual QStringList kaydedilmemisler() const { return {}; } // titles of the screens with unsaved work
};

// The window, for its dialogs, which stand beside the shell and not in it.
class GezinmePenceresi {
public:
    virtual ~GezinmePenceresi() = default;
    virtual Gezinme *gezinme() const = 0; // the shell that is shown, null before there is one
    virtual QStringList kaydedilmemisler() const = 0;
};
