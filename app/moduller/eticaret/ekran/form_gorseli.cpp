/*
 * Holds a form's picture as two pieces of state: secilen, the newly picked one, and kaldirildi,
 * the wish to have none. Picking clears the wish and removing clears the pick, so at most one is
 * set and yaz() never sends both. With neither set, the record's picture stays and the request is
 * untouched.
 */
#include "form_gorseli.h"

#include "ortak/bilesenler/bildirim.h"

FormGorseli::FormGorseli(const VitrinGorselBicimi &bicim, const QString &onizleme, QSize kutu)
    : VitrinGorselAlani(bicim)
    , kutu(kutu)
{
    ver(onizleme);
    connect(this, &VitrinGorselAlani::secilsin, this, [this] { (void)sec(); });
    connect(this, &VitrinGorselAlani::kaldirilsin, this, [this] {
        secilen.clear();
        kaldirildi = true;
        ver({});
    });
}

Gorev<> FormGorseli::sec()
{
    // A second click while one is being prepared ends here.
    if (std::exchange(hazirlaniyor, true))
        co_return;
    mesgulVer(true);
    try {
        if (const auto yeni = co_await vitrinGorselSec(this, kutu)) {
            secilen = *yeni;
            kaldirildi = false;
            ver(secilen);
        }
    } catch (const std::exception &) {
        hataGoster(this);
    }
    hazirlaniyor = false;
    mesgulVer(false);
}

bool FormGorseli::hazir() const
{
    if (hazirlaniyor)
        bildir(this, "Görsel hazırlanıyor; birazdan yeniden kaydedin.", RozetTuru::uyari);
    return !hazirlaniyor;
}

void FormGorseli::yaz(QJsonObject &istek) const
{
    if (!secilen.isEmpty())
        istek["veri"] = secilen;
    if (kaldirildi)
        istek["gorsel_kaldir"] = true;
}
