// Invoices an order from a marketplace to its end: the sales invoice made from the received order, its e-document, and
// the link to it that the marketplace shows to the buyer.
//
// Whatever gets lost on the way, there is one invoice and one e-document: the order can be converted once, also by two
// devices that don't know of each other, and the document is sent as its editor sends it.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "pazaryeri_siparisi.h"

QString siparisYolu(const PazaryeriSiparisi &siparis, const char *islem); // of the service's address

// Gives what the user is told. Fails with what stands by then, and how to go on.
Gorev<QString> siparisiFaturala(Kap &kap, PazaryeriSiparisi siparis);
