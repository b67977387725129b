// The whole program with its window, against the trial service.
#pragma once

#include "cihaz.h"
#include "kabuk/sekme_yoneticisi.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/pencere.h"
#include "uygulama.h"

#include "ortak/bilesenler/ekran_kaydi.h"

// A screen to write on. It is unsaved as long as something stands on it.
class DefterEkrani : public Ekran {
public:
    explicit DefterEkrani(const EkranBaglami &b) : Ekran(b)
    {
        setFocusProxy(&yazi);
        sonuncu = this;
    }
    bool kaydedilmemis() const override { return !yazi.text().isEmpty(); }

    QLineEdit yazi{this};
    inline static QPointer<DefterEkrani> sonuncu;
};

class Program : public testing::Test {
protected:
    Program()
    {
        ekranKaydiSaglayici(kap).ekran<DefterEkrani>(QStringLiteral("/defter"));
        pencere.ac({1440, 900});
        if (!olunca([this] { return pencere.dugme(QStringLiteral("Giriş Yap")); }))
            throw std::runtime_error("the program does not start");
    }
    void girisYap() // and waits for the shell
    {
        cihaz.girisYap();
        ASSERT_TRUE(olunca([this] { return pencere.bul<Kabuk>(); }));
    }
    QStringList sekmeler() const // the active one with an asterisk
    {
        QStringList adlar;
        const SekmeDurumu &d = sekmeSaglayici(kap).deger();
        for (const Sekme &s : d.sekmeler)
            adlar << (s.no == d.aktifSekme().no ? u'*' + s.ad : s.ad);
        return adlar;
    }
    QPointer<DefterEkrani> defterAc(const QString &yazi)
    {
        rotaAc(&pencere, QStringLiteral("/defter"), QStringLiteral("Defter"));
        yazdir(yazi);
        return DefterEkrani::sonuncu;
    }

    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path()};
    Cihaz cihaz{servis.adres()};
    Kap &kap = cihaz.kap();
    Denenen<ZelmoraUygulamasi> pencere{kap};
};
