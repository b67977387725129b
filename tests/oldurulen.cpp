// Writes and syncs until it is killed, and names every record that was reported saved. Given a database file alone, it
// reads that as any other program would, and ends.
#include "cihaz.h"
#include "deneme.h"

using namespace Qt::StringLiterals;

int main(int sayi, char **degerler)
{
    const QCoreApplication uygulama(sayi, degerler);
    if (sayi == 2) {
        VtDosyasi(uygulama.arguments().at(1), false).oku("SELECT * FROM yerel_ayarlar");
        return 0;
    }
    Cihaz cihaz(uygulama.arguments().at(1), uygulama.arguments().at(2));
    cihaz.girisYap();
    NumaraServisi &numara = numaraSaglayici(cihaz.kap());
    while (true) {
        bekle(numara.hazirla(u"kasa"_s));
        const QString id = bekle(cihaz.yazici().islem(u"Yeni kasa"_s, [&numara](IslemKurucu &k) -> Gorev<QString> {
            const QString id = co_await k.ekle(u"kasalar"_s, {{u"ad"_s, u"Kasa"_s}});
            co_await k.ekle(u"kasa_hareketleri"_s, {{u"kasa_id"_s, id},
                                                    {u"tarih"_s, u"2026-01-05"_s},
                                                    {u"islem_turu"_s, u"acilis"_s},
                                                    {u"evrak_no"_s, co_await numara.sonraki(u"kasa"_s)},
                                                    {u"giris"_s, u"10.00"_s}});
            co_return id;
        }));
        std::printf("%s\n", qPrintable(id));
        std::fflush(stdout);
        (void)cihaz.motor().calistir();
    }
}
