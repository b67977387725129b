// Sells at the cash register up to a named point, says that it is there, and waits to be killed. Started by
// yazar_kasa_satisi_test.cpp.
#include "cihaz.h"
#include "deneme.h"
#include "moduller/yazar_kasa/yazar_kasa_satisi.h"
#include "moduller/yazar_kasa/yazar_kasa_takibi.h"

using namespace Qt::StringLiterals;

static void dur()
{
    std::printf("burada\n");
    std::fflush(stdout);
    QCoreApplication::exec();
}

int main(int sayi, char **degerler)
{
    const QCoreApplication uygulama(sayi, degerler);
    const QString asama = uygulama.arguments().at(3);
    Cihaz cihaz(uygulama.arguments().at(1), uygulama.arguments().at(2));
    cihaz.girisYap();
    YazarKasaTakibi::yoklamaArasi = std::chrono::milliseconds(20);
    YazarKasaTakibi takip(cihaz.api(), QJsonDocument::fromJson(uygulama.arguments().at(4).toUtf8()).object());
    if (asama == "istek"_L1)
        dur();
    takip.basla();
    olunca([&] { return takip.durum() == "gonderildi"_L1 && !takip.mesgul(); });
    if (asama == "odeme"_L1)
        dur();
    takip.denemeSonucu(true);
    olunca([&] { return takip.hal() == YazarKasaTakibi::Hal::kesildi; });
    if (asama == "fis"_L1)
        dur();
    bekle(yazarKasaSatisiKaydet(cihaz.kap(), takip.sonuc().satis, false));
    dur();
}
