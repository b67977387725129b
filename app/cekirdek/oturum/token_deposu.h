// Where the session token outlives the program: the credential store of the operating system.
#pragma once

#include "../gorev.h"

class TokenDeposu : public QObject {
public:
    virtual Gorev<QString> oku() = 0; // null when there is none, or no store
    virtual Gorev<> yaz(QString token) = 0;
    virtual Gorev<> sil() = 0;
};

// Where the system has no store the token lives in memory, and the next start asks for the password.
class GuvenliTokenDeposu : public TokenDeposu {
public:
    Gorev<QString> oku() override;
    Gorev<> yaz(QString token) override;
    Gorev<> sil() override;

private:
    QString bellekte;
};
