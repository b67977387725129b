/*
 * Edits a product model whose attributes multiply into variants, for instance two sizes and three
 * colours into six. Any change to an attribute leads to varyantlariKur, which rebuilds the
 * combinations and pairs each with its stock card, if there is one. What the user enters for a
 * combination without a card is kept apart from the rows, so it survives such a rebuild. Nothing
 * is built until the existing cards have been read. Saving passes on the model together with the
 * combinations that have no card.
 */
#include "model_formu.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/stok/ekran/kart_alanlari.h"
#include "moduller/stok/ekran/stok_formu.h"
#include "moduller/stok/stoklar.h"
#include "moduller/stok/varyant/varyant_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/kalem_listesi.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/sirket.h"
#include "temel/bicim.h"

namespace {

// One attribute: its name, and its values parted by commas.
class OzellikSatiri : public QWidget {
public:
    explicit OzellikSatiri(const Ozellik &ozellik)
        : ad(new MetinAlani("Özellik", {.deger = ozellik.ad, .uzunluk = 30}))
        , degerler(new MetinAlani("Değerler", {.deger = ozellik.degerler.join(", ")}))
        , kaldir(new IkonDugmesi("sil", "Özelliği kaldır", 36, 17))
        , ilkDegerler(ozellik.degerler)
    {
        ad->setMaximumWidth(180);
        setLayout(satir({esnek(ad, 2), esnek(degerler, 3), hizali(kaldir, Qt::AlignBottom)}, 8));
    }

    Ozellik ozellik() const
    {
        // The joined text can't be split back reliably: an untouched value "1,5" would come out as
        // "1" and "5". As long as the field is unchanged, the list it was made from is returned.
        if (!degerler->degismis()) // a value may hold a comma itself
            return {ad->deger().trimmed(), ilkDegerler};
        QStringList yazilan;
        // Commas and semicolons both separate, and blank parts are dropped: "S, M;; L" gives S, M
        // and L.
        for (const QString &parca : degerler->deger().split(QRegularExpression("[,;]")))
            if (const QString deger = parca.trimmed(); !deger.isEmpty())
                yazilan << deger;
        return {ad->deger().trimmed(), yazilan};
    }

    MetinAlani *const ad;
    MetinAlani *const degerler;
    IkonDugmesi *const kaldir;

private:
    const QStringList ilkDegerler;
};

// One combination, with a value for each named attribute in the order of the attributes.
struct Varyant {
    QStringList degerler;
    Satir kart; // empty while it has none
};

// varyantlar is derived and may be thrown away at any time. Its sources are the attribute rows,
// kartlar and girilenler; whoever changes the rows or the cards must have varyantlariKur run
// afterwards.
class ModelFormu : public FormPenceresi<QString> {
public:
    ModelFormu(Kap &kap, const Satir &model, KabukTuru kabuk);

private:
    void ozellikEkle(const Ozellik &ozellik);
    void ozellikKaldir(OzellikSatiri *satir);
    void ozellikleriGoster();

    void kdvDahilYaz();
    Gorev<> kartlariOku();
    void varyantlariKur();
    void yeniSayisiniGoster();
    qsizetype yeniSayisi() const;
    bool yeniMi(const Varyant &v) const; // its card is to be made
    QLayout *varyantSatiri(int i);
    QLayout *kartliSatir(const Varyant &v);
    QLayout *yeniSatir(int i);
    Gorev<> kartiAc(QString stokId);

    // satirlarDegisti covers what happens in the rows: an attribute removed, or a tick, barcode or
    // price changed in the variant list.
    bool kaydedilmemis() const override { return satirlarDegisti || FormPenceresi::kaydedilmemis(); }
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    const Satir model; // as it was opened, empty for a new one
    const KabukTuru kabuk;
    const int satirBoyu; // on the phone the fields of a line stand below its name
    MetinAlani *kod;
    MetinAlani *ad;
    QBoxLayout *ozellikDuzeni;
    QList<OzellikSatiri *> ozellikSatirlari;
    AracDugmesi *ozellikDugmesi;
    BirimAlani *birim;
    KdvAlani *kdv;
    TutarAlani *satisFiyati;
    TutarAlani *alisFiyati;
    OnayKutusu *satisKdvDahil;
    Yazi *varyantBasligi;
    Yazi *varyantYok;
    QWidget *cerceve; // around the list
    KalemListesi *liste;
    CokSatirAlani *aciklama;

    Deger<Satirlar> kartlar; // of the model, as they were when the form was opened
    QList<Ozellik> ozellikler;
    QList<Varyant> varyantlar;
    // The key is the list of values without the attribute names. A combination that has no entry
    // here is read with the defaults of YeniVaryant.
    QHash<QStringList, YeniVaryant> girilenler; // kept while a value is taken out and typed again
    bool satirlarDegisti = false;
};

// Height in pixels at which the list stops growing: seven and a half lines of 48, or not quite
// four of 92 on the phone.
const int enCokListeBoyu = 360;
const int enCokOzellik = 3;

Yazi *altBaslik(const QString &metin) { return new Yazi(metin, yaziTipi(13.5, QFont::Bold)); }

} // namespace

ModelFormu::ModelFormu(Kap &kap, const Satir &model, KabukTuru kabuk)
    : FormPenceresi({.baslik = model.bos() ? "Yeni Varyantlı Ürün" : model.metin("ad"),
                     .ikon = "stok",
                     .renk = R::turuncu,
                     .genislik = 920})
    , kap(kap)
    , model(model)
    , kabuk(kabuk)
    , satirBoyu(kabuk == KabukTuru::Mobil ? 92 : 48)
{
    kod = new MetinAlani(
        "Model kodu",
        {.deger = model.metin("kod"), .zorunlu = true, .yerTutucu = "Ör. TSHIRT", .uzunluk = 20, .buyuk = true});
    ad = new MetinAlani("Ürün adı",
                        {.deger = model.metin("ad"), .zorunlu = true, .yerTutucu = "Ör. Basic Tişört", .uzunluk = 200});
    ozellikDuzeni = sutun({}, 10);
    ozellikDugmesi = new AracDugmesi("Özellik ekle", "arti");
    birim = new BirimAlani(kap, "Birim", {.deger = "Adet"});
    kdv = new KdvAlani("KDV");
    satisFiyati = new TutarAlani("Satış fiyatı (KDV dahil)");
    alisFiyati = new TutarAlani("Alış fiyatı (KDV hariç)");
    satisKdvDahil = new OnayKutusu("Satış fiyatı KDV dahil", true);
    varyantBasligi = altBaslik({});
    varyantYok = (new Yazi({}, yaziTipi(13), R::ikincil))->sarili();
    // Both functions index varyantlar directly, so that list must be filled before this one is
    // told its number of lines.
    liste = new KalemListesi({.satirBoyu = satirBoyu, .gecilir = [this](int i) { return !yeniMi(varyantlar[i]); }},
                             [this](int i) { return varyantSatiri(i); });
    cerceve = new Cizim({}, [](QPainter &p, const QRectF &r) { yuvarlak(p, r, 6, R::yuzey, R::alanKenar); });
    cerceve->setLayout(pay(sutun({liste}), 1));
    aciklama =
        new CokSatirAlani("Açıklama (e-ticaret ürün açıklaması)", {.deger = model.metin("aciklama"), .uzunluk = 2000});

    govdeVer(sutun({
        new AlanIzgarasi(3, {kod, ciftAlan(ad)}),
        bosluk(20),
        altBaslik("Seçenekler"),
        bosluk(3),
        (new Yazi("Değerleri virgülle ayırın. Ör. Beden: S, M, L, XL · Renk: Siyah, Beyaz", yaziTipi(12), R::ikincil))
            ->sarili(),
        bosluk(10),
        ozellikDuzeni,
        bosluk(10),
        satir({ozellikDugmesi, esnek()}),
        bosluk(20),
        altBaslik("Yeni varyantlar için"),
        bosluk(10),
        new AlanIzgarasi(4, {birim, kdv, satisFiyati, alisFiyati}),
        bosluk(10),
        satisKdvDahil,
        bosluk(20),
        varyantBasligi,
        bosluk(8),
        varyantYok,
        cerceve,
        bosluk(20),
        aciklama,
    }));

    connect(ozellikDugmesi, &QAbstractButton::clicked, this, [this] {
        ozellikEkle({});
        ozellikSatirlari.last()->show(); // what is hidden takes no focus
        ozellikSatirlari.last()->ad->setFocus();
    });
    connect(satisKdvDahil, &AlanCercevesi::degisti, this, &ModelFormu::kdvDahilYaz);

    // A new model starts with two named attributes that have no values yet; an existing one brings
    // its own.
    const QList<Ozellik> ilkler =
        model.bos() ? QList<Ozellik>{{"Beden", {}}, {"Renk", {}}} : ozellikleriCoz(model.metin("ozellikler"));
    for (const Ozellik &o : ilkler)
        ozellikEkle(o);
    ozellikleriGoster();
    // The entry matters just for combinations without a card, as yeniMi looks at the card first.
    // If S and M were stored and M has no card, M is listed without a tick. A value typed later
    // has no entry and gets the defaults.
    for (const QStringList &degerler : kombinasyonlar(ilkler)) // what has no card by now was left out
        girilenler[degerler].secili = false;
    // The watch is set before the read begins, so its result can't be missed. A new model takes
    // this path too, because varyantlariKur does nothing until the cards are loaded.
    kartlar.izle(this, [this](const Satirlar &) { varyantlariKur(); });
    (void)kartlariOku();
}

// ---------------------------------------------------------------- attributes
void ModelFormu::ozellikEkle(const Ozellik &ozellik)
{
    auto *satir = new OzellikSatiri(ozellik);
    for (MetinAlani *alan : {satir->ad, satir->degerler})
        connect(alan, &AlanCercevesi::degisti, this, &ModelFormu::varyantlariKur);
    connect(satir->kaldir, &QAbstractButton::clicked, this, [this, satir] { ozellikKaldir(satir); });
    ozellikDuzeni->addWidget(satir);
    // Tab follows the order in which widgets were made.
    QWidget *onceki = ad->girdi();
    // The chain continues from the remove button of the last row, or from the product name for the
    // first. Each step links a widget to the one before it: name, values, remove button, then the
    // next row's name. Without this, rows added later would come after everything else in the
    // form.
    if (!ozellikSatirlari.isEmpty())
        onceki = ozellikSatirlari.last()->kaldir;
    for (QWidget *w : std::initializer_list<QWidget *>{satir->ad->girdi(), satir->degerler->girdi(), satir->kaldir})
        setTabOrder(std::exchange(onceki, w), w);
    ozellikSatirlari << satir;
    ozellikleriGoster();
}

void ModelFormu::ozellikKaldir(OzellikSatiri *satir)
{
    // Has to leave the list before varyantlariKur reads it, or its values would still be
    // multiplied in. The row itself is deleted later, since this call comes from a click on a
    // button inside it.
    ozellikSatirlari.removeOne(satir);
    satir->hide();
    satir->deleteLater();
    satirlarDegisti = true;
    ozellikleriGoster();
    varyantlariKur();
}

void ModelFormu::ozellikleriGoster()
{
    // Examples belong to the position and not to the attribute, so they are set again whenever a
    // row is added or removed. Past the third, value gives an empty text. The last remaining row
    // can't be removed, and the add button disappears at enCokOzellik rows.
    static const QStringList ornekler{"S, M, L, XL", "Siyah, Beyaz, Lacivert", "Pamuk, Keten"};
    for (qsizetype i = 0; i < ozellikSatirlari.size(); ++i) {
        ozellikSatirlari[i]->degerler->girdi()->setPlaceholderText(ornekler.value(i));
        ozellikSatirlari[i]->kaldir->setEnabled(ozellikSatirlari.size() > 1);
    }
    ozellikDugmesi->setVisible(ozellikSatirlari.size() < enCokOzellik);
}

// ---------------------------------------------------------------- combinations
void ModelFormu::kdvDahilYaz()
{
    // Changes the label alone; an amount already typed is not converted.
    satisFiyati->etiketVer(satisKdvDahil->deger() ? "Satış fiyatı (KDV dahil)" : "Satış fiyatı (KDV hariç)");
}

Gorev<> ModelFormu::kartlariOku()
{
    try {
        // kdv_dahil is null for a card without a first selling price in TRY. The order by code
        // settles which card supplies the defaults below.
        kartlar.koy(co_await sorguSaglayici(kap).oku(
            "SELECT id, kod, ad, varyant, birim, kdv_orani, (SELECT kdv_dahil FROM stok_fiyatlari WHERE stok_id = s.id"
            " AND silindi = 0 AND tur = 'satis' AND fiyat_no = 1 AND doviz_kod = 'TRY') AS kdv_dahil FROM stoklar s"
            " WHERE model_id = ? AND silindi = 0 ORDER BY kod",
            {model.metin("id")}));
    } catch (const std::exception &) {
        kartlar.hataKoy(std::current_exception()); // told when somebody saves
        co_return;
    }
    if (kartlar.deger().isEmpty())
        co_return;
    const Satir &ilk = kartlar.deger().first();
    // The read takes time, and the user may have typed meanwhile. A default from the first card
    // replaces only a field that is still untouched.
    if (!birim->degismis())
        birim->setDeger(ilk.metin("birim"));
    if (!kdv->degismis())
        kdv->setDeger(KdvAlani::oku(ilk["kdv_orani"]));
    // The first card with a selling price decides, which need not be the first card: if the first
    // has null and the second has false, the box is cleared. A null says nothing about tax and
    // must not be taken for a no.
    const auto fiyatli =
        std::ranges::find_if(kartlar.deger(), [](const Satir &kart) { return !kart["kdv_dahil"].isNull(); });
    if (fiyatli == kartlar.deger().end() || satisKdvDahil->degismis())
        co_return;
    satisKdvDahil->setDeger(fiyatli->bayrak("kdv_dahil"));
    kdvDahilYaz();
}

void ModelFormu::varyantlariKur()
{
    if (!kartlar.yuklendi()) // until then nobody knows what is new
        return;
    // Cards are found by their stored variant text, which has to equal what varyantJson makes of
    // the present attributes and values. A combination whose text matches no card is treated as
    // having none.
    QHash<QString, Satir> kartliler;
    for (const Satir &kart : kartlar.deger())
        kartliler[kart.metin("varyant")] = kart;

    // An attribute without a name is left out of the combinations, even if it has values.
    ozellikler.clear();
    for (const OzellikSatiri *satir : std::as_const(ozellikSatirlari))
        if (const Ozellik o = satir->ozellik(); !o.ad.isEmpty())
            ozellikler << o;
    varyantlar.clear();
    // Counted before anything is built, because the number grows by multiplication: three
    // attributes of 50 values make 125,000. Above the limit varyantlar stays empty and the message
    // takes the place of the list, while the heading still tells the number.
    const qint64 sayi = kombinasyonSayisi(ozellikler);
    const bool cok = sayi > VaryantServisi::enCokVaryant;
    if (!cok)
        for (const QStringList &degerler : kombinasyonlar(ozellikler))
            varyantlar.append({degerler, kartliler.value(varyantJson(ozellikler, degerler))});

    varyantBasligi->setText("Varyantlar (" + Bicim::sayi(sayi) + ')');
    varyantYok->setText(cok ? VaryantServisi::cokVaryantMesaji(sayi)
                            : "Özellik değerlerini yazınca kombinasyonlar burada listelenir.");
    varyantYok->setVisible(varyantlar.isEmpty());
    cerceve->setVisible(!varyantlar.isEmpty());
    // With lines of 48, five variants take 240 pixels; ten would need 480 and are held at 360.
    liste->setFixedHeight(std::min(int(varyantlar.size()) * satirBoyu, enCokListeBoyu));
    liste->satirSayisiVer(int(varyantlar.size()));
    yeniSayisiniGoster();
}

// value doesn't add an entry, so asking leaves girilenler as it was. A card that exists outweighs
// the tick.
bool ModelFormu::yeniMi(const Varyant &v) const { return v.kart.bos() && girilenler.value(v.degerler).secili; }

qsizetype ModelFormu::yeniSayisi() const
{
    return std::count_if(varyantlar.begin(), varyantlar.end(), [this](const Varyant &v) { return yeniMi(v); });
}

void ModelFormu::yeniSayisiniGoster()
{
    const qsizetype sayi = yeniSayisi();
    // These fields serve cards yet to be made. For an existing model they are locked until at
    // least one new combination is ticked; for a new model they stay open even while the count is
    // zero.
    for (AlanCercevesi *alan :
         std::initializer_list<AlanCercevesi *>{birim, kdv, satisFiyati, alisFiyati, satisKdvDahil})
        alan->setEnabled(sayi || model.bos()); // cards that are there keep theirs
    kaydetMetniVer(sayi ? QString("Kaydet ve %1 Varyant Oluştur").arg(sayi) : "Kaydet");
}

QLayout *ModelFormu::varyantSatiri(int i)
{
    return varyantlar[i].kart.bos() ? yeniSatir(i) : kartliSatir(varyantlar[i]);
}

QLayout *ModelFormu::kartliSatir(const Varyant &v)
{
    auto *var = new VIkon("tamam", R::yesil, 18);
    ipucuVer(var, "Stok kartı var");
    auto *ac = new AracDugmesi("Kartı aç");
    ac->setAccessibleName("Kartı aç: " + v.degerler.join(" / "));
    // The id is copied into the handler: v belongs to varyantlar, which the next change of an
    // attribute clears.
    connect(ac, &QAbstractButton::clicked, this, [this, id = v.kart.metin("id")] { (void)kartiAc(id); });
    auto *degerler = new Yazi(v.degerler.join(" / "), yaziTipi(13, QFont::DemiBold), R::metin, true);
    auto *kart = new Yazi(v.kart.metin("kod") + " · " + v.kart.metin("ad"), yaziTipi(12.5), R::ikincil, true);
    if (kabuk == KabukTuru::Mobil)
        return satir({var, esnek(sutun({esnek(), degerler, bosluk(4), kart, esnek()})), ac}, 10);
    return satir({var, esnek(degerler, 2), esnek(kart, 3), ac}, 10);
}

QLayout *ModelFormu::yeniSatir(int i)
{
    const QStringList &degerler = varyantlar[i].degerler;
    const QString metin = degerler.join(" / ");
    // Filled from the kept entry, so a row that is built again shows what was typed before.
    const YeniVaryant girilen = girilenler.value(degerler);
    auto *secili = new QCheckBox;
    secili->setChecked(girilen.secili);
    secili->setAccessibleName(metin);
    auto *barkod = metinKutusu("Barkod: " + metin, {.deger = girilen.barkod, .yerTutucu = "Barkod (isteğe bağlı)"});
    barkod->setFont(rakamTipi(13));
    auto *fiyat = new TutarKutusu("Fiyat: " + metin, {.deger = girilen.fiyat});
    fiyat->setPlaceholderText("Farklı fiyat");
    for (QLineEdit *kutu : {barkod, static_cast<QLineEdit *>(fiyat)})
        kutu->setEnabled(girilen.secili);

    // Wraps a change so that it is written into the entry of this combination and marks the form
    // as changed. The values are captured as a copy and serve as the key, so the handler depends
    // neither on the line number nor on varyantlar. The first edit creates the entry.
    const auto degisince = [=, this](auto degistir) {
        return [=, this] {
            degistir(girilenler[degerler]);
            satirlarDegisti = true;
        };
    };
    connect(secili, &QCheckBox::clicked, this, degisince([=](YeniVaryant &v) {
                v.secili = secili->isChecked();
                barkod->setEnabled(v.secili);
                fiyat->setEnabled(v.secili);
            }));
    // Connected after the handler that stores the tick, and slots run in the order of their
    // connection. The other way round, the count on the save button would lag one click behind.
    connect(secili, &QCheckBox::clicked, this, &ModelFormu::yeniSayisiniGoster);
    // textEdited is sent for typing and not when the text is set by code, so filling a row doesn't
    // mark the form as changed.
    connect(barkod, &QLineEdit::textEdited, this, degisince([=](YeniVaryant &v) { v.barkod = barkod->text(); }));
    connect(fiyat, &QLineEdit::textEdited, this, degisince([=](YeniVaryant &v) { v.fiyat = fiyat->deger(); }));

    auto *ad = new Yazi(metin, yaziTipi(13, QFont::DemiBold), R::metin, true);
    fiyat->setFixedWidth(120);
    if (kabuk == KabukTuru::Mobil)
        return satir({secili, esnek(sutun({esnek(), ad, bosluk(6), satir({esnek(barkod), fiyat}, 8), esnek()}))}, 10);
    barkod->setFixedWidth(200);
    return satir({secili, esnek(ad), barkod, fiyat}, 10);
}

// The id is taken by value because the coroutine still needs it after it has been suspended.
Gorev<> ModelFormu::kartiAc(QString stokId)
{
    // The card is read again in full, as the rows in kartlar hold just the few columns of their
    // query. If no card is found, nothing opens.
    const Satir stok = co_await veritabaniSaglayici(kap).okumaIsi(
        [stokId, sirketId = sirketSaglayici(kap).deger()](VtDosyasi &d) { return stokOku(d, sirketId, stokId); });
    if (!stok.bos())
        co_await stokFormuAc(this, kap, stok);
}

// ---------------------------------------------------------------- saving
Gorev<std::optional<QString>> ModelFormu::kaydet()
{
    co_await kartlar.ilk(); // before, every combination would count as new
    // Asked only when cards would be made; changing just the model's own data doesn't need this
    // permission here.
    if (yeniSayisi() && !yetkiIste(this, kap, "stok.olustur"))
        co_return std::nullopt;
    VaryantModeli kayit{.kod = kod->deger(),
                        .ad = ad->deger(),
                        .aciklama = aciklama->deger(),
                        .ozellikler = ozellikler,
                        .birim = birim->deger(),
                        .kdvOrani = kdv->deger(),
                        .satisFiyati = satisFiyati->deger(),
                        .satisKdvDahil = satisKdvDahil->deger(),
                        .alisFiyati = alisFiyati->deger()};
    // Unticked combinations go along as well, with secili false. The values are set afterwards
    // because an entry in girilenler is found by them but need not hold them itself. With S and M
    // where S has a card, yeniler gets M alone.
    for (const Varyant &v : std::as_const(varyantlar))
        if (v.kart.bos()) {
            kayit.yeniler << girilenler.value(v.degerler);
            kayit.yeniler.last().degerler = v.degerler;
        }
    // The record and the model are captured as copies, so the write doesn't depend on the fields
    // of the window.
    co_return co_await yaz(
        this, [&servis = varyantServisiSaglayici(kap), kayit, model = model] { return servis.kaydet(kayit, model); },
        "Varyantlı ürün kaydedildi.");
}

Gorev<std::optional<QString>> modelFormuAc(QWidget *kimden, Kap &kap, Satir model)
{
    // For a new model the permission is asked before the window opens, so nobody fills in a form
    // in vain. An existing model opens without it, and kaydet asks if new variants are ticked.
    if (model.bos() && !yetkiIste(kimden, kap, "stok.olustur"))
        co_return std::nullopt;
    co_return co_await formAc(kimden, new ModelFormu(kap, model, kabukTuru(kimden)));
}
