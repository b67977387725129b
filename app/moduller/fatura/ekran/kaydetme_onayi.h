// What is asked before a document is saved: it would be valid, and yet costs money when nobody has meant it.
#pragma once

#include "cekirdek/gorev.h"
#include "moduller/fatura/fatura_taslagi.h"

class Kap;
class QWidget;

Gorev<bool> kaydetmeOnayi(QWidget *kimden, Kap &kap, FaturaTaslagi t); // false when it is not to be saved so
