/*
 * Turns the description of a custom screen into a working one: table columns, filters, actions
 * and, if it has any, reports. OzelEkranEkrani watches the description and builds a new
 * OzelEkranIcerigi whenever it changes. What the user had set, such as filters, search text, view
 * and selected record, is kept outside the content in durum, from which the new content restores
 * it. Filter changes go through suz() to the table and the reports alike, while the records arrive
 * by way of the watched list. The import reads a file in the background and passes its rows to the
 * import form.
 */
#include "ozel_ekran_ekrani.h"

#include "moduller/ozel_ekran/ozel_kayit_servisi.h"
#include "moduller/ozel_ekran/ozel_kayitlar.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/tablo_okuyucu.h"
#include "ortak/yetki.h"
#include "ozel_aktarim_formu.h"
#include "ozel_kayit_formu.h"
#include "ozel_rapor_gorunumu.h"

// The lambdas hold a copy of the field, so the column doesn't depend on the description it was
// made from.
static Sutun<Satir> kayitSutunu(const OzelAlan &a, bool toplamli)
{
    Sutun<Satir> s{
        .baslik = a.etiket,
        .metin = [a](const Satir &k) { return ozelDegerMetni(a, k); },
        .esneklik = a.tur == OzelTur::metin || a.kayittan() ? 2 : 1,
        .saga = a.sayisal(),
        .sayisal = a.sayisal() || a.tur == OzelTur::tarih,
    };
    // Sorts by the stored value and not by the text shown in the cell.
    if (a.tur == OzelTur::tarih)
        s.siralama = [a](const Satir &k) { return SiraAnahtari(k[a.yer].toString()); };
    // What follows needs a number, so a date leaves here: it has sayisal set, but neither a total
    // nor right alignment.
    if (!a.sayisal())
        return s;
    s.sayi = [a](const Satir &k) { return ozelSayi(a, k); };
    // A record without a value sorts as if it held zero.
    s.siralama = [a](const Satir &k) { return SiraAnahtari(ozelSayi(a, k).value_or(Ondalik()).yaklasik()); };
    // The sum runs over the records handed in by the table and is written with the field's own
    // number of decimals.
    if (toplamli)
        s.toplam = [a](const QList<const Satir *> &kayitlar) {
            OzelToplam toplam(a);
            for (const Satir *k : kayitlar)
                toplam.ekle(*k);
            return Bicim::tutar(toplam.deger(), a.ondalik);
        };
    return s;
}

static QList<Sutun<Satir>> listeSutunlari(const OzelEkranTanim &tanim)
{
    const QStringList toplananlar = tanim.toplamlar();
    QList<Sutun<Satir>> liste;
    for (const OzelAlan &a : tanim.sutunlar())
        liste << kayitSutunu(a, toplananlar.contains(a.ad));
    // Dates are passed over too, as they carry sayisal: with date, name and amount it is the name
    // that turns bold.
    const auto ad = std::find_if(liste.begin(), liste.end(), [](const auto &s) { return !s.sayisal; });
    if (ad != liste.end()) // the first word of a row says which one it is
        ad->hucre = [metin = ad->metin](const Satir &k) { return Hucre{metin(k), QFont::DemiBold}; };
    // The label goes into the first column only if that has no total of its own, which it would
    // replace. An empty list stops at any_of, so first() isn't reached.
    if (std::ranges::any_of(liste, [](const auto &s) { return bool(s.toplam); }) && !liste.first().toplam)
        liste.first().toplam = [](const QList<const Satir *> &) { return QString("Toplam"); };
    return liste;
}

// ---------------------------------------------------------------- what the description is made into
namespace {
// One build of the screen's content, for one state of the description. It is thrown away when that
// changes, so whatever has to outlast it is written to durum, which it only refers to. The member
// order matters: liste is made from the description and owned here.
class OzelEkranIcerigi : public Ekran {
public:
    OzelEkranIcerigi(OzelEkranEkrani *ekran, const OzelEkranTanim &tanim, OzelEkranDurumu &durum);

protected:
    // The list rests while the content is hidden and goes on when it is shown again.
    void showEvent(QShowEvent *) override { liste->duraklat(false); }
    void hideEvent(QHideEvent *) override { liste->duraklat(true); }

private:
    // Ties a filter to its field, whose place in the record and type decide how the chosen text is
    // compared.
    struct AlanSuzgeci {
        OzelAlan alan;
        FiltreSecimi<> *secim;
    };
    QList<Eylem<Satir>> eylemler(OzelEkranEkrani *ekran);
    QWidget *aracSatiri();
    void suzgecEkle(Akis *araclar, const OzelAlan &a);
    Secenekler<QString> secenekler(const OzelAlan &a) const;
    OzelSuzgec suzgec() const;
    void suz();
    void raporla();
    void goster(bool raporlar);
    Gorev<> ilkleriGoster();
    void altBilgi();

    const OzelEkranTanim tanim;
    OzelEkranDurumu &durum;
    const std::unique_ptr<OzelKayitListesi> liste;
    VeriTablosu<Satir> *const tablo;
    AramaKutusu *const ara = new AramaKutusu("Ara…", 220);
    TarihAlani *ilk = nullptr;
    TarihAlani *son = nullptr;
    QList<AlanSuzgeci> suzgecler;
    QWidget *kayitlarYeri;
    OzelRaporGorunumu *raporlarYeri = nullptr;
    bool secimYerinde = false; // the record that was selected before is so again
};
} // namespace

OzelEkranIcerigi::OzelEkranIcerigi(OzelEkranEkrani *ekran, const OzelEkranTanim &tanim, OzelEkranDurumu &durum)
    : Ekran({ekran->kap, ekran->kabuk, ekran->rota})
    , tanim(tanim)
    , durum(durum)
    , liste(ozelKayitlarSaglayici(kap, tanim))
    , tablo(new VeriTablosu<Satir>(kabuk, listeSutunlari(tanim), 160 * int(tanim.sutunlar().size())))
{
    tablo->birimVer("kayıt");
    tablo->aktarimVer(kap, tanim.ad);
    tablo->aramaMetniVer([](const Satir &k) { return ozelAramaMetni(k).toString(); });
    kayitlarYeri = new ListeGovdesi(kabuk, tablo);
    auto *govde = sutun({
        new SayfaBasligi(
            *this, {tanim.ad, tanim.aciklama.isEmpty() ? "Özel ekran" : tanim.aciklama, tanim.ikon, ozelRenk(tanim)},
            eylemDugmeleri(this, tablo, eylemler(ekran))),
        aracSatiri(),
        esnek(kayitlarYeri),
    });
    if (!tanim.raporlar.isEmpty()) {
        raporlarYeri = new OzelRaporGorunumu(*this, tanim, *liste, durum.rapor);
        govde->addWidget(raporlarYeri, 1);
    }
    setLayout(govde);
    setFocusProxy(tablo);

    // The footer is worked out anew each time the table has listed its rows.
    connect(tablo, &TabloGorunumu::listelendi, this, &OzelEkranIcerigi::altBilgi);
    // Until the old selection is restored, the signal mustn't be trusted: goster() sends it from
    // this constructor already, when nothing is selected, and the remembered id would be wiped
    // out. The member is written as this->durum because the constructor's parameter has the same
    // name.
    connect(tablo, &TabloGorunumu::secimDegisti, this, [this] {
        if (secimYerinde)
            this->durum.secili = tablo->secili().value_or(Satir()).metin("id");
    });
    // Set before the signal is connected, so restoring the text doesn't count as typing.
    ara->setText(durum.aranan);
    tablo->aramaKutusuVer(ara);
    connect(ara, &QLineEdit::textChanged, this, [this](const QString &metin) {
        this->durum.aranan = metin;
        raporla();
    });
    // Comes after the tool row and the report view are made, as it reads the restored filters and
    // passes them to both views.
    suz();
    goster(durum.raporlar);
    listeyiGoster(tablo, *liste, [this](bool) {
        const bool ekler = yetkiVar(kap, "ozel_ekran.duzenle");
        return new BosDurum({"Kayıt yok", ekler ? "Yeni (F2) ile ekleyin veya Excel'den alın." : "", this->tanim.ikon});
    });
    (void)ilkleriGoster();
    // Filters on linked records offer what occurs in the list, so their choices are gathered again
    // at each change. Filters with fixed choices stay as they are.
    liste->izle(this, [this](const Satirlar &) {
        for (const AlanSuzgeci &s : std::as_const(suzgecler))
            if (s.alan.kayittan())
                s.secim->setSecenekler(secenekler(s.alan));
        raporla();
    });
}

// The screen itself opens forms and asks questions: it is still there when the description has changed meanwhile.
QList<Eylem<Satir>> OzelEkranIcerigi::eylemler(OzelEkranEkrani *ekran)
{
    const QString duzenle = "ozel_ekran.duzenle";
    const QString yetkisiz = "Bu işlem için yetkiniz yok.";
    // An empty id opens the form for a new record. The result goes to the table, which selects
    // what was saved.
    const auto formuAc = [=, this](const QString &id, const QJsonObject &kayit) {
        (void)tablo->kaydedileniSec(ozelKayitFormuAc(ekran, kap, tanim, id, kayit));
    };
    // A text is the reason why an action can't be used now; an empty one leaves it usable.
    const auto simdiDegil = [this] {
        return durum.raporlar ? QString("Kayıtlar görünümünden bir kayıt seçin.") : QString();
    };
    QList<Eylem<Satir>> sonuc{
        yeniEylemi(
            "Yeni", [=] { formuAc({}, {}); }, gizleyen(duzenle, yetkisiz)),
        duzenleEylemi([=, this](const Satir &k) { formuAc(k.metin("id"), ozelDegerler(tanim, k)); },
                      solduran(duzenle, yetkisiz)),
        silEylemi(sorarak<Satir>(
                      ekran, {"Kaydı sil", "Sil", [](const Satir &) { return QString("Seçili kayıt silinsin mi?"); }},
                      yazarak<Satir>(
                          ekran,
                          [tanim = tanim, &servis = ozelKayitServisiSaglayici(kap)](const Satir &k) {
                              // Works with its own copy of the description and with the service,
                              // not with this content, which may be replaced while the question is
                              // still open.
                              return servis.sil(tanim, k.metin("id"));
                          },
                          "Kayıt silindi.")),
                  {"ozel_ekran.sil"}),
        {.ad = "Excel'den Al",
         .ikon = "indir",
         .yetki = gizleyen(duzenle, yetkisiz),
         .yap = [ekran] { (void)ekran->iceAktar(); }},
    };
    // Goes by position: 1 is editing and 2 is deleting. An action inserted before them has to move
    // these numbers along. The other two need no selected record and stay usable in the report
    // view.
    sonuc[1].simdiDegil = sonuc[2].simdiDegil = simdiDegil;
    return sonuc;
}

// ---------------------------------------------------------------- tool row
QWidget *OzelEkranIcerigi::aracSatiri()
{
    auto *satir = new AracSatiri(kabuk, {});
    auto *araclar = static_cast<Akis *>(satir->layout());
    // Without reports there is nothing to switch to, so the switch is left out.
    if (!tanim.raporlar.isEmpty()) {
        auto *gorunum = new DilimliSecim({"Kayıtlar", "Raporlar"}, durum.raporlar);
        connect(gorunum, &DilimliSecim::degisti, this, &OzelEkranIcerigi::goster);
        araclar->ekle(gorunum);
    }
    araclar->ekle(ara);
    // The date range belongs to the one field that tarihAlani() gives, and appears only if the
    // description also names it among its filters. Both ends are made together or not at all.
    if (const OzelAlan *tarih = tanim.tarihAlani(); tarih && tanim.filtreler.contains(tarih->ad)) {
        ilk = tarihSuzgeci(tarih->etiket + " (başl.)", durum.ilk);
        son = tarihSuzgeci(tarih->etiket + " (bitiş)", durum.son);
        for (TarihAlani *gun : {ilk, son}) {
            gun->setFixedWidth(150);
            gunGirilince(gun, this, [this] { suz(); });
            araclar->ekle(gun);
        }
    }
    // Date fields are left out here, including any that the range above doesn't cover. A name that
    // matches no field is passed over.
    for (const QString &ad : tanim.filtreler)
        if (const OzelAlan *a = tanim.alan(ad); a && a->tur != OzelTur::tarih)
            suzgecEkle(araclar, *a);
    return satir;
}

void OzelEkranIcerigi::suzgecEkle(Akis *araclar, const OzelAlan &a)
{
    // Starts with the remembered choice and is connected only afterwards, so building the row
    // doesn't filter yet.
    auto *secim = new FiltreSecimi<>(secenekler(a), 200, durum.secilenler.value(a.ad));
    suzgecler << AlanSuzgeci{a, secim};
    connect(secim, &SecimTemeli::degisti, this, [this] { suz(); });
    araclar->ekle(secim);
}

static const QString evet = "1";
static const QString hayir = "0";

Secenekler<QString> OzelEkranIcerigi::secenekler(const OzelAlan &a) const
{
    // The empty value stands for no filter; suzgec() leaves it out.
    Secenekler<QString> sonuc{{"", "Tüm " + a.etiket}};
    if (a.tur == OzelTur::secim)
        sonuc += adSecenekleri(a.secenekler);
    if (a.tur == OzelTur::evetHayir)
        sonuc += Secenekler<QString>{{evet, a.etiket + ": Evet"}, {hayir, a.etiket + ": Hayır"}};
    if (!a.kayittan())
        return sonuc;
    if (!liste->yuklendi()) { // what was chosen stays until it is known what there is
        if (const QString secilen = durum.secilenler.value(a.ad); !secilen.isEmpty())
            sonuc.append({secilen, "…"});
        return sonuc;
    }
    // One choice for each linked record, in the order of first appearance: three records of the
    // same account give a single entry.
    QSet<QString> gorulenler;
    for (const Satir &k : liste->deger())
        if (const QString id = k[a.yer].toString(); !id.isEmpty() && !gorulenler.contains(id)) {
            gorulenler << id;
            sonuc.append({id, ozelDegerMetni(a, k)});
        }
    return sonuc;
}

OzelSuzgec OzelEkranIcerigi::suzgec() const
{
    OzelSuzgec s;
    // A date field in the tool row implies that tarihAlani() exists and that son was made as well,
    // so testing ilk is enough.
    if (ilk)
        s = {.tarihYeri = tanim.tarihAlani()->yer, .ilk = ilk->deger(), .son = son->deger()};
    // "Hayır" has the value "0", which isn't empty and therefore does filter. For a yes/no field
    // the text becomes a bool: "1" gives true, "0" gives false.
    for (const auto &[alan, secim] : suzgecler)
        if (const QString secilen = secim->deger(); !secilen.isEmpty())
            s.secilenler.append(
                {alan.yer, alan.tur == OzelTur::evetHayir ? QVariant(secilen == evet) : QVariant(secilen)});
    return s;
}

// ---------------------------------------------------------------- what is shown
void OzelEkranIcerigi::suz()
{
    const OzelSuzgec secilen = suzgec();
    // Stored with each change, so a rebuilt content starts from the same filters. Without date
    // fields, the defaults of OzelSuzgec are stored.
    durum.ilk = secilen.ilk;
    durum.son = secilen.son;
    for (const auto &[alan, secim] : std::as_const(suzgecler))
        durum.secilenler[alan.ad] = secim->deger();
    tablo->suz(secilen);
    raporla();
}

void OzelEkranIcerigi::raporla()
{
    // The table has the search box connected to it directly; the reports get the text from here,
    // together with the filters.
    if (raporlarYeri)
        raporlarYeri->ver(suzgec(), ara->text());
}

void OzelEkranIcerigi::goster(bool raporlar)
{
    // The remembered view may come from a description that still had reports. If the present one
    // has none, the records are shown and the flag falls back to false.
    durum.raporlar = raporlar && raporlarYeri;
    kayitlarYeri->setVisible(!durum.raporlar);
    if (raporlarYeri)
        raporlarYeri->setVisible(durum.raporlar);
    emit tablo->secimDegisti(); // in a report no record is in view that a button could act on
}

// Until all are there, or why they aren't.
Gorev<> OzelEkranIcerigi::ilkleriGoster()
{
    tablo->ilkSatirlariVer({});
    // A change that leaves the list unloaded, as an error does, takes the early rows away again.
    connect(liste.get(), &DegerTemeli::degisti, this, [this] {
        if (!liste->yuklendi())
            tablo->satirlariVer({});
    });
    try {
        const Satirlar ilkler = co_await liste->ilkSatirlar();
        // The whole list or its error may have arrived during the wait; the first few rows mustn't
        // take its place then.
        if (!liste->yuklendi() && !liste->hata())
            tablo->ilkSatirlariVer(ilkler);
    } catch (const std::exception &) { // the whole list will tell
    }
}

void OzelEkranIcerigi::altBilgi()
{
    const auto &gorunenler = tablo->gorunenler();
    // The footer speaks only when all rows are there and some are filtered out: 12 of 40 give "12
    // kayıt (toplam 40)", while 40 of 40 leave it empty.
    const bool eksik = gorunenler.tam() && gorunenler.sayi() < gorunenler.toplamSayi();
    tablo->altBilgiVer(eksik ? QString("%1 kayıt (toplam %2)").arg(gorunenler.sayi()).arg(gorunenler.toplamSayi())
                             : QString());
    // Waits for the whole list, since the remembered record may not be among the first rows. It
    // happens once for each content; from then on the user's own selection is stored.
    if (!secimYerinde && liste->yuklendi()) {
        secimYerinde = true;
        tablo->sec(durum.secili);
    }
}

// ---------------------------------------------------------------- the screen
OzelEkranEkrani::OzelEkranEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , kod(QUrl(rota).path().section('/', 2))
    , yer(sutun({}))
{
    // The code of the screen is all that follows the second slash of the path: "/a/b" gives "b",
    // and "/a/b/c" gives "b/c".
    setLayout(yer);
    ozelEkranSaglayici(kap, kod).izle(this, [this](const auto &tanim) { kur(tanim); });
}

void OzelEkranEkrani::kur(const std::optional<OzelEkranTanim> &tanim)
{
    // Asked before the old content is replaced, because the focus is lost with it. Someone typing
    // in the search box while the description changes goes on typing in the new box; otherwise the
    // focus returns to the content as a whole.
    const QWidget *odaktaki = QApplication::focusWidget();
    const bool odakta = icerik && odaktaki && icerik->isAncestorOf(odaktaki);
    const bool aramada = odakta && qobject_cast<const AramaKutusu *>(odaktaki);
    // The new content gets the same durum as the one before. If the description is gone, a notice
    // takes its place, and durum remains for the case that it comes back.
    if (tanim)
        icerik = new OzelEkranIcerigi(this, *tanim, durum);
    else
        icerik = new BosDurum({"Ekran bulunamadı", "Bu özel ekran hesabınızda açık değil veya kaldırılmış.", "uyari"});
    yerineKoy(yer, icerik);
    setFocusProxy(icerik);
    if (auto *ara = icerik->findChild<AramaKutusu *>(); aramada && ara)
        ara->setFocus();
    else if (odakta)
        icerik->setFocus();
}

Gorev<> OzelEkranEkrani::iceAktar()
{
    // 256 shifted by 20 bits is 268,435,456 bytes, or 256 MiB.
    constexpr qint64 enCokBoy = 256 << 20;
    const QString yol =
        co_await dosyaSec(this, {.baslik = "Excel'den Al", .suzgec = "Excel veya CSV dosyası (*.xlsx *.csv)"});
    if (yol.isEmpty())
        co_return;
    Tablo satirlar;
    try {
        // Opening, reading and parsing are done in the background; what is thrown there comes out
        // at the co_await and ends in the catch below.
        satirlar = co_await arkaPlanda([yol] {
            QFile dosya(yol);
            if (!dosya.open(QIODevice::ReadOnly))
                throw KuralHatasi(dosya.errorString());
            // Checked before readAll, so that a file over the limit isn't loaded into memory.
            if (dosya.size() > enCokBoy)
                throw KuralHatasi("Dosya çok büyük. Satırları birkaç dosyaya bölüp yeniden deneyin.");
            return tabloOku(dosya.readAll(), QFileInfo(yol).fileName());
        });
    } catch (const std::exception &) {
        co_return bildir(this, "Dosya okunamadı: " + hataMetni(std::current_exception()), RozetTuru::hata);
    }
    if (satirlar.size() < 2)
        co_return bildir(this, "Dosyada başlık satırı ve en az bir veri satırı olmalı.", RozetTuru::uyari);
    // Asked for only now, as the description may have changed or gone while the user chose a file
    // and it was read.
    const auto tanim = ozelEkranSaglayici(kap, kod).deger();
    if (!tanim)
        co_return bildir(this, ozelEkranKalkti, RozetTuru::uyari);
    co_await ozelAktarimFormuAc(this, kap, *tanim, satirlar);
}
