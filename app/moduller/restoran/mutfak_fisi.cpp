/*
 * Reads the service's answer into the plain texts and flags from which both the network and the
 * PDF ticket are made. Texts go through metin, so no control character reaches a printer, and
 * quantities also through miktar, which makes them short.
 */
#include "mutfak_fisi.h"

#include "ortak/json_listesi.h"

// What guests and waiters have typed is text: a printer would take a control character for a command.
static QString metin(const QJsonObject &o, const char *alan)
{
    QString sonuc = o[QLatin1String(alan)].toVariant().toString();
    for (QChar &c : sonuc)
        if (c.category() == QChar::Other_Control)
            c = ' ';
    return sonuc;
}

static QString miktar(const QJsonObject &kalem)
{
    QString sonuc = metin(kalem, "miktar");
    // Without this the loop below would turn "10" into "1".
    if (!sonuc.contains('.'))
        return sonuc;
    // "1.500" becomes "1,5", and "2.000" first "2." and then "2".
    while (sonuc.endsWith('0'))
        sonuc.chop(1);
    if (sonuc.endsWith('.'))
        sonuc.chop(1);
    return sonuc.replace('.', ',');
}

MutfakFisi::MutfakFisi(const QJsonObject &alinan)
    : iptal(alinan["tur"] == QJsonValue("iptal"))
    , dar(alinan["istasyon"]["kagit"].toVariant().toInt() == 58)
    , turkce(alinan["istasyon"]["turkce"] != QJsonValue(false))
{
    // The settings above come from the station's own object; the texts come from the content of
    // the ticket. A missing paper width means wide paper, and a missing "turkce" means yes.
    const QJsonObject icerik = alinan["icerik"].toObject();
    istasyon = metin(icerik, "istasyon");
    masa = metin(icerik, "masa");
    salon = metin(icerik, "salon");
    sebep = metin(icerik, "sebep");
    QStringList kimler{metin(icerik, "garson"), metin(icerik, "zaman")};
    // A missing waiter or time leaves no stray gap in the joined line.
    kimler.removeAll("");
    kimNeZaman = kimler.join("  ");
    for (const QJsonObject &k : nesneler(icerik["satirlar"]))
        kalemler << Kalem{miktar(k) + " x " + metin(k, "ad"), metin(k, "not")};
}
