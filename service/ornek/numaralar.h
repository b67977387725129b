// Numbers with sound check digits that belong to nobody: they stand at the unused start of their ranges.
#pragma once

#include <QString>

namespace servis {
QString vergiNo(int sira);  // 10 digits
QString kimlikNo(int sira); // 11 digits
QString iban(QStringView banka, int hesap);
QString barkod(int sira); // EAN-13
QString telefon(int sira);
} // namespace servis
