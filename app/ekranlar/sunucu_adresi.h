// Which addresses the program sends e-mail and password to.
#pragma once

#include <QString>

// A well-formed https address; without encryption only this machine.
bool sunucuAdresiGecerli(const QString &adres);
