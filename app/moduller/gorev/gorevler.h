// The tasks as they are shown: on the board, and as what somebody has to do today. The list of all of them is read by
// its screen.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/izlenen.h"

// For queries of `gorevler g LEFT JOIN cariler c`: what they read, with the account as `cariMetni` reads it, and the
// order in which all lists have the tasks: what is due first, finished ones last.
extern const QByteArray gorevSutunlari;
extern const QByteArrayList gorevSirasi;

// Enough for the columns of the board: the first ones in each state, and of the finished ones those of late.
std::unique_ptr<IzlenenSorgu> panoGorevleriniIzle(Kap &kap);

// What is due today or late, and is the user's or everybody's: the first three, each with the number of all as `sayi`.
IzlenenSorgu &bugunkuGorevlerSaglayici(Kap &kap);
