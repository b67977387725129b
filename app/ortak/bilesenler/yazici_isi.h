// Print jobs for the printers of this computer.
#pragma once

#include "ortak/baski.h"

class QPrinter;

// Sends the document with all that is set on the printer. False when that refuses it, which QPrinter doesn't tell.
bool yaziciIsiVer(QPrinter &yazici, BaskiBelgesi belge);
