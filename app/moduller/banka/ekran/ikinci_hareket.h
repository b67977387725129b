// Money that a bank's statement has brought without saying whose it was stands in the account already: whoever enters
// the same payment on its own screen afterwards is asked.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "moduller/kasa/para_yeri.h"
#include "temel/ondalik.h"

#include <QDate>
#include <QWidget>

// `tutar` is negative for what goes out. False when it is the same payment. Of an account also what the statement has
// posted to it.
Gorev<bool> bankadaYokYaDaOnaylandi(QWidget *form, Kap &kap, ParaYeri yer, QDate tarih, Ondalik tutar,
                                    QString cariId = {});
// Whoever hands money over and whoever gets it both enter it. Accounts of customers have no kind.
Gorev<bool> transferOnaylandi(QWidget *form, Kap &kap, ParaYeri kaynak, ParaYeri hedef, QDate tarih, Ondalik tutar);
