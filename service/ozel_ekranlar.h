// The record screens that the account has described for itself. They lie beside the first company's books.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"

#include <QJsonArray>

namespace servis {

QJsonArray ozelEkranlar(VtDosyasi &vt);                     // as the session info holds them
void ozelEkranYaz(VtDosyasi &vt, const QJsonObject &ekran); // in the place of the one with its code
void ozelEkranSil(VtDosyasi &vt, const QString &kod);

} // namespace servis
