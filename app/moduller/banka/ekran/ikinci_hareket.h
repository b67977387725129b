// Money that a bank's statement has brought without saying whose it was stands in the account already: whoever enters
// the same payment on its own screen afterwards is asked.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/vt_dosyasi.h"
#include "moduller/kasa/para_yeri.h"
#include "temel/ondalik.h"

#include <QDate>
#include <QWidget>

inline const QString bankadakiBasligi = "Bu ödeme bankada olabilir";
// Empty when nothing like it is there. `tutar` is in lira and negative for what goes out. Of an account also what the
// statement has posted to it.
QString bankadakiSorusu(VtDosyasi &d, const ParaYeri &yer, QDate tarih, const Ondalik &tutar,
                        const QString &cariId = {});
// False when it is the same payment, or the form has gone.
Gorev<bool> bankadaYokYaDaOnaylandi(QWidget *form, Kap &kap, ParaYeri yer, QDate tarih, Ondalik tutar,
                                    QString cariId = {});
// Whoever hands money over and whoever gets it both enter it. Accounts of customers have no kind.
Gorev<bool> transferOnaylandi(QWidget *form, Kap &kap, ParaYeri kaynak, ParaYeri hedef, QDate tarih, Ondalik tutar);
