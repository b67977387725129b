// A document as the assistant proposes it. Nothing in it is taken on trust: what can't be read is left out.
#pragma once

#include "fatura_taslagi.h"
#include "moduller/stok/et_ayari.h"

#include <QJsonObject>

class VtDosyasi;

FaturaTaslagi asistanBelgesi(VtDosyasi &d, const EtAyari &et, FaturaTaslagi t, const QJsonObject &oneri);
