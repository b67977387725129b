/*
 * Lets the user match file columns to the fields of a custom screen, checks the rows against that
 * matching and saves those that pass. A change in a column choice starts a new check in the
 * background, whose result fills the lower part of the form and the text of the save button.
 * Saving first makes sure that the screen's description is still the same, then leaves out records
 * that are already there and writes the rest. Rows that got in before a failure are remembered in
 * bitenler, which both the check and the next try skip.
 */
#include "ozel_aktarim_formu.h"

#include "cekirdek/arka_plan.h"
#include "moduller/cari/cariler.h"
#include "moduller/ozel_ekran/ozel_kayit_servisi.h"
#include "moduller/ozel_ekran/ozel_kayitlar.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/uyari_seridi.h"
#include "ozel_kayit_formu.h"

// Further errors are only counted: with 11 bad rows, 8 are spelled out and a last line speaks of 3
// more.
static constexpr int gorunenHata = 8;

// With the accounts and cards that the screen's fields name.
static Gorev<std::shared_ptr<const OzelAktarim>> aktarimHazirla(Kap &kap, OzelEkranTanim tanim, Tablo tablo)
{
    // Only a visible field asks for its list. One that isn't needed stays empty and isn't waited
    // for.
    const auto gerek = [&](OzelTur tur) {
        return std::ranges::any_of(tanim.gorunur(), [tur](const OzelAlan &a) { return a.tur == tur; });
    };
    Satirlar cariler;
    Satirlar stoklar;
    if (gerek(OzelTur::cari))
        cariler = co_await carilerSaglayici(kap).ilk();
    if (gerek(OzelTur::stok))
        stoklar = co_await stoklarSaglayici(kap).ilk();
    // The lambda works on copies, so nothing in the background depends on this coroutine's
    // variables.
    co_return co_await arkaPlanda([=]() -> std::shared_ptr<const OzelAktarim> {
        return std::make_shared<const OzelAktarim>(tanim, tablo, cariler, stoklar);
    });
}

OzelAktarimFormu::OzelAktarimFormu(Kap &kap, std::shared_ptr<const OzelAktarim> a)
    : FormPenceresi({.baslik = a->tanim.ad + " — Excel'den Al", .ikon = "indir", .renk = R::marka, .genislik = 760})
    , kap(kap)
    , aktarim(std::move(a))
    , eslemeYeri(sutun({}))
    , sonucYeri(sutun({}))
{
    // The title above could still read the description through the parameter, because the base
    // class is initialised before the pointer is moved into the member.
    const QString aciklama = "%1 satır okundu. Her alan için Excel sütununu seçin (başlık adları otomatik eşlendi).";
    eslemeYeri->addWidget(eslemeyiKur());
    sonucYeri->addWidget(new QWidget);
    govdeVer(sutun(
        {(new Yazi(aciklama.arg(aktarim->satirSayisi()), yaziTipi(13), R::ikincil))->sarili(), eslemeYeri, sonucYeri},
        14));
    (void)denetle();
}

// ---------------------------------------------------------------- columns
QWidget *OzelAktarimFormu::eslemeyiKur(const QHash<QString, int> &onceki)
{
    // The value of a choice is the column's index, counted from 0, while a column without a
    // heading is named from 1: index 2 shows as "Sütun 3".
    Secenekler<int> secenekler{{OzelAktarim::bos, "— boş bırak"}};
    const QStringList basliklar = aktarim->basliklar();
    for (int i = 0; i < basliklar.size(); ++i)
        secenekler.append({i, basliklar[i].isEmpty() ? QString("Sütun %1").arg(i + 1) : basliklar[i]});
    // The old fields go away with the widget that is being replaced, so their pointers are dropped
    // before new ones are collected.
    esleme.clear();
    auto *izgara = new AlanIzgarasi(3, {});
    for (const OzelAlan &a : aktarim->alanlar) {
        // An earlier choice is found by field name, so it survives a changed order of fields. A
        // field that is new to the form gets the column that sutunBul finds for it.
        const int sutun = onceki.value(a.ad, aktarim->sutunBul(a));
        auto *secim = new SecimAlani<int>(a.etiket + (a.zorunlu ? " *" : ""), secenekler, {.deger = sutun});
        connect(secim, &AlanCercevesi::degisti, this, [this] { (void)denetle(); });
        esleme << secim;
        izgara->ekle(secim);
    }
    auto *govde = new QWidget;
    govde->setLayout(izgara);
    return govde;
}

QList<int> OzelAktarimFormu::sutunlar() const
{
    QList<int> sonuc;
    // Follows the order of aktarim->alanlar, as esleme was filled from it; cevir gets the columns
    // by that position.
    for (const auto *secim : esleme)
        sonuc << secim->deger();
    return sonuc;
}

// ---------------------------------------------------------------- what can come in
// The rows from `ilk` to before `son`.
OzelAktarimFormu::Denetim OzelAktarimFormu::denetim(const OzelAktarim &aktarim, const QList<int> &sutunlar,
                                                    const QSet<int> &bitenler, int ilk, int son)
{
    // Static and fed only through its arguments, so several slices can run at once without
    // reaching into the form. Rows that are in already count neither as good nor as bad.
    Denetim d;
    for (int i = ilk; i < son; ++i) {
        if (bitenler.contains(i))
            continue;
        // A null error text means that the row can be taken; an empty text that isn't null would
        // count as an error.
        const QString hata = aktarim.cevir(i, sutunlar).hata;
        if (hata.isNull())
            ++d.uygun;
        else if (++d.hatali <= gorunenHata)
            d.ilkHatalar << QString("%1. satır: %2").arg(QString::number(aktarim.satirNo(i)), hata);
    }
    return d;
}

Gorev<> OzelAktarimFormu::denetle()
{
    constexpr int dilim = 2000; // a long file is checked on several threads
    // Each call takes a new number, by which it later sees whether another check has started while
    // it waited.
    const int no = ++istek;
    const int hepsi = aktarim->satirSayisi();
    QList<QFuture<Denetim>> parcalar;
    // 4500 rows make the slices 0–2000, 2000–4000 and 4000–4500, the end not included. The column
    // choices are read here, before the work leaves for the background, and the copied pointer
    // keeps the old OzelAktarim alive if the form changes to another one.
    for (int ilk = 0; ilk < hepsi; ilk += dilim)
        parcalar << arkaPlanda([=, aktarim = aktarim, sutunlar = sutunlar(), bitenler = bitenler] {
            return denetim(*aktarim, sutunlar, bitenler, ilk, std::min(ilk + dilim, hepsi));
        });
    Denetim d;
    // Waiting goes in the order of the slices, whichever finishes first, so the errors shown are
    // the first ones of the file. If 6 are collected already, the next slice may add 2.
    for (QFuture<Denetim> &parca : parcalar) {
        const Denetim bu = co_await std::move(parca);
        d.uygun += bu.uygun;
        d.hatali += bu.hatali;
        d.ilkHatalar += bu.ilkHatalar.mid(0, gorunenHata - d.ilkHatalar.size());
    }
    // During a save the button shows the progress; a check that ends then would write over it and
    // switch the button on again.
    if (no == istek && !yaziliyor)
        sonucuGoster(d);
}

void OzelAktarimFormu::sonucuGoster(const Denetim &d)
{
    QStringList satirlar = d.ilkHatalar;
    if (d.hatali > gorunenHata)
        satirlar << QString("… ve %1 satır daha").arg(d.hatali - gorunenHata);
    auto *sonuc = sutun({}, 8);
    if (!bitenler.isEmpty())
        sonuc->addWidget(
            new UyariSeridi({.ikon = "tamam",
                             .vurgu = QString("%1 kayıt aktarıldı, kalanlar aktarılmadı.").arg(bitenler.size()),
                             .aciklama = "Yeniden denediğinizde yalnız kalanlar aktarılır.",
                             .renk = R::marka}));
    if (d.hatali)
        sonuc->addWidget(new UyariSeridi({.vurgu = QString("%1 satır aktarılmayacak:").arg(d.hatali),
                                          .aciklama = satirlar.join(QChar(QChar::LineSeparator)),
                                          .altta = true,
                                          .renk = R::turuncu}));
    else
        sonuc->addWidget(new UyariSeridi({.ikon = "tamam", .vurgu = "Tüm satırlar uygun.", .renk = R::yesil}));
    auto *kutu = new QWidget;
    kutu->setLayout(pay(sonuc, 0));
    yerineKoy(sonucYeri, kutu);
    // With no usable row the button is switched off, as 0 converts to false.
    kaydetMetniVer(QString("%1 kaydı aktar").arg(d.uygun));
    findChildren<QPushButton *>().last()->setEnabled(d.uygun); // that one
}

// ---------------------------------------------------------------- taking them in
Gorev<bool> OzelAktarimFormu::tanimDegisti()
{
    // True means that this save has to stop. If the description differs in something other than
    // its fields, the data is prepared anew and the save goes on with the same columns; if the
    // fields differ, the columns are laid out again first.
    const auto simdiki = ozelEkranSaglayici(kap, aktarim->tanim.kod).deger();
    if (!simdiki) {
        bildir(this, ozelEkranKalkti, RozetTuru::uyari);
        co_return true;
    }
    if (*simdiki == aktarim->tanim)
        co_return false;
    const bool ayni = simdiki->ayniAlanlar(aktarim->tanim);
    // Collected before aktarim is replaced: esleme matches the old fields by index, and the new
    // description may have others in those places.
    QHash<QString, int> secilenler;
    for (int i = 0; i < esleme.size(); ++i)
        secilenler.insert(aktarim->alanlar[i].ad, esleme[i]->deger());
    aktarim = co_await aktarimHazirla(kap, *simdiki, aktarim->tablo);
    if (ayni)
        co_return false;
    yerineKoy(eslemeYeri, eslemeyiKur(secilenler));
    (void)denetle();
    bildir(this, "Bu ekranın alanları bu arada değişti. Sütunları gözden geçirip yeniden aktarın.", RozetTuru::uyari);
    co_return true;
}

Gorev<bool> OzelAktarimFormu::kaydet()
{
    if (co_await tanimDegisti())
        co_return false;
    if (bitenler.isEmpty()) // later, what has come from this file would be among them
        oncekiler = co_await ozelKayitlarSaglayici(kap, aktarim->tanim)->ilk();
    // The two lists run in parallel: satirlar[i] is the file row that kayitlar[i] came from.
    struct Hazir {
        QList<QJsonObject> kayitlar;
        QList<int> satirlar;
        int varolan = 0;
    };
    const Hazir hazir =
        co_await arkaPlanda([aktarim = aktarim, sutunlar = sutunlar(), bitenler = bitenler, oncekiler = oncekiler] {
            Hazir h;
            // Counts how often each record stands there, by the key that alinan makes for the
            // chosen columns. If a record is stored twice and the file has it three times, two
            // rows are passed over and the third is added.
            QHash<QByteArray, int> varolanlar; // a list that goes on growing is taken in every month
            for (const Satir &s : oncekiler)
                ++varolanlar[aktarim->alinan(ozelDegerler(aktarim->tanim, s), sutunlar)];
            for (int i = 0; i < aktarim->satirSayisi(); ++i) {
                if (bitenler.contains(i))
                    continue;
                if (const auto kayit = aktarim->cevir(i, sutunlar); kayit.hata.isNull()) {
                    // A key that isn't there yet is inserted with 0, so a new record falls through
                    // to the lists below.
                    if (int &kalan = varolanlar[aktarim->alinan(kayit.degerler, sutunlar)]; kalan > 0) {
                        --kalan;
                        ++h.varolan;
                        continue;
                    }
                    h.kayitlar << kayit.degerler;
                    h.satirlar << i;
                }
            }
            return h;
        });
    const QString varolan = hazir.varolan ? QString(" %1 kayıt zaten vardı.").arg(hazir.varolan) : QString();
    if (hazir.kayitlar.isEmpty()) {
        bildir(this, hazir.varolan ? "Yeni kayıt yok." + varolan : "Aktarılabilir satır yok; hataları düzeltin.",
               RozetTuru::uyari);
        co_return false;
    }

    yaziliyor = true;
    // Shared with the progress function, so the count can still be written when the form has been
    // closed; the form itself is reached only through the QPointer.
    const auto eklenen = std::make_shared<int>(0);
    const auto ilerledi = [=, form = QPointer(this), toplam = hazir.kayitlar.size()](int kac) {
        *eklenen = kac;
        if (form)
            form->kaydetMetniVer(QString("%1 / %2 kayıt").arg(kac).arg(toplam));
    };
    const auto sayi = co_await yaz(this, [=, this, &servis = ozelKayitServisiSaglayici(kap)] {
        return servis.topluEkle(aktarim->tanim, hazir.kayitlar, ilerledi);
    });
    yaziliyor = false;
    // Counts on topluEkle taking the records in order. If 300 of 500 are in when it fails, the
    // first 300 entries of satirlar are marked and the next try starts with the 301st.
    for (int i = 0; i < *eklenen; ++i)
        bitenler << hazir.satirlar[i];
    if (sayi)
        bildir(this, QString("%1 kayıt aktarıldı.").arg(*sayi) + varolan);
    else
        (void)denetle();
    co_return sayi.has_value();
}

Gorev<> ozelAktarimFormuAc(QWidget *kimden, Kap &kap, OzelEkranTanim tanim, Tablo satirlar)
{
    // The data is awaited before the form is built, as the constructor reads from it at once.
    co_await formAc(kimden, new OzelAktarimFormu(kap, co_await aktarimHazirla(kap, tanim, satirlar)));
}
