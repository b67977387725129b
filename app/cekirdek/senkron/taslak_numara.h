// Numbers that a device gives without a network.
#pragma once

#include <QString>

class VtDosyasi;

// The service replaces it wherever a field holds it alone, but not within texts: those leave it out.
inline bool taslakNumara(const QString &no) { return no.startsWith(QLatin1String("TASLAK-")); }
QString taslakNumaraVer(VtDosyasi &d, QString cihazId);
