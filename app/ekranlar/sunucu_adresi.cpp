/*
 * Checks the parts of a strictly parsed server address.
 */
#include "sunucu_adresi.h"

#include <QHostAddress>
#include <QUrl>

bool sunucuAdresiGecerli(const QString &adres)
{
    const QUrl url(adres, QUrl::StrictMode);
    if (!url.isValid() || url.host().isEmpty() || !url.userInfo().isEmpty() || url.hasQuery() || url.hasFragment())
        return false;
    // Plain http passes only for the name localhost or a loopback IP address.
    const bool buMakine = url.host() == "localhost" || QHostAddress(url.host()).isLoopback();
    return url.scheme() == "https" || (url.scheme() == "http" && buMakine);
}
