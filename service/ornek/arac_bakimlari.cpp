// What the company's own screen holds: the services of its vans, the newest two weeks ago.
#include "ornek.h"

using namespace Qt::StringLiterals;
using namespace servis;

// Every turn of the loop writes one service as a JSON record. It picks suppliers and stock items
// by position, so both lists must be filled before this runs.
void servis::aracBakimlariYaz(Ornek &o)
{
    // Each pair is a plate and the present kilometre reading, from which older services are
    // counted back.
    static const std::pair<QString, int> araclar[] = {
        {u"35 ZLM 101"_s, 142'350}, {u"35 ZLM 102"_s, 98'720}, {u"35 ZLM 205"_s, 61'480}};
    // The digit marks set the kuruş apart: 1'850'00 is 1,850 lira.
    static const struct {
        QString islem;
        int iscilik; // kuruş
        int parca;
        QString notlar;
    } isler[] = {
        {u"Periyodik bakım"_s, 1'850'00, 4'265'50, u"Ön balatalar bir sonraki bakımda değişecek."_s},
        {u"Lastik"_s, 600'00, 12'800'00, {}},
        {u"Onarım"_s, 3'400'00, 7'190'00, {}},
        {u"Muayene"_s, 0, 2'620'00, {}},
        {u"Periyodik bakım"_s, 2'100'00, 5'340'75, {}},
    };
    // With 30 turns the oldest service lies 333 days back, with 9 turns 102 days.
    const int sayi = o.yuzde ? 30 : 9;
    for (int i = sayi; i >= 1; --i) {
        // Adding i / 3 breaks the plain round of three vans: turns 1 to 4 take vans 2, 1, 1 and 0.
        const auto &[plaka, km] = araclar[size_t(i * 2 + i / 3) % std::size(araclar)];
        const auto &is = isler[size_t(i * 3) % std::size(isler)];
        QJsonObject veri{{"tarih", Ornek::gunMetni(o.ayar.gun.addDays(-i * 11 - 3))},
                         {"plaka", plaka},
                         {"islem", is.islem},
                         {"km", QString::number(km - i * 870)},
                         {"garanti", i % 9 == 2},
                         {"iscilik", Ornek::tl(is.iscilik)},
                         {"parca", Ornek::tl(is.parca)},
                         {"toplam", Ornek::tl(is.iscilik + is.parca)}};
        // An inspection has no labour cost, so it names no garage.
        if (is.iscilik)
            veri["servis"] = o.yuzde ? o.isletme(i % 3 ? u"Usta Eller Oto Servis"_s : u"Körfez Lastik ve Jant"_s).id
                                     : o.tedarikciler[i % std::min<qsizetype>(3, o.tedarikciler.size())].id;
        if (i % 4 == 1) {
            veri["malzeme"] = o.stoklar[i % std::min<qsizetype>(5, o.stoklar.size())].id;
            veri["malzeme_miktari"] = u"1.500"_s;
        }
        if (!is.notlar.isEmpty())
            veri["notlar"] = is.notlar;
        o.ekle(u"ozel_kayitlar"_s,
               {{u"ekran_kod"_s, u"arac_bakim"_s}, {u"veri"_s, Ornek::json(veri)}, {u"tanim_surum"_s, 2}});
    }
}
