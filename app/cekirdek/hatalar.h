// Failures whose message is written for the user.
#pragma once

#include <QString>

#include <exception>

class MesajliHata : public std::exception {
public:
    explicit MesajliHata(const QString &mesaj) : mesaj(mesaj), utf8(mesaj.toUtf8()) {}
    const char *what() const noexcept override { return utf8.constData(); }

    const QString mesaj;

private:
    const QByteArray utf8;
};

// A rule of the business was broken; thrown by the services of the modules.
class KuralHatasi : public MesajliHata {
    using MesajliHata::MesajliHata;
};

inline void kural(bool tutuluyor, const QString &mesaj)
{
    if (!tutuluyor)
        throw KuralHatasi(mesaj);
}

// A write in a session that may only look.
class SaltOkunurHatasi : public MesajliHata {
    using MesajliHata::MesajliHata;
};

// A change of a record dated inside the locked period.
class DonemKilitliHatasi : public MesajliHata {
    using MesajliHata::MesajliHata;
};

// The text of any failure: the message where there is one, otherwise what the library said.
QString hataMetni(const std::exception_ptr &hata);
