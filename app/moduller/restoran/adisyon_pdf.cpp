/*
 * Lays out one ticket for the paper roll, with a heading for a table or for a package order, then
 * its lines and the total. The drawing is a function that is handed to `Rulo` along with its own
 * copies of the ticket and the firm, so it leans on nothing of the caller's.
 */
#include "adisyon_pdf.h"

#include "adisyon.h"
#include "moduller/yazdirma/rulo.h"
#include "temel/metin.h"

BaskiBelgesi adisyonPdf(const QJsonObject &adisyon, const FirmaBilgisi &firma)
{
    const auto metin = [adisyon](const char *alan) { return adisyon::metin(adisyon, alan); };
    const bool paket = !metin("tur").isEmpty() && metin("tur") != "masa";
    // Whatever state isn't empty, open or cancelled counts as paid, one that is added later
    // included.
    const bool odendi = !QStringList{"", "acik", "iptal"}.contains(metin("durum"));
    const QString masa = metin("masa");
    // The time is read here, once, and not while drawing: however often the function runs, it
    // prints the same one.
    return Rulo::belge(paket ? masa : "Adisyon " + masa, [=, an = QDateTime::currentDateTime()](Rulo &r) {
        const auto ikili = [&](const QString &sol, const QString &sag, const BaskiTipi &tip) {
            r.bosluk(1.5);
            r.ikili(sol, sag, tip);
            r.bosluk(1.5);
        };
        r.ortala(firma.unvan, r.baski.tip(10));
        r.bosluk(4);
        r.ortala(paket ? buyukHarf(masa) : "ADİSYON", r.baski.tip(paket ? 14 : 11, QFont::Bold));
        if (!paket)
            r.ortala(adisyon::baslik(adisyon, false), r.baski.tip(10));
        r.ortala(Bicim::tarihSaat(an), r.baski.tip(8));
        if (paket) {
            r.cizgi();
            r.yaz(metin("musteri_ad"), r.baski.tip(10));
            for (const auto &[on, alan] : {std::pair{"Tel: ", "telefon"}, {"", "adres"}, {"Not: ", "paket_not"}})
                if (const QString deger = metin(alan); !deger.isEmpty())
                    r.yaz(on + deger, r.baski.tip(9));
        }
        r.cizgi();
        for (const QJsonObject &k : nesneler(adisyon["kalemler"]))
            ikili(Bicim::miktar(adisyon::sayi(k, "miktar")) + " x " + adisyon::metin(k, "ad"),
                  json::bayrak(k["ikram"]) ? "İKRAM" : Bicim::tutar(adisyon::sayi(k, "tutar")), r.duz);
        r.cizgi();
        // Taken from the ticket as it stands; the lines above are not added up here.
        ikili("TOPLAM", Bicim::tutar(adisyon::sayi(adisyon, "toplam")) + " TL", r.baski.tip(11, QFont::Bold));
        // A table never gets this line, nor does an unpaid package without a preference. Any
        // preference but `kart` prints as cash.
        if (const QString odeme = metin("odeme_tercih"); paket && (odendi || !odeme.isEmpty()))
            ikili("Ödeme", odendi ? "Ödendi" : odeme == "kart" ? "Kapıda kart" : "Kapıda nakit", r.kalin);
        r.bosluk(8);
        r.ortala("Mali değeri yoktur. Ödemede fiş / fatura verilir.", r.baski.tip(7));
    });
}
