// What somebody types into a search, for lists whose texts were prepared with `aramaBicimi`. A telephone number is found
// however it is grouped, with the country's code or without: the texts hold its digits alone as well.
#pragma once

#include <QString>

class Aranan {
public:
    Aranan(const QString &yazilan = {});

    bool bos() const { return metin.isEmpty(); }
    bool icinde(const QString &aramaMetni) const
    {
        return aramaMetni.contains(metin) || (!numara.isEmpty() && aramaMetni.contains(numara));
    }

private:
    QString metin;
    QString numara; // its digits, when it may be the number of a telephone
};

QString rakamlari(const QString &telefon); // as a telephone shows who calls
