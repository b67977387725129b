// The pages that a shop begins with.
#pragma once

#include <QList>
#include <QString>

namespace servis::magaza {
struct OrnekSayfa {
    QString baslik;
    QString
        icerik; // a blank line begins a paragraph, "## " a heading, "- " a point; {firma} and the like are filled in
    bool altMenude = true;
    bool aktif = true;
};
QList<OrnekSayfa> ornekSayfalar();
} // namespace servis::magaza
