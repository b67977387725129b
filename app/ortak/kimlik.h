// The check digits of Turkish identity and tax numbers. A text is tested as it stands: no blanks, no separators.
#pragma once

#include <QStringView>

namespace Kimlik {
bool tcknGecerli(QStringView metin); // a person's identity number, 11 digits
bool vknGecerli(QStringView metin);  // a company's tax number, 10 digits
} // namespace Kimlik
