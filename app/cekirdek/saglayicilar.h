// The one instance of every shared service of the core. The program binds the database first; the rest is made when it
// is first asked for.
#pragma once

#include "guncelleme_denetimi.h"
#include "kap.h"
#include "oturum/oturum_yoneticisi.h"
#include "senkron/numara_servisi.h"
#include "senkron/senkron_motoru.h"
#include "senkron/yerel_yazici.h"

void veritabaniBagla(Kap &kap, std::unique_ptr<YerelVeritabani> veritabani);
void tokenDeposuBagla(Kap &kap, std::unique_ptr<TokenDeposu> depo); // for tests; otherwise the system's own

YerelVeritabani &veritabaniSaglayici(Kap &kap);
ApiIstemci &apiSaglayici(Kap &kap);
TokenDeposu &tokenDeposuSaglayici(Kap &kap);
SenkronMotoru &senkronSaglayici(Kap &kap);
OturumYoneticisi &oturumSaglayici(Kap &kap);
YerelYazici &yaziciSaglayici(Kap &kap);
NumaraServisi &numaraSaglayici(Kap &kap);
GuncellemeDenetimi &guncellemeSaglayici(Kap &kap);
inline Deger<SenkronDurumu> &senkronDurumSaglayici(Kap &kap) { return senkronSaglayici(kap).durum; }
Deger<int> &senkronDegisimSaglayici(Kap &kap); // rises with every set of records that sync has changed
