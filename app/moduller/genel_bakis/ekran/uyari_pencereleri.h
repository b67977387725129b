// What the warnings of the dashboard show: the cases, and the way to where they are put right.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

void mukerrerleriGoster(QWidget *ekran, Kap &kap);
void eksileriGoster(QWidget *ekran, const Satirlar &stoklar); // as they are now
