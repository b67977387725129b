// Deletes a movement, a document or a line that another device may correct, or has corrected, without knowing of it. A
// deletion by itself tells the service no values, so it would take a correction along, or one would be written into a
// deleted row, and nobody would be told. This one leaves what the service can compare: whoever comes second is refused.
// Two deletions are one.
#pragma once

#include "yerel_yazici.h"

Gorev<> butunSil(IslemKurucu &k, QString tablo, QString id);
