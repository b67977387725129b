// Another device may have added a payment to a document that is deleted here, which neither of the two knows of. Each
// change is sound by itself, so the service takes both. Whoever has deleted the document then deletes what the next
// pull brings of it as well.
#pragma once

#include "../veritabani/vt_dosyasi.h"

namespace silinenBelgeler {

void tut(VtDosyasi &d, const Satir &paket);                 // of a package that the service has taken
void kalanlariSil(VtDosyasi &d, QSet<QString> &degisenler); // when a pull is through; adds the tables that it changes

} // namespace silinenBelgeler
