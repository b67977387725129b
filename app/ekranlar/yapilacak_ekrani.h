// Stands in for a menu entry whose screen this version doesn't have yet.
#pragma once

#include "cekirdek/oturum/oturum_bilgisi.h"
#include "ortak/bilesenler/kabuk_turu.h"

class YapilacakEkrani : public Ekran {
public:
    explicit YapilacakEkrani(const EkranBaglami &baglam);

    static int faz(const QString &rota); // of the development plan, in which the screen comes

private:
    void goster(const QList<MenuGrubu> &menu);
};
