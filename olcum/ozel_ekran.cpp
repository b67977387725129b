// A custom screen with 50,000 records: its first use, its search, a save, and the columns of a file with 10,000 rows.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/cari/cariler.h"
#include "moduller/ozel_ekran/ekran/ozel_aktarim_formu.h"
#include "moduller/ozel_ekran/ozel_kayit_servisi.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/secim.h"
#include "ortak/bilesenler/tablo_gorunumu.h"
#include "ozel_ekranlar.h"

#include <QJsonDocument>

using namespace olcum;

// Ties the parts together: the records are stored under it, the route ends with it and the
// definition is found by it.
static const QString kod = "arac_bakim";

static void kayitlariYaz(VtDosyasi &d, int kac)
{
    // Up to 5,000 accounts are used in turn, so the records point to real accounts and take their
    // company from them.
    const Satirlar cariler = d.oku("SELECT id, sirket_id FROM cariler WHERE silindi = 0 LIMIT 5000");
    for (int i = 0; i < kac; ++i) {
        const Satir &cari = cariler[i % cariler.size()];
        // The remainder of a negative number is negative or zero in C++, so the dates run back
        // from 1 January 2026 over 1,500 days and then start again; record 1,501 falls on 31
        // December 2025. The total agrees with its parts: record 5,000 has 1000.50 and 5000.25,
        // which make 6000.75.
        const QJsonObject veri{{"tarih", QDate(2026, 1, 1).addDays(-i % 1500).toString(Qt::ISODate)},
                               {"plaka", QString("35 ZLM %1").arg(i % 900)},
                               {"islem", i % 3 ? "Lastik" : "Onarım"},
                               {"servis", cari.metin("id")},
                               {"km", QString::number(i * 7)},
                               {"garanti", i % 9 == 0},
                               {"iscilik", QString("%1.50").arg(i % 4000)},
                               {"parca", QString("%1.25").arg(i % 9000)},
                               {"toplam", QString("%1.75").arg(i % 4000 + i % 9000)},
                               {"notlar", QString("Ön balatalar bir sonraki bakımda değişecek %1").arg(i)}};
        // The fields of the screen are stored as one JSON text. The ids run from k0, and k7 is the
        // one saved again below.
        d.satirYaz("ozel_kayitlar", {{"id", QString("k%1").arg(i)},
                                     {"sirket_id", cari.metin("sirket_id")},
                                     {"ekran_kod", kod},
                                     {"veri", QString::fromUtf8(QJsonDocument(veri).toJson(QJsonDocument::Compact))}});
    }
}

// From the action until all that it sets off is done.
static double tutma(const std::function<void()> &eylem)
{
    // The action may block by itself or leave work behind, so the result is the longer of its own
    // time and the longest hold in the 1.5 seconds after it. With an empty action it measures what
    // an earlier step left behind.
    const double ilk = sureMs(eylem);
    QElapsedTimer t;
    t.start();
    return std::max(ilk, olunca([&] { return t.elapsed() > 1500; }).enUzunTutma);
}

// Gives the time from the start of the action until the table next reports that it has listed.
static double listelenene(TabloGorunumu *tablo, const std::function<void()> &eylem)
{
    bool geldi = false;
    // Connected before the action, since the signal may already come while the action runs.
    const auto baglanti = QObject::connect(tablo, &TabloGorunumu::listelendi, [&] { geldi = true; });
    const double sure = sureMs([&] {
        eylem();
        olunca([&] { return geldi; });
    });
    // The connection refers to a local variable, so it must be gone before the function returns.
    QObject::disconnect(baglanti);
    return sure;
}

static Tablo dosya(int satir)
{
    // The headings are a row of their own, so the result has one row more than asked for. The
    // cells hold text as people type it, such as 1.250,50 for an amount.
    Tablo tablo{{{"Tarih"}, {"Plaka"}, {"İşlem"}, {"Servis"}, {"Kilometre"}, {"İşçilik"}, {"Parça"}, {"Notlar"}}};
    for (int i = 0; i < satir; ++i)
        tablo << QList<TabloHucresi>{{"01.02.2026"}, {"35 ZLM 101"}, {"lastik"}, {},
                                     {"100"},        {"1.250,50"},   {"3,25"},   {QString("not %1").arg(i)}};
    return tablo;
}

OLCUM(ozel_ekran)
{
    // Declared before d, so the folder is removed after the database in it is no longer held by d.
    const QTemporaryDir klasor;
    const QString dosyasi = klasor.filePath("ozel.sqlite");
    QFile::copy(buyukSirket(), dosyasi);
    QJsonArray ekranlar;
    {
        // The block ends the life of this connection before BuyukDefter opens the same file.
        VtDosyasi vt(dosyasi, false);
        vt.yazimda([&] { kayitlariYaz(vt, 50'000); });
        ekranlar = servis::ozelEkranlar(vt);
    }
    BuyukDefter d(dosyasi);
    auto &oturum = oturumSaglayici(d.kap);
    OturumDurumu durum = oturum.deger();
    // The session gets the definitions read from the file, and has to have them before the route
    // of the custom screen is opened.
    durum.bilgi->ham["ozel_ekranlar"] = ekranlar;
    oturum.koy(durum);

    std::unique_ptr<Ekran> ekran;
    TabloGorunumu *tablo = nullptr;
    Sure acilis{};
    yaz("ozel_ekran_ilk_satirlar_ms", sureMs([&] {
            ekran = d.ekranAc("/ozel/" + kod);
            tablo = ekran->findChild<TabloGorunumu *>();
            acilis = olunca([&] { return tablo->satirSayisi() > 0; });
            ekran->grab();
        }),
        500);
    // Continues where the first wait ended; the two together give the time until all rows are
    // there.
    const Sure kalan = olunca([&] { return tablo->satirSayisi() >= 50'000; });
    yaz("ozel_ekran_tamami_ms", acilis.toplam + kalan.toplam, 1500);
    yaz("ozel_ekran_acilis_tutma_ms", std::max({acilis.enUzunTutma, kalan.enUzunTutma, tutma([] {})}), 50);

    auto *ara = ekran->findChild<AramaKutusu *>();
    // Typed letter by letter and then cleared. The note of each record contains "balatalar", so
    // the letters occur in all 50,000 records.
    for (const char *aranan : {"b", "ba", "bal", ""}) {
        yaz("ozel_ekran_arama_ms", listelenene(tablo, [&] { ara->setText(aranan); }), 50);
        yaz("ozel_ekran_arama_tutma_ms", tutma([] {}), 50);
    }

    auto *gorunum = ekran->findChild<DilimliSecim *>();
    yaz("ozel_ekran_rapor_ms", sureMs([&] {
            emit gorunum->degisti(1);
            // The report has a table of its own. The tables are looked up again on each turn until
            // the last one is another than the list's and has rows.
            olunca([&] {
                const auto tablolar = ekran->findChildren<TabloGorunumu *>();
                return tablolar.last() != tablo && tablolar.last()->satirSayisi() > 0;
            });
        }),
        300);
    // Measures the way back from the report to the list.
    yaz("ozel_ekran_rapor_tutma_ms", tutma([&] { emit gorunum->degisti(0); }), 50);

    const OzelEkranTanim tanim = *ozelEkranSaglayici(d.kap, kod).deger();
    const auto kayit = ozelKayitServisiSaglayici(d.kap).kaydet(tanim, {{"plaka", "35 ZLM 1"}}, "k7");
    const Sure kayitSuresi = olunca([&] { return kayit.bitti(); });
    yaz("ozel_ekran_kayit_ms", kayitSuresi.toplam, 200);
    yaz("ozel_ekran_kayit_tutma_ms", std::max(kayitSuresi.enUzunTutma, tutma([] {})), 50);

    // The accounts are loaded before the import form opens, so that their loading does not fall
    // into the figures below.
    const auto cariler = carilerSaglayici(d.kap).ilk();
    olunca([&] { return cariler.bitti(); });
    (void)ozelAktarimFormuAc(ekran.get(), d.kap, tanim, dosya(10'000));
    // The caption carries the number of rows that can be taken over, so its exact text shows when
    // the form has finished checking the file.
    const auto dugme = [&](const QString &ad) {
        const auto hepsi = ekran->findChildren<AracDugmesi *>();
        return std::ranges::any_of(hepsi, [&](const AracDugmesi *b) { return b->text() == ad; });
    };
    olunca([&] { return dugme("10000 kaydı aktar"); });
    // The second choice in the layer belongs to the plate, as the name here has it, so the layer
    // must hold at least two.
    auto *plaka = ekran->findChild<Katman *>()->findChildren<SecimTemeli *>()[1];
    const auto sec = [&](int i) {
        plaka->setCurrentIndex(i);
        // A Qt combo box sends activated for a choice made by the user and not for
        // setCurrentIndex, so it is sent by hand.
        emit plaka->activated(i);
    };
    yaz("ozel_ekran_sutun_ms", sureMs([&] {
            sec(0); // none, for a field that must not be empty
            olunca([&] { return dugme("0 kaydı aktar"); });
        }),
        300);
    yaz("ozel_ekran_sutun_tutma_ms", tutma([&] { sec(2); }), 50);
    // Destroys the screen with all its rows. The pointers to its table and fields are invalid from
    // here on.
    yaz("ozel_ekran_kapanis_tutma_ms", tutma([&] { ekran.reset(); }), 50);
}
