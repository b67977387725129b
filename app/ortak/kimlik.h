// Turkish identity and tax numbers by their check digits, and the IBANs of Turkish banks.
#pragma once

#include <QString>

#include <optional>

namespace Kimlik {
// A text is tested as it stands: no blanks, no separators.
bool tcknGecerli(QStringView metin); // a person's identity number, 11 digits
bool vknGecerli(QStringView metin);  // a company's tax number, 10 digits

// What was typed without blanks and in capitals, which may be nothing; none when it is no IBAN.
std::optional<QString> iban(QString yazilan);
inline const QString ibanKusuru = QStringLiteral("IBAN TR ile başlayan 26 karakter olmalıdır.");
} // namespace Kimlik
