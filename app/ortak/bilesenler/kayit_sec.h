// Picks one of many records in a searchable dialog.
#pragma once
#include "form.h"
#include "veri_tablosu.h"

struct KayitSecimi {
    QString baslik;
    QString ikon;
    std::function<QString(const Satir &)> aramaMetni;   // what the search looks in, such as code, name and phone
    Deger<Satirlar> &satirlar;                          // the dialog follows it
    std::function<bool()> guncel = [] { return true; }; // false while a change is on its way into them
    QList<Sutun<Satir>> sutunlar;
    std::function<bool(const Satir &)> suzgec = {}; // rows that are not on offer stay out

    // Creates a record, as a rule in a form, from the search text. Gives its id, and the dialog closes with it.
    std::function<Gorev<std::optional<QString>>(QWidget *baglam, QString aranan)> yeniEkle = {};
    QString yeniMetni = "Yeni";
    bool yeniYetkisi = true; // whether the user may create one
};

Gorev<std::optional<Satir>> kayitSec(QWidget *baglam, KayitSecimi secim);
