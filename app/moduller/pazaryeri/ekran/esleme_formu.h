// How one store on a marketplace offers one product: under which barcode, and at a price of its own if it has one.
#pragma once

#include "cekirdek/kap.h"
#include "moduller/pazaryeri/eslenen_urun.h"
#include "ortak/bilesenler/form.h"

class EslemeFormu : public FormPenceresi<> {
public:
    // `olmayinca` is called after each save that failed: it may have been taken all the same.
    EslemeFormu(Kap &kap, const QString &magazaId, const EslenenUrun &urun, std::function<void()> olmayinca);

protected:
    bool dogrula() override { return kaldir || FormPenceresi::dogrula(); }
    Gorev<Sonuc> kaydet() override;

private:
    Kap &kap;
    const QString yol;
    const std::function<void()> olmayinca;
    MetinAlani *barkod;
    TutarAlani *ozelFiyat;
    OnayKutusu *aktif;
    bool kaldir = false; // what is being saved is that there is no mapping
};
