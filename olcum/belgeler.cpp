// The documents of the large company: each list at first use and after a filter, a save while lists are open, and ten
// thousand of them on their way to Excel.
#include "buyuk_defter.h"
#include "olcum.h"

#include "cekirdek/arka_plan.h"
#include "moduller/fatura/fatura_servisi.h"
#include "ortak/bilesenler/uzun_tablo.h"
#include "ortak/disa_aktar/xlsx.h"

using namespace olcum;

// The cast is unchecked: it needs each screen passed in to have a UzunTablo as the first table
// found.
static UzunTablo *tablosu(const std::unique_ptr<Ekran> &ekran)
{
    return static_cast<UzunTablo *>(ekran->findChild<TabloGorunumu *>());
}

static Gorev<> excel(UzunTablo *tablo)
{
    RaporVerisi veri = co_await tablo->aktarimVerisi(true);
    // The background job works on its own copy of the data, so nothing is shared between the
    // threads by this call.
    co_await arkaPlanda([veri] { return xlsxOlustur(veri); });
    // Moved away, so that this coroutine does not free ten thousand documents itself.
    arkaPlandaBirak(std::move(veri));
}

OLCUM(belgeler)
{
    BuyukDefter d;
    QString ad;
    // Holds ad by reference, so the names follow the loop: for /fatura/satis, ad is fatura_satis
    // and the first name is belgeler_fatura_satis_ilk_ms.
    const auto yazAdli = [&ad](const char *ne, double deger, double sinir) {
        yaz(qPrintable("belgeler_" + ad + '_' + ne), deger, sinir);
    };
    for (const char *rota :
         {"/fatura/satis", "/fatura/alis", "/fatura/masraf", "/fatura/mustahsil", "/fatura/fis", "/fatura/rapor",
          "/irsaliye/satis", "/irsaliye/alis", "/irsaliye/rapor", "/siparis/alinan", "/siparis/verilen",
          "/siparis/rapor", "/teklif/verilen", "/teklif/alinan", "/teklif/rapor", "/servis", "/servis/rapor"}) {
        ad = QString(rota).mid(1).replace('/', '_');
        std::unique_ptr<Ekran> ekran;
        Sure sure{};
        const auto ilkSatirlar = [&] { return tablosu(ekran)->satirSayisi() > 0; };
        const auto toplandi = [&] { return !tablosu(ekran)->toplamlar().bos(); };
        const double kurulus = sureMs([&] { ekran = d.ekranAc(rota); });
        // The second wait starts where the first ended, so the times are added: 40 ms to build and
        // 80 ms to the first row give 120, and totals 300 ms later give 420.
        const double ilk = kurulus + olunca(ilkSatirlar).toplam;
        sure = olunca(toplandi);
        yazAdli("ilk_ms", ilk, 300);
        yazAdli("toplam_ms", ilk + sure.toplam, 1000);
        yazAdli("tutma_ms", sure.enUzunTutma, 50);

        // Cancelled ones, of which there are few or none: the worst case for whoever looks for the first ones.
        for (auto *suzgec : ekran->findChildren<SecimTemeli *>())
            if (suzgec->itemText(0) == "Aktif belgeler")
                for (const int secilen : {2, 3}) {
                    bool listelendi = false;
                    // Connected before the filter changes, so that the signal cannot be missed.
                    // The filter serves as the context object, by which the connection is removed
                    // below.
                    QObject::connect(tablosu(ekran), &UzunTablo::listelendi, suzgec, [&] { listelendi = true; });
                    suzgec->setCurrentIndex(secilen);
                    // QComboBox sends activated only for a choice by the user, not for
                    // setCurrentIndex(), so it is sent by hand.
                    emit suzgec->activated(secilen);
                    const Sure s = olunca([&] { return listelendi; });
                    yazAdli(secilen == 2 ? "iptaller_ms" : "tumu_ms", s.toplam, 300);
                    yazAdli("suzgec_toplam_ms", s.toplam + olunca(toplandi).toplam, 1000);
                    // Necessary in each round: the lambda refers to listelendi, which ends with
                    // this block.
                    QObject::disconnect(tablosu(ekran), nullptr, suzgec, nullptr);
                }
    }

    // Ten thousand and more of them, each with its lines.
    const auto ekran = d.ekranAc("/fatura/alis");
    // The export below takes what the table holds, so it has to be filled first.
    olunca([&] { return tablosu(ekran)->satirSayisi() > 10'000; });
    auto g = excel(tablosu(ekran));
    const Sure aktarim = olunca([&] { return g.bitti(); });
    g.await_resume(); // tells when it has failed
    yaz("belgeler_excel_ms", aktarim.toplam, 30'000);
    yaz("belgeler_excel_tutma_ms", aktarim.enUzunTutma, 50);

    FaturaTaslagi t("satis_faturasi");
    const auto cari = veritabaniSaglayici(d.kap).oku("SELECT * FROM cariler WHERE aktif = 1 LIMIT 1");
    olunca([&] { return cari.isFinished(); });
    t.cari = cari.result().first();
    // A single line entered by hand, 1 at 100, keeps the document itself small, so that what is
    // measured is the save with the long list still open.
    t.satirlar << FaturaSatiri("manuel", "Kalem");
    t.satirlar[0].miktar = 1;
    t.satirlar[0].fiyat = 100;
    const auto kayit = faturaServisiSaglayici(d.kap).kaydet(t);
    const Sure sure = olunca([&] { return kayit.bitti(); });
    yaz("belgeler_kayit_ms", sure.toplam, 200);
    yaz("belgeler_kayit_tutma_ms", sure.enUzunTutma, 50);
}
