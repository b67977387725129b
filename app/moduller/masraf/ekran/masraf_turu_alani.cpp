/*
 * Builds the mandatory choice of an expense type and fills it from the watched list of types, with
 * a hint below it while there is nothing to choose.
 */
#include "masraf_turu_alani.h"

#include "moduller/masraf/masraflar.h"

SecimAlani<> *masrafTuruAlani(Kap &kap, const QString &ilk)
{
    auto *alan = new SecimAlani<>("Masraf türü", {}, {.deger = ilk, .zorunlu = true});
    auto *turYok = (new Yazi("Tür tanımlı değil. Masraflar › Masraf Türleri'nden ekleyebilirsiniz.", yaziTipi(11.5),
                             R::ikincil))
                       ->sarili();
    turYok->setContentsMargins(0, 4, 0, 0);
    turYok->hide();
    // The cast relies on the field having a box layout; the hint goes before its last item.
    auto *duzen = static_cast<QBoxLayout *>(alan->layout());
    duzen->insertWidget(duzen->count() - 1, turYok);
    masrafTurleriSaglayici(kap).izle(alan, [=](const Satirlar &turler) {
        const auto secenekler = aktifSecenekler(turler, ilk, [](const Satir &t) { return t.metin("ad"); });
        alan->setSecenekler(secenekler);
        turYok->setVisible(secenekler.isEmpty());
    });
    return alan;
}
