// How the program names itself to the service.
#pragma once

#include <QString>

namespace uygulama {
inline const QString surum = QStringLiteral("1.1.1");
inline const QString platform = QStringLiteral("macos");
} // namespace uygulama
