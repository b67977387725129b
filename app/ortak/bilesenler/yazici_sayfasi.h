// The paper of a printer for a document.
#pragma once

#include "ortak/baski.h"

class QPrinter;

// Gives the printer the document's page, with margins as wide as it needs them. One that knows certain papers only gets
// a strip of roll paper on its own, on as many as it takes; without the paper of anything else, this fails.
void sayfayiVer(QPrinter &yazici, const BaskiBelgesi &belge);
