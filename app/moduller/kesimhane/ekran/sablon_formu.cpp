/*
 * Builds the window for one cut template: a name, a kind, an input stock and a list of output
 * parts with an expected share and a value factor. sablonFormuAc first looks up the names of the
 * stocks the template mentions, because its lines hold only ids. In the form satirlar is the data
 * and the widgets are made from it by satirKur; edits are written back by line index, and a change
 * in the number of lines goes through satirlarDegisti. Saving turns the lines back into one JSON
 * field and writes only what differs from the opening state.
 */
#include "sablon_formu.h"

#include "cikti_karti.h"
#include "kesimhane_rengi.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "moduller/kesimhane/sablon.h"
#include "moduller/stok/ekran/stok_sec.h"
#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kalem_listesi.h"
#include "ortak/degisen_alanlar.h"

namespace {

using StokAdlari = QHash<QString, QString>; // by id

class SablonFormu : public FormPenceresi<QString> {
public:
    SablonFormu(Kap &kap, const Satir &sablon, const StokAdlari &adlar, bool dar);

private:
    QLayout *satirKur(int i);
    // The pointer to member says which figure of the line the box edits, so the share and the
    // factor use the same code.
    TutarKutusu *kutu(int i, const QString &ad, Ondalik SablonSatiri::*alan, int ondalik);
    void satirEkle();
    void kaldir(int i);
    void satirlarDegisti(int ilkDegisen);
    Gorev<> stokSectir(int i);
    void topla();
    Alanlar alanlar() const;
    bool kaydedilmemis() const override { return alanlar() != acilista; }
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    const QString id;
    // Grows as stocks are picked. satirKur takes the names from here, so a name must be in before
    // its line is redrawn.
    StokAdlari adlar;
    const bool dar;
    QList<SablonSatiri> satirlar;
    // The field values as the form opened, used both to tell whether something is unsaved and to
    // find what to write.
    Alanlar acilista;

    MetinAlani *ad;
    SecimAlani<> *tur;
    SeciciAlan *girdi;
    KalemListesi *liste;
    Yazi *toplam;
};

} // namespace

static const KalemSutunlari sutunlar{
    {.baslik = "Stok", .ustte = true},
    {"Tür", 130},
    {"Beklenen %", 120, KalemSutunu::sayi},
    {"Katsayı", 110, KalemSutunu::sayi},
    {.baslik = {}, .genislik = 28, .ustte = true},
};

SablonFormu::SablonFormu(Kap &kap, const Satir &sablon, const StokAdlari &adlar, bool dar)
    : FormPenceresi({.baslik = sablon.bos() ? "Yeni Parçalama Şablonu" : "Şablon — " + sablon.metin("ad"),
                     .ikon = "kesimhane",
                     .renk = kesimhaneRengi,
                     .genislik = 820,
                     .boy = 620})
    , kap(kap)
    , id(sablon.metin("id"))
    , adlar(adlar)
    , dar(dar)
    , satirlar(sablonSatirlari(sablon.metin("satirlar")))
{
    ad = new MetinAlani("Şablon adı", {.deger = sablon.metin("ad"), .zorunlu = true, .uzunluk = 60});
    tur = new SecimAlani<>("Tür", {{"parcalama", "Parçalama"}, {"kesim", "Kesim"}},
                           {.deger = sablon.bos() ? "parcalama" : sablon.metin("tur")});
    // In this constructor adlar is the const parameter, so looking up an unknown id gives an empty
    // name and inserts nothing. A stock whose name was not found keeps its id and merely shows
    // blank.
    const QString girdiId = sablon.metin("girdi_stok_id");
    girdi = new SeciciAlan("Girdi stoğu (ör. Dana Karkas)",
                           {.sec = [this, &kap] { return stokSec(this, kap); },
                            .metin = [](const Satir &s) { return s.metin("ad"); },
                            .deger = girdiId.isEmpty() ? Satir() : Satir{{"id", girdiId}, {"ad", adlar[girdiId]}},
                            .temizlenir = true});
    liste = new KalemListesi({.satirBoyu = dar ? katliSatirBoyu : 46,
                              .bosMetni = "Henüz satır yok.",
                              .gorunen = dar ? 2 : 4,
                              .kaldir = [this](int i) { kaldir(i); }},
                             [this](int i) { return satirKur(i); });
    auto *ekle = new YaziDugmesi("Satır ekle");
    connect(ekle, &QAbstractButton::clicked, this, &SablonFormu::satirEkle);
    toplam = new Yazi({}, yaziTipi(12.5, QFont::DemiBold), R::ikincil);
    auto *ipucu = new Yazi("Değer katsayısı: pahalı parça yüksek (but 1,4), ucuz düşük (kemik 0,1). Karkas maliyeti "
                           "kg × katsayı oranında dağıtılır.",
                           yaziTipi(12), R::ikincil);
    govdeVer(sutun({new AlanIzgarasi(3, {ad, tur, girdi}),
                    esnek(sutun({new KalemBasligi(sutunlar, dar), esnek(liste), cizgi()})),
                    satir({ekle, esnek(), toplam}), ipucu->sarili()},
                   12));
    // Zero as the first changed line makes the list build all the lines read from the template.
    satirlarDegisti(0);
    // Has to come last: alanlar() reads the widgets and lines made above, and a snapshot taken
    // earlier would make an untouched form look changed.
    acilista = alanlar();
}

// ---------------------------------------------------------------- lines
TutarKutusu *SablonFormu::kutu(int i, const QString &ad, Ondalik SablonSatiri::*alan, int ondalik)
{
    auto *k = new TutarKutusu(ad, {.deger = satirlar[i].*alan, .ondalik = ondalik});
    // Goes through the index and not a reference to the line, because adding a line can move the
    // list's storage. If the box gives no value, the figure becomes zero and the total still adds
    // up.
    connect(k, &QLineEdit::textEdited, this, [=, this] {
        satirlar[i].*alan = k->deger().value_or(Ondalik());
        topla();
    });
    return k;
}

QLayout *SablonFormu::satirKur(int i)
{
    // This reference is used only while the row is being built; the handlers below capture the
    // index instead, since they run when the list may have been moved.
    const SablonSatiri &s = satirlar[i];
    auto *stok = new HucreSecici(adlar.value(s.stokId), s.stokId.isEmpty() ? "Stok seçin…" : "");
    connect(stok, &QAbstractButton::clicked, this, [this, i] { (void)stokSectir(i); });
    auto *cesit = new HucreSecimi<QString>(ciktiTurleri, s.tur);
    cesit->setAccessibleName("Tür");
    connect(cesit, &SecimTemeli::degisti, this, [=, this] { satirlar[i].tur = cesit->deger(); });
    auto *sil = qobject_cast<QAbstractButton *>(satirSil());
    connect(sil, &QAbstractButton::clicked, this, [this, i] { kaldir(i); });
    return satir({esnek(new KalemSatiri(sutunlar,
                                        {stok, cesit, kutu(i, "Beklenen %", &SablonSatiri::beklenenOran, 2),
                                         kutu(i, "Katsayı", &SablonSatiri::katsayi, 3), sil},
                                        dar))});
}

void SablonFormu::satirlarDegisti(int ilkDegisen)
{
    liste->satirSayisiVer(int(satirlar.size()), ilkDegisen);
    topla();
}

void SablonFormu::satirEkle()
{
    satirlar << SablonSatiri();
    // Only the new last line is reported as changed; the ones before it keep their index and their
    // widgets.
    satirlarDegisti(int(satirlar.size()) - 1);
    liste->odaklan(int(satirlar.size()) - 1);
}

void SablonFormu::kaldir(int i)
{
    satirlar.removeAt(i);
    satirlarDegisti(i);
}

Gorev<> SablonFormu::stokSectir(int i)
{
    const auto stok = co_await stokSec(this, kap);
    // Nothing was picked, or lines were removed while the picker was open and the index is now
    // past the end.
    if (!stok || i >= satirlar.size())
        co_return;
    satirlar[i].stokId = stok->metin("id");
    // Must come before the line is redrawn below, which reads the name from this map.
    adlar[satirlar[i].stokId] = stok->metin("ad");
    liste->yenile(i);
    liste->odakla({i, 2}); // its share
}

void SablonFormu::topla()
{
    // Summed afresh on each change. Shares of 28, 15, 35 and 18 give 96, which leaves an expected
    // loss of 4.
    Ondalik beklenen;
    for (const SablonSatiri &s : std::as_const(satirlar))
        beklenen += s.beklenenOran;
    toplam->setText("Toplam beklenen: %" + Bicim::miktar(beklenen) + " · beklenen fire: %" +
                    Bicim::miktar(Ondalik(100) - beklenen));
    // Exactly 100 is still fine and means no loss. At 105 the loss reads -5 and the line takes the
    // error colour, but this does not stop the form from being saved.
    toplam->renkVer(beklenen > Ondalik(100) ? R::hata : R::ikincil);
}

// ---------------------------------------------------------------- saving
Alanlar SablonFormu::alanlar() const
{
    // Its result is compared with acilista, so the fields and their forms must stay the same
    // between calls; the name is trimmed, so added spaces at its ends do not count as a change.
    // The lines are a single field, so altering one share rewrites the whole list.
    return {{"ad", ad->deger().trimmed()},
            {"tur", tur->deger()},
            {"girdi_stok_id", girdi->id().isEmpty() ? QVariant() : QVariant(girdi->id())},
            {"satirlar", sablonJson(satirlar)}};
}

Gorev<std::optional<QString>> SablonFormu::kaydet()
{
    // A new template is written with all its fields, an existing one only with those that differ
    // from the opening state.
    Alanlar yazilacak = id.isEmpty() ? alanlar() : degisenAlanlar(acilista, alanlar());
    // Added after the comparison, so it goes along with each save, even if no other field has
    // changed.
    yazilacak.append({"aktif", 1});
    return yaz(
        this,
        [yazilacak, id = id, &servis = kesimhaneServisiSaglayici(kap)] { return servis.sablonKaydet(yazilacak, id); },
        "Şablon kaydedildi.");
}

Gorev<std::optional<QString>> sablonFormuAc(QWidget *kimden, Kap &kap, Satir sablon)
{
    // The template is taken by value because it is needed again after the wait below, when a
    // caller's temporary would be gone.
    QStringList idler{sablon.metin("girdi_stok_id")};
    for (const SablonSatiri &s : sablonSatirlari(sablon.metin("satirlar")))
        idler << s.stokId;
    const Satirlar stoklar = co_await veritabaniSaglayici(kap).kisaOkuma([idler](VtDosyasi &d) {
        // The ids travel as one JSON array in a single parameter, so the statement is the same for
        // any number of lines. Deleted stocks are left out and so have no name: their lines keep
        // the id and show a blank cell, not the prompt to choose a stock.
        return d.oku("SELECT id, ad FROM stoklar WHERE id IN (SELECT value FROM json_each(?)) AND silindi = 0",
                     {Sorgu::idListesi(idler)});
    });
    StokAdlari adlar;
    for (const Satir &s : stoklar)
        adlar.insert(s.metin("id"), s.metin("ad"));
    co_return co_await formAc(kimden, new SablonFormu(kap, sablon, adlar, kabukTuru(kimden) == KabukTuru::Mobil));
}
