#include "metin.h"

QString buyukHarf(QString metin) { return metin.replace(u'i', u'\u0130').replace(u'\u0131', u'I').toUpper(); }

QString aramaBicimi(QString metin) { return metin.replace(u'I', u'\u0131').replace(u'\u0130', u'i').toLower(); }

bool eslesir(const QString &metin, const QString &aranan)
{
    return aranan.isEmpty() || aramaBicimi(metin).contains(aramaBicimi(aranan));
}
