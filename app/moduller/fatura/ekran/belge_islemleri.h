// What can be done with a document from outside: its list, its editor and other modules begin here.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"
#include "moduller/fatura/fatura_turleri.h"

#include <QColor>
#include <QWidget>

QColor belgeRengi(const QString &tur);
QString belgeIkonu(const QString &tur);

Deger<Satirlar> &durumTanimlariSaglayici(Kap &kap); // the states of orders, quotations and service slips

void yeniFatura(QWidget *kimden, const QString &tur);

// A document is any row with `id`, `tur` and `belge_no`.
QString belgeRotasi(const QString &tur, const QString &id);
void faturaAc(QWidget *kimden, const Satir &belge);
QString donusumAdi(const QString &hedef);
void belgeDonustur(QWidget *kimden, Kap &kap, const Satir &belge, const QString &hedef);
Gorev<> belgeDurumuDegistir(QWidget *kimden, Kap &kap, Satir belge); // also reads `durum_kod`

// Both ask first. One that can't be deleted is archived instead, if the user wants that. True when it has left the
// lists.
Gorev<bool> belgeSil(QWidget *kimden, Kap &kap, QString id);
Gorev<bool> arsivlemeyiSor(QWidget *kimden, Kap &kap, Satir belge);
