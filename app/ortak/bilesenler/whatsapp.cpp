/*
 * Brings phone numbers into the one form that the wa.me link is given, and opens that link.
 */
#include "whatsapp.h"

#include "disari.h"

QString waTelefon(QString no)
{
    no.removeIf([](QChar c) { return c < '0' || c > '9'; });
    // 00905321234567 becomes 905321234567; 05321234567 becomes 5321234567, whose ten digits then
    // get 90 in front.
    no.remove(0, no.startsWith("00") ? 2 : no.startsWith('0') ? 1 : 0);
    if (no.size() == 10 && no.startsWith('5'))
        no.prepend("90");
    return no.size() == 12 && no.startsWith("905") ? no : QString();
}

QString cariWaTelefon(const Satir &cari)
{
    for (const char *alan : {"cep", "tel1", "tel2"})
        if (const QString no = waTelefon(cari.metin(alan)); !no.isNull())
            return no;
    return {};
}

bool whatsappAc(const QString &telefon, const QString &mesaj)
{
    return tarayicidaAc("https://wa.me/" + telefon + "?text=" + QString::fromLatin1(QUrl::toPercentEncoding(mesaj)));
}
