// A member of the web shop: who it is, what it may do there, and its account in the books.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

#include <QJsonObject>
#include <QWidget>

enum class UyeSonucu { vazgecildi, kaydedildi, bilinmiyor }; // unknown: it was sent, but nobody knows what became of it

struct UyeFormuBilgisi {
    QJsonObject uye; // with all that the service knows of it; empty for a new one
    QList<QJsonObject> gruplar;
    QList<QJsonObject> uyeler; // that are there already
};
// Without the right to change members it can be read only.
Gorev<UyeSonucu> uyeFormuAc(QWidget *kimden, Kap &kap, UyeFormuBilgisi bilgi);
