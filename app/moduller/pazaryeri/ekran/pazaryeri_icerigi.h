// What a marketplace screen shows of the service. It is read again when a store has changed, by whatever screen: at
// once where somebody sees it, else when it is shown.
#pragma once

#include "moduller/pazaryeri/pazaryeri_hesaplari.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/yuklenen_icerik.h"

class PazaryeriIcerigi : public YuklenenIcerik {
public:
    PazaryeriIcerigi(Kap &kap, Oku oku, QWidget *icerik);

    // Changes something there, one thing at a time, and has everything read again however it went: what got no answer
    // may have been done. `is` gives what the user is told of its success; a failure is told too.
    Gorev<> degistir(std::function<Gorev<QString>()> is);
    bool degistiriliyor() const { return degisiyor; }

protected:
    void showEvent(QShowEvent *e) override;

private:
    PazaryeriHesaplari &hesaplar;
    bool eski = false;
    bool degisiyor = false;
};

// With a line above it that says what the screen is for.
QWidget *notuyla(KabukTuru kabuk, const QString &metin, QWidget *icerik);
