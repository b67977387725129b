#include "sunucu_adresi.h"

#include <QHostAddress>
#include <QUrl>

using namespace Qt::StringLiterals;

bool sunucuAdresiGecerli(const QString &adres)
{
    const QUrl url(adres, QUrl::StrictMode);
    if (!url.isValid() || url.host().isEmpty() || !url.userInfo().isEmpty() || url.hasQuery() || url.hasFragment())
        return false;
    const bool buMakine = url.host() == "localhost"_L1 || QHostAddress(url.host()).isLoopback();
    return url.scheme() == "https"_L1 || (url.scheme() == "http"_L1 && buMakine);
}
