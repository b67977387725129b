/*
 * Keeps the lock as one local setting for each document, whose value has two forms. "41 x" means
 * that sending x began at change 41 and its outcome is open; "41" means that it went out and its
 * new state is awaited. koy() writes the first form, and turdanSonra() shortens it to the second
 * or clears it.
 */
#include "gonderim_kilidi.h"

#include "cekirdek/senkron/yerel_yazici.h"

// Stored as the number of the document's last change that came from the service, and that of the sending.
static const QString onek = "ebelge_gonderim:";

static bool yeniHaliGeldi(const Satir &belge, const QString &kilit)
{
    return belge.sayi("senkron_sira") != kilit.section(u' ', 0, 0).toLongLong(); // a restored service counts anew
}

bool GonderimKilidi::var(VtDosyasi &d, const Satir &belge)
{
    const QString kilit = d.ayarOku(onek + belge.metin("id"));
    // "41 x" locks whatever the document's number is; "41" locks only while that is still 41.
    return !kilit.isNull() && (kilit.contains(u' ') || !yeniHaliGeldi(belge, kilit));
}

GonderimKilidi GonderimKilidi::koy(VtDosyasi &d, const Satir &belge)
{
    const GonderimKilidi kilit{belge.metin("id"), YerelYazici::yeniId()};
    d.ayarYaz(onek + kilit.belgeId, belge.metin("senkron_sira") + u' ' + kilit.no);
    return kilit;
}

QList<GonderimKilidi> GonderimKilidi::belirsizler(VtDosyasi &d)
{
    QList<GonderimKilidi> sonuc;
    for (const Satir &s : d.oku("SELECT anahtar, deger FROM yerel_ayarlar WHERE anahtar LIKE ?", {onek + u'%'}))
        if (const QString no = s.metin("deger").section(u' ', 1); !no.isEmpty())
            sonuc.append({s.metin("anahtar").mid(onek.size()), no});
    return sonuc;
}

void GonderimKilidi::kaldir(VtDosyasi &d) const
{
    // A later sending has put its own number here, and its lock must stay.
    if (d.ayarOku(onek + belgeId).section(u' ', 1) == no)
        d.ayarYaz(onek + belgeId, {});
}

void GonderimKilidi::turdanSonra(VtDosyasi &d, bool gitti) const
{
    const QString kilit = d.ayarOku(onek + belgeId);
    if (kilit.section(u' ', 1) != no)
        return;
    const auto belge = d.satirOku("belgeler", belgeId);
    const bool bekler = gitti && belge && !yeniHaliGeldi(*belge, kilit);
    d.ayarYaz(onek + belgeId, bekler ? kilit.section(u' ', 0, 0) : QString());
}
