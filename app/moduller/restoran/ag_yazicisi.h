// The way to a printer in the local network. It talks to one device at a time.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/hatalar.h"

#include <chrono>

// It is off: whoever waits for it needs no attempt of his own.
class YaziciyaUlasilamadi : public MesajliHata {
    using MesajliHata::MesajliHata;
};
// It had been sent everything, and was gone before it had read it all. Only its paper shows what came out.
class YaziciKesildi : public MesajliHata {
    using MesajliHata::MesajliHata;
};

// Ends when the connection is closed, so that the next one finds the printer free.
Gorev<> soketeYaz(QString adres, int port, QByteArray veri);

struct YaziciSabri { // a test has less
    std::chrono::milliseconds baglanma{5000};
    std::chrono::milliseconds yazma{10000};
    std::chrono::milliseconds kapanma{5000};
};
inline YaziciSabri yaziciSabri;
