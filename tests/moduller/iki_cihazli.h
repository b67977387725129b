// Two devices of one company that know nothing of each other.
#pragma once

#include "cihaz.h"
#include "deneme.h"

class IkiCihazli : public testing::Test {
protected:
    IkiCihazli() : servis(klasor.path()), a(servis.adres()), b(servis.adres())
    {
        a.girisYap();
        b.girisYap();
    }

    // One after the other reaches the service. Gives the number of packages that it has refused.
    qsizetype siraylaEsitle()
    {
        b.api().adres = "http://127.0.0.1:1"; // the other one is the first, however slow it is
        servis.basla();
        EXPECT_TRUE(a.esitle());
        b.api().adres = servis.adres();
        EXPECT_TRUE(b.esitle());
        const Satirlar reddedilen = bekle(b.vt().oku("SELECT sira FROM giden_kutusu WHERE durum = 'hata'"));
        for (const Satir &s : reddedilen)
            bekle(b.motor().vazgec(s.sayi("sira")));
        for (Cihaz *c : {&a, &b}) {
            EXPECT_TRUE(c->esitle());
            EXPECT_EQ(farklar(c->vt(), servis), QStringList());
        }
        return reddedilen.size();
    }

    QTemporaryDir klasor;
    DenemeServisi servis;
    Cihaz a;
    Cihaz b;
};
