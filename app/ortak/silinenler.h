// For lists that keep in view what another device has deleted, as long as money stands open there.
#pragma once
#include <QByteArray>

// All columns of the table that the query calls `t`. A deleted card says so in its name, and can't be chosen.
// `gorunenAd` is what people read where that isn't the column itself.
inline QByteArray silinenlerleSutunlar(const QByteArray &t, const QByteArray &ad, const QByteArray &gorunenAd = {})
{
    const QByteArray c = t + '.';
    return "IIF(" + c + "silindi, " + (gorunenAd.isEmpty() ? c + ad : gorunenAd) + " || ' (silindi)', " + c + ad +
           ") AS " + ad + ", " + c + "aktif AND NOT " + c + "silindi AS aktif, " + c + '*';
}
