// A butcher with 20,000 operations, whose meat has moved as often as all goods of the large company: the lists, the
// cost of what goes in, and a save beside an open list.
#include "buyuk_defter.h"
#include "olcum.h"

#include "moduller/kesimhane/kesimhane_servisi.h"
#include "ortak/bilesenler/tablo_gorunumu.h"

using namespace olcum;

// Waits with olunca until the task has ended and takes its result only then. The pair holds the
// result first and the measured wait second.
template <class T> static std::pair<T, Sure> bekle(Gorev<T> g)
{
    const Sure sure = olunca([&] { return g.bitti(); });
    return {g.await_resume(), sure};
}

// Further operations like those that there are, each with its lines, and as many batches again.
static void cogalt(VtDosyasi &d)
{
    // The length of each JSON array is the number of copies made of every row: five copies leave
    // six times the operations and lines, one copy leaves twice the batches.
    for (const auto &[ad, kopyalar] : {std::pair("kesim_islemleri", "[1,2,3,4,5]"),
                                       {"kesim_ciktilari", "[1,2,3,4,5]"},
                                       {"kesim_partileri", "[1]"}}) {
        QStringList sutunlar;
        QStringList degerler;
        for (const SutunTanimi &s : sema::tablo(ad)->sutunlar) {
            sutunlar << s.ad;
            // Both id and islem_id get the same suffix, so the line copied with n = 3 belongs to
            // the operation copied with n = 3. The other columns are taken over unchanged.
            degerler << (s.ad == "id" || s.ad == "islem_id" ? s.ad + " || '-' || n" : s.ad);
        }
        // The one call of arg with four texts fills all places at once, so a percent sign inside
        // an inserted text is not taken for a place.
        d.yaz(QString("INSERT INTO %1 (%2) SELECT %3 FROM %1, (SELECT value AS n FROM json_each('%4'))")
                  .arg(ad, sutunlar.join(", "), degerler.join(", "), kopyalar)
                  .toUtf8(),
              {}, ad);
    }
}

OLCUM(kesimhane)
{
    BuyukDefter d;
    auto &vt = veritabaniSaglayici(d.kap);
    KesimhaneServisi &servis = kesimhaneServisiSaglayici(d.kap);
    const auto sonuc = [](const auto &gelecek) {
        olunca([&] { return gelecek.isFinished(); });
        return gelecek.result();
    };
    // The copies must be written before the first screen opens, or the list would be measured on
    // the smaller ledger.
    const auto hazir = vt.isle(&cogalt);
    olunca([&] { return hazir.isFinished(); });

    // Declared out here so that the last list stays open until the end, beside the form and the
    // saves below.
    std::unique_ptr<Ekran> liste;
    yaz("kesim_islemleri_acilis_ms", enIyi([&] {
            // From the second run on, the assignment also destroys the screen of the run before,
            // which is part of the time.
            liste = d.ekranAc("/kesimhane/islemler");
            const auto *tablo = liste->findChild<TabloGorunumu *>();
            olunca([&] { return tablo->satirSayisi() > 0; });
            liste->grab();
        }),
        300);

    // ---- the whole ledger as meat
    QStringList stoklar;
    // The goods that moved most come first. The draft below takes the first as its input and the
    // next twelve as outputs, so at least thirteen are needed.
    for (const Satir &s : sonuc(vt.oku("SELECT stok_id FROM stok_hareketleri GROUP BY stok_id ORDER BY COUNT(*) DESC")))
        stoklar << s[0].toString();
    yaz("et_fifo_ms", enIyi([&] { bekle(servis.fifo(stoklar, QDate::currentDate())); }, 3), 3000);

    // ---- cutting the card that moved most
    std::unique_ptr<Ekran> form;
    // Searches the present form on each call, since ac replaces it. Null means that the field is
    // not there yet, which is what ac waits on.
    const auto kiloAlani = [&]() -> QLineEdit * {
        for (auto *kutu : form->findChildren<QLineEdit *>())
            if (kutu->accessibleName() == "Girdi kilosu")
                return kutu;
        return nullptr;
    };
    // Its own result is the longest hold during the wait. enIyi ignores that and times the whole
    // call, so one lambda serves both figures.
    const auto ac = [&] {
        form = d.ekranAc("/kesimhane/islem?tur=parcalama");
        const Sure sure = olunca([&] { return kiloAlani(); });
        form->grab();
        return sure.enUzunTutma;
    };
    ac();
    yaz("kesim_formu_acilis_ms", enIyi(ac), 300);
    yaz("kesim_formu_tutma_ms", ac(), 50);
    yaz("kesim_kilo_ms", enIyi([&] {
            // Selecting first makes each run replace the text of the run before instead of adding
            // to it.
            kiloAlani()->selectAll();
            kiloAlani()->insert("125,5");
            emit kiloAlani()->textEdited("125,5");
            form->grab();
        }),
        50);

    IslemTaslagi t("parcalama");
    t.depoId = sonuc(vt.oku("SELECT id FROM depolar WHERE silindi = 0 LIMIT 1"))[0][0].toString();
    t.girdiStokId = stoklar.first();
    t.girdiKg = 100;
    // Starts at 1 because card 0 is the input. Twelve outputs of 8 kg make 96 kg, which stays
    // below the 100 kg that go in.
    for (int i = 1; i <= 12; ++i)
        t.ciktilar << CiktiTaslagi{.stokId = stoklar[i], .kg = 8};
    yaz("kesim_girdi_fiyati_ms", enIyi([&] { bekle(servis.girdiFiyati(t)); }), 1000);
    yaz("kesim_kaydet_ms", enIyi([&] { bekle(servis.islemKaydet(t)); }), 200);
}
