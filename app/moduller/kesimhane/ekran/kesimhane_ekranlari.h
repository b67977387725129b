#pragma once

#include "ortak/bilesenler/ekran_kaydi.h"

#include "ortak/tema/renkler.h"

inline const QColor kesimhaneRengi = R::c(0xDC2626); // of every screen of the butchery

void kesimhaneEkranlariniKaydet(EkranKaydi &kayit);
