// Holds a document from the moment in which it is sent until everybody here knows what has become of it. Meanwhile it
// is neither changed nor sent again, so that the books say the same as the authority's copy. The lock lies in the
// database, where a save meets it inside its own write, and where it outlives the program.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"

struct GonderimKilidi {
    QString belgeId;
    QString no; // tells one sending from the next; null once the service has said that the document went out

    static bool var(VtDosyasi &d, const Satir &belge);
    static GonderimKilidi koy(VtDosyasi &d, const Satir &belge);
    static QList<GonderimKilidi> belirsizler(VtDosyasi &d);

    void kaldir(VtDosyasi &d) const;

    // After a whole pass. One that went out stays locked until its new state has come with it; when nobody knows
    // whether it did, no new state means that it is as before.
    void turdanSonra(VtDosyasi &d, bool gitti) const;
};
