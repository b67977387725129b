// An answer that came, and that the program can do nothing with.
#pragma once

#include "api_istemci.h"

inline ApiHatasi gecersizYanit()
{
    return {200, QStringLiteral("GECERSIZ_YANIT"), QStringLiteral("Sunucudan geçersiz yanıt geldi.")};
}
