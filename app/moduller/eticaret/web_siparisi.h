// Orders of the web shop. They live on the service; each is a received order in the books besides, which comes by sync.
#pragma once

#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

// The received order that stands for a web order, once it can be invoiced on this device: it is brought here first.
// Refuses with what stands in the way, and says how to go on.
Gorev<Satir> faturalanacakSiparis(Kap &kap, QString belgeId);

// What outlives the order when it is given up, and what to do about it; null when nothing does.
Gorev<QString> iptaldenKalan(Kap &kap, QString belgeId);
