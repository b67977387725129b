// A web shop with five thousand members: what their list takes to stand, and how long it and a search in it hold the
// user up.
#include "buyuk_defter.h"
#include "olcum.h"

#include "cihaz.h"
#include "moduller/eticaret/ekran/uyeler_ekrani.h"
#include "ortak/bilesenler/pencere.h"
#include "ortak/bilesenler/secim.h"

OLCUM(uyeler)
{
    const QTemporaryDir klasor;
    DenemeServisi servis(klasor.path());
    // Every third member has a title and every seventh is inactive, which decides the number that
    // the search below must find.
    for (int i = 0; i < 5000; ++i)
        servis.baskaCihaz("POST", "eticaret/uye",
                          {{"ad", QString("Derya %1").arg(i)},
                           {"soyad", "Akın"},
                           {"unvan", i % 3 ? QString() : QString("Akçınar Gıda %1 Ltd. Şti.").arg(i)},
                           {"eposta", QString("uye%1@ornek.test").arg(i)},
                           {"telefon", "0530 000 10 11"},
                           {"sifre", "12345678"},
                           {"aktif", i % 7 > 0}});
    Cihaz cihaz(servis.adres());
    cihaz.girisYap();

    Pencere pencere(pay(sutun({}), 0));
    pencere.resize(1440, 900);
    const double kurulus = olcum::sureMs([&] {
        auto *ekran = new EticaretUyelerEkrani({cihaz.kap(), KabukTuru::Masaustu, "/eticaret/uyeler"});
        static_cast<QBoxLayout *>(pencere.layout())->addWidget(ekran, 1);
        ekran->show();
    });
    const olcum::Sure ilk = olcum::olunca([&] { return pencere.yaziyor("Üyeler (5000)"); });
    olcum::yaz("uyeler_acilis_ms", kurulus + ilk.toplam, 500); // with what the service takes
    // Making the screen blocks the window as a whole, so it counts as one hold beside the longest
    // one during the loading.
    olcum::yaz("uyeler_acilis_tutma_ms", std::max(kurulus, ilk.enUzunTutma), 50);

    pencere.bul<AramaKutusu>()->setFocus();
    double tutma = 0;
    // A letter every 60 ms or so, like a quick typist. Both the handling of the key and the work
    // that follows before the next letter count.
    for (const QChar harf : QString("akçınar gıda 42")) {
        tutma = std::max(tutma, olcum::sureMs([&] { yazdir(harf); }));
        tutma = std::max(tutma, olcum::olunca([son = QDeadlineTimer(60)] { return son.hasExpired(); }).enUzunTutma);
    }
    // Titles exist only for multiples of 3, and those whose number begins with 42 match: 42
    // itself, four from 420 to 429 and 34 from 4200 to 4299, together 39. Inactive members are
    // among them.
    tutma = std::max(tutma, olcum::olunca([&] { return pencere.yaziyor("Üyeler (39)"); }).enUzunTutma);
    olcum::yaz("uyeler_arama_tutma_ms", tutma, 50);

    auto *cubuk = pencere.bul<QScrollBar>();
    // The events are processed inside the measured part, so that the repainting which the new
    // position asks for is counted.
    olcum::yaz("uyeler_kaydirma_ms", olcum::enIyi([&] {
                   cubuk->setValue(cubuk->value() + 400);
                   QCoreApplication::processEvents();
               }),
               16);
}
