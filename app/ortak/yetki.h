// What the signed-in user may do and what the company uses.
#pragma once

#include "cekirdek/kap.h"

bool yetkiVar(Kap &kap, const QString &yetki); // such as "cari.olustur"; false while nobody is signed in
bool modulVar(const QString &modul);           // such as "depo": every company has all modules
