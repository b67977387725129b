// Fetches the new orders of every open store at once; the service does so by itself every five minutes.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"

// Gives what the user is told. A store that fails doesn't stop the others, but they are all that is told then.
Gorev<QString> siparisleriAl(Kap &kap);
