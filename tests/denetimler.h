// The pages of the page of controls that have a file of their own.
#pragma once
#include "ortak/bilesenler/kabuk_turu.h"

QWidget *cipSayfasi(const EkranBaglami &baglam);        // pills, notices, steps, badges
QWidget *dokunmatikSayfasi(const EkranBaglami &baglam); // what fingers work with
QWidget *satisSayfasi(const EkranBaglami &baglam);      // the till's keys and basket, orders on the kitchen's wall
QWidget *belgeSayfasi(const EkranBaglami &baglam);      // lines of a document
QWidget *grafikSayfasi(const EkranBaglami &baglam);     // periods, charts, cells with more than text
QWidget *kagitSayfasi(const EkranBaglami &baglam);      // what is printed
